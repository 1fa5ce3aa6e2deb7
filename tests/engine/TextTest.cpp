/*
 * Checks how text is set: line breaks, measures, tags, cutting and shrinking, carets and the
 * pictures of glyphs. Set takes a text, a format and a box, and the tests then read lines, glyphs
 * and sizes from the layout. Most samples use full-width characters, which are as wide as the text
 * size, so expected numbers follow from counting. Positions in a text are byte offsets, three for
 * each kana.
 */
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Utf8.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// The text as set, lines separated by "|".
std::string Lines(TextLayout& layout) {
  std::string result;
  for (auto& line : layout.Lines()) {
    // Compares addresses, so the separator comes before every line but the first, even if two
    // lines have equal contents.
    if (&line != &layout.Lines().front()) result += '|';
    result += layout.Text().substr(line.begin, line.end - line.begin);
  }
  return result;
}

// Overrides the size with 10, so that a width can be given in characters: 3.5 becomes a box of 35.
std::string Lines(std::string_view text, float kanjiPerLine, TextFormat format = {}) {
  format.size = 10;
  TextLayout layout;
  layout.Set(text, format, {kanjiPerLine * 10, 0});
  return Lines(layout);
}

}

TEST(Text, BreaksLinesAsJapaneseAndLatinReadersExpect) {
  struct {
    const char* text;
    // In full-width characters. With 0 there is no limit, and only newlines break the text.
    float width;
    // A carriage return with its newline counts as one break. Empty lines are kept, also one after
    // a newline at the end, so the sample with newlines ends in "え|".
    const char* lines;
    bool rich = false;
  } cases[] = {
    {"あいうえお", 2, "あい|うえ|お"},
    {"いろは。にほ", 3, "いろ|は。|にほ"},               // a full stop takes its neighbour along
    {"今日も歌をうたうね", 6, "今日も歌を|うたうね"},     // between phrases
    {"歌、ダンス、お芝居", 7, "歌、ダンス、|お芝居"},     // which never end with a letter alone
    {"今日も歌をうたうね", 3, "今日も|歌をう|たうね"},    // but never for a line more
    {"秋はマロングラッセ", 7, "秋は|マロングラッセ"},     // a word that no dictionary has
    {"あの『返事の場所』", 7, "あの|『返事の場所』"},
    {"いちばんかわいかったでしょ？", 10, "いちばん|かわいかったでしょ？"},
    {"ねねのお誕生日会です", 8, "ねねの|お誕生日会です"},
    {"お母さん、パン屋さんで", 7, "お母さん、|パン屋さんで"},
    {"こはるは懐中電灯を", 6, "こはるは|懐中電灯を"},
    {"やめてしまうかもしれない", 8, "やめてしまうかも|しれない"},
    {"歌一曲ぶん。……町じゅうで", 8, "歌一曲ぶん。|……町じゅうで"},
    {"録れちゃった。……つかっても、いい？", 14, "録れちゃった。|……つかっても、いい？"},
    {"ピアノ、聴いていたの？……最後まで聴いていきなさい。", 14, "ピアノ、聴いていたの？……|最後まで聴いていきなさい。"},  // saves a line
    {"この商品は現在購入できません。", 8, "この商品は現在|購入できません。"},
    {"おはよう、レッスンにする", 11, "おはよう、|レッスンにする"},  // the last word isn't left alone
    {"あいう。えお", 3.5, "あいう。|えお"},  // its empty half needs no room
    {"あ「いう」え", 2, "あ|「い|う」|え"},
    {"きゃっと", 2, "きゃ|っと"},  // no good place: the rule gives way, not the box
    {"ライブ Perfect", 4, "ライブ |Perfect"},
    {"Perfect Combo", 4, "Perfect |Combo"},
    {"Extraordinary", 3, "Extra|ordin|ary"},
    {"あと1,234人", 4, "あと|1,234人"},
    {"あい\nう\r\n\nえ\n", 0, "あい|う||え|"},
    {"あい\xc2\xa0うえ", 3, "あ|い\xc2\xa0う|え"},
    {"あ<nobr>いうえ</nobr>お", 3, "あ<nobr>|いうえ</nobr>|お", true},
    {"<nobr>あいうえ。お</nobr>", 4, "あいう|え。お</nobr>", true},  // longer than a line: broken after all
    {"", 3, ""},
  };
  for (auto& c : cases) EXPECT_EQ(Lines(c.text, c.width, {.rich = c.rich}), c.lines) << c.text << " at " << c.width;
}

