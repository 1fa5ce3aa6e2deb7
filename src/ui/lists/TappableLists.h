/*
 * Turns taps on nodes into streams, in a form for each kind of listener. The lists attach their
 * handlers in OnStart; a tap then comes out as a plain index, as a selection that tells new picks
 * from repeated ones, or as the tab's own item. The subjects belong to the list, so a subscription
 * outlasts a new MakeList.
 */
#pragma once
// Lists that say what was tapped.
#include "ScrollList.h"

namespace ovo::Component {

class SingleSelectableScrollList : public ScrollList {
  DECLARE_COMPONENT(SingleSelectableScrollList, ScrollList)
  RECORD_END
public:
  Stream<int> OnTapNode() { return selection.OnTapNode; }
  Stream<> OnTapSelectedNode() { return selection.OnTapSelectedNode; }
  void MakeList(DataList<IFlexibleSizeListData> dataList, int startPickupId = 0, float startRectPosition = 0);
  void OnStart() override {
    AddNodeTapEvent([this](int dataId) { selection.Tap(*this, dataId); });
  }

protected:
  // The base is disposed of first, then the selection with its streams.
  void dispose() override {
    ScrollList::dispose();
    selection.Dispose();
  }

private:
  SingleSelection selection;
};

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
    // Completing the subject tells listeners that no more taps will come.
    onTapNodeSubject.Complete();
  }

private:
  Subject<int> onTapNodeSubject;
};

}

namespace ovo {

// A row of tabs. Whoever hears of a tap marks the item as selected and makes the list anew.
class SceneTabScrollList : public ScrollList {
  DECLARE_COMPONENT(SceneTabScrollList, ScrollList)
  RECORD_END
public:
  Stream<ISceneTabListData*> OnSelectTab() { return selectTabSubject; }
  void OnStart() override;
  void OnDestroy() override {
    ScrollList::OnDestroy();
    selectTabSubject.Complete();
  }

private:
  Subject<ISceneTabListData*> selectTabSubject;
};

// Publishes presses on the shared context instead of calling the list, so it needs to know only
// its DataId.
class SceneTabNodeView : public ScrollListNodeBase {
  DECLARE_COMPONENT(SceneTabNodeView, ScrollListNodeBase)
  FIELD(button, Ref<Button>);
  FIELD(label, Ref<Text>);
  FIELD(selectedFrame, Ref<Object>);
  RECORD_END
public:
  void onCreate() override;
  void UpdateData() override;
};

}
