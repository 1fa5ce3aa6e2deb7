/*
 * Lays items out along one axis and keeps nodes just for those near the window. MakeList turns
 * sizes, spacing and padding into start positions, sets the content's length and position, and
 * lets ShowWindow choose the range of items to show. Scrolling and resizing arrive in OnScrolled,
 * which chooses the range again and moves the pickup if it fell out. Positions count from the
 * list's beginning; sign turns them round for a reversed list.
 */
#include "ScrollList.h"
#include <ranges>

namespace ovo {

void ScrollList::Initialize() {
  VirtualList::Initialize();
  sign = reverse ? -1 : 1;
  nodeSize = Along(nodeBase->Host().SizeDelta());
}

float ScrollList::NodeSize(int index) const {
  // The cast relies on MakeList, which takes nothing but IFlexibleSizeListData. A size of 0 or
  // less falls back to that of nodeBase.
  float own = isNodeSizeVariable ? static_cast<IFlexibleSizeListData&>(listData[index]).NodeSize() : 0;
  return own > 0 ? own : nodeSize;
}

float ScrollList::Start(int index) const {
  if (isNodeSizeVariable) return nodePositions[index];
  // With a padding of 10, nodes of 100 and a spacing of 5, item 2 starts at 220. For three items
  // Start(3) is 320, since no spacing follows the last.
  return topPadding + static_cast<float>(index) * (nodeSize + spacing) - (index == listData.Count() ? spacing : 0);
}

Vec2 ScrollList::PlaceOf(int index) const {
  float at = Start(index) * sign;
  return IsHorizontal() ? Vec2{at, 0} : Vec2{0, -at};
}

void ScrollList::MakeList(DataList<IFlexibleSizeListData> dataList, int startPickupId, float startRectPosition) {
  // Makes the number held by a running ScrollTo stale, so that it can't move the new list.
  ++scrolls;
  if (!Begin(std::move(dataList))) return;
  int count = listData.Count();
  auto [leading, trailing] = IsHorizontal() ? std::pair{padding.left, padding.right} : std::pair{padding.top, padding.bottom};
  if (reverse) std::swap(leading, trailing);
  topPadding = leading;
  bottomPadding = trailing;
  if (isNodeSizeVariable) {
    nodePositions.assign(1, topPadding);
    nodePositions.reserve(static_cast<size_t>(count) + 1);
    for (int i = 0; i < count; ++i) nodePositions.push_back(nodePositions.back() + NodeSize(i) + spacing);
    // There is one entry more than there are items; this last one is the end of the list, so it
    // loses its spacing.
    nodePositions.back() -= spacing;
  }
  float length = Length(), mask = MaskSize();
  bool canScroll = mask < length;
  SetContentLength(length);
  float start = startRectPosition > 0 ? startRectPosition : Start(std::clamp(startPickupId, 0, count)) - padding.top;
  SetRectPosition(canScroll ? std::clamp(start, 0.f, length - mask) : 0);
  ShowWindow();
  if (isUsePickup) changePickup(startPickupId);
  if (doNodeAnimation) playNodeAnimation();
  scrollRect->SetEnabled(canScroll);
  if (canScroll) ShowHandle(doNodeAnimation ? nodeAnimeIntervalSec * static_cast<float>(VisibleNodeCount()) : 0);
  updateArrow();
}

// From the item that begins before the window to the one that begins behind it.
void ScrollList::ShowWindow() {
  float from = RectPosition(), to = from + MaskSize();
  int count = listData.Count();
  auto starts = std::views::iota(0, count);
  auto start = [this](int index) { return Start(index); };
  // With starts at 0, 100, 200 and so on and a window from 150 to 350, before is 1 and behind is
  // 4: the item cut by the upper edge and the first one past the lower edge are both included.
  int before = static_cast<int>(std::ranges::lower_bound(starts, from, {}, start) - starts.begin()) - 1;
  int behind = static_cast<int>(std::ranges::upper_bound(starts, to, {}, start) - starts.begin());
  ShowItems(std::clamp(before, 0, count - 1), std::clamp(behind, 0, count - 1));
}

void ScrollList::OnScrolled() {
  int oldFirst = first, oldLast = last;
  ShowWindow();
  // The pick stays in sight: at the end where the former one left.
  int picked = context().PickupedDataId;
  if (isUsePickup && (first > oldFirst || last < oldLast) && (picked < first || picked > last))
    changePickup(first > oldFirst ? first : last);
  onScrollSubject.Publish(RectPosition());
  updateArrow();
}

void ScrollList::OnViewResized() {
  bool canScroll = MaskSize() < Length();
  if (canScroll != scrollRect->IsEnabled()) {
    scrollRect->SetEnabled(canScroll);
    if (canScroll) ShowHandle(0);
    else if (scrollBarHandle) scrollBarHandle->Host().SetActive(false);
  }
  SetRectPosition(std::clamp(RectPosition(), 0.f, std::max(0.f, Length() - MaskSize())));
  OnScrolled();
}

void ScrollList::updateArrow() {
  if (!topArrowObject || !bottomArrowObject) return;
  // Less than one unit from an end counts as being there, so a rounding remainder doesn't keep the
  // arrow on.
  topArrowObject->SetActive(RectPosition() >= 1);
  bottomArrowObject->SetActive(RectPosition() + MaskSize() <= Length() - 1);
}

void ScrollList::changePickup(int newPickupedId) {
  auto mark = [this](int dataId, bool isPickuped) {
    if (!listData.Has(dataId)) return;
    listData[dataId].IsPickuped = isPickuped;
    updateNode(dataId);
  };
  // The old item is unmarked first, so picking the same one again leaves it marked.
  mark(context().PickupedDataId, false);
  mark(newPickupedId, true);
  context().PickupedDataId = newPickupedId;
  context().OnPickupChanged.Invoke(newPickupedId);
}

void ScrollList::playNodeAnimation() {
  for (size_t i = 0; i < NodeList().size(); ++i) {
    NodeList()[i]->SetDelaySec(nodeAnimeIntervalSec * static_cast<float>(i));
    NodeList()[i]->PlayInAnimation();
  }
}

Tween ScrollList::ScrollTo(float position, float duration, Ease easeType) {
  scrollRect->StopMovement();
  return Tween::Value(
    RectPosition(), position, duration,
    [this, number = ++scrolls](float value) {
      // A drag makes this movement's number stale for good; it doesn't resume when the finger
      // lifts.
      if (scrollRect->IsDragging()) ++scrolls;
      if (number == scrolls) SetRectPosition(value);
    },
    this)
    .SetEase(easeType);
}

Task<> ScrollList::ScrollTo(int targetIndex, float duration, Ease easeType, AlignmentType alignmentType) {
  if (!listData.Has(targetIndex)) co_return;
  // Top, Center and Bottom give 0, 0.5 and 1 of the free room. An item of 100 that starts at 500
  // in a window of 300, without spacing, is centered at position 400.
  float part = static_cast<float>(alignmentType) / 2;
  co_await ScrollTo(Start(targetIndex) - part * (MaskSize() - NodeSize(targetIndex) - spacing), duration, easeType);
}

}

DEFINE_COMPONENT(ovo::ScrollList)
