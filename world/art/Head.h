#pragma once
// Head and hair. The origin lies between the eyes' height and the middle of the face; the chin is 124 below,
// the top of the skull 145 above.
#include "Look.h"

namespace World::Art {

class Head {
public:
  Head(Canvas& canvas, const Look& look, const HeadPose& pose) : c(canvas), look(look), pose(pose) { prepare(); }
  void PaintBehind();                          // hair that falls behind neck and shoulders
  void PaintFront();                           // face, hair around it, trinkets

private:
  // One tuft of a mass of hair: from the gap before it down to its tip, which hooks to the right (above 0) or left.
  struct Tuft {
    Vec2 gap, tip;
    float hook = 0, blunt = 0, wave = 0;
  };
  // Hair drawn as one body: over the crown, then down and up along its tufts. Strands flow from the whorl.
  struct Mass {
    Points crown;
    std::vector<Tuft> tufts;
    Vec2 end, whorl{0, -150};
    float reach = 0.55f;
    Points area;
  };
  struct Lock {
    Points line;
    float width;
    Points area;
  };
  Canvas& c;
  const Look& look;
  HeadPose pose;
  float sinTurn = 0, cosTurn = 1, sinNod = 0;
  Color hairLine, hairShade, hairDeep, hairLight, skinLine, skinShade;

  void prepare();
  Vec2 turned(Vec2 p, float depth) const;
  Vec2 onFace(Vec2 p) const;
  Vec2 onHair(Vec2 p) const;
  Vec2 behind(Vec2 p) const;
  Brush hairBrush(float top = -160, float bottom = 150) const;

  void paintMass(const Mass& mass, const std::function<Vec2(Vec2)>& place, const Brush& brush, float depth = 1);
  void paintLock(const Lock& lock);
  Mass fringe() const;
  std::vector<Lock> sideLocks() const;
  void paintFace();
  void paintEye(int side, bool lashesOnly = false);
  void paintBrow(int side);
  void paintMouth();
  void paintTrinket();
  void paintTail(Vec2 root, float side, float length, float width, float lift);
  void paintBraid(Vec2 root, float side, float length);
  void paintDrop(Vec2 root, float side, float length);
  void paintBun(Vec2 center, float size);
};

}
