#pragma once
// The numbered maps of the story, the cities that everything stands on, and what battles there may bring.
#include "player/RewardData.h"
#include "storage/MasterBase.h"

// What is seen of a map, be it a numbered one or the one that repeats.
struct MapLook {
  RECORD(MapLook, Engine::NoBase)
  FIELD(Title, std::string);
  FIELD(PositionX, float) = 0;
  FIELD(PositionY, float) = 0;
  FIELD(BgImgPath, std::string);
  FIELD(IconImgPath, std::string);
  FIELD(SdImgPath, std::string);
  FIELD(CharacterImgPath, std::string);
  FIELD(LineStyle, int32_t) = 0;
  FIELD(LineStyleParams, std::vector<int32_t>);
  RECORD_END
};

struct MapMaster : MapLook, MasterBase<MapMaster> {
  RECORD(MapMaster, MapLook)
  FIELD(Id, int64_t) = 0;                       // maps are played in this order
  FIELD(GroupId, int32_t) = 0;
  FIELD(Subtitle, std::string);
  FIELD(EpisodeName, std::string);
  FIELD(AdvName, std::string);
  FIELD(IsFinal, bool) = false;                 // the free map follows
  RECORD_END

  static constexpr auto PrimaryKey = &MapMaster::Id;
};

struct MapSquareMaster : MasterBase<MapSquareMaster> {
  RECORD(MapSquareMaster, Engine::NoBase)
  FIELD(MapId, int64_t) = 0;
  FIELD(Step, int32_t) = 0;
  FIELD(SquareId, int32_t) = 0;                 // 0: a plain one, as all that have no row
  FIELD(IsFinal, bool) = false;
  RECORD_END

  static const MapSquareMaster* GetByPK(int64_t mapId, int32_t step) {
    return Find([=](auto& row) { return row.MapId == mapId && row.Step == step; });
  }
  static const MapSquareMaster* GetFinalSquare(int64_t mapId) {
    return Find([=](auto& row) { return row.MapId == mapId && row.IsFinal; });
  }
  static std::span<const MapSquareMaster* const> GetMapSquareMasterList(int64_t mapId) { return AllBy<&MapSquareMaster::MapId>(mapId); }
};

struct CityMaster : MasterBase<CityMaster> {
  RECORD(CityMaster, Engine::NoBase)
  FIELD(CityId, int32_t) = 0;
  FIELD(CityName, std::string);
  FIELD(BgImageId, int32_t) = 0;
  FIELD(PositionX, float) = 0;
  FIELD(PositionY, float) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &CityMaster::CityId;
  std::string GetIconName() const;
  std::string GetBgName(bool isBlur) const;
};

// Which groups of rewards a battle draws from.
struct RewardLotteryMaster : MasterBase<RewardLotteryMaster> {
  RECORD(RewardLotteryMaster, Engine::NoBase)
  FIELD(Division, int64_t) = 0;                 // the area
  FIELD(Difficulty, int64_t) = 0;
  FIELD(Category, int64_t) = 0;
  FIELD(Rank, int64_t) = 0;
  FIELD(GroupId, int64_t) = 0;
  FIELD(LotteryCount, int64_t) = 0;
  FIELD(DropPercentage, int64_t) = 0;
  RECORD_END

  static constexpr int64_t ScoutBattle = 4, LegendBoss = 5;      // Category
  static std::vector<int64_t> GetGroupIds(int64_t division, int64_t difficulty, int64_t category);
  static std::vector<int64_t> GetScoutBattleGroupIds(int64_t division, int64_t difficulty) {
    return GetGroupIds(division, difficulty, ScoutBattle);
  }
  static std::vector<int64_t> GetLegendBossGroupIds(int64_t division, int64_t difficulty) {
    return GetGroupIds(division, difficulty, LegendBoss);
  }
};

struct RewardLotteryTableMaster : MasterBase<RewardLotteryTableMaster> {
  RECORD(RewardLotteryTableMaster, Engine::NoBase)
  FIELD(GroupId, int64_t) = 0;
  FIELD(RewardType, int64_t) = 0;
  FIELD(RewardId, int64_t) = 0;
  FIELD(RewardNum, int64_t) = 0;
  FIELD(Rate, int64_t) = 0;
  RECORD_END

  static std::vector<RewardData> GetRewardDatas(const std::vector<int64_t>& groupIds);
};
