#pragma once
// The item shops as one answer of the server describes them. Every answer brings them all anew; between two only the choice of
// shop and tab changes, and what the player has seen.
#include "foundation/Scene.h"
#include "net/messages/Shop.h"
#include "player/RewardData.h"
#include "ui/lists/BannerCarousel.h"

// A shop and its tab, or whatever sells a reward.
struct ShopLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(ShopLoadParameter, ISceneLoadParameter)
  FIELD(RewardType, ::RewardType) = ::RewardType::None;
  FIELD(RewardId, int64_t) = 0;
  FIELD(ShopId, std::optional<int32_t>);
  FIELD(ShopTabId, int32_t) = 0;
  RECORD_END
  ShopLoadParameter() = default;
  ShopLoadParameter(::RewardType rewardType, int64_t rewardId) : RewardType(rewardType), RewardId(rewardId) {}
  ShopLoadParameter(int32_t shopId, int32_t shopTabId) : ShopId(shopId), ShopTabId(shopTabId) {}
};

namespace ovo::Shop {

struct ShopProductModel : IListData {
  explicit ShopProductModel(NetworkModel::ShopProductNetworkModel product);
  NetworkModel::ShopProductNetworkModel Info;
  RewardData Price;                             // of one
  std::vector<RewardData> Items;
  bool IsNew;
  bool IsPassing = false;                       // in a shop that comes for a short time
  bool IsPack() const { return Info.packInfo.has_value(); }
  bool IsSoldOut() const { return Info.remain && *Info.remain < 1; }
  std::string Name() const { return IsPack() ? Info.packInfo->name : Items.empty() ? "" : Items[0].Name(); }
  bool HasTargetItem(RewardType type, int64_t id) const;
  std::string GetNormalProductOwnNumString() const;
  std::string ResetTiming() const;              // "毎日 4時"; empty when its stock never comes again
  std::string RemainingTime() const;            // one unit; empty without an end
};
using ShopProductModelRef = std::shared_ptr<ShopProductModel>;

struct ShopTabModel {
  explicit ShopTabModel(const NetworkModel::ShopTab& tab);
  int64_t TabId;
  std::string Name;
  std::optional<RewardData> ShuffleResource;    // what other products in it cost
  std::optional<int64_t> ShuffleTime;           // when they come by themselves
  std::vector<std::pair<RewardType, int64_t>> UseResources;
  std::vector<ShopProductModelRef> Products;    // sold out ones last
  bool IsNew() const;
  void SaveAndUpdateLastDisplayedTimes(int64_t time);
};

struct ShopBannerModel : BannerCarouselModel {
  void SetShowsNewIcon(bool shows) { showsNewIcon = shows; }
};

struct ShopModel {
  ShopModel(const NetworkModel::ShopInfo& shop, std::optional<int64_t> initialTabId);
  int64_t ShopId;
  std::string BackgroundImageName;
  std::optional<int64_t> EndTime;
  bool CanCloseManually;
  std::optional<NetworkModel::ShopAppearanceCountNetworkModel> Appearance;
  std::shared_ptr<ShopBannerModel> BannerModel;
  std::vector<ShopTabModel> Tabs;
  size_t CurrentTabIndex = 0;
  ShopTabModel* CurrentTab() { return Tabs.empty() ? nullptr : &Tabs[CurrentTabIndex]; }
  const ShopTabModel* FindTab(int64_t tabId) const;
  void ChangeSelect(int64_t tabId);
  void UpdateBannerNewFlag() { BannerModel->SetShowsNewIcon(HasNewProduct()); }

private:
  bool HasNewProduct() const { return std::ranges::any_of(Tabs, &ShopTabModel::IsNew); }
};

class ShopTopModel {
public:
  // Opens where the parameter says, else at that tab.
  ShopTopModel(const NetworkModel::IShopResponse& response, const ShopLoadParameter* loadParam, std::optional<int64_t> initialTabId);
  std::vector<ShopModel> Shops;
  ShopModel* CurrentShop() { return Shops.empty() ? nullptr : &Shops[current]; }
  ShopTabModel* CurrentTab() { return Shops.empty() ? nullptr : CurrentShop()->CurrentTab(); }
  void ChangeSelect(int64_t shopId);
  void SaveAndUpdateLastDisplayedTimes();
  ShopModel* FindShop(int64_t shopId);
  std::optional<int64_t> GetTabId(int64_t productId) const;

private:
  size_t current = 0;
};

}
