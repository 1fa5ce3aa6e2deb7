#pragma once
// How loud each part of the spectrum is in what a player sounds just now.
#include "SoundDevice.h"
#include <complex>

namespace Engine {

class SpectrumAnalyzer {
public:
  // Bands of equal width to the ear, low ones first. The player must outlive this.
  SpectrumAnalyzer(SoundPlayer& player, int bands, int window = 4096);
  // One level a band: around 1 for soft parts, some hundred for loud ones; 0 while nothing sounds.
  std::span<const float> Levels();

private:
  void Transform();
  SoundPlayer& player;
  std::vector<float> levels, shape, samples;   // samples: the last `window` ones heard
  std::vector<std::complex<float>> values, turns;
  std::vector<size_t> edges;
  std::vector<int16_t> pcm;
  uint32_t playback = 0;
  int64_t position = 0;                        // of the stream
  std::unique_ptr<SoundStream> stream;
};

}
