// The server that a game has beside it is there as long as the game is.
#include "engine/App.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"
#include "server/ServerProcess.h"
#include "tests/support/Client.h"
#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>

// Runs a ServerProcess on a temporary directory, kills the process behind it twice, and after each
// death asks it for its inspection page over HTTP. Then it does the same with the program file
// gone for a while. The program is reached through a symbolic link, so that it can be taken away
// while the real one stays. App frames carry the requests and the waiting for a new process.
TEST(ServerProcess, IsStartedAgainWhenItDies) {
  using namespace Engine;
  char name[] = "/tmp/pomoro-process-XXXXXX";
  auto data = std::string(mkdtemp(name)) + "/";
  App::Start({.stepped = true});
  {
    auto real = std::filesystem::canonical("/proc/self/exe").parent_path() / "pomoro-server",
         program = std::filesystem::path(data + "program");
    std::filesystem::create_symlink(real, program);
    Server::ServerProcess server(program, data + "players/");
    Client client;
    auto isThere = [&] {
      auto call = Http::Send(client.Make(server.Url(), "inspection"));
      return App::PlayUntil([&] { return call.IsDone(); }) && call.Reply().IsOk();
    };
    EXPECT_TRUE(isThere());
    auto die = [&] {
      auto dead = server.Id();
      kill(dead, SIGKILL);
      siginfo_t end;
      // WNOWAIT leaves the dead child unreaped, so that the ServerProcess can still collect it;
      // the wait itself makes sure that the next frame finds it dead.
      waitid(P_PID, static_cast<id_t>(dead), &end, WEXITED | WNOWAIT);
      App::Frame(0.1);
      EXPECT_NE(server.Id(), dead);
    };
    for (int deaths = 0; deaths < 2; ++deaths) {
      die();
      EXPECT_TRUE(isThere());
    }
    // Also when it does not come up at once.
    std::filesystem::remove(program);
    die();
    EXPECT_EQ(server.Id(), 0);
    std::filesystem::create_symlink(real, program);
    EXPECT_TRUE(App::PlayUntil([&] { return server.Id() > 0; }));
    EXPECT_TRUE(isThere());
  }
  App::End();
  Files::DeleteDirectory(data);
}
