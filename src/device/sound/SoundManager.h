#pragma once
// The one sound player of the game: music, effects, tap sounds of a live, voices. Its time is the clock by which a live
// judges notes.
//
//   SoundManager::Instance().PlayBGM(BgmID::Title);
//   SoundManager::Instance().PlaySE(SE::ButtonTap);
#include "engine/sound/SpectrumAnalyzer.h"
#include "foundation/SingletonComponent.h"
#include "foundation/Sounds.h"

// Sheets whose name is a kind and, where there are several, a number: "Stamp_005".
ENUMERATION(CueSheetType, int32_t, SE = 0, Title = 1, LiveSE = 2, LiveBattle = 3, mypage = 4, AdvSE = 5, Eplive = 6, Stamp = 7)

struct PlayBackBgmInfo {
  float BgmLengthSecond = 0;               // 0 when unknown
};

// The player's options as far as they are heard, each from 0 to 1.
struct SoundVolumes {
  float bgm = 0.5f, se = 0.5f, voice = 0.5f;         // outside lives
  float live = 0.5f, tapSe = 0.5f;                   // the music and the tap sounds of a live
};

struct BgmOptions {
  bool loop = false;
  float startTime = 0;                     // seconds
  bool loadCue = true;                     // its sheet first
};
struct SEOptions {
  bool stopPrev = false;                   // the one that still sounds
  float startTime = 0;
};
struct CueSheetOptions {
  bool forceReload = false;                // also when it is there
};

class SoundManager : public Orrery::Common::SingletonComponent<SoundManager> {
  DECLARE_COMPONENT(SoundManager, Component)
  FIELD(deviceLatency, uint32_t) = 0;      // milliseconds that the device does not report by itself
  RECORD_END
public:
  using Sheet = std::shared_ptr<const CueSheet>;
  static constexpr int BgmPriority = 200, SePriority = 100, VoicePriority = 150;

  // ---- music: each piece is a cue of the same name in a sheet of the same name.
  void PlayBGM(BgmID id);
  void PlayBGM(std::string name, BgmOptions options = {}) { Start(std::move(name), options, normalBgmVolume); }
  void PlayLiveBGM(std::string name, BgmOptions options = {}) { Start(std::move(name), options, liveBgmVolume); }
  PlayBackBgmInfo PlayLiveBgmGetInfo(std::string name, BgmOptions options = {});
  void Pause();
  void Unpause();
  void StopBGM();
  void FadeBGM(float duration, float from, float to, std::function<void()> callback);
  void StopFadeRoutine() { fadeRoutine = {}; }

  const std::string& CurrentBgm() const { return currentBgm; }       // the last one asked for
  BgmOptions BgmSetting() const { return bgmSetting; }
  bool IsPlayingBgm() const { return isPlayingBgm; }
  bool IsPausingBgm() const { return isPausingBgm; }
  bool IsFinished() const { return isPlayingBgm && bgm.Status() == SoundStatus::Ended; }

  // Seconds of the music as heard at the speaker, less the latency: one value a frame, never back, frozen in pause.
  float Time();
  void SetUserLatency(float calibrationSecond) { latency = static_cast<float>(deviceLatency) / 1000 + calibrationSecond; }

  // ---- effects and voices
  void PlaySE(std::string_view name, SEOptions options = {});
  void PlaySE(CueName name, SEOptions options = {}) {
    if (name != CueName::None) PlaySE(NameOf(name), options);
  }
  void PlaySE(SE name, SEOptions options = {}) {
    if (name != SE::None) PlaySE(SEExtension::GetCueName(name), options);
  }
  void PlayLiveTapSE(std::string_view name);
  void StopSE();
  // The callback runs once the voice is over: at its end, when it is stopped, at once when there is none.
  void PlayVoice(std::string_view name, float startTime, std::function<void()> callback);
  void PlayStampVoice(std::string_view name);        // beside whoever speaks
  void StopVoice();
  void PauseVoice() { voice.SetPaused(true); }
  void UnpauseVoice() { voice.SetPaused(false); }
  bool IsPlayingVoice() const { return voice.IsSounding(); }
  float VoiceLevel();                                // how loud it is just now, 0 to 1
  bool IsPlayingSe() const { return se.IsSounding(); }

  // ---- cue sheets. Their cues can be played as long as anybody keeps what is given here: screens that follow each other often need
  // the same one. Where several name a cue alike, the sheet asked for last is heard.
  // One whose file is missing is none, and is looked for again the next time.
  [[nodiscard]] Sheet LoadCueSheet(const std::string& cueSheetName, CueSheetOptions options = {});
  [[nodiscard]] Sheet LoadCueSheet(CueSheetType type, int id, CueSheetOptions options = {}) {
    return LoadCueSheet(SheetName(type, id), options);
  }
  static std::string SheetName(CueSheetType type, int id);           // id -1: the only one of its kind
  void LoadEffects(CueSheetOptions options = {}) { effects = LoadCueSheet(CueSheetType::SE, -1, options); }      // of all screens
  const Sheet& BuiltInSheet() const { return builtIn; }

  // ---- volumes
  void SetAllVolumes(const SoundVolumes& volumes, bool isLiveStageBgm);
  void SetVolume(float bgmVolume, float seVolume, float voiceVolume, float liveTapSeVolume);     // -1: as it was

  float NormalBgmVolume() const { return normalBgmVolume; }
  float BgmVolume() const { return bgm.Volume(); }                 // at present

  std::unique_ptr<SpectrumAnalyzer> CreateSpectrumAnalyzer(int bandWidth) {
    return std::make_unique<SpectrumAnalyzer>(bgm, bandWidth, 4096);
  }
  bool IsReady() const { return isReady; }

  void OnCreate() override;
  void OnUpdate() override;

private:
  void Start(std::string name, BgmOptions options, float volume);
  Task<> Fade(float duration, float from, float to, std::function<void()> callback);
  void EndVoiceWaits();
  void LoadBuiltInSheet();

  SoundPlayer bgm, se, tapSe, voice;
  SpectrumAnalyzer voiceAnalyzer{voice, 1, 1024};
  std::string currentBgm;
  BgmOptions bgmSetting;
  bool isPlayingBgm = false, isPausingBgm = false, isReady = false;
  float latency = 0, normalBgmVolume = 1, liveBgmVolume = 1;
  Playback playback;
  float currentTime = 0;
  int64_t currentFrame = -1;
  Task<> fadeRoutine;
  std::vector<std::function<void()>> voiceWaits;
  std::vector<size_t> startedEffects;            // within the frame `effectFrame`; the names' hashes ask for no memory during a song
  int64_t effectFrame = -1;
  std::map<std::string, std::weak_ptr<const CueSheet>> cueSheetList;
  Sheet builtIn, effects, music;
  bool triedBuiltIn = false;
};

// The sheet that ships with the app.
namespace CueSheetUtility {
inline constexpr std::string_view BuiltInAcb = "BuiltIn", BuiltInAcbWithExtension = "BuiltIn.acb", BuiltInAwbWithExtension = "BuiltIn.awb",
                                  BuiltInBgm = "bgm_title_default";
SoundManager::Sheet GetOrAddAcb(const std::string& bgmFileName);
}

// Phones let other apps sound beside the game; a desktop always does.
namespace AVAudioSession {
inline void SetPermissionOtherAudio(bool) {}
}
