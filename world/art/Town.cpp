#include "Brushwork.h"
#include "Glyphs.h"
#include "Scenery.h"

#include <map>

namespace World::Art::Scenery {

namespace Chart {

// Where the story stops, from the middle of the map screen, as ../tables/StoryMap.txt has it; there one stands left of a stop's picture.
constexpr float shown = 1491.f / 1780;
const std::vector<Vec2> stops{{-420, -60}, {-60, -110}, {260, -50}};
Vec2 onPaper(Vec2 p) { return Vec2{W / 2, H / 2} + Vec2{p.x - 62, 62 - p.y} * shown; }

float coastAt(float x) {
  float cape = std::exp(-std::pow((x - 636) / 100, 2.f));
  return 356 + 22 * std::sin(x * 0.0062f + 0.9f) + 9 * std::sin(x * 0.021f) - 34 * cape;
}

// A map as somebody who loves the town would draw it for a visitor: one street, and whatever is worth a stop.
class Painter {
public:
  Painter(Canvas& c, bool isNight) : c(c), isNight(isNight) {}
  void Paint();

private:
  void Land();
  void Road();
  void Lane(const Knots& knots) {
    auto line = Curve(knots);
    c.Stroke(line, 25, Rgb(0xC9AE7C));
    c.Stroke(line, 20, Rgb(0xF6E4BE));
  }
  void Shade(Vec2 p, float wide) { c.Glow(p + Vec2{wide * 0.24f, 2}, wide * 0.86f, wide * 0.24f, Rgb(0x1E4A50, 0.55f)); }
  void Tree(Vec2 p, float size, const Greens& greens);
  void Roof(const Points& area, Color color);
  void Cottage(Vec2 p, float w, Color wall, Color roof, bool isGabled);
  void Shop(Vec2 p, float w, Color wall, Color roof, Glyph sign, Color color);
  void Window(Vec2 p, float size);
  void School(Vec2 p);
  void Wheel(Vec2 p, float r);
  void Stage(Vec2 p, float w);
  void Station(Vec2 p);
  void Boat(Vec2 p, float size, Color sail);
  void Pond(Vec2 p);
  void Fill();
  void Night();
  bool IsFree(Vec2 p, float room) const;
  void Put(float y, float x, float room, std::function<void()> paint) {
    taken.push_back({{x, y}, room});
    things.emplace(y, std::move(paint));
  }

