/*
 * Sends requests through the real client to a game server in the same process and checks how each
 * call ends: single calls, polling, the chat socket and answers out of files. Requests starts the
 * app and puts a LocalNetwork between client and server; Polls adds a stored player in an open
 * room. Faults are ordered per path and used up by the requests that arrive. Calls are started
 * with Forget and go on while App::Play lets time pass, so results are looked at only after
 * playing. Client, dialogs and blockers are shared objects, so tests put back what they changed.
 */
#include "net/ApiClient.h"
#include "foundation/BuildSettings.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "foundation/Utility.h"
#include "engine/Walk.h"
#include "engine/files/Files.h"
#include "engine/net/Network.h"
#include "net/ErrorLogGenerator.h"
#include "net/TutorialManager.h"
#include "net/messages/Account.h"
#include "net/messages/CoopLive.h"
#include "net/messages/Home.h"
#include "net/WebSocketClient.h"
#include "server/LocalNetwork.h"
#include "server/Rooms.h"
#include "ui/popups/DevuPopup.h"
#include "ui/widgets/Ticker.h"
#include "storage/Revision.h"
#include "storage/SaveManager.h"
#include "tests/support/TestDirectory.h"
#include <filesystem>
#include <gtest/gtest.h>

using namespace Orrery::Network;
using namespace NetworkModel;

namespace {

class Requests : public testing::Test {
protected:
  void SetUp() override {
    App::Start({.stepped = true});
    SaveManager::Open("");
    Layouts::AddFolder("src");
    Serve();
    // The client outlives the tests, so an identity left by an earlier one is dropped first.
    ApiClient::Instance().RemoveUUID();
    ApiClient::Instance().SetBaseUrl("http://localhost/");
  }
  void TearDown() override {
    App::End();
    // The network was built on the server, so it is taken from the engine while the server still
    // exists.
    Engine::Network::Use(nullptr);
    ApiClient::Instance().SetBaseUrl(Orrery::BuildSettings::Get().serverUrl);
  }
  // May be called again to go on with another folder of players. The old server is then destroyed,
  // so the handler has to be set and the network made anew. The server's clock is the app's own,
  // in whole seconds.
  void Serve(const std::string& players = {}) {
    server.emplace(Server::Options{.players = players, .now = [] { return Time::UtcMilliseconds() / 1000; }});
    server->onRequest = [this](const Server::Request& request) { requests.push_back(request); };
    network = std::make_shared<Server::LocalNetwork>(*server);
    Engine::Network::Use(network);
  }
  std::optional<Server::GameServer> server;
  std::shared_ptr<Server::LocalNetwork> network;
  std::vector<Server::Request> requests;
};

}

