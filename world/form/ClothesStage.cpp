/*
 * Dresses a figure from the neck to the belt and down both arms, by adding meshes, cords, bows and
 * painted prints to one Dresser. AddStage picks a top by the cut, then gives each arm its sleeve;
 * everything reads colours, look and pose from that same Dresser. Tops are laid out by angle and
 * height: 0 degrees is the front, 180 the back, and y grows downward. Sleeves are laid out by a
 * fraction of the arm, so pieces that meet are given overlapping ranges.
 */
#include "ClothesKit.h"
#include "Hands.h"

namespace World::Form::Tailor {

using Art::Sleeves;

namespace {

// Gives low at the front and high from the sides round to the back, because the cosine is cut off
// at zero. With (14, 2, 3) the front is 14, and at 60 degrees it is 2 + 12 * 0.125 = 3.5. A larger
// sharp narrows the dip.
float round(float angle, float low, float high, float sharp) { return high + (low - high) * std::pow(std::max(0.f, Cos(angle)), sharp); }

// Where something hangs over the skirt.
Vec3 overSkirt(const Dresser& d, float angle, float y) {
  // How quickly the skirt spreads below y 200, in distance per unit of height. A balloon at y 242
  // is cleared by 12 + 42 * 1.1 = 58.2; above 200 the 12 alone remains. Chains and charms share
  // this, so they stay on the same surface.
  float flare = d.look.bottom == Art::Bottom::Balloon ? 1.1f : d.look.bottom == Art::Bottom::Bell ? 0.98f : 0.62f;
  return d.Hang(d.Trunk(angle, y, 12 + std::max(0.f, y - 200) * flare), d.look.bottom == Art::Bottom::Long ? 760 : 470);
}

// A chain between two places at the belt, hanging so deep.
void addChain(Dresser& d, float from, float to, float depth, float width, Color color) {
  std::vector<Vec3> way;
  for (int i = 0; i <= 6; i++) {
    float t = i / 6.f;
    // The term 4t(1 - t) is 0 at both ends and 1 in the middle, so depth is the drop at the lowest
    // point: a depth of 22 reaches y 228 halfway.
    way.push_back(overSkirt(d, Lerp(from, to, t), 206 + depth * 4 * t * (1 - t)));
  }
  d.Cord(way, width, color);
}

// Takes its axes from two nearby points on the skirt, 14 lower and 8 degrees further round, so the
// ornament tilts with the slope beneath it. The order in the cross product decides which way it
// faces; swapping the two would turn it round.
Frame charm(const Dresser& d, float angle, float y) {
  Vec3 at = overSkirt(d, angle, y), down = overSkirt(d, angle, y + 14) - at, right = overSkirt(d, angle + 8, y) - at;
  return Frame::Along(at, down, Cross(right, down));
}

// ---- a sailor of the seven flavours

void addPop(Dresser& d) {
  const auto& c = d.colors;
  auto print = d.Print("pop", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), Brush::Down(40, 210, {{0, Tone(c.bodice, 0.12f)}, {1, Tone(c.bodice, -0.06f)}}));
    for (float s : {-1.f, 1.f}) {
      p.Stroke({{s * 58, 60}, {s * 52, 130}, {s * 48, 220}}, 1.3f, LineOn(c.bodice).WithAlpha(0.7f));
      p.Stroke({{s * 100, 60}, {s * 100, 220}}, 1.3f, LineOn(c.bodice).WithAlpha(0.7f));
    }
    // Ten rows of twenty dots, each odd row shifted by half a step. Dot 21 is column 1 of row 1,
    // so it lands at x 18 - 180 + 9 = -153 and y 67.
    for (int i = 0; i < 200; i++)
      p.Fill(Art::Ellipse({i % 20 * 18.f - 180 + i / 20 % 2 * 9, i / 20 * 17.f + 50}, 1.7f, 1.7f),
        d.pose.dress == 1 ? c.panel : Lerp(c.bodice, c.pale, 0.45f));
    Art::Points front{{-34, 40}, {34, 40}, {22, 230}, {-22, 230}};
    p.Fill(front, c.panel);
    for (int i = -3; i <= 3; i++) p.Stroke({{i * 8.f, 40}, {i * 5.6f, 230}}, 1.1f, Lerp(c.main, c.pale, 0.55f));
    for (float s : {-1.f, 1.f}) {
      // These dots have the panel's own colour and follow its slanting edge, which turns the
      // straight side into scallops. Their slope must change along with the corners of front.
      for (int i = 0; i < 16; i++) p.Fill(Art::Ellipse({s * (33.5f - i * 0.82f), 52 + i * 11.f}, 5, 5.6f), c.panel);
      p.Stroke({{s * 31, 40}, {s * 19.6f, 230}}, 1.8f, gold);
    }
  });
  // A pointed neckline, closed with the cloth of the bodice.
  auto neck = [](float a) { return 4 + 62 * std::pow(std::max(0.f, 1 - std::abs(a) / 66), 1.2f); };
  // The bib reaches down to 74 while the neckline dips to 66 at its deepest, so its lower edge
  // stays behind the bodice. A deeper neckline needs a longer bib.
  d.Add(d.Laid({{-42, 28, 0}, {-10, 74, 0}}, {{42, 28, 0}, {10, 74, 0}}, 2, 10, 8), c.main,
    Printed("bib" + NameOf({c.main, c.pale}), 84, 46, 3,
      [&](Canvas& p) {
        p.FillAll(c.main);
        p.Fill(Art::Box(0, 4, 84, 2), c.pale);
        p.Fill(Art::Star({42, 16}, 6, 2.8f, 5), c.pale);
      }),
    Stuff::Silk);
  d.Add(d.Around(
          neck, [](float a) { return 204 + 10 * std::max(0.f, Cos(a)); }, [](float, float) { return 2.f; }, 16, 44, Dresser::paintTop,
          Dresser::paintEnd),
    c.bodice, print, Stuff::Silk);
  for (int i = 0; i < 3; i++) d.Button(d.Pin(0, 128 + i * 24, 4), 4.6f, gold);
  // Dress 0 has the pale collar with main stripes. Any other dress has gold stripes, and 1 and 2
  // also change the cloth. Both colours go into the print's name, because the painter below reads
  // both.
  Color cape = d.pose.dress == 1 ? c.main : d.pose.dress == 2 ? c.bodice : c.pale, stripe = d.pose.dress ? gold : c.main;
  auto collar = Printed("sailor" + NameOf({cape, stripe}), 60, 60, 3, [&](Canvas& p) {
    p.FillAll(cape);
    p.Fill(Art::Box(0, 42, 60, 5), stripe);
    p.Fill(Art::Box(0, 50, 60, 2), stripe);
  });
  // In front the hem climbs from about 82 to 34 at the side; behind, it drops from 36 to 86
  // between 118 and 136 degrees, which makes the square flap. Starting the first ramp at -10
  // leaves a slope at the middle, so the two halves meet in a point.
  auto hem = [](float a) {
    float turn = std::abs(a);
    return turn < 90 ? Lerp(84.f, 34.f, Smooth(-10, 80, turn)) : Lerp(36.f, 86.f, Smooth(118, 136, turn));
  };
  // Starts 3 above the neckline to cover the bodice's raw edge, and stands further out toward its
  // hem, from 5 to 8.
  d.Add(d.Around([&](float a) { return neck(a) - 3; }, hem, [](float, float v) { return 5 + 3 * v; }, 5, 72, 0, 0), cape, collar);
  d.Bow(d.Pin(0, 90, 14, -4), 39, c.knot, 1.3f, c.pale);
  d.Star(d.Pin(0, 92, 30, -4), 13, gold);
  d.Belt(190, 209, 6, c.trim, Printed("belt" + NameOf({c.trim, c.main}), 96, 20, 2, [&](Canvas& p) {
    p.FillAll(c.trim);
    p.Fill(Art::Box(0, 3, 96, 2), c.main);
    p.Fill(Art::Box(0, 14, 96, 2), c.main);
  }));
  d.Bow(d.Pin(180, 200, 14), 56, c.knot, 2.4f, c.pale, 34);
  d.Bow(charm(d, 44, 214), 24, c.knot, 2.2f, c.pale);
  // The extra frame moves the star 9 along the charm's own outward axis, so that it sits in front
  // of the bow whatever the tilt of the skirt there.
  d.Star(charm(d, 44, 214) * Frame{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, 9}}, 7, gold);
}

