// The idol box as the player uses it: what she keeps, sells, protects and moves.
#include "tests/support/AtScreen.h"
#include "cards/lists/CardIconList.h"
#include "idols/CardSellConfirmPopup.h"
#include "player/Player.h"
#include <fmt/format.h>

struct IdolBoxTest : AtScreen {
  // Beside the new player's cards: `count` copies of a bronze one, of which the first is protected.
  void Own(int count) {
    auto& cards = Me().Get<Server::Cards>();
    for (int i = 0; i < count; ++i) {
      auto& card = cards.Add(bronze, i + 1);
      card.isLocked = i == 0;
      added.push_back(card.userCardId);
    }
    server.players.Save();
  }
  // By its place in the list, which begins with those that were added.
  void TapCard(int place) {
    auto& card = List().FindNode(place)->Host();
    auto name = std::exchange(card.name, "TheCard");
    Tap("TheCard", 0.3);
    card.name = name;
  }
  void HoldCard(int place) {
    auto& card = List().FindNode(place)->Host();
    auto& fingers = program.GetWindow().Fingers();
    auto bounds = card.Bounds();
    auto at = Pointer::ToPixel(card.ToWorld({bounds.x + bounds.width / 2, bounds.y + bounds.height / 2, 0}), &card);
    fingers.Down(1, at);
    App::Play(0.7);
    fingers.Up(1, at);
    App::Play(1);
  }
  void Press(std::string_view text, double wait = 0.8) { Tap(fmt::format("\"{}\"", text), wait); }
  size_t Owned() { return State<Server::Cards>().owned.size(); }
  static CardIconList& List() { return *ObjectWorld::Find<CardIconList>(); }
  int64_t bronze = 101;
  // Bronze ones are out of sight, until the filter is cleared.
  void HideBronze() {
    Tap("Filter", 1);
    Tap("Rarities/\"ブロンズ\"", 0.5);
    Tap("OK", 1);
  }
  void ShowAll() {
    Tap("Filter", 1);
    Press("リセット");
    Tap("OK", 1);
  }
  std::vector<int64_t> added;
};

TEST_F(IdolBoxTest, LeadsFromDoorToDoorAndBack) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolAdmin));
  App::Play(1);
  Shot("idol-admin");
  auto line = [] { return Walks::Find("Balloon/Words").Get<Text>()->GetText(); };
  for (int i = 0; i < 5; ++i) {
    auto before = line();
    Tap("Balloon", 0.5);
    EXPECT_NE(line(), before);
  }
  Tap("Doors/Sell", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::IdolSell));
  Tap("Back", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::IdolAdmin));
}

TEST_F(IdolBoxTest, SellsOnlyWhatMayGo) {
  for (auto& card : Me().Get<Server::Cards>().owned) card.isLocked = false;      // gold ones come protected
  Own(3);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSell));
  App::Play(1);
  auto owned = Owned();
  auto gold = State<NetworkModel::UserStatus>().money;
  TapCard(0);                                    // protected
  EXPECT_TRUE(Walks::Shows("保護中のカードは売却できません"));
  TapCard(1);
  TapCard(2);
  Shot("sell");
  EXPECT_TRUE(Walks::Shows("2/500"));
  EXPECT_TRUE(Walks::Shows("200マネー"));
  Tap("Sell", 1);
  Shot("sell-confirm");
  Press("売却する", 1.5);
  EXPECT_TRUE(Walks::Shows("売却完了"));
  Shot("sold");
  Press("OK");
  EXPECT_EQ(Owned(), owned - 2);
  EXPECT_EQ(Player::Instance().UserStatus.money, gold + 200);
  EXPECT_EQ(List().ListData().Count(), static_cast<int>(owned) - 2);

  // All at once: neither those in a unit nor the protected one.
  Tap("Bar/All");
  for (auto& item : List().Displayed()) {
    auto& card = item->UserCardData;
    EXPECT_EQ(item->IsSelected, !card.IsUseUnit && !card.UserCardModel().IsLocked);
  }
  Tap("Sell", 1);
  Press("売却する", 1);
  EXPECT_TRUE(Walks::Shows("本当に売却しますか？"));           // there is gold among them
  Press("いいえ");
  EXPECT_EQ(Owned(), owned - 2);
}

