/*
 * Measures the newest cue voice of a player by decoding that cue a second time, beside the mixer.
 * Levels follows the voice's clock and decodes just the samples that passed since the last call
 * into a sliding window; Transform turns the window into a spectrum, whose strongest line in each
 * band becomes the level. Streams without a cue are left out. Position, stream and window carry
 * over between calls.
 */
#include "SpectrumAnalyzer.h"
#include "../core/Math.h"
#include <algorithm>
#include <bit>
#include <cmath>

namespace Engine {

SpectrumAnalyzer::SpectrumAnalyzer(SoundPlayer& player, int bands, int window) : player(player) {
  size_t size = std::bit_ceil(static_cast<size_t>(std::max(window, 2)));
  levels.resize(std::max(bands, 1));
  samples.resize(size);
  values.resize(size);
  for (size_t i = 0; i < size; ++i) shape.push_back(0.5f - 0.5f * std::cos(2 * pi * static_cast<float>(i) / static_cast<float>(size)));
  for (size_t i = 0; i < size / 2; ++i) turns.push_back(std::polar(1.f, -2 * pi * static_cast<float>(i) / static_cast<float>(size)));
  // From 40 Hz to 16 kHz; every band holds at least one line of the spectrum.
  for (size_t band = 0; band <= levels.size(); ++band) {
    float frequency = 40 * std::pow(400.f, static_cast<float>(band) / static_cast<float>(levels.size()));
    size_t line = static_cast<size_t>(frequency * static_cast<float>(size) / soundRate);
    edges.push_back(std::min(std::max(line, band ? edges.back() + 1 : 1), size / 2));
  }
}

std::span<const float> SpectrumAnalyzer::Levels() {
  SoundDevice::Voice* heard = nullptr;
  SoundDevice::Current().EachOf(player, [&](auto& voice) {
    if (voice.cue && (!heard || voice.id > heard->id)) heard = &voice;
  });
  std::ranges::fill(levels, 0.f);
  if (!heard) return levels;

  auto window = static_cast<int64_t>(samples.size());
  int64_t now = heard->start + static_cast<int64_t>(heard->clock.Seconds() * soundRate);
  // Another voice, a clock that went back or a gap longer than the window makes the old samples
  // useless: the stream opens anew one window before now, and the window is refilled from there.
  if (playback != heard->id || now < position || now > position + window) {
    playback = heard->id;
    position = std::max<int64_t>(now - window, 0);
    std::ranges::fill(samples, 0.f);
    stream = OpenCue(heard->sheet, *heard->cue, position, heard->loop);
  }
  auto missing = static_cast<size_t>(now - position);
  pcm.resize(missing * 2);
  size_t count = stream->Read(pcm.data(), missing);
  position = now;
  std::shift_left(samples.begin(), samples.end(), static_cast<std::ptrdiff_t>(missing));
  for (size_t i = 0; i < missing; ++i)
    samples[samples.size() - missing + i] = i < count ? static_cast<float>(pcm[i * 2] + pcm[i * 2 + 1]) / 65536.f : 0.f;

  Transform();
  for (size_t band = 0; band < levels.size(); ++band)
    for (size_t line = edges[band]; line < std::max(edges[band + 1], edges[band] + 1); ++line)
      levels[band] = std::max(levels[band], std::abs(values[line]));
  return levels;
}

void SpectrumAnalyzer::Transform() {
  size_t size = samples.size();
  for (size_t i = 0, reversed = 0; i < size; ++i) {
    values[reversed] = samples[i] * shape[i];
    // Counts up from the top bit, carrying downwards: for size 8 the places run 0, 4, 2, 6, 1, 5,
    // 3, 7.
    size_t bit = size >> 1;
    for (; reversed & bit; bit >>= 1) reversed ^= bit;
    reversed |= bit;
  }
  for (size_t half = 1; half < size; half *= 2)
    for (size_t start = 0; start < size; start += half * 2)
      for (size_t i = 0; i < half; ++i) {
        auto a = values[start + i], b = values[start + i + half] * turns[i * (size / half / 2)];
        values[start + i] = a + b;
        values[start + i + half] = a - b;
      }
}

}