// ---- a parade at midnight

void addParade(Dresser& d) {
  const auto& c = d.colors;
  auto print = d.Print("parade", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), Brush::Down(20, 220, {{0, Tone(c.bodice, 0.1f)}, {1, Tone(c.bodice, -0.1f)}}));
    for (float s : {-1.f, 1.f}) p.Stroke({{s * 74, 60}, {s * 66, 130}, {s * 60, 220}}, 1.3f, gold.WithAlpha(0.8f));
    Art::Points front{{-52, 10}, {52, 10}, {40, 100}, {26, 220}, {-26, 220}, {-40, 100}};
    p.Fill(front, Brush::Down(20, 220, {{0, Tone(c.panel, 0.1f)}, {1, Tone(c.panel, -0.18f)}}));
    // The broad gold line comes first and the thin dark one runs along its middle; in the other
    // order the gold would hide the dark.
    p.Outline(front, 3, gold);
    p.Outline(front, 0.9f, Rgb(0x9A6420));
    // The print is 360 wide, so its x matches degrees around the trunk. Each cord loops just past
    // x, where the buttons below are pinned: row 0 is at y 66 and x 38, its button at 64 and 40.
    // Move the two together.
    for (int i = 0; i < 6; i++) {
      float y = 66 + i * 25.f, x = Lerp(38.f, 20.f, i / 5.f);
      for (float s : {-1.f, 1.f}) {
        auto cord = Art::Curve(
          {{0, y + 5}, {s * x * 0.5f, y + 2}, {s * x, y - 3}, {s * (x + 7), y - 1}, {s * x, y + 3}, {s * x * 0.5f, y + 7}, {0, y + 8}});
        // The wider dark stroke under the gold leaves a rim of 0.5 on each side, which makes the
        // cord look raised.
        p.Stroke(cord, 2.9f, Rgb(0x8A5A1E));
        p.Stroke(cord, 1.9f, gold);
      }
    }
  });
  auto neck = [](float a) { return round(a, 14, 2, 3); };
  d.Add(d.Around(
          neck, [](float a) { return 206 + 16 * std::max(0.f, Cos(a)); }, [](float, float v) { return 3 + 2 * v; }, 16, 44,
          Dresser::paintTop, Dresser::paintEnd),
    c.bodice, print);
  for (int i = 0; i < 6; i++)
    for (float s : {-1.f, 1.f}) d.Button(d.Pin(s * Lerp(40.f, 21.f, i / 5.f), 64 + i * 25, 5.5f), 4.2f, gold);
  auto stand = Printed("standing" + NameOf({c.panel}), 64, 24, 2, [&](Canvas& p) {
    p.FillAll(c.panel);
    p.Fill(Art::Box(0, 0, 64, 4), gold);
    p.Fill(Art::Box(0, 19, 64, 2), gold);
  });
  // Its lower edge is 18 in front and 4 elsewhere, against 14 and 2 for the bodice, so it covers
  // the seam all round.
  d.Add(d.Around([](float a) { return -16 + 6 * std::max(0.f, Cos(a)); }, [](float a) { return round(a, 18, 4, 3); },
          [](float, float v) { return 6 - 2 * v; }, 5, 40, 0, 0),
    c.panel, stand);
  // Epaulettes with their fringe, and a cord to the breast.
  auto fringe = Printed("fringe", 120, 30, 3, [](Canvas& p) {
    // Strands 2.5 wide at a step of 3 leave narrow gaps, and their lengths cycle through 26, 27.3
    // and 28.6 for a ragged end. The ground is left unpainted, and the material's colour is almost
    // transparent, so that the gaps stay open.
    for (int i = 0; i < 40; i++) {
      p.Fill(Art::Box(i * 3.f, 0, 2.5f, 26 + i % 3 * 1.3f, 1), Rgb(0xF6C453));
      p.Fill(Art::Box(i * 3.f + 1.7f, 0, 0.9f, 26), Rgb(0xB98030));
    }
    p.Fill(Art::Box(0, 0, 120, 4), Rgb(0xFFE29A));
  });
  for (int side : {-1, 1}) {
    d.Add(d.Sleeve(
            side, -0.05f, 0.16f, [](float, float v) { return 6 + 9 * std::sqrt(v); }, 6, 32),
      Material{.color = gold.WithAlpha(0.02f), .paint = fringe, .lineWidth = 0});
    // The metal cap overlaps the top of the fringe and ends slightly outside it, about 12.4
    // against 11.7, which hides where the strands begin.
    d.Add(d.Sleeve(side, -0.06f, 0.035f, [](float, float v) { return 7 + 8 * std::sin(v * 2.4f); }, 6, 32), gold, nullptr, Stuff::Metal);
  }
  for (float sink : {30.f, 44.f})
    d.Cord({d.bones.OnTrunk(d.Front({64, 30}, 12)), d.bones.OnTrunk(d.Front({52, 60 + sink}, 11)),
             d.bones.OnTrunk(d.Front({26, 64 + sink}, 10)), d.bones.OnTrunk(d.Front({14, 62}, 8))},
      2.2f, gold);
  d.Belt(192, 212, 8, Tone(c.dark, -0.2f),
    Printed("strap", 96, 20, 2,
      [&](Canvas& p) {
        p.Fill(Art::Box(0, 2, 96, 2), gold);
        p.Fill(Art::Box(0, 16, 96, 2), gold);
      }),
    Stuff::Silk);
  d.Star(d.Pin(0, 204, 12), 15, gold);
  addChain(d, -14, -76, 22, 1.5f, gold);
  addChain(d, -14, -68, 36, 1.5f, gold);
  // The longer chain runs from -14 to -68 with a depth of 36, so its lowest point is at -41
  // degrees and y 242. The star hangs just below that; it has to follow if the chain changes.
  d.Star(charm(d, -41, 246), 8, gold);
}

