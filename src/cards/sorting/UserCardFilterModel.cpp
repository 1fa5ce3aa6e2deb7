/*
 * Decides which of the player's cards a list shows. The constructor counts the cards for the
 * duplicate check, loads the saved choice and, where settings in the older bit form exist, takes
 * those over and removes them. CanDisplay then tests rarity, type and skill, and hands the card to
 * MeetsOthers if further conditions are on. The counts are a snapshot: after the cards change,
 * UpdateDuplicateJudgementList has to run again before duplicates are judged rightly.
 */
#include "UserCardFilterModel.h"
#include "cards/OwnedCounts.h"
#include "player/Player.h"

using ovo::Component::IndexedToggleModel;

// ---- what there is to choose

namespace CardFilters {

static std::vector<IndexedToggleModel> MainTypes() {
  std::vector<IndexedToggleModel> options;
  using enum CardType;
  for (auto type : {Vocalist, VarietyIdol, Model, Player, Dancer, NoType}) {
    auto row = CardTypeMaster::GetByPK(static_cast<int64_t>(type));
    // A type without a master row still gets its option, with an empty name.
    options.emplace_back(type, row ? row->TypeName : "", true, ovo::CardTypeUtility::SignOf(type), ovo::CardTypeUtility::ColorOf(type));
  }
  return options;
}

static std::vector<IndexedToggleModel> Rarities() {
  std::vector<IndexedToggleModel> options;
  for (auto& [name, value] : Engine::EnumOf<Rarity>().Items()) {
    auto rarity = static_cast<Rarity>(value);
    if (rarity == Rarity::None) continue;
    auto row = CardRarityMaster::GetByPK(static_cast<int32_t>(value));
    options.emplace_back(rarity, row ? row->RarityName : "", true, "star", CardRarityExtention::ColorsOf(rarity).Dark);
  }
  return options;
}

static std::vector<IndexedToggleModel> LiveSkills() {
  using enum LiveSkillFilterItem;
  return {{None, "なし", true}, {EvaluationExpand, "判定強化", true}, {ScoreUp, "スコアUP", true}, {TensionUp, "テンションUP", true},
    {ComboBonusUp, "コンボボーナスUP", true}, {ComboContinue, "コンボ継続", true}, {DamageGuard, "テンションシールド", true},
    {ScoreUpPerfect, "パーフェクトスコアUP", true}, {ScoreUpWithUnitBonus, "ユニットボーナススコアUP", true},
    {ScoreUpWithLeaderBonus, "リーダーボーナススコアUP", true}, {ScoreHarmony, "スコアハーモニー", true},
    {ScoreFrenzy, "スコアフレンジー", true}, {EvaluationExpandAndScoreUp, "判定強化&スコアUP", true},
    {EvaluationExpandAndComboBonusUp, "判定強化&コンボボーナスUP", true}, {TensionUpAndScoreUp, "テンションUP&スコアUP", true}};
}

static std::vector<IndexedToggleModel> Others() {
  using enum OtherFilterItem;
  return {{Duplicate, "同カード2枚以上"}, {RemoveUpperType, "上位タイプを除く"}, {RemoveProtect, "保護カードを除く"},
    {NotEvolved, "進化先カード未入手"}, {HasEvolved, "進化先カード入手済み"}, {HasIntimateReward, "親密度MAX報酬未獲得"},
    {IntimateRewardCleared, "親密度MAX報酬獲得済み"}, {RemoveLevelMax, "レベルMAXを除く"}, {IsUsedInUnit, "ユニット編成中"},
    {IsNotUsedInUnit, "ユニット未編成"}, {IsNotAlreadyStarLesson, "STAR LESSON未完了"}, {IsAlreadyStarLesson, "STAR LESSON完了済み"}};
}

// Which bit a former version gave an option; below 0 for options that it did not have.
static int OlderTypeBit(int option) { return option == static_cast<int>(CardType::NoType) ? 0 : option; }
static int OlderRarityBit(int option) { return option; }
// The last two groups of three trade places: ScoreUpWithLeaderBonus 9 was bit 12, and
// EvaluationExpandAndScoreUp 12 was bit 9. Lower values are their own bits.
static int OlderSkillBit(int option) { return option < 9 ? option : option < 12 ? option + 3 : option - 3; }
static int OlderOtherBit(int option) {
  // Indexed by option: Duplicate 0 had bit 1, HasEvolved 4 had bit 12. The table ends at
  // IsNotUsedInUnit 9, so both STAR LESSON options give -1 and take their default. Reordering
  // OtherFilterItem would break this.
  constexpr int bits[]{1, 2, 3, 5, 12, 6, 13, 7, 15, 16};
  return option < std::ssize(bits) ? bits[option] : -1;
}

}