  Canvas& c;
  bool isNight;
  Random dice{20};
  Points road;
  struct Lot {
    Vec2 at;
    float room;
  };
  std::vector<Lot> taken;
  std::multimap<float, std::function<void()>> things;         // by where they stand: nearer ones later
  std::vector<std::pair<Vec2, float>> lights;
  const Greens wood{{Rgb(0x1F6A5C), Rgb(0x3C9858), Rgb(0x7CC65A), Rgb(0xD4F090)}, 5},
    blossom{{Rgb(0xC0648E), Rgb(0xF08CB4), Rgb(0xFFBED4), Rgb(0xFFF0F5)}, 5};
};

void Painter::Land() {
  Repaint(c, 0, H, [](float x, float y, Color) {
    float coast = coastAt(x), off = coast - y;
    if (off > 0) {
      Color sea = Among({Rgb(0x8FF0E0), Rgb(0x46CFDA), Rgb(0x2AA6DE), Rgb(0x2C7FD0)}, std::min(1.f, off / 300));
      float wave = Noise(x * 0.016f, y * 0.1f, 4), foam = Rise(9, 3, off) + Rise(3, 1, std::abs(off - 20 - 6 * Noise(x * 0.03f, 2)));
      return Lerp(Lerp(sea, Rgb(0xFFFFFF), 0.26f * Rise(0.5f, 0.82f, wave)), Rgb(0xFFFFFF), std::min(1.f, 0.8f * foam));
    }
    float dry = Rise(13, 23, -off + 5 * Noise(x * 0.04f, y * 0.04f)), patch = Noise(x * 0.011f, y * 0.02f, 3),
          blade = Noise(x * 0.2f, y * 0.4f);
    Color grass = Among({Rgb(0x5DB45C), Rgb(0x86CE64), Rgb(0xB4E27A), Rgb(0xD6F08E)}, patch * 1.25f - 0.12f + 0.1f * (blade - 0.5f));
    return Lerp(Rgb(0xFFEBC0), grass, dry);
  });
}

void Painter::Road() {
  // Bent as the steps that the screen lays on it.
  Points feet;
  for (auto stop : stops) feet.push_back(onPaper(stop));
  road = Curve({{-40, feet[0].y - 22}, {feet[0].x * 0.5f, feet[0].y + 10}, {feet[0].x, feet[0].y}});
  for (size_t i = 1; i < feet.size(); i++) {
    Vec2 from = feet[i - 1], to = feet[i], middle = (from + to) * 0.5f + Vec2{0, 70 * shown};
    for (int k = 1; k <= 24; k++) {
      float t = k / 24.f;
      road.push_back(from * ((1 - t) * (1 - t)) + middle * (2 * t * (1 - t)) + to * (t * t));
    }
  }
  Vec2 last = feet.back();
  road = Join(road, Curve({{last.x, last.y}, {last.x + 170, last.y + 40}, {last.x + 330, last.y - 30}, {W + 40, last.y - 60}}));
  Lane({{At(road, 0.2f).x, At(road, 0.2f).y}, {290, 620}, {330, 700}, {300, 880}});
  Lane({{feet[1].x, feet[1].y}, {670, 480}, {660, 420}, {636, 366}});
  Lane({{feet[1].x + 60, feet[1].y + 20}, {760, 660}, {800, 760}, {770, 880}});
  Lane({{feet[2].x, feet[2].y}, {1010, 470}, {1100, 430}});
  c.Stroke(Move(road, {0, 5}), 60, Rgb(0x4E8A54, 0.5f));
  c.Stroke(road, 58, Rgb(0xC9A46C));
  c.Stroke(road, 50, Rgb(0xFFF0CF));
  float length = Length(road);
  for (float at = 0; at < length; at += 7) {
    Vec2 p = At(road, at / length) + Normal(road, at / length) * dice.Range(-21.f, 21.f);
    c.Fill(Ellipse(p, dice.Range(4.f, 8.f), 3, dice.Range(-12.f, 12.f)), Rgb(dice.Value() < 0.5f ? 0xF2D9A6 : 0xFFFAEA, 0.8f));
  }
  for (auto& p : feet) {
    c.Fill(Ellipse(p + Vec2{0, 4}, 62, 38), Rgb(0xB98E58));
    c.Fill(Ellipse(p, 62, 36), Rgb(0xFFF6E0));
    c.Outline(Ellipse(p, 50, 28), 4, Rgb(0xF4A67C));
    c.Fill(Ellipse(p, 34, 18), Rgb(0xFFE2B0));
  }
}

void Painter::Tree(Vec2 p, float size, const Greens& greens) {
  Shade(p, size);
  c.Fill(Box(p.x - size * 0.1f, p.y - size * 0.8f, size * 0.2f, size * 0.82f), Rgb(0x8A5C44));
  Crown(c, dice, p - Vec2{0, size * 1.3f}, size * 0.78f, size * 0.92f, greens, {-0.6f, -0.8f}, 0.8f);
}

void Painter::Roof(const Points& area, Color color) {
  auto corners = CornersOf(area);
  float top = corners.first.y, bottom = corners.last.y;
  c.Fill(area, Brush::Down(top, bottom, {{0, Tone(color, 0.28f)}, {1, Tone(color, -0.06f)}}));
  auto clip = c.Clip(area);
  for (float y = top + 5; y < bottom; y += 6)
    c.Stroke({{corners.first.x, y}, {corners.last.x, y}}, 1.2f, Tone(color, -0.3f).WithAlpha(0.55f));
}

void Painter::Window(Vec2 p, float size) {
  c.Fill(Box(p.x - size * 0.62f, p.y - size * 0.72f, size * 1.24f, size * 1.44f, 2), Rgb(0xFFFFFF));
  c.Fill(Box(p.x - size * 0.44f, p.y - size * 0.54f, size * 0.88f, size * 1.08f, 1),
    Brush::Down(p.y - size, p.y + size, {{0, Rgb(0x5A9AD0)}, {1, Rgb(0xB8E8F8)}}));
  lights.emplace_back(p, size);
}

void Painter::Cottage(Vec2 p, float w, Color wall, Color roof, bool isGabled) {
  float h = w * 0.56f, over = w * 0.57f, up = w * 0.46f;
  Shade(p, w);
  c.Fill(
    Box(p.x - w / 2, p.y - h, w, h), Brush::Line(p - Vec2{w / 2, 0}, p + Vec2{w / 2, 0}, {{0, Tone(wall, 0.3f)}, {1, Tone(wall, -0.12f)}}));
  if (isGabled) {
    Vec2 top = p - Vec2{0, h + up * 0.8f}, back{0, -up * 0.75f};
    c.Fill({p + Vec2{-w / 2, -h}, p + Vec2{w / 2, -h}, top}, Tone(wall, 0.1f));
    for (float side : {-1.f, 1.f}) {
      Vec2 eave = p + Vec2{side * over, -h + 4};
      Roof({top, eave, eave + back, top + back}, Tone(roof, side < 0 ? 0.16f : -0.16f));
      c.Stroke({top, eave}, 4, Tone(roof, 0.5f));
    }
    Window(top + Vec2{0, up * 0.5f}, w * 0.1f);
  } else {
    Roof({p + Vec2{-over, -h + 4}, p + Vec2{over, -h + 4}, p + Vec2{over * 0.86f, -h - up}, p + Vec2{-over * 0.86f, -h - up}}, roof);
    c.Stroke({p + Vec2{-over * 0.86f, -h - up}, p + Vec2{over * 0.86f, -h - up}}, 4, Tone(roof, 0.45f));
    c.Fill(Box(p.x + w * 0.2f, p.y - h - up - w * 0.14f, w * 0.13f, w * 0.26f, 2), Rgb(0xC98C70));
  }
  c.Fill(Box(p.x - w * 0.09f, p.y - h * 0.62f, w * 0.18f, h * 0.62f, w * 0.06f), Tone(roof, -0.35f));
  for (float side : {-0.3f, 0.3f}) {
    Window(p + Vec2{side * w, -h * 0.56f}, w * 0.11f);
    for (int k = -2; k <= 2; k++)
      c.Fill(Ellipse(p + Vec2{side * w + k * w * 0.04f, -h * 0.3f}, w * 0.03f, w * 0.03f), Rgb(k % 2 ? 0xFF8FB0 : 0x5CB060));
  }
}

// What it sells stands over its roof.
void Painter::Shop(Vec2 p, float w, Color wall, Color roof, Glyph sign, Color color) {
  Cottage(p, w, wall, roof, false);
  float h = w * 0.56f, high = h * 0.78f;
  for (int i = 0; i < 8; i++) {
    float x = p.x - w * 0.54f + i * w * 0.135f;
    c.Fill(
      {{x + w * 0.02f, p.y - high}, {x + w * 0.12f, p.y - high}, {x + w * 0.135f, p.y - high + h * 0.28f}, {x, p.y - high + h * 0.28f}},
      i % 2 ? Rgb(0xFFFFFF) : color);
    c.Fill(Ellipse({x + w * 0.0675f, p.y - high + h * 0.28f}, w * 0.0675f, w * 0.045f), i % 2 ? Rgb(0xF4ECF4) : Tone(color, -0.1f));
  }
  Vec2 at = p - Vec2{0, w * 1.18f};
  float r = w * 0.34f;
  c.Fill(Ellipse(at + Vec2{0, 4}, r, r), Rgb(0x3A3460, 0.3f));
  c.Fill(Ellipse(at, r, r), Rgb(0xFFFFFF));
  c.Outline(Ellipse(at, r, r), 4, color);
  int size = static_cast<int>(r * 1.5f);
  c.Draw(PaintSmallGlyph(size, sign, color), at - Vec2{size / 2.f, size / 2.f});
}

void Painter::School(Vec2 p) {
  constexpr float half = 92, high = 62;
  Shade(p, 190);
  c.Fill(Box(p.x - half, p.y - high, half * 2, high), Brush::Down(p.y - high, p.y, {{0, Rgb(0xFFF8E8)}, {1, Rgb(0xF2DCC0)}}));
  Roof({p + Vec2{-half - 6, -high + 3}, p + Vec2{half + 6, -high + 3}, p + Vec2{half - 8, -high - 30}, p + Vec2{-half + 8, -high - 30}},
    Rgb(0x4F90C8));
  for (float y : {-46.f, -20.f})
    for (int i = -4; i <= 4; i++)
      if (i) Window(p + Vec2{i * 20.f, y}, 8);
  c.Fill(Box(p.x - 19, p.y - high - 46, 38, high + 46), Rgb(0xFFFFFF));
  Roof({p + Vec2{-25, -high - 44}, p + Vec2{25, -high - 44}, p + Vec2{0, -high - 82}}, Rgb(0xE8685C));
  c.Fill(Ellipse(p - Vec2{0, high + 22}, 14, 14), Rgb(0xFFC94F));
  c.Fill(Ellipse(p - Vec2{0, high + 22}, 10.5f, 10.5f), Rgb(0xFFFFFF));
  c.Stroke({p - Vec2{0, high + 30}, p - Vec2{0, high + 22}, p - Vec2{-6, high + 19}}, 2, Rgb(0x4A4068));
  c.Fill(Box(p.x - 9, p.y - 26, 18, 26, 8), Rgb(0x8A5A4C));
}

void Painter::Wheel(Vec2 p, float r) {
  Vec2 hub = p - Vec2{0, r * 1.22f};
  Shade(p, r * 1.5f);
  for (float side : {-1.f, 1.f}) c.Stroke({hub, p + Vec2{side * r * 0.56f, 0}}, r * 0.09f, Rgb(0xF2F4FF));
  for (float ring : {1.f, 0.86f}) c.Outline(Ellipse(hub, r * ring, r * ring), r * 0.045f, Rgb(0xFFFFFF));
  for (int i = 0; i < 12; i++) {
    Vec2 way{std::cos(i * Engine::pi / 6), std::sin(i * Engine::pi / 6)}, rim = hub + way * r;
    c.Stroke({hub, rim}, r * 0.025f, Rgb(0xE4E8FF));
    constexpr uint32_t cabins[]{0xFF6F9C, 0xFFC43C, 0x4FC3E8, 0x8FD45C, 0xB98BF2, 0xFF9A4C};
    Color color = Rgb(cabins[i % 6]);
    c.Fill(Box(rim.x - r * 0.13f, rim.y - r * 0.02f, r * 0.26f, r * 0.24f, r * 0.08f), color);
    c.Fill(Box(rim.x - r * 0.09f, rim.y + r * 0.03f, r * 0.18f, r * 0.08f, r * 0.03f), Rgb(0xE8FAFF));
    lights.emplace_back(rim + Vec2{0, r * 0.07f}, r * 0.1f);
  }
  c.Fill(Star(hub, r * 0.2f, r * 0.1f, 5), Rgb(0xFFC43C));
}

// The open air stage at the end of the street.
void Painter::Stage(Vec2 p, float w) {
  Shade(p, w * 1.1f);
  for (int i = 4; i >= 0; i--) {
    float r = w * (0.34f + 0.045f * i);
    Points shell;
    for (int k = 0; k <= 24; k++)
      shell.push_back(p + Vec2{-std::cos(k * Engine::pi / 24) * r, -std::sin(k * Engine::pi / 24) * r * 1.12f - w * 0.08f});
    c.Fill(shell, i % 2 ? Rgb(0xFFFFFF) : Lerp(Rgb(0xFF8FB8), Rgb(0x9A8CF0), i / 4.f));
  }
  c.Glow(p - Vec2{0, w * 0.24f}, w * 0.26f, w * 0.24f, Rgb(0xFFF6C8, 0.9f));
  c.Fill(Box(p.x - w * 0.54f, p.y - w * 0.1f, w * 1.08f, w * 0.13f, 6),
    Brush::Down(p.y - w * 0.1f, p.y, {{0, Rgb(0xFFE9C8)}, {1, Rgb(0xD89A6C)}}));
  c.Fill(Star(p - Vec2{0, w * 0.62f}, w * 0.1f, w * 0.05f, 5), Rgb(0xFFC43C));
  for (int i = -3; i <= 3; i++) lights.emplace_back(p + Vec2{i * w * 0.14f, -w * 0.12f}, w * 0.05f);
}

void Painter::Station(Vec2 p) {
  c.Stroke({{-20, p.y + 12}, {p.x + 96, p.y + 12}}, 16, Rgb(0xA89A8C));
  for (float x = -10; x < p.x + 96; x += 12) c.Fill(Box(x, p.y + 5, 5, 15), Rgb(0x8A6A54));
  Cottage(p - Vec2{6, 12}, 92, Rgb(0xFFF4E2), Rgb(0xE8685C), true);
  // A train of two cars waits before it.
  for (int i = 0; i < 2; i++) {
    float x = p.x - 70 + i * 78;
    c.Fill(Box(x, p.y - 18, 74, 32, 9),
      Brush::Down(p.y - 18, p.y + 14, {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xFFFFFF)}, {0.52f, Rgb(0x2FB4C8)}, {1, Rgb(0x1F8FB0)}}));
    for (int k = 0; k < 4; k++) Window({x + 13 + k * 16.f, p.y - 7}, 7);
  }
}

