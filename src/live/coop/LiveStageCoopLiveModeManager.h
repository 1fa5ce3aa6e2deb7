#pragma once
// The stage of a co-op live: a hill under the night sky. When the room has earned it, the stars fall.
#include "StarrySky.h"
#include "engine/anim/Clip.h"
#include "engine/anim/ParticleSystem.h"
#include "live/backdrop/LiveStageLightManager.h"
#include "live/backdrop/SdStage.h"

class LiveStageCoopLiveModeManager : public LiveStageModeBase {
  DECLARE_COMPONENT(LiveStageCoopLiveModeManager, LiveStageModeBase)
  FIELD(sky, Ref<StarrySky>);
  FIELD(light, Ref<LiveStageLightManager>);
  FIELD(team, Ref<LiveStageSDModeManager>);      // the player's own, who sings under it
  FIELD(animations, std::vector<Ref<ClipPlayer>>);
  FIELD(particles, std::vector<Ref<ParticleSystem>>);
  FIELD(meteorsTimeline, OptionalRef<Timeline>);
  FIELD(offInMeteorsTime, std::vector<OptionalRef<Object>>);
  RECORD_END
public:
  static constexpr const char* SeNameMeteorsTimeIn = "cooplive_meteors_time_in";
  Task<> InitializeAsync(LiveStageModeModel modeModel, CancelToken token) override;
  void PlayAppearEffect() override { team->PlayAppearEffect(); }
  void Play() override;
  void PlayFinale(bool isLost) override { team->PlayFinale(isLost); }
  void Stop() override;                          // stands still, as it is
  void Dispose() override { team->Dispose(); }
  void PlayMeteorsTime();
  void SetMusic(float beat, float energy) override {
    sky->SetMusic(beat, energy);
    team->SetMusic(beat, energy);
  }
};
