#include "LiveStageAttackCalculator.h"

// A card's potential is that of all cards of its group.
LiveGuest::LiveGuest(const NetworkModel::GuestProfileNetworkModel& profile) : IsFriend(profile.guestType > 0) {
  for (auto& leader : profile.groupLeaderList) {
    auto& card = LeaderCardList.emplace_back();
    if (!leader.userCard || !leader.userCard->cardId) continue;
    auto row = CardMaster::GetByPK(leader.userCard->cardId);
    auto found = std::ranges::find(profile.userCardPotential, row ? row->GroupId : 0, &NetworkModel::PotentialNetworkModel::cardGroupId);
    card = std::make_shared<Card::UserCard>(
      *leader.userCard, row && found != profile.userCardPotential.end() ? std::optional(*found) : std::nullopt, false);
  }
}

namespace LiveStageAttackCalculator {
namespace {

// Whom a leader inspires, and by how much.
struct Leader {
  CardType type = CardType::NoType;
  float rate = 0;
  Leader() = default;
  explicit Leader(const Card::UserCard* card) {
    if (!card || !card->CardMaster()) return;
    type = card->CardTypeModel().MainTypeModel.Type;
    auto skill = card->CardMaster()->LiveSkillLeaderMaster();
    rate = skill ? static_cast<float>(skill->Effect) / 100 : 0;
  }
};

}

LiveCardType TargetOf(MusicType musicType) {
  return Engine::ParseEnum<LiveCardType>(Engine::NameOf(musicType)).value_or(LiveCardType::NoType);
}

template<class T> LiveStageAttackData Calculate(const NetworkModel::UserUnitBase<T>& unit, MusicType musicType, const LiveGuest* guest) {
  LiveStageAttackData data;
  if (unit.ActiveList().empty()) return data;
  auto target = TargetOf(musicType);
  for (int32_t group = 1; group <= unit.GroupCount(); ++group) {
    auto cardAt = [&](int32_t position) {
      auto place = unit.GetCardFromPosition(group, position);
      return place ? place->UserCard() : nullptr;
    };
    Leader leader(cardAt(1).get()), visitor;
    if (guest && static_cast<size_t>(group) <= guest->LeaderCardList.size()) visitor = Leader(guest->LeaderCardList[group - 1].get());
    if (guest && guest->IsFriend) visitor.rate *= 1.1f;
    float bonus = 0;
    for (int32_t position = 1; position <= unit.PositionCount(); ++position) {
      auto card = cardAt(position);
      if (!card) {
        data.Base += EmptyPositionAtk;
        continue;
      }
      data.Base += static_cast<int32_t>(card->GetAtk(false, true, true));
      data.AuraBonus += static_cast<int32_t>(card->GetAuraOnlyAtk());
      auto& types = card->CardTypeModel();
      float own = types.IsOwnSameClassType(leader.type) ? 1 + leader.rate : 1,
            theirs = types.IsOwnSameClassType(visitor.type) ? visitor.rate : 0;
      bonus += ((own + theirs) * types.GetMatchTypeRate(target) - 1) * static_cast<float>(card->GetAtk(true, true, true));
    }
    data.UnitBonus += static_cast<int32_t>(bonus);
  }
  return data;
}
template LiveStageAttackData Calculate(const NetworkModel::UserUnitBase<NetworkModel::UnitCardNetworkModel>&, MusicType, const LiveGuest*);
template LiveStageAttackData Calculate(
  const NetworkModel::UserUnitBase<NetworkModel::OtherUnitCardNetworkModel>&, MusicType, const LiveGuest*);

LiveStageAttackData Calculate(const NetworkModel::UserMedleyUnitNetworkModel& medleyUnit, MusicType musicType) {
  auto team = medleyUnit.GetMedleyTeam(0);
  return team ? Calculate(*team, musicType) : LiveStageAttackData();
}

}

int64_t NetworkModel::UserMedleyUnitNetworkModel::GetTotalAtk(MusicType musicType) const {
  return LiveStageAttackCalculator::Calculate(*this, musicType).GetTotalAtk();
}
