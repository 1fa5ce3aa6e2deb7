#pragma once
// Bodies in space: surfaces laid through rings, shapes kneaded out of simple ones. x runs right, y down, z towards the viewer,
// in the units of the figures: the pit of the neck is the origin, the soles lie 922 below it.
#include "engine/core/Math.h"
#include <array>
#include <functional>
#include <vector>

namespace World::Form {

using Engine::Color;
using Engine::Lerp;
using Engine::Vec2;
using Engine::Vec3;

inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline Vec3 Unit(Vec3 v) {
  float length = v.Length();
  return length > 1e-9f ? v * (1 / length) : Vec3{0, 0, 1};
}
inline Vec3 Mix(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
inline float Smooth(float from, float to, float x) {
  float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

// Three directions and a place: carries a hand to its wrist, a head onto its neck.
struct Frame {
  Vec3 right{1, 0, 0}, down{0, 1, 0}, near{0, 0, 1}, at;
  Vec3 operator()(Vec3 p) const { return at + Turn(p); }
  Vec3 Turn(Vec3 v) const { return right * v.x + down * v.y + near * v.z; }
  Vec3 Back(Vec3 p) const { return {Dot(p - at, right), Dot(p - at, down), Dot(p - at, near)}; }      // of unit length only
  Frame operator*(const Frame& inner) const { return {Turn(inner.right), Turn(inner.down), Turn(inner.near), (*this)(inner.at)}; }
  Frame Scaled(float by) const { return {right * by, down * by, near * by, at}; }
  // Turned to her left or right (above 0: she looks to the right of the picture), nodding (above 0: down), tilted clockwise; in degrees.
  static Frame Turned(float turn, float nod, float tilt, Vec3 at = {});
  // `down` points there; `near` comes as close as it can.
  static Frame Along(Vec3 at, Vec3 down, Vec3 near);
};

struct Point {
  Vec3 at, normal;
  Vec2 paint;                                  // where it lies on what is painted on it: 0 to 1; of hair see HairLight.h
  float edge = 1;                              // share of the width of the line around it
  Vec3 grain;                                  // how hair runs
  float tone = 0;  // of hair: 1 in the colour of its tips, −1 in that before a face; of skin: 1 where clothes belong
  float above = 0;  // by so much it is drawn before what it lies on
};

struct Mesh {
  std::vector<Point> points;
  std::vector<std::array<uint32_t, 3>> faces;
  // Normals from the faces; points at the same place share theirs.
  Mesh& Smoothed();
  Mesh& Calmed(int passes);  // one large form in light and shade, without islands on every bone
  Mesh& Add(const Mesh& other);
  Mesh& Flipped();
  Mesh Placed(const Frame& frame) const;
  std::vector<Mesh> Pieces() const;  // what does not hang together
  // A skin of that thickness: its inner side, turned inwards, and the rims between.
  Mesh Thick(float thickness) const;
};

// u and v run from 0 to 1; the outside is where cross(du, dv) points. `closed`: u = 1 is u = 0 again.
using Surface = std::function<Vec3(float u, float v)>;
Mesh Sheet(int across, int along, const Surface& at, bool closed = false);
// Light and shade run along a limb made like that without islands, as its form is drawn rather than as it is.
void Sleek(Mesh& limb, int across, int along, int reach);

// A limb or lock along a line: at each share of its length half its width and half its depth. `side` says where its breadth lies.
struct Section {
  float width, depth;
};
Mesh Tube(const std::vector<Vec3>& spine, const std::function<Section(float t)>& section, const std::function<Vec3(float t)>& side,
  int around = 12, float roundness = 2);
Mesh Stroke(const std::vector<Vec3>& way, float width, Vec3 side);  // of a pen, thin at both ends
std::vector<Vec3> Curve(const std::vector<Vec3>& knots, int steps = 24);  // smooth, through all knots, evenly spaced
Vec3 At(const std::vector<Vec3>& line, float t);
Vec3 Along(const std::vector<Vec3>& line, float t);  // unit vector in the running direction

// Shapes given by how far away they are: negative inside.
using Distance = std::function<float(Vec3)>;
float Ball(Vec3 p, Vec3 centre, Vec3 radii);
float Capsule(Vec3 p, Vec3 a, Vec3 b, float radiusA, float radiusB);
inline float Melt(float a, float b, float soft) {  // both together, with a soft seam
  float h = std::max(soft - std::abs(a - b), 0.f) / soft;
  return std::min(a, b) - h * h * soft / 4;
}
inline float Carve(float a, float b, float soft) { return -Melt(-a, b, soft); }  // a without b
// The surface of a shape within a box, in cells of that size. Keep what it gives: it takes some milliseconds.
Mesh Knead(const Distance& distance, Vec3 low, Vec3 high, float cell);

}
