// Eight halls to sing in, each in the light of whoever sings.
#include "Furniture.h"
#include "Light.h"

namespace World::Art::Scenery {

void Air::Beam(Vec2 from, Vec2 to, float narrow, float wide, Color color) {
  // The vector across the beam has length 1 for any beam longer than one dot; the max only keeps a
  // beam of no length from dividing by zero.
  Vec2 way = to - from, across = Vec2{way.y, -way.x} / std::max(way.Length(), 1.f);
  // Three beams lie in one another, and screening adds them up to a bright core. With a far half
  // width of 54 they are 108, about 73 and about 39 wide at the end.
  for (float k : {1.f, 0.68f, 0.36f}) {
    Points area{from + across * narrow * k, to + across * wide * k, to - across * wide * k, from - across * narrow * k};
    // The sheet is a quarter of the picture's size, so points and brush are both scaled by 0.25.
    // Callers give positions in dots of the full picture.
    sheet.Fill(Move(area, {}, 0.25f),
      Brush::Line(from * 0.25f, to * 0.25f,
        {{0, color.WithAlpha(color.a * 0.5f)}, {0.45f, color.WithAlpha(color.a * 0.22f)}, {1, color.WithAlpha(0)}}),
      Blend::Screen);
  }
}

void Air::Glow(Vec2 at, float rx, float ry, Color color) { sheet.Glow(at * 0.25f, rx / 4, ry / 4, color, Blend::Screen); }

// Nothing put on the sheet is seen before this call. It blurs the sheet itself, so it belongs once
// at the end of a hall, after the scene is drawn; a blur of 1.6 becomes about 6.4 when enlarged
// four times.
void Air::Lay(Canvas& c) {
  sheet.Blur(1.6f);
  c.Draw(sheet, {}, 4, 1, Blend::Screen);
}

// The wide halo goes to the air and shows up only with Lay, while the glow and the white core go
// straight onto the canvas. A size of 10 gives radii of 50, 18 and 6.2.
void lamp(Canvas& c, Air& air, Vec2 at, float size, Color color) {
  air.Glow(at, size * 5, size * 5, color.WithAlpha(0.7f));
  c.Glow(at, size * 1.8f, size * 1.8f, Tone(color, 0.6f), Blend::Screen);
  c.Fill(Ellipse(at, size * 0.62f, size * 0.62f), Rgb(0xFFFFFF));
}

namespace Halls {

struct Lights {
  Color main, second, pale, deep;
};

Lights lightsOf(Color tint) {
  // The second colour is the tint turned by 55, backwards when red outweighs blue and forwards
  // otherwise, equal parts included. The deep colour is drawn 62 percent towards one fixed dark
  // blue, so a hall stays dark whatever the tint.
  Color second = Turn(tint, tint.b < tint.r ? -55 : 55);
  return {tint, second, Tone(tint, 0.7f), Lerp(Tone(tint, -1.05f), Rgb(0x15123A), 0.62f)};
}

// ---- parts of halls

// Steps with light along their edges.
void steps(Space& s, float half, float z, int count, const Stuff& stuff, Color edge) {
  for (int i = 0; i < count; i++) {
    // With half 560 and z 1180 the first step is 560 to each side, 26 high and starts at 1180; the
    // second is 500, 52 and 1242. Each box stands on the floor and reaches 400 back, far under the
    // next, so no gap opens. Half has to exceed 60 for each further step.
    float wide = half - i * 60, top = (i + 1) * 26.f, near = z + i * 62;
    s.Box({-wide, 0, near}, {wide, top, near + 400}, stuff);
    // The strip of light stands 1.5 in front of the step and ends 1 below its top, so it doesn't
    // share a plane with the box.
    s.Box({-wide, top - 4, near - 1.5f}, {wide, top - 1, near}, {.color = edge, .glow = 1.8f});
  }
}

// ---- an arena whose wall is one great screen

// What is shown on the screens: signs drawn in light, seen through their many small lamps.
Picture screen(const Lights& l, uint64_t seed) {
  auto c = std::make_shared<Canvas>(900, 430);
  // The one seed decides rays, sign and sparks, so equal arguments give an equal picture. Every
  // draw shifts those after it: one more in the rays could change the sign.
  Random dice(seed);
  Color deep = Lerp(Tone(l.main, -0.6f), l.second, 0.3f);
  c->FillAll(
    Brush::Round({450, 330}, 620, {{0, l.pale}, {0.22f, Lerp(l.main, l.pale, 0.3f)}, {0.55f, Lerp(l.main, l.second, 0.45f)}, {1, deep}}));
  for (int i = 0; i < 30; i++) {
    // Each ray starts somewhere in its own slot of 6 degrees, so the fan is uneven but has no
    // large holes. The rays are 900 long and run out of the picture; their light has faded at 760.
    float a = (i + dice.Value()) * Engine::pi / 30, b = a + dice.Range(0.01f, 0.07f);
    c->Fill({{450, 420}, {450 - 900 * std::cos(a), 420 - 900 * std::sin(a)}, {450 - 900 * std::cos(b), 420 - 900 * std::sin(b)}},
      Brush::Round({450, 420}, 760, {{0, Rgb(0xFFFFFF, 0.4f)}, {1, Rgb(0xFFFFFF, 0)}}), Blend::Screen);
  }
  int kind = (int)dice.Range(int64_t{0}, int64_t{3});
  auto sign = [&](float size) {
    if (kind == 0) return Heart({450, 226}, size);
    if (kind == 1) return Star({450, 232}, size * 1.25f, size * 0.62f, 5);
    return Star({450, 214}, size * 1.2f, size * 0.9f, 12);
  };
  for (int i = 0; i < 5; i++) {
    // The same sign is drawn five times with growing gaps, at sizes 64, 103, 164, 247 and 352.
    // Lines get thinner and paler outwards, from 4.5 wide to 2.1, as if the sign sent out waves.
    auto line = sign(64 + i * i * 11.f + i * 28);
    Color color = i % 2 ? l.second : l.pale;
    for (float wide : {24.f, 12.f}) c->Outline(line, wide, Tone(color, 0.2f).WithAlpha(0.2f - i * 0.025f));
    c->Outline(line, 4.5f - i * 0.6f, Rgb(0xFFFFFF, 0.95f - i * 0.17f));
  }
  for (int i = 0; i < 70; i++) {
    Vec2 p{dice.Range(0.f, 900.f), dice.Range(0.f, 430.f)};
    // The cube makes most sparks small: a value of 0.5 gives a radius of 3.5, and only values near
    // 1 come close to 14.
    float r = 2 + 12 * std::pow(dice.Value(), 3.f);
    c->Glow(p, r * 2.4f, r * 2.4f, l.pale.WithAlpha(0.5f), Blend::Screen);
    if (i % 3 == 0)
      c->Fill(kind ? Star(p, r, r * 0.45f, 5, dice.Range(0.f, 72.f)) : Heart(p, r, dice.Range(-30.f, 30.f)), Rgb(0xFFFFFF, 0.85f));
  }
  // The dark lines come last, since they have to cross the signs and sparks as well to look like
  // rows of lamps.
  for (int y = 0; y < 430; y += 5) c->Fill(Box(0, y, 900, 1.4f), deep.WithAlpha(0.2f));
  return c;
}

// At its sides light rises in columns.
Picture wing(const Lights& l, uint64_t seed) {
  auto c = std::make_shared<Canvas>(200, 500);
  Random dice(seed);
  c->FillAll(Brush::Down(0, 500, {{0, Lerp(Tone(l.second, -0.6f), l.deep, 0.3f)}, {0.6f, Lerp(l.main, l.second, 0.5f)}, {1, l.pale}}));
  for (int i = 0; i < 10; i++) {
    float top = dice.Range(40.f, 330.f);
    // Ten columns 13 wide stand 19.4 apart and end at 193.6, just inside the 200 of the picture.
    // Their feet go past the lower edge, so only the tops look rounded.
    c->Fill(Box(6 + i * 19.4f, top, 13, 500, 6),
      Brush::Down(top, 500, {{0, Rgb(0xFFFFFF, 0.85f)}, {0.25f, l.pale.WithAlpha(0.5f)}, {1, l.pale.WithAlpha(0.1f)}}), Blend::Screen);
  }
  for (int y = 0; y < 500; y += 7) c->Fill(Box(0, y, 200, 2), l.deep.WithAlpha(0.25f));
  return c;
}

void arena(Canvas& c, const Lights& l, uint64_t seed) {
  Space s({.at = {0, 115, 0}, .lens = 1060, .middle = {W / 2, 560}});
  auto picture = screen(l, seed), column = wing(l, seed);
  Stuff dark{.color = Lerp(l.deep, l.second, 0.22f), .gloss = 0.25f}, steel{.color = Lerp(Rgb(0x7C789C), l.second, 0.3f)};
  s.Quad({-1500, 0, 1900}, {1500, 0, 1900}, {1500, 0, 100}, {-1500, 0, 100},
    {.color = Lerp(l.deep, l.main, 0.2f), .grain = Grain::Tiles, .gloss = 0.8f});
  s.Quad({-560, 640, 1600}, {560, 640, 1600}, {560, 90, 1600}, {-560, 90, 1600}, {.glow = 1.1f, .paint = picture});
  for (float y : {88.f, 642.f}) s.Box({-566, y - 3, 1594}, {566, y + 3, 1600}, {.color = l.pale, .glow = 1.8f});
  for (float side : {-1.f, 1.f}) {
    // Wings of the screen, each turned a little more towards the hall.
    for (int i = 0; i < 4; i++) {
      // From one wing to the next x goes 150 out and z 90 forward, while the height falls from 610
      // to 454. A panel covers 112 by 64 of that, which leaves a narrow gap to the next.
      float x = side * (600 + i * 150), z = 1570 - i * 90, high = 610.f - i * 52;
      s.Quad(
        {x, high, z}, {x + side * 112, high, z - 64}, {x + side * 112, 30, z - 64}, {x, 30, z}, {.glow = 1 - i * 0.12f, .paint = column});
      s.Box({x - 3, 24, z - 4}, {x + 3, high + 6, z + 4}, {.color = l.pale, .glow = 1.5f});
    }
    speakers(s, {side * 760, 820, 1120}, 9, side * 14);
    for (int i = 0; i < 5; i++) {
      float z = 420 + i * 190;
      s.Box({side * 560 - 3, 0, z}, {side * 560 + 3, 1, z + 150}, {.color = l.pale, .glow = 1.6f});
    }
  }
  steps(s, 560, 1180, 4, dark, l.pale);
  for (auto [y, z] : {std::pair{690.f, 900.f}, {700.f, 1180.f}, {712.f, 1460.f}}) truss(s, {-1500, y, z}, {1500, y, z}, 40, steel);
  for (float x : {-620.f, -210.f, 210.f, 620.f}) truss(s, {x, 735, 700}, {x, 735, 1560}, 32, steel);
  // Bulbs, ambient light and haze have to be set before Draw, which paints with them. The air is
  // laid over the finished picture.
  s.bulbs = {
    {{0, 380, 1450}, l.main, 1.1f, 600, {0, 0, -1}}, {{-700, 600, 600}, l.second, 0.9f, 500}, {{700, 600, 600}, l.pale, 0.6f, 500}};
  s.ambient = 0.2f;
  s.above = l.second;
  s.below = l.main;
  s.behind = Lerp(l.deep, Rgb(0x0A0820), 0.4f);
  s.air = Lerp(l.deep, l.main, 0.5f);
  s.haze = 0.05f;
  s.Draw(c);
  Air air;
  for (int i = 0; i < 15; i++) {
    int row = i % 3;
    // Fifteen lamps hang from x = -980 to 980, shared out in turn among the three cross trusses.
    // Heights and depths here follow those trusses, so both have to be moved together.
    float x = -980 + i * 140.f;
    // The rows aim differently: the first gathers its beams at a fifth of their x, the second
    // spreads them to one and a half, the third draws them in a little. The lamp at -980 shines to
    // -196, the one at -840 to -1260.
    Vec2 from = s.Seen({x, 686.f + row * 11, 900.f + row * 280}), to = s.Seen({x * (row == 0 ? 0.2f : row == 1 ? 1.5f : 0.7f), 0, 760});
    air.Beam(from, to, 3, 54 + row * 18, (i % 4 == 1 ? l.second : i % 4 == 3 ? l.main : l.pale).WithAlpha(0.72f));
    lamp(c, air, from, 9 - row * 1.5f, i % 2 ? l.pale : l.second);
  }
  // From behind the steps upwards, like a fan.
  for (int i = -4; i <= 4; i++)
    if (i) air.Beam(s.Seen({i * 128.f, 116, 1560}), s.Seen({i * 340.f, 900, 1400}), 3, 34, (i % 2 ? l.main : l.pale).WithAlpha(0.6f));
  air.Glow({W / 2, 600}, 760, 120, l.main.WithAlpha(0.3f));
  air.Lay(c);
}

// ---- from the stage into a hall full of people who brought their lights

void lightStick(Canvas& c, Random& dice, Vec2 at, float size, Color color) {
  // The stick leans at random by up to half its height. This takes one draw from the dice,
  // whatever the size.
  Vec2 tip = at + Vec2{dice.Range(-0.5f, 0.5f), -1} * (size * 2.6f);
  c.Stroke({at, tip}, size * 0.9f, color);
  // On a stick thinner than this a bright core would cover its colour.
  if (size > 1.6f) c.Stroke({at, tip}, size * 0.4f, Tone(color, 0.75f));
}

// Somebody seen against the light of the stage, an arm in the air; `size` dots to a centimetre.
void fan(Canvas& c, Random& dice, Vec2 head, float size, Color shade, Color rim, Color light) {
  // While this placement lives, the head is the origin and one unit is a centimetre, so all
  // numbers below fit a body of natural size. It ends with the function.
  auto place = c.Place(head, size);
  float side = dice.Value() < 0.5f ? -1 : 1;
  Vec2 shoulder{side * 17, 25}, elbow = shoulder + Vec2{side * dice.Range(4.f, 12.f), -dice.Range(8.f, 18.f)},
                                hand = elbow + Vec2{side * dice.Range(-8.f, 5.f), -dice.Range(20.f, 28.f)};
  auto body = Closed({{-27, 90, true}, {-25, 36}, {-17, 21}, {-5, 15}, {5, 15}, {17, 21}, {25, 36}, {27, 90, true}});
  c.Fill(body, shade);
  c.Stroke({shoulder, elbow, hand}, 8, shade);
  c.Fill(Ellipse({0, 0}, 11, 13), shade);
  // One draw chooses the hair: up to 0.3 a bun, to 0.6 long hair, to 0.75 two tails, and a quarter
  // of the people keep the bare round of the head.
  float hair = dice.Value();
  if (hair < 0.3f) c.Fill(Ellipse({0, -14}, 5.5f, 5), shade);
  else if (hair < 0.6f) c.Fill(Closed({{-13, 0}, {0, -14}, {13, 0}, {14, 26, true}, {-14, 26, true}}), shade);
  else if (hair < 0.75f)
    for (float x : {-1.f, 1.f}) c.Fill(Leaf(Curve({{x * 9, -7}, {x * 18, -2}, {x * 19, 18}}), 10), shade);
  c.Ink(Curve({{-10, -5}, {-5, -11.6f}, {3, -13}, {9, -7}}), 2.2f, rim.WithAlpha(0.5f), 0, 0);
  c.Ink(Curve({{side * -24, 34}, {side * -17, 21.5f}, {side * -8, 16.5f}}), 2, rim.WithAlpha(0.5f), 0, 0);
  Vec2 tip = hand + Vec2{side * dice.Range(-3.f, 8.f), -19};
  c.Glow((hand + tip) * 0.5f, 15, 20, light.WithAlpha(0.6f), Blend::Screen);
  c.Stroke({hand, tip}, 4.2f, light);
  c.Stroke({hand, tip}, 2, Tone(light, 0.8f));
}

void crowd(Canvas& c, const Lights& l, uint64_t seed) {
  Random dice(seed);
  Space s({.at = {0, 170, 0}, .lens = 980, .middle = {W / 2, 470}});
  Stuff dark{.color = Rgb(0x3A3560)};
  s.Quad({-1400, 0, 560}, {1400, 0, 560}, {1400, 0, 60}, {-1400, 0, 60},
    {.color = Lerp(l.deep, l.main, 0.3f), .grain = Grain::Planks, .gloss = 0.6f});
  s.Box({-1400, -4, 556}, {1400, 1, 562}, {.color = l.pale, .glow = 1.7f});
  for (int i = -3; i <= 3; i++) {
    if (!i) continue;
    // Stand makes this spot the origin, so the same two boxes do for all six places, at 190, 380
    // and 570 to either side.
    s.Stand({i * 190.f, 0, 505}, 0);
    s.Box({-34, 0, -16}, {34, 26, 20}, {.color = Rgb(0x2C2940)});
    s.Box({-30, 3, -17}, {30, 22, -16}, {.color = Rgb(0x4A4668), .grain = Grain::Cloth});
  }
  // Back to the frame of the hall; otherwise the tiers would be built around the last box.
  s.Stand();
  // Stands rise around the floor; above them the roof with its rings of lamps.
  for (int tier = 0; tier < 3; tier++) {
    // The tiers begin at heights 60, 320 and 580 and at distances 3300, 3820 and 4340. The first
    // sheet is the slope with the seats, rising 190 over a depth of 420; the second is the glowing
    // front, 46 high, hung from the slope's lower edge.
    float low = 60 + tier * 260.f, z = 3300 + tier * 520.f;
    s.Add(Form::Sheet(40, 1,
            [=](float u, float v) {
              float a = Lerp(-1.25f, 1.25f, u), r = z + v * 420;
              return Vec3{std::sin(a) * r * 0.9f, low + v * 190, std::cos(a) * r * 0.75f + 600};
            }),
      {.color = Lerp(Rgb(0x2A2450), l.deep, 0.5f)});
    s.Add(Form::Sheet(40, 1,
            [=](float u, float v) {
              float a = Lerp(-1.25f, 1.25f, u);
              return Vec3{std::sin(a) * z * 0.9f, low - v * 46, std::cos(a) * z * 0.75f + 600};
            }),
      {.color = l.main, .glow = 0.3f});
  }
  for (int i = 0; i < 4; i++)
    s.Hoop({0, 560, 1500 + i * 620.f}, {2300, 900}, 15, 165, 16, {.color = Lerp(l.deep, l.second, 0.4f), .glow = 0.5f});
  // One picture hangs on both side screens, so the two show the same sign.
  auto shown = screen(l, seed);
  for (float side : {-1.f, 1.f}) {
    s.Stand({side * 1560, 1010, 2700}, side * 24);
    s.Box({-470, -240, 2}, {470, 240, 30}, {.color = l.deep});
    hang(s, {}, 900, 440, {.glow = 0.9f, .paint = shown});
    s.Stand();
  }
  s.bulbs = {{{0, 500, 700}, l.pale, 0.9f, 700}, {{0, 900, 2600}, l.main, 0.7f, 1500}};
  s.ambient = 0.2f;
  s.above = l.second;
  s.below = l.main;
  s.behind = Lerp(l.deep, Rgb(0x0A0820), 0.5f);
  s.air = l.deep;
  s.haze = 0.2f;
  s.Draw(c);
  Air air;
  auto colorOf = [&] {
    float k = dice.Value();
    return k < 0.7f ? l.main : k < 0.85f ? l.pale : l.second;
  };
  // The height in the picture where the stage ends. It limits the crowd here and is the axis of
  // the reflection further down.
  float edge = s.Seen({0, 2, 560}).y;
  // The clip keeps the people behind the edge of the stage. It is held by a pointer because it has
  // to end in the middle of the function, not at its close.
  auto before = std::make_unique<Canvas::State>(c.Clip(Box(0, 0, W, edge)));
  for (int tier = 2; tier >= 0; tier--)
    for (int i = 0; i < 900; i++) {
      // Rounding down puts the lights into seven rows for each tier. Radius and height repeat the
      // formula of the tier's sheet, 35 higher; if one changes, the other has to follow. Far tiers
      // come first, so nearer lights lie over them.
      float a = dice.Range(-1.f, 1.f), v = std::floor(dice.Value() * 7) / 7, r = 3300 + tier * 520.f + v * 420;
      Vec3 at{std::sin(a) * r * 0.9f, 95 + tier * 260.f + v * 190, std::cos(a) * r * 0.75f + 600};
      lightStick(c, dice, s.Seen(at), s.Size(at) * 9, colorOf().WithAlpha(dice.Range(0.5f, 1.f)));
    }
  for (int row = 26; row >= 0; row--) {
    // Rows are painted from the farthest to the nearest, so that people in front cover those
    // behind. The square packs them close in front and wide apart at the back: row 0 is at 620,
    // row 10 at 960, row 26 at about 2918.
    float z = 620 + row * row * 3.4f, size = s.Size({0, 0, z});
    // Smaller people need more heads to fill the width: a size of 1 gives 38, a size of 0.5 gives
    // 75, and 110 is the limit. The loop includes both ends, so one more is drawn.
    int count = (int)std::min(110.f, 1700 / size / 46 + 2);
    for (int i = 0; i <= count; i++) {
      // The row is spread in dots of the picture, 1600 wide whatever its distance. Only its height
      // comes from the scene.
      Vec2 head = s.Seen({0, 0, z}) + Vec2{((float)i / count - 0.5f) * 1600 + dice.Range(-12.f, 12.f), dice.Range(-8.f, 8.f) * size};
      Color shade = Lerp(Rgb(0x120D2C), Lerp(l.deep, l.main, 0.3f), std::min(1.f, row / 20.f));
      // Detail goes by size. Above 0.62 a whole figure is drawn, which always holds a light; down
      // to 0.3 a head and shoulders; below that only lights are left, for about four people in
      // five.
      if (size > 0.62f) {
        fan(c, dice, head, size, shade, l.pale, colorOf());
        continue;
      }
      if (size > 0.3f) {
        c.Fill(Ellipse(head, 11 * size, 13 * size), shade);
        c.Fill(Box(head.x - 22 * size, head.y + 10 * size, 44 * size, 70 * size, 16 * size), shade);
      }
      if (dice.Value() < 0.8f) lightStick(c, dice, head + Vec2{dice.Range(-20.f, 20.f), -24} * size, std::max(1.f, 4.6f * size), colorOf());
    }
    air.Glow({W / 2, s.Seen({0, 20, z}).y}, 900, 40 * size + 10, l.main.WithAlpha(0.11f));
  }
  // The clip has to go first, because the reflection lies below the edge and would be cut away
  // entirely.
  before.reset();
  // All of it once more in the varnish of the stage.
  auto floor = c.Cut(0, (int)(edge * 2 - H), sceneWidth, (int)(H - edge));
  // The strip just cut ends at the edge and is as tall as the stage below it. If H were 900 and
  // the edge 640, it would run from 380 to 640. It is cut before the reflection is drawn, so it
  // holds only the hall.
  floor.Blur(5);
  {
    auto turned = c.Place({W / 2, edge}, 1, 180, true);
    c.Draw(floor, {-W / 2, -(H - edge)}, 1, 0.5f, Blend::Screen);
  }
  for (int ring = 0; ring < 3; ring++)
    for (int i = 0; i <= 44; i++) {
      // The lamps follow the first three roof hoops from 20 to 160 degrees, 10 inside their radii.
      // They are painted after Draw, so nothing in the scene can cover them.
      float a = (20 + i * 140 / 44.f) * Engine::pi / 180;
      Vec3 at{std::cos(a) * 2290, 545 + std::sin(a) * 890, 1500 + ring * 620.f};
      c.Glow(s.Seen(at), 8 - ring * 1.6f, 8 - ring * 1.6f, l.pale.WithAlpha(0.95f), Blend::Screen);
    }
  for (int i = 0; i < 7; i++) {
    // The middle lamp hangs highest, at 108, and is the largest; the outer ones are at 174. Lamps
    // are 225 apart but their beams end 330 apart, so the light fans out.
    Vec2 at{W / 2 + (i - 3) * 225.f, 108 + std::abs(i - 3) * 22.f};
    air.Beam(at, {W / 2 + (i - 3) * 330.f, H + 60}, 4, 130, (i % 2 ? l.pale : l.second).WithAlpha(0.6f));
    lamp(c, air, at, i == 3 ? 17 : 11, i % 2 ? l.pale : Rgb(0xFFF6E4));
  }
  air.Lay(c);
}

// ---- an old theatre, the curtain still closed

void theatre(Canvas& c, const Lights& l) {
  // A fixed seed: flowers and leaves lie the same for every singer, and only the colours follow
  // her.
  Random dice(6);
  Space s({.at = {0, 135, -260}, .lens = 1000, .middle = {W / 2, 530}});
  Color velvet = Lerp(Tone(l.main, -0.2f), Rgb(0xB84C64), 0.5f);
  Stuff cloth{.color = velvet, .grain = Grain::Cloth}, gold{.color = Rgb(0xF0C060)}, cream{.color = Rgb(0xF4E2C8)};
  s.Quad(
    {-1200, 0, 1100}, {1200, 0, 1100}, {1200, 0, -200}, {-1200, 0, -200}, {.color = Rgb(0xB07850), .grain = Grain::Planks, .gloss = 0.5f});
  // The sine makes about 24 folds, and 260 columns leave some eleven for each; far fewer would
  // turn the folds into corners. The inner sine makes them uneven, and they deepen from 15 at the
  // top to 23 at the hem.
  s.Add(Form::Sheet(260, 10,
          [](float u, float v) {
            float x = Lerp(-720.f, 720.f, u);
            return Vec3{x, Lerp(640.f, 3.f, v), 1000 + (15 + 8 * v) * std::sin(u * 150 + 0.5f * std::sin(v * 2 + u * 40))};
          }),
    cloth);
  s.Quad({-720, 34, 970}, {720, 34, 970}, {720, 14, 970}, {-720, 14, 970}, {.color = Rgb(0xF0C060), .glow = 0.1f});
  // Swags above it, fringed with gold.
  for (int i = 0; i < 5; i++) {
    float x = -720 + i * 288.f;
    // The sag is 0 at both ends of a swag and 1 in its middle, so the lower edge hangs at 580 at
    // the ends and at 480 between them.
    auto swag = [=](float u, float v) {
      float hang = 4 * u * (1 - u), y = 650 - v * (70 + 100 * hang);
      return Vec3{x + u * 288, y, 940 - 26 * hang * v + 9 * std::sin(v * 26)};
    };
    s.Add(Form::Sheet(24, 40, swag), {.color = Tone(velvet, 0.06f), .grain = Grain::Cloth});
    // The fringe starts from the swag's own lower edge at v = 1, so it follows any change to the
    // swag. It hangs 15 down and stands 3 in front.
    s.Add(Form::Sheet(24, 1, [=](float u, float v) { return swag(u, 1) + Vec3{0, -v * 15, -3}; }), gold);
  }
  for (float side : {-1.f, 1.f}) {
    // Columns, and flowers for the first night.
    for (float x : {640.f, 716.f}) {
      s.Round(
        {side * x, 0, 830}, {{44, 0}, {44, 30}, {36, 40}, {34, 60}, {31, 480}, {38, 500}, {30, 510}, {46, 545}, {46, 560}}, cream, 24);
      s.Round({side * x, 60, 830}, {{35, 0}, {37, 5}, {35, 10}}, gold, 24);
      s.Round({side * x, 500, 830}, {{39, 0}, {41, 5}, {39, 10}}, gold, 24);
    }
    s.Round({side * 545, 0, 770}, {{0, 0}, {24, 0}, {34, 40}, {31, 42}, {0, 36}}, gold, 24);
    s.Leaves(dice, {side * 545, 66, 770}, {54, 38, 44}, 260, 18, {.color = Rgb(0x6CA06C), .thin = 0.4f});
    s.Blossoms(dice, {side * 545, 76, 770}, {50, 38, 42}, 46, 14, {.color = Rgb(0xFFF0F0), .thin = 0.4f});
    s.Blossoms(dice, {side * 545, 72, 768}, {54, 36, 44}, 26, 14, {.color = l.main, .thin = 0.4f});
    // Written out for each side so that the smaller x stands in the first corner on both;
    // multiplying by the side would swap the corners on the left.
    s.Box(
      {side > 0 ? 770.f : -1300.f, 0, 860}, {side > 0 ? 1300.f : -770.f, 800, 900}, {.color = Tone(velvet, -0.25f), .grain = Grain::Cloth});
  }
  // What has been thrown to her lies where it fell.
  for (int i = 0; i < 22; i++) {
    Vec3 at{dice.Range(-420.f, 420.f), 2, dice.Range(330.f, 820.f)};
    Vec3 stalk{dice.Range(-1.f, 1.f), 0, dice.Range(-1.f, 1.f)};
    // The stalk has no height, so it lies flat on the boards, and Unit gives each the same length
    // of 26 whatever was drawn.
    s.Rod(at, at + Form::Unit(stalk) * 26, 0.6f, {.color = Rgb(0x5C8C5C)}, 4);
    s.Blossoms(dice, at, {2, 2, 2}, 3, 8, {.color = i % 3 ? Rgb(0xE8405C) : Rgb(0xFFE8EC)});
  }
  s.Box({-780, 560, 790}, {780, 600, 870}, cream);
  s.Box({-780, 596, 780}, {780, 612, 870}, gold);
  s.Box({-1300, 612, 820}, {1300, 900, 900}, {.color = Rgb(0xE8CDB0)});
  for (int i = -4; i <= 4; i++) s.Round({i * 150.f, 655, 816}, {{0, -20}, {20, 0}, {0, 20}}, gold, 12);
  s.bulbs = {{{-120, 420, 520}, Rgb(0xFFE8B8), 2.6f, 260}, {{0, 20, 520}, Rgb(0xFFC880), 1.0f, 260},
    {{-700, 560, 400}, Rgb(0xFFD8A0), 0.7f, 400}, {{700, 560, 400}, l.pale, 0.5f, 400}};
  s.ambient = 0.2f;
  s.above = Rgb(0xA890E0);
  s.below = Rgb(0xE8A080);
  s.behind = Rgb(0x1A0C20);
  s.Draw(c);
  Air air;
  // The two beams cross: each starts 620 out on its own side and ends 40 beyond the middle.
  for (float side : {-1.f, 1.f}) { air.Beam({W / 2 + side * 620, -40}, {W / 2 - side * 40, 800}, 14, 190, Rgb(0xFFE8B8, 0.7f)); }
  air.Glow({W / 2, 700}, 420, 90, Rgb(0xFFE4B0, 0.55f));
  air.Lay(c);
}

// ---- a cellar where the amplifiers are warm

void neonSign(Canvas& c, Air& air, const std::string& text, Vec2 at, float size, Color color) {
  auto letters = Canvas::Letters(text, size, plain, 2);
  // Width and letters have to be asked for with the same size, face and spacing, or the sign isn't
  // centred. The point given is the middle of the text from left to right.
  float width = Canvas::TextWidth(text, size, plain, 2);
  air.Glow(at - Vec2{0, size * 0.3f}, width * 0.9f, size * 2, color.WithAlpha(0.6f));
  for (auto& letter : letters) {
    for (auto& line : letter) line = Move(line, at - Vec2{width / 2, 0});
    // Three outlines, each narrower and brighter than the last, make the tube: a faint 9, the
    // colour at 4 and a white core of 1.6.
    c.Outline(letter, 9, color.WithAlpha(0.35f));
    c.Outline(letter, 4, color);
    c.Outline(letter, 1.6f, Rgb(0xFFFFFF));
  }
}

// All positions count from the frame that is set, so the caller has to Stand where the drums
// belong.
void drums(Space& s, Color color) {
  Stuff shell{.color = color}, skin{.color = Rgb(0xF4F0F4)}, brass{.color = Rgb(0xF2CC6A), .glow = 0.15f}, steel{.color = Rgb(0xC0C0D0)};
  auto drum = [&](Vec3 at, float radius, float high) {
    s.Round(at, {{radius, 0}, {radius, high}, {radius + 1, high + 2}, {radius, high + 3}, {0, high + 3}}, shell);
    s.Round(at + Vec3{0, high + 2.5f, 0}, {{radius - 1, 0}, {0, 1}}, skin);
  };
  Form::Mesh kick;
  // A sheet bent once around makes the large drum lie on its side. Its middle is 31 high and its
  // radius 29, so it clears the floor by 2; skin and star close it towards the viewer.
  s.Add(
    Form::Sheet(28, 1, [](float u, float v) { return Vec3{std::cos(u * 6.2832f) * 29, 31 + std::sin(u * 6.2832f) * 29, -24 + v * 44}; }),
    shell);
  s.Plate(Ellipse({0, 0}, 28, 28), {0, 31, -24}, 1, skin, steel);
  s.Plate(Star({0, 0}, 17, 8, 5), {0, 31, -25}, 0.5f, shell, shell);
  drum({-20, 66, -2}, 14, 16);
  drum({20, 66, -2}, 14, 16);
  drum({56, 30, 10}, 20, 32);
  drum({-50, 44, 14}, 17, 13);
  for (Vec3 at : {Vec3{-62, 108, -6}, {64, 112, -4}, {-86, 84, 12}}) {
    s.Rod({at.x, 0, at.z}, at, 1.1f, steel, 5);
    s.Round(at, {{26, -3}, {5, 0}, {0, 3}}, brass, 26);
  }
}

void amplifier(Space& s, Vec3 at, float turn, int high) {
  // The frame is set here and given up at the end, so one that the caller had set is gone
  // afterwards. Things placed after an amplifier count from the hall again.
  s.Stand(at, turn);
  for (int i = 0; i < high; i++) {
    // Cabinets are 72 high and stacked every 74, which leaves a dark joint between them. With two
    // of them the top part sits from 148 to 174.
    s.Box({-38, i * 74.f, -18}, {38, i * 74.f + 72, 18}, {.color = Rgb(0x2E2A3A)});
    s.Box({-33, i * 74.f + 5, -19}, {33, i * 74.f + 66, -18}, {.color = Rgb(0x8A7C86), .grain = Grain::Cloth});
  }
  s.Box({-38, high * 74.f, -17}, {38, high * 74.f + 26, 16}, {.color = Rgb(0x2E2A3A)});
  s.Box({-34, high * 74.f + 4, -18}, {34, high * 74.f + 14, -17}, {.color = Rgb(0xE8C888)});
  s.Box({28, high * 74.f + 17, -18.5f}, {31, high * 74.f + 20, -17}, {.color = Rgb(0xFF5040), .glow = 3});
  s.Stand();
}

void cellar(Canvas& c, const Lights& l, uint64_t seed) {
  Random dice(seed);
  Space s({.at = {0, 118, 0}, .turn = 3, .lens = 960, .middle = {W / 2 + 40, 500}});
  Stuff brick{.color = Rgb(0xB8705C), .grain = Grain::Bricks}, steel{.color = Rgb(0x8A86A0)};
  s.Quad({-520, 0, 720}, {520, 0, 720}, {520, 0, 40}, {-520, 0, 40}, {.color = Rgb(0x6A4A50), .grain = Grain::Planks, .gloss = 0.5f});
  s.Quad({-520, 330, 720}, {520, 330, 720}, {520, 0, 720}, {-520, 0, 720}, brick);
  s.Quad({-520, 330, 40}, {-520, 330, 720}, {-520, 0, 720}, {-520, 0, 40}, brick);
  s.Quad({520, 330, 720}, {520, 330, 40}, {520, 0, 40}, {520, 0, 720}, brick);
  s.Quad({-520, 330, 40}, {520, 330, 40}, {520, 330, 720}, {-520, 330, 720}, {.color = Rgb(0x3A3448)});
  for (float x : {-330.f, -90.f, 210.f}) s.Rod({x, 314, 40}, {x, 314, 720}, 8, steel);
  for (float z : {330.f, 560.f}) s.Rod({-520, 296, z}, {520, 296, z}, 4, steel);
  s.Box({-150, 0, 560}, {150, 26, 720}, {.color = Rgb(0x4A4058), .grain = Grain::Cloth});
  // The drums stand on the platform, whose top is 26 high.
  s.Stand({0, 26, 640}, 0);
  drums(s, l.main);
  amplifier(s, {-300, 0, 650}, -14, 2);
  amplifier(s, {-212, 0, 672}, -8, 1);
  amplifier(s, {300, 0, 650}, 14, 2);
  amplifier(s, {395, 0, 600}, 24, 1);
  // Somebody's guitar waits on its stand; cables lie where they fell.
  s.Stand({230, 0, 560}, 12);
  s.Plate(Closed({{-14, -30}, {0, -36}, {15, -30}, {13, -14}, {20, 6}, {0, 16}, {-20, 6}, {-12, -14}}), {0, 26, 0}, 5, {.color = l.main},
    {.color = Rgb(0xFFF0D8)});
  s.Box({-2.4f, 50, -1}, {2.4f, 118, 2}, {.color = Rgb(0xE0B078)});
  s.Box({-4, 118, -1}, {5, 134, 2}, {.color = l.main});
  s.Stand();
  for (int i = 0; i < 6; i++) {
    std::vector<Vec3> knots;
    // Each cable keeps its own lane, 130 from the next, and strays up to 60 to either side while
    // it runs steadily backwards. At height 1 it lies on the floor.
    for (int k = 0; k < 6; k++) knots.push_back({-340 + i * 130.f + dice.Range(-60.f, 60.f), 1, 330 + k * 55.f});
    auto line = Form::Curve(knots, 70);
    s.Add(
      Form::Tube(line, [](float) { return Form::Section{1.3f, 1.3f}; }, [](float) { return Vec3{0, 1, 0}; }, 5), {.color = Rgb(0x241E30)});
  }
  for (float x : {-160.f, 168.f}) {
    s.Rod({x, 0, 440}, {x, 132, 440}, 1.3f, steel, 6);
    s.Rod({x, 132, 440}, {x + 20, 146, 420}, 1.1f, steel, 6);
    s.Round({x, 0, 440}, {{14, 0}, {14, 2}, {0, 3}}, steel, 16);
    s.Round({x + 21, 146, 418}, {{0, -6}, {2.6f, -5}, {3, 0}, {4.6f, 3}, {4, 7}, {0, 9}}, {.color = Rgb(0x6A6678)}, 16);
  }
  // Everybody who played here has left a sheet.
  const Color inks[]{l.main, l.second, Rgb(0xFFE08A), Rgb(0xF4F0F4), Rgb(0x8CE0F0)};
  for (int i = 0; i < 15; i++) {
    // Sheets alternate between left and right and stay at least 190 from the middle, which leaves
    // room for the sign and the drums.
    float x = (i % 2 ? 1 : -1) * dice.Range(190.f, 480.f), y = dice.Range(120.f, 250.f);
    auto sheet = std::make_shared<Canvas>(60, 84);
    sheet->FillAll(Tone(inks[i % 5], i % 3 ? 0.3f : -0.5f));
    // Ground, sign and lines take inks i, i + 2 and i + 3 of five, so the three always differ.
    sheet->Fill(i % 2 ? Star({30, 36}, 22, 10, 5) : Ellipse({30, 36}, 18, 18), inks[(i + 2) % 5]);
    for (int k = 0; k < 2; k++) sheet->Stroke({{10, 66 + k * 8.f}, {50, 66 + k * 8.f}}, 3, inks[(i + 3) % 5]);
    // Each sheet hangs 0.05 in front of the one before. Where two overlap, the later one is then
    // clearly on top and they don't share a plane.
    hang(s, {x, y, 719 - i * 0.05f}, 34, 47, {.paint = sheet}, dice.Range(-9.f, 9.f));
  }
  s.bulbs = {{{-330, 290, 330}, l.main, 2.2f, 250}, {{330, 290, 330}, l.second, 2.0f, 250}, {{0, 250, 690}, l.pale, 1.3f, 160},
    {{0, 290, 200}, Rgb(0xFFD8B0), 0.7f, 260}};
  s.ambient = 0.17f;
  s.above = l.second;
  s.below = Rgb(0xC08090);
  s.Draw(c);
  Air air;
  for (int i = 0; i < 6; i++) {
    Vec2 at = s.Seen({-400 + i * 160.f, 286, 560});
    Color color = i % 2 ? l.main : l.second;
    // The outer beams lean inwards most, by 165 dots, and the inner ones by 33, so they cross over
    // the stage.
    air.Beam(at, at + Vec2{(2.5f - i) * 66, 470}, 7, 105, color.WithAlpha(0.95f));
    lamp(c, air, at, 10, color);
  }
  // The sign is painted onto the finished picture at the spot where the back wall is seen. It
  // would shine through anything put in front of it.
  neonSign(c, air, "STAR CELLAR", s.Seen({-2, 232, 715}), 46, l.pale);
  air.Glow({W / 2, 640}, 700, 130, l.main.WithAlpha(0.25f));
  air.Lay(c);
}

// ---- rings of light above the sea, at the end of a summer day

void seaStage(Canvas& c, const Lights& l, uint64_t seed) {
  Random dice(seed);
  auto sky = std::make_shared<Canvas>(1000, 560);
  Color low = Lerp(Rgb(0xFFC9A0), l.pale, 0.3f), top = Lerp(Rgb(0x3A3C9C), l.second, 0.25f);
  sky->FillAll(Brush::Down(0, 400, {{0, top}, {0.55f, Lerp(top, Rgb(0xF08CB0), 0.65f)}, {1, low}}));
  for (int i = 0; i < 60; i++)
    sky->Fill(Ellipse({dice.Range(0.f, 1000.f), dice.Range(0.f, 200.f)}, 1.1f, 1.1f), Rgb(0xFFFFFF, dice.Range(0.3f, 0.9f)));
  for (int i = 0; i < 7; i++)
    Cloud(*sky, dice, {i * 160.f + dice.Range(-40.f, 40.f), 236 + i % 4 * 38.f}, dice.Range(120.f, 250.f), Rgb(0xFFD8C0),
      Lerp(Rgb(0xB070A8), top, 0.3f));
  sky->Glow({560, 396}, 320, 170, Rgb(0xFFF0C0, 0.9f), Blend::Screen);
  sky->Fill(Box(0, 400, 1000, 160), Brush::Down(400, 560, {{0, Lerp(low, Rgb(0xFFE8C8), 0.5f)}, {0.3f, Lerp(top, low, 0.5f)}, {1, top}}));
  for (int i = 0; i < 130; i++) {
    // The glitter lies below the sun at x = 560. With t it moves down towards the viewer, and both
    // its spread, from 60 to 320, and its strokes, from 8 to 34, grow as on real water.
    float t = dice.Value(), y = 402 + t * 150, x = 560 + dice.Range(-1.f, 1.f) * (60 + t * 260);
    sky->Stroke({{x, y}, {x + 8 + t * 26, y}}, 1.4f, Rgb(0xFFF0D0, 0.7f));
  }
  Space s({.at = {0, 130, 0}, .lens = 1020, .middle = {W / 2, 540}});
  // One dot of the sky is 3080 / 560 = 5.5 high here, so the horizon painted at 400 comes to 2330
  // - 2200 = 130, the height of the eye. Change one of these and the sea tilts away from the
  // horizon.
  s.Quad({-3100, 2330, 4000}, {3100, 2330, 4000}, {3100, -750, 4000}, {-3100, -750, 4000}, {.glow = 1.05f, .paint = sky});
  s.Quad({-900, 0, 1500}, {900, 0, 1500}, {900, 0, 60}, {-900, 0, 60}, {.color = Rgb(0xE4C8C0), .grain = Grain::Planks, .gloss = 0.62f});
  for (int i = 0; i < 5; i++) {
    // The rings come forward from 1420 to 580 and grow by a twentieth each time. The tube of light
    // sits 20 inside its ring and 22 in front, so the white ring doesn't hide it.
    float z = 1420 - i * 210, k = 1 + i * 0.05f;
    s.Hoop({0, 0, z}, {620 * k, 590 * k}, 0, 180, 26, {.color = Rgb(0xFFF2F2), .glow = 0.22f});
    s.Hoop({0, 0, z - 22}, {600 * k, 570 * k}, 0, 180, 5, {.color = i % 2 ? l.main : l.pale, .glow = 2.2f});
  }
  for (float side : {-1.f, 1.f})
    for (int i = 0; i < 3; i++) {
      s.Round({side * (520 + i * 26), 0, 1300 - i * 260.f}, {{0, 0}, {24, 0}, {30, 36}, {26, 38}, {0, 34}}, {.color = Rgb(0xFFFFFF)});
      s.Leaves(dice, {side * (520 + i * 26), 64, 1300 - i * 260.f}, {46, 34, 46}, 170, 14, {.color = Rgb(0x7CA878), .thin = 0.4f});
      s.Blossoms(
        dice, {side * (520 + i * 26), 70, 1300 - i * 260.f}, {46, 34, 46}, 36, 12, {.color = i % 2 ? Rgb(0xFFF4F0) : l.main, .thin = 0.4f});
    }
  s.bulbs = {{{120, 200, 1900}, Rgb(0xFFD8A0), 1.5f, 900, {0, 0, -1}}, {{0, 560, 700}, l.pale, 0.6f, 500}};
  s.ambient = 0.36f;
  s.above = Lerp(Rgb(0x9C90E8), l.main, 0.2f);
  s.below = Rgb(0xF0A898);
  s.behind = top;
  s.air = Rgb(0xFFB8B0);
  s.haze = 0.05f;
  s.Draw(c);
  Air air;
  air.Glow(s.Seen({300, 30, 4000}), 620, 300, Rgb(0xFFE0A8, 0.7f));
  for (int i = 0; i < 9; i++) {
    float a = (20 + i * 17.5f) * Engine::pi / 180;
    // The lamps hang on an arc of their own, from 20 to 160 degrees. Their beams stop at four
    // fifths of the way to one common point, so they gather without meeting.
    Vec2 at = s.Seen({std::cos(a) * 690, std::sin(a) * 660, 640});
    air.Beam(at, Lerp(at, Vec2{W / 2, 820}, 0.8f), 5, 60, (i % 2 ? l.main : l.pale).WithAlpha(0.5f));
    lamp(c, air, at, 9, l.pale);
  }
  air.Lay(c);
}

// ---- a house of glass in the morning, flowers to the ceiling

void glassHall(Canvas& c, const Lights& l, uint64_t seed) {
  Random dice(seed);
  Space s({.at = {0, 130, 0}, .lens = 1000, .middle = {W / 2, 510}});
  Stuff white{.color = Rgb(0xFFFBF8)}, gold{.color = Rgb(0xF4D9A0)};
  auto outside = std::make_shared<Canvas>(900, 500);
  outside->FillAll(Brush::Down(0, 500, {{0, Rgb(0x2A80E4)}, {0.6f, Rgb(0x9CD6FF)}, {1, Rgb(0x7CC878)}}));
  for (int i = 0; i < 5; i++) Cloud(*outside, dice, {i * 200.f + 40, 240}, 260, Rgb(0xFFFFFF), Rgb(0xD0E8FA));
  for (int k = 0; k < 3; k++)
    for (int i = 0; i < 26; i++) {
      // Three rows of bushes, each 34 lower and darker than the one behind it, give the garden its
      // depth.
      float r = dice.Range(26.f, 56.f);
      outside->Fill(Ellipse({i * 36.f, 380 + k * 34.f + dice.Range(-12.f, 12.f)}, r, r * 0.8f), Tone(Rgb(0x4CA45C), 0.34f - k * 0.2f));
    }
  outside->Blur(3);
  s.Quad({-2800, 1700, 2600}, {2800, 1700, 2600}, {2800, -300, 2600}, {-2800, -300, 2600},
    {.glow = 0.75f, .paint = outside, .givesShadow = false});
  s.Quad({-620, 0, 1500}, {620, 0, 1500}, {620, 0, 60}, {-620, 0, 60}, {.color = Rgb(0xE0CCDC), .grain = Grain::Tiles, .gloss = 0.42f});
  // The carpet is 0.6 above the tiles, so the two don't share a plane.
  s.Quad({-120, 0.6f, 1380}, {120, 0.6f, 1380}, {120, 0.6f, 60}, {-120, 0.6f, 60},
    {.color = Lerp(l.main, Rgb(0xE88CA8), 0.5f), .grain = Grain::Cloth});
  for (int i = 0; i < 6; i++) {
    float z = 1480 - i * 230.f;
    s.Hoop({0, 360, z}, {600, 330}, 0, 180, 9, white);
    for (float side : {-1.f, 1.f}) {
      s.Round({side * 600, 0, z}, {{22, 0}, {22, 14}, {14, 24}, {12, 330}, {19, 350}, {19, 360}}, white, 16);
      // A beam joins each arch to the one behind it; the first stands at the back and has none to
      // reach.
      if (i) s.Rod({side * 600, 358, z}, {side * 600, 358, z + 230}, 6, white);
      s.Leaves(dice, {side * 575, 352, z}, {66, 42, 70}, 190, 15, {.color = Rgb(0x58A85C), .thin = 0.5f});
      s.Blossoms(dice, {side * 568, 350, z}, {58, 40, 62}, 26, 12, {.color = i % 2 ? l.main : Tone(l.main, 0.5f), .thin = 0.4f});
      s.Leaves(dice, {side * 520, 22, z}, {74, 38, 84}, 200, 17, {.color = Rgb(0x4C9C58), .thin = 0.5f});
      s.Blossoms(dice, {side * 516, 28, z}, {66, 34, 74}, 34, 11, {.color = i % 2 ? Rgb(0xFFFFFF) : Tone(l.main, 0.3f), .thin = 0.4f});
    }
  }
  for (int i = 1; i < 8; i++) {
    // Seven rods divide the half circle into steps of 22.5 degrees. The two ends are left out,
    // since beams along the columns already run there. They reach from 330 to 1480, the depths of
    // the nearest and the farthest arch.
    float a = i * Engine::pi / 8;
    s.Rod({std::cos(a) * 600, 360 + std::sin(a) * 330, 330}, {std::cos(a) * 600, 360 + std::sin(a) * 330, 1480}, 4, white);
    s.Rod({std::cos(a) * 600, 360 + std::sin(a) * 330, 1480}, {0, 360, 1480}, 4, white);
  }
  for (float x : {-400.f, -200.f, 0.f, 200.f, 400.f}) s.Rod({x, 0, 1480}, {x, 360, 1480}, 5, white);
  s.Rod({-600, 360, 1480}, {600, 360, 1480}, 7, white);
  steps(s, 330, 1180, 2, white, Rgb(0xFFF0C8));
  // The vases start at 52, the top of the second step. If the steps change, the vases and the
  // flowers on them have to follow.
  for (float side : {-1.f, 1.f}) s.Round({side * 210, 52, 1250}, {{0, 0}, {20, 0}, {8, 12}, {5, 90}, {22, 104}, {0, 108}}, gold);
  for (float side : {-1.f, 1.f}) {
    s.Leaves(dice, {side * 210, 184, 1250}, {46, 40, 46}, 220, 14, {.color = Rgb(0x84C47C), .thin = 0.5f});
    s.Blossoms(dice, {side * 210, 186, 1250}, {46, 40, 46}, 40, 11, {.color = l.main, .thin = 0.4f});
  }
  s.sun = {-0.7f, 1, 0.45f};
  s.sunlight = Rgb(0xFFEBC4);
  s.sunStrength = 2.4f;
  s.ambient = 0.38f;
  s.above = Rgb(0xB0BCFC);
  s.below = Lerp(Rgb(0xF0DCE0), l.pale, 0.4f);
  s.air = Rgb(0xDCEEFF);
  s.haze = 0.02f;
  s.Draw(c);
  Air air;
  for (int i = 0; i < 6; i++) air.Beam({-60 + i * 190.f, -60}, {420 + i * 230.f, 860}, 26, 60, Rgb(0xFFF4D0, 0.18f));
  air.Lay(c);
}

// ---- under a dome of stars, on water

void starDome(Canvas& c, const Lights& l, uint64_t seed) {
  Random dice(seed);
  auto sky = std::make_shared<Canvas>(1100, 600);
  Color deep = Lerp(Rgb(0x0C1040), l.deep, 0.4f);
  sky->FillAll(Brush::Down(0, 600, {{0, deep}, {0.6f, Lerp(Rgb(0x2A3490), l.main, 0.2f)}, {1, Lerp(l.main, Rgb(0x8090F0), 0.4f)}}));
  for (int i = 0; i < 34; i++) {
    // The clouds of stars climb from the lower left to the upper right, and the random height
    // keeps the band from looking ruled.
    float t = i / 34.f;
    sky->Glow({t * 1200 - 40, 420 - t * 330 + dice.Range(-50.f, 50.f)}, dice.Range(60.f, 150.f), dice.Range(24.f, 70.f),
      Lerp(l.pale, Rgb(0xB8C8FF), dice.Value()).WithAlpha(0.2f), Blend::Screen, -18);
  }
  for (int i = 0; i < 420; i++) {
    // The fifth power leaves nearly all stars at about half a dot; only a few reach 1.8.
    float r = 0.5f + 1.3f * std::pow(dice.Value(), 5.f);
    sky->Fill(Ellipse({dice.Range(0.f, 1100.f), dice.Range(0.f, 600.f)}, r, r), Rgb(0xFFFFFF, dice.Range(0.3f, 1.f)));
  }
  for (int i = 0; i < 12; i++)
    Twinkle(*sky, {dice.Range(0.f, 1100.f), dice.Range(20.f, 420.f)}, dice.Range(9.f, 22.f), Rgb(0xFFFFFF, 0.95f));
  // The light around the moon.
  for (float r : {460.f, 250.f}) sky->Glow({550, 411}, r, r, Lerp(Rgb(0xFFDFA0), l.pale, 0.2f).WithAlpha(0.7f), Blend::Screen);
  Space s({.at = {0, 120, 0}, .lens = 1020, .middle = {W / 2, 590}});
  s.Quad({-2300, 1960, 3000}, {2300, 1960, 3000}, {2300, -60, 3000}, {-2300, -60, 3000}, {.glow = 1, .paint = sky});
  s.Quad({-2300, 0, 3000}, {2300, 0, 3000}, {2300, 0, 60}, {-2300, 0, 60}, {.color = Lerp(deep, l.main, 0.12f), .gloss = 0.95f});
  // A full moon rises behind the steps, lit from one side.
  Vec3 moon{0, 470, 2300};
  auto face = std::make_shared<Canvas>(480, 240);
  face->FillAll(Lerp(Rgb(0xFFE9B4), l.pale, 0.1f));
  for (int i = 0; i < 60; i++) {
    Vec2 p{dice.Range(0.f, 480.f), dice.Range(20.f, 220.f)};
    float r = 4 + 30 * std::pow(dice.Value(), 3.f);
    face->Glow(p, r * 1.5f, r, Lerp(Rgb(0xDDB07C), l.main, 0.2f).WithAlpha(0.5f));
    // The lighter spot is a little up and to the left of the dark one and smaller, so a dark rim
    // is left at the lower right and the spot looks hollow.
    face->Glow(p - Vec2{r * 0.2f, r * 0.15f}, r * 1.1f, r * 0.75f, Rgb(0xFFFBEE, 0.6f));
  }
  s.Ball(moon, 520, {.glow = 0.62f, .paint = face}, 72);
  for (int i = 0; i < 3; i++) {
    // Three round steps with radii 520, 430 and 340, each 20 high. The band of light is 1 to 2
    // wider than its step, or it would be buried in the side.
    s.Round({0, 0, 1250}, {{520 - i * 90.f, i * 22.f}, {520 - i * 90.f, i * 22.f + 20}, {0, i * 22.f + 20}},
      {.color = Lerp(Rgb(0xD8DCFF), l.pale, 0.4f)}, 60);
    s.Round(
      {0, 0, 1250}, {{521 - i * 90.f, i * 22.f + 14}, {522 - i * 90.f, i * 22.f + 18}}, {.color = l.pale, .glow = i ? 1.7f : 0.9f}, 60);
  }
  Air air;
  for (float side : {-1.f, 1.f})
    for (int i = 0; i < 5; i++) {
      // The remainder mixes the heights without dice: 260, 446, 322, 508 and 384 from the inside
      // outwards, the same on both sides.
      Vec3 at{side * (560 + i * 84.f), 260.f + i * 3 % 5 * 62.f, 1120 + i * 60.f};
      s.Ball(at, 11, {.color = i % 2 ? l.pale : Rgb(0xFFE6B0), .glow = 1.7f}, 18);
      air.Glow(s.Seen(at), s.Size(at) * 62, s.Size(at) * 62, (i % 2 ? l.pale : Rgb(0xFFDC98)).WithAlpha(0.5f));
      s.Rod(at + Vec3{0, 17, 0}, at + Vec3{0, 1600, 0}, 0.8f, {.color = l.pale, .glow = 0.2f}, 4);
    }
  s.bulbs = {{{-900, 1300, 1300}, Lerp(Rgb(0xFFF4E0), l.pale, 0.3f), 2.2f, 1100}, {{500, 300, 600}, l.main, 0.5f, 500}};
  s.ambient = 0.24f;
  s.above = Rgb(0x90A0F0);
  s.below = l.main;
  s.behind = deep;
  s.Draw(c);
  air.Glow(s.Seen(moon), 640, 560, Lerp(l.main, Rgb(0xFFF0D0), 0.5f).WithAlpha(0.42f));
  for (float side : {-1.f, 1.f}) air.Beam({W / 2 + side * 560, -40}, {W / 2 + side * 30, 800}, 12, 110, l.pale.WithAlpha(0.3f));
  air.Lay(c);
}

// ---- a stage like a box of sweets, all lamps on

void sweetStage(Canvas& c, const Lights& l, uint64_t seed) {
  Random dice(seed);
  Space s({.at = {0, 125, 0}, .lens = 1020, .middle = {W / 2, 540}});
  Color soft = Lerp(l.main, Rgb(0xFFFFFF), 0.3f), other = Lerp(l.second, Rgb(0xFFFFFF), 0.35f), cream = Rgb(0xFFF6E8);
  auto check = std::make_shared<Canvas>(640, 640);
  check->FillAll(cream);
  for (int i = 0; i < 256; i++)
    if ((i % 16 + i / 16) % 2) check->Fill(Box(i % 16 * 40.f, i / 16 * 40.f, 40, 40), soft);
  s.Quad({-900, 0, 1500}, {900, 0, 1500}, {900, 0, 60}, {-900, 0, 60}, {.gloss = 0.4f, .paint = check});
  auto stripes = std::make_shared<Canvas>(800, 300);
  // Twenty stripes of 40 fill the 800 of the picture.
  for (int i = 0; i < 20; i++) stripes->Fill(Box(i * 40.f, 0, 40, 300), i % 2 ? Lerp(soft, cream, 0.12f) : cream);
  s.Quad({-1100, 960, 1500}, {1100, 960, 1500}, {1100, 0, 1500}, {-1100, 0, 1500}, {.paint = stripes});
  // A rainbow to walk through.
  for (int i = 0; i < 5; i++)
    s.Hoop({0, 60, 1400 - i * 16.f}, {500 - i * 46.f, 470 - i * 46.f}, 0, 180, 24,
      {.color = i % 2 ? cream
          : i == 2    ? other
                      : Lerp(l.main, Rgb(0xFFFFFF), 0.2f)});
  s.Plate(
    Heart({0, 0}, 62), {0, 580, 1330}, 16, {.color = l.main, .glow = 0.2f, .givesShadow = false}, {.color = cream, .givesShadow = false});
  steps(s, 420, 1120, 3, {.color = cream}, Rgb(0xFFE08A));
  for (int i = 0; i < 12; i++) {
    // Pairs share three places, at 430, 600 and 770 from the middle, and the farther out, the
    // nearer to the viewer. The first six shapes stand on the floor; the others hang, the seventh
    // at 210 + 402 % 260 = 352.
    float side = i % 2 ? 1 : -1, x = side * (430 + i / 2 % 3 * 170), y = i < 6 ? 0 : 210 + i * 67 % 260, z = 1340 - i / 2 % 3 * 190;
    auto shape = i % 3 ? Star({0, 0}, 74, 40, 5, i * 13 % 30 - 15) : Heart({0, 0}, 62, i * 9 % 30 - 15);
    // Their shadows would lie across the rainbow.
    s.Plate(shape, {x, y + 74, z}, 18,
      {.color = i % 3 == 0 ? soft
          : i % 3 == 1     ? Rgb(0xFFD86A)
                           : other,
        .givesShadow = false},
      {.color = cream, .givesShadow = false});
    // Only what hangs gets a thread, and it runs up to 1000, above the striped wall.
    if (y > 0) s.Rod({x, y + 130, z + 9}, {x, 1000, z + 9}, 1, {.color = cream}, 4);
  }
  for (int i = 0; i < 26; i++) {
    float side = i % 2 ? 1 : -1;
    Vec3 at{side * dice.Range(560.f, 780.f), dice.Range(30.f, 250.f), dice.Range(700.f, 1050.f)};
    s.Ball(at, 26, {.color = i % 4 == 0 ? cream : i % 4 == 1 ? soft : i % 4 == 2 ? other : Rgb(0xFFE08A), .gloss = 0.2f}, 18);
  }
  s.sun = {-0.6f, 1, -0.9f};
  s.sunlight = Rgb(0xFFF0D4);
  s.sunStrength = 1.1f;
  s.bulbs = {{{0, 600, 500}, Rgb(0xFFFFFF), 0.4f, 700}, {{0, 260, 1360}, Rgb(0xFFE8B0), 0.8f, 240}};
  s.ambient = 0.36f;
  s.above = Lerp(Rgb(0xC8C8FF), other, 0.3f);
  s.below = Lerp(Rgb(0xFFE0E0), soft, 0.5f);
  s.behind = soft;
  s.Draw(c);
  Air air;
  for (int i = 0; i <= 22; i++) {
    float a = i * Engine::pi / 22;
    // The 23 lamps follow the outermost arch of the rainbow 40 further out and 40 in front of it,
    // around the same middle at height 60.
    lamp(c, air, s.Seen({std::cos(a) * 540, 60 + std::sin(a) * 510, 1360}), 7, Rgb(0xFFE9A8));
  }
  for (float side : {-1.f, 1.f}) air.Beam({W / 2 + side * 700, -60}, {W / 2 - side * 60, 830}, 20, 210, Rgb(0xFFFFFF, 0.4f));
  air.Lay(c);
}

}

void hall(Canvas& c, Place place, Color tint) {
  auto lights = Halls::lightsOf(tint);
  // Equal tints give equal halls. The weights keep the channels apart: (1, 0.5, 0.2) gives 255 +
  // 255 + 204 = 714. Different tints may still meet in one number.
  auto seed = static_cast<uint64_t>(tint.r * 255 + tint.g * 510 + tint.b * 1020);      // everybody has her own sign on the screens
  switch (place) {
    case Place::Crowd: Halls::crowd(c, lights, seed); break;
    case Place::Theatre: Halls::theatre(c, lights); break;
    case Place::Cellar: Halls::cellar(c, lights, seed); break;
    case Place::SeaStage: Halls::seaStage(c, lights, seed); break;
    case Place::GlassHall: Halls::glassHall(c, lights, seed); break;
    case Place::StarDome: Halls::starDome(c, lights, seed); break;
    case Place::SweetStage: Halls::sweetStage(c, lights, seed); break;
    // Every place not named above gets the arena.
    default: Halls::arena(c, lights, seed);
  }
  // The sparkles use another seed than the hall. The bloom comes last, so that it takes in
  // everything bright, the sparkles too.
  Sparkles(c, seed + 5, 34, 8, Rgb(0xFFFFFF, 0.85f));
  Bloom(c, 14, 0.22f);
}

}
