#pragma once
// What the player has for lives, above the list of songs.
#include "EventLiveGauges.h"
#include "LegendRecovery.h"
#include "SongSelectModels.h"
#include "events/core/top/EventTopReturner.h"
#include "events/live/quest/QstLiveMissionPopup.h"

// What the player has for lives of the present category.
class SongSelectUserStatusPresenter : public Component {
  DECLARE_COMPONENT(SongSelectUserStatusPresenter, Component)
  FIELD(keys, Ref<LivePointCounter>);           // that open ordinary songs
  FIELD(gauges, Ref<EventLiveGauges>);
  FIELD(galaGauge, Ref<Object>);                // one of them
  FIELD(songs, Ref<Object>);                                   // they make room for it
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  FIELD(questMissionButton, Ref<ovo::Event::QstLive::QstLiveMissionButton>);
  FIELD(helpButton, Ref<Object>);               // gives way to the tabs of several kinds of songs
  FIELD(legendPlayableCountView, Ref<LegendPlayableCountView>);
  RECORD_END
public:
  void Initialize(
    SongSelectUserStatusModel& userStatusModel, SongSelectModel& model, const std::optional<NetworkModel::EventInfo>& eventInfo);

private:
  void InitializeEvent(const std::optional<NetworkModel::EventInfo>& eventInfo);
  void ShowGauges(ChartCategory category);
  Subscription openState;
};
