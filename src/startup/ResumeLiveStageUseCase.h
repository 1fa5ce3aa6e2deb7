#pragma once
#include "engine/core/Task.h"

// A live or a battle that was cut off when the game ended may go on: the player is asked once. A draw that she hasn't seen is told.
namespace ResumeLiveStageUseCase {
// The game ended while a live was being paid, or its result sent, and nobody knows how far that got. One that never came on
// is given back, one that was over is counted. Before the player's state is fetched.
Engine::Task<> SettleUnheardAsync();
Engine::Task<> ResumeIfSuspendedAsync();
}
