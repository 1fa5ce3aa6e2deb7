#pragma once
// What the dress shop sells, under which tab and in which order.
#include "ShopDressMaster.h"
#include "shop/PrizeTrade.h"
#include "ui/lists/ListData.h"

namespace DressShop {

// The tabs. Their names are parts of picture names.
ENUMERATION(DressShopCategory, int32_t, Set = 1, Limited = 2, All = 3, Tamsel = 4, Legend = 5, Rival1 = 6, Rival2 = 7, Everyone = 8)
// These numbers are stored.
ENUMERATION(DressShopOrder, int32_t, RarityDesc = 1, RarityAsc = 2, ReleaseDateDesc = 72, ReleaseDateAsc = 73, NameDesc = 74, NameAsc = 75,
  OwnNumDesc = 76, OwnNumAsc = 77, PriceDesc = 78, PriceAsc = 79)

struct DressShopListData : IListData, IPrizeData {
  explicit DressShopListData(const ShopDressMaster& master);
  const ShopDressMaster& Master;
  bool IsIn(DressShopCategory category) const;
  int64_t OwnNum() const;                       // of a single dress

private:
  int64_t Supply() const;
};
using DressShopListDataRef = std::shared_ptr<DressShopListData>;

std::vector<DressShopListDataRef> EntriesAt(int64_t time);
std::vector<DressShopCategory> TabsFor(const std::vector<DressShopListDataRef>& entries);
void Sort(std::vector<DressShopListDataRef>& entries, DressShopOrder order);

}
