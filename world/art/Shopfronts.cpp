/*
 * Paints shop pictures, each a stall with its keeper, goods and lettering, and registers them by
 * file name in an album. AddShopfronts holds the table and gives the album one function for each
 * entry. That function calls paintFront, which paints from back to front: the keeper in her place,
 * the stall over her, then goods and words.
 */
#include "Shopfronts.h"

#include <fmt/format.h>

#include "Glyphs.h"
#include "Lettering.h"
#include "People.h"
#include "Space.h"

namespace World::Art {

namespace {

using Engine::Random;

// One picture of the shop. `goods` stand in a row from left to right, and `small` is written above
// `large`.
struct Front {
  std::string file;
  int keeper;                                   // an idol
  Place place;
  uint32_t color;
  const char *small, *large;
  std::vector<Glyph> goods;
};

constexpr int frontWidth = 600, frontHeight = 300;

// A stall of wood under a striped awning, with room for its keeper at the right.
void paintStall(Canvas& c, Color color, Random& dice) {
  Space s({.at = {0, 150, -500}, .lens = 620, .middle = {frontWidth / 2.f, 148}});
  Stuff wood{.color = Rgb(0xE8B684), .grain = Grain::Wood}, dark{.color = Rgb(0xB4784C), .grain = Grain::Wood};
  s.Box({-250, 0, 0}, {250, 82, 40}, {.color = Lerp(color, Rgb(0xFFFFFF), 0.12f), .grain = Grain::Wood});
  // Thin upright lines, 38 apart, that divide the counter into boards. They stick out by 1 so that
  // they are not hidden in its front.
  for (int i = -6; i <= 6; i++) s.Box({i * 38.f - 1, 0, -1}, {i * 38.f + 1, 82, 0}, {.color = Tone(color, -0.25f)});
  s.Box({-262, 82, -14}, {262, 89, 46}, wood);
  for (float x : {-232.f, 218.f}) s.Box({x, 80, 30}, {x + 12, 300, 42}, dark);
  // The board for its name hangs from the beam.
  for (float x : {-200.f, 14.f}) s.Rod({x, 200, 14}, {x, 300, 14}, 1.4f, {.color = Rgb(0xFFF4DC)}, 6);
  s.Box({-240, 112, 10}, {56, 232, 16}, wood);
  // The light panel lies 1.5 nearer to the viewer than the wood, which remains visible as a frame
  // 6 wide.
  s.Box({-234, 118, 8.5f}, {50, 226, 10}, {.color = Rgb(0xFFF8EA), .glow = 0.62f});
  // An odd number gives both outer stripes the shop's colour. Each is 530 / 13, about 41 wide.
  constexpr int stripes = 13;
  for (int i = 0; i < stripes; i++) {
    float left = -265 + i * 530.f / stripes, wide = 530.f / stripes;
    Stuff cloth{.color = i % 2 ? Rgb(0xFFFDF6) : color, .grain = Grain::Cloth, .thin = 0.3f};
    // The roof slopes from height 282 at the back to 238 at the front, sagging by up to 4 on the
    // way.
    s.Add(
      Form::Sheet(4, 8, [=](float u, float v) { return Vec3{left + u * wide, 282 - v * 44 - 4 * std::sin(v * Engine::pi), 50 - v * 110}; }),
      cloth);
    // The hanging edge begins exactly where the roof ends, at height 238 and depth -60, so no gap
    // shows. Each stripe hangs down 10 at its sides and 23 in its middle, which makes the
    // scallops.
    s.Add(Form::Sheet(10, 3,
            [=](float u, float v) {
              return Vec3{left + u * wide, 238 - v * (10 + 13 * std::sin(u * Engine::pi)), -60 - 2 * std::sin(u * 6 + v)};
            }),
      cloth);
  }
  s.Leaves(dice, {-230, 102, 6}, {20, 17, 18}, 110, 9, {.color = Rgb(0x86C474), .thin = 0.4f});
  s.Leaves(dice, {-230, 114, 2}, {16, 9, 14}, 34, 7, {.color = Tone(color, 0.35f), .thin = 0.4f});
  s.sun = {-0.5f, 0.8f, -0.9f};
  s.sunlight = Rgb(0xFFF0D0);
  s.sunStrength = 0.75f;
  s.ambient = 0.62f;
  s.above = Rgb(0xDCE0FA);
  s.below = Rgb(0xF4DCD0);
  // The background has no alpha because the canvas already holds the keeper and her place.
  s.behind.a = 0;
  s.Draw(c);
}

Canvas paintFront(const Front& front, const Cast& cast) {
  Color color = Rgb(front.color);
  // The keeper's number is the seed, so two shops with the same keeper start from the same rolls
  // for their leaves.
  Random dice(static_cast<uint64_t>(front.keeper));
  auto& keeper = cast.Get(front.keeper);
  // She stands in the middle of a wider picture, of which the left is cut off.
  auto group = PaintGroup(900, frontHeight, {&keeper}, front.place, color, 0.62f, 0.47f, Outfit::Casual);
  Canvas c = group.Cut(20, 0, frontWidth, frontHeight);
  paintStall(c, color, dice);
  for (size_t i = 0; i < front.goods.size(); i++) {
    // The row is centred on 190 with steps of 76: four goods stand at 76, 152, 228 and 304, three
    // at 114, 190 and 266.
    Vec2 at{190 + (static_cast<float>(i) - (static_cast<float>(front.goods.size()) - 1) / 2) * 76, 204};
    // The shadow is given in coordinates of the canvas and so comes before Place. It lies below
    // and a little to the right.
    c.Glow(at + Vec2{4, 34}, 40, 9, Rgb(0x5A3020, 0.5f), Blend::Multiply);
    // Goods tilt by turns to either side. The result is kept in a variable so that it lasts until
    // the glyph is painted.
    auto place = c.Place(at, 33, i % 2 ? 6 : -6);
    constexpr uint32_t colors[]{0xFF7FA8, 0xFFC04A, 0x5FB8FF, 0x5ECB8A, 0xB08CFF};
    PaintGlyph(c, front.goods[i], Rgb(colors[i % std::size(colors)]));
  }
  // Legible from across the street: dark letters on a light board.
  LetterStyle style{.top = Tone(color, -0.2f), .bottom = Tone(color, -0.5f), .edge = Rgb(0xFFFFFF)};
  // Words come last, so that neither the stall nor the goods cover them.
  PaintWord(c, front.large, {186, 158}, 70, style, 330);
  PaintWord(c, front.small, {186, 88}, 32, style, 300);
  return c;
}

}

// The album gets functions, not finished pictures. They hold `cast` by reference, so it must live
// as long as they may be called; each entry is copied, because the table is gone after the loop.
void AddShopfronts(Album& album, const Cast& cast) {
  using enum Glyph;
  for (auto& front : {Front{"shop_banner_001.jpg", 1, Place::Park, 0xFF7F50, "なんでもそろう", "ポモロ商店", {Drink, Ticket, Book, Key}},
         {"shop_banner_002.jpg", 3, Place::Seaside, 0x3FB8A0, "毎日かわる", "日がわりワゴン", {Cookie, Candy, Gem, Ribbon}},
         {"shop_banner_003.jpg", 9, Place::Festival, 0x7A62E0, "日が暮れたら", "夜市", {LightStick, Medal, Drink, Gift}},
         {"shop_banner_004.jpg", 11, Place::Autumn, 0xF0A020, "いまだけ！", "通りすがりの屋台", {Dumplings, Crepe, Ice, Drink}},
         {"shop_pack_001.jpg", 2, Place::Studio, 0x4FB86A, "レッスンがはかどる", "もりもりセット", {LightStick, Coin, Star}},
         {"shop_pack_002.jpg", 5, Place::Crowd, 0xE0569A, "月に一度の", "応援セット", {Letter, Ticket, Drink}},
         {"store_box_001.jpg", 1, Place::Seaside, 0xFFB52E, "7日間、毎日お届け", "レモネード便", {Drink, Coin, Gift, Letter}},
         {"store_pass_001.jpg", 6, Place::Stage, 0x4C8FF0, "30日間ずっとうれしい", "ポモロパス", {Ticket, Star, Heart, Crown}}})
    album.Add(front.file, [&cast, front] { return paintFront(front, cast); });
}

}
