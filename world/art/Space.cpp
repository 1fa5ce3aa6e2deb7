/*
 * Builds a scene out of triangles and paints it dot by dot. Stand sets a frame, the shape methods
 * make meshes, and Add moves each mesh through that frame into one shared list of faces with their
 * stuff and body number. Draw then hands the whole Space to a Painter, whose constructor finds the
 * nearest face at four places in every dot, then the sun's shadows, then how open each corner is,
 * then what mirrors show. Those passes lean on the ones before them, and Paint comes last, turning
 * the findings into colours.
 */
#include "Space.h"

#include <algorithm>

namespace World::Art {

using Form::Cross;
using Form::Dot;
using Form::Unit;

// ---- what stands there

void Space::Stand(Vec3 at, float turn, float size) {
  // Degrees about the upright axis, so y is left alone: a turn of 90 gives the axes (0, 0, -1),
  // (0, 1, 0) and (1, 0, 0). The frame holds for whatever is added until the next Stand; what was
  // added before keeps its place, since Add stores points already moved.
  float a = turn * Engine::pi / 180;
  frame = Form::Frame{{std::cos(a), 0, -std::sin(a)}, {0, 1, 0}, {std::sin(a), 0, std::cos(a)}, at}.Scaled(size);
}

// Each call copies the stuff and opens a new body, even when an earlier call used the same stuff.
// All faces of one call share that body number, by which Painter::edge later tells a crease within
// one thing from the outline between two.
void Space::Add(const Form::Mesh& mesh, const Stuff& stuff) {
  stuffs.push_back(stuff);
  bodies++;
  auto placed = [&](uint32_t i) {
    auto point = mesh.points[i];
    point.at = frame(point.at);
    // Only turned, not moved, and brought back to length 1 because the frame may carry a size.
    point.normal = Unit(frame.Turn(point.normal));
    return point;
  };
  for (auto [a, b, c] : mesh.faces) {
    // Exact equality is enough here: flat shapes give all three corners the very same normal.
    // placeAt then takes it as it is instead of blending and measuring it again for each dot.
    bool isFlat = mesh.points[a].normal == mesh.points[b].normal && mesh.points[a].normal == mesh.points[c].normal;
    faces.push_back({{placed(a), placed(b), placed(c)}, (uint32_t)stuffs.size() - 1, bodies, isFlat});
  }
}

// Corners run around the quad, and their order decides which way the normal points. With a
// picture, paint runs from 0 to 1, with `a` at its first pixel and `d` at the start of its last
// row. Without one it is measured in lengths, so grain keeps its size: a quad 200 by 90 gets paint
// up to (200, 90).
static void addQuad(Form::Mesh& mesh, Vec3 a, Vec3 b, Vec3 c, Vec3 d, bool painted) {
  Vec3 normal = Unit(Cross(b - a, d - a));
  float w = painted ? 1 : (b - a).Length(), h = painted ? 1 : (d - a).Length();
  auto first = (uint32_t)mesh.points.size();
  for (auto [at, paint] : {std::pair{a, Vec2{0, 0}}, {b, {w, 0}}, {c, {w, h}}, {d, {0, h}}})
    mesh.points.push_back({.at = at, .normal = normal, .paint = paint, .edge = 1, .grain = {}});
  mesh.faces.push_back({first, first + 1, first + 2});
  mesh.faces.push_back({first, first + 2, first + 3});
}

void Space::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, const Stuff& stuff) {
  Form::Mesh mesh;
  addQuad(mesh, a, b, c, d, stuff.paint != nullptr);
  Add(mesh, stuff);
}

// `l` must be the lower corner and `h` the higher in all three axes; then the corner order makes
// each of the six normals point outwards. The four upright sides start at the top, so that a
// picture stands upright on them. One Add for all makes the box a single body.
void Space::Box(Vec3 l, Vec3 h, const Stuff& stuff) {
  Form::Mesh mesh;
  bool painted = stuff.paint != nullptr;
  addQuad(mesh, {l.x, h.y, l.z}, {h.x, h.y, l.z}, {h.x, l.y, l.z}, {l.x, l.y, l.z}, painted);
  addQuad(mesh, {h.x, h.y, h.z}, {l.x, h.y, h.z}, {l.x, l.y, h.z}, {h.x, l.y, h.z}, painted);
  addQuad(mesh, {l.x, h.y, h.z}, {l.x, h.y, l.z}, {l.x, l.y, l.z}, {l.x, l.y, h.z}, painted);
  addQuad(mesh, {h.x, h.y, l.z}, {h.x, h.y, h.z}, {h.x, l.y, h.z}, {h.x, l.y, l.z}, painted);
  addQuad(mesh, {l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, l.z}, {l.x, h.y, l.z}, painted);
  addQuad(mesh, {l.x, l.y, l.z}, {h.x, l.y, l.z}, {h.x, l.y, h.z}, {l.x, l.y, h.z}, painted);
  Add(mesh, stuff);
}

// Turns an outline around the upright axis through `foot`: x of the profile is the radius, y the
// height above the foot. It needs at least one point, as size() - 1 would wrap on an empty list; a
// single point gives no rings.
void Space::Round(Vec3 foot, const std::vector<Vec2>& profile, const Stuff& stuff, int sides) {
  Form::Mesh mesh;
  size_t rings = profile.size() - 1;
  auto slope = [&](size_t i) {
    Vec2 way = profile[i + 1] - profile[i];
    // The direction of the piece turned by a right angle. A piece going straight up gives (1, 0),
    // away from the axis, so profiles have to run from bottom to top. The lower bound on the
    // length keeps doubled points from dividing by zero.
    return Vec2{way.y, -way.x} / std::max(way.Length(), 1e-4f);
  };
  float along = 0;
  for (size_t i = 0; i < rings; i++) {
    // Soft where the outline runs on, hard at its edges.
    auto joined = [&](size_t other) {
      Vec2 a = slope(i), b = slope(other);
      // Above 0.6 means a bend of less than about 53 degrees. Two pieces 30 degrees apart give
      // 0.87 and blend; a wall meeting a lid gives 0 and stays hard. The sum is longer than 1,
      // which Unit evens out below.
      return a.x * b.x + a.y * b.y > 0.6f ? a + b : a;
    };
    // Rings do not share points, so the same height can carry one normal for the piece below and
    // another for the piece above. The first and last pieces have no neighbour on one side and
    // keep their own slope there.
    Vec2 low = i ? joined(i - 1) : slope(i), high = i + 1 < rings ? joined(i + 1) : slope(i);
    float length = (profile[i + 1] - profile[i]).Length();
    auto first = (uint32_t)mesh.points.size();
    // One column more than there are sides: the last lies on the first but has paint for the full
    // round, or else the last side would run the whole pattern backwards.
    for (int k = 0; k <= sides; k++) {
      float a = 2 * Engine::pi * k / sides, x = std::cos(a), z = std::sin(a);
      for (auto [p, n, v] : {std::tuple{profile[i], low, along}, {profile[i + 1], high, along + length}})
        mesh.points.push_back({.at = foot + Vec3{p.x * x, p.y, p.x * z},
          .normal = Unit({n.x * x, n.y, n.x * z}),
          .paint = stuff.paint     ? Vec2{(float)k / sides, 1 - (float)(i + (v > along)) / rings}
            : std::abs(n.y) > 0.9f ? Vec2{p.x * x, p.x * z}
                                   : Vec2{a * p.x, v},
          .edge = 1,
          .grain = {}});
    }
    for (uint32_t k = 0; k < (uint32_t)sides; k++) {
      // Points come in pairs, low then high, so a and a + 1 are this column and a + 2 and a + 3
      // the next.
      uint32_t a = first + k * 2;
      mesh.faces.push_back({a, a + 1, a + 2});
      mesh.faces.push_back({a + 1, a + 3, a + 2});
    }
    along += length;
  }
  Add(mesh, stuff);
}

