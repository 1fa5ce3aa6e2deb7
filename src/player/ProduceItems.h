#pragma once
// Which items bring on a gauge of a card's potential: those of the type that it stands for.
#include "ItemMaster.h"
#include "cards/Types.h"

namespace ovo::Idol::ItemProduceLessonUtility {

CardType GetProduceType(int64_t cardId, int64_t gaugeId);                    // None: nothing can be done with items
std::vector<const ItemMaster*> GetProduceItemList(int64_t cardId, int64_t gaugeId);

}
