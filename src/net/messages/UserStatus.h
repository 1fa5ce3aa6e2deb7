/*
 * Keeps the figures of the player, the profile shared by records about other players, and small
 * records of scores, replays and backgrounds. UserStatus is plain data with a few setters, and its
 * paid coins are worked out on demand from two stored sums. Other player records derive from
 * PlayerProfileNetworkModelBase and add what their screen needs. UserAchieve alone has a rule for
 * updates, keeping the higher value in one of its methods.
 */
#pragma once
// The player, other players, and what both have reached.
#include "Acquisition.h"
#include "Card.h"
#include "Message.h"
#include <algorithm>

namespace NetworkModel {

struct UserStatus {
  RECORD(UserStatus, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(userName, std::string);
  FIELD(level, int64_t) = 0;
  FIELD(exp, int64_t) = 0;
  FIELD(subExp, int64_t) = 0;  // within the current level
  FIELD(userTypeId, int64_t) = 0;
  FIELD(charisma, int64_t) = 0;
  FIELD(maxCharisma, int64_t) = 0;
  FIELD(charismaRecoveryTime, int64_t) = 0;  // from when recovery counts
  FIELD(money, int64_t) = 0;
  FIELD(friendPoint, int64_t) = 0;
  FIELD(coin, int64_t) = 0;  // all of it, the free part included
  FIELD(freeCoin, int64_t) = 0;
  FIELD(maxCardNum, int64_t) = 0;
  FIELD(profileCardId, int64_t) = 0;
  FIELD(raidRequestType, int64_t) = 0;
  FIELD(greetingFlg, bool) = false;
  FIELD(gachaChanceVariationFlg, bool) = false;
  FIELD(userCode, std::string);
  FIELD(costumeTicket, int64_t) = 0;
  FIELD(favoriteReplayStartTime, int64_t) = 0;
  // Stays 0 in a status that did not come with a gain, so 0 does not mean that the next level is
  // reached.
  FIELD_HIDDEN(nextLvExp, int64_t) = 0;  // comes with gains only
  RECORD_END

  int64_t PaidCoin() const { return coin - freeCoin; }
  void ChangeProfileCard(int64_t newId) { profileCardId = newId; }
  void UpdateUserName(std::string name) { userName = std::move(name); }
};

// The common part for members of coop and versus lives. userId and profileCardId start at 0, and
// the lists may be empty.
struct PlayerProfileNetworkModelBase {
  RECORD(PlayerProfileNetworkModelBase, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(userName, std::string);
  FIELD(level, int64_t) = 0;
  FIELD(profileCardId, int64_t) = 0;
  FIELD(honorInfoList, std::vector<HonorRewardInfoNetworkModel>);
  FIELD(currentFriendNum, int64_t) = 0;
  FIELD(maxFriendNum, int64_t) = 0;
  FIELD(userCardPotential, std::vector<PotentialNetworkModel>);
  RECORD_END
};

struct CoopLiveMemberResultStatus : PlayerProfileNetworkModelBase {
  RECORD(CoopLiveMemberResultStatus, PlayerProfileNetworkModelBase)
  FIELD(score, int64_t) = 0;
  FIELD(relationType, int64_t) = 0;
  // Test whether it is present, not its value: a dummy with id 0 is still a dummy.
  FIELD(dummyId, std::optional<int64_t>);  // present: filled in by the computer
  RECORD_END
};

// The best value and rank reached for one achieveType. The update methods leave the type alone, so
// one object serves one type for its whole life.
struct UserAchieve {
  RECORD(UserAchieve, NoBase)
  FIELD(achieveType, int64_t) = 0;
  FIELD(highValue, int64_t) = 0;
  FIELD(highRank, int64_t) = 0;
  RECORD_END

  UserAchieve() = default;
  // With this constructor declared the compiler no longer supplies a default one, hence the
  // defaulted one above.
  UserAchieve(int64_t type, int64_t value, int64_t rank) : achieveType(type), highValue(value), highRank(rank) {}
  // Overwrites both, even with a lower value, unlike UpdateValue.
  void Update(int64_t value, int64_t rank) { highValue = value, highRank = rank; }
  // Never lowers the record: with highValue 900, a new 700 leaves 900 and a new 950 replaces it.
  void UpdateValue(int64_t newValue) { highValue = std::max(highValue, newValue); }
  // Takes the new rank without comparing, so the caller decides whether it is an improvement.
  void UpdateRank(int64_t newRank) { highRank = newRank; }
};

// Create takes six int32_t in a row, from musicId to comboRank; swapped arguments compile and end
// up in the wrong fields. Declaring a constructor here would break the designated initializers
// that Create relies on.
struct ReplayInformation {
  RECORD(ReplayInformation, NoBase)
  FIELD(playId, int64_t) = 0;
  FIELD(musicId, int32_t) = 0;
  FIELD(difficulty, int32_t) = 0;
  FIELD(score, int32_t) = 0;
  FIELD(scoreRank, int32_t) = 0;
  FIELD(combo, int32_t) = 0;
  FIELD(comboRank, int32_t) = 0;
  FIELD(startTime, int64_t) = 0;
  RECORD_END

  static ReplayInformation Create(int64_t playId, int32_t musicId, int32_t difficulty, int32_t score, int32_t scoreRank, int32_t combo,
    int32_t comboRank, int64_t startTime);
};

struct BackgroundNetworkModel {
  RECORD(BackgroundNetworkModel, NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(filename, std::string);
  RECORD_END
};

struct CustomBackgroundCharaInfoNetworkModel {
  RECORD(CustomBackgroundCharaInfoNetworkModel, NoBase)
  FIELD(cardId, int32_t) = 0;
  FIELD(backgroundId, int32_t) = 0;
  FIELD(showCover, bool) = false;
  FIELD(showSpeech, bool) = false;
  RECORD_END
};

}

DECLARE_RECORD(UserStatus)
DECLARE_RECORD(PlayerProfileNetworkModelBase)
DECLARE_RECORD(CoopLiveMemberResultStatus)
DECLARE_RECORD(UserAchieve)
DECLARE_RECORD(ReplayInformation)
DECLARE_RECORD(BackgroundNetworkModel)
DECLARE_RECORD(CustomBackgroundCharaInfoNetworkModel)
