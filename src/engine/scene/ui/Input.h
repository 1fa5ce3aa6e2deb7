#pragma once
// What hands and keys do in this frame, raw: seen by everybody who asks, whatever a control makes of it.
#include "../../platform/Window.h"
#include "../Object.h"

namespace Engine::Input {

std::span<const Touch> Touches();
bool PointerWentDown();          // the mouse or the first finger, in this frame
bool IsPointerHeld();
Vec2 PointerPixel();
bool KeyWentDown(Key key);
bool IsKeyHeld(Key key);
const std::vector<KeyEvent>& Keys();
std::string_view Typed();        // text entered in this frame
std::string_view Composing();
void SetMultiTouch(bool several);      // false: while a finger is down, others are not there
Vec2 ScreenPixels();             // the size that touches are measured in

// By the app, once a frame: takes the input over and sends the touches to their objects.
void Feed(const FrameInput& input, Vec2 screenPixels);
void Dispatch();

}
