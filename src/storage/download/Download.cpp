/*
 * Turns a file name or an address into a file on disk, with a status for what went wrong. Fetch
 * streams the body into a temporary file, feeding the digest on the way, and closes the file only
 * when StatusOf accepts it. FetchInto adds the move into the download directory, and ReadSaved
 * reads the placed file back into memory. The public functions combine these steps. Downloads by
 * name need SetConfig to have been called before, because FindAddress builds the address from it.
 */
#include "Download.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/crypt/Digest.h"
#include "engine/files/Files.h"
#include "engine/net/Http.h"

namespace OvoSystem::Resource {

using namespace Engine;

// One value for the whole program, created on first use. Config hands out a reference to it, so a
// later SetConfig shows through references that are still held.
static auto& StoredConfig() {
  static std::optional<NetworkModel::DownloadConfig> config;
  return config;
}
const std::optional<NetworkModel::DownloadConfig>& Download::Config() { return StoredConfig(); }
void Download::SetConfig(std::optional<NetworkModel::DownloadConfig> config) { StoredConfig() = std::move(config); }

Task<> Download::DelayTask() { co_await DelayUnscaled(DownloadRetryInterval); }

namespace {

using namespace Download;

struct Address {
  std::string url;
  std::optional<Meta> record;
  DownloadStatus status = DownloadStatus::Ok;
};

// A record passed in saves the search in the index. Without a configuration neither the index nor
// the network is touched, and each failure leaves the address empty with its own status.
Address FindAddress(const std::string& fileName, std::optional<Meta> record) {
  auto& config = Config();
  if (!config) return {{}, {}, DownloadStatus::InvalidDownloadConfig};
  if (!record) {
    try {
      record = MetaFinder::Find(fileName);
    } catch (const MetaFileNotFoundException&) { return {{}, {}, DownloadStatus::MetaFileNotFound}; }
    if (!record) return {{}, {}, DownloadStatus::NotFoundInMeta};
  }
  // Records with UseDefaultResourceDir get the configured resource part between base and
  // directory; the others lie directly below the base.
  auto url = config->baseUrl + (record->UseDefaultResourceDir ? config->resource : "") + record->DirPath + "/" + record->FileName;
  return {std::move(url), std::move(record)};
}

// The query is cut off first because it may hold slashes: from a/b.zip?from=c/d the name is b.zip,
// not d.
std::string NameInUrl(std::string_view url) { return std::string(Files::FileName(url.substr(0, url.find_first_of("?#")))); }

// A file on its way in. It is gone again unless it was closed.
struct Incoming {
  // The member path is copied before the parameter is moved into the writer. Members are set up in
  // the order of their declaration, so path has to stay declared ahead of writer.
  explicit Incoming(std::string path) : path(path), writer(std::move(path)) {}
  std::string path;
  FileWriter writer;
  Digest digest{DigestKind::Md5};
  std::exception_ptr error;                     // of the disk
  bool isTooLarge = false;
};

// Two transfers of one name do not write into each other's file.
std::shared_ptr<Incoming> MakeIncoming(std::string_view name) {
  // An empty path means that no temporary file can be made for this name; Fetch answers the null
  // with a status.
  auto path = LocalPath::Instance().NewTmpPath(name);
  return path.empty() ? nullptr : std::make_shared<Incoming>(std::move(path));
}

DownloadStatus StatusOf(const HttpReply& reply, Incoming& incoming, const std::optional<Meta>& expected) {
  // Comes first because our own callback stopped this transfer, so how the reply says it ended
  // does not matter. The status is not among those retried by default, and the file would be too
  // large again.
  if (incoming.isTooLarge) return DownloadStatus::NotFoundOnServer;
  // 503 becomes ServerError, which is retried by default; 404 becomes NotFoundOnServer, which is
  // not.
  if (reply.outcome == HttpOutcome::HttpError) return reply.status > 499 ? DownloadStatus::ServerError : DownloadStatus::NotFoundOnServer;
  if (!reply.IsOk()) return DownloadStatus::NetworkError;
  // Without a record there is nothing to compare with, and a completed transfer is enough.
  if (!expected) return DownloadStatus::Ok;
  // The length the server announced is used if there is one, otherwise the bytes that were
  // counted.
  auto size = static_cast<uint32_t>(reply.length.value_or(reply.received));
  return expected->IsSame(Cryptography::MD5::ToString(incoming.digest.Finish()), size) ? DownloadStatus::Ok
                                                                                       : DownloadStatus::InvalidMetadata;
}

Task<Result<SavedFile>> Fetch(
  std::string url, std::string name, Progress onProgress, std::optional<Meta> expected, CancelToken token, uint64_t largest) {
  auto incoming = MakeIncoming(name);
  if (!incoming) {
    LogWarning("not downloaded, because its name leads elsewhere: {}", name);
    co_return Result<SavedFile>{{}, DownloadStatus::NotFoundOnServer};
  }
  // A new number in the query makes the address differ between attempts, so a cache on the way
  // does not answer with an old copy. Addresses that bring their own query stay as they are.
  if (url.find('?') == url.npos) url += fmt::format("?noCache={}", Random::Shared().Value());
  // The callback shares ownership of the file, so a piece that arrives after the coroutine has
  // gone still finds it alive.
  auto call = Http::Send({.url = url, .onBody = [incoming, left = largest](ByteView piece) mutable {
                            // Checked before writing, so the file does not grow past the limit.
                            // With a limit of 10, a piece of 6 leaves 4; a next piece of 5 is
                            // refused, while one of 4 would still fit.
                            incoming->isTooLarge = piece.size() > left;
                            if (incoming->isTooLarge) return false;
                            left -= piece.size();
                            try {
                              incoming->writer.Write(piece);
                              // Added after the write went through, so the digest covers what was
                              // handed to the file.
                              incoming->digest.Add(piece);
                            } catch (...) { incoming->error = std::current_exception(); }
                            // False ends the transfer. A disk error is kept instead of thrown
                            // through the HTTP code, and is thrown again below by the coroutine.
                            return !incoming->error;
                          }});
  for (;;) {
    // Reported before asking whether the call is done, so the final count is told as well.
    if (onProgress) onProgress(static_cast<int64_t>(call.Received()));
    if (call.IsDone()) break;
    co_await NextFrame(token);
  }
  // Has to come before the status: the callback broke off the transfer, and a full disk would
  // otherwise look like a failed connection.
  if (incoming->error) std::rethrow_exception(incoming->error);
  auto& reply = call.Reply();
  SavedFile saved{{}, static_cast<int64_t>(reply.received)};
  auto status = StatusOf(reply, *incoming, expected);
  if (status == DownloadStatus::Ok) {
    // Closing is what lets the file outlive this call. On the other branch it stays unclosed, the
    // path stays empty and the file disappears with its last owner.
    incoming->writer.Close();
    saved.path = incoming->path;
  } else {
    LogWarning("download of {}: {} {}", name, NameOf(status), reply.error);
  }
  co_return Result<SavedFile>{std::move(saved), status};
}

// From the temporary directory into the download directory, in place of an older copy.
Task<std::string> Place(std::string temporary, std::string name) {
  // A name that would lead out of the download directory gives no target and ends in an error, not
  // in a status.
  auto target = Files::Inside(LocalPath::Instance().ResourceDir(), name);
  if (!target) throw FileError("cannot place", name, EINVAL);
  co_await OnPool([from = temporary, to = *target] {
    // The contents reach the disk before the name does; after a power cut in between, the final
    // name could otherwise stand for an incomplete file.
    Files::Sync(from);
    // The name may contain a subdirectory that does not exist yet.
    Files::MakeDirectory(to.substr(0, to.rfind('/')));
    Files::Move(from, to);
  });
  co_return *target;
}

Task<Result<SavedFile>> FetchInto(
  std::string url, std::string name, Progress onProgress, std::optional<Meta> expected, CancelToken token, uint64_t largest = LargestFile) {
  // The temporary file is named after the last part, while the full name is kept for the target:
  // voice/a.bin is fetched as a.bin and then placed below voice.
  auto result =
    co_await Fetch(std::move(url), std::string(Files::FileName(name)), std::move(onProgress), std::move(expected), token, largest);
  if (result.IsOk()) result.value.path = co_await Place(result.value.path, name);
  // The file may already be in its place at this point; cancelling just keeps the result from the
  // caller.
  token.ThrowIfCanceled();
  co_return result;
}

}

Task<Result<SavedFile>> Download::DownloadAsync(
  std::string url, Progress onProgress, std::optional<Meta> record, CancelToken token, uint64_t largest) {
  // Taken in a statement of its own, because the address is moved away in the next one.
  auto name = NameInUrl(url);
  return Fetch(std::move(url), std::move(name), std::move(onProgress), std::move(record), std::move(token), largest);
}

Task<Result<SavedFile>> Download::DownloadResourceByUrlAsync(
  std::string url, Progress onProgress, std::optional<Meta> record, CancelToken token) {
  auto name = NameInUrl(url);
  return FetchInto(std::move(url), std::move(name), std::move(onProgress), std::move(record), std::move(token));
}

Task<Result<SavedFile>> Download::DownloadResourceAsync(
  std::string fileName, Progress onProgress, std::optional<Meta> record, CancelToken token) {
  auto address = FindAddress(fileName, std::move(record));
  if (address.status != DownloadStatus::Ok) co_return Result<SavedFile>{{}, address.status};
  co_return co_await FetchInto(std::move(address.url), std::move(fileName), std::move(onProgress), std::move(address.record), token);
}

static Task<Result<Bytes>> ReadSaved(Task<Result<SavedFile>> saving) {
  // The file is read only after it was checked and placed. A failed download passes its status on,
  // while a placed file that cannot be read is an error of the disk.
  auto saved = co_await saving;
  if (!saved.IsOk()) co_return Result<Bytes>{{}, saved.status};
  auto path = saved.value.path;
  auto bytes = co_await OnPool([path] { return Files::Read(path); });
  if (!bytes) throw FileError("cannot read", path, EIO);
  co_return Result<Bytes>{std::move(*bytes)};
}

Task<Result<Bytes>> Download::DownloadAndLoadResourceAsync(std::string fileName, CancelToken token) {
  return ReadSaved(DownloadResourceAsync(std::move(fileName), {}, {}, std::move(token)));
}

Task<Result<Bytes>> Download::DownloadAndLoadResourceByUrlAsync(
  std::string url, std::string fileName, std::optional<Meta> record, std::string subDirectory, CancelToken token, uint64_t largest) {
  return ReadSaved(FetchInto(std::move(url), subDirectory + fileName, {}, std::move(record), std::move(token), largest));
}

}
