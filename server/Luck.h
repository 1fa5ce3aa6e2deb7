#pragma once
// Chance where something is at stake: nobody can know the next draw.
#include "engine/core/Random.h"
#include "engine/crypt/Cipher.h"
#include <cstring>
#include <numeric>
#include <vector>

namespace Server {

inline Engine::Random& Luck() {
  static Engine::Random random([] {
    uint64_t seed;
    std::memcpy(&seed, Engine::RandomBytes(sizeof seed).data(), sizeof seed);
    return seed;
  }());
  return random;
}

// One of them; each as often as its `weight` says. Must not be empty.
template<class T, class Weight> const T& Draw(const std::vector<T>& list, Weight T::* weight) {
  int64_t all = 0;
  for (auto& one : list) all += one.*weight;
  auto at = Luck().Range(int64_t{0}, std::max<int64_t>(all, 1));
  for (auto& one : list)
    if ((at -= one.*weight) < 0) return one;
  return list.back();
}

}
