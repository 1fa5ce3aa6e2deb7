/*
 * Builds skirts, shorts and trousers for stage dresses, and plain skirts for other clothes. A Bell
 * gives the overall flare and a Tier one strip of cloth on it. The dresser makes a mesh from both,
 * which is added with a lining where its inside can be seen and with a print whose size follows
 * from the strip. For the stage, something opaque comes first beneath the skirt, then the tiers
 * from the inside outwards, and last the overlay below the belt. Trousers and the wrapped skirt
 * are shaped directly on trunk and legs instead.
 */
#include "ClothesKit.h"

#include <fmt/format.h>

namespace World::Form::Tailor {

using Art::Bottom;

namespace {

// Keeps references to the dresser and its colours, so it must not outlive them. Stage goes before
// Overlay.
class Skirts {
public:
  explicit Skirts(Dresser& d) : d(d), c(d.colors) {}

  void Add(const Bell& bell, const Tier& tier, Layer layer, bool isLined = false) {
    // The share of the flare that is reached at the lower edge of the tier. `tier.to` must not lie
    // above `bell.top`, or the power of a negative number gives NaN.
    float at = std::pow((tier.to - bell.top) / (bell.hem - bell.top), bell.curve);
    // More folds make a narrower print. A tier ending at the hem with a flare of 176, an end of 4
    // and 20 folds gets 180 * 12 / 20 = 108. The slant is added to the height because it makes the
    // cloth longer.
    float w = std::round((bell.flare * at + tier.end) * 12 / tier.folds), h = tier.to - tier.from + tier.slant;
    Color color = layer == Layer::Over ? c.over : layer == Layer::Middle ? c.middle : c.under;
    // The name holds what the picture depends on: cut, dress, layer, size and colours. A new
    // influence on PaintSkirt has to be added here, or different pictures would share a name.
    auto name = fmt::format("skirt {} {} {} {} {}", d.look.cut, d.pose.dress, (int)layer, w, h) + NameOf({c.main, c.accent, c.over, c.hem});
    auto paint = Printed(name, (int)w, (int)h, 3, [&](Canvas& p) { PaintSkirt(p, w, h, layer, c, d.look.cut, d.pose.dress); });
    auto mesh = d.Make(bell, tier);
    // What is seen from within: starry where a skirt opens.
    auto satin = Printed("satin" + NameOf({c.hem, c.trim}), 90, 300, 2, [&](Canvas& p) {
      p.FillAll(Brush::Down(0, 300, {{0, Tone(c.hem, -0.35f)}, {1, Tone(c.hem, -0.05f)}}));
      Sprinkle(p, 90, 300, 36, Lerp(c.trim, c.pale, 0.3f));
    });
    if (isLined) d.Add(Lining(mesh), Material{.color = Tone(color, -0.2f), .paint = tier.open ? satin : nullptr, .lineWidth = 0});
    d.Add(mesh, color, paint);
  }

  // A train of silk behind her, for rarer dresses.
  void Train() {
    Bell bell{.hem = 760, .flare = 190, .curve = 0.62f};
    Tier tier{.to = 470, .out = 9, .end = 22, .folds = 16, .depth = 22, .open = 62, .slant = 330};
    Color veil = d.pose.dress == 1 ? Lerp(c.main, c.pale, 0.55f) : Lerp(Rgb(0x4C4CA8), c.main, 0.22f);
    // A thin veil in such a colour would look like bare skin, so it turns to pale gold.
    if (PassesForSkin(veil)) veil = Lerp(gold, c.pale, 0.4f);
    auto paint = Printed(fmt::format("train {} ", d.pose.dress) + NameOf({veil, c.trim}), 150, 420, 2, [&](Canvas& p) {
      p.FillAll(Brush::Down(0, 420, {{0, veil}, {1, Lerp(veil, c.pale, 0.45f)}}));
      // Creases at 0 and at 150 are cut in half by the edges of the print, and the halves join
      // where it repeats.
      for (float x : {0.f, 75.f, 150.f}) {
        p.Fill({{x - 14, 420}, {x, 40}, {x + 14, 420}}, Tone(veil, -0.25f).WithAlpha(0.3f));
        p.Fill({{x - 1, 420}, {x, 60}, {x + 1, 420}}, Tone(veil, -0.4f).WithAlpha(0.7f));
        p.Fill({{x + 28, 420}, {x + 37, 80}, {x + 46, 420}}, c.pale.WithAlpha(0.3f));
      }
      Sprinkle(p, 150, 420, 70, Lerp(gold, c.pale, 0.45f));
      for (float x = 0; x <= 150; x += 15) p.Fill(Art::Ellipse({x, 416}, 7.5f, 9), gold);
      p.Fill(Art::Box(0, 400, 150, 2), gold);
    });
    auto mesh = d.Make(bell, tier);
    // In one piece: where it overlaps itself it is no denser.
    mesh.Add(Lining(mesh));
    d.Add(mesh, Material{.stuff = Stuff::Flat, .color = veil, .paint = paint, .lineWidth = 0, .givesShadow = false});
  }

