#include "Sets.h"

#include "world/art/Glyphs.h"
#include "world/art/Scenes.h"

namespace World::Stage {

using namespace Art;
using Engine::Random;

namespace Sets {

constexpr float W = setWidth, H = setHeight, ground = setGround, middle = W / 2;

enum class Floor { Boards, Tiles, Water, Track, Grid };
struct Set {
  void (*paint)(Canvas& c, Random& dice);
  Floor floor;
  Color far, near, joint;
  float gloss;                                 // how clearly the floor mirrors what stands on it
};

// The lane hides the middle: what is worth seeing stands at both sides of it, x counted outwards.
template<class Paint> void atBothSides(Canvas& c, Paint paint) {
  for (bool isLeft : {true, false}) {
    auto placed = c.Place({middle, 0}, 1, 0, isLeft);
    paint();
  }
}

void sky(Canvas& c, std::vector<Brush::Stop> stops) { c.Fill(Box(0, 0, W, ground + 2), Brush::Down(0, ground, std::move(stops))); }

void neon(Canvas& c, const Points& line, Color color, float width = 5) {
  c.Stroke(line, width * 5, color.WithAlpha(0.16f));
  c.Stroke(line, width * 2.6f, color.WithAlpha(0.34f));
  c.Stroke(line, width, Tone(color, 0.15f));
  c.Stroke(line, width * 0.4f, Rgb(0xFFFFFF));
}
Points ring(Points area) {
  area.push_back(area.front());
  return area;
}

void bulbs(Canvas& c, const Points& wire, int count, Color color, float size = 6) {
  c.Stroke(wire, 1.8f, Rgb(0x1A1430, 0.8f));
  for (int i = 0; i <= count; i++) {
    Vec2 p = At(wire, static_cast<float>(i) / static_cast<float>(count)) + Vec2{0, size};
    c.Glow(p, size * 4.5f, size * 4.5f, color.WithAlpha(0.55f), Blend::Screen);
    c.Fill(Ellipse(p, size, size * 1.15f), Tone(color, 0.75f));
  }
}

// The step on which the back row stands out: its edge shines.
void riser(Canvas& c, Color face, Color edge) {
  c.Fill(Box(0, ground - 17, W, 18), Brush::Down(ground - 17, ground, {{0, face}, {1, Tone(face, -0.5f)}}));
  c.Glow({middle, ground - 17}, W * 0.6f, 12, edge.WithAlpha(0.8f), Blend::Screen);
  c.Fill(Box(0, ground - 19, W, 4), Tone(edge, 0.6f));
}

// ---- the songs

void morningTrack(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x2E8DF0)}, {0.6f, Rgb(0x9FDCFF)}, {1, Rgb(0xFFF1CE)}});
  for (int i = 0; i < 7; i++) Scenery::Cloud(c, dice, {i * 220.f + 30, 70.f + i * 37 % 60}, 260, Rgb(0xFFFFFF), Rgb(0xB9DBF6));
  const Color people[] = {Rgb(0xFF9A4C), Rgb(0xFFFFFF), Rgb(0xFFD56A), Rgb(0x6FC8FF), Rgb(0xFF7FA8)};
  atBothSides(c, [&] {
    Points stand{{60, ground}, {110, 178}, {420, 140}, {760, 118}, {760, ground}};
    c.Fill(stand, Brush::Down(118, ground, {{0, Rgb(0x7F9AD4)}, {1, Rgb(0x4C66A8)}}));
    auto clip = c.Clip(stand);
    for (int row = 0; row < 7; row++)
      for (float x = 70; x < 740; x += 15)
        c.Fill(Ellipse({x + row % 2 * 7, 132.f + row * 14}, 5.4f, 6), people[dice.Range(int64_t{0}, int64_t{5})]);
  });
  atBothSides(c, [&] {
    for (float x : {170.f, 300.f, 430.f, 560.f}) {
      c.Stroke({{x, 206}, {x, 74}}, 5, Rgb(0xFFFFFF));
      auto flag = Closed({{x, 76, true}, {x + 26, 70}, {x + 62, 82, true}, {x + 58, 112, true}, {x + 28, 104}, {x, 114, true}});
      c.Fill(flag, Brush::Line({x, 0}, {x + 60, 0}, {{0, Rgb(0xFF8A3C)}, {0.5f, Rgb(0xFFB84C)}, {1, Rgb(0xFF6F3C)}}));
    }
    c.Fill(Box(40, 204, 720, 25), Rgb(0xFF7A32));
    for (float x = 60; x < 740; x += 34)
      c.Fill({{x, 207}, {x + 10, 207}, {x + 20, 216}, {x + 10, 226}, {x, 226}, {x + 10, 216}}, Rgb(0xFFFFFF));
  });
}

