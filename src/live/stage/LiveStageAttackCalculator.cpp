/*
 * Works out a unit's attack in three parts: the cards themselves, their auras, and what leaders
 * and the song's type add. Calculate goes through the cards for the first two, then hands each
 * group to BonusOf together with the guest's leader for that group. Groups are matched to guest
 * leaders by index alone.
 */
#include "LiveStageAttackCalculator.h"
#include "cards/ProfilePotential.h"

LiveGuest::LiveGuest(const NetworkModel::GuestProfileNetworkModel& profile) : IsFriend(profile.guestType > 0) {
  for (auto& leader : profile.groupLeaderList) {
    // The place is added before the checks, so a missing card leaves an empty entry and later
    // leaders keep their group's index.
    auto& card = LeaderCardList.emplace_back();
    if (!leader.userCard || !leader.userCard->cardId) continue;
    auto row = CardMaster::GetByPK(leader.userCard->cardId);
    auto potential = row ? FindPotential(profile.userCardPotential, *row) : nullptr;
    card = std::make_shared<Card::UserCard>(*leader.userCard, potential ? std::optional(*potential) : std::nullopt);
  }
}

namespace LiveStageAttackCalculator {

// Without a card the leader keeps NoType and a rate of 0.
Leader::Leader(const Card::UserCard* card) {
  if (!card || !card->CardMaster()) return;
  type = card->CardTypeModel().MainTypeModel.Type;
  auto skill = card->CardMaster()->LiveSkillLeaderMaster();
  // Effect is a percentage: 30 gives 0.3.
  rate = skill ? static_cast<float>(skill->Effect) / 100 : 0;
}

int32_t BonusOf(Group group, LiveCardType target, bool useAuraEffect, const Leader& visitor) {
  Leader leader(group.empty() ? nullptr : group.front().get());
  float bonus = 0;
  for (auto& card : group) {
    if (!card) continue;
    auto& types = card->CardTypeModel();
    float own = types.IsOwnSameClassType(leader.type) ? 1 + leader.rate : 1,
          theirs = types.IsOwnSameClassType(visitor.type) ? visitor.rate : 0;
    // The 1 taken off is the card's own attack, which Calculate counts elsewhere. With a leader at
    // 0.3, a visitor at 0.2 and a match rate of 1.5, an attack of 1000 adds (1.5 * 1.5 - 1) * 1000
    // = 1250.
    bonus += ((own + theirs) * types.GetMatchTypeRate(target) - 1) * static_cast<float>(card->GetAtk({.useAuraEffect = useAuraEffect}));
  }
  // Cut once for the whole group, not for each card, so fractions of single cards still add up.
  return static_cast<int32_t>(bonus);
}

LiveCardType TargetOf(MusicType musicType) {
  // Types are matched by name; a song type without a namesake among the card types gives NoType.
  return Engine::ParseEnum<LiveCardType>(Engine::NameOf(musicType)).value_or(LiveCardType::NoType);
}

template<class T> LiveStageAttackData Calculate(const NetworkModel::UserUnitBase<T>& unit, MusicType musicType, const LiveGuest* guest) {
  LiveStageAttackData data;
  // A unit with no active entries stays at zero and doesn't get EmptyPositionAtk for its places.
  if (unit.ActiveList().empty()) return data;
  auto target = TargetOf(musicType);
  auto cards = unit.GetUserCardList();
  for (auto& card : cards) {
    data.Base += card ? static_cast<int32_t>(card->GetAtk({.useAuraEffect = false})) : EmptyPositionAtk;
    if (card) data.AuraBonus += static_cast<int32_t>(card->GetAuraOnlyAtk());
  }
  // The card list is cut into runs of this size, so it must hold size * groups entries, group
  // after group, with empty places included.
  auto size = static_cast<size_t>(unit.PositionCount()), groups = static_cast<size_t>(unit.GroupCount());
  for (size_t group = 0; group < groups; ++group) {
    Leader visitor;
    if (guest && group < guest->LeaderCardList.size()) visitor = Leader(guest->LeaderCardList[group].get());
    // A friend's leader counts a tenth more: 0.3 becomes 0.33.
    if (guest && guest->IsFriend) visitor.rate *= 1.1f;
    data.UnitBonus += BonusOf(Group(cards).subspan(group * size, size), target, true, visitor);
  }
  return data;
}
// The template's body is in this file, so each card type used elsewhere needs its own
// instantiation here.
template LiveStageAttackData Calculate(const NetworkModel::UserUnitBase<NetworkModel::UnitCardNetworkModel>&, MusicType, const LiveGuest*);
template LiveStageAttackData Calculate(
  const NetworkModel::UserUnitBase<NetworkModel::OtherUnitCardNetworkModel>&, MusicType, const LiveGuest*);

LiveStageAttackData Calculate(const NetworkModel::UserMedleyUnitNetworkModel& medleyUnit, MusicType musicType) {
  // Only the first team counts; without one the result is zero.
  auto team = medleyUnit.GetMedleyTeam(0);
  return team ? Calculate(*team, musicType) : LiveStageAttackData();
}

}

int64_t NetworkModel::UserMedleyUnitNetworkModel::GetTotalAtk(MusicType musicType) const {
  return LiveStageAttackCalculator::Calculate(*this, musicType).GetTotalAtk();
}
