#include "ClothesKit.h"

#include <fmt/format.h>

namespace World::Form::Tailor {

using Art::Bottom;

namespace {

enum class Layer { Over, Middle, Under };

Color creaseOf(Color cloth) { return Lerp(Tone(cloth, -0.6f), Rgb(0x6A3A5E), 0.4f); }

// Where cloth dips between two folds a line runs up from the hem. A strip holds two folds.
void creases(Canvas& p, float w, float h, Color cloth, float reach = 0.7f) {
  for (float x : {0.f, w / 2, w}) {
    p.Fill({{x - w * 0.05f, h}, {x, h * (1 - reach)}, {x + w * 0.05f, h}}, Tone(cloth, -0.3f).WithAlpha(0.5f));
    p.Fill({{x - 0.9f, h}, {x, h * (1 - reach * 0.8f)}, {x + 0.9f, h}}, creaseOf(cloth).WithAlpha(0.8f));
  }
}

void band(Canvas& p, float w, float y, float height, Color color) { p.Fill(Art::Box(-1, y, w + 2, height), color); }

void scallops(Canvas& p, float w, float y, float size, Color color) {
  for (float x = 0; x <= w + 1; x += size * 2) p.Fill(Art::Ellipse({x, y}, size, size), color);
  band(p, w, y, 60, color);
}

void bubble(Canvas& p, Vec2 at, float r) {
  p.Fill(Art::Ellipse(at, r, r), Rgb(0xFFFFFF, 0.35f));
  p.Outline(Art::Ellipse(at, r, r), 1.1f, Rgb(0xFFFFFF, 0.95f));
  p.Fill(Art::Ellipse(at + Vec2{-r * 0.35f, -r * 0.4f}, r * 0.25f, r * 0.25f), Rgb(0xFFFFFF));
}

void stars(Canvas& p, float w, float h, int count, Color color) {
  for (int i = 0; i < count; i++) {
    float y = h * (1 - std::pow((i * 53 % 89) / 89.f, 1.3f)) - 10, size = 1.4f + (i * 7 % 5) * 0.7f;
    p.Fill(i % 3 ? Art::Ellipse({(i * 37 % 97) / 97.f * w, y}, size * 0.5f, size * 0.5f)
                 : Art::Star({(i * 37 % 97) / 97.f * w, y}, size * 1.9f, size * 0.5f, 4),
      color);
  }
}

// A star with its tail, rising to the right.
void comet(Canvas& p, Vec2 at, float size, Color color) {
  for (float turn : {-12.f, 0.f, 12.f}) {
    float a = (152 + turn) * Engine::pi / 180, length = size * (turn ? 3 : 4.4f);
    Vec2 way{std::cos(a), std::sin(a)}, side{-way.y * size * 0.22f, way.x * size * 0.22f};
    p.Fill({at + side, at - side, at + way * length}, color.WithAlpha(turn ? 0.5f : 0.85f));
  }
  p.Fill(Art::Star(at, size, size * 0.42f, 5, -14), color);
}

void blossom(Canvas& p, Vec2 at, float size, Color color) {
  for (int k = 0; k < 5; k++) p.Fill(Art::Ellipse(at + Vec2{Sin(k * 72), -Cos(k * 72)} * (size * 0.55f), size * 0.5f, size * 0.5f), color);
  p.Fill(Art::Ellipse(at, size * 0.3f, size * 0.3f), gold);
}

void rabbit(Canvas& p, Vec2 at, float size, Color color) {
  p.Fill(Art::Ellipse(at, size, size * 0.86f), color);
  for (float s : {-1.f, 1.f}) p.Fill(Art::Ellipse(at + Vec2{s * size * 0.42f, -size * 1.35f}, size * 0.26f, size * 0.8f, s * 9), color);
}

void moon(Canvas& p, Vec2 at, float size, Color color) {
  Art::Points outer, inner;
  for (int i = 0; i <= 20; i++) {
    float a = -60 + i * 12.f;
    outer.push_back(at + Vec2{-Cos(a - 60) * size, Sin(a - 60) * size});
    inner.push_back(at + Vec2{size * 0.42f, -size * 0.1f} + Vec2{-Cos(a - 60) * size * 0.78f, Sin(a - 60) * size * 0.78f});
  }
  p.Fill(Art::Join(outer, Art::Points(inner.rbegin(), inner.rend())), color);
}

void popPrint(Canvas& p, float w, float h, Layer layer, const Colors& c, int dress) {
  if (layer == Layer::Over) {
    p.FillAll(Brush::Down(0, h, {{0, Tone(c.over, -0.08f)}, {0.45f, c.over}, {1, c.hem}}));
    creases(p, w, h, c.over, 0.8f);
    if (dress == 2) stars(p, w, h, 40, Rgb(0xFFF3C0));
    for (int i = 0; i < 14; i++) bubble(p, {(i * 37 % 100) / 100.f * w, h - 26 - i * i * h / 240}, 6.5f - i * 0.36f);
    scallops(p, w, h - 7, w / 16, dress ? c.trim : c.pale);
    band(p, w, h - 4, 1.6f, dress ? c.pale : gold);
  } else if (layer == Layer::Middle) {
    p.FillAll(c.pale);
    for (int i = 0; i < 8; i++) p.Fill(Art::Box((i + 0.25f) * w / 8, 0, w / 16, h), Lerp(c.middle, c.pale, 0.35f));
    creases(p, w, h, c.middle);
    band(p, w, h - 12, 12, c.pale);
    band(p, w, h - 13, 2, gold);
    band(p, w, h - 6, 2, c.middle);
  } else {
    Color soda = dress ? c.under : Rgb(0x8FE6F2);
    p.FillAll(Brush::Down(0, h, {{0, Lerp(soda, c.pale, 0.2f)}, {1, c.pale}}));
    creases(p, w, h, c.pale);
    band(p, w, h - 9, 3, soda);
  }
}

void paradePrint(Canvas& p, float w, float h, Layer layer, const Colors& c, int dress) {
  if (layer == Layer::Over) {
    p.FillAll(Brush::Down(0, h, {{0, c.over}, {0.5f, c.over}, {1, c.hem}}));
    creases(p, w, h, c.over, 0.9f);
    stars(p, w, h, 26, Rgb(0xFFF3C0));
    for (float x : {0.25f, 0.75f}) comet(p, {w * x + 4, h - 26 - (x > 0.5f ? 12 : 0)}, 7, gold);
    band(p, w, h - 12, 4, gold);
    band(p, w, h - 5, 1.6f, gold);
  } else if (layer == Layer::Middle) {
    p.FillAll(c.middle);
    Color lines = dress == 1 ? c.main : c.dark;
    for (int i = 0; i < 4; i++) {
      p.Fill(Art::Box((i + 0.3f) * w / 4, 0, w / 10, h), lines.WithAlpha(0.55f));
      p.Fill(Art::Box((i + 0.78f) * w / 4, 0, 1, h), gold);
    }
    for (float y = h - 16; y > 0; y -= 20) {
      band(p, w, y - 7, 7, lines.WithAlpha(0.55f));
      band(p, w, y + 5, 1, gold);
    }
    creases(p, w, h, c.middle);
    band(p, w, h - 7, 2.6f, gold);
  } else {
    p.FillAll(Brush::Down(0, h, {{0, Tone(c.under, -0.2f)}, {1, c.under}}));
    creases(p, w, h, c.under);
    band(p, w, h - 6, 2, gold);
  }
}

void dreamPrint(Canvas& p, float w, float h, Layer layer, const Colors& c, int dress) {
  if (layer == Layer::Over) {
    p.FillAll(Brush::Down(0, h, {{0, c.over}, {0.4f, c.over}, {1, c.hem}}));
    creases(p, w, h, c.over, 0.75f);
    Color thread = dress == 1 ? gold : dress == 2 ? Rgb(0xFFF0C4) : c.pale;
    if (dress == 2) stars(p, w, h, 44, Rgb(0xFFF3C0));
    moon(p, {w * 0.25f, h - 34}, 9, thread);
    rabbit(p, {w * 0.75f, h - 30}, 6, thread);
    for (float x : {0.08f, 0.42f, 0.58f, 0.92f}) p.Fill(Art::Star({w * x, h - 46 + x * 12}, 3.4f, 1, 4), thread);
    for (int i = 0; i <= 8; i++) blossom(p, {w * i / 8, h - 13}, 3.6f, i % 2 ? thread : Lerp(c.main, c.pale, 0.25f));
    scallops(p, w, h - 4, w / 20, c.trim);
  } else if (layer == Layer::Middle) {
    Color veil = Lerp(c.middle, c.pale, 0.6f);
    p.FillAll(veil);
    for (int i = 0; i < 30; i++) p.Fill(Art::Ellipse({(i * 37 % 97) / 97.f * w, h - 18 - (i * 53 % 89) / 89.f * h}, 1.3f, 1.3f), c.pale);
    creases(p, w, h, veil);
    scallops(p, w, h - 5, w / 20, c.pale);
    band(p, w, h - 9, 1.4f, gold);
  } else {
    p.FillAll(Brush::Down(0, h, {{0, Tone(c.under, -0.08f)}, {1, Lerp(c.under, c.pale, 0.4f)}}));
    creases(p, w, h, c.under);
    for (int i = 0; i < 4; i++) blossom(p, {w * (i + 0.5f) / 4, h - 20}, 4, i % 2 ? c.pale : Lerp(c.main, c.pale, 0.2f));
    band(p, w, h - 9, 2, gold);
  }
}

class Skirts {
public:
  explicit Skirts(Dresser& d) : d(d), c(d.colors) {}

