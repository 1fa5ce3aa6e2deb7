/*
 * Looks up rows of two master tables and turns their text values into numbers. The getters for a
 * single value go through GetByPK and put a default in the place of a missing row.
 */
#include "SystemConfigMaster.h"
#include "foundation/text/StringExtension.h"

// Rows of different types can share an id, so those found by id are narrowed down by type.
const SystemConfigMaster* SystemConfigMaster::GetByPK(int32_t type, int32_t id) {
  for (auto row : AllBy<&SystemConfigMaster::Id>(id))
    if (row->Type == type) return row;
  return nullptr;
}

const SystemConfigMaster* SystemConfigMaster::GetHowToGetItemsDescriptionMaster(int32_t itemId) {
  return GetByPK(static_cast<int32_t>(ConfigType::HowToGetItemsDescription), itemId);
}

std::vector<int32_t> SystemConfigMaster::GetDisableAuraCharacterIds() {
  std::vector<int32_t> ids;
  for (auto& row : Load())
    if (row.Type == static_cast<int32_t>(ConfigType::DisableAuraCharacter)) ids.push_back(row.Id);
  return ids;
}

int32_t SystemConfigMaster::GetNumber(ConfigType type, int32_t id) {
  auto row = GetByPK(static_cast<int32_t>(type), id);
  // A caller cannot tell a missing row or an unreadable text from a stored 0.
  return row ? StringExtension::ToInt(row->Value).value_or(0) : 0;
}

std::vector<int32_t> SystemConfigMaster::GetNumbers(ConfigType type, int32_t id) {
  auto row = GetByPK(static_cast<int32_t>(type), id);
  return row ? StringExtension::ToInts(row->Value) : std::vector<int32_t>();
}

const CompatibleMaster* CompatibleMaster::GetByPK(int32_t type, int32_t id) {
  return Find([=](auto& row) { return row.Type == type && row.Id == id; });
}

const CompatibleMaster* CompatibleMaster::GetByOriginalId(int32_t type, int32_t originalId) {
  return Find([=](auto& row) { return row.Type == type && row.OriginalId == originalId; });
}

// An id without a row is its own original. Only one step is taken: with rows 30 → 20 and 20 → 10,
// 30 gives 20.
int32_t CompatibleMaster::ConvertToOriginalId(int32_t characterId) {
  auto row = GetByPK(static_cast<int32_t>(CompatibleType::Character), characterId);
  return row ? row->OriginalId : characterId;
}
