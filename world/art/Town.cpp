#include "Brushwork.h"
#include "Streets.h"

namespace World::Art::Scenery {

namespace {

// The town lies on a slope above its harbour, and we look down on it. Metres; x runs right, y up, z out to sea.
struct Aloft {
  float height = 86, nod = 0.322f, lens = 900;
  Vec2 middle{W / 2, 430};
  Vec2 At(Vec3 p) const {
    float c = std::cos(nod), s = std::sin(nod), y = p.y - height, far = std::max(p.z * c - y * s, 1.f);
    return middle + Vec2{p.x, -(y * c + p.z * s)} * (lens / far);
  }
  float Size(Vec3 p) const { return lens / std::max(p.z * std::cos(nod) - (p.y - height) * std::sin(nod), 1.f); }
  float Horizon() const { return std::round(middle.y - lens * std::tan(nod)); }
};

constexpr float shore = 290;
float groundAt(float x, float z) {
  return std::max(0.f, (shore - z) * 0.175f + 3 * std::sin(x * 0.05f + z * 0.03f) * std::min(1.f, (shore - z) / 40));
}
float streetAt(float z) { return 22 * std::sin(z * 0.024f + 0.9f) - 2; }

struct Town {
  Canvas& c;
  Random& dice;
  Aloft eye;
  Weather weather;
  Vec2 from;
  Random lights{5};                            // so that the same houses stand there by day and by night

  Color Seen(Color color, float z) const { return weather.Seen(color, z); }

