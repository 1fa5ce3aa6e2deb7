// Tables about what is won, drawn and bought.
#include "Tables.h"
#include "gacha/BuffMaster.h"
#include "presents/MissionMaster.h"
#include "presents/RewardSellMaster.h"
#include "shop/PrizeshopItemMaster.h"
#include "wardrobe/ShopDressMaster.h"
#include <chrono>

namespace World {

// Each month another dress costs half. The calendar is written far ahead, so that a built world stays as it is.
static std::vector<ShopDressMaster> Dresses(const Tables& tables) {
  using namespace std::chrono;
  constexpr int firstLimited = 1000, limitedTab = 2;
  auto rows = tables.Read<ShopDressMaster>();
  std::vector<ShopDressMaster> single;
  std::ranges::copy_if(rows, std::back_inserter(single), [](auto& row) { return !row.IsSet(); });
  auto at = [](year_month_day day) { return static_cast<int32_t>((sys_days(day).time_since_epoch() - 5h) / 1s); };  // four in the morning
  for (int month = 0; month < 12 * 10; ++month) {
    auto first = year(2026) / January / 1 + months(month);
    auto& row = rows.emplace_back(single[static_cast<size_t>(month) * 7 % single.size()]);
    row.ShopDressId = firstLimited + month;
    row.MenuCategory = limitedTab;
    row.Price /= 2;
    row.Name = "【半額】" + row.Name;
    row.StartTime = at(first);
    row.EndTime = at(first + months(1)) - 1;
  }
  return rows;
}

void AddShops(Tables& tables) {
  tables.AddWritten<PrizeshopItemMaster>();
  tables.Add(Dresses(tables));
  tables.AddWritten<ShopDressDetailMaster>(Tables::Keys::Shared);  // a row for each dress of a set
  tables.AddWritten<ShopDressTickerMaster>();
  tables.AddWritten<BuffMaster>();
  tables.AddWritten<MissionMaster>();
  tables.AddWritten<RewardSellMaster>();
}

}
