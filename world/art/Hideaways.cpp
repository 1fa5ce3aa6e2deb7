// Where few people come: the back of the lighthouse, a house in the snow, the kitchen in it, somebody else's door.
#include "Brushwork.h"
#include "Furniture.h"
#include "Light.h"
#include "Streets.h"

namespace World::Art::Scenery {

// ---- the foot of the lighthouse

// Whitewash after many winters, as it is wound around a tower.
static Picture whitewash() {
  // This is the picture that towerFoot winds around the shaft; its height of 1000 covers the wall
  // from the plinth to far above the view.
  auto c = std::make_shared<Canvas>(2400, 1000);
  Repaint(*c, 0, 1000, [](float x, float y, Color) {
    // The run noise changes quickly across and slowly downwards, which draws it out into long
    // vertical streaks. The stain has nearly the same scale in both directions and gives broad
    // patches.
    float stain = Noise(x * 0.005f, y * 0.008f, 5) - 0.5f, run = Rise(0.56f, 0.8f, Noise(x * 0.045f, y * 0.0035f, 3));
    // The stain shifts the height at which the damp foot begins, so its border is ragged. The
    // courses lie where the remainder of y by 96 is 48, at 48, 144, 240 and so on, and fade out
    // three pixels to either side.
    float low = Rise(620, 1000, y + 260 * stain), course = Rise(3, 0.6f, std::abs(std::fmod(y, 96.f) - 48));
    Color wall = Among({Rgb(0xA8ACC0), Rgb(0xDCDCE4), Rgb(0xF8F6F4), Rgb(0xFFFFFF)}, 0.66f + 0.75f * stain);
    wall = Lerp(wall, Rgb(0xA49C98), 0.36f * run);
    wall = Lerp(wall, Rgb(0x8C9A8C), 0.4f * low);
    return Lerp(wall, Rgb(0x9A9CB0), 0.3f * course).WithAlpha(1);
  });
  return c;
}

// Stairs behind an open door, lit from above.
static Picture stairs() {
  auto c = std::make_shared<Canvas>(200, 420);
  c->FillAll(Brush::Down(0, 420, {{0, Rgb(0xFFE8B0)}, {0.5f, Rgb(0xF2B46C)}, {1, Rgb(0xA8643C)}}));
  // From the lowest step upwards: each is 34 higher and begins 9 further right, so the flight
  // narrows as it climbs. A step reaches 4 below its own base and so overlaps the one before it,
  // and no light from behind shows through.
  for (int i = 0; i < 9; i++) {
    float y = 404 - i * 34.f, x = i * 9.f;
    c->Fill(Box(x, y - 30, 200 - x, 34), Brush::Down(y - 30, y + 4, {{0, Rgb(0xB87848)}, {0.16f, Rgb(0x8A5034)}, {1, Rgb(0x6E3C2C)}}));
    c->Fill(Box(x, y - 31, 200 - x, 5), Rgb(0xFFD89A));
  }
  return c;
}

// Sky, sea and ground are painted flat, then the tower is set on them as a solid scene. Both
// halves share the horizon, middle, lens and height of one eye; if one of them is changed for only
// one half, the tower no longer stands on its ground. The flat half counts in metres, the Space in
// centimetres, hence the factors of 100.
void towerFoot(Canvas& c) {
  // One dice with a fixed seed serves the whole picture. An additional draw anywhere shifts
  // whatever is drawn from it later.
  Random dice(25);
  Eye eye{548, W / 2, 1.5f, 860};
  Vec3 foot{4.3f, 0, 11.8f};                     // of the tower, in metres
  starryHeaven(c, dice, eye.horizon);
  Cloud(c, dice, {420, eye.horizon - 8}, 460, Rgb(0x7C88C8, 0.8f), Rgb(0x39458C), 0.2f, {-0.5f, -0.6f});
  headland(c, dice, {-200, eye.horizon + 3}, 560, 62, {Rgb(0x0C1236), Rgb(0x141C4C), Rgb(0x222C66), Rgb(0x3C4888)}, Rgb(0x2C3878));
  Dabs dabs(c);
  for (int i = 0; i < 90; i++) {
    // The powers gather the lights towards the left border and, more strongly, down to the
    // horizon: a draw of 0.5 lifts a light by 7.5 of the possible 30.
    Vec2 p{330 * std::pow(dice.Value(), 1.2f), eye.horizon - 2 - 30 * std::pow(dice.Value(), 2.f)};
    Color light = i % 5 ? Rgb(0xFFD48A) : Rgb(0xB8E8FF);
    if (i % 3 == 0) c.Glow(p, 9, 9, light.WithAlpha(0.6f), Blend::Screen);
    dabs.Dot(p, dice.Range(0.7f, 1.6f), Lerp(light, Rgb(0xFFFFFF), 0.4f));
  }
  sea(c, eye.horizon, 780, {Rgb(0x1A2668), Rgb(0x0C1240), Rgb(0xB8C8FF, 0.6f), 470, 0.85f, 0.9f});

  // Turf ends above the sea; a path of flat stones leads round to the door.
  auto edge = [&](float x) { return 640 + 120 * Rise(620, -80, x) + 14 * (Noise(x * 0.02f, 3, 3) - 0.5f); };
  // The middle of the path in metres, by depth. It runs 0.7 left of the eye up to a depth of 3 and
  // has swung to 2.05 at 8.6, close before the door at (2.2, 8.7).
  auto path = [](float z) { return Lerp(-0.7f, 2.05f, Rise(3, 8.6f, z)); };
  Vec2 door{2.2f, 8.7f};
  auto ground = [&](float x, float y) {
    // Perspective backwards: which spot of the ground a pixel shows. At y = 698, 150 below the
    // horizon, the depth is 1.5 * 860 / 150 = 8.6 metres. The max keeps the divisor from reaching
    // zero at the horizon or going below it.
    float z = eye.height * eye.lens / std::max(y - eye.horizon, 1.f), u = (x - eye.middle) * z / eye.lens;
    // The side is the distance from the border of the path, negative on the stones and positive in
    // the turf.
    float light = 0.42f + 0.9f * (Noise(u * 1.3f, z * 0.9f, 4) - 0.5f), side = std::abs(u - path(z)) - 0.85f;
    // Stones are 0.8 wide and 0.62 deep, and each row is shifted by 0.37 so that the joints do not
    // run through. The joint is the distance in metres to the nearest edge of a stone: across it
    // is measured from the nearest whole number, in depth from the middle of the row, where 0.31
    // is the most it can be.
    float row = std::floor(z / 0.62f), shifted = (u + row * 0.37f) / 0.8f,
          joint = std::min(std::abs(shifted - std::round(shifted)) * 0.8f, 0.31f - std::abs(z - (row + 0.5f) * 0.62f));
    Color turf = Among({Rgb(0x10183C), Rgb(0x1C2C58), Rgb(0x34507C), Rgb(0x6C8CA8)}, light);
    Color stone = Among({Rgb(0x2C3260), Rgb(0x5A6290), Rgb(0x8C94BC)}, 0.6f + 0.6f * (Noise(u * 2.4f + row, z * 2, 3) - 0.5f));
    stone = Lerp(Rgb(0x26305C), stone, Rise(0.004f, 0.035f, joint + 0.012f * (Noise(u * 14, z * 14) - 0.5f)));
    // Noise added to the side frays the border, so that turf grows in over the outer stones.
    Color p = Lerp(stone, turf, Rise(-0.12f, 0.08f, side + 0.5f * (Noise(u * 5, z * 4) - 0.5f)));
    // What falls out of the door.
    Vec2 out = Vec2{u, z} - door;
    // One at the sill, 0.67 a metre before it and 0.53 a metre beside it, so the patch of light is
    // longer than it is wide.
    float warm = 1 / (1 + out.x * out.x * 0.9f + out.y * out.y * 0.5f);
    // The side goes out with the colour, because the grass below must know where the path is.
    return std::pair{Lerp(p, Lerp(p, Rgb(0xFFC078), 0.75f), warm).WithAlpha(1), side};
  };
  Repaint(c, 600, H, [&](float x, float y, Color p) {
    float below = y - edge(x);
    // Above the edge the sea stays as it is. Across the next five pixels a pale rim passes into
    // the ground, so the turf does not end in a hard cut.
    return below < -1 ? p : Lerp(Lerp(p, Rgb(0x8C9CD0), 0.5f), ground(x, y).first, Rise(-1, 4, below)).WithAlpha(1);
  });
  Meadow(c, dice, 636, H + 30, 46, 9000, [&](float x, float y) {
    auto [color, side] = ground(x, y);
    // A blade takes the colour of the ground it stands on, a little paler. With an alpha of 0 it
    // vanishes on the stones and beyond the edge.
    return Lerp(color, Rgb(0xB4C8E8), dice.Range(-0.1f, 0.22f)).WithAlpha(y > edge(x) + 3 && side > 0.06f ? 0.85f : 0.f);
  });

  Space s({.at = {0, eye.height * 100, 0}, .lens = eye.lens, .middle = {eye.middle, eye.horizon}});
  Stuff stone{.color = Rgb(0xA8A8B8), .grain = Grain::Bricks}, wood{.color = Rgb(0x5C86A0), .grain = Grain::Wood},
    iron{.color = Rgb(0x4A5070)};
  Vec3 middle = foot * 100;
  // Each pair is a radius and a height. The plinth ends at radius 300 and height 90, just where
  // the shaft begins, so the two meet without a gap.
  s.Round(middle, {{342, 0}, {342, 26}, {322, 30}, {316, 84}, {300, 90}}, stone, 64);
  s.Round(middle, {{300, 90}, {232, 1300}}, {.paint = whitewash()}, 72);
  // The door looks past the viewer, to the path.
  constexpr float turn = 33;
  float a = turn * Engine::pi / 180;
  // The axes of the turned door: `in` points to the middle of the tower, `right` along the wall.
  // The sill lies 318 before that middle, within the plinth's 342, so the frame sits in the
  // masonry.
  Vec3 right{std::cos(a), 0, -std::sin(a)}, in{std::sin(a), 0, std::cos(a)}, sill = middle - in * 318;
  // From the door's own measures to those of the scene. Bulbs and glows need this, as does a
  // Stand, because they are not moved along with the current stand.
  auto at = [&](float x, float y, float z) { return sill + right * x + Vec3{0, y, 0} + in * z; };
  s.Stand(sill, turn);
  s.Box({-78, 0, -14}, {-46, 226, 40}, stone);
  s.Box({46, 0, -14}, {78, 226, 40}, stone);
  s.Box({-78, 214, -14}, {78, 246, 40}, stone);
  s.Box({-90, 246, -26}, {90, 256, 40}, {.color = Rgb(0xC8C8D4)});
  // The tops lie at 34, 22 and 10; each step is 9 wider at both sides and reaches 26 further out
  // than the one above. The highest is level with the foot of the door.
  for (int i = 0; i < 3; i++) s.Box({-82.f - i * 9, 0, -44.f - i * 26}, {82.f + i * 9, 34.f - i * 12, -10}, {.color = Rgb(0xB8B8C8)});
  s.Quad({-46, 214, -9}, {46, 214, -9}, {46, 34, -9}, {-46, 34, -9}, {.glow = 1.1f, .paint = stairs()});
  // The stand is moved to the right post and turned by a further 62 degrees, so the leaf's x is
  // counted from its hinge.
  s.Stand(at(46, 34, -16), turn + 62);           // the leaf stands open
  s.Box({0, 0, -3}, {90, 178, 3}, wood);
  for (float y : {26.f, 148.f}) s.Box({0, y, -4}, {70, y + 9, 4}, iron);
  s.Ball({80, 86, 6}, 4, {.color = Rgb(0xE0C080)}, 10);
  s.Ball({80, 86, -6}, 4, {.color = Rgb(0xE0C080)}, 10);
  // Back to the door after the leaf; otherwise the lamp would hang from the open leaf.
  s.Stand(sill, turn);
  s.Rod({0, 286, 20}, {0, 292, -30}, 2, iron, 6);
  s.Round({0, 262, -30}, {{0, 28}, {16, 22}, {15, 19}, {0, 19}}, iron, 18);
  s.Ball({0, 274, -30}, 8, {.color = Rgb(0xFFE8B0), .glow = 2.6f}, 14);
  s.Stand(at(116, 0, 24), turn);
  s.Box({-13, 108, -16}, {13, 142, 4}, {.color = Rgb(0xD8504C)});      // for letters that come back
  s.Box({-15, 142, -18}, {15, 146, 4}, {.color = Rgb(0xB83C3C)});
  s.Box({-9, 130, -17}, {9, 133, -16}, {.color = Rgb(0x3A2038)});
  s.Stand();
  for (auto [y, way] : {std::pair{470.f, -0.1f}, {760.f, 0.42f}}) {
    // The shaft narrows with height, so the radius is read from the same two ends as above: at 470
    // it is about 279, and 4 less sets the window a little into the wall. If the shaft's profile
    // changes, these numbers must follow.
    float r = Lerp(300.f, 232.f, (y - 90) / 1210) - 4, b = a + way;
    // The way is an angle in radians from the door around the tower. The same angle, in degrees,
    // turns the window to face straight out of the wall.
    s.Stand(middle - Vec3{std::sin(b), 0, std::cos(b)} * r + Vec3{0, y, 0}, b * 180 / Engine::pi);
    s.Box({-30, -6, -10}, {30, 0, 10}, stone);
    s.Box({-25, 0, -5}, {25, 74, 10}, {.color = Rgb(0x28305C)});
    s.Quad({-20, 68, -6}, {20, 68, -6}, {20, 5, -6}, {-20, 5, -6}, {.color = Rgb(0x5C6CA8), .glow = 0.2f});
    s.Box({-1.5f, 4, -8}, {1.5f, 70, -5}, {.color = Rgb(0xD0D4E4)});
    s.Box({-21, 36, -8}, {21, 39, -5}, {.color = Rgb(0xD0D4E4)});
  }
  s.Stand();
  // Posts with a rope keep the wind's visitors from the edge.
  std::vector<Vec3> posts;
  for (int i = 0; i < 8; i++) posts.push_back({Lerp(-560.f, 120.f, i / 7.f), 0, Lerp(640.f, 1420.f, i / 7.f)});
  for (size_t i = 0; i < posts.size(); i++) {
    s.Rod(posts[i], posts[i] + Vec3{0, 92, 0}, 5.5f, {.color = Rgb(0x9C94A8), .grain = Grain::Wood});
    if (!i) continue;
    // The rope is tied at 78, and its middle knot lies 16 lower, which makes it sag. The first
    // post has no neighbour before it and is left out above.
    Vec3 from = posts[i - 1] + Vec3{0, 78, 0}, to = posts[i] + Vec3{0, 78, 0}, low = (from + to) * 0.5f - Vec3{0, 16, 0};
    s.Add(Form::Tube(
            Form::Curve({from, low, to}, 12), [](float) { return Form::Section{2, 2}; }, [](float) { return Vec3{0, 0, 1}; }, 6),
      {.color = Rgb(0xC8B898)});
  }
  s.sun = {-0.62f, 0.5f, -0.6f};
  s.sunlight = Rgb(0xA8BCFF);
  s.sunStrength = 0.85f;
  // The lamp and the open door each get a bulb a little before them, so that their light falls on
  // the front of the wall and on the steps.
  s.bulbs = {{at(0, 262, -52), Rgb(0xFFC478), 1.9f, 150}, {at(0, 120, -70), Rgb(0xFFB068), 1.1f, 130}};
  s.ambient = 0.2f;
  s.above = Rgb(0x8C9CF0);
  s.below = Rgb(0x5A6CB8);
  // Fully transparent, so that the painted sky, sea and turf stay where no solid thing covers
  // them.
  s.behind = Rgb(0, 0);
  s.Draw(c);
  Weather night{Rgb(0xA8B4E8), Rgb(0x5A6CB8), 90, 1};
  PaintCat(c, eye, night, 0.15f, 6.4f, Rgb(0xFFFFFF));
  // The glows come after the solid scene, since they lie over it; Seen tells where a point of the
  // scene is in the picture.
  Air air;
  air.Glow(s.Seen(at(0, 274, -30)), 150, 140, Rgb(0xFFCC84, 0.7f));
  air.Glow(s.Seen(at(0, 120, -30)), 150, 170, Rgb(0xFFB868, 0.4f));
  air.Lay(c);
  Varnish(c, 0.6f);
}

// ---- a house in the snow

void cottage(Canvas& c) {
  // The same way of working as at the tower: a flat landscape in metres first, then house and
  // fence in centimetres under the same eye, and the air last.
  Random dice(27);
  Eye eye{500, 740, 1.5f, 860};
  Weather weather{Rgb(0x8C9CDC), Rgb(0xA8B8E8), 40, 1, true};
  heaven(c, eye.horizon + 4, {Rgb(0x4C62B4), Rgb(0x7C92D8), Rgb(0xB8C4F0), Rgb(0xF6D8E0), Rgb(0xFFE4D0)}, Rgb(0xE8ECFF, 0.6f), {420, 470},
    Rgb(0xFFE0C8, 0.5f), 27);
  headland(c, dice, {-240, eye.horizon + 6}, 1020, 150, {Rgb(0x7C90D0), Rgb(0xA4B4E8), Rgb(0xDCE6FF), Rgb(0xFFFFFF)}, Rgb(0xC8D0F4));
  headland(c, dice, {700, eye.horizon + 6}, 1100, 110, {Rgb(0x7084C8), Rgb(0x9CACE4), Rgb(0xD4DEFC), Rgb(0xFFFFFF)}, Rgb(0xC0CAF2));
  constexpr float houseX = 3.5f, houseZ = 12.4f;
  auto path = [](float z) { return Lerp(-0.5f, 2.2f, Rise(4, 11, z)); };
  Repaint(c, eye.horizon, H, [&](float x, float y, Color) {
    // Depth and sideways distance of the pixel's spot, as at the tower. `far` grows slowly, to
    // 0.18 at 12 metres, and only half of it is used, so the snow before the house hardly turns to
    // haze.
    float z = eye.height * eye.lens / std::max(y - eye.horizon, 1.f), u = (x - eye.middle) * z / eye.lens, far = 1 - std::exp(-z / 60);
    // Full in the middle of the path and gone 0.55 metres beside it. It darkens the snow unevenly,
    // as footprints do.
    float drift = Noise(u * 0.5f + 4, z * 0.34f, 4) - 0.5f, trodden = Rise(0.55f, 0.2f, std::abs(u - path(z)));
    Color snow = Among({Rgb(0x6C80CC), Rgb(0x9CACE8), Rgb(0xCCD8FA), Rgb(0xF4F6FF), Rgb(0xFFFFFF)},
      0.64f + drift * 0.8f - trodden * (0.1f + 0.45f * (Noise(u * 5, z * 3, 2) - 0.3f)));
    // The warm light has its middle 0.8 left of the house's and 2.6 before it, out in front of the
    // door and the lit windows.
    Vec2 out{u - houseX + 0.8f, z - houseZ + 2.6f};
    float warm = 0.9f * std::exp(-(out.x * out.x * 0.22f + out.y * out.y * 0.16f));
    return Lerp(Lerp(snow, Rgb(0xFFCC94), warm * (0.7f + drift)), weather.air, far * 0.5f).WithAlpha(1);
  });
  // The two nearest stand last in the list and so cover those behind. All are farther away than
  // the house at 12.4, which is why they can be painted flat before it. A height becomes pixels by
  // lens / z: 6.2 metres at a depth of 15 give about 355.
  for (auto [x, z, tall] : {std::tuple{-8.6f, 21.f, 7.f}, {-5.2f, 24.f, 8.f}, {-2.4f, 22.f, 5.6f}, {0.4f, 25.f, 7.6f}, {8.6f, 20.f, 8.4f},
         {11.2f, 22.f, 7.f}, {-7.2f, 15.f, 6.2f}, {7.6f, 15.4f, 6.4f}})
    PaintFir(c, dice, eye.At({x, 0, z}), tall * eye.lens / z, weather, z, Rgb(0, 0));

  Space s({.at = {0, eye.height * 100, 0}, .lens = eye.lens, .middle = {eye.middle, eye.horizon}});
  Stuff boards{.color = Rgb(0x98746C), .grain = Grain::Planks}, trim{.color = Rgb(0xF0E4D8)}, snow{.color = Rgb(0xE6ECFF)},
    post{.color = Rgb(0x9C8C98), .grain = Grain::Wood};
  Vec3 middle{houseX * 100, 0, houseZ * 100};
  // Half the width and half the depth, then the two heights. The middle of the house is the origin
  // of its stand, so the front wall lies at z = -deep.
  constexpr float half = 250, deep = 200, eaves = 235, ridge = 400;
  s.Stand(middle, 20);
  s.Box({-half, 0, -deep}, {half, eaves, deep}, boards);
  s.Box({-half - 4, 0, -deep - 4}, {half + 4, 34, deep + 4}, {.color = Rgb(0x9C98A8), .grain = Grain::Bricks});
  // The gables: the ridge corner is given twice, which makes a triangle of the four-cornered
  // piece.
  for (float side : {-1.f, 1.f})
    s.Quad({side * half, eaves, -deep}, {side * half, ridge, 0}, {side * half, ridge, 0}, {side * half, eaves, deep}, boards);
  // Half a metre of snow on the roof.
  for (float side : {-1.f, 1.f})
    s.Add(Form::Sheet(40, 14,
            [&](float u, float v) {
              // u runs along the ridge, v from the ridge down to the eaves. The snow hangs over by
              // 38 at each end. The wave is multiplied by v, so it is zero at the ridge, where
              // both halves must meet.
              float x = (u - 0.5f) * (2 * half + 76), soft = 7 * std::sin(u * 9) * v, z = side * Lerp(0.f, deep + 46.f, v);
              // The high powers hold the thickness near 30 over nearly the whole roof and let it
              // drop to nothing in a round curve at the ends and at the eaves.
              float thick = 30 * std::pow(1 - std::pow(2 * std::abs(u - 0.5f), 12.f), 0.5f) * std::pow(1 - std::pow(v, 16.f), 0.5f);
              return Vec3{x, Lerp(ridge, eaves - 26, v) + 8 + thick + soft, z};
            }),
      snow);
  for (float side : {-1.f, 1.f})
    s.Quad({-half - 34, ridge + 4, 0}, {half + 34, ridge + 4, 0}, {half + 34, eaves - 24, side * (deep + 44)},
      {-half - 34, eaves - 24, side * (deep + 44)}, {.color = Rgb(0x6C5068)});
  s.Box({90, ridge - 60, 20}, {140, ridge + 76, 70}, {.color = Rgb(0xB07068), .grain = Grain::Bricks});
  s.Box({84, ridge + 76, 14}, {146, ridge + 92, 76}, snow);
  // x is the middle of the window, w half its width and y its lower edge. Frame, glass and bars
  // lie 5, 6 and 8 before the wall; at equal depth they would fight for the same place.
  auto pane = [&](float x, float y, float w, float h) {
    s.Box({x - w - 9, y - 9, -deep - 5}, {x + w + 9, y + h + 9, -deep}, trim);
    s.Quad({x - w, y + h, -deep - 6}, {x + w, y + h, -deep - 6}, {x + w, y, -deep - 6}, {x - w, y, -deep - 6},
      {.color = Rgb(0xFFBC6C), .glow = 1.5f});
    s.Box({x - 2, y, -deep - 8}, {x + 2, y + h, -deep - 6}, trim);
    s.Box({x - w, y + h * 0.5f - 2, -deep - 8}, {x + w, y + h * 0.5f + 2, -deep - 6}, trim);
    s.Box({x - w - 14, y - 16, -deep - 16}, {x + w + 14, y - 6, -deep}, snow);
  };
  pane(130, 96, 52, 88);
  pane(-178, 104, 34, 74);
  s.Box({-90, 34, -deep - 6}, {0, 214, -deep}, trim);
  s.Box({-82, 34, -deep - 9}, {-8, 206, -deep - 5}, {.color = Rgb(0x4C8478), .grain = Grain::Wood});
  s.Quad(
    {-66, 186, -deep - 10}, {-24, 186, -deep - 10}, {-24, 136, -deep - 10}, {-66, 136, -deep - 10}, {.color = Rgb(0xFFBC6C), .glow = 1.3f});
  s.Ball({-18, 112, -deep - 13}, 4, {.color = Rgb(0xE8C880)}, 10);
  for (int i = 0; i < 2; i++) s.Box({-104.f - i * 8, 0, -deep - 36.f - i * 26}, {14.f + i * 8, 32.f - i * 15, -deep}, snow);
  s.Stand();

  // The gate, and a low fence on both sides of it.
  auto cap = [&](Vec3 at, float size) {
    s.Round(at, {{size, 0}, {size * 1.1f, size * 0.5f}, {size * 0.7f, size}, {0, size * 1.2f}}, snow, 16);
  };
  auto pale = [&](float x, float z, float high) {
    s.Box({x - 4.5f, 0, z - 2}, {x + 4.5f, high, z + 2}, post);
    cap({x, high - 1, z}, 6);
  };
  constexpr float gateX = -40, gateZ = 690;
  for (float side : {-1.f, 1.f}) {
    // The two posts stand 74 to either side of the gate's middle, which leaves 126 clear between
    // their faces.
    float inner = side < 0 ? -74.f : 74.f, from = gateX + inner;
    s.Box({from - 11, 0, gateZ - 11}, {from + 11, 138, gateZ + 11}, post);
    cap({from, 137, gateZ}, 17);
    // Counting from 1 puts the first pale 31 from the post's middle, clear of the post itself.
    for (int i = 1; i < 30; i++) pale(from + side * (10 + i * 21.f), gateZ, 74);
    for (float y : {24.f, 54.f})
      s.Box({std::min(from, from + side * 660), y, gateZ + 2}, {std::max(from, from + side * 660), y + 7, gateZ + 5}, post);
  }
  // The hinge at -103 is the inner face of the left post: its middle at -114 plus 11. The leaf is
  // 122 long and would just fill the gap of 126 if it were shut.
  s.Stand({gateX - 63, 0, gateZ}, -64);                 // open, for whoever comes home
  // The sine goes from 0 through 1 and back over the six pales, so the top of the gate is an arch
  // from 88 to 98 and down again.
  for (int i = 0; i < 6; i++) { s.Box({6 + i * 21.f, 10, -2}, {16 + i * 21.f, 88 + 10 * std::sin(i * 0.63f), 2}, post); }
  for (float y : {28.f, 66.f}) s.Box({0, y, 2}, {122, y + 7, 5}, post);
  s.Stand();
  s.sun = {-0.7f, 0.5f, -0.55f};
  s.sunlight = Rgb(0xFFDCD0);
  s.sunStrength = 1.1f;
  s.bulbs = {{middle + Vec3{60, 130, -330}, Rgb(0xFFBC70), 1, 160}};
  s.ambient = 0.52f;
  s.above = Rgb(0xC4D0FF);
  s.below = Rgb(0xB4C0F4);
  s.behind = Rgb(0, 0);
  s.Draw(c);
  PaintSnowman(c, eye, -2.5f, 6);
  Air air;
  for (Vec3 lamp : {Vec3{130, 140, -deep}, {-178, 140, -deep}}) {
    float a = 20 * Engine::pi / 180;
    // The windows are given in the house's own measures, so they are turned by hand here. The 20
    // degrees must be the same as in the house's Stand, or the glows slip off the panes.
    air.Glow(s.Seen(middle + Vec3{lamp.x * std::cos(a) + lamp.z * std::sin(a), lamp.y, -lamp.x * std::sin(a) + lamp.z * std::cos(a)}), 110,
      90, Rgb(0xFFCC88, 0.6f));
  }
  // Already along the axes of the scene: the chimney's middle at (115, 45), turned by 20 degrees,
  // comes out at about (123, 3).
  Vec2 smoke = s.Seen(middle + Vec3{130, ridge + 96, 0});
  for (int i = 0; i < 16; i++)
    air.Glow(smoke + Vec2{9.f * i + 12 * std::sin(i * 0.8f), -15.f * i}, 14 + i * 4.f, 12 + i * 3.f, Rgb(0xFFFFFF, 0.34f - i * 0.019f));
  air.Lay(c);
  Dabs dabs(c);
  for (int i = 0; i < 420; i++) {
    // The fourth power makes large flakes rare: a draw of 0.5 gives 0.06 and a flake of 1.3, and
    // only draws near 1 come close to 6. The same value makes near flakes softer and fainter.
    float near = std::pow(dice.Value(), 4.f);
    dabs.Dot({dice.Range(0.f, W), dice.Range(0.f, H)}, 1 + 5 * near, Rgb(0xFFFFFF, 0.9f - 0.45f * near), 1 + 5 * near);
  }
  Varnish(c, 0.5f);
}

// ---- a small kitchen, where milk is being warmed

static Picture snowyGarden() {
  auto c = std::make_shared<Canvas>(700, 420);
  Random dice(5);
  c->FillAll(Brush::Down(0, 300, {{0, Rgb(0x6C84D0)}, {0.7f, Rgb(0xC4D0F4)}, {1, Rgb(0xF4E0E8)}}));
  for (int i = 0; i < 9; i++) {
    float x = 40 + i * 80.f, tall = dice.Range(90.f, 170.f), y = 292 + i % 2 * 10.f;
    for (int k = 0; k < 4; k++) {
      // Four tiers from the top down, each starting lower and wider than the last and painted over
      // its lower edge.
      float top = y - tall * (1 - k * 0.2f), wide = tall * (0.14f + k * 0.07f);
      c->Fill(
        {{x, top}, {x + wide, top + tall * 0.36f}, {x - wide, top + tall * 0.36f}}, Lerp(Rgb(0x6C8CB8), Rgb(0xE8F0FF), 0.25f + k * 0.1f));
    }
  }
  // The snow comes after the firs and hides their feet.
  c->Fill(Closed({{-10, 300, true}, {180, 276}, {420, 300}, {710, 270, true}, {710, 430, true}, {-10, 430, true}}),
    Brush::Down(270, 420, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xC8D4F8)}}));
  for (int i = 0; i < 90; i++) c->Fill(Ellipse({dice.Range(0.f, 700.f), dice.Range(0.f, 420.f)}, 2.4f, 2.4f), Rgb(0xFFFFFF, 0.9f));
  c->Blur(2);
  return c;
}

