/*
 * Turns the chorus and the loudness of the bands into light. StartSabi and StopSabi switch the
 * chorus, and OnUpdate then moves its strength and lets the glow pulse or fade while the floor
 * grid returns. The spectrum asks the same manager whether a chorus runs, to shape its levels, and
 * draws them as rings of bars. Both parts need their Initialize for the live effects; without it
 * the spectrum draws a fixed pattern and the chorus does nothing.
 */
#include "StageLights.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "storage/resources/BundleManager.h"

// ---- the chorus

void LiveStageSabiManager::Initialize(const LiveStageModeModel& modeModel, Object& particleParent, LightPlate& newGrid) {
  pauseModel = modeModel.PauseModel;
  isEnableEffect = modeModel.Option.ContainsEffect(LiveStageOption::Effect::Live);
  liveColor = modeModel.LiveColor;
  if (!isEnableEffect) return;
  grid = &newGrid;
  sabiBlur = sabiBlurs[std::min(static_cast<size_t>(liveColor), sabiBlurs.size() - 1)];
  std::string song = modeModel.MusicIdStr;
  std::ranges::transform(song, song.begin(), [](char c) { return static_cast<char>(std::tolower(c)); });
  Forget(LoadParticlesAsync("sabi_fx_" + song, &particleParent));
}

Task<> LiveStageSabiManager::LoadParticlesAsync(std::string name, Ref<Object> parent) {
  auto sparks = co_await BundleManager::Instance().LoadSceneObjectAsync(std::move(name));
  if (!sparks) co_return;
  sabiParticle = sparks.Create<ParticleSystem>(parent.Get());
  // The load runs beside the live, so a chorus may have begun or ended before the sparks arrive.
  if (sabiParticle) sabiParticle->Host().SetActive(isSabi);
}

void LiveStageSabiManager::StartSabi() {
  if (!isEnableEffect) return;
  isSabi = true;
  // While fading, the grid's own alpha is only part of the way back; reading it as the original
  // would leave the grid dimmer after each such chorus.
  if (isFading) gridColor.a = gridOriginalAlpha;               // the last one is over at once
  else {
    gridColor = grid->color;
    gridOriginalAlpha = gridColor.a;
  }
  isFading = false;
  auto glow = bgEffectColors[std::min(static_cast<size_t>(liveColor), bgEffectColors.size() - 1)];
  sabiColor = glow.WithAlpha(0);
  // Half, because Pulse multiplies it by 0 to 2 and so reaches the full alpha at its peak.
  sabiOriginalAlphaHalf = glow.a / 2;
  bgEffect->color = sabiColor;
  bgEffect->Host().SetActive(true);
  grid->Host().SetActive(false);
  if (sabiParticle) {
    sabiParticle->Host().SetActive(true);
    ParticleSystem::PlayAll(sabiParticle->Host());
  }
  sabiBlur->Host().SetActive(true);
  // A flash still running would work on the same alpha as the new one.
  Tween::KillAll(*sabiBlur);
  sabiBlur->color.a = 0.55f;
  Tween::Alpha(*sabiBlur, 0, flashSeconds).SetEase(Ease::OutQuad).OnComplete([this] { sabiBlur->Host().SetActive(false); });
}

void LiveStageSabiManager::StopSabi() {
  if (!isSabi) return;
  isSabi = false;
  isFading = true;
  gridColor.a = 0;
  grid->color = gridColor;
  grid->Host().SetActive(true);
  if (!sabiParticle) return;
  ParticleSystem::StopAll(sabiParticle->Host());
  // The last sparks may live out their time before the object is switched off: a longest life of 4
  // seconds gives 5.
  sparkSeconds = sabiParticle->lifetime.max + 1;
}

void LiveStageSabiManager::OnUpdate() {
  // Stands before the pause test, which therefore does not hold it up. The count is above zero
  // only after StopSabi has found a sabiParticle.
  if (!isSabi && sparkSeconds > 0 && (sparkSeconds -= Time::Delta()) <= 0) sabiParticle->Host().SetActive(false);
  if (!isEnableEffect || pauseModel->IsPausing.Value()) return;
  // Full after a quarter of a second, gone after one and a half.
  strength = std::clamp(strength + Time::Delta() * (isSabi ? 4.f : -1 / sabiFadingDuration), 0.f, 1.f);
  if (isSabi) Pulse();
  else if (isFading) Fade();
}

