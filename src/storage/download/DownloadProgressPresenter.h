#pragma once
// Carries out one download plan: index and tables first, then files and archives, each archive unpacked while the next one
// is on its way. What is done is remembered, so that a run that was broken off goes on where it stood.
//
// A full disk or a damaged index ends the run with an error; a file that does not come through does not.
#include "BulkResourceDownloader.h"
#include "DownloadModel.h"
#include <deque>

class DownloadProgressPresenter : public TaskOwner {
public:
  static constexpr int64_t StorageCheckInterval = 20971520;
  static constexpr size_t BulkDownloadChunkSize = 1000;

  explicit DownloadProgressPresenter(DownloadModel plan, std::function<void(float fraction)> onUpdate = {});

  // A run that another one has been told to stop for waits until that has let go of its files.
  // False: the new revisions have not been reached, and the next start tries again; or not all of the named files are here.
  Task<bool> StartAsync(CancelToken token = {});
  // The player has read of a failure, and nothing came after it.
  bool IsFailureTold() const { return isFailureTold; }

private:
  struct Lock;
  struct Archive;
  using ArchiveRef = std::shared_ptr<Archive>;
  enum class Target { Meta, Master, Resources };
  struct UnpackOptions {
    bool saveProgress = false;                   // what is unpacked does not come again
    bool waitForMore = false;                    // until all archives have come
  };

  Task<> RunRevisionAsync(CancelToken token);
  Task<> FetchMetaAsync(CancelToken token);
  Task<> DeleteFilesAsync(CancelToken token);
  Task<> FetchMasterAsync(CancelToken token);
  Task<> UnpackMasterAsync(CancelToken token);
  Task<> FetchResourceFilesAsync(CancelToken token);
  Task<> FetchArchivesAsync(CancelToken token);
  Task<> FetchFeatureScenariosAsync(CancelToken token);
  Task<> FetchDevResourcesAsync(CancelToken token);
  void Finish();

  Task<> BulkDownloadAsync(std::vector<std::string> names, bool notExistsDownloadSkip, CancelToken token);
  Task<> FetchArchiveAsync(std::string url, Target target, CancelToken token);
  Task<> UnpackQueueAsync(UnpackOptions options, CancelToken token);
  Task<> CountAsync(int64_t size);
  Task<> CheckStorageAsync();
  Task<> TellFailureAsync();
  void Fail(Target target) { failed[static_cast<size_t>(target)] = true; }
  bool HasFailed(Target target) const { return failed[static_cast<size_t>(target)]; }

  DownloadModel plan;
  std::function<void(float)> onUpdate;
  OvoSystem::Resource::Download::Progress onProgress;
  OvoSystem::Resource::Download::BeforeRetryTask tellFailure;
  OvoSystem::Resource::BulkResourceDownloader bulk;
  size_t maxWaitingArchives;
  std::shared_ptr<Lock> lock;
  std::deque<ArchiveRef> queue;
  bool allArchivesFetched = false;
  bool failed[3] = {}, isFailureTold = false;
  int64_t totalDownloadedSize = 0, downloadedAfterCheckingStorage = 0;
};
