// What players make of the server: lives that bring their idols on, and requests that no screen of the game would send.
#include "tests/support/NewPlayer.h"
#include "engine/core/Random.h"
#include "live/stage/Chart.h"
#include "net/messages/LiveStart.h"
#include "server/Songs.h"
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

using namespace NetworkModel;
using Engine::Json;
using Orrery::Network::ListParam, Orrery::Network::StringParam;
using WorldPlayers = NewPlayer;

TEST_F(WorldPlayers, BringTheirIdolsOnWithEachLive) {
  auto play = [&] {
    server.players.Find(id)->Get<UserStatus>().charisma = 100;
    auto live = Ask<ResLiveStageStart>(
      {StringParam("chartId", ChartUtility::CreateChartId(1, Difficulty::Normal, ChartCategory::Normal)), StringParam("guestUserId", 0),
        StringParam("unitId", 2), StringParam("cpConsumeRate", 1), StringParam("livePlayMode", 0), StringParam("eventType", 0)});
    return Ask<ResLiveResult>({StringParam("play", live.playId), StringParam("result", 1), StringParam("score", 1000),
      StringParam("combo", 10), StringParam("notes", "10,0,0,0,0")});
  };
  auto first = play();
  EXPECT_EQ(first.transition, (std::vector{10, 20, 30, 40}));
  ASSERT_EQ(first.intimate.size(), 9u);
  ASSERT_EQ(first.aura->characters.size(), 9u);
  for (auto& idol : first.intimate)
    for (auto& gauge : idol.intimatePointList)
      EXPECT_EQ(std::pair(int64_t{gauge.beforeIntimatePoint}, gauge.intimatePoint), std::pair(int64_t{0}, int64_t{2}));
  // A gauge that is full brings something, once. Idols and the player rise.
  size_t rewards = 0;
  auto last = first;
  for (int i = 0; i < 60; ++i) {
    last = play();
    for (auto& idol : last.intimate) rewards += idol.getRewardList.size();
  }
  EXPECT_EQ(rewards, 9u);
  for (auto& [number, idol] : last.aura->characters) EXPECT_GT(*idol.auraLevel, 5);
  EXPECT_GT(last.aura->user->totalLevel, 5);
  EXPECT_EQ(State<Server::Idols>().total.totalLevel, last.aura->user->totalLevel);
}

// Requests made up of the fields that the operations ask for, with numbers that the server has told before, and odd ones.
struct OddRequests : NewPlayer {
  OddRequests() {
    for (auto& file : std::filesystem::directory_iterator("server/operations")) {
      std::ifstream stream(file.path());
      std::string text(std::istreambuf_iterator<char>(stream), {});
      static const std::regex asking(R"re((Integer|Integers|Text)\("(\w+)")re"), operation(R"(OPERATION\((\w+))");
      std::set<std::pair<std::string, bool>> asked;
      for (std::sregex_iterator at(text.begin(), text.end(), asking), end; at != end; ++at) asked.emplace((*at)[2], (*at)[1] == "Integers");
      for (std::sregex_iterator at(text.begin(), text.end(), operation), end; at != end; ++at)
        fields[Server::ReplyKey((*at)[1].str())] = asked;
    }
    Learn("", *Json::ParseAny(Me().Text()));
  }
  void Learn(const std::string& name, const Json& value) {
    if (value.GetType() == Json::Type::Integer) known[name].insert(value.Integer());
    for (auto& item : value.Items()) Learn(name, item);
    for (auto& [key, item] : value.Entries()) Learn(key, item);
  }
  int64_t Dice(int64_t sides) { return random.Range(int64_t{0}, sides); }
  std::string Value(const std::string& name) {
    static const char* odd[]{"-9223372036854775808", "9223372036854775807", "-1", "0", "0", "1", "1", "1", "2", "10", "4294967297", "", "x",
      "1,2,3", "-1,9223372036854775807,9223372036854775807"};
    for (auto& key : {name, name + "Id", "user" + std::string(1, static_cast<char>(std::toupper(name[0]))) + name.substr(1)})
      if (auto found = known.find(key); found != known.end() && Dice(4))
        return std::to_string(*std::next(found->second.begin(), Dice(std::ssize(found->second))));
    return odd[Dice(std::ssize(odd))];
  }

  Engine::Random random{1};
  std::map<std::string, std::set<std::pair<std::string, bool>>> fields;        // by the operation's reply key; true: a list
  std::map<std::string, std::set<int64_t>> known;
};

TEST_F(OddRequests, BreakNothing) {
  auto paths = Server::OperationPaths();
  std::erase(paths, "player/purge");
  for (int i = 0; i < 1000; ++i) {
    auto path = paths[static_cast<size_t>(Dice(std::ssize(paths)))];
    auto& operation = *Server::FindOperation(path);
    Parameters parameters;
    std::string shown(path);
    for (auto& [name, isList] : fields[operation.replyKey]) {
      if (isList) parameters.push_back(ListParam(name, std::vector{Value(name), Value(name)}));
      else parameters.push_back(StringParam(name, Value(name)));
      shown += " " + parameters.back().Param();
    }
    SCOPED_TRACE(shown);
    auto reply = Post(path, std::move(parameters));
    time += Dice(20) ? 1 : 20'000;
    ASSERT_EQ(reply.status, 200);
    Learn("", *Json::ParseAny(reply.body));
    auto& me = *server.players.Find(id);
    auto& status = me.Get<UserStatus>();
    for (auto count :
      {status.money, status.coin, status.freeCoin, status.PaidCoin(), status.friendPoint, status.charisma, status.costumeTicket})
      ASSERT_GE(count, 0);
    for (auto& item : me.Get<Server::Items>().items) ASSERT_GE(item.itemNum, 0);
  }
}
