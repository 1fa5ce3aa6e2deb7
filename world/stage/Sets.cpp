/*
 * Paints the stage set for each song as a finished picture. PaintSet picks a painter from a table
 * and gives it dice seeded with the song's number, so a song gets the same picture each time. Most
 * painters hang a flat painted view far behind, call `stage` for the floors, steps and lamps
 * common to all, and then put their own shapes, bulbs and colours of light into a Space. What has
 * no body, such as glows and beams, is gathered in an Air in picture coordinates. `finish` comes
 * last: it draws the space, softens it, and lays the air and the bloom on top.
 */
#include "Sets.h"

#include "world/art/Furniture.h"
#include "world/art/Light.h"

namespace World::Stage {

using namespace Art;
using namespace Art::Scenery;

namespace Sets {

// In space, x counts from the middle, y up from the deck and z away from the eye; the deck ends at
// `back`. One unit at depth z covers 1150 / z dots. With the eye 150 high, the deck at 1400 lies
// 150 * 1150 / 1400 = 123 dots below the horizon, which is just the height called ground.
constexpr float W = setWidth, H = setHeight, ground = setGround, middle = W / 2, back = 1400;

// Seen from among the crowd; the stage ends where the picture's ground begins.
Space::Eye eye() { return {.at = {0, 150, 0}, .lens = 1150, .middle = {middle, ground - 1150 * 150 / back}}; }

// What is painted here hangs behind the stage, dot for dot as it will be seen; the eye is as high as `horizon`. Its upper
// edge goes on for ever, since a bright floor shows more of the sky than the picture does.
constexpr float horizon = ground - 1150 * 150 / back;
// The cloth must hang behind everything solid in the set. Sets with towers, stands or rings beyond
// the deck pass 5000 instead of the near default; thanks to `k` the painting looks equally large
// at any depth.
template<class Paint> void behind(Space& s, Paint paint, float z = back + 30) {
  // `down` is the height of the canvas and must match the one made below. It reaches 4 dots under
  // the ground line, so no gap shows where the floor begins. `above` counts in heights of the
  // whole canvas.
  constexpr float down = setGround + 4, above = 5;
  auto c = std::make_shared<Canvas>(setWidth, setGround + 4);
  paint(*c);
  // Undoes the perspective: a length of k at depth z covers one dot. A corner at picture height y
  // * down is thus set where the eye sees it at that height.
  float k = z / 1150;
  Form::Mesh cloth;
  for (auto [x, y] : {Vec2{0, -above}, {1, -above}, {1, 1}, {0, 1}})
    cloth.points.push_back(
      {.at = {(x - 0.5f) * W * k, 150 + (horizon - y * down) * k, z}, .normal = {0, 0, -1}, .paint = {x, y}, .edge = 1, .grain = {}});
  cloth.faces = {{0, 1, 2}, {0, 2, 3}};
  // It shines by itself, so the set's lamps do not change its colours. Giving no shadow matters
  // because some sets put a bulb behind it that must still light the things in front.
  s.Add(cloth, {.glow = 1, .paint = c, .givesShadow = false});
}

void glowing(Space& s, Vec3 from, Vec3 to, float thick, Color color, float glow = 1.8f) {
  s.Rod(from, to, thick, {.color = color, .glow = glow}, 6);
}

// What every song needs: the second row stands on a deck with a front of lamps, from which steps lead down, and a bridge of
// lights hangs above. The floor is worn by dancing: what it mirrors has no edges.
constexpr float edge = 1044, low = -36;
// Here `ground` is the stuff of the floor and hides the height of the same name. The deck ends at
// `edge`, and the lower floor runs from there towards the eye, 36 deeper.
void stage(Space& s, const Stuff& ground, Color light, Color other) {
  // This replaces the list of mirrors. The second one lies at the height of the lower floor, which
  // could not mirror rightly in the plane of the deck.
  s.mirrors = {{.blur = 12}, {.at = low, .blur = 12}};
  s.Quad({-1100, 0, back}, {1100, 0, back}, {1100, 0, edge}, {-1100, 0, edge}, ground);
  s.Quad({-1100, low, edge}, {1100, low, edge}, {1100, low, 420}, {-1100, low, 420}, ground);
  // Sixty lamps 40 dots apart fill the 2400 dots, and the whole is drawn out over the 2200 units
  // of the front. The colours alternate from lamp to lamp.
  auto front = std::make_shared<Canvas>(2400, 36);
  front->FillAll(Brush::Down(0, 36, {{0, Tone(Lerp(light, other, 0.5f), -0.8f)}, {1, Tone(other, -0.45f)}}));
  for (int i = 0; i < 60; i++) {
    Vec2 at{i * 40.f + 20, 18};
    Color color = i % 2 ? light : other;
    front->Glow(at, 24, 22, color.WithAlpha(0.9f));
    front->Fill(Ellipse(at, 10, 10), Tone(color, 0.35f));
    front->Fill(Ellipse(at, 6, 6), Tone(color, 0.9f));
  }
  // The corners go round from the upper left as the painting is seen, so that it hangs upright.
  // `screen` gives them in the same order.
  s.Quad({-1100, -1, edge}, {1100, -1, edge}, {1100, low, edge}, {-1100, low, edge}, {.glow = 1.1f, .paint = front});
  glowing(s, {-1100, -1, edge - 1}, {1100, -1, edge - 1}, 1.6f, Tone(light, 0.5f), 2.2f);
  for (int i = 1; i <= 2; i++) {
    // Both steps keep the same rise: with the deck at 0 and the floor at -36, their tops lie at
    // -12 and -24. Each lower one comes 30 nearer and is 14 wider to each side, so it shows under
    // the one above.
    float z = edge - i * 30.f, top = low / 3 * static_cast<float>(i), wide = 150 + i * 14.f;
    s.Box({-wide, low, z}, {wide, top, edge}, ground);
    glowing(s, {-wide, top, z - 1}, {wide, top, z - 1}, 1.2f, Tone(other, 0.5f), 2.2f);
  }
  Stuff steel{.color = Lerp(Tone(other, -0.5f), Rgb(0x50486C), 0.5f)};
  truss(s, {-1000, 222, 1120}, {1000, 222, 1120}, 20, steel);
  // For odd numbers left of the middle i % 2 is -1, which still counts as true, so the colours
  // alternate over the whole bridge.
  for (int i = -9; i <= 9; i++) {
    Vec3 lamp{i * 62.f, 222, 1118};
    s.Round(lamp - Vec3{0, 24, 0}, {{9, 0}, {10, 14}, {5, 22}, {0, 24}}, steel, 10);
    // The ball sits at the mouth of its housing, and its glow is well above that of painted
    // things, so it stays the brightest spot.
    s.Ball(lamp - Vec3{0, 24, 0}, 7.5f, {.color = Tone(i % 2 ? light : other, 0.7f), .glow = 2.4f}, 10);
  }
}

// A wall of light behind her who leads: rays around a sign, in a frame of lamps.
void screen(Space& s, const Points& sign, Color light, Color other, float glow = 1.05f) {
  // The size of the film in dots, not in space: it is hung on an area of 444 by 200, so everything
  // painted is pressed together a little. `heart` is the middle of the rays and of the sign.
  constexpr float w = 520, h = 250;
  constexpr Vec2 heart{w / 2, 128};
  auto film = std::make_shared<Canvas>((int)w, (int)h);
  film->FillAll(Brush::Round(heart, 300, {{0, Tone(light, 0.5f)}, {0.5f, light}, {1, other}}));
  for (int i = 0; i < 16; i++) {
    float a = (i + 0.25f) * Engine::pi / 8, b = a + Engine::pi / 16;
    // Sixteen rays, each as wide as the gap beside it. Their length of 400 passes the farthest
    // corner, some 290 dots from the heart, so no end of a ray is seen.
    film->Fill({heart, heart + Vec2{std::cos(a), std::sin(a)} * 400, heart + Vec2{std::cos(b), std::sin(b)} * 400}, Rgb(0xFFFFFF, 0.28f));
  }
  Points big;
  // The sign must be given around {0, 0}: only then does the outline at one and a half times its
  // size surround it evenly.
  for (Vec2 p : sign) big.push_back(heart + p * 1.5f);
  film->Outline(big, 7, Tone(light, 0.7f));
  Points small;
  for (Vec2 p : sign) small.push_back(heart + p);
  film->Fill(small, Tone(light, 0.8f));
  s.Box({-232, 26, back - 66}, {232, 246, back - 50}, {.color = Tone(other, -0.55f)});
  // One unit nearer than the front of its case, since two areas in the same plane would fight for
  // the same dots. The row of lamps stands a little nearer still.
  s.Quad({-222, 236, back - 67}, {222, 236, back - 67}, {222, 36, back - 67}, {-222, 36, back - 67}, {.glow = glow, .paint = film});
  for (int i = 0; i <= 14; i++)
    for (float y : {31.f, 241.f}) s.Ball({-217 + i * 31.f, y, back - 69}, 3.6f, {.color = Tone(light, 0.75f), .glow = 2.2f}, 8);
}

// She who leads and the lane cover the middle: what is worth seeing stands at both sides of it.
constexpr float sides[]{-1, 1};

Canvas finish(const Space& s, Air& air, float bloom = 0.3f) {
  Canvas c(setWidth, setHeight);
  s.Draw(c);
  c.Blur(1);                                   // the dancers before it are what is seen sharply
  // Laid on after the softening, because beams and glows are soft already, but before the bloom,
  // so that they take part in it.
  air.Lay(c);
  Bloom(c, 10, bloom);
  return c;
}

// A song that starts running: the stadium before sunrise, under its floodlights.
Canvas morningTrack(Random& dice) {
  Space s(eye());
  behind(
    s,
    [&](Canvas& c) {
      c.FillAll(Brush::Down(0, horizon + 20, {{0, Rgb(0x141258)}, {0.45f, Rgb(0x4A2CA0)}, {0.8f, Rgb(0xE85C84)}, {1, Rgb(0xFFC070)}}));
      // The remainder scatters the heights without using the dice: clouds 0, 1 and 2 stand at 92,
      // 55 and 58.
      for (int i = 0; i < 8; i++) Cloud(c, dice, {i * 190.f + 40, 92.f - i * 37 % 40}, 200, Rgb(0xFF9CA0), Rgb(0x6A3CA8));
    // Hills behind the town, the field within the track.
      for (auto [y, color] : {std::pair{horizon - 4, Rgb(0x6A3C90)}, {horizon + 10, Rgb(0x3A2470)}}) {
        Points hill{{0, ground + 4}};
        // Two waves of different length keep the ridge from repeating. The height y also shifts
        // the first wave, so the two ranges do not run in step.
        for (int i = 0; i <= 60; i++) hill.push_back({i * W / 60, y - 9 * std::sin(i * 0.31f + y) - 4 * std::sin(i * 0.83f)});
        hill.push_back({W, ground + 4});
        c.Fill(hill, color);
      }
      c.Fill(Box(0, horizon + 34, W, 120), Brush::Down(horizon + 34, ground, {{0, Rgb(0x2C6C70)}, {1, Rgb(0x1E4C64)}}));
      // The stripes grow broader and farther apart downwards, at 0, 10 and 42 dots with widths of
      // 5, 10 and 15, which makes the flat field seem to come nearer.
      for (int i = 0; i < 6; i += 2) c.Fill(Box(0, horizon + 40 + i * i * 2.6f, W, 5 + i * 2.4f), Rgb(0x5CB498, 0.6f));
    },
    5000);
  stage(s, {.color = Rgb(0xC04C3C), .gloss = 0.7f}, Rgb(0xFFB04C), Rgb(0x4CB8FF));
  // The lines of the lanes run on over both floors. They lie 0.3 above each one, because at the
  // same height they would flicker into the floor.
  for (int i = -8; i <= 8; i++)
    for (auto [y, from, to] : {std::tuple{0.3f, back, edge}, {low + 0.3f, edge, 420.f}})
      s.Quad({i * 110.f - 3, y, from}, {i * 110.f + 3, y, from}, {i * 110.f + 3, y, to}, {i * 110.f - 3, y, to}, {});
  auto people = std::make_shared<Canvas>(700, 160);
  people->FillAll(Rgb(0x1C1A5C));
  const Color shirts[]{Rgb(0xFF9A4C), Rgb(0xFFFFFF), Rgb(0xFFD56A), Rgb(0x6FC8FF), Rgb(0xFF7FA8)};
  // Ten rows of ninety; every other row is shifted by 4 dots, so the heads do not stand in
  // columns. Both stands share this one canvas.
  for (int i = 0; i < 900; i++)
    people->Fill(Ellipse({i % 90 * 7.8f + i / 90 % 2 * 4, 10.f + i / 90 * 15}, 3, 4.4f), shirts[dice.Range(int64_t{0}, int64_t{5})]);
  for (float side : sides) {
    // The outer end is far nearer than the inner one and the upper edge lies behind the lower, so
    // each stand slopes upwards and bends round the field. It reaches to 2700, which is why the
    // sky hangs at 5000.
    s.Quad({side * 300, 250, 2700}, {side * 1300, 250, 1750}, {side * 1150, 40, 1500}, {side * 260, 40, 2400}, {.paint = people});
    s.Quad({side * 260, 40, 2400}, {side * 1150, 40, 1500}, {side * 1150, -60, 1500}, {side * 260, -60, 2400}, {.color = Rgb(0x2C3CA8)});
    for (int i = 0; i < 5; i++) {
      float x = side * (250 + i * 135);
      s.Rod({x, 0, back - 20}, {x, 224, back - 20}, 2.4f, {});
      curtain(s, {x, 222, back - 20}, {x, 168, back - 20}, 222, {.color = Rgb(0xFF8A3C)}, {}, 1);
      s.Add(Form::Sheet(14, 5,
              [=](float u, float v) {
                // The sway in depth is multiplied by u: it is nothing at the pole and greatest at
                // the free end. The number i shifts the waves, so no two neighbours move alike.
                return Vec3{x + u * 64, 220 - v * 40 - 5 * std::sin(u * 5 + i), back - 20 + 9 * u * std::sin(u * 7 + i * 2)};
              }),
        {.color = i % 2 ? Rgb(0xFFC04C) : Rgb(0xFF7A3C), .grain = Grain::Cloth, .thin = 0.5f});
      s.Box({x - 44, 34, back - 64}, {x + 44, 48, back - 60}, {.color = i % 2 ? Rgb(0xFFFFFF) : Rgb(0xFF8A4C)});
      for (float leg : {-40.f, 40.f}) s.Rod({x + leg, 0, back - 62}, {x + leg, 34, back - 62}, 1.6f, {.color = Rgb(0xD0D8E8)}, 5);
    }
  }
  screen(s, Star({0, 0}, 52, 25, 5), Rgb(0xFFB43C), Rgb(0xF0503C));
  for (float side : sides) s.bulbs.push_back({{side * 420, 230, back - 260}, Rgb(0xFFE8C0), 1.3f, 420});
  s.ambient = 0.42f;
  s.above = Rgb(0xA8A0FF);
  s.below = Rgb(0xFF9C7C);
  Air air;
  for (float side : sides)
    for (int i = 0; i < 6; i++) {
      // Three by two lamps on each side, in dots of the picture and not in space. Their beams lean
      // to the middle, from 150 dots for the first to 400 for the last.
      Vec2 lamp{middle + side * (540 + i % 3 * 26.f), 34.f + i / 3 * 24};
      air.Glow(lamp, 60, 46, Rgb(0xFFF4D8, 0.75f));
      air.Beam(lamp, lamp + Vec2{side * (-150.f - i * 50), 190}, 8, 46, Rgb(0xFFE8C8, 0.10f));
    }
  return finish(s, air);
}

void paintTown(Canvas& c, Random& dice, float foot, float tallest, Color wall, Color light) {
  // Draws houses from left to right until the width is full; a house may overlap the last by 4 or
  // leave a gap of up to 8. The walls go on 130 below the foot, so that no lower edge shows. The
  // number of throws depends on the sizes thrown, so a change here also changes whatever the same
  // dice decide later.
  for (float x = -20; x < W;) {
    float w = dice.Range(30.f, 76.f), h = tallest * dice.Range(0.35f, 1.f);
    c.Fill(Box(x, foot - h, w, h + 130), Brush::Down(foot - h, foot + 40, {{0, wall}, {1, Tone(wall, 0.2f)}}));
    for (float y = foot - h + 6; y < foot + 20; y += 9)
      for (float k = x + 5; k < x + w - 6; k += 8)
        if (dice.Value() < 0.4f) c.Fill(Box(k, y, 4, 5), light.WithAlpha(dice.Range(0.4f, 1.f)));
    x += w + dice.Range(-4.f, 8.f);
  }
}

// A roof at midnight, above a town that talks.
Canvas rumourTown(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, ground, {{0, Rgb(0x170B3C)}, {0.4f, Rgb(0x4C1660)}, {0.75f, Rgb(0xC83C74)}, {1, Rgb(0xFF8A6C)}}));
    for (int i = 0; i < 80; i++) c.Fill(Ellipse({dice.Range(0.f, W), dice.Range(0.f, 90.f)}, 0.9f, 0.9f), Rgb(0xFFFFFF, 0.8f));
    c.Glow({middle - 300, 62}, 130, 120, Rgb(0xFFC890, 0.7f), Blend::Screen);
    c.Fill(Ellipse({middle - 300, 62}, 34, 34), Rgb(0xFFEFC8));
    // The far row must come first: the nearer, darker one is painted over its feet.
    paintTown(c, dice, 176, 112, Rgb(0x5A2068), Rgb(0xFFB0A0));
    paintTown(c, dice, 214, 84, Rgb(0x2A1048), Rgb(0xFFD88A));
  });
  stage(s, {.color = Rgb(0x6A3060), .grain = Grain::Tiles, .gloss = 0.4f}, Rgb(0xFF5CA0), Rgb(0x8C6CFF));
  // A low wall along the end of the deck, with a line of light on its top, hides where the floor
  // meets the painted town.
  s.Box({-1100, 0, back - 6}, {1100, 30, back + 14}, {.color = Rgb(0x6A2C58)});
  glowing(s, {-1100, 32, back}, {1100, 32, back}, 1.8f, Rgb(0xFF6A9C));
  // What is whispered from roof to roof.
  const Points words[]{Heart({120, 50}, 30), Star({120, 50}, 32, 15, 5), Star({120, 50}, 34, 9, 4), Heart({120, 50}, 30)};
  const Color colors[]{Rgb(0xFF5C8C), Rgb(0x5CE0FF), Rgb(0xFFC04C), Rgb(0xC08CFF)};
  Air air;
  std::vector<std::pair<Vec3, Color>> signs;
  int number = 0;
  for (float side : sides)
    for (float x : {290.f, 500.f}) {
      // Read before the number moves on: the sign is painted further down with words[number++],
      // and colour and word must come from the same place in the two lists.
      Color color = colors[number];
      auto sign = std::make_shared<Canvas>(240, 100);
      sign->FillAll(Lerp(color, Rgb(0x160828), 0.86f));
      sign->Glow({120, 50}, 110, 46, color.WithAlpha(0.3f));
      sign->Outline(Box(8, 8, 224, 84, 16), 6, Tone(color, 0.3f));
      for (float away : {-66.f, 66.f}) sign->Fill(Ellipse({120 + away, 50}, 7, 7), Tone(color, 0.6f));
      sign->Fill(words[number++], Tone(color, 0.85f));
      for (float k : {-58.f, 58.f}) s.Rod({side * x + k, 0, back - 40}, {side * x + k, 108, back - 40}, 3, {.color = Rgb(0x3A2048)});
      s.Box({side * x - 92, 78, back - 46}, {side * x + 92, 158, back - 34}, {.color = Rgb(0x2A1438)});
      // The canvas of 240 by 100 is hung at nearly the same proportion, so the sign is not
      // distorted. It lies one unit before its case.
      hang(s, {side * x, 118, back - 47}, 176, 74, {.glow = 1.1f, .paint = sign});
      s.bulbs.push_back({{side * x, 90, back - 130}, color, 1.3f, 150});
      signs.push_back({{side * x, 118, back - 47}, color});
    }
  screen(s, Heart({0, 0}, 50), Rgb(0xFF5CA0), Rgb(0x5C2CB0));
  for (float side : sides) {
    s.Round({side * 396, 0, back - 70}, {{26, 0}, {26, 52}, {0, 56}}, {.color = Rgb(0x8A5480)});
    s.Box({side * 850 - 60, 0, back - 100}, {side * 850 + 60, 96, back - 20}, {.color = Rgb(0x6A3C70)});
  }
  s.ambient = 0.34f;
  s.above = Rgb(0xB088F0);
  s.below = Rgb(0xE070A0);
  for (auto& [at, color] : signs) air.Glow(s.Seen(at), 150, 92, color.WithAlpha(0.18f));
  std::vector<Vec3> lamps;
  // The string sags in arcs of eleven steps: it hangs at 232 where i is a multiple of 11 and comes
  // down to about 198 halfway between, four times over its length.
  for (int i = 0; i <= 44; i++) lamps.push_back({-880 + i * 40.f, 232 - 34 * std::sin(i % 11 / 11.f * Engine::pi), back - 260});
  for (size_t i = 0; i < lamps.size(); i++) {
    // The wire leads back to the lamp before, so the first lamp draws none.
    if (i) s.Rod(lamps[i - 1], lamps[i], 0.5f, {.color = Rgb(0x1A0C28)}, 4);
    s.Round(lamps[i], {{0, -9}, {4, -6}, {4.4f, -2}, {0, 0}}, {.color = Rgb(0xFFE0A0), .glow = 2.4f}, 8);
    air.Glow(s.Seen(lamps[i]), 20, 20, Rgb(0xFFC878, 0.5f));
  }
  return finish(s, air);
}

