#pragma once
// What hangs over shops and lies on their packs: an awning, whoever keeps the shop, and what there is.
#include "Album.h"

namespace World::Art {

void AddShopfronts(Album& album, const Cast& cast);

}
