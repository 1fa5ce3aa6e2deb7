/*
 * Builds sheets of 1136 × 640 for a birthday and for a week of daily presents. Both go through
 * giftSheet, which paints a blurred place, lets the caller's `gifts` paint on it, and then sets
 * the girl and the title on top, so gifts can reach under her but not over her. The birthday
 * ribbon is added after that and lies above everything. LoginSlot tells where each day sits, and
 * PaintLoginSheet paints its cells there.
 */
#include "LoginSheets.h"

#include <fmt/format.h>

#include "Lettering.h"
#include "Parties.h"
#include "People.h"

namespace World::Art {

namespace {

// She stands at its left, so near, before what `gifts` paints, and its title says what it is about.
Canvas giftSheet(const Idol& idol, float near, Mood mood, const char* title, Place place, const std::function<void(Canvas&)>& gifts) {
  Canvas c(1136, 640);
  const uint32_t lamps[]{0xFF7FB0, 0x5F7FF0, 0xA884F0};        // of her group
  // Groups 1, 2 and 3 take the lamps in order; adding 2 instead of taking 1 away keeps group 0
  // from a negative index.
  c.Draw(PaintPlace(place, Rgb(lamps[(idol.group + 2) % 3])), {-2, -6}, 0.765f);
  c.Blur(1.4f);
  c.FillAll(Brush::Down(330, 640, {{0, Tone(idol.main, -0.5f).WithAlpha(0)}, {1, Tone(idol.main, -0.5f).WithAlpha(0.3f)}}));
  gifts(c);
  auto girl = PaintPortrait(idol, static_cast<int>(620 * near), static_cast<int>(764 * near), Outfit::Stage, idol.greet, mood, 1);
  // Blurred at a quarter of the size and drawn four times as large, so a small blur is enough for
  // a wide, soft shadow.
  auto shade = girl.Scaled(girl.Width() / 4, girl.Height() / 4).Silhouette(Rgb(0x4A2A6A));
  shade.Blur(2.2f);
  // Ties her to the sheet at any size: the middle of her picture comes to x = 180 · near, and the
  // point 230 · near below its top comes to y = 224. For 1.1 the corner is {−143, −29}.
  Vec2 corner{near * (180 - 310), 224 - near * 230};
  c.Draw(shade, corner + Vec2{12, 12}, 4, 0.3f);
  c.Draw(girl, corner);
  PaintWord(c, title, {660, 108}, 66,
    {.top = Tone(idol.main, 0.3f),
      .bottom = Tone(idol.main, -0.14f),
      .edge = Rgb(0xFFFFFF),
      .outer = Tone(idol.main, -0.55f),
      .edgeWidth = 0.1f,
      .outerWidth = 0.15f,
      .arc = 0.08f},
    470);
  return c;
}

// A sheet of card with a rim of lace.
void laceSheet(Canvas& c, Vec2 from, Vec2 to, Color color) {
  constexpr float scallop = 15;
  // Circles 30 wide stand every 21, so they overlap; the card painted later covers their inner
  // halves.
  auto rim = [&](Vec2 by, float grown, Color paint) {
    for (float x = from.x; x <= to.x + 1; x += scallop * 1.4f)
      for (float y : {from.y, to.y}) c.Fill(Ellipse(Vec2{x, y} + by, scallop + grown, scallop + grown, 20), paint);
    for (float y = from.y; y <= to.y + 1; y += scallop * 1.4f)
      for (float x : {from.x, to.x}) c.Fill(Ellipse(Vec2{x, y} + by, scallop + grown, scallop + grown, 20), paint);
  };
  rim({0, 8}, 2, Tone(color, -0.6f).WithAlpha(0.16f));
  rim({}, 0, Rgb(0xFFFFFF));
  for (float x = from.x; x <= to.x + 1; x += scallop * 1.4f)
    for (float y : {from.y - 5, to.y + 5}) c.Fill(Ellipse({x, y}, 3.4f, 3.4f, 12), Tone(color, 0.35f));
  for (float y = from.y; y <= to.y + 1; y += scallop * 1.4f)
    for (float x : {from.x - 5, to.x + 5}) c.Fill(Ellipse({x, y}, 3.4f, 3.4f, 12), Tone(color, 0.35f));
  auto area = Box(from.x, from.y, to.x - from.x, to.y - from.y, 10);
  c.Fill(area, Brush::Line(from, to, {{0, Tone(color, 0.4f)}, {1, Tone(color, 0.05f)}}));
  auto clip = c.Clip(area);
  // The dots reach about 650 across and 435 down, and the clip cuts off what is too much; a larger
  // card would stay bare at its far end.
  for (int row = 0; row < 30; row++)
    for (int k = 0; k < 30; k++) c.Fill(Ellipse(from + Vec2{k * 22.f + row % 2 * 11, row * 15.f}, 3.2f, 3.2f, 12), Rgb(0xFFFFFF, 0.35f));
}

void shadowBelow(Canvas& c, const Points& area, Color color) {
  // Lines from 4 to 20 wide lie over each other: next to the area all five add up to about 0.18,
  // and at the outside only one is left with 0.04. The area has to be filled afterwards, as the
  // lines run inside it too.
  for (int i = 1; i <= 5; i++) c.Outline(Move(area, {0, 6}), i * 4.f, color.WithAlpha(0.04f));
}

// What everybody comes back for.
void lastDay(Canvas& c, Vec2 p) {
  float w = 222, h = 306;
  for (int i = 0; i < 30; i += 2) Beam(c, p, i * 12.f, 460, 6, Rgb(0xFFF0A0, 0.8f));
  c.Glow(p, 260, 290, Rgb(0xFFE68A, 0.9f));
  auto plate = Box(p.x - w / 2, p.y - h / 2, w, h, 32), inner = Box(p.x - w / 2 + 9, p.y - h / 2 + 9, w - 18, h - 18, 25);
  shadowBelow(c, plate, Rgb(0x8A4A10));
  c.Fill(plate,
    Brush::Line(p - Vec2{w / 2, h / 2}, p + Vec2{w / 2, h / 2},
      {{0, Rgb(0xFFF6C4)}, {0.4f, Rgb(0xFFC43A)}, {0.6f, Rgb(0xFFE88C)}, {1, Rgb(0xF29A1C)}}));
  c.Fill(inner, Brush::Round(p + Vec2{0, 16}, 200, {{0, Rgb(0xFFFFFF)}, {0.45f, Rgb(0xFFF3B0)}, {1, Rgb(0xFF9A4A)}}));
  {
    // The clip ends with this block, because the crown and the stars reach over the edge of the
    // plate.
    auto clip = c.Clip(inner);
    for (int i = 0; i < 24; i += 2) Beam(c, p + Vec2{0, 16}, i * 15.f + 6, 260, 7.5f, Rgb(0xFFFFFF, 0.55f));
    Sparkles(c, 7, 26, 13, Rgb(0xFFFFFF), p + Vec2{0, 16}, 84);
  }
  c.Outline(inner, 3, Rgb(0xFFFFFF, 0.9f));
  c.Draw(PaintSmallGlyph(104, Glyph::Crown, Rgb(0xFFC22E)), p - Vec2{52, h / 2 + 82});
  PaintWord(c, "7日目", p - Vec2{0, h / 2 - 60}, 42,
    {.bottom = Rgb(0xFFF3B0), .edge = Rgb(0xD2560A), .outer = Rgb(0xFFFFFF), .edgeWidth = 0.09f}, 180);
  for (auto [x, y, size] :
    {std::tuple{-106.f, -126.f, 24.f}, {110.f, -96.f, 17.f}, {-112.f, 112.f, 18.f}, {106.f, 128.f, 27.f}, {122.f, 60.f, 11.f}}) {
    auto star = Star(p + Vec2{x, y}, size, size * 0.5f, 5, x);
    c.Outline(star, 5, Rgb(0xFFFFFF));
    c.Fill(star, Brush::Down(p.y + y - size, p.y + y + size, {{0, Rgb(0xFFE45C)}, {1, Rgb(0xFF9A1C)}}));
  }
}

}

// Measured from the middle of the sheet with y upwards, so PaintLoginSheet turns y round. Day 5
// gives {84, −80}, which is {652, 400} on the canvas.
Engine::Vec2 LoginSlot(int day) {
  if (day == 7) return {430, 0};
  return {-62.f + (day - 1) % 3 * 146, day > 3 ? -80.f : 80.f};
}

Canvas PaintBirthdaySheet(const Idol& idol) {
  auto c = giftSheet(
    idol, 1.3f, Mood::Laugh, "ハッピーバースデー", Place::SweetStage, [&](Canvas& c) { PaintBirthdayTable(c, {650, 464}, idol); });
  // Whose, on a ribbon below.
  auto name = fmt::format("{}　{}", idol.name, idol.birthday);
  float half = Canvas::TextWidth(name, 22, bold) / 2 + 26;
  Vec2 at{660, 152};
  Points ribbon{at + Vec2{-half, -18}, at + Vec2{half, -18}, at + Vec2{half - 12, 0}, at + Vec2{half, 18}, at + Vec2{-half, 18},
    at + Vec2{12 - half, 0}};
  c.Fill(Move(ribbon, {0, 4}), Tone(idol.main, -0.7f).WithAlpha(0.35f));
  // 134 and 170 are the upper and lower edge of the ribbon, 18 from `at.y`, and have to move along
  // with it.
  c.Fill(ribbon, Brush::Down(134, 170, {{0, Tone(idol.main, -0.25f)}, {1, Tone(idol.main, -0.45f)}}));
  c.Text(name, at + Vec2{0, 8}, 22, Rgb(0xFFFFFF), bold);
  return c;
}

Canvas PaintLoginSheet(const Idol& idol) {
  return giftSheet(idol, 1.1f, Mood::Smile, "ログインボーナス", Place::GlassHall, [&](Canvas& c) {
    laceSheet(c, {426, 154}, {878, 486}, idol.main);
    // Backwards, because the rays of day 7 reach 460 far and would otherwise cross the cells
    // beside it.
    for (int day = 7; day >= 1; day--) {
      Vec2 p = Vec2{568, 320} + Vec2{LoginSlot(day).x, -LoginSlot(day).y};
      if (day == 7) {
        lastDay(c, p);
        continue;
      }
      auto cell = Box(p.x - 69, p.y - 76, 138, 152, 24);
      shadowBelow(c, cell, Tone(idol.main, -0.5f));
      c.Fill(cell, Brush::Down(p.y - 76, p.y + 76, {{0, Rgb(0xFFFFFF)}, {1, Tone(idol.main, 0.6f)}}));
      {
        auto clip = c.Clip(cell);
        for (int i = 0; i < 16; i++) Beam(c, p + Vec2{0, 18}, i * 22.5f, 120, 5.6f, Tone(idol.main, 0.45f));
        c.Fill(Box(p.x - 69, p.y - 76, 138, 34),
          Brush::Line(p - Vec2{69, 0}, p + Vec2{69, 0}, {{0, Tone(idol.main, -0.2f)}, {1, Tone(idol.main, -0.05f)}}));
        c.Fill(Star(p + Vec2{46, -59}, 9, 4.5f, 5, 0), Rgb(0xFFFFFF, 0.75f));
      }
      c.Outline(cell, 3, Rgb(0xFFFFFF));
      PaintWord(c, fmt::format("{}日目", day), p + Vec2{-26, -51}, 22,
        {.bottom = Rgb(0xFFFFFF), .edge = Tone(idol.main, -0.45f), .edgeWidth = 0.09f});
    }
  });
}

}
