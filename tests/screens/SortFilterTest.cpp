// The buttons above every list of cards, and what they open.
#include "tests/support/AtScreen.h"
#include <fmt/format.h>
#include "cards/lists/CardIconList.h"
#include "cards/lists/CharacterSelectPopup.h"

// Tries the bar that sorts and filters cards, the card list with its icons, and the popup in which
// an idol is chosen. The song selection scene merely lends its canvas; the parts under test are
// put on top of it. Start sets up the bar and counts its changes, and the tests then tap by name
// or by text and compare the label, the count and what was saved.
struct SortFilterTest : AtScreen {
  void Start() {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
    auto object = Layouts::Create("Card/SortFilter", &ObjectWorld::Find<Canvas>()->Host());
    object->name = "Sorting";
    status = object->Get<UserCardSortFilterStatus>();
    // Subscribed before Initialize, so a change told while setting up would count as well and
    // spoil the numbers the tests expect.
    status->OnFilterChanged().Subscribe(*status, [this] { ++changes; });
    status->Initialize(false, SortFilterSlotSaveKey::IdolMove);
  }
  // The quotes make Tap look for the text that is shown instead of an object's name.
  void Press(std::string_view text, double wait = 0.7) { Tap(fmt::format("\"{}\"", text), wait); }
  // What is sorted by, with ▼ for the highest first and ▲ for the lowest first.
  std::string Sorting() { return ObjectWorld::FindObject("Sorting")->FindChild("Sort/Face/Label")->Get<Text>()->GetText(); }
  Ref<UserCardSortFilterStatus> status;
  int changes = 0;
};

TEST_F(SortFilterTest, OnlyOkChangesTheList) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Tap("Sorting/Sort");
  Shot("sort");
  Press("ATK");                                  // the most first, as nobody has said otherwise
  Tap("FilterTab");
  Shot("filter");
  Tap("Cancel");                                 // there are changes: it asks
  Press("いいえ");
  // No keeps the popup open with the choice in it, so OK can still apply it.
  Tap("OK");
  EXPECT_EQ(Sorting(), "ATK▼");
  // One OK is one change, whatever was tapped before it.
  EXPECT_EQ(changes, 1);
  Tap("Sorting/Sort");
  Tap("Cancel");                                 // nothing to lose
  EXPECT_FALSE(ObjectWorld::FindObject("OK"));

  Tap("Sorting/Filter");
  Press("すべて外す");
  Tap("CloseButton");
  Press("はい");
  // All conditions were taken off, but the popup was closed without OK, so the list keeps its
  // filter.
  EXPECT_TRUE(status->IsDefaultFilter());
  Tap("Sorting/Sort");
  Press("昇順");
  Press("HP");                                   // whoever has chosen a direction keeps it
  Tap("OK");
  EXPECT_EQ(Sorting(), "HP▲");
  // Two times OK, two changes: neither the cancelled nor the closed popup added one.
  EXPECT_EQ(changes, 2);
}

TEST_F(SortFilterTest, PresetsAreNamedSavedAndLoaded) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Tap("Sorting/Sort");
  Press("レベル");
  Tap("Presets");
  Tap("PresetPopup/Name#2", 0.1);
  // The text is added to the name that stands there, and its space becomes one that doesn't break.
  program.GetWindow().Type("育成 中");
  App::Play(0.1);
  Shot("presets");
  Tap("PresetPopup/Save#2");
  EXPECT_TRUE(Walks::Shows("「プリセット2育成\u00a0中」に今の条件を保存しますか？"));
  Press("はい", 1);
  // Puts the sorting back, so that the label at the end can come from nothing but the loaded
  // preset.
  Tap("Reset");
  Tap("Presets");
  EXPECT_EQ(SaveManager::GetString("PresetName2", ""), "プリセット2育成\u00a0中");
  Tap("PresetPopup/Load#2");
  Press("はい", 1);
  Tap("OK");
  EXPECT_EQ(Sorting(), "レベル▼");
}

