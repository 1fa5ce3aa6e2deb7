// The result of a draw: its cards, what came besides, boxes that are stamped, and who is told.
#include "tests/gacha/AtDraw.h"
#include "device/Hooks.h"
#include "engine/draw/Picture.h"
#include "gacha/result/GachaAcquiredCards.h"
#include "player/Player.h"
#include "server/ContentBuilder.h"

using namespace ovo::Gacha;

// Opens the result scene on a made-up draw and hands over to the test when the cards have come to
// rest.
struct ResultTest : AtDraw {
  void Result(Draws drawn) {
    ASSERT_NO_FATAL_FAILURE(Show(Scene::GachaResult, std::move(drawn)));
    // Asked directly after loading: once PlayUntil has run, input freed too early could no longer
    // be told from input freed in time.
    EXPECT_FALSE(Startup::IsInputFree());         // while they fly in
    ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 10));
    App::Play(1);
  }
  // A row that is switched off counts as 0, whatever children it may still hold.
  static size_t CardsIn(std::string_view row) {
    auto object = ObjectWorld::FindObject("Cards")->FindBelow(row);
    return object->IsActive() ? object->Children().size() : 0;
  }
};

TEST_F(ResultTest, CardsStandInRowsAsTheyFit) {
  struct Case {
    size_t count, center, upper, lower;
    bool scrolls;
  };
  // Up to four cards share the centre. From five on they are halved, and an odd one goes below: 5
  // gives 2 and 3, 11 gives 5 and 6. Fourteen still fit without scrolling.
  for (auto& [count, center, upper, lower, scrolls] : {Case{0, 0, 0, 0, false}, {1, 1, 0, 0, false}, {4, 4, 0, 0, false},
         {5, 0, 2, 3, false}, {11, 0, 5, 6, false}, {14, 0, 7, 7, false}, {100, 0, 50, 50, true}}) {
    SCOPED_TRACE(count);
    ASSERT_NO_FATAL_FAILURE(Result(Drawn(std::vector<int64_t>(count, 101))));
    EXPECT_EQ(CardsIn("Center"), center);
    EXPECT_EQ(CardsIn("Upper"), upper);
    EXPECT_EQ(CardsIn("Lower"), lower);
    EXPECT_EQ(ObjectWorld::FindObject("Cards")->FindBelow("Right")->IsActive(), scrolls);
    // A scale other than 1 would mean that a card was left halfway through its entrance.
    for (auto card : ObjectWorld::FindObject("Cards")->GetAllBelow<GachaResultCard>())
      EXPECT_EQ(card->Host().FindChild("Body")->Scale().x, 1);
  }
}

TEST_F(ResultTest, OnlyTheFirstBoxIsStampedAndOneFollowsTheOther) {
  auto boxes = [](NetworkModel::ResGachaLottery& reply) {
    NetworkModel::BonusBoxInfoNetworkModel box{.stepNum = 2, .message = "はじめの箱"};
    // The first was had before, the second has just come and the third is missing, which makes one
    // of three left. The item of type 2 added afterwards does not enter into that count.
    for (int i = 0; i < 3; ++i)
      box.bonusList.push_back({.itemType = 2, .itemId = 63, .itemNum = 1, .type = 1, .isGet = i < 2, .isNew = i == 1});
    box.bonusList.push_back({.itemType = 2, .itemId = 64, .itemNum = 9, .type = 2});
    reply.bonusBoxInfo = {box, box};
    reply.bonusBoxInfo[1].message = "つぎの箱";
    // Step 0 means no steps, so the second box must show no STEP line at all.
    reply.bonusBoxInfo[1].stepNum = 0;
  };
  ASSERT_NO_FATAL_FAILURE(Result(Drawn({101}, false, boxes)));
  EXPECT_TRUE(Walks::Shows("はじめの箱"));
  EXPECT_TRUE(Walks::Shows("STEP 2"));
  EXPECT_TRUE(Walks::Shows("残り1/3"));
  // Input is locked during the stamping, so OK can be tapped only afterwards.
  ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 5));
  Tap("GachaBonusItemBoxPopup/OK", 1);
  EXPECT_TRUE(Walks::Shows("つぎの箱"));
  EXPECT_FALSE(Walks::Shows("STEP"));
  Tap("GachaBonusItemBoxPopup/OK", 1);
  EXPECT_FALSE(Walks::Shows("箱"));
}

// Not what stands first there.
TEST_F(ResultTest, OnceMoreDrawsTheSame) {
  std::string button;
  server.onRequest = [&](auto& request) {
    if (request.path == "gacha/lottery") button = request.Text("button");
  };
  ASSERT_NO_FATAL_FAILURE(Result(Drawn({101}, false, [](auto& reply) {
    auto& buttons = reply.gachaInfo->normal->button;
    // Product 6 now stands before the drawn 7. Repeating by position would send 6 to the server.
    buttons.insert(buttons.begin(), {.productId = 6, .draws = 11});
  })));
  Tap("Again/Button", 1);
  Tap("GachaConfirmPopup/OK", 1);
  EXPECT_EQ(button, "7");
}

// One at a time, each with its picture for as long as it takes.
TEST_F(ResultTest, ARareCardIsToldToOthers) {
  Server::ContentBuilder(directory + "/world/").AddImage("card_l_00103.jpg", EncodePng(Picture(6, 9, 4)));
  server.content = Server::Content(directory + "/world/");
  // Static, so that the hook can reach them without capturing; they outlast a run and are
  // therefore emptied below.
  static std::vector<std::pair<std::string, std::string>> posts;
  static TaskSource<bool> answer;
  posts.clear();
  answer = {};
  ASSERT_NO_FATAL_FAILURE(Result(Drawn({101, 103})));
  Hooks::share = [](std::string message, std::string image) -> Task<bool> {
    posts.emplace_back(message, image);
    // The source is passed as a parameter because a coroutine keeps its parameters in its own
    // frame, while captures would be gone with the temporary lambda. The share stays open until
    // the test sets an answer.
    return [](TaskSource<bool> answer) -> Task<bool> { co_return co_await answer; }(answer);
  };
  auto tap = [&] {
    App::PlayUntil(Startup::IsInputFree, 5);
    Tap("SelectTweetTargetPopup/Card", 2);
  };
  tap();
  // The first share is still unanswered, so this tap must not start a second one.
  tap();
  ASSERT_EQ(posts.size(), 1u);
  EXPECT_NE(posts[0].first.find("【G】「" + CardMaster::GetByPK(103)->CardName + "」"), std::string::npos) << posts[0].first;
  EXPECT_NE(posts[0].first.find(::Player::Instance().UserStatus.userCode), std::string::npos);
  EXPECT_TRUE(Files::Exists(posts[0].second));
  answer.Set(true);
  App::Play(0.2);
  EXPECT_FALSE(Files::Exists(posts[0].second));
  // A new source, or the next share would find the answer already given.
  answer = {};
  tap();
  ASSERT_EQ(posts.size(), 2u);
  Tap("SelectTweetTargetPopup/CloseButton", 1);   // it has never answered
  // Closing has to remove the picture too, since no answer will come to do it.
  EXPECT_FALSE(Files::Exists(posts[1].second));
  EXPECT_TRUE(ObjectWorld::FindObject("Share")->IsActive());
}
