/*
 * Paints seven whole outdoor pictures, from a wet shopping street to a school roof at sunset. A
 * scene starts with a sky from heaven, lays distant things, ground and near things over one
 * another, and ends with Varnish, so the order of calls decides what hides what. Where a scene has
 * an Eye, it turns a place in the world into a point of the canvas, at lens / z pixels to the
 * unit. One Random with a fixed seed passes through a scene and its helpers, so a draw added or
 * removed changes what is drawn after it.
 */
#include "Brushwork.h"
#include "Scenery.h"
#include "Streets.h"

namespace World::Art::Scenery {

// After the rain, when the shops are still open.
void nightStreet(Canvas& c) {
  Random dice(3);
  Eye eye{488, 700};
  heaven(c, 560, {Rgb(0x0C1240), Rgb(0x1D2468), Rgb(0x453C92), Rgb(0x8A58A8), Rgb(0xD98AA8)}, Rgb(0x8A74C8, 0.7f), {860, 90},
    Rgb(0xFFF0C8, 0.5f), 3);
  Stars(c, dice, 110, 300);
  c.Fill(Ellipse({860, 90}, 26, 26), Rgb(0xFFF8DC));
  Weather weather{Rgb(0x4E4A96), Rgb(0x5A4496), 46, 1};
  const std::vector<std::string> signs{"カフェ", "レコード", "花", "ラーメン", "本", "喫茶", "ケーキ", "楽器", "時計", "写真"};
  const std::vector<Color> cloths{Rgb(0xE8487C), Rgb(0x2FA8C8), Rgb(0xF0A030), Rgb(0x58B068), Rgb(0x8A62D8), Rgb(0xFF7FB0)};
  const uint32_t walls[]{0xC8B8C8, 0xB88C88, 0xD8CCB8, 0x98A0C0, 0xB8A098};
  constexpr float far = 58;
  std::vector<std::pair<House, float>> houses;
  for (float side : {-1.f, 1.f}) {
    // The two sides start at different depths, so that the house fronts do not stand opposite each
    // other in pairs.
    float z = side < 0 ? 2.6f : 3.8f;
    for (int i = 0; z < far; i++) {
      float w = dice.Range(4.4f, 7.2f);
      // Left houses take the even places of the lists and right ones the odd: i = 1 gives 2 on the
      // left and 3 on the right. On one side the ten signs come round again after five houses, the
      // six cloths after three. The integer range ends at 5, the length of walls, and so relies on
      // that bound never being drawn.
      houses.push_back({{z, w, dice.Range(6.4f, 12.5f), Rgb(walls[dice.Range(int64_t{0}, int64_t{5})]),
                          cloths[(size_t)(i * 2 + (side > 0)) % cloths.size()], signs[(size_t)(i * 2 + (side > 0)) % signs.size()]},
        side});
      // Three times in ten a gap as wide as an alley follows the house, otherwise only a seam. The
      // step is at least the width of 4.4, so the loop is sure to reach far.
      z += w + (dice.Value() < 0.3f ? 0.9f : 0.05f);
    }
  }
  // The list holds the whole left side and then the whole right side, both from near to far.
  // Sorted by falling depth, nearer houses are painted over farther ones.
  std::ranges::sort(houses, std::greater{}, [](auto& h) { return h.first.from; });
  Skyline(c, dice, 514, 96, Rgb(0x5A4A98), true);
  for (auto& [house, side] : houses) PaintHouse(c, dice, {eye, weather, side, 3.5f}, house);
  // The ground comes after the houses and before whatever stands in the street; painted later, it
  // would cover lamps, people and cat.
  WetGround(c, eye, 3.5f, far, Rgb(0x4A4284), 0.62f);
  Side left{eye, weather, -1, 3.5f}, right{eye, weather, 1, 3.5f};
  PaintWires(c, right, 9, 11, 4, Rgb(0x4A4468));
  PaintArch(c, right, 20, "星見坂", Rgb(0xE0487C));
  PaintPasserBy(c, eye, weather, 0.5f, 17, Rgb(0xC8A078), Rgb(0xFF5F7A));
  PaintPasserBy(c, eye, weather, -0.6f, 16, Rgb(0x6A88B8), Rgb(0xFFD060));
  for (float z : {10.f, 7.8f, 6.1f}) PaintLamps(c, right, z, 5.4f, Rgb(0xFFD27A));
  PaintClutter(c, dice, left, 4.2f, 18);
  PaintClutter(c, dice, right, 4.6f, 18);
  PaintCat(c, eye, weather, -1.75f, 6.2f, Rgb(0xF4ECE8));
  Varnish(c, 0.5f);
}

// Sheets of music that the wind has taken.
static void flyingNotes(Canvas& c, Random& dice, Vec2 from, Vec2 to, int count, float size) {
  for (int i = 0; i < count; i++) {
    // The half step keeps the sheets off both ends: with 7 of them t runs from 0.07 to 0.93. They
    // shrink on the way to about a third, so a size of 34 is 22.8 at the middle.
    float t = (i + 0.5f) / count, s = size * Lerp(1.f, 0.34f, t);
    // The sine lifts the path into an arch, 70 pixels above the straight line at its middle, since
    // y grows downwards. The last term scatters the sheets around it.
    Vec2 at = Lerp(from, to, t) + Vec2{0, -70 * std::sin(t * Engine::pi)} + Vec2{dice.Range(-24.f, 24.f), dice.Range(-20.f, 20.f)};
    // The placement holds as long as this variable lives, here one turn of the loop, so the next
    // sheet starts again from plain canvas coordinates.
    auto placed = c.Place(at, s, dice.Range(-60.f, 60.f));
    float curl = dice.Range(-0.5f, 0.5f);
    // The sheet narrows from top to bottom: at y = -1 its half width of 0.7 becomes 0.84, at y = 1
    // it becomes 0.56. The square of x moves both side edges the same way, by up to 0.17 at a curl
    // of 0.5, and leaves the middle where it is.
    auto bent = c.Bend([curl](Vec2 p) { return Vec2{p.x * (1 - 0.2f * p.y), p.y * 0.7f + curl * p.x * p.x * 0.7f}; });
    c.Fill(
      Box(-0.7f, -1, 1.4f, 2, 0.02f), Brush::Line({-0.7f, -1}, {0.7f, 1}, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xFFFBF0)}, {1, Rgb(0xB9C8EE)}}));
    // The lines run from -0.8 to 0.64 and so stay on a sheet that reaches from -1 to 1.
    for (int k = 0; k < 5; k++) {
      c.Fill(Box(-0.56f, -0.8f + k * 0.36f, 1.12f, 0.035f), Rgb(0x6D7FB8, 0.8f));
      c.Fill(Ellipse({dice.Range(-0.4f, 0.4f), -0.74f + k * 0.36f}, 0.08f, 0.06f), Rgb(0x4A5A98));
    }
  }
}

static void musicStand(Canvas& c, Vec2 foot, float scale) {
  // The shadow is cast before the placement below, so it is given in canvas coordinates and has to
  // apply scale itself. After the placement, foot is the origin and heights are negative.
  CastShadow(c, foot + Vec2{46, 4} * scale, 96 * scale, 13 * scale, Rgb(0x4A7A78, 0.9f));
  auto placed = c.Place(foot, scale);
  Color steel = Rgb(0x4A4E74), lit = Rgb(0xE8ECFF);
  for (float x : {-36.f, 34.f, 4.f}) c.Stroke({{0, -54}, {x, 2}}, 5, steel);
  c.Stroke({{0, -150}, {0, -40}}, 6, steel);
  c.Stroke({{-1.5f, -150}, {-1.5f, -44}}, 1.6f, lit);
  c.Fill(
    quad({-62, -214}, {54, -222}, {60, -146}, {-56, -138}), Brush::Line({-60, -220}, {60, -140}, {{0, Rgb(0x8088B4)}, {1, Rgb(0x3A3C66)}}));
  c.Fill(quad({-58, -138}, {62, -146}, {62, -139}, {-56, -131}), lit);
  // The last sheet is about to follow the others.
  c.Fill(Closed({{-48, -208, true}, {2, -213, true}, {6, -150, true}, {-42, -146, true}}),
    Brush::Line({-48, -208}, {6, -150}, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xDCE4F8)}}));
  c.Fill(Closed({{4, -213, true}, {34, -232}, {60, -226, true}, {64, -176}, {8, -150, true}}),
    Brush::Line({4, -210}, {64, -180}, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xF4F6FF)}, {1, Rgb(0xA8B8E4)}}));
  // The lines rise 4 over a width of 38, the slant of the sheet's upper edge, and shift by 1 to
  // the right per row to keep along its leaning side.
  for (int i = 0; i < 5; i++) c.Stroke({{-41.f + i, -199.f + i * 10}, {-3.f + i, -203.f + i * 10}}, 1.3f, Rgb(0x6D7FB8));
}

// Grass below a crest, with what blooms in it.
static void hilltop(
  Canvas& c, Random& dice, const std::function<float(float)>& crest, const Greens& greens, const std::vector<Color>& flowers) {
  // Colour of the grass at a point, used for the ground as well as for the blades, so that the two
  // match. Noise varies the light, the first 26 pixels under the crest are brighter, and farther
  // down it gets darker. Above the crest the alpha is 0, which makes blades rooted there
  // invisible.
  auto light = [&](float x, float y) {
    float below = y - crest(x), near = below / 160;
    float sun = 0.62f + 0.75f * (Noise(x * 0.006f, below * 0.03f, 3) - 0.5f) + 0.2f * Rise(26, 0, below) - 0.22f * Rise(0.3f, 1.1f, near);
    return Among(greens.tones, sun).WithAlpha(below < 0 ? 0.f : 1.f);
  };
  // Only rows from 600 down are touched, so a crest must not rise above that row or it would be
  // cut off flat. The edge is softened over 3 pixels, and the clamp to the crest gives its upper
  // pixels the colour of the crest itself.
  Repaint(c, 600, H, [&](float x, float y, Color p) {
    float there = Rise(-1, 2, y - crest(x));
    return there > 0 ? Lerp(p, light(x, std::max(y, crest(x))), there).WithAlpha(1) : p;
  });
  Meadow(c, dice, 660, H + 26, 40, 15000, [&](float x, float y) {
    Color p = light(x, y);
    // The alpha comes from p, not from the blend, because it carries the mark for points above the
    // crest.
    return Lerp(p, greens.tones.back(), dice.Range(-0.14f, 0.2f)).WithAlpha(p.a * 0.9f);
  });
  Dabs dabs(c);
  for (int i = 0; i < 420; i++) {
    // The root is undone by t * t, so the rows are evenly spaced from far to near: i = 210 lies
    // halfway down with a size of 3.7. The test below wants a noise of 0.75 at the middle of the
    // canvas but only 0.5 from 420 pixels away. As x is drawn before that test, changing the test
    // does not move the other flowers.
    float t = std::sqrt(i / 420.f), x = dice.Range(0.f, W), y = Lerp(670.f, H + 10, t * t), size = 1.2f + 5 * t * t;
    // In patches, and not where somebody stands.
    if (y < crest(x) + 3 || Noise(x * 0.009f, y * 0.02f + 40) < 0.5f + 0.25f * Rise(420, 0, std::abs(x - W / 2))) continue;
    // The list of flowers must not be empty, as its size is the divisor. A colour named twice in
    // it turns up twice as often.
    Color color = flowers[(size_t)i % flowers.size()];
    // Five petals a fifth of a turn (1.26) apart, on a ring flatter than it is wide because the
    // meadow is seen at a slant. The last two are lighter, which gives the flower a lit side.
    for (int k = 0; k < 5; k++)
      dabs.Leaf({x + size * 0.6f * std::cos(k * 1.26f), y + size * 0.4f * std::sin(k * 1.26f)}, size, size * 0.7f, k * 1.26f,
        Tone(color, k > 2 ? 0.4f : -0.06f));
    dabs.Dot({x, y}, size * 0.22f, Rgb(0xFFD95E));
  }
}

