#pragma once
// Cards that belong together: with enough of them a unit fights better.
#include "storage/MasterBase.h"

struct CardMaster;

struct ComboMaster : MasterBase<ComboMaster> {
  RECORD(ComboMaster, Engine::NoBase)
  FIELD(ComboId, int32_t) = 0;                  // as cards name it
  FIELD(ComboName, std::string);
  FIELD(Description, std::string);
  FIELD(Effect, int32_t) = 0;                   // raises: 1 HP, 2 ATK, others both
  FIELD(EffectParam1, int32_t) = 0;
  FIELD(EffectParam2, int32_t) = 0;
  FIELD(Condition, int32_t) = 0;
  FIELD(CardNum1, int32_t) = 0;                 // at least so many of the unit's cards
  FIELD(CardNum2, int32_t) = 0;                 // and at most so many
  FIELD(Kind, int32_t) = 0;
  FIELD(Priority, int32_t) = 0;
  FIELD(DeleteFlg, int32_t) = 0;
  RECORD_END

  static constexpr auto PrimaryKey = &ComboMaster::ComboId;
};

struct UnitCombo {
  const ComboMaster* Master;
  std::vector<size_t> Places;                   // of the cards that it is made of
};
// In the order of their table. `cards` are by place; none where nobody stands.
std::vector<UnitCombo> FindCombos(const std::vector<const CardMaster*>& cards);
