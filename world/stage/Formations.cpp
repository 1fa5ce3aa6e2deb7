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

Vec2 PlaceOf(Formation formation, bool isTurned, Dancer dancer) {
  // Of a few, each has room for herself.
  constexpr int few = 5;
  struct Shape {
    float lead;                                // how far from the wall she stands
    Vec2 beside[6], besideFew[2];              // x is counted outwards from the lane
  };
  // The heads of the front row end below the faces behind them, and those below the displays.
  static constexpr Shape shapes[]{{2, {{184, 76}, {264, -60}, {364, 76}, {446, -66}, {474, 76}, {524, -52}}, {{212, 8}, {384, -34}}},
    {-4, {{188, 78}, {268, -54}, {362, 70}, {450, -68}, {470, 70}, {524, -62}}, {{216, 24}, {376, -20}}},
    {-8, {{190, 70}, {266, -66}, {368, 78}, {450, -56}, {482, 76}, {528, -62}}, {{236, -14}, {402, 18}}},
    {4, {{184, 78}, {262, -62}, {360, 78}, {446, -62}, {478, 72}, {524, -58}}, {{222, -22}, {372, -22}}},
    {-6, {{186, 70}, {266, -56}, {358, 78}, {446, -56}, {470, 78}, {524, -50}}, {{206, 0}, {388, 20}}},
    {0, {{190, 78}, {264, -68}, {366, 72}, {450, -64}, {480, 70}, {528, -48}}, {{230, 16}, {392, -40}}}};
  auto& shape = shapes[static_cast<int>(formation)];
  if (dancer.total == 2) return {dancer.IsLead() == isTurned ? 104.f : -104.f, shape.lead};
  if (dancer.IsLead()) return {0, shape.lead};
  bool hasPartner = (dancer.Pair() ^ 1) * 2 + dancer.IsLeft() < dancer.total - 1;
  int pair = isTurned && hasPartner ? dancer.Pair() ^ 1 : dancer.Pair();
  Vec2 place = dancer.total <= few ? shape.besideFew[pair] : shape.beside[pair];
  return {dancer.IsLeft() ? -place.x : place.x, place.y};
}

}
