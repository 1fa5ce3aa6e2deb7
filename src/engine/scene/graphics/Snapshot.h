#pragma once
#include "../../draw/Texture.h"

namespace Engine::Drawing {

// What is to be seen now, to be shown while something else already stands in its place. None where nobody has looked for a
// while: stepped runs draw only what is asked for.
RenderTextureRef Remember();

}
