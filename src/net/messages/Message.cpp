#include "Message.h"
#include <algorithm>

namespace NetworkModel {

std::string ReplyKey(std::string_view className) {
  std::string key(className.substr(3));
  if (key[0] >= 'A' && key[0] <= 'Z') key[0] += 'a' - 'A';
  return key;
}

static std::vector<Message>& Registered() {
  static std::vector<Message> messages;
  return messages;
}

bool Register(Message message) { return Registered().push_back(std::move(message)), true; }
const std::vector<Message>& Messages() { return Registered(); }

const Message* FindMessage(std::string_view apiName) {
  auto found = std::ranges::find(Registered(), apiName, &Message::apiName);
  return found == Registered().end() ? nullptr : &*found;
}

}
