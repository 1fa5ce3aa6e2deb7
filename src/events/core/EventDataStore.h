#pragma once
// The event whose top the player opened last, as the server's replies tell it; none once she is home again. Others may run beside it.
#include "StatusBonus.h"
#include "foundation/Scene.h"
#include "foundation/text/MessageID.h"
#include "net/messages/EventInfo.h"
#include "player/Gauges.h"
#include "engine/core/Task.h"

namespace ovo::Event {

// Its stamina.
struct EventCpModel {
  EventCpModel() = default;
  explicit EventCpModel(const NetworkModel::EventCpNetworkModel& data)
    : Current(static_cast<int32_t>(data.current)),
      Max(static_cast<int32_t>(data.max)),
      LastRecoveryUnixTime(data.recoveryTime),
      RecoveryInterval(data.interval) {}
  int32_t Current = 0, Max = 0;
  int64_t LastRecoveryUnixTime = 0, RecoveryInterval = 0;
};

// More points with certain cards.
struct EventBufferCardModel {
  int32_t CardId = 0, Effect = 0;
  bool Has = false;
};
struct EventBuffModel {
  explicit EventBuffModel(const NetworkModel::EventBonusNetworkModel& data);
  int32_t TotalEffect, MaxEffect;
  bool IsMaxTotalEffect() const { return TotalEffect >= MaxEffect; }
  std::vector<EventBufferCardModel> BufferCards;
};

}

struct EventCpGaugeModel : IGaugeModel {
  EventCpGaugeModel();
};

class EventDataStore {
public:
  static EventDataStore& Instance() {
    static EventDataStore store;
    return store;
  }

  int32_t EventId() const { return eventId; }
  OpenEventType EventType() const { return eventType; }
  const std::optional<ovo::Event::EventCpModel>& EventCp() const { return eventCp; }
  std::optional<int64_t> EventEndTime() const { return eventEndTime; }       // Unix seconds
  std::optional<int32_t> EventOpenTimes() const { return eventOpenTimes; }   // which time it is held
  const std::optional<ovo::Event::EventBuffModel>& BuffModel() const { return buffModel; }
  int32_t BoostItemLimit() const { return boostItemLimit; }
  const ovo::Event::StatusBonusModel& StatusBonus() const { return statusBonus; }

  struct UpdateOptions {
    bool forceUpdate;
  };
  // Replies about another event than the present one are passed over; only the home screen and the tops change it.
  void UpdateEventData(const std::optional<NetworkModel::EventInfo>& eventInfo, UpdateOptions options = {false});
  void Update(const NetworkModel::ResSyncEvent& reply);
  void UpdateEventType(std::optional<OpenEventType> type) { eventType = type.value_or(OpenEventType::None); }
  void UpdateEventCp(const std::optional<NetworkModel::EventCpNetworkModel>& info);
  bool CanEventCpFullRecovery() const;          // before the event ends

private:
  int32_t eventId = 0;
  OpenEventType eventType = OpenEventType::None;
  std::optional<ovo::Event::EventCpModel> eventCp;
  std::optional<int64_t> eventEndTime;
  std::optional<int32_t> eventOpenTimes;
  std::optional<ovo::Event::EventBuffModel> buffModel;
  int32_t boostItemLimit = 0;
  ovo::Event::StatusBonusModel statusBonus;
};

namespace OpenEventTypeExtension {
Scene GetEventTopScene(OpenEventType type);     // None for an event without one
SceneParameter GetEventTopLoadParameter(OpenEventType type, int32_t eventId, bool canRetry);       // none where it needs none
MessageID GetEventCpName(OpenEventType type);
std::string GetEventCpIconFileName(OpenEventType type);
constexpr bool HasEventLiveBonus(OpenEventType type) { return type == OpenEventType::Eplive; }
constexpr bool HasEventBattleBonus(OpenEventType type) {
  return type == OpenEventType::Raid || type == OpenEventType::Jack || type == OpenEventType::Dmgrace;
}
constexpr bool HasEventBonus(OpenEventType type) { return HasEventLiveBonus(type) || HasEventBattleBonus(type); }
}

namespace ovo::Network::SyncEventNetworkService {
Engine::Task<bool> ConnectAsync(bool doRetry = true);
}
