// The player takes presents out of the box, one or all, and those with a deadline while there is time.
#include "tests/support/AtScreen.h"
#include "player/RewardData.h"
#include "server/Presents.h"

struct PresentTest : AtScreen {
  void Receive(std::string_view button) {
    Tap(button);
    EXPECT_TRUE(Walks::Shows("受け取り結果"));
    Tap("OK");
  }
  Server::Presents Kept() { return State<Server::Presents>(); }
};

TEST_F(PresentTest, BringsOneAndThenTheRest) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Present));
  auto left = Kept().box;
  auto lemonade = left.at(1);
  int64_t owned = RewardData(lemonade.presentType, lemonade.presentId, 1).GetCurrentNum();
  left.erase(left.begin() + 1);
  Receive("Receive#2");
  EXPECT_EQ(Json::Stringify(Kept().box), Json::Stringify(left));
  EXPECT_EQ(RewardData(lemonade.presentType, lemonade.presentId, 1).GetCurrentNum(), owned + lemonade.presentNum);
  EXPECT_FALSE(Walks::Shows(lemonade.message));

  Receive("ReceiveAll");
  EXPECT_TRUE(Kept().box.empty());
  EXPECT_TRUE(Walks::Shows("プレゼントはありません。"));
}

TEST_F(PresentTest, TakesFromTheBoxThatIsSeen) {
  // No room for those that greet a new player: they wait.
  server.players.Find(id)->Get<Server::Presents>().box.assign(
    1000, {.userPresentId = 1, .presentType = 2, .presentId = 4, .presentNum = 1});
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Present));
  ASSERT_FALSE(Kept().waiting.empty());
  Tap("\"一時保管\"");
  Receive("ReceiveAll");
  EXPECT_TRUE(Kept().waiting.empty());
  EXPECT_EQ(Kept().box.size(), 1000);
}
