// The server answers as the client expects it, and fails as it is told. The network is the real one: both ends run in
// this thread.
#include "engine/App.h"
#include "engine/core/Clock.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "engine/net/Network.h"
#include "foundation/BuildSettings.h"
#include "net/Signature.h"
#include "net/ResponseTop.h"
#include "net/messages/LiveResult.h"
#include "net/messages/Sync.h"
#include "server/ContentBuilder.h"
#include "server/HttpFront.h"
#include "server/LocalNetwork.h"
#include "server/Signature.h"
#include "server/State.h"
#include "storage/LocalPath.h"
#include "storage/Meta.h"
#include "tests/support/Client.h"
#include "tests/support/SecureServer.h"
#include <arpa/inet.h>
#include <csignal>
#include <deque>
#include <filesystem>
#include <gmock/gmock.h>
#include <sys/socket.h>

using namespace Engine;
using Server::Fault;

// Both expectations are fixed strings, so a change of order or escaping shows here even if client
// and server were changed alike and still agreed with each other.
TEST(ServerSignature, HoldsAgainstAnotherTool) {
  // printf '%s' "$escaped" | openssl dgst -sha1 -hmac "$key" -binary | openssl base64
  Server::Request request{.path = "gacha/lottery",
    .fields = {{"os", "android"}, {"gachaId", "7"}, {"masterRev", "3"}, {"name", "歌 & (花)!"}, {"ids[]", "1"}, {"ids[]", "22"},
      {"count[5]", "2"}, {"sig", "eXKgNxJwrATMJ5ZwPuMvcuuZqqE%3D"}}};
  // The key counts as a whole: the same fields and signature under "key-1", without its second
  // half, have to be refused.
  EXPECT_TRUE(Server::IsSigned(request, "key-1&uuid"));
  EXPECT_FALSE(Server::IsSigned(request, "key-1"));
  // This is gachaId, turned from 7 to 8 while the old signature stays in the form.
  request.fields[1].value = "8";
  EXPECT_FALSE(Server::IsSigned(request, "key-1&uuid"));

  // The reply holds what can be written out in more than one way: nesting, null and true in a
  // list, an escaped quote, a slash and letters beyond ASCII. The signature covers the written
  // text, so any other spelling changes it.
  auto reply = Json::Parse(R"({"ts":1700000000,"Rts":5,"pid":12,"flag":true,"home":{"a":[1,true,null],"名":"花/\"x\""},"word":"é"})");
  EXPECT_EQ(Server::SignReply("home", reply, "key-1&uuid"), "1XIrlywAmQLHL6%2B5WkjibYUIYNc%3D");
}

