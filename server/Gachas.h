#pragma once
// What others need to know of the gachas.
#include "GameServer.h"

namespace Server {
int32_t FreeDraws(Call& call);                  // that cost nothing and are left today
}
