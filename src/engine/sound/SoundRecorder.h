#pragma once
// Writes down what a loopback device renders: a wave file, and beside it which sound began when and how loud, as labels
// that sound editors read.
#include "SoundDevice.h"
#include <fstream>

namespace Engine {

class SoundRecorder {
public:
  SoundRecorder(SoundDevice& device, const std::string& waveFile);
  ~SoundRecorder();
  SoundRecorder(const SoundRecorder&) = delete;

private:
  void WriteHeader();
  SoundDevice& device;
  std::ofstream wave, labels;
  uint32_t frames = 0;
};

}