TEST(Text, WidthsAndHeightsAgreeWithWhatIsPlaced) {
  TextLayout layout;
  layout.Set("あい　", {.size = 20}, {});
  EXPECT_FLOAT_EQ(layout.PreferredWidth(), 60);  // marquees rely on blanks at the end
  // One line is 1.2 times the size, 24. At a width of 20 the two kana take a line each, and the
  // blank at the end asks for no third.
  EXPECT_FLOAT_EQ(layout.PreferredHeight(0), 24);
  EXPECT_FLOAT_EQ(layout.PreferredHeight(20), 48);

  // The return value tells whether anything changed.
  EXPECT_FALSE(layout.Set("あい　", {.size = 20}, {}));  // nothing to do for an equal text

  // A box of exactly the preferred width holds the text on one line.
  for (auto text : {"ステージ Lv.45 (+12.5%)", "AVATAR To You"}) {
    layout.Set(text, {.size = 23, .characterSpacing = 5}, {});
    // The preferred width is given back as the box, so rounding in either sum must not push the
    // last character to a second line.
    layout.Set(text, {.size = 23, .characterSpacing = 5}, {layout.PreferredWidth(), 0});
    EXPECT_EQ(layout.LineCount(), 1) << text;
  }

  // Half an amount would be another one.
  for (auto text : {"1,234,567", "×999,999", "+27.5%"}) {
    layout.Set(text, {.size = 20}, {40, 0});
    EXPECT_EQ(layout.LineCount(), 1) << text;
  }

  layout.Set("あ\nいう", {.size = 10, .alignment = TextAlignment::LowerRight, .lineSpacing = 50}, {100, 100});
  auto lines = layout.Lines();
  // Lines end at the right edge of 100: one character of 10 starts at 90, two at 80. y runs
  // downwards into the negative, so the bottom of the box is -100.
  EXPECT_FLOAT_EQ(lines[0].x, 90);
  EXPECT_FLOAT_EQ(lines[1].x, 80);
  EXPECT_FLOAT_EQ(lines[1].baseline - lines[1].descent, -100);
  // 12 for a line of size 10, and 5 more because a spacing of 50 adds half the size.
  EXPECT_FLOAT_EQ(lines[0].baseline - lines[1].baseline, 17);
}

TEST(Text, TagsChangeTheGlyphsAndUnknownOnesStay) {
  TextLayout layout;
  layout.Set("<color=#ff0000>赤<size=30>大</size></color>x<b>y</b><i>z</i><color=none>!</color>", {.size = 20, .rich = true});
  auto glyphs = layout.Glyphs();
  ASSERT_GE(glyphs.size(), 6u);
  EXPECT_TRUE(glyphs[0].colored);
  EXPECT_EQ(glyphs[0].color, Color(1, 0, 0).Packed());
  EXPECT_EQ(glyphs[1].size, 30);
  EXPECT_FALSE(glyphs[2].colored);
  EXPECT_EQ(glyphs[3].id, Font::Named("main").Find('y', true).id);
  EXPECT_TRUE(glyphs[4].italic);
  // "none" is no colour, so the tag stays as text and its first glyph is the bracket.
  EXPECT_EQ(glyphs[5].id, Font::Named("main").Find('<').id);
  EXPECT_FLOAT_EQ(glyphs[0].pen.y, glyphs[1].pen.y);  // one baseline for all sizes
  // The largest size on the line counts: 1.2 * 30.
  EXPECT_FLOAT_EQ(layout.PreferredHeight(0), 36);

  layout.Set("<b>あ", {.size = 20, .rich = false});
  // Without rich, the three characters of the tag are set like the kana.
  EXPECT_EQ(layout.Glyphs().size(), 4u);
}