void rumourTown(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x160A33)}, {0.55f, Rgb(0x5A1459)}, {1, Rgb(0xE03A5E)}});
  Scenery::Stars(c, dice, 90, 120);
  c.Glow({middle - 360, 96}, 170, 170, Rgb(0xFFC27A, 0.6f), Blend::Screen);
  c.Fill(Ellipse({middle - 360, 96}, 56, 56), Rgb(0xFFE9B4));
  Scenery::Skyline(c, dice, ground, 120, Rgb(0x4A1A5C), true);
  Scenery::Skyline(c, dice, ground, 74, Rgb(0x1E0E36), true);
  atBothSides(c, [&] {
    // Signs that whisper: an arrow, a heel, lips.
    neon(c,
      Curve({{196, 120, true}, {262, 120, true}, {262, 100, true}, {300, 134, true}, {262, 168, true}, {262, 148, true}, {196, 148, true},
        {196, 120, true}}),
      Rgb(0xFF4F7A));
    neon(c,
      Curve({{392, 92, true}, {400, 150}, {396, 176, true}, {410, 176, true}, {420, 144}, {470, 176}, {486, 174, true}, {474, 156},
        {440, 124}, {392, 92, true}}),
      Rgb(0x5CE0FF));
    neon(c, ring(Ellipse({560, 130}, 42, 42)), Rgb(0xFFB03C));
    neon(c, Curve({{534, 128}, {548, 118}, {560, 124}, {572, 118}, {586, 128}, {560, 148}, {534, 128}}), Rgb(0xFF4F7A), 4);
  });
  bulbs(c, Curve({{0, 70}, {350, 104}, {710, 60}, {1070, 104}, {W, 70}}), 44, Rgb(0xFFC46A));
  riser(c, Rgb(0x3A0F3C), Rgb(0xFF4F7A));
}

void oneStar(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x04152E)}, {0.6f, Rgb(0x0C4A66)}, {1, Rgb(0x3FA8A0)}});
  Scenery::Stars(c, dice, 190, 210);
  for (int i = 0; i < 3; i++) {
    auto veil = Curve({{-40, 96.f + i * 22}, {330, 52.f + i * 30}, {720, 118.f + i * 8}, {1120, 50.f + i * 24}, {W + 40, 110}});
    c.Fill(Ribbon(veil, [i](float t) { return 16 + 13 * std::sin(t * 9 + i); }), (i % 2 ? Rgb(0x8FF0D8) : Rgb(0x7FC8FF)).WithAlpha(0.17f));
  }
  // A gate like the rim of the moon, and small stars on threads.
  for (float width : {30.f, 14.f}) c.Outline(Ellipse({middle, ground + 20}, 386, 186), width, Rgb(0xFFF2B8, width > 20 ? 0.2f : 0.9f));
  atBothSides(c, [&] {
    for (int i = 0; i < 9; i++) {
      float x = 150 + i * 62.f, y = 84 + (i * 53 + 20) % 86, size = 12 + i * 7 % 10;
      c.Stroke({{x, -10}, {x, y}}, 1.4f, Rgb(0xD8F6FF, 0.5f));
      c.Glow({x, y}, size * 3.4f, size * 3.4f, Rgb(0xFFF0A8, 0.7f), Blend::Screen);
      c.Fill(Star({x, y}, size, size * 0.46f, 5, x), Rgb(0xFFF6CE));
    }
  });
}

