// The buttons above every list of cards, and what they open.
#include "tests/support/AtScreen.h"
#include <fmt/format.h>
#include "cards/sorting/UserCardSortFilterStatus.h"

struct SortFilterTest : AtScreen {
  void Start() {
    ASSERT_NO_FATAL_FAILURE(Open(Scene::SongSelect));
    auto object = Layouts::Create("Card/SortFilter", &ObjectWorld::Find<Canvas>()->Host());
    object->name = "Sorting";
    status = object->Get<UserCardSortFilterStatus>();
    status->OnFilterChanged().Subscribe(*status, [this] { ++changes; });
    status->Initialize(false, SortFilterSlotSaveKey::IdolMove);
  }
  void Press(std::string_view text, double wait = 0.7) { Tap(fmt::format("\"{}\"", text), wait); }
  std::string Sorting() { return ObjectWorld::FindObject("Sorting")->FindChild("Sort/Face/Label")->Get<Text>()->GetText(); }
  Ref<UserCardSortFilterStatus> status;
  int changes = 0;
};

TEST_F(SortFilterTest, OnlyOkChangesTheList) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Tap("Sorting/Sort");
  Shot("sort");
  Press("ATK");
  Press("降順");
  Tap("FilterTab");
  Shot("filter");
  Tap("Cancel");                                 // there are changes: it asks
  Press("いいえ");
  Tap("OK");
  EXPECT_EQ(Sorting(), "ATK▼");
  EXPECT_EQ(changes, 1);

  Tap("Sorting/Filter");
  Press("すべて外す");
  Tap("CloseButton");
  Press("はい");
  EXPECT_TRUE(status->IsDefaultFilter());
  Tap("Sorting/Sort");
  Tap("Cancel");                                 // nothing to lose
  EXPECT_FALSE(ObjectWorld::FindObject("OK"));
  EXPECT_EQ(changes, 1);
}

TEST_F(SortFilterTest, PresetsAreNamedSavedAndLoaded) {
  ASSERT_NO_FATAL_FAILURE(Start());
  Tap("Sorting/Sort");
  Press("レベル");
  Tap("Presets");
  Tap("PresetPopup/Name#2", 0.1);
  program.GetWindow().Type("育成 中");
  App::Play(0.1);
  Shot("presets");
  Tap("PresetPopup/Save#2");
  EXPECT_TRUE(Walks::Shows("「プリセット2育成\u00a0中」に今の条件を保存しますか？"));
  Press("はい", 1);
  Tap("Reset");
  Tap("Presets");
  EXPECT_EQ(SaveManager::GetString("PresetName2", ""), "プリセット2育成\u00a0中");
  Tap("PresetPopup/Load#2");
  Press("はい", 1);
  Tap("OK");
  EXPECT_EQ(Sorting(), "レベル▲");
}
