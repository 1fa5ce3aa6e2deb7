/*
 * Compares local copies with the index by their MD5 and fetches those that are needed.
 * DownloadAsync looks up all names at once, takes digests in batches on the pool and hands the
 * files one by one to DownloadOneAsync. Chunked movies take a detour through their pieces, which
 * go back through DownloadOneAsync before they are joined. Failures gather in two members that are
 * cleared at the start of a call, so one object serves one call at a time.
 */
#include "BulkResourceDownloader.h"
#include "MovieCoupler.h"
#include "storage/crypt/Manager.h"

namespace OvoSystem::Resource {

using namespace Engine;

// Of a file in the download directory; empty when there is none.
static std::string LocalDigest(const std::string& fileName) {
  // The empty string is what DownloadOneAsync reads as having no local copy.
  auto digest = Cryptography::MD5::CalcMD5FromResourceFile(fileName);
  return digest ? Cryptography::MD5::ToString(*digest) : std::string();
}

Task<BulkResourceDownloader::Failures> BulkResourceDownloader::DownloadAsync(
  std::vector<std::string> names, bool notExistsDownloadSkip, CancelToken token) {
  notFoundFiles.clear();
  unreached.clear();
  if (names.empty()) co_return Failures{};
  auto records = co_await OnPool([names] { return MetaFinder::BulkFind(names); });
  token.ThrowIfCanceled();
  // Files are checked many at a time on a worker thread: one by one, each would cost a frame.
  constexpr size_t together = 64;
  std::vector<std::string> digests;
  for (size_t i = 0; i < names.size(); ++i) {
    // With 100 names, digests are taken at i = 0 for names 0 to 63 and at i = 64 for names 64 to
    // 99. The vector is replaced each time, so i % 64 finds the right entry.
    if (i % together == 0) {
      std::vector<std::string> next(
        names.begin() + static_cast<int64_t>(i), names.begin() + static_cast<int64_t>(std::min(i + together, names.size())));
      digests = co_await OnPool([next] {
        std::vector<std::string> found;
        for (auto& name : next) found.push_back(LocalDigest(name));
        return found;
      });
    }
    auto record = records.find(names[i]);
    if (record == records.end()) notFoundFiles[names[i]] = DownloadStatus::NotFoundInMeta;
    else co_await DownloadOneAsync(record->second, digests[i % together], notExistsDownloadSkip, token);
  }
  co_return notFoundFiles;
}

Task<> BulkResourceDownloader::DownloadOneAsync(Meta record, std::string localDigest, bool notExistsDownloadSkip, CancelToken token) {
  // A missing copy is needed unless such files are to be skipped; an existing one is needed when
  // its digest differs from the index.
  bool isNeeded = localDigest.empty() ? !notExistsDownloadSkip : localDigest != record.MD5Hash;
  if (isNeeded && MovieCoupler::IsChunkedMovie(record.FileName)) {
    co_await DownloadMovieAsync(std::move(record), token);
    co_return;
  }
  if (isNeeded) {
    auto result = co_await Download::Retry<Download::SavedFile>(
      [this, record, token] { return Download::DownloadResourceAsync(record.FileName, onProgress, record, token); }, beforeRetryTask,
      token);
    // A file the server does not have is reported to the caller. Any other failure, such as
    // retries that ran out, goes into the unreached list instead.
    if (result.status == DownloadStatus::NotFoundOnServer) notFoundFiles[record.FileName] = result.status;
    else if (!result.IsOk()) unreached.push_back(record.FileName);
    if (!result.IsOk()) co_return;
  }
  // Also reached when nothing had to be fetched, so the size of a file left alone counts towards
  // progress too.
  if (onSuccessOne) co_await onSuccessOne(record.FileSize);
}

Task<> BulkResourceDownloader::DownloadMovieAsync(Meta record, CancelToken token) {
  MovieCoupler coupler(record);
  for (auto& chunk : coupler.GetChunkMetas()) {
    auto digest = co_await OnPool([name = chunk.FileName] { return LocalDigest(name); });
    // Pieces are fetched even when absent files are otherwise skipped: the movie itself was found
    // to be needed, and joining takes all of them. Their sizes are reported here, and the movie is
    // not counted again as a whole.
    co_await DownloadOneAsync(chunk, digest, false, token);
  }
  auto status = co_await coupler.ConcatenateAsync();
  if (status != DownloadStatus::Ok) {
    notFoundFiles[record.FileName] = status;
    unreached.push_back(record.FileName);
  }
}

static Task<> RunSilently(std::vector<std::string> names) {
  // Lives in the coroutine's frame until the work is done, since the tasks it starts refer back to
  // it.
  BulkResourceDownloader downloader;
  co_await downloader.DownloadAsync(std::move(names));
}
Task<> BulkResourceDownloader::DownloadSilentlyAsync(std::vector<std::string> names) { return RunSilently(std::move(names)); }

}
