#pragma once
// Fetches one file from the content server at a time. It is checked on its way into the temporary directory and takes its
// place only when it is sound; until then an older copy stays. What can go wrong on the way is a status, not an error:
// errors are kept for a full disk and for cancelling.
#include "net/messages/DownloadConfig.h"
#include "storage/Meta.h"
#include "engine/core/Bytes.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Task.h"
#include <algorithm>

namespace OvoSystem::Resource {

ENUMERATION(DownloadStatus, int32_t, Ok = 0,
  InvalidDownloadConfig = 1,                    // nobody has said yet where the content lies
  NotFoundInMeta = 2,
  NetworkError = 3,                             // also after the last of several attempts
  NotFoundOnServer = 4,                         // or something larger than it may be
  ServerError = 5,
  InvalidMetadata = 6,                          // not the bytes that the index tells of
  MetaFileNotFound = 7)

namespace Download {

using Engine::CancelToken;
using Engine::Task;

template<class T> struct Result {
  T value{};
  DownloadStatus status = DownloadStatus::Ok;
  bool IsOk() const { return status == DownloadStatus::Ok; }
};
struct SavedFile {
  std::string path;                             // empty unless the status is Ok
  int64_t size = 0;                             // bytes received
};
using Progress = std::function<void(int64_t received)>;                  // once a frame
template<class T> using RetryTask = std::function<Task<Result<T>>()>;
using BeforeRetryTask = std::function<Task<>()>;

inline constexpr int DefaultDownloadRetryCount = 3;
inline constexpr double DownloadRetryInterval = 0.5;
inline constexpr uint64_t LargestFile = uint64_t{4} << 30;
inline const std::vector<DownloadStatus> DefaultRetryStatuses{
  DownloadStatus::NetworkError, DownloadStatus::ServerError, DownloadStatus::InvalidMetadata};

// Where the content lies: told by the server at start and with every plan.
const std::optional<NetworkModel::DownloadConfig>& Config();
void SetConfig(std::optional<NetworkModel::DownloadConfig> config);

// Into the download directory, by its record in the index.
Task<Result<SavedFile>> DownloadResourceAsync(
  std::string fileName, Progress onProgress = {}, std::optional<Meta> record = {}, CancelToken token = {});
Task<Result<Engine::Bytes>> DownloadAndLoadResourceAsync(std::string fileName, CancelToken token = {});
// Any address. `subDirectory` lies below the download directory and ends in "/".
Task<Result<SavedFile>> DownloadResourceByUrlAsync(
  std::string url, Progress onProgress = {}, std::optional<Meta> record = {}, CancelToken token = {});
// Without a record nobody vouches for the file: a limit keeps it small.
Task<Result<Engine::Bytes>> DownloadAndLoadResourceByUrlAsync(std::string url, std::string fileName, std::optional<Meta> record = {},
  std::string subDirectory = {}, CancelToken token = {}, uint64_t largest = LargestFile);
// Stays in the temporary directory: whoever asked for it deletes it.
Task<Result<SavedFile>> DownloadAsync(
  std::string url, Progress onProgress = {}, std::optional<Meta> record = {}, CancelToken token = {}, uint64_t largest = LargestFile);

// The usual pause between two attempts. Web pages stop the game's time, not a download.
Task<> DelayTask();

// Tries again what a second attempt may cure. The pause follows each failed attempt, the last one included.
template<class T> Task<Result<T>> Retry(RetryTask<T> task, BeforeRetryTask pause = DelayTask, CancelToken token = {},
  int count = DefaultDownloadRetryCount, std::vector<DownloadStatus> statuses = DefaultRetryStatuses) {
  for (int attempt = 0; attempt < count; ++attempt) {
    auto result = co_await task();
    token.ThrowIfCanceled();
    if (result.IsOk()) co_return result;
    if (std::ranges::find(statuses, result.status) == statuses.end()) co_return Result<T>{{}, result.status};
    co_await pause();
    token.ThrowIfCanceled();
  }
  co_return Result<T>{{}, DownloadStatus::NetworkError};
}

}

}
