/*
 * Sends the questions of the event screens through AskAsync, which builds the request, sets
 * whether it may be retried and hands on the model alone. The event top also passes its event on
 * to the updateEvent hook.
 */
#include "EventNetworkService.h"
#include "Hooks.h"
#include "foundation/Utility.h"

namespace ovo::Network::EventNetworkService {

using Orrery::Network::ApiClient;

namespace {

// The question is taken by value: the coroutine's frame keeps it even if the caller's own is gone.
template<class T> Reply<T> AskAsync(typename T::Takes asked, bool canRetry = false) {
  auto request = ApiClient::Instance().MakeRequest<T>(asked);
  request->DoRetry = canRetry;
  co_return (co_await request->ConnectAsync()).model;
}

}

Reply<ResEventTop> ConnectEventTopAsync(int32_t eventId, bool canRetry) {
  auto top = co_await AskAsync<ResEventTop>({.eventId = eventId}, canRetry);
  // An event that ends at this very second, or has ended, is not reported, but the caller still
  // gets the reply.
  if (top && top->eventInfo && top->eventInfo->endTime > Orrery::Common::Utility::GetUnixTime())
    Hooks::updateEvent(*top->eventInfo, top->isMain);
  co_return top;
}
Reply<ResEventStatus> ConnectEventStatusAsync(int32_t eventId) { return AskAsync<ResEventStatus>({.eventId = eventId}); }

Reply<ResEventRewardGcard> ConnectEventRewardGcardAsync() { return AskAsync<ResEventRewardGcard>({}); }
Reply<ResEventRankingParadematch> ConnectEventRankingParadeMatchAsync() { return AskAsync<ResEventRankingParadematch>({}); }
Reply<ResEventRankingJackteam> ConnectEventRankingJackTeamAsync() { return AskAsync<ResEventRankingJackteam>({}); }

}
