/*
 * Turns a shop answer into shops, tabs and products, picks the shop and tab to open, and keeps
 * track of which products are new. ShopTopModel builds each ShopModel, which builds its tabs and
 * they their products; the selection is then kept as indices into those vectors. What the player
 * has seen is stored per product through SaveManager, so newness survives the next answer. The
 * banner's mark is worked out from its products only when UpdateBannerNewFlag is called.
 */
#include "ShopModels.h"
#include "cards/CardMaster.h"
#include "foundation/PutFirst.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/MessageManager.h"
#include "storage/ExpirableKeys.h"

namespace ovo::Shop {

using MessageManager::GetMessage;

static int64_t Now() { return Orrery::Common::Utility::GetUnixTime(); }
// No info gives a default reward, and a missing amount counts as 0.
static RewardData AsReward(const std::optional<NetworkModel::ResourceInfo>& info) {
  return info ? RewardData(info->type, info->id, info->amount.value_or(0)) : RewardData();
}

// ---- products

static SaveManager::Key SeenKey(int64_t productId) { return {SaveKey::ShopProductLastDisplayTime, "_" + std::to_string(productId)}; }

// Price and Items read from Info, so Info must stay declared before them: members are initialized
// in the order of declaration.
ShopProductModel::ShopProductModel(NetworkModel::ShopProductNetworkModel product)
  : Info(std::move(product)), Price(AsReward(Info.price)), Items(Info.items.begin(), Info.items.end()) {
  auto key = SeenKey(Info.id);
  // New when it was never shown or last shown before its current start. Seen at 900 with a start
  // of 1000 it is new; seen at 1200 it is not.
  IsNew = !SaveManager::HasKey(key) || SaveManager::GetLong(key, 0) < Info.startTime;
}

bool ShopProductModel::HasTargetItem(RewardType type, int64_t id) const {
  return std::ranges::any_of(Items, [=](auto& item) { return item.Type == type && item.Id == id; });
}

std::string ShopProductModel::GetNormalProductOwnNumString() const {
  if (IsPack() || Items.empty()) return "0";
  auto card = Items[0].CardMaster();
  if (!card || card->IsStock()) {
    auto owned = Items[0].GetCurrentNum();
    // For an item whose own number comes back as -1, the stock tells instead: sold out counts as
    // one owned.
    return owned != -1 ? std::to_string(owned) : IsSoldOut() ? "1" : "0";
  }
  // Cards outside the stock are counted by rarity from the answer's map; a rarity that is not in
  // it counts as 0.
  auto count = [this](const CardMaster& surface) {
    auto found = Info.cardCount.find(surface.RarityId);
    return std::to_string(found == Info.cardCount.end() ? 0 : found->second);
  };
  auto otherId = EvolutionMaster::GetAnotherSurfaceCardId(card->CardId);
  auto other = otherId ? CardMaster::GetByPK(*otherId) : nullptr;
  if (!other) return count(*card);
  // Puts the surface that is not evolved first, whichever of the two is on sale.
  if (card->IsEvolved()) std::swap(card, other);
  auto part = [&](const CardMaster& surface) {
    auto rarity = surface.RarityMaster();
    return "<size=12>" + (rarity ? rarity->RarityAbbreviation : "") + "</size>" + count(surface);
  };
  return part(*card) + " / " + part(*other);
}

std::string ShopProductModel::ResetTiming() const {
  // The meaning of timing depends on the type: the hour for 1, the weekday for 2, the day of the
  // month for 3. Type 3 with 15 names day 15 of each month. An unknown type gives an empty text,
  // which hides the label.
  if (!Info.resetInfo || Info.endTime) return {};             // what ends does not come again
  int32_t timing = Info.resetInfo->timing;
  switch (Info.resetInfo->type) {
    case 1: return GetMessage(MessageID::Daily) + GetMessage(MessageID::Hour, timing);
    case 2: return GetMessage(MessageID::Weekly) + GetMessage(MessageID::DayOfTheWeek, TimeUtility::IntegerToWeekString(timing));
    case 3: return GetMessage(MessageID::Monthly) + GetMessage(MessageID::Day, timing);
    default: return {};
  }
}

std::string ShopProductModel::RemainingTime() const {
  if (!Info.endTime) return {};
  // Held at 0, so a product that ends while it is on show gets no negative time.
  return TimeUtility::SecondsToTimeString(std::max<int64_t>(*Info.endTime - Now(), 0), TimeFormatType::SingleDaysHoursMinutesJapanese);
}

// ---- tabs and shops

ShopTabModel::ShopTabModel(const NetworkModel::ShopTab& tab) : TabId(tab.tabId), Name(tab.name), ShuffleTime(tab.shuffleTime) {
  if (tab.shuffleResource) ShuffleResource = AsReward(tab.shuffleResource);
  for (auto& used : tab.useResources) UseResources.emplace_back(static_cast<RewardType>(used.type), used.id);
  Products.reserve(tab.products.size());
  for (auto& product : tab.products) Products.push_back(std::make_shared<ShopProductModel>(product));
  PutFirst(Products, [](auto& product) { return !product->IsSoldOut(); });
}

bool ShopTabModel::IsNew() const {
  return std::ranges::any_of(Products, [](auto& product) { return product->IsNew; });
}

void ShopTabModel::SaveAndUpdateLastDisplayedTimes(int64_t time) {
  std::vector<ExpirableDataJsonModel> ending;
  for (auto& product : Products) {
    // exchange returns the old mark and sets the new one, so only products that were marked are
    // saved. With a start of 1000, a display at 900 saves the time but keeps the mark.
    if (!std::exchange(product->IsNew, time < product->Info.startTime)) continue;
    auto key = SeenKey(product->Info.id);
    SaveManager::SetLong(key, time);
    // Keys of products with an end are registered together with that end; the others are saved
    // without one.
    if (product->Info.endTime) ending.push_back({.Key = key.text, .ExpirationTime = *product->Info.endTime});
  }
  if (!ending.empty()) ExpireDataManager::Register(std::move(ending));
}

ShopModel::ShopModel(const NetworkModel::ShopInfo& shop, std::optional<int64_t> initialTabId)
  : ShopId(shop.shopId),
    BackgroundImageName(shop.background),
    EndTime(shop.endTime),
    CanCloseManually(shop.canClose),
    Appearance(shop.appearance),
    BannerModel(std::make_shared<ShopBannerModel>()),
    Tabs(shop.tabs.begin(), shop.tabs.end()) {
  for (auto& tab : Tabs)
    for (auto& product : tab.Products) product->IsPassing = Appearance.has_value();
  BannerModel->Id = ShopId;
  BannerModel->BannerImageName = shop.banner;
  BannerModel->EndTime = EndTime;
  UpdateBannerNewFlag();
  // A tab that belongs to another shop is not found here, and the index stays 0.
  if (auto tab = initialTabId ? FindTab(*initialTabId) : nullptr) CurrentTabIndex = static_cast<size_t>(tab - Tabs.data());
}

// The result points into Tabs; callers subtract Tabs.data() from it to get the index.
const ShopTabModel* ShopModel::FindTab(int64_t tabId) const {
  auto found = std::ranges::find(Tabs, tabId, &ShopTabModel::TabId);
  return found == Tabs.end() ? nullptr : &*found;
}

void ShopModel::ChangeSelect(int64_t tabId) {
  UpdateBannerNewFlag();                        // stays as long as the player looks at this shop
  auto tab = FindTab(tabId);
  CurrentTabIndex = tab ? static_cast<size_t>(tab - Tabs.data()) : 0;
}

// ---- all of them

ShopTopModel::ShopTopModel(
  const NetworkModel::IShopResponse& response, const ShopLoadParameter* loadParam, std::optional<int64_t> initialTabId) {
  std::optional<int64_t> shopId;
  for (auto& shop : response.shopList) Shops.emplace_back(shop, initialTabId);
  // Takes the first match in the order of the answer and sets both shop and tab. Without a match
  // both stay as they were.
  auto select = [&](auto isWanted) {
    for (auto& shop : Shops)
      for (auto& tab : shop.Tabs)
        if (isWanted(tab)) {
          shopId = shop.ShopId;
          initialTabId = tab.TabId;
          return;
        }
  };
  if (loadParam && loadParam->ShopId) {
    shopId = *loadParam->ShopId;
    initialTabId = loadParam->ShopTabId;
  } else if (loadParam)
    select([&](auto& tab) {
      return std::ranges::any_of(
        tab.Products, [&](auto& product) { return product->HasTargetItem(loadParam->RewardType, loadParam->RewardId); });
    });
  // Must be worked out before the next select, which may set shopId from the tab alone. In that
  // case the ShopModel constructor has already chosen the tab.
  bool isNamed = shopId && initialTabId && FindShop(*shopId);
  // A tab decides before a shop does.
  if (initialTabId) select([tabId = *initialTabId](auto& tab) { return tab.TabId == tabId; });
  auto shop = shopId ? FindShop(*shopId) : nullptr;
  if (!shop) return;
  // When neither shop nor tab can be found, the first shop stays current.
  current = static_cast<size_t>(shop - Shops.data());
  if (isNamed) shop->ChangeSelect(*initialTabId);
}

ShopModel* ShopTopModel::FindShop(int64_t shopId) {
  auto found = std::ranges::find(Shops, shopId, &ShopModel::ShopId);
  return found == Shops.end() ? nullptr : &*found;
}

void ShopTopModel::ChangeSelect(int64_t shopId) {
  if (Shops.empty()) return;
  // Done before the switch, so the banner of the shop being left loses its mark once its new
  // products have been seen.
  CurrentShop()->UpdateBannerNewFlag();
  auto shop = FindShop(shopId);
  current = shop ? static_cast<size_t>(shop - Shops.data()) : 0;
}

void ShopTopModel::SaveAndUpdateLastDisplayedTimes() {
  if (CurrentTab()) CurrentTab()->SaveAndUpdateLastDisplayedTimes(Now());
}

std::optional<int64_t> ShopTopModel::GetTabId(int64_t productId) const {
  for (auto& shop : Shops)
    for (auto& tab : shop.Tabs)
      for (auto& product : tab.Products)
        if (product->Info.id == productId) return tab.TabId;
  return {};
}

}
