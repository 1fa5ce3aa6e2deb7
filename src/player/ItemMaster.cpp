/*
 * Derives the picture names of an item, the points it restores to a gauge, and the key under which
 * its last used number is saved.
 */
#include "ItemMaster.h"
#include "Gauges.h"
#include "engine/core/Saturated.h"
#include "foundation/text/Format.h"
#include "storage/SaveManager.h"
#include "storage/crypt/Manager.h"

std::string ItemMaster::GetFileName(int64_t itemId) { return GameUtility::ConvertToNewEncFileName(Format("item_{0:D4}.jpg", itemId)); }
std::string ItemMaster::GetSmallIconFileName() const { return GameUtility::ConvertToNewEncFileName(Format("item_{0:D4}_s.png", ItemId)); }

int32_t ItemMaster::GetItemRecoveryPoint(const IGaugeModel& gaugeModel) const {
  if (EffectKind != static_cast<int32_t>(ItemEffectKind::Percentage)) return Effect;
  // A percentage of MaxNum, with the fraction dropped: an Effect of 50 on a MaxNum of 45 gives
  // 2250 / 100 = 22. The clamp comes before the cast, so the value fits int32_t.
  return static_cast<int32_t>(std::clamp<int64_t>(Engine::MulSat(Effect, gaugeModel.MaxNum) / Percentage, INT32_MIN, INT32_MAX));
}

static SaveManager::Key UseNumKey(ItemID itemId) {
  auto name = Engine::NameOf(itemId);
  // An id without a name is saved under its number, so unnamed ids do not share one key.
  return {SaveKey::ItemUseNum, name.empty() ? std::to_string(static_cast<int32_t>(itemId)) : std::string(name)};
}
void ItemIDExtension::SaveItemUseNum(ItemID itemId, int32_t useNum) { SaveManager::SetInt(UseNumKey(itemId), useNum); }
int32_t ItemIDExtension::GetItemUseNum(ItemID itemId, int32_t defaultValue) { return SaveManager::GetInt(UseNumKey(itemId), defaultValue); }
