// The server is killed, its disk fails, its files are damaged, wherever that may happen: what a player has seen is still
// there, and happened once.
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/net/Network.h"
#include "live/stage/Chart.h"
#include "net/Signature.h"
#include "net/messages/Account.h"
#include "net/messages/Gacha.h"
#include "net/messages/LiveResult.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Present.h"
#include "net/messages/PrizeShop.h"
#include "net/messages/Shop.h"
#include "net/messages/Sync.h"
#include "player/Types.h"
#include "server/HttpFront.h"
#include "shop/PracticeStore.h"
#include "tests/support/Client.h"
#include "tests/support/Mishap.h"
#include "tests/support/TestDirectory.h"
#include "world/build/Tables.h"
#include <gtest/gtest.h>

namespace ServerLoss {

using namespace Engine;
using namespace NetworkModel;
using Orrery::Network::ParamsOf;

// Each server is a copy of this process: the less memory, the sooner it is there.
extern "C" const char* __asan_default_options() {
  // AddressSanitizer calls this when the process starts, if the build has it. Without a quarantine
  // freed memory is used again at once, and an allocation remembers a single stack frame.
  return "detect_stack_use_after_return=0:malloc_context_size=1:quarantine_size_mb=0:thread_local_quarantine_size_kb=0";
}

// The server runs in a Trial, a copy of this process, while the client stays here and speaks to it
// over HTTP. The two share the files on disk, the mishap that strikes them, and one printed line
// with the url. The content is built once for all tests, the players' directory anew for each.
struct ServerLossTest : testing::Test {
  static void SetUpTestSuite() {
    folder = MakeTestDirectory("loss") + "/";
    World::Tables tables("world");
    World::AddAll(tables);
    auto player = World::MakeNewPlayer(tables);
    auto status = player["userStatus"];
    // The riches have to last for a whole run: at 250 coins a draw, 1,000,000 are enough for 4,000
    // draws.
    player.Set("userStatus", status.Set("charisma", 1'000'000).Set("maxCharisma", 1).Set("coin", 1'000'000));
    auto items = player["items"], owned = items["items"];
    player.Set("items", items.Set("items", owned.Add(Json::Map{{"itemId", static_cast<int64_t>(ItemID::DreamMedal)}, {"itemNum", 9999}})));
    Json::List box;
    for (int i = 1; i <= presents; ++i)
      box.push_back(Json::Map{{"userPresentId", i}, {"presentType", static_cast<int64_t>(RewardType::ZenithCoin)}, {"presentNum", 10}});
    player.Set("presents", Json::Map{{"box", box}, {"lastId", presents}, {"isWelcomed", true}});
    Files::MakeDirectory(folder + "content");
    Files::Write(folder + "content/newPlayer.json", Json::Stringify(player));
  }
  static void TearDownTestSuite() {
    MasterCache::Clear();
    std::filesystem::remove_all(folder);
  }
  static inline std::string folder;

  // Members are initialized before this body runs, so players already has its path. What an
  // earlier test saved goes, the shared content stays.
  ServerLossTest() { std::filesystem::remove_all(players); }
  ~ServerLossTest() override { Network::Use(nullptr); }

