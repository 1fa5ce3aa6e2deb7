#pragma once
// Covers of the songs.
#include "People.h"

namespace World::Art {

struct Song {
  int id = 0;
  std::string title, mood;
};

// Titles are taken from the songs' own sources, in the order of their numbers.
std::vector<Song> FindSongs(const std::filesystem::path& folder);

constexpr int jacketSize = 512;
Canvas PaintJacket(const Song& song, const Cast& cast);
Canvas PaintRandomJacket();
Canvas PaintSongPlace(const Song& song, const Cast& cast);    // behind the lane

}
