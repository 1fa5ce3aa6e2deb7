/*
 * Reads sheets of named sounds and plays their cues as 48 kHz stereo. Load and Parse both go
 * through Read, which checks the numbers of each cue and keeps its packets as views into the
 * file's bytes, without copying them. OpenCue wraps a cue in a stream that decodes one packet at a
 * time into a small buffer and hands out pieces of it. The stream shares ownership of its sheet,
 * because the cue and the packet list live there.
 */
#include "CueSheet.h"
#include "../core/Log.h"
#include <opus.h>
#include <algorithm>
#include <cstring>

namespace Engine {

namespace {

// One byte of length, then the text, so a name has at most 255 bytes.
std::string ReadName(ByteReader& reader) { return std::string(AsText(reader.Take(reader.Read<uint8_t>()))); }

class CueStream : public SoundStream {
public:
  CueStream(std::shared_ptr<const CueSheet> sheet, const Cue& cue, int64_t start, bool loop)
    : sheet(std::move(sheet)),
      cue(cue),
      end(cue.Loops() ? cue.loopEnd : cue.length),
      loopStart(cue.loopStart),
      start(start),
      loops(loop || cue.Loops()) {
    int error = 0;
    decoder.reset(opus_decoder_create(soundRate, 2, &error));
    // A start beyond the loop is folded back into it: with a loop from 1000 to 5000, 6000 becomes
    // 1000 + 5000 % 4000 = 2000. This changes the parameter, not the member of the same name.
    if (loops && start >= end) start = loopStart + (start - loopStart) % (end - loopStart);
    Seek(start);
  }

  size_t Read(int16_t* stereo, size_t count) override {
    size_t done = 0;
    while (done < count && decoder) {
      if (position >= end) {
        if (!loops) break;
        // Wraps inside the same call, so the buffer is filled across the loop point without a gap.
        Seek(loopStart);
      }
      if (used == decoded && !DecodeNext()) break;
      // Ends at whichever comes first: the request, the decoded packet, or the end of the sound or
      // loop. Counts are pairs of samples, four bytes each.
      size_t piece = std::min({count - done, decoded - used, static_cast<size_t>(end - position)});
      std::memcpy(stereo + done * 2, pcm + used * 2, piece * 4);
      done += piece;
      used += piece;
      position += static_cast<int64_t>(piece);
    }
    return done;
  }

  int64_t Length() const override { return loops ? -1 : std::max<int64_t>(end - start, 0); }

private:
  // A decoder needs 80 ms to settle after a jump.
  void Seek(int64_t sample) {
    constexpr int64_t settling = 4 * soundPacketLength;
    position = sample;
    if (!decoder) return;
    // Positions leave out the skipped samples at the start of the encoding. For sample 10000 and a
    // skip of 312 this is 10312; going back 3840 lands in packet 6, which starts at 5760, so 4552
    // samples are thrown away: four whole packets and 712 of the fifth.
    int64_t encoded = sample + cue.skip;
    packet = static_cast<size_t>(std::max<int64_t>(encoded - settling, 0) / soundPacketLength);
    int64_t unwanted = encoded - static_cast<int64_t>(packet) * soundPacketLength;
    // What the decoder remembers belongs to the packet before the jump.
    opus_decoder_ctl(decoder.get(), OPUS_RESET_STATE);
    used = decoded = 0;
    while (unwanted > 0 && DecodeNext()) {
      used = std::min<size_t>(static_cast<size_t>(unwanted), decoded);
      unwanted -= static_cast<int64_t>(used);
    }
  }

  bool DecodeNext() {
    if (packet >= cue.packets.size()) return false;
    auto bytes = cue.packets[packet++];
    int count = opus_decode(decoder.get(), bytes.data(), static_cast<opus_int32>(bytes.size()), pcm, soundPacketLength, 0);
    if (count != soundPacketLength) {       // a damaged packet is 20 ms of silence
      std::fill(std::begin(pcm), std::end(pcm), int16_t{0});
      // A full packet is counted all the same, so that the position stays in step with the packets
      // after it.
      count = soundPacketLength;
    }
    used = 0;
    decoded = static_cast<size_t>(count);
    return true;
  }

