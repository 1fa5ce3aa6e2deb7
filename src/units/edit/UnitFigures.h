#pragma once
// What the cards of a unit are worth together, as editors show it while they move.
#include "cards/UserCard.h"
#include <array>
#include <span>

// By places: groups of three, the leader first; none where nobody stands.
using UnitCards = std::vector<std::shared_ptr<Card::UserCard>>;

struct UnitFigures {
  static constexpr size_t GroupSize = 3;
  UnitFigures() = default;
  UnitFigures(std::span<const std::shared_ptr<Card::UserCard>> cards, bool useAuraEffect);
  int64_t Atk = 0, Hp = 0, Tension = 0;
  int64_t EventAtkBonus = 0, EventHpBonus = 0;
  std::array<int64_t, 6> LiveAtk{};             // in songs of each type, by LiveCardType
  bool IsEmpty = true;
};
