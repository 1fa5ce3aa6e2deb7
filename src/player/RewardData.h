#pragma once
// Anything that a player gains, owns, spends or is shown: a kind, an id within it and a number.
#include "Types.h"
#include "net/messages/Reward.h"

struct AuraOrnamentMaster;
struct CardMaster;
struct HonorMaster;
struct ItemMaster;
struct LiveDressMaster;

// A table row that carries a reward.
template<class T>
concept IRewardMaster = requires(const T& row) {
  row.RewardType;
  row.RewardId;
  row.RewardNum;
};

class RewardData {
public:
  RewardData() = default;
  RewardData(RewardType type, int64_t id, int64_t num) : Type(type), Id(id), Num(num) {}
  RewardData(int64_t type, int64_t id, int64_t num) : RewardData(static_cast<RewardType>(static_cast<int32_t>(type)), id, num) {}
  explicit RewardData(const NetworkModel::RewardItem& data) : RewardData(data.rewardType, data.rewardId, data.rewardNum) {}
  explicit RewardData(const NetworkModel::ResRewardData& data) : RewardData(data.rewardType, data.rewardId, data.rewardNum) {}
  template<IRewardMaster T> explicit RewardData(const T& row) : RewardData(int64_t{row.RewardType}, row.RewardId, row.RewardNum) {}

  RewardType Type = RewardType::None;
  int64_t Id = 0, Num = 0;

  // ---- the row of its kind; none for other kinds, and when it is missing
  const ::CardMaster* CardMaster() const;
  const ::ItemMaster* ItemMaster() const;
  const AuraOrnamentMaster* OrnamentMaster() const;
  const LiveDressMaster* DressMaster() const;
  const ::HonorMaster* HonorMaster() const;

  // ---- what is shown. A missing row gives what every reward of the kind has.
  std::string Name() const;
  std::string IconFileName() const;
  std::string MiniIconFileName() const;
  std::string StandupIllustOrIconFileName() const;
  std::string GetRewardDescription() const;

  int64_t GetCurrentNum() const;                // owned now; -1: not counted
  int64_t GetMaxNum() const;                    // that may be owned; -1: any number
  bool operator==(const RewardData&) const = default;
  bool Join(const RewardData& more);            // adds its number, if it is of the same thing
};

namespace RewardTypeExtension {

std::string_view GetName(RewardType type);
std::string GetIconFileName(RewardType type);
std::string GetMiniIconFileName(RewardType type);
constexpr bool IsZenithCoin(RewardType type) { return type == RewardType::ZenithCoin || type == RewardType::PaidCoin; }
// A plain counter of the player's status: the server's answer has it up to date.
constexpr bool IsUserStatusResource(RewardType type) {
  return type == RewardType::Money || type == RewardType::FriendPoint || type == RewardType::CostumeTicket || IsZenithCoin(type);
}

}

std::vector<RewardData> MergeRewards(const std::vector<RewardData>& rewards);         // equal ones together
// As lists of received rewards show them: equal ones together; songs first, then premium coin, then by kind, many before
// few.
std::vector<RewardData> MergeAndOrderRewards(const std::vector<RewardData>& rewards);
