// The unit editor, as hands use it.
#include "tests/units/Hands.h"
#include "events/core/EventDataStore.h"
#include "player/Hooks.h"
#include "player/Player.h"
#include "units/edit/UnitEditScene.h"

using namespace NetworkModel;

// Three lists are set side by side: Edited is what the board shows, Kept what the player's data
// holds, AtTheServer what was saved. Ids writes 0 for an empty place, so places keep their index.
struct UnitEditTest : Hands {
  void SetUp() override { ASSERT_NO_FATAL_FAILURE(Open(Scene::UnitEdit)); }
  static std::vector<int64_t> Ids(const UnitCards& cards) {
    std::vector<int64_t> ids;
    for (auto& card : cards) ids.push_back(card ? card->UserCardId() : 0);
    return ids;
  }
  static std::vector<int64_t> Edited() { return Ids(ObjectWorld::FindObject("Board")->Get<UnitEditCardManager>()->Cards()); }
  std::vector<int64_t> Kept(size_t unit = 0) { return Ids(Player::Instance().UserUnitList.at(unit).GetUserCardList()); }
  std::vector<int64_t> AtTheServer() {
    std::vector<int64_t> ids;
    for (auto& place : State<Server::Units>().units.front().unitCardList) ids.push_back(place.userCardId);
    return ids;
  }
  // Joins all digits and drops the rest, so "1,350" reads as 1350. A minus sign is lost too, and a
  // text without digits makes stoll throw.
  static int64_t Number(std::string_view path) {
    std::string digits;
    for (char c : Walks::Find(path).Get<Text>()->GetText())
      if (std::isdigit(c)) digits += c;
    return std::stoll(digits);
  }
};

TEST_F(UnitEditTest, IdolsAreCarriedFromPlaceToPlace) {
  auto before = Edited();
  ASSERT_EQ(before, Kept());
  auto vocal = Number("Types/Vocal/Number");
  Carry("First/Leader/Seat", "Second/Left/Seat");
  Shot("UnitEdit-carried");
  auto foreseen = Number("Types/Vocal/Number");
  EXPECT_NE(foreseen, vocal);                    // told before she is let go
  EXPECT_EQ(Edited(), before);
  LetGo();
  Shot("UnitEdit-dropped");
  auto after = before;
  // Places run through the groups by threes with the leader first: First/Leader is 0, Second/Left
  // is 3 + 1 = 4.
  std::swap(after[0], after[4]);
  EXPECT_EQ(Edited(), after);
  EXPECT_EQ(Number("Types/Vocal/Number"), foreseen);

  Carry("First/Left/Seat", "Totals/Aura");       // far from all of them: back where she was
  LetGo();
  EXPECT_EQ(Edited(), after);
  Tap("Save");
  EXPECT_EQ(AtTheServer(), after);
  EXPECT_EQ(Kept(), after);
}

TEST_F(UnitEditTest, TheGameCountsAnEventsBonusWhereverThePlayerComesFrom) {
  ASSERT_TRUE(EventDataStore::Instance().StatusBonus().IsExistsStatusBonus());
  // EventType says None while a bonus exists, so the bonus must be counted without relying on the
  // event type.
  ASSERT_EQ(EventDataStore::Instance().EventType(), OpenEventType::None);
  Tap("Actions/Auto", 1);
  EXPECT_TRUE(Walks::Shows("イベントのボーナスも数える"));
}

TEST_F(UnitEditTest, WhatIsNotSavedIsAskedAbout) {
  auto before = Edited();
  Tap("Units/Face#2");                           // nothing to ask about yet
  EXPECT_EQ(Edited(), Kept(1));
  Tap("Units/Face#1");
  Carry("First/Leader/Seat", "Second/Left/Seat");
  LetGo();
  auto after = Edited();
  // Cancel keeps both the edit and the unit on the board; declining to save throws the edit away,
  // so the first unit is found later as it was before.
  Tap("Units/Face#2");
  Tap("\"キャンセル\"");
  EXPECT_EQ(Edited(), after);
  Tap("Units/Face#2");
  Tap("\"保存しない\"");
  EXPECT_EQ(Edited(), Kept(1));
  Tap("Units/Face#1");
  EXPECT_EQ(Edited(), before);
}

