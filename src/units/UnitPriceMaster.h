#pragma once
// What one more unit costs, by how many there are with it.
#include "storage/MasterBase.h"

struct UnitPriceMaster : MasterBase<UnitPriceMaster> {
  RECORD(UnitPriceMaster, Engine::NoBase)
  FIELD(UnitCount, int32_t) = 0;
  FIELD(Price, int32_t) = 0;                    // in premium coin
  RECORD_END

  static constexpr auto PrimaryKey = &UnitPriceMaster::UnitCount;
};
