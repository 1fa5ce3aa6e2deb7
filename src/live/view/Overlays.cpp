/*
 * Plays the overlays, each from its own clock: Show works out the whole look from the time alone,
 * so a pause just stops the clock. Enabling an overlay sets it back to the start, and PlayAsync
 * relies on this. The presenter turns the others off before it starts one, which also ends the
 * wait for an overlay that was still running.
 */
#include "Overlays.h"
#include "engine/anim/Ease.h"
#include "engine/scene/graphics/Graphic.h"
#include "engine/text/Utf8.h"

void OverlayAnimation::OnEnable() {
  time = 0;
  isPause = false;
  // The words are replaced by their letters, so this may happen only once; filled wordEnds tell
  // that it has.
  if (isSpelled && wordEnds.empty()) Spell();
  if (spacing > 0) Arrange();
  Show();
}

void OverlayAnimation::Spell() {
  std::vector<Ref<Object>> letters;
  line = words.front()->AnchoredPosition().y;
  for (auto& word : words) {
    auto text = std::string(word->Get<Text>()->GetText());
    for (size_t at = 0; at < text.size();) {
      size_t next = at;
      NextCharacter(text, next);
      // The copy is taken before the word is turned off, so that the letters don't start out
      // inactive.
      auto letter = word->Clone(word->Parent());
      letter->Get<Text>()->SetText(text.substr(at, next - at));
      letters.emplace_back(letter);
      at = next;
    }
    // Words of 2 and 3 letters give 2 and 5.
    wordEnds.push_back(letters.size());
    word->SetActive(false);
  }
  words = std::move(letters);
}

void OverlayAnimation::Arrange() {
  auto gapAfter = [this](
                    size_t number) { return wordEnds.empty() || std::ranges::find(wordEnds, number + 1) != wordEnds.end() ? spacing : 0; };
  // The loop adds a gap after the last one too, which this takes back. Widths of 40 and 60 with a
  // spacing of 10 make 110, with the middles at -35 and 25.
  float width = -spacing;
  for (size_t i = 0; i < words.size(); ++i) width += words[i]->Get<Text>()->PreferredWidth() + gapAfter(i);
  float x = -width / 2;
  for (size_t i = 0; i < words.size(); ++i) {
    float own = words[i]->Get<Text>()->PreferredWidth();
    words[i]->SetAnchoredPosition(Vec2{x + own / 2, words[i]->AnchoredPosition().y});
    x += own + gapAfter(i);
  }
}

void OverlayAnimation::OnAnimate() {
  if (isPause || time >= length) return;
  time += Time::UnscaledDelta();
  Show();
  if (time >= length && deactivates) Host().SetActive(false);
}

static float Part(float time, float start, float seconds) { return std::clamp((time - start) / seconds, 0.f, 1.f); }

void OverlayAnimation::ShowLight(float leaving) {
  float since = time - hit, gathering = Part(time, 0, hit);
  if (flash) flash->SetOpacity(since < 0 ? 0 : 0.8f * std::exp(-since * 5));
  if (!rays) return;
  // The rays shrink to 0.25 until the hit and grow from there to 1.1, so their size doesn't jump,
  // while their opacity leaps from 0.7 to 1 and settles near 0.55.
  float burst = Evaluate(Ease::OutCubic, Part(since, 0, 0.5f));
  rays->SetOpacity((since < 0 ? 0.7f * gathering * gathering : 0.55f + 0.45f * std::exp(-since * 2.5f)) * (1 - leaving));
  rays->Host().SetScale(since < 0 ? 1.3f - 1.05f * gathering : 0.25f + 0.85f * burst);
}

void OverlayAnimation::Show() {
  constexpr float in = 0.32f, out = 0.28f;
  float leaving = stays ? 0 : Part(time, length - out, out);
  if (auto group = Get<CanvasGroup>()) group->SetAlpha(1 - leaving);
  if (band) band->SetScale({1, Evaluate(Ease::OutCubic, Part(time, 0, in)) * (1 - 0.6f * leaving), 1});
  ShowLight(leaving);
  for (size_t i = 0; i < words.size(); ++i) {
    // With rays the first word starts just before the hit, at 0.18, else at 0.1.
    float part = Part(time, (rays ? hit - 0.06f : 0.1f) + delay * static_cast<float>(i), in);
    if (!wordEnds.empty()) {
      ShowLetter(i, part);
      continue;
    }
    words[i]->SetScale((2.2f - 1.2f * Evaluate(Ease::OutBack, part)) * (1 + 0.25f * leaving));
    float opacity = std::min(1.f, part * 2.5f);
    if (auto whole = words[i]->Get<CanvasGroup>()) whole->SetAlpha(opacity);
    else if (auto text = words[i]->Get<Graphic>()) text->SetOpacity(opacity);
  }
  if (!counter) return;
  // With a length of 3 it shows 3, 2, 1 and never 0, even if the last frame overshoots. The number
  // changes together with its jump only if the length is in whole seconds.
  int left = std::max(1, static_cast<int>(std::ceil(length - time)));
  float beat = time - std::floor(time);
  counter->SetText(std::to_string(left));
  counter->Host().SetScale(1 + 0.8f * std::exp(-beat * 9));
  counter->SetOpacity(std::clamp((1 - beat) * 4, 0.f, 1.f));
}

// It falls, turns upright, and then floats in the wave that goes through all of them.
void OverlayAnimation::ShowLetter(size_t number, float part) {
  auto& letter = *words[number];
  float landed = Evaluate(Ease::OutBack, part), wave = 6 * part * std::sin(time * 6 - static_cast<float>(number) * 0.55f);
  // The height is counted from the line, not from the last place, or the wave would add up from
  // frame to frame.
  letter.SetAnchoredPosition(Vec2{letter.AnchoredPosition().x, line + 130 * (1 - landed) + wave});
  letter.SetRotation({0, 0, (number % 2 ? 34.f : -34.f) * (1 - landed)});
  letter.SetScale(1.9f - 0.9f * landed);
  letter.Get<Graphic>()->SetOpacity(std::min(1.f, part * 3));
}

Task<> OverlayAnimation::PlayAsync(CancelToken token) {
  // Off and on again, so that OnEnable resets the time even if it was already active.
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
  // Not current, which may be another overlay by now.
  if (deactivateOnFinish) Of(type).Host().SetActive(false);
}

DEFINE_COMPONENT(OverlayAnimation)
DEFINE_COMPONENT(LiveStage::Main::OverlayAnimationPresenter)
