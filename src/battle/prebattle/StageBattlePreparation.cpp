// The bosses of the battle stages: those of a scout battle, and legends.
#include "AreaSelectPopup.h"
#include "BattlePreparation.h"
#include "CharismaBoost.h"
#include "LegendBossLevelList.h"
#include "battle/BattleLoadParameters.h"
#include "battle/LegendStory.h"
#include "foundation/Busy.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "gacha/AutoSell.h"
#include "net/SceneRequest.h"
#include "player/Recovery.h"
#include "player/StatusViews.h"
#include "ui/widgets/Ticker.h"

// Prepares a battle against the enemy named by the load parameter. Scout battles get a boost and a
// choice of area, legends a list of levels. What is asked of the server comes from the parameter,
// so the boost counts both in the charisma check and in the request.
class StageBattlePreparation : public BattlePreparation {
  COMPONENT(StageBattlePreparation, BattlePreparation)
  FIELD(boss, Ref<StandingIdol>);
  FIELD(difficultyChangeButton, Ref<Button>);
  FIELD(boostPanel, Ref<PreBossCharismaBoostPanel>);
  FIELD(autoSellButton, Ref<AutoSellButton>);
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(legendBossLevelListManager, Ref<LegendBossLevelListManager>);
  FIELD(returner, Ref<NewReturner>);
  RECORD_END

  Task<> LoadAsync() override {
    parameter = SceneManager::Instance().LoadParameter<PreBossBattleLoadParameter>();
    enemy = parameter ? parameter->Enemy() : nullptr;
    // Covers a missing parameter as well as one whose enemy is not found; the code below uses both
    // without further checks.
    if (!enemy) throw std::runtime_error("nobody to fight");
    BgmName = enemy->BgMusic;
    BgFileName = enemy->BgImage;
    headerTitleText->SetText(MessageManager::GetMessage(parameter->IsLegend() ? MessageID::LegendBoss : MessageID::ScoutBattle));
    // A legend's cost is looked up with difficulty 0, whatever its enemy's own difficulty says.
    baseCostCp = CardBattleCostMaster::GetCost(parameter->Type, parameter->IsLegend() ? 0 : enemy->Difficulty);
    battleButtonView->SetFree(parameter->IsFree);
    battleButtonView->SetCost(parameter->IsFree ? 0 : baseCostCp);
    battleButtonView->button->Clicked().Subscribe(*this, [this] { Forget(FightAsync()); });
    // Cleared and locked exist for legends alone. In a scout battle both stay false, so the button
    // is never changed by them.
    bool isCleared = parameter->IsLegend() && enemy->IsCleared(parameter->NextLevel);
    ShowEnemy(*enemy, isCleared, parameter->IsLegend() && enemy->IsLocked(parameter->NextLevel));
    if (parameter->IsLegend()) SetLegend();
    else SetScoutBattle();
    // The action captures just the type by value and so does not depend on this object.
    returner->SetBackActionFix([type = parameter->Type] {
      SceneManager::Instance().LoadScene(Scene::BattleStageSelect, std::make_shared<ovo::BattleStageSelectLoadParameter>(type));
    });
    charismaGauge->Initialize();
    // Nothing here waits, so this is a plain function that returns an empty task, not a coroutine.
    return {};
  }

  void ShowEnemy(const CardBattleEnemyMaster& shown, bool isCleared, bool isLocked) {
    // The card in formation place 1, 1 stands for the enemy. Without such a row the figure is
    // given null.
    auto leader = CardBattleEnemyFormationMaster::GetByPK(shown.EnemyId, 1, 1);
    boss->Show(leader ? CardMaster::GetByPK(leader->CardId) : nullptr);
    bossInfoView->Render(BattlePanelModel(parameter->Type, shown, isCleared));
    battleButtonView->ChangeButton(shown.Level, isCleared, isLocked);
  }

  void SetScoutBattle() {
    autoSellButton->Initialize(true);
    difficultyChangeButton->Host().SetActive(true);
    difficultyChangeButton->Clicked().Subscribe(*this, [this] { Forget(AreaSelectPopup::OpenAsync(enemy->AreaId)); });
    // A free battle cannot be boosted. Otherwise the callback keeps the price on the fight button
    // in step with the chosen boost.
    boostPanel->Initialize(!parameter->IsFree, baseCostCp, [this](int64_t cost) { battleButtonView->SetCost(cost); });
  }

  void SetLegend() {
    autoSellButton->Initialize(false);
    legendBossLevelListManager->Host().SetActive(true);
    // Tapping a level redraws the boss, panel and button, but leaves the enemy member and the
    // parameter alone.
    legendBossLevelListManager->MakeList(
      enemy->AreaId, parameter->NextLevel, [this](auto& level) { ShowEnemy(*level.Enemy, level.IsCleared, level.IsLocked); });
  }

  void OnEntered() override {
    // Not awaited, so entering the scene does not wait for the story to end.
    if (parameter->IsLegend()) Forget(PlayLegendStoryAsync(parameter->AreaId, true));
  }

  bool HasCover() const override { return parameter->IsLegend(); }

  Task<> FightAsync() {
    if (isStarting) co_return;
    Busy starting(*this, isStarting);
    // The price is the base cost times the boost: 20 at a boost of 3 needs 60. Charisma and boost
    // are both read again after each item, so the loop ends when enough is there or the player
    // declines.
    while (!parameter->IsFree && GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()) < parameter->Asked().boost * baseCostCp)
      if (!co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([this] { ShowCharisma(); })) co_return;
    Ticker::Pause quiet;                        // until the battle is over
    // Asked anew after the loop, so the request carries the boost as it stands now.
    auto reply = co_await Ask<NetworkModel::ResCardBattleResult>(parameter->Asked());
    auto battle = std::make_shared<BattleLoadParameter>(std::make_shared<NetworkModel::ResCardBattleResult>(std::move(reply)),
      parameter->Type, parameter->AreaId, parameter->NextLevel, enemy->BgImage, enemy->EnemyId);
    SceneManager::Instance().LoadScene(Scene::Battle, battle);
  }
  void ShowCharisma() {
    charismaGauge->Initialize();
    // The boost panel is initialized for scout battles only, so a legend must not touch it.
    if (!parameter->IsLegend()) boostPanel->UpdateRate();
  }

  std::shared_ptr<PreBossBattleLoadParameter> parameter;
  const CardBattleEnemyMaster* enemy = nullptr;                  // who is fought, whoever is looked at
  int32_t baseCostCp = 0;
};
