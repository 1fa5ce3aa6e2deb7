#pragma once
// What hands and keys do in this frame, raw: seen by everybody who asks, whatever a control makes of it.
#include "../../platform/Window.h"
#include "../Object.h"

namespace Engine::Input {

std::span<const Touch> Touches();
bool PointerWentDown();          // the mouse or the first finger, in this frame
bool IsPointerHeld();
Vec2 PointerPixel();
// Keys belong to the text that is being written, and are then down for nobody else.
bool KeyWentDown(Key key);
const std::vector<KeyEvent>& Keys();   // all of them
std::string_view Typed();        // text entered in this frame
std::string_view Composing();
void SetWriting(bool writing);         // by the field; what ends the writing is still part of it
void SetMultiTouch(bool several);      // false: while a finger is down, others are not there
Vec2 ScreenPixels();             // the size that touches are measured in

// By the app, once a frame: takes the input over and sends the touches to their objects.
void Feed(const FrameInput& input, Vec2 screenPixels);
void Dispatch();

}
