/*
 * Sends the item requests to the server and applies the replies to Player. Each request treats a
 * reply without a model as a failure and returns an empty, false or 0 result before anything local
 * is touched. Using an item takes the new count from the reply, while selling subtracts the sold
 * number here. Expiry times can also be asked for through a cache, which goes to the server only
 * when it has no time that still lies ahead.
 */
#include "ItemService.h"
#include "Player.h"
#include "Hooks.h"
#include "net/Hooks.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "net/ApiClient.h"
#include "net/messages/CoopLive.h"
#include "net/messages/Medley.h"
#include "net/messages/Jack.h"
#include "net/messages/QuestLive.h"

using Orrery::Network::ApiClient;

namespace ovo::Network::ItemNetworkService {

Task<std::optional<NetworkModel::ResItemMain>> ConnectItemMainAsync() {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResItemMain>()->ConnectAsync();
  // The list is read before the model is moved out to the caller below.
  if (answer.model) Player::Instance().UpdateItemAll(answer.model->userItemList);
  co_return std::move(answer.model);
}

Task<bool> ConnectItemSellAsync(int64_t itemId, int64_t sellNum) {
  auto answer =
    co_await ApiClient::Instance().MakeRequest<NetworkModel::ResItemSell>({.itemId = itemId, .useNum = sellNum})->ConnectAsync();
  if (!answer.model) co_return false;
  if (answer.model->acquisition) answer.model->acquisition->ReceiveData();
  Player::Instance().ConsumeItem(itemId, sellNum);             // the reply names only what came for it
  co_return true;
}

Task<int32_t> GetItemExpirationAsync(int64_t itemId) {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResItemExpiration>({.itemId = itemId})->ConnectAsync();
  co_return answer.model ? answer.model->expireTime : 0;
}

}

Task<int32_t> ItemExpirationCache::GetExpirationAsync(int32_t itemId) {
  auto known = times.find(itemId);
  // A known time serves only while it lies ahead: one of 1000 is returned at 999, but at 1000 the
  // server is asked again.
  if (known != times.end() && Orrery::Common::Utility::GetUnixTime() < known->second) co_return known->second;
  // Another call may change the map during this wait, so `known` is not used after it and the
  // result is stored by key.
  int32_t time = co_await ovo::Network::ItemNetworkService::GetItemExpirationAsync(itemId);
  // 0 means unknown and is not stored, so the next call asks again.
  if (time) times[itemId] = time;
  co_return time;
}

namespace ConnectUseItemUseCase {

Task<bool> ConnectUseItemAsync(int64_t itemId, int64_t useNum) {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResUseItem>({.itemId = itemId, .itemNum = useNum})->ConnectAsync();
  if (!answer.model) co_return false;
  auto& player = Player::Instance();
  PlaySE(SE::Up);
  // The reply carries the count to set, so useNum is not subtracted here. Each of the three parts
  // may be absent, and what is absent stays as it was.
  if (auto& item = answer.model->userItem) player.UpdateItem(item->itemId, item->itemNum);
  if (answer.model->userStatus) player.CopyUserStatus(*answer.model->userStatus);
  if (answer.model->legendPlayableCount) player.UpdateLegendPlayableCount(*answer.model->legendPlayableCount);
  co_return true;
}

// One body for all event types: Response selects the request, and its reply must have the fields
// eventInfo and userItem.
template<class Response> static Task<bool> UseEventItem(int64_t itemId, int64_t useNum) {
  auto answer = co_await ApiClient::Instance().MakeRequest<Response>({.itemId = itemId, .itemNum = useNum})->ConnectAsync();
  if (!answer.model) co_return false;
  PlaySE(SE::Up);
  if (answer.model->eventInfo) Hooks::updateEvent(*answer.model->eventInfo, false);
  if (auto& item = answer.model->userItem) Player::Instance().UpdateItem(item->itemId, item->itemNum);
  co_return true;
}

// Not a coroutine: it passes on the task of UseEventItem. An event type without a case therefore
// throws during the call itself, not when a task is awaited.
Task<bool> ConnectUseEventItemAsync(OpenEventType eventType, int64_t itemId, int64_t useNum) {
  switch (eventType) {
    case OpenEventType::Galalive: return UseEventItem<NetworkModel::ResGalaliveItem>(itemId, useNum);
    case OpenEventType::Jack: return UseEventItem<NetworkModel::ResJackUseItem>(itemId, useNum);
    case OpenEventType::Eplive: return UseEventItem<NetworkModel::ResEpliveItem>(itemId, useNum);
    case OpenEventType::CoopLive: return UseEventItem<NetworkModel::ResCoopLiveItem>(itemId, useNum);
    case OpenEventType::QstLive: return UseEventItem<NetworkModel::ResQstliveItem>(itemId, useNum);
    default:
      throw std::invalid_argument(
        Format("指定されたイベントタイプ{0}に対応する回復通信が定義されてないので通信できませんでした。", eventType));
  }
}

}
