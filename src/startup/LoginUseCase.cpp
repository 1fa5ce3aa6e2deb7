/*
 * Carries one login from the first request to a filled Player. The login request comes first and
 * its answer decides whether card locks are sent; an interrupted live is settled before
 * ResSyncOther is fetched, Player is created from that reply, and the remaining data is synced
 * last. The first step that fails ends the chain, and the caller gets nullopt.
 */
#include "LoginUseCase.h"
#include "AccountFlow.h"
#include "PlayNewlyUseCase.h"
#include "ResumeLiveStageUseCase.h"
#include "cards/CardRequests.h"
#include "device/notifications/NotificationManager.h"
#include "device/options/SyncOptionUseCase.h"
#include "events/core/EventDataStore.h"
#include "foundation/InputBlocker.h"
#include "foundation/Utility.h"
#include "live/log/ReplayManager.h"
#include "live/stage/LiveRecord.h"
#include "net/ApiClient.h"
#include "net/Hooks.h"
#include "net/messages/Refusals.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "story/data/ScenarioRequests.h"

using Orrery::Network::ApiClient;
using namespace NetworkModel;
using namespace OvoSystem::Resource;

static Task<std::optional<ResLoginIndex>> ConnectLoginAsync(LoginType loginType) {
  bool isInherited = loginType == LoginType::InheritedUser;
  auto request = ApiClient::Instance().MakeRequest<ResLoginIndex>({.inheriting = isInherited ? std::optional(1) : std::nullopt});
  request->DoRetry = isInherited;
  // The request is captured as a raw pointer, since an owning one would let the request hold
  // itself through its own handler.
  request->OnRefusal([request = request.get()](const Orrery::Network::Error& error) {
    if (error.errorCode != DeleteSaveDataErrorCode) return request->ShowError(error);
    SaveManager::DeleteKey(SaveKey::rev);
    // Detached, because this handler is a plain function and cannot await; the new game leads back
    // into LoginAsync with NewUser.
    Forget(PlayNewlyUseCase::PlayNewlyAsync());
  });
  auto answer = co_await request->ConnectAsync();
  if (answer.isError) co_return std::nullopt;
  ExpireDataManager::DeleteExpiredData(Orrery::Common::Utility::GetUnixTime());
  // An answer without a model still counts as a success and gives a default ResLoginIndex; nullopt
  // is kept for errors.
  co_return answer.model.value_or(ResLoginIndex());
}

// Strictly one after the other: a false from one step means the later ones are never sent.
static Task<bool> ConnectSyncUserData(bool needCardLockInfo) {
  if (!co_await SyncOptionUseCase::SyncAtLoginAsync()) co_return false;
  if (needCardLockInfo && !co_await Card::LockCardUseCase::SendAllCardLockStateAsync()) co_return false;
  if (!co_await Card::SyncCardUseCase::SyncCardAsync()) co_return false;
  if (!co_await ovo::Episode::SyncScenarioUseCase::SyncScenarioAsync()) co_return false;
  if (!co_await SyncMusicUseCase::SyncMusicAsync()) co_return false;
  co_return co_await ovo::Network::SyncEventNetworkService::ConnectAsync();
}

Task<std::optional<ResSyncOther>> LoginUseCase::LoginAsync(LoginType loginType) {
  AccountFlow flow;
  // An optional, so that the block can be lifted while SettleUnheardAsync runs and set again for
  // the next request; an early co_return releases it too.
  std::optional<InputBlock> block(std::in_place);
  auto login = co_await ConnectLoginAsync(loginType);
  if (!login) co_return std::nullopt;
  block.reset();
  co_await ResumeLiveStageUseCase::SettleUnheardAsync();
  block.emplace();
  auto reply = (co_await ApiClient::Instance().MakeRequest<ResSyncOther>()->ConnectAsync()).model;
  if (!reply) co_return std::nullopt;
  Player::Instance().Create(*reply, SaveData());
  NotificationManager::Initialize();
  block.reset();
  if (!co_await ConnectSyncUserData(login->needCardLockInfo)) co_return std::nullopt;
  // Comes after all syncs, so an inherited login that fails halfway leaves the replays here.
  if (loginType == LoginType::InheritedUser) ReplayManager::RemoveAllReplay();
  co_return reply;
}

AT_START {
  Hooks::loginAsNewPlayer = []() -> Task<bool> { co_return (co_await LoginUseCase::LoginAsync(LoginType::NewUser)).has_value(); };
}
