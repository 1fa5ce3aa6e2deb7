/*
 * Opens an SDL window with an OpenGL ES 3 context, gathers input frame by frame and converts
 * between the window and the game's screen. One State is shared by it all: events and calls such
 * as Press write into its next input, and Poll swaps that with the frame it hands out.
 * State::Picture places the picture in the window, and mouse positions and the typing field are
 * both converted through it. NeedContext and SetWindowIcon go by the current OpenGL context
 * instead of a Window.
 */
#include "Window.h"
#include "WindowIcon.h"
#include "../core/Log.h"
#include <SDL2/SDL.h>
#include <map>
#include <stdexcept>

namespace Engine {

static constexpr int64_t mouse = -1;            // among the devices of touches

struct Window::State {
  WindowOptions options;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  int width = 0, height = 0;
  Touches touches;
  // next collects what happens between two calls of Poll, frame is what the last Poll gave out;
  // with two of them, Press or Quit can be called while a frame is still being read.
  FrameInput next, frame;
  bool isElsewhere = false;
  std::string clipboard;

  Area Picture() const;
  Vec2 ToScreen(float x, float y) const;   // from window units, 0 at the top
  void Take(const SDL_Event& event);
  void Leave();
};

// The window and the hidden context of NeedContext ask for the same device. SDL wants this after
// video has started and before the window is created, as it decides the window's pixel format.
static void AskForDevice() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
}

// Three fifths of a desktop on which the window would otherwise be a stamp.
static float FirstScale(const WindowOptions& options) {
  SDL_Rect room{};
  if (SDL_GetDisplayUsableBounds(0, &room) != 0) return 1;
  // With 1136 x 640 on a usable 3840 x 2160, fits is 3.375 and the scale about 2.03; on 1280 x 720
  // fits is 1.125, and three fifths of that are raised to 1.
  float fits = std::min(
    static_cast<float>(room.w) / static_cast<float>(options.width), static_cast<float>(room.h) / static_cast<float>(options.height));
  return std::max(0.6f * fits, 1.f);
}

Window::Window(const WindowOptions& options) : state(std::make_unique<State>()) {
  // Only the copy is changed below; options itself still gives the window its size. Asked for 640
  // x 1136, the window is high and the picture in it 640 x 360.
  state->options = options;
  // The game lies across, as on a phone; above and below it a high window stays dark.
  if (options.height > options.width) state->options.height = options.width * 9 / 16;
  state->width = state->options.width;
  state->height = state->options.height;
  if (options.headless) return;
  auto open = [&]() -> std::string {
    // Otherwise SDL also reports a finger as a mouse, and one tap would arrive as two touches,
    // under the finger's id and under mouse.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    // Left alone, SDL falls back to drivers that show nothing. Without a desktop only the bare screen is left to try.
    bool chosen = SDL_getenv("SDL_VIDEODRIVER"), desktop = SDL_getenv("DISPLAY") || SDL_getenv("WAYLAND_DISPLAY");
    if (!chosen) SDL_SetHint(SDL_HINT_VIDEODRIVER, desktop ? "x11,wayland" : "KMSDRM");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO | SDL_INIT_EVENTS) != 0) return "No display was found";
    AskForDevice();
    float scale = FirstScale(options);
    state->window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
      static_cast<int>(static_cast<float>(options.width) * scale), static_cast<int>(static_cast<float>(options.height) * scale),
      SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (state->window) state->context = SDL_GL_CreateContext(state->window);
    if (!state->context) return std::string("The display cannot show OpenGL ES 3 pictures (") + SDL_GetError() + ")";
    SDL_GL_SetSwapInterval(options.waitForScreen ? 1 : 0);
    // SDL may begin with text input switched on, but typed text should come only between
    // StartTyping and StopTyping.
    SDL_StopTextInput();
    return {};
  };
  if (auto problem = open(); !problem.empty()) {
    if (state->window) SDL_DestroyWindow(state->window);
    // The destructor and the other methods take a null window as headless.
    state->window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    if (!options.allowHeadless) throw NoDisplay(problem + ".");
    LogWarning("{}: running without a window.", problem);
  }
}

