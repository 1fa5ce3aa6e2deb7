/*
 * Holds what a list is sorted by and in which direction, as two radio groups that are selected and
 * reset together. SortModelBase saves them under two keys, while AbstractSortGroup packs both into
 * one signed number.
 */
#include "SortModel.h"
#include "foundation/text/MessageManager.h"

static const Engine::Color arrows = Engine::Color::Hex(0x8c84c4);

SortChoice::SortChoice(RadioButtonGroupModel items, AscDescType defaultDirection)
  : SortGroupModel(std::move(items)),
    AscDescModel({{AscDescType::Asc, MessageManager::GetMessage(MessageID::SortOrderAsc), false, "up", arrows},
                   {AscDescType::Desc, MessageManager::GetMessage(MessageID::SortOrderDesc), false, "down", arrows}},
      defaultDirection) {}
void SortChoice::Select(int32_t item, int32_t direction) {
  SortGroupModel.Select(item);
  AscDescModel.Select(direction);
}
void SortChoice::Reset() {
  SortGroupModel.Reset();
  AscDescModel.Reset();
}

SortModelBase::SortModelBase(SortSaveKey list, SortFilterSlotSaveKey slot, RadioButtonGroupModel items)
  : SortChoice(std::move(items), AscDescType::Asc),
    sortValue(SaveKey::Sort, std::string(Engine::NameOf(list)) + "_sortValue", "_", slot),
    ascDescValue(SaveKey::Sort, std::string(Engine::NameOf(list)) + "_ascDescValue", "_", slot) {
  // During construction this cannot reach an override in a derived class. Both keys are built by
  // now.
  LoadSaveData();
}
void SortModelBase::Save() {
  sortValue.SaveInt(SortGroupModel.SelectedValue());
  ascDescValue.SaveInt(AscDescModel.SelectedValue());
}
void SortModelBase::LoadPreset(int32_t presetIndex) {
  // A preset that was never stored reads as 0 for both.
  Select(SaveManager::GetInt(sortValue.Preset(presetIndex), 0), SaveManager::GetInt(ascDescValue.Preset(presetIndex), 0));
}
void SortModelBase::SavePreset(int32_t presetIndex) const {
  SaveManager::SetInt(sortValue.Preset(presetIndex), SortGroupModel.SelectedValue());
  SaveManager::SetInt(ascDescValue.Preset(presetIndex), AscDescModel.SelectedValue());
}

void AbstractSortGroup::LoadSaveData() {
  // Held in 64 bits so that abs also works for the smallest 32-bit number.
  int64_t value = SaveManager::GetInt(saveKey, 0);
  auto item = static_cast<int32_t>(std::abs(value));
  // The sign is the direction: 3 is item 3 ascending, -3 is item 3 descending. For an item that is
  // not offered the direction is passed as 0.
  Select(item, !SortGroupModel.Has(item) ? 0 : static_cast<int32_t>(value > 0 ? AscDescType::Asc : AscDescType::Desc));
}
void AbstractSortGroup::Save() {
  // The default is kept as no key at all, which reads as 0 the next time. Items need numbers above
  // 0, as 0 could not carry a sign.
  if (IsDefault()) SaveManager::DeleteKey(saveKey);
  else SaveManager::SetInt(saveKey, IsAsc() ? SortGroupModel.SelectedValue() : -SortGroupModel.SelectedValue());
}
