#include "Head.h"

#include "Figure.h"

namespace World::Art {

namespace {

constexpr Vec2 eyeAt{46.5f, 26};
const Knots faceLeft = {{-92, -34}, {-94, 6}, {-91, 36}, {-80, 66}, {-57, 94}, {-29, 114}, {-11, 122}, {0, 123.5f}};

// Chin and cheeks: slender faces are longer below and narrower at the jaw.
Points jawLine(float slender) {
  Knots knots = faceLeft;
  for (size_t i = 2; i < knots.size(); i++) {
    float low = (knots[i].y - 20) / 100;
    knots[i].x *= 1 - slender * 0.05f * low;
    knots[i].y += slender * 4 * low;
  }
  return Curve(knots);
}

Points faceArea(float slender) {
  auto left = jawLine(slender);
  auto below = Join(left, Mirror(left));
  return Join(below, Curve({{92, -34}, {86, -90}, {50, -124}, {0, -132}, {-50, -124}, {-86, -90}, {-92, -34}}));
}

// What a mood does to the eyes and brows.
struct Feeling {
  float open, browLift, browTilt, blush, irisSize = 1;
};

Feeling feelingOf(Mood mood) {
  switch (mood) {
    case Mood::Calm: return {0.93f, 1, 2, 0.35f};
    case Mood::Smile: return {0.97f, 3, 3, 0.5f};
    case Mood::Laugh: return {0, 8, 4, 0.75f};
    case Mood::Shy: return {0.8f, 2, 7, 1};
    case Mood::Angry: return {0.84f, -7, -9, 0.45f};
    case Mood::Sad: return {0.78f, 0, 10, 0.3f};
    case Mood::Surprised: return {1.1f, 11, 2, 0.35f, 0.86f};
    case Mood::Wink: return {0.98f, 5, 3, 0.6f};
    case Mood::Sing: return {0.92f, 6, 4, 0.55f};
  }
  return {1, 0, 0, 0};
}

}

void Head::prepare() {
  float turn = pose.turn * Engine::pi / 180;
  sinTurn = std::sin(turn), cosTurn = std::cos(turn), sinNod = std::sin(pose.nod * Engine::pi / 180);
  hairLine = Lerp(Tone(look.hair, -0.66f), Rgb(0x553048), 0.5f), hairShade = Tone(look.hair, -0.2f), hairDeep = Tone(look.hair, -0.38f);
  hairLight = Tone(look.hair, 0.62f);
  skinLine = Lerp(Tone(look.skin, -0.8f), Rgb(0x8A3B33), 0.65f);
  skinShade = Lerp(Tone(look.skin, -0.13f), Rgb(0xF2A99C), 0.4f);
}

namespace {

// The hair lies close to the skull.
Vec2 low(Vec2 p) { return p.y < -40 ? Vec2{p.x, -40 + (p.y + 40) * 0.89f} : p; }

}

// A head turned by a few degrees: points slide by their depth, which is what makes a drawn face look round.
Vec2 Head::turned(Vec2 p, float depth) const { return {p.x * cosTurn + depth * sinTurn, p.y + (depth - 40) * sinNod}; }

Vec2 Head::onFace(Vec2 p) const {
  float x = p.x / 112, low = std::max(0.f, p.y - 40) / 84;
  return turned(p, 78 * std::sqrt(std::max(0.f, 1 - x * x)) - 14 * low * low);
}

Vec2 Head::onHair(Vec2 p) const {
  p = low(p);
  float x = p.x / 124, y = (p.y + 20) / 170;
  float round = 1 - x * x - (y < 0 ? y * y : 0);
  return turned(p, 98 * std::sqrt(std::max(0.f, round)));
}

Vec2 Head::behind(Vec2 p) const { return turned(low(p), -30); }

Brush Head::hairBrush(float top, float bottom) const {
  return Brush::Down(top, bottom, {{0, Tone(look.hair, -0.1f)}, {0.3f, look.hair}, {0.62f, look.hair}, {1, look.hairTip}});
}

namespace {

// From a to b, bent to one side and waving about its way.
Points edge(Vec2 a, Vec2 b, float bend, float wave) {
  Vec2 way = b - a;
  float length = way.Length();
  Vec2 side = Vec2{-way.y, way.x} / std::max(length, 1.f);
  Points out;
  for (int i = 0; i <= 20; i++) {
    float t = i / 20.f;
    out.push_back(a + way * t + side * (bend * length * t * (1 - t) + wave * std::sin(t * 3 * Engine::pi) * std::min(1.f, t * 3)));
  }
  return out;
}

}

void Head::paintMass(const Mass& mass, const std::function<Vec2(Vec2)>& place, const Brush& brush, float depth) {
  c.Fill(mass.area, brush);
  auto& tufts = mass.tufts;
  auto gapAfter = [&](size_t i) { return i + 1 < tufts.size() ? tufts[i + 1].gap : mass.end; };
  auto flow = [&](Vec2 gap, float reach) {
    Vec2 w = mass.whorl;
    auto line = Curve(
      {{gap.x, gap.y}, {Lerp(gap.x, w.x, 0.1f), Lerp(gap.y, w.y, 0.33f)}, {Lerp(gap.x, w.x, 0.4f), Lerp(gap.y, w.y, 0.72f)}, {w.x, w.y}});
    return Part(line, 0, reach);
  };
  auto clip = c.Clip(mass.area);
  for (size_t i = 0; i < tufts.size(); i++) {
    auto& t = tufts[i];
    Vec2 next = gapAfter(i);
    float width = std::clamp(std::abs(next.x - t.gap.x) * 0.3f, 5.f, 20.f) * (t.blunt > 0 ? 0.5f : 1);
    // Light comes from the upper left: each tuft is dark along its right side, up into the gap and beyond.
    auto right = edge(next, t.tip + Vec2{t.blunt / 2, 0}, t.hook * 0.5f, t.wave);
    auto spine = Join(Points(right.rbegin(), right.rend()), flow(next, i + 1 < tufts.size() ? mass.reach : 0.25f));
    auto shade =
      Ribbon(spine, [&](float u) { return width * (u < 0.3f ? std::sin(Engine::pi / 2 * u / 0.3f) : std::pow((1 - u) / 0.7f, 1.4f)); });
    c.Fill(Map(shade, place), hairShade.WithAlpha(0.8f * depth));
  }
  for (size_t i = 0; i < tufts.size(); i++) {
    auto& t = tufts[i];
    Vec2 next = gapAfter(i);
    // Single hairs between the tufts, some lit, some dark.
    for (int k = 0; k < 4; k++) {
      float u = 0.14f + k * 0.22f, sink = 1 - std::abs(u - 0.5f) * 2;
      Vec2 from{Lerp(t.gap.x, next.x, u), Lerp(Lerp(t.gap.y, next.y, u), t.tip.y, sink * (0.25f + 0.2f * ((i + k) % 3)))};
      float reach = mass.reach * (0.55f + 0.2f * ((i * 3 + k * 5) % 4));
      c.Ink(
        Map(flow(from, std::min(0.9f, reach)), place), 1.3f, k % 2 ? hairLight.WithAlpha(0.5f * depth) : hairDeep.WithAlpha(0.45f * depth));
    }
    if (i > 0) c.Ink(Map(flow(t.gap, mass.reach * 0.9f), place), 2.5f, hairLine, 0.9f, 0);
  }
}

void Head::paintLock(const Lock& lock) {
  c.Fill(lock.area, hairBrush());
  {
    auto clip = c.Clip(lock.area);
    auto shade = Ribbon(lock.line, [&](float t) { return lock.width * 0.24f * std::sin(Engine::pi * std::clamp(t * 1.1f, 0.f, 1.f)); });
    c.Fill(Move(shade, {lock.width * 0.3f, 2}), hairShade.WithAlpha(0.85f));
    c.Ink(Move(Part(lock.line, 0.1f, 0.8f), {-lock.width * 0.14f, 0}), 1.6f, hairDeep.WithAlpha(0.5f));
  }
  size_t half = lock.area.size() / 2;
  Points left(lock.area.begin(), lock.area.begin() + half), right(lock.area.begin() + half, lock.area.end());
  c.Ink(left, 2.6f, hairLine, 0.3f, 0.5f);
  c.Ink(right, 2.6f, hairLine, 0.5f, 0.3f);
}

Head::Mass Head::fringe() const {
  Mass m;
  switch (look.bangs) {
    case Bangs::Soft:
      m.tufts = {{{-109, 0}, {-97, 50}, 0.5f}, {{-86, -2}, {-72, 8}, 0.7f}, {{-58, -34}, {-34, -12}, 0.8f}, {{-26, -44}, {2, 10}, 0.9f},
        {{16, -48}, {30, -16}, -0.3f}, {{40, -42}, {62, -9}, -0.7f}, {{80, -18}, {96, 52}, -0.6f}};
      m.whorl = {-10, -150};
      break;
    case Bangs::Straight:
      m.tufts = {{{-109, 4}, {-97, 42}, 0.25f, 9}, {{-85, -10}, {-66, -9}, 0.15f, 26}, {{-47, -22}, {-24, -9}, 0.12f, 34},
        {{-2, -26}, {20, -8}, -0.1f, 32}, {{42, -22}, {64, -9}, -0.15f, 32}, {{84, -10}, {97, 42}, -0.25f, 9}};
      m.reach = 0.4f;
      break;
    case Bangs::Parted:
      m.tufts = {{{-109, 6}, {-98, 62}, 0.4f}, {{-87, 8}, {-80, 26}, 0.5f}, {{-70, -14}, {-44, -14}, 0.6f}, {{4, -84}, {50, -16}, -0.7f},
        {{72, -14}, {80, 24}, -0.5f}, {{86, 8}, {98, 64}, -0.4f}};
      m.whorl = {4, -152};
      break;
    case Bangs::Swept:
      m.tufts = {{{-109, 2}, {-100, 52}, -0.3f}, {{-88, -4}, {-78, 16}, -0.6f}, {{-66, -28}, {-58, -6}, -0.8f},
        {{-42, -44}, {-30, -10}, -0.9f}, {{-10, -56}, {8, -20}, -1}, {{52, -84}, {84, 6}, -0.6f}, {{90, 0}, {99, 58}, -0.4f}};
      m.whorl = {50, -148};
      break;
    case Bangs::Curtain:
      m.tufts = {{{-110, 20}, {-101, 98}, 0.5f}, {{-92, 36}, {-76, 14}, 0.7f}, {{0, -88}, {78, 16}, -0.6f}, {{92, 36}, {102, 98}, -0.5f}};
      m.whorl = {0, -154};
      break;
    case Bangs::Wild:
      m.tufts = {{{-110, -4}, {-114, 44}, 0.9f}, {{-90, -6}, {-84, 14}, 0.9f}, {{-66, -32}, {-50, -8}, 0.9f}, {{-34, -46}, {-4, 14}, 1},
        {{8, -46}, {20, -14}, 0.7f}, {{26, -50}, {62, -8}, 0.9f}, {{72, -24}, {92, 16}, 0.9f}, {{95, 2}, {116, 42}, 0.6f}};
      m.whorl = {-18, -150};
      break;
  }
  m.end = {109, 4};
  m.crown = Curve({{109, 4}, {114, -40}, {92, -112}, {46, -152}, {0, -163}, {-46, -152}, {-92, -112}, {-114, -40}, {-109, 4}});
  return m;
}

namespace {

Points outlineOf(const Points& crown, const auto& tufts, Vec2 end) {
  Points out = crown;
  for (size_t i = 0; i < tufts.size(); i++) {
    auto& t = tufts[i];
    Vec2 next = i + 1 < tufts.size() ? tufts[i + 1].gap : end, half{t.blunt / 2, 0};
    out = Join(out, edge(t.gap, t.tip - half, t.hook * 0.5f, t.wave));
    auto back = edge(next, t.tip + half, t.hook * 0.5f, t.wave);
    out = Join(out, Points(back.rbegin(), back.rend()));
  }
  return out;
}

}

std::vector<Head::Lock> Head::sideLocks() const {
  std::vector<Lock> locks;
  if (look.sideLock <= 0) return locks;
  float length = look.sideLock, wave = look.hairWave;
  for (int side : {-1, 1}) {
    for (int i = 0; i < 2; i++) {
      float end = 40 + (i ? 66 : 116) * length, x = i ? 92 : 103;
      auto line = Curve({{side * (x - 4), -40}, {side * (x + 1), 8}, {side * (x + 2 + wave * 12), 8 + (end - 8) * 0.4f},
        {side * (x - 7 - wave * 8), 8 + (end - 8) * 0.75f}, {side * (x - 22 + i * 4 + wave * 8), end}});
      Lock lock{line, i ? 24.f : 34.f, {}};
      auto place = [this](Vec2 p) { return turned(p, 34); };
      lock.area = Map(Leaf(line, lock.width, 0.8f, 0.35f), place);
      lock.line = Map(line, place);
      locks.push_back(std::move(lock));
    }
  }
  return locks;
}

void Head::PaintBehind() {
  auto placed = c.Place({}, 1, pose.tilt);
  auto sheet = c.Group();
  auto place = [this](Vec2 p) { return behind(p); };
  if (look.hairdo == Hairdo::TwinTails) {
    for (int side : {-1, 1}) paintTail({side * 100.f, -90}, side, 330 * look.hairLength, 92, 1);
  } else if (look.hairdo == Hairdo::Ponytail) {
    paintTail({30, -120}, 1, 360 * look.hairLength, 110, 1.15f);
  } else if (look.hairdo == Hairdo::SideTail) {
    paintTail({88, -96}, 1, 330 * look.hairLength, 104, 1.1f);
  }
  Mass m;
  float l = look.hairLength, wave = look.hairWave * 9;
  m.whorl = {0, -150};
  auto hem = [&](float width, float bottom, float curl, int count, float w) {
    // Tufts from left to right; the outer ones end a little higher.
    Vec2 gap{-112, -20};
    for (int i = 0; i < count; i++) {
      float a = -1 + 2.f * (i + 0.5f) / count, b = -1 + 2.f * (i + 1) / count;
      float sink = bottom * (1 - 0.10f * a * a) + ((i * 5 + 2) % 4) * bottom * 0.02f;
      m.tufts.push_back({gap, {a * width * (1 - curl * 0.12f), sink}, (a < 0 ? -1 : 1) * -curl * 0.7f, 0, w * (a < 0 ? 1 : -1)});
      gap = {b * width, sink - bottom * 0.14f - 14};
    }
    m.tufts.front().hook = 0.28f + curl * 0.4f, m.tufts.back().hook = -0.28f - curl * 0.4f;
  };
  switch (look.hairdo) {
    case Hairdo::Short: hem(96, 104, 0.8f, 6, wave * 0.5f); break;
    case Hairdo::Bob: hem(112, 90 + 62 * l, 0.9f, 7, wave * 0.5f); break;
    case Hairdo::Long: hem(122, 130 + 290 * l, 0.2f, 6, wave); break;
    case Hairdo::Wavy: hem(146, 130 + 230 * l, 0.3f, 7, std::max(wave, 9.f)); break;
    case Hairdo::HalfUp: hem(118, 130 + 200 * l, 0.2f, 6, wave); break;
    default: hem(74, 84, 0.5f, 4, 0); break;
  }
  m.end = {112, -20};
  m.reach = 0.62f;
  m.crown = Curve({{112, -20}, {108, -70}, {84, -120}, {0, -152}, {-84, -120}, {-108, -70}, {-112, -20}});
  m.area = Map(outlineOf(m.crown, m.tufts, m.end), place);
  float bottom = m.tufts[m.tufts.size() / 2].tip.y;
  paintMass(
    m, place, Brush::Down(-60, bottom, {{0, hairDeep}, {0.5f, hairShade}, {0.8f, Lerp(hairShade, look.hairTip, 0.6f)}, {1, look.hairTip}}));
  // Under the head it is dark.
  c.Glow(turned({0, 90}, -20), 120, 120, hairDeep.WithAlpha(0.95f), Blend::Inside);
  c.Outline(m.area, 2.6f, hairLine);
}

void Head::paintTail(Vec2 root, float side, float length, float width, float lift) {
  struct Strand {
    float out, end, width;
  };
  for (auto s : {Strand{0.95f, 0.9f, 0.74f}, {0.15f, 0.94f, 0.74f}, {0.72f, 1, 0.7f}, {0.4f, 1.05f, 0.8f}}) {
    float w = look.hairWave * 22;
    auto line = Curve({{root.x, root.y}, {root.x + side * 52 * s.out + side * 14, root.y - 16 * lift},
      {root.x + side * (78 * s.out + 10 + w), root.y + length * 0.34f}, {root.x + side * (66 * s.out - w), root.y + length * 0.68f},
      {root.x + side * (38 * s.out + 18 + w), root.y + length * s.end}});
    Lock lock{line, width * s.width, {}};
    lock.area = Map(Leaf(line, lock.width, 0.16f, 0.42f), [this](Vec2 p) { return behind(p); });
    lock.line = Map(line, [this](Vec2 p) { return behind(p); });
    paintLock(lock);
  }
  // The band that holds it.
  Vec2 tie = behind(root + Vec2{side * 16, -4});
  auto band = Ellipse(tie, 15, 20, side * 20);
  c.Fill(band, Brush::Round(tie + Vec2{-5, -6}, 26, {{0, Tone(look.main, 0.4f)}, {1, Tone(look.main, -0.1f)}}));
  c.Outline(band, 2.6f, Tone(look.main, -0.6f));
}

void Head::paintBun(Vec2 center, float size) {
  auto p = behind(center);
  auto area = Ellipse(p, size, size * 0.94f);
  c.Fill(area,
    Brush::Round(p + Vec2{-size * 0.3f, -size * 0.35f}, size * 1.5f, {{0, Tone(look.hair, 0.2f)}, {0.45f, look.hair}, {1, hairShade}}));
  for (float k : {0.25f, 0.6f}) {
    c.Ink(
      Curve({{p.x - size * 0.8f, p.y + size * (k - 0.5f)}, {p.x, p.y + size * (k - 0.1f)}, {p.x + size * 0.85f, p.y + size * (k - 0.6f)}}),
      2.4f, hairDeep);
  }
  c.Outline(area, 2.8f, hairLine);
}

// Hair gathered low beside the neck and falling over the shoulder.
void Head::paintDrop(Vec2 root, float side, float length) {
  for (float s : {1.f, 0.1f, 0.55f}) {
    auto line = Map(
      Curve({{root.x, root.y}, {root.x + side * (16 + 14 * s), root.y + length * 0.25f},
        {root.x + side * (10 + 18 * s), root.y + length * 0.62f}, {root.x + side * (14 * s - 8), root.y + length * (0.9f + 0.14f * s)}}),
      [this](Vec2 p) { return turned(p, 20); });
    Lock lock{line, 46, Leaf(line, 46, 0.25f, 0.4f)};
    paintLock(lock);
  }
  PaintBow(c, turned({root.x, root.y + 4}, 22), 20, look.main, side * 12);
}

void Head::paintBraid(Vec2 root, float side, float length) {
  int n = std::max(4, (int)(length / 27));
  auto at = [&](float t) { return turned({root.x + side * (18 * std::sin(t * 2.6f)), root.y + t * length}, 20); };
  Vec2 end = at(1.02f);
  auto brush = Curve({{end.x, end.y - 6}, {end.x + side * 3, end.y + 18}, {end.x - side * 2, end.y + 42}});
  paintLock({brush, 28, Leaf(brush, 28, 0.5f, 0.4f)});
  for (int i = n - 1; i >= 0; i--) {
    float t = (float)i / n, size = 21 * (1 - 0.22f * t);
    Vec2 p = at(t);
    Color color = Lerp(look.hair, look.hairTip, t);
    // Each turn of the plait is a pair of plump leaves leaning against each other.
    for (int k : {-1, 1}) {
      auto leaf = Move(
        Closed({{0, -size * 0.6f, true}, {k * size * 0.9f, -size * 0.5f}, {k * size * 1.02f, size * 0.25f}, {0, size * 1.05f, true}}), p);
      c.Fill(leaf,
        Brush::Line(p + Vec2{-size, -size}, p + Vec2{size, size}, {{0, Tone(color, 0.35f)}, {0.45f, color}, {1, Tone(color, -0.25f)}}));
      c.Outline(leaf, 2.2f, hairLine);
    }
  }
  PaintBow(c, end, 17, look.main, 0);
}

void Head::PaintFront() {
  auto placed = c.Place({}, 1, pose.tilt);
  paintFace();
  auto hair = fringe();
  auto onto = [this](Vec2 p) { return onHair(p); };
  hair.area = Map(outlineOf(hair.crown, hair.tufts, hair.end), onto);
  auto sides = sideLocks();
  auto face = Map(faceArea(look.jaw), [this](Vec2 p) { return onFace(p); });
  {
    // The hair throws its shadow on forehead and cheeks.
    auto clip = c.Clip(face);
    c.Fill(Move(hair.area, {3, 10}), skinShade);
    for (auto& lock : sides) c.Fill(Move(lock.area, {6, 5}), skinShade);
  }
  for (int side : {-1, 1}) paintEye(side);
  paintMouth();

  {
    auto sheet = c.Group();
    for (int side : {-1, 1}) {
      if (look.hairdo == Hairdo::Braids) paintBraid({side * 103.f, 78}, side, 215 * look.hairLength);
      if (look.hairdo == Hairdo::LowTwins) paintDrop({side * 94.f, 70}, side, 200 * look.hairLength);
    }
    for (auto& lock : sides) paintLock(lock);
    // Near the face the tips take some warmth from the skin.
    Color warmTip = Lerp(look.hairTip, Rgb(0xFFC9B4), 0.6f);
    paintMass(hair, onto,
      Brush::Down(-160, 70,
        {{0, Tone(look.hair, -0.06f)}, {0.3f, look.hair}, {0.52f, look.hair}, {0.72f, Lerp(look.hair, warmTip, 0.45f)},
          {1, Lerp(look.hair, look.hairTip, 0.85f)}}));
    {
      // A band of light around the crown, frayed by the strands.
      auto band = c.Group(0.75f, Blend::Inside);
      for (int i = -15; i <= 15; i++) {
        if (i == 3 || i == 4 || i == -10) continue;
        float x = i * 5.8f, y = -96 + x * x * 0.0046f, edge = 1 - std::pow(std::abs(i) / 17.f, 2.f);
        float up = (4 + (i * i * 7 % 5) * 2.4f) * edge + 2, down = (5 + (i * i * 3 % 7) * 3.1f) * edge + 3;
        if (i > 4) up *= 0.6f, down *= 0.7f;
        auto streak = Leaf(Curve({{x * 0.93f, y - up}, {x, y}, {x * 1.05f, y + down}}), 9.2f, 0.02f, 0.45f);
        c.Fill(Map(streak, onto), hairLight);
      }
    }
    // Strands running down from the whorl.
    auto within = c.Clip(hair.area);
    for (int i = -5; i <= 5; i++) {
      float x = hair.whorl.x * 0.6f + i * 17 + ((i * 5 + 30) % 3) * 3.f, y = -118 + i * i * 1.3f;
      Vec2 w = hair.whorl;
      c.Ink(Map(Curve({{Lerp(w.x, x, 0.12f), w.y + 3}, {Lerp(w.x, x, 0.62f), Lerp(w.y, y, 0.3f)}, {x, y}}), onto), 1.9f,
        (i % 2 ? hairDeep : hairLine).WithAlpha(0.5f), 0.1f, 0);
    }
    // Loose hairs that left their tuft.
    for (auto& t : hair.tufts) {
      if (std::abs(t.tip.x) > 90 || t.blunt > 0) continue;
      Vec2 end = t.tip + Vec2{t.hook * 15, 5};
      auto line = Map(Curve({{t.gap.x + 4, t.gap.y - 50}, {Lerp(t.gap.x, end.x, 0.35f), t.gap.y - 8},
                        {Lerp(t.gap.x, end.x, 0.8f), Lerp(t.gap.y, end.y, 0.6f)}, {end.x, end.y}}),
        onto);
      auto strand = Leaf(line, 6.5f, 0.1f, 0.6f);
      c.Fill(strand, Lerp(look.hair, look.hairTip, 0.5f));
      c.Ink(Part(line, 0.3f, 1), 1.8f, hairLine, 0, 0.4f);
    }
    c.Outline(hair.area, 2.6f, hairLine);
    c.Glow(turned({96, 0}, 20), 70, 180, hairDeep.WithAlpha(0.3f), Blend::Inside);
    c.Glow(turned({-40, -110}, 60), 130, 90, Tone(look.hair, 0.7f).WithAlpha(0.45f), Blend::Inside);
  }
  for (int i = 0; i < look.ahoge; i++) {
    float s = i % 2 ? -1.f : 1.f;
    Lock lock{Curve({{4 * s, -154}, {10 * s, -184}, {34 * s, -200}, {56 * s, -184.f + i * 8}}), 14, {}};
    lock.area = Map(Leaf(lock.line, lock.width, 0.5f, 0.3f), [this](Vec2 p) { return onHair(p); });
    lock.line = Map(lock.line, [this](Vec2 p) { return onHair(p); });
    paintLock(lock);
  }
  {
    // Lashes shine through the hair.
    auto sheet = c.Group(0.22f);
    for (int side : {-1, 1}) paintEye(side, true);
  }
  for (int side : {-1, 1}) paintBrow(side);
  if (look.hairdo == Hairdo::Buns)
    for (int side : {-1, 1}) paintBun({side * 84.f, -138}, 40);
  paintTrinket();
}

void Head::paintFace() {
  auto onto = [this](Vec2 p) { return onFace(p); };
  auto face = Map(faceArea(look.jaw), onto);
  for (int side : {-1, 1}) {
    auto ear = Map(Closed({{side * 92.f, 8}, {side * 110.f, 2}, {side * 112.f, 26}, {side * 100.f, 50}, {side * 90.f, 48}}),
      [this](Vec2 p) { return turned(p, 0); });
    c.Fill(ear, Lerp(look.skin, skinShade, 0.5f));
    c.Outline(ear, 2, skinLine);
  }
  c.Fill(face, look.skin);
  {
    auto clip = c.Clip(face);
    c.Glow(onFace({86, 64}), 60, 110, skinShade.WithAlpha(0.5f));
    c.Glow(onFace({0, 50}), 100, 46, Rgb(0xFFB9A8, 0.3f));
    c.Glow(onFace({-30, 70}), 50, 40, Rgb(0xFFFFFF, 0.35f));
    c.Glow(onFace({0, 132}), 80, 26, skinShade.WithAlpha(0.5f));
    float blush = feelingOf(pose.mood).blush;
    for (int side : {-1, 1}) {
      Vec2 cheek = onFace({side * 62.f, 66});
      c.Glow(cheek, 30, 17, Rgb(0xFF7F7F, 0.5f * blush));
      if (blush < 0.7f) continue;
      for (int i = -1; i <= 1; i++)
        c.Ink({cheek + Vec2{i * 9.f + 3, -5}, cheek + Vec2{i * 9.f - 3, 5}}, 2.2f, Rgb(0xE8605F, 0.7f), 0.3f, 0.3f);
    }
  }
  auto jaw = jawLine(look.jaw);
  c.Ink(Map(Join(jaw, Mirror(jaw)), onto), 2.8f, skinLine, 0.3f, 0.3f);
  // Nose: a touch of shadow and a point of light.
  if (look.mole) c.Fill(Ellipse(onFace({look.mole * 62.f, 72}), 2.6f, 2.6f), Rgb(0x6A2F33));
  Vec2 nose = onFace({0, 68}) + Vec2{sinTurn * 10, 0};
  c.Ink(Curve({{nose.x + 1, nose.y - 5}, {nose.x + 4, nose.y}, {nose.x - 1, nose.y + 2.5f}}), 2.6f, skinLine.WithAlpha(0.8f));
  c.Glow(nose + Vec2{-3, -5}, 4, 5, Rgb(0xFFFFFF, 0.9f));
}

void Head::paintEye(int side, bool lashesOnly) {
  auto feeling = feelingOf(pose.mood);
  float w = 32 * look.eyeWidth, h = 35 * look.eyeHeight, open = feeling.open;
  if (pose.mood == Mood::Wink && side > 0) open = 0;
  float lift = -look.eyeTilt * 7;
  // Eye coordinates: x outwards from the nose, y down.
  auto place = [&](Vec2 p) { return onFace({side * (eyeAt.x + p.x), eyeAt.y + p.y + (p.x / w) * lift}); };
  Color lash = Lerp(Tone(look.hair, -0.95f), Rgb(0x341824), 0.6f), warm = Rgb(0xA04C48);
  Vec2 middle = place({0, 0});
  Brush lashBrush = Brush::Line(
    place({-w, 0}), place({w * 1.2f, 0}), {{0, Lerp(lash, warm, 0.6f)}, {0.3f, lash}, {0.8f, lash}, {1, Lerp(lash, warm, 0.5f)}});
  if (open <= 0.05f) {
    auto line = Map(Curve({{-w * 0.9f, 14}, {-w * 0.45f, -2}, {w * 0.08f, -7}, {w * 0.62f, 0}, {w * 1.04f, 15}}), place);
    c.Ink(line, 7, lashBrush, 0.25f, 0.35f);
    c.Ink(Map(Curve({{w * 0.74f, 4}, {w * 1.02f, 5}, {w * 1.26f, 0}}), place), 4, lash, 0.8f, 0);
    return;
  }
  float top = -h * open, bottom = h * 0.9f;
  auto lid = Curve({{-w * 0.9f, h * 0.2f}, {-w * 0.74f, top * 0.4f}, {-w * 0.24f, top * 0.94f}, {w * 0.4f, top * 0.92f},
    {w * 0.86f, top * 0.42f}, {w * 1.0f, h * 0.08f}});
  auto under = Curve({{w * 1.0f, h * 0.08f}, {w * 0.84f, bottom * 0.64f}, {w * 0.3f, bottom}, {-w * 0.36f, bottom * 0.97f},
    {-w * 0.76f, bottom * 0.62f}, {-w * 0.9f, h * 0.2f}});
  if (!lashesOnly) {
    auto white = Map(Join(lid, under), place);
    c.Fill(white, Brush::Down(middle.y - h, middle.y + h, {{0, Rgb(0xCFC4E2)}, {0.4f, Rgb(0xF9F4FF)}, {1, Rgb(0xFFFFFF)}}));
    auto clip = c.Clip(white);
    float rx = w * 0.76f * feeling.irisSize, ry = h * 0.95f * feeling.irisSize;
    Vec2 centre{-1 + side * pose.gaze.x * 7, 1 + pose.gaze.y * 6};
    auto ball = [&](float k, float dy = 0) { return Map(Ellipse(centre + Vec2{0, dy}, rx * k, ry * k), place); };
    middle = place(centre);
    c.Fill(ball(1), Tone(look.eye, -0.85f));
    c.Fill(ball(0.91f, 1),
      Brush::Down(middle.y - ry, middle.y + ry,
        {{0, Tone(look.eye, -0.7f)}, {0.28f, Tone(look.eye, -0.38f)}, {0.58f, look.eye}, {0.8f, Lerp(look.eye, look.eyeGlow, 0.7f)},
          {1, look.eyeGlow}}));
    {
      auto inner = c.Clip(ball(0.91f, 1));
      c.Glow(place(centre + Vec2{0, ry * 0.66f}), rx * 0.8f, ry * 0.44f, Tone(look.eyeGlow, 0.45f).WithAlpha(0.95f));
      for (int i = -3; i <= 3; i++) {
        c.Ink({place(centre + Vec2{i * rx * 0.13f, ry * 0.28f}), place(centre + Vec2{i * rx * 0.27f, ry * 0.86f})}, 1.5f,
          Tone(look.eye, -0.25f).WithAlpha(0.45f));
      }
      // A ring of light around the pupil.
      c.Outline(ball(0.52f, 1), 1.8f, Tone(look.eyeGlow, 0.2f).WithAlpha(0.55f));
    }
    c.Fill(Map(Ellipse(centre + Vec2{0, -ry * 0.02f}, rx * 0.38f, ry * 0.4f), place), Tone(look.eye, -0.98f));
    // The lid shades the upper part.
    c.Fill(Map(Join(lid, Move(Points(lid.rbegin(), lid.rend()), {0, 12})), place), Rgb(0x46265A, 0.36f));
    Vec2 shine = middle + Vec2{-rx * 0.44f, -ry * 0.42f};
    c.Fill(Ellipse(shine, rx * 0.37f, ry * 0.3f, -20), Rgb(0xFFFFFF));
    c.Fill(Ellipse(middle + Vec2{rx * 0.46f, ry * 0.38f}, rx * 0.19f, ry * 0.15f, -20), Rgb(0xFFFFFF, 0.95f));
    c.Fill(Ellipse(middle + Vec2{rx * 0.5f, -ry * 0.36f}, rx * 0.1f, ry * 0.08f), Rgb(0xFFFFFF, 0.7f));
    c.Fill(Ellipse(middle + Vec2{-rx * 0.12f, ry * 0.7f}, rx * 0.09f, ry * 0.06f), Rgb(0xFFFFFF, 0.8f));
  }
  // Upper lashes: thin at the nose, heavy outside, ending in points.
  c.Fill(Ribbon(Map(lid, place),
           [](float t) {
             return 0.5f + 4.5f * std::pow(std::sin(Engine::pi * std::min(1.f, t * 0.68f)), 1.7f) * (t > 0.9f ? 1 - (t - 0.9f) * 3 : 1);
           }),
    lashBrush);
  auto flick = [&](Vec2 from, Vec2 over, Vec2 to, float width) {
    c.Ink(Map(Curve({{from.x, from.y}, {over.x, over.y}, {to.x, to.y}}), place), width, lash, 1, 0);
  };
  flick({w * 0.8f, top * 0.46f}, {w * 1.06f, top * 0.14f}, {w * 1.34f, top * 0.1f}, 6.5f);
  flick({w * 0.66f, top * 0.7f}, {w * 0.96f, top * 0.5f}, {w * 1.22f, top * 0.55f}, 5);
  flick({w * 0.36f, top * 0.92f}, {w * 0.6f, top * 0.98f}, {w * 0.76f, top * 1.14f}, 3.4f);
  // Lower lid: only its outer half is drawn.
  c.Ink(Map(Part(under, 0.06f, 0.52f), place), 2.3f, Lerp(lash, warm, 0.55f), 0.6f, 0);
  // Fold above the eye.
  if (!lashesOnly)
    c.Ink(Map(Curve({{-w * 0.6f, top * 0.8f - 5}, {0, top - 9}, {w * 0.7f, top * 0.82f - 7}}), place), 1.8f, warm.WithAlpha(0.7f));
}

void Head::paintBrow(int side) {
  auto feeling = feelingOf(pose.mood);
  bool merry = pose.mood == Mood::Smile || pose.mood == Mood::Laugh || pose.mood == Mood::Wink || pose.mood == Mood::Sing;
  float tilt = look.browTilt * (merry ? 1.5f : 4) + feeling.browTilt, y = -31 - feeling.browLift;
  // Brows shine through the hair.
  auto line = Map(Curve({{side * 25.f, y - 1 - tilt}, {side * 48.f, y - 6 - tilt * 0.2f}, {side * 74.f, y + 4 + tilt * 0.6f}}),
    [this](Vec2 p) { return onFace(p); });
  c.Fill(Ribbon(line,
           [&](float t) {
             return look.browWeight *
               (t < 0.3f ? 0.7f + 1.8f * std::sin(t / 0.3f * Engine::pi / 2) : 2.5f * std::pow(1 - (t - 0.3f) / 0.7f, 0.75f));
           }),
    Lerp(Tone(look.hair, -0.7f), Rgb(0x6A3038), 0.3f).WithAlpha(0.85f));
}

void Head::paintMouth() {
  Vec2 m = onFace({0, 92}) + Vec2{sinTurn * 4, 0};
  auto place = [&](Vec2 p) { return Vec2{m.x + p.x * (1 - std::abs(sinTurn) * 0.25f), m.y + p.y}; };
  auto line = [&](const Knots& knots, float width = 3) { c.Ink(Map(Curve(knots), place), width, skinLine, 0.35f, 0.35f); };
  auto openMouth = [&](const Knots& upper, const Knots& lower, bool teeth) {
    auto area = Map(Join(Curve(upper), Curve(lower)), place);
    c.Fill(area, Brush::Down(m.y - 10, m.y + 24, {{0, Rgb(0x9C2F3F)}, {1, Rgb(0xC9485A)}}));
    auto clip = c.Clip(area);
    c.Fill(Ellipse(place({0, 25}), 17, 13), Rgb(0xFF8C93));
    if (look.fang) c.Fill(Map({{9, -6}, {18, -6}, {13, 5}}, place), Rgb(0xFFFFFF));
    if (teeth) c.Fill(Map(Join(Curve(upper), Curve({{18, -1}, {0, 3}, {-18, -1}})), place), Rgb(0xFFFFFF));
  };
  switch (pose.mood) {
    case Mood::Calm: line({{-11, 0}, {-4, 2}, {4, 2}, {11, -0.5f}}); break;
    case Mood::Smile:
    case Mood::Wink: {
      Knots upper = {{-17, -5}, {-6, -2}, {6, -2}, {17, -5}}, lower = {{17, -5}, {10, 7}, {0, 11}, {-10, 7}, {-17, -5}};
      openMouth(upper, lower, false);
      line(upper, 3.4f);
      c.Ink(Map(Curve(lower), place), 2, skinLine, 0.2f, 0.2f);
      break;
    }
    case Mood::Laugh: {
      Knots upper = {{-24, -8}, {-8, -4}, {8, -4}, {24, -8}}, lower = {{24, -8}, {16, 12}, {0, 21}, {-16, 12}, {-24, -8}};
      openMouth(upper, lower, true);
      line(upper, 3.4f);
      c.Ink(Map(Curve(lower), place), 2.4f, skinLine, 0.3f, 0.3f);
      break;
    }
    case Mood::Sing: {
      Knots upper = {{-13, 3}, {-11, -5}, {0, -9}, {11, -5}, {13, 3}}, lower = {{13, 3}, {11, 13}, {0, 18}, {-11, 13}, {-13, 3}};
      openMouth(upper, lower, false);
      c.Ink(Map(Join(Curve(upper), Curve(lower)), place), 2.8f, skinLine, 0.6f, 0.6f);
      break;
    }
    case Mood::Surprised: {
      auto o = Ellipse(place({0, 2}), 7, 9);
      c.Fill(o, Rgb(0xB53D4E));
      c.Outline(o, 2.2f, skinLine);
      break;
    }
    case Mood::Angry: line({{-12, 4}, {-5, -2}, {3, -2}, {12, 5}}, 3.4f); break;
    case Mood::Sad: line({{-10, 3}, {-3, -1}, {4, 0}, {10, 4}}); break;
    case Mood::Shy: line({{-13, -1}, {-7, 3}, {0, -1}, {7, 3}, {13, -2}}); break;
  }
  c.Ink(Map(Curve({{-5, pose.mood == Mood::Laugh ? 27.f : 17.f}, {0, pose.mood == Mood::Laugh ? 28.f : 18.5f},
              {5, pose.mood == Mood::Laugh ? 27.f : 17.f}}),
          place),
    2, skinLine.WithAlpha(0.3f));
}

void Head::paintTrinket() {
  Color main = look.main, line = Tone(main, -0.75f);
  switch (look.trinket) {
    case Trinket::None: break;
    case Trinket::Ribbon: PaintBow(c, onHair({-66, -122}), 44, main, -28); break;
    case Trinket::Flower: {
      Vec2 p = onHair({78, -78});
      for (int i = 0; i < 5; i++) {
        float a = i * 2 * Engine::pi / 5;
        auto petal = Ellipse(p + Vec2{std::cos(a), std::sin(a)} * 15.f, 14, 11, a * 180 / Engine::pi);
        c.Fill(petal, Brush::Round(p, 30, {{0, main}, {1, Tone(main, 0.6f)}}));
        c.Outline(petal, 2, line);
      }
      c.Fill(Ellipse(p, 7, 7), Rgb(0xFFD75E));
      break;
    }
    case Trinket::Star: {
      auto star = Star(onHair({-72, -62}), 24, 11, 5, -14);
      c.Fill(star, Rgb(0xFFD94A));
      c.Outline(star, 4, Rgb(0xFFD94A));
      c.Outline(Star(onHair({-72, -62}), 27, 13.5f, 5, -14), 2, Rgb(0xA8641A));
      break;
    }
    case Trinket::Clip:
      for (int i = 0; i < 2; i++) {
        auto clip = Move(Box(-20, -4, 40, 8, 4), onHair({-70.f + i * 5, -46.f + i * 15}), 1, -58 + i * 8.f);
        c.Fill(clip, i ? look.accent : main);
        c.Outline(clip, 2, line);
      }
      break;
    case Trinket::Headphones: {
      auto band = Map(Curve({{-114, -10}, {-108, -88}, {-62, -146}, {0, -165}, {62, -146}, {108, -88}, {114, -10}}),
        [this](Vec2 p) { return onHair(p); });
      c.Stroke(band, 15, line);
      c.Stroke(band, 10, main);
      for (int side : {-1, 1}) {
        auto cup = Ellipse(turned({side * 116.f, 6}, 0), 20, 34);
        c.Fill(cup, Brush::Down(-30, 40, {{0, Tone(main, 0.4f)}, {1, main}}));
        c.Outline(cup, 3, line);
        c.Outline(Ellipse(turned({side * 118.f, 6}, 0), 11, 22), 3, Tone(main, 0.7f));
      }
      break;
    }
    case Trinket::Beret: {
      auto hat = Map(Closed({{-104, -82}, {-122, -122}, {-78, -168}, {6, -180}, {90, -160}, {108, -120}, {70, -104}, {-10, -112}}),
        [this](Vec2 p) { return turned(p, 30); });
      c.Fill(hat, Brush::Line({-90, -170}, {80, -90}, {{0, Tone(main, 0.35f)}, {0.5f, main}, {1, Tone(main, -0.25f)}}));
      c.Outline(hat, 3.2f, line);
      c.Ink(Curve({{6, -178}, {10, -188}, {18, -192}}), 6, line, 1, 1);
      break;
    }
    case Trinket::Crown: {
      Vec2 p = onHair({-34, -158});
      auto placed = c.Place(p, 1, -12);
      auto crown =
        Closed({{-26, 12, true}, {-32, -20, true}, {-14, -4, true}, {0, -30, true}, {14, -4, true}, {32, -20, true}, {26, 12, true}});
      c.Fill(crown, Brush::Down(-30, 12, {{0, Rgb(0xFFF2A8)}, {1, Rgb(0xF2B23A)}}));
      c.Outline(crown, 2.6f, Rgb(0x8A5217));
      for (int i = -1; i <= 1; i++) c.Fill(Ellipse({i * 13.f, 4}, 3.4f, 3.4f), i ? look.accent : main);
      break;
    }
    case Trinket::Glasses: {
      for (int side : {-1, 1}) {
        auto rim =
          Map(Closed({{side * 16.f, 0}, {side * 48.f, -12}, {side * 84.f, 0}, {side * 80.f, 50}, {side * 48.f, 60}, {side * 20.f, 50}}),
            [this](Vec2 p) { return onFace(p); });
        c.Fill(rim, Rgb(0xFFFFFF, 0.1f));
        c.Outline(rim, 3.4f, line);
      }
      c.Ink(Map(Curve({{-17, 18}, {0, 12}, {17, 18}}), [this](Vec2 p) { return onFace(p); }), 3.2f, line, 1, 1);
      break;
    }
    case Trinket::Band: {
      auto band = Map(Curve({{-112, -44}, {-88, -112}, {-46, -146}, {0, -156}, {46, -146}, {88, -112}, {112, -44}}),
        [this](Vec2 p) { return onHair(p); });
      c.Stroke(band, 14, line);
      c.Stroke(band, 9.5f, main);
      break;
    }
  }
}

}