void Painter::Boat(Vec2 p, float size, Color sail) {
  c.Fill(Ellipse(p + Vec2{0, size * 0.2f}, size * 0.9f, size * 0.14f), Rgb(0xFFFFFF, 0.6f));
  c.Fill(Closed({{p.x - size * 0.6f, p.y - size * 0.1f, true}, {p.x + size * 0.66f, p.y - size * 0.1f, true},
           {p.x + size * 0.36f, p.y + size * 0.2f}, {p.x - size * 0.4f, p.y + size * 0.2f}}),
    Rgb(0xB0684C));
  c.Fill(Curve({{p.x - size * 0.04f, p.y - size * 0.16f, true}, {p.x + size * 0.08f, p.y - size * 1.3f, true},
           {p.x + size * 0.6f, p.y - size * 0.5f}, {p.x + size * 0.56f, p.y - size * 0.16f, true}}),
    sail);
  c.Fill({{p.x - size * 0.1f, p.y - size * 0.16f}, {p.x - size * 0.02f, p.y - size * 1.1f}, {p.x - size * 0.52f, p.y - size * 0.16f}},
    Rgb(0xFFFFFF));
}

void Painter::Pond(Vec2 p) {
  c.Fill(Ellipse(p, 96, 42), Rgb(0xE8D8A8));
  c.Fill(Ellipse(p, 86, 35), Brush::Down(p.y - 35, p.y + 35, {{0, Rgb(0x4FB4DC)}, {1, Rgb(0xA8F0EC)}}));
  for (int i = 0; i < 5; i++) c.Fill(Ellipse(p + Vec2{i * 24.f - 50, i % 2 * 18.f - 8}, 12, 2), Rgb(0xFFFFFF, 0.7f));
}