  void House(float x, float z, float w, float deep, float high, Color wall, Color roof) {
    float y = groundAt(x, z), up = w * dice.Range(0.2f, 0.3f), size = eye.Size({x, y, z});
    auto at = [&](float u, float v, float d) { return eye.At({x + u * w / 2, y + v, z + d * deep}); };
    float inner = x > 0 ? -1.f : 1.f;          // the side wall that we see
    bool sideLit = inner * from.x > 0;
    Color front = Seen(Lerp(wall, Tone(wall, -0.12f), 0.5f), z), side = Seen(Tone(wall, sideLit ? 0.25f : -0.3f), z);
    auto glass = [&] {
      return weather.lamps > lights.Value() * 1.6f ? Lerp(Rgb(0xFFD88C), Rgb(0xFFF4D0), lights.Value()) : Seen(Rgb(0x5A7AA8), z);
    };
    // Its shadow falls away from the sun.
    float reach = -from.x * high * 1.5f / w;
    Color dim = Seen(Rgb(0x2A3C68), z).WithAlpha(0.4f);
    c.Fill({at(1, 0, 0), at(1 + reach, 0, -0.15f), at(1 + reach, -1.4f, 0.8f), at(1, -1.4f, 1)}, dim);
    c.Fill({at(inner, 0, 0), at(inner, -1.6f, 1), at(inner, high, 1), at(inner, high, 0)}, side);
    if (size > 8)
      c.Fill({at(inner, high * 0.3f, 0.35f), at(inner, high * 0.3f, 0.6f), at(inner, high * 0.62f, 0.6f), at(inner, high * 0.62f, 0.35f)},
        glass());
    c.Fill({at(-1, -0.2f, 0), at(1, -0.2f, 0), at(1, high, 0), at(-1, high, 0)},
      Brush::Down(at(0, high, 0).y, at(0, 0, 0).y, {{0, front}, {1, Tone(front, -0.14f)}}));
    int floors = high > 5 ? 2 : 1, windows = w > 8 ? 3 : 2;
    for (int f = 0; f < floors; f++) {
      for (int k = 0; k < windows; k++) {
        float u = -0.66f + 1.32f * (k + 0.5f) / windows, half = 0.5f / w * 1.4f, v = 0.9f + 2.7f * f;
        if (f == 0 && k == 0) {
          c.Fill({at(u - half, 0, 0), at(u + half, 0, 0), at(u + half, 2, 0), at(u - half, 2, 0)}, Seen(Tone(roof, -0.3f), z));
          continue;
        }
        if (size > 7)
          c.Fill({at(u - half * 1.25f, v - 0.15f, 0), at(u + half * 1.25f, v - 0.15f, 0), at(u + half * 1.25f, v + 1.45f, 0),
                   at(u - half * 1.25f, v + 1.45f, 0)},
            Seen(Tone(wall, 0.5f), z));
        if (size > 8) {
          // Shutters, and flowers on the sill.
          for (float way : {-1.f, 1.f})
            c.Fill({at(u + way * half * 1.3f, v, 0), at(u + way * half * 2.1f, v, 0), at(u + way * half * 2.1f, v + 1.3f, 0),
                     at(u + way * half * 1.3f, v + 1.3f, 0)},
              Seen(Tone(Turn(roof, 20), 0.1f), z));
          for (int i = 0; i < 7; i++)
            Dabs(c).Dot(at(u - half + half * i / 3, v - 0.1f, -0.02f), size * 0.13f, Seen(i % 2 ? Rgb(0xFF7F9C) : Rgb(0x5CA858), z));
        }
        c.Fill({at(u - half, v, 0), at(u + half, v, 0), at(u + half, v + 1.3f, 0), at(u - half, v + 1.3f, 0)}, glass());
      }
    }
    // The eaves keep the sun off the walls.
    c.Fill({at(-1, high - 0.8f, 0), at(1, high - 0.8f, 0), at(1, high, 0), at(-1, high, 0)},
      Brush::Down(at(0, high, 0).y, at(0, high - 0.8f, 0).y, {{0, dim}, {0.6f, dim}, {1, dim.WithAlpha(0)}}));
    c.Fill({at(inner, high - 0.6f, 0), at(inner, high - 0.6f, 1), at(inner, high, 1), at(inner, high, 0)}, dim);
    // The ridge runs along the street or across it.
    Color lit = Seen(Tone(roof, 0.16f), z), dark = Seen(Tone(roof, -0.26f), z);
    constexpr float over = 1.12f;
    auto slope = [&](Points area, Color color, Vec2 a, Vec2 b, Vec2 d, Vec2 e) {
      c.Fill(area, color);
      if (size < 5) return;
      for (int k = 1; k < 7; k++) c.Stroke({Lerp(a, b, k / 7.f), Lerp(d, e, k / 7.f)}, std::min(1.6f, size * 0.1f), Tone(color, -0.16f));
      // Tiles, one course shifted against the next.
      for (int k = 0; k < 7 && size > 8; k++) {
        for (float i = k % 2 ? 0.5f : 1; i < 11; i++) {
          Vec2 high = Lerp(a, d, i / 11), low = Lerp(b, e, i / 11);
          c.Stroke({Lerp(high, low, k / 7.f), Lerp(high, low, (k + 1) / 7.f)}, 1,
            Tone(color, static_cast<int>(i * 7) % 3 ? -0.12f : 0.2f).WithAlpha(0.7f));
        }
      }
      c.Stroke({a, d}, std::min(3.f, size * 0.16f), Tone(color, 0.4f));
    };
    if (dice.Value() < 0.5f) {
      Vec2 a = at(-over, high + up, 0.5f), b = at(over, high + up, 0.5f), d = at(-over, high - 0.3f, -0.12f),
           e = at(over, high - 0.3f, -0.12f);
      c.Fill({a, b, at(over, high - 0.3f, 1.1f), at(-over, high - 0.3f, 1.1f)}, dark);
      slope({a, b, e, d}, lit, a, d, b, e);
    } else {
      Vec2 a = at(0, high + up, -0.1f), b = at(0, high + up, 1.1f);
      c.Fill({at(-1, high, 0), at(1, high, 0), at(0, high + up, 0)}, front);
      for (float way : {-inner, inner}) {
        Vec2 d = at(way * over, high - 0.3f, -0.1f), e = at(way * over, high - 0.3f, 1.1f);
        slope({a, b, e, d}, way * from.x > 0 ? lit : dark, a, d, b, e);
      }
    }
    if (size > 6) {
      // A hedge or a garden wall before it, something on a line.
      Color hedge = Seen(Tone(Rgb(0x5CA860), dice.Range(-0.3f, 0.1f)), z);
      Dabs dabs(c);
      for (int i = 0; i < 70; i++) {
        float v = dice.Value();
        Vec2 p = at(dice.Range(-1.3f, 1.3f), 0.9f * v, -0.3f);
        dabs.Leaf(p, size * 0.34f, size * 0.22f, dice.Range(0.f, 3.f), Tone(hedge, 0.3f * v + dice.Range(-0.4f, 0.04f)));
      }
    }
    if (size > 9 && dice.Value() < 0.4f) {
      const uint32_t linen[]{0xFFFFFF, 0xFF9CB0, 0x8AC8F0, 0xFFE08A};
      for (int i = 0; i < 5; i++)
        c.Fill({at(-0.9f + i * 0.24f, 2.1f, -0.26f), at(-0.73f + i * 0.24f, 2.1f, -0.26f), at(-0.74f + i * 0.24f, 1.2f, -0.26f),
                 at(-0.91f + i * 0.24f, 1.25f, -0.26f)},
          Seen(Rgb(linen[dice.Range(int64_t{0}, int64_t{4})]), z));
    }
    if (size > 7 && dice.Value() < 0.35f) {
      Vec2 p = at(dice.Range(-0.5f, 0.5f), high + up * 0.7f, 0.4f);
      c.Fill(Box(p.x, p.y - size * 0.9f, size * 0.7f, size * 1.1f), Seen(Rgb(0xC8A090), z));
      c.Fill(Box(p.x - size * 0.1f, p.y - size, size * 0.9f, size * 0.2f), Seen(Rgb(0xF4E4D4), z));
    }
  }

