/*
 * Shows a list through a set of rows that are reused while it scrolls, and keeps one item picked
 * up. InitiateParams and SetNewData take the data, Measure works out lengths, and Bind gives the
 * rows their items. From then on a change of the scroll position leads to SetScroll, which rebinds
 * rows and lets the pickup follow. A pickup made by a node goes the other way: OnPickup moves the
 * content until the item is in sight. The entry animation holds scrolling back until its rows have
 * arrived.
 */
#include "ScrollListBase.h"
#include "foundation/Sounds.h"
#include "ui/widgets/FrameTween.h"

// ---- building

ListScrollRect& ScrollListCore::ScrollRect() {
  // The first use of the scroll view sets everything up, so InitiateParams and SetNewData both
  // come through here before they touch scrollRect.
  if (!scrollRect) Initialize();
  return *scrollRect;
}

void ScrollListCore::Initialize() {
  scrollRect = GetAbove<ListScrollRect>();
  scrollRect->content = &Host();
  isVertical = scrollRect->vertical;
  originalPosition = Host().AnchoredPosition();
  nodeBase->SetActive(false);
  nodeScale = Along(nodeBase->SizeDelta());
  auto mask = Host().Parent();
  // The nearest ancestor with a mask sets the size of the window; without one the direct parent
  // does.
  for (auto at = mask; at; at = at->Parent())
    if (at->Get<RectMask>() || at->Get<Mask>()) {
      mask = at;
      break;
    }
  maskSize = mask->Size() * (isVertical ? mask->Scale().x : 1);
  if (auto& bar = isVertical ? scrollRect->verticalBar : scrollRect->horizontalBar) scrollHandle = bar->handle->Get<Graphic>();
  scrollRect->onValueChanged.Add(*this, [this](Vec2) { SetScroll(); });
  // A finger on the list ends the list's own movement, which would otherwise keep setting the
  // position against the drag.
  scrollRect->onDragBegin.Add(*this, [this](auto&) { move.Kill(); });
}

void ScrollListCore::InitiateParams(DataList<IListData> data, std::function<void()> callback, bool animationFlg, int pickupId) {
  ScrollRect().StopMovement();
  // Rows still sliding in for the former data are put in place before they are bound again.
  StopAnimation();
  move.Kill();
  listData = std::move(data);
  hasAnimation = animationFlg;
  Measure();
  int count = listData.Count();
  // The inner max keeps the upper bound at 0 for an empty list, where count - 1 would fall below
  // the lower one.
  pickupIndex = std::clamp(pickupId, 0, std::max(0, count - 1));
  // A row opens at its beginning, a column at the pickup.
  float start = canScroll && isVertical ? std::clamp(originalPosition.y + Start(pickupIndex), 0.f, viewSize - maskSize.y) + paddingTop : 0;
  // The position comes before Bind, which reads it to find the first row. With rows of 100, 20
  // items, a window of 700 and no offsets, pickup 5 opens at 500 and pickup 18 at 1300, the
  // furthest the list goes.
  SetScrolled(start);
  Bind(true);
  // Follows Bind, so that FindNode can find the row of the item.
  if (pickupOnStart && count > 0) PickupQuietly(pickupIndex);

  scrollRect->SetEnabled(false);
  if (scrollHandle) {
    scrollHandle->SetOpacity(0);
    scrollHandle->Host().SetActive(false);
  }
  std::vector<Ref<ListNode>> entering;
  if (hasAnimation && isVertical && Host().IsActive())
    for (auto& node : nodeInstances)
      if (node->Host().IsActiveSelf() && Start(node->DataId) >= Scrolled() && Start(node->DataId) < Scrolled() + maskSize.y)
        entering.push_back(node);
  // Reused rows stand in nodeInstances in no fixed order; sorted by item, they slide in from the
  // first to the last.
  std::ranges::sort(entering, {}, [](auto& node) { return node->DataId; });
  // A horizontal list gets here with no rows to slide, but EnterAsync still enables scrolling and
  // raises OnAnimationFinished.
  if (hasAnimation && Host().IsActive()) entry = EnterAsync(std::move(entering));
  else if (canScroll) enableScroll();
  if (callback) callback();
}

void ScrollListCore::Measure() {
  int count = listData.Count();
  starts.clear();
  if (isNodeSizeVariable) {
    // Holds count + 1 entries, so the last is the whole length: sizes of 80 and 120 give 0, 80,
    // 200.
    starts.push_back(0);
    for (int i = 0; i < count; ++i) {
      auto sized = dynamic_cast<IListDataVariableSize*>(&listData[i]);
      starts.push_back(starts.back() + (sized ? sized->GetNodeSize() : nodeScale));
    }
  }
  viewSize = Start(count);
  canScroll = checkCanScroll();
  setViewSize();
}

float ScrollListCore::Start(int index) const {
  return isNodeSizeVariable ? starts[std::clamp(index, 0, listData.Count())] : nodeScale * static_cast<float>(index);
}

