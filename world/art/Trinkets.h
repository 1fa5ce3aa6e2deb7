#pragma once
// What she wears on her head, and bows for hair and dresses.
#include "Skull.h"

namespace World::Art {

void PaintTrinket(Canvas& c, const Look& look, const Skull& skull);
// As wide as twice its size.
void PaintBow(Canvas& c, Vec2 center, float size, Color color, float degrees);

}
