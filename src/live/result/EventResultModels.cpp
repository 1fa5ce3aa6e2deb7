/*
 * Turns the records of a reply into plain values for the panels. Optional fields that are absent
 * become neutral ones, such as 0 or false, and raw scales become factors through EventRate. For
 * voltages, the rank is looked up in the master to find the two borders between which a gauge
 * runs, and the same voltage can be measured against the former rank or the current one.
 */
#include "EventResultModels.h"
#include "cards/OwnedCounts.h"
#include "events/core/EventRate.h"
#include "events/multiplayer/versus/VsliveMasters.h"

namespace EventResults {

// None if the master has no row for the rank; the gauge then stays at 0.
static std::optional<int32_t> BorderOf(VoltageRank rank) {
  auto row = VsliveVoltageMaster::GetByPK(static_cast<int64_t>(rank));
  return row ? std::optional(row->Border) : std::nullopt;
}
static VoltageRank RankOf(int32_t number) { return static_cast<VoltageRank>(number); }

}

// Gauge is declared before the two bonuses and thus made first; they read from it, so that order
// in the struct must stay.
GalaEventEarnedResultPanelModel::GalaEventEarnedResultPanelModel(const NetworkModel::EventInfo& info)
  : Gauge(info.synchroInfo.value_or(NetworkModel::SynchroInfo{})),
    EventPointBonus(EventRate::FactorOf(Gauge.EventPointBonusScale())),
    MacaronBonus(EventRate::FactorOf(Gauge.MacaronBonusScale())) {
  if (!info.macaronInfo) return;
  MacaronName = info.macaronInfo->name;
  EarnedMacaron = info.macaronInfo->earned;
}

HighScoreRankingPanelModel::HighScoreRankingPanelModel(const NetworkModel::EventScoreInfo& info)
  : EarnedScore(info.baseScore),
    RankingScore(info.eventScore),
    DifficultyScale(EventRate::FactorOf(info.difficultyScale)),
    IsNewRecord(info.isHighScore) {}

MedleyScoreModel::MedleyScoreModel(const NetworkModel::EventScoreInfo& info)
  : EventScore(info.eventScore),
    TensionBonus(info.tensionBonus),
    DifficultyBonus(EventRate::FactorOf(info.difficultyBonus)),
    DifficultyScale(EventRate::FactorOf(info.difficultyScale)) {}

// The live's own rating may be absent and then counts as 0; the presenter's Rating() tries to fill
// it in from the score.
RateRankingPanelModel::RateRankingPanelModel(const NetworkModel::EventRating& record)
  : ResultRate(record.liveRating.value_or(0)),
    BestRate(record.rating),
    BestCount(record.cnt),
    IsNewRecord(record.newRecord.value_or(false)) {}

// ---- against others

VoltageData::VoltageData(::VoltageRank rank, int32_t voltage) : Voltage(voltage), VoltageRank(rank) {
  VoltageRankExtensions::TryGetPrevRank(rank, VoltageRankBottom);
  VoltageRankExtensions::TryGetNextRank(rank, VoltageRankTop);
  // The lower end is the border of the rank itself, not that of VoltageRankBottom. If
  // VoltageRankTop is the rank itself, both ends are equal.
  VoltageBottom = EventResults::BorderOf(rank);
  VoltageTop = EventResults::BorderOf(VoltageRankTop);
}

float VoltageData::GetVoltageGaugeRate(int32_t voltage) const {
  if (!VoltageBottom || !VoltageTop) return 0;
  // Equal ends would divide by zero, so the gauge is simply full from the border on.
  if (*VoltageTop <= *VoltageBottom) return voltage >= *VoltageBottom ? 1 : 0;
  // With borders 1000 and 1500, a voltage of 1200 gives 200 / 500 = 0.4. Voltages outside the two
  // borders end at 0 or 1.
  return std::clamp(static_cast<float>(voltage - *VoltageBottom) / static_cast<float>(*VoltageTop - *VoltageBottom), 0.f, 1.f);
}

// The former voltage is worked out backwards: now 1200 with a change of -50 means 1250 before.
// Without a former rank, the current one is taken.
LiveResultVoltageModel::LiveResultVoltageModel(const NetworkModel::VoltageInfo& info)
  : Before(EventResults::RankOf(info.prevRank.value_or(info.rank)), info.current - info.diff.value_or(0)),
    Current(EventResults::RankOf(info.rank), info.current),
    DiffVoltage(info.diff.value_or(0)) {}

VsliveBlitzResultModel::VsliveBlitzResultModel(
  const NetworkModel::VoltageInfo& voltage, const std::optional<NetworkModel::BlitzPointInfoNetworkModel>& points)
  : LiveResultVoltageModel(voltage), MatchingRank(voltage.liveResultRank) {
  // Place 1 goes to FirstPlaceVoltage, a later place to the border. Should several later places
  // come, the last one read stays.
  for (auto& [place, border] : voltage.rankingBorder) {
    if (place > 1) BorderPlace = place;
    (place > 1 ? BorderVoltage : FirstPlaceVoltage) = border;
  }
  // The stock is read without this live's gain, which is added below: 120 owned and 30 earned make
  // 150. Were the reply already stored, the 30 would count twice.
  BlitzPoint = ovo::UserPointRepositoryModelService::GetOwnNum(ovo::UserPointDefinition::PointType::Blitz);
  if (!points) return;
  EarnedBlitzPoint = points->diff;
  BlitzPoint += EarnedBlitzPoint;
  // The bonus is kept apart and not added to BlitzPoint; without one, amount and rate both stay 0.
  if (points->bonus <= 0) return;
  BlitzPointBonus = points->bonus;
  BlitzPointBonusRate = EventRate::PercentOf(points->bonusRate);
}
