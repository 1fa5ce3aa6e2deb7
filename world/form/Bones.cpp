/*
 * Works out how a figure's trunk, arms and legs lie in a pose, and where points of the skin end up
 * on them. Tables of girth describe an upright built body, and AboveBody, OnBody and OnFront
 * measure on that body alone. Stand sets the frames of chest, hips and head first and then hangs
 * legs and arms on them; OnTrunk, OnArm and OnLeg need these finished bones to carry points over
 * to the pose. y grows downwards, z towards the front, and index 0 is the side of negative x.
 */
#include "Bones.h"

#include "Hands.h"
#include "Stances.h"

namespace World::Form {

namespace Flesh {

// A smooth line through some values, each column one of them; the first column says where.
template<size_t columns>
using Rows = std::vector<std::array<float, columns>>;

// Cubic pieces that pass through each row and share their slope where they meet, so no edge shows.
// It needs at least two rows with a rising first column; an x outside them gets the nearest end
// row.
template<size_t columns>
std::array<float, columns> at(const Rows<columns>& rows, float x) {
  x = std::clamp(x, rows.front()[0], rows.back()[0]);
  size_t i = 0;
  while (i + 2 < rows.size() && rows[i + 1][0] < x) i++;
  // The slope at a row is that of the line between its two neighbours, at an end that of the only
  // piece there. For the breadth of the trunk at 60 it is (61 - 69) / (82 - 42) = -0.2.
  auto slope = [&](size_t k, size_t column) {
    size_t a = k ? k - 1 : 0, b = std::min(k + 1, rows.size() - 1);
    return (rows[b][column] - rows[a][column]) / (rows[b][0] - rows[a][0]);
  };
  float span = rows[i + 1][0] - rows[i][0], t = (x - rows[i][0]) / span, u = 1 - t;
  std::array<float, columns> out{x};
  // The slopes are per unit of x while t runs from 0 to 1, hence the factor `span`.
  for (size_t c = 1; c < columns; c++)
    out[c] = (1 + 2 * t) * u * u * rows[i][c] + t * u * u * span * slope(i, c) + t * t * (3 - 2 * t) * rows[i + 1][c] -
      t * t * u * span * slope(i + 1, c);
  return out;
}

// How far down; half the breadth, how far to the front, how far back.
const Rows<4> trunk{{-70, 15.6f, 20, 9}, {-40, 15, 15, 13}, {-18, 16, 11, 19}, {-6, 21, 11, 23}, {1, 31, 13, 25}, {7, 43, 16, 27},
  {14, 54, 19, 29}, {26, 65.5f, 22, 31}, {42, 69, 26, 32}, {60, 66, 30, 34}, {82, 61, 32, 34}, {106, 58, 32, 33}, {134, 52, 31, 29},
  {162, 43, 28, 24}, {186, 39.5f, 26, 22}, {208, 43, 27, 25}, {236, 54, 29, 32}, {264, 63, 30, 39}, {290, 68.5f, 30, 42}, {312, 69, 28, 40},
  {330, 60, 22, 32}, {345, 36, 10, 14}};

struct Girth {
  float wide, front, back;
};
// The curve is worked out once for each whole y from -70 to 346, on the first call; later calls
// only mix two neighbours. At y = 92.5 these are entries 162 and 163, half of each.
Girth girth(float y) {
  static const auto table = [] {
    std::vector<Girth> out;
    for (int i = -70; i <= 346; i++) {
      auto row = at(trunk, i);
      out.push_back({row[1], row[2], row[3]});
    }
    return out;
  }();
  // The upper limit keeps the second entry, (int)x + 1, inside the table.
  float x = std::clamp(y + 70, 0.f, 414.99f), t = x - (int)x;
  auto &a = table[(int)x], &b = table[(int)x + 1];
  return {Lerp(a.wide, b.wide, t), Lerp(a.front, b.front, t), Lerp(a.back, b.back, t)};
}

// What lies on the plain trunk: the chest, fuller below than above, and the seat.
float swell(float x, float y, bool isFront) {
  // Distances from the middle of a bulge, in units of its reach, which differs by direction. At
  // the front the middle lies at 26 to either side and 92 down; the long reach of 70 inwards
  // leaves about 14.6 of the full 17 at x = 0.
  float dx = isFront ? (std::abs(x) - 26) / (std::abs(x) < 26 ? 70 : 23) : (std::abs(x) - 28) / 30,
        dy = isFront ? (y - 92) / (y < 92 ? 40.f : 24.f) : (y - 296) / 36;
  float far = dx * dx + dy * dy;
  // Beyond this the rest is about 0.02 and not worth an exp. The back is negative because it grows
  // towards negative z.
  return far > 6 ? 0 : isFront ? 17 * std::exp(-far * 1.1f) : -8 * std::exp(-far);
}

// `around` counts in turns: 0 is the front, 0.25 the side of positive x, 0.5 the back. The outline
// is two half ellipses of one breadth, with their own depths before and behind.
Vec3 skin(float around, float y) {
  auto [wide, front, back] = girth(y);
  float angle = around * 2 * Engine::pi, x = wide * std::sin(angle), c = std::cos(angle);
  return {x, y, c * (c > 0 ? front : back) + swell(x, y, c > 0)};
}

// Along a limb: half its breadth; how far out it goes on the side of the elbow or the knee, and on the other; how far to the side.
const Rows<5> arm{{-0.06f, 3, 3, 3, 0}, {-0.045f, 11, 11, 11, 0}, {-0.02f, 16, 16, 16, 0}, {0.02f, 17.8f, 18.2f, 17.4f, 0},
  {0.1f, 18, 19.4f, 17.8f, 0}, {0.22f, 17.2f, 18.6f, 17.6f, 0}, {0.38f, 15.2f, 15.4f, 15.8f, 0}, {0.47f, 13, 11.8f, 12.8f, 0},
  {0.53f, 12.8f, 11.6f, 12.6f, 0}, {0.62f, 14.2f, 13, 13.8f, 0}, {0.74f, 13.4f, 12.4f, 12.8f, 0}, {0.88f, 11.2f, 9.9f, 10.2f, 0},
  {0.98f, 10, 8, 8, 0}, {1.07f, 8.8f, 5.8f, 5.8f, 0}};
// The first column is the share of the limb, with the knee at 0.5 and the ankle at 1: the 29.5 at
// 0.63 is the calf, on the side away from the knee.
const Rows<5> leg{{0, 28, 28, 30, 0}, {0.08f, 38, 37, 38, 1}, {0.2f, 39.4f, 38.5f, 38, 3.6f}, {0.34f, 33.6f, 34, 32, 3},
  {0.43f, 25, 27, 24, 0.6f}, {0.49f, 20.6f, 22.6f, 19, -1.4f}, {0.54f, 20.8f, 19, 21.5f, -0.4f}, {0.63f, 26.4f, 16.4f, 29.5f, 4.4f},
  {0.74f, 21.4f, 13.8f, 24, 3.6f}, {0.88f, 10.6f, 10.4f, 12, 0.4f}, {1, 9, 10, 10.2f, 0}};

// Little figures are plump, without muscles, and taper to small hands and feet.
const Rows<5> smallArm{{-0.06f, 3, 3, 3, 0}, {-0.045f, 9.5f, 9.5f, 9.5f, 0}, {-0.02f, 13, 13, 13, 0}, {0.02f, 14.5f, 14.5f, 14.5f, 0},
  {0.25f, 14, 14, 14, 0}, {0.5f, 12.8f, 12.8f, 12.8f, 0}, {0.75f, 11.6f, 11.2f, 11.2f, 0}, {0.98f, 9.4f, 8.6f, 8.6f, 0},
  {1.07f, 8, 7, 7, 0}};
const Rows<5> smallLeg{{0, 27, 27, 29, 0}, {0.1f, 31, 30, 32, 0.5f}, {0.3f, 28, 27, 28, 0.8f}, {0.5f, 23.5f, 23, 23, 0},
  {0.72f, 19.5f, 18.5f, 20, 0}, {0.9f, 15.5f, 15, 15.5f, 0}, {1, 14, 14, 14, 0}};

// The place on a bent limb and what points there to the side, along it and outwards.
Frame along(Vec3 root, Vec3 joint, Vec3 end, Vec3 out, float t, float soft) {
  Vec3 upper = joint - root, lower = end - joint;
  auto straight = [&](float t) { return t < 0.5f ? root + upper * (2 * t) : joint + lower * (2 * t - 1); };
  if (std::abs(t - 0.5f) >= soft) return Frame::Along(straight(t), t < 0.5f ? upper : lower, out);
  // At t = 0.5 u is 0.5, and the place is a quarter of a, half the joint and a quarter of b, so
  // the corner is cut.
  float u = (t - 0.5f + soft) / (2 * soft);
  Vec3 a = straight(0.5f - soft), b = straight(0.5f + soft);
  return Frame::Along(a * ((1 - u) * (1 - u)) + joint * (2 * u * (1 - u)) + b * (u * u), Mix(upper, lower, u), out);
}

Vec3 on(const Frame& bone, const std::array<float, 5>& flesh, float around, float side, float slim, float out) {
  float a = around * 2 * Engine::pi, c = std::cos(a);
  // `out` is added after `slim`, so what is worn keeps its distance on thin and broad figures
  // alike. `side` mirrors the last column for the two limbs.
  return bone({std::sin(a) * (flesh[1] * slim + out) + side * flesh[4] * slim, 0, c * ((c > 0 ? flesh[2] : flesh[3]) * slim + out)});
}

}

// About how far a point of the built body lies from its skin, negative inside. `far` is 1 on the
// skin, and far - 1 divided by its steepness gives a length: at x = 66 beside an upright wall of
// breadth 60 it is 0.1 * 60 = 6.
float AboveBody(Vec3 p) {
  using namespace Flesh;
  bool isFront = p.z > 0;
  auto a = girth(p.y - 1), b = girth(p.y + 1);
  float z = p.z - swell(p.x, p.y, isFront), wide = (a.wide + b.wide) / 2, deep = isFront ? (a.front + b.front) / 2 : (a.back + b.back) / 2;
  float u = p.x / wide, v = z / deep, far = std::sqrt(u * u + v * v);
  // In the very middle the steepness has no direction, so the nearer wall is taken.
  if (far < 1e-3f) return -std::min(wide, deep);
  // The part of the steepness that comes from the girth changing with y; a and b lie 2 apart,
  // hence the half.
  float down = -(u * u * (b.wide - a.wide) / wide + v * v * (isFront ? b.front - a.front : b.back - a.back) / deep) / 2;
  return far * (far - 1) / Vec3{u / wide, down, v / deep}.Length();
}

Vec3 OnBody(float around, float y, float out) {
  Vec3 p = Flesh::skin(around, y);
  if (!out) return p;
  // Two short steps on the skin, sideways and down; in this order their cross product points
  // outwards.
  Vec3 across = Flesh::skin(around + 0.01f, y) - Flesh::skin(around - 0.01f, y),
       down = Flesh::skin(around, y + 2) - Flesh::skin(around, y - 2);
  return p + Unit(Cross(across, down)) * out;
}

Vec3 OnFront(Vec2 p, float out) {
  // z = 90 lies before the deepest front, which stays under 50 with the chest. Each turn goes nine
  // tenths of the distance still left, so eight come close to `out`.
  Vec3 at{p.x, p.y, 90};
  for (int i = 0; i < 8; i++) at.z -= (AboveBody(at) - out) * 0.9f;
  return at;
}

// The spine bends from the ribs to the loins, and what is around it stays square to it: no waist is sheared.
Vec3 Bones::atWaist(Vec3 built, float y) const {
  float length = (loins - ribs) * tall, t = (y - ribs) / (loins - ribs), u = 1 - t;
  // The spine is a curve from the chest's frame to the hips' frame that leaves and arrives along
  // their own down. With handles of a third of its length, an unbent trunk keeps its points where
  // they were.
  Vec3 a = chest({0, ribs * tall, 0}), b = hips({0, (loins - 285) * tall, 0}), c = a + chest.down * (length / 3),
       d = b - hips.down * (length / 3);
  // `down` is the direction of the curve at t, and the slice at this height is set square to it.
  Vec3 at = a * (u * u * u) + c * (3 * u * u * t) + d * (3 * u * t * t) + b * (t * t * t),
       down = (c - a) * (u * u) + (d - c) * (2 * u * t) + (b - d) * (t * t);
  return Frame::Along(at, down, Mix(chest.near, hips.near, Smooth(0, 1, t)))({built.x, 0, built.z});
}

Vec3 Bones::OnTrunk(Vec3 p) const {
  // The breadth passes from that of the shoulders to that of the hips on the way down. These
  // factors fade in around the collarbones, so the neck keeps its built breadth and depth.
  float low = Smooth(60, 270, p.y), wide = Lerp(shoulders, broad, low) * Lerp(1.f, slim, Smooth(10, 90, p.y));
  Vec3 built{p.x * Lerp(1.f, wide, Smooth(-20, 30, p.y)), p.y > 0 ? p.y * tall : p.y, p.z * Lerp(1.f, slim, Smooth(0, 60, p.y))};
  // Four fifths of the chest's swell are taken off again on little figures.
  if (isSmall && p.z > 0) built.z -= Flesh::swell(p.x, p.y, true) * 0.8f;
  // Below the ribs the trunk bends from the chest over to the hips, above the collarbones from the chest to the head.
  if (p.y >= 0 || isSmall) return p.y <= ribs ? chest(built) : p.y >= loins ? hips(built - Vec3{0, 285 * tall, 0}) : atWaist(built, p.y);
  float size = head.right.Length();
  // The head's frame is scaled, so its size is divided out before the neck is mixed towards it.
  // The share grows from 0 at y = -2 to 1 at -64, and falls to 0 at 76 to the side, where the
  // shoulders stay with the chest.
  return Mix(chest(built), head((built - Vec3{0, -103, 6}) * (1 / size)), Smooth(-2, -64, p.y) * Smooth(76, 46, std::abs(p.x)));
}

Vec3 Bones::FromTrunk(Vec3 p) const {
  // A first guess treats the trunk as an unbent chest. Each round then carries the guess forward
  // with OnTrunk and adds what is missing; `+ chest.at` cancels the origin that Back takes off, as
  // the miss is a direction and not a place.
  Vec3 out = chest.Back(p);
  // Shoulders are found at once, the neck and the waist by coming nearer.
  for (int i = 0; i < 4; i++) out += chest.Back(p - OnTrunk(out) + chest.at);
  return out;
}

Vec3 Bones::OnArm(int side, float around, float along, float out) const {
  auto& arm = arms[side > 0];
  auto bone = Flesh::along(arm.shoulder, arm.elbow, arm.wrist, arm.out, along, 0.075f);
  auto flesh = Flesh::at(isSmall ? Flesh::smallArm : Flesh::arm, along);
  // A bent elbow is a soft corner: its back lies where those of both bones meet.
  Vec3 upper = Unit(arm.elbow - arm.shoulder), lower = Unit(arm.wrist - arm.elbow);
  // `bent` is 0 for a straight arm, 1 at a right angle and 2 when folded; `near` counts the
  // distance from the elbow in steps of 0.06 of the arm.
  float bent = 1 - Dot(upper, lower), near = (along - 0.5f) / 0.06f;
  if (std::abs(near) < 4) {
    // How far out from the rounded axis the skin of one straight bone would lie. The axis cuts the
    // corner, so near the elbow this is more than the thickness in the table. The divisor is held
    // at 0.35 or more, or the length would run away where both directions are nearly square.
    auto room = [&](Vec3 way) {
      Vec3 back = Unit(arm.out - way * Dot(arm.out, way));
      return (flesh[2] - Dot(bone.at - arm.elbow, back)) / std::max(0.35f, Dot(bone.near, back));
    };
    // At a right angle the elbow itself is 8 percent narrower and, below, 30 percent flatter on
    // the inside.
    flesh[1] *= 1 - 0.08f * bent * std::exp(-near * near);
    flesh[3] *= 1 - 0.3f * bent * std::exp(-near * near / 5);                 // pressed in where both bones meet
    if (bent > 0.02f) {
      float corner = Melt(Melt(room(upper), room(lower), 12 * bent), flesh[2] * 0.98f, 6);
      // The corner holds fully up to 0.066 of the arm from the elbow and is gone at 0.132.
      flesh[2] = Lerp(flesh[2], corner, Smooth(2.2f, 1.1f, std::abs(near)));
    }
  }
  // Towards the wrist the forearm turns with the hand, and runs on into it.
  if (float turn = Smooth(0.55f, 0.95f, along); turn > 0) {
    // The hand's palm or back is taken, whichever is closer to the forearm's own direction, so the
    // skin twists by no more than a quarter turn.
    Vec3 hand = arm.hand.near * (Dot(arm.hand.near, bone.near) < 0 ? -1.f : 1.f), down = bone.down;
    if (along > 0.93f) {
      // 0.93 of the arm is 0.86 of the forearm, where the curve starts, and u reaches 1 at 1.07,
      // where the arm's table ends.
      float u = (along - 0.93f) / 0.14f;
      Vec3 a = Mix(arm.elbow, arm.wrist, 0.86f), b = arm.wrist + arm.hand.down * (14 * tall);
      bone.at = a * ((1 - u) * (1 - u)) + arm.wrist * (2 * u * (1 - u)) + b * (u * u);
      down = Mix(down, arm.hand.down, u);
    }
    bone = Frame::Along(bone.at, down, Mix(bone.near, hand, turn));
  }
  return Flesh::on(bone, flesh, around, 0, slim, out);
}

// `side` must be -1 or 1: it picks this leg and the other one, and mirrors the flesh. Both hips,
// knees and ankles must be set already.
Vec3 Bones::OnLeg(int side, float around, float along, float out) const {
  auto bone = [&](const Leg& leg) { return Flesh::along(leg.hip, leg.knee, leg.ankle, leg.out, along, 0.05f); };
  Frame mine = bone(legs[side > 0]);
  Vec3 at = Flesh::on(mine, Flesh::at(isSmall ? Flesh::smallLeg : Flesh::leg, along), around, side, slim, out);
  // Where both touch they are flat, with room for a line between them.
  Vec3 apart = mine.at - bone(legs[side < 0]).at;
  // The distance of the point from the plane halfway between both legs, less the gap. With axes 50
  // apart, a point 28 towards the other leg has -28 + 25 - 1.3 = -4.3 and is moved back by 4.3;
  // what lies further out may come a little closer to the plane.
  float far = apart.Length(), room = Dot(at - mine.at, apart) / far + far / 2 - 1.3f + std::min(out, 1.f) * 0.6f;
  return room < 0 ? at - apart * (room / far) : at;
}

namespace Joints {

constexpr float upperArm = 150, forearm = 131, littleUpperArm = 119, littleForearm = 109, thigh = 276, shin = 268;

Vec3 across(Vec3 v) { return {-v.x, v.y, v.z}; }

// Two bones of fixed length from `root` to `end`, which is drawn nearer when it is out of reach.
Vec3 between(Vec3 root, Vec3& end, float first, float second, Vec3 out) {
  Vec3 way = end - root;
  // Never quite straight and never quite folded, so a side for the joint remains; an end that is
  // too near is pushed away.
  float far = std::clamp(way.Length(), std::abs(first - second) + 14, (first + second) * 0.997f);
  way = Unit(way);
  end = root + way * far;
  float along = (first * first - second * second + far * far) / (2 * far);
  return root + way * along + Unit(out - way * Dot(out, way)) * std::sqrt(std::max(0.f, first * first - along * along));
}

// Little figures reach hardly higher than their cheeks: their hands are raised beside the head, and touch it from before.
Vec3 besideHead(const Bones& bones, Vec3 at, bool touches) {
  // Hands below the collarbones stay as they are. Raised ones go out to 240 at their side, with
  // the height halved and lifted by 40: -100 becomes -90.
  if (!touches) return at.y > 0 ? at : Vec3{std::copysign(240.f, at.x), at.y * 0.5f - 40, 112};
  float size = bones.head.right.Length();
  // In the head's own measure, where it is taken as an ellipsoid; a place outside its outline is
  // given back unchanged, others are set on its front no higher than 66 below its middle.
  Vec3 p = bones.head.Scaled(1 / size).Back(at) * (1 / size), radii{116, 150, 112};
  p.y = std::max(p.y, 66.f);
  float rest = 1 - p.y * p.y / radii.y / radii.y, x = p.x / radii.x, z = p.z / radii.z;
  if (rest <= 0 || x * x + z * z > rest) return at;
  p.z = radii.z * std::sqrt(std::max(0.f, rest - x * x));
  return bones.head(p);
}

// Where other faces are laid over this one, as with people who talk, the hand keeps beside or below them.
Vec3 besideFace(const Bones& bones, const Bones::Arm& arm) {
  constexpr std::pair<float, float> edge[]{{-60, 95}, {72, 95}, {90, 62}, {100, 41}, {114, 24}, {119, 0}};       // down, to the side
  float size = bones.head.right.Length(), aside = 0, below = 0;
  for (float along : {4.f, 20.f, 36.f, 50.f, 63.f, 74.f})
    for (float across : {-11.f, 11.f}) {
      // Two rows of points along the hand stand for its whole shape, measured from the middle of
      // the head in units of its size.
      Vec3 p = (arm.wrist + arm.hand.Turn({across, along, 0}) * bones.slim - bones.head.at) * (1 / size);
      for (int i = 0; i < 5; i++) {
        auto [top, wide] = edge[i];
        auto [bottom, narrow] = edge[i + 1];
        if (p.y < top || p.y > bottom) continue;
        // How far the hand must go sideways to leave the outline: a point at x = 80, y = 0 lies 15
        // inside the 95 wide face. The largest need of all points counts.
        aside = std::max(aside, Lerp(wide, narrow, (p.y - top) / (bottom - top)) - std::abs(p.x));
      }
      if (std::abs(p.x) < 88 && p.y > -60) below = std::max(below, 119 - std::abs(p.x) * 0.62f - p.y);
    }
  if (aside <= 0) return {};
  return aside < below ? Vec3{std::copysign(aside, arm.wrist.x) * size, 0, 0} : Vec3{0, below * size, 0};
}

// What an arm is to do, whatever it was told from.
struct Aim {
  Vec3 wrist, elbow;
  Frame hand;
  Art::Hand shape;
};

// A reach is told for the right arm and mirrored for the left. The place is read from the head,
// the trunk or the chest, and the directions from the head only where the place is. Head, chest
// and hips must be set before.
Aim aim(const Bones& bones, int i, const Reach& reach) {
  float s = i ? 1 : -1;
  auto sided = [&](Vec3 v) { return i ? v : across(v); };
  // Unscaled, since directions must not grow with the head.
  Frame turned = reach.on == Reach::On::Head ? bones.head.Scaled(1 / bones.head.right.Length()) : bones.chest;
  Vec3 at = sided(reach.at);
  at = reach.on == Reach::On::Head ? bones.head(at)
    : reach.on == Reach::On::Trunk ? bones.OnTrunk(at)
                                   : bones.chest({at.x * std::max(bones.tall, bones.slim), at.y * bones.tall,
                                       at.z * bones.slim + (bones.isSmall && at.z > 30 ? 14.f : 0)});
  if (bones.isSmall && !bones.reach) {
    bool sings = reach.hand == Art::Hand::Grip && at.y < 40;   // the microphone stays before her chin
    at = sings ? Vec3{at.x, 36, 146} : besideHead(bones, at, reach.on == Reach::On::Head || std::abs(at.x) < 100);
  }
  auto hand = Frame::Along({}, turned.Turn(sided(reach.fingers)), turned.Turn(sided(reach.back)));
  Vec3 held = HandOf(reach.hand).held;
  // What the hand holds comes to the place, not the wrist: the wrist stands back by the held
  // point, turned as the hand is.
  return {at - hand.Turn({s * held.x, held.y, held.z}) * bones.slim, bones.chest.Turn(sided(reach.elbow)), hand, reach.hand};
}

// The hand swings around the shoulder, before her and away from her.
Aim between(const Bones& bones, int i, const Aim& from, const Aim& to, float t) {
  Vec3 shoulder = bones.OnTrunk({i ? 63.f : -63.f, 33, -2}), a = from.wrist - shoulder, b = to.wrist - shoulder;
  float far = Lerp(a.Length(), b.Length(), t), turn = (1 - Dot(Unit(a), Unit(b))) / 2, under = std::max(0.f, t * (1 - t)) * 4;
  // Opposite directions cancel out halfway; the push outwards and to the front leaves one to go
  // by.
  Vec3 aside = bones.chest.Turn({i ? 0.5f : -0.5f, 0, 0.7f}), way = Unit(Mix(Unit(a), Unit(b), t) + aside * (turn * under));
  // The shape of a hand cannot be mixed and changes at the middle.
  Aim out = t < 0.5f ? from : to;
  out.wrist = shoulder + way * far;
  out.elbow = Mix(from.elbow, to.elbow, t);
  auto turned = [&](Vec3 from, Vec3 to, Vec3 over) { return Mix(from, to, t) + over * ((1 - Dot(from, to)) * 0.4f * under); };
  out.hand =
    Frame::Along({}, turned(from.hand.down, to.hand.down, way), turned(from.hand.near, to.hand.near, bones.chest.right * (i ? 1.f : -1.f)));
  return out;
}

// The order matters: besideFace reads the hand and the wrist, and the elbow needs the final
// shoulder and may draw the wrist nearer, so the hand gets its place last.
void stretch(Bones& bones, int i, const Aim& aim, bool isFaceFree) {
  float s = i ? 1 : -1;
  auto& arm = bones.arms[i];
  arm.shape = aim.shape;
  arm.hand = aim.hand;
  arm.wrist = aim.wrist;
  if (isFaceFree) arm.wrist += besideFace(bones, arm);
  arm.shoulder = bones.OnTrunk({s * 63, 33, -2});
  // Raised ones are drawn longer still, or the head would hide what they say.
  float size = bones.tall * (bones.reach <= 0 ? 1 : aim.wrist.y < -20 ? bones.reach * 1.24f : bones.reach);
  float upperLength = (bones.isSmall ? littleUpperArm : upperArm) * size, lowerLength = (bones.isSmall ? littleForearm : forearm) * size;
  arm.elbow = between(arm.shoulder, arm.wrist, upperLength, lowerLength, aim.elbow);
  // A raised arm lifts its shoulder.
  if (float raised = Smooth(0.7f, -0.8f, Dot(Unit(arm.elbow - arm.shoulder), bones.chest.down)); raised > 0) {
    arm.shoulder += bones.chest.Turn({s * -9 * raised, -25 * raised, 0}) * bones.tall;
    // The shoulder has moved, so the elbow is found anew.
    arm.elbow = between(arm.shoulder, arm.wrist, upperLength, lowerLength, aim.elbow);
  }
  arm.hand.at = arm.wrist;
  Vec3 upper = Unit(arm.elbow - arm.shoulder), lower = Unit(arm.wrist - arm.elbow);
  // The elbow points away from both bones. In a nearly straight arm that difference is too small
  // to give a direction, so the wanted one is used.
  arm.out = (upper - lower).Length() > 0.1f ? Unit(upper - lower) : Unit(aim.elbow);
}

// Little figures have shorter legs still.
float legOf(const Bones& bones) { return bones.tall * (bones.isSmall ? 0.46f : 1); }

// Stand must have set the hip and the ground before. `ground` is the height of a standing ankle,
// not of the sole.
void step(Bones& bones, int i, const Step& step, float ground, bool isSeated) {
  float s = i ? 1 : -1;
  auto& leg = bones.legs[i];
  leg.ankle = {s * step.x * bones.tall, ground - step.lift * bones.tall, step.z * bones.tall};
  // The foot turns outwards on its own side, starting from where the hips face.
  float turn = s * step.turn * Engine::pi / 180 + std::atan2(bones.hips.near.x, bones.hips.near.z);
  // A seated figure's knees go up, a standing one's towards the toes, or inwards by `step.knee`.
  Vec3 toes{std::sin(turn), 0, std::cos(turn)}, out = isSeated ? Vec3{s * 0.1f, -1, 0.3f} : Unit(toes + Vec3{-s * step.knee, 0, 0.6f});
  leg.knee = between(leg.hip, leg.ankle, thigh * legOf(bones), shin * legOf(bones), out);
  leg.out = out;
  leg.foot = Frame::Along(leg.ankle, {0, 1, 0}, toes);
  if (step.lift <= 0) return;
  // In the air the toes hang.
  Vec3 shank = Unit(leg.ankle - leg.knee), before = Unit(out - shank * Dot(out, shank));
  float hangs = Smooth(0, 60, step.lift);
  // The foot tips over fully by a lift of 60. Shank and `before` are square to each other, so 0.8
  // and 0.6 make a direction of length 1, about 37 degrees off the shank.
  leg.foot = Frame::Along(leg.ankle, Mix({0, 1, 0}, shank * 0.8f - before * 0.6f, hangs), Mix(toes, before + shank, hangs));
}

}

Posture PostureOf(const Art::Look& look, const Art::Pose& pose) {
  bool isAtEase = pose.outfit != Art::Outfit::Stage && look.ease != Art::Stance::Stand;
  // The plain stance gives way to the figure's own: the one at ease off the stage, where she has
  // one, otherwise her usual stand. Little figures keep the plain one.
  Posture posture = PostureOf(pose.stance == Art::Stance::Stand && !pose.small ? isAtEase ? look.ease : look.stand : pose.stance);
  if (pose.mirrored && pose.stance != Art::Stance::Guitar) posture = Mirrored(posture);
  using Art::Glyph;
  // The prop comes after the mirroring, so it must go to the hand that is now the left one; the
  // guitar's posture is not mirrored at all.
  if (pose.stance == Art::Stance::Hold || pose.stance == Art::Stance::Offer) Take(pose.mirrored ? posture.left : posture.right, pose.prop);
  if ((pose.stance == Art::Stance::Carry || pose.stance == Art::Stance::Embrace) && pose.prop != Glyph::None)
    for (auto* arm : {&posture.left, &posture.right}) Carry(*arm, pose.prop);
  return posture;
}

Bones Stand(const Art::Look& look, const Art::Pose& pose) {
  Posture posture = PostureOf(look, pose);
  return Stand(look, pose, posture, posture, 1, 1);
}

// `body` and `arms` run from 0 to 1 on their own, so the arms may lag behind or lead. Chest, hips
// and head come first, then the hips' ends of the legs and the ground, and last the limbs that
// depend on all of them.
Bones Stand(const Art::Look& look, const Art::Pose& pose, const Posture& from, const Posture& to, float body, float arms) {
  Posture posture = Between(from, to, body);
  Bones bones;
  bones.isSmall = pose.small;
  bones.reach = pose.reach;
  bones.tall = pose.small ? 0.72f : look.tall;
  bones.slim = pose.small ? 1.2f : std::sqrt(look.tall) * look.build;
  bones.shoulders = pose.small ? 0.82f : look.shoulders * 1.13f;
  bones.broad = pose.small ? 0.88f : look.hips;
  auto& sway = posture.sway;
  bones.chest = Frame::Turned(posture.turn, posture.nod, sway.shoulderTilt, {sway.chest, -sway.shrug, 0});
  float swing = pose.small ? 0.4f : 1;           // on short legs it would lift her skirt
  bones.hips = Frame::Turned(posture.turn * 0.6f, 0, sway.hipTilt * swing, Vec3{sway.hips * swing, 285, 0} * bones.tall);
  Vec2 head = Art::HeadAt(pose);
  // A head set by the pose keeps its own tilt, without that of the posture.
  float tilt = pose.head.tilt + (pose.isHeadSet ? 0 : posture.headTilt);
  bones.head = Frame::Turned(pose.head.turn, pose.head.nod, tilt, {head.x, head.y, 6}).Scaled(Art::HeadScale(pose));
  // The ground lies where the leg that bears her reaches it.
  float ground = 1e9f, length = (Joints::thigh + Joints::shin) * 0.996f * Joints::legOf(bones);
  for (int i : {0, 1}) {
    auto& leg = bones.legs[i];
    float s = i ? 1 : -1;
    leg.hip = bones.hips(Vec3{s * 34 * bones.broad * bones.slim / bones.tall, 27, 0} * bones.tall);
    auto& step = i ? posture.rightFoot : posture.leftFoot;
    if (step.lift > 0) continue;
    Vec3 aside = Vec3{s * step.x, 0, step.z} * bones.tall - Vec3{leg.hip.x, 0, leg.hip.z};
    // The lowest place this leg reaches: with a length of 541.8 and the foot 100 away it is 532.5
    // below the hip. The smaller one of both legs counts, so the other knee bends.
    ground = std::min(ground, leg.hip.y + std::sqrt(length * length - Dot(aside, aside)));
  }
  // The legs' own reach holds only for a negative dip with a foot on the ground. Otherwise the
  // ground lies a straight leg below the hip joints, 285 + 27 = 312 down, and a dip brings it
  // nearer, which bends the knees.
  if (ground > 1e8f || posture.dip >= 0) ground = 312 * bones.tall + length - std::max(0.f, posture.dip) * bones.tall;
  bones.feet = pose.small ? 0.86f : 1.06f * look.tall;
  bones.floor = ground + 66 * bones.feet;
  for (int i : {0, 1}) {
    auto aim = Joints::aim(bones, i, i ? to.right : to.left);
    // Both aims are worked out on the same finished trunk before they are mixed, since one may be
    // told from the head and the other from the chest.
    if (arms != 1) aim = Joints::between(bones, i, Joints::aim(bones, i, i ? from.right : from.left), aim, arms);
    Joints::stretch(bones, i, aim, pose.isHeadSet);
    Joints::step(bones, i, i ? posture.rightFoot : posture.leftFoot, ground, posture.isSeated);
  }
  return bones;
}

}
