/*
 * Resolves a comma-separated list of voice ids into lines and checks whether a unit has their
 * speakers.
 */
#include "LiveDialogMaster.h"
#include <sstream>

std::vector<const CharacterVoiceMaster*> LiveDialogMaster::Lines() const {
  std::vector<const CharacterVoiceMaster*> lines;
  std::istringstream ids(CharacterVoiceIdString);
  for (std::string id; std::getline(ids, id, ',');) lines.push_back(CharacterVoiceMaster::GetByPK(std::atoi(id.c_str())));
  return lines;
}

std::string LiveDialogMaster::CueSheetName() const {
  auto lines = Lines();
  return lines.empty() || !lines[0] ? std::string() : lines[0]->CueSheetName;
}

// A dialog without lines suits any unit, since all_of holds for an empty list; a single null line
// rules the dialog out.
bool LiveDialogMaster::IsSatisfy(Unit unit) const {
  return std::ranges::all_of(Lines(), [&](auto* line) {
    return line && std::ranges::any_of(unit, [&](auto* card) { return card && card->CharacterId == line->CharacterId; });
  });
}