  void Tree(float x, float z, const std::vector<Color>& tones) {
    Vec3 foot{x, groundAt(x, z), z};
    float size = eye.Size(foot);
    Greens greens{{}, std::max(2.4f, size * 0.3f)};
    for (auto& tone : tones) greens.tones.push_back(Seen(tone, z));
    Vec2 p = eye.At(foot);
    c.Glow(p + Vec2{size * 0.6f, 0}, 2.2f * size, 0.7f * size, Seen(Rgb(0x2A4A58), z).WithAlpha(0.6f));
    Crown(c, dice, p - Vec2{0, 2.6f * size}, dice.Range(1.9f, 2.9f) * size, dice.Range(2.f, 2.7f) * size, greens, from, 0.5f);
  }

  void Street(Color stone) {
    Points left, right;
    for (float z = 24; z <= shore; z += 2) {
      float x = streetAt(z), half = 2.8f;
      left.push_back(eye.At({x - half, groundAt(x, z) + 0.1f, z}));
      right.push_back(eye.At({x + half, groundAt(x, z) + 0.1f, z}));
    }
    for (size_t i = left.size() - 1; i > 0; i--) {
      float z = 24 + i * 2.f;
      Color tone = Seen(Tone(stone, i % 2 ? 0.08f : -0.05f), z);
      if (weather.lamps > 0) tone = Lerp(tone, Rgb(0xFFC070), 0.5f * weather.lamps);
      c.Fill({left[i], right[i], right[i - 1], left[i - 1]}, tone);
    }
  }

