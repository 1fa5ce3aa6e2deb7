/*
 * Works out where a person's joints lie for a given look and pose. Construction picks a posture
 * from one table, turns it over if the pose is mirrored, and keeps a copy beside the body's
 * proportions; the other methods only read these. A point on the trunk is widened, turned, tilted
 * and shifted before it is scaled, an arm point goes with the shoulders, and a knee or ankle is
 * only scaled. The bones join three such joints into one line. All points start in the units of an
 * unscaled figure, and scaling comes last.
 */
#include "Body.h"

#include <map>

namespace World::Art {

namespace {

using enum Hand;

// Shared by several stances, so a change here moves each of them. The numbers are elbow, wrist,
// hand and the direction of the fingers; the left arm keeps the default thumb, the right one sets
// it.
constexpr ArmPose hangsLeft{{-86, 156}, {-92, 262}, Relaxed, 184}, hangsRight{{86, 156}, {92, 262}, Relaxed, 176, false, true};
constexpr ArmPose onHipLeft{{-146, 132}, {-76, 214}, Flat, 128};
constexpr LegPose straightLeft{{-37, 604}, {-33, 884}, -8}, straightRight{{37, 604}, {33, 884}, 8};
constexpr LegPose restsLeft{{-24, 600}, {-52, 872}, -26}, restsRight{{24, 600}, {52, 872}, 26};

// Each entry gives the arms, the legs, then hips, hip tilt, shoulder tilt, turn, head tilt and
// seat in the order of Posture. What is left out at the end takes the defaults there: Stand names
// only its arms and gets the plain legs and no tilt. In Wave, -14, -5, 4, -4, 4 move the hips 14
// to the left, tilt them 5 degrees anticlockwise and the shoulders 4 clockwise. A stance without
// an entry makes the lookup throw.
const std::map<Stance, Posture> postures{
  {Stance::Stand, {{hangsLeft, hangsRight}}},
  {Stance::Puppet, {{{{-90, 152}, {-100, 258}, Relaxed, 184}, {{90, 152}, {100, 258}, Relaxed, 176, false, true}}}},
  {Stance::Wave,
    {{{{-104, 150}, {-128, 246}, Open, 200}, {{140, 128}, {160, 20}, Open, 12, true}}, {straightLeft, restsRight}, -14, -5, 4, -4, 4}},
  {Stance::Sing,
    {{{{-150, 108}, {-214, 24}, Open, -40}, {{118, 146}, {44, 64}, Grip, -20, true}}, {restsLeft, straightRight}, 16, 5, -5, 6, -5}},
  {Stance::Heart, {{hangsLeft, {{120, 150}, {40, 108}, Flat, -66, true, false}}, {straightLeft, restsRight}, -12, -4, 3, -4, 5}},
  {Stance::Point, {{onHipLeft, {{150, -42}, {176, -152}, Point, 10, true}}, {restsLeft, straightRight}, 16, 6, -7, 4, -4}},
  {Stance::Peace, {{onHipLeft, {{138, 126}, {124, 18}, Peace, 8, true}}, {straightLeft, restsRight}, -14, -5, 4, -4, 6}},
  {Stance::Sit, {{{{-108, 150}, {-60, 246}, Flat, 150}, {{108, 150}, {60, 246}, Flat, 210, false, true}}}},
  {Stance::Hold, {{onHipLeft, {{140, 136}, {58, 98}, Grip, -12, true}}, {straightLeft, restsRight}, -12, -4, 3, -4, 5}},
  {Stance::Carry, {{{{-112, 154}, {-44, 176}, Flat, 56, false, false}, {{112, 154}, {44, 176}, Flat, -56, false, true}}}},
  {Stance::Guitar,
    {{{{-138, 128}, {-126, 26}, Grip, 62, true}, {{132, 142}, {52, 176}, Relaxed, -78, false}},
      {{{-52, 600}, {-84, 880}, -14}, {{52, 600}, {84, 880}, 14}}, 0, 0, -4}},
  {Stance::Cheeks,
    {{{{-116, 126}, {-66, 22}, Flat, 8, true}, {{116, 126}, {66, 22}, Flat, -8, true, true}},
      {{{-22, 600}, {-40, 882}, 14}, {{22, 600}, {40, 882}, -14}}}},
  {Stance::Cheer,
    {{{{-146, -10}, {-162, -120}, Open, -8, true, true}, {{146, -10}, {162, -120}, Open, 8, true}},
      {straightLeft, {{46, 570}, {78, 800}, 150}}, -10, -5}},
  {Stance::Hair, {{onHipLeft, {{156, 50}, {124, -50}, Flat, -30, true, true}}, {restsLeft, straightRight}, 16, 5, -5, 5, -5}},
  // Their own ways to stand.
  {Stance::Skip,
    {{{{-132, 128}, {-186, 212}, Open, 226, false, true}, {{140, 112}, {152, 4}, Open, 14, true}},
      {{{-34, 604}, {-26, 884}, -6}, {{52, 574}, {92, 792}, 150}}, -14, -6, 7, -8, 7}},
  {Stance::Captain,
    {{onHipLeft, {{154, 80}, {124, -22}, Peace, -30, true, true}}, {{{-44, 604}, {-66, 884}, -18}, {{44, 602}, {60, 882}, 16}}, 18, 6, -6,
      8, -5}},
  {Stance::Bashful,
    {{{{-104, 142}, {-24, 74}, Fist, 14, true, false}, {{104, 142}, {24, 74}, Fist, -14, true, true}},
      {{{-20, 602}, {-44, 880}, 22}, {{20, 602}, {44, 880}, -22}}, 8, 3, 0, 0, -8}},
  {Stance::Notes,
    {{{{-108, 152}, {-8, 172}, Flat, 68, false, false}, {{108, 152}, {24, 132}, Flat, -74, false, true}},
      {{{-28, 604}, {-22, 884}, -6}, {{28, 604}, {22, 884}, 6}}, 0, 0, 0, 0, 4}},
  {Stance::Poise,
    {{{{-100, 152}, {6, 170}, Flat, 92, false, false}, {{98, 148}, {52, 46}, Relaxed, -14, true, true}},
      {{{-20, 606}, {4, 888}, -10}, {{30, 600}, {26, 876}, 20}}, -16, -5, 4, -10, 5}},
  {Stance::Pocket,
    {{{{-128, 142}, {-72, 232}, Hidden, 150}, {{152, -6}, {78, -70}, Hidden, -60}},
      {{{-40, 604}, {-58, 884}, -20}, {{46, 600}, {84, 876}, 26}}, -18, -6, 6, 6, 8}},
  {Stance::Fight,
    {{{{-142, 122}, {-112, 36}, Fist, 10, true, true}, {{142, -30}, {154, -138}, Fist, 6, true}},
      {{{-66, 596}, {-110, 878}, -24}, {{60, 596}, {100, 878}, 22}}, -6, -4, -7, -6, -5}},
  {Stance::Still,
    {{{{-94, 154}, {-20, 204}, Flat, 96, false, false}, {{94, 154}, {24, 208}, Flat, -100, false, true}},
      {{{-24, 604}, {-19, 884}, 0}, {{24, 604}, {19, 884}, 0}}}},
  {Stance::Curtsy,
    {{{{-126, 148}, {-120, 252}, Pinch, 196, false, true}, {{126, 148}, {120, 252}, Pinch, 164, false}},
      {{{-20, 600}, {14, 880}, -6}, {{34, 596}, {46, 868}, 30}}, 0, 0, 3, 6, -6}},
  {Stance::Proud,
    {{onHipLeft, {{142, 88}, {100, 2}, Flat, -44, true, true}}, {{{-24, 606}, {-10, 888}, -12}, {{30, 600}, {36, 874}, 24}}, 16, 5, -4, -12,
      7}},
  {Stance::Snack,
    {{{{-108, 150}, {-46, 84}, Pinch, 16, true}, {{120, 118}, {84, 14}, Flat, -10, true, true}},
      {{{-24, 602}, {-46, 880}, 18}, {{24, 602}, {46, 880}, -18}}, -8, -3, 2, 0, 9}},
  {Stance::Drowsy,
    {{{{-96, 154}, {-118, 254}, Relaxed, 190}, {{134, 92}, {96, -4}, Fist, -30, true, true}},
      {{{-26, 604}, {-28, 884}, 6}, {{22, 600}, {44, 878}, -16}}, 10, 4, -6, 4, 11}},
  // For pictures of a moment.
  {Stance::Jump,
    {{{{-140, 50}, {-190, -40}, Open, -44, true, true}, {{146, -30}, {148, -144}, Open, 8, true}},
      {{{-62, 524}, {-24, 690}, 160}, {{64, 548}, {108, 762}, 24}}, 6, 6, -6, 6, -5}},
  {Stance::Run,
    {{{{-134, 108}, {-178, 196}, Fist, 214, false, true}, {{128, 132}, {88, 36}, Fist, -6, true}},
      {{{-34, 536}, {-8, 762}, -8}, {{58, 596}, {118, 742}, 150}}, -10, -6, 8, -10, -4}},
  {Stance::Ledge,
    {{{{-114, 156}, {-106, 262}, Flat, 176, false, false}, {{114, 156}, {106, 262}, Flat, 184, false, true}},
      {{{-46, 392}, {-36, 664}, -12}, {{46, 392}, {56, 652}, 16}}, 0, 0, -3, 4, 6, true}},
  {Stance::Lean,
    {{{{-134, 168}, {-30, 196}, Flat, 94, false, false}, {{134, 168}, {38, 188}, Flat, -98, false, true}}, {straightLeft, restsRight}, 10,
      4, 5, 0, 9}},
  {Stance::Umbrella,
    {{{{-92, 154}, {-104, 258}, Relaxed, 188}, {{118, 146}, {62, 84}, Grip, -5, true}}, {straightLeft, restsRight}, -14, -5, 4, -6, 6}},
  {Stance::Reach,
    {{{{-124, 146}, {-128, 246}, Relaxed, 196}, {{136, 134}, {120, 54}, Open, 16, true, false, 1.7f}}, {straightLeft, restsRight}, -16, -6,
      8, -10, 5}},
  {Stance::Lying,
    {{{{-150, 26}, {-164, -92}, Relaxed, -24, true, true}, {{120, 150}, {40, 108}, Flat, -66, true, false}},
      {{{-16, 600}, {-66, 868}, -24}, {{64, 584}, {20, 830}, 20}}, 12, 6, -5, 0, -4}},
  {Stance::Pane,
    {{{{-108, 142}, {-26, 96}, Fist, 18, true, false}, {{146, 118}, {138, 2}, Open, 4, true, false, 1.4f}}, {straightLeft, restsRight}, -10,
      -4, 5, -6, 4}},
  {Stance::Write,
    {{{{-118, 150}, {-84, 216}, Flat, 120, false, false}, {{146, 140}, {104, 126}, Pinch, -128, true}}, {straightLeft, restsRight}, -8, -3,
      4, -4, 5}},
  {Stance::Ribbon,
    {{{{-172, -28}, {-134, -138}, Pinch, 16, true, true}, {{172, -28}, {134, -138}, Pinch, -16, true}}, {straightLeft, restsRight}, -8, -3,
      0, 0, 5}},
};

constexpr float littleBreadth = 1.28f;

// Goes from 0 to 1 without a kink at either end and stays flat outside, so neighbouring parts of
// the trunk blend without a crease. smooth(60, 270, 165) is 0.5. The two limits must differ, or it
// divides by zero.
float smooth(float from, float to, float y) {
  float t = std::clamp((y - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

// As y grows downwards, positive degrees turn clockwise in the picture: {1, 0} by 90 becomes {0,
// 1}, which is below.
Vec2 rotated(Vec2 p, float degrees) {
  float a = degrees * Engine::pi / 180;
  return {p.x * std::cos(a) - p.y * std::sin(a), p.x * std::sin(a) + p.y * std::cos(a)};
}

}

namespace {

Vec2 across(Vec2 p) { return {-p.x, p.y}; }

// Each side takes the other side's limb with x and angles negated, so the right arm of Wave, wrist
// {160, 20} at 12 degrees, becomes the left one, wrist {-160, 20} at -12. The thumb changes sides
// as well, while hand, nearness and being in front stay. Whatever is not set here, such as the
// seat, comes over with the copy.
Posture mirrored(const Posture& p) {
  Posture out = p;
  for (int i : {0, 1}) {
    auto& arm = p.arms[1 - i];
    out.arms[i] = {across(arm.elbow), across(arm.wrist), arm.hand, -arm.degrees, arm.isFront, !arm.thumbLeft, arm.near};
    out.legs[i] = {across(p.legs[1 - i].knee), across(p.legs[1 - i].ankle), -p.legs[1 - i].foot};
  }
  out.hips = -p.hips;
  out.hipTilt = -p.hipTilt;
  out.shoulderTilt = -p.shoulderTilt;
  out.turn = -p.turn;
  out.headTilt = -p.headTilt;
  return out;
}

// A plain Stand gives way to the person's own way to stand; a small figure keeps the plain one,
// and any other stance is taken as asked. The reference points into the table, so it stays good
// while the program runs.
const Posture& postureOf(const Look& look, const Pose& pose) {
  return postures.at(pose.stance == Stance::Stand && !pose.small ? look.stand : pose.stance);
}

}

// A guitar pose ignores the wish to be mirrored, so the instrument stays on the same side. Breadth
// grows with the root of the height: at 1.21 tall and a build of 1 it is 1.1.
Body::Body(const Look& look, const Pose& pose)
  : posture(pose.mirrored && pose.stance != Stance::Guitar ? mirrored(postureOf(look, pose)) : postureOf(look, pose)),
    tall(look.tall),
    breadth(std::sqrt(look.tall) * look.build),
    shoulders(look.shoulders),
    hips(look.hips),
    small(pose.small) {}

// The last step for every joint. A small figure ignores height and shortens only what lies below
// 300: an ankle at 884 comes to 300 + 584 * 0.56, about 627. Others grow by the full height
// downwards but only by its root sideways, so tall people do not look inflated.
Vec2 Body::built(Vec2 p) const {
  if (small) return {p.x * littleBreadth, p.y > 300 ? 300 + (p.y - 300) * 0.56f : p.y};
  return {p.x * std::sqrt(tall), p.y * tall};
}

// Sitting first draws together what lies below 230, so the hips at 300 come up to about 276.
Vec2 Body::OnTrunk(Vec2 p) const {
  if (posture.isSeated && p.y > 230) p.y = 230 + (p.y - 230) * 0.66f;
  // The width passes from the shoulder factor to the hip factor between 60 and 270. Dividing
  // breadth by the root of the height leaves just the build, because built() multiplies by that
  // root again; it sets in between 40 and 120 so that the shoulder joints keep their place.
  float low = smooth(60, 270, p.y),
        wide = small ? 1 : Lerp(shoulders, hips, low) * Lerp(1.f, breadth / std::sqrt(tall), smooth(40, 120, p.y));
  // The trunk is treated as rounded: turning narrows it by the cosine and pushes its front
  // sideways, by up to 44 in the middle and about 14 at the edges. The share is clamped so that
  // the root never gets a negative number.
  float turn = posture.turn * Engine::pi / 180, share = std::clamp(p.x / 90, -1.f, 1.f);
  float x = p.x * wide * std::cos(turn) + 44 * std::sqrt(1 - share * share * 0.9f) * std::sin(turn) * smooth(-10, 70, p.y);
  float tilt = Lerp(posture.shoulderTilt, posture.hipTilt, low);
  // The pivot goes down the spine with the point but stops at 285. Above that only the sideways
  // distance is tilted; a hem at 335 hangs 50 below the pivot and swings with the hips as one
  // piece.
  Vec2 middle{posture.hips * smooth(20, 285, p.y), std::min(p.y, 285.f)};
  return built(middle + rotated({x, p.y - middle.y}, tilt));
}

// Broad shoulders push the arms outwards: a factor of 1.1 moves them by 7. Within 70 of the middle
// the push shrinks to nothing, or a hand crossing the chest would jump from one side to the other.
// The arms then turn about the point 40 below the neck, by only part of the shoulder tilt.
Vec2 Body::beside(Vec2 p) const {
  float sides = p.x < 0 ? -1 : 1, push = small ? 0 : 70 * (shoulders - 1);
  return built(Vec2{0, 40} + rotated(p + Vec2{sides * push * std::min(1.f, std::abs(p.x) / 70), -40}, posture.shoulderTilt * 0.6f));
}

namespace {

// The joint itself is not handed to the curve, only a point shortly before it and one shortly
// after, which rounds the bend. The nearer `sharp` is to 1, the closer both lie to the joint and
// the harder the corner.
Points bone(Vec2 a, Vec2 joint, Vec2 b, float sharp) {
  Vec2 in = a + (joint - a) * sharp, out = joint + (b - joint) * (1 - sharp);
  return Curve({{a.x, a.y}, {in.x, in.y}, {out.x, out.y}, {b.x, b.y}});
}

}

// `side` is -1 or 1, since it both places the shoulder and chooses the limb. The hip moves with
// the trunk but knee and ankle do not, so the feet stay where they are when the hips sway.
Points Body::ArmBone(int side) const { return bone(Shoulder(side), Elbow(side), Wrist(side), 0.945f); }
Points Body::LegBone(int side) const { return bone(Hip(side), Knee(side), Ankle(side), 0.92f); }

}
