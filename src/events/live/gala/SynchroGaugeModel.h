#pragma once
// The gauge of a gala, which its songs fill. While it is full the event gives more, for as many lives as are left.
#include "engine/core/Stream.h"
#include "net/messages/EventInfo.h"

class SynchroGaugeModel {
public:
  static constexpr int32_t UsualBonusScale = 10000;
  explicit SynchroGaugeModel(const NetworkModel::SynchroInfo& info)
    : Current(info.current),
      Threshold(info.threshold),
      MaxModeStockLimit(info.maxRemains),
      RemainMaxModeCount(info.remains),
      bonus(info.bonusInfo.value_or(NetworkModel::SynchroBonusInfo{})),
      extend(info.extendInfo) {}

  const int64_t Current;
  const int32_t Threshold, MaxModeStockLimit;
  Engine::ReactiveValue<int32_t> RemainMaxModeCount;
  bool IsMax() const { return Current >= Threshold; }
  // How much more there is, 10000 being the usual.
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
    RemainMaxModeCount.Set(extend ? info.remains : 0);
  }

private:
  NetworkModel::SynchroBonusInfo bonus;
  std::optional<NetworkModel::SynchroExtendInfo> extend;
};
