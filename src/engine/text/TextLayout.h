#pragma once
// Sets a text into lines and places its glyphs, without drawing anything: the same numbers with and without a screen.
//
//   TextLayout layout;
//   layout.Set("今日もステージで輝こう！", {.size = 28}, {300, 0});
//   layout.LineCount(); layout.Glyphs();
//
// Work is kept: nothing is done again for an equal text, a text that grew sets only its last line anew, and numbers that
// change every frame allocate nothing. For the main thread.
#include "../core/Math.h"
#include "TextFormat.h"
#include <span>
#include <string>
#include <vector>

namespace Engine {

struct PlacedGlyph {
  GlyphId id = 0;
  Vec2 pen;                     // on the baseline; from the box's upper left corner, y up, so below 0
  float size = 0;
  uint32_t color = 0;           // as Color::Packed, when a tag gave one
  bool colored = false, italic = false;
  uint32_t position = 0;        // the byte of the text it comes from
};

struct TextLine {
  uint32_t first = 0, count = 0;            // glyphs
  uint32_t begin = 0, end = 0;              // bytes, without the line feed
  float x = 0, width = 0;
  float baseline = 0, ascent = 0, descent = 0;
};

class TextLayout {
public:
  // A box without width never breaks lines; one without height never cuts any. Returns whether anything changed.
  bool Set(std::string_view text, const TextFormat& format, Vec2 box = {});

  uint32_t Version() const { return version; }                // counts the changes
  const std::string& Text() const { return text; }
  const TextFormat& Format() const { return format; }
  Vec2 Box() const { return box; }

  // The room the text would take with no line broken, and the height it needs at a width.
  float PreferredWidth();
  float PreferredHeight(float width);

  std::span<const PlacedGlyph> Glyphs() {
    Place();
    return glyphs;
  }
  // moved ones stay until the next change
  std::span<PlacedGlyph> EditGlyphs() {
    Place();
    return glyphs;
  }
  std::span<const TextLine> Lines() {
    Place();
    return lines;
  }
  int LineCount() { return static_cast<int>(Lines().size()); }
  // as fitted
  float Size() {
    Place();
    return format.size * factor;
  }
  // Truncate or Ellipsis left something out
  bool IsCut() {
    Place();
    return cut;
  }

  // For carets: the place before the character at a byte (its baseline), and the byte nearest to a point.
  Vec2 CaretAt(size_t position);
  size_t LineAt(size_t position);
  size_t PositionAt(Vec2 point);

private:
  // One glyph or line feed in reading order, measured for the format's full size.
  struct Item {
    GlyphId id;
    float advance, x, y, size;
    uint32_t position, color;
    bool blank, feed, colored, italic;
    bool open;                              // right half is empty: may hang over the edge
    uint8_t breaking;                       // how willingly a line begins here
  };
  struct Tags {
    static constexpr int deepest = 8;
    uint32_t colors[deepest];
    float sizes[deepest];
    int colorCount = 0, sizeCount = 0, bold = 0, italic = 0, unbroken = 0;
  };
  // What the reader knows between two pieces of the text: all it needs to go on when the text grows.
  struct Reader {
    size_t position = 0, items = 0;
    Tags tags;
    char32_t last = 0;                      // the character before
    bool unbroken = false;                  // and whether it stood inside <nobr>
  };
  struct Line {
    uint32_t first, last, next;             // items; `next` begins the line after it
    uint32_t decided;                       // later items had no say in where it ends
    float width;
    bool torn;                              // inside a word, or between characters that belong together
  };

  void Read(bool grown);
  bool ReadTag(Reader& reader);
  void ReadPiece(Reader& reader);
  void Append(Reader& reader, const Item& item, char32_t character);
  void MarkPhrases();
  void Break(std::vector<Line>& out, float limit, bool betweenPhrases = false) const;
  float Height(const std::vector<Line>& of) const;
  float SizeOf(const Line& line) const;
  float Advance(const Item& item) const { return item.advance + format.characterSpacing / 100 * item.size; }
  float Fitted();
  void Balance(float limit);
  void Place();
  size_t CutLines(std::vector<Line>& of, float limit);

  std::string text;
  TextFormat format;
  Vec2 box;
  std::vector<Item> items;
  Reader checkpoint;
  std::vector<Line> broken, trial, shown;
  float brokenLimit = -1;                   // below 0: not broken yet
  float preferredWidth = -1, heightWidth = -1, preferredHeight = 0;

  std::vector<PlacedGlyph> glyphs;
  std::vector<TextLine> lines;
  float factor = 1;
  uint32_t version = 0;
  bool placed = false, cut = false, phrased = false;
  bool mayBeLow = false;                    // a number, which only gets smaller for the box's width
};

}
