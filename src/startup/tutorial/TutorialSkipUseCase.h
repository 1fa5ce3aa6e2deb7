#pragma once
#include "engine/core/Task.h"

// For those who left the tutorial and come back.
namespace TutorialSkipUseCase {
// False only when the server could not be told. Where the player goes then is the caller's business.
Engine::Task<bool> ConfirmTutorialSkipAsync();
}
