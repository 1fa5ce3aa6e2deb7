#include "Shopfronts.h"

#include <fmt/format.h>

#include "Glyphs.h"
#include "Lettering.h"
#include "People.h"

namespace World::Art {

namespace {

struct Front {
  std::string file;
  int keeper;                                   // an idol
  Place place;
  uint32_t color;
  const char *small, *large;
  std::vector<Glyph> goods;
};

// Stripes that end in scallops, as over a market stall.
void paintAwning(Canvas& c, float height, Color color) {
  constexpr int stripes = 10;
  float width = static_cast<float>(c.Width()) / stripes;
  for (int i = 0; i < stripes; i++) {
    float left = static_cast<float>(i) * width;
    Color cloth = i % 2 ? Rgb(0xFFFFFF) : color;
    c.Fill(Box(left, -20, width, height + 20, 0), cloth);
    c.Fill(Ellipse({left + width / 2, height}, width / 2, width / 2), cloth);
  }
  c.FillAll(Brush::Down(0, height + width / 2, {{0, Rgb(0xFFFFFF, 0.25f)}, {0.6f, Rgb(0xFFFFFF, 0)}, {1, Rgb(0xFFFFFF, 0)}}));
}

Canvas paintFront(const Front& front, const Cast& cast) {
  constexpr int width = 600, height = 300;
  Color color = Rgb(front.color);
  Canvas c(width, height);
  c.FillAll(Brush::Line({0, 0}, {width, height}, {{0, Tone(color, 0.75f)}, {1, Tone(color, 0.35f)}}));
  for (int i = 0; i < 40; i++)
    c.Fill(Ellipse({20 + static_cast<float>(i % 10) * 62, 90 + static_cast<float>(i / 10) * 58}, 7, 7), Rgb(0xFFFFFF, 0.35f));
  auto& keeper = cast.Get(front.keeper);
  auto group = PaintGroup(300, height, {&keeper}, front.place, color, 1, 0.62f, 0.5f, Outfit::Casual);
  group.FillAll(Brush::Line({0, 0}, {80, 0}, {{0, Rgb(0x000000, 1)}, {1, Rgb(0x000000, 0)}}), Blend::Erase);
  c.Draw(group, {300, 0});
  // The counter, with the goods on it.
  c.Fill(Box(-10, 242, width + 20, 80, 0), Brush::Down(242, 300, {{0, Tone(color, -0.15f)}, {1, Tone(color, -0.4f)}}));
  c.Fill(Box(-10, 236, width + 20, 12, 6), Rgb(0xFFF4E2));
  for (size_t i = 0; i < front.goods.size(); i++) {
    auto place = c.Place({58 + static_cast<float>(i) * 84, 208}, 34, i % 2 ? 6 : -6);
    constexpr uint32_t colors[]{0xFF7FA8, 0xFFC04A, 0x5FB8FF, 0x5ECB8A, 0xB08CFF};
    PaintGlyph(c, front.goods[i], Rgb(colors[i % std::size(colors)]));
  }
  paintAwning(c, 46, color);
  LetterStyle style{.edge = Tone(color, -0.4f), .outer = Rgb(0xFFFFFF)};
  PaintWord(c, front.large, {168, 160}, 50, style, 300);
  PaintWord(c, front.small, {164, 104}, 22, {.edge = Tone(color, -0.35f), .outerWidth = 0}, 280);
  return c;
}

}

void AddShopfronts(Album& album, const Cast& cast) {
  using enum Glyph;
  for (auto& front : {Front{"shop_banner_001.jpg", 1, Place::Sky, 0xFF7F50, "なんでもそろう", "ポモロ商店", {Drink, Ticket, Book, Key}},
         {"shop_banner_002.jpg", 3, Place::Sky, 0x3FB8A0, "毎日かわる", "日がわりワゴン", {Cookie, Candy, Gem, Ribbon}},
         {"shop_banner_003.jpg", 9, Place::Dream, 0x7A62E0, "日が暮れたら", "夜市", {LightStick, Medal, Drink, Gift}},
         {"shop_banner_004.jpg", 11, Place::Sky, 0xF0A020, "いまだけ！", "通りすがりの屋台", {Dumplings, Crepe, Ice, Drink}},
         {"shop_pack_001.jpg", 2, Place::Stage, 0x4FB86A, "レッスンがはかどる", "もりもりセット", {Cake, Cookie, Gem, Coin}},
         {"shop_pack_002.jpg", 5, Place::Stage, 0xE0569A, "月に一度の", "応援セット", {Ticket, Drink, Letter, Heart}},
         {"store_box_001.jpg", 1, Place::Sky, 0xFFB52E, "7日間、毎日お届け", "レモネード便", {Drink, Coin, Gift, Letter}},
         {"store_pass_001.jpg", 6, Place::Stage, 0x4C8FF0, "30日間ずっとうれしい", "ポモロパス", {Ticket, Star, Heart, Crown}}})
    album.Add(front.file, [&cast, front] { return paintFront(front, cast); });
}

}