// ---- out of a book of tales

void addDream(Dresser& d) {
  const auto& c = d.colors;
  auto print = d.Print("dream", [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), Brush::Down(50, 210, {{0, Tone(c.bodice, 0.16f)}, {1, Tone(c.bodice, -0.05f)}}));
    for (float s : {-1.f, 1.f})
      for (float x : {56.f, 84.f}) p.Stroke({{s * x, 50}, {s * x * 0.88f, 220}}, 1.2f, LineOn(c.bodice).WithAlpha(0.55f));
    Art::Points front{{-26, 40}, {26, 40}, {15, 230}, {-15, 230}};
    p.Fill(front, c.panel);
    for (float s : {-1.f, 1.f}) {
      for (int i = 0; i < 18; i++) p.Fill(Art::Ellipse({s * (25.5f - i * 0.6f), 50 + i * 9.f}, 3.6f, 4.2f), c.pale);
      p.Stroke({{s * 24, 40}, {s * 13, 230}}, 1.4f, gold);
    }
    for (int i = 0; i < 6; i++) {
      float y = 100 + i * 17.f, x = 18 - i * 1.3f;
      p.Stroke({{-x, y}, {x, y + 14}}, 2, c.main);
      p.Stroke({{x, y}, {-x, y + 14}}, 2, c.main);
    }
  });
  // The neckline is highest at front and back, 48, and lowest at the sides, 64. Both frills are
  // measured from it, so they follow any change made here.
  auto neck = [](float a) { return 56 - 8 * Cos(a * 2); };
  d.Yoke(d.pose.dress == 1 ? c.main : c.bodice);
  d.Add(d.Around(
          neck, [](float a) { return 204 + 14 * std::max(0.f, Cos(a)); }, [](float, float) { return 2.f; }, 16, 44, Dresser::paintTop,
          Dresser::paintEnd),
    c.bodice, print, Stuff::Silk);
  // Makes one gathered ring: from is its start below the neckline, depth its fall and out its
  // distance from the body. folds has to be a whole number, or the wave would not meet itself
  // where the ring closes. Six columns per fold are enough to carry the wave.
  auto frill = [&](float from, float depth, int folds, float out, Color color, Color edge) {
    auto painted = Printed("frill" + NameOf({color, edge}), 24, 24, 3, [&](Canvas& p) {
      p.FillAll(Brush::Down(0, 24, {{0, Tone(color, -0.12f)}, {0.6f, color}}));
      p.Fill({{0, 24}, {0, 5}, {2, 24}}, LineOn(color).WithAlpha(0.7f));
      p.Fill(Art::Box(0, 19, 24, 2), edge);
    });
    auto mesh =
      d.Around([&](float a) { return neck(a) + from; }, [&](float a) { return neck(a) + from + depth - 3 * Gather(a / 360 * folds); },
        [&](float a, float v) { return out + v * (5 + 5 * Gather(a / 360 * folds)); }, 4, folds * 6, 0, 0);
    // Together these loops run the picture forward and back within each fold: a quarter of the way
    // in gives 0.5, the middle 1, the end 0 again. Neighbouring folds therefore join without a
    // jump, and the crease painted at the left edge falls between them.
    for (auto& point : mesh.points) point.paint.x = std::abs(std::fmod(point.paint.x * folds + 0.001f, 1.f) - 0.5f) * 2;
    for (auto& point : mesh.points) point.paint.x = 1 - point.paint.x;
    d.Add(mesh, color, painted);
  };
  Color ruffle = Lerp(c.main, c.pale, 0.5f);
  // Mixing main with pale can give a tone that looks like bare skin, in which case the plain main
  // colour is used. The upper frill begins 10 higher and ends 16 higher, leaving the lower one
  // visible beneath it.
  frill(6, 26, 22, 3, PassesForSkin(ruffle) ? c.main : ruffle, gold);
  frill(-4, 20, 26, 5, c.pale, Lerp(c.main, c.pale, 0.4f));
  d.Bow(d.Pin(0, 74, 12), 26, c.knot, 1.1f, gold);
  // The middle flower is the lowest and largest: 204 and 11, against 200 and 9 at the ends. Odd
  // places, -1 included, take the trim colour, since any nonzero remainder counts as true.
  for (int i = -2; i <= 2; i++) d.Flower(d.Pin(i * 24, 204 - std::abs(i) * 2, 13), 11 - std::abs(i), i % 2 ? c.trim : Tone(c.main, 0.25f));
  // It is always three o'clock.
  addChain(d, 8, 50, 26, 1.2f, gold);
  // At 34 degrees the chain hangs at about y 230.5, so the watch is centred some 11 below it and
  // seems to hang from it.
  Frame watch = charm(d, 34, 242);
  d.Button(watch, 11, gold);
  Mesh face = Sheet(16, 2, [](float u, float v) { return Vec3{-Sin(u * 360) * v * 8, -Cos(u * 360) * v * 8, 5.6f}; }, true);
  // Lays the picture flat across the disc: x from -8 to 8 becomes 0 to 1. Without this it would be
  // wrapped around the centre. It has to happen before Placed, while the points are still measured
  // from the middle of the watch.
  for (auto& point : face.points) point.paint = {0.5f + point.at.x / 16, 0.5f + point.at.y / 16};
  d.Add(face.Placed(watch),
    Material{.stuff = Stuff::Flat,
      .paint = Printed("watch", 20, 20, 4,
        [](Canvas& p) {
          p.FillAll(Rgb(0xFFFCF2));
          p.Outline(Art::Ellipse({10, 10}, 9, 9), 1, gold);
          p.Stroke({{10, 10}, {10, 3.4f}}, 1, Rgb(0x5A3A5E));
          p.Stroke({{10, 10}, {15, 10}}, 1.3f, Rgb(0x5A3A5E));
        }),
      .lineWidth = 0});
  // What follows goes around the neck, so it is left out when the dress hangs alone. Anything that
  // must show on the hanger belongs above this line.
  if (d.IsOnHanger()) return;
  d.Belt(-30, -20, 3, c.main, Printed("choker", 64, 10, 2, [](Canvas& p) { p.Fill(Art::Box(0, 4, 64, 2), gold); }), Stuff::Silk);
  d.Button(d.Pin(0, -18, 5), 5, gold);
}

