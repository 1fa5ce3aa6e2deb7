// The player takes presents out of the box: those she chooses, as many as she may have, and those with a deadline in time.
#include "tests/support/AtScreen.h"
#include "cards/CardMaster.h"
#include "cards/Ornament.h"
#include "player/Player.h"
#include "player/RewardData.h"
#include "presents/PresentBox.h"
#include "server/Presents.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"
#include "ui/lists/GridScrollList.h"

using NetworkModel::UserPresent, NetworkModel::InterimPresent;

// Fills the server's present box and its waiting list, opens the present scene and checks both
// what is shown and what the server keeps afterwards. Make and Wait build the contents and have to
// run before OpenBox, which loads them. A test that puts nothing in gets the presents that a new
// player finds there. Receive expects the popup with the results, so tests in which nothing is
// received, or something stays behind, tap the button themselves.
struct PresentTest : AtScreen {
  // The session is static and outlives the test, so it is cleared before the next one can find
  // anything in it.
  ~PresentTest() override { Session::Clear(); }
  // A reference to what the server holds now: writing to it changes the box itself, while a copy
  // such as left keeps the earlier state.
  Server::Presents& Kept() { return server.players.Find(id)->Get<Server::Presents>(); }
  void OpenBox() {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::Present));
    App::Play(0.5);                             // its bar slides in
  }
  void Receive(std::string_view button = "Receive") {
    Tap(button);
    EXPECT_TRUE(Walks::Shows("受け取り結果")) << testing::PrintToString(Walks::Texts());
    Tap("OK");
  }
  UserPresent Make(RewardType type, int64_t rewardId, int64_t count) {
    auto& kept = Kept();
    // Marks the greeting as done, so that the box holds just what the test puts in and can be
    // counted.
    kept.isWelcomed = true;
    // Fields in braces are evaluated in order, so the id is raised before presentedAt uses it.
    // Each present is thereby one second younger than the one before: the first is 999 seconds
    // old, the second 998.
    return {.userPresentId = ++kept.lastId,
      .presentType = static_cast<int64_t>(type),
      .presentId = rewardId,
      .presentNum = count,
      .message = "おつかれさま",
      .presentedAt = time - 1000 + kept.lastId};
  }
  void Wait(UserPresent present, int64_t deadline) {
    InterimPresent waiting;
    // Takes over the fields of the same name; the deadline is the one thing that a waiting present
    // has beyond them, and it is a point in time, not a span.
    Engine::CopyFields(waiting, present);
    waiting.receiveDeadline = deadline;
    Kept().waiting.push_back(waiting);
  }
};

TEST_F(PresentTest, BringsThoseThatAreChosenAndThenTheRest) {
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Shot("presents");
  auto left = Kept().box;
  auto newest = left.back();
  left.pop_back();
  Tap("Gift#1");
  Shot("presents-one");
  Receive();
  // The box keeps the latest at its end and the list shows it first, so the first gift is the one
  // that pop_back removed. Comparing as JSON covers every field and the order, too.
  EXPECT_EQ(Json::Stringify(Kept().box), Json::Stringify(left));
  Receive("ReceiveAll");
  EXPECT_TRUE(Kept().box.empty());
  EXPECT_TRUE(Walks::Shows("プレゼントはありません。"));
}

TEST_F(PresentTest, OpensWhereTimeIsShortAndMovesUpWhatHasWaited) {
  auto most = GetValue(ConfigDefinition::MaxPresentNum);
  // The box has to be full, or what waits would move up at once instead of staying where it can be
  // chosen.
  for (int i = 0; i < most; ++i) Kept().box.push_back(Make(RewardType::Money, 0, 10));
  Wait(Make(RewardType::Money, 0, 7), time + 10);
  Wait(Make(RewardType::Item, 4, 1), time + 7200);
  Wait(Make(RewardType::FriendPoint, 0, 20), time + 20 * 86400);
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  EXPECT_TRUE(Walks::Shows("期限遠い順"));
  Tap("Bar/All");
  Shot("presents-interim");
  EXPECT_TRUE(Walks::Shows("3/50"));
  EXPECT_TRUE(Walks::Shows("19日"));
  App::Play(12);                                // one of them is too late now
  EXPECT_TRUE(Walks::Shows("2/50")) << testing::PrintToString(Walks::Texts());
  Shot("presents-late");
  // The test's clock is moved by hand to match the twelve seconds that were played, so that the
  // server finds the first present late as well.
  time += 12;
  Tap("Gift#1");                                // can still wait
  Receive();
  // The late money is gone and the item was received, so just the friend points are left waiting.
  EXPECT_EQ(Kept().waiting.size(), 1);
  EXPECT_FALSE(Walks::Shows("期限切れ"));
  Tap("Normal");
  Tap("Gift#1");
  Receive();
  // Taking one of 300 makes room for one: the friend points move up and the box is full again.
  EXPECT_TRUE(Kept().waiting.empty());
  EXPECT_TRUE(Walks::Shows(">300</color>/300"));
  EXPECT_TRUE(Walks::Shows("×20"));             // the latest, so it stands first
}

