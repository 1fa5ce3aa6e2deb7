#pragma once

// Login, new game, transfer, deletion: one at a time. A tap that comes between two of their requests finds it running.
class AccountFlow {
public:
  AccountFlow() { ++running; }
  ~AccountFlow() { --running; }
  AccountFlow(const AccountFlow&) = delete;
  static bool IsRunning() { return running > 0; }

private:
  static inline int running = 0;
};
