// What a walk through the game takes for seen and touched.
#include "engine/Walk.h"
#include "engine/scene/Layout.h"
#include <gtest/gtest.h>

using namespace Engine;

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
    EXPECT_TRUE(*problem ? said.contains(problem) : said.empty()) << name << ": " << said;
  }
}
