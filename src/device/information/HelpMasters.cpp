/*
 * Finds help rows by id; a popup row must match both ids, and null means none does.
 */
#include "HelpMasters.h"

const HelpClientMaster* HelpClientMaster::GetByPK(int32_t id) { return FindBy<&HelpClientMaster::Id>(id); }

const HelpPopupMaster* HelpPopupMaster::GetByPK(::HelpPopupId id, int32_t subId) {
  for (auto& row : Load())
    if (row.HelpPopupId == static_cast<int64_t>(id) && row.SubId == subId) return &row;
  return nullptr;
}
