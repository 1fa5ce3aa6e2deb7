#include "HairLight.h"

#include "Hair.h"

namespace World::Form::Hairs {

namespace Drawn {

// Swells between its ends; `start` and `end` are what is left of its width there.
struct Stroke {
  float at, from, to, width, sway, start, end;
};

// Between two partings of the comb. Light around the head lies there in a slim leaf from `low` to `high`; by a share of its length
// it is joined to the next ones.
struct Tooth {
  float at, half, turn, low, high, joined, bright;
};

struct Design {
  std::array<Stroke, 4> shades;
  Stroke light;
  std::array<Tooth, 5> teeth;
};

Design draw(int number) {
  Chance chance{number * 977u + 5};
  float wild = (float)number / (designs - 1);
  float lean = number % 2 ? 1.f : -1.f;
  Design d;
  // One side lies in the shade of the next lock, another part in its own; slim gaps part the rest.
  d.shades[0] = {lean * chance(0.7f, 0.9f), chance(0.1f, 0.3f), 1.06f, chance(0.32f, 0.5f), lean * 0.04f, 0, 0.5f};
  d.shades[1] = {lean * chance(-0.5f, -0.2f), chance(0.2f, 0.45f), chance(0.8f, 1.1f), chance(0.1f, 0.18f), lean * -0.05f, 0, 0.3f};
  for (size_t i = 2; i < d.shades.size(); i++)
    d.shades[i] = {lean * (1.1f - 0.55f * i + chance(-0.12f, 0.12f)), chance(0.1f, 0.6f), chance(-1, 1.1f), chance(0.03f, 0.08f),
      lean * chance(-0.06f, 0.06f), 0, 0.2f};
  d.light = {d.shades[2].at + lean * 0.12f, chance(0.3f, 0.5f), chance(0.85f, 0.98f), chance(0.04f, 0.07f), d.shades[2].sway, 0, 0};
  std::array<float, 6> partings{-1.05f};
  float sum = 0;
  for (size_t i = 1; i < partings.size(); i++)
    partings[i] = sum += std::array{1.f, 0.7f, 0.35f}[(int)chance(0, 2.99f)] * chance(0.85f, 1.15f);
  for (size_t i = 1; i < partings.size(); i++) partings[i] = partings[i] / sum * 2.1f - 1.05f;
  for (size_t i = 0; i < d.teeth.size(); i++) {
    float half = (partings[i + 1] - partings[i]) / 2;
    // On sleek hair leaves of one height join to a band; on wild hair each lies where it likes, and some are missing.
    float apart = (0.3f + 0.7f * wild) * chance(-0.07f, 0.07f), far = 0.13f * chance(0.6f - 0.1f * wild, 1.5f + 0.3f * wild);
    if (chance() < 0.3f * wild) far *= 0.4f;
    d.teeth[i] = {(partings[i] + partings[i + 1]) / 2, half, chance(0, 0.25f), apart - far - half * 0.15f, apart + far * 0.5f,
      0.7f * (1 - wild), chance(0.3f, 1)};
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
  if (number >= plain) return {};
  float across = (paint.x - number) * 2 - 1;
  Strand out;
  if (number == woven) {                       // dark where it goes below another one, and combed
    float crossing = std::abs(paint.y - std::rint(paint.y)), comb = std::abs(across * 4 - std::rint(across * 4)) / 4;
    out.shade = std::max(Smooth(0.24f, 0.04f, crossing), 0.6f * Smooth(0.03f, 0.01f, comb) * Smooth(0.5f, 0.15f, crossing));
    out.light = 0.9f * Smooth(0.36f, 0.48f, crossing) * Smooth(0.02f, 0.05f, comb);
    return out;
  }
  auto& design = all()[number];
  dot *= 2;
  out.shade = 0.6f * Smooth(-0.1f, -1, across) * Smooth(0.1f, 0.4f, paint.y);    // where the next one lies over it
  out.shade = std::max(out.shade, 0.4f * Smooth(0.3f, 0, paint.y));              // hair is deepest where it comes together
  for (auto& stroke : design.shades) out.shade = std::max(out.shade, on(stroke, across, paint.y, dot));
  out.light = on(design.light, across, paint.y, dot);
  const Tooth* tooth = &design.teeth[0];
  while (tooth != &design.teeth.back() && across > tooth->at + tooth->half) tooth++;
  float away = across - tooth->at;
  out.turn = tooth->turn * (1 - std::abs(away) / tooth->half);
  if (float left = 1 - paint.y / (0.2f + 1.5f * tooth->turn); left > 0)           // from the crown the comb leaves its traces
    out.shade = std::max(out.shade, 0.8f * cover(tooth->half - away, 0.12f * left, dot));
  // Leaves with clear edges, joined to a band on sleek hair, lie in a soft glow.
  if (shown <= 0) return out;
  float middle = Lerp(tooth->low, tooth->high, 0.6f), v = (ring - middle) / ((ring > middle ? tooth->high : tooth->low) - middle),
        beside = std::abs(away) / tooth->half, strength = Smooth(0.1f, 0.5f, shown);
  auto leaf = [&](float far) { return strength * std::clamp(0.5f + (far * shown - v) * 0.12f / (dot + 0.01f), 0.f, 1.f); };
  out.ring = std::max(0.8f * leaf(Lerp(1.f, tooth->joined, beside * beside)), 0.4f * shown * Smooth(0.24f, 0, std::abs(ring + 0.03f)));
  out.core = leaf(0.75f - 1.6f * beside) * tooth->bright;
  return out;
}

namespace Dye {

// Shades turn towards another hue instead of grey: pink towards rose, brown towards red, golden towards orange, cool towards violet.
// Lights turn towards the colour of the tips. On pale hair shades are light, too: else it would fall to pieces.
Tones tones(Color color, Color tip, Color shade) {
  float warm = Smooth(-0.12f, 0.1f, color.r - color.b), pale = Smooth(0.35f, 0.65f, std::min({color.r, color.g, color.b})),
        value = std::max({color.r, color.g, color.b});
  Color fire = Lerp(Art::Rgb(0xC4442A), Art::Rgb(0xDC7410), Smooth(0.7f, 0.85f, color.g / value)),
        earth = Lerp(Art::Rgb(0x983430), fire, Smooth(0.7f, 0.95f, value)),
        red = Lerp(earth, Art::Rgb(0xC03468), Smooth(-0.1f, 0, color.b - color.g) * Smooth(0.6f, 0.8f, value)),
        ink = Lerp(Art::Rgb(0x3C2CB4), red, warm);
  shade = Lerp(shade, {1, 1, 1, 1}, 0.8f * warm);                              // cool light would turn it grey
  ink = Lerp({0, 0, 0, 1}, ink, 0.25f + 0.75f * value * value);
  auto in = [&](float share) { return Lerp(color, ink, share * Lerp(1.f, 0.5f, pale)) * shade; };
  Color bright{std::max(color.r, tip.r), std::max(color.g, tip.g), std::max(color.b, tip.b), 1};
  return {
    color, in(0.64f), Art::Tone(in(0.82f), -0.2f), Lerp(Lerp(color, bright, 0.7f), {1, 1, 1, 1}, 0.25f), Lerp(bright, {1, 1, 1, 1}, 0.65f)};
}

Tones mix(const Tones& a, const Tones& b, float t) {
  return {Lerp(a.light, b.light, t), Lerp(a.dark, b.dark, t), Lerp(a.deep, b.deep, t), Lerp(a.ring, b.ring, t), Lerp(a.shine, b.shine, t)};
}

}

Dyes::Dyes(Color hair, Color tip, Color front, Color shade)
  : root(Dye::tones(hair, tip, shade)), end(Dye::tones(tip, tip, shade)), fringe(Dye::tones(front, tip, shade)) {}

Tones Dyes::At(float tone) const { return tone < 0 ? Dye::mix(root, fringe, -tone) : Dye::mix(root, end, tone); }

}
