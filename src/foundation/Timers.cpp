/*
 * Works out the remaining time from the clock and the start time on each frame instead of adding
 * up frames, and wakes waiting tasks through isFinished.
 */
#include "Timers.h"
#include "engine/core/Saturated.h"
#include "Utility.h"

using Orrery::Common::Utility::GetUnixTime;

void SimpleTimer::StartTimer() {
  Stop();
  stopped.Renew();
  startTime = GetUnixTime(clock);
  remainingTime = countTimeSec;
  isFinished = false;
  subscription = EveryFrame().Subscribe([this] { Look(); });
  if (auto tell = onUpdateTime) tell(countTimeSec);
}

void SimpleTimer::Stop() {
  subscription.End();
  stopped.Cancel();
}

// What is told may end this timer, so it comes last.
void SimpleTimer::Look() {
  auto before = remainingTime;
  if (before > 0) remainingTime = std::max<int64_t>(0, SubSat(countTimeSec, GetUnixTime(clock) - startTime));
  else {
    // Zero is told twice: first when the time runs out, then one frame later together with
    // isFinished.
    isFinished = true;
    subscription.End();
  }
  // The copy keeps the callback alive while it runs, even if it destroys the timer.
  if (auto tell = onUpdateTime; tell && (isFinished || remainingTime != before)) tell(remainingTime);
}

Task<> SimpleTimer::WaitFinishAsync(CancelToken token) {
  CancelSource either(stopped);
  either.Link(token);
  co_await WaitUntil([this] { return isFinished; }, either);
}

void EndTimeTimer::StartTimer() {
  timer = std::make_unique<SimpleTimer>(std::max<int64_t>(0, SubSat(endTime, GetUnixTime(clock))), onUpdateTime, clock);
  timer->StartTimer();
}