// ---- sleeves

void addPuff(Dresser& d, int side) {
  const auto& c = d.colors;
  Color color = d.look.cut == 1 ? c.panel : c.bodice;
  auto print = Printed("puff" + NameOf({color, c.pale}), 120, 60, 5, [&](Canvas& p) {
    p.FillAll(Brush::Down(0, 60, {{0, color}, {0.5f, Tone(color, 0.1f)}, {1, Lerp(color, c.pale, 0.45f)}}));
    // Long and short creases by turns, from its band up and from the shoulder down.
    constexpr float high[]{38, 20, 30, 15, 42, 24, 34, 17, 28, 20};
    // Eleven creases for ten heights: the last lies on the right edge and repeats the height and
    // lean of the first on the left edge, so the print closes around the arm.
    for (int i = 0; i <= 10; i++) {
      float x = i * 12.f, up = high[i % 10], lean = i % 2 ? 5.f : -4.f;
      auto crease = [&](float root, float tip, float wide) {
        auto way = Art::Curve({{x, root}, {x + lean * 0.2f, (root + tip) / 2}, {x + lean, tip}});
        p.Fill(Art::Leaf(way, wide, 0.9f, 0.2f), Tone(color, -0.2f));
        p.Ink(way, 0.7f, LineOn(color).WithAlpha(0.65f), 1, 0);
      };
      crease(60, 60 - up, 2.6f);
      if (i % 2 == 0) crease(12, 12 + up * 0.5f, 1.6f);
    }
  });
  d.Add(d.Sleeve(
          side, -0.06f, 0.215f,
          [](float a, float v) {
            // Maps v to 0.12 to 0.96 of a half wave, so the puff starts about half full at the
            // shoulder, peaks a little before its middle and ends narrow. The clamp keeps the sine
            // from going negative, where this power would give NaN.
            float ball = std::pow(std::sin(std::clamp(v * 0.84f + 0.12f, 0.f, 1.f) * Engine::pi), 0.7f);
            return 2 + 19 * ball + (1 + Gather(a / 360 * 10)) * (1.2f - ball * 0.4f);
          },
          12, 60),
    color, print, Stuff::Silk);
  // The band spans the end of the puff at 0.215, which is also where the ruffle starts, and so
  // hides both edges.
  d.Add(d.Sleeve(side, 0.192f, 0.224f, [](float, float) { return 5.f; }, 3, 24), c.trim, nullptr, Stuff::Silk);
  d.Ruffle(side, 0.215f, 0.268f, 3, 8, 12, c.pale);
}

