/*
 * Keeps the entries in a vector, which holds their order, and beside it a hash index from key to
 * position once there are more than 16 of them. Lookups go through Position, which returns the
 * number of entries for an unknown key, so that find gives end(). An empty index means searching
 * one by one; the index must therefore be either empty or complete.
 */
#pragma once
// A map that keeps its entries in the order in which they were added, as replies and layouts give them.
// Small ones are searched in order, larger ones through an index.
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Engine {

template<class Key, class Value> class OrderedMap {
public:
  using value_type = std::pair<Key, Value>;
  using iterator = typename std::vector<value_type>::iterator;
  using const_iterator = typename std::vector<value_type>::const_iterator;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> list) {
    // A repeated key keeps its first place but takes the last value.
    for (auto& item : list) (*this)[item.first] = item.second;
  }

  iterator begin() { return entries.begin(); }
  iterator end() { return entries.end(); }
  const_iterator begin() const { return entries.begin(); }
  const_iterator end() const { return entries.end(); }
  size_t size() const { return entries.size(); }
  bool empty() const { return entries.empty(); }
  void clear() {
    entries.clear();
    index.clear();
  }

  iterator find(const Key& key) { return entries.begin() + Position(key); }
  const_iterator find(const Key& key) const { return entries.begin() + Position(key); }
  bool contains(const Key& key) const { return Position(key) != entries.size(); }
  // Adds an empty value for an unknown key. The reference points into the vector, so adding or
  // erasing entries may invalidate it.
  Value& operator[](const Key& key) {
    auto position = Position(key);
    if (position == entries.size()) {
      entries.emplace_back(key, Value{});
      // The 17th entry builds the index; later ones are added to it singly.
      if (!index.empty()) index.emplace(key, position);
      else if (entries.size() > indexFrom) Reindex();
    }
    return entries[position].second;
  }
  const Value& at(const Key& key) const {
    auto found = find(key);
    if (found == end()) throw std::out_of_range("OrderedMap::at");
    return found->second;
  }
  size_t erase(const Key& key) {
    auto position = Position(key);
    if (position == entries.size()) return 0;
    entries.erase(entries.begin() + position);
    // Entries behind the erased one have moved forward, so their indexed positions no longer hold.
    index.clear();
    if (entries.size() > indexFrom) Reindex();
    return 1;
  }
  // Order counts: the same entries added in another order are not equal.
  friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.entries == b.entries; }

private:
  static constexpr size_t indexFrom = 16;
  size_t Position(const Key& key) const {
    if (!index.empty()) {
      auto found = index.find(key);
      return found == index.end() ? entries.size() : found->second;
    }
    size_t position = 0;
    while (position < entries.size() && !(entries[position].first == key)) ++position;
    return position;
  }
  // Needs an empty index, as emplace would leave old positions in place.
  void Reindex() {
    for (size_t i = 0; i < entries.size(); ++i) index.emplace(entries[i].first, i);
  }

  std::vector<value_type> entries;
  std::unordered_map<Key, size_t> index;
};

}