void backlight(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x3C1030)}, {0.45f, Rgb(0xD8432E)}, {0.8f, Rgb(0xFF9A3C)}, {1, Rgb(0xFFE08A)}});
  for (int i = -9; i <= 9; i++) Beam(c, {middle, ground + 10}, 180 + i * 10.f, 900, 2.4f, Rgb(0xFFE9A8, 0.4f));
  c.Glow({middle, ground}, 520, 330, Rgb(0xFFF0B0, 0.9f), Blend::Screen);
  c.Fill(Ellipse({middle, ground + 12}, 262, 196),
    Brush::Round({middle, ground}, 262, {{0, Rgb(0xFFFFFF)}, {0.7f, Rgb(0xFFF6C4)}, {1, Rgb(0xFFD468)}}));
  atBothSides(c, [&] {
    Color dark = Rgb(0x2A0B22), rim = Rgb(0xFFB45C);
    // Loudspeakers, black against the sun.
    for (auto [x, width, top] : {std::tuple{318.f, 92.f, 122.f}, {412.f, 104.f, 84.f}, {520.f, 88.f, 130.f}, {612.f, 110.f, 100.f}}) {
      c.Fill(Box(x, top, width, ground - top, 5), dark);
      c.Fill(Box(x, top, 4, ground - top), rim);
      for (float y = top + width * 0.42f; y < ground; y += width * 0.8f) {
        c.Outline(Ellipse({x + width / 2, y}, width * 0.34f, width * 0.34f), 4, Rgb(0x8A2A2A));
        c.Fill(Ellipse({x + width / 2, y}, width * 0.14f, width * 0.14f), Rgb(0x8A2A2A));
      }
    }
    for (float x : {268.f, 700.f}) {
      for (float s : {0.f, 26.f}) c.Stroke({{x + s, -4}, {x + s, ground}}, 5, dark);
      for (float y = 0; y < ground; y += 26) c.Stroke({{x, y}, {x + 26, y + 26}}, 3, dark);
    }
  });
  for (int i = 0; i < 60; i++) {
    float r = dice.Range(1.f, 3.4f);
    c.Fill(Ellipse({dice.Range(0.f, W), dice.Range(60.f, ground)}, r, r), Rgb(0xFFF0C0, 0.9f));
  }
}

void signalGrid(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x05041C)}, {0.7f, Rgb(0x1C0E5C)}, {1, Rgb(0x5A1EB4)}});
  for (int i = 0; i < 5; i++) {
    Points frame;
    for (int k = 0; k <= 6; k++) {
      float a = (k * 60 + 30) * Engine::pi / 180, r = 190.f + i * 104;
      frame.push_back({middle + std::cos(a) * r * 1.16f, 150 + std::sin(a) * r * 0.72f});
    }
    neon(c, frame, i % 2 ? Rgb(0xFF3FC0) : Rgb(0x38D8FF), 4.5f - i * 0.4f);
  }
  atBothSides(c, [&] {
    for (int i = 0; i < 22; i++) {
      float x = 190 + i * 25.f, high = 24 + 92 * std::abs(std::sin(i * 0.83f)) * (0.5f + 0.5f * std::cos(i * 0.31f));
      for (float y = 0; y < high; y += 9)
        c.Fill(Box(x, ground - 26 - y, 17, 6, 2), Lerp(Rgb(0x2FE6FF), Rgb(0xFF4FD0), y / 100).WithAlpha(0.92f));
    }
    // It asks, it waits, it goes.
    c.Fill(Box(232, 84, 46, 122, 20), Rgb(0x0C0830));
    c.Outline(Box(232, 84, 46, 122, 20), 3, Rgb(0x9C8CFF));
    int lamp = 0;
    for (auto color : {Rgb(0xFF4068), Rgb(0xFFC83C), Rgb(0x3CFFB0)}) {
      Vec2 p{255, 107.f + 38 * lamp++};
      c.Glow(p, 46, 46, color.WithAlpha(0.6f), Blend::Screen);
      c.Fill(Ellipse(p, 14, 14), Tone(color, 0.3f));
    }
  });
  Sparkles(c, static_cast<uint64_t>(dice.Range(int64_t{1}, int64_t{99})), 24, 9, Rgb(0xC8F6FF));
  riser(c, Rgb(0x160A48), Rgb(0x38D8FF));
}

void gear(Canvas& c, Vec2 p, float radius, int teeth, float turn, Color metal) {
  Points rim;
  for (int i = 0; i < teeth; i++)
    for (auto [k, r] : {std::pair{0.f, 0.86f}, {0.16f, 1.f}, {0.46f, 1.f}, {0.62f, 0.86f}}) {
      float a = (static_cast<float>(i) + k + turn) / static_cast<float>(teeth) * 2 * Engine::pi;
      rim.push_back(p + Vec2{std::cos(a), std::sin(a)} * (r * radius));
    }
  std::vector<Points> areas{rim};
  int holes = 5;
  for (int i = 0; i < holes; i++) {
    float a = (static_cast<float>(i) + turn) / static_cast<float>(holes) * 2 * Engine::pi;
    auto hole = Ellipse(p + Vec2{std::cos(a), std::sin(a)} * (radius * 0.52f), radius * 0.2f, radius * 0.2f);
    areas.emplace_back(hole.rbegin(), hole.rend());
  }
  c.Fill(areas,
    Brush::Line(p - Vec2{radius, radius}, p + Vec2{radius, radius}, {{0, Tone(metal, 0.6f)}, {0.5f, metal}, {1, Tone(metal, -0.5f)}}));
  c.Outline(areas, 2.6f, Tone(metal, -0.9f));
  c.Fill(Ellipse(p, radius * 0.17f, radius * 0.17f), Tone(metal, 0.5f));
  c.Outline(Ellipse(p, radius * 0.17f, radius * 0.17f), 2.6f, Tone(metal, -0.9f));
}

