#pragma once
// The stage of a co-op live: a hill under the night sky, and a sea of lights in the colours of everybody. When the room has
// earned it, the stars fall.
#include "engine/anim/Clip.h"
#include "engine/anim/ParticleSystem.h"
#include "live/backdrop/LiveStageLightManager.h"

class StarrySky : public Drawable {
  DECLARE_COMPONENT(StarrySky, Drawable)
public:
  FIELD(color, Color) = Color::Hex(0x56c8ff);
  FIELD(otherColor, Color) = Color::Hex(0xff6fc8);
  FIELD(meteors, float) = 0;                     // how much of the meteors' time is seen, from 0 to 1
  FIELD(flash, float) = 0;
  RECORD_END
  void SetMusic(float newBeat, float newEnergy) { beat = newBeat, energy = newEnergy; }
  void OnCreate() override { look = std::make_shared<Material>("Live/StarrySky"); }
  void Draw(DrawList& list) override;

private:
  MaterialRef look;
  float beat = 0, energy = 0.5f;
};

class LiveStageCoopLiveModeManager : public LiveStageModeBase {
  DECLARE_COMPONENT(LiveStageCoopLiveModeManager, LiveStageModeBase)
  FIELD(sky, Ref<StarrySky>);
  FIELD(light, Ref<LiveStageLightManager>);
  FIELD(animations, std::vector<Ref<ClipPlayer>>);
  FIELD(particles, std::vector<Ref<ParticleSystem>>);
  FIELD(meteorsTimeline, OptionalRef<Timeline>);
  FIELD(offInMeteorsTime, std::vector<OptionalRef<Object>>);
  RECORD_END
public:
  static constexpr const char* SeNameMeteorsTimeIn = "cooplive_meteors_time_in";
  Task<> InitializeAsync(LiveStageModeModel modeModel, CancelToken token) override;
  void Play() override;
  void Stop() override;                          // stands still, as it is
  void PlayMeteorsTime();
  void SetMusic(float beat, float energy) override { sky->SetMusic(beat, energy); }
};
