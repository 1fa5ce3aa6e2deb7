/*
 * Shows a list of any length with the few nodes its window needs, passed through a pool.
 * Initialize finds the parts of the scroll view and subscribes to it, Begin clears the window and
 * takes new data, and ShowItems fills the index range that the derived list asks for. Nodes and
 * list share one context, which carries taps out and gives access to the data. SingleSelection
 * works on the items' IsSelected flags and refreshes the nodes that show them.
 */
#include "VirtualList.h"
#include "foundation/Buttons.h"

// ---- nodes

void ScrollListNodeBase::OnCreate(std::shared_ptr<ScrollListContext> context) {
  // Set before onCreate below, where derived nodes may already rely on it.
  Context = std::move(context);
  auto hold = Get<LongTapController>();
  if (hold) hold->OnLongTap.Add([this] { Context->OnLongTapped.Invoke(DataId); });
  if (auto button = Get<Button>())
    button->Clicked().Subscribe(*this, [this, hold] {
      if (!hold || !hold->IsInvoked) Context->OnTapped.Invoke(DataId);         // letting go of what was held is no tap
    });
  onCreate();
}

void ScrollListNodeBase::PlayInAnimation() {
  if (!tween) return;
  // The node's present place is the end of the animation, so it must have been positioned before;
  // the start lies toTweenStartPosVector away from it.
  tween->EndValue = tween->isAnchoredPosition ? Host().AnchoredPosition() : Host().LocalPosition();
  tween->StartValue = tween->EndValue + toTweenStartPosVector;
  tween->SetDurationSec(durationSec);
  tween->PlayAnimation();
}

void ScrollListNodeBase::SetTimes(TweenerBase* tween, float delaySec, float durationSec) {
  if (!tween) return;
  tween->SetDelaySec(delaySec);
  tween->SetDurationSec(durationSec);
}

// ---- lists

ScrollListContext& VirtualList::context() {
  if (!_context) _context = std::make_shared<ScrollListContext>();
  return *_context;
}

ListScrollRect& VirtualList::ScrollRect() {
  if (!scrollRect) scrollRect = GetAbove<ListScrollRect>();
  return *scrollRect;
}

void VirtualList::Initialize() {
  nodeBase->Host().SetActive(false);
  // A second call stops here, or the scroll view's events would be subscribed twice.
  if (pool.IsReady()) return;
  auto& view = ScrollRect();
  if (!contentRect) contentRect = view.content;
  if (!scrollBarHandle)
    if (auto& bar = IsHorizontal() ? scrollRect->horizontalBar : scrollRect->verticalBar) scrollBarHandle = bar->handle->Get<Graphic>();
  if (!noElements) noElements = scrollRect->Host().FindChild("Empty");
  scrollRect->onValueChanged.Add(*this, [this](Vec2) {
    // An empty list has no valid index range to show, so derived lists needn't handle that case in
    // OnScrolled.
    if (!listData.IsEmpty()) OnScrolled();
  });
  scrollRect->Viewport().GetOrAdd<ResizeNotice>()->onResized.Add(*this, [this] {
    if (!listData.IsEmpty()) OnViewResized();
  });
  // Creates the context before the pool can make a node, since the callback below hands _context
  // to each one.
  context();
  pool.Initialize(*nodeBase, {}, {}, [this](auto& node) { node.OnCreate(_context); });
}

void VirtualList::dispose() {
  if (!_context) return;
  _context->GetData = {};                      // nodes may live on for the rest of the frame
  _context->Dispose();
}

void VirtualList::SetNoElementsMessage(std::string_view text) {
  if (!pool.IsReady()) Initialize();
  if (!noElementsText && noElements) noElementsText = noElements->GetBelow<Text>(InactiveToo);
  if (noElementsText) noElementsText->SetText(text);
}

ScrollListNodeBase* VirtualList::FindNode(int dataId) const {
  for (auto& node : NodeList())
    if (node->DataId == dataId) return node.Get();
  return nullptr;
}

