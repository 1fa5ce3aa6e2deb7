#pragma once
// The small jointed idols of the stage: each has a skeleton with her heads and hair, and dresses that fit any of them.
#include "world/art/Album.h"

namespace World::Stage {

// skeleton_II: bones, hair and a head for each mood.
Art::Painting MakePuppet(const Idol& idol);
// skeleton_att_DDDD_SS: everything from the neck down, on the same bones. The name is that of its files.
Art::Painting MakeDress(const std::string& name, const Art::Look& wearer, int dress);

}
