#pragma once
// A music video for a song: its group on the move, cut to the beat, with the words as they are sung.
#include <filesystem>
#include <vector>

namespace World::Stage {

// Renders with ffmpeg into world/movies/, where the result is kept: only who changes the video needs to run this.
// With `picture` only the frames at those beats are saved, side by side, to look at.
void BuildMovie(
  const std::filesystem::path& world, int song, const std::filesystem::path& picture = {}, const std::vector<double>& beats = {});

}
