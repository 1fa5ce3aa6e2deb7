#pragma once
// Keeps the last errors of the game over restarts, and sends them when the server asks for them.
#include "foundation/SingletonComponent.h"

class ErrorLogGenerator : public Orrery::Common::SingletonComponent<ErrorLogGenerator> {
  COMPONENT(ErrorLogGenerator, Component)
  RECORD_END
public:
  static constexpr std::string_view Separator = "ErrorLogEnd";
  static constexpr size_t MaxHold = 10;
  void OnCreate() override;
  void OnUpdate() override;
  void SendErrorLog();
  const std::vector<std::string>& ErrorLogs() const { return errorLogs; }

private:
  void Keep(const LogEntry& entry);
  std::vector<std::string> errorLogs;              // escaped, the oldest first
  std::unique_ptr<LogListener> listener;
  std::shared_ptr<struct ErrorInbox> inbox;        // errors may come from any thread
};
