/*
 * Builds small layouts from text and drives them with made-up touches, without the rest of the
 * game. The program is stepped, so time passes only in the frames that a test or a helper asks
 * for. Sounds are not played but written down in heard, in order, each cue followed by a space.
 */
#pragma once
// Pieces of a screen that a test writes down itself, in a program that is stepped.
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include "engine/scene/ui/Input.h"
#include "engine/scene/ui/Pointer.h"
#include "foundation/Hooks.h"
#include <gtest/gtest.h>

struct AtLayout : testing::Test {
  AtLayout() {
    App::Start({.stepped = true});
    for (auto folder : {"src/ui", "src/foundation"}) Layouts::AddFolder(folder);
    Hooks::playSE = [this](std::string_view cue) { heard += std::string(cue) + " "; };
  }
  ~AtLayout() override {
    // The sound hook points to this fixture and must not outlive it.
    AnyHook::ResetAll();
    App::End();
    Layouts::Forget();
  }
  template<class T = Object> static T* Make(std::string_view xml) {
    auto object = Layouts::CreateFromText("<template name=\"T\" anchor=\"stretch\"><Canvas/>" + std::string(xml) + "</template>");
    // One frame lets the new objects take their places before anything is looked up or clicked.
    App::Frame(0.01);
    if constexpr (std::is_same_v<T, Object>) return object;
    else return object->GetBelow<T>(InactiveToo);
  }
  static void Click(Vec2 at) {
    Pointer::Down(0, at);
    Pointer::Up(0, at);
  }
  static void Click(Object& object) { Click(Pointer::ToPixel(object.ToWorld(Vec3(object.Bounds().Center())), &object)); }
  // Beside everything.
  static void Tap() {
    FrameInput input;
    std::vector<Touch> touches{{.finger = 0, .phase = TouchPhase::Began, .position = {10, 10}}};
    input.touches = touches;
    Input::Feed(input, {1136, 640});
    App::Frame(1 / 30.0);
    // The empty input lifts the finger again, so the next frame does not see another touch begin.
    Input::Feed({}, {1136, 640});
  }
  std::string heard;
};
