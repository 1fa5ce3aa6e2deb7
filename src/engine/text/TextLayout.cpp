/*
 * Turns a text into measured items, breaks these into lines and places the glyphs. Set compares
 * and stores, Read fills the items at the format's full size, and nothing is placed until a getter
 * calls Place. Place picks the scale, breaks lines, prefers phrase borders where they cost no
 * line, cuts what the box cannot hold and writes the result. Items stay unscaled: the box is
 * divided by the scale instead. Of the line lists, `broken` is kept for a text that grows, `trial`
 * is scratch space and `shown` is what glyphs and carets follow.
 */
#include "TextLayout.h"
#include "Phrases.h"
#include "Utf8.h"
#include <bitset>
#include <charconv>

namespace Engine {

namespace {

constexpr char32_t noBreakSpace = 0xa0, wideSpace = 0x3000, ellipsis = 0x2026;

// Characters of the lower plane, looked up at once.
struct CharacterSet {
  std::bitset<0x10000> members;
  explicit CharacterSet(std::u32string_view characters) {
    // set throws from 0x10000 up, so the lists below may hold only characters of the lower plane.
    for (auto c : characters) members.set(c);
  }
  bool operator()(char32_t c) const { return c < members.size() && members[c]; }
};
const CharacterSet MayNotBegin(U",.!?:;)]}%、。，．・：；？！゛゜ヽヾゝゞ々ー’”）〕］｝〉》」』】〙〗〟｠»‐゠–〜～…‥‼⁇⁈⁉％℃"
                               U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ");
const CharacterSet IsHalfEmpty(U"、。，．」』）】〉》〕］｝〙〗");
const CharacterSet EndsSentence(U"。！？");
const CharacterSet MayNotEnd(U"([{（〔［｛〈《「『【〘〖〝‘“｟«¥￥＄$＃");
bool IsBlank(char32_t c) { return c == ' ' || c == wideSpace || c == '\t'; }
// ReadPiece makes no item for these. A tab falls in the range too, but is kept there because it is
// blank.
bool IsUnseen(char32_t c) { return c < 0x20 || (c >= 0x200b && c <= 0x200f) || c == 0x2060 || (c >= 0xfe00 && c <= 0xfe0f) || c == 0xfeff; }
bool IsMark(char32_t c) { return (c >= 0x300 && c < 0x370) || c == 0x3099 || c == 0x309a; }
// Letters whose distances depend on their neighbours.
bool IsLetter(char32_t c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= 0xc0 && c < 0x2000 && c != 0xd7 && c != 0xf7);
}
// Wider than IsLetter: digits and ASCII punctuation count too, so that "3.5" or "a-b" is not
// broken in the middle.
bool IsOfWord(char32_t c) { return c > ' ' && c < 0x2000 && c != noBreakSpace; }

// The order is a ranking: Break takes the highest kind a line offers and uses the values as array
// indices. BreakingBetween gives the first three, MarkPhrases the last two.
enum Breaking : uint8_t { Torn, IfNothingBetter, Free, InsidePhrase, AtPhrase };

// `before` is 0 at the start of the text and after a line feed. "本" then "。" is Torn, "a" then "b"
// too, while "a" then "日" is Free. A blank stays with the line it ends.
Breaking BreakingBetween(char32_t before, char32_t after, bool unbroken) {
  if (before == 0 || IsBlank(after) || before == noBreakSpace || after == noBreakSpace) return Torn;
  if (after == ellipsis && EndsSentence(before)) return unbroken ? IfNothingBetter : Free;     // the next one begins with a silence
  if (!IsBlank(before) && (MayNotBegin(after) || MayNotEnd(before) || (IsOfWord(before) && IsOfWord(after)))) return Torn;
  return unbroken ? IfNothingBetter : Free;
}

}

// "1,234", "+27.5%", "3/10", "×5": half of it would be another number.
static bool IsNumber(std::string_view text) {
  constexpr size_t longest = 16;
  constexpr std::string_view times = "×";
  if (text.starts_with(times)) text.remove_prefix(times.size());
  return text.size() <= longest && text.find_first_of("0123456789") != text.npos &&
    text.find_first_not_of("0123456789,.+-%/:") == text.npos;
}

bool TextLayout::Set(std::string_view newText, const TextFormat& asked, Vec2 newBox) {
  // This adjusted copy is stored and compared, so the same asked format differs once the text
  // turns from a number into words.
  TextFormat newFormat = asked;
  if (!newFormat.font) newFormat.font = &Font::Named("main");
  bool staysWhole = newFormat.overflow == TextOverflow::Wrap && IsNumber(newText);
  if (staysWhole) newFormat.overflow = TextOverflow::Overflow;
  mayBeLow = staysWhole && newFormat.smallestSize <= 0;
  // A number without a smallest size may shrink to 60 percent: 24 goes down to 14.4.
  if (mayBeLow) newFormat.smallestSize = newFormat.size * 0.6f;
  // Only what the items are measured with. Spacing, alignment and overflow are applied later, so
  // changing them keeps the items.
  bool sameGlyphs = format.font == newFormat.font && format.size == newFormat.size && format.bold == newFormat.bold &&
    format.italic == newFormat.italic && format.rich == newFormat.rich;
  bool sameText = sameGlyphs && text == newText, sameFormat = format == newFormat;
  if (sameText && sameFormat && box == newBox) return false;

  placed = false;
  ++version;
  if (!sameFormat) brokenLimit = preferredWidth = heightWidth = -1;
  format = newFormat;
  box = newBox;
  if (sameText) return true;

  preferredWidth = heightWidth = -1;
  bool grown = sameGlyphs && !text.empty() && newText.starts_with(text);
  if (grown) text.append(newText.substr(text.size()));
  else text.assign(newText);
  Read(grown);
  return true;
}

void TextLayout::Read(bool grown) {
  Reader reader;
  // Goes back to just before the last piece, as new text may belong to it: "Hel" that becomes
  // "Hello" has to be shaped as one run.
  if (grown) reader = checkpoint;
  phrased = false;
  // Drops the items of that piece, or all of them for a new text. Then the lines go whose end
  // depended on dropped items.
  items.resize(reader.items);
  while (!broken.empty() && broken.back().decided > items.size()) broken.pop_back();
  if (!grown) brokenLimit = -1;

  bool halfTag = false;                        // a tag that may still be completed when the text grows
  while (reader.position < text.size()) {
    // From a tag without an end on, the checkpoint stays put: "a<col" is text for now, and is read
    // again from "<" when more arrives.
    if (!halfTag) (checkpoint = reader).items = items.size();
    if (format.rich && text[reader.position] == '<') {
      if (ReadTag(reader)) continue;
      halfTag = halfTag || text.find('>', reader.position) == text.npos;
    }
    ReadPiece(reader);
  }
}

// A tag that is not one of ours stays as text.
bool TextLayout::ReadTag(Reader& reader) {
  // On false nothing in the reader has changed, so the caller can read "<" as an ordinary
  // character.
  size_t end = text.find('>', reader.position);
  if (end == text.npos) return false;
  auto tag = std::string_view(text).substr(reader.position + 1, end - reader.position - 1);
  auto& tags = reader.tags;
  auto value = [&](std::string_view name) {
    auto given = tag.substr(name.size());
    return given.size() > 1 && given.front() == '"' && given.back() == '"' ? given.substr(1, given.size() - 2) : given;
  };
  if (tag.starts_with("color=")) {
    Color color;
    if (tags.colorCount == Tags::deepest || !Color::FromText(color, value("color="))) return false;
    tags.colors[tags.colorCount++] = color.Packed();
  } else if (tag.starts_with("size=")) {
    auto given = value("size=");
    float size = 0;
    auto [rest, error] = std::from_chars(given.data(), given.data() + given.size(), size);
    // The number must take up the whole value, so "24px" stays text. Asked with !, the range also
    // turns away a NaN.
    if (tags.sizeCount == Tags::deepest || error != std::errc() || rest != given.data() + given.size() || !(size > 0 && size < 1000))
      return false;
    tags.sizes[tags.sizeCount++] = size;
  } else if (tag == "/color") tags.colorCount -= tags.colorCount > 0;
  else if (tag == "/size") tags.sizeCount -= tags.sizeCount > 0;
  else if (tag == "b") ++tags.bold;
  else if (tag == "/b") tags.bold -= tags.bold > 0;
  else if (tag == "i") ++tags.italic;
  else if (tag == "/i") tags.italic -= tags.italic > 0;
  else if (tag == "nobr") ++tags.unbroken;
  else if (tag == "/nobr") tags.unbroken -= tags.unbroken > 0;
  else if (tag == "br") {
    Append(reader,
      {.size = tags.sizeCount ? tags.sizes[tags.sizeCount - 1] : format.size,
        .position = static_cast<uint32_t>(reader.position),
        .feed = true},
      0);
  } else return false;
  reader.position = end + 1;
  return true;
}

void TextLayout::Append(Reader& reader, const Item& item, char32_t character) {
  bool unbroken = reader.tags.unbroken > 0;
  items.push_back(item);
  // Held together only when both neighbours are inside: in "<nobr>日本</nobr>語" the place before 本
  // is IfNothingBetter, the one before 語 Free.
  items.back().breaking = BreakingBetween(reader.last, character, unbroken && reader.unbroken);
  reader.last = character;
  reader.unbroken = unbroken;
}

// One character, or a run of letters that must be shaped together.
void TextLayout::ReadPiece(Reader& reader) {
  auto& tags = reader.tags;
  bool bold = format.bold || tags.bold;
  size_t start = reader.position, end = start;
  char32_t character = NextCharacter(text, end);
  Item item{
    .size = tags.sizeCount ? tags.sizes[tags.sizeCount - 1] : format.size,
    .position = static_cast<uint32_t>(start),
    .color = tags.colorCount ? tags.colors[tags.colorCount - 1] : 0,
    .colored = tags.colorCount > 0,
    .italic = format.italic || tags.italic,
  };
  reader.position = end;
  if (character == '\n' || character == '\r') {
    if (character == '\r' && end < text.size() && text[end] == '\n') ++reader.position;
    item.feed = true;
    Append(reader, item, 0);
    return;
  }

  // `next` looks ahead and `end` follows only when the character joins, so the one that ends the
  // run is read again as the next piece. Marks join anything, letters only letters.
  size_t next = end;
  bool letters = IsLetter(character);
  while (end < text.size()) {
    char32_t following = NextCharacter(text, next);
    if (!IsMark(following) && !(letters && IsLetter(following))) break;
    end = next;
  }
  if (end != reader.position) {
    auto word = std::string_view(text).substr(start, end - start);
    for (auto& glyph : format.font->Shape(word, bold)) {
      item.id = glyph.id;
      item.advance = glyph.advance * item.size;
      item.x = glyph.x * item.size;
      item.y = glyph.y * item.size;
      item.position = static_cast<uint32_t>(start + glyph.cluster);
      size_t at = item.position;
      Append(reader, item, NextCharacter(text, at));
    }
    reader.position = end;
    return;
  }

  item.blank = IsBlank(character);
  // reader.last stays as it was, so the neighbours are judged as if nothing stood between them.
  if (IsUnseen(character) && !item.blank) return;
  auto glyph = format.font->Find(character == noBreakSpace || character == '\t' ? U' ' : character, bold);
  item.id = glyph.id;
  item.advance = glyph.advance * item.size;
  item.x = glyph.x * item.size;
  item.y = glyph.y * item.size;
  // Only a glyph a whole em wide has an empty half to spare; a narrower one is full.
  item.open = glyph.advance == 1 && IsHalfEmpty(character);
  Append(reader, item, character);
}

// Marks where phrases begin, anew when the text has grown: more of it may be read otherwise. Tags are no part of what is read.
void TextLayout::MarkPhrases() {
  if (phrased) return;
  phrased = true;
  static std::u16string letters;               // one for each item
  letters.clear();
  for (auto& item : items) {
    if (item.breaking > Free) item.breaking = Free;
    size_t position = item.position;
    char32_t character = item.feed ? U'\n' : NextCharacter(text, position);
    // One unit for each item, so that the places FindPhrases reports are item indices. Characters
    // that would need two units become U+FFFD.
    letters += static_cast<char16_t>(character < 0x10000 ? character : notACharacter);
  }
  FindPhrases(letters, [&](size_t place, bool torn) {
    if (place < items.size() && items[place].breaking == Free) items[place].breaking = torn ? InsidePhrase : AtPhrase;
  });
}

// Goes on after the lines that `out` already holds. A limit of 0 breaks only at line feeds.
void TextLayout::Break(std::vector<Line>& out, float limit, bool betweenPhrases) const {
  constexpr float tolerance = 0.01f;           // a box as wide as the text's own preferred width holds it
  auto count = static_cast<uint32_t>(items.size());
  uint32_t first = out.empty() ? 0 : out.back().next;
  // No items give no lines. A line that ran to the end of the text has decided = count + 1, so a
  // finished list is left alone.
  if (count == 0 || (!out.empty() && out.back().decided > count)) return;      // the last line is there
  for (;;) {
    float pen = 0, ink = 0;
    float widthAt[AtPhrase + 1] = {};                     // of the line up to the best place of each willingness
    // 0 means none, as a place is noted only for i > first.
    uint32_t best[AtPhrase + 1] = {};
    uint32_t i = first;
    bool full = false;
    for (; i < count && !items[i].feed; ++i) {
      auto& item = items[i];
      if (i > first) {
        // Without betweenPhrases the marks count as Free, so `broken` comes out the same whether
        // or not MarkPhrases has run.
        auto willing = betweenPhrases ? item.breaking : std::min<uint8_t>(item.breaking, Free);
        // Later places overwrite earlier ones. Noted before the width is checked, so the item that
        // no longer fits may itself begin the next line.
        best[willing] = i;
        widthAt[willing] = ink;
      }
      float spacing = Advance(item) - item.advance;
      float empty = item.open ? item.advance / 2 : 0;
      // The first item is taken however narrow the box is, or the loop would never move on. With a
      // limit of 100 and size 28, three full-width characters take 84: a fourth would reach 112
      // and breaks, but an open "。" needs only 98 and stays.
      if (limit > 0 && !item.blank && i > first && pen + item.advance - empty > limit + tolerance) {
        full = true;
        break;
      }
      pen += item.advance + spacing;
      if (!item.blank) ink = pen - spacing - empty;
    }
    if (!full) {
      float spacing = i > first ? Advance(items[i - 1]) - items[i - 1].advance : 0;
      float width = pen - spacing;
      if (limit > 0 && width > limit) width = std::max(ink, limit);      // blanks at the end hang over the edge
      bool feed = i < count;
      out.push_back({first, i, feed ? i + 1 : i, i + 1, width, false});
      if (!feed) return;
      first = i + 1;
      continue;
    }
    // The highest rank wins even when a lower one lies further right. Torn needs no check: a line
    // gets full only after at least one place was noted.
    int willing = AtPhrase;
    while (willing > Torn && !best[willing]) --willing;
    uint32_t next = best[willing];
    out.push_back({first, next, next, i + 1, widthAt[willing], willing == Torn});
    first = next;
  }
}

float TextLayout::SizeOf(const Line& line) const {
  float size = 0;
  for (uint32_t i = line.first; i < line.last; ++i) size = std::max(size, items[i].size);
  return size > 0 ? size : format.size;
}

float TextLayout::Height(const std::vector<Line>& of) const {
  float height = 0;
  for (auto& line : of) height += SizeOf(line) * (lineAscent + lineDescent);
  // Spacing stands only between lines: 50 at size 24 adds 12 for each gap. Without lines, size() -
  // 1 would wrap around.
  return of.empty() ? 0 : height + static_cast<float>(of.size() - 1) * format.size * format.lineSpacing / 100;
}

float TextLayout::PreferredWidth() {
  if (preferredWidth < 0) {
    trial.clear();
    Break(trial, 0);
    preferredWidth = 0;
    for (auto& line : trial) preferredWidth = std::max(preferredWidth, line.width);
  }
  return preferredWidth;
}

float TextLayout::PreferredHeight(float width) {
  float limit = format.overflow == TextOverflow::Overflow ? 0 : width;
  if (heightWidth != limit) {
    trial.clear();
    Break(trial, limit);
    preferredHeight = Height(trial);
    heightWidth = limit;
  }
  return preferredHeight;
}

// The largest part of the format's size at which everything stays inside the box without tearing a word.
float TextLayout::Fitted() {
  if (format.smallestSize <= 0 || format.smallestSize >= format.size || (box.x <= 0 && box.y <= 0)) return 1;
  // A number is judged by its width alone: 100 in a box of 80 gives 0.8, but not less than
  // smallestSize / size.
  if (mayBeLow) {
    float width = 0;
    for (auto& item : items) width += Advance(item);
    return box.x > 0 && width > box.x + 0.01f ? std::max(box.x / width, format.smallestSize / format.size) : 1;
  }
  auto fits = [&](float scale) {
    // Shrinking the text equals widening the box: at 0.5 a box of 100 holds 200 unscaled.
    float limit = box.x / scale;
    trial.clear();
    Break(trial, format.overflow == TextOverflow::Overflow ? 0 : limit);
    if (box.y > 0 && Height(trial) * scale > box.y + 0.01f) return false;
    for (auto& line : trial)
      if (line.torn || (box.x > 0 && line.width > limit + 0.01f)) return false;
    return true;
  };
  if (fits(1)) return 1;
  constexpr float step = 0.5f;
  // Relies on a text that fits at one size fitting at smaller ones too. From 24 down to 20 there
  // are 8 steps, and the first try is step 4, size 22. `middle` rounds up, or low = middle could
  // stand still.
  int low = 0, high = static_cast<int>((format.size - format.smallestSize) / step);      // steps above the smallest
  while (low < high) {
    int middle = (low + high + 1) / 2;
    if (fits((format.smallestSize + middle * step) / format.size)) low = middle;
    else high = middle - 1;
  }
  // Step 0 is never tried, so the smallest size comes back even when the text is too large at it.
  return (format.smallestSize + low * step) / format.size;
}

// How many lines the box holds; the last of them is filled up to the edge when there is more.
size_t TextLayout::CutLines(std::vector<Line>& of, float limit) {
  cut = false;
  if (format.overflow != TextOverflow::Truncate && format.overflow != TextOverflow::Ellipsis) return of.size();
  size_t held = of.size();
  if (box.y > 0) {
    float height = 0;
    for (held = 0; held < of.size(); ++held) {
      height += SizeOf(of[held]) * (lineAscent + lineDescent) * factor + (held ? format.size * format.lineSpacing / 100 * factor : 0);
      // The first line stays however low the box is, so below there is a line to cut.
      if (held > 0 && height > box.y + 0.01f) break;
    }
  }
  if (held == of.size()) return held;
  cut = true;
  auto& line = of[held - 1];
  float room = limit;
  if (format.overflow == TextOverflow::Ellipsis) room -= format.font->Find(ellipsis, format.bold).advance * SizeOf(line);
  float pen = 0;
  uint32_t i = line.first;
  // Fills the line again from its start, past its old break and through words, up to the edge or a
  // line feed.
  for (; i < items.size() && !items[i].feed && (limit <= 0 || pen + items[i].advance <= room + 0.01f); ++i) pen += Advance(items[i]);
  while (i > line.first && items[i - 1].blank) pen -= Advance(items[--i]);
  line.last = i;
  line.width = pen;
  return held;
}

// Of two lines the second doesn't stand there with hardly a word: it gets some of the first, but no half of a word.
void TextLayout::Balance(float limit) {
  // Only when the first line ended for lack of width, not at a feed. Widths of 290 and 60 qualify,
  // as 60 is below 130.5.
  auto isLonely = [&] { return shown.size() == 2 && shown[0].next == shown[0].last && shown[1].width < 0.45f * shown[0].width; };
  for (float part = 0.95f; part > 0.5f && isLonely(); part -= 0.05f) {
    trial.clear();
    Break(trial, limit * part, true);
    // Stops at another count of lines or a less willing place than the present one; what earlier
    // rounds gained is kept.
    if (trial.size() != 2 || items[trial[1].first].breaking < items[shown[1].first].breaking) return;
    shown = trial;
  }
}

void TextLayout::Place() {
  if (placed) return;
  placed = true;
  factor = Fitted();
  float limit = format.overflow == TextOverflow::Overflow ? 0 : std::max(0.f, box.x / factor);
  // At an equal limit the lines that Read left are kept, and Break goes on behind them.
  if (brokenLimit != limit) broken.clear();
  Break(broken, limit);
  brokenLimit = limit;

  // Between phrases where that costs no line: what fitted its box still does.
  shown.clear();
  // A line that skips no feed and isn't the last was broken for its width. Without one, phrases
  // change nothing and `shown` stays empty until it is copied from `broken`.
  bool full = std::ranges::any_of(broken, [&](auto& line) { return line.next == line.last && line.last < items.size(); });
  if (full) {
    MarkPhrases();
    Break(shown, limit, true);
  }
  // Then rather inside a phrase than anywhere.
  if (shown.size() > broken.size()) {
    for (auto& item : items)
      if (item.breaking == InsidePhrase) item.breaking = AtPhrase;
    phrased = false;                           // the next box may have room for whole ones
    shown.clear();
    Break(shown, limit, true);
  }
  // Rather a little smaller than with half a word at the end of a line.
  constexpr float smallestPart = 0.75f, step = 0.5f;
  // Without a smallestSize this is the full size, and the loop doesn't run. With one, 24 goes down
  // to 18 at most.
  float smallest = format.smallestSize > 0 ? std::max(format.smallestSize, format.size * smallestPart) : format.size;
  for (float size = format.size * factor - step; shown.size() > broken.size() && size >= smallest; size -= step) {
    trial.clear();
    Break(trial, box.x * format.size / size, true);
    if (trial.size() > broken.size()) continue;
    shown = trial;
    factor = size / format.size;
    limit = box.x / factor;
  }
  if (shown.size() != broken.size()) shown = broken;
  if (full) Balance(limit);
  // Comes last, as it refills a line without regard to where the next one begins.
  shown.resize(CutLines(shown, limit));

  glyphs.clear();
  lines.clear();
  // The values run row by row: MiddleRight is 5, so column 2 and row 1. Each is multiplied by half
  // the spare room. As y points up, text 40 high in a box of 100 begins at -60 in the lowest row.
  int column = static_cast<int>(format.alignment) % 3, row = static_cast<int>(format.alignment) / 3;
  float y = -(box.y - Height(shown) * factor) * 0.5f * static_cast<float>(row);
  for (auto& line : shown) {
    float size = SizeOf(line) * factor, width = line.width * factor;
    bool marked = cut && format.overflow == TextOverflow::Ellipsis && &line == &shown.back();
    auto mark = marked ? format.font->Find(ellipsis, format.bold) : FontGlyph{};
    if (marked) width += mark.advance * size;
    uint32_t end = line.last < items.size() ? items[line.last].position : static_cast<uint32_t>(text.size());
    TextLine& made = lines.emplace_back(TextLine{.first = static_cast<uint32_t>(glyphs.size()),
      .begin = line.first < items.size() ? items[line.first].position : static_cast<uint32_t>(text.size()),
      .end = end,
      .x = (box.x - width) * 0.5f * static_cast<float>(column),
      .width = width,
      .baseline = y - lineAscent * size,
      .ascent = lineAscent * size,
      .descent = lineDescent * size});
    float pen = made.x;
    for (uint32_t i = line.first; i < line.last; ++i) {
      auto& item = items[i];
      glyphs.push_back({item.id, {pen + item.x * factor, made.baseline + item.y * factor}, item.size * factor, item.color, item.colored,
        item.italic, item.position});
      pen += Advance(item) * factor;
    }
    if (marked) {
      // The mark takes colour, slant and text position from the glyph before it; on a line left
      // empty it gets only the position.
      PlacedGlyph glyph = glyphs.size() > made.first ? glyphs.back() : PlacedGlyph{.position = end};
      glyph.id = mark.id;
      glyph.pen = Vec2{pen, made.baseline} + Vec2{mark.x, mark.y} * size;
      glyph.size = size;
      glyphs.push_back(glyph);
    }
    made.count = static_cast<uint32_t>(glyphs.size()) - made.first;
    y -= size * (lineAscent + lineDescent) + format.size * format.lineSpacing / 100 * factor;
  }
}

size_t TextLayout::LineAt(size_t position) {
  auto all = Lines();
  // A position where one line ends and the next begins counts for the later one.
  size_t at = 0;
  while (at + 1 < all.size() && all[at + 1].begin <= position) ++at;
  return at;
}

Vec2 TextLayout::CaretAt(size_t position) {
  if (Lines().empty()) {
    int column = static_cast<int>(format.alignment) % 3, row = static_cast<int>(format.alignment) / 3;
    float height = (lineAscent + lineDescent) * format.size;
    return {box.x * 0.5f * column, -(box.y - height) * 0.5f * row - lineAscent * format.size};
  }
  size_t at = LineAt(position);
  auto& line = lines[at];
  float x = line.x;
  // `shown` and `lines` share their indices, as Place makes one TextLine for each shown line. A
  // position inside a tag gets the place of the next item on the line.
  for (uint32_t i = shown[at].first; i < shown[at].last && items[i].position < position; ++i) x += Advance(items[i]) * factor;
  return {x, line.baseline};
}

size_t TextLayout::PositionAt(Vec2 point) {
  if (Lines().empty()) return 0;
  size_t at = 0;
  while (at + 1 < lines.size() && point.y < lines[at].baseline - lines[at].descent) ++at;
  float x = lines[at].x;
  for (uint32_t i = shown[at].first; i < shown[at].last; ++i) {
    float advance = Advance(items[i]) * factor;
    // The left half means before the glyph, the right half after it: from 10 to 30, x = 19 gives
    // this byte and 20 goes on.
    if (point.x < x + advance / 2) return items[i].position;
    x += advance;
  }
  return lines[at].end;
}

}