// More than can be chosen at once stand before them.
TEST_F(PresentTest, ChoosesAmongThoseThatWaitWhatStillFits) {
  for (int i = 0; i < GetValue(ConfigDefinition::MaxPresentNum); ++i) Kept().box.push_back(Make(RewardType::Money, 0, 10));
  for (int i = 0; i < 55; ++i) Wait(Make(RewardType::Money, 0, 7), time + 20 * 86400);
  for (int i = 0; i < 5; ++i) Wait(Make(RewardType::ZenithCoin, 0, 3), time + 7200);
  // With the purse full none of the 55 gifts of money fits, though they stand first. Choosing all
  // has to pass over them and reach the five coins; stopping after the first fifty rows would
  // choose nothing.
  server.players.Find(id)->Get<NetworkModel::UserStatus>().money = GetValue(ConfigDefinition::MaxGold);
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Tap("Bar/All");
  EXPECT_TRUE(Walks::Shows("5/50")) << testing::PrintToString(Walks::Texts());
}

// The list shows first what lasts longest.
TEST_F(PresentTest, TakesAllOfItBeginningWithWhatIsGoneFirst) {
  for (int i = 0; i < GetValue(ConfigDefinition::MaxPresentNum); ++i) Kept().box.push_back(Make(RewardType::Money, 0, 10));
  for (int i = 0; i < 55; ++i) Wait(Make(RewardType::Money, 0, 7), time + 20 * 86400);
  for (int i = 0; i < 5; ++i) Wait(Make(RewardType::ZenithCoin, 0, 3), time + 7200);
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Receive("ReceiveAll");
  // Of 60 that wait, 50 are taken: the five coins, whose time is shortest, and 45 of the 55 gifts
  // of money. Ten are left, all of them money.
  EXPECT_EQ(Kept().waiting.size(), 10);
  for (auto& present : Kept().waiting) EXPECT_EQ(present.presentType, static_cast<int64_t>(RewardType::Money));
}

// Cards go to the roster or to a dormitory, or are sold before anybody meets them.
TEST_F(PresentTest, SendsCardsWhereThePlayerWantsThem) {
  auto idol = CardMaster::Find([](auto& card) { return !card.IsStock() && card.Rarity() == Rarity::Bronze; });
  for (int i = 0; i < 4; ++i) Kept().box.push_back(Make(RewardType::Card, idol->CardId, 1));
  Kept().box.push_back(Make(RewardType::Money, 0, 10));
  auto& player = *server.players.Find(id);
  // Two places for four chosen cards: picking this dormitory has to drop two from the choice, and
  // the player is told so.
  player.Get<Server::Dormitories>().list = {{.id = 7, .name = "ひだまり寮", .maxNum = 2}};
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Tap("\"アイドル\"");
  Tap("Bar/All");
  EXPECT_TRUE(Walks::Shows("4/50"));
  Tap("Destination");
  Shot("presents-where");
  Tap("Places/\"選択\"");
  EXPECT_TRUE(Walks::Shows("選択をいくつか外しました"));
  Tap("OK");
  EXPECT_TRUE(Walks::Shows("2/50"));
  Receive();
  EXPECT_EQ(player.Get<Server::Dormitories>().list[0].cards.size(), 2);
  EXPECT_TRUE(Walks::Shows("</color>/2") || Walks::Shows("2/2")) << testing::PrintToString(Walks::Texts());

  auto money = player.Get<NetworkModel::UserStatus>().money;
  Tap("\"売却\"");
  Tap("Gift#1");
  Shot("presents-sale");
  Tap("Sell");
  Tap("Yes");
  // Five presents less two sent to the dormitory and one sold: a card and the money remain.
  EXPECT_EQ(Kept().box.size(), 2);
  EXPECT_GT(player.Get<NetworkModel::UserStatus>().money, money);
}

TEST_F(PresentTest, SaysWhatIsFull) {
  auto idol = CardMaster::Find([](auto& card) { return !card.IsStock(); });
  Kept().box = {Make(RewardType::Card, idol->CardId, 1)};
  auto& player = *server.players.Find(id);
  // The limit is set to the number owned, so that not a single card fits, whatever the player
  // starts with.
  player.Get<NetworkModel::UserStatus>().maxCardNum = std::ssize(player.Get<Server::Cards>().owned);
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Tap("ReceiveAll", 0.5);
  EXPECT_TRUE(Walks::Shows("アイドルの所持数が上限です。")) << testing::PrintToString(Walks::Texts());
}

TEST_F(PresentTest, SaysWhatStaysWhenNotAllOfItFits) {
  auto idol = CardMaster::Find([](auto& card) { return !card.IsStock(); });
  Kept().box = {Make(RewardType::Card, idol->CardId, 1), Make(RewardType::Card, idol->CardId, 1), Make(RewardType::Card, idol->CardId, 1)};
  auto& player = *server.players.Find(id);
  // Room for exactly one of three cards: one is received and the message names the two that stay.
  player.Get<NetworkModel::UserStatus>().maxCardNum = std::ssize(player.Get<Server::Cards>().owned) + 1;
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Tap("ReceiveAll", 2);
  EXPECT_TRUE(Walks::Shows("持ちきれない2個")) << testing::PrintToString(Walks::Texts());
}

