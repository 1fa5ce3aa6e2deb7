// The raid as a player walks it: steps are paid once, bosses wait behind squares, points are collected.
#include "tests/support/AtScreen.h"
#include "engine/scene/ui/Button.h"
#include "events/board/raid/Raid.h"
#include "foundation/ScreenUtility.h"
#include "server/Events.h"
#include "server/Presents.h"
#include "storage/SaveManager.h"

using namespace NetworkModel;
using namespace ovo::Event::Raid;

// Plays the raid through its screens and counts what reaches the server, so that a step can be
// checked both by its requests and by the charisma it costs. The constructor hooks the counter
// into the server before a test opens the game, and EnterBoard then brings the player to the board
// where Press and Tap act. Tests change the server's data or the saved board directly to stand for
// other devices, other players or a closed board. The order of bosses is tested at the end without
// a game, on rows made for it.
struct RaidTest : AtScreen {
  RaidTest() {
    // Counted by path as the server receives them, so a request whose answer gets lost counts too.
    server.onRequest = [this](auto& request) { ++requests[request.path]; };
  }
  void WaitFor(Scene scene) {
    ASSERT_TRUE(App::PlayUntil([&] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 20))
      << NameOf(scene) << " is not there: " << testing::PrintToString(Walks::Texts());
    App::Play(1);
  }
  void EnterBoard() {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::ScoutSelect));
    Tap("\"商店街\"");
    ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::ScoutBoard));
  }
  // Calls the button at once, without letting the game play on, so several presses can fall into
  // the same moment.
  void Press(std::string_view name) { Walks::Find(name).Get<Engine::Button>()->Press(); }
  int64_t Charisma() { return State<UserStatus>().charisma; }
  std::map<std::string, int> requests;
};

TEST_F(RaidTest, AStepIsPaidOnceHoweverOftenNextIsPressed) {
  ASSERT_NO_FATAL_FAILURE(EnterBoard());
  int64_t before = Charisma();
  // No time passes between the three, so the second and third come before any answer to the first.
  for (int i = 0; i < 3; ++i) Press("Next");
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("プレゼントに届きました！"); }, 10));
  Shot("raid-item");
  App::Play(1);
  Tap("OK", 1.5);
  EXPECT_EQ(requests["raid/board/nextstep"], 1);
  EXPECT_EQ(Charisma(), before - RaidBoardMaster::GetByPK(1)->UseCharisma);
  // After the answer the button has to work again, and this step makes a second request.
  Press("Next");
  ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 10));
  App::Play(1);
  EXPECT_EQ(requests["raid/board/nextstep"], 2);
}

TEST_F(RaidTest, AStepWhoseAnswerIsLostIsAskedForAgainAndPaidOnce) {
  ASSERT_NO_FATAL_FAILURE(EnterBoard());
  int64_t before = Charisma();
  // Set before the press, so that it meets the first request for a step.
  server.faults.Add("raid/board/nextstep", Server::Fault::Lost);
  Press("Next");
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("もう一度接続します。"); }, 60));
  App::Play(1);
  Tap("OK");
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("プレゼントに届きました！"); }, 10));
  // The lost request and its repetition both arrive, yet the charisma below falls by one step
  // only.
  EXPECT_EQ(requests["raid/board/nextstep"], 2);
  EXPECT_EQ(Charisma(), before - RaidBoardMaster::GetByPK(1)->UseCharisma);
}

TEST_F(RaidTest, ABoardThatHasChangedElsewhereIsReadAnew) {
  ASSERT_NO_FATAL_FAILURE(EnterBoard());
  int64_t before = Charisma(), cost = RaidBoardMaster::GetByPK(1)->UseCharisma;
  // Sent past the screen, which goes on showing the square it had before.
  EXPECT_FALSE(Ask<ResRaidBoardNextStep>({.boardId = 1, .pageId = 1, .userSquareId = 1}).isIllegal);           // on another device
  Press("Next");
  ASSERT_TRUE(App::PlayUntil([] { return Walks::Shows("ボードの状態が変わりました。"); }, 60));
  App::Play(1);
  Tap("OK", 3);
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::ScoutBoard));
  // Only the step made elsewhere has been paid; the press that was refused cost nothing. With 100
  // at first and a cost of 5 there are 95 now, and 90 after the next step.
  EXPECT_EQ(Charisma(), before - cost);
  Press("Next");                                // from where the server says, which is no item
  App::Play(3);
  EXPECT_FALSE(Walks::Shows("プレゼントに届きました！"));
  EXPECT_EQ(Charisma(), before - 2 * cost);
}

