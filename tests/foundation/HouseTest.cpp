// The map of the house tells the truth: a folder includes only what stands above it in src/README.md, or beside it.
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <regex>

namespace fs = std::filesystem;

TEST(HouseTest, NoFolderIncludesOneBelowItInTheMap) {
  std::map<std::string, int> rows;
  std::ifstream map("src/README.md");
  const std::regex place("`([^`]+)`"), include("#include \"([^\"]+)\".*");
  int row = 0;
  for (std::string line; std::getline(map, line); ++row) {
    if (!line.starts_with("| `")) continue;
    auto cell = line.substr(0, line.find('|', 1));
    for (std::sregex_iterator found(cell.begin(), cell.end(), place), end; found != end; ++found) {
      auto name = found->str(1);
      if (name.ends_with('/')) name.pop_back();
      rows[name] = row;
    }
  }
  ASSERT_GT(rows.size(), 20u);
  // The nearest folder, or file, that the map names; none for what stands beside the map.
  auto rowOf = [&](fs::path path) {
    for (; !path.empty(); path = path.parent_path())
      if (auto found = rows.find(path.generic_string()); found != rows.end()) return found->second;
    return -1;
  };
  for (auto& entry : fs::recursive_directory_iterator("src")) {
    if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
    auto path = entry.path().lexically_relative("src");
    if (!path.has_parent_path()) continue;
    int own = rowOf(path);
    EXPECT_GE(own, 0) << path << " stands in no folder of the map";
    std::ifstream file(entry.path());
    std::smatch found;
    for (std::string line; std::getline(file, line);) {
      if (!line.starts_with("#include \"") || !std::regex_match(line, found, include)) continue;
      auto beside = (path.parent_path() / found.str(1)).lexically_normal();
      EXPECT_LE(rowOf(fs::exists("src" / beside) ? beside : fs::path(found.str(1))), own) << path << " includes " << found.str(1);
    }
  }
}
