#pragma once
#include "engine/core/Task.h"

// A live or a battle that was cut off when the game ended may go on: the player is asked once.
namespace ResumeLiveStageUseCase {
Engine::Task<> ResumeIfSuspendedAsync();
}
