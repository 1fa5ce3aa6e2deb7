/*
 * Wraps raw libav pointers in owning types whose deleter is chosen at compile time by naming the
 * freeing function.
 */
#pragma once
// What libav allocates, freed by its own functions.
#include <memory>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
}

namespace Engine::Av {

template<auto Free> struct Freer {
  // These functions take the address of a pointer and null it, so the parameter's own address will
  // do.
  template<class T> void operator()(T* pointer) const { Free(&pointer); }
};
using Input = std::unique_ptr<AVFormatContext, Freer<avformat_close_input>>;
using Codec = std::unique_ptr<AVCodecContext, Freer<avcodec_free_context>>;
using Resampler = std::unique_ptr<SwrContext, Freer<swr_free>>;
using Packet = std::unique_ptr<AVPacket, Freer<av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Freer<av_frame_free>>;

}
