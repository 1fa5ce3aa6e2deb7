/*
 * Builds the upper part of the dresses with cut 3 and above, one function for each design. They
 * share a plan: a shell around the trunk from a neckline down to the waist, with a print laid over
 * it, and then collars, belts, bows and buttons set further out. Necklines and hems are functions
 * of the angle in degrees, 0 in front and 180 behind, and heights grow downwards. The trunk prints
 * use the same angle and height as their coordinates, so a number in a print can be compared
 * directly with one in the shape.
 */
#include "ClothesKit.h"

namespace World::Form::Tailor {

namespace {

// Shells that carry a trunk print pass this range, so that height in the print is height on the
// body. Pieces with a print of their own, or none, pass 0, 0.
constexpr float clothTop = Dresser::paintTop, clothEnd = Dresser::paintEnd;

void seams(Canvas& p, Color cloth) {
  for (float s : {-1.f, 1.f})
    for (float x : {56.f, 92.f}) p.Stroke({{s * x, 50}, {s * x * 0.88f, 220}}, 1.2f, LineOn(cloth).WithAlpha(0.55f));
}

// Fur or wool: a row of soft tufts.
void fur(Dresser& d, const Dresser::Rim& at, float ease, float size) {
  // The sine is 0 at both edges and 1 between them, so the strip bulges into a roll, with 22 tufts
  // around. `ease` is how far its edges stand off and should equal that of the cloth it sits on.
  d.Add(d.Around([&](float a) { return at(a) - size; }, [&](float a) { return at(a) + size; },
          [=](float a, float v) { return ease + size * std::sin(v * Engine::pi) * (0.9f + 0.3f * Gather(a / 360 * 22)); }, 6, 110, 0, 0),
    Rgb(0xFFFFFF));
}

void addYukata(Dresser& d) {
  const auto& c = d.colors;
  auto print = d.Print("yukata", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), c.bodice);
    Firework(p, {-58, 74}, 17, Rgb(0xFFF3C0), c.accent);
    Firework(p, {52, 92}, 19, c.pale, gold);
    Firework(p, {-100, 110}, 15, c.pale, c.accent);
    Firework(p, {130, 60}, 26, Rgb(0xFFF3C0), c.accent);
    Firework(p, {-140, 90}, 22, c.pale, gold);
  });
  // The lowest point is 32 in front, and from 70 degrees on it stays at -4. The maximum is needed
  // because a negative number has no power of 1.2 and would give NaN.
  auto neck = [](float a) { return -4 + 36 * std::pow(std::max(0.f, 1 - std::abs(a) / 70), 1.2f); };
  d.Add(d.Around(neck, [](float) { return 205.f; }, [](float, float) { return 3.f; }, 16, 44, clothTop, clothEnd), c.bodice, print);
  // Her left side lies over the right one. In white it would seem open down to the sash.
  Color collar = Lerp(c.pale, c.accent, 0.6f);
  // The second pass lies at 5.5 over the first at 4, and the lower side is a little darker so that
  // the edge can be seen. Both curves end below 120, under the sash.
  for (float s : {-1.f, 1.f}) {
    Color color = s < 0 ? Tone(collar, -0.05f) : collar;
    std::vector<Vec3> inner = Curve({{s * 22, -6, 0}, {s * 13, 14, 0}, {0, 34, 0}, {s * -26, 122, 0}}),
                      outer = Curve({{s * 36, 0, 0}, {s * 32, 26, 0}, {s * 16, 62, 0}, {s * -12, 130, 0}});
    // Mirroring turns a strip inside out, so the two edges change places for one side.
    d.Add(s < 0 ? d.Laid(outer, inner, 4) : d.Laid(inner, outer, 5.5f), color);
  }
  d.Belt(120, 206, 7, c.accent,
    Printed("obi" + NameOf({c.accent}), 120, 60, 2,
      [&](Canvas& p) {
        p.FillAll(Brush::Down(0, 60, {{0, Tone(c.accent, 0.2f)}, {1, c.accent}}));
        // Twelve stars 10 apart, the first at 5, leave the same gap across the ends of the print
        // as between neighbours.
        for (int i = 0; i < 12; i++) p.Fill(Art::Star({i * 10 + 5.f, i % 2 ? 14.f : 46.f}, 4, 1.6f, 5), c.pale);
        p.Fill(Art::Box(0, 26, 120, 6), gold);
        p.Fill(Art::Box(0, 28, 120, 1), Rgb(0xA8641A));
      }),
    Stuff::Silk);
  d.Flower(d.Pin(-18, 160, 14), 13, c.pale);
  d.Bow(d.Pin(180, 164, 14), 92, Tone(c.accent, 0.12f), 1.3f, gold);
}

