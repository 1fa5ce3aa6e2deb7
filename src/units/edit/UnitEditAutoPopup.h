#pragma once
// Asks what the unit shall be strong in, and answers with the cards for its places; none when it is closed.
#include "UnitFigures.h"
#include "ui/popups/PopupBase.h"

class UnitEditAutoPopup : public ValuePopupBase<UnitEditAutoPopup, std::optional<UnitCards>> {
  DECLARE_COMPONENT(UnitEditAutoPopup, ValuePopupBase<UnitEditAutoPopup, std::optional<UnitCards>>)
  FIELD(atk, Ref<Button>);
  FIELD(hp, Ref<Button>);
  FIELD(mixed, Ref<Button>);
  FIELD(types, std::vector<Ref<Button>>);        // by LiveCardType, from Vocal on
  FIELD(eventBonus, Ref<Object>);
  FIELD(eventBonusToggle, Ref<Toggle>);
  RECORD_END
public:
  void Initialize(int64_t jackTeamId);
};
