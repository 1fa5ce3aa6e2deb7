#pragma once
// The charts of all songs, and what the song tables say about them.
#include "ChartMaker.h"
#include <filesystem>

namespace World {

struct SongFacts {
  int id = 0;
  Song song;                                  // its `about` holds title, reading, mood, words ...
  float seconds = 0;
  float previewBeat = 0;                      // the first chorus, counted from the start
  struct Difficulty {
    ChartDifficulty difficulty;
    int level = 0, notes = 0;
    Chart chart;
  };
  std::vector<Difficulty> charts;
};

// Reads the songs and makes their charts; throws when one of them breaks a rule.
std::vector<SongFacts> MakeCharts(const std::filesystem::path& world);

// The same, written to `to` under the names the game asks for, not yet enciphered: M001_4.bin
std::vector<SongFacts> BuildCharts(const std::filesystem::path& world, const std::filesystem::path& to);

}