TEST_F(IdolBoxTest, WhomThePlayerProtectsOnHerPageIsNotForSaleAnyMore) {
  Own(3);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSell));
  TapCard(1);
  EXPECT_TRUE(Walks::Shows("1/500"));
  HoldCard(1);
  Tap("Actions/Lock", 1);
  Tap("CardDetailPopup/Close", 1);
  EXPECT_TRUE(Walks::Shows("0/500"));
  TapCard(1);
  EXPECT_TRUE(Walks::Shows("保護中のカードは売却できません"));
}

TEST_F(IdolBoxTest, KeepsForLaterWhatAFilterHides) {
  Own(3);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSell));
  TapCard(1);
  HideBronze();
  EXPECT_TRUE(Walks::Shows("0/500"));             // nobody is sold unseen
  EXPECT_FALSE(Walks::Find("Bar/Sell").Get<Button>()->IsInteractable());
  ShowAll();
  EXPECT_TRUE(Walks::Shows("1/500"));
  EXPECT_TRUE(Walks::Shows("100マネー"));
}

TEST_F(IdolBoxTest, SellsSomeOfAStockCard) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSell));
  Press("ストック");
  TapCard(0);
  App::Play(0.7);
  Shot("sell-stock-number");
  Tap("Plus", 0.2);
  Tap("Plus", 0.2);
  Tap("OK");
  EXPECT_TRUE(Walks::Shows("2/20"));
  Shot("sell-stock");
  Tap("Sell", 1);
  Press("売却する", 1.5);
  Press("OK");
  EXPECT_TRUE(Walks::Shows("×18"));
  EXPECT_EQ(State<Server::Cards>().stock[0].num, 18);

  SceneManager::Instance().LoadScene(Scene::IdolAdmin);        // whoever comes back finds the list that was open
  App::Play(2);
  SceneManager::Instance().Back();
  App::Play(2);
  EXPECT_TRUE(Walks::Shows("×18"));
}

TEST_F(IdolBoxTest, ProtectsAndMoves) {
  Own(3);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolMove));
  App::Play(1);
  Shot("move");
  auto owned = static_cast<int>(Owned());

  // A dormitory is rented and gets a name.
  Press("寮", 1);
  Shot("dormitories");
  Tap("Buy#1", 1);
  Press("はい", 1.5);
  Press("OK");
  EXPECT_EQ(State<NetworkModel::UserStatus>().coin, 2700);
  Tap("Places/Name#1", 0.2);
  program.GetWindow().Type("ひみつ基地");
  App::Play(0.1);
  Tap("Places/Place#1", 1);
  EXPECT_EQ(State<Server::Dormitories>().list.at(0).name, "寮1ひみつ基地");
  Shot("dormitory-rented");
  Tap("CloseButton", 1);

  // Protected ones may move, those in a unit may not.
  Press("移動");
  TapCard(0);
  TapCard(1);
  Shot("move-selected");
  Press("移動先を選ぶ", 1);
  EXPECT_FALSE(Walks::Find("Places/Select#1").Get<Button>()->IsInteractable());      // they are here already
  Tap("Places/Select#2", 1.5);
  Press("OK");
  EXPECT_EQ(List().ListData().Count(), owned - 2);
  EXPECT_EQ(State<Server::Dormitories>().list.at(0).cards.size(), 2u);

  // What is protected in a dormitory stays so on the way to another list.
  Press("寮", 1);
  Tap("Places/Select#1", 1);
  EXPECT_EQ(List().ListData().Count(), 2);
  Press("保護");
  Tap("Bar/All");
  Tap("Bar/Lock", 1);
  Press("OK");
  Shot("dormitory");
  Press("移動");
  Tap("Bar/All");
  Press("移動先を選ぶ", 1);
  Tap("Places/Select#1", 1.5);
  Press("OK");
  EXPECT_TRUE(Walks::Shows("アイドルがいません。"));
  Press("所属アイドル", 1);
  EXPECT_EQ(List().ListData().Count(), owned);
  for (auto id : added) EXPECT_EQ(ovo::UserCardModelService::GetUserCardModel(id)->IsLocked, id != added[2]);
}

TEST_F(IdolBoxTest, KeepsItsPlaceInTheListWhenSomethingElseIsToBeDone) {
  Own(60);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolMove));
  List().SetRectPosition(400);
  App::Play(0.5);
  Press("保護");
  EXPECT_NEAR(List().RectPosition(), 400, 1);
  Press("移動");
  EXPECT_NEAR(List().RectPosition(), 400, 1);
  EXPECT_TRUE(std::ranges::any_of(List().Displayed(), [](auto& item) { return item->RejectReason.has_value(); }));

  // What was selected to be protected is not about to move, though a filter hides it.
  Press("保護");
  Tap("Bar/All");
  HideBronze();
  Press("移動");
  ShowAll();
  EXPECT_TRUE(Walks::Shows("0/500"));
}

