/*
 * Turns tables of joint angles into finished hands and keeps them. HandOf has a shape built by
 * make at its first use and returns the stored one from then on. make lays the middle lines of the
 * four fingers and then of the thumb, an order that palmAt counts on when it reads the thumb as
 * number 4. Tubes of skin, nails and the lines between fingers follow these middle lines, while
 * the palm is melted together from balls and rods that take in the roots. The side of the palm is
 * at negative z.
 */
#include "Hands.h"

#include <map>
#include <mutex>

namespace World::Form {

namespace Fingers {

struct Finger {
  float spread, knuckle, middle, end;          // degrees: towards the little finger; how far each joint is bent
};
struct Shape {
  Finger fingers[4];                           // from the index finger on
  Vec3 thumb[4];                               // its joints and tip
  Vec3 held;
};

using enum Art::Hand;

const std::map<Art::Hand, Shape> shapes{
  {Relaxed,
    {{{-4, 8, 14, 8}, {-1, 22, 26, 14}, {1, 28, 30, 16}, {5, 22, 28, 16}},
      {{-9, 8, -4}, {-19, 19, -6}, {-23.5f, 29, -7.5f}, {-24.5f, 38, -9}}, {0, 30, 0}}},
  {Open,
    {{{-8, 3, 10, 8}, {-1, 9, 14, 10}, {1.5f, 14, 19, 12}, {9, 20, 28, 18}}, {{-8, 8, -4}, {-19, 20, -8}, {-27, 31, -12}, {-32, 41, -15}},
      {0, 30, 0}}},
  {Flat,
    {{{-4.5f, 4, 9, 6}, {-0.5f, 9, 12, 8}, {0, 12, 14, 9}, {5, 13, 19, 12}}, {{-9, 8, -4}, {-19, 20, -7}, {-23.5f, 31, -8}, {-25, 41, -9}},
      {0, 30, 0}}},
  {Fist,
    {{{0, 74, 96, 62}, {0, 80, 98, 62}, {-1, 84, 98, 62}, {-3, 88, 98, 62}}, {{-8, 8, -5}, {-15, 24, -13}, {-10, 36, -21}, {0, 39, -25}},
      {0, 32, -12}}},
  {Grip,
    {{{0, 44, 78, 52}, {0, 50, 78, 52}, {-1, 56, 78, 52}, {-3, 62, 78, 50}}, {{-8, 8, -5}, {-18, 21, -15}, {-16, 33, -29}, {-6, 42, -37}},
      {0, 36, -14}}},
  {Cup,
    {{{-4, 27, 54, 38}, {-1, 29, 52, 38}, {2, 33, 54, 40}, {4, 26, 52, 46}}, {{-8, 8, -5}, {-18, 15, -15}, {-19, 19, -29}, {-14, 29, -39}},
      {0, 37, -20}}},
  {Point,
    {{{-2, -3, 6, 4}, {0, 76, 98, 62}, {-1, 82, 98, 62}, {-3, 88, 98, 62}}, {{-8, 8, -5}, {-15, 24, -13}, {-9, 35, -21}, {1, 38, -25}},
      {0, 30, 0}}},
  {Peace,
    {{{-10, -3, 6, 4}, {6, -3, 6, 4}, {-1, 80, 98, 62}, {-3, 86, 98, 62}}, {{-8, 8, -5}, {-14, 23, -14}, {-5, 33, -22}, {5, 37, -25}},
      {0, 30, 0}}},
  {Pinch,
    {{{1, 40, 50, 24}, {0, 24, 30, 18}, {3, 14, 22, 14}, {9, 4, 16, 10}}, {{-8, 8, -5}, {-15, 22, -15}, {-13, 32, -22}, {-10.5f, 40, -28}},
      {-10.5f, 43, -29}}},
  // Half a heart.
  {Arch,
    {{{0, 34, 52, 40}, {0, 34, 52, 40}, {0, 36, 52, 40}, {0, 40, 54, 40}}, {{-8, 8, -5}, {-14, 12, -18}, {-12, 5, -34}, {-7, -10, -51}},
      {0, 30, -34}}},
  {Pen,
    {{{-1, 42, 44, 18}, {0, 52, 54, 24}, {0, 60, 70, 36}, {0, 64, 72, 38}},
      {{-8, 8, -5}, {-17, 22, -14}, {-18, 33, -21}, {-15.5f, 41, -28}}, {-14, 46, -30}}},
  // What stands on it leans against the thumb.
  {Tray,
    {{{-5, 3, 7, 5}, {-1.5f, 5, 9, 6}, {1.5f, 7, 10, 7}, {5, 9, 12, 8}}, {{-8, 8, -5}, {-17, 18, -10}, {-21, 28, -18}, {-21, 36, -27}},
      {0, 32, -6}}},
  // The edge of something thin lies between the thumb and all fingers.
  {Clip,
    {{{-1.5f, 2, 5, 4}, {-0.5f, 2, 5, 4}, {0.5f, 3, 5, 4}, {1.5f, 4, 6, 4}}, {{-8, 8, -5}, {-19, 18, -14}, {-19, 31, -20}, {-13, 42, -20}},
      {-4, 34, -13.2f}}},
};

struct Build {
  Vec3 knuckle;
  float bones[3], thick;
};
constexpr Build fingers[4]{{{-13, 39.5f, 0}, {16.2f, 10.8f, 9}, 4.8f}, {{-4.3f, 41.5f, 1.2f}, {18.2f, 12, 9.4f}, 4.9f},
  {{4.4f, 40, 0.8f}, {16.6f, 11.2f, 9}, 4.7f}, {{12.4f, 36.5f, -0.8f}, {12.6f, 8.4f, 7.8f}, 4.1f}};

// Point k of a line lies at t = k / steps. palmAt pairs points 4 and 8 with 0.2 and 0.4 and has
// the 20 written out, so it must change along with this.
constexpr int steps = 20;

struct Line {
  std::vector<Vec3> at;                        // evenly spaced, without the round tip
  Vec3 across;                                 // the joints' axis: fingers bend in a plane
  float root, tip;
  // A little thicker at its joints.
  float Thick(float t) const {
    auto joint = [&](float at) { return std::exp(-(t - at) * (t - at) / 0.005f); };
    // A joint swells by 6 % of the root's thickness, less 2 % everywhere: at 0.47, a root of 4.8
    // with a tip of 2.4 gives 3.67 + 0.19 = 3.86.
    return Lerp(root, tip, t) + root * (0.06f * (joint(0.47f) + 0.8f * joint(0.77f)) - 0.02f);
  }
  Vec3 Way(float t) const { return Along(at, t); }
  Vec3 Back(float t) const { return Cross(across, Way(t)); }
};

Line lineOf(const Build& build, const Finger& finger, bool isSmall) {
  float side = finger.spread * (isSmall ? 0.45f : 1) * Engine::pi / 180, bent = 0;
  std::vector<Vec3> knots{build.knuckle - Vec3{0, 3, 0}, build.knuckle};
  for (int i = 0; i < 3; i++) {
    // Angles add up from joint to joint: the index finger of a fist is bent by 74, then 170, then
    // 232 degrees, so its last bone points back to the wrist.
    bent += (i == 0 ? finger.knuckle : i == 1 ? finger.middle : finger.end) * Engine::pi / 180;
    Vec3 way{std::sin(side) * std::cos(bent), std::cos(side) * std::cos(bent), -std::sin(bent)};
    // Two knots between the joints keep the bones straight and the knuckles round.
    Vec3 joint = knots.back();
    for (float share : {0.3f, 0.75f, 1.f}) knots.push_back(joint + way * (build.bones[i] * share * (isSmall ? 0.52f : 1)));
  }
  return {
    Curve(knots, steps), {std::cos(side), -std::sin(side), 0}, build.thick * (isSmall ? 1.4f : 1), build.thick * (isSmall ? 1.3f : 0.5f)};
}

Line thumbOf(const Shape& shape, bool isSmall) {
  Vec3 t[4];
  // Little hands keep the first two joints of the thumb; the later points come 30 % closer to the
  // second.
  for (int i = 0; i < 4; i++) t[i] = isSmall ? Mix(shape.thumb[1], shape.thumb[i], i > 1 ? 0.7f : 1) : shape.thumb[i];
  Vec3 across = Cross(t[3] - t[1], Vec3{0.8f, 0.25f, -0.55f});
  return {Curve({t, t + 4}, steps), Unit(across), 5.8f, isSmall ? 4 : 3.2f};
}

Mesh skinOf(const Line& line, bool isSmall) {
  int around = isSmall ? 8 : 12, rows = isSmall ? 12 : 24;
  Mesh skin = Sheet(
    around, rows,
    [&](float u, float v) {
      // The last sixth of the rows makes the tip: t reaches 1 at v = 20 / 24, and from there
      // `over` runs up to 1, where the square root below closes the tube.
      float a = u * 2 * Engine::pi, along = v * 24 / 20, over = std::max(0.f, along - 1) * 5, t = std::min(along, 1.f);
    // Tips are longer than half a ball.
      float thick = line.Thick(t) * std::sqrt(std::max(0.f, 1 - over * over));
      Vec3 way = line.Way(t);
      return At(line.at, t) + way * (line.tip * 1.35f * over) + line.across * (std::sin(a) * thick) +
        line.Back(t) * (std::cos(a) * thick * 0.94f);
    },
    true);
  Sleek(skin, around, rows, isSmall ? 1 : 2);
  return skin;
}

// The palm, with the roots of fingers and thumb, so that they grow out of it.
float palmAt(Vec3 p, const std::vector<Line>& lines, const Shape& shape) {
  // A little finger bent by more than 75 counts as a closed hand: Fist, Point and Peace are, Grip
  // with 62 is not. make uses the same limit for the folds of the palm.
  bool isClosed = shape.fingers[3].knuckle > 75, isFist = isClosed && shape.fingers[0].knuckle > 60;
  float d = Ball(p, {0, 4, 0}, {7.6f, 7, 5.8f});
  for (auto& finger : fingers)
    d = Melt(d, Capsule(p, {finger.knuckle.x * 0.45f, 2, -0.5f}, finger.knuckle - Vec3{0, 3, 0.6f}, 5.6f, 4.6f), 5);
  d = Melt(d, Ball(p, {7, 18, -3}, {5.5f, 15, 5.2f}), 5);
  if (isClosed) d = Melt(d, Ball(p, {0, isFist ? 29 : 32.f, -10}, {isFist ? 13.f : 10.f, isFist ? 11 : 6.5f, 8}), 2);
  // The roots of the fingers are joined by the plain smallest distance and melted into the palm
  // once afterwards. Melted in one by one, neighbours would swell together into a web.
  float roots = 1e9f;
  for (int i = 0; i < 4; i++)
    roots = std::min(roots, Capsule(p, lines[i].at[0], lines[i].at[4], lines[i].Thick(0) - 0.1f, lines[i].Thick(0.2f) - 0.3f));
  d = Melt(d, roots, 3.5f);
  auto& thumb = lines[4];
  for (int i = 0; i < 8; i += 4)
    d = Melt(d, Capsule(p, thumb.at[i], thumb.at[i + 4], thumb.Thick(i / 20.f), thumb.Thick((i + 4) / 20.f) - 0.3f), 6);
  return d;
}

// Where two fingers touch, a line parts them, on both sides.
Mesh partingOf(const Line& a, const Line& b) {
  Mesh out;
  auto thick = [&](float t) {
    // The line thins out as the fingers part: it is full at a gap of 0.5 and gone from 1.5 on. It
    // also fades at both of its ends, so it has no hard stop.
    float gap = (At(a.at, t) - At(b.at, t)).Length() - a.Thick(t) - b.Thick(t);
    return 0.6f * Smooth(1.5f, 0.5f, gap) * Smooth(0.2f, 0.4f, t) * Smooth(1, 0.8f, t);
  };
  for (float side : {-1.f, 1.f}) {
    std::vector<Vec3> way;
    for (int k = 4; k <= steps; k++) {
      float t = k / (float)steps;
      way.push_back(Mix(At(a.at, t), At(b.at, t), 0.5f) + Unit(a.Back(t) + b.Back(t)) * (side * 1.6f));
    }
    out.Add(Tube(
      way, [&](float t) { return Section{thick(Lerp(0.2f, 1.f, t)), thick(Lerp(0.2f, 1.f, t))}; }, [&](float) { return a.across; }, 6));
  }
  return out;
}

// A line on the palm, or on the back of the hand where `side` is 1.
Mesh strokeOn(const Distance& palm, const std::vector<Vec3>& places, float width, float side) {
  std::vector<Vec3> way;
  for (Vec3 p : places) {
    p.z = side * 26;
    // Starts outside the hand at 26 and goes 0.8 of the measured distance towards it at each step,
    // so that twelve steps settle on the surface without rushing through. The z given in `places`
    // is not used.
    for (int i = 0; i < 12; i++) p.z -= side * palm(p) * 0.8f;
    way.push_back(p);
  }
  return Stroke(way, width, {0, 0, 1});
}

Mesh nailOf(const Line& line) {
  float wide = line.tip * 0.74f;
  Vec3 tip = line.at.back(), way = line.Way(1), back = line.Back(1);
  return Sheet(6, 6, [&](float u, float v) {
    float x = u * 2 - 1, y = v * 2 - 1, round = std::sqrt(std::max(0.f, 1 - 0.8f * y * y * y * y)), far = y * 3 - 0.4f;
    // Follows the round of the finger and of its tip; the 0.3 below lifts the nail off the skin.
    // `far` goes up to 2.6, so the tip must be thicker than 2.6 / 1.35, about 1.93, or the square
    // root has no value. The slimmest, the little finger of a large hand, has 2.05.
    float high = line.tip * 0.94f * std::sqrt(1 - 0.5f * x * x * round * round) *
      std::sqrt(1 - std::pow(std::max(0.f, far) / (line.tip * 1.35f), 2.f));
    return tip + line.across * (x * wide * round) + way * far + back * (high + 0.3f);
  });
}

HandShape make(const Shape& shape, bool isSmall) {
  std::vector<Line> lines;
  for (int i = 0; i < 4; i++) lines.push_back(lineOf(fingers[i], shape.fingers[i], isSmall));
  lines.push_back(thumbOf(shape, isSmall));
  auto palm = [&](Vec3 p) { return palmAt(p, lines, shape); };
  HandShape out{.skin = Knead(palm, {-36, -14, -26}, {23, 56, 13}, isSmall ? 5.f : 3.4f).Calmed(3), .held = shape.held};
  for (auto& line : lines) {
    out.skin.Add(skinOf(line, isSmall));
    out.nails.Add(nailOf(line));
  }
  if (!isSmall) {
    for (int i = 0; i < 3; i++) out.creases.Add(partingOf(lines[i], lines[i + 1]));
    if (shape.fingers[3].knuckle <= 75) {      // an open palm shows where it folds
      out.creases.Add(strokeOn(palm, {{-9, 30, 0}, {-4, 26, 0}, {-1.5f, 18, 0}}, 0.24f, -1));
      out.creases.Add(strokeOn(palm, {{12, 30, 0}, {6, 29, 0}, {0, 31, 0}, {-4, 35, 0}}, 0.2f, -1));
    }
    for (float x : {-1.f, 0.f, 1.f}) out.darts.Add(strokeOn(palm, {{x * 6.6f, 35, 0}, {x * 5.6f, 25, 0}, {x * 4.2f, 14, 0}}, 0.55f, 1));
  }
  Frame size = Frame{}.Scaled(isSmall ? 1 : 1.08f);
  for (auto* mesh : {&out.skin, &out.creases, &out.nails, &out.darts}) *mesh = mesh->Placed(size);
  // The held place must grow by the same factor as the meshes, or things would sit beside the grip
  // of large hands.
  out.held = size(out.held);
  return out;
}

}

const HandShape& HandOf(Art::Hand shape, bool isSmall) {
  struct Made {
    std::once_flag once;
    HandShape hand;
  };
  static std::map<Art::Hand, Made> made[2];
  // Entries for each shape exist, still empty, before a hand is made, so the maps keep their form
  // from then on. Threads can look things up at the same time, call_once makes a hand a single
  // time, and the returned references stay valid.
  static const bool isReady = [] {
    for (auto& all : made)
      for (auto& [name, shape] : Fingers::shapes) all[name];
    return true;
  }();
  // Hidden has no entry in the table, and the lookup below would throw.
  if (shape == Art::Hand::Hidden) shape = Art::Hand::Fist;
  auto& one = made[isReady && isSmall].at(shape);
  std::call_once(one.once, [&] { one.hand = Fingers::make(Fingers::shapes.at(shape), isSmall); });
  return one.hand;
}

}
