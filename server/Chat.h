#pragma once
// Rooms in which players send each other stamps.
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

namespace Server {

class Chat {
public:
  using Send = std::function<void(const std::string& text)>;
  int Enter(Send send);                         // a new connection; its number
  void Leave(int connection);
  size_t Count() const { return guests.size(); }
  void Receive(int connection, std::string_view text);
  // To everybody in a room, as if that player had sent it.
  void SendStamp(const std::string& room, int64_t userId, int64_t stampId);

private:
  struct Guest {
    Send send;
    std::string room;
    int64_t userId = 0;
  };
  std::map<int, Guest> guests;
  int last = 0;
};

}
