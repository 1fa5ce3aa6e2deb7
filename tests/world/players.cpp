// What players make of the server: lives that bring their idols on, and requests that no screen of the game would send.
#include "tests/support/NewPlayer.h"
#include "engine/core/Random.h"
#include "live/stage/Chart.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Account.h"
#include "server/Songs.h"
#include "shop/PracticeStore.h"
#include <fmt/format.h>
#include <set>

using namespace NetworkModel;
using Engine::Json;
using Orrery::Network::ListParam, Orrery::Network::StringParam;
using WorldPlayers = NewPlayer;

TEST_F(WorldPlayers, BringTheirIdolsOnWithEachLive) {
  // Plays one whole live: the start gives the playId that the result must name. Charisma is filled
  // up each time, so that sixty lives in a row don't fail for want of it.
  auto play = [&] {
    server.players.Find(id)->Get<UserStatus>().charisma = 100;
    auto live = Ask<ResLiveStageStart>({.chartId = ChartUtility::CreateChartId(1, Difficulty::Normal, ChartCategory::Normal), .unitId = 2});
    return Ask<ResLiveResult>({.play = live.playId, .result = 1, .score = 1000, .combo = 10, .notes = {10}});
  };
  auto first = play();
  using enum LiveResultTransitionId;
  EXPECT_EQ(first.transition, (std::vector{Score, Reward, Intimate, AuraStatus}));
  ASSERT_EQ(first.intimate.size(), 9u);
  ASSERT_EQ(first.aura->characters.size(), 9u);
  // One live takes each gauge from 0 to 2.
  for (auto& idol : first.intimate)
    for (auto& gauge : idol.intimatePointList)
      EXPECT_EQ(std::pair(int64_t{gauge.beforeIntimatePoint}, gauge.intimatePoint), std::pair(int64_t{0}, int64_t{2}));
  // A gauge that is full brings something, once. Idols and the player rise.
  size_t rewards = 0;
  auto last = first;
  // At 2 points a live, the 61 lives come to 122 points for each idol. Nine rewards for nine idols
  // means that a full gauge doesn't pay again in later lives.
  for (int i = 0; i < 60; ++i) {
    last = play();
    for (auto& idol : last.intimate) rewards += idol.getRewardList.size();
  }
  EXPECT_EQ(rewards, 9u);
  for (auto& [number, idol] : last.aura->characters) EXPECT_GT(*idol.auraLevel, 5);
  EXPECT_GT(last.aura->user->totalLevel, 5);
  // What the last reply told is also what the server has kept.
  EXPECT_EQ(State<Server::Idols>().total.totalLevel, last.aura->user->totalLevel);
}

// What no screen of the game would send: numbers that the server has told before where others belong, and odd ones.
struct OddRequests : NewPlayer {
  OddRequests() { Learn("", *Json::ParseAny(Me().Text())); }
  // Collects whole numbers under the name they stand by, at any depth. Items of a list keep the
  // list's name: {"ids":[3,4],"card":{"cardId":7}} gives ids 3 and 4, and cardId 7.
  void Learn(const std::string& name, const Json& value) {
    if (value.GetType() == Json::Type::Integer) known[name].insert(value.Integer());
    for (auto& item : value.Items()) Learn(name, item);
    for (auto& [key, item] : value.Entries()) Learn(key, item);
  }
  // The result must stay below sides, as it is used as an index.
  int64_t Dice(int64_t sides) { return random.Range(int64_t{0}, sides); }
  // Prefers a number the server has told under this name or a related one: for item it tries item,
  // itemId and userItem. Each name that is known is taken three times in four; if none is, an odd
  // number follows. For cardId, userCardId is tried as well, so ids also turn up where another
  // kind belongs.
  std::string Number(const std::string& name) {
    // Repeated entries are more likely: 1 comes up in three of twelve throws, 0 in two.
    static const char* odd[]{
      "-1000000000000000", "1000000000000000", "-1", "0", "0", "1", "1", "1", "2", "10", "2147483647", "-2147483648"};
    for (auto& key : {name, name + "Id", "user" + std::string(1, static_cast<char>(std::toupper(name[0]))) + name.substr(1)})
      if (auto found = known.find(key); found != known.end() && Dice(4))
        return std::to_string(*std::next(found->second.begin(), Dice(std::ssize(found->second))));
    return odd[Dice(std::ssize(odd))];
  }
  // One value in fifty isn't a number at all. The named cases are parameters that carry JSON; they
  // get the right shape around doubtful numbers, so that a request gets as far as its contents.
  std::string Value(const std::string& name) {
    if (!Dice(50)) return "x";
    if (name == "useUserStockCardInfo")
      return fmt::format(R"({{"userStockCardList":[{{"cardId":{},"useNum":{}}}]}})", Number("cardId"), Number("useNum"));
    if (name == "consumeInfo")
      return fmt::format(
        R"({{"consumeInfo":[{{"gaugeId":{},"itemId":{},"useNum":{}}}]}})", Number("gaugeId"), Number("itemId"), Number("useNum"));
    if (name == "updated")
      return fmt::format(
        R"([{{"character_id":{},"user_ornament_id":{},"slot":{}}}])", Number("characterId"), Number("userOrnamentId"), Number("slot"));
    if (name == "json") return fmt::format(R"({{"lockInfos":[{{"type":{},"list":[{}]}}]}})", Number("type"), Number("userCardId"));
    return Number(name);
  }
  // Makes up a request from the operation's own description of its fields. An optional field is
  // left out one time in three; a list gets two values, which may be equal.
  Orrery::Network::DefaultParam Fields(const Engine::RecordInfo& takes) {
    Orrery::Network::DefaultParam set;
    for (auto& field : takes.fields) {
      std::string name(field.name);
      auto type = &field.type();
      if (type->kind == Engine::Kind::Optional) {
        if (!Dice(3)) continue;
        type = &type->element();
      }
      if (type->kind == Engine::Kind::List) set.AddParam(ListParam(name, std::vector{Value(name), Value(name)}));
      else set.AddParam(StringParam(name, type->kind == Engine::Kind::Bool ? "True" : Value(name)));
    }
    return set;
  }

