// Places with a roof: halls, rooms, and the one that is only dreamt.
#include "Furniture.h"
#include "Light.h"

namespace World::Art::Scenery {

// What is seen through windows that lie high above the ground.
Picture viewOutside(uint64_t seed, Color top, Color low, Color trees) {
  // Layers go from far to near: sky, clouds, trees, and at last a blur over the lot, so that the
  // view stays softer than the window frames before it. The seed fixes the dice, so a room gets
  // the same view each time it is painted; the rooms here pass different seeds and so look out on
  // different skies.
  auto c = std::make_shared<Canvas>(1200, 500);
  Random dice(seed);
  c->FillAll(Brush::Down(0, 420, {{0, top}, {1, low}}));
  // Clouds stand about 220 apart and step through three heights, 330, 250 and 170, before they
  // start again: cloud 4 has 4 % 3 = 1 and so sits at 250.
  for (int i = 0; i < 6; i++)
    Cloud(*c, dice, {i * 220.f + dice.Range(0.f, 90.f), 330 - i % 3 * 80.f}, dice.Range(200.f, 340.f), Rgb(0xFFFFFF), Lerp(low, top, 0.3f));
  // Fourteen bushes at steps of 92 reach from 0 to 1196, which covers the full width of 1200
  // without a gap at the right edge.
  for (int i = 0; i < 14; i++) foliage(*c, dice, {i * 92.f, 480}, 80, dice.Range(40.f, 90.f), trees, 60);
  c->Blur(2);
  return c;
}

// The countdown is written in pieces because the number is larger and yellow; the text says that
// three days are left until the festival, so it has to change together with the story. The dice
// have a fixed seed of their own, so the board takes no rolls from the room that hangs it up.
Picture chalkBoard() {
  auto c = std::make_shared<Canvas>(1040, 300);
  c->FillAll(Brush::Line({0, 0}, {1040, 300}, {{0, Rgb(0x3F7A66)}, {0.5f, Rgb(0x2F6656)}, {1, Rgb(0x28584C)}}));
  Random dice(3);
  for (int i = 0; i < 60; i++)                 // wiped, not washed
    c->Glow({dice.Range(0.f, 1040.f), dice.Range(0.f, 300.f)}, dice.Range(60.f, 160.f), dice.Range(8.f, 22.f), Rgb(0xFFFFFF, 0.05f),
      Blend::Over, dice.Range(-24.f, 4.f));
  // Sets the same alpha for whatever colour comes in, a little under full, so the wiped streaks
  // below still show through the writing.
  auto chalk = [&](const std::string& text, Vec2 at, float size, Color color) { c->Text(text, at, size, color.WithAlpha(0.88f), plain); };
  chalk("文化祭まで", {230, 92}, 50, Rgb(0xFFFFFF));
  chalk("あと", {130, 196}, 46, Rgb(0xFFFFFF));
  chalk("3", {232, 214}, 104, Rgb(0xFFE27A));
  chalk("日！", {332, 196}, 46, Rgb(0xFFFFFF));
  c->Stroke(Curve({{88, 234}, {180, 242}, {290, 232}, {380, 240}}), 5, Rgb(0xFF9FB8, 0.85f));
  // The stage as somebody imagines it.
  c->Stroke(Curve({{560, 232}, {700, 238}, {860, 230}}), 4, Rgb(0xFFFFFF, 0.8f));
  // Three singers at x 620, 710 and 800: a ring for the head, a triangle for the dress, and two
  // strokes that go up from the shoulders, since y grows downwards on a canvas.
  for (int i = 0; i < 3; i++) {
    float x = 620 + i * 90.f;
    Color color = i == 0 ? Rgb(0xFF9FB8) : i == 1 ? Rgb(0xFFE27A) : Rgb(0x9FD8FF);
    c->Outline(Ellipse({x, 130}, 20, 19), 4, color.WithAlpha(0.9f));
    c->Outline(Points{{x, 150}, {x + 28, 214}, {x - 28, 214}}, 4, color.WithAlpha(0.9f));
    c->Stroke({{x - 8, 164}, {x - 34, 140}}, 4, color.WithAlpha(0.9f));
    c->Stroke({{x + 8, 164}, {x + 34, 144}}, 4, color.WithAlpha(0.9f));
  }
  for (Vec2 p : {Vec2{560, 70}, {900, 92}, {790, 58}}) c->Outline(Star(p, 20, 9, 5), 3.4f, Rgb(0xFFE27A, 0.85f));
  chalk("日直", {984, 190}, 24, Rgb(0xFFFFFF));
  chalk("晴野", {984, 226}, 24, Rgb(0xFFFFFF));
  return c;
}

// ---- light and things that are in more than one room

void develop(Canvas& c, Vec2 light, Color warm, Color cool, float bloom) {
  // The tint runs from the light to the point opposite it through the middle of the picture: light
  // at {60, 120} ends at {W - 60, H - 120}. Warm fades out at the halfway mark and cool begins
  // there, so the middle keeps its own colours. It works on the picture as it is, so it belongs
  // after the room, its shafts and its dust.
  c.FillAll(Brush::Line(light, Vec2{W, H} - light, {{0, warm.WithAlpha(0.5f)}, {0.5f, warm.WithAlpha(0)}, {1, cool.WithAlpha(0.42f)}}),
    Blend::SoftLight);
  c.Glow(light, 760, 560, warm.WithAlpha(0.2f), Blend::Screen);
  // Comes last, so that the glow just laid on takes part in it.
  Bloom(c, 15, bloom);
}

// Sunlight in the air between an opening and where it falls on the floor; corners of the opening in order.
void shaft(Canvas& c, const Space& s, const std::array<Vec3, 4>& opening, Color color) {
  // Each corner is followed along the sunlight down to the floor, and the four sides between
  // opening and floor are painted as flat shapes. It needs s.sun as the room has set it, with a
  // height above zero because it is divided by. Furniture in the way is not looked at: the shaft
  // lies over the finished picture.
  Points in, out;
  // Going back along the sun by at.y / s.sun.y brings the height to exactly 0. In the classroom a
  // corner at x -400 and height 258 with the sun {-1, 0.46, -0.36} needs 258 / 0.46 = 561 steps,
  // so it lands at x 161 and 202 further back.
  for (Vec3 at : opening) {
    in.push_back(s.Seen(at));
    out.push_back(s.Seen(at - s.sun * (at.y / s.sun.y)));
  }
  // Corners 0 and 2 are opposite ones, so half their sum is the middle. With corners out of order
  // this would be the middle of an edge, and the sides below would cross.
  Vec2 from = (in[0] + in[2]) * 0.5f, to = (out[0] + out[2]) * 0.5f;
  auto brush = Brush::Line(from, to, {{0, color}, {0.6f, color.WithAlpha(color.a * 0.55f)}, {1, color.WithAlpha(0)}});
  // The remainder joins the last corner to the first. The sides lie over one another in the
  // picture and Screen adds them up, so the alpha handed in has to be far lower than the
  // brightness wanted.
  for (int i = 0; i < 4; i++) c.Fill({in[i], in[(i + 1) % 4], out[(i + 1) % 4], out[i]}, brush, Blend::Screen);
}

// Specks fall anywhere in the box that reaches `spread` to both sides of `middle`; a count of zero
// leaves the picture alone. It rolls the caller's dice, so another count also changes whatever
// that caller rolls afterwards.
void dust(Canvas& c, Random& dice, Vec2 middle, Vec2 spread, int count, Color color) {
  for (int i = 0; i < count; i++) {
    Vec2 p = middle + Vec2{dice.Range(-1.f, 1.f) * spread.x, dice.Range(-1.f, 1.f) * spread.y};
    float r = dice.Range(1.2f, 4.f);
    c.Glow(p, r, r, color.WithAlpha(dice.Range(0.2f, 0.8f)), Blend::Screen);
  }
}

// A wall at the left with a row of windows in it, `step` from one to the next.
void paintWindows(Space& s, float x, float from, int count, float step, Vec2 opening, float high, const Stuff& wall) {
  // The opening is a pair of heights, sill in x and top in y, and the row runs along z. The wall
  // is built as a strip below, a strip above and posts between, so the holes are real ones and the
  // sun can come through. Both strips go 100 beyond the row at either end, which closes the
  // corners of the room.
  Stuff frame{.color = Rgb(0xFBF9F4)};
  float to = from + count * step;
  s.Box({x - 40, 0, from - 100}, {x + 14, opening.x, to + 100}, wall);
  s.Box({x - 40, opening.y, from - 100}, {x + 14, high, to + 100}, wall);
  // There is one post more than there are windows, so the loop runs to count inclusive and leaves
  // after the last post. From -200 with four windows of 250, posts stand at -200, 50, 300, 550 and
  // 800.
  for (int i = 0; i <= count; i++) {
    float z = from + i * step;
    s.Box({x - 10, opening.x, z - 18}, {x + 16, opening.y, z + 18}, wall);
    if (i == count) break;
    for (float k : {0.333f, 0.5f, 0.667f}) s.Box({x + 4, opening.x, z + k * step - 2.5f}, {x + 9, opening.y, z + k * step + 2.5f}, frame);
    s.Box({x + 4, Lerp(opening.x, opening.y, 0.7f), z}, {x + 9, Lerp(opening.x, opening.y, 0.7f) + 5, z + step}, frame);
    s.Box({x + 3, opening.x, z}, {x + 10, opening.x + 6, z + step}, frame);
  }
  // The top of the sill is level with the lower edge of the opening, so things can be put down at
  // height opening.x, as the café does with its flower boxes.
  s.Box({x + 14, opening.x - 4, from}, {x + 32, opening.x, to}, {.color = Rgb(0xD8A06C), .grain = Grain::Wood});
}

// Handwritten sheets and posters, legible only as what they are.
Picture poster(uint64_t seed, Color color, const std::string& word) {
  // One colour gives the whole sheet: pale tones for the paper, dark ones for word and lines. What
  // differs from sheet to sheet comes from the seed, so callers give neighbours different seeds.
  auto c = std::make_shared<Canvas>(150, 210);
  Random dice(seed);
  c->FillAll(Brush::Down(0, 210, {{0, Tone(color, 0.75f)}, {1, Tone(color, 0.25f)}}));
  c->Fill(Ellipse({75, 122}, 48, 48), Rgb(0xFFFFFF, 0.75f));
  // The first roll chooses the picture, star below one half and heart otherwise; the rolls after
  // it set how far the three lines run, which gives them a ragged right edge.
  if (dice.Value() < 0.5f) c->Fill(Star({75, 122}, 40, 19, 5, 8), color);
  else c->Fill(Heart({75, 122}, 36, -8), color);
  c->Text(word, {75, 46}, 29, Tone(color, -0.55f));
  for (int i = 0; i < 3; i++)
    c->Stroke({{24, 184 + i * 9.f}, {dice.Range(90.f, 128.f), 184 + i * 9.f}}, 3, Tone(color, -0.4f).WithAlpha(0.6f));
  return c;
}

// ---- the classroom, late in the afternoon, three days before the festival

void schoolDesk(Space& s, Vec3 at, Random& dice) {
  // Stand moves the origin, so the desk is built round its own foot and the numbers below are
  // heights above the floor and distances from its middle. Desk and chair are turned separately,
  // by up to 2 and up to 9 degrees, and so the rows look used. A desk takes four rolls of the dice
  // in all.
  Stuff wood{.color = Rgb(0xEBBE88), .grain = Grain::Wood}, steel{.color = Rgb(0xC4C6CA)};
  s.Stand(at, dice.Range(-2.f, 2.f));
  s.Box({-32, 70, -22}, {32, 73, 22}, wood);
  s.Box({-28, 58, -20}, {28, 60, 20}, steel);
  for (float x : {-29.f, 29.f}) {
    for (float z : {-18.f, 18.f}) s.Rod({x, 0, z}, {x, 70, z}, 1.3f, steel, 6);
    s.Rod({x, 5, -18}, {x, 5, 18}, 1.3f, steel, 6);
  }
  // This starts again from the room, not from the desk. The chair goes 34 to 46 nearer to the
  // viewer than the desk, so its back hides part of the desk and not the other way round.
  s.Stand(at + Vec3{dice.Range(-5.f, 5.f), 0, -34 - dice.Range(0.f, 12.f)}, dice.Range(-9.f, 9.f));
  s.Box({-19, 41, -18}, {19, 43, 18}, wood);
  s.Box({-18, 62, -20}, {18, 78, -18}, wood);
  // The legs at z 16 end below the seat at 41; those at z -17 go on to 76 and lean back a little,
  // where they carry the back rest.
  for (float x : {-17.f, 17.f}) {
    s.Rod({x, 0, 16}, {x, 41, 16}, 1.2f, steel, 6);
    s.Rod({x, 0, -17}, {x, 76, -18.5f}, 1.2f, steel, 6);
  }
  s.Stand();
}

// Shared by the walls, the windows and the front of the room, so that they meet. The far end is
// tied to the windows as well: four of 250 from -200 end at 800 exactly.
constexpr float schoolLeft = -400, schoolRight = 390, schoolFar = 800, schoolHigh = 300;

void schoolWindows(Space& s) {
  constexpr float left = schoolLeft;
  paintWindows(s, left, -200, 4, 250, {84, 262}, schoolHigh, {.color = Rgb(0xF7EEDF)});
  Stuff cloth{.color = Rgb(0xFFF6E4), .grain = Grain::Cloth, .thin = 0.75f};
  // The third window gets a second curtain at its far side, and the last one's cloth is given a
  // much larger vector than the others', so the row does not look copied.
  for (int i = 0; i < 4; i++) {
    float z = -200 + i * 250.f;
    curtain(s, {left + 24, 264, z + 14}, {left + 24, 264, z + 74}, 78, cloth, i == 3 ? Vec3{62, 0, 26} : Vec3{10, 0, 4}, 6);
    if (i == 2) curtain(s, {left + 24, 264, z + 186}, {left + 24, 264, z + 236}, 80, cloth, {26, 0, -8}, 5);
  }
  s.Rod({left + 24, 266, -200}, {left + 24, 266, schoolFar}, 1.6f, {.color = Rgb(0xFBF9F4)});
  // The view hangs far outside, between the sun and the windows. A ray that leaves the opening at
  // height 96 has climbed 1100 * 0.46 = 506 by x -1500 and meets the picture at 602, below its top
  // of 760; if it gave shadow, the room would lie in the dark. Its own glow lights it instead.
  s.Quad({-1500, 760, -900}, {-1500, 760, 2600}, {-1500, -240, 2600}, {-1500, -240, -900},
    {.glow = 1.1f, .paint = viewOutside(2, Rgb(0x3F90EC), Rgb(0xC4E8FF), Rgb(0x5CB05A)), .givesShadow = false});
}

// Built outwards from the wall at z in thin steps: frame to z - 5, painted board at z - 6, tray to
// z - 15. Keep a small distance between such layers; two faces in one plane would fight over which
// is seen.
void schoolFront(Space& s, Random& dice) {
  Stuff wood{.color = Rgb(0xC98F5C), .grain = Grain::Wood};
  constexpr float z = schoolFar;
  s.Box({-190, 92, z - 5}, {190, 206, z}, wood);
  s.Quad({-184, 200, z - 6}, {184, 200, z - 6}, {184, 98, z - 6}, {-184, 98, z - 6}, {.paint = chalkBoard()});
  s.Box({-184, 91, z - 15}, {184, 94, z - 5}, wood);
  for (int i = 0; i < 5; i++)
    s.Box({-40 + i * 11.f, 94, z - 12}, {-33 + i * 11.f, 95.4f, z - 10}, {.color = i % 2 ? Rgb(0xFFE27A) : Rgb(0xFFFFFF)});
  s.Box({110, 94, z - 14}, {126, 98, z - 8}, {.color = Rgb(0x4C78C0)});
  s.Box({-230, 0, z - 95}, {230, 14, z}, {.color = Rgb(0xC48A58), .grain = Grain::Planks});
  // The teacher's desk with what the class was given.
  s.Stand({150, 14, z - 55});
  // Heights now count from the top of the platform, which is 14 above the floor, until Stand is
  // called without arguments. The desk is 76 high, and that is where the plant and the books
  // begin.
  s.Box({-50, 72, -24}, {50, 76, 24}, wood);
  s.Box({-46, 0, -22}, {46, 72, -19}, {.color = Rgb(0xB67C4C), .grain = Grain::Wood});
  s.Box({-46, 0, -22}, {-43, 72, 22}, wood);
  s.Box({43, 0, -22}, {46, 72, 22}, wood);
  plant(s, dice, {-24, 76, 4}, 26, Rgb(0xFFFFFF), Rgb(0xFF9FB8));
  for (int i = 0; i < 4; i++)
    s.Box({8, 76 + i * 2.6f, -8}, {34.f - i % 2 * 3, 78.5f + i * 2.6f, 12}, {.color = i % 2 ? Rgb(0x6FA8E0) : Rgb(0xF0F0E8)});
  s.Stand();
  auto clock = std::make_shared<Canvas>(100, 100);
  clock->FillAll(Rgb(0xFFFFFF));
  // With sine for x and minus cosine for y, mark 0 is at the top and the marks go round clockwise:
  // mark 3 is at {88, 50}. The short hand below ends 12 to the right and 22 down, about 151
  // degrees from the top, and the long one points straight up: five o'clock.
  for (int i = 0; i < 12; i++)
    clock->Fill(Ellipse({50 + 38 * std::sin(i * Engine::pi / 6), 50 - 38 * std::cos(i * Engine::pi / 6)}, 3, 3), Rgb(0x4A4458));
  clock->Stroke({{50, 50}, {62, 72}}, 6, Rgb(0x4A4458));
  clock->Stroke({{50, 50}, {50, 18}}, 4, Rgb(0x4A4458));
  s.Box({-19, 221, z - 6}, {19, 259, z}, {.color = Rgb(0x9A6A48), .grain = Grain::Wood});
  hang(s, {0, 240, z - 7}, 33, 33, {.paint = clock});
  s.Box({60, 232, z - 16}, {110, 258, z}, {.color = Rgb(0xE8DCC8)});
  // Half of the decoration is up; the rest waits in its box.
  const Color papers[]{Rgb(0xFF8FB0), Rgb(0xFFD45C), Rgb(0x7CC8F0), Rgb(0x8CD49C), Rgb(0xC4A0F0)};
  for (auto [from, to, sag, count] :
    {std::tuple{Vec3{-386, 288, z - 8}, Vec3{-30, 280, z - 8}, 34.f, 15}, {Vec3{-30, 280, z - 8}, Vec3{330, 290, z - 8}, 38.f, 15}}) {
    Vec3 before = from;
    // The string hangs as a parabola: 4 * t * (1 - t) is 0 at both ends and 1 in the middle. With
    // a sag of 34 and 15 pieces, knot 5 has t = 1/3 and hangs 0.89 * 34 = 30 below the straight
    // line. Both strings share the point {-30, 280}, so they read as one.
    for (int i = 1; i <= count; i++) {
      float t = static_cast<float>(i) / static_cast<float>(count);
      Vec3 at = Form::Mix(from, to, t) - Vec3{0, 4 * t * (1 - t) * sag, 0};
      s.Rod(before, at, 0.5f, {}, 4);
      // The tip of the paper flag, 21 below the middle of its piece of string. It is handed over
      // twice as the last two corners, which turns the four-sided shape into a triangle.
      Vec3 low = (before + at) * 0.5f - Vec3{0, 21, 0.5f};
      s.Quad(before, at, low, low, {.color = papers[i % 5], .thin = 0.3f});
      before = at;
    }
  }
  // Paper flowers along the frame of the board: the first nine climb its left side from 100 to
  // 204, the other seven go along the top from x -166 to -22. There they stop, short of the
  // middle.
  for (int i = 0; i < 16; i++) {
    Vec3 at{i < 9 ? -190.f : -190 + (i - 8) * 24.f, i < 9 ? 100 + i * 13.f : 206.f, z - 9};
    s.Blossoms(dice, at, {3, 3, 2}, 2, 9, {.color = papers[i % 5], .thin = 0.3f});
  }
  s.Stand({-150, 14, z - 50}, 12);
  // The box is 30 high and the flowers are heaped round 28 with a spread of 10, so some lie over
  // the rim.
  s.Box({-26, 0, -18}, {26, 30, 18}, {.color = Rgb(0xD8AC78)});
  s.Blossoms(dice, {0, 28, 0}, {24, 10, 16}, 26, 9, {.color = Rgb(0xFFB0C8)});
  s.Blossoms(dice, {4, 30, 0}, {22, 10, 14}, 14, 9, {.color = Rgb(0xFFDC7C)});
  s.Stand();
  for (float side : {-1.f, 1.f}) s.Box({side * 268 - 66, 122, z - 3}, {side * 268 + 66, 212, z}, {.color = Rgb(0xD8A874)});
  const char* words[] = {"時間割", "文化祭", "給食", "合唱部"};
  Color colors[] = {Rgb(0x5FA8E0), Rgb(0xFF8FB0), Rgb(0xFFC05A), Rgb(0x7CC48A)};
  // Small remainders stand in for dice here: the sheets hang at 164, 171, 169 and 167 and are
  // tilted by -2, 0, 2 and -1. The first two go to the left board, the other two to the right one.
  for (int i = 0; i < 4; i++)
    hang(s, {(i < 2 ? -298.f : 238.f) + i % 2 * 58, 164.f + i * 7 % 9, z - 4}, 42, 58, {.paint = poster(i + 7, colors[i], words[i])},
      i * 7 % 5 - 2);
}

// The pattern for the rooms here: put solid things into the Space, set sun, bulbs and ambient
// light, call Draw, and then paint on the picture what has no body, such as shafts, dust and the
// final tint. Nothing added to the Space after Draw would be in this picture. One set of dice runs
// through it, so an extra roll early on changes what is scattered later.
void classroom(Canvas& c) {
  Random dice(4);
  Space s({.at = {10, 124, -70}, .turn = -5, .lens = 1010, .middle = {770, 420}});
  constexpr float left = schoolLeft, right = schoolRight, far = schoolFar, high = schoolHigh;
  Stuff wall{.color = Rgb(0xF7EEDF)}, wood{.color = Rgb(0xC98F5C), .grain = Grain::Wood};
  s.Quad(
    {left, 0, far}, {right, 0, far}, {right, 0, -200}, {left, 0, -200}, {.color = Rgb(0xD89A62), .grain = Grain::Planks, .gloss = 0.42f});
  s.Box({left - 40, high, -300}, {right + 40, high + 60, far + 60}, {.color = Rgb(0xDCDCE8)});
  s.Box({left - 40, 0, far}, {right + 40, high, far + 50}, wall);
  s.Box({right, 0, -300}, {right + 50, high, far}, wall);
  // Green below, as high as a desk, and a rail above it.
  Stuff green{.color = Rgb(0xA4CDB4)};
  // Panel, skirting and rail stand out from the wall by 2, 3 and 4, so the wood lies in front of
  // the green instead of in the same plane.
  s.Box({left, 0, far - 2}, {right, 84, far}, green);
  s.Box({right - 2, 0, -200}, {right, 84, far}, green);
  s.Box({left, 84, far - 4}, {right, 90, far}, wood);
  s.Box({right - 4, 84, -200}, {right, 90, far}, wood);
  s.Box({left, 0, far - 3}, {right, 10, far}, wood);
  schoolWindows(s);
  schoolFront(s, dice);
  // Lamps, not lit at this hour.
  for (float x : {-190.f, 180.f})
    for (float z : {160.f, 420.f, 660.f}) {
      s.Box({x - 10, high - 13, z - 62}, {x + 10, high - 9, z + 62}, {.color = Rgb(0xFFFFFF)});
      s.Rod({x, high - 8, z - 40}, {x, high, z - 40}, 1, wall, 5);
      s.Rod({x, high - 8, z + 40}, {x, high, z + 40}, 1, wall, 5);
    }
  // The door to the corridor stands open; shelves for what nobody took home.
  s.Box({right - 4, 0, 560}, {right, 208, 680}, wood);
  // The pane is one unit in front of the door, whose face is at right - 4. Its faint glow makes it
  // look lit from the corridor.
  s.Quad(
    {right - 5, 196, 676}, {right - 5, 196, 564}, {right - 5, 100, 564}, {right - 5, 100, 676}, {.color = Rgb(0xDCEBF4), .glow = 0.25f});
  // Rows stand at z 225, 343, 461 and 579. Places in a row are 100 apart, but 212 between -100 and
  // 112: that is the aisle in which the viewer stands.
  for (int row = 0; row < 4; row++)
    for (float x : {-300.f, -200.f, -100.f, 112.f, 212.f, 312.f}) schoolDesk(s, {x, 0, 225 + row * 118.f}, dice);
  // Bags and books are placed by hand on desk tops, at height 73, near the desks at {-200, 343},
  // {312, 461} and {212, 343}. They don't follow if the rows are moved.
  bag(s, {-212, 73, 340}, 12, Rgb(0x5A4A78));
  bag(s, {306, 73, 458}, -20, Rgb(0x8A4A50));
  for (int i = 0; i < 3; i++)
    s.Box({196, 73 + i * 2.5f, 330}, {220.f - i, 75.4f + i * 2.5f, 348}, {.color = i == 1 ? Rgb(0xFFB0C8) : Rgb(0x8FC4F0)});
  // Points from the room to the sun: to the left, up, and slightly towards the viewer. Light
  // therefore falls from the windows to the right and towards the board. It has to be set before
  // Draw and before the shafts, which read it too.
  s.sun = {-1, 0.46f, -0.36f};
  s.sunlight = Rgb(0xFFE0AC);
  s.sunStrength = 4.2f;
  // A tree outside, in the way of the sun. At its x of -660 the rays to the windows pass at
  // heights from about 204 to 382, and the leaves fill much of that, which breaks up the sunlight.
  s.Leaves(dice, {left - 260, 330, 360}, {90, 74, 260}, 700, 22, {.color = Rgb(0x8CCB5E), .thin = 0.6f});
  // One bluish bulb inside each of the four windows, aimed into the room, does the work of the
  // sky. The warm one after it, only 10 above the floor, does the work of sunlight thrown back by
  // the planks.
  for (int i = 0; i < 4; i++) s.bulbs.push_back({{left + 20, 180, -60 + i * 240.f}, Rgb(0xD4E4FF), 0.8f, 360, {1, -0.1f, 0}});
  s.bulbs.push_back({{-60, 10, 420}, Rgb(0xFFDCB0), 0.7f, 340});
  s.ambient = 0.3f;
  s.above = Rgb(0xB0C0FF);
  s.below = Rgb(0xF0C0A8);
  s.haze = 0.03f;
  s.Draw(c);
  // Starts at the second window. The first reaches from -200 to 50, partly behind the viewer at z
  // -70, and a point behind the eye has no proper place in the picture.
  for (int i = 1; i < 4; i++) {
    float z = -200 + i * 250.f;
    for (float k : {26.f, 104.f, 180.f})
      shaft(c, s, {{{left, 258, z + k}, {left, 258, z + k + 50}, {left, 96, z + k + 50}, {left, 96, z + k}}}, Rgb(0xFFEFC0, 0.045f));
  }
  dust(c, dice, {480, 430}, {420, 230}, 70, Rgb(0xFFF3CC));
  develop(c, {60, 120}, Rgb(0xFFEACC), Rgb(0x8C7CE0));
}

// ---- the corridor outside of it

void classroomDoors(Space& s, float x, float z, const std::string& name) {
  // Stands against a wall at the right, so the things that stick out go towards smaller x. The
  // plate with the name sticks out across the corridor and is painted on the side of smaller z,
  // where it can be read by someone walking down.
  Stuff wood{.color = Rgb(0xD8A470), .grain = Grain::Wood}, glass{.color = Rgb(0xE4F0F6), .glow = 0.3f};
  s.Box({x - 5, 0, z - 96}, {x, 210, z + 96}, {.color = Rgb(0xB07C50), .grain = Grain::Wood});
  for (float side : {-1.f, 1.f}) {
    // The two leaves are 88 wide with their middles 46 from z, which leaves a gap of 4 between
    // them inside a frame of 192.
    float middle = z + side * 46;
    s.Box({x - 8, 4, middle - 44}, {x - 5, 204, middle + 44}, wood);
    s.Quad({x - 9, 190, middle + 30}, {x - 9, 190, middle - 30}, {x - 9, 112, middle - 30}, {x - 9, 112, middle + 30}, glass);
    s.Box({x - 11, 92, z + side * 9 - 2}, {x - 8, 106, z + side * 9 + 2}, {.color = Rgb(0x6A5A5C)});
  }
  auto plate = std::make_shared<Canvas>(140, 60);
  plate->FillAll(Rgb(0xFFFDF6));
  plate->Text(name, {70, 44}, 38, Rgb(0x4A4458), bold);
  s.Box({x - 46, 222, z - 106}, {x, 244, z - 103}, {.color = Rgb(0xFFFDF6)});
  s.Quad({x - 46, 244, z - 107}, {x, 244, z - 107}, {x, 222, z - 107}, {x - 46, 222, z - 107}, {.paint = plate});
}

// Built in the same order as the classroom: solids, light, Draw, then shafts, dust and tint. Eight
// windows of 200 from -100 end at 1500, which is the far wall; if one of these numbers changes,
// the others have to follow.
void corridor(Canvas& c) {
  Random dice(32);
  constexpr float left = -175, right = 175, far = 1500, high = 290;
  Space s({.at = {-14, 132, -60}, .turn = 4, .lens = 980, .middle = {W / 2, 414}});
  Stuff wall{.color = Rgb(0xF7EEDF)}, green{.color = Rgb(0xA4CDB4)}, wood{.color = Rgb(0xC98F5C), .grain = Grain::Wood};
  s.Quad(
    {left, 0, far}, {right, 0, far}, {right, 0, -200}, {left, 0, -200}, {.color = Rgb(0xD2A878), .grain = Grain::Planks, .gloss = 0.45f});
  s.Box({left - 40, high, -300}, {right + 40, high + 50, far + 50}, {.color = Rgb(0xDCDCE8)});
  s.Box({right, 0, -300}, {right + 40, high, far}, wall);
  s.Box({right - 2, 0, -200}, {right, 84, far}, green);
  s.Box({right - 4, 84, -200}, {right, 90, far}, wood);
  paintWindows(s, left, -100, 8, 200, {92, 250}, high, wall);
  s.Quad({-1300, 800, -900}, {-1300, 800, 3200}, {-1300, -240, 3200}, {-1300, -240, -900},
    {.glow = 1.1f, .paint = viewOutside(12, Rgb(0x4C98EC), Rgb(0xD0ECFF), Rgb(0x5CB05A)), .givesShadow = false});
  const char* names[] = {"1年2組", "1年1組", "図書室"};
  for (int i = 0; i < 3; i++) classroomDoors(s, right, 330 + i * 430.f, names[i]);
  const Color colors[]{Rgb(0xFF8FB0), Rgb(0x5FA8E0), Rgb(0xFFC05A), Rgb(0x7CC48A)};
  const char* words[] = {"読書", "文化祭", "合唱部", "当番"};
  for (int i = 0; i < 4; i++) {
    // The four sheets hang at 176, 178, 180 and 177, between the first door and the second.
    float z = 470 + i * 48.f, y = 176 + i * 7 % 5;
    // Corners of a painted surface go top left, top right, bottom right, bottom left as seen by
    // whoever looks at it. Facing the right wall, left is the larger z, so z + 20 comes first; the
    // other way round, the writing would be mirrored.
    s.Quad({right - 3, y + 28, z + 20}, {right - 3, y + 28, z - 20}, {right - 3, y - 28, z - 20}, {right - 3, y - 28, z + 20},
      {.paint = poster(i + 31, colors[i], words[i])});
  }
  // The end, with its door to the stairs and a red box for the hose.
  s.Box({left - 40, 0, far}, {right + 40, high, far + 40}, wall);
  s.Box({left, 0, far - 2}, {right, 84, far}, green);
  s.Box({-70, 0, far - 5}, {70, 214, far}, wood);
  for (float x : {-35.f, 35.f}) s.Box({x - 26, 96, far - 7}, {x + 26, 190, far - 5}, {.color = Rgb(0xE4F0F6), .glow = 0.7f});
  s.Box({right - 22, 60, 640}, {right, 140, 700}, {.color = Rgb(0xD8544C)});
  s.Ball({right - 12, 158, 670}, 8, {.color = Rgb(0xF06050), .glow = 0.4f}, 14);
  // Under the windows stands what a class keeps outside: shelves with bags, and flowers.
  for (int i = 0; i < 2; i++) {
    float z = 250 + i * 400.f;
    s.Box({left + 14, 0, z}, {left + 46, 62, z + 180}, wood);
    // Dark fronts that stand out by one unit and look like three open compartments: 48 wide at
    // steps of 58, which fits the 180 of the shelf.
    for (int k = 0; k < 3; k++) s.Box({left + 44, 8, z + 8 + k * 58}, {left + 47, 54, z + 56 + k * 58}, {.color = Rgb(0x8C6448)});
    plant(s, dice, {left + 30, 62, z + 40}, 24, Rgb(0xF4F0EC));
    bag(s, {left + 32, 62, z + 130}, 80, i ? Rgb(0x8A4A50) : Rgb(0x5A4A78));
  }
  for (float z : {160.f, 480.f, 800.f, 1120.f}) s.Box({-9, high - 12, z - 60}, {9, high - 8, z + 60}, {.color = Rgb(0xFFFFFF)});
  s.sun = {-1, 0.62f, -0.2f};
  s.sunlight = Rgb(0xFFE8BC);
  s.sunStrength = 3.8f;
  for (int i = 0; i < 6; i++) s.bulbs.push_back({{left + 20, 170, i * 230.f}, Rgb(0xD8E8FF), 0.7f, 300, {1, -0.1f, 0}});
  s.ambient = 0.34f;
  s.above = Rgb(0xB8C8FF);
  s.below = Rgb(0xF0C8AC);
  s.haze = 0.04f;
  s.Draw(c);
  // Again the first window is left out, since it begins behind the viewer. The last two are left
  // out as well; from here they are narrow strips.
  for (int i = 1; i < 6; i++) {
    float z = -100 + i * 200.f;
    for (float k : {24.f, 112.f})
      shaft(c, s, {{{left, 246, z + k}, {left, 246, z + k + 56}, {left, 98, z + k + 56}, {left, 98, z + k}}}, Rgb(0xFFF0C8, 0.05f));
  }
  dust(c, dice, {560, 430}, {380, 220}, 50, Rgb(0xFFF3CC));
  develop(c, {160, 160}, Rgb(0xFFF0D4), Rgb(0x8C8CE0));
}

// ---- a dressing room, half an hour before the doors open

// Hangs from its hanger; `fold` tells how full its skirt is.
void dress(Space& s, Vec3 top, Color color, float length, float fold) {
  // Makes one band of cloth: `from` and `to` are parts of the dress's length, the widths are its
  // radius above and below. It returns a function for Form::Sheet, with u going round and v going
  // down. The inner capture must be by value, because the parameters are gone when the sheet is
  // built.
  auto round = [=](float from, float to, float wide, float wider, float deep) {
    return [=](float u, float v) {
      // Nine folds round the body that grow with v, so the cloth is smooth at the waist and deep
      // at the hem. With a fold of 0.2, a hem of radius 33 swings between 26.4 and 39.6.
      float a = u * 2 * Engine::pi, r = Lerp(wide, wider, std::pow(v, 0.8f)) * (1 + deep * v * std::sin(a * 9));
      return top + Vec3{std::cos(a) * r * 0.42f, -length * Lerp(from, to, v), std::sin(a) * r};
    };
  };
  Stuff cloth{.color = color, .grain = Grain::Cloth, .thin = 0.2f}, light = cloth, sash = cloth;
  light.color = Tone(color, 0.62f);
  sash.color = Turn(Tone(color, -0.12f), 24);
  s.Add(Form::Sheet(30, 6, round(0.02f, 0.3f, 15, 8.5f, 0)), cloth);
  s.Add(Form::Sheet(30, 2, round(0.28f, 0.33f, 9.6f, 9.8f, 0)), sash);
  // Three flounces, the lowest first, each with its lace.
  for (int i = 2; i >= 0; i--) {
    // The flounces end at 0.99, 0.77 and 0.55 of the length with radii of 33, 27 and 21. They all
    // start at 0.31, so the shorter lie over the longer. Their lace is a narrow ring across the
    // edge, one per cent wider so that it lies outside the cloth.
    float end = 0.55f + i * 0.22f, wide = 21 + i * 6.f;
    s.Add(Form::Sheet(54, 6, round(0.31f, end, 8, wide, fold)), i % 2 ? light : cloth);
    s.Add(Form::Sheet(54, 1, round(end - 0.01f, end + 0.03f, wide * 1.01f, wide * 1.04f, fold)), {.color = Rgb(0xFFFAF6)});
  }
  for (float z : {-15.f, 15.f}) s.Rod(top + Vec3{0, 0, z}, top + Vec3{0, 6, 0}, 0.8f, {.color = Rgb(0xC8A070)}, 5);
  s.Rod(top + Vec3{0, 6, 0}, top + Vec3{0, 13, 0}, 0.6f, {.color = Rgb(0xC0C0CC)}, 5);
}

// What somebody puts on her face, and what she drinks while she does.
void cosmetics(Space& s, Random& dice, Vec3 from, float width, Color tint) {
  // Walks along the table in steps of 7 to 15, so the number of things follows from the width and
  // the dice; a width of zero leaves the table empty. The step keeps its lower limit above zero,
  // or the loop would not end.
  for (float x = 0; x < width; x += dice.Range(7.f, 15.f)) {
    Vec3 at = from + Vec3{x, 0, dice.Range(-9.f, 9.f)};
    Color color = Turn(Tone(tint, 0.25f), dice.Range(-80.f, 80.f), 0.8f);
    float r = dice.Range(1.8f, 3.4f), h = dice.Range(6.f, 13.f);
    int kind = (int)dice.Range((int64_t)0, (int64_t)4);
    // Round spins an outline about an upright axis: pairs of radius and height, from bottom to
    // top. Starting and ending at radius 0 closes the body. This one goes up to a shoulder at h
    // and on as a neck of 0.4 r for another 4.
    if (kind == 0) s.Round(at, {{0, 0}, {r, 0}, {r, h}, {r * 0.4f, h + 1}, {r * 0.4f, h + 4}, {0, h + 4}}, {.color = color}, 12);
    if (kind == 1) s.Round(at, {{0, 0}, {r * 1.5f, 0}, {r * 1.5f, 3}, {r * 1.6f, 3}, {r * 1.6f, 5}, {0, 5}}, {.color = Rgb(0xFFF4EC)}, 14);
    if (kind == 2) s.Box(at - Vec3{r, 0, r}, at + Vec3{r, h, r}, {.color = color});
    // A cup with four brushes: they start inside it at height 4, and their ends come out 15 to 20
    // above the table, well over the rim at 9.
    if (kind == 3) {
      s.Round(at, {{0, 0}, {3, 0}, {3.4f, 9}, {2.8f, 9}, {0, 8}}, {.color = Rgb(0xFFFFFF)}, 12);
      for (int i = 0; i < 4; i++)
        s.Rod(
          at + Vec3{0, 4, 0}, at + Vec3{dice.Range(-4.f, 4.f), dice.Range(15.f, 20.f), dice.Range(-3.f, 3.f)}, 0.5f, {.color = color}, 5);
    }
  }
}

// Besides building the table it adds the place of every lamp round the mirrors to `bulbs`, so that
// the caller can lay halos on them after Draw. That is the only way back to these places.
void paintDressingTable(Space& s, Random& dice, float far, Color tint, std::vector<Vec3>& bulbs) {
  Stuff white{.color = Rgb(0xFFF8F2)}, top{.color = Rgb(0xF4DCC4), .grain = Grain::Wood};
  s.Box({-420, 74, far - 52}, {420, 78, far}, top);
  for (float x : {-416.f, -140.f, 140.f, 412.f}) s.Box({x, 0, far - 46}, {x + 4, 74, far}, white);
  for (float x : {-300.f, 270.f}) s.Box({x, 52, far - 50}, {x + 60, 72, far}, white);
  for (int i = -1; i <= 1; i++) {
    float x = i * 262.f;
    s.Box({x - 96, 90, far - 7}, {x + 96, 232, far}, white);
    // The glass lies at far - 8. The mirror plane set up in dressingRoom has to stay at the same
    // depth, or the reflection would not fit the glass.
    s.Quad(
      {x - 78, 216, far - 8}, {x + 78, 216, far - 8}, {x + 78, 106, far - 8}, {x - 78, 106, far - 8}, {.color = Rgb(0xF2F4FF), .gloss = 3});
    // Fifteen lamps to a mirror: five on either side, from height 112 to 212, and five along the
    // top at 224.
    for (int k = 0; k < 5; k++)
      for (Vec3 at : {Vec3{x - 87, 112 + k * 25.f, far - 12}, {x + 87, 112 + k * 25.f, far - 12}}) bulbs.push_back(at);
    for (int k = 1; k < 6; k++) bulbs.push_back({x - 87 + k * 29.f, 224, far - 12});
    cosmetics(s, dice, {x - 84, 78, far - 26}, 165, tint);
    // The outer chairs stand almost in front of their mirrors. The middle one is moved 84 to the
    // side and turned by 40, and that leaves the middle glass open to view.
    chair(s, {x + (i ? i * 10.f : 84.f), 0, far - 96.f}, i * 18.f + (i ? 0 : 40), i ? Tone(tint, 0.5f) : tint);
  }
  // Gives a body to whatever is in the list by now. The caller must therefore hang its own strings
  // of lamps afterwards; otherwise those would get this shape as well.
  for (Vec3 at : bulbs) s.Round(at, {{0, -4}, {3, -3}, {4.2f, 0}, {3, 3}, {0, 4}}, {.color = Rgb(0xFFF0C8), .glow = 2.4f}, 10);
  // Notes for one another on the glass.
  for (int i = 0; i < 5; i++)
    hang(s, {-318 + i * 11.f + i / 3 * 530, 204.f - i * 37 % 30, far - 9}, 8, 8, {.color = i % 2 ? Rgb(0xFFE88A) : Tone(tint, 0.4f)},
      i * 17 % 20 - 10.f);
}

// The tint runs through walls, dresses, cushions and flowers, so one room serves different groups.
// Lamps leave their places in a list while they are built, and the halos are painted from it once
// the room has been drawn.
void dressingRoom(Canvas& c, Color tint) {
  Random dice(3);
  constexpr float far = 640, high = 290, side = 430;
  Space s({.at = {0, 126, -150}, .turn = 2, .lens = 1000, .middle = {W / 2 + 30, 430}});
  // The plane is a normal and a distance: with {0, 0, -1} and -(far - 8) it holds the points whose
  // z is far - 8, the depth of the glass.
  s.mirrors.push_back({{0, 0, -1}, -(far - 8), 0});
  Color wall = Lerp(tint, Rgb(0x9488D4), 0.8f);
  s.Quad(
    {-side, 0, far}, {side, 0, far}, {side, 0, -300}, {-side, 0, -300}, {.color = Rgb(0xD8A684), .grain = Grain::Planks, .gloss = 0.34f});
  s.Quad({-side, high, -300}, {side, high, -300}, {side, high, far}, {-side, high, far}, {.color = Rgb(0x6E5A94)});
  auto paper = std::make_shared<Canvas>(860, 290);
  paper->FillAll(wall);
  // The paper is as large as the wall, 860 by 290, so a pixel is a unit. Stripes of 10 at steps of
  // 20 fill it, and the lower part begins at 214 from the top, which is 76 above the floor, behind
  // the edge of the table.
  for (int i = 0; i < 43; i++) paper->Fill(Box(i * 20.f, 0, 10, 290), Tone(wall, 0.2f));
  paper->Fill(Box(0, 214, 860, 76), Rgb(0xE8DCEC));
  paper->Fill(Box(0, 210, 860, 4), Tone(tint, 0.3f));
  s.Quad({-side, high, far}, {side, high, far}, {side, 0, far}, {-side, 0, far}, {.paint = paper});
  s.Quad({-side, high, -300}, {-side, high, far}, {-side, 0, far}, {-side, 0, -300}, {.color = wall});
  s.Quad({side, high, far}, {side, high, -300}, {side, 0, -300}, {side, 0, far}, {.color = wall});
  // This wall and its door are behind the viewer, who stands at z -150. They are there for the
  // mirrors to show.
  s.Quad({-side, high, -300}, {side, high, -300}, {side, 0, -300}, {-side, 0, -300}, {.color = Tone(wall, -0.12f)});
  s.Box({60, 0, -298}, {160, 210, -292}, {.color = Rgb(0xC88C68), .grain = Grain::Wood});
  std::vector<Vec3> bulbs;
  // Has to come before the strings below, because it shapes every lamp that the list holds when it
  // is called.
  paintDressingTable(s, dice, far, tint, bulbs);
  // Lamps on strings, from wall to wall.
  for (int row = 0; row < 2; row++) {
    Vec3 from{-side, high - 8, 220 + row * 110.f}, before = from;
    // Fourteen pieces of string that dip by 34 in the middle. The two rows drift by 40 in opposite
    // directions on their way across, so they don't run parallel. Lamps hang at the inner knots
    // alone, thirteen to a row; the last knot is at the wall.
    for (int i = 1; i <= 14; i++) {
      float t = i / 14.f;
      Vec3 at = from + Vec3{t * 2 * side, -4 * t * (1 - t) * 34, row % 2 ? t * 40 : -t * 40};
      s.Rod(before, at, 0.5f, {.color = Rgb(0x5A4468)}, 4);
      if (i < 14) s.Ball(at - Vec3{0, 5, 0}, 4.4f, {.color = i % 3 ? Rgb(0xFFE4A8) : Tone(tint, 0.45f), .glow = 2.2f}, 8);
      // The same point as the lamp's ball, so that the halo sits on the lamp and not on the
      // string.
      if (i < 14) bulbs.push_back(at - Vec3{0, 5, 0});
      before = at;
    }
  }
  // What the camera in the hall sees: the seats are filling.
  auto monitor = std::make_shared<Canvas>(400, 116);
  monitor->FillAll(Brush::Down(0, 116, {{0, Rgb(0x1C1850)}, {0.6f, Tone(tint, -0.3f)}, {1, Rgb(0x1A1440)}}));
  for (int i = 0; i < 260; i++) monitor->Glow({dice.Range(0.f, 400.f), dice.Range(62.f, 112.f)}, 3, 4, Tone(tint, 0.4f), Blend::Screen);
  monitor->Text("客席カメラ", {200, 46}, 34, Rgb(0xFFFFFF), bold);
  s.Box({-76, 240, far - 12}, {76, 288, far - 4}, {.color = Rgb(0x3A3448)});
  hang(s, {0, 264, far - 13}, 146, 42, {.glow = 1, .paint = monitor});
  // The rail with what they will wear, boxes below it.
  for (float z : {170.f, 500.f}) s.Rod({360, 0, z}, {360, 178, z}, 1.8f, {.color = Rgb(0xD8D4E0)}, 6);
  s.Rod({360, 178, 160}, {360, 178, 510}, 1.8f, {.color = Rgb(0xD8D4E0)}, 6);
  // A dress begins at 164 and its hook reaches 13 higher, up to the rail at 178. Lengths go from
  // 108 to 127, so the longest hem with its lace ends about 34 above the floor and clears the
  // boxes, which are at most 26 high.
  for (int i = 0; i < 9; i++)
    dress(s, {360, 164, 190 + i * 36.f},
      i % 3 == 0     ? tint
        : i % 3 == 1 ? Tone(tint, 0.65f)
                     : Turn(tint, 40 + i * 22.f, 0.8f),
      108 + i * 17 % 20, 0.2f);
  for (int i = 0; i < 3; i++)
    s.Box({338, 0, 210 + i * 96.f}, {386, 20 + i % 2 * 6.f, 280 + i * 96.f}, {.color = i % 2 ? Rgb(0xFFF0E0) : Tone(tint, 0.3f)});
  // A sofa with somebody's blanket, and flowers from the fans.
  s.Box({-424, 0, 150}, {-336, 40, 400}, {.color = Tone(tint, 0.45f), .grain = Grain::Cloth});
  s.Box({-424, 40, 150}, {-398, 84, 400}, {.color = Tone(tint, 0.4f), .grain = Grain::Cloth});
  for (float z : {150.f, 378.f}) s.Box({-424, 0, z}, {-334, 58, z + 22}, {.color = Tone(tint, 0.4f), .grain = Grain::Cloth});
  for (int i = 0; i < 2; i++) {
    s.Stand({-384, 62, 210 + i * 44.f}, 70 - i * 30.f);
    s.Add(Form::Sheet(24, 12,
            [](float u, float v) {
              float a = u * 2 * Engine::pi, b = (v - 0.5f) * Engine::pi, r = std::cos(b);
              // Makes a cushion out of a ball. The root pushes the outline towards a square: at 45
              // degrees 0.71 becomes 0.84, so the corners stand out. It is taken of the absolute
              // value and gets its sign back, because a negative number has no real root.
              auto square = [](float x) { return std::copysign(std::sqrt(std::abs(x)), x); };
              return Vec3{square(std::cos(a)) * r * 20, square(std::sin(a)) * r * 20, std::sin(b) * 8};
            }),
      {.color = i ? Rgb(0xFFF4E0) : tint, .grain = Grain::Cloth});
    s.Stand();
  }
  for (float x : {-372.f, -300.f}) s.Rod({x, 0, 520}, {-336, 130, 530}, 1.6f, {.color = Rgb(0xF4F0EC)}, 6);
  s.Rod({-336, 0, 560}, {-336, 130, 530}, 1.6f, {.color = Rgb(0xF4F0EC)}, 6);
  s.Leaves(dice, {-336, 146, 530}, {66, 46, 34}, 420, 16, {.color = Rgb(0x86BE7A), .thin = 0.4f});
  s.Blossoms(dice, {-336, 152, 526}, {62, 44, 34}, 60, 13, {.color = tint, .thin = 0.4f});
  s.Blossoms(dice, {-336, 148, 524}, {64, 46, 36}, 40, 11, {.color = Tone(tint, 0.6f), .thin = 0.4f});
  auto wishes = std::make_shared<Canvas>(200, 120);
  wishes->FillAll(Rgb(0xFFFDF6));
  wishes->Outline(Box(8, 8, 184, 104, 6), 5, Rgb(0xE8B85C));
  wishes->Text("祝 初日", {100, 76}, 46, Rgb(0xE0486C), bold);
  hang(s, {-336, 96, 505}, 60, 36, {.paint = wishes});
  // Two flat discs make a rug with a border. The first ends at 0.4 + 1 = 1.4, where the second
  // begins, and the second is smaller by 14, which is the width of the border.
  s.Round({0, 0.4f, 330}, {{150, 0}, {150, 1}, {0, 1}}, {.color = Rgb(0xFFF0E4), .grain = Grain::Cloth}, 48);
  s.Round({0, 1.4f, 330}, {{136, 0}, {136, 0.2f}, {0, 0.2f}}, {.color = Tone(tint, 0.3f), .grain = Grain::Cloth}, 48);
  // One strong bulb before each mirror, aimed back at the room, stands for the light of the
  // fifteen lamps round it.
  for (float x : {-262.f, 0.f, 262.f}) s.bulbs.push_back({{x, 190, far - 60}, Rgb(0xFFD898), 2.6f, 210, {0, -0.1f, -1}});
  s.bulbs.push_back({{-40, 190, 200}, Rgb(0xFFE0C8), 0.3f, 300});
  s.bulbs.push_back({{0, 150, 440}, Rgb(0xFFD49C), 0.8f, 230});
  s.ambient = 0.24f;
  s.above = Rgb(0xB4ACF4);
  s.below = Rgb(0xE8C4C0);
  s.Draw(c);
  // Halos are painted on the flat picture, so they need Draw to have been done; Seen tells where
  // in it a point of the room is. They are laid down before develop, which then tints them with
  // the rest.
  Air air;
  for (Vec3 at : bulbs) air.Glow(s.Seen(at), 40, 40, Rgb(0xFFD890, 0.3f));
  air.Lay(c);
  develop(c, {W / 2, 120}, Rgb(0xFFD8B0), Rgb(0x7050B8), 0.26f);
}

// ---- the studio, between two runs of the same song

void studio(Canvas& c, Color tint) {
  Random dice(5);
  constexpr float far = 860, high = 330, side = 480;
  Space s({.at = {0, 128, -130}, .turn = -3, .lens = 1000, .middle = {W / 2 + 20, 430}});
  // The plane lies at z = far - 4, the depth of the panes below. Move both together.
  s.mirrors.push_back({{0, 0, -1}, -(far - 4), 2});
  Stuff wall{.color = Lerp(tint, Rgb(0xF2EEF0), 0.92f)}, wood{.color = Rgb(0xB87848), .grain = Grain::Wood}, dark{.color = Rgb(0x3A3850)};
  s.Quad(
    {-side, 0, far}, {side, 0, far}, {side, 0, -400}, {-side, 0, -400}, {.color = Rgb(0xDC9458), .grain = Grain::Planks, .gloss = 0.42f});
  s.Box({-side - 40, high, -420}, {side + 40, high + 60, far + 60}, {.color = Rgb(0xC8C4D0)});
  // Beams, and the lamps of dancers who stay until night, not lit yet.
  for (int i = 0; i < 6; i++) s.Box({-side, high - 20, -60 + i * 170.f}, {side, high, -34 + i * 170.f}, wood);
  for (float x : {-200.f, 200.f}) s.Rod({x, high - 26, -300}, {x, high - 26, far}, 2.4f, dark, 6);
  for (int i = 0; i < 8; i++) {
    // Whole-number division makes pairs: i / 2 gives the depth, 240, 400, 560 and 720, and i % 2
    // the side. The x values are those of the two rails above.
    Vec3 lamp{i % 2 ? 200.f : -200.f, high - 44, 240 + i / 2 * 160.f};
    s.Round(lamp, {{0, 18}, {9, 16}, {13, -8}, {0, -4}}, dark, 14);
    s.Ball(lamp - Vec3{0, 4, 0}, 8, {.color = Rgb(0xFFE9C0), .glow = 1.3f}, 10);
  }
  s.Box({-side - 40, 0, far}, {side + 40, high, far + 40}, wall);
  s.Box({side, 0, -420}, {side + 40, high, far}, wall);
  s.Box({-side - 40, 0, -440}, {side + 40, high, -400}, {.color = Rgb(0xE4DCE8)});
  s.Box({-90, 0, -399}, {30, 214, -394}, wood);
  paintWindows(s, -side, -380, 5, 250, {40, 276}, high, wall);
  s.Quad({-1600, 900, -1500}, {-1600, 900, 2800}, {-1600, -300, 2800}, {-1600, -300, -1500},
    {.glow = 1.1f, .paint = viewOutside(6, Rgb(0x4498F0), Rgb(0xC8EAFF), Rgb(0x68B468)), .givesShadow = false});
  // A wall of mirrors, the barre before it.
  for (int i = 0; i < 5; i++) {
    // Five panes of 174 at steps of 176. The 2 left between them show as seams, and the wall of
    // glass is read as single mirrors.
    float x = -440 + i * 176.f;
    s.Quad({x, 240, far - 4}, {x + 174, 240, far - 4}, {x + 174, 12, far - 4}, {x, 12, far - 4}, {.color = Rgb(0xE8F0FA), .gloss = 3});
  }
  s.Box({-side, 252, far - 3}, {side, 264, far}, {.color = Tone(tint, 0.35f)});
  s.Box({side - 3, 252, -400}, {side, 264, far}, {.color = Tone(tint, 0.35f)});
  auto aim = std::make_shared<Canvas>(560, 96);
  aim->FillAll(Rgb(0xFFFDF6));
  aim->Text("いっせーのっ！で、あわせる", {280, 66}, 40, Tone(tint, -0.35f), bold);
  aim->Outline(Box(6, 6, 548, 84, 8), 4, tint);
  hang(s, {0, 286, far - 3}, 240, 41, {.paint = aim}, -1);
  plant(s, dice, {-440, 0, 640}, 104, Rgb(0xF4ECE4));
  plant(s, dice, {446, 0, 790}, 120, Tone(tint, 0.5f));
  s.Rod({-440, 98, far - 26}, {440, 98, far - 26}, 2.6f, wood);
  // The brackets go from the barre back to far - 4, where the glass begins. Six at steps of 172
  // are spread evenly from -430 to 430.
  for (int i = 0; i < 6; i++) s.Rod({-430 + i * 172.f, 98, far - 26}, {-430 + i * 172.f, 92, far - 4}, 1.4f, {.color = Rgb(0xC8CCD8)}, 6);
  // Towels over it, in the colours of those who are drinking water outside.
  for (auto [x, color] : {std::pair{-330.f, tint}, {-268.f, Turn(tint, 110)}, {262.f, Turn(tint, 220)}}) {
    // The towel hangs in front of the barre, 4 nearer than its middle, as the barre is 2.6 thick
    // to either side. The lower corners differ by 2, so it doesn't hang like a board.
    s.Quad({x, 101, far - 30}, {x + 34, 101, far - 30}, {x + 34, 52, far - 31}, {x, 54, far - 31},
      {.color = Tone(color, 0.3f), .grain = Grain::Cloth});
    // A white stripe near the hem. The half unit in front of the cloth keeps it from sinking into
    // it.
    s.Quad({x, 62, far - 31.5f}, {x + 34, 61, far - 31.5f}, {x + 34, 57, far - 31.5f}, {x, 58, far - 31.5f}, {.color = Rgb(0xFFFFFF)});
  }
  for (float x : {-410.f, 410.f}) {
    s.Rod({x, 0, 700}, {x, 120, 700}, 2, dark, 8);
    s.Box({x - 26, 120, 682}, {x + 26, 200, 720}, dark);
    s.Round({x, 144, 681}, {{0, 0}}, dark, 3);
    s.Plate(Ellipse({0, 0}, 17, 17), {x, 146, 681}, 1, {.color = Rgb(0x5C5A78)}, dark);
    s.Plate(Ellipse({0, 0}, 9, 9), {x, 182, 681}, 1, {.color = Rgb(0x5C5A78)}, dark);
  }
  // The board with who stands where, bags, bottles, a jacket on a chair.
  auto plan = std::make_shared<Canvas>(260, 170);
  plan->FillAll(Rgb(0xFCFCFF));
  for (int i = 0; i < 5; i++) {
    // The middle one of five is lowest on the board, at 92, and the outer ones are at 52. Low on
    // the board is near the audience: the tape on the floor below repeats the shape, with the
    // middle mark nearest.
    Vec2 p{46 + i * 42.f, 92 - std::abs(i - 2) * 20.f};
    plan->Outline(Ellipse(p, 12, 12), 4, Turn(tint, i * 70.f));
    plan->Stroke(Curve({{p.x, p.y + 16}, {p.x + 14, p.y + 34}, {p.x + (i - 2) * 13, p.y + 50}}), 3, Rgb(0x5A5878));
  }
  plan->Text("サビ　もう一回！", {130, 34}, 23, Rgb(0xE0486C), plain);
  // From here to the next bare Stand the numbers belong to the board, turned by 48 degrees; its
  // front is the side of smaller z, so the plan hangs at -3, before the face at -2.
  s.Stand({372, 0, 560}, 48);
  s.Box({-66, 76, -2}, {66, 164, 2}, {.color = Rgb(0xC8CCD8)});
  hang(s, {0, 120, -3}, 124, 80, {.paint = plan});
  for (float x : {-56.f, 56.f}) s.Rod({x, 0, 0}, {x, 76, 0}, 1.6f, {.color = Rgb(0xC8CCD8)}, 6);
  s.Stand();
  bag(s, {-392, 0, 470}, 74, tint);
  bag(s, {-398, 0, 540}, 96, Turn(tint, 150, 0.8f));
  // Four bottles in a loose row: the remainders of i * 29 by 34 put them at depths of 420, 449,
  // 444 and 439.
  for (int i = 0; i < 4; i++)
    s.Round({-350 + i * 13.f, 0, 420.f + i * 29 % 34}, {{0, 0}, {3.4f, 0}, {3.4f, 15}, {1.6f, 18}, {1.6f, 21}, {0, 21}},
      {.color = i % 2 ? Rgb(0xBFE4F8) : Turn(tint, i * 70.f), .thin = 0.4f}, 12);
  chair(s, {396, 0, 340}, -62, Rgb(0x7C88B0));
  // Marks for the middle and the wings.
  for (int i = -2; i <= 2; i++) {
    // Marks at x from -220 to 220; the middle at z 470 and the outer ones at 538. The tape is two
    // crossed strips at a height of 0.3, just enough not to vanish in the floor.
    float x = i * 110.f, z = 470 + std::abs(i) * 34.f;
    Stuff tape{.color = i ? Rgb(0xFFFFFF) : tint};
    s.Quad({x - 11, 0.3f, z + 2}, {x + 11, 0.3f, z + 2}, {x + 11, 0.3f, z - 2}, {x - 11, 0.3f, z - 2}, tape);
    s.Quad({x - 2, 0.3f, z + 11}, {x + 2, 0.3f, z + 11}, {x + 2, 0.3f, z - 11}, {x - 2, 0.3f, z - 11}, tape);
  }
  s.sun = {-1, 0.46f, -0.3f};
  s.sunlight = Rgb(0xFFDCAC);
  s.sunStrength = 5.2f;
  for (int i = 0; i < 3; i++) s.bulbs.push_back({{-side + 20, 170, 60 + i * 300.f}, Rgb(0xCCE0FF), 0.8f, 380, {1, -0.1f, 0}});
  s.bulbs.push_back({{60, 20, 480}, Rgb(0xFFC890), 0.7f, 320});
  s.bulbs.push_back({{0, 200, -160}, Rgb(0xF0F4FF), 1.1f, 420});  // the wall that the mirrors show
  s.ambient = 0.3f;
  s.above = Rgb(0xB4C4FC);
  s.below = Rgb(0xF0BC98);
  s.Draw(c);
  // The first window, from -380 to -130, ends where the viewer stands and is wholly behind the
  // eye, so the shafts begin with the second. A shaft here is as wide as a window less 20 at
  // either side.
  for (int i = 1; i < 5; i++)
    shaft(c, s,
      {{{-side, 270, -380 + i * 250.f + 20}, {-side, 270, -380 + i * 250.f + 230}, {-side, 50, -380 + i * 250.f + 230},
        {-side, 50, -380 + i * 250.f + 20}}},
      Rgb(0xFFF4D4, 0.05f));
  develop(c, {40, 140}, Rgb(0xFFEED4), Rgb(0x6A6CC0));
}

// ---- the café at the corner, at ten in the morning

Picture menu(Color tint) {
  auto c = std::make_shared<Canvas>(330, 250);
  // On paper: a black board would be a hole behind whoever stands before it.
  c->FillAll(Brush::Down(0, 250, {{0, Rgb(0xFFF6E4)}, {1, Rgb(0xF2DFC2)}}));
  c->Text("まんまる", {165, 58}, 44, Tone(tint, -0.3f), bold);
  const char* lines[] = {"ブレンド　　　420", "いちごみるく　580", "モンブラン　　550", "本日のスープ　売切"};
  // The last line is the soup, sold out and therefore red. The colour goes by the number of the
  // line, so adding a dish or changing the order means changing the 3.
  for (int i = 0; i < 4; i++) c->Text(lines[i], {165, 106 + i * 34.f}, 22, i == 3 ? Rgb(0xD0525E) : Rgb(0x7A5240), plain);
  return c;
}

// Measured from the far wall throughout: shelves against it, then a gap to stand in, then the
// counter with its top at 102. What stands on the counter starts at that height.
void paintCounter(Space& s, Random& dice, Color tint, float far) {
  Stuff wood{.color = Rgb(0xB87C50), .grain = Grain::Wood}, steel{.color = Rgb(0xC4C8D4)};
  s.Box({20, 0, far - 190}, {470, 96, far - 130}, wood);
  s.Box({12, 96, far - 198}, {470, 102, far - 124}, {.color = Rgb(0xE8B884), .grain = Grain::Wood});
  for (int i = 0; i < 7; i++) s.Box({34 + i * 62.f, 12, far - 193}, {84 + i * 62.f, 84, far - 190}, {.color = Rgb(0x4C9088)});
  // The machine, cups on its back; cakes under glass.
  s.Box({300, 102, far - 186}, {400, 156, far - 136}, {.color = Rgb(0xC8504A)});
  s.Box({296, 150, far - 190}, {404, 158, far - 132}, steel);
  s.Box({310, 108, far - 188}, {390, 134, far - 185}, {.color = Rgb(0x3A3440)});
  for (int i = 0; i < 7; i++)
    s.Round({306 + i * 15.f, 158, far - 160}, {{0, 0}, {4, 0}, {5.4f, 8}, {0, 8}}, {.color = i % 3 ? Rgb(0xFFFFFF) : Tone(tint, 0.4f)}, 12);
  // Stand and cake are spun from outlines. The plate ends at 13 and carries the cake, the cake is
  // 11 high in the middle, and so the bits on top sit at 24. Seven of them at steps of 0.9 radians
  // make 6.3, almost exactly once round.
  for (int i = 0; i < 3; i++) {
    Vec3 at{90 + i * 62.f, 102, far - 164};
    s.Round(at, {{0, 0}, {8, 0}, {2, 2}, {2, 10}, {25, 11}, {25, 13}, {0, 13}}, {.color = Rgb(0xFFFFFF)}, 26);
    s.Round(at + Vec3{0, 13, 0}, {{19, 0}, {19, 10}, {0, 11}},
      {.color = i == 0 ? Rgb(0xFFE0E6)
          : i == 1     ? Rgb(0xA8683C)
                       : Rgb(0xFFF0C0)},
      24);
    for (int k = 0; k < 7; k++)
      s.Round(at + Vec3{std::cos(k * 0.9f) * 14, 24, std::sin(k * 0.9f) * 14}, {{0, 0}, {2.6f, 1}, {0, 4}},
        {.color = i == 1 ? Rgb(0xFFE8B0) : Rgb(0xF0506C)}, 8);
  }
  // Shelves with everything round.
  for (int row = 0; row < 3; row++) {
    float y = 150 + row * 46.f;
    s.Box({60, y - 4, far - 26}, {460, y, far - 2}, {.color = Rgb(0x8A5A3C), .grain = Grain::Wood});
    // Fills a board with steps of 13 to 21, so the number of things is left to the dice. Things
    // are at most 26 high and the boards are 46 apart, which leaves air above them. About one in
    // ten is a plant.
    for (float x = 72; x < 445; x += dice.Range(13.f, 21.f)) {
      float r = dice.Range(4.f, 7.f), h = dice.Range(11.f, 26.f);
      Color color = dice.Value() < 0.4f ? Rgb(0xFFF6E8) : Turn(Tone(tint, 0.1f), dice.Range(-140.f, 140.f), 0.6f);
      if (dice.Value() < 0.1f) plant(s, dice, {x, y, far - 14}, 20, Rgb(0xE8A070));
      else s.Round({x, y, far - 14}, {{0, 0}, {r, 0}, {r, h * 0.8f}, {r * 0.6f, h}, {0, h}}, {.color = color}, 12);
    }
  }
}

// Same order as in the other rooms, with two lists of halos at the end: lamps, and steam over a
// cup. The four windows start at -280, and their row passes the viewer at z -90 before it goes on
// towards the counter.
void cafe(Canvas& c, Color tint) {
  Random dice(7);
  constexpr float far = 960, high = 320, side = 480;
  Space s({.at = {-10, 128, -90}, .turn = 2, .lens = 1000, .middle = {W / 2 + 30, 430}});
  Stuff plaster{.color = Rgb(0xF6E4CC)}, wood{.color = Rgb(0x96603E), .grain = Grain::Wood};
  s.Quad(
    {-side, 0, far}, {side, 0, far}, {side, 0, -200}, {-side, 0, -200}, {.color = Rgb(0xCE9A6C), .grain = Grain::Planks, .gloss = 0.34f});
  s.Box({-side - 40, high, -300}, {side + 40, high + 60, far + 60}, {.color = Rgb(0xFBEEDC)});
  s.Box({-side - 40, 0, far}, {side + 40, high, far + 40}, {.color = Rgb(0xD88C74), .grain = Grain::Bricks});
  s.Box({side, 0, -300}, {side + 40, high, far}, plaster);
  for (int i = 1; i < 6; i++) s.Box({-side, high - 16, -100 + i * 180.f}, {side, high, -82 + i * 180.f}, wood);
  paintWindows(s, -side, -280, 4, 300, {50, 262}, high, wood);
  s.Quad({-1500, 820, -1300}, {-1500, 820, 2800}, {-1500, -260, 2800}, {-1500, -260, -1300},
    {.glow = 1.1f, .paint = viewOutside(9, Rgb(0x5CACF0), Rgb(0xD4F0FF), Rgb(0x60AC54)), .givesShadow = false});
  s.Leaves(dice, {-side - 160, 250, 420}, {90, 120, 330}, 700, 24, {.color = Rgb(0x8CC860), .thin = 0.6f});
  // Frame first and the menu one unit nearer to the viewer; the frame is larger by 14 and 12, so a
  // rim of 7 and 6 is left.
  hang(s, {-200, 208, far - 2}, 180, 132, {.color = Rgb(0x8A5A3C), .grain = Grain::Wood});
  hang(s, {-200, 208, far - 3}, 166, 120, {.paint = menu(tint)});
  paintCounter(s, dice, tint, far);
  for (Vec3 at : {Vec3{-330, 0, 330}, {-330, 0, 640}, {345, 0, 400}}) {
    table(s, at, 44);
    // The sign of at.x mirrors the chairs: at tables on the left the first one stands to the
    // right, at the table on the right it stands to the left, and so it is next to the aisle.
    chair(s, at + Vec3{at.x > 0 ? -64.f : 66.f, 0, -14}, at.x > 0 ? 74 : -74, Tone(tint, 0.2f));
    chair(s, at + Vec3{at.x > 0 ? 60.f : -62.f, 0, 24}, at.x > 0 ? -96 : 96, Tone(tint, 0.2f));
  }
  // Somebody has only gone to choose a cake: her notebook lies open, the coffee steams.
  cup(s, {-318, 73, 318}, Tone(tint, 0.45f));
  for (float x : {-12.5f, 0.f})
    s.Quad({-348 + x, 73.6f, 342}, {-336 + x, 73.8f, 342}, {-336 + x, 73.8f, 324}, {-348 + x, 73.6f, 324}, {.color = Rgb(0xFFFFFF)});
  s.Rod({-346, 74.4f, 326}, {-335, 74.4f, 336}, 0.5f, {.color = tint}, 5);
  cup(s, {334, 73, 392}, Rgb(0xFFFFFF));
  cup(s, {-342, 73, 646}, Rgb(0xFFFFFF));
  s.Round({364, 73, 402}, {{0, 0}, {9, 1}, {0, 1}}, {.color = Rgb(0xFFFFFF)}, 18);
  s.Box({359, 74, 398}, {369, 80, 406}, {.color = Rgb(0xFFE8C0)});
  for (int i = 0; i < 5; i++) {
    Vec3 at{-380 + i * 150.f, 288, 500 + i % 2 * 210.f};
    // The cord goes on to 328 while the ceiling is at 320, so its end is hidden and no gap can
    // show.
    s.Rod(at + Vec3{0, 10, 0}, at + Vec3{0, 40, 0}, 0.6f, wood, 4);
    s.Round(at, {{0, -12}, {13, -8}, {16, 4}, {0, 2}}, {.color = Rgb(0xFFF4E4)}, 18);
    s.Leaves(dice, at + Vec3{0, -10, 0}, {28, 24, 28}, 150, 13, {.color = Rgb(0x84C06C), .thin = 0.5f});
  }
  for (int i = 0; i < 7; i++) {
    s.Box({-side + 16, 50, -80 + i * 150.f}, {-side + 34, 64, -20 + i * 150.f}, {.color = Rgb(0xE8A880)});
    s.Blossoms(
      dice, {-side + 26, 70, -50 + i * 150.f}, {12, 8, 32}, 16, 7, {.color = i % 2 ? Tone(tint, 0.2f) : Rgb(0xFFE08A), .thin = 0.4f});
  }
  const Color inks[]{Rgb(0x8CB8A8), Rgb(0xF0B070), Rgb(0xE88C8C)};
  // The small pictures hang in a zigzag: x -392, -330 and -392, going down by 46 each time. Frame
  // and sheet share a place, the sheet one unit nearer.
  for (int i = 0; i < 3; i++) {
    Vec3 at{-392 + i % 2 * 62.f, 236 - i * 46.f, far - 2};
    hang(s, at, 50, 38, wood);
    hang(s, at - Vec3{0, 0, 1}, 42, 30, {.paint = poster(i + 21, inks[i], "")});
  }
  plant(s, dice, {-430, 0, 800}, 110, Rgb(0xF0E8E0));
  plant(s, dice, {440, 0, 620}, 90, Rgb(0xE8A070));
  std::vector<Vec3> lamps;
  for (Vec3 at : {Vec3{-330, 208, 340}, {-330, 208, 640}, {345, 208, 400}, {130, 226, far - 160}, {290, 226, far - 160}}) {
    s.Rod(at + Vec3{0, 14, 0}, {at.x, high, at.z}, 0.7f, {.color = Rgb(0x3A2C30)}, 4);
    s.Round(at, {{20, -6}, {17, 2}, {8, 11}, {3, 15}, {0, 15}}, {.color = tint, .thin = 0.6f}, 24);
    s.Round(at, {{0, -9}, {5, -6}, {6, -2}, {0, 4}}, {.color = Rgb(0xFFF0C8), .glow = 2.6f}, 12);
    // Kept for the halos, which are painted after Draw.
    lamps.push_back(at);
  }
  s.sun = {-1, 0.46f, -0.4f};
  s.sunlight = Rgb(0xFFE2B0);
  s.sunStrength = 4;
  for (int i = 0; i < 3; i++) s.bulbs.push_back({{-side + 20, 170, 40 + i * 320.f}, Rgb(0xCCE0FF), 0.7f, 360, {1, -0.1f, 0}});
  s.bulbs.push_back({{210, 216, far - 190}, Rgb(0xFFC880), 0.9f, 180});
  s.bulbs.push_back({{345, 190, 390}, Rgb(0xFFC880), 0.6f, 110});
  s.bulbs.push_back({{-60, 250, 520}, Rgb(0xFFF0E4), 0.3f, 380});
  s.ambient = 0.32f;
  s.above = Rgb(0xC0C4FC);
  s.below = Rgb(0xF4C8A4);
  s.Draw(c);
  Air air;
  // Size makes the halo shrink with distance, so a lamp over the counter gets a smaller one than a
  // lamp over the first table.
  for (Vec3 at : lamps) air.Glow(s.Seen(at), s.Size(at) * 90, s.Size(at) * 80, Rgb(0xFFC878, 0.5f));
  // The place of the coffee cup from above, 11 higher. Whoever moves the cup has to move this too.
  Vec2 steam = s.Seen({-318, 84, 318});
  // Seven puffs, each 13 higher than the one before and a little wider, swaying by up to 7 to the
  // sides. They thin out from 0.34 to 0.10.
  for (int i = 0; i < 7; i++) air.Glow(steam + Vec2{std::sin(i * 1.1f) * 7, -i * 13.f}, 9 + i * 2, 13, Rgb(0xFFFFFF, 0.34f - i * 0.04f));
  air.Lay(c);
  for (int i = 0; i < 4; i++)
    shaft(c, s,
      {{{-side, 256, -260 + i * 300.f}, {-side, 256, -20 + i * 300.f}, {-side, 60, -20 + i * 300.f}, {-side, 60, -260 + i * 300.f}}},
      Rgb(0xFFF0C8, 0.05f));
  develop(c, {40, 130}, Rgb(0xFFEACC), Rgb(0x6C509C));
}

// ---- only dreamt: a lake that holds the sky, and things that float

void dream(Canvas& c, Color tint) {
  // No walls here: a painted sky stands upright at the far end and a glossy surface lies before it
  // to mirror it. One tint gives three colours, turned by 40 to either side and then drawn towards
  // lilac and peach, so they go together whatever tint comes in.
  Random dice(9);
  Color second = Lerp(Turn(tint, 40), Rgb(0xC4B0FF), 0.55f), third = Lerp(Turn(tint, -40), Rgb(0xFFC8C4), 0.6f);
  auto pale = [](Color color, float by) { return Lerp(color, Rgb(0xFFFFFF), by); };
  auto sky = std::make_shared<Canvas>(1100, 560);
  sky->FillAll(Brush::Down(0, 540,
    {{0, Lerp(Rgb(0x5A6CC4), tint, 0.12f)}, {0.4f, Lerp(Rgb(0xA898E0), tint, 0.4f)}, {0.72f, Lerp(tint, Rgb(0xFFA890), 0.5f)},
      {1, Rgb(0xFFE4A8)}}));
  // The third power keeps most stars small: a roll of 0.5 gives a radius of 0.7 + 1.5 * 0.125 =
  // 0.89, and only rolls near 1 come close to 2.2.
  for (int i = 0; i < 70; i++) {
    float r = 0.7f + 1.5f * std::pow(dice.Value(), 3.f);
    sky->Fill(Ellipse({dice.Range(0.f, 1100.f), dice.Range(0.f, 300.f)}, r, r), Rgb(0xFFFFFF, 0.85f));
  }
  // The sun comes up in the gate; clouds tower on both sides of it.
  sky->Glow({550, 520}, 480, 300, Rgb(0xFFD890, 0.6f), Blend::Screen);
  // Clouds go left and right by turns, and from the middle outwards they rise and grow: from 190
  // to 470 beside the sun and from 170 to 430 in size. The large outer ones are painted last and
  // lie over the small ones.
  for (int i = 0; i < 8; i++) {
    float far = i / 7.f, side = i % 2 ? 1.f : -1.f;
    Cloud(*sky, dice, {550 + side * Lerp(190.f, 470.f, far), Lerp(536.f, 440.f, far)}, Lerp(170.f, 430.f, far), Rgb(0xFFF8EC, 1),
      pale(Lerp(second, tint, 0.5f), 0.3f), 0.42f, {-side * 0.8f, 0.3f});
  }
  // The wide glow before the loop is behind the clouds, while this small bright one lies over them
  // and eats into their inner edges.
  sky->Glow({550, 526}, 130, 90, Rgb(0xFFFAE0, 0.9f), Blend::Screen);
  Space s({.at = {0, 120, 0}, .lens = 1000, .middle = {W / 2, 600}});
  // Sky and water meet at height 0 and z 3600. The sun is at row 526 of 560, which comes to about
  // 142 on this quad, close to the eye's 120: it stands just on the horizon.
  s.Quad({-2900, 2340, 3600}, {2900, 2340, 3600}, {2900, 0, 3600}, {-2900, 0, 3600}, {.glow = 0.9f, .paint = sky});
  s.Quad({-2900, 0, 3600}, {2900, 0, 3600}, {2900, 0, 60}, {-2900, 0, 60}, {.color = Lerp(tint, Rgb(0x7C70D8), 0.4f), .gloss = 1.9f});
  // A gate without walls, in bloom from one foot to the other.
  s.Hoop({0, 250, 1500}, {552, 552}, -28, 208, 12, {.color = Rgb(0xFFE2A0), .glow = 0.3f});
  // Tufts follow the hoop in steps of 7.73 degrees, from -26 to about 206, where the hoop goes
  // from -28 to 208. At the ends the height is 250 - 240 = 10, so the bloom comes down to the
  // water. The sine makes the tufts swell and shrink by up to 0.3.
  for (int i = 0; i < 31; i++) {
    float a = (-26 + i * 7.73f) * Engine::pi / 180, swell = 1 + 0.3f * std::sin(i * 1.9f);
    Vec3 at{std::cos(a) * 548, 250 + std::sin(a) * 548, 1480};
    s.Leaves(dice, at, Vec3{62, 52, 40} * swell, 44, 20, {.color = Rgb(0x64A884), .glow = 0.1f, .thin = 0.5f});
    s.Blossoms(dice, at, Vec3{54, 46, 38} * swell, 11, 21,
      {.color = i % 3 ? pale(tint, 0.12f * static_cast<float>(i % 4)) : Rgb(0xFFFFFF), .glow = 0.18f, .thin = 0.5f});
  }
  // Two hearts and a star of glass on each side.
  for (int i = 0; i < 6; i++) {
    // i / 2 is the pair, i % 2 the side. Depths are 760, 1020 and 1280, and the farther pieces are
    // larger to make up for the distance.
    float side = i % 2 ? 1 : -1, z = 760 + i / 2 * 260.f, size = 44 + i / 2 * 6.f;
    // Distance to the side is a share of z, so farther pieces don't crowd towards the middle as
    // they would at a fixed x. The middle pair is further out: 0.61 * 1020 = 622, at a height of
    // 143 + 190 = 333.
    s.Stand({side * (0.56f + 0.05f * static_cast<float>(i / 2 % 2)) * z, 0.14f * z + i / 2 * 190.f, z}, side * -24);
    s.Plate(i / 2 == 1 ? Star({0, 0}, size, size * 0.52f, 5, side * 12) : Heart({0, 0}, size * 0.9f, side * 12), {}, size * 0.3f,
      {.color = pale(i / 2 ? second : tint, 0.3f), .glow = 0.25f}, {.color = Rgb(0xFFFFFF), .glow = 0.3f});
    s.Stand();
  }
  s.bulbs = {{{-500, 900, 300}, Rgb(0xFFF8E8), 0.8f, 1400}};
  s.ambient = 0.62f;
  s.above = pale(second, 0.7f);
  s.below = pale(tint, 0.6f);
  s.behind = pale(third, 0.6f);
  s.Draw(c);
  Air air;
  air.Glow({W / 2, 590}, 380, 70, Rgb(0xFFF0C8, 0.3f));
  // Angles from 200 to 338 degrees. As y grows downwards, the sines are negative and the beams fan
  // out upwards from the sun; the fourth, at 269, is nearly upright.
  for (int i = 0; i < 7; i++) {
    float way = (200 + i * 23.f) * Engine::pi / 180;
    air.Beam({W / 2, 560}, Vec2{W / 2, 560} + Vec2{std::cos(way), std::sin(way)} * 980, 6, 90, Rgb(0xFFF0C4, 0.15f));
  }
  air.Lay(c);
  Sparkles(c, 4, 40, 10, Rgb(0xFFFFFF));
  Bloom(c, 16, 0.12f);
}

// ---- at the top of the lighthouse: windows all round, and nothing that rings

// There is no moon: the nights of the story are dark.
Picture nightSea() {
  // Sky, stars and clouds first, then the sea over them. The sea begins at 288 while the sky's
  // colours run to 290, so no seam is left, and it cuts off whatever part of a cloud hangs below
  // the horizon.
  auto c = std::make_shared<Canvas>(1200, 460);
  Random dice(8);
  c->FillAll(Brush::Down(0, 290, {{0, Rgb(0x0C1444)}, {0.6f, Rgb(0x28377F)}, {1, Rgb(0x6C7CC4)}}));
  for (int i = 0; i < 260; i++) {
    float r = 0.6f + 1.3f * std::pow(dice.Value(), 4.f);
    c->Fill(Ellipse({dice.Range(0.f, 1200.f), dice.Range(0.f, 260.f)}, r, r), Rgb(0xFFFFFF, dice.Range(0.3f, 1.f)));
  }
  for (int i = 0; i < 6; i++) Cloud(*c, dice, {i * 225.f + 20, 272.f - i % 2 * 12}, i % 2 ? 130 : 170, Rgb(0x7C8CD8), Rgb(0x3C4A94));
  c->Fill(Box(0, 288, 1200, 172), Brush::Down(288, 460, {{0, Rgb(0x5A6CB8)}, {0.2f, Rgb(0x2A3A84)}, {1, Rgb(0x101848)}}));
  // Squaring t crowds the glints near the horizon and makes them longer and thicker towards the
  // viewer, which gives the water its depth: t = 0.5 is at row 330 with a length of 19, t = 1 at
  // row 450 with 32.
  for (int i = 0; i < 120; i++) {
    float t = dice.Value(), x = dice.Range(0.f, 1200.f), y = 290 + t * t * 160;
    c->Stroke({{x, y}, {x + 6 + t * 26, y}}, 1.2f + t, Rgb(0xE4ECFF, 0.24f));
  }
  return c;
}

// Everything but the posts is spun round the same foot, from the iron base up to the brass cap, so
// moving `foot` moves the lens as a whole. It calls no Stand, and so it counts on the origin being
// that of the room.
void paintLens(Space& s, Vec3 foot) {
  Stuff brass{.color = Rgb(0xE0AE5C)}, iron{.color = Rgb(0x6A7088)};
  s.Round(foot, {{0, 0}, {52, 0}, {52, 10}, {34, 16}, {30, 60}, {50, 68}, {50, 76}, {0, 76}}, iron, 28);
  // Prisms in rings, the flame's place in their middle. It has been out for years.
  std::vector<Vec2> rings;
  auto glass = std::make_shared<Canvas>(16, 440);
  glass->FillAll(
    Brush::Down(0, 440, {{0, Rgb(0x50688C)}, {0.3f, Rgb(0x7C98B8)}, {0.5f, Rgb(0x9CB8D0)}, {0.7f, Rgb(0x7C98B8)}, {1, Rgb(0x50688C)}}));
  // A dark and a light line in every 20 rows: 22 of them fill the 440 of the picture, as many as
  // the outline below has bands.
  for (int i = 0; i < 22; i++) {
    glass->Fill(Box(0, i * 20.f, 16, 4), Rgb(0x34486C, 0.85f));
    glass->Fill(Box(0, i * 20.f + 5, 16, 4), Rgb(0xE8F4FF, 0.6f));
  }
  // 23 points for 22 bands. The radius swells from 26 at the ends to 48 in the middle, and odd
  // points stand out by a further 1.6, which makes the ridges. Point 11 is at radius 49.6 and
  // height 146.
  for (int i = 0; i <= 22; i++) {
    float t = i / 22.f;
    rings.push_back({26 + 22 * std::sin(Engine::pi * t) + (i % 2 ? 1.6f : 0), 78 + t * 136});
  }
  s.Round(foot, rings, {.gloss = 0.5f, .paint = glass}, 40);
  // Eight posts, 45 degrees apart, at radius 54: outside the widest ring of glass and within the
  // cap's 56.
  for (int i = 0; i < 8; i++) {
    float a = i * Engine::pi / 4;
    Vec3 out{std::cos(a) * 54, 0, std::sin(a) * 54};
    s.Rod(foot + out + Vec3{0, 74, 0}, foot + out + Vec3{0, 218, 0}, 1.8f, brass, 6);
  }
  s.Round(foot, {{0, 226}, {56, 222}, {56, 214}, {30, 212}}, brass, 28);
  s.Round(foot, {{0, 250}, {8, 246}, {22, 230}, {26, 224}}, brass, 20);
}

void paintClock(Space& s, Vec3 foot, float turn) {
  Stuff wood{.color = Rgb(0x9A623E), .grain = Grain::Wood}, brass{.color = Rgb(0xF0C468)};
  auto face = std::make_shared<Canvas>(100, 100);
  face->FillAll(Rgb(0xFFF4D8));
  for (int i = 0; i < 12; i++)
    face->Fill(Ellipse({50 + 38 * std::sin(i * Engine::pi / 6), 50 - 38 * std::cos(i * Engine::pi / 6)}, 3, 3), Rgb(0x5A3A34));
  // The short hand goes 18 to the left and 12 up, which is about 304 degrees from the top, and the
  // long one straight up: ten o'clock.
  face->Stroke({{50, 50}, {32, 38}}, 6, Rgb(0x4A2E2E));
  face->Stroke({{50, 50}, {50, 18}}, 4, Rgb(0x4A2E2E));
  s.Stand(foot, turn, 1.25f);
  s.Box({-28, 0, -18}, {28, 12, 18}, wood);
  // Two sides and a back, the front left open towards smaller z, so that the pendulum can be seen
  // between them.
  for (float x : {-24.f, 19.f}) s.Box({x, 12, -15}, {x + 5, 140, 15}, wood);
  s.Box({-24, 12, 10}, {24, 140, 15}, {.color = Rgb(0x6A4030), .grain = Grain::Wood});
  s.Box({-29, 138, -18}, {29, 196, 18}, wood);
  s.Box({-33, 194, -21}, {33, 200, 20}, wood);
  hang(s, {0, 167, -19}, 44, 44, {.paint = face});
  s.Rod({0, 138, 0}, {0, 58, 0}, 0.8f, brass, 5);                // it stands still
  s.Plate(Ellipse({0, 0}, 9, 9), {0, 50, -1}, 2, brass, brass);
  s.Stand();
}

void paintStove(Space& s, Vec3 foot) {
  Stuff iron{.color = Rgb(0x4C5060)}, steel{.color = Rgb(0xBCC6D4)};
  s.Stand(foot, 14);
  for (float x : {-20.f, 20.f}) s.Box({x - 3, 0, -16}, {x + 3, 12, 16}, iron);
  s.Box({-30, 12, -22}, {30, 66, 22}, iron);
  s.Box({-33, 66, -25}, {33, 70, 25}, iron);
  // The fire is a glowing sheet half a unit before the iron, and the bars are half a unit before
  // the fire. It looks bright by itself; the light that it throws on the room comes from a bulb in
  // lampRoom.
  s.Quad({-20, 54, -22.5f}, {20, 54, -22.5f}, {20, 26, -22.5f}, {-20, 26, -22.5f}, {.color = Rgb(0xFF9A48), .glow = 2.2f});
  for (float x : {-10.f, 0.f, 10.f}) s.Rod({x, 26, -23}, {x, 54, -23}, 0.8f, iron, 4);
  s.Rod({0, 70, 16}, {0, 300, 16}, 6, iron, 12);
  s.Round({0, 290, 16}, {{6, 0}, {15, 8}, {15, 10}}, iron, 18);
  // The kettle stands on the plate at 70. Hoop and rod after it are its handle and spout, and
  // lampRoom lets steam rise near the end of the spout.
  s.Round({-4, 70, -4}, {{0, 0}, {15, 0}, {17, 8}, {11, 18}, {4, 21}, {4, 24}, {0, 25}}, steel, 22);
  s.Hoop({-4, 88, -4}, {13, 17}, 0, 180, 0.9f, iron);
  s.Rod({11, 78, -4}, {22, 90, -4}, 2, steel, 8);
  s.Stand();
}

// Small warm lights inside against cold ones from the windows. Each warm light comes in three
// parts that have to stay together: a glowing body, a bulb that lights the room, and a halo
// painted after Draw.
void lampRoom(Canvas& c) {
  Random dice(3);
  Space s({.at = {0, 128, -160}, .lens = 980, .middle = {W / 2, 440}});
  Stuff wood{.color = Rgb(0xA86E48), .grain = Grain::Wood}, stone{.color = Rgb(0xB89C90), .grain = Grain::Bricks};
  s.Quad({-520, 0, 760}, {520, 0, 760}, {520, 0, -250}, {-520, 0, -250}, {.color = Rgb(0xA87450), .grain = Grain::Planks, .gloss = 0.42f});
  s.Quad({-520, 300, -250}, {520, 300, -250}, {520, 300, 760}, {-520, 300, 760}, {.color = Rgb(0x8A6C64)});
  // The horizon is at row 288 of 460, which on this quad is 1650 - 2430 * 288 / 460 = 129. The eye
  // is at 128, so the sea ends at eye level, as it does for somebody who stands there. Change one
  // of them and the other has to follow.
  s.Quad({-3000, 1650, 2600}, {3000, 1650, 2600}, {3000, -780, 2600}, {-3000, -780, 2600}, {.glow = 0.95f, .paint = nightSea()});
  // Eight-sided: the wall turns away from the window in the middle.
  constexpr Vec2 corners[]{{-500, -200}, {-500, 330}, {-240, 640}, {240, 640}, {500, 330}, {500, -200}};
  // Six corners make five walls; the side behind the viewer stays open. A wall is built along its
  // own x, from 0 to its length, with its thickness going outwards.
  for (int i = 0; i < 5; i++) {
    Vec3 a{corners[i].x, 0, corners[i].y}, way = Vec3{corners[i + 1].x, 0, corners[i + 1].y} - a;
    float length = way.Length();
    // Turns that x into the direction of the next corner. From {-500, 330} to {-240, 640} it goes
    // 260 across and 310 back, so the wall is 405 long and turned by -50 degrees.
    s.Stand(a, std::atan2(-way.z, way.x) * 180 / Engine::pi);
    s.Box({0, 0, 0}, {length, 82, 20}, stone);
    // Sill and lintel go 4 beyond both ends, so that neighbours overlap at the corners instead of
    // leaving a wedge open.
    s.Box({-4, 82, -8}, {length + 4, 88, 22}, wood);
    s.Box({-4, 254, -4}, {length + 4, 300, 20}, wood);
    int panes = i == 2 ? 3 : 2;
    // One post more than panes. The middle wall is 480 long and has three panes of 160; the others
    // have two.
    for (int k = 0; k <= panes; k++) s.Box({k * length / panes - 5, 88, -2}, {k * length / panes + 5, 254, 12}, wood);
    s.Box({0, 196, 1}, {length, 201, 8}, wood);
  }
  s.Stand();
  paintClock(s, {-212, 0, 580}, -20);
  paintLens(s, {330, 0, 380});
  paintStove(s, {160, 0, 540});
  // Who keeps the light reads by it: a chair with a blanket, tea, a pile of books, a coil of rope.
  chair(s, {-252, 0, 400}, 150, Rgb(0xC86858));
  s.Round({-330, 0, 440}, {{0, 0}, {16, 0}, {3, 3}, {3, 50}, {24, 52}, {24, 55}, {0, 55}}, wood, 22);
  cup(s, {-320, 55, 430}, Rgb(0x8CB0D8));
  // Used for the lamp's body, for its bulb and for its halo, so the three stay in one place. The
  // table below it ends at 55, where the foot of the lamp begins.
  Vec3 flame{-338, 70, 446};
  s.Round({flame.x, 55, flame.z}, {{9, 0}, {9, 4}, {5, 7}}, {.color = Rgb(0xE0AE5C)}, 16);
  s.Round({flame.x, 62, flame.z}, {{4, 0}, {7, 7}, {4, 17}, {3, 24}}, {.color = Rgb(0xFFE0A0), .glow = 2}, 16);
  for (int i = 0; i < 5; i++)
    s.Box({-142.f - i % 2 * 3, i * 4.4f, 560}, {-110.f + i % 3 * 2, 4.2f + i * 4.4f, 584}, {.color = Turn(Rgb(0xC87858), i * 66.f, 0.8f)});
  // An outline that returns to its first point makes a ring instead of a solid. The four rings are
  // 6 high but only 5 apart, so they sink into one another like turns of rope.
  for (int i = 0; i < 4; i++)
    s.Round({-440, 4 + i * 5.f, 250}, {{24, -3}, {28, 0}, {24, 3}, {20, 0}, {24, -3}}, {.color = Rgb(0xD8B888)}, 24);
  s.Round({0, 0.4f, 330}, {{150, 0}, {150, 1}, {0, 1}}, {.color = Rgb(0x7A4A6C), .grain = Grain::Cloth}, 44);
  s.Round({0, 1.4f, 330}, {{128, 0}, {128, 0.2f}, {0, 0.2f}}, {.color = Rgb(0xB07078), .grain = Grain::Cloth}, 44);
  Vec3 bell{-60, 262, 420};                      // the lamp that stands for a door bell
  s.Rod(bell, {bell.x, 300, bell.z}, 0.8f, wood, 4);
  s.Ball(bell, 9, {.color = Rgb(0xFFEAB0), .glow = 2.4f});
  // Candle, stove and bell are warm and reach less than 200; the two blue ones are aimed inwards
  // from the windows and reach much further, but weaker. The assignment replaces the whole list.
  s.bulbs = {{flame, Rgb(0xFFC87C), 1.3f, 190}, {{150, 44, 490}, Rgb(0xFF8A48), 1.7f, 150}, {bell, Rgb(0xFFD898), 0.9f, 170},
    {{0, 190, 660}, Rgb(0x9CB4FF), 0.7f, 420, {0, -0.2f, -1}}, {{-480, 190, 200}, Rgb(0x9CB4FF), 0.6f, 360, {1, -0.2f, 0}}};
  s.ambient = 0.2f;
  s.above = Rgb(0x98A0F0);
  s.below = Rgb(0xD89888);
  s.Draw(c);
  Air air;
  air.Glow(s.Seen(flame), 150, 150, Rgb(0xFFC470, 0.5f));
  air.Glow(s.Seen({160, 42, 500}), 130, 110, Rgb(0xFF8A40, 0.5f));
  air.Glow(s.Seen(bell), 130, 120, Rgb(0xFFD890, 0.6f));
  // Over the kettle's spout, which the turned stove holds near x 182. If the stove is moved, this
  // has to go along.
  Vec2 steam = s.Seen({180, 100, 540});
  for (int i = 0; i < 7; i++) air.Glow(steam + Vec2{std::sin(i * 1.2f) * 7, -i * 14.f}, 9 + i * 2, 14, Rgb(0xD8E0FF, 0.3f - i * 0.035f));
  air.Lay(c);
  // The warm end of the tint lies low in the picture, at 480, and not near the top as in the rooms
  // with daylight: here the warmth is inside and the cold blue takes the opposite side.
  develop(c, {330, 480}, Rgb(0xFFCE88), Rgb(0x3A3CA0), 0.28f);
}

}
