#include "Scenery.h"

namespace World::Art::Scenery {

void nightStreet(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, 560, {{0, Rgb(0x141A4A)}, {0.6f, Rgb(0x3C3A8C)}, {1, Rgb(0x9A5FB0)}}));
  Stars(c, dice, 120, 300);
  c.Glow({1120, 130}, 190, 190, Rgb(0xFFF3C9, 0.5f), Blend::Screen);
  c.Fill(Ellipse({1120, 130}, 44, 44), Rgb(0xFFF8DC));
  Skyline(c, dice, 560, 330, Rgb(0x2C2C6C), true);
  // Shops along both sides run to the far end of the street.
  std::vector<std::string> signs{"カフェ", "レコード", "花", "ラーメン", "本", "喫茶", "ケーキ", "楽器"};
  std::vector<Color> neon{Rgb(0xFF6FA5), Rgb(0x59E0FF), Rgb(0xFFD35C), Rgb(0x9BFF9E), tint};
  Vec2 vanish{W / 2, 520};
  for (int side : {-1, 1}) {
    for (int i = 3; i >= 0; i--) {
      auto depth = [&](float k) { return std::pow(0.56f, k); };
      float a = depth(i), b = depth(i + 1);
      auto at = [&](float share, float x, float y) { return Vec2{vanish.x + side * x * share, vanish.y + y * share}; };
      float top = -620 - (i * 97 + side * 60) % 170;
      auto wall = quad(at(a, 760, top), at(b, 760, top), at(b, 760, 330), at(a, 760, 330));
      Color base = Lerp(Rgb(0x37306E), i % 2 ? Rgb(0x50407C) : Rgb(0x2E3A78), 0.6f);
      c.Fill(wall, Brush::Line(at(a, 760, 0), at(b, 760, 0), {{0, base}, {1, Tone(base, 0.2f)}}));
      auto onWall = [&](float u, float v) { return at(1 / Lerp(1 / a, 1 / b, u), 760, v); };
      for (int r = 0; r < 4; r++) {
        for (int k = 0; k < 3; k++) {
          float u = 0.12f + k * 0.29f, v = top + 50 + r * 92;
          if (v > -190) continue;
          c.Fill(quad(onWall(u, v), onWall(u + 0.18f, v), onWall(u + 0.18f, v + 56), onWall(u, v + 56)),
            dice.Value() < 0.6f ? Rgb(0xFFE2A0, 0.9f) : Rgb(0x20204C));
        }
      }
      // Shop window with warm light and an awning.
      Color sign = neon[(size_t)(i + (side > 0 ? 2 : 0)) % neon.size()];
      c.Fill(quad(onWall(0.08f, -60), onWall(0.92f, -60), onWall(0.92f, 290), onWall(0.08f, 290)),
        Brush::Line(onWall(0, 0), onWall(1, 0), {{0, Rgb(0xFFC978)}, {0.5f, Rgb(0xFFF1C4)}, {1, Rgb(0xFFB868)}}));
      for (float u : {0.3f, 0.55f, 0.8f}) c.Stroke({onWall(u, -60), onWall(u, 290)}, 6 * a, Rgb(0x5A3A3C));
      for (int k = 0; k < 8; k++) {
        float u = 0.06f + k * 0.11f;
        Vec2 out = Vec2{-side * 74.f, 52} * a;
        c.Fill(
          quad(onWall(u, -110), onWall(u + 0.11f, -110), onWall(u + 0.11f, -70) + out, onWall(u, -70) + out), k % 2 ? Rgb(0xFFF8EE) : sign);
      }
      // Sign that stands out into the street.
      Vec2 p = onWall(0.25f, -330);
      float s = a * 1.05f;
      auto board = Box(p.x - (side > 0 ? 96 * s : -6 * s), p.y, 90 * s, 190 * s, 14 * s);
      c.Glow(p + Vec2{-side * 50 * s, 95 * s}, 160 * s, 200 * s, sign.WithAlpha(0.5f), Blend::Screen);
      c.Fill(board, Tone(sign, -0.75f));
      c.Outline(board, 5 * s, Tone(sign, 0.4f));
      auto& word = signs[(size_t)(i * 2 + (side > 0)) % signs.size()];
      int letters = (int)word.size() / 3;
      for (int k = 0; k < letters; k++) {
        c.Text(word.substr(k * 3, 3), {p.x + (side > 0 ? -51 : 51) * s, p.y + (95 + (k - (letters - 1) / 2.f) * 42 + 15) * s},
          (letters == 1 ? 62 : 42) * s, Tone(sign, 0.7f));
      }
    }
  }
  // Wet road with the lights in it.
  c.Fill(quad({vanish.x - 60, 552}, {vanish.x + 60, 552}, {W + 420, H + 20}, {-420, H + 20}),
    Brush::Down(552, H, {{0, Rgb(0x6A4F9C)}, {0.4f, Rgb(0x3A3474)}, {1, Rgb(0x231F50)}}));
  {
    auto clip = c.Clip(quad({vanish.x - 60, 552}, {vanish.x + 60, 552}, {W + 420, H + 20}, {-420, H + 20}));
    for (int i = 0; i < 46; i++) {
      Vec2 p{dice.Range(0.f, W), dice.Range(600.f, H)};
      c.Glow(p, dice.Range(20.f, 70.f), dice.Range(40.f, 130.f), neon[(size_t)i % neon.size()].WithAlpha(0.26f), Blend::Screen);
    }
    for (int i = 0; i < 6; i++) {
      float t = std::pow(i / 6.f, 2.2f), u = std::pow((i + 0.5f) / 6, 2.2f);
      c.Fill(quad({vanish.x - 3 - t * 12, 552 + t * 300}, {vanish.x + 3 + t * 12, 552 + t * 300}, {vanish.x + 3 + u * 12, 552 + u * 300},
               {vanish.x - 3 - u * 12, 552 + u * 300}),
        Rgb(0xFFFFFF, 0.75f));
    }
  }
  // Strings of lamps across the street.
  for (int i = 0; i < 4; i++) {
    float y = 150 + i * 82, half = 700 * std::pow(0.62f, (float)i);
    auto wire = Curve({{vanish.x - half, y}, {vanish.x, y + 60 * std::pow(0.72f, (float)i)}, {vanish.x + half, y}});
    c.Stroke(wire, 1.6f, Rgb(0x1A1740));
    for (int k = 1; k < 14; k++) {
      Vec2 p = At(wire, k / 14.f);
      float r = 7 * std::pow(0.78f, (float)i);
      c.Glow(p, r * 4.5f, r * 4.5f, Rgb(0xFFD27A, 0.7f), Blend::Screen);
      c.Fill(Ellipse(p, r, r), Rgb(0xFFF6D4));
    }
  }
}

