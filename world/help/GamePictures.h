#pragma once
// Small pictures that the game itself draws, for the pages that explain it: notes, gauges, buttons as they are. Each is a
// template of Pieces.xml, "Tap"; some show a word or a sign, "Button おまかせ".
#include "world/art/Canvas.h"
#include "engine/App.h"

namespace World {

class GamePictures {
public:
  static constexpr int Width = 640, Height = 360;
  // `painted`: the folder of all that is painted. No game may run in this process meanwhile.
  explicit GamePictures(const std::filesystem::path& painted);
  ~GamePictures();
  GamePictures(const GamePictures&) = delete;
  Art::Canvas Draw(const std::string& piece, Engine::Color main);              // in the dress of that colour
};

}
