/*
 * Paints the cloth of skirts on flat strips and works out the line and shade colours that go with
 * a cloth. PaintSkirt picks one print by `cut`, and each print lays an opaque ground first, then
 * creases, then its ornaments and hem bands, so that later steps cover earlier ones. Ornaments
 * near the hem are placed by their distance from `h`, the lower edge, and so keep their size and
 * place there when a layer is longer. Strips are joined mirrored, so what crosses x = 0 or x = w
 * has to continue in its own reflection. Nothing here is random or remembered: strewn things come
 * from Scattered, and equal arguments ask for equal pictures, as suits what is painted once and
 * reused.
 */
#include "ClothesKit.h"

namespace World::Form::Tailor {

namespace {

// How much colour cloth has of its own: without any it takes that of the sky.
float tinted(Color cloth) { return Smooth(0.03f, 0.12f, std::max({cloth.r, cloth.g, cloth.b}) - std::min({cloth.r, cloth.g, cloth.b})); }

}

// Cloth whose strongest and weakest channels differ by less than 0.03 gets the fixed lilac; from
// 0.12 on the line is the darkened cloth with a quarter of plum. Between these the two blend, so a
// slight change of cloth makes no jump.
Color LineOn(Color cloth) { return Lerp(Rgb(0x8F86B8), Lerp(Tone(cloth, -0.5f), Rgb(0x6A3A5E), 0.25f), tinted(cloth)); }

// Gives a factor for each channel, not a finished colour: the shaded channel divided by the plain
// one. For cloth of 1, 0.5, 0.5 the dark side is 0.8, 0.37, 0.46 and its grey about 0.51; spread
// from that grey by 1.06 and divided by the cloth, the factors are about 0.82, 0.72 and 0.91.
Color ShadeOn(Color cloth) {
  // As dark as its side away from the lamp, so that both are one shape where they meet.
  constexpr float rich = 1.06f;
  Color dark = cloth * Color{0.8f, 0.74f, 0.92f, 1};
  float grey = 0.3f * dark.r + 0.59f * dark.g + 0.11f * dark.b;
  // The floor of 0.05 keeps a black channel from dividing by zero, and the clamp keeps the result
  // from brightening the cloth or dropping below 0.3.
  auto share = [=](float shaded, float plain) { return std::clamp((grey + (shaded - grey) * rich) / std::max(plain, 0.05f), 0.3f, 1.f); };
  return Lerp(Rgb(0xDAD8F2), {share(dark.r, cloth.r), share(dark.g, cloth.g), share(dark.b, cloth.b), 1}, tinted(cloth));
}

// Steps by the two fractions of the R2 sequence, which fill a square evenly for any count, so a
// longer run only adds points to a shorter one. 0 gives 0.5, 0.5 and 1 gives about 0.25, 0.07. `i`
// must not be negative, as fmod keeps the sign.
Vec2 Scattered(int i) { return {std::fmod(0.5f + i * 0.75487767f, 1.f), std::fmod(0.5f + i * 0.56984029f, 1.f)}; }

void Sprinkle(Canvas& p, float w, float h, int count, Color color) {
  for (int i = 0; i < count; i++) {
    Vec2 at = Scattered(i);
    // The power pulls values towards 0, and so heights towards the hem: 0.5 becomes 0.41, which at
    // h = 200 puts the star at about 109 instead of 90. Sizes run through five steps from 1.4 to
    // 4.2.
    float y = h * (1 - std::pow(at.y, 1.3f)) - 10, size = 1.4f + (i * 7 % 5) * 0.7f;
    p.Fill(i % 3 ? Art::Ellipse({at.x * w, y}, size * 0.5f, size * 0.5f) : Art::Star({at.x * w, y}, size * 1.9f, size * 0.5f, 4), color);
  }
}

// `w` and `size` must be above 0, since `step` is also the stride of the loops over the rows.
void Check(Canvas& p, float w, float h, Color ground, Color broad, Color fine, float size) {
  p.FillAll(ground);
  // A whole number of columns makes the pattern close at the strip's edges: w = 100 and size = 18
  // give 6 columns of 16.7. Rows use the same step, which keeps the checks square, and are counted
  // up from the hem.
  float columns = std::max(1.f, std::round(w / size)), step = w / columns;
  for (int i = 0; i < columns; i++) p.Fill(Art::Box((i + 0.3f) * step, 0, step * 0.4f, h), broad.WithAlpha(0.5f));
  // Both sets of broad stripes are half transparent, so they are denser where they cross; the fine
  // lines come after them to stay crisp.
  for (float y = h; y > -size; y -= step) p.Fill(Art::Box(0, y - step * 0.7f, w, step * 0.4f), broad.WithAlpha(0.5f));
  for (int i = 0; i < columns; i++) p.Fill(Art::Box((i + 0.95f) * step - 0.6f, 0, 1.2f, h), fine);
  for (float y = h; y > -size; y -= step) p.Fill(Art::Box(0, y - step * 0.05f - 0.6f, w, 1.2f), fine);
}

void Firework(Canvas& p, Vec2 at, float size, Color inner, Color outer) {
  for (int i = 0; i < 14; i++) {
    // Minus the cosine, because y grows downwards: the first ray points straight up.
    Vec2 way{Sin(i * 360 / 14.f), -Cos(i * 360 / 14.f)};
    p.Ink({at + way * (size * 0.25f), at + way * (size * 0.9f)}, size * 0.13f, Lerp(inner, outer, i % 2 * 0.6f), 0.2f, 1);
    // Sparks of even rays sit just past the tip, which is at 0.9, those of odd rays on the ray
    // itself, so the outline is uneven.
    p.Fill(Art::Ellipse(at + way * (size * (i % 2 ? 0.8f : 1.02f)), size * 0.07f, size * 0.07f), outer);
  }
  p.Fill(Art::Ellipse(at, size * 0.14f, size * 0.14f), inner);
}

void PaintCreases(Canvas& p, float w, float h, Color cloth, float reach) {
  // The creases at 0 and w are cut in half by the edge and completed by the mirrored neighbour.
  // With h = 200 and a reach of 0.7 the soft wedge ends at y = 60 and the thin line within it at
  // 88.
  for (float x : {0.f, w / 2, w}) {
    p.Fill({{x - w * 0.05f, h}, {x, h * (1 - reach)}, {x + w * 0.05f, h}}, Tone(cloth, -0.3f).WithAlpha(0.5f));
    p.Fill({{x - 0.9f, h}, {x, h * (1 - reach * 0.8f)}, {x + 0.9f, h}}, LineOn(cloth).WithAlpha(0.8f));
  }
  // And it is gathered at the waist.
  for (int i = 0; i < 8; i++) {
    // Multiplying by 5 modulo 7 shuffles the lengths: 16, 36, 28, 20, 40, 32, 24, 16. On short
    // strips they are capped at 0.3 of the height.
    float x = (i + 0.5f) * w / 8, length = std::min(h * 0.3f, 16.f + i * 5 % 7 * 4);
    p.Fill({{x - w * 0.022f, 0}, {x + w * 0.022f, 0}, {x, length}}, LineOn(cloth).WithAlpha(0.38f));
  }
}

namespace {

// From one colour into the other; out of the dark it glows on the way instead of turning grey.
Brush dusk(float h, const Colors& c) {
  // Runs from 0 at a brightness of 0.45 up to 1 at 0.25, hence the edges in falling order. For
  // light cloth the colour between is the plain midpoint.
  float dark = Smooth(0.45f, 0.25f, 0.3f * c.over.r + 0.6f * c.over.g + 0.1f * c.over.b);
  Color between = Art::Turn(Lerp(c.over, c.hem, 0.5f), -12 * dark, 1 + 0.45f * dark);
  // White reaches orange by way of gold, not of skin.
  if (PassesForSkin(between)) between = Lerp(gold, c.pale, 0.3f);
  return Brush::Down(0, h, {{0, Tone(c.over, -0.05f)}, {0.35f, c.over}, {0.68f, between}, {1, c.hem}});
}

// Overhangs by 1 at each side, so that no soft end shows where strips meet.
void band(Canvas& p, float w, float y, float height, Color color) { p.Fill(Art::Box(-1, y, w + 2, height), color); }

// Only the upper halves of the circles stand out, as the band covers everything from `y` down. `w`
// should be a whole multiple of `size * 2`, as with w / 16 or w / 22: then a circle is centred on
// each edge and its halves join. The `+ 1` in the loop lets the last one through despite rounding.
void scallops(Canvas& p, float w, float y, float size, Color color) {
  for (float x = 0; x <= w + 1; x += size * 2) p.Fill(Art::Ellipse({x, y}, size, size), color);
  band(p, w, y, 60, color);
}

void bubble(Canvas& p, Vec2 at, float r) {
  p.Fill(Art::Ellipse(at, r, r), Rgb(0xFFFFFF, 0.35f));
  p.Outline(Art::Ellipse(at, r, r), 1.1f, Rgb(0xFFFFFF, 0.95f));
  p.Fill(Art::Ellipse(at + Vec2{-r * 0.35f, -r * 0.4f}, r * 0.25f, r * 0.25f), Rgb(0xFFFFFF));
}

// A star with its tail, rising to the right.
void comet(Canvas& p, Vec2 at, float size, Color color) {
  for (float turn : {-12.f, 0.f, 12.f}) {
    // An angle of 152 points left and down on the canvas, so the tail trails there. The star is
    // painted last and hides the roots of the three wedges.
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

// The outer arc bulges to the left; the inner one has 0.78 of its radius and is shifted right,
// which leaves a thickness of 0.64 of `size` in the middle. The inner arc is joined in reverse, so
// that the outline goes there and back without crossing itself.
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
    p.FillAll(dusk(h, c));
    PaintCreases(p, w, h, c.over, 0.8f);
    if (dress == 2) Sprinkle(p, w, h, 40, Rgb(0xFFF3C0));
    // The square makes the bubbles crowd near the hem and thin out upwards while they shrink: at h
    // = 200 the first is at 174 with a radius of 6.5, the last at about 33 with 1.8.
    for (int i = 0; i < 14; i++) bubble(p, {Scattered(i).x * w, h - 26 - i * i * h / 240}, 6.5f - i * 0.36f);
    scallops(p, w, h - 7, w / 16, dress ? c.trim : c.pale);
    band(p, w, h - 4, 1.6f, dress ? c.pale : gold);
  } else if (layer == Layer::Middle) {
    p.FillAll(c.pale);
    // Each stripe sits in the middle of its eighth, so the gaps at the edges are half gaps and
    // become whole beside the mirrored strip.
    for (int i = 0; i < 8; i++) p.Fill(Art::Box((i + 0.25f) * w / 8, 0, w / 16, h), Lerp(c.middle, c.pale, 0.35f));
    PaintCreases(p, w, h, c.middle);
    band(p, w, h - 12, 12, c.pale);
    band(p, w, h - 13, 2, gold);
    band(p, w, h - 6, 2, c.middle);
  } else {
    // The dress's own colour is used only if its mix with the pale one, which the gradient passes
    // through, would not look like skin.
    Color soda = dress && !PassesForSkin(Lerp(c.under, c.pale, 0.5f)) ? c.under : Rgb(0x8FE6F2);
    p.FillAll(Brush::Down(0, h, {{0, Lerp(soda, c.pale, 0.2f)}, {1, c.pale}}));
    PaintCreases(p, w, h, c.pale);
    band(p, w, h - 9, 3, soda);
  }
}

void paradePrint(Canvas& p, float w, float h, Layer layer, const Colors& c, int dress) {
  if (layer == Layer::Over) {
    p.FillAll(dusk(h, c));
    PaintCreases(p, w, h, c.over, 0.9f);
    Sprinkle(p, w, h, 26, Rgb(0xFFF3C0));
    // A quarter and three quarters of the width lie midway between the creases, on the crests of
    // the two folds; the second comet flies 12 higher.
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
    // Rows start 16 above the hem and repeat every 20, clear of the gold band below them.
    for (float y = h - 16; y > 0; y -= 20) {
      band(p, w, y - 7, 7, lines.WithAlpha(0.55f));
      band(p, w, y + 5, 1, gold);
    }
    PaintCreases(p, w, h, c.middle);
    band(p, w, h - 7, 2.6f, gold);
  } else {
    p.FillAll(Brush::Down(0, h, {{0, Tone(c.under, -0.2f)}, {1, c.under}}));
    PaintCreases(p, w, h, c.under);
    band(p, w, h - 6, 2, gold);
  }
}

void dreamPrint(Canvas& p, float w, float h, Layer layer, const Colors& c, int dress) {
  if (layer == Layer::Over) {
    p.FillAll(dusk(h, c));
    PaintCreases(p, w, h, c.over, 0.75f);
    Color thread = dress == 1 ? gold : dress == 2 ? Rgb(0xFFF0C4) : c.pale;
    if (dress == 2) Sprinkle(p, w, h, 44, Rgb(0xFFF3C0));
    moon(p, {w * 0.25f, h - 34}, 9, thread);
    rabbit(p, {w * 0.75f, h - 30}, 6, thread);
    for (float x : {0.08f, 0.42f, 0.58f, 0.92f}) p.Fill(Art::Star({w * x, h - 46 + x * 12}, 3.4f, 1, 4), thread);
    // The blossoms at both edges have even numbers and therefore one colour, so their halves match
    // across the seam.
    for (int i = 0; i <= 8; i++) blossom(p, {w * i / 8, h - 13}, 3.6f, i % 2 ? thread : Lerp(c.main, c.pale, 0.25f));
    scallops(p, w, h - 4, w / 20, c.trim);
  } else if (layer == Layer::Middle) {
    Color veil = Lerp(c.middle, c.pale, 0.6f);
    p.FillAll(veil);
    for (int i = 0; i < 30; i++) p.Fill(Art::Ellipse(Scattered(i) * Vec2{w, h - 18}, 1.3f, 1.3f), c.pale);
    PaintCreases(p, w, h, veil);
    scallops(p, w, h - 5, w / 20, c.pale);
    band(p, w, h - 9, 1.4f, gold);
  } else {
    p.FillAll(Brush::Down(0, h, {{0, Tone(c.under, -0.08f)}, {1, Lerp(c.under, c.pale, 0.4f)}}));
    PaintCreases(p, w, h, c.under);
    for (int i = 0; i < 4; i++) blossom(p, {w * (i + 0.5f) / 4, h - 20}, 4, i % 2 ? c.pale : Lerp(c.main, c.pale, 0.2f));
    band(p, w, h - 9, 2, gold);
  }
}

void yukataPrint(Canvas& p, float w, float h, Layer layer, const Colors& c) {
  Color ground = layer == Layer::Over ? c.over : layer == Layer::Middle ? c.middle : c.under;
  p.FillAll(Brush::Down(0, h, {{0, ground}, {1, layer == Layer::Over ? c.hem : ground}}));
  PaintCreases(p, w, h, ground);
  if (layer == Layer::Over) {
    Firework(p, {w * 0.27f, h - 44}, 22, Rgb(0xFFF3C0), c.accent);
    Firework(p, {w * 0.76f, h - 74}, 17, c.pale, gold);
    Firework(p, {w * 0.72f, h - 24}, 11, Rgb(0xFFF3C0), Lerp(c.accent, c.pale, 0.4f));
    Sprinkle(p, w, h, 18, c.pale);
  }
  band(p, w, h - 8, 3, layer == Layer::Over ? gold : c.accent);
}

void starryPrint(Canvas& p, float w, float h, Layer layer, const Colors& c) {
  // Each layer begins about where the one above it ends: 0.7 of the way to `main` is followed by
  // 0.6, and `main` by `main`.
  Color top = layer == Layer::Over ? c.over : layer == Layer::Middle ? Lerp(c.over, c.main, 0.6f) : c.main;
  Color low = layer == Layer::Over ? Lerp(c.over, c.main, 0.7f) : layer == Layer::Middle ? c.main : Lerp(c.main, c.pale, 0.45f);
  p.FillAll(Brush::Down(0, h, {{0, top}, {1, low}}));
  PaintCreases(p, w, h, top, 0.9f);
  Sprinkle(p, w, h, 46, Rgb(0xFFF3C0));
  // A constellation along the hem.
  Vec2 stars[]{{0.08f, 40}, {0.2f, 58}, {0.34f, 44}, {0.45f, 62}, {0.62f, 50}, {0.7f, 30}, {0.9f, 42}};
  for (int i = 0; i < 7; i++) {
    Vec2 at{stars[i].x * w, h - stars[i].y};
    // Heights are measured up from the hem. The first star has none before it to be linked with.
    if (i) p.Stroke({{stars[i - 1].x * w, h - stars[i - 1].y}, at}, 0.9f, c.pale.WithAlpha(0.7f));
    p.Fill(Art::Star(at, i % 3 ? 4 : 7, i % 3 ? 1.2f : 2.2f, i % 3 ? 4 : 5), gold);
  }
  scallops(p, w, h - 4, w / 22, gold);
}

void apronPrint(Canvas& p, float w, float h, Layer layer, const Colors& c) {
  Color ground = layer == Layer::Over ? c.main : c.pale;
  p.FillAll(Brush::Down(0, h, {{0, Tone(ground, -0.1f)}, {1, ground}}));
  PaintCreases(p, w, h, ground, 0.85f);
  if (layer == Layer::Over) {
    scallops(p, w, h - 10, w / 18, c.pale);
    band(p, w, h - 20, 2, c.accent);
  } else band(p, w, h - 9, 3, c.accent);
}

void cheerPrint(Canvas& p, float w, float h, Layer layer, const Colors& c) {
  Color ground = layer == Layer::Over ? c.pale : layer == Layer::Middle ? c.main : c.accent;
  p.FillAll(ground);
  if (layer == Layer::Middle)
    for (float x : {0.f, 0.5f}) p.Fill(Art::Box(w * x, 0, w * 0.12f, h), c.pale);
  PaintCreases(p, w, h, ground);
  band(p, w, h - 22, 9, layer == Layer::Over ? c.main : c.accent);
  band(p, w, h - 9, 3, layer == Layer::Over ? c.accent : c.pale);
}

void capePrint(Canvas& p, float w, float h, Layer layer, const Colors& c) {
  Color ground = layer == Layer::Over ? c.main : c.pale;
  p.FillAll(Brush::Down(0, h, {{0, Tone(ground, -0.08f)}, {1, ground}}));
  PaintCreases(p, w, h, ground, 0.8f);
  for (int i = 0; i < 5; i++) {
    Vec2 at{w * (0.1f + 0.2f * i), h - 30 - i % 2 * 16.f};
    // Three strokes through the centre, 60 degrees apart, make a snowflake of six arms.
    for (int k = 0; k < 3; k++)
      p.Stroke({at - Vec2{Sin(k * 60) * 5, Cos(k * 60) * 5}, at + Vec2{Sin(k * 60) * 5, Cos(k * 60) * 5}}, 1.3f,
        layer == Layer::Over ? c.pale : Lerp(c.main, c.pale, 0.5f));
  }
  // All the larger shapes come before all the smaller ones. The scallops overlap, and drawn one by
  // one their rims would cut across their neighbours; this way 1.2 of rim is left along the outer
  // contour only.
  for (int pass = 0; pass < 2 && layer == Layer::Over; pass++)
    for (float x = 0; x <= w + 1; x += w / 12)
      p.Fill(Art::Ellipse({x, h - 6}, w / 18 + 1.2f - pass * 1.2f, 9 - pass * 1.2f), pass ? c.pale : Rgb(0xD8CBE0));
}

// `layer` changes nothing here: all three look alike.
void leatherPrint(Canvas& p, float w, float h, Layer layer, const Colors& c) {
  p.FillAll(Brush::Down(0, h, {{0, c.bodice}, {1, Tone(c.bodice, 0.12f)}}));
  PaintCreases(p, w, h, c.bodice, 0.9f);
  band(p, w, h - 9, 2, silver);
  for (float x = w / 16; x < w; x += w / 8) p.Fill(Art::Ellipse({x, h - 17}, 2.2f, 2.2f), silver);
}

}

// Cut 0 and any number without a case get the pop print. `dress` matters only to that one and to
// cuts 1 and 2.
void PaintSkirt(Canvas& p, float w, float h, Layer layer, const Colors& c, int cut, int dress) {
  switch (cut) {
    case 1: return paradePrint(p, w, h, layer, c, dress);
    case 2: return dreamPrint(p, w, h, layer, c, dress);
    case 3: return yukataPrint(p, w, h, layer, c);
    case 4: return starryPrint(p, w, h, layer, c);
    case 5: return apronPrint(p, w, h, layer, c);
    case 6: return cheerPrint(p, w, h, layer, c);
    case 7: return capePrint(p, w, h, layer, c);
    case 8: return leatherPrint(p, w, h, layer, c);
    default: return popPrint(p, w, h, layer, c, dress);
  }
}

}
