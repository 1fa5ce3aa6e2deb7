/*
 * Keeps at most one open window and hangs it into the app's frame while it lives. Open makes the
 * state and its subscriptions; from then on TakeInput brings touches and pauses in, and Draw puts
 * the picture out, through a smaller texture when window.Height() is below the height in the
 * options. Close drops it all at once.
 */
#include "Screen.h"
#include "App.h"
#include "draw/Renderer.h"
#include "scene/graphics/Canvas.h"
#include "scene/ui/Input.h"

namespace Engine::Screen {

namespace {
// The subscriptions stand after the window and so end before it is destroyed.
struct State {
  WindowOptions options;
  Window window;
  Subscription input, touches, draw;
  RenderTextureRef reduced;          // the picture when the game renders smaller than the window
  bool hidden = false;
  explicit State(const WindowOptions& options) : options(options), window(options) {}
};
std::unique_ptr<State> state;

void TakeInput() {
  auto& frame = state->window.Poll(Time::UnscaledDelta());
  Input::Feed(frame, {float(state->window.Width()), float(state->window.Height())});
  if (frame.minimized) App::SetPaused(state->hidden = true);
  if (frame.restored) App::SetPaused(state->hidden = false);
  if (frame.quit) {
    // Whoever stores something when the app rests does it now.
    App::SetPaused(true);
    App::Quit();
  }
}

void Draw() {
  if (state->hidden) return;
  auto& window = state->window;
  auto& renderer = Renderer::Get();
  auto area = window.Picture();
  renderer.ClearWindow(area.windowWidth, area.windowHeight, Color::Hex(0x16121c));
  Renderer::Target target{nullptr, area.x, area.y, area.width, area.height};
  // With 640 in the options and a window.Height() of 480, part is 0.75: an area of 1136 x 640 is
  // drawn at 852 x 480 and then shown over the full area.
  float part = static_cast<float>(window.Height()) / static_cast<float>(state->options.height);
  if (part >= 1) renderer.Draw(Drawing::Build(), target);
  else {
    int width = static_cast<int>(area.width * part), height = static_cast<int>(area.height * part);
    auto& reduced = state->reduced;
    if (!reduced || reduced->Width() != width || reduced->Height() != height) reduced = std::make_shared<RenderTexture>(width, height);
    renderer.Draw(Drawing::Build(), {reduced.get(), 0, 0, width, height});
    renderer.Show(*reduced, target);
  }
  window.Show();
}
}

void Open(const WindowOptions& options) {
  // Ends an old window before the new one is made; the assignment alone would have both alive for
  // a moment.
  Close();
  state = std::make_unique<State>(options);
  state->input = App::At(FrameStep::Input, TakeInput);
  state->touches = App::At(FrameStep::Deliver, Input::Dispatch);
  if (!state->window.Headless()) state->draw = App::At(FrameStep::Draw, Draw);
  Input::Feed({}, {float(options.width), float(options.height)});
}

void Close() { state.reset(); }
bool IsOpen() { return state != nullptr; }
// Needs an open window; there is no check for null.
Window& Get() { return state->window; }

Picture Capture(float scale) {
  Vec2 pixels = Input::ScreenPixels() * scale;
  return Drawing::Capture(static_cast<int>(pixels.x), static_cast<int>(pixels.y));
}

}
