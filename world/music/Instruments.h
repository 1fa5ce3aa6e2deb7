#pragma once
// Turns a track into sound. "gm:N" and "kit:N" are played by fluidsynth, the others are our own synthesizers.
#include "Score.h"
#include "Sound.h"

namespace World {

Sound Play(const Song& song, const Track& track);

// One hit of the drum machine, also used by the effects.
Sound MachineHit(int drum, float velocity, float seconds);

}
