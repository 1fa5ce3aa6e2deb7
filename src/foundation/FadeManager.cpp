/*
 * Fades a panel over the screen by setting its alpha once a frame, on one instance that is made at
 * first use and kept across scenes until Release. FadeStart marks the state as Fading and starts
 * the task, which sets the state it was asked for once the end is reached.
 */
#include "FadeManager.h"
#include "text/Format.h"
#include "engine/scene/Layout.h"

namespace Orrery::Common {

FadeManager& FadeManager::Instance() {
  if (instance) return *instance;
  instance = Layouts::Create<FadeManager>("CanvasFade");
  instance->Host().name = "_FadeManager";
  instance->Host().KeepAcrossScenes();
  instance->Host().SetActive(false);
  return *instance;
}

void FadeManager::Release() {
  if (instance) instance->Host().Destroy();
  instance = nullptr;
}

void FadeManager::Show(float alpha) {
  fadeAlpha = alpha;
  fadePanel->SetAlpha(alpha);
}

void FadeManager::FadeStart(FadeStat type) {
  // Fading is a state to be in, not one to ask for.
  if (type == FadeStat::Fading) return;
  if (type == FadeStat::FadeOut) {
    Host().SetActive(true);
    turning = TurnIndicatorAsync();
  }
  stat = FadeStat::Fading;
  fade = FadeAsync(type);
}

Task<> FadeManager::FadeAsync(FadeStat type) {
  for (float t = 0; t <= interval; t += Time::Delta()) {
    Show(type == FadeStat::FadeOut ? t / interval : 1 - t / interval);
    co_await NextFrame();
  }
  // The loop leaves off at the last frame within the interval, perhaps at 0.98, so the exact end
  // is set here.
  Show(type == FadeStat::FadeOut ? 1 : 0);
  stat = type;
  if (type == FadeStat::FadeOut) co_return;
  turning = {};
  co_await NextFrame();
  Host().SetActive(false);
}

void FadeManager::SetBlack() {
  // A running fade or a black screen is left as it is.
  if (stat != FadeStat::FadeIn) return;
  Host().SetActive(true);
  Show(1);
  stat = FadeStat::FadeOut;
  turning = TurnIndicatorAsync();
}

Task<> FadeManager::TurnIndicatorAsync() {
  for (;;) {
    indicator->SetRotation(indicator->Rotation().z - 3);
    indicatorImg->SetAlpha(fadeAlpha);
    co_await NextFrame();
  }
}

void FadeManager::SetProgress(float progress) {
  if (progressObj->IsActiveSelf()) progressText->SetText(Format("{0:F2}%", progress * 100));
}

}

DEFINE_COMPONENT(Orrery::Common::FadeManager)