void hangingStars(Space& s, Random& dice, Air& air, Color color) {
  // Stars hang only at the sides, from 230 outwards, so the middle stays free for her who leads.
  // The caller's Air is added to, so this must come before `finish`.
  for (float side : sides)
    for (int i = 0; i < 11; i++) {
      Vec3 at{side * (230 + i * 62.f), dice.Range(92.f, 222.f), back - dice.Range(20.f, 330.f)};
      float size = dice.Range(11.f, 21.f);
      s.Plate(Star({0, 0}, size, size * 0.5f, 5, dice.Range(-18.f, 18.f)), at, 5, {.color = color, .glow = 1.3f},
        {.color = Tone(color, -0.15f), .glow = 0.5f});
      // The thread starts at the star's upper tip and lies 2 deeper than the star, which therefore
      // covers its end.
      s.Rod(at + Vec3{0, size, 2}, {at.x, 420, at.z + 2}, 0.35f, {.color = color, .glow = 0.4f}, 4);
      air.Glow(s.Seen(at), size * 3, size * 3, color.WithAlpha(0.45f));
    }
}

// One star for one person; everything else is water.
Canvas oneStar(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, ground, {{0, Rgb(0x081A44)}, {0.45f, Rgb(0x145E84)}, {0.8f, Rgb(0x58C0B8)}, {1, Rgb(0xB8F0DC)}}));
    for (int i = 0; i < 220; i++) {
      float r = dice.Range(0.5f, 1.4f);
      c.Fill(Ellipse({dice.Range(0.f, W), dice.Range(0.f, 150.f)}, r, r), Rgb(0xFFFFFF, dice.Range(0.3f, 1.f)));
    }
    for (int i = 0; i < 90; i++) {
      // The glows stand so close, 16.4 apart, that they join into one waving band. The two sines
      // give it a long swing of 26 and a shorter one of 12.
      float x = i * 16.4f, y = 66 + 26 * std::sin(x * 0.008f) + 12 * std::sin(x * 0.021f);
      c.Glow({x, y}, 16, 66, (i % 2 ? Rgb(0x8FF0D8) : Rgb(0x90C8FF)).WithAlpha(0.24f), Blend::Screen, 8);
    }
    for (int i = 0; i < 9; i++) Cloud(c, dice, {i * 180.f, 232}, 210, Rgb(0x8CD8D4), Rgb(0x3E8CA0));
  });
  stage(s, {.color = Rgb(0x1E6C80), .gloss = 1.5f}, Rgb(0xFFE9A0), Rgb(0x5CF0E0));
  // From 0 to 180 degrees only the upper half of the ring is built: an arch whose feet stand on
  // the deck.
  s.Hoop({0, 0, back - 10}, {470, 262}, 0, 180, 9, {.color = Rgb(0xFFF0C0), .glow = 0.9f});
  s.Hoop({0, 0, back - 20}, {440, 240}, 0, 180, 2.5f, {.color = Rgb(0xFFFFFF), .glow = 2});
  Air air;
  hangingStars(s, dice, air, Rgb(0xFFEDB0));
  // An assignment, which drops any bulbs set before; whatever is added with push_back has to
  // follow it.
  s.bulbs = {{{0, 200, back - 200}, Rgb(0xFFF0C0), 0.8f, 400}};
  s.ambient = 0.5f;
  s.above = Rgb(0xA0D8F0);
  s.below = Rgb(0x80E0D0);
  air.Glow({middle, 170}, 460, 120, Rgb(0xFFF4D0, 0.35f));
  return finish(s, air);
}

