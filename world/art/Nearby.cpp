/*
 * Lays things in front of a picture: heads with light sticks, branches, lanterns, snow, rain,
 * drops or a table. Of picks one painter for a place and its weather, and the caller runs it on a
 * canvas of any size. Positions mostly follow the width and height while thicknesses and radii are
 * fixed units. Chance comes from the caller's dice, so one draw more or fewer changes all that is
 * drawn from them afterwards.
 */
#include "Nearby.h"

namespace World::Art::Nearby {

using Engine::Random;

void Crowd(Canvas& c, Random& dice, Color tint) {
  float w = c.Width(), h = c.Height();
  for (int row = 0; row < 2; row++) {
    // The second row stands lower, is darker and is painted over the first, so it seems nearer.
    float y = h * (row ? 1.04f : 0.985f);
    for (float x = -20; x < w + 40; x += dice.Range(52.f, 86.f)) {
      Color dark = Lerp(Rgb(0x1A1236), tint, row ? 0.06f : 0.16f);
      float lift = dice.Range(0.f, h * 0.04f), size = dice.Range(26.f, 36.f);
      Vec2 head{x, y - lift}, hand = head + Vec2{dice.Range(-26.f, 34.f), -dice.Range(46.f, 90.f)};
      c.Fill(Ellipse(head, size, size * 1.1f), dark);
      c.Stroke({head + Vec2{size * 0.8f, 30}, hand}, 15, dark);
      Color glow = dice.Value() < 0.7f ? Tone(tint, 0.35f) : Tone(Turn(tint, dice.Range(60.f, 300.f)), 0.3f);
      Vec2 tip = hand + Vec2{dice.Range(-12.f, 14.f), -58};
      c.Glow((hand + tip) * 0.5f, 36, 54, glow.WithAlpha(0.6f), Blend::Screen);
      // The white core is 5 wide on a stick of 11, which leaves 3 of colour on each side.
      c.Stroke({hand, tip}, 11, glow);
      c.Stroke({hand, tip}, 5, Rgb(0xFFFFFF));
    }
  }
}

void Blossoms(Canvas& c, Random& dice, Color) {
  float w = c.Width();
  for (int side : {0, 1}) {
    Vec2 from{side ? w + 20 : -20, side ? -20.f : 60.f}, to{side ? w * 0.62f : w * 0.3f, side ? 120.f : 30.f};
    c.Ink(Curve({{from.x, from.y}, {Lerp(from.x, to.x, 0.5f), from.y + 40}, {to.x, to.y}}), 17, Rgb(0x6A4148), 1, 0);
    // Blossoms scatter about the straight way from end to end, not along the bent branch; the
    // uneven range, 20 up but 64 down, lets them hang.
    for (int i = 0; i < 34; i++) {
      float t = dice.Value();
      Vec2 p = from + (to - from) * t + Vec2{dice.Range(-50.f, 50.f), dice.Range(-20.f, 64.f)};
      float size = dice.Range(11.f, 22.f);
      for (int k = 0; k < 5; k++) {
        // 1.2566 is a fifth of a full turn in radians, and 57.3 makes degrees of it for the
        // ellipse, so that each petal points away from the middle.
        float a = k * 1.2566f;
        c.Fill(Ellipse(p + Vec2{std::cos(a), std::sin(a)} * (size * 0.5f), size * 0.5f, size * 0.4f, a * 57.3f),
          i % 3 ? Rgb(0xFFC4DA) : Rgb(0xFFE4EE));
      }
      c.Fill(Ellipse(p, size * 0.16f, size * 0.16f), Rgb(0xE86A92));
    }
  }
}

void Lanterns(Canvas& c, Random&, Color) {
  float w = c.Width();
  // Each entry is a share of the width, then height and radius in units.
  for (auto [x, y, r] : {std::tuple{0.08f, 70.f, 64.f}, {0.95f, 130.f, 78.f}, {0.76f, 20.f, 44.f}}) {
    Vec2 p{x * w, y};
    c.Glow(p, r * 2, r * 2, Rgb(0xFFB05A, 0.5f), Blend::Screen);
    c.Fill(Ellipse(p, r, r * 1.16f), Brush::Round(p, r * 1.2f, {{0, Rgb(0xFFF2C0)}, {0.6f, Rgb(0xFF9A4A)}, {1, Rgb(0xD84A3A)}}));
    for (int i = -2; i <= 2; i++)
      c.Stroke(Curve({{p.x - r, p.y + i * r * 0.36f}, {p.x, p.y + i * r * 0.42f}, {p.x + r, p.y + i * r * 0.36f}}), 2, Rgb(0xB83A2A, 0.6f));
  }
}

void Snowflakes(Canvas& c, Random& dice, Color) {
  for (int i = 0; i < 60; i++) {
    Vec2 p{dice.Range(0.f, (float)c.Width()), dice.Range(0.f, (float)c.Height())};
    // The fourth power keeps most flakes small: 0.5 gives 3.25, and 1 would give 22. Above 12,
    // from about 0.84 on, they are fainter, like something too near to be sharp.
    float r = 2 + 20 * std::pow(dice.Value(), 4.f);
    c.Glow(p, r * 1.4f, r * 1.4f, Rgb(0xFFFFFF, r > 12 ? 0.6f : 0.95f));
  }
}

void Rain(Canvas& c, Random& dice, Color) {
  float w = c.Width(), h = c.Height();
  for (int i = 0; i < 190; i++) {
    // Streaks lean left by 0.16 of their length, up to 19 units, so they also start beyond the
    // right edge to fill that side.
    Vec2 p{dice.Range(0.f, w * 1.1f), dice.Range(-40.f, h)};
    float length = dice.Range(30.f, 120.f);
    c.Ink({p, p + Vec2{-length * 0.16f, length}}, dice.Range(1.4f, 3.4f), Rgb(0xE4ECFF, dice.Range(0.25f, 0.75f)), 0, 0.4f);
  }
}

void Spray(Canvas& c, Random& dice, Color) {
  float w = c.Width(), h = c.Height();
  for (int i = 0; i < 120; i++) {
    float a = dice.Range(-1.3f, 1.3f), far = dice.Range(0.1f, 1.f);
    // The angle counts from straight up and `far` is the way flown. The last term pulls drops down
    // again, by 90 at the end but by 22.5 halfway.
    Vec2 p{w / 2 + std::sin(a) * w * 0.55f * far, h * 0.94f - std::cos(a) * h * 0.34f * far + far * far * 90};
    float r = dice.Range(2.f, 11.f) * (1.2f - far * 0.6f);
    c.Fill(Ellipse(p, r, r * 1.2f),
      Brush::Round(p - Vec2{r * 0.3f, r * 0.4f}, r * 1.5f, {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xCFF4FF, 0.85f)}, {1, Rgb(0x6FC8F0, 0.5f)}}));
  }
  // Foam comes last, so it covers the foot of the spray.
  for (int i = 0; i < 3; i++)
    c.Ink(Curve({{-20, h * (0.93f + i * 0.03f)}, {w * 0.3f, h * (0.91f + i * 0.03f)}, {w * 0.7f, h * (0.95f + i * 0.02f)},
            {w + 20, h * (0.92f + i * 0.03f)}}),
      12, Rgb(0xFFFFFF, 0.8f), 0.5f, 0.5f);
}

