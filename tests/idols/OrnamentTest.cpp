// Ornaments: put on, swapped, taken off, handed out to several idols, sold.
#include "tests/support/AtScreen.h"
#include "foundation/text/NumberExtension.h"
#include "cards/Character.h"
#include "idols/ornaments/AttachAll.h"
#include "player/Player.h"
#include <fmt/format.h>

using Ornament::OrnamentRepository;

// ---- who gets what

namespace OrnamentTests {

// Slots of idols A and B, ornaments as ATK, whom it suits and how much more it does there, and who wears them afterwards.
struct Case {
  const char* name;
  // One entry for each idol, in order: {2, 1} gives A two places and B one.
  std::vector<int64_t> slots;
  struct One {
    int atk, hp = 0;
    int suits = 0, bonusAtk = 0;                 // 1: A
    // 0 is nobody, 1 is A, and 2 can be an idol who does not take part in the case.
    int64_t wearer = 0;
  };
  std::vector<One> ornaments;
  std::string result;                            // "A0": at the first place of A; "-": taken off; " " stays where it is
};

// Worked through by attack: in the third case the weakest ornament is worth 10 + 60 = 70 on B, so
// it goes there and A takes 30 and 20. In the fourth the bonus of 90 is for an idol who is absent,
// so 20 counts as 20, still beating 5. In the fifth the health of 5 is enough to be worn, while
// nothing at all and -4 stay off despite free places. In the last the 90 belongs to idol 2, who
// was not chosen, and is left with her.
const Case cases[]{{"fills one idol after the other", {2, 1}, {{50}, {40}, {30}, {20}}, "A0 A1 B0 ."},
  {"takes off what is worse", {1, 0}, {{20, 0, 0, 0, 1}, {50}}, "- A0"},
  {"goes to whom it suits, though another has room", {2, 1}, {{30}, {20}, {10, 0, 2, 60}}, "A0 A1 B0"},
  {"counts plainly where it suits nobody", {1, 1}, {{30}, {5}, {20, 0, 3, 90}}, "A0 . B0"},
  {"helps otherwise", {3, 0}, {{0, 5}, {0, 0}, {-4}}, "A0 . ."},
  {"leaves alone who was not chosen", {1}, {{90, 0, 0, 0, 2}, {10}}, ". A0"}};

}

TEST(AttachAllTest, HandsOutTheBestOfAll) {
  CardTables world;
  for (auto& example : OrnamentTests::cases) {
    SCOPED_TRACE(example.name);
    std::vector<AuraOrnamentMaster> masters;
    std::vector<NetworkModel::UserOrnament> owned;
    for (auto& one : example.ornaments) {
      // Taken before the row is added, so numbers start at 1. Master and owned ornament share the
      // number, which later gives the index into the results.
      auto number = static_cast<int32_t>(masters.size()) + 1;
      auto& master = masters.emplace_back(AuraOrnamentMaster{.Id = number, .Atk = one.atk, .Hp = one.hp, .BonusAtk = one.bonusAtk});
      if (one.suits) master.BonusCharacterIds = {one.suits};
      auto& ornament = owned.emplace_back();
      ornament.ornamentId = ornament.userOrnamentId = number;
      ornament.characterId = one.wearer;
    }
    // The masters go in before the owned ones, which refer to them by ornamentId.
    AuraOrnamentMaster::Provide(masters);
    OrnamentRepository::Instance().Update(owned);
    std::vector<Ornament::OrnamentSlots> idols;
    for (auto slot : example.slots) idols.push_back({static_cast<int64_t>(idols.size()) + 1, slot});
    // Starts with a dot everywhere, because the answer names only ornaments whose place changes;
    // the others keep their dot.
    std::vector<std::string> result(owned.size(), ".");
    for (auto& place : Ornament::AttachAll(OrnamentSortType::Atk, idols))
      result[static_cast<size_t>(place->UserOrnamentId) - 1] =
        place->CharacterId ? fmt::format("{}{}", place->CharacterId == 1 ? "A" : "B", place->SlotPosition) : "-";
    EXPECT_EQ(fmt::format("{}", fmt::join(result, " ")), example.result);
  }
}

// ---- as the player does it

struct OrnamentTest : AtScreen {
  void OpenOrnaments() {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolAdmin));
    Forget(Character::CharacterRepository::Instance().FetchAsync());
    App::Play(1);
    SceneManager::Instance().LoadScene(Scene::Ornament);
    App::Play(2);
    ASSERT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::Ornament));
  }
  // Wherever one looks: what the server keeps, and what lives count with.
  void ExpectBonus(int32_t idol, int32_t atk, int32_t hp) {
    // Server and player keep their own sums, and a missing value on the server counts as 0.
    auto kept = State<Server::Idols>().list.at(idol);
    EXPECT_EQ(std::pair(kept.ornamentBonusAtk.value_or(0), kept.ornamentBonusHp.value_or(0)), std::pair(atk, hp));
    auto here = Character::CharacterRepository::Instance().Get(idol);
    EXPECT_EQ(std::pair(here->OrnamentBonusAtk, here->OrnamentBonusHp), std::pair(atk, hp));
  }
  void Choose(int number) { Tap(fmt::format("Ornaments/Ornament#{}", number), 2); }
};

