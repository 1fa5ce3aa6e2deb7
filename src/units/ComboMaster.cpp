/*
 * Finds the combos that a unit's cards make: places are gathered by combo id, then each table row
 * is kept if their number lies within its limits.
 */
#include "ComboMaster.h"
#include "cards/CardMaster.h"

std::vector<UnitCombo> FindCombos(const std::vector<const CardMaster*>& cards) {
  // Id 0 on a card stands for no combo.
  std::map<int32_t, std::vector<size_t>> places;
  for (size_t i = 0; i < cards.size(); ++i)
    if (cards[i])
      for (int32_t id : cards[i]->ComboIds)
        if (id) places[id].push_back(i);
  std::vector<UnitCombo> combos;
  for (auto& row : ComboMaster::Load())
    if (auto found = places.find(row.ComboId); found != places.end()) {
      auto count = static_cast<int32_t>(found->second.size());
      if (count >= row.CardNum1 && count <= row.CardNum2) combos.push_back({&row, found->second});
    }
  return combos;
}