// The sun stands behind them; whoever runs is a shadow with a golden edge.
Canvas backlight(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Round({middle, 150}, 760, {{0, Rgb(0xFFF2B8)}, {0.28f, Rgb(0xFFC05C)}, {0.55f, Rgb(0xF0643C)}, {1, Rgb(0x5A1840)}}));
    for (int i = 0; i < 12; i++) Cloud(c, dice, {i * 130.f, 120.f + i * 47 % 80}, 210, Rgb(0xFFCC88), Rgb(0xD85C48));
    c.Glow({middle, 160}, 300, 170, Rgb(0xFFE8A8, 0.7f), Blend::Screen);
    c.Fill(Ellipse({middle, 168}, 150, 150), Rgb(0xFFFBE6));
  });
  stage(s, {.color = Rgb(0x8A3C34), .grain = Grain::Planks, .gloss = 0.85f}, Rgb(0xFFB050), Rgb(0xFF5C3C));
  Stuff dark{.color = Rgb(0x502438)}, steel{.color = Rgb(0x6A3448)};
  for (float side : sides) {
    int number = 0;
    for (auto [x, high] : {std::pair{300.f, 112.f}, {404.f, 196.f}, {516.f, 136.f}, {628.f, 210.f}, {744.f, 150.f}}) {
      // Neighbouring boxes stand 50 apart in depth by turns, so that their edges stay distinct
      // although all have the same dark colour.
      float z = back - 60 - number++ % 2 * 50;
      s.Box({side * x - 46, 0, z}, {side * x + 46, high, z + 70}, dark);
      // One pair of discs for every 80 of height: a box of 112 gets one at 46, a box of 196 gets
      // two, at 46 and 126.
      for (float y = 46; y < high; y += 80) {
        s.Plate(Ellipse({0, 0}, 35, 35), {side * x, y, z - 1}, 1, {.color = Rgb(0x7C3444)}, steel);
        s.Plate(Ellipse({0, 0}, 14, 14), {side * x, y, z - 3}, 2, {.color = Rgb(0xE08A5C)}, steel);
      }
    }
    truss(s, {side * 236, 0, back - 30}, {side * 236 + 1, 420, back - 30}, 22, steel);
  }
  truss(s, {-1000, 236, back - 200}, {1000, 236, back - 200}, 26, steel);
  // The first bulb stands behind the painted sky, which gives no shadow. It therefore lights the
  // dark boxes from the back and leaves their fronts in the dark.
  s.bulbs = {{{0, 130, back + 260}, Rgb(0xFFC070), 2.6f, 500}, {{0, 300, 500}, Rgb(0xC060A0), 0.5f, 600}};
  s.ambient = 0.24f;
  s.above = Rgb(0xC070B0);
  s.below = Rgb(0xF08060);
  Air air;
  // The beam for 0 is left out, as it would stand straight up behind her who leads. Odd ones go
  // down, even ones up.
  for (int i = -7; i <= 7; i++)
    if (i) air.Beam({middle, 150}, {middle + i * 190.f, i % 2 ? 380.f : -60.f}, 20, 60, Rgb(0xFFDC98, 0.5f));
  air.Glow({middle, 160}, 460, 200, Rgb(0xFFC880, 0.3f));
  return finish(s, air, 0.25f);
}

