#pragma once
// A cue sheet is a file of named sounds. The game plays them by name; their loop points, volume and category belong to
// the sound itself. CueSheetWriter.h makes these files.
//
//   header   "PCUE", u16 version, u16 flags (1: the packets are in a file of their own), u32 number of cues
//   per cue  text name, i32 number, text category, f32 volume, u64 length, u64 loop start, u64 loop end,
//            u16 samples to skip at the start, u32 number of packets, u16 size of each
//   packets  Opus, 20 ms each, one after another in the order of the cues
//
// Texts are a byte of length and UTF-8, numbers are little-endian, times are samples at 48 kHz.
#include "../files/Files.h"
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Engine {

constexpr int soundRate = 48000;
constexpr int soundPacketLength = soundRate / 50;

struct Cue {
  std::string name;
  int32_t number = -1;
  std::string category;
  float volume = 1;
  int64_t length = 0;
  int64_t loopStart = 0, loopEnd = 0;
  int skip = 0;
  std::vector<std::span<const uint8_t>> packets;

  bool Loops() const { return loopEnd > loopStart; }
  uint32_t LengthMilliseconds() const { return static_cast<uint32_t>(length * 1000 / soundRate); }
};

class CueSheet {
public:
  // None, with a line in the log, when a file is missing or damaged. `wavePath` is the file with the packets, if apart.
  static std::shared_ptr<const CueSheet> Load(const std::string& path, const std::string& wavePath = {});
  // The bytes must stay where they are as long as the sheet.
  static std::shared_ptr<const CueSheet> Parse(ByteView bytes, ByteView waves = {});

  const std::vector<Cue>& Cues() const { return cues; }
  const Cue* Find(std::string_view name) const;
  const Cue* Find(int32_t number) const;

private:
  bool Read(ByteView bytes, ByteView waves);
  MappedFile file, waveFile;
  std::vector<Cue> cues;
  std::unordered_map<std::string_view, const Cue*> byName;
};

// Sound as it comes out of a decoder: 48 kHz, stereo, from the start to the end. Used by one thread at a time.
class SoundStream {
public:
  virtual ~SoundStream() = default;
  // Fills pairs of left and right; fewer than asked for only at the end.
  virtual size_t Read(int16_t* stereo, size_t count) = 0;
  virtual int64_t Length() const = 0;       // all that it will give; negative when it never ends
};

// A cue from `start` on. A looping one never ends: its own loop points, or from end to beginning where `loop` asks for it.
std::unique_ptr<SoundStream> OpenCue(std::shared_ptr<const CueSheet> sheet, const Cue& cue, int64_t start = 0, bool loop = false);

}