  void Lace(const Bell& bell, const Tier& tier, Color color, int folds = 40) {
    auto lace = Printed("lace" + NameOf({color}), 24, 20, 3, [&](Canvas& p) {
      p.Fill(Art::Box(0, 0, 24, 10), color);
      for (float x : {0.f, 12.f, 24.f}) p.Fill(Art::Ellipse({x, 10}, 6.4f, 9), color);
      // The holes are erased from what is already painted, so they must come after the band and
      // the scallops.
      for (float x : {0.f, 12.f, 24.f}) p.Fill(Art::Ellipse({x, 12}, 1.8f, 2.4f), color, Art::Blend::Erase);
      for (float x : {6.f, 18.f}) p.Fill(Art::Ellipse({x, 6}, 1.4f, 1.8f), color, Art::Blend::Erase);
    });
    // The cloth itself is nearly invisible and only the print shows. A solid colour would fill the
    // holes and the gaps between the scallops.
    d.Add(d.Frill(bell, tier, 6, 11, folds, 7), Material{.color = color.WithAlpha(0.02f), .paint = lace, .lineWidth = 0});
  }

  void Apron(const Bell& bell) {
    Tier tier{.to = 366, .out = 12, .end = 30, .folds = 24, .depth = 5, .apron = 50};
    auto mesh = d.Make(bell, tier);
    // Spreads the print by the sideways angle seen from the hips instead of by folds. The middle
    // of the apron gets 0.5, which is 75 on the canvas, where the heart is painted.
    for (auto& point : mesh.points) point.paint.x = (std::atan2(d.bones.hips.Back(point.at).x, 90.f) + 0.9f) / 1.8f;
    d.Add(mesh, c.pale, Printed("kitchen" + NameOf({c.accent}), 150, 170, 2, [&](Canvas& p) {
      p.FillAll(c.pale);
      auto heart = Art::Heart({75, 92}, 16);
      p.Fill(heart, c.accent);
      p.Outline(heart, 1.2f, LineOn(c.accent));
      p.Fill(Art::Box(0, 146, 150, 3), c.accent);
    }));
    d.Add(d.Frill(bell, tier, 4, 16, 44, 9), c.pale);
  }

