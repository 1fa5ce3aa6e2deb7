#pragma once
// Card pictures: who, in which mood, where, composed by rarity.
#include "Album.h"
#include "Light.h"
#include "world/cast/Cast.h"
#include <memory>

namespace World::Art {

// How a figure stands in a picture: `at` is where the middle of the face goes.
struct Shot {
  Vec2 at;
  float scale = 1;
  float turn = 0, nod = 0;                     // seen from her left; from above
  float near = 0;                              // how far away the camera stands: near ones (1500) make it dramatic
};

// The figure alone on a clear sheet, in the light that falls on her `from` there.
Canvas PaintFigure(int width, int height, const Look& look, const Pose& pose, Shot shot,
  const Light& light = Lamp(Rgb(0xFFFFFF), Rgb(0xC8B4F0)), Vec2 from = {-0.6f, -0.7f});
constexpr int cardWidth = 640, cardHeight = 960;
Painting PaintCard(const Card& card, const Cast& cast);       // its part is her face in it, for lists
Canvas PaintCardBack();
Pose PoseOfStandUp(const Card& card);                         // for the figure alone
// It stands in two pictures, which are painted one after the other.
std::shared_ptr<const Canvas> PaintStandUp(const Card& card, const Idol& idol);
Canvas PaintCardAutograph(const Idol& idol);
Canvas PaintLeaderCutIn(const Card& card, const Idol& idol);  // what flashes up when she leads
// What lessons use up: a thing, or the star of an idol; and its face for lists.
Canvas PaintStockCard(const std::string& name, Color color, Glyph glyph, const Idol* idol);
Canvas PaintStockStandUp(Color color, Glyph glyph, const Idol* idol);
Canvas PaintStockFace(Color color, Glyph glyph, const Idol* idol);

}
