/*
 * Collects cues by the name of their sheet and writes one .acb file for each sheet. Effects, voice
 * lines, songs and loops all go through add, which points the cue at a recording in world/sound.
 * The sheet BuiltIn is put together partly from copies, so its effects can be picked only after
 * the sheet SE has been filled. Writing comes last, when no sheet grows any more.
 */
#include "Sheets.h"
#include "../voices/Voices.h"
#include "Effects.h"
#include "Music.h"
#include "Notation.h"
#include "engine/sound/CueSheetWriter.h"
#include <fmt/format.h>
#include <map>
#include <sstream>

namespace World {

// Voices are on top, taps come through, and with all sliders in the middle nothing is ever cut off.
constexpr float musicVolume = 0.7f;

int BuildSheets(const std::filesystem::path& world, const std::filesystem::path& to) {
  std::map<std::string, std::vector<Engine::CueSource>> sheets;
  auto add = [&](const std::string& sheet, Engine::CueSource cue, const std::string& file) {
    cue.file = (world / "sound" / (file + ".opus")).string();
    sheets[sheet].push_back(std::move(cue));
  };
  for (auto& cue : EffectCues(world))
    add(cue.sheet, {.name = cue.name, .number = cue.number, .category = "effect", .volume = cue.volume, .loopEnd = cue.loop},
      "effects/" + cue.effect);
  for (auto& lines : {VoiceLines(world), StampLines(world), NavigatorLines(world)})
    for (auto& line : lines) add(line.sheet, {.name = line.cue, .category = "voice"}, "voices/" + line.recording);
  for (auto& entry : std::filesystem::directory_iterator(world / "music/songs")) {
    auto name = entry.path().stem().string();
    // The name of the file has to begin with a number, otherwise stoi throws and no sheet is
    // written.
    if (entry.path().extension() == ".song")
      add(SongSheet(std::stoi(name)), {.name = SongSheet(std::stoi(name)), .category = "music", .volume = musicVolume}, "songs/" + name);
  }
  for (auto& entry : std::filesystem::directory_iterator(world / "music/loops")) {
    if (entry.path().extension() != ".song") continue;
    auto song = ReadSong(entry.path());
    // One loop can serve several cues, separated by spaces. Its end is counted from the lead: 1536
    // ticks at tempo 120 are 16 seconds, so it ends at loopLead + 16.
    std::istringstream cues(song.About("cues"));
    for (std::string cue; cues >> cue;)
      add(cue == "bgm_title_default" ? "BuiltIn" : cue,
        {.name = cue, .category = "music", .volume = musicVolume, .loopStart = loopLead, .loopEnd = loopLead + song.Seconds(song.length)},
        "music/" + entry.path().stem().string());
  }
  // What is heard before the first download comes with the program.
  for (auto& cue : std::vector(sheets["SE"]))
    if (cue.number == 1 || cue.number == 2) sheets["BuiltIn"].push_back(cue);
  // These lines get a second cue under another name: idol 7 becomes vo_download_007.
  for (auto& line : VoiceLines(world))
    if (line.use == VoiceUse::MyPageDefault && line.cue.ends_with("_001"))
      add("BuiltIn", {.name = fmt::format("vo_download_{:03}", line.idol), .category = "voice"}, "voices/" + line.cue);

  std::filesystem::create_directories(to);
  for (auto& [name, cues] : sheets)
    Engine::WriteCueSheet(cues, (to / (name + ".acb")).string(), name == "BuiltIn" ? (to / "BuiltIn.awb").string() : "");
  return static_cast<int>(sheets.size());
}

}
