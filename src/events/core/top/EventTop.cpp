/*
 * Holds the components of an event's top page: logo, number and countdown, side menu, campaign
 * balloon, box button, next reward and stamina gauge. Each takes its share of the event's data in
 * a set-up call and then works on its own, except that the logo presenter also drives the number
 * and the countdown. Pictures are mostly awaited before the parts that depend on them are shown.
 * Clicks lead on to scenes, web pages or popups, and their handlers use values copied at set-up or
 * kept in the component, so set-up has to come first.
 */
#include "EventTop.h"
#include "device/information/ImagePagePopup.h"
#include "device/pages/WebView.h"
#include "device/sound/SoundManager.h"
#include "events/core/EventAwardSceneLoadParameter.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "events/core/bonus/BonusIdolList.h"
#include "events/live/quest/QstLiveMissionPopup.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/RichTextExtension.h"
#include "player/Recovery.h"
#include "presents/missions/MissionLoadParameter.h"
#include "shop/PrizeShopScene.h"
#include "shop/ShopModels.h"
#include "storage/resources/ResourceManager.h"
#include "story/browser/EpisodeTypes.h"

void EventOrdinalNumber::Render(std::optional<int32_t> ordinalNumber) {
  Host().SetActive(ordinalNumber.has_value());
  if (!ordinalNumber) return;
  // "第{0}回" with 3 becomes "第3回"; a format without {0}, also an empty one, gives just "3".
  auto text = Format(stringFormat.contains("{0}") ? stringFormat : "{0}", *ordinalNumber);
  for (auto& place : ordinalNumbers) place->SetText(text);
}

// ---- how long it goes on

void ovo::Event::EventDeadlineTimer::Initialize(int64_t eventEndTime) {
  int64_t remaining = eventEndTime - Orrery::Common::Utility::GetUnixTime();
  // With exactly 1 second left the event still runs; at 0 or below it is over.
  isFinished = remaining < 1;
  timeObject->SetActive(!isFinished);
  endObject->SetActive(isFinished);
  // A second call may find the event over, and then the timer of the first must not go on drawing.
  timer.reset();
  if (isFinished) return;
  // Drawn at once, since the new timer stands still until StartTimer is called.
  RenderTime(remaining);
  // The callback keeps a bare this; the timer belongs to the same component and is destroyed with
  // it.
  timer = std::make_unique<SimpleTimer>(remaining, [this](int64_t seconds) { RenderTime(seconds); });
}

void ovo::Event::EventDeadlineTimer::RenderTime(int64_t seconds) {
  // 200000 s give 2 days, 55 % 24 = 7 hours and 3333 % 60 = 33 minutes; the remaining 20 seconds
  // are not shown.
  RichTextExtension::SetText(*dayText, seconds / 86400);
  RichTextExtension::SetText(*hourText, seconds / 3600 % 24);
  RichTextExtension::SetText(*minuteText, seconds / 60 % 60);
}

Task<> EventTopLogoPresenter::InitializeAsync(ovo::Event::EventTopEventModel model) {
  // The model was taken by value, so it is still there after this wait, however long the load
  // takes.
  eventLogoImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(model.LogoModel.LogoImageFileName));
  eventLogoImage->SetNativeSize();
  // While the event is open its end is shown. Afterwards the text names the next start if there is
  // term info, and without it the optional object is hidden. A layout without the text skips all
  // of this.
  if (eventEndTimeText) {
    if (model.IsOpening) eventEndTimeText->SetText(TimeUtility::UnixTimeToDateString(model.EndTime, model.EndTimeTextFormat, true));
    else if (auto& term = model.TermInfoModel)
      eventEndTimeText->SetText(
        MessageManager::GetMessage("EventPointsEnd"_text, term->GetNextStartTime(DateFormatType::WithoutYearAndSecondsAndZeroPadding)));
    else if (eventEndTimeObj) eventEndTimeObj->SetActive(false);
  }
  eventOrdinalNumber->Render(model.LogoModel.OrdinalNumber);
  if (eventDeadlineTimer) eventDeadlineTimer->Initialize(model.EndTime);
}

// ---- the menu