  // Where the comets sing.
  void Dome(float x, float z, float r) {
    Vec3 foot{x, groundAt(x, z), z};
    float size = eye.Size(foot), half = r * size, flat = 0.3f * half, high = 0.74f * half, drum = 6 * size;
    Vec2 p = eye.At(foot);
    bool isNight = weather.lamps > 0;
    Color wall = Seen(Rgb(0xF4ECF8), z), roof = isNight ? Rgb(0x9A8CE8) : Seen(Rgb(0xFFFFFF), z),
          shade = isNight ? Rgb(0x4A48A8) : Seen(Rgb(0x98B0E0), z);
    if (isNight) c.Glow(p - Vec2{0, drum}, half * 1.8f, half * 1.4f, Rgb(0xB090FF, 0.6f), Blend::Screen);
    c.Fill(Join(Ellipse(p, half, flat), {}), Tone(wall, -0.2f));
    c.Fill(Box(p.x - half, p.y - drum, half * 2, drum),
      Brush::Line(p - Vec2{half, 0}, p + Vec2{half, 0}, {{0, wall}, {0.3f, wall}, {1, Tone(wall, -0.35f)}}));
    for (int i = 1; i < 24; i++) {
      float u = -std::cos(i * Engine::pi / 24);
      c.Fill(Box(p.x + u * half - size * 0.5f, p.y - drum * 0.8f + flat * std::sqrt(1 - u * u) * 0.9f, size, drum * 0.6f),
        isNight ? Rgb(0xFFE09A) : Seen(Rgb(0x5A7AB0), z));
    }
    Vec2 rim = p - Vec2{0, drum};
    Points shell;
    for (int i = 0; i <= 40; i++) {
      float a = Engine::pi * i / 40;
      shell.push_back(rim + Vec2{-std::cos(a) * half, -std::sin(a) * high});
    }
    for (int i = 40; i >= 0; i--) {
      float a = Engine::pi * i / 40;
      shell.push_back(rim + Vec2{-std::cos(a) * half, std::sin(a) * flat});
    }
    c.Fill(shell, Brush::Round(rim + Vec2{-half * 0.4f, -high * 0.5f}, half * 1.6f, {{0, Tone(roof, 0.4f)}, {0.4f, roof}, {1, shade}}));
    for (int i = 1; i < 12; i++) {
      float u = -std::cos(i * Engine::pi / 12);
      c.Stroke(Curve({{rim.x, rim.y - high}, {rim.x + u * half * 0.72f, rim.y - high * 0.62f + flat * 0.3f * std::sqrt(1 - u * u)},
                 {rim.x + u * half, rim.y + flat * std::sqrt(1 - u * u)}}),
        1.2f, shade.WithAlpha(0.6f));
    }
    Vec2 star = rim + Vec2{half * 0.12f, -high * 0.2f};
    for (int i = 0; i < 3; i++)
      c.Ink(Curve({{star.x, star.y}, {star.x - half * 0.3f, star.y - high * (0.1f + 0.1f * i)},
              {star.x - half * 0.6f, star.y - high * (0.02f + 0.16f * i)}}),
        half * 0.07f, Rgb(0xF06A9C, 0.8f), 1, 0);
    c.Fill(Star(star, half * 0.17f, half * 0.08f, 5, 8), Rgb(0xFFC84A));
  }

  // Cherries around a pond.
  void Garden(float x, float z, float r, const std::vector<Color>& blossoms) {
    auto disc = [&](float radius, float off) {
      Points area;
      for (int i = 0; i < 40; i++) {
        float a = i * Engine::pi / 20, u = x + off + radius * std::cos(a), v = z + radius * std::sin(a);
        area.push_back(eye.At({u, groundAt(u, v) + 0.2f, v}));
      }
      return area;
    };
    c.Fill(disc(r, 0), Seen(Rgb(0x8ACC68), z));
    c.Outline(disc(r * 0.74f, 0), 3, Seen(Rgb(0xFFF0D0), z));
    c.Fill(disc(r * 0.42f, 2), Seen(Rgb(0x5AB8D8), z));
    c.Fill(disc(r * 0.3f, 4), Seen(Rgb(0xA8E4F0), z).WithAlpha(0.6f));
    for (int i = 0; i < 22; i++) {
      int pair = i / 2;                          // from the far side forward
      float a = Engine::pi * (0.5f + (i % 2 ? 1 : -1) * pair / 11.f);
      Tree(x + r * 0.95f * std::cos(a), z + r * 0.95f * std::sin(a), blossoms);
    }
  }