void clockwork(Canvas& c, Random&) {
  sky(c, {{0, Rgb(0x2A0F2C)}, {0.6f, Rgb(0x6A2440)}, {1, Rgb(0xB4563C)}});
  // The dial of the great clock rises behind the lane.
  c.Glow({middle, 190}, 480, 260, Rgb(0xFFD89A, 0.6f), Blend::Screen);
  for (auto [r, width] : {std::pair{330.f, 16.f}, {300.f, 4.f}}) c.Outline(Ellipse({middle, 210}, r, r * 0.6f), width, Rgb(0xF2C878));
  for (int i = 0; i < 60; i++) {
    float a = i * 6 * Engine::pi / 180, from = i % 5 ? 0.93f : 0.85f;
    Vec2 way{std::cos(a) * 300, std::sin(a) * 180};
    c.Stroke({Vec2{middle, 210} + way * from, Vec2{middle, 210} + way * 0.98f}, i % 5 ? 2.f : 6.f, Rgb(0xFFE6B0));
  }
  Color brass = Rgb(0xE0A040), copper = Rgb(0xC86A3C), rose = Rgb(0xF0C0A0);
  atBothSides(c, [&] {
    gear(c, {424, 138}, 82, 14, 0.2f, brass);
    gear(c, {546, 182}, 56, 10, 0.1f, copper);
    gear(c, {620, 92}, 66, 12, 0.5f, rose);
    gear(c, {322, 196}, 44, 9, 0.4f, copper);
    // The curtain is drawn aside.
    auto curtain = Closed({{560, -10, true}, {600, 60}, {660, 130}, {646, ground, true}, {760, ground, true}, {760, -10, true}});
    c.Fill(
      curtain, Brush::Line({560, 0}, {760, 0}, {{0, Rgb(0x8A1E38)}, {0.4f, Rgb(0xD03A54)}, {0.7f, Rgb(0x8A1E38)}, {1, Rgb(0xB02C48)}}));
  });
  riser(c, Rgb(0x5A2430), Rgb(0xFFCF7A));
}

void blueberryClub(Canvas& c, Random& dice) {
  c.Fill(Box(0, 0, W, ground + 2), Rgb(0x2A1460));
  // Velvet in folds, lit from below.
  for (int i = 0; i < 48; i++) {
    float x = i * 30.f;
    c.Fill(Box(x, 0, 31, ground + 2), Brush::Line({x, 0}, {x + 30, 0}, {{0, Rgb(0x24105A)}, {0.45f, Rgb(0x6A3CC0)}, {1, Rgb(0x24105A)}}));
  }
  c.Fill(
    Box(0, 0, W, ground + 2), Brush::Down(0, ground, {{0, Rgb(0x120632, 0.85f)}, {0.6f, Rgb(0x120632, 0.1f)}, {1, Rgb(0xB07CFF, 0.35f)}}));
  c.Glow({middle - 330, 134}, 190, 190, Rgb(0xFFF0B0, 0.55f), Blend::Screen);
  c.Fill(Ellipse({middle - 330, 134}, 74, 74), Rgb(0xFFF2C0));
  c.Fill(Ellipse({middle - 298, 118}, 66, 66), Rgb(0x43208C));
  auto sign = Box(middle + 232, 82, 262, 92, 30);
  c.Fill(sign, Rgb(0x1A0A48));
  c.Outline(sign, 6, Rgb(0xFF8FD0));
  c.Text("Blueberry", {middle + 363, 142}, 45, Rgb(0xFFE7F6), heavy, true, 4, Rgb(0xFF4FA8));
  for (int i = 0; i < 28; i++) {
    Vec2 p = At(ring(sign), i / 28.f);
    c.Glow(p, 17, 17, Rgb(0xFFD88A, 0.8f), Blend::Screen);
    c.Fill(Ellipse(p, 4.4f, 4.4f), Rgb(0xFFFBE0));
  }
  atBothSides(c, [&] {
    for (int i = 0; i < 7; i++) {
      Vec2 p{560 + dice.Range(-60.f, 80.f), 110 + dice.Range(-30.f, 70.f)};
      float r = dice.Range(13.f, 22.f);
      c.Fill(Ellipse(p, r, r),
        Brush::Round(p - Vec2{r * 0.3f, r * 0.4f}, r * 1.5f, {{0, Rgb(0xB8B0FF)}, {0.4f, Rgb(0x5A54D0)}, {1, Rgb(0x2A1C78)}}));
      c.Fill(Star(p - Vec2{0, r * 0.45f}, r * 0.34f, r * 0.16f, 5), Rgb(0x241468));
    }
  });
  riser(c, Rgb(0x3C1C7C), Rgb(0xFF9FE0));
}

