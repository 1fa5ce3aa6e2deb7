#pragma once
// A whole person. The origin is the pit of the neck; the head's middle is 141 above, the soles about 960 below.
#include "Look.h"

namespace World::Art {

// The head against the body, and where its middle lies.
inline float HeadScale(const Pose& pose) { return pose.small ? 2.05f : 0.92f; }
inline Vec2 HeadAt(const Pose& pose) { return {0, pose.small ? -228.f : -141.f}; }

class Figure {
public:
  Figure(Canvas& canvas, const Look& look, const Pose& pose);
  void Paint();

  // The parts of which a jointed figure is made, one at a time. `side` is −1 for the left, 1 for the right.
  enum class Limb { HairBehind, Leg, Skirt, Trunk, Arm, Shoulder, Head };
  void PaintLimb(Limb limb, int side = 0);
  enum class Joint { Neck, Waist, Shoulder, Elbow, Wrist, Hip, Knee };
  Vec2 Place(Joint joint, int side = 0) const;

private:
  enum class Hand { Relaxed, Open, Grip, Point, Peace, Flat };
  struct Arm {
    Vec2 shoulder, elbow, wrist;
    Hand hand = Hand::Relaxed;
    float handDegrees = 0;
    bool beforeHead = false;
    bool thumbLeft = false;
  };
  Canvas& c;
  const Look& look;
  Pose pose;
  Arm arms[2];
  float lineScale = 1;
  Color skin, skinLine, skinShade, main, accent, pale, dark;
  // Cloth of the stage dress: bodice and its panel, the skirt's layers from the top, edges, bows.
  Color bodice, panel, over, middle, under, trim, knot;
  void chooseCloth();

  Vec2 sway(Vec2 p) const;
  void setArms();
  void paintLegs(int only = 0);
  void paintNeck();
  Points boneOf(const Arm& arm) const;         // shoulder to wrist, the elbow at half way
  void limb(const Points& area, Color color, Color line, Color shade);
  void paintArm(const Arm& arm);
  void paintHand(const Arm& arm);
  void paintMicrophone(const Arm& arm);
  void paintProp();
  void paintSleeve(const Arm& arm);
  void paintForearm(const Arm& arm);
  void paintShoulder(const Arm& arm, int side);
  void paintSkirt();
  void paintTop();

  Color lineOf(Color color) const;
  void shadow(const Points& area, float far);
  void cloth(const Points& area, Color color, float width = 3);
  void skirt(float top, float topHalf, float hem, float hemHalf, int folds, Color color, Color trim, float trimHeight, float sway = 0,
    bool starry = false);
  void frill(const Points& along, float depth, int folds, Color color);
  void bow(Vec2 center, float size, Color color, float degrees = 0);
};

// A bow for hair and dresses, as wide as twice its size.
void PaintBow(Canvas& canvas, Vec2 center, float size, Color color, float degrees);

}
