#include "CardTypeMaster.h"

namespace ovo::CardTypeUtility {

LiveCardType CardTypeIdToLiveCardType(int64_t cardTypeId) {
  if (cardTypeId == static_cast<int64_t>(CardType::NoType)) return LiveCardType::NoType;
  return static_cast<LiveCardType>((cardTypeId - 1) % TypeGroupNum + 1);
}

bool IsSameClass(CardType a, CardType b) {
  auto first = CardTypeMaster::GetByPK(static_cast<int64_t>(a)), second = CardTypeMaster::GetByPK(static_cast<int64_t>(b));
  return first && second && first->Class == second->Class;
}

}