// The list and the place above it always belong together.
TEST_F(IdolBoxTest, StaysWhereItIsWhenADormitoryCannotBeSeen) {
  Me().Get<Server::Dormitories>().list.push_back({.id = 1, .name = "はなれ", .maxNum = 50});
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSell));
  auto count = List().ListData().Count();
  server.faults.Add("dormitory/main", Server::Fault::Status, 9);
  Press("寮", 1);
  Tap("Places/Select#1", 3);
  EXPECT_EQ(List().ListData().Count(), count);
  EXPECT_TRUE(Walks::Shows("ストック"));

  // Without any list of places there is nothing to show.
  Press("OK");
  Tap("CloseButton");
  Tap("Back", 2);
  ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home));
  SceneManager::Instance().LoadScene(Scene::IdolAdmin);
  App::Play(2);
  server.faults.Add("dormitory/list", Server::Fault::Status, 9);
  Tap("Doors/Move", 3);
  Press("OK", 3);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Home));
}

TEST_F(IdolBoxTest, SelectsAsManyAsCanGoAtOnce) {
  constexpr int64_t gold = 104;
  for (int i = 0; i < 3; ++i) Me().Get<Server::Cards>().Add(gold, 1);
  for (int idol = 1; idol <= 12; ++idol) Me().Get<Server::Cards>().Add(idol * 100 + 2, 1);     // silver
  Own(600);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSell));
  Tap("Bar/All");
  EXPECT_TRUE(Walks::Shows("500/500"));
  EXPECT_TRUE(List().Displayed()[499]->IsSelected);
  EXPECT_LT(List().CreatedNodeCount(), 60);
  TapCard(1);
  EXPECT_TRUE(Walks::Shows("499/500"));

  // Hidden ones take no place. When they are back, there are no more than before.
  HideBronze();
  for (int tap = 0; tap < 2; ++tap) Tap("Bar/All");              // three of them are selected already
  EXPECT_GT(std::ranges::count_if(List().Displayed(), &CardIconListData::IsSelected), 4);
  ShowAll();
  EXPECT_TRUE(Walks::Shows("500/500"));
}

// Three cards in the order of the table's first rarities, and stock cards with points of their own.
struct CardSaleTest : NewPlayer {
  using Model = CardSellConfirmPopupViewModel;
  static int64_t CardOf(Rarity rarity) {
    return CardMaster::Find([=](auto& card) { return card.Rarity() == rarity && !card.IsStock(); })->CardId;
  }
  static std::string Gains(const Model& model) {
    std::string text;
    for (auto& gain : model.Gains)
      text += fmt::format("{}:{} ", gain.Type == RewardType::Money ? "G" : fmt::format("p{}", gain.Id), gain.Num);
    return text;
  }
};

TEST_F(CardSaleTest, TellsWhatItBrings) {
  std::vector<std::shared_ptr<Card::UserCard>> cards;
  for (auto rarity : {Rarity::Bronze, Rarity::Silver, Rarity::Gold})
    cards.push_back(std::make_shared<Card::UserCard>(NetworkModel::UserCardNetworkModel{.cardId = CardOf(rarity)}, std::nullopt, true));
  auto& money = Player::Instance().UserStatus.money;
  auto max = GetValue(ConfigDefinition::MaxGold);
  money = max - 1400;
  Model three(cards);
  EXPECT_EQ(three.SellNum, 3);
  EXPECT_EQ(Gains(three), "G:1400 p1:4 p2:1 ");
  EXPECT_TRUE(three.IsSellMoreThanGold);
  EXPECT_FALSE(three.IsAnyOverMaxNum);
  money += 1;
  EXPECT_EQ(Model(cards).Warning(), "ゴールド以上のカードが含まれています。\n持ちきれない分は、プレゼントBOXに送られます。");

  Model stock({{CardMaster::GetByPK(9001), 5}, {CardMaster::GetByPK(9004), 2}});
  EXPECT_EQ(stock.SellNum, 7);
  EXPECT_EQ(Gains(stock), "G:10500 p4:6 ");
}
