/*
 * Asks the usual questions and shows the usual notices: each builds a DevuPopup, waits for its
 * answer and turns it into a plain result. Notices and plain two-way questions go through
 * commonPopupAsync; those with blocks of their own or three outcomes build the dialog themselves.
 * All rest on one rule: a button without a buttonType answers None, just as a tap beside the
 * dialog does, so None is read as a refusal.
 */
#include "DevuPopupCreator.h"
#include "PopupCreator.h"
#include "foundation/Hooks.h"

namespace DevuPopupCreator {

using Answer = DevuPopup::ButtonType;
using Common = DevuCommonButtonType;
using Design = DevuPopup::Design;

namespace {

enum class CommonPopupType { OkOnly = 1, OkCancel = 2, YesNo = 3, YesOnly = 4 };

// Whether the first button was pressed.
Task<bool> commonPopupAsync(CommonPopupType type, std::string text, std::string cautionText, std::string title, BaseModel baseModel) {
  auto popup = co_await CreateInstanceAsync({}, baseModel);
  popup->UpdateTitle(title);
  popup->AddOnlooker(text);
  // With a caution below it the main text takes the default style, alone the preset one.
  popup->AddText(text, cautionText.empty() ? DevuConfigPreset::CommonPopupNormalTextConfig : DevuTextConfigModel{});
  if (!cautionText.empty()) popup->AddText(cautionText, DevuConfigPreset::CautionTextConfig);
  switch (type) {
    // The single button keeps the default None, so pressing it gives false, as closing the dialog
    // does; NoticeAsync drops that result.
    case CommonPopupType::OkOnly: popup->AddCommonButton(Common::OkOnly); break;
    case CommonPopupType::YesOnly: popup->AddCommonButton(Common::YesOnly); break;
    case CommonPopupType::OkCancel:
      popup->AddCommonButton(Common::Ok, {}, Answer::Primary);
      popup->AddCommonButton(Common::Cancel);
      break;
    case CommonPopupType::YesNo:
      popup->AddCommonButton(Common::Yes, {}, Answer::Primary);
      popup->AddCommonButton(Common::No);
      break;
  }
  co_return co_await popup->ShowAndWaitHidePopupAsync() == Answer::Primary;
}

// An empty caution adds no block, so the overloads without one count on MessageID::None having an
// empty message.
Task<> NoticeAsync(CommonPopupType type, std::string text, MessageID cautionText, std::string title, BaseModel baseModel) {
  co_await commonPopupAsync(type, text, MessageManager::GetMessage(cautionText), title, baseModel);
}

}

Task<Ref<DevuPopup>> CreateInstanceAsync(Ref<Object> parent, BaseModel baseModel) {
  auto popup = co_await PopupCreator::CreatePopupAsync<DevuPopup>(parent, baseModel);
  // Hides the title frame, so that a dialog which never gets a title shows no empty one.
  popup->UpdateTitle("");
  co_return popup;
}

// Not a coroutine itself: the strings are copied into the parameters of NoticeAsync, whose
// coroutine keeps them while the dialog is open, so nothing refers back to this call.
Task<> OkPopupAsync(std::string text, std::string title, BaseModel model) {
  return NoticeAsync(CommonPopupType::OkOnly, text, MessageID::None, title, model);
}
Task<> OkPopupAsync(MessageID text, std::string title, BaseModel model) {
  return OkPopupAsync(MessageManager::GetMessage(text), title, model);
}
Task<> OkPopupAsync(std::string text, MessageID caution, std::string title, BaseModel model) {
  return NoticeAsync(CommonPopupType::OkOnly, text, caution, title, model);
}
Task<> YesPopupAsync(std::string text, std::string title, BaseModel model) {
  return NoticeAsync(CommonPopupType::YesOnly, text, MessageID::None, title, model);
}
Task<> YesPopupAsync(MessageID text, std::string title, BaseModel model) {
  return YesPopupAsync(MessageManager::GetMessage(text), title, model);
}
Task<> YesPopupAsync(std::string text, MessageID caution, std::string title, BaseModel model) {
  return NoticeAsync(CommonPopupType::YesOnly, text, caution, title, model);
}

Task<bool> OkCancelPopupAsync(std::string text, std::string title, BaseModel model) {
  return commonPopupAsync(CommonPopupType::OkCancel, text, {}, title, model);
}
Task<bool> OkCancelPopupAsync(std::string text, MessageID caution, std::string title, BaseModel model) {
  return commonPopupAsync(CommonPopupType::OkCancel, text, MessageManager::GetMessage(caution), title, model);
}
Task<bool> YesNoPopupAsync(std::string text, std::string title, BaseModel model) {
  return commonPopupAsync(CommonPopupType::YesNo, text, {}, title, model);
}
Task<bool> YesNoPopupAsync(std::string text, MessageID caution, std::string title, BaseModel model) {
  return commonPopupAsync(CommonPopupType::YesNo, text, MessageManager::GetMessage(caution), title, model);
}

Task<bool> ResourceUsePopupAsync(std::string text, DevuValueChangeModel model, std::string title, std::string cautionText) {
  auto popup = co_await CreateInstanceAsync();
  popup->UpdateTitle(title);
  popup->AddText(text);
  popup->AddDevuValueChangeView(model);
  if (!cautionText.empty()) popup->AddText(cautionText, DevuConfigPreset::CautionTextConfig);
  // Built by hand, because AddCommonButton has no way to disable a button. When IsEnough is false
  // only a refusal is left, and the result is false.
  popup->AddDevuButton(
    MessageID::ButtonLabelYes, {.designType = Design::DefaultBlue, .buttonType = Answer::Primary, .isInteractable = model.IsEnough});
  popup->AddCommonButton(Common::No);
  co_return co_await popup->ShowAndWaitHidePopupAsync() == Answer::Primary;
}

Task<SaveConfirmButtonType> SaveConfirmPopupAsync(std::string text, bool hideDontSave) {
  auto popup = co_await CreateInstanceAsync();
  popup->UpdateTitle(MessageID::ButtonLabelConfirm);
  popup->AddText(text);
  popup->AddDevuButton(MessageID::ButtonLabelYes, {.buttonType = Answer::Primary});
  if (!hideDontSave) popup->AddDevuButton(MessageID::ButtonLabelDontSave, {.buttonType = Answer::Secondary});
  popup->AddCommonButton(Common::Cancel);
  switch (co_await popup->ShowAndWaitHidePopupAsync()) {
    case Answer::Primary: co_return SaveConfirmButtonType::Yes;
    case Answer::Secondary: co_return SaveConfirmButtonType::NotSave;
    // Cancel, the close buttons and a tap beside the dialog all answer None and end here.
    default: co_return SaveConfirmButtonType::Cansel;
  }
}

Task<std::optional<int>> ConfirmResumeEpisodePopupAsync(std::optional<int64_t> bookmarkPage) {
  // Without a bookmark there is nothing to ask. With page 12, resuming gives 12, starting over
  // gives 0 and cancelling gives nullopt, so a caller must tell 0 from no value. A bookmark at
  // page 0 still brings up the dialog, as only a missing one skips it.
  if (!bookmarkPage) co_return 0;
  auto popup = co_await CreateInstanceAsync();
  popup->UpdateTitle(MessageID::ButtonLabelConfirm);
  popup->AddText(MessageID::ConfirmResumeEpisode);
  popup->AddText(MessageID::ScenarioResumeAttention, {.FontSize = 20, .LineSpacing = 0.2f});
  popup->AddDevuButton(MessageID::ResumeFromInterruptedData, {.designType = Design::DefaultBlue, .buttonType = Answer::Primary});
  popup->AddDevuButton(MessageID::StartFromBeginning, {.buttonType = Answer::Secondary});
  popup->AddCommonButton(Common::Cancel);
  switch (co_await popup->ShowAndWaitHidePopupAsync()) {
    case Answer::Primary: co_return static_cast<int>(*bookmarkPage);
    case Answer::Secondary: co_return 0;
    default: co_return std::nullopt;
  }
}

}

// Lets code show these dialogs through Hooks without including this header. The title is passed on
// as it is, so an empty one stays empty and the default of YesNoPopupAsync does not come in.
// isMessageShown looks for any DevuPopup, so one that a screen has built itself counts too.
AT_START {
  using namespace DevuPopupCreator;
  Hooks::showMessage = [](std::string text, std::string title) { return OkPopupAsync(std::move(text), std::move(title)); };
  Hooks::askYesNo = [](std::string text, std::string title) { return YesNoPopupAsync(std::move(text), std::move(title)); };
  Hooks::isMessageShown = [] { return ObjectWorld::Find<DevuPopup>() != nullptr; };
}