void Table(Canvas& c, Random&, Color tint) {
  float w = c.Width(), h = c.Height();
  c.Fill({{-10, h * 0.9f}, {w + 10, h * 0.9f}, {w + 10, h}, {-10, h}}, Brush::Down(h * 0.9f, h, {{0, Rgb(0xF0C896)}, {1, Rgb(0xC08A58)}}));
  for (auto [x, size] : {std::pair{0.2f, 74.f}, {0.84f, 58.f}}) {
    Vec2 p{w * x, h * 0.9f};
    // Saucer, cup, drink and steam go from back to front; each covers part of the one before.
    c.Fill(Ellipse(p + Vec2{0, size * 0.34f}, size * 1.2f, size * 0.26f), Rgb(0xFFFFFF));
    c.Fill(Closed({{p.x - size * 0.7f, p.y - size * 0.5f, true}, {p.x + size * 0.7f, p.y - size * 0.5f, true},
             {p.x + size * 0.5f, p.y + size * 0.26f}, {p.x - size * 0.5f, p.y + size * 0.26f}}),
      Brush::Line({p.x - size, 0}, {p.x + size, 0}, {{0, Rgb(0xFFFFFF)}, {1, Tone(tint, 0.5f)}}));
    c.Fill(Ellipse(p - Vec2{0, size * 0.5f}, size * 0.7f, size * 0.18f), Rgb(0x8A5434));
    for (float k : {-0.2f, 0.16f})
      c.Ink(
        Curve({{p.x + k * size, p.y - size * 0.7f}, {p.x + (k + 0.16f) * size, p.y - size * 1.1f}, {p.x + k * size, p.y - size * 1.5f}}), 9,
        Rgb(0xFFFFFF, 0.5f));
  }
}

Painter Of(Place place, bool rains) {
  // Rain goes before the place: on a rainy stage there are streaks and no crowd.
  if (rains) return Rain;
  switch (place) {
    case Place::Stage: return Crowd;
    case Place::Park: return Blossoms;
    case Place::Festival: return Lanterns;
    case Place::Snow: return Snowflakes;
    case Place::Seaside: return Spray;
    case Place::Cafe: return Table;
    default: return nullptr;
  }
}

}
