// Every button of every screen leads somewhere, and the back key leads back from there: menus, popups and other screens alike.
// Events and the battle stage have their own tests.
#include "tests/support/AtScreen.h"
#include "tests/support/Touchable.h"
#include "foundation/AndroidBackButton.h"
#include <set>

struct Doors : AtScreen, testing::WithParamInterface<std::string> {
  // What the back key would close, one after the other.
  static size_t Depth() {
    return static_cast<size_t>(
      std::ranges::count_if(AndroidBackButton::Instance().ButtonList, [](auto& button) { return button && button->Host().IsActive(); }));
  }
  bool Settle() {
    return App::PlayUntil([] { return Startup::IsInputFree() && !SceneManager::Instance().IsLoadingScene(); }, 20);
  }
  bool Return(Scene scene, size_t depth) {
    auto& scenes = SceneManager::Instance();
    for (int tries = 0; tries < 8 && Settle(); ++tries) {
      constexpr double patience = 1.2;            // something may still be closing
      if (App::PlayUntil([&] { return scenes.IsCurrentScene(scene) && Depth() <= depth; }, patience)) return true;
      bool isAtHome = scenes.IsCurrentScene(Scene::Home) && Depth() <= homeDepth;
      if (isAtHome || scenes.IsCurrentScene(Scene::Title)) scenes.LoadScene(isAtHome ? scene : Scene::Home);
      else if (tries % 3 == 2 && Walks::Shows("はい")) Walks::Tap(program, "\"はい\"");      // whether to leave
      else program.GetWindow().Press(Key::Escape);
    }
    return false;
  }
  bool Reopen(Scene scene, size_t depth) {
    SceneManager::Instance().LoadScene(Scene::Home, {}, {.forceReload = true});
    App::Play(0.2);
    return Return(scene, depth);
  }
  // One row of a list stands for all. What is bought for money is the matter of the device's store.
  static std::map<std::string, Ref<Button>> Buttons() {
    std::map<std::string, Ref<Button>> buttons;
    for (auto button : ObjectWorld::FindAll<Button>())
      if (PlaceToTap(*button) && !button->Host().Path().ends_with("CoinProduct/Card/Buy")) buttons.emplace(button->Host().Path(), button);
    return buttons;
  }
  // False when another button has changed the screen, so that this one is gone.
  static bool Press(const std::string& path) {
    Ref<Button> button;
    auto isHere = [&] {                           // once the screen has come in
      auto here = Buttons();
      if (auto found = here.find(path); found != here.end()) button = found->second;
      return static_cast<bool>(button);
    };
    if (!App::PlayUntil(isHere, 2, 0.1)) return false;
    button->Press();
    App::Play(0.7);
    return true;
  }
  size_t homeDepth = 0;
};

TEST_P(Doors, LeadSomewhereAndBack) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Home));
  App::Play(1);
  homeDepth = Depth();
  auto scene = *ParseEnum<Scene>(GetParam());
  if (scene != Scene::Home) SceneManager::Instance().LoadScene(scene);
  ASSERT_TRUE(Settle());
  App::Play(1);

  // Buttons one after the other: those of the screen, then those of the popups and menus that they open.
  using Way = std::vector<std::string>;
  std::vector<Way> ways;
  std::set<Way> nowhere, noWayBack, through;     // what was opened, to what it hides
  auto depth = Depth();
  auto first = Buttons();
  for (auto& [path, button] : first) ways.push_back({path});
  size_t pressed = 0;
  for (size_t i = 0; i < ways.size(); ++i) {
    auto way = ways[i];
    Hooks::sayNotOpenYet = [&] { nowhere.insert(way); };
    // What came late may still lie over the screen, or another button has changed it.
    if (!std::ranges::all_of(way, Press) && !(Return(scene, depth) && Reopen(scene, depth) && std::ranges::all_of(way, Press))) continue;
    ++pressed;
    bool hasOpened = way.size() == 1 && Settle() && App::PlayUntil([&] { return Depth() > depth; }, 0.8);
    if (hasOpened && SceneManager::Instance().IsCurrentScene(scene)) {
      App::Play(0.6);                             // it glides in
      for (auto& [path, button] : Buttons())
        if (!first.contains(path)) ways.push_back({way[0], path});
        else if (path.starts_with(GetParam() + "/")) through.insert({way[0], path});
    }
    if (Return(scene, depth)) continue;
    noWayBack.insert(way);
    ASSERT_TRUE(Reopen(scene, depth)) << testing::PrintToString(way);
  }
  EXPECT_GE(pressed * 3, ways.size() * 2);       // some are gone once others have been pressed
  EXPECT_EQ(nowhere, std::set<Way>());
  EXPECT_EQ(noWayBack, std::set<Way>());
  through.erase({"Home/Panels/UpperMenu/Row/Hide/Face", "Home/Idol/Touch"});    // hides the menus, not the idol
  EXPECT_EQ(through, std::set<Way>());
}
INSTANTIATE_TEST_SUITE_P(
  , Doors, testing::ValuesIn(Doors::ScenesExceptIn({"src/events/", "src/battle/"})), [](auto& test) { return test.param; });
