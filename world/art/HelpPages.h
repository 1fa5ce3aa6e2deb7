#pragma once
// Pages that explain a screen: an idol tells three things about it.
#include "Cards.h"

namespace World::Art {

Canvas PaintHelpPage(const HelpPage& page, const Idol& idol);

}
