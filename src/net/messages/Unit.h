/*
 * Models a unit as a flat list of places and reads a grid out of it. UserUnitBase filters that
 * list down to the places with a card and finds one by group and position, while derived types
 * give the size of the grid through virtual counts. A medley unit is not a grid itself but a map
 * of teams, each of which is one. Lookups return pointers into the stored data, so they must not
 * be kept across a change of the list or map.
 */
#pragma once
// Units: groups of places, each holding an owned card.
#include "Card.h"
#include "Declarations.h"
#include "Message.h"
#include <ranges>

namespace NetworkModel {

ENUMERATION(UnitFlag, int32_t, None = 0, Battle = 1, Appeal = 2, Defense = 4)

struct UnitCardNetworkModel {
  RECORD(UnitCardNetworkModel, NoBase)
  FIELD(group, int64_t) = 0;
  FIELD(position, int64_t) = 0;
  // Anything not above 0 makes the place count as empty in ActiveList, even if group and position
  // are set.
  FIELD(userCardId, int64_t) = 0;
  RECORD_END

  std::shared_ptr<Card::UserCard> UserCard() const;
  const CardMaster* Master() const;
};

// UserCard here hides the one in the base and does not override it, as neither is virtual. Called
// through a UnitCardNetworkModel reference, the base version runs and the card that came along is
// not used.
struct OtherUnitCardNetworkModel : UnitCardNetworkModel {
  RECORD(OtherUnitCardNetworkModel, UnitCardNetworkModel)
  FIELD(userCard, std::optional<UserCardNetworkModel>);
  RECORD_END

  std::shared_ptr<Card::UserCard> UserCard() const;  // made from the record that came along
};

// A grid of groups and positions, both counted from 1; position 1 leads its group. What needs the cards
// themselves is defined with the units.
template<class T> struct UserUnitBase {
  RECORD(UserUnitBase, NoBase)
  FIELD(unitName, std::string);
  FIELD(unitCardList, std::vector<T>);
  RECORD_END

  virtual ~UserUnitBase() = default;
  // A derived type that does not override both counts has a MaxCount of 0.
  virtual int32_t GroupCount() const { return 0; }
  virtual int32_t PositionCount() const { return 0; }
  // A player's unit gives 3 * 3 = 9 places and a medley team 4 * 3 = 12. It is the size of the
  // grid and says nothing about how many entries unitCardList has.
  int32_t MaxCount() const { return GroupCount() * PositionCount(); }

  // The places that hold a card.
  auto ActiveList() const {
    // A lazy view, not a copy: it refers to unitCardList and tests the places while being walked.
    // It must not outlive the unit, and the list must not grow or shrink during the walk.
    return unitCardList | std::views::filter([](const T& place) { return place.userCardId > 0; });
  }
  // Null means that the place is empty or does not exist; the two are not told apart. If two
  // entries claim the same place, the earlier one wins.
  const T* GetCardFromPosition(int32_t group, int32_t position) const [[clang::lifetimebound]] {
    // The view is a temporary, but place refers to an element of unitCardList, so the returned
    // pointer stays good after the loop.
    for (auto& place : ActiveList())
      if (place.group == group && place.position == position) return &place;
    return nullptr;
  }
  // The number behind UnitGroupId is taken as the group without an offset, so it has to count from
  // 1 like the groups.
  const T* GetLeader(UnitGroupId group) const [[clang::lifetimebound]] { return GetCardFromPosition(static_cast<int32_t>(group), 1); }
  // Empties the places but keeps unitName.
  void SetDummyData() { unitCardList.clear(); }

  int64_t GetTotalHp(bool useAuraEffect) const;
  int64_t GetTotalAtk(bool useAuraEffect) const;
  int64_t GetTotalBonusATK() const;
  int64_t GetTotalBonusHp() const;
  int64_t GetTotalLiveSkillLevel() const;
  int32_t CalculateTension() const;
  std::vector<std::shared_ptr<Card::UserCard>> GetUserCardList() const;  // MaxCount entries, none where no card is
  std::vector<int32_t> GetGroupLeaderCharacterIdList() const;
  bool HasCard(const Card::UserCard& card) const;
  bool HasCardId(int64_t cardId) const;
  bool HasFaceId(int64_t faceId) const;
};

// position is part of the record because a unit may hold one character in more than one place.
// SetData takes four int64_t in a row, so swapped arguments compile without complaint.
struct CharacterDress {
  RECORD(CharacterDress, NoBase)
  FIELD(characterId, int64_t) = 0;
  FIELD(characterSubId, int64_t) = 0;
  FIELD(position, int64_t) = 0;
  FIELD(dressId, int64_t) = 0;
  RECORD_END

