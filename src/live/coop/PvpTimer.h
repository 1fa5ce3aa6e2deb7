#pragma once
// Counts whole seconds down to 0, which is still shown for a second.
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"

class PvpTimer : public Component {
  DECLARE_COMPONENT(PvpTimer, Component)
  FIELD(timerString, Ref<Text>);
  RECORD_END
public:
  void Initialize(ClockOptions newClock) { clock = newClock; }
  // onUpdate hears each number once.
  void StartTimer(int32_t seconds, std::function<void()> callback, std::function<void(int64_t)> onUpdate = {});
  void StopTimer() { endTime.reset(); }
  int32_t CurrentTime() const { return remainingTime; }
  void OnUpdate() override;

private:
  ClockOptions clock = {};
  int32_t remainingTime = 0;
  int64_t lastUpdatedTime = 0;
  std::optional<int64_t> endTime;                // none: it stands still
  std::function<void()> whenOver;
  std::function<void(int64_t)> whenUpdated;
};
