#pragma once
// By what cards are told apart in the filters of all their lists.
#include "engine/core/Enumeration.h"
#include "ui/sorting/ToggleGroupModel.h"
#include <optional>

struct CardMaster;

// By what a card does in a live.
ENUMERATION(LiveSkillFilterItem, int32_t, None = 0, EvaluationExpand = 1, ScoreUp = 2, TensionUp = 3, ComboBonusUp = 4, ComboContinue = 5,
  DamageGuard = 6, ScoreUpPerfect = 7, ScoreUpWithUnitBonus = 8, ScoreUpWithLeaderBonus = 9, ScoreHarmony = 10, ScoreFrenzy = 11,
  EvaluationExpandAndScoreUp = 12, EvaluationExpandAndComboBonusUp = 13, TensionUpAndScoreUp = 14)

// Each one that is on has to hold.
ENUMERATION(OtherFilterItem, int32_t, Duplicate = 0, RemoveUpperType = 1, RemoveProtect = 2, NotEvolved = 3, HasEvolved = 4,
  HasIntimateReward = 5, IntimateRewardCleared = 6, RemoveLevelMax = 7, IsUsedInUnit = 8, IsNotUsedInUnit = 9, IsNotAlreadyStarLesson = 10,
  IsAlreadyStarLesson = 11, TrainerCard = 100, NonTrainerCard = 101)

namespace CardFilters {

using Options = std::vector<ovo::Component::IndexedToggleModel>;
Options MainTypes();
Options Rarities();
Options LiveSkills();
Options Others();

// Where a filter is kept as bits, each option has one; below 0: none.
int TypeBit(int option);
int RarityBit(int option);
int SkillBit(int option);
int OtherBit(int option);

std::optional<LiveSkillFilterItem> SkillItemOf(const CardMaster& card);       // none for a skill that no filter knows
bool Meets(const CardMaster& card, OtherFilterItem item);      // as far as that can be told without an owned card

}
