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
  static constexpr Vec2 beside[]{{132, 26}, {246, -18}, {352, 40}, {446, -8}, {500, 66}, {300, 80}};
  if (dancer.IsLead()) return {0, -46};
  auto place = beside[dancer.Pair()];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

// x is counted outwards from the lane.
Vec2 PlaceOf(Formation formation, bool isLeadLeft, Dancer dancer) {
  struct Shape {
    Vec2 lead, besideHer[6], across[6];
  };
  static constexpr Shape shapes[]{{{272, -50}, {{208, 84}, {402, 78}, {480, 6}, {522, 72}, {330, 92}, {540, 30}},
                                    {{222, 66}, {332, -4}, {430, 72}, {522, 2}, {300, 92}, {540, 72}}},
    {{252, -54}, {{386, -8}, {470, 40}, {519, 86}, {212, 88}, {330, 90}, {540, 10}},
      {{212, 84}, {306, 46}, {402, 8}, {502, -34}, {534, 60}, {420, 90}}},
    {{336, -56}, {{205, 88}, {452, 88}, {506, 84}, {268, 94}, {258, 92}, {400, 92}},
      {{205, 88}, {292, 86}, {378, 88}, {464, 86}, {524, 88}, {540, 70}}},
    {{300, -44}, {{220, 80}, {430, 62}, {512, 42}, {536, 90}, {390, 92}, {540, -10}},
      {{238, 38}, {324, 20}, {436, 76}, {522, 54}, {402, -36}, {540, 84}}},
    {{262, -56}, {{205, 88}, {382, 8}, {466, 54}, {524, 92}, {320, 92}, {540, 40}},
      {{250, -48}, {346, 4}, {440, 50}, {510, 92}, {214, 88}, {540, 70}}},
    {{384, -54}, {{216, 58}, {292, 90}, {484, 88}, {528, 26}, {404, 94}, {540, 70}},
      {{234, 18}, {302, 84}, {422, 88}, {524, 36}, {424, -44}, {540, 84}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  bool isLeft = dancer.IsLead() ? isLeadLeft : dancer.IsLeft();
  Vec2 place = dancer.IsLead() ? shape.lead : (isLeft == isLeadLeft ? shape.besideHer : shape.across)[dancer.Pair()];
  return {isLeft ? -place.x : place.x, place.y};
}

}
