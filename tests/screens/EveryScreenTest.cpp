// What holds for all screens, also those that are yet to come.
#include "tests/support/AtScreen.h"

struct EveryScreen : AtScreen, testing::WithParamInterface<std::string> {
  // Those that need nothing chosen before them, and lie over nothing.
  static std::vector<std::string> Names() {
    Layouts::AddFolder("src");
    auto names = Layouts::Names();
    Layouts::Forget();
    std::erase_if(names, [](auto& name) {
      auto scene = ParseEnum<Scene>(name);
      return !scene ||
        std::ranges::count(std::vector{Scene::Title, Scene::Download, Scene::Home, Scene::GuestSelect, Scene::LiveStageUnitSelect,
                             Scene::LiveStage, Scene::LiveResult, Scene::LoginBonus, Scene::ScoutCaravan, Scene::ZenithAudition,
                             Scene::GachaResult, Scene::Adv, Scene::Episode, Scene::Map, Scene::Tutorial, Scene::GiftHall},
          *scene);
    });
    return names;
  }
};

TEST_P(EveryScreen, OpensForANewPlayerAndLeadsBack) {
  auto scene = *ParseEnum<Scene>(GetParam());
  ASSERT_NO_FATAL_FAILURE(Open(scene));
  App::Play(1);
  Shot(GetParam());
  if (ObjectWorld::FindObject("NewHonorPopup")) Tap("OK", 1);  // her first ones are told
  Tap("Back", 3);
  EXPECT_FALSE(SceneManager::Instance().IsCurrentScene(scene));
}
INSTANTIATE_TEST_SUITE_P(, EveryScreen, testing::ValuesIn(EveryScreen::Names()), [](auto& test) { return test.param; });