// Ordered from deep shade to full light. Among picks by brightness and hilltop takes the last one
// as the brightest, so a new tone has to go in at its proper place.
const std::vector<Color> summerGreens{Rgb(0x17553F), Rgb(0x24784A), Rgb(0x4AA552), Rgb(0x8CCF5C), Rgb(0xCFEE7E), Rgb(0xF4FBB8)};

// On the hill above the town, in summer.
void sky(Canvas& c) {
  Random dice(7);
  constexpr float horizon = 664;
  heaven(c, horizon, {Rgb(0x1557C8), Rgb(0x2B7FE8), Rgb(0x63B2F8), Rgb(0xA9DDFC), Rgb(0xE6F7FA)}, Rgb(0xF4FAFF, 0.75f), {230, 20},
    Rgb(0xFFF4D0, 0.95f), 7);
  Color light = Rgb(0xFFFDF6), shade = Rgb(0x86A6E4);
  // The low banks climb from row 660 to row 620, the later ones lying over the earlier.
  for (int i = 0; i < 9; i++)
    Cloud(c, dice, {dice.Range(0.f, W), horizon - 4 - i * 5.f}, dice.Range(150.f, 330.f), Rgb(0xF2FAFC), Rgb(0xB4D4F2), 0.24f);
  Cloud(c, dice, {1130, 650}, 1060, light, shade, 0.6f);
  Cloud(c, dice, {180, 640}, 640, light, Rgb(0x93B4EA), 0.42f);
  Cloud(c, dice, {560, 300}, 300, light, Rgb(0xA6C6F2), 0.2f);
  Cloud(c, dice, {1380, 236}, 380, light, Rgb(0xA0C0F0), 0.2f);
  // Far islands, and the town on its bay.
  std::vector<Color> woods{Rgb(0x3A7C90), Rgb(0x5CA08C), Rgb(0xA4CC98)};
  headland(c, dice, {560, horizon + 2}, 420, 34, woods, Rgb(0xB4DAF4));
  auto land = headland(c, dice, {-260, horizon + 3}, 780, 96, woods, Rgb(0x9CCCEC));
  // What headland gave back is asked for the height of the land at x = 420. Three pixels more sink
  // the foot into the ground, so that no sky shows beneath it.
  lighthouse(c, {420, land(420) + 3}, 46, Rgb(0), Rgb(0xFFFFFF));
  for (int i = 0; i < 150; i++) {
    // The root crowds the houses to the right: half of them lie beyond x = 233 of 330. The square
    // keeps them near the shore: low = 0.5 is only 7.5 pixels up, low = 1 is 30. The same value
    // pales the walls, so higher houses look farther off.
    float x = 330 * std::sqrt(dice.Value()), low = dice.Value(), w = dice.Range(3.f, 7.f), y = horizon - 2 - 30 * low * low;
    c.Fill(Box(x, y - w * 0.7f, w, w * 0.9f), Lerp(Rgb(0xFFFFFF), Rgb(0xC8DCEC), low));
    c.Fill(Box(x - 0.5f, y - w, w + 1, w * 0.4f), Lerp(i % 3 ? Rgb(0xE8937C) : Rgb(0x7AA8C0), Rgb(0xB4D4EC), 0.3f));
  }
  sea(c, horizon, 810, {Rgb(0x3E9BDC), Rgb(0x1F7FC4), Rgb(0xFFFFFF, 0.9f), 300});
  flyingNotes(c, dice, {300, 560}, {900, 150}, 7, 34);
  // This crest stays between rows 691 and 793, below the row 600 at which hilltop begins to paint.
  hilltop(c, dice, [](float x) { return 742 - 46 * std::cos((x - 130) * 0.0024f) + 5 * std::sin(x * 0.02f); }, Greens{summerGreens},
    {Rgb(0xFFFFFF), Rgb(0xFFF3A8), Rgb(0xFFFFFF), Rgb(0xFFB6D0)});
  musicStand(c, {236, 780}, 1);
  Varnish(c, 0.5f);
}

// What changes in the park with the year.
struct Season {
  // Crown, grass and path run from dark to light, sky from the top down to the horizon. They are
  // read by fixed places: crown[4], grass[3], path[0] and sky[1] must exist, and the last grass is
  // taken as the brightest.
  std::vector<Color> crown, grass, path, sky;
  // Distant things fade towards air, edges in the light take on sun, and fallen colours what lies
  // on the ground or sails through the air.
  Color air, sun, fallen;
  // Points towards the light. As y grows downwards, the negative values here mean light from the
  // upper left.
  Vec2 from;
  // Thins out the meadow, makes the leaves of the avenue smaller and swaps the things on the bench
  // for snow.
  bool isSnowy = false;
};

// The seasons are built on the first call and live to the end of the program, so the reference may
// be kept.
static const Season& seasonOf(Place place) {
  static const Season spring{{Rgb(0x8A4A86), Rgb(0xC8709E), Rgb(0xF598BA), Rgb(0xFFBED2), Rgb(0xFFE2EA), Rgb(0xFFFAF6)},
    {Rgb(0x2A6A58), Rgb(0x4A9858), Rgb(0x84C45C), Rgb(0xC8E880), Rgb(0xF6FAB4)},
    {Rgb(0x9A80A8), Rgb(0xD4B4B0), Rgb(0xF6DEC4), Rgb(0xFFF6E2)}, {Rgb(0x3F8FE0), Rgb(0x86C6F6), Rgb(0xD6F0FA), Rgb(0xFFF6EC)},
    Rgb(0xF6E6F2), Rgb(0xFFF4D0), Rgb(0xFFC4D6), {-0.6f, -0.8f}};
  static const Season autumn{{Rgb(0x6A2A3C), Rgb(0xB04434), Rgb(0xE8742C), Rgb(0xFBAA3C), Rgb(0xFFDA6E), Rgb(0xFFF4BC)},
    {Rgb(0x5A5A44), Rgb(0x8A8A48), Rgb(0xBCA850), Rgb(0xE8CC74), Rgb(0xFFF0B0)},
    {Rgb(0x7E6488), Rgb(0xBC948C), Rgb(0xECC49A), Rgb(0xFFEAC0)}, {Rgb(0x5A92D0), Rgb(0xA8CCE6), Rgb(0xFBE6C4), Rgb(0xFFE2AC)},
    Rgb(0xFCDDB0), Rgb(0xFFE6A8), Rgb(0xF08A34), {-0.8f, -0.5f}};
  static const Season winter{{Rgb(0x6474B4), Rgb(0x8FA0D8), Rgb(0xBCC8F0), Rgb(0xDCE6FC), Rgb(0xF2F6FF), Rgb(0xFFFFFF)},
    {Rgb(0x8292D0), Rgb(0xA8B6E8), Rgb(0xCAD6F8), Rgb(0xEAF0FF), Rgb(0xFFFAF4)},
    {Rgb(0x7C8CCC), Rgb(0xA6B4E6), Rgb(0xCCD8F8), Rgb(0xF0F4FF)}, {Rgb(0x6C84CC), Rgb(0xA0B4E6), Rgb(0xD6DEF6), Rgb(0xFDE8E2)},
    Rgb(0xDAE2F8), Rgb(0xFFE8D4), Rgb(0xFFFFFF), {-0.6f, -0.8f}, true};
  // Grass and path are copied from spring, which therefore has to be defined before this one.
  static const Season leaves{{Rgb(0x2E7A48), Rgb(0x54A848), Rgb(0x8CD250), Rgb(0xBEEB6C), Rgb(0xE2FA9C), Rgb(0xFCFFDC)}, spring.grass,
    spring.path, {Rgb(0x2F86E0), Rgb(0x78C0F8), Rgb(0xCCEEFC), Rgb(0xF6FFF0)}, Rgb(0xE8F8E4), Rgb(0xFFF8CC), Rgb(0xC8EC84), {-0.6f, -0.8f}};
  // Any place not named here gets the spring park.
  return place == Place::Autumn ? autumn : place == Place::WinterPark ? winter : place == Place::Avenue ? leaves : spring;
}

