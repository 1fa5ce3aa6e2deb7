/*
 * Carries out a DownloadModel from start to end and reports progress as a fraction. StartAsync
 * lets one run in at a time and either fetches a plain list or goes through the steps of a
 * revision. Archives pass through a queue: FetchArchiveAsync appends to it while UnpackQueueAsync,
 * running beside it, unpacks from the front on the pool. Failures are noted per target and do not
 * stop the run. Finish and UnpackMasterAsync read them to decide which revision may be recorded as
 * present.
 */
#include "DownloadProgressPresenter.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "storage/FileSystemUtility.h"
#include "storage/LocalPath.h"
#include "storage/MasterBase.h"
#include "storage/MasterFiles.h"
#include "storage/Revision.h"
#include "storage/SaveManager.h"
#include "foundation/Hooks.h"
#include "storage/Hooks.h"
#include "storage/resources/MemoryManager.h"
#include "storage/resources/ResourceManager.h"
#include "engine/files/Files.h"
#include <atomic>
#include <thread>

using namespace OvoSystem::Resource;
namespace FileSystemUtility = OvoSystem::FileSystem::FileSystemUtility;

// Held by a run and by its work on other threads: the next run begins when nobody holds one.
struct DownloadProgressPresenter::Lock {
  // Shared by all presenters, and changed from worker threads when a job drops its share there.
  static inline std::atomic<int> holders = 0;
  std::atomic<bool> isOver = false;             // unpacking stops at its next file
  Lock() { ++holders; }
  ~Lock() { --holders; }
};

// A fetched archive; its file goes with it.
struct DownloadProgressPresenter::Archive {
  std::string path, name;
  int64_t size;
  Target target;
  // Runs when the queue and the worker's job have both let go. An exception leaving a destructor
  // would end the program, so a file that cannot be deleted is just logged.
  ~Archive() {
    try {
      Files::Delete(path);
    } catch (const FileError& error) { LogWarning("{}", error.what()); }
  }
};

// The callbacks refer to this object, so it must stay where it is while they are in use. Copies of
// onProgress and tellFailure go into bulk, so the class has to declare both ahead of it. The
// number of cores may be reported as 0, hence the minimum of 1 for waiting archives; 8 cores allow
// 4.
DownloadProgressPresenter::DownloadProgressPresenter(DownloadModel model, std::function<void(float)> update)
  : plan(std::move(model)),
    onUpdate(std::move(update)),
    onProgress([this](int64_t received) {
      // Finished files plus the bytes of the current one: with 100 done, 20 received and a total
      // of 200, the update gets 0.6. A total of 0 would divide by zero and gives no updates.
      if (onUpdate && plan.TotalFileSizeToDownload > 0)
        onUpdate(static_cast<float>(received + totalDownloadedSize) / static_cast<float>(plan.TotalFileSizeToDownload));
    }),
    tellFailure([this] { return TellFailureAsync(); }),
    bulk(
      onProgress, [this](int64_t size) { return CountAsync(size); }, tellFailure),
    maxWaitingArchives(std::max(std::thread::hardware_concurrency() / 2, 1u)) {}

// Nothing covers a song that is being played: the download goes on without a word.
static bool IsSongPlayed() { return SceneManager::Instance().IsCurrentScene(Scene::LiveStage); }

// Serves as the pause between attempts, so the next attempt begins when the player closes the
// message, or after ten seconds during a song.
Task<> DownloadProgressPresenter::TellFailureAsync() {
  constexpr double pause = 10;
  if (IsSongPlayed()) co_return co_await DelayUnscaled(pause);
  isFailureTold = true;
  co_await Hooks::showMessage(MessageManager::GetMessage(MessageID::DownloadFileFailed), "");
}