  // A fixed seed, so that a failing row of requests comes again in the next run.
  Engine::Random random{1};
  std::map<std::string, std::set<int64_t>> known;
};

TEST_F(OddRequests, BreakNothing) {
  auto paths = Server::OperationPaths();
  std::erase(paths, "player/purge");
  for (int i = 0; i < 1000; ++i) {
    auto path = paths[Dice(std::ssize(paths))];
    auto fields = Fields(Server::FindOperation(path)->takes());
    // Written down before the fields are moved into the request.
    SCOPED_TRACE(std::string(path) + " " + fields.Param());
    auto reply = Post(path, std::move(fields));
    // Mostly a second passes, but about one time in twenty more than five hours. A thousand
    // requests thus cover some eleven days, with changes of day among them.
    time += Dice(20) ? 1 : 20'000;
    // A refusal has status 200 too, so anything else means that the request was not handled.
    ASSERT_EQ(reply.status, 200);
    // Ids from this reply can turn up in the next requests.
    Learn("", *Json::ParseAny(reply.body));
    auto& me = *server.players.Find(id);
    auto& status = me.Get<UserStatus>();
    for (auto count :
      {status.money, status.coin, status.freeCoin, status.PaidCoin(), status.friendPoint, status.charisma, status.costumeTicket})
      ASSERT_GE(count, 0);
    for (auto& item : me.Get<Server::Items>().items) ASSERT_GE(item.itemNum, 0);
  }
}

// JSON where the game sends some, but not what belongs there; options are read again by later requests.
TEST_F(OddRequests, JsonOfAnotherShapeIsNoFault) {
  auto paths = Server::OperationPaths();
  std::erase(paths, "player/purge");
  for (std::string shape : {R"({"Game":[],"productId":{},"lockInfos":{},"consumeInfo":7})", "[[1]]", "{}", "7"})
    for (auto& text : {shape, Engine::ToBase64(Engine::AsBytes(shape))}) {
      // Stored first, so that the requests below meet options of this shape.
      Ask<ResOptionResult>({.json = text});
      for (auto path : paths) {
        auto fields = Fields(Server::FindOperation(path)->takes());
        // Fields of plain text get the odd JSON; optional ones and numbers keep what Fields made
        // up. The signature is made from the plain shape, also in the round that sends it as
        // Base64.
        for (auto& field : Server::FindOperation(path)->takes().fields)
          if (field.name == "receiptSignature") fields.UpdateParam(StringParam("receiptSignature", PracticeStore::Sign(shape)));
          else if (field.type().kind == Engine::Kind::Text) fields.UpdateParam(StringParam(std::string(field.name), text));
        EXPECT_EQ(Post(path, std::move(fields)).status, 200) << path << " " << text;
      }
    }
}
