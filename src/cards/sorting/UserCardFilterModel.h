#pragma once
// Which of the player's cards a list shows, and all of a list at once:
//
//   UserCardSortModel sort(false, SortFilterSlotSaveKey::IdolMove);
//   UserCardFilterModel filter(SortFilterSlotSaveKey::IdolMove);
//   auto shown = SortAndFilter(ovo::UserCardModelService::GetUserCards(), sort, filter);
#include "UserCardSortModel.h"
#include "ui/sorting/FilterModels.h"

// By what a card does in a live.
ENUMERATION(LiveSkillFilterItem, int32_t, None = 0, EvaluationExpand = 1, ScoreUp = 2, TensionUp = 3, ComboBonusUp = 4, ComboContinue = 5,
  DamageGuard = 6, ScoreUpPerfect = 7, ScoreUpWithUnitBonus = 8, ScoreUpWithLeaderBonus = 9, ScoreHarmony = 10, ScoreFrenzy = 11,
  EvaluationExpandAndScoreUp = 12, EvaluationExpandAndComboBonusUp = 13, TensionUpAndScoreUp = 14)
std::optional<LiveSkillFilterItem> SkillFilterItemOf(const CardMaster& card);    // none for a skill that no filter knows

// Each one that is on has to hold.
ENUMERATION(OtherFilterItem, int32_t, Duplicate = 0, RemoveUpperType = 1, RemoveProtect = 2, NotEvolved = 3, HasEvolved = 4,
  HasIntimateReward = 5, IntimateRewardCleared = 6, RemoveLevelMax = 7, IsUsedInUnit = 8, IsNotUsedInUnit = 9, IsNotAlreadyStarLesson = 10,
  IsAlreadyStarLesson = 11)

class UserCardFilterModel : public FilterModelBase {
public:
  static constexpr int DuplicatedCardNum = 2;
  explicit UserCardFilterModel(SortFilterSlotSaveKey slot);
  CheckBoxFilterModel MainTypeFilterModel, RarityFilterModel, LiveSkillFilterModel, OtherFilterModel;
  bool CanDisplay(const Card::UserCard& card) const;
  // The cards among which doubles are counted; at first all that the player has.
  template<class Cards> void UpdateDuplicateJudgementList(const Cards& cards) {
    counts.clear();
    for (auto& card : cards) ++counts[CardIdOf(*card)];
  }
  // As former versions kept them: bits, under names that begin like this. What is not there is as by default.
  void LoadOlder(const std::string& keyStart);

private:
  static int64_t CardIdOf(const Card::UserCard& card) { return card.UserCardModel().CardId; }
  static int64_t CardIdOf(IReadOnlyUserCardModel& card) { return card.CardId; }
  bool MeetsOthers(const Card::UserCard& card, const CardMaster& row) const;
  std::unordered_map<int64_t, int> counts;
};

// What passes, in its order; what is equal goes by the card's id. `cardOf(item)` gives the card of whatever is listed.
template<class Item, class CardOf = std::identity>
std::vector<Item> SortAndFilter(
  std::vector<Item> items, const UserCardSortModel& sort, const UserCardFilterModel& filter, CardOf cardOf = {}) {
  std::erase_if(items, [&](auto& item) { return !filter.CanDisplay(*cardOf(item)); });
  SortByKey(items, sort.IsAsc(), [&](auto& item) {
    auto& card = *cardOf(item);
    return std::pair(sort.GetSortKey(card), card.UserCardModel().CardId);
  });
  return items;
}