bool ScrollListCore::checkCanScroll() const { return Along(maskSize) < viewSize; }

void ScrollListCore::setViewSize() {
  auto size = Host().SizeDelta();
  (isVertical ? size.y : size.x) = viewSize;
  Host().SetSizeDelta(size);
}

void ScrollListCore::SetNewData(DataList<IListData> data) {
  ScrollRect();
  StopAnimation();
  move.Kill();
  listData = std::move(data);
  Measure();
  pickupIndex = std::clamp(pickupIndex, 0, std::max(0, listData.Count() - 1));
  Bind(true);
  if (canScroll) return enableScroll();
  // Everything fits now, so the content glides back to its beginning while the bar fades out.
  if (Scrolled() != 0) MoveTo(0);
  disableScroll(ScrollBarFadeTime);
}

// ---- rows

float ScrollListCore::Scrolled() const {
  auto at = Host().AnchoredPosition();
  return isVertical ? at.y : -at.x;
}
void ScrollListCore::SetScrolled(float position) {
  auto at = Vec2(Host().AnchoredPosition());
  (isVertical ? at.y : at.x) = isVertical ? position : -position;
  Host().SetAnchoredPosition(at);
}

ListNode* ScrollListCore::FindNode(int dataIndex) const {
  for (auto& node : nodeInstances)
    if (node->DataId == dataIndex && node->Host().IsActiveSelf()) return node.Get();
  return nullptr;
}

// The rows show the items from the first one that is seen; those that show one of them already keep it.
void ScrollListCore::Bind(bool all) {
  int count = listData.Count();
  // Two rows more than fit whole cover those cut at both edges: a window of 1000 with rows of 100
  // takes 12. Sizes that differ, or a row size of 0, take one row per item and need no division.
  int rows =
    isNodeSizeVariable || nodeScale <= 0 ? count : std::max(instantateNodeCount, static_cast<int>(Along(maskSize) / nodeScale) + 2);
  int first = isNodeSizeVariable || nodeScale <= 0
    ? 0
    : std::clamp(static_cast<int>(std::floor(Scrolled() / nodeScale)), 0, std::max(0, count - rows));
  // Scrolling within the same first row changes no item, so there is nothing to bind.
  if (!all && first == currentNodeNo) return;
  currentNodeNo = first;
  while (static_cast<int>(nodeInstances.size()) < rows) {
    auto object = nodeBase->Clone(&Host());
    object->name = std::to_string(nodeInstances.size());
    object->SetActive(true);
    // The ListNode may sit deeper in the clone than its root, which is why OnUpdateNode climbs to
    // the child of the host before it moves or hides the row.
    nodeInstances.push_back(object->GetBelow<ListNode>(InactiveToo));
  }
  auto shows = [&](int index) { return index >= first && index < first + rows; };
  // With three rows on items 0 to 2 and first going to 1, the rows of 1 and 2 stay and the row of
  // 0 is free to take item 3. The taken flags let just one row keep an item if two carry the same
  // DataId. There are at least as many nodes as rows, so free holds enough for the slots left
  // open.
  std::vector<ListNode*> free;
  std::vector<uint8_t> taken(static_cast<size_t>(rows));
  for (auto& node : nodeInstances) {
    if (all || !shows(node->DataId) || taken[node->DataId - first]) free.push_back(node.Get());
    else taken[node->DataId - first] = true;
  }
  size_t next = 0;
  for (int i = 0; i < rows; ++i)
    if (!taken[i]) OnUpdateNode(first + i, *free[next++]);
  for (; next < free.size(); ++next) OnUpdateNode(-1, *free[next]);       // left from a longer list
}

void ScrollListCore::OnUpdateNode(int dataIndex, ListNode& node) {
  auto row = &node.Host();
  while (row->Parent() != &Host()) row = row->Parent();
  node.DataId = dataIndex;
  // An index without an item, as in a list shorter than its rows, hides the row.
  row->SetActive(listData.Has(dataIndex));
  if (!listData.Has(dataIndex)) return;
  float at = Start(dataIndex);
  row->SetAnchoredPosition(isVertical ? Vec2{0, -at} : Vec2{at, 0});
  node.ChangeData(dataIndex, listData[dataIndex]);
}

void ScrollListCore::SetScroll() {
  if (listData.IsEmpty()) return;
  if (!isNodeSizeVariable) Bind(false);
  // While the list moves by itself the pickup stays put; otherwise the movement that brings a
  // picked item into sight could hand the pickup to another.
  if (!move.IsPlaying()) movePickup();
}

// ---- the pickup

