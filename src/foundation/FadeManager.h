/*
 * Declares the one component that covers the screen, whose state tells callers whether it is
 * clear, black or on the way between them.
 */
#pragma once
// Darkens the whole screen and clears it again.
#include "Basics.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"

namespace Orrery::Common {

class FadeManager : public Component {
public:
  MEMBER_ENUMERATION(FadeStat, int32_t, FadeIn = 0, FadeOut = 1, Fading = 2)
  DECLARE_COMPONENT(FadeManager, Component)
  FIELD(fadePanel, Ref<Graphic>);
  // Seconds that a fade takes, in either direction.
  FIELD(interval, float) = 1;
  FIELD(indicator, Ref<Object>);
  // Gets the panel's alpha each frame, so it appears and goes with the darkness.
  FIELD(indicatorImg, Ref<Graphic>);
  FIELD(progressObj, Ref<Object>);
  FIELD(progressText, Ref<Text>);
  RECORD_END
public:
  static FadeManager& Instance();
  static void Release();
  void FadeStart(FadeStat type);             // FadeOut: to black
  void SetBlack();                           // at once, when nothing is dark
  void ShowProgress(bool isShow) { progressObj->SetActive(isShow); }
  void SetProgress(float progress);          // 0 to 1
  FadeStat Stat() const { return stat; }

private:
  Task<> FadeAsync(FadeStat type);
  Task<> TurnIndicatorAsync();
  void Show(float alpha);
  static inline Ref<FadeManager> instance;
  // Clear at first, which is what SetBlack needs to act.
  FadeStat stat = FadeStat::FadeIn;
  float fadeAlpha = 0;
  Task<> fade, turning;
};

}
