/*
 * Starts a live for a medley on top of the shared event start. It wraps the boost limit and the
 * buff total in an event model of its own and takes the songs from the choice it is given.
 */
#include "LiveStageConnectMedley.h"
#include "engine/core/Random.h"

void LiveStageConnectMedley::Initialize(LiveChoice newChoice, int32_t boostItemLimit, int32_t idolBuffTotal) {
  NetworkModel::EventInfo event{.eventType = static_cast<int32_t>(OpenEventType::Medlive), .boostItemLimit = boostItemLimit};
  event.buffInfo = NetworkModel::EventBonusNetworkModel{.total = idolBuffTotal, .max = idolBuffTotal};
  Initialize(std::move(newChoice), std::make_shared<ovo::Event::EventModel>(event));
}

void LiveStageConnectMedley::ConnectLiveStart(MedleyUnit newUnit) {
  // Stored before Begin, because HasUnit and Leader answer from this unit.
  medleyUnit = std::move(newUnit);
  Begin({}, LivePlayMode::Normal);
}

// One of them speaks for all.
const NetworkModel::UnitCardNetworkModel* LiveStageConnectMedley::Leader() const {
  auto leaders = medleyUnit.Leaders();
  // Empty places would be null leaders, so they go before the draw; with none left the result is
  // null.
  std::erase(leaders, nullptr);
  return leaders.empty() ? nullptr : leaders[static_cast<size_t>(Random::Shared().Range(int64_t{0}, std::ssize(leaders)))];
}

// The server knows the unit.
NetworkModel::ReqLiveStageStart LiveStageConnectMedley::getCommonParameter(int64_t rate) const {
  auto asked = LiveStageConnectEvent::getCommonParameter(rate);
  asked.guestUserId.reset();
  asked.unitId.reset();
  return asked;
}

DEFINE_COMPONENT(LiveStageConnectMedley)
