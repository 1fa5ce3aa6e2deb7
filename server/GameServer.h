#pragma once
// The game's server: answers requests, keeps the players, gives out the content files and lets rooms chat. It knows
// no network of its own; HttpFront.h puts it behind a port, LocalNetwork.h into the process of a stepped game.
//
// An operation is one block in a file of operations/ and finds its way here by itself:
//
//   OPERATION(ResOptionResult) { call.State<Options>().json = asked.json; }
#include "Chat.h"
#include "Content.h"
#include "Faults.h"
#include "Letterbox.h"
#include "OrderBook.h"
#include "Players.h"
#include "Request.h"
#include "engine/core/Log.h"
#include "net/ResponseTop.h"
#include "net/messages/Refusals.h"
#include <functional>

namespace Server {

struct Options {
  std::string players;                          // directory, ends in "/"; empty: in memory
  std::string content;                          // directory of the built world; empty: none
  std::function<int64_t()> now;                 // Unix seconds; none: the system's clock
  int64_t run = 0;                              // where each run begins at the same time: another number for each
};

using Orrery::Network::ErrorCode;

// Ends an operation with an error that the player sees, and undoes what it has changed: `throw Refusal{SongIsLocked}`.
struct Refusal {
  template<class... Values> explicit Refusal(NetworkModel::Reason reason, const Values&... values)
    : number(reason), message(fmt::format(fmt::runtime(TextOf(reason).text), values...)), toScene(TextOf(reason).toScene) {}
  int64_t number;
  std::string message;
  std::string toScene;                          // where the client goes then
};
// The same for the errors that concern the whole session.
struct SessionEnd {
  ErrorCode code;
  std::string message;
  std::string toUrl{};                          // for VersionUp: where the new game is
  std::string page{};                           // that says more
};

class GameServer;

// What an operation works with.
class Call {
public:
  Call(GameServer& server, const Request& request, Player* player, Fault fault = Fault::None)
    : server(server), request(request), fault(fault), player(player) {}
  GameServer& server;
  const Request& request;
  const Fault fault;                            // wanted of this answer

  bool IsKnown() const { return player; }
  Player& Me() const;                           // whoever sent the request
  template<class T> T& State() const { return Me().Get<T>(); }
  // What the request says; refuses when something in it cannot be.
  template<class Takes> Takes Asked() const {
    Takes asked{};
    Read(Engine::RecordOf<Takes>(), &asked);
    return asked;
  }
  int64_t Now() const;
  // Announcements that travel with this answer. A device shows each id once.
  std::vector<NetworkModel::ForcePopupInfoNetworkModel> notices;
  std::vector<Orrery::Network::TickerInfo> news;                 // run over the screen when it arrives

private:
  void Read(const Engine::RecordInfo& takes, void* asked) const;
  Player* player;
};

struct Operation {
  std::string_view path;
  std::string replyKey;
  const Engine::RecordInfo& (*takes)();
  std::function<Engine::Json(Call&)> run;
};

// A page for the game's web view: returns HTML, or whatever else the type says. After a Refusal there is no such page.
using Page = std::function<std::string(Call&)>;

// What a machine may do so many times; after these it is once in ten minutes, until it has done nothing of the kind for a day.
class Tries {
public:
  explicit Tries(int most) : most(most) {}
  bool AreOver(const std::string& machine, int64_t now) const;
  void Add(const std::string& machine, int64_t now);

private:
  struct Row {
    int count = 0;
    int64_t last = 0;
  };
  int most;
  std::map<std::string, Row> machines;
};

class GameServer {
public:
  explicit GameServer(Options options);
  ~GameServer();

  // What the reply tells is on the disk.
  Reply Handle(const Request& request);
  int64_t Now() const;

  Players players;
  OrderBook orders;
  Letterbox letters;
  Content content;
  Chat chat;
  FaultPlan faults;
  Tries guesses{5};                             // wrong passwords for another device
  Tries beginnings{20};                         // new players, on other machines than this one
  // Every request in its order, for tests.
  std::function<void(const Request&)> onRequest;
  // May change what is answered, as another server would say it.
  std::function<void(const Request&, Engine::Json& reply)> onReply;

private:
  Reply Answer(const Request& request, const Operation& operation, Fault fault);
  Engine::Json RunOnce(Call& call, const Operation& operation);
  void Save();
  Reply Show(const Request& request, const Page& page, std::string_view type);
  Player* PlayerOf(const Request& request);
  Options options;
};

const Operation* FindOperation(std::string_view path);
std::vector<std::string_view> OperationPaths();
inline constexpr std::string_view html = "text/html; charset=utf-8";

struct Registration {
  Registration(Operation operation);
  Registration(std::string_view path, Page page, std::string_view type = html);
};

// "ResHome" → "home"
std::string ReplyKey(std::string_view className);

template<class Response> Operation MakeOperation(void (*fill)(Call&, const typename Response::Takes&, Response&)) {
  return {Response::ApiName, ReplyKey(Response::recordName), &Engine::RecordOf<typename Response::Takes>, [fill](Call& call) {
            Response answer{};
            fill(call, call.Asked<typename Response::Takes>(), answer);
            return Engine::Json::ParseAny(Engine::Json::Stringify(answer, {.withoutNulls = true})).value();
          }};
}

}

#define OPERATION_HEAD(Response)                                                                                                           \
  static void Fill([[maybe_unused]] ::Server::Call& call, [[maybe_unused]] const ::NetworkModel::Response::Takes& asked,                   \
    [[maybe_unused]] ::NetworkModel::Response& answer)
#define OPERATION(Response)                                                                                                                \
  OPERATION_HEAD(Response);                                                                                                                \
  static const ::Server::Registration register##Response(::Server::MakeOperation<::NetworkModel::Response>(&Fill));                        \
  OPERATION_HEAD(Response)
#define PAGE(name, path)                                                                                                                   \
  static std::string name(::Server::Call& call);                                                                                           \
  static const ::Server::Registration registerPage##name(path, &name);                                                                     \
  static std::string name([[maybe_unused]] ::Server::Call& call)
