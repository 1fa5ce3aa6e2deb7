#pragma once
// What the results of events tell, apart from points: what the gala's gauge has done, records that count for a ranking, and
// how good the player is against others now.
#include "events/core/VoltageRank.h"
#include "events/live/gala/SynchroGaugeModel.h"
#include "net/messages/LiveResult.h"

// The event's own live points and the gauge.
struct GalaEventEarnedResultPanelModel {
  explicit GalaEventEarnedResultPanelModel(const NetworkModel::EventInfo& info);
  std::string MacaronName;
  int64_t EarnedMacaron = 0;
  SynchroGaugeModel Gauge;
  float EventPointBonus, MacaronBonus;          // 1: none
};

struct HighScoreRankingPanelModel {
  explicit HighScoreRankingPanelModel(const NetworkModel::EventScoreInfo& info);
  int64_t EarnedScore, RankingScore;
  float DifficultyScale;
  bool IsNewRecord;
};

struct MedleyScoreModel {
  explicit MedleyScoreModel(const NetworkModel::EventScoreInfo& info);
  int64_t EventScore, TensionBonus;
  float DifficultyBonus, DifficultyScale;       // what raises the tension's part, and the score
};

struct RateRankingPanelModel {
  explicit RateRankingPanelModel(const NetworkModel::EventRating& record);
  int64_t ResultRate, BestRate, BestCount;
  bool IsNewRecord;
};

// A voltage on the way from its rank's own border to the next one's.
struct VoltageData {
  VoltageData(::VoltageRank rank, int32_t voltage);
  int32_t Voltage;
  ::VoltageRank VoltageRank, VoltageRankBottom = VoltageRank, VoltageRankTop = VoltageRank;    // the neighbours
  std::optional<int32_t> VoltageBottom, VoltageTop;             // none: this device does not know the rank
  float GetVoltageGaugeRate(int32_t voltage) const;
  float VoltageGaugeRate() const { return GetVoltageGaugeRate(Voltage); }
};

struct LiveResultVoltageModel {
  explicit LiveResultVoltageModel(const NetworkModel::VoltageInfo& info);
  VoltageData Before, Current;
  int32_t DiffVoltage;
};

// Made before the reply reaches the stores.
struct VsliveBlitzResultModel : LiveResultVoltageModel {
  VsliveBlitzResultModel(const NetworkModel::VoltageInfo& voltage, const std::optional<NetworkModel::BlitzPointInfoNetworkModel>& points);
  int32_t MatchingRank, FirstPlaceVoltage = 0, BorderPlace = 100, BorderVoltage = 0;             // border: another place of the ranking
  int64_t BlitzPoint, EarnedBlitzPoint = 0, BlitzPointBonus = 0;
  int32_t BlitzPointBonusRate = 0;              // percent
  bool IsRankUp() const { return Before.VoltageRank != Current.VoltageRank && DiffVoltage > 0; }
  bool IsRankDown() const { return Before.VoltageRank != Current.VoltageRank && DiffVoltage <= 0; }
  // Where the new voltage lies on the gauge of the former rank.
  float BeforeChangedRankVoltageGaugeRate() const { return Before.GetVoltageGaugeRate(Current.Voltage); }
};