Window::~Window() {
  if (!state->window) return;
  SDL_GL_DeleteContext(state->context);
  SDL_DestroyWindow(state->window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO | SDL_INIT_EVENTS);
}

bool Window::Headless() const { return !state->window; }
int Window::Width() const { return state->width; }
int Window::Height() const { return state->height; }
Touches& Window::Fingers() { return state->touches; }

// The shape in options stays, so Picture fills the same part of the window, while RenderScale and
// ToScreen follow the new size.
void Window::SetSize(int width, int height) {
  state->width = width;
  state->height = height;
}

float Window::RenderScale() const { return std::min(static_cast<float>(state->height) / static_cast<float>(state->options.height), 1.f); }

float Window::Density() const {
  float dots = 0;
  if (state->window && SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(state->window), 0), &dots, nullptr, nullptr) == 0 && dots > 0)
    return dots;
  return 160;
}

Window::Area Window::Picture() const { return state->Picture(); }
std::optional<Window::Corner> Window::PlaceOnDesktop() const {
  auto driver = SDL_GetCurrentVideoDriver();
  if (!state->window || !driver || std::string_view(driver) != "x11") return std::nullopt;
  Corner corner;
  SDL_GetWindowPosition(state->window, &corner.x, &corner.y);
  return corner;
}

Window::Area Window::State::Picture() const {
  if (!window) return {0, 0, width, height, width, height};
  Area area{};
  SDL_GL_GetDrawableSize(window, &area.windowWidth, &area.windowHeight);
  // The shape is the first one's: another render size shows in the same place.
  float scale = std::min(float(area.windowWidth) / options.width, float(area.windowHeight) / options.height);
  // A drawable of 2000 x 1000 for 1136 x 640 gives a scale of 1.5625, a picture of 1775 x 1000 and
  // 112 dark pixels on the left. Neither side falls below 1, since ToScreen divides by both.
  area.width = std::max(static_cast<int>(std::lround(options.width * scale)), 1);
  area.height = std::max(static_cast<int>(std::lround(options.height * scale)), 1);
  area.x = (area.windowWidth - area.width) / 2;
  area.y = (area.windowHeight - area.height) / 2;
  return area;
}

// Goes from window units to device pixels, takes off the border, turns y so that it grows upwards
// and ends in the render size. In a 2000 x 1000 window with as many pixels, a mouse at 1000, 250
// comes to about 568, 480 of 1136 x 640. Points on the dark border are not cut off: they lie
// outside the screen's range.
Vec2 Window::State::ToScreen(float x, float y) const {
  auto area = Picture();
  int unitsWide = 1, unitsHigh = 1;
  SDL_GetWindowSize(window, &unitsWide, &unitsHigh);
  float px = x * area.windowWidth / std::max(unitsWide, 1) - area.x;
  float py = area.windowHeight - y * area.windowHeight / std::max(unitsHigh, 1) - area.y;
  return {px * width / area.width, py * height / area.height};
}

static Key ToKey(SDL_Keycode code) {
  static const std::map<SDL_Keycode, Key> special = {{SDLK_ESCAPE, Key::Escape}, {SDLK_AC_BACK, Key::Escape}, {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter}, {SDLK_TAB, Key::Tab}, {SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete}, {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right}, {SDLK_UP, Key::Up}, {SDLK_DOWN, Key::Down}, {SDLK_HOME, Key::Home}, {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp}, {SDLK_PAGEDOWN, Key::PageDown}, {SDLK_LSHIFT, Key::Shift}, {SDLK_RSHIFT, Key::Shift},
    {SDLK_LCTRL, Key::Control}, {SDLK_RCTRL, Key::Control}, {SDLK_LALT, Key::Alt}};
  if (auto found = special.find(code); found != special.end()) return found->second;
  if (code >= SDLK_F1 && code <= SDLK_F12) return static_cast<Key>(static_cast<int>(Key::F1) + (code - SDLK_F1));
  // A printable SDL code is the character itself and also its number in Key, so a semicolon passes
  // through though Key has no name for it. Lower numbers belong to named keys such as Escape.
  if (code >= 32 && code < 127) return static_cast<Key>(code);
  return Key::None;
}