static Picture checked(Color color) {
  auto c = std::make_shared<Canvas>(160, 160);
  c->FillAll(Rgb(0xFFFAF2));
  // Stripes of 20 with gaps of 20. They are half transparent, so the squares where two cross come
  // out darker, as in woven cloth.
  for (int i = 0; i < 8; i += 2) {
    c->Fill(Box(i * 20.f, 0, 20, 160), color.WithAlpha(0.5f));
    c->Fill(Box(0, i * 20.f, 160, 20), color.WithAlpha(0.5f));
  }
  return c;
}

static void milkPan(Space& s, Vec3 at) {
  Stuff enamel{.color = Rgb(0xFFFDF6)}, rim{.color = Rgb(0x4C70B0)};
  // The profile climbs the outside, turns over the rim at 15 and goes down inside to 11. The last
  // two points close it with a flat disc, which is the milk.
  s.Round(at, {{0, 0}, {12, 0}, {14, 3}, {14, 15}, {12.6f, 15}, {12.4f, 11}, {0, 11}}, enamel, 26);
  s.Round(at + Vec3{0, 14.4f, 0}, {{14, 0}, {15, 0.8f}, {13.6f, 1.2f}}, rim, 26);
  s.Rod(at + Vec3{13, 11, -4}, at + Vec3{35, 15, -12}, 1.7f, {.color = Rgb(0x9C6444), .grain = Grain::Wood});
}

