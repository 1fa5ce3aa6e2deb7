#pragma once
// Outlines as dense point lists: smooth curves through a few knots, tapered strokes, locks of hair, limbs.
// Everything drawn passes through these, so a whole head can be turned by moving its points.
#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/core/Math.h"

namespace World::Art {

using Engine::Vec2;
using Points = std::vector<Vec2>;

// A knot of a curve; at a corner the curve breaks its direction.
struct Knot {
  float x, y;
  bool corner = false;
};
using Knots = std::vector<Knot>;

Points Curve(const Knots& knots);                  // open, through all knots
Points Closed(const Knots& knots);                 // the same, back to the first knot
Points Mirror(const Points& points);               // x becomes −x, order reversed
Points Move(const Points& points, Vec2 by, float scale = 1, float degrees = 0);
Points Map(const Points& points, const std::function<Vec2(Vec2)>& map);
Points Join(Points first, const Points& second);
Points Ellipse(Vec2 center, float rx, float ry, float degrees = 0);
Points Box(float x, float y, float width, float height, float radius = 0);
Points Star(Vec2 center, float outer, float inner, int tips, float degrees = 0);
Points Heart(Vec2 center, float size, float degrees = 0);

float Length(const Points& line);
struct Corners {
  Vec2 first, last;                                // upper left, lower right
};
Corners CornersOf(const Points& area);

Vec2 At(const Points& line, float share);          // point at a share of the length
Vec2 Normal(const Points& line, float share);      // unit vector to the left of the running direction
Points Part(const Points& line, float from, float to);

// The area around a line whose half width is given for each share 0..1 of its length.
Points Ribbon(const Points& line, const std::function<float(float)>& halfWidth);
// A leaf from root to tip, widest at `bulge`; `root` is the share of the width at its beginning.
Points Leaf(const Points& line, float width, float root = 0.4f, float bulge = 0.4f);

}
