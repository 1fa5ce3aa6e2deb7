/*
 * Sets up an event's side menu, hiding the entries that lead nowhere. Both ways in, Initialize and
 * InitializeForJack, store the event id and then send their entries through Allow, either directly
 * or by LeadTo, which also asks whether the scene exists. Click handlers run long after set-up, so
 * they copy what they need from the model, or read the id and page count kept in the component.
 */
#include "EventSideMenu.h"
#include "device/information/ImagePagePopup.h"
#include "device/pages/WebView.h"
#include "device/sound/SoundManager.h"
#include "events/core/EventAwardSceneLoadParameter.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "events/core/bonus/BonusIdolList.h"
#include "events/live/quest/QstLiveMissionPopup.h"
#include "foundation/SceneManager.h"
#include "net/EventNetworkService.h"
#include "presents/missions/MissionLoadParameter.h"
#include "shop/PrizeShopLoadParameter.h"
#include "shop/ShopModels.h"
#include "story/browser/EpisodeTypes.h"
#include "ui/skin/Icon.h"

void EventSideMenu::Allow(Type type, bool isAllowed, std::function<void()> action) {
  auto items = EnumOf<Type>().Items();
  // The position in the enumeration picks the button, so menuButtons must keep that order: Vote is
  // listed ninth and takes index 8. With too few buttons, at() throws.
  auto place = std::ranges::find(items, static_cast<int64_t>(type), [](auto& item) { return static_cast<int64_t>(item.value); });
  auto& button = menuButtons.at(static_cast<size_t>(place - items.begin()));
  button->Host().SetActive(isAllowed);
  // A hidden entry gets no handler, so its action may be empty.
  if (isAllowed) button->Clicked().Subscribe(*this, std::move(action));
}

void EventSideMenu::LeadTo(Type type, bool isAllowed, Scene scene, std::function<SceneParameter()> makeParameter) {
  // makeParameter is copied into the handler and runs at the click, not during set-up.
  Allow(type, isAllowed && Layouts::HasScene(NameOf(scene)), [=] { SceneManager::Instance().LoadScene(scene, makeParameter()); });
}

void EventSideMenu::LeadToAwards(OpenEventType eventType) {
  // The id is copied here, so eventId must be set before this method is called.
  auto open = [id = eventId, eventType](EventAwardSceneType page) {
    return [=] {
      // Runs at the click, so the awards scene is given the music playing at that moment.
      return std::make_shared<ovo::Event::EventAwardSceneLoadParameter>(id, eventType, page, SoundManager::Instance().CurrentBgm());
    };
  };
  LeadTo(Type::Reward, true, Scene::EventAward, open(EventAwardSceneType::Rewards));
  LeadTo(Type::Ranking, true, Scene::EventAward, open(EventAwardSceneType::Ranking));
}

void EventSideMenu::AllowRules(int32_t pages) {
  numberOfPages = pages;
  Allow(Type::Rule, pages != 0, [this] { Forget(OpenAndWaitHideRuleAsync(0)); });
}

// The page takes the vote; whether she has given it, the event's top knows.
static Task<> VoteAsync(std::string url, int32_t eventId, Ref<Text> count) {
  co_await WebViewOpener::OpenAndWaitHideAsync(url, "");
  auto top = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(eventId, true);
  // The menu may have been closed during the two waits, so the text is checked before the new
  // count is written.
  if (count && top && top->eventInfo->voteInfo) ShowInBadge(*count, top->eventInfo->voteInfo->count);
}

