#pragma once
// Who stands on a unit's stage. Places count from 1; 1 and 2, 3 and 4 mirror each other, an odd last one has nobody opposite.
// Twins stand opposite each other, whatever moves.
#include <cstdint>
#include <vector>

struct StagePlace {
  int64_t Position = 0;                          // 0: waits
  StagePlace* Twin = nullptr;
};

class StageFormation {
public:
  static constexpr int64_t LimitNum = 12;
  std::vector<StagePlace*> All;

  int64_t UseCount() const;
  std::vector<StagePlace*> OnStage() const;      // by their places
  bool HasRoomFor(const StagePlace& one) const { return UseCount() + (one.Twin ? 2 : 1) <= LimitNum; }
  void Add(StagePlace& one);                     // her twin comes along
  void Remove(StagePlace& one);
  bool CanSwap(const StagePlace& a, const StagePlace& b) const;
  void Swap(StagePlace& a, StagePlace& b);       // one of them may wait
  void Clear();

private:
  bool IsOddLast(const StagePlace& one) const { return UseCount() % 2 && one.Position == UseCount(); }
  StagePlace* At(int64_t position) const;
  void KeepTwinsTogether();
};
