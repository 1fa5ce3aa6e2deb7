// Places with a roof: halls, rooms, and the one that is only dreamt.
#include "Scenery.h"
#include "Light.h"
#include "Space.h"

namespace World::Art::Scenery {

// A floor that runs towards the horizon, with joints.
void floorBoards(Canvas& c, float horizon, Vec2 vanish, Color near, Color far, int boards) {
  c.Fill(Box(0, horizon, W, H - horizon), Brush::Down(horizon, H, {{0, far}, {1, near}}));
  auto clip = c.Clip(Box(0, horizon, W, H - horizon));
  for (int i = -boards; i <= boards; i++) {
    float x = vanish.x + i * (W * 1.7f / boards);
    c.Stroke({vanish, {x, H + 40}}, 1.6f, Tone(near, -0.25f).WithAlpha(0.35f));
  }
}

// What is seen through windows that lie high above the ground.
Picture viewOutside(uint64_t seed, Color top, Color low, Color trees) {
  auto c = std::make_shared<Canvas>(1200, 500);
  Random dice(seed);
  c->FillAll(Brush::Down(0, 420, {{0, top}, {1, low}}));
  for (int i = 0; i < 6; i++)
    Cloud(*c, dice, {i * 220.f + dice.Range(0.f, 90.f), 330 - i % 3 * 80.f}, dice.Range(200.f, 340.f), Rgb(0xFFFFFF), Lerp(low, top, 0.3f));
  for (int i = 0; i < 14; i++) foliage(*c, dice, {i * 92.f, 480}, 80, dice.Range(40.f, 90.f), trees, 60);
  c->Blur(2);
  return c;
}

Picture chalkBoard() {
  auto c = std::make_shared<Canvas>(1040, 300);
  c->FillAll(Brush::Line({0, 0}, {1040, 300}, {{0, Rgb(0x3F7A66)}, {0.5f, Rgb(0x2F6656)}, {1, Rgb(0x28584C)}}));
  Random dice(3);
  for (int i = 0; i < 60; i++)                 // wiped, not washed
    c->Glow({dice.Range(0.f, 1040.f), dice.Range(0.f, 300.f)}, dice.Range(60.f, 160.f), dice.Range(8.f, 22.f), Rgb(0xFFFFFF, 0.05f),
      Blend::Over, dice.Range(-24.f, 4.f));
  auto chalk = [&](const std::string& text, Vec2 at, float size, Color color) { c->Text(text, at, size, color.WithAlpha(0.88f), plain); };
  chalk("文化祭まで", {230, 92}, 50, Rgb(0xFFFFFF));
  chalk("あと", {130, 196}, 46, Rgb(0xFFFFFF));
  chalk("3", {232, 214}, 104, Rgb(0xFFE27A));
  chalk("日！", {332, 196}, 46, Rgb(0xFFFFFF));
  c->Stroke(Curve({{88, 234}, {180, 242}, {290, 232}, {380, 240}}), 5, Rgb(0xFF9FB8, 0.85f));
  // The stage as somebody imagines it.
  c->Stroke(Curve({{560, 232}, {700, 238}, {860, 230}}), 4, Rgb(0xFFFFFF, 0.8f));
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

// What a camera adds: light that blooms, warm where it comes from and cool where it does not reach.
void develop(Canvas& c, Vec2 light, Color warm, Color cool, float bloom = 0.3f) {
  c.FillAll(Brush::Line(light, Vec2{W, H} - light, {{0, warm.WithAlpha(0.5f)}, {0.5f, warm.WithAlpha(0)}, {1, cool.WithAlpha(0.42f)}}),
    Blend::SoftLight);
  c.Glow(light, 760, 560, warm.WithAlpha(0.2f), Blend::Screen);
  Bloom(c, 15, bloom);
}

// Sunlight in the air between an opening and where it falls on the floor; corners of the opening in order.
void shaft(Canvas& c, const Space& s, const std::array<Vec3, 4>& opening, Color color) {
  Points in, out;
  for (Vec3 at : opening) {
    in.push_back(s.Seen(at));
    out.push_back(s.Seen(at - s.sun * (at.y / s.sun.y)));
  }
  Vec2 from = (in[0] + in[2]) * 0.5f, to = (out[0] + out[2]) * 0.5f;
  auto brush = Brush::Line(from, to, {{0, color}, {0.6f, color.WithAlpha(color.a * 0.55f)}, {1, color.WithAlpha(0)}});
  for (int i = 0; i < 4; i++) c.Fill({in[i], in[(i + 1) % 4], out[(i + 1) % 4], out[i]}, brush, Blend::Screen);
}

void dust(Canvas& c, Random& dice, Vec2 middle, Vec2 spread, int count, Color color) {
  for (int i = 0; i < count; i++) {
    Vec2 p = middle + Vec2{dice.Range(-1.f, 1.f) * spread.x, dice.Range(-1.f, 1.f) * spread.y};
    float r = dice.Range(1.2f, 4.f);
    c.Glow(p, r, r, color.WithAlpha(dice.Range(0.2f, 0.8f)), Blend::Screen);
  }
}

// Between two heights, hanging from `from` to `to`; drawn aside by the wind where `blown` is above 0.
void curtain(Space& s, Vec3 from, Vec3 to, float low, const Stuff& cloth, Vec3 blown = {}, int folds = 7) {
  Vec3 along = to - from, out = Form::Unit(Form::Cross(along, {0, 1, 0}));
  s.Add(Form::Sheet(folds * 10, 14,
          [&](float u, float v) {
            float deep = (4 + 5 * v) * std::sin(u * folds * 2 * Engine::pi + 0.7f * std::sin(v * 3 + u * 5));
            float gathered = 0.5f + (u - 0.5f) * (1 - 0.22f * std::sin(v * Engine::pi));
            Vec3 at = from + along * gathered + out * deep + blown * (v * v * (0.6f + 0.4f * std::sin(u * 4 + 1)));
            return Vec3{at.x, Lerp(from.y, low, v), at.z};
          }),
    cloth);
}

void books(Space& s, Random& dice, Vec3 from, float width, const std::vector<Color>& covers, float tallest = 24) {
  for (float x = 0; x < width;) {
    float thick = dice.Range(1.8f, 4.2f), tall = tallest * dice.Range(0.7f, 1.f);
    s.Box(from + Vec3{x, 0, 0}, from + Vec3{x + thick, tall, dice.Range(13.f, 17.f)},
      {.color = Tone(covers[(size_t)dice.Range((int64_t)0, (int64_t)covers.size())], dice.Range(-0.15f, 0.2f))});
    x += thick + (dice.Value() < 0.08f ? 5.f : 0.2f);
  }
}

void plant(Space& s, Random& dice, Vec3 foot, float size, Color pot, Color green = Rgb(0x6FB463)) {
  s.Round(foot,
    {{0, 0}, {size * 0.2f, 0}, {size * 0.27f, size * 0.42f}, {size * 0.29f, size * 0.42f}, {size * 0.29f, size * 0.5f}, {0, size * 0.46f}},
    {.color = pot});
  s.Leaves(
    dice, foot + Vec3{0, size * 0.85f, 0}, {size * 0.42f, size * 0.45f, size * 0.42f}, 190, size * 0.24f, {.color = green, .thin = 0.5f});
}

// A picture on a wall that faces the viewer, its middle at `at`.
void hang(Space& s, Vec3 at, float width, float height, const Stuff& stuff, float degrees = 0) {
  float a = degrees * Engine::pi / 180;
  auto corner = [&](float x, float y) {
    return at + Vec3{(x * std::cos(a) - y * std::sin(a)) * 0.5f, (x * std::sin(a) + y * std::cos(a)) * 0.5f, 0};
  };
  s.Quad(corner(-width, height), corner(width, height), corner(width, -height), corner(-width, -height), stuff);
}

// Handwritten sheets and posters, legible only as what they are.
Picture poster(uint64_t seed, Color color, const std::string& word) {
  auto c = std::make_shared<Canvas>(150, 210);
  Random dice(seed);
  c->FillAll(Brush::Down(0, 210, {{0, Tone(color, 0.75f)}, {1, Tone(color, 0.25f)}}));
  c->Fill(Ellipse({75, 122}, 48, 48), Rgb(0xFFFFFF, 0.75f));
  if (dice.Value() < 0.5f) c->Fill(Star({75, 122}, 40, 19, 5, 8), color);
  else c->Fill(Heart({75, 122}, 36, -8), color);
  c->Text(word, {75, 46}, 29, Tone(color, -0.55f));
  for (int i = 0; i < 3; i++)
    c->Stroke({{24, 184 + i * 9.f}, {dice.Range(90.f, 128.f), 184 + i * 9.f}}, 3, Tone(color, -0.4f).WithAlpha(0.6f));
  return c;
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

// ---- the classroom, late in the afternoon, three days before the festival

void schoolDesk(Space& s, Vec3 at, Random& dice) {
  Stuff wood{.color = Rgb(0xEBBE88), .grain = Grain::Wood}, steel{.color = Rgb(0xC4C6CA)};
  s.Stand(at, dice.Range(-2.f, 2.f));
  s.Box({-32, 70, -22}, {32, 73, 22}, wood);
  s.Box({-28, 58, -20}, {28, 60, 20}, steel);
  for (float x : {-29.f, 29.f}) {
    for (float z : {-18.f, 18.f}) s.Rod({x, 0, z}, {x, 70, z}, 1.3f, steel, 6);
    s.Rod({x, 5, -18}, {x, 5, 18}, 1.3f, steel, 6);
  }
  s.Stand(at + Vec3{dice.Range(-5.f, 5.f), 0, -34 - dice.Range(0.f, 12.f)}, dice.Range(-9.f, 9.f));
  s.Box({-19, 41, -18}, {19, 43, 18}, wood);
  s.Box({-18, 62, -20}, {18, 78, -18}, wood);
  for (float x : {-17.f, 17.f}) {
    s.Rod({x, 0, 16}, {x, 41, 16}, 1.2f, steel, 6);
    s.Rod({x, 0, -17}, {x, 76, -18.5f}, 1.2f, steel, 6);
  }
  s.Stand();
}

constexpr float schoolLeft = -400, schoolRight = 390, schoolFar = 800, schoolHigh = 300;

void schoolWindows(Space& s) {
  Stuff wall{.color = Rgb(0xF7EEDF)}, frame{.color = Rgb(0xFBF9F4)};
  constexpr float left = schoolLeft;
  s.Box({left - 20, 0, -300}, {left + 14, 84, schoolFar}, wall);
  s.Box({left - 20, 262, -300}, {left + 14, schoolHigh, schoolFar}, wall);
  for (int i = 0; i < 5; i++) {
    float z = -200 + i * 250.f;
    s.Box({left - 10, 84, z - 18}, {left + 16, 262, z + 18}, wall);
    for (float k : {84.f, 125.f, 166.f}) s.Box({left + 4, 84, z + k - 2.5f}, {left + 9, 262, z + k + 2.5f}, frame);
    s.Box({left + 4, 208, z}, {left + 9, 213, z + 250}, frame);
    s.Box({left + 3, 84, z}, {left + 10, 90, z + 250}, frame);
    Stuff cloth{.color = Rgb(0xFFF6E4), .grain = Grain::Cloth, .thin = 0.75f};
    curtain(s, {left + 24, 264, z + 14}, {left + 24, 264, z + 74}, 78, cloth, i == 3 ? Vec3{62, 0, 26} : Vec3{10, 0, 4}, 6);
    if (i == 2) curtain(s, {left + 24, 264, z + 186}, {left + 24, 264, z + 236}, 80, cloth, {26, 0, -8}, 5);
  }
  s.Rod({left + 24, 266, -200}, {left + 24, 266, schoolFar}, 1.6f, frame);
  s.Box({left + 14, 80, -200}, {left + 32, 84, schoolFar}, {.color = Rgb(0xD8A06C), .grain = Grain::Wood});
  s.Quad({-1500, 760, -900}, {-1500, 760, 2600}, {-1500, -240, 2600}, {-1500, -240, -900},
    {.glow = 1.7f, .paint = viewOutside(2, Rgb(0x5FA8F0), Rgb(0xDDF3FF), Rgb(0x7CC46A)), .givesShadow = false});
}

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
  for (int i = 0; i < 12; i++)
    clock->Fill(Ellipse({50 + 38 * std::sin(i * Engine::pi / 6), 50 - 38 * std::cos(i * Engine::pi / 6)}, 3, 3), Rgb(0x4A4458));
  clock->Stroke({{50, 50}, {62, 72}}, 6, Rgb(0x4A4458));
  clock->Stroke({{50, 50}, {50, 18}}, 4, Rgb(0x4A4458));
  s.Box({-19, 221, z - 6}, {19, 259, z}, {.color = Rgb(0x9A6A48), .grain = Grain::Wood});
  hang(s, {0, 240, z - 7}, 33, 33, {.paint = clock});
  s.Box({60, 232, z - 16}, {110, 258, z}, {.color = Rgb(0xE8DCC8)});
  const char* words[] = {"時間割", "文化祭", "給食", "合唱部"};
  Color colors[] = {Rgb(0x5FA8E0), Rgb(0xFF8FB0), Rgb(0xFFC05A), Rgb(0x7CC48A)};
  for (int i = 0; i < 4; i++)
    hang(s, {(i < 2 ? -290.f : 240.f) + i % 2 * 56, 160.f + i * 37 % 20, z - 1}, 42, 58, {.paint = poster(i + 7, colors[i], words[i])},
      i * 7 % 5 - 2);
}

void paintClassroom(Canvas& c) {
  Random dice(4);
  Space s({.at = {10, 124, -70}, .turn = -5, .lens = 1010, .middle = {770, 420}});
  constexpr float left = schoolLeft, right = schoolRight, far = schoolFar, high = schoolHigh;
  Stuff wall{.color = Rgb(0xF7EEDF)}, wood{.color = Rgb(0xC98F5C), .grain = Grain::Wood};
  s.Quad(
    {left, 0, far}, {right, 0, far}, {right, 0, -200}, {left, 0, -200}, {.color = Rgb(0xD89A62), .grain = Grain::Planks, .gloss = 0.42f});
  s.Box({left - 40, high, -300}, {right + 40, high + 60, far + 60}, {.color = Rgb(0xFBF6EE)});
  s.Box({left - 40, 0, far}, {right + 40, high, far + 50}, wall);
  s.Box({right, 0, -300}, {right + 50, high, far}, wall);
  s.Box({left, 0, far - 2}, {right, 12, far}, wood);
  s.Box({right - 2, 0, -200}, {right, 12, far}, wood);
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
  s.Quad(
    {right - 5, 196, 676}, {right - 5, 196, 564}, {right - 5, 100, 564}, {right - 5, 100, 676}, {.color = Rgb(0xDCEBF4), .glow = 0.25f});
  for (int row = 0; row < 4; row++)
    for (float x : {-300.f, -200.f, -100.f, 112.f, 212.f, 312.f}) schoolDesk(s, {x, 0, 225 + row * 118.f}, dice);
  bag(s, {-212, 73, 340}, 12, Rgb(0x5A4A78));
  bag(s, {306, 73, 458}, -20, Rgb(0x8A4A50));
  for (int i = 0; i < 3; i++)
    s.Box({196, 73 + i * 2.5f, 330}, {220.f - i, 75.4f + i * 2.5f, 348}, {.color = i == 1 ? Rgb(0xFFB0C8) : Rgb(0x8FC4F0)});
  s.sun = {-1, 0.62f, 0.22f};
  s.sunlight = Rgb(0xFFDDA6);
  s.sunStrength = 4.6f;
  s.Leaves(dice, {left - 260, 372, 330}, {90, 74, 260}, 520, 26, {.color = Rgb(0x8CCB5E), .thin = 0.6f});
  for (int i = 0; i < 4; i++) s.bulbs.push_back({{left + 20, 180, -60 + i * 240.f}, Rgb(0xF6F4FF), 0.8f, 300, {1, -0.1f, 0}});
  s.bulbs.push_back({{-60, 10, 420}, Rgb(0xFFD8A8), 0.5f, 260});
  s.ambient = 0.46f;
  s.above = Rgb(0xCDD0FA);
  s.below = Rgb(0xE4C8C8);
  s.haze = 0.06f;
  s.Draw(c);
  for (int i = 1; i < 4; i++) {
    float z = -200 + i * 250.f;
    for (float k : {26.f, 104.f, 180.f})
      shaft(c, s, {{{left, 258, z + k}, {left, 258, z + k + 50}, {left, 96, z + k + 50}, {left, 96, z + k}}}, Rgb(0xFFEFC0, 0.045f));
  }
  dust(c, dice, {480, 430}, {420, 230}, 70, Rgb(0xFFF3CC));
  develop(c, {60, 120}, Rgb(0xFFE2A8), Rgb(0x6A5CB8));
}

void classroom(Canvas& c, uint64_t) {
  static const Canvas room = [] {
    Canvas::Finer once(1);
    Canvas picture(sceneWidth, sceneHeight);
    paintClassroom(picture);
    return picture;
  }();
  c.Draw(room);
}

void dressingRoom(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  Color wall = Lerp(tint, Rgb(0xFFF6F0), 0.78f);
  c.FillAll(Brush::Down(0, 640, {{0, Tone(wall, 0.2f)}, {1, wall}}));
  for (int i = 0; i < 38; i++) c.Fill(Box(i * 40.f, 0, 20, 640), Tone(wall, 0.5f).WithAlpha(0.6f));
  c.Fill(Box(0, 560, W, 90), Tone(wall, -0.12f));
  // Mirrors framed by bulbs.
  for (int i = 0; i < 3; i++) {
    float x = 90 + i * 455.f;
    auto frame = Box(x, 78, 390, 390, 26);
    c.Fill(Move(frame, {7, 12}), Rgb(0x5B2D6E, 0.18f));
    c.Fill(frame, Rgb(0xFFFDFB));
    c.Outline(frame, 5, Lerp(tint, Rgb(0xC9A06E), 0.5f));
    auto glass = Box(x + 40, 118, 310, 310, 14);
    c.Fill(glass, Brush::Line({x, 100}, {x + 380, 440}, {{0, Rgb(0xE9F5FF)}, {0.5f, Rgb(0xC6D8F0)}, {1, Rgb(0xF6E8F4)}}));
    {
      auto clip = c.Clip(glass);
      c.Fill(quad({x + 70, 440}, {x + 250, 100}, {x + 310, 100}, {x + 130, 440}), Rgb(0xFFFFFF, 0.45f));
      c.Fill(quad({x + 160, 440}, {x + 340, 100}, {x + 356, 100}, {x + 176, 440}), Rgb(0xFFFFFF, 0.45f));
      for (int k = 0; k < 4; k++) c.Glow({x + 70 + k * 80.f, 410}, 60, 70, Turn(tint, k * 70.f).WithAlpha(0.3f));
    }
    for (int k = 0; k < 5; k++) {
      for (Vec2 p : {Vec2{x + 20, 112 + k * 80.f}, {x + 370, 112 + k * 80.f}}) {
        c.Glow(p, 44, 44, Rgb(0xFFE7A6, 0.75f), Blend::Screen);
        c.Fill(Ellipse(p, 12, 12), Brush::Round(p, 12, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xFFEBB0)}}));
      }
    }
  }
  // The counter with bottles, brushes and flowers.
  c.Fill(Box(0, 520, W, 46), Brush::Down(520, 566, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xF0DDD8)}}));
  c.Fill(Box(0, 566, W, 14), Rgb(0xCDB0B4));
  for (int i = 0; i < 44; i++) {
    float x = 40 + i * 33.f + dice.Range(-9.f, 9.f), h = dice.Range(24.f, 72.f), w = dice.Range(14.f, 26.f);
    Color color = Turn(Tone(tint, 0.15f), dice.Range(0.f, 360.f), 0.8f);
    int kind = (int)dice.Range((int64_t)0, (int64_t)4);
    if (kind == 0) {
      c.Fill(Box(x, 534 - h, w, h, 4), color);
      c.Fill(Box(x + w * 0.25f, 524 - h, w * 0.5f, 12, 3), Rgb(0xF3D591));
      c.Fill(Box(x + 3, 538 - h, 4, h - 10, 2), Rgb(0xFFFFFF, 0.6f));
    } else if (kind == 1) {
      c.Fill(Box(x, 516, w + 8, 18, 6), color);
      c.Fill(Box(x, 510, w + 8, 9, 4), Rgb(0xFFFFFF));
    } else if (kind == 2) {
      c.Stroke({{x + 8, 530}, {x + 8, 520 - h}}, 4, Rgb(0x8A5A4A));
      c.Fill(Ellipse({x + 8, 514 - h}, 8, 13), color);
    }
  }
  foliage(c, dice, {735, 470}, 74, 52, Tone(tint, 0.1f), 90);
  c.Fill(Closed({{700, 500, true}, {770, 500, true}, {758, 540}, {712, 540}}), Rgb(0xFFFFFF));
  floorBoards(c, 650, {W / 2, 300}, Rgb(0xD9A98C), Rgb(0xF2D0B6), 14);
  // Dresses waiting on the rail.
  c.Stroke({{1090, 250}, {1480, 250}}, 9, Rgb(0xB9A0A8));
  for (int i = 0; i < 8; i++) {
    float x = 1120 + i * 46.f;
    Color color = Turn(tint, i * 52.f, 0.9f);
    c.Stroke(Curve({{x, 250}, {x + 4, 264}, {x - 16, 286}}), 3.4f, Rgb(0x8F7880));
    auto dress =
      Closed({{x - 17, 286, true}, {x + 17, 286, true}, {x + 13, 380}, {x + 50, 640, true}, {x, 655}, {x - 46, 640, true}, {x - 13, 380}});
    c.Fill(dress, Brush::Line({x - 40, 0}, {x + 46, 0}, {{0, Tone(color, 0.45f)}, {0.5f, color}, {1, Tone(color, -0.2f)}}));
    c.Outline(dress, 2, Tone(color, -0.45f));
    c.Stroke(Curve({{x - 42, 622}, {x, 636}, {x + 46, 622}}), 7, Rgb(0xFFFFFF, 0.85f));
  }
  c.Fill(Ellipse({745, 770}, 420, 62), Tone(tint, 0.35f));
  c.Fill(Ellipse({745, 768}, 386, 51), Tone(tint, 0.6f));
  c.Glow({W / 2, 250}, 900, 520, Rgb(0xFFF2D0, 0.4f), Blend::SoftLight);
}