Task<bool> DownloadProgressPresenter::StartAsync(CancelToken token) {
  // A run that was cancelled may still have an unpacking job on the pool. Waiting for its share of
  // the lock keeps two runs from writing into the same directories.
  co_await WaitUntil([] { return Lock::holders == 0; }, token);
  lock = std::make_shared<Lock>();
  struct End {
    std::shared_ptr<Lock>& lock;
    // Runs on every way out, exceptions included. The flag is set before our share is dropped,
    // because a worker holding its own share reads it to stop.
    ~End() {
      lock->isOver = true;
      lock.reset();
      Hooks::stayAwake(false);
    }
  } end{lock};
  Hooks::stayAwake(true);
  if (!plan.ResourceDownloadOnly) {
    if (!Download::Config()) co_return false;
    co_await RunRevisionAsync(token);
  } else {
    co_await CheckStorageAsync();
    co_await FetchResourceFilesAsync(token);
  }
  // One entry for each target; a failure in any of them makes the whole run unsuccessful, even
  // though the other steps went on.
  co_return !failed[0] && !failed[1] && !failed[2];
}

// The two tasks of a step run side by side.
Task<> DownloadProgressPresenter::RunRevisionAsync(CancelToken token) {
  // The order matters: the index must be unpacked before resource files are looked up in it, and
  // old files are deleted before new ones arrive under the same names. The master may arrive while
  // the index is still being unpacked; then the first loop takes it too, and UnpackMasterAsync
  // finds the queue empty. Archives come after the single files, and Finish has to see the
  // failures of all steps.
  co_await CheckStorageAsync();
  co_await WhenAll(FetchMetaAsync(token), DeleteFilesAsync(token));
  co_await WhenAll(UnpackQueueAsync({}, token), FetchMasterAsync(token));
  co_await WhenAll(FetchResourceFilesAsync(token), UnpackMasterAsync(token));
  co_await WhenAll(FetchArchivesAsync(token), UnpackQueueAsync({.saveProgress = true, .waitForMore = true}, token));
  co_await FetchFeatureScenariosAsync(token);
  co_await FetchDevResourcesAsync(token);
  Finish();
}

// ---- the steps

Task<> DownloadProgressPresenter::FetchMetaAsync(CancelToken token) {
  auto& config = *Download::Config();
  if (!plan.MetaPath.empty()) co_await FetchArchiveAsync(config.baseUrl + config.resource + plan.MetaPath, Target::Meta, token);
}

Task<> DownloadProgressPresenter::DeleteFilesAsync(CancelToken token) {
  auto directory = LocalPath::Instance().ResourceDir();
  // A repair that starts afresh empties the directory. Once archives of this revision are
  // unpacked, that would throw them away although they are skipped later, so a resumed repair
  // deletes just the listed files.
  if (plan.IsRepair && !plan.HasAnyDownloadedZipFile()) {
    co_await FileSystemUtility::DeleteAllFilesInDirectoryAsync(directory);
  } else {
    co_await FileSystemUtility::DeleteFilesAsync(directory, plan.FilesToDelete);
    // Stored after the deletion, so a run that stops earlier finds the old value and deletes the
    // pictures again.
    SaveManager::SetInt(SaveKey::imageRev, plan.ImageRev);
  }
  token.ThrowIfCanceled();
}

Task<> DownloadProgressPresenter::FetchMasterAsync(CancelToken token) {
  if (plan.NeedToDownloadMaster()) co_await FetchArchiveAsync(Download::Config()->baseUrl + plan.MasterPath, Target::Master, token);
}

Task<> DownloadProgressPresenter::UnpackMasterAsync(CancelToken token) {
  co_await UnpackQueueAsync({}, token);
  // The old revision stays recorded, so the next plan asks for the master again.
  if (HasFailed(Target::Master)) co_return;
  // Has to come before SetMaster, because outside a repair the answer depends on the recorded
  // revision.
  if (plan.NeedToDownloadMaster()) co_await MasterFiles::RememberAsync();
  token.ThrowIfCanceled();                       // another player may have come meanwhile, without any tables
  Revision::Instance().SetMaster(static_cast<int32_t>(plan.NewMasterRev));
  SaveManager::Save();
  // Tables read from the old files are dropped once the new ones are in place.
  MasterCache::Clear();
}

Task<> DownloadProgressPresenter::FetchResourceFilesAsync(CancelToken token) {
  // Changed files are fetched whether or not they are here; additional ones just replace a
  // differing copy. For a plain list the second part is empty.
  co_await BulkDownloadAsync(plan.FilesToDownload, false, token);
  co_await BulkDownloadAsync(plan.FilesToDownloadIfExists, true, token);
}

