#pragma once
// A music video for a song: its group on the move, cut to the beat, with the words as they are sung.
#include <filesystem>

namespace World::Stage {

// Renders with ffmpeg into world/movies/, where the result is kept: only who changes the video needs to run this.
// With `picture` only the frame at that beat is saved, to look at.
void BuildMovie(const std::filesystem::path& world, int song, const std::filesystem::path& picture = {}, double beat = 0);

}
