/*
 * Small templates that search, pick from, filter, cut up, sort and join any range. Searches answer
 * with an index, -1 for no match, and Next builds on that through TakeByIndex. Except, ExceptNull
 * and Distinct are tests handed to Where, which copies what passes. OrderBy gives a list that
 * carries its own comparison, so ThenBy has to follow it and can refine the order. Pop and Dequeue
 * take elements out of the caller's vector, and the random helpers draw from the generator that
 * Engine::Random shares.
 */
#pragma once
// What screens do with sequences. Whatever gives a sequence gives a new list.
#include "engine/core/Random.h"
#include <algorithm>
#include <functional>
#include <optional>
#include <ranges>
#include <set>
#include <string>
#include <vector>

namespace SequenceExtension {

template<class Range> using Element = std::ranges::range_value_t<Range>;

template<class Range, class Action> void ForEach(Range&& range, Action action) {
  for (auto&& item : range) action(item);
}
template<class Range, class Action> void For(Range&& range, Action action) {
  int index = 0;
  for (auto&& item : range) action(item, index++);
}

// -1 when nothing fits.
template<class Range, class Test> int FirstIndexOf(const Range& range, Test test) {
  int index = 0;
  for (auto& item : range) {
    if (std::invoke(test, item)) return index;
    ++index;
  }
  return -1;
}
// Runs the test on every element, since the walk goes forward only and a later match may still
// replace the earlier one.
template<class Range, class Test> int LastIndexOf(const Range& range, Test test) {
  int index = 0, last = -1;
  for (auto& item : range) {
    if (std::invoke(test, item)) last = index;
    ++index;
  }
  return last;
}
// Of the greatest key, the first of equal ones.
template<class Range, class Key> int MaxIndex(const Range& range, Key key) {
  int index = 0, found = -1;
  std::optional<std::decay_t<std::invoke_result_t<Key&, const Element<Range>&>>> greatest;
  for (auto& item : range) {
    auto value = std::invoke(key, item);
    // Strictly less, so an equal key never takes the place of an earlier one: keys 3, 7, 7 give 1.
    // An empty range leaves -1.
    if (!greatest || *greatest < value) {
      greatest = std::move(value);
      found = index;
    }
    ++index;
  }
  return found;
}
// An index of 0 or less gives the first element, one past the end a default-made element. The
// element type therefore needs a default constructor.
template<class Range> Element<Range> TakeByIndex(const Range& range, int index) {
  for (auto& item : range)
    if (index-- <= 0) return item;
  return {};
}
// The one after the first `current`; the first when there is no such, an empty one behind the last.
template<class Range> Element<Range> Next(const Range& range, const Element<Range>& current) {
  int index = FirstIndexOf(range, [&](auto& item) { return item == current; });
  // In A, B, C the one after B is at 1 + 1 = 2, so C. An unknown value gives -1 + 1 = 0, so A, and
  // C itself gives 3, which is past the end.
  return TakeByIndex(range, index + 1);
}
template<class A, class B, class Action> void ZipExecute(A&& a, B&& b, Action action) {
  auto second = std::ranges::begin(b);
  for (auto&& first : a) {
    // Checked before the second range is read, so the shorter of the two ends the walk.
    if (second == std::ranges::end(b)) return;
    action(first, *second);
    ++second;
  }
}

// Pointers and the like: an empty one is given but stays in the list, and so does an empty list.
template<class T> T Take(std::vector<T>& list, bool last) {
  // Only types that compare with nullptr get this check. For them an empty list gives nullptr and
  // never reaches the throw below; other types throw.
  if constexpr (requires(T item) { item == nullptr; })
    if (list.empty() || (last ? list.back() : list.front()) == nullptr) return nullptr;
  if (list.empty()) throw std::out_of_range("nothing left to take");
  auto place = last ? list.end() - 1 : list.begin();
  T item = std::move(*place);
  // Taking from the front shifts all the remaining elements, so Dequeue costs more the longer the
  // list is.
  list.erase(place);
  return item;
}
template<class T> T Pop(std::vector<T>& list) { return Take(list, true); }
template<class T> T Dequeue(std::vector<T>& list) { return Take(list, false); }

template<class Range> Element<Range> RandomPickup(const Range& range, int seed = -1) {
  auto& chance = Engine::Random::Shared();
  // Reseeds the shared generator, not a private one, so whatever draws from it afterwards is
  // affected too. This happens even if the range then turns out to be empty.
  if (seed != -1) chance.Seed(static_cast<uint64_t>(seed));
  auto count = static_cast<int64_t>(std::ranges::distance(range));
  if (count == 0) throw std::out_of_range("nothing to pick from");
  return *std::ranges::next(std::ranges::begin(range), chance.Range(int64_t{0}, count));
}
template<class Range> std::vector<Element<Range>> Shuffle(const Range& range) {
  std::vector<Element<Range>> list(std::ranges::begin(range), std::ranges::end(range));
  Engine::Random::Shared().Shuffle(list);
  return list;
}

// Keeps the order of the range and tests each element once; Distinct relies on both. Through
// std::invoke the test may also be a pointer to a member.
template<class Range, class Test> std::vector<Element<Range>> Where(const Range& range, Test test) {
  std::vector<Element<Range>> list;
  for (auto& item : range)
    if (std::invoke(test, item)) list.push_back(item);
  return list;
}
template<class Range> auto Except(const Range& range, const Element<Range>& value) {
  return Where(range, [&](auto& item) { return !(item == value); });
}
template<class Range> auto ExceptNull(const Range& range) {
  return Where(range, [](auto& item) { return static_cast<bool>(item); });
}
template<class Range, class Key> auto Distinct(const Range& range, Key key) {
  std::set<std::decay_t<std::invoke_result_t<Key&, const Element<Range>&>>> seen;
  // insert reports true only for a key not met before, so the first element of each key stays:
  // keys 2, 5, 2 keep the first two.
  return Where(range, [&](auto& item) { return seen.insert(std::invoke(key, item)).second; });
}
// Pieces of so many elements; the last may be shorter.
template<class Range> std::vector<std::vector<Element<Range>>> Buffer(const Range& range, int size) {
  std::vector<std::vector<Element<Range>>> pieces;
  for (auto& item : range) {
    // Seven elements by 3 give pieces of 3, 3 and 1, an empty range gives no piece at all. With a
    // size of 0 or less each element gets a piece of its own.
    if (pieces.empty() || static_cast<int>(pieces.back().size()) >= size) pieces.emplace_back();
    pieces.back().push_back(item);
  }
  return pieces;
}

// Sorted by one key after the other, each in its own direction; equal ones keep their order.
template<class T> struct OrderedList : std::vector<T> {
  // Negative, 0 or positive, for a before, level with or after b. It stays with the list so that
  // ThenBy can ask it first.
  std::function<int(const T&, const T&)> compare;
};
template<class T, class Key> auto Compare(Key key, bool isAsc) {
  return [=](const T& a, const T& b) mutable {
    auto&& first = std::invoke(key, a);
    auto&& second = std::invoke(key, b);
    // Needs only < on the keys. Descending swaps the sign instead of turning the list round, so
    // equal keys still give 0.
    return first < second ? (isAsc ? -1 : 1) : second < first ? (isAsc ? 1 : -1) : 0;
  };
}
template<class T> void Sort(OrderedList<T>& list) {
  std::vector<size_t> order(list.size());
  for (size_t i = 0; i < order.size(); ++i) order[i] = i;
  std::ranges::sort(order, [&](size_t a, size_t b) {
    int way = list.compare(list[a], list[b]);
    // The sort itself doesn't keep equal elements in order, so their old index decides: keys 5, 3,
    // 5 give the order 1, 0, 2.
    return way ? way < 0 : a < b;
  });
  std::vector<T> sorted;
  sorted.reserve(list.size());
  for (size_t i : order) sorted.push_back(std::move(list[i]));
  // Assigns the vector part alone, which leaves compare in place for a later ThenBy.
  static_cast<std::vector<T>&>(list) = std::move(sorted);
}
template<class Range, class Key> OrderedList<Element<Range>> OrderBy(const Range& range, Key key, bool isAsc = true) {
  OrderedList<Element<Range>> list;
  list.assign(std::ranges::begin(range), std::ranges::end(range));
  list.compare = Compare<Element<Range>>(key, isAsc);
  Sort(list);
  return list;
}
template<class T, class Key> OrderedList<T> ThenBy(OrderedList<T> list, Key key, bool isAsc = true) {
  // Wraps the old comparison: the new key counts only where all the earlier ones give 0. Each
  // further ThenBy adds one more layer.
  list.compare = [before = std::move(list.compare), then = Compare<T>(key, isAsc)](const T& a, const T& b) mutable {
    int order = before(a, b);
    return order ? order : then(a, b);
  };
  Sort(list);
  return list;
}

template<class Range> std::string Join(const Range& texts, std::string_view separator) {
  std::string joined;
  bool first = true;
  for (auto& text : texts) {
    // A flag and not joined.empty(), because the first text may be empty: "", "b" with "," must
    // give ",b".
    if (!std::exchange(first, false)) joined += separator;
    joined += text;
  }
  return joined;
}

}
