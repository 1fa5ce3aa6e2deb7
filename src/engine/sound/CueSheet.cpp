#include "CueSheet.h"
#include "../core/Log.h"
#include <opus.h>
#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <optional>

namespace Engine {

namespace {

// Reads little-endian values and never beyond the end; afterwards `broken` says whether all was there.
class Reader {
public:
  explicit Reader(std::span<const uint8_t> bytes) : rest(bytes) {}
  std::span<const uint8_t> Bytes(size_t count) {
    if (count > rest.size()) { broken = true; return {}; }
    auto taken = rest.first(count);
    rest = rest.subspan(count);
    return taken;
  }
  template<class T> T Number() {
    T value{};
    auto bytes = Bytes(sizeof(T));
    if (!broken) std::memcpy(&value, bytes.data(), sizeof(T));
    return value;
  }
  std::string Text() {
    auto bytes = Bytes(Number<uint8_t>());
    return {bytes.begin(), bytes.end()};
  }
  std::span<const uint8_t> rest;
  bool broken = false;
};

std::optional<std::vector<uint8_t>> ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return std::nullopt;
  std::vector<uint8_t> bytes(static_cast<size_t>(std::max<std::streamoff>(file.tellg(), 0)));
  file.seekg(0);
  file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
  if (!file) return std::nullopt;
  return bytes;
}

class CueStream : public SoundStream {
public:
  CueStream(std::shared_ptr<const CueSheet> sheet, const Cue& cue, int64_t start, bool loop)
    : sheet(std::move(sheet)), cue(cue), end(cue.Loops() ? cue.loopEnd : cue.length), loopStart(cue.loopStart), loops(loop || cue.Loops()) {
    int error = 0;
    decoder.reset(opus_decoder_create(soundRate, 2, &error));
    start = std::max<int64_t>(start, 0);
    if (loops && start >= end) start = loopStart + (start - loopStart) % (end - loopStart);
    Seek(start);
  }

  size_t Read(int16_t* stereo, size_t count) override {
    size_t done = 0;
    while (done < count && decoder) {
      if (position >= end) {
        if (!loops) break;
        Seek(loopStart);
      }
      if (used == decoded && !DecodeNext()) break;
      size_t piece = std::min({count - done, decoded - used, static_cast<size_t>(end - position)});
      std::memcpy(stereo + done * 2, pcm + used * 2, piece * 4);
      done += piece;
      used += piece;
      position += static_cast<int64_t>(piece);
    }
    return done;
  }

private:
  // A decoder needs 80 ms to settle after a jump.
  void Seek(int64_t sample) {
    constexpr int64_t settling = 4 * soundPacketLength;
    position = sample;
    if (!decoder) return;
    int64_t encoded = sample + cue.skip;
    packet = static_cast<size_t>(std::max<int64_t>(encoded - settling, 0) / soundPacketLength);
    int64_t unwanted = encoded - static_cast<int64_t>(packet) * soundPacketLength;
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
      count = soundPacketLength;
    }
    used = 0;
    decoded = static_cast<size_t>(count);
    return true;
  }

  struct Free { void operator()(OpusDecoder* decoder) const { opus_decoder_destroy(decoder); } };
  std::shared_ptr<const CueSheet> sheet;    // keeps the cue and its packets
  const Cue& cue;
  std::unique_ptr<OpusDecoder, Free> decoder;
  int64_t end, loopStart;
  bool loops;
  int64_t position = 0;
  size_t packet = 0, used = 0, decoded = 0;
  int16_t pcm[soundPacketLength * 2];
};

}

std::shared_ptr<const CueSheet> CueSheet::Load(const std::string& path, const std::string& wavePath) {
  auto bytes = ReadFile(path);
  auto waves = wavePath.empty() ? std::vector<uint8_t>{} : ReadFile(wavePath);
  if (!bytes || !waves) {
    LogWarning("no cue sheet {}", bytes ? wavePath : path);
    return nullptr;
  }
  auto sheet = Parse(std::move(*bytes), std::move(*waves));
  if (!sheet) LogWarning("{} is no cue sheet, or damaged", path);
  return sheet;
}

std::shared_ptr<const CueSheet> CueSheet::Parse(std::vector<uint8_t> bytes, std::vector<uint8_t> waves) {
  auto sheet = std::make_shared<CueSheet>();
  sheet->bytes = std::move(bytes);
  sheet->waves = std::move(waves);
  Reader header(sheet->bytes);
  if (header.Number<uint32_t>() != 0x45554350 || header.Number<uint16_t>() != 1) return nullptr;
  bool apart = header.Number<uint16_t>() & 1;
  auto count = header.Number<uint32_t>();
  if (header.broken || count > header.rest.size()) return nullptr;

  std::vector<std::span<const uint8_t>> sizes;
  for (uint32_t i = 0; i < count; ++i) {
    Cue& cue = sheet->cues.emplace_back();
    cue.name = header.Text();
    cue.number = header.Number<int32_t>();
    cue.category = header.Text();
    cue.volume = header.Number<float>();
    auto length = header.Number<uint64_t>(), loopStart = header.Number<uint64_t>(), loopEnd = header.Number<uint64_t>();
    cue.skip = header.Number<uint16_t>();
    auto packets = header.Number<uint32_t>();
    if (header.broken || packets > header.rest.size() / 2) return nullptr;
    sizes.push_back(header.Bytes(size_t{packets} * 2));
    uint64_t encoded = uint64_t{packets} * soundPacketLength;
    bool sound = length > 0 && length <= encoded && cue.skip + length <= encoded && loopEnd <= length
      && (loopEnd == 0 ? loopStart == 0 : loopStart < loopEnd) && cue.volume >= 0 && cue.volume <= 16;
    if (!sound) return nullptr;
    cue.length = static_cast<int64_t>(length);
    cue.loopStart = static_cast<int64_t>(loopStart);
    cue.loopEnd = static_cast<int64_t>(loopEnd);
  }
  Reader packets(apart ? std::span<const uint8_t>(sheet->waves) : header.rest);
  for (uint32_t i = 0; i < count; ++i) {
    Reader size(sizes[i]);
    sheet->cues[i].packets.reserve(sizes[i].size() / 2);
    while (!size.rest.empty()) sheet->cues[i].packets.push_back(packets.Bytes(size.Number<uint16_t>()));
  }
  if (packets.broken) return nullptr;
  for (auto& cue : sheet->cues) sheet->byName.emplace(cue.name, &cue);
  return sheet;
}

const Cue* CueSheet::Find(std::string_view name) const {
  auto found = byName.find(name);
  return found == byName.end() ? nullptr : found->second;
}

const Cue* CueSheet::Find(int32_t number) const {
  auto found = std::ranges::find(cues, number, &Cue::number);
  return found == cues.end() ? nullptr : &*found;
}

std::unique_ptr<SoundStream> OpenCue(std::shared_ptr<const CueSheet> sheet, const Cue& cue, int64_t start, bool loop) {
  return std::make_unique<CueStream>(std::move(sheet), cue, start, loop);
}

}
