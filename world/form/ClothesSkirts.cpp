#include "ClothesKit.h"

namespace World::Form::Tailor {

using Art::Bottom;

void AddSkirt(Dresser& d) {
  const auto& c = d.colors;
  auto layer = [&](const Skirt& skirt, Color color, Color edge, bool isLined = false) {
    auto print =
      Printed("skirt" + NameOf({color, edge}) + std::to_string((int)skirt.hem), 60, (int)(skirt.hem - skirt.top), 2, [&](Canvas& p) {
        float h = skirt.hem - skirt.top;
        p.FillAll(Brush::Down(0, h, {{0, Tone(color, -0.1f)}, {0.5f, color}, {1, Tone(color, 0.2f)}}));
        p.Fill(Art::Box(0, h - 17, 60, 7), edge);
        p.Fill(Art::Box(0, h - 7, 60, 2), edge);
      });
    auto mesh = d.Make(skirt);
    if (isLined) d.Add(Lining(mesh), Material{.color = Tone(color, -0.25f), .lineWidth = 0});
    d.Add(mesh, color, print);
  };
  if (d.pose.outfit != Art::Outfit::Stage) {
    layer({.hem = 440, .flare = 118, .folds = 16, .isPressed = true}, Rgb(0x5A628F), c.pale, true);
    return;
  }
  layer({.hem = 452, .flare = 158, .folds = 18}, c.under, c.main, true);
  layer({.hem = 416, .flare = 150, .folds = 15, .ease = 3.5f}, c.middle, c.pale);
  layer({.hem = 366, .flare = 134, .folds = 12, .ease = 5}, c.over, c.trim);
}

}
