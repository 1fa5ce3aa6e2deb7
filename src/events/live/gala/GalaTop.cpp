/*
 * Builds the tops of two events on one skeleton. GalaTopBase::LoadAsync loads the event, lets the
 * derived scene show its points through ShowPointsAsync, sets the shared counters and calls Open
 * last. After entry GreetAsync shows the rules first and then hands out the gifts that loading has
 * kept. Each Open sets up its play controls only while the event is running; for an ended one they
 * are hidden or disabled and get no handlers.
 */
#include "GalaTop.h"
#include "cards/CardMaster.h"
#include "device/sound/SoundManager.h"
#include "events/core/EventAwardSceneLoadParameter.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "live/select/SongSelectStatus.h"
#include "live/stage/ConsumeResource.h"
#include "live/stage/SongSelectLoadParameter.h"
#include "shop/MoveToShop.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

static std::string LivePointIcon() { return ConsumeResourceTypeExtension::GetIconFileName(ConsumeResourceType::LivePoint); }

// Data and name are taken by value, so the coroutine owns them while the popup is open, even if
// the caller does not wait for it.
Task<> GiveLivePointPopup::ShowAndWaitHideAsync(NetworkModel::LivePointPopup data, std::string name) {
  auto popup = co_await PopupCreator::CreatePopupAsync<GiveLivePointPopup>();
  popup->title->SetText(data.title);
  popup->description->SetText(data.description);
  ResourceManager::Instance().LoadTexture(*popup->livePointIcon, LivePointIcon());
  popup->livePointName->SetText(name);
  popup->livePointNum->SetText(Format("×　{0:#,0}", data.livePointNum));
  co_await popup->ShowAndWaitHidePopupAsync();
}

// ---- both

Task<> GalaTopBase::LoadAsync() {
  auto reply = co_await LoadEventAsync();
  gifts = reply.livePointPopupList;
  eventBuffPanel->Initialize(!event->IsOpening, event->BuffModel);
  co_await ShowPointsAsync();
  // Without MacaronInfo a default one supplies name and count. The name has to be stored here
  // because GiveOneAsync needs it after entry.
  auto live = event->MacaronInfo.value_or(NetworkModel::MacaronInfo{});
  macaronName = live.name;
  macarons->Host().SetActive(event->IsOpening);
  macarons->Show(live.current);
  // Hidden first; SynchroGaugeBase::Initialize switches it on again, so it appears only for a
  // running event that has SynchroInfo.
  synchroGauge->Host().SetActive(false);
  over->SetActive(!event->IsOpening);
  if (event->IsOpening && event->SynchroInfo) synchroGauge->Initialize(*event->SynchroInfo);
  Open();
}

Task<> GalaTopBase::GreetAsync() {
  if (event->IsShowRule) co_await sideMenu->OpenAndWaitHideRuleAsync(event->InitialRulePage);
  co_await GiveAsync();
}
Task<> GalaTopBase::GiveAsync() {
  // Each popup is awaited, so the next one appears once it has been closed.
  for (auto& gift : gifts) co_await GiveOneAsync(gift);
}

void GalaTopBase::GoToSongs(ChartCategory category) {
  SceneManager::Instance().LoadScene(Scene::SongSelect, std::make_shared<SongSelectLoadParameter>(category));
}

// ---- the gala live

Task<> GalaliveTopScene::ShowPointsAsync() {
  RichTextExtension::SetValueOrHyphen(*highScoreRank, event->HighScoreRank);
  // Whose cards bring points leads the gala.
  if (event->BuffModel && !event->BuffModel->BufferCards.empty()) {
    // Only the first buffed card is drawn; without one the picture stays as it was. The size is
    // set after the texture, since it is taken from it.
    auto star = CardMaster::GetStandUpIllustFileName(event->BuffModel->BufferCards.front().CardId);
    character->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(star));
    character->SetNativeSize();
  }
  co_await nextReward->InitializeAsync(*event);
}

void GalaliveTopScene::Open() {
  for (auto part : {&eventCpGauge->Host(), &shopButton->Host(), &startButton->Host()}) part->SetActive(event->IsOpening);
  if (!event->IsOpening) return;
  eventCpGauge->Initialize(event->EventType);
  shopButton->Clicked().Subscribe(*this, [] {
    Forget(MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(ItemID::GalaliveRecoveryHalf), MessageID::None));
  });
  // Whoever was with the new songs comes back to them.
  startButton->Clicked().Subscribe(*this, [] {
    bool isNew = LiveStageSongSelectStatus::Load().Category == static_cast<int32_t>(ChartCategory::GalaliveNewSong);
    GoToSongs(isNew ? ChartCategory::GalaliveNewSong : ChartCategory::GalaliveEventSong);
  });
}

// ---- the gala medley

Task<> GalamedleyTopScene::ShowPointsAsync() {
  rewardPanel->Initialize(event->EventType, event->TotalPoint);
  // Id and type are captured as values, so the handler does not touch the scene, and the music is
  // asked for only at the tap.
  rewardPanel->OnClickedRewardButton().Subscribe(*this, [id = event->EventId, type = event->EventType] {
    SceneManager::Instance().LoadScene(Scene::EventAward,
      std::make_shared<ovo::Event::EventAwardSceneLoadParameter>(
        id, type, EventAwardSceneType::Rewards, SoundManager::Instance().CurrentBgm()));
  });
  RichTextExtension::SetValueOrHyphen(*eventPointRank, event->Rank, {.hasComma = true});
  RichTextExtension::SetValueOrHyphen(*rateRank, event->RateRank, {.hasComma = true});
  return {};
}

Task<> GalamedleyTopScene::GiveAsync() {
  // GiveOneAsync copies each gift into its popup before Forget lets go of it. GreetAsync goes on
  // without waiting for the popups to close.
  for (auto& gift : gifts) Forget(GiveOneAsync(gift));
  return {};
}

void GalamedleyTopScene::Open() {
  charismaGauge->Host().SetActive(event->IsOpening);
  medleyPlayButton->SetInteractable(event->IsOpening);
  eventPlayButton->SetInteractable(event->IsOpening);
  if (!event->IsOpening) return;
  charismaGauge->Initialize();
  // Reaching the threshold is enough: 100 of 100 counts, 99 does not. The result is fixed at
  // loading and decides label and category alike.
  bool isGuerrilla = event->SynchroInfo && event->SynchroInfo->current >= event->SynchroInfo->threshold;
  if (isGuerrilla) medleyLabel->SetText(MessageManager::GetMessage(MessageID::GuerrillaMedleyName));
  medleyPlayButton->Clicked().Subscribe(
    *this, [=] { GoToSongs(isGuerrilla ? ChartCategory::GalamedleyGuerrillaMedley : ChartCategory::NormalMedley); });
  eventPlayButton->Clicked().Subscribe(*this, [] { GoToSongs(ChartCategory::GalamedleyEventSong); });
}

DEFINE_COMPONENT(GiveLivePointPopup)
DEFINE_COMPONENT(GalaliveTopScene)
DEFINE_COMPONENT(GalamedleyTopScene)
