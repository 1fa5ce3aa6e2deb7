#pragma once
// A bookmark between two pages, to go on with an episode another time.
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Adv {

class ConfirmInterruptionPopup : public BooleanPopupBase<ConfirmInterruptionPopup> {
  DECLARE_COMPONENT(ConfirmInterruptionPopup, BooleanPopupBase<ConfirmInterruptionPopup>)
  FIELD(interruptionCountText, Ref<Text>);
  FIELD(yesButton, Ref<Button>);
  RECORD_END
public:
  void Initialize();                             // how many bookmarks there are, and whether one is left
};

namespace ScenarioInterruptUseCase {
// True when the bookmark is kept and the player knows.
Task<bool> InterruptAsync(int64_t scenarioId, int32_t page);
}

}
