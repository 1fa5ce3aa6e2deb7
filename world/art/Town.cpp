/*
 * Paints a small town by the sea as an illustrated map, by day or by night, and also a strip of
 * hillside that repeats vertically and a lone open air stage. Small models in ground coordinates
 * are projected by Spot, and Face decides which surfaces show and how much sun they get. Painter
 * first lays down land, street and verge, then reserves ground in `taken` while it queues tall
 * things in `things` by their y, and finally runs that queue from far to near. Painting the queue
 * also fills `lights`, which the night pass needs, so darkening comes after it.
 */
#include "Brushwork.h"
#include "Glyphs.h"
#include "Scenery.h"

#include <map>

namespace World::Art::Scenery {

namespace Chart {

// Where the story stops, from the middle of the map screen, as ../tables/StoryMap.txt has it; there one stands left of a stop's picture.
constexpr float shown = 1491.f / 1780;
// Road reads the first three by index, so there must be at least three, in the order in which the
// street passes them.
const std::vector<Vec2> stops{{-420, -60}, {-60, -110}, {260, -50}};
// The screen's y grows upwards and the canvas's downwards, hence 62 - p.y. The first stop, {-420,
// -60}, becomes {-482, 122} * 0.838 and lands about 404 left of the middle and 102 below it.
Vec2 onPaper(Vec2 p) { return Vec2{W / 2, H / 2} + Vec2{p.x - 62, 62 - p.y} * shown; }

// Houses and fields lie along one line or across it: the same sides are in the sun.
constexpr float along = -24;

// The y of the waterline at x: smaller y is sea, larger is land. The last term pushes a cape 34 up
// into the sea at x = 636, fading to about 12 at 100 to either side; at 636 the line lies near
// 307. Land, IsFree and whatever stands on the beach share this function, so a change moves them
// together.
float coastAt(float x) {
  float cape = std::exp(-std::pow((x - 636) / 100, 2.f));
  return 356 + 22 * std::sin(x * 0.0062f + 0.9f) + 9 * std::sin(x * 0.021f) - 34 * cape;
}

// The town is seen from above and a little from the side: x runs right, y up, z away from us.
struct Spot {
  // Where the model's origin lands on the canvas, mostly the foot of the thing.
  Vec2 at;
  float cos = 1, sin = 0;
  // Takes degrees. A negative turn such as `along` brings the right end nearer to us, and so lower
  // on the canvas. The std:: is needed, since the members cos and sin hide the functions of the
  // same name.
  Spot(Vec2 at, float degrees) : at(at), cos(std::cos(degrees * Engine::pi / 180)), sin(std::sin(degrees * Engine::pi / 180)) {}
  Vec3 Turned(Vec3 p) const { return {p.x * cos - p.z * sin, p.y, p.x * sin + p.z * cos}; }
  // A parallel projection: nothing shrinks with distance. Ten units of depth move a point 6.2 up
  // the canvas and ten of height move it 8. Because it is linear, a projected point can serve as
  // the origin of another Spot, as the chimney and the school's tower do.
  Vec2 operator()(Vec3 p) const {
    p = Turned(p);
    return at + Vec2{p.x, -p.z * 0.62f - p.y * 0.8f};
  }
  // Where its shadow falls: the sun stands on the left.
  Vec2 Below(Vec3 p) const { return (*this)({p.x, 0, p.z}) + Vec2{0.8f, 0.16f} * p.y; }
};

// A flat face of something: its lower left corner, and the ways along its edges.
struct Face {
  // The edges are already projected, so `right` and `up` are canvas vectors and `up` usually has a
  // negative y.
  Vec2 from, right, up;
  float light = 0;
  bool isSeen = false;
  // Takes the lower left, lower right and upper left corner as somebody outside the body sees
  // them. Any other order turns the face inside out: it counts as unseen and gets the wrong light.
  Face(const Spot& spot, Vec3 a, Vec3 b, Vec3 d) : from(spot(a)), right(spot(b) - from), up(spot(d) - from) {
    // With y growing downwards, a face turned to us has right = {1, 0} and up = {0, -1}, which
    // gives -1. From behind, its left and right change places and the sign flips.
    isSeen = right.x * up.y - right.y * up.x < 0;
    Vec3 u = spot.Turned(b) - spot.Turned(a), v = spot.Turned(d) - spot.Turned(a);
    // In these axes the product points into the body, so the minus in the next step turns it
    // outwards. Without a turn, a flat top gets 0.72, a left wall 0.64 and a front wall 0.26; a
    // right wall goes below zero. The lower bound on the length keeps a face without area from
    // dividing by zero.
    Vec3 out{u.y * v.z - u.z * v.y, u.z * v.x - u.x * v.z, u.x * v.y - u.y * v.x};
    light = -(out.x * -0.64f + out.y * 0.72f + out.z * -0.26f) / std::max(out.Length(), 0.001f);
  }
  // x and y are shares of the edges, from 0 to 1; values beyond that lie outside the face but in
  // its plane, which window frames and field borders use.
  Vec2 At(float x, float y) const { return from + right * x + up * y; }
  // The corners run lower left, lower right, upper right, upper left. Callers rely on this when
  // they take [0] and [3] as the ends of a gradient from bottom to top.
  Points Patch(float x, float y, float wide, float high) const {
    return {At(x, y), At(x + wide, y), At(x + wide, y + high), At(x, y + high)};
  }
  // Faces turned from the sun all get -0.26, full sun about 0.24. Clamping at zero keeps the
  // shaded sides equal instead of ever darker.
  Color Lit(Color color) const { return Tone(color, -0.26f + 0.5f * std::max(light, 0.f)); }
};

// The convex outline around the points, found by sweeping them from left to right for one half and
// back for the other. It needs at least one point, since each half ends by removing its last.
Points hull(Points points) {
  std::ranges::sort(points, {}, [](Vec2 p) { return std::pair(p.x, p.y); });
  Points around;
  for (int half = 0; half < 2; half++) {
    // Where this half begins. Points are dropped only down to here, so the second sweep can't eat
    // into the first.
    size_t first = around.size();
    for (Vec2 p : points) {
      // Strictly greater than zero, so points on a straight edge and duplicates are dropped as
      // well.
      auto bends = [&] {
        Vec2 a = around[around.size() - 2], b = around.back();
        return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x) > 0;
      };
      while (around.size() >= first + 2 && !bends()) around.pop_back();
      around.push_back(p);
    }
    // The last point of one half is the first of the next; without this both ends would appear
    // twice.
    around.pop_back();
    std::ranges::reverse(points);
  }
  return around;
}

// A map as somebody who loves the town would draw it for a visitor: one street, and whatever is worth a stop.
class Painter {
public:
  // One Painter serves one picture: nothing empties `road`, `taken`, `things` or `lights` between
  // calls.
  Painter(Canvas& c, bool isNight) : c(c), isNight(isNight) {}
  void Paint();
  void Slope();
  void Stage(Vec2 p, float w);

private:
  void Land();
  void Road();
  // Besides painting, it reserves 17 lots along the path, at shares 0 to 0.96, so that Fill puts
  // no house or tree on it.
  void Lane(const Knots& knots) {
    auto line = Curve(knots);
    c.Stroke(line, 25, Rgb(0xC9AE7C));
    c.Stroke(line, 20, Rgb(0xF6E4BE));
    for (float at = 0; at <= 1; at += 0.06f) taken.push_back({At(line, at), 16});
  }
  // The shadow of a body with these corners.
  void Cast(const Spot& spot, const std::vector<Vec3>& corners);
  void Tree(Vec2 p, float size, const Greens& greens);
  void Window(const Face& wall, float x, float y, float wide, float high);
  // The four walls of a block, the visible ones in paint; `finish` adds what is on each of them.
  void Block(const Spot& spot, Vec3 half, Color color, const std::function<void(const Face&, int side)>& finish);
  void Tiles(const Face& roof, Color color, int rows);
  struct Build {
    // `wall` and `roof` are base colours; House and its helpers shade them by each face's light.
    Color wall, roof;
    // Hipped roofs slope on four sides; otherwise the short walls end in gables.
    bool isHipped = false;
    // Its alpha is the switch: above zero House builds a shop front with this cloth, and with the
    // clear default a dwelling.
    Color awning = {0, 0, 0, 0};               // of a shop
  };
  void House(const Spot& spot, Vec3 half, const Build& build);
  void Garden(const Spot& spot, Vec3 half);
  void Cottage(Vec2 p, float w, Color wall, Color roof, int kind);
  void Shop(Vec2 p, float w, Color roof, Glyph sign, Color color);
  void School(Vec2 p);
  void Wheel(Vec2 p, float r);
  void Station(Vec2 p);
  void Boat(Vec2 p, float size, Color sail);
  void Pier(Vec2 p);
  void Parasol(Vec2 p, Color color);
  void Passer(Vec2 p, int who);
  void Carry(Vec2 p, const std::function<Vec2(float, float)>& at, float way, int who);
  void Avenue();
  void Weather();
  void Verge();
  void Field(Vec2 p, Vec2 half);
  void Pond(Vec2 p);
  void Fill();
  void Night();
  bool IsFree(Vec2 p, float room) const;
  // Mind the order, y before x. y is both the place in the painting order and the middle of the
  // reserved lot, and may differ a little from the foot at which `paint` draws. It doesn't ask
  // whether the place is free; callers with scattered things ask IsFree first.
  void Put(float y, float x, float room, std::function<void()> paint) {
    taken.push_back({{x, y}, room});
    things.emplace(y, std::move(paint));
  }

