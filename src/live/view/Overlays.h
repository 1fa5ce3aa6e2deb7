#pragma once
// What plays over the whole live: the count-in, the end, the count after a pause, the celebrations. They run on real time,
// also while the live stands still.
#include "engine/anim/Tween.h"
#include "engine/scene/text/Text.h"
#include "foundation/Basics.h"

ENUMERATION(OverlayType, int32_t, Start = 0, Finish = 1, GameOver = 2, CountDown = 3)

// One of them: light flashes, a band opens, its words jump in one after the other or letter by letter, and all of it leaves.
class OverlayAnimation : public Component {
  DECLARE_COMPONENT(OverlayAnimation, Component)
public:
  FIELD(length, float) = 2;                      // seconds
  FIELD(band, OptionalRef<Object>);
  FIELD(flash, OptionalRef<Graphic>);
  FIELD(rays, OptionalRef<Graphic>);             // they draw together before the flash, burst with it and glow on
  FIELD(words, std::vector<Ref<Object>>);
  FIELD(delay, float) = 0.12f;                   // between two words
  FIELD(spacing, float) = 0;                     // above 0: the words are texts, and stand in a row around the middle
  FIELD(isSpelled, bool) = false;                // every letter of them jumps by itself
  FIELD(stays, bool) = false;                    // is still to be seen when it is over
  FIELD(counter, OptionalRef<Text>);             // counts down the seconds
  FIELD(deactivates, bool) = false;              // by itself, when it is over
  RECORD_END
  Task<> PlayAsync(CancelToken token);
  void Pause() { isPause = true; }
  void Resume() { isPause = false; }
  bool DuringPlayLoop = false;

  void OnEnable() override;
  void OnAnimate() override;

private:
  static constexpr float hit = 0.24f;            // when the light strikes
  void Spell();
  void Arrange();
  void Show();
  void ShowLight(float leaving);
  void ShowLetter(size_t number, float part);
  std::vector<size_t> wordEnds;                  // once they are spelled: how many letters lie before each end
  float line = 0;                                // on which they stand
  float time = 0;
  bool isPause = false;
};

namespace LiveStage::Main {

class OverlayAnimationPresenter : public Component {
  DECLARE_COMPONENT(OverlayAnimationPresenter, Component)
  FIELD(overlayAnimations, std::vector<Ref<OverlayAnimation>>);        // by OverlayType
  FIELD(fullComboAnimation, Ref<Object>);
  FIELD(fullPerfectAnimation, Ref<Object>);
  RECORD_END
public:
  Task<> PlayOverlayAsync(OverlayType type, bool deactivateOnFinish, CancelToken token = {});
  void PlayFullComboAnimation() { fullComboAnimation->SetActive(true); }
  void PlayFullPerfectAnimation() { fullPerfectAnimation->SetActive(true); }
  void PauseOverlay() {
    if (current) current->Pause();
  }
  void ResumeOverlay() {
    if (current) current->Resume();
  }
  bool IsPlayingOverlayAnimation() const { return current && current->DuringPlayLoop; }
  bool IsPlayingComboAchievementAnimation() const { return fullComboAnimation->IsActive() || fullPerfectAnimation->IsActive(); }
  OverlayAnimation& Of(OverlayType type) { return *overlayAnimations[static_cast<size_t>(type)]; }

private:
  Ref<OverlayAnimation> current;
};

}
