/*
 * Shows a popup whose input field starts with the given name, and hands the text to the caller's
 * callback on confirmation.
 */
#include "PlayerNameChange.h"
#include "ui/popups/SimplePopup.h"

void PlayerNameChangePopupCreator::CreateInstance(std::string name, std::function<void(std::string)> onChange) {
  SimplePopup::CreateInstance([name, onChange](SimplePopup& popup) {
    popup.AddTitle("名前の変更");
    popup.AddTopInformation(MessageID::OptionChangeName);
    popup.AddInputField(name, MaxNameLength);
    popup.AddBottomInformation(MessageID::OptionChangeNameWarning, TextAlignment::MiddleCenter);
    // onChange is copied into the button's handler because CreateInstance's own arguments are gone
    // by then.
    popup.AddButton(
      MessageID::ButtonLabelDecide, [&popup, onChange] { onChange(popup.InputTexts().front()); }, MessageID::ButtonLabelCancel);
  });
}
