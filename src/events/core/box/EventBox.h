#pragma once
// The box of an event: a hundred prizes, bought unseen with the event's points, until it is empty or given back.
#include "events/core/EventDataStore.h"
#include "net/messages/EventBox.h"
#include "player/OwnResources.h"
#include "ui/widgets/Ticker.h"

namespace ovo::Event {

struct EventBoxModel {
  OpenEventType EventType = OpenEventType::None;
  int64_t EventId = 0;
  std::string BgmName;
  int64_t ConsumableEventPoint = 0;
  NetworkModel::EventBoxDetailNetworkModel BoxDetail;

  Component::OwnResourceModel Points() const;
  int64_t PlayTime(int64_t requested) const;    // as many as there are and can be paid for
  bool CanDraw() const { return PlayTime(1) > 0; }
  template<class Reply> void Update(const Reply& reply) {
    ConsumableEventPoint = reply.consumableEventPoint;
    if (reply.eventBoxDetail) BoxDetail = *reply.eventBoxDetail;
  }
};

}

struct EventBoxResultLoadParameter : ISceneLoadParameter {
  ovo::Event::EventBoxModel Box;                // as it is afterwards
  NetworkModel::ResEventBoxResult Res;
  Ticker::Pause NoNews;                         // until the result is seen
};

namespace EventBoxGachaUseCase {

// Both ask first. A new box: none when the player thinks better of it, or when the server refuses.
Task<std::optional<NetworkModel::ResEventBoxReset>> StartResetConnectionAsync(int64_t eventId);
// Leads to what was drawn.
Task<> PlayGachaAsync(ovo::Event::EventBoxModel box, int64_t requested);

}