void station(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, 560, {{0, Rgb(0x5A74C8)}, {0.45f, Rgb(0xF2A6A0)}, {0.8f, Rgb(0xFFD79A)}, {1, Rgb(0xFFEFC2)}}));
  for (int i = 0; i < 7; i++) Cloud(c, dice, {dice.Range(0.f, W), 200 + i * 42.f}, dice.Range(220.f, 460.f), Rgb(0xFFE3C8), Rgb(0xE49AA8));
  c.Glow({1040, 470}, 420, 330, Rgb(0xFFF3C0, 0.9f), Blend::Screen);
  Skyline(c, dice, 560, 170, Rgb(0x9A6F9C), false);
  // The train on the left, seen along its side.
  auto along = [](float share, float y) { return Vec2{Lerp(-60.f, 640.f, share), Lerp(y, 520 + (y - 520) * 0.2f, share)}; };
  Color car = Rgb(0xF8F6F2);
  c.Fill(quad(along(0, 90), along(1, 90), along(1, 760), along(0, 760)), Brush::Line({0, 0}, {640, 0}, {{0, car}, {1, Rgb(0xD9C2C0)}}));
  c.Fill(quad(along(0, 505), along(1, 505), along(1, 585), along(0, 585)), tint);
  for (int i = 0; i < 7; i++) {
    float a = 1 - std::pow(0.74f, i + 0.12f), b = 1 - std::pow(0.74f, i + 0.82f);
    bool door = i % 3 == 1;
    auto pane = quad(along(a, 210), along(b, 210), along(b, door ? 740.f : 450.f), along(a, door ? 740.f : 450.f));
    if (door) {
      c.Fill(pane, Rgb(0xE3DCDC));
      c.Outline(pane, 3, Rgb(0x8F8594));
    }
    auto glass = quad(along(a + 0.01f, 225), along(b - 0.01f, 225), along(b - 0.01f, 440), along(a + 0.01f, 440));
    c.Fill(glass, Brush::Down(220, 440, {{0, Rgb(0xFFE9B8)}, {1, Rgb(0xF6B9A0)}}));
    c.Outline(glass, 4, Rgb(0x6D6478));
  }
  // Platform.
  c.Fill(quad({640, 560}, {W, 560}, {W, H}, {-40, H}), Brush::Down(560, H, {{0, Rgb(0xE8C9B4)}, {1, Rgb(0xB99AA0)}}));
  for (int i = 0; i < 12; i++) {
    float t = std::pow(i / 12.f, 1.9f), u = std::pow((i + 0.72f) / 12, 1.9f);
    auto p = [](float k, float x) { return Vec2{Lerp(690.f + x * 0.12f, 130.f + x, k), Lerp(562.f, H + 20, k)}; };
    c.Fill(quad(p(t, 0), p(t, 78), p(u, 78), p(u, 0)), Rgb(0xFFD23E));
  }
  c.Stroke({{652, 560}, {0, H}}, 9, Rgb(0xFFFFFF, 0.85f));
  // Roof, pillars, the board with the next train.
  c.Fill(quad({560, 0}, {W, 0}, {W, 130}, {720, 430}), Brush::Line({600, 0}, {W, 200}, {{0, Rgb(0x8E86A8)}, {1, Rgb(0x5E5880)}}));
  for (int i = 0; i < 6; i++) {
    float t = std::pow(0.68f, (float)i);
    c.Stroke({{720 + 900 * t, 430 - 420 * t}, {720 + 200 * t, 430 - 440 * t}}, 9 * t, Rgb(0x47426A));
  }
  for (int i = 0; i < 4; i++) {
    float t = std::pow(0.6f, (float)i), x = 720 + 560 * t;
    c.Fill(Box(x - 15 * t, 430 - 390 * t, 30 * t, 140 + 560 * t),
      Brush::Line({x - 15 * t, 0}, {x + 15 * t, 0}, {{0, Rgb(0xFFE9CF)}, {0.4f, Rgb(0xC7B5C4)}, {1, Rgb(0x7F7696)}}));
  }
  auto board = Box(880, 190, 330, 108, 10);
  c.Stroke({{930, 60}, {930, 190}}, 6, Rgb(0x47426A));
  c.Stroke({{1160, 60}, {1160, 190}}, 6, Rgb(0x47426A));
  c.Fill(board, Rgb(0xFDFDFD));
  c.Fill(Box(880, 258, 330, 22), tint);
  c.Text("星見ヶ丘", {1045, 244}, 42, Rgb(0x2E2A48));
  c.Text("ほしみがおか", {1045, 275}, 15, Rgb(0xFFFFFF), bold);
  c.Fill(Closed({{1180, 262, true}, {1200, 269, true}, {1180, 276, true}}), Rgb(0xFFFFFF));
  auto bench = [&](float x, float y, float s) {
    auto placed = c.Place({x, y}, s);
    for (float l : {-88.f, 88.f}) c.Stroke({{l, 0}, {l, 54}}, 8, Rgb(0x5A5474));
    c.Fill(Box(-110, -64, 220, 42, 12), Tone(tint, 0.1f));
    c.Fill(Box(-114, -10, 228, 20, 10), Tone(tint, -0.15f));
  };
  bench(1000, 764, 1.25f);
  c.Glow({1000, 500}, 700, 420, Rgb(0xFFE6A8, 0.4f), Blend::SoftLight);
}