// A tunnel of signals: it asks, it waits, it goes.
Canvas signalGrid(Random& dice) {
  Space s(eye());
  behind(
    s,
    [&](Canvas& c) {
      c.FillAll(
        Brush::Round({middle, horizon + 30}, 760, {{0, Rgb(0xB060F0)}, {0.25f, Rgb(0x4C24A8)}, {0.7f, Rgb(0x160C50)}, {1, Rgb(0x080424)}}));
      for (int i = 0; i < 120; i++) c.Fill(Box(dice.Range(0.f, W), dice.Range(0.f, 180.f), 2, 2), Rgb(0xA0E8FF, dice.Range(0.2f, 0.9f)));
    },
    5000);
  stage(s, {.color = Rgb(0x1C1058), .gloss = 0.9f}, Rgb(0x40DCFF), Rgb(0xFF4FC0));
  // This grid lies on the deck only, a little above it; the lower floor keeps its plain mirror.
  for (int i = -14; i <= 14; i++) glowing(s, {i * 76.f, 0.3f, back}, {i * 76.f, 0.3f, edge}, 0.8f, Rgb(0x4C8CFF), 0.9f);
  for (int i = 1; i < 4; i++) glowing(s, {-1100, 0.3f, back - i * 90.f}, {1100, 0.3f, back - i * 90.f}, 0.8f, Rgb(0xC060FF), 0.9f);
  Air air;
  // The first frame is the farthest, at 2300, and each next one comes 320 nearer and is larger.
  // They need the sky at 5000, or it would hide them.
  for (int i = 0; i < 4; i++) {
    float z = back + 900 - i * 320, r = 470 + i * 40;
    Color color = i % 2 ? Rgb(0xFF4FC0) : Rgb(0x40DCFF);
    Vec3 before;
    for (int k = 0; k <= 6; k++) {
      float a = (k * 60) * Engine::pi / 180;
      Vec3 at{std::cos(a) * r, 110 + std::sin(a) * r * 0.62f, z};
      // The first corner has no side yet. Sides whose middle lies lower than -30 are left out, as
      // they would run under the floor: all frames lose the bottom one, and the two nearer, larger
      // frames their lower slants too.
      if (k && at.y + before.y > -60) glowing(s, before, at, 5, color, 2);
      before = at;
    }
  }
  for (float side : sides) {
    for (int i = 0; i < 17; i++) {
      float x = side * (270 + i * 38.f);
      // Between 2 and 9 blocks, following two waves, so the columns look like a sounding signal
      // without any dice. For i = 0 it is 2, for i = 2 it is 8.
      int count = 2 + (int)(7 * std::abs(std::sin(i * 0.83f)) * (0.6f + 0.4f * std::cos(i * 0.31f)));
      for (int k = 0; k < count; k++)
        s.Box({x - 14, 4 + k * 16.f, back - 60}, {x + 14, 15 + k * 16.f, back - 36},
          {.color = Lerp(Rgb(0x2FE6FF), Rgb(0xFF4FD0), k / 8.f), .glow = 0.85f});
    }
    float x = side * 372;
    s.Rod({x, 0, back - 170}, {x, 80, back - 170}, 4, {.color = Rgb(0x4C4488)});
    s.Box({x - 24, 80, back - 184}, {x + 24, 220, back - 158}, {.color = Rgb(0x2C2468)});
    int lamp = 0;
    for (Color color : {Rgb(0xFF4068), Rgb(0xFFC83C), Rgb(0x3CFFB0)}) {
      // The lamps come down in steps of 46: 198, 152 and 106. They lie 2 before the front of their
      // case, which ends at back - 184.
      Vec3 at{x, 198 - 46.f * lamp++, back - 186};
      s.Plate(Ellipse({0, 0}, 16, 16), at, 2, {.color = color, .glow = 2}, {.color = color});
      air.Glow(s.Seen(at), 44, 44, color.WithAlpha(0.55f));
    }
  }
  s.ambient = 0.5f;
  s.above = Rgb(0x8070FF);
  s.below = Rgb(0xB050E0);
  air.Glow({middle, horizon + 40}, 620, 130, Rgb(0xA050FF, 0.4f));
  return finish(s, air);
}

// `turn` counts in teeth for the rim but in fifths of a circle for the holes. With 12 teeth, a
// turn of 0.5 moves the rim by 15 degrees and the holes by 36.
void gear(Space& s, Vec3 at, float radius, int teeth, float turn, Color metal) {
  Points rim;
  for (int i = 0; i < teeth; i++)
    for (auto [k, r] : {std::pair{0.f, 0.86f}, {0.16f, 1.f}, {0.46f, 1.f}, {0.62f, 0.86f}}) {
      // Four points make a tooth: up from 0.86 of the radius to the full one, along its top, and
      // down again; the rest of its share is the gap. With ten teeth, 36 degrees each, the top
      // lasts from 5.8 to 16.6 degrees.
      float a = (static_cast<float>(i) + k + turn) / static_cast<float>(teeth) * 2 * Engine::pi;
      rim.push_back(Vec2{std::cos(a), std::sin(a)} * (r * radius));
    }
  Stuff face{.color = metal, .grain = Grain::Wood}, edge{.color = Tone(metal, -0.3f)}, hollow{.color = Tone(metal, -0.75f)};
  s.Plate(rim, at, 16, face, edge);
  s.Hoop(at - Vec3{0, 0, 1}, {radius * 0.78f, radius * 0.78f}, 0, 360, 2, {.color = Tone(metal, 0.45f)});
  for (int i = 0; i < 5; i++) {
    float a = (static_cast<float>(i) + turn) / 5 * 2 * Engine::pi;
    // The holes are not cut: dark discs lie just before the face. The hub stands out 7 before it.
    s.Plate(Ellipse({0, 0}, radius * 0.19f, radius * 0.19f), at + Vec3{std::cos(a) * radius * 0.5f, std::sin(a) * radius * 0.5f, -0.6f},
      0.4f, hollow, hollow);
  }
  s.Plate(Ellipse({0, 0}, radius * 0.18f, radius * 0.18f), at - Vec3{0, 0, 7}, 7, {.color = Tone(metal, 0.4f)}, edge);
}

