#pragma once
// The screens after a battle. The server says which of them come, and in which order. Each is a template that says by its name
// whose it is, with a presenter that does the rest:
//
//   <template name="BattleResult/Phase/RaidPoint" anchor="stretch"> … <RaidResultEventPointPresenter …/></template>
//
// What lies in front of them, with the ways on, is "BattleResult/FrontUI/" and the kind of battle.
#include "battle/BattleLoadParameters.h"
#include "engine/scene/ui/Button.h"
#include "live/result/LiveResultPhase.h"

ENUMERATION(BattleResultUiTypeChangeCommand, int32_t, None = 0, GoNext = 1, GoBack = 2, AllSkip = 3)

// Where the player is among them.
class BattleResultTransitionModel {
public:
  // What the server names, without what is unknown, and everything once.
  static std::vector<BattleResultUiType> Read(const std::vector<BattleResultUiType>& told);
  explicit BattleResultTransitionModel(std::vector<BattleResultUiType> types = {}) : list(std::move(types)) {}
  void ChangeTransition(BattleResultUiTypeChangeCommand command);
  BattleResultUiType CurrentTransition() const { return list.empty() ? BattleResultUiType::None : list[index]; }
  bool IsCurrentFirstTransition() const { return index == 0; }
  bool IsCurrentLastTransition() const { return index + 1 >= list.size(); }

private:
  std::vector<BattleResultUiType> list;
  size_t index = 0;
};

class BattleResultPhaseBase : public ResultPhaseBase {
  ABSTRACT_COMPONENT(BattleResultPhaseBase, ResultPhaseBase)
  RECORD_END
public:
  // Before the gains are the player's. False: the battle has nothing for this screen.
  virtual bool Read(const BattleLoadParameter& battle) = 0;
  virtual Task<> InitializeAsync() { return {}; }              // afterwards, before the first screen is seen
};

// Only the buttons that lead on from the present screen are there. After one press none of them answers until the next stands.
class BattleResultFrontBase : public Component {
  ABSTRACT_COMPONENT(BattleResultFrontBase, Component)
protected:
  FIELD(underButtons, Ref<CanvasGroup>);
  FIELD(mypageButton, Ref<Button>);
  FIELD(okButton, OptionalRef<Button>);         // these three: where the player may leaf through the screens
  FIELD(backButton, OptionalRef<Button>);
  FIELD(skipButton, OptionalRef<Button>);
  RECORD_END
public:
  using Command = BattleResultUiTypeChangeCommand;
  virtual void Initialize(std::shared_ptr<BattleLoadParameter> newBattle, std::function<void(Command)> onCommand);
  void ShowUnderButtons(const BattleResultTransitionModel& transition);
  Task<> HideUnderButtonsAsync();

protected:
  virtual void ShowButtons(const BattleResultTransitionModel& transition) = 0;
  virtual void LeadHome();
  static void Show(const Ref<Button>& button, bool isShown) { button->Host().SetActive(isShown); }
  std::shared_ptr<BattleLoadParameter> battle;
};
