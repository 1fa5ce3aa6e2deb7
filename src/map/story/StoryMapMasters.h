#pragma once
// The districts in which the numbered maps lie, what stands on their squares, and the map that repeats when all are done.
#include "map/MapMasters.h"

struct MapAreaMaster : MasterBase<MapAreaMaster> {
  RECORD(MapAreaMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(DisplayOrder, std::string);             // compared as text
  RECORD_END
  static constexpr auto PrimaryKey = &MapAreaMaster::Id;
};

struct MapGroupMaster : MasterBase<MapGroupMaster> {
  RECORD(MapGroupMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(AreaId, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(BgImgPath, std::string);
  FIELD(EffectType, int32_t) = 0;               // in the air over it
  FIELD(Bgm, std::string);
  FIELD(DisplayOrder, std::string);
  RECORD_END
  static constexpr auto PrimaryKey = &MapGroupMaster::Id;
};

struct MapFreeMaster : MapLook, MasterBase<MapFreeMaster> {
  RECORD(MapFreeMaster, MapLook)
  FIELD(SubTitle, std::string);
  RECORD_END
  static const MapFreeMaster* Get() { return Load().empty() ? nullptr : &Load().front(); }
};

struct MapFreeGroupMaster : MasterBase<MapFreeGroupMaster> {
  RECORD(MapFreeGroupMaster, Engine::NoBase)
  FIELD(Name, std::string);
  FIELD(BgImgPath, std::string);
  FIELD(Bgm, std::string);
  RECORD_END
  static const MapFreeGroupMaster* Get() { return Load().empty() ? nullptr : &Load().front(); }
};

struct MapFreeAreaMaster : MasterBase<MapFreeAreaMaster> {
  RECORD(MapFreeAreaMaster, Engine::NoBase)
  FIELD(Name, std::string);
  RECORD_END
  static const MapFreeAreaMaster* Get() { return Load().empty() ? nullptr : &Load().front(); }
};

struct MapFreeSquareMaster : MasterBase<MapFreeSquareMaster> {
  RECORD(MapFreeSquareMaster, Engine::NoBase)
  FIELD(Step, int32_t) = 0;
  FIELD(SquareId, int32_t) = 0;
  FIELD(IsFinal, bool) = false;
  RECORD_END
  static const MapFreeSquareMaster* GetFinalSquare() {
    return Find([](auto& row) { return row.IsFinal; });
  }
  static bool HasContent() {                    // without any, the free map leads nowhere, and nobody is led there
    return Find([](auto& row) { return row.SquareId != 0; }) != nullptr;
  }
};

// What a square gives; an episode is one that it opens.
struct SquareMaster : MasterBase<SquareMaster> {
  RECORD(SquareMaster, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(RewardType, int32_t) = 0;
  FIELD(RewardId, int32_t) = 0;
  FIELD(RewardNum, int32_t) = 0;
  RECORD_END
  bool IsEpisode() const { return RewardType == static_cast<int32_t>(::RewardType::Episode); }
  static constexpr auto PrimaryKey = &SquareMaster::Id;
};
