/*
 * Shows the units one after the other, without end. PerformAsync loads a unit's two pictures,
 * fades them in, waits for its beats and fades them out, while OnAnimate places and scales the
 * same pictures in step with the music. The two share `entered`, the time at which the present
 * unit came, from which the movement is reckoned.
 */
#include "TitleStage.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Clock.h"
#include "engine/draw/Shader.h"
#include "storage/resources/ResourceManager.h"
#include <numbers>

namespace TitleScene {

// Beams that turn slowly behind the idols, and a floor of light.
static Shader beams("Title/Beams", R"(
uniform float _Time;
vec4 Shade() {
  vec2 size = Size();
  vec2 p = (local - vec2(0.5, 0.12)) * size / size.y;
  float angle = atan(p.x, p.y), far = length(p);
  float wide = Wave(angle * 9.0 + _Time * 0.22) * 0.5 + 0.5, thin = Wave(angle * 23.0 - _Time * 0.35) * 0.5 + 0.5;
  float beam = smoothstep(0.45, 0.9, wide) * 0.65 + smoothstep(0.7, 1.0, thin) * 0.35;
  float light = beam * smoothstep(0.05, 0.5, far) * (1.0 - smoothstep(0.5, 1.5, far) * 0.5) + exp(-far * far * 5.0) * 1.1;
  return Surface(uv) * tint * clamp(light, 0.0, 1.0);
})");

Task<> TitleStage::PerformAsync() {
  auto& resources = ResourceManager::Instance();
  // The shorter list decides how many units take turns. Pictures are numbered from 1: unit 0 takes
  // title_01.jpg and title_01_people.png.
  auto units = std::min(unitNames.size(), unitColors.size());
  for (size_t turn = 0;; ++turn) {
    auto unit = turn % units;
    auto behind = co_await resources.LoadShippedTextureAsync(fmt::format("title_{:02}.jpg", unit + 1));
    auto group = co_await resources.LoadShippedTextureAsync(fmt::format("title_{:02}_people.png", unit + 1));
    // On the first turn colour and pictures are there at once; later ones change softly.
    theme->SetMain(unitColors[unit], turn ? 0.8f : 0);
    unitName->SetText(unitNames[unit]);
    unitPlate->SetActive(false);
    unitPlate->SetActive(true);
    // Taken after the loading, so that a slow load does not eat into the approach.
    entered = static_cast<float>(Time::ScaledSeconds());
    for (auto& [image, texture] : {std::pair{place, behind}, {people, group}}) {
      image->SetTexture(texture);
      image->SetEnabled(texture != nullptr);
      image->SetAlpha(turn ? 0 : 1);
      Tween::Alpha(*image, 1, 0.5f);
    }
    // With the defaults, 20 beats at 124 a minute are about 9.7 seconds.
    co_await Delay(static_cast<float>(beatsOfUnit) * 60 / tempo);
    for (auto& image : {place, people}) Tween::Alpha(*image, 0, 0.5f);
    // A little longer than the fade of 0.5 seconds, so the textures are changed when nothing of
    // them is seen.
    co_await Delay(0.55f);
  }
}

// The picture fills the screen. Who stands in it sways and dips on the beat, while the place stays nearly still.
void TitleStage::OnAnimate() {
  constexpr float pi = std::numbers::pi_v<float>;
  auto& sound = SoundManager::Instance();
  float now = static_cast<float>(Time::ScaledSeconds()), stayed = now - entered;
  // Without music the clock keeps the beat.
  float beat = (sound.IsPlayingBgm() ? sound.Time() : now) * tempo / 60;
  auto size = Host().Size(), picture = people->Host().SizeDelta();
  // Large enough to cover the screen both ways, and never below 1: a screen 1200 wide over a
  // picture 1000 wide gives at least 1.2.
  float whole = std::max({1.f, size.x / picture.x, size.y / picture.y}), drawn = std::min(stayed / 12, 1.f);
  // `come` falls from 1 to 0 in the first 0.9 seconds; `hop` is 0 on the beat and 1 halfway to the
  // next.
  float come = 1 - Evaluate(Ease::OutCubic, std::clamp(stayed / 0.9f, 0.f, 1.f)), hop = std::abs(std::sin(beat * pi));
  float far = whole * (1.015f + 0.02f * drawn), near = whole * (1 + 0.03f * drawn + 0.06f * come);
  place->Host().SetScale({far, far, 1});
  people->Host().SetScale({near, near * (1 + 0.004f * hop), 1});
  // One swing to both sides takes eight beats.
  people->Host().SetAnchoredPosition(Vec2{std::sin(beat * pi / 4) * 5, hop * 5 - 6 - 40 * come});
}

DEFINE_COMPONENT(TitleStage)

}
