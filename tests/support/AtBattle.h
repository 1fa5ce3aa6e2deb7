#pragma once
// A screen from which a battle against cards is fought.
//
//   struct RaidBattleTest : AtBattle {};
#include "AtScreen.h"

struct AtBattle : AtScreen {
  bool WaitFor(Scene scene, double seconds = 15) {
    return App::PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, seconds);
  }
  void Touch(double wait = 0.5) {
    auto& fingers = program.GetWindow().Fingers();
    fingers.Down(1, {500, 300});
    App::Play(0.1);
    fingers.Up(1, {500, 300});
    App::Play(wait);
  }
  // To the first screen of the result, with its buttons.
  void Fight() {
    Tap("Fight");
    ASSERT_TRUE(WaitFor(Scene::Battle)) << testing::PrintToString(Walks::Texts());
    App::Play(1);
    Touch();                                    // to the outcome
    EXPECT_TRUE(Walks::Shows("タップして次へ"));
    Touch();
    ASSERT_TRUE(WaitFor(Scene::BattleResult));
    App::Play(1);
    Touch(2);
  }
};
