#pragma once
// Countdowns on the game's clock. They look at it every frame and tell each new second; an answer of the server that
// corrects the clock moves them along. A timer ends with whoever holds it.
#include "Basics.h"

class SimpleTimer : public TaskOwner {
public:
  explicit SimpleTimer(int64_t countTimeSec, std::function<void(int64_t remaining)> onUpdateTime = {}, ClockOptions clock = {})
    : countTimeSec(countTimeSec), clock(clock), onUpdateTime(std::move(onUpdateTime)) {}
  ~SimpleTimer() override { Stop(); }
  SimpleTimer(const SimpleTimer&) = delete;

  void StartTimer();                       // from the full time, also when it had run before
  void Stop();                             // whoever waits for it ends as cancelled
  Task<> WaitFinishAsync(CancelToken token = {});
  Task<> StartAndWaitAsync(CancelToken token = {}) {
    StartTimer();
    return WaitFinishAsync(std::move(token));
  }
  bool IsFinished() const { return isFinished; }
  int64_t RemainingTime() const { return remainingTime; }

private:
  void Look();
  int64_t countTimeSec, remainingTime = 0, startTime = 0;
  ClockOptions clock;
  bool isFinished = false;
  std::function<void(int64_t)> onUpdateTime;
  Subscription subscription;
  CancelSource stopped;
};

// Counts down to a moment.
class EndTimeTimer {
public:
  explicit EndTimeTimer(int64_t endTime, std::function<void(int64_t remaining)> onUpdateTime = {}, ClockOptions clock = {})
    : endTime(endTime), clock(clock), onUpdateTime(std::move(onUpdateTime)) {}
  void StartTimer();
  void Stop() {
    if (timer) timer->Stop();
  }
  Task<> WaitFinishAsync(CancelToken token = {}) { return timer->WaitFinishAsync(std::move(token)); }
  Task<> StartAndWaitAsync(CancelToken token = {}) {
    StartTimer();
    return WaitFinishAsync(std::move(token));
  }

private:
  int64_t endTime;
  ClockOptions clock;
  std::function<void(int64_t)> onUpdateTime;
  std::unique_ptr<SimpleTimer> timer;
};