TEST_F(SortFilterTest, CardsCanBeListedMarkedAndRefused) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  std::vector<NetworkModel::UserCardNetworkModel> owned;
  for (auto& card : CardMaster::Load())
    if (!card.IsStock()) owned.push_back({.userCardId = 5000 + card.CardId, .cardId = card.CardId, .exp = card.CardId * 7});
  owned.push_back({.userCardId = 4, .cardId = owned[1].cardId});               // one of them twice
  // Emptied first, so that the service knows these cards and no others.
  ovo::UserCardModelService::ClearCache();
  ovo::UserCardModelService::BulkUpdateUserCardModelList(owned);
  auto object = Layouts::Create(
    "Card/List", Layouts::CreateFromText(R"(<template name="Over" anchor="stretch"><Canvas sortingOrder="1900"/></template>)"));
  object->name = "Cards";
  object->SetSize({1000, 540});
  object->Add<Panel>()->SetColor(Color::Hex(0xE8F6FF));
  auto list = object->GetBelow<CardIconList>(InactiveToo);
  list->SetUp(SortFilterSlotSaveKey::IdolSell);
  auto items = CardIconListData::OfAllCards();
  std::vector<int64_t> tapped;
  int held = -1;
  list->OnTapped().Subscribe(*list, [&](CardIconListData* item) {
    tapped.push_back(item->UserCardData.UserCard->UserCardId());
    // The list only reports the tap; marking the card and drawing it anew is up to whoever
    // listens.
    item->IsSelected = true;
    list->UpdateAllNode();
  });
  list->OnLongTapped().Subscribe(*list, [&](int index) { held = index; });
  list->MakeList(items);
  // Refuses the second card. Its other copy is refused too, with a different reason.
  list->Reject({items[1]->UserCardData.UserCard});
  App::Play(1);
  Tap("Card#1");
  Tap("Card#3");
  EXPECT_TRUE(Walks::Shows("同じカードは1枚しか編成できません。"));
  Tap("Card#2");
  EXPECT_TRUE(Walks::Shows("このアイドルはすでに編成されています。"));
  auto balloon = list->Host().Root().FindBelow("Balloon");
  // The list lies on a canvas with order 1900, and the balloon must not vanish behind it.
  EXPECT_GE(balloon->Get<Canvas>()->SortingOrder(), balloon->Parent()->GetAbove<Canvas>()->SortingOrder());
  Shot("cards");
  // Taps on refused cards explain themselves in a balloon and don't reach the listener.
  EXPECT_EQ(tapped, std::vector{owned[0].userCardId});
  EXPECT_TRUE(items[0]->IsSelected);

  Tap("Cards/Sort");
  Press("ATK");
  Press("降順");
  Tap("OK", 1);
  EXPECT_TRUE(Walks::Shows("ATK "));             // each icon tells what it is sorted by
  Shot("cards-by-atk");
  // Without the aura, so that the values compared are the cards' own.
  auto atk = [&](size_t i) { return list->Displayed()[i]->UserCardData.UserCard->GetAtk({.useAuraEffect = false}); };
  EXPECT_GE(atk(0), atk(1));
}

TEST_F(SortFilterTest, AnIdolIsChosenByHerFace) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
  std::vector<std::optional<int64_t>> chosen;
  // The vector comes as a parameter because a coroutine keeps its parameters itself, whereas
  // captures stay in the lambda.
  auto choose = [](std::vector<std::optional<int64_t>>* chosen) -> Task<> {
    chosen->push_back(co_await CharacterSelectPopupUseCase::GetSelectCharacterId(CharacterListType::ExistsCard));
  };
  // Not awaited: the popup waits for an answer while the test goes on and taps.
  Forget(choose(&chosen));
  App::Play(1.5);
  Shot("idols");
  Tap("Tab#2");
  Tap("Character#3", 1);
  Forget(choose(&chosen));
  App::Play(1.5);
  Tap("CloseButton", 1);
  // The third face on the second tab is character 7; closing the popup gives an empty answer, not
  // a missing one.
  EXPECT_EQ(chosen, (std::vector<std::optional<int64_t>>{7, std::nullopt}));
}
