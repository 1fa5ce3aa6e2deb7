/*
 * Runs a countdown in seconds and, when it ends, puts the time-over label in place of the number
 * before onFinish is told.
 */
#include "LimitedShopTimer.h"

void LimitedShopTimer::SetLimit(int64_t limitTime, std::function<void()> onFinish) {
  timer.reset();
  number->Host().SetActive(true);               // the last countdown may have ended
  timeOver->Host().SetActive(false);
  if (limitTime <= 0) {
    updateData(0);
    if (onFinish) onFinish();
    return;
  }
  timer = std::make_shared<SimpleTimer>(limitTime, [this, onFinish](int64_t left) {
    // The copy keeps the timer, and with it this lambda, alive if the member is replaced
    // meanwhile.
    auto running = timer;                       // what is told may begin another
    updateData(left);
    if (!running || !running->IsFinished()) return;
    number->Host().SetActive(false);
    timeOver->Host().SetActive(true);
    if (onFinish) onFinish();
  });
  timer->StartTimer();
}

DEFINE_COMPONENT(LimitedShopTimer)
