#pragma once
// What idols wear on the live stage.
#include "storage/MasterBase.h"

struct LiveDressFitMaster : MasterBase<LiveDressFitMaster> {
  RECORD(LiveDressFitMaster, Engine::NoBase)
  FIELD(DressFitId, int32_t) = 0;
  FIELD(DressFitName, std::string);
  FIELD(CharacterIds, std::vector<int32_t>);    // whom such a dress fits
  RECORD_END

  static constexpr auto PrimaryKey = &LiveDressFitMaster::DressFitId;
};

struct LiveDressMaster : MasterBase<LiveDressMaster> {
  RECORD(LiveDressMaster, Engine::NoBase)
  FIELD(DressId, int32_t) = 0;                  // 0: everybody's own outfit
  FIELD(DressName, std::string);
  FIELD(DressFitId, int32_t) = 0;
  FIELD(Rarity, int32_t) = 0;
  FIELD(PreviewType, int32_t) = 0;              // bit i: layer i has a picture
  FIELD(Description, std::string);
  FIELD(LimitNum, int32_t) = 0;                 // copies that a player may own
  RECORD_END

  static constexpr auto PrimaryKey = &LiveDressMaster::DressId;
  const LiveDressFitMaster* FitMaster() const { return LiveDressFitMaster::GetByPK(DressFitId); }
  std::string GetImageFileName() const;
};
