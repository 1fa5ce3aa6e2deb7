#pragma once
// What others may see.
#include "device/options/OptionItems.h"
#include "ui/popups/PopupBase.h"

namespace Profile {

// Its value: the new flags, or CancelValue.
class PlayerInfoHideSettingPopup : public ValuePopupBase<PlayerInfoHideSettingPopup, int32_t> {
  DECLARE_COMPONENT(PlayerInfoHideSettingPopup, ValuePopupBase<PlayerInfoHideSettingPopup, int32_t>)
  FIELD(switches, std::vector<Ref<OptionItemOnOff>>);          // in the order of PlayerInfoHideFlag
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  static constexpr int32_t CancelValue = -1;
  void Initialize(int32_t hideFlag);

protected:
  int32_t cancelValue() const override { return CancelValue; }

private:
  Task<> SaveAsync();
};

}