void lemonadeBeach(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x1E8CF0)}, {0.5f, Rgb(0x7FD4FF)}, {0.72f, Rgb(0xDDF7FF)}, {1, Rgb(0xDDF7FF)}});
  for (int i = 0; i < 6; i++) Scenery::Cloud(c, dice, {i * 270.f + 60, 118.f + i % 2 * 22}, 330, Rgb(0xFFFFFF), Rgb(0xB4DCF8));
  c.Fill(Box(0, 166, W, ground - 164), Brush::Down(166, ground, {{0, Rgb(0x1FA8D8)}, {1, Rgb(0x7FF0E4)}}));
  for (int i = 0; i < 120; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(170.f, 224.f)};
    c.Ink({p, p + Vec2{dice.Range(14.f, 46.f), 0}}, 2.4f, Rgb(0xFFFFFF, 0.8f));
  }
  atBothSides(c, [&] {
    // Bottles as tall as people, with their marble.
    for (auto [x, top, lean] : {std::tuple{300.f, 78.f, -6.f}, {470.f, 96.f, 7.f}, {610.f, 76.f, -4.f}}) {
      auto placed = c.Place({x, ground}, 1, lean);
      float high = ground - top;
      auto glass = Closed({{-30, 0, true}, {-34, -high * 0.46f}, {-15, -high * 0.6f}, {-19, -high * 0.78f}, {-15, -high, true},
        {15, -high, true}, {19, -high * 0.78f}, {15, -high * 0.6f}, {34, -high * 0.46f}, {30, 0, true}});
      c.Fill(glass, Brush::Line({-34, 0}, {34, 0}, {{0, Rgb(0x9FF6F0, 0.95f)}, {0.35f, Rgb(0x4CC8E0, 0.85f)}, {1, Rgb(0x1E8CC8, 0.95f)}}));
      c.Outline(glass, 3, Rgb(0x146A9C));
      c.Fill(Box(-17, -high - 8, 34, 16, 5), Rgb(0xFF6FA0));
      c.Fill(Ellipse({0, -high * 0.7f}, 10, 10), Rgb(0xFFFFFF, 0.95f));
      c.Stroke({{-20, -12}, {-23, -high * 0.42f}}, 6, Rgb(0xFFFFFF, 0.75f));
    }
    for (int i = 0; i < 40; i++) {
      Vec2 p{dice.Range(170.f, 700.f), dice.Range(70.f, 210.f)};
      float r = dice.Range(3.f, 12.f);
      c.Outline(Ellipse(p, r, r), 2, Rgb(0xFFFFFF, 0.95f));
    }
  });
}