  // One cloth around her down to the ankles, the left side over the right.
  void Wrap() {
    // The middle between two opposite points on the leg is its axis at height `t`.
    auto leg = [&](int side, float t) { return Mix(d.bones.OnLeg(side, 0.25f, t), d.bones.OnLeg(side, 0.75f, t), 0.5f); };
    auto mesh = Cloth(
      48, 40,
      [&](float u, float v) {
        // Heights from 312 to 884 correspond to 0 to 1 along the leg. The hem at 866 is therefore
        // at about 0.97, just above the ankle.
        float angle = u * 360 - 180, y = Lerp(200.f, 866.f, v), t = std::max(0.f, (y - 312) / 572);
        // The left side stands out a little where it ends, but not from under the sash.
        float fold = std::exp(-std::pow((angle + 24) / 7, 2.f)) * 4 * Smooth(206, 236, y);
        // The height is held at 330, as the trunk is of no use further down. From 350 on, the seat
        // no longer counts in the blend below.
        Vec3 seat = d.bones.OnTrunk(d.Trunk(angle, std::min(y, 330.f), 6 + fold));
        // Tight around both legs, wherever they go.
        Vec3 left = leg(-1, t), right = leg(1, t), across = (right - left) * 0.5f;
        // Half the distance from the front to the back of a leg, so its radius.
        float girth = (d.bones.OnLeg(1, 0, t) - d.bones.OnLeg(1, 0.5f, t)).Length() / 2, s = Sin(angle), c = Cos(angle);
        // Half the width and depth of a tube that holds both legs with some room. The least values
        // of 44 and 30 keep the skirt from collapsing when the legs are close together.
        float wide = std::max(std::abs(Dot(across, d.bones.hips.right)) + girth + 9, 44.f),
              deep = std::max(std::abs(Dot(across, d.bones.hips.near)) + girth + 8, 30.f) + fold;
        // The further one leg is before the other, the more it needs the corners.
        float square = Lerp(0.75f, 0.35f, std::min(1.f, std::abs(Dot(across, d.bones.hips.near)) / 26));
        // The power is taken of the absolute value and the sign put back afterwards, as a negative
        // base would give NaN.
        Vec3 around = Mix(left, right, 0.5f) + d.bones.hips.right * (std::copysign(std::pow(std::abs(s), square), s) * wide) +
          d.bones.hips.near * (std::copysign(std::pow(std::abs(c), square), c) * deep);
        return d.BesideLegs(Mix(seat, around, Smooth(285, 350, y)), 7);
      },
      true);
    // 360 by 666 is one unit for each degree and for each step in height from 200 to 866.
    auto print = Printed("wrap" + NameOf({c.main, c.accent, c.hem}), 360, 666, 2, [&](Canvas& p) {
      p.FillAll(Brush::Down(0, 666, {{0, c.over}, {0.5f, c.over}, {1, c.hem}}));
      for (int i = 0; i < 26; i++) {
        float size = 14 + i % 4 * 5.f;
        Firework(p, Scattered(i) * Vec2{360, 640} + Vec2{0, 16}, size, i % 2 ? c.pale : Rgb(0xFFF3C0), i % 3 ? c.accent : gold);
      }
      // The painted edge of the upper cloth. It starts at about 156 - 180 = -24 degrees, where the
      // raised fold in the mesh is, so the two must move together.
      p.Fill({{156, 0}, {158, 0}, {151, 666}, {144, 666}}, LineOn(c.over).WithAlpha(0.75f));
      p.Fill(Art::Box(0, 652, 360, 4), gold);
    });
    d.Add(Lining(mesh), Material{.color = c.accent, .lineWidth = 0});
    d.Add(mesh, c.over, print);
  }

