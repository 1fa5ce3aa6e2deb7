#pragma once
// Intimacy: how close the player has come to the cards of a group. It has up to two gauges and makes the cards stronger.
#include "CardGrowthMasters.h"
#include "CardMaster.h"
#include "Repository.h"
#include "net/messages/Card.h"

namespace Card {

struct IntimateGaugeModel {
  IntimateGaugeModel(const IntimateGaugeMaster* row, int64_t points) {
    if (row) {
      GaugeId = row->Id;
      IntimatePoint = points;
      MaxIntimatePoint = row->MaxIntimatePoint;
    }
  }
  int64_t GaugeId = 0, IntimatePoint = 0, MaxIntimatePoint = 0;
};

class UserCard;

}

// The points of one card group, in the order in which its gauges came.
struct IntimateRepositoryModel {
  int64_t CardGroupId = 0;
  Engine::OrderedMap<int64_t, int64_t> GaugeDictionary;
};

namespace ovo {

namespace Idol {

// A card's intimacy as it stood when this was made.
class IntimateModel {
public:
  IntimateModel(const CardMaster* card, std::vector<Card::IntimateGaugeModel> gauges);
  std::vector<Card::IntimateGaugeModel> IntimateGaugeModelList;
  float IntimateCoefficient = 0;
  int64_t CurrentIntimate = 0, MaxIntimate = 0;
  bool IsIntimateMax() const { return CurrentIntimate == MaxIntimate; }
  float IntimateEffect() const;                 // the factor on ATK and HP
};

}

namespace IntimateModelService {

inline constexpr size_t MaxGaugeListLength = 2;
using GaugeList = std::vector<Card::IntimateGaugeModel>;

Idol::IntimateModel GetIntimateModel(const CardMaster* card);                // of the player's own card
GaugeList FetchIntimateGaugeList(const CardMaster* card, GaugeList gauges);  // completed to what the card shows
void UpdateIntimateRepositoryModel(int64_t cardGroupId, const Engine::OrderedMap<int64_t, int64_t>& points);
void UpdateIntimateRepositoryModels(const std::vector<NetworkModel::IntimateNetworkModel>& records);
void TakeIntimateRewards(const std::vector<NetworkModel::IntimateRewardNetworkModel>& rewards);      // of the player's own cards
bool IsMaxIntimateGauge(const CardMaster* card, IntimatePosition position);
void ClearCache();

}

// ---- what a live or a battle has changed

struct IntimatePointDiffData {
  explicit IntimatePointDiffData(const NetworkModel::IntimatePointDiffNetworkModel& data);
  int64_t IntimateGaugeId, IntimatePoint, BeforeIntimatePoint, MaxIntimatePoint = 0;
  bool IsMax() const { return IntimatePoint == MaxIntimatePoint; }
  bool HasDiff() const { return IntimatePoint != BeforeIntimatePoint; }
};

struct IntimateData {
  IntimateData(int32_t teamId, int32_t groupId, int32_t positionId, const NetworkModel::IntimateRewardNetworkModel& reward,
    std::shared_ptr<Card::UserCard> userCard);
  int32_t TeamId, GroupId, PositionId;
  std::vector<NetworkModel::RewardItem> RewardItems;
  std::vector<IntimatePointDiffData> IntimatePointList;
  NetworkModel::IntimateRewardNetworkModel IntimateReward;
  std::shared_ptr<Card::UserCard> UserCard;     // none when it is no longer owned
};

}
