/*
 * Reads SVG path data and adds its shapes to an outline as contours, centred on the origin with
 * the picture's size as unit. Read walks through the text and hands each command to Do, which
 * takes its numbers, draws lines or curves and moves the current point. Begin sets the first point
 * of a contour once something is drawn, and Finish ends the contour at the next M, at Z or at the
 * end of the text.
 */
#include "DistanceField.h"
#include <charconv>

namespace Engine {

namespace {

class PathReader {
public:
  PathReader(GlyphOutline& outline, std::string_view path, float size) : outline(outline), left(path), scale(1 / size) {}

  bool Read() {
    char command = 0;
    while (Skip()) {
      char letter = left.front();
      // Numbers without a letter repeat the last command, except that after a move they are lines:
      // M0 0 5 0 draws from 0,0 to 5,0. After Z, or before any letter, they make the path invalid.
      if (std::isalpha(static_cast<unsigned char>(letter))) {
        command = letter;
        left.remove_prefix(1);
      } else if (command == 'M') command = 'L';
      else if (command == 'm') command = 'l';
      else if (command == 'Z' || command == 'z' || !command) return false;
      if (!Do(command)) return false;
    }
    Finish();
    return true;
  }

private:
  static constexpr float tolerance = 0.0008f;

  bool Skip() {
    while (!left.empty() && (left.front() == ' ' || left.front() == ',' || left.front() == '\n')) left.remove_prefix(1);
    return !left.empty();
  }
  bool Numbers(float* numbers, int count) {
    for (int i = 0; i < count; ++i) {
      if (!Skip()) return false;
      auto [rest, error] = std::from_chars(left.data(), left.data() + left.size(), numbers[i]);
      if (error != std::errc{}) return false;
      left.remove_prefix(rest - left.data());
    }
    return true;
  }
  // Turns y around as well: with size 24, 0,0 becomes -0.5,0.5 and 24,24 becomes 0.5,-0.5.
  Vec2 Place(Vec2 p) const { return {p.x * scale - 0.5f, 0.5f - p.y * scale}; }

  // A line goes back the way it came: it has no inside, only its width.
  void Finish() {
    // Open points A, B, C get B once more before closing; a lone pair gets its middle as a third
    // point.
    if (drawn && !closed) {
      size_t first = outline.ends.empty() ? 0 : outline.ends.back(), last = outline.points.size();
      if (last - first == 2) outline.Line((outline.points[first] + outline.points[first + 1]) * 0.5f);
      else
        for (size_t i = last - 1; i-- > first + 1;) outline.Line(outline.points[i]);
    }
    if (drawn) outline.Close();
    drawn = closed = false;
  }
  void Begin() {
    // After Z the current point is the start again, so drawing on without an M opens a new contour
    // there.
    if (!drawn) outline.Line(Place(at));
    drawn = true;
  }

  bool Do(char command) {
    bool relative = std::islower(static_cast<unsigned char>(command));
    // A copy, because `at` changes while a command is worked out, yet its relative points all
    // count from where it began.
    Vec2 base = relative ? at : Vec2{};
    float n[7];
    auto point = [&](int i) { return Vec2{n[i], n[i + 1]} + base; };
    // The last control point mirrored at the current one: 8,2 seen from 10,0 gives 12,-2. S and T
    // use it only straight after a curve, else the current point.
    Vec2 reflected = at * 2 - control;
    char kind = static_cast<char>(std::toupper(command));
    bool curved = false;
    switch (kind) {
      case 'M':
        if (!Numbers(n, 2)) return false;
        Finish();
        start = at = point(0);
        break;
      case 'Z':
        // Set before Finish, which would otherwise trace the contour back as an open line.
        closed = true;
        Finish();
        at = start;
        break;
      case 'L':
      case 'H':
      case 'V':
        if (!Numbers(n, kind == 'L' ? 2 : 1)) return false;
        Begin();
        at = kind == 'L' ? point(0) : kind == 'H' ? Vec2{n[0] + base.x, at.y} : Vec2{at.x, n[0] + base.y};
        outline.Line(Place(at));
        break;
      case 'C':
      case 'S': {
        if (!Numbers(n, kind == 'C' ? 6 : 4)) return false;
        Begin();
        Vec2 first = kind == 'C' ? point(0) : lastCurved ? reflected : at;
        int rest = kind == 'C' ? 2 : 0;
        control = point(rest);
        at = point(rest + 2);
        outline.Cubic(Place(first), Place(control), Place(at), tolerance);
        curved = true;
        break;
      }
      case 'Q':
      case 'T':
        if (!Numbers(n, kind == 'Q' ? 4 : 2)) return false;
        Begin();
        control = kind == 'Q' ? point(0) : lastCurved ? reflected : at;
        at = point(kind == 'Q' ? 2 : 0);
        outline.Quadratic(Place(control), Place(at), tolerance);
        curved = true;
        break;
      case 'A':
        if (!Numbers(n, 7)) return false;
        Begin();
        Arc(std::abs(n[0]), std::abs(n[1]), n[2] * pi / 180, n[3] != 0, n[4] != 0, point(5));
        break;
      default: return false;
    }
    lastCurved = curved;
    return true;
  }

