#pragma once
// What a spending screen shows of the player's resources, from that screen's own reply: one main resource, mostly the
// premium coin, and some others. The premium coin has two entries, the free and the paid part.
#include "RewardData.h"
#include "engine/core/Stream.h"
#include <optional>

namespace NetworkModel {
struct GachaOwnResourceNetworkModel;
}

// The premium coin held.
struct CoinResourceModel {
  int64_t Paid = 0, Free = 0;
  int64_t Merged() const { return Paid + Free; }
};

namespace ovo::Component {

using ResourceKey = std::pair<RewardType, int64_t>;

struct OwnResourceModel {
  RewardType Type = RewardType::None;
  int64_t Id = 0, Num = 0;
  bool ShowInMain = false, ShowableAsOtherResource = false;
  std::string IconName() const { return RewardData(Type, Id, Num).MiniIconFileName(); }
  bool IsSame(RewardType type, int64_t id) const { return Type == type && Id == id; }
  bool IsAmong(const std::vector<ResourceKey>& targets) const;
  void UpdateNum(int64_t num) { Num = num; }
};

class OwnResourcesModel {
public:
  explicit OwnResourcesModel(const std::vector<NetworkModel::GachaOwnResourceNetworkModel>& resources);
  explicit OwnResourcesModel(std::vector<OwnResourceModel> resourceModels) : resources(std::move(resourceModels)) {}

  Engine::Subject<CoinResourceModel> OnUpdateCoinResource;
  const std::vector<OwnResourceModel>& Resources() const { return resources; }
  std::vector<std::string> IconNames() const;                  // to be loaded beforehand

  // Premium coin and friend points have one entry each, whatever the id.
  const OwnResourceModel* GetResource(RewardType type, std::optional<int64_t> id) const;
  int64_t GetResourceNum(RewardType type, std::optional<int64_t> id, bool freeToMerged) const;
  void UpdateCoinResource(const CoinResourceModel& coin);
  const OwnResourceModel* GetMainResource(const std::vector<ResourceKey>& targets) const;
  std::vector<OwnResourceModel> GetOtherResources(const std::vector<ResourceKey>& targets) const;

private:
  std::vector<OwnResourceModel> resources;
};
using OwnResourcesRef = std::shared_ptr<OwnResourcesModel>;

// What one header shows of them.
struct OwnResourceViewModel {
  OwnResourceViewModel(const OwnResourcesModel& own, const std::vector<ResourceKey>& shown);
  std::optional<OwnResourceModel> MainResourceModel;
  std::vector<OwnResourceModel> OtherResourceModelList;
  std::optional<int64_t> PaidCoinOwnNum;        // when the main one is the premium coin
};

// A number between bounds, changed in steps. It tells every update, also one to the same value.
class AddSubModel {
public:
  AddSubModel(int64_t initValue, int64_t max, int64_t min, int64_t addSubBaseValue)
    : CurrentValue(initValue), MaxNum(std::max(max, min)), MinNum(min), AddSubBaseValue(std::max<int64_t>(addSubBaseValue, 1)) {}
  int64_t CurrentValue;
  const int64_t MaxNum, MinNum, AddSubBaseValue;
  Engine::Subject<int64_t> OnValueChanged;
  bool IsMaxValue() const { return CurrentValue >= MaxNum; }
  bool IsMinValue() const { return CurrentValue <= MinNum; }

  void Update(int64_t newValue) {
    CurrentValue = std::clamp(newValue, MinNum, MaxNum);
    OnValueChanged.Publish(CurrentValue);
  }
  void Add(int64_t value) { Update(CurrentValue + value); }
  void Sub(int64_t value) { Update(CurrentValue - value); }
  // While a button is held: the step grows tenfold with each tenfold number of repeats.
  void AddForLongTap(int64_t baseValue, int64_t count) { Add(LongTapStep(baseValue, count)); }
  void SubForLongTap(int64_t baseValue, int64_t count) { Sub(LongTapStep(baseValue, count)); }

private:
  static int64_t LongTapStep(int64_t step, int64_t count) {
    while (step > 0 && step <= count / 10) step *= 10;
    return step;
  }
};

}
