#pragma once
// The button that leads from songs, bosses and results to the top of their event.
#include "engine/scene/ui/Button.h"
#include "events/core/EventDataStore.h"

class EventTopReturner : public Component {
public:
  MEMBER_ENUMERATION(Category, int32_t, LiveStageEvent = 0, BattleStageEvent = 1, BothStageEvent = 2)
  DECLARE_COMPONENT(EventTopReturner, Component)
  FIELD(eventTopButton, Ref<Button>);
  FIELD(eventCategory, Category) = Category::BothStageEvent;   // of the events to which it leads; for others it is hidden
  RECORD_END
public:
  // `before`: what is still to be seen here.
  void Initialize(int32_t newEventId, OpenEventType newType, std::function<Task<>()> newBefore = {});
  void OnStart() override;

private:
  bool CanDisplay() const;
  Task<> ReturnAsync();
  int32_t eventId = 0;
  OpenEventType type = OpenEventType::None;
  std::function<Task<>()> before;
};
