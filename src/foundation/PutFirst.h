#pragma once
#include <algorithm>
#include <functional>
#include <vector>

// Those that pass come first; both parts keep their order. (The library's stable_partition warns of its own buffer.)
template<class T, class Test> void PutFirst(std::vector<T>& list, Test passes) {
  std::vector<T> others;
  auto next = list.begin();
  for (auto& item : list)
    if (std::invoke(passes, item)) *next++ = std::move(item);
    else others.push_back(std::move(item));
  std::ranges::move(others, next);
}
