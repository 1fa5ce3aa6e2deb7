#pragma once
// All the ways to stand. Both sides are told alike: x runs away from the middle of the body.
#include "Mesh.h"
#include "world/art/Look.h"

namespace World::Form {

struct Reach {
  enum class On { Chest, Trunk, Head } on;     // whose place `at` is given in: Trunk for what touches her, Head in the units of heads
  Vec3 at;                                     // the middle of the palm, or of what the fingers hold
  Vec3 elbow;                                  // where it points
  Vec3 fingers, back;                          // where they and the back of the hand look
  Art::Hand hand;
};
struct Step {
  float x = 27, z = -4, turn = 10;             // of the ankle; the toes turn outwards by so many degrees
  float lift = 0;                              // above the ground
  float knee = 0.3f;                           // how far it looks inwards
};
struct Sway {
  float hips = 0, hipTilt = 0, shoulderTilt = 0;               // to the right of the picture; clockwise
  float chest = 0, shrug = 0;                  // beside her head, to the right of the picture; up to her ears
};
struct Posture {
  Reach left, right;
  Step leftFoot, rightFoot;
  Sway sway;
  float turn = 0, nod = 0, headTilt = 0;       // of the chest, in degrees
  bool isSeated = false;
  float dip = -1;                              // how far her knees give; below 0 one leg is straight
};
const Posture& PostureOf(Art::Stance stance);
Posture PostureOf(const Art::Look& look, const Art::Pose& pose);                // as she does it, with what she holds
Posture Mirrored(Posture posture);
void Take(Reach& arm, Art::Glyph thing);                       // as its size asks for
void Carry(Reach& arm, Art::Glyph thing);                      // the same with both hands
// Body and feet on the way from one to the other; how arms get there is a matter of the bones.
Posture Between(const Posture& from, const Posture& to, float t);

}
