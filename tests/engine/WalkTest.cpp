// What a walk through the game takes for seen and touched.
#include "engine/Walk.h"
#include "engine/files/Files.h"
#include "engine/scene/Layout.h"
#include "engine/sound/SoundDevice.h"
#include <gtest/gtest.h>

using namespace Engine;

// The window is 200 by 100 with a mask, so it shows y from -50 to 50 around its middle.
// ScrolledAway reaches from -110 to -70 and is cut off entirely. Number lies within Seen, and as
// its text takes no raycast, a tap there would meet Seen.
TEST(Walk, TouchesOnlyWhatAPlayerCould) {
  Program program({.headless = true});
  Layouts::CreateFromText(R"(<scene name="List" anchor="stretch"><Canvas/>
    <object name="Window" size="200,100"><Panel/><RectMask/>
      <object name="Seen" size="100,40"><Panel/><Button/></object>
      <object name="ScrolledAway" position="0,-90" size="100,40"><Panel/><Button/></object>
      <object name="Number" position="20,10" size="20,10"><Text text="×3" raycastTarget="false"/></object>
    </object>
  </scene>)");
  App::Frame(0.1);
  auto whyNot = [&](std::string_view name) -> std::string {
    try {
      Walks::Tap(program, name);
      return {};
    } catch (const std::runtime_error& error) { return error.what(); }
  };
  struct {
    const char *name, *problem;
  } cases[]{{"Seen", ""}, {"ScrolledAway", "ScrolledAway is not on the screen"}, {"\"×3\"", "Window/Seen is above it"},
    {"×3", "tapped by its text as \"×3\""}, {"Unseen", "to tap: Seen\n"}};
  for (auto& [name, problem] : cases) {
    auto said = whyNot(name);
    // Every string contains the empty one, so an empty problem is checked by itself: there the tap
    // has to succeed.
    EXPECT_TRUE(*problem ? said.contains(problem) : said.empty()) << name << ": " << said;
  }
}

TEST(Walk, GoesOnWhereItRestartedTheGame) {
  struct Restarted {
    int next;
  };
  auto file = testing::TempDir() + "restarts.walk";
  Files::Write(file, "each WORD A B\n  each PART 1 2\n    restart\n    expect WORDPART\n  end\nend\nexpect \"last\"\n");
  // The program that starts again shows something else.
  int result = -1, next = 1;
  // Five programs for four restarts: the loops in the file ask for A1, A2, B1 and B2, each after a
  // restart, and the last program must also show what follows the loops. The variable next carries
  // the place to go on from into the following program.
  for (auto texts : {"", "A1", "A2", "B1", "B2 last"}) {
    Program program({.headless = true});
    std::istringstream words(texts);
    auto screen = Layouts::CreateFromText(R"(<scene name="Words" anchor="stretch"><Canvas/></scene>)");
    for (std::string word; words >> word;)
      Layouts::CreateFromText("<template name=\"W\" size=\"90,40\"><Text text=\"" + word + "\"/></template>", screen);
    App::Frame(0.1);
    try {
      // A restart leaves Walk by the exception, so result stays at -1 until a walk runs to its
      // end.
      result = Walk(program, file, {.restart = [](int from) { throw Restarted{from}; }}, next);
    } catch (const Restarted& restarted) { next = restarted.next; }
  }
  EXPECT_EQ(result, 0);
}

TEST(Walk, WaitsForTheSceneItself) {
  auto folder = testing::TempDir() + "walkScenes";
  Files::MakeDirectory(folder);
  Files::Write(folder + "/Shop.xml", R"(<scene name="Shop" anchor="stretch"><Canvas/></scene>)");
  Files::Write(folder + "/shop.walk", "wait Shop 1\n");
  Program program({.headless = true, .layouts = {folder}});
  // What belongs to no scene, and a button that leads to the one meant.
  Layouts::CreateFromText(R"(<scene name="Street" anchor="stretch"><Canvas/><object name="Shop" size="90,40"><Panel/></object></scene>)");
  App::Frame(0.1);
  // An object named Shop is on the screen, but it is no scene, so waiting for it fails.
  EXPECT_EQ(Walk(program, folder + "/shop.walk", {}), 1);
  Scenes::Load("Shop");
  EXPECT_EQ(Walk(program, folder + "/shop.walk", {}), 0);
}

static Task<> PlayMissingCue() {
  // Puts the call off into a frame that the walk itself runs.
  co_await NextFrame();
  SoundPlayer().Play("a cue of no sheet");
}

TEST(Walk, EndsWhenSomethingIsMissing) {
  auto file = testing::TempDir() + "silent.walk";
  Files::Write(file, "play 1\n");
  Program program({.headless = true});
  EXPECT_EQ(Walk(program, file, {}), 0);
  Forget(PlayMissingCue());
  EXPECT_EQ(Walk(program, file, {}), 1);
}