// Paints a tree in its own units: u runs towards the path and v upwards from the foot. The
// variable way mirrors it, so the long bough reaches over the path from both sides. This goes by
// the sign of x, which works because the trees stand more than 2 units from the middle even where
// the path bends most. Near the front, at z = 5.2 and a lens of 880, a unit is 169 pixels; far
// grows with depth and mixes in the air.
static void avenueTree(Canvas& c, Random& dice, const Eye& eye, const Season& season, float x, float z) {
  float size = eye.lens / z, far = 1 - std::exp(-z / 40), way = x < 0 ? 1.f : -1.f, tall = dice.Range(0.92f, 1.12f);
  Vec2 foot = eye.At({x, 0, z});
  auto at = [&](float u, float v) { return foot + Vec2{u * way, -v * tall} * size; };
  std::vector<Color> bark{Rgb(0x38264A), Rgb(0x5C3E58), Rgb(0x8E6468), Lerp(Rgb(0xC89A88), season.sun, 0.3f), season.sun};
  for (auto& tone : bark) tone = Lerp(tone, season.air, far * 0.85f);
  if (z < 24) CastShadow(c, foot + Vec2{0.5f, 0.05f} * size, 1.3f * size, 0.16f * size, Lerp(Rgb(0x6A5A98), Rgb(0xFFFFFF), far), 0.8f);
  // Turns knots from tree units into canvas points and draws the bough from its thick to its thin
  // end.
  auto limb = [&](const Knots& knots, float thick) {
    Knots seen;
    for (auto& k : knots) {
      Vec2 p = at(k.x, k.y);
      seen.push_back({p.x, p.y});
    }
    // It rises out of its roots.
    auto half = [&](float t) {
      // A limb thins to 0.3 of its width at the tip. Only one that starts below the ground, with a
      // negative first height, gets the flare of the roots: 1.9 times the width at t = 0, and
      // nothing extra from t = 1/6 on. The trunk's first knot at -0.04 is what switches it on.
      return thick * size * (1 - 0.7f * t + (knots[0].y < 0 ? 0.9f * std::pow(std::max(0.f, 1 - t * 6), 2.f) : 0));
    };
    Limb(c, dice, Curve(seen), half, bark, season.from);
  };
  // These two boughs go before the trunk, which then covers the places where they start. The thin
  // one after it lies in front.
  limb({{-0.04f, 1.5f}, {0.5f, 2.4f}, {1.5f, 3.1f}, {2.5f, 3.5f}}, 0.12f);
  limb({{0.04f, 1.6f}, {-0.6f, 2.6f}, {-1.5f, 3.4f}}, 0.11f);
  limb({{0, -0.04f}, {0.07f, 0.9f}, {-0.06f, 1.9f}, {0.12f, 2.9f}, {0.1f, 4.2f}}, 0.21f);
  limb({{0.06f, 2.4f}, {0.7f, 3.4f}, {1.2f, 4.4f}}, 0.08f);
  // Grass hides where it enters the ground.
  Dabs dabs(c);
  // The test on z belongs to the tree and not to the blade: from depth 16 on no blade is painted
  // and no number drawn.
  for (int i = 0; i < 90 && z < 16; i++) {
    Vec2 blade = foot + Vec2{dice.Range(-0.46f, 0.46f), dice.Range(-0.01f, 0.07f)} * size;
    // Within this loop tall is the height of a blade in pixels and hides the factor of the same
    // name for the tree.
    float tall = size * dice.Range(0.06f, 0.16f);
    dabs.Leaf(blade - Vec2{0, tall * 0.4f}, tall, tall * 0.16f, -Engine::pi / 2 + dice.Range(-0.5f, 0.5f),
      Lerp(Among(season.grass, dice.Range(0.1f, 0.55f)), season.air, far * 0.8f));
  }
  // Leaves shrink with distance but not below 2.6 pixels: at z = 5.2 they measure 9.8, while at z
  // = 40 the bare product would be 1.3. The list starts empty and is filled with crown tones
  // already faded by the air.
  Greens greens{{}, std::max(2.6f, (season.isSnowy ? 0.04f : 0.058f) * size)};
  for (auto& tone : season.crown) greens.tones.push_back(Lerp(tone, season.air, far * 0.85f));
  float thick = z < 9 ? 0.8f : 0.62f;
  Crown(c, dice, at(-0.7f, 3.9f), 1.7f * size, 1.05f * size, greens, season.from, thick);
  Crown(c, dice, at(1.7f, 4), 1.7f * size, 0.95f * size, greens, season.from, thick);
  Crown(c, dice, at(0.4f, 4.8f), 2 * size, 1.1f * size, greens, season.from, thick);
}

// Somebody was practising here.
static void bench(Canvas& c, const Eye& eye, const Season& season) {
  constexpr float x = 2.55f, z = 7.4f;
  float size = eye.lens / z;
  Vec2 foot = eye.At({x, 0, z});
  // The shadow is still given in pixels. Once the foot is placed, the numbers are units of the
  // world, with heights negative.
  CastShadow(c, foot + Vec2{0.25f, 0.02f} * size, 1.25f * size, 0.16f * size, Rgb(0x5A4488, 0.85f));
  auto placed = c.Place(foot, size);
  Color iron = Rgb(0x4A4468), wood = Rgb(0xC4825A), lit = Lerp(wood, season.sun, 0.6f);
  for (float u : {-0.72f, 0.72f}) {
    c.Stroke(Curve({{u - 0.04f, 0}, {u, -0.42f}, {u + 0.07f, -0.9f}}), 0.05f, iron);
    c.Stroke(Curve({{u + 0.06f, -0.42f}, {u - 0.1f, -0.44f}, {u - 0.12f, 0.07f}}), 0.05f, iron);
  }
  for (float v : {-0.9f, -0.76f, -0.62f}) {
    c.Fill(Box(-0.86f, v, 1.76f, 0.1f, 0.02f), Brush::Line({-0.86f, 0}, {0.9f, 0}, {{0, lit}, {0.5f, wood}, {1, Tone(wood, -0.2f)}}));
    c.Fill(Box(-0.86f, v, 1.76f, 0.02f), Lerp(lit, Rgb(0xFFFFFF), 0.4f));
  }
  c.Fill(quad({-0.84f, -0.44f}, {0.92f, -0.44f}, {0.86f, -0.3f}, {-0.94f, -0.3f}),
    Brush::Line({-0.86f, 0}, {0.9f, 0}, {{0, Lerp(lit, Rgb(0xFFFFFF), 0.2f)}, {1, wood}}));
  c.Fill(quad({-0.94f, -0.3f}, {0.86f, -0.3f}, {0.86f, -0.25f}, {-0.94f, -0.25f}), Tone(wood, -0.4f));
  // In winter the pale grass tones serve as snow. The return leaves out guitar and scarf, which
  // belong to the other seasons.
  if (season.isSnowy) {
    Color snow = season.grass[3];
    c.Fill(Closed({{-0.92f, -0.3f, true}, {-0.86f, -0.5f}, {-0.3f, -0.54f}, {0.3f, -0.51f}, {0.86f, -0.53f}, {0.92f, -0.3f, true}}),
      Brush::Down(-0.54f, -0.28f, {{0, Rgb(0xFFFFFF)}, {0.5f, snow}, {1, season.grass[1]}}));
    c.Fill(Closed({{-0.9f, -0.88f, true}, {-0.8f, -0.99f}, {0.1f, -1.01f}, {0.84f, -0.98f}, {0.92f, -0.88f, true}}),
      Brush::Down(-1.01f, -0.87f, {{0, Rgb(0xFFFFFF)}, {1, season.grass[2]}}));
    return;
  }
  // A guitar leans on it, a scarf hangs over the back.
  {
    // This placement sits inside the one of the bench: the origin is at the left end of the seat,
    // at 0.62 of its scale and tilted. The extra block ends it, so that the scarf below is
    // measured from the bench again.
    auto guitar = c.Place({-0.98f, -0.3f}, 0.62f, 17);
    c.Fill(Box(-0.045f, -1.08f, 0.09f, 0.9f), Rgb(0x5A3038));
    c.Fill(Box(-0.07f, -1.24f, 0.14f, 0.2f, 0.03f), Rgb(0x7A4238));
    auto body = Closed({{0, -0.3f}, {0.2f, -0.24f}, {0.19f, -0.03f}, {0.3f, 0.2f}, {0.17f, 0.44f}, {0, 0.47f}, {-0.17f, 0.44f},
      {-0.3f, 0.2f}, {-0.19f, -0.03f}, {-0.2f, -0.24f}});
    // The same outline, shifted a little and dark, shows past the body as its side.
    c.Fill(Move(body, {0.05f, 0.01f}), Rgb(0x7A3C30));
    c.Fill(body, Brush::Line({-0.25f, -0.2f}, {0.25f, 0.4f}, {{0, Rgb(0xFFE2A0)}, {0.5f, Rgb(0xF0A850)}, {1, Rgb(0xC86A3A)}}));
    c.Fill(Ellipse({0, 0.03f}, 0.085f, 0.085f), Rgb(0x4A2430));
    c.Fill(Box(-0.11f, 0.24f, 0.22f, 0.035f), Rgb(0x5A3038));
    for (float u : {-0.02f, 0.f, 0.02f}) c.Stroke({{u, -1.1f}, {u, 0.25f}}, 0.006f, Rgb(0xFFF4D8, 0.9f));
  }
  Color wool = Rgb(0xF06A8A);
  c.Fill(
    Closed({{0.3f, -0.93f, true}, {0.56f, -0.94f, true}, {0.57f, -0.6f}, {0.63f, -0.34f, true}, {0.4f, -0.36f, true}, {0.36f, -0.62f}}),
    Brush::Line({0.3f, 0}, {0.62f, 0}, {{0, Tone(wool, 0.35f)}, {0.5f, wool}, {1, Tone(wool, -0.25f)}}));
  // The test on u picks out the first fold as the bright one; the other two are dark.
  for (float u : {0.36f, 0.44f, 0.51f})
    c.Ink(Curve({{u - 0.02f, -0.92f}, {u + 0.02f, -0.65f}, {u + 0.07f, -0.37f}}), 0.018f, Tone(wool, u < 0.4f ? 0.5f : -0.35f), 0.3f, 0.3f);
  for (int i = 0; i < 7; i++) c.Stroke({{0.41f + i * 0.035f, -0.36f}, {0.41f + i * 0.037f, -0.3f}}, 0.014f, Tone(wool, -0.1f));
}