  void Add(const Bell& bell, const Tier& tier, Layer layer, bool isLined = false) {
    float at = std::pow((tier.to - bell.top) / (bell.hem - bell.top), bell.curve);
    float w = std::round((bell.flare * at + tier.end) * 12 / tier.folds), h = tier.to - tier.from + tier.slant;
    Color color = layer == Layer::Over ? c.over : layer == Layer::Middle ? c.middle : c.under;
    auto name = fmt::format("skirt {} {} {} {} {}", d.look.cut, d.pose.dress, (int)layer, w, h) + NameOf({c.main, c.accent});
    auto paint = Printed(name, (int)w, (int)h, 3, [&](Canvas& p) {
      (d.look.cut == 1 ? paradePrint : d.look.cut == 2 ? dreamPrint : popPrint)(p, w, h, layer, c, d.pose.dress);
    });
    auto mesh = d.Make(bell, tier);
    // What is seen from within: starry where a skirt opens.
    auto satin = Printed("satin" + NameOf({c.hem, c.trim}), 90, 300, 2, [&](Canvas& p) {
      p.FillAll(Brush::Down(0, 300, {{0, Tone(c.hem, -0.35f)}, {1, Tone(c.hem, -0.05f)}}));
      stars(p, 90, 300, 36, Lerp(c.trim, c.pale, 0.3f));
    });
    if (isLined) d.Add(Lining(mesh), Material{.color = Tone(color, -0.2f), .paint = tier.open ? satin : nullptr, .lineWidth = 0});
    d.Add(mesh, color, paint);
  }