  // What lies over the skirt below the belt: a ruffle, the lap of a uniform, petals of thin cloth.
  void Overlay() {
    // These bells follow the shapes in Stage without being the same objects. If a skirt there gets
    // wider, its overlay may need it too, or it sinks into the cloth.
    Bell bell{.hem = 430, .flare = 150, .curve = 0.72f};
    if (d.look.bottom == Bottom::Frills) bell = {.hem = 430, .flare = 170, .curve = 0.7f};
    if (d.look.bottom == Bottom::Bell) bell = {.hem = 490, .flare = 184, .curve = 0.62f};
    if (d.look.bottom == Bottom::Balloon) bell = {.hem = 440, .flare = 120, .curve = 0.8f};
    // Only cuts 0, 1 and 2 have an overlay.
    if (d.look.cut == 0) {
      Tier ruffle{.from = 198, .to = 224, .out = 9, .end = 15, .folds = 26, .depth = 7};
      d.Add(d.Make(bell, ruffle), c.pale, Printed("ruffle" + NameOf({c.main, c.trim}), 40, 26, 2, [&](Canvas& p) {
        p.FillAll(c.pale);
        p.Fill(Art::Box(0, 17, 40, 3), d.pose.dress ? gold : c.main);
        for (float x : {0.f, 20.f, 40.f}) p.Fill({{x - 0.8f, 26}, {x, 4}, {x + 0.8f, 26}}, LineOn(c.pale).WithAlpha(0.7f));
      }));
    } else if (d.look.cut == 1) {
      Tier lap{.from = 200, .to = 240, .out = 8, .end = 13, .folds = 12, .depth = 3, .open = 22, .slant = 26};
      auto mesh = d.Make(bell, lap);
      d.Add(Lining(mesh), Material{.color = c.panel, .lineWidth = 0});
      d.Add(mesh, c.bodice, Printed("lap" + NameOf({c.bodice, c.panel}), 60, 60, 2, [&](Canvas& p) {
        p.FillAll(c.bodice);
        p.Fill(Art::Box(0, 47, 60, 5), gold);
        p.Fill(Art::Box(0, 55, 60, 1.6f), gold);
      }));
    } else if (d.look.cut == 2) {
      Tier petals{.from = 200, .to = 296, .out = 7, .end = 12, .folds = 14, .depth = 7};
      // The balloon skirt bulges, so the petals have to swell and stand out further to stay above
      // it.
      if (d.look.bottom == Bottom::Balloon) {
        petals.end = 50;
        petals.puff = 13;
      }
      Color veil = Lerp(c.hem, c.pale, 0.5f), tip = c.pale;
      if (PassesForSkin(veil)) veil = tip = gold;
      auto mesh = d.Make(bell, petals);
      d.Add(mesh,
        Material{.color = veil.WithAlpha(0.02f),
          .paint = Printed("petals" + NameOf({veil, c.trim}), 100, 96, 3,
            [&](Canvas& p) {
              // The outer two are halves that join into a whole petal where the print repeats. The
              // canvas is 96 high like the tier, so the tips at 94 just fit.
              for (float x : {0.f, 50.f, 100.f}) {
                auto petal = Art::Closed(
                  {{x - 24, -4, true}, {x + 24, -4, true}, {x + 25, 50}, {x + 13, 80}, {x, 94, true}, {x - 13, 80}, {x - 25, 50}});
                p.Fill(petal, Brush::Down(0, 94, {{0, veil.WithAlpha(0.35f)}, {1, tip.WithAlpha(0.65f)}}));
                p.Outline(petal, 1.6f, d.pose.dress ? gold : Lerp(c.main, c.pale, 0.35f));
                p.Fill(Art::Star({x, 66}, 6, 1.8f, 4), d.pose.dress ? gold : c.pale);
              }
            }),
          .lineWidth = 0,
          .givesShadow = false});
    }
  }

