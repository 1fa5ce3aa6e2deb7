// A raid boss whom others have met: what can be done about her, before the battle and after it.
#include "battle/BattleLoadParameters.h"
#include "net/messages/Raid.h"
#include "server/Stories.h"
#include "tests/support/AtBattle.h"

struct RaidBattleTest : AtBattle {
  std::vector<int64_t> Bosses() {
    std::vector<int64_t> ids;
    for (auto& tab : Ask<NetworkModel::ResRaidList>().tabCategoryList)
      for (auto& boss : tab.raidBossInfoList) ids.push_back(boss.raidBossBattleId);
    return ids;
  }
  // Somebody asks for help as soon as one looks.
  void Meet() {
    Open(Scene::Home);
    auto bosses = Bosses();
    ASSERT_FALSE(bosses.empty());
    SceneManager::Instance().LoadScene(Scene::PreBossBattle, std::make_shared<RaidPreBossBattleLoadParameter>(bosses.front()));
    ASSERT_TRUE(WaitFor(Scene::PreBossBattle)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    Shot("raid-battle");
  }
};

TEST_F(RaidBattleTest, IsFoughtAndTold) {
  ASSERT_NO_FATAL_FAILURE(Meet());
  EXPECT_TRUE(Walks::Shows("参戦中の人"));
  Tap("Request", 1);
  Tap("Everybody/Choice");
  Shot("raid-request");
  Tap("Send", 1);
  EXPECT_TRUE(Walks::Shows("応援を要請しました！"));
  Tap("OK", 1);

  // What idols tell from now on is read later: the result goes on.
  for (auto& episode : Server::Episodes()) Me().Get<Server::Idols>().list[episode.idol].auraPoint = 100'000;
  auto told = State<Server::Stories>().status.size();
  ASSERT_NO_FATAL_FAILURE(Fight());
  EXPECT_GT(State<Server::Stories>().status.size(), told);
  EXPECT_TRUE(Walks::Shows("参戦ボーナス"));
  Shot("raid-result");
  Tap("OK", 3);
  Shot("raid-growth");
  Tap("Buttons/Back", 3);
  EXPECT_TRUE(Walks::Shows("参戦ボーナス"));
  Tap("Skip", 2);
  EXPECT_TRUE(Walks::Has("Bosses"));
  EXPECT_FALSE(Walks::Has("Skip"));
}

TEST_F(RaidBattleTest, IsLeftAloneOnlyWhenThePlayerMeansIt) {
  ASSERT_NO_FATAL_FAILURE(Meet());
  Tap("Escape", 1);
  Tap("\"いいえ\"", 1);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::PreBossBattle));
  Tap("Escape", 1);
  Tap("\"はい\"", 2);
  EXPECT_TRUE(Bosses().empty());
}