TEST_F(OrnamentTest, ArePutOnSwappedAndTakenOff) {
  ASSERT_NO_FATAL_FAILURE(OpenOrnaments());
  App::Play(1);
  Shot("ornaments");
  Tap("Idol1/OrnamentSlot0/Open", 1.5);
  Shot("empty-slot");
  Tap("Change", 1.5);
  Shot("choice");
  Choose(5);                                     // the oldest one: laces, which suit her
  ExpectBonus(1, 2, 1);
  Tap("Idol3/OrnamentSlot0/Open", 1.5);
  Tap("Change", 1.5);
  Choose(5);
  EXPECT_TRUE(Walks::Shows("付け替えますか？")) << testing::PrintToString(Walks::Texts());
  Shot("taken-from-another");
  Tap("\"はい\"", 2);
  ExpectBonus(1, 0, 0);
  // The same ornament gave 2 and 1 to the first idol, whom it suits; here only its plain 1 and 0
  // remain.
  ExpectBonus(3, 1, 0);
  Shot("worn");
  Tap("Idol3/OrnamentSlot0/Open", 1.5);
  Shot("ornament");
  Tap("TakeOff", 1.5);
  ExpectBonus(3, 0, 0);
}

TEST_F(OrnamentTest, LieInARowThatBeginsWithTheFirst) {
  auto constants = SystemConfigMaster::Load();
  for (auto& row : constants)
    if (row.Type == static_cast<int32_t>(ConfigType::Definition) && row.Id == static_cast<int32_t>(ConfigDefinition::MaxOrnamentSlotNum))
      row.Value = "5";
  // Must happen before the scene opens, which builds its rows with the number of slots given here.
  SystemConfigMaster::Provide(constants);
  ASSERT_NO_FATAL_FAILURE(OpenOrnaments());
  Shot("five-slots");
  auto& row = Walks::Find("Idol1/Slots");
  // Brings the slot's left edge into the row's own coordinates and measures from the row's left
  // edge, so 0 means flush at any screen size.
  auto left = [&](Object& object) { return row.ToLocal(Vec2(object.ToWorld({object.Bounds().x, 0, 0}))).x - row.Bounds().x; };
  EXPECT_NEAR(left(Walks::Find("Idol1/OrnamentSlot0")), 0, 0.5f);
}

TEST_F(OrnamentTest, AreHandedOutAndTakenOffAllAtOnce) {
  ASSERT_NO_FATAL_FAILURE(OpenOrnaments());
  Tap("\"まとめて付ける\"", 1);
  Tap("Selection/All", 1);
  Shot("all");
  Tap("Apply", 1.5);
  Shot("goals");
  Tap("Goals/Atk", 2.5);
  Shot("attached");
  Tap("OK", 1.5);
  int64_t worn = std::ranges::count_if(State<Server::Items>().ornaments, [](auto& one) { return one.characterId > 0; });
  EXPECT_EQ(worn, 5);
  Tap("\"まとめて外す\"", 1);
  Tap("Selection/All", 1);
  Tap("Apply", 2);
  Shot("take-off");
  Tap("OK", 2);
  // Idol 0 stands for nobody, so all five are free again on the player's side as well.
  EXPECT_EQ(OrnamentRepository::Instance().GetByCharacterId(0).size(), 5u);
}

TEST_F(OrnamentTest, AreSoldUnlessSomebodyWearsThem) {
  // Set before the scene opens, so that the list already knows this one is worn.
  server.players.Find(id)->Get<Server::Items>().ornaments.front().characterId = 2;
  ASSERT_NO_FATAL_FAILURE(OpenOrnaments());
  auto money = Player::Instance().UserStatus.money;
  Tap("Header/List", 1.5);
  Tap("Order", 1);
  Tap("\"レア度高い順\"", 1);
  // The chosen order is saved, not just applied to the open list.
  EXPECT_EQ(SaveManager::GetInt(SaveKey::OrnamentSelectFilter, 0), 1);
  Tap("SellMode", 0.5);
  Tap("CheckAll", 0.5);
  Shot("sell");
  Tap("Sell", 1.5);
  Shot("sale");
  // Everything was checked, but the worn one is not counted: 500 + 500 + 1500 + 1500 from the
  // other four.
  EXPECT_TRUE(Walks::Shows("4,000"));
  EXPECT_TRUE(Walks::Shows(NumberExtension::ToCommaString(money + 4000)));
  Tap("\"はい\"", 2);
  EXPECT_EQ(State<Server::Items>().ornaments.size(), 1u);
  EXPECT_EQ(Player::Instance().UserStatus.money, money + 500 + 500 + 1500 + 1500);
}
