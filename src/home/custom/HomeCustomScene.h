/*
 * Declares the scene and the nodes of its lists. A node takes its picture in ChangeData and its
 * mark in UpdateData, so a mark can be redrawn without loading the picture again. The scene keeps
 * the choices in model, and its private methods reach them through Info().
 */
#pragma once
// Where the player chooses what her home screen shows: an idol before a background, or an illustration. It counts once it is decided.
#include "HomeCustomPreview.h"
#include "cards/CardIcon.h"
#include "engine/scene/ui/Button.h"
#include "foundation/SceneBase.h"
#include "ui/lists/GridScrollList.h"

namespace ovo::Home {

class HomeCustomCardSelectListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(HomeCustomCardSelectListNode, ScrollListNodeBase)
  FIELD(selectedMark, Ref<Object>);
  FIELD(cardIcon, Ref<CardIcon>);
  RECORD_END
public:
  void ChangeData(int dataId, IListData& data) override;
  void UpdateData() override { selectedMark->SetActive(data()->IsSelected); }
};

class HomeCustomBackgroundSelectListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(HomeCustomBackgroundSelectListNode, ScrollListNodeBase)
  FIELD(selectedMark, Ref<Object>);
  FIELD(backgroundImage, Ref<RawImage>);
  RECORD_END
public:
  void ChangeData(int dataId, IListData& data) override;
  void UpdateData() override { selectedMark->SetActive(data()->IsSelected); }
};

class HomeCustomScene : public SceneBase {
  DECLARE_COMPONENT(HomeCustomScene, SceneBase)
  FIELD(typeTabs, std::vector<Ref<Toggle>>);     // the idol, the illustration
  // In the order of typeTabs: the page at the chosen tab's index is shown and the others are
  // hidden.
  FIELD(typePages, std::vector<Ref<Object>>);
  FIELD(imageTabs, std::vector<Ref<Toggle>>);    // of the idol: her cards, the backgrounds
  FIELD(imagePages, std::vector<Ref<Object>>);
  FIELD(preview, Ref<HomeCustomPreview>);
  FIELD(cardSelectList, Ref<GridScrollList>);
  FIELD(backgroundSelectList, Ref<GridScrollList>);
  FIELD(illustSelectList, Ref<GridScrollList>);
  FIELD(coverToggle, Ref<Toggle>);
  FIELD(speechToggle, Ref<Toggle>);
  FIELD(idolChangeButton, Ref<Button>);
  FIELD(decideButton, Ref<Button>);
  RECORD_END

protected:
  Task<> LoadAsync() override;
  bool hasCover() const override { return true; }

private:
  // Valid only after LoadAsync has filled model and found BackgroundInfo in it; before that there
  // is nothing to dereference.
  CustomBackgroundInfoModel& Info() { return *model->BackgroundInfo; }
  void SetUpTabs();
  void SetUpLists();
  void Render();
  void ShowCardsOf(int32_t characterId);
  Task<> ChangeIdolAsync();
  Task<> DecideAsync();
  // Empty until LoadAsync has its answer, then kept for as long as the scene.
  std::optional<HomeCustomModel> model;
};

}
