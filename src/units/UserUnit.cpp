// The figures of a unit, over its places that hold a card.
#include "Types.h"
#include "cards/UserCard.h"
#include "net/messages/Unit.h"

namespace NetworkModel {

// Adds up one figure of each card. The sum is 64 bits wide, whatever type the figure itself has.
template<class T, class Value> static int64_t Sum(const UserUnitBase<T>& unit, Value value) {
  int64_t sum = 0;
  for (auto& place : unit.ActiveList())
    if (auto card = place.UserCard()) sum += value(*card);
  return sum;
}

template<class T> int64_t UserUnitBase<T>::GetTotalHp(bool useAuraEffect) const {
  return Sum(*this, [=](auto& card) { return card.GetHP({.useAuraEffect = useAuraEffect}); });
}
template<class T> int64_t UserUnitBase<T>::GetTotalAtk(bool useAuraEffect) const {
  return Sum(*this, [=](auto& card) { return card.GetAtk({.useAuraEffect = useAuraEffect}); });
}
template<class T> int64_t UserUnitBase<T>::GetTotalBonusATK() const {
  return Sum(*this, [](auto& card) { return card.GetEventAtkBonus(); });
}
template<class T> int64_t UserUnitBase<T>::GetTotalBonusHp() const {
  return Sum(*this, [](auto& card) { return card.GetEventHpBonus(); });
}

// A card without a table row, or whose row has no live skill, adds 0.
template<class T> int64_t UserUnitBase<T>::GetTotalLiveSkillLevel() const {
  return Sum(*this, [](auto& card) {
    auto row = card.CardMaster();
    auto skill = row ? row->LiveSkillMemberMaster() : nullptr;
    return skill ? skill->Level : 0;
  });
}

// A unit with nobody in it has 0, not the figure for all places empty. Otherwise, with 12000 HP
// and two places free, it is (700 + 12000) / 100 + 200 = 327.
template<class T> int32_t UserUnitBase<T>::CalculateTension() const {
  auto count = std::ranges::distance(ActiveList());
  return count ? static_cast<int32_t>(TensionOf(GetTotalHp(true), MaxCount() - count)) : 0;
}

// Empty places stay in the list as null, so the index tells the place: with 5 positions to a
// group, group 2 position 1 is at index 5.
template<class T> std::vector<std::shared_ptr<Card::UserCard>> UserUnitBase<T>::GetUserCardList() const {
  std::vector<std::shared_ptr<Card::UserCard>> cards;
  for (int32_t group = 1; group <= GroupCount(); ++group)
    for (int32_t position = 1; position <= PositionCount(); ++position) {
      auto place = GetCardFromPosition(group, position);
      cards.push_back(place ? place->UserCard() : nullptr);
    }
  return cards;
}

// Null for an empty place and for a card without a table row, so callers test it before they read
// from it.
template<class T> static const CardMaster* RowOf(const T& place) {
  auto card = place.UserCard();
  return card ? card->CardMaster() : nullptr;
}

// A group without a leader leaves no gap, so an index here is not a group number.
template<class T> std::vector<int32_t> UserUnitBase<T>::GetGroupLeaderCharacterIdList() const {
  std::vector<int32_t> ids;
  for (auto& place : ActiveList())
    if (place.position == 1)
      if (auto row = RowOf(place)) ids.push_back(row->CharacterId);
  return ids;
}

// Looks for this very copy of the card, by the player's own id for it, and needs no table row.
// HasCardId finds any copy of the same card, and HasFaceId also other cards that share the
// picture.
template<class T> bool UserUnitBase<T>::HasCard(const Card::UserCard& card) const {
  return std::ranges::any_of(unitCardList, [&](auto& place) { return place.userCardId == card.UserCardId(); });
}
template<class T> bool UserUnitBase<T>::HasCardId(int64_t cardId) const {
  return std::ranges::any_of(ActiveList(), [=](auto& place) {
    auto row = RowOf(place);
    return row && row->CardId == cardId;
  });
}
template<class T> bool UserUnitBase<T>::HasFaceId(int64_t faceId) const {
  return std::ranges::any_of(ActiveList(), [=](auto& place) {
    auto row = RowOf(place);
    return row && row->FacialImageId == faceId;
  });
}

// The bodies above are seen in this source alone, so both kinds of unit have to be instantiated
// here, after them; a further kind needs its own line or it won't link.
template struct UserUnitBase<UnitCardNetworkModel>;
template struct UserUnitBase<OtherUnitCardNetworkModel>;

}

std::shared_ptr<Card::UserCard> FaceOf(const NetworkModel::UserUnitNetworkModel& unit, UnitGroupId group) {
  if (auto leader = unit.GetLeader(group)) return leader->UserCard();
  // The substitute is the first active place of the whole unit, not of the group that was asked
  // for. Callers get null if there is none.
  auto there = unit.ActiveList();
  return there.empty() ? nullptr : there.front().UserCard();
}
