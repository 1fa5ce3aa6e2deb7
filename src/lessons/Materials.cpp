/*
 * Keeps what is chosen for a gauge within its need and the stock, and works out a recommended
 * choice. Each limit follows from the other choices: those for the same gauge lower what is still
 * needed, and those for other gauges lower the stock of the same material. SelectRecommend clears
 * a gauge, hands the free stock to LessonUtility, and puts the numbers back by id. Need must be
 * set before limits are worked out.
 */
#include "Materials.h"
#include "ui/sorting/SortModel.h"
#include <algorithm>
#include <numeric>

namespace Lessons {

// Rounds up, for a need and an amount of at least 1: 250 at 100 each gives (250 + 99) / 100 = 3.
static int64_t DivideUp(int64_t need, int64_t amount) { return (need + amount - 1) / amount; }

template<class List, class Amount> static int64_t SumOf(const List& list, Amount amount) {
  return std::accumulate(list.begin(), list.end(), int64_t{0}, [&](int64_t sum, auto& item) { return sum + std::invoke(amount, item); });
}

// ---- what is chosen

std::vector<std::shared_ptr<LessonMaterial>> LessonMaterials::Of(int64_t gaugeId) const {
  std::vector<std::shared_ptr<LessonMaterial>> found;
  std::ranges::copy_if(Items, std::back_inserter(found), [=](auto& item) { return item->GaugeId == gaugeId; });
  return found;
}
int64_t LessonMaterials::TotalSelected(int64_t gaugeId) const { return SumOf(Of(gaugeId), &LessonMaterial::TotalSelectedAcquireAmount); }
bool LessonMaterials::IsSelectAny() const {
  return std::ranges::any_of(Items, [](auto& item) { return item->UseNum > 0; });
}
Engine::OrderedMap<int64_t, int64_t> LessonMaterials::UseNums() const {
  Engine::OrderedMap<int64_t, int64_t> nums;
  for (auto& item : Items)
    if (item->UseNum > 0) nums[item->Id] += item->UseNum;
  return nums;
}
void LessonMaterials::Reset() {
  for (auto& item : Items) item->SetUseNum(0);
}

int64_t LessonMaterials::UsableNum(const LessonMaterial& item) const {
  int64_t usable = item.OwnedNum;
  // The same material may be listed under several gauges, all drawing on one stock: of 10 owned, 4
  // chosen for another gauge leave 6.
  for (auto& other : Items)
    if (other->Id == item.Id && other->Type == item.Type && other->GaugeId != item.GaugeId) usable -= other->UseNum;
  return std::max<int64_t>(usable, 0);
}

// What the others leave open, in whole pieces.
int64_t LessonMaterials::Limit(const LessonMaterial& item) const {
  // The item's own share is added back, as it may keep that. With a need of 300 and 250 chosen,
  // 100 of it from this item at 50 each, the rest is 150, so 3 pieces.
  int64_t rest = Need(item.GaugeId) - TotalSelected(item.GaugeId) + item.TotalSelectedAcquireAmount();
  return rest <= 0 ? 0 : std::min(DivideUp(rest, item.AcquireAmount), UsableNum(item));
}

void LessonMaterials::UpdateMaxUsableNum(int64_t gaugeId) {
  auto items = Of(gaugeId);
  // Numbers are only ever lowered in here, so the loop comes to an end.
  for (bool isLowered = true; isLowered;) {     // then the others may leave more open
    auto before = TotalSelected(gaugeId);
    for (auto& item : items) item->SetMaxUsableNum(Limit(*item));  // one after the other: together they could give too little
    isLowered = TotalSelected(gaugeId) != before;
  }
}

void LessonMaterials::SelectRecommend(int64_t gaugeId) {
  auto items = Of(gaugeId);
  for (auto& item : items) item->SetUseNum(0);
  // Opens the limits again first, since SetUseNum below cuts to MaxUsableNum, which may still be
  // low from the earlier choice.
  UpdateMaxUsableNum(gaugeId);
  std::vector<LessonUtility::RecommendableDataModel> candidates;
  for (auto& item : items)
    if (auto usable = UsableNum(*item)) candidates.push_back({item->Id, item->AcquireAmount, usable});
  for (auto& chosen : LessonUtility::SelectRecommend(std::move(candidates), Need(gaugeId)))
    (*std::ranges::find(items, chosen.Id, &LessonMaterial::Id))->SetUseNum(chosen.UseNum);
  UpdateMaxUsableNum(gaugeId);
}

// ---- the recommendation

namespace LessonUtility {

using Candidates = std::vector<RecommendableDataModel>;

// From the largest down, as many as fit. Where the smaller ones can't give the rest, one more of the larger does.
static void TakeMinimum(Candidates& list, int64_t need) {
  SortByKey(list, false, [](auto& item) { return item.AcquireAmount; });
  for (auto target = list.begin(); need > 0 && target != list.end();) {
    auto lower = std::ranges::find_if(target, list.end(), [&](auto& item) { return item.AcquireAmount < target->AcquireAmount; });
    // A need of 250 with five 100s and three 30s: two 100s leave 50, which the 30s can give; one
    // 30 leaves 20, nothing is smaller, so a second is added, 260 in all.
    target->SetUseNum(need / target->AcquireAmount);
    need -= target->TotalSelectedAcquireAmount();
    auto smaller = SumOf(std::ranges::subrange(lower, list.end()), &RecommendableDataModel::TotalMaxAcquireAmount);
    if (!target->IsUsingAll() && smaller < need) return target->SetUseNum(target->UseNum + 1);
    target = lower;
  }
}

// Several small ones for a larger one, where that gives enough and no more than before.
static void TradeUp(Candidates& list, int64_t need) {
  SortByKey(list, true, [](auto& item) { return item.AcquireAmount; });
  for (auto item = list.begin(); item != list.end(); ++item) {
    if (item->UseNum < 1) continue;
    for (auto other = item + 1; other != list.end(); ++other) {
      if (other->IsUsingAll()) continue;
      int64_t total = SumOf(list, &RecommendableDataModel::TotalSelectedAcquireAmount);
      // How many small ones may go once a larger is added. For a need of 100 met by five 20s, a
      // free 40 replaces (100 + 40 - 100) / 20 = 2 of them. A 50 would also replace 2, but 40 is
      // less than 50, so the total would grow and it is refused.
      int64_t dropped = (total + other->AcquireAmount - need) / item->AcquireAmount;
      if (item->UseNum < dropped || item->AcquireAmount * dropped < other->AcquireAmount) continue;
      item->SetUseNum(item->UseNum - dropped);
      other->SetUseNum(other->UseNum + 1);
    }
  }
}

Candidates SelectRecommend(Candidates list, int64_t need) {
  if (need < SumOf(list, &RecommendableDataModel::TotalMaxAcquireAmount)) {
    TakeMinimum(list, need);
    TradeUp(list, need);
  } else
    for (auto& item : list) item.SetUseNum(item.OwnedNum);
  return list;
}

}

}
