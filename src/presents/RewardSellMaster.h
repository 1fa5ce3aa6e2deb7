/*
 * Holds rows that pair something sold with its reward, and looks them up by the id of what is
 * sold.
 */
#pragma once
// What letting something go brings.
#include "player/Types.h"
#include "storage/MasterBase.h"

struct RewardSellMaster : MasterBase<RewardSellMaster> {
  MEMBER_ENUMERATION(Kind, int32_t, Card = 1, Item = 2)

  RECORD(RewardSellMaster, Engine::NoBase)
  FIELD(SellType, int32_t) = 0;                 // Kind
  FIELD(SellId, int32_t) = 0;
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;                // for one of them
  RECORD_END

  static constexpr int32_t GStarPointId = 4;

  // SellId alone does not tell a card from an item, so SellType is checked as well. The first
  // fitting row decides; without one the result is 0.
  static int32_t GetAmountGStarPointByCard(int64_t cardId) {
    for (auto* row : AllBy<&RewardSellMaster::SellId>(cardId))
      if (row->SellType == static_cast<int32_t>(Kind::Card) && row->RewardType == static_cast<int32_t>(::RewardType::UserPoint) &&
        row->RewardId == GStarPointId)
        return row->RewardNum;
    return 0;
  }
  // None: it cannot be sold.
  static const RewardSellMaster* GetRewardMasterBySellId(int64_t sellId) { return FindBy<&RewardSellMaster::SellId>(sellId); }
};
