#pragma once
// Card pictures: who, in which mood, where, composed by rarity.
#include "Figure.h"
#include "Scenes.h"
#include "world/cast/Cast.h"

namespace World::Art {

// How a figure stands in a picture: `at` is where the middle of the face goes.
struct Shot {
  Vec2 at;
  float scale = 1;
};

// The figure alone on a clear sheet.
Canvas PaintFigure(int width, int height, const Look& look, const Pose& pose, Shot shot);
// Light along the edges that face `from`.
void PaintRim(Canvas& figure, Vec2 from, Color rim, float strength = 1);
// The same, and a breath of colour from the surroundings.
void Relight(Canvas& figure, Vec2 from, Color rim, Color ambient, float strength = 1);
// A soft veil of its own light over the finished picture.
void Bloom(Canvas& picture, float radius, float strength);

constexpr int cardWidth = 640, cardHeight = 960;
Canvas PaintCard(const Card& card, const Idol& idol);
Canvas PaintCardBack();
Pose PoseOfStandUp(const Card& card);                         // for the figure alone
Canvas PaintCardFace(const Card& card, const Idol& idol);     // square, for lists

}