// A wristband between two frills.
void addCuff(Dresser& d, int side) {
  if (d.IsOnHanger()) return;
  const auto& c = d.colors;
  d.Add(d.Sleeve(side, 0.85f, 0.93f, [](float, float) { return 3.6f; }, 3), c.main, nullptr, Stuff::Silk);
  d.Ruffle(side, 0.92f, 1, 2.5f, 5, 9, c.pale);
  // Running from 0.86 back to 0.79 makes this frill open up the arm, opposite to the one above.
  // Each starts 0.01 inside the band, so no gap shows.
  d.Ruffle(side, 0.86f, 0.79f, 2.5f, 5, 9, c.pale);
}

void addJacketSleeve(Dresser& d, int side) {
  const auto& c = d.colors;
  // v counts from 0 to 1 within this piece, while ElbowFolds is given a place on the whole arm.
  // Hence the Lerp over the same two ends as the sleeve; if they differ, the folds leave the
  // elbow.
  d.AddSleeve(d.SetIn(
                side, 0.9f, [](float a, float v) { return 4 + v * 2 + ElbowFolds(a, Lerp(Dresser::setIn, 0.9f, v)); }, 28, 18),
    Dresser::setIn, 0.9f, c.bodice);
  // The fur takes the place of the cuff and the ruffle, so this cut leaves here.
  if (d.look.cut == 7) {                       // fur
    auto tufts = [](float a, float v) { return 6 + 6 * std::sin(v * Engine::pi) * (0.9f + 0.25f * Gather(a / 360 * 9)); };
    return d.Add(d.Sleeve(side, 0.84f, 0.96f, tufts, 6, 54), c.pale);
  }
  auto cuff = Printed("cuff" + NameOf({c.panel}), 60, 30, 2, [&](Canvas& p) {
    p.FillAll(c.panel);
    p.Fill(Art::Box(0, 0, 60, 4), gold);
    p.Fill(Art::Box(0, 25, 60, 2), gold);
    // The marks at 0 and 60 are each cut in half by the picture's edge and make one whole mark
    // where the cuff closes.
    for (float x : {0.f, 30.f, 60.f}) p.Stroke({{x - 8, 6}, {x, 18}, {x + 8, 6}}, 1.6f, gold);
  });
  d.Add(d.Sleeve(side, 0.76f, 0.93f, [](float, float v) { return 9 - v * 1.5f; }, 5, 28), c.panel, cuff);
  d.Ruffle(side, 0.925f, 0.99f, 4, 5, 9, c.pale);
}

