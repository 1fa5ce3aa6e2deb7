/*
 * Publishes the taps on a list's nodes, either as they come or filtered through a selection.
 * OnStart links the nodes' tap event to the stream, and dispose completes it after the base has
 * been taken down. The selecting list must also be filled through its own MakeList.
 */
#pragma once
// Lists that tell their taps as streams, by the item's index.
#include "ScrollList.h"

namespace ovo::Component {

class TappableScrollList : public ScrollList {
  DECLARE_COMPONENT(TappableScrollList, ScrollList)
  RECORD_END
public:
  Stream<int> OnTapNode() { return onTapNodeSubject; }
  void OnStart() override {
    AddNodeTapEvent([this](int dataId) { onTapNodeSubject.Publish(dataId); });
  }

protected:
  void dispose() override {
    ScrollList::dispose();
    onTapNodeSubject.Complete();
  }

private:
  Subject<int> onTapNodeSubject;
};

// One item is always selected.
class SingleSelectableScrollList : public ScrollList {
  DECLARE_COMPONENT(SingleSelectableScrollList, ScrollList)
  RECORD_END
public:
  Stream<int> OnTapNode() { return selection.OnTapNode; }              // newly selected
  Stream<> OnTapSelectedNode() { return selection.OnTapSelectedNode; }
  // Hides the base's MakeList, which isn't virtual: called through a ScrollList reference, the
  // base's runs and no selection is prepared.
  void MakeList(DataList<IFlexibleSizeListData> dataList, int startPickupId = 0, float startRectPosition = 0);
  void OnStart() override {
    AddNodeTapEvent([this](int dataId) { selection.Tap(*this, dataId); });
  }

protected:
  void dispose() override {
    ScrollList::dispose();
    selection.Dispose();
  }

private:
  SingleSelection selection;
};

}
