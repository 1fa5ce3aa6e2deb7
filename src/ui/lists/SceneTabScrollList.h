#pragma once
// A row of as many tabs as there are things to show.
#include "ScrollList.h"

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
