// Whom the race sets against the player next: a rival, or now and then a rare guest, whom one may also let go.
#include "DmgraceBattle.h"
#include "battle/BattlePanel.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "device/characters/StandingIdol.h"
#include "events/core/EventDataStore.h"
#include "foundation/Busy.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "gacha/AutoSell.h"
#include "net/SceneRequest.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "shop/MoveToShop.h"
#include "storage/SystemConfigMaster.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/Ticker.h"
#include "units/change/UnitChange.h"

namespace ovo::Event {

constexpr auto RaceBoostItem = ItemID::DmgracePointBoost;

class DamageRankingPanel : public Engine::Component {
  COMPONENT(DamageRankingPanel, Engine::Component)
  FIELD(damage, Ref<Text>);
  FIELD(rank, Ref<Text>);
  FIELD(rankinTime, Ref<Text>);
  RECORD_END
public:
  // Only against a rare guest, and once she has been fought.
  void Initialize(const NetworkModel::ResDmgracePrebattle& reply) {
    // The place may be missing even against a rare guest; then the panel is hidden and its texts
    // stay untouched, as there is nothing to read them from.
    Host().SetActive(reply.isRareBoss && reply.damageRank);
    if (!reply.damageRank) return;
    RichTextExtension::SetText(*damage, int64_t{reply.damageRank->damage}, {.hasComma = true});
    RichTextExtension::SetText(*rank, int64_t{reply.damageRank->rank});
    rankinTime->SetText(TimeUtility::GetLastLoginTimeString(reply.damageRank->rankinTime));
  }
};

// Asks once for the next opponent, keeps the answer in model and draws the screen from it. Both
// battle buttons lead to FightAsync and differ just in the boost. A fight is decided by a second
// request, whose answer goes along to the battle scene.
class DmgracePreBattleScene : public SceneBase {
  COMPONENT(DmgracePreBattleScene, SceneBase)
  FIELD(enemyImage, Ref<StandingIdol>);
  FIELD(subHeader, Ref<Object>);                // these five: of a rare guest
  FIELD(boostAttention, Ref<Text>);
  FIELD(boostItemIcon, Ref<ItemIcon>);
  FIELD(startBattleWithBoostButton, Ref<Button>);
  FIELD(escapeRareBossButton, Ref<Button>);
  FIELD(attentionMessage, Ref<Text>);           // its parent is the plate
  FIELD(startBattleButton, Ref<Button>);
  FIELD(cpTexts, std::vector<Ref<Text>>);
  FIELD(damageRankingPanel, Ref<DamageRankingPanel>);
  FIELD(battlePanel, Ref<BattlePanel>);
  FIELD(unitChangeFrame, Ref<UnitChangeFrame>);
  FIELD(gaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  FIELD(autoSellButton, Ref<AutoSellButton>);
  FIELD(returner, Ref<NewReturner>);
  RECORD_END

  Task<> LoadAsync() override {
    // Comes first because Render reads the model, and so do the music and background names further
    // down.
    model = co_await Ask<NetworkModel::ResDmgracePrebattle>();
    Render();
    startBattleButton->Clicked().Subscribe(*this, [this] { Forget(FightAsync(false)); });
    startBattleWithBoostButton->Clicked().Subscribe(*this, [this] { Forget(FightAsync(true)); });
    escapeRareBossButton->Clicked().Subscribe(*this, [this] { Forget(EscapeAsync()); });
    // Going back uses the same way out as letting a guest go, so both end at the top of the race.
    returner->SetBackActionFix(BackToTop);
    autoSellButton->Initialize(true);
    co_await unitChangeFrame->InitializeAsync(BattleStageType::DmgraceBattle);
    co_await gaugePresenter->InitializeAsync(RaceBoostItem);
  }

  void Render() {
    // The answer names a picture file and no card, so the cards are searched for one with that
    // file name. When none matches, the picture is shown by its name alone.
    auto card = CardMaster::Find([this](auto& card) { return card.GetStandUpIllustFileName() == model.enemyImage; });
    if (card) enemyImage->Show(card);           // who is known from a card can also blink
    else enemyImage->Show(model.enemyImage);
    subHeader->SetActive(model.isRareBoss);
    escapeRareBossButton->Host().SetActive(model.isRareBoss);
    startBattleWithBoostButton->Host().SetActive(model.isRareBoss);
    boostAttention->Host().Parent()->SetActive(model.isRareBoss);
    auto item = ItemMaster::GetByPK(static_cast<int64_t>(RaceBoostItem));
    // Padded to three digits: an effect of 50 reads 050. Without a row for the item it reads 000
    // and no icon is loaded.
    boostAttention->SetText(Format("{0:D3}", item ? item->Effect : 0));
    if (item) Forget(boostItemIcon->LoadingIconAsync(item->GetSmallIconFileName()));
    // A maxTurn of 0 means there is no limit to warn of, so the whole plate goes and not just its
    // text.
    attentionMessage->Host().Parent()->SetActive(model.maxTurn != 0);
    attentionMessage->SetText(MessageManager::GetMessage(MessageID::DamageAttention, model.maxTurn));
    for (auto& text : cpTexts) RichTextExtension::SetText(*text, int64_t{Cost()});
    damageRankingPanel->Initialize(model);

    BattlePanelModel panel;
    panel.PartyName = model.enemyName;
    panel.PartyLevel = model.enemyLevel;
    panel.PartyType = model.enemyType;
    // Stays unset when there are no rewards, so the panel gets no value instead of an empty list.
    if (!model.winRewards.empty()) panel.RewardDatas.emplace(model.winRewards.begin(), model.winRewards.end());
    battlePanel->Render(panel);
  }
  // The texts and the check before a fight both take the cost from here, so the price shown is the
  // price checked.
  static int32_t Cost() { return GetValue(ConfigEvent::DmgraceConsumeCp); }

  // ---- the battle

  Task<> FightAsync(bool isBoosted) {
    if (isStarting) co_return;                  // a second press would pay twice
    // A local object, so it ends on whichever way the coroutine is left, be it the shop, too few
    // points or a failed request.
    Busy starting(*this, isStarting);
    // Looked at before the request goes out: without the item the player is led to the shop, and
    // no battle is asked for.
    if (isBoosted && Player::Instance().GetItemNum(RaceBoostItem) < 1) {
      co_await MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(RaceBoostItem), MessageID::NoItemGoShop);
      co_return;
    }
    // Awaited before the request as well; a no ends the attempt with nothing sent.
    if (!co_await gaugePresenter->CheckEnoughCpResourceAsync(Cost())) co_return;
    Ticker::Pause quiet;                        // until the battle is over
    auto reply = co_await Orrery::Network::FetchAsync<NetworkModel::ResDmgraceResult>({.boost = isBoosted});
    // With no answer the player stays on this screen, and the gauge is set up afresh instead of
    // being left as it was before the attempt.
    if (!reply) co_return co_await gaugePresenter->InitializeAsync(RaceBoostItem);
    // The answer is moved into shared ownership, since it has to outlive this scene. The battle
    // gets the same background that is shown here.
    auto battle = std::make_shared<DmgraceBattleLoadParameter>(
      std::make_shared<NetworkModel::ResDmgraceResult>(std::move(*reply)), model.backgroundFileName);
    SceneManager::Instance().LoadScene(Scene::Battle, battle);
  }

  // Saying no leaves everything as it is. The server is told before the scene is left, because
  // BackToTop only changes the screen.
  Task<> EscapeAsync() {
    if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::EscapeRareBoss), "確認")) co_return;
    co_await Ask<NetworkModel::ResDmgraceEscape>();
    BackToTop();
  }
  // The event's id comes from EventDataStore, as the model is not asked for it; that also lets
  // this be static and serve as a plain callback.
  static void BackToTop() {
    SceneManager::Instance().BackTo(Scene::DmgraceTop,
      OpenEventTypeExtension::GetEventTopLoadParameter(OpenEventType::Dmgrace, EventDataStore::Instance().EventId(), true));
  }

  bool hasTriangles() const override { return false; }
  std::optional<std::string> bgmByName() const override { return model.bgmFileName; }
  std::optional<std::string> backgroundByFileName() const override { return model.backgroundFileName; }
  // Holds default values until LoadAsync has its answer.
  NetworkModel::ResDmgracePrebattle model;
  bool isStarting = false;
};

}
