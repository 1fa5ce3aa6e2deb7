#pragma once
// The best ornaments for several idols at once. One that suits an idol better than others goes to her, as long as she has room;
// the idols are filled one after the other.
#include "OrnamentRequests.h"

ENUMERATION(OrnamentSortType, int32_t, Atk = 0, Hp = 1, Balance = 2)

namespace Ornament {

struct OrnamentSlots {
  int64_t CharacterId;
  int64_t Slot;                                  // how many are open
};

// All changes: who wears what, and what comes off for it.
std::vector<View> AttachAll(OrnamentSortType type, std::vector<OrnamentSlots> idols);
bool HasAttachable(const std::vector<OrnamentSlots>& idols);     // free ones, or worn by these

}
