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
  static constexpr Vec2 beside[]{{144, 70}, {236, -54}, {338, 72}, {426, -48}, {486, 74}, {286, 82}};
  if (dancer.total == 2) return {dancer.IsLead() ? -92.f : 92.f, -58};
  if (dancer.IsLead()) return {0, -58};
  auto place = beside[dancer.Pair()];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

Vec2 PlaceOf(Formation formation, bool isTurned, Dancer dancer) {
  // Of a few, each has room for herself.
  constexpr int few = 5;
  struct Shape {
    float lead;                                // how far from the wall she stands
    Vec2 beside[6], besideFew[2];              // x is counted outwards from the lane
  };
  // The heads of the front row end below the faces behind them, and those below the displays.
  static constexpr Shape shapes[]{{2, {{174, 76}, {274, -72}, {376, 76}, {446, -76}, {474, 76}, {524, -52}}, {{252, -22}, {414, -58}}},
    {-4, {{176, 78}, {274, -76}, {376, 70}, {450, -72}, {470, 70}, {524, -62}}, {{248, -10}, {408, -44}}},
    {-8, {{178, 70}, {274, -76}, {376, 78}, {450, -72}, {482, 76}, {528, -62}}, {{262, -48}, {420, -14}}},
    {4, {{174, 78}, {274, -76}, {376, 78}, {446, -76}, {478, 72}, {524, -58}}, {{254, -36}, {410, -36}}},
    {-6, {{174, 70}, {274, -72}, {374, 78}, {446, -72}, {470, 78}, {524, -50}}, {{246, -40}, {412, -6}}},
    {0, {{178, 78}, {274, -72}, {376, 72}, {450, -72}, {480, 70}, {528, -48}}, {{256, -16}, {418, -60}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  if (dancer.total == 2) return {dancer.IsLead() == isTurned ? 318.f : -318.f, shape.lead - 58};
  if (dancer.IsLead()) return {0, shape.lead};
  bool hasPartner = (dancer.Pair() ^ 1) * 2 + dancer.IsLeft() < dancer.total - 1;
  int pair = isTurned && hasPartner ? dancer.Pair() ^ 1 : dancer.Pair();
  Vec2 place = dancer.total <= few ? shape.besideFew[pair] : shape.beside[pair];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

}
