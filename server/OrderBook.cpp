/*
 * Remembers which player each order belongs to, in a map that is filled from the file at the first
 * question. Belongs answers known orders from the map and adds new ones to the file and then to
 * the map. `text` stays without its closing part, so that an entry can be appended.
 */
#include "OrderBook.h"
#include "engine/files/Files.h"
#include "engine/json/Json.h"

namespace Server {

using namespace Engine;

constexpr std::string_view orderSealName = "seal";
constexpr KeptText::Seal orderSeal{",\n  \"seal\": \"", "\"\n}\n"};

OrderBook::OrderBook(const std::string& directory) {
  if (directory.empty()) return;
  for (auto& name : Files::List(directory, "orders*.new*")) Files::Delete(directory + name);     // of a server that was killed
  file = std::make_unique<KeptText>(directory + "orders", orderSeal, [](auto) { return false; });          // nobody writes it by hand
}

void OrderBook::Read() {
  if (auto known = file ? file->Read() : std::nullopt) {
    auto document = Json::Parse(*known);         // one that cannot be read sells nothing: who has paid would pay again
    for (auto& [order, player] : document.Entries())
      if (order != orderSealName) owners[order] = player.Integer();
    text = known->substr(0, known->rfind(orderSeal.before));
  }
  isRead = true;
}

bool OrderBook::Belongs(const std::string& order, int64_t player) {
  if (!isRead) Read();
  if (auto known = owners.find(order); known != owners.end()) return known->second == player;
  if (file) {
    auto next = text + (owners.empty() ? "\n  " : ",\n  ") + Json::Stringify(order) + ": " + std::to_string(player);
    // Written before the map learns of it: when this throws, the order still belongs to nobody and
    // can be handed in again.
    file->Write(next);
    text = std::move(next);
  }
  owners[order] = player;
  return true;
}

}
