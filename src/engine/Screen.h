#pragma once
// The window's place in the frame: touches and keys come in at the first step, the picture goes out at the last. Without
// a window the same program runs on, and a picture is drawn when somebody asks for one.
#include "draw/Picture.h"
#include "platform/Window.h"

namespace Engine::Screen {

// Throws std::runtime_error with one sentence for the player when there is no display.
void Open(const WindowOptions& options);
void Close();
bool IsOpen();
Window& Get();

// The present frame at the size of the game's screen, or larger by a factor. Complete once the frame's late update is over.
Picture Capture(float scale = 1);

}