void EventSideMenu::Allow(Type type, bool isAllowed, std::function<void()> action) {
  auto items = EnumOf<Type>().Items();
  // Finds the place of the type among the listed items and uses it as the index, so Episode,
  // listed tenth, takes menuButtons[9]. The buttons in the layout must follow the same order, and
  // at() throws when the list is too short.
  auto place = std::ranges::find(items, static_cast<int64_t>(type), [](auto& item) { return static_cast<int64_t>(item.value); });
  auto& button = menuButtons.at(static_cast<size_t>(place - items.begin()));
  button->Host().SetActive(isAllowed);
  // Only a shown entry is subscribed, which is why an empty action will do for a hidden one.
  if (isAllowed) button->Clicked().Subscribe(*this, std::move(action));
}

void EventSideMenu::LeadTo(Type type, bool isAllowed, Scene scene, std::function<SceneParameter()> makeParameter) {
  // An entry whose scene has no layout is hidden, even if the model allows it. The parameter is
  // made anew at each click from the copied makeParameter.
  Allow(type, isAllowed && Layouts::HasScene(NameOf(scene)), [=] { SceneManager::Instance().LoadScene(scene, makeParameter()); });
}

void EventSideMenu::LeadToAwards(OpenEventType eventType) {
  // Makes one parameter maker for each page. It copies eventId now, so a later change of the field
  // would not reach these buttons.
  auto open = [id = eventId, eventType](EventAwardSceneType page) {
    return [=] {
      // The current music is asked for at the click, not at set-up.
      return std::make_shared<ovo::Event::EventAwardSceneLoadParameter>(id, eventType, page, SoundManager::Instance().CurrentBgm());
    };
  };
  LeadTo(Type::Reward, true, Scene::EventAward, open(EventAwardSceneType::Rewards));
  LeadTo(Type::Ranking, true, Scene::EventAward, open(EventAwardSceneType::Ranking));
}

void EventSideMenu::AllowRules(int32_t pages) {
  numberOfPages = pages;
  // No pages, no button. The handler reads the id and page count from the component when it runs,
  // and begins with page 0.
  Allow(Type::Rule, pages != 0, [this] { Forget(OpenAndWaitHideRuleAsync(0)); });
}

void EventSideMenu::ShowCount(Text& text, int64_t count) {
  // The text's parent is the badge, so a count of 0 hides number and background together.
  text.Host().Parent()->SetActive(count > 0);
  RichTextExtension::SetText(text, count);
}

void EventSideMenu::Initialize(const ovo::Event::EventSideMenuModel& model) {
  using enum Type;
  // Must be set before LeadToAwards, which copies it into its handlers.
  eventId = model.EventId;
  LeadToAwards(model.EventType);
  AllowRules(model.NumRule);
  LeadTo(Gacha, model.IsShowBoxGachaButton, Scene::EventBoxGacha,
    [type = model.EventType, id = eventId] { return std::make_shared<EventBoxGachaLoadParameter>(type, id); });
  UpdateGachaPlayableCount(model.PlayableGachaCount);
  LeadTo(Mission, model.IsShowMissionButton, Scene::Mission,
    [category = model.MissionCategory] { return std::make_shared<MissionLoadParameter>(category); });
  missionNotify->Parent()->GetBelow<Icon>()->SetName(model.MissionCategory == MissionCategory::CoopLive ? "friend" : "flag");
  missionNotify->SetActive(model.HasUnreceivedReward);
  Allow(MusicIntroduction, !model.MusicIntroductionUrl.empty(), [url = model.MusicIntroductionUrl] { WebViewOpener::Open(url, ""); });
  // Gives the lines below something to read when there is no vote; the button itself is decided by
  // the optional in the model.
  auto vote = model.VoteModel.value_or(NetworkModel::VoteInfo{});
  Allow(Vote, model.VoteModel.has_value(), [url = vote.url] { WebViewOpener::Open(url, ""); });
  ShowCount(*voteCountText, vote.count);
  // The handlers capture with [=], which copies the optional itself and not the reference, so they
  // do not depend on the model's lifetime. They look inside only after a click, and a click needs
  // a shown button, thus a value.
  auto& episode = model.EpisodeInfoModel;
  LeadTo(Episode, episode.has_value(), Scene::Episode,
    [=] { return std::make_shared<ovo::Episode::EpisodeSceneLoadParameter>(int64_t{episode->ScenarioId}, episode->GoUpCount); });
  readableIconObject->SetActive(episode && episode->CanRead);
  Allow(BonusIdol, model.IsExistsBonusIdol, [] { Forget(ovo::Event::ShowBonusIdolListUseCase::ShowBonusIdolListAsync()); });
  auto& shop = model.ShopDestinationModel;
  LeadTo(Shop, shop.has_value(), Scene::Shop, [=] { return std::make_shared<ShopLoadParameter>(shop->shopId, shop->tabId); });
  auto& parallel = model.ParallelEventInfoModel;
  // A parallel event that is not the main one gets a way to its top; one of type QstLive gets its
  // missions. Both can be true at once.
  Allow(BlitzEvent, parallel && !parallel->IsMain, [=] { parallel->LoadEventTop(); });
  Allow(QstliveMission, parallel && parallel->EventType == OpenEventType::QstLive,
    [=, this] { Forget(ShowQstLiveMissionsAsync(parallel->EventId)); });
  // Hidden explicitly, since this model has no data for them.
  for (auto type : {PrizeShop, Story}) Allow(type, false, {});
}