UserCardFilterModel::UserCardFilterModel(SortFilterSlotSaveKey slot)
  : FilterModelBase({&MainTypeFilterModel, &RarityFilterModel, &LiveSkillFilterModel, &OtherFilterModel}),
    MainTypeFilterModel(FilterSaveKey::MainTypeUserCard, slot, CardFilters::MainTypes()),
    RarityFilterModel(FilterSaveKey::RarityUserCard, slot, CardFilters::Rarities()),
    LiveSkillFilterModel(FilterSaveKey::LiveSkillUserCard, slot, CardFilters::LiveSkills()),
    OtherFilterModel(FilterSaveKey::OtherUserCard, slot, CardFilters::Others()) {
  UpdateDuplicateJudgementList(ovo::UserCardModelService::GetUserCardModelList());
  // Comes before the older settings are looked at, so that those win where both exist.
  LoadSaveData();
  std::string scene(Engine::NameOf(slot));
  constexpr std::string_view olderNames[]{"CardTypeFilter", "CardRarityFilter", "CardLiveSkillFilter", "CardOtherFilter"};
  // One older key is enough to take over the whole set; a filter whose own key is missing then
  // goes to its defaults, even if LoadSaveData has just set it otherwise.
  if (std::ranges::none_of(olderNames, [&](auto name) { return SaveManager::HasKey(scene + std::string(name)); })) return;
  LoadOlder(scene);
  Save();
  // Deleted after Save, so the choice is in its new form before the old one goes. Without this,
  // the older settings would override the player's newer choice each time a model is made.
  for (auto name : olderNames) SaveManager::DeleteKey(scene + std::string(name));
}

void UserCardFilterModel::LoadOlder(const std::string& keyStart) {
  auto load = [&](CheckBoxFilterModel& filter, std::string_view name, int (*bitOf)(int)) {
    auto key = keyStart + std::string(name);
    bool isStored = SaveManager::HasKey(key);
    int32_t bits = isStored ? SaveManager::GetInt(key, 0) : 0;
    filter.Options.Load([&](const IndexedToggleModel& option) {
      int bit = isStored ? bitOf(option.Index) : -1;
      // The shift binds before the &. With bits = 10, Duplicate at bit 1 gives 5 & 1, on;
      // RemoveUpperType at bit 2 gives 2 & 1, off.
      return bit < 0 ? option.IsOnByDefault : (bits >> bit & 1) != 0;
    });
  };
  load(MainTypeFilterModel, "CardTypeFilter", CardFilters::OlderTypeBit);
  load(RarityFilterModel, "CardRarityFilter", CardFilters::OlderRarityBit);
  load(LiveSkillFilterModel, "CardLiveSkillFilter", CardFilters::OlderSkillBit);
  load(OtherFilterModel, "CardOtherFilter", CardFilters::OlderOtherBit);
}

// ---- which card passes

