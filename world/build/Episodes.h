#pragma once
// Which episodes there are, how they open, what they bring, and the pictures by which they are known.
#include "Tables.h"
#include "world/art/Covers.h"

namespace World {

void AddEpisodes(Tables& tables);
// Of the episodes and layers; the tables name them.
std::vector<Art::Cover> Covers(const Tables& tables);

}