// Half a circle from the lowest point to the highest, handed to Round. `sides` should be even so
// that the last point reaches the top: with 12, i = 6 gives 180 degrees. The points then lie 30
// degrees apart, close enough for Round to blend them.
void Space::Ball(Vec3 middle, float radius, const Stuff& stuff, int sides) {
  std::vector<Vec2> profile;
  for (int i = 0; i <= sides / 2; i++) {
    float a = i * 2 * Engine::pi / sides;
    profile.push_back({std::sin(a) * radius, -std::cos(a) * radius});
  }
  Round(middle, profile, stuff, sides);
}

void Space::Rod(Vec3 from, Vec3 to, float radius, const Stuff& stuff, int sides) {
  Form::Mesh mesh;
  // `across` needs some direction that does not run along the rod. Upright does for most; a rod
  // within about 26 degrees of upright takes x instead, because the cross product would shrink
  // towards zero. The two ends must differ, or there is no way to follow.
  Vec3 way = Unit(to - from), across = Unit(Cross(way, std::abs(way.y) < 0.9f ? Vec3{0, 1, 0} : Vec3{1, 0, 0})), other = Cross(way, across);
  for (int k = 0; k <= sides; k++) {
    float a = 2 * Engine::pi * k / sides;
    Vec3 normal = across * std::cos(a) + other * std::sin(a);
    for (auto [at, v] : {std::pair{from, 0.f}, {to, (to - from).Length()}})
      mesh.points.push_back({.at = at + normal * radius, .normal = normal, .paint = {a * radius, v}, .edge = 1, .grain = {}});
  }
  for (uint32_t k = 0; k < (uint32_t)sides; k++) {
    mesh.faces.push_back({k * 2, k * 2 + 1, k * 2 + 2});
    mesh.faces.push_back({k * 2 + 1, k * 2 + 3, k * 2 + 2});
  }
  Add(mesh, stuff);
}

// Angles are in degrees, 0 to the right and 90 at the top, so 0 to 180 makes an arch and 0 to 360
// a closed ring. The spine stays in one plane of z, which is why (0, 0, 1) can serve as the fixed
// direction for the tube all along it.
void Space::Hoop(Vec3 middle, Vec2 radii, float from, float to, float thick, const Stuff& stuff) {
  std::vector<Vec3> spine;
  for (int i = 0; i <= 40; i++) {
    float a = Lerp(from, to, i / 40.f) * Engine::pi / 180;
    spine.push_back(middle + Vec3{std::cos(a) * radii.x, std::sin(a) * radii.y, 0});
  }
  Add(Form::Tube(spine, [=](float) { return Form::Section{thick, thick}; }, [](float) { return Vec3{0, 0, 1}; }, 8), stuff);
}

// The face is a fan of triangles from `middle`, so every point of the outline must be in straight
// sight of the area's origin. The area has y downwards, as on a canvas, and is flipped here. Face
// and rim are added apart: they have different stuff and count as two bodies.
void Space::Plate(const Points& area, Vec3 middle, float thick, const Stuff& face, const Stuff& rim) {
  Form::Mesh front, side;
  auto add = [](Form::Mesh& mesh, Vec3 p, Vec3 q, Vec3 r, Vec3 normal) {
    auto first = (uint32_t)mesh.points.size();
    for (Vec3 at : {p, q, r}) mesh.points.push_back({.at = at, .normal = normal, .paint = {at.x, at.y}, .edge = 1, .grain = {}});
    mesh.faces.push_back({first, first + 1, first + 2});
  };
  for (size_t i = 0; i < area.size(); i++) {
    // The last point joins the first again, so the outline need not be closed by the caller.
    Vec2 p = area[i], q = area[(i + 1) % area.size()];
    Vec3 a = middle + Vec3{p.x, -p.y, 0}, b = middle + Vec3{q.x, -q.y, 0}, back{0, 0, thick},
         normal = Form::Unit({a.y - b.y, b.x - a.x, 0});
    add(front, middle, a, b, {0, 0, -1});
    add(side, a, b, b + back, normal);
    add(side, a, b + back, a + back, normal);
  }
  Add(front, face);
  Add(side, rim);
}

// Braces fix the order of the three draws, which round brackets would not, so the same dice give
// the same direction. The point lies in a cube, not on a ball, and its length varies; callers use
// Unit where that matters.
static Vec3 anyway(Engine::Random& dice) { return {dice.Range(-1.f, 1.f), dice.Range(-1.f, 1.f), dice.Range(-1.f, 1.f)}; }

// A leaf or petal, folded along its middle. All of a bush takes the light as one round thing: `out` points away from it.
static void addLeaf(Form::Mesh& mesh, Vec3 root, Vec3 way, Vec3 wide, Vec3 out) {
  Vec3 flat = Unit(Cross(way, wide)), side = Unit(wide);
  // The cross product may point into the bush; turned outwards, it cannot work against `out` in
  // the sum below.
  if (Dot(flat, out) < 0) flat = flat * -1;
  for (float k : {1.f, -1.f}) {
    auto first = (uint32_t)mesh.points.size();
    // The halves lean apart to either side, so one catches more light than the other and the fold
    // shows. `wide` is half the leaf's width, reached at 45 percent of its length.
    Vec3 normal = Unit(out + flat * 0.5f + side * (k * 0.45f));
    for (Vec3 p : {root, root + way * 0.45f + wide * k, root + way})
      mesh.points.push_back({.at = p, .normal = normal, .paint = {}, .edge = 1, .grain = {}});
    mesh.faces.push_back({first, first + 1, first + 2});
  }
}

