#pragma once
// Screens where things are carried about.
#include "tests/support/AtScreen.h"
#include "engine/scene/ui/Pointer.h"

struct Hands : AtScreen {
  // A finger that takes what lies at one place to another, and stays down there.
  void Carry(std::string_view from, std::string_view to) {
    auto start = PixelOf(from);
    finger = PixelOf(to);
    auto& fingers = program.GetWindow().Fingers();
    fingers.Down(1, start);
    App::Frame(0.02);
    for (int step = 1; step <= 10; ++step) {
      fingers.Move(1, start + (finger - start) * (static_cast<float>(step) / 10));
      App::Frame(0.02);
    }
    App::Play(0.4);
  }
  void LetGo() {
    program.GetWindow().Fingers().Up(1, finger);
    App::Play(0.6);
  }

  void Hold(std::string_view what) {
    finger = PixelOf(what);
    program.GetWindow().Fingers().Down(1, finger);
    App::Play(0.8);
    LetGo();
  }

private:
  static Vec2 PixelOf(std::string_view name) {
    auto& object = Walks::Find(name);
    auto bounds = object.Bounds();
    return Pointer::ToPixel(object.ToWorld({bounds.x + bounds.width / 2, bounds.y + bounds.height / 2, 0}), &object);
  }
  Vec2 finger;
};
