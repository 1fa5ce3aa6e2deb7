/*
 * Turns sound files into one binary cue sheet of Opus packets. A cue list is parsed from text into
 * CueSource entries; for each entry the writer opens the file, takes over its packets or else
 * decodes to 16-bit samples and encodes those anew. Names, numbers and packet sizes gather in one
 * buffer, the packets themselves in a second, and both reach the disk only after the last cue has
 * passed its checks. Failures are thrown as exceptions, so a single bad cue means that no sheet is
 * written.
 */
#include "CueSheetWriter.h"
#include "CueSheet.h"
#include "../movie/Av.h"
#include <fmt/format.h>
#include <opus.h>
extern "C" {
#include <libavutil/channel_layout.h>
}
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace Engine {

namespace {

struct Encoded {
  std::vector<Bytes> packets;
  int skip = 0;
  int64_t length = 0;
};

[[noreturn]] void Fail(const std::string& file, const char* what) { throw std::runtime_error(fmt::format("{}: {}", file, what)); }

// Opus files whose packets all last 20 ms go into the sheet as they are.
bool CopyPackets(AVFormatContext& input, int stream, Encoded& out) {
  auto& codec = *input.streams[stream]->codecpar;
  // Byte 18 of the Opus header is the channel mapping family. Only family 0, one stream of one or
  // two channels, can be carried over as plain packets.
  if (codec.codec_id != AV_CODEC_ID_OPUS || codec.extradata_size < 19 || codec.extradata[18] != 0) return false;
  // The pre-skip is stored low byte first: 0x38 and 0x01 give 56 + 256 = 312 samples.
  out.skip = codec.extradata[10] | codec.extradata[11] << 8;
  int64_t cut = 0;
  Av::Packet packet(av_packet_alloc());
  while (av_read_frame(&input, packet.get()) >= 0) {
    if (packet->stream_index == stream) {
      if (opus_packet_get_nb_samples(packet->data, packet->size, soundRate) != soundPacketLength) return false;
      out.packets.emplace_back(packet->data, packet->data + packet->size);
      size_t size = 0;
      // Bytes 4 to 7 of this side data tell how many samples to drop at the end. They fill the low
      // half of the zeroed 64-bit value, which holds on a little-endian machine.
      if (auto* trimming = av_packet_get_side_data(packet.get(), AV_PKT_DATA_SKIP_SAMPLES, &size); trimming && size >= 8)
        std::memcpy(&cut, trimming + 4, 4);
    }
    av_packet_unref(packet.get());
  }
  // With 960 samples a packet, 100 packets, a skip of 312 and a cut of 500 leave 96000 - 312 - 500
  // = 95188.
  out.length = static_cast<int64_t>(out.packets.size()) * soundPacketLength - out.skip - cut;
  return out.length > 0;
}

// Everything as 16-bit samples at 48 kHz, with the channels it has, at most two.
std::vector<int16_t> Decode(AVFormatContext& input, int stream, int channels, const std::string& file) {
  auto& parameters = *input.streams[stream]->codecpar;
  auto* codec = avcodec_find_decoder(parameters.codec_id);
  Av::Codec decoder(codec ? avcodec_alloc_context3(codec) : nullptr);
  if (!decoder || avcodec_parameters_to_context(decoder.get(), &parameters) < 0 || avcodec_open2(decoder.get(), codec, nullptr) < 0)
    Fail(file, "this kind of sound is not known");
  std::vector<int16_t> pcm;
  Av::Resampler resampler;
  // Converts one decoded frame and appends it; null fetches what the resampler still holds back.
  // The resampler is made at the first frame, whose layout, format and rate it needs, so a null
  // without any frame before it does nothing.
  auto take = [&](const AVFrame* frame) {
    if (!resampler) {
      if (!frame) return;
      AVChannelLayout to;
      av_channel_layout_default(&to, channels);
      SwrContext* made = nullptr;
      AVChannelLayout from = frame->ch_layout;
      if (from.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&from, from.nb_channels);
      swr_alloc_set_opts2(
        &made, &to, AV_SAMPLE_FMT_S16, soundRate, &from, static_cast<AVSampleFormat>(frame->format), frame->sample_rate, 0, nullptr);
      resampler.reset(made);
      if (!made || swr_init(made) < 0) Fail(file, "cannot be converted to 48 kHz");
    }
    size_t before = pcm.size();
    // This is an upper bound: the samples grow by it, are written in place, and are then cut back
    // to what really came. A failed conversion counts as none.
    int room = swr_get_out_samples(resampler.get(), frame ? frame->nb_samples : 0);
    pcm.resize(before + static_cast<size_t>(room) * channels);
    auto* out = reinterpret_cast<uint8_t*>(pcm.data() + before);
    int count = swr_convert(
      resampler.get(), &out, room, frame ? const_cast<const uint8_t**>(frame->extended_data) : nullptr, frame ? frame->nb_samples : 0);
    pcm.resize(before + static_cast<size_t>(std::max(count, 0)) * channels);
  };
  Av::Packet packet(av_packet_alloc());
  Av::Frame frame(av_frame_alloc());
  bool more = true;
  // After the last packet the loop takes one more turn with a null packet, which makes the decoder
  // give out the frames it has kept.
  while (more) {
    more = av_read_frame(&input, packet.get()) >= 0;
    if (more && packet->stream_index != stream) {
      av_packet_unref(packet.get());
      continue;
    }
    avcodec_send_packet(decoder.get(), more ? packet.get() : nullptr);
    av_packet_unref(packet.get());
    while (avcodec_receive_frame(decoder.get(), frame.get()) >= 0) take(frame.get());
  }
  take(nullptr);
  return pcm;
}

Encoded Encode(std::vector<int16_t> pcm, int channels, int bitrate, const std::string& file) {
  Encoded out;
  out.length = static_cast<int64_t>(pcm.size()) / channels;
  if (out.length == 0) Fail(file, "no sound in it");
  std::unique_ptr<OpusEncoder, decltype(&opus_encoder_destroy)> encoder(
    opus_encoder_create(soundRate, channels, OPUS_APPLICATION_AUDIO, nullptr), &opus_encoder_destroy);
  opus_encoder_ctl(encoder.get(), OPUS_SET_BITRATE(bitrate > 0 ? bitrate : channels == 2 ? 112000 : 64000));
  opus_int32 ahead = 0;
  opus_encoder_ctl(encoder.get(), OPUS_GET_LOOKAHEAD(&ahead));
  out.skip = ahead;
  // The encoder delays the sound by its lookahead, so that much more has to go in, rounded up to
  // whole packets: 48000 samples and a lookahead of 312 give (48312 + 959) / 960 = 51 packets. The
  // resize below fills the rest with silence.
  auto packets = static_cast<size_t>((out.length + ahead + soundPacketLength - 1) / soundPacketLength);
  pcm.resize(packets * soundPacketLength * channels);
  for (size_t i = 0; i < packets; ++i) {
    uint8_t packet[4000];
    int size = opus_encode(encoder.get(), pcm.data() + i * soundPacketLength * channels, soundPacketLength, packet, sizeof packet);
    if (size < 0) Fail(file, opus_strerror(size));
    out.packets.emplace_back(packet, packet + size);
  }
  return out;
}

Av::Input Open(const std::string& file) {
  AVFormatContext* opened = nullptr;
  if (avformat_open_input(&opened, file.c_str(), nullptr, nullptr) < 0) Fail(file, "missing, or no sound file");
  Av::Input input(opened);
  if (avformat_find_stream_info(opened, nullptr) < 0) Fail(file, "damaged");
  return input;
}

Encoded Read(const CueSource& cue) {
  auto input = Open(cue.file);
  int stream = av_find_best_stream(input.get(), AVMEDIA_TYPE_AUDIO, -1, -1, nullptr, 0);
  if (stream < 0) Fail(cue.file, "no sound in it");
  Encoded copied;
  if (cue.bitrate == 0 && CopyPackets(*input, stream, copied)) return copied;
  // The attempt to copy may have used up the input, so it begins anew from the first packet. The
  // stream index still fits, as it is the same file.
  input = Open(cue.file);
  int channels = std::clamp(input->streams[stream]->codecpar->ch_layout.nb_channels, 1, 2);
  return Encode(Decode(*input, stream, channels, cue.file), channels, cue.bitrate, cue.file);
}

void WriteName(ByteWriter& writer, const std::string& name) {
  if (name.size() > 255) throw std::runtime_error("a name is too long: " + name);
  writer.Write(static_cast<uint8_t>(name.size()));
  writer.Append(AsBytes(name));
}

}

// Each entry is followed by the sizes of its packets, while the packets of all cues lie end to end
// without marks between them. A reader finds them by adding up the sizes in the order of the cues,
// so the order of the writes below is the file format.
void WriteCueSheet(const std::vector<CueSource>& cues, const std::string& path, const std::string& wavePath) {
  ByteWriter header, waves;
  header.Write(uint32_t{0x45554350});
  header.Write(uint16_t{1});
  header.Write(static_cast<uint16_t>(wavePath.empty() ? 0 : 1));
  header.Write(static_cast<uint32_t>(cues.size()));
  for (auto& cue : cues) {
    auto sound = Read(cue);
    int64_t loopStart = std::llround(cue.loopStart * soundRate), loopEnd = std::llround(cue.loopEnd * soundRate);
    // The last loop point of a file at another rate may round to one sample behind its end.
    if (loopEnd == sound.length + 1) loopEnd = sound.length;
    // An end of 0 passes without comparison to the start; this is how a cue without a loop arrives
    // here.
    if (loopStart < 0 || loopEnd > sound.length || (loopEnd != 0 && loopStart >= loopEnd))
      Fail(
        cue.file, fmt::format("loop points of {} outside its {:.3f} s", cue.name, static_cast<double>(sound.length) / soundRate).c_str());
    WriteName(header, cue.name);
    header.Write(cue.number);
    WriteName(header, cue.category);
    header.Write(cue.volume);
    header.Write(static_cast<uint64_t>(sound.length));
    header.Write(static_cast<uint64_t>(loopStart));
    header.Write(static_cast<uint64_t>(loopEnd));
    header.Write(static_cast<uint16_t>(sound.skip));
    header.Write(static_cast<uint32_t>(sound.packets.size()));
    for (auto& packet : sound.packets) {
      header.Write(static_cast<uint16_t>(packet.size()));
      waves.Append(packet);
    }
  }
  if (wavePath.empty()) header.Append(waves.data);
  else Files::Write(wavePath, waves.data);
  Files::Write(path, header.data);
}

std::vector<CueSource> ReadCueList(const std::string& path) {
  std::ifstream file(path);
  if (!file) Fail(path, "missing");
  std::vector<CueSource> cues;
  std::string line;
  for (int row = 1; std::getline(file, line); ++row) {
    std::istringstream words(line);
    CueSource cue;
    if (!(words >> cue.name) || cue.name.starts_with('#')) continue;
    auto wrong = [&](const std::string& what) { throw std::runtime_error(fmt::format("{}:{}: {}", path, row, what)); };
    if (!(words >> cue.file)) wrong("a cue without a sound file");
    cue.file = (std::filesystem::path(path).parent_path() / cue.file).string();
    for (std::string setting; words >> setting && !setting.starts_with('#');) {
      auto equals = setting.find('=');
      auto key = setting.substr(0, equals), value = equals == std::string::npos ? "" : setting.substr(equals + 1);
      auto number = [&](std::string_view text, auto& into) {
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), into);
        if (error != std::errc{} || end != text.data() + text.size()) wrong("not a number: " + setting);
      };
      if (key == "number") number(value, cue.number);
      else if (key == "volume") number(value, cue.volume);
      else if (key == "bitrate") number(value, cue.bitrate);
      else if (key == "category") cue.category = value;
      else if (auto dots = value.find(".."); key == "loop" && dots != std::string::npos) {
        // In 2.5..62.5 the dots are found at 3, so the start is the text before 3 and the end the
        // text from 5 on.
        number(std::string_view(value).substr(0, dots), cue.loopStart);
        number(std::string_view(value).substr(dots + 2), cue.loopEnd);
      } else wrong("unknown setting: " + setting);
    }
    cues.push_back(std::move(cue));
  }
  return cues;
}

}
