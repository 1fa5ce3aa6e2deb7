/*
 * Paints the home screen's numbered banners from a table of people, place, words and colours.
 * AddBanners gives the album one callable for each entry; when it runs, PaintBanner sets the group
 * on the right, lays a coloured sail over the left and has PaintBannerTitle fit the words onto it.
 * The position in the table decides the file name.
 */
#include "Banners.h"

#include <fmt/format.h>

#include "Glyphs.h"
#include "Lettering.h"
#include "People.h"

namespace World::Art {

// Measures everything first and paints afterwards, so the block can be centred and shrunk as a
// whole. Both passes must add the same FitTitle height plus 12 for every row. With a ribbon of 20
// and two rows of 60 the height is 168: the ribbon is put at -64, the rows at 8 and 80.
void PaintBannerTitle(Canvas& c, const Banner& b) {
  constexpr float widest = 234, size = 70, highest = 186;       // the rows' edges need room, too
  // Long words make the ribbon smaller: a width of 10 at size 1 gives 234 / 11.6, about 20, while
  // short ones stop at 25.
  float ribbon = std::min(25.f, widest / (Canvas::TextWidth(b.small, 1) + 1.6f)), high = ribbon * 1.2f;
  for (auto row : b.rows) high += FitTitle(row, size, widest).height + 12;
  // Only a block higher than 186 is shrunk; one of 232.5 gets a scale of 0.8.
  auto placed = c.Place({134, 113}, std::min(1.f, highest / high), -5);
  float y = -high / 2 + ribbon;
  PaintRibbon(c, b.small, {0, y}, ribbon, Rgb(b.color));
  for (auto row : b.rows) {
    y += FitTitle(row, size, widest).height + 12;
    PaintTitleRow(
      c, row, {0, y}, size, widest, {.color = Rgb(b.color), .second = Rgb(b.second), .slant = 0.06f, .hop = 0.3f, .isPale = true});
  }
}

Canvas PaintBanner(const Cast& cast, const Banner& b) {
  std::vector<const Idol*> people;
  for (int id : b.people) people.push_back(&cast.Get(id));
  Color ground = Rgb(b.ground);
  Canvas c(600, 240);
  // Four people or more are painted smaller to fit side by side. At least one is needed, as the
  // first gives the group its colour.
  bool isFull = people.size() > 3;
  c.Draw(PaintGroup(392, 240, people, b.place, people[0]->main, isFull ? 0.52f : 0.62f, 0.5f, Outfit::Stage, 0, isFull ? 0.76f : 0.92f),
    {256, 0});
  // The words stand on a sail of colour.
  auto sail = [](float edge) { return Join({{0, 240}, {0, 0}}, Curve({{edge + 22, 0}, {edge + 6, 120}, {edge - 34, 240}})); };
  // From wide to narrow, so that each sail leaves a strip of the one before: 7, 7 and, beside the
  // ground at 270, 8 wide.
  for (auto [edge, tone] : {std::pair{292.f, Rgb(0xFFFFFF, 0.5f)}, {285.f, Rgb(0xFFFFFF)}, {278.f, Rgb(b.second)}})
    c.Fill(sail(edge), tone);
  {
    // The clip keeps ground and light on the sail and ends with the braces, because the mark drawn
    // later reaches across its edge.
    auto clip = c.Clip(sail(270));
    c.FillAll(Brush::Line({0, 0}, {280, 240}, {{0, Tone(ground, 0.2f)}, {1, Tone(ground, -0.2f)}}));
    LightTitle(c, {138, 118}, 210, Rgb(b.second));
  }
  PaintBannerTitle(c, b);
  c.Draw(PaintSmallGlyph(64, b.mark, Rgb(b.second)), {244, 174}, 1, 1, Blend::Over, 10);
  for (auto [x, y, size] : {std::tuple{286.f, 20.f, 13.f}, {18.f, 222.f, 9.f}}) {
    auto star = Star({x, y}, size, size * 0.5f, 5, x);
    c.Outline(star, 5, Rgb(0xFFFFFF));
    c.Fill(star, Rgb(0xFFC822));
  }
  return c;
}

// Numbers are given while adding, so an entry put in the middle renames all that follow. The
// banner is copied into its callable, since the list ends with the loop, while the cast is only
// referred to and must live on.
void AddBanners(Album& album, const Cast& cast) {
  int number = 0;
  for (auto& b :
    {Banner{{1, 2, 3, 4}, Place::Sky, "夏はまだ、終わらせない", {"ラムネ色", "ダッシュ"}, 0x35B4F0, 0x1478D8, 0x7FE8FF, Glyph::Drink},
      {{6, 7, 5, 8}, Place::Stage, "五月の一曲", {"逆光", "ランナー"}, 0x3A4CC8, 0x4A3CE0, 0x6FD8FF, Glyph::Bolt},
      {{9, 12, 11, 10}, Place::Dream, "エピソード第1話", {"おしまいの、", "そのつづき"}, 0xB58CF0, 0x9A48D8, 0xFFB0E0, Glyph::Book},
      {{1, 5, 9}, Place::Stage, "はじめてのあなたへ", {"いっせーの！", "応援隊"}, 0xFF9A2C, 0xF03A6C, 0xFFCC3C, Glyph::Megaphone},
      {{6, 2, 10}, Place::Sky, "みんなの声をきかせて", {"アンケート"}, 0x28BCC8, 0x0E8CA8, 0xB8F080, Glyph::Speech},
      {{4, 8, 12}, Place::Stage, "集めたメダルで", {"ドリームメダル", "交換所"}, 0x58B848, 0x1E8C50, 0xFFE04C, Glyph::Medal},
      {{11, 7, 3}, Place::Town, "月曜から、日曜まで", {"今週の", "チャレンジ"}, 0xF06CA0, 0xB83C8C, 0xFFE07C, Glyph::Calendar},
      // The other months' songs.
      {{9, 10, 12, 11}, Place::StarDome, "一月の一曲", {"ひとつぶの", "星"}, 0xB58CF0, 0x7A48D8, 0xFFE7A0, Glyph::Star},
      {{12, 9, 11, 10}, Place::Cafe, "二月の一曲", {"紅茶色の", "ラストオーダー"}, 0xD88C6C, 0xB0483C, 0xFFE0B0, Glyph::Cup},
      {{4, 3, 2, 1}, Place::Sky, "三月の一曲", {"はがき", "一枚の空"}, 0x58B8E8, 0x2878C8, 0xFFE7A0, Glyph::Letter},
      {{1, 3, 2, 4}, Place::Park, "四月の一曲", {"スタート", "ライン・ラン！"}, 0xFF8E9C, 0xE83C6C, 0xFFE07C, Glyph::Shoe},
      {{4, 2, 3, 1}, Place::Cape, "六月の一曲", {"灯台のうた"}, 0x4C9CC8, 0x1C5CA0, 0xFFE7A0, Glyph::Lighthouse},
      {{6, 7, 5, 8}, Place::NightStreet, "七月の一曲", {"ネオン・", "シグナル"}, 0x4A3CC0, 0x7A28C8, 0x7FE8FF, Glyph::Bolt},
      {{8, 5, 6, 7}, Place::NightStreet, "九月の一曲", {"うわさの", "ミッドナイト"}, 0x3A4C98, 0x303C9C, 0xFFD86C, Glyph::Speech},
      {{11, 12, 10, 9}, Place::Dream, "十月の一曲", {"ブルーベリー・", "ナイト"}, 0x7C6CD8, 0x4C3CA8, 0xFFC8E8, Glyph::Cake},
      {{10, 11, 9, 12}, Place::Theatre, "十一月の一曲", {"からくり", "ワルツ"}, 0xC08C58, 0x8C4C3C, 0xFFE7A0, Glyph::Clock},
      {{8, 7, 5, 6}, Place::StarDome, "十二月の一曲", {"二段飛ばしの", "流星"}, 0x4C6FE0, 0x3444B8, 0xFFE9A8, Glyph::Star}})
    album.Add(fmt::format("home_banner_{:03}.jpg", ++number), [&cast, b] { return PaintBanner(cast, b); });
}

}
