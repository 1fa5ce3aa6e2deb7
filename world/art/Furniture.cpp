/*
 * Builds furniture and fittings for rooms and stages out of boxes, rods, sheets and turned
 * profiles, and adds them to the Space it is given. Heights grow with y, and nothing is kept
 * between calls except in that Space. Pieces that can be turned first set a stand, then give their
 * parts in coordinates of their own, and finish with a bare Stand(), so that what is added next
 * does not land in their place.
 */
#include "Furniture.h"

namespace World::Art::Scenery {

// The sheet has ten columns to a fold, 70 for the usual seven, so that a wave stays round. from
// and to must differ in x or z, since out, the way in which folds bulge, is their cross product
// with the vertical.
void curtain(Space& s, Vec3 from, Vec3 to, float low, const Stuff& cloth, Vec3 blown, int folds) {
  Vec3 along = to - from, out = Form::Unit(Form::Cross(along, {0, 1, 0}));
  s.Add(Form::Sheet(folds * 10, 14,
          [&](float u, float v) {
            float deep = (4 + 5 * v) * std::sin(u * folds * 2 * Engine::pi + 0.7f * std::sin(v * 3 + u * 5));
            float gathered = 0.5f + (u - 0.5f) * (1 - 0.22f * std::sin(v * Engine::pi));
            // The square of v keeps the rail still: halfway down, the cloth moves by a quarter of
            // what its hem does. The height is replaced below, so to.y and blown.y have no effect.
            Vec3 at = from + along * gathered + out * deep + blown * (v * v * (0.6f + 0.4f * std::sin(u * 4 + 1)));
            return Vec3{at.x, Lerp(from.y, low, v), at.z};
          }),
    cloth);
}

void plant(Space& s, Random& dice, Vec3 foot, float size, Color pot, Color green) {
  s.Round(foot,
    {{0, 0}, {size * 0.2f, 0}, {size * 0.27f, size * 0.42f}, {size * 0.29f, size * 0.42f}, {size * 0.29f, size * 0.5f}, {0, size * 0.46f}},
    {.color = pot});
  s.Leaves(
    dice, foot + Vec3{0, size * 0.85f, 0}, {size * 0.42f, size * 0.45f, size * 0.42f}, 300, size * 0.17f, {.color = green, .thin = 0.5f});
}

void hang(Space& s, Vec3 at, float width, float height, const Stuff& stuff, float degrees) {
  float a = degrees * Engine::pi / 180;
  auto corner = [&](float x, float y) {
    return at + Vec3{(x * std::cos(a) - y * std::sin(a)) * 0.5f, (x * std::sin(a) + y * std::cos(a)) * 0.5f, 0};
  };
  s.Quad(corner(-width, height), corner(width, height), corner(width, -height), corner(-width, -height), stuff);
}

void bag(Space& s, Vec3 at, float turn, Color color) {
  s.Stand(at, turn);
  s.Box({-19, 0, -6}, {19, 26, 6}, {.color = color, .grain = Grain::Cloth});
  s.Box({-20, 15, -6.6f}, {20, 27, 6.6f}, {.color = Tone(color, -0.12f), .grain = Grain::Cloth});
  for (float x : {-9.f, 9.f}) s.Box({x - 1.2f, 8, -7.4f}, {x + 1.2f, 18, -6.6f}, {.color = Rgb(0xE0C080)});
  for (float x : {-8.f, 8.f}) s.Rod({x, 26, 0}, {x * 0.7f, 36, 0}, 1, {.color = Tone(color, -0.3f)});
  s.Rod({-5.6f, 36, 0}, {5.6f, 36, 0}, 1, {.color = Tone(color, -0.3f)});
  s.Round({15, 8, -7}, {{0, -3}, {3, 0}, {0, 3}}, {.color = Rgb(0xFF9FC0)}, 10);
  s.Stand();
}

void chair(Space& s, Vec3 at, float turn, Color seat) {
  Stuff wood{.color = Rgb(0xE8C8A0), .grain = Grain::Wood};
  s.Stand(at, turn);
  s.Round({0, 42, 0}, {{0, 0}, {20, 0}, {22, 3}, {20, 8}, {0, 9}}, {.color = seat, .grain = Grain::Cloth}, 22);
  for (float x : {-14.f, 14.f})
    for (float z : {-14.f, 14.f}) s.Rod({x * 1.2f, 0, z * 1.2f}, {x, 42, z}, 1.5f, wood, 6);
  s.Hoop({0, 62, -17}, {17, 24}, 0, 180, 1.8f, wood);
  for (float x : {-17.f, 17.f}) s.Rod({x, 44, -15}, {x, 63, -17}, 1.6f, wood, 6);
  s.Stand();
}

void table(Space& s, Vec3 at, float radius) {
  Stuff iron{.color = Rgb(0x4A4048)};
  // The foot is 70 high and the top 3 thick, so a cup on this table has to stand 73 above at.
  s.Round(at, {{0, 0}, {radius * 0.55f, 0}, {radius * 0.5f, 2}, {2.4f, 4}, {2.4f, 70}, {0, 70}}, iron, 20);
  s.Round(at + Vec3{0, 70, 0}, {{0, 0}, {radius, 0}, {radius, 3}, {0, 3}}, {.color = Rgb(0xD69A64), .grain = Grain::Wood}, 36);
}

void cup(Space& s, Vec3 at, Color color) {
  s.Round(at, {{0, 0}, {7.5f, 0.8f}, {8, 1.4f}, {0, 1}}, {.color = Rgb(0xFFFFFF)}, 18);
  s.Round(at + Vec3{0, 1, 0}, {{0, 0}, {2.6f, 0}, {4.4f, 3}, {4.7f, 7}, {4.3f, 7}, {4, 6}}, {.color = color}, 18);
  s.Round(at + Vec3{0, 6.6f, 0}, {{4.2f, 0}, {0, 0.1f}}, {.color = Rgb(0x8A5638)}, 18);
  s.Hoop(at + Vec3{5.4f, 4.8f, 0}, {2, 2}, 0, 360, 0.5f, {.color = color});
}

void truss(Space& s, Vec3 from, Vec3 to, float size, const Stuff& steel) {
  Vec3 way = to - from, up{0, size, 0}, near{0, 0, size};
  int parts = std::max(2, (int)(way.Length() / size / 1.3f));
  for (Vec3 by : {Vec3{}, up, near, up + near}) s.Rod(from + by, to + by, size * 0.07f, steel, 5);
  for (int i = 0; i < parts; i++) {
    Vec3 a = from + way * ((float)i / parts), b = from + way * ((i + 1.f) / parts);
    // Odd braces climb and even ones fall, so one starts where the one before it ended.
    s.Rod(i % 2 ? a : a + up, i % 2 ? b + up : b, size * 0.045f, steel, 4);
  }
}

void speakers(Space& s, Vec3 top, int count, float turn) {
  for (int i = 0; i < count; i++) {
    // The square bends the column: boxes shift by 0, 1.6 and 6.4 in z. Steps of 38 between boxes
    // 36 high leave a gap of 2.
    s.Stand(top - Vec3{0, i * 38.f, i * i * 1.6f}, turn);
    s.Box({-52, -36, -26}, {52, 0, 26}, {.color = Rgb(0x242234)});
    s.Box({-46, -32, -27}, {46, -4, -26}, {.color = Rgb(0x2C2A40), .grain = Grain::Cloth});
  }
  s.Stand();
}

}