// Follows the scrolling to the nearest item that is seen as a whole.
void ScrollListCore::movePickup() {
  if (!listData.Has(pickupIndex) || !listData[pickupIndex].IsPickuped) return;
  auto nearest = [&](float position) {
    if (!isNodeSizeVariable) return static_cast<int>(std::nearbyint(position / nodeScale));
    // With starts at 0, 80 and 200, position 100 finds index 2, but 80 is closer, so the answer is
    // 1.
    int index = static_cast<int>(std::ranges::lower_bound(starts, position) - starts.begin());
    return index > 0 && position - Start(index - 1) < Start(index) - position ? index - 1 : index;
  };
  float from = Scrolled(), last = from + Along(maskSize);
  int low = nearest(from), high = nearest(last - (isNodeSizeVariable ? SizeOf(pickupIndex) : nodeScale));
  // Rows of 100 in a window of 700 scrolled to 260 give low 3 and high 9. A pickup at 1 becomes 3,
  // one at 12 becomes 9, and one at 5 stays.
  int next = std::clamp(std::max(low, std::min(pickupIndex, high)), 0, listData.Count() - 1);
  if (next == pickupIndex) return;
  if (doPlayScrollSe) PlaySE(SE::SelectCursor);
  isFollowing = true;
  PickupQuietly(next);
  isFollowing = false;
}

// Picked up by the list itself: nothing moves for it, and nothing is decided by an item that was picked up before.
void ScrollListCore::PickupQuietly(int dataIndex) {
  isQuiet = true;
  auto node = FindNode(dataIndex);
  // An item without a row just gets its flag. One with a row has the flag cleared first and leaves
  // the rest to the node's Pickup.
  listData[dataIndex].IsPickuped = !node;
  if (node) node->Pickup();
  isQuiet = false;
  pickupIndex = dataIndex;
}

void ScrollListCore::OnPickup(ListNode& node, bool forceMove) {
  pickupIndex = node.DataId;
  // A quiet pickup is recorded but moves nothing, unless the node forces it.
  if (isQuiet && !forceMove) return;
  // In a window of 700 scrolled to 300, item 10 with rows of 100 ends at 1100, past the edge at
  // 1000, so the list moves to 400. An item fully in sight causes no movement.
  float from = Start(node.DataId), to = Start(node.DataId + 1), scrolled = Scrolled(), window = Along(maskSize);
  if (from < scrolled) MoveTo(from);
  else if (to > scrolled + window) MoveTo(to - window);
}

void ScrollListCore::MoveTo(float position) {
  scrollRect->StopMovement();
  move.Kill();
  move = Tween::Value(Scrolled(), position, 0.4f, [this](float value) { SetScrolled(value); }, this).SetEase(Ease::OutQuad);
}

// ---- the entry

Task<> ScrollListCore::EnterAsync(std::vector<Ref<ListNode>> entering) {
  for (auto& node : entering) {
    auto& row = node->Host();
    // Moved aside before the wait below, so the rows aren't seen in place while the panel is still
    // opening.
    row.SetAnchoredPosition(Vec2{maskSize.x, row.AnchoredPosition().y});
    sliding.push_back(&row);
  }
  // The screen's own panel comes first.
  if (Ref panel = GetAbove<ovo::tween::Tween>()) co_await WaitUntil([panel] { return !panel || panel->DidFinish; });
  float delay = 0;
  for (auto& row : sliding) {
    Tween::Property<float>(
      row.Get(), [row = row.Get()] { return row->AnchoredPosition().x; },
      [row = row.Get()](float x) { row->SetAnchoredPosition(Vec2{x, row->AnchoredPosition().y}); }, 0, AnimationTime)
      .SetEase(Ease::OutQuad)
      .SetDelay(delay);
    delay += AnimationDelay;
  }
  // Three rows start at 0, 0.2 and 0.4 seconds and delay ends at 0.6; the wait is 0.6 - 0.2 + 0.4
  // = 0.8, just when the last one arrives.
  if (!sliding.empty()) co_await Delay(delay - AnimationDelay + AnimationTime);
  sliding.clear();
  if (canScroll) enableScroll();
  OnAnimationFinished.Invoke();
}

void ScrollListCore::StopAnimation() {
  entry = {};
  // Ends the slides and sets the rows to x 0, where a vertical list has them; a row stopped
  // halfway would otherwise stay shifted.
  for (auto& row : std::exchange(sliding, {}))
    if (row) {
      Tween::KillAll(*row);
      row->SetAnchoredPosition(Vec2{0, row->AnchoredPosition().y});
    }
}

// ---- the scroll bar

void ScrollListCore::enableScroll() {
  scrollRect->SetEnabled(true);
  if (scrollHandle) scrollHandle->Host().SetActive(true);
  FadeHandle(1, ScrollBarFadeTime);
}

void ScrollListCore::disableScroll(float duration) {
  scrollRect->SetEnabled(false);
  FadeHandle(0, duration);
}

void ScrollListCore::FadeHandle(float alpha, float seconds) {
  if (!scrollHandle) return;
  handleFade.Kill();
  // Starts from the present opacity, so a fade that cuts another short doesn't jump. The handle is
  // switched off only once it has faded out.
  handleFade = Tween::Value(
    scrollHandle->Opacity(), alpha, seconds, [this](float value) { scrollHandle->SetOpacity(value); }, this)
                 .OnComplete([this, alpha] { scrollHandle->Host().SetActive(alpha > 0); });
}
