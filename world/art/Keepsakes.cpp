/*
 * Paints one of four pictures on a 560 × 390 canvas. PaintKeepsake tilts the canvas a little and
 * hands it to the painter of the chosen picture. That painter lays down a sheet with `paper`
 * first, then sets stamps, pictures and writing on it, so the order of the calls is the order of
 * the layers. What `Place` returns has to be kept in a variable, as the shift and turn last for
 * its scope.
 */
#include "Keepsakes.h"

#include "engine/core/Random.h"

namespace World::Art {

namespace {

void paper(Canvas& c, const Points& area, Color color) {
  auto shadow = Move(area, {6, 12});
  c.Fill(shadow, Rgb(0x1A1838, 0.35f));
  c.Fill(area, Brush::Line({40, 40}, {520, 380}, {{0, Rgb(0xFFFFFF)}, {0.3f, color}, {1, Tone(color, -0.12f)}}));
}

void stamp(Canvas& c, Vec2 at) {
  c.Fill(Box(at.x, at.y, 58, 70, 3), Rgb(0xFFFFFF));
  c.Fill(Box(at.x + 6, at.y + 6, 46, 58), Brush::Down(at.y, at.y + 70, {{0, Rgb(0x4E78C0)}, {1, Rgb(0xF0C090)}}));
  // A lighthouse, of course.
  c.Fill({{at.x + 24, at.y + 58}, {at.x + 27, at.y + 26}, {at.x + 32, at.y + 26}, {at.x + 35, at.y + 58}}, Rgb(0xFFFFFF));
  c.Fill({{at.x + 32, at.y + 24}, {at.x + 52, at.y + 16}, {at.x + 52, at.y + 30}}, Rgb(0xFFF0B0, 0.9f));
  for (int i = 0; i < 4; i++)
    c.Stroke(Curve({{at.x - 46, at.y + 22 + i * 9.f}, {at.x - 28, at.y + 16 + i * 9.f}, {at.x - 8, at.y + 24 + i * 9.f},
               {at.x + 16, at.y + 17 + i * 9.f}}),
      2.4f, Rgb(0x4A4660, 0.6f));
}

// No two letters stand quite alike.
void write(Canvas& c, const std::string& text, Vec2 at, float size) {
  // Seeded with the number of bytes, so a text wobbles the same way at each painting, and two
  // texts of equal length share one wobble.
  Engine::Random dice(text.size());
  // Cuts the text every three bytes, which suits kana and common kanji in UTF-8; a letter of one
  // byte would upset the cut. 社長 has 6 bytes, so n is 2, and at size 32 its letters stand 15 to
  // the left and right of `at`.
  for (size_t i = 0, n = text.size() / 3; i < n; i++) {
    auto placed =
      c.Place({at.x + (i - (n - 1) / 2.f) * size * 0.94f, at.y + dice.Range(-3.f, 3.f)}, dice.Range(0.92f, 1.04f), dice.Range(-7.f, 5.f));
    c.Text(text.substr(i * 3, 3), {0, size * 0.36f}, size, Rgb(0x33405E), plain);
  }
}

void postcard(Canvas& c) {
  paper(c, Box(20, 20, 520, 340, 6), Rgb(0xFDF3DC));
  stamp(c, {456, 42});
  write(c, "あすから、", {232, 156}, 50);
  write(c, "よろしく。", {286, 228}, 50);
  write(c, "社長", {468, 314}, 32);
}

// No stamp yet, and the pen lies where the words end.
void unfinished(Canvas& c) {
  paper(c, Box(20, 20, 520, 340, 6), Rgb(0xFDF3DC));
  c.Outline(Box(456, 42, 58, 70, 3), 2.4f, Rgb(0xC8A888));
  write(c, "ミナさま", {190, 118}, 50);
  write(c, "ことしも、", {216, 196}, 46);
  write(c, "うた", {150, 262}, 46);
  auto placed = c.Place({212, 276}, 1, -34);
  c.Fill(Box(14, 2, 250, 15, 7), Rgb(0x1A1838, 0.3f));
  c.Fill({{0, 0}, {26, -7}, {26, 7}}, Rgb(0xE8C070));
  c.Fill(Box(24, -8, 226, 16, 7), Brush::Down(-8, 8, {{0, Rgb(0x7C94D0)}, {0.4f, Rgb(0x3C4E8C)}, {1, Rgb(0x26305C)}}));
  c.Fill(Box(118, -8, 7, 16), Rgb(0xE8C070));
}

void returned(Canvas& c) {
  for (int i = 0; i < 3; i++) {
    auto placed = c.Place({i * 9.f - 10, 14 - i * 9.f}, 1, i * 2.5f - 4);
    paper(c, Box(30, 40, 500, 320, 6), Tone(Rgb(0xF8EBD0), -0.1f + i * 0.05f));
  }
  stamp(c, {450, 56});
  write(c, "ミナさま", {262, 200}, 58);
  auto placed = c.Place({330, 296}, 1, -9);
  c.Outline(Box(-126, -32, 252, 64, 6), 5, Rgb(0xD03A34, 0.85f));
  c.Text("宛先不明", {0, 15}, 44, Rgb(0xD03A34, 0.85f), heavy);
}

// Two girls on the sea wall, a long time ago.
void photo(Canvas& c, const Cast& cast) {
  Idol toki, mina;
  // 901 becomes `toki`, 902 is passed over, and of the rest the last one stays in `mina`. Both are
  // copies, so the changes below leave the cast as it was.
  for (auto& one : cast.others)
    if (one.id != 902) (one.id == 901 ? toki : mina) = one;
  toki.age = 0;
  toki.trinket = Trinket::None;
  toki.hair = Rgb(0x4A3E48);
  toki.hairTip = Rgb(0x7A6670);
  toki.lids = toki.eyeHeight = 1;
  mina.age = 0;
  mina.lids = mina.eyeHeight = 1;
  mina.casual = Casual::Sailor;
  mina.hair = Rgb(0x8A6A50);
  mina.hairTip = Rgb(0xC8A078);
  auto picture = PaintGroup(480, 300, {&toki, &mina}, Place::Seaside, Rgb(0xFFD8A8), 0.62f, 0.44f, Outfit::Casual);
  picture.FillAll(Rgb(0xC89A68, 0.85f), Blend::Overlay);
  picture.FillAll(Rgb(0xF0DAB4, 0.34f));
  paper(c, Box(20, 20, 520, 350, 4), Rgb(0xFFFBF0));
  // The picture leaves 20 free at the sides and 32 below it, from 338 to 370; the writing is
  // centred in that strip at 354.
  c.Draw(picture, {40, 38});
  write(c, "つづきは海のむこう", {280, 354}, 20);
}

}

Canvas PaintKeepsake(const Cast& cast, Keepsake keepsake) {
  Canvas c(560, 390);
  auto placed = c.Place({8, -2}, 1, 1.2f);
  switch (keepsake) {
    case Keepsake::Postcard: postcard(c); break;
    case Keepsake::Unfinished: unfinished(c); break;
    case Keepsake::Returned: returned(c); break;
    case Keepsake::Photo: photo(c, cast); break;
  }
  return c;
}

}
