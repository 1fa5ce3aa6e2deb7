#pragma once
// Loaded things by key. While one is being loaded its key is marked, and whoever else wants it waits instead of loading it
// again. An entry may hold none: then it is known that there is no such thing.
#include <any>
#include <string>
#include <unordered_map>

class Cache {
public:
  void Set(const std::string& key, std::any value) { entries[key] = {std::move(value), false}; }
  bool HasKey(const std::string& key) const { return entries.contains(key); }
  void MarkWaiting(const std::string& key) { entries[key] = {{}, true}; }
  bool IsWaiting(const std::string& key) const {
    auto found = entries.find(key);
    return found != entries.end() && found->second.isWaiting;
  }
  void Remove(const std::string& key) { entries.erase(key); }
  void ClearCache() { entries.clear(); }        // whoever waits gets none

  // Throws std::bad_any_cast when the entry is something else.
  template<class T> T Get(const std::string& key) const {
    auto found = entries.find(key);
    return found == entries.end() || !found->second.value.has_value() ? T{} : std::any_cast<T>(found->second.value);
  }

private:
  struct Entry {
    std::any value;
    bool isWaiting = false;
  };
  std::unordered_map<std::string, Entry> entries;
};
