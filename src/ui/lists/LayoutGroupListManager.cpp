/*
 * Sizes the content for all items at once but makes nodes only as far as the scrolled position
 * asks.
 */
#include "LayoutGroupListManager.h"

const std::shared_ptr<ScrollListContext>& LayoutGroupListCore::Context() {
  if (!_context) _context = std::make_shared<ScrollListContext>();
  return _context;
}

void LayoutGroupListCore::Begin() {
  scrollRect->onValueChanged.Add([this](Vec2) { onScroll(); }, this);
  MaskHeight = scrollRect->Viewport().Size().y;
  reload();
}

void LayoutGroupListCore::reload() {
  auto& content = *scrollRect->content;
  content.SetSizeDelta({content.SizeDelta().x, getContentSize(getNumOfRow())});
  if (isScrollPosisionResetOnReload()) {
    scrollRect->StopMovement();
    content.SetAnchoredPosition(Vec2{});
  }
  // Counted before onScroll, because MakeNode binds what it adds; only the older nodes still need
  // the new data.
  int known = NodeCount();
  onScroll();
  if (emptyMessage) emptyMessage->SetActive(DataCount() == 0);
  for (int i = 0; i < known; ++i) BindNode(i);
}
