/*
 * Renders all tracks of a song, mixes them and brings the result to its final loudness. Mix gives
 * each track a thread that plays, equalizes, levels, places and perhaps ducks it, then adds the
 * results in the song's order. Tracks also send shares to one common echo and one common hall, and
 * the echo feeds the hall, so it is computed first. Compression and brightening then work on the
 * whole sum. Master is a separate step for a finished sound and changes it in place.
 */
#include "Mixer.h"
#include "Instruments.h"
#include "Synth.h"
#include <array>
#include <future>
#include <semaphore>

namespace World {
namespace {

void Equalize(Sound& sound, const Track& track) {
  // Cut and dark are frequencies in hertz, warm and shine are decibels. Zero switches off all but
  // the cut.
  float cut = track.Get("cut", 30), dark = track.Get("dark", 0), warm = track.Get("warm", 0), shine = track.Get("shine", 0);
  for (auto* side : {&sound.left, &sound.right}) {
    // Filters carry state from sample to sample, so each side needs its own set.
    Filter high, low, body, air;
    high.Set(cut);
    low.Set(dark ? dark : 19000);
    body.Set(260, 0.6f);
    air.Set(6500, 0.6f);
    // The band is added on top of the signal, so one is taken off the factor: 6 dB is about 2, and
    // the band is added once more.
    float bodyGain = Decibels(warm) - 1, airGain = Decibels(shine) - 1;
    for (float& x : *side) {
      float y = high.High(x);
      if (dark) y = low.Low(y);
      if (warm) y += body.Band(y) * bodyGain;
      if (shine) y += air.High(y) * airGain;
      x = y;
    }
  }
}

// Pan must lie between -1 and 1, or a root turns negative. Width scales the difference of the
// sides: 0 gives mono, 1 leaves it alone.
void PlaceInRoom(Sound& sound, float gain, float pan, float width) {
  float l = std::sqrt((1 - pan) / 2) * 1.414f * gain, r = std::sqrt((1 + pan) / 2) * 1.414f * gain;
  for (size_t i = 0; i < sound.Frames(); ++i) {
    float middle = (sound.left[i] + sound.right[i]) / 2, side = (sound.left[i] - sound.right[i]) / 2 * width;
    sound.left[i] = (middle + side) * l;
    sound.right[i] = (middle - side) * r;
  }
}

// Everything steps back for a moment whenever the kick drum speaks.
void Duck(Sound& sound, const Song& song, float depth) {
  // Kicks are gathered from all drum tracks of the song, not just the one being ducked, and
  // therefore need sorting.
  std::vector<float> kicks;
  for (auto& track : song.tracks)
    if (track.instrument == "machine" || track.instrument.starts_with("kit:"))
      for (auto& note : track.notes)
        if (note.pitch == 36 && note.velocity > 0.5f) kicks.push_back(static_cast<float>(song.Seconds(note.tick)));
  std::sort(kicks.begin(), kicks.end());
  float beat = 60.f / song.tempo, gain = 1;
  size_t next = 0;
  for (size_t i = 0; i < sound.Frames(); ++i) {
    float t = i / static_cast<float>(sampleRate);
    while (next < kicks.size() && kicks[next] <= t) ++next;
    // Counted in beats. Before the first kick, 9 stands for long ago, which means no ducking.
    float since = next ? (t - kicks[next - 1]) / beat : 9;
    // With a depth of 0.5 the gain aims at 0.5 on the kick, 0.75 after 0.375 beats and 1 from 0.75
    // beats on.
    float wanted = 1 - depth * std::clamp(1 - since / 0.75f, 0.f, 1.f);
    // Approaches the target by 1% a sample, as a jump would click.
    gain += (wanted - gain) * 0.01f;
    sound.left[i] *= gain;
    sound.right[i] *= gain;
  }
}

// Three sixteenths of a beat's half, from side to side.
Sound Echo(const Sound& dry, float seconds) {
  // Two more seconds let the repeats die away after the input ends.
  Sound wet(dry.Frames() + sampleRate * 2);
  size_t step = static_cast<size_t>(seconds * sampleRate);
  Filter low, high;
  low.Set(3400);
  high.Set(320);
  for (size_t i = step; i < wet.Frames(); ++i) {
    size_t from = i - step;
    float in = from < dry.Frames() ? (dry.left[from] + dry.right[from]) / 2 : 0;
    // Input enters on the left, crosses to the right at 0.9 and comes back at 0.42, so a full
    // round keeps 0.378. The filters sit inside the loop and make each round duller.
    wet.left[i] = high.High(low.Low(in + wet.right[from] * 0.42f));
    wet.right[i] = wet.left[from] * 0.9f;
  }
  return wet;
}

// Gentle glue: what is louder than the song's own middle is held back a little.
void Compress(Sound& sound) {
  double sum = 0;
  for (size_t i = 0; i < sound.Frames(); ++i) sum += sound.left[i] * sound.left[i] + sound.right[i] * sound.right[i];
  // The tiny addition keeps silence from dividing by zero. Middle is the mean power of the whole
  // song, so the strength of the effect does not depend on its overall level.
  float middle = static_cast<float>(sum / std::max<size_t>(sound.Frames(), 1)) + 1e-9f, level = middle, gain = 1;
  for (size_t i = 0; i < sound.Frames(); ++i) {
    float power = sound.left[i] * sound.left[i] + sound.right[i] * sound.right[i];
    // Follows rising power more than six times faster than falling, so that peaks are caught and
    // the gain returns without pumping.
    level += (power - level) * (power > level ? 0.0012f : 0.00018f);
    // Four times the middle power gives a gain of 0.74, so an excess of 6 dB loses about 2.6 dB.
    if (i % 16 == 0) gain = level > middle ? std::pow(middle / level, 0.22f) : 1;
    sound.left[i] *= gain;
    sound.right[i] *= gain;
  }
}

// As much air above everything as listeners know from other records.
void Brighten(Sound& sound) {
  constexpr float usual = 0.045f;                               // the share of the energy above 5 kHz
  // Measures the share of highs and in the same pass adds them back times the gain. With a gain of
  // 0 it only measures.
  auto above = [&](float gain) {
    double all = 0, high = 0;
    for (auto* side : {&sound.left, &sound.right}) {
      Filter air;
      air.Set(5000, 0.6f);
      for (float& x : *side) {
        float y = air.High(x);
        all += x * x;
        high += y * y;
        x += y * gain;
      }
    }
    return high / std::max(all, 1e-9);
  };
  double share = above(0);
  // A share of 0.02 gives a root of 1.5, so half of the highs is added. The bounds mean that
  // nothing is darkened and the highs are at most added once more.
  above(static_cast<float>(std::clamp(std::sqrt(usual / std::max(share, 1e-6)), 1.0, 2.0)) - 1);
}

void Limit(Sound& sound, float ceiling) {
  constexpr size_t window = 240;                               // looks 5 ms ahead
  size_t frames = sound.Frames();
  // The extra ones at the end let the window look past the last frame without finding a need.
  std::vector<float> needed(frames + window, 1), gains(frames);
  for (size_t i = 0; i < frames; ++i) {
    float peak = std::max(std::abs(sound.left[i]), std::abs(sound.right[i]));
    if (peak > ceiling) needed[i] = ceiling / peak;
  }
  std::vector<size_t> falling;                                 // positions whose need still rules the window
  size_t head = 0;
  float held = 1;
  for (size_t i = 0, filled = 0; i < frames; ++i) {
    for (; filled < i + window; ++filled) {
      while (falling.size() > head && needed[falling.back()] >= needed[filled]) falling.pop_back();
      // From head on, positions rise and so do their needs, so the front is the smallest in the
      // window. Each position enters and leaves once, which keeps the time linear.
      falling.push_back(filled);
    }
    while (falling[head] < i) ++head;
    // Drops at once to what the window needs, but recovers by only 0.04% of the remaining distance
    // a sample.
    held = std::min(needed[falling[head]], held + (1 - held) * 0.0004f);
    gains[i] = held;
  }
  double sum = 0;
  std::vector<float> smooth(frames);
  for (size_t i = 0; i < frames; ++i) {
    // Averaging the last 240 gains turns the drops into ramps. Each of them already looked ahead
    // as far as frame i, so none exceeds what i needs, and neither does their mean.
    sum += gains[i] - (i >= window ? gains[i - window] : 0);
    smooth[i] = static_cast<float>(sum / std::min(i + 1, window));
  }
  for (size_t i = 0; i < frames; ++i) {
    sound.left[i] *= smooth[i];
    sound.right[i] *= smooth[i];
  }
}

}

Sound Reverberate(const Sound& dry, float seconds, float dark) {
  constexpr std::array<size_t, 8> lengths{1687, 1933, 2251, 2503, 2851, 3169, 3541, 3911};
  constexpr std::array<size_t, 4> scatter{229, 347, 541, 787};
  struct Line {
    std::vector<float> samples;
    size_t at = 0;
    float damped = 0, loss = 0;
  };
  std::array<Line, 8> lines;
  std::array<std::array<Line, 4>, 2> scatters;
  for (int i = 0; i < 8; ++i) {
    lines[i].samples.resize(lengths[i]);
    // Gives each line the loss that leaves a thousandth, or -60 dB, after the given seconds.
    // Longer lines lose more per trip, so all fade together.
    lines[i].loss = std::pow(0.001f, lengths[i] / (seconds * sampleRate));
  }
  for (int side = 0; side < 2; ++side)
    for (int i = 0; i < 4; ++i) scatters[side][i].samples.resize(scatter[i] + side * 23);
  float damp = 1 - std::exp(-2 * std::numbers::pi_v<float> * dark / sampleRate);
  size_t before = sampleRate * 18 / 1000;
  Sound wet(dry.Frames() + static_cast<size_t>(seconds * sampleRate));
  Filter leftCut, rightCut;
  leftCut.Set(230);
  rightCut.Set(230);
  for (size_t i = 0; i < wet.Frames(); ++i) {
    std::array<float, 2> in{};
    if (i >= before && i - before < dry.Frames()) in = {leftCut.High(dry.left[i - before]), rightCut.High(dry.right[i - before])};
    for (int side = 0; side < 2; ++side)
      for (auto& line : scatters[side]) {
        // An all-pass: it smears the sound in time but leaves the balance of its frequencies
        // alone.
        float old = line.samples[line.at], now = in[side] + old * 0.6f;
        line.samples[line.at] = now;
        line.at = (line.at + 1) % line.samples.size();
        in[side] = old - now * 0.6f;
      }
    std::array<float, 8> out;
    float sum = 0;
    for (int j = 0; j < 8; ++j) {
      auto& line = lines[j];
      line.damped += (line.samples[line.at] - line.damped) * damp;
      sum += out[j] = line.damped * line.loss;
    }
    for (int j = 0; j < 8; ++j) {
      auto& line = lines[j];
      // Taking off a quarter of the sum mixes the eight lines without changing their energy, so
      // only loss and damping make the hall fade. It needs all outputs first, hence the second
      // loop.
      line.samples[line.at] = out[j] - sum * 0.25f + in[j % 2];
      line.at = (line.at + 1) % line.samples.size();
    }
    wet.left[i] = (out[0] + out[2] - out[4] + out[6]) * 0.35f;
    wet.right[i] = (out[1] - out[3] + out[5] + out[7]) * 0.35f;
  }
  return wet;
}

Sound Mix(const Song& song) {
  // Static, so several songs mixed at once share the same slots. The lower bound also covers
  // hardware_concurrency returning 0.
  static std::counting_semaphore<> workers(std::max(2u, std::thread::hardware_concurrency() / 2));
  std::vector<std::future<Sound>> parts;
  for (auto& track : song.tracks)
    parts.push_back(std::async(std::launch::async, [&song, &track] {
      workers.acquire();
      struct Release {
        // Gives the slot back even when playing throws; otherwise waiting tracks could hang.
        ~Release() { workers.release(); }
      } release;
      auto sound = Play(song, track);
      Equalize(sound, track);
      // How loud an instrument is while it plays is said in the song, whatever came out of it.
      PlaceInRoom(sound, Decibels(track.Get("level", -24) - sound.Loudness()), track.Get("pan", 0), track.Get("width", 1));
      // Ducking comes after the level is set, or the measured loudness would make up for it.
      if (float depth = track.Get("duck", 0)) Duck(sound, song, depth);
      return sound;
    }));
  Sound all, hall, echo;
  for (size_t i = 0; i < parts.size(); ++i) {
    // Waits for the track and rethrows its error here. Adding by index keeps the sum independent
    // of which thread finishes first.
    auto sound = parts[i].get();
    all.Add(sound);
    if (float amount = song.tracks[i].Get("reverb", 0)) hall.Add(sound, amount);
    if (float amount = song.tracks[i].Get("delay", 0)) echo.Add(sound, amount);
  }
  if (echo.Frames()) {
    // Three quarters of a beat: 0.375 s at a tempo of 120.
    auto wet = Echo(echo, 60.f / song.tempo * 0.75f);
    all.Add(wet);
    hall.Add(wet, 0.25f);
  }
  if (hall.Frames()) {
    auto room = song.About("room");
    all.Add(Reverberate(hall, room.empty() ? 1.8f : std::stof(room)));
  }
  Compress(all);
  Brighten(all);
  return all;
}

void Master(Sound& sound, float loudness, float ceiling) {
  // Limiting comes last in each round, so the ceiling holds at the end even if the loudness falls
  // a little short.
  for (int round = 0; round < 3; ++round) {                    // the limiter takes some of it away again
    sound.Scale(Decibels(loudness - sound.Loudness()));
    Limit(sound, ceiling);
  }
}

}