void LiveStageSabiManager::Pulse() {
  constexpr float swingsPerMinute = 140;
  // Follows the sound clock but not the song's tempo: one swing takes about 0.43 seconds.
  sabiColor.a = sabiOriginalAlphaHalf * (1 + std::sin(SoundManager::Instance().Time() * 2 * pi * swingsPerMinute / 60));
  bgEffect->color = sabiColor;
}

void LiveStageSabiManager::Fade() {
  float part = Time::Delta() / sabiFadingDuration;
  sabiColor.a = std::max(sabiColor.a - sabiOriginalAlphaHalf * 2 * part, 0.f);
  bgEffect->color = sabiColor;
  gridColor.a = std::min(gridColor.a + gridOriginalAlpha * part, gridOriginalAlpha);
  grid->color = gridColor;
  if (sabiColor.a < 0.003f) bgEffect->Host().SetActive(false);
  // The cap on the grid's alpha makes it end exactly at the original, so this comparison can
  // become false.
  isFading = gridColor.a < gridOriginalAlpha || bgEffect->Host().IsActiveSelf();
}

// ---- the spectrum

float LiveStageSpectrum::PartOf(float level, bool isSabi) {
  // A level of 1 gives a third and 1000 gives 1. In the chorus 0.5 stays, 0.25 falls to about 0.03
  // and 0.75 rises to about 2.5; the absolute value keeps a negative part negative.
  float part = (std::log10(level) + 1.5f) / 4.5f;
  float cut = 2 * std::abs(part);
  return isSabi ? part * cut * cut * cut : part;
}

void LiveStageSpectrum::Initialize() {
  analyzer = SoundManager::Instance().CreateSpectrumAnalyzer(bandWidth);
  parts.assign(bandWidth, 0);
}

void LiveStageSpectrum::OnUpdate() {
  // Comes before the returns, so that the still picture fades as well.
  if (isOver) strength = std::max(strength - 2 * Time::Delta(), 0.f);
  if (!analyzer || !SoundManager::Instance().IsPlayingBgm()) return;
  auto levels = analyzer->Levels();
  if (levels.empty() || levels[0] == 0) return;
  for (size_t band = 0; band < parts.size(); ++band) parts[band] = PartOf(levels[band], sabiManager->IsSabi());
}

void LiveStageSpectrum::Draw(DrawList& list) {
  static const Material look("Live/Beam");
  constexpr float seen = 2;                      // half widths, to where its soft sides are gone
  auto& buffer = list.At(sortingOrder);
  auto& at = Host().World();
  for (auto& ring : settings) {
    for (int band = 0; band < bandWidth; ++band) {
      // Low bands lie in the middle: with 48 bands over 360 degrees, band 1 is at 7.5, band 2 at
      // -7.5 and band 47 at 180.
      float angle = ring.Degree * static_cast<float>(AlternatingIndex(band)) / static_cast<float>(bandWidth) * pi / 180;
      Vec2 out{std::cos(angle), std::sin(angle)}, aside{-out.y, out.x};
      auto tint = Lerp(Lerp(color, otherColor, std::abs(angle) * 2 / (ring.Degree * pi / 180)), {}, 0.3f);
      float still = 0.22f + 0.16f * std::sin(static_cast<float>(band) * 1.7f);
      float lit = (parts.empty() ? still : parts[band]) * static_cast<float>(ring.Num);
      // The first element is drawn even in silence. A part of 0.5 with nine elements gives 4.5 and
      // lights five, at radii 200, 210, 190, 220 and 180 by default.
      for (int i = 0; i < ring.Num && (i == 0 || lit > static_cast<float>(i)); ++i) {
        Vec2 middle = out * (ring.Size * static_cast<float>(AlternatingIndex(i)) + ring.CenterRadius);
        Vec2 along = out * (ring.Element.x / 2), across = aside * (ring.Element.y / 2 * seen);
        auto v = buffer.Quads({nullptr, &look, true}, Surface::Picture, 1);
        uint32_t shade =
          (ring.Color * tint).WithAlpha(ring.Color.a * strength * (analyzer ? 1 : 0.5f) * (1 - 0.08f * static_cast<float>(i))).Packed();
        Vec2 corners[] = {middle - along - across, middle - along + across, middle + along + across, middle + along - across};
        for (int corner = 0; corner < 4; ++corner)
          v[corner] = {at.Apply(corners[corner]), {corner % 3 ? seen : -seen, 0}, shade, {1, 0}, {}, Surface::Picture, 1, 0, 0};
      }
    }
  }
}

DEFINE_COMPONENT(LiveStageSabiManager)
DEFINE_COMPONENT(LiveStageSpectrum)
