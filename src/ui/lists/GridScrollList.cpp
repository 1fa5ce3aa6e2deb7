/*
 * Works out how many cells fit across the window and how many rows along it, then shows only the
 * rows near the scroll position. MakeList sets the length and the starting position; scrolling and
 * resizing come back to ShowRows, which chooses the range of items. MakeListLayoutGroup also
 * remembers its start, so that a resize builds the list anew.
 */
#include "GridScrollList.h"

void GridScrollList::MakeList(DataList<IListData> dataList, int startPickupId) {
  remakeFrom.reset();
  if (!Begin(std::move(dataList))) return;
  auto view = scrollRect->Viewport().Size(), cell = OneCellSpace();
  auto [leading, trailing] = IsHorizontal() ? std::pair{padding.left, padding.right} : std::pair{padding.top, padding.bottom};
  float across = IsHorizontal() ? padding.top + padding.bottom : padding.left + padding.right;
  // One spacing is added because the last cell needs no gap after it: 320 wide without padding,
  // cells of 100 and gaps of 10 give 330 / 110 = 3.
  constraintCount = std::max(1, static_cast<int>((Across(view) - across + Across(spacing)) / Across(cell)));
  rowCount = static_cast<int>(Along(view) / Along(cell));
  int lastRow = (listData.Count() - 1) / constraintCount, startRow = std::clamp(startPickupId, 0, listData.Count() - 1) / constraintCount;
  float length = leading + trailing + Along(cell) * static_cast<float>(lastRow + 1), mask = Along(view);
  bool canScroll = mask < length;
  SetContentLength(length);
  // A start among the last rows that fit goes to the very end: with rows 0 to 9 and 4 fitting, row
  // 7 scrolls to the end, while row 5 comes to the top.
  SetRectPosition(!canScroll || startRow == 0 ? 0
      : lastRow - startRow < rowCount         ? length - mask
                                              : std::min(Along(cell) * static_cast<float>(startRow), length - mask));
  ShowRows();
  if (doNodeEnterAnimation) playNodeAnimation();
  scrollRect->SetEnabled(canScroll);
  if (canScroll)
    ShowHandle(doNodeEnterAnimation
        ? nodeAnimeRowIntervalSec * static_cast<float>(rowCount + 1) + nodeAnimeIntervalSec * static_cast<float>(constraintCount - 1)
        : 0);
}

void GridScrollList::MakeListLayoutGroup(DataList<IListData> dataList, int startPickupId) {
  MakeList(std::move(dataList), startPickupId);
  // Set last, because MakeList clears it.
  remakeFrom = startPickupId;
}

void GridScrollList::OnViewResized() {
  if (remakeFrom) return MakeListLayoutGroup(listData, *remakeFrom);
  rowCount = static_cast<int>(MaskSize() / Along(OneCellSpace()));
  ShowRows();
}

Vec2 GridScrollList::PlaceOf(int index) const {
  auto cell = OneCellSpace();
  auto at = Vec2(IsHorizontal() ? Vec2{static_cast<float>(index / constraintCount), static_cast<float>(index % constraintCount)}
                                : Vec2{static_cast<float>(index % constraintCount), static_cast<float>(index / constraintCount)}) *
    cell;
  return {padding.left + at.x, -padding.top - at.y};
}

// The window moves by whole rows, and only when the finger has gone a little further than one.
void GridScrollList::OnScrolled() {
  float leading = IsHorizontal() ? padding.left : padding.top, row = Along(OneCellSpace());
  float moved = RectPosition() - row * static_cast<float>(firstRow);
  // With padding 10, rows of 100 and firstRow 2, new rows are chosen below 190 and above 310.
  if (moved < -leading || moved > leading + row) ShowRows();
}

void GridScrollList::ShowRows() {
  float leading = IsHorizontal() ? padding.left : padding.top, row = Along(OneCellSpace());
  firstRow = static_cast<int>(std::floor(RectPosition() / row));
  int before = std::max(1, static_cast<int>(std::ceil(2 * leading / row)));     // seen through the padding
  int end = listData.Count() - 1;
  // With 3 cells in a row, firstRow 2, 4 rows fitting and 1 before, this asks for items 3 to 23,
  // rows 1 to 7, cut to what the list holds.
  ShowItems(std::clamp(constraintCount * (firstRow - before), 0, end), std::clamp(constraintCount * (firstRow + rowCount + 2) - 1, 0, end));
}

void GridScrollList::playNodeAnimation() {
  for (int i = 0; i < static_cast<int>(NodeList().size()); ++i) {
    auto& node = *NodeList()[i];
    // Counted from the first shown node, not from the data: with 3 cells in a row and the default
    // times, node 4 waits 0.03 + 0.02 = 0.05 seconds.
    node.SetDelaySec(
      nodeAnimeRowIntervalSec * static_cast<float>(i / constraintCount) + nodeAnimeIntervalSec * static_cast<float>(i % constraintCount));
    node.PlayInAnimation();
  }
}

void SingleSelectableGridScrollList::MakeList(DataList<IListData> dataList, int startPickupId) {
  // The selection needs the list first, as the next line gives it away; its answer is where the
  // grid starts.
  startPickupId = SingleSelection::Begin(dataList, startPickupId);
  GridScrollList::MakeList(std::move(dataList), startPickupId);
}

DEFINE_COMPONENT(GridScrollList)
DEFINE_COMPONENT(SingleSelectableGridScrollList)
