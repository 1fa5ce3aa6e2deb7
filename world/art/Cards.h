#pragma once
// Card pictures: who, in which mood, where, composed by rarity.
#include "Figure.h"
#include "Light.h"
#include "world/cast/Cast.h"

namespace World::Art {

// How a figure stands in a picture: `at` is where the middle of the face goes.
struct Shot {
  Vec2 at;
  float scale = 1;
};

// The figure alone on a clear sheet.
Canvas PaintFigure(int width, int height, const Look& look, const Pose& pose, Shot shot);
constexpr int cardWidth = 640, cardHeight = 960;
Canvas PaintCard(const Card& card, const Idol& idol);
Canvas PaintCardBack();
Pose PoseOfStandUp(const Card& card);                         // for the figure alone
Canvas PaintCardFace(const Card& card, const Idol& idol);     // square, for lists

}
