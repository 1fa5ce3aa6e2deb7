#pragma once
// Stamina that comes back with time. The server owns the true values: a gauge is a snapshot of them, and what it holds
// now follows from the game's clock.
#include "Types.h"
#include <cstdint>
#include <optional>
#include <string>

struct ItemMaster;

struct IGaugeModel {
  GaugeType Type = GaugeType::_;
  int64_t CurrentPoint = 0;                     // as of the last tick
  int64_t MaxNum = 0;                           // where recovery ends
  int64_t MaxOverflow = 0;                      // what items can bring it to
  int64_t LastRecoveryTime = 0;                 // Unix seconds of the last tick
  int64_t RecoverySecond = 0;                   // for a point; 0: none comes back
};

struct CharismaGaugeModel : IGaugeModel {
  CharismaGaugeModel();
};
struct LegendPlayableCountModel : IGaugeModel {
  LegendPlayableCountModel();
};

namespace GaugeUtility {

std::optional<IGaugeModel> CreateGaugeModel(GaugeType gaugeType);
int64_t GetCurrentRecoveryPoint(const std::optional<IGaugeModel>& model);
int32_t GetRestRecoveryTime(const std::optional<IGaugeModel>& model);        // seconds until it is full
bool IsRecoveryPointMaxOverflow(const IGaugeModel& model, const ItemMaster& item);      // one such item would be too much
// The gauge after points were spent here, before the server has said so.
IGaugeModel Spend(const IGaugeModel& model, int64_t cost);

}

namespace ovo::Component {

// What a gauge shows. Spends are remembered until a new one is made from the server's values.
class StaminaGaugeModel {
public:
  StaminaGaugeModel(GaugeType gaugeType, std::string staminaName, std::string iconImageFileName);
  const std::string StaminaName, IconImageFileName;
  bool ExistsIcon() const { return !IconImageFileName.empty(); }
  int64_t AutoRecoveryMaxNum() const { return gauge.MaxNum; }
  int64_t CurrentNum = 0;
  int32_t RemainingSeconds = 0;                 // until it is full
  bool IsOverflow() const { return CurrentNum > AutoRecoveryMaxNum(); }
  std::string GetRemainingTimeString() const;   // "05:34": a started minute counts

  void UpdateCurrentNumByRemainingSeconds(int64_t remaining);
  void UpdateCurrentNumByStaminaConsumption(int64_t cost);      // nothing when there is not as much

private:
  void Read();
  IGaugeModel gauge;
};

}
