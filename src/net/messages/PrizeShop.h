/*
 * Describes the exchanges of the prize shop, the dress shop and the ornaments. For the two shops a
 * main call opens the shop and a result call trades a number of pieces of one entry, named by its
 * id. The answers to trades and sales carry the player's new balances in small status structs made
 * for that one call, so a balance missing from such a struct says nothing about its value.
 * Ornaments are changed or sold several at a time.
 */
#pragma once
// Prize exchange, dress shop and ornaments.
#include "Acquisition.h"
#include "Message.h"
#include "Reward.h"

namespace Ornament {
// Who wears it from now on, and where.
struct SerializableOrnamentModel {
  // NoBase needs its namespace here, because this struct lies outside NetworkModel, where the
  // other records write it bare. The underscores in the field names also differ from the other
  // records; keep them when adding fields.
  RECORD(SerializableOrnamentModel, Engine::NoBase)
  FIELD(character_id, int64_t) = 0;
  FIELD(user_ornament_id, int64_t) = 0;
  FIELD(slot, int64_t) = 0;
  RECORD_END
};
}

namespace NetworkModel {

struct UserStatusForPrizeShopMain {
  RECORD(UserStatusForPrizeShopMain, NoBase)
  FIELD(nextLvExp, int64_t) = 0;
  FIELD(friendPoint, int64_t) = 0;
  FIELD(zenithPoint, int64_t) = 0;
  FIELD(consumableEventPoint, int64_t) = 0;
  RECORD_END
};

struct UserItemInfo {
  RECORD(UserItemInfo, NoBase)
  FIELD(itemRarity, int64_t) = 0;
  FIELD(itemCount, int64_t) = 0;
  RECORD_END
};

struct PrizeItem {
  RECORD(PrizeItem, NoBase)
  FIELD(shopPrizeId, int64_t) = 0;
  // Test for -1 before comparing amounts: a wish for 3 pieces is larger than -1, yet it has to
  // pass. The default 0 does not mean unlimited.
  FIELD(supplyCount, int64_t) = 0;  // -1: no limit
  // Test for 0 before comparing with the clock, or a prize without an end would count as long
  // expired.
  FIELD(tradeTimeLimit, int64_t) = 0;  // 0: no end
  FIELD(userItemInfoList, std::vector<UserItemInfo>);
  RECORD_END
};

// MenuPath returns a reference into this object, so it must not outlive the category, nor a change
// of the vector that moves it.
struct PrizeCategory {
  RECORD(PrizeCategory, NoBase)
  FIELD(prizeCategory, int64_t) = 0;
  FIELD(menuButtonPath, std::string);
  FIELD(prizeItemList, std::vector<PrizeItem>);
  RECORD_END

  const std::string& MenuPath() const { return menuButtonPath; }
};

struct ReqPrizeShopMain {
  RECORD(ReqPrizeShopMain, NoBase)
  FIELD(itemType, int64_t) = 0;
  FIELD(itemId, int64_t) = 0;
  RECORD_END
};
struct ResPrizeShopMain : BaseResponse {
  RESPONSE(ResPrizeShopMain, BaseResponse, "prizeshop/main")
  using Takes = ReqPrizeShopMain;
  FIELD(prizeCategoryList, std::vector<PrizeCategory>);
  FIELD(userStatus, std::optional<UserStatusForPrizeShopMain>);
  RECORD_END
};

struct ReqPrizeShopResult {
  RECORD(ReqPrizeShopResult, NoBase)
  FIELD(shopPrizeId, int64_t) = 0;
  FIELD(prizeNum, int64_t) = 0;
  RECORD_END
};
// Brings prizeCategoryList again, so the shelves can be refreshed without a second prizeshop/main.
// The event points lie directly in this answer, whereas ResPrizeShopMain has them inside
// userStatus.
struct ResPrizeShopResult : BaseResponse {
  DEED(ResPrizeShopResult, BaseResponse, "prizeshop/result")
  using Takes = ReqPrizeShopResult;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(consumableEventPoint, int64_t) = 0;
  FIELD(isPresentBox, bool) = false;
  FIELD(prizeCategoryList, std::vector<PrizeCategory>);
  FIELD(randomReward, std::vector<RewardItem>);
  RECORD_END
};

struct ResDressShop : BaseResponse {
  RESPONSE(ResDressShop, BaseResponse, "dressshop/main")
  RECORD_END
};

struct UserStatusForDressShopResult {
  RECORD(UserStatusForDressShopResult, NoBase)
  FIELD(costumeTicket, int64_t) = 0;
  RECORD_END
};

struct ReqDressShopResult {
  RECORD(ReqDressShopResult, NoBase)
  FIELD(shopDressId, int64_t) = 0;
  FIELD(num, int64_t) = 0;
  RECORD_END
};
struct ResDressShopResult : BaseResponse {
  DEED(ResDressShopResult, BaseResponse, "dressshop/result")
  using Takes = ReqDressShopResult;
  FIELD(userDressList, std::vector<UserDress>);
  FIELD(userStatus, std::optional<UserStatusForDressShopResult>);
  RECORD_END
};

struct ReqOrnamentUpdate {
  RECORD(ReqOrnamentUpdate, NoBase)
  FIELD(updated, Document<std::vector<Ornament::SerializableOrnamentModel>>);
  RECORD_END
};
// Adds nothing to the base, so the client learns whether it worked from there and has to keep what
// it sent.
struct ResOrnamentUpdate : BaseResponse {
  DEED(ResOrnamentUpdate, BaseResponse, "ornament/update")
  using Takes = ReqOrnamentUpdate;
  RECORD_END
};

struct OrnamentSellUserStatusNetworkModel {
  RECORD(OrnamentSellUserStatusNetworkModel, NoBase)
  FIELD(money, int64_t) = 0;
  RECORD_END
};

// Several ornaments go into the one field targets, which is a JoinedNumbers and not a vector of
// ids as in ReqPresentResult.
struct ReqOrnamentSell {
  RECORD(ReqOrnamentSell, NoBase)
  FIELD(targets, JoinedNumbers);
  RECORD_END
};
struct ResOrnamentSell : BaseResponse {
  DEED(ResOrnamentSell, BaseResponse, "ornament/sell")
  using Takes = ReqOrnamentSell;
  FIELD(userStatus, std::optional<OrnamentSellUserStatusNetworkModel>);
  RECORD_END
};

}

// The same six names, in the same order, as in PrizeShop.cpp; a new response goes into both.
DECLARE_RECORD(ResPrizeShopMain)
DECLARE_RECORD(ResPrizeShopResult)
DECLARE_RECORD(ResDressShop)
DECLARE_RECORD(ResDressShopResult)
DECLARE_RECORD(ResOrnamentUpdate)
DECLARE_RECORD(ResOrnamentSell)
