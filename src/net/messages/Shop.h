/*
 * Describes two shops with separate replies. In the item shop, products sit in tabs and tabs in
 * shops; main, purchase, shuffle and close all answer through IShopResponse with the list of shops
 * and the player's resources, so one routine can redraw the shop from whichever reply came last.
 * The coin shop has a single reply, which derives straight from BaseResponse and keeps coins,
 * boxes and passes in separate lists.
 */
#pragma once
// The item shop and the coin shop.
#include "Acquisition.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct ShopPackInfo {
  RECORD(ShopPackInfo, NoBase)
  FIELD(name, std::string);
  FIELD(background, std::string);
  RECORD_END
};

// The default type 0 is none of the three periods, so code that switches on type needs a branch
// for it.
struct ResetInfo {
  RECORD(ResetInfo, NoBase)
  FIELD(type, int32_t) = 0;  // 1 daily, 2 weekly, 3 monthly
  FIELD(timing, int32_t) = 0;
  RECORD_END
};

struct ShopProductNetworkModel {
  RECORD(ShopProductNetworkModel, NoBase)
  FIELD(id, int64_t) = 0;
  // Two optionals lie on top of each other: the price may be absent, and a price that is present
  // may have no amount. Check both before working out a cost.
  FIELD(price, std::optional<ResourceInfo>);
  FIELD(items, std::vector<ResRewardData>);
  // Zero is not the same as absent: 0 means that a limit exists and is used up. Reading the field
  // with value_or(0) would make an unlimited product look sold out.
  FIELD(remain, std::optional<int64_t>);  // absent: no limit
  FIELD(resetInfo, std::optional<ResetInfo>);
  FIELD(startTime, int64_t) = 0;
  // May be absent, unlike startTime. Read as 0 it would make a product with startTime 500 look
  // long over, so test for a value before comparing times.
  FIELD(endTime, std::optional<int64_t>);
  FIELD(packInfo, std::optional<ShopPackInfo>);
  // Keys are rarities and values are counts: an entry 3 to 2 stands for two cards of rarity 3.
  FIELD(cardCount, OrderedMap<int32_t, int32_t>);  // by rarity
  RECORD_END
};

struct ShopTab {
  RECORD(ShopTab, NoBase)
  FIELD(tabId, int64_t) = 0;
  FIELD(name, std::string);
  FIELD(useResources, std::vector<ResourceInfo>);
  FIELD(shuffleResource, std::optional<ResourceInfo>);
  FIELD(shuffleTime, std::optional<int64_t>);
  FIELD(products, std::vector<ShopProductNetworkModel>);
  RECORD_END
};

struct ShopInfo {
  RECORD(ShopInfo, NoBase)
  FIELD(shopId, int64_t) = 0;
  FIELD(background, std::string);
  FIELD(banner, std::string);
  FIELD(endTime, std::optional<int64_t>);
  FIELD(canClose, bool) = false;
  FIELD(appearance, std::optional<ShopAppearanceCountNetworkModel>);
  FIELD(tabs, std::vector<ShopTab>);
  RECORD_END
};

// The shops as they stand after any operation.
struct IShopResponse : BaseResponse {
  RECORD(IShopResponse, BaseResponse)
  FIELD(shopList, std::vector<ShopInfo>);
  FIELD(ownResources, std::vector<ResourceInfo>);
  RECORD_END
};

// Adds no fields: the inherited ones are the whole answer, and this type only gives them a path.
struct ResShopMain : IShopResponse {
  RESPONSE(ResShopMain, IShopResponse, "shop/main")
  RECORD_END
};

struct ReqShopPurchase {
  RECORD(ReqShopPurchase, NoBase)
  FIELD(id, int64_t) = 0;
  // Starts at 0, so even the purchase of a single piece has to set 1.
  FIELD(amount, int64_t) = 0;
  RECORD_END
};
struct ResShopPurchase : IShopResponse {
  DEED(ResShopPurchase, IShopResponse, "shop/purchase")
  using Takes = ReqShopPurchase;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(isPresentBox, bool) = false;           // what the player cannot hold waits there
  RECORD_END
};

