#pragma once
// What keeps the game from reading or writing its own files, told to the player in a sentence.
#include "engine/core/Task.h"

namespace DiskUseCase {

// These two ask until it works, or the player ends the game.
Engine::Task<> ReadSettingsAsync();             // or begins anew
Engine::Task<> PrepareFoldersAsync();
// Says it once, as soon as nobody is in the middle of something: the game goes on.
void TellWhatIsNotSaved();

}
