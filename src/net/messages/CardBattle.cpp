/*
 * Sorts cards by wanted lock state for the lock request and registers the reply types.
 */
#include "CardBattle.h"

// Two groups are made even for empty input, Lock first, each keeping the input order. From (5,
// true), (7, false), (9, true) come type 1 with 5 and 9, and type 2 with 7.
CardLockStateRequestData::CardLockStateRequestData(const std::vector<std::pair<int64_t, bool>>& idToLockState) {
  for (auto type : {LockType::Lock, LockType::Unlock}) {
    // The reference is taken anew in each round, because the next emplace_back may move the
    // elements.
    auto& info = lockInfos.emplace_back();
    info.type = static_cast<int32_t>(type);
    for (auto& [id, locked] : idToLockState)
      if (locked == (type == LockType::Lock)) info.list.push_back(id);
  }
}

DEFINE_MESSAGE(ResCardBattle)
DEFINE_MESSAGE(ResCardBattleResult)
DEFINE_MESSAGE(ResCardIds)
DEFINE_MESSAGE(ResCardLock)
DEFINE_MESSAGE(ResCardSell)
DEFINE_MESSAGE(ResCardSkill)
DEFINE_MESSAGE(ResCardSurface)
DEFINE_MESSAGE(ResCharacter)
DEFINE_MESSAGE(ResIdolTop)
DEFINE_MESSAGE(ResDormitoryList)
DEFINE_MESSAGE(ResDormitoryMain)
DEFINE_MESSAGE(ResDormitoryAdd)
DEFINE_MESSAGE(ResDormitoryExtend)
DEFINE_MESSAGE(ResDormitoryMove)
DEFINE_MESSAGE(ResDormitoryRename)