  // The old server has to be gone before whileStopped touches the files, and the new one must not
  // read them earlier. GetLine then waits for the url, so whoever returns from here without a
  // failure can send at once.
  void Start() {
    server.reset();
    if (whileStopped) whileStopped();
    auto serve = [this] {
      Server::GameServer game({.players = players, .content = folder + "content/"});
      // Port 0 lets the system choose a free one. The url may therefore differ after each start,
      // which is why Send puts it in front only when a request goes out.
      Server::HttpFront front(game, 0);
      std::printf("%s\n", front.Url().c_str());
      // Run keeps the process busy from here on, so without the flush the line could stay in the
      // buffer and Start would wait for it in vain.
      std::fflush(stdout);
      front.Run();
    };
    server.emplace(serve, mishap);
    url = server->GetLine();
    ASSERT_TRUE(url.starts_with("http://")) << "the server does not start";
    EXPECT_TRUE(Files::List(players, "*.new*").empty()) << "the secret lies about";
  }
  // Takes the request by value and completes the url in that copy. The caller's request keeps its
  // bare path and can be sent again, word for word, to a server that has started anew elsewhere.
  HttpReply Send(HttpRequest request) {
    request.url = url + request.url;
    auto call = Http::Send(std::move(request));
    while (!call.IsDone()) {
      // No frames run in this test, so the loop itself has to move the clock and the network on
      // until the call is done.
      std::this_thread::sleep_for(std::chrono::microseconds(50));
      Time::Advance(1e-6, 0);
      Network::Update();
    }
    return call.Reply();
  }
  template<class T> HttpRequest Make(const typename T::Takes& asked = {}) { return client.Make("", T::ApiName, ParamsOf(asked)); }
  // What the operation says; null when there was no answer, or a refusal.
  static Json Said(const HttpReply& reply, std::string_view path) {
    if (!reply.IsOk()) return nullptr;
    auto said = Json::Parse(reply.body)[Server::FindOperation(path)->replyKey];
    return said.Has("normalError") ? nullptr : said;
  }
  template<class T> Json Ask(const typename T::Takes& asked = {}) { return Said(Send(Make<T>(asked)), T::ApiName); }

  void NewGame() {
    client = {};
    auto first = Ask<ResFirstSetup>();
    ASSERT_FALSE(first.IsNull());
    // The order counts: the uuid comes encrypted in the first reply and has to be in the client
    // before the setup is completed. The userId is taken over only when that has succeeded.
    client.uuid =
      Orrery::Network::NetworkUtil::DecryptByTripleDES(Orrery::BuildSettings::Get().accountKey, first["ivs"].Text(), first["eud"].Text());
    ASSERT_FALSE(Ask<ResSetupComp>({.tpid = first["tpid"].Integer()}).IsNull());
    client.userId = first["tpid"].Integer();
  }

  // What the player can see of what is hers, but for what time brings back.
  struct Holdings {
    // The numbers stand apart so that an Act can point to one of them and count the difference.
    // The strings keep whole lists as JSON, so that a change in any card or item makes two
    // holdings unequal.
    int64_t charisma = 0, coins = 0, exp = 0, medals = 0;
    std::string items, cards, options;
    bool operator==(const Holdings&) const = default;
    friend std::ostream& operator<<(std::ostream& out, const Holdings& held) {
      return out << held.charisma << " CP, " << held.coins << " coins, " << held.exp << " exp, " << held.medals << " medals, " << held.items
                 << " " << held.cards << " " << held.options;
    }
  };
  // Sends three requests of its own. HappensOnce therefore looks only before it arms the mishap or
  // after Spare, or else the strike could hit the looking instead of the act.
  Holdings Look() {
    auto all = Ask<ResSyncOther>();
    auto& status = all["userStatus"];
    EXPECT_FALSE(status.IsNull()) << "the player is gone";
    int64_t medals = 0;
    for (auto& item : all["userItemList"].Items())
      if (item["itemId"].Integer() == static_cast<int64_t>(ItemID::DreamMedal)) medals = item["itemNum"].Integer();
    return {.charisma = status["charisma"].Integer(),
      .coins = status["coin"].Integer(),
      .exp = status["exp"].Integer(),
      .medals = medals,
      .items = Json::Stringify(all["userItemList"]),
      .cards = Json::Stringify(Ask<ResSyncCard>()["userCardList"]),
      .options = Ask<ResSyncOption>()["json"].Text()};
  }

