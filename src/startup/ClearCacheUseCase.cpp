/*
 * Clears downloaded files after the player has agreed. The server's information decides which
 * names count as on demand, and only those are deleted, so other files in the same folder stay.
 * The inner task reports success as a bool, and the outer one shows the closing message only for
 * true.
 */
#include "ClearCacheUseCase.h"
#include "engine/files/Files.h"
#include "foundation/ConnectingManager.h"
#include "foundation/InputBlocker.h"
#include "foundation/text/MessageManager.h"
#include "storage/FileSystemUtility.h"
#include "storage/Hooks.h"
#include "storage/download/ResourceCheck.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include <regex>

using MessageManager::GetMessage;

static Task<bool> ClearCacheAsync() {
  auto info = co_await Hooks::requestOnDemandInfo();
  if (!info) co_return false;
  InputBlock block;
  Connecting connecting;
  auto directory = ResourceManager::Instance().LocalFilePath();
  try {
    OnDemandFiles onDemand(*info);
    std::vector<std::string> names;
    // Directory and name are joined without a separator, so the path has to end with one.
    for (auto& name : Files::List(directory))
      if (onDemand.Contains(name) && !Files::IsDirectory(directory + name)) names.push_back(name);
    co_await OvoSystem::FileSystem::FileSystemUtility::DeleteFilesAsync(directory, names);
    co_return true;
  } catch (const std::regex_error& error) {
    LogError("the server's file patterns cannot be read: {}", error.what());
  } catch (const FileError& error) { LogError("the cache cannot be cleared: {}", error.what()); }
  // Not awaited: the input block and the connecting sign last until this task returns, and the
  // popup needs the player's tap.
  Forget(DevuPopupCreator::OkPopupAsync(MessageID::ConnectionErrorCommonMessage));
  co_return false;
}

Task<> ClearCacheUseCase::ClearCacheWithConfirmAsync() {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(GetMessage(MessageID::ClearAllCachesConfirm), MessageID::ClearAllCachesConfirmWarning))
    co_return;
  if (co_await ClearCacheAsync()) co_await DevuPopupCreator::OkPopupAsync(MessageID::ClearAllCachesComplete);
}