// One server, its front and a client share a temporary directory and a single thread. Nothing
// moves by itself: a test has to go through Until, or poll the front and update the network in a
// loop of its own.
struct ServerTest : testing::Test {
  ServerTest() {
    // mkdtemp puts the chosen name into this array, so it can't be a constant. The slash added
    // behind it lets paths be made by plain joining.
    char name[] = "/tmp/pomoro-server-XXXXXX";
    directory = std::string(mkdtemp(name)) + "/";
    Start();
  }
  ~ServerTest() override {
    // A test may have put a LocalNetwork built on this fixture's server in place. It is taken out
    // before the server is destroyed.
    Network::Use(nullptr);
    Files::DeleteDirectory(directory);
  }
  // Also serves as a restart. The front refers to the server and therefore goes first; then
  // emplace destroys the old server and builds one on the same directory, so that what is found
  // afterwards comes from the disk. Ask front->Url() anew after it.
  void Start() {
    front.reset();
    server.emplace(Server::Options{.players = directory + "players/", .content = directory + "content/"});
    front = std::make_unique<Server::HttpFront>(*server, 0);
  }
  // Lets both ends work until the condition holds. Hardly any game time passes.
  bool Until(const std::function<bool()>& condition, double frame = 1e-5) {
    // The limit is real time, for game time hardly moves: a hundred thousand turns make one second
    // of it. So the client's own timeouts don't run out while a test waits, and a test that hangs
    // ends after twenty seconds with false.
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      Time::Advance(frame, 0);
      if (front) front->Poll();
      Network::Update();
    }
    return true;
  }
  // A call that isn't done in time is a failed expectation, not an exception; the test goes on
  // with whatever reply there is.
  HttpReply Fetch(HttpRequest request) {
    auto call = Http::Send(std::move(request));
    EXPECT_TRUE(Until([&] { return call.IsDone(); }));
    return call.Reply();
  }
  // Goes the whole way of a game request: parameters from Response::Takes, signed by the client,
  // sent, parsed. The result is empty if the reply can't be parsed or brings no model, as after an
  // error; the reason is then to be read in envelope.
  template<class Response> std::optional<Response> Ask(const typename Response::Takes& asked = {}) {
    auto reply = Fetch(client.Make(front->Url(), Response::ApiName, Orrery::Network::ParamsOf(asked)));
    EXPECT_TRUE(reply.IsOk()) << Response::ApiName << ": " << reply.error << reply.body;
    envelope = Json::Parse(reply.body);
    auto top = Orrery::Network::ResponseTop<Response>::Parse(reply.body);
    if (!top) return std::nullopt;
    // The signature is looked at for replies without an error only.
    if (!top->error) EXPECT_TRUE(top->IsValidResponse(client.Key())) << reply.body;
    return top->Model;
  }
  // The uuid comes enciphered, in eud with ivs, and is needed before the second request goes out.
  // That one still names the player by the tpid in its parameters, for client.userId is set last.
  void NewGame() {
    auto first = Ask<NetworkModel::ResFirstSetup>();
    client.uuid = Orrery::Network::NetworkUtil::DecryptByTripleDES(Orrery::BuildSettings::Get().accountKey, first->ivs, first->eud);
    Ask<NetworkModel::ResSetupComp>({.tpid = first->tpid});
    client.userId = first->tpid;
  }

  std::string directory;
  std::optional<Server::GameServer> server;
  // Declared after the server and so destroyed before it, since it holds a reference to it.
  std::unique_ptr<Server::HttpFront> front;
  Client client;
  // The last reply as a whole, for what stands around the model: rev, pid and error.
  Json envelope;
};

TEST_F(ServerTest, ANewPlayerLogsInAndIsStillThereAfterARestart) {
  // The server is running already when these files are written. It has to find them without a
  // restart, for the first player is made before the next Start.
  Files::MakeDirectory(directory + "content");
  Files::Write(
    directory + "content/newPlayer.json", R"({"cards":{"owned":[{"userCardId":1,"cardId":1001,"level":3}]},"userStatus":{"money":500}})");
  Files::Write(directory + "content/plan.json",
    R"({"revision":7,"masterRevision":4,"metaPath":"meta.zip","archives":[{"path":"a.zip","size":10,"revision":3},{"path":"b.zip","size":5,"revision":7}]})");
  auto inspection = Ask<NetworkModel::ResInspection>();
  EXPECT_EQ(inspection->url, front->Url());
  EXPECT_FALSE(envelope.Has("rev"));
  NewGame();
  // The length of a UUID as text: 32 digits and four hyphens.
  EXPECT_EQ(client.uuid.size(), 36u);
  EXPECT_FALSE(envelope.Has("rev"));
  Ask<NetworkModel::ResLoginIndex>();
  EXPECT_EQ(envelope["rev"].Integer(), 7);         // sends the device to its first download
  EXPECT_EQ(envelope["pid"].Integer(), client.userId);
  Ask<NetworkModel::ResOptionResult>({.json = "eyJhIjoxfQ==", .userName = "みかん & 花"});

  // The device says that it has revision 3. Of the two archives a.zip is of revision 3 and b.zip
  // of 7, so only b.zip is due, and the size is 5 instead of 15.
  client.rev = 3;
  auto plan = Ask<NetworkModel::ResUpdateResource>({.userRev = 3});
  EXPECT_EQ(plan->zips, std::vector<std::string>{"b.zip"});
  EXPECT_EQ(plan->resourceSize, 5);
  // The request for the update itself gets its answer without rev, although 3 is behind 7.
  EXPECT_FALSE(envelope.Has("rev"));
  // The game drops what comes with a new revision: nothing is done for it, but for a live that it sends again as it was.
  EXPECT_FALSE(Ask<NetworkModel::ResOptionResult>({.userName = "レモン"}));
  EXPECT_EQ(envelope["rev"].Integer(), 7);
  EXPECT_TRUE(Ask<NetworkModel::ResLiveResult>());
  client.rev = 7;

  Start();
  auto other = Ask<NetworkModel::ResSyncOther>();
  // The first name, not the one sent with the outdated revision: that request was dropped by the
  // server too, and the first one outlived the restart.
  EXPECT_EQ(other->userStatus->userName, "みかん & 花");
  EXPECT_EQ(other->userStatus->money, 500);
  EXPECT_TRUE(other->userUnitList.at(0).IsBattle());
  EXPECT_EQ(Ask<NetworkModel::ResSyncCard>()->userCardList.at(0).level, 3);
  EXPECT_EQ(Ask<NetworkModel::ResSyncOption>()->json, "eyJhIjoxfQ==");
  // The list is exact: the player's file with two copies, and nothing left over from writing.
  EXPECT_EQ(Files::List(directory + "players"), (std::vector<std::string>{"100001.json", "100001.json.copy1", "100001.json.copy2"}));

  // Flipping one bit of the first character keeps the length and changes the key.
  client.uuid[0] ^= 1;                             // somebody else's signature
  Ask<NetworkModel::ResSyncOther>();
  EXPECT_EQ(envelope["error"]["errorCode"].Integer(), 308);
  // The uuid is still the wrong one, so 306 shows that an unknown player is noticed before the
  // signature is.
  client.userId = 5;
  Ask<NetworkModel::ResSyncOther>();
  EXPECT_EQ(envelope["error"]["errorCode"].Integer(), 306);
}

