#include "CardRarityMaster.h"
#include "Hooks.h"
#include "foundation/text/MessageManager.h"

std::string CardRarityMaster::GetRarityName(bool isStarRarity) const {
  return isStarRarity ? RarityName + std::string(MessageManager::GetRawMessage(MessageID::StarRarityMark)) : RarityName;
}

int CardRarityExtention::GetOrder(Rarity rarity, bool isStarRarity, bool isDistinguishPlus) {
  bool isPlus = rarity == Rarity::GoldPlus || rarity == Rarity::GoldPlusS;
  int step = static_cast<int>(rarity) + (isPlus && !isDistinguishPlus ? SortWeightForGPlus : 0);
  return step * SortBaseRarityOffset + (isStarRarity ? SortWeighForStarRarity : 0);
}

bool CardRarityExtention::IsAutoLockTarget(Rarity rarity) { return Hooks::autoLockBorder() < static_cast<int>(rarity); }
