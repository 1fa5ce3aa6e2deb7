#pragma once
#include "engine/Program.h"
#include "engine/Walk.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"
#include "ui/popups/PopupCreator.h"
#include <gtest/gtest.h>

// The game without display, tapped by the names of its buttons.
class Popups : public testing::Test {
protected:
  ~Popups() override {
    AnyHook::ResetAll();
    Layouts::Forget();
  }
  void Tap(std::string_view name) { Walks::Tap(program, name); }
  void PressBack() {
    program.GetWindow().Press(Key::Escape);
    App::Frame(0.03);
    App::Frame(0.03);
  }
  // To be looked at: where POPUP_SHOTS names a folder.
  void Shot(const std::string& name) {
    if (auto folder = std::getenv("POPUP_SHOTS")) program.Shot(std::string(folder) + "/" + name + ".png");
  }
  Program program{{.headless = true, .layouts = {"src", "tests/popups"}}};
};
