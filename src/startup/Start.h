#pragma once
// Connects the folders with each other and opens the first scene.
#include "live/stage/LiveTypes.h"
#include <string>

namespace Startup {

struct Options {
  std::string server;      // where the first request goes
  std::string data;        // directory of this device's files, ends in "/"
  std::string scene;       // opened directly, as the player stored here or a new one; empty: the game begins as for a player
  std::string story;       // the script of one that is played at once, from the home screen
  int live = 0, difficulty = 0;       // a song that is played at once
  LiveSituation situation = LiveSituation::Normal;        // CoopLive, Vslive: in a room with players of the server's
};
void Begin(const Options& options);
bool IsInputFree();

}