// Each way in which a call may end: what the player reads, and that nothing is left blocked.
TEST_F(Requests, EveryEndLeavesAWorkingScreen) {
  using Server::Fault;
  struct Case {
    const char* name;
    Fault fault;
    // With 0 times no fault is ordered at all; the status matters for Fault::Status.
    int status, times;
    bool retry, offline;
    const char* dialog;
    bool isError;
    // Requests that reached the server: none when offline, and with two failures and a retry each
    // time 2 + 1 = 3.
    size_t sent;
  };
  auto connection = "通信";
  const Case cases[] = {
    {"sound", Fault::None, 0, 0, false, false, "", false, 1},
    {"no connection", Fault::None, 0, 0, false, true, connection, true, 0},
    {"server error", Fault::Status, 500, 1, false, false, connection, true, 1},
    {"broken off", Fault::Short, 0, 1, false, false, connection, true, 1},
    {"answer lost, asked again", Fault::Lost, 0, 1, true, false, connection, false, 2},
    {"fails twice, asked again", Fault::Status, 503, 2, true, false, connection, false, 3},
    {"forged", Fault::Signature, 0, 1, false, false, "データを正しく", true, 1},
    {"forged, asked again", Fault::Signature, 0, 1, true, false, connection, false, 2},
  };
  for (auto& item : cases) {
    SCOPED_TRACE(item.name);
    // Server and network are the same for all cases, so what the last one left is cleared.
    requests.clear();
    server->faults.Clear();
    if (item.times) server->faults.Add("inspection", item.fault, item.times, item.status);
    network->isOnline = !item.offline;
    auto request = ApiClient::Instance().MakeRequest<ResInspection>();
    request->DoRetry = item.retry;
    std::optional<bool> isError;
    // Everything comes in as a parameter, since those are kept in the coroutine's frame. The
    // shared pointer keeps the request alive until the answer is there; isError is only pointed
    // to, so the loop has to wait for it.
    auto ask = [](std::shared_ptr<Request<ResInspection>> request, std::optional<bool>* isError) -> Task<> {
      auto answer = co_await request->ConnectAsync();
      EXPECT_EQ(answer.isError, !answer.model);
      *isError = answer.isError;
    };
    Forget(ask(request, &isError));
    // No frame has run yet: the call blocks input at once, before a second tap could get in.
    EXPECT_TRUE(InputBlocker::Instance().IsBlocking());
    bool hadDialog = false;
    // Closes whatever dialog comes.
    App::PlayUntil(
      [&] {
        auto dialog = ObjectWorld::Find<DevuPopup>();
        // A button is pressed only when a player could press it, with nothing blocking.
        if (dialog && !InputBlocker::Instance().IsBlocking()) {
          hadDialog = true;
          if (*item.dialog) EXPECT_TRUE(Walks::Shows(item.dialog)) << testing::PrintToString(Walks::Texts());
          if (auto button = dialog->GetBelow<Button>()) button->Press();
        }
        // An answer alone is not the end: the dialog must be closed and the block lifted too.
        return isError && !dialog && !InputBlocker::Instance().IsBlocking();
      },
      40);
    // Another second, so that a request sent too many would still be counted.
    App::Play(1);
    EXPECT_EQ(isError, item.isError);
    EXPECT_EQ(hadDialog, item.isError || item.times);
    EXPECT_EQ(requests.size(), item.sent);
    // Asking again repeats the very same request, signature included, so the server can recognise
    // it.
    if (requests.size() > 1) EXPECT_EQ(*requests.front().Find("sig"), *requests.back().Find("sig"));
    EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
    EXPECT_EQ(ConnectingManager::Instance().Count(), 0);
  }
}

// What may have been done without an answer is asked again until somebody has looked at it.
TEST_F(Requests, AClosedServerHasNotLookedAtWhatItWasAsked) {
  struct Case {
    Server::Fault fault;
    bool isAskedAgain;
  };
  // The second case starts with the question of the first still kept, and a proper answer to the
  // same path clears it.
  for (auto [fault, isAskedAgain] : {Case{Server::Fault::Closed, true}, Case{Server::Fault::None, false}}) {
    server->faults.Clear();
    server->faults.Add("inspection", fault);
    auto request = ApiClient::Instance().MakeRequest<ResInspection>();
    request->IsKept = true;
    // The lambda is gone at the end of this line while its coroutine goes on. A capture would
    // dangle; a parameter lives in the frame.
    Forget([](auto request) -> Task<> { co_await request->ConnectAsync(); }(request));
    App::Play(2);
    EXPECT_EQ(UnheardParam("inspection").has_value(), isAskedAgain);
  }
}

// The server's disk is full: what matters waits until there is room again.
TEST_F(Requests, WhatCouldNotBeSavedIsSentAgain) {
  auto directory = MakeTestDirectory("unsaved"), away = directory + "-away";
  Serve(directory + "/");
  auto id = server->players.Create().id;
  server->players.Find(id)->Get<Server::Account>().uuid = "secret";
  // The player has to be on the disk before the folder is moved away, or there would be nothing to
  // come back to.
  server->players.Save();
  ApiClient::Instance().SetUUID("secret");
  auto request = ApiClient::Instance().MakeRequest<ResSetupComp>({.tpid = id});
  request->IsKept = true;
  std::filesystem::rename(directory, away);
  Forget([](auto request) -> Task<> { co_await request->ConnectAsync(); }(request));
  // The first round presses the button while the folder is still away, which brings the same
  // dialog again. In the second the folder is back before the press, and the request goes through.
  for (int i = 0; i < 2; ++i) {
    ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("もう一度送りますか？"); }, 10)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    EXPECT_TRUE(UnheardParam("setup/comp"));
    // What could not be saved must not count in memory either, or the server would forget it when
    // it starts again.
    EXPECT_FALSE(server->players.Find(id)->Get<Server::Account>().isActive);
    if (i == 1) std::filesystem::rename(away, directory);
    ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();
    App::Play(2);
  }
  EXPECT_FALSE(UnheardParam("setup/comp"));
  EXPECT_TRUE(server->players.Find(id)->Get<Server::Account>().isActive);
  std::filesystem::remove_all(directory);
}

