#pragma once
// A small store of texts by key that outlives the process. Changes stay in memory until Save, which replaces the
// file as a whole: after a kill it holds the old or the new state. Only the user may read it. Without a path it
// lives in memory only.
#include <map>
#include <string>
#include <string_view>

namespace Engine {

class Preferences {
public:
  // Reads the file if there is one. A damaged file is kept aside under its name + ".damaged" and reads as empty.
  explicit Preferences(std::string path);

  bool Has(std::string_view key) const { return values.contains(key); }
  std::string Get(std::string_view key, std::string_view otherwise = {}) const;
  void Set(std::string_view key, std::string_view value);
  void Delete(std::string_view key);
  void DeleteAll();
  void Save();                    // writes when something changed; throws a FileError
  const auto& All() const { return values; }

private:
  std::string path;
  std::map<std::string, std::string, std::less<>> values;
  bool changed = false;
};

}