struct ReqShopShuffle {
  RECORD(ReqShopShuffle, NoBase)
  FIELD(tabId, int64_t) = 0;
  RECORD_END
};
// Has no field for the new products; they are to be found in the inherited shopList, under the tab
// with the requested tabId.
struct ResShopShuffle : IShopResponse {
  DEED(ResShopShuffle, IShopResponse, "shop/shuffle")
  using Takes = ReqShopShuffle;
  RECORD_END
};

struct ReqShopClose {
  RECORD(ReqShopClose, NoBase)
  FIELD(shopId, int64_t) = 0;
  RECORD_END
};
struct ResShopClose : IShopResponse {
  DEED(ResShopClose, IShopResponse, "shop/close")
  using Takes = ReqShopClose;
  RECORD_END
};

// The sum is not sent: with paid 300 and free 50, the caller has to add up the total of 350.
struct OwnCoinNetworkModel {
  RECORD(OwnCoinNetworkModel, NoBase)
  FIELD(paid, int64_t) = 0;
  FIELD(free, int64_t) = 0;
  RECORD_END
};

struct CoinBannersNetworkModel {
  RECORD(CoinBannersNetworkModel, NoBase)
  FIELD(activeBanner, std::string);
  FIELD(deactiveBanner, std::string);
  RECORD_END
};

// saleCoinId is a number and productId a string; they are two separate identifiers and cannot
// stand in for each other.
struct SaleCoinNetworkModel {
  RECORD(SaleCoinNetworkModel, NoBase)
  FIELD(saleCoinId, int64_t) = 0;
  FIELD(productId, std::string);
  FIELD(saleCoinName, std::string);
  FIELD(saleCoinNum, int64_t) = 0;
  FIELD(price, int64_t) = 0;
  FIELD(description, std::string);
  FIELD(isSale, bool) = false;
  FIELD(limitTime, std::optional<int64_t>);
  // Optional, so an absent count must be told apart from 0 before a number is shown.
  FIELD(remainNum, std::optional<int64_t>);
  RECORD_END
};

struct SaleBoxNetworkModel {
  RECORD(SaleBoxNetworkModel, NoBase)
  FIELD(saleBoxId, int64_t) = 0;
  FIELD(productId, std::string);
  FIELD(saleBoxName, std::string);
  FIELD(price, int64_t) = 0;
  FIELD(bannerPath, std::string);
  FIELD(canBuy, bool) = false;
  FIELD(receivedDaysDescription, std::string);
  FIELD(remainingDaysDescription, std::string);
  FIELD(url, std::string);
  FIELD(endTime, std::optional<int64_t>);
  FIELD(remainNum, std::optional<int64_t>);
  RECORD_END
};

// Has neither the canBuy nor the remainNum of SaleBoxNetworkModel, so code for boxes does not
// carry over to passes unchanged.
struct SalePassNetworkModel {
  RECORD(SalePassNetworkModel, NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(productId, std::string);
  FIELD(name, std::string);
  FIELD(price, int64_t) = 0;
  FIELD(bannerPath, std::string);
  FIELD(expireTime, std::optional<int64_t>);
  FIELD(url, std::string);
  FIELD(error, std::string);  // shown in place of the validity
  RECORD_END
};

struct ResZenithCoinMain : BaseResponse {
  RESPONSE(ResZenithCoinMain, BaseResponse, "shop/coin/main")
  FIELD(ownCoin, std::optional<OwnCoinNetworkModel>);
  // The key is a plain int32_t, so a CoinProductCategory has to be converted for the lookup, and a
  // category may have no entry.
  FIELD(banners, OrderedMap<int32_t, CoinBannersNetworkModel>);  // by CoinProductCategory
  FIELD(saleCoinList, std::vector<SaleCoinNetworkModel>);
  FIELD(saleBoxList, std::vector<SaleBoxNetworkModel>);
  FIELD(salePassList, std::vector<SalePassNetworkModel>);
  FIELD(policiesUrl, std::string);
  RECORD_END
};

}

DECLARE_RECORD(ResShopMain)
DECLARE_RECORD(ResShopPurchase)
DECLARE_RECORD(ResShopShuffle)
DECLARE_RECORD(ResShopClose)
DECLARE_RECORD(ResZenithCoinMain)
