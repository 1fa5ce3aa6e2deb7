#pragma once
// Whose an order of the store is. One that was paid once is credited to one player, whoever hands in its receipt.
#include "KeptText.h"
#include <cstdint>
#include <map>
#include <memory>

namespace Server {

class OrderBook {
public:
  explicit OrderBook(const std::string& directory);            // of the players; empty: in memory
  // Whoever asks first has it, from then on for good; a FileError when that cannot be kept.
  bool Belongs(const std::string& order, int64_t player);

private:
  void Read();
  std::unique_ptr<KeptText> file;
  std::string text = "{";                       // of the file, without its end
  std::map<std::string, int64_t> owners;
  bool isRead = false;
};

}
