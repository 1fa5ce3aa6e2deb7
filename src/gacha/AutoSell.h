#pragma once
// Which cards are sold as soon as they come: what the questions before a draw say about it, and a button that changes it.
//
//   <use template="AutoSell/Button" name="AutoSell"/>          autoSell->Initialize(true);
#include "device/options/Option.h"
#include "device/options/OptionItems.h"
#include "ui/popups/PopupBase.h"

namespace AutoSellTypeExtension {
std::string GetButtonLabel(AutoSellType type);
std::string GetMessageForGacha(AutoSellType type);
std::string GetMessageForGacha();               // as the player has set it
}

// Its value: what the player has chosen.
class AutoSellSettingPopup : public ValuePopupBase<AutoSellSettingPopup, std::optional<int32_t>> {
  DECLARE_COMPONENT(AutoSellSettingPopup, ValuePopupBase<AutoSellSettingPopup, std::optional<int32_t>>)
  FIELD(settingButton, Ref<OptionAutoSellButton>);
  FIELD(okButton, Ref<Button>);
  RECORD_END
public:
  void SetData(int32_t value);
};

class AutoSellButton : public Component {
  DECLARE_COMPONENT(AutoSellButton, Component)
  FIELD(autoSellButton, Ref<Button>);
  FIELD(autoSellText, Ref<Text>);
  RECORD_END
public:
  void Initialize(bool isEnabled);

private:
  Task<> ChangeAsync();
  void Render();
};
