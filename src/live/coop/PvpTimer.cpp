/*
 * Compares the clock with a fixed end time on each update, so a slow frame skips numbers instead
 * of stretching the countdown.
 */
#include "PvpTimer.h"
#include "foundation/Utility.h"

using Orrery::Common::Utility::GetUnixTime;

void PvpTimer::StartTimer(int32_t seconds, std::function<void()> callback, std::function<void(int64_t)> onUpdate) {
  endTime = GetUnixTime(clock) + seconds;
  lastUpdatedTime = std::numeric_limits<int64_t>::max();
  whenOver = std::move(callback);
  whenUpdated = std::move(onUpdate);
  OnUpdate();
}

void PvpTimer::OnUpdate() {
  if (!endTime) return;
  int64_t remaining = *endTime - GetUnixTime(clock);
  if (remaining == lastUpdatedTime) return;
  lastUpdatedTime = remaining;
  if (remaining < 0) {
    StopTimer();
    // The callback is taken out before it runs, so it can call StartTimer without its new callback
    // being cleared.
    if (auto tell = std::exchange(whenOver, {})) tell();
    return;
  }
  remainingTime = static_cast<int32_t>(remaining);
  timerString->SetText(std::to_string(remaining));
  if (whenUpdated) whenUpdated(remaining);
}

DEFINE_COMPONENT(PvpTimer)
