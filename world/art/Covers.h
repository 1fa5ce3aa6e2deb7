#pragma once
// Pictures by which episodes and their layers are known: who is in them, and where.
#include "People.h"

namespace World::Art {

struct Cover {
  std::string name;                            // of the file
  std::string place;                           // "008"
  std::vector<int> people;
  std::string title, subtitle;                 // written on the wide ones, which are buttons
  Glyph mark = Glyph::None;                    // beside the title
  float height = 0;                            // of those
  bool IsButton() const { return !title.empty(); }
};
// Those with `only` in their names. `onPainted` hears how many of how many are there, from any thread.
void PaintCovers(const Cast& cast, const std::vector<Cover>& covers, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t done, size_t total)>& onPainted);

}
