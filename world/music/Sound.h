#pragma once
// Stereo sound in memory and the way from and to files.
#include <filesystem>
#include <string>
#include <vector>

namespace World {

constexpr int sampleRate = 48000;

struct Sound {
  std::vector<float> left, right;
  Sound() = default;
  explicit Sound(size_t frames) : left(frames), right(frames) {}
  size_t Frames() const { return left.size(); }
  float Seconds() const { return Frames() / static_cast<float>(sampleRate); }
  void Resize(size_t frames) {
    left.resize(frames);
    right.resize(frames);
  }
  void Add(const Sound& other, float gain = 1, size_t at = 0);   // grows as needed
  void Scale(float gain);
  void Fade(float in, float out);                                // seconds
  float Peak() const;
  float Loudness() const;                                        // LUFS, gated, after ITU-R BS.1770
};

// 16 bit or float. Without `rate` it has to be the one above.
Sound ReadWave(const std::filesystem::path& file, int* rate = nullptr);
void WriteWave(const std::filesystem::path& file, const Sound& sound);
// Ogg Opus, the same bytes for the same sound.
void WriteCompressed(const std::filesystem::path& file, const Sound& sound, int kilobits, bool mono);

// Runs a program without a shell; throws when it fails.
void Run(const std::vector<std::string>& command);

// A directory of our own for intermediate files, removed at the end.
class Scratch {
public:
  Scratch();
  ~Scratch();
  Scratch(const Scratch&) = delete;
  std::filesystem::path operator/(std::string_view name) const { return path / name; }

private:
  std::filesystem::path path;
};

}
