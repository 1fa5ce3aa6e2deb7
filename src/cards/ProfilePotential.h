#pragma once
// How far somebody else's cards have come, as the server tells it along with them.
#include "Potential.h"
#include "player/Player.h"

inline const NetworkModel::PotentialNetworkModel* FindPotential(
  const std::vector<NetworkModel::PotentialNetworkModel>& all, const CardMaster& card) {
  auto own = std::ranges::find(all, int64_t{card.GroupId}, &NetworkModel::PotentialNetworkModel::cardGroupId);
  return own == all.end() ? nullptr : &*own;
}

// Of the card by which a player is known.
template<class Profile> ovo::Idol::PotentialModel ProfilePotential(const CardMaster& card, const Profile& profile) {
  return {&card, profile.userId == Player::Instance().UserStatus.userId, FindPotential(profile.userCardPotential, card)};
}
