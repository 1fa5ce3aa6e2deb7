#include "Cast.h"

#include <stdexcept>

#include "Table.h"

namespace World {

const Idol& Cast::Get(int id) const {
  for (auto& idol : idols)
    if (idol.id == id) return idol;
  throw std::runtime_error("there is no idol " + std::to_string(id));
}

std::vector<const Idol*> Cast::Members(int group) const {
  std::vector<const Idol*> out;
  for (auto& idol : idols)
    if (idol.group == group) out.push_back(&idol);
  return out;
}

Cast LoadCast(const std::filesystem::path& folder) {
  Cast cast{ReadBlocks<Group>(folder / "groups.txt"), ReadBlocks<Idol>(folder / "idols.txt"), ReadGrid<Card>(folder / "cards.txt"),
    ReadGrid<Thing>(folder / "items.txt"), ReadGrid<Thing>(folder / "honors.txt"), ReadGrid<StockCard>(folder / "stock.txt")};
  for (auto& idol : cast.idols) {
    bool known = false;
    for (auto& group : cast.groups) known |= group.id == idol.group;
    if (!known) throw std::runtime_error(idol.name + " belongs to no group");
    idol.cut = idol.group - 1;
  }
  for (auto& card : cast.cards) cast.Get(card.idol);
  return cast;
}

}
