/*
 * Turns the rows of the shop's master data into entries with a name, a price and the number that
 * can still be bought, and picks, groups and sorts them for the screen. An entry counts its supply
 * once, in its constructor, from what the player has at that moment, so entries must be built anew
 * by EntriesAt after a purchase. OwnNum, by contrast, asks the player each time.
 */
#include "DressShopList.h"
#include "cards/LiveDressMaster.h"
#include "engine/text/ReadingOrder.h"
#include "player/Player.h"
#include "ui/sorting/SortModel.h"

namespace DressShop {

DressShopListData::DressShopListData(const ShopDressMaster& master) : Master(master) {
  Name = master.Name;
  Price = master.Price;
  // Whoever has more copies than the limit gets 0 here, not a negative number.
  SupplyCount = std::max<int64_t>(Supply(), 0);
  // A set's DetailId names its rows and not a dress, so its Reward stays as it was by default.
  if (master.IsSet()) return;
  Reward = RewardData(RewardType::Dress, master.DetailId, 1);
  if (Name.empty()) Name = Reward.Name();
}

int64_t DressShopListData::OwnNum() const { return Player::Instance().GetDressNum(Master.DetailId); }

int64_t DressShopListData::Supply() const {
  auto left = [](int64_t dressId) {
    auto dress = LiveDressMaster::GetByPK(dressId);
    return dress ? dress->LimitNum - Player::Instance().GetDressNum(dressId) : 0;
  };
  if (!Master.IsSet()) return left(Master.DetailId);
  int64_t least = std::numeric_limits<int64_t>::max();
  auto parts = ShopDressDetailMaster::AllBy<&ShopDressDetailMaster::DetailId>(Master.DetailId);
  // The scarcest part decides how many whole sets are left: with 5 left of a dress that comes
  // twice and 3 of one that comes once, 5 / 2 = 2 and 3 / 1 = 3 give 2. A part with no number, or
  // whose dress is unknown, makes it 0.
  for (auto* part : parts) least = std::min(least, part->Num > 0 ? left(part->DressId) / part->Num : 0);
  return parts.empty() ? 0 : least;
}

bool DressShopListData::IsIn(DressShopCategory category) const {
  // All holds the single dresses, whatever their own category, and no sets.
  return category == DressShopCategory::All ? !Master.IsSet() : Master.MenuCategory == static_cast<int32_t>(category);
}

std::vector<DressShopListDataRef> EntriesAt(int64_t time) {
  std::vector<DressShopListDataRef> entries;
  for (auto& row : ShopDressMaster::Load())
    if (row.StartTime <= time && time <= row.EndTime) entries.push_back(std::make_shared<DressShopListData>(row));
  // While a dress is sold for less, nobody pays the full price by mistake.
  std::erase_if(entries, [all = entries](auto& entry) {
    // The search uses a copy, because erase_if moves the elements of entries while it runs. Of
    // offers at 300 and 200 the second stays; at equal prices both do.
    return !entry->Master.IsSet() && std::ranges::any_of(all, [&](auto& other) {
      return !other->Master.IsSet() && other->Master.DetailId == entry->Master.DetailId && other->Price < entry->Price;
    });
  });
  return entries;
}

std::vector<DressShopCategory> TabsFor(const std::vector<DressShopListDataRef>& entries) {
  std::vector<DressShopCategory> tabs;
  for (auto& item : EnumOf<DressShopCategory>().Items()) {
    auto category = static_cast<DressShopCategory>(item.value);
    auto isIn = [=](auto& entry) { return entry->IsIn(category); };
    if (category != DressShopCategory::Limited || std::ranges::any_of(entries, isIn)) tabs.push_back(category);
  }
  std::ranges::sort(tabs, {}, [](auto category) {
    auto row = ShopDressTickerMaster::GetByPK(static_cast<int32_t>(category));
    // A tab without a row goes to the end, and equal places are settled by the category's number.
    return std::pair(row ? row->Order : std::numeric_limits<int32_t>::max(), category);
  });
  return tabs;
}

void Sort(std::vector<DressShopListDataRef>& entries, DressShopOrder order) {
  using enum DressShopOrder;
  // Starting from the order of ids keeps the result independent of how an earlier choice left the
  // entries.
  std::ranges::sort(entries, {}, [](auto& entry) { return entry->Master.ShopDressId; });
  bool isAscending = order == RarityAsc || order == ReleaseDateAsc || order == NameAsc || order == OwnNumAsc || order == PriceAsc;
  SortByKey(entries, isAscending, [=](auto& entry) -> SortKey {
    switch (order) {
      case RarityDesc:
      case RarityAsc: {
        auto dress = entry->Reward.DressMaster();
        return int64_t{dress ? dress->Rarity : 0};
      }
      case NameDesc:
      case NameAsc: return Engine::ReadingOrder(entry->Name);
      case OwnNumDesc:
      case OwnNumAsc: return entry->OwnNum();
      case PriceDesc:
      case PriceAsc: return entry->Price;
      // Both release dates come here, and so does a stored number that is none of the orders; the
      // latter sorts descending.
      default: return int64_t{entry->Master.StartTime};
    }
  });
}

}
