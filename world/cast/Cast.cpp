#include "Cast.h"

#include <fstream>
#include <stdexcept>

namespace World {

namespace {

// Blocks of "key value" lines; a new block begins with its `id`. # begins a comment line.
template<class Row> std::vector<Row> readTable(const std::filesystem::path& file) {
  std::ifstream in(file);
  if (!in) throw std::runtime_error("cannot open " + file.string());
  std::vector<Row> rows;
  auto& record = Engine::RecordOf<Row>();
  std::string line;
  for (int number = 1; std::getline(in, line); number++) {
    auto start = line.find_first_not_of(" \t\r");
    if (start == std::string::npos || line[start] == '#') continue;
    auto fail = [&](const std::string& what) { throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + what); };
    auto gap = line.find(' ', start);
    if (gap == std::string::npos) fail("a value is missing");
    auto key = line.substr(start, gap - start), value = line.substr(line.find_first_not_of(' ', gap));
    if (key == "id") rows.emplace_back();
    if (rows.empty()) fail("a block begins with its id");
    auto* field = record.Find(key);
    if (!field) fail("there is no field " + key);
    if (!Engine::ReadText(field->type(), field->In(&rows.back()), value)) fail("cannot read " + value + " as " + key);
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
  Cast cast{readTable<Group>(folder / "groups.txt"), readTable<Idol>(folder / "idols.txt")};
  for (auto& idol : cast.idols) {
    bool known = false;
    for (auto& group : cast.groups) known |= group.id == idol.group;
    if (!known) throw std::runtime_error(idol.name + " belongs to no group");
    idol.cut = idol.group - 1;
  }
  return cast;
}

}