TEST_F(RaidTest, ABoardIsRememberedUntilItCloses) {
  ASSERT_NO_FATAL_FAILURE(EnterBoard());
  auto& scenes = SceneManager::Instance();
  scenes.LoadScene(Scene::RaidTop);
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::RaidTop));
  RaidBoardLoadParameter(1).Save();             // the first look at an event forgets the one before
  scenes.LoadScene(Scene::ScoutSelect);
  // The saved board is opened directly although ScoutSelect was asked for. Going back from it then
  // has to forget it, or the player could never reach the selection.
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::ScoutBoard));
  Tap("Back");
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::ScoutSelect));
  EXPECT_FALSE(RaidBoardLoadParameter::LoadLastParameter());

  scenes.BackTo(Scene::RaidTop);
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::RaidTop));
  RaidBoardLoadParameter(3).Save();             // a rare one, closed
  scenes.LoadScene(Scene::ScoutSelect);
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::ScoutSelect));
  // A closed board isn't opened, and its memory is dropped as well, so it isn't tried again next
  // time.
  EXPECT_FALSE(RaidBoardLoadParameter::LoadLastParameter());
}

TEST_F(RaidTest, PointsOfBattlesAreCollectedOneAfterTheOther) {
  // The count rises only after a battle is won, and an hour passes before each new list is asked
  // for.
  for (int wins = 0; wins < 2;) {               // against those whom others have found
    time += 3600;
    auto asked = Ask<ResRaidList>().tabCategoryList.at(static_cast<size_t>(RaidBossCategory::Help)).raidBossInfoList;
    ASSERT_FALSE(asked.empty());
    // A battle may be lost, so it is repeated until it is won. Charisma and card levels are set
    // anew before each try, so that no earlier try leaves the player too weak or unable to pay.
    for (bool isWon = false; !isWon;) {
      auto& me = *server.players.Find(id);
      me.Get<UserStatus>().charisma = 100;
      for (auto& card : me.Get<Server::Cards>().owned) card.level = 80;
      isWon = Ask<ResRaidBattleResult>({.raidBossBattleId = asked[0].raidBossBattleId}).battle->result->winOrLose == 1;
    }
    ++wins;
  }
  ASSERT_NO_FATAL_FAILURE(Open(Scene::RaidTop));
  App::Play(1);
  Tap("Receive", 1.5);
  Shot("raid-points");
  Tap("More", 2);
  // One request for Receive and one for More, matching the two battles won above; after that
  // nothing is left and More can't be pressed.
  EXPECT_EQ(requests["raid/pointget"], 2);
  EXPECT_FALSE(Walks::Find("More").Get<Engine::Button>()->IsInteractable());
  Tap("CloseButton", 1.5);
  EXPECT_GT(State<Server::Events>().progress[static_cast<int32_t>(OpenEventType::Raid)].purse, 200);
}

TEST_F(RaidTest, WhoIsCalledFromHomeFindsTheEventGoingOn) {
  // The content and its help file have to be in place before the game is opened.
  server.content = Server::Content(directory + "/");
  Files::Write(directory + "/help.json", R"({"rulePages":{"2":1}})");
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  constexpr auto raid = static_cast<int32_t>(OpenEventType::Raid);
  SceneManager::Instance().LoadScene(Scene::RaidBossList, std::make_shared<RaidBossListSceneLoadParameter>(raid, RaidBossCategory::Help));
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::RaidBossList));
  App::Play(1);
  Tap("ImagePagePopup/Close", 1);               // the rules, as for everybody who is new to the event
  Tap("Search");
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::ScoutSelect));
  EXPECT_FALSE(Walks::Shows("このイベントは終わりました"));
}

