#pragma once
// How people are built and how they stand. The origin is the pit of the neck; standing straight, the waist lies 190 below it,
// the hips 285, the knees 600, the soles 950. Clothes are drawn for somebody who does, and bent with her.
#include "Look.h"

namespace World::Art {

enum class Hand { Relaxed, Open, Flat, Fist, Grip, Cup, Point, Peace, Pinch, Hidden };

struct ArmPose {
  Vec2 elbow, wrist;                           // from a shoulder at ±70, 40
  Hand hand = Hand::Relaxed;
  float degrees = 180;                         // where the fingers point: 0 up, 90 to the right
  bool isFront = false;                        // before hair and face
  bool thumbLeft = false;
  float near = 1;                              // how much larger the hand is, because it is stretched towards the viewer
};
struct LegPose {
  Vec2 knee, ankle;
  float foot = 0;                              // degrees it turns to the right; beyond ±90 it is seen from behind
};
struct Posture {
  ArmPose arms[2];                             // left and right of the picture
  LegPose legs[2]{{{-37, 604}, {-33, 884}, -8}, {{37, 604}, {33, 884}, 8}};
  float hips = 0, hipTilt = 0, shoulderTilt = 0;               // to the right; clockwise
  float turn = 0;                              // of the trunk, degrees
  float headTilt = 0;
  bool isSeated = false;                       // the thighs come towards the viewer
};

class Body {
public:
  Body(const Look& look, const Pose& pose);
  Vec2 OnTrunk(Vec2 p) const;                  // and on what hangs from the hips
  Vec2 Shoulder(int side) const { return OnTrunk({side * 70.f, 40}); }
  Vec2 Elbow(int side) const { return beside(arm(side).elbow); }
  Vec2 Wrist(int side) const { return beside(arm(side).wrist); }
  Vec2 Hip(int side) const { return OnTrunk({side * 36.f, 300}); }
  Vec2 Knee(int side) const { return built(leg(side).knee); }
  Vec2 Ankle(int side) const { return built(leg(side).ankle); }
  Points ArmBone(int side) const;              // shoulder to wrist, the elbow at half way
  Points LegBone(int side) const;
  const ArmPose& arm(int side) const { return posture.arms[side > 0]; }
  const LegPose& leg(int side) const { return posture.legs[side > 0]; }
  Posture posture;
  float Slim() const { return small ? 1.2f : breadth; }

private:
  float tall, breadth, shoulders, hips;
  bool small;
  Vec2 built(Vec2 p) const;                    // by her height, or by the proportions of a little figure
  Vec2 beside(Vec2 p) const;                   // arms go with the chest
};

}
