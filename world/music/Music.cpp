#include "Music.h"
#include "Mixer.h"
#include "Notation.h"
#include <algorithm>
#include <fmt/format.h>

namespace World {
namespace {

constexpr float songLoudness = -12.5f, loopLoudness = -17;

std::vector<std::filesystem::path> SongFiles(const std::filesystem::path& directory, const std::string& only) {
  std::vector<std::filesystem::path> files;
  for (auto& entry : std::filesystem::directory_iterator(directory))
    if (entry.path().extension() == ".song" && entry.path().filename().string().find(only) != std::string::npos) files.push_back(entry.path());
  std::sort(files.begin(), files.end());
  return files;
}

void Keep(Sound& sound, const std::filesystem::path& to, int kilobits, bool mono, const std::filesystem::path& waves) {
  WriteCompressed(to, sound, kilobits, mono);
  if (!waves.empty()) {
    std::filesystem::create_directories(waves);
    WriteWave(waves / to.filename().replace_extension(".wav"), sound);
  }
}

}

void BuildMusic(const std::filesystem::path& world, const std::string& only, const std::filesystem::path& waves) {
  for (auto& file : SongFiles(world / "music/songs", only)) {
    auto song = ReadSong(file);
    for (auto& remark : Criticise(song)) fmt::print("{}: {}\n", file.filename().string(), remark);
    std::vector<float> levels;
    auto sound = Mix(song, &levels);
    if (!waves.empty()) for (size_t i = 0; i < levels.size(); ++i) fmt::print("  {:10} {:6.1f}\n", song.tracks[i].name, levels[i]);
    sound.Resize(static_cast<size_t>((song.Seconds(song.length) + 1.5) * sampleRate));
    sound.Fade(0, 1.2f);
    Master(sound, songLoudness);
    Keep(sound, world / "sound/songs" / (file.stem().string() + ".opus"), 96, false, waves);
    fmt::print("{} {}: {:.1f} s, {:.1f} LUFS\n", file.stem().string(), song.About("title"), sound.Seconds(), sound.Loudness());
  }
}

}
