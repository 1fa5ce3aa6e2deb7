#pragma once
// Episodes: plays in world/stories/, made into the scripts that the game performs.
#include "engine/json/Json.h"
#include "engine/sound/CueSheetWriter.h"
#include "world/cast/Acting.h"
#include <map>
#include <set>

namespace World {

struct Story {
  std::string name;                             // cider_001
  Engine::Json script;
  std::vector<Engine::CueSource> voices;        // lines of the cue sheet that goes with it
  std::set<std::string> files;                  // pictures and music that it needs
  std::set<Acting> acts;                        // who is seen otherwise than she always stands
  std::string title, subtitle;
  bool isLettered = false;                      // its card shows pictures of both
  std::string TitlePicture(const std::string& part) const { return "adv_title_" + name + "_" + part + ".png"; }
  std::map<int, int> lines;                     // how many each idol says
  size_t length = 0;                            // of all that is to be read
};

// Throws std::runtime_error naming file and line when something is not understood or does not exist.
Story ReadStory(const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& file);
std::vector<Story> ReadStories(const std::filesystem::path& world, const Cast& cast);
// Writes cider_001.json and cider_001.acb.
void BuildStories(const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& to);

}
