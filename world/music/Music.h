#pragma once
// Songs, menu music, effects and voices: from the sources in world/ to the small files in world/sound/.
#include <filesystem>
#include <string>

namespace World {

// A loop goes back to this moment (seconds), not to the start: whatever a codec does at the edges stays unheard.
constexpr double loopLead = 0.5;
// The cue sheet of a song, and the cue in it.
std::string SongSheet(int song);

// `only` picks by name: "songs/003", "loops/", "effects/tap". With `waves` the uncompressed sound goes there, too.
void BuildMusic(const std::filesystem::path& world, const std::string& only = {}, const std::filesystem::path& waves = {});

}
