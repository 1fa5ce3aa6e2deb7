#pragma once
// What event screens ask the server. Every call yields nothing when it failed: the player has been told then.
#include "ApiClient.h"
#include "messages/EventRanking.h"
#include "messages/EventTop.h"

namespace ovo::Network::EventNetworkService {

using namespace NetworkModel;
template<class T> using Reply = Task<std::optional<T>>;

Reply<ResEventTop> ConnectEventTopAsync(int32_t eventId, bool canRetry);
Reply<ResEventStatus> ConnectEventStatusAsync(int32_t eventId);

Reply<ResEventRewardGcard> ConnectEventRewardGcardAsync();
Reply<ResEventRankingParadematch> ConnectEventRankingParadeMatchAsync();
Reply<ResEventRankingJackteam> ConnectEventRankingJackTeamAsync();

}
