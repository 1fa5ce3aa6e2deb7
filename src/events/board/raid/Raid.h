#pragma once
// The raid's bosses as its screens know them, and what the screens hand on to each other.
#include "events/board/RaidMasters.h"
#include "foundation/Scene.h"
#include "net/messages/Raid.h"
#include "ui/lists/ListData.h"
#include "ui/sorting/SortModel.h"

ENUMERATION(MapType, int32_t, Raid = 4)

struct MapLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(MapLoadParameter, ISceneLoadParameter)
  FIELD(MapType, ::MapType) = ::MapType::Raid;
  FIELD(PageId, int32_t) = -1;                  // the map opens the page that was seen last
  RECORD_END
};

struct ScoutBoardLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(ScoutBoardLoadParameter, ISceneLoadParameter)
  FIELD(BoardId, int32_t) = 1;
  FIELD(MapTypeNumber, int32_t) = static_cast<int32_t>(MapType::Raid);
  RECORD_END
};

// The board that the player walks on. It is remembered until she leaves it, and stands in for the map meanwhile.
struct RaidBoardLoadParameter : ScoutBoardLoadParameter {
  LOAD_PARAMETER(RaidBoardLoadParameter, ScoutBoardLoadParameter)
  RECORD_END
  RaidBoardLoadParameter() = default;
  explicit RaidBoardLoadParameter(int32_t boardId) { BoardId = boardId; }
  void Save() const;
  static void Delete();
  static std::shared_ptr<RaidBoardLoadParameter> LoadLastParameter();        // none when none is remembered
};

struct RaidBattleDetailLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(RaidBattleDetailLoadParameter, ISceneLoadParameter)
  FIELD(RaidBossBattleId, int64_t) = 0;
  RECORD_END
  RaidBattleDetailLoadParameter() = default;
  explicit RaidBattleDetailLoadParameter(int64_t id) : RaidBossBattleId(id) {}
};

namespace ovo::Event::Raid {

ENUMERATION(RaidBossCategory, int32_t, None = -1, Discovery = 0, Help = 1, Battle = 2, Win = 3, Lose = 4)

struct RaidBossListSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(RaidBossListSceneLoadParameter, ISceneLoadParameter)
  FIELD(EventId, int32_t) = 0;
  FIELD(Category, RaidBossCategory) = RaidBossCategory::None;    // none: the first one that has somebody in it
  RECORD_END
  RaidBossListSceneLoadParameter() = default;
  RaidBossListSceneLoadParameter(int32_t eventId, RaidBossCategory category) : EventId(eventId), Category(category) {}
};

float HpRateOf(const NetworkModel::RaidBossInfoBase& boss);
std::string CountOf(int64_t count, int64_t most);              // "3/5"; the first in red when there is no room for more
void ShowSign(const std::vector<Ref<Object>>& signs, int32_t bossType);        // rare, limited

struct RaidBossInfoListData : IFlexibleSizeListData {
  RaidBossInfoListData(const NetworkModel::RaidBossInfoForRaidBossList& info, RaidBossCategory category);
  NetworkModel::RaidBossInfoForRaidBossList RaidBossInfo;
  RaidBossCategory Category;
  int32_t BossType = 0;
  std::string BossIconFileName, BossName, BossLevel, DiscoveryUserName;
  float BossHpPercentage;
  bool IsTimeLimit;                             // it was over when the list was made
  bool IsBattleHistory() const { return Category == RaidBossCategory::Win || Category == RaidBossCategory::Lose; }
  bool IsDiscovery() const { return Category == RaidBossCategory::Discovery; }
  bool IsWin() const { return RaidBossInfo.nowHp < 1; }
};

class RaidListPrimarySortRootModel : public SortModelBase {
public:
  enum class SortItem { RaidBossType = 1, RaidFriend = 2 };
  RaidListPrimarySortRootModel();
  SortKey GetSortKey(const RaidBossInfoListData& boss) const;
};
class RaidListSecondarySortRootModel : public SortModelBase {
public:
  enum class SortItem { RaidLimitTime = 1, RaidHp = 2 };
  RaidListSecondarySortRootModel();
  SortKey GetSortKey(const RaidBossInfoListData& boss) const;
};
// The second one decides among those whom the first one leaves equal.
struct RaidListSort : ListSettingGroup {
  RaidListSort() : ListSettingGroup({&Primary, &Secondary}) {}
  RaidListPrimarySortRootModel Primary;
  RaidListSecondarySortRootModel Secondary;
  void Sort(std::vector<std::shared_ptr<RaidBossInfoListData>>& bosses) const;
};

// ---- the ways between the screens

void GoToBattle(int64_t raidBossBattleId, bool canReturn = true);
void GoToBossList(RaidBossCategory category = RaidBossCategory::None);
void ReturnTo(Scene scene);                     // in place of the present screen, and of those that were opened from there

}
