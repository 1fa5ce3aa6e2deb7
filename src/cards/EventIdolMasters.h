#pragma once
// Whose cards earn more points in an event.
#include "storage/MasterBase.h"

struct EpliveBonusCharacterMaster : MasterBase<EpliveBonusCharacterMaster> {
  static constexpr int32_t PercentForACard = 5;
  RECORD(EpliveBonusCharacterMaster, Engine::NoBase)
  FIELD(CharacterId, int32_t) = 0;
  RECORD_END
};

// The idols of the media jack: those of the player's team count.
struct JackCharacterMaster : MasterBase<JackCharacterMaster> {
  RECORD(JackCharacterMaster, Engine::NoBase)
  FIELD(CharacterId, int32_t) = 0;
  FIELD(TeamId, int32_t) = 0;                   // 0: only presents the event
  FIELD(Lineup, int32_t) = 0;
  FIELD(CardId, int32_t) = 0;                   // whose picture shows her
  FIELD(Description, std::string);
  RECORD_END

  static constexpr auto PrimaryKey = &JackCharacterMaster::CharacterId;
};