void Space::Leaves(Engine::Random& dice, Vec3 middle, Vec3 radii, int count, float size, const Stuff& stuff) {
  Form::Mesh tones[2];
  for (int i = 0; i < count; i++) {
    // The cube root spreads leaves evenly through the volume: the inner half of the radius holds
    // an eighth of the space, and a value of 0.125 gives just 0.5. Without it they would crowd in
    // the middle.
    Vec3 out = Unit(anyway(dice)), at = middle + Vec3{out.x * radii.x, out.y * radii.y, out.z * radii.z} * std::cbrt(dice.Value());
    Vec3 way = Unit(anyway(dice) + out * 0.7f) * (size * dice.Range(0.7f, 1.3f));
    // Leaves go by turns into two meshes because one Add takes one stuff, and the bush wants two
    // tones.
    addLeaf(tones[i % 2], at, way, Unit(Cross(way, anyway(dice))) * (way.Length() * 0.27f), out);
  }
  Stuff other = stuff;
  other.color = Turn(Tone(stuff.color, 0.16f), -8);
  Add(tones[0], stuff);
  Add(tones[1], other);
}

void Space::Blossoms(Engine::Random& dice, Vec3 middle, Vec3 radii, int count, float size, const Stuff& stuff) {
  Form::Mesh petals, hearts;
  for (int i = 0; i < count; i++) {
    // Blossoms sit on the outside of the shape, with no cube root to draw them in. The added
    // vector pulls them towards -z and a little up, the side an unturned eye looks at.
    Vec3 out = Unit(anyway(dice) + Vec3{0, 0.2f, -0.8f}), face = Unit(out + anyway(dice) * 0.4f);
    Vec3 at = middle + Vec3{out.x * radii.x, out.y * radii.y, out.z * radii.z}, right = Unit(Cross(face, anyway(dice))),
         up = Cross(face, right);
    float r = size * dice.Range(0.75f, 1.2f);
    for (int k = 0; k < 5; k++) {
      float a = k * 2 * Engine::pi / 5;
      // `wide` is `way` turned by a further 90 degrees in the plane of the blossom, so each of the
      // five petals, 72 degrees apart, lies square to its own direction.
      Vec3 way = right * std::cos(a) + up * std::sin(a), wide = right * -std::sin(a) + up * std::cos(a);
      addLeaf(petals, at + way * (r * 0.1f), way * r + face * (r * 0.25f), wide * (r * 0.42f), out);
      // The heart starts 0.16 r in front, where the petals have risen by far less, so it is nearer
      // to a viewer in front and not swallowed by them.
      addLeaf(hearts, at + face * (r * 0.16f), way * (r * 0.26f), wide * (r * 0.2f), out);
    }
  }
  Add(petals, stuff);
  Add(hearts, {.color = Rgb(0xFFE08A), .thin = stuff.thin});
}

// From the room into the eye's own axes: first the turn about the upright, then the nod.
// Afterwards z is the distance straight ahead. With a turn of 90, a point at (1, 0, 0) comes to z
// = 1; a positive nod looks down.
Vec3 Space::turned(Vec3 v) const {
  float a = eye.turn * Engine::pi / 180, b = eye.nod * Engine::pi / 180;
  float x = v.x * std::cos(a) - v.z * std::sin(a), z = v.x * std::sin(a) + v.z * std::cos(a);
  return {x, v.y * std::cos(b) + z * std::sin(b), z * std::cos(b) - v.y * std::sin(b)};
}

Vec2 Space::Seen(Vec3 at) const {
  Vec3 p = turned(at - eye.at);
  // With a lens of 800, a point 1600 ahead and 100 to the right lands 50 right of the middle. The
  // bound of 1 keeps points beside or behind the eye from dividing by zero or changing sides; Size
  // uses the same one, so the two agree.
  return eye.middle + Vec2{p.x, -p.y} * (eye.lens / std::max(p.z, 1.f));
}

float Space::Size(Vec3 at) const { return eye.lens / std::max(turned(at - eye.at).z, 1.f); }

// ---- how it is painted

using Four = float __attribute__((vector_size(16)));
using Marks = int __attribute__((vector_size(16)));

// Faces seen from somewhere: what is nearest at four places within every dot.
struct Sight {
  struct Plane {
    float x, y, at;                            // a value that changes evenly over the picture
    float operator()(float px, float py) const { return x * px + y * py + at; }
  };
  struct Seen {
    // A corner's weight does not change evenly over a picture in perspective, but the weight
    // divided by w does. The three shares add up to 1 / w, so dividing by their sum gives the true
    // weights back, as placeOf and placeAt do.
    Plane share[3], near;                      // of the corners, times nearness
    uint32_t face;
  };
  int width, height;
  std::vector<Seen> seen;
  // Starts at zero, and only greater values win, so whatever lies behind the eye, where nearness
  // is negative, never enters the picture.
  std::vector<Four> near;
  std::vector<Marks> which;                    // index in `seen`, from 1
  // No two of the four places share a column or a row, so an almost level or upright edge crosses
  // them one after another and comes out in quarter steps.
  static constexpr Four acrossDot{0.125f, 0.625f, 0.375f, 0.875f}, downDot{0.375f, 0.125f, 0.875f, 0.625f};

  // A lamp only wants to know how far it shines.
  Sight(int width, int height, bool isLamp = false)
    : width(width), height(height), near((size_t)width * height), which(isLamp ? 0 : (size_t)width * height) {}