// An avenue of cherries; maples in autumn, and in winter whatever the snow has left to be seen. Another is known for its young leaves.
void park(Canvas& c, Place place) {
  auto& season = seasonOf(place);
  Random dice(8);
  Eye eye{476, 730, 1.4f, 880};
  // The sky reaches 4 rows below the horizon and the ground starts 2 rows above it, so that no
  // bare strip is left between them.
  heaven(c, eye.horizon + 4, season.sky, Rgb(0xFFFFFF, 0.5f), {560, 60}, season.sun.WithAlpha(0.8f), 8);
  Cloud(c, dice, {640, 400}, 520, Rgb(0xFFFFFF), Lerp(season.sky[1], Rgb(0xFFFFFF), 0.2f), 0.36f);
  Greens distance{{}, 4}, hedge{{}, 4};
  for (auto& tone : season.crown) distance.tones.push_back(Lerp(tone, season.air, 0.6f));
  for (auto& tone : season.grass) hedge.tones.push_back(Lerp(tone, season.air, 0.5f));
  // How far the path swings sideways at depth z: hardly at all in front, and by the full 1.1 at
  // about z = 25.6. Ground and trees both use it, which keeps the avenue along the path.
  auto bend = [](float z) { return 1.1f * std::sin(z * 0.075f - 0.35f); };
  auto ground = [&](float x, float y) {
    // Goes back from a pixel to the ground: with a height of 1.4 and a lens of 880, a point 100
    // rows below the horizon lies at z = 12.32, and 100 pixels to the side are then 1.4 units. The
    // lower bound of 0.5 keeps z finite and positive for rows at or above the horizon.
    float z = eye.height * eye.lens / std::max(y - eye.horizon, 0.5f), u = (x - eye.middle) * z / eye.lens, far = 1 - std::exp(-z / 40);
    // The sun falls through the crowns.
    float spots = Rise(0.47f, 0.55f, Noise(u * 0.85f + 3, z * 0.62f, 5)), side = std::abs(u - bend(z)) - 1.75f;
    float rough = 0.3f * (Noise(u * 3, z * 2, 2) - 0.5f), light = 0.2f + 0.56f * spots + rough;
    Color path = Among(season.path, light + 0.12f * (Noise(x * 0.7f, y) - 0.5f)), grass = Among(season.grass, light);
    // side is the distance from the edge of the path, negative on it, as the path is 1.75 units
    // wide to either hand. Noise frays the border between the two.
    Color p = Lerp(path, grass, Rise(-0.06f, 0.1f, side + 0.3f * (Noise(u * 7, z * 5) - 0.5f)));
    // Petals lie where the wind has left them.
    float heap = Rise(0.5f, 0.85f, Noise(u * 1.6f + 50, z * 1.1f, 3) + 0.3f * Rise(0.6f, 0, std::abs(side)));
    // In the sun the petals have their own colour; in shade half of the darkest path tone is mixed
    // in. Even the thickest heap, which gathers along the edge, covers only 62 percent.
    p = Lerp(p, Lerp(season.fallen, season.path[0], 0.5f - 0.5f * spots), 0.62f * heap);
    return std::pair{Lerp(p, season.air, far).WithAlpha(1), side};
  };
  Repaint(c, eye.horizon - 2, H, [&](float x, float y, Color) { return ground(x, y).first; });
  for (int i = 0; i < 11; i++)
    Crown(c, dice, {i * 150.f + dice.Range(-30.f, 30.f), 430}, 96, dice.Range(34.f, 60.f), i % 3 ? distance : hedge, season.from, 0.7f);
  for (int i = 0; i < 16; i++) Crown(c, dice, {i * 100.f, 468}, 74, 20, hedge, season.from, 1);
  // The blades take their colour from the same function as the ground. Those on the path or just
  // beside it get alpha 0 rather than being skipped.
  Meadow(c, dice, eye.horizon + 8, H + 30, season.isSnowy ? 16 : 34, season.isSnowy ? 900 : 9000, [&](float x, float y) {
    auto [color, side] = ground(x, y);
    return Lerp(color, season.grass.back(), dice.Range(-0.1f, 0.14f)).WithAlpha(side > 0.1f ? 0.85f : 0.f);
  });
  Dabs dabs(c);
  for (int i = 0; i < 2600; i++) {
    float t = std::sqrt(i / 2600.f), y = Lerp(eye.horizon + 10, H, t * t), size = 1 + 8 * t * t;
    Color petal = Lerp(season.fallen, i % 3 ? season.crown[4] : season.crown[2], dice.Value());
    dabs.Leaf({dice.Range(0.f, W), y}, size, size * 0.42f, dice.Range(-0.5f, 0.5f), petal.WithAlpha(0.85f));
  }
  // From far to near, z falling from 40.4 to 5.2. The left tree of a pair stands 0.9 nearer and
  // the right one 0.9 farther, so that they do not face each other squarely.
  for (int i = 8; i >= 0; i--) {
    float z = 5.2f + i * 4.4f;
    for (float side : {-1.f, 1.f}) avenueTree(c, dice, eye, season, bend(z) + side * (3.5f + dice.Range(-0.2f, 0.3f)), z + side * 0.9f);
    // The bench stands at z = 7.4, between this pair around 9.6 and the last one around 5.2.
    // Painted here, it covers the trees behind it and can be covered by those in front. A change
    // to the spacing of the trees has to keep that order.
    if (i == 1) bench(c, eye, season);
  }
  // Light between the trees, and what sails down in it.
  Greens near{season.crown, 17};
  // The list is a copy, so the season keeps its tones. Without the brightest one the boughs
  // overhead stay darker than the trees in the light behind them.
  near.tones.pop_back();
  Limb(
    c, dice, Curve({{-20, 40}, {130, 30}, {290, 62}, {420, 52}}), [](float t) { return 15 - 12 * t; },
    {Rgb(0x38264A), Rgb(0x6C4A60), Rgb(0xC89A88)}, season.from);
  Crown(c, dice, {90, 10}, 260, 74, near, season.from, 0.8f);
  Crown(c, dice, {360, 44}, 120, 44, near, season.from, 0.6f);
  for (int i = 0; i < 70; i++) {
    // The third power makes large petals rare: a draw of 0.5 gives 3.6, and the limit is 11.5.
    float size = 2.5f + 9 * std::pow(dice.Value(), 3.f);
    dabs.Leaf({dice.Range(0.f, W), dice.Range(60.f, 760.f)}, size, size * dice.Range(0.3f, 0.75f), dice.Range(0.f, Engine::pi),
      Lerp(season.fallen, Rgb(0xFFFFFF), dice.Range(0.1f, 0.7f)));
  }
  Varnish(c, 0.55f);
}

// The shopping street in the morning: one side has the sun.
void market(Canvas& c) {
  Random dice(22);
  Eye eye{478, 790, 1.5f, 880};
  heaven(c, 540, {Rgb(0x2A80E4), Rgb(0x6CBCF8), Rgb(0xC8ECFC), Rgb(0xFFF6E6)}, Rgb(0xFFFFFF, 0.6f), {420, -40}, Rgb(0xFFF4D0, 0.8f), 22);
  Cloud(c, dice, {820, 440}, 620, Rgb(0xFFFFFF), Rgb(0xA4C4F0), 0.5f);
  // Two kinds of light for one street: houses on the left get the shady one, those on the right
  // the sunny one.
  Weather sunny{Rgb(0xFFFAF0), Rgb(0xE4F0F8), 60, 0}, shady{Rgb(0xA4ACDC), Rgb(0xDCE8F8), 60, 0.25f};
  const std::vector<std::string> signs{"くだもの", "パン", "文房具", "花", "さかな", "喫茶", "レコード", "とうふ", "本", "金物"};
  const uint32_t walls[]{0xF4E4D0, 0xE8C8B4, 0xF8F0E4, 0xD4DCE8, 0xE8D4A8}, cloths[]{0xE8604C, 0x2FA088, 0xF0A83A, 0x4A88D0, 0xE0709C};
  constexpr float half = 3.7f, far = 60;
  // Counting down gives far to near at once, so no sorting is needed here. Houses 5.6 wide stand
  // 5.8 apart, which leaves a narrow gap, and the right row is set back by 0.8.
  for (int i = 9; i >= 0; i--)
    for (float side : {-1.f, 1.f})
      PaintHouse(c, dice, {eye, side < 0 ? shady : sunny, side, half},
        {3 + i * 5.8f + (side > 0 ? 0.8f : 0), 5.6f, dice.Range(5.9f, 9.2f), Rgb(walls[dice.Range(int64_t{0}, int64_t{5})]),
          Rgb(cloths[(size_t)(i * 2 + (side > 0)) % 5]), signs[(size_t)(i * 2 + (side > 0)) % signs.size()]});
  WetGround(c, eye, half, far, Rgb(0xF2DCC4), 0.1f);
  // The shadow of the left houses reaches over the street, with their gables.
  Repaint(c, eye.horizon, H, [&](float x, float y, Color p) {
    // The row where the house walls meet the street at this x: 370 pixels from the middle it is
    // 150 below the horizon. Whatever lies above belongs to the houses and stays as it is.
    float foot = eye.horizon + eye.height * std::abs(x - eye.middle) / half;
    if (y < foot) return p;
    // The number in roof changes once in 5.8 units of depth, the spacing of the houses. It picks
    // the noise that sets how far the shadow reaches, so the edge jumps as if from gable to gable.
    float z = eye.height * eye.lens / (y - eye.horizon), u = (x - eye.middle) * z / eye.lens, roof = std::floor(z / 5.8f + 0.3f);
    float shade = Rise(0.09f, -0.03f, u + 1.3f - 1.5f * Noise(roof * 7.3f, 2) + 0.05f * Noise(u * 9, z * 9)) * std::exp(-z / 70);
    // Red is dimmed most and blue least, so the shadow turns cool instead of grey.
    return Lerp(p, Color{p.r * 0.56f, p.g * 0.6f, p.b * 0.86f, 1}, shade);
  });
  Side left{eye, shady, -1, half}, right{eye, sunny, 1, half};
  PaintWires(c, left, 9, 11, 4, Rgb(0x6A6484));
  PaintArch(c, right, 21, "ことり商店街", Rgb(0xF0785A));
  const uint32_t coats[]{0xF4F0FF, 0xFFB0A0, 0x7AB0E0, 0xFFE0A0};
  for (int i = 0; i < 5; i++)
    PaintPasserBy(c, eye, sunny, dice.Range(-2.f, 2.f), 24 - i * 1.7f, Rgb(coats[i % 4]), i == 3 ? Rgb(0xFFFFFF) : Rgb(0, 0));
  for (float z : {9.6f, 7.5f, 6.f}) PaintPennants(c, right, z, 5.4f);
  PaintClutter(c, dice, left, 4.3f, 19);
  PaintClutter(c, dice, right, 4.6f, 19);
  PaintCat(c, eye, sunny, 1.5f, 6.6f, Rgb(0xE8A45C));
  Varnish(c, 0.45f);
}

static void firework(Canvas& c, Random& dice, Vec2 at, float size, Color color, Color heart) {
  c.Glow(at, size * 1.5f, size * 1.5f, color.WithAlpha(0.32f), Blend::Screen);
  Dabs dabs(c);
  int rays = 130;
  // The rays are spread over a ball by equal steps in height and a turn of 2.39996 radians, the
  // golden angle. Depth is simply dropped, so rays that point at the viewer look short, and they
  // crowd towards the rim.
  for (int i = 0; i < rays; i++) {
    // Evenly over a ball, seen from far away.
    float up = 1 - 2 * (i + 0.5f) / rays, around = i * 2.39996f, flat = std::sqrt(1 - up * up);
    Vec2 way{flat * std::cos(around), up};
    float reach = size * dice.Range(0.92f, 1.05f);
    Color tip = i % 3 ? color : heart;
    // A ray is a row of 17 dots from 0.3 to the full reach, growing larger, paler and more solid
    // outwards. They sag with the square of t: at a size of 165 the tip hangs 26.4 pixels lower,
    // the first dot only 2.4.
    for (int k = 0; k < 17; k++) {
      float t = 0.3f + 0.7f * k / 16;
      Vec2 p = at + way * (reach * t) + Vec2{0, size * 0.16f * t * t};
      dabs.Dot(p, size * (0.004f + 0.007f * t), Lerp(tip, Rgb(0xFFFFFF), 0.42f * t * t).WithAlpha(0.15f + 0.8f * t * t), 1.2f);
    }
    // The spark at the tip repeats the sag above for t = 1. If one of them is changed, the other
    // must follow, or the sparks come off their rays.
    dabs.Dot(at + way * reach + Vec2{0, size * 0.16f}, size * 0.015f, Rgb(0xFFFFFF));
  }
}

