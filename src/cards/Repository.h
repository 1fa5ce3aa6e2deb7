#pragma once
// The base of the stores of what the player owns: records by key, in the order in which they came.
//
// Readers get a record itself, never a copy: what is changed in place is seen by all who hold it. One that was replaced
// or removed stays as it was for those who still hold it.
#include "engine/core/OrderedMap.h"
#include <memory>
#include <unordered_set>

template<class Key, class Value> class Repository {
public:
  using View = std::shared_ptr<const Value>;
  virtual ~Repository() = default;

  virtual View Get(const Key& key) const {
    auto found = dictionary.find(key);
    return found == dictionary.end() ? nullptr : found->second;
  }
  std::vector<View> GetAll() const {
    std::vector<View> all;
    all.reserve(dictionary.size());
    for (auto& [key, value] : dictionary) all.push_back(value);
    return all;
  }
  size_t Count() const { return dictionary.size(); }
  bool HasKey(const Key& key) const { return dictionary.contains(key); }
  // A record that takes another's place keeps its position.
  void Add(const Key& key, std::shared_ptr<Value> value) { dictionary[key] = std::move(value); }
  void Remove(const Key& key) { dictionary.erase(key); }
  void Remove(const std::vector<Key>& keys) {
    std::unordered_set<Key> gone(keys.begin(), keys.end());
    Engine::OrderedMap<Key, std::shared_ptr<Value>> kept;
    for (auto& [key, value] : dictionary)
      if (!gone.contains(key)) kept[key] = std::move(value);
    dictionary = std::move(kept);
  }
  virtual void Clear() { dictionary.clear(); }

protected:
  Engine::OrderedMap<Key, std::shared_ptr<Value>> dictionary;
};
