#pragma once
// The player who comes along to a live, as the server describes them.
#include "live/stage/LiveStageAttackCalculator.h"

struct GuestModel : LiveGuest {
  explicit GuestModel(NetworkModel::GuestProfileNetworkModel data) : LiveGuest(data), profile(std::move(data)) {}
  int64_t UserId() const { return profile.userId; }
  int64_t Level() const { return profile.level; }
  int64_t GuestType() const { return profile.guestType; }
  int64_t FriendPoint() const { return profile.friendPoint; }
  const std::string& UserName() const { return profile.userName; }
  const std::string& UnitName() const { return profile.unitName; }
  const std::vector<NetworkModel::HonorRewardInfoNetworkModel>& HonorInfoList() const { return profile.honorInfoList; }
  int64_t CurrentFriendNum() const { return profile.currentFriendNum; }
  int64_t MaxFriendNum() const { return profile.maxFriendNum; }
  bool IsOwnMaxFriend() const { return profile.currentFriendNum >= profile.maxFriendNum; }
  // Leaders whose type the song asks for.
  int SuitingLeaders(MusicType musicType) const;
  void SetSession() const;                      // comes along to the next live: LiveChoice's guest

private:
  NetworkModel::GuestProfileNetworkModel profile;
};