void studio(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Rgb(0xF3EEF0));
  // A wall of mirrors shows the windows behind us.
  c.Fill(Box(60, 90, W - 120, 470), Brush::Line({0, 90}, {W, 560}, {{0, Rgb(0xDDEEFA)}, {0.5f, Rgb(0xBCD3E8)}, {1, Rgb(0xE6E2F4)}}));
  for (int i = 0; i < 5; i++) {
    float x = 130 + i * 262.f;
    c.Fill(Box(x, 150, 190, 240, 4), Brush::Down(150, 390, {{0, Rgb(0x8FCBF6)}, {1, Rgb(0xF0FBFF)}}));
    c.Outline(Box(x, 150, 190, 240, 4), 7, Rgb(0xFFFFFF, 0.8f));
    c.Stroke({{x + 95, 150}, {x + 95, 390}}, 5, Rgb(0xFFFFFF, 0.8f));
  }
  c.Fill(Box(60, 430, W - 120, 130), Brush::Down(430, 560, {{0, Rgb(0xD8B08C)}, {1, Rgb(0xEBC8A2)}}));
  for (int i = 0; i <= 5; i++) c.Fill(Box(56 + i * (W - 120) / 5, 84, 8, 482), Rgb(0xFFFFFF));
  for (int i = 0; i < 5; i++) {
    float x = 60 + i * (W - 120) / 5;
    c.Fill(quad({x + 30, 560}, {x + 190, 90}, {x + 230, 90}, {x + 70, 560}), Rgb(0xFFFFFF, 0.3f));
  }
  c.Stroke({{40, 400}, {W - 40, 400}}, 12, Rgb(0xB5835E));
  c.Stroke({{40, 397}, {W - 40, 397}}, 4, Rgb(0xE9C29C));
  c.Fill(Box(0, 566, W, 40), Rgb(0xDCD2D4));
  floorBoards(c, 606, {W / 2, 300}, Rgb(0xC98A5C), Rgb(0xEDBE92), 18);
  c.Glow({W / 2, 700}, 620, 100, Rgb(0xFFF3DC, 0.65f), Blend::Screen);
  for (int i = 0; i < 4; i++)
    c.Fill(quad({180 + i * 300.f, 612}, {330 + i * 300.f, 612}, {240 + i * 330.f, H}, {30 + i * 330.f, H}), Rgb(0xFFFFFF, 0.2f));
  // Speaker, bottles, a towel in somebody's colour.
  for (float x : {20.f, W - 130}) {
    c.Fill(Box(x, 440, 110, 210, 10), Brush::Down(440, 650, {{0, Rgb(0x4C4866)}, {1, Rgb(0x2B2842)}}));
    c.Fill(Ellipse({x + 55, 580}, 40, 40), Rgb(0x171430));
    c.Fill(Ellipse({x + 55, 580}, 17, 17), Rgb(0x5C587A));
    c.Fill(Ellipse({x + 55, 488}, 20, 20), Rgb(0x171430));
  }
  c.Fill(Box(1190, 660, 130, 46, 14), tint);
  c.Fill(Box(1190, 676, 130, 8), Rgb(0xFFFFFF, 0.8f));
  for (int i = 0; i < 3; i++) {
    float x = 210 + i * 34.f;
    c.Fill(Box(x, 640, 22, 62, 7), Turn(tint, i * 80.f).WithAlpha(0.85f));
    c.Fill(Box(x + 5, 628, 12, 14, 3), Rgb(0xFFFFFF));
  }
}

