/*
 * Reads the songs of a folder, makes and checks their charts, and writes them as binary files.
 * BuildCharts starts with MakeCharts, which throws at the first chart that breaks a rule, so no
 * file is written before all charts have passed.
 */
#include "Charts.h"
#include "../music/Notation.h"
#include "ChartWriter.h"
#include <algorithm>
#include <fmt/ranges.h>
#include <fstream>
#include <stdexcept>

namespace World {

std::vector<SongFacts> MakeCharts(const std::filesystem::path& world) {
  std::vector<SongFacts> songs;
  for (auto& entry : std::filesystem::directory_iterator(world / "music/songs")) {
    if (entry.path().extension() != ".song") continue;
    // The file name without its extension is the id: 12.song gives 12, and a name that does not
    // begin with a number throws.
    SongFacts facts{std::stoi(entry.path().stem().string()), ReadSong(entry.path())};
    auto& song = facts.song;
    facts.seconds = static_cast<float>(song.Seconds(song.length));
    // The preview starts at the first section whose name begins with the word the song gives, or
    // with chorus where it gives none; without a match it stays at 0.
    for (auto& section : song.sections)
      if (section.name.starts_with(song.About("preview").empty() ? "chorus" : song.About("preview"))) {
        facts.previewBeat = static_cast<float>(section.tick) / ticksPerBeat;
        break;
      }
    for (auto difficulty : chartDifficulties) {
      auto chart = MakeChart(song, difficulty, facts.id == firstSong && difficulty == ChartDifficulty::Easy);
      if (auto faults = CheckChart(chart, song.tempo); !faults.empty())
        throw std::runtime_error(
          fmt::format("{} difficulty {}: {}", entry.path().string(), static_cast<int>(difficulty), fmt::join(faults, ", ")));
      int notes = static_cast<int>(chart.notes.size());
      facts.charts.push_back({difficulty, ChartLevel(chart, song.tempo), notes, std::move(chart)});
    }
    songs.push_back(std::move(facts));
  }
  // A folder lists its files in no fixed order.
  std::sort(songs.begin(), songs.end(), [](auto& a, auto& b) { return a.id < b.id; });
  return songs;
}

std::vector<SongFacts> BuildCharts(const std::filesystem::path& world, const std::filesystem::path& to) {
  auto songs = MakeCharts(world);
  std::filesystem::create_directories(to);
  for (auto& song : songs)
    for (auto& chart : song.charts) {
      auto bytes = WriteChart(chart.chart);
      auto file = to / fmt::format("M{:03}_{}.bin", song.id, static_cast<int>(chart.difficulty));
      std::ofstream out(file, std::ios::binary);
      out.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
      // A failed opening or writing only marks the stream, so one test after the flush catches
      // both.
      if (!out.flush()) throw std::runtime_error(file.string() + ": cannot be written");
    }
  return songs;
}

}