  // Corners as x, y and w in the picture; `height` is what decides, w itself when `far` is null.
  void Put(uint32_t face, const std::array<Vec3, 3>& p, const float* towards = nullptr) {
    // The cofactors divided by the determinant are the inverse of the matrix of corners: share i
    // is 1 / w at corner i and 0 at the other two. Doubles, because large products nearly cancel
    // here.
    double m[3][3];
    auto cofactor = [&](int i, double& x, double& y, double& at) {
      Vec3 a = p[(i + 1) % 3], b = p[(i + 2) % 3];
      x = (double)a.y * b.z - (double)a.z * b.y;
      y = (double)a.z * b.x - (double)a.x * b.z;
      at = (double)a.x * b.y - (double)a.y * b.x;
    };
    for (int i = 0; i < 3; i++) cofactor(i, m[i][0], m[i][1], m[i][2]);
    double det = p[0].x * m[0][0] + p[0].y * m[0][1] + p[0].z * m[0][2];
    // A face seen exactly from its edge, or without area, has no inverse and covers nothing.
    if (std::abs(det) < 1e-6) return;
    Seen s{.share = {}, .near = {}, .face = face};
    double sum[3] = {}, height[3] = {};
    for (int i = 0; i < 3; i++) {
      s.share[i] = {(float)(m[i][0] / det), (float)(m[i][1] / det), (float)(m[i][2] / det)};
      for (int k = 0; k < 3; k++) {
        // `sum` stays the plain nearness, which the widening in fill needs; `height` is what
        // decides who is in front. For the eye they are equal. In parallel light w is 1
        // everywhere, so the sum says nothing and `towards` has to.
        sum[k] += m[i][k] / det;
        height[k] += m[i][k] / det * (towards ? towards[i] : 1);
      }
    }
    s.near = {(float)height[0], (float)height[1], (float)height[2]};
    float left = 0, right = width, top = 0, bottom = this->height;
    // Only corners in front of the eye can be divided by w. A face that reaches behind it keeps
    // the whole picture as its bounds, and the tests at each place sort out what is seen, so
    // nothing has to be cut.
    if (std::min({p[0].z, p[1].z, p[2].z}) > 1e-3f) {
      auto [x0, x1] = std::minmax({p[0].x / p[0].z, p[1].x / p[1].z, p[2].x / p[2].z});
      auto [y0, y1] = std::minmax({p[0].y / p[0].z, p[1].y / p[1].z, p[2].y / p[2].z});
      left = std::max(left, std::floor(x0));
      right = std::min(right, std::ceil(x1));
      top = std::max(top, std::floor(y0));
      bottom = std::min(bottom, std::ceil(y1));
    }
    if (left >= right || top >= bottom) return;
    seen.push_back(s);
    fill(s, (int)seen.size(), (int)left, (int)right, (int)top, (int)bottom, sum);
  }

private:
  void fill(const Seen& s, int index, int left, int right, int top, int bottom, const double* sum) {
    // A hair's breadth more than it covers, so that nothing shines through between neighbours.
    Plane edge[3];
    // In weights this lets each corner fall to -0.0001 instead of 0.
    for (int i = 0; i < 3; i++)
      edge[i] = {s.share[i].x + 1e-4f * (float)sum[0], s.share[i].y + 1e-4f * (float)sum[1], s.share[i].at + 1e-4f * (float)sum[2]};
    for (int y = top; y < bottom; y++) {
      float from = left, to = right;
      for (auto& e : edge) {
        // The edge's best value in this row, at x = 0. With a slope of 0.5 and a best value of
        // -10, nothing before x = 20 can be inside, and the row starts at 19. The range may be too
        // wide, since each place is tested again, but must not be too narrow.
        float high = std::max(e(0, y), e(0, y + 1));
        if (e.x > 0) from = std::max(from, -high / e.x - 1);
        else if (e.x < 0) to = std::min(to, -high / e.x + 1);
        else if (high < 0) to = from;
      }
      if (!(from < to)) continue;
      int first = std::max(left, (int)from), last = std::min(right, (int)to + 1);
      Four at[4], step[4];
      const Plane* planes[4] = {&edge[0], &edge[1], &edge[2], &s.near};
      for (int i = 0; i < 4; i++) {
        // Worked out afresh for every row, so that rounding from adding `step` does not build up
        // down the picture.
        at[i] = ((float)first + acrossDot) * planes[i]->x + ((float)y + downDot) * planes[i]->y + planes[i]->at;
        step[i] = Four{} + planes[i]->x;
      }
      Four* nearest = &near[(size_t)y * width];
      Marks* faces = which.empty() ? nullptr : &which[(size_t)y * width];
      for (int x = first; x < last; x++) {
        // Comparisons of vectors give -1 or 0 in each of the four parts, so & joins them and ?:
        // picks part by part. At equal nearness the face put first stays.
        Marks here = (at[0] >= 0) & (at[1] >= 0) & (at[2] >= 0) & (at[3] > nearest[x]);
        nearest[x] = here ? at[3] : nearest[x];
        if (faces) faces[x] = here ? Marks{} + index : faces[x];
        for (int i = 0; i < 4; i++) at[i] += step[i];
      }
    }
  }
};

// Uneven as a brush leaves it: strokes that run along y.
static const std::vector<float>& strokes() {
  constexpr int size = 256;
  static const auto made = [] {
    std::vector<float> sum((size_t)size * size);
    Engine::Random dice(5);
    for (int octave = 0; octave < 4; octave++) {
      // Cells are 32 dots wide and 64 long in the first octave, and half that in each one after.
      // The weights 0.55, 0.34, 0.25 and 0.20 keep the sum within about 1.34 either way.
      int cells = 8 << octave;
      std::vector<float> grid((size_t)cells * cells);
      for (auto& v : grid) v = dice.Range(-1.f, 1.f);
      for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
          float u = (float)x * cells / size, v = (float)y * cells / size / 2;
          int i = (int)u, k = (int)v;
          float a = Form::Smooth(0, 1, u - i), b = Form::Smooth(0, 1, v - k);
          // Wrapping the grid makes the right and lower borders meet the left and upper ones, so
          // stroke can repeat the square without a seam.
          auto at = [&](int x, int y) { return grid[(size_t)(y % (cells / 2)) * cells + x % cells]; };
          sum[(size_t)y * size + x] +=
            Lerp(Lerp(at(i, k), at(i + 1, k), a), Lerp(at(i, k + 1), at(i + 1, k + 1), a), b) * 0.55f / (1 + octave * 0.6f);
        }
    }
    return sum;
  }();
  return made;
}

static float stroke(float u, float v) {
  static const float* made = strokes().data();
  // Floor works for negative places too: -3 becomes 253. The mask afterwards catches a value that
  // rounding has lifted to 256.
  u = u - std::floor(u / 256) * 256;
  v = v - std::floor(v / 256) * 256;
  int x = (int)u & 255, y = (int)v & 255, right = (x + 1) & 255, down = (y + 1) & 255;
  float a = u - std::floor(u), b = v - std::floor(v);
  return Lerp(Lerp(made[y * 256 + x], made[y * 256 + right], a), Lerp(made[down * 256 + x], made[down * 256 + right], a), b);
}

// A fixed scramble of two whole numbers into 0 to 1, with nothing remembered, so a plank keeps its
// shade in every picture. Unsigned arithmetic wraps, so negative numbers are fine.
static float chance(int x, int y) {
  uint32_t h = (uint32_t)x * 0x9E3779B1u ^ (uint32_t)y * 0x85EBCA77u;
  h = (h ^ h >> 15) * 0x2C1B3C6Du;
  return (float)((h ^ h >> 13) & 0xFFFF) / 65535;
}

// How much of what is seen at once is joint: joints of `wide` every `step`, seen over `over`.
static float joint(float at, float step, float wide, float over) {
  // Distance to the nearest joint. For joints 0.5 wide every 11, place 22.1 is 0.1 away, and a dot
  // 0.1 wide there is all joint. A dot 5 wide gets at most 0.5 / 5 = 0.1, so far joints fade
  // instead of flickering.
  float d = std::abs(at / step - std::floor(at / step + 0.5f)) * step;
  return std::clamp((wide / 2 + over / 2 - d) / over, 0.f, std::min(1.f, wide / over));
}

