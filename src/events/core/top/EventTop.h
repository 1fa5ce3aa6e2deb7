#pragma once
// The blocks that the tops of events are made of:
//
//   <use template="Event/Logo" name="Logo"/>               what it is called, how long it goes on
//   <use template="Event/SideMenu" name="Menu"/>           all that belongs to it
//   <use template="Event/NextReward" name="Next"/>         points, place and what comes next
//   <use template="Event/CpGauge" name="Cp"/>              its own stamina
#include "EventTopModels.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Timers.h"
#include "net/messages/Jack.h"
#include "player/RewardIcon.h"
#include "player/StatusViews.h"
#include "ui/widgets/SmallWidgets.h"

// "第3回"
class EventOrdinalNumber : public Component {
  DECLARE_COMPONENT(EventOrdinalNumber, Component)
  FIELD(ordinalNumbers, std::vector<Ref<Text>>);
  FIELD(stringFormat, std::string);
  RECORD_END
public:
  void Render(std::optional<int32_t> ordinalNumber);
};

namespace ovo::Event {

class EventDeadlineTimer : public Engine::Component {
  DECLARE_COMPONENT(EventDeadlineTimer, Engine::Component)
  FIELD(timeObject, Ref<Object>);
  FIELD(endObject, Ref<Object>);
  FIELD(dayText, Ref<Text>);
  FIELD(hourText, Ref<Text>);
  FIELD(minuteText, Ref<Text>);
  RECORD_END
public:
  void Initialize(int64_t eventEndTime);
  void StartTimer() {
    if (timer) timer->StartTimer();
  }
  bool IsFinished() const { return isFinished; }

private:
  void RenderTime(int64_t remainingSeconds);
  std::unique_ptr<SimpleTimer> timer;
  bool isFinished = false;
};

}

class EventTopLogoPresenter : public Component {
  DECLARE_COMPONENT(EventTopLogoPresenter, Component)
  FIELD(eventLogoImage, Ref<RawImage>);
  FIELD(eventOrdinalNumber, Ref<EventOrdinalNumber>);
  FIELD(eventEndTimeText, OptionalRef<Text>);
  FIELD(eventEndTimeObj, OptionalRef<Object>);
  FIELD(eventDeadlineTimer, OptionalRef<ovo::Event::EventDeadlineTimer>);
  RECORD_END
public:
  Task<> InitializeAsync(ovo::Event::EventTopEventModel model);
  void StartEventDeadlineTimer() {
    if (eventDeadlineTimer) eventDeadlineTimer->StartTimer();
  }
};

// All that belongs to an event, each button only where there is something behind it.
class EventSideMenu : public Component {
public:
  MEMBER_ENUMERATION(Type, int32_t, Reward = 0, Ranking = 1, Rule = 2, Gacha = 3, PrizeShop = 4, Story = 5, Mission = 6,
    MusicIntroduction = 7, Vote = 8, Episode = 9, BonusIdol = 10, Shop = 11, BlitzEvent = 12, QstliveMission = 13)
  DECLARE_COMPONENT(EventSideMenu, Component)
  FIELD(menuButtons, std::vector<Ref<Button>>);          // as the types are listed
  FIELD(gachaCountText, Ref<Text>);                      // its parent is the badge
  FIELD(missionNotify, Ref<Object>);
  FIELD(voteCountText, Ref<Text>);                       // as well
  FIELD(readableIconObject, Ref<Object>);
  RECORD_END
public:
  void Initialize(const ovo::Event::EventSideMenuModel& model);
  void InitializeForJack(const NetworkModel::EventCommonMenu& menu, OpenEventType eventType);
  Task<> OpenAndWaitHideRuleAsync(int32_t page);
  void UpdateGachaPlayableCount(int64_t count) { ShowCount(*gachaCountText, count); }
  Stream<> OnUpdateEventPoint() { return updateEventPointSubject; }  // missions of the event beside this one have brought some
  void OnDestroy() override { updateEventPointSubject.Complete(); }

private:
  void Allow(Type type, bool isAllowed, std::function<void()> action);
  void LeadTo(Type type, bool isAllowed, Scene scene, std::function<SceneParameter()> makeParameter);
  void LeadToAwards(OpenEventType eventType);
  void AllowRules(int32_t pages);
  static void ShowCount(Text& text, int64_t count);
  Task<> ShowQstLiveMissionsAsync(int32_t parallelEventId);
  int32_t eventId = 0, numberOfPages = 0;
  Subject<> updateEventPointSubject;
};

// What else there is for the event, floating above its top.
class CampaignBalloon : public Component {
  DECLARE_COMPONENT(CampaignBalloon, Component)
  FIELD(button, Ref<Button>);
  FIELD(buttonImage, Ref<RawImage>);
  FIELD(hoverer, Ref<Hoverer>);
  RECORD_END
public:
  Task<> InitializeAsync(std::optional<NetworkModel::CampaignInfo> campaignInfo);       // none: it stays hidden
};

// On the button that leads to the event's box, with how many draws the player has for it.
class BoxGachaButton : public Component {
  DECLARE_COMPONENT(BoxGachaButton, Component)
  FIELD(count, Ref<Text>);                      // its parent is the badge
  RECORD_END
public:
  void Initialize(const ovo::Event::EventTopEventModel& event);
};

class NextReward : public Component {
  DECLARE_COMPONENT(NextReward, Component)
  FIELD(rewardIcon, Ref<RewardIcon>);
  FIELD(rewardName, Ref<Text>);
  FIELD(getAllReward, Ref<Object>);
  FIELD(nextRewardPointText, Ref<Text>);
  FIELD(nextRewardPoint, Ref<Object>);                   // with what stands around it
  FIELD(totalPointText, Ref<Text>);
  FIELD(totalPointRankText, Ref<Text>);
  RECORD_END
public:
  Task<> InitializeAsync(ovo::Event::EventTopEventModel event);
};

namespace ovo::Component {

// Counts up by itself while the event's stamina comes back.
class EventCpGauge : public Engine::Component {
  DECLARE_COMPONENT(EventCpGauge, Engine::Component)
  FIELD(view, Ref<CharismaGaugeView>);
  FIELD(eventCpIcon, Ref<RawImage>);
  RECORD_END
public:
  EventList<> OnRecovered;                      // by an item
  void Initialize(OpenEventType type);          // from the store, also after it has changed
  // True when an item was used. Throws std::invalid_argument for an event without such items.
  Task<bool> ShowRecoveryItemSelectPopupAsync();
  void OnStart() override;

private:
  OpenEventType eventType = OpenEventType::None;
  std::optional<StaminaGaugeModel> model;
  std::unique_ptr<SimpleTimer> timer;
};

}