  // SVG gives only the ends of an arc, so this finds the centre first, then walks the angle
  // between the ends in straight pieces. Seen from the middle of the chord and along the ellipse's
  // own axes, the arc starts at p and ends at -p.
  void Arc(float rx, float ry, float turn, bool large, bool sweep, Vec2 to) {
    Vec2 from = at;
    at = to;
    if (rx == 0 || ry == 0 || from == to) return outline.Line(Place(to));
    float c = std::cos(turn), s = std::sin(turn);
    Vec2 half = (from - to) * 0.5f, p{c * half.x + s * half.y, -s * half.x + c * half.y};
    // Above 1, the ends lie too far apart for these radii, and both grow just enough: radius 1
    // over a distance of 4 gives 4, so the radius becomes 2.
    float over = p.x * p.x / (rx * rx) + p.y * p.y / (ry * ry);
    if (over > 1) {
      rx *= std::sqrt(over);
      ry *= std::sqrt(over);
    }
    float below = rx * rx * p.y * p.y + ry * ry * p.x * p.x;
    // Rounding can push the value under the root slightly below zero, above all when the radii
    // have just grown. The sign picks one of the two possible centres.
    float k = std::sqrt(std::max(0.f, (rx * rx * ry * ry - below) / below)) * (large == sweep ? -1.f : 1.f);
    Vec2 middle{k * rx * p.y / ry, -k * ry * p.x / rx};
    Vec2 center = Vec2{c * middle.x - s * middle.y, s * middle.x + c * middle.y} + (from + to) * 0.5f;
    float first = std::atan2((p.y - middle.y) / ry, (p.x - middle.x) / rx);
    float way = std::atan2((-p.y - middle.y) / ry, (-p.x - middle.x) / rx) - first;
    // A full turn more or less makes the way run in the direction of the sweep: 270 degrees
    // without sweep become -90.
    if (sweep && way < 0) way += 2 * pi;
    if (!sweep && way > 0) way -= 2 * pi;
    // Enough pieces that a chord strays from the arc by no more than the tolerance: half a circle
    // of radius 12 at size 24 takes 28.
    int pieces = std::max(2, static_cast<int>(std::ceil(std::abs(way) * std::sqrt(std::max(rx, ry) * scale / (8 * tolerance)))));
    for (int i = 1; i < pieces; ++i) {
      float angle = first + way * static_cast<float>(i) / static_cast<float>(pieces);
      Vec2 on{rx * std::cos(angle), ry * std::sin(angle)};
      outline.Line(Place(center + Vec2{c * on.x - s * on.y, s * on.x + c * on.y}));
    }
    // The given end rather than a computed one, so rounding leaves no gap before the next command.
    outline.Line(Place(to));
  }

  GlyphOutline& outline;
  std::string_view left;
  float scale;
  Vec2 at, start, control;
  bool drawn = false, closed = false, lastCurved = false;
};

}

// False if the path can't be read; points added until then stay in the outline.
bool AddPath(GlyphOutline& outline, std::string_view path, float size) { return PathReader(outline, path, size).Read(); }

}
