#include "AreaSelectPopup.h"
#include "CharismaBoost.h"
#include "LegendBossLevelList.h"
#include "battle/BattleLoadParameters.h"
#include "battle/LegendStory.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "gacha/AutoSell.h"
#include "net/SceneRequest.h"
#include "player/Recovery.h"
#include "player/StatusViews.h"
#include "ui/widgets/Ticker.h"
#include "units/change/UnitChange.h"

// The button that fights, with its price.
class PreBossBattleButtonView : public Component {
  COMPONENT(PreBossBattleButtonView, Component)
  FIELD(cpText, Ref<Text>);
  FIELD(lockObject, Ref<Object>);
  FIELD(lockedText, Ref<Text>);
  FIELD(freeBattleHover, Ref<Object>);
public:
  FIELD(button, Ref<Button>);
  RECORD_END
  void SetCost(int64_t cp) { RichTextExtension::SetText(*cpText, cp); }
  void SetFree(bool isFree) { freeBattleHover->SetActive(isFree); }
  // A level that is beaten is not fought again; one further up waits for the one below it.
  void ChangeButton(int64_t level, bool isCleared, bool isLocked) {
    Host().SetActive(!isCleared);
    lockObject->SetActive(isLocked);
    button->SetInteractable(!isCleared && !isLocked);
    lockedText->SetText(MessageManager::GetMessage(
      MessageID::LegendBossUnlockCondition, MessageManager::GetMessage(MessageID::LiveStageLockShortageLevel, level - 1)));
  }
};

class PreBossBattleScene : public SceneBase {
  COMPONENT(PreBossBattleScene, SceneBase)
  FIELD(headerTitleText, Ref<Text>);
  FIELD(boss, Ref<StandingIdol>);
  FIELD(bossInfoView, Ref<BattlePanel>);
  FIELD(unitChangeFrame, Ref<UnitChangeFrame>);
  FIELD(battleButtonView, Ref<PreBossBattleButtonView>);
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
    if (!enemy) throw std::runtime_error("nobody to fight");
    headerTitleText->SetText(MessageManager::GetMessage(parameter->IsLegend() ? MessageID::LegendBoss : MessageID::ScoutBattle));
    baseCostCp = CardBattleCostMaster::GetCost(parameter->Type, parameter->IsLegend() ? 0 : enemy->Difficulty);
    battleButtonView->SetFree(parameter->IsFree);
    battleButtonView->SetCost(parameter->IsFree ? 0 : baseCostCp);
    battleButtonView->button->Clicked().Subscribe(*this, [this] { Forget(FightAsync()); });
    bool isCleared = parameter->IsLegend() && enemy->IsCleared(parameter->NextLevel);
    ShowEnemy(*enemy, isCleared, parameter->IsLegend() && enemy->IsLocked(parameter->NextLevel));
    if (parameter->IsLegend()) SetLegend();
    else SetScoutBattle();
    returner->SetBackActionFix([type = parameter->Type] {
      SceneManager::Instance().LoadScene(Scene::BattleStageSelect, std::make_shared<ovo::BattleStageSelectLoadParameter>(type));
    });
    charismaGauge->Initialize();
    co_await unitChangeFrame->InitializeAsync(parameter->Type);
  }

  void ShowEnemy(const CardBattleEnemyMaster& shown, bool isCleared, bool isLocked) {
    auto leader = CardBattleEnemyFormationMaster::GetByPK(shown.EnemyId, 1, 1);
    boss->Show(leader ? CardMaster::GetByPK(leader->CardId) : nullptr);
    bossInfoView->Render(BattlePanelModel(parameter->Type, shown, isCleared));
    battleButtonView->ChangeButton(shown.Level, isCleared, isLocked);
  }

  void SetScoutBattle() {
    autoSellButton->Initialize(true);
    difficultyChangeButton->Host().SetActive(true);
    difficultyChangeButton->Clicked().Subscribe(*this, [this] { Forget(AreaSelectPopup::OpenAsync(enemy->AreaId)); });
    boostPanel->Initialize(!parameter->IsFree, baseCostCp, [this](int64_t cost) { battleButtonView->SetCost(cost); });
  }

  void SetLegend() {
    autoSellButton->Initialize(false);
    legendBossLevelListManager->Host().SetActive(true);
    legendBossLevelListManager->MakeList(
      enemy->AreaId, parameter->NextLevel, [this](auto& level) { ShowEnemy(*level.Enemy, level.IsCleared, level.IsLocked); });
  }

  void OnEntered() override {
    if (parameter->IsLegend()) Forget(PlayLegendStoryAsync(parameter->AreaId, true));
  }

  // ---- the battle

  Task<> FightAsync() {
    if (std::exchange(isStarting, true)) co_return;              // a second press would pay twice
    struct Ready {
      Ref<PreBossBattleScene> self;
      ~Ready() {
        if (self) self->isStarting = false;
      }
    } ready{this};
    while (!parameter->IsFree && GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()) < parameter->Asked().boost * baseCostCp)
      if (!co_await RecoveryCharismaWithItemUseCase::SelectAndUseItemAsync([this] { ShowCharisma(); })) co_return;
    Ticker::Pause quiet;                        // until the battle is over
    auto reply = co_await Ask<NetworkModel::ResCardBattleResult>(parameter->Asked());
    auto battle = std::make_shared<BattleLoadParameter>(std::make_shared<NetworkModel::ResCardBattleResult>(std::move(reply)),
      parameter->Type, parameter->AreaId, parameter->NextLevel, enemy->BgImage, enemy->EnemyId);
    SceneManager::Instance().LoadScene(Scene::Battle, battle);
  }
  void ShowCharisma() {
    charismaGauge->Initialize();
    if (!parameter->IsLegend()) boostPanel->UpdateRate();
  }

  std::optional<std::string> bgmByName() const override { return enemy ? std::optional(enemy->BgMusic) : std::nullopt; }
  std::optional<std::string> backgroundByFileName() const override { return enemy ? std::optional(enemy->BgImage) : std::nullopt; }
  bool hasTriangles() const override { return false; }
  bool hasCover() const override { return parameter && parameter->IsLegend(); }

  std::shared_ptr<PreBossBattleLoadParameter> parameter;
  const CardBattleEnemyMaster* enemy = nullptr;                  // who is fought, whoever is looked at
  int32_t baseCostCp = 0;
  bool isStarting = false;
};
