/*
 * Declares a speech balloon that reports taps on its button and the end of the interval as two
 * streams, and leaves the choice of the next line to its listeners.
 */
#pragma once
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Timers.h"
#include "ui/widgets/Tweeners.h"

// What an idol says, with a minute between two lines; whoever owns it says what comes next.
class CharacterSerifBalloon : public Component {
  DECLARE_COMPONENT(CharacterSerifBalloon, Component)
  FIELD(messageText, Ref<Text>);
  FIELD(tweenerScale, Ref<TweenerScaleVector3>);
  FIELD(changeSpeechButton, Ref<Button>);
  FIELD(balloonObject, Ref<Object>);
  RECORD_END
public:
  static constexpr int IntervalSecond = 60;
  void ShowSerif(std::string_view message, std::string_view cueName);
  void StopVoice();
  void SetActive(bool isActive);
  void SetEnabledSpeechButton(bool isEnabled) { changeSpeechButton->SetInteractable(isEnabled); }
  Stream<> OnClickedChangeSpeechButton();
  Stream<> OnIntervalTimeUp() { return intervalTimeUp; }
  // Completes the stream, so that listeners learn that no more intervals will follow.
  void OnDestroy() override { intervalTimeUp.Complete(); }

private:
  Task<> WaitIntervalAsync();
  Subject<> intervalTimeUp;
  // Replaced by each ShowSerif and dropped by StopVoice, which hiding the balloon calls too.
  std::unique_ptr<SimpleTimer> timer;
};
