#pragma once
#include "GameServer.h"

namespace Server {

// What the player has now and has not looked at yet.
bool HasNewHonors(Call& call);
bool HasNewLegends(Call& call);
bool HasNews(Call& call);                       // on the news page
// The way to the battles is open.
bool HasBattleStage(Call& call);

}
