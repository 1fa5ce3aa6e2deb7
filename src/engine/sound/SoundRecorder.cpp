/*
 * Writes what a loopback device renders to a wave file as it comes, and a line of text for each
 * sound that starts. Both callbacks share the count of frames, so a label's time is the sound's
 * place in the wave file.
 */
#include "SoundRecorder.h"
#include <filesystem>
#include <fmt/format.h>

namespace Engine {

SoundRecorder::SoundRecorder(SoundDevice& device, const std::string& waveFile)
  : device(device), wave(waveFile, std::ios::binary), labels(std::filesystem::path(waveFile).replace_extension(".txt")) {
  if (!wave || !labels) throw std::runtime_error("the sound can't be written to " + waveFile);
  // Holds the place of the 44 bytes of header with sizes of zero; the destructor goes back and
  // fills in the final length.
  WriteHeader();
  device.listener = [this](std::span<const float> pcm) {
    wave.write(reinterpret_cast<const char*>(pcm.data()), static_cast<std::streamsize>(pcm.size_bytes()));
    frames += static_cast<uint32_t>(pcm.size() / 2);
  };
  device.onStart = [this](const Cue* cue, float volume) {
    double now = static_cast<double>(frames) / soundRate;
    labels << fmt::format("{:.4f}\t{:.4f}\t{} {:.3f}\n", now, now, cue ? cue->name : "stream", volume);
  };
}

SoundRecorder::~SoundRecorder() {
  // The callbacks capture this recorder, so they go first; the device must outlive it.
  device.listener = nullptr;
  device.onStart = nullptr;
  wave.seekp(0);
  WriteHeader();
}

// Floating-point numbers: what is too loud can still be seen.
void SoundRecorder::WriteHeader() {
  auto put = [&](auto value) { wave.write(reinterpret_cast<const char*>(&value), sizeof value); };
  uint32_t size = frames * 8;
  wave << "RIFF";
  put(size + 36);
  wave << "WAVEfmt ";
  put(16u);
  put(uint16_t{3});
  put(uint16_t{2});
  put(uint32_t{soundRate});
  put(uint32_t{soundRate * 8});
  put(uint16_t{8});
  put(uint16_t{32});
  wave << "data";
  put(size);
}

}
