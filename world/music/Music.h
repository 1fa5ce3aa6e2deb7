#pragma once
// Songs, menu music, effects and voices: from the sources in world/ to the small files in world/sound/.
#include <filesystem>
#include <string>

namespace World {

// `only` picks by name: "songs/003", "loops/", "effects/tap". With `waves` the uncompressed sound goes there, too.
void BuildMusic(const std::filesystem::path& world, const std::string& only = {}, const std::filesystem::path& waves = {});

}
