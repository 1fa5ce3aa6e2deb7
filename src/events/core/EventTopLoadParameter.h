/*
 * Defines one parameter type for each kind of event top, so that a scene can be opened with the
 * type made for it. Most build on EventTopLoadParameter, which adds an event id to the retry flag
 * of its base, and bring no fields of their own. Eplive takes the retry flag without an id, and
 * Jack stands apart with a single flag. In each struct LOAD_PARAMETER names the same base as the
 * C++ declaration, so change the two together.
 */
#pragma once
// What the tops of events are opened with.
#include "foundation/Scene.h"

struct EventTopLoadParameter : RetryableSceneLoadParameter {
  LOAD_PARAMETER(EventTopLoadParameter, RetryableSceneLoadParameter)
  FIELD(EventId, int32_t) = 0;                  // 0: the one whose top was opened last
  RECORD_END
  EventTopLoadParameter() = default;
  // With this constructor declared, the compiler no longer supplies an empty one, hence the
  // defaulted one above.
  EventTopLoadParameter(int32_t eventId, bool canRetry) : RetryableSceneLoadParameter(canRetry), EventId(eventId) {}
};

struct GalaliveTopLoadParameter : EventTopLoadParameter {
  LOAD_PARAMETER(GalaliveTopLoadParameter, EventTopLoadParameter)
  RECORD_END
  using EventTopLoadParameter::EventTopLoadParameter;
};
struct MedleyTopLoadParameter : EventTopLoadParameter {
  LOAD_PARAMETER(MedleyTopLoadParameter, EventTopLoadParameter)
  RECORD_END
  using EventTopLoadParameter::EventTopLoadParameter;
};
struct GalaMedleyTopLoadParameter : EventTopLoadParameter {
  LOAD_PARAMETER(GalaMedleyTopLoadParameter, EventTopLoadParameter)
  RECORD_END
  using EventTopLoadParameter::EventTopLoadParameter;
};
struct CoopLiveTopLoadParameter : EventTopLoadParameter {
  LOAD_PARAMETER(CoopLiveTopLoadParameter, EventTopLoadParameter)
  RECORD_END
  using EventTopLoadParameter::EventTopLoadParameter;
};
struct VsliveTopLoadParameter : EventTopLoadParameter {
  LOAD_PARAMETER(VsliveTopLoadParameter, EventTopLoadParameter)
  RECORD_END
  VsliveTopLoadParameter() = default;
  // Declared here and not inherited like its siblings' because an id of 0 has a meaning of its own
  // for this top.
  VsliveTopLoadParameter(int32_t eventId, bool canRetry);      // 0: the one from whose top the player has entered a room
};

struct EpliveTopLoadParameter : RetryableSceneLoadParameter {
  LOAD_PARAMETER(EpliveTopLoadParameter, RetryableSceneLoadParameter)
  RECORD_END
  using RetryableSceneLoadParameter::RetryableSceneLoadParameter;
};
struct JackTopLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(JackTopLoadParameter, ISceneLoadParameter)
  FIELD(ForPlayEndAnimation, bool) = false;
  RECORD_END
};
