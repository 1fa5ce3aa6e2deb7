// The awards of an event: its lists, the places that one can jump to, and whom one finds there.
#include "tests/support/AtScreen.h"
#include "events/core/award/EventAwardPopups.h"
#include "player/Player.h"
#include "player/profile/PlayerInfoModel.h"
#include "server/Events.h"
#include "ui/popups/PopupCreator.h"

namespace Awards {

using namespace ovo::Event;
using enum EventAwardSceneType;
using Server::Fault;

struct AwardTest : AtScreen {
  AwardTest() {
    // Each ranking request overwrites asked, so a test compares it right after the step that
    // should have sent it.
    server.onRequest = [this](auto& request) {
      if (request.path == "event/ranking/user")
        asked = request.Text("maxRank") + " " + request.Text("pickupUserId") + " " + request.Text("friend");
    };
  }
  // Goes through the item screen, so that there is a scene to come from. A fatal assertion ends
  // just the function it stands in, so callers wrap this in ASSERT_NO_FATAL_FAILURE to stop as
  // well.
  void OpenAwards(OpenEventType event, EventAwardSceneType tab) {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
    SceneManager::Instance().LoadScene(
      Scene::EventAward, std::make_shared<EventAwardSceneLoadParameter>(static_cast<int32_t>(event), event, tab, ""));
    Arrive();
  }
  // Waits until the awards are the current scene and take input, and prints the texts on screen if
  // that does not happen. Also used on the way back from a profile, where no new parameter is
  // given.
  void Arrive() {
    ASSERT_TRUE(App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::EventAward) && Startup::IsInputFree(); }, 10))
      << testing::PrintToString(Walks::Texts());
    App::Play(1);
  }
  // Gives the server's own record, so what a test writes there is what the server answers with.
  // The round is set to the one running at the test's time; call this before opening the screen.
  Server::EventProgress& Progress(OpenEventType event) {
    auto& progress = server.players.Find(id)->Get<Server::Events>().progress[static_cast<int32_t>(event)];
    progress.nth = Server::RoundAt(Server::EventOf(event), time).nth;
    return progress;
  }
  // What begins with these words.
  void TapText(std::string_view start, double wait = 1.5) {
    // The first text that fits is tapped by its whole wording, which spares a test from knowing a
    // level or a number that follows.
    auto texts = Walks::Texts();
    auto found = std::ranges::find_if(texts, [=](auto& text) { return text.starts_with(start); });
    ASSERT_NE(found, texts.end()) << start << testing::PrintToString(texts);
    Tap("\"" + *found + "\"", wait);
  }
  std::string asked;                            // of the last ranking: its top rank, whom it looks for, whether among friends
};

TEST_F(AwardTest, EveryListIsSeenAndBossesAreChosen) {
  Progress(OpenEventType::Dmgrace).points = 3000;
  ASSERT_NO_FATAL_FAILURE(OpenAwards(OpenEventType::Dmgrace, Rewards));
  Shot("places");
  EXPECT_TRUE(Walks::Shows("2位～3位"));
  EXPECT_TRUE(Walks::Shows("3,000pt"));
  // A list that does not come can be asked for again.
  server.faults.Add("event/reward/normal", Fault::Status);
  Tap("\"イベントポイント達成報酬\"", 1.5);
  Tap("OK", 1);
  // The first tap met the fault and OK closed its message, so nothing is listed yet. The second
  // tap sends the request again and gets the list.
  EXPECT_FALSE(Walks::Shows("GET！"));
  Tap("\"イベントポイント達成報酬\"", 1.5);
  Shot("points");
  EXPECT_TRUE(Walks::Shows("GET！"));
  Tap("\"レアボス勝利報酬\"", 1.5);
  Shot("boss");
  EXPECT_TRUE(Walks::Shows("残り1/1"));
  Tap("Select", 1);
  Shot("target");
  Tap("\"光の女神・なぎさ\"", 1);
  EXPECT_TRUE(Walks::Shows("光の女神・なぎさ"));
  // The other tab begins with the first of its lists.
  Tap("Ranking", 1.5);
  // What was left of the boss must be gone, which shows that the new tab does not keep the list
  // chosen in the old one.
  EXPECT_FALSE(Walks::Shows("残り1/1"));
  EXPECT_TRUE(Walks::Shows("イベントpt"));
  TapText("ダメージ");
  EXPECT_TRUE(Walks::Shows("最大ダメージ"));
  // The test gave the player points but no damage, so this ranking has no place for them.
  EXPECT_TRUE(Walks::Shows("-位"));
}

