#pragma once
// How somebody stands, in space, and the body around it. Standing straight the pit of the neck is the origin, the shoulders lie 40
// below it, the waist 190, the hips 285, the knees 588, the soles 922; the head's middle 101 above.
#include "Mesh.h"
#include "world/art/Look.h"

namespace World::Form {

// The trunk of somebody of middle height who stands straight: clothes are cut from it and then bent by Bones::OnTrunk.
// `around` is 0 before her, 0.25 at the right of the picture, 0.5 behind; y runs from −60, under the chin, to 340. `out`: above the skin.
Vec3 OnBody(float around, float y, float out = 0);
// How far from that skin a place is; below 0 inside of it.
float AboveBody(Vec3 p);

// Where that skin lies under a place seen from the front.
Vec3 OnFront(Vec2 p, float out = 0);

struct Bones {
  struct Arm {
    Vec3 shoulder, elbow, wrist;
    Vec3 out;                                  // where the elbow points
    Frame hand;                                // at the wrist: `down` runs along the fingers, `near` out of the back of the hand
    Art::Hand shape = Art::Hand::Relaxed;
  };
  struct Leg {
    Vec3 hip, knee, ankle;
    Vec3 out;                                  // where the knee points
    Frame foot;                                // at the ankle: `near` runs to the toes, `down` to the sole
  };
  // Each at its joint, in the units of somebody of middle height; `chest` at the pit of the neck, `hips` between the hips.
  Frame hips, chest;
  Frame head;  // at its middle, scaled: heads are modelled with the chin 122 below it and the crown 135 above
  Arm arms[2];  // left and right of the picture
  Leg legs[2];
  float slim = 1;  // factor on the thickness of trunk and limbs
  bool isSmall = false;                        // two and a half heads tall
  float feet = 1;                              // their size
  float reach = 0;                             // see Art::Pose
  float floor = 922;                           // below the pit of the neck
  // What her movement does to hair and skirts: where they are left behind, as a share of their weight; how far around her (in turns
  // to the right of the picture); how high they fly.
  Vec3 drift;
  float swirl = 0, flight = 0;
  float tall = 1, shoulders = 1, broad = 1;                    // and on her height, and on the breadth of shoulders and hips

  // From clothes and skin modelled around somebody who stands straight to where they are now.
  Vec3 OnTrunk(Vec3 p) const;
  Vec3 FromTrunk(Vec3 p) const;                // and back
  // On the skin of a limb or above it. `along` runs from 0 at the shoulder or hip over 0.5 at elbow or knee to 1 at wrist or ankle;
  // `around` is 0 where the elbow or the knee points, and runs on as with the trunk.
  Vec3 OnArm(int side, float around, float along, float out = 0) const;
  Vec3 OnLeg(int side, float around, float along, float out = 0) const;

private:
  static constexpr float ribs = 94, loins = 262;               // between them the trunk bends
  Vec3 atWaist(Vec3 built, float y) const;
};
Bones Stand(const Art::Look& look, const Art::Pose& pose);
// On the way from one posture to another; her arms may be ahead of her body or behind it, and swing beyond where they go.
struct Posture;
Bones Stand(const Art::Look& look, const Art::Pose& pose, const Posture& from, const Posture& to, float body, float arms);

}
