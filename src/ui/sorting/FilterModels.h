#pragma once
// What a list shows: everything that passes all of its filters. A list derives its own model and gives the test:
//
//   class SongFilterModel : public FilterModelBase {
//   public:
//     SongFilterModel() : FilterModelBase({&Favorite, &Type}) { LoadSaveData(); }
//     RadioButtonFilterModel Favorite{FilterSaveKey::FavoriteChartFilter, {{1, "すべて"}, {2, "お気に入りのみ"}}, 1};
//     CheckBoxFilterModel Type{FilterSaveKey::TypeChartFilter, SortFilterSlotSaveKey::Common, {{1, "ボーカリスト", true}, …}};
//     bool CanDisplay(const Song& song) const { return (Favorite.Is(1) || song.IsFavorite) && Type.Passes(song.Type); }
//   };
#include "ListSetting.h"
#include "ToggleGroupModel.h"

// These names stand in stored keys.
ENUMERATION(FilterSaveKey, int32_t, ClearStateChartFilter = 1, TypeChartFilter = 2, FavoriteChartFilter = 3, ArtistChartFilter = 4,
  LevelChartFilter = 5, MainTypeUserCard = 101, RarityUserCard = 102, LiveSkillUserCard = 103, OtherUserCard = 104)

// One of several conditions holds.
class RadioButtonFilterModel : public ListSetting {
public:
  template<OptionId T>
  RadioButtonFilterModel(FilterSaveKey key, std::vector<ovo::Component::IndexedToggleModel> options, T defaultValue)
    : Options(std::move(options), defaultValue),
      key(std::string(Engine::NameOf(SaveKey::Filter)) + "_" + std::string(Engine::NameOf(key))) {}
  RadioButtonGroupModel Options;
  int32_t SelectedValue() const { return Options.SelectedValue(); }
  template<OptionId T> bool Is(T id) const { return Options.IsOn(id); }
  bool IsDefault() const override { return Options.IsDefault(); }
  bool IsChanged() const override { return Options.IsChanged(); }
  void LoadSaveData() override { Options.Select(SaveManager::GetInt(key, 0)); }
  void Save() override { SaveManager::SetInt(key, SelectedValue()); }
  void Reset() override { Options.Reset(); }

private:
  SaveManager::Key key;
};

// Kinds that are shown, or conditions that all have to hold.
class CheckBoxFilter : public ListSetting {
public:
  CheckBoxGroupModel Options;
  template<OptionId T> bool IsOn(T id) const { return Options.IsOn(id); }
  // What is of none of the kinds passes too: nobody could ever choose it.
  template<OptionId T> bool Passes(T kind) const { return IsOn(kind) || !Options.Has(kind); }
  bool IsDefault() const override { return Options.IsDefault(); }
  bool IsChanged() const override { return Options.IsChanged(); }
  void Reset() override { Options.Reset(); }

protected:
  explicit CheckBoxFilter(std::vector<ovo::Component::IndexedToggleModel> options) : Options(std::move(options)) {}
};

class CheckBoxFilterModel : public CheckBoxFilter {
public:
  CheckBoxFilterModel(FilterSaveKey key, SortFilterSlotSaveKey slot, std::vector<ovo::Component::IndexedToggleModel> options)
    : CheckBoxFilter(std::move(options)), key(SaveKey::Filter, std::string(Engine::NameOf(key)), "", slot) {}
  void LoadSaveData() override { Load(key.GetString()); }
  void Save() override { key.SaveString(ToText()); }
  void LoadPreset(int32_t presetIndex) override { Load(SaveManager::GetString(key.Preset(presetIndex), "")); }
  void SavePreset(int32_t presetIndex) const override { SaveManager::SetString(key.Preset(presetIndex), ToText()); }

private:
  void Load(const std::string& text);
  std::string ToText() const;
  ListSettingKey key;
};

// The same for a list that keeps them as bits under its own key.
class AbstractFilterGroup : public CheckBoxFilter {
public:
  using BitOf = int (*)(int32_t option);        // below 0: it has none, and is as by default
  AbstractFilterGroup(SaveManager::Key saveKey, std::vector<ovo::Component::IndexedToggleModel> options, BitOf bitOf)
    : CheckBoxFilter(std::move(options)), saveKey(std::move(saveKey)), bitOf(bitOf) {}
  void LoadSaveData() override;
  void Save() override;
  static void LoadBits(CheckBoxGroupModel& options, const SaveManager::Key& key, BitOf bitOf);

private:
  SaveManager::Key saveKey;
  BitOf bitOf;
};

// A number between two others. It is remembered as soon as it changes, whatever becomes of the popup.
class ValueRangeFilterModel : public ListSetting {
public:
  ValueRangeFilterModel(FilterSaveKey key, int64_t minNum, int64_t maxNum)
    : MinNum(minNum), MaxNum(maxNum), key(std::string(Engine::NameOf(SaveKey::Filter)) + "_" + std::string(Engine::NameOf(key))) {}
  int64_t MinNum, MaxNum;                       // also the range at first
  int64_t CurrentLowerRange() const { return lower; }
  int64_t CurrentUpperRange() const { return upper; }
  bool Passes(int64_t value) const { return lower <= value && value <= upper; }
  void UpdateLowerRange(int64_t value) { Update(lower, value); }
  void UpdateUpperRange(int64_t value) { Update(upper, value); }
  bool IsDefault() const override { return lower == MinNum && upper == MaxNum; }
  bool IsChanged() const override { return false; }
  void LoadSaveData() override;
  void Save() override { SaveManager::SetLongArray(key, {lower, upper}); }
  void Reset() override;

private:
  void Update(int64_t& bound, int64_t value);
  SaveManager::Key key;
  int64_t lower = MinNum, upper = MaxNum;
};

class FilterModelBase : public ListSettingGroup {
public:
  std::string CurrentStateText() const;

protected:
  using ListSettingGroup::ListSettingGroup;
};
