/*
 * Runs the server program as a child and learns its address from the first line that it prints.
 * The constructor waits for that line and throws without it. Afterwards a check in each frame's
 * Deliver step notices when the child has ended and starts it on the same port. End stops the
 * child and collects it.
 */
#include "ServerProcess.h"
#include "engine/App.h"
#include "engine/core/Log.h"
#include <csignal>
#include <fcntl.h>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>
#include <utility>

namespace Server {

using namespace Engine;

static constexpr int pause = 5;                 // seconds between tries to start it again

ServerProcess::ServerProcess(std::string program, std::string players, std::string faults)
  : program(std::move(program)), players(std::move(players)), faults(std::move(faults)) {
  url = Start("8600");
  if (url.empty()) {
    // A constructor that throws gets no destructor call, so the child is ended here.
    End();
    throw std::runtime_error("the local server did not start: " + this->program);
  }
  watch = App::At(FrameStep::Deliver, [this] { StartAgainIfEnded(); });
}

ServerProcess::~ServerProcess() { End(); }

std::string ServerProcess::Start(const std::string& port) {
  int ends[2];
  // Both ends close at exec; the copy that dup2 makes stays open as the child's output.
  if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("the local server could not be started");
  process = fork();
  if (process == 0) {
    setpgid(0, 0);                               // a Ctrl+C ends the game first
    prctl(PR_SET_PDEATHSIG, SIGTERM);            // and a game that is killed leaves no server behind
    dup2(ends[1], STDOUT_FILENO);
    // Without faults the list already ends at the first nullptr.
    execl(program.c_str(), program.c_str(), "--port", port.c_str(), "--players", players.c_str(), faults.empty() ? nullptr : "--faults",
      faults.c_str(), nullptr);
    // Not exit(), which would run the game's own exit handlers in the child.
    _exit(127);
  }
  // While this copy is open, the read below would never see the end of a child that died silently.
  close(ends[1]);
  std::string address;
  for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';) address += letter;
  close(ends[0]);
  return address;
}

void ServerProcess::End() {
  // kill() with 0 or -1 would reach whole groups of processes.
  if (process <= 0) return;
  kill(process, SIGTERM);
  waitpid(std::exchange(process, 0), nullptr, 0);
}

void ServerProcess::StartAgainIfEnded() {
  bool hasEnded = process > 0 && waitpid(process, nullptr, WNOHANG) == process;
  if (!hasEnded && (process > 0 || Time::Seconds() < nextTry)) return;
  process = 0;
  auto port = url.substr(url.rfind(':') + 1);
  port.pop_back();
  // Another address counts as a failure, as the old one has been handed out.
  if (Start(port) == url) return LogWarning("the local server had ended and was started again");
  if (hasEnded) LogError("the local server has ended and does not start again; it is tried every {} seconds", pause);
  End();
  nextTry = Time::Seconds() + pause;
}

}
