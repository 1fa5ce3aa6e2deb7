/*
 * Exchanges the settings with the server and changes the local ones only after it has answered
 * without an error. At login the server's copy is fetched, decoded and compared with the one in
 * force. Then either the local settings go up, or the remote ones are stored, put in force and
 * applied. A stored flag carries the wish to upload over to the next login.
 */
#include "SyncOptionUseCase.h"
#include "foundation/Utility.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "net/messages/Sync.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

using namespace Orrery;
using Network::ApiClient;

namespace ovo::Network::OptionNetworkService {

static Task<bool> ConnectOptionResultAsync(Option option, std::optional<std::string> userName, bool doRetry) {
  auto request =
    ApiClient::Instance().MakeRequest<NetworkModel::ResOptionResult>({.json = Common::Utility::ToBase64Json(option), .userName = userName});
  request->DoRetry = doRetry;
  co_return !(co_await request->ConnectAsync()).isError;
}

static Task<std::optional<NetworkModel::ResSyncOption>> ConnectSyncOptionAsync(bool doRetry) {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResSyncOption>();
  request->DoRetry = doRetry;
  auto answer = co_await request->ConnectAsync();
  if (answer.isError) co_return std::nullopt;
  // An answer without a model becomes a default one, so nullopt stands only for a failed request.
  co_return answer.model.value_or(NetworkModel::ResSyncOption());
}

}

using namespace ovo::Network::OptionNetworkService;

Task<bool> SyncOptionUseCase::SendOptionAsync(Option option, std::optional<std::string> userName, bool doRetry) {
  if (!co_await ConnectOptionResultAsync(option, userName, doRetry)) co_return false;
  option.Save();
  Option::Current() = option;
  if (userName) {
    Player::Instance().UserStatus.userName = *userName;
    Player::Instance().NotificationUpdateUserStatus();
  }
  co_return true;
}

// Empty and unreadable text both give nullopt, so the caller uploads the local settings over
// either.
static std::optional<Option> Decode(const std::string& json) {
  if (json.empty()) return {};
  try {
    return Common::Utility::FromBase64<Option>(json);
  } catch (const std::exception& error) {
    LogWarning("the server's copy of the options cannot be read: {}", error.what());
    return {};
  }
}

constexpr const char* sendAtLogin = "sendOptionsAtLogin";
void SyncOptionUseCase::SendAtLogin() { SaveManager::SetBool(sendAtLogin, true); }

Task<bool> SyncOptionUseCase::SyncAtLoginAsync() {
  auto reply = co_await ConnectSyncOptionAsync(true);
  if (!reply) co_return false;
  auto& current = Option::Current();
  auto remote = Decode(reply->json);
  // HasKey asks whether the flag exists, not what it holds, so it has to be deleted afterwards and
  // not set to false.
  if (!remote || remote->Version != current.Version || SaveManager::HasKey(sendAtLogin)) {
    if (!co_await SendOptionAsync(current, {}, true)) co_return false;
    // Reached only after a successful upload; after a failed one the flag stays for the next
    // login.
    SaveManager::DeleteKey(sendAtLogin);
    co_return true;
  }
  // Both as they are written today: a copy from before a setting was added is no difference.
  if (Json::Stringify(*remote) == Json::Stringify(current)) co_return true;
  remote->Save();
  current = *remote;
  co_await DevuPopupCreator::OkPopupAsync(MessageID::ApplyPreviousOption);
  remote->ApplyImmediately();
  co_return true;
}
