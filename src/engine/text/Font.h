#pragma once
// The typefaces of the game, by role: "main" for reading, "title" for headings and buttons, "number" for counters, "hand" for letters.
// All measures are parts of the font size, so one look-up serves every size. For the main thread.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace Engine {

using GlyphId = uint32_t;   // the face in the upper half, its glyph in the lower one

struct FontGlyph {
  GlyphId id = 0;
  float advance = 0, x = 0, y = 0;       // x and y: where it is drawn, from the pen
};

struct ShapedGlyph : FontGlyph {
  uint32_t cluster = 0;                  // the byte of the word it belongs to
};

// A line of text takes these two together, whatever it says; the body of a kanji stands in the middle of them.
inline constexpr float lineAscent = 0.98f, lineDescent = 0.22f;

class Font {
public:
  // An unknown role gives "main". A role whose font is not installed throws, naming the package to install.
  static Font& Named(std::string_view role);
  static bool Exists(std::string_view role);

  std::string_view Role() const { return role; }
  FontGlyph Find(char32_t character, bool bold = false);
  // Characters that influence one another: a word with its kerning, a kana with its mark. Kept, so asking again is cheap.
  std::span<const ShapedGlyph> Shape(std::string_view word, bool bold = false);

  explicit Font(const struct FontRole& role);
  ~Font();
  Font(const Font&) = delete;

private:
  struct Weight;
  std::string_view role;
  Weight* weights[2];
};

// A font named in a layout file. Opened when the first text is set in it.
struct FontName {
  std::string role = "main";
  Font& Get() const { return Font::Named(role); }
  bool operator==(const FontName&) const = default;
  static bool FromText(FontName& value, std::string_view text) {
    value.role = text;
    return Font::Exists(text);
  }
  const std::string& ToText() const { return role; }
};

struct GlyphOutline;
// The outline of a glyph, with the font size as unit.
void LoadOutline(GlyphId glyph, GlyphOutline& outline);

}
