#pragma once
#include "GameServer.h"
#include "device/options/Option.h"

namespace Server {

// As the client last sent them; what a new player has not chosen yet is as the game has it.
Option SettingsOf(Call& call);

// What runs over her screen when she comes home: greetings, calls for help, free draws, as far as her settings want to hear of them.
std::vector<Orrery::Network::TickerInfo> PushesFor(Call& call);

}
