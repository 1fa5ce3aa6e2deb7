/*
 * Keeps the attack and HP percentages that an event adds, in three tables which share BonusValues.
 * The constructor fills them from the server's message. The questions about the whole bonus go to
 * two private helpers, Any and Total, which are handed a pointer to a member to choose attack or
 * HP, so that one rule serves both.
 */
#pragma once
// An event makes some cards stronger: its bonus idols, single cards, and among those idols' cards certain rarities.
#include "cards/CardMaster.h"
#include "net/messages/Sync.h"

namespace ovo::Event {

// Percentages.
struct BonusValues {
  float AtkBonus = 0, HpBonus = 0;
  // A percentage of 0 or below counts as no bonus.
  bool IsExistsAtkBonus() const { return AtkBonus > 0; }
  bool IsExistsHpBonus() const { return HpBonus > 0; }
};

struct CharacterStatusBonusInfoModel : BonusValues {
  std::vector<int32_t> IdList;
  bool IsBonusCharacter(int32_t id) const { return std::ranges::count(IdList, id); }
  float GetAtkBonusPercentage(int32_t id) const { return IsBonusCharacter(id) ? AtkBonus : 0; }
  float GetHpBonusPercentage(int32_t id) const { return IsBonusCharacter(id) ? HpBonus : 0; }
};
struct RarityStatusBonusInfoModel : BonusValues {
  ::Rarity Rarity = ::Rarity::None;
  bool IsStar = false;
};

class StatusBonusModel {
public:
  // The empty default lets an owner such as EventDataStore hold a model before the server has told
  // anything.
  explicit StatusBonusModel(const std::optional<NetworkModel::StatusBonusNetworkModel>& model = {});
  CharacterStatusBonusInfoModel CharacterBonus;
  // These apply even if the card's idol is not a bonus idol.
  Engine::OrderedMap<int32_t, BonusValues> CardBonusTable;     // by card id
  std::vector<RarityStatusBonusInfoModel> RarityBonusList;
  bool IsExistsAtkBonus() const { return Any(&BonusValues::IsExistsAtkBonus); }
  bool IsExistsHpBonus() const { return Any(&BonusValues::IsExistsHpBonus); }
  bool IsExistsStatusBonus() const { return IsExistsAtkBonus() || IsExistsHpBonus(); }

  float GetEventAtkBonusPercentage(const CardMaster& master, bool isStar) const { return Total(master, isStar, &BonusValues::AtkBonus); }
  float GetEventHpBonusPercentage(const CardMaster& master, bool isStar) const { return Total(master, isStar, &BonusValues::HpBonus); }

private:
  // True as soon as one entry of the three tables has the bonus, whichever card it is for.
  bool Any(bool (BonusValues::*exists)() const) const;
  float Total(const CardMaster& master, bool isStar, float BonusValues::* value) const;
};

}