  void Stage();

private:
  Dresser& d;
  const Colors& c;
};

void Skirts::Stage() {
  using enum Layer;
  // Long and tailed skirts already reach far down and get no train.
  if (d.pose.dress && d.look.bottom != Bottom::Long && d.look.bottom != Bottom::Tail) Train();
  switch (d.look.bottom) {
    case Bottom::Frills: {
      // Tiers overlap so that no gap shows: the top one ends at 374 and the middle one starts at
      // 324, which ends at 428 while the lowest starts at 384. `out` grows from the lowest to the
      // top one, here -2, 2, 6, and keeps them from cutting through each other.
      Bell bell{.hem = 470, .flare = 176, .curve = 0.7f};
      Tier under{.from = 384, .to = 470, .out = -2, .end = 4, .folds = 20, .depth = 10};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale);
      Add(bell, {.from = 324, .to = 428, .out = 2, .end = 9, .folds = 16, .depth = 11}, Middle);
      Add(bell, {.to = 374, .out = 6, .end = 12, .folds = 12, .depth = 13}, Over);
      break;
    }
    case Bottom::Pleats: {
      Bell bell{.hem = 466, .flare = 146, .curve = 0.82f};
      Tier under{.from = 388, .to = 470, .out = -6, .end = -2, .folds = 24, .depth = 8};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 36);
      Add(bell, {.to = 444, .out = 1, .end = 5, .folds = 20, .depth = 13, .isPressed = true}, Middle);
      Add(bell, {.to = 330, .out = 6, .end = 16, .folds = 12, .depth = 12, .back = 30}, Over);
      break;
    }
    case Bottom::Bell: {
      Bell bell{.hem = 490, .flare = 184, .curve = 0.62f};
      Tier under{.from = 400, .to = 488, .out = -4, .end = 2, .folds = 22, .depth = 11};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 48);
      Add(bell, {.from = 330, .to = 444, .out = 1, .end = 8, .folds = 18, .depth = 12}, Middle);
      Add(bell, {.to = 388, .out = 4, .end = 12, .folds = 14, .depth = 15}, Over);
      // Comes after the tiers and uses the same bell, standing off further than the top one.
      if (d.look.cut == 5) Apron(bell);
      break;
    }
    case Bottom::Long: {
      if (d.look.cut == 3) {                   // a true one falls straight
        Wrap();
        break;
      }
      Bell bell{.hem = 760, .flare = 172, .curve = 0.72f};
      Tier under{.from = 440, .to = 770, .out = -4, .end = 0, .folds = 16, .depth = 20};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 44);
      Add(bell, {.from = 380, .to = 650, .out = 2, .end = 8, .folds = 14, .depth = 18}, Middle);
      Add(bell, {.to = 470, .out = 6, .end = 12, .folds = 12, .depth = 16, .back = 60}, Over);
      break;
    }
    case Bottom::Tail: {
      // Two bells, since the tails flare differently from the short pleated skirt beneath. They
      // are open in front and therefore lined.
      Bell bell{.hem = 480, .flare = 130, .curve = 0.9f}, tails{.hem = 640, .flare = 150, .curve = 0.72f};
      Add(bell, {.to = 470, .out = 0, .end = 2, .folds = 22, .depth = 11, .isPressed = true}, Middle, true);
      Add(tails, {.to = 400, .out = 6, .end = 16, .folds = 12, .depth = 16, .open = 46, .slant = 300}, Over, true);
      break;
    }
    case Bottom::Balloon: {
      Bell bell{.hem = 474, .flare = 124, .curve = 0.8f};
      Tier under{.from = 384, .to = 470, .out = -4, .end = 8, .folds = 20, .depth = 12};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 36);
      // `out` and `end` are equal, so the roundness comes from `puff` alone.
      Add(bell, {.to = 426, .out = 4, .end = 4, .folds = 14, .depth = 8, .puff = 36}, Over);
      break;
    }
    case Bottom::Shorts: {
      // Little legs stand wide apart: there the shorts reach to the knee, and the skirt before them nearly closes.
      bool isSmall = d.bones.isSmall;
      float open = isSmall ? 9 : 40, front = isSmall ? 364 : 330;
      AddLegs(d, isSmall ? 0.38f : 0.26f, 3, 9, c.middle, c.trim);
      Bell bell{.hem = 430, .flare = d.pose.dress ? 104.f : 130.f, .curve = 0.8f};             // below the train
      Add(bell, {.to = front, .out = 2, .end = 6, .folds = 18, .depth = 12, .open = open, .slant = 110}, Under, true);
      Add(bell, {.to = 280, .out = 5, .end = 12, .folds = 14, .depth = 13, .open = open * 0.9f, .slant = 100}, Over, true);
      break;
    }
    case Bottom::Trousers: {
      AddLegs(d, 0.77f, 4, 6, c.bodice, c.trim);
      Bell bell{.hem = 430, .flare = 110, .curve = 0.8f};
      Add(bell, {.to = 260, .out = 4, .end = 10, .folds = 12, .depth = 10, .open = 60, .slant = 240}, Over, true);
      break;
    }
  }
}

}