void sky(Canvas& c, uint64_t seed) {
  daySky(c, seed, 900, Rgb(0x2F7FE6), Rgb(0xCDF2FF));
  Random dice(seed + 9);
  for (int i = 0; i < 7; i++) {
    auto arc = Ellipse({1000, 980}, 860 - i * 14.f, 760 - i * 14.f);
    c.Outline(arc, 15, Turn(Rgb(0xFF8A8A), i * 46.f).WithAlpha(0.17f));
  }
  Cloud(c, dice, {220, 800}, 820, Rgb(0xFFFFFF), Rgb(0xB9D8F6));
  Cloud(c, dice, {1250, 830}, 940, Rgb(0xFFFFFF), Rgb(0xB9D8F6));
  c.Glow({300, 60}, 620, 460, Rgb(0xFFFFE6, 0.6f), Blend::Screen);
  for (int i = 0; i < 6; i++) {
    Vec2 p{760 + i * 62.f + dice.Range(-20.f, 20.f), 250 + i * 26.f + dice.Range(-30.f, 30.f)};
    c.Ink(Curve({{p.x - 17, p.y - 6}, {p.x - 7, p.y - 10}, {p.x, p.y}}), 3, Rgb(0xFFFFFF, 0.95f), 0.2f, 1);
    c.Ink(Curve({{p.x, p.y}, {p.x + 7, p.y - 10}, {p.x + 17, p.y - 6}}), 3, Rgb(0xFFFFFF, 0.95f), 1, 0.2f);
  }
}

