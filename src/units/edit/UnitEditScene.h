/*
 * Declares the unit editor's scene with its numbered tabs and its flag buttons. Tabs and buttons
 * keep no state of the unit: the scene reads it from the model and tells them what to show. The
 * order of cards and the name live in the widgets until a save, while toggled flags go into the
 * model at once.
 */
#pragma once
// Where the player puts units together: who sings in which group, under which name, and which of them stand for her.
#include "UnitCombos.h"
#include "UnitEditCardSelector.h"
#include "UnitEditLoadParameter.h"
#include "UnitEditModel.h"
#include "events/board/jack/JackTeams.h"
#include "foundation/InputFieldEvent.h"
#include "foundation/NewReturner.h"
#include "ui/widgets/TabListSceneBase.h"

class UnitEditMenuNode : public CircleTabListMenuNode {
  DECLARE_COMPONENT(UnitEditMenuNode, CircleTabListMenuNode)
  FIELD(marks, Ref<Object>);                     // hidden while the tab is picked
  FIELD(appealMark, Ref<Object>);
  FIELD(defenseMark, Ref<Object>);
  RECORD_END
public:
  void SetData(ITabListManager& manager, TabListMenuDataRef data, int index) override;
  void SetActive(bool isActive) override;
  void ShowFlags(const NetworkModel::UserUnitNetworkModel& unit);
};

// A role of the unit on the screen: lit while it is hers.
class UnitEditFlagButton : public Component {
  DECLARE_COMPONENT(UnitEditFlagButton, Component)
  FIELD(flag, NetworkModel::UnitFlag) = NetworkModel::UnitFlag::Appeal;
  // Fills the plate while the flag is set and the icon while it is not; the other of the two is
  // white then.
  FIELD(color, Color);
  FIELD(button, Ref<Button>);
  FIELD(plate, Ref<Panel>);
  FIELD(icon, Ref<Icon>);
  FIELD(name, Ref<Text>);
  FIELD(state, Ref<Text>);
  RECORD_END
public:
  NetworkModel::UnitFlag Flag() const { return flag; }
  Stream<> Clicked() { return button->Clicked(); }
  void Show(bool isOwn);
};

class UnitEditScene : public TabListSceneBase {
  DECLARE_COMPONENT(UnitEditScene, TabListSceneBase)
  FIELD(returner, Ref<NewReturner>);
  FIELD(unitNumber, Ref<Text>);
  FIELD(unitName, Ref<InputFieldEvent>);
  FIELD(flagButtons, std::vector<Ref<UnitEditFlagButton>>);
  FIELD(cardManager, Ref<UnitEditCardManager>);
  FIELD(comboManager, Ref<UnitEditComboManager>);
  FIELD(addUnitButton, Ref<Button>);
  FIELD(autoEditButton, Ref<Button>);
  FIELD(removeAllButton, Ref<Button>);
  FIELD(stageButton, Ref<Button>);
  FIELD(jackButton, Ref<Button>);                // in its place while one fights for a team of the media jack
  FIELD(jackTeam, Ref<JackTeamColors>);
  FIELD(medleyButton, Ref<Button>);
  FIELD(saveButton, Ref<Button>);
  // MakeButtons changes the text where a save also leads back, which is for edit types other than
  // Normal.
  FIELD(saveLabel, Ref<Text>);
  RECORD_END
public:
  void Activate(TabListMenuNode& node) override;
  // With edits pending, a pick has to wait for SaveConfirmAsync, which may still end in a cancel.
  bool LetsPickFollow() const override { return !IsChanged(); }
  // False before LoadAsync has made the model. The card pages ask this too, before they offer a
  // way to another scene.
  bool IsChanged() const { return model && model->CanTappedSaveButton(); }

protected:
  Task<> LoadAsync() override;
  BgmID bgm() const override { return BgmID::None; }
  bool hasCover() const override { return true; }
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupUnitEdit; }

private:
  void MakeButtons();
  void ShowUnit(TabListMenuNode& node);
  void ShowFlags();
  // Returns without waiting for the answer, so `go` may run much later and has to hold by value
  // whatever it needs.
  void LeaveTo(std::function<void()> go, bool hideDontSave = false) { Forget(SaveConfirmAsync(std::move(go), hideDontSave)); }
  void ShowStage();
  Task<> SaveConfirmAsync(std::function<void()> onFinish, bool hideDontSave = false);
  // False if the request failed. A success does not clear the save state; that is left to the
  // caller.
  Task<bool> SaveAsync();
  Task<> SaveAndGoOnAsync();
  Task<> AutoEditAsync();
  Task<> RemoveAllAsync();
  Task<> AddUnitAsync();
  bool isAsking = false;                         // whether to save
  std::shared_ptr<UnitEditLoadParameter> parameter;
  // Empty until LoadAsync, since it is made anew for each load.
  std::optional<UnitEditModel> model;
};