TEST_F(ServerTest, TellsWhoWritesIntoAPlayersFileWhatNobodyReads) {
  Files::MakeDirectory(directory + "byHand");
  Files::Write(directory + "byHand/100001.json",
    R"({"userStatus":{"money":700,"monney":5},"usrStatus":{},"cards":{"owned":[{"level":3},{"levl":3}]},"seal":""})");
  std::vector<std::string> warnings;
  // Gathers what is logged during both rounds; the list at the end has to match in number and
  // order.
  LogListener listener([&](auto& entry) { warnings.push_back(entry.message); });
  for (int time = 0; time < 2; ++time) {           // the second time the server has written it
    // Built anew in each round, so that the second one reads what the first has saved. Three
    // warnings from two rounds mean that the second adds none.
    Server::Players players(directory + "byHand/", 0);
    auto& player = *players.Find(100001);
    player.Get<NetworkModel::UserStatus>().money += 50;
    EXPECT_EQ(player.Get<Server::Cards>().owned.size(), 2u);
    players.Save();
  }
  EXPECT_THAT(warnings,
    testing::ElementsAre("100001.json: nothing is called \"usrStatus\" there",
      "100001.json: userStatus: nothing is called \"monney\" there", "100001.json: cards.owned[1]: nothing is called \"levl\" there"));
}

