#include "Lettering.h"

namespace World::Art {

void PaintWord(Canvas& c, const std::string& text, Vec2 at, float size, const LetterStyle& style, float widest) {
  float width = Canvas::TextWidth(text, size, style.font, size * 0.02f);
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
    float middle = (left + right) / 2, u = width > 0 ? middle / width * 2 - 1 : 0, hop = (i % 2 ? 1 : -1) * style.bounce;
    for (auto& line : letter) {
      line = Move(Move(line, {-middle, size * 0.36f}), {}, 1, n > 1 ? hop * 7 + u * style.arc * 30 : 0);
      for (auto& p : line)
        p += Vec2{middle - width / 2 - p.y * style.slant, -size * 0.36f + hop * size * 0.05f - (1 - u * u) * style.arc * size} + at;
    }
    i++;
  }
  if (style.outer.a > 0)
    for (auto& letter : letters) c.Outline(letter, size * style.outerWidth * 2, style.outer);
  for (auto& letter : letters) c.Outline(letter, size * style.edgeWidth * 2, style.edge);
  for (auto& letter : letters) {
    auto brush = Brush::Down(at.y - size * 0.85f, at.y + size * 0.1f, {{0, style.top}, {0.3f, style.top}, {1, style.bottom}});
    c.Fill(letter, brush);
    c.Outline(letter, size * 0.018f, brush);    // softens the corners
  }
}

std::string Capitals(std::string latin) {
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

}
