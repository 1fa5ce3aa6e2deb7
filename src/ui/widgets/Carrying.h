#pragma once
// What a finger carries across the screen: it hangs on the finger, a little behind it, and swings.
//
//   Carrying::Lift(body, above);               // as the drag begins: over everything else
//   Carrying::Follow(body, finger);            // in every frame
//   Carrying::Land(body);                      // let go, wherever it moves then
#include "foundation/Basics.h"

namespace Carrying {

void Lift(Object& body, Object& above, float scale);
void Follow(Object& body, Vec2 finger);
void Land(Object& body, float scale = 1);

}
