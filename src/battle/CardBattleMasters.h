/*
 * Holds the rows for areas, prices, enemies and their formations, with the lookups over them. An
 * area's id leads to its enemies, and an enemy's id to the cards of its formation. Prices hang on
 * the kind of area and the difficulty instead of on a single enemy. The lookups by more than one
 * key return a null pointer when no row matches, so callers have to check.
 */
#pragma once
// Where card battles are fought, against whom and what they cost. The server fights them.
#include "foundation/Utility.h"
#include "storage/MasterBase.h"

// GetCost adds 1 to these values to get the AreaType of a cost row, so ScoutBattle is looked up as
// 1 and LegendBoss as 2. Renumbering them would shift the prices.
ENUMERATION(BattleStageType, int32_t, ScoutBattle = 0, LegendBoss = 1, User = 2, Raid = 3, Jack = 4, DmgraceBattle = 5)

struct CardBattleAreaMaster : MasterBase<CardBattleAreaMaster> {
  RECORD(CardBattleAreaMaster, Engine::NoBase)
  FIELD(AreaId, int32_t) = 0;                   // 1 to 7: the days of the week; from 101: legend bosses
  FIELD(AreaType, int32_t) = 0;
  FIELD(CityId, int32_t) = 0;
  FIELD(Name, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &CardBattleAreaMaster::AreaId;
  bool IsScoutBattle() const { return AreaType == 1; }
  bool IsLegendBoss() const { return AreaType == 2; }
  static int32_t AreaOf(const DateTime& day);
  bool IsSameDayOfWeek() const { return AreaId == AreaOf(Orrery::Common::Utility::GetDateTimeToday()); }     // the area of today
};

struct CardBattleCostMaster : MasterBase<CardBattleCostMaster> {
  RECORD(CardBattleCostMaster, Engine::NoBase)
  FIELD(AreaType, int32_t) = 0;
  FIELD(Difficulty, int32_t) = 0;               // 0: every one without a row of its own
  FIELD(Cost, int32_t) = 0;                     // in charisma
  RECORD_END

  static const CardBattleCostMaster* GetByPK(int64_t areaType, int64_t difficulty) {
    return Find([=](auto& row) { return row.AreaType == areaType && row.Difficulty == difficulty; });
  }
  static int32_t GetCost(BattleStageType stageType, int32_t difficulty);
};

struct CardBattleEnemyMaster : MasterBase<CardBattleEnemyMaster> {
  RECORD(CardBattleEnemyMaster, Engine::NoBase)
  FIELD(EnemyId, int32_t) = 0;
  FIELD(AreaId, int32_t) = 0;
  FIELD(Difficulty, int32_t) = 0;
  FIELD(Level, int32_t) = 0;                    // of a legend boss: its rung on the area's ladder, from 1
  FIELD(Name, std::string);
  FIELD(Type, int32_t) = 0;
  FIELD(BgImage, std::string);
  FIELD(BgMusic, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &CardBattleEnemyMaster::EnemyId;
  // For legends the area and the level together name one enemy. Find hands back a single row, so a
  // pair should not occur twice.
  static const CardBattleEnemyMaster* GetLegendBoss(int64_t areaId, int64_t level) {
    return Find([=](auto& row) { return row.AreaId == areaId && row.Level == level; });
  }
  static int32_t GetMaxLevel(int64_t areaId);
  // The level to be fought next splits the ladder. With nextLevel 3, levels 1 and 2 are cleared, 3
  // is neither cleared nor locked, and 4 and up are locked.
  bool IsCleared(int64_t nextLevel) const { return Level < nextLevel; }
  bool IsLocked(int64_t nextLevel) const { return nextLevel < Level; }
};

struct CardBattleEnemyFormationMaster : MasterBase<CardBattleEnemyFormationMaster> {
  RECORD(CardBattleEnemyFormationMaster, Engine::NoBase)
  FIELD(EnemyId, int32_t) = 0;
  FIELD(Team, int32_t) = 0;
  FIELD(Position, int32_t) = 0;
  FIELD(CardId, int32_t) = 0;
  FIELD(Hp, int32_t) = 0;
  FIELD(Atk, int32_t) = 0;
  FIELD(MemberSkillId, int32_t) = 0;
  FIELD(LeaderSkillId, int32_t) = 0;
  RECORD_END

  static const CardBattleEnemyFormationMaster* GetByPK(int64_t enemyId, int64_t team, int64_t position) {
    // Narrows the rows down to the enemy first, then looks for the one with this team and
    // position.
    for (auto row : AllBy<&CardBattleEnemyFormationMaster::EnemyId>(enemyId))
      if (row->Team == team && row->Position == position) return row;
    return nullptr;
  }
};