static void torii(Canvas& c, const Eye& eye, float z) {
  float size = eye.lens / z;
  // The whole gate stands at a single depth, so u and v here are plain width and height in units
  // of the world.
  auto at = [&](float u, float v) { return eye.At({u, v, z}); };
  Color red = Rgb(0xD8483C), dark = Rgb(0x6A2448);
  c.Glow(at(0, 2.4f), 5 * size, 4 * size, Rgb(0xFFB060, 0.55f), Blend::Screen);
  for (float x : {-2.1f, 2.1f}) {
    // Both posts lean inwards, their tops 0.12 nearer to the middle than their feet.
    float lean = x < 0 ? 0.12f : -0.12f;
    c.Fill(quad(at(x - 0.2f + lean, 4.6f), at(x + 0.2f + lean, 4.6f), at(x + 0.24f, 0), at(x - 0.24f, 0)),
      Brush::Line(at(x - 0.2f, 0), at(x + 0.24f, 0), {{0, Rgb(0xFF9A68)}, {0.4f, red}, {1, dark}}));
    c.Fill(quad(at(x - 0.26f, 0.5f), at(x + 0.26f, 0.5f), at(x + 0.28f, 0), at(x - 0.28f, 0)), Rgb(0x2C1C3C));
  }
  c.Fill(quad(at(-2.6f, 3.9f), at(2.6f, 3.9f), at(2.6f, 3.55f), at(-2.6f, 3.55f)),
    Brush::Down(at(0, 3.9f).y, at(0, 3.55f).y, {{0, dark}, {1, Rgb(0xFF8A5C)}}));
  c.Fill(quad(at(-0.3f, 4.6f), at(0.3f, 4.6f), at(0.3f, 3.7f), at(-0.3f, 3.7f)), Rgb(0x3A2040));
  // Joins an upper curve from left to right with a lower one running back, which closes the
  // outline. The ends are lifted: for the first call the top edge is at 4.95 in the middle and
  // 5.25 at the ends. The lower edge is 0.15 shorter at either end.
  auto beam = [&](float low, float high, float half, Color color) {
    c.Fill(Join(Curve({{at(-half, high + 0.3f).x, at(0, high + 0.3f).y}, {at(0, high).x, at(0, high).y},
                  {at(half, high + 0.3f).x, at(0, high + 0.3f).y}}),
             Curve({{at(half - 0.15f, low + 0.26f).x, at(0, low + 0.26f).y}, {at(0, low).x, at(0, low).y},
               {at(0.15f - half, low + 0.26f).x, at(0, low + 0.26f).y}})),
      color);
  };
  beam(4.5f, 4.95f, 3.1f, red);
  beam(4.85f, 5.12f, 3.3f, dark);
}

// Steps and a lit hall at the end of the way.
static void shrine(Canvas& c, const Eye& eye, float z) {
  float size = eye.lens / z;
  auto at = [&](float u, float v) { return eye.At({u, v, z}); };
  c.Glow(at(0, 2), 7 * size, 5 * size, Rgb(0xFFB868, 0.6f), Blend::Screen);
  // Six steps of 0.18 come to 1.08, the height at which walls and pillars below begin. Another
  // number of steps needs a new height there too.
  for (int i = 0; i < 6; i++)
    c.Fill(
      quad(at(-3, 0.18f * (i + 1)), at(3, 0.18f * (i + 1)), at(3, 0.18f * i), at(-3, 0.18f * i)), i % 2 ? Rgb(0xB08898) : Rgb(0x7A6490));
  c.Fill(quad(at(-2.6f, 3), at(2.6f, 3), at(2.6f, 1.08f), at(-2.6f, 1.08f)),
    Brush::Down(at(0, 3).y, at(0, 1).y, {{0, Rgb(0xFFE09A)}, {1, Rgb(0xD87850)}}));
  for (float x : {-2.6f, -0.9f, 0.9f, 2.6f})
    c.Fill(quad(at(x - 0.12f, 3), at(x + 0.12f, 3), at(x + 0.12f, 1.08f), at(x - 0.12f, 1.08f)), Rgb(0x8A3038));
  c.Fill(Closed({{at(-4.2f, 2.9f).x, at(0, 2.9f).y, true}, {at(-2.2f, 3.5f).x, at(0, 3.5f).y}, {at(-1.1f, 4.9f).x, at(0, 4.9f).y, true},
           {at(1.1f, 4.9f).x, at(0, 4.9f).y, true}, {at(2.2f, 3.5f).x, at(0, 3.5f).y}, {at(4.2f, 2.9f).x, at(0, 2.9f).y, true}}),
    Brush::Down(at(0, 4.9f).y, at(0, 2.9f).y, {{0, Rgb(0x2A2A60)}, {1, Rgb(0x6A4A80)}}));
}

// The way to the shrine on the night of the fireworks.
void festival(Canvas& c) {
  Random dice(11);
  Eye eye{498, 745};
  Weather weather{Rgb(0x5A4C98), Rgb(0x5A3F8C), 40, 1};
  heaven(c, 540, {Rgb(0x090C34), Rgb(0x161A5C), Rgb(0x3A2F84), Rgb(0x8A4C94)}, Rgb(0x7A64B8, 0.7f), {745, 470}, Rgb(0xFFA888, 0.5f), 11);
  Stars(c, dice, 110, 330);
  firework(c, dice, {520, 190}, 165, Rgb(0xFF7A9C), Rgb(0xFFD0E0));
  firework(c, dice, {930, 150}, 190, Rgb(0xFFC24A), Rgb(0xFF8A5C));
  firework(c, dice, {730, 330}, 86, Rgb(0x6ADCFF), Rgb(0xFFFFFF));
  firework(c, dice, {1130, 310}, 74, Rgb(0xB88CFF), Rgb(0xFFE0FF));
  // Old trees, lit from below.
  Greens wood{{Rgb(0x0E1238), Rgb(0x1C2054), Rgb(0x33306C), Rgb(0x6A4470), Rgb(0xC07858)}, 7};
  for (int i = 5; i >= 0; i--) {
    float z = 8 + i * 5.f, size = eye.lens / z;
    for (float side : {-1.f, 1.f}) {
      // The leaf size is set anew for the depth before the crown is painted, with 3 pixels as the
      // least.
      wood.leaf = std::max(3.f, 0.075f * size);
      // The light comes from below and from the side of the way, hence the positive y and the
      // minus before side.
      Crown(c, dice, eye.At({side * (6.4f + dice.Range(0.f, 1.f)), 4.6f, z}), 2.3f * size, 2.4f * size, wood, {-side * 0.4f, 0.85f}, 0.8f);
    }
  }
  // A plain floor covers the lower parts of the crowns before shrine and gate are put on it.
  c.Fill(Box(0, eye.horizon - 3, W, H), Rgb(0x3A2C68));
  shrine(c, eye, 31);
  torii(c, eye, 24);
  const std::vector<std::string> words{"りんご飴", "わたあめ", "たこ焼き", "金魚", "ラムネ", "お面", "かき氷", "型抜き"};
  const uint32_t cloths[]{0xE8483C, 0x3A78C8, 0xE89A28, 0x2FA08C, 0xC8487C};
  // Far to near again, with stalls 2.8 deep set 3.1 apart, and the right row 0.6 nearer. As in the
  // streets, left stalls take even places in the lists and right ones odd.
  for (int i = 6; i >= 0; i--)
    for (float side : {-1.f, 1.f})
      PaintStall(c, dice, {eye, weather, side, 3.1f}, 3.1f + i * 3.1f + (side > 0 ? -0.6f : 0), 2.8f,
        Rgb(cloths[(size_t)(i * 2 + (side > 0)) % 5]), words[(size_t)(i * 2 + (side > 0)) % 8]);
  WetGround(c, eye, 3.1f, 30, Rgb(0x5A4A7C), 0.42f);
  const uint32_t yukata[]{0xE8E0F4, 0xF08AA8, 0x5A78C8, 0xF4C878, 0x8A6AC0};
  for (int i = 0; i < 11; i++) PaintPasserBy(c, eye, weather, dice.Range(-2.1f, 2.1f), 23 - i * 0.7f, Rgb(yukata[i % 5]), Rgb(0, 0), true);
  for (float side : {-1.f, 1.f}) PaintLanterns(c, {eye, weather, side, 2.5f}, 3.2f, 22, 3.25f, Rgb(0xFF6A44));
  Varnish(c, 0.5f);
}

