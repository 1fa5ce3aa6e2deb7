/*
 * Reads, maps, writes, moves, lists and deletes files through system calls and turns errno into a
 * FileError or into none. Descriptors inside functions belong to OpenFile, which closes them on
 * exceptions too. Files::Write replaces a whole file by way of a temporary one beside it, and Move
 * falls back on Map and Write between two disks. FileWriter instead writes straight to its path,
 * piece by piece, and removes the file unless it was closed.
 */
#include "Files.h"
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <climits>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fnmatch.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>
#include <utility>

namespace Engine {

namespace fs = std::filesystem;

// The base is built before the members, so path is still whole when the message uses it and is
// moved from only afterwards.
FileError::FileError(const std::string& what, std::string path, int code)
  : std::runtime_error(what + " " + path + ": " + std::system_category().message(code)), path(std::move(path)), code(code) {}
bool FileError::IsMissing() const { return code == ENOENT || code == ENOTDIR; }
// A used-up quota counts as a full disk.
bool FileError::IsFull() const { return code == ENOSPC || code == EDQUOT; }

namespace {
class OpenFile {
public:
  OpenFile(const std::string& path, int flags, mode_t mode = 0) : number(::open(path.c_str(), flags | O_CLOEXEC, mode)) {}
  ~OpenFile() {
    if (number >= 0) ::close(number);
  }
  OpenFile(const OpenFile&) = delete;
  const int number;
};

// The system may take fewer bytes than offered, so the rest is offered again: when 4 of 10 are
// taken, the next call starts at byte 4 with 6 left. A call broken off by a signal is repeated.
void WriteAll(int file, ByteView data, const std::string& path) {
  while (!data.empty()) {
    auto count = ::write(file, data.data(), data.size());
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) throw FileError("cannot write", path, errno);
    data = data.subspan(count);
  }
}

// Trailing slashes are passed over first: a/b/c and a/b/c/ both give a/b/. A bare name gives ./,
// while ./ and / give themselves, which is where the recursion in MakeDirectory ends.
std::string DirectoryOf(std::string_view path) {
  auto end = path.find_last_not_of('/');
  if (end == path.npos) return "/";
  auto slash = path.rfind('/', end);
  return slash == path.npos ? "./" : std::string(path.substr(0, slash + 1));
}

// Started once with sudo, the game leaves nothing behind that its player cannot read: what root makes belongs to whom the
// folder belongs to, where root may give things away.
void GiveToOwnerOfFolder(int file, std::string_view path) {
  struct stat folder;
  if (::geteuid() != 0 || ::stat(DirectoryOf(path).c_str(), &folder) != 0 || folder.st_uid == 0) return;
  // A refused change of owner does not make the write fail.
  [[maybe_unused]] int refused = ::fchown(file, folder.st_uid, folder.st_gid);
}

// None when there is no such file.
template<class Buffer> std::optional<Buffer> ReadInto(const std::string& path) {
  OpenFile file(path, O_RDONLY);
  struct stat info;
  if (file.number < 0 || ::fstat(file.number, &info) != 0) {
    FileError error("cannot read", path, errno);
    if (error.IsMissing()) return std::nullopt;
    throw error;
  }
  // A directory can be opened for reading, so its kind must be checked before its size is used.
  if (!S_ISREG(info.st_mode)) throw FileError("cannot read", path, EISDIR);
  Buffer data(static_cast<size_t>(info.st_size), typename Buffer::value_type{});
  size_t done = 0;
  // The size was measured once. A file that shrinks meanwhile ends the loop with a read of 0 and
  // the buffer is cut to what arrived; bytes added later are not read.
  while (done < data.size()) {
    auto count = ::read(file.number, data.data() + done, data.size() - done);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) throw FileError("cannot read", path, errno);
    if (count == 0) break;
    done += static_cast<size_t>(count);
  }
  data.resize(done);
  return data;
}

template<class Buffer> std::optional<Buffer> ReadIfPossible(const std::string& path) {
  try {
    return ReadInto<Buffer>(path);
  } catch (const FileError&) { return std::nullopt; }
}
}

// The old mapping goes to the other object, whose destructor releases it. The move constructor
// starts with an empty view, so there the other is left with nothing to unmap.
MappedFile& MappedFile::operator=(MappedFile&& other) noexcept {
  std::swap(view, other.view);
  return *this;
}

MappedFile::~MappedFile() {
  if (!view.empty()) ::munmap(const_cast<uint8_t*>(view.data()), view.size());
}

// The friend that may fill the private view of a MappedFile. The descriptor is closed on return,
// but a mapping outlives it.
struct FileAccess {
  static std::optional<MappedFile> Map(const std::string& path) {
    OpenFile file(path, O_RDONLY);
    struct stat info;
    if (file.number < 0 || ::fstat(file.number, &info) != 0 || !S_ISREG(info.st_mode)) return std::nullopt;
    MappedFile mapped;
    // mmap refuses a length of 0, so an empty file gives an empty view, which the destructor
    // leaves alone.
    if (info.st_size > 0) {
      auto* data = ::mmap(nullptr, info.st_size, PROT_READ, MAP_PRIVATE, file.number, 0);
      if (data == MAP_FAILED) return std::nullopt;
      mapped.view = {static_cast<uint8_t*>(data), static_cast<size_t>(info.st_size)};
    }
    return mapped;
  }
};

