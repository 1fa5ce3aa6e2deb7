/*
 * Reads the tables of people, groups and cards into one Cast and ties their rows together.
 * LoadCast refuses idols without a group and cards without a person, derives measures such as
 * height, and hands hair, twins and framings to their owners. Get, Members and Singers then search
 * the loaded lists; what they return points into the Cast, which must outlive it and keep its
 * lists unchanged meanwhile.
 */
#include "Cast.h"

#include <sstream>
#include <stdexcept>

#include "engine/files/Table.h"

namespace World {

const Idol& Cast::Get(int id) const {
  for (auto people : {&idols, &others, &guests})
    for (auto& one : *people)
      if (one.id == id) return one;
  throw std::runtime_error("there is no idol " + std::to_string(id));
}

std::vector<const Idol*> Cast::Members(int group) const {
  std::vector<const Idol*> out;
  for (auto& idol : idols)
    if (idol.group == group) out.push_back(&idol);
  return out;
}

std::vector<const Idol*> Cast::Singers() const {
  std::vector<const Idol*> out;
  for (auto people : {&idols, &guests})
    for (auto& one : *people)
      if (!one.twinOf) out.push_back(&one);
  return out;
}

namespace {

std::vector<std::vector<Engine::Vec3>> readWays(const std::string& path) {
  // One way exists from the start, so a path without "/" is a single way; "a b / c d" becomes two
  // ways of two knots.
  std::vector<std::vector<Engine::Vec3>> ways(1);
  std::stringstream words(path);
  for (std::string word; words >> word;) {
    if (word == "/") {
      ways.emplace_back();
      continue;
    }
    if (!Engine::Vec3::FromText(ways.back().emplace_back(), word)) throw std::runtime_error("hair.txt: " + word + " is no place");
  }
  if (ways.back().size() != ways[0].size()) throw std::runtime_error("hair.txt: two ways have as many knots: " + path);
  return ways;
}

}

Cast LoadCast(const std::filesystem::path& folder) {
  using Engine::ReadBlocks, Engine::ReadGrid;
  // The order must be that of the fields in Cast; several lists have the same type, so a swap
  // would compile.
  Cast cast{ReadBlocks<Group>(folder / "groups.txt"), ReadBlocks<Idol>(folder / "idols.txt"), ReadGrid<Card>(folder / "cards.txt"),
    ReadGrid<Thing>(folder / "items.txt"), ReadGrid<Thing>(folder / "honors.txt"), ReadGrid<StockCard>(folder / "stock.txt"),
    ReadBlocks<Idol>(folder / "others.txt"), ReadBlocks<Idol>(folder / "guests.txt"), ReadBlocks<Dress>(folder / "dresses.txt")};
  const auto everybody = {&cast.idols, &cast.others, &cast.guests};
  for (auto& idol : cast.idols) {
    bool known = false;
    for (auto& group : cast.groups) known |= group.id == idol.group;
    if (!known) throw std::runtime_error(idol.name + " belongs to no group");
    idol.cut = idol.group - 1;
  }
  for (auto& guest : cast.guests) guest.cut = guest.group - 1;
  for (auto people : everybody)
    for (auto& one : *people) one.tall = one.centimetres / 158.f;
  for (auto& tress : Engine::ReadGrid<Art::Tress>(folder / "hair.txt")) {
    tress.ways = readWays(tress.path);
    for (auto people : everybody)
      for (auto& one : *people)
        if (one.id == tress.idol) one.tresses.push_back(tress);
  }
  // The twin is a copy, so cut, height and hair must be filled in before this.
  for (auto& guest : cast.guests)
    for (auto& other : cast.guests)
      if (other.twinOf == guest.id) guest.twin = std::make_shared<Idol>(other);
  // Called only for its throw: a card of an unknown person stops the loading.
  for (auto& card : cast.cards) cast.Get(card.idol);
  for (auto& framing : Engine::ReadBlocks<Art::Framing>(folder / "framings.txt"))
    for (auto& card : cast.cards)
      if (card.id == framing.id) card.framing = framing;
  return cast;
}

}
