/*
 * Paints a decorated hall, a banner, an idol leaning in at a door, and a laid table on a canvas
 * that is already there. Small helpers draw garlands, balloons, gifts and confetti; the public
 * painters layer them from back to front, so the order of calls decides what covers what. What
 * looks scattered comes from dice seeded with the idol's id or a fixed number, so it falls the
 * same way each time. Hall and table use fixed scene coordinates, while banner and door measure
 * mostly in shares of their own size.
 */
#include "Parties.h"

#include "Lettering.h"
#include "Moments.h"
#include "Pieces.h"
#include "engine/core/Random.h"
#include "world/form/Person.h"
#include <fmt/format.h>

namespace World::Art {

namespace {

constexpr uint32_t bright[]{0xFF8FB8, 0xFFD65C, 0x7FD0FF, 0xA6E38A, 0xC9A2FF, 0xFFA66B};

// Little flags on a string that hangs from one point to another, with a word on them from the `first` on.
void garland(Canvas& c, Vec2 from, Vec2 to, float sag, int flags, float size, const std::string& word = {}, int first = 0) {
  auto line = Curve({{from.x, from.y}, {(from.x + to.x) / 2, (from.y + to.y) / 2 + sag}, {to.x, to.y}});
  for (int i = 0; i < flags; i++) {
    // Flags sit in the middle of equal parts of the string: with 13 of them the first is at 0.5 /
    // 13 = 0.038, so none hangs on an end.
    float t = (i + 0.5f) / flags;
    // The slope comes from two points close by on either side, held within 0 and 1, so the flag's
    // upper edge follows the string.
    Vec2 p = At(line, t), along = At(line, std::min(t + 0.01f, 1.f)) - At(line, std::max(t - 0.01f, 0.f));
    Color color = Rgb(bright[i % std::size(bright)]);
    Points flag = Move({{-size / 2, 0}, {size / 2, 0}, {0, size * 1.15f}}, p, 1, std::atan2(along.y, along.x) * 180 / Engine::pi);
    c.Fill(Move(flag, {size * 0.08f, size * 0.14f}), Rgb(0x5B2D6E, 0.2f));
    c.Fill(flag, Brush::Line(flag[0], flag[2], {{0, Tone(color, 0.25f)}, {1, color}}));
    // Letters are taken byte by byte, so the word has to be plain ASCII. Letters beyond the last
    // flag are dropped.
    if (i >= first && i - first < static_cast<int>(word.size()))
      c.Text(word.substr(static_cast<size_t>(i - first), 1), p + Vec2{0, size * 0.58f}, size * 0.5f, Rgb(0xFFFFFF), heavy, true,
        size * 0.07f, Tone(color, -0.45f));
  }
  c.Stroke(line, size * 0.09f, Rgb(0xFFFFFF));
}

// Goes from back to front: string, knot, body. The string starts at 1.2 sizes, inside the knot,
// and the body reaches down to 1.18, over the knot's tip at 1.1.
void balloon(Canvas& c, Vec2 at, float size, Color color, Vec2 hand) {
  c.Ink(Curve({{at.x, at.y + size * 1.2f}, {Lerp(at.x, hand.x, 0.4f), Lerp(at.y + size, hand.y, 0.55f)}, {hand.x, hand.y}}), size * 0.05f,
    Rgb(0xFFFFFF, 0.8f), 1, 1);
  c.Fill({{at.x, at.y + size * 1.1f}, {at.x + size * 0.14f, at.y + size * 1.3f}, {at.x - size * 0.14f, at.y + size * 1.3f}},
    Tone(color, -0.15f));
  auto body = Ellipse(at, size, size * 1.18f);
  c.Fill(body,
    Brush::Round(at + Vec2{-size * 0.35f, -size * 0.45f}, size * 1.9f, {{0, Tone(color, 0.6f)}, {0.45f, color}, {1, Tone(color, -0.25f)}}));
  c.Fill(Ellipse(at + Vec2{-size * 0.38f, -size * 0.5f}, size * 0.16f, size * 0.28f, 24), Rgb(0xFFFFFF, 0.75f));
}

// A gift keeps them on the ground.
void balloons(Canvas& c, Vec2 at, float size, uint64_t seed, Color gift) {
  // Each balloon takes two rolls for its place and then one for its size; another roll in between
  // would change the rest of the bunch.
  Engine::Random dice(seed);
  for (int i = 5; i >= 0; i--) {                // the upper ones lie behind
    Vec2 p = at + Vec2{(i % 3 - 1) * size * 1.5f + dice.Range(-0.3f, 0.3f) * size, (i / 3) * -size * 1.7f + dice.Range(-0.4f, 0.4f) * size};
    balloon(c, p, size * dice.Range(0.85f, 1.1f), Rgb(bright[(i + seed) % std::size(bright)]), at + Vec2{0, size * 3.6f});
  }
  // Comes last and a little below the point where the strings meet, so the gift covers their ends.
  PaintPiece(c, {.motif = Motif::Thing, .glyph = Glyph::Gift, .at = at + Vec2{0, size * 3.84f}, .size = size, .color = gift}, {});
}

// The cake is served on the largest of the gifts.
void cakeOnGift(Canvas& c, Vec2 at) {
  c.Glow(at + Vec2{0, 78}, 150, 34, Rgb(0x8A3A6A, 0.4f));
  PaintPiece(c, {.motif = Motif::Thing, .glyph = Glyph::Gift, .at = at, .size = 150, .color = Rgb(0x8FB8FF)}, {});
  PaintPiece(c, {.motif = Motif::Thing, .glyph = Glyph::Cake, .at = at - Vec2{0, 150}, .size = 92, .color = Rgb(0xFF7FAE)}, {});
}

// A round table's cloth falls in folds; lace runs along its edge.
void laidTable(Canvas& c, Vec2 middle, Vec2 radius, Color color) {
  constexpr int folds = 13;
  float floor = c.Height() + 20.f;
  Color line = Tone(color, -0.5f);
  // `turn` counts half circles: 0 is the right end, 0.5 the front, as y grows downwards, and 1 the
  // left end.
  auto edge = [&](float turn) { return middle + Vec2{std::cos(turn * Engine::pi) * radius.x, std::sin(turn * Engine::pi) * radius.y}; };
  Points cloth;
  // The outline runs along the front from right to left, so the left floor point has to follow
  // first, or the cloth would cross itself.
  for (int i = 0; i <= 40; i++) cloth.push_back(edge(i / 40.f));
  cloth.push_back({middle.x - radius.x - 16, floor});
  cloth.push_back({middle.x + radius.x + 16, floor});
  c.Fill(cloth, Brush::Down(middle.y, floor, {{0, Tone(color, 0.4f)}, {1, Tone(color, 0.72f)}}));
  for (int i = 1; i < folds; i++) {
    Vec2 top = edge(i / static_cast<float>(folds));
    float width = 10 + 16 * std::sin(i * Engine::pi / folds);
    c.Fill({top, {top.x + width, floor}, {top.x - width * 0.3f, floor}}, Tone(color, 0.2f).WithAlpha(0.35f));
  }
  c.Outline(cloth, 2.5f, line);
  for (int i = 0; i <= 36; i++) {
    // The arc cosine undoes the cosine in `edge`: i = 0 gives turn 1 at the left, 18 gives 0.5 in
    // front, 36 gives 0 at the right. Equal steps of `turn` would crowd the lace at both ends.
    Vec2 p = edge(std::acos(i / 18.f - 1) / Engine::pi) + Vec2{0, 5};          // evenly spaced from left to right
    c.Fill(Ellipse(p, 15, 13, 20), line);
    c.Fill(Ellipse(p, 13, 11, 20), Rgb(0xFFFFFF));
    c.Fill(Ellipse(p + Vec2{0, 4}, 3, 3, 12), Tone(color, 0.2f));
  }
  // Painted after the lace, so the table top hides its upper part and only the scallops below the
  // edge show.
  auto top = Ellipse(middle, radius.x, radius.y);
  c.Fill(top, Brush::Line(middle - Vec2{radius.x, 0}, middle + Vec2{radius.x, 0}, {{0, Rgb(0xFFFFFF)}, {1, Tone(color, 0.7f)}}));
  c.Outline(top, 2.5f, line);
}

// Each piece uses five rolls, so a larger `count` adds pieces and leaves the earlier ones where
// they are.
void confetti(Canvas& c, uint64_t seed, Vec2 from, Vec2 to, int count) {
  Engine::Random dice(seed);
  for (int i = 0; i < count; i++) {
    Vec2 at{dice.Range(from.x, to.x), dice.Range(from.y, to.y)};
    float size = dice.Range(5.f, 10.f), turned = dice.Range(0.3f, 1.f);
    Color color = Rgb(bright[i % std::size(bright)]);
    c.Fill(Move(Box(-size, -size * 0.5f * turned, size * 2, size * turned, 1), at, 1, dice.Range(0.f, 180.f)),
      Brush::Line(at, at + Vec2{size, size}, {{0, Tone(color, 0.3f)}, {1, Tone(color, -0.1f)}}));
  }
}

}

void PaintBirthdayTable(Canvas& c, Vec2 at, const Idol& idol) {
  auto seed = static_cast<uint64_t>(idol.id);
  confetti(c, seed, {430, 130}, {1126, 420}, 70);
  laidTable(c, at + Vec2{130, -10}, {330, 44}, idol.main);
  balloons(c, {1044, 294}, 34, seed, idol.main);
  c.Glow(at + Vec2{20, 0}, 300, 40, Rgb(0xFFD27A, 0.75f));
  c.Glow(at + Vec2{18, 4}, 150, 22, Tone(idol.main, -0.6f).WithAlpha(0.5f));
  c.Glow(at - Vec2{0, 200}, 260, 200, Rgb(0xFFC95E, 0.6f));
  PaintPiece(c, {.motif = Motif::Thing, .glyph = Glyph::Cake, .at = at - Vec2{0, 110}, .size = 134, .color = idol.main}, {});
  c.Glow(at - Vec2{0, 222}, 150, 74, Rgb(0xFFB84A, 0.5f), Blend::Add);
  Sparkles(c, seed, 26, 13, Rgb(0xFFF6D0), at - Vec2{0, 110}, 130);
}

Canvas PaintPartyHall() {
  auto c = PaintPlace(Place::SweetStage, Rgb(0xFF9CC4));
  // Blurred before anything hangs in it, so that the decorations stay sharp against the stage.
  c.Blur(1.4f);
  constexpr float w = sceneWidth;
  // HAPPY fills flags 7 to 11 of the left garland, flag 12 stays blank as a gap, and BIRTHDAY
  // starts on flag 0 of the right one.
  garland(c, {-20, 150}, {w / 2, 128}, 90, 13, 56, "HAPPY", 7);
  garland(c, {w / 2, 128}, {w + 20, 160}, 96, 13, 56, "BIRTHDAY");
  balloons(c, {190, 430}, 56, 3, Rgb(0xFFC24A));
  balloons(c, {w - 180, 486}, 58, 7, Rgb(0xB894F8));
  cakeOnGift(c, {322, 726});
  Sparkles(c, 9, 30, 12, Rgb(0xFFFFFF));
  return c;
}

Canvas PaintPartyBanner(int width, int height) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  c.FillAll(Brush::Line({0, 0}, {w, h}, {{0, Rgb(0xFFB5D2)}, {1, Rgb(0xFF7FAE)}}));
  for (int i = 0; i < 24; i += 2) Beam(c, {w * 0.2f, h * 0.6f}, i * 15.f, w, 7.5f, Rgb(0xFFFFFF, 0.25f));
  garland(c, {-8, 4}, {w + 8, 2}, h * 0.2f, 14, h * 0.15f);
  c.Draw(PaintSmallGlyph(static_cast<int>(h * 0.74f), Glyph::Cake, Rgb(0xFF8FB8)), {w * 0.04f, h * 0.24f});
  PaintWord(
    c, "お誕生日会", {w * 0.64f, h * 0.76f}, h * 0.34f, {.bottom = Rgb(0xFFFFFF), .edge = Rgb(0xC83070), .edgeWidth = 0.06f}, w * 0.6f);
  return c;
}

