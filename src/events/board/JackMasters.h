#pragma once
// The media jack: teams of idols take over the sites of a city.
#include "cards/EventIdolMasters.h"

struct JackSiteMaster : MasterBase<JackSiteMaster> {
  MEMBER_ENUMERATION(Kind, int32_t, Home = 0, Normal = 1, Boss = 2)
  RECORD(JackSiteMaster, Engine::NoBase)
  FIELD(SiteId, int32_t) = 0;
  FIELD(Type, int32_t) = 0;                     // Kind
  FIELD(PositionX, int32_t) = 0;
  FIELD(PositionY, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &JackSiteMaster::SiteId;
  std::string Name() const;
};

// A way between two sites.
struct JackLineMaster : MasterBase<JackLineMaster> {
  RECORD(JackLineMaster, Engine::NoBase)
  FIELD(LineId, int32_t) = 0;
  FIELD(SiteId1, int32_t) = 0;
  FIELD(SiteId2, int32_t) = 0;
  RECORD_END
};

struct JackTeamMaster : MasterBase<JackTeamMaster> {
  RECORD(JackTeamMaster, Engine::NoBase)
  FIELD(TeamId, int32_t) = 0;                   // from 1, without gaps
  FIELD(Name, std::string);
  RECORD_END

  static constexpr int32_t UnassignedTeamID = 0;
  static constexpr auto PrimaryKey = &JackTeamMaster::TeamId;
};

// Bought for one battle.
struct JackBattleGimmickMaster : MasterBase<JackBattleGimmickMaster> {
  MEMBER_ENUMERATION(Kind, int32_t, Atk = 1, Hp = 2)
  RECORD(JackBattleGimmickMaster, Engine::NoBase)
  FIELD(GimmickId, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(UseMoney, int32_t) = 0;
  FIELD(EffectType, int32_t) = 0;               // Kind
  FIELD(EffectValue, int32_t) = 0;              // percent
  RECORD_END

  static constexpr auto PrimaryKey = &JackBattleGimmickMaster::GimmickId;
};
