/*
 * Keeps two things in step: the account in the save data and the one ApiClient signs with.
 * SetUpAsync moves only the signature to a new account, Replace then writes that account to the
 * device, and SignAgain brings the signature back to whatever is stored. A caller of SetUpAsync
 * must therefore go on to Replace when it succeeds.
 */
#include "StoredAccount.h"
#include "foundation/GameUtility.h"
#include "net/ApiClient.h"
#include "net/TutorialManager.h"
#include "net/messages/Account.h"
#include "player/Player.h"
#include "storage/MasterFiles.h"
#include "storage/Revision.h"
#include "storage/SaveData.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

using Orrery::Network::ApiClient;

void StoredAccount::SignAgain() {
  SaveData stored;
  if (!stored.IsExistUserData()) {
    Player::Instance().IsLoggedIn = false;             // nobody is there to be reminded
    return ApiClient::Instance().RemoveUUID();
  }
  ApiClient::Instance().SetUUID(stored.UUID);
  ApiClient::Instance().SetUserId(stored.UserID);
}

void StoredAccount::Replace(int64_t userId, const std::string& encUUID, const std::string& iv) {
  // Stopped first, so that the download does not go on while the data around it is being cleared.
  TutorialManager::Instance().StopMainResourceBackgroundDownload();
  SaveManager::ClearForNewData([&] { SaveData().Save(userId, encUUID, iv); });
  GameUtility::ClearAllCache();
  SignAgain();
}

Task<std::optional<StoredAccount::NewAccount>> StoredAccount::SetUpAsync() {
  // Restores the stored account's signature on each way out before isDone is set, an exception
  // included, because the destructor runs with the end of the coroutine.
  struct Back {
    bool isDone = false;
    ~Back() {
      if (!isDone) SignAgain();
    }
  } back;
  // The first request goes out without a UUID; the UUID decrypted from its answer has to be set
  // before the second one, which completes the account.
  ApiClient::Instance().RemoveUUID();
  auto first = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResFirstSetup>()->ConnectAsync();
  if (!first.model) co_return std::nullopt;
  NewAccount account{first.model->tpid, first.model->eud, first.model->ivs};
  try {
    ApiClient::Instance().SetUUID(SaveData::DecryptUUID(account.encUUID, account.iv));
  } catch (const std::invalid_argument& error) {
    LogError("the new account cannot be read: {}", error.what());
    Forget(DevuPopupCreator::OkPopupAsync(MessageID::ConnectionErrorCommonMessage));
    co_return std::nullopt;
  }
  auto complete = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResSetupComp>({.tpid = account.userId})->ConnectAsync();
  if (complete.isError) co_return std::nullopt;
  // From here the new account keeps signing, though the save data still holds the old one until
  // Replace.
  back.isDone = true;
  co_return account;
}

Task<bool> StoredAccount::MakeIfNoneAsync() {
  SignAgain();
  if (SaveData().IsExistUserData()) co_return true;
  auto account = co_await SetUpAsync();
  if (!account) co_return false;
  auto& revision = OvoSystem::Resource::Revision::Instance();
  // Both revisions are read before Replace and written back after it, so a device with files at
  // revision 12, say, still counts as being at 12.
  auto resource = revision.Resource(), master = revision.Master();
  Replace(account->userId, account->encUUID, account->iv);
  revision.SetResource(resource);                      // the files stay
  revision.SetMaster(master);
  co_await MasterFiles::RememberAsync();
  co_return !(co_await ApiClient::Instance().MakeRequest<NetworkModel::ResTutorialSkip>()->ConnectAsync()).isError;
}
