/*
 * Adapts the event live start to a medley, with a medley unit in place of the usual one. The unit
 * arrives only with ConnectLiveStart.
 */
#pragma once
// Drawn songs, sung by the three teams of the medley unit.
#include "live/select/LiveStageConnectEvent.h"

class LiveStageConnectMedley : public LiveStageConnectEvent {
  DECLARE_COMPONENT(LiveStageConnectMedley, LiveStageConnectEvent)
  RECORD_END
public:
  using MedleyUnit = NetworkModel::UserMedleyUnitNetworkModel;
  using LiveStageConnectEvent::Initialize;
  // The using line keeps the base's Initialize visible; this overload hands its event model on to
  // it.
  void Initialize(LiveChoice newChoice, int32_t boostItemLimit, int32_t idolBuffTotal);
  using LiveStageConnectEvent::ConnectLiveStart;
  void ConnectLiveStart(MedleyUnit unit);

protected:
  bool HasUnit() const override { return medleyUnit.CanLiveStart(); }
  const NetworkModel::UnitCardNetworkModel* Leader() const override;
  NetworkModel::ReqLiveStageStart getCommonParameter(int64_t resourceConsumeRate) const override;

private:
  MedleyUnit medleyUnit;
};
