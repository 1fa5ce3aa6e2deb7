// The page of a card: what it tells of every kind of card, and what is done there.
#include "tests/support/AtScreen.h"
#include "cards/detail/CardDetailPopup.h"
#include "engine/draw/Picture.h"
#include "player/RewardPopups.h"
#include "server/ContentBuilder.h"

using Popup::CardDetail::OneCardModel;

struct CardDetailTest : AtScreen {
  void Start() { ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect)); }
  // The first cards of the player, beginning with this one.
  void Look(int index, size_t count = 3) {
    cards = ovo::UserCardModelService::GetUserCards();
    cards.resize(std::min(cards.size(), count));
    Popup::CardDetailPopup::Cards models;
    for (auto& card : cards) models.emplace_back(card, false);
    Popup::CardDetailPopup::Open(models, index, {.OnChanged = [this](int changed) { told.push_back(changed); }});
    App::Play(1);
  }
  // There are no pictures here, and nothing can be touched while one is asked for in vain.
  void Press(std::string_view name) {
    ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 10));
    Tap(name, 1.5);
  }
  // Whose page it is: what she says there.
  static bool IsPageOf(int64_t cardId) { return Walks::Shows(CardMaster::GetByPK(cardId)->CardMessageMasterList().front()->Message); }
  bool IsPageOf(const Card::UserCard& card) { return IsPageOf(card.UserCardModel().CardId); }
  static OneCardModel Reward(int64_t id) { return OneCardModel(*CardMaster::GetByPK(id)); }
  std::vector<std::shared_ptr<Card::UserCard>> cards;
  std::vector<int> told;
};

TEST_F(CardDetailTest, LeafsRoundAndLocksWhatIsSeen) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Look(2);
  EXPECT_TRUE(IsPageOf(*cards[2]));
  Shot("card-detail");
  bool wasLocked = cards[2]->UserCardModel().IsLocked;
  Press("Actions/Lock");
  EXPECT_EQ(cards[2]->UserCardModel().IsLocked, !wasLocked);
  EXPECT_EQ(State<Server::Cards>().Find(cards[2]->UserCardId())->isLocked, !wasLocked);
  EXPECT_EQ(told, std::vector{2});
  Press("CardDetailPopup/Right");
  EXPECT_TRUE(IsPageOf(*cards[0]));
  Press("CardDetailPopup/Left");
  EXPECT_TRUE(IsPageOf(*cards[2]));
  Press("CardDetailPopup/Close");
  EXPECT_FALSE(Walks::Has("CardDetailPopup"));
}

TEST_F(CardDetailTest, ItsLargePictureComesByItself) {
  Server::ContentBuilder(directory + "/world/").AddImage("card_l_00101.jpg", EncodePng(Picture(6, 9, 4)));
  ASSERT_NO_FATAL_FAILURE(Start());
  Look(0, 1);
  EXPECT_FALSE(Walks::Has("CardDetailPopup/Right"));
  Press("Zoom");
  EXPECT_TRUE(Walks::Has("Large"));
  Press("Large/Touch");
  EXPECT_FALSE(Walks::Has("Large"));
}

// Nothing lies over it, also over that of the next card.
TEST_F(CardDetailTest, LeafsThroughLargePictures) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Look(0);
  Press("Zoom");
  ObjectWorld::Find<Popup::CardDetail::CardDetailPopupAnimation>()->OnFlick.Publish(true);
  App::Play(2);
  for (auto name : {"Tabs/Card", "Help/Face", "Right", "Close"}) EXPECT_FALSE(Walks::Has(std::string("CardDetailPopup/") + name)) << name;
  Press("Large/Touch");
  EXPECT_TRUE(Walks::Has("CardDetailPopup/Tabs/Card"));
  EXPECT_TRUE(IsPageOf(*cards[1]));
}

// Both faces of a card that one may win; the listed one again after leafing.
TEST_F(CardDetailTest, ARewardShowsItsOtherFaceAndNothingToDo) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Popup::CardDetailPopup::Open({Reward(105), Reward(101)});
  App::Play(1);
  for (auto name : {"Actions/Lock", "Profile", "Lesson", "Intimate", "Sparkle", "Produce"}) EXPECT_FALSE(Walks::Has(name)) << name;
  Press("Surface");
  EXPECT_TRUE(IsPageOf(106));
  Press("CardDetailPopup/Right");
  EXPECT_FALSE(Walks::Has("Surface"));                 // that one has a single face
  Press("CardDetailPopup/Left");
  EXPECT_TRUE(IsPageOf(105));
}

// Its page is drawn anew in the middle of the turn, as when one leafs on at once.
TEST_F(CardDetailTest, ACardWhoseTurnIsCutShortIsSeenWhole) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Popup::CardDetailPopup::Open({Reward(105), Reward(101)});
  App::Play(1);
  auto& picture = Walks::Find("CardDetailPopup/Picture/Card");
  Tap("Surface", 0);
  ASSERT_TRUE(App::PlayUntil([&] { return picture.Scale().x < 0.9f; }, 5));
  Tap("CardDetailPopup/Battle", 1);
  EXPECT_EQ(picture.Scale().x, 1);
  EXPECT_TRUE(IsPageOf(106));
}

TEST_F(CardDetailTest, CardsOfRewardsOpenIt) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Forget(RewardDetailPopupUseCase::ShowAsync(RewardData(RewardType::Card, 103, 1)));
  App::Play(1);
  EXPECT_TRUE(IsPageOf(103));
}

TEST_F(CardDetailTest, CardsThatNobodyHoldsAreWorthWhatTheirRowsSay) {
  auto& row = *CardMaster::GetByPK(105);
  auto reward = Reward(105);
  EXPECT_EQ(reward.UserParameter().Level, row.MaxLevel);
  EXPECT_EQ(reward.UserParameter().GetAtk(true), row.CalculateAtk(row.MaxLevel));
  EXPECT_EQ(reward.UserParameter().ExpProgress, 1);

  OneCardModel present(row, 3, 20);
  EXPECT_EQ(present.UserParameter().SparkleModel.CurrentSparkleCount(), 3);
  EXPECT_EQ(present.UserParameter().MaxLevel, row.MaxLevel + 3);
  EXPECT_EQ(present.UserParameter().GetHp(false), row.CalculateHp(20));
  EXPECT_EQ(OneCardModel(row, 999, 20).UserParameter().SparkleModel.IsCountMax(), true);
}
