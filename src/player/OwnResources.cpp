/*
 * Keeps the resources listed in a server reply and picks from them what a header shows. Lookups
 * return the first match in the order of the reply, so that order decides when several fit.
 * OwnResourceViewModel copies its figures when it is built; after UpdateCoinResource a new one is
 * needed to show the new numbers.
 */
#include "OwnResources.h"
#include "net/messages/Gacha.h"
#include <algorithm>

namespace ovo::Component {

bool OwnResourceModel::IsAmong(const std::vector<ResourceKey>& targets) const {
  return std::ranges::any_of(targets, [this](auto& target) { return IsSame(target.first, target.second); });
}

OwnResourcesModel::OwnResourcesModel(const std::vector<NetworkModel::GachaOwnResourceNetworkModel>& records) {
  for (auto& record : records) {
    auto type = static_cast<RewardType>(record.type);
    // Only the premium coin may be the main resource here. A record without a hidden flag counts
    // as visible.
    resources.push_back({type, record.id, record.amount, RewardTypeExtension::IsZenithCoin(type), !record.hidden.value_or(false)});
  }
}

std::vector<std::string> OwnResourcesModel::IconNames() const {
  std::vector<std::string> names;
  for (auto& resource : resources) names.push_back(resource.IconName());
  return names;
}

const OwnResourceModel* OwnResourcesModel::GetResource(RewardType type, std::optional<int64_t> id) const {
  bool isOnlyOne = RewardTypeExtension::IsZenithCoin(type) || type == RewardType::FriendPoint;
  for (auto& resource : resources)
    if (resource.Type == type && (isOnlyOne || resource.Id == id)) return &resource;
  return nullptr;
}

int64_t OwnResourcesModel::GetResourceNum(RewardType type, std::optional<int64_t> id, bool freeToMerged) const {
  auto resource = GetResource(type, id);
  int64_t num = resource ? resource->Num : 0;
  // Free and paid coins are added on request: 300 and 200 give 500. The inner call asks for
  // another type, so it goes no deeper.
  return type == RewardType::ZenithCoin && freeToMerged ? num + GetResourceNum(RewardType::PaidCoin, {}, false) : num;
}

void OwnResourcesModel::UpdateCoinResource(const CoinResourceModel& coin) {
  // The const_cast only undoes the const added by GetResource, as the entries belong to this
  // non-const object. A coin without an entry is skipped, not added.
  for (auto [type, num] : {std::pair(RewardType::PaidCoin, coin.Paid), {RewardType::ZenithCoin, coin.Free}})
    if (auto resource = const_cast<OwnResourceModel*>(GetResource(type, {}))) resource->UpdateNum(num);
  // Published after both entries are set, so a listener that reads this model finds the new
  // numbers.
  OnUpdateCoinResource.Publish(coin);
}

const OwnResourceModel* OwnResourcesModel::GetMainResource(const std::vector<ResourceKey>& targets) const {
  // The order of the resources decides, not that of the targets. The pointer leads into this
  // model's vector and is valid only as long as that entry.
  for (auto& resource : resources)
    if (resource.ShowInMain && resource.IsAmong(targets)) return &resource;
  return nullptr;
}

std::vector<OwnResourceModel> OwnResourcesModel::GetOtherResources(const std::vector<ResourceKey>& targets) const {
  std::vector<OwnResourceModel> others;
  for (auto& resource : resources)
    if (resource.ShowableAsOtherResource && !RewardTypeExtension::IsZenithCoin(resource.Type) && resource.IsAmong(targets))
      others.push_back(resource);
  return others;
}

OwnResourceViewModel::OwnResourceViewModel(const OwnResourcesModel& own, const std::vector<ResourceKey>& shown)
  : OtherResourceModelList(own.GetOtherResources(shown)) {
  auto main = own.GetMainResource(shown);
  if (!main) return;
  MainResourceModel = *main;
  if (!RewardTypeExtension::IsZenithCoin(main->Type)) return;
  // Replaces the entry found by one holding the free and paid coins together; the paid part is
  // also given separately below.
  MainResourceModel = OwnResourceModel{RewardType::ZenithCoin, 0, own.GetResourceNum(RewardType::ZenithCoin, {}, true), false, true};
  PaidCoinOwnNum = own.GetResourceNum(RewardType::PaidCoin, {}, false);
}

}
