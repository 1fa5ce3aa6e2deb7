/*
 * Sets up the scene before a boss battle by choosing between two preparations, one for raids and
 * one for stages, and showing the parts of the chosen one. Loading, entering and the questions
 * about music, background and cover are then passed on to it.
 */
#include "BattlePreparation.h"
#include "battle/BattleLoadParameters.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "units/change/UnitChange.h"

class PreBossBattleScene : public SceneBase {
  COMPONENT(PreBossBattleScene, SceneBase)
  FIELD(stageBattle, Ref<BattlePreparation>);
  FIELD(raidBattle, Ref<BattlePreparation>);
  FIELD(unitChangeFrame, Ref<UnitChangeFrame>);
  RECORD_END

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<PreBossBattleLoadParameter>();
    if (!parameter) throw std::runtime_error("nobody to fight");
    bool isRaid = parameter->Type == BattleStageType::Raid;
    stageBattle->ShowParts(!isRaid);
    raidBattle->ShowParts(isRaid);
    // The overrides below go through this reference, so it must be set before they are asked. The
    // names they return are filled in by the preparation's own loading.
    battle = isRaid ? raidBattle : stageBattle;
    co_await battle->LoadAsync();
    co_await unitChangeFrame->InitializeAsync(parameter->Type);
  }
  void OnEntered() override { battle->OnEntered(); }

  std::optional<std::string> bgmByName() const override { return battle->BgmName; }
  std::optional<std::string> backgroundByFileName() const override { return battle->BgFileName; }
  bool hasTriangles() const override { return false; }
  bool hasCover() const override { return battle->HasCover(); }

  Ref<BattlePreparation> battle;
};