  void School(float x, float z) {
    constexpr float half = 19, high = 10;
    float y = groundAt(x, z);
    auto at = [&](float u, float v, float d) { return eye.At({x + u, y + v, z + d}); };
    auto fill = [&](float u, float v, float w, float h, Color color) {
      c.Fill({at(u, v, 0), at(u + w, v, 0), at(u + w, v + h, 0), at(u, v + h, 0)}, color);
    };
    Color wall = Seen(Rgb(0xFFF2DC), z), roof = Seen(Rgb(0xB8C4D8), z);
    c.Fill({at(half, 0, 0), at(half, -1, 9), at(half, high, 9), at(half, high, 0)}, Tone(wall, -0.35f));
    c.Fill({at(-half, high, 0), at(half, high, 0), at(half, high, 9), at(-half, high, 9)}, roof);
    fill(-half, -0.5f, 2 * half, high + 0.5f, wall);
    fill(-half, high - 0.5f, 2 * half, 0.9f, Tone(wall, 0.5f));
    for (float v : {1.f, 4.1f, 7.2f})
      for (float u = -half + 1; u < half - 2; u += 2.9f)
        fill(u, v, 2, 1.7f, weather.lamps > 0 && lights.Value() < 0.2f ? Rgb(0xFFE6A0) : Seen(Rgb(0x6A90C0), z));
    fill(-3, -0.5f, 6, high + 4.5f, Tone(wall, 0.25f));
    c.Fill({at(-3.6f, high + 4, 0), at(3.6f, high + 4, 0), at(0, high + 7.5f, 1)}, Seen(Rgb(0x4A88A8), z));
    float size = eye.Size({x, y, z});
    c.Fill(Ellipse(at(0, high + 1.6f, 0), 1.6f * size, 1.6f * size), weather.lamps > 0 ? Rgb(0xFFF2C0) : Seen(Rgb(0xFFFFFF), z));
    c.Outline(Ellipse(at(0, high + 1.6f, 0), 1.6f * size, 1.6f * size), 0.35f * size, Seen(Rgb(0xD8A850), z));
    c.Stroke({at(0, high + 2.7f, 0), at(0, high + 1.6f, 0), at(0.8f, high + 1.2f, 0)}, 0.25f * size, Seen(Rgb(0x3A3A60), z));
    fill(-1.4f, -0.5f, 2.8f, 3, Seen(Rgb(0x8A5A4C), z));
  }