void cafe(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, 600, {{0, Rgb(0x8A5A48)}, {1, Rgb(0xB98264)}}));
  for (int r = 0; r < 17; r++) {
    for (int i = -1; i < 26; i++) {
      Color brick = Lerp(Rgb(0xC08A6C), Rgb(0xA9694F), dice.Value());
      c.Fill(Box(i * 62.f + (r % 2 ? 31 : 0), r * 36.f, 58, 32, 4), brick);
    }
  }
  Canvas outside(sceneWidth, sceneHeight);
  daySky(outside, seed + 1, 420);
  Random green(seed + 2);
  for (int i = 0; i < 8; i++) foliage(outside, green, {420 + i * 100.f, 430}, 90, 70, Rgb(0x7FC46A), 110);
  outside.Blur(6);
  auto window = Box(430, 70, 640, 420, 22);
  {
    auto clip = c.Clip(window);
    c.Draw(outside, {});
  }
  c.Outline(window, 22, Rgb(0x5C382C));
  c.Outline(window, 8, Rgb(0x8F6048));
  c.Stroke({{750, 70}, {750, 490}}, 12, Rgb(0x5C382C));
  c.Text("café", {590, 400}, 46, Rgb(0xFFFFFF, 0.95f));
  c.Text("まんまる", {590, 452}, 46, Rgb(0xFFFFFF, 0.95f));
  for (int side : {0, 1}) {
    float x = side ? 1130 : 60;
    for (int r = 0; r < 3; r++) {
      c.Fill(Box(x, 180 + r * 116.f, 300, 14, 3), Rgb(0x5C382C));
      for (int i = 0; i < 9; i++) {
        float px = x + 12 + i * 32.f, h = dice.Range(30.f, 66.f);
        Color color = Turn(tint, dice.Range(0.f, 360.f), 0.75f);
        if (i % 4 == 3) foliage(c, dice, {px + 12, 160 + r * 116.f}, 20, 20, Rgb(0x6DB05A), 40);
        else c.Fill(Box(px, 180 + r * 116.f - h, 24, h, r == 1 ? 10.f : 3.f), color);
      }
    }
  }
  for (float x : {250.f, 1250.f}) {
    c.Stroke({{x, 0}, {x, 96}}, 4, Rgb(0x2E1C1A));
    c.Glow({x, 150}, 300, 260, Rgb(0xFFD88A, 0.5f), Blend::Screen);
    c.Fill(Closed({{x - 16, 92, true}, {x + 16, 92, true}, {x + 56, 142, true}, {x - 56, 142, true}}), tint);
    c.Fill(Ellipse({x, 144}, 24, 15), Rgb(0xFFF8DC));
  }
  c.Fill(Box(0, 600, W, H - 600), Brush::Down(600, H, {{0, Rgb(0x6A4336)}, {1, Rgb(0x4A2C26)}}));
  c.Fill(Closed({{60, 700, true}, {W - 60, 700, true}, {W + 60, H + 30, true}, {-60, H + 30, true}}),
    Brush::Down(700, H, {{0, Rgb(0xF2C896)}, {1, Rgb(0xCF9560)}}));
  for (int i = 0; i < 3; i++) {
    float x = 260 + i * 470.f;
    c.Fill(Ellipse({x, 770}, 88, 22), Rgb(0xFFFFFF));
    c.Fill(Ellipse({x, 766}, 60, 14), Rgb(0xE9DCD6));
    c.Fill(Closed({{x - 40, 702, true}, {x + 40, 702, true}, {x + 28, 764}, {x - 28, 764}}), i % 2 ? Rgb(0xFFFFFF) : Tone(tint, 0.45f));
    c.Fill(Ellipse({x, 702}, 40, 10), Rgb(0x7A4630));
    c.Outline(Ellipse({x + 48, 728}, 14, 16), 7, i % 2 ? Rgb(0xFFFFFF) : Tone(tint, 0.45f));
  }
}

