#pragma once
// How far a live has brought the levels of idols, and the player's own over all of them. Made from the reply before it reaches
// the stores, which still know what was before.
#include "cards/Character.h"
#include "player/RewardData.h"

struct CharacterAuraStatusData {
  struct Status {
    int32_t Point = 0, Level = 0, BonusHp = 0, BonusAtk = 0;
  };
  int32_t CharacterId = 0;
  Status Before, After;
  int32_t Group = 0;                            // the curve of her levels
  int32_t GetAuraPoint() const { return After.Point - Before.Point; }
  const CharacterMaster* Master() const { return CharacterMaster::GetByPK(CharacterId); }
};

struct AuraStatusData {
  struct Total {
    int32_t Level = 0, Point = 0;
    int64_t NecessaryExp() const;               // until the next level
    float NextLevel() const;                    // the way there, 0 to 1
  };
  AuraStatusData(const NetworkModel::ResultAuraStatusNetworkModel& reply, const std::vector<int32_t>& groupLeaders);
  std::vector<CharacterAuraStatusData> CharacterList;          // leaders first, then who has won most
  std::vector<int32_t> GroupLeaderCharacterIdList;
  Total Before, After;
  std::vector<RewardData> Rewards;
  std::vector<int64_t> OpenedScenarioIds;
  bool IsLeader(int32_t characterId) const {
    return std::ranges::find(GroupLeaderCharacterIdList, characterId) != GroupLeaderCharacterIdList.end();
  }
};