float VirtualList::RectPosition() const {
  auto at = contentRect->AnchoredPosition();
  // Undoes what SetRectPosition does: in a reversed column position 50 is stored as y = -50 and
  // read back as 50.
  return IsHorizontal() ? -at.x * sign : at.y * sign;
}
void VirtualList::SetRectPosition(float position) {
  auto at = Vec2(contentRect->AnchoredPosition());
  (IsHorizontal() ? at.x : at.y) = (IsHorizontal() ? -position : position) * sign;
  contentRect->SetAnchoredPosition(at);
}
void VirtualList::SetContentLength(float length) {
  auto size = contentRect->SizeDelta();
  (IsHorizontal() ? size.x : size.y) = length;
  contentRect->SetSizeDelta(size);
}

// A plate on which nothing is written says nothing.
static bool HasWords(const Object& plate) {
  auto text = plate.GetBelow<Text>(InactiveToo);
  return !text || !text->GetText().empty();
}

bool VirtualList::Begin(DataList<IListData> data) {
  if (!pool.IsReady()) Initialize();
  // An empty range sends all nodes back. Without it ShowItems would keep those whose index occurs
  // in both lists, and they would go on showing the old items.
  ShowItems(0, -1);
  listData = std::move(data);
  context().GetData = [this](int dataId) { return listData.Has(dataId) ? &listData[dataId] : nullptr; };
  // Compares addresses, so an equal item elsewhere in the list doesn't count as the last.
  context().IsLastData = [this](const IListData& item) { return !listData.IsEmpty() && &listData[listData.Count() - 1] == &item; };
  handleFade.Kill();
  if (scrollBarHandle) scrollBarHandle->Host().SetActive(false);
  if (noElements) noElements->SetActive(listData.IsEmpty() && HasWords(*noElements));
  if (listData.IsEmpty()) SetContentLength(0);
  scrollRect->SetEnabled(false);               // a finger that still drags the old list has no hold on the new one
  // False tells the derived list to stop: there is nothing to lay out, and scrolling stays
  // disabled.
  return !listData.IsEmpty();
}

void VirtualList::ShowItems(int newFirst, int newLast) {
  // Runs backwards, so a node that leaves the list on its return doesn't shift those still to be
  // checked.
  for (size_t i = NodeList().size(); i-- > 0;) {
    auto& node = *NodeList()[i];
    if (node.DataId >= newFirst && node.DataId <= newLast) continue;
    node.StopAnimation();
    pool.Return(node);
  }
  int oldFirst = std::exchange(first, newFirst), oldLast = std::exchange(last, newLast);
  for (int index = newFirst; index <= newLast; ++index) {
    // Going from 0 to 5 to 2 to 7, items 0 and 1 have given up their nodes, 2 to 5 keep theirs
    // untouched, and just 6 and 7 are bound.
    if (index >= oldFirst && index <= oldLast) continue;
    auto& node = pool.Get(contentRect.Get());
    node.ChangeData(index, listData[index]);
    node.Host().SetAnchoredPosition(PlaceOf(index));
  }
}

void VirtualList::ShowHandle(float delaySec) {
  if (!scrollBarHandle) return;
  scrollBarHandle->SetAlpha(0);
  scrollBarHandle->Host().SetActive(true);
  handleFade = Tween::Alpha(*scrollBarHandle, 1, HandleFadeSec).SetDelay(delaySec);
}

// ---- one of them is selected

int SingleSelection::Begin(const DataList<IListData>& list, int startPickupId) {
  // A start index without an item falls back to 0; in an empty list the loop then marks nothing.
  if (!list.Has(startPickupId)) startPickupId = 0;
  for (int i = 0; i < list.Count(); ++i) list[i].IsSelected = i == startPickupId;
  return startPickupId;
}

void SingleSelection::Tap(VirtualList& list, int dataId) {
  auto& items = list.ListData();
  if (!items.Has(dataId)) return;
  // A tap on the selected item goes to its own stream and changes no flags.
  if (items[dataId].IsSelected) return OnTapSelectedNode.Publish();
  auto select = [&](int index, bool selected) {
    items[index].IsSelected = selected;
    // An item outside the window has no node to refresh; its flag is there when a node is bound to
    // it later.
    if (auto node = list.FindNode(index)) node->UpdateData();
  };
  // Stops at the first one found, which is enough as long as Begin and Tap alone set the flags.
  for (int i = 0; i < items.Count(); ++i)
    if (items[i].IsSelected) {
      select(i, false);
      break;
    }
  select(dataId, true);
  // Comes last, so listeners find the flags and nodes already changed.
  OnTapNode.Publish(dataId);
}
