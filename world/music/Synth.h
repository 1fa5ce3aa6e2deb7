#pragma once
// The small parts that sounds are made of: oscillators, filters, envelopes, noise.
#include "Sound.h"
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace World {

inline float Decibels(float db) { return std::pow(10.f, db / 20); }
inline float Frequency(float pitch) { return 440 * std::exp2((pitch - 69) / 12); }

// Always the same sequence for the same seed.
class Noise {
public:
  explicit Noise(uint32_t seed = 1) : state(seed * 2654435761u + 0x9E3779B9u) {}
  float operator()() {   // -1 to 1
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return static_cast<int32_t>(state) / 2147483648.f;
  }

private:
  uint32_t state;
};

// Saw and pulse with rounded edges, so that they do not fold back.
class Wave {
public:
  explicit Wave(float phase = 0) : phase(phase - std::floor(phase)) {}
  float Saw(float frequency) {
    Advance(frequency);
    return 2 * phase - 1 - Edge(phase);
  }
  float Pulse(float frequency, float width = 0.5f) {
    Advance(frequency);
    float other = phase + 1 - width;
    other -= std::floor(other);
    return (phase < width ? 1.f : -1.f) + Edge(phase) - Edge(other) - (2 * width - 1);
  }
  float Sine(float frequency) {
    Advance(frequency);
    return std::sin(2 * std::numbers::pi_v<float> * phase);
  }

private:
  void Advance(float frequency) {
    step = frequency / sampleRate;
    phase += step;
    if (phase >= 1) phase -= 1;
  }
  float Edge(float t) const {
    if (t < step) {
      t /= step;
      return t + t - t * t - 1;
    }
    if (t > 1 - step) {
      t = (t - 1) / step;
      return t * t + t + t + 1;
    }
    return 0;
  }
  float phase, step = 0;
};

// Two poles; low, band and high output at once.
class Filter {
public:
  void Set(float cutoff, float resonance = 0.7f) {
    g = std::tan(std::numbers::pi_v<float> * std::min(cutoff, 20000.f) / sampleRate);
    k = 1 / resonance;
    a = 1 / (1 + g * (g + k));
  }
  float Low(float x) {
    Step(x);
    return low;
  }
  float Band(float x) {
    Step(x);
    return band * k;
  }
  float High(float x) {
    Step(x);
    return x - k * band - low;
  }

private:
  void Step(float x) {
    float v3 = x - s2;
    band = a * s1 + g * a * v3;
    low = s2 + g * band;
    s1 = 2 * band - s1;
    s2 = 2 * low - s2;
  }
  float g = 0.1f, k = 1.4f, a = 1, s1 = 0, s2 = 0, band = 0, low = 0;
};

struct Envelope {
  float attack = 0.005f, decay = 0.2f, sustain = 0.7f, release = 0.1f;
  // Seconds since the start, and how long the note is held.
  float At(float t, float held) const {
    float level = [&](float t) {
      if (t < attack) return t / attack;
      return sustain + (1 - sustain) * std::exp(-(t - attack) * 3 / decay);
    }(std::min(t, held));
    return t <= held ? level : level * std::exp(-(t - held) * 5 / release);
  }
};

}
