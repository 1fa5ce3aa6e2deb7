#pragma once
// What a draw has brought is kept on the device until the player has seen it: the game may end in the middle of the show.
#include "engine/core/Task.h"
#include "net/messages/Gacha.h"

namespace UnseenDraw {
void Keep(const NetworkModel::ResGachaLottery& reply);
void HaveSeen();
Engine::Task<> TellAsync();                     // at the next start
}
