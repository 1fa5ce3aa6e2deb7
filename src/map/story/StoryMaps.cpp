/*
 * Works out how far the player is from the episodes that have been read, and from that which maps,
 * groups and areas are open. MapProgressRepository::Get derives the progress anew at each call,
 * and the other answers build on it. The common classes wrap a pointer to a master, where null
 * stands for the free map and sends each question to the free tables. Release runs down from area
 * to first group to first map, and there depends on the map before it.
 */
#include "StoryMaps.h"
#include "foundation/text/MessageManager.h"
#include "story/data/ScenarioRepository.h"

namespace Map {

// ---- progress

static bool HasRead(int64_t scenarioId) {
  // A scenario without a stored state counts as unread.
  auto state = ovo::ScenarioRepository::Instance().GetByScenarioId(scenarioId);
  return state && state->HasRead;
}

// The step is that of the farthest episode read, even if an earlier one is unread; the map is
// cleared only when all are read. With episodes on steps 3 and 7 and the goal on 10, reading the
// first gives step 3, reading both gives 10. A map without episodes is not cleared, and the free
// map has no steps here.
MapProgressModel MapProgressRepository::Get(const MapKey& key) {
  MapProgressModel progress{.isFree = key.IsFree};
  if (key.IsFree) return progress;
  bool hasEpisodes = false, hasUnread = false;
  for (auto square : MapSquareMaster::GetMapSquareMasterList(key.MapId)) {
    auto content = SquareMaster::GetByPK(square->SquareId);
    if (!content || !content->IsEpisode()) continue;
    hasEpisodes = true;
    if (HasRead(content->RewardId)) progress.Step = std::max(progress.Step, square->Step);
    else hasUnread = true;
  }
  auto goal = MapSquareMaster::GetFinalSquare(key.MapId);
  progress.ClearCount = hasEpisodes && !hasUnread;
  // The goal may lie beyond the last episode, so a cleared map moves the player on to it.
  if (progress.IsCleared() && goal) progress.Step = goal->Step;
  return progress;
}

// Takes the lowest id that is not cleared, whatever the order of the table. Comparing ids first
// spares the walk over the squares for maps that could not win anyway. Without any maps the key is
// the default one, not free and with id 0.
MapKey MapProgressRepository::CurrentMap() {
  auto& maps = MapMaster::Load();
  if (maps.empty()) return {};
  const MapMaster* current = nullptr;
  for (auto& map : maps)
    if ((!current || map.Id < current->Id) && !Get(MapKey(map)).IsCleared()) current = &map;
  if (current) return MapKey(*current);
  return MapFreeSquareMaster::HasContent() ? MapKey::Free() : MapKey(*std::ranges::max_element(maps, {}, &MapMaster::Id));
}

static MapProgressModel ProgressOf(const MapKey& key) { return MapProgressRepository::Get(key); }

// Looks only at the map flagged as final; if no map has the flag, the free one stays closed.
static bool IsFreeMapReleased() {
  auto last = MapMaster::Find([](auto& map) { return map.IsFinal; });
  return last && ProgressOf(MapKey(*last)).IsCleared();
}

// ---- maps

std::optional<CommonMapMaster> CommonMapMaster::Find(const ::Map::MapKey& key) {
  if (key.IsFree) return Free();
  auto master = MapMaster::GetByPK(key.MapId);
  return master ? std::optional(CommonMapMaster(*master)) : std::nullopt;
}

const MapLook& CommonMapMaster::Look() const {
  // Static, because a reference to it is returned when the free map has no row.
  static const MapLook none;
  const MapLook* look = master;
  if (!look) look = MapFreeMaster::Get();
  return look ? *look : none;
}
std::string CommonMapMaster::SubTitle() const {
  // The free map is titled by the round under way, which is the finished ones plus one: 0 gives 1.
  return master ? master->Subtitle : MessageManager::GetMessage(MessageID::FreeScoutLap, ProgressOf(MapKey()).ClearCount + 1);
}
std::string CommonMapMaster::EpisodeName() const { return master ? master->EpisodeName : ""; }
int32_t CommonMapMaster::Step() const { return ProgressOf(MapKey()).Step; }
bool CommonMapMaster::IsCleared() const { return ProgressOf(MapKey()).IsCleared(); }
bool CommonMapMaster::IsReleased() const { return master ? MapMasterExtensions::IsReleased(*master) : IsFreeMapReleased(); }

int32_t CommonMapMaster::LastSquareStep() const {
  if (master) {
    auto last = MapSquareMaster::GetFinalSquare(master->Id);
    return last ? last->Step : 0;
  }
  auto last = MapFreeSquareMaster::GetFinalSquare();
  return last ? last->Step : 0;
}

std::optional<CommonMapGroupMaster> CommonMapMaster::GetGroupViewMaster() const {
  if (!master) return CommonMapGroupMaster::Free();
  auto group = MapGroupMaster::GetByPK(master->GroupId);
  return group ? std::optional(CommonMapGroupMaster(*group)) : std::nullopt;
}

// Brings both tables into one form, then lays the rows out so that the index equals the step. Rows
// for steps 0 and 3 give four squares, of which 1 and 2 carry nothing but their step. If two rows
// share a step, the later one stays.
std::vector<MapSquareMaster> CommonMapMaster::Squares() const {
  std::vector<MapSquareMaster> rows, squares;
  if (master)
    for (auto row : MapSquareMaster::GetMapSquareMasterList(master->Id)) rows.push_back(*row);
  else
    for (auto& row : MapFreeSquareMaster::Load()) rows.push_back({.Step = row.Step, .SquareId = row.SquareId, .IsFinal = row.IsFinal});
  for (auto& row : rows) {
    // A negative step cannot serve as an index.
    if (row.Step < 0) continue;
    while (std::ssize(squares) <= row.Step) squares.push_back({.Step = static_cast<int32_t>(squares.size())});
    squares[row.Step] = row;
  }
  return squares;
}

// ---- groups and areas

std::string CommonMapGroupMaster::Name() const {
  auto free = MapFreeGroupMaster::Get();
  return master ? master->Name : free ? free->Name : "";
}
std::string CommonMapGroupMaster::BgImagePath() const {
  auto free = MapFreeGroupMaster::Get();
  return master ? master->BgImgPath : free ? free->BgImgPath : "";
}
std::string CommonMapGroupMaster::Bgm() const {
  auto free = MapFreeGroupMaster::Get();
  return master ? master->Bgm : free ? free->Bgm : "";
}
bool CommonMapGroupMaster::IsReleased() const { return master ? MapMasterExtensions::IsReleased(*master) : IsFreeMapReleased(); }
bool CommonMapGroupMaster::IsCleared() const { return master && MapMasterExtensions::IsCleared(*master); }

std::optional<CommonMapAreaMaster> CommonMapGroupMaster::GetAreaViewModel() const {
  if (!master) return CommonMapAreaMaster::Free();
  auto area = MapAreaMaster::GetByPK(master->AreaId);
  return area ? std::optional(CommonMapAreaMaster(*area)) : std::nullopt;
}

std::vector<CommonMapMaster> CommonMapGroupMaster::GetCommonMapMasters() const {
  std::vector<CommonMapMaster> maps;
  // The free group holds the free map alone, and nothing if that has no row.
  if (!master && MapFreeMaster::Get()) maps.push_back(CommonMapMaster::Free());
  if (master)
    for (auto map : MapMaster::AllBy<&MapMaster::GroupId>(master->Id)) maps.emplace_back(*map);
  return maps;
}

std::string CommonMapAreaMaster::Name() const {
  auto free = MapFreeAreaMaster::Get();
  return master ? master->Name : free ? free->Name : "";
}
bool CommonMapAreaMaster::IsReleased() const { return master ? MapMasterExtensions::IsReleased(*master) : IsFreeMapReleased(); }
bool CommonMapAreaMaster::IsCleared() const { return master && MapMasterExtensions::IsCleared(*master); }

std::vector<CommonMapGroupMaster> CommonMapAreaMaster::GetGroupViewModels() const {
  std::vector<CommonMapGroupMaster> models;
  if (!master && MapFreeGroupMaster::Get()) models.push_back(CommonMapGroupMaster::Free());
  if (!master) return models;
  auto groups = MapGroupMaster::FindAll([this](auto& group) { return group.AreaId == master->Id; });
  // The order is that of text, so "10" comes before "9"; equal texts are settled by the address of
  // the row.
  std::ranges::sort(groups, {}, [](auto group) { return std::pair(std::string_view(group->DisplayOrder), group); });
  for (auto group : groups) models.emplace_back(*group);
  return models;
}

// ---- what is open

namespace MapMasterExtensions {

// The one with the lowest or highest id that `wanted` accepts.
template<class Row, class Wanted> static const Row* Edge(bool isHighest, Wanted wanted) {
  const Row* edge = nullptr;
  for (auto& row : Row::Load())
    if (wanted(row) && (!edge || (row.Id > edge->Id) == isHighest)) edge = &row;
  return edge;
}

// The map before is the nearest lower id, in whichever group it lies, and ids may have gaps: of 1,
// 2 and 5, the last opens once 2 is cleared. The first map is open from the start.
bool IsReleased(const MapMaster& map) {
  auto before = Edge<MapMaster>(true, [&](auto& row) { return row.Id < map.Id; });
  return !before || ProgressOf(MapKey(*before)).IsCleared();
}
// Opens with its map of lowest id; a group without maps stays closed.
bool IsReleased(const MapGroupMaster& group) {
  auto first = Edge<MapMaster>(false, [&](auto& row) { return row.GroupId == group.Id; });
  return first && IsReleased(*first);
}
// The first group here is the one with the lowest id, not the one shown first.
bool IsReleased(const MapAreaMaster& area) {
  auto first = Edge<MapGroupMaster>(false, [&](auto& row) { return row.AreaId == area.Id; });
  return first && IsReleased(*first);
}
// Only the map with the highest id counts, not each one in the group.
bool IsCleared(const MapGroupMaster& group) {
  auto last = Edge<MapMaster>(true, [&](auto& row) { return row.GroupId == group.Id; });
  return last && ProgressOf(MapKey(*last)).IsCleared();
}
bool IsCleared(const MapAreaMaster& area) {
  auto groups = MapGroupMaster::FindAll([&](auto& group) { return group.AreaId == area.Id; });
  return !groups.empty() && IsCleared(*groups.back());
}

static const MapGroupMaster* GroupBefore(int64_t id) {
  return Edge<MapGroupMaster>(true, [=](auto& row) { return row.Id < id; });
}
const MapGroupMaster* GetPreMapGroup(const CommonMapGroupMaster& group) {
  // Each group id lies below this limit, so the free group follows the highest numbered one.
  return GroupBefore(group.IsFree() ? std::numeric_limits<int64_t>::max() : group.GroupId());
}
// Goes by the area's first group: if that is 3 and the groups are 1 to 4, the answer is 2. An area
// without groups has none before it.
const MapGroupMaster* GetPreMapGroup(const CommonMapAreaMaster& area) {
  if (area.IsFree()) return GroupBefore(std::numeric_limits<int64_t>::max());
  auto first = Edge<MapGroupMaster>(false, [&](auto& row) { return row.AreaId == area.AreaId(); });
  return first ? GroupBefore(first->Id) : nullptr;
}

std::string GetNeedClearMessage(const MapGroupMaster& group) {
  auto area = MapAreaMaster::GetByPK(group.AreaId);
  std::string name = area ? area->Name : "";
  // Where the area has a single group, its own name says enough; otherwise the group is named too.
  if (MapGroupMaster::FindAll([&](auto& row) { return row.AreaId == group.AreaId; }).size() < 2)
    return MessageManager::GetMessage(MessageID::MapUnlockCondition, name);
  return MessageManager::GetMessage(MessageID::MapUnlockConditionWithGroup, name, group.Name);
}

}

}
