#pragma once
// The attack of a unit in a song of a given type: its cards, what its leaders and a guest add, and the bonuses of its idols.
#include "LiveTypes.h"
#include "cards/UserCard.h"
#include "net/messages/LiveStart.h"
#include "net/messages/Unit.h"
#include <span>

struct LiveStageAttackData {
  int32_t Base = 0, UnitBonus = 0, AuraBonus = 0;
  int32_t GetTotalAtk() const { return Base + UnitBonus + AuraBonus; }
};

// The player who comes along: one leader card for each group, none where there is no card.
struct LiveGuest {
  LiveGuest() = default;
  explicit LiveGuest(const NetworkModel::GuestProfileNetworkModel& profile);
  std::vector<std::shared_ptr<Card::UserCard>> LeaderCardList;
  bool IsFriend = false;
};

namespace LiveStageAttackCalculator {
inline constexpr int32_t EmptyPositionAtk = 150;
LiveCardType TargetOf(MusicType musicType);    // the cards that shine in a song of this type

// Whom a leader inspires, and by how much.
struct Leader {
  CardType type = CardType::NoType;
  float rate = 0;
  Leader() = default;
  explicit Leader(const Card::UserCard* card);
};
// What leaders and the song's type add to the cards of a group. Its leader comes first; none where nobody stands.
using Group = std::span<const std::shared_ptr<Card::UserCard>>;
int32_t BonusOf(Group group, LiveCardType target, bool useAuraEffect = true, const Leader& visitor = {});

template<class T> LiveStageAttackData Calculate(
  const NetworkModel::UserUnitBase<T>& unit, MusicType musicType, const LiveGuest* guest = nullptr);
LiveStageAttackData Calculate(const NetworkModel::UserMedleyUnitNetworkModel& medleyUnit, MusicType musicType);
template<class T> int32_t GetTotalAtk(const NetworkModel::UserUnitBase<T>& unit, MusicType musicType, const LiveGuest* guest = nullptr) {
  return Calculate(unit, musicType, guest).GetTotalAtk();
}
}