  // A train of thin cloth behind her, for rarer dresses.
  void Train() {
    Bell bell{.hem = 760, .flare = 190, .curve = 0.62f};
    Tier tier{.to = 470, .out = 9, .end = 22, .folds = 16, .depth = 22, .open = 62, .slant = 330};
    Color veil = d.pose.dress == 1 ? Lerp(c.main, c.pale, 0.55f) : Lerp(c.main, c.bodice, 0.35f);
    auto paint = Printed(fmt::format("train {} ", d.pose.dress) + NameOf({veil, c.trim}), 150, 420, 2, [&](Canvas& p) {
      p.FillAll(
        Brush::Down(0, 420, {{0, veil.WithAlpha(0.85f)}, {0.6f, veil.WithAlpha(0.6f)}, {1, Lerp(veil, c.pale, 0.4f).WithAlpha(0.5f)}}));
      stars(p, 150, 420, 70, Lerp(gold, c.pale, 0.45f));
      for (float x = 0; x <= 150; x += 15) p.Fill(Art::Ellipse({x, 416}, 7.5f, 9), gold);
      band(p, 150, 400, 2, gold);
    });
    auto mesh = d.Make(bell, tier);
    Material thin{.color = veil.WithAlpha(0.45f), .line = Tone(veil, -0.4f), .paint = paint, .givesShadow = false};
    d.Add(mesh, thin);
    thin.lineWidth = 0;
    d.Add(Lining(mesh), thin);
  }

