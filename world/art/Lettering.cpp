/*
 * Turns text into outlines, bends and tilts their points, and paints them in layers. Rims go from
 * the widest to the narrowest and the face comes last, so a change of order would bury the narrow
 * ones. FitTitle settles how far a title shrinks, and PaintTitleRow sets and paints it by that
 * result. PaintLogo layers its letters in the same way and leaves the words on its ribbon to
 * PaintWord; PaintWinterLogo puts snow on a finished logo.
 */
#include "Lettering.h"

namespace World::Art {

void PaintWord(Canvas& c, const std::string& text, Vec2 at, float size, const LetterStyle& style, float widest) {
  float width = Canvas::TextWidth(text, size, style.font, size * 0.02f);
  // Width grows in step with size, the gaps between letters included, so one division is enough:
  // 625 wide at size 40 with a limit of 500 gives size 32.
  if (widest > 0 && width > widest) {
    size *= widest / width;
    width = widest;
  }
  auto letters = Canvas::Letters(text, size, style.font, size * 0.02f);
  int n = (int)letters.size(), i = 0;
  for (auto& letter : letters) {
    float left = 1e9f, right = -1e9f;
    for (auto& line : letter)
      for (auto p : line) {
        left = std::min(left, p.x);
        right = std::max(right, p.x);
      }
    // `u` runs from −1 at the left end of the word to 1 at the right. A letter without lines, such
    // as a space, keeps both start values, whose middle is 0, and has no points to move.
    float middle = (left + right) / 2, u = width > 0 ? middle / width * 2 - 1 : 0, hop = (i % 2 ? 1 : -1) * style.bounce;
    for (auto& line : letter) {
      // Brings the letter's middle to the origin, so that it turns about itself; the next loop
      // puts it back.
      line = Move(Move(line, {-middle, size * 0.36f}), {}, 1, n > 1 ? hop * 7 + u * style.arc * 30 : 0);
      for (auto& p : line)
        p += Vec2{middle - width / 2 - p.y * style.slant, -size * 0.36f + hop * size * 0.05f - (1 - u * u) * style.arc * size} + at;
    }
    i++;
  }
  if (style.outer.a > 0)
    for (auto& letter : letters) c.Outline(letter, size * style.outerWidth * 2, style.outer);
  // All letters get their edge before any gets its face, or the edge of one would run over its
  // neighbour. The width is doubled since the face covers the inner half of the line.
  for (auto& letter : letters) c.Outline(letter, size * style.edgeWidth * 2, style.edge);
  for (auto& letter : letters) {
    auto brush = Brush::Down(at.y - size * 0.85f, at.y + size * 0.1f, {{0, style.top}, {0.3f, style.top}, {1, style.bottom}});
    c.Fill(letter, brush);
    c.Outline(letter, size * 0.018f, brush);    // softens the corners
  }
}

namespace {

constexpr float firstLetter = 1.24f;

std::vector<Points> setTitle(const std::string& text, Vec2 at, float size, TitleSize fitted, const TitleStyle& style) {
  auto letters = Canvas::Letters(text, size);
  float wide = Canvas::TextWidth(text, size) + (firstLetter - 1) * size, fit = fitted.size / size, tall = fitted.height / fitted.size;
  std::vector<Points> lines;
  for (size_t i = 0; i < letters.size(); i++) {
    float u = (static_cast<float>(i) + 0.5f) / static_cast<float>(letters.size()) * 2 - 1, side = i % 2 ? 1.f : -1.f;
    float grown = i ? 1 : firstLetter;
    Vec2 foot{static_cast<float>(i) * size + size / 2, -size * 0.36f};
    // Letters count as one size wide. The first grows about its middle and so moves by half of the
    // extra width, the rest by all of it: at size 100 the first is centred on 62 and fills 0 to
    // 124, and the second is centred on 174 and begins at 124.
    Vec2 place{(foot.x + (i ? firstLetter - 1 : (firstLetter - 1) / 2) * size - wide / 2) * fit,
      foot.y * fit * tall - (1 - u * u) * style.arc * size * fit + side * style.hop * size * 0.06f};
    for (auto& line : letters[i]) {
      line = Move(Move(line, foot * -1.f), {}, grown * fit, u * style.arc * 22 + side * style.hop * 6);
      for (auto& p : line) p = Vec2{p.x - p.y * style.slant, p.y * tall} + place + at;
      lines.push_back(line);
    }
  }
  return lines;
}

}

// Shrinks the width to fit but wins back height, up to 1.28 times. A title 524 wide at size 100
// gets size 90 and height 100 for a limit of 471.6, and size 50 and height 64 for 262. `widest`
// must be above zero, which does not mean "no limit" here.
TitleSize FitTitle(const std::string& text, float size, float widest) {
  float fit = std::min(1.f, widest / (Canvas::TextWidth(text, size) + (firstLetter - 1) * size));
  return {size * fit, size * fit * std::min(1.28f, 1 / fit)};
}

TitleSize PaintTitleRow(Canvas& c, const std::string& text, Vec2 at, float size, float widest, const TitleStyle& style) {
  auto fitted = FitTitle(text, size, widest);
  // `high` is the fitted size, which sets the line widths; `top` is the stretched height, where
  // the gradients begin.
  auto [high, top] = fitted;
  auto [color, second] = std::pair{style.color, style.second};
  auto lines = setTitle(text, at, size, fitted, style);
  auto shade = lines;
  for (auto& line : shade) line = Move(line, {0, high * 0.07f});
  c.Outline(shade, high * 0.36f, Rgb(0x1A0630, 0.35f));
  Brush edge = Brush::Down(at.y - top, at.y, {{0, Tone(color, -0.12f)}, {1, Tone(color, -0.5f)}}), white = Rgb(0xFFFFFF);
  std::vector<Brush::Stop> tones;
  if (style.isPale) {
    c.Outline(lines, high * 0.34f, white);
    c.Outline(lines, high * 0.23f, edge);
    tones = {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xFFFFFF)}, {1, Tone(second, 0.3f)}};
  } else {
    auto gold = Brush::Down(at.y - top, at.y + high * 0.1f,
      {{0, Rgb(0xFFFBE0)}, {0.3f, Rgb(0xFFD75A)}, {0.52f, Rgb(0xE8901C)}, {0.56f, Rgb(0xFFF3B8)}, {0.8f, Rgb(0xFFC83C)},
        {1, Rgb(0xFFF0B0)}});
    // Half of each difference in width shows on the outside: at size 100 that is a rim of 5 in
    // `edge`, 5 in gold and 6 in white.
    c.Outline(lines, high * 0.37f, edge);
    c.Outline(lines, high * 0.27f, gold);
    c.Outline(lines, high * 0.17f, white);
    c.Outline(lines, high * 0.05f, Tone(color, -0.35f));
    tones = {{0, Tone(second, 0.85f)}, {0.44f, Tone(second, 0.3f)}, {0.48f, Tone(color, -0.05f)}, {0.8f, Tone(color, 0.1f)},
      {1, Tone(color, 0.3f)}};
  }
  auto face = Brush::Down(at.y - top * 0.95f, at.y + high * 0.1f, tones);
  c.Fill(lines, face);
  c.Outline(lines, high * 0.02f, face);
  return fitted;
}

