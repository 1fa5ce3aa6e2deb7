#pragma once
// How far the card has come by which a player is known, as her profile tells it.
#include "Potential.h"
#include "player/Player.h"

template<class Profile> ovo::Idol::PotentialModel ProfilePotential(const CardMaster& card, const Profile& profile) {
  auto& all = profile.userCardPotential;
  auto own = std::ranges::find(all, int64_t{card.GroupId}, &NetworkModel::PotentialNetworkModel::cardGroupId);
  return {&card, profile.userId == Player::Instance().UserStatus.userId, own == all.end() ? nullptr : &*own};
}
