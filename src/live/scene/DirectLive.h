#pragma once
// For whoever works on the stage: a song is played at once, without a player, a server or a screen before it.
#include "engine/core/Task.h"
#include "live/stage/LiveTypes.h"

namespace DirectLive {
// The highest difficulty that the song has when it has none of that number. False when there is no such song.
bool Start(int32_t musicId, int32_t difficulty);
// The same in a room of the server's, with the others (CoopLive) or against them (Vslive): needs an account that signs. False
// when the server has let nobody in.
Engine::Task<bool> StartInRoomAsync(LiveSituation situation, int32_t musicId, int32_t difficulty);
}
