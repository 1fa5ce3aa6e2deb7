/*
 * Adds a version to each preset, so that LoadPreset can tell the present form from the older one,
 * and marks the list as changed once a preset is loaded, until LoadSaveData runs.
 */
#include "UserCardSortFilterModel.h"

// Former versions stored no version, and presets of another form.
static constexpr int32_t LegacyPresetVersion = 0, CurrentPresetVersion = 1;
static SaveManager::Key PresetVersionKey(int32_t presetIndex) {
  return {SaveKey::PresetScriptVersion, "Index" + std::to_string(presetIndex)};
}

void UserCardSortFilterModel::LoadSaveData() {
  ListSettingGroup::LoadSaveData();
  isPresetLoaded = false;
}

void UserCardSortFilterModel::SavePreset(int32_t presetIndex) const {
  ListSettingGroup::SavePreset(presetIndex);
  SaveManager::SetInt(PresetVersionKey(presetIndex), CurrentPresetVersion);
  SaveManager::Save();
}

void UserCardSortFilterModel::LoadPreset(int32_t presetIndex) {
  // A missing version reads as 0. Preset 3 then comes from keys such as
  // CardPresetGroup3CardTypeFilter, until SavePreset writes version 1 for it.
  if (SaveManager::GetInt(PresetVersionKey(presetIndex), LegacyPresetVersion) != LegacyPresetVersion)
    ListSettingGroup::LoadPreset(presetIndex);
  else {
    auto older = "CardPresetGroup" + std::to_string(presetIndex);
    SortModel.LoadOlder(older + "Sort");
    FilterModel.LoadOlder(older);
  }
  isPresetLoaded = true;
}
