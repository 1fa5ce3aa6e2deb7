#include "PvpTimer.h"
#include "foundation/GameUtility.h"

void PvpTimer::StartTimer(int32_t seconds, std::function<void()> callback, std::function<void(int64_t)> onUpdate) {
  StopRoutines();
  lastUpdatedTime = std::numeric_limits<int64_t>::max();
  StartRoutine(GameUtility::UpdateTimer(seconds, [this, onUpdate = std::move(onUpdate)](int64_t remaining) {
    if (remaining == lastUpdatedTime) return;
    lastUpdatedTime = remaining;
    remainingTime = static_cast<int32_t>(remaining);
    timerString->SetText(std::to_string(remaining));
    if (onUpdate) onUpdate(remaining);
  }, std::move(callback), useRealTime));
}

DEFINE_COMPONENT(PvpTimer)
