/*
 * Turns request fields and documents into text and back, and keeps the list of replies that
 * DEFINE_MESSAGE fills during static initialization. FindMessage searches that list by path.
 */
#include "Message.h"
#include "engine/crypt/Encoding.h"
#include <algorithm>

namespace NetworkModel {

bool JoinedNumbers::FromText(JoinedNumbers& numbers, std::string_view text) {
  return Engine::ReadText(Engine::TypeOf<std::vector<int64_t>>(), static_cast<std::vector<int64_t>*>(&numbers), text);
}
std::string JoinedNumbers::ToText() const {
  return Engine::WriteText(Engine::TypeOf<std::vector<int64_t>>(), static_cast<const std::vector<int64_t>*>(this));
}

bool NumberOrNothing::FromText(NumberOrNothing& number, std::string_view text) {
  return Engine::ReadText(Engine::TypeOf<std::optional<int64_t>>(), static_cast<std::optional<int64_t>*>(&number), text);
}

bool ReadDocument(std::string_view text, const Engine::TypeInfo& type, void* value) {
  // Owns the decoded bytes until the read has ended, because text then merely views them.
  std::optional<Engine::Bytes> plain;
  if (!text.starts_with('{') && !text.starts_with('[')) {
    plain = Engine::FromBase64(text);
    text = plain ? Engine::AsText(*plain) : std::string_view();
  }
  try {
    return Engine::Json::Read(text, type, value);
  } catch (const Engine::JsonError&) { return false; }
}
std::string ToBase64(std::string_view json) { return Engine::ToBase64(Engine::AsBytes(json)); }

std::string ReplyKey(std::string_view className) {
  // Cuts three letters and lowers the next: ResLessonLevel gives lessonLevel. A name shorter than
  // three makes substr throw.
  std::string key(className.substr(3));
  if (key[0] >= 'A' && key[0] <= 'Z') key[0] += 'a' - 'A';
  return key;
}

// A local static is built on first use, so source files can register in whatever order they are
// initialized.
static std::vector<Message>& Registered() {
  static std::vector<Message> messages;
  return messages;
}

bool Register(Message message) { return Registered().push_back(std::move(message)), true; }
const std::vector<Message>& Messages() { return Registered(); }

// The first of two equal paths wins. The pointer leads into the vector, so a later Register can
// invalidate it.
const Message* FindMessage(std::string_view apiName) {
  auto found = std::ranges::find(Registered(), apiName, &Message::apiName);
  return found == Registered().end() ? nullptr : &*found;
}

}