TEST_F(AwardTest, PlacesAreJumpedToAndWhoComesBackFromAProfileFindsThatPlayer) {
  Progress(OpenEventType::QstLive).points = 3000;
  ASSERT_NO_FATAL_FAILURE(OpenAwards(OpenEventType::QstLive, Ranking));
  Shot("players");
  // The ranking opens at rank 1, looking for nobody, among all players.
  EXPECT_EQ(asked, "1 0 0");
  Tap("Jump", 1);
  Shot("jump");
  TapText("自分");
  Shot("mine");
  EXPECT_TRUE(Walks::Shows(::Player::Instance().UserStatus.userName));
  // Whoever fails to come to another page stays on this one.
  server.faults.Add("event/ranking/user", Fault::Status);
  Tap("Jump", 1);
  Tap("Friends", 1.5);
  Tap("OK", 1);
  // The switch to friends failed, so the page with the player's own name must still be there.
  EXPECT_TRUE(Walks::Shows(::Player::Instance().UserStatus.userName));

  TapText("Lv.", 3);
  ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::PlayerInfo));
  // The profile's parameter tells whose row was tapped, which is needed to check the request on
  // the way back.
  auto seen = SceneManager::Instance().LoadParameter<PlayerInfoLoadParameter>()->UserId;
  Tap("Back", 1);
  ASSERT_NO_FATAL_FAILURE(Arrive());
  // Coming back asks for the page by the player seen. The last 0 also shows that the failed switch
  // to friends left nothing behind.
  EXPECT_EQ(asked, "1 " + std::to_string(seen) + " 0");
  TapText("ハイスコア");
  // Another ranking starts from the top again and no longer looks for that player.
  EXPECT_EQ(asked, "1 0 0");
  Tap("Select", 1);
  Shot("songs");
}

TEST_F(AwardTest, WithoutAnEventOrAnAnswerOneStaysWhereOneIs) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  expectedError = "without an event";
  server.faults.Add("event/status", Fault::Status);
  // Two ways to fail: None names no event at all, and for Raid the request for the status meets
  // the fault. After OK the item screen must still be current and take input.
  for (auto event : {OpenEventType::None, OpenEventType::Raid}) {
    SceneManager::Instance().LoadScene(Scene::EventAward, std::make_shared<EventAwardSceneLoadParameter>(2, event, Rewards, ""));
    App::Play(2);
    Tap("OK", 1);
    EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Item) && Startup::IsInputFree());
  }
}

// ---- rules

TEST_F(AwardTest, CategoriesHaveTheirOrder) {
  auto status = std::make_shared<EventStatusModel>(NetworkModel::ResEventStatus{});
  auto numbers = [&](EventAwardSceneType tab, std::vector<int64_t> sent) {
    std::vector<int32_t> shown;
    for (auto& category : MakeCategories(tab, sent, 1, status)) shown.push_back(category->Kind.Number);
    return shown;
  };
  // Among the rewards 0 moves to the end, while 11 and -1 are left out.
  EXPECT_EQ(numbers(Rewards, {0, 2, 3, 6, 11, -1}), (std::vector{2, 3, 6, 0}));
  // In the rankings 0 leads, 2 and 3 come before 1, and 8 is left out. The numbers are sent in
  // another order to show that the order sent does not matter.
  EXPECT_EQ(numbers(Ranking, {7, 5, 4, 3, 2, 1, 0, 8}), (std::vector{0, 2, 3, 1, 4, 5, 7}));
}

TEST_F(AwardTest, ThePanelSaysWhereThePlayerStands) {
  using NetworkModel::ResEventStatus;
  ResEventStatus empty, one, many;
  one.totalPoint = 1'234'567;
  one.totalPointRank = 1200;
  one.teamId = 6;
  one.damageRanking = {{.bossId = 1, .bossName = "彗星"}};
  // The rating is sent as a whole number and shown divided by ten million and cut, not rounded:
  // 129,990,000 is 12.999 and reads 12.99.
  one.ratingRanking = {{.musicIds = {3, 7}, .rating = 129'990'000, .count = 2}};
  one.chairmanshipIds = {1};
  one.selectedCharacterId = 1;
  one.eachIdolClass = 2;
  one.eachIdolTotalPointRank = 8;
  many.damageRanking = {{.bossId = 1, .bossName = "彗星"}, {.bossId = 2, .bossName = "嵐"}};
  many.highScoreRanking = {{.musicId = 1, .difficulty = 4}, {.musicId = 1}};
  many.chairmanshipIds = {1, 2};
  many.selectedCharacterId = 2;
  struct Case {
    ResEventStatus& reply;
    EventStatusModel::Standing EventStatusModel::* which;
    const char* says;                            // "none": the event has no such ranking
  };
  using Of = EventStatusModel;
  // Each case names a reply, a ranking and the text wanted. The part after the last bar is the
  // label of the button for choosing: empty with a single boss or idol, and the name of the
  // current one when there are several.
  for (auto& wanted : {Case{empty, &Of::TotalEventPointRanking, "イベントpt -pt|順位 -位|"}, {empty, &Of::DamageRanking, "none"},
         {empty, &Of::HighScoreRanking, "none"}, {empty, &Of::JackRanking, "none"},
         {empty, &Of::WinningStreakStatus, "最大連勝数 -連勝|現在の連勝数 -連勝|"},
         {one, &Of::TotalEventPointRanking, "イベントpt 1,234,567pt|順位 1,200位|"},
         {one, &Of::ParadeMatchTeamRanking, "のポイント -pt|順位 -位|"}, {one, &Of::DamageRanking, "最大ダメージ 0|順位 -位|"},
         {one, &Of::RatingRanking, "レート 12.99（2回）|順位 -位|"},
         {one, &Of::JackRanking, "イベントpt 1,234,567pt|こはる内順位 クラスA 8位|"},
         {many, &Of::DamageRanking, "最大ダメージ 0|順位 -位|彗星"},
         {many, &Of::HighScoreRanking, "ハイスコア -|順位 -位|スタートライン・ラン！ [EXPERT]"},
         {many, &Of::JackRanking, "イベントpt -pt|なぎさ内順位 -位|汐入 なぎさ"}}) {
    // The standing is copied out, since the model made for the case is gone after this line.
    auto standing = EventStatusModel(wanted.reply).*wanted.which;
    std::string says = "none";
    if (standing)
      says = standing->TopLabel + " " + standing->Current().TopValue + "|" + standing->BottomLabel + " " + standing->Current().BottomValue +
        "|" + standing->SelectButtonLabel();
    EXPECT_EQ(says, wanted.says);
  }
}