void AddLegs(Dresser& d, float end, float ease, float hem, Color color, Color trim) {
  // Heights on the trunk, while `thigh` is a fraction of the leg. Between 334 and 0.06, which is a
  // height of about 346, the cloth passes from the seat to the single legs.
  constexpr float waist = 192, crotch = 334, thigh = 0.06f;
  // Painted from the front of the leg over her side and back again; the upper third reaches from the waist to the fork.
  auto print = Printed(fmt::format("trousers {} {} ", end, d.bones.isSmall) + NameOf({color, trim}), 120, 180, 2, [&](Canvas& p) {
    p.FillAll(color);
    if (!d.bones.isSmall) {
      p.Fill(Art::Box(95.4f, 0, 1.2f, 60), LineOn(color));
      p.Stroke(Art::Curve({{101, 0}, {101, 36}, {96, 48}}), 0.9f, LineOn(color).WithAlpha(0.6f));
    }
    p.Stroke(Art::Curve({{5, 7}, {10, 20}, {28, 27}}), 1.8f, trim);
    // Centred on 30 of 120, a quarter of the way around, so the stripe runs down the outer side.
    p.Fill(Art::Box(28.8f, 0, 2.4f, 180), trim);
    p.Stroke(Art::Box(52, 18, 14, 17, 2), 1.1f, LineOn(color).WithAlpha(0.7f));
    p.Fill(Art::Box(0, 0, 120, 6), Tone(color, -0.14f));
    // Puts the folds at the knee, which is at 0.5 of the leg. Trousers ending at 0.77 get about
    // 134 of 180. For shorts the result lies below the canvas.
    if (!d.bones.isSmall) PaintLegFolds(p, color, 60 + 120 * (0.5f - thigh) / (end - thigh));
    if (end > 0.5f && !d.bones.isSmall) p.Fill(Art::Box(0, 62, 1.2f, 118), Tone(color, 0.3f));           // pressed
  });
  // Nothing shows where both halves meet.
  d.Add(d.Around([](float) { return 270.f; }, [](float) { return 343.f; }, [](float, float) { return 2.6f; }, 8, 28), color);
  // Fills the top of the thigh. The upper end is drawn in by 11 so that it does not come out
  // through the seat.
  for (int side : {-1, 1})
    d.Add(d.Leg(
            side, -0.05f, 0.11f, [](float, float v) { return 3 - 14 * Smooth(0.2f, 0, v); }, 10, 24),
      Material{.color = color, .lineWidth = 0});
  int above = 10, below = end > 0.5f ? 26 : 7;
  for (int side : {-1, 1}) {
    // Half of the seat, and the seam between both halves.
    auto onSeat = [&](float u, float y, float out) {
      // `half` goes around one half of the seat: `u` 0.8 is the middle of the front, 0.25 the side
      // and 0.7 the middle of the back. From 0.7 to 0.8 the cloth crosses through the body from
      // back to front and closes the half.
      float half = std::fmod(u + 0.2f, 1.f) / 0.9f;
      if (half <= 1) return d.bones.OnTrunk(d.Trunk(side * half * 180, y, out));
      return Mix(d.bones.OnTrunk(d.Trunk(180, y, out)), d.bones.OnTrunk(d.Trunk(0, y, out)), (half - 1) * 9);
    };
    auto mesh = Cloth(
      30, above + below,
      [&](float u, float v) {
        float row = v * (above + below), t = (row - above) / below, gathers = end > 0.5f ? std::sin(t * 40) * t * 1.6f : 0;
        // The margin of 0.01 keeps the row at the fork on the seat despite rounding.
        if (row > above + 0.01f) return d.bones.OnLeg(side, side * u, Lerp(thigh, end, t), Lerp(ease, hem, t) + gathers);
        float y = Lerp(waist, crotch, row / above);
        // `outer` is 0 at the front and back middle and 1 around the side. The side can thus
        // follow a raised leg while the middle stays on the trunk, where both halves have to meet.
        float half = std::fmod(u + 0.2f, 1.f) / 0.9f, outer = Smooth(0, 0.25f, half) * Smooth(1, 0.75f, half);
        return Mix(onSeat(u, y, 4 + 2.5f * Smooth(280, 310, y)), d.bones.OnLeg(side, side * u, (y - 312) / 572, ease),
          Smooth(286, crotch + 6, y) * outer);
      },
      true);
    for (auto& point : mesh.points) {
      float u = point.paint.x, row = point.paint.y * (above + below), y = Lerp(waist, crotch, row / above);
      // Gives the seat a third of the print whatever the number of rows. With 10 rows above and 26
      // below, the fork would otherwise be at 0.28 instead of 0.33.
      point.paint.y = row <= above ? row / above / 3 : (1 + 2 * (row - above) / below) / 3;
      // Both halves are one in the middle.
      float half = std::fmod(u + 0.2f, 1.f) / 0.9f;
      // Points on the middle line get the direction straight out of the trunk, taken from two
      // distances at the same spot. Both halves are then lit alike and the line between them
      // disappears.
      if (y < 300 && (half < 0.02f || half > 0.98f)) {
        float at = half < 0.5f || half > 1.05f ? 0.8f : 0.7f;
        point.normal = Unit(onSeat(at, y, 8) - onSeat(at, y, 4)) * (float)side;
      }
    }
    if (side < 0) mesh.Flipped();
    d.Add(mesh, color, print);
    // The band lies 1.6 outside the hem. The gathers of long trousers add about 1.2 there, so it
    // still covers them.
    d.Add(d.Leg(side, end - 0.016f, end, [=](float, float) { return hem + 1.6f; }, 2, 24), trim);
  }
}