TEST_F(ServerTest, FaultsReachTheClientAsWhatTheyAre) {
  Files::MakeDirectory(directory + "content/resource");
  std::string file(300'000, 'a');
  Files::Write(directory + "content/resource/花 1.png", file);
  // The name has a letter beyond ASCII and a space, neither escaped, and a query follows it. The
  // file must be found all the same.
  auto url = front->Url() + "content/resource/花 1.png?noCache=0.5";
  // What the client has to notice: received counts the bytes that came, and hasLength tells
  // whether it knew beforehand how many to expect.
  struct Case {
    Fault fault;
    int status;
    HttpOutcome outcome;
    size_t received;
    bool hasLength;
  };
  // Short announces 300,000 bytes and ends after half of them, which the client sees by the
  // length. WrongBytes keeps length and status, so only comparing the body shows it. An answer by
  // status has ten bytes of its own, and a lost one has not even a status.
  for (auto& wanted : {Case{Fault::None, 200, HttpOutcome::Done, 300'000, true}, Case{Fault::Status, 404, HttpOutcome::HttpError, 10, true},
         Case{Fault::Status, 503, HttpOutcome::HttpError, 10, true}, Case{Fault::Short, 200, HttpOutcome::BrokenOff, 150'000, true},
         Case{Fault::WrongBytes, 200, HttpOutcome::Done, 300'000, true}, Case{Fault::NoLength, 200, HttpOutcome::Done, 300'000, false},
         Case{Fault::Lost, 0, HttpOutcome::NoConnection, 0, false}}) {
    SCOPED_TRACE(static_cast<int>(wanted.fault));
    // The 1 lets the fault hold for a single request; otherwise it would reach into the next case.
    if (wanted.fault != Fault::None) server->faults.Add("content/resource/*", wanted.fault, 1, wanted.status);
    auto reply = Fetch({.url = url});
    EXPECT_EQ(reply.outcome, wanted.outcome) << reply.error;
    EXPECT_EQ(reply.status, wanted.status);
    EXPECT_EQ(reply.received, wanted.received);
    EXPECT_EQ(reply.length.has_value(), wanted.hasLength);
    EXPECT_EQ(reply.body == file, wanted.outcome == HttpOutcome::Done && wanted.fault != Fault::WrongBytes);
  }
  // The players' files lie beside the content. Neither the escaped nor the plain way up may lead
  // there.
  EXPECT_EQ(Fetch({.url = front->Url() + "content/..%2Fplayers"}).status, 404);
  EXPECT_EQ(Fetch({.url = front->Url() + "content/../players"}).status, 404);

  // The same can be set from a file while the server runs: pattern, status and number of times.
  Files::Write(directory + "faults", "content/* 503 2\n");
  server->faults.Watch(directory + "faults");
  EXPECT_EQ(Fetch({.url = url}).status, 503);
}

TEST_F(ServerTest, TransfersStopWhenNothingComesOrNobodyWants) {
  // Three times, for the three requests that follow: the silent one, the limited one and that of
  // the coroutine.
  server->faults.Add("content/slow", Fault::Stall, 3);
  auto url = front->Url() + "content/slow";
  float stepped = 0;
  // Each turn is a second of game time, so stepped counts the seconds until the call gives up. The
  // bound of 100 ends the loop if it never does.
  auto Wait = [&](HttpCall& call) {
    for (stepped = 0; !call.IsDone() && stepped < 100; ++stepped) {
      Time::Advance(1, 0);
      front->Poll();
      Network::Update();
    }
  };
  auto silent = Http::Send({.url = url});
  Wait(silent);
  EXPECT_EQ(silent.Reply().outcome, HttpOutcome::NoConnection);
  // Without a timeout of its own a call gives up after about thirty silent seconds. The margin of
  // two leaves room for the turns that connecting takes.
  EXPECT_NEAR(stepped, 30, 2);
  auto limited = Http::Send({.url = url, .timeout = 5});
  Wait(limited);
  EXPECT_NEAR(stepped, 5, 2);

  // A coroutine that waits for an answer nobody wants any more ends.
  bool goneOn = false;
  {
    // Address and pointer are parameters, since a coroutine keeps copies of those in its frame,
    // while captures would live only as long as the lambda.
    auto run = [](std::string url, bool* goneOn) -> Task<> {
      co_await Http::Send({.url = url});
      *goneOn = true;
    };
    auto task = run(url, &goneOn);
    front->Poll();
  }
  // The task has gone with its block while it was waiting. Its transfer has to end with it, and
  // the line after the co_await must not be reached.
  EXPECT_TRUE(Until([&] { return !Network::IsBusy(); }));
  EXPECT_FALSE(goneOn);

  Files::MakeDirectory(directory + "content");
  Files::Write(directory + "content/big", std::string(3'000'000, 'b'));
  std::optional<uint64_t> announced;
  size_t seen = 0;
  auto reply = Fetch({.url = front->Url() + "content/big",
    .onLength =
      [&](auto length) {
        announced = length;
        return true;
      },
    .onBody =
      [&](ByteView piece) {
        seen += piece.size();
        // Returning false ends the transfer. It is asked once per piece, so what has been seen may
        // be somewhat more than a million.
        return seen < 1'000'000;
      }});
  EXPECT_EQ(reply.outcome, HttpOutcome::Stopped);
  EXPECT_EQ(announced, 3'000'000u);
  EXPECT_GE(seen, 1'000'000u);
  // Pieces handed to onBody aren't gathered in the body as well.
  EXPECT_TRUE(reply.body.empty());

  // Other schemes, no address, no host, and a port where nobody listens: each ends as an ordinary
  // outcome.
  for (auto wrong : {"file:///etc/passwd", "ftp://127.0.0.1/a", "", "http://", "http://127.0.0.1:1/"})
    EXPECT_EQ(Fetch({.url = wrong}).outcome, HttpOutcome::NoConnection) << wrong;
}

TEST_F(ServerTest, FormsArriveInTheirOrderWithTheirFile) {
  Server::Request seen;
  // Keeps a copy of the request. Nobody answers this path, hence the 404, but the form has been
  // read by then.
  server->onRequest = [&](const Server::Request& request) { seen = request; };
  // A name that comes twice, an empty value, and characters that separate fields or lines when a
  // form is sent. Order and repetition must survive.
  std::vector<HttpField> form{{"b[]", "2 & 3=+"}, {"a", "花\r\n"}, {"b[]", ""}};
  for (bool withFile : {false, true}) {
    HttpRequest request{.url = front->Url() + "nobody/answers", .form = form};
    // Zero, a line break, two hyphens as before a multipart boundary, and a byte that no UTF-8
    // has: the file must not be taken for text.
    if (withFile) request.file = {"data", "replay.bin", {0, 13, 10, 45, 45, 255}};
    EXPECT_EQ(Fetch(request).status, 404);
    ASSERT_EQ(seen.fields.size(), 3u);
    for (size_t i = 0; i < 3; ++i) {
      EXPECT_EQ(seen.fields[i].name, form[i].name);
      EXPECT_EQ(seen.fields[i].value, form[i].value);
    }
    EXPECT_EQ(seen.file, withFile ? request.file->contents : Bytes{});
  }
}

// The same over the real network and inside the process.
TEST_F(ServerTest, PlayersOfARoomSeeEachOthersStamps) {
  for (bool isLocal : {false, true}) {
    SCOPED_TRACE(isLocal);
    if (isLocal) Network::Use(std::make_shared<Server::LocalNetwork>(*server));
    auto url = "ws" + front->Url().substr(4) + "chat";
    std::vector<std::string> heard;
    bool isClosed = false, isSent = false;
    // Declared after the variables that their callbacks write to, so the sockets are gone before
    // those are.
    WebSocket one(url), two(url);
    one.onOpen = [&] { one.Send(R"({"type":"reqJoin","data":{"roomName":"r","userId":7}})"); };
    one.onText = [&](std::string_view text) { heard.emplace_back(text); };
    one.onClose = [&] { isClosed = true; };
    // Sent before Connect, this leaves no trace in what is heard later.
    one.Send("too early");
    one.Connect();
    // The first guest has to be in the room before the second one comes, or the stamp could pass
    // before anybody hears it.
    EXPECT_TRUE(Until([&] { return heard.size() == 1; }));
    two.onOpen = [&] {
      two.Send(R"({"type":"reqJoin","data":{"roomName":"r","userId":8}})");
      two.Send(R"({"type":"reqStamp","data":{"stampId":3}})", [&](bool sent) { isSent = sent; });
    };
    two.Connect();
    EXPECT_TRUE(Until([&] { return heard.size() == 2 && isSent; }));
    // The first hears the answer to its own joining and the stamp with the sender's number 8, but
    // nothing of the other's joining.
    EXPECT_EQ(
      heard, (std::vector<std::string>{R"({"type":"resJoin","data":{}})", R"({"type":"resStamp","data":{"userId":8,"stampId":3}})"}));
    one.Close();
    // Close only begins the farewell; the state is Closed once onClose has been called.
    EXPECT_EQ(one.GetState(), WebSocket::State::Closing);
    EXPECT_TRUE(Until([&] { return isClosed; }));
    EXPECT_EQ(one.GetState(), WebSocket::State::Closed);
  }
  // Back to the real network, where a refused connection must report the error first and the close
  // after it.
  Network::Use(nullptr);
  WebSocket nowhere("ws://127.0.0.1:1/");
  std::string events;
  nowhere.onError = [&](std::string_view) { events += "error "; };
  nowhere.onClose = [&] { events += "closed"; };
  nowhere.Connect();
  EXPECT_TRUE(Until([&] { return events == "error closed"; }));
}

TEST_F(ServerTest, ASteppedGameHasItsAnswerInTheNextFrame) {
  auto local = std::make_shared<Server::LocalNetwork>(*server);
  Network::Use(local);
  App::Start({.stepped = true});
  std::string url;
  auto ask = [](HttpRequest request, std::string* url) -> Task<> {
    auto reply = co_await Http::Send(std::move(request));
    *url = Json::Parse(reply.body)["inspection"]["url"].Text();
  };
  auto task = ask(client.Make("http://local/", "inspection"), &url);
  // Nothing is answered within the call itself; exactly one frame later the address is there.
  EXPECT_EQ(url, "");
  App::Frame(0.1);
  EXPECT_EQ(url, "http://local/");
  // Ends the stepped mode, since Fetch turns the network by itself and not by frames.
  App::Start();
  local->isOnline = false;
  EXPECT_EQ(Fetch(client.Make("http://local/", "inspection")).outcome, HttpOutcome::NoConnection);
}

// A server that only says who it is: no form may reach it.
TEST_F(ServerTest, AnUnknownCertificateIsRefused) {
  SecureServer stranger(directory);
  auto address = stranger.Address();
  auto reply = Fetch({.url = "https" + address, .form = std::vector<HttpField>{{"secret", "1"}}});
  EXPECT_EQ(reply.outcome, HttpOutcome::NoConnection);
  // The word shows that the certificate was the reason, and not that nobody was listening.
  EXPECT_NE(reply.error.find("certificate"), std::string::npos) << reply.error;

  WebSocket socket("wss" + address);
  std::string problem;
  bool isOpen = false, isClosed = false;
  socket.onOpen = [&] { isOpen = true; };
  socket.onError = [&](std::string_view reason) { problem = reason; };
  socket.onClose = [&] { isClosed = true; };
  socket.Connect();
  EXPECT_TRUE(Until([&] { return isClosed; }));
  EXPECT_FALSE(isOpen);
  EXPECT_NE(problem.find("certificate"), std::string::npos) << problem;
}

TEST_F(ServerTest, ATakenPortIsNoObstacle) {
  // The second front asks for a port in use and has to take another one instead of failing.
  Server::HttpFront other(*server, front->Port());
  EXPECT_NE(other.Port(), front->Port());
}

// A client that does as little as it can.
struct RawConnection {
  RawConnection(int port, std::string_view words) : socket(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    // So small a buffer is soon full when nobody reads. It is set before connecting, because the
    // window is agreed upon then.
    int little = 2048;
    setsockopt(socket, SOL_SOCKET, SO_RCVBUF, &little, sizeof little);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    EXPECT_EQ(send(socket, words.data(), words.size(), 0), std::ssize(words));
  }
  ~RawConnection() { close(socket); }
  // A copy would close the same socket twice.
  RawConnection(const RawConnection&) = delete;
  const int socket;
};

TEST_F(ServerTest, StrangersDoNotHoldUpTheGame) {
  // A deque builds its elements in place and never moves them, which these connections don't
  // allow.
  std::deque<RawConnection> silent;
  // Every other guest says nothing at all, the rest announce a thousand bytes and send none.
  // Polling after each keeps the queue of waiting connections short.
  for (int i = 0; i < 600; ++i) {
    silent.emplace_back(front->Port(), i % 2 ? "" : "POST /home HTTP/1.1\r\nContent-Length: 1000\r\n\r\n");
    front->Poll();
  }
  EXPECT_TRUE(Ask<NetworkModel::ResInspection>());
  // Counts the open files of this process. The guests' own ends are 600 of them, so fewer than 250
  // are left for the server's ends and everything else: it can't have kept them all.
  EXPECT_LT(std::ranges::distance(std::filesystem::directory_iterator("/proc/self/fd")), 600 + 250);

  // Half a million fields; a form that is too long; one whose end nobody has announced.
  std::string fields;
  while (fields.size() < 1'000'000) fields += "a&";
  auto url = front->Url() + "home";
  auto post = [&](const std::string& body) { return Fetch({.url = url, .form = std::vector<HttpField>{{"text", body}}}).status; };
  // The million characters hold 500,000 fields; reading stops at 20,000.
  EXPECT_EQ(Server::ParseQuery(fields).size(), 20'000u);
  // The limit for a form lies between these two: 900,000 characters pass, 1,100,000 are too large.
  EXPECT_EQ(post(std::string(900'000, 'x')), 200);
  EXPECT_EQ(post(std::string(1'100'000, 'x')), 413);
}

TEST_F(ServerTest, AChatGuestWhoDoesNotListenGoes) {
  RawConnection guest(front->Port(),
    "GET /chat HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n"
    "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n");
  EXPECT_TRUE(Until([&] { return server->chat.Count() == 1; }));
  int sent = 0;
  // The guest never reads, so its buffer fills and then the server's. The server has to drop it
  // instead of gathering stamps without end; the bound keeps the test finite if it doesn't.
  EXPECT_TRUE(Until([&] {
    server->chat.SendStamp("", 1, 1);            // whoever is in no room yet
    return ++sent > 100'000'000 || server->chat.Count() == 0;
  }));
  EXPECT_EQ(server->chat.Count(), 0u);
}

// A device that comes from a world built elsewhere loads what is new here, wherever there have been more changes.
TEST_F(ServerTest, AChangedWorldIsNewerThanAllBuiltBefore) {
  // Each call uses a new builder, so what it knows of the world built before comes from the
  // directory alone. The minute is the least that a new revision may be.
  auto build = [&](const char* world, int64_t minute, const char* text) {
    Server::ContentBuilder builder(directory + world);
    builder.Add("file", AsBytes(text));
    builder.AddMasterDump("table.txt", text);
    builder.leastRevision = minute;
    auto plan = builder.Write();
    return std::pair(plan.revision, plan.masterRevision);
  };
  EXPECT_EQ(build("here/", 100, "a"), std::pair(100L, 100L));
  EXPECT_EQ(build("there/", 200, "a"), std::pair(200L, 200L));
  EXPECT_EQ(build("here/", 300, "a"), std::pair(100L, 100L)) << "nothing is new";
  // A change takes the minute, 300, as its revision and skips what lies between. The next change
  // in the same minute would get 300 again and therefore takes 301.
  EXPECT_EQ(build("here/", 300, "b"), std::pair(300L, 300L));
  EXPECT_EQ(build("here/", 300, "c"), std::pair(301L, 301L)) << "in the same minute";
}

TEST_F(ServerTest, OfALargeArchiveOnlyTheChangedPartIsNew) {
  std::map<std::string, std::string> songs;
  for (int i = 0; i < 40; ++i) songs["song" + std::to_string(i)] = "la";
  int64_t held = 0;
  auto build = [&](int parts) {
    Server::ContentBuilder builder(directory + "content/");
    // Without parts the songs stay in one archive.
    if (parts) builder.parts = {{"songs", parts}};
    builder.tutorialArchives = {"songs"};
    for (auto& [name, text] : songs) builder.Add(name, AsBytes(text), "songs");
    builder.AddMasterDump("table.txt", "a");
    auto& plan = builder.Write();
    EXPECT_TRUE(std::ranges::all_of(plan.archives, &Server::ContentArchive::tutorial));
    EXPECT_EQ(Files::List(directory + "content/resource/archives").size(), plan.archives.size());        // no other is left
    // Remembers this revision for the next build and counts the archives that are newer than the
    // previous one.
    auto known = std::exchange(held, plan.revision);
    return std::pair(plan.archives.size(), std::ranges::count_if(plan.archives, [=](auto& archive) { return archive.revision > known; }));
  };
  EXPECT_EQ(build(0), std::pair(1ul, 1l));
  // Dividing one archive into four makes all four new. After that a changed song renews its own
  // part only.
  EXPECT_EQ(build(4), std::pair(4ul, 4l));
  songs["song7"] = "lala";
  EXPECT_EQ(build(4), std::pair(4ul, 1l));
  // A song that is added also touches one part. If songs were dealt out by their position, its
  // neighbours would move and more parts would change.
  songs["another"] = "la";
  EXPECT_EQ(build(4), std::pair(4ul, 1l));
}

// What the builder writes, the client reads.
struct CakeMaster : MasterBase<CakeMaster> {
  RECORD(CakeMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(Name, std::string);
  RECORD_END
};

TEST_F(ServerTest, ABuiltWorldIsDownloadedAndOnlyItsChangesAgain) {
  using namespace Orrery::Crypt;
  using OvoSystem::Resource::LocalPath;
  auto Build = [&](const std::string& picture, const std::string& cake, bool withSong) {
    Server::ContentBuilder builder(directory + "content/");
    if (withSong) builder.Add("bgm_002.acb", AsBytes("song"), "music");
    builder.AddEnciphered("card.png", AsBytes(picture), EncVersion::Ver1);
    builder.Add("movie.mp4", AsBytes("film"), "");
    builder.AddMaster(std::vector<CakeMaster>{{.Id = 1, .Name = cake}});
    builder.newPlayer = Json::Parse(R"({"userStatus":{"money":5}})");
    return builder.Write();
  };
  auto plan = Build("picture", "苺", true);
  // Building the same again gives no new revision.
  EXPECT_EQ(Build("picture", "苺", true).revision, plan.revision);
  client = {};
  NewGame();
  auto update = Ask<NetworkModel::ResUpdateResource>();
  EXPECT_EQ(update->zips.size(), 2u);
  // Refers into update, so it may be used only until update is asked for anew.
  auto& config = *update->downloadConfig;

  std::string device = directory + "device";
  auto initialize = LocalPath::Initialize(device, "", "");
  while (!initialize.IsDone()) Scheduler::FinishPool();
  auto& paths = LocalPath::Instance();
  // Returns nothing because ASSERT_TRUE can stand only in such a function.
  auto FetchArchive = [&](const std::string& url, const std::string& target) {
    auto reply = Fetch({.url = url});
    ASSERT_TRUE(reply.IsOk()) << url;
    Files::Write(device + "/archive.zip", reply.body);
    Files::Unzip(device + "/archive.zip", target);
  };
  FetchArchive(config.baseUrl + config.resource + update->metaPath, paths.ResourceMetaDir());
  FetchArchive(config.baseUrl + update->masterPath, paths.MasterDir());
  for (auto& zip : update->zips) FetchArchive(config.baseUrl + config.resource + zip, paths.ResourceDir());
  // Tables may still be in memory from before; cleared, they are read from the files just
  // unpacked.
  MasterCache::Clear();
  EXPECT_EQ(CakeMaster::FindBy<&CakeMaster::Id>(1)->Name, "苺");
  // The picture lies enciphered on the device, under a name with .enc behind it, and is deciphered
  // when read.
  EXPECT_EQ(
    AsText(Manager::Decrypt(Files::Read(paths.GetResourceFilePath("card.png.enc")).value(), false, EncVersion::Ver1).value()), "picture");
  auto movie = OvoSystem::Resource::MetaFinder::Find("movie.mp4").value();
  // The film is in none of the archives. The device knows it from the meta data and fetches it by
  // itself; hash and size, four bytes, prove it.
  EXPECT_FALSE(paths.ResourceFileExists("movie.mp4"));
  auto film = Fetch({.url = config.baseUrl + config.resource + movie.DirPath + "/" + movie.FileName});
  EXPECT_EQ(film.body, "film");
  EXPECT_TRUE(movie.IsSame(ToHex(Md5(AsBytes(film.body))), 4));

  // The picture changes, the song goes, the cake stays: one revision more, the same master
  // revision, one archive to load and one file to delete.
  auto next = Build("another", "苺", false);
  EXPECT_EQ(next.revision, plan.revision + 1);
  EXPECT_EQ(next.masterRevision, plan.masterRevision);
  client.rev = plan.revision;
  update = Ask<NetworkModel::ResUpdateResource>({.userRev = plan.revision});
  EXPECT_EQ(update->zips, std::vector<std::string>{"archives/main.zip"});
  EXPECT_EQ(update->deleted, std::vector<std::string>{"bgm_002.acb"});
  // Paths and tables belong to the whole process and would point into a directory that is about to
  // be deleted.
  LocalPath::Reset();
  MasterCache::Clear();
}
