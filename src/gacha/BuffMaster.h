#pragma once
// What the wheel of a roulette gacha can bring: from then on every draw gives this besides.
#include "storage/MasterBase.h"

struct BuffMaster : MasterBase<BuffMaster> {
  RECORD(BuffMaster, Engine::NoBase)
  FIELD(BuffId, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(Description, std::string);
  FIELD(EffectType, int32_t) = 0;               // RewardType, then its id and number: the server gives it
  FIELD(EffectKind, int32_t) = 0;
  FIELD(Effect, int32_t) = 0;
  FIELD(LogoPath, std::string);                 // on the wheel
  FIELD(IconPath, std::string);                 // on the board
  RECORD_END

  static constexpr auto PrimaryKey = &BuffMaster::BuffId;
};
