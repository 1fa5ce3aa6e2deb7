#pragma once
// The small sounds of menus, rewards and lives: glass, wood and air, all on the tones of one scale.
#include "Sound.h"
#include <string>
#include <vector>

namespace World {

struct Effect {
  std::string sheet, name;
  int number = -1;             // for those the game asks for by number
  std::string file;            // several cues may sound the same
  double loop = 0;             // seconds from the start to where it begins again
};

// Every cue and the sheet that holds it.
const std::vector<Effect>& Effects();
// The sound of a file named there.
Sound MakeEffect(const std::string& file);

}
