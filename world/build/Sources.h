#pragma once
// What the world is made of, and whether that has changed.
#include <filesystem>
#include <string>
#include <vector>

namespace World {

using Sources = std::vector<std::filesystem::path>;

// Every header that the code of this folder includes, itself or by another one, and the source beside each of them: the game's
// records that it fills, the formats that it writes.
Sources IncludedBy(const std::filesystem::path& folder);

// Of everything in these files and folders, names included.
std::string DigestOf(const Sources& sources);

}
