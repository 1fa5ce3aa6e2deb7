#pragma once
// Outlines and the pictures made of them in which each texel holds its distance from the edge: such a picture stays
// crisp at any size, and outlines, shadows and bolder weights come from the same texels.
#include "../core/Math.h"
#include <string_view>
#include <vector>

namespace Engine {

// Closed curves flattened to straight pieces; y up, the inside on the left.
struct GlyphOutline {
  std::vector<Vec2> points;
  std::vector<uint32_t> ends;     // of each closed curve, behind its last point
  float swell = 0;                // to be drawn wider all round by this much

  void Clear() {
    points.clear();
    ends.clear();
    swell = 0;
  }
  void Line(Vec2 to) {
    if (points.size() == Start() || !(points.back() == to)) points.push_back(to);
  }
  void Quadratic(Vec2 control, Vec2 to, float tolerance);
  void Cubic(Vec2 control1, Vec2 control2, Vec2 to, float tolerance);
  void Close();
  // Turns every sharp outer corner into an arc, smaller ones where the stroke is too thin for the radius.
  void RoundCorners(float radius);
  template<class Visit> void EachSegment(Visit&& visit) const {
    for (size_t curve = 0, first = 0; curve < ends.size(); first = ends[curve++])
      for (size_t i = first, last = ends[curve]; i < last; ++i) visit(points[i], points[i + 1 == last ? first : i + 1]);
  }

private:
  size_t Start() const { return ends.empty() ? 0 : ends.back(); }
};

// Adds the curves of a path as SVG writes them (M L H V C S Q T A Z), y down, in a square of `size` units around the
// origin, which becomes 1. Open curves are lines: they show as wide as `swell` makes them. False for anything else.
bool AddPath(GlyphOutline& outline, std::string_view path, float size);

struct DistanceField {
  int width = 0, height = 0;
  Vec2 corner;                    // of the lower left texel, in texels from the outline's origin
  std::vector<uint8_t> texels;    // lowest row first; 128 on the edge, more inside
};

// `scale` texels for one unit of the outline; distances reach `range` texels to either side of the edge.
void MakeDistanceField(const GlyphOutline& outline, float scale, float range, DistanceField& field);

}
