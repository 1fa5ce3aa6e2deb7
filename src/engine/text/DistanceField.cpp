/*
 * Flattens curves into straight pieces, rounds the corners of closed outlines and turns them into
 * distance pictures. An outline is built by Line, Quadratic and Cubic, and a curve becomes part of
 * it only when Close notes its end; RoundCorners and the distances see closed curves alone. For
 * the picture, every segment first lowers the distances near it and marks where it crosses the
 * rows; then a sweep along each row gives the distances their sign.
 */
#include "DistanceField.h"

namespace Engine {

namespace {
// How many straight pieces keep a curve within the tolerance, from its second differences.
int PiecesFor(float bend, float tolerance) { return std::clamp(static_cast<int>(std::ceil(std::sqrt(bend / tolerance))), 1, 16); }
}

void GlyphOutline::Quadratic(Vec2 control, Vec2 to, float tolerance) {
  Vec2 from = points.back();
  // A quarter of the second difference is the furthest the curve strays from its chord, and n
  // pieces divide that by n squared. With 0.01 and a tolerance of 0.0008 the root of 12.5 is about
  // 3.5, so four pieces.
  int pieces = PiecesFor((from - control * 2 + to).Length() / 4, tolerance);
  for (int i = 1; i < pieces; ++i) {
    float t = static_cast<float>(i) / pieces, u = 1 - t;
    Line(from * (u * u) + control * (2 * u * t) + to * (t * t));
  }
  Line(to);
}

void GlyphOutline::Cubic(Vec2 control1, Vec2 control2, Vec2 to, float tolerance) {
  Vec2 from = points.back();
  float bend = std::max((from - control1 * 2 + control2).Length(), (control1 - control2 * 2 + to).Length());
  int pieces = PiecesFor(bend * 0.75f, tolerance);
  for (int i = 1; i < pieces; ++i) {
    float t = static_cast<float>(i) / pieces, u = 1 - t;
    Line(from * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + to * (t * t * t));
  }
  Line(to);
}

// Drops a last point equal to the first, since EachSegment joins the two itself and a segment
// without length would divide by zero in MakeDistanceField. Fewer than three points enclose
// nothing and are taken back.
void GlyphOutline::Close() {
  size_t start = Start();
  if (points.size() > start && points.back() == points[start]) points.pop_back();
  if (points.size() - start < 3) points.resize(start);
  else ends.push_back(static_cast<uint32_t>(points.size()));
}

void GlyphOutline::RoundCorners(float radius) {
  constexpr float sharp = 0.5f;              // a turn of about 30 degrees
  struct Corner {
    size_t at;
    float along, cut;
  };
  std::vector<Corner> corners;
  std::vector<float> along;
  GlyphOutline rounded;
  for (size_t curve = 0, first = 0; curve < ends.size(); first = ends[curve++]) {
    const Vec2* p = points.data() + first;
    size_t count = ends[curve] - first;
    along.assign(1, 0);
    for (size_t i = 0; i < count; ++i) along.push_back(along.back() + (p[(i + 1) % count] - p[i]).Length());
    float length = along.back();

    corners.clear();
    for (size_t i = 0; i < count; ++i) {
      Vec2 in = p[i] - p[(i + count - 1) % count], out = p[(i + 1) % count] - p[i];
      // The sine of the turn, positive to the left, which is an outer corner. Past 90 degrees it
      // shrinks again, so the backward test catches those. Inner corners stay in the list with no
      // cut.
      float turn = (in.x * out.y - in.y * out.x) / (in.Length() * out.Length());
      bool backward = in.x * out.x + in.y * out.y < 0;
      if (std::abs(turn) > sharp || backward) corners.push_back({i, along[i], turn > 0 ? radius : 0});
    }
    if (corners.empty()) {
      rounded.points.insert(rounded.points.end(), p, p + count);
      rounded.Close();
      continue;
    }
    auto gap = [&](size_t from) {
      float next = from + 1 < corners.size() ? corners[from + 1].along : corners[0].along + length;
      return next - corners[from].along;
    };
    // Half the way to each neighbour at most, so that arcs do not overlap: a side of 0.06 between
    // corners of radius 0.05 leaves 0.03 to each.
    for (size_t i = 0; i < corners.size(); ++i)
      corners[i].cut = std::min({corners[i].cut, gap(i) / 2, gap((i + corners.size() - 1) % corners.size()) / 2});

    auto pointAt = [&](float distance) {
      distance = distance < 0 ? distance + length : distance >= length ? distance - length : distance;
      size_t i = std::upper_bound(along.begin(), along.end(), distance) - along.begin() - 1;
      i = std::min(i, count - 1);
      float piece = along[i + 1] - along[i];
      return Lerp(p[i], p[(i + 1) % count], piece > 0 ? (distance - along[i]) / piece : 0);
    };
    for (size_t i = 0; i < corners.size(); ++i) {
      auto& corner = corners[i];
      Vec2 tip = p[corner.at];
      if (corner.cut > 0) {
        constexpr float circle = 0.5523f;
        Vec2 from = pointAt(corner.along - corner.cut), to = pointAt(corner.along + corner.cut);
        rounded.Line(from);
        rounded.Cubic(Lerp(from, tip, circle), Lerp(to, tip, circle), to, radius * 0.02f);
      } else rounded.Line(tip);
      size_t next = (i + 1) % corners.size();
      float end = corner.along + gap(i) - corners[next].cut;
      // Copies the plain points between this arc and the next, running on from the last point to
      // the first where the curve wraps; those within a cut are left out.
      for (size_t k = corner.at + 1; k < corner.at + count; ++k) {
        float distance = k < count ? along[k] : along[k - count] + length;
        if (distance >= end || k % count == corners[next].at) break;
        if (distance > corner.along + corner.cut) rounded.Line(p[k % count]);
      }
    }
    rounded.Close();
  }
  points = std::move(rounded.points);
  ends = std::move(rounded.ends);
}

void MakeDistanceField(const GlyphOutline& outline, float scale, float range, DistanceField& field) {
  field.texels.clear();
  field.width = field.height = 0;
  if (outline.ends.empty()) return;

  float swell = outline.swell * scale, reach = range + swell;
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  for (Vec2 point : outline.points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  field.corner = {std::floor(low.x * scale - reach), std::floor(low.y * scale - reach)};
  int width = static_cast<int>(std::ceil(high.x * scale + reach - field.corner.x));
  int height = static_cast<int>(std::ceil(high.y * scale + reach - field.corner.y));
  field.width = width;
  field.height = height;

  static thread_local std::vector<float> nearest;
  static thread_local std::vector<int> turns;
  // Squared distances, starting at the furthest that counts, so texels that no segment comes near
  // end at 1 in the picture.
  nearest.assign(static_cast<size_t>(width) * height, reach * reach);
  turns.assign(static_cast<size_t>(width + 1) * height, 0);
  outline.EachSegment([&](Vec2 from, Vec2 to) {
    Vec2 a = from * scale - field.corner, b = to * scale - field.corner, along = b - a;

    // Which rows' centres the segment crosses, and from where on the winding changes there.
    float top = std::max(a.y, b.y), bottom = std::min(a.y, b.y);
    int direction = b.y > a.y ? 1 : -1;
    // A row counts when its centre is at or above the lower end and below the upper one, so a
    // point where two segments carry on upwards counts once, and level segments, with nothing to
    // divide by, not at all. From 1.5 to 3.5 these are rows 1 and 2.
    for (int row = std::max(0, static_cast<int>(std::ceil(bottom - 0.5f))); row < height && row + 0.5f < top; ++row) {
      float x = a.x + along.x * ((row + 0.5f - a.y) / along.y);
      turns[row * (width + 1) + std::clamp(static_cast<int>(std::ceil(x - 0.5f)), 0, width)] += direction;
    }

    int left = std::max(0, static_cast<int>(std::min(a.x, b.x) - reach)),
        right = std::min(width, static_cast<int>(std::max(a.x, b.x) + reach) + 1);
    int first = std::max(0, static_cast<int>(bottom - reach)), last = std::min(height, static_cast<int>(top + reach) + 1);
    float inverse = 1 / (along.x * along.x + along.y * along.y);
    for (int row = first; row < last; ++row) {
      float* line = nearest.data() + static_cast<size_t>(row) * width;
      float y = row + 0.5f - a.y, alongY = y * along.y;
      for (int column = left; column < right; ++column) {
        float x = column + 0.5f - a.x;
        float t = std::min(std::max((x * along.x + alongY) * inverse, 0.f), 1.f);
        float dx = x - along.x * t, dy = y - along.y * t, distance = dx * dx + dy * dy;
        line[column] = distance < line[column] ? distance : line[column];
      }
    }
  });

  field.texels.resize(static_cast<size_t>(width) * height);
  for (int row = 0; row < height; ++row) {
    uint8_t* out = field.texels.data() + static_cast<size_t>(row) * width;
    int winding = 0;
    for (int column = 0; column < width; ++column) {
      winding += turns[row * (width + 1) + column];
      float distance = std::sqrt(nearest[row * width + column]);
      // Any winding but zero is inside, so holes must run against their outer curve. The swell
      // moves the edge outwards: a texel that far outside reads 128.
      float inside = (winding ? distance : -distance) + swell;
      // With a range of 8, four texels inside give 128 + 63.5, stored as 192, and four outside
      // give 65.
      out[column] = static_cast<uint8_t>(std::clamp(128 + inside * (127 / range), 0.f, 255.f) + 0.5f);
    }
  }
}

}