  // What a player does, and what it costs.
  struct Act {
    const char* path;
    // May send requests itself to prepare the act. What they change is no part of the difference,
    // as HappensOnce calls this before it looks for the first time.
    std::function<HttpRequest(ServerLossTest&)> make;
    // Which of the holdings has to change by exactly `difference`. When null, it is enough that
    // something has changed.
    int64_t Holdings::* counted = nullptr;
    int64_t difference = 0;
  };
  static constexpr int presents = 300;           // as many as the box holds
  static const std::vector<Act>& Acts() {
    static const auto song = ChartUtility::CreateChartId(1, Difficulty::Easy, ChartCategory::Normal);
    static const std::vector<Act> acts{
      {"live/start", [](auto& test) { return test.template Make<ResLiveStageStart>({.chartId = song, .unitId = 2}); }, &Holdings::charisma,
        -10},
      {"live/result",
        [](auto& test) {
          // The live is started here, before the first look, so its 10 charisma are already paid
          // and only the 15 exp of the result are counted.
          auto play = test.template Ask<ResLiveStageStart>({.chartId = song, .unitId = 2})["playId"].Integer();
          return test.template Make<ResLiveResult>({.play = play, .result = 1, .score = 1000, .combo = 10, .notes = {10}});
        },
        &Holdings::exp, 15},
      {"shop/purchase", [](auto& test) { return test.template Make<ResShopPurchase>({.id = 1101, .amount = 1}); }, &Holdings::coins, -50},
      {"payment/result",
        [](auto& test) {
          // The order is named after the player and the client's clock, and is fixed once the
          // request is made: sending that request again brings the same receipt, which must not
          // pay a second time.
          auto order = fmt::format("order-{}-{}", test.client.userId, test.client.clock);
          auto receipt = Json::Stringify(PracticeStore::Receipt{.orderId = order, .productId = "pomoro.coin.60"});
          return test.template Make<ResVerifyReceiptResult>(
            {.receipt = ToBase64(AsBytes(receipt)), .receiptSignature = EscapeUrl(PracticeStore::Sign(receipt))});
        },
        &Holdings::coins, 60},
      {"gacha/lottery", [](auto& test) { return test.template Make<ResGachaLottery>({.gacha = 1, .button = 101, .amount = 1}); },
        &Holdings::coins, -250},
      {"prizeshop/result", [](auto& test) { return test.template Make<ResPrizeShopResult>({.shopPrizeId = 6, .prizeNum = 1}); },
        &Holdings::medals, -3},
      {"present/result",                         // all that the screen shows
        [](auto& test) {
          ReqPresentResult asked{.latestUserPresentId = presents};
          // Takes at most three presents of 10 coins each, which makes the 30 that are expected
          // below.
          for (auto& present : test.template Ask<ResPresentBox>()["userPresentList"].Items())
            if (asked.userPresentId.size() < 3) asked.userPresentId.push_back(present["userPresentId"].Integer());
          return test.template Make<ResPresentResult>(asked);
        },
        &Holdings::coins, 30},
      {"option/result", [](auto& test) {
         // The clock's number is there to make these options differ from the last ones, since
         // HappensOnce also fails when nothing has changed.
         return test.template Make<ResOptionResult>({.json = "{\"number\":" + std::to_string(test.client.clock) + "}"});
       }}};
    return acts;
  }