// Inside the great clock, where somebody has hung a curtain.
Canvas clockwork(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Round({middle, 170}, 800, {{0, Rgb(0xFFD090)}, {0.35f, Rgb(0xB85C48)}, {1, Rgb(0x3C1834)}}));
    for (float r : {330.f, 300.f}) c.Outline(Ellipse({middle, 214}, r, r * 0.62f), r > 310 ? 13 : 4, Rgb(0xFFE2A8));
    for (int i = 0; i < 60; i++) {
      // Every fifth mark begins nearer the middle and is thicker, as on a clock. The marks are
      // measured on 300 by 186, the same ellipse as the inner ring, so they end just inside it.
      float a = i * 6 * Engine::pi / 180, from = i % 5 ? 0.93f : 0.84f;
      Vec2 way{std::cos(a) * 300, std::sin(a) * 186};
      c.Stroke({Vec2{middle, 214} + way * from, Vec2{middle, 214} + way * 0.98f}, i % 5 ? 2.f : 7.f, Rgb(0xFFEFC8));
    }
    c.Blur(1.5f);
  });
  stage(s, {.color = Rgb(0x945068), .grain = Grain::Tiles, .gloss = 0.4f}, Rgb(0xFFD070), Rgb(0xFF7C60));
  s.air = Rgb(0x9C5C94);
  s.haze = 0.22f;
  Color brass = Rgb(0xF0B450), copper = Rgb(0xE08058), rose = Rgb(0xF4C8A8);
  for (float side : sides) {
    float z = back - 10;
    // Each wheel of a side has its own depth, so that they pass in front of one another instead of
    // cutting through. The deepest begins at back - 2 and is 16 thick, still before the cloth at
    // back + 30.
    gear(s, {side * 448, 112, z}, 104, 14, 0.2f, brass);
    gear(s, {side * 300, 50, z - 20}, 58, 10, 0.1f, copper);
    gear(s, {side * 590, 196, z - 18}, 72, 12, 0.5f, rose);
    gear(s, {side * 604, 44, z - 30}, 66, 10, 0.4f, copper);
    gear(s, {side * 330, 216, z + 8}, 62, 10, 0.7f, rose);
    s.Round({side * 690, 0, back - 90}, {{26, 0}, {26, 14}, {17, 24}, {15, 330}}, {.color = brass}, 18);
    curtain(s, {side * 720, 330, back - 140}, {side * 1000, 330, back - 140}, 4, {.color = Rgb(0xC84860), .grain = Grain::Cloth}, {}, 6);
  }
  s.bulbs = {{{0, 220, back - 180}, Rgb(0xFFDCA0), 1.6f, 360}, {{-600, 280, 900}, Rgb(0xFFB080), 0.8f, 420},
    {{600, 280, 900}, Rgb(0xE090C0), 0.7f, 420}};
  s.ambient = 0.3f;
  s.above = Rgb(0xD0A0D0);
  s.below = Rgb(0xF0A080);
  Air air;
  for (float side : sides) air.Beam({middle + side * 420, -30}, {middle + side * 180, 360}, 12, 120, Rgb(0xFFE0A8, 0.5f));
  for (int i = 0; i < 26; i++) air.Glow({dice.Range(100.f, W - 100), dice.Range(40.f, 220.f)}, 7, 7, Rgb(0xFFF0C0, 0.7f));
  return finish(s, air);
}

// A club that opens when the moon does.
Canvas blueberryClub(Random& dice) {
  Space s(eye());
  stage(s, {.color = Rgb(0x5A3C9C), .grain = Grain::Planks, .gloss = 0.75f}, Rgb(0xFF90D8), Rgb(0x8C7CFF));
  // This set hangs no painted view: the curtain fills the back. It has some 27 folds over its
  // width, and 300 columns give each about eleven points, enough to look round. The folds deepen
  // downwards, from 16 to 24.
  s.Add(Form::Sheet(300, 6,
          [](float u, float v) {
            return Vec3{
              Lerp(-1000.f, 1000.f, u), Lerp(700.f, 2.f, v), back + (16 + 8 * v) * std::sin(u * 170 + 0.5f * std::sin(v * 2 + u * 40))};
          }),
    {.color = Rgb(0x8C64E0), .grain = Grain::Cloth});
  auto sign = std::make_shared<Canvas>(420, 150);
  sign->FillAll(Rgb(0x2C1468));
  for (float x : {92.f, 210.f, 328.f}) {
    sign->Fill(Ellipse({x, 80}, 40, 40), Rgb(0x8C9CFF));
    sign->Outline(Ellipse({x, 80}, 40, 40), 7, Rgb(0xFFE7F6));
    sign->Fill(Star({x, 64}, 17, 8, 5), Rgb(0xFFE7F6));
  }
  s.Box({300, 128, back - 44}, {524, 214, back - 26}, {.color = Rgb(0x3C1C80)});
  hang(s, {412, 171, back - 45}, 212, 76, {.glow = 1.25f, .paint = sign});
  Air air;
  for (int i = 0; i < 26; i++) {
    // The whole part of k is the side of the frame and t the way along it: over the top to the
    // right, down, back below, and up. Lamp 13 of 26 gives k = 2, the lower right corner.
    float k = i / 26.f * 4, t = k - std::floor(k);
    Vec3 at{412, 171, back - 50};
    at += k < 1 ? Vec3{-110 + t * 220, 42} : k < 2 ? Vec3{110, 42 - t * 84} : k < 3 ? Vec3{110 - t * 220, -42} : Vec3{-110, -42 + t * 84};
    s.Round(at, {{0, -4}, {4, 0}, {0, 4}}, {.color = Rgb(0xFFE0A0), .glow = 2.4f}, 8);
    air.Glow(s.Seen(at), 16, 16, Rgb(0xFFC878, 0.5f));
  }
  Points moon = Curve({{10, -58, true}, {-34, -40}, {-56, 0}, {-34, 42}, {12, 58, true}, {-8, 30}, {-14, 0}, {-8, -30}, {10, -58, true}});
  s.Plate(moon, {-380, 164, back - 60}, 14, {.color = Rgb(0xFFF0B8), .glow = 1.1f}, {.color = Rgb(0xF0C878)});
  air.Glow(s.Seen({-380, 164, back - 60}), 170, 130, Rgb(0xFFE8A0, 0.5f));
  for (float side : sides) {
    // Round tables with a lamp each, berries hanging over them.
    for (auto [x, z] : {std::pair{630.f, back - 120}, {800.f, back - 260}}) {
      // Until the bare Stand() everything is placed from the foot of this table. The glow and the
      // bulb after it use places of the hall again and so repeat x and z.
      s.Stand({side * x, 0, z}, 0, 1);
      table(s, {}, 44);
      s.Round({0, 73, 0}, {{0, 0}, {7, 0}, {2, 4}, {2, 20}, {15, 20}, {8, 36}, {0, 36}},
        {.color = Rgb(0xFFB0E0), .glow = 1.2f, .thin = 0.6f}, 18);
      s.Stand();
      air.Glow(s.Seen({side * x, 100, z}), 80, 70, Rgb(0xFF90D0, 0.5f));
      s.bulbs.push_back({{side * x, 120, z - 20}, Rgb(0xFF9CD8), 0.9f, 110});
    }
    for (int i = 0; i < 9; i++) {
      Vec3 at{side * (560 + dice.Range(-90.f, 190.f)), dice.Range(150.f, 262.f), back - dice.Range(80.f, 200.f)};
      // One radius shapes the whole berry, its little crown included, so berries of any size keep
      // their form.
      float r = dice.Range(12.f, 21.f);
      s.Round(at,
        {{0, -r}, {r * 0.72f, -r * 0.7f}, {r, 0}, {r * 0.72f, r * 0.7f}, {r * 0.3f, r * 0.9f}, {r * 0.36f, r * 1.12f}, {0, r * 0.86f}},
        {.color = Rgb(0x6C74E8)}, 16);
      s.Rod(at + Vec3{0, r, 0}, {at.x, 420, at.z}, 0.4f, {.color = Rgb(0xB0A0F0)}, 4);
    }
  }
  Vec3 ball{0, 196, back - 110};
  auto tiles = std::make_shared<Canvas>(320, 160);
  // Sixteen rows of 32 tiles, each a dot smaller than its field, so dark joints remain between
  // them.
  for (int i = 0; i < 512; i++)
    tiles->Fill(Box(i % 32 * 10.f, i / 32 * 10.f, 9, 9),
      Lerp(Lerp(Rgb(0xB08CFF), Rgb(0xFF9CDC), dice.Value()), Rgb(0xFFFFFF), std::pow(dice.Value(), 3.f)));
  s.Ball(ball, 40, {.glow = 0.8f, .paint = tiles}, 32);
  s.Rod(ball + Vec3{0, 40, 0}, ball + Vec3{0, 260, 0}, 1, {.color = Rgb(0xD0C0F8)}, 5);
  air.Glow(s.Seen(ball), 150, 120, Rgb(0xD8B8FF, 0.5f));
  for (int i = 0; i < 90; i++)                 // its spots wander over the curtain
    air.Glow({dice.Range(0.f, W), dice.Range(10.f, 330.f)}, 11, 9, (i % 2 ? Rgb(0xE8D0FF) : Rgb(0xFFB8E4)).WithAlpha(0.4f));
  // Added to the bulbs which the tables have already brought, so an assignment here would put
  // those out.
  s.bulbs.push_back({{-380, 150, back - 190}, Rgb(0xFFE8B0), 1.1f, 190});
  s.bulbs.push_back({{412, 150, back - 190}, Rgb(0xFF90D0), 1.1f, 190});
  s.bulbs.push_back({{0, 20, back - 60}, Rgb(0xC088FF), 1.2f, 260});
  s.ambient = 0.3f;
  s.above = Rgb(0xA890F8);
  s.below = Rgb(0xD080E0);
  s.behind = Rgb(0x2A1460);
  return finish(s, air);
}

