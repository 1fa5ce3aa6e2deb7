/*
 * Sends a greeting to another player and shows by its icon whether one has gone out. A click opens
 * a popup with an editable line; sending it waits for the server, then saves the line, adds the
 * user to the session's list and draws the icon again from that list.
 */
#include "CommentButton.h"
#include "net/SceneRequest.h"
#include "net/messages/Friend.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/SimplePopup.h"

static const Session::Key<std::vector<int64_t>> greetedUsers{"GreetedUsers"};

void CommentButton::Render() { icon->SetName(std::ranges::count(Session::GetValue(greetedUsers), userId) ? "check" : "smile"); }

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
  // The button may be gone by the time the reply comes, so this reference is checked before
  // drawing. The local name hides the field button.
  Ref button(this);
  // Copied because UpdateData may give this button another user while the request is under way.
  auto greeted = userId;
  co_await Ask<NetworkModel::ResGreeting>({.comment = text, .userId = greeted});
  // Stored only after the reply, so a request that throws leaves the earlier line in place.
  SaveManager::SetString(SaveKey::greetingMessage, text);
  SaveManager::Save();
  // A copy of the list, which has to be set again for the new id to count.
  auto all = Session::GetValue(greetedUsers);
  all.push_back(greeted);
  Session::Set(greetedUsers, all);
  if (button) button->Render();
  co_await DevuPopupCreator::OkPopupAsync(MessageID::CommentSent);
}

DEFINE_COMPONENT(CommentButton)
