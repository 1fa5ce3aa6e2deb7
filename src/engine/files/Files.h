#pragma once
// Files and directories. What may well be missing is asked for and answered with none; an operation that must
// succeed throws a FileError. Everything here may run on a worker thread.
#include "../core/Bytes.h"
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>

namespace Engine {

struct FileError : std::runtime_error {
  FileError(const std::string& what, std::string path, int code);
  std::string path;
  int code;                       // errno
  bool IsMissing() const;         // there is no such file or directory
  bool IsFull() const;            // no room left for it
};

// A file seen as memory, without a copy. It stays valid when the file is replaced or deleted meanwhile.
class MappedFile {
public:
  MappedFile() = default;
  MappedFile(MappedFile&& other) noexcept { *this = std::move(other); }
  MappedFile& operator=(MappedFile&& other) noexcept;
  ~MappedFile();
  ByteView View() const { return view; }

private:
  friend struct FileAccess;
  ByteView view;
};

namespace Files {

bool Exists(const std::string& path);
bool IsDirectory(const std::string& path);
std::optional<uint64_t> Size(const std::string& path);

std::optional<Bytes> Read(const std::string& path);           // none when it is missing or cannot be read
std::optional<std::string> ReadText(const std::string& path);
// For what must not be taken for missing: throws when there is a file that cannot be read.
std::optional<std::string> ReadTextIfExists(const std::string& path);
std::optional<MappedFile> Map(const std::string& path);

// The file holds the old or the new content, whenever the process or the machine stops.
enum class Access { Everybody, Owner };
void Write(const std::string& path, ByteView data, Access access = Access::Everybody);
inline void Write(const std::string& path, std::string_view text, Access access = Access::Everybody) { Write(path, AsBytes(text), access); }
void DeleteLeftovers(const std::string& path);                // of a Write to this path that was killed, as far as that is allowed

void MakeDirectory(const std::string& path);                  // with those above it; an existing one is fine
void Move(const std::string& from, const std::string& to);    // replaces a file that is there
void Exchange(const std::string& a, const std::string& b);    // two files or directories change places, at one moment
void Sync(const std::string& path);                           // what was written to the file reaches the disk before anything later
void SyncAll(const std::string& directory);                   // the same for everything on its disk
bool Delete(const std::string& path);                         // false when there was none
bool DeleteDirectory(const std::string& path);                // with all that is in it

// Names of the files directly in a directory, in order; `pattern` may hold * and ?.
std::vector<std::string> List(const std::string& directory, std::string_view pattern = "*");
std::vector<std::string> ListDirectories(const std::string& directory);

uint64_t FreeSpace(const std::string& path);                  // bytes that this user may still write there

std::string_view FileName(std::string_view path);             // behind the last slash
std::string_view Extension(std::string_view path);            // with its dot; empty when there is none
std::string_view Stem(std::string_view path);                 // name without directory and extension

// A name from outside, appended to a directory that ends in "/": none when the result would not lie in it.
// Folders below the directory are allowed, links are the caller's own.
bool IsInside(std::string_view name);
std::optional<std::string> Inside(const std::string& directory, std::string_view name);

// Unpacks a zip archive into a directory that exists. Names that would leave it, links and damaged entries end
// it with an error. Returns the number of files.
int Unzip(const std::string& archive, const std::string& directory, const std::function<bool()>& goOn = {});
// Writes an archive, the same bytes for the same files. They are packed only when that is worth while.
struct ZipEntry {
  std::string name;
  ByteView content;
};
void Zip(const std::string& archive, const std::vector<ZipEntry>& entries, bool pack = false);

}

// Writes a file piece by piece under the path given; removed again unless Close was called.
class FileWriter {
public:
  explicit FileWriter(std::string path);
  ~FileWriter();
  FileWriter(const FileWriter&) = delete;
  void Write(ByteView data);
  void Close();
  uint64_t Written() const { return written; }

private:
  std::string path;
  int file = -1;
  uint64_t written = 0;
};

}
