#pragma once
// The small sounds of menus, rewards and lives: glass, wood and air, all on the tones of one scale.
// effects.txt says how each is made, cues.txt by which names the game asks for them.
#include "Sound.h"
#include <map>
#include <string>
#include <vector>

namespace World {

struct EffectCue {
  std::string sheet, name;
  int number = -1;             // for those the game asks for by number
  std::string effect;          // several cues may sound the same
  double loop = 0;             // seconds after which it begins again
  float volume = 0.8f;
};

// Every cue and the sheet that holds it.
std::vector<EffectCue> EffectCues(const std::filesystem::path& world);

class EffectMaker {
public:
  explicit EffectMaker(const std::filesystem::path& world);
  Sound Make(const std::string& effect) const;

private:
  struct Recipe {
    float peak;
    std::string steps;
  };
  std::map<std::string, Recipe> recipes;
};

}
