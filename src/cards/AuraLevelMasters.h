#pragma once
// The character level ("aura"): each idol has one, and the player one over all of them. Points are counted from the
// start; a level is reached with the points of all levels up to it.
#include "storage/MasterBase.h"

ENUMERATION(AuraLvBonusType, int32_t, Atk = 1, Hp = 2)

// The curve that an idol follows; variants follow that of the one they come from.
struct AuraPersonalLevelGroupMaster : MasterBase<AuraPersonalLevelGroupMaster> {
  RECORD(AuraPersonalLevelGroupMaster, Engine::NoBase)
  FIELD(CharacterId, int32_t) = 0;
  FIELD(Group, int32_t) = 0;
  RECORD_END

  static const AuraPersonalLevelGroupMaster* GetByCharacterId(int32_t characterId);
};

struct AuraPersonalLevelMaster : MasterBase<AuraPersonalLevelMaster> {
  RECORD(AuraPersonalLevelMaster, Engine::NoBase)
  FIELD(Atk, int32_t) = 0;                      // percent that this level gives
  FIELD(Group, int32_t) = 0;
  FIELD(Hp, int32_t) = 0;
  FIELD(Level, int32_t) = 0;
  FIELD(NecessaryExp, int32_t) = 0;             // from the level below
  RECORD_END

  static const AuraPersonalLevelMaster* GetByPK(int64_t level, int64_t group);
  static const AuraPersonalLevelMaster* GetByLevelAndCharacterId(int64_t level, int32_t characterId);
  int32_t AccumulateExp() const;
  bool IsMax() const;
  static float GetRateForNextLevel(int32_t nowLevel, int32_t nowPoint, int32_t groupId);
  int32_t GetBonus(AuraLvBonusType type) const { return type == AuraLvBonusType::Atk ? Atk : Hp; }
  std::string GetIconFileName(AuraLvBonusType type) const;
  std::string GetBonusName(AuraLvBonusType type) const;
};

struct AuraTotalLevelMaster : MasterBase<AuraTotalLevelMaster> {
  RECORD(AuraTotalLevelMaster, Engine::NoBase)
  FIELD(Level, int32_t) = 0;
  FIELD(NecessaryExp, int32_t) = 0;
  RECORD_END

  static const AuraTotalLevelMaster* GetByPk(int32_t level) { return FindBy<&AuraTotalLevelMaster::Level>(level); }
  static int32_t GetMaxLevel();
  static int32_t GetTotalNecessaryExp(int64_t auraLevel);
  static int64_t CalculateNextExp(int64_t nowLevel, int64_t nowPoint);       // still missing for the next level
  static float GetRateForNextLevel(int32_t nowLevel, int32_t nowPoint);
};
