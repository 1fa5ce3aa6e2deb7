#pragma once
// The modes without dancers: the song's picture in a hall full of lights, or its music video.
#include "LiveStageMode.h"
#include "engine/movie/Movie.h"
#include "engine/scene/graphics/Image.h"
#include "live/view/Hall.h"
#include "ui/widgets/Tweeners.h"

class LiveStageSimpleModeManager : public LiveStageModeBase, public IMedleyMode {
  DECLARE_COMPONENT(LiveStageSimpleModeManager, LiveStageModeBase)
  FIELD(image, Ref<Hall>);
  RECORD_END
public:
  Task<> InitializeAsync(LiveStageModeModel modeModel, CancelToken token) override;
  Task<> PrepareForNextMedleyMusicAsync(std::string musicIdStr, float musicStartTime, CancelToken token) override;
  void SetMusic(float beat, float energy) override { image->SetMusic(beat, energy); }
};

// Follows the music by running a little faster or slower. A video that cannot be shown leaves the still image.
class LiveStageMVModeManager : public LiveStageModeBase, public IMedleyMode {
  DECLARE_COMPONENT(LiveStageMVModeManager, LiveStageModeBase)
  FIELD(fadeoutTweener, OptionalRef<TweenerAlpha>);       // the cover over the video until the live begins
  FIELD(mvImage, Ref<RawImage>);
  FIELD(stillImage, Ref<Hall>);
  FIELD(audience, Ref<Audience>);
  RECORD_END
public:
  static constexpr float CorrectionInterval = 2, PreparationLimit = 5;       // seconds
  Task<> InitializeAsync(LiveStageModeModel modeModel, CancelToken token) override;
  Task<> PrepareForNextMedleyMusicAsync(std::string musicIdStr, float musicStartTime, CancelToken token) override;
  void Play() override;
  void PlayFinale(bool isLost) override;         // the whole picture, or the lights go out
  void OnPause() override;
  void OnResume() override;
  void SetMusic(float beat, float energy) override {
    stillImage->SetMusic(beat, energy);
    audience->show.beat = beat;
    audience->show.energy = energy;
  }

  void OnUpdate() override;

private:
  Task<> PrepareAsync(std::string musicIdStr, float startTime, CancelToken token);
  void ShowScreen();
  Movie controller;
  float lastMusicDuration = 0;
  bool isPausing = false, isReady = false;
};
