/*
 * Builds the result screens of a finished battle and steps through them. Loading creates the phase
 * objects, keeps the usable ones in a map by type and hands the same types, in the server's order,
 * to the transition model. From then on a button press moves only the model, and Current() finds
 * the phase that belongs to its position. The phases read the battle before the gains are
 * received, because they need the player's values from before it.
 */
#include "BattleResultPhase.h"
#include "battle/LegendStory.h"
#include "foundation/SceneManager.h"
#include "live/result/Hooks.h"
#include "live/result/ResultGains.h"
#include "map/ReleaseConditionMaster.h"
#include "player/LevelUp.h"

// Leads through the screens that the battle's answer names. A tap shows all of the present one at once.
class BattleResultScene : public SceneBase {
  COMPONENT(BattleResultScene, SceneBase)
  FIELD(phaseParent, Ref<Object>);
  FIELD(frontUiParent, Ref<Object>);
  FIELD(tapArea, Ref<Button>);
  RECORD_END

  Task<> LoadAsync() override {
    battle = BattleLoadParameter::Current();
    CreatePhases();
    ResultGains::Receive(*battle->Response);
    for (auto& [type, phase] : phases) {
      // Hidden while they are prepared; a phase becomes visible in its own show step.
      phase->SetActiveView(false);
      // Awaited one by one, in the order of the map's keys, which need not be the order of
      // showing.
      co_await phase->InitializeAsync();
    }
    front = Layouts::Create(std::string("BattleResult/FrontUI/").append(FrontName()), frontUiParent.Get())->Get<BattleResultFrontBase>();
    front->Initialize(battle, [this](auto command) { Forget(ChangePhaseAsync(command)); });
    tapArea->Clicked().Subscribe(*this, [this] {
      if (auto phase = Current()) Forget(phase->SkipAnimationAsync());
    });
  }

  // Those that there are, and that have something to show.
  void CreatePhases() {
    std::vector<BattleResultUiType> shown;
    for (auto type : BattleResultTransitionModel::Read(battle->Response->transition)) {
      auto name = "BattleResult/Phase/" + std::string(NameOf(type));
      // A type without a layout is passed over and takes no place among the screens.
      if (!Layouts::Has(name)) continue;
      auto object = Layouts::Create(name, phaseParent.Get());
      // Map and list are filled together, so a type the model can stand on has its phase in the
      // map. A phase that declines is destroyed and enters neither.
      if (auto phase = object->Get<BattleResultPhaseBase>(); phase->Read(*battle)) {
        phases[type] = phase;
        shown.push_back(type);
      } else object->Destroy();
    }
    transition = BattleResultTransitionModel(std::move(shown));
  }

  std::string_view FrontName() const {
    switch (battle->BattleType) {
      case BattleStageType::Raid: return "Raid";
      case BattleStageType::DmgraceBattle: return "Dmgrace";
      default: return "BattleStage";
    }
  }

  void OnEntered() override { Forget(ShowFirstPhaseAsync()); }
  Task<> ShowFirstPhaseAsync() {
    // Awaited before the first screen, and only for a won legend battle.
    if (battle->IsWin() && battle->BattleType == BattleStageType::LegendBoss) co_await PlayLegendStoryAsync(battle->AreaId, false);
    co_await ShowPhaseAsync();
    // Loops over a copy, so that a change to the response's list during an await cannot break the
    // iteration.
    for (auto release : std::vector(battle->Response->featureReleases)) {
      if (release.type == static_cast<int64_t>(ReleaseType::Scenario)) continue;       // episodes wait in their list
      co_await Hooks::showFeatureRelease(release);
    }
  }

  // Whatever fails on the way, the player gets the buttons.
  Task<> ShowPhaseAsync() {
    try {
      if (auto phase = Current()) {
        co_await phase->ShowAsync();
        co_await phase->UnskippedShowAsync();
      }
      co_await TellNewLevelAsync();
    } catch (const std::runtime_error& error) { LogError("a result screen stopped: {}", error.what()); }
    // Stands behind the try block, so it is reached after a runtime error as well as after a
    // normal end.
    front->ShowUnderButtons(transition);
  }

  Task<> ChangePhaseAsync(BattleResultUiTypeChangeCommand command) {
    // The old phase must be hidden before the model moves, because Current() already means the
    // next one afterwards.
    co_await WhenAll(front->HideUnderButtonsAsync(), Current()->HideAsync());
    transition.ChangeTransition(command);
    // Only AllSkip goes past this line. It shows the final state without the animations and does
    // not try the level-up message.
    if (command != BattleResultUiTypeChangeCommand::AllSkip) co_return co_await ShowPhaseAsync();
    co_await Current()->SkipShowAsync();
    front->ShowUnderButtons(transition);
  }

  // With the first screen: from there on one may leave.
  Task<> TellNewLevelAsync() {
    auto& gains = battle->Response->acquisition;
    // The flag is set only if there is a level-up to tell, and before the popup opens, so a popup
    // that fails is not tried again.
    if (!gains || !gains->levelUpInfo || std::exchange(didTellNewLevel, true)) co_return;
    co_await LevelUpUseCase::ShowPopupAsync(LevelUpInfoModel(*gains->levelUpInfo));
  }

  BattleResultPhaseBase* Current() const {
    auto phase = phases.find(transition.CurrentTransition());
    return phase == phases.end() ? nullptr : phase->second.Get();
  }

  std::shared_ptr<BattleLoadParameter> battle;
  BattleResultTransitionModel transition;
  std::map<BattleResultUiType, Ref<BattleResultPhaseBase>> phases;
  Ref<BattleResultFrontBase> front;
  bool didTellNewLevel = false;
};