void kitchen(Canvas& c) {
  Random dice(28);
  // The distance of the back wall, the height of the ceiling and half the width of the room, in
  // centimetres; nearly everything below is placed from these three.
  constexpr float far = 420, high = 236, side = 238;
  Space s({.at = {0, 138, -90}, .lens = 1000, .middle = {W / 2, 436}});
  Stuff plaster{.color = Rgb(0xF0E8E0)}, wood{.color = Rgb(0xB47C50), .grain = Grain::Wood},
    pale{.color = Rgb(0xE8C898), .grain = Grain::Wood}, tiles{.color = Rgb(0xB8DCCC), .grain = Grain::Tiles}, steel{.color = Rgb(0xC8CCD8)},
    iron{.color = Rgb(0x4C4854)};
  s.Quad(
    {-side, 0, far}, {side, 0, far}, {side, 0, -200}, {-side, 0, -200}, {.color = Rgb(0xC08C5C), .grain = Grain::Planks, .gloss = 0.2f});
  s.Box({-side - 20, high, -200}, {side + 20, high + 20, far + 20}, {.color = Rgb(0xECE4E0)});
  for (float z : {160.f, 330.f}) s.Box({-side, high - 12, z}, {side, high, z + 18}, wood);
  for (float x : {-1.f, 1.f}) s.Box({x * (side + 10) - 10, 0, -200}, {x * (side + 10) + 10, high, far}, plaster);
  // A window over the sink; behind it the garden lies under snow.
  constexpr float left = -118, right = 62, low = 116, top = 206;
  // The back wall is four boxes around the opening, since a single one could have no hole.
  s.Box({-side, 0, far}, {side, low, far + 16}, plaster);
  s.Box({-side, top, far}, {side, high, far + 16}, plaster);
  s.Box({-side, low, far}, {left, top, far + 16}, plaster);
  s.Box({right, low, far}, {side, top, far + 16}, plaster);
  // The garden stands 220 behind the wall and is larger than the window, so its border stays out
  // of sight. The eye is 510 from the wall and 730 from the picture, so the opening from -118 to
  // 62 shows it only from about -169 to 89.
  s.Quad({-330, 330, 640}, {270, 330, 640}, {270, 30, 640}, {-330, 30, 640}, {.glow = 1, .paint = snowyGarden(), .givesShadow = false});
  for (float x : {left, (left + right) / 2, right}) s.Box({x - 3, low, far + 2}, {x + 3, top, far + 10}, pale);
  for (float y : {low, (low + top) / 2, top}) s.Box({left, y - 3, far + 2}, {right, y + 3, far + 10}, pale);
  s.Box({left - 12, low - 7, far - 16}, {right + 12, low - 2, far}, pale);
  Stuff cloth{.thin = 0.5f, .paint = checked(Rgb(0xE0606C))};
  s.Rod({left - 12, top + 10, far - 8}, {right + 12, top + 10, far - 8}, 1.6f, wood);
  curtain(s, {left - 8, top + 9, far - 8}, {right + 8, top + 9, far - 8}, top - 22, cloth, {}, 12);
  // Plants and bottles take turns along the sill, 40 apart.
  for (int i = 0; i < 4; i++)
    if (i % 2) plant(s, dice, {left + 26 + i * 40.f, low - 2, far - 9}, 21, Rgb(0xE0906C));
    else
      s.Round({left + 26 + i * 40.f, low - 2, far - 9}, {{0, 0}, {4, 0}, {4, 10}, {1.8f, 14}, {1.8f, 18}, {0, 18}},
        {.color = Rgb(0xA8D8E0), .thin = 0.6f}, 14);
  s.Box({-side, 84, far - 3}, {side, low - 8, far}, tiles);

  // The counter with its sink; the stove has a place of its own.
  s.Box({-side, 8, far - 62}, {96, 80, far - 2}, pale);
  s.Box({-side, 80, far - 66}, {96, 85, far - 2}, steel);
  for (int i = 0; i < 5; i++) {
    float x = -side + 8 + i * 65.f;
    s.Box({x, 14, far - 64}, {x + 57, 74, far - 62}, {.color = Rgb(0x8CB8A4), .grain = Grain::Wood});
    // The knobs change sides from door to door, so that neighbouring doors open away from each
    // other as pairs.
    s.Ball({x + (i % 2 ? 7 : 50), 60, far - 66}, 2.4f, {.color = Rgb(0xF0DCA8)}, 8);
  }
  s.Box({-74, 85.2f, far - 56}, {10, 85.6f, far - 14}, {.color = Rgb(0x9CA4B8)});
  s.Hoop({-32, 104, far - 16}, {9, 12}, 0, 180, 1.3f, steel);
  s.Rod({-23, 85, far - 16}, {-23, 105, far - 16}, 1.5f, steel);
  for (int i = 0; i < 4; i++)
    s.Round({-206 + i * 24.f, 85, far - 26}, {{0, 0}, {7, 0}, {8, 3}, {8, 19}, {5, 23}, {0, 23}},
      {.color = i % 2 ? Rgb(0xF4E0B8) : Rgb(0xE0A87C)}, 16);
  s.Box({100, 0, far - 68}, {194, 82, far - 2}, {.color = Rgb(0xF4F0EC)});
  s.Box({108, 14, far - 70}, {186, 58, far - 68}, iron);
  s.Box({112, 62, far - 72}, {182, 65, far - 70}, steel);
  for (int i = 0; i < 3; i++) s.Ball({118 + i * 29.f, 73, far - 70}, 4, iron, 12);
  s.Box({98, 82, far - 70}, {196, 85, far - 2}, iron);
  for (float x : {122.f, 170.f}) s.Round({x, 85, far - 36}, {{13, 0}, {13, 3}, {9, 3}}, iron, 20);
  // The flame lies between the burner, whose top is at 88, and the pan, which stands at 89. Flame,
  // pan and steam share the x of 122 and must be moved together.
  s.Round({122, 86.5f, far - 36}, {{10, 0}, {8, 2}, {0, 1}}, {.color = Rgb(0x8CC0FF), .glow = 2}, 20);
  milkPan(s, {122, 89, far - 36});
  s.Round({170, 88, far - 36}, {{0, 0}, {15, 0}, {17, 9}, {11, 19}, {4, 22}, {4, 26}, {0, 27}}, {.color = Rgb(0xD8544C)}, 24);
  s.Hoop({170, 108, far - 36}, {13, 17}, 0, 180, 1, iron);
  // Cups hang where they have always hung.
  s.Box({82, 150, far - 22}, {212, 154, far - 2}, wood);
  const Color glazes[]{Rgb(0xFFFFFF), Rgb(0x8CB0E0), Rgb(0xF4C878), Rgb(0xE88C8C), Rgb(0xFFFFFF)};
  for (int i = 0; i < 5; i++) {
    Vec3 at{94 + i * 26.f, 138, far - 14};
    s.Round(at, {{0, 0}, {4.6f, 0}, {5.4f, 9}, {0, 9}}, {.color = glazes[i]}, 16);
    s.Hoop(at + Vec3{6, 4.6f, 0}, {2.6f, 3}, 0, 360, 0.8f, {.color = glazes[i]});
  }
  // Jars are at most 6 in radius and stand at least 13 apart, so they cannot touch however the
  // dice fall. The last begins before 206 and so ends before the shelf does at 212.
  for (float x = 92; x < 206; x += dice.Range(13.f, 18.f)) {
    float r = dice.Range(4.f, 6.f), h = dice.Range(12.f, 24.f);
    s.Round({x, 154, far - 12}, {{0, 0}, {r, 0}, {r, h * 0.8f}, {r * 0.7f, h}, {0, h}},
      {.color = Turn(Rgb(0xE8B078), dice.Range(-40.f, 90.f), 0.7f)}, 14);
  }
  auto month = std::make_shared<Canvas>(120, 170);
  month->FillAll(Rgb(0xFFFDF6));
  month->Fill(Box(0, 0, 120, 76), Brush::Down(0, 76, {{0, Rgb(0x6C90D8)}, {1, Rgb(0xF0E4F0)}}));
  month->Fill(Ellipse({60, 80}, 74, 26), Rgb(0xFFFFFF));
  // Whole division by 7 gives the row, the remainder the column; the first column is red. Day 31
  // falls in the fifth row at y = 156, still on the sheet of 170.
  for (int i = 0; i < 31; i++) month->Fill(Ellipse({16 + i % 7 * 14.6f, 96 + i / 7 * 15.f}, 3, 3), i % 7 ? Rgb(0x6C6478) : Rgb(0xE0606C));
  hang(s, {-180, 166, far - 1.5f}, 42, 60, {.paint = month});

  // A table for two. The second chair is for whoever comes without telephoning.
  Vec3 table{-150, 0, 210};
  s.Round(table, {{0, 0}, {26, 0}, {24, 3}, {4, 6}, {4, 66}, {0, 66}}, wood, 24);
  s.Round(table + Vec3{0, 66, 0}, {{0, 0}, {56, 0}, {56, 3}, {0, 3}}, wood, 44);
  s.Round(table + Vec3{0, 69, 0}, {{42, 0}, {42, 0.6f}, {0, 0.6f}}, {.color = Rgb(0xF4E8E0), .grain = Grain::Cloth}, 44);
  cup(s, table + Vec3{30, 69.6f, -16}, Rgb(0x8CB0E0));
  s.Round(
    table + Vec3{-10, 69.6f, 4}, {{0, 0}, {11, 0}, {17, 8}, {16, 8}, {10, 2}, {0, 2}}, {.color = Rgb(0xB88454), .grain = Grain::Cloth}, 22);
  for (int i = 0; i < 5; i++)
    s.Ball(table + Vec3{-10 + 8 * std::cos(i * 1.57f) * (i < 4), i < 4 ? 77.f : 84.f, 4 + 8 * std::sin(i * 1.57f) * (i < 4)}, 5.4f,
      {.color = Rgb(0xFFA03C)}, 16);
  chair(s, table + Vec3{74, 0, 26}, -80, Rgb(0xD86C6C));
  chair(s, table + Vec3{-10, 0, 74}, 178, Rgb(0x6C94C0));
  s.Round({40, 0.3f, 250}, {{96, 0}, {96, 0.8f}, {0, 0.8f}}, {.color = Rgb(0xC87C74), .grain = Grain::Cloth}, 40);
  // The smaller rug ends at 1.3 and the larger at 1.1, so the inner colour lies clearly on top.
  s.Round({40, 1, 250}, {{72, 0}, {72, 0.3f}, {0, 0.3f}}, {.color = Rgb(0xF0CCA0), .grain = Grain::Cloth}, 40);
  // An old cupboard at the right, a stove that is lit all winter.
  s.Box({side - 46, 0, 170}, {side, 196, 300}, wood);
  for (int i = 0; i < 2; i++) s.Box({side - 49, 8 + i * 96.f, 176}, {side - 46, 92 + i * 98.f, 232}, pale);
  for (int i = 0; i < 2; i++) s.Box({side - 49, 8 + i * 96.f, 238}, {side - 46, 92 + i * 98.f, 294}, pale);
  for (float y : {84.f, 114.f})
    for (float z : {226.f, 244.f}) s.Ball({side - 51, y, z}, 2.6f, {.color = Rgb(0x8C5C40)}, 10);
  // The same x and z as the table, so the lamp hangs over its middle; its rod, glow and bulb are
  // all placed from this point.
  Vec3 lamp{-150, 182, 210};
  s.Rod(lamp + Vec3{0, 14, 0}, {lamp.x, high, lamp.z}, 0.7f, iron, 4);
  s.Round(lamp, {{26, -6}, {22, 3}, {9, 13}, {3, 16}, {0, 16}}, {.color = Rgb(0xF4DCA8), .thin = 0.6f}, 28);
  s.Ball(lamp, 6, {.color = Rgb(0xFFF0C8), .glow = 2.6f}, 14);

  // The lamp, the window, the stove and a weak light from the front. The window's bulb is cold and
  // has a direction into the room, so snow light meets lamplight on the things between.
  s.bulbs = {{lamp - Vec3{0, 12, 0}, Rgb(0xFFC890), 1.2f, 190}, {{-28, 160, far - 30}, Rgb(0xB4C8FF), 1, 220, {0, -0.2f, -1}},
    {{120, 120, far - 90}, Rgb(0xFFC890), 0.5f, 110}, {{90, 170, -20}, Rgb(0xFFE4CC), 0.35f, 240}};
  s.ambient = 0.36f;
  s.above = Rgb(0xD4D0F4);
  s.below = Rgb(0xE8C4B0);
  s.Draw(c);
  Air air;
  air.Glow(s.Seen(lamp), 190, 150, Rgb(0xFFC878, 0.55f));
  Vec2 steam = s.Seen({122, 108, far - 36});
  for (int i = 0; i < 9; i++)
    air.Glow(steam + Vec2{std::sin(i * 1.1f) * 9, -i * 15.f}, 13 + i * 2.4f, 17, Rgb(0xFFFFFF, 0.42f - i * 0.04f));
  air.Lay(c);
  develop(c, {420, 250}, Rgb(0xFFE4C0), Rgb(0x6C60B0), 0.24f);
}