// A fir with snow on its boughs; lamps and balls in it if it is dressed.
void PaintFir(Canvas& c, Random& dice, Vec2 foot, float tall, const Weather& weather, float z, Color lamp) {
  // The alpha of lamp is the switch: a wholly transparent colour, as the firs along the snowy
  // street get, means no lamps, no balls and no star.
  bool isDressed = lamp.a > 0;
  std::vector<Color> tones{Rgb(0x123A4C), Rgb(0x1E5A58), Rgb(0x3A8468), Rgb(0x8AC08C)};
  // A dressed tree keeps 60 percent of its own colour against the air, a plain one only 10, so the
  // first stands out.
  for (auto& tone : tones) tone = Lerp(weather.Seen(tone, z), tone, isDressed ? 0.6f : 0.1f);
  Color snow = Lerp(weather.Seen(Rgb(0xFFFFFF), z), Rgb(0xFFFFFF), isDressed ? 0.6f : 0.35f);
  // The lowest boughs reach the snow, and leave little of the trunk to be seen.
  c.Fill(quad(foot + Vec2{-0.018f, -0.12f} * tall, foot + Vec2{0.018f, -0.12f} * tall, foot + Vec2{0.022f, 0} * tall,
           foot + Vec2{-0.022f, 0} * tall),
    weather.Seen(Rgb(0x4A3048), z));
  Dabs dabs(c);
  constexpr int tiers = 9;
  float needle = std::max(3.f, tall * 0.045f);
  // From the lowest tier to the top one, so that upper boughs hang over lower ones. Neighbouring
  // tiers overlap: the lowest spans 0.78 to 0.99 of the height, the next 0.69 to 0.89.
  for (int tier = tiers - 1; tier >= 0; tier--) {
    float top = tier / (tiers + 1.2f), bottom = (tier + 2.1f) / (tiers + 1.2f), half = 0.05f + 0.29f * bottom;
    // Lower tiers are wider and get more needles. Trees under 300 pixels get fewer, as theirs
    // would only lie on top of one another.
    int count = (int)(150 + 520 * bottom * std::min(1.f, tall / 300));
    for (int i = 0; i < count; i++) {
      // The root puts half of the needles into the lowest 30 percent of the tier, where it is
      // widest.
      float down = std::sqrt(i / (float)count), across = dice.Range(-1.f, 1.f), scallop = 0.02f * std::cos(across * 17 + tier);
      // Offsets are fractions of the height: the top of the tree is at -1 and the lowest needles
      // near -0.035. The cosine ripples the edge of the tier, and the square of across lets its
      // ends droop.
      Vec2 p = foot +
        Vec2{across * half * (0.2f + 0.8f * down), -0.035f - (1 - Lerp(top, bottom, down)) * 0.965f + scallop + 0.03f * across * across} *
          tall;
      float light = 0.3f + 0.3f * down + dice.Range(-0.2f, 0.2f) - 0.2f * across * (isDressed ? 0.4f : 1),
            way = Engine::pi / 2 - across * 0.9f;
      // Snow lies on the ends of the boughs.
      bool white = down > 0.66f && Noise(across * 5 + tier * 9, down * 3, 2) > 0.5f;
      // Snow lies almost flat, at an angle of at most 0.7, while needles hang down and fan out to
      // the sides.
      if (white) dabs.Leaf(p, needle * dice.Range(0.7f, 1.1f), needle * 0.34f, across * 0.7f, Lerp(tones[1], snow, dice.Range(0.72f, 1.f)));
      else dabs.Leaf(p, needle * dice.Range(0.7f, 1.2f), needle * 0.28f, way, Among(tones, light));
    }
  }
  if (!isDressed) return;
  const Color colors[]{lamp, Rgb(0xFFD878), Rgb(0xFFF2C8), Rgb(0x8AE0FF), Rgb(0xFF6A6A)};
  for (int i = 0; i < 110; i++) {
    // The root spaces the lights evenly over a cone that widens downwards, from t = 0.14 near the
    // top to 0.98. The turn winds them round; its sine is the place across, and its cosine only
    // shifts them slightly up or down.
    float t = std::sqrt(0.02f + 0.95f * i / 110.f), turn = i * 2.4f;
    Vec2 p = foot + Vec2{std::sin(turn) * (0.02f + 0.27f * t), -0.09f - (1 - t) * 0.88f + 0.02f * std::cos(turn)} * tall;
    Color color = colors[i % 5];
    // One in four is a ball, the rest are small lamps with a glow. On the tree in the snow scene,
    // about 437 pixels tall, that is a radius of 6.5 against 2.6.
    float r = tall * (i % 4 ? 0.006f : 0.015f);
    if (i % 4) c.Glow(p, r * 6, r * 6, color.WithAlpha(0.85f), Blend::Screen);
    c.Fill(Ellipse(p, r, r),
      i % 4 ? Brush(Tone(color, 0.8f))
            : Brush::Round(p - Vec2{r, r} * 0.4f, r * 1.5f, {{0, Rgb(0xFFFFFF)}, {0.35f, color}, {1, Tone(color, -0.5f)}}));
  }
  Vec2 top = foot - Vec2{0, tall * 1.015f};
  c.Glow(top, tall * 0.3f, tall * 0.3f, Rgb(0xFFE08A, 0.7f), Blend::Screen);
  c.Fill(Star(top, tall * 0.045f, tall * 0.02f, 5), Brush::Round(top, tall * 0.05f, {{0, Rgb(0xFFFFF0)}, {1, Rgb(0xFFC84A)}}));
}

void PaintSnowman(Canvas& c, const Eye& eye, float x, float z) {
  float size = eye.lens / z;
  Vec2 foot = eye.At({x, 0, z});
  CastShadow(c, foot + Vec2{-0.2f, 0} * size, 0.85f * size, 0.14f * size, Rgb(0x7A88D0, 0.9f));
  auto placed = c.Place(foot, size);
  // The bright spot sits up and to the right in both balls, which agrees with the shadow thrown to
  // the left.
  auto ball = [&](Vec2 at, float r) {
    c.Fill(Ellipse(at, r, r * 0.94f),
      Brush::Round(at + Vec2{r * 0.4f, -r * 0.4f}, r * 1.7f,
        {{0, Rgb(0xFFFFFF)}, {0.35f, Rgb(0xFFEFE0)}, {0.62f, Rgb(0xC4D0F8)}, {1, Rgb(0x6C80CC)}}));
  };
  // The arms come first: their inner ends at 0.28 lie where the scarf will cover them.
  for (float side : {-1.f, 1.f})
    c.Ink(Curve({{side * 0.28f, -0.72f}, {side * 0.56f, -0.92f}, {side * 0.74f, -1.12f}}), 0.05f, Rgb(0x5A3A48), 1, 0.5f);
  // The body before the head, since the head dips into it by about 0.07.
  ball({0, -0.36f}, 0.42f);
  ball({0, -0.98f}, 0.31f);
  for (float v : {-0.5f, -0.34f, -0.18f}) c.Fill(Ellipse({0.05f, v}, 0.03f, 0.03f), Rgb(0x3A3058));
  for (float u : {-0.07f, 0.14f}) c.Fill(Ellipse({u, -1.04f}, 0.032f, 0.04f), Rgb(0x2E2848));
  c.Fill({{0.03f, -0.98f}, {0.3f, -0.92f}, {0.03f, -0.9f}}, Brush::Line({0, -0.98f}, {0, -0.9f}, {{0, Rgb(0xFFB860)}, {1, Rgb(0xE0703C)}}));
  c.Ink(Curve({{-0.08f, -0.84f}, {0.04f, -0.8f}, {0.16f, -0.85f}}), 0.025f, Rgb(0x3A3058), 0.5f, 0.5f);
  // Somebody's scarf and a pail.
  c.Fill(Closed({{-0.27f, -0.8f, true}, {0, -0.7f}, {0.27f, -0.8f, true}, {0.29f, -0.69f, true}, {0, -0.59f}, {-0.29f, -0.69f, true}}),
    Brush::Line({-0.3f, 0}, {0.3f, 0}, {{0, Rgb(0x9A2850)}, {0.7f, Rgb(0xF0587C)}, {1, Rgb(0xFFA8A0)}}));
  c.Fill(quad({0.1f, -0.64f}, {0.24f, -0.66f}, {0.3f, -0.28f}, {0.15f, -0.27f}),
    Brush::Line({0.1f, 0}, {0.3f, 0}, {{0, Rgb(0xC83C64)}, {1, Rgb(0xFF8A90)}}));
  c.Fill(quad({-0.15f, -1.55f}, {0.17f, -1.53f}, {0.22f, -1.22f}, {-0.2f, -1.24f}),
    Brush::Line({-0.2f, 0}, {0.2f, 0}, {{0, Rgb(0x2A5A9C)}, {0.7f, Rgb(0x4A90D0)}, {1, Rgb(0xC8E4F8)}}));
  c.Fill(Ellipse({0.01f, -1.55f}, 0.17f, 0.06f), Rgb(0xFFFFFF));
}

