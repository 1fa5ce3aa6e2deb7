#pragma once
// Sings the kana written under the notes: a buzzing source, breath and a mouth of four resonances that moves from
// sound to sound. "voices 3" makes a small group of it.
#include "Score.h"
#include "Sound.h"

namespace World {

Sound Sing(const Song& song, const Track& track);

}
