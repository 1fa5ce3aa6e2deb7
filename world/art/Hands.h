#pragma once
// Hands. The wrist is the origin, the fingers point up, the thumb is on the right; an open palm is 35 high.
#include "Body.h"

namespace World::Art {

void PaintHand(Canvas& c, Hand hand, Color skin);

}
