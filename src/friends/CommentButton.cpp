#include "CommentButton.h"
#include "net/SceneRequest.h"
#include "net/messages/Friend.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/SimplePopup.h"

void CommentButton::OnCreate() {
  button->Clicked().Subscribe(*this, [this] { ShowCommentEditPopup(); });
}

void CommentButton::ShowCommentEditPopup() {
  auto text = SaveManager::GetString(SaveKey::greetingMessage, MessageManager::GetMessage(MessageID::DefaultComment));
  SimplePopup::CreateInstance([this, text](SimplePopup& popup) {
    popup.AddTitle(MessageManager::GetMessage(MessageID::ButtonLabelGreeting));
    popup.AddTopInformation(MessageID::EditComment);
    popup.AddInputField(text, MaxLength, {.isMultiLine = true});
    popup.AddBottomInformation(MessageID::EditCommentAttention, TextAlignment::MiddleCenter);
    popup.AddButton(
      MessageID::ButtonLabelSend, [this, &popup] { Forget(SendCommentAsync(popup.InputTexts().front())); }, MessageID::ButtonLabelCancel);
  });
}

Task<> CommentButton::SendCommentAsync(std::string text) {
  co_await Ask<NetworkModel::ResGreeting>({.comment = text, .userId = userId});
  SaveManager::SetString(SaveKey::greetingMessage, text);
  SaveManager::Save();
  co_await DevuPopupCreator::OkPopupAsync(MessageID::CommentSent);
}

DEFINE_COMPONENT(CommentButton)
