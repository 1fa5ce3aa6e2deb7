/*
 * Demuxes, decodes and converts the pictures and the sound of a movie through libav. Both sides
 * build on Track, which picks one stream and gives its decoded frames one by one; pictures and
 * sound each open the file for themselves. MovieFile numbers pictures by their time stamps, so
 * Seek, Skip and Read share one count, and Read turns them into RGBA. MovieSound resamples to
 * stereo and drops what lies before the time asked for. Both count time from the start of the
 * video stream, which keeps them together.
 */
#include "MovieFile.h"
#include "Av.h"
#include "../App.h"
extern "C" {
#include <libswscale/swscale.h>
}
#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

struct ScalerFreer {
  void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};

// Only files that hold their pictures themselves: a play list could lead anywhere.
Av::Input OpenFile(const std::string& path) {
  av_log_set_level(AV_LOG_QUIET);            // whoever opens a movie says when there is none
  AVFormatContext* opened = nullptr;
  AVDictionary* options = nullptr;
  av_dict_set(&options, "format_whitelist", "mov,mp4,m4a,3gp,3g2,mj2,matroska,webm,mpegts,mpeg,avi,ogg", 0);
  av_dict_set(&options, "protocol_whitelist", "file", 0);
  // The prefix keeps a colon in the path from being taken for a protocol. On failure libav frees
  // the context itself, while the dictionary is the caller's to free in either case.
  int error = avformat_open_input(&opened, ("file:" + path).c_str(), nullptr, &options);
  av_dict_free(&options);
  Av::Input input(error < 0 ? nullptr : opened);
  if (input && avformat_find_stream_info(input.get(), nullptr) < 0) input = nullptr;
  return input;
}

Av::Codec OpenCodec(AVStream& stream, int threads) {
  auto* codec = avcodec_find_decoder(stream.codecpar->codec_id);
  Av::Codec opened(codec ? avcodec_alloc_context3(codec) : nullptr);
  if (!opened || avcodec_parameters_to_context(opened.get(), stream.codecpar) < 0) return nullptr;
  opened->thread_count = threads;
  opened->pkt_timebase = stream.time_base;
  return avcodec_open2(opened.get(), codec, nullptr) < 0 ? nullptr : std::move(opened);
}

// One decoded stream of a file.
struct Track {
  Av::Input input;
  int stream = -1;
  Av::Codec codec;
  Av::Packet packet{av_packet_alloc()};
  Av::Frame frame{av_frame_alloc()};
  bool drained = false;
  double begin = 0;                    // when the first picture is due: time 0 for sound too

  AVStream& Stream() const { return *input->streams[stream]; }
  bool Select(AVMediaType type, int threads) {
    stream = input ? av_find_best_stream(input.get(), type, -1, -1, nullptr, 0) : -1;
    if (stream < 0) return false;
    for (unsigned i = 0; i < input->nb_streams; ++i)
      input->streams[i]->discard = static_cast<int>(i) == stream ? AVDISCARD_DEFAULT : AVDISCARD_ALL;
    // For sound too the start is that of the video: if that begins at 1.4 s, sound stamped 1.5 s
    // is due at 0.1. Without video the stream's own start counts.
    int pictures = av_find_best_stream(input.get(), AVMEDIA_TYPE_VIDEO, -1, -1, nullptr, 0);
    auto& first = *input->streams[pictures < 0 ? stream : pictures];
    if (first.start_time != AV_NOPTS_VALUE) begin = static_cast<double>(first.start_time) * av_q2d(first.time_base);
    codec = OpenCodec(Stream(), threads);
    return codec != nullptr;
  }
  bool Next() {
    for (;;) {
      int result = avcodec_receive_frame(codec.get(), frame.get());
      if (result >= 0) return true;
      if (result != AVERROR(EAGAIN) || drained) return false;
      // At the end of the file a null packet makes the decoder give out the frames it still holds
      // back; after that it reports the end and Next returns false.
      drained = av_read_frame(input.get(), packet.get()) < 0;
      if (drained || packet->stream_index == stream) avcodec_send_packet(codec.get(), drained ? nullptr : packet.get());
      av_packet_unref(packet.get());
    }
  }
  double Seconds() const { return static_cast<double>(frame->best_effort_timestamp) * av_q2d(Stream().time_base) - begin; }
  void Seek(double seconds) {
    // With begin 1.4 and a time base of 1/90000, second 2 is 3.4 * 90000 = 306000. That is also
    // the upper limit, so reading starts at or before it and callers drop what comes too early.
    int64_t time = std::llround((begin + seconds) / av_q2d(Stream().time_base));
    avformat_seek_file(input.get(), stream, INT64_MIN, time, time, 0);
    // Frames from before the jump could otherwise still come out.
    avcodec_flush_buffers(codec.get());
    drained = false;
  }
};

}