void addStarry(Dresser& d) {
  const auto& c = d.colors;
  auto print = d.Print("starry", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), Brush::Down(50, 210, {{0, Lerp(c.bodice, c.main, 0.35f)}, {1, c.bodice}}));
    seams(p, c.bodice);
    for (int i = 0; i < 60; i++) p.Fill(Art::Star(Scattered(i) * Vec2{360, 150} - Vec2{180, -58}, 1.6f + i % 4, 0.8f, 4), Rgb(0xFFF3C0));
  });
  // The line is at 50 in front and behind and at 66 on both sides, below the shoulders.
  auto neck = [](float a) { return 58 - 8 * Cos(a * 2); };
  d.Yoke(c.bodice);
  d.Add(d.Around(
          neck, [](float) { return 206.f; }, [](float, float) { return 2.f; }, 16, 44, clothTop, clothEnd),
    c.bodice, print, Stuff::Silk);
  // The lower, thinner frill comes first. The upper one ends at about 12 below the neckline and
  // the lower one begins at 4, so its upper edge is hidden. Five columns for each fold keep the
  // waves round.
  for (int i : {1, 0}) {
    Color color = i ? Lerp(c.main, c.pale, 0.5f) : c.pale;
    int folds = 20 + i * 2;
    d.Add(
      d.Around([&](float a) { return neck(a) - 5 + i * 9; }, [&](float a) { return neck(a) + 12 + i * 18 - 3 * Gather(a / 360 * folds); },
        [=](float a, float v) { return 5 - i * 2 + v * (6 + 5 * Gather(a / 360 * folds)); }, 3, folds * 5, 0, 0),
      Material{.color = color.WithAlpha(i ? 0.7f : 1)});
  }
  d.Star(d.Pin(0, 82, 14), 17, gold);
  d.Cord({d.bones.OnTrunk(d.Front({-42, 66}, 12)), d.bones.OnTrunk(d.Front({-20, 96}, 12)), d.bones.OnTrunk(d.Front({20, 96}, 12)),
           d.bones.OnTrunk(d.Front({42, 66}, 12))},
    1.4f, gold);
  d.Belt(194, 210, 6, gold, nullptr, Stuff::Metal);
  // What follows goes around her neck, and a dress on a hanger has none.
  if (d.IsOnHanger()) return;
  d.Belt(-30, -22, 3, c.bodice);
  d.Star(d.Pin(0, -18, 6), 7, gold);
}

void addApron(Dresser& d) {
  const auto& c = d.colors;
  auto print = d.Print("apron", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), c.bodice);
    seams(p, c.bodice);
    // The bib is only painted on. The belt from 192 on hides where it ends.
    Art::Points bib{{-40, 74}, {40, 74}, {44, 230}, {-44, 230}};
    p.Fill(bib, c.pale);
    p.Outline(bib, 1.2f, LineOn(c.pale).WithAlpha(0.7f));
    for (float x = -32; x <= 32; x += 8) p.Stroke({{x, 84}, {x * 0.9f, 190}}, 0.9f, Lerp(c.main, c.pale, 0.7f));
  });
  // Without the maximum the cube would turn negative behind and lift the neckline there to -34.
  auto neck = [](float a) { return 2 + 36 * std::pow(std::max(0.f, Cos(a)), 3.f); };
  d.Add(d.Around(neck, [](float) { return 206.f; }, [](float, float) { return 2.5f; }, 16, 44, clothTop, clothEnd), c.bodice, print);
  // The exponential cuts a notch in front: the collar reaches 12 below the neckline at 0 degrees,
  // but already about 22 at 10 degrees.
  d.Add(d.Around([&](float a) { return neck(a) - 2; }, [&](float a) { return neck(a) + 24 - 12 * std::exp(-a * a / 60); },
          [](float, float v) { return 4 + 3 * v; }, 4, 72, 0, 0),
    c.pale);
  // Frills over both shoulders.
  for (float s : {-1.f, 1.f}) {
    // `u` runs from the chest up to the shoulder and `v` outwards from the seam, where the gathers
    // grow from nothing. The mirrored side has to be flipped to face outwards.
    auto mesh = Cloth(
      60, 3,
      [&](float u, float v) {
        float y = Lerp(104.f, 16.f, u), x = Lerp(38.f, 50.f, u) + v * (16 + 5 * Gather(u * 10));
        return d.bones.OnTrunk(d.Front({s * x, y}, 5 + v * (7 + 3 * Gather(u * 10))));
      },
      false);
    d.Add(s > 0 ? mesh : mesh.Flipped(), c.pale);
  }
  for (int i = 0; i < 3; i++) d.Button(d.Pin(0, 110 + i * 26, 4), 4.4f, c.knot);
  d.Bow(d.Pin(0, 46, 12), 34, c.knot, 1.2f, c.pale);
  d.Belt(192, 210, 6, c.pale);
  d.Bow(d.Pin(180, 202, 12), 80, c.pale, 2.4f, c.main, 40);
}