// Silk, gathered above the elbow and open below like a bell.
void addWideSleeve(Dresser& d, int side) {
  const auto& c = d.colors;
  Color veil = Lerp(c.bodice, c.pale, 0.45f);
  auto print = Printed("veil" + NameOf({veil}), 120, 90, 2, [&](Canvas& p) {
    p.FillAll(veil);
    for (int i = 0; i < 40; i++) p.Fill(Art::Star(Scattered(i) * Vec2{120, 80}, 1.8f, 0.6f, 4), c.pale);
    p.Fill(Art::Box(0, 80, 120, 3), gold);
  });
  auto bell = [](float a, float v) { return 5 + 27 * std::pow(v, 1.3f) + v * 3 * Gather(a / 360 * 8); };
  auto sleeve = d.Sleeve(side, 0.42f, 0.86f, bell, 14, 48);
  d.Add(Lining(sleeve), Material{.color = Tone(veil, -0.1f), .lineWidth = 0});
  d.Add(sleeve, Material{.color = veil, .paint = print});
  // The bell stands about 31 out at 0.85 of the arm, and the ruffle takes its 31 from that. A
  // wider or narrower bell needs a new number here.
  d.Ruffle(side, 0.85f, 0.92f, 31, 8, 18, c.pale);
  d.AddSleeve(
    d.Sleeve(
      side, 0.1f, 0.42f,
      [](float a, float v) { return 3.5f + 8 * std::sin(v * Engine::pi) + Gather(a / 360 * 8) * (1 - std::sin(v * Engine::pi)); }, 10, 48),
    0.1f, 0.42f, veil, "", nullptr, Stuff::Silk);
  // Covers the join at 0.42, where the upper piece stops and the bell begins.
  d.Add(d.Sleeve(side, 0.395f, 0.44f, [](float, float) { return 7.4f; }, 2, 24), c.main, nullptr, Stuff::Silk);
  d.Ruffle(side, 0.12f, 0.05f, 3, 8, 12, c.pale);
}