  // Strikes while the server does it. Returns whether it did strike.
  bool HappensOnce(const Act& act, int at, int kind, int times) {
    // Made once and sent up to three times without a change: struck, tried again if there was no
    // good answer, and repeated at the end. The server can so tell a repetition from a new wish.
    auto request = act.make(*this);
    auto before = Look();
    mishap.Strike(at, kind, times);
    auto reply = Send(request);
    bool hasStruck = mishap.HasStruck();
    // From here on nothing may strike, neither the looks nor the restarts, for they are what the
    // act is judged by.
    mishap.Spare();
    // No good answer is allowed only if the mishap struck. Status 0 means that the server died on
    // the way, and the act may have happened or not. A refusal promises that it has not, both in
    // memory and, after a restart, on disk.
    if (Said(reply, act.path).IsNull()) {
      EXPECT_TRUE(hasStruck) << reply.body;
      if (reply.status == 0) Start();            // killed
      else {
        EXPECT_EQ(Look(), before) << "refused, yet it has happened";
        server->Kill();
        Start();
        EXPECT_EQ(Look(), before) << "refused, yet it has happened after a restart";
      }
      reply = Send(request);                     // the player tries again
    }
    auto said = Json::Stringify(Said(reply, act.path));
    EXPECT_NE(said, "null") << reply.body;
    auto after = Look();
    // Counted over both attempts: a live that was saved before the kill and then asked for again
    // still has to cost 10 charisma, not 20.
    if (act.counted) EXPECT_EQ(after.*act.counted - before.*act.counted, act.difference);
    EXPECT_NE(after, before);
    // An answer that was seen has to outlive a kill right after it. A disk error that struck,
    // whose errno is positive, leaves this step out.
    if (kind < 0 || !hasStruck) {
      server->Kill();
      Start();
      EXPECT_EQ(Look(), after) << "seen, yet it has not happened";
    }
    // The repetition must bring the first answer word for word, and the look after it shows that
    // nothing was paid or given twice.
    EXPECT_EQ(Json::Stringify(Said(Send(request), act.path)), said);
    EXPECT_EQ(Look(), after) << "happened again";
    return hasStruck;
  }

  // The order of these members matters: mishap is made from players, and server, which comes after
  // mishap, is destroyed before it.
  const std::string players = folder + "players/";
  Mishap mishap{players};
  std::optional<Trial> server;
  std::function<void()> whileStopped;
  std::string url;
  Client client;
};

// Strikes each act at its first operation on files, then at its second, and so on, until the act
// is over before its turn comes and HappensOnce returns false.
TEST_F(ServerLossTest, WhatIsSeenHasHappenedOnceWhereverItStrikes) {
  Start();
  NewGame();
  for (auto& act : Acts())
    for (int kind : {Mishap::Kill, Mishap::Half, ENOSPC}) {
      int at = 1;
      for (; !HasFatalFailure() && !HasFailure(); ++at) {
        SCOPED_TRACE(testing::Message() << act.path << ", kind " << kind << " at " << at);
        // A disk error is set to come up to 100 times, so that another attempt at once does not
        // get round it; a process is killed only once.
        if (!HappensOnce(act, at, kind, kind > 0 ? 100 : 1)) break;
      }
      // Shows that the strikes do reach the server. If the loop ends with `at` at 7, operations 1
      // to 6 were struck, which is the least that passes; for Half it is 4, after three strikes.
      EXPECT_GT(at, kind == Mishap::Half ? 3 : 6);
    }
}

TEST_F(ServerLossTest, NothingIsLostHoweverUnlucky) {
  Luck luck;
  SCOPED_TRACE(testing::Message() << "POMORO_SEED=" << luck.seed);
  auto& random = luck.random;
  Start();
  NewGame();
  // Start calls this between two servers. Every other time or so it damages one of the three
  // copies of the player's file, never two in the same stop. It is set only after NewGame, because
  // the userId gives the file its name.
  whileStopped = [&] {
    auto file = players + std::to_string(client.userId) + ".json";
    const char* copies[] = {"", ".copy1", ".copy2"};
    if (random() % 2) Damage(file + copies[random() % 3], random);
  };
  for (unsigned i = 0; i < luck.times && !HasFailure(); ++i) {
    SCOPED_TRACE(i);
    ++luck.mishaps;
    // A player begins with 300 presents. One act in eight takes 3 of them, so 400 rounds use about
    // 150.
    if (i % 400 == 399) NewGame();               // nobody's presents last for ever
    int kinds[] = {Mishap::Kill, Mishap::Half, ENOSPC, EIO};
    HappensOnce(Acts()[random() % Acts().size()], static_cast<int>(random() % 10), kinds[random() % 4], static_cast<int>(random() % 5 + 1));
  }
}

}