TEST_F(UnitEditTest, ThePickFollowsAPushUnlessThatLosesSomething) {
  auto& units = Player::Instance().UserUnitList;
  // Copies of the first unit, numbered on by their place: the fourth gets id 4. Twelve make the
  // column long enough to be pushed by 400.
  while (units.size() < 12) {
    units.push_back(units.front());
    units.back().userUnitId = static_cast<int64_t>(units.size());
  }
  SceneManager::Instance().Reload();
  App::Play(3);
  auto& menu = *ObjectWorld::Find<TabListMenu>();
  auto& column = Walks::Find("Units/Content");
  auto push = [&](float y) {
    column.SetAnchoredPosition(Vec2{0, y});
    App::Play(0.7);
    return menu.SelectedIndex;
  };
  EXPECT_GT(push(400), 0);
  push(0);
  Tap("Units/Face#1");
  Carry("First/Leader/Seat", "Second/Left/Seat");
  LetGo();
  // With an unsaved edit the column moves but the pick stays, and no question is asked; the
  // question waits for a tap on a face.
  EXPECT_EQ(push(400), 0);
  EXPECT_FALSE(Walks::Shows("保存しない"));
  Tap("Units/Face#4");
  Tap("\"キャンセル\"");
  EXPECT_EQ(menu.SelectedIndex, 0);
  EXPECT_EQ(column.AnchoredPosition().y, 0);     // back in sight
  push(400);
  // Index 8 is the ninth unit. It gets a name of its own so that Tap can find it wherever the list
  // has put it.
  menu.Nodes[8]->Host().name = "Ninth";
  Tap("Ninth");
  Tap("\"保存しない\"");
  EXPECT_EQ(menu.SelectedIndex, 8);
}

TEST_F(UnitEditTest, ACardsPageLeadsToTheLessonsUnlessThatLosesSomething) {
  Tap("Units/Face#2");
  Hold("First/Leader/Seat");
  Tap("CardDetailPopup/Lesson", 3);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::LessonSelect));
  SceneManager::Instance().Back();
  App::Play(3);
  EXPECT_EQ(Edited(), Kept(1));                  // on the unit that she came from
  Carry("First/Leader/Seat", "Second/Left/Seat");
  LetGo();
  Hold("First/Leader/Seat");
  // An unsaved swap would be lost by leaving, so the way to the lessons is hidden on this visit.
  EXPECT_FALSE(ObjectWorld::FindObject("CardDetailPopup")->FindBelow("Lesson")->IsActive());
}

TEST_F(UnitEditTest, ARoleMovesAndComesBackUnlessItIsSaved) {
  auto holder = [] {
    for (auto& unit : Player::Instance().UserUnitList)
      if (unit.IsAppeal()) return unit.userUnitId;
    return int64_t{0};
  };
  Tap("Head/Appeal");                                 // hers already: nobody lays it down
  EXPECT_EQ(holder(), 1);
  Tap("Units/Face#2");
  Tap("Head/Appeal");
  EXPECT_EQ(holder(), 2);
  // Leaving without saving gives the role back to its former holder, unit 1.
  Tap("Units/Face#3");
  Tap("\"保存しない\"");
  EXPECT_EQ(holder(), 1);
  Tap("Units/Face#2");
  Tap("Head/Appeal");
  Tap("Head/Appeal");                                 // handed back by hand
  EXPECT_EQ(holder(), 1);
  Tap("Head/Appeal");
  Tap("Save", 3);
  Tap("Head/Appeal");                                 // hers now
  EXPECT_EQ(holder(), 2);
  Tap("Units/Face#1");
  EXPECT_EQ(holder(), 2);
  EXPECT_TRUE(State<Server::Units>().units.at(1).IsAppeal());
}

