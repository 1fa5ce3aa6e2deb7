/*
 * Joins the server's reply with the master table into one list of cells, then keeps the filtered
 * list and the selection in step. The full list, the filtered one and the selection share the same
 * cells. Updates set their state first and publish afterwards, so a listener reads the new values.
 */
#include "HonorModel.h"

HonorListData::HonorListData(HonorInfoModel held, const std::vector<int64_t>& wornIds) : Data(std::move(held)) {
  // Position tells the slot, main before sub. With more ids than slots, no cell is marked as worn.
  if (wornIds.empty() || wornIds.size() > HonorModel::MaxNumEquipmentHonor) return;
  if (wornIds[0] == Data.HonorId) HonorSlotType = ::HonorSlotType::Main;
  else if (wornIds.size() == 2 && wornIds[1] == Data.HonorId) HonorSlotType = ::HonorSlotType::Sub;
}

static auto FindCell(const std::vector<HonorModel::Cell>& list, int64_t honorId) {
  return std::ranges::find(list, honorId, [](auto& cell) { return cell->Data.HonorId; });
}

HonorModel::HonorModel(const NetworkModel::ResHonorMain& reply, const HonorLoadParameter* loadParameter) {
  auto rows = HonorMaster::FindAll([](auto&) { return true; });
  // The row's address breaks ties, which gives rows of equal SortOrder a definite order.
  std::ranges::sort(rows, {}, [](auto row) { return std::pair(row->SortOrder, row); });
  // An honor that is not held gets a cell only if it is a mission, and a locked one. A held honor
  // without a table row gets none.
  for (auto row : rows) {
    auto held = std::ranges::find(reply.userHonorList, row->HonorId, &NetworkModel::HonorInfoNetworkModel::honorId);
    if (held != reply.userHonorList.end())
      HonorList.push_back(std::make_shared<HonorListData>(HonorInfoModel(*held), reply.setHonorIdList));
    else if (row->Category == static_cast<int>(HonorCategory::Mission)) HonorList.push_back(std::make_shared<HonorListData>(row->HonorId));
  }
  for (auto& honor : reply.userHonorList) UserOwnedHonorIds.push_back(honor.honorId);
  for (int64_t id : reply.setHonorIdList)
    if (auto worn = FindCell(HonorList, id); worn != HonorList.end()) EquipmentHonor.push_back((*worn)->Data);
  if (!HonorList.empty()) CurrentSelectHonor = HonorList.front();
  UpdateHonorList(HonorFilterType::All);
  if (!loadParameter) return;
  CurrentHonorSlotType = loadParameter->HonorSlotTypeIndex;
  // The filter has to be applied before the key is looked up, because the selection is an index
  // into the filtered list.
  UpdateHonorList(loadParameter->HonorFilterType);
  if (!loadParameter->HonorKey) return;
  auto wanted = FindCell(CurrentHonorList, *loadParameter->HonorKey);
  if (wanted != CurrentHonorList.end()) UpdateCurrentSelectHonor(static_cast<int>(wanted - CurrentHonorList.begin()));
}

void HonorModel::UpdateHonorList(HonorFilterType filterType) {
  CurrentHonorFilterType = filterType;
  CurrentHonorList.clear();
  UserOwnedHonorNum = 0;
  for (auto& cell : HonorList) {
    bool isMission = cell->Data.Master()->Category == static_cast<int>(HonorCategory::Mission);
    // Two groups exist besides All: missions, and everything else.
    if (filterType != HonorFilterType::All && isMission != (filterType == HonorFilterType::Mission)) continue;
    CurrentHonorList.push_back(cell);
    if (!cell->IsLocked) ++UserOwnedHonorNum;
  }
  auto kept = CurrentSelectHonor ? FindCell(CurrentHonorList, CurrentSelectHonor->Data.HonorId) : CurrentHonorList.end();
  // A selection that the filter removed falls back to the first cell. With an empty list the call
  // returns early and the selection stays as it was.
  UpdateCurrentSelectHonor(kept == CurrentHonorList.end() ? 0 : static_cast<int>(kept - CurrentHonorList.begin()));
  OnChangedCurrentHonorList.Publish();
}

void HonorModel::UpdateCurrentHonorSlotType(HonorSlotType type) {
  CurrentHonorSlotType = type;
  OnChangedCurrentHonorSlotType.Publish();
}

void HonorModel::UpdateCurrentSelectHonor(int index) {
  if (index < 0 || index >= static_cast<int>(CurrentHonorList.size())) return;
  CurrentSelectHonor = CurrentHonorList[index];
  CurrentSelectNodeIndex = index;
  OnChangedCurrentSelectNodeIndex.Publish();
}
