/*
 * Turns the server's messages about an event into plain fields. An EventModel is made from one
 * EventInfo in one go, and its buff, points and voltage exist only if the message carried them, so
 * test each optional before reading it. The points and the voltage can also be made alone from
 * their own messages. There is no update here: newer numbers need a new model.
 */
#pragma once
// An event as its screens and the results of its lives show it.
#include "EventDataStore.h"
#include "VoltageRank.h"

namespace ovo::Event {

// The points of one play.
struct EventPointModel {
  explicit EventPointModel(const NetworkModel::EventPointInfoNetworkModel& data)
    : Earned(static_cast<int32_t>(data.earned)),
      Basic(static_cast<int32_t>(data.basic)),
      HasBuff(data.buff.has_value()),
      HasBoost(data.boost.has_value()),
      Total(static_cast<int32_t>(data.total)),
      CoopEarned(static_cast<int32_t>(data.coopEarned)),
      MyEarned(static_cast<int32_t>(data.myEarned)) {
    // Without a buff both numbers stay 0, so HasBuff is what tells a missing buff from one worth 0
    // points. The boost below works alike.
    if (data.buff) {
      Buff = static_cast<int32_t>(data.buff->point);
      BuffRate = static_cast<int32_t>(data.buff->rate);
    }
    if (data.boost) {
      Boost = static_cast<int32_t>(data.boost->point);
      BoostRate = static_cast<int32_t>(data.boost->rate);
    }
  }
  int32_t Earned, Basic;
  bool HasBuff, HasBoost;
  int32_t Buff = 0, BuffRate = 0, Boost = 0, BoostRate = 0;
  int32_t Total, CoopEarned, MyEarned;
  // The total counts this play already: a Total of 1500 with 300 Earned gives 1200.
  int32_t PreviousTotal() const { return Total - Earned; }
};

// How good the player is at lives against others.
struct VoltageModel {
  explicit VoltageModel(const NetworkModel::VoltageInfo& data)
    : Voltage(data.current), VoltageRank(static_cast<::VoltageRank>(data.rank)) {}
  int32_t Voltage;
  ::VoltageRank VoltageRank;
};

struct EventModel {
  explicit EventModel(const NetworkModel::EventInfo& data)
    : EventId(data.eventId),
      EventType(static_cast<OpenEventType>(data.eventType)),
      EventName(data.eventName),
      BoostItemLimit(data.boostItemLimit),
      MacaronInfo(data.macaronInfo),
      SynchroInfo(data.synchroInfo) {
    if (data.buffInfo) BuffModel.emplace(*data.buffInfo);
    if (data.eventPointInfo) EventPointModel.emplace(*data.eventPointInfo);
    if (data.voltageInfo) VoltageModel.emplace(*data.voltageInfo);
  }
  int32_t EventId;
  OpenEventType EventType;
  std::string EventName;
  std::optional<EventBuffModel> BuffModel;
  // Event:: is needed because the member has the name of its type, and a plain name may not change
  // its meaning within a class.
  std::optional<Event::EventPointModel> EventPointModel;
  std::optional<Event::VoltageModel> VoltageModel;
  int32_t BoostItemLimit;
  std::optional<NetworkModel::MacaronInfo> MacaronInfo;        // what the event's own live points are called, and how many there are
  std::optional<NetworkModel::SynchroInfo> SynchroInfo;
};

}
