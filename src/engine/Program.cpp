/*
 * Ties a window, sound and touches to the steps of the app's frame. The constructor starts the app
 * before it subscribes reading, delivery and, with a window, drawing. From then on the frames
 * drive these, and Shot draws a picture on request even without a display.
 */
#include "Program.h"
#include "core/Log.h"
#include "files/Files.h"
#include "scene/Layout.h"
#include "scene/graphics/Canvas.h"
#include "scene/text/TextField.h"
#include "scene/ui/Input.h"

namespace Engine {

static Program* current = nullptr;
Program* Program::Current() { return current; }

Program::Program(const ProgramOptions& options)
  : options(options),
    window({.title = options.title, .width = options.width, .height = options.height, .headless = options.headless}),
    sound(!options.headless         ? SoundOutput::Speakers
        : options.soundFile.empty() ? SoundOutput::Silent
                                    : SoundOutput::Loopback) {
  // Only a headless run with a sound file gets a recorder, the same case in which the sound was
  // opened as Loopback above.
  if (options.headless && !options.soundFile.empty()) recorder.emplace(sound, options.soundFile);
  App::Start({.stepped = options.headless, .startUtcMilliseconds = options.startUtcMilliseconds, .seed = options.seed});
  for (auto& folder : options.layouts) Layouts::AddFolder(folder);
  TypeThrough(window);
  FitScreen();
  Input::Feed({}, {static_cast<float>(window.Width()), static_cast<float>(window.Height())});
  current = this;
  steps.push_back(App::At(FrameStep::Input, [this] { ReadInput(); }));
  steps.push_back(App::At(FrameStep::Deliver, [] { Input::Dispatch(); }));
  if (!window.Headless()) steps.push_back(App::At(FrameStep::Draw, [this] { Draw(); }));
}

Program::~Program() {
  // After this body the members go in reverse order of declaration: the steps first, so none of
  // them outlives the window and the sound it uses.
  App::End();
  Layouts::Forget();
  current = nullptr;
}

// The design fits whole; the longer side of another shape shows more.
void Program::FitScreen() {
  float width = static_cast<float>(window.Width()), height = static_cast<float>(window.Height());
  // The smaller ratio wins: a window of 2272 x 1600 pixels and a design of 1136 x 640 give min(2,
  // 2.5) = 2, so the screen is 1136 x 800 units.
  float scale = std::min(width / options.design.x, height / options.design.y);
  ObjectWorld::SetScreenSize({width / scale, height / scale});
}

void Program::ReadInput() {
  sound.Update(Time::UnscaledDelta());
  auto& input = window.Poll(Time::UnscaledDelta());
  Input::Feed(input, {static_cast<float>(window.Width()), static_cast<float>(window.Height())});
  if (input.minimized || input.restored) {
    App::SetPaused(input.minimized);
    sound.SetSuspended(input.minimized);
  }
  if (input.left) ObjectWorld::Leave();
  if (input.quit) {
    App::SetPaused(true);                       // whoever comes back finds things as they were
    App::Quit();
  }
}

void Program::Draw() {
  if (!App::IsPaused()) Drawing::Show(window);
}

void Program::Shot(const std::string& file) {
  auto picture = Drawing::Capture(window.Width(), window.Height());
  Files::Write(file, EncodePng(picture));
}

}
