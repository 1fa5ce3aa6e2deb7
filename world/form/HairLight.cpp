#include "HairLight.h"

#include "Hair.h"

namespace World::Form::Hairs {

namespace Drawn {

// Swells from nothing; `end` is what is left of its width there.
struct Stroke {
  float at, from, to, width, sway, end;
};

// Between two partings of the comb. The band of light around the head has a point there above and one below.
struct Tooth {
  float at, half, turn, above, below;
};

struct Design {
  std::array<Stroke, 2> shades;
  std::array<Tooth, 3> teeth;
  float middle, thick;                         // of that band
};

Design draw(int number) {
  Chance chance{number * 977u + 5};
  bool isBelow = number >= designs;
  float wild = (float)(number % designs) / (designs - 1);
  float lean = number % 2 ? 1.f : -1.f;
  Design d{};
  // Between two others lies a long spindle of shade that leaves the tip free. What is above is parted towards its end, and on some a
  // line runs from the crown almost to the tip.
  if (isBelow) {
    d.shades[0] = {lean * 0.1f, 0.08f, chance(0.7f, 0.9f), chance(0.4f, 0.6f), lean * 0.1f, 0};
  } else {
    d.shades[0] = {lean * chance(0.1f, 0.35f), chance(0.42f, 0.6f), 1.06f, chance(0.14f, 0.22f), lean * 0.05f, 0.7f};
    if (number % 3)
      d.shades[1] = {lean * chance(-0.45f, -0.2f), chance(0.02f, 0.1f), chance(0.6f, 0.95f), chance(0.03f, 0.06f), lean * 0.06f, 0};
  }
  std::array<float, std::tuple_size_v<decltype(d.teeth)> + 1> partings{-1.05f};
  float sum = 0;
  for (size_t i = 1; i < partings.size(); i++) partings[i] = sum += std::array{1.f, 0.6f}[(int)chance(0, 1.99f)] * chance(0.85f, 1.15f);
  for (size_t i = 1; i < partings.size(); i++) partings[i] = partings[i] / sum * 2.1f - 1.05f;
  for (size_t i = 0; i < d.teeth.size(); i++)
    d.teeth[i] = {
      (partings[i] + partings[i + 1]) / 2, (partings[i + 1] - partings[i]) / 2, chance(0, 0.2f), chance(0.02f, 0.1f), chance(0.04f, 0.16f)};
  // On sleek hair it is one for all locks; on wild hair each has its own, and some have hardly any.
  d.middle = wild * chance(-0.06f, 0.06f);
  d.thick = chance() < 0.3f * wild ? 0.015f : 0.05f * chance(0.8f, 1.2f);
  return d;
}

const std::array<Design, woven>& all() {
  static const auto drawn = [] {
    std::array<Design, woven> out;
    for (int i = 0; i < woven; i++) out[i] = draw(i);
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
  float swell = u < 0.5f ? u * 2 * (2 - u * 2) : Lerp(1.f, s.end, (u * 2 - 1) * (u * 2 - 1));
  float sway = s.sway * 8 * u * (1 - u) * (1 - 2 * u);                         // an S
  return cover(across - s.at - sway * 2, s.width * swell, dot);
}

}

Strand StrandAt(Vec2 paint, float ring, float shown, float dot) {
  using namespace Drawn;
  auto number = (int)paint.x;
  if (number >= plain) return {};
  float across = (paint.x - number) * 2 - 1;
  Strand out;
  if (number == woven) {                       // dark where it goes below another one, with a drop of light where it swells
    float crossing = std::abs(paint.y - std::rint(paint.y));
    out.shade = Smooth(0.22f, 0.12f, crossing - 0.06f * across * across);
    out.ring = Smooth(0.3f, 0.46f, crossing) * Smooth(0.8f, 0.3f, std::abs(across + 0.2f));
    return out;
  }
  auto& design = all()[number];
  dot *= 2;
  out.shade = 0.8f * cover(across + 1.1f, 0.42f * Smooth(0.05f, 0.5f, paint.y), dot);   // where the next one lies over it
  for (auto& stroke : design.shades) out.shade = std::max(out.shade, on(stroke, across, paint.y, dot));
  const Tooth* tooth = &design.teeth[0];
  while (tooth != &design.teeth.back() && across > tooth->at + tooth->half) tooth++;
  float away = std::abs(across - tooth->at) / tooth->half;
  out.turn = tooth->turn * (1 - away);
  if (shown <= 0) return out;
  // Clear below, upwards it fades into a soft glow.
  float point = (1 - away) * (1 - away), up = ring - design.middle, over = design.thick + tooth->above * point - up,
        under = up + design.thick + tooth->below * point, soft = dot * 0.2f + 0.01f;
  out.core = Smooth(0.1f, 0.6f, shown) * std::clamp(0.5f + (under - 0.08f * (1 - shown)) / soft, 0.f, 1.f) * Smooth(-0.03f, 0.07f, over);
  out.ring = shown * Smooth(0.3f, 0, std::abs(ring + 0.02f));
  return out;
}

namespace Dye {

// Shades turn towards another hue instead of grey: pink towards rose, brown towards red, golden towards orange, cool towards violet.
// Lights turn towards the colour of the tips. On pale hair shades are light, too: else it would fall to pieces.
Tones tones(Color color, Color tip, Color shade) {
  float warm = Smooth(-0.12f, 0.1f, color.r - color.b), pale = Smooth(0.35f, 0.65f, std::min({color.r, color.g, color.b})),
        value = std::max({color.r, color.g, color.b});
  Color fire = Lerp(Art::Rgb(0xF0563C), Art::Rgb(0xFF8A44), Smooth(0.66f, 0.86f, color.g / value)),
        earth = Lerp(Art::Rgb(0xA82C3C), fire, Smooth(0.7f, 0.95f, value)),
        red = Lerp(earth, Art::Rgb(0xDC3480), Smooth(-0.1f, 0, color.b - color.g) * Smooth(0.6f, 0.8f, value)),
        ink = Lerp(Art::Rgb(0x3C2CD0), red, warm);
  shade = Lerp(shade, {1, 1, 1, 1}, 0.8f * warm);                              // cool light would turn it grey
  ink = Lerp({0, 0, 0, 1}, ink, 0.25f + 0.75f * value * value);
  auto in = [&](float share) { return Lerp(color, ink, share * Lerp(1.f, 0.5f, pale)) * shade; };
  Color bright{std::max(color.r, tip.r), std::max(color.g, tip.g), std::max(color.b, tip.b), 1};
  // On dark hair white light would look like metal.
  float white = Lerp(0.42f, 0.75f, Smooth(0.25f, 0.75f, 0.3f * color.r + 0.59f * color.g + 0.11f * color.b));
  return {
    color, in(0.64f), Art::Tone(in(0.82f), -0.2f), Lerp(Lerp(color, bright, 0.7f), {1, 1, 1, 1}, 0.25f), Lerp(bright, {1, 1, 1, 1}, white)};
}

Tones mix(const Tones& a, const Tones& b, float t) {
  return {Lerp(a.light, b.light, t), Lerp(a.dark, b.dark, t), Lerp(a.deep, b.deep, t), Lerp(a.ring, b.ring, t), Lerp(a.shine, b.shine, t)};
}

}

Dyes::Dyes(Color hair, Color tip, Color front, Color shade)
  : root(Dye::tones(hair, tip, shade)), end(Dye::tones(tip, tip, shade)), fringe(Dye::tones(front, tip, shade)) {}

Tones Dyes::At(float tone) const { return tone < 0 ? Dye::mix(root, fringe, -tone) : Dye::mix(root, end, tone); }

}
