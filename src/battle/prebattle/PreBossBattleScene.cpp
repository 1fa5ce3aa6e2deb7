#include "AreaSelectPopup.h"
#include "CharismaBoost.h"
#include "ItemBoostGauge.h"
#include "LegendBossLevelList.h"
#include "battle/BattleLoadParameters.h"
#include "battle/LegendStory.h"
#include "events/board/RaidMasters.h"
#include "events/board/raid/RaidHelp.h"
#include "foundation/Busy.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "gacha/AutoSell.h"
#include "net/SceneRequest.h"
#include "net/messages/Raid.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "player/StatusViews.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Ticker.h"
#include "ui/widgets/NumberViews.h"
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
  FIELD(raidBoss, Ref<RawImage>);
  FIELD(bossInfoView, Ref<BattlePanel>);
  FIELD(unitChangeFrame, Ref<UnitChangeFrame>);
  FIELD(battleButtonView, Ref<PreBossBattleButtonView>);
  FIELD(difficultyChangeButton, Ref<Button>);
  FIELD(boostPanel, Ref<PreBossCharismaBoostPanel>);
  FIELD(autoSellButton, Ref<AutoSellButton>);
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(legendBossLevelListManager, Ref<LegendBossLevelListManager>);
  FIELD(returner, Ref<NewReturner>);
  FIELD(raidParts, std::vector<Ref<Object>>);   // seen for a raid boss only, as all of these are
  FIELD(raidRequestButton, Ref<RaidRequestButton>);
  FIELD(raidBoostItemButton, Ref<Button>);
  FIELD(raidEscapeButton, Ref<Button>);
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  FIELD(raidBattleUserCountText, Ref<Text>);
  FIELD(raidBossLimitTimeView, Ref<TimeView>);
  RECORD_END

  Task<> LoadAsync() override {
    parameter = SceneManager::Instance().LoadParameter<PreBossBattleLoadParameter>();
    bool isRaid = parameter && parameter->Type == BattleStageType::Raid;
    for (auto& part : raidParts) part->SetActive(isRaid);
    charismaGauge->Host().SetActive(!isRaid);
    if (isRaid) co_await LoadRaidAsync();
    else LoadStageBattle();
    co_await unitChangeFrame->InitializeAsync(parameter->Type);
  }

  void LoadStageBattle() {
    enemy = parameter ? parameter->Enemy() : nullptr;
    if (!enemy) throw std::runtime_error("nobody to fight");
    bgmName = enemy->BgMusic;
    bgFileName = enemy->BgImage;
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

  // ---- a raid boss

  Task<> LoadRaidAsync() {
    auto boss = SceneManager::Instance().LoadParameter<RaidPreBossBattleLoadParameter>();
    raidBossBattleId = boss ? boss->RaidBossBattleId : 0;
    auto request =
      Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResRaidBattlePreparation>({.raidBossBattleId = raidBossBattleId});
    request->DoRetry = true;
    // Others may have beaten her meanwhile: that is said, and the player stays where she came from.
    request->OnRefusal([](const Orrery::Network::Error& error) { Forget(TellRaidIsOverAsync(error.errorMessage)); });
    auto reply = co_await Ask(request);
    auto party = RaidBossPartyMaster::GetByPK(reply.raidBossPartyId);
    if (!party) throw std::runtime_error("this raid boss is unknown");
    isFree = reply.isFree;
    bgmName = party->BgmSoundName;
    bgFileName = party->BgImageName;
    ShowRaidBoss(reply, *party);
    raidRequestButton->Initialize(raidBossBattleId, reply.requestedType, reply.canRequest, reply.hasFriend);
    raidBoostItemButton->SetInteractable(Player::Instance().GetItemNum(ItemID::RaidBoostItem) > 0);
    raidBoostItemButton->Clicked().Subscribe(*this, [this] { Forget(FightRaidBossWithItemAsync()); });
    raidEscapeButton->Clicked().Subscribe(*this, [this] { Forget(RaidBattleUseCase::EscapeRaidBossAsync(raidBossBattleId)); });
    battleButtonView->button->Clicked().Subscribe(*this, [this] { Forget(FightRaidBossAsync(false)); });
    autoSellButton->Initialize(false);
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
  }

  static Task<> TellRaidIsOverAsync(std::string message) {
    co_await DevuPopupCreator::OkPopupAsync(message);
    auto& scenes = SceneManager::Instance();
    if (scenes.IsCurrentScene(Scene::RaidBossList)) scenes.Reload();           // without her
  }
  void ShowRaidBoss(const NetworkModel::ResRaidBattlePreparation& reply, const RaidBossPartyMaster& party) {
    headerTitleText->SetText(MessageManager::GetMessage(MessageID::RaidEvent));
    boss->Host().SetActive(false);
    raidBoss->Host().SetActive(true);
    ResourceManager::Instance().LoadTexture(*raidBoss, party.GetBossImageFileName());
    BattlePanelModel panel;
    panel.PartyName = party.PartyName;
    panel.PartyLevel = party.BossLevel;
    panel.PartyType = party.PartyType;
    panel.NowHp = reply.nowHp;
    panel.MaxHp = reply.maxHp;
    panel.RaidWinCount = reply.win;
    panel.RaidBossType = party.BossType;
    bossInfoView->Render(panel);
    RichTextExtension::SetText(*raidBattleUserCountText, reply.battleUserCount);
    raidBossLimit = std::make_unique<EndTimeTimer>(reply.limitTime, [this](int64_t seconds) { raidBossLimitTimeView->Render(seconds); });
    raidBossLimit->StartTimer();
    battleButtonView->SetFree(isFree);
    battleButtonView->SetCost(isFree ? 0 : GetValue(ConfigEvent::RaidComsumeCp));
    battleButtonView->ChangeButton(1, false, false);
  }

  Task<> FightRaidBossWithItemAsync() {
    if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::RaidUseItemConfirm), "確認"))
      co_await FightRaidBossAsync(true);
  }
  // The item takes the place of charisma.
  Task<> FightRaidBossAsync(bool useItem) {
    if (isStarting) co_return;
    Busy starting(*this, isStarting);
    if (!isFree && !useItem && !co_await raidGaugePresenter->CheckEnoughCpResourceAsync(GetValue(ConfigEvent::RaidComsumeCp))) co_return;
    Ticker::Pause quiet;
    auto reply = co_await Ask<NetworkModel::ResRaidBattleResult>({.raidBossBattleId = raidBossBattleId, .useRaidBattleItem = useItem});
    if (useItem) Player::Instance().ConsumeItem(static_cast<int64_t>(ItemID::RaidBoostItem), 1);
    auto battle = std::make_shared<RaidBattleLoadParameter>(
      std::make_shared<NetworkModel::ResRaidBattleResult>(std::move(reply)), bgFileName, raidBossBattleId);
    SceneManager::Instance().LoadScene(Scene::Battle, battle, false, false, !battle->IsWin());       // whom one has beaten is gone
  }

  // ---- the battle

  Task<> FightAsync() {
    if (isStarting) co_return;                  // a second press would pay twice
    Busy starting(*this, isStarting);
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

  std::optional<std::string> bgmByName() const override { return bgmName; }
  std::optional<std::string> backgroundByFileName() const override { return bgFileName; }
  bool hasTriangles() const override { return false; }
  bool hasCover() const override { return parameter && parameter->IsLegend(); }

  std::shared_ptr<PreBossBattleLoadParameter> parameter;
  const CardBattleEnemyMaster* enemy = nullptr;                  // who is fought, whoever is looked at
  std::string bgmName, bgFileName;
  int32_t baseCostCp = 0;
  int64_t raidBossBattleId = 0;
  std::unique_ptr<EndTimeTimer> raidBossLimit;
  bool isFree = false, isStarting = false;
};