Task<> EventSideMenu::ShowQstLiveMissionsAsync(int32_t parallelEventId) {
  // True from the popup is passed on through the subject, so that whoever listens to
  // OnUpdateEventPoint can bring its points up to date.
  if (co_await ovo::Event::QstLive::QstLiveEventUsecase::ShowQstLiveMissionPopupAsync(parallelEventId, true))
    updateEventPointSubject.Publish();
}

// Its menu does not say which event it is.
void EventSideMenu::InitializeForJack(const NetworkModel::EventCommonMenu& menu, OpenEventType eventType) {
  // Clears the whole menu first, because only rewards, ranking, rules, story and prize shop are
  // decided below.
  for (auto& button : menuButtons) button->Host().SetActive(false);
  // LeadToAwards and the rule popup pass this 0 on as the event id.
  eventId = 0;
  LeadToAwards(eventType);
  AllowRules(static_cast<int32_t>(menu.numRule));
  Allow(Type::Story, !menu.storyUrl.empty(), [url = menu.storyUrl] { WebViewOpener::Open(url, ""); });
  // With no event id at hand, the shop is told the event type as a number instead.
  LeadTo(Type::PrizeShop, menu.isPrizeShopReady, Scene::PrizeShop,
    [eventType] { return std::make_shared<PrizeShopLoadParameter>(RewardType::EventPoint, static_cast<int64_t>(eventType)); });
}

Task<> EventSideMenu::OpenAndWaitHideRuleAsync(int32_t page) {
  return ImagePagePopupUseCase::ShowAndWaitHideEventRulePopupAsync(eventId, numberOfPages, page);
}

// ---- what else there is

Task<> CampaignBalloon::InitializeAsync(std::optional<NetworkModel::CampaignInfo> campaignInfo) {
  // Hidden before anything else, so the balloon shows neither without a campaign nor with its
  // picture still loading.
  Host().SetActive(false);
  if (!campaignInfo) co_return;
  button->Clicked().Subscribe(*this, [url = campaignInfo->url] { WebViewOpener::Open(url, ""); });
  buttonImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(campaignInfo->imageFileName));
  // Shown only now that the picture is set, and then set hovering.
  Host().SetActive(true);
  hoverer->StartHover();
}

// ---- points

void BoxGachaButton::Initialize(const ovo::Event::EventTopEventModel& event) {
  auto draws = event.SideMenuModel.PlayableGachaCount;
  // No draws hide only the badge; the button can still be clicked and leads to the box.
  count->Host().Parent()->SetActive(draws > 0);
  RichTextExtension::SetText(*count, draws);
  Get<Button>()->Clicked().Subscribe(*this, [type = event.EventType, id = event.EventId] {
    SceneManager::Instance().LoadScene(Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(type, id));
  });
}