namespace Files {

bool Exists(const std::string& path) { return ::access(path.c_str(), F_OK) == 0; }

bool IsDirectory(const std::string& path) {
  struct stat info;
  return ::stat(path.c_str(), &info) == 0 && S_ISDIR(info.st_mode);
}

std::optional<uint64_t> Size(const std::string& path) {
  struct stat info;
  if (::stat(path.c_str(), &info) != 0 || !S_ISREG(info.st_mode)) return std::nullopt;
  return static_cast<uint64_t>(info.st_size);
}

std::optional<Bytes> Read(const std::string& path) { return ReadIfPossible<Bytes>(path); }
std::optional<std::string> ReadText(const std::string& path) { return ReadIfPossible<std::string>(path); }
std::optional<std::string> ReadTextIfExists(const std::string& path) { return ReadInto<std::string>(path); }
std::optional<MappedFile> Map(const std::string& path) { return FileAccess::Map(path); }

// The temporary file lies in the same directory because rename replaces a file in one step only
// within one file system. The process number keeps processes apart, the counter threads. Errors
// name the path that was asked for, not the temporary one.
void Write(const std::string& path, ByteView data, Access access) {
  static std::atomic<unsigned> counter;
  auto temporary = path + ".new" + std::to_string(::getpid()) + "-" + std::to_string(++counter);
  try {
    {
      OpenFile file(temporary, O_WRONLY | O_CREAT | O_EXCL, access == Access::Owner ? 0600 : 0666);
      if (file.number < 0) throw FileError("cannot write", path, errno);
      GiveToOwnerOfFolder(file.number, path);
      WriteAll(file.number, data, path);
      // The content must be on the disk before the rename; otherwise a power cut could leave the
      // new name with incomplete content and the old file gone.
      if (::fsync(file.number) != 0) throw FileError("cannot write", path, errno);
    }
    if (::rename(temporary.c_str(), path.c_str()) != 0) throw FileError("cannot replace", path, errno);
  } catch (...) {
    ::unlink(temporary.c_str());
    throw;
  }
  // The new name itself must reach the disk too.
  OpenFile directory(DirectoryOf(path), O_RDONLY | O_DIRECTORY);
  if (directory.number >= 0) ::fsync(directory.number);
}

// Finds the names that Write makes: for a/save these begin with save.new in a/. A directory that
// cannot be opened gives no entries, and a failed unlink is passed over. It must not run while
// another Write to the same path is under way, as it would take that one's file.
void DeleteLeftovers(const std::string& path) {
  auto directory = DirectoryOf(path);
  std::error_code unreadable;
  for (auto& entry : fs::directory_iterator(directory, unreadable))
    if (entry.path().filename().string().starts_with(std::string(FileName(path)) + ".new")) ::unlink(entry.path().c_str());
}

void MakeDirectory(const std::string& path) {
  if (IsDirectory(path)) return;
  // Folders above come first: for a/b/c/ the calls go up until one exists, then each is made on
  // the way back.
  if (auto above = DirectoryOf(path); above != path) MakeDirectory(above);
  int problem = ::mkdir(path.c_str(), 0777) == 0 ? 0 : errno;
  // Another thread or process may have made it between the check and mkdir; that counts as
  // success.
  if (problem && !IsDirectory(path)) throw FileError("cannot make", path, problem);
  if (OpenFile made(path, O_RDONLY | O_DIRECTORY); made.number >= 0) GiveToOwnerOfFolder(made.number, path);
}

void Move(const std::string& from, const std::string& to) {
  if (::rename(from.c_str(), to.c_str()) == 0) return;
  // EXDEV means that the two paths lie on different file systems, where the content has to be
  // copied. The source is deleted last, so a stop in between leaves two files rather than none.
  if (errno != EXDEV) throw FileError("cannot move", from, errno);
  auto content = Map(from);
  if (!content) throw FileError("cannot move", from, EIO);
  Write(to, content->View());
  Delete(from);
}

void Exchange(const std::string& a, const std::string& b) {
  if (::renameat2(AT_FDCWD, a.c_str(), AT_FDCWD, b.c_str(), RENAME_EXCHANGE) == 0) return;
  // These two codes say that the file system or the kernel does not know the exchange; others are
  // real failures.
  if (errno != EINVAL && errno != ENOSYS) throw FileError("cannot exchange", a, errno);
  // A disk that cannot do it at one moment.
  auto plain = a.substr(0, a.find_last_not_of('/') + 1), aside = plain + ".aside";
  // Three renames by way of a free name. Without its trailing slashes, a folder a/ is set aside as
  // a.aside and not as a name within itself.
  if (::rename(a.c_str(), aside.c_str()) != 0 || ::rename(b.c_str(), a.c_str()) != 0 || ::rename(aside.c_str(), b.c_str()) != 0)
    throw FileError("cannot exchange", a, errno);
}

// Reading rights are enough: fsync writes out the file's pending data, whichever descriptor it
// came through.
void Sync(const std::string& path) {
  OpenFile file(path, O_RDONLY);
  if (file.number < 0 || ::fsync(file.number) != 0) throw FileError("cannot write", path, errno);
}

void SyncAll(const std::string& directory) {
  OpenFile file(directory, O_RDONLY | O_DIRECTORY);
  if (file.number < 0 || ::syncfs(file.number) != 0) throw FileError("cannot write", directory, errno);
}

bool Delete(const std::string& path) {
  if (::unlink(path.c_str()) == 0) return true;
  if (errno == ENOENT || errno == ENOTDIR) return false;
  throw FileError("cannot delete", path, errno);
}

bool DeleteDirectory(const std::string& path) {
  std::error_code error;
  // The count includes the directory itself, so it is 0 only when there was nothing at this path.
  // Links within are removed, not followed.
  auto count = fs::remove_all(path, error);
  if (error) throw FileError("cannot delete", path, error.value());
  return count > 0;
}

// An entry whose kind cannot be found out, such as a link to nothing, is left out without an
// error. Directories are read in no fixed order, hence the sort.
template<class Accept> static std::vector<std::string> ListBy(const std::string& directory, Accept accept) {
  std::error_code error;
  fs::directory_iterator entries(directory, error);
  if (error) throw FileError("cannot list", directory, error.value());
  std::vector<std::string> names;
  for (; entries != fs::directory_iterator(); entries.increment(error)) {
    if (error) throw FileError("cannot list", directory, error.value());
    if (std::error_code ignored; accept(*entries, ignored)) names.push_back(entries->path().filename().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

std::vector<std::string> List(const std::string& directory, std::string_view pattern) {
  std::string wanted(pattern);
  return ListBy(directory, [&](const fs::directory_entry& entry, std::error_code& error) {
    // With no flags, a * also matches a leading dot, so hidden files are listed too.
    return entry.is_regular_file(error) && ::fnmatch(wanted.c_str(), entry.path().filename().c_str(), 0) == 0;
  });
}

std::vector<std::string> ListDirectories(const std::string& directory) {
  return ListBy(directory, [](const fs::directory_entry& entry, std::error_code& error) { return entry.is_directory(error); });
}

uint64_t FreeSpace(const std::string& path) {
  struct statvfs info;
  if (::statvfs(path.c_str(), &info) != 0) throw FileError("cannot measure", path, errno);
  // f_bavail leaves out the blocks reserved for root, and it counts in units of f_frsize. The cast
  // comes first so that the product is made in 64 bits.
  return static_cast<uint64_t>(info.f_bavail) * info.f_frsize;
}

// Without a slash rfind gives npos, and npos + 1 is 0, so the whole path is the name.
std::string_view FileName(std::string_view path) { return path.substr(path.rfind('/') + 1); }

// Looks only at the name, so a dot in a folder does not count. From a.b/save.tar.gz it takes .gz,
// and Stem keeps save.tar.
std::string_view Extension(std::string_view path) {
  auto name = FileName(path);
  auto dot = name.rfind('.');
  return dot == name.npos ? std::string_view{} : name.substr(dot);
}

std::string_view Stem(std::string_view path) {
  auto name = FileName(path);
  return name.substr(0, name.size() - Extension(name).size());
}

// Goes through the name part by part: a/../b fails at its second part, while a..b passes because
// only whole parts are compared. A zero byte is refused since system calls would end the path
// there.
bool IsInside(std::string_view name) {
  if (name.empty() || name.front() == '/' || name.find('\0') != name.npos || name.find('\\') != name.npos) return false;
  while (!name.empty()) {
    auto end = std::min(name.find('/'), name.size());
    auto part = name.substr(0, end);
    if (part == ".." || part == ".") return false;
    // Takes the slash along with the part; at the last part there is none, and the limit keeps the
    // step within the name.
    name.remove_prefix(std::min(end + 1, name.size()));
  }
  return true;
}

std::optional<std::string> Inside(const std::string& directory, std::string_view name) {
  if (!IsInside(name)) return std::nullopt;
  return directory + std::string(name);
}

}

FileWriter::FileWriter(std::string path) : path(std::move(path)) {
  // The parameter hides the member and has been moved from, so the member must be named by this.
  file = ::open(this->path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
  if (file < 0) throw FileError("cannot write", this->path, errno);
  GiveToOwnerOfFolder(file, this->path);
}

// Close sets file to -1, so only a writer that was given up, for instance by an exception, removes
// its file here.
FileWriter::~FileWriter() {
  if (file < 0) return;
  ::close(file);
  ::unlink(path.c_str());
}

void FileWriter::Write(ByteView data) {
  WriteAll(file, data, path);
  written += data.size();
}

void FileWriter::Close() {
  // The number is given up before closing, so neither a second Close nor the destructor can close
  // it again.
  if (int open = std::exchange(file, -1); open >= 0 && ::close(open) != 0) {
    // Kept at once, because unlink may change errno.
    int code = errno;
    ::unlink(path.c_str());
    throw FileError("cannot write", path, code);
  }
}

}
