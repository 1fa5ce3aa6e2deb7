// pomoro-server [--port N] [--players DIRECTORY] [--content DIRECTORY] [--faults FILE] [--everywhere]
// Prints its address as the first line.
#include "HttpFront.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "foundation/text/MessageManager.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include <cstdio>
#include <cstdlib>
#include <random>
#include <string>

// The same tables as on the players' devices: what a song asks for, what a level needs.
static void ReadTables(const Server::Options& options) {
  using OvoSystem::Resource::LocalPath;
  auto directory = options.players + "tables";
  Engine::Files::DeleteDirectory(directory);
  SaveManager::Open("");
  auto ready = LocalPath::Initialize(directory, options.content + "app", "");
  while (!ready.IsDone()) Engine::Scheduler::FinishPool();
  auto plan = Server::Content(options.content).Plan();
  if (!plan.masterPath.empty()) Engine::Files::Unzip(options.content + plan.masterPath, LocalPath::Instance().MasterDir());
}

int main(int argc, char** argv) {
  Server::Options options{.players = "saves/server/", .content = "build/world/"};
  std::string faults;
  int port = 8600;
  bool everywhere = false;
  for (int i = 1; i < argc; ++i) {
    std::string name = argv[i];
    if (name == "--everywhere") {
      everywhere = true;
      continue;
    }
    std::string value = i + 1 < argc ? argv[++i] : "";
    if (value.empty()) name.clear();
    auto asDirectory = [&] { return value.ends_with('/') ? value : value + "/"; };
    if (name == "--port") port = std::atoi(value.c_str());
    else if (name == "--players") options.players = asDirectory();
    else if (name == "--content") options.content = asDirectory();
    else if (name == "--faults") faults = value;
    else {
      std::fprintf(stderr, "usage: %s [--port N] [--players DIRECTORY] [--content DIRECTORY] [--faults FILE] [--everywhere]\n", argv[0]);
      return 2;
    }
  }
  try {
    Server::GameServer server(options);         // first: the directory may be another server's
    MessageManager::Initialize();               // things are called here as on the screens
    ReadTables(options);
    Engine::Random::Shared().Seed(std::random_device{}());
    server.faults.Watch(faults);
    Server::HttpFront front(server, port, everywhere);
    std::printf("%s\n", front.Url().c_str());
    std::fflush(stdout);
    front.Run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
  return 0;
}
