#pragma once
// What the prize exchange gives, and for how much of its currency.
#include "storage/MasterBase.h"

struct PrizeshopItemMaster : MasterBase<PrizeshopItemMaster> {
  RECORD(PrizeshopItemMaster, Engine::NoBase)
  FIELD(ShopPrizeId, int32_t) = 0;
  FIELD(ShopCategory, int32_t) = 0;             // the exchange: the item that pays there; below 0, the event whose points do
  FIELD(Category, int32_t) = 0;                 // its tab
  FIELD(PrizeType, int32_t) = 0;                // RewardType
  FIELD(PrizeId, int32_t) = 0;                  // of a random prize: its table
  FIELD(PrizeNum, int32_t) = 0;
  FIELD(PrizeName, std::string);
  FIELD(Description, std::string);
  FIELD(Price, int32_t) = 0;
  FIELD(TradeCountLimit, int32_t) = 0;          // 0: none
  FIELD(Priority, int32_t) = 0;
  FIELD(ResetType, int32_t) = 0;                // after which the limit begins anew: 1 a day, 2 a week, 3 a month
  FIELD(StartTime, int32_t) = 0;
  FIELD(EndTime, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  int32_t PaidWithEvent() const { return ShopCategory < 0 ? -ShopCategory : 0; }        // OpenEventType
  static constexpr auto PrimaryKey = &PrizeshopItemMaster::ShopPrizeId;
};
