#pragma once
// Which episodes there are, how they open, what they bring, and the pictures by which they are known.
#include "Tables.h"
#include "world/art/Covers.h"

namespace World {

void AddEpisodes(Tables& tables);
// What a device fetches for each of them, once all files are packed.
void AddDownloadSizes(Tables& tables, const std::function<int64_t(const std::string& fileName)>& sizeOf);
// Of the episodes and layers; the tables name them.
std::vector<Art::Cover> Covers(const Tables& tables);

}
