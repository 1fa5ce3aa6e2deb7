#pragma once
// Eyes, brows, nose and mouth on the skin of a turned head.
#include "Skull.h"

namespace World::Art {

// What her mood makes of her features.
struct Expression {
  float open = 1;                              // upper lids: 0 closed
  float squint = 0;                            // lower lids pushed up; closed eyes then smile
  float browLift = 0, browTilt = 0;            // above 0 the inner ends go up: worry
  float blush = 0.35f, iris = 1;
  // The mouth: half its width, how far it opens, how far its corners go up, whether teeth are seen.
  float width = 12, gape = 0, corners = 1, teeth = 0;
  bool wavy = false;
};
Expression ExpressionOf(const Look& look, Mood mood);

class Face {
public:
  Face(Canvas& canvas, const Look& look, const HeadPose& pose, const Skull& skull);
  void PaintSkin();                            // with the nose and the glow of her cheeks
  void PaintShade(const std::vector<Points>& hair);            // what the hair throws on it
  void PaintFeatures();
  void PaintThroughHair();                     // brows and a breath of the lashes are seen through the fringe

private:
  Canvas& c;
  const Look& look;
  const HeadPose& pose;
  const Skull& skull;
  Expression mood;
  Color line, shade, lash;
  Points on(const Points& points) const;
  void paintEye(int side);
  void paintClosedEye(int side, const std::function<Vec2(Vec2)>& place);
  void paintIris(const std::function<Vec2(Vec2)>& place, Vec2 centre, float rx, float ry);
  void paintLights(Vec2 middle, float rx, float ry);
  void paintBrow(int side);
  void paintMouth();
  void paintLines();
};

}
