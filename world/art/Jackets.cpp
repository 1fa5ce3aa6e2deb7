#include "Jackets.h"

#include <algorithm>
#include <fstream>

#include "Lettering.h"
#include "Moments.h"
#include "engine/core/Random.h"
#include "world/form/Person.h"
#include "world/stage/Sets.h"

namespace World::Art {

namespace {

constexpr float S = jacketSize;

Canvas place(Place where, Color tint, float left, float blur) {
  auto cut = PaintPlace(where, tint).Cut((int)left, 0, sceneHeight, sceneHeight).Scaled(jacketSize, jacketSize);
  if (blur > 0) cut.Blur(blur);
  return cut;
}

// The stage on which the song is danced, from `left` on.
Canvas onStage(int song, int left, float blur) {
  auto cut = Stage::PaintSet(song).Cut(left, 0, Stage::setHeight, Stage::setHeight).Scaled(jacketSize, jacketSize);
  cut.Blur(blur);
  return cut;
}

struct Shining {
  Light light = Lamp(Rgb(0xFFFFFF), Rgb(0xC8B4F0));
  Vec2 from{-0.6f, -0.7f};
};

Canvas person(const Shining& light, const Idol& idol, const Pose& pose, const Framing& framing) {
  auto her = Framed(idol, pose, framing);
  Form::Lamp lamp{.from = {light.from.x, light.from.y, 0.6f},
    .air = light.light.air,
    .shade = Lerp(Rgb(0xD2C2EC), light.light.shade, 0.5f),
    .rim = light.light.rim,
    .back = light.light.back.WithAlpha(0.6f)};
  return Form::Render(her.All(), CameraOf(framing, her), lamp, jacketSize, jacketSize);
}

LetterStyle style(Color top, Color bottom, Color edge, Color outer = Rgb(0xFFFFFF, 0)) {
  LetterStyle s;
  s.top = top;
  s.bottom = bottom;
  s.edge = edge;
  s.outer = outer;
  return s;
}

void haloed(Canvas& c, const Canvas& figure, Color color, float blur, float alpha) {
  auto halo = figure.Silhouette(color);
  halo.Blur(blur);
  c.Draw(halo, {}, 1, alpha);
  c.Draw(figure);
}

// A sleeve of few colours: all lanes of the track run to the sun, and she comes out of it.
void startingLine(Canvas& c, const Cast& cast, const std::string& title) {
  Vec2 sun{356, 170};
  c.FillAll(Brush::Down(0, 200, {{0, Rgb(0x36C2CE)}, {1, Rgb(0xBFF2E4)}}));
  for (int i = 0; i < 20; i += 2) Beam(c, sun, i * 18.f + 6, 620, 9, Rgb(0xFFFFFF, 0.4f));
  c.Fill(Ellipse(sun, 132, 132), Rgb(0xFFFFFF));
  c.Fill(Ellipse(sun, 118, 118), Brush::Down(sun.y - 118, sun.y + 20, {{0, Rgb(0xFFE05C)}, {1, Rgb(0xFF8A3C)}}));
  c.Fill(Box(0, sun.y, S, S), Rgb(0xFFD23C));
  c.Fill({sun, {-420, S}, {S + 260, S}}, Brush::Down(sun.y, S, {{0, Rgb(0xFF7A4C)}, {1, Rgb(0xE8402C)}}));
  for (int i = 0; i <= 7; i++) {
    float x = -420 + static_cast<float>(i) * 170;
    c.Fill({sun, {x - 9, S}, {x + 9, S}}, Rgb(0xFFFFFF));
  }
  auto girl =
    person({Lamp(Rgb(0xFFFFF0), Rgb(0xFF9A7A)), {0.6f, -0.8f}}, cast.Get(1), {.head = {.mood = Mood::Laugh}, .stance = Stance::Run},
      {.face = {262, 190},
        .size = 1.32f,
        .camera = {14, -14, 520},
        .lean = 14,
        .head = {24, 0, 12},
        .arms = ". Eager:400,350,120",
        .wind = {-30, 8}});
  c.Draw(girl.Silhouette(Rgb(0x7A1C2C)), {14, 12}, 1, 0.3f);
  auto rim = girl.Silhouette(Rgb(0xFFFFFF));
  for (int i = 0; i < 12; i++) c.Draw(rim, Vec2{std::cos(i * Engine::pi / 6), std::sin(i * Engine::pi / 6)} * 5.f);
  c.Draw(girl);
  auto s = style(Rgb(0xFFFFFF), Rgb(0xFFF0A8), Rgb(0xC8281E), Rgb(0xFFFFFF));
  s.slant = 0.2f;
  auto placed = c.Place({0, 34}, 1, -7);
  auto half = title.find("ン・");
  if (half == std::string::npos) {
    PaintWord(c, title, {S / 2, 470}, 66, s, S * 0.9f);
  } else {
    PaintWord(c, title.substr(0, half + 3), {178, 412}, 64, s, 370);
    PaintWord(c, title.substr(half + 6), {310, 496}, 88, s, 340);
  }
}

void midnight(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(place(Place::NightStreet, Rgb(0xC46BFF), 320, 3));
  c.FillAll(Rgb(0x3A0F78, 0.32f));
  auto girl = person({Lamp(Rgb(0xFF8AE0), Rgb(0x4A2FC8)), {-0.8f, -0.5f}}, cast.Get(6),
    {.head = {.mood = Mood::Wink}, .stance = Stance::Peace, .outfit = Outfit::Casual},
    {.face = {290, 214}, .size = 1.6f, .camera = {-26, 10, 800}, .lean = -8, .head = {-22, 4, -10}, .arms = ". Peace:440,300,80"});
  haloed(c, girl, Rgb(0xFF6FE0), 14, 0.9f);
  // The title as a neon sign.
  auto neon = [&](const std::string& text, Vec2 at, float size, Color color) {
    auto letters = Canvas::Letters(text, size, bold);
    float width = Canvas::TextWidth(text, size, bold);
    for (auto& letter : letters) {
      for (auto& line : letter) line = Move(line, at - Vec2{width / 2, 0});
      for (float w : {22.f, 13.f, 7.f}) c.Outline(letter, w, color.WithAlpha(0.28f));
      c.Outline(letter, 3, Tone(color, 0.75f));
    }
  };
  c.Fill(Box(0, 372, S, 140), Brush::Down(372, 470, {{0, Rgb(0x1C0B46, 0)}, {1, Rgb(0x1C0B46, 0.85f)}}));
  auto cut = title.find("ミ");
  neon(cut == std::string::npos ? title : title.substr(0, cut), {150, 420}, 50, Rgb(0x59E0FF));
  if (cut != std::string::npos) neon(title.substr(cut), {290, 484}, 58, Rgb(0xFF5CB8));
}

void oneStar(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(onStage(3, 250, 2));
  c.FillAll(Brush::Down(0, S, {{0, Rgb(0x0E1C5C, 0.55f)}, {1, Rgb(0x24509C, 0.1f)}}));
  auto girl = person({Lamp(Rgb(0xFFF6C8), Rgb(0x3A4FA8)), {0.8f, -0.6f}}, cast.Get(9),
    {.head = {.mood = Mood::Calm}, .stance = Stance::Heart, .dress = 1},
    {.face = {210, 290},
      .size = 1.35f,
      .camera = {44, -4, 1000},
      .lean = -4,
      .head = {26, -8, 2},
      .gaze = {0.5f, -0.5f},
      .wind = {-30, 6}});
  haloed(c, girl, Rgb(0xBFD0FF), 16, 0.6f);
  Vec2 star{392, 158};
  c.Glow(star, 190, 190, Rgb(0xFFF0B0, 0.75f), Blend::Screen);
  Twinkle(c, star, 120, Rgb(0xFFFBE0));
  c.Fill(Star(star, 22, 10, 5, 10), Rgb(0xFFFFFF));
  float y = 96;
  for (size_t i = 0; i < title.size(); i += 3, y += 52) c.Text(title.substr(i, 3), {54, y}, 44, Rgb(0xFFFFFF), plain);
  c.Stroke({{88, 52}, {88, y - 34}}, 1.5f, Rgb(0xFFFFFF, 0.6f));
}

void backlight(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(onStage(4, 482, 2));
  c.FillAll(Brush::Round({300, 222}, 420, {{0, Rgb(0xFFF4D0)}, {0.34f, Rgb(0xFFC070)}, {0.7f, Rgb(0xF4683C)}, {1, Rgb(0xB42C3C)}}),
    Blend::Multiply);
  for (int i = 0; i < 30; i++) {
    float a = i * 12.f * Engine::pi / 180, b = a + 0.08f;
    Vec2 sun{300, 222};
    c.Fill({sun, sun + Vec2{std::cos(a), std::sin(a)} * 700.f, sun + Vec2{std::cos(b), std::sin(b)} * 700.f}, Rgb(0xFFF0A0, 0.16f),
      Blend::Screen);
  }
  auto girl =
    person({Lamp(Rgb(0xFFF0B0), Rgb(0x3A0F2A)), {-0.3f, -0.95f}}, cast.Get(7), {.head = {.mood = Mood::Angry}, .stance = Stance::Run},
      {.face = {280, 226},
        .size = 1.3f,
        .camera = {16, -20, 480},
        .lean = 12,
        .head = {26, 0, 10},
        .arms = ". Eager:410,350,110",
        .wind = {-30, 0}});
  girl.FillAll(Brush::Down(270, 420, {{0, Rgb(0x5A1430, 0.1f)}, {1, Rgb(0x3A0F2A, 0.8f)}}), Blend::Inside);
  haloed(c, girl, Rgb(0xFFE08A), 10, 1);
  Engine::Random dice(4);
  for (int i = 0; i < 26; i++) {
    float y = dice.Range(0.f, S), x = dice.Range(-60.f, S);
    c.Ink({{x, y}, {x + dice.Range(60.f, 190.f), y - 14}}, dice.Range(2.f, 7.f), Rgb(0x5A1430, 0.5f), 0, 0);
  }
  auto s = style(Rgb(0xFFFFFF), Rgb(0xFFE9A0), Rgb(0x3A0F2A));
  s.slant = 0.25f;
  PaintWord(c, title, {S / 2 - 6, 474}, 86, s, S * 0.88f);
}

void neonSignal(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(onStage(5, 515, 1));
  auto girl = person({}, cast.Get(5), {.head = {.mood = Mood::Sing}, .stance = Stance::Sing, .dress = 2},
    {.face = {256, 210}, .size = 1.6f, .camera = {-20, 6, 800}, .lean = -8, .head = {-24, 0, -8}});
  // Its colours slip apart, as on a screen that loses the signal.
  c.Draw(girl.Silhouette(Rgb(0x2CF0FF)), {-9, 2}, 1, 0.85f, Blend::Screen);
  c.Draw(girl.Silhouette(Rgb(0xFF2C9C)), {9, -2}, 1, 0.85f, Blend::Screen);
  c.Draw(girl);
  Engine::Random dice(7);
  for (int i = 0; i < 9; i++) {
    int y = (int)dice.Range(40.f, 400.f), h = (int)dice.Range(4.f, 18.f);
    auto strip = c.Cut(0, y, jacketSize, h);
    c.Draw(strip, {dice.Range(-26.f, 26.f), (float)y});
  }
  for (int y = 0; y < S; y += 4) c.Fill(Box(0, (float)y, S, 1.4f), Rgb(0x000020, 0.2f));
  auto s = style(Rgb(0xFFFFFF), Rgb(0x8AF4FF), Rgb(0xFF2C9C, 0.95f));
  s.edgeWidth = 0.05f;
  PaintWord(c, title, {S / 2 + 4, 476}, 62, s, S * 0.9f);
}

void cog(Canvas& c, Vec2 at, float size, int teeth, float degrees, Color color) {
  Points line;
  for (int i = 0; i < teeth * 4; i++) {
    float a = 2 * Engine::pi * i / (teeth * 4), r = i % 4 < 2 ? size : size * 0.84f;
    line.push_back({std::cos(a) * r, std::sin(a) * r});
  }
  auto area = Move(line, at, 1, degrees);
  c.Fill(Move(area, {4, 7}), Rgb(0x3A1C10, 0.35f));
  c.Fill(area, Brush::Line(at - Vec2{size, size}, at + Vec2{size, size}, {{0, Tone(color, 0.5f)}, {0.5f, color}, {1, Tone(color, -0.3f)}}));
  c.Outline(area, 2, Tone(color, -0.6f));
  c.Outline(Ellipse(at, size * 0.6f, size * 0.6f), size * 0.07f, Tone(color, -0.3f));
  c.Fill(Ellipse(at, size * 0.16f, size * 0.16f), Tone(color, -0.55f));
}

void clockwork(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(onStage(6, 296, 1.5f));
  Color brass = Rgb(0xE0AC4A), copper = Rgb(0xD07F4C);
  cog(c, {470, 60}, 96, 14, 5, brass);
  cog(c, {492, 236}, 66, 10, 12, copper);
  auto girl = person({Lamp(Rgb(0xFFFBE4), Rgb(0xC07A4A)), {-0.7f, -0.7f}}, cast.Get(11),
    {.head = {.mood = Mood::Smile}, .stance = Stance::Heart, .dress = 1},
    {.face = {240, 214}, .size = 1.35f, .camera = {14, 16, 700}, .lean = -10, .head = {22, 2, -10}, .arms = "Cheeks Heart"});
  haloed(c, girl, Rgb(0xFFF6DC), 13, 1);
  auto band = Ribbon(Curve({{-10, 448}, {130, 430}, {256, 426}, {382, 430}, {522, 448}}), [](float) { return 42.f; });
  c.Fill(Move(band, {0, 6}), Rgb(0x3A1C10, 0.35f));
  c.Fill(band, Brush::Down(385, 490, {{0, Rgb(0x9C3F4C)}, {1, Rgb(0x6F2438)}}));
  c.Outline(band, 3, brass);
  auto s = style(Rgb(0xFFF8E0), Rgb(0xF4D48A), Rgb(0x5A1C2C));
  s.arc = 0.32f;
  s.edgeWidth = 0.05f;
  PaintWord(c, title, {S / 2, 456}, 56, s, S * 0.84f);
}

void blueberry(Canvas& c, const Cast& cast, const std::string& title) {
  c.FillAll(Rgb(0x2C2466));
  // Cut paper in the manner of an old record sleeve.
  c.Fill(Ellipse({S * 0.62f, 210}, 250, 250), Rgb(0x5A4AB8));
  c.Fill(Ellipse({S * 0.62f, 210}, 190, 190), Rgb(0x8F7AE8));
  c.Fill(Ellipse({S * 0.62f, 210}, 128, 128), Rgb(0xFFD98A));
  for (int i = 0; i < 6; i++)
    c.Fill({{0, i * 90.f}, {130, i * 90.f - 46}, {130, i * 90.f - 8}, {0, i * 90.f + 38}}, i % 2 ? Rgb(0xFF7F9A) : Rgb(0x4FC3D8));
  auto girl = person({}, cast.Get(10), {.head = {.mood = Mood::Laugh}, .stance = Stance::Proud, .dress = 2},
    {.face = {318, 214}, .size = 1.35f, .camera = {-18, -10, 700}, .lean = 10, .head = {-24, 0, 10}});
  haloed(c, girl, Rgb(0x1A1448), 2, 1);
  for (auto [x, y, r] :
    {std::tuple{70.f, 400.f, 44.f}, {142.f, 440.f, 52.f}, {34.f, 466.f, 50.f}, {470.f, 60.f, 30.f}, {432.f, 30.f, 24.f}}) {
    c.Fill(Ellipse({x, y}, r, r),
      Brush::Round({x - r * 0.3f, y - r * 0.4f}, r * 1.5f, {{0, Rgb(0x8FA0FF)}, {0.5f, Rgb(0x4C4FC0)}, {1, Rgb(0x28206A)}}));
    c.Fill(Star({x + r * 0.1f, y - r * 0.2f}, r * 0.36f, r * 0.2f, 5, 20), Rgb(0x221A5A));
  }
  auto s = style(Rgb(0xFFF6DC), Rgb(0xFFD98A), Rgb(0x1A1448));
  s.bounce = 1;
  auto dot = title.find("・");
  PaintWord(c, title.substr(0, dot), {S * 0.56f, 428}, 62, s, 380);
  if (dot != std::string::npos) PaintWord(c, title.substr(dot + 3), {S * 0.7f, 492}, 62, s, 260);
}

void lemonade(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(place(Place::Seaside, {}, 420, 1));
  c.FillAll(Brush::Down(0, S, {{0, Rgb(0x7FF0F0, 0.1f)}, {1, Rgb(0x3CD6E0, 0.5f)}}));
  auto girl = person({Lamp(Rgb(0xFFFFFF), Rgb(0x3CBCE0)), {-0.6f, -0.8f}}, cast.Get(2),
    {.head = {.mood = Mood::Laugh}, .stance = Stance::Hold, .prop = Glyph::Drink},
    {.face = {236, 206},
      .size = 1.4f,
      .camera = {12, 8, 560},
      .lean = -12,
      .head = {20, 0, -10},
      .arms = ". Hold:420,300,150",
      .wind = {-30, 0}});
  haloed(c, girl, Rgb(0xFFFFFF), 8, 0.9f);
  Engine::Random dice(5);
  for (int i = 0; i < 60; i++) {
    Vec2 p{dice.Range(0.f, S), dice.Range(0.f, S)};
    float r = 4 + 26 * std::pow(dice.Value(), 3.f);
    if ((p - Vec2{270, 220}).Length() < 110) continue;
    c.Fill(Ellipse(p, r, r), Rgb(0xE8FFFF, 0.3f));
    c.Outline(Ellipse(p, r, r), 2, Rgb(0xFFFFFF, 0.9f));
    c.Fill(Ellipse(p - Vec2{r * 0.35f, r * 0.4f}, r * 0.22f, r * 0.16f, -30), Rgb(0xFFFFFF));
  }
  auto s = style(Rgb(0xFFFFFF), Rgb(0xB8FFF6), Rgb(0x128FB8), Rgb(0xFFFFFF));
  s.bounce = 0.8f;
  s.slant = 0.12f;
  auto cut = title.find("色");
  if (cut == std::string::npos) {
    PaintWord(c, title, {S / 2, 474}, 70, s, S * 0.88f);
  } else {
    PaintWord(c, title.substr(0, cut + 3), {180, 414}, 64, s, 300);
    PaintWord(c, title.substr(cut + 3), {318, 488}, 78, s, 340);
  }
}

// The last cup before closing.
void lastOrder(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(place(Place::Cafe, Rgb(0xC8763C), 300, 3));
  c.FillAll(Brush::Down(0, S, {{0, Rgb(0x5A2A14, 0.25f)}, {1, Rgb(0x3A140C, 0.75f)}}));
  Engine::Random dice(9);
  for (int i = 0; i < 26; i++) {                // the town's lights, out of focus
    float r = dice.Range(10.f, 34.f);
    c.Fill(Ellipse({dice.Range(0.f, S), dice.Range(0.f, 250.f)}, r, r), Lerp(Rgb(0xFFC46A), Rgb(0xFF7F6A), dice.Value()).WithAlpha(0.22f));
  }
  auto girl = person({Lamp(Rgb(0xFFE0A8), Rgb(0x7A3A2C)), {-0.8f, -0.5f}}, cast.Get(12),
    {.head = {.mood = Mood::Calm}, .stance = Stance::Hold, .outfit = Outfit::Casual, .prop = Glyph::Drink},
    {.face = {286, 222}, .size = 1.45f, .camera = {-22, 14, 800}, .lean = 6, .head = {-22, 6, 8}, .arms = "Cheeks Hold:400,390,80"});
  haloed(c, girl, Rgb(0xFFCF8A), 12, 0.8f);
  // A ring that a cup has left on the sleeve.
  for (float r : {118.f, 112.f, 104.f}) c.Outline(Ellipse({92, 402}, r, r * 0.96f), 5, Rgb(0x7A3A1C, 0.4f));
  c.Fill(Box(0, 392, S, 120), Brush::Down(392, 470, {{0, Rgb(0x2A0F0A, 0)}, {1, Rgb(0x2A0F0A, 0.8f)}}));
  auto s = style(Rgb(0xFFF8E8), Rgb(0xFFCF8A), Rgb(0x5A2414));
  s.edgeWidth = 0.05f;
  auto cut = title.find("ラスト");
  PaintWord(c, title.substr(0, cut), {136, 424}, 46, s, 220);
  if (cut != std::string::npos) PaintWord(c, title.substr(cut), {300, 488}, 60, s, 390);
}

// A postcard, held against the sky that it was written under.
void postcard(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(place(Place::Sky, {}, 120, 0));
  auto card = Move(Box(-212, -146, 424, 292, 10), {262, 232}, 1, -7);
  c.Fill(Move(card, {6, 12}), Rgb(0x1A3A6A, 0.3f));
  c.Fill(card, Rgb(0xFFFDF4));
  {
    auto clip = c.Clip(card);
    auto place = c.Place({262, 232}, 1, -7);
    c.Stroke({{18, -120}, {18, 120}}, 2, Rgb(0xB8A88A));
    for (int i = 0; i < 4; i++) c.Stroke({{48, -14 + i * 34.f}, {186, -14 + i * 34.f}}, 2, Rgb(0xD8C8A8));
    c.Fill(Box(126, -126, 62, 74), Rgb(0xFF9440));
    c.Fill(Star({157, -89}, 22, 10, 5), Rgb(0xFFF4C8));
    for (float r : {30.f, 22.f}) c.Outline(Ellipse({112, -84}, r, r), 2.5f, Rgb(0x5A6A9A, 0.7f));
  }
  auto girl = person({Lamp(Rgb(0xFFFFF0), Rgb(0x6FA8E8)), {0.6f, -0.8f}}, cast.Get(1),
    {.head = {.mood = Mood::Laugh}, .stance = Stance::Wave, .outfit = Outfit::Casual},
    {.face = {196, 230}, .size = 1.2f, .camera = {10, 10, 700}, .lean = 8, .head = {22, 0, 8}, .wind = {-16, 4}});
  haloed(c, girl, Rgb(0xFFFFFF), 6, 1);
  auto s = style(Rgb(0xFFFFFF), Rgb(0xE4F6FF), Rgb(0x2F7FD8), Rgb(0xFFFFFF));
  s.bounce = 0.5f;
  PaintWord(c, title, {S / 2, 474}, 68, s, S * 0.88f);
}

// Stairs into the night, and somebody who takes two at a time.
void fallingStar(Canvas& c, const Cast& cast, const std::string& title) {
  c.Draw(onStage(11, 850, 1.5f));
  auto girl = person({Lamp(Rgb(0xF4F8FF), Rgb(0x2A3F9C)), {0.8f, -0.6f}}, cast.Get(5),
    {.head = {.mood = Mood::Smile}, .stance = Stance::Point, .dress = 1},
    {.face = {230, 216},
      .size = 1.25f,
      .camera = {24, -10, 600},
      .lean = -8,
      .head = {30, -10, -2},
      .arms = "Clasp Clasp",
      .wind = {-34, 6}});
  haloed(c, girl, Rgb(0x9FC4FF), 13, 0.9f);
  auto s = style(Rgb(0xFFFFFF), Rgb(0xBFE0FF), Rgb(0x0F1C5A));
  s.slant = 0.2f;
  PaintWord(c, title, {S / 2, 474}, 66, s, S * 0.88f);
}

// Short, short, long: whoever stands in the beam sings.
void lighthouse(Canvas& c, const Cast& cast, const std::string& title) {
  constexpr float horizon = 322;
  Vec2 lamp{424, 92};
  c.FillAll(Brush::Down(0, horizon, {{0, Rgb(0x141C5C)}, {0.55f, Rgb(0x5A3C9C)}, {1, Rgb(0xFF9AA8)}}));
  Engine::Random dice(12);
  for (int i = 0; i < 50; i++) {
    float r = dice.Range(0.8f, 2.2f);
    c.Fill(Ellipse({dice.Range(0.f, S), dice.Range(0.f, 200.f)}, r, r, 10), Rgb(0xFFFFFF, dice.Range(0.3f, 0.9f)));
  }
  c.Fill(Box(0, horizon, S, S - horizon), Brush::Down(horizon, S, {{0, Rgb(0xC86AA8)}, {0.3f, Rgb(0x3C3C9C)}, {1, Rgb(0x10164A)}}));
  for (int i = 0; i < 26; i++) {
    float y = horizon + 4 + static_cast<float>(i * i) * 0.28f, x = dice.Range(-40.f, S - 60);
    c.Ink({{x, y}, {x + dice.Range(50.f, 170.f), y}}, 1.5f + static_cast<float>(i) * 0.12f, Rgb(0xFFD8C0, 0.5f), 0, 0);
  }
  c.Fill({lamp, {-30, -40}, {-30, 420}}, Brush::Line(lamp, {0, 200}, {{0, Rgb(0xFFF6D0)}, {1, Rgb(0xFFC070, 0.8f)}}), Blend::Screen);
  c.Fill({{lamp.x - 25, 120}, {lamp.x + 25, 120}, {lamp.x + 45, 384}, {lamp.x - 45, 384}},
    Brush::Line({lamp.x - 50, 0}, {lamp.x + 50, 0}, {{0, Rgb(0xFFFFFF)}, {0.45f, Rgb(0xF4ECFF)}, {1, Rgb(0xA89CD4)}}));
  for (float y : {176.f, 250.f, 324.f}) c.Fill(Box(lamp.x - 5, y, 10, 18, 5), Rgb(0x3C3478));
  c.Fill(Box(lamp.x - 33, 112, 66, 11, 4), Rgb(0x2A2458));
  c.Fill(Box(lamp.x - 19, 72, 38, 42, 5), Rgb(0xFFF6C0));
  c.Fill({{lamp.x - 25, 74}, {lamp.x + 25, 74}, {lamp.x, 42}}, Rgb(0x4C4C98));
  c.Glow(lamp, 120, 120, Rgb(0xFFF6D0, 0.95f), Blend::Screen);
  c.Fill(Ellipse({lamp.x, 402}, 120, 30), Rgb(0x1C1A48));
  struct Singer {
    int idol;
    Vec2 at;
    float scale;
    Stance stance;
  };
  for (auto& one :
    {Singer{8, {76, 262}, 0.7f, Stance::Stand}, {12, {300, 272}, 0.7f, Stance::Stand}, {1, {188, 236}, 0.86f, Stance::Clasp}}) {
    auto girl =
      person({Lamp(Rgb(0xFFF3D0), Rgb(0x6A5CB8)), {0.8f, -0.6f}}, cast.Get(one.idol), {.head = {.mood = Mood::Sing}, .stance = one.stance},
        {.face = one.at, .size = one.scale, .camera = {0, 0, 1200}, .head = {10, 0, 5}});
    haloed(c, girl, Rgb(0xFFF6D8), 5, 1);
  }
  c.Fill(Box(0, 380, S, S - 380), Brush::Down(380, 470, {{0, Rgb(0x10164A, 0)}, {1, Rgb(0x10164A, 0.85f)}}));
  auto s = style(Rgb(0xFFFFFF), Rgb(0xFFE9A0), Rgb(0xB0304C), Rgb(0xFFFFFF));
  PaintWord(c, title, {S / 2, 482}, 86, s, S * 0.88f);
}

// For songs without a cover of their own: rings in two colours and somebody who fits.
void plainCover(Canvas& c, const Cast& cast, const Song& song) {
  auto& idol = cast.idols[(size_t)song.id % cast.idols.size()];
  Color second = Turn(idol.main, 60);
  c.FillAll(Brush::Line({0, 0}, {S, S}, {{0, idol.main}, {1, second}}));
  for (int i = 8; i > 0; i--) c.Fill(Ellipse({S / 2, 230}, i * 46.f, i * 46.f), (i % 2 ? Rgb(0xFFFFFF) : second).WithAlpha(0.18f));
  haloed(c, person({}, idol, {.stance = static_cast<Stance>(song.id % 6)}, {.face = {S / 2, 216}, .size = 1.2f, .head = {6, 0, 5}}),
    Rgb(0xFFFFFF), 9, 0.9f);
  PaintWord(c, song.title, {S / 2, 474}, 66, style(Rgb(0xFFFFFF), Rgb(0xFFF0DC), Tone(idol.main, -0.4f), Rgb(0xFFFFFF)), S * 0.88f);
}

}

std::vector<Song> FindSongs(const std::filesystem::path& folder) {
  std::vector<Song> songs;
  if (!std::filesystem::exists(folder)) return songs;
  for (auto& entry : std::filesystem::directory_iterator(folder)) {
    if (entry.path().extension() != ".song") continue;
    Song song{std::atoi(entry.path().stem().c_str())};
    std::ifstream in(entry.path());
    for (std::string line; std::getline(in, line);) {
      auto gap = line.find(' '), start = line.find_first_not_of(' ', gap);
      if (gap == std::string::npos || start == std::string::npos) continue;
      if (line.substr(0, gap) == "title") song.title = line.substr(start);
      if (line.substr(0, gap) == "mood") song.mood = line.substr(start);
    }
    songs.push_back(song);
  }
  std::sort(songs.begin(), songs.end(), [](auto& a, auto& b) { return a.id < b.id; });
  return songs;
}

Canvas PaintJacket(const Song& song, const Cast& cast) {
  Canvas c(jacketSize, jacketSize);
  switch (song.id) {
    case 1: startingLine(c, cast, song.title); break;
    case 2: midnight(c, cast, song.title); break;
    case 3: oneStar(c, cast, song.title); break;
    case 4: backlight(c, cast, song.title); break;
    case 5: neonSignal(c, cast, song.title); break;
    case 6: clockwork(c, cast, song.title); break;
    case 7: blueberry(c, cast, song.title); break;
    case 8: lemonade(c, cast, song.title); break;
    case 9: lastOrder(c, cast, song.title); break;
    case 10: postcard(c, cast, song.title); break;
    case 11: fallingStar(c, cast, song.title); break;
    case 12: lighthouse(c, cast, song.title); break;
    default: plainCover(c, cast, song); break;
  }
  return c;
}

Canvas PaintRandomJacket() {
  Canvas c(jacketSize, jacketSize);
  c.FillAll(Brush::Line({0, 0}, {S, S}, {{0, Rgb(0xFF8FB8)}, {0.5f, Rgb(0xB48CFF)}, {1, Rgb(0x6FC8FF)}}));
  for (int i = 0; i < 24; i += 2) Beam(c, {S / 2, S / 2}, i * 15.f, 500, 7.5f, Rgb(0xFFFFFF, 0.4f));
  PaintWord(c, "？", {S / 2, 372}, 330, style(Rgb(0xFFFFFF), Rgb(0xFFE9F4), Rgb(0xFF5C97), Rgb(0xFFFFFF)));
  Sparkles(c, 3, 40, 15, Rgb(0xFFFFFF));
  return c;
}

// The lighthouse's song: its light in the fog, and all who sing on both sides of the lane. Those further away come first.
static Canvas paintSingersInFog(const Cast& cast) {
  constexpr float horizon = 350, middle = sceneWidth / 2.f;
  auto c = PaintBackground(19);
  c.FillAll(Rgb(0x3A3C80, 0.3f));
  c.Fill(Box(0, horizon, sceneWidth, sceneHeight - horizon),
    Brush::Down(horizon, sceneHeight, {{0, Rgb(0x8C8CC4, 0)}, {0.3f, Rgb(0x7878B4, 0.9f)}, {1, Rgb(0x46488C)}}));
  for (int i = -12; i <= 12; i++) c.Stroke({{middle + i * 62.f, horizon + 70}, {middle + i * 330.f, sceneHeight}}, 3, Rgb(0xFFFFFF, 0.1f));
  for (int row = 5; row >= 0; row--) {
    float away = 1 - std::pow(1 - row / 5.f, 1.5f), x = Lerp(96.f, 540.f, away), high = Lerp(370.f, 150.f, away);
    for (int side : {0, 1}) {
      Vec2 foot{side ? sceneWidth - x : x, Lerp(650.f, 400.f, away)};
      c.Glow(foot, high * 0.26f, high * 0.05f, Rgb(0x1C1C54, 0.7f));
      auto singer = PaintLittle(cast.idols.at(row * 2 + side), 400, 520, Stance::Sing, Mood::Sing, Outfit::Stage);
      c.Draw(singer, foot - Vec2{high * 200 / 520, high * 0.9f}, high / 520);
    }
    if (row) c.FillAll(Rgb(0xB4B4DC, 0.08f));
  }
  return c;
}

Canvas PaintSongPlace(const Song& song, const Cast& cast) {
  using enum Place;
  if (song.id == 12) return paintSingersInFog(cast);
  const Place places[]{Sky, NightStreet, StarDome, SeaStage, Stage, Theatre, Cellar, Seaside, Cafe, Park, Crowd};
  auto c = PaintPlace(places[static_cast<size_t>(song.id - 1) % std::size(places)], cast.idols[(size_t)song.id % cast.idols.size()].main);
  c.Blur(4);
  c.FillAll(Rgb(0x1A1440, 0.25f));
  return c;
}

}
