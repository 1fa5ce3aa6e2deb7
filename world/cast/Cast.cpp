#include "Cast.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

namespace World {

namespace {

[[noreturn]] void fail(const std::filesystem::path& file, int line, const std::string& what) {
  throw std::runtime_error(file.string() + ":" + std::to_string(line) + ": " + what);
}

template<class Row> void set(Row& row, const std::string& key, const std::string& value, const std::filesystem::path& file, int line) {
  auto* field = Engine::RecordOf<Row>().Find(key);
  if (!field) fail(file, line, "there is no field " + key);
  if (!Engine::ReadText(field->type(), field->In(&row), value)) fail(file, line, "cannot read " + value + " as " + key);
}

std::string trimmed(const std::string& text) {
  auto start = text.find_first_not_of(" \t\r"), end = text.find_last_not_of(" \t\r");
  return start == std::string::npos ? "" : text.substr(start, end - start + 1);
}

// Rows of cells between bars; the first row names the fields.
template<class Row> std::vector<Row> readGrid(const std::filesystem::path& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot open " + file.string());
  std::vector<Row> rows;
  std::vector<std::string> names;
  std::string line;
  for (int number = 1; std::getline(in, line); number++) {
    if (trimmed(line).empty() || line[0] == '#') continue;
    std::vector<std::string> cells;
    std::stringstream parts(line);
    for (std::string cell; std::getline(parts, cell, '|');) cells.push_back(trimmed(cell));
    if (names.empty()) {
      names = cells;
      continue;
    }
    if (cells.size() != names.size()) fail(file, number, "the row has another number of cells than the first");
    auto& row = rows.emplace_back();
    for (size_t i = 0; i < cells.size(); i++) set(row, names[i], cells[i], file, number);
  }
  return rows;
}

// Blocks of "key value" lines; a new block begins with its `id`. # begins a comment line.
template<class Row> std::vector<Row> readTable(const std::filesystem::path& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot open " + file.string());
  std::vector<Row> rows;
  std::string line;
  for (int number = 1; std::getline(in, line); number++) {
    auto start = line.find_first_not_of(" \t\r");
    if (start == std::string::npos || line[start] == '#') continue;
    auto gap = line.find(' ', start);
    if (gap == std::string::npos) fail(file, number, "a value is missing");
    auto key = line.substr(start, gap - start), value = line.substr(line.find_first_not_of(' ', gap));
    if (key == "id") rows.emplace_back();
    if (rows.empty()) fail(file, number, "a block begins with its id");
    set(rows.back(), key, value, file, number);
  }
  return rows;
}

}

const Idol& Cast::Get(int id) const {
  for (auto& idol : idols) if (idol.id == id) return idol;
  throw std::runtime_error("there is no idol " + std::to_string(id));
}

std::vector<const Idol*> Cast::Members(int group) const {
  std::vector<const Idol*> out;
  for (auto& idol : idols) if (idol.group == group) out.push_back(&idol);
  return out;
}

Cast LoadCast(const std::filesystem::path& folder) {
  Cast cast{readTable<Group>(folder / "groups.txt"), readTable<Idol>(folder / "idols.txt"), readGrid<Card>(folder / "cards.txt")};
  for (auto& idol : cast.idols) {
    bool known = false;
    for (auto& group : cast.groups) known |= group.id == idol.group;
    if (!known) throw std::runtime_error(idol.name + " belongs to no group");
    idol.cut = idol.group - 1;
  }
  for (auto& card : cast.cards) cast.Get(card.idol);
  return cast;
}

}
