#include "SortModel.h"
#include "foundation/text/MessageManager.h"

SortModelBase::SortModelBase(SortSaveKey list, SortFilterSlotSaveKey slot, RadioButtonGroupModel items)
  : SortGroupModel(std::move(items)),
    AscDescModel({{AscDescType::Asc, MessageManager::GetMessage(MessageID::SortOrderAsc)},
                   {AscDescType::Desc, MessageManager::GetMessage(MessageID::SortOrderDesc)}},
      AscDescType::Asc),
    sortValue(SaveKey::Sort, std::string(Engine::NameOf(list)) + "_sortValue", "_", slot),
    ascDescValue(SaveKey::Sort, std::string(Engine::NameOf(list)) + "_ascDescValue", "_", slot) {
  LoadSaveData();
}

void SortModelBase::Select(int32_t item, int32_t direction) {
  SortGroupModel.Select(item);
  AscDescModel.Select(direction);
}
void SortModelBase::Save() {
  sortValue.SaveInt(SortGroupModel.SelectedValue());
  ascDescValue.SaveInt(AscDescModel.SelectedValue());
}
void SortModelBase::Reset() {
  SortGroupModel.Reset();
  AscDescModel.Reset();
}
void SortModelBase::LoadPreset(int32_t presetIndex) {
  Select(SaveManager::GetInt(sortValue.Preset(presetIndex), 0), SaveManager::GetInt(ascDescValue.Preset(presetIndex), 0));
}
void SortModelBase::SavePreset(int32_t presetIndex) const {
  SaveManager::SetInt(sortValue.Preset(presetIndex), SortGroupModel.SelectedValue());
  SaveManager::SetInt(ascDescValue.Preset(presetIndex), AscDescModel.SelectedValue());
}
