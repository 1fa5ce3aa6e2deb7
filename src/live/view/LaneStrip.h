#pragma once
// Pieces of surfaces that follow the bent lane.
#include "LaneLens.h"
#include "engine/draw/DrawBuffer.h"

namespace LaneStrip {

using namespace Engine;

// A row of points across the lane. Shaders get the way from the left border and the width: their quotient is even, however
// the quad narrows.
struct Row {
  Vec3 left, right;
  float t, width;
  uint32_t color;
};
inline Row MakeRow(const Placement& at, LaneLens::Spot spot, float t, float left, float right, Color color) {
  float from = LaneLens::X(left, spot.scale), to = LaneLens::X(right, spot.scale);
  return {at.Apply({from, spot.y}), at.Apply({to, spot.y}), t, to - from, color.Packed()};
}
inline void JoinRows(Vertex* v, const Row& low, const Row& high, Vec3 numbers, bool additive) {
  v[0] = {low.left, {0, low.t}, low.color, {low.width, low.t}, {}, Surface::Picture, additive, 0, 0};
  v[1] = {high.left, {0, high.t}, high.color, {high.width, high.t}, {}, Surface::Picture, additive, 0, 0};
  v[2] = {high.right, {high.width, high.t}, high.color, {high.width, high.t}, {}, Surface::Picture, additive, 0, 0};
  v[3] = {low.right, {low.width, low.t}, low.color, {low.width, low.t}, {}, Surface::Picture, additive, 0, 0};
  for (int corner = 0; corner < 4; ++corner) v[corner].SetNormal(numbers);
}
// Between two moments. `edges` gives its left and right border in lanes, from 0 to 1 along the way.
template<class Edges> void Add(DrawBuffer& buffer, const Placement& at, const Material* look, float from, float to, int parts, Color near,
  Color far, Vec3 numbers, bool additive, Edges edges) {
  Vertex* v = buffer.Quads({nullptr, look, additive}, Surface::Picture, static_cast<uint32_t>(parts));
  auto row = [&](float part) {
    float t = Lerp(from, to, part);
    auto [left, right] = edges(part);
    return MakeRow(at, LaneLens::At(t), t, left, right, Lerp(near, far, part));
  };
  Row low = row(0);
  for (int i = 1; i <= parts; ++i, v += 4) {
    Row high = row(static_cast<float>(i) / static_cast<float>(parts));
    JoinRows(v, low, high, numbers, additive);
    low = high;
  }
}

}
