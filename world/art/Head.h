#pragma once
// Head and hair together. The origin is the middle of the head; the chin is 124 below, the crown 148 above.
#include "Face.h"
#include "Hair.h"

namespace World::Art {

class Head {
public:
  Head(Canvas& canvas, const Look& look, const HeadPose& pose)
    : c(canvas),
      look(look),
      pose(pose),
      skull(look, this->pose),
      hair(canvas, look, skull, pose.fall),
      face(canvas, look, this->pose, skull) {}
  void PaintBehind();                          // hair that falls behind neck and shoulders
  void PaintFront();                           // face, hair around it, trinkets

private:
  Canvas& c;
  const Look& look;
  HeadPose pose;
  Skull skull;
  Hair hair;
  Face face;
};

}