Canvas PaintPartyDoor(const Idol& idol, Place place, int width, int height) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  auto seed = static_cast<uint64_t>(idol.id);
  // The room is 1.15 times as high as the picture, so moved up by 0.1 it still reaches past the
  // lower edge. `side` is 1 for odd ids and -1 for even ones, and puts the balloons opposite her.
  float scale = h / sceneHeight * 1.15f, side = idol.id % 2 ? 1.f : -1.f;
  c.Draw(PaintPlace(place, idol.main), {(w - sceneWidth * scale) * (0.5f + side * 0.3f), -h * 0.1f}, scale);
  c.Blur(1.2f);
  balloons(c, {w * (0.5f - side * 0.36f), h * 0.4f}, h * 0.085f, seed, idol.main);
  garland(c, {-10, 4}, {w + 10, 4}, h * 0.12f, 11 + idol.id % 3 * 2, h * 0.1f);
  // She leans in at the door with what there is to share.
  constexpr std::pair<Stance, Glyph> treats[]{
    {Stance::Carry, Glyph::Cake}, {Stance::Carry, Glyph::Gift}, {Stance::Clasp, Glyph::None}, {Stance::Cheeks, Glyph::None}};
  auto [stance, treat] = treats[idol.id % 4];
  float near = idol.trinket == Trinket::Beret ? 0.9f : 1;      // high hats need room
  // With a beret the face lies at 0.77 - 0.36 = 0.41 of the height instead of 0.37, and she is a
  // tenth smaller.
  Framing framing{.face = {w * (0.5f + side * 0.06f), h * (0.77f - 0.4f * near)},
    .size = h / 410 * near,
    .camera = {side * -14, 14, 600},
    .lean = side * 8,
    .head = {side * -20, 0, side * 9}};
  bool isServing = treat != Glyph::None;
  // The hands go 28 to either side of the face and 92 below it; the treat is painted between them
  // further down, so both sets of numbers belong together.
  if (isServing)
    framing.arms = fmt::format(
      "Carry:{0},{2},110 Carry:{1},{2},110", framing.face.x - 28 * near, framing.face.x + 28 * near, framing.face.y + 92 * near);
  auto her = Framed(idol, {.head = {.mood = idol.id % 3 ? Mood::Laugh : Mood::Smile}, .stance = stance, .dress = 1}, framing);
  auto light = LightOf(place, idol.main);
  auto girl = Form::Render(her.All(), CameraOf(framing, her), LampFor(framing, light), width, height);
  auto halo = girl.Silhouette(light.rim);
  halo.Blur(8);
  c.Draw(halo, {}, 1, 0.7f, Blend::Screen);
  c.Draw(girl);
  if (isServing)
    PaintPiece(c, {.motif = Motif::Thing, .glyph = treat, .at = framing.face + Vec2{0, 76 * near}, .size = 28 * near, .color = idol.main},
      {.lamp = LampFor(framing, light)});
  // Two strips at the sides keep her face clear. Both start from the same seed, so the right one
  // repeats the left.
  for (float from : {0.f, 0.72f}) confetti(c, seed + 1, {w * from, 0}, {w * (from + 0.28f), h * 0.6f}, 16);
  float band = h * 0.22f, size = band * 0.5f, foot = h - band * 0.3f;
  c.Fill(Box(0, h - band, w, band), Brush::Line({0, h}, {w, h}, {{0, Tone(idol.main, -0.12f)}, {1, Tone(idol.main, -0.3f)}}));
  c.Fill(Box(0, h - band, w, 4), Rgb(0xFFFFFF, 0.9f));
  LetterStyle style{.edge = Tone(idol.main, -0.55f)};
  // PaintWord gets the middle of a word, so half the text's width is added to the left margin and
  // taken off the right one.
  PaintWord(c, idol.name, {w * 0.05f + Canvas::TextWidth(idol.name, size) / 2, foot}, size, style);
  PaintWord(c, idol.birthday, {w * 0.95f - Canvas::TextWidth(idol.birthday, size) / 2, foot}, size, style);
  return c;
}

}