TEST_F(Requests, StartUpCheckAsksAsNobody) {
  auto& client = ApiClient::Instance();
  client.SetUUID("secret");
  client.SetUserId(77);
  auto check = [](bool* done) -> Task<> { *done = (co_await ApiClient::Instance().CheckInspectionAsync()).has_value(); };
  bool done = false;
  Forget(check(&done));
  // The check is still on its way here. The player's id must already be in place for other calls,
  // though this one is sent without it.
  EXPECT_EQ(client.UserId(), 77);
  EXPECT_TRUE(App::PlayUntil([&] { return done; }));
  EXPECT_FALSE(requests.at(0).Find("pid"));
  EXPECT_EQ(client.UserId(), 77);
}

// ---- rooms

namespace {

// A player whom the server knows, in a room of it.
class Polls : public Requests {
protected:
  void SetUp() override {
    Requests::SetUp();
    // Served a second time, now with a folder, because this player has to be saved.
    Serve(directory + "/");
    auto& player = server->players.Create();
    player.Get<Server::Account>() = {.uuid = "secret", .isActive = true};
    ApiClient::Instance().SetUUID("secret");
    ApiClient::Instance().SetUserId(player.id);
    auto& room = player.Get<Server::Rooms>().together;
    room.isOpen = true;
    room.openedAt = Time::UtcMilliseconds() / 1000;
    room.mates.assign(100, {.userId = 1});       // until all are here, the test is over
    server->players.Save();
  }
  void TearDown() override {
    ApiClient::Instance().SetUserId(-1);
    // The app is ended before the folder is removed, so nothing writes into it any more.
    Requests::TearDown();
    std::filesystem::remove_all(directory);
  }
  std::shared_ptr<MultiPlayRequest<ResCoopLiveMember>> Start() {
    // Ten failures in a row are allowed; the next one ends the polling with OnError.
    auto request = ApiClient::Instance().MakeMultiPlayRequest<ResCoopLiveMember>(10);
    request->OnError.Add([this](auto&) { ++errors; });
    request->WaitAction.Add([this](auto&) { ++answers; });
    // Takes the place of the handler set in Serve, so it has to collect the requests as well as
    // their times.
    server->onRequest = [this](const Server::Request& sent) {
      requests.push_back(sent);
      times.push_back(Time::Seconds());
    };
    // Polling runs behind the screen: it shows no icon and must not block input.
    Forget(request->ConnectAsync({.isShowConnectingIcon = false, .isInputBlock = false}));
    return request;
  }
  std::string directory = MakeTestDirectory("polls");
  std::vector<double> times;
  // Only good answers reach WaitAction, so a failed poll raises neither number until the last one
  // allowed is passed.
  int errors = 0, answers = 0;
};

}

TEST_F(Polls, AskOnceASecond) {
  // The last number lets that many requests through first: two are answered, the next two get 503,
  // and the rest are answered again.
  server->faults.Add("cooplive/member", Server::Fault::Status, 2, 503, 2);
  auto request = Start();
  App::Play(7.5);
  // The first goes out at once, so 7.5 seconds hold the polls at 0 to 7, eight in all. Two of them
  // fail, which leaves six answers.
  ASSERT_EQ(times.size(), 8u);
  for (size_t i = 1; i < times.size(); ++i) {
    EXPECT_NEAR(times[i] - times[i - 1], 1, 0.05);                       // failures too
    EXPECT_EQ(requests[i].fields.back().name, "sig");
    EXPECT_GE(*requests[i].Find("ts"), *requests[i - 1].Find("ts"));
  }
  // Each poll is signed anew with its own time, unlike a retry, which repeats the old signature.
  EXPECT_NE(requests.front().fields.back().value, requests.back().fields.back().value);
  EXPECT_EQ(answers, 6);
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
  Forget(request->StopAsync());
  App::Play(3);
  EXPECT_EQ(times.size(), 8u);
}

