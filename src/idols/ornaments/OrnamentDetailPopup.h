#pragma once
// One ornament: what it looks like, whom it suits and who wears it.
#include "cards/Ornament.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "ui/popups/PopupBase.h"

class OrnamentDetailPopup : public PopupBase<OrnamentDetailPopup> {
  DECLARE_COMPONENT(OrnamentDetailPopup, PopupBase<OrnamentDetailPopup>)
  FIELD(image, Ref<RawImage>);
  FIELD(empty, Ref<Object>);                     // in its place while the slot has none
  FIELD(nameText, Ref<Text>);
  FIELD(description, Ref<Text>);
  FIELD(effect, Ref<Object>);
  FIELD(effectText, Ref<Text>);
  FIELD(wearer, Ref<Object>);
  FIELD(charIcon, Ref<RawImage>);
  FIELD(buttons, Ref<Object>);                   // of a slot
  FIELD(change, Ref<Button>);
  FIELD(unSet, Ref<Button>);
  RECORD_END
public:
  // Only to look at. 0: nobody wears it.
  static Task<> ShowAsync(const AuraOrnamentMaster* master, int64_t wearerId = 0);
  // True: somebody wears others now.
  static Task<bool> ChangeSlotAsync(int64_t characterId, int64_t slot);
  void OnCreate() override;

private:
  void SetData(const AuraOrnamentMaster* master, int64_t wearerId);
  Task<> ChangeAsync();
  Task<> DetachAsync();
  Ornament::OrnamentRepository::View ornament;   // in the slot
  int64_t characterId = 0, slot = 0;
  std::shared_ptr<bool> hasChanged;              // outlives the popup
};