// Takes the standing by value, because the coroutine goes on waiting for the popup after the
// caller's expression has ended.
static Task<> ChooseAsync(EventStanding standing) {
  auto popup = co_await PopupCreator::CreatePopupAsync<RankingTargetPopup>();
  popup->Initialize(standing);
  co_await popup->ShowAndWaitHidePopupAsync();
}
TEST_F(AwardTest, ASongToChooseNamesItsDifficulty) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  // Both entries have the same song, but just the first has a difficulty set, so the label in
  // brackets must come from that one.
  Forget(ChooseAsync({.Entries = {{.Target = {.MusicIds = {1}, .Difficulty = Difficulty::Expert}}, {.Target = {.MusicIds = {1}}}}}));
  App::Play(1);
  Shot("songs");
  EXPECT_TRUE(Walks::Shows("スタートライン・ラン！"));
  EXPECT_TRUE(Walks::Shows("[EXPERT]"));
}

TEST_F(AwardTest, PagesAreFoundByRank) {
  auto size = EventRankingOptionModel::DisplayableCountPerPage();
  // The table below is worked out for pages of 25, so another size stops the test here.
  ASSERT_EQ(size, 25);
  struct Case {
    int64_t rank, top;
    int32_t row;
  };
  // A page begins at a multiple of 25 plus 1: rank 1000 gives 999 / 25 = 39, so the top is 39 * 25
  // + 1 = 976 and the row 999 - 975 = 24. Rank 1001 opens the next page at row 0.
  for (auto& wanted : {Case{1, 1, 0}, {25, 1, 24}, {26, 26, 0}, {1000, 976, 24}, {1001, 1001, 0}}) {
    // Starts from the friends' ranking to show that At goes back to that of all players.
    auto page = EventRankingOptionModel().Friends().At(wanted.rank);
    EXPECT_EQ(std::tuple(page.DisplayedTopRank, page.PickupId, page.IsFriendRanking), std::tuple(wanted.top, wanted.row, false))
      << wanted.rank;
  }
  EventRankingOptionModel page{.PickupUserId = 7};
  page.Update({.pickupId = 12, .maxRank = 301});
  // The answer to a search sets the top rank and the row, and clears the player looked for, so the
  // next update is not taken for an answer to it.
  EXPECT_EQ(std::tuple(page.DisplayedTopRank, page.PickupId, page.PickupUserId), std::tuple(301, 12, 0));
  page.Update({.pickupId = 50, .maxRank = 301});
  EXPECT_EQ(page.PickupId, 12);                  // nobody was looked for
  // One page back is 301 - 25 = 276.
  EXPECT_EQ(page.Page(-1).DisplayedTopRank, 276);
}

TEST_F(AwardTest, PlacesAreAsHighAsWhatTheyBring) {
  struct Case {
    size_t honors, items;
    float height;
  };
  // The heights add up to 53, plus 100 for each line, plus 2 between lines of the same kind. One
  // honor and three items, which take two lines, give 53 + 100 + 202 = 355; two honors alone give
  // 53 + 202 = 255.
  for (auto& wanted : {Case{1, 3, 355}, {0, 1, 153}, {2, 0, 255}, {0, 0, 53}, {1, 1, 253}}) {
    EventRankingRewardListData row;
    row.Reward.honorInfoList.resize(wanted.honors);
    row.Reward.eventRewardItemList.resize(wanted.items);
    EXPECT_EQ(row.NodeSize(), wanted.height) << wanted.honors << " " << wanted.items;
  }
}

}
