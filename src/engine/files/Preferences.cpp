#include "Preferences.h"
#include "../core/Log.h"
#include "../crypt/Digest.h"
#include "../crypt/Encoding.h"
#include "Files.h"

namespace Engine {

// One line a value, "key=value" with escapes, and a digest of all lines at the end.
static constexpr std::string_view endMark = "#end ";

static void Escape(std::string_view text, std::string& out) {
  for (char c : text) {
    if (c == '\n') out += "\\n";
    else if (c == '\\') out += "\\\\";
    else if (c == '=') out += "\\e";
    else out += c;
  }
}

static std::string Unescape(std::string_view text) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\\' || i + 1 == text.size()) {
      result += text[i];
      continue;
    }
    char next = text[++i];
    result += next == 'n' ? '\n' : next == 'e' ? '=' : next;
  }
  return result;
}

Preferences::Preferences(std::string givenPath) : path(std::move(givenPath)) {
  if (path.empty()) return;
  Files::DeleteLeftovers(path);
  auto text = Files::ReadText(path);
  if (!text) return;
  auto end = text->rfind(endMark);
  if (end == text->npos || text->substr(end) != std::string(endMark) + ToHex(Md5(AsBytes(*text).first(end))) + "\n") {
    LogError("{} is damaged: it is kept as {}.damaged, and the settings start anew", path, path);
    Files::Move(path, path + ".damaged");
    return;
  }
  std::string_view rest(text->data(), end);
  while (!rest.empty()) {
    auto line = rest.substr(0, rest.find('\n'));
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    if (auto equals = line.find('='); equals != line.npos) values[Unescape(line.substr(0, equals))] = Unescape(line.substr(equals + 1));
  }
}

std::string Preferences::Get(std::string_view key, std::string_view otherwise) const {
  auto found = values.find(key);
  return found == values.end() ? std::string(otherwise) : found->second;
}

void Preferences::Set(std::string_view key, std::string_view value) {
  auto found = values.find(key);
  if (found == values.end()) values.emplace(key, value);
  else if (found->second == value) return;
  else found->second = value;
  changed = true;
}

void Preferences::Delete(std::string_view key) {
  auto found = values.find(key);
  if (found == values.end()) return;
  values.erase(found);
  changed = true;
}

void Preferences::DeleteAll() {
  changed |= !values.empty();
  values.clear();
}

void Preferences::Save() {
  if (!changed || path.empty()) return;
  std::string text;
  for (auto& [key, value] : values) {
    Escape(key, text);
    text += '=';
    Escape(value, text);
    text += '\n';
  }
  text += std::string(endMark) + ToHex(Md5(AsBytes(text))) + "\n";
  Files::Write(path, text, Files::Access::Owner);
  changed = false;
}

}