// Before the shops close, in December.
void snow(Canvas& c) {
  Random dice(12);
  Eye eye{512, 700, 1.5f, 860};
  Weather weather{Rgb(0x7A8CD0), Rgb(0x7A90D4), 44, 1, true};
  heaven(c, 560, {Rgb(0x142464), Rgb(0x2C4A9C), Rgb(0x5C84CC), Rgb(0xA8C0EC), Rgb(0xF0D4D8)}, Rgb(0xA8BCF0, 0.8f), {700, 540},
    Rgb(0xFFE0C0, 0.4f), 12);
  Skyline(c, dice, 520, 130, Rgb(0x6A84C8), true);
  const std::vector<std::string> signs{"パン", "ケーキ", "本", "おもちゃ", "花", "カフェ", "手袋"};
  const uint32_t walls[]{0xD8B8A8, 0xC89890, 0xE0D4C0, 0xA8B4D0}, cloths[]{0xC8404C, 0x2F8068, 0xD89A38, 0x4A68B8};
  constexpr float half = 5.6f;
  for (int i = 6; i >= 0; i--)
    for (float side : {-1.f, 1.f})
      PaintHouse(c, dice, {eye, weather, side, half},
        {5 + i * 6.4f - (side > 0 ? 1.5f : 0), 6.2f, dice.Range(6.5f, 9.5f), Rgb(walls[dice.Range(int64_t{0}, int64_t{4})]),
          Rgb(cloths[(size_t)(i * 2 + (side > 0)) % 4]), signs[(size_t)(i * 2 + (side > 0)) % 7]});
  // The place of the big fir is kept here because both the glow on the snow and the tree itself
  // need it; moving it moves the two together.
  constexpr float treeX = 1.9f, treeZ = 13;
  Repaint(c, eye.horizon, H, [&](float x, float y, Color p) {
    float foot = eye.horizon + eye.height * std::abs(x - eye.middle) / half;
    if (y < foot - 1) return p;
    float z = eye.height * eye.lens / std::max(y - eye.horizon, 1.f), u = (x - eye.middle) * z / eye.lens;
    float drift = Noise(u * 0.7f + 4, z * 0.5f, 4) - 0.5f, far = 1 - std::exp(-z / weather.clear);
    // Trodden where people walk, and warm in front of windows and tree.
    float trodden = Rise(0.4f, 0.1f, std::abs(u + 0.4f * std::sin(z * 0.3f)) - 0.9f), steps = Noise(u * 5, z * 3, 2) - 0.5f;
    // The light of the windows is strongest at the walls and down to about a fifth 2 units away.
    // The light of the tree reaches farther along the street than across it: 3 units off it is
    // 0.73 in depth but 0.34 sideways.
    float shops = std::exp(-(half - std::abs(u)) * 0.75f),
          tree = std::exp(-((u - treeX) * (u - treeX) * 0.12f + (z - treeZ) * (z - treeZ) * 0.035f));
    // Drifts change the brightness everywhere. Where the snow is trodden it is a little darker,
    // and its fine unevenness shows much more strongly.
    Color snow = Among({Rgb(0x5C74C4), Rgb(0x8FA6E4), Rgb(0xC4D4F8), Rgb(0xF4F8FF)},
      0.62f + drift * 0.9f + steps * (0.06f + 0.5f * trodden) - 0.16f * trodden);
    // The two warm lights add up, so the sum is capped at 0.8 to leave some snow colour where they
    // meet.
    snow = Lerp(snow, Rgb(0xFFC890), std::min(0.8f, 0.85f * shops + 0.62f * tree) * (0.75f + drift));
    return Lerp(snow, weather.air, far * 0.8f).WithAlpha(1);
  });
  for (auto [x, z] : {std::pair{-3.9f, 17.f}, {4.3f, 16.f}, {-4.1f, 10.f}})
    PaintFir(c, dice, eye.At({x, 0, z}), 3.2f * eye.lens / z, weather, z, Rgb(0, 0));
  Vec2 foot = eye.At({treeX, 0, treeZ});
  float size = eye.lens / treeZ;
  c.Glow(foot - Vec2{0, 3 * size}, 5 * size, 5 * size, Rgb(0xFFD090, 0.4f), Blend::Screen);
  PaintFir(c, dice, foot, 6.6f * size, weather, treeZ, Rgb(0xFF8FB8));
  // Their steps lead to the tree.
  for (int i = 0; i < 44; i++) {
    // Prints come in pairs of left and right at one depth, and the pairs belong to two walkers in
    // turn: i = 0 and 1 to the first, 2 and 3 to the second. Their tracks head for x = -0.25 and x
    // = 0.2 at z = 14, which is where the two passers-by are put below. Moving those means
    // changing these numbers.
    int pair = i / 2;
    float z = 3.6f + pair * 0.47f,
          x = Lerp(i % 4 < 2 ? -0.75f : -0.15f, i % 4 < 2 ? -0.25f : 0.2f, (z - 3.6f) / 10.4f) + (i % 2 ? 0.09f : -0.09f);
    Vec2 step = eye.At({x, 0, z});
    float near = eye.lens / z;
    // A dark hollow with a lighter, smaller patch low in it, so that the print looks pressed in.
    c.Fill(Ellipse(step, 0.055f * near, 0.035f * near), Rgb(0x6A80CC, 0.55f));
    c.Fill(Ellipse(step + Vec2{0, 0.018f * near}, 0.05f * near, 0.02f * near), Rgb(0xF0F4FF, 0.5f));
  }
  PaintSnowman(c, eye, -2.5f, 6.4f);
  PaintPasserBy(c, eye, weather, 0.2f, 14, Rgb(0xC85A5A), Rgb(0, 0));
  PaintPasserBy(c, eye, weather, -0.25f, 14.2f, Rgb(0x4A6AA8), Rgb(0, 0));
  for (float z : {19.f, 13.f, 8.6f}) PaintLamps(c, {eye, weather, 1, half}, z, 5.6f, Rgb(0xFFDC9A));
  Dabs dabs(c);
  for (int i = 0; i < 520; i++) {
    // The fourth power leaves only a few large flakes: a draw of 0.5 gives a size of 1.4, and the
    // most is 7. The larger they are, the fainter, as if close to the eye.
    float near = std::pow(dice.Value(), 4.f);
    dabs.Dot({dice.Range(0.f, W), dice.Range(0.f, H)}, 1 + 6 * near, Rgb(0xFFFFFF, 0.9f - 0.45f * near), 1 + 5 * near);
  }
  Varnish(c, 0.5f);
}

// A town of many roofs that lies between two heights, its near houses in front; the lamps go on in `lit`.
static void roofs(Canvas& c, Random& dice, float far, float near, Color back, Color front, Color rim, float lit, float side) {
  constexpr int rows = 7;
  for (int row = 0; row < rows; row++) {
    // Squaring t packs the far rows together: the middle one is only a quarter of the way down,
    // and its houses are 25 pixels in size against 74 in front. There must be at least two rows,
    // because rows - 1 is the divisor.
    float t = row / (rows - 1.f), ground = Lerp(far, near, t * t), size = Lerp(9.f, 74.f, t * t);
    Color wall = Lerp(back, front, t);
    // Starts beyond the left edge so that no gap shows there; x moves on at the end of the body by
    // at least 0.82 of size.
    for (float x = -size; x < W + size;) {
      float w = size * dice.Range(0.8f, 2.1f), h = size * dice.Range(0.5f, 1.2f) * (dice.Value() < 0.09f ? 2.6f : 1);
      Color body = Lerp(wall, Tone(wall, 0.3f), dice.Range(0.f, 0.5f));
      // The wall goes on for one size below its ground line, so no gap opens between it and the
      // row in front.
      c.Fill(Box(x, ground - h, w, h + size), Brush::Down(ground - h, ground + size, {{0, body}, {1, Lerp(body, back, 0.5f)}}));
      // A negative side means light from the left, and the bright strip lies on that edge of the
      // house.
      float edge = side < 0 ? x : x + w * 0.94f;
      c.Fill(Box(edge, ground - h, w * 0.06f, h + size), rim.WithAlpha(0.5f));
      if (dice.Value() < 0.55f) {
        float up = size * dice.Range(0.25f, 0.45f);
        c.Fill(
          quad({x - w * 0.06f, ground - h}, {x + w * 0.3f, ground - h - up}, {x + w * 0.7f, ground - h - up}, {x + w * 1.06f, ground - h}),
          Tone(body, -0.25f));
        c.Fill(quad({x + w * 0.3f, ground - h - up}, {x + w * 0.7f, ground - h - up}, {x + w * 0.71f, ground - h - up * 0.86f},
                 {x + w * 0.29f, ground - h - up * 0.86f}),
          rim);
      } else {
        c.Fill(Box(x - 1, ground - h - 1, w + 2, 1 + size * 0.04f), rim);
        if (dice.Value() < 0.4f)
          c.Fill(Box(x + w * dice.Range(0.1f, 0.6f), ground - h - size * 0.2f, size * 0.24f, size * 0.2f), Tone(body, -0.2f));
      }
      for (int k = 0; k < 6; k++) {
        // Three columns in two storeys, lit by chance: at 0.16 about one window in six. A dark
        // window uses up its draw as well, so another value of lit leaves the houses as they are.
        if (dice.Value() > lit) continue;
        int storey = k / 3;
        c.Fill(Box(x + w * (0.14f + 0.27f * (k % 3)), ground - h + size * (0.14f + 0.3f * storey), w * 0.15f, size * 0.15f),
          Rgb(0xFFE7A8, 0.95f));
      }
      x += w + size * dice.Range(0.02f, 0.3f);
    }
    // A veil after the row, at 0.4 for the farthest and fading to nothing for the nearest, sets
    // the rows apart.
    c.Fill(Box(0, ground - size * 0.6f, W, size * 1.2f),
      Brush::Down(ground - size * 0.6f, ground + size * 0.6f, {{0, back.WithAlpha(0)}, {1, back.WithAlpha(0.4f * (1 - t))}}));
  }
}

// Concrete, long shadows of the fence, and what was left behind.
static void roofFloor(Canvas& c, Random& dice, float edge, float sun) {
  // The same horizon as in rooftop and in the eye of stairHead; the three have to agree. The edge
  // must lie below it, as the depth is divided by the distance from it.
  constexpr float horizon = 470;
  Repaint(c, edge, H, [&](float x, float y, Color) {
    float z = 300 / (y - horizon), u = (x - W / 2) * z * 0.0042f, near = Rise(edge, H, y);
    float stain = Noise(u * 1.5f, z * 3, 4) - 0.5f, grain = Noise(x * 0.8f, y * 0.9f) - 0.5f;
    // A joint wherever v is near a whole number. It widens with z, which makes up for the
    // shrinking of distant slabs.
    auto seam = [&](float v) { return Rise(0.016f * z + 0.008f, 0, std::abs(v - std::round(v))); };
    Color p = Among({Rgb(0x6E5490), Rgb(0xB07C9A), Rgb(0xE8AC98), Rgb(0xFFD9A8)}, 0.56f + stain * 0.7f + grain * 0.1f - 0.2f * near);
    // Bars and posts between here and the sun.
    float lean = (x - sun) / (y - horizon + 40), bars = std::abs(std::fmod(std::abs(lean) * 9, 1.f) - 0.5f),
          posts = std::abs(std::fmod(std::abs(lean) * 1.5f, 1.f) - 0.5f);
    // Equal values of lean lie on rays from a point above the horizon under the sun, so the
    // shadows fan out towards the viewer. Six bars fall to one post. The bars blur away in front
    // while the posts stay, and the larger of the two counts, so crossing shadows do not get
    // darker.
    float shadow = std::max(0.75f * Rise(0.3f, 0.44f, bars) * Rise(0.75f, 0.15f, near), Rise(0.4f, 0.46f, posts));
    p = Lerp(p, Rgb(0x5E4A8C), 0.45f * shadow);
    p = Lerp(p, Rgb(0x5C4480), 0.55f * std::max(seam(u * 0.8f), seam(z * 1.7f)));
    // A path of light below the sun, brightest at the far edge and broken by the shadows of the
    // fence.
    float gleam = Rise(320, 0, std::abs(x - sun - (x - W / 2) * 0.1f)) * Rise(H, edge, y);
    return Lerp(p, Rgb(0xFFF0BE), 0.5f * gleam * (1 - shadow)).WithAlpha(1);
  });
  // The parapet and the fence on it.
  c.Fill(Box(0, edge - 26, W, 30), Brush::Down(edge - 26, edge + 4, {{0, Rgb(0xFFC9A0)}, {0.14f, Rgb(0xA5709A)}, {1, Rgb(0x6A4E8A)}}));
  Color metal = Rgb(0x4A3A74);
  // The parapet is already there, so that bars and posts, which end inside its height, stand in
  // front of it.
  for (float x = 8; x < W; x += 19) {
    float lit = Rise(420, 0, std::abs(x - sun));
    c.Stroke({{x, 322}, {x, edge - 24}}, 2.2f, Lerp(metal, Rgb(0xFF9A70), lit * 0.75f));
  }
  for (float x = -20; x < W + 60; x += 152) {
    // The post is lit on the edge that faces the sun: the left one if it stands to the right of
    // the sun, otherwise the right one.
    c.Fill(Box(x - 5, 300, 10, edge - 318),
      Brush::Line({x - 5, 0}, {x + 5, 0},
        {{0, x > sun ? Rgb(0xFFC48E) : metal}, {0.35f, metal}, {0.8f, metal}, {1, x < sun ? Rgb(0xFFC48E) : metal}}));
    c.Fill(Ellipse({x, 300}, 8, 6), metal);
  }
  for (float y : {320.f, 452.f, edge - 34}) {
    c.Fill(Box(0, y - 4, W, 8), metal);
    // The brightest stop follows the sun. The stops are in rising order only while sun is less
    // than 0.6 of the width.
    c.Fill(Box(0, y - 4, W, 2),
      Brush::Line({0, 0}, {W, 0}, {{0, Rgb(0xFF9A80)}, {sun / W, Rgb(0xFFF0C0)}, {0.6f, Rgb(0xD9789A)}, {1, Rgb(0x8A5CA0)}}));
  }
}

