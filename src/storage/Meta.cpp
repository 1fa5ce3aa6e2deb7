/*
 * Finds the records of resource files by binary search in sorted text files, reading small pieces
 * with pread. The first hexadecimal digit of a name's MD5 picks the index file, both when
 * WriteMetaFiles writes and when MetaFinder searches. MetaFile sorts the wanted names and then
 * narrows the byte range from minPos to maxPos for one after the other. Both sides must sort by
 * plain std::string order, since FindOne compares names that way.
 */
#include "Meta.h"
#include "LocalPath.h"
#include "crypt/Manager.h"
#include "foundation/text/StringExtension.h"
#include <algorithm>
#include <cstring>
#include <fcntl.h>
#include <unistd.h>

namespace OvoSystem::Resource {

Meta Meta::Read(std::string_view record) {
  auto fields = StringExtension::Split(record, ",");
  auto size = fields.size() < 4 ? std::nullopt : StringExtension::ToLong(fields[3]);
  // The size must fit the 32-bit field: 4294967295 is accepted, 4294967296 throws.
  if (!size || *size < 0 || *size > UINT32_MAX) throw std::runtime_error("damaged index record: " + std::string(record));
  return {fields[0], fields[1], fields[2], static_cast<uint32_t>(*size)};
}

MetaFile::MetaFile(const std::string& metaFileName, std::vector<std::string> names) : targetFileNames(std::move(names)) {
  auto path = LocalPath::Instance().GetResourceMetaFilePath(metaFileName);
  file = path.empty() ? -1 : ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (file < 0) throw MetaFileNotFoundException(metaFileName);
  size = ::lseek(file, 0, SEEK_END);
  std::ranges::sort(targetFileNames);
}

void MetaFile::Dispose() {
  if (file >= 0) ::close(file);
  file = -1;
}

// First byte of the line that holds the position, not before minPos.
int64_t MetaFile::LineStart(int64_t position) {
  char piece[128];
  // Goes backwards in pieces of up to 128 bytes. For position 300 and minPos 0 the first piece
  // covers bytes 173 to 300; a line break at 200 is piece[27], and the result is 173 + 27 + 1 =
  // 201. A break at the position itself counts too and gives the byte after it.
  for (int64_t end = position + 1; end > minPos;) {
    auto start = std::max(end - static_cast<int64_t>(sizeof piece), minPos);
    auto count = ::pread(file, piece, end - start, start);
    if (count <= 0) break;
    for (auto i = count - 1; i >= 0; --i)
      if (piece[i] == '\n') return start + i + 1;
    end = start;
  }
  return minPos;
}

std::string MetaFile::ReadLine(int64_t start, int64_t& next) {
  std::string line;
  char piece[192];
  for (int64_t at = start;;) {
    auto count = ::pread(file, piece, sizeof piece, at);
    if (count <= 0) {
      // A last line without a line break is still returned whole, and next is then the end of the
      // file.
      next = at;
      return line;
    }
    if (auto* end = static_cast<char*>(std::memchr(piece, '\n', count))) {
      line.append(piece, end);
      next = at + (end - piece) + 1;
      return line;
    }
    line.append(piece, count);
    at += count;
  }
}

std::optional<Meta> MetaFile::FindOne(const std::string& name) {
  while (minPos < maxPos) {
    auto start = LineStart((minPos + maxPos) / 2);
    int64_t next = 0;
    auto line = ReadLine(start, next);
    auto order = name.compare(line.substr(0, line.find(',')));
    if (order < 0) {
      // The range now ends at the line break before this line, which keeps the line out of the
      // following steps. For the first line this is -1 and ends the search.
      maxPos = start - 1;
      continue;
    }
    minPos = next;
    if (order > 0) continue;

    return Meta::Read(line);
  }
  return std::nullopt;
}

MetaMap MetaFile::Find() {
  MetaMap found;
  minPos = 0;
  for (auto& name : targetFileNames) {
    maxPos = size;
    // After a hit the next search begins behind the found line; after a miss it begins where this
    // one did. A name that was asked for twice is already in the map when its second search
    // misses.
    auto kept = minPos;
    if (auto meta = FindOne(name)) found.emplace(name, std::move(*meta));   // the next name can only follow it
    else minPos = kept;
  }
  return found;
}

std::string MetaFinder::MetaFileName(std::string_view fileName) {
  using namespace Cryptography;
  return "resource_meta_" + MD5::ToString(MD5::CalcMD5FromString(fileName)).substr(0, 1);
}

std::optional<Meta> MetaFinder::Find(const std::string& fileName) {
  auto found = MetaFile(MetaFileName(fileName), {fileName}).Find();
  return found.empty() ? std::nullopt : std::optional(std::move(found.begin()->second));
}

MetaMap MetaFinder::BulkFind(const std::vector<std::string>& fileNames) {
  std::unordered_map<std::string, std::vector<std::string>> groups;
  for (auto& name : fileNames) groups[MetaFileName(name)].push_back(name);
  MetaMap all;
  for (auto& [metaFileName, names] : groups) {
    // Names whose index file is absent are simply missing from the result, while Find throws for
    // them. A damaged record throws here as well.
    if (LocalPath::Instance().GetResourceMetaFilePath(metaFileName).empty()) continue;
    all.merge(MetaFile(metaFileName, std::move(names)).Find());
  }
  return all;
}

std::unordered_map<std::string, std::string> WriteMetaFiles(std::vector<Meta> records) {
  std::ranges::sort(records, {}, &Meta::FileName);
  std::unordered_map<std::string, std::string> files;
  // All sixteen entries are made beforehand, so a digit without records still gets an empty text
  // instead of no file.
  for (char digit : std::string_view("0123456789abcdef")) files["resource_meta_" + std::string(1, digit)];
  for (auto& record : records)
    files[MetaFinder::MetaFileName(record.FileName)] +=
      record.FileName + "," + record.DirPath + "," + record.MD5Hash + "," + std::to_string(record.FileSize) + "\n";
  return files;
}

}
