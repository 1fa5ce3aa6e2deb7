#pragma once
// What players write to whoever runs the server, and the errors that their games send with it: a readable file beside the players.
#include <cstdint>
#include <string>
#include <string_view>

namespace Server {

class Letterbox {
public:
  explicit Letterbox(const std::string& directory);            // of the players; empty: nothing is kept
  // A FileError when it cannot be kept. Nobody fills the disk with it: a full file gives way to a new one, and the one before goes.
  void Put(int64_t now, int64_t player, std::string_view text);

private:
  std::string path;
};

}
