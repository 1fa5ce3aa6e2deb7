/*
 * Keeps texts by key in a sorted map and saves them as one text, closed by a digest, to a file and
 * its copy. The constructor reads both places and takes the values of the first one that Parse
 * accepts. Save and SaveAsync number each snapshot and hand it to the shared Disk, which writes
 * under a lock and drops snapshots older than the latest.
 */
#include "Preferences.h"
#include "../core/Log.h"
#include "../crypt/Digest.h"
#include "../crypt/Encoding.h"
#include "Files.h"
#include <mutex>
#include <utility>

namespace Engine {

struct Preferences::Place {
  std::string path;
  std::string written;            // what it holds
  bool isUnread = false;          // there is something else
  void Replace(const std::string& text);
};
// Held by shared pointer, so a save still running on the pool keeps it alive after the Preferences
// are gone.
struct Preferences::Disk {
  std::mutex guard;
  std::vector<Place> places;      // the file and its copy
  int64_t latest = 0;             // by the count of saves
  void Write(const std::string& text, int64_t number);
};

// One line a value, "key=value" with escapes, and a digest of all lines at the end.
static constexpr std::string_view endMark = "#end ";

// With = and line breaks escaped, the first = of a line always parts key from value: the key a=b
// is written as a\eb.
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
    // Any other character stands for itself, which also turns a doubled backslash into one.
    result += next == 'n' ? '\n' : next == 'e' ? '=' : next;
  }
  return result;
}

// The last end mark counts, since a value may contain the same characters. The tail must match to
// its final line break, so a text cut short or with something added is refused.
std::optional<Preferences::Values> Preferences::Parse(std::string_view text) {
  auto end = text.rfind(endMark);
  if (end == text.npos || text.substr(end) != std::string(endMark) + ToHex(Md5(AsBytes(text).first(end))) + "\n") return std::nullopt;
  Values values;
  for (auto rest = text.substr(0, end); !rest.empty();) {
    auto line = rest.substr(0, rest.find('\n'));
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
    if (auto equals = line.find('='); equals != line.npos) values[Unescape(line.substr(0, equals))] = Unescape(line.substr(equals + 1));
  }
  return values;
}

Preferences::Preferences(std::string path) : disk(std::make_shared<Disk>()) {
  if (path.empty()) return;
  disk->places = {{path}, {path + ".copy"}};
  bool isRead = false;
  // The second place is read even when the first was good: Replace must know what each holds in
  // order to skip or renew it. A missing one stays empty and is written at the next save.
  for (auto& place : disk->places) {
    Files::DeleteLeftovers(place.path);
    try {
      auto text = Files::ReadTextIfExists(place.path);
      if (!text) continue;
      auto read = Parse(*text);
      if (!read) throw FileError("damaged:", place.path, EBADMSG);
      place.written = std::move(*text);
      if (!std::exchange(isRead, true)) values = std::move(*read);
    } catch (const FileError& error) {
      LogError("{}", error.what());
      place.isUnread = true;
      if (!problem) problem = error;
    }
  }
  // One good place is enough. The bad one stays marked as unread, so Replace moves it aside before
  // writing.
  if (isRead) problem.reset();
}

void Preferences::StartAnew() { problem.reset(); }

std::string Preferences::Get(std::string_view key, std::string_view otherwise) const {
  auto found = values.find(key);
  return found == values.end() ? std::string(otherwise) : found->second;
}

void Preferences::Set(std::string_view key, std::string_view value) {
  if (auto found = values.find(key); found != values.end()) found->second = value;
  else values.emplace(key, value);
}

void Preferences::Delete(std::string_view key) {
  if (auto found = values.find(key); found != values.end()) values.erase(found);
}

void Preferences::DeleteAll() { values.clear(); }

void Preferences::Place::Replace(const std::string& text) {
  if (written == text) return;
  if (isUnread) {
    int number = 1;
    auto aside = [&] { return fmt::format("{}.unread{}", path, number); };
    while (Files::Exists(aside())) ++number;
    Files::Move(path, aside());
    isUnread = false;
  }
  Files::Write(path, text, Files::Access::Owner);
  // Set only after success, so a failed write is tried again by the next save.
  written = text;
}

void Preferences::Disk::Write(const std::string& text, int64_t number) {
  std::lock_guard lock(guard);
  // A pool job may get the lock after a later Save: if number 5 is written first, number 4 returns
  // here and cannot bring old values back.
  if (number < latest) return;
  latest = number;
  for (auto& place : places) place.Replace(text);
}

// The map is sorted, so equal values give equal text, and Replace can tell by comparison that
// nothing changed.
std::string Preferences::Text() const {
  std::string text;
  for (auto& [key, value] : values) {
    Escape(key, text);
    text += '=';
    Escape(value, text);
    text += '\n';
  }
  return text + std::string(endMark) + ToHex(Md5(AsBytes(text))) + "\n";
}

void Preferences::Save() {
  if (!problem) disk->Write(Text(), ++saves);
}
Task<> Preferences::SaveAsync() {
  if (problem) co_return;
  // Text and number are captured on the calling side, so the job on the pool never touches the
  // map.
  co_await OnPool([disk = disk, text = Text(), number = ++saves] { disk->Write(text, number); });
}

}
