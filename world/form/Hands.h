#pragma once
// Hands in each of their shapes, made once. The wrist is the origin, y runs along the fingers, z out of the back of the hand; the thumb
// lies at −x, as with the hand at the right of the picture.
#include "Bones.h"

namespace World::Form {

struct HandShape {
  Mesh skin, creases, nails;
  Mesh darts;                                  // what is sewn into the back of a glove
  Vec3 held;                                   // what the fingers close around passes here
};
const HandShape& HandOf(Art::Hand shape, bool isSmall = false);  // little figures have short, plump ones
// Of a thing that is carried between both hands.
float HalfBreadthOf(Art::Glyph thing);

}