  void Boat(float x, float z, float length, Color hull) {
    Vec2 p = eye.At({x, 0, z});
    auto placed = c.Place(p, eye.Size({x, 0, z}) * length);
    hull = Seen(hull, z);
    c.Glow({0, 0.12f}, 0.7f, 0.16f, Seen(Rgb(0x1C4A78), z).WithAlpha(0.6f));
    c.Fill(Closed({{-0.5f, -0.1f, true}, {0.56f, -0.13f, true}, {0.36f, 0.1f}, {-0.42f, 0.1f, true}}),
      Brush::Down(-0.1f, 0.1f, {{0, Tone(hull, 0.2f)}, {1, Tone(hull, -0.35f)}}));
    c.Fill(Box(-0.3f, -0.3f, 0.3f, 0.2f, 0.03f), Seen(Rgb(0xFFFFFF), z));
    c.Fill(Box(-0.26f, -0.26f, 0.22f, 0.08f), weather.lamps > 0 ? Rgb(0xFFE09A) : Seen(Rgb(0x4A78A8), z));
    c.Stroke({{0.08f, -0.1f}, {0.08f, -0.75f}}, 0.03f, Seen(Rgb(0xE0E4F0), z));
  }
};

}

void town(Canvas& c, Color lamp) {
  Random dice(20);
  bool isNight = lamp.r > 0;
  Aloft eye;
  float horizon = eye.Horizon();
  Vec2 from{-0.7f, -0.7f};
  Weather weather = isNight ? Weather{Rgb(0x525CA8), Rgb(0x39468E), 260, 1} : Weather{Rgb(0xFFFCF4), Rgb(0xBFE2F8), 420, 0};
  Town town{c, dice, eye, weather, from};
  if (isNight) {
    heaven(c, horizon, {Rgb(0x0C1444), Rgb(0x26347C), Rgb(0x5C62B0), Rgb(0xC08CB0)}, Rgb(0x7A84C8, 0.6f), {300, horizon},
      Rgb(0xFFB890, 0.5f), 20);
    Stars(c, dice, 120, horizon - 20);
  } else {
    heaven(c, horizon, {Rgb(0x2F86E4), Rgb(0x7CC4F8), Rgb(0xDDF4FC)}, Rgb(0xFFFFFF, 0.6f), {200, -60}, Rgb(0xFFF4D0, 0.8f), 20);
    for (int i = 0; i < 5; i++)
      Cloud(c, dice, {120 + i * 330.f, horizon - 2}, dice.Range(260.f, 460.f), Rgb(0xFFFFFF), Rgb(0xA8C8F0), 0.26f);
  }
  auto land = headland(c, dice, {880, horizon + 16}, 760, 66,
    isNight ? std::vector<Color>{Rgb(0x141C4C), Rgb(0x222E68), Rgb(0x3A4888)}
            : std::vector<Color>{Rgb(0x2F7460), Rgb(0x58A468), Rgb(0xB4DC88)},
    weather.air);
  lighthouse(c, {1060, land(1060) + 5}, 92, lamp, isNight ? Rgb(0xC9CDE8) : Rgb(0xFFFFFF));
  sea(c, horizon, 430,
    isNight ? Waters{Rgb(0x2A3A80), Rgb(0x141E58), lamp.WithAlpha(0.8f), 1060, 0.7f, 0.4f}
            : Waters{Rgb(0x3A98D8), Rgb(0x28B0C4), Rgb(0xFFFFFF, 0.9f), 260, 0.5f, 0.4f});
  // The slope below the houses.
  std::vector<Color> greens{Rgb(0x2A6A58), Rgb(0x4A9858), Rgb(0x84C45C), Rgb(0xD0EC90)};
  Points hill;
  for (float x = -320; x <= 320; x += 10) hill.push_back(eye.At({x, 0, shore + 5 * std::sin(x * 0.05f)}));
  hill.push_back({W + 50, H + 20});
  hill.push_back({-50, H + 20});
  c.Fill(
    hill, Brush::Down(370, H, {{0, town.Seen(Rgb(0xE4DCC8), shore)}, {0.04f, town.Seen(greens[1], 200)}, {1, town.Seen(greens[1], 30)}}));
  Repaint(c, 400, H, [&](float x, float y, Color p) {
    float far = 1 + (H - y) * 0.004f, light = 0.75f + 0.6f * Noise(x * 0.02f * far, y * 0.05f * far, 4);
    return Color{p.r * light, p.g * light, p.b * light, 1};
  });
  // The mole, and boats that have come home.
  for (float side : {-1.f, 1.f}) {
    float x = side < 0 ? -70 : 62;
    Points mole{eye.At({x - 2.5f, 1.6f, shore - 4}), eye.At({x + 2.5f, 1.6f, shore - 4}), eye.At({x + 2.5f - side * 14, 1.6f, shore + 66}),
      eye.At({x - 2.5f - side * 14, 1.6f, shore + 66})};
    c.Fill(Move(mole, {0, 5}), town.Seen(Rgb(0x7A7A98), shore));
    c.Fill(mole, town.Seen(Rgb(0xE8E0D4), shore));
    Vec2 end = eye.At({x - side * 14, 1.6f, shore + 64});
    c.Fill(Box(end.x - 3, end.y - 18, 6, 18), side < 0 ? Rgb(0xE85A50) : Rgb(0xFFFFFF));
    if (isNight) c.Glow(end - Vec2{0, 19}, 16, 16, side < 0 ? Rgb(0xFF7A60) : Rgb(0x8AFFC0), Blend::Screen);
  }
  const uint32_t hulls[]{0xE8685C, 0x3A78B8, 0xFFFFFF, 0x3FA08C, 0xF0B84A};
  for (int i = 0; i < 11; i++) town.Boat(dice.Range(-52.f, 44.f), shore + 54 - i * 4.4f, dice.Range(7.f, 12.f), Rgb(hulls[i % 5]));
  dice.Seed(21);
  town.Street(Rgb(0xF0E0C8));
  const uint32_t roofs[]{0xD8684C, 0xE08858, 0xC8504C, 0x4A88A8, 0x5A9A88, 0xB86A5C, 0xE0A060},
    walls[]{0xFFF4E2, 0xFFE8CC, 0xF4F0F4, 0xFFDCC4, 0xE4F0F0};
  std::vector<Color> blossoms{Rgb(0xC8709E), Rgb(0xF598BA), Rgb(0xFFC4D6), Rgb(0xFFF0F4)};
  struct Landmark {
    float x, z, wide, deep;
    std::function<void()> paint;
  };
  const std::vector<Landmark> landmarks{{-92, 232, 30, 26, [&] { town.Dome(-92, 232, 25); }},
    {66, 168, 25, 24, [&] { town.Garden(66, 168, 21, blossoms); }}, {-44, 122, 25, 15, [&] { town.School(-44, 122); }}};
  for (float z = shore - 9; z > 30; z -= 10.5f) {
    for (auto& mark : landmarks)
      if (z < mark.z && z + 10.5f >= mark.z) mark.paint();
    float half = W / 2 / eye.Size({0, groundAt(0, z), z}) + 14, street = streetAt(z);
    // From the edges inwards, since one sees the inner walls.
    std::vector<float> places;
    for (float x = -half; x < half; x += dice.Range(9.5f, 13.5f)) places.push_back(x);
    std::ranges::sort(places, std::greater{}, [](float x) { return std::abs(x); });
    for (float x : places) {
      float w = dice.Range(6.5f, 9.5f);
      // Nor may it hide the street behind it.
      if (std::abs(x - street) < w / 2 + 4 || std::abs(x - streetAt(z + 11)) < w / 2 + 1.5f) continue;
      if (std::ranges::any_of(landmarks, [&](auto& mark) { return std::abs(x - mark.x) < mark.wide && std::abs(z - mark.z) < mark.deep; }))
        continue;
      if (dice.Value() < 0.13f) {
        for (float off : {-2.6f, 2.6f}) town.Tree(x + off, z + dice.Range(-1.f, 3.f), dice.Value() < 0.3f ? blossoms : greens);
        continue;
      }
      town.House(x, z + dice.Range(-1.5f, 1.5f), w, dice.Range(5.5f, 7.f), dice.Value() < 0.55f ? 5.8f : 3.4f,
        Rgb(walls[dice.Range(int64_t{0}, int64_t{5})]), Rgb(roofs[dice.Range(int64_t{0}, int64_t{7})]));
      if (dice.Value() < 0.42f) town.Tree(x + w * 0.7f, z - 2, greens);
    }
    // Lamps along the street, and who walks there.
    for (float side : {-1.f, 1.f}) {
      Vec3 foot{street + side * 3.1f, groundAt(street, z), z - 2};
      float size = eye.Size(foot);
      Vec2 p = eye.At(foot), top = p - Vec2{0, 3.6f * size};
      c.Stroke({p, top}, std::max(1.f, 0.14f * size), town.Seen(Rgb(0x4A5478), z));
      if (isNight) c.Glow(top, 3.4f * size, 3.4f * size, Rgb(0xFFC870, 0.8f), Blend::Screen);
      c.Fill(Ellipse(top, 0.34f * size, 0.4f * size), isNight ? Rgb(0xFFF8DC) : town.Seen(Rgb(0xFFFFFF), z));
    }
  }
  // Shadows of clouds drift over the roofs.
  if (!isNight)
    Repaint(c, 370, H, [&](float x, float y, Color p) {
      float shade = 0.24f * Rise(380, 470, y) * Rise(0.5f, 0.58f, Noise(x * 0.0036f + 7, y * 0.0085f, 3));
      return Color{p.r * (1 - shade), p.g * (1 - 0.8f * shade), p.b * (1 - 0.35f * shade), 1};
    });
  Varnish(c, isNight ? 0.8f : 0.45f);
}

}
