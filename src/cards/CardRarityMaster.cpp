/*
 * Turns a rarity into a name, a sort key, a pair of colours and an answer on automatic locking, by
 * its value and what the options say.
 */
#include "CardRarityMaster.h"
#include "Hooks.h"
#include "foundation/text/MessageManager.h"

std::string CardRarityMaster::GetRarityName(bool isStarRarity) const {
  return isStarRarity ? RarityName + std::string(MessageManager::GetRawMessage(MessageID::StarRarityMark)) : RarityName;
}

int CardRarityExtention::GetOrder(Rarity rarity, OrderOptions options) {
  bool isPlus = rarity == Rarity::GoldPlus || rarity == Rarity::GoldPlusS;
  int step = static_cast<int>(rarity) + (isPlus && !options.isDistinguishPlus ? SortWeightForGPlus : 0);
  // The star's 1 is smaller than the step of 10, so it only orders cards of the same step: a step
  // of 4 gives 40, or 41 with a star.
  return step * SortBaseRarityOffset + (options.isStarRarity ? SortWeighForStarRarity : 0);
}

CardRarityExtention::Colors CardRarityExtention::ColorsOf(Rarity rarity) {
  auto colors = [](uint32_t light, uint32_t dark) { return Colors{Engine::Color::Hex(light), Engine::Color::Hex(dark)}; };
  if (IsBronzeColor(rarity)) return colors(0xE9A877, 0xB0653A);
  if (IsSilverColor(rarity)) return colors(0xB9C4D6, 0x7C8CAE);
  if (IsGoldColor(rarity)) return colors(0xFFC93C, 0xE3951C);
  if (IsBirthdayColor(rarity)) return colors(0xFF9CCB, 0xF0458F);
  // Platinum ends here, as does a value that none of the tests above matches.
  return colors(0x8FB9FF, 0xB36BFF);
}

bool CardRarityExtention::IsAutoLockTarget(Rarity rarity) { return Hooks::autoLockBorder() < static_cast<int>(rarity); }