bool Painter::IsFree(Vec2 p, float room) const {
  if (p.y < coastAt(p.x) + 34) return false;
  for (size_t i = 0; i < road.size(); i += 2)
    if (std::abs(road[i].x - p.x) < 36 + room && p.y > road[i].y - 34 && p.y < road[i].y + 34 + room * 1.5f) return false;
  return std::ranges::none_of(
    taken, [&](auto& lot) { return std::abs(lot.at.x - p.x) < lot.room + room && std::abs(lot.at.y - p.y) < (lot.room + room) * 0.62f; });
}

// Woods, and the houses of those who live there.
void Painter::Fill() {
  constexpr uint32_t roofs[]{0xE8705C, 0xF09A54, 0x4FA0C8, 0x5CB49C, 0xE07C9C, 0x9A84D8}, walls[]{0xFFF6E4, 0xFFEAD0, 0xF4F4FF, 0xFFE4DC};
  for (int i = 0; i < 900; i++) {
    Vec2 p{dice.Range(-10.f, W + 10), dice.Range(380.f, H + 40)};
    float kind = Noise(p.x * 0.009f + 3, p.y * 0.014f, 2);
    bool isHouse = kind > 0.46f && i % 3 == 0;
    float size = isHouse ? dice.Range(50.f, 62.f) : dice.Range(19.f, 29.f);
    if (!IsFree(p, isHouse ? size * 0.66f : size * 0.62f)) continue;
    if (isHouse) {
      Color wall = Rgb(walls[i / 3 % 4]), roof = Rgb(roofs[i / 3 % 6]);
      Put(p.y, p.x, size * 0.66f, [=, this] { Cottage(p, size, wall, roof, i % 2); });
    } else if (kind < 0.47f || i % 3 == 0) {
      Put(p.y, p.x, size * 0.5f, [=, this] { Tree(p, size, i % 7 == 0 ? blossom : wood); });
    }
  }
}