// Keeps a reference to the Space and bare pointers to the pixels of its pictures, so both must
// stay unchanged while it lives. `tones` and `pictures` run alongside the Space's stuffs, by the
// same index.
class Painter {
public:
  Painter(const Space& space, int width, int height, float dots) : s(space), dots(dots), main(width, height) {
    for (auto& stuff : s.stuffs) tones.push_back(linear(stuff.color));
    for (auto& stuff : s.stuffs) pictures.push_back(stuff.paint ? stuff.paint->Pixels() : nullptr);
    // Has to come first: the other passes read `main` to learn what is seen where. Shadows must be
    // there before the mirrors, because reflect shades what it finds, sunlight included.
    look(main, dots, nullptr);
    if (s.sunStrength > 0) castShadows();
    findCorners();
    for (auto& mirror : s.mirrors) reflect(mirror);
  }

  void Paint(uint32_t* pixels) {
    for (int y = 0; y < main.height; y++)
      for (int x = 0; x < main.width; x++) {
        Marks which = main.which[(size_t)y * main.width + x];
        Vec3 color, part;
        float alpha = 0;
        // Inside a face one shading serves the whole dot. Only where faces meet are up to four
        // worked out, and a place showing the same face as the one before takes over its colour.
        bool isEven = which[0] == which[1] && which[0] == which[2] && which[0] == which[3];
        for (int i = 0; i < (isEven ? 1 : 4); i++) {
          float seen = which[i] ? 1 : s.behind.a;
          // Toned before averaging, so a very bright face does not swallow the edge of a dark one
          // beside it.
          if (!i || which[i] != which[i - 1]) part = seen > 0 ? shown(shade(main, which[i], x, y, false)) * seen : Vec3{};
          color += part;
          alpha += seen;
        }
        if (!isEven) {
          color = lined(color * 0.25f, edge(which, x + 0.5f, y + 0.5f));
          alpha *= 0.25f;
        }
        auto byte = [](float v) { return (uint32_t)std::clamp(v * 255 + 0.5f, 0.f, 255.f); };
        // Colours are already multiplied by alpha, so none may be greater than it.
        auto channel = [&](float v) { return byte(std::min(v, alpha)); };
        pixels[(size_t)y * main.width + x] = byte(alpha) << 24 | channel(color.x) << 16 | channel(color.y) << 8 | channel(color.z);
      }
  }

private:
  const Space& s;
  float dots;
  Sight main;
  std::vector<Vec3> tones;
  std::vector<const uint32_t*> pictures;
  // Half as fine: how open the room is around each place, and what the mirrors show.
  std::vector<float> open, nearness;
  std::vector<std::vector<Vec3>> mirrored;
  static constexpr int shadowSize = 900;
  // Stays null without sun. sunAt does not ask; lightAt calls it under the same condition that
  // makes castShadows run.
  std::unique_ptr<Sight> shadows;
  Vec3 toSun = Unit(s.sun), sunAcross, sunUp, sunMiddle;
  float sunScale = 1;

