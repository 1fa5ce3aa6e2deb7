/*
 * Finds the files that code depends on and boils a list of files down to one MD5 digest, which
 * changes when they do. Both functions spread folders out into their files in the same way, and
 * the list from the first can be given to the second. Includes are looked for below "src" and in
 * the working directory, so the program has to be started where these are found.
 */
#include "Sources.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include <fmt/format.h>
#include <set>

namespace World {

using namespace Engine;
namespace fs = std::filesystem;

static bool isCode(const fs::path& file) { return file.extension() == ".h" || file.extension() == ".cpp"; }

// The set sorts the files and drops doubles, so the digest does not hang on the order in which
// they are given or the disk lists them.
static std::set<fs::path> filesOf(const Sources& sources) {
  std::set<fs::path> files;
  for (auto& source : sources)
    if (!fs::is_directory(source)) files.insert(source);
    else
      for (auto& entry : fs::recursive_directory_iterator(source))
        if (entry.is_regular_file()) files.insert(entry.path());
  return files;
}

Sources IncludedBy(const fs::path& folder) {
  static constexpr std::string_view include = "\n#include \"";
  std::set<fs::path> found;
  Sources open;
  for (auto& file : filesOf({folder}))
    if (isCode(file)) open.push_back(file);
  while (!open.empty()) {
    auto file = std::move(open.back());
    open.pop_back();
    // The added line break lets an include on the very first line match too.
    auto text = "\n" + Files::ReadText(file.string()).value_or("");
    for (auto at = text.find(include); at != text.npos; at = text.find(include, at)) {
      at += include.size();
      auto name = text.substr(at, text.find('"', at) - at);
      for (auto& from : {file.parent_path(), fs::path("src"), fs::path()}) {
        auto header = (from / name).lexically_normal();
        if (!fs::exists(header)) continue;
        // Only new headers are queued, so headers that include each other do not go round for
        // ever.
        if (found.insert(header).second) open.push_back(header);
        break;
      }
    }
  }
  Sources all(found.begin(), found.end());
  // The header is a copy, since replace_extension changes it.
  for (auto header : found)
    if (fs::exists(header.replace_extension(".cpp"))) all.push_back(header);
  return all;
}

std::string DigestOf(const Sources& sources) {
  constexpr size_t longText = 1 << 20;
  static const auto built = fs::last_write_time("/proc/self/exe");
  Digest digest(DigestKind::Md5);
  for (auto& file : filesOf(sources)) {
    auto content = Files::Map(file.string());
    if (!content) throw std::runtime_error("cannot read " + file.string());
    auto view = content->View();
    auto changed = fs::last_write_time(file);
    digest.Add(file.string());
    // Nobody waits until all films are read.
    if (view.size() > longText) digest.Add(fmt::format("{} {}", view.size(), changed.time_since_epoch().count()));
    else digest.Add(view);
    // This program does not know it yet: the next one makes everything again.
    if (isCode(file) && changed > built) digest.Add("not compiled");
  }
  return ToHex(digest.Finish());
}

}
