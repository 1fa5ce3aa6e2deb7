#pragma once
#include "GameServer.h"
#include "net/messages/LiveResult.h"
#include "net/messages/Sync.h"

namespace Server {

// What can be bought today: the game offers the way to the shop for these.
std::vector<NetworkModel::ShopRewardNetworkModel> OnSale(Call& call);
// The day's goods, until they have been looked at.
bool HasNewGoods(Call& call);
bool HasNewDresses(Call& call);
// How many of this idol's card the player has, before and after the special lesson.
Engine::OrderedMap<int32_t, int32_t> OwnedByRarity(Call& call, int64_t cardId);
// The coins that are cheaper once, until they have been looked at.
bool HasFirstOffer(Call& call);
// After a live: a shop that has just opened for a short time.
std::optional<NetworkModel::LimitedShopNetworkModel> BringLimitedShop(Call& call);

}
