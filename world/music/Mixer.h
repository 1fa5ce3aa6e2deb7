#pragma once
// Brings the tracks of a song together: equalizer, place in the room, echo, breathing with the kick, and a master
// that makes all songs equally loud.
#include "Score.h"
#include "Sound.h"

namespace World {

Sound Mix(const Song& song);

// Brings a sound to a loudness and keeps every peak below the ceiling.
void Master(Sound& sound, float loudness, float ceiling = 0.84f);

// A hall for single sounds, too.
Sound Reverberate(const Sound& dry, float seconds, float dark = 5200);

}