void PaintRibbon(Canvas& c, const std::string& text, Vec2 at, float size, Color color) {
  Color deep = Tone(color, -0.5f);
  float wide = Canvas::TextWidth(text, size) + size * 1.6f, y = at.y - size * 0.82f;
  Points ribbon{{at.x - wide / 2, y - size * 0.2f}, {at.x + wide / 2, y - size * 0.2f}, {at.x + wide / 2 - size * 0.4f, y + size * 0.46f},
    {at.x + wide / 2, y + size * 1.1f}, {at.x - wide / 2, y + size * 1.1f}, {at.x - wide / 2 + size * 0.4f, y + size * 0.46f}};
  c.Outline(ribbon, size * 0.24f, Rgb(0xFFFFFF));
  c.Fill(ribbon, Brush::Line(ribbon[0], ribbon[1], {{0, deep}, {0.5f, Tone(color, -0.1f)}, {1, deep}}));
  c.Text(text, at, size, Rgb(0xFFFFFF), heavy);
}

void LightTitle(Canvas& c, Vec2 middle, float size, Color light) {
  for (int i = 0; i < 16; i++) Beam(c, middle, static_cast<float>(i) * 22.5f + 6, size * 1.5f, 5.5f, Rgb(0xFFFFFF, 0.34f));
  c.Glow(middle, size * 0.9f, size * 0.6f, Tone(light, 0.3f).WithAlpha(0.85f));
  float step = size * 0.09f, foot = static_cast<float>(c.Height());
  for (int row = 0; row < 7; row++)
    for (int k = 0; k < 12; k++) {
      // Shrinks with the distance from the corner: at size 100 a step is 9, the corner dot has a
      // radius of 3.24, and at row + k = 6 it is 1.62. From about 12 on nothing is left to paint.
      float r = step * (0.36f - static_cast<float>(row + k) * 0.03f);
      if (r > 0)
        c.Fill(Ellipse({(static_cast<float>(k) + (row % 2 ? 0.5f : 0.f)) * step, foot - static_cast<float>(row) * step * 0.86f}, r, r),
          Rgb(0xFFFFFF, 0.3f));
    }
}