void addCheer(Dresser& d) {
  const auto& c = d.colors;
  auto print = d.Print("cheer", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), c.bodice);
    // Both panels reach 180 and so meet behind. The bands and the number are painted later because
    // they run across them.
    for (float s : {-1.f, 1.f}) p.Fill({{s * 52, 20}, {s * 180, 20}, {s * 180, 230}, {s * 50, 230}, {s * 66, 120}}, c.panel);
    p.Fill(Art::Box(-180, 172, 360, 9), c.panel);
    p.Fill(Art::Box(-180, 185, 360, 5), c.accent);
    p.Text("7", {0, 158}, 84, c.panel, Art::heavy, true, 8, c.accent);
  });
  auto neck = [](float a) { return 4 + 50 * std::pow(std::max(0.f, 1 - std::abs(a) / 70), 1.2f); };
  d.Add(d.Around(neck, [](float) { return 206.f; }, [](float, float) { return 3.f; }, 16, 44, clothTop, clothEnd), c.bodice, print);
  d.Add(
    d.Around([&](float a) { return neck(a) - 2; }, [&](float a) { return neck(a) + 8; }, [](float, float) { return 4.5f; }, 2, 64, 0, 0),
    c.accent);
}

void addCape(Dresser& d) {
  const auto& c = d.colors;
  d.Add(d.Around([](float a) { return 2 + 30 * std::pow(std::max(0.f, Cos(a)), 3.f); }, [](float) { return 206.f; },
          [](float, float) { return 2.5f; }, 15, 40, clothTop, clothEnd),
    c.bodice, d.Print("cape", [&](Canvas& p) {
      p.Fill(Art::Box(-180, -30, 360, 250), c.bodice);
      seams(p, c.bodice);
    }));
  for (int i = 0; i < 2; i++) d.Button(d.Pin(0, 150 + i * 24, 4), 5.5f, gold);
  // The cape reaches 122 in front and behind but only 102 over the arms.
  auto hem = [](float a) { return 112 + 10 * Cos(a * 2); };
  auto cape = d.Around([](float a) { return 4 + 22 * std::pow(std::max(0.f, Cos(a)), 3.f); }, hem,
    [](float a, float v) { return 5 + 22 * std::pow(v, 1.2f) + v * 3 * Gather(a / 360 * 12); }, 8, 72, 0, 0);
  d.Add(Lining(cape), Material{.color = c.pale, .lineWidth = 0});
  d.Add(cape, c.main, Printed("cape folds" + NameOf({c.main}), 360, 110, 1.5f, [&](Canvas& p) {
    p.FillAll(c.main);
    // One set of creases for each of the twelve gathers in the shape of the cape, 30 degrees
    // apart. Change both counts together.
    for (int i = 0; i < 12; i++) {
      auto placed = p.Place({i * 30.f, 0});
      PaintCreases(p, 60, 110, c.main, i % 3 ? 0.5f : 0.75f);
    }
  }));
  // 27 is what the cape stands off at its hem, 5 + 22 without the gathers, so the fur sits right
  // on the edge.
  fur(d, hem, 27, 8);
  fur(d, [](float a) { return 4 + 20 * std::pow(std::max(0.f, Cos(a)), 3.f); }, 6, 7);
  for (float s : {-1.f, 1.f}) {
    Vec3 from = d.bones.OnTrunk(d.Front({s * 4, 34}, 16)), to = d.bones.OnTrunk(d.Front({s * 15, 82}, 26));
    d.Cord({from, Mix(from, to, 0.5f) + Vec3{s * 5.f, 0, 3}, to}, 1.8f, c.pale);
    // A ball of radius 10 with bumps of 0.8, which fits into the box of 13. It needs no turning,
    // so its frame has plain axes.
    d.Add(Knead([](Vec3 p) { return p.Length() - 10 - 0.8f * std::sin(p.x * 1.3f) * std::sin(p.y * 1.3f); }, {-13, -13, -13}, {13, 13, 13},
            3.4f)
            .Placed({{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, to}),
      Rgb(0xFFFFFF));
  }
  d.Belt(194, 210, 6, c.pale);
}

void addLeather(Dresser& d) {
  const auto& c = d.colors;
  auto shirt = d.Print("band", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), c.panel);
    p.Fill(Art::Star({0, 118}, 26, 11, 5, 12), c.pale);
    p.Fill({{-40, 158}, {4, 150}, {-2, 158}, {40, 154}, {-6, 172}, {0, 162}}, c.pale);
  });
  d.Add(d.Around([](float a) { return 4 + 34 * std::pow(std::max(0.f, Cos(a)), 3.f); }, [](float) { return 206.f; },
          [](float, float) { return 2.f; }, 15, 40, clothTop, clothEnd),
    c.panel, shirt);
  // The jacket is open in front.
  auto coat = d.Print("biker", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), Brush::Down(0, 200, {{0, Tone(c.bodice, 0.12f)}, {1, c.bodice}}));
    seams(p, Tone(c.bodice, -0.4f));
    for (float s : {-1.f, 1.f}) {
      p.Fill(Art::Box(s * 33 - 2, -30, 4, 250), silver);
      p.Stroke({{s * 52, 150}, {s * 76, 142}}, 3, silver);
    }
  });
  auto jacket = d.Around([](float a) { return 0 + 10 * std::max(0.f, Cos(a)); }, [](float) { return 190.f; },
    [](float, float v) { return 6 + 3 * v; }, 18, 72, clothTop, clothEnd);
  // Opens the jacket by dropping faces with a corner less than 30 degrees from the front, which is
  // 0.5 in paint coordinates. The points stay, so the indices of the other faces remain valid. The
  // zips are painted from 31 to 35 degrees, right beside the opening, and have to move with it.
  std::erase_if(jacket.faces, [&](auto& face) {
    for (uint32_t i : face)
      if (std::abs(jacket.points[i].paint.x - 0.5f) < 30 / 360.f) return true;
    return false;
  });
  d.Add(jacket, c.bodice, coat, Stuff::Silk);
  for (float s : {-1.f, 1.f}) {
    std::vector<Vec3> inner = Curve({{s * 24, 0, 0}, {s * 27, 46, 0}, {s * 28, 108, 0}}),
                      outer = Curve({{s * 50, 12, 0}, {s * 58, 50, 0}, {s * 34, 112, 0}});
    d.Add(s < 0 ? d.Laid(outer, inner, 10) : d.Laid(inner, outer, 10), Tone(c.bodice, 0.2f), nullptr, Stuff::Silk);
    for (int i = 0; i < 3; i++) d.Button(d.Pin(s * (50 - i * 5), 30 + i * 18, 12), 3, silver);
  }
  d.Belt(194, 212, 6, Tone(c.bodice, -0.25f), nullptr, Stuff::Silk);
  d.Star(d.Pin(0, 203, 10), 13, silver);
}

}

// Any cut other than 3 to 7 ends up with the leather jacket, so the caller must make sure that the
// cut belongs here.
void AddShopTop(Dresser& d) {
  switch (d.look.cut) {
    case 3: return addYukata(d);
    case 4: return addStarry(d);
    case 5: return addApron(d);
    case 6: return addCheer(d);
    case 7: return addCape(d);
    default: return addLeather(d);
  }
}

}
