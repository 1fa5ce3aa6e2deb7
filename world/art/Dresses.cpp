/*
 * Registers the dress pictures in an album: group shots of three idols, tile icons and shop
 * previews. AddDresses pairs each file name with a closure that paints the picture when called.
 * The closures hold references into the cast, so it must outlive them and its dress list must not
 * be reallocated meanwhile.
 */
#include "Dresses.h"

#include <fmt/format.h>

#include "Glyphs.h"
#include "People.h"
#include "world/form/Person.h"

namespace World::Art {

namespace {

// Side by side, each worn by somebody else.
Canvas dressSet(const Cast& cast, const std::vector<int>& people, const std::vector<int>& dresses) {
  Canvas c(836, 336);
  // Dress numbers count from 1 by position in the list, hence the minus one. Both vectors need at
  // least three entries, and the first dress alone colours the backdrop and the shadows.
  auto& first = cast.dresses[(size_t)dresses.front() - 1];
  // Two lamps from above cross behind them, on a curtain of the dress's colour.
  c.FillAll(Brush::Down(0, 336, {{0, Tone(first.main, 0.3f)}, {0.6f, Tone(first.main, 0.05f)}, {1, Tone(first.main, -0.35f)}}));
  for (float x = 14; x < 836; x += 44) c.Fill({{x, 0}, {x + 16, 0}, {x + 22, 336}, {x - 6, 336}}, Rgb(0xFFFFFF, 0.07f));
  for (float side : {-1.f, 1.f})
    c.Fill({{418 + side * 330, -20}, {418 + side * 290, -20}, {418 - side * 250, 336}, {418 + side * 130, 336}}, Rgb(0xFFFFFF, 0.2f));
  c.Glow({418, 130}, 420, 260, Rgb(0xFFFFFF, 0.55f), Blend::Screen);
  // The middle figure is painted last, so she overlaps her neighbours.
  for (size_t i : {0, 2, 1}) {
    auto& dress = cast.dresses[(size_t)dresses[i] - 1];
    // A copy, so the borrowed outfit below never reaches the cast. Her own values stay for
    // whatever is not overwritten.
    Idol girl = cast.Get(people[i]);
    for (auto copy : {&Look::main, &Look::accent}) girl.*copy = dress.*copy;
    girl.cut = dress.cut, girl.bottom = dress.bottom, girl.sleeves = dress.sleeves, girl.legwear = dress.legwear;
    Pose pose;
    pose.dress = dress.coloring;
    bool isLeading = i == 1;
    pose.stance = girl.greet;
    pose.head = {.tilt = static_cast<float>(i) * 7 - 7, .mood = isLeading ? Mood::Laugh : Mood::Smile};
    auto figure =
      PaintFigure(836, 336, girl, pose, {{152.f + 262 * static_cast<float>(i), isLeading ? 148.f : 122.f}, isLeading ? 0.9f : 0.78f});
    // The blurred shadow has to go down before the figure, or it would darken her.
    auto shade = figure.Silhouette(Tone(first.main, -0.7f));
    shade.Blur(9);
    c.Draw(shade, {7, 8}, 1, 0.5f);
    c.Draw(figure);
  }
  Sparkles(c, 4, 30, 12, Rgb(0xFFFFFF));
  return c;
}

// By itself, and all of it, however long it is.
Canvas dressIcon(const Look& dress, int coloring = 0) {
  constexpr float size = 600;
  Pose pose{.stance = Stance::Puppet, .show = Pose::Show::Clothes, .dress = coloring};
  Form::Person hanging{.bones = Form::Stand(dress, pose)};
  Form::AddClothes(hanging.clothes, dress, pose, hanging.bones);
  Points outline;
  // The bounds come from the built meshes, so the camera can centre on the clothes whatever their
  // length.
  for (auto& body : hanging.clothes)
    for (auto& point : body.mesh.points) outline.push_back({point.at.x, point.at.y});
  auto [first, last] = CornersOf(outline);
  Vec2 middle = (first + last) * 0.5f;
  // The longer side fills at most 576 of 600 pixels: 800 units high gives 0.72, while anything
  // under about 443 stops at 1.3.
  Form::Camera camera{.target = {middle.x, middle.y, 0},
    .center = {size / 2, size / 2},
    .scale = std::min(1.3f, size * 0.96f / std::max(last.x - first.x, last.y - first.y))};
  auto tile = PaintTileGround(160, Lerp(dress.main, Rgb(0xFFFFFF), 0.6f));
  tile.Draw(Form::Render(hanging.All(), camera, {.shade = Rgb(0xD0BEED)}, size, size).Scaled(146, 146), {7, 7});
  return tile;
}

}

void AddDresses(Album& album, const Cast& cast) {
  int set = 0;
  for (auto [people, dresses] :
    {std::pair(std::vector{1, 2, 3}, std::vector{1, 2, 3}), {{5, 7, 8}, {4, 5, 6}}, {{9, 10, 12}, {7, 8, 9}}, {{11, 4, 6}, {14, 13, 15}}})
    album.Add(fmt::format("dress_set_{:03}.jpg", ++set), [&cast, people, dresses] { return dressSet(cast, people, dresses); });
  // Of the one that everybody has of her own: that of the pink idol.
  album.Add("dress_icon_0000.png", [&cast] { return dressIcon(cast.Get(3)); });
  // Here dress refers to the list element itself, so capturing it by reference outlasts the loop
  // step.
  for (auto& dress : cast.dresses) {
    album.Add(fmt::format("dress_icon_{:04}.png", dress.id), [&] { return dressIcon(dress, dress.coloring); });
    album.Add(fmt::format("dress_preview_{:04}_1.png", dress.id), [&] { return PaintShopDress(dress, dress.coloring); });
  }
}

}
