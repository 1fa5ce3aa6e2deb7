/*
 * Hands the player's words, with or without a picture, to UniTwitter::ShareAsync. A picture comes
 * as an address, which is fetched and then decoded as a test, or as bytes, which are written to a
 * temporary path. Either way a SharedFile in the coroutine owns the file until the sharing has
 * ended. TellFailureAsync wraps both ways and turns a FileError into a popup and the answer false.
 */
#include "Sharing.h"
#include "engine/draw/Picture.h"
#include "engine/files/Files.h"
#include "foundation/InputBlocker.h"
#include "storage/LocalPath.h"
#include "storage/download/Download.h"
#include "ui/popups/DevuPopupCreator.h"

namespace SNSManager {

using namespace OvoSystem::Resource;

// Owns the file at `path` and deletes it at the end of its scope. It can't be copied, or two
// owners would delete the same file. An empty path owns nothing. The error is caught here because
// one that left a destructor would end the program.
struct SharedFile {
  explicit SharedFile(std::string path) : path(std::move(path)) {}
  SharedFile(const SharedFile&) = delete;
  ~SharedFile() {
    if (path.empty()) return;
    try {
      Files::Delete(path);
    } catch (const FileError& error) { LogWarning("{}", error.what()); }        // the next start deletes it
  }
  const std::string path;
};

// Any server may be named: it has to be one that nobody can stand in for, and to have a picture there.
constexpr uint64_t largestPicture = 16 << 20;

static bool IsTrusted(std::string_view url) {
  auto& content = Download::Config();
  return url.starts_with("https://") || (content && !content->baseUrl.empty() && url.starts_with(content->baseUrl));
}

static bool IsPicture(const std::string& path) {
  auto file = Files::Read(path);
  return file && DecodePicture(*file);
}

// An empty path means that the address was refused; ShareAddressAsync takes that as no picture.
// `block` lives through the retries.
static Task<std::string> FetchAsync(std::string url) {
  if (!IsTrusted(url)) co_return "";
  auto block = InputBlocker::Instance().HoldWithDownLoading();
  auto file = co_await Download::Retry<Download::SavedFile>([=] { return Download::DownloadAsync(url, {}, {}, {}, largestPicture); });
  co_return file.value.path;
}

static Task<bool> FailAsync(MessageID reason) {
  co_await DevuPopupCreator::OkPopupAsync(reason);
  co_return false;
}

// Nothing has been shared when it could not be kept for that.
static Task<bool> TellFailureAsync(Task<bool> sharing) {
  // A catch block may not co_await, so it only notes the reason, and the popup follows after it.
  bool isFull = false;
  try {
    co_return co_await sharing;
  } catch (const FileError& error) {
    LogWarning("{}", error.what());
    isFull = error.IsFull();
  }
  co_return co_await FailAsync(isFull ? "ShareNoRoom"_text : "ShareFailed"_text);
}

static Task<bool> ShareAddressAsync(std::string message, std::string imageUrl, ShareOptions options) {
  if (imageUrl.empty()) co_return co_await UniTwitter::ShareAsync(std::move(message), "");
  SharedFile picture(co_await FetchAsync(std::move(imageUrl)));
  // Decoded on the pool, as a large picture takes time. The lambda has its own copy of the path.
  bool isPicture = !picture.path.empty() && co_await OnPool([path = picture.path] { return IsPicture(path); });
  if (!isPicture && options.needsPicture) co_return co_await FailAsync("ShareFailed"_text);
  co_return co_await UniTwitter::ShareAsync(std::move(message), isPicture ? picture.path : "");
}
static Task<bool> ShareBytesAsync(std::string message, Bytes picture) {
  // The owner comes before the write, so that a half written file is deleted, too.
  SharedFile file(LocalPath::Instance().NewTmpPath("image.png"));
  Files::Write(file.path, picture);
  co_return co_await UniTwitter::ShareAsync(std::move(message), file.path);
}

Task<bool> ShareAsync(std::string message, std::string imageUrl, ShareOptions options) {
  return TellFailureAsync(ShareAddressAsync(std::move(message), std::move(imageUrl), options));
}
Task<bool> SharePictureAsync(std::string message, Bytes picture) {
  return TellFailureAsync(ShareBytesAsync(std::move(message), std::move(picture)));
}

}
