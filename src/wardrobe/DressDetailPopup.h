#pragma once
// A dress, worn by an idol or on its stand, and whom it fits.
#include "DressCharacter.h"
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

class DressDetailPopup : public PopupBase<DressDetailPopup> {
  DECLARE_COMPONENT(DressDetailPopup, PopupBase<DressDetailPopup>)
  FIELD(character, Ref<DressCharacter>);
  FIELD(stand, Ref<Object>);                    // what it hangs on while nobody wears it
  FIELD(dressName, Ref<Text>);
  FIELD(description, Ref<Text>);
  FIELD(fitName, Ref<Text>);
  FIELD(fitButton, Ref<Button>);
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(int64_t characterId, int64_t dressId);

private:
  void Initialize(int64_t characterId, const LiveDressMaster& dress);
};
