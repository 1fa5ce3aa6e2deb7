#pragma once
// Pages in a whole browser: the program "pomoro-browser" beside the game's own, which puts its window over the area.
#include "PageView.h"

namespace BrowserView {
// None where there is no such program, or where windows cannot be placed.
std::unique_ptr<PageView> Create(Engine::Object& area, PageEvents events);
}