Task<> DownloadProgressPresenter::FetchArchivesAsync(CancelToken token) {
  auto& config = *Download::Config();
  for (auto& path : plan.ZipFiles) {
    if (!plan.HasAlreadyDownloaded(std::string(Files::FileName(path))))
      co_await FetchArchiveAsync(config.baseUrl + config.resource + path, Target::Resources, token);
  }
  // Set even when some archives failed, since UnpackQueueAsync would otherwise wait for more
  // without end.
  allArchivesFetched = true;
}

Task<> DownloadProgressPresenter::FetchFeatureScenariosAsync(CancelToken token) {
  std::vector<std::string> names;
  // Scripts may share files. Each name is kept once, in the order in which it first appears.
  for (auto& script : plan.FeatureScenarios)
    for (auto& name : co_await Hooks::missingFilesOfScript(script))
      if (std::ranges::find(names, name) == names.end()) names.push_back(name);
  co_await BulkDownloadAsync(std::move(names), false, token);
}

Task<> DownloadProgressPresenter::FetchDevResourcesAsync(CancelToken token) {
  for (auto& path : plan.DevResources) {
    // There is no record for these, so size and digest are not compared. One that fails is passed
    // over without marking the run as failed.
    auto saved = co_await Download::Retry<Download::SavedFile>(
      [this, url = Download::Config()->baseUrl + path, token] { return Download::DownloadResourceByUrlAsync(url, onProgress, {}, token); },
      tellFailure, token);
    if (saved.IsOk()) co_await CountAsync(saved.value.size);
  }
}

// Nothing that was missed is said to be here: the old revision stays, and the next start goes on with the rest.
void DownloadProgressPresenter::Finish() {
  Hooks::reloadSoundEffects();
  if (HasFailed(Target::Meta) || HasFailed(Target::Resources)) return;
  Revision::Instance().SetResource(static_cast<int32_t>(plan.NewResourceRev));
  // The repair mark is cleared when the master came through as well. If it did not, the mark stays
  // and the new resource revision is saved on its own.
  if (HasFailed(Target::Master)) SaveManager::Save();
  else ResourceManager::SetIsRepair(false);
}

// ---- files

Task<> DownloadProgressPresenter::BulkDownloadAsync(std::vector<std::string> names, bool notExistsDownloadSkip, CancelToken token) {
  // Each call to bulk clears its lists of failures, so they have to be dealt with here before the
  // next part begins.
  for (size_t from = 0; from < names.size(); from += BulkDownloadChunkSize) {
    auto to = std::min(from + BulkDownloadChunkSize, names.size());
    auto missing = co_await bulk.DownloadAsync(
      {names.begin() + static_cast<int64_t>(from), names.begin() + static_cast<int64_t>(to)}, notExistsDownloadSkip, token);
    // An old copy would be taken for the new one for ever; without it, the new one is fetched when it is needed.
    if (!bulk.Unreached().empty()) co_await FileSystemUtility::DeleteFilesAsync(LocalPath::Instance().ResourceDir(), bulk.Unreached());
    // Among thousands one may be missing; who asked for these few was promised them.
    if (plan.ResourceDownloadOnly && !(missing.empty() && bulk.Unreached().empty())) Fail(Target::Resources);
  }
}

// ---- archives

Task<> DownloadProgressPresenter::FetchArchiveAsync(std::string url, Target target, CancelToken token) {
  // Waits until the queue is empty, not just until one place is free, which bounds the archives
  // lying on the disk. The archive being unpacked still counts. Something must be emptying the
  // queue at the same time, or this would not end.
  if (queue.size() >= maxWaitingArchives) co_await WaitUntil([this] { return queue.empty(); }, token);
  auto saved = co_await Download::Retry<Download::SavedFile>(
    [this, url, token] { return Download::DownloadAsync(url, onProgress, {}, token); }, tellFailure, token);
  if (!saved.IsOk()) {
    // What the server does not have will not be there next time either; index and tables are another matter.
    if (saved.status == DownloadStatus::NetworkError || target != Target::Resources) Fail(target);
    co_return;
  }
  // From here the Archive owns the temporary file and deletes it. It is queued before the count,
  // so unpacking can begin even while the count waits for room on the disk.
  queue.push_back(std::make_shared<Archive>(saved.value.path, std::string(Files::FileName(url)), saved.value.size, target));
  co_await CountAsync(saved.value.size);
}