Task<> NextReward::InitializeAsync(ovo::Event::EventTopEventModel event) {
  // Points or a rank of 0 are not written, so the text keeps what it had.
  if (event.TotalPoint > 0) RichTextExtension::SetText(*totalPointText, event.TotalPoint, true);
  if (event.Rank > 0) RichTextExtension::SetText(*totalPointRankText, event.Rank);
  // Refers into the coroutine's own copy of the event, so it stays valid across the wait for the
  // icon.
  auto& next = event.NextReward;
  // Either these three show or getAllReward does, never both.
  for (auto part : {&rewardIcon->Host(), &rewardName->Host(), nextRewardPoint.Get()}) part->SetActive(next.has_value());
  getAllReward->SetActive(!next);
  // Leaves before next is read, as there is no value in it.
  if (!next) co_return;
  auto reward = next->EventRewardData.RewardData;
  // Name and remaining points are written only after the icon has its data.
  co_await rewardIcon->SetDataAsync(reward);
  rewardName->SetText(Format("{0} ×{1}", reward.Name(), reward.Num));
  RichTextExtension::SetText(*nextRewardPointText, next->Remain, true);
}

// ---- stamina

namespace ovo::Component {

void EventCpGauge::OnStart() {
  view->OnTapPlusButton().Subscribe(*this, [this] { Forget(ShowRecoveryItemSelectPopupAsync()); });
}

void EventCpGauge::Initialize(OpenEventType type) {
  eventType = type;
  auto icon = OpenEventTypeExtension::GetEventCpIconFileName(type);
  // Made anew on each call, also after a recovery, and before the view and the timer, which both
  // read it.
  model.emplace(GaugeType::Event, std::string(MessageManager::GetRawMessage(OpenEventTypeExtension::GetEventCpName(type))), icon);
  ResourceManager::Instance().LoadTexture(*eventCpIcon, icon);
  view->Render(*model);
  // Replaces the timer of an earlier call, so the countdown starts from the new model's remaining
  // seconds. Each tick works out the current number from the seconds left and draws the gauge
  // again.
  timer = std::make_unique<SimpleTimer>(model->RemainingSeconds, [this](int64_t seconds) {
    model->UpdateCurrentNumByRemainingSeconds(seconds);
    view->Render(*model);
  });
  timer->StartTimer();
}

static ItemEffectType RecoveryOf(OpenEventType type) {
  switch (type) {
    case OpenEventType::Galalive: return ItemEffectType::TryPoint;
    case OpenEventType::Jack: return ItemEffectType::MediaJack;
    case OpenEventType::Eplive: return ItemEffectType::EpRecorder;
    case OpenEventType::CoopLive: return ItemEffectType::MeteorsEnergy;
    case OpenEventType::QstLive: return ItemEffectType::MelodicEnergy;
    // Marks events without a recovery item, which the popup method turns away.
    default: return ItemEffectType::None;
  }
}

Task<bool> EventCpGauge::ShowRecoveryItemSelectPopupAsync() {
  // Thrown straight from the call, before there is a task, since this method contains no co_await.
  if (RecoveryOf(eventType) == ItemEffectType::None)
    throw std::invalid_argument(
      Format("指定されたイベントタイプ({0})に対応するアイテムコンフィグが定義されてないのでアイテムコンフィグを取得できませんでした。",
        eventType));
  return SelectRecoveryItemUseCase::SelectAndUseAsync({.EffectType = RecoveryOf(eventType),
                                                        .CpMessageId = OpenEventTypeExtension::GetEventCpName(eventType),
                                                        .Category = ItemCategory::EventItem},
    [self = Ref<EventCpGauge>(this)] {
      // The popup can outlast the gauge; the Ref is then empty and nothing is left to redraw.
      if (!self) return;
      // Redrawn before the listeners are told, so they find the gauge already up to date.
      self->Initialize(self->eventType);
      self->OnRecovered.Invoke();
    });
}

}

DEFINE_COMPONENT(EventOrdinalNumber)
DEFINE_COMPONENT(ovo::Event::EventDeadlineTimer)
DEFINE_COMPONENT(EventTopLogoPresenter)
DEFINE_COMPONENT(EventSideMenu)
DEFINE_COMPONENT(CampaignBalloon)
DEFINE_COMPONENT(BoxGachaButton)
DEFINE_COMPONENT(NextReward)
DEFINE_COMPONENT(ovo::Component::EventCpGauge)
