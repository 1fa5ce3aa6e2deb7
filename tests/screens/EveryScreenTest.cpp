// What holds for all screens, also those that are yet to come.
#include "tests/support/AtScreen.h"

struct EveryScreen : AtScreen, testing::WithParamInterface<std::string> {
  static std::vector<std::string> Names() {
    auto names = ScenesExceptIn({});
    std::erase(names, "Home");                     // no way leads back from there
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
