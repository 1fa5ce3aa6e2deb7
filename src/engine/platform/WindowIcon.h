#pragma once
// The picture by which the desktop knows the program's window.
#include "../draw/Picture.h"

namespace Engine {
void SetWindowIcon(const Picture& picture);      // nothing happens without a window
}