// Each of the two tabs has its own words for having nothing to list.
TEST_F(RaidTest, AnEmptyListSaysWhatIsMissing) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::RaidBossList));
  App::Play(1);
  Tap("\"敗北履歴\"", 1);
  EXPECT_TRUE(Walks::Shows("まだ記録はありません。"));
  Tap("\"発見\"", 1);
  EXPECT_TRUE(Walks::Shows("出現中のボスはいません。"));
}

TEST_F(RaidTest, BesideANotchTheMapGoesOnOutOfFocus) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::ScoutSelect));
  EXPECT_FALSE(Walks::Has("Around"));
  // Leaves 2340 - 2250 = 90 pixels beside the usable area. The scene is loaded again so that it is
  // laid out for the new screen.
  ScreenUtility::Use(ScreenModel({2340, 1080}, Rect{0, 0, 2250, 1080}));
  SceneManager::Instance().Reload();
  ASSERT_NO_FATAL_FAILURE(WaitFor(Scene::ScoutSelect));
  EXPECT_TRUE(Walks::Has("Around"));
}

// ---- the order of bosses

TEST(RaidSort, TheSecondChoiceDecidesAmongEquals) {
  using Primary = RaidListPrimarySortRootModel::SortItem;
  using Secondary = RaidListSecondarySortRootModel::SortItem;
  // Only parties 1 and 2 get a row; the boss of party 9 below has none and must still find a place
  // in the order.
  RaidBossPartyMaster::Provide({{.RaidBossPartyId = 1, .BossType = 0}, {.RaidBossPartyId = 2, .BossType = 1}});
  struct Boss {
    int64_t party, end, hp;
    bool isFriend;
  };
  std::vector<std::shared_ptr<RaidBossInfoListData>> bosses;
  for (auto& boss : {Boss{2, 10, 500, false}, {1, 30, 100, false}, {1, 20, 900, true}, {9, 20, 300, true}}) {
    RaidBossInfoForRaidBossList info;
    // The id is the boss's place in the list above, from 0 to 3, which is what the expected orders
    // refer to.
    info.raidBossBattleId = std::ssize(bosses);
    info.raidBossPartyId = boss.party;
    info.endTime = boss.end;
    info.nowHp = boss.hp;
    info.isFriend = boss.isFriend;
    bosses.push_back(std::make_shared<RaidBossInfoListData>(info, RaidBossCategory::Help));
  }
  struct Case {
    Primary first;
    bool isFirstAscending;
    Secondary second;
    bool isSecondAscending;
    std::vector<int64_t> order;
  };
  // In the first case bosses 1 and 2 have type 0, and 3, without a row, is placed among them. By
  // time limit 2 and 3 come first with 20 each, in the order given, then 1 with 30; boss 0 of type
  // 1 is last. In the last case friends lead, 2 with 900 before 3 with 300, then 0 with 500 and 1
  // with 100.
  for (auto& [first, isFirstAscending, second, isSecondAscending, order] :
    {Case{Primary::RaidBossType, true, Secondary::RaidLimitTime, true, {2, 3, 1, 0}},
      {Primary::RaidBossType, false, Secondary::RaidLimitTime, true, {0, 2, 3, 1}},
      {Primary::RaidBossType, true, Secondary::RaidHp, true, {1, 3, 2, 0}},
      {Primary::RaidFriend, false, Secondary::RaidHp, false, {2, 3, 0, 1}}}) {
    RaidListSort sort;
    sort.Primary.SortGroupModel.Update(first, true);
    sort.Primary.AscDescModel.Update(isFirstAscending ? AscDescType::Asc : AscDescType::Desc, true);
    sort.Secondary.SortGroupModel.Update(second, true);
    sort.Secondary.AscDescModel.Update(isSecondAscending ? AscDescType::Asc : AscDescType::Desc, true);
    // A copy, so that each case starts from the same order and no tie is decided by the case
    // before.
    auto sorted = bosses;
    sort.Sort(sorted);
    std::vector<int64_t> ids;
    for (auto& boss : sorted) ids.push_back(boss->RaidBossInfo.raidBossBattleId);
    EXPECT_EQ(ids, order);
  }
  // Drops the rows provided above, so that they don't reach other tests.
  MasterCache::Clear();
}