struct Season {
  Color leaves, hedge, nearGrass, farGrass, blade, light;
};
static const Season spring{Rgb(0xFFAFC8), Rgb(0x86C978), Rgb(0x6DB85A), Rgb(0xB5E08A), Rgb(0x5AA54C), Rgb(0xD6F0A0)},
  autumn{Rgb(0xF08A34), Rgb(0xD9A544), Rgb(0xB98A44), Rgb(0xEED58A), Rgb(0xA87A38), Rgb(0xFFE6A0)};

void park(Canvas& c, uint64_t seed, bool isAutumn) {
  auto& season = isAutumn ? autumn : spring;
  Random dice(seed);
  daySky(c, seed, 520, Rgb(0x6BB4F2), Rgb(0xEAF9FF));
  for (int i = 0; i < 12; i++) foliage(c, dice, {i * 136.f, 520}, 110, 58, season.hedge, 90);
  c.Fill(Box(0, 530, W, H), Brush::Down(530, H, {{0, season.farGrass}, {1, season.nearGrass}}));
  auto path = Closed(
    {{700, 532, true}, {770, 532, true}, {830, 620}, {1010, 740}, {1240, H + 20, true}, {330, H + 20, true}, {560, 720}, {690, 610}});
  c.Fill(path, Brush::Down(530, H, {{0, Rgb(0xFFF0D4)}, {1, Rgb(0xEBCFA8)}}));
  for (int i = 0; i < 500; i++) {
    float t = dice.Value(), y = 540 + t * t * 310, x = dice.Range(0.f, W), s = 3 + t * 9;
    c.Ink({{x, y}, {x + dice.Range(-4.f, 4.f), y - s * 2}}, s * 0.35f, (i % 3 ? season.blade : season.light).WithAlpha(0.7f), 1, 0);
  }
  struct Spot {
    float x, y, size;
  };
  for (auto t : {Spot{560, 560, 250}, {930, 562, 260}, {380, 600, 380}, {1120, 606, 400}, {90, 690, 680}, {1420, 700, 720}}) {
    c.Glow({t.x + t.size * 0.12f, t.y}, t.size * 0.42f, t.size * 0.06f, Rgb(0x2F6B3E, 0.45f));
    tree(c, dice, {t.x, t.y}, t.size, season.leaves);
  }
  auto placed = c.Place({1040, 690}, 1.15f);
  for (float l : {-78.f, 78.f}) c.Stroke({{l, -40}, {l, 40}}, 7, Rgb(0x4F6B74));
  for (float y : {-48.f, -30.f, 0.f}) c.Fill(Box(-100, y, 200, 13, 5), Brush::Down(y, y + 13, {{0, Rgb(0xE0A56C)}, {1, Rgb(0xB0744A)}}));
}

void seaside(Canvas& c, uint64_t seed) {
  Random dice(seed);
  daySky(c, seed, 470, Rgb(0x2B8BEA), Rgb(0xD8F7FF));
  c.Fill(Box(0, 466, W, 260), Brush::Down(466, 720, {{0, Rgb(0x1E7FC8)}, {0.4f, Rgb(0x27B2D6)}, {1, Rgb(0x9FF0E6)}}));
  for (int i = 0; i < 420; i++) {
    float t = dice.Value(), y = 470 + t * t * 220, x = dice.Range(0.f, W), s = 6 + t * 46;
    c.Ink({{x - s, y}, {x, y - 1}, {x + s, y}}, 1.2f + t * 3, Rgb(0xFFFFFF, 0.3f + 0.4f * dice.Value()));
  }
  c.Glow({980, 480}, 260, 130, Rgb(0xFFFFFF, 0.7f), Blend::Screen);
  Points shore;
  for (int i = 0; i <= 60; i++) shore.push_back({i * W / 60, 692 + 20 * std::sin(i * 0.34f) + 8 * std::sin(i * 0.9f)});
  c.Fill(Join(shore, {{W, H + 10}, {0, H + 10}}), Brush::Down(690, H, {{0, Rgb(0xE9CDA0)}, {0.15f, Rgb(0xFBE6BE)}, {1, Rgb(0xFFF3D6)}}));
  c.Stroke(Move(shore, {0, 2}), 13, Rgb(0xFFFFFF, 0.92f));
  c.Stroke(Move(shore, {0, -16}), 6, Rgb(0xFFFFFF, 0.55f));
  for (int i = 0; i < 260; i++) c.Fill(Ellipse({dice.Range(0.f, W), dice.Range(726.f, H)}, 2, 1.3f), Rgb(0xC99A66, 0.5f));
  auto placed = c.Place({1240, 760}, 1);
  c.Stroke({{0, 40}, {-34, -330}}, 10, Rgb(0xFFFFFF));
  for (int i = 0; i < 8; i++) {
    float a = -210 + i * 52.f, b = a + 52;
    c.Fill(Closed({{-36, -350, true}, {a - 30, -212 - std::abs(a + 4) * 0.0f, true}, {(a + b) / 2 - 30, -200}, {b - 30, -212, true}}),
      i % 2 ? Rgb(0xFFFFFF) : Rgb(0xFF7F7A));
  }
  c.Glow({20, 56}, 230, 26, Rgb(0x9B7A66, 0.5f));
}

