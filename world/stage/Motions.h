#pragma once
// Motions of the little stage, and which of them a song calls for.
#include <filesystem>
#include <string>

#include "world/music/Score.h"

namespace World::Stage {

// What stands under "animations" of a motion file, each motion also to the other side, as "step~". A beat lasts half a second
// there; the stage sets the tempo. `pace`: how many beats of the song one of the motion takes.
std::string MakeMotions(const std::filesystem::path& file, float pace = 1);
// Nobody hops a hundred and eighty times a minute.
inline float PaceOf(const Song& song) { return song.tempo > 145 ? 2.f : 1.f; }
// The stage timeline of a song: who moves how from which beat, and where the chorus shines.
std::string MakeTimeline(const Song& song);
// A layout of world/stage/effects/ under the name by which the game asks for it.
std::string ReadEffect(const std::filesystem::path& world, const std::string& file, const std::string& name);

}
