#pragma once
// What the player chose about a list and finds again the next time.
#include "engine/core/Enumeration.h"
#include "storage/SaveManager.h"
#include <algorithm>

// The places where such a list is shown: each remembers its own choice. These names stand in stored keys.
ENUMERATION(SortFilterSlotSaveKey, int32_t, UnitEdit = 1, IdolSell = 2, IdolSelect = 3, IdolMove = 4, PresentBoxIdol = 5,
  PresentBoxSell = 6, InterimPresentBoxIdoll = 7, InterimPresentBoxSell = 8, Common = 99)

class ListSetting {
public:
  virtual ~ListSetting() = default;
  virtual bool IsDefault() const = 0;
  virtual bool IsChanged() const = 0;           // by hand, since it was last read
  virtual void LoadSaveData() = 0;
  virtual void Save() = 0;
  virtual void Reset() = 0;                     // to the default, not saved yet
  // Presets are shared by all places.
  virtual void LoadPreset(int32_t presetIndex) {}
  virtual void SavePreset(int32_t presetIndex) const {}
};

// Several that are kept together: members of whoever derives from it.
class ListSettingGroup : public ListSetting {
public:
  bool IsDefault() const override { return std::ranges::all_of(settings, &ListSetting::IsDefault); }
  bool IsChanged() const override { return std::ranges::any_of(settings, &ListSetting::IsChanged); }
  void LoadSaveData() override { std::ranges::for_each(settings, &ListSetting::LoadSaveData); }
  void Save() override { std::ranges::for_each(settings, &ListSetting::Save); }
  void Reset() override { std::ranges::for_each(settings, &ListSetting::Reset); }
  void LoadPreset(int32_t presetIndex) override {
    for (auto setting : settings) setting->LoadPreset(presetIndex);
  }
  void SavePreset(int32_t presetIndex) const override {
    for (auto setting : settings) setting->SavePreset(presetIndex);
  }

protected:
  explicit ListSettingGroup(std::vector<ListSetting*> settings) : settings(std::move(settings)) {}
  ListSettingGroup(const ListSettingGroup&) = delete;

private:
  std::vector<ListSetting*> settings;
};

// Where one is kept: for a place, and in presets. What was kept for all places together goes to the first that asks.
class ListSettingKey : public OvoSystem::SaveData::PreferenceKeyModel {
public:
  ListSettingKey(SaveKey mainKey, const std::string& name, std::string_view separator, SortFilterSlotSaveKey slot)
    : PreferenceKeyModel(mainKey, name + std::string(separator) + std::string(Engine::NameOf(slot)), name),
      preset(std::string(Engine::NameOf(mainKey)) + "_" + name) {}
  SaveManager::Key Preset(int32_t index) const { return preset + std::to_string(index); }

private:
  std::string preset;
};