// ---- the landing before a flat, in the evening

// Against the light of her hall, with what she has in her arms.
static Picture motherInTheDoor() {
  auto c = std::make_shared<Canvas>(360, 820);
  c->FillAll(Brush::Down(0, 820, {{0, Rgb(0xFFE9B8)}, {0.5f, Rgb(0xF8C88C)}, {1, Rgb(0xB87C64)}}));
  c->Fill(Box(40, 110, 120, 170, 4), Rgb(0xE0A878));                       // a picture, a shelf, coats
  c->Fill(Box(52, 122, 96, 146, 3), Rgb(0xF4DCB0));
  c->Fill(Box(262, 250, 98, 12), Rgb(0xA06C54));
  for (int i = 0; i < 3; i++)
    c->Fill(Box(276 + i * 27.f, 262, 22, 150 + i * 22.f, 10), Tone(i == 1 ? Rgb(0x7C94B8) : Rgb(0xC07C6C), -0.1f));
  // Only the hall is blurred. The figures are painted afterwards and stay sharp before it.
  c->Blur(3);
  Color dark = Rgb(0x6E4A5E), rim = Rgb(0xFFD8A0);
  auto shape = [&](const Knots& knots, Color color) {
    auto area = Closed(knots);
    // The outline goes first and the filling covers its inner half, so that a thin rim of hall
    // light is left around each shape.
    c->Outline(area, 7, rim.WithAlpha(0.8f));
    c->Fill(area, Brush::Down(220, 820, {{0, color}, {1, Tone(color, -0.25f)}}));
  };
  c->Fill(Ellipse({208, 228}, 30, 25), Tone(dark, -0.2f));                 // her hair is up
  // The body runs on to 830, beyond the lower border of 820, so no edge shows at the floor. Then
  // follow head, blanket, the small head and last the arm, which must lie over the blanket it
  // holds.
  shape({{104, 830, true}, {112, 600}, {96, 470}, {112, 392}, {160, 364}, {180, 340}, {214, 340}, {236, 366}, {282, 394}, {296, 480},
          {278, 620}, {290, 830, true}},
    Tone(dark, 0.12f));
  shape({{196, 236}, {242, 262}, {244, 306}, {222, 344}, {196, 356}, {170, 344}, {148, 306}, {150, 262}}, dark);
  // A blanket, and a small head at her shoulder.
  shape({{132, 470}, {176, 428}, {244, 440}, {268, 500}, {238, 560}, {164, 566}, {124, 524}}, Rgb(0xD8B4AC));
  shape({{150, 414}, {178, 424}, {182, 456}, {156, 474}, {130, 458}, {128, 430}}, Rgb(0xA87C7C));
  shape({{92, 500}, {130, 528}, {210, 540}, {262, 520}, {270, 548}, {206, 580}, {124, 572}, {90, 540}}, Tone(dark, 0.12f));
  return c;
}

