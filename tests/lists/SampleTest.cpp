/*
 * Walks through the sample screen for lists as a whole, then checks the numbers of one small list
 * by itself. In the walk the steps lean on each other: a tab is opened and its time played before
 * its list is looked for and tapped. The texture hook set at the start stays until the hooks are
 * reset at the end.
 */
#include "engine/Walk.h"
#include "foundation/Hooks.h"
#include "player/ItemAddSubScrollList.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "ui/sample/Lists.h"
#include <gtest/gtest.h>

namespace {
void Click(Object& object) {
  auto at = Pointer::ToPixel(object.ToWorld(Vec3(object.Bounds().Center())), &object);
  Pointer::Down(0, at);
  Pointer::Up(0, at);
}
}

// Every kind of list on the sample screen, used as a player would.
TEST(SampleListsScreen, CanBeWalkedThrough) {
  Pictures pictures;
  CardTables tables;
  Hooks::loadTexture = [](std::string name, TextureOptions options) {
    return ResourceManager::Instance().LoadTextureAsync(std::move(name), options);
  };
  Scenes::Load("SampleLists");
  using Walks::Shows;
  auto tap = [&](std::string_view name, double wait = 1) {
    Walks::Tap(pictures.program, name);
    App::Play(wait);
  };
  auto tab = [&](size_t index) {
    ObjectWorld::Find<TabListMenu>()->Nodes[index]->Host().GetBelow<Button>()->Press();
    App::Play(1.5);
  };
  App::Play(0.25);
  pictures.Shot("lists-friends-enter");
  App::Play(1.5);
  pictures.Shot("lists-friends");
  EXPECT_TRUE(Shows("10,000人") && Shows("星野 ひかり"));
  tap("Friends/End");
  pictures.Shot("lists-friends-end");
  EXPECT_FALSE(Shows("星野 ひかり") && Shows("青葉 そら"));
  tap("Friends/Top");
  Click(Walks::Find("List").GetBelow<ovo::ScrollList>()->FindNode(1)->Host());
  App::Play(0.5);
  EXPECT_TRUE(Shows("青葉 そらさんに手をふった"));
  Click(ObjectWorld::Find<ovo::SceneTabScrollList>()->FindNode(2)->Host());
  App::Play(1);
  EXPECT_FALSE(Shows("10,000人"));

  tab(1);
  Click(ObjectWorld::Find<GridScrollList>()->FindNode(6)->Host());
  App::Play(0.5);
  pictures.Shot("lists-stamps");
  // Node 6 is the seventh, and the stamps are numbered from 1.
  EXPECT_TRUE(Shows("No.00007"));
  tab(2);
  tap("Cards/Right");
  pictures.Shot("lists-cards");
  EXPECT_EQ(ObjectWorld::Find<Carousel>()->PickupIndex(), 1);
  tab(3);
  pictures.Shot("lists-banners");
  // Nothing was tapped here: the 1.5 played by tab are enough for the banners to stand at index 1.
  EXPECT_EQ(ObjectWorld::Find<BannerCarousel>()->PickupIndex(), 1);
  tab(4);
  App::Play(1.5);
  tap("Side/All");
  pictures.Shot("lists-presents");
  tap("Side/Take", 0.5);
  EXPECT_TRUE(Shows("30個うけとりました"));
  AnyHook::ResetAll();
}

TEST(ItemAddSub, ShowsWhatIsOwnedAfterwards) {
  Pictures pictures;
  CardTables tables;
  Player::Instance().UserStatus.money = 10;
  auto root = Layouts::CreateFromText(
    R"(<template name="T" anchor="stretch"><Canvas/><Theme/><use template="Skin/Backdrop"/><use template="List/ItemAddSub"/></template>)");
  App::Play(0.1);
  auto list = root->GetBelow<ovo::Component::ItemAddSubScrollList>();
  using ovo::Component::AddSubMode;
  auto texts = [&] {
    std::string all;
    // Reads the first node alone, so the second reward in the later list does not show up in the
    // text.
    for (auto name : {"Before", "After", "Difference"}) all += list->NodeList()[0]->Host().FindBelow(name)->Get<Text>()->GetText() + " ";
    return all;
  };
  // Three pieces taken twice are 6, and 10 - 6 = 4. The owned 10 stay the same through all three
  // checks, because the list shows a result without booking it: with a multiplier of 5 it is 10 +
  // 3 × 5 = 25.
  list->MakeList({{RewardType::Money, 0, 3}}, AddSubMode::Sub, 2);
  EXPECT_EQ(texts(), "10 4 (-6) ");
  list->MakeList({{RewardType::Money, 0, 3}, {RewardType::FriendPoint, 0, 100}}, AddSubMode::Add, 0);
  EXPECT_EQ(texts(), "10 10 (+0) ");
  list->UpdateMultiplier(5);
  EXPECT_EQ(texts(), "10 25 (+15) ");
  App::Play(0.5);
  pictures.Shot("lists-addsub");
}
