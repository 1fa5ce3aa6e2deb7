#pragma once
// Things that are held up in stories.
#include "People.h"

namespace World::Art {

enum class Keepsake { Postcard, Unfinished, Returned, Photo };

Canvas PaintKeepsake(const Cast& cast, Keepsake keepsake);

}
