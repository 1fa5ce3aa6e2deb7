/*
 * Finds the items for one potential gauge of a card: the gauge is first turned into a card type,
 * and the item table is then filtered by that type.
 */
#include "ProduceItems.h"
#include "cards/CardGrowthMasters.h"
#include "cards/CardMaster.h"

namespace ovo::Idol::ItemProduceLessonUtility {

// None also covers a missing card, type row or gauge content.
CardType GetProduceType(int64_t cardId, int64_t gaugeId) {
  auto content = CardPotentialContentMaster::GetByPK(cardId, gaugeId);
  auto card = CardMaster::GetByPK(cardId);
  auto type = card ? card->CardTypeMaster() : nullptr;
  if (!content || !type) return CardType::None;
  switch (content->GaugeType()) {
    case PotentialGaugeType::BattleLeaderSkill: return static_cast<CardType>(type->CardTypeId);
    case PotentialGaugeType::SubType: return static_cast<CardType>(content->SubType);
    case PotentialGaugeType::SuperiorType: return static_cast<CardType>(type->ExtTypeId);
    default: return CardType::None;
  }
}

std::vector<const ItemMaster*> GetProduceItemList(int64_t cardId, int64_t gaugeId) {
  std::vector<const ItemMaster*> items;
  // Items are matched by inferior types only, so a superior type is converted first. None gives an
  // empty list unless it counts as inferior.
  auto type = CardTypeUtility::ToInferiorTypeIfSuperiorType(GetProduceType(cardId, gaugeId));
  if (CardTypeUtility::IsInferiorType(type))
    for (auto& item : ItemMaster::Load())
      if (item.Is(ItemCategory::ProduceItem, static_cast<ItemEffectType>(type))) items.push_back(&item);
  return items;
}

}