void festival(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, 640, {{0, Rgb(0x10123E)}, {0.6f, Rgb(0x2F2A70)}, {1, Rgb(0x7A4A90)}}));
  Stars(c, dice, 130, 380);
  // Fireworks.
  struct Burst {
    Vec2 at;
    float size;
    Color color;
  };
  for (auto& b : {Burst{{350, 210}, 210, Rgb(0xFF86A8)}, {{1080, 180}, 240, Rgb(0xFFD77A)}, {{740, 330}, 150, Rgb(0x7FE4FF)},
         {{1330, 360}, 130, tint}, {{90, 390}, 120, Rgb(0xB6FF9E)}}) {
    c.Glow(b.at, b.size * 1.3f, b.size * 1.3f, b.color.WithAlpha(0.4f), Blend::Screen);
    for (int ring = 1; ring <= 3; ring++) {
      int rays = 14 + ring * 8;
      for (int i = 0; i < rays; i++) {
        float a = 2 * Engine::pi * (i + ring * 0.3f) / rays, r = b.size * ring / 3;
        Vec2 way{std::cos(a), std::sin(a)}, end = b.at + way * r + Vec2{0, r * 0.1f};
        c.Ink({b.at + way * (r * 0.6f), end}, 4.5f, Lerp(b.color, Rgb(0xFFFFFF), ring == 3 ? 0.1f : 0.5f).WithAlpha(0.9f), 0, 1);
        c.Fill(Ellipse(end, 3.6f, 3.6f), Rgb(0xFFFFFF, 0.95f));
      }
    }
  }
  for (int i = 0; i < 10; i++) foliage(c, dice, {i * 165.f, 560}, 130, 70, Rgb(0x2A2C62), 70);
  // Stalls with lanterns.
  std::vector<std::string> words{"りんご飴", "わたあめ", "たこ焼き", "金魚"};
  for (int i = 0; i < 4; i++) {
    float x = i < 2 ? -60 + i * 330.f : 850 + (i - 2) * 340.f;
    Color roof = i % 2 ? Rgb(0xF0524E) : Rgb(0x3E8FD8);
    c.Glow({x + 160, 640}, 260, 170, Rgb(0xFFC36E, 0.7f), Blend::Screen);
    c.Fill(Box(x + 14, 520, 292, 200), Brush::Down(520, 720, {{0, Rgb(0xFFD58C)}, {1, Rgb(0xC77A48)}}));
    for (int k = 0; k < 9; k++)
      c.Fill(quad({x + k * 36.f, 470}, {x + k * 36.f + 36, 470}, {x - 12 + k * 39.f + 39, 540}, {x - 12 + k * 39.f, 540}),
        k % 2 ? Rgb(0xFFFBF2) : roof);
    c.Text(words[i], {x + 160, 584}, 38, Rgb(0xFFFFFF), heavy, true, 5, Tone(roof, -0.4f));
    c.Fill(Box(x, 690, 320, 60, 4), roof);
  }
  for (int i = 0; i < 15; i++) {
    Vec2 p{30 + i * 103.f, 424 + 22 * std::sin(i * 0.7f)};
    c.Glow(p, 70, 76, Rgb(0xFF8A50, 0.65f), Blend::Screen);
    c.Fill(Ellipse(p, 23, 28), Brush::Round(p, 30, {{0, Rgb(0xFFF1BE)}, {1, Rgb(0xFF7A4C)}}));
    for (int k = -1; k <= 1; k++) c.Stroke({p + Vec2{-21, k * 10.f}, p + Vec2{21, k * 10.f}}, 1.4f, Rgb(0xB83E2C, 0.7f));
  }
  c.Fill(Box(0, 740, W, 120), Brush::Down(740, H, {{0, Rgb(0xB07A78)}, {1, Rgb(0x4C3A66)}}));
}

