#pragma once
#include "foundation/Scene.h"

// What the top of an event is opened with. Event 0: the one that runs.
struct EventTopLoadParameter : RetryableSceneLoadParameter {
  LOAD_PARAMETER(EventTopLoadParameter, RetryableSceneLoadParameter)
  FIELD(EventId, int32_t) = 0;
  RECORD_END
  EventTopLoadParameter() = default;
  EventTopLoadParameter(int32_t eventId, bool canRetry) : RetryableSceneLoadParameter(canRetry), EventId(eventId) {}
};