std::optional<LiveSkillFilterItem> SkillFilterItemOf(const CardMaster& card) {
  auto skill = card.LiveSkillMemberMaster();
  // No skill is a choice of its own, unlike the empty result below, which means that the skill
  // fits no option.
  if (!skill) return LiveSkillFilterItem::None;
  auto is = [&](LiveSkillType a, LiveSkillType b) {
    auto parts = skill->MultipleSkillMasterList();
    return std::ranges::find(parts, a, &LiveSkillMemberMaster::SkillType) != parts.end() &&
      std::ranges::find(parts, b, &LiveSkillMemberMaster::SkillType) != parts.end();
  };
  if (skill->SkillType() != LiveSkillType::Multiple)             // the same names stand in both
    return Engine::ParseEnum<LiveSkillFilterItem>(Engine::NameOf(skill->SkillType()));
  using Skill = LiveSkillType;
  using enum LiveSkillFilterItem;
  // The first pair found decides, whatever the order of the parts: a skill with EvaluationExpand,
  // ScoreUp and TensionUp counts as EvaluationExpandAndScoreUp and is not found under
  // TensionUpAndScoreUp.
  if (is(Skill::EvaluationExpand, Skill::ScoreUp)) return EvaluationExpandAndScoreUp;
  if (is(Skill::EvaluationExpand, Skill::ComboBonusUp)) return EvaluationExpandAndComboBonusUp;
  if (is(Skill::TensionUp, Skill::ScoreUp)) return TensionUpAndScoreUp;
  return std::nullopt;
}

bool UserCardFilterModel::CanDisplay(const Card::UserCard& card) const {
  auto row = card.CardMaster();
  if (!row || !RarityFilterModel.IsOn(row->Rarity())) return false;
  // Taken from the owned card, not from its master row, and worked out only when the type filter
  // is not at its default.
  auto type = [&] { return ovo::CardTypeUtility::ToInferiorTypeIfSuperiorType(card.CardTypeModel().MainTypeModel.Type); };
  if (!MainTypeFilterModel.IsDefault() && !MainTypeFilterModel.Passes(type())) return false;
  // Empty both for an untouched filter and for a skill without an option; either way the card is
  // not held back here.
  auto skill = LiveSkillFilterModel.IsDefault() ? std::nullopt : SkillFilterItemOf(*row);
  if (skill && !LiveSkillFilterModel.IsOn(*skill)) return false;
  // With no condition on, the lookups in MeetsOthers are spared.
  return !OtherFilterModel.Options.IsAnyOn() || MeetsOthers(card, *row);
}

bool UserCardFilterModel::MeetsOthers(const Card::UserCard& card, const CardMaster& row) const {
  auto cardId = row.CardId;
  auto isEvolved = [=] { return ovo::UserAcquiredCardModelService::IsAcquiredEvolvedCard(cardId); };
  auto meets = [&](OtherFilterItem item) {
    switch (item) {
      using enum OtherFilterItem;
      case Duplicate: {
        // The card itself is in the count, so 2 means one more like it. A card outside the counted
        // list is no duplicate.
        auto found = counts.find(cardId);
        return found != counts.end() && found->second >= DuplicatedCardNum;
      }
      case RemoveUpperType: return !ovo::CardTypeUtility::IsSuperiorType(card.CardTypeModel().MainTypeModel.Type);
      case RemoveProtect: return !card.UserCardModel().IsLocked;
      // A card that cannot evolve fails this and HasEvolved alike, so it vanishes as soon as
      // either is on.
      case NotEvolved: return EvolutionMaster::CanEvolveCard(cardId) && !isEvolved();
      case HasEvolved: return EvolutionMaster::CanEvolveCard(cardId) && isEvolved();
      case HasIntimateReward: return !row.IsMyRarityIntimateMax();
      case IntimateRewardCleared: return row.IsMyRarityIntimateMax();
      case RemoveLevelMax: return !card.IsLevelMax();
      case IsUsedInUnit: return Player::Instance().IsInUnit(card.UserCardId());
      case IsNotUsedInUnit: return !Player::Instance().IsInUnit(card.UserCardId());
      // Asks for a star potential first: a card that has none is not shown as still to be done.
      case IsNotAlreadyStarLesson: return card.PotentialModel().StarRarityPotential() && !card.IsAlreadyStarLesson();
      case IsAlreadyStarLesson: return card.IsAlreadyStarLesson();
    }
    return true;
  };
  // Opposites cancel out: with IsUsedInUnit and IsNotUsedInUnit both on, no card passes.
  return std::ranges::all_of(OtherFilterModel.Options.ToggleModels(),
    [&](auto& option) { return !option.IsOn || meets(static_cast<OtherFilterItem>(option.Index)); });
}