// Goes by where the key sits: the one marked A on a French keyboard is Q here, while ToKey calls
// it A.
static Key PlaceOf(SDL_Scancode code) {
  if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z) return static_cast<Key>(static_cast<int>(Key::A) + (code - SDL_SCANCODE_A));
  return code == SDL_SCANCODE_SPACE ? Key::Space : Key::None;
}

// The other window keeps it to itself when the button is let go.
void Window::State::Leave() {
  touches.Cancel(mouse);
  // left is seen in one frame, while isElsewhere lasts until focus, a new touch or a key shows
  // that the player is back.
  next.left = isElsewhere = true;
}

// Poll calls this only while there is a window, which ToScreen relies on. An event 40 ms old has
// an age of 0.04; after a long stall the age stays at 0.1 seconds.
void Window::State::Take(const SDL_Event& event) {
  auto finger = [&](const SDL_TouchFingerEvent& touch) {
    int unitsWide = 1, unitsHigh = 1;
    SDL_GetWindowSize(window, &unitsWide, &unitsHigh);
    // SDL gives fingers as fractions of the window; turned into window units they can go the same
    // way as the mouse.
    return ToScreen(touch.x * unitsWide, touch.y * unitsHigh);
  };
  // Where the system tells it: how long ago that was.
  float age = std::min(static_cast<float>(SDL_GetTicks() - event.common.timestamp) / 1000, 0.1f);
  switch (event.type) {
    case SDL_QUIT: next.quit = true; break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) next.minimized = true;
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) next.restored = true;
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Leave();
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) isElsewhere = false;
      break;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button == SDL_BUTTON_LEFT) touches.Down(mouse, ToScreen(event.button.x, event.button.y), age);
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT) touches.Up(mouse, ToScreen(event.button.x, event.button.y), age);
      break;
    case SDL_MOUSEMOTION:
      next.pointer = ToScreen(event.motion.x, event.motion.y);
      touches.Move(mouse, next.pointer);
      break;
    case SDL_MOUSEWHEEL: next.wheel += {event.wheel.preciseX, event.wheel.preciseY}; break;
    case SDL_FINGERDOWN: touches.Down(event.tfinger.fingerId, finger(event.tfinger), age); break;
    case SDL_FINGERMOTION: touches.Move(event.tfinger.fingerId, finger(event.tfinger)); break;
    case SDL_FINGERUP: touches.Up(event.tfinger.fingerId, finger(event.tfinger), age); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      auto& key = event.key;
      auto meant = ToKey(key.keysym.sym), place = PlaceOf(key.keysym.scancode);
      // Where letters are not Latin ones, Ctrl+C is still where it always was.
      next.keys.push_back({meant == Key::None ? place : meant, key.type == SDL_KEYDOWN, key.repeat != 0, (key.keysym.mod & KMOD_SHIFT) != 0,
        (key.keysym.mod & KMOD_CTRL) != 0, place});
      break;
    }
    case SDL_TEXTINPUT:
      next.typed += event.text.text;
      next.composing.clear();
      break;
    case SDL_TEXTEDITING:
      next.composing = event.edit.text;
      next.composingCursor = event.edit.start;
      break;
    default: break;
  }
}

// The reference stays good, but the next call fills it anew, so whoever needs a frame for longer
// must copy it.
const FrameInput& Window::Poll(float deltaTime) {
  if (state->window) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) state->Take(event);
  }
  auto& next = state->next;
  // From here on next holds the previous frame's contents, which is why lasting values are copied
  // back and the rest is emptied below.
  std::swap(state->frame, next);
  auto& frame = state->frame;
  frame.touches = state->touches.NextFrame(deltaTime);
  bool isTouched = std::ranges::find(frame.touches, TouchPhase::Began, &Touch::phase) != frame.touches.end();
  if (isTouched || !frame.keys.empty()) state->isElsewhere = false;         // some desktops don't tell
  // What lasts goes on, the rest begins anew.
  next.pointer = frame.pointer;
  // The input method sends an event only when its text changes, so unfinished text must be carried
  // along.
  next.composing = frame.composing;
  next.composingCursor = frame.composingCursor;
  next.keys.clear();
  next.typed.clear();
  next.wheel = {};
  next.quit = next.minimized = next.restored = next.left = false;
  return frame;
}