  struct Free {
    void operator()(OpusDecoder* decoder) const { opus_decoder_destroy(decoder); }
  };
  std::shared_ptr<const CueSheet> sheet;    // keeps the cue and its packets
  const Cue& cue;
  std::unique_ptr<OpusDecoder, Free> decoder;
  int64_t end, loopStart, start;
  bool loops;
  int64_t position = 0;
  size_t packet = 0, used = 0, decoded = 0;
  int16_t pcm[soundPacketLength * 2];
};

}

std::shared_ptr<const CueSheet> CueSheet::Load(const std::string& path, const std::string& wavePath) {
  auto file = Files::Map(path);
  auto waveFile = wavePath.empty() ? MappedFile{} : Files::Map(wavePath);
  // Without a `wavePath` an empty file stands in, so only files that were named can be missing.
  if (!file || !waveFile) {
    LogWarning("no cue sheet {}", file ? wavePath : path);
    return nullptr;
  }
  auto sheet = std::make_shared<CueSheet>();
  // The sheet owns the mappings before Read runs, since the packets will point into them.
  sheet->file = std::move(*file);
  sheet->waveFile = std::move(*waveFile);
  if (sheet->Read(sheet->file.View(), sheet->waveFile.View())) return sheet;
  LogWarning("{} is no cue sheet, or damaged", path);
  return nullptr;
}

std::shared_ptr<const CueSheet> CueSheet::Parse(ByteView bytes, ByteView waves) {
  auto sheet = std::make_shared<CueSheet>();
  return sheet->Read(bytes, waves) ? sheet : nullptr;
}

bool CueSheet::Read(ByteView bytes, ByteView waves) {
  ByteReader header(bytes);
  if (header.Read<uint32_t>() != 0x45554350 || header.Read<uint16_t>() != 1) return false;
  bool apart = header.Read<uint16_t>() & 1;
  auto count = header.Read<uint32_t>();
  // Each cue takes more than one byte, so a larger count can only come from damage; it is refused
  // before the loop starts.
  if (header.Failed() || count > header.Left()) return false;

  // The packets follow after the last cue's header, so the size tables are set aside until all
  // headers are read.
  std::vector<ByteView> sizes;
  for (uint32_t i = 0; i < count; ++i) {
    Cue& cue = cues.emplace_back();
    cue.name = ReadName(header);
    cue.number = header.Read<int32_t>();
    cue.category = ReadName(header);
    cue.volume = header.Read<float>();
    auto length = header.Read<uint64_t>(), loopStart = header.Read<uint64_t>(), loopEnd = header.Read<uint64_t>();
    cue.skip = header.Read<uint16_t>();
    auto packets = header.Read<uint32_t>();
    if (header.Failed() || packets > header.Left() / 2) return false;
    sizes.push_back(header.Take(size_t{packets} * 2));
    uint64_t encoded = uint64_t{packets} * soundPacketLength;
    // `length <= encoded` comes first, so the sum with `skip` cannot wrap around. 100 packets hold
    // 96000 samples; with a skip of 312 the length may be 95688 at most. A loop end of 0 means no
    // loop, and a volume that is not a number fails the comparisons.
    bool sound = length > 0 && length <= encoded && cue.skip + length <= encoded && loopEnd <= length &&
      (loopEnd == 0 ? loopStart == 0 : loopStart < loopEnd) && cue.volume >= 0 && cue.volume <= 16;
    if (!sound) return false;
    cue.length = static_cast<int64_t>(length);
    cue.loopStart = static_cast<int64_t>(loopStart);
    cue.loopEnd = static_cast<int64_t>(loopEnd);
  }
  ByteReader packets(apart ? waves : header.Take(header.Left()));
  for (uint32_t i = 0; i < count; ++i) {
    ByteReader size(sizes[i]);
    cues[i].packets.reserve(sizes[i].size() / 2);
    while (size.Left() > 0) cues[i].packets.push_back(packets.Take(size.Read<uint16_t>()));
  }
  // One check after all packets is enough: the reader remembers a Take beyond its end.
  if (packets.Failed()) return false;
  // Only now that `cues` has stopped growing: keys and pointers lead into its elements, which move
  // when the vector does. Of two cues with the same name the first is found.
  for (auto& cue : cues) byName.emplace(cue.name, &cue);
  return true;
}

const Cue* CueSheet::Find(std::string_view name) const {
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

const Cue* CueSheet::Find(int32_t number) const {
  // A search from the front, so the first cue wins when a number occurs twice.
  auto found = std::ranges::find(cues, number, &Cue::number);
  return found == cues.end() ? nullptr : &*found;
}

// `cue` must belong to `sheet`: the stream keeps a reference to it, and only the sheet is kept
// alive.
std::unique_ptr<SoundStream> OpenCue(std::shared_ptr<const CueSheet> sheet, const Cue& cue, int64_t start, bool loop) {
  return std::make_unique<CueStream>(std::move(sheet), cue, start, loop);
}

}
