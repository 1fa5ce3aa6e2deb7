/*
 * Provides the tests with a temporary folder, a writer for 16-bit wave files, and two measures for
 * what comes back. A test describes a sound as a function of seconds, usually a Tone, and
 * WriteWave samples it into a file from which cue sheets are made. Decoded streams then go through
 * ReadLeft, and LevelOf tells how loud one frequency is in the result.
 */
#pragma once
// Small sounds for tests: written as wave files, made into cue sheets.
#include "engine/sound/CueSheet.h"
#include "engine/sound/CueSheetWriter.h"
#include <fmt/format.h>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <unistd.h>

namespace Sounds {

// A directory that goes with its test.
struct Folder {
  Folder() { std::filesystem::create_directories(path); }
  ~Folder() { std::filesystem::remove_all(path); }
  std::string operator/(const std::string& name) const { return (path / name).string(); }
  // Named by process, so test programs running side by side do not meet. Within one process the
  // name is the same, so two folders must not live at once: the first to go would take the other's
  // files along.
  std::filesystem::path path = std::filesystem::temp_directory_path() / ("pomoro-sounds-" + std::to_string(getpid()));
};

using Shape = std::function<double(double seconds)>;
inline Shape Tone(double frequency, double level = 0.5) {
  return [=](double t) { return level * std::sin(2 * M_PI * frequency * t); };
}

inline void WriteWave(const std::string& path, double seconds, const Shape& shape, int rate = 48000, int channels = 2) {
  auto count = static_cast<uint32_t>(std::llround(seconds * rate));
  std::ofstream file(path, std::ios::binary);
  // The type of the value sets how many bytes are written, hence the casts and the 16u below: four
  // bytes there, two for uint16_t.
  auto put = [&](auto value) { file.write(reinterpret_cast<const char*>(&value), sizeof value); };
  // Bytes of sample data: half a second of stereo at 48000 is 24000 × 2 × 2 = 96000.
  uint32_t size = count * static_cast<uint32_t>(channels) * 2;
  file << "RIFF";
  put(size + 36);
  file << "WAVEfmt ";
  put(16u);
  put(uint16_t{1});
  put(static_cast<uint16_t>(channels));
  put(static_cast<uint32_t>(rate));
  put(static_cast<uint32_t>(rate * channels * 2));
  put(static_cast<uint16_t>(channels * 2));
  put(uint16_t{16});
  file << "data";
  put(size);
  // The same sample goes to every channel. The shape must stay within -1 and 1 to fit 16 bits.
  for (uint32_t i = 0; i < count; ++i)
    for (int c = 0; c < channels; ++c) put(static_cast<int16_t>(std::lround(32767 * shape(static_cast<double>(i) / rate))));
}

inline std::vector<float> ReadLeft(Engine::SoundStream& stream, size_t count) {
  std::vector<int16_t> pcm(count * 2);
  // Read tells how many pairs of samples it delivered, so a stream that ends early gives a shorter
  // result.
  pcm.resize(stream.Read(pcm.data(), count) * 2);
  std::vector<float> left;
  for (size_t i = 0; i < pcm.size(); i += 2) left.push_back(static_cast<float>(pcm[i]) / 32768.f);
  return left;
}

// The loudness of one frequency, 1 for a full sine.
inline double LevelOf(double frequency, std::span<const float> left) {
  // Compared with both cosine and sine, so the phase of the tone does not matter.
  double re = 0, im = 0;
  for (size_t i = 0; i < left.size(); ++i) {
    double angle = 2 * M_PI * frequency * static_cast<double>(i) / 48000;
    re += left[i] * std::cos(angle);
    im += left[i] * std::sin(angle);
  }
  // The lower bound of 1 makes an empty span count as silence instead of dividing by zero.
  return 2 * std::hypot(re, im) / static_cast<double>(std::max<size_t>(left.size(), 1));
}

}