// On a worker thread. False when the archive is damaged; errors of the disk go on.
static bool Unpack(const std::string& archive, const std::string& directory, const std::string& aside, const std::function<bool()>& goOn) {
  try {
    // Resource archives add to a directory that holds other files too, so they are unpacked
    // straight into it; an exchange would replace everything there.
    if (aside.empty()) {
      Files::Unzip(archive, directory, goOn);
      Files::SyncAll(directory);
    } else {
      // Somebody may be reading the old files: the new ones take their place all at once.
      Files::MakeDirectory(aside);
      Files::Unzip(archive, aside, goOn);
      // Written out before the exchange, so that the directory put in use is complete on the disk
      // as well. Afterwards aside holds the old files, and deleting it removes those.
      Files::SyncAll(aside);
      Files::Exchange(aside, directory);
      Files::DeleteDirectory(aside);
    }
    return true;
  } catch (const FileError& error) {
    // This code stands for a damaged archive, which is noted against its target. A full disk, for
    // example, is thrown on and ends the run.
    if (error.code != EINVAL) throw;
    LogWarning("{}", error.what());
    return false;
  }
}

Task<> DownloadProgressPresenter::UnpackQueueAsync(UnpackOptions options, CancelToken token) {
  for (;;) {
    // While archives are still being fetched, an empty queue does not mean the end. Without this
    // option the loop stops as soon as nothing is waiting.
    if (options.waitForMore) co_await WaitUntil([this] { return allArchivesFetched || !queue.empty(); }, token);
    if (queue.empty()) co_return;
    // Stays at the front until it is unpacked, so FetchArchiveAsync does not take the queue for
    // empty too early.
    auto archive = queue.front();
    auto& paths = LocalPath::Instance();
    auto directory = archive->target == Target::Meta ? paths.ResourceMetaDir()
      : archive->target == Target::Master            ? paths.MasterDir()
                                                     : paths.ResourceDir();
    auto aside = archive->target == Target::Resources ? std::string() : paths.NewTmpPath(archive->name + ".unpacked");
    // The job keeps its own shares of archive and lock: if the run ends meanwhile, the file is not
    // deleted under the reader, and the next run waits until the job has stopped.
    bool isSound = co_await OnPool(
      [archive, directory, aside, held = lock] { return Unpack(archive->path, directory, aside, [&] { return !held->isOver; }); });
    if (!isSound) Fail(archive->target);
    else if (options.saveProgress && archive->size > 0) plan.SaveZipDownloadProgress(archive->name, archive->size);
    // Removed before the token is checked, so a finished archive is not left in the queue when the
    // run is cancelled.
    queue.pop_front();
    token.ThrowIfCanceled();
  }
}

// ---- room on the disk

Task<> DownloadProgressPresenter::CheckStorageAsync() {
  while (!MemoryManager::HasEnoughStorage()) {
    if (!IsSongPlayed()) co_await Hooks::showMessage(MessageManager::GetMessage(MessageID::DownloadStorageWarning), "");
    // During a song no message is shown, and without this pause the loop would hold up the game.
    co_await NextFrame();
  }
}

// Called after each success, so a later failure counts as a new one. The size moves from the
// current file to the finished total, from which onProgress goes on.
Task<> DownloadProgressPresenter::CountAsync(int64_t size) {
  isFailureTold = false;
  totalDownloadedSize += size;
  downloadedAfterCheckingStorage += size;
  // Room is checked when the bytes since the last check exceed the interval. Were it 100, files of
  // 60 and 50 would bring a check after the second, and counting would start again from 0.
  if (downloadedAfterCheckingStorage <= StorageCheckInterval) co_return;
  downloadedAfterCheckingStorage = 0;
  co_await CheckStorageAsync();
}
