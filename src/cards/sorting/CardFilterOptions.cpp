/*
 * Supplies the options of the card filters and the rules that go with them. The four lists pair
 * enum values with labels, and some with a sign and a colour; the Bit functions turn such a value
 * into a bit number. SkillItemOf and Meets start from a card instead and tell which items it falls
 * under. An item's value thus ties its option, its bit and its test together.
 */
#include "CardFilterOptions.h"
#include "cards/CardMaster.h"
#include "cards/OwnedCounts.h"

using ovo::Component::IndexedToggleModel;

namespace CardFilters {

std::vector<IndexedToggleModel> MainTypes() {
  std::vector<IndexedToggleModel> options;
  using enum CardType;
  // The options appear in the order written here, whatever the values of the enum.
  for (auto type : {Vocalist, VarietyIdol, Model, Player, Dancer, NoType}) {
    auto row = CardTypeMaster::GetByPK(static_cast<int64_t>(type));
    options.emplace_back(type, row ? row->TypeName : "", true, ovo::CardTypeUtility::SignOf(type), ovo::CardTypeUtility::ColorOf(type));
  }
  return options;
}

std::vector<IndexedToggleModel> Rarities() {
  std::vector<IndexedToggleModel> options;
  // Goes through the enum itself, so a new rarity gets an option without a change here; without a
  // master row its label is empty.
  for (auto& [name, value] : Engine::EnumOf<Rarity>().Items()) {
    auto rarity = static_cast<Rarity>(value);
    if (rarity == Rarity::None) continue;
    auto row = CardRarityMaster::GetByPK(static_cast<int32_t>(value));
    options.emplace_back(rarity, row ? row->RarityName : "", true, "star", CardRarityExtention::ColorsOf(rarity).Dark);
  }
  return options;
}

std::vector<IndexedToggleModel> LiveSkills() {
  using enum LiveSkillFilterItem;
  return {{None, "なし", true}, {EvaluationExpand, "判定強化", true}, {ScoreUp, "スコアUP", true}, {TensionUp, "テンションUP", true},
    {ComboBonusUp, "コンボボーナスUP", true}, {ComboContinue, "コンボ継続", true}, {DamageGuard, "テンションシールド", true},
    {ScoreUpPerfect, "パーフェクトスコアUP", true}, {ScoreUpWithUnitBonus, "ユニットボーナススコアUP", true},
    {ScoreUpWithLeaderBonus, "リーダーボーナススコアUP", true}, {ScoreHarmony, "スコアハーモニー", true},
    {ScoreFrenzy, "スコアフレンジー", true}, {EvaluationExpandAndScoreUp, "判定強化&スコアUP", true},
    {EvaluationExpandAndComboBonusUp, "判定強化&コンボボーナスUP", true}, {TensionUpAndScoreUp, "テンションUP&スコアUP", true}};
}

std::vector<IndexedToggleModel> Others() {
  using enum OtherFilterItem;
  return {{Duplicate, "同カード2枚以上"}, {RemoveUpperType, "上位タイプを除く"}, {RemoveProtect, "保護カードを除く"},
    {NotEvolved, "進化先カード未入手"}, {HasEvolved, "進化先カード入手済み"}, {HasIntimateReward, "親密度MAX報酬未獲得"},
    {IntimateRewardCleared, "親密度MAX報酬獲得済み"}, {RemoveLevelMax, "レベルMAXを除く"}, {IsUsedInUnit, "ユニット編成中"},
    {IsNotUsedInUnit, "ユニット未編成"}, {IsNotAlreadyStarLesson, "STAR LESSON未完了"}, {IsAlreadyStarLesson, "STAR LESSON完了済み"}};
}

int TypeBit(int option) { return option == static_cast<int>(CardType::NoType) ? 0 : option; }
int RarityBit(int option) { return option; }
// Options 9 to 11 and 12 to 14 trade places: 9 gives 12, 12 gives 9 and 14 gives 11, while 0 to 8
// stay. From 0 to 14 no two options share a bit.
int SkillBit(int option) { return option < 9 ? option : option < 12 ? option + 3 : option - 3; }
// The table is indexed by option, which must not be negative. Past its ten entries there is no
// bit: 9 gives 16, 10 gives -1, and a caller has to check for that before shifting.
int OtherBit(int option) {
  constexpr int bits[]{1, 2, 3, 5, 12, 6, 13, 7, 15, 16};
  return option < std::ssize(bits) ? bits[option] : -1;
}

// None is an item of its own, for cards without a skill; an empty result means a multiple skill
// whose combination has no item.
std::optional<LiveSkillFilterItem> SkillItemOf(const CardMaster& card) {
  auto skill = card.LiveSkillMemberMaster();
  if (!skill) return LiveSkillFilterItem::None;
  // Both kinds must be among the parts, in any order, and further parts do no harm.
  auto is = [&](LiveSkillType a, LiveSkillType b) {
    auto parts = skill->MultipleSkillMasterList();
    return std::ranges::find(parts, a, &LiveSkillMemberMaster::SkillType) != parts.end() &&
      std::ranges::find(parts, b, &LiveSkillMemberMaster::SkillType) != parts.end();
  };
  // Carried over by name and not by value, so renaming an item in one enum alone breaks the match.
  if (skill->SkillType() != LiveSkillType::Multiple)             // the same names stand in both
    return Engine::ParseEnum<LiveSkillFilterItem>(Engine::NameOf(skill->SkillType()));
  using Skill = LiveSkillType;
  using enum LiveSkillFilterItem;
  // The first match wins: a skill with EvaluationExpand, ScoreUp and ComboBonusUp counts as the
  // first pair only.
  if (is(Skill::EvaluationExpand, Skill::ScoreUp)) return EvaluationExpandAndScoreUp;
  if (is(Skill::EvaluationExpand, Skill::ComboBonusUp)) return EvaluationExpandAndComboBonusUp;
  if (is(Skill::TensionUp, Skill::ScoreUp)) return TensionUpAndScoreUp;
  return std::nullopt;
}

// Items without a case, such as Duplicate or RemoveProtect, let every card pass, so a true for
// them tells nothing about the card.
bool Meets(const CardMaster& card, OtherFilterItem item) {
  switch (item) {
    using enum OtherFilterItem;
    // A card that can't evolve meets neither item. For NotEvolved the right side of the comparison
    // is false, so the card passes when its evolved one has not been acquired; for HasEvolved it
    // is the reverse.
    case NotEvolved:
    case HasEvolved:
      return EvolutionMaster::CanEvolveCard(card.CardId) &&
        ovo::UserAcquiredCardModelService::IsAcquiredEvolvedCard(card.CardId) == (item == HasEvolved);
    // Not simply the opposite of the next case: a card whose MaxIntimate is 0 meets neither unless
    // IsMyRarityIntimateMax holds for it.
    case HasIntimateReward: return card.MaxIntimate() > 0 && !card.IsMyRarityIntimateMax();
    case IntimateRewardCleared: return card.IsMyRarityIntimateMax();
    case TrainerCard: return card.IsStock();
    case NonTrainerCard: return !card.IsStock();
    default: return true;
  }
}

}
