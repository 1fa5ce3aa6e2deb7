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
  // Heads of the last row stay below the displays; small units have the places at the front.
  static constexpr Shape shapes[]{{{380, -54}, {{228, 66}, {460, 66}, {284, 60}, {514, 62}, {260, 74}, {504, 74}},
                                    {{492, -34}, {314, 34}, {402, 4}, {232, 64}, {360, 70}, {450, 70}}},
    {{352, -56}, {{232, 66}, {440, 64}, {284, 70}, {500, 62}, {272, 74}, {484, 74}},
      {{360, -36}, {506, 8}, {236, 60}, {440, 60}, {300, 70}, {394, 72}}},
    {{410, -60}, {{232, 62}, {340, 68}, {508, 62}, {286, 66}, {268, 74}, {530, 74}},
      {{330, 8}, {500, 8}, {232, 52}, {416, 52}, {468, -20}, {281, 72}}},
    {{360, -50}, {{232, 66}, {446, 62}, {506, 64}, {286, 70}, {290, 74}, {530, 74}},
      {{322, -4}, {500, -14}, {240, 62}, {416, 56}, {366, 72}, {466, 72}}},
    {{348, -56}, {{230, 66}, {436, 64}, {496, 62}, {280, 70}, {276, 74}, {470, 74}},
      {{346, -34}, {504, -6}, {246, 62}, {444, 58}, {300, 72}, {396, 72}}},
    {{440, -56}, {{230, 64}, {364, 66}, {516, 66}, {292, 12}, {264, 74}, {330, 74}},
      {{410, -36}, {236, 58}, {504, 40}, {326, 62}, {282, 72}, {460, 72}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  bool isLeft = dancer.IsLead() ? isLeadLeft : dancer.IsLeft();
  Vec2 place = dancer.IsLead() ? shape.lead : (isLeft == isLeadLeft ? shape.besideHer : shape.across)[dancer.Pair()];
  return {isLeft ? -place.x : place.x, place.y};
}

}