// A pier in July; the bottles are as tall as people.
Canvas lemonadeBeach(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, horizon, {{0, Rgb(0x161C70)}, {0.5f, Rgb(0x4C48C8)}, {0.85f, Rgb(0xE070B8)}, {1, Rgb(0xFFC08C)}}));
    for (int i = 0; i < 8; i++) Cloud(c, dice, {i * 200.f + 30, horizon - 4.f}, dice.Range(190.f, 300.f), Rgb(0xFFA0B8), Rgb(0x7C50C0));
    // The fair at the other end of the bay.
    Vec2 wheel{middle, horizon - 46};
    const Color cabins[]{Rgb(0xFF7FA8), Rgb(0xFFD84C), Rgb(0x5CC8F0), Rgb(0x8CD88C)};
    for (float leg : {-26.f, 26.f}) c.Stroke({wheel, {wheel.x + leg, horizon}}, 4, Rgb(0xE8F4FF));
    for (float ring : {44.f, 37.f}) c.Outline(Ellipse(wheel, ring, ring), 2.6f, Rgb(0xFFFFFF));
    for (int i = 0; i < 16; i++) {
      float a = i * Engine::pi / 8;
      // The spokes go to the outer ring; the cabins are set 4 dots lower than their ends, so that
      // they seem to hang.
      Vec2 rim = wheel + Vec2{std::cos(a), std::sin(a)} * 44;
      c.Stroke({wheel, rim}, 1.2f, Rgb(0xFFFFFF, 0.9f));
      c.Fill(Ellipse(rim + Vec2{0, 4}, 5, 5.4f), cabins[i % 4]);
    }
    c.Fill(Box(0, horizon, W, 140), Brush::Down(horizon, ground, {{0, Rgb(0x4C3CA8)}, {0.5f, Rgb(0x1C60B4)}, {1, Rgb(0x20A0B8)}}));
    for (int i = 0; i < 260; i++) {
      // Squaring t crowds the strokes towards the horizon, while length and width grow with t, as
      // waves do when they come nearer. At t = 0.5 a stroke lies about 31 below the horizon and is
      // 37 long.
      float t = dice.Value(), y = horizon + 2 + t * t * 118, x = dice.Range(0.f, W);
      c.Ink({{x, y}, {x + 12 + t * 50, y}}, 1.3f + t * 2.4f, Rgb(0xFFFFFF, 0.7f));
    }
  });
  stage(s, {.color = Rgb(0x9C6858), .grain = Grain::Planks, .gloss = 0.7f}, Rgb(0xFFD84C), Rgb(0x3CD0F0));
  screen(s, Star({0, 0}, 54, 38, 10), Rgb(0xFFB83C), Rgb(0xF0587C));
  for (float side : sides) {
    for (int i = 0; i < 8; i++) {
      float x = side * (230 + i * 110.f);
      s.Rod({x, 0, back - 8}, {x, 66, back - 8}, 5, {.color = Rgb(0xFFFFFF)});
      // Each rail leads back to the post before. The first post has none, so the middle stays
      // open.
      if (i) s.Rod({x, 56, back - 8}, {x - side * 110, 56, back - 8}, 2, {.color = Rgb(0xF4E8D0)}, 6);
    }
    int number = 0;
    for (auto [x, high] : {std::pair{340.f, 150.f}, {490.f, 190.f}, {640.f, 160.f}}) {
      // The outline of a bottle is drawn for a height of about 100 and multiplied. With 150 the
      // factor is 1.5: a body 37.5 in radius and a rim at 147.
      float k = high / 100;
      s.Round({side * x, 0, back - 110 - number % 2 * 60},
        {{0, 0}, {23 * k, 0}, {25 * k, 6 * k}, {25 * k, 44 * k}, {12 * k, 60 * k}, {14 * k, 76 * k}, {10 * k, 84 * k}, {10 * k, 98 * k}},
        {.color = number % 2 ? Rgb(0xA8F0F4) : Rgb(0x84DCF4), .glow = 0.3f, .thin = 0.7f}, 26);
      s.Rod({side * x - 17 * k, 8 * k, back - 130 - number % 2 * 60}, {side * x - 17 * k, 42 * k, back - 130 - number % 2 * 60}, 2 * k,
        {.glow = 1.2f});
      // The cap starts a little below the rim and ends above it, so no gap can be seen between
      // them.
      s.Round({side * x, 98 * k, back - 110 - number % 2 * 60}, {{12 * k, -5 * k}, {12 * k, 4 * k}, {0, 5 * k}},
        {.color = number % 2 ? Rgb(0xFFD84C) : Rgb(0xFF7FA8)}, 20);
      // Counted only at the end: bottle, shine and cap all take their depth or colour from the
      // same number.
      number++;
    }
    // Shade for whoever stays.
    Vec3 top{side * 800, 250, back - 150};
    s.Rod({top.x, 0, top.z}, top, 3, {});
    for (int i = 0; i < 12; i++) {
      // Twelve wedges of 30 degrees from the top to a rim 44 lower, white and yellow by turns.
      // Giving the top twice turns the four corners of Quad into a triangle.
      float a = i * Engine::pi / 6, b = a + Engine::pi / 6;
      Vec3 p = top + Vec3{std::cos(a) * 130, -44, std::sin(a) * 130}, q = top + Vec3{std::cos(b) * 130, -44, std::sin(b) * 130};
      s.Quad(top, p, q, top, {.color = i % 2 ? Rgb(0xFFFFFF) : Rgb(0xFFC83C), .grain = Grain::Cloth, .thin = 0.4f});
    }
    for (int i = 0; i < 3; i++)
      s.Round({side * (250 + i * 210.f), 12, back - 210}, {{0, -12}, {15, -8}, {19, 0}, {15, 8}, {0, 12}}, {.color = Rgb(0xFFE04C)}, 18);
  }
  for (float side : sides) s.bulbs.push_back({{side * 460, 200, back - 280}, Rgb(0xFFE0B0), 1.2f, 380});
  s.ambient = 0.46f;
  s.above = Rgb(0xA8A8FF);
  s.below = Rgb(0xFFA8B8);
  Air air;
  for (int i = 0; i < 40; i++) air.Glow({dice.Range(0.f, W), dice.Range(horizon + 10, ground)}, 8, 5, Rgb(0xFFE0C0, 0.8f));
  return finish(s, air);
}

