#pragma once
// What a lesson uses up, stock cards or items, and how many of each the player has chosen. Nobody can choose more than helps.
//
//   LessonMaterials materials;
//   materials.Need = [&](int64_t gaugeId) { return … };       // what a gauge still lacks
//   materials.Items[0]->SetUseNum(3);
//   materials.UpdateMaxUsableNum(gaugeId);                    // after every choice
#include "engine/core/OrderedMap.h"
#include "player/RewardData.h"
#include "ui/lists/ListData.h"
#include <functional>

namespace Lessons {

struct LessonMaterial : IFlexibleSizeListData {
  LessonMaterial(RewardType type, int64_t id, int64_t gaugeId, int64_t acquireAmount, int64_t ownedNum)
    : Type(type), Id(id), GaugeId(gaugeId), AcquireAmount(acquireAmount), OwnedNum(ownedNum), MaxUsableNum(ownedNum) {}
  RewardType Type;
  int64_t Id, GaugeId;                          // the gauge that it feeds; 0 where there is only one
  int64_t AcquireAmount;                        // that one of them gives
  int64_t OwnedNum, MaxUsableNum, UseNum = 0;

  int64_t TotalSelectedAcquireAmount() const { return AcquireAmount * UseNum; }
  void SetUseNum(int64_t num) { UseNum = std::min(num, MaxUsableNum); }
  void SetMaxUsableNum(int64_t num) {
    MaxUsableNum = std::min(num, OwnedNum);
    SetUseNum(UseNum);
  }
};

class LessonMaterials {
public:
  std::vector<std::shared_ptr<LessonMaterial>> Items;
  std::function<int64_t(int64_t gaugeId)> Need;

  std::vector<std::shared_ptr<LessonMaterial>> Of(int64_t gaugeId) const;
  int64_t TotalSelected(int64_t gaugeId) const;                // what the chosen ones give
  bool IsSelectAny() const;
  Engine::OrderedMap<int64_t, int64_t> UseNums() const;        // of those that are chosen, by their ids
  void Reset();
  void UpdateMaxUsableNum(int64_t gaugeId);
  void SelectRecommend(int64_t gaugeId);        // in place of what was chosen for it

private:
  int64_t UsableNum(const LessonMaterial& item) const;         // that no other gauge is to get
  int64_t Limit(const LessonMaterial& item) const;
};

// How many of each give what is needed: few pieces, and little too much.
namespace LessonUtility {
struct RecommendableDataModel {
  int64_t Id, AcquireAmount, OwnedNum, UseNum = 0;
  int64_t TotalSelectedAcquireAmount() const { return AcquireAmount * UseNum; }
  int64_t TotalMaxAcquireAmount() const { return AcquireAmount * OwnedNum; }
  bool IsUsingAll() const { return OwnedNum == UseNum; }
  void SetUseNum(int64_t num) { UseNum = std::min(num, OwnedNum); }
};
// Each of them with its UseNum.
std::vector<RecommendableDataModel> SelectRecommend(std::vector<RecommendableDataModel> targetList, int64_t necessaryAmount);
}

}
