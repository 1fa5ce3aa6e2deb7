// Two sources that define a type of the same name have one type to the linker, which takes the functions of either for both:
// the other one's objects are then built and freed as something they are not, and the game crashes without a word.
#include "engine/files/Files.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <map>
#include <regex>

namespace {

namespace fs = std::filesystem;

// Without comments, texts and preprocessor lines: what is left has a brace for each block.
std::string BareOf(const std::string& source) {
  std::string bare;
  for (size_t at = 0; at < source.size();) {
    auto skipPast = [&](std::string_view end) { at = std::min(source.find(end, at), source.size() - end.size()) + end.size(); };
    std::string_view rest(source.data() + at, source.size() - at);
    char before = at ? source[at - 1] : '\n';
    bool separatesDigits = rest[0] == '\'' && std::isxdigit(static_cast<unsigned char>(before));
    if (rest.starts_with("//")) skipPast("\n");
    else if (rest.starts_with("R\"")) skipPast(")" + std::string(rest.substr(2, rest.find('(') - 2)) + "\"");
    else if (rest[0] == '#' && before == '\n') {
      do skipPast("\n");
      while (source[at - 2] == '\\');
    } else if (rest[0] == '"' || (rest[0] == '\'' && !separatesDigits)) {
      size_t end = 1;
      while (end < rest.size() && rest[end] != rest[0]) end += rest[end] == '\\' ? 2 : 1;
      at += end + 1;
    } else bare += source[at++];
  }
  return bare;
}

// The types that a source defines outside of others, with their namespaces; what is in an unnamed one belongs to it alone.
std::vector<std::string> TypesOf(const std::string& source) {
  static const std::regex opened("\\s*(?:inline )?namespace ?([\\w:]*)\\s*"),
    type("\\b(?:struct|class|enum|union)\\s+(?:\\[\\[\\w+\\]\\] )?([\\w:]+)(?: final)?\\s*(?::[^:][^]*)?$");
  std::vector<std::string> types, namespaces;
  size_t depth = 0;
  auto bare = BareOf(source);
  for (size_t start = 0, end; (end = bare.find_first_of("{};", start)) != bare.npos; start = end + 1) {
    if (bare[end] == '}' && --depth < namespaces.size()) namespaces.pop_back();
    if (bare[end] != '{' || depth++ > namespaces.size()) continue;
    auto head = bare.substr(start, end - start);
    if (head.contains('(')) continue;                      // a function
    std::smatch found;
    if (std::regex_match(head, found, opened)) namespaces.push_back(found.str(1) + "::");
    else if (std::regex_search(head, found, type) && std::ranges::find(namespaces, "::") == namespaces.end()) {
      types.emplace_back();
      for (auto& name : namespaces) types.back() += name;
      types.back() += found.str(1);
    }
  }
  return types;
}

// Which program a source is part of; none for what all of them share.
std::string ProgramOf(const fs::path& file) {
  auto folder = file.parent_path();
  if (folder == "bench" || folder == "tests/fuzz") return file;
  return file.string().starts_with("tests/") && folder != "tests/support" ? *std::next(file.begin()) : fs::path();
}

}

TEST(NamesTest, FindsTypesWhereverTheyStand) {
  EXPECT_THAT(TypesOf(R"code(
#define OPEN(a) namespace a { \
  struct InMacro {
namespace Gifts::Detail {
struct Forward;
// struct Comment {
template<class T> struct List : Base<T, 2> { struct Inner {}; };
enum class Kind : int { A, B };
void Call(struct Forward& gift) { struct Local { char brace = '{'; int many = 1'000'000; } local; }
const char* text = "struct Text {";
namespace { class Hidden {}; }
}
class Last final {};
)code"),
    testing::ElementsAre("Gifts::Detail::List", "Gifts::Detail::Kind", "Last"));
}

TEST(NamesTest, NoTwoSourcesDefineTheSameType) {
  struct Place {
    fs::path file;
    std::string program;
  };
  std::map<std::string, std::vector<Place>> places;
  for (auto folder : {"src", "server", "world", "tests", "bench"})
    for (auto& entry : fs::recursive_directory_iterator(folder)) {
      if (entry.path().extension() != ".h" && entry.path().extension() != ".cpp") continue;
      Place here{entry.path(), ProgramOf(entry.path())};
      for (auto& name : TypesOf(Engine::Files::ReadText(here.file).value())) {
        for (auto& other : places[name])
          if (other.program == here.program || other.program.empty() || here.program.empty())
            ADD_FAILURE() << name << " is defined in " << other.file << " and in " << here.file
                          << ", and the linker takes them for one. Put what belongs to a screen into a namespace of the screen's name.";
        places[name].push_back(here);
      }
    }
  EXPECT_GT(places.size(), 1000u);
}