TEST_F(UnitEditTest, AnEmptyUnitTakesNoRoleAndHasNoStage) {
  Tap("Units/Face#3");
  Tap("RemoveAll");
  Tap("\"はい\"");
  EXPECT_EQ(Edited(), std::vector<int64_t>(9));
  EXPECT_EQ(Number("Tension/Value"), 0);
  // Even an empty unit shows 1350 here, so the figure does not fall to 0 as tension does.
  EXPECT_EQ(Number("Types/Vocal/Number"), 1350);
  Tap("Head/Defense");
  EXPECT_FALSE(Player::Instance().UserUnitList.at(2).IsDefense());
  EXPECT_FALSE(Walks::Find("Actions/Stage").Get<Button>()->IsInteractable());
}

TEST_F(UnitEditTest, OneMoreUnitIsBought) {
  server.players.Find(id)->Get<UserStatus>().freeCoin = 1000;
  // Agrees to a price of 100 and to no other, so a wrong price would buy nothing and leave 1000.
  // The purchase must show as 900 both at the server and in the player's data.
  Hooks::confirmCoin = [](int32_t price, std::string) -> Task<bool> { co_return price == 100; };
  SceneManager::Instance().Reload();
  App::Play(3);
  Tap("AddUnit", 1);
  Tap("OK", 1);
  EXPECT_EQ(State<UserStatus>().freeCoin, 900);
  EXPECT_EQ(Player::Instance().UserStatus.freeCoin, 900);
  Tap("Units/Face#4");
  EXPECT_EQ(Edited(), std::vector<int64_t>(9));
  EXPECT_EQ(State<Server::Units>().units.size(), 4u);
}

TEST_F(UnitEditTest, ANameIsAsLongAsTheServerKeepsItAndIsReadOnOneLine) {
  std::string twenty;
  for (int i = 0; i < 20; ++i) twenty += "星";
  Tap("Head/Name");
  // Twenty characters that may stay and three too many; a name that still ends in the star has
  // lost the surplus.
  program.GetWindow().Type(twenty + "空空空");
  App::Play(0.1);
  Tap("Save", 1);
  EXPECT_TRUE(State<Server::Units>().units.front().unitName.ends_with("星"));
  auto& name = *Walks::Find("Head/Name").GetBelow<Text>();
  EXPECT_EQ(name.GetText(), State<Server::Units>().units.front().unitName);
  EXPECT_EQ(name.LineCount(), 1);
  EXPECT_LE(name.TextSize().x, name.Host().Size().x);
}

TEST_F(UnitEditTest, NobodyStandsInTwoPlaces) {
  auto before = Edited();
  Tap("First/Leader");
  auto& list = *Walks::Find("Selector/Grid").Get<CardIconList>();
  // Taps the first displayed card that meets the condition. The icon is renamed for the tap and
  // gets its name back, so a later search does not find it as Wanted. A card that meets it must be
  // displayed, or the index runs past the end.
  auto choose = [&](auto isWanted) {
    auto& cards = list.Displayed();
    auto index = std::ranges::find_if(cards, [&](auto& card) { return isWanted(card->UserCardData.UserCardModel()); }) - cards.begin();
    auto& node = list.FindNode(static_cast<int>(index))->Host();
    node.name = "Wanted";
    Tap("Wanted");
    node.name = "Card";
  };
  // before[1] already stands in another place of this unit: choosing her for the leader's seat
  // shows an error, and Decide changes nothing.
  choose([&](auto& card) { return card.UserCardId == before[1]; });
  EXPECT_TRUE(Walks::Shows(MessageManager::GetMessage(MessageID::UnitEditErrorAlreadyExists)));
  Tap("Selector/Decide", 1);
  EXPECT_EQ(Edited(), before);
  EXPECT_FALSE(Walks::Find("Save").Get<Button>()->IsInteractable());

  Tap("First/Leader");
  int64_t chosen = 0;
  // Takes a card that stands nowhere in the unit and remembers her id, to compare with the
  // leader's seat after Decide.
  choose([&](auto& card) {
    bool isFree = !std::ranges::count(before, card.UserCardId);
    if (isFree) chosen = card.UserCardId;
    return isFree;
  });
  Tap("Selector/Decide", 1);
  EXPECT_EQ(Edited()[0], chosen);
  Tap("First/Leader");
  Tap("Selector/Remove");
  Tap("Selector/Decide", 1);
  EXPECT_EQ(Edited()[0], 0);
}
