/*
 * Renders songs, loops, effects and spoken lines from the world directory into .opus files below
 * its sound directory. BuildMusic runs four passes that share no state; each one picks its sources
 * by name, makes a Sound and hands it to Keep, which writes it and, on request, an uncompressed
 * copy. Songs and loops both go from a .song file through ReadSong, Mix and Master, but a song is
 * given a fading end while a loop is cut so that it joins onto itself.
 */
#include "Music.h"
#include "Effects.h"
#include "Mixer.h"
#include "Notation.h"
#include "../voices/Voices.h"
#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <set>

namespace World {
namespace {

constexpr float songLoudness = -14, loopLoudness = -17;

// An empty filter is found in any name, so leaving it out renders everything.
bool Wanted(const std::string& name, const std::string& only) { return name.find(only) != std::string::npos; }

std::vector<std::filesystem::path> SongFiles(const std::filesystem::path& directory, const std::string& only) {
  std::vector<std::filesystem::path> files;
  for (auto& entry : std::filesystem::directory_iterator(directory))
    if (entry.path().extension() == ".song" && Wanted(directory.filename().string() + "/" + entry.path().stem().string(), only))
      files.push_back(entry.path());
  // Directory order is unspecified; sorting gives the same order of work and printed lines on each
  // run.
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

void RenderLoops(const std::filesystem::path& world, const std::string& only, const std::filesystem::path& waves) {
  for (auto& file : SongFiles(world / "music/loops", only)) {
    // The second of three passes has the first one's last tones in its ears, as every later one will.
    auto song = ReadSong(file, 3);
    auto sound = Mix(song);
    Master(sound, loopLoudness);
    // The file holds one pass and a second more: loopLead before the place to go back to, and
    // loopLead after the place to leave.
    size_t pass = static_cast<size_t>(std::lround(song.Seconds(song.length / 3) * sampleRate)),
           tail = static_cast<size_t>(loopLead * 2 * sampleRate);
    Sound loop(pass + tail);
    std::copy_n(sound.left.begin() + pass, loop.Frames(), loop.left.begin());
    std::copy_n(sound.right.begin() + pass, loop.Frames(), loop.right.begin());
    // Players never play the same thing twice: the end glides into what stands before the place where it goes on.
    size_t end = pass + static_cast<size_t>(loopLead * sampleRate), glide = sampleRate / 20;
    // With a pass of 20 s the glide runs from 20.45 s to 20.5 s. From there on the samples equal
    // those from 0.5 s on, so a player that jumps from 20.5 s back to loopLead hears no step.
    for (auto* side : {&loop.left, &loop.right})
      for (size_t i = end - glide; i < loop.Frames(); ++i) {
        float there = std::min(1.f, (i + 1 - (end - glide)) / static_cast<float>(glide));
        (*side)[i] += ((*side)[i - pass] - (*side)[i]) * there;
      }
    // These short fades touch only the outer edges, which lie outside the repeated stretch.
    loop.Fade(0.004f, 0.004f);
    Keep(loop, world / "sound/music" / (file.stem().string() + ".opus"), 80, false, waves);
    fmt::print("{}: {:.2f} s\n", file.stem().string(), song.Seconds(song.length / 3));
  }
}

void RenderEffects(const std::filesystem::path& world, const std::string& only, const std::filesystem::path& waves) {
  // Several cues may share one effect; the set makes each sound once.
  std::set<std::string> files;
  for (auto& cue : EffectCues(world))
    if (Wanted("effects/" + cue.effect, only)) files.insert(cue.effect);
  EffectMaker maker(world);
  for (auto& file : files) {
    auto sound = maker.Make(file);
    bool tap = file.starts_with("tap0");
    Keep(sound, world / "sound/effects" / (file + ".opus"), tap ? 64 : 80, tap, waves);
  }
}

void RenderVoices(const std::filesystem::path& world, const std::string& only, const std::filesystem::path& waves) {
  Speaker speaker(world);
  for (auto& lines : {VoiceLines(world), StoryLines(world)}) {
    for (auto& line : lines) {
      if (!Wanted("voices/" + line.cue, only)) continue;
      auto sound = speaker.Speak(line);
      Keep(sound, world / "sound/voices" / (line.cue + ".opus"), 32, true, waves);
    }
  }
}

void RenderSongs(const std::filesystem::path& world, const std::string& only, const std::filesystem::path& waves) {
  for (auto& file : SongFiles(world / "music/songs", only)) {
    auto song = ReadSong(file);
    for (auto& remark : Criticise(song)) fmt::print("{}: {}\n", file.filename().string(), remark);
    auto sound = Mix(song);
    // The fade of 1.2 s fits into the 1.5 s added here, so it starts 0.3 s after the last written
    // bar and leaves the bars themselves alone.
    sound.Resize(static_cast<size_t>((song.Seconds(song.length) + 1.5) * sampleRate));
    sound.Fade(0, 1.2f);
    Master(sound, songLoudness);
    Keep(sound, world / "sound/songs" / (file.stem().string() + ".opus"), 88, false, waves);
    fmt::print("{} {}: {:.1f} s, {:.1f} LUFS\n", file.stem().string(), song.About("title"), sound.Seconds(), sound.Loudness());
  }
}

}

std::string SongSheet(int song) { return fmt::format("song_{:03}", song); }

void BuildMusic(const std::filesystem::path& world, const std::string& only, const std::filesystem::path& waves) {
  RenderSongs(world, only, waves);
  RenderLoops(world, only, waves);
  RenderEffects(world, only, waves);
  RenderVoices(world, only, waves);
}

}
