#include "Overlays.h"
#include "engine/anim/Ease.h"
#include "engine/scene/graphics/Graphic.h"

void OverlayAnimation::OnEnable() {
  time = 0;
  isPause = false;
  if (spacing > 0) Arrange();
  Show();
}

void OverlayAnimation::Arrange() {
  float width = -spacing;
  for (auto& word : words) width += word->Get<Text>()->PreferredWidth() + spacing;
  float x = -width / 2;
  for (auto& word : words) {
    float own = word->Get<Text>()->PreferredWidth();
    word->SetAnchoredPosition(Vec2{x + own / 2, word->AnchoredPosition().y});
    x += own + spacing;
  }
}

void OverlayAnimation::OnAnimate() {
  if (isPause || time >= length) return;
  time += Time::UnscaledDelta();
  Show();
  if (time >= length && deactivates) Host().SetActive(false);
}

static float Part(float time, float start, float seconds) { return std::clamp((time - start) / seconds, 0.f, 1.f); }

void OverlayAnimation::Show() {
  constexpr float in = 0.32f, out = 0.28f;
  float leaving = stays ? 0 : Part(time, length - out, out);
  if (auto group = Get<CanvasGroup>()) group->SetAlpha(1 - leaving);
  if (band) band->SetScale({1, Evaluate(Ease::OutCubic, Part(time, 0, in)) * (1 - 0.6f * leaving), 1});
  for (size_t i = 0; i < words.size(); ++i) {
    float part = Part(time, 0.10f + delay * static_cast<float>(i), in);
    words[i]->SetScale((2.2f - 1.2f * Evaluate(Ease::OutBack, part)) * (1 + 0.25f * leaving));
    float opacity = std::min(1.f, part * 2.5f);
    if (auto whole = words[i]->Get<CanvasGroup>()) whole->SetAlpha(opacity);
    else if (auto text = words[i]->Get<Graphic>()) text->SetOpacity(opacity);
  }
  if (!counter) return;
  int left = std::max(1, static_cast<int>(std::ceil(length - time)));
  float beat = time - std::floor(time);
  counter->SetText(std::to_string(left));
  counter->Host().SetScale(1 + 0.8f * std::exp(-beat * 9));
  counter->SetOpacity(std::clamp((1 - beat) * 4, 0.f, 1.f));
}

Task<> OverlayAnimation::PlayAsync(CancelToken token) {
  Host().SetActive(false);
  Host().SetActive(true);
  DuringPlayLoop = true;
  while (Host().IsActive() && time < length) co_await NextFrame(token);         // another one may take its place
  DuringPlayLoop = false;
}

Task<> LiveStage::Main::OverlayAnimationPresenter::PlayOverlayAsync(OverlayType type, bool deactivateOnFinish, CancelToken token) {
  for (auto& overlay : overlayAnimations) overlay->Host().SetActive(false);
  current = &Of(type);
  co_await current->PlayAsync(token);
  if (deactivateOnFinish) Of(type).Host().SetActive(false);
}

DEFINE_COMPONENT(OverlayAnimation)
DEFINE_COMPONENT(LiveStage::Main::OverlayAnimationPresenter)
