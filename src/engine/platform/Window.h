#pragma once
// The window with its input, or a stand-in without one: headless, everything runs and nothing is shown. The picture keeps
// its shape when the window is resized; what is left over stays dark.
#include "Touches.h"
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>

namespace Engine {

// Printable keys have the code of their small letter.
ENUMERATION(Key, int32_t, None, Escape, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown, F1, F2, F3, F4,
  F5, F6, F7, F8, F9, F10, F11, F12, Shift, Control, Alt, Space = 32, D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9, A = 97, B, C, D, E, F, G,
  H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z)

struct KeyEvent {
  Key key = Key::None;
  bool down = true, repeated = false, shift = false, control = false;
  Key place = Key::None;                   // what is printed there on an American keyboard, whatever the player's layout
};

// What happened since the last frame.
struct FrameInput {
  std::span<const Touch> touches;
  std::vector<KeyEvent> keys;
  std::string typed;                       // text that was entered, between StartTyping and StopTyping
  std::string composing;                   // text that an input method has not settled yet
  int composingCursor = 0;
  Vec2 pointer, wheel;                     // the mouse, also while no button is down
  bool quit = false, minimized = false, restored = false;
  bool left = false;                       // another window has the keyboard now
};

struct WindowOptions {
  std::string title;
  int width = 1136, height = 640;          // of the game's screen in pixels; the window is larger where the desktop is very fine
  bool headless = false;
  bool allowHeadless = false;              // goes on without a window when there is no display
  bool waitForScreen = true;               // frames follow the display's rhythm
};

struct NoDisplay : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Window {
public:
  // Throws NoDisplay with one sentence for the player when there is none.
  explicit Window(const WindowOptions& options);
  ~Window();
  Window(const Window&) = delete;
  bool Headless() const;

  const FrameInput& Poll(float deltaTime);
  // Input that comes from a test or a script instead of a hand; seen by the next Poll.
  Touches& Fingers();
  void Press(Key key);
  void Type(std::string_view text);
  void Leave();
  void Quit();
  bool IsPlayerElsewhere() const;          // has left, and not come back

  // The game's screen: what touches are measured in.
  int Width() const;
  int Height() const;
  void SetSize(int width, int height);     // another render size; the window stays as it is
  float RenderScale() const;               // how much smaller than at first, 1 at most
  float Density() const;                   // dots per inch, never 0
  // The part of the window that shows the picture, in pixels of the device.
  struct Area {
    int x, y, width, height, windowWidth, windowHeight;
  };
  Area Picture() const;
  // Where the window's upper left corner is on the desktop; none where windows are not told.
  struct Corner {
    int x = 0, y = 0;
  };
  std::optional<Corner> PlaceOnDesktop() const;
  void Show();                             // the frame that was drawn

  void StartTyping(Rect field);            // where the text stands, for the list of candidates
  void StopTyping();
  std::string Clipboard() const;
  void SetClipboard(const std::string& text);
  void KeepAwake(bool awake);
  // Pages of the web only; false when it could not be opened.
  bool OpenAddress(const std::string& address);

  // In a box of its own that waits for a click; also before there is a window. Nothing happens without a display.
  static void ShowProblem(const std::string& title, const std::string& text);

  // Makes sure that the graphics device can be called: an invisible context when no window gave one.
  static void NeedContext();

private:
  struct State;
  std::unique_ptr<State> state;
};

}