// Ten failures in a row pass unnoticed; an answer between them lets the count begin anew.
TEST_F(Polls, EndWithTheEleventhFailure) {
  server->faults.Add("cooplive/member", Server::Fault::Lost, 10);
  // Skips one request once the ten above are used up. That one is answered and sets the count back
  // to zero.
  server->faults.Add("cooplive/member", Server::Fault::Status, 11, 500, 1);
  Start();
  App::Play(20.5);
  // Sent so far are 10 lost, 1 answered and 10 failed, at the seconds 0 to 20. The failure at 21
  // is the eleventh in a row; it ends the polling with 22 requests.
  EXPECT_EQ(std::tuple(errors, answers), std::tuple(0, 1));
  App::Play(10);
  EXPECT_EQ(errors, 1);
  EXPECT_EQ(times.size(), 22u);
  EXPECT_FALSE(ObjectWorld::Find<DevuPopup>());            // whoever polls tells the player
}

// The server's disk is full: nobody loses her room for that.
TEST_F(Polls, GoOnWhenSomethingCouldNotBeSaved) {
  std::filesystem::rename(directory, directory + "-away");
  Start();
  App::Play(2.5);
  // Polls at 0, 1 and 2 seconds get a reply that is neither an answer nor a failure. Once the
  // folder is back, those at 3 and 4 count as answers.
  EXPECT_EQ(std::tuple(errors, answers, times.size()), std::tuple(0, 0, size_t{3}));
  std::filesystem::rename(directory + "-away", directory);
  App::Play(2);
  EXPECT_EQ(std::tuple(errors, answers), std::tuple(0, 2));
}

TEST_F(Polls, StopsWhileAnAnswerIsAwaited) {
  server->faults.Add("cooplive/member", Server::Fault::Stall);
  auto request = Start();
  App::Play(0.2);
  bool isOver = false;
  auto stop = [](auto request, bool* isOver) -> Task<> {
    co_await request->StopAsync();
    *isOver = true;
  };
  Forget(stop(request, &isOver));
  App::Play(1);
  // Stopping waits for the request under way. It then ends without a call to either handler, as
  // whoever stopped no longer wants the result.
  EXPECT_FALSE(isOver);
  EXPECT_TRUE(App::PlayUntil([&] { return isOver; }, 40));
  App::Play(3);
  EXPECT_EQ(std::tuple(errors, answers, times.size()), std::tuple(0, 0, size_t{1}));
}

TEST_F(Requests, TheChatOfARoom) {
  auto& chat = WebSocketClient::Instance();
  std::vector<std::string> heard;
  auto enter = [&](const char* room, int64_t userId) {
    // The room is joined from the callback of the connection, since nothing sent earlier arrives.
    chat.Initialize("ws://localhost/", [&chat, room, userId] { chat.Send(ReqJoin{room, userId}); });
    chat.AddMessage(
      [&](std::string_view text) {
        if (WebSocketMessageTop<ResJoin>::GetMessage(text)) heard.push_back("in");
        if (auto stamp = WebSocketMessageTop<ResStamp>::GetMessage(text))
          heard.push_back(fmt::format("{}:{}", stamp->userId, stamp->stampId));
      },
      &heard);
    chat.Send(ReqStamp{1});                                // nobody is connected yet
    chat.Connect();
    App::Play(0.2);
  };
  // An id beyond 32 bits: 2^40 has to come back whole as 1099511627776.
  enter("here", 1LL << 40);
  // While a connection stands, this changes nothing; its callback would show up in the list.
  chat.Initialize("ws://localhost/", [&] { heard.push_back("a second connection"); });
  server->chat.SendStamp("here", 5, 3);
  server->chat.SendStamp("elsewhere", 6, 3);
  chat.Send(ReqStamp{2});
  App::Play(0.2);
  // The stamp sent before connecting is lost and the other room's is not heard. Her own comes back
  // through the server, which adds her id.
  EXPECT_EQ(heard, (std::vector<std::string>{"in", "5:3", "1099511627776:2"}));

  // The app was away: a new connection, and the old one hears nothing more.
  chat.Close();
  App::Play(0.2);
  EXPECT_FALSE(chat.IsConnected());
  server->chat.SendStamp("here", 5, 4);
  heard.clear();
  enter("elsewhere", 1);
  server->chat.SendStamp("here", 5, 4);
  App::Play(0.2);
  // Joining is heard once, so the listener of the first visit does not answer as well.
  EXPECT_EQ(heard, std::vector<std::string>{"in"});
  // The listeners write into a local list, so the connection is closed before that goes.
  chat.Close();
}

