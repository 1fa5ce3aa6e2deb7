#pragma once
// Items as a grid of equal cells that scrolls by rows. In a horizontal grid a row is what stands in one column.
#include "VirtualList.h"

class GridScrollList : public VirtualList {
  DECLARE_COMPONENT(GridScrollList, VirtualList)
protected:
  FIELD(spacing, Vec2);
  FIELD(doNodeEnterAnimation, bool) = false;
  FIELD(nodeAnimeIntervalSec, float) = 0.02f;          // between the cells of a row
  FIELD(nodeAnimeRowIntervalSec, float) = 0.03f;
  RECORD_END
public:
  void MakeList(DataList<IListData> dataList, int startPickupId = 0);
  // The same, and again from there whenever the window has another size.
  void MakeListLayoutGroup(DataList<IListData> dataList, int startPickupId = 0);
  int ConstraintCount() const { return constraintCount; }      // cells in a row

protected:
  Vec2 PlaceOf(int index) const override;
  void OnScrolled() override;
  void OnViewResized() override;

private:
  float Across(Vec2 v) const { return IsHorizontal() ? v.y : v.x; }
  Vec2 OneCellSpace() const { return nodeBase->Host().SizeDelta() + spacing; }
  void ShowRows();
  void playNodeAnimation();

  int constraintCount = 1;
  int rowCount = 0;                                    // whole rows that fit into the window
  int firstRow = 0;
  std::optional<int> remakeFrom;
};

class SingleSelectableGridScrollList : public GridScrollList {
  DECLARE_COMPONENT(SingleSelectableGridScrollList, GridScrollList)
  RECORD_END
public:
  Stream<int> OnTapNode() { return selection.OnTapNode; }
  Stream<> OnTapSelectedNode() { return selection.OnTapSelectedNode; }
  void MakeList(DataList<IListData> dataList, int startPickupId = 0);
  void OnStart() override {
    AddNodeTapEvent([this](int dataId) { selection.Tap(*this, dataId); });
  }

protected:
  void dispose() override {
    GridScrollList::dispose();
    selection.Dispose();
  }

private:
  SingleSelection selection;
};
