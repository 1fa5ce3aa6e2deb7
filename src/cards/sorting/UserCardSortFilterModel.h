#pragma once
// What the player chose about a list of cards, and ten presets of it that all such lists share.
#include "UserCardFilterModel.h"

class UserCardSortFilterModel : public ListSettingGroup {
public:
  static constexpr int32_t MaxPresetNum = 10;   // the first one is 1
  UserCardSortFilterModel(bool useAuraEffect, SortFilterSlotSaveKey slot)
    : ListSettingGroup({&SortModel, &FilterModel}), SortModel(useAuraEffect, slot), FilterModel(slot) {}
  UserCardSortModel SortModel;
  UserCardFilterModel FilterModel;

  bool IsChanged() const override { return isPresetLoaded || ListSettingGroup::IsChanged(); }
  void LoadSaveData() override;
  void SavePreset(int32_t presetIndex) const override;
  void LoadPreset(int32_t presetIndex) override;                 // becomes the list's own choice when that is saved

private:
  bool isPresetLoaded = false;
};
