/*
 * Checks the rows that Tables::Add hands over, runs the fillers, and gives an empty dump to each
 * declared table that none of them filled. The checks note what they find in `faults` instead of
 * throwing, so the build goes on. Add passes the whole table so far: a fault in earlier rows is
 * noted again when a second filler adds to it.
 */
#include "Tables.h"
#include "Episodes.h"
#include "storage/crypt/Manager.h"
#include <algorithm>
#include <fmt/format.h>
#include <fstream>
#include <regex>

namespace World {

using Orrery::Crypt::EncVersion;

std::string Tables::PlainName(const std::string& fileName) {
  return Orrery::Crypt::Manager::ConvertFileName(fileName, EncVersion::Ver2, EncVersion::NoEnc);
}

// `record` must describe the elements of the list behind `rows`, for the fields are read through
// untyped pointers. Rows count from 1.
void Tables::CheckTexts(const Engine::RecordInfo& record, const Engine::TypeInfo& listType, const void* rows) {
  static const std::regex unfinished("TODO|FIXME|XXX|ダミー|サンプル|テキスト|lorem|\\?\\?\\?", std::regex::icase);
  int number = 0;
  listType.Each(rows, [&](const void*, const void* row) {
    ++number;
    for (auto& field : record.fields) {
      if (field.type().kind != Engine::Kind::Text) continue;
      auto& text = *static_cast<const std::string*>(field.In(const_cast<void*>(row)));
      if (std::regex_search(text, unfinished))
        faults.push_back(fmt::format("{} row {}: {} is \"{}\"", record.name, number, field.name, text));
      if (text.empty() && (field.name.ends_with("Name") || field.name == "Message"))
        faults.push_back(fmt::format("{} row {}: no {}", record.name, number, field.name));
    }
  });
}

void Tables::CheckKeys(const Engine::RecordInfo& record, std::vector<int64_t> keys) {
  std::ranges::sort(keys);
  // Sorting has put equal keys side by side. A key that stands there three times is noted twice:
  // 5, 5, 5 gives two pairs.
  for (auto key = keys.begin(); (key = std::ranges::adjacent_find(key, keys.end())) != keys.end(); ++key)
    faults.push_back(fmt::format("{}: {} comes twice", record.name, *key));
}

void AddAll(Tables& tables) {
  AddIdols(tables);
  AddCards(tables);
  AddSongs(tables);
  AddPlayerTables(tables);
  AddEventTables(tables);
  AddShops(tables);
  AddLoginBonuses(tables);
  AddEpisodes(tables);
}

// Only declarations that begin at the left margin count. The set sorts the names, so the order in
// which folders are read doesn't alter the build's digest.
std::set<std::string> NamesOfTables(const std::filesystem::path& gameSources) {
  static const std::regex declaration("^struct (\\w+Master) : MasterBase<");
  std::set<std::string> names;
  for (auto& entry : std::filesystem::recursive_directory_iterator(gameSources)) {
    auto extension = entry.path().extension();
    if (extension != ".h" && extension != ".cpp") continue;
    std::ifstream in(entry.path());
    for (std::string line; std::getline(in, line);) {
      std::smatch found;
      if (line.starts_with("struct ") && std::regex_search(line, found, declaration)) names.insert(found.str(1));
    }
  }
  return names;
}

std::vector<std::string> Tables::AddEmptyOnes() {
  std::vector<std::string> added;
  for (auto& name : NamesOfTables("src")) {
    auto plain = PlainName(MasterFileName(name));
    // Leaves a dump that exists as it is, so this must come after all fillers.
    if (dumps.emplace(plain, "-- " + plain + "\n").second) added.push_back(name);
  }
  return added;
}

}
