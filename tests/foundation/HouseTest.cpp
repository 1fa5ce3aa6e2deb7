// The map of the house tells the truth: a folder includes only what stands above it in src/README.md, or beside it.
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <regex>

namespace fs = std::filesystem;

// Reads the table in src/README.md into row numbers, finds the row for each source file and for
// each file it includes, and wants the included one to stand no lower. Equal rows are allowed.
TEST(HouseTest, NoFolderIncludesOneBelowItInTheMap) {
  std::map<std::string, int> rows;
  std::ifstream map("src/README.md");
  const std::regex place("`([^`]+)`"), include("#include \"([^\"]+)\".*");
  int row = 0;
  // Every line is counted, also those outside the table, as only the order of the numbers matters.
  for (std::string line; std::getline(map, line); ++row) {
    if (!line.starts_with("| `")) continue;
    // Only the first cell names places. Code words in the cells behind it must not become rows.
    auto cell = line.substr(0, line.find('|', 1));
    for (std::sregex_iterator found(cell.begin(), cell.end(), place), end; found != end; ++found) {
      auto name = found->str(1);
      // A path compared later has no slash at its end, so "cards/" is kept as "cards".
      if (name.ends_with('/')) name.pop_back();
      rows[name] = row;
    }
  }
  ASSERT_GT(rows.size(), 20u);
  auto named = [&](const fs::path& path) {
    auto found = rows.find(path.generic_string());
    return found == rows.end() ? -1 : found->second;
  };
  // The nearest folder, or file, that the map names, or "all folders in" one; -1 for what stands beside the map.
  auto folderRow = [&](const fs::path& file) {
    for (auto path = file; !path.empty(); path = path.parent_path()) {
      if (int row = named(path); row >= 0) return row;
      if (int row = named(path.parent_path() / "*"); row >= 0 && path != file) return row;
    }
    return -1;
  };
  auto rowOf = [&](const fs::path& file) {
    static const std::regex table("Masters?$");
    int row = folderRow(file);
    // Files whose names end in Master or Masters may be included from higher up than their folder.
    // They take the smaller number, that of their folder or that of the tables' row.
    return std::regex_search(file.stem().string(), table) ? std::min(row, named("…Master")) : row;
  };
  for (auto& entry : fs::recursive_directory_iterator("src")) {
    if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
    auto path = entry.path().lexically_relative("src");
    // Files directly in src stand in no folder and may include what they like.
    if (!path.has_parent_path()) continue;
    int own = rowOf(path);
    EXPECT_GE(own, 0) << path << " stands in no folder of the map: give it a row in src/README.md, among the screens if it is one";
    std::ifstream file(entry.path());
    std::smatch found;
    for (std::string line; std::getline(file, line);) {
      if (!line.starts_with("#include \"") || !std::regex_match(line, found, include)) continue;
      // An include may be written from the file's own folder or from src. The folder is tried
      // first, with any ".." resolved, and src is taken when no such file exists.
      auto beside = (path.parent_path() / found.str(1)).lexically_normal();
      // What the map does not name has row -1 and so passes here. Missing rows are found by the
      // check above, when the file itself is visited.
      EXPECT_LE(rowOf(fs::exists("src" / beside) ? beside : fs::path(found.str(1))), own)
        << path << " includes " << found.str(1) << ", which stands below it in src/README.md. If " << path.filename()
        << " belongs to a screen, put it into a folder of the screens' row; else ask through a hook, or move what both need up.";
    }
  }
}
