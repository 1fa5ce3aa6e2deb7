#pragma once
// What the screens of a card battle hand on to each other, from the choice of an enemy to the result.
#include "CardBattleMasters.h"
#include "foundation/Scene.h"
#include "net/messages/CardBattle.h"

namespace ovo {

struct BattleStageSelectLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(BattleStageSelectLoadParameter, ISceneLoadParameter)
  FIELD(BattleStageType, ::BattleStageType) = ::BattleStageType::ScoutBattle;          // the tab to open
  RECORD_END
  BattleStageSelectLoadParameter() = default;
  explicit BattleStageSelectLoadParameter(::BattleStageType type) : BattleStageType(type) {}
};

}

struct PreBossBattleLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(PreBossBattleLoadParameter, ISceneLoadParameter)
  FIELD(Type, BattleStageType) = BattleStageType::ScoutBattle;
  FIELD(AreaId, int32_t) = 0;                   // of a legend
  FIELD(EnemyId, int64_t) = 0;                  // of a scout battle
  FIELD(NextLevel, int32_t) = 0;                // of a legend: the one to be fought next
  FIELD(IsFree, bool) = false;                  // takes no charisma
  RECORD_END

  bool IsLegend() const { return Type == BattleStageType::LegendBoss; }
  const CardBattleEnemyMaster* Enemy() const;   // a legend who is beaten on every level shows the last one
  NetworkModel::ReqCardBattleResult Asked() const;             // with the boost that holds now
};

struct ScoutBattlePreBossBattleLoadParameter : PreBossBattleLoadParameter {
  LOAD_PARAMETER(ScoutBattlePreBossBattleLoadParameter, PreBossBattleLoadParameter)
  RECORD_END
  explicit ScoutBattlePreBossBattleLoadParameter(int64_t enemyId = 0, bool isFree = false) {
    EnemyId = enemyId;
    IsFree = isFree;
  }
};

struct LegendPreBossBattleLoadParameter : PreBossBattleLoadParameter {
  LOAD_PARAMETER(LegendPreBossBattleLoadParameter, PreBossBattleLoadParameter)
  RECORD_END
  explicit LegendPreBossBattleLoadParameter(int32_t areaId = 0, int32_t nextLevel = 1) {
    Type = BattleStageType::LegendBoss;
    AreaId = areaId;
    NextLevel = nextLevel;
  }
};

struct RaidPreBossBattleLoadParameter : PreBossBattleLoadParameter {
  LOAD_PARAMETER(RaidPreBossBattleLoadParameter, PreBossBattleLoadParameter)
  FIELD(RaidBossBattleId, int64_t) = 0;
  RECORD_END
  explicit RaidPreBossBattleLoadParameter(int64_t raidBossBattleId = 0) : RaidBossBattleId(raidBossBattleId) {
    Type = BattleStageType::Raid;
  }
};

// The battle as the server has computed it, for the scene that plays it back and for its result.
struct BattleLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(BattleLoadParameter, ISceneLoadParameter)
  FIELD(BattleType, BattleStageType) = BattleStageType::ScoutBattle;
  FIELD(BgImageName, std::string);
  FIELD(AreaId, int32_t) = 0;
  FIELD(NextLevel, int32_t) = 0;                // that a legend had
  FIELD(EnemyId, int64_t) = 0;
  RECORD_END
  BattleLoadParameter() = default;
  BattleLoadParameter(std::shared_ptr<NetworkModel::ResCardBattleResult> response, BattleStageType type, int32_t areaId, int32_t nextLevel,
    std::optional<std::string> bgImageName, int64_t enemyId);

  std::shared_ptr<NetworkModel::ResCardBattleResult> Response;
  const NetworkModel::BattleResult& Battle() const { return *Response->battle; }
  bool IsWin() const { return Battle().result && Battle().result->winOrLose == 1; }
  // That of the present scene. Throws when it was opened without a battle.
  static std::shared_ptr<BattleLoadParameter> Current();
};

struct RaidBattleLoadParameter : BattleLoadParameter {
  LOAD_PARAMETER(RaidBattleLoadParameter, BattleLoadParameter)
  FIELD(RaidBossBattleId, int64_t) = 0;
  FIELD(BossImageName, std::string);            // who towers behind those with whose voices it sings
  RECORD_END
  RaidBattleLoadParameter() = default;
  RaidBattleLoadParameter(std::shared_ptr<NetworkModel::ResCardBattleResult> response, std::string bgImageName, int64_t raidBossBattleId)
    : BattleLoadParameter(std::move(response), BattleStageType::Raid, 0, 0, std::move(bgImageName), 0),
      RaidBossBattleId(raidBossBattleId) {}
};
