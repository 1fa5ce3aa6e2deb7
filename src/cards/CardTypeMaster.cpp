/*
 * Maps card types onto the five song types and gives each its colour and icon sign. Kinship is
 * decided by the Class of the master rows, while looks come from a fixed table of base types.
 */
#include "CardTypeMaster.h"

namespace ovo::CardTypeUtility {

LiveCardType CardTypeIdToLiveCardType(int64_t cardTypeId) {
  if (cardTypeId == static_cast<int64_t>(CardType::NoType)) return LiveCardType::NoType;
  // Ids repeat in blocks of five: 7 gives (7 - 1) % 5 + 1 = 2, just as 2 does.
  return static_cast<LiveCardType>((cardTypeId - 1) % TypeGroupNum + 1);
}

bool IsSameClass(CardType a, CardType b) {
  auto first = CardTypeMaster::GetByPK(static_cast<int64_t>(a)), second = CardTypeMaster::GetByPK(static_cast<int64_t>(b));
  // An id without a row matches nothing, not even itself.
  return first && second && first->Class == second->Class;
}

struct Look {
  uint32_t color;
  std::string_view sign;
};
static const Look& LookOf(CardType type) {
  static constexpr Look looks[] = {
    {0xFF3D92, "microphone"}, {0xA54BFF, "smile"}, {0x2FB41C, "dress"}, {0xFF8A1C, "guitar"}, {0x4470FF, "shoe"}};
  static constexpr Look none{0x8A90A8, "star"};
  auto base = ToInferiorTypeIfSuperiorType(type);
  // The index is the type's value minus one, so the table must keep the enumeration's order.
  return IsInferiorType(base) ? looks[static_cast<size_t>(base) - 1] : none;
}
Engine::Color ColorOf(CardType type) { return Engine::Color::Hex(LookOf(type).color); }
std::string_view SignOf(CardType type) { return LookOf(type).sign; }

}
