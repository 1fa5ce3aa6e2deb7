#pragma once
// What no pen can do: clouds, leaves, grass, water and stone, put down dot by dot. All of it works on opaque pictures and knows
// neither clips nor placements.
#include <algorithm>

#include "Canvas.h"
#include "engine/core/Random.h"

namespace World::Art {

// 0..1, softly up and down, about one swell to the unit; with `octaves` there are ever finer ones in it.
float Noise(float x, float y);
float Noise(float x, float y, int octaves);
// 0 up to `from`, 1 from `to` on, soft between them.
inline float Rise(float from, float to, float x) {
  float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}
// The colour at a share of a row of colours.
Color Among(const std::vector<Color>& row, float share);

// Every dot between two heights becomes `paint(x, y, what is there)`. It is left a little uneven, so that no blend shows steps.
template<class Paint> void Repaint(Canvas& c, float top, float bottom, Paint&& paint) {
  float dots = c.Dots();
  int across = static_cast<int>(std::lround(static_cast<float>(c.Width()) * dots));
  int first = std::max(0, static_cast<int>(top * dots)), last = static_cast<int>(std::min(bottom, static_cast<float>(c.Height())) * dots);
  uint32_t* pixels = c.Pixels();
  uint32_t grain = 12345;
  for (int y = first; y < last; y++) {
    uint32_t* row = pixels + static_cast<size_t>(y) * across;
    for (int x = 0; x < across; x++) {
      uint32_t p = row[x];
      constexpr float unit = 1 / 255.f;
      Color below{static_cast<float>(p >> 16 & 255) * unit, static_cast<float>(p >> 8 & 255) * unit, static_cast<float>(p & 255) * unit, 1};
      Color now = paint((static_cast<float>(x) + 0.5f) / dots, (static_cast<float>(y) + 0.5f) / dots, below);
      grain = grain * 1664525 + 1013904223;
      float uneven = static_cast<float>(grain >> 16) * (1 / 65536.f);
      auto part = [uneven](float v) { return static_cast<uint32_t>(std::clamp(v * 255 + uneven, 0.f, 255.f)); };
      row[x] = 0xFF000000 | part(now.r) << 16 | part(now.g) << 8 | part(now.b);
    }
  }
}

// What a picture shows at a place, down to `low`.
class Glance {
public:
  explicit Glance(const Canvas& c, float low = 1e6f)
    : pixels(c.Pixels()),
      dots(c.Dots()),
      across(static_cast<int>(std::lround(static_cast<float>(c.Width()) * dots))),
      down(std::min(static_cast<int>(std::lround(static_cast<float>(c.Height()) * dots)), static_cast<int>(low * dots))) {}
  Color At(float x, float y) const {
    x = std::clamp(x * dots - 0.5f, 0.f, static_cast<float>(across) - 1.01f);
    y = std::clamp(y * dots - 0.5f, 0.f, static_cast<float>(down) - 1.01f);
    int column = static_cast<int>(x), row = static_cast<int>(y);
    const uint32_t* p = pixels + static_cast<size_t>(row) * across + column;
    float u = x - static_cast<float>(column), v = y - static_cast<float>(row);
    auto part = [&](int shift) {
      auto one = [shift](uint32_t dot) { return static_cast<float>(dot >> shift & 255); };
      return Lerp(Lerp(one(p[0]), one(p[1]), u), Lerp(one(p[across]), one(p[across + 1]), u), v) * (1 / 255.f);
    };
    return {part(16), part(8), part(0), 1};
  }

private:
  const uint32_t* pixels;
  float dots;
  int across, down;
};

// A brush of one touch: thousands of them make a tree.
class Dabs {
public:
  explicit Dabs(Canvas& c);
  // Pointed at both ends, `way` in radians.
  void Leaf(Vec2 at, float length, float width, float way, Color color);
  void Dot(Vec2 at, float radius, Color color, float soft = 1);

private:
  uint32_t* pixels;
  int across, down;
  float dots;
  void Mix(int x, int y, Color color, float share);
};

// Leaves from their shade to where the sun shines through them.
struct Greens {
  std::vector<Color> tones;
  float leaf = 5;                              // its length
};
// A crown of many tufts, lit from `from`. `thick` is how much of it one can see through: 1 hardly anything.
void Crown(Canvas& c, Engine::Random& dice, Vec2 at, float rx, float ry, const Greens& greens, Vec2 from, float thick = 1);
// A trunk or branch along a line, its half width told for each share of it; `tones` from its shade to its light.
void Limb(
  Canvas& c, Engine::Random& dice, const Points& line, const std::function<float(float)>& half, const std::vector<Color>& tones, Vec2 from);
// Blades from `top` to the lower edge, smaller in the distance; `color(x, y)` tells the light on the meadow.
void Meadow(
  Canvas& c, Engine::Random& dice, float top, float bottom, float size, int count, const std::function<Color(float, float)>& color);

// The shadow that something throws on the ground around its foot.
void CastShadow(Canvas& c, Vec2 at, float rx, float ry, Color color, float soft = 0.35f);

// A beam in the night air, `way` in degrees from the right clockwise, `wide` to each side.
void Shaft(Canvas& c, Vec2 from, float way, float wide, float length, Color color);

// Light spreads from what is bright, and the paint keeps a trace of the brush.
void Varnish(Canvas& c, float glow, float trace = 1);

}
