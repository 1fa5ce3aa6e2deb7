#pragma once
// A small store of texts by key that outlives the process. Changes stay in memory until Save, which replaces the
// file as a whole: after a kill it holds the old or the new state. Only the user may read it. Without a path it
// lives in memory only.
//
// A copy lies beside it, under its name + ".copy": where the file is damaged, gone or cannot be read, that one holds. What
// could not be read is never written over, but kept aside under its name + ".unread" and a number.
#include "../core/Task.h"
#include "Files.h"
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace Engine {

class Preferences {
public:
  explicit Preferences(std::string path);

  // There is something, but neither file nor copy can be read. Then all reads as absent, and Save writes nothing until
  // somebody has decided to start anew.
  const std::optional<FileError>& Problem() const { return problem; }
  void StartAnew();

  bool Has(std::string_view key) const { return values.contains(key); }
  std::string Get(std::string_view key, std::string_view otherwise = {}) const;
  void Set(std::string_view key, std::string_view value);
  void Delete(std::string_view key);
  void DeleteAll();
  void Save();                    // writes when something changed; throws a FileError, and may be tried again
  Task<> SaveAsync();             // the same while the game goes on; a Save after it holds, whichever comes first
  const auto& All() const { return values; }

private:
  using Values = std::map<std::string, std::string, std::less<>>;
  struct Place;
  struct Disk;
  static std::optional<Values> Parse(std::string_view text);
  std::string Text() const;
  std::shared_ptr<Disk> disk;
  int64_t saves = 0;
  std::optional<FileError> problem;
  Values values;
};

}
