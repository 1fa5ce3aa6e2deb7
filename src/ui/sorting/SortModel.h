#pragma once
// How a list is ordered: by one of its items, up or down. A list derives its own model and gives the keys:
//
//   class SongSortModel : public SortModelBase {
//   public:
//     SongSortModel() : SortModelBase(SortSaveKey::Chart, SortFilterSlotSaveKey::Common, {{Item::Name, "曲名"}, …}, Item::Name) {}
//     SortKey GetSortKey(const Song& song) const { … }
//   };
//   SortByKey(songs, sort.IsAsc(), [&](auto& song) { return sort.GetSortKey(*song); });
#include "ListSetting.h"
#include "ToggleGroupModel.h"
#include <algorithm>
#include <variant>

// The lists. These names stand in stored keys.
ENUMERATION(SortSaveKey, int32_t, Chart = 1, UserCard = 2, RaidListPrimary = 3, RaidListSecondary = 4)
ENUMERATION(AscDescType, int32_t, Asc = 1, Desc = 2)

using SortKey = std::variant<int64_t, double, std::string>;      // a text: by ReadingOrder

class SortModelBase : public ListSetting {
public:
  template<OptionId T>
  SortModelBase(SortSaveKey list, SortFilterSlotSaveKey slot, std::vector<ovo::Component::IndexedToggleModel> items, T defaultItem)
    : SortModelBase(list, slot, RadioButtonGroupModel(std::move(items), defaultItem)) {}
  RadioButtonGroupModel SortGroupModel, AscDescModel;

  bool IsAsc() const { return AscDescModel.IsOn(AscDescType::Asc); }
  std::string CurrentStateText() const { return SortGroupModel.SelectedText() + (IsAsc() ? "▲" : "▼"); }
  bool IsDefault() const override { return SortGroupModel.IsDefault() && AscDescModel.IsDefault(); }
  bool IsChanged() const override { return SortGroupModel.IsChanged() || AscDescModel.IsChanged(); }
  void LoadSaveData() override { Select(sortValue.GetInt(), ascDescValue.GetInt()); }
  void Save() override;
  void Reset() override;
  void LoadPreset(int32_t presetIndex) override;
  void SavePreset(int32_t presetIndex) const override;

protected:
  void Select(int32_t item, int32_t direction);                  // numbers that are none: the default

private:
  SortModelBase(SortSaveKey list, SortFilterSlotSaveKey slot, RadioButtonGroupModel items);
  ListSettingKey sortValue, ascDescValue;
};

// Every key is worked out once. Items with equal keys stay as they were.
template<class Item, class Key> void SortByKey(std::vector<Item>& items, bool isAscending, Key key) {
  std::vector<std::pair<std::decay_t<decltype(key(items.front()))>, size_t>> order;
  order.reserve(items.size());
  for (size_t i = 0; i < items.size(); ++i) order.emplace_back(key(items[i]), i);
  std::ranges::sort(order, [=](auto& a, auto& b) {
    auto by = a.first <=> b.first;
    return by == 0 ? a.second < b.second : isAscending == (by < 0);
  });
  std::vector<Item> sorted;
  sorted.reserve(items.size());
  for (auto& [value, index] : order) sorted.push_back(std::move(items[index]));
  items = std::move(sorted);
}