void landing(Canvas& c) {
  Random dice(34);
  // The distance of the wall with the doors, the height of the ceiling and half the width of the
  // landing.
  constexpr float far = 330, high = 250, wide = 520;
  Space s({.at = {20, 132, -110}, .lens = 1000, .middle = {W / 2, 420}});
  Stuff plaster{.color = Rgb(0xE4CEC8)}, steel{.color = Rgb(0x8C8498)}, frame{.color = Rgb(0x6C5C78)}, door{.color = Rgb(0x5C8C94)};
  s.Quad({-wide, 0, far}, {wide, 0, far}, {wide, 0, -200}, {-wide, 0, -200}, {.color = Rgb(0xB4A0AC), .gloss = 0.1f});
  s.Box({-wide, high, -200}, {wide, high + 20, far + 20}, {.color = Rgb(0xC8B8C8)});
  constexpr float left = -172, right = -80, top = 206;
  s.Box({-wide, 0, far}, {left, high, far + 16}, plaster);
  s.Box({right, 0, far}, {wide, high, far + 16}, plaster);
  s.Box({left, top, far}, {right, high, far + 16}, plaster);
  s.Box({-wide, 0, far - 2}, {left - 8, 26, far}, {.color = Rgb(0xA88C98)});
  s.Box({right + 8, 0, far - 2}, {wide, 26, far}, {.color = Rgb(0xA88C98)});
  // The picture lies 14 behind the front of the wall, within its thickness. The opening of 92 by
  // 206 has nearly the proportions of the picture's 360 by 820, so the figures are not stretched.
  s.Quad({left, top, far + 14}, {right, top, far + 14}, {right, 0, far + 14}, {left, 0, far + 14}, {.glow = 1, .paint = motherInTheDoor()});
  for (float x : {left - 4, right + 4}) s.Box({x - 4, 0, far - 5}, {x + 4, top + 6, far}, frame);
  s.Box({left - 8, top, far - 5}, {right + 8, top + 8, far}, frame);
  // It opens towards us.
  s.Stand({left, 0, far - 5}, 68);
  // Measured from the hinge at the left edge of the opening. The leaf is 88 wide in an opening of
  // 92, and the panels and the handle lie on the side with smaller z.
  s.Box({0, 3, -4}, {88, top, 0}, door);
  s.Box({10, 22, -5}, {78, 96, -4}, {.color = Rgb(0x6C9CA4)});
  s.Box({10, 112, -5}, {78, 190, -4}, {.color = Rgb(0x6C9CA4)});
  s.Rod({80, 96, -10}, {80, 116, -10}, 1.6f, {.color = Rgb(0xE8D8B0)});
  s.Stand();
  // The bell, her name, and a frosted window behind its bars.
  auto name = std::make_shared<Canvas>(120, 60);
  name->FillAll(Rgb(0xFFFDF6));
  name->Text("302", {60, 44}, 40, Rgb(0x4A4458), bold);
  hang(s, {right + 30, 160, far - 2}, 26, 13, {.paint = name});
  s.Box({right + 24, 128, far - 4}, {right + 36, 146, far}, {.color = Rgb(0xF4F0EC)});
  s.Ball({right + 30, 137, far - 5}, 2.6f, {.color = Rgb(0xFFB870), .glow = 1}, 10);
  s.Box({70, 104, far - 4}, {230, 196, far}, frame);
  s.Box({76, 110, far - 5}, {224, 190, far - 4}, {.color = Rgb(0xFFE0A4), .glow = 0.85f});
  // Nine bars from 82 to 218, standing 14 before the wall and so clear of the pane. The two cross
  // rods below hold them at top and bottom.
  for (float x = 82; x < 224; x += 17) s.Rod({x, 102, far - 14}, {x, 198, far - 14}, 1.4f, steel, 6);
  for (float y : {106.f, 194.f}) s.Rod({74, y, far - 14}, {228, y, far - 14}, 1.6f, steel, 6);
  // Next door is shut.
  s.Box({300, 0, far - 3}, {392, top, far}, door);
  s.Box({292, 0, far - 5}, {300, top + 6, far}, frame);
  s.Box({392, 0, far - 5}, {400, top + 6, far}, frame);
  s.Rod({-300, 0, far - 12}, {-300, high, far - 12}, 4, steel);
  s.Box({-270, 60, far - 18}, {-222, 128, far}, {.color = Rgb(0xC4BCC8)});
  s.Box({-262, 96, far - 19}, {-230, 118, far - 18}, {.color = Rgb(0x5C5870)});
  plant(s, dice, {30, 0, far - 30}, 44, Rgb(0xC87C5C));
  plant(s, dice, {262, 0, far - 26}, 34, Rgb(0x7C8CB0), Rgb(0x7CBC8C));
  Vec3 lamp{-126, 232, far - 30};
  s.Round(lamp, {{0, -6}, {13, -5}, {15, 3}, {15, 8}, {0, 8}}, {.color = Rgb(0xFFF0CC), .glow = 1.6f}, 24);
  // One bulb each before the ceiling lamp, the open door and the frosted window, so that the
  // landing is lit from where it looks bright.
  s.bulbs = {{lamp - Vec3{0, 14, 20}, Rgb(0xFFD8A0), 0.95f, 190}, {{-126, 100, far - 40}, Rgb(0xFFC078), 0.9f, 130},
    {{150, 150, far - 40}, Rgb(0xFFCC8C), 0.4f, 110}};
  // What is left of the day comes from behind us.
  s.sun = {0.5f, 0.3f, -1};
  s.sunlight = Rgb(0xFF9C8C);
  s.sunStrength = 0.55f;
  s.ambient = 0.34f;
  s.above = Rgb(0xA8A0E8);
  s.below = Rgb(0xC89CB4);
  // The light must be set before this call, and the glows laid after it, because they are placed
  // on the finished picture.
  s.Draw(c);
  Air air;
  air.Glow(s.Seen(lamp), 200, 150, Rgb(0xFFD08C, 0.5f));
  air.Glow(s.Seen({-126, 110, far}), 190, 280, Rgb(0xFFC480, 0.3f));
  air.Lay(c);
  develop(c, {560, 300}, Rgb(0xFFDCB8), Rgb(0x5C50A8), 0.26f);
}

}
