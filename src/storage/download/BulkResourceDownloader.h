#pragma once
// Brings a list of resources up to date: what is here and sound stays, everything else is fetched, one after another.
#include "Download.h"
#include <map>

namespace OvoSystem::Resource {

class BulkResourceDownloader : public Engine::TaskOwner {
public:
  using OnSuccessOne = std::function<Engine::Task<>(int64_t fileSize)>;      // awaited for every file that is in its place
  using Failures = std::map<std::string, DownloadStatus>;

  explicit BulkResourceDownloader(
    Download::Progress onProgress = {}, OnSuccessOne onSuccessOne = {}, Download::BeforeRetryTask beforeRetryTask = Download::DelayTask)
    : onProgress(std::move(onProgress)), onSuccessOne(std::move(onSuccessOne)), beforeRetryTask(std::move(beforeRetryTask)) {}

  // `notExistsDownloadSkip`: only copies that differ are replaced; what is not here is fetched when it is needed.
  // Returns what the index or the server does not have, and movies whose pieces do not fit.
  Engine::Task<Failures> DownloadAsync(
    std::vector<std::string> fileNames, bool notExistsDownloadSkip = false, Engine::CancelToken token = {});
  static Engine::Task<> DownloadSilentlyAsync(std::vector<std::string> fileNames);

  // Of the last call: files that did not come through in the end and are not, or no longer, what the index tells of.
  const std::vector<std::string>& Unreached() const { return unreached; }

private:
  Engine::Task<> DownloadOneAsync(Meta record, std::string localDigest, bool notExistsDownloadSkip, Engine::CancelToken token);
  Engine::Task<> DownloadMovieAsync(Meta record, Engine::CancelToken token);

  Download::Progress onProgress;
  OnSuccessOne onSuccessOne;
  Download::BeforeRetryTask beforeRetryTask;
  Failures notFoundFiles;
  std::vector<std::string> unreached;
};

}
