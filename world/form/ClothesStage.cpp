#include "ClothesKit.h"

namespace World::Form::Tailor {

using Art::Sleeves;

void AddStage(Dresser& d) {
  const auto& c = d.colors;
  auto neck = [](float a) { return 6 + 44 * std::pow(std::max(0.f, Cos(a)), 3.f); };
  d.Add(d.Around(neck, [](float) { return 208.f; }, [](float, float) { return 2.f; }, 20), c.bodice, nullptr, Stuff::Silk);
  d.Add(
    d.Around([](float) { return 190.f; }, [](float) { return 212.f; }, [](float, float) { return 6.f; }, 3), c.trim, nullptr, Stuff::Silk);
  d.Bow(d.Pin(0, 84, 8), 40, c.knot, 1.1f, c.pale);
  d.Star(d.Pin(0, 84, 20), 12, gold);
  for (int i : {0, 1}) {
    d.Add(d.Sleeve(
            i, -0.08f, 0.24f,
            [](float a, float v) {
              return 14 + 24 * std::pow(std::sin(std::clamp(v * 0.86f + 0.1f, 0.f, 1.f) * Engine::pi), 0.7f) + 1.6f * Gather(a / 360 * 10);
            },
            12, 40),
      c.bodice, nullptr, Stuff::Silk);
    d.Add(d.Sleeve(i, 0.87f, 0.97f, [](float, float) { return 13.f; }, 3), c.pale);
  }
}

}
