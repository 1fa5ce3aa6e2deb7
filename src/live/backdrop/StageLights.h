#pragma once
// The lights of the dancers' stage that answer the music.
#include "LiveStageMode.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/sound/SpectrumAnalyzer.h"

// The chorus: the stage glows with the music, the song's own sparks fly, the grid of the floor gives way to them.
class LiveStageSabiManager : public Component {
  DECLARE_COMPONENT(LiveStageSabiManager, Component)
  FIELD(sabiBlurs, std::vector<Ref<LightPlate>>);        // by LiveColor: one flash at its start
  FIELD(bgEffect, Ref<LightPlate>);
  FIELD(bgEffectColors, std::vector<Color>);             // by LiveColor
  RECORD_END
public:
  static constexpr float sabiFadingDuration = 1.5f, flashSeconds = 0.7f;

  void Initialize(const LiveStageModeModel& modeModel, Object& particleParent, LightPlate& newGrid);
  void StartSabi();
  void StopSabi();
  bool IsSabi() const { return isSabi; }
  float Strength() const { return strength; }            // of the chorus, from 0 to 1: it comes quickly and leaves slowly
  void OnUpdate() override;

private:
  Task<> LoadParticlesAsync(std::string name, Ref<Object> parent);
  void Pulse();
  void Fade();
  Ref<LightPlate> sabiBlur, grid;
  Ref<ParticleSystem> sabiParticle;
  LiveStage::PauseModel* pauseModel = nullptr;
  ::LiveColor liveColor = ::LiveColor::White;
  Color sabiColor, gridColor;
  float sabiOriginalAlphaHalf = 0, gridOriginalAlpha = 1, strength = 0;
  float sparkSeconds = 0;                                // until the last ones of a chorus have gone out
  bool isEnableEffect = false, isSabi = false, isFading = false;
};

struct SpectrumRing {
  RECORD(SpectrumRing, Engine::NoBase)
  FIELD(Degree, float) = 360;                            // over which the bands spread, to both sides of the upright
  FIELD(CenterRadius, float) = 200;                      // of the first element of each bar
  FIELD(Num, int32_t) = 9;                               // elements of a bar
  FIELD(Size, float) = 10;                               // from one to the next
  FIELD(Element, Vec2) = { 8, 6 };                         // along the bar, across it
  FIELD(Color, ::Engine::Color);
  RECORD_END
};

// How loud the music is from low to high, as rings of bars around the stage. Without the live display a still picture of it.
class LiveStageSpectrum : public Drawable {
  DECLARE_COMPONENT(LiveStageSpectrum, Drawable)
  FIELD(bandWidth, int32_t) = 48;
  FIELD(settings, std::vector<SpectrumRing>);
  FIELD(sabiManager, Ref<LiveStageSabiManager>);
  RECORD_END
public:
  Color color, otherColor;                               // from its middle to both ends
  float strength = 1;                                    // of its light
  bool isOver = false;                                   // then it fades
  void Initialize();
  void Dispose() { analyzer.reset(); }
  void OnUpdate() override;
  void OnDestroy() override { Dispose(); }
  void Draw(DrawList& list) override;

  // 0, 1, -1, 2, -2, …: to both sides in turn.
  static constexpr int AlternatingIndex(int n) { return (n % 2 ? 1 : -1) * (n + 1) / 2; }
  // The part of a bar that a level lights; more sharply cut in the chorus.
  static float PartOf(float level, bool isSabi);

private:
  std::unique_ptr<SpectrumAnalyzer> analyzer;
  std::vector<float> parts;                              // by band
};
