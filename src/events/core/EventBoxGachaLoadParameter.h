#pragma once
// The box of an event, from which its points buy prizes (Scene::EventBoxGacha).
#include "EventDataStore.h"

struct EventBoxGachaLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(EventBoxGachaLoadParameter, ISceneLoadParameter)
  FIELD(EventType, OpenEventType) = OpenEventType::None;
  FIELD(EventId, int64_t) = 0;
  RECORD_END
  EventBoxGachaLoadParameter() = default;
  EventBoxGachaLoadParameter(OpenEventType eventType, int64_t eventId) : EventType(eventType), EventId(eventId) {}
};