std::string Capitals(std::string latin) {
  // `toupper` is undefined for most negative values, which a plain char may hold for bytes of
  // UTF-8, hence the inner cast.
  for (auto& letter : latin) letter = static_cast<char>(std::toupper(static_cast<unsigned char>(letter)));
  return latin;
}

Canvas PaintLogo(int width) {
  // Drawn for 1000 × 560.
  int height = width * 56 / 100;
  Canvas c(width, height);
  auto placed = c.Place({}, width / 1000.f);
  float size = 300;
  auto letters = Canvas::Letters("ポモロ", size, heavy, 4);
  float left = 1e9f, right = -1e9f;
  for (auto& letter : letters)
    for (auto& line : letter)
      for (auto p : line) {
        left = std::min(left, p.x);
        right = std::max(right, p.x);
      }
  // The little ring of ポ becomes a heart.
  Vec2 ring{};
  int found = 0;
  // Takes out each contour that starts right of 180 and ends above −150, and adds up their
  // middles. The width was measured before this, so the word is centred as if the ring were still
  // there.
  std::erase_if(letters[0], [&](const Points& line) {
    auto [low, high] = CornersOf(line);
    if (low.x < size * 0.6f || high.y > -size * 0.5f) return false;
    ring += (low + high) * 0.5f;
    found++;
    return true;
  });
  if (found) ring = ring / (float)found;
  Vec2 at{500 - (left + right) / 2, 345};
  auto settle = [&](Points& line, int i) {
    Vec2 middle{(i + 0.5f) * size, -size * 0.36f};
    line = Move(Move(line, -middle), middle + at + Vec2{0, i == 1 ? -26.f : 6.f}, 1.08f, i == 0 ? -7.f : i == 1 ? 3.f : 8.f);
  };
  for (int i = 0; i < 3; i++)
    for (auto& line : letters[i]) settle(line, i);
  Points heart = Heart(ring + Vec2{-6, -4}, size * 0.15f, 14);
  // `ring` was found before the letters moved, so the heart has to take the same turn and shift as
  // ポ.
  settle(heart, 0);
  Color pink = Rgb(0xFF4F93), orange = Rgb(0xFF9A3C), blue = Rgb(0x36A6F5), night = Rgb(0x5A2A7C);
  std::vector<Points> all{heart};
  for (auto& letter : letters) all.insert(all.end(), letter.begin(), letter.end());
  // Notes run through behind the word.
  for (int i = -2; i <= 2; i++) {
    c.Ink(Curve({{30, 330.f + i * 15}, {240, 430.f + i * 17}, {500, 400.f + i * 12}, {760, 300.f + i * 17}, {975, 210.f + i * 15}}), 8,
      Rgb(0xFFFFFF, 0.95f), 0.6f, 0.6f);
    c.Ink(Curve({{30, 330.f + i * 15}, {240, 430.f + i * 17}, {500, 400.f + i * 12}, {760, 300.f + i * 17}, {975, 210.f + i * 15}}), 4,
      Rgb(0xFFC23C), 0.6f, 0.6f);
  }
  auto shade = all;
  for (auto& line : shade) line = Move(line, {0, 12});
  c.Outline(shade, 76, night.WithAlpha(0.28f));
  c.Outline(all, 76, Rgb(0xFFFFFF));
  c.Outline(all, 54, Brush::Line({120, 100}, {880, 400}, {{0, pink}, {0.5f, Rgb(0x9A5BF0)}, {1, blue}}));
  c.Outline(all, 28, Rgb(0xFFFFFF));
  // Filled one by one, the inner contour is no hole; the coloured fill below leaves it open, and
  // this white shows through.
  for (auto& line : letters[2]) c.Fill(line, Rgb(0xFFFFFF));               // its middle too
  Color faces[] = {pink, orange, blue};
  for (int i = 0; i < 3; i++) {
    auto brush = Brush::Down(110, 380, {{0, Tone(faces[i], 0.45f)}, {0.42f, faces[i]}, {1, Tone(faces[i], -0.06f)}});
    c.Fill(letters[i], brush);
    c.Outline(letters[i], 15, brush);
  }
  // Light on the upper edges.
  for (auto& letter : letters) {
    auto lifted = letter;
    for (auto& line : lifted) line = Move(line, {0, 10});
    // The group keeps the erasing to its own layer, so all that is left of the white is a band
    // along the upper edges, at most 10 high.
    auto sheet = c.Group(0.42f);
    c.Fill(letter, Rgb(0xFFFFFF));
    c.Fill(lifted, Rgb(0xFFFFFF), Blend::Erase);
  }
  auto sweet = Brush::Down(60, 180, {{0, Rgb(0xFFE98A)}, {0.6f, Rgb(0xFFC23C)}, {1, Rgb(0xFF9F2E)}});
  c.Outline(heart, 30, Rgb(0xFFFFFF));
  c.Outline(heart, 10, sweet);
  c.Fill(heart, sweet);
  for (auto [x, y, s] :
    {std::tuple{96.f, 120.f, 34.f}, {900.f, 96.f, 40.f}, {820.f, 468.f, 26.f}, {52.f, 246.f, 20.f}, {950.f, 330.f, 22.f}}) {
    auto star = Star({x, y}, s, s * 0.5f, 5, x * 0.3f);
    c.Outline(star, s * 0.66f, Rgb(0xFFFFFF));
    c.Outline(star, s * 0.3f, Rgb(0xFFC23C));
    c.Fill(star, Rgb(0xFFD75A));
  }
  auto ribbon = Ribbon(Curve({{225, 488}, {360, 470}, {500, 464}, {640, 470}, {775, 488}}), [](float) { return 31.f; });
  for (int s : {0, 1}) {
    float x = s ? 760 : 240, d = s ? 1.f : -1.f;
    Points tail{{x, 478}, {x + d * 92, 500}, {x + d * 66, 528}, {x + d * 96, 560}, {x, 540}};
    c.Outline(tail, 12, Rgb(0xFFFFFF));
    c.Fill(tail, Rgb(0xE03A7C));
  }
  c.Outline(ribbon, 14, Rgb(0xFFFFFF));
  c.Fill(ribbon, Brush::Line({225, 0}, {775, 0}, {{0, Rgb(0xFF5C97)}, {0.5f, Rgb(0xFF77A8)}, {1, Rgb(0xFF5C97)}}));
  LetterStyle small;
  small.edge = Rgb(0xE03A7C);
  small.edgeWidth = 0.05f;
  small.arc = 0.3f;
  small.bottom = Rgb(0xFFFFFF);
  PaintWord(c, "きらめきリズムライブ！", {500, 496}, 40, small, 500);
  return c;
}

Canvas PaintWinterLogo() {
  auto logo = PaintLogo(760), snow = logo.Copy();
  // The snow is the logo's own shape in white minus the same shape 26 lower, which leaves what
  // faces up. The logo itself is painted on last, as it has to serve as the cutter first.
  snow.FillAll(Rgb(0xFFFFFF), Blend::Inside);
  snow.Draw(logo, {0, 26}, 1, 1, Blend::Erase);
  snow.FillAll(Brush::Down(280, 300, {{0, Rgb(0, 0)}, {1, Rgb(0)}}), Blend::Erase);  // not on the words below
  logo.Draw(snow);
  return logo;
}

}
