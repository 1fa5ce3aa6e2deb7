#pragma once
// Packs everything in world/sound/ into the cue sheets that the game loads by name.
#include <filesystem>

namespace World {

// Returns how many there are. Nothing is rendered here: this runs on every player's machine.
int BuildSheets(const std::filesystem::path& world, const std::filesystem::path& to);

}
