#pragma once
// The way from a result back to the event that it belongs to.
#include "engine/scene/ui/Button.h"
#include "events/core/EventDataStore.h"

class EventTopReturner : public Component {
  DECLARE_COMPONENT(EventTopReturner, Component)
  FIELD(eventTopButton, Ref<Button>);
  RECORD_END
public:
  // `before`: what is still to be seen here.
  void Initialize(int32_t newEventId, OpenEventType newType, std::function<Task<>()> newBefore = {});
  void OnStart() override;

private:
  Task<> ReturnAsync();
  int32_t eventId = 0;
  OpenEventType type = OpenEventType::None;
  std::function<Task<>()> before;
};
