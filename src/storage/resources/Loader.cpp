/*
 * Turns a resource name into plain content: FindAsync settles the stored name and path, fetching
 * the file if need be, and ReadPlain maps, checks and deciphers it on a worker thread. LoadAsync
 * joins the two and, when the first read gives nothing, has the file mended and reads once more.
 * The public loaders differ mainly in what they make of the plain bytes. Masters and replays take
 * ways of their own. A set of paths already looked at, shared by loading and mending, keeps the
 * costly checksum to once a run.
 */
#include "Loader.h"
#include "foundation/InputBlocker.h"
#include "storage/LocalPath.h"
#include "storage/Hooks.h"
#include "storage/crypt/Manager.h"
#include "storage/download/BulkResourceDownloader.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include <array>
#include <cerrno>
#include <unordered_set>

namespace OvoSystem::Resource {

using namespace Engine;
using Orrery::Crypt::EncVersion;
namespace Crypt = Orrery::Crypt::Manager;

namespace {

// A file on this device, and how it is enciphered.
struct Found {
  std::string name, path;                       // no path: there is none
  EncVersion version = EncVersion::NoEnc;
};

// An empty file counts as absent, so that the search goes on to the server.
std::string StreamingAsset(const std::string& name) {
  auto path = Files::Inside(LocalPath::Instance().StreamingAssetsPath(), name);
  return path && Files::Size(*path).value_or(0) > 0 ? *path : std::string();
}

// Without an index the server's picture directory is asked.
Task<std::string> FetchAsync(std::string name) {
  // Held until the coroutine ends, so it covers the retries and the second address too.
  auto block = InputBlocker::Instance().HoldWithDownLoading();
  try {
    auto saved = co_await Download::Retry<Download::SavedFile>([name] { return Download::DownloadResourceAsync(name); });
    if (saved.status == DownloadStatus::MetaFileNotFound && Download::Config()) {
      auto url = Download::Config()->baseUrl + Download::Config()->imagePath + name;
      saved = co_await Download::Retry<Download::SavedFile>([url] { return Download::DownloadResourceByUrlAsync(url); });
    }
    co_return saved.value.path;
  } catch (const FileError& error) {
    LogError("{} cannot be downloaded: {}", name, error.what());
  } catch (const std::runtime_error& error) {   // a damaged index
    LogError("{} cannot be found: {}", name, error.what());
  }
  co_return std::string();
}

// Names with these extensions are not tried in their enciphered form.
bool HasPlainNameOnly(std::string_view name) {
  static constexpr std::array<std::string_view, 4> NoEncExtensions{".acb", ".mp4", ".ios", ".and"};
  return std::ranges::find(NoEncExtensions, Files::Extension(name)) != NoEncExtensions.end();
}

Task<Found> FindAsync(std::string name) {
  if (name.empty()) co_return Found{};
  auto version = Crypt::IdentifyEncVersion(name);
  if (version != EncVersion::Ver2 && !HasPlainNameOnly(name)) {
    // The inner call goes the whole way, server included, before the given name is tried at all.
    // What it finds carries the enciphered name and Ver2, and later steps must use those instead
    // of the name asked for.
    auto found = co_await FindAsync(Crypt::ConvertFileName(name, version, EncVersion::Ver2));
    if (!found.path.empty()) co_return found;
  }
  auto path = LocalPath::Instance().GetResourceFilePath(name);
  if (path.empty()) path = StreamingAsset(name);
  if (path.empty()) path = co_await FetchAsync(name);
  co_return Found{name, path, version};
}

// True for the first time in a run: a file may have been spoiled since it came, but to look costs as much as to read it.
bool IsUnseen(const std::string& path) {
  // There is no lock: callers ask before they go to a worker thread and hand the answer over as a
  // flag.
  static std::unordered_set<std::string> seen;
  return seen.insert(path).second;
}

// On a worker thread. What the index doesn't tell of is taken as it is.
bool IsSpoiled(const Found& found, ByteView content) {
  // Files that came with the app lie elsewhere and are not compared with the index.
  if (!found.path.starts_with(LocalPath::Instance().ResourceDir())) return false;
  try {
    auto record = MetaFinder::Find(found.name);
    // The sum is taken over the file as stored, before deciphering, and looked up under its stored
    // name.
    return record && record->MD5Hash != ToHex(Md5(content));
  } catch (const std::runtime_error&) { return false; }          // without an index nobody knows
}

// On a worker thread: gives the plain content to `use`, without a copy where the file is not enciphered.
template<class Use> auto ReadPlain(const Found& found, bool lz4, bool isUnseen, Use use) -> decltype(use(ByteView())) {
  auto file = Files::Map(found.path);
  // A spoiled file gives none, just like one that cannot be deciphered, and so LoadAsync has it
  // mended.
  if (!file || (isUnseen && IsSpoiled(found, file->View()))) return std::nullopt;
  // The view ends with the mapping when this function returns, so `use` must copy or decode what
  // it keeps.
  if (found.version == EncVersion::NoEnc) return use(file->View());
  auto plain = Crypt::Decrypt(file->View(), lz4, found.version);
  return plain ? use(*plain) : std::nullopt;
}

// What `use` makes of a resource. None from it: the file is broken, and fetched again like one that is missing.
template<class Use> Task<decltype(std::declval<Use>()(ByteView()))> LoadAsync(std::string name, bool lz4, Use use) {
  auto found = co_await FindAsync(name);
  if (found.path.empty()) {
    // The same set serves here for names, so that a missing file is logged once a run and not at
    // each load.
    if (!name.empty() && IsUnseen(name)) LogWarning("there is no file {}", name);
    co_return std::nullopt;
  }
  auto read = [found, lz4, use](
                bool isUnseen) { return OnPool([found, lz4, isUnseen, use] { return ReadPlain(found, lz4, isUnseen, use); }); };
  auto content = co_await read(IsUnseen(found.path));
  if (content) co_return std::move(content);
  // The stored name, which may be the enciphered one; the index is asked for that.
  co_await Loader::MendAsync({found.name});
  // Without the checksum this time: if the mending failed, a file that differs from the index but
  // can still be deciphered is used as it is.
  co_return co_await read(false);
}

}

Task<> Loader::MendAsync(std::vector<std::string> names) {
  std::optional<InputBlock> block;              // only where something has to come
  BulkResourceDownloader downloader([&](int64_t) {
    // Taken at the first progress report and held until this function ends. When nothing is
    // reported, input is not blocked.
    if (!block) block = InputBlocker::Instance().HoldWithDownLoading();
  });
  try {
    co_await downloader.DownloadAsync(names);
  } catch (const std::runtime_error& error) {   // a full disk, or no index
    LogError("{} cannot be mended: {}", names.front(), error.what());
  }
}

void Loader::MendForNextTime(const std::string& name) {
  auto path = LocalPath::Instance().GetResourceFilePath(name);
  // Asking marks the path as seen, so a later load in this run no longer compares it with the
  // index.
  if (!path.empty() && IsUnseen(path)) Forget(BulkResourceDownloader::DownloadSilentlyAsync({name}));
}

Task<std::optional<Bytes>> Loader::LoadResourceAsBytesAsync(std::string name, bool lz4) {
  return LoadAsync(std::move(name), lz4, [](ByteView plain) { return std::optional(CopyBytes(plain)); });
}

Task<std::optional<std::string>> Loader::LoadResourceAsStringAsync(std::string name) {
  return LoadAsync(std::move(name), true, [](ByteView plain) { return std::optional<std::string>(AsText(plain)); });
}

Task<TextureRef> Loader::LoadResourceAsTextureAsync(std::string name) {
  // The name is copied here, because the texture below still needs it.
  auto picture = co_await LoadAsync(name, false, [](ByteView plain) { return DecodePicture(plain); });
  if (!picture) co_return TextureRef();
  co_return std::make_shared<Texture>(std::move(*picture), std::move(name));
}

std::optional<Bytes> Loader::LoadMasterAsBytes(const std::string& name) {
  auto path = LocalPath::Instance().GetMasterFilePath(name);
  // Cleared first, since a success does not reset it and an old value could be taken for this
  // call's.
  errno = 0;
  auto file = path.empty() ? std::nullopt : Files::Map(path);
  // Too many open files say nothing about this one. Thrown, the case stays apart from a master
  // that is absent or unreadable, which gives none.
  if (!file && (errno == EMFILE || errno == ENFILE)) throw FileError("cannot read", path, errno);
  return file ? Crypt::Decrypt(file->View(), true, Crypt::IdentifyEncVersion(name)) : std::nullopt;
}

Task<bool> Loader::StreamingAssetExists(std::string name) { co_return !StreamingAsset(name).empty(); }

// ---- replays

std::string ReplayFiles::Directory(bool isMe) {
  // Relative to the download directory, because both the local lookup and the download put it
  // before the file name.
  std::string directory = isMe ? "replay/" : "replay/others/";
  Files::MakeDirectory(LocalPath::Instance().ResourceDir() + directory);
  return directory;
}

// Start 1000 and play 42 give "1000-42.enc".
std::string ReplayFiles::Name(int64_t startTime, int64_t playId) { return fmt::format("{}-{}.enc", startTime, playId); }

std::optional<Bytes> ReplayFiles::StripHeader(ByteView file) {
  constexpr size_t headerSize = 32;
  // A file of 100 bytes leaves 68 to decipher; one of 32 or fewer holds no replay and gives none.
  return file.size() > headerSize ? Crypt::Decrypt(file.subspan(headerSize), true, EncVersion::Ver1) : std::nullopt;
}

Task<std::optional<Bytes>> Loader::LoadReplayBinaryAsync(int64_t startTime, int64_t playId, int64_t userId) {
  auto directory = ReplayFiles::Directory(userId == Hooks::userId()), name = ReplayFiles::Name(startTime, playId);
  auto path = LocalPath::Instance().GetResourceFilePath(directory + name);
  // A local copy that cannot be deciphered does not end the search: it goes on to the server as if
  // there were none.
  if (auto file = path.empty() ? std::nullopt : Files::Map(path))
    if (auto replay = ReplayFiles::StripHeader(file->View())) co_return std::move(replay);
  auto url = co_await Hooks::requestReplayUrl(userId, startTime);
  if (!url) co_return std::nullopt;
  // Saved under the same directory and name that were looked up above, so that the next call finds
  // it here.
  auto loaded = co_await Download::DownloadAndLoadResourceByUrlAsync(*url, name, {}, directory, {}, ReplayFiles::largestFile);
  co_return loaded.IsOk() ? ReplayFiles::StripHeader(loaded.value) : std::nullopt;
}

}
