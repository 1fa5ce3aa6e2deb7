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
  if (dancer.IsLead()) return {0, -58};
  auto place = beside[dancer.Pair()];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

// x is counted outwards from the lane.
Vec2 PlaceOf(Formation formation, bool isLeadLeft, Dancer dancer) {
  struct Shape {
    Vec2 lead, besideHer[6], across[6];
  };
  // Heads of the last row stay below the displays.
  static constexpr Shape shapes[]{{{380, -54}, {{228, 66}, {284, 60}, {460, 66}, {514, 62}, {260, 74}, {504, 74}},
                                    {{232, 64}, {314, 34}, {402, 4}, {492, -34}, {360, 70}, {450, 70}}},
    {{352, -56}, {{232, 66}, {440, 64}, {284, 70}, {500, 62}, {272, 74}, {484, 74}},
      {{236, 60}, {360, -36}, {440, 60}, {506, 8}, {300, 70}, {394, 72}}},
    {{410, -60}, {{232, 62}, {340, 68}, {508, 62}, {286, 66}, {268, 74}, {530, 74}},
      {{232, 44}, {322, 44}, {412, 44}, {502, 44}, {468, -20}, {281, 72}}},
    {{360, -50}, {{232, 66}, {446, 62}, {506, 64}, {286, 70}, {290, 74}, {530, 74}},
      {{240, 62}, {322, -4}, {416, 56}, {500, -14}, {366, 72}, {466, 72}}},
    {{348, -56}, {{230, 66}, {436, 64}, {496, 62}, {280, 70}, {276, 74}, {470, 74}},
      {{246, 62}, {346, -34}, {444, 58}, {504, -6}, {300, 72}, {396, 72}}},
    {{440, -56}, {{232, 60}, {340, 62}, {516, 66}, {286, 66}, {264, 74}, {330, 74}},
      {{236, 58}, {326, 62}, {410, -36}, {504, 40}, {282, 72}, {460, 72}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  bool isLeft = dancer.IsLead() ? isLeadLeft : dancer.IsLeft();
  Vec2 place = dancer.IsLead() ? shape.lead : (isLeft == isLeadLeft ? shape.besideHer : shape.across)[dancer.Pair()];
  return {isLeft ? -place.x : place.x, place.y};
}

}