void dream(Canvas& c, Color tint, uint64_t seed) {
  Random dice(seed);
  Color second = Turn(tint, 60), third = Turn(tint, -60);
  c.FillAll(Brush::Line({0, 0}, {W, H},
    {{0, Lerp(second, Rgb(0xFFFFFF), 0.45f)}, {0.5f, Lerp(tint, Rgb(0xFFFFFF), 0.5f)}, {1, Lerp(third, Rgb(0xFFFFFF), 0.45f)}}));
  for (int i = 0; i < 24; i++) {
    float a = i * 15.f;
    if (i % 2) Beam(c, {W / 2, H / 2}, a, 1100, 7.5f, Rgb(0xFFFFFF, 0.34f));
  }
  c.Glow({W / 2, H * 0.46f}, 560, 480, Rgb(0xFFFFFF, 0.8f), Blend::Screen);
  for (int i = 0; i < 8; i++)
    Cloud(c, dice, {dice.Range(0.f, W), H - 10 - (i % 3) * 50.f}, dice.Range(300.f, 620.f), Rgb(0xFFFFFF), Lerp(tint, Rgb(0xFFFFFF), 0.6f));
  for (int i = 0; i < 60; i++) {
    Vec2 p{dice.Range(0.f, W), dice.Range(0.f, H)};
    float s = dice.Range(7.f, 26.f);
    Color color = Lerp(Rgb(0xFFFFFF), i % 3 == 0 ? tint : i % 3 == 1 ? second : third, 0.3f).WithAlpha(0.85f);
    c.Fill(i % 4 == 0 ? Heart(p, s, dice.Range(-25.f, 25.f)) : Star(p, s, s * 0.48f, 5, dice.Range(0.f, 72.f)), color);
  }
  Sparkles(c, seed + 4, 60, 11, Rgb(0xFFFFFF));
}

