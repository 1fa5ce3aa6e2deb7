/*
 * Reads tables written by hand into records whose fields are found by name at run time. EachLine
 * feeds trimmed lines to ReadGrid or ReadBlocks and counts them in Place, and SetField turns each
 * text into its field's type. Any mistake ends the reading with an exception.
 */
#include "Table.h"
#include "../text/Utf8.h"
#include <cctype>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace Engine {

namespace {

struct Place {
  const std::filesystem::path& file;
  int line = 0;
  [[noreturn]] void Fail(const std::string& what) const {
    throw std::runtime_error(file.string() + ":" + std::to_string(line) + ": " + what);
  }
};

void SetField(const RecordInfo& type, void* row, const std::string& key, const std::string& value, const Place& place) {
  auto* field = type.Find(key);
  if (!field) place.Fail("there is no field " + key);
  if (!ReadText(field->type(), field->In(row), value)) place.Fail("cannot read " + value + " as " + key);
}

// Calls `take` for every line that is neither empty nor a comment.
void EachLine(Place& place, const std::function<void(const std::string&)>& take) {
  std::ifstream in(place.file);
  if (!in) throw std::runtime_error("cannot open " + place.file.string());
  for (std::string line; std::getline(in, line);) {
    // Empty lines and comments count too, so the number agrees with an editor's.
    place.line++;
    line = Trim(line);
    if (!line.empty() && line[0] != '#') take(line);
  }
}

}

std::string Capital(std::string word) {
  // toupper is undefined for negative values, which a plain char may have.
  if (!word.empty()) word[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(word[0])));
  return word;
}

void ReadGrid(const std::filesystem::path& file, const RecordInfo& type, const std::function<void*()>& add) {
  Place place{file};
  std::vector<std::string> names;
  EachLine(place, [&](const std::string& line) {
    std::vector<std::string> cells;
    // The added bar keeps an empty last cell: getline would read a| as one cell, but reads a|| as
    // two.
    std::stringstream parts(line + "|");
    for (std::string cell; std::getline(parts, cell, '|');) {
      for (size_t at; (at = cell.find("\\n")) != cell.npos;) cell.replace(at, 2, "\n");
      cells.emplace_back(Trim(cell));
    }
    if (names.empty()) {
      names = cells;
      return;
    }
    if (cells.size() != names.size()) place.Fail("the row has another number of cells than the first");
    // The record is made only once the number of cells is right.
    void* row = add();
    for (size_t i = 0; i < cells.size(); i++)
      if (!names[i].starts_with('#')) SetField(type, row, names[i], cells[i], place);
  });
}

void ReadBlocks(const std::filesystem::path& file, const RecordInfo& type, const std::function<void*()>& add) {
  Place place{file};
  // Valid until the next call of add, which may move earlier records but also replaces this
  // pointer.
  void* row = nullptr;
  EachLine(place, [&](const std::string& line) {
    // Only the first space divides: name Big Cat gives the key name and the value Big Cat.
    auto gap = line.find(' ');
    if (gap == std::string::npos) place.Fail("a value is missing");
    auto key = line.substr(0, gap);
    if (key == "id") row = add();
    if (!row) place.Fail("a block begins with its id");
    SetField(type, row, key, std::string(Trim(line.substr(gap))), place);
  });
}

}