void snow(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, 560, {{0, Rgb(0x1E2E72)}, {0.55f, Rgb(0x5A78C4)}, {1, Rgb(0xCFE0FF)}}));
  Stars(c, dice, 90, 300);
  Skyline(c, dice, 560, 210, Rgb(0x4A63A8), true);
  c.Fill(Box(0, 552, W, H), Brush::Down(552, H, {{0, Rgb(0xDDE8FF)}, {1, Rgb(0xFFFFFF)}}));
  auto fir = [&](Vec2 foot, float h, bool lit) {
    for (int i = 0; i < 5; i++) {
      float top = foot.y - h + i * h * 0.15f, bottom = top + h * 0.36f, half = h * (0.1f + i * 0.052f);
      auto tier = Closed({{foot.x, top, true}, {foot.x + half * 0.5f, Lerp(top, bottom, 0.6f)}, {foot.x + half, bottom, true},
        {foot.x, bottom + h * 0.03f}, {foot.x - half, bottom, true}, {foot.x - half * 0.5f, Lerp(top, bottom, 0.6f)}});
      c.Fill(tier, Brush::Line({foot.x - half, 0}, {foot.x + half, 0}, {{0, Rgb(0x4F9A86)}, {1, Rgb(0x1F4E62)}}));
      c.Ink(Curve({{foot.x - half, bottom}, {foot.x - half * 0.5f, bottom - h * 0.02f}, {foot.x, bottom - h * 0.015f},
              {foot.x + half, bottom}}),
        h * 0.035f, Rgb(0xFFFFFF, 0.95f), 0.6f, 0.6f);
    }
    if (!lit) return;
    for (int i = 0; i < 60; i++) {
      float t = std::sqrt(dice.Value()), x = foot.x + dice.Range(-1.f, 1.f) * h * 0.28f * t;
      Vec2 p{x, foot.y - h + t * h * 0.94f};
      Color light = i % 3 == 0 ? tint : i % 3 == 1 ? Rgb(0xFFE08A) : Rgb(0x9FE8FF);
      c.Glow(p, 16, 16, light.WithAlpha(0.9f), Blend::Screen);
      c.Fill(Ellipse(p, 3.6f, 3.6f), Rgb(0xFFFFFF));
    }
    Twinkle(c, {foot.x, foot.y - h}, 60, Rgb(0xFFF2B0));
    c.Fill(Star({foot.x, foot.y - h}, 26, 12, 5), Rgb(0xFFE16E));
  };
  for (float x : {140.f, 330.f, 1180.f, 1370.f}) fir({x, 600}, 260, false);
  fir({W / 2 + 90, 690}, 600, true);
  fir({60, 740}, 480, false);
  fir({1460, 750}, 500, false);
  c.Glow({W / 2 + 90, 700}, 420, 60, Rgb(0xFFE6A8, 0.6f));
  for (int i = 0; i < 260; i++) {
    float r = dice.Range(1.5f, 6.5f);
    c.Glow({dice.Range(0.f, W), dice.Range(0.f, H)}, r * 1.6f, r * 1.6f, Rgb(0xFFFFFF, 0.95f));
  }
}

void rooftop(Canvas& c, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, 600, {{0, Rgb(0x4C5FC0)}, {0.4f, Rgb(0xC47FB6)}, {0.72f, Rgb(0xFFA98A)}, {1, Rgb(0xFFE3A6)}}));
  Stars(c, dice, 50, 190);
  for (int i = 0; i < 9; i++) Cloud(c, dice, {dice.Range(0.f, W), 180 + i * 40.f}, dice.Range(200.f, 520.f), Rgb(0xFFD9C4), Rgb(0xC97FA8));
  c.Glow({480, 520}, 480, 330, Rgb(0xFFF1B4, 0.95f), Blend::Screen);
  c.Fill(Ellipse({480, 520}, 50, 50), Rgb(0xFFFBE4));
  Skyline(c, dice, 610, 160, Rgb(0x7C5A94), true);
  c.Fill(Box(0, 604, W, H), Brush::Down(604, H, {{0, Rgb(0xE0A08E)}, {1, Rgb(0x9A6C90)}}));
  for (int i = 0; i < 10; i++) c.Stroke({{W / 2 + (i - 5) * 130.f, 604}, {W / 2 + (i - 5) * 330.f, H}}, 2, Rgb(0x7A4F78, 0.4f));
  Color metal = Rgb(0x5B4676);
  for (int i = 0; i < 61; i++) c.Stroke({{i * 25.f, 400}, {i * 25.f, 640}}, 3.4f, metal);
  for (int i = 0; i < 11; i++) c.Stroke({{i * 150.f, 380}, {i * 150.f, 652}}, 11, metal);
  for (float y : {396.f, 520.f, 636.f}) c.Stroke({{0, y}, {W, y}}, 8, metal);
  c.Glow({480, 560}, 760, 320, Rgb(0xFFD58A, 0.45f), Blend::SoftLight);
}

