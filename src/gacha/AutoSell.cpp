/*
 * Shows and changes the setting for selling cards automatically. The button opens a popup, the
 * chosen value goes to the server within a copy of the options, and the label is drawn again from
 * the current options. The texts for the button and for the gacha come from the same setting.
 */
#include "AutoSell.h"
#include "device/options/SyncOptionUseCase.h"
#include "foundation/text/MessageManager.h"
#include "ui/popups/PopupCreator.h"

using MessageManager::GetMessage;

std::string AutoSellTypeExtension::GetButtonLabel(AutoSellType type) {
  switch (type) {
    case AutoSellType::Off: return GetMessage(MessageID::ButtonLabelOff);
    case AutoSellType::Bronze: return GetMessage(MessageID::AutoSellBronze);
    case AutoSellType::SilverOrUnder: return GetMessage(MessageID::AutoSellSilverOrUnder);
    case AutoSellType::Recommend: return GetMessage(MessageID::Recommend);
  }
  return "";
}

std::string AutoSellTypeExtension::GetMessageForGacha(AutoSellType type) {
  // Only the two choices by rarity get the words about lesson cards in front; Off is its bare
  // label, and Recommend has a sentence of its own.
  bool isByRarity = type == AutoSellType::Bronze || type == AutoSellType::SilverOrUnder;
  if (type == AutoSellType::Recommend) return "シルバー以下は、4枚めから売却";
  return (isByRarity ? GetMessage(MessageID::ExceptLessonCard) : "") + GetButtonLabel(type);
}

std::string AutoSellTypeExtension::GetMessageForGacha() {
  return GetMessageForGacha(static_cast<AutoSellType>(Option::Current().Game.AutoSell));
}

void AutoSellSettingPopup::SetData(int32_t value) {
  settingButton->Initialize(value);
  okButton->Clicked().Subscribe(*this, [this] { setResultValue(settingButton->Value()); });
}

void AutoSellButton::Initialize(bool isEnabled) {
  Host().SetActive(isEnabled);
  // A disabled button is hidden and gets neither label nor click handler.
  if (!isEnabled) return;
  Render();
  autoSellButton->Clicked().Subscribe(*this, [this] { Forget(ChangeAsync()); });
}

void AutoSellButton::Render() {
  autoSellText->SetText(AutoSellTypeExtension::GetButtonLabel(static_cast<AutoSellType>(Option::Current().Game.AutoSell)));
}

// The setting is the player's once the server has it.
Task<> AutoSellButton::ChangeAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<AutoSellSettingPopup>();
  popup->SetData(Option::Current().Game.AutoSell);
  auto value = co_await popup->ShowAndWaitHidePopupAsync();
  // No value means that the popup closed without OK, and nothing is sent.
  if (!value) co_return;
  // The change is made on a copy, so a failed request leaves the current options untouched.
  auto option = Option::Current().Clone();
  option.Game.AutoSell = *value;
  if (co_await SyncOptionUseCase::SendOptionAsync(std::move(option))) Render();
}

DEFINE_COMPONENT(AutoSellSettingPopup)
DEFINE_COMPONENT(AutoSellButton)
