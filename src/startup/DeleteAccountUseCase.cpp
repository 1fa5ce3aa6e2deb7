/*
 * Deletes the player's account after two confirmations. The server is asked first, and local data
 * is cleared only when it reports no error, so a failed request leaves the device with its
 * account.
 */
#include "DeleteAccountUseCase.h"
#include "AccountFlow.h"
#include "StoredAccount.h"
#include "foundation/Hooks.h"
#include "foundation/text/MessageManager.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

using MessageManager::GetMessage;
using Orrery::Network::ApiClient;

Task<bool> DeleteAccountUseCase::DeleteAccountAsync() {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::DeleteAccount), MessageID::DeleteAccountWarning)) co_return false;
  if (!co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::LastConfirm), MessageID::DeleteAccountWarning)) co_return false;
  {
    // Its scope ends before the closing popup, so the flow counts as running only for the request
    // and what follows from it.
    AccountFlow flow;
    auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResPlayerPurge>()->ConnectAsync();
    if (!answer.isError) {
      SaveManager::ClearForNewData();
      StoredAccount::SignAgain();
    } else {
      // Gives a message about the error a frame to appear; otherwise the check below could find
      // none and put this popup in its way.
      co_await NextFrame();
      co_await WaitUntil([] { return !Hooks::isMessageShown(); });         // why is read first
      co_await DevuPopupCreator::OkPopupAsync(MessageID::FailedDeleteAccount);
      co_return false;
    }
  }
  co_await DevuPopupCreator::YesPopupAsync(MessageID::CompleteDeleteAccount);
  co_return true;
}
