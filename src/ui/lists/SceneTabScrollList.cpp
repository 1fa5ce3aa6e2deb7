/*
 * Carries a press on a tab to the list's listeners: the node publishes its DataId on the shared
 * context, and the list looks up the item and passes that on.
 */
#include "SceneTabScrollList.h"

namespace ovo {

void SceneTabScrollList::OnStart() {
  context().OnUpdateData.Subscribe(*this, [this](int dataId) {
    if (listData.Has(dataId))
      if (auto tab = dynamic_cast<ISceneTabListData*>(&listData[dataId])) selectTabSubject.Publish(tab);
  });
}

void SceneTabNodeView::onCreate() {
  button->Clicked().Subscribe(*this, [this] { Context->OnUpdateData.Publish(DataId); });
}

void SceneTabNodeView::UpdateData() {
  auto tab = Data<ISceneTabListData>();
  if (!tab) return;
  label->SetText(tab->ButtonLabel());
  // The selected tab can't be pressed, so it isn't published a second time.
  button->SetInteractable(!tab->IsSelected);
  selectedFrame->SetActive(tab->IsSelected);
}

}

DEFINE_COMPONENT(ovo::SceneTabScrollList)
DEFINE_COMPONENT(ovo::SceneTabNodeView)
