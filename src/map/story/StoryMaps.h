#pragma once
// The maps as every view sees them, numbered ones and the free one alike, and how far the player is.
#include "StoryMapMasters.h"
#include "foundation/Basics.h"

namespace Map {

struct MapKey {
  static constexpr int64_t FreeMapId = 0;
  MapKey() = default;
  MapKey(bool isFree, std::optional<int64_t> mapId) : IsFree(isFree), MapId(isFree ? FreeMapId : mapId.value_or(0)) {}
  explicit MapKey(const MapMaster& master) : MapKey(false, master.Id) {}
  static MapKey Free() { return {true, {}}; }
  bool IsFree = false;
  int64_t MapId = 0;
  auto operator<=>(const MapKey&) const = default;
};

struct MapProgressModel {
  bool isFree = false;
  int32_t Step = 0;                             // where the player stands; 0: at the start
  int32_t ClearCount = 0;                       // of the free map: its rounds
  bool IsCleared() const { return !isFree && ClearCount > 0; }
};

// The player walks on by reading: to the square of each episode, and with the last one of a map to the next map.
namespace MapProgressRepository {
MapProgressModel Get(const MapKey& key);
MapKey CurrentMap();                            // the first one that is not done; when all are, the free one, or else the last
}

// ---- one face for both kinds. Free ones are equal to one another, others by their number.

class CommonMapGroupMaster;
class CommonMapMaster {
public:
  explicit CommonMapMaster(const MapMaster& master) : master(&master) {}
  static CommonMapMaster Free() { return CommonMapMaster(); }
  static std::optional<CommonMapMaster> Find(const MapKey& key);

  bool IsFree() const { return !master; }
  ::Map::MapKey MapKey() const { return master ? ::Map::MapKey(*master) : ::Map::MapKey::Free(); }
  int64_t MapId() const { return master ? master->Id : 0; }
  const MapLook& Look() const;
  Vec2 Position() const { return {Look().PositionX, Look().PositionY}; }
  std::string SubTitle() const, EpisodeName() const;
  int32_t Step() const, LastSquareStep() const;
  bool IsCleared() const, IsReleased() const;
  std::optional<CommonMapGroupMaster> GetGroupViewMaster() const;
  std::vector<MapSquareMaster> Squares() const;            // by step; what has no row is plain
  bool operator==(const CommonMapMaster& other) const { return MapId() == other.MapId(); }

private:
  CommonMapMaster() = default;
  const MapMaster* master = nullptr;            // none: the free one
};

class CommonMapAreaMaster;
class CommonMapGroupMaster {
public:
  explicit CommonMapGroupMaster(const MapGroupMaster& master) : master(&master) {}
  static CommonMapGroupMaster Free() { return CommonMapGroupMaster(); }
  bool IsFree() const { return !master; }
  int64_t GroupId() const { return master ? master->Id : 0; }
  std::string Name() const, BgImagePath() const, Bgm() const;
  int32_t EffectType() const { return master ? master->EffectType : 0; }
  bool IsReleased() const, IsCleared() const;
  std::optional<CommonMapAreaMaster> GetAreaViewModel() const;
  std::vector<CommonMapMaster> GetCommonMapMasters() const;
  bool operator==(const CommonMapGroupMaster& other) const { return GroupId() == other.GroupId(); }

private:
  CommonMapGroupMaster() = default;
  const MapGroupMaster* master = nullptr;
};

class CommonMapAreaMaster {
public:
  explicit CommonMapAreaMaster(const MapAreaMaster& master) : master(&master) {}
  static CommonMapAreaMaster Free() { return CommonMapAreaMaster(); }
  bool IsFree() const { return !master; }
  int64_t AreaId() const { return master ? master->Id : 0; }
  std::string Name() const;
  bool IsReleased() const, IsCleared() const;
  std::vector<CommonMapGroupMaster> GetGroupViewModels() const;          // in the order in which they are shown
  bool operator==(const CommonMapAreaMaster& other) const { return AreaId() == other.AreaId(); }

private:
  CommonMapAreaMaster() = default;
  const MapAreaMaster* master = nullptr;
};

// ---- what is open: each map after the one before it, a district with its first map
namespace MapMasterExtensions {
bool IsReleased(const MapMaster& map);
bool IsReleased(const MapGroupMaster& group);
bool IsReleased(const MapAreaMaster& area);
bool IsCleared(const MapGroupMaster& group);
bool IsCleared(const MapAreaMaster& area);
// To be cleared first; none before the first one.
const MapGroupMaster* GetPreMapGroup(const CommonMapGroupMaster& group);
const MapGroupMaster* GetPreMapGroup(const CommonMapAreaMaster& area);
std::string GetNeedClearMessage(const MapGroupMaster& group);
}

}