// The last guests have gone; the sky is the colour of tea.
Canvas lastOrder(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, ground, {{0, Rgb(0x8C6CB8)}, {0.4f, Rgb(0xF09C90)}, {0.75f, Rgb(0xFFD890)}, {1, Rgb(0xFFF0C0)}}));
    paintTown(c, dice, 214, 84, Rgb(0xA86078), Rgb(0xFFE8A8));
    c.Blur(2);
  });
  Stuff wood{.color = Rgb(0xA8683C), .grain = Grain::Wood};
  stage(s, {.color = Rgb(0xB87448), .grain = Grain::Planks, .gloss = 0.6f}, Rgb(0xFFC070), Rgb(0xFF7C5C));
  screen(s, Heart({0, 0}, 50), Rgb(0xFFB870), Rgb(0xC84C50), 0.95f);
  // The low wall, the beam above, the posts and the bars form windows, through which the painted
  // town is seen; the arches sit midway between two posts.
  s.Box({-1100, 0, back}, {1100, 52, back + 16}, wood);
  s.Box({-1100, 238, back}, {1100, 400, back + 16}, wood);
  Air air;
  for (int i = -4; i <= 4; i++) {
    float x = i * 210.f;
    s.Box({x - 18, 0, back - 4}, {x + 18, 300, back + 18}, wood);
    s.Box({x + 103, 52, back + 2}, {x + 107, 240, back + 10}, wood);
    s.Box({x, 170, back + 2}, {x + 210, 174, back + 10}, wood);
    s.Hoop({x + 105, 168, back}, {90, 74}, 0, 180, 7, wood);
  }
  for (float side : sides) {
    int number = 0;
    for (auto [x, z] : {std::pair{330.f, back - 130}, {560.f, back - 90}, {780.f, back - 190}}) {
      // The table top lies at about 72 to 73, which is where the chairs put up and the cup are set
      // down. Only the first table keeps its chair on the floor, and only there is a cup left.
      table(s, {side * x, 0, z}, 48);
      // Chairs are up already, but for one.
      if (number) chair(s, {side * x, 72, z}, 180 + number * 40, Rgb(0xC85848));
      else chair(s, {side * x + 68, 0, z - 20}, 80, Rgb(0xC85848));
      if (!number) cup(s, {side * x - 8, 73, z - 12}, Rgb(0xFFFFFF));
      Vec3 lamp{side * x, 226, z};
      s.Rod(lamp, {lamp.x, 420, z}, 0.8f, {.color = Rgb(0x4A2820)}, 4);
      s.Round(lamp, {{30, -10}, {24, 4}, {8, 14}, {0, 15}}, {.color = Rgb(0xE0604C), .thin = 0.5f}, 20);
      s.Round(lamp, {{0, -14}, {7, -9}, {0, 0}}, {.color = Rgb(0xFFE8B0), .glow = 2.4f}, 10);
      // The bulb hangs 20 below the lamp and so under the rim of the shade at -10; inside, the
      // shade would stand in its light.
      s.bulbs.push_back({lamp - Vec3{0, 20, 0}, Rgb(0xFFC880), 1.1f, 120});
      air.Glow(s.Seen(lamp), 100, 84, Rgb(0xFFC070, 0.55f));
      number++;
    }
    plant(s, dice, {side * 446, 0, back - 40}, 96, Rgb(0xE8C8A8), Rgb(0x88A85C));
  }
  // The evening light comes from behind the windows, facing the eye. The painted sky gives no
  // shadow and lets it in, while walls and posts can still throw theirs into the room.
  s.bulbs.push_back({{0, 150, back + 300}, Rgb(0xFFD8A0), 1.5f, 500, {0, 0, -1}});
  s.ambient = 0.34f;
  s.above = Rgb(0xC8A8E0);
  s.below = Rgb(0xF0B088);
  // One beam for each gap between the nine posts, from the middle of the window to the floor in
  // front. The feet are 300 apart against 210 above, so the beams spread.
  for (int i = -4; i < 4; i++)
    air.Beam(s.Seen({i * 210.f + 105, 200, back}), s.Seen({i * 300.f + 150, 0, 800}), 40, 90, Rgb(0xFFE0A0, 0.28f));
  return finish(s, air);
}

// A meadow with a letter box, and the mail on its way over it.
Canvas postcardSky(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, 190, {{0, Rgb(0x202C98)}, {0.5f, Rgb(0x7C58D8)}, {0.85f, Rgb(0xFF8CA0)}, {1, Rgb(0xFFCC90)}}));
    for (int i = 0; i < 9; i++)
      Cloud(c, dice, {i * 175.f + 20, 118.f - i * 41 % 46}, dice.Range(170.f, 270.f), Rgb(0xFFB0B4), Rgb(0x9468D0));
    // Seven half-covered rings form the rainbow. Each is 9 dots wide and its radius 9 less than
    // the last, so they join at the sides. The hills painted next hide the lower part.
    for (int i = 0; i < 7; i++)
      c.Outline(Ellipse({middle, 210}, 400 - i * 9.f, 176 - i * 7.f), 9, Turn(Rgb(0xFF8A8A), i * 46.f).WithAlpha(0.4f));
    int number = 0;
    for (Color color : {Rgb(0x5C68B0), Rgb(0x3C6C98), Rgb(0x2C7080)}) {
      Points hill{{0, ground + 6}};
      for (int i = 0; i <= 80; i++) {
        float x = i * W / 80;
        // The number of the range shifts both waves, so the ridges differ, and lowers each range
        // by 26. The nearer ones have to be painted later.
        hill.push_back({x, 132.f + number * 26 - 15 * std::sin(x * 0.007f + number * 2) - 6 * std::sin(x * 0.019f + number)});
      }
      hill.push_back({W, ground + 6});
      c.Fill(hill, Brush::Down(110 + number * 26, ground, {{0, Tone(color, 0.3f)}, {1, color}}));
      number++;
    }
    for (int i = 0; i < 30; i++) foliage(c, dice, {dice.Range(0.f, W), dice.Range(150.f, 205.f)}, 16, 10, Rgb(0x245C70), 16);
  });
  stage(s, {.color = Rgb(0x946458), .grain = Grain::Planks, .gloss = 0.6f}, Rgb(0xFF8FB0), Rgb(0x7CD8F0));
  screen(s, Heart({0, 0}, 50), Rgb(0xFF6A9C), Rgb(0x6C4CE0));
  for (float side : sides) {
    for (int i = 0; i < 8; i++) {
      float x = side * (230 + i * 104.f);
      s.Leaves(dice, {x, 12, back - 20}, {62, 26, 30}, 150, 15, {.color = Rgb(0x7CC468), .thin = 0.5f});
      s.Leaves(dice, {x + 20, 34, back - 30}, {56, 14, 26}, 40, 8,
        {.color = i % 3 == 0 ? Rgb(0xFF9CB8)
            : i % 3 == 1     ? Rgb(0xFFFFFF)
                             : Rgb(0xFFD85C),
          .thin = 0.5f});
    }
    // Mail on its way.
    for (auto [x, y, size, turn] : {std::tuple{330.f, 196.f, 34.f, -14.f}, {500.f, 232.f, 42.f, 9.f}, {660.f, 190.f, 36.f, -8.f}}) {
      auto letter = std::make_shared<Canvas>(180, 120);
      letter->FillAll(Brush::Down(0, 120, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xFFECD8)}}));
      letter->Outline(Points{{0, 0}, {90, 72}, {180, 0}}, 5, Rgb(0xE8A078));
      // Slanting stripes along the lower edge, red and blue by turns; each leans 4 dots to the
      // left, so the first begins beyond the corner.
      for (int k = 0; k < 12; k++)
        letter->Fill(
          {{k * 16.f, 110}, {k * 16.f + 8, 110}, {k * 16.f + 4, 120}, {k * 16.f - 4, 120}}, k % 2 ? Rgb(0xF06C6C) : Rgb(0x6CA8F0));
      letter->Fill(Heart({90, 72}, 19), Rgb(0xFF5C8A));
      // Letter and ribbon are built around the letter's own middle and turned together, to
      // opposite sides left and right of the stage.
      s.Stand({side * x, y, back - 160}, side * 24);
      hang(s, {}, size * 2, size * 1.3f, {.paint = letter}, turn);
      s.Add(Form::Sheet(10, 4,
              [=](float u, float v) {
                // At u = 0 the ribbon starts exactly at the edge of the letter, which is twice
                // `size` wide, and runs on for another `size`. It waves more the farther it gets,
                // and leaves on the left when the letter's turn is positive, else on the right.
                return Vec3{(u + 1) * size * (turn > 0 ? -1.f : 1.f), (v - 0.5f) * size * 0.8f + 12 * u * std::sin(u * 4), u * 20};
              }),
        {.color = Rgb(0xFFFFFF), .thin = 0.6f});
      s.Stand();
    }
  }
  Stuff red{.color = Rgb(0xF0504C)};
  s.Round({-440, 0, back - 130}, {{24, 0}, {24, 8}, {19, 10}, {19, 96}, {24, 100}, {24, 108}, {16, 120}, {0, 124}}, red, 26);
  // The pillar has a radius of 19 here, so its front is at back - 149; the slot reaches 3 further
  // out to be seen.
  s.Box({-453, 78, back - 152}, {-427, 84, back - 146}, {.color = Rgb(0x5A2030)});
  for (float x : {280.f, 760.f}) s.Rod({x, 0, back - 10}, {x, 268, back - 10}, 4, {.color = Rgb(0xB08C74)});
  for (float side : sides) s.bulbs.push_back({{side * 420, 210, back - 280}, Rgb(0xFFD8B0), 1.2f, 400});
  s.ambient = 0.46f;
  s.above = Rgb(0xB0A0FF);
  s.below = Rgb(0xFFB0A0);
  // Nothing glows here, but `finish` takes the air by reference and needs a named one, even if
  // empty.
  Air air;
  return finish(s, air);
}

