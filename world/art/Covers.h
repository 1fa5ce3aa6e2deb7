#pragma once
// Pictures by which episodes and their layers are known.
#include "People.h"
#include <optional>

namespace World::Art {

// The moment of an episode by which it is known, as ../cast/stills.txt tells it: like a card, but within 576 × 324.
struct Still : Framing {
  RECORD(Still, Framing)
  FIELD(place, Place) = Place::Studio;
  FIELD(tint, Engine::Color);                  // of its lamps
  FIELD(idol, int32_t) = 0;
  FIELD(stance, Stance) = Stance::Stand;
  FIELD(mood, Mood) = Mood::Smile;
  FIELD(outfit, Outfit) = Outfit::Uniform;
  FIELD(prop, Glyph) = Glyph::None;
  RECORD_END
};

struct Cover {
  std::string name;                            // of the file
  std::optional<Still> still = {};             // of an episode
  std::string place = {};                      // "008"; the others show who is in them, and where
  std::vector<int> people = {};
  std::string title, subtitle;                 // written on the wide ones, which are buttons
  Glyph mark = Glyph::None;                    // beside the title
  float height = 0;                            // of those
  bool IsButton() const { return !title.empty(); }
};
// Those with `only` in their names. `onPainted` hears how many of how many are there, from any thread.
void PaintCovers(const Cast& cast, const std::vector<Cover>& covers, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t done, size_t total)>& onPainted);

}
