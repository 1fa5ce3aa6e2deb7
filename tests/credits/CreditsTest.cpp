// The roll goes on by itself to the last name, stops under a finger and goes on from there.
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "credits/CreditScene.h"
#include "engine/Walk.h"
#include "engine/scene/ui/Pointer.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include <gtest/gtest.h>

struct CreditsTest : testing::Test, CardTables, Pictures {};

TEST_F(CreditsTest, RollToTheEndAndWaitForAFinger) {
  std::string names;
  for (int i = 1; i <= 40; ++i) names += "人" + std::to_string(i) + "\n";
  // Written before the scene is loaded, because the roll takes its text from there.
  Files::Write(OvoSystem::Resource::LocalPath::Instance().ResourceDir() + "credit.txt", names);
  SceneManager::Instance().LoadScene(Scene::Credit);
  ASSERT_TRUE(
    App::PlayUntil([] { return SceneManager::Instance().IsCurrentScene(Scene::Credit) && !InputBlocker::Instance().IsBlocking(); }, 10));
  auto& column = Walks::Find("Column");
  // The roll makes about 100 units a second, so three seconds give at most about 300, and less if
  // it starts late.
  App::Play(3);
  float rolled = column.AnchoredPosition().y;
  EXPECT_GT(rolled, 150);
  EXPECT_LT(rolled, 320);

  auto finger = Pointer::ToPixel(Vec2(Walks::Find("Window").WorldPosition().x, 0), &column);
  Pointer::Down(0, finger);
  // Gives the touch time to arrive; from here on the column must not move at all, hence the exact
  // comparison.
  App::Play(0.1);
  float held = column.AnchoredPosition().y;
  App::Play(2);
  EXPECT_EQ(column.AnchoredPosition().y, held);
  Pointer::Up(0, finger);
  App::Play(1);
  // One second at the usual speed, counted from where the finger held it: no jump to make up for
  // the pause.
  EXPECT_NEAR(column.AnchoredPosition().y, held + 100, 10);

  App::Play(60, 0.1);
  float end = column.AnchoredPosition().y;
  // By now the column has moved by the whole height of the words.
  EXPECT_GT(end, Walks::Find("Words").Size().y - 1);
  App::Play(2);
  EXPECT_EQ(column.AnchoredPosition().y, end);
}
