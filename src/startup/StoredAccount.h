#pragma once
// The account on this device, and the one that signs requests.
#include "engine/core/Task.h"
#include <string>

namespace StoredAccount {

struct NewAccount {
  int64_t userId;
  std::string encUUID, iv;
};

// Signs as the stored account again; as nobody when there is none.
void SignAgain();
// A new one at the server, which signs from then on. None: nothing on this device has changed.
Engine::Task<std::optional<NewAccount>> SetUpAsync();
// Everything of the former account goes and this one is stored, at one blow: a device never stands without an account.
void Replace(int64_t userId, const std::string& encUUID, const std::string& iv);
// For development: signs as the stored account, or as a new one that has no tutorial before it.
Engine::Task<bool> MakeIfNoneAsync();

}
