/*
 * Asks whether to skip the rest of the tutorial and, after a yes, tells the server.
 */
#include "TutorialSkipUseCase.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "ui/popups/DevuPopupCreator.h"
#include "foundation/text/MessageManager.h"

Task<bool> TutorialSkipUseCase::ConfirmTutorialSkipAsync() {
  // Declining gives true as well, so the result does not tell whether anything was skipped.
  if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::TutorialSkipConfirm), "確認")) co_return true;
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResTutorialSkip>();
  request->DoRetry = true;
  co_return !(co_await request->ConnectAsync()).isError;
}
