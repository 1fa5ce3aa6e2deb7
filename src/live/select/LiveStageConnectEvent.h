#pragma once
// Lives of an event: paid with what the event says, and raised by an item of its own.
#include "EventLiveGauges.h"
#include "EventLiveKind.h"
#include "LiveStageConnect.h"

// Only for what EventLiveKind finds.
class LiveStageConnectEvent : public LiveStageConnectNormal {
  DECLARE_COMPONENT(LiveStageConnectEvent, LiveStageConnectNormal)
  FIELD(gauges, OptionalRef<EventLiveGauges>);  // else there is only charisma to show
  RECORD_END
public:
  void Initialize(LiveChoice newChoice, Event eventModel = {}) override;

protected:
  Task<> connectStartAsync() override;
  int32_t IdolEffect() const;                   // in percent
  NetworkModel::ReqLiveStageStart getCommonParameter(int64_t resourceConsumeRate) const override;
  void onConsumeResource(int64_t cost, const NetworkModel::ResLiveStageStart& reply) override;

private:
  void ShowGauge();
  const EventLiveKind* kind = nullptr;
};
