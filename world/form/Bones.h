#pragma once
// How somebody stands, in space. Standing straight the pit of the neck is the origin, the shoulders lie 40 below it, the waist 190,
// the hips 285, the knees 600, the soles 950; the head's middle 114 above.
#include "Mesh.h"
#include "world/art/Body.h"

namespace World::Form {

struct Bones {
  struct Arm {
    Vec3 shoulder, elbow, wrist;
    Frame hand;                                // at the wrist: `down` runs along the fingers, `near` out of the back of the hand
    Art::Hand shape = Art::Hand::Relaxed;
  };
  struct Leg {
    Vec3 hip, knee, ankle;
    Frame foot;                                // at the ankle: `near` runs to the toes, `down` to the sole
  };
  // Each at its joint, in the units of somebody of middle height; `chest` at the pit of the neck, `hips` between the hips.
  Frame hips, chest;
  Frame head;  // at its middle, scaled: heads are modelled with the chin 122 below it and the crown 148 above
  Arm arms[2];  // left and right of the picture
  Leg legs[2];
  float slim = 1;  // factor on the thickness of trunk and limbs

  // From clothes and skin modelled around somebody who stands straight to where they are now.
  Vec3 OnTrunk(Vec3 p) const;
};
Bones Stand(const Art::Look& look, const Art::Pose& pose);

}
