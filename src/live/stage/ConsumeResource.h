#pragma once
// What lives and battles are paid with, and the boost that the player chose for each the last time.
#include "LiveTypes.h"
#include "foundation/text/MessageID.h"
#include <functional>
#include <string>
#include <vector>

namespace ConsumeResourceTypeExtension {
// Empty for what has no name of its own: an event names its live points.
std::string GetResourceName(ConsumeResourceType type);
std::string GetResourceShortName(ConsumeResourceType type);
std::string GetIconFileName(ConsumeResourceType type);
ItemCategory GetRecoveryItemCategory(ConsumeResourceType type);
ItemEffectType GetRecoveryItemEffectType(ConsumeResourceType type);
constexpr bool IsRecoverableType(ConsumeResourceType type) {
  return type != ConsumeResourceType::LivePoint && type != ConsumeResourceType::GuerrillaPoint;
}

int32_t GetCoefficient(ConsumeResourceType type, ConsumeSituation situation);
void SaveCoefficient(ConsumeResourceType type, ConsumeSituation situation, int32_t coefficient);
// Always as much as there is.
bool GetFixMax(ConsumeResourceType type, ConsumeSituation situation);
void SaveFixMax(ConsumeResourceType type, ConsumeSituation situation, bool isFixMax);
}

// What one live takes.
struct ConsumeResourceConfig {
  // As the player has it now. Of its live points only the event knows.
  static ConsumeResourceConfig Of(ConsumeResourceType type, ::ConsumeSituation situation, int64_t cost, int64_t maxRate);

  ConsumeResourceType Type = ConsumeResourceType::None;
  std::string ResourceName;
  int64_t ConsumeNum = 0;                       // without a boost
  std::function<int64_t()> CurrentNum = [] { return int64_t{0}; };
  ::ConsumeSituation ConsumeSituation = ::ConsumeSituation::None;
  std::vector<int64_t> Rates = {1};             // to choose from
  std::string MacaronName;                      // of which a boost brings more, where it is not the event's points
  int32_t MaxConsumeRate() const { return Rates.empty() ? 1 : static_cast<int32_t>(Rates.back()); }
  bool IsMacaron() const { return Type == ConsumeResourceType::LivePoint; }
  std::string ResourceIconName() const { return ConsumeResourceTypeExtension::GetIconFileName(Type); }
};
