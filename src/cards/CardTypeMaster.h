#pragma once
#include "Types.h"
#include "engine/core/Math.h"
#include "storage/MasterBase.h"

struct CardTypeMaster : MasterBase<CardTypeMaster> {
  RECORD(CardTypeMaster, Engine::NoBase)
  FIELD(CardTypeId, int32_t) = 0;
  FIELD(ExtTypeId, int32_t) = 0;                // what it becomes with the superior-type potential
  FIELD(TypeName, std::string);
  FIELD(Class, int32_t) = 0;                    // a base type and its superior form share one
  FIELD(IsSuperior, bool) = false;
  RECORD_END

  static constexpr auto PrimaryKey = &CardTypeMaster::CardTypeId;
};

namespace ovo::CardTypeUtility {

inline constexpr int TypeGroupNum = 5;

LiveCardType CardTypeIdToLiveCardType(int64_t cardTypeId);
constexpr CardType LiveCardTypeToCardType(LiveCardType type) {
  return type == LiveCardType::NoType ? CardType::NoType : static_cast<CardType>(type);
}
constexpr bool IsInferiorType(CardType type) { return type >= CardType::Vocalist && type <= CardType::Dancer; }
constexpr bool IsSuperiorType(CardType type) { return type >= CardType::GrandVoice && type <= CardType::LeadDancer; }
constexpr CardType ToInferiorTypeIfSuperiorType(CardType type) {
  return IsSuperiorType(type) ? static_cast<CardType>(static_cast<int>(type) - TypeGroupNum) : type;
}
bool IsSameClass(CardType a, CardType b);
// How a type is known on every screen and picture, also that of a song. Superior types look like their bases.
Engine::Color ColorOf(CardType type);
std::string_view SignOf(CardType type);        // the name of its icon

}
