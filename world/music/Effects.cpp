#include "Effects.h"
#include "Instruments.h"
#include "Mixer.h"
#include "Synth.h"
#include <fmt/format.h>
#include <functional>
#include <map>
#include <stdexcept>

namespace World {
namespace {

// One sound in the making. Pitches are those of a keyboard, times are seconds.
class Board {
public:
  Sound sound;
  float hall = 0.16f;                                          // how much of a small room is around it
  float room = 0.9f;

  Board& Glass(float pitch, float at = 0, float loud = 0.5f, float ring = 0.45f) {
    return Draw(at, ring * 1.8f, [=](float t) {
      float f = 2 * std::numbers::pi_v<float> * Frequency(pitch) * t;
      return loud * std::exp(-t * 4.2f / ring) * std::min(1.f, t * 900) * (std::sin(f + 0.7f * std::exp(-t * 12 / ring) * std::sin(f * 3)) + 0.22f * std::sin(f * 2.005f) * std::exp(-t * 8));
    }, 0.25f * std::sin(pitch * 2.1f));
  }
  Board& Wood(float pitch, float at = 0, float loud = 0.6f, float ring = 0.13f) {
    return Draw(at, ring * 2.5f, [=](float t) {
      float f = 2 * std::numbers::pi_v<float> * Frequency(pitch) * t;
      return loud * std::min(1.f, t * 1500) * (std::sin(f) * std::exp(-t * 3.5f / ring) + 0.35f * std::sin(f * 3.93f) * std::exp(-t * 14 / ring));
    }, 0.1f * std::sin(pitch));
  }
  // Noise whose colour moves.
  Board& Air(float from, float to, float at, float length, float loud = 0.3f, float swell = 0.4f) {
    Noise left(static_cast<uint32_t>(from)), right(static_cast<uint32_t>(to) + 9);
    Filter a, b;
    size_t first = Reach(at, length);
    for (size_t i = 0; i < static_cast<size_t>(length * sampleRate); ++i) {
      float x = i / (length * sampleRate);
      if (i % 16 == 0) { float center = from * std::pow(to / from, x); a.Set(center, 1.4f); b.Set(center * 1.06f, 1.4f); }
      float shape = x < swell ? x / swell : (1 - x) / (1 - swell);
      sound.left[first + i] += a.Band(left()) * shape * shape * loud;
      sound.right[first + i] += b.Band(right()) * shape * shape * loud;
    }
    return *this;
  }
  // A soft chord that swells and goes.
  Board& Glow(std::initializer_list<int> pitches, float at, float length, float loud = 0.2f, float attack = 0.03f) {
    int n = 0;
    for (int pitch : pitches) {
      float side = 0.5f * (++n % 2 ? 1 : -1);
      Wave saw(0.13f * n), twin(0.4f * n);
      Filter soft;
      Draw(at, length, [=, this]() mutable {
        return [=](float t) mutable {
          soft.Set(700 + 2600 * std::exp(-t * 3 / length));
          float shape = std::min(1.f, t / attack) * std::exp(-t * 3 / length) * std::min(1.f, (length - t) * 12);
          return soft.Low(saw.Saw(Frequency(pitch + 0.05f)) + twin.Saw(Frequency(pitch - 0.05f))) * shape * loud * 0.6f;
        };
      }(), side);
    }
    return *this;
  }
  // A tone that slides.
  Board& Slide(float from, float to, float at, float length, float loud = 0.3f) {
    float phase = 0;
    return Draw(at, length, [=](float t) mutable {
      float x = t / length;
      phase += 2 * std::numbers::pi_v<float> * Frequency(from + (to - from) * x * (2 - x)) / sampleRate;
      return loud * (std::sin(phase) + 0.2f * std::sin(phase * 2)) * std::min({1.f, t * 200, (1 - x) * 4});
    }, 0);
  }
  Board& Run(std::initializer_list<int> pitches, float at, float step, float loud = 0.4f, float ring = 0.4f) {
    for (int pitch : pitches) { Glass(pitch, at, loud, ring); at += step; }
    return *this;
  }
  Board& Hit(int drum, float at = 0, float loud = 0.6f, float seconds = 0.3f) {
    sound.Add(MachineHit(drum, loud, seconds), 1, static_cast<size_t>(at * sampleRate));
    return *this;
  }
  Board& Dust(float at, float length, float loud = 0.12f, int from = 84) {   // sparkles, denser at first
    Noise chance(from);
    constexpr int tones[]{0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24};
    for (float t = 0; t < length; t += 0.028f + 0.05f * t / length) Glass(from + tones[static_cast<int>((chance() * 0.5f + 0.5f) * 10.9f)], at + t, loud * (1 - 0.6f * t / length), 0.3f);
    return *this;
  }
  Board& Room(float amount, float seconds) { hall = amount; room = seconds; return *this; }

private:
  size_t Reach(float at, float length) {
    size_t first = static_cast<size_t>(at * sampleRate), end = first + static_cast<size_t>(length * sampleRate) + 1;
    if (sound.Frames() < end) sound.Resize(end);
    return first;
  }
  template<class Shape> Board& Draw(float at, float length, Shape shape, float pan) {
    size_t first = Reach(at, length);
    for (size_t i = 0; i < static_cast<size_t>(length * sampleRate); ++i) {
      float y = shape(i / static_cast<float>(sampleRate));
      sound.left[first + i] += y * (1 - pan);
      sound.right[first + i] += y * (1 + pan);
    }
    return *this;
  }
};

struct Recipe { float peak; std::function<void(Board&)> make; };

// Po-mo-ro: the three tones that decisions, rewards and the title share.
constexpr int po = 79, mo = 84, ro = 88;

const std::map<std::string, Recipe, std::less<>>& Recipes() {
  static const std::map<std::string, Recipe, std::less<>> recipes{
    // ---- Menus
    {"tap", {0.42f, [](Board& b) { b.Wood(mo, 0, 0.6f, 0.09f).Glass(mo + 12, 0.005f, 0.22f, 0.12f); }}},
    {"cancel", {0.4f, [](Board& b) { b.Wood(76, 0, 0.5f, 0.09f).Wood(71, 0.065f, 0.5f, 0.12f); }}},
    {"cursor", {0.28f, [](Board& b) { b.Wood(91, 0, 0.5f, 0.05f); }}},
    {"tab", {0.32f, [](Board& b) { b.Wood(79, 0, 0.4f, 0.07f).Air(1800, 4200, 0, 0.09f, 0.25f); }}},
    {"back", {0.4f, [](Board& b) { b.Glass(ro, 0, 0.3f, 0.2f).Glass(mo, 0.06f, 0.3f, 0.2f).Wood(po, 0.12f, 0.5f); }}},
    {"flick", {0.34f, [](Board& b) { b.Air(1200, 5200, 0, 0.13f, 0.5f, 0.3f).Wood(88, 0.045f, 0.25f, 0.06f); }}},
    {"page", {0.3f, [](Board& b) { b.Air(3800, 1700, 0, 0.16f, 0.45f, 0.25f).Wood(72, 0.02f, 0.15f, 0.05f); }}},
    {"decide", {0.55f, [](Board& b) { b.Run({po, mo, ro}, 0, 0.055f, 0.4f, 0.5f).Wood(60, 0.11f, 0.4f, 0.2f).Air(900, 6000, 0, 0.3f, 0.16f).Room(0.25f, 1.2f); }}},
    {"start", {0.65f, [](Board& b) { b.Run({po, mo, ro}, 0, 0.08f, 0.4f, 0.9f).Glow({60, 67, 72, 76}, 0.16f, 1.1f, 0.22f).Dust(0.2f, 0.6f).Hit(49, 0.16f, 0.3f).Room(0.35f, 1.8f); }}},
    {"open1", {0.4f, [](Board& b) { b.Air(700, 3000, 0, 0.2f, 0.35f).Glass(79, 0.08f, 0.35f).Glass(86, 0.13f, 0.3f); }}},
    {"open2", {0.4f, [](Board& b) { b.Air(700, 3000, 0, 0.2f, 0.35f).Glass(76, 0.08f, 0.35f).Glass(83, 0.13f, 0.3f).Glass(88, 0.18f, 0.3f); }}},
    {"open3", {0.45f, [](Board& b) { b.Air(700, 4000, 0, 0.25f, 0.35f).Run({76, 79, 84, 91}, 0.08f, 0.05f, 0.3f).Dust(0.25f, 0.3f, 0.07f); }}},
    {"close1", {0.36f, [](Board& b) { b.Air(3000, 600, 0, 0.2f, 0.35f, 0.2f).Glass(79, 0, 0.3f, 0.2f).Glass(72, 0.06f, 0.3f, 0.25f); }}},
    {"close2", {0.36f, [](Board& b) { b.Air(3000, 600, 0, 0.2f, 0.35f, 0.2f).Glass(83, 0, 0.3f, 0.2f).Glass(76, 0.06f, 0.3f, 0.25f); }}},
    {"close3", {0.36f, [](Board& b) { b.Air(3400, 600, 0, 0.24f, 0.35f, 0.2f).Run({91, 84, 79, 72}, 0, 0.045f, 0.25f, 0.2f); }}},
    {"notice", {0.45f, [](Board& b) { b.Glass(84, 0, 0.4f, 0.5f).Glass(91, 0.12f, 0.4f, 0.7f); }}},
    {"up", {0.38f, [](Board& b) { b.Wood(76, 0, 0.5f, 0.07f).Wood(83, 0.05f, 0.5f, 0.1f); }}},
    {"down", {0.38f, [](Board& b) { b.Wood(76, 0, 0.5f, 0.07f).Wood(69, 0.05f, 0.5f, 0.1f); }}},
    {"shutter", {0.5f, [](Board& b) { b.Air(2600, 3400, 0, 0.03f, 1, 0.1f).Air(1800, 2400, 0.07f, 0.05f, 0.9f, 0.1f).Wood(60, 0.07f, 0.2f, 0.03f).Room(0.06f, 0.4f); }}},
    {"unlock", {0.55f, [](Board& b) { b.Wood(55, 0, 0.5f, 0.05f).Wood(62, 0.09f, 0.5f, 0.05f).Air(1500, 5000, 0.14f, 0.35f, 0.2f).Run({72, 76, 79, 84, 88}, 0.2f, 0.05f, 0.35f, 0.7f).Dust(0.45f, 0.4f, 0.08f).Room(0.3f, 1.4f); }}},
    {"unlock-short", {0.45f, [](Board& b) { b.Wood(55, 0, 0.5f, 0.05f).Wood(62, 0.07f, 0.5f, 0.05f).Glass(84, 0.12f, 0.35f).Glass(88, 0.16f, 0.35f); }}},

    // ---- Rewards
    {"item-show", {0.42f, [](Board& b) { b.Air(900, 3500, 0, 0.16f, 0.3f).Glass(79, 0.07f, 0.35f).Glass(83, 0.11f, 0.3f); }}},
    {"item-use", {0.45f, [](Board& b) { b.Slide(67, 79, 0, 0.12f, 0.3f).Run({79, 83, 86}, 0.1f, 0.05f, 0.35f).Dust(0.22f, 0.25f, 0.07f); }}},
    {"item-get", {0.5f, [](Board& b) { b.Run({po, mo, ro}, 0, 0.07f, 0.4f, 0.5f).Wood(67, 0.14f, 0.4f, 0.1f); }}},
    {"card-get", {0.5f, [](Board& b) { b.Air(800, 4500, 0, 0.22f, 0.4f).Glow({60, 64, 67, 72}, 0.14f, 0.7f).Run({72, 79, 84}, 0.14f, 0.045f, 0.35f); }}},
    {"money", {0.42f, [](Board& b) { b.Glass(88, 0, 0.4f, 0.12f).Glass(95, 0.07f, 0.42f, 0.45f); }}},
    {"recover", {0.48f, [](Board& b) { b.Slide(60, 79, 0, 0.4f, 0.16f).Run({72, 76, 79, 84, 88, 91}, 0.06f, 0.055f, 0.28f, 0.6f).Room(0.3f, 1.3f); }}},
    {"level-up", {0.62f, [](Board& b) { b.Run({67, 72, 76}, 0, 0.08f, 0.35f).Run({po, mo, ro}, 0.28f, 0.09f, 0.42f, 0.8f).Glow({60, 67, 72, 76}, 0.46f, 1.1f, 0.24f).Hit(49, 0.46f, 0.35f).Dust(0.5f, 0.6f, 0.08f).Room(0.3f, 1.6f); }}},
    {"aura-up", {0.6f, [](Board& b) { b.Air(400, 6000, 0, 0.5f, 0.3f, 0.8f).Glow({62, 69, 74, 78}, 0.42f, 1, 0.24f).Run({74, 78, 81, 86, 90}, 0.42f, 0.05f, 0.35f, 0.8f).Room(0.35f, 1.8f); }}},
    {"gauge-up", {0.3f, [](Board& b) { for (int i = 0; i < 44; ++i) b.Wood(67 + i * 0.5f, 0.2f + i * 0.045f, 0.3f, 0.05f); b.Slide(55, 77, 0, 2.2f, 0.07f); }}},
    {"gauge-max", {0.6f, [](Board& b) { b.Run({72, 76, 79, 84}, 0, 0.045f, 0.4f, 0.6f).Glow({60, 64, 67, 72}, 0.13f, 0.8f, 0.2f).Hit(39, 0.13f, 0.25f).Dust(0.2f, 0.4f, 0.08f).Room(0.28f, 1.4f); }}},
    {"login", {0.5f, [](Board& b) { b.Wood(67, 0, 0.5f, 0.1f).Run({76, 79, 84}, 0.05f, 0.07f, 0.35f, 0.5f).Hit(39, 0, 0.2f); }}},
    {"login-all", {0.62f, [](Board& b) { b.Run({67, 72, 76, 79}, 0, 0.09f, 0.35f).Run({po, mo, ro, 91}, 0.36f, 0.09f, 0.4f, 0.9f).Glow({60, 67, 72, 76, 79}, 0.63f, 1.3f, 0.22f).Hit(49, 0.63f, 0.35f).Dust(0.65f, 0.8f).Room(0.32f, 1.8f); }}},
    {"lesson", {0.52f, [](Board& b) { b.Wood(60, 0, 0.5f).Wood(64, 0.1f, 0.5f).Wood(67, 0.2f, 0.5f).Run({72, 79, 84}, 0.3f, 0.05f, 0.35f, 0.6f).Hit(39, 0.3f, 0.25f); }}},
    {"special-lesson", {0.6f, [](Board& b) { b.Air(500, 7000, 0, 0.6f, 0.35f, 0.85f).Run({65, 69, 72, 77, 81, 84, 89}, 0.5f, 0.05f, 0.36f, 0.8f).Glow({53, 60, 65, 69}, 0.55f, 1.1f).Hit(49, 0.55f, 0.3f).Room(0.35f, 1.7f); }}},
    {"change", {0.48f, [](Board& b) { b.Slide(60, 84, 0, 0.18f, 0.2f).Slide(84, 72, 0.18f, 0.14f, 0.16f).Glow({65, 69, 72, 77}, 0.3f, 0.6f).Glass(89, 0.3f, 0.35f); }}},
    {"produce", {0.5f, [](Board& b) { b.Wood(55, 0, 0.5f, 0.06f).Wood(55, 0.1f, 0.5f, 0.06f).Wood(62, 0.2f, 0.5f, 0.06f).Run({74, 79, 83}, 0.32f, 0.06f, 0.38f); }}},
    {"produce-skill", {0.56f, [](Board& b) { b.Wood(55, 0, 0.5f, 0.06f).Wood(62, 0.1f, 0.5f, 0.06f).Run({74, 79, 83, 86, 91}, 0.2f, 0.05f, 0.38f, 0.7f).Dust(0.45f, 0.5f, 0.09f).Room(0.28f, 1.4f); }}},
    {"sparkle", {0.4f, [](Board& b) { b.Dust(0, 0.6f, 0.2f).Room(0.35f, 1.6f); }}},
    {"fanfare", {0.62f, [](Board& b) {
      for (auto [at, root] : {std::pair(0.f, 60), {0.13f, 60}, {0.26f, 60}, {0.39f, 65}, {0.65f, 67}}) b.Glow({root, root + 4, root + 7, root + 12}, at, at < 0.6f ? 0.28f : 1.2f, 0.3f, 0.012f);
      b.Run({79, 84, 88, 91}, 0.65f, 0.05f, 0.3f, 0.9f).Hit(49, 0.65f, 0.35f).Hit(38, 0, 0.3f).Hit(38, 0.26f, 0.3f).Room(0.3f, 1.6f); }}},
    {"lose", {0.45f, [](Board& b) { b.Glow({57, 60, 64}, 0, 0.5f, 0.24f).Glow({55, 59, 62}, 0.32f, 0.5f, 0.24f).Glow({53, 56, 60}, 0.64f, 1.1f, 0.24f).Room(0.3f, 1.5f); }}},

    // ---- Scouting, boards, draws
    {"walk", {0.3f, [](Board& b) { b.Wood(52, 0, 0.5f, 0.04f).Air(1200, 800, 0, 0.05f, 0.3f, 0.1f).Wood(54, 0.24f, 0.5f, 0.04f).Air(1300, 900, 0.24f, 0.05f, 0.3f, 0.1f); }}},
    {"hop", {0.38f, [](Board& b) { b.Slide(67, 76, 0, 0.09f, 0.35f).Wood(64, 0.1f, 0.4f, 0.06f); }}},
    {"arrive", {0.45f, [](Board& b) { b.Wood(60, 0, 0.6f, 0.1f).Glass(76, 0.04f, 0.35f).Glass(84, 0.1f, 0.35f); }}},
    {"noise", {0.25f, [](Board& b) { b.Air(900, 2600, 0, 0.25f, 0.4f).Air(2600, 1100, 0.2f, 0.3f, 0.4f).Slide(88, 79, 0.1f, 0.25f, 0.04f); }}},
    {"pop", {0.42f, [](Board& b) { b.Slide(60, 84, 0, 0.07f, 0.4f).Glass(84, 0.06f, 0.25f, 0.2f); }}},
    {"pop-get", {0.45f, [](Board& b) { b.Slide(60, 84, 0, 0.07f, 0.35f).Run({84, 88, 91}, 0.07f, 0.045f, 0.33f); }}},
    {"right", {0.48f, [](Board& b) { b.Glass(84, 0, 0.4f, 0.25f).Glass(88, 0.08f, 0.45f, 0.7f); }}},
    {"wrong", {0.36f, [](Board& b) { b.Glow({51, 52}, 0, 0.16f, 0.4f, 0.01f).Glow({50, 51}, 0.18f, 0.3f, 0.4f, 0.01f).Room(0.08f, 0.6f); }}},
    {"fever", {0.6f, [](Board& b) { b.Air(400, 7000, 0, 0.7f, 0.3f, 0.9f).Run({60, 64, 67, 72, 76, 79, 84, 88, 91, 96}, 0.05f, 0.06f, 0.3f).Glow({60, 67, 72, 76}, 0.66f, 0.9f, 0.26f).Hit(49, 0.66f, 0.4f).Room(0.3f, 1.5f); }}},
    {"boss", {0.68f, [](Board& b) { b.Hit(102, 0, 0.8f).Glow({36, 43, 48, 51}, 0, 1.1f, 0.34f).Glow({35, 42, 47, 50}, 0.45f, 1.2f, 0.34f).Hit(102, 0.45f, 0.6f).Room(0.35f, 2); }}},
    {"draw-title", {0.6f, [](Board& b) { b.Air(300, 5000, 0, 0.45f, 0.35f, 0.85f).Glow({55, 62, 67, 71, 74}, 0.4f, 1.3f, 0.24f).Run({79, 83, 86, 91}, 0.4f, 0.07f, 0.35f, 0.9f).Room(0.38f, 2); }}},
    {"drumroll", {0.5f, [](Board& b) { for (int i = 0; i < 64; ++i) b.Hit(38, i * 0.034f, 0.12f + 0.33f * i / 64); b.Room(0.2f, 1); }}},
    {"draw-show", {0.6f, [](Board& b) { b.Hit(36, 0, 0.6f).Hit(49, 0, 0.3f).Glow({60, 64, 67, 72}, 0, 0.9f, 0.24f).Run({79, 84, 88}, 0.02f, 0.05f, 0.36f, 0.7f).Room(0.28f, 1.4f); }}},
    {"draw-rare", {0.66f, [](Board& b) { b.Hit(36, 0, 0.7f).Hit(49, 0, 0.4f).Glow({56, 60, 63, 68}, 0, 0.4f, 0.26f).Glow({58, 62, 65, 70}, 0.3f, 0.4f, 0.26f).Glow({60, 64, 67, 72, 76}, 0.6f, 1.4f, 0.28f).Hit(49, 0.6f, 0.4f).Run({84, 88, 91, 96}, 0.6f, 0.06f, 0.33f, 1).Dust(0.7f, 0.9f, 0.1f).Room(0.35f, 2); }}},
    {"draw-silver", {0.55f, [](Board& b) { b.Air(1000, 6000, 0, 0.3f, 0.3f).Run({74, 78, 81}, 0.1f, 0.07f, 0.36f, 0.8f).Room(0.3f, 1.4f); }}},
    {"draw-gold", {0.6f, [](Board& b) { b.Air(800, 7000, 0, 0.35f, 0.3f).Run({72, 76, 79, 84, 88}, 0.1f, 0.06f, 0.36f, 0.9f).Glow({60, 67, 72}, 0.2f, 1).Dust(0.3f, 0.5f).Room(0.32f, 1.6f); }}},
    {"draw-platinum", {0.66f, [](Board& b) { b.Air(500, 8000, 0, 0.5f, 0.3f, 0.8f).Glow({53, 60, 65, 69}, 0.3f, 0.7f, 0.24f).Glow({55, 62, 67, 71, 76}, 0.8f, 1.6f, 0.26f).Run({77, 81, 84, 89, 91, 95, 98}, 0.4f, 0.07f, 0.32f, 1).Hit(49, 0.8f, 0.4f).Dust(0.9f, 1, 0.1f).Room(0.38f, 2.2f); }}},
    {"wheel", {0.3f, [](Board& b) { b.Wood(84, 0, 0.5f, 0.035f).Wood(72, 0, 0.2f, 0.04f); }}},
    {"wheel-stop", {0.58f, [](Board& b) { b.Hit(36, 0, 0.5f).Run({72, 79, 84, 88}, 0, 0.05f, 0.38f, 0.8f).Glow({60, 64, 67}, 0, 0.8f).Room(0.26f, 1.3f); }}},
    {"big-button", {0.55f, [](Board& b) { b.Hit(36, 0, 0.55f).Run({72, 76, 79, 84}, 0, 0.035f, 0.36f, 0.5f).Air(800, 5000, 0, 0.25f, 0.2f); }}},
    {"place", {0.52f, [](Board& b) { b.Air(600, 3500, 0, 0.3f, 0.3f).Glow({57, 64, 69, 72}, 0.12f, 1, 0.22f).Glass(81, 0.12f, 0.3f, 0.8f).Room(0.34f, 1.7f); }}},
    {"iris-in", {0.4f, [](Board& b) { b.Air(5000, 500, 0, 0.45f, 0.45f, 0.2f).Slide(84, 60, 0, 0.4f, 0.07f); }}},
    {"iris-out", {0.4f, [](Board& b) { b.Air(500, 5000, 0, 0.45f, 0.45f, 0.7f).Slide(60, 84, 0, 0.4f, 0.07f); }}},

    // ---- Battles and events
    {"combo", {0.45f, [](Board& b) { b.Glass(81, 0, 0.4f, 0.25f).Glass(88, 0.04f, 0.35f, 0.3f).Air(2500, 6000, 0, 0.12f, 0.2f); }}},
    {"skill", {0.58f, [](Board& b) { b.Air(600, 6500, 0, 0.28f, 0.4f, 0.8f).Glow({57, 64, 69, 73}, 0.24f, 0.8f, 0.26f).Run({81, 85, 88}, 0.24f, 0.04f, 0.35f, 0.6f).Hit(49, 0.24f, 0.25f); }}},
    {"count", {0.48f, [](Board& b) { b.Wood(72, 0, 0.6f, 0.14f).Glass(84, 0, 0.25f, 0.25f); }}},
    {"attack", {0.6f, [](Board& b) { b.Air(3000, 700, 0, 0.16f, 0.6f, 0.1f).Hit(36, 0.03f, 0.7f).Glass(79, 0.03f, 0.3f, 0.3f); }}},
    {"damage", {0.52f, [](Board& b) { b.Hit(36, 0, 0.6f).Air(1400, 300, 0, 0.22f, 0.6f, 0.05f).Slide(57, 45, 0, 0.2f, 0.2f); }}},
    {"appear", {0.55f, [](Board& b) { b.Air(300, 4000, 0, 0.35f, 0.4f, 0.85f).Hit(36, 0.32f, 0.5f).Glow({48, 55, 60, 67}, 0.32f, 0.9f, 0.26f); }}},
    {"power", {0.52f, [](Board& b) { b.Slide(48, 72, 0, 0.45f, 0.22f).Air(500, 6000, 0, 0.45f, 0.25f, 0.9f).Run({76, 79, 84}, 0.4f, 0.045f, 0.36f, 0.5f); }}},
    {"step1", {0.42f, [](Board& b) { b.Glass(72, 0, 0.4f, 0.3f).Wood(60, 0, 0.4f); }}},
    {"step2", {0.42f, [](Board& b) { b.Glass(76, 0, 0.4f, 0.3f).Wood(64, 0, 0.4f); }}},
    {"step3", {0.45f, [](Board& b) { b.Glass(79, 0, 0.4f, 0.3f).Glass(84, 0.06f, 0.4f, 0.5f).Wood(67, 0, 0.4f); }}},
    {"hologram", {0.45f, [](Board& b) { b.Air(800, 7000, 0, 0.7f, 0.25f, 0.6f).Slide(72, 96, 0, 0.6f, 0.06f).Run({84, 91, 86, 93, 88, 96}, 0.1f, 0.08f, 0.2f, 0.4f).Room(0.4f, 1.8f); }}},
    {"burst", {0.5f, [](Board& b) { b.Hit(102, 0, 0.3f).Air(7000, 900, 0, 0.5f, 0.4f, 0.05f).Dust(0, 0.7f, 0.16f).Room(0.35f, 1.6f); }}},
    {"cheer", {0.4f, [](Board& b) {
      Noise chance(5);
      for (int i = 0; i < 46; ++i) {                            // many people, each with a vowel of their own
        float at = 0.35f * std::abs(chance()) + (i > 30 ? 0.5f : 0.f), pitch = 900 + 700 * chance();
        b.Air(pitch, pitch * (1.05f + 0.15f * chance()), at, 0.9f + 0.5f * std::abs(chance()), 0.1f, 0.25f);
      }
      for (int i = 0; i < 26; ++i) b.Hit(39, 0.3f + std::abs(chance()) * 1.3f, 0.06f);
      b.Slide(91, 98, 0.5f, 0.25f, 0.03f).Room(0.35f, 1.6f); }}},

    // ---- Lives
    {"empty", {0.2f, [](Board& b) { b.Wood(60, 0, 0.4f, 0.03f).Air(1600, 1200, 0, 0.03f, 0.3f, 0.1f).Room(0, 0.5f); }}},
    {"miss", {0.22f, [](Board& b) { b.Wood(48, 0, 0.5f, 0.07f).Room(0, 0.5f); }}},
    {"hold", {0.16f, [](Board& b) {                            // one second that closes on itself
      b.sound.Resize(sampleRate * 2);
      for (size_t i = 0; i < b.sound.Frames(); ++i) {
        float t = i / static_cast<float>(sampleRate), turn = 2 * std::numbers::pi_v<float> * t;
        float y = std::sin(turn * 1047) + 0.5f * std::sin(turn * 1568) + 0.3f * std::sin(turn * 2093), wave = 0.7f + 0.3f * std::sin(turn * 6);
        b.sound.left[i] = y * wave;
        b.sound.right[i] = y * (1.4f - wave);
      }
      b.Room(0, 1); }}},
    {"finish", {0.62f, [](Board& b) { b.Hit(49, 0, 0.5f).Glow({53, 60, 65, 69}, 0, 0.5f, 0.28f).Glow({55, 62, 67, 71}, 0.35f, 0.5f, 0.28f).Glow({60, 64, 67, 72, 79}, 0.7f, 1.5f, 0.3f).Run({79, 84, 88, 91}, 0.7f, 0.06f, 0.33f, 1).Hit(49, 0.7f, 0.4f).Room(0.34f, 2); }}},
    {"full-combo", {0.68f, [](Board& b) { b.Run({67, 72, 76, 79, 84, 88}, 0, 0.05f, 0.33f).Glow({60, 67, 72, 76}, 0.3f, 1.4f, 0.3f).Run({po, mo, ro, 96}, 0.3f, 0.1f, 0.4f, 1).Hit(49, 0.3f, 0.45f).Hit(36, 0.3f, 0.5f).Dust(0.5f, 0.9f, 0.1f).Room(0.34f, 2); }}},
    {"full-perfect", {0.7f, [](Board& b) { b.Air(400, 8000, 0, 0.5f, 0.3f, 0.9f).Glow({56, 63, 68, 72}, 0.1f, 0.5f, 0.24f).Glow({58, 65, 70, 74}, 0.45f, 0.5f, 0.26f).Glow({60, 67, 72, 76, 79}, 0.8f, 1.8f, 0.3f).Run({po, mo, ro, 91, 96, 100}, 0.8f, 0.08f, 0.38f, 1.2f).Hit(49, 0.8f, 0.5f).Hit(36, 0.8f, 0.6f).Dust(1, 1.2f, 0.12f).Room(0.38f, 2.4f); }}},
    {"tick", {0.4f, [](Board& b) { b.Wood(91, 0, 0.5f, 0.05f).Wood(79, 0, 0.3f, 0.05f); }}},
    {"zone", {0.6f, [](Board& b) { b.Air(400, 6000, 0, 0.5f, 0.35f, 0.85f).Run({72, 79, 86, 91}, 0.42f, 0.06f, 0.36f, 0.7f).Hit(36, 0.42f, 0.5f).Room(0.3f, 1.5f); }}},
    {"meteors", {0.66f, [](Board& b) { for (int i = 0; i < 9; ++i) b.Air(7000, 700, i * 0.11f, 0.5f, 0.22f, 0.1f).Slide(103.f - i, 79.f - i, i * 0.11f, 0.4f, 0.05f); b.Glow({53, 60, 65, 72}, 0.5f, 1.6f, 0.26f).Hit(102, 0.5f, 0.5f).Dust(0.5f, 1.2f, 0.1f).Room(0.4f, 2.2f); }}},
    {"calibration", {0.5f, [](Board& b) { b.sound.Resize(sampleRate * 2); b.Wood(72, 0, 0.3f, 0.06f).Wood(72, 0.5f, 0.3f, 0.06f).Wood(84, 1, 0.6f, 0.09f).Glass(96, 1, 0.25f, 0.2f).Wood(72, 1.5f, 0.3f, 0.06f).Room(0, 1); }}},

    // ---- Stories
    {"door", {0.45f, [](Board& b) { b.Air(500, 900, 0, 0.18f, 0.4f).Wood(45, 0.2f, 0.6f, 0.06f).Air(900, 400, 0.2f, 0.08f, 0.6f, 0.05f); }}},
    {"knock", {0.45f, [](Board& b) { b.Wood(50, 0, 0.6f, 0.04f).Wood(50, 0.17f, 0.5f, 0.04f).Wood(50, 0.34f, 0.6f, 0.04f); }}},
    {"school-bell", {0.42f, [](Board& b) { for (auto [at, pitch] : {std::pair(0.f, 76), {0.55f, 72}, {1.1f, 74}, {1.65f, 67}}) b.Glass(pitch, at, 0.4f, 1.5f); b.Room(0.4f, 2.4f); }}},
    {"phone", {0.34f, [](Board& b) { for (int i = 0; i < 2; ++i) b.Run({88, 84, 88, 91}, i * 0.6f, 0.09f, 0.3f, 0.15f); }}},
    {"heartbeat", {0.5f, [](Board& b) { for (float at : {0.f, 0.26f, 0.95f, 1.21f}) b.Slide(38, 31, at, 0.14f, 0.6f); b.Room(0.05f, 0.6f); }}},
    {"surprise", {0.5f, [](Board& b) { b.Slide(67, 91, 0, 0.1f, 0.25f).Glow({66, 72, 75, 78}, 0.08f, 0.4f, 0.26f, 0.01f); }}},
    {"sigh", {0.3f, [](Board& b) { b.Air(1300, 500, 0, 0.7f, 0.35f, 0.25f).Slide(64, 57, 0.1f, 0.5f, 0.05f); }}},
    {"idea", {0.45f, [](Board& b) { b.Glass(91, 0, 0.45f, 0.8f).Glass(98, 0.05f, 0.3f, 0.8f); }}},
    {"wind", {0.28f, [](Board& b) { b.Air(500, 900, 0, 1.6f, 0.5f).Air(900, 420, 1, 1.8f, 0.5f); }}},
    {"train", {0.36f, [](Board& b) { for (int i = 0; i < 6; ++i) b.Wood(43, i * 0.42f, 0.5f, 0.05f).Wood(43, i * 0.42f + 0.13f, 0.4f, 0.05f); b.Air(300, 340, 0, 2.6f, 0.4f, 0.5f); }}},
  };
  return recipes;
}

// Taps come in families that the player may choose from; the tone says what was hit, the brightness how well.
struct TapFamily { const char* name; void (*play)(Board&, float pitch, float bright); };
constexpr TapFamily tapFamilies[]{
  {"tap00", [](Board& b, float pitch, float bright) { b.Wood(pitch, 0, 0.5f, 0.06f).Hit(39, 0, 0.22f + 0.2f * bright).Glass(pitch + 12, 0, 0.25f * bright, 0.12f); }},
  {"tap01", [](Board& b, float pitch, float bright) { b.Glass(pitch, 0, 0.35f + 0.2f * bright, 0.22f).Wood(pitch - 12, 0, 0.35f, 0.04f); }},
  {"tap02", [](Board& b, float pitch, float bright) { b.Hit(82, 0, 0.9f).Wood(pitch - 5, 0, 0.3f + 0.2f * bright, 0.05f); }},
  {"tap03", [](Board& b, float pitch, float bright) { b.Hit(36, 0, 0.35f).Hit(38, 0, 0.22f + 0.15f * bright).Wood(pitch, 0, 0.2f * bright, 0.05f); }}};

constexpr const char* noteNames[]{"Tap", "LongStart", "SkyLongStart", "LongMiddle", "SkyLongMiddle", "LongEnd", "SkyLongEnd", "LongEndFlick", "Flick"};
constexpr const char* judgements[]{"Perfect", "Great", "Good"};

Sound MakeTap(const std::string& file) {                       // tap01-Flick-Great
  auto dash = file.find('-'), last = file.rfind('-');
  auto note = file.substr(dash + 1, last - dash - 1), judgement = file.substr(last + 1);
  float bright = judgement == "Perfect" ? 1 : judgement == "Great" ? 0.5f : 0.1f;
  float pitch = note.starts_with("Sky") ? 91 : note == "Flick" || note == "LongEndFlick" ? 88 : note.starts_with("Long") ? 86 : 84;
  if (judgement == "Good") pitch -= 5;
  Board board;
  for (auto& family : tapFamilies) if (file.starts_with(family.name)) family.play(board, pitch, bright);
  if (note == "Flick" || note == "LongEndFlick") board.Air(2200, 7500, 0, 0.16f, 0.5f * (0.5f + bright / 2), 0.2f);
  if (note.starts_with("Sky")) board.Glass(pitch + 7, 0.015f, 0.2f * bright, 0.3f).Air(5000, 9000, 0, 0.12f, 0.2f, 0.1f);
  if (note.ends_with("Middle")) board.sound.Scale(0.6f);
  board.sound.Scale((0.5f + 0.1f * bright) / std::max(board.sound.Peak(), 0.01f) * (note.ends_with("Middle") ? 0.6f : 1));
  board.sound.Fade(0, 0.01f);
  return board.sound;
}

std::vector<Effect> ListEffects() {
  std::vector<Effect> effects;
  auto numbered = [&](int number, const char* file) { effects.push_back({"SE", fmt::format("se_{:03}", number), number, file}); };
  for (auto [number, file] : std::initializer_list<std::pair<int, const char*>>{
    {1, "tap"}, {2, "cancel"}, {3, "item-show"}, {4, "flick"}, {5, "item-use"}, {6, "cursor"}, {7, "back"}, {9, "cheer"}, {36, "combo"}, {37, "skill"},
    {38, "count"}, {39, "fanfare"}, {40, "lose"}, {41, "attack"}, {42, "damage"}, {45, "noise"}, {46, "walk"}, {47, "pop"}, {48, "pop-get"}, {49, "right"},
    {50, "wrong"}, {51, "fanfare"}, {52, "notice"}, {53, "money"}, {54, "card-get"}, {55, "item-get"}, {56, "fever"}, {57, "recover"}, {58, "boss"},
    {59, "level-up"}, {60, "special-lesson"}, {61, "change"}, {62, "produce"}, {63, "produce-skill"}, {64, "lesson"}, {66, "boss"}, {67, "hop"},
    {68, "arrive"}, {69, "fanfare"}, {75, "up"}, {76, "down"}, {77, "draw-title"}, {78, "drumroll"}, {79, "draw-show"}, {80, "draw-rare"},
    {81, "draw-title"}, {82, "draw-show"}, {87, "place"}, {88, "place"}, {90, "login-all"}, {91, "sparkle"}, {92, "appear"}, {93, "skill"}, {94, "power"},
    {97, "login"}, {100, "shutter"}, {101, "zone"}, {979, "gauge-up"}, {985, "aura-up"}, {996, "tab"}, {997, "page"}, {998, "draw-platinum"}, {999, "start"}}) numbered(number, file);
  for (auto [name, file] : std::initializer_list<std::pair<const char*, const char*>>{
    {"RoulettePickup", "wheel"}, {"RouletteDecide", "wheel-stop"}, {"MaxBuffButton", "big-button"}, {"didarov_gacha_se_03", "draw-title"},
    {"didarov_gacha_se_04_Silver", "draw-silver"}, {"didarov_gacha_se_04_Gold", "draw-gold"}, {"didarov_gacha_se_04_Platinum", "draw-platinum"},
    {"didarov_gacha_se_06_Gold", "draw-show"}, {"didarov_gacha_se_06_Platinum", "draw-rare"}, {"SongSelectReleaseSong", "unlock"},
    {"SongSelectDecide", "decide"}, {"ClearMessageOpen1", "open1"}, {"ClearMessageOpen2", "open2"}, {"ClearMessageOpen3", "open3"},
    {"ClearMessageClose1", "close1"}, {"ClearMessageClose2", "close2"}, {"ClearMessageClose3", "close3"}, {"GaugeUp", "gauge-up"}, {"GaugeMax", "gauge-max"},
    {"MapBonusStep", "arrive"}, {"MapGeneralSE1", "step1"}, {"MapGeneralSE2", "step2"}, {"MapGeneralSE3", "step3"}, {"MapIrisIn", "iris-in"},
    {"MapIrisOut", "iris-out"}, {"MapItemListIn", "open1"}, {"MapItemSquare", "item-get"}, {"Unlock", "unlock"}, {"UnlockShort", "unlock-short"},
    {"se_qstlive01_1", "step1"}, {"se_qstlive01_2", "step2"}, {"se_qstlive01_3", "step3"}, {"se_qstlive02", "appear"}, {"se_qstlive03", "gauge-max"},
    {"se_qstlive04", "attack"}, {"se_qstlive05", "fanfare"}, {"VsliveMatchingHolo", "hologram"}, {"VsliveMatchingParticle", "burst"},
    {"VsliveResultParticle", "burst"}, {"VsliveResultRank1", "draw-rare"}, {"VsliveResultRank2", "fanfare"}, {"VsliveResultRank3", "item-get"},
    {"VsliveResultRank4", "notice"}}) effects.push_back({"SE", name, -1, file});
  for (auto [name, file] : std::initializer_list<std::pair<const char*, const char*>>{
    {"Empty", "empty"}, {"Miss", "miss"}, {"InGameSE_InGameFinish", "finish"}, {"FullCombo", "full-combo"}, {"FullPerfect", "full-perfect"},
    {"cooplive_synchro_start", "zone"}, {"cooplive_synchro_tick", "tick"}, {"cooplive_synchro_gauge_max", "gauge-max"}, {"cooplive_synchro_success", "fanfare"},
    {"cooplive_synchro_fail", "lose"}, {"cooplive_meteors_time_in", "meteors"}}) effects.push_back({"LiveSE", name, -1, file});
  effects.push_back({"LiveSE", "Hold", -1, "hold", 1});
  int set = 0;
  for (auto& family : tapFamilies) {
    for (auto* note : noteNames) for (auto* judgement : judgements)
      effects.push_back({fmt::format("LiveSE{:02}", set), std::string(note) + judgement, -1, fmt::format("{}-{}-{}", family.name, note, judgement)});
    ++set;
  }
  // Notes of a story live name their sound themselves.
  for (auto [type, file] : {std::pair(1, "tap01-Tap-Perfect"), {2, "tap02-Tap-Perfect"}, {3, "tap03-Tap-Perfect"}, {4, "pop"}, {5, "right"}, {6, "hop"}, {7, "surprise"}}) {
    effects.push_back({"LiveSEAdvlive", fmt::format("SeType{}Tap", type), -1, file});
    effects.push_back({"LiveSEAdvlive", fmt::format("SeType{}Flick", type), -1, "flick"});
    effects.push_back({"LiveSEAdvlive", fmt::format("SeType{}LongEdge", type), -1, file});
    effects.push_back({"LiveSEAdvlive", fmt::format("SeType{}SkyLongEdge", type), -1, "sparkle"});
  }
  effects.push_back({"CalibrationBGM2", "CalibrationBGM2", -1, "calibration", 2});
  for (auto* name : {"door", "knock", "school-bell", "phone", "heartbeat", "surprise", "sigh", "idea", "wind", "train", "cheer", "walk", "shutter", "sparkle", "decide", "notice"})
    effects.push_back({"AdvSE", fmt::format("adv_{}", name), -1, name});
  for (auto* name : {"tap", "notice", "item-get", "gauge-max", "fanfare"}) effects.push_back({"EventSE01", fmt::format("event_{}", name), -1, name});
  return effects;
}

}

const std::vector<Effect>& Effects() {
  static const auto effects = ListEffects();
  return effects;
}

Sound MakeEffect(const std::string& file) {
  if (file.starts_with("tap0")) return MakeTap(file);
  auto recipe = Recipes().find(file);
  if (recipe == Recipes().end()) throw std::runtime_error("no effect " + file);
  Board board;
  recipe->second.make(board);
  if (board.hall > 0) board.sound.Add(Reverberate(board.sound, board.room, 6000), board.hall);
  // The tail ends where nobody hears it any more.
  auto& sound = board.sound;
  sound.Scale(recipe->second.peak / std::max(sound.Peak(), 0.001f));
  size_t end = sound.Frames();
  while (end > 1 && std::abs(sound.left[end - 1]) + std::abs(sound.right[end - 1]) < 0.0015f) --end;
  if (board.hall > 0) { sound.Resize(end); sound.Fade(0, std::min(0.08f, sound.Seconds() / 4)); }
  return sound;
}

}