TEST(Text, GrowsByCharacterToTheSameResult) {
  std::string_view text =
    "「今日のライブ、<color=#ff0066>最高</color>だったね！」と Perfect AVATAR は言った。\n次の<size=12>ステージ</size>は1,234人の、前で…歌うんだって。"
    "\nすみません。さっき、やっと寝たところで……";  // 寝た begins a phrase only until ところで follows
  // The last width, 0, covers text that breaks only at its newline characters.
  for (float width : {70.f, 90.f, 115.f, 0.f}) {
    TextLayout grown, whole;
    TextFormat format{.size = 10, .rich = true};
    for (size_t end = 0; end < text.size();) {
      // Moves end past one whole character, so a prefix never stops inside one. It can stop inside
      // a tag, whose characters stand as text until the tag is complete and must then vanish from
      // the grown layout too.
      NextCharacter(text, end);
      grown.Set(text.substr(0, end), format, {width, 0});
      grown.LineCount();
      // Setting an empty text first makes this layout start afresh, while the grown one goes on
      // from the prefix before.
      whole.Set("", format);
      whole.Set(text.substr(0, end), format, {width, 0});
      ASSERT_EQ(Lines(grown), Lines(whole)) << text.substr(0, end);
      ASSERT_EQ(grown.Glyphs().size(), whole.Glyphs().size());
      for (size_t i = 0; i < grown.Glyphs().size(); ++i) {
        ASSERT_EQ(grown.Glyphs()[i].id, whole.Glyphs()[i].id);
        // Compared exactly, without a tolerance: growing must give the very same positions.
        ASSERT_EQ(grown.Glyphs()[i].pen, whole.Glyphs()[i].pen);
      }
    }
  }
}

TEST(Text, FitsItsBoxByCuttingOrShrinking) {
  TextLayout layout;
  // Turns the glyphs back into text. It cuts three bytes for each, so it only suits characters of
  // that length. The ellipsis has no place in the source and is known by its glyph.
  auto shown = [&] {
    std::string ids;
    for (auto& glyph : layout.Glyphs())
      ids += glyph.id == Font::Named("main").Find(0x2026).id ? "…" : layout.Text().substr(glyph.position, 3);
    return ids;
  };
  layout.Set("あいうえおかきくけ", {.size = 10, .overflow = TextOverflow::Ellipsis}, {40, 25});
  // Two lines of 12 fit into 25, with four places each. Nine characters are too many, so the
  // eighth place goes to the ellipsis.
  EXPECT_EQ(shown(), "あいうえおかき…");
  EXPECT_TRUE(layout.IsCut());
  layout.Set("あいうえおかきく", {.size = 10, .overflow = TextOverflow::Truncate}, {45, 5});  // too low for a line: one is shown
  EXPECT_EQ(shown(), "あいうえ");
  layout.Set("あいうえおかきく", {.size = 10, .overflow = TextOverflow::Ellipsis}, {80, 12});
  // Eight characters of 10 and one line of 12 fill the box exactly, which is not yet a cut.
  EXPECT_FALSE(layout.IsCut());

  layout.Set("あいうえおかきく", {.size = 20, .smallestSize = 8, .overflow = TextOverflow::Overflow}, {100, 30});
  // One line gives 100 / 8 = 12.5. Two lines come to the same, as 2 * 1.2 * 12.5 is the full
  // height of 30.
  EXPECT_FLOAT_EQ(layout.Size(), 12.5f);
  layout.Set("あいうえおかきく", {.size = 20, .smallestSize = 8}, {50, 40});
  EXPECT_FLOAT_EQ(layout.Size(), 12.5f);  // two lines of four
  EXPECT_EQ(layout.LineCount(), 2);
  layout.Set("あいうえおかきく", {.size = 20, .smallestSize = 15}, {10, 10});
  // Shrinking stops at the smallest size, even though the text still doesn't fit.
  EXPECT_FLOAT_EQ(layout.Size(), 15);
  layout.Set("今日も歌をうたうね", {.size = 20, .smallestSize = 10}, {60, 0});  // rather smaller than 歌をう|たうね
  // At 20 a line holds three characters and would split うたうね. At 15 it holds four, and the phrase
  // stays whole.
  EXPECT_EQ(Lines(layout), "今日も|歌を|うたうね");
  layout.Set("13,347", {.size = 20}, {50, 5});  // half a number is another one
  EXPECT_EQ(layout.LineCount(), 1);
  // No smallest size was given, yet the amount is shrunk, because it must neither break nor be
  // cut.
  EXPECT_LT(layout.Size(), 20);
}

