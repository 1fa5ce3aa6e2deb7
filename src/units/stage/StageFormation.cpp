/*
 * Hands out the places on a stage by changing Position alone; the order of All stays as it is.
 * Places in use are counted, not stored, so the steps rely on them running from 1 to UseCount
 * without a gap.
 */
#include "StageFormation.h"
#include <algorithm>

// 1 gives 2 and 2 gives 1; 5 gives 6. A waiting 0 gives -1, for which At finds nobody.
static int64_t Opposite(int64_t position) { return position % 2 ? position + 1 : position - 1; }

int64_t StageFormation::UseCount() const {
  return std::ranges::count_if(All, [](auto place) { return place->Position > 0; });
}

std::vector<StagePlace*> StageFormation::OnStage() const {
  std::vector<StagePlace*> standing;
  std::ranges::copy_if(All, std::back_inserter(standing), [](auto place) { return place->Position > 0; });
  std::ranges::sort(standing, {}, &StagePlace::Position);
  return standing;
}

StagePlace* StageFormation::At(int64_t position) const {
  auto found = std::ranges::find(All, position, &StagePlace::Position);
  return position > 0 && found != All.end() ? *found : nullptr;
}

// With an odd number the last one stands alone: a twin who got there changes places with the third from behind.
void StageFormation::KeepTwinsTogether() {
  // With five standing and twins at 4 and 5, the one at 5 goes to 3, opposite her twin, and
  // whoever was at 3 goes to 5.
  auto standing = OnStage();
  if (standing.size() < 3 || !standing.back()->Twin) return;
  standing.back()->Position -= 2;
  standing[standing.size() - 3]->Position += 2;
}

void StageFormation::Add(StagePlace& one) {
  // Expects her to be waiting and room to be checked before. The count is taken anew for each:
  // with 5 on stage the twins get 6 and 7, then 7 and 5 change places.
  for (auto place : {&one, one.Twin})
    if (place) place->Position = UseCount() + 1;
  if (UseCount() % 2) KeepTwinsTogether();
}

void StageFormation::Remove(StagePlace& one) {
  if (UseCount() % 2 == 0) KeepTwinsTogether();
  for (auto place : {&one, one.Twin})
    if (place) {                                 // the last one takes her place
      // Filling the gap from the end keeps the places without holes: if 3 of 6 leaves, 6 becomes
      // 3. If she is the last herself, this changes nothing.
      At(UseCount())->Position = place->Position;
      place->Position = 0;
    }
  if (UseCount() % 2) KeepTwinsTogether();
}

bool StageFormation::CanSwap(const StagePlace& a, const StagePlace& b) const {
  // Two twins or two singles can change places, even if one of them waits. Between a twin and a
  // single both must stand, and the single needs somebody opposite who can make room for the other
  // twin.
  if (!a.Twin == !b.Twin) return true;
  return a.Position > 0 && b.Position > 0 && !IsOddLast(a.Twin ? b : a);
}

void StageFormation::Swap(StagePlace& a, StagePlace& b) {
  std::swap(a.Position, b.Position);
  // Twins who change with each other are still opposite.
  if (a.Twin == &b) return;
  // Each twin draws her sister after her: if one of the twins at 1 and 2 moves from 1 to 5,
  // whoever is at 6 changes with the sister at 2.
  for (auto one : {&a, &b})
    if (one->Twin)
      if (auto opposite = At(Opposite(one->Position))) std::swap(opposite->Position, one->Twin->Position);
}

void StageFormation::Clear() {
  for (auto place : All) place->Position = 0;
}
