#pragma once
// One seedable source of chance for the whole game, and separate ones for whoever needs a sequence of its own.
#include <cstdint>
#include <utility>

namespace Engine {

class Random {
public:
  explicit Random(uint64_t seed) { Seed(seed); }
  void Seed(uint64_t seed) {
    state = seed * 0x9e3779b97f4a7c15 + 0x1234567;
    Next();
  }
  uint32_t Next() {
    state = state * 6364136223846793005 + 1442695040888963407;
    uint32_t mixed = static_cast<uint32_t>(((state >> 18) ^ state) >> 27);
    uint32_t turn = state >> 59;
    return mixed >> turn | mixed << (-turn & 31);
  }
  // Below `end`, which must be above `start`.
  int64_t Range(int64_t start, int64_t end) {
    uint64_t wide = static_cast<uint64_t>(Next()) << 32 | Next();
    return start + static_cast<int64_t>(wide % static_cast<uint64_t>(end - start));
  }
  float Value() { return (Next() >> 8) * (1.f / 16777215); }        // 0 to 1, both included
  float Range(float start, float end) { return start + (end - start) * Value(); }
  template<class List> void Shuffle(List& list) {
    for (size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[Range(int64_t{0}, static_cast<int64_t>(i))]);
  }
  static Random& Shared() {
    static Random shared(1);
    return shared;
  }

private:
  uint64_t state = 0;
};

}
