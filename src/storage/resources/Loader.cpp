#include "Loader.h"
#include "foundation/InputBlocker.h"
#include "storage/LocalPath.h"
#include "storage/Hooks.h"
#include "storage/crypt/Manager.h"
#include "storage/download/Download.h"
#include "engine/files/Files.h"
#include <array>

namespace OvoSystem::Resource {

using namespace Engine;
using Orrery::Crypt::EncVersion;
namespace Crypt = Orrery::Crypt::Manager;

namespace {

// A file on this device, and how it is enciphered.
struct Found {
  std::string path;                             // empty: there is none
  EncVersion version = EncVersion::NoEnc;
};

std::string LocalFile(const std::string& name) {
  auto path = LocalPath::Instance().GetResourceFilePath(name);
  if (!path.empty() && Files::Size(path).value_or(0) == 0) throw LoaderException("an empty file: " + path);
  return path;
}

std::string StreamingAsset(const std::string& name) {
  auto path = Files::Inside(LocalPath::Instance().StreamingAssetsPath(), name);
  return path && Files::Size(*path).value_or(0) > 0 ? *path : std::string();
}

// Without an index the server's picture directory is asked.
Task<std::string> FetchAsync(std::string name) {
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

bool HasPlainNameOnly(std::string_view name) {
  static constexpr std::array<std::string_view, 4> NoEncExtensions{".acb", ".mp4", ".ios", ".and"};
  return std::ranges::find(NoEncExtensions, Files::Extension(name)) != NoEncExtensions.end();
}

Task<Found> FindAsync(std::string name) {
  if (name.empty()) co_return Found{};
  auto version = Crypt::IdentifyEncVersion(name);
  if (version != EncVersion::Ver2 && !HasPlainNameOnly(name)) {
    auto found = co_await FindAsync(Crypt::ConvertFileName(name, version, EncVersion::Ver2));
    if (!found.path.empty()) co_return found;
  }
  auto path = LocalFile(name);
  if (path.empty()) path = StreamingAsset(name);
  if (path.empty()) path = co_await FetchAsync(name);
  co_return Found{path, version};
}

// On a worker thread: gives the plain content to `use`, without a copy where the file is not enciphered.
template<class Use> auto ReadPlain(const Found& found, bool lz4, Use use) -> std::optional<decltype(use(ByteView()))> {
  auto file = Files::Map(found.path);
  if (!file) throw LoaderException("cannot be read: " + found.path);
  if (found.version == EncVersion::NoEnc) return use(file->View());
  auto plain = Crypt::Decrypt(file->View(), lz4, found.version);
  if (!plain) return std::nullopt;
  return use(*plain);
}

}

Task<std::optional<Bytes>> Loader::LoadResourceAsBytesAsync(std::string name, bool lz4) {
  auto found = co_await FindAsync(std::move(name));
  if (found.path.empty()) co_return std::nullopt;
  co_return co_await OnPool([found, lz4] { return ReadPlain(found, lz4, CopyBytes); });
}

Task<std::optional<std::string>> Loader::LoadResourceAsStringAsync(std::string name) {
  auto found = co_await FindAsync(std::move(name));
  if (found.path.empty()) co_return std::nullopt;
  co_return co_await OnPool([found] { return ReadPlain(found, true, [](ByteView plain) { return std::string(AsText(plain)); }); });
}

Task<TextureRef> Loader::LoadResourceAsTextureAsync(std::string name) {
  auto found = co_await FindAsync(name);
  if (found.path.empty()) co_return TextureRef();
  auto picture = co_await OnPool(
    [found] { return ReadPlain(found, false, [](ByteView plain) { return DecodePicture(plain); }).value_or(std::nullopt); });
  if (!picture) co_return TextureRef();
  co_return std::make_shared<Texture>(std::move(*picture), std::move(name));
}

std::optional<Bytes> Loader::LoadMasterAsBytes(const std::string& name) {
  auto path = LocalPath::Instance().GetMasterFilePath(name);
  auto file = path.empty() ? std::nullopt : Files::Map(path);
  return file ? Crypt::Decrypt(file->View(), true, Crypt::IdentifyEncVersion(Files::FileName(path))) : std::nullopt;
}

Task<bool> Loader::StreamingAssetExists(std::string name) { co_return !StreamingAsset(name).empty(); }

// ---- replays

std::string ReplayFiles::Directory(bool isMe) {
  std::string directory = isMe ? "replay/" : "replay/others/";
  Files::MakeDirectory(LocalPath::Instance().ResourceDir() + directory);
  return directory;
}

std::string ReplayFiles::Name(int64_t startTime, int64_t playId) { return fmt::format("{}-{}.enc", startTime, playId); }

std::optional<Bytes> ReplayFiles::StripHeader(ByteView file) {
  constexpr size_t headerSize = 32;
  return file.size() > headerSize ? Crypt::Decrypt(file.subspan(headerSize), true, EncVersion::Ver1) : std::nullopt;
}

Task<std::optional<Bytes>> Loader::LoadReplayBinaryAsync(int64_t startTime, int64_t playId, int64_t userId) {
  auto directory = ReplayFiles::Directory(userId == Hooks::userId()), name = ReplayFiles::Name(startTime, playId);
  auto path = LocalFile(directory + name);
  if (!path.empty()) {
    auto file = Files::Map(path);
    if (!file) throw LoaderException("cannot be read: " + path);
    co_return ReplayFiles::StripHeader(file->View());
  }
  auto url = co_await Hooks::requestReplayUrl(userId, startTime);
  if (!url) co_return std::nullopt;
  auto loaded = co_await Download::DownloadAndLoadResourceByUrlAsync(*url, name, {}, directory, {}, ReplayFiles::largestFile);
  co_return loaded.IsOk() ? ReplayFiles::StripHeader(loaded.value) : std::nullopt;
}

}
