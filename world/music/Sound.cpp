/*
 * Mixes, measures, reads and writes stereo sound whose two sides have the same length. Files are
 * read and written as WAVE directly; for Opus, WriteCompressed puts a WAVE file into a Scratch
 * directory and has ffmpeg convert it through Run. Failures in files and programs are thrown as
 * exceptions, and Scratch still clears up then.
 */
#include "Sound.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <fcntl.h>
#include <fmt/ranges.h>
#include <fstream>
#include <spawn.h>
#include <stdexcept>
#include <sys/wait.h>

// Handed to posix_spawnp, so that the child gets our environment.
extern char** environ;

namespace World {

void Sound::Add(const Sound& other, float gain, size_t at) {
  if (Frames() < at + other.Frames()) Resize(at + other.Frames());
  for (size_t i = 0; i < other.Frames(); ++i) {
    left[at + i] += other.left[i] * gain;
    right[at + i] += other.right[i] * gain;
  }
}

void Sound::Scale(float gain) {
  for (auto* side : {&left, &right})
    for (float& sample : *side) sample *= gain;
}

// Both are cut to the length of the sound; where they overlap, both gains apply. A fade of 0
// changes nothing, as its loop does not run.
void Sound::Fade(float in, float out) {
  size_t rise = std::min<size_t>(in * sampleRate, Frames()), fall = std::min<size_t>(out * sampleRate, Frames());
  for (auto* side : {&left, &right}) {
    for (size_t i = 0; i < rise; ++i) (*side)[i] *= i / static_cast<float>(rise);
    for (size_t i = 0; i < fall; ++i) (*side)[Frames() - 1 - i] *= i / static_cast<float>(fall);
  }
}

float Sound::Peak() const {
  float peak = 0;
  for (auto* side : {&left, &right})
    for (float sample : *side) peak = std::max(peak, std::abs(sample));
  return peak;
}

float Sound::Loudness() const {
  struct Biquad {
    double b0, b1, b2, a1, a2, x1 = 0, x2 = 0, y1 = 0, y2 = 0;
    double operator()(double x) {
      double y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
      x2 = x1;
      x1 = x;
      y2 = y1;
      y1 = y;
      return y;
    }
  };
  constexpr size_t step = sampleRate / 10, window = 4;   // 400 ms, overlapping by three quarters
  // Mean squares for each 100 ms, both sides added. What remains at the end, less than one step,
  // is not measured.
  std::vector<double> steps(Frames() / step);
  for (auto* side : {&left, &right}) {
    // The two filters weigh frequencies as the ear does; their coefficients hold for 48000 Hz
    // only.
    Biquad shelf{1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585};
    Biquad highPass{1, -2, 1, -1.99004745483398, 0.99007225036621};
    for (size_t i = 0; i < steps.size() * step; ++i) {
      double y = highPass(shelf((*side)[i]));
      steps[i / step] += y * y / step;
    }
  }
  std::vector<double> blocks;
  for (size_t i = 0; i + window <= steps.size(); ++i) blocks.push_back((steps[i] + steps[i + 1] + steps[i + 2] + steps[i + 3]) / window);
  auto mean = [&](double above) {
    double sum = 0;
    int count = 0;
    for (double block : blocks)
      if (block > above) {
        sum += block;
        ++count;
      }
    // Keeps the logarithm finite: silence, or less than 400 ms of sound, gives about -100.7.
    return count ? sum / count : 1e-10;
  };
  // The inner mean leaves out blocks below -70 LUFS; the outer one counts those above a tenth of
  // it, that is 10 dB lower.
  return static_cast<float>(-0.691 + 10 * std::log10(mean(mean(1.17e-7) * 0.1)));
}

Sound ReadWave(const std::filesystem::path& file, int* rate) {
  std::ifstream in(file, std::ios::binary);
  std::vector<char> bytes(std::istreambuf_iterator<char>(in), {});
  // Asking for the last of the four bytes lets at() throw when the file ends too early.
  auto word = [&](size_t at) {
    uint32_t value = 0;
    std::memcpy(&value, &bytes.at(at + 3) - 3, 4);
    return value;
  };
  int format = 0, channels = 0, bits = 0;
  for (size_t at = 12; at + 8 <= bytes.size();) {
    // A size beyond the end of the file is cut to what is there.
    uint32_t size = std::min<size_t>(word(at + 4), bytes.size() - at - 8);
    if (!std::memcmp(&bytes[at], "fmt ", 4)) {
      format = word(at + 8) & 0xFFFF;
      channels = word(at + 8) >> 16;
      bits = word(at + 20) >> 16;
      // The extensible format keeps the real one further back, in the first two bytes of its
      // identifier.
      if (format == 0xFFFE) format = word(at + 32) & 0xFFFF;
      if (rate) *rate = static_cast<int>(word(at + 12));
      else if (word(at + 12) != sampleRate) throw std::runtime_error(file.string() + ": sample rate");
    } else if (!std::memcmp(&bytes[at], "data", 4) && channels) {
      Sound sound(size / (channels * bits / 8));
      for (size_t i = 0; i < sound.Frames(); ++i)
        for (int c = 0; c < 2; ++c) {
          // A single channel is read for both sides; channels after the second are skipped.
          const char* from = &bytes[at + 8 + (i * channels + std::min(c, channels - 1)) * (bits / 8)];
          float sample;
          if (format == 3) std::memcpy(&sample, from, 4);
          else {
            int16_t whole;
            std::memcpy(&whole, from, 2);
            sample = whole / 32768.f;
          }
          (c ? sound.right : sound.left)[i] = sample;
        }
      return sound;
    }
    // Chunks start at even places, so an odd size is followed by one byte of padding.
    at += 8 + size + (size & 1);
  }
  throw std::runtime_error(file.string() + ": no sound in it");
}

void WriteWave(const std::filesystem::path& file, const Sound& sound) {
  uint32_t size = static_cast<uint32_t>(sound.Frames() * 8);
  std::ofstream out(file, std::ios::binary);
  auto put = [&](auto value) { out.write(reinterpret_cast<const char*>(&value), sizeof value); };
  out.write("RIFF", 4);
  // Everything after the first 8 bytes: 36 of header and 8 for each frame.
  put(size + 36);
  out.write("WAVEfmt ", 8);
  put(16u);
  put(uint16_t{3});
  put(uint16_t{2});
  put(uint32_t{sampleRate});
  put(uint32_t{sampleRate * 8});
  put(uint16_t{8});
  put(uint16_t{32});
  out.write("data", 4);
  put(size);
  std::vector<float> both(sound.Frames() * 2);
  for (size_t i = 0; i < sound.Frames(); ++i) {
    both[i * 2] = sound.left[i];
    both[i * 2 + 1] = sound.right[i];
  }
  out.write(reinterpret_cast<const char*>(both.data()), size);
  if (!out) throw std::runtime_error(file.string() + ": cannot be written");
}

void WriteCompressed(const std::filesystem::path& file, const Sound& sound, int kilobits, bool mono) {
  Scratch scratch;
  std::filesystem::create_directories(file.parent_path());
  auto partial = file.string() + ".part";
  auto wave = (scratch / "sound.wav").string(), rate = fmt::format("{}k", kilobits);
  WriteWave(wave, sound);
  // The middle of both sides: by itself ffmpeg makes one channel three decibels louder, and cuts off what is above 1.
  Run({"ffmpeg", "-nostdin", "-v", "error", "-y", "-i", wave, "-af", mono ? "pan=mono|c0=0.5*c0+0.5*c1" : "anull", "-c:a", "libopus",
    "-b:a", rate, "-frame_duration", "20", "-map_metadata", "-1", "-fflags", "+bitexact", "-flags:a", "+bitexact", "-f", "ogg", partial});
  // Run throws if ffmpeg fails, so the final name only appears, or is only replaced, after a
  // complete conversion.
  std::filesystem::rename(partial, file);
}

// The command must not be empty. The pointers lead into its strings, which outlive the call, and
// the list has to end with a null. Output is discarded, while error messages still come through.
void Run(const std::vector<std::string>& command) {
  std::vector<char*> arguments;
  for (auto& word : command) arguments.push_back(const_cast<char*>(word.c_str()));
  arguments.push_back(nullptr);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_addopen(&actions, 1, "/dev/null", O_WRONLY, 0);
  pid_t child;
  // Returns the error itself and does not set errno.
  int error = posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  if (error) throw std::runtime_error(fmt::format("{} cannot be started: {}", command[0], std::strerror(error)));
  int status = 0;
  while (waitpid(child, &status, 0) < 0 && errno == EINTR) {}
  // This is the raw status, also nonzero after a signal: on Linux exit code 1 shows up as 256.
  if (status) throw std::runtime_error(fmt::format("{} failed ({})", fmt::join(command, " "), status));
}

Scratch::Scratch() {
  auto name = (std::filesystem::temp_directory_path() / "pomoro-XXXXXX").string();
  // mkdtemp writes the name it found over the X's, so the path can be taken only afterwards.
  if (!mkdtemp(name.data())) throw std::runtime_error("no temporary directory");
  path = name;
}

Scratch::~Scratch() {
  // A destructor must not throw, least of all while another exception is on its way; what cannot
  // be removed stays.
  std::error_code ignored;
  std::filesystem::remove_all(path, ignored);
}

}
