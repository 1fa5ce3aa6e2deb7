#pragma once
// Where the sound of a device goes: OpenAL, or nowhere.
#include "SoundDevice.h"

namespace Engine {

struct SoundStart {
  std::shared_ptr<const CueSheet> sheet;
  const Cue* cue = nullptr;
  int64_t start = 0;
  bool loop = false;
  std::unique_ptr<SoundStream> stream;      // instead of a cue
  float volume = 1;
  bool paused = false;

  std::unique_ptr<SoundStream> Open() { return stream ? std::move(stream) : OpenCue(std::move(sheet), *cue, start, loop); }
};

class SoundMixer {
public:
  virtual ~SoundMixer() = default;
  virtual int Start(SoundStart what) = 0;   // a channel, or -1 when there is none left
  virtual void SetVolume(int channel, float volume) = 0;
  virtual void SetPaused(int channel, bool paused) = 0;
  virtual void Stop(int channel) = 0;       // the channel is free again; the sound may fade out for a moment

  // Moves on by a frame and returns the time that has really passed.
  virtual double Advance(double seconds) = 0;
  struct Report {
    double seconds;
    bool ended;
  };
  virtual Report Look(int channel) = 0;     // heard since the start
  virtual bool IsLost() { return false; }   // the device was unplugged

  virtual void Prepare(const std::shared_ptr<const CueSheet>&) {}
  virtual void Forget(const CueSheet&) {}
};

// None when there is no device.
std::unique_ptr<SoundMixer> OpenSpeakers();
std::unique_ptr<SoundMixer> OpenLoopback(std::function<void(std::span<const float>)> listener);

}
