#pragma once
// The gauge of a gala, which its songs fill. While it is full the event gives more, for as many lives as are left.
#include "net/messages/EventInfo.h"

class SynchroGaugeModel {
public:
  static constexpr int32_t UsualBonusScale = 10000;            // in units of ConfigLiveStage::EventRatePrecision
  explicit SynchroGaugeModel(const NetworkModel::SynchroInfo& info)
    : Current(info.current),
      Changed(info.changed.value_or(0)),
      Threshold(info.threshold),
      MaxModeStockLimit(info.maxRemains),
      RemainMaxModeCount(info.remains),
      bonus(info.bonusInfo.value_or(NetworkModel::SynchroBonusInfo{.eventPoint = UsualBonusScale})),
      extend(info.extendInfo) {}

  int64_t Current;
  int32_t Changed;                              // by the live that has just been played
  int32_t Threshold, MaxModeStockLimit, RemainMaxModeCount;
  bool IsMax() const { return Current >= Threshold; }
  int64_t BeforeSynchro() const { return Current - Changed; }
  bool HasBecameMaxNow() const { return IsMax() && BeforeSynchro() < Threshold; }
  int32_t EventPointBonusScale() const { return IsMax() ? bonus.eventPoint : UsualBonusScale; }
  int32_t MacaronBonusScale() const { return IsMax() ? bonus.macaron.value_or(UsualBonusScale) : UsualBonusScale; }

  // More lives for coins.
  bool CanExtend() const { return extend.has_value(); }
  int32_t ExtendPrice() const { return extend ? extend->extendPrice : 0; }
  int32_t ExtendCountAtOnce() const { return extend ? extend->additionAtExtended : 0; }
  bool HasExtendLimit() const { return extend && extend->availableExtend && extend->extendedCount; }
  int32_t AvailableExtendCount() const { return HasExtendLimit() ? *extend->availableExtend : -1; }
  int32_t RemainExtendCount() const { return HasExtendLimit() ? *extend->availableExtend - *extend->extendedCount : -1; }
  // What the server says after that. Without an offer the mode is over.
  void UpdateSynchroInfo(const NetworkModel::SynchroInfo& info) {
    extend = info.extendInfo;
    RemainMaxModeCount = extend ? info.remains : 0;
  }

private:
  NetworkModel::SynchroBonusInfo bonus;
  std::optional<NetworkModel::SynchroExtendInfo> extend;
};