// The light of the cape: tower, gallery and lantern, standing on `foot`.
void lighthouse(Canvas& c, Vec2 foot, float height, Color lamp, Color stone) {
  bool isLit = lamp.r > 0;
  float w = height * 0.1f;
  auto at = [&](float x, float y) { return foot + Vec2{x * w, -y * height}; };
  Vec2 light = at(0, 0.88f);
  if (isLit) {
    c.Glow(light, height * 1.3f, height * 0.9f, lamp.WithAlpha(0.3f), Blend::Screen);
    for (float way : {82.f, -84.f}) Beam(c, light, way, height * 3.4f, 5.5f, lamp.WithAlpha(0.75f));
  }
  c.Fill(quad(at(-0.62f, 0.8f), at(0.62f, 0.8f), at(1, 0), at(-1, 0)),
    Brush::Line(at(-1, 0), at(1, 0), {{0, Tone(stone, 0.3f)}, {0.4f, stone}, {1, Tone(stone, -0.5f)}}));
  for (float y : {0.2f, 0.42f, 0.62f}) c.Fill(Box(at(-0.1f, y).x, at(0, y).y, w * 0.3f, height * 0.05f, 2), Rgb(0x0E1230));
  c.Fill(Box(at(-0.95f, 0.82f).x, at(0, 0.82f).y, w * 1.9f, height * 0.025f, 2), Tone(stone, -0.3f));
  c.Fill(quad(at(-0.5f, 0.95f), at(0.5f, 0.95f), at(0.5f, 0.82f), at(-0.5f, 0.82f)), isLit ? Tone(lamp, 0.6f) : Rgb(0x1B2148));
  for (float x : {-0.5f, -0.17f, 0.17f, 0.5f}) c.Stroke({at(x, 0.95f), at(x, 0.82f)}, w * 0.07f, Tone(stone, -0.5f));
  c.Fill(
    Closed({{at(-0.62f, 0.95f).x, at(0, 0.95f).y, true}, {at(0, 1.04f).x, at(0, 1.04f).y}, {at(0.62f, 0.95f).x, at(0, 0.95f).y, true}}),
    Tone(stone, -0.45f));
  if (!isLit) return;
  c.Glow(light, height * 0.2f, height * 0.2f, lamp.WithAlpha(0.95f), Blend::Add);
  Twinkle(c, light, height * 0.36f, Rgb(0xFFFFFF));
}