void Painter::Night() {
  Repaint(c, 0, H, [](float x, float y, Color p) {
    float light = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b, dusk = 0.06f * Noise(x * 0.005f, y * 0.008f, 2);
    return Color{
      0.01f + 0.1f * light + 0.22f * p.r + dusk, 0.03f + 0.12f * light + 0.25f * p.g + dusk, 0.16f + 0.16f * light + 0.34f * p.b + dusk, 1};
  });
  for (auto& [p, size] : lights) {
    c.Fill(Box(p.x - size * 0.44f, p.y - size * 0.54f, size * 0.88f, size * 1.08f, 1), Rgb(0xFFE9A0));
    c.Glow(p, size * 3.2f, size * 3.2f, Rgb(0xFFB85C, 0.55f), Blend::Screen);
  }
  float length = Length(road);
  for (float at = 30; at < length; at += 74)
    for (float side : {-30.f, 30.f}) {
      Vec2 p = At(road, at / length) + Normal(road, at / length) * side;
      c.Glow(p, 52, 40, Rgb(0xFFC870, 0.75f), Blend::Screen);
      c.Fill(Ellipse(p, 4.5f, 5.5f), Rgb(0xFFF8DC));
    }
}

void Painter::Paint() {
  Land();
  Road();
  for (auto& [p, size, color] :
    {std::tuple{Vec2{190, 300}, 44.f, 0xFF8FA8u}, {Vec2{470, 262}, 32.f, 0xFFD45Cu}, {Vec2{930, 270}, 40.f, 0x8FE0C8u},
      {Vec2{1240, 300}, 46.f, 0xFFA86Cu}, {Vec2{330, 150}, 26.f, 0xB8A0F0u}, {Vec2{1080, 140}, 28.f, 0xFF8FA8u}})
    Boat(p, size, Rgb(color));
  Vec2 pond{900, 744};
  Put(470, 96, 92, [this] { Station({96, 476}); });
  Put(700, 470, 112, [this] { School({480, 716}); });
  Put(pond.y - 36, pond.x, 104, [=, this] { Pond(pond); });
  for (int i = 0; i < 12; i++) {
    float a = (i + 0.5f) * Engine::pi / 6;
    Vec2 p = pond + Vec2{std::cos(a) * 128, std::sin(a) * 58 + 6};
    Put(p.y, p.x, 14, [=, this] { Tree(p, 27, blossom); });
  }
  Put(430, 1150, 84, [this] { Wheel({1150, 452}, 86); });
  Put(440, 830, 92, [this] { Stage({836, 452}, 176); });
  struct Sign {
    Vec2 at;
    float size;
    Glyph glyph;
    uint32_t color, roof;
  };
  for (auto& s : {Sign{{236, 458}, 78, Glyph::Cookie, 0xF08A3C, 0xC8704C}, {{516, 474}, 80, Glyph::Note, 0xF0588C, 0x7A86D8},
         {{200, 664}, 80, Glyph::Cake, 0xE8709C, 0x5CB49C}, {{702, 724}, 76, Glyph::Book, 0x4F8FD0, 0xE8705C},
         {{1060, 690}, 80, Glyph::Dress, 0xB070E0, 0x4FA0C8}, {{1330, 640}, 80, Glyph::Star, 0xF0A020, 0xE07C9C}})
    Put(s.at.y, s.at.x, s.size * 0.74f, [=, this] { Shop(s.at, s.size, Rgb(0xFFF6E4), Rgb(s.roof), s.glyph, Rgb(s.color)); });
  Fill();
  Vec2 cape{636, coastAt(636) + 40};
  auto beacon = [&] { lighthouse(c, cape, 118, isNight ? Lighthouse : Color{0, 0, 0, 1}, Rgb(isNight ? 0xC8C4EC : 0xFFFFFF)); };
  if (!isNight) beacon();
  for (auto& [y, paint] : things) paint();
  if (isNight) {
    Night();
    beacon();
  }
  Varnish(c, isNight ? 0.7f : 0.25f, 0.6f);
}

}

void town(Canvas& c, Color lamp) { Chart::Painter(c, lamp.r > 0).Paint(); }

}
