#pragma once
// Moments that are not seen from before her.
#include "Moments.h"

namespace World::Art {

// As large as a card.
Canvas PaintView(const Look& look, const Moment& moment);

}
