#pragma once
// Dresses as the shop shows them: worn, on a hanger, in sets.
#include "Album.h"

namespace World::Art {

void AddDresses(Album& album, const Cast& cast);

}