// A broad one whose lower side hangs down, however she holds her arm.
void addKimonoSleeve(Dresser& d, int side) {
  const auto& c = d.colors;
  auto print = Printed("furisode" + NameOf({c.bodice, c.accent, c.hem}), 160, 120, 2, [&](Canvas& p) {
    p.FillAll(Brush::Down(0, 120, {{0, c.bodice}, {0.5f, c.bodice}, {1, c.hem}}));
    for (int i = 0; i < 4; i++)
      Firework(p, {20.f + i * 40, i % 2 ? 52.f : 86.f}, i % 2 ? 13 : 17, i % 2 ? c.pale : Rgb(0xFFF3C0), i % 2 ? gold : c.accent);
    p.Fill(Art::Box(0, 112, 160, 3), gold);
  });
  auto mesh = d.Sleeve(side, -0.1f, 0.86f, [](float, float v) { return 2 + 6 * Smooth(0, 0.16f, v) + 14 * std::pow(v, 0.8f); }, 16, 36);
  for (auto& point : mesh.points) {
    float low = std::max(0.f, point.normal.y + 0.25f);        // its upper side lies on her arm
    // The pull is straight down in the figure's space, not across the arm, and grows along the
    // sleeve. A point facing down gets up to 74 * 1.25 = 92.5, one facing sideways 18.5, and one
    // facing up none.
    point.at.y += 74 * low * Smooth(0.12f, 0.7f, point.paint.y);
  }
  // The points have left the tube their normals were taken from, so this comes after the last move
  // and before the lining and the sleeve use the mesh.
  mesh.Smoothed();
  // The lining shows at her hand alone, not where the sleeve is sewn on.
  auto lining = Printed("sode" + NameOf({c.bodice, c.accent}), 160, 120, 1, [&](Canvas& p) {
    p.FillAll(c.accent);
    p.Fill(Art::Box(0, 0, 160, 40), c.bodice);
  });
  d.Add(Lining(mesh), Material{.color = c.accent, .paint = lining, .lineWidth = 0});
  d.Add(mesh, c.bodice, print);
}

