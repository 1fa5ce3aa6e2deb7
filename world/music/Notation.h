#pragma once
// Reads the song files; README.md beside this file shows how they are written.
#include "Score.h"
#include <filesystem>

namespace World {

// The whole form `passes` times over. Throws std::runtime_error naming file and line.
Song ReadSong(const std::filesystem::path& file, int passes = 1);

// What a careful listener would call wrong: melody notes on strong beats that rub against the chord, leaps nobody can sing.
std::vector<std::string> Criticise(const Song& song);

}
