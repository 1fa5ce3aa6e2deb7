#pragma once
// For whoever works on the stage: a song is played at once, without a player, a server or a screen before it.
#include <cstdint>

namespace DirectLive {
// The highest difficulty that the song has when it has none of that number. False when there is no such song.
bool Start(int32_t musicId, int32_t difficulty);
}
