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
  // She who leads stands outside, with nobody behind her; when she comes over, the fourth beside her makes room and goes to the other
  // wing. Front ones end below the faces of the last row, whose heads stay below the displays.
  static constexpr Shape shapes[]{{{438, -84}, {{186, 72}, {342, 72}, {264, 78}, {-264, 78}, {478, 80}, {226, 62}},
                                    {{346, -56}, {466, -62}, {190, 70}, {404, 74}, {316, 78}, {484, 78}}},
    {{434, -86}, {{186, 56}, {342, 80}, {264, 68}, {-266, 76}, {478, 80}, {226, 80}},
      {{466, -40}, {344, -50}, {190, 60}, {402, 72}, {316, 78}, {484, 78}}},
    {{440, -86}, {{188, 74}, {342, 74}, {264, 60}, {-262, 64}, {478, 80}, {226, 80}},
      {{340, -38}, {460, -64}, {188, 76}, {398, 76}, {316, 78}, {484, 78}}},
    {{436, -84}, {{184, 66}, {344, 66}, {262, 78}, {-262, 78}, {478, 80}, {226, 60}},
      {{352, -50}, {468, -56}, {186, 66}, {410, 64}, {316, 78}, {484, 78}}},
    {{438, -86}, {{188, 80}, {342, 60}, {264, 70}, {-264, 68}, {478, 80}, {226, 60}},
      {{464, -58}, {342, -36}, {188, 78}, {402, 62}, {316, 78}, {484, 78}}},
    {{434, -84}, {{186, 62}, {342, 62}, {264, 80}, {-266, 80}, {478, 80}, {226, 60}},
      {{352, -62}, {470, -34}, {190, 62}, {404, 78}, {316, 78}, {484, 78}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  // Of two, each has a side.
  if (dancer.total == 2 && !dancer.IsLead()) return {(shape.lead.x - 12) * (isLeadLeft ? 1 : -1), shape.lead.y + 20};
  bool isLeft = dancer.IsLead() ? isLeadLeft : dancer.IsLeft();
  Vec2 place = dancer.IsLead() ? shape.lead : (isLeft == isLeadLeft ? shape.besideHer : shape.across)[dancer.Pair()];
  return {isLeft ? -place.x : place.x, place.y};
}

}
