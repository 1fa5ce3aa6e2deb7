// The bosses of a raid, whom many fight together until their time is up.
#include "BattlePreparation.h"
#include "ItemBoostGauge.h"
#include "battle/BattleLoadParameters.h"
#include "events/board/RaidMasters.h"
#include "events/board/raid/RaidHelp.h"
#include "foundation/Busy.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "net/messages/Raid.h"
#include "player/Player.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/NumberViews.h"
#include "ui/widgets/Ticker.h"

// Asks the server about the boss, shows her state, and starts the fight either for charisma or for
// an item. Both fight buttons end in FightRaidBossAsync, which uses the id, image names and free
// flag kept from loading.
class RaidBattlePreparation : public BattlePreparation {
  COMPONENT(RaidBattlePreparation, BattlePreparation)
  FIELD(raidBoss, Ref<RawImage>);
  FIELD(raidRequestButton, Ref<RaidRequestButton>);
  FIELD(raidBoostItemButton, Ref<Button>);
  FIELD(raidEscapeButton, Ref<Button>);
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  FIELD(raidBattleUserCountText, Ref<Text>);
  FIELD(raidBossLimitTimeView, Ref<TimeView>);
  RECORD_END

  Task<> LoadAsync() override {
    auto boss = SceneManager::Instance().LoadParameter<RaidPreBossBattleLoadParameter>();
    // Without a parameter the id is 0, and the request is still sent with it.
    raidBossBattleId = boss ? boss->RaidBossBattleId : 0;
    auto request =
      Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResRaidBattlePreparation>({.raidBossBattleId = raidBossBattleId});
    request->DoRetry = true;
    // Others may have beaten her meanwhile: that is said, and the player stays where she came from.
    request->OnRefusal([](const Orrery::Network::Error& error) { Forget(TellRaidIsOverAsync(error.errorMessage)); });
    auto reply = co_await Ask(request);
    auto party = RaidBossPartyMaster::GetByPK(reply.raidBossPartyId);
    if (!party) throw std::runtime_error("this raid boss is unknown");
    // Must be set before ShowRaidBoss, which reads it for the price on the button.
    isFree = reply.isFree;
    BgmName = party->BgmSoundName;
    BgFileName = party->BgImageName;
    // Kept because the battle scene needs the picture later, when the party is no longer at hand.
    bossImageName = party->GetBossImageFileName();
    ShowRaidBoss(reply, *party);
    raidRequestButton->Initialize(raidBossBattleId, reply.requestedType, reply.canRequest, reply.hasFriend);
    // Without the item the button cannot be pressed, so the way that consumes one starts from a
    // count above 0.
    raidBoostItemButton->SetInteractable(Player::Instance().GetItemNum(ItemID::RaidBoostItem) > 0);
    raidBoostItemButton->Clicked().Subscribe(*this, [this] { Forget(FightRaidBossWithItemAsync()); });
    raidEscapeButton->Clicked().Subscribe(*this, [this] { Forget(RaidBattleUseCase::EscapeRaidBossAsync(raidBossBattleId)); });
    battleButtonView->button->Clicked().Subscribe(*this, [this] { Forget(FightRaidBossAsync(false)); });
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
  }

  // Static, and with its own copy of the message: the refusal callback returns at once while the
  // popup is still open, so neither the error nor this component may be relied on.
  static Task<> TellRaidIsOverAsync(std::string message) {
    co_await DevuPopupCreator::OkPopupAsync(message);
    auto& scenes = SceneManager::Instance();
    if (scenes.IsCurrentScene(Scene::RaidBossList)) scenes.Reload();           // without her
  }
  void ShowRaidBoss(const NetworkModel::ResRaidBattlePreparation& reply, const RaidBossPartyMaster& party) {
    headerTitleText->SetText(MessageManager::GetMessage(MessageID::RaidEvent));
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
    // The callback captures this object, so the timer is held as a member and goes when the object
    // goes.
    raidBossLimit = std::make_unique<EndTimeTimer>(reply.limitTime, [this](int64_t seconds) { raidBossLimitTimeView->Render(seconds); });
    raidBossLimit->StartTimer();
    battleButtonView->SetFree(isFree);
    // The same configured value is demanded in FightRaidBossAsync. Change both together, or the
    // price shown and the price checked will differ.
    battleButtonView->SetCost(isFree ? 0 : GetValue(ConfigEvent::RaidComsumeCp));
    battleButtonView->ChangeButton(1);
  }

  Task<> FightRaidBossWithItemAsync() {
    // A refusal ends here, before anything is sent or consumed.
    if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::RaidUseItemConfirm), "確認"))
      co_await FightRaidBossAsync(true);
  }
  // The item takes the place of charisma.
  Task<> FightRaidBossAsync(bool useItem) {
    // Both fight buttons share this flag, so a tap on either is ignored while a fight is already
    // being started.
    if (isStarting) co_return;
    Busy starting(*this, isStarting);
    // The order of the conditions matters: a free fight or one with the item never opens the offer
    // to refill. Whoever declines the offer leaves before the request is sent.
    if (!isFree && !useItem && !co_await raidGaugePresenter->CheckEnoughCpResourceAsync(GetValue(ConfigEvent::RaidComsumeCp))) co_return;
    Ticker::Pause quiet;
    auto reply = co_await Ask<NetworkModel::ResRaidBattleResult>({.raidBossBattleId = raidBossBattleId, .useRaidBattleItem = useItem});
    // The local count is lowered only once the reply is here, so a request that fails with an
    // exception leaves it as it was.
    if (useItem) Player::Instance().ConsumeItem(static_cast<int64_t>(ItemID::RaidBoostItem), 1);
    auto battle = std::make_shared<RaidBattleLoadParameter>(
      std::make_shared<NetworkModel::ResRaidBattleResult>(std::move(reply)), BgFileName, raidBossBattleId);
    battle->BossImageName = bossImageName;
    // After a win the way back to this scene is left out. After a defeat it stays, so that the
    // player can return to the same boss.
    SceneManager::Instance().LoadScene(Scene::Battle, battle, {.includeBack = !battle->IsWin()});       // whom one has beaten is gone
  }

  int64_t raidBossBattleId = 0;
  std::string bossImageName;
  std::unique_ptr<EndTimeTimer> raidBossLimit;
  bool isFree = false;
};