  Canvas& c;
  bool isNight;
  // A fixed start makes the town come out the same each time, with the same layout by day and by
  // night. Everything draws from this one sequence, so an added or removed call shifts all that is
  // placed or painted after it.
  Random dice{20};
  // The middle line of the street, built by Road; Verge, Avenue, IsFree, Night and the walkers
  // read it, so Road comes before them.
  Points road;
  // Reserved ground: a middle and half a width. IsFree flattens it to a box, Slope measures it as
  // a circle or an ellipse.
  struct Lot {
    Vec2 at;
    float room;
  };
  std::vector<Lot> taken;
  // A multimap, because two things may share a y; equal ones keep the order in which they were
  // added. The functions hold `this` and run only at the end, so they must copy their other
  // values.
  std::multimap<float, std::function<void()>> things;         // by where they stand: nearer ones later
  // Filled while things are painted, not while they are queued, so it is complete only after the
  // queue has run. By day it is filled too but not read.
  std::vector<Points> lights;                  // windows and lamps that shine at night
  const Greens wood{{Rgb(0x1F6A5C), Rgb(0x3C9858), Rgb(0x7CC65A), Rgb(0xD4F090)}, 5},
    blossom{{Rgb(0xC0648E), Rgb(0xF08CB4), Rgb(0xFFBED4), Rgb(0xFFF0F5)}, 5};
};

void Painter::Land() {
  Repaint(c, 0, H, [](float x, float y, Color) {
    // `off` is the distance from the waterline, positive over the sea and negative on land.
    float coast = coastAt(x), off = coast - y;
    if (off > 0) {
      // The colour deepens over the first 300 from the shore and then stays.
      Color sea = Among({Rgb(0x8FF0E0), Rgb(0x46CFDA), Rgb(0x2AA6DE), Rgb(0x2C7FD0)}, std::min(1.f, off / 300));
      // Foam lies in two bands, one at the water's edge and one along a wavering line a good 20
      // out. Their sum may pass 1, hence the bound below.
      float wave = Noise(x * 0.016f, y * 0.1f, 4), foam = Rise(9, 3, off) + Rise(3, 1, std::abs(off - 20 - 6 * Noise(x * 0.03f, 2)));
      return Lerp(Lerp(sea, Rgb(0xFFFFFF), 0.26f * Rise(0.5f, 0.82f, wave)), Rgb(0xFFFFFF), std::min(1.f, 0.8f * foam));
    }
    // The beach ends where `dry` sets in, some 13 to 23 inland; the noise keeps that edge from
    // running parallel to the water.
    float dry = Rise(13, 23, -off + 5 * Noise(x * 0.04f, y * 0.04f)), patch = Noise(x * 0.011f, y * 0.02f, 3),
          blade = Noise(x * 0.2f, y * 0.4f);
    Color grass = Among({Rgb(0x5DB45C), Rgb(0x86CE64), Rgb(0xB4E27A), Rgb(0xD6F08E)}, patch * 1.25f - 0.12f + 0.1f * (blade - 0.5f));
    return Lerp(Rgb(0xFFEBC0), grass, dry);
  });
}

void Painter::Road() {
  // Bent as the steps that the screen lays on it.
  Points feet;
  // Every part of the street is built from these projected stops, so moving a stop bends the
  // street with it.
  for (auto stop : stops) feet.push_back(onPaper(stop));
  road = Curve({{-40, feet[0].y - 22}, {feet[0].x * 0.5f, feet[0].y + 10}, {feet[0].x, feet[0].y}});
  for (size_t i = 1; i < feet.size(); i++) {
    // The control point of a quadratic curve, 70 * 0.838 = 59 below the middle between two stops.
    // The curve covers half of that, so the street sags by about 29.
    Vec2 from = feet[i - 1], to = feet[i], middle = (from + to) * 0.5f + Vec2{0, 70 * shown};
    // Starts at 1 because the stretch before already ends on `from`; a doubled point would leave a
    // piece without direction.
    for (int k = 1; k <= 24; k++) {
      float t = k / 24.f;
      road.push_back(from * ((1 - t) * (1 - t)) + middle * (2 * t * (1 - t)) + to * (t * t));
    }
  }
  Vec2 last = feet.back();
  // Starts exactly on the last stop so that the pieces meet, and ends 40 beyond the right edge, as
  // the beginning lies 40 beyond the left.
  road = Join(road, Curve({{last.x, last.y}, {last.x + 170, last.y + 40}, {last.x + 330, last.y - 30}, {W + 40, last.y - 60}}));
  // The lanes are painted before the street, whose strokes then cover their mouths.
  Lane({{At(road, 0.2f).x, At(road, 0.2f).y}, {290, 620}, {330, 700}, {300, 880}});
  // Ends at the foot of the steps that Paint lays under the lighthouse near x = 636; if either
  // moves, the other must follow.
  Lane({{feet[1].x, feet[1].y}, {670, 480}, {660, 420}, {636, 366}});
  Lane({{feet[1].x + 60, feet[1].y + 20}, {760, 660}, {800, 760}, {770, 880}});
  Lane({{feet[2].x, feet[2].y}, {1010, 470}, {1100, 430}});
  // Three strokes of the same line: a soft shadow 5 lower, an edge 58 wide and the surface 50
  // wide, which leaves 4 of the edge on each side.
  c.Stroke(Move(road, {0, 5}), 60, Rgb(0x4E8A54, 0.5f));
  c.Stroke(road, 58, Rgb(0xC9A46C));
  c.Stroke(road, 50, Rgb(0xFFF0CF));
  float length = Length(road);
  for (float at = 0; at < length; at += 7) {
    // At most 21 from the middle, with a half width of up to 8, a fleck reaches 29, just the outer
    // edge of the street.
    Vec2 p = At(road, at / length) + Normal(road, at / length) * dice.Range(-21.f, 21.f);
    c.Fill(Ellipse(p, dice.Range(4.f, 8.f), 3, dice.Range(-12.f, 12.f)), Rgb(dice.Value() < 0.5f ? 0xF2D9A6 : 0xFFFAEA, 0.8f));
  }
  for (auto& p : feet) {
    c.Fill(Ellipse(p + Vec2{0, 4}, 62, 38), Rgb(0xB98E58));
    c.Fill(Ellipse(p, 62, 36), Rgb(0xFFF6E0));
    c.Outline(Ellipse(p, 50, 28), 4, Rgb(0xF4A67C));
    c.Fill(Ellipse(p, 34, 18), Rgb(0xFFE2B0));
  }
}

// The shadow of a convex body on flat ground. Each corner gives two points, where its shadow falls
// and the spot straight below it, and the hull joins them. A corner 50 high throws its shadow 40
// right and 8 down. It must be painted before the body, which covers the part beneath it.
void Painter::Cast(const Spot& spot, const std::vector<Vec3>& corners) {
  Points fallen;
  for (Vec3 corner : corners) {
    fallen.push_back(spot.Below(corner));
    fallen.push_back(spot({corner.x, 0, corner.z}));
  }
  c.Fill(hull(fallen), Rgb(0x1B4A58, 0.4f));
}

// `p` is the foot. The trunk reaches 0.04 of the size below it and goes up into the crown, which
// is painted last. Crown draws on the dice, so the foliage depends on when the tree is painted.
void Painter::Tree(Vec2 p, float size, const Greens& greens) {
  c.Fill(Ellipse(p + Vec2{size * 0.6f, size * 0.1f}, size * 0.86f, size * 0.42f), Rgb(0x1B4A58, 0.4f));
  c.Fill(Box(p.x - size * 0.09f, p.y - size * 0.6f, size * 0.18f, size * 0.64f), Rgb(0x8A5C44));
  Crown(c, dice, p - Vec2{0, size * 1.02f}, size * 0.82f, size * 0.84f, greens, {-0.7f, -0.7f}, 0.9f);
}

// The position and size are shares of the wall, the frame adds 0.16 of the pane on each side. The
// bare pane goes into `lights`, so that at night the glass shines and the frame doesn't.
void Painter::Window(const Face& wall, float x, float y, float wide, float high) {
  float rim = 0.16f;
  c.Fill(wall.Patch(x - wide * rim, y - high * rim, wide * (1 + 2 * rim), high * (1 + 2 * rim)), wall.Lit(Rgb(0xFFFFFF)));
  auto glass = wall.Patch(x, y, wide, high);
  c.Fill(glass, Brush::Line(glass[3], glass[1], {{0, Rgb(0x4F86C0)}, {0.5f, Rgb(0x8CC8EC)}, {1, Rgb(0xD4F4FF)}}));
  lights.push_back(glass);
}

// half.x and half.z are half widths, but half.y is the full height, since walls rise from 0 to
// half.y. Sides count 0 front, 1 right, 2 back, 3 left, so odd ones are the short ends. There is
// no lid; the caller puts on the roof.
void Painter::Block(const Spot& spot, Vec3 half, Color color, const std::function<void(const Face&, int side)>& finish) {
  const Vec2 corners[]{{-half.x, -half.z}, {half.x, -half.z}, {half.x, half.z}, {-half.x, half.z}};
  for (int side = 0; side < 4; side++) {
    Vec2 a = corners[side], b = corners[(side + 1) % 4];
    Face wall(spot, {a.x, 0, a.y}, {b.x, 0, b.y}, {a.x, half.y, a.y});
    // The visible walls of a block don't overlap on the canvas, so leaving out the hidden ones is
    // all the sorting it needs.
    if (!wall.isSeen) continue;
    auto area = wall.Patch(0, 0, 1, 1);
    c.Fill(area,
      Brush::Line(area[0], area[3], {{0, wall.Lit(Tone(color, -0.1f))}, {0.35f, wall.Lit(color)}, {1, wall.Lit(Tone(color, 0.12f))}}));
    finish(wall, side);
  }
}

void Painter::Tiles(const Face& roof, Color color, int rows) {
  if (!roof.isSeen) return;
  auto area = roof.Patch(0, 0, 1, 1);
  c.Fill(area, Brush::Line(area[0], area[3], {{0, roof.Lit(Tone(color, -0.04f))}, {1, roof.Lit(Tone(color, 0.16f))}}));
  // Starts at 1, as the eave gets its own stroke below; with 0 or 1 rows no line is drawn and
  // nothing is divided by zero.
  for (int i = 1; i < rows; i++) {
    float y = static_cast<float>(i) / static_cast<float>(rows);
    c.Stroke({roof.At(0, y), roof.At(1, y)}, 1.1f, roof.Lit(Tone(color, -0.24f)).WithAlpha(0.7f));
    for (int k = 0; k < 9; k++) {
      // Nine joints to a row, a quarter or three quarters into each tile, so that neighbouring
      // rows are offset by half a tile.
      float x = (static_cast<float>(k) + (i % 2 ? 0.25f : 0.75f)) / 9;
      c.Stroke({roof.At(x, y), roof.At(x, y - 0.8f / static_cast<float>(rows))}, 0.8f, roof.Lit(Tone(color, -0.2f)).WithAlpha(0.4f));
    }
  }
  c.Stroke({area[0], area[1]}, 2.2f, roof.Lit(Tone(color, 0.42f)));
  c.Stroke({area[3], area[2]}, 2.6f, Tone(color, 0.4f));
}

// Its ridge runs along x; the door is in the front.
void Painter::House(const Spot& spot, Vec3 half, const Build& build) {
  // The roof climbs 0.86 for each unit of depth, so an overhang of `over` sinks the eave by over *
  // 0.86 and the slope still meets the wall's top. For half = {46, 48, 34} the rise is 29.2, the
  // overhang 6.8 and the eave 42.2 high. `in` shortens a hipped ridge at both ends; on a gabled
  // one it is negative and carries the ridge out over the eaves.
  float rise = half.z * 0.86f, over = half.z * 0.2f, eave = half.y - over * 0.86f, in = build.isHipped ? half.z * 0.9f : -over;
  // The right end of the ridge; the left is its mirror image. A hipped house needs half.x above
  // 0.9 * half.z, or the ends would cross.
  Vec3 ridge{half.x - in, half.y + rise, 0};
  Cast(spot,
    {{-half.x - over, eave, -half.z - over}, {half.x + over, eave, -half.z - over}, {half.x + over, eave, half.z + over},
      {-half.x - over, eave, half.z + over}, ridge, {-ridge.x, ridge.y, 0}});
  bool isShop = build.awning.a > 0;
  Block(spot, half, build.wall, [&](const Face& wall, int side) {
    // A pane is 8 wide whatever the wall, so its share of the wall shrinks as the wall grows.
    float length = (side % 2 ? half.z : half.x) * 2, pane = 8 / length;
    if (side % 2 && !build.isHipped) {
      // The gable.
      Vec2 top = spot({side == 1 ? half.x : -half.x, half.y + rise, 0});
      c.Fill({wall.At(0, 1), wall.At(1, 1), top}, wall.Lit(Tone(build.wall, 0.12f)));
      // The small round window sits at the triangle's centre of mass, the mean of its three
      // corners.
      c.Fill(Ellipse((wall.At(0.5f, 1) * 2 + top) * (1 / 3.f), 3, 3.6f), Rgb(0x6FA8D8));
    }
    bool isFront = side == 0;
    // One window for every 22 of wall and at least one. A front of 92 gets 4, at 0.125, 0.375,
    // 0.625 and 0.875.
    int panes = std::max(1, static_cast<int>(length / 22));
    for (int i = 0; i < panes; i++) {
      float x = (static_cast<float>(i) + 0.5f) / static_cast<float>(panes);
      // Leaves room for the door. With 5 windows the middle one goes, with 8 the two at 0.4375 and
      // 0.5625; with 4 all stay, since the nearest are 0.125 away.
      if (!isShop && isFront && std::abs(x - 0.5f) < 0.12f) continue;
      if (isShop && isFront) continue;
      Window(wall, x - pane / 2, 0.42f, pane, 0.34f);
      for (int k = 0; k < 4; k++)
        c.Fill(Ellipse(wall.At(x + (static_cast<float>(k) - 1.5f) * pane * 0.34f, 0.31f), 1.9f, 1.9f), Rgb(k % 2 ? 0xFF7FA6 : 0x4FAF5C));
    }
    if (isShop && isFront) {
      // Two wide panes, from 0.07 to 0.40 and from 0.60 to 0.93, with the door between them.
      for (float x : {0.07f, 0.6f}) Window(wall, x, 0.14f, 0.33f, 0.38f);
    }
    if (isFront) c.Fill(wall.Patch(0.5f - pane * 0.55f, 0, pane * 1.1f, 0.56f), wall.Lit(Tone(build.roof, -0.28f)));
  });
  if (isShop) {
    // Striped cloth over the windows.
    Face cloth(spot, {-half.x * 1.04f, half.y * 0.5f, -half.z * 1.62f}, {half.x * 1.04f, half.y * 0.5f, -half.z * 1.62f},
      {-half.x * 1.04f, half.y * 0.86f, -half.z});
    // Eight stripes of an eighth each, coloured and white by turns. Each ends in an ellipse with
    // half width 0.13 * half.x, half a stripe, since the cloth is 2.08 * half.x wide.
    for (int i = 0; i < 8; i++) {
      Color color = i % 2 ? Rgb(0xFFFFFF) : build.awning;
      float x = static_cast<float>(i) / 8;
      c.Fill(cloth.Patch(x, 0, 0.125f, 1), cloth.Lit(color));
      c.Fill(Ellipse(cloth.At(x + 0.0625f, 0), half.x * 0.13f, 3), Tone(color, -0.12f));
    }
  }
  Vec3 a{half.x + over, eave, half.z + over};
  Face back(spot, {a.x, a.y, a.z}, {-a.x, a.y, a.z}, {ridge.x, ridge.y, 0}),
    front(spot, {-a.x, a.y, -a.z}, {a.x, a.y, -a.z}, {-ridge.x, ridge.y, 0});
  // A tile row for every 3.4 of depth: 10 for a half depth of 34.
  int rows = static_cast<int>(half.z / 3.4f);
  if (!build.isHipped) {
    // The far slope first, so that the near one covers it along the ridge.
    Tiles(back, build.roof, rows);
    Tiles(front, build.roof, rows);
    for (float x : {-a.x, a.x}) c.Stroke({spot({x, a.y, -a.z}), spot({x, ridge.y, 0})}, 2.2f, Tone(build.roof, 0.5f));
  } else {
    // Four slopes.
    const Vec3 low[]{{-a.x, a.y, -a.z}, {a.x, a.y, -a.z}, {a.x, a.y, a.z}, {-a.x, a.y, a.z}}, high[]{{-ridge.x, ridge.y, 0}, ridge};
    // Back, right, left, front: the nearest slope is painted last.
    for (int side : {2, 1, 3, 0}) {
      // The long slopes run between both ends of the ridge. At the short sides `first` and
      // `second` are the same end, so their four corners close to a triangle.
      Vec3 from = low[side], to = low[(side + 1) % 4], first = high[side == 1 || side == 2], second = high[side == 0 || side == 1];
      // The face serves only for visibility and light. A slope is a trapezoid, not a
      // parallelogram, so it is painted from its true corners, and its rows run between its two
      // slanting edges.
      Face slope(spot, from, to, first);
      if (!slope.isSeen) continue;
      Points area{spot(from), spot(to), spot(second), spot(first)};
      c.Fill(area, Brush::Line(area[0], area[3], {{0, slope.Lit(build.roof)}, {1, slope.Lit(Tone(build.roof, 0.18f))}}));
      for (int i = 1; i < rows; i++) {
        float y = static_cast<float>(i) / static_cast<float>(rows);
        c.Stroke({Lerp(area[0], area[3], y), Lerp(area[1], area[2], y)}, 1.1f, slope.Lit(Tone(build.roof, -0.24f)).WithAlpha(0.7f));
      }
      c.Stroke({area[0], area[1]}, 2.2f, slope.Lit(Tone(build.roof, 0.42f)));
      c.Stroke({area[1], area[2]}, 2, Tone(build.roof, 0.34f));
      c.Stroke({area[0], area[3]}, 2, Tone(build.roof, 0.34f));
    }
    c.Stroke({spot(high[0]), spot(high[1])}, 2.6f, Tone(build.roof, 0.4f));
  }
}

// A lawn with a hedge, and beds in bloom.
void Painter::Garden(const Spot& spot, Vec3 half) {
  // From -1 to 1 across the plot, with z = -1 at the front.
  auto plot = [&](float x, float z) { return spot({x * half.x, 0, z * half.z}); };
  c.Fill({plot(-1, -1), plot(1, -1), plot(1, 1), plot(-1, 1)}, Rgb(0xC6EE90, 0.9f));
  // Five stretches of hedge: the back, both sides, and a front with a gap from -0.3 to 0.3 where
  // the path comes in.
  for (auto [from, to] : {std::pair{Vec2{-1, 1}, Vec2{1, 1}}, {Vec2{-1, 1}, Vec2{-1, -1}}, {Vec2{1, 1}, Vec2{1, -1}},
         {Vec2{-1, -1}, Vec2{-0.3f, -1}}, {Vec2{0.3f, -1}, Vec2{1, -1}}})
    for (int i = 0; i <= 9; i++) {
      Vec2 at = Lerp(plot(from.x, from.y), plot(to.x, to.y), static_cast<float>(i) / 9);
      c.Fill(Ellipse(at + Vec2{1.4f, 0.6f}, 4.2f, 3.4f), Rgb(0x2E7E58));
      c.Fill(Ellipse(at - Vec2{0.6f, 1.4f}, 3.4f, 2.8f), Rgb(0x6CC060));
    }
  constexpr uint32_t blooms[]{0xFF7FA6, 0xFFD24F, 0xFFFFFF, 0xC79AF4};
  for (int i = 0; i < 12; i++) {
    // Odd blooms go right and even ones left of the path, both close behind the front hedge.
    Vec2 at = plot(i % 2 ? dice.Range(0.35f, 0.85f) : dice.Range(-0.85f, -0.35f), dice.Range(-0.86f, -0.6f));
    c.Fill(Ellipse(at, 2, 1.8f), Rgb(blooms[i % 4]));
  }
  c.Stroke({plot(0, -1.04f), plot(0, -0.5f)}, 7, Rgb(0xFBEBC8));
}

void Painter::Cottage(Vec2 p, float w, Color wall, Color roof, int kind) {
  // Kind 0 of each three is turned by 90 more, to 66 degrees, so its front looks right and a
  // little towards us; kind 1 has a hipped roof, kind 2 a gabled one.
  float turn = kind % 3 ? along : along + 90;
  Spot spot(p, turn);
  Vec3 half{w * 0.46f, w * 0.48f, w * 0.34f};
  Garden(spot, {half.x * 1.5f, 0, half.z * 1.9f});
  House(spot, half, {.wall = wall, .roof = roof, .isHipped = kind % 3 == 1});
  // A Spot of its own on the roof, with the turn of the house. It comes after House, which would
  // otherwise paint the roof over it.
  Spot chimney(spot({half.x * 0.5f, half.y + half.z * 0.5f, half.z * 0.2f}), turn);
  Block(chimney, {w * 0.055f, w * 0.26f, w * 0.055f}, Rgb(0xD8907A), [](auto&, int) {});
}

// What it sells stands over its roof.
void Painter::Shop(Vec2 p, float w, Color roof, Glyph sign, Color color) {
  Spot spot(p, along);
  Vec3 half{w * 0.5f, w * 0.5f, w * 0.34f};
  House(spot, half, {.wall = Rgb(0xFFF4E2), .roof = roof, .isHipped = true, .awning = color});
  // The middle of the sign, 0.36 * w straight above the ridge.
  Vec2 at = spot({0, half.y + half.z * 0.86f, 0}) - Vec2{0, w * 0.36f};
  float r = w * 0.31f;
  c.Stroke({at, at + Vec2{0, w * 0.36f}}, 4, Rgb(0xFFFFFF));
  c.Fill(Ellipse(at + Vec2{3, 5}, r, r), Rgb(0x3A3460, 0.3f));
  c.Fill(Ellipse(at, r, r), Rgb(0xFFFFFF));
  c.Outline(Ellipse(at, r, r), 4, color);
  int size = static_cast<int>(r * 1.5f);
  c.Draw(PaintSmallGlyph(size, sign, color), at - Vec2{size / 2.f, size / 2.f});
}

void Painter::School(Vec2 p) {
  // Its running track.
  Spot field(p + Vec2{104, 52}, along);
  // An oval with fuller ends: part of the width comes from a cosine stretched by 1.6 and cut off
  // at 1. Where a plain ellipse would be at 0.5 of its width, this is at 0.8 * 0.55 + 0.5 * 0.45 =
  // 0.665.
  auto ring = [&](float x, float z) {
    Points around;
    for (int i = 0; i < 48; i++) {
      float a = static_cast<float>(i) * Engine::pi / 24;
      around.push_back(field({std::clamp(std::cos(a) * 1.6f, -1.f, 1.f) * x * 0.55f + std::cos(a) * x * 0.45f, 0, std::sin(a) * z}));
    }
    return around;
  };
  c.Fill(ring(70, 46), Rgb(0xF0986C));
  for (float lane : {0.9f, 0.8f}) c.Outline(ring(70 * lane, 46 * lane), 1.4f, Rgb(0xFFFFFF, 0.9f));
  c.Fill(ring(48, 30), Rgb(0x9EDC74));
  Spot spot(p, along);
  House(spot, {96, 50, 25}, {.wall = Rgb(0xFFF4E0), .roof = Rgb(0x4A90CC), .isHipped = true});
  // The tower stands at the front wall and juts out before it, so it is painted after the main
  // house, and its shadow falls over that house too.
  Spot front(spot({0, 0, -24}), along);
  Cast(front, {{-17, 92, -12}, {17, 92, -12}, {17, 92, 12}, {-17, 92, 12}});
  Block(front, {17, 92, 14}, Rgb(0xFFFFFF), [&](const Face& wall, int side) {
    if (side) return Window(wall, 0.3f, 0.42f, 0.4f, 0.14f);
    c.Fill(wall.Patch(0.24f, 0, 0.52f, 0.24f), Rgb(0x9A6450));
    Vec2 clock = wall.At(0.5f, 0.76f);
    c.Fill(Ellipse(clock, 11, 12), Rgb(0xFFC23C));
    c.Fill(Ellipse(clock, 8.5f, 9.5f), Rgb(0xFFFFFF));
    c.Stroke({clock - Vec2{0, 6}, clock, clock + Vec2{4, 2}}, 1.8f, Rgb(0x4A4068));
  });
  const Vec3 low[]{{-21, 90, -18}, {21, 90, -18}, {21, 90, 18}, {-21, 90, 18}}, top{0, 128, 0};
  // The cap in the same order as a hipped roof. Its base lies at 90, below the tower's top at 92,
  // and 4 wider on each side.
  for (int side : {2, 1, 3, 0}) {
    Face slope(front, low[side], low[(side + 1) % 4], top);
    if (slope.isSeen) c.Fill({front(low[side]), front(low[(side + 1) % 4]), front(top)}, slope.Lit(Rgb(0xEC6A5C)));
  }
}

void Painter::Wheel(Vec2 p, float r) {
  Spot spot(p, along);
  // The hub is higher than the radius, so the rim clears the ground by 0.24 * r, about 21 for a
  // radius of 86.
  float hub = r * 1.24f;
  auto rim = [&](float a, float far, float z) { return spot({std::cos(a) * r * far, hub + std::sin(a) * r * far, z}); };
  Points shadow;
  for (int i = 0; i < 40; i++) {
    float a = static_cast<float>(i) * Engine::pi / 20;
    shadow.push_back(spot.Below({std::cos(a) * r, hub + std::sin(a) * r, 0}));
  }
  // Only outlined, as light passes through the wheel.
  c.Outline(shadow, 6, Rgb(0x1B4A58, 0.2f));
  c.Fill(Ellipse(p, r * 0.8f, r * 0.36f), Rgb(0xFFE9C4));
  constexpr uint32_t cabins[]{0xFF6F9C, 0xFFC43C, 0x4FC3E8, 0x8FD45C, 0xB98BF2, 0xFF9A4C};
  // The far rim first, then the near one; the cabins hang halfway between and are painted once, in
  // the near pass.
  for (float z : {12.f, -12.f}) {
    for (float side : {-1.f, 1.f})
      c.Stroke({spot({0, hub, z}), spot({side * r * 0.5f, 0, z * 2.4f})}, r * 0.08f, Rgb(z > 0 ? 0xC8CCEC : 0xFFFFFF));
    for (float far : {1.f, 0.84f}) {
      Points ring;
      for (int i = 0; i < 60; i++) ring.push_back(rim(static_cast<float>(i) * Engine::pi / 30, far, z));
      c.Outline(ring, r * 0.04f, Rgb(z > 0 ? 0xC4C8F0 : 0xFFFFFF));
    }
    for (int i = 0; i < 12; i++) {
      float a = static_cast<float>(i) * Engine::pi / 6;
      c.Stroke({spot({0, hub, z}), rim(a, 1, z)}, r * 0.022f, Rgb(z > 0 ? 0xC8CCF0 : 0xF4F6FF));
      if (z > 0) continue;
      Vec2 at = rim(a, 1, 0);
      Color color = Rgb(cabins[i % 6]);
      c.Fill(Box(at.x - r * 0.11f, at.y, r * 0.22f, r * 0.23f, r * 0.07f),
        Brush::Line(at - Vec2{r * 0.1f, 0}, at + Vec2{r * 0.1f, 0}, {{0, Tone(color, 0.2f)}, {1, Tone(color, -0.16f)}}));
      c.Fill(Ellipse(at + Vec2{0, r * 0.02f}, r * 0.12f, r * 0.05f), Tone(color, 0.4f));
      lights.push_back(Box(at.x - r * 0.07f, at.y + r * 0.06f, r * 0.14f, r * 0.08f, r * 0.03f));
      c.Fill(lights.back(), Rgb(0xE8FAFF));
    }
  }
  c.Fill(Star(spot({0, hub, -12}), r * 0.2f, r * 0.1f, 5), Rgb(0xFFC43C));
}

// The open air stage at the end of the street: arches, each a little farther and lower, under one roof.
void Painter::Stage(Vec2 p, float w) {
  // No turn: the stage faces us squarely, also where it is painted alone through openStage.
  Spot spot(p, 0);
  auto arch = [&](float r, float z, float from = 0) {
    Points line;
    for (int k = 0; k <= 28; k++) {
      float a = static_cast<float>(k) * Engine::pi / 28;
      line.push_back(spot({-std::cos(a) * r, from + std::sin(a) * r * 1.05f, z}));
    }
    return line;
  };
  Points fallen;
  // The hull of the front and the back arch stands for the shadow of the whole shell.
  for (float z : {0.f, w * 0.34f})
    for (int k = 0; k <= 12; k++) {
      float a = static_cast<float>(k) * Engine::pi / 12;
      fallen.push_back(spot.Below({-std::cos(a) * w * 0.5f, std::sin(a) * w * 0.5f, z}));
    }
  c.Fill(hull(fallen), Rgb(0x1B4A58, 0.4f));
  // The floor reaches out before it, in three steps.
  for (int i = 0; i < 3; i++) {
    // Each step is smaller than the one below and 5 higher, so painting from the largest up leaves
    // a rim of each in sight. The top one lies 10 above the lowest, which is why the arches are
    // lifted by 10.
    float r = w * (0.66f - 0.05f * static_cast<float>(i));
    Vec2 at = p + Vec2{0, w * 0.03f - 5.f * static_cast<float>(i)};
    c.Fill(Ellipse(at + Vec2{0, 5}, r, r * 0.44f), Rgb(0xC88A64));
    c.Fill(Ellipse(at, r, r * 0.44f), Brush::Line(at - Vec2{r, 0}, at + Vec2{r, 0}, {{0, Rgb(0xFFF0D4)}, {1, Rgb(0xF4C89C)}}));
  }
  Vec2 up{0, -10};
  constexpr uint32_t bands[]{0x8F84EE, 0xFFFFFF, 0xC48AE8, 0xFFFFFF, 0xFF8FC0, 0xFFFFFF, 0xFF9FB8};
  // We look into the shell, so farther arches are painted over nearer ones. Each is 0.034 * w
  // smaller in radius and leaves a band of the one before; for w = 172 that is 5.8, and the arch
  // stands 5.3 higher for its depth.
  for (int i = 0; i < 7; i++) {
    float r = w * (0.5f - 0.034f * static_cast<float>(i)), z = w * 0.05f * static_cast<float>(i);
    Color color = Rgb(bands[i]);
    c.Fill(Move(arch(r, z), up),
      Brush::Line(p - Vec2{r, 0}, p + Vec2{r, 0}, {{0, Tone(color, -0.16f)}, {0.5f, Tone(color, 0.05f)}, {1, Tone(color, 0.22f)}}));
  }
  Vec2 heart = spot({0, w * 0.1f, w * 0.3f});
  c.Glow(heart, w * 0.3f, w * 0.26f, Rgb(0xFFF6C8, 0.95f));
  c.Stroke(Move(arch(w * 0.5f, 0), up), 5, Rgb(0xFFFFFF));
  c.Fill(Star(spot({0, w * 0.55f, 0}) + up, w * 0.1f, w * 0.05f, 5), Rgb(0xFFC43C));
  for (int i = -4; i <= 4; i++) {
    // Nine footlights, the outer ones higher, to follow the round edge of the steps.
    Vec2 at = p + Vec2{static_cast<float>(i) * w * 0.125f, w * 0.22f - std::abs(static_cast<float>(i)) * w * 0.018f};
    c.Fill(Ellipse(at, 3.4f, 3), Rgb(0xFFE27A));
    lights.push_back(Ellipse(at, 3.4f, 3));
  }
}

void Painter::Station(Vec2 p) {
  constexpr float turn = 14;
  Spot rails(p + Vec2{-20, -46}, turn);
  auto line = [&](float z) { return Points{rails({-200, 0, z}), rails({118, 0, z})}; };
  c.Fill({rails({-200, 0, -15}), rails({126, 0, -15}), rails({126, 0, 15}), rails({-200, 0, 15})}, Rgb(0xC6B6A4));
  for (float x = -196; x < 118; x += 9) c.Stroke({rails({x, 0, -11}), rails({x, 0, 11})}, 4, Rgb(0x8A6A54));
  for (float z : {-6.f, 6.f}) c.Stroke(line(z), 2, Rgb(0xE8ECF4));
  Spot buffer(rails({121, 0, 0}), turn);
  Block(buffer, {4, 13, 12}, Rgb(0xFF5F6E), [&](const Face& wall, int) { c.Fill(wall.Patch(0, 0.3f, 1, 0.34f), wall.Lit(Rgb(0xFFFFFF))); });
  // A train of three cars waits behind it.
  for (int i = 2; i >= 0; i--) {
    Spot car(rails({-96.f + 78.f * static_cast<float>(i), 0, 0}), turn);
    Vec3 half{36, 27, 10};
    Cast(car, {{-36, 27, -10}, {36, 27, -10}, {36, 27, 10}, {-36, 27, 10}});
    Block(car, half, Rgb(0xFFFFFF), [&](const Face& wall, int side) {
      c.Fill(wall.Patch(0, 0, 1, 0.36f), wall.Lit(Rgb(0x22A6C0)));
      int panes = side % 2 ? 1 : 5;
      for (int k = 0; k < panes; k++)
        Window(wall, (static_cast<float>(k) + 0.24f) / static_cast<float>(panes), 0.5f, 0.52f / static_cast<float>(panes), 0.3f);
    });
    Face top(car, {-36, 27, -10}, {36, 27, -10}, {-36, 27, 10});
    c.Fill(top.Patch(0, 0, 1, 1), Rgb(0xDDF0F6));
    c.Fill(top.Patch(0.1f, 0.3f, 0.8f, 0.4f), Rgb(0x9CCCDC));
  }
  // The building stands before the rails, so it covers the train and comes last.
  House(Spot(p, turn), {58, 44, 30}, {.wall = Rgb(0xFFF4E2), .roof = Rgb(0xEC6A5C)});
}

void Painter::Boat(Vec2 p, float size, Color sail) {
  c.Fill(Ellipse(p + Vec2{0, size * 0.2f}, size * 0.9f, size * 0.14f), Rgb(0xFFFFFF, 0.6f));
  c.Fill(Closed({{p.x - size * 0.6f, p.y - size * 0.1f, true}, {p.x + size * 0.66f, p.y - size * 0.1f, true},
           {p.x + size * 0.36f, p.y + size * 0.2f}, {p.x - size * 0.4f, p.y + size * 0.2f}}),
    Rgb(0xB0684C));
  c.Fill(Curve({{p.x - size * 0.04f, p.y - size * 0.16f, true}, {p.x + size * 0.08f, p.y - size * 1.3f, true},
           {p.x + size * 0.6f, p.y - size * 0.5f}, {p.x + size * 0.56f, p.y - size * 0.16f, true}}),
    sail);
  c.Fill({{p.x - size * 0.1f, p.y - size * 0.16f}, {p.x - size * 0.02f, p.y - size * 1.1f}, {p.x - size * 0.52f, p.y - size * 0.16f}},
    Rgb(0xFFFFFF));
}

void Painter::Pier(Vec2 p) {
  // At 62 degrees the length of the pier runs mainly away from us, out into the sea.
  Spot spot(p, 62);
  c.Fill({spot.Below({0, 14, -9}), spot.Below({118, 14, -9}), spot.Below({118, 14, 9}), spot.Below({0, 14, 9})}, Rgb(0x135A88, 0.35f));
  // The posts start at the deck's height and go 5 below the water; the deck is painted later and
  // hides their heads.
  for (float x = 14; x < 118; x += 25) c.Stroke({spot({x, 9, -8}), spot({x, -5, -8})}, 4, Rgb(0x8A5F48));
  Face deck(spot, {0, 9, -9}, {118, 9, -9}, {0, 9, 9});
  c.Fill(deck.Patch(0, 0, 1, 1), Rgb(0xE8BE90));
  for (int i = 1; i < 24; i++) c.Stroke({deck.At(static_cast<float>(i) / 24, 0), deck.At(static_cast<float>(i) / 24, 1)}, 1, Rgb(0xB07F5C));
  c.Stroke({deck.At(0, 0), deck.At(1, 0)}, 2.4f, Rgb(0x9A6A4C));
}

void Painter::Parasol(Vec2 p, Color color) {
  c.Fill(Ellipse(p + Vec2{13, 3}, 13, 6), Rgb(0x8A6A58, 0.35f));
  c.Fill(Move({{-16, 2}, {-4, -1}, {2, 5}, {-10, 8}}, p), Tone(color, 0.3f));
  Vec2 top = p - Vec2{0, 17};
  c.Stroke({p, top}, 2, Rgb(0xFFFFFF));
  for (int i = 0; i < 8; i++) {
    float from = static_cast<float>(i) * Engine::pi / 4, to = from + Engine::pi / 4;
    // Each of the eight wedges gets a middle point pushed 1 down, which gives the cloth its
    // scalloped hem.
    auto rim = [&](float a) { return top + Vec2{std::cos(a) * 14, std::sin(a) * 7.5f + 3}; };
    c.Fill({top - Vec2{0, 4}, rim(from), rim((from + to) / 2) + Vec2{0, 1}, rim(to)}, i % 2 ? Rgb(0xFFFFFF) : color);
  }
}

// Somebody out for a walk: tall or small, broad or slim, and seldom with empty hands.
void Painter::Passer(Vec2 p, int who) {
  constexpr uint32_t clothes[]{0xFF5F8C, 0x2F8FD8, 0xFFB82E, 0x2FA884, 0x8A6AE8, 0xFFFFFF, 0xF0704C},
    hair[]{0x5A3828, 0x26284A, 0xE0A050, 0xA84A3C, 0xC8B8B0};
  // `who` decides everything by remainders, so a number always gives the same person; it must not
  // be negative, as it also picks from the tables. Number 7 is no child and wears trousers, is
  // 1.25 tall and broad, walks right, has a hat and carries the guitar.
  bool isChild = who % 5 == 3, wearsDress = who % 3 != 1;
  float tall = isChild ? 0.74f : 1.04f + 0.07f * static_cast<float>(who % 4), broad = 0.86f + 0.13f * static_cast<float>(who / 2 % 4),
        way = who % 2 ? 1.f : -1.f;
  Color dress = Rgb(clothes[who % 7]), head = Rgb(hair[who * 3 / 2 % 5]), skin = Rgb(0xFFD9BE);
  // From the body's own measures to the canvas: x points the way the person walks, y up from the
  // feet.
  auto at = [&](float x, float y) { return p + Vec2{x * way * broad, -y * tall}; };
  c.Fill(Ellipse(p + Vec2{6.5f, 1.2f} * tall, 7.5f * tall, 1.9f * tall, 9), Rgb(0x1B3A58, 0.42f));
  Color legs = wearsDress ? skin : Tone(Rgb(clothes[(who + 3) % 7]), -0.3f);
  c.Stroke({at(0.4f, 7.5f), at(-2.2f, 0.3f)}, 2.1f * broad, Tone(legs, -0.14f));
  c.Stroke({at(0.2f, 7.5f), at(2.4f, 0)}, 2.1f * broad, legs);
  // After the legs and before the clothes, so that what is carried lies behind the body but over
  // the legs.
  Carry(p, at, way, who);
  Brush cloth = Brush::Line(p - Vec2{3.4f, 0}, p + Vec2{3.6f, 0}, {{0, Tone(dress, 0.14f)}, {1, Tone(dress, -0.3f)}});
  float hem = wearsDress ? 3.9f : 2.3f;
  c.Fill({at(-2, 12.6f), at(2, 12.6f), at(hem, wearsDress ? 4.6f : 6.6f), at(-hem, wearsDress ? 4.6f : 6.6f)}, cloth);
  c.Stroke({at(1.8f, 12), at(4.2f, 8.2f)}, 1.6f, skin);
  Vec2 face = at(0.4f, 15.4f);
  float r = isChild ? 3.1f : 2.9f;
  if (who % 4 == 1) c.Fill(Ellipse(at(-1.2f, 13.4f), 2.9f, 4.2f), Tone(head, -0.12f));
  c.Fill(Ellipse(face, r, r * 1.06f), skin);
  c.Fill(Ellipse(face + Vec2{-0.9f * way, -1}, r * 1.08f, r * 0.92f), head);
  if (who % 4 == 2) c.Fill(Ellipse(face + Vec2{-2.2f * way, -3}, 1.6f, 1.6f), head);
  if (who % 4 == 3) {
    c.Fill(Ellipse(face - Vec2{0, 1.6f}, r * 1.75f, r * 0.5f), Rgb(0xF4D890));
    c.Fill(Ellipse(face - Vec2{0, 2.8f}, r * 0.95f, r * 0.7f), Rgb(0xFFE9B0));
  }
}

// A balloon, a dog, a parasol, a bicycle, a guitar, or a bag.
void Painter::Carry(Vec2 p, const std::function<Vec2(float, float)>& at, float way, int who) {
  constexpr uint32_t bright[]{0xFF4F7C, 0xFFC22E, 0x3FB4F0, 0xA07CF4};
  Color color = Rgb(bright[who % 4]);
  // Seven outcomes for six things: 6 means empty hands, as for number 4, where 20 / 3 % 7 = 6.
  switch (who * 5 / 3 % 7) {
    case 0:
      c.Stroke({at(4, 8), at(6, 22)}, 0.6f, Rgb(0xFFFFFF));
      return c.Fill(
        Ellipse(at(6, 26), 3.8f, 4.6f), Brush::Line(at(6, 26) - Vec2{3, 4}, at(6, 26) + Vec2{3, 4}, {{0, Tone(color, 0.4f)}, {1, color}}));
    case 1: {
      Vec2 dog = p + Vec2{12 * way, 0.5f};
      c.Stroke({at(4, 8), dog - Vec2{0, 4}}, 0.6f, Rgb(0xD84A5C));
      c.Fill(Ellipse(dog + Vec2{3, 0.6f}, 5, 1.3f), Rgb(0x1B3A58, 0.4f));
      for (float leg : {-2.4f, 2.4f}) c.Stroke({dog + Vec2{leg, -2.6f}, dog + Vec2{leg, 0}}, 1.2f, Rgb(0xA8683C));
      c.Fill(Ellipse(dog - Vec2{0, 3.4f}, 3.8f, 1.9f), Rgb(0xC8844C));
      return c.Fill(Ellipse(dog + Vec2{3.8f * way, -5.6f}, 1.9f, 1.7f), Rgb(0xC8844C));
    }
    case 2: {
      Vec2 top = at(2, 23);
      c.Stroke({at(3.6f, 9), top}, 0.8f, Rgb(0xFFFFFF));
      return c.Fill(
        Closed({{top.x - 7.4f, top.y + 1.6f, true}, {top.x, top.y - 4.2f}, {top.x + 7.4f, top.y + 1.6f, true}, {top.x, top.y + 0.4f}}),
        Brush::Line(top - Vec2{7, 0}, top + Vec2{7, 0}, {{0, Tone(color, 0.35f)}, {1, Tone(color, -0.18f)}}));
    }
    case 3:
      // Placed from `p` and not through `at`, so wheels stay round and of one size whoever pushes
      // them.
      for (float wheel : {-5.4f, 5.4f}) c.Outline(Ellipse(p + Vec2{wheel, -3}, 3.2f, 3.2f), 1, Rgb(0x3A4668));
      return c.Stroke({p + Vec2{-5.4f, -3}, p + Vec2{-1, -7}, p + Vec2{4.4f, -7}, p + Vec2{5.4f, -3}}, 1.3f, color);
    case 4:
      c.Stroke({at(-2, 14), at(-5, 5)}, 1.4f, Rgb(0x6A3C28));
      return c.Fill(Ellipse(at(-4.4f, 6.6f), 2.6f, 3.6f, 20 * way), Rgb(0xC8703C));
    case 5: return c.Fill(Box(at(4.4f, 7).x - 2, at(4.4f, 7).y, 4, 4.4f, 1), color);
    default: return;
  }
}

// Tulips in rows.
void Painter::Field(Vec2 p, Vec2 half) {
  Spot spot(p, along);
  // Reserves its own lot, since it is painted at once and not through Put. It must therefore be
  // called before anything is scattered.
  taken.push_back({p, half.x * 0.8f});
  Face ground(spot, {-half.x, 0, -half.y}, {half.x, 0, -half.y}, {-half.x, 0, half.y});
  c.Fill(ground.Patch(-0.03f, -0.05f, 1.06f, 1.1f), Rgb(0xA87850));
  constexpr uint32_t rows[]{0xFF5F86, 0xFFC93C, 0xFFFFFF, 0xB77CF0, 0xFF8A4C, 0xFF9CC4};
  int count = static_cast<int>(half.y / 3.6f);
  // From the far row to the near one, so that nearer blooms overlap those behind. Two rows each
  // share a colour.
  for (int row = count - 1; row >= 0; row--) {
    float y = (static_cast<float>(row) + 0.5f) / static_cast<float>(count);
    c.Stroke({ground.At(0.02f, y), ground.At(0.98f, y)}, 3.6f, Rgb(0x4FA850));
    // A step of 4.4 on the canvas's scale, as a share of the full width: 4.4 / 116 = 0.038 for a
    // half width of 58.
    for (float x = 0.03f; x < 0.98f; x += 4.4f / half.x / 2) {
      Vec2 at = ground.At(x, y) - Vec2{0, 2.6f + dice.Value()};
      c.Fill(Ellipse(at, 1.9f, 2.2f), Rgb(rows[row / 2 % 6]));
    }
  }
}

// Lamps and flowers along the street.
void Painter::Verge() {
  float length = Length(road);
  constexpr uint32_t blooms[]{0xFF7FA6, 0xFFD24F, 0xFFFFFF, 0xC79AF4, 0xFF9A5C};
  int i = 0;
  for (float at = 8; at < length; at += 13, i++)
    for (float side : {-33.f, 33.f}) {
      Vec2 p = At(road, at / length) + Normal(road, at / length) * side;
      // Keeps an oval free around each stop, 92 to the sides and 57.5 up and down.
      if (std::ranges::any_of(stops, [&](Vec2 stop) { return ((onPaper(stop) - p) * Vec2{1, 1.6f}).Length() < 92; })) continue;
      // A lamp in every sixth place on one side, 78 apart; shrubs in all the others.
      if (i % 6 == 0 && side > 0) {
        c.Fill(Ellipse(p + Vec2{15, 3}, 13, 1.8f), Rgb(0x1B4A58, 0.35f));
        c.Stroke({p, p - Vec2{0, 30}}, 2.6f, Rgb(0x4A5A80));
        c.Fill(Ellipse(p - Vec2{0, 33}, 5, 5.6f), Rgb(0xFFF6D8));
        c.Outline(Ellipse(p - Vec2{0, 33}, 5, 5.6f), 1.4f, Rgb(0x4A5A80));
        lights.push_back(Ellipse(p - Vec2{0, 33}, 5, 5.6f));
        continue;
      }
      c.Fill(Ellipse(p + Vec2{2, 1}, 7.5f, 5.4f), Rgb(0x2E7E58));
      c.Fill(Ellipse(p - Vec2{0, 1.4f}, 6.6f, 4.6f), Rgb(0x66BE5E));
      for (int k = 0; k < 3; k++)
        c.Fill(Ellipse(p + Vec2{static_cast<float>(k) * 3.6f - 3.6f, dice.Range(-4.f, 0.f)}, 1.9f, 1.7f), Rgb(blooms[i / 6 % 5]));
    }
}

void Painter::Pond(Vec2 p) {
  c.Fill(Ellipse(p, 96, 42), Rgb(0xE8D8A8));
  c.Fill(Ellipse(p, 86, 35), Brush::Down(p.y - 35, p.y + 35, {{0, Rgb(0x4FB4DC)}, {1, Rgb(0xA8F0EC)}}));
  for (int i = 0; i < 5; i++) c.Fill(Ellipse(p + Vec2{i * 24.f - 50, i % 2 * 18.f - 8}, 12, 2), Rgb(0xFFFFFF, 0.7f));
}

bool Painter::IsFree(Vec2 p, float room) const {
  // Nothing stands in the sea or within 34 of the waterline, which leaves the beach open.
  if (p.y < coastAt(p.x) + 34) return false;
  // More room is kept below the street than above it, because things rise upwards from their foot
  // and would hide it. For a room of 40 that is 34 above and 94 below. Every second point of the
  // line is enough at this spacing.
  for (size_t i = 0; i < road.size(); i += 2)
    if (std::abs(road[i].x - p.x) < 36 + room && p.y > road[i].y - 34 && p.y < road[i].y + 34 + room * 1.5f) return false;
  // Lots are boxes flattened by 0.62, as the projection flattens the ground.
  return std::ranges::none_of(
    taken, [&](auto& lot) { return std::abs(lot.at.x - p.x) < lot.room + room && std::abs(lot.at.y - p.y) < (lot.room + room) * 0.62f; });
}

// Woods, and the houses of those who live there.
void Painter::Fill() {
  constexpr uint32_t roofs[]{0xE8705C, 0xF09A54, 0x4FA0C8, 0x5CB49C, 0xE07C9C, 0x9A84D8}, walls[]{0xFFF6E4, 0xFFEAD0, 0xF4F4FF, 0xFFE4DC};
  for (int i = 0; i < 900; i++) {
    // Beyond the edges too, so that the picture cuts through houses and trees instead of stopping
    // before them.
    Vec2 p{dice.Range(-10.f, W + 10), dice.Range(380.f, H + 40)};
    float kind = Noise(p.x * 0.009f + 3, p.y * 0.014f, 2);
    // Noise gathers houses and woods into areas. Above 0.46 each third try is a house; from 0.47
    // on the other tries stay empty, which leaves meadow between the houses.
    bool isHouse = kind > 0.46f && i % 3 == 0;
    float size = isHouse ? dice.Range(50.f, 62.f) : dice.Range(19.f, 29.f);
    if (!IsFree(p, isHouse ? size * 0.66f : size * 0.62f)) continue;
    if (isHouse) {
      // i is a multiple of 3 here, so i / 3 is used: i % 6 would reach just two of the six roofs,
      // and Cottage would get the same kind each time.
      Color wall = Rgb(walls[i / 3 % 4]), roof = Rgb(roofs[i / 3 % 6]);
      Put(p.y, p.x, size * 0.66f, [=, this] { Cottage(p, size, wall, roof, i / 3); });
    } else if (kind < 0.47f || i % 3 == 0) {
      Put(p.y, p.x, size * 0.5f, [=, this] { Tree(p, size, i % 7 == 0 ? blossom : wood); });
    }
  }
}

void Painter::Night() {
  // Darkens what is already there, so the glows must follow. Each channel is multiplied by the
  // pixel's own brightness, which sinks shadows deeper than lit places, and blue keeps the most.
  Repaint(c, 0, H, [](float x, float y, Color p) {
    float light = 0.3f * p.r + 0.59f * p.g + 0.11f * p.b, dusk = 0.05f * Noise(x * 0.005f, y * 0.008f, 2);
    return Color{
      0.02f + 0.3f * p.r * light + dusk, 0.04f + 0.33f * p.g * light + dusk, 0.15f + 0.44f * p.b * light + 0.06f * light + dusk, 1};
  });
  // On the stage they are still singing.
  for (auto [size, color] : {std::pair{210.f, Rgb(0xFF4FA8, 0.75f)}, {110.f, Rgb(0xFFE0A8, 0.95f)}})
    c.Glow({836, 400}, size, size * 0.62f, color, Blend::Screen);
  for (auto& pane : lights) {
    auto [first, last] = CornersOf(pane);
    // At most 13, so that a large shop window doesn't glow farther than a lamp.
    float size = std::min(std::max(last.x - first.x, last.y - first.y), 13.f);
    c.Fill(pane, Rgb(0xFFE9A0));
    c.Glow((first + last) * 0.5f, size * 3, size * 3, Rgb(0xFFB85C, 0.5f), Blend::Screen);
  }
  float length = Length(road);
  for (float at = 30; at < length; at += 78)
    for (float side : {-30.f, 30.f})
      c.Glow(At(road, at / length) + Normal(road, at / length) * side, 58, 36, Rgb(0xFFA850, 0.5f), Blend::Screen);
}

// The sun stands over the sea on the left; clouds draw their shadows over the land.
void Painter::Weather() {
  for (auto& [at, size] : {std::pair{Vec2{1130, 590}, 230.f}, {Vec2{1290, 620}, 190.f}, {Vec2{420, 780}, 250.f}, {Vec2{250, 810}, 200.f},
         {Vec2{760, 170}, 240.f}, {Vec2{930, 140}, 200.f}})
    c.Glow(at, size, size * 0.3f, Rgb(0x1C4C8C, 0.3f), Blend::Over, -6);
  c.Glow({330, 230}, 900, 560, Rgb(0xFFC860, 0.24f), Blend::Screen);
  // White leaves the left of the picture as it is under Multiply; towards the lower right it turns
  // bluish and darker.
  c.FillAll(Brush::Line({W * 0.3f, 0}, {W, H}, {{0, Rgb(0xFFFFFF)}, {0.45f, Rgb(0xFFFFFF)}, {1, Rgb(0xB4B4E8)}}), Blend::Multiply);
}

// Cherry trees stand along the street.
void Painter::Avenue() {
  float length = Length(road);
  for (int i = 1; static_cast<float>(i) * 27 < length; i++) {
    float at = static_cast<float>(i) * 27 / length;
    // Sides alternate. With a room of 6, IsFree wants 42 beside and 43 below the street's middle
    // line, so 46 and 52 just pass on straight stretches.
    Vec2 p = At(road, at) + Normal(road, at) * (i % 2 ? 46.f : -52.f);
    if (!IsFree(p, 6) || std::ranges::any_of(stops, [&](Vec2 stop) { return std::abs(onPaper(stop).x - p.x) < 74; })) continue;
    Put(p.y, p.x, 14, [=, this] { Tree(p, 20, blossom); });
  }
}

// The order matters: flat ground first, then the fixed places with their lots, then Avenue and
// Fill, which take what is left, then the walkers, and the queue at the end.
void Painter::Paint() {
  Land();
  Road();
  Verge();
  Pier({352, coastAt(352) + 8});
  constexpr uint32_t cloths[]{0xFF6F8F, 0x3FB4E0, 0xFFB83C, 0x9A7FF0};
  for (int i = 0; i < 13; i++) {
    float x = 232 + 78.f * static_cast<float>(i);
    // Leaves out the pier at 352 and the cape at 636; of the thirteen places 310, 388 and 622 fall
    // away.
    if (std::abs(x - 352) < 50 || std::abs(x - 636) < 60) continue;
    Parasol({x, coastAt(x) + 14 + static_cast<float>(i % 3) * 3}, Rgb(cloths[i % 4]));
  }
  for (auto& [p, size, color] :
    {std::tuple{Vec2{190, 300}, 44.f, 0xFF8FA8u}, {Vec2{470, 262}, 32.f, 0xFFD45Cu}, {Vec2{930, 270}, 40.f, 0x8FE0C8u},
      {Vec2{1240, 300}, 46.f, 0xFFA86Cu}, {Vec2{330, 150}, 26.f, 0xB8A0F0u}, {Vec2{1080, 140}, 28.f, 0xFF8FA8u}})
    Boat(p, size, Rgb(color));
  Field({416, 640}, {58, 34});
  Field({872, 628}, {74, 34});
  Field({722, 396}, {40, 30});
  Field({1010, 420}, {30, 26});
  Vec2 pond{900, 744};
  Put(470, 96, 92, [this] { Station({96, 476}); });
  Put(700, 470, 112, [this] { School({480, 716}); });
  // Queued 36 above its middle, at 708, because a pond is flat: of the trees around it, those from
  // 709 down are painted after it.
  Put(pond.y - 36, pond.x, 104, [=, this] { Pond(pond); });
  for (int i = 0; i < 12; i++) {
    float a = (i + 0.5f) * Engine::pi / 6;
    Vec2 p = pond + Vec2{std::cos(a) * 128, std::sin(a) * 58 + 6};
    Put(p.y, p.x, 14, [=, this] { Tree(p, 27, blossom); });
  }
  Put(430, 1150, 84, [this] { Wheel({1150, 452}, 86); });
  Put(420, 836, 116, [this] { Stage({836, 430}, 172); });
  // School paints its track beside the building, outside the lot reserved for it, so the track
  // needs one of its own.
  taken.push_back({{600, 780}, 70});            // the running track
  struct Sign {
    Vec2 at;
    float size;
    Glyph glyph;
    uint32_t color, roof;
  };
  // The list is gone when the queue runs; the [=] below copies each entry into its function.
  for (auto& s : {Sign{{236, 458}, 78, Glyph::Cookie, 0xF08A3C, 0xC8704C}, {{516, 474}, 80, Glyph::Note, 0xF0588C, 0x7A86D8},
         {{200, 664}, 80, Glyph::Cake, 0xE8709C, 0x5CB49C}, {{702, 724}, 76, Glyph::Book, 0x4F8FD0, 0xE8705C},
         {{1060, 690}, 80, Glyph::Dress, 0xB070E0, 0x4FA0C8}, {{1330, 640}, 80, Glyph::Star, 0xF0A020, 0xE07C9C}})
    Put(s.at.y, s.at.x, s.size * 0.74f, [=, this] { Shop(s.at, s.size, Rgb(s.roof), s.glyph, Rgb(s.color)); });
  Avenue();
  Fill();
  // Along the street, by twos, and on the beach.
  for (int i = 0; i < 46; i++) {
    // One walker in each 46th of the street, somewhere in its middle part, so they spread without
    // clumping.
    float at = (static_cast<float>(i) + dice.Range(0.2f, 0.8f)) / 46;
    Vec2 p = At(road, at) + Normal(road, at) * dice.Range(-19.f, 19.f);
    if (std::ranges::any_of(stops, [&](Vec2 stop) { return (onPaper(stop) - p).Length() < 70; })) continue;
    // Straight into the queue without a lot: walkers may pass in front of anything and keep
    // nothing away.
    things.emplace(p.y, [=, this] { Passer(p, i); });
    if (i % 3 == 0) things.emplace(p.y + 1, [=, this] { Passer(p + Vec2{9, 2}, i + 4); });
  }
  for (int i = 0; i < 12; i++) {
    float x = 210 + static_cast<float>(i) * 92 + dice.Range(-20.f, 20.f);
    // Painted at once, since only things farther down come later. i * 5 + 1 leaves 1 when divided
    // by 5, so none of these is a child.
    if (std::abs(x - 636) > 40) Passer({x, coastAt(x) + dice.Range(8.f, 20.f)}, i * 5 + 1);
  }
  Vec2 cape{636, coastAt(636) + 40};
  // It stands on steps of stone, to which the lane leads.
  c.Fill({cape + Vec2{-10, 4}, cape + Vec2{78, 24}, cape + Vec2{92, 16}, cape + Vec2{12, -5}}, Rgb(0x1B4A58, 0.34f));
  // The broad step first, then the narrow one 6 higher on top of it.
  for (auto [half, up] : {std::pair{36.f, 0.f}, {24.f, 6.f}}) {
    Vec2 step = cape + Vec2{0, 5 - up};
    c.Fill(Ellipse(step + Vec2{0, 5}, half, half * 0.42f), Rgb(0xA98E68));
    c.Fill(
      Ellipse(step, half, half * 0.42f), Brush::Line(step - Vec2{half, 0}, step + Vec2{half, 0}, {{0, Rgb(0xFFFAEC)}, {1, Rgb(0xE6D2AC)}}));
  }
  auto beacon = [&] { lighthouse(c, cape, 118, isNight ? Lighthouse : Color{0, 0, 0, 1}, Rgb(isNight ? 0xC8C4EC : 0xFFFFFF)); };
  // By day before the queue, so that nearer things can cover it; by night after the darkening,
  // which would otherwise dim its light.
  if (!isNight) beacon();
  for (auto& [y, paint] : things) paint();
  if (isNight) {
    Night();
    beacon();
  } else Weather();
  Varnish(c, isNight ? 0.7f : 0.25f, 0.6f);
}

// The slope above the town, which goes on above as it begins below: what is tall stands at its sides, and leaves room for a way.
void Painter::Slope() {
  // One full turn of a sine over the picture's height. The pattern uses 1, 2 and 6 times this;
  // whole multiples make the last row run on into the first.
  float wide = static_cast<float>(c.Width()), high = static_cast<float>(c.Height()), turn = 2 * Engine::pi / high;
  Repaint(c, 0, high, [&](float x, float y, Color) {
    float patch = 0.5f + 0.22f * std::sin(x * 0.012f + turn * y) + 0.2f * std::sin(x * 0.021f - 2 * turn * y + 1),
          mown = Rise(-0.12f, 0.12f, std::sin(x * 0.03f + 6 * turn * y)), blade = Noise(x * 0.2f, y * 0.4f);
    return Among({Rgb(0x5DB45C), Rgb(0x86CE64), Rgb(0xB4E27A), Rgb(0xD6F08E)}, patch * 0.72f + 0.1f * mown + 0.14f * (blade - 0.5f));
  });
  auto put = [&](float x, float y, float tall, const std::function<void(Vec2)>& paint) {
    // Each thing is queued up to three times, a picture's height apart, wherever a part of it
    // could show. What the lower edge cuts off thus appears at the upper one. `tall` says how far
    // below the edge a foot may lie while its top still reaches in.
    for (float at : {y - high, y, y + high})
      if (at > -20 && at < high + tall)
        things.emplace(at, [=, this] {
          dice.Seed(static_cast<uint64_t>(x * 1000 + y));          // the same in both pictures that meet there
          paint({x, at});
        });
  };
  constexpr uint32_t blooms[]{0xFF7FA6, 0xFFFFFF, 0xFFD24F, 0xFFFFFF, 0xC79AF4};
  for (int i = 0; i < 260; i++) {
    // Kept 4 from the upper and lower edge: these are painted once, so a cut one would have no
    // other half.
    Vec2 p{dice.Range(100.f, wide), dice.Range(4.f, high - 4)};
    if (Noise(p.x * 0.02f, p.y * 0.03f, 2) > 0.52f) c.Fill(Ellipse(p, 2.6f, 2), Rgb(blooms[i % 5]));
  }
  // Fields and ponds are painted once too, without copies, and so must lie clear of the upper and
  // lower edge.
  Field({276, 150}, {64, 30});
  Field({560, 300}, {70, 34});
  Field({350, 640}, {60, 30});
  for (Vec2 at : {Vec2{470, 96}, {300, 400}, {520, 560}}) {
    Pond(at);
    taken.push_back({at, 90});
  }
  taken.push_back({{190, 200}, 50});             // where the way begins
  for (int i = 0; i < 22; i++) {
    float x = dice.Range(190.f, wide - 150), y = dice.Range(50.f, high - 10);
    // Bushes and walkers avoid the lots but reserve none, so they may stand close to each other.
    if (std::ranges::any_of(taken, [&](auto& lot) { return ((lot.at - Vec2{x, y}) * Vec2{1, 1.8f}).Length() < 36 + lot.room; })) continue;
    if (i % 2) {
      put(x, y, 60, [=, this](Vec2 p) {
        // Under this placement the pair is painted around {0, 0} and everything about them, load
        // and shadow included, grows by 1.7.
        auto larger = c.Place(p, 1.7f);
        Passer({0, 0}, i);
        Passer({11, 2}, i + 4);
      });
    } else {
      put(x, y, 40, [=, this](Vec2 p) { Crown(c, dice, p - Vec2{0, 12}, 24, 15, wood, {-0.7f, -0.7f}, 0.9f); });
    }
  }
  constexpr uint32_t roofs[]{0xE8705C, 0x4FA0C8, 0xF09A54, 0x9A84D8};
  for (int i = 0; i < 4; i++) {
    float x = wide - 40.f - i % 2 * 16, y = 110 + 200.f * static_cast<float>(i);
    // The lot lies 20 above the foot, nearer the middle of house and garden.
    taken.push_back({{x, y - 20}, 62});
    put(x, y, 150, [=, this](Vec2 p) { Cottage(p, 104, Rgb(i % 2 ? 0xFFF6E4 : 0xFFEAD0), Rgb(roofs[i]), i); });
  }
  for (int i = 0; i < 90; i++) {
    // Two of three tries go to the left border, one to the right, which keeps the middle open.
    bool isLeft = i % 3 > 0;
    float x = isLeft ? dice.Range(100.f, 160.f) : dice.Range(wide - 130, wide), y = dice.Range(0.f, high), size = dice.Range(30.f, 42.f);
    if (std::ranges::any_of(taken, [&](auto& lot) { return (lot.at - Vec2{x, y}).Length() < 46 + lot.room; })) continue;
    // Without room of its own: later trees then keep 46 from this one.
    taken.push_back({{x, y}, 0});
    put(x, y, 90, [=, this](Vec2 p) { Tree(p, size, i % 4 == 1 ? wood : blossom); });
  }
  for (auto& [y, paint] : things) paint();
}

}

// Only the red of `lamp` is read: above zero means night.
void town(Canvas& c, Color lamp) { Chart::Painter(c, lamp.r > 0).Paint(); }
void slope(Canvas& c) { Chart::Painter(c, false).Slope(); }
// Paints directly, without land or queue; `at` is the foot of the front arch.
void openStage(Canvas& c, Vec2 at, float width) { Chart::Painter(c, false).Stage(at, width); }

}
