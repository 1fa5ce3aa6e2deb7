#include "Brushwork.h"
#include "Scenery.h"
#include "Streets.h"

namespace World::Art::Scenery {

// After the rain, when the shops are still open.
void nightStreet(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  Eye eye{488, 700};
  heaven(c, 560, {Rgb(0x0C1240), Rgb(0x1D2468), Rgb(0x453C92), Rgb(0x8A58A8), Rgb(0xD98AA8)}, Rgb(0x8A74C8, 0.7f), {860, 90},
    Rgb(0xFFF0C8, 0.5f), seed);
  Stars(c, dice, 110, 300);
  c.Fill(Ellipse({860, 90}, 26, 26), Rgb(0xFFF8DC));
  Weather weather{Rgb(0x4E4A96), Rgb(0x5A4496), 46, 1};
  const std::vector<std::string> signs{"カフェ", "レコード", "花", "ラーメン", "本", "喫茶", "ケーキ", "楽器", "時計", "写真"};
  const std::vector<Color> cloths{Rgb(0xE8487C), Rgb(0x2FA8C8), Rgb(0xF0A030), Rgb(0x58B068), Rgb(0x8A62D8), tint};
  const uint32_t walls[]{0xC8B8C8, 0xB88C88, 0xD8CCB8, 0x98A0C0, 0xB8A098};
  constexpr float far = 58;
  std::vector<std::pair<House, float>> houses;
  for (float side : {-1.f, 1.f}) {
    float z = side < 0 ? 2.6f : 3.8f;
    for (int i = 0; z < far; i++) {
      float w = dice.Range(4.4f, 7.2f);
      houses.push_back({{z, w, dice.Range(6.4f, 12.5f), Rgb(walls[dice.Range(int64_t{0}, int64_t{5})]),
                          cloths[(size_t)(i * 2 + (side > 0)) % cloths.size()], signs[(size_t)(i * 2 + (side > 0)) % signs.size()]},
        side});
      z += w + (dice.Value() < 0.3f ? 0.9f : 0.05f);
    }
  }
  std::ranges::sort(houses, std::greater{}, [](auto& h) { return h.first.from; });
  Skyline(c, dice, 514, 96, Rgb(0x5A4A98), true);
  for (auto& [house, side] : houses) PaintHouse(c, dice, {eye, weather, side, 3.5f}, house);
  WetGround(c, eye, 3.5f, far, Rgb(0x4A4284), 0.62f);
  Side left{eye, weather, -1, 3.5f}, right{eye, weather, 1, 3.5f};
  PaintWires(c, right, 9, 11, 4, Rgb(0x4A4468));
  PaintArch(c, right, 20, "星見坂", Rgb(0xE0487C));
  PaintPasserBy(c, eye, weather, 0.5f, 17, Rgb(0xC8A078), Rgb(0xFF5F7A));
  PaintPasserBy(c, eye, weather, -0.6f, 16, Rgb(0x6A88B8), Rgb(0xFFD060));
  for (float z : {16.f, 12.f, 9.f, 6.5f}) PaintLamps(c, right, z, 5.4f, Rgb(0xFFD27A));
  PaintClutter(c, dice, left, 4.2f, 18);
  PaintClutter(c, dice, right, 4.6f, 18);
  Varnish(c, 0.5f);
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

// Sheets of music that the wind has taken.
static void flyingNotes(Canvas& c, Random& dice, Vec2 from, Vec2 to, int count, float size) {
  for (int i = 0; i < count; i++) {
    float t = (i + 0.5f) / count, s = size * Lerp(1.f, 0.34f, t);
    Vec2 at = Lerp(from, to, t) + Vec2{0, -70 * std::sin(t * Engine::pi)} + Vec2{dice.Range(-24.f, 24.f), dice.Range(-20.f, 20.f)};
    auto placed = c.Place(at, s, dice.Range(-60.f, 60.f));
    float curl = dice.Range(-0.5f, 0.5f);
    auto bent = c.Bend([curl](Vec2 p) { return Vec2{p.x * (1 - 0.2f * p.y), p.y * 0.7f + curl * p.x * p.x * 0.7f}; });
    c.Fill(
      Box(-0.7f, -1, 1.4f, 2, 0.02f), Brush::Line({-0.7f, -1}, {0.7f, 1}, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xFFFBF0)}, {1, Rgb(0xB9C8EE)}}));
    for (int k = 0; k < 5; k++) {
      c.Fill(Box(-0.56f, -0.8f + k * 0.36f, 1.12f, 0.035f), Rgb(0x6D7FB8, 0.8f));
      c.Fill(Ellipse({dice.Range(-0.4f, 0.4f), -0.74f + k * 0.36f}, 0.08f, 0.06f), Rgb(0x4A5A98));
    }
  }
}