// Two steps at a time, and always upwards.
Canvas starStairs(Random& dice) {
  Space s(eye());
  behind(s, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, ground, {{0, Rgb(0x0C0A38)}, {0.5f, Rgb(0x3428A0)}, {0.85f, Rgb(0x9060E8)}, {1, Rgb(0xE0A8F8)}}));
    for (int i = 0; i < 260; i++) {
      float r = dice.Range(0.5f, 1.5f);
      c.Fill(Ellipse({dice.Range(0.f, W), dice.Range(0.f, 190.f)}, r, r), Rgb(0xFFFFFF, dice.Range(0.3f, 1.f)));
    }
    for (int i = 0; i < 16; i++) {
      Vec2 head{dice.Range(60.f, W), dice.Range(50.f, 180.f)}, tail = head + Vec2{130, -80} * dice.Range(0.7f, 1.5f);
      // The stroke grows from nothing at the tail to its full width at the head, and its colour
      // from clear to white, so the tail fades away.
      c.Ink({tail, head}, dice.Range(2.f, 5.f), Brush::Line(tail, head, {{0, Rgb(0x8FD0FF, 0)}, {1, Rgb(0xFFFFFF)}}), 0, 1);
      c.Glow(head, 15, 15, Rgb(0xCFF0FF, 0.9f), Blend::Screen);
    }
    for (int i = 0; i < 9; i++) Cloud(c, dice, {i * 180.f, 240}, 230, Rgb(0xD8B4F8), Rgb(0x8C6CD8));
  });
  stage(s, {.color = Rgb(0x4C3CB0), .gloss = 1.1f}, Rgb(0x8CE8FF), Rgb(0xF0A8FF));
  for (float side : sides)
    for (int i = 0; i < 9; i++) {
      // The steps climb outwards, from 18 high beside the middle to 218 at the ends, so the way in
      // the middle stays low.
      float x = 240 + i * 74.f, top = 18 + i * 25.f;
      // On the left, the inner edge has the greater x. Sorting the two gives Box its lesser corner
      // first on both sides. Each block runs 900 outwards, so the next higher step stands on solid
      // ground.
      float left = std::min(side * x, side * (x + 900)), right = std::max(side * x, side * (x + 900));
      // A lower step comes further forward, from back - 130 for the first to back - 34 for the
      // last, so each keeps a tread before the one above it.
      s.Box({left, 0, back - 130 + i * 12}, {right, top, back}, {.color = Lerp(Rgb(0x9088F0), Rgb(0xD0B0FF), i / 9.f)});
      glowing(
        s, {side * x, top, back - 131 + i * 12}, {side * (x + 74), top, back - 131 + i * 12}, 2, i % 2 ? Rgb(0x8CE8FF) : Rgb(0xF0A8FF));
    }
  Air air;
  hangingStars(s, dice, air, Rgb(0xFFE8C0));
  s.bulbs = {{{0, 240, back - 300}, Rgb(0xC8B0FF), 1.1f, 500}, {{0, 30, 700}, Rgb(0x8080FF), 0.6f, 500}};
  s.ambient = 0.42f;
  s.above = Rgb(0xA0A0FF);
  s.below = Rgb(0xC890F0);
  return finish(s, air);
}

// The light is still on, although it is morning.
Canvas lighthouse(Random& dice) {
  Space s(eye());
  behind(
    s,
    [&](Canvas& c) {
      c.FillAll(Brush::Down(0, horizon, {{0, Rgb(0x1C2078)}, {0.45f, Rgb(0x7844B8)}, {0.8f, Rgb(0xF0789C)}, {1, Rgb(0xFFCC98)}}));
      for (int i = 0; i < 8; i++)
        Cloud(c, dice, {i * 195.f + 50, 84.f - i * 29 % 36}, dice.Range(150.f, 250.f), Rgb(0xFFA8B0), Rgb(0x8450B4));
      c.Fill(Box(0, horizon, W, 150), Brush::Down(horizon, ground, {{0, Rgb(0xF08CA0)}, {0.3f, Rgb(0x5C50B8)}, {1, Rgb(0x2C3C98)}}));
      c.Glow({middle - 120, horizon}, 420, 70, Rgb(0xFFF8D8, 0.95f), Blend::Screen);
      for (int i = 0; i < 300; i++) {
        float t = dice.Value(), y = horizon + 2 + t * t * 118,
              x = i % 2 ? middle - 120 + dice.Range(-1.f, 1.f) * (60 + t * 300) : dice.Range(0.f, W);
        c.Ink({{x, y}, {x + 10 + t * 44, y}}, 1.2f + t * 2, Rgb(0xFFF8E8, 0.75f));
      }
    },
    5000);
  stage(s, {.color = Rgb(0x7C6098), .grain = Grain::Planks, .gloss = 0.8f}, Rgb(0xFF9CB0), Rgb(0x8CB0FF));
  screen(s, Star({0, 0}, 54, 24, 5), Rgb(0xFF7CA8), Rgb(0x5448C8));
  // Rock and tower stand in the sea.
  s.Round({560, -110, 2000}, {{330, 0}, {270, 60}, {180, 112}, {0, 124}}, {.color = Rgb(0x8C7CA8)}, 13);
  // The tower is built from its own foot at 0, while the rock rises to 14, so the foot is sunk
  // into it.
  s.Stand({560, 0, 2000});
  s.Round({0, 0, 0}, {{50, 0}, {25, 230}}, {.color = Rgb(0xFFFFFF)}, 26);
  s.Round({0, 230, 0}, {{36, 0}, {36, 5}, {0, 5}}, {.color = Rgb(0x6C5C90)}, 24);
  // The parts are stacked by their heights: the gallery ends at 235, the lamp fills 235 to 269 and
  // the roof begins there. Changing one means moving those above and the beams below.
  s.Round({0, 235, 0}, {{19, 0}, {19, 34}}, {.color = Rgb(0xFFF4C0), .glow = 2}, 16);
  s.Round({0, 269, 0}, {{25, 0}, {14, 18}, {0, 28}}, {.color = Rgb(0x6C6CB8)}, 20);
  s.Stand();
  for (auto [x, z, size] : {std::tuple{-620.f, 2200.f, 1.5f}, {-880.f, 2900.f, 1.5f}, {-330.f, 3300.f, 1.4f}}) {
    s.Stand({x, -70, z}, 12, size);
    // The first corner given twice makes a triangle of it: a sail with its point at the top. The
    // second one leans the other way and is lower.
    s.Quad({4, 150, 0}, {4, 150, 0}, {74, 14, 10}, {4, 14, 0}, {.color = Rgb(0xFFFFFF), .thin = 0.7f});
    s.Quad({-4, 132, 0}, {-4, 132, 0}, {-4, 14, 0}, {-62, 14, 10}, {.color = Rgb(0xFFC8D0), .thin = 0.7f});
    s.Plate(Closed({{-76, -10, true}, {80, -10, true}, {52, 18}, {-54, 18}}), {}, 14, {.color = Rgb(0xA86C7C)}, {.color = Rgb(0xFFFFFF)});
    s.Stand();
  }
  for (float side : sides)
    for (int i = 0; i < 8; i++) {
      float x = side * (230 + i * 108.f);
      s.Rod({x, 0, back - 8}, {x, 62, back - 8}, 4.4f, {});
      // The rope sags from 54 to 36 halfway to the post before; the first post has none before it.
      if (i)
        s.Add(Form::Tube(
                Form::Curve({{x, 54, back - 8}, {x - side * 54, 36, back - 8}, {x - side * 108, 54, back - 8}}, 12),
                [](float) { return Form::Section{1.6f, 1.6f}; }, [](float) { return Vec3{0, 0, 1}; }, 6),
          {.color = Rgb(0xE0C8A0)});
    }
  for (float side : sides) s.bulbs.push_back({{side * 420, 210, back - 280}, Rgb(0xFFD0C0), 1.2f, 400});
  s.ambient = 0.46f;
  s.above = Rgb(0xB0A4FF);
  s.below = Rgb(0xFFA8B0);
  Air air;
  // The middle of the lamp, between 235 and 269, carried over into the picture. Both beams and the
  // glow start there, so they stay with the tower if it is moved together with this point.
  Vec2 lamp = s.Seen({560, 252, 2000});
  air.Beam(lamp, lamp + Vec2{-900, -40}, 4, 40, Rgb(0xFFFBD8, 0.8f));
  air.Beam(lamp, lamp + Vec2{600, 20}, 4, 30, Rgb(0xFFFBD8, 0.8f));
  air.Glow(lamp, 90, 90, Rgb(0xFFF8C0, 0.95f));
  return finish(s, air);
}

// The place in the list decides which song gets which set, counted from 1. A new set belongs at
// the end, as one put between would shift all that follow.
constexpr Canvas (*sets[])(Random&){morningTrack, rumourTown, oneStar, backlight, signalGrid, clockwork, blueberryClub, lemonadeBeach,
  lastOrder, postcardSky, starStairs, lighthouse};

}

Canvas PaintSet(int song) {
  Random dice(static_cast<uint64_t>(song));
  // Songs beyond the list begin again at its start: with twelve sets, song 14 gets the second,
  // rumourTown. It still differs from song 2 in its details, because the dice are seeded with the
  // song's own number.
  return Sets::sets[static_cast<size_t>(song - 1) % std::size(Sets::sets)](dice);
}

}
