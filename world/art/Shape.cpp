/*
 * Builds outlines and lines as plain lists of points, and measures them. Curve and Closed turn
 * knots into dense points; the other shapes are computed around the origin or in place, several of
 * them finished by Move. At, Normal and Part find their spot by length through one shared walk,
 * and Ribbon and Leaf widen a line into an area. Nothing is stored between calls.
 */
#include "Shape.h"

namespace World::Art {

namespace {

constexpr int stepsPerKnot = 12;

// Gives 12 points for each segment. Three knots make 36 points when closed, without repeating the
// first, and 25 when open, with the last knot added at the end. Fewer than two knots are returned
// as they are.
Points through(const Knots& k, bool closed) {
  Points out;
  int n = (int)k.size();
  if (n < 2) {
    for (auto& p : k) out.push_back({p.x, p.y});
    return out;
  }
  auto at = [&](int i) { return Vec2{k[(i + n) % n].x, k[(i + n) % n].y}; };
  // Hermite tangents scaled to the neighbouring segment, so that close knots make no loops.
  auto tangent = [&](int i, float length, bool leaving) {
    // At a corner or an open end the tangent follows the straight way to the neighbour on its own
    // side, so the two sides need not agree.
    bool end = !closed && (i == 0 || i == n - 1);
    if (end || k[(i + n) % n].corner) return leaving ? at(i + 1) - at(i) : at(i) - at(i - 1);
    Vec2 before = at(i) - at(i - 1), after = at(i + 1) - at(i);
    // The nearer neighbour weighs more: with 1 before and 3 after, the direction before counts
    // three quarters. The small addition prevents division by zero when knots coincide.
    float a = before.Length() + 1e-4f, b = after.Length() + 1e-4f;
    Vec2 direction = (before / a) * b + (after / b) * a;
    return direction / (a + b) * length;
  };
  int segments = closed ? n : n - 1;
  for (int i = 0; i < segments; i++) {
    Vec2 p = at(i), q = at(i + 1);
    float length = (q - p).Length();
    Vec2 m = tangent(i, length, true), o = tangent((i + 1) % n == 0 && !closed ? n - 1 : i + 1, length, false);
    for (int s = 0; s < stepsPerKnot; s++) {
      float t = (float)s / stepsPerKnot, t2 = t * t, t3 = t2 * t;
      out.push_back(p * (2 * t3 - 3 * t2 + 1) + m * (t3 - 2 * t2 + t) + q * (3 * t2 - 2 * t3) + o * (t3 - t2));
    }
  }
  if (!closed) out.push_back(at(n - 1));
  return out;
}

// A spot on a line: the segment from `index` to the next point, and the share `t` of it.
struct Walk {
  size_t index;
  float t;
};

// Needs a line of at least two points. With segments of 3 and 1, a share of 0.5 leaves 2 to go and
// ends in the first at two thirds. Segments without length are passed over, which avoids 0 / 0.
Walk walk(const Points& line, float share) {
  float left = Length(line) * std::clamp(share, 0.f, 1.f);
  for (size_t i = 1; i < line.size(); i++) {
    float length = (line[i] - line[i - 1]).Length();
    if (left <= length && length > 0) return {i - 1, left / length};
    left -= length;
  }
  // Reached when rounding leaves a little over, or when all points coincide; then it is the end of
  // the line.
  return {line.size() - 2, 1};
}

// As y grows downwards, left of a line running right is up. Without a direction the answer is up
// as well, so callers always get a unit vector.
Vec2 leftOf(Vec2 direction) {
  float length = direction.Length();
  return length > 0 ? Vec2{direction.y, -direction.x} / length : Vec2{0, -1};
}

}

Points Curve(const Knots& knots) { return through(knots, false); }
Points Closed(const Knots& knots) { return through(knots, true); }

// Reversing lets the mirrored half carry on where the first half ended, as Heart needs.
Points Mirror(const Points& points) {
  Points out(points.rbegin(), points.rend());
  for (auto& p : out) p.x = -p.x;
  return out;
}

// Scales and turns about the origin before shifting, so shapes should be built around the origin.
// Positive degrees turn clockwise on the canvas.
Points Move(const Points& points, Vec2 by, float scale, float degrees) {
  float a = degrees * Engine::pi / 180, c = std::cos(a) * scale, s = std::sin(a) * scale;
  Points out;
  out.reserve(points.size());
  for (auto p : points) out.push_back({p.x * c - p.y * s + by.x, p.x * s + p.y * c + by.y});
  return out;
}

Points Map(const Points& points, const std::function<Vec2(Vec2)>& map) {
  Points out;
  out.reserve(points.size());
  for (auto p : points) out.push_back(map(p));
  return out;
}

Points Join(Points first, const Points& second) {
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

Points Ellipse(Vec2 center, float rx, float ry, float degrees) {
  Points out;
  // About one point per unit of the larger radius, but at least 48 so that small ones stay round
  // and at most 200.
  int steps = std::clamp((int)std::max(rx, ry), 48, 200);
  for (int i = 0; i < steps; i++) {
    float a = 2 * Engine::pi * i / steps;
    out.push_back({std::cos(a) * rx, std::sin(a) * ry});
  }
  return Move(out, center, 1, degrees);
}

Points Box(float x, float y, float width, float height, float radius) {
  Points out;
  radius = std::min({radius, width / 2, height / 2});
  // Centres of the corner arcs, clockwise from the upper right. The order must fit the angles
  // below, where the first arc runs from up to right.
  Vec2 corners[] = {{x + width - radius, y + radius}, {x + width - radius, y + height - radius}, {x + radius, y + height - radius},
    {x + radius, y + radius}};
  for (int c = 0; c < 4; c++) {
    for (int i = 0; i <= 8; i++) {
      float a = Engine::pi / 2 * (c - 1 + i / 8.f);
      out.push_back(corners[c] + Vec2{std::cos(a), std::sin(a)} * radius);
    }
  }
  return out;
}

Points Star(Vec2 center, float outer, float inner, int tips, float degrees) {
  Points out;
  for (int i = 0; i < tips * 2; i++) {
    float a = Engine::pi * i / tips - Engine::pi / 2, r = i % 2 ? inner : outer;
    out.push_back({std::cos(a) * r, std::sin(a) * r});
  }
  return Move(out, center, 1, degrees);
}

Points Heart(Vec2 center, float size, float degrees) {
  auto half = Curve({{0, -0.45f, true}, {0.28f, -0.82f}, {0.72f, -0.8f}, {0.95f, -0.4f}, {0.8f, 0.1f}, {0, 0.85f, true}});
  auto all = Join(half, Mirror(half));
  return Move(all, center, size, degrees);
}

float Length(const Points& line) {
  float length = 0;
  for (size_t i = 1; i < line.size(); i++) length += (line[i] - line[i - 1]).Length();
  return length;
}

Corners CornersOf(const Points& area) {
  // An empty area keeps these values, with `first` beyond `last`.
  Corners corners{{1e9f, 1e9f}, {-1e9f, -1e9f}};
  for (auto p : area) {
    corners.first = {std::min(corners.first.x, p.x), std::min(corners.first.y, p.y)};
    corners.last = {std::max(corners.last.x, p.x), std::max(corners.last.y, p.y)};
  }
  return corners;
}

Vec2 At(const Points& line, float share) {
  auto [i, t] = walk(line, share);
  return line[i] + (line[i + 1] - line[i]) * t;
}

Vec2 Normal(const Points& line, float share) {
  auto i = walk(line, share).index;
  // Reaches one point beyond the segment on both sides, so that the normal does not jump at each
  // point: for segment 4 it uses points 3 and 6.
  size_t a = i > 0 ? i - 1 : 0, b = std::min(i + 2, line.size() - 1);
  return leftOf(line[b] - line[a]);
}

Points Part(const Points& line, float from, float to) {
  auto a = walk(line, from), b = walk(line, to);
  Points out{At(line, from)};
  // Only the points strictly between the segments of both ends; within a single segment the result
  // is just the two ends.
  for (size_t i = a.index + 1; i <= b.index; i++) out.push_back(line[i]);
  out.push_back(At(line, to));
  return out;
}

// Goes along the left side and back along the right, giving one outline with twice as many points
// as the line.
Points Ribbon(const Points& line, const std::function<float(float)>& halfWidth) {
  size_t n = line.size();
  if (n < 2) return {};
  std::vector<float> along(n, 0);
  for (size_t i = 1; i < n; i++) along[i] = along[i - 1] + (line[i] - line[i - 1]).Length();
  float total = std::max(along.back(), 1e-4f);
  Points left, right;
  for (size_t i = 0; i < n; i++) {
    Vec2 normal = leftOf(line[std::min(i + 1, n - 1)] - line[i > 0 ? i - 1 : 0]);
    float w = halfWidth(along[i] / total);
    left.push_back(line[i] + normal * w);
    right.push_back(line[i] - normal * w);
  }
  left.insert(left.end(), right.rbegin(), right.rend());
  return left;
}

// With width 10 and root 0.4 the half width grows from 2 to 5 at the bulge, then falls almost to
// 0. `bulge` must stay below 1, which would divide by zero at the tip.
Points Leaf(const Points& line, float width, float root, float bulge) {
  return Ribbon(line, [=](float t) {
    if (t < bulge) return width / 2 * (root + (1 - root) * std::sin(Engine::pi / 2 * t / bulge));
    // The cap at 0.999 keeps the cosine above zero, since a power of a slightly negative one would
    // not be a number.
    float u = (t - bulge) / (1 - bulge);
    return width / 2 * std::pow(std::cos(Engine::pi / 2 * std::min(u, 0.999f)), 0.95f);
  });
}

}
