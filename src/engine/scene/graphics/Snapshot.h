#pragma once
#include "../../draw/Texture.h"
#include "../Object.h"

namespace Engine::Drawing {

// What is to be seen now on the canvases' part of the screen, to be shown while something else already stands in its place; without
// the objects named, whose place is not part of it. None where nobody has looked for a while: stepped runs draw only what is asked for.
RenderTextureRef Remember(std::vector<Ref<Object>> without = {});

}
