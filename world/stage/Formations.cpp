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
  static constexpr Vec2 beside[]{{144, 70}, {236, -54}, {338, 72}, {426, -48}, {486, 74}, {246, 90}};
  if (dancer.total == 2) return {dancer.IsLead() ? -92.f : 92.f, -58};
  if (dancer.IsLead()) return {0, -58};
  auto place = beside[dancer.Pair()];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

Vec2 PlaceOf(Formation formation, bool isTurned, Dancer dancer) {
  // Of a few, each has room for herself.
  constexpr int few = 5;
  struct Shape {
    float lead;                                // her height: the higher, the nearer to the wall
    Vec2 beside[6], besideFew[2];              // x is counted outwards from the lane
  };
  // Two wings that open towards the hall; the last two pairs stand behind them, between the others' faces.
  static constexpr Shape shapes[]{{42, {{154, 24}, {258, -8}, {366, -42}, {474, -66}, {426, 72}, {316, 84}}, {{236, -12}, {402, -52}}},
    {40, {{162, 28}, {268, 6}, {370, -30}, {474, -68}, {426, 72}, {316, 84}}, {{228, -20}, {398, -44}}},
    {44, {{152, 18}, {256, -18}, {368, -50}, {476, -62}, {426, 72}, {316, 84}}, {{246, -6}, {410, -56}}},
    {42, {{162, 28}, {264, -42}, {368, -10}, {474, -66}, {426, 72}, {316, 84}}, {{232, -30}, {404, -30}}},
    {40, {{156, 26}, {262, -16}, {368, -38}, {474, -68}, {426, 72}, {316, 84}}, {{238, -8}, {406, -48}}},
    {42, {{164, 20}, {270, -10}, {372, -52}, {476, -64}, {426, 72}, {316, 84}}, {{240, -20}, {400, -58}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  if (dancer.total == 2) return {dancer.IsLead() == isTurned ? -146.f : 146.f, shape.lead - 34};
  if (dancer.IsLead()) return {0, shape.lead};
  bool hasPartner = (dancer.Pair() ^ 1) * 2 + dancer.IsLeft() < dancer.total - 1;
  int pair = isTurned && hasPartner ? dancer.Pair() ^ 1 : dancer.Pair();
  Vec2 place = dancer.total <= few ? shape.besideFew[pair] : shape.beside[pair];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

}
