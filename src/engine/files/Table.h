#pragma once
// Tables that people write: rows of cells between bars, or blocks of "key value" lines. # begins a comment line, and the name of a
// column of remarks. The other columns, and the keys, are the names of a record's fields; a mistake names its file and line.
// A list's values are separated by commas, a record's by spaces; \n in a cell is a line break.
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "../core/TypeInfo.h"

namespace Engine {

// Texts name enumerators in small letters.
std::string Capital(std::string word);

// `add` makes a new record and says where it is.
void ReadGrid(const std::filesystem::path& file, const RecordInfo& type, const std::function<void*()>& add);
void ReadBlocks(const std::filesystem::path& file, const RecordInfo& type, const std::function<void*()>& add);

// The first row names the fields.
template<class Row> std::vector<Row> ReadGrid(const std::filesystem::path& file) {
  std::vector<Row> rows;
  ReadGrid(file, RecordOf<Row>(), [&] { return &rows.emplace_back(); });
  return rows;
}

// A new block begins with its `id`.
template<class Row> std::vector<Row> ReadBlocks(const std::filesystem::path& file) {
  std::vector<Row> rows;
  ReadBlocks(file, RecordOf<Row>(), [&] { return &rows.emplace_back(); });
  return rows;
}

}