struct MovieFile::State {
  Track track;
  std::unique_ptr<SwsContext, ScalerFreer> scaler;
  int format = -1;
  int64_t next = 0;              // number of the next picture
  bool waiting = false;          // it has been decoded already
};

MovieFile::MovieFile() : state(std::make_unique<State>()) {}
MovieFile::~MovieFile() = default;

std::unique_ptr<MovieFile> MovieFile::Open(const std::string& path) {
  std::unique_ptr<MovieFile> file(new MovieFile);
  auto& track = file->state->track;
  track.input = OpenFile(path);
  auto& info = file->info;
  info.hasSound = track.input && av_find_best_stream(track.input.get(), AVMEDIA_TYPE_AUDIO, -1, -1, nullptr, 0) >= 0;
  if (!track.Select(AVMEDIA_TYPE_VIDEO, App::IsStepped() ? 1 : 2)) return nullptr;       // a stepped app may be copied, threads cannot
  auto& stream = track.Stream();
  auto rate = av_guess_frame_rate(track.input.get(), &stream, nullptr);
  info.width = stream.codecpar->width;
  info.height = stream.codecpar->height;
  if (rate.num <= 0 || rate.den <= 0 || info.width <= 0 || info.height <= 0 || info.width > 4096 || info.height > 4096) return nullptr;
  info.rateNumerator = rate.num;
  info.rateDenominator = rate.den;
  double seconds = stream.duration > 0 ? static_cast<double>(stream.duration) * av_q2d(stream.time_base)
                                       : static_cast<double>(std::max<int64_t>(track.input->duration, 0)) / AV_TIME_BASE;
  // At least 1, so that frames - 1 is never negative. Without a count in the file, 10 s at
  // 30000/1001 is 299.7 and gives 300.
  info.frames = std::max<int64_t>(stream.nb_frames > 0 ? stream.nb_frames : std::llround(seconds * info.Rate()), 1);
  return file;
}

void MovieFile::Seek(int64_t frame) {
  auto& at = *state;
  frame = std::clamp<int64_t>(frame, 0, info.frames - 1);
  // A short way ahead is quicker decoded than sought.
  if (frame < at.next || frame > at.next + std::llround(info.Rate())) {
    // At 25 a second with 10 next, 30 is reached by decoding on, 40 by a real seek, and so is
    // whatever lies behind.
    at.track.Seek(static_cast<double>(frame) / info.Rate());
    at.waiting = false;
  } else if (at.waiting && at.next == frame) return;
  at.next = frame;
  // Leaves the picture found in track.frame with waiting set, for the next Skip or Read to use
  // instead of decoding another.
  while ((at.waiting = at.track.Next()))
    if (std::llround(at.track.Seconds() * info.Rate()) >= frame) break;
}

bool MovieFile::Skip() {
  auto& at = *state;
  if (!at.waiting && !at.track.Next()) return false;
  at.waiting = false;
  // Counted from the time stamp, so that gaps in the file do not shift the numbers: 0.48 s at 25
  // is picture 12, next becomes 13 and Read returns 12.
  at.next = std::llround(at.track.Seconds() * info.Rate()) + 1;
  return true;
}

