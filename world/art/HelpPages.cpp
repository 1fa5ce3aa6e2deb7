/*
 * Builds a help page from back to front: the place, blurred and tinted in the idol's colour, then
 * the idol, the title, three rows with a sign and a text, and a speech bubble. What is painted
 * later covers what was there, so the order of the calls counts. The texts of the rows and of the
 * bubble go through writeLines, which centres them in height.
 */
#include "HelpPages.h"

#include "Glyphs.h"
#include "Lettering.h"
#include "People.h"

namespace World::Art {

namespace {

constexpr int pageWidth = 952, pageHeight = 500;

// Lines between ／, around the height `middle`.
void writeLines(Canvas& c, const std::string& text, Vec2 left, float size, Color ink, bool centred = false) {
  static const std::string mark = "／";
  std::vector<std::string> lines{""};
  for (size_t at = 0; at < text.size();) {
    auto end = text.find(mark, at);
    lines.back() = text.substr(at, end == text.npos ? text.npos : end - at);
    if (end == text.npos) break;
    lines.emplace_back();
    // The mark takes several bytes, so a step of one would leave pieces of it in the next line.
    at = end + mark.size();
  }
  // Three lines of size 23 are 31.3 apart, so the first starts that far above the middle. The last
  // term lowers the base line, since letters stand on it.
  float step = size * 1.36f, y = left.y - step * (float)(lines.size() - 1) / 2 + size * 0.36f;
  for (auto& line : lines) {
    c.Text(line, {left.x, y}, size, ink, bold, centred);
    y += step;
  }
}

}

Canvas PaintHelpPage(const HelpPage& page, const Idol& idol) {
  auto scene = PaintPlace(page.place, idol.main, (uint64_t)idol.id);
  auto c = scene.Scaled(pageWidth, pageWidth * scene.Height() / scene.Width()).Cut(0, 22, pageWidth, pageHeight);
  c.Blur(7);
  c.FillAll(Brush::Line({0, 0}, {pageWidth, 0},
    {{0, Tone(idol.main, 0.72f).WithAlpha(0.92f)}, {0.62f, Tone(idol.main, 0.72f).WithAlpha(0.66f)},
      {1, Tone(idol.main, 0.5f).WithAlpha(0.1f)}}));

  auto girl = PaintPortrait(idol, 400, 520, Outfit::Stage, Stance::Point, Mood::Smile);
  auto halo = girl.Silhouette(Rgb(0xFFFFFF));
  halo.Blur(12);
  c.Draw(halo, {566, 12});
  c.Draw(girl, {566, 12});

  PaintWord(c, page.title, {304, 76}, 50, {.edge = Tone(idol.main, -0.15f), .outer = Rgb(0xFFFFFF)}, 540);
  const std::pair<Glyph, const std::string*> points[] = {{page.sign1, &page.text1}, {page.sign2, &page.text2}, {page.sign3, &page.text3}};
  float y = 112;
  for (auto& [sign, text] : points) {
    auto row = Box(34, y, 566, 108, 30);
    c.Fill(Move(row, {0, 5}), Tone(idol.main, -0.5f).WithAlpha(0.16f));
    c.Fill(row, Rgb(0xFFFFFF, 0.95f));
    c.Fill(Ellipse({90, y + 54}, 40, 40), Tone(idol.main, 0.6f));
    auto thing = PaintSmallGlyph(58, sign, idol.main);
    c.Draw(thing, {90 - thing.Width() / 2.f, y + 54 - thing.Height() / 2.f});
    writeLines(c, *text, {148, y + 54}, 23, Rgb(0x3A2A4E));
    y += 122;
  }

  auto bubble = Box(632, 424, 300, 54, 27);
  c.Fill(Move(bubble, {0, 4}), Tone(idol.main, -0.5f).WithAlpha(0.2f));
  // The foot of the tip lies at 428, inside the bubble that begins at 424, so no gap shows between
  // them.
  c.Fill({{760, 428}, {790, 428}, {782, 404}}, Rgb(0xFFFFFF));
  c.Fill(bubble, Rgb(0xFFFFFF));
  writeLines(c, page.speech, {782, 451}, 19, Tone(idol.main, -0.35f), true);
  return c;
}

}