// Grass below a crest, with what blooms in it.
static void hilltop(
  Canvas& c, Random& dice, const std::function<float(float)>& crest, const Greens& greens, const std::vector<Color>& flowers) {
  auto light = [&](float x, float y) {
    float below = y - crest(x), near = below / 160;
    float sun = 0.62f + 0.75f * (Noise(x * 0.006f, below * 0.03f, 3) - 0.5f) + 0.2f * Rise(26, 0, below) - 0.22f * Rise(0.3f, 1.1f, near);
    return Among(greens.tones, sun).WithAlpha(below < 0 ? 0.f : 1.f);
  };
  Repaint(c, 600, H, [&](float x, float y, Color p) {
    float there = Rise(-1, 2, y - crest(x));
    return there > 0 ? Lerp(p, light(x, std::max(y, crest(x))), there).WithAlpha(1) : p;
  });
  Meadow(c, dice, 660, H + 26, 40, 15000, [&](float x, float y) {
    Color p = light(x, y);
    return Lerp(p, greens.tones.back(), dice.Range(-0.14f, 0.2f)).WithAlpha(p.a * 0.9f);
  });
  Dabs dabs(c);
  for (int i = 0; i < 420; i++) {
    float t = std::sqrt(i / 420.f), x = dice.Range(0.f, W), y = Lerp(670.f, H + 10, t * t), size = 1.2f + 5 * t * t;
    // In patches, and not where somebody stands.
    if (y < crest(x) + 3 || Noise(x * 0.009f, y * 0.02f + 40) < 0.5f + 0.25f * Rise(420, 0, std::abs(x - W / 2))) continue;
    Color color = flowers[(size_t)i % flowers.size()];
    for (int k = 0; k < 5; k++)
      dabs.Leaf({x + size * 0.6f * std::cos(k * 1.26f), y + size * 0.4f * std::sin(k * 1.26f)}, size, size * 0.7f, k * 1.26f,
        Tone(color, k > 2 ? 0.4f : -0.06f));
    dabs.Dot({x, y}, size * 0.22f, Rgb(0xFFD95E));
  }
}

const std::vector<Color> summerGreens{Rgb(0x17553F), Rgb(0x24784A), Rgb(0x4AA552), Rgb(0x8CCF5C), Rgb(0xCFEE7E), Rgb(0xF4FBB8)};