void Window::Press(Key key) {
  state->next.keys.push_back({.key = key, .down = true, .place = key});
  state->next.keys.push_back({.key = key, .down = false, .place = key});
}
void Window::Type(std::string_view text) { state->next.typed += text; }
void Window::Leave() { state->Leave(); }
bool Window::IsPlayerElsewhere() const { return state->isElsewhere; }
void Window::Quit() { state->next.quit = true; }

void Window::Show() {
  if (state->window) SDL_GL_SwapWindow(state->window);
}

void Window::StartTyping(Rect field) {
  if (!state->window) return;
  // The way of ToScreen backwards: with a picture of 1775 x 1000 that fills the window's height
  // and a render size of 1136 x 640, a field whose top is at 320 starts 500 below the upper edge.
  auto area = state->Picture();
  float scaleX = float(area.width) / state->width, scaleY = float(area.height) / state->height;
  SDL_Rect place{static_cast<int>(area.x + field.x * scaleX), static_cast<int>(area.windowHeight - area.y - field.Top() * scaleY),
    static_cast<int>(field.width * scaleX), static_cast<int>(field.height * scaleY)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}
void Window::StopTyping() {
  // Poll would otherwise carry the unfinished text on from frame to frame.
  state->next.composing.clear();
  if (state->window) SDL_StopTextInput();
}

std::string Window::Clipboard() const {
  if (!state->window) return state->clipboard;
  char* text = SDL_GetClipboardText();
  std::string copy = text ? text : "";
  SDL_free(text);
  return copy;
}
void Window::SetClipboard(const std::string& text) {
  state->clipboard = text;
  if (state->window) SDL_SetClipboardText(text.c_str());
}

void Window::KeepAwake(bool awake) {
  if (!state->window) return;
  if (awake) SDL_DisableScreenSaver();
  else SDL_EnableScreenSaver();
}

bool Window::OpenAddress(const std::string& address) {
  // Nothing but web pages: other schemes could start programs. No shell takes part.
  if (!address.starts_with("https://") && !address.starts_with("http://")) return false;
  return state->window && SDL_OpenURL(address.c_str()) == 0;
}

void Window::ShowProblem(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

void SetWindowIcon(const Picture& picture) {
  auto window = SDL_GL_GetCurrentWindow();
  auto icon = window ? SDL_CreateRGBSurfaceWithFormat(0, picture.width, picture.height, 32, SDL_PIXELFORMAT_RGBA32) : nullptr;
  if (!icon) return;
  // SDL's first row is the top one, the picture's last: at a height of 32, row 0 takes row 31.
  // Rows go one by one because the surface's pitch may be longer than its pixels.
  for (int y = 0; y < picture.height; ++y)
    std::copy_n(picture.At(0, picture.height - 1 - y), picture.width * 4, static_cast<uint8_t*>(icon->pixels) + y * icon->pitch);
  SDL_SetWindowIcon(window, icon);
  SDL_FreeSurface(icon);
}

void Window::NeedContext() {
  if (SDL_GL_GetCurrentContext()) return;
  // Kept until the process ends: textures live in it.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  bool started = SDL_WasInit(SDL_INIT_VIDEO) || SDL_VideoInit("offscreen") == 0;
  AskForDevice();
  auto* window = started ? SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN) : nullptr;
  // The new context becomes current, so the next call returns at once.
  if (!window || !SDL_GL_CreateContext(window))
    throw std::runtime_error(std::string("No pictures can be drawn here: OpenGL ES 3 is missing (") + SDL_GetError() + ").");
}

}
