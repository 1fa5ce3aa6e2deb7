#pragma once
#include "storage/MasterBase.h"

// Where somebody stands who shares the stage with so many. Types from 100 on are the formations to which a song leads.
struct LiveSdPositionMaster : MasterBase<LiveSdPositionMaster> {
  MEMBER_ENUMERATION(PositionType, int32_t, Live = 0, Preview = 1)
  RECORD(LiveSdPositionMaster, Engine::NoBase)
  FIELD(Type, int32_t) = 0;
  FIELD(Position, int32_t) = 0;
  FIELD(TotalNum, int32_t) = 0;
  FIELD(X, float) = 0;
  FIELD(Y, float) = 0;
  FIELD(Z, float) = 0;                           // those with less of it stand before the others
  RECORD_END
  static const LiveSdPositionMaster* GetByPK(PositionType type, int64_t position, int64_t totalNum);
};