// On the hill above the town, in summer.
void sky(Canvas& c, uint64_t seed) {
  Random dice(seed);
  constexpr float horizon = 664;
  heaven(c, horizon, {Rgb(0x1557C8), Rgb(0x2B7FE8), Rgb(0x63B2F8), Rgb(0xA9DDFC), Rgb(0xE6F7FA)}, Rgb(0xF4FAFF, 0.75f), {230, 20},
    Rgb(0xFFF4D0, 0.95f), seed);
  Color light = Rgb(0xFFFDF6), shade = Rgb(0x86A6E4);
  for (int i = 0; i < 9; i++)
    Cloud(c, dice, {dice.Range(0.f, W), horizon - 4 - i * 5.f}, dice.Range(150.f, 330.f), Rgb(0xF2FAFC), Rgb(0xB4D4F2), 0.24f);
  Cloud(c, dice, {1130, 650}, 1060, light, shade, 0.6f);
  Cloud(c, dice, {180, 640}, 640, light, Rgb(0x93B4EA), 0.42f);
  Cloud(c, dice, {560, 300}, 300, light, Rgb(0xA6C6F2), 0.2f);
  Cloud(c, dice, {1380, 236}, 380, light, Rgb(0xA0C0F0), 0.2f);
  sea(c, horizon, 810, {Rgb(0x3E9BDC), Rgb(0x1F7FC4), Rgb(0xFFFFFF, 0.9f), 300});
  // Far islands, and the town on its bay.
  auto ridge = [&](float left, float right, float tall, Color color, float shift) {
    Points area{{left, horizon + 5}};
    for (int i = 0; i <= 60; i++) {
      float u = i / 60.f;
      area.push_back(
        {Lerp(left, right, u), horizon + 3 - tall * std::sin(u * Engine::pi) * (0.35f + 1.1f * Noise(u * 5 + shift, shift, 3))});
    }
    area.push_back({right, horizon + 5});
    c.Fill(area, Brush::Down(horizon - tall, horizon + 4, {{0, color}, {1, Lerp(color, Rgb(0xDDF2FA), 0.55f)}}));
  };
  ridge(520, 940, 34, Rgb(0x8FB9E4), 3);
  ridge(-200, 470, 74, Rgb(0x6FA5D6), 8);
  flyingNotes(c, dice, {300, 560}, {900, 150}, 7, 34);
  hilltop(c, dice, [](float x) { return 742 - 46 * std::cos((x - 130) * 0.0024f) + 5 * std::sin(x * 0.02f); }, Greens{summerGreens},
    {Rgb(0xFFFFFF), Rgb(0xFFF3A8), Rgb(0xFFFFFF), Rgb(0xFFB6D0)});
  Varnish(c, 0.5f);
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

// Wooded land on the horizon; `air` lies before it.
static void headland(Canvas& c, Random& dice, Vec2 left, float width, float tall, const std::vector<Color>& tones, Color air) {
  auto top = [&](float u) {
    return left.y - tall * std::pow(std::max(0.f, std::sin(u * Engine::pi)), 0.6f) * (0.3f + 0.9f * Noise(u * 4 + left.x, 3, 3));
  };
  Points area{{left.x, left.y}};
  for (int i = 0; i <= 80; i++) area.push_back({left.x + width * i / 80, top(i / 80.f)});
  c.Fill(area, Tone(tones[0], -0.1f));
  Dabs dabs(c);
  int count = (int)(width * tall * 0.09f);
  for (int i = 0; i < count; i++) {
    float u = dice.Value(), high = top(u), down = i / (float)count;
    Vec2 p{left.x + width * u, Lerp(high, left.y - 3, down) + dice.Range(-3.f, 3.f)};
    if (p.y > left.y - 1) continue;
    float light = 0.95f - 0.7f * down + 1.1f * (Noise(p.x * 0.06f, p.y * 0.09f, 2) - 0.5f);
    dabs.Leaf(
      p, tall * dice.Range(0.05f, 0.12f), tall * 0.05f, dice.Range(-0.6f, 0.6f), Lerp(Among(tones, light), air, 0.2f + 0.4f * down));
  }
}

static void parasol(Canvas& c, Vec2 foot, float size, Color cloth) {
  auto placed = c.Place(foot, size, 9);
  auto dome = [](float around, float down) {
    float a = around * 2 * Engine::pi, r = std::sin(down * 1.35f);
    return Vec2{std::cos(a) * r, -1.72f - 0.62f * std::cos(down * 1.35f) + std::sin(a) * r * 0.13f};
  };
  c.Stroke(
    {{0, 0}, {0, -2.3f}}, 0.045f, Brush::Line({-0.03f, 0}, {0.03f, 0}, {{0, Rgb(0xB8B4D0)}, {0.6f, Rgb(0xFFFFFF)}, {1, Rgb(0xDCD8EC)}}));
  constexpr int panels = 10;
  for (int side = 0; side < 2; side++) {
    for (int i = 0; i < panels; i++) {
      float a = (i + 0.5f * side) / panels, b = a + 1.f / panels;
      bool front = std::sin((a + b) * Engine::pi) > 0;
      if (front != (side == 1)) continue;
      Points panel;
      for (int k = 0; k <= 8; k++) panel.push_back(dome(a, k / 8.f));
      Vec2 hem = (dome(a, 1) + dome(b, 1)) * 0.5f + Vec2{0, -0.05f};
      panel.push_back(hem);
      for (int k = 8; k >= 0; k--) panel.push_back(dome(b, k / 8.f));
      Color color = i % 2 ? Rgb(0xFFFDF4) : cloth;
      // The sun shines through where one looks up into it.
      float light = 0.5f + 0.5f * std::cos((a + b) * Engine::pi);
      color = front ? Tone(color, Lerp(-0.3f, 0.16f, light)) : Tone(Lerp(color, Rgb(0xFFD9A0), 0.3f), -0.2f);
      c.Fill(panel, Brush::Down(-2.4f, -1.7f, {{0, Tone(color, 0.25f)}, {0.5f, color}, {1, Tone(color, -0.1f)}}));
    }
  }
  c.Fill(Ellipse({0, -2.36f}, 0.035f, 0.06f), Rgb(0xFFFFFF));
}

// Where the waves run out. The sun stands behind the sea, so that all shadows come forward.
static void beach(Canvas& c, Random& dice) {
  auto shore = [](float x) {
    return 640 + 26 * std::sin(x * 0.0034f + 0.6f) + 11 * std::sin(x * 0.011f) + 22 * (Noise(x * 0.006f, 4, 2) - 0.5f);
  };
  Repaint(c, 540, H, [&](float x, float y, Color p) {
    float below = y - shore(x), near = Rise(600, H, y);
    float lace = Noise(x * 0.022f / (0.5f + near), y * 0.07f / (0.5f + near), 3), net = 1 - Rise(0, 0.07f, std::abs(lace - 0.5f));
    if (below < 0) {
      // Shallow water, then the last wave, standing and breaking.
      Color shallow = Lerp(Rgb(0x7FE6DC), Rgb(0xE9EFCB), Rise(-34, 0, below));
      p = Lerp(p, shallow, 0.75f * Rise(-95, -4, below));
      p = Lerp(p, Rgb(0xFFFFFF), net * 0.55f * Rise(-80, -6, below));
      float wave = below + 62 + 20 * (lace - 0.5f);
      p = Lerp(p, Rgb(0x1FA6BC), 0.55f * Rise(-9, -1, wave) * Rise(9, 0, wave));
      return Lerp(p, Rgb(0xFFFFFF), 0.95f * Rise(0, 4, wave) * Rise(18, 6, wave + 12 * (0.5f - lace)));
    }
    float wet = Rise(58, 26, below + 26 * (lace - 0.5f)), grain = Noise(x * 0.7f, y * 1.1f) - 0.5f;
    float dune = Noise(x * 0.0045f, y * 0.022f, 4) - 0.5f;
    Color sand = Among({Rgb(0xD9A98C), Rgb(0xF3D3A6), Rgb(0xFFEBC4), Rgb(0xFFF8E2)}, 0.62f + dune * 1.2f + grain * 0.16f);
    sand = Lerp(sand, Lerp(Rgb(0xC9AE9C), Rgb(0xA8DCEE), 0.55f + 0.5f * dune), wet * 0.86f);
    float foam = Rise(15, 5, below + 16 * (lace - 0.5f));
    sand = Lerp(sand, Rgb(0x9A8C94), 0.4f * Rise(21, 13, below + 16 * (lace - 0.5f)) * (1 - foam));
    return Lerp(sand, Rgb(0xFFFFFF), std::max(foam * (0.55f + 0.45f * net), 0.5f * net * Rise(40, 10, below)));
  });
  // Somebody has run into the water.
  for (int i = 0; i < 12; i++) {
    float t = i / 12.f, s = Lerp(1.f, 0.4f, t);
    Vec2 p{Lerp(1070.f, 880.f, t) + (i % 2 ? 15 : -15) * s, Lerp(826.f, 690.f, t)};
    c.Fill(Ellipse(p, 6.5f * s, 10 * s, -22), Rgb(0xB98A78, 0.5f));
    c.Fill(Ellipse(p + Vec2{1.5f, 2.5f} * s, 5 * s, 8 * s, -22), Rgb(0xE9C49C, 0.8f));
  }
  CastShadow(c, {1230, 810}, 250, 36, Rgb(0x8A74B8, 0.9f));
  // Under the parasol: a chair, a hat on it, a guitar.
  {
    auto placed = c.Place({1296, 786}, 1.06f);
    Color wood = Rgb(0xC98A5C), cloth = Rgb(0x3FA8D8);
    c.Stroke({{-70, 10}, {64, -118}}, 8, Tone(wood, -0.25f));
    c.Stroke({{-98, -44}, {52, 20}}, 8, Tone(wood, -0.25f));
    auto seat = Curve({{-100, -46}, {-52, -12}, {0, -36}, {66, -124}});
    auto far = Move(seat, {36, -16});
    for (int i = 0; i < 6; i++) {
      auto edge = [&](float t) { return Map(seat, [&](Vec2 p) { return p + Vec2{36, -16} * t; }); };
      auto a = edge(i / 6.f), b = edge((i + 1) / 6.f);
      std::ranges::reverse(b);
      Color stripe = i % 2 ? Rgb(0xFFFFFF) : cloth;
      c.Fill(Join(a, b), Brush::Line({-90, 0}, {90, -110}, {{0, stripe}, {0.45f, Tone(stripe, -0.32f)}, {1, Tone(stripe, -0.05f)}}));
    }
    c.Stroke({{-64, 22}, {76, -112}}, 8, wood);
    c.Stroke({{-92, -32}, {60, 34}}, 8, wood);
    c.Stroke({{66, -124}, {104, -142}}, 8, Tone(wood, 0.2f));
    auto hat = c.Place({92, -138}, 1, 24);
    c.Fill(Ellipse({0, 0}, 42, 13), Brush::Line({-42, 0}, {42, 0}, {{0, Rgb(0xD9A552)}, {1, Rgb(0xFFE9A8)}}));
    c.Fill(Closed({{-21, -2, true}, {-17, -24}, {0, -30}, {17, -24}, {21, -2, true}}),
      Brush::Line({-20, 0}, {20, 0}, {{0, Rgb(0xC9924A)}, {1, Rgb(0xFFE6A0)}}));
    c.Fill(quad({-21, -9}, {21, -9}, {22, -1}, {-22, -1}), Rgb(0xFF6F91));
  }
  parasol(c, {1196, 800}, 158, Rgb(0xFF6A6A));
}

void seaside(Canvas& c, uint64_t seed) {
  Random dice(seed);
  constexpr float horizon = 436;
  heaven(
    c, horizon, {Rgb(0x0F63D2), Rgb(0x2C93F0), Rgb(0x7CCBFA), Rgb(0xDDF5FA)}, Rgb(0xF6FBFF, 0.7f), {1150, -30}, Rgb(0xFFF6D2, 0.95f), seed);
  Vec2 from{0.55f, -0.8f};
  for (int i = 0; i < 9; i++)
    Cloud(c, dice, {dice.Range(0.f, W), horizon - i * 3.f}, dice.Range(130.f, 300.f), Rgb(0xF4FBFC), Rgb(0xB6D8F2), 0.22f, from);
  Cloud(c, dice, {290, 432}, 900, Rgb(0xFFFEF8), Rgb(0x86A8E6), 0.46f, from);
  Cloud(c, dice, {1330, 430}, 520, Rgb(0xFFFEF8), Rgb(0x9DBDEE), 0.34f, from);
  Cloud(c, dice, {860, 190}, 300, Rgb(0xFFFEF8), Rgb(0xA8C8F2), 0.18f, from);
  // A headland with its light, and what sails by.
  headland(c, dice, {1010, horizon + 3}, 560, 92, {Rgb(0x2F6E7A), Rgb(0x4F9A80), Rgb(0x9CCB8C), Rgb(0xDDEBB0)}, Rgb(0x9AD4EE));
  lighthouse(c, {1180, 362}, 84, Rgb(0), Rgb(0xF6F8FF));
  sea(c, horizon, 700, {Rgb(0x1B86D0), Rgb(0x2CC8CE), Rgb(0xFFFFFF, 0.95f), 1120, 0.55f, 0.9f});
  for (auto [x, y, s] : {std::tuple{620.f, 446.f, 15.f}, {700.f, 443.f, 9.f}, {392.f, 452.f, 22.f}}) {
    c.Fill(Closed({{x - s * 0.1f, y - s * 2.3f, true}, {x + s * 0.9f, y - s * 0.6f}, {x + s, y - s * 0.3f, true},
             {x - s * 0.1f, y - s * 0.3f, true}}),
      Rgb(0xFFFFFF));
    c.Fill(
      Closed({{x - s * 0.2f, y - s * 2, true}, {x - s * 0.2f, y - s * 0.3f, true}, {x - s * 0.8f, y - s * 0.3f, true}}), Rgb(0xFFD9C0));
    c.Fill(quad({x - s, y - s * 0.2f}, {x + s * 1.1f, y - s * 0.2f}, {x + s * 0.8f, y + s * 0.12f}, {x - s * 0.7f, y + s * 0.12f}),
      Rgb(0x2F4F88));
  }
  beach(c, dice);
  Varnish(c, 0.5f);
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

// A town of many roofs that lies between two heights, its near houses in front; the lamps go on in `lit`.
static void roofs(Canvas& c, Random& dice, float far, float near, Color back, Color front, Color rim, float lit, float side) {
  constexpr int rows = 7;
  for (int row = 0; row < rows; row++) {
    float t = row / (rows - 1.f), ground = Lerp(far, near, t * t), size = Lerp(9.f, 74.f, t * t);
    Color wall = Lerp(back, front, t);
    for (float x = -size; x < W + size;) {
      float w = size * dice.Range(0.8f, 2.1f), h = size * dice.Range(0.5f, 1.2f) * (dice.Value() < 0.09f ? 2.6f : 1);
      Color body = Lerp(wall, Tone(wall, 0.3f), dice.Range(0.f, 0.5f));
      c.Fill(Box(x, ground - h, w, h + size), Brush::Down(ground - h, ground + size, {{0, body}, {1, Lerp(body, back, 0.5f)}}));
      float edge = side < 0 ? x : x + w * 0.94f;
      c.Fill(Box(edge, ground - h, w * 0.06f, h + size), rim.WithAlpha(0.5f));
      if (dice.Value() < 0.55f) {
        float up = size * dice.Range(0.25f, 0.45f);
        c.Fill(
          quad({x - w * 0.06f, ground - h}, {x + w * 0.3f, ground - h - up}, {x + w * 0.7f, ground - h - up}, {x + w * 1.06f, ground - h}),
          Tone(body, -0.25f));
        c.Fill(quad({x + w * 0.3f, ground - h - up}, {x + w * 0.7f, ground - h - up}, {x + w * 0.71f, ground - h - up * 0.86f},
                 {x + w * 0.29f, ground - h - up * 0.86f}),
          rim);
      } else {
        c.Fill(Box(x - 1, ground - h - 1, w + 2, 1 + size * 0.04f), rim);
        if (dice.Value() < 0.4f)
          c.Fill(Box(x + w * dice.Range(0.1f, 0.6f), ground - h - size * 0.2f, size * 0.24f, size * 0.2f), Tone(body, -0.2f));
      }
      for (int k = 0; k < 6; k++) {
        if (dice.Value() > lit) continue;
        c.Fill(Box(x + w * (0.14f + 0.27f * (k % 3)), ground - h + size * (0.14f + 0.3f * (k / 3)), w * 0.15f, size * 0.15f),
          Rgb(0xFFE7A8, 0.95f));
      }
      x += w + size * dice.Range(0.02f, 0.3f);
    }
    c.Fill(Box(0, ground - size * 0.6f, W, size * 1.2f),
      Brush::Down(ground - size * 0.6f, ground + size * 0.6f, {{0, back.WithAlpha(0)}, {1, back.WithAlpha(0.4f * (1 - t))}}));
  }
}

// Concrete, long shadows of the fence, and what was left behind.
static void roofFloor(Canvas& c, Random& dice, float edge, float sun) {
  constexpr float horizon = 470;
  Repaint(c, edge, H, [&](float x, float y, Color) {
    float z = 300 / (y - horizon), u = (x - W / 2) * z * 0.0042f, near = Rise(edge, H, y);
    float stain = Noise(u * 1.5f, z * 3, 4) - 0.5f, grain = Noise(x * 0.8f, y * 0.9f) - 0.5f;
    auto seam = [&](float v) { return Rise(0.016f * z + 0.008f, 0, std::abs(v - std::round(v))); };
    Color p = Among({Rgb(0x6E5490), Rgb(0xB07C9A), Rgb(0xE8AC98), Rgb(0xFFD9A8)}, 0.56f + stain * 0.7f + grain * 0.1f - 0.2f * near);
    // Bars and posts between here and the sun.
    float lean = (x - sun) / (y - horizon + 40), bars = std::abs(std::fmod(std::abs(lean) * 9, 1.f) - 0.5f),
          posts = std::abs(std::fmod(std::abs(lean) * 1.5f, 1.f) - 0.5f);
    float shadow = std::max(0.75f * Rise(0.3f, 0.44f, bars) * Rise(0.75f, 0.15f, near), Rise(0.4f, 0.46f, posts));
    p = Lerp(p, Rgb(0x5E4A8C), 0.45f * shadow);
    p = Lerp(p, Rgb(0x5C4480), 0.55f * std::max(seam(u * 0.8f), seam(z * 1.7f)));
    float gleam = Rise(320, 0, std::abs(x - sun - (x - W / 2) * 0.1f)) * Rise(H, edge, y);
    return Lerp(p, Rgb(0xFFF0BE), 0.5f * gleam * (1 - shadow)).WithAlpha(1);
  });
  // The parapet and the fence on it.
  c.Fill(Box(0, edge - 26, W, 30), Brush::Down(edge - 26, edge + 4, {{0, Rgb(0xFFC9A0)}, {0.14f, Rgb(0xA5709A)}, {1, Rgb(0x6A4E8A)}}));
  Color metal = Rgb(0x4A3A74);
  for (float x = 8; x < W; x += 19) {
    float lit = Rise(420, 0, std::abs(x - sun));
    c.Stroke({{x, 322}, {x, edge - 24}}, 2.2f, Lerp(metal, Rgb(0xFF9A70), lit * 0.75f));
  }
  for (float x = -20; x < W + 60; x += 152) {
    c.Fill(Box(x - 5, 300, 10, edge - 318),
      Brush::Line({x - 5, 0}, {x + 5, 0},
        {{0, x > sun ? Rgb(0xFFC48E) : metal}, {0.35f, metal}, {0.8f, metal}, {1, x < sun ? Rgb(0xFFC48E) : metal}}));
    c.Fill(Ellipse({x, 300}, 8, 6), metal);
  }
  for (float y : {320.f, 452.f, edge - 34}) {
    c.Fill(Box(0, y - 4, W, 8), metal);
    c.Fill(Box(0, y - 4, W, 2),
      Brush::Line({0, 0}, {W, 0}, {{0, Rgb(0xFF9A80)}, {sun / W, Rgb(0xFFF0C0)}, {0.6f, Rgb(0xD9789A)}, {1, Rgb(0x8A5CA0)}}));
  }
}

// School is out: the sun goes down over the sea, behind the fence.
void rooftop(Canvas& c, uint64_t seed) {
  Random dice(seed);
  constexpr float horizon = 470, edge = 606;
  Vec2 sun{380, 400}, from{-0.85f, 0.1f};
  heaven(c, horizon, {Rgb(0x2E3F9C), Rgb(0x6A5CBE), Rgb(0xC874B4), Rgb(0xFF9A86), Rgb(0xFFC97E), Rgb(0xFFE9AE)}, Rgb(0xFFC0A8, 0.75f), sun,
    Rgb(0xFFE2A0, 1), seed);
  Stars(c, dice, 36, 120);
  for (int i = 0; i < 8; i++)
    Cloud(c, dice, {dice.Range(0.f, W), horizon - 14 - i * 8.f}, dice.Range(220.f, 420.f), Rgb(0xFFE9B8), Rgb(0xDA8296), 0.12f, from);
  Cloud(c, dice, {1130, 410}, 820, Rgb(0xFFE2B4), Rgb(0x8A5CA8), 0.44f, from);
  Cloud(c, dice, {90, 250}, 520, Rgb(0xFFD4B0), Rgb(0x8F62B0), 0.24f, {0.5f, 0.8f});
  Cloud(c, dice, {700, 190}, 360, Rgb(0xFFC8B4), Rgb(0x8C62B4), 0.16f, {-0.5f, 0.8f});
  c.Glow(sun, 420, 330, Rgb(0xFFE39A, 0.6f), Blend::Screen);
  c.Fill(Ellipse(sun, 34, 34), Rgb(0xFFFDEB));
  sea(c, horizon, 560, {Rgb(0xC77A94), Rgb(0x7A5AA0), Rgb(0xFFF0C0, 1), sun.x, 0.85f, 0.7f});
  roofs(c, dice, 506, 640, Rgb(0xC47E96), Rgb(0x52407E), Rgb(0xFFC892), 0.16f, -1);
  roofFloor(c, dice, edge, sun.x);
  Varnish(c, 0.55f);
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
