/*
 * Puts a new account in the place of the stored one and takes the player on into the game. The
 * account is first completed at the server, then stored, then logged in, and the terms are shown
 * before the game is entered. A failure before Replace leaves the device's account alone; a failed
 * login after it leaves the new one stored.
 */
#include "PlayNewlyUseCase.h"
#include "AccountFlow.h"
#include "EnterGame.h"
#include "LoginUseCase.h"
#include "StoredAccount.h"
#include "device/options/Option.h"
#include "foundation/ConnectingManager.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/MessageManager.h"
#include "storage/FileSystemUtility.h"
#include "storage/SaveData.h"
#include "ui/popups/DevuPopupCreator.h"

using MessageManager::GetMessage;

Task<> PlayNewlyUseCase::PlayNewlyAsync() {
  AccountFlow flow;
  std::optional<InputBlock> block(std::in_place);
  // Must be read before Replace: from then on the new account is the stored one and the answer
  // would say nothing about the old.
  bool hadAccount = SaveData().IsExistUserData();
  auto account = co_await StoredAccount::SetUpAsync();
  if (!account) co_return;
  {
    // The braces end the connecting display before the popup below is shown.
    Connecting connecting;
    StoredAccount::Replace(account->userId, account->encUUID, account->iv);
    co_await OvoSystem::FileSystem::FileSystemUtility::DeleteResourceDataAsync();
  }
  block.reset();
  // Before the login: without its files the game is led away from there to fetch them, and comes back as any player.
  if (hadAccount) co_await DevuPopupCreator::OkPopupAsync(MessageID::ResetPreviousOption);
  Option::Current().ApplyImmediately();                // also where the former account was deleted
  auto reply = co_await LoginUseCase::LoginAsync(LoginType::NewUser);
  if (!reply) co_return;
  if (co_await ConfirmTermsOfServiceUseCase::ShowTermPopupIfNeededAsync(reply->termInfo)) co_await EnterGameAsync();
}

Task<> PlayNewlyUseCase::PlayNewlyWithConfirmAsync(std::function<void()> onConfirmAccepted) {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::StartNewGame), MessageID::StartNewGameWarning)) co_return;
  if (!co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::LastConfirm), MessageID::StartNewGameWarning)) co_return;
  // Runs after the second yes and before any request; a no to either question returns without
  // calling it.
  if (onConfirmAccepted) onConfirmAccepted();
  co_await PlayNewlyAsync();
}
