#include "HairLight.h"

#include "Hair.h"

namespace World::Form::Hairs {

namespace Drawn {

// Swells between its ends; `start` and `end` are what is left of its width there.
struct Stroke {
  float at, from, to, width, sway, start, end;
};

// Between two partings of the comb. The ring of light has a point at both ends there, and some have a bright core.
struct Tooth {
  float at, half, turn, low, high, core;
};

struct Design {
  std::array<Stroke, 2> shades;
  Stroke light;
  std::array<Tooth, 5> teeth;
};

Design draw(int number) {
  Chance chance{number * 977u + 5};
  float lean = number % 2 ? 1.f : -1.f;
  Design d;
  d.shades[0] = {lean * chance(0.1f, 0.35f), chance(0.45f, 0.6f), number % 3 == 1 ? 0.f : 1.02f, chance(0.2f, 0.3f), lean * 0.06f, 0, 1};
  d.shades[1] = {lean * chance(0.55f, 0.85f), -0.02f, chance(0.3f, 0.5f), 0.14f, lean * -0.08f, 1, 0};     // parts them at the crown
  d.light = {
    chance(-0.65f, -0.35f), chance(0.45f, 0.55f), number % 3 ? 0.f : chance(0.85f, 0.98f), chance(0.07f, 0.11f), lean * 0.05f, 0, 0};
  std::array<float, 6> partings{-1.05f};
  float sum = 0;
  for (int i = 1; i < 6; i++) partings[i] = sum += std::array{1.f, 0.7f, 0.35f}[(int)chance(0, 2.99f)] * chance(0.85f, 1.15f);
  for (int i = 1; i < 6; i++) partings[i] = partings[i] / sum * 2.1f - 1.05f;
  float up = chance(-0.03f, 0.03f);
  for (int i = 0; i < 5; i++) {
    float half = (partings[i + 1] - partings[i]) / 2, tall = 0.08f + half * 0.16f;
    d.teeth[i] = {(partings[i] + partings[i + 1]) / 2, half, chance(0, 0.34f), up - tall * chance(0.7f, 1.2f), up + tall * chance(0.5f, 1),
      std::array{0.7f, 0.f, 0.f, 0.5f, 0.f}[(number * 2 + i) % 5]};
  }
  return d;
}

const std::array<Design, designs>& all() {
  static const auto drawn = [] {
    std::array<Design, designs> out;
    for (int i = 0; i < designs; i++) out[i] = draw(i);
    return out;
  }();
  return drawn;
}

// How much of a dot lies within so much of that place. What is finer than a dot only tints it.
float cover(float away, float half, float dot) {
  return std::clamp(0.5f + (half - std::abs(away)) / dot, 0.f, std::min(1.f, 2 * half / dot));
}

float on(const Stroke& s, float across, float along, float dot) {
  if (s.to <= s.from) return 0;
  float u = (along - s.from) / (s.to - s.from);
  if (u <= 0 || u >= 1) return 0;
  float swell = u < 0.5f ? Lerp(s.start, 1.f, u * 2 * (2 - u * 2)) : Lerp(1.f, s.end, (u * 2 - 1) * (u * 2 - 1));
  float sway = s.sway * 8 * u * (1 - u) * (1 - 2 * u);                         // an S
  return cover(across - s.at - sway * 2, s.width * swell, dot);
}

}

Strand StrandAt(Vec2 paint, float ring, float shown, float dot) {
  using namespace Drawn;
  auto number = (int)paint.x;
  if (number >= designs) return {};
  auto& design = all()[number];
  float across = (paint.x - number) * 2 - 1;
  dot *= 2;
  Strand out;
  for (auto& stroke : design.shades) out.shade = std::max(out.shade, on(stroke, across, paint.y, dot));
  out.light = on(design.light, across, paint.y, dot);
  const Tooth* tooth = &design.teeth[0];
  while (tooth != &design.teeth.back() && across > tooth->at + tooth->half) tooth++;
  float away = across - tooth->at;
  out.turn = tooth->turn * (1 - std::abs(away) / tooth->half);
  if (float left = 1 - paint.y / (0.3f + tooth->turn); left > 0 && tooth->half > 0.18f)  // from the crown the comb leaves its traces
    out.shade = std::max(out.shade, cover(tooth->half - away, 0.11f * left, dot));
  if (float v = (ring - tooth->low) / (tooth->high - tooth->low); shown > 0 && v > 0 && v < 1) {
    float half = tooth->half * shown * std::min({1.f, 2.6f * v, 4 * (1 - v)});
    out.ring = cover(away, half, dot);
    if (v > 0.2f && v < 0.85f)
      out.core = cover(away + tooth->half * 0.2f, half * tooth->core * std::min({1.f, 5 * (v - 0.2f), 3 * (0.85f - v)}), dot);
  }
  return out;
}

namespace Dye {

Color times(Color a, Color b) { return {a.r * b.r, a.g * b.g, a.b * b.b, 1}; }

// Lights turn towards the colour of the tips. On pale hair shades are light, too: else it would fall to pieces.
Tones tones(Color color, Color tip, Color shade) {
  float depth = Lerp(1.f, 0.75f, Smooth(0.35f, 0.65f, std::min({color.r, color.g, color.b})));
  float warm = Smooth(-0.12f, 0.1f, color.r - color.b), golden = warm * Smooth(0.2f, 0.06f, color.r - color.g);
  auto in = [&](float by, Color cool, Color rosy, Color gold) {
    return Lerp(color, times(Lerp(Art::Tone(color, by), times(color, Lerp(Lerp(cool, rosy, warm), gold, golden)), 0.55f), shade), depth);
  };
  Color bright{std::max(color.r, tip.r), std::max(color.g, tip.g), std::max(color.b, tip.b), 1};
  return {color, in(-0.2f, Art::Rgb(0xB4B4EC), Art::Rgb(0xD8A0C0), Art::Rgb(0xE4B080)),
    in(-0.42f, Art::Rgb(0x9080DC), Art::Rgb(0xB078C4), Art::Rgb(0xC88070)), Lerp(color, bright, 0.55f), Lerp(bright, {1, 1, 1, 1}, 0.45f)};
}

Tones mix(const Tones& a, const Tones& b, float t) {
  return {Lerp(a.light, b.light, t), Lerp(a.dark, b.dark, t), Lerp(a.deep, b.deep, t), Lerp(a.ring, b.ring, t), Lerp(a.shine, b.shine, t)};
}

}

Dyes::Dyes(Color hair, Color tip, Color front, Color shade)
  : root(Dye::tones(hair, tip, shade)), end(Dye::tones(tip, tip, shade)), fringe(Dye::tones(front, tip, shade)) {}

Tones Dyes::At(float tone) const { return tone < 0 ? Dye::mix(root, fringe, -tone) : Dye::mix(root, end, tone); }

}
