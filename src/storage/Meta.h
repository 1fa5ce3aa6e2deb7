#pragma once
// The index of all resource files: sixteen sorted text files, searched on the disk and never held in memory.
#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

namespace OvoSystem::Resource {

struct Meta {
  std::string FileName;
  std::string DirPath;                          // on the content server
  std::string MD5Hash;                          // 32 small hexadecimal digits
  uint32_t FileSize = 0;
  bool UseDefaultResourceDir = true;            // false for the pieces of a movie
  static Meta Read(std::string_view record);    // "name,directory,MD5,size"; throws a std::runtime_error when it is damaged
  bool IsSame(std::string_view md5, uint32_t size) const { return MD5Hash == md5 && FileSize == size; }
};

struct MetaFileNotFoundException : std::runtime_error {
  explicit MetaFileNotFoundException(const std::string& name) : std::runtime_error("no index file " + name) {}
};

using MetaMap = std::unordered_map<std::string, Meta>;

// One open index file, for one search.
class MetaFile {
public:
  MetaFile(const std::string& metaFileName, std::vector<std::string> targetFileNames);
  ~MetaFile() { Dispose(); }
  MetaFile(const MetaFile&) = delete;
  MetaMap Find();                               // throws a std::runtime_error when a record is damaged
  void Dispose();

private:
  std::optional<Meta> FindOne(const std::string& name);
  std::string ReadLine(int64_t start, int64_t& next);
  int64_t LineStart(int64_t position);

  int file = -1;
  int64_t size = 0, minPos = 0, maxPos = 0;
  std::vector<std::string> targetFileNames;
};

namespace MetaFinder {
std::string MetaFileName(std::string_view fileName);
std::optional<Meta> Find(const std::string& fileName);                 // throws when the index file is missing
MetaMap BulkFind(const std::vector<std::string>& fileNames);           // those that were found
}

// The sixteen texts of an index, by file name: what the world builder writes.
std::unordered_map<std::string, std::string> WriteMetaFiles(std::vector<Meta> records);

}
