#include "ClothesKit.h"

namespace World::Form::Tailor {

void AddDaily(Dresser& d) {
  const auto& c = d.colors;
  Color coat = d.pose.outfit == Art::Outfit::Uniform ? (d.look.cut == 1      ? Rgb(0x3F466F)
                                                           : d.look.cut == 2 ? Rgb(0xE8D8BE)
                                                                             : Rgb(0xF0C9A8))
    : d.pose.outfit == Art::Outfit::Lesson           ? c.pale
                                                     : Lerp(c.main, c.pale, 0.4f);
  auto neck = [](float a) { return 4 + 44 * std::pow(std::max(0.f, Cos(a)), 3.f); };
  d.Add(d.Around(neck, [](float) { return 236.f; }, [](float, float v) { return 4 + 6 * v; }, 20), coat);
  for (int i : {-1, 1})
    d.Add(d.Sleeve(i, -0.04f, d.pose.outfit == Art::Outfit::Lesson ? 0.4f : 0.95f, [](float, float v) { return 5 + v; }), coat);
}

}