// An answer out of a file goes the same way as the server's, with its checks.
TEST_F(Requests, AnswersOutOfFiles) {
  auto folder = testing::TempDir() + "answers/";
  // The folder may still hold files of an earlier run, but the first case needs one without any.
  Files::DeleteDirectory(folder);
  Files::MakeDirectory(folder + "ApiTest");
  localAnswers = folder;
  auto ask = [](std::shared_ptr<Request<ResInspection>> request, std::optional<ResInspection>* answer, bool* done) -> Task<> {
    // Done by hand, because only the second half of a call is tested here: taking the answer and
    // releasing both again.
    ConnectingManager::Instance().Activate();
    InputBlocker::Instance().Block();
    *answer = co_await request->GetDebugResponseAsync();
    *done = true;
  };
  auto ends = [&] {
    std::optional<ResInspection> answer;
    bool done = false;
    Forget(ask(ApiClient::Instance().MakeRequest<ResInspection>(), &answer, &done));
    EXPECT_TRUE(App::PlayUntil([&] { return done; }));
    return answer ? answer->url : "none";
  };
  EXPECT_EQ(ends(), "none");
  // The icon and the block are taken off by force, so that the next case starts from zero.
  InputBlocker::Instance().ForceRelease();
  ConnectingManager::Instance().ForceDeactivate();

  Files::Write(folder + "ApiTest/inspection.json", R"({"url":"http://example.invalid/"})");
  EXPECT_EQ(ends(), "http://example.invalid/");
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
  EXPECT_EQ(ConnectingManager::Instance().Count(), 0);

  // This file holds the whole envelope, not only the content, so its signature is checked and
  // refused just as one from the server would be.
  Files::Write(folder + "ApiTest/inspection-top.json", R"({"ts":1,"rts":1,"sig":"forged","inspection":{}})");
  EXPECT_EQ(ends(), "none");
  App::Play(1);
  EXPECT_TRUE(ObjectWorld::Find<DevuPopup>());
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
  localAnswers = "src/";

  ResponseTop<ResValidateString> made;
  made.EditorOnlySetResponseTop(ResValidateString{}, "key");
  EXPECT_TRUE(made.IsValidResponse("key"));
  EXPECT_FALSE(made.IsValidResponse("another"));
}

// A line whose picture takes its time holds up those after it.
TEST_F(Requests, NewsComeInTheirOrder) {
  localAnswers = testing::TempDir() + "news/";
  Files::MakeDirectory(localAnswers + "ApiTest/title");
  Files::Write(localAnswers + "ApiTest/title/top.json", "{}");
  Files::Write(localAnswers + "ApiTest/title/top-top.json",
    R"({"tickerInfoList":[{"message":"first","iconFileName":"face.png"},{"message":"second"}]})");
  // Half a second for a picture, and then none. The second line needs no picture and would come
  // first if the lines did not wait for each other.
  Hooks::loadTexture = [](std::string, TextureOptions) -> Task<TextureRef> {
    co_await Delay(0.5);
    co_return nullptr;
  };
  auto ask = [](std::shared_ptr<Request<ResTitleTop>> request) -> Task<> {
    co_await request->GetDebugResponseAsync({.isShowConnectingIcon = false, .isInputBlock = false});
  };
  Forget(ask(ApiClient::Instance().MakeRequest<ResTitleTop>()));
  std::string first;
  App::PlayUntil([&] {
    auto bar = ObjectWorld::Find<MessageBar>();
    return bar && !(first = bar->CurrentText()).empty();
  });
  EXPECT_EQ(first, "first");
  // Hooks and the answer folder are global, so both are put back for later tests.
  AnyHook::ResetAll();
  localAnswers = "src/";
}

TEST_F(Requests, ErrorsAreKeptForTheServer) {
  auto& keeper = ErrorLogGenerator::Instance();
  App::Frame(0.03);
  LogWarning("not an error");
  for (int i = 0; i < 12; ++i) LogError("problem {}", i);
  App::Frame(0.03);
  EXPECT_EQ(keeper.ErrorLogs().size(), 10u);
  auto stored = SaveManager::GetString(SaveKey::ErrorLogHolder, "");
  // The text is stored percent-encoded. The line break %0A belongs to the search, because "problem
  // 1" is also the beginning of 10 and 11, which are kept.
  EXPECT_EQ(stored.find("problem%201%0A"), stored.npos);    // 0 and 1 made room
  EXPECT_NE(stored.find("problem%2011"), stored.npos);
}
