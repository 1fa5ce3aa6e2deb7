// From the start of the process to the title, and the login of a player who owns three thousand cards: the client's own work,
// without the server's.
#include "cards/UserCard.h"
#include "engine/Program.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "engine/net/Network.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "net/ApiClient.h"
#include "server/LocalNetwork.h"
#include "server/State.h"
#include "startup/LoginUseCase.h"
#include "startup/StoredAccount.h"
#include "startup/Start.h"
#include "storage/LocalPath.h"
#include "storage/SaveManager.h"
#include "storage/Hooks.h"
#include <benchmark/benchmark.h>

using namespace Engine;

namespace {

// Answers of the server, the second time without it.
class Recording : public NetworkBackend {
public:
  explicit Recording(Server::GameServer& server) : server(server) {}
  // Only queues the transfer. Its answer comes with an Update, not within the call that starts it.
  void Start(std::shared_ptr<HttpTransfer> transfer) override { waiting.push_back(std::move(transfer)); }
  std::unique_ptr<SocketLink> Connect(const std::string&) override { return nullptr; }
  void Update() override {
    // The list is taken out before it is walked: a transfer that ends may start another, which
    // would otherwise grow the vector under the loop. New ones wait for the next Update.
    for (auto& transfer : std::exchange(waiting, {})) {
      auto path = transfer->request.url.substr(std::string_view("http://localhost/").size());
      // The path alone is the key, without the form's fields: a path asked again with other fields
      // gets the first answer. An empty body counts as not yet recorded, so the server is asked
      // again.
      auto& body = bodies[path];
      if (body.empty()) {
        Server::Request request{.path = path, .address = "http://localhost/"};
        if (transfer->request.form)
          for (auto& field : *transfer->request.form) request.fields.push_back({field.name, field.value});
        body = server.Handle(request).body;
      }
      transfer->Begin(200, body.size());
      transfer->Receive(AsBytes(body));
      transfer->End(HttpOutcome::Done);
    }
  }

private:
  Server::GameServer& server;
  std::vector<std::shared_ptr<HttpTransfer>> waiting;
  std::map<std::string, std::string> bodies;
};

// The members are made before the constructor's body and destroyed after the destructor's, so the
// program is there from Startup::Begin until after App::End.
struct Game {
  explicit Game(std::shared_ptr<NetworkBackend> network) {
    Files::MakeDirectory(folder);
    Engine::Network::Use(std::move(network));
    Startup::Begin({.server = "http://localhost/", .data = folder});
    App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Title); }, 30, 1 / 60.0);
  }
  // Takes back what is shared by the whole process, so that the next Game starts anew. The app
  // ends first, while its network and files are still there.
  ~Game() {
    App::End();
    Engine::Network::Use(nullptr);
    OvoSystem::Resource::LocalPath::Reset();
    SaveManager::Open("");
    AnyHook::ResetAll();
    Layouts::Forget();
    Files::DeleteDirectory(folder);
  }
  std::string folder = "build/bench-startup/";
  Program program{{.headless = true, .layouts = {"src"}}};
};

void StartToTitle(benchmark::State& state) {
  Server::GameServer server{{}};
  // Outlives each Game of the loop: the first start fills it, later ones get the answers for the
  // same paths without the server.
  auto network = std::make_shared<Recording>(server);
  double frames = 0;
  for (auto _ : state) {
    // In an optional, so that reset can run the destructor while the clock is paused.
    std::optional<Game> game(network);
    // Read before the game is torn down. The counter shows the last start, not a sum.
    frames = static_cast<double>(Time::Frame());
    state.PauseTiming();
    game.reset();
    state.ResumeTiming();
  }
  state.counters["frames"] = frames;
}

void Login(benchmark::State& state) {
  Server::GameServer server{{}};
  Game game(std::make_shared<Recording>(server));
  auto& player = server.players.Create();
  player.Get<Server::Account>() = {.uuid = "secret", .isActive = true};
  // Card numbers repeat after sixty: 3,000 cards are 10000 to 10059, fifty of each, received one
  // second apart.
  for (int64_t i = 0; i < state.range(0); ++i) player.Get<Server::Cards>().Add(10000 + i % 60, 1'700'000'000 + i);
  // The saved number and id have to match the account made above, or the login finds no such
  // player.
  SaveManager::SetLong("pid", player.id);
  SaveManager::SetString("id", "secret");
  StoredAccount::SignAgain();
  // The flag is set only by a login that brings a value, so a failed one shows up in run as a wait
  // that ran out.
  auto login = [](bool* isDone) -> Task<> { *isDone = (co_await LoginUseCase::LoginAsync(LoginType::NormalUser)).has_value(); };
  auto run = [&] {
    bool isDone = false;
    Forget(login(&isDone));
    if (!App::PlayUntil([&] { return isDone; }, 10)) state.SkipWithError("the login failed");
  };
  // An untimed login first: it has the server's answers recorded, which the timed ones then
  // replay.
  run();
  for (auto _ : state) run();
}

BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond);
BENCHMARK(Login)->Arg(3000)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