void EventSideMenu::Initialize(const ovo::Event::EventSideMenuModel& model) {
  using enum Type;
  // Comes first, because LeadToAwards and the box entry below copy it.
  eventId = model.EventId;
  LeadToAwards(model.EventType);
  AllowRules(model.NumRule);
  LeadTo(Gacha, model.IsShowBoxGachaButton, Scene::EventBoxGacha,
    [type = model.EventType, id = eventId] { return std::make_shared<EventBoxGachaLoadParameter>(type, id); });
  UpdateGachaPlayableCount(model.PlayableGachaCount);
  LeadTo(Mission, model.IsShowMissionButton, Scene::Mission,
    [category = model.MissionCategory] { return std::make_shared<MissionLoadParameter>(category); });
  // InactiveToo lets the search find the icon even while it is hidden.
  missionNotify->Parent()->GetBelow<Icon>(InactiveToo)->SetName(model.MissionCategory == MissionCategory::CoopLive ? "friend" : "flag");
  missionNotify->SetActive(model.HasUnreceivedReward);
  Allow(MusicIntroduction, !model.MusicIntroductionUrl.empty(), [url = model.MusicIntroductionUrl] { WebViewOpener::Open(url, ""); });
  auto vote = model.VoteModel.value_or(NetworkModel::VoteInfo{});
  Allow(Vote, model.VoteModel.has_value(), [url = vote.url, this] { Forget(VoteAsync(url, eventId, voteCountText)); });
  ShowInBadge(*voteCountText, vote.count);
  // A reference captured by [=] copies the object behind it, so the handler keeps its own optional
  // after the model is gone. Shop and parallel below work alike.
  auto& episode = model.EpisodeInfoModel;
  LeadTo(Episode, episode.has_value(), Scene::Episode,
    [=] { return std::make_shared<ovo::Episode::EpisodeSceneLoadParameter>(int64_t{episode->ScenarioId}, episode->GoUpCount); });
  readableIconObject->SetActive(episode && episode->CanRead);
  Allow(BonusIdol, model.IsExistsBonusIdol, [] { Forget(ovo::Event::ShowBonusIdolListUseCase::ShowBonusIdolListAsync()); });
  auto& shop = model.ShopDestinationModel;
  LeadTo(Shop, shop.has_value(), Scene::Shop, [=] { return std::make_shared<ShopLoadParameter>(shop->shopId, shop->tabId); });
  auto& parallel = model.ParallelEventInfoModel;
  // The two entries ask different things of the parallel event, so one, both or neither of them
  // may show.
  Allow(BlitzEvent, parallel && !parallel->IsMain, [=] { parallel->LoadEventTop(); });
  Allow(QstliveMission, parallel && parallel->EventType == OpenEventType::QstLive,
    [=, this] { Forget(ShowQstLiveMissionsAsync(parallel->EventId)); });
  // This model brings nothing for these two; InitializeForJack fills them.
  for (auto type : {PrizeShop, Story}) Allow(type, false, {});
}

Task<> EventSideMenu::ShowQstLiveMissionsAsync(int32_t parallelEventId) {
  // Listeners hear of it only if the popup reports true.
  if (co_await ovo::Event::QstLive::QstLiveEventUsecase::ShowQstLiveMissionPopupAsync(parallelEventId, true))
    updateEventPointSubject.Publish();
}

// Its menu does not say which event it is.
void EventSideMenu::InitializeForJack(const NetworkModel::EventCommonMenu& menu, OpenEventType eventType) {
  // Only five entries are set up below, and the others would otherwise keep whatever state they
  // had.
  for (auto& button : menuButtons) button->Host().SetActive(false);
  // Awards and rules are therefore opened with the id 0.
  eventId = 0;
  LeadToAwards(eventType);
  AllowRules(static_cast<int32_t>(menu.numRule));
  Allow(Type::Story, !menu.storyUrl.empty(), [url = menu.storyUrl] { WebViewOpener::Open(url, ""); });
  LeadTo(Type::PrizeShop, menu.isPrizeShopReady, Scene::PrizeShop,
    [eventType] { return std::make_shared<PrizeShopLoadParameter>(RewardType::EventPoint, static_cast<int64_t>(eventType)); });
}

Task<> EventSideMenu::OpenAndWaitHideRuleAsync(int32_t page) {
  return ImagePagePopupUseCase::ShowAndWaitHideEventRulePopupAsync(eventId, numberOfPages, page);
}

DEFINE_COMPONENT(EventSideMenu)