TEST_F(PresentTest, ListsWhatThePlayerAskedFor) {
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Tap("\"そのほか\"");
  Tap("Dates/Filter");
  Shot("presents-filter");
  Tap("Kinds/\"コイン\"");
  Tap("OK");
  EXPECT_FALSE(Walks::Shows("×500"));
  EXPECT_TRUE(Walks::Shows("×3"));
  Tap("\"売却\"");
  Tap("Cards/Sort");
  Shot("presents-sort");
  Tap("\"個数\"");
  Tap("OK");
  EXPECT_TRUE(Walks::Shows("個数▼"));
  EXPECT_TRUE(Walks::Shows("×2"));              // a card to train with can be sold, too
  Tap("\"アイドル\"");
  // The same card is listed for sale but not among the idols, as it is not one to be put on the
  // roster.
  EXPECT_FALSE(Walks::Shows("×2"));
}

TEST_F(PresentTest, LetsNobodyChooseMoreThanCanBeOwned) {
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  auto& status = Player::Instance().UserStatus;
  using enum PresentBoxCategory;
  auto most = [](ConfigDefinition value) { return GetValue(value); };
  auto stock = int64_t{9022};
  auto idol = CardMaster::Find([](auto& card) { return !card.IsStock(); })->CardId;
  PresentBox::Place place;
  // Two places are free on the roster, so one card beside the first fits and two do not.
  place.CardNum = 8;
  place.CardMaxNum = 10;
  status.money = most(ConfigDefinition::MaxGold) - 10;
  status.friendPoint = most(ConfigDefinition::MaxFriendPoint) - 10;
  status.costumeTicket = most(ConfigDefinition::MaxCostumeTicket) - 10;
  struct Case {
    RewardType type;
    // For money 10 are free: with 4 chosen, 6 more fit and 7 do not. Where the amount owned is not
    // set here, fits is the limit less what is owned and less first.
    int64_t id, first, fits;                    // beside the first one, so many can be chosen and not one more
  };
  auto owned = [](RewardType type, int64_t id) { return RewardData(type, id, 1).GetCurrentNum(); };
  auto ornaments = std::ssize(Ornament::OrnamentRepository::Instance().Get());
  for (auto [type, rewardId, first, fits] : {Case{RewardType::Money, 0, 4, 6}, {RewardType::FriendPoint, 0, 4, 6},
         {RewardType::CostumeTicket, 0, 4, 6}, {RewardType::Card, idol, 1, 1},
         {RewardType::Card, stock, 5, most(ConfigDefinition::MaxStockCardNum) - owned(RewardType::Card, stock) - 5},
         {RewardType::Item, 4, 5, RewardData(RewardType::Item, 4, 1).GetMaxNum() - owned(RewardType::Item, 4) - 5},
         {RewardType::UserPoint, 4, 5, most(ConfigDefinition::MaxUserPoint) - owned(RewardType::UserPoint, 4) - 5},
         {RewardType::Ornament, 1, 5, most(ConfigDefinition::MaxOwnOrnamentNum) - ornaments - 5}}) {
    SCOPED_TRACE(NameOf(type));
    PresentBox box(PresentBoxSceneType::Normal);
    // Made in this order, the three come back reversed: all[2] is first, all[1] just fits and
    // all[0] is one too many.
    box.Add(std::vector{Make(type, rewardId, first), Make(type, rewardId, fits), Make(type, rewardId, fits + 1)});
    auto all = box.Listed(All);                 // the newest first
    EXPECT_TRUE(box.HasRoomFor(*all[2], All, place));
    all[2]->IsSelected = true;
    EXPECT_TRUE(box.HasRoomFor(*all[1], All, place));
    EXPECT_FALSE(box.HasRoomFor(*all[0], All, place));
    // What is sold never reaches the player's stock, so its limit does not hold there.
    EXPECT_TRUE(box.HasRoomFor(*all[0], Sell, place));
  }
}

TEST_F(PresentTest, OpensWithThousandsAndTakesFiftyAtOnce) {
  for (int i = 0; i < 5000; ++i) Kept().box.push_back(Make(RewardType::Money, 0, 1));
  ASSERT_NO_FATAL_FAILURE(OpenBox());
  Tap("Bar/All");
  Shot("presents-many");
  EXPECT_TRUE(Walks::Shows("50/50"));
  Receive();
  EXPECT_EQ(Kept().box.size(), 4950);

  // Whoever has scrolled down goes on there.
  auto list = ObjectWorld::FindObject("Presents")->Get<GridScrollList>();
  // Far down the list, so that a jump back to the top after receiving would show. The same list
  // object is asked again afterwards.
  list->SetRectPosition(30000);
  App::Play(0.5);
  Tap("Gift#5");
  Receive();
  EXPECT_EQ(Kept().box.size(), 4949);
  EXPECT_NEAR(list->RectPosition(), 30000, 150);
  // Cells are used again while scrolling: fewer than 60 serve nearly five thousand presents.
  EXPECT_LT(list->CreatedNodeCount(), 60);
}
