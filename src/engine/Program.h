#pragma once
// Brings the app up: window or none, sound, touches, drawing. The same program runs live in a window and stepped without
// display or sound device.
//
//   Program program({.title = "ポモロ"});
//   Scenes::Load("Title");
//   return App::Run();
#include "App.h"
#include "platform/Window.h"
#include "sound/SoundRecorder.h"

namespace Engine {

struct ProgramOptions {
  std::string title;
  int width = 1136, height = 640;          // of the window, in pixels
  Vec2 design{1136, 640};                  // the smallest screen that layouts are made for, in units
  bool headless = false;                   // stepped, nothing shown or heard
  std::string soundFile;                   // headless: what would be heard, as a wave file
  uint64_t seed = 0;
  int64_t startUtcMilliseconds = 0;
  std::vector<std::string> layouts;        // folders with layout files
};

class Program {
public:
  explicit Program(const ProgramOptions& options);
  ~Program();
  Program(const Program&) = delete;
  static Program* Current();               // none when an app runs by itself, as in tests
  Window& GetWindow() { return window; }

  // The present frame as a PNG file.
  void Shot(const std::string& file);

private:
  void ReadInput();
  void Draw();
  void FitScreen();
  ProgramOptions options;
  Window window;
  SoundDevice sound;
  std::optional<SoundRecorder> recorder;
  std::vector<Subscription> steps;
};

}