void AddPetticoat(Dresser& d) {
  const auto& c = d.colors;
  Color cloth = d.look.cut == 1 ? c.dark : Tone(c.main, -0.3f), shade = Tone(cloth, -0.16f);
  d.Add(d.Around([](float) { return 230.f; }, [](float) { return 347.f; }, [](float, float) { return 2.2f; }, 9, 32), cloth);
  for (int side : {-1, 1}) d.Add(d.Leg(side, 0, 0.21f, [](float, float v) { return 2 + v; }, 8, 18), cloth);
  auto &left = d.bones.legs[0], &right = d.bones.legs[1];
  Vec3 down = d.bones.hips.down;
  // The sheet is only for raised thighs, as when she sits. One thigh within about 53 degrees of
  // straight down, whose cosine is 0.6, is enough to leave it out.
  if (std::max(Dot(Unit(left.knee - left.hip), down), Dot(Unit(right.knee - right.hip), down)) > 0.6f) return;
  auto mesh = Cloth(
    60, 6,
    [&](float u, float v) {
      // A third of the way along both thighs. The sheet is stretched between these points and 40
      // percent beyond them, and ripples more towards its lower edge.
      Vec3 a = Mix(left.hip, left.knee, 0.34f), b = Mix(right.hip, right.knee, 0.34f);
      return Mix(a, b, Lerp(-0.4f, 1.4f, u)) + down * Lerp(-26.f, 44.f, v) + d.bones.hips.near * (5 * v * Gather(u * 10));
    },
    false);
  d.Add(mesh, Material{.color = shade, .takesShadow = false});
}

// The painter must cover the background itself, as nothing is filled before it. Whatever it
// depends on besides size and the two colours belongs in `name`.
void AddPlainSkirt(Dresser& d, const Bell& bell, const Tier& tier, Color color, const std::string& name,
  const std::function<void(Canvas&, float, float)>& painter) {
  // Counts the whole flare, unlike Skirts::Add, so it suits a tier that reaches down to the hem.
  float w = std::round((bell.flare + tier.end) * 12 / tier.folds), h = tier.to - tier.from;
  auto mesh = d.Make(bell, tier);
  d.Add(Lining(mesh), Material{.color = Tone(color, -0.25f), .lineWidth = 0});
  d.Add(
    mesh, color, Printed(fmt::format("plain {} {} {} ", name, w, h) + NameOf({d.colors.main, color}), (int)w, (int)h, 3, [&](Canvas& p) {
      painter(p, w, h);
      // Creases go over the finished pattern. Pressed pleats have none.
      if (!tier.isPressed) PaintCreases(p, w, h, color, 0.6f);
    }));
}

void AddStageSkirt(Dresser& d) {
  // Shorts and trousers cover her by themselves, so they need no petticoat.
  if (d.look.bottom != Bottom::Shorts && d.look.bottom != Bottom::Trousers) AddPetticoat(d);
  Skirts skirts(d);
  skirts.Stage();
  skirts.Overlay();
}

}