TEST(Text, CaretsStandBetweenCharacters) {
  TextLayout layout;
  layout.Set("あいうえ\nか", {.size = 10}, {30, 0});  // あい|うえ|か
  EXPECT_EQ(layout.CaretAt(3), Vec2(10, -9.8f));
  // Position 6 is both the end of the first line and the start of the second; the caret takes the
  // start.
  EXPECT_FLOAT_EQ(layout.CaretAt(6).x, 0);
  EXPECT_FLOAT_EQ(layout.CaretAt(12).x, 20);
  EXPECT_FLOAT_EQ(layout.CaretAt(16).x, 10);
  // Two lines of 12 below the first baseline: -9.8 - 24.
  EXPECT_FLOAT_EQ(layout.CaretAt(16).y, -33.8f);
  for (size_t position : {0, 3, 6, 9, 12, 13, 16}) EXPECT_EQ(layout.PositionAt(layout.CaretAt(position)), position);
  // A point below the text belongs to the last line. 4 is in the left half of か, so the caret goes
  // before it, at byte 13.
  EXPECT_EQ(layout.PositionAt({4, -100}), 13u);
  EXPECT_EQ(layout.PositionAt({-50, 50}), 0u);
}

TEST(Text, AnyBytesAreSet) {
  std::string all;
  // A fixed formula, so a failure can be repeated. The tags added at the end bring a huge and a
  // negative size.
  for (int i = 0; i < 2000; ++i) all += static_cast<char>(i * 7919 >> 3);
  all += "\xe3\x81<color=\xff><size=1e9><size=-1>\xf4\x90\x80\x80</size></size>";
  TextLayout layout;
  layout.Set(all, {.smallestSize = 3, .overflow = TextOverflow::Ellipsis, .rich = true}, {50, 50});
  EXPECT_GT(layout.Glyphs().size(), 0u);
}

// The field of a glyph must say "inside" and "outside" where its outline does, and its edge lie where the outline lies.
TEST(Text, GlyphPicturesFollowTheOutline) {
  auto& atlas = GlyphAtlas::Shared();
  auto place = atlas.Find(Font::Named("title").Find(U'一').id);  // one stroke
  auto& page = *place.page->Pixels();
  // Regions are fractions of the page, and this turns them into whole texels.
  auto texels = [&](float part) { return static_cast<int>(std::lround(part * GlyphAtlas::pageSize)); };
  int x = texels(place.region.x), y = texels(place.region.y), width = texels(place.region.width), height = texels(place.region.height);
  EXPECT_GT(width, height * 2);
  // 128 stands for the outline itself, larger values for inside and smaller ones for outside. The
  // middle of the stroke must be clearly above it, the corner of the region near 0.
  EXPECT_GT(*page.At(x + width / 2, y + height / 2), 128 + 127 / 6);
  EXPECT_LT(*page.At(x, y), 10);
  int inside = 0;
  for (int row = 0; row < height; ++row) inside += *page.At(x + width / 2, y + row) >= 128;
  // The region has a margin of range texels on each side of the outline, so a column through the
  // middle is inside for the rest of its height.
  EXPECT_NEAR(inside, height - 2 * GlyphAtlas::range, 2);
  // A blank has no picture, so its page is null and has to be checked before use.
  EXPECT_EQ(atlas.Find(Font::Named("title").Find(' ').id).page, nullptr);
}

TEST(Text, EverySignOfJapaneseGamesHasAGlyph) {
  auto& font = Font::Named("title");
  std::string_view signs = "…‥★♪♥♡【】《》〇①壙ＡＺａ９％〜～―×−€";
  for (size_t position = 0; position < signs.size();) {
    auto character = NextCharacter(signs, position);
    // Glyph 0 of a font stands for a missing character, so the lower 16 bits of the id must not be
    // 0.
    EXPECT_NE(font.Find(character).id & 0xffff, 0u) << std::hex << static_cast<uint32_t>(character);
  }
  // Advances are in units of the text size, so 1 is full width.
  EXPECT_FLOAT_EQ(font.Find(U'…').advance, 1);
  EXPECT_FLOAT_EQ(font.Find(U'Ａ').advance, 1);
  EXPECT_EQ(&Font::Named("no such role"), &Font::Named("main"));
}