  // Squaring stands in for the screen's curve, so that light can be added and multiplied; the root
  // in `shown` undoes it.
  static Vec3 linear(Color c) { return {c.r * c.r, c.g * c.g, c.b * c.b}; }
  static Vec3 times(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  // What is brighter than paper burns out softly, as on film.
  static Vec3 shown(Vec3 c) {
    auto tone = [](float v) {
      v = std::sqrt(std::max(v, 0.f));
      // The bend begins with the same slope, so no step shows: 0.8 stays, 1 becomes 0.93, and 2
      // nearly 1.
      v = v < 0.8f ? v : 1 - 0.2f * std::exp((0.8f - v) / 0.2f);
      return Lerp(v, v * v * (3 - 2 * v), 0.45f);                // and its shadows are deep
    };
    c = {tone(c.x), tone(c.y), tone(c.z)};
    constexpr float rich = 0.12f;              // more colour than there is, as paint has it
    float grey = (c.x + c.y + c.z) / 3;
    // The average of the three stays as it was while they move apart. Single values may leave 0 to
    // 1; Paint clamps them.
    return c * (1 + rich) - Vec3{grey, grey, grey} * rich;
  }

  void look(Sight& sight, float scale, const Space::Mirror* mirror) {
    for (uint32_t i = 0; i < s.faces.size(); i++) {
      std::array<Vec3, 3> seen;
      bool isBefore = false;
      for (int k = 0; k < 3; k++) {
        Vec3 at = s.faces[i].corners[k].at;
        if (mirror) {
          float d = Dot(at, mirror->normal) - mirror->at;
          isBefore |= d > 0.5f;
          // The room is mirrored, not the eye: a point 10 above a floor goes 10 below it. The
          // reflection thus falls on the very dots where the floor is seen. `normal` must have
          // length 1.
          at = at - mirror->normal * (2 * d);
        }
        Vec3 p = s.turned(at - s.eye.at);
        // Left undivided by p.z, which may be zero or negative here; Put takes it as w. Divided,
        // it would be what Seen gives, times `scale`.
        seen[k] = {(s.eye.middle.x * p.z + s.eye.lens * p.x) * scale, (s.eye.middle.y * p.z - s.eye.lens * p.y) * scale, p.z};
      }
      // Faces with no corner more than 0.5 before the mirror are left out, so neither the mirror
      // itself nor what lies behind it covers the reflection.
      if (!mirror || isBefore) sight.Put(i, seen);
    }
    sight.near = std::vector<Four>();          // nobody asks for it any more, and others need the memory
  }

  void castShadows() {
    shadows = std::make_unique<Sight>(shadowSize, shadowSize, true);
    sunAcross = Unit(Cross(toSun, {0, 1, 0}));
    sunUp = Cross(sunAcross, toSun);
    // Only where somebody sees it.
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    // The shadow picture is fitted to every sixteenth dot, which spends its fineness on what is in
    // view.
    for (int y = 0; y < main.height; y += 16)
      for (int x = 0; x < main.width; x += 16)
        if (int which = main.which[(size_t)y * main.width + x][0]) {
          Vec3 p = placeOf(main, which, x, y);
          Vec2 q{Dot(p, sunAcross), Dot(p, sunUp)};
          low = {std::min(low.x, q.x), std::min(low.y, q.y)};
          high = {std::max(high.x, q.x), std::max(high.y, q.y)};
        }
    sunMiddle = Vec3{(low.x + high.x) / 2, (low.y + high.y) / 2};
    // Places spread over 441 get two dots per centimetre: 900 / 441 * 0.98. The 0.98 leaves a
    // narrow margin, and the 1 guards against a spread of nothing.
    sunScale = shadowSize / std::max({high.x - low.x, high.y - low.y, 1.f}) * 0.98f;
    for (uint32_t i = 0; i < s.faces.size(); i++) {
      auto& stuff = s.stuffs[s.faces[i].stuff];
      if (!stuff.givesShadow || stuff.thin > 0.8f) continue;
      std::array<Vec3, 3> seen;
      float towards[3];
      for (int k = 0; k < 3; k++) {
        Vec3 p = s.faces[i].corners[k].at;
        seen[k] = {
          (Dot(p, sunAcross) - sunMiddle.x) * sunScale + shadowSize / 2.f, (Dot(p, sunUp) - sunMiddle.y) * sunScale + shadowSize / 2.f, 1};
        // Greater is nearer the sun. The large addition keeps it positive, since `near` starts
        // from zero.
        towards[k] = Dot(p, toSun) + 1e5f;
      }
      shadows->Put(i, seen, towards);
    }
  }

  float sunAt(Vec3 p, Vec3 n) const {
    float coarse = 1 / sunScale;               // centimetres to a dot of the shadow
    // Steps off the surface, further the coarser the shadow, or a surface would speckle itself
    // with its own shadow. At half a centimetre to a dot the step is 1.7, and the height below
    // gets another 1.4.
    p += n * (1 + coarse * 1.4f);
    float x = (Dot(p, sunAcross) - sunMiddle.x) * sunScale + shadowSize / 2.f,
          y = (Dot(p, sunUp) - sunMiddle.y) * sunScale + shadowSize / 2.f, height = Dot(p, toSun) + 1e5f + 1 + coarse * 0.8f;
    // A soft brush two dots wide, laid over the three that it touches.
    int left = (int)std::floor(x - 1), top = (int)std::floor(y - 1);
    if (left < 0 || top < 0 || left + 2 >= shadowSize || top + 2 >= shadowSize) return 0;
    float across = x - 1 - left, down = y - 1 - top, lit = 0;
    for (int k = 0; k < 3; k++)
      for (int i = 0; i < 3; i++) {
        Marks free = shadows->near[(size_t)(top + k) * shadowSize + left + i] <= Four{} + height;
        // At x = 10.3 the three columns weigh 0.7, 1 and 0.3. They add up to 2, both ways to 4,
        // and with four places in each dot to the 16 divided by at the end.
        float weight = (i == 0 ? 1 - across : i == 1 ? 1 : across) * (k == 0 ? 1 - down : k == 1 ? 1 : down);
        // Subtracted, because a true comparison counts as -1.
        lit -= (float)(free[0] + free[1] + free[2] + free[3]) * weight;
      }
    return lit / 16;
  }

  struct Place {
    Vec3 at, normal;
    Vec2 paint;
    float near;
  };

  Vec3 placeOf(const Sight& sight, int which, float x, float y) const {
    auto& seen = sight.seen[which - 1];
    auto& corners = s.faces[seen.face].corners;
    // `which` must not be 0. The same sum as placeAt, without normal and paint, for passes that
    // need only the place.
    float a = seen.share[0](x, y), b = seen.share[1](x, y), c = seen.share[2](x, y), all = 1 / (a + b + c);
    return (corners[0].at * a + corners[1].at * b + corners[2].at * c) * all;
  }

  Place placeAt(const Sight& sight, int which, float x, float y) const {
    auto& seen = sight.seen[which - 1];
    auto& face = s.faces[seen.face];
    float a = seen.share[0](x, y), b = seen.share[1](x, y), c = seen.share[2](x, y), near = a + b + c, all = 1 / near;
    a *= all;
    b *= all;
    // Taken from the other two, so that the three add up to one in spite of rounding.
    c = 1 - a - b;
    auto& [p, q, r] = face.corners;
    Vec3 normal = face.isFlat ? p.normal : Unit(p.normal * a + q.normal * b + r.normal * c);
    return {p.at * a + q.at * b + r.at * c, normal, p.paint * a + q.paint * b + r.paint * c, near};
  }

  // Corners and gaps are darker: light comes into them from fewer sides.
  void findCorners() {
    int w = main.width / 2, h = main.height / 2;
    open.assign((size_t)w * h, 1);
    nearness.assign((size_t)w * h, 0);
    std::vector<Vec3> places((size_t)w * h);
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        int which = main.which[(size_t)y * 2 * main.width + x * 2][0];
        // Empty dots lie so far off that no distance test below lets them count for a seen one.
        places[(size_t)y * w + x] = which ? placeOf(main, which, x * 2 + 0.5f, y * 2 + 0.5f) : Vec3{1e6f, 1e6f, 1e6f};
        if (which) nearness[(size_t)y * w + x] = main.seen[which - 1].near(x * 2 + 0.5f, y * 2 + 0.5f);
      }
    constexpr int rays = 10;
    Vec2 ways[4][rays];
    for (int k = 0; k < 4; k++)
      for (int i = 0; i < rays; i++) {
        // 7 and 10 share no divisor, so the ten rays go ten different ways while their lengths
        // grow from near 0 to almost 1. The four patterns are shared out over each square of two
        // by two dots.
        float a = (i * 7 + k * 1.7f) * 2 * Engine::pi / rays, r = (i + 0.4f + k * 0.15f) / rays;
        ways[k][i] = Vec2{std::cos(a), std::sin(a)} * r;
      }
    std::vector<float> raw((size_t)w * h, 1);
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        int which = main.which[(size_t)y * 2 * main.width + x * 2][0];
        if (!which || s.stuffs[s.faces[main.seen[which - 1].face].stuff].glow >= 1) continue;
        auto place = placeAt(main, which, x * 2 + 0.5f, y * 2 + 0.5f);
        Vec3 normal = Dot(place.normal, place.at - s.eye.at) > 0 ? place.normal * -1 : place.normal;
        constexpr float reach = 55;
        // The reach in half-fine dots at this depth: with a lens of 800 at 400 away, 55 * 2 / 2 =
        // 55. The limits keep far places from testing only themselves and near ones from looking
        // too widely.
        float radius = std::clamp(reach * s.eye.lens * place.near * dots / 2, 3.f, 90.f), hidden = 0;
        for (Vec2 way : ways[(x & 1) + (y & 1) * 2]) {
          int i = x + (int)(way.x * radius), k = y + (int)(way.y * radius);
          if (i < 0 || k < 0 || i >= w || k >= h) continue;
          Vec3 v = places[(size_t)k * w + i] - place.at;
          float square = Dot(v, v);
          // Counts what rises more than 1 above the surface, less the further off it is, and
          // nothing beyond about 78. So something far in front casts no dark rim on the wall
          // behind it.
          if (square < reach * reach * 2) hidden += std::max(0.f, Dot(v, normal) - 1) / (square + 30) * (1 - square / (reach * reach * 2));
        }
        raw[(size_t)y * w + x] = std::max(0.f, 1 - hidden * 26 / rays);
      }
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        float sum = 0, weight = 0;
        Vec3 here = places[(size_t)y * w + x];
        // Four by four dots hold each of the four patterns four times, which evens out their
        // grain. Places more than 30 apart are left out, so darkness does not leak from one thing
        // onto another.
        for (int k = std::max(0, y - 1); k < std::min(h, y + 3); k++)
          for (int i = std::max(0, x - 1); i < std::min(w, x + 3); i++) {
            Vec3 v = places[(size_t)k * w + i] - here;
            if (Dot(v, v) > 900) continue;
            sum += raw[(size_t)k * w + i];
            weight++;
          }
        open[(size_t)y * w + x] = weight ? sum / weight : 1;
      }
  }

  void reflect(const Space::Mirror& mirror) {
    int w = main.width / 2, h = main.height / 2;
    // Added before the early return, so that `mirrored` keeps the order of the Space's mirrors. A
    // red of -1 marks a dot with no reflection, and shade then keeps the surface's own colour.
    auto& picture = mirrored.emplace_back((size_t)w * h, Vec3{-1, 0, 0});
    std::vector<bool> wanted((size_t)w * h);
    bool any = false;
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        int which = main.which[(size_t)y * 2 * main.width + x * 2][0];
        if (which && s.stuffs[s.faces[main.seen[which - 1].face].stuff].gloss > 0 && lies(placeOf(main, which, x * 2, y * 2), mirror))
          any = wanted[(size_t)y * w + x] = true;
      }
    if (!any) return;
    Sight sight(w, h);
    look(sight, dots / 2, &mirror);
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++)
        if (wanted[(size_t)y * w + x]) picture[(size_t)y * w + x] = shade(sight, sight.which[(size_t)y * w + x][1], x, y, true);
    soften(picture, wanted, w, h, (int)(mirror.blur * dots / 2));
  }

  static bool lies(Vec3 at, const Space::Mirror& mirror) { return std::abs(Dot(at, mirror.normal) - mirror.at) < 1; }

  // Far more downwards than across; strong softness takes two rounds, else it shows corners.
  static void soften(std::vector<Vec3>& picture, const std::vector<bool>& wanted, int w, int h, int radius) {
    if (radius < 1) return;
    // In the flat list a step of 1 goes across and a step of w goes down.
    std::vector<int> steps{1, w};
    if (radius > 4) steps = {1, w, 1, w};
    for (int step : steps) {
      auto before = picture;
      int reach = step == 1 ? std::max(1, radius / 2) : radius;
      for (int i = 0; i < w * h; i++) {
        if (!wanted[i]) continue;
        Vec3 sum;
        int count = 0;
        for (int k = std::max(-reach, -i / step); k <= reach && i + k * step < w * h; k++) {
          // Unwanted dots hold the mark -1, which must not be mixed in. The dot itself is wanted,
          // so `count` is at least 1.
          if (!wanted[i + k * step]) continue;
          sum += before[i + k * step];
          count++;
        }
        picture[i] = sum * (1.f / count);
      }
    }
  }

  // Lines as a painter sets them: light along edges that stand out, a deeper colour where something ends before something else.
  float edge(Marks which, float x, float y) const {
    // `b` is the first face that differs from `a`; Paint calls this only for dots where there is
    // one.
    int a = which[0], b = which[1] == a ? which[2] == a ? which[3] : which[2] : which[1];
    if (!a || !b) return 0;
    // Deepest when the dot is halved: two of four places give 1, one or three give 0.75.
    float share = (float)((which[1] == a) + (which[2] == a) + (which[3] == a) + 1) / 4, depth = 4 * share * (1 - share);
    auto first = placeAt(main, a, x, y), second = placeAt(main, b, x, y);
    bool isSame = s.faces[main.seen[a - 1].face].body == s.faces[main.seen[b - 1].face].body;
    // Another body, or a jump in nearness of more than 2 percent, means one thing ends before
    // another. What is left is a crease, lightened only when it bends by more than about 37
    // degrees.
    if (!isSame || std::abs(first.near - second.near) > 0.02f * first.near) return -0.3f * depth;
    return Dot(first.normal, second.normal) > 0.8f ? 0 : 0.14f * depth;
  }

  static Vec3 lined(Vec3 color, float edge) {
    if (edge >= 0) return color * (1 + edge);
    // Weak channels lose more than strong ones, which deepens the colour instead of greying it: at
    // -0.3, 0.9 drops to 0.87 but 0.2 to 0.15.
    return {color.x * (1 + edge * (1 - color.x)), color.y * (1 + edge * (1 - color.y)), color.z * (1 + edge * (1 - color.z))};
  }

  Vec3 surface(const Stuff& stuff, uint32_t index, const Place& place, float over) const {
    Vec3 color = tones[index];
    float u = place.paint.x, v = place.paint.y;
    if (auto* pixels = pictures[index]) {
      auto& paint = *stuff.paint;
      int w = (int)((float)paint.Width() * paint.Dots()), h = (int)((float)paint.Height() * paint.Dots());
      // Half a pixel back, because a pixel's colour belongs to its middle; the four around the
      // place are then mixed.
      float x = std::clamp(u * w - 0.5f, 0.f, w - 1.001f), y = std::clamp(v * h - 0.5f, 0.f, h - 1.001f);
      int i = (int)x, k = (int)y, right = std::min(i + 1, w - 1), down = std::min(k + 1, h - 1);
      auto at = [&](int i, int k) {
        uint32_t p = pixels[(size_t)k * w + i];
        return Vec3{(float)(p >> 16 & 255), (float)(p >> 8 & 255), (float)(p & 255)};
      };
      Vec3 c = Form::Mix(Form::Mix(at(i, k), at(right, k), x - i), Form::Mix(at(i, down), at(right, down), x - i), y - k) * (1.f / 255);
      // Squared like the tones, then tinted by the stuff's colour, so white leaves the picture as
      // it is.
      return times(times(c, c), color);
    }
    float tone = 1;
    switch (stuff.grain) {
      case Grain::Planks: {
        int plank = (int)std::floor(u / 11);
        // Each plank is pushed along by its own amount, so the ends of neighbours do not line up.
        float shifted = v + chance(plank, 1) * 150;
        int piece = (int)std::floor(shifted / 170);
        tone =
          0.86f + 0.26f * chance(plank, piece) + 0.12f * stroke(u * 9 + chance(plank, piece) * 200, v * 0.5f) * std::min(1.f, 1 / over);
        tone *= 1 - 0.5f * std::max(joint(u, 11, 0.5f, over), joint(shifted, 170, 0.5f, over));
        break;
      }
      case Grain::Wood: tone = 1 + 0.16f * stroke(u * 5, v * 0.6f); break;
      case Grain::Bricks: {
        int row = (int)std::floor(v / 7);
        // Every other row moves by half a brick.
        float shifted = u + (row & 1) * 11;
        tone = 0.78f + 0.4f * chance(row, (int)std::floor(shifted / 22)) + 0.12f * stroke(u * 4, v * 4);
        float mortar = std::max(joint(v, 7, 1.1f, over), joint(shifted, 22, 1.1f, over));
        // Returned at once, since mortar has its own colour and is not to be tinted by the
        // brick's.
        return Form::Mix(color * tone, Vec3{0.5f, 0.45f, 0.42f} * 0.8f, mortar * 0.7f);
      }
      case Grain::Tiles:
        tone = 0.94f + 0.1f * chance((int)std::floor(u / 40), (int)std::floor(v / 40));
        tone *= 1 - 0.35f * std::max(joint(u, 40, 0.8f, over), joint(v, 40, 0.8f, over));
        break;
      case Grain::Cloth: tone = 1 + 0.07f * stroke(u * 2, v * 0.5f); break;
      case Grain::Smooth: tone = 1 + 0.05f * stroke(u * 0.7f, v * 0.7f); break;
    }
    return color * tone;
  }

  Vec3 shade(const Sight& sight, int which, int x, int y, bool isMirrored) const {
    if (!which) return linear(s.behind);
    auto place = placeAt(sight, which, x + 0.5f, y + 0.5f);
    uint32_t index = s.faces[sight.seen[which - 1].face].stuff;
    auto& stuff = s.stuffs[index];
    Vec3 way = place.at - s.eye.at, normal = place.normal;
    float distance = way.Length();
    way = way * (1 / distance);
    float facing = -Dot(way, normal);
    // Faces have two sides, and the one seen is lit. In a mirror the real eye does not tell which
    // side shows, so the normal stays.
    if (facing < 0 && !isMirrored) normal = normal * -1;
    facing = std::abs(facing);
    // Room length covered by one dot: with a lens of 800 at 400 away it is 0.5, and more on a
    // slant, up to about 6.7 times. Joints use it to fade.
    float over = 1 / (s.eye.lens * dots * place.near) / std::max(0.15f, facing);
    Vec3 color = surface(stuff, index, place, over * (isMirrored ? 2 : 1));
    Vec3 light = Vec3{1, 1, 1} * stuff.glow;
    if (stuff.glow < 1) {
      // `open` belongs to the dots of the main picture, so mirrored things get a fixed value.
      // Elsewhere only places within 4 percent of this nearness count.
      float free =
        isMirrored ? 0.9f : around(open, x, y, 1.f, [&](size_t i) { return std::abs(nearness[i] - place.near) < 0.04f * place.near; });
      light += lightAt(place.at, normal, stuff, free) * (1 - stuff.glow);
    }
    color = times(color, light);
    if (stuff.gloss > 0 && !isMirrored) {
      // Seen straight on, a surface gives 0.3 of its gloss; at a grazing look all of it, up to
      // 0.9.
      float grazing = 1 - facing, share = std::min(0.9f, stuff.gloss * (0.3f + 0.7f * grazing * grazing));
      for (size_t i = 0; i < s.mirrors.size(); i++)
        if (lies(place.at, s.mirrors[i]))
          color = color * (1 - share) + around(mirrored[i], x, y, color, [&](size_t k) { return mirrored[i][k].x >= 0; }) * share;
    }
    if (s.haze <= 0) return color;
    // `haze` is the part lost per 1000: with 0.2, a place 2000 away is 1 - 0.8 * 0.8 = 0.36 air.
    float veil = 1 - std::pow(1 - s.haze, distance / 1000);
    return color * (1 - veil) + linear(s.air) * veil;
  }

  // From what was found out half as fine, the four places around this dot that belong to the same surface.
  template<class Value, class Fits> Value around(const std::vector<Value>& list, int x, int y, Value otherwise, Fits fits) const {
    int w = main.width / 2, h = main.height / 2, left = (x - 1) / 2, top = (y - 1) / 2;
    Value sum{};
    float weight = 0;
    for (int k = 0; k < 2; k++)
      for (int i = 0; i < 2; i++) {
        size_t at = (size_t)std::min(top + k, h - 1) * w + std::min(left + i, w - 1);
        if (!fits(at)) continue;
        // The nearer half-fine dot weighs three times the further one: for x = 5 these are dot 2
        // with 0.75 and dot 3 with 0.25. Dividing by `weight` makes up for those that did not fit.
        float share = (i == (x & 1) ? 0.25f : 0.75f) * (k == (y & 1) ? 0.25f : 0.75f);
        sum += list[at] * share;
        weight += share;
      }
    return weight > 0 ? sum * (1 / weight) : otherwise;
  }

  Vec3 lightAt(Vec3 at, Vec3 normal, const Stuff& stuff, float free) const {
    Vec3 light = Form::Mix(linear(s.below), linear(s.above), normal.y * 0.5f + 0.5f) * (s.ambient * free);
    for (auto& bulb : s.bulbs) {
      Vec3 to = bulb.at - at;
      float square = Dot(to, to), length = std::sqrt(square), lit = Dot(normal, to) / length;
      // Light wraps a little around the edge, ending where the cosine is -1/3. Thin stuff also
      // glows when lit from behind.
      lit = std::max(lit * 0.75f + 0.25f, stuff.thin * -lit);
      if (lit <= 0) continue;
      // Half the strength is left at a distance of `reach`, and there is no sudden end.
      float reach = bulb.reach * bulb.reach, strength = bulb.strength * reach / (reach + square) * lit;
      // A bulb with a way gives all along it, 0.15 to the side and nothing behind. Without one it
      // shines evenly.
      if (bulb.way != Vec3{}) strength *= std::max(0.f, 0.15f - 0.85f * Dot(bulb.way, to) / length);
      // Closed corners keep 0.35 of a bulb's light, while the light from all around above goes
      // down with `free` altogether.
      light += linear(bulb.color) * (strength * (0.35f + 0.65f * free));
    }
    if (s.sunStrength > 0) {
      float lit = Dot(normal, toSun);
      lit = std::max(lit, stuff.thin * -lit);
      if (lit > 0.01f) light += linear(s.sunlight) * (s.sunStrength * lit * sunAt(at, normal));
    }
    return light;
  }
};

void Space::Draw(Canvas& c) const {
  Canvas::Finer once(1);                       // finer cards see places out of focus
  // A canvas of its own, because Paint sets every pixel outright and would wipe out what `c`
  // already holds.
  Canvas picture(c.Width(), c.Height());
  Painter(*this, picture.Width(), picture.Height(), 1).Paint(picture.Pixels());
  c.Draw(picture);
}

}
