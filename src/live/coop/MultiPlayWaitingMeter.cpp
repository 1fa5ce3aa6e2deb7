/*
 * Shows a turning meter, seats that light up and the texts of one mode while a room fills.
 * Initialize picks the mode, and UpdateCounter may then be called repeatedly, rebuilding the seats
 * only when the total changes. ChangeDisplay swaps the waiting text for the complete one, if the
 * mode has one.
 */
#include "MultiPlayWaitingMeter.h"

void MultiPlayWaitingMeter::Initialize(Mode newMode) {
  StartRoutine(RotateAsync());
  // This points into modeObjects, so the vector must not be resized afterwards.
  mode = &modeObjects.at(static_cast<size_t>(newMode));
  for (auto& object : mode->objects) object->SetActive(true);
  if (!mode->waitingText) return;
  textBar->SetActive(true);
  mode->waitingText->SetActive(true);
}

Task<> MultiPlayWaitingMeter::RotateAsync() {
  while (true) {
    meter->SetRotation(meter->Rotation() + Vec3{0, 0, 10});
    co_await Delay(0.1, {}, Phase::Routines);
  }
}

void MultiPlayWaitingMeter::UpdateCounter(int64_t newCurrent, int64_t newTotal) {
  if (newTotal != totalNum) {
    totalNumText->SetText(fmt::format("/{:02}", newTotal));
    for (auto& old : seats) old->Destroy();
    seats.clear();
    // There are at most 16 seats: 18 of 20 is still written in full, but lights all 16.
    for (int64_t i = 0; i < std::min<int64_t>(newTotal, 16); ++i) {
      seats.push_back(seat->Clone(seat->Parent()));
      seats.back()->SetActive(true);
    }
  }
  if (newCurrent != currentNum) currentNumText->SetText(fmt::format("{:02}", newCurrent));
  currentNum = newCurrent;
  totalNum = newTotal;
  for (size_t i = 0; i < seats.size(); ++i) seats[i]->FindBelow("Light")->SetActive(static_cast<int64_t>(i) < currentNum);
}

void MultiPlayWaitingMeter::ChangeDisplay() {
  alphaAnimation->Play();
  if (!mode || !mode->completeText) return;
  textBar->SetActive(true);
  mode->completeText->SetActive(true);
  if (mode->waitingText) mode->waitingText->SetActive(false);
}

DEFINE_COMPONENT(MultiPlayWaitingMeter)
