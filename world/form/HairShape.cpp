/*
 * Builds the solid form of hair: places are measured over an egg-shaped scalp, strung into a way
 * and turned into the mesh of a lock. OnScalp sets a point by angle, height and lift; OverScalp
 * unrolls such knots into a flat map, curves them there and lays the result back on the head. Lock
 * then walks along a way, asks Breadth for its width and grainOf for the direction that governs
 * its light, and joins the rows into faces. Heights run downwards, so the top of the head has the
 * smallest y.
 */
#include "Hair.h"

#include <span>

namespace World::Form::Hairs {

namespace Scalp {

constexpr Vec3 middle{0, -20, -6}, radii{101, 103, 110};

// Over the round of the head from its top, and then straight down: even steps stay even.
float lengthTo(float y) { return y >= middle.y ? y - middle.y : -radii.y * std::asin(std::min(1.f, (middle.y - y) / radii.y)); }
// The inverse of lengthTo. Lengths above the middle are negative: the top, y = -123, lies at about
// -162, and the limit of -1.57 keeps longer ones from coming down the other side.
float heightAt(float length) { return length >= 0 ? length + middle.y : middle.y + radii.y * std::sin(std::max(length / radii.y, -1.57f)); }

}

Vec3 OutOfScalp(Vec3 p) {
  using namespace Scalp;
  Vec3 d = p - middle;
  return Unit({d.x / (radii.x * radii.x), std::min(0.f, d.y) / (radii.y * radii.y), d.z / (radii.z * radii.z)});
}

// 0 on the scalp, below 0 within it, and counted in radii, not in units: 202 to the side of the
// middle gives 202 / 101 - 1 = 1. Below the middle the head goes on as an upright column.
float OffScalp(Vec3 p) {
  using namespace Scalp;
  Vec3 d = p - middle;
  return Vec3{d.x / radii.x, std::min(0.f, d.y) / radii.y, d.z / radii.z}.Length() - 1;
}

Vec3 OnScalp(float degrees, float y, float lift, float parting) {
  using namespace Scalp;
  float a = degrees * Engine::pi / 180, h = std::clamp((middle.y - y) / radii.y, 0.f, 1.f), r = std::sqrt(1 - h * h);
  // Hair comes together behind the top of the head, which is fuller than an egg.
  Vec3 d{r * std::sin(a) + h * h * h * parting / radii.x, -h, r * std::cos(a) - h * h * h * 0.42f};
  constexpr float full = 2.2f;
  // Brings the point onto a fuller curve than a circle: where both parts are near 0.71 it moves
  // out by about 3 %. At h = 0 it already lies on that curve.
  if (h > 0) d = d * std::pow(std::pow(std::hypot(d.x, d.z), full) + std::pow(h, full), -1 / full);
  Vec3 p = middle + Vec3{d.x * radii.x, h > 0 ? d.y * radii.y : y - middle.y, d.z * radii.z};
  return p + OutOfScalp(p) * lift;
}

float Nape(float degrees, float y) {
  float behind = 0.5f - 0.5f * std::cos(degrees * Engine::pi / 180);
  return (16 + 6 * behind) * Smooth(-30, 16, y) + 66 * Smooth(0.45f, 1, behind) * Smooth(0, 80, y);
}

std::vector<Vec3> OverScalp(std::vector<Vec3> knots, float parting) {
  constexpr float wide = Scalp::radii.x * Engine::pi / 180;
  float far = 0;
  for (auto& knot : knots) {
    // Degrees become units as at the widest part, 1.76 for one. The knot before has been converted
    // by the time the distance to it is taken.
    knot = {knot.x * wide, Scalp::lengthTo(knot.y), knot.z};
    if (&knot != &knots[0]) far += (knot - *(&knot - 1)).Length();
  }
  auto line = Curve(knots, std::clamp((int)(far / 9), 14, 50));
  for (auto& p : line) p = OnScalp(p.x / wide, Scalp::heightAt(p.y), p.z, parting);
  return line;
}

// Swelling from the root, then running out into a slim point.
float Breadth(const Cut& cut, float t) {
  float grown = std::min(cut.grown, cut.bulge);
  if (t < grown) return std::sqrt(std::min(1.f, t * 14 + 0.1f)) * Lerp(cut.root, 1.f, std::sin(Engine::pi / 2 * t / grown));
  float u = std::max(0.f, t - cut.bulge) / (1 - cut.bulge);
  return Lerp(cut.tip, 1.f, std::pow(std::max(0.f, 1 - u * u), 1.4f));
}

// Light lies where this is at right angles to it.
Vec3 grainOf(const Cut& cut, Vec3 out, Vec3 along, float t) {
  if (cut.band > 0) {
    float a = std::clamp(0.35f + (cut.band - t) * 2.6f, -1.f, 1.4f);
    return {0, std::cos(a), std::sin(a)};
  }
  if (!cut.head) return Mix({0, 1, 0}, along, Smooth(0.1f, 0.22f, t));
  Vec3 side = Unit(cut.head->right), down = Unit(cut.head->down), near = Unit(cut.head->near);
  Vec3 level = Unit(side * (Dot(out, side) * 0.8f) + near * Dot(out, near));
  // With `shine` at 0 the grain lies roughly along the surface; other values shift the place where
  // light falls. The limits keep the square root below real.
  float steep = std::clamp(Dot(out, down) + cut.shine, -1.f, 1.f);
  return down * std::sqrt(std::max(0.f, 1 - steep * steep)) - level * steep;
}

Mesh Lock(const Way& way, const Cut& cut) {
  // Flat below, arched above; the edges look sideways. Its lower side is as dark as if it were the upper one.
  struct Corner {
    float across, up, normalAcross, normalUp;
    bool isWithin = false;
  };
  static constexpr Corner arch[]{{1, 0, 0.72f, 0.69f}, {0.6f, 0.74f, 0.34f, 0.94f}, {0, 1, 0, 1}, {-0.6f, 0.74f, -0.34f, 0.94f},
    {-1, 0, -0.72f, 0.69f}, {-1, 0, -0.72f, 0.69f, true}, {1, 0, 0.72f, 0.69f, true}};
  static constexpr Corner ridge[]{
    {1, 0, 0.85f, 0.53f}, {0, 1, 0, 1}, {-1, 0, -0.85f, 0.53f}, {-1, 0, -0.85f, 0.53f, true}, {1, 0, 0.85f, 0.53f, true}};
  std::span<const Corner> ring = arch;
  if (cut.isThin) ring = ridge;
  // Wildness 1 would give 12, one too many, so it stops at 11. A lock of 0.5 seen between others
  // gets 6 + 12 = 18.
  auto design = static_cast<float>(cut.isThin ? plain : std::min((int)(cut.wild * designs), designs - 1) + cut.isBelow * designs);
  Mesh mesh;
  bool isCut = cut.tip > 0.5f;                 // with scissors: each strand ends in a soft round
  auto count = (uint32_t)way.at.size(), around = (uint32_t)ring.size(), ends = isCut ? 5u : (uint32_t)(cut.tip > 0), rows = count + ends;
  mesh.points.reserve(rows * around);
  mesh.faces.reserve(rows * around * 2);
  for (uint32_t row = 0; row < rows; row++) {
    uint32_t i = std::min(row, count - 1);
    float t = (float)i / (count - 1), colored = Lerp(cut.from, cut.to, t);
    Vec3 along = Unit(way.at[std::min(i + 1, count - 1)] - way.at[i ? i - 1 : 0]);
    Vec3 broad = Unit(Cross(way.out[i], along)), out = Cross(along, broad);
    Vec3 lit = Unit(out + way.out[i] * 2);      // waves hardly change how light falls on the whole
    // What is cut is closed at its end.
    float beyond = row < count ? 0 : (float)(row - count + 1) / ends, half = cut.width / 2 * Breadth(cut, t),
          further = isCut ? half * 0.3f * beyond : 0;
    // Rows beyond the end stay at the last point and shrink: at 3 of 5 the half breadth is 0.93 of
    // itself, at 5 of 5 it would be 0. The floor of 0.1 leaves the last row a little width.
    half = std::max(0.1f, half * std::sqrt(1 - std::pow(beyond, 4.f)));
    float deep = half * 2 * (cut.thick + cut.full * Smooth(0.25f, 0.7f, t)) + 0.3f, bow = half * half / (2 * cut.round);
    for (auto& corner : ring)
      mesh.points.push_back({.at = way.at[i] + broad * (corner.across * half) +
          out * (corner.up * deep - corner.across * corner.across * bow) + along * further,
        .normal = Unit(broad * corner.normalAcross + lit * corner.normalUp),
        .paint = {(corner.isWithin ? inner : design) + 0.5f + corner.across * 0.49f, t},
        .edge = Smooth(0.05f, 0.32f, t) * Lerp(1.f, 0.45f, Smooth(0.6f, 1, t)),
        .grain = grainOf(cut, Unit(way.out[i] + broad * (corner.across * half / cut.round)), along, t),
        .tone = cut.isFringe ? -Smooth(0.35f, 1, colored) : Smooth(0.25f, 0.95f, colored),
        .above = cut.above});
  }
  for (uint32_t i = 0; i + 1 < rows; i++)
    for (uint32_t k = 0; k < around; k++) {
      // Both edges stand twice in the ring, as the lower side has other paint. Such twins share
      // one place, so no face is needed between them.
      if (ring[k].isWithin != ring[(k + 1) % around].isWithin) continue;
      uint32_t a = i * around + k, b = i * around + (k + 1) % around, c = a + around, d = b + around;
      mesh.faces.push_back({a, b, c});
      mesh.faces.push_back({b, d, c});
    }
  return mesh;
}

Material HairOf(const Art::Look& look) {
  float pale = Smooth(0.35f, 0.85f, (look.hair.r + look.hair.g + look.hair.b) / 3);
  return {.stuff = Stuff::Hair,
    .color = look.hair,
    .line = Lerp(Art::Tone(look.hair, -0.5f), Art::Rgb(0x6A3450), 0.3f),
    .tip = look.hairTip,
    .front = Lerp(Lerp(look.hair, look.hairTip, 0.5f), look.skin, Lerp(0.12f, 0.4f, pale))};
}

}
