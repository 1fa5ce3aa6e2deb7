#pragma once
// A head in space. Faces and hair are drawn as seen from the front; this says where each of their points lies once she turns.
// The origin is the middle of the head, the chin lies 124 below it, the crown 148 above.
#include "Look.h"

namespace World::Art {

class Skull {
public:
  Skull(const Look& look, const HeadPose& pose);
  Vec2 At(Vec2 p, float depth) const;          // depth towards the viewer; the neck's axis is 0
  Vec2 OnFace(Vec2 p, float depth = 58) const; // depth of the middle of the face, which falls off to the sides
  // On the mass of hair: `front` 1 lies before the skull, −1 behind it, 0 hangs beside it.
  Vec2 OnHair(Vec2 p, float front = 1) const;
  Vec2 OnRim(Vec2 p) const { return {p.x, p.y - 20 * sinNod}; }  // a head is as round from everywhere
  Points FaceArea() const;                     // up to the forehead, where the hair covers it
  Points Jaw() const;                          // the drawn part of its outline, from ear to ear
  float Turned() const { return sinTurn; }

private:
  float sinTurn, cosTurn, sinNod;
  Points half;                                 // left edge from the temple to the chin, seen from the front
  Vec2 edge(Vec2 p, int side) const;
};

}
