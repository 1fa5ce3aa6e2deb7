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
  static constexpr Shape shapes[]{{{392, -84}, {{222, 70}, {496, 66}, {276, 62}, {540, 50}, {250, 78}, {518, 78}},
                                    {{488, -58}, {318, 26}, {404, 2}, {228, 66}, {372, 74}, {456, 72}}},
    {{372, -86}, {{222, 70}, {478, 64}, {270, 60}, {530, 52}, {250, 78}, {500, 78}},
      {{376, -60}, {508, -4}, {232, 62}, {452, 62}, {304, 72}, {404, 74}}},
    {{426, -86}, {{224, 66}, {318, 70}, {530, 62}, {272, 58}, {250, 78}, {504, 78}},
      {{338, -4}, {496, -16}, {230, 60}, {416, 56}, {468, 62}, {286, 74}}},
    {{380, -84}, {{222, 68}, {484, 64}, {536, 56}, {272, 60}, {250, 78}, {510, 78}},
      {{334, -14}, {498, -40}, {232, 62}, {412, 54}, {366, 74}, {464, 74}}},
    {{370, -86}, {{222, 68}, {476, 62}, {530, 56}, {270, 60}, {250, 78}, {502, 78}},
      {{360, -58}, {506, -22}, {234, 62}, {450, 58}, {296, 72}, {402, 74}}},
    {{446, -84}, {{224, 66}, {344, 68}, {536, 66}, {284, 14}, {254, 78}, {314, 78}},
      {{412, -58}, {232, 60}, {510, 20}, {328, 60}, {280, 74}, {462, 74}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  bool isLeft = dancer.IsLead() ? isLeadLeft : dancer.IsLeft();
  Vec2 place = dancer.IsLead() ? shape.lead : (isLeft == isLeadLeft ? shape.besideHer : shape.across)[dancer.Pair()];
  return {isLeft ? -place.x : place.x, place.y};
}

}
