/*
 * Clones one node for each item and makes the frame as long as all of them together, capped at
 * maxScrollRectSize; scrolling and its bar are on only above that cap.
 */
#include "FlexibleSizeScrollList.h"

namespace ovo::Component {

void FlexibleSizeScrollList::MakeList(DataList<IFlexibleSizeListData> dataList) {
  // Moved into the member first, since the nodes keep pointers to its items.
  listData = std::move(dataList);
  for (int i = 0; i < listData.Count(); ++i) {
    auto object = nodeBase->Host().Clone(scrollRect->content.Get());
    auto node = object->Get<FlexibleSizeScrollListNodeBase>();
    object->SetActive(true);
    node->SetData(listData[i]);
    nodeList.push_back(node);
  }
  nodeBase->Host().SetActive(false);
  FitFrame();
}

void FlexibleSizeScrollList::FitFrame() {
  bool vertical = scrollRect->vertical;
  scrollRect->SetEnabled(false);
  if (!vertical && !scrollRect->horizontal) return;
  auto& padding = layoutGroup->padding;
  float length = maskFramePadding.x + maskFramePadding.y + (vertical ? padding.top + padding.bottom : padding.left + padding.right);
  // Sizes 100 and 150 with spacing 10 and no padding make 260: under a limit of 200 the frame is
  // 200 and scrolls, under one of 260 it doesn't.
  for (int i = 0; i < listData.Count(); ++i) length += listData[i].NodeSize() + (i ? layoutGroup->spacing : 0);
  auto size = layoutElement->minimum;
  (vertical ? size.y : size.x) = std::min(length, maxScrollRectSize);
  layoutElement->Set(layoutElement->minimum, size);
  bool scrolls = length > maxScrollRectSize;
  scrollRect->SetEnabled(scrolls);
  if (auto& bar = vertical ? scrollRect->verticalBar : scrollRect->horizontalBar) bar->Host().SetActive(scrolls);
}

}

DEFINE_COMPONENT(ovo::Component::FlexibleSizeScrollList)
