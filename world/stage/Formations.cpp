#include "Formations.h"

namespace World::Stage {

using Engine::Vec2;

std::vector<Dancer> AllDancers() {
  std::vector<Dancer> all;
  for (int total = 1; total <= largestUnit; total++)
    for (int position = 1; position <= total; position++) all.push_back({position, total});
  return all;
}

Vec2 PlaceTogether(Dancer dancer) {
  static constexpr Vec2 beside[]{{126, 26}, {236, -18}, {336, 34}, {426, -10}, {486, 58}, {286, 74}};
  if (dancer.total == 2) return {dancer.IsLead() ? -92.f : 92.f, -58};
  if (dancer.IsLead()) return {0, -58};
  auto place = beside[dancer.Pair()];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

// x is counted outwards from the lane.
Vec2 PlaceOf(Formation formation, bool isLeadLeft, Dancer dancer) {
  struct Shape {
    Vec2 lead, besideHer[6], across[6];
  };
  // Heads of the last row stay below the displays; small units have the places at the front.
  static constexpr Shape shapes[]{{{378, -84}, {{200, 72}, {448, 74}, {268, 62}, {496, 54}, {236, 80}, {496, 80}},
                                    {{484, -54}, {326, -24}, {412, 68}, {222, 66}, {318, 78}, {460, 78}}},
    {{368, -86}, {{198, 70}, {448, 74}, {260, 62}, {496, 56}, {230, 80}, {496, 80}},
      {{350, -56}, {484, -30}, {226, 64}, {430, 66}, {280, 78}, {380, 78}}},
    {{418, -86}, {{200, 70}, {322, 72}, {262, 60}, {496, 66}, {232, 80}, {300, 80}},
      {{332, -20}, {484, -50}, {220, 62}, {414, 70}, {272, 78}, {466, 78}}},
    {{384, -84}, {{202, 60}, {448, 54}, {270, 72}, {496, 74}, {236, 80}, {496, 80}},
      {{354, -50}, {484, -56}, {240, 66}, {432, 64}, {296, 78}, {382, 78}}},
    {{370, -86}, {{198, 68}, {448, 54}, {262, 60}, {496, 74}, {230, 80}, {496, 80}},
      {{362, -58}, {484, -22}, {230, 62}, {436, 60}, {290, 78}, {388, 78}}},
    {{424, -84}, {{200, 66}, {328, 68}, {264, 58}, {496, 70}, {234, 80}, {306, 80}},
      {{412, -58}, {222, 62}, {488, 30}, {318, 62}, {270, 78}, {364, 78}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  // Of two, each has a side.
  bool isLeft = dancer.IsLead() ? isLeadLeft : dancer.total == 2 ? !isLeadLeft : dancer.IsLeft();
  Vec2 place = dancer.IsLead() ? shape.lead
    : dancer.total == 2        ? shape.lead + Vec2{-12, 20}
                               : (isLeft == isLeadLeft ? shape.besideHer : shape.across)[dancer.Pair()];
  return {isLeft ? -place.x : place.x, place.y};
}

}