void lastOrder(Canvas& c, Random& dice) {
  c.Fill(Box(0, 0, W, ground + 2), Brush::Down(0, ground, {{0, Rgb(0x3A1A16)}, {1, Rgb(0x7C4226)}}));
  for (int i = 0; i < 7; i++) {
    float x = 26 + i * 200.f;
    auto window = Join({{x, ground - 18}, {x, 96}},
      Join(Curve({{x, 96}, {x + 24, 50}, {x + 84, 30}, {x + 144, 50}, {x + 168, 96}}), {{x + 168, ground - 18}}));
    c.Fill(window, Brush::Down(30, ground, {{0, Rgb(0x5A4A9C)}, {0.5f, Rgb(0xF08A6A)}, {1, Rgb(0xFFD98A)}}));
    {
      auto clip = c.Clip(window);
      c.Glow({x + 84, 190}, 130, 90, Rgb(0xFFF2C0, 0.8f), Blend::Screen);
      for (float roof = x - 10; roof < x + 170; roof += 44) {
        float high = dice.Range(24.f, 62.f);
        c.Fill(Box(roof, ground - 18 - high, 46, high), Rgb(0x8A4A5C));
        c.Fill(Box(roof + 12, ground - 10 - high, 9, 11), Rgb(0xFFE7A0));
      }
    }
    c.Outline(window, 9, Rgb(0x4A2216));
    c.Stroke({{x + 84, 30}, {x + 84, ground - 18}}, 6, Rgb(0x4A2216));
    c.Stroke({{x, 120}, {x + 168, 120}}, 6, Rgb(0x4A2216));
  }
  atBothSides(c, [&] {
    for (float x : {206.f, 386.f, 566.f}) {
      c.Stroke({{x, -10}, {x, 78}}, 3, Rgb(0x20100C));
      c.Glow({x, 116}, 130, 110, Rgb(0xFFC46A, 0.75f), Blend::Screen);
      c.Fill(Closed({{x - 10, 76, true}, {x + 10, 76, true}, {x + 38, 106, true}, {x - 38, 106, true}}), Rgb(0xC8462E));
      c.Fill(Ellipse({x, 108}, 17, 12), Rgb(0xFFF6D0));
    }
  });
  riser(c, Rgb(0x5A2E1C), Rgb(0xFFC46A));
}

void postcardSky(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x4CB4FF)}, {0.6f, Rgb(0xB8EBFF)}, {1, Rgb(0xFFF6DC)}});
  for (int i = 0; i < 6; i++) Scenery::Cloud(c, dice, {i * 262.f + 40, 104.f + i % 3 * 18}, 290, Rgb(0xFFFFFF), Rgb(0xC4E4F8));
  for (auto [color, lift, wave] : {std::tuple{Rgb(0x9CDC8A), 52.f, 0.f}, {Rgb(0x62BE72), 30.f, 2.f}}) {
    Points hill{{0, ground}};
    for (int i = 0; i <= 60; i++) hill.push_back({i * W / 60, ground - lift - 16 * std::sin(i * 0.33f + wave)});
    hill.push_back({W, ground});
    c.Fill(hill, Brush::Down(ground - 80, ground, {{0, Tone(color, 0.3f)}, {1, color}}));
  }
  atBothSides(c, [&] {
    // Mail on its way.
    for (auto [x, y, size, turn] : {std::tuple{250.f, 118.f, 46.f, -14.f}, {416.f, 92.f, 60.f, 9.f}, {580.f, 130.f, 52.f, -8.f}}) {
      c.Ink(Curve({{x - 190, y + 66}, {x - 120, y + 20}, {x - 70, y + 40}, {x - size, y + 6}}), 4, Rgb(0xFFFFFF, 0.9f), 0, 1);
      auto placed = c.Place({x, y}, size, turn);
      c.LineScale(0.03f);
      c.Fill(Box(-1, -0.66f, 2, 1.32f, 0.08f), Brush::Down(-0.7f, 0.7f, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xFFE9D0)}}));
      c.Outline(Box(-1, -0.66f, 2, 1.32f, 0.08f), 2.4f, Rgb(0xE0784C));
      c.Outline(Points{{-1, -0.62f}, {0, 0.16f}, {1, -0.62f}}, 2.4f, Rgb(0xE0784C));
      c.Fill(Heart({0, 0.16f}, 0.26f), Rgb(0xFF5C8A));
      c.LineScale(1);
    }
    for (float x : {330.f, 660.f}) {
      c.Stroke({{x, 60}, {x, ground - 20}}, 9, Rgb(0x8A6A58));
      c.Stroke({{x - 34, 78}, {x + 34, 78}}, 6, Rgb(0x8A6A58));
    }
    for (float y : {78.f, 90.f})
      c.Stroke(Curve({{0, y + 10}, {165, y + 26}, {330, y}, {495, y + 22}, {660, y}, {760, y + 10}}), 2, Rgb(0x6A5A6C, 0.8f));
  });
}

