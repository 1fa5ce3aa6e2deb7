/*
 * Parses a file of NAME = "text" lines into a map keyed by message id and answers lookups from it.
 * Initialize clears the map, fills it line by line, checks that the enumeration is covered, and
 * only then gives the layouts their lookup and sets the ready flag. What lookups return are views
 * into the map's strings, so none may be kept across another Initialize.
 */
#include "MessageManager.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/scene/Layout.h"
#include "engine/text/Utf8.h"

using namespace Engine;

namespace MessageManager {

static std::unordered_map<MessageID, std::string> texts;
static bool ready = false;

// A name outside the enumeration gets its id from MessageNamed, so the file may hold texts that
// the enumeration doesn't list. value_or calls MessageNamed for known names too.
static MessageID IdOf(std::string_view name) { return ParseEnum<MessageID>(name).value_or(MessageNamed(name)); }

static std::optional<std::string_view> TextOf(std::string_view name) {
  auto found = texts.find(IdOf(name));
  return found == texts.end() ? std::nullopt : std::optional<std::string_view>(found->second);
}

// What stands between the quotes; throws what is wrong with it.
static std::string ReadQuoted(std::string_view quoted) {
  if (!quoted.starts_with('"')) throw std::runtime_error("the text needs quotes");
  std::string text;
  for (size_t i = 1; i < quoted.size(); ++i) {
    // An escaped quote never gets here, because the branches below step over it with ++i.
    if (quoted[i] == '"') {
      if (i + 1 < quoted.size()) throw std::runtime_error("something stands behind the text's last quote");
      return text;
    }
    if (quoted[i] != '\\') text += quoted[i];
    else if (++i < quoted.size() && quoted[i] == 'n') text += '\n';
    else if (i < quoted.size() && (quoted[i] == '"' || quoted[i] == '\\')) text += quoted[i];
    else throw std::runtime_error("a \\ stands only before n, \" and \\");
  }
  throw std::runtime_error("the text's last quote is missing");
}

static void ReadLine(std::string_view line) {
  line = Trim(line);
  if (line.empty() || line.starts_with('#')) return;
  auto equals = line.find('=');
  auto name = Trim(line.substr(0, equals));
  // Without an equals sign the name above is the whole line, and this throws before equals + 1 is
  // used. A quote in the name means that the equals sign belonged to a text.
  if (equals == line.npos || name.empty() || name.contains('"')) throw std::runtime_error("this is no NAME = \"text\"");
  if (!texts.try_emplace(IdOf(name), ReadQuoted(Trim(line.substr(equals + 1)))).second)
    throw std::runtime_error(fmt::format("there is a text named {} already", name));
}

void Initialize(const std::string& file) {
  auto content = Files::ReadText(file);
  if (!content) throw std::runtime_error(file + " cannot be read");
  texts.clear();
  texts.reserve(2000);
  int number = 1;
  for (size_t start = 0; start < content->size(); ++number) {
    // The last line may lack its line break: npos becomes the size, and start then passes it and
    // ends the loop.
    auto end = std::min(content->find('\n', start), content->size());
    try {
      ReadLine(std::string_view(*content).substr(start, end - start));
    } catch (const std::runtime_error& error) { throw std::runtime_error(fmt::format("{}:{}: {}", file, number, error.what())); }
    start = end + 1;
  }
  // Runs after the last line, since names may come in any order.
  for (auto& item : EnumOf<MessageID>().Items())
    if (auto id = static_cast<MessageID>(item.value); id != MessageID::None && !texts.contains(id))
      throw std::runtime_error(fmt::format("{}: there is no text named {}", file, item.name));
  Layouts::textNamed = TextOf;
  ready = true;
}

bool IsReady() { return ready; }
void SetIsReady(bool value) { ready = value; }

std::string_view GetRawMessage(MessageID id) {
  // Stands before the ready check, so that None is empty even while other ids give "OK".
  if (id == MessageID::None) return "";
  if (!ready) return "OK";
  if (auto found = texts.find(id); found != texts.end()) return found->second;
  LogWarning("no text for message {}", static_cast<int32_t>(id));
  return "";
}

}