  void Lace(const Bell& bell, const Tier& tier, Color color, int folds = 40) {
    auto lace = Printed("lace" + NameOf({color}), 24, 20, 3, [&](Canvas& p) {
      p.Fill(Art::Box(0, 0, 24, 10), color);
      for (float x : {0.f, 12.f, 24.f}) p.Fill(Art::Ellipse({x, 10}, 6.4f, 9), color);
      for (float x : {0.f, 12.f, 24.f}) p.Fill(Art::Ellipse({x, 12}, 1.8f, 2.4f), color, Art::Blend::Erase);
      for (float x : {6.f, 18.f}) p.Fill(Art::Ellipse({x, 6}, 1.4f, 1.8f), color, Art::Blend::Erase);
    });
    d.Add(d.Frill(bell, tier, 6, 11, folds, 7), Material{.color = color.WithAlpha(0.02f), .paint = lace, .lineWidth = 0});
  }

  // Around the seat and along both thighs or legs.
  void Legs(float end, float ease, float hem, Color color) {
    auto front = Printed("fly" + NameOf({color, c.trim}), 360, 150, 2, [&](Canvas& p) {
      p.FillAll(color);
      p.Stroke({{180, 20}, {180, 150}}, 1.6f, creaseOf(color));
      p.Stroke(Art::Curve({{190, 20}, {190, 60}, {181, 78}}), 1.2f, creaseOf(color));
      for (float s : {-1.f, 1.f}) p.Stroke(Art::Curve({{180 + s * 34, 22}, {180 + s * 44, 40}, {180 + s * 70, 52}}), 1.6f, c.trim);
    });
    d.Add(
      d.Around([](float) { return 192.f; }, [](float) { return 338.f; }, [](float, float) { return 4.f; }, 14, 40, 190, 340), color, front);
    auto seam = Printed("seam" + NameOf({color, c.trim}), 120, 40, 2, [&](Canvas& p) {
      p.FillAll(color);
      for (float x : {30.f, 90.f}) p.Fill(Art::Box(x - 1.4f, 0, 2.8f, 40), c.trim);
      p.Fill(Art::Box(59.6f, 0, 0.8f, 40), creaseOf(color));
    });
    for (int side : {-1, 1}) {
      auto more = [=](float, float v) {
        float below = v * (end + 0.05f), gathers = end > 0.5f ? std::sin(v * 40) * v * 1.6f : 0;
        return Lerp(ease, hem, v) - 14 * Smooth(0.05f, 0, below) + gathers;
      };
      d.Add(d.Leg(side, -0.05f, end, more, end > 0.5f ? 26 : 9, 24), color, seam);
      if (d.pose.outfit == Art::Outfit::Stage)
        d.Add(d.Leg(side, end - 0.016f, end, [=](float, float) { return hem + 1.6f; }, 2, 24), c.trim);
    }
  }

  // Worn below every skirt; and when she sits, what fills the space below her lap.
  void Petticoat() {
    Color cloth = d.look.cut == 1 ? c.dark : Lerp(c.pale, c.main, 0.12f), shade = Tone(cloth, -0.16f);
    d.Add(d.Around([](float) { return 230.f; }, [](float) { return 340.f; }, [](float, float) { return 1.5f; }, 7, 24), cloth);
    for (int side : {-1, 1}) d.Add(d.Leg(side, 0, 0.09f, [](float, float v) { return 2 + v; }, 4, 18), cloth);
    auto &left = d.bones.legs[0], &right = d.bones.legs[1];
    Vec3 down = d.bones.hips.down;
    if (std::max(Dot(Unit(left.knee - left.hip), down), Dot(Unit(right.knee - right.hip), down)) > 0.6f) return;
    auto mesh = Cloth(
      60, 6,
      [&](float u, float v) {
        Vec3 a = Mix(left.hip, left.knee, 0.34f), b = Mix(right.hip, right.knee, 0.34f);
        return Mix(a, b, Lerp(-0.4f, 1.4f, u)) + down * Lerp(-26.f, 44.f, v) + d.bones.hips.near * (5 * v * Gather(u * 10));
      },
      false);
    d.Add(mesh, Material{.color = shade, .takesShadow = false});
  }

