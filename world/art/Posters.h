#pragma once
// The groups as the title shows them: four people in one light, close together, and the place that they sing to.
#include "world/cast/Cast.h"

namespace World::Art {

// Both as large as a background. The people stand at the right and leave the left to the logo.
Canvas PaintPosterGround(const Group& group);
Canvas PaintPosterPeople(const Cast& cast, const Group& group);
Canvas PaintGroupLogo(const Group& group);
Canvas PaintGroupCutIn(const Cast& cast, const Group& group);  // what flashes up when they sing together

}
