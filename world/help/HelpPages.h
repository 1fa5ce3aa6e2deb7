#pragma once
// Pages that explain the game with pictures of it.
#include "world/cast/Cast.h"

namespace World {

// One of the pages that a screen shows when somebody comes there for the first time: who tells it, and three things to know.
struct HelpPage {
  RECORD(HelpPage, Engine::NoBase)
  FIELD(set, int32_t) = 0;
  FIELD(idol, int32_t) = 1;
  FIELD(place, Art::Place) = Art::Place::Stage;
  FIELD(title, std::string);
  FIELD(speech, std::string);
  FIELD(picture1, std::string);                // see GamePictures.h
  FIELD(text1, std::string);
  FIELD(picture2, std::string);
  FIELD(text2, std::string);
  FIELD(picture3, std::string);
  FIELD(text3, std::string);
  RECORD_END
  bool IsNews() const { return set < 1000; }    // of that version
  std::optional<int32_t> Event() const { return set >= 20000 ? std::optional(set - 20000) : std::nullopt; }      // whose rules it tells
};
std::vector<HelpPage> ReadHelpPages(const std::filesystem::path& world);

// What the server's own pages tell. Their pictures stand beside the others, below "share/".
std::string MakeHelpPlan(const std::filesystem::path& world);

// All of these pictures. `painted` is the folder of those that the game shows in them.
void PaintHelp(
  const std::filesystem::path& world, const Cast& cast, const std::filesystem::path& painted, const std::filesystem::path& folder);

}
