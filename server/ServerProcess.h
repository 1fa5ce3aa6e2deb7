#pragma once
// The server as a process of its own, for as long as the game runs. One that dies is started again, under the same address.
#include "engine/core/Stream.h"
#include <string>
#include <sys/types.h>

namespace Server {

class ServerProcess {
public:
  // `players` ends in "/"; `faults` is a file, or empty.
  ServerProcess(std::string program, std::string players, std::string faults = {});
  ~ServerProcess();
  ServerProcess(const ServerProcess&) = delete;
  const std::string& Url() const { return url; }
  pid_t Id() const { return process; }

private:
  std::string Start(const std::string& port);    // its address; empty when it has ended again
  void End();
  void StartAgainIfEnded();

  std::string program, players, faults, url;
  pid_t process = 0;
  double nextTry = 0;                            // when it does not start again at once
  Engine::Subscription watch;
};

}
