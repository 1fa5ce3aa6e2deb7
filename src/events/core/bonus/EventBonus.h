#pragma once
// Cards that bring more points in an event:
//
//   <use template="Event/Buff" name="Buff"/>               by how much, and which they are
#include "cards/CardIcon.h"
#include "events/core/EventDataStore.h"
#include "foundation/Buttons.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"

class EventBuffPanel : public Component {
  DECLARE_COMPONENT(EventBuffPanel, Component)
  FIELD(eventBonus, Ref<Text>);
  FIELD(eventBonusMax, Ref<Text>);              // takes its place when there is no more to gain
  FIELD(eventBonusButton, Ref<Button>);
  FIELD(bonusPointFormat, std::string);
  RECORD_END
public:
  void Initialize(bool isFinishedEvent, const std::optional<ovo::Event::EventBuffModel>& buffModel);
};

struct EventBonusListNodeModel : IFlexibleSizeListData {
  explicit EventBonusListNodeModel(ovo::Event::EventBufferCardModel card) : Card(card) {}
  ovo::Event::EventBufferCardModel Card;
};

class EventBonusListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(EventBonusListNode, ScrollListNodeBase)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(cardName, Ref<Text>);
  FIELD(bonus, Ref<Text>);
  FIELD(iconLongButton, Ref<LongTapController>);
  FIELD(missing, Ref<Object>);                  // seen while the player has no such card
  RECORD_END
public:
  void UpdateData() override;
  void onCreate() override;
};

class EventBonusPopup : public PopupBase<EventBonusPopup> {
  DECLARE_COMPONENT(EventBonusPopup, PopupBase<EventBonusPopup>)
  FIELD(bonusText, Ref<Text>);
  FIELD(bonusMaxText, Ref<Text>);
  FIELD(bonusList, Ref<ovo::ScrollList>);
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(ovo::Event::EventBuffModel buffModel);
  void Initialize(const ovo::Event::EventBuffModel& buffModel);
};
