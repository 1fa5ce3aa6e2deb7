// The list of all maps, opened for one of them.
#include "tests/support/AtScreen.h"
#include "map/story/SortedMapListPopup.h"
#include "ui/popups/PopupCreator.h"

// Opens the popup with the list of maps over the home screen, for one map, and checks how far it
// has scrolled.
struct MapListTest : AtScreen {
  static Task<> ShowAsync(std::optional<int64_t> target) {
    auto popup = co_await PopupCreator::CreatePopupAsync<Map::SortedMapListPopup>();
    popup->Initialize(target);
    co_await popup->ShowAndWaitHidePopupAsync();
  }
};

TEST_F(MapListTest, BeginsAtTheMapThatItIsOpenedFor) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  auto& maps = MapMaster::Load();
  ASSERT_GT(maps.size(), 4u);
  // ShowAsync ends only when the popup is hidden, so it is not waited for.
  Forget(ShowAsync(maps[3].Id));
  App::Play(1);
  Shot("map-list");
  constexpr float step = Map::SortedMapListNodeModel::MapNodeSize + Map::SortedMapListNodeModel::Space;
  // The map with index 3 is expected two steps down, not three.
  EXPECT_NEAR(Walks::Find("Maps").Get<ovo::ScrollList>()->RectPosition(), 2 * step, 0.5f);
  EXPECT_TRUE(Walks::Has("Feature"));
  EXPECT_FALSE(Walks::Has("Feature#2"));
}
