#pragma once
// One place for everything that went wrong or is worth knowing. Listeners see each line; tests fail on errors.
#include <fmt/core.h>
#include <functional>
#include <string>
#include <string_view>

namespace Engine {

enum class LogLevel { Info, Warning, Error };

struct LogEntry {
  LogLevel level;
  std::string message;
  std::string origin;   // where it came from, as far as known
};

void WriteLog(LogLevel level, std::string message, std::string origin = {});
// What WriteLog does with an entry before the listeners hear of it; a program that shows its log elsewhere puts another here.
void PrintLog(const LogEntry& entry);
inline void (*printLog)(const LogEntry& entry) = PrintLog;

template<class... Args> void LogInfo(fmt::format_string<Args...> text, Args&&... args) {
  WriteLog(LogLevel::Info, fmt::format(text, std::forward<Args>(args)...));
}
template<class... Args> void LogWarning(fmt::format_string<Args...> text, Args&&... args) {
  WriteLog(LogLevel::Warning, fmt::format(text, std::forward<Args>(args)...));
}
template<class... Args> void LogError(fmt::format_string<Args...> text, Args&&... args) {
  WriteLog(LogLevel::Error, fmt::format(text, std::forward<Args>(args)...));
}

// Called for each entry, from whichever thread writes it, until the returned object goes.
class LogListener {
public:
  explicit LogListener(std::function<void(const LogEntry&)> listen);
  ~LogListener();
  LogListener(const LogListener&) = delete;

private:
  int id;
};

}
