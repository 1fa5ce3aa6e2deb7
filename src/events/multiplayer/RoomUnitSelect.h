#pragma once
// The last choice before a live in a room: who sings. Who does not choose in time goes with the unit that stands there.
//
//   <use template="Room/UnitSelect" name="Choice"/>
//
//   choice->Initialize([](auto& live) { … });        // the song that was chosen, and now the unit, too
//   choice->StartTimer();
#include "events/core/top/EventUnitSelector.h"
#include "foundation/Timers.h"

class RoomUnitSelect : public Component {
  DECLARE_COMPONENT(RoomUnitSelect, Component)
  FIELD(chartInfoView, Ref<ChartInfoView>);
  FIELD(unitSelector, Ref<ovo::Event::EventUnitSelector>);
  FIELD(timerText, Ref<Text>);
  RECORD_END
public:
  static constexpr int32_t WaitingTimeSec = 15;
  void Initialize(std::function<void(const LiveChoice&)> onDecide);             // once. Throws when no song was chosen
  void StartTimer() { Forget(CountDownAsync()); }

private:
  Task<> CountDownAsync();
  void Decide();
  LiveChoice choice;
  std::function<void(const LiveChoice&)> whenDecided;
  std::unique_ptr<SimpleTimer> timer;
};
