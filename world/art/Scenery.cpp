#include "Scenery.h"

namespace World::Art::Scenery {

// ---- sky

void Cloud(Canvas& c, Random& dice, Vec2 at, float width, Color light, Color shade) {
  auto sheet = c.Group();
  int puffs = 16;
  std::vector<std::pair<Vec2, float>> balls;
  for (int i = 0; i < puffs; i++) {
    float u = i / (puffs - 1.f) * 2 - 1, tall = std::pow(1 - u * u, 0.7f);
    float r = width * (0.06f + 0.13f * tall) * dice.Range(0.75f, 1.25f);
    balls.push_back({at + Vec2{u * width * 0.46f, -tall * width * dice.Range(0.04f, 0.2f)}, r});
  }
  for (auto& [p, r] : balls) c.Fill(Ellipse(p, r, r * 0.92f), shade);
  c.Fill(Box(at.x - width * 0.5f, at.y - width * 0.05f, width, width * 0.1f, width * 0.05f), shade);
  // Light falls on the crowns from the upper left.
  for (auto& [p, r] : balls) {
    c.Fill(Ellipse(p + Vec2{-r * 0.1f, -r * 0.12f}, r * 0.9f, r * 0.84f),
      Brush::Round(p + Vec2{-r * 0.3f, -r * 0.4f}, r * 1.3f, {{0, light}, {0.62f, light}, {1, light.WithAlpha(0)}}), Blend::Inside);
  }
  c.Fill(Box(at.x - width, at.y - width * 0.06f, width * 2, width * 0.2f),
    Brush::Down(at.y - width * 0.06f, at.y + width * 0.06f, {{0, shade.WithAlpha(0)}, {1, shade}}), Blend::Inside);
}

void daySky(Canvas& c, uint64_t seed, float horizon, Color top, Color low) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, horizon, {{0, top}, {0.55f, Lerp(top, low, 0.5f)}, {1, low}}));
  for (int i = 0; i < 9; i++) {
    float far = i / 8.f, y = Lerp(horizon * 0.94f, horizon * 0.34f, far);
    Cloud(
      c, dice, {dice.Range(0.f, W), y}, Lerp(170.f, 520.f, far) * dice.Range(0.8f, 1.2f), Rgb(0xFFFFFF, 1), Lerp(low, Rgb(0xA9CDF2), 0.7f));
  }
}

void Stars(Canvas& c, Random& dice, int count, float low) {
  for (int i = 0; i < count; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, low)};
    float r = dice.Range(0.6f, 2.2f);
    c.Fill(Ellipse(p, r, r), Rgb(0xFFFFFF, dice.Range(0.3f, 1.f)));
    if (dice.Value() < 0.06f) Twinkle(c, p, r * 8, Rgb(0xFFFFFF, 0.9f));
  }
}

// ---- green

void foliage(Canvas& c, Random& dice, Vec2 at, float rx, float ry, Color color, int leaves) {
  for (int layer = 0; layer < 3; layer++) {
    Color tone = layer == 0 ? Tone(color, -0.34f) : layer == 1 ? color : Tone(color, 0.38f);
    for (int i = 0; i < leaves; i++) {
      float a = dice.Range(0.f, 2 * Engine::pi), r = std::sqrt(dice.Value());
      Vec2 p = at + Vec2{std::cos(a) * rx * r, std::sin(a) * ry * r};
      // Each lighter layer leaves out the lower right.
      if (layer && (p.x - at.x) / rx + (p.y - at.y) / ry > 0.9f - layer * 0.55f + dice.Range(-0.35f, 0.35f)) continue;
      float size = rx * dice.Range(0.035f, 0.085f) + 3;
      c.Fill(Ellipse(p, size, size * 0.62f, dice.Range(0.f, 180.f)), tone.WithAlpha(0.9f));
    }
  }
}

void tree(Canvas& c, Random& dice, Vec2 foot, float height, Color leaves) {
  Color bark = Rgb(0x7A5148);
  auto trunk = Closed({{foot.x - height * 0.05f, foot.y, true}, {foot.x - height * 0.025f, foot.y - height * 0.3f},
    {foot.x - height * 0.09f, foot.y - height * 0.6f, true}, {foot.x, foot.y - height * 0.4f},
    {foot.x + height * 0.1f, foot.y - height * 0.62f, true}, {foot.x + height * 0.03f, foot.y - height * 0.28f},
    {foot.x + height * 0.055f, foot.y, true}});
  c.Fill(trunk,
    Brush::Line(
      foot - Vec2{height * 0.05f, 0}, foot + Vec2{height * 0.06f, 0}, {{0, Tone(bark, 0.2f)}, {0.5f, bark}, {1, Tone(bark, -0.4f)}}));
  for (Vec2 o : {Vec2{-0.2f, -0.58f}, {0.2f, -0.6f}, {0, -0.78f}, {-0.04f, -0.55f}})
    foliage(c, dice, foot + o * height, height * 0.24f, height * 0.18f, leaves, 150);
}

// ---- town

void windows(
  Canvas& c, Random& dice, float x, float y, float w, float h, int columns, int rows, const std::vector<Color>& lit, float share) {
  for (int r = 0; r < rows; r++) {
    for (int k = 0; k < columns; k++) {
      if (dice.Value() > share) continue;
      float cw = w / columns, ch = h / rows;
      c.Fill(Box(x + k * cw + cw * 0.2f, y + r * ch + ch * 0.2f, cw * 0.6f, ch * 0.6f),
        lit[(size_t)dice.Range((int64_t)0, (int64_t)lit.size())].WithAlpha(dice.Range(0.5f, 1.f)));
    }
  }
}

void Skyline(Canvas& c, Random& dice, float ground, float tallest, Color color, bool night) {
  for (float x = -20; x < W;) {
    float w = dice.Range(50.f, 130.f), h = tallest * dice.Range(0.4f, 1.f);
    c.Fill(Box(x, ground - h, w, h + 4), Brush::Down(ground - h, ground, {{0, color}, {1, Tone(color, 0.25f)}}));
    if (night)
      windows(
        c, dice, x + 5, ground - h + 8, w - 10, h - 16, (int)(w / 13), (int)(h / 17), {Rgb(0xFFE3A0), Rgb(0xFFF6DA), Rgb(0xA8E4FF)}, 0.4f);
    else windows(c, dice, x + 5, ground - h + 8, w - 10, h - 16, (int)(w / 15), (int)(h / 19), {Rgb(0xFFFFFF, 0.5f)}, 0.6f);
    x += w + dice.Range(-6.f, 12.f);
  }
}

// ---- water

void waves(Canvas& c, Random& dice, float horizon, float shore, Color light, float strength) {
  for (int i = 0; i < 420; i++) {
    float t = dice.Value(), y = horizon + 4 + t * t * (shore - horizon), x = dice.Range(0.f, W), s = 5 + t * 46;
    c.Ink({{x - s, y}, {x, y - 1}, {x + s, y}}, 1 + t * 2.6f, light.WithAlpha(strength * dice.Range(0.3f, 1.f)));
  }
}

}
