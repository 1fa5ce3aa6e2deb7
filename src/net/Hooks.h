#pragma once
// What the request client asks of the folders below it.
#include "Params.h"
#include "ResponseTop.h"
#include "foundation/Hook.h"
#include "messages/EventInfo.h"

namespace Hooks {

// Name, model and system of the device; the client fills in the rest.
inline Hook<Orrery::Network::CommonParameters()> describeDevice;
// What came with a reply: the current event, whose place another one may take, and what the home screen shall show next.
inline Hook<void(const NetworkModel::EventInfo& event, bool canChange)> updateEvent;
inline Hook<void(const std::vector<NetworkModel::ForcePopupInfoNetworkModel>& popups)> keepForcedPopups;

// The developers' tools look on.
inline Hook<void(const std::string& address)> watchRequest;
inline Hook<void(const std::string& reply)> watchReply;

// Once more from the start, with all that is the player's own. False: it failed, and the player has been told.
inline Hook<Engine::Task<bool>()> loginAsNewPlayer;

}
