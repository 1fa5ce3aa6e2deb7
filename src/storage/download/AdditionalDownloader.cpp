/*
 * Asks the player about a set of files and then fetches or deletes them. ShowConfirmPopup settles
 * which of the two it is from what is on the device at that moment. A coroutine that nobody waits
 * for then shows the question, does the work and reports through the callbacks. The choice is not
 * made again after the answer.
 */
#include "AdditionalDownloader.h"
#include "DownloadModel.h"
#include "foundation/GameUtility.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "storage/LocalPath.h"
#include "foundation/Hooks.h"
#include "engine/files/Files.h"
#include <cmath>
#include <set>

using OvoSystem::Resource::LocalPath;

namespace AdditionalDownloader {

static constexpr double BytePerSec4G = 500000;

// Rounds up, so the time shown is not below the estimate: 9.2 gives 10秒, 41 gives 50秒 because tens
// are counted and a 0 is appended, and 50 already gives 1分.
std::string GetTimeString(double seconds) {
  if (seconds < 10) return fmt::format("{}秒", std::ceil(seconds));
  if (seconds < 50) return fmt::format("{}0秒", std::ceil(seconds / 10));
  return fmt::format("{}分", std::ceil(seconds / 60));
}

struct Choice {
  std::vector<std::string> files;
  int64_t size = 0;
  bool isDelete = false;
};

static Choice Choose(const std::vector<Item>& items) {
  std::set<std::string> seen;
  Choice missing, all{.isDelete = true};
  for (auto& item : items) {
    if (!seen.insert(item.fileName).second) continue;
    // A distinct item goes into the full list, and into the missing one too unless its file is
    // here; null stands for leaving out that second list.
    for (auto choice : {&all, LocalPath::Instance().ResourceFileExists(item.fileName) ? nullptr : &missing}) {
      if (!choice) continue;
      choice->files.push_back(item.fileName);
      choice->size += item.size;
    }
  }
  return missing.files.empty() ? all : missing;
}

// The parameters are taken by value because the task outlives the call that started it.
static Task<> ConfirmAsync(ResourceType type, Choice choice, std::string title, Callbacks callbacks) {
  using MessageManager::GetMessage;
  auto size = NumberExtension::ToMB(choice.size);
  auto name = type == ResourceType::Voice ? "ボイス" : NameOf(type);
  auto count = choice.files.size();
  if (choice.isDelete) {
    auto text = GetMessage(count > 1 ? MessageID::BatchDeleteConfirm : MessageID::DeleteConfirm, size, name, count);
    if (!co_await Hooks::askYesNo(text, "確認")) co_return;
    // Runs after the yes and before the first file goes, so whoever uses the files can let go of
    // them. A no to deleting ends without a callback.
    if (callbacks.willDelete) callbacks.willDelete();
    for (auto& file : choice.files)
      if (auto path = LocalPath::Instance().GetResourceFilePath(file); !path.empty()) Files::Delete(path);
    if (callbacks.onDelete) callbacks.onDelete();
  } else {
    // 1200000 bytes make 2.4 seconds, shown as 3秒.
    auto time = GetTimeString(static_cast<double>(choice.size) / BytePerSec4G);
    auto text = title + GetMessage(count > 1 ? MessageID::BatchDownloadConfirm : MessageID::DownloadConfirm, size, time, name, count);
    if (!co_await Hooks::askYesNo(text, "確認")) {
      if (callbacks.onDeclined) callbacks.onDeclined();
      co_return;
    }
    co_await GameUtility::ShowDownloadSubSceneAsync(std::make_shared<DownloadSceneLoadParameter>(choice.files, choice.size));
    if (callbacks.onDownloaded) callbacks.onDownloaded();
  }
}

void ShowConfirmPopup(ResourceType type, const std::vector<Item>& items, std::string title, Callbacks callbacks) {
  Forget(ConfirmAsync(type, Choose(items), std::move(title), std::move(callbacks)));
}

}
