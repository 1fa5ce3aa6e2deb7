/*
 * Works out from a snapshot and the clock what a gauge holds now and how long it needs until it is
 * full. CreateGaugeModel takes the snapshot, and the other functions of GaugeUtility derive from
 * it without changing it. StaminaGaugeModel keeps one such snapshot for display; a spend replaces
 * it and the shown numbers are read again.
 */
#include "Gauges.h"
#include "engine/core/Saturated.h"
#include "ItemMaster.h"
#include "Player.h"
#include "Hooks.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"
#include "storage/SystemConfigMaster.h"

CharismaGaugeModel::CharismaGaugeModel() {
  auto& player = Player::Instance();
  Type = GaugeType::Charisma;
  CurrentPoint = player.UserStatus.charisma;
  MaxNum = player.UserStatus.maxCharisma;
  MaxOverflow = GetValue(ConfigDefinition::MaxOverflowCharisma);
  LastRecoveryTime = player.UserStatus.charismaRecoveryTime;
  RecoverySecond = player.CharismaRecoverySecond;
}

LegendPlayableCountModel::LegendPlayableCountModel() {
  Type = GaugeType::Legend;
  CurrentPoint = Player::Instance().LegendPlayableCount;
  MaxNum = MaxOverflow = GetValue(ConfigLiveStage::MaxLegendPlayableCountADay);
}

namespace GaugeUtility {

static int64_t Now() { return Orrery::Common::Utility::GetUnixTime({.useRealTime = true}); }

std::optional<IGaugeModel> CreateGaugeModel(GaugeType gaugeType) {
  switch (gaugeType) {
    case GaugeType::Charisma: return CharismaGaugeModel();
    case GaugeType::Event: return Hooks::eventGauge();
    case GaugeType::Legend: return LegendPlayableCountModel();
    default: return std::nullopt;
  }
}

// Counts whole periods only: 650 seconds at 300 a point give 2. A last tick that lies ahead gives
// 0, and the check keeps a RecoverySecond of 0 from being divided by.
static int64_t PointsGained(const IGaugeModel& model) {
  return model.RecoverySecond > 0 ? std::max<int64_t>(SubSat(Now(), model.LastRecoveryTime), 0) / model.RecoverySecond : 0;
}

int64_t GetCurrentRecoveryPoint(const std::optional<IGaugeModel>& model) {
  if (!model) return 0;
  if (model->Type == GaugeType::Legend) return model->CurrentPoint;
  // From MaxNum on, time adds nothing, but a surplus is kept up to MaxOverflow.
  if (model->CurrentPoint >= model->MaxNum) return std::min(model->CurrentPoint, model->MaxOverflow);
  return std::clamp<int64_t>(AddSat(model->CurrentPoint, PointsGained(*model)), 0, std::max<int64_t>(model->MaxNum, 0));
}

int32_t GetRestRecoveryTime(const std::optional<IGaugeModel>& model) {
  if (!model || model->Type == GaugeType::Legend || Now() < model->LastRecoveryTime) return 0;
  // The time for all missing points counts from the last tick, not from now: 3 missing at 300
  // seconds, 100 seconds after the tick, leave 800. A full gauge comes out at 0 or below and is
  // clamped to 0.
  int64_t whole = MulSat(model->RecoverySecond, SubSat(model->MaxNum, model->CurrentPoint));
  int64_t rest = AddSat(whole, SubSat(model->LastRecoveryTime, Now()));
  return static_cast<int32_t>(std::clamp<int64_t>(rest, 0, INT32_MAX));
}

bool IsRecoveryPointMaxOverflow(const IGaugeModel& model, const ItemMaster& item) {
  return model.MaxOverflow < AddSat(GetCurrentRecoveryPoint(model), item.GetItemRecoveryPoint(model));
}

IGaugeModel Spend(const IGaugeModel& model, int64_t cost) {
  auto after = model;
  int64_t now = GetCurrentRecoveryPoint(model);
  // The points gained so far go into CurrentPoint here, so the tick has to move on by the same
  // number of periods, or they would count twice. With 4 of 10 points and 650 seconds gone at 300
  // each, the gauge holds 6; spending 5 leaves 1, the tick moves by 600, and 50 seconds stay on
  // the clock.
  after.CurrentPoint = SubSat(now, cost);
  // A full gauge starts to recover now; another one keeps its started period.
  after.LastRecoveryTime = now >= model.MaxNum ? Now() : model.LastRecoveryTime + PointsGained(model) * model.RecoverySecond;
  return after;
}

}

namespace ovo::Component {

// A type without a gauge gets an empty one, which reads as 0 points and 0 seconds.
StaminaGaugeModel::StaminaGaugeModel(GaugeType gaugeType, std::string staminaName, std::string iconImageFileName)
  : StaminaName(std::move(staminaName)),
    IconImageFileName(std::move(iconImageFileName)),
    gauge(GaugeUtility::CreateGaugeModel(gaugeType).value_or(IGaugeModel{})) {
  Read();
}

void StaminaGaugeModel::Read() {
  CurrentNum = GaugeUtility::GetCurrentRecoveryPoint(gauge);
  RemainingSeconds = GaugeUtility::GetRestRecoveryTime(gauge);
}

// The value comes from the gauge itself: the remaining time alone would call one full whose last tick lies ahead.
void StaminaGaugeModel::UpdateCurrentNumByRemainingSeconds(int64_t remaining) {
  CurrentNum = GaugeUtility::GetCurrentRecoveryPoint(gauge);
  RemainingSeconds = static_cast<int32_t>(remaining);
}

void StaminaGaugeModel::UpdateCurrentNumByStaminaConsumption(int64_t cost) {
  if (CurrentNum < cost) return;
  gauge = GaugeUtility::Spend(gauge, cost);
  Read();
}

std::string StaminaGaugeModel::GetRemainingTimeString() const {
  int32_t minutes = (RemainingSeconds + 59) / 60;
  return Format("{0:D2}:{1:D2}", minutes / 60 % 24, minutes % 60);
}

}