void starStairs(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x080628)}, {0.6f, Rgb(0x2A1C84)}, {1, Rgb(0x7A4CE0)}});
  Scenery::Stars(c, dice, 200, 200);
  for (int i = 0; i < 16; i++) {
    Vec2 head{dice.Range(60.f, W), dice.Range(60.f, 190.f)}, tail = head + Vec2{150, -92} * dice.Range(0.7f, 1.5f);
    c.Ink({tail, head}, dice.Range(3.f, 7.f), Brush::Line(tail, head, {{0, Rgb(0x8FD0FF, 0)}, {1, Rgb(0xFFFFFF)}}), 0, 1);
    c.Glow(head, 20, 20, Rgb(0xCFF0FF, 0.9f), Blend::Screen);
  }
  // Two steps at a time, and always upwards.
  atBothSides(c, [&] {
    for (int i = 0; i < 8; i++) {
      float x = 150 + i * 78.f, top = 206 - i * 17.f;
      c.Fill(Box(x, top, 700, ground - top), Brush::Down(top, ground, {{0, Rgb(0x4A34B8)}, {1, Rgb(0x1C1260)}}));
      neon(c, {{x, ground}, {x, top}, {x + 78, top}}, i % 2 ? Rgb(0x6FE0FF) : Rgb(0xD88CFF), 4);
    }
  });
}

void lighthouse(Canvas& c, Random& dice) {
  sky(c, {{0, Rgb(0x6F8CF0)}, {0.45f, Rgb(0xE8A8E4)}, {0.72f, Rgb(0xFFE0C0)}, {1, Rgb(0xFFE0C0)}});
  for (int i = 0; i < 5; i++) Scenery::Cloud(c, dice, {i * 330.f + 60, 90.f + i % 2 * 28}, 280, Rgb(0xFFF4F0), Rgb(0xE0B8E8));
  c.Glow({middle - 120, 168}, 420, 110, Rgb(0xFFF8D0, 0.9f), Blend::Screen);
  c.Fill(Box(0, 168, W, ground - 166), Brush::Down(168, ground, {{0, Rgb(0xFFC8C0)}, {0.3f, Rgb(0x8CB0F0)}, {1, Rgb(0x5C8CE0)}}));
  for (int i = 0; i < 140; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(171.f, 226.f)};
    c.Ink({p, p + Vec2{dice.Range(12.f, 40.f), 0}}, 2.2f, Rgb(0xFFF8E8, 0.85f));
  }
  Vec2 lamp{middle + 330, 84};
  for (float turn : {84.f, -96.f}) Beam(c, lamp, turn, 900, 7, Rgb(0xFFFBD8, 0.9f));
  c.Fill(
    Closed({{middle + 200, ground, true}, {middle + 250, 196}, {middle + 330, 186}, {middle + 420, 194}, {middle + 500, ground, true}}),
    Rgb(0x6A5C90));
  Points tower{{lamp.x - 22, 100}, {lamp.x + 22, 100}, {lamp.x + 38, 198}, {lamp.x - 38, 198}};
  c.Fill(tower, Brush::Line({lamp.x - 38, 0}, {lamp.x + 38, 0}, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xD0C8F0)}}));
  {
    auto clip = c.Clip(tower);
    for (float y : {118.f, 160.f}) c.Fill(Box(lamp.x - 60, y, 120, 21), Rgb(0xF0506C));
  }
  c.Fill(Box(lamp.x - 30, 94, 60, 8, 3), Rgb(0x5A4C80));
  c.Fill(Box(lamp.x - 15, 70, 30, 26, 3), Rgb(0xFFFBD0));
  c.Fill({{lamp.x - 22, 72}, {lamp.x, 48}, {lamp.x + 22, 72}}, Rgb(0xF0506C));
  c.Glow(lamp, 90, 90, Rgb(0xFFF8C0, 0.95f), Blend::Screen);
  for (auto [x, size] : {std::pair{middle - 420, 1.f}, {middle - 270, 0.7f}, {middle - 560, 0.8f}}) {
    auto placed = c.Place({x, 206}, size);
    c.Fill({{-4, -8}, {-4, -104}, {-52, -8}}, Rgb(0xFFFFFF));
    c.Fill({{4, -8}, {4, -88}, {44, -8}}, Rgb(0xFFB8C8));
    c.Fill(Closed({{-58, -2, true}, {54, -2, true}, {36, 16}, {-40, 16}}), Rgb(0x8A5468));
  }
}

// ---- the floor

// A point of the floor by its place at the wall and how far before it, from 0 to 1.
Vec2 onFloor(float x, float near) { return {middle + x * Engine::Lerp(1.f, 1.9f, near), Engine::Lerp(ground, H, near)}; }

void layTiles(Canvas& c, const Set& set) {
  constexpr int rows = 6;
  auto edge = [](int row) { return std::pow(static_cast<float>(row) / rows, 1.5f); };
  for (int row = 0; row < rows; row++)
    for (int column = -12; column < 12; column++) {
      if ((row + column) % 2 == 0) continue;
      float x = column * 62.f, far = edge(row), near = edge(row + 1);
      c.Fill({onFloor(x, far), onFloor(x + 62, far), onFloor(x + 62, near), onFloor(x, near)}, set.joint);
    }
}

