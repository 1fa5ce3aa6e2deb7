#pragma once
// A new player's first draw is hers when she says so: until then she may draw anew.
#include "gacha/GachaDrawModel.h"
#include "ui/popups/PopupBase.h"

namespace Popup {

ENUMERATION(TutorialGachaRedrawPopupReturnValue, int32_t, ClosePopup = 0, Redraw = 1, GoNext = 2)

class TutorialGachaRedrawPopup : public ValuePopupBase<TutorialGachaRedrawPopup, TutorialGachaRedrawPopupReturnValue> {
  DECLARE_COMPONENT(TutorialGachaRedrawPopup, ValuePopupBase<TutorialGachaRedrawPopup, TutorialGachaRedrawPopupReturnValue>)
  FIELD(redrawButton, Ref<Button>);
  FIELD(goNextButton, Ref<Button>);
  FIELD(closeButton, Ref<Button>);
  RECORD_END
public:
  void Initialize();
};

}

namespace RedrawTutorialGachaUseCase {
// What the player chose, once it has been done; a new draw has only begun then. A choice that the server refused is none.
Task<Popup::TutorialGachaRedrawPopupReturnValue> ConfirmAndRedrawAsync(ovo::Gacha::GachaDrawModel drawModel);
}
