#pragma once
// Settings change only when the server has accepted them: what is sent then becomes the stored document and the one in force.
#include "Option.h"
#include "engine/core/Task.h"
#include <optional>

namespace SyncOptionUseCase {
// With a new name of the player, where there is one. False: nothing has changed, and the player knows why.
Engine::Task<bool> SendOptionAsync(Option option, std::optional<std::string> userName = {}, bool doRetry = false);
// At login: settings made on another device come here; where the server has none, it gets these.
Engine::Task<bool> SyncAtLoginAsync();
// These are newer than the server's: it gets them at the next login. Holds once the settings are saved.
void SendAtLogin();
}
