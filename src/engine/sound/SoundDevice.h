#pragma once
// Everything that sounds. Players sound cues by name, any number at once; the device is told about each frame and
// gives one time for the whole of it. Nobody but the start of the program knows where the sound goes.
//
//   SoundPlayer effects;
//   effects.SetVolume(0.8f);
//   Playback tap = effects.Play("se_001");
#include "../core/Enumeration.h"
#include "CueSheet.h"
#include "OutputClock.h"
#include <array>
#include <functional>
#include <memory>
#include <set>
#include <span>
#include <string_view>

namespace Engine {

enum class SoundOutput {
  Speakers,   // while there is no device, time passes in silence; the log says so once
  Loopback,   // each frame is rendered as it passes, and the listener hears it
  Silent,     // time passes, sounds end, nothing is decoded
};

// Stopped: by a call, or never started. Ended: played to its end.
ENUMERATION(SoundStatus, int32_t, Stopped, Preparing, Playing, Ended)

class SoundMixer;
class SoundPlayer;

// One sounding of a cue. When it is over, the handle reads as stopped and does nothing.
class Playback {
public:
  SoundStatus Status() const;
  explicit operator bool() const { return Status() != SoundStatus::Stopped; }
  // How far the cue has been heard at the speaker; loops count on. Negative when nothing is known.
  double Milliseconds() const;
  void SetVolume(float volume);
  void SetPaused(bool paused);
  void Stop();

private:
  friend class SoundDevice;
  uint32_t id = 0;
  uint32_t voice = 0;
};

class SoundDevice {
public:
  explicit SoundDevice(SoundOutput output);
  ~SoundDevice();
  SoundDevice(const SoundDevice&) = delete;
  static SoundDevice& Current();             // the last one made; a silent one when there is none

  // Once a frame, first thing, with its real duration: moves all sound on by it.
  void Update(double seconds);
  void SetSuspended(bool suspended);         // all sound stands still, as when the player leaves the game

  // Cues are found by name over all sheets, the last one added first.
  std::shared_ptr<const CueSheet> AddSheet(const std::string& path, const std::string& wavePath = {});
  void RemoveSheet(const std::shared_ptr<const CueSheet>& sheet);
  void PreferSheet(const std::shared_ptr<const CueSheet>& sheet);                  // as if it had been added just now
  struct Found {
    std::shared_ptr<const CueSheet> sheet;
    const Cue* cue = nullptr;
  };
  Found Find(std::string_view cue) const;
  std::vector<std::string> Heard() const;    // the cues that sound just now, unless they are turned down

  // Of everything: below 1 it leaves room for many sounds at once, whose peaks a device would cut off.
  void SetVolume(float value);
  // Of all cues of that category, beside the volumes of cue, playback and player.
  void SetCategoryVolume(std::string_view category, float volume);

  // What a loopback device renders: pairs of left and right at 48 kHz.
  std::function<void(std::span<const float>)> listener;
  // Told of each sound that begins; a stream has no cue.
  std::function<void(const Cue* cue, float volume)> onStart;
  // For tests: turns the true time of a playback into the one that it reports.
  std::function<double(double milliseconds)> reportedTime;

private:
  friend class Playback;
  friend class SoundPlayer;
  friend class SpectrumAnalyzer;
  struct Voice {
    uint32_t id = 0;                         // 0: free
    SoundPlayer* player = nullptr;
    std::shared_ptr<const CueSheet> sheet;
    const Cue* cue = nullptr;                // none for a stream
    int64_t start = 0;
    bool loop = false;
    float volume = 1;
    bool paused = false;
    SoundStatus status = SoundStatus::Preparing;
    int channel = -1;
    OutputClock clock;
  };
  Playback Start(SoundPlayer& player, Found found, std::unique_ptr<SoundStream> stream);
  void TellMissing(std::string_view cue);
  Voice* FreeVoice(int priority);
  Voice* Get(Playback playback);
  float VolumeOf(const Voice& voice) const;
  void Apply(Voice& voice);                  // volume and pause
  void Finish(Voice& voice, SoundStatus status);
  std::unique_ptr<SoundMixer> Open();        // none where nothing can be heard
  void Use(std::unique_ptr<SoundMixer> next);
  template<class Action> void EachOf(const SoundPlayer& player, Action&& action) {
    for (auto& voice : voices)
      if (voice.id && voice.player == &player) action(voice);
  }

  std::unique_ptr<SoundMixer> mixer;
  std::vector<std::shared_ptr<const CueSheet>> sheets;
  std::set<std::string, std::less<>> missing;    // cues that were asked for in vain
  std::vector<std::pair<std::string, float>> categories;
  std::array<Voice, 96> voices;
  SoundOutput output;
  bool silent = false, suspended = false;
  float volume = 1;
  double untilNextTry = 0;                   // of speakers, while there are none
  SoundDevice* previous;
};

// Sounds with common settings: music, effects, voices. Settings for the next `Play`: start time, loop, priority.
class SoundPlayer {
public:
  SoundPlayer() = default;
  ~SoundPlayer();
  SoundPlayer(const SoundPlayer&) = delete;

  Playback Play(std::string_view cue);                                            // unknown ones are silence, and a warning
  Playback Play(std::unique_ptr<SoundStream> stream);
  void Stop();

  void SetVolume(float value);
  float Volume() const { return volume; }
  void SetPaused(bool value);
  bool IsPaused() const { return paused; }
  void SetStartTime(uint32_t milliseconds) { startTime = milliseconds; }
  void SetLoop(bool value) { loop = value; }                                      // cues with loop points loop by themselves
  void SetPriority(int value) { priority = value; }                               // when too much sounds at once, the lowest gives way

  SoundStatus Status() const;
  bool IsSounding() const {
    auto status = Status();
    return status == SoundStatus::Preparing || status == SoundStatus::Playing;
  }

private:
  friend class SoundDevice;
  friend class SpectrumAnalyzer;
  float volume = 1;
  bool paused = false, loop = false;
  uint32_t startTime = 0;
  int priority = 0;
  SoundStatus rest = SoundStatus::Stopped;   // while nothing sounds
};

}
