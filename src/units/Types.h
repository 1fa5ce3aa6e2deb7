#pragma once
#include "engine/core/Enumeration.h"
#include "net/messages/Declarations.h"

// The first three groups of a unit. Position 1 of a group is its leader.
ENUMERATION(UnitGroupId, int32_t, First = 1, Second = 2, Third = 3)

// Who is seen for a whole unit: the leader of that group, or whoever is there while her place is empty.
namespace NetworkModel {
struct UserUnitNetworkModel;
}
std::shared_ptr<Card::UserCard> FaceOf(const NetworkModel::UserUnitNetworkModel& unit, UnitGroupId group = UnitGroupId::First);

// The teams of a medley unit; each stands under its number + 1.
ENUMERATION(MedleyTeamType, int32_t, None = -1, Atk = 0, Tension = 1, Skill = 2, All = 3)

// Every 100 HP are a point of tension; an empty place counts as a card of 350.
constexpr int64_t TensionOf(int64_t hp, int64_t emptyPlaces) { return (emptyPlaces * 350 + hp) / 100 + 200; }
