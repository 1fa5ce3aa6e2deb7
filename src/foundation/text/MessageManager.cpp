#include "MessageManager.h"
#include "engine/json/Json.h"
#include "engine/core/Log.h"

using namespace Engine;

const EnumInfo& EnumInfoOf(MessageID*) {
  static const EnumInfo info("MessageID",
#define MESSAGE(name, text) #name ", "
#include "Messages.inc"
#undef MESSAGE
    "None = 100000");
  return info;
}

namespace MessageManager {

struct Loader {
  RECORD(Loader, NoBase)
  FIELD(json, std::vector<std::string>);
  RECORD_END
};

static std::vector<std::string> items;
static bool ready = false;

void Initialize(std::string_view defaultData) {
  auto loaded = Json::Parse<Loader>(defaultData);
  if (!loaded) throw std::runtime_error("the message table is no JSON text");
  items = std::move(loaded->json);
  ready = true;
}

std::string DefaultData() {
  Loader table;
  table.json = {
#define MESSAGE(name, text) text,
#include "Messages.inc"
#undef MESSAGE
  };
  return Json::Stringify(table);
}

bool IsReady() { return ready; }
void SetIsReady(bool value) { ready = value; }

std::string_view GetRawMessage(MessageID id) {
  if (id == MessageID::None) return "";
  if (!ready) return "OK";
  auto index = static_cast<size_t>(id);
  if (index < items.size()) return items[index];
  LogWarning("no text for message {}", static_cast<int32_t>(id));
  return "";
}

}
