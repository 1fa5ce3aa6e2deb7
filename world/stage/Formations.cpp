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
  static constexpr Shape shapes[]{{{370, -54}, {{236, 58}, {470, 52}, {515, -10}, {302, 66}, {404, 68}, {540, 68}},
                                    {{232, 60}, {326, 6}, {420, 52}, {514, -14}, {336, 68}, {540, 64}}},
    {{352, -56}, {{455, -4}, {514, 40}, {234, 62}, {302, 68}, {395, 68}, {478, 68}},
      {{514, -40}, {422, -4}, {328, 30}, {234, 62}, {440, 68}, {540, 60}}},
    {{404, -60}, {{234, 62}, {304, 64}, {468, 62}, {516, 50}, {372, 68}, {440, 68}},
      {{234, 62}, {328, 62}, {422, 62}, {515, 62}, {468, -20}, {281, 68}}},
    {{360, -50}, {{462, 0}, {514, 22}, {238, 56}, {302, 66}, {400, 68}, {541, 68}},
      {{326, -4}, {420, 56}, {232, 60}, {514, 0}, {240, 62}, {310, 68}}},
    {{348, -56}, {{440, -10}, {514, 30}, {236, 60}, {304, 66}, {392, 68}, {470, 68}},
      {{346, -38}, {430, 0}, {514, 36}, {246, 62}, {332, 66}, {541, 66}}},
    {{440, -56}, {{318, 6}, {246, 62}, {516, 20}, {350, 66}, {430, 68}, {520, 68}},
      {{242, 54}, {330, 64}, {420, -34}, {514, 16}, {240, 64}, {460, 66}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  bool isLeft = dancer.IsLead() ? isLeadLeft : dancer.IsLeft();
  Vec2 place = dancer.IsLead() ? shape.lead : (isLeft == isLeadLeft ? shape.besideHer : shape.across)[dancer.Pair()];
  return {isLeft ? -place.x : place.x, place.y};
}

}