  void Stage();
  void School();

private:
  Dresser& d;
  const Colors& c;
};

void Skirts::Stage() {
  using enum Layer;
  if (d.pose.dress && d.look.bottom != Bottom::Long && d.look.bottom != Bottom::Tail) Train();
  switch (d.look.bottom) {
    case Bottom::Frills: {
      Bell bell{.hem = 430, .flare = 150};
      Tier under{.from = 350, .to = 430, .out = -2, .end = 4, .folds = 20, .depth = 10};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale);
      Add(bell, {.from = 300, .to = 392, .out = 2, .end = 9, .folds = 16, .depth = 11}, Middle);
      Add(bell, {.to = 346, .out = 6, .end = 12, .folds = 12, .depth = 13}, Over);
      break;
    }
    case Bottom::Pleats: {
      Bell bell{.hem = 420, .flare = 128, .curve = 0.9f};
      Tier under{.from = 350, .to = 424, .out = -6, .end = -2, .folds = 24, .depth = 8};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 36);
      Add(bell, {.to = 400, .out = 1, .end = 5, .folds = 20, .depth = 13, .isPressed = true}, Middle);
      Add(bell, {.to = 306, .out = 6, .end = 16, .folds = 12, .depth = 12, .back = 30}, Over);
      break;
    }
    case Bottom::Bell: {
      Bell bell{.hem = 490, .flare = 184, .curve = 0.62f};
      Tier under{.from = 400, .to = 488, .out = -4, .end = 2, .folds = 22, .depth = 11};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 48);
      Add(bell, {.from = 330, .to = 444, .out = 1, .end = 8, .folds = 18, .depth = 12}, Middle);
      Add(bell, {.to = 388, .out = 4, .end = 12, .folds = 14, .depth = 15}, Over);
      break;
    }
    case Bottom::Long: {
      Bell bell{.hem = 760, .flare = 172, .curve = 0.72f};
      Tier under{.from = 440, .to = 770, .out = -4, .end = 0, .folds = 16, .depth = 20};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 44);
      Add(bell, {.from = 380, .to = 650, .out = 2, .end = 8, .folds = 14, .depth = 18}, Middle);
      Add(bell, {.to = 470, .out = 6, .end = 12, .folds = 12, .depth = 16, .back = 60}, Over);
      break;
    }
    case Bottom::Tail: {
      Bell bell{.hem = 410, .flare = 118, .curve = 0.9f}, tails{.hem = 640, .flare = 150, .curve = 0.72f};
      Add(bell, {.to = 396, .out = 0, .end = 2, .folds = 22, .depth = 11, .isPressed = true}, Middle, true);
      Add(tails, {.to = 400, .out = 6, .end = 16, .folds = 12, .depth = 16, .open = 46, .slant = 300}, Over, true);
      break;
    }
    case Bottom::Balloon: {
      Bell bell{.hem = 440, .flare = 120, .curve = 0.8f};
      Tier under{.from = 350, .to = 436, .out = -4, .end = 8, .folds = 20, .depth = 12};
      Add(bell, under, Under, true);
      Lace(bell, under, c.pale, 36);
      Add(bell, {.to = 392, .out = 4, .end = 4, .folds = 14, .depth = 8, .puff = 36}, Over);
      break;
    }
    case Bottom::Shorts: {
      Legs(0.125f, 3, 8, d.look.cut == 1 ? c.middle : Lerp(c.panel, c.pale, 0.6f));
      Bell bell{.hem = 430, .flare = 130, .curve = 0.8f};
      Add(bell, {.to = 330, .out = 2, .end = 6, .folds = 18, .depth = 12, .open = 40, .slant = 110}, Under, true);
      Add(bell, {.to = 280, .out = 5, .end = 12, .folds = 14, .depth = 13, .open = 36, .slant = 100}, Over, true);
      break;
    }
    case Bottom::Trousers: {
      Legs(0.82f, 4, 6, c.bodice);
      Bell bell{.hem = 430, .flare = 110, .curve = 0.8f};
      Add(bell, {.to = 260, .out = 4, .end = 10, .folds = 12, .depth = 10, .open = 60, .slant = 240}, Over, true);
      break;
    }
  }
}

void Skirts::School() {
  Bell bell{.hem = 440, .flare = 118};
  auto mesh = d.Make(bell, {.to = 440, .out = 1, .end = 3, .folds = 22, .depth = 10, .isPressed = true});
  Color cloth = Rgb(0x5A628F);
  d.Add(Lining(mesh), Material{.color = Tone(cloth, -0.2f), .lineWidth = 0});
  d.Add(mesh, cloth);
}

}

void AddSkirt(Dresser& d) {
  Skirts skirts(d);
  if (d.look.bottom != Bottom::Shorts && d.look.bottom != Bottom::Trousers) skirts.Petticoat();
  d.pose.outfit == Art::Outfit::Stage ? skirts.Stage() : skirts.School();
}

}
