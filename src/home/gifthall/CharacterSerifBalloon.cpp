/*
 * Shows a line with its voice and starts the interval after which the owner is told that it is
 * time for another.
 */
#include "CharacterSerifBalloon.h"
#include "device/sound/SoundManager.h"
#include "home/BalloonText.h"

void CharacterSerifBalloon::ShowSerif(std::string_view message, std::string_view cueName) {
  // Ends the former line's voice and timer first, so that two lines don't overlap. A line without
  // a cue is shown silently, but its interval runs all the same.
  StopVoice();
  messageText->SetText(WithPause(message));
  tweenerScale->PlayAnimation();
  if (!cueName.empty()) SoundManager::Instance().PlayVoice(cueName, 0, {});
  timer = std::make_unique<SimpleTimer>(IntervalSecond);
  Forget(WaitIntervalAsync());
}

Task<> CharacterSerifBalloon::WaitIntervalAsync() {
  co_await timer->StartAndWaitAsync();
  intervalTimeUp.Publish();
}

void CharacterSerifBalloon::StopVoice() {
  timer.reset();
  SoundManager::Instance().StopVoice();
}

void CharacterSerifBalloon::SetActive(bool isActive) {
  if (!isActive) StopVoice();
  Host().SetActive(isActive);
}

Stream<> CharacterSerifBalloon::OnClickedChangeSpeechButton() { return changeSpeechButton->Clicked(); }

DEFINE_COMPONENT(CharacterSerifBalloon)
