#pragma once
// All that belongs to an event, each button only where there is something behind it: <use template="Event/SideMenu" name="Menu"/>
#include "EventTopModels.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "net/messages/Jack.h"
#include "ui/skin/Badge.h"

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
  void UpdateGachaPlayableCount(int64_t count) { ShowInBadge(*gachaCountText, count); }
  Stream<> OnUpdateEventPoint() { return updateEventPointSubject; }  // missions of the event beside this one have brought some
  void OnDestroy() override { updateEventPointSubject.Complete(); }

private:
  void Allow(Type type, bool isAllowed, std::function<void()> action);
  void LeadTo(Type type, bool isAllowed, Scene scene, std::function<SceneParameter()> makeParameter);
  void LeadToAwards(OpenEventType eventType);
  void AllowRules(int32_t pages);
  Task<> ShowQstLiveMissionsAsync(int32_t parallelEventId);
  int32_t eventId = 0, numberOfPages = 0;
  Subject<> updateEventPointSubject;
};
