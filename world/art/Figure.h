#pragma once
// A whole person. The origin is the pit of the neck; the head's middle lies 107 above, the soles of somebody of middle height 950 below.
#include "Hands.h"

namespace World::Art {

// The head against the body, and where its middle lies.
inline float HeadScale(const Pose& pose) { return pose.small ? 1.85f : 0.71f; }
inline Vec2 HeadAt(const Pose& pose) { return {0, pose.small ? -228.f : -107.f}; }

class Figure {
public:
  Figure(Canvas& canvas, const Look& look, const Pose& pose);
  void Paint();

  // The parts of which a jointed figure is made, one at a time. `side` is −1 for the left, 1 for the right.
  enum class Limb { HairBehind, Leg, Skirt, Trunk, Arm, Shoulder, Head, Face };
  void PaintLimb(Limb limb, int side = 0);
  const Body& Stands() const { return body; }

private:
  Canvas& c;
  const Look& look;
  Pose pose;
  Body body;
  float lineScale;
  Color skin, skinLine, skinShade, main, accent, pale, dark;
  // Cloth of the stage dress: bodice and its panel, the skirt's layers from the top, edges, bows.
  Color bodice, panel, over, middle, under, trim, knot;
  Bottom bottom;
  Sleeves sleeves;
  Legwear legwear;
  void choose();

  void paintHead(Limb limb);
  void paintLegs(int only = 0);
  void paintShoe(int side, Color color, float shaft);
  void paintNeck();
  void limb(const Points& area, Color color);
  void paintArm(int side);
  void paintForearm(int side);                 // from above the elbow on: what may lie before the trunk
  void paintMicrophone();
  void paintQuill(int side);
  void paintUmbrella();
  void paintHeld(const ArmPose& arm);
  void paintProp();

  // ---- clothes: Dress.cpp
  Color lineOf(Color color) const;
  void shadow(const Points& area, float far);
  void cloth(const Points& area, Color color, float width = 2.6f);
  void crease(const Knots& way, Color color, float width = 7);
  Points trunk(const Knots& neckline, float hem, float loose = 0) const;
  void frill(const Points& along, float depth, int folds, Color color);
  void bow(Vec2 center, float size, Color color, float degrees = 0);
  struct Flare {
    float top, topHalf, hem, hemHalf;
    int folds;
    float soft = 1;                            // 0 for pressed pleats
  };
  void skirt(const Flare& flare, Color color, Color trim = {}, float trimHeight = 0, bool isStarry = false);
  void trousers(float end, float wide, Color color);
  Bottom worn() const;
  void paintBottom();
  void paintApron();
  void paintTop();
  void paintStageTop();
  void paintSleeve(int side);
  void paintShoulder(int side);
};

}