// Too long, and gathered around the hand.
void addLooseSleeve(Dresser& d, int side) {
  const auto& c = d.colors;
  bool isDark = d.look.cut == 1;
  Color color = isDark ? c.bodice : Lerp(c.bodice, c.pale, 0.3f);
  // The dark one starts above the shoulder line. The other starts below it and so has an open
  // upper edge, which the last ruffle here covers.
  float from = isDark ? -0.05f : 0.08f;
  d.AddSleeve(d.Sleeve(
                side, from, 0.94f,
                [=](float a, float v) {
                  // The reversed ends make Smooth fall as v rises: the sleeve swells toward the
                  // hand, then closes to about 5 at its end, under the band at 9.5 to 8.5. The
                  // gathers fade to nothing there too, so they do not poke through it.
                  return 4 + 14 * std::pow(v, 1.4f) * Smooth(1.03f, 0.86f, v) + ElbowFolds(a, Lerp(from, 0.94f, v)) +
                    v * v * Smooth(1, 0.85f, v) * Gather(a / 360 * 10);
                },
                28, 30),
    from, 0.94f, color);
  d.Add(d.Sleeve(side, 0.91f, 1.0f, [](float, float v) { return 9.5f - v; }, 4, 24), isDark ? c.panel : c.main);
  d.Ruffle(side, 0.99f, 1.07f, 7, 7, 11, c.pale);
  if (!isDark) d.Ruffle(side, 0.1f, 0.03f, 3, 8, 12, c.pale);
}

void addGlove(Dresser& d, int side) {
  auto& arm = d.bones.arms[side > 0];
  // Without a visible hand there is nothing to fit the glove to.
  if (arm.shape == Art::Hand::Hidden || d.IsOnHanger()) return;
  auto& hand = HandOf(arm.shape, d.bones.isSmall);
  float slim = d.bones.slim;
  // Takes the mesh by value, so the hand's own mesh stays as it was. Points are raised along their
  // normals first and placed afterwards; side then mirrors the hand for the left or right arm, and
  // slim scales the raised layer along with it.
  auto worn = [&](Mesh mesh, float above) {
    for (auto& point : mesh.points) point.at = point.at + point.normal * above;
    return mesh.Placed(arm.hand * Frame{{side * slim, 0, 0}, {0, slim, 0}, {0, 0, slim}, {}});
  };
  d.Add(worn(hand.skin, 1.3f), {.color = d.colors.pale, .isFine = !d.bones.isSmall});
  Mesh seams = worn(hand.darts, 1.3f);
  seams.Add(worn(hand.creases, 1.5f));
  if (!d.bones.isSmall) d.Add(seams, {.stuff = Stuff::Flat, .color = Rgb(0x9C8CB8), .lineWidth = 0, .isFine = true, .givesShadow = false});
  d.Add(d.Sleeve(side, 0.9f, 1.06f, [](float, float v) { return 2.4f - v; }, 5, 20), d.colors.pale);
}

void addSleeve(Dresser& d, int side) {
  if (d.look.cut == 1) addGlove(d, side);
  switch (d.look.sleeves) {
    // Runs on into the next case on purpose of sharing its cuff: a puff also gets the wristband.
    // The test there keeps the shoulder ruffle for a top with no sleeves, and cut 1 goes without
    // it.
    case Sleeves::Puff: addPuff(d, side);
    case Sleeves::None:
      if (d.look.sleeves == Sleeves::None && d.look.cut != 1) d.Ruffle(side, -0.01f, 0.06f, 3, 9, 11, d.colors.pale);
      addCuff(d, side);
      break;
    case Sleeves::Jacket: addJacketSleeve(d, side); break;
    // Cut 3 hangs its wide sleeve down in kimono fashion; other cuts get the bell.
    case Sleeves::Wide: d.look.cut == 3 ? addKimonoSleeve(d, side) : addWideSleeve(d, side); break;
    case Sleeves::Loose: addLooseSleeve(d, side); break;
  }
}

}

// Three cuts have their tops here and all others go to AddShopTop. The sleeves are chosen
// separately by look.sleeves, though some of them test the cut again, so a new cut may need a look
// at both.
void AddStage(Dresser& d) {
  switch (d.look.cut) {
    case 1: addParade(d); break;
    case 2: addDream(d); break;
    case 0: addPop(d); break;
    default: AddShopTop(d);
  }
  for (int side : {-1, 1}) addSleeve(d, side);
}

}