// From the sea wall of the town, at night.
void cape(Canvas& c, Color lamp, uint64_t seed) {
  Random dice(seed);
  bool isLit = lamp.r > 0;
  c.FillAll(Brush::Down(0, 480, {{0, Rgb(0x0B1038)}, {0.6f, Rgb(0x232C6E)}, {1, Rgb(0x5A5FA8)}}));
  Stars(c, dice, 230, 440);
  for (int i = 0; i < 5; i++)
    Cloud(c, dice, {dice.Range(0.f, W), 380 + i * 20.f}, dice.Range(260.f, 520.f), Rgb(0x4A5296, 0.8f), Rgb(0x343B7C));
  c.Fill(Box(0, 470, W, H), Brush::Down(470, 760, {{0, Rgb(0x39458E)}, {0.25f, Rgb(0x1B2560)}, {1, Rgb(0x0C1238)}}));
  waves(c, dice, 470, 740, Rgb(0xA8C0FF), 0.34f);
  // The town lies to the left, its lights in the water.
  for (int i = 0; i < 46; i++) {
    Vec2 p{dice.Range(0.f, 420.f), 466 - dice.Range(0.f, 46.f)};
    Color light = i % 4 ? Rgb(0xFFD890) : Rgb(0x9FE4FF);
    c.Glow(p, 10, 10, light.WithAlpha(0.8f), Blend::Screen);
    c.Fill(Ellipse(p, 1.8f, 1.8f), Rgb(0xFFFFFF));
    c.Glow({p.x, 496 + (466 - p.y)}, 5, 34, light.WithAlpha(0.28f), Blend::Screen);
  }
  auto rock = Closed({{860, 474, true}, {940, 440}, {1010, 424}, {1080, 372}, {1190, 360}, {1270, 372}, {1360, 340}, {W + 30, 330, true},
    {W + 30, 486, true}, {1100, 484}, {950, 480}});
  c.Fill(rock, Brush::Down(330, 486, {{0, Rgb(0x27305F)}, {1, Rgb(0x0D1233)}}));
  c.Ink({{940, 441}, {1010, 424}, {1080, 372}, {1190, 360}}, 3, Rgb(0x8C9AE0, 0.6f), 0.2f, 0.2f);
  lighthouse(c, {1100, 374}, 205, lamp, Rgb(0xC9CDE8));
  if (isLit) {
    for (int i = 0; i < 34; i++) {
      float y = 490 + i * 7.f;
      c.Glow({1100 + dice.Range(-10.f, 10.f) - i * 3.f, y}, 26 + i * 3.f, 3.4f, lamp.WithAlpha(0.5f - i * 0.012f), Blend::Screen);
    }
  }
  // The sea wall.
  c.Fill(quad({0, 716}, {W, 738}, {W, H}, {0, H}), Brush::Down(716, H, {{0, Rgb(0x6A6C9A)}, {0.12f, Rgb(0x4B4D7E)}, {1, Rgb(0x23254E)}}));
  c.Stroke({{0, 717}, {W, 739}}, 5, isLit ? Lerp(Rgb(0xA9ACD8), lamp, 0.5f) : Rgb(0x9598C8));
  for (int i = 0; i < 8; i++) c.Stroke({{i * 210.f + 60, 722.f + i * 3}, {i * 216.f + 20, H}}, 3, Rgb(0x1B1D40, 0.5f));
}

// The same wall on the day when the sea is gone. With a lamp the whole air is alight.
void fog(Canvas& c, Color lamp, uint64_t seed) {
  Random dice(seed);
  bool isLit = lamp.r > 0;
  Color far = isLit ? Lerp(lamp, Rgb(0xFFFFFF), 0.35f) : Rgb(0xE3EAF2), near = isLit ? Rgb(0x6A74B4) : Rgb(0xA9B6C8);
  c.FillAll(Brush::Down(0, H, {{0, Lerp(near, far, 0.55f)}, {0.55f, far}, {1, near}}));
  if (isLit) {
    Vec2 light{1080, 190};
    c.Glow(light, 1300, 760, Tone(lamp, 0.4f).WithAlpha(0.9f), Blend::Screen);
    for (int i = 0; i < 9; i++) c.Outline(Ellipse(light, 90 + i * 82.f, 84 + i * 74.f), 34, Rgb(0xFFFFFF, 0.12f - i * 0.01f));
    for (int i = 0; i < 13; i++) Beam(c, light, i * 27.7f, 1300, 6, Rgb(0xFFFFFF, 0.36f));
    c.Glow(light, 130, 130, Rgb(0xFFFFFF, 1), Blend::Screen);
  }
  // What is three steps away still has an edge, the next thing hardly.
  for (int i = 0; i < 4; i++) {
    float x = 1330 - i * 290.f, s = 1 - i * 0.2f, seen = 0.5f - i * 0.14f;
    Color dark = Lerp(far, isLit ? Rgb(0x3A3F7C) : Rgb(0x5C6A80), seen);
    c.Stroke({{x, 742}, {x, 742 - 300 * s}}, 13 * s, dark);
    c.Fill(Box(x - 30 * s, 742 - 330 * s, 60 * s, 34 * s, 8), dark);
  }
  for (int layer = 0; layer < 26; layer++) {
    Vec2 p{dice.Range(-100.f, W + 100), dice.Range(260.f, 800.f)};
    c.Glow(p, dice.Range(260.f, 620.f), dice.Range(24.f, 70.f), Lerp(far, Rgb(0xFFFFFF), 0.5f).WithAlpha(0.34f));
  }
  c.Fill(quad({0, 734}, {W, 752}, {W, H}, {0, H}), Brush::Down(734, H, {{0, Lerp(far, near, 0.7f)}, {1, Tone(near, -0.35f)}}));
  c.Stroke({{0, 735}, {W, 753}}, 4, Rgb(0xFFFFFF, 0.5f));
  for (int i = 0; i < 10; i++)
    c.Glow({dice.Range(0.f, W), 744}, dice.Range(200.f, 420.f), 22, Lerp(far, Rgb(0xFFFFFF), 0.4f).WithAlpha(0.5f));
}

}
