/*
 * Paints textures by changing single dots of a canvas. Smooth noise from a fixed table and
 * blending along a row of tones are the base; Dabs adds small soft-edged touches, and crowns,
 * limbs and meadows are built from great numbers of them, dark or far ones first. Shadows, beams
 * and the final varnish instead go over whole bands of rows and compute each dot anew from what is
 * there. They therefore belong after the things they are to fall on.
 */
#include "Brushwork.h"

#include <array>

namespace World::Art {

namespace {

// Must stay a power of two, because swell() wraps its indices with a bit mask.
constexpr int grid = 256;

// Filled once, at the first call, from a fixed seed, and only read after that.
const std::array<float, grid * grid>& chances() {
  static const auto table = [] {
    std::array<float, grid * grid> t;
    Engine::Random dice(77);
    for (float& v : t) v = dice.Value();
    return t;
  }();
  return table;
}

// Blends the four table values around a point. The mask joins the edges, also for negative places:
// column -1 becomes 255, and right of 255 comes 0. `row` is already multiplied by the grid, so it
// wraps at the size of the whole table.
float swell(const float* table, float x, float y) {
  float fx = std::floor(x), fy = std::floor(y), u = x - fx, v = y - fy;
  int column = static_cast<int>(fx) & (grid - 1), row = (static_cast<int>(fy) & (grid - 1)) * grid;
  int right = (column + 1) & (grid - 1), below = (row + grid) & (grid * grid - 1);
  // Flattens the slope at the cell borders; with plain shares the grid would show as creases.
  u = u * u * (3 - 2 * u);
  v = v * v * (3 - 2 * v);
  float a = table[row + column], b = table[row + right], c = table[below + column], d = table[below + right];
  return a + (b - a) * u + (c - a) * v + (a - b - c + d) * u * v;
}

}

float Noise(float x, float y) { return swell(chances().data(), x, y); }

// Each octave counts half as much as the one before, and dividing by the sum of the shares keeps
// the result within 0..1: three octaves add up to 0.875. At least one is needed, or it divides by
// zero.
float Noise(float x, float y, int octaves) {
  const float* table = chances().data();
  float sum = 0, share = 0.5f, all = 0;
  for (int i = 0; i < octaves; i++) {
    sum += swell(table, x, y) * share;
    all += share;
    share *= 0.5f;
    // Turned a little each time, or the grid would show.
    float next = x * 1.62f - y * 1.18f + 17.3f;
    // Needs the old x, hence `next`. The two factors together enlarge by about 2 and turn by about
    // 36 degrees, so each octave is twice as fine as the last.
    y = x * 1.18f + y * 1.62f + 5.7f;
    x = next;
  }
  return sum / all;
}

// With five tones, 0.6 gives place 2.4: the third tone with 0.4 of the fourth. Holding the index
// at the last but one lets a share of 1 reach the last tone without reading past it. The row needs
// at least two colours.
Color Among(const std::vector<Color>& row, float share) {
  float place = std::clamp(share, 0.f, 1.f) * static_cast<float>(row.size() - 1);
  size_t i = std::min(static_cast<size_t>(place), row.size() - 2);
  return Lerp(row[i], row[i + 1], place - static_cast<float>(i));
}

// Keeps a bare pointer into the canvas, which must outlive the brush. Sizes are in dots, while
// Leaf and Dot take the canvas's units and convert them.
Dabs::Dabs(Canvas& c)
  : pixels(c.Pixels()),
    across(static_cast<int>(std::lround(static_cast<float>(c.Width()) * c.Dots()))),
    down(static_cast<int>(std::lround(static_cast<float>(c.Height()) * c.Dots()))),
    dots(c.Dots()) {}

// Does not check the place; the callers clip first. `k` runs to 256, so full cover reaches the new
// colour exactly, and with 128 a value of 100 on its way to 200 becomes 150. The channels are
// packed unclamped, so the colour must lie within 0..1.
void Dabs::Mix(int x, int y, Color color, float share) {
  uint32_t& p = pixels[static_cast<size_t>(y) * across + x];
  int k = static_cast<int>(share * color.a * 256);
  auto part = [&](int shift, float v) {
    int now = static_cast<int>(p >> shift & 255);
    return static_cast<uint32_t>(now + ((static_cast<int>(v * 255) - now) * k >> 8)) << shift;
  };
  p = 0xFF000000 | part(16, color.r) | part(8, color.g) | part(0, color.b);
}

void Dabs::Leaf(Vec2 at, float length, float width, float way, Color color) {
  at = at * dots;
  float half = length * dots / 2, thick = width * dots / 2, c = std::cos(way), s = std::sin(way), reach = half + 1;
  // Half the size of the upright box around the turned leaf, so that only dots near it are tried.
  // A leaf wholly outside the canvas gives an empty loop.
  float wide = std::abs(c) * reach + std::abs(s) * (thick + 1), tall = std::abs(s) * reach + std::abs(c) * (thick + 1);
  int left = std::max(0, static_cast<int>(at.x - wide)), right = std::min(across - 1, static_cast<int>(at.x + wide));
  int top = std::max(0, static_cast<int>(at.y - tall)), bottom = std::min(down - 1, static_cast<int>(at.y + tall));
  for (int y = top; y <= bottom; y++) {
    for (int x = left; x <= right; x++) {
      float dx = static_cast<float>(x) + 0.5f - at.x, dy = static_cast<float>(y) + 0.5f - at.y;
      // `u` runs along the leaf and `v` is the distance from its midline. The half width shrinks
      // as 1 - u * u, which makes the points: with 3 at the middle it is 2.25 half way out. The
      // added 0.5 spreads the edge over one dot.
      float u = (dx * c + dy * s) / reach, v = std::abs(dy * c - dx * s), share = thick * (1 - u * u) - v + 0.5f;
      if (share > 0) Mix(x, y, color, std::min(share, 1.f));
    }
  }
}

void Dabs::Dot(Vec2 at, float radius, Color color, float soft) {
  at = at * dots;
  radius *= dots;
  soft = std::max(soft * dots, 1.f);
  int left = std::max(0, static_cast<int>(at.x - radius - 1)), right = std::min(across - 1, static_cast<int>(at.x + radius + 1));
  int top = std::max(0, static_cast<int>(at.y - radius - 1)), bottom = std::min(down - 1, static_cast<int>(at.y + radius + 1));
  for (int y = top; y <= bottom; y++) {
    for (int x = left; x <= right; x++) {
      float dx = static_cast<float>(x) + 0.5f - at.x, dy = static_cast<float>(y) + 0.5f - at.y;
      // Cover is one half exactly at the radius. As `soft` is at least one dot, the edge is never
      // jagged and the division never by zero.
      float share = (radius - std::sqrt(dx * dx + dy * dy)) / soft + 0.5f;
      if (share > 0) Mix(x, y, color, std::min(share, 1.f));
    }
  }
}

void Crown(Canvas& c, Engine::Random& dice, Vec2 at, float rx, float ry, const Greens& greens, Vec2 from, float thick) {
  Dabs dabs(c);
  struct Tuft {
    Vec2 at;
    float size, light;
  };
  std::vector<Tuft> tufts;
  int count = 34;
  for (int i = 0; i < count; i++) {
    // The root spreads the tufts evenly over the disc; without it they would crowd in the middle.
    float a = dice.Range(0.f, 2 * Engine::pi), r = std::sqrt(dice.Value());
    Vec2 out{std::cos(a) * r, std::sin(a) * r};
    float light = 0.42f + 0.34f * (out.x * from.x + out.y * from.y) + dice.Range(-0.14f, 0.14f);
    tufts.push_back({at + out * Vec2{rx, ry} * 0.82f, std::min(rx, ry) * dice.Range(0.24f, 0.42f), light});
  }
  // What lies in the shade is further back.
  std::ranges::sort(tufts, {}, &Tuft::light);
  for (auto& tuft : tufts) {
    // As many leaves as the tuft's area asks for: a size of 20 with leaves of 5 gives 83. Smaller
    // leaves raise the number, and the time, by the square.
    int leaves = static_cast<int>(thick * 5.2f * tuft.size * tuft.size / (greens.leaf * greens.leaf));
    for (int i = 0; i < leaves; i++) {
      float done = static_cast<float>(i) / static_cast<float>(leaves), a = dice.Range(0.f, 2 * Engine::pi),
            r = std::sqrt(dice.Value()) * 1.08f;
      Vec2 out{std::cos(a) * r, std::sin(a) * r * 0.8f};
      // The last ones gather where the light falls.
      out = Lerp(out, from * 0.55f + out * 0.55f, done * done);
      // Early leaves are darkened by up to 0.12 and late ones lightened by up to 0.08, which gives
      // the tuft depth. The sum may leave 0..1, as Among clamps it.
      float light = tuft.light + 0.26f * (out.x * from.x + out.y * from.y) + 0.2f * (done - 0.6f) + dice.Range(-0.07f, 0.07f);
      float size = greens.leaf * dice.Range(0.7f, 1.3f);
      dabs.Leaf(tuft.at + out * tuft.size, size, size * 0.55f, dice.Range(0.f, Engine::pi), Among(greens.tones, light));
    }
  }
}

void Limb(Canvas& c, Engine::Random& dice, const Points& line, const std::function<float(float)>& half, const std::vector<Color>& tones,
  Vec2 from) {
  // A dark ground first, so that gaps between the strokes look like shade and not like holes.
  c.Fill(Ribbon(line, half), Among(tones, 0.25f));
  Dabs dabs(c);
  float length = Length(line), thick = half(0.3f);
  int strokes = static_cast<int>(std::clamp(length * 2.2f / std::max(thick * 0.22f, 1.4f), 20.f, 1500.f));
  for (int i = 0; i < strokes; i++) {
    float share = dice.Value(), place = share * static_cast<float>(line.size() - 1), around = dice.Range(-1.f, 1.f), wide = half(share);
    size_t k = std::min(static_cast<size_t>(place), line.size() - 2);
    // `side` stands square to the line and has length 1. The lower limit on the length guards
    // against two equal points in a row.
    Vec2 way = line[k + 1] - line[k], side = Vec2{way.y, -way.x} / std::max(way.Length(), 0.01f);
    Vec2 at = Lerp(line[k], line[k + 1], place - static_cast<float>(k)) + side * (around * wide * 0.88f);
    float light = 0.4f + 0.5f * around * (side.x * from.x + side.y * from.y) + dice.Range(-0.17f, 0.17f);
    // Near the start of the line a stroke may be hardly longer than 2, or it would stick out
    // beyond the foot of the trunk.
    dabs.Leaf(at, std::min(wide * dice.Range(0.6f, 1.5f) + 2, 2 * share * length + 2), std::max(wide * 0.17f, 1.1f),
      std::atan2(way.y, way.x) + dice.Range(-0.12f, 0.12f), Among(tones, light).WithAlpha(0.85f));
  }
}

void Meadow(
  Canvas& c, Engine::Random& dice, float top, float bottom, float size, int count, const std::function<Color(float, float)>& color) {
  Dabs dabs(c);
  for (int i = 0; i < count; i++) {
    // In rows from far to near, so that the near ones cover the far ones.
    float t = std::sqrt(static_cast<float>(i) / static_cast<float>(count)), y = Lerp(top, bottom, t * t),
          x = dice.Range(0.f, static_cast<float>(c.Width()));
    float tall = size * (0.08f + t * t) * dice.Range(0.6f, 1.3f);
    // The blade's middle lies 0.4 of its height above y and half of it reaches down, so an upright
    // one is rooted slightly below y.
    dabs.Leaf({x, y - tall * 0.4f}, tall, 0.8f + tall * 0.1f, -Engine::pi / 2 + dice.Range(-0.45f, 0.45f), color(x, y));
  }
}

void CastShadow(Canvas& c, Vec2 at, float rx, float ry, Color color, float soft) {
  Repaint(c, at.y - ry, at.y + ry, [&](float x, float y, Color p) {
    float far = Vec2{(x - at.x) / rx, (y - at.y) / ry}.Length();
    if (far >= 1) return p;
    // The limits are given in falling order, so the shadow is full in the middle and gone at the
    // rim: with a softness of 0.35 it starts to fade at about 0.65 of the way out. The noise makes
    // that edge uneven. `soft` must not be 0.
    float there = color.a * Rise(1, 1 - soft, far + 0.3f * soft * (Noise(x * 0.08f, y * 0.16f) - 0.5f));
    return Color{p.r * Lerp(1.f, color.r, there), p.g * Lerp(1.f, color.g, there), p.b * Lerp(1.f, color.b, there), 1};
  });
}

void Shaft(Canvas& c, Vec2 from, float way, float wide, float length, Color color) {
  float a = way * Engine::pi / 180, x = std::cos(a), y = std::sin(a), slope = std::tan(wide * Engine::pi / 180);
  float end = from.y + y * length, spread = slope * length;
  // Only the rows the beam can touch, widened at both ends by its greatest spread.
  Repaint(c, std::min(from.y, end) - spread, std::max(from.y, end) + spread, [&](float px, float py, Color p) {
    float along = (px - from.x) * x + (py - from.y) * y;
    if (along <= 0 || along >= length) return p;
    // 0 on the axis and 1 at the edge of the widening beam. The 3 gives it some width at the
    // source and keeps the divisor above zero.
    float across = std::abs((py - from.y) * x - (px - from.x) * y) / (slope * along + 3);
    if (across >= 1) return p;
    // Half way to the edge half the light is left, and half way along a quarter, so at both
    // together an eighth. The light fills only what is missing to white, so nothing overflows.
    float fade = 1 - along / length, light = color.a * (1 - across) * (1 - across) * (1 + 2 * across) * fade * fade;
    return Color{p.r + (1 - p.r) * color.r * light, p.g + (1 - p.g) * color.g * light, p.b + (1 - p.b) * color.b * light, 1};
  });
}

void Varnish(Canvas& c, float glow, float trace) {
  // Working at a quarter of the size makes the blur cheap and wide; it is drawn back four times as
  // large.
  int w = c.Width() / 4, h = c.Height() / 4;
  auto soft = c.Scaled(w, h);
  // Only what is bright spreads.
  soft.FillAll(Rgb(0x5A5A5A), Blend::Multiply);
  // Multiplying the picture by itself favours the bright parts: after the grey above, white keeps
  // about 0.35 but middle grey only about 0.09.
  soft.Draw(c.Scaled(w, h), {}, 1, 1, Blend::Multiply);
  soft.Blur(7);
  c.Draw(soft, {}, 4, glow, Blend::Screen);
  // Comes after the glow, so the brush marks lie over the light too. At a trace of 1 a fine and a
  // broad noise change the brightness by at most 6.5 percent.
  Repaint(c, 0, static_cast<float>(c.Height()), [&](float x, float y, Color p) {
    float stroke =
      1 + trace * (0.03f * (Noise(x * 0.09f + y * 0.06f, y * 0.16f - x * 0.07f) - 0.5f) + 0.1f * (Noise(x * 0.013f, y * 0.017f, 2) - 0.5f));
    return Color{p.r * stroke, p.g * stroke, p.b * stroke, 1};
  });
}

}