std::optional<int64_t> MovieFile::Read(Picture& into) {
  auto& at = *state;
  if (!Skip()) return std::nullopt;
  auto& frame = *at.track.frame;
  if (!at.scaler || at.format != frame.format) {
    at.scaler.reset(sws_getContext(frame.width, frame.height, static_cast<AVPixelFormat>(frame.format), info.width, info.height,
      AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
    at.format = frame.format;
    if (!at.scaler) return std::nullopt;
    // Files that don't say otherwise follow the custom: one table of colours for small pictures, another for large ones.
    int space = frame.colorspace == AVCOL_SPC_BT709 || (frame.colorspace == AVCOL_SPC_UNSPECIFIED && frame.height >= 720) ? SWS_CS_ITU709
                                                                                                                          : SWS_CS_ITU601;
    // Output is full range. Brightness 0, and 1 << 16 for contrast and saturation, which is 1.0 in
    // fixed point, leave the picture as it is.
    sws_setColorspaceDetails(at.scaler.get(), sws_getCoefficients(space), frame.color_range == AVCOL_RANGE_JPEG, sws_getCoefficients(space),
      1, 0, 1 << 16, 1 << 16);
  }
  if (into.width != info.width || into.height != info.height || into.Empty()) into = Picture(info.width, info.height);
  // Starting at the last row with a negative stride turns the picture over: of 1080 rows the first
  // decoded goes to row 1079.
  uint8_t* rows[] = {into.At(0, info.height - 1), nullptr, nullptr, nullptr};      // pictures stand on their first row
  int strides[] = {-info.width * 4, 0, 0, 0};
  sws_scale(at.scaler.get(), frame.data, frame.linesize, 0, frame.height, rows, strides);
  return at.next - 1;
}

namespace {

class MovieSound : public SoundStream {
public:
  MovieSound(const std::string& path, double seconds) : start(seconds) {
    track.input = OpenFile(path);
    if (!track.Select(AVMEDIA_TYPE_AUDIO, 1)) return;
    // In stereo pairs from start on; 0 where the container gives no duration.
    length =
      track.input->duration > 0 ? std::llround((static_cast<double>(track.input->duration) / AV_TIME_BASE - seconds) * soundRate) : 0;
    if (seconds > 0) track.Seek(seconds);
  }
  bool IsOpen() const { return track.codec != nullptr; }
  int64_t Length() const override { return std::max<int64_t>(length, 0); }
  size_t Read(int16_t* stereo, size_t count) override {
    size_t done = 0;
    while (done < count) {
      if (used == pcm.size() && !Decode()) break;
      // count is in stereo pairs, pcm in single samples, hence the factor 2.
      size_t piece = std::min((count - done) * 2, pcm.size() - used);
      std::copy_n(pcm.begin() + static_cast<std::ptrdiff_t>(used), piece, stereo + done * 2);
      used += piece;
      done += piece / 2;
    }
    return done;
  }

private:
  bool Decode() {
    used = 0;
    pcm.clear();
    // One frame may give nothing, when the resampler holds it back or all of it lies before start.
    while (pcm.empty()) {
      if (!track.Next()) return false;
      auto& frame = *track.frame;
      if (!resampler) {
        AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO, from = frame.ch_layout;
        if (from.order == AV_CHANNEL_ORDER_UNSPEC) av_channel_layout_default(&from, from.nb_channels);
        SwrContext* made = nullptr;
        swr_alloc_set_opts2(
          &made, &stereo, AV_SAMPLE_FMT_S16, soundRate, &from, static_cast<AVSampleFormat>(frame.format), frame.sample_rate, 0, nullptr);
        resampler.reset(made);
        if (!made || swr_init(made) < 0) return false;
        // The first packet may begin before the time asked for.
        skip = std::llround(std::max(start - track.Seconds(), 0.0) * soundRate);
      }
      // An upper bound for the room; swr_convert tells how much was made, and the second resize
      // cuts to that.
      int room = swr_get_out_samples(resampler.get(), frame.nb_samples);
      pcm.resize(static_cast<size_t>(std::max(room, 0)) * 2);
      auto* out = reinterpret_cast<uint8_t*>(pcm.data());
      int made = swr_convert(resampler.get(), &out, room, const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
      pcm.resize(static_cast<size_t>(std::max(made, 0)) * 2);
      auto unwanted = std::min(skip, static_cast<int64_t>(pcm.size() / 2));
      pcm.erase(pcm.begin(), pcm.begin() + unwanted * 2);
      skip -= unwanted;
    }
    return true;
  }

  double start;
  Track track;
  Av::Resampler resampler;
  std::vector<int16_t> pcm;
  size_t used = 0;
  int64_t skip = 0, length = 0;
};

}

std::unique_ptr<SoundStream> OpenMovieSound(const std::string& path, double seconds) {
  auto sound = std::make_unique<MovieSound>(path, seconds);
  return sound->IsOpen() ? std::move(sound) : nullptr;
}

}