  void SetData(int64_t newCharacterId, int64_t newCharacterSubId, int64_t newPosition, int64_t newDressId) {
    characterId = newCharacterId;
    characterSubId = newCharacterSubId;
    position = newPosition;
    dressId = newDressId;
  }
};

struct UserUnitNetworkModel : UserUnitBase<UnitCardNetworkModel> {
  RECORD(UserUnitNetworkModel, UserUnitBase<UnitCardNetworkModel>)
  FIELD(userUnitId, int64_t) = 0;
  FIELD(unitFlg, int64_t) = 0;  // bits of UnitFlag
  FIELD(characterDressList, std::vector<CharacterDress>);
  RECORD_END

  int32_t GroupCount() const override { return 3; }
  int32_t PositionCount() const override { return 3; }
  // Several roles fit in one number: with unitFlg 5, Battle (1) and Defense (4) are set and Appeal
  // (2) is not. UnitFlag::None has no bit and gives false for any unit.
  bool HasFlag(UnitFlag flag) const { return (unitFlg & static_cast<int64_t>(flag)) > 0; }
  bool IsBattle() const { return HasFlag(UnitFlag::Battle); }
  bool IsAppeal() const { return HasFlag(UnitFlag::Appeal); }
  bool IsDefense() const { return HasFlag(UnitFlag::Defense); }

  // Its number among the player's units, from 1, and the role that only one of them can have. Defined with the player.
  int32_t UnitId() const;
  std::string UnitIdString() const;
  void SetFlag(UnitFlag flag);
};

struct UserMedleyTeamNetworkModel : UserUnitBase<UnitCardNetworkModel> {
  RECORD(UserMedleyTeamNetworkModel, UserUnitBase<UnitCardNetworkModel>)
  RECORD_END

  int32_t GroupCount() const override { return 4; }
  int32_t PositionCount() const override { return 3; }
};

struct UserMedleyUnitNetworkModel {
  RECORD(UserMedleyUnitNetworkModel, NoBase)
  FIELD(teamList, OrderedMap<int32_t, UserMedleyTeamNetworkModel>);  // 1 attack, 2 tension, 3 skill
  RECORD_END

  const UserMedleyTeamNetworkModel* GetMedleyTeam(int32_t teamIndex) const {
    // Callers count teams from 0, like MedleyTeamType cast to a number, while the keys count from
    // 1. Index 0 finds key 1, attack, and index 2 finds key 3, skill. Passing a key by mistake
    // gives the next team, or null for 3.
    auto found = teamList.find(teamIndex + 1);
    return found == teamList.end() ? nullptr : &found->second;
  }
  bool CanLiveStart() const;
  std::vector<const UnitCardNetworkModel*> Leaders() const;  // one for each team, none where the place is empty
  static UserMedleyUnitNetworkModel CreateDummy();

  int64_t CalculateTension() const;
  int64_t GetTotalLiveSkillLevel() const;
  int64_t GetTotalAtk(MusicType musicType) const;
  std::vector<std::shared_ptr<Card::UserCard>> GetUserCardList(MedleyTeamType teamType) const;
  std::vector<int32_t> GetGroupLeaderCharacterIdList() const;
};

// Adds no fields or grid size. CreateDummy returns a unit without places, in which every card
// lookup gives null.
struct UserEventUnitNetworkModel : UserUnitBase<UnitCardNetworkModel> {
  RECORD(UserEventUnitNetworkModel, UserUnitBase<UnitCardNetworkModel>)
  RECORD_END

  static UserEventUnitNetworkModel CreateDummy() { return {}; }
};

}

DECLARE_RECORD(UnitCardNetworkModel)
DECLARE_RECORD(OtherUnitCardNetworkModel)
DECLARE_RECORD(CharacterDress)
DECLARE_RECORD(UserUnitNetworkModel)
DECLARE_RECORD(UserMedleyTeamNetworkModel)
DECLARE_RECORD(UserMedleyUnitNetworkModel)
DECLARE_RECORD(UserEventUnitNetworkModel)