// Where the stairs come up. Its side has the last sun, and the shadow of the fence.
static void stairHead(Canvas& c, Random& dice) {
  Eye eye{470, W / 2, 1.6f, 900};
  // The visible wall is a plane that runs away from the viewer at x = 3.15, from depth 3.3 to 8.6.
  // The helpers below therefore take a depth first and then a height.
  constexpr float x = 3.15f, near = 3.3f, far = 8.6f, high = 3.1f;
  auto at = [&](float z, float y) { return eye.At({x, y, z}); };
  auto area = [&](float z, float y, float deep, float tall) {
    return Points{at(z, y + tall), at(z + deep, y + tall), at(z + deep, y), at(z, y)};
  };
  // A tank for water on top.
  Vec2 tank = eye.At({4.9f, high - 0.1f, 7.8f});
  // The depth must be the same 7.8 at which the tank is placed. The tank comes before the wall,
  // which can then hide its legs.
  float size = eye.lens / 7.8f;
  for (float leg : {-0.6f, 0.6f}) c.Stroke({tank + Vec2{leg * size, 0.2f * size}, tank + Vec2{leg * size, -0.5f * size}}, 6, Rgb(0x4A3A74));
  c.Fill(Box(tank.x - 0.85f * size, tank.y - 1.8f * size, 1.7f * size, 1.35f * size, 0.16f * size),
    Brush::Line(
      tank - Vec2{0.85f * size, 0}, tank + Vec2{0.85f * size, 0}, {{0, Rgb(0xFFD4A4)}, {0.25f, Rgb(0xC488A4)}, {1, Rgb(0x6A508C)}}));
  for (float y : {-1.4f, -0.95f}) c.Fill(Box(tank.x - 0.85f * size, tank.y + y * size, 1.7f * size, 0.06f * size), Rgb(0x6A508C, 0.5f));
  Repaint(c, 0, H, [&](float px, float py, Color p) {
    // Finds where the line of sight meets that plane: 600 pixels right of the middle gives z =
    // 4.7. Pixels at or left of the middle get a huge z through the lower bound of 1, and the test
    // below leaves them alone.
    float z = eye.lens * x / std::max(px - eye.middle, 1.f), y = eye.height - (py - eye.horizon) * z / eye.lens;
    if (z > far || y < 0 || y > high) return p;
    float stain = Noise(z * 1.1f, y * 1.6f, 4) - 0.5f, run = Noise(z * 7, y * 0.5f, 2) - 0.5f, grain = Noise(px * 0.8f, py * 0.8f) - 0.5f;
    // The term with z makes the wall brighter towards its far end, from about 0.51 to 0.86 before
    // the noise.
    Color wall =
      Among({Rgb(0x8A609A), Rgb(0xCC8C9C), Rgb(0xFFBC92), Rgb(0xFFE0B0)}, 0.3f + 0.065f * z + 0.4f * stain + 0.2f * run + 0.08f * grain);
    // The fence throws its bars across the wall's foot.
    float lean = z + y * 0.5f, bars = std::abs(lean * 3.2f - std::round(lean * 3.2f)),
          shadow = Rise(0.2f, 0.12f, bars) * Rise(1.35f, 1.2f, y);
    // The shadow of the rail at a height of 1.3, where those of the bars fade out.
    shadow = std::max(shadow, Rise(0.06f, 0.03f, std::abs(y - 1.3f)));
    return Lerp(wall, Rgb(0x7E5A96), 0.42f * shadow).WithAlpha(1);
  });
  // The door stands open; there is still light on the stairs.
  c.Fill(area(5.3f, 0, 1.15f, 2.15f), Rgb(0x5E4478));
  c.Fill(
    area(5.4f, 0, 0.95f, 2.05f), Brush::Line(at(5.4f, 2), at(5.4f, 0), {{0, Rgb(0xFFF0B4)}, {0.6f, Rgb(0xF8B070)}, {1, Rgb(0xA86078)}}));
  c.Glow(at(5.9f, 1.2f), 120, 190, Rgb(0xFFD890, 0.5f), Blend::Screen);
  // The hinge is on the far side of the opening, at 5.4 + 0.95 = 6.35. The free edge of the door
  // stands 0.8 out from the wall, towards the middle of the picture.
  Vec2 hinge = at(6.35f, 2.05f), foot = at(6.35f, 0), out = eye.At({x - 0.8f, 2.05f, 6.5f}), low = eye.At({x - 0.8f, 0, 6.5f});
  c.Fill({hinge, out, low, foot}, Brush::Line(out, hinge, {{0, Rgb(0xFFB890)}, {0.12f, Rgb(0x7A6AA8)}, {1, Rgb(0x5A4C8C)}}));
  c.Fill(Box(out.x + 16, out.y + 26, (hinge.x - out.x) * 0.55f, 52, 2), Rgb(0xFFD8A0));
  c.Fill(Ellipse({out.x + 12, (out.y + low.y) / 2 + 12}, 5, 5), Rgb(0xFFE9C0));
  c.Fill(area(near, high - 0.06f, far - near, 0.24f), Brush::Line(at(far, 0), at(near, 0), {{0, Rgb(0xFFEBC0)}, {1, Rgb(0xE0A8A8)}}));
}

// They have been dancing up here.
static void loudspeaker(Canvas& c, Vec2 foot) {
  CastShadow(c, foot + Vec2{-30, 8}, 130, 18, Rgb(0x6A5098, 0.9f));
  auto placed = c.Place(foot, 1, -2);
  Color body = Rgb(0xE0607C);
  // The handle is drawn first, and its ends at -66 vanish behind the case, whose top is at -68.
  c.Stroke(Curve({{-46, -66}, {-40, -88}, {40, -88}, {46, -66}}), 6, Rgb(0x5A4478));
  c.Fill(Box(-74, -68, 148, 72, 12), Brush::Line({-74, 0}, {74, 0}, {{0, Tone(body, -0.2f)}, {0.6f, body}, {1, Rgb(0xFFC09A)}}));
  c.Fill(Box(-74, -68, 148, 7, 4), Rgb(0xFFD8B0));
  for (float x : {-44.f, 44.f}) {
    c.Fill(Ellipse({x, -28}, 25, 25), Rgb(0xFFE4C8));
    c.Fill(Ellipse({x, -28}, 21, 21), Brush::Round({x - 5, -34}, 26, {{0, Rgb(0x8A70A8)}, {1, Rgb(0x3A2C5C)}}));
    c.Fill(Ellipse({x, -28}, 7, 7), Rgb(0xC8A0C0));
  }
  c.Fill(Box(-15, -52, 30, 20, 3), Rgb(0x4A3A6C));
  c.Fill(Box(-11, -48, 22, 5, 2), Rgb(0xFFE08A));
  // A bottle and a towel beside it.
  c.Fill(Box(98, -46, 19, 50, 6), Brush::Line({98, 0}, {117, 0}, {{0, Rgb(0x6AA0C8)}, {0.5f, Rgb(0xC8E8F4)}, {1, Rgb(0xFFE0B8)}}));
  c.Fill(Box(102, -55, 11, 10, 3), Rgb(0xFFFFFF));
  c.Fill(Closed({{126, 4, true}, {132, -12}, {170, -16}, {196, -6}, {202, 5, true}}),
    Brush::Line({126, 0}, {202, 0}, {{0, Rgb(0xB8A0D0)}, {1, Rgb(0xFFF0E0)}}));
}

// School is out: the sun goes down over the sea, behind the fence.
void rooftop(Canvas& c) {
  Random dice(14);
  constexpr float horizon = 470, edge = 606;
  // Sky, glow, disc, sea and floor all take their light from sun. The directions for the clouds,
  // the side handed to roofs and the light in stairHead do not follow it and would have to be
  // changed by hand.
  Vec2 sun{380, 400}, from{-0.85f, 0.1f};
  heaven(c, horizon, {Rgb(0x2E3F9C), Rgb(0x6A5CBE), Rgb(0xC874B4), Rgb(0xFF9A86), Rgb(0xFFC97E), Rgb(0xFFE9AE)}, Rgb(0xFFC0A8, 0.75f), sun,
    Rgb(0xFFE2A0, 1), 14);
  Stars(c, dice, 36, 120);
  for (int i = 0; i < 8; i++)
    Cloud(c, dice, {dice.Range(0.f, W), horizon - 14 - i * 8.f}, dice.Range(220.f, 420.f), Rgb(0xFFE9B8), Rgb(0xDA8296), 0.12f, from);
  Cloud(c, dice, {1130, 410}, 820, Rgb(0xFFE2B4), Rgb(0x8A5CA8), 0.44f, from);
  // These two hang higher than the sun and are lit from below. The first has the sun to its right
  // and the second to its left, hence the opposite signs of x.
  Cloud(c, dice, {90, 250}, 520, Rgb(0xFFD4B0), Rgb(0x8F62B0), 0.24f, {0.5f, 0.8f});
  Cloud(c, dice, {700, 190}, 360, Rgb(0xFFC8B4), Rgb(0x8C62B4), 0.16f, {-0.5f, 0.8f});
  c.Glow(sun, 420, 330, Rgb(0xFFE39A, 0.6f), Blend::Screen);
  c.Fill(Ellipse(sun, 34, 34), Rgb(0xFFFDEB));
  sea(c, horizon, 560, {Rgb(0xC77A94), Rgb(0x7A5AA0), Rgb(0xFFF0C0, 1), sun.x, 0.85f, 0.7f});
  roofs(c, dice, 506, 640, Rgb(0xC47E96), Rgb(0x52407E), Rgb(0xFFC892), 0.16f, -1);
  // The nearest roofs stand at row 640, and this floor covers them from row 606 on. The stair head
  // follows because it stands in front of the fence.
  roofFloor(c, dice, edge, sun.x);
  stairHead(c, dice);
  loudspeaker(c, {262, 716});
  Varnish(c, 0.55f);
}

}
