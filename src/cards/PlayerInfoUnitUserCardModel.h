#pragma once
#include "ProfilePotential.h"
#include "UserCard.h"
#include "net/messages/Friend.h"
#include "net/messages/Unit.h"

namespace Card {

// One place of a unit on a player's profile: the player's own, or somebody else's.
struct PlayerInfoUnitUserCardModel {
  explicit PlayerInfoUnitUserCardModel(const NetworkModel::UnitCardNetworkModel& place)
    : Group(place.group), Position(place.position), UserCard(place.userCardId ? place.UserCard() : nullptr) {}

  PlayerInfoUnitUserCardModel(
    const NetworkModel::PlayerInfoOtherUnitCardNetworkModel& place, const std::vector<NetworkModel::PotentialNetworkModel>& potentials)
    : Group(place.group), Position(place.position) {
    auto card = CardMaster::GetByPK(place.cardId);
    if (!card) return;
    auto potential = FindPotential(potentials, *card);
    UserCard = std::make_shared<Card::UserCard>(place, potential ? std::optional(*potential) : std::nullopt);
  }

  int64_t Group, Position;
  std::shared_ptr<Card::UserCard> UserCard;     // none: nobody stands there
};

}