// At the top of the lighthouse: windows all round, and nothing that rings.
void lampRoom(Canvas& c, uint64_t seed) {
  Random dice(seed);
  c.FillAll(Brush::Down(0, 640, {{0, Rgb(0x4A3B4E)}, {1, Rgb(0x8A6A5E)}}));
  auto panes = Box(70, 90, W - 140, 380, 26);
  {
    auto clip = c.Clip(panes);
    c.Fill(panes, Brush::Down(90, 470, {{0, Rgb(0x0F1540)}, {0.7f, Rgb(0x2C3878)}, {1, Rgb(0x5C68A8)}}));
    Stars(c, dice, 120, 330);
    c.Fill(Box(0, 372, W, 110), Brush::Down(372, 470, {{0, Rgb(0x38488E)}, {1, Rgb(0x141B48)}}));
    waves(c, dice, 372, 476, Rgb(0xB4C6FF), 0.4f);
    for (int i = 0; i < 6; i++)
      c.Fill(quad({120 + i * 240.f, 470}, {230 + i * 240.f, 90}, {262 + i * 240.f, 90}, {152 + i * 240.f, 470}), Rgb(0xFFFFFF, 0.06f));
  }
  for (int i = 0; i <= 6; i++) {
    float x = 70 + i * (W - 140) / 6;
    c.Fill(Box(x - 9, 84, 18, 392), Brush::Line({x - 9, 0}, {x + 9, 0}, {{0, Rgb(0xC99A70)}, {1, Rgb(0x6E4A3C)}}));
  }
  for (float y : {80.f, 466.f}) c.Fill(Box(56, y, W - 112, 18, 5), Brush::Down(y, y + 18, {{0, Rgb(0xD8AA7E)}, {1, Rgb(0x7A5342)}}));
  for (int row = 0; row < 3; row++)
    for (int i = -1; i < 14; i++) c.Outline(Box(i * 116.f + (row % 2) * 58, 488 + row * 44.f, 112, 40, 8), 2, Rgb(0x5A4148, 0.5f));
  floorBoards(c, 620, {W / 2, 330}, Rgb(0x8A5A44), Rgb(0xB98560), 15);
  // A big clock whose pendulum hangs still behind its glass.
  c.Fill(Box(96, 250, 128, 400, 14), Brush::Line({96, 0}, {224, 0}, {{0, Rgb(0xA56E48)}, {1, Rgb(0x5E3A30)}}));
  c.Fill(Ellipse({160, 326}, 50, 50), Rgb(0xFFF6DC));
  c.Outline(Ellipse({160, 326}, 50, 50), 6, Rgb(0xD8A85A));
  for (int i = 0; i < 12; i++) {
    float a = i * Engine::pi / 6;
    c.Fill(Ellipse({160 + 40 * std::sin(a), 326 - 40 * std::cos(a)}, 2.6f, 2.6f), Rgb(0x5A3A34));
  }
  c.Stroke({{160, 326}, {138, 312}}, 5, Rgb(0x4A2E2E));
  c.Stroke({{160, 326}, {160, 290}}, 3.4f, Rgb(0x4A2E2E));
  c.Fill(Box(122, 400, 76, 214, 8), Rgb(0x2E2030));
  c.Stroke({{160, 402}, {160, 560}}, 4, Rgb(0xD8A85A));
  c.Fill(Ellipse({160, 570}, 18, 18), Rgb(0xF2C878));
  // The lens, asleep, with the room's warmth in its rings.
  Vec2 lens{1290, 380};
  c.Fill(Box(lens.x - 74, 560, 148, 110, 12), Brush::Line({lens.x - 74, 0}, {lens.x + 74, 0}, {{0, Rgb(0x7C8494)}, {1, Rgb(0x3C4258)}}));
  c.Glow(lens, 250, 290, Rgb(0xFFDFA0, 0.5f), Blend::Screen);
  c.Fill(
    Ellipse(lens, 104, 190), Brush::Round(lens, 190, {{0, Rgb(0xFFF9DE, 0.95f)}, {0.4f, Rgb(0xFFE2A4, 0.8f)}, {1, Rgb(0x8FC0D8, 0.75f)}}));
  for (int i = 1; i < 9; i++) c.Outline(Ellipse(lens, 104 * i / 9.f, 190 * i / 9.f), 3, Rgb(0xFFFFFF, 0.6f));
  for (float x : {-104.f, 104.f}) c.Stroke({{lens.x + x, 210}, {lens.x + x, 566}}, 9, Rgb(0xC69A58));
  for (float y : {196.f, 560.f}) c.Fill(Box(lens.x - 116, y, 232, 16, 6), Rgb(0xD8AE68));
  // The stove with its silent kettle, and the lamp that stands for a door bell.
  c.Fill(Box(980, 556, 118, 112, 12), Brush::Down(556, 668, {{0, Rgb(0x5A6070)}, {1, Rgb(0x2C3040)}}));
  c.Fill(Box(1000, 590, 78, 46, 8), Brush::Down(590, 636, {{0, Rgb(0xFFC060)}, {1, Rgb(0xF06A3A)}}));
  c.Glow({1039, 614}, 130, 110, Rgb(0xFF9A4A, 0.5f), Blend::Screen);
  c.Fill(Closed({{1006, 556, true}, {1002, 524}, {1039, 508}, {1076, 524}, {1072, 556, true}}), Rgb(0xB8C4D2));
  c.Stroke(Curve({{1010, 520}, {1039, 484}, {1068, 520}}), 5, Rgb(0x7C8698));
  for (int i = 0; i < 3; i++)
    c.Stroke(Curve({{1090 + i * 9.f, 520}, {1098 + i * 9.f, 490}, {1090 + i * 10.f, 458}}), 6, Rgb(0xFFFFFF, 0.16f));
  c.Stroke({{700, 0}, {700, 48}}, 3, Rgb(0x2E2030));
  c.Glow({700, 62}, 150, 120, Rgb(0xFFE0A0, 0.75f), Blend::Screen);
  c.Fill(Ellipse({700, 62}, 12, 15), Rgb(0xFFF8DC));
  c.Glow({W / 2, 700}, 700, 140, Rgb(0xFFD8A0, 0.4f), Blend::SoftLight);
}

}
