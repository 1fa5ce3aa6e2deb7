#pragma once
// What is heard of a story: its own music, of which several pieces may sound at once, effects and voices.
#include "ComponentBase.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"

namespace ovo::Adv {

// A piece is a cue of the same name in a sheet of the same name.
class AdvBgm {
public:
  static constexpr uint32_t DefaultBgmFadeTimeMs = 0;
  AdvBgm();
  ~AdvBgm() { StopAll(); }
  AdvBgm(const AdvBgm&) = delete;

  // The only music from now on; where it sounds already, it goes on as it is. Fades are none when they take no time.
  Tween PlayWithFade(const std::string& name, int64_t startTimeMs, uint32_t durationMs, float startVolume, float endVolume);
  // Beside whatever sounds.
  Tween PlayWithFadeWithoutStop(const std::string& name, int64_t startTimeMs, uint32_t durationMs, float startVolume, float endVolume);
  Tween StopWithFade(const std::string& name, uint32_t durationMs);
  void StopAll();
  void UpdateMasterVolume(float newValue);
  bool IsPlaying(const std::string& name) const { return playingBgmDic.contains(name); }

private:
  Tween Fade(const std::string& name, uint32_t durationMs, float from, float to, std::function<void()> onComplete);
  void EndFade(const std::string& name);
  SoundPlayer player;
  struct Piece {
    SoundManager::Sheet sheet;
    Playback playback;
  };
  std::map<std::string, Piece> playingBgmDic;
  std::map<std::string, Tween> fadeTweenDic;
};

class Sound : public ComponentBase {
  DECLARE_COMPONENT(Sound, ComponentBase)
  RECORD_END
public:
  void Initialize(std::shared_ptr<AdvBgm> music) { bgm = std::move(music); }     // none: the story has no music
  Task<> PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) override;
  void Play(const AdvPageJsonModel& page, AdvOption& option) override;
  void PlayVoice(const AdvPageJsonModel& page, const AdvOption& option);

private:
  std::shared_ptr<AdvBgm> bgm;
  std::string currentLoopSeFileName;
};

}