void layFloor(Canvas& c, const Set& set, Random& dice) {
  auto behind = c.Cut(0, 0, setWidth, setGround);
  auto all = Box(0, ground, W, H - ground);
  c.Fill(all, Brush::Down(ground, H, {{0, set.far}, {1, set.near}}));
  auto clip = c.Clip(all);
  if (set.floor == Floor::Tiles) layTiles(c, set);
  if (set.floor == Floor::Boards || set.floor == Floor::Grid || set.floor == Floor::Track) {
    float width = set.floor == Floor::Track ? 7 : set.floor == Floor::Grid ? 2.6f : 1.8f, gap = set.floor == Floor::Track ? 96 : 48;
    for (int i = -16; i <= 16; i++) {
      float x = (static_cast<float>(i) + 0.5f) * gap;
      c.Fill({onFloor(x - width * 0.3f, 0), onFloor(x + width * 0.3f, 0), onFloor(x + width * 0.5f, 1), onFloor(x - width * 0.5f, 1)},
        set.joint);
    }
  }
  if (set.floor == Floor::Grid)
    for (float near : {0.06f, 0.2f, 0.42f, 0.74f}) c.Stroke({onFloor(-800, near), onFloor(800, near)}, 1.4f + near * 2, set.joint);
  if (set.floor == Floor::Water)
    for (int i = 0; i < 190; i++) {
      float near = dice.Range(0.f, 1.f);
      Vec2 p = onFloor(dice.Range(-720.f, 720.f), near);
      c.Ink({p, p + Vec2{20 + near * 70, 0}}, 1.5f + near * 3, set.joint);
    }
  behind.Blur(set.gloss > 0.4f ? 2.f : 5.f);
  {
    auto turned = c.Place({middle, ground}, 1, 180, true);
    c.Draw(behind, {-middle, -ground}, 1, set.gloss);
  }
  c.Fill(all, Brush::Down(ground, H, {{0, set.near.WithAlpha(0)}, {1, set.near.WithAlpha(0.75f)}}));
}

const Set sets[] = {{morningTrack, Floor::Track, Rgb(0xF0805A), Rgb(0xE0583C), Rgb(0xFFFFFF), 0.12f},
  {rumourTown, Floor::Tiles, Rgb(0x5A1640), Rgb(0x22081E), Rgb(0xFF5C8A, 0.22f), 0.5f},
  {oneStar, Floor::Water, Rgb(0x1C6A78), Rgb(0x06202E), Rgb(0xC8FFF0, 0.3f), 0.55f},
  {backlight, Floor::Boards, Rgb(0xC8502C), Rgb(0x280A16), Rgb(0x3A0F14, 0.7f), 0.45f},
  {signalGrid, Floor::Grid, Rgb(0x2C1478), Rgb(0x0A0630), Rgb(0x4CE0FF, 0.6f), 0.5f},
  {clockwork, Floor::Tiles, Rgb(0x8A4630), Rgb(0x34141C), Rgb(0xF0B870, 0.3f), 0.35f},
  {blueberryClub, Floor::Boards, Rgb(0x6A48B0), Rgb(0x1E0E4C), Rgb(0x140830, 0.7f), 0.4f},
  {lemonadeBeach, Floor::Boards, Rgb(0xF6DCA8), Rgb(0xE0B070), Rgb(0xA8783C, 0.6f), 0.14f},
  {lastOrder, Floor::Tiles, Rgb(0xA8603C), Rgb(0x3C1A12), Rgb(0xFFD09A, 0.25f), 0.35f},
  {postcardSky, Floor::Boards, Rgb(0xD8F0B8), Rgb(0x8CCF88), Rgb(0xFFFFFF, 0.5f), 0.12f},
  {starStairs, Floor::Grid, Rgb(0x3C28A0), Rgb(0x0E0838), Rgb(0xB89CFF, 0.5f), 0.5f},
  {lighthouse, Floor::Water, Rgb(0xB8C4F8), Rgb(0x7C9CE8), Rgb(0xFFFFFF, 0.6f), 0.45f}};

}

Canvas PaintSet(int song) {
  auto& set = Sets::sets[static_cast<size_t>(song - 1) % std::size(Sets::sets)];
  Random dice(static_cast<uint64_t>(song));
  Canvas c(setWidth, setHeight);
  set.paint(c, dice);
  Sets::layFloor(c, set, dice);
  return c;
}

}
