/*
 * Hands each entry first to the printLog hook and then to the registered listeners. One recursive
 * mutex covers writing, registering and removing, so threads take turns.
 */
#include "Log.h"
#include <algorithm>
#include <cstdio>
#include <mutex>
#include <vector>

namespace Engine {

namespace {
struct Listener {
  int id;
  std::function<void(const LogEntry&)> listen;
};
std::recursive_mutex guard;   // a listener may log
// A function-local static is built when first asked for, whatever the order in which other static
// objects start.
std::vector<Listener>& Listeners() {
  static std::vector<Listener> listeners;
  return listeners;
}
int nextId = 1;
}

void PrintLog(const LogEntry& entry) {
  static constexpr const char* marks[] = {"", "warning: ", "error: "};
  auto origin = entry.origin.empty() ? "" : " (" + entry.origin + ")";
  std::fprintf(stderr, "%s%s%s\n", marks[static_cast<int>(entry.level)], entry.message.c_str(), origin.c_str());
}

void WriteLog(LogLevel level, std::string message, std::string origin) {
  std::lock_guard lock(guard);
  LogEntry entry{level, std::move(message), std::move(origin)};
  printLog(entry);
  // The loop runs over a copy, so a listener may add or remove listeners without disturbing it.
  auto listeners = Listeners();
  for (auto& listener : listeners) listener.listen(entry);
}

LogListener::LogListener(std::function<void(const LogEntry&)> listen) : id(nextId) {
  std::lock_guard lock(guard);
  Listeners().push_back({nextId++, std::move(listen)});
}

LogListener::~LogListener() {
  std::lock_guard lock(guard);
  // Functions cannot be compared with each other, so the id tells which one to remove.
  std::erase_if(Listeners(), [this](auto& listener) { return listener.id == id; });
}

}
