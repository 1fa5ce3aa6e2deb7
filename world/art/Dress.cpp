// What figures wear. Clothes are drawn for somebody who stands straight; Body bends them with her.
#include "Figure.h"
#include "Trinkets.h"

namespace World::Art {

namespace {

const Color gold = Rgb(0xFFCF5C), goldLine = Rgb(0x8A5A1E), jeans = Rgb(0x55577A), silver = Rgb(0xD9DEEE);

// Of the stage dress. The first three belong to the groups, in their order.
enum Cut { Pop, Parade, Dream, Yukata, Starry, Apron, Cheer, Cape, Leather };

// Every cut but 1 and 2 shares the last colour. The top and its sleeves both ask here, so that
// they match.
Color coatOf(int cut) { return cut == 1 ? Rgb(0x3F466F) : cut == 2 ? Rgb(0xE8D8BE) : Rgb(0xF0C9A8); }

// The light spot sits up and to the left of the centre. The rim stays dark gold whatever the
// colour of the button.
void button(Canvas& c, Vec2 at, float size, Color color = gold) {
  c.Fill(Ellipse(at, size, size),
    Brush::Round(at + Vec2{-size * 0.3f, -size * 0.4f}, size * 1.5f, {{0, Tone(color, 0.7f)}, {0.5f, color}, {1, Tone(color, -0.3f)}}));
  c.Contour(Ellipse(at, size, size), 1.6f, goldLine);
}

}

// Settles the colours of the stage dress in three steps, where later ones win: defaults from the
// idol's own colours, then changes for her cut, then the dress of the pose. Dress 1 and 2 set all
// seven colours anew, so what the cut chose only lasts for the other dresses. Bottom, sleeves and
// legwear are taken from her look as they are.
void Figure::choose() {
  bottom = look.bottom;
  sleeves = look.sleeves;
  legwear = look.legwear;
  Color light = Lerp(main, pale, 0.42f), lighter = Lerp(main, pale, 0.72f);
  bodice = main;
  panel = pale;
  over = main;
  middle = light;
  under = pale;
  trim = accent;
  knot = Tone(main, 0.12f);
  if (look.cut == Parade) {
    bodice = dark;
    panel = main;
    under = dark;
  }
  if (look.cut == Dream) {
    bodice = Lerp(main, pale, 0.3f);
    under = lighter;
  }
  // A case names just the colours it changes; the rest keep the defaults from above. Pop, Parade
  // and Dream have nothing more to change here.
  switch (look.cut) {
    case Yukata:
      under = light;
      knot = accent;
      break;
    case Starry:
      // Half her own colour, darkened, and half a fixed night blue, so the sky still differs from
      // idol to idol.
      bodice = over = Lerp(Tone(main, -0.62f), Rgb(0x1E2050), 0.5f);
      middle = main;
      under = light;
      trim = knot = gold;
      break;
    case Apron:
      middle = under = pale;
      trim = pale;
      knot = accent;
      break;
    case Cheer:
      bodice = pale;
      panel = knot = main;
      under = accent;
      trim = pale;
      break;
    case Cape:
      middle = under = pale;
      trim = pale;
      break;
    case Leather:
      bodice = Rgb(0x34303F);
      panel = knot = main;
      under = Rgb(0x2B2836);
      trim = silver;
      break;
    default: break;
  }
  // A light dress with gold trim: a nearly white overskirt above her main colour.
  if (pose.dress == 1) {
    bodice = pale;
    panel = look.cut == 1 ? main : Lerp(main, pale, 0.25f);
    over = Lerp(main, pale, 0.92f);
    middle = light;
    under = main;
    trim = gold;
    knot = main;
    // For cut 1 it is the other way round, with the main colour on top and a light layer below.
    if (look.cut == 1) {
      over = main;
      under = lighter;
    }
  } else if (pose.dress == 2) {
    // More of the fixed night blue than of her own colour, 62 to 38. The idols look alike in it
    // but keep a hint of themselves.
    Color night = Lerp(Tone(main, -0.75f), Rgb(0x23214A), 0.62f);
    bodice = night;
    panel = look.cut == 0 ? light : main;
    over = night;
    middle = main;
    under = light;
    trim = gold;
    knot = main;
    // Cut 1 swaps the two: the bodice shows her colour and the panel is of the night.
    if (look.cut == 1) {
      bodice = Tone(main, -0.25f);
      panel = night;
      under = main;
    }
  }
}

// ---- cloth

Color Figure::lineOf(Color color) const { return Lerp(Tone(color, -0.66f), Rgb(0x553048), 0.5f); }

// What lies on cloth throws a small shadow to the lower right.
void Figure::shadow(const Points& area, float far) { c.Fill(Move(area, {far * 0.5f, far}), Rgb(0x5B2D6E, 0.2f)); }

// Paints one piece of cloth: a gradient from its upper left to its lower right corner, an edge of
// shade, and the contour. It throws no shadow; a caller who wants one calls shadow first, so that
// it lies beneath.
void Figure::cloth(const Points& area, Color color, float width) {
  auto [first, last] = CornersOf(area);
  c.Fill(area, Brush::Line(first, last, {{0, Tone(color, 0.2f)}, {0.4f, color}, {1, Tone(color, -0.12f)}}));
  {
    // A crisp edge of shade where the light does not reach.
    auto clip = c.Clip(area);
    // A tenth of the shorter side and 2 more: a piece of 100 × 60 gets a step of 8. Small pieces
    // thus keep a narrow edge and are not swallowed by shade.
    float far = std::min(last.x - first.x, last.y - first.y) * 0.1f + 2;
    auto all = Box(first.x - 9, first.y - 9, last.x - first.x + 18, last.y - first.y + 18);
    auto lit = Move(area, {-far, -far * 0.7f});
    // The box and the outline, moved up and left and run backwards, are filled as one shape. The
    // outline is the hole in it, so the shade remains as a strip along the lower right.
    c.Fill({all, Points(lit.rbegin(), lit.rend())}, Tone(color, -0.26f).WithAlpha(0.55f));
  }
  // After the clip has ended, or the outer half of the line would be cut off.
  c.Contour(area, width * 1.1f, lineOf(color));
}

// A fold: broad where it begins, running out into nothing, with a line along its dark side.
void Figure::crease(const Knots& way, Color color, float width) {
  // The order of the knots matters: the first is the broad end, at the seam, and the last is the
  // tip. With a width of 8 the fold is still about 4.6 broad halfway.
  auto line = Curve(way);
  c.Fill(Ribbon(line, [=](float t) { return width / 2 * std::pow(1 - t, 0.8f); }), Tone(color, -0.26f).WithAlpha(0.75f));
  c.Ink(line, 2.2f, lineOf(color), 1, 0);
}

// A strip of gathered cloth along a line, hanging to its right.
void Figure::frill(const Points& along, float depth, int folds, Color color) {
  // Eight steps to a fold make the lower edge round. Its depth swings between 78 and 100 percent,
  // shallowest where two folds meet: a frill of 34 hangs from 26.5 to 34. A negative depth hangs
  // to the other side of the line.
  Points lower;
  int n = folds * 8;
  for (int i = 0; i <= n; i++) {
    float t = (float)i / n;
    lower.push_back(At(along, t) - Normal(along, t) * (depth * (0.78f + 0.22f * std::abs(std::sin(t * folds * Engine::pi)))));
  }
  // The lower edge runs back, so that the outline closes without crossing itself.
  auto area = Join(along, Points(lower.rbegin(), lower.rend()));
  shadow(area, 7);
  c.Fill(area, color);
  for (int i = 0; i < folds; i++) {
    float t = (i + 1.f) / folds, u = (i + 0.5f) / folds;
    // Shades the second half of a fold, from its middle to where the next begins.
    c.Fill({At(along, u), At(along, t), At(lower, t), At(lower, (u + t) / 2)}, Tone(color, -0.15f));
    // The last fold gets no line, as the contour closes there.
    if (i + 1 < folds) c.Ink({At(lower, t), At(along, t) * 0.7f + At(lower, t) * 0.3f}, 2, lineOf(color), 1, 0);
  }
  c.Contour(area, 2.4f, lineOf(color));
}

// The shadow is a flat ellipse half as high as it is wide, and is not turned with the bow.
void Figure::bow(Vec2 center, float size, Color color, float degrees) {
  shadow(Ellipse(center, size, size * 0.5f), 9);
  PaintBow(c, center, size, color, degrees);
}

// The trunk from a neckline, given from its middle to the left, down to the hem.
Points Figure::trunk(const Knots& neckline, float hem, float loose) const {
  Knots side = neckline;
  // Points down the left side of the body, narrowest at the waist. From y 70 on, a loose garment
  // moves them towards a straight 76, with full effect from 130: at 112 a looseness of 0.7 takes
  // 65 to about 70.
  for (auto [x, y] : {std::pair{-82.f, 34.f}, {-80.f, 58.f}, {-68.f, 86.f}, {-65.f, 112.f}, {-57.f, 148.f}, {-48.f, 190.f}, {-55.f, 226.f},
         {-66.f, 262.f}, {-71.f, 296.f}}) {
    // Points within 12 of the hem or below it are dropped, so that the side does not bunch up at
    // the corner set next. A hem at 206 keeps those down to 190.
    if (y > hem - 12) break;
    side.push_back({Lerp(x, -76.f, loose * std::clamp((y - 70) / 60, 0.f, 1.f)), y});
  }
  // Half the width at the hem, following the hips: 56 for a hem at 206, and closer to 75 the
  // looser the garment is.
  float end = hem < 200 ? 49 : hem < 240 ? 56 : hem < 270 ? 66 : 71;
  side.push_back({-Lerp(end, 75.f, loose), hem, true});
  // The middle of the hem hangs 10 lower, as if it went round the body. Mirroring the left half
  // below makes the trunk symmetrical.
  side.push_back({0, hem + 10});
  auto left = Curve(side);
  return Join(left, Mirror(left));
}

// ---- skirts and trousers

// Every panel between two folds swings out; its right end turns into the shade of the next one.
void Figure::skirt(const Flare& f, Color color, Color edge, float edgeHeight, bool isStarry) {
  // A point on the hem, with u from -1 at the left to 1 at the right. A lift moves it up the
  // skirt, which gives lines parallel to the hem.
  auto hemAt = [&](float u, float lift = 0) {
    // The wave is 0 at the folds and 1 midway between them; the round part lets the middle hang 20
    // lower than the sides. The share is 1 at the hem and would be 0 at the waist.
    float share = 1 - lift / (f.hem - f.top), wave = std::abs(std::sin((u + 1) / 2 * f.folds * Engine::pi)),
          round = std::cos(u * Engine::pi / 2);
    return Vec2{(f.topHalf + (f.hemHalf - f.topHalf) * std::pow(share, 0.8f)) * std::sin(u * Engine::pi / 2) * (1 + 0.02f * wave * f.soft),
      f.hem - lift + 20 * round + (wave - 0.5f) * Lerp(5.f, 13.f, f.soft)};
  };
  // The sine crowds points towards the sides, as on something round seen from the front: half of u
  // is already at 0.71 of the width.
  auto waistAt = [&](float u) { return Vec2{f.topHalf * std::sin(u * Engine::pi / 2), f.top + 8 * std::cos(u * Engine::pi / 2)}; };
  // The line of the cloth from waist to hem. Its middle point is 62 percent of the way out but
  // only 42 percent of the way down, so the cloth swings out first and then falls.
  auto fall = [&](float u) {
    Vec2 a = waistAt(u), b = hemAt(u), m{Lerp(a.x, b.x, 0.62f), Lerp(a.y, b.y, 0.42f)};
    return Curve({{a.x, a.y}, {m.x, m.y}, {b.x, b.y}});
  };
  Points rim;
  for (int i = 0; i <= 120; i++) rim.push_back(hemAt(-1 + i / 60.f));
  auto right = fall(1);
  // Down the left side, along the hem, and up the right side again.
  auto area = Join(Join(fall(-1), rim), Points(right.rbegin(), right.rend()));
  c.Fill(area, Brush::Down(f.top, f.hem, {{0, Tone(color, -0.12f)}, {0.45f, color}, {1, Tone(color, 0.14f)}}));
  {
    auto clip = c.Clip(area);
    c.Glow({-f.hemHalf * 0.5f, f.hem - 50}, f.hemHalf * 0.8f, (f.hem - f.top) * 0.7f, Tone(color, 0.75f).WithAlpha(0.4f));
    // A band in the edge's colour a little above the hem: for a height of 8 it lies from 4.8 to
    // 12.8 above it. A height of 0 leaves it out.
    if (edgeHeight > 0) {
      Points low, high;
      for (int i = 0; i <= 120; i++) {
        low.push_back(hemAt(-1 + i / 60.f, edgeHeight * 0.6f));
        high.push_back(hemAt(-1 + i / 60.f, edgeHeight * 1.6f));
      }
      c.Fill(Join(low, Points(high.rbegin(), high.rend())), edge);
    }
    // Goes over the right ends of the panels. The shade takes about a third of a panel on a stiff
    // skirt and 45 percent on the softest. The last valley lies at the skirt's right edge, and
    // std::min keeps rounding from pushing it past that.
    for (int i = 1; i <= f.folds; i++) {
      float u = -1 + 2.f * i / f.folds, wide = Lerp(0.55f, 0.75f, f.soft) / f.folds * 1.2f;
      auto valley = fall(std::min(u, 1.f)), ridge = fall(u - wide);
      // On soft skirts the folds begin at different heights, 0.38, 0.25 and 0.12 of the way down
      // in turn, so that they look less regular. Stiff pleats begin at the waist.
      float reach = f.soft > 0.5f ? 0.12f + 0.26f * (i * 5 % 3) / 2 : 0;
      Points a, b;
      for (int k = 0; k <= 16; k++) {
        float t = k / 16.f, at = Lerp(reach, 1.f, t);
        a.push_back(At(valley, at));
        // A soft fold opens from nothing towards the hem; a pleat is shaded across its full
        // breadth from the start.
        b.push_back(Lerp(At(valley, at), At(ridge, at), f.soft > 0.5f ? std::pow(t, 0.7f) : 1.f));
      }
      c.Fill(Join(a, Points(b.rbegin(), b.rend())), Tone(color, -0.28f).WithAlpha(0.62f));
      // Reversed, so that the line is strongest at the hem and runs out upwards. The last one is
      // left to the contour.
      if (i < f.folds) c.Ink(Points(a.rbegin(), a.rend()), 2.6f, lineOf(color), 1, 0);
    }
    // Shade below the waist, fading out between 6 and 36 under the top of the skirt.
    c.Fill(Box(-f.hemHalf * 1.2f, f.top - 10, f.hemHalf * 2.4f, 46),
      Brush::Down(f.top + 6, f.top + 36, {{0, Rgb(0x5B2D6E, 0.3f)}, {1, Rgb(0x5B2D6E, 0)}}));
    // 40 shares no factor with 37 or 23, so the remainders take each value once: the stars scatter
    // without a random number and lie the same in every painting. One in three is a real star, the
    // others are dots.
    for (int i = 0; isStarry && i < 40; i++) {
      Vec2 p = At(fall(-0.95f + (i * 37 % 40) / 21.f), 0.18f + (i * 23 % 40) / 52.f);
      float size = 2.4f + (i * 7 % 5) * 1.1f;
      c.Fill(i % 3 ? Ellipse(p, size * 0.6f, size * 0.6f) : Star(p, size * 1.7f, size * 0.5f, 4), Rgb(0xFFF3C0, 0.95f));
    }
  }
  c.Contour(area, 3, lineOf(color));
}

// From the waist along both legs to a share of them.
void Figure::trousers(float end, float wide, Color color) {
  // An end below half the leg means shorts, which stop above the knee and so need neither a taper
  // nor creases there.
  bool isShort = end < 0.5f;
  for (int side : {1, -1}) {
    auto bone = Part(body.LegBone(side), 0, end);
    float slim = body.Slim();
    // As broad as the seat where they leave it.
    float seat = (body.OnTrunk({side * 73.f, 300}) - bone.front()).Length();
    // Half the width along the leg. It begins as broad as the seat and reaches the leg's own width
    // after a sixth of the way, or after two thirds on shorts. Long legs narrow down to the knee
    // region and lose a little more below it.
    auto half = [=](float t) {
      float leg = slim * (isShort ? 41 * wide : Lerp(38.f, 24 * wide, std::min(1.f, t * 1.5f)) - std::max(0.f, t - 0.66f) * 5);
      return Lerp(seat, leg, std::min(1.f, t * (isShort ? 1.5f : 6)));
    };
    auto area = Ribbon(bone, half);
    c.Outline(area, 5, lineOf(color));
    c.Fill(area, color);
    // The shade begins below the seat.
    Points dark;
    // The middle of the shade lies 0.86 of the half width towards the right edge; the clip cuts
    // off what reaches beyond the leg.
    for (int i = 0; i <= 16; i++) dark.push_back(At(bone, i / 16.f) - Normal(bone, i / 16.f) * (half(i / 16.f) * -0.86f));
    auto clip = c.Clip(area);
    // Grows from nothing at the top to its full breadth after a third of the way.
    c.Fill(Ribbon(dark, [&](float t) { return half(t) * 0.62f * std::sin(Engine::pi / 2 * std::min(1.f, t * 3)); }), Tone(color, -0.22f));
    if (isShort) continue;
    Vec2 knee = body.Knee(side);
    // One crease from each side of the knee, running out near its middle.
    for (float k : {-1.f, 1.f})
      crease({{knee.x + k * 20, knee.y + k * 8}, {knee.x + k * 6, knee.y + 3}, {knee.x - k * 6, knee.y + 6 + k * 3}}, color, 6);
  }
  // The legs above already follow her bones, so bending begins only here, for the seat, which is
  // drawn for somebody standing straight.
  auto bent = c.Bend([this](Vec2 p) { return body.OnTrunk(p); });
  auto seat = Closed({{-50, 196, true}, {0, 204}, {50, 196, true}, {58, 230}, {70, 276}, {74, 318, true}, {30, 336}, {0, 344, true},
    {-30, 336}, {-74, 318, true}, {-70, 276}, {-58, 230}});
  // Covers the tops of both legs with their outlines. It gets no full contour, since that would
  // draw a line across the thighs; just the sides are inked.
  c.Fill(seat, color);
  c.Ink(Curve({{-50, 196}, {-58, 230}, {-70, 276}, {-75, 312}}), 2.8f, lineOf(color), 1, 1);
  c.Ink(Curve({{50, 196}, {58, 230}, {70, 276}, {75, 312}}), 3.2f, lineOf(color), 1, 1);
  crease({{0, 342}, {-2, 300}, {0, 250}}, color, 5);
  for (int s : {-1, 1}) {
    c.Ink(Curve({{s * 34.f, 206}, {s * 44.f, 232}, {s * 62.f, 244}}), 2, lineOf(color), 0.6f, 0.3f);
    crease({{s * 70.f, 306}, {s * 44.f, 318}, {s * 22.f, 316}}, color, 6);
  }
}

// Whoever wears trousers on stage also does at school.
Bottom Figure::worn() const {
  // On stage she wears her own bottom, and trousers stay in any outfit. Shorts are kept for
  // lessons and casual clothes but give way to pleats in the uniform, as do frills, bells and the
  // other skirts off stage.
  if (pose.outfit == Outfit::Stage || bottom == Bottom::Trousers) return bottom;
  return bottom == Bottom::Shorts && pose.outfit != Outfit::Uniform ? bottom : Bottom::Pleats;
}

void Figure::paintBottom() {
  auto worn = this->worn();
  Color everyday = pose.outfit == Outfit::Uniform ? Rgb(0x5A628F)
    : pose.outfit == Outfit::Lesson               ? Rgb(0x4A4E74)
    : look.cut == 1                               ? jeans
    : look.cut == 2                               ? Lerp(main, pale, 0.2f)
                                                  : Rgb(0x7F9BCF);
  // Returns before the bend below, as trousers set up their own; shorts likewise finish theirs
  // first, so nothing is bent twice.
  if (worn == Bottom::Trousers) return trousers(0.95f, 0.92f, pose.outfit == Outfit::Stage ? under : everyday);
  if (worn == Bottom::Shorts) trousers(0.24f, 1.02f, pose.outfit == Outfit::Stage ? under : everyday);
  auto bent = c.Bend([this](Vec2 p) { return body.OnTrunk(p); });
  // Stars go on the topmost layer alone, which is the one painted in the colour `over`.
  bool isNight = pose.dress == 2 || (pose.outfit == Outfit::Stage && (look.cut == Yukata || look.cut == Starry));
  if (pose.outfit != Outfit::Stage) {
    // On stage shorts go on to their overskirt further down; elsewhere they are complete.
    if (worn == Bottom::Shorts) return;
    // A softness of 0 gives the uniform sharp pleats from the waist to the hem; the other two
    // skirts fall more softly.
    if (pose.outfit == Outfit::Uniform) skirt({200, 52, 452, 122, 9, 0}, everyday, Rgb(0xDCE3FF), 8);
    else if (pose.outfit == Outfit::Lesson) skirt({200, 52, 372, 94, 5, 0.4f}, everyday, main, 7);
    else
      skirt({200, 52, look.cut == 2 ? 610.f : 440.f, look.cut == 2 ? 140.f : 116.f, look.cut == 2 ? 6 : 7, look.cut == 2 ? 1.f : 0.3f},
        everyday, pale, look.cut == 1 ? 0 : 7);
    return;
  }
  switch (worn) {
    // Layers are painted from the innermost to the outermost, each shorter than the one before:
    // with hems at 462, 418 and 362 a strip of every lower layer stays in sight. Pleats, bell and
    // long skirts work the same way.
    case Bottom::Frills:
      skirt({200, 50, 462, 162, 9}, under, pose.dress ? trim : main, 6);
      skirt({200, 50, 418, 152, 8}, middle, pale, 8);
      skirt({196, 50, 362, 134, 7}, over, trim, 9, isNight);
      break;
    case Bottom::Pleats:
      skirt({200, 50, 440, 136, 11, 0}, under, trim, 7);
      skirt({196, 50, 404, 132, 9, 0}, over, trim, 9, isNight);
      break;
    case Bottom::Bell:
      skirt({200, 50, 560, 210, 9}, under, pose.dress ? trim : pale, 10);
      skirt({200, 50, 490, 202, 8}, middle, pale, 8);
      skirt({196, 50, 400, 172, 7}, over, trim, 9, isNight);
      break;
    case Bottom::Long:
      skirt({200, 50, 760, 178, 7}, under, pose.dress ? trim : pale, 12);
      skirt({200, 50, 640, 160, 5}, middle, pale, 8);
      skirt({196, 50, 470, 128, 5}, over, trim, 8, isNight);
      break;
    // The wings come first, so that the short skirt painted last covers where they begin.
    case Bottom::Tail: {
      // Open in front, falling to the calves behind.
      for (int s : {-1, 1}) {
        auto wing = Closed({{s * 20.f, 196, true}, {s * 50.f, 200}, {s * 96.f, 330}, {s * 128.f, 520}, {s * 150.f, 700, true},
          {s * 104.f, 668}, {s * 84.f, 560}, {s * 62.f, 400}});
        cloth(wing, over, 3);
        crease({{s * 130.f, 672}, {s * 96.f, 480}, {s * 52.f, 260}}, over, 22);
        c.Ink(Curve({{s * 24.f, 206}, {s * 66.f, 396}, {s * 88.f, 556}, {s * 108.f, 662}}), 5, trim, 1, 0.6f);
      }
      skirt({196, 50, 410, 116, 9, 0}, under, trim, 8);
      break;
    }
    // The pale skirt starts at 300, hidden under the ball, and shows just below it.
    case Bottom::Balloon: {
      auto ball = Closed({{-50, 198, true}, {0, 208}, {50, 198, true}, {118, 262}, {142, 344}, {116, 408}, {50, 428}, {0, 432}, {-50, 428},
        {-116, 408}, {-142, 344}, {-118, 262}});
      skirt({300, 90, 462, 118, 11}, pale, main, 5);
      cloth(ball, over, 3);
      for (int i = -4; i <= 4; i++) {
        // Two sets of creases, one from the waist and one from the gathered lower edge. Both run
        // out towards the middle, which makes the ball look full.
        crease({{i * 13.f, 208}, {i * 25.f, 268}, {i * 30.f, 320}}, over, 8);
        // Subtracting i * i follows the rounded lower edge: the outermost folds start at 404, the
        // middle one at 420.
        crease({{i * 26.f, 420.f - i * i}, {i * 30.f, 390}, {i * 32.f, 350}}, over, 9);
      }
      for (int i = -1; i <= 1; i++) bow({i * 78.f, 408.f - std::abs(i) * 16}, 17, trim);
      break;
    }
    case Bottom::Shorts: {
      // A short overskirt that is open in front.
      for (int s : {-1, 1}) {
        auto flap =
          Closed({{s * 16.f, 198, true}, {s * 50.f, 200, true}, {s * 84.f, 290}, {s * 104.f, 394, true}, {s * 66.f, 400}, {s * 46.f, 300}});
        cloth(flap, over, 2.8f);
        crease({{s * 86.f, 392}, {s * 66.f, 300}, {s * 44.f, 220}}, over, 13);
        c.Ink(Curve({{s * 19.f, 206}, {s * 48.f, 302}, {s * 68.f, 394}}), 4.4f, trim, 1, 0.8f);
      }
      break;
    }
    // Trousers have already returned above; the case just completes the switch.
    case Bottom::Trousers: break;
  }
  // Last, so that it lies over the skirt's layers, and still within the bend.
  if (look.cut == Apron) paintApron();
}

void Figure::paintApron() {
  auto cloak = Closed({{-38, 204, true}, {0, 212}, {38, 204, true}, {74, 290}, {96, 376, true}, {50, 404}, {0, 412}, {-50, 404},
    {-96, 376, true}, {-74, 290}});
  shadow(cloak, 10);
  cloth(cloak, pale);
  for (int s : {-1, 1}) crease({{s * 52.f, 398}, {s * 38.f, 310}, {s * 20.f, 224}}, pale, 12);
  // Follows the lower edge of the apron and is painted after it, so that it covers the contour
  // there.
  frill(Curve({{-97, 372}, {-50, 400}, {0, 408}, {50, 400}, {97, 372}}), 20, 13, pale);
  auto heart = Heart({0, 318}, 22);
  c.Fill(heart, accent);
  c.Contour(heart, 2, lineOf(accent));
}

// ---- tops

void Figure::paintTop() {
  // The stage has its own tops by cut. The everyday ones below are put on in the order of
  // dressing: shirt first, then what lies over it, then collars and bows.
  if (pose.outfit == Outfit::Stage) return paintStageTop();
  // Creases from the armpits and the sides of the waist. Here and below, s is -1 or 1 and mirrors
  // the shape across the middle of the body.
  auto folds = [&](Color color) {
    for (int s : {-1, 1}) {
      crease({{s * 66.f, 98}, {s * 50.f, 108}, {s * 34.f, 108}}, color, 7);
      crease({{s * 62.f, 206}, {s * 44.f, 192}, {s * 32.f, 172}}, color, 8);
    }
  };
  if (pose.outfit == Outfit::Uniform) {
    cloth(trunk({{0, 38, true}, {-20, 24}, {-32, 4, true}}, 216), pale);
    Color coat = coatOf(look.cut);
    for (int s : {-1, 1}) {
      // Drawn for the left and mirrored for the right. The fronts leave a gap at the neck in which
      // the blouse shows.
      auto half = Curve({{-30, 6, true}, {-58, 16}, {-83, 36}, {-80, 60}, {-70, 92}, {-67, 130}, {-62, 180}, {-70, 240, true},
        {-6, 250, true}, {-8, 170}, {-30, 6, true}});
      cloth(s < 0 ? half : Mirror(half), coat);
      auto lapel = Closed({{s * 30.f, 8, true}, {s * 48.f, 16, true}, {s * 44.f, 84, true}, {s * 10.f, 150, true}});
      shadow(lapel, 5);
      cloth(lapel, Tone(coat, 0.1f), 2.2f);
    }
    folds(coat);
    for (int s : {-1, 1}) {
      auto collar = Closed({{s * 4.f, 34, true}, {s * 28.f, 0, true}, {s * 44.f, 16, true}, {s * 20.f, 58, true}});
      shadow(collar, 5);
      cloth(collar, pale, 2.2f);
    }
    // Cut 1 wears a tie, with its knot painted over the upper end; the others wear a bow.
    if (look.cut == 1) {
      cloth(Closed({{-7, 40, true}, {7, 40, true}, {11, 130, true}, {0, 146, true}, {-11, 130, true}}), main, 2.2f);
      cloth(Closed({{-9, 34, true}, {9, 34, true}, {6, 52, true}, {-6, 52, true}}), main, 2.2f);
    } else bow({0, 50}, 27, main);
    for (int i = 0; i < 2; i++) button(c, {-14, 182.f + i * 28}, 4.6f);
    c.Ink(Curve({{34, 104}, {46, 102}, {56, 106}}), 2.4f, lineOf(coat), 1, 1);
    return;
  }
  if (pose.outfit == Outfit::Lesson) {
    auto shirt = trunk({{0, 42, true}, {-22, 32}, {-38, 8, true}}, 244, 0.8f);
    cloth(shirt, pale);
    folds(pale);
    // Holds until the return, so the stripes may run past the sides of the shirt, and the band at
    // the neck is trimmed to it as well.
    auto clip = c.Clip(shirt);
    c.Stroke(Curve({{-100, 112}, {0, 124}, {100, 112}}), 15, main);
    c.Stroke(Curve({{-100, 130}, {0, 142}, {100, 130}}), 5, accent);
    c.Ink(Curve({{-40, 8}, {-22, 33}, {0, 43}, {22, 33}, {40, 8}}), 8, main, 1, 1);
    return;
  }
  // Casual clothes come in three kinds: a hoodie for cut 0, an open jacket over a shirt for cut 1,
  // and a ribbed knit with a frilled collar for the rest.
  Color knit = look.cut == 0 ? Lerp(main, pale, 0.12f) : look.cut == 1 ? Lerp(main, pale, 0.2f) : Lerp(main, pale, 0.55f);
  auto shirt = trunk({{0, 42, true}, {-22, 32}, {-38, 8, true}}, 250, 0.7f);
  cloth(shirt, knit);
  folds(knit);
  if (look.cut == 0) {
    // A hoodie with a star on it.
    {
      // Ends with the block, because the hood painted next reaches beyond the outline of the
      // shirt.
      auto clip = c.Clip(shirt);
      for (int i = 0; i < 2; i++) c.Stroke(Curve({{-90, 186.f + i * 16}, {0, 196.f + i * 16}, {90, 186.f + i * 16}}), 6, i ? accent : pale);
    }
    for (int s : {-1, 1}) {
      auto hood = Closed({{s * 4.f, 42, true}, {s * 34.f, 0}, {s * 60.f, 2}, {s * 56.f, 34}, {s * 24.f, 60}});
      shadow(hood, 7);
      cloth(hood, pale);
      c.Ink(Curve({{s * 11.f, 50}, {s * 14.f, 82}, {s * 12.f, 108}}), 3.4f, pale, 1, 1);
      c.Fill(Ellipse({s * 12.f, 110}, 2.6f, 4), accent);
    }
    auto star = Star({0, 144}, 27, 13, 5);
    c.Fill(star, accent);
    c.Contour(star, 2.4f, lineOf(main));
  } else if (look.cut == 1) {
    {
      auto clip = c.Clip(shirt);
      // The tail of the star, in three strokes that run out to the lower left. The star comes
      // after them and covers where they start.
      for (int i = -1; i <= 1; i++) c.Ink(Curve({{8, 136.f + i * 7}, {-14, 146.f + i * 8}, {-40, 164.f + i * 9}}), 5, pale, 1, 0);
      c.Fill(Star({14, 132}, 19, 9, 5), pale);
    }
    c.Ink(Curve({{-24, 26}, {0, 62}, {24, 26}}), 1.8f, Rgb(0xB98A3A), 1, 1);
    c.Fill(Star({0, 62}, 7, 3.2f, 5), gold);
    for (int s : {-1, 1}) {
      // The jacket goes on after the shirt's star and the necklace, so that its edges can overlap
      // them.
      auto half = Curve({{-34, 4, true}, {-60, 14}, {-84, 36}, {-81, 62}, {-74, 104}, {-74, 160}, {-78, 240, true}, {-36, 246, true},
        {-28, 120}, {-34, 4, true}});
      auto area = s < 0 ? half : Mirror(half);
      shadow(area, 6);
      cloth(area, dark);
      cloth(Closed({{s * 34.f, 0, true}, {s * 60.f, 14, true}, {s * 56.f, 72, true}, {s * 30.f, 104, true}}), Tone(dark, 0.14f), 2.4f);
      c.Ink(Curve({{s * 31.f, 110}, {s * 30.f, 170}, {s * 37.f, 240}}), 3, Rgb(0xDDE3F4), 1, 1);
      crease({{s * 74.f, 210}, {s * 58.f, 200}, {s * 46.f, 180}}, dark, 8);
    }
  } else {
    {
      auto clip = c.Clip(shirt);
      // The ribs stand 13 apart at the top, 11 at the waist and 12 at the hem, which follows the
      // figure.
      for (int i = -6; i <= 6; i++)
        c.Ink(Curve({{i * 13.f, 62}, {i * 11.f, 170}, {i * 12.f, 246}}), 1.6f, Tone(knit, -0.25f).WithAlpha(0.6f), 1, 1);
    }
    frill(Curve({{-58, 16}, {-28, 40}, {0, 50}, {28, 40}, {58, 16}}), 22, 9, pale);
    bow({0, 64}, 28, main);
  }
}

// One top for each cut. Most follow the same order: the trunk, patterns clipped to it, folds,
// collars with their shadows, and at last the belt, which hides the hem of the trunk. Pieces that
// stick out beyond the trunk have to wait until the clip has ended.
void Figure::paintStageTop() {
  auto folds = [&](Color color) {
    for (int s : {-1, 1}) {
      crease({{s * 66.f, 96}, {s * 52.f, 106}, {s * 36.f, 108}}, color, 7);
      crease({{s * 49.f, 194}, {s * 36.f, 182}, {s * 28.f, 162}}, color, 7);
    }
  };
  switch (look.cut) {
    case Pop: {                                // a sailor of the seven flavours
      auto area = trunk({{0, 48, true}, {-26, 38}, {-46, 16, true}}, 206);
      cloth(area, bodice);
      {
        auto clip = c.Clip(area);
        // Reaches down to 224, past the hem at 206; the clip cuts it to the shape of the bodice.
        auto front = Closed({{-28, 20, true}, {28, 20, true}, {17, 224, true}, {-17, 224, true}});
        c.Fill(front, panel);
        c.Contour(front, 2.4f, lineOf(bodice));
        for (int i = 0; i < 3; i++) {
          c.Ink(Curve({{-21, 120.f + i * 26}, {0, 129.f + i * 26}, {21, 120.f + i * 26}}), 3.4f, trim, 1, 1);
          button(c, {0, 128.f + i * 26}, 4.6f, knot);
        }
      }
      folds(bodice);
      for (int s : {-1, 1}) {
        auto collar =
          Closed({{s * 2.f, 62, true}, {s * 32.f, 10}, {s * 42.f, 4, true}, {s * 80.f, 30, true}, {s * 64.f, 66}, {s * 30.f, 84, true}});
        shadow(collar, 9);
        cloth(collar, pale);
        c.Ink(Curve({{s * 9.f, 64}, {s * 30.f, 74}, {s * 55.f, 60}, {s * 69.f, 33}}), 3.8f, pose.dress ? trim : main, 1, 1);
      }
      bow({0, 74}, 42, knot);
      // The star sits on the knot of the bow, so it has to follow it.
      c.Fill(Star({0, 74}, 12, 6, 5), Rgb(0xFFE27A));
      c.Contour(Star({0, 74}, 12, 6, 5), 2, Rgb(0xA8641A));
      cloth(Closed({{-50, 194, true}, {0, 204}, {50, 194, true}, {53, 216, true}, {0, 227}, {-53, 216, true}}), trim);
      bow({-44, 210}, 28, trim, -14);
      break;
    }
    case Parade: {                             // a parade at midnight
      cloth(trunk({{0, 38, true}, {-18, 26}, {-30, 2, true}}, 206), bodice);
      // The shirt front, then the tie, then the lapels, which cover the edges of the front.
      cloth(Closed({{-15, 6, true}, {15, 6, true}, {10, 120}, {0, 146, true}, {-10, 120}}), pale, 2.2f);
      cloth(Closed({{-6, 30, true}, {6, 30, true}, {8, 94, true}, {0, 110, true}, {-8, 94, true}}), knot, 2);
      for (int s : {-1, 1}) {
        auto lapel = Closed(
          {{s * 14.f, 2, true}, {s * 34.f, 0, true}, {s * 46.f, 58, true}, {s * 32.f, 64, true}, {s * 6.f, 148, true}, {s * 10.f, 90}});
        shadow(lapel, 7);
        cloth(lapel, panel);
        for (int i = 0; i < 3; i++) button(c, {s * (28.f - i * 2), 120.f + i * 24}, 5);
      }
      folds(bodice);
      // Two chains, one hanging deeper than the other. Unlike the mirrored pieces they are on one
      // side only.
      for (float sink : {92.f, 108.f}) c.Ink(Curve({{34, 70}, {56, sink}, {74, 66}}), 3.4f, gold, 1, 1);
      cloth(Closed({{-51, 192, true}, {0, 202}, {51, 192, true}, {53, 212, true}, {0, 223}, {-53, 212, true}}), trim);
      // The same box twice, first with a broad dark line and then with a narrower gold one, leaves
      // a dark rim on both sides of the buckle.
      c.Outline(Box(-13, 198, 26, 24, 5), 7, goldLine);
      c.Outline(Box(-13, 198, 26, 24, 5), 4, gold);
      break;
    }
    case Yukata: {                             // fireworks over the river
      auto area = trunk({{0, 62, true}, {-16, 36}, {-34, 2, true}}, 206);
      cloth(area, bodice);
      {
        auto clip = c.Clip(area);
        // Fireworks: stars with eight thin points and a pale core, largest at the side of the
        // chest. Those near the edge are trimmed by the clip.
        for (auto [x, y, size] : {std::tuple(-50.f, 66.f, 13.f), {44.f, 92.f, 15.f}, {-34.f, 112.f, 9.f}, {62.f, 52.f, 9.f}}) {
          c.Fill(Star({x, y}, size, size * 0.3f, 8), accent);
          c.Fill(Ellipse({x, y}, size * 0.24f, size * 0.24f), Rgb(0xFFF3C0));
        }
      }
      for (int s : {1, -1}) {                  // the left side lies over the right one
        // The lower ends have the opposite sign, so that each band crosses the middle and the two
        // overlap.
        auto band = Closed(
          {{s * 24.f, -2, true}, {s * 40.f, 2, true}, {s * 16.f, 72}, {s * -26.f, 124, true}, {s * -42.f, 118, true}, {s * 2.f, 64}});
        shadow(band, 6);
        cloth(band, s > 0 ? Tone(pale, -0.06f) : pale, 2.2f);
      }
      // After the bands, so that the sash and its shadow lie over the front.
      auto sash = Closed({{-60, 124, true}, {0, 132}, {60, 124, true}, {56, 204, true}, {0, 214}, {-56, 204, true}});
      shadow(sash, 6);
      cloth(sash, accent);
      c.Ink(Curve({{-57, 160}, {0, 170}, {57, 160}}), 7, gold, 1, 1);
      bow({0, 168}, 44, Tone(accent, 0.18f));
      break;
    }
    case Starry: {                             // the sky of a summer camp
      auto area = trunk({{0, 64, true}, {-30, 56}, {-60, 26, true}}, 206);
      cloth(area, bodice);
      {
        auto clip = c.Clip(area);
        // The remainders keep the stars between -58 and 57 across and 92 and 199 down, scattered
        // alike in every painting.
        for (int i = 0; i < 16; i++) c.Fill(Star({(i * 37 % 116) - 58.f, 92.f + i * 53 % 108}, 4 + i % 3 * 1.6f, 1.6f, 4), Rgb(0xFFF3C0));
      }
      folds(bodice);
      // The deeper, lower frill comes first, so that the short one lies over its upper edge.
      frill(Curve({{-86, 30}, {-56, 62}, {0, 80}, {56, 62}, {86, 30}}), 34, 11, Lerp(main, pale, 0.55f));
      frill(Curve({{-82, 20}, {-50, 50}, {0, 66}, {50, 50}, {82, 20}}), 18, 13, pale);
      c.Fill(Ellipse({0, 84}, 17, 17), gold);
      // A second disc in the bodice's colour, moved up and right, leaves a crescent of the gold
      // one.
      c.Fill(Ellipse({7, 80}, 13, 13), bodice);
      cloth(Closed({{-51, 192, true}, {0, 202}, {51, 192, true}, {53, 212, true}, {0, 223}, {-53, 212, true}}), gold);
      break;
    }
    case Apron: {                              // tea is served
      cloth(trunk({{0, 40, true}, {-20, 28}, {-34, 4, true}}, 206), bodice);
      folds(bodice);
      auto bib = Closed({{-34, 92, true}, {0, 100}, {34, 92, true}, {46, 204, true}, {0, 212}, {-46, 204, true}});
      shadow(bib, 6);
      cloth(bib, pale);
      // The left line runs down and the right one up, so that the same negative depth turns both
      // frills towards the middle.
      for (int s : {-1, 1}) frill(s < 0 ? Curve({{-54, 14}, {-46, 60}, {-34, 100}}) : Curve({{34, 100}, {46, 60}, {54, 14}}), -24, 6, pale);
      for (int s : {-1, 1}) {
        auto collar = Closed({{s * 3.f, 42, true}, {s * 30.f, 0, true}, {s * 56.f, 20}, {s * 36.f, 58, true}});
        shadow(collar, 5);
        cloth(collar, pale, 2.2f);
      }
      bow({0, 54}, 32, knot);
      cloth(Closed({{-50, 192, true}, {0, 202}, {50, 192, true}, {52, 212, true}, {0, 222}, {-52, 212, true}}), pale);
      for (int i = 0; i < 3; i++) button(c, {0, 122.f + i * 24}, 4.4f, knot);
      break;
    }
    case Cheer: {                              // seven flavours, one team
      auto area = trunk({{0, 62, true}, {-20, 40}, {-42, 8, true}}, 200);
      cloth(area, bodice);
      {
        auto clip = c.Clip(area);
        // The side panels are drawn out to 90, wider than the body, and the clip gives them its
        // outline.
        for (int s : {-1, 1})
          c.Fill(
            Closed({{s * 44.f, 40, true}, {s * 90.f, 40, true}, {s * 90.f, 210, true}, {s * 40.f, 210, true}, {s * 56.f, 120}}), panel);
        for (auto [y, color] : {std::pair(176.f, panel), {188.f, accent}}) c.Stroke(Curve({{-90, y}, {0, y + 10}, {90, y}}), 8, color);
      }
      // Outside the clip, so that the band at the neck keeps its full breadth.
      c.Ink(Curve({{-42, 8}, {-20, 41}, {0, 63}, {20, 41}, {42, 8}}), 9, accent, 1, 1);
      c.Text("7", {0, 158}, 76, panel, heavy, true, 7, accent);
      break;
    }
    case Cape: {                               // fresh snow
      cloth(trunk({{0, 40, true}, {-18, 28}, {-30, 4, true}}, 206), bodice);
      folds(bodice);
      // Placed below the cape, whose lower edge ends at 130, so that they stay in sight.
      for (int i = 0; i < 2; i++) button(c, {0, 150.f + i * 24}, 6, gold);
      auto cape = Closed({{0, 30, true}, {-30, 6, true}, {-66, 14}, {-98, 52}, {-104, 104, true}, {-54, 124}, {0, 130}, {54, 124},
        {104, 104, true}, {98, 52}, {66, 14}, {30, 6, true}});
      shadow(cape, 12);
      cloth(cape, main);
      for (float x : {-58.f, 0.f, 58.f}) crease({{x * 1.1f, 122}, {x, 86}, {x * 0.7f, 50}}, main, 9);
      // Tufts of fur along a line. The first pass draws the outlines and the second the white
      // discs, which cover the lines between neighbours: just the outer edge keeps its line. There
      // is one more disc than `tufts`, as both ends get one.
      auto fur = [&](const Points& line, float size, int tufts) {
        for (int pass = 0; pass < 2; pass++)
          for (int i = 0; i <= tufts; i++) {
            Vec2 p = At(line, (float)i / tufts);
            if (pass) c.Fill(Ellipse(p, size, size), Rgb(0xFFFFFF));
            else c.Outline(Ellipse(p, size, size), 4, Rgb(0xC9B6CF));
          }
      };
      fur(Curve({{-104, 104}, {-54, 124}, {0, 130}, {54, 124}, {104, 104}}), 11, 17);
      fur(Curve({{-44, 6}, {-20, 26}, {0, 32}, {20, 26}, {44, 6}}), 10, 8);
      // The cords and their pompons hang over the fur of the collar, so they are painted after it.
      for (int s : {-1, 1}) {
        c.Ink(Curve({{0, 36}, {s * 12.f, 60}, {s * 17.f, 86}}), 4, Rgb(0xFFFFFF), 1, 1);
        c.Outline(Ellipse({s * 18.f, 94}, 12, 12), 3, Rgb(0xC9B6CF));
        c.Fill(Ellipse({s * 18.f, 94}, 12, 12), Rgb(0xFFFFFF));
      }
      cloth(Closed({{-50, 194, true}, {0, 204}, {50, 194, true}, {53, 214, true}, {0, 225}, {-53, 214, true}}), pale);
      break;
    }
    case Leather: {                            // after midnight
      // The shirt with its print goes first; the two halves of the jacket leave its middle open.
      auto shirt = trunk({{0, 46, true}, {-22, 34}, {-38, 8, true}}, 206);
      cloth(shirt, panel);
      {
        auto clip = c.Clip(shirt);
        c.Fill(Star({0, 122}, 30, 13, 5, 12), pale);
        c.Ink(Curve({{-34, 168}, {0, 156}, {34, 172}}), 5, pale, 1, 0.4f);
      }
      for (int s : {-1, 1}) {
        auto half = Curve({{-30, 2, true}, {-60, 14}, {-85, 36}, {-80, 62}, {-70, 92}, {-66, 130}, {-56, 196, true}, {-24, 204, true},
          {-26, 120}, {-30, 2, true}});
        auto area = s < 0 ? half : Mirror(half);
        shadow(area, 7);
        cloth(area, bodice);
        auto lapel = Closed({{s * 28.f, 0, true}, {s * 58.f, 12, true}, {s * 66.f, 60, true}, {s * 46.f, 66, true}, {s * 25.f, 118, true}});
        cloth(lapel, Tone(bodice, 0.16f), 2.4f);
        c.Ink(Curve({{s * 26.f, 122}, {s * 25.f, 160}, {s * 24.f, 202}}), 4, silver, 1, 1);
        // Studs along the lapel, each 7 further in and 17 lower: 52, 45 and 38 from the middle.
        for (int i = 0; i < 3; i++) button(c, {s * (52.f - i * 7), 32.f + i * 17}, 3.4f, silver);
        c.Ink(Curve({{s * 40.f, 150}, {s * 56.f, 140}}), 4, silver, 1, 1);
        crease({{s * 66.f, 100}, {s * 52.f, 110}, {s * 40.f, 110}}, bodice, 7);
      }
      cloth(Closed({{-53, 194, true}, {0, 204}, {53, 194, true}, {55, 216, true}, {0, 227}, {-55, 216, true}}), Tone(bodice, -0.2f));
      c.Outline(Box(-15, 198, 30, 26, 5), 4.5f, silver);
      break;
    }
    // Dream has no case of its own and comes here, as would any number beyond the list.
    default: {                                 // out of a book of tales
      auto area = trunk({{0, 44, true}, {-24, 36}, {-40, 12, true}}, 206);
      cloth(area, bodice);
      {
        auto clip = c.Clip(area);
        // Laced in front.
        auto front = Closed({{-20, 70, true}, {20, 70, true}, {13, 216, true}, {-13, 216, true}});
        c.Fill(front, Lerp(bodice, pale, 0.75f));
        c.Contour(front, 2, lineOf(bodice));
        // Five crossed laces, 19 apart. The last ends at 203, just above the hem.
        for (int i = 0; i < 5; i++) {
          float y = 112 + i * 19.f;
          c.Stroke({{-15, y}, {13, y + 15}}, 2.6f, trim);
          c.Stroke({{15, y}, {-13, y + 15}}, 2.6f, trim);
        }
      }
      folds(bodice);
      // The wide frill is painted first and the one nearer the neck laid over it.
      frill(Curve({{-84, 34}, {-54, 70}, {0, 88}, {54, 70}, {84, 34}}), 22, 13, pose.dress ? middle : Lerp(main, pale, 0.7f));
      frill(Curve({{-76, 18}, {-42, 48}, {0, 60}, {42, 48}, {76, 18}}), 22, 11, pale);
      cloth(Closed({{-19, -24, true}, {0, -18}, {19, -24, true}, {20, -12, true}, {0, -5}, {-20, -12, true}}), main, 2.2f);
      for (int i = -2; i <= 2; i++) {
        // Flowers along the hem, which hangs lowest in the middle: 210 there and 204 at the ends.
        Vec2 p{i * 20.f, 210.f - std::abs(i) * 3};
        // Five petals round a centre, 1.2566 being a fifth of a full turn in radians.
        for (int k = 0; k < 5; k++)
          c.Fill(Ellipse(p + Vec2{std::cos(k * 1.2566f), std::sin(k * 1.2566f)} * 6.6f, 6, 6), i % 2 ? accent : Tone(main, 0.3f));
        c.Contour(Ellipse(p, 11.5f, 11.5f), 1.6f, lineOf(main).WithAlpha(0.5f));
        c.Fill(Ellipse(p, 3.4f, 3.4f), Rgb(0xFFD75E));
      }
      bow({0, 68}, 21, pose.dress ? knot : accent);
      break;
    }
  }
}

// ---- sleeves

void Figure::paintSleeve(int side) {
  // Shares along this bone run from 0 at the shoulder past the elbow at about a half to 1 at the
  // wrist.
  auto bone = body.ArmBone(side);
  Vec2 shoulder = bone.front(), elbow = body.Elbow(side), wrist = bone.back();
  // How much the hand grows as it comes towards the camera. Widths take on more of it the further
  // down the arm they lie.
  float near = body.arm(side).near;
  // From the shoulder to a share of the arm.
  auto tube = [&](float to, float wide, float narrow, Color color) {
    wide *= body.Slim();
    narrow *= body.Slim() * Lerp(1.f, near, to);
    auto area = Ribbon(Part(bone, 0, to), [=](float t) { return Lerp(wide, narrow, t); });
    // A disc rounds off the shoulder. Its outline goes below the limb and its fill above, so that
    // no line is left between the two.
    auto cap = Ellipse(shoulder, wide, wide * 0.96f);
    c.Outline(cap, 5, lineOf(color));
    limb(area, color);
    c.Fill(cap, color);
    // Sleeves this short end at or shortly after the elbow and get no folds; here that is the
    // shirt for lessons.
    if (to < 0.6f) return;
    // Folds gather on the inner side of the elbow.
    Vec2 up = elbow - shoulder, down = wrist - elbow, normal = Normal(bone, 0.5f);
    // The sign of the cross product tells which way the arm bends, and the normal is turned to the
    // inner side. A straight arm gives 0 and keeps the normal as it is.
    if (down.x * up.y - down.y * up.x < 0) normal = -normal;
    // The elbow lies at half of the arm, but widths run along the tube: for a sleeve to 0.93 that
    // is 0.54 of its length.
    float half = Lerp(wide, narrow, 0.5f / to);
    for (float k : {-0.05f, 0.015f, 0.07f}) {
      Vec2 start = At(bone, 0.5f + k) + normal * half, end = At(bone, 0.5f + k * 1.7f) - normal * (half * 0.2f),
           middle = (start + end) * 0.5f + Vec2{2, 3};
      crease({{start.x, start.y}, {middle.x, middle.y}, {end.x, end.y}}, color, 5);
    }
  };
  // A band across the arm at a share of its length, turned to stand square to the bone there. Its
  // half width scales like that of the tube, so that it fits over the sleeve.
  auto cuff = [&](float t, float half, float height, Color color) {
    half *= body.Slim() * Lerp(1.f, near, t);
    Vec2 p = At(bone, t), across = Normal(bone, t);
    float degrees = std::atan2(across.y, across.x) * 180 / Engine::pi;
    cloth(Move(Closed({{-half, -height / 2, true}, {0, -height / 2 - 3}, {half, -height / 2, true}, {half + 1, height / 2, true},
                 {0, height / 2 - 3}, {-half - 1, height / 2, true}}),
            p, 1, degrees),
      color, 2.4f);
  };
  // A hidden hand lengthens the sleeve by a tenth of the arm: the uniform's then runs to 1.03,
  // past the wrist.
  float end = body.arm(side).hand == Hand::Hidden ? 0.1f : 0;
  if (pose.outfit == Outfit::Uniform) {
    tube(0.93f + end, 20.5f, 14.5f, coatOf(look.cut));
    cuff(0.95f + end, 13, 11, pale);
    return;
  }
  if (pose.outfit == Outfit::Lesson) {
    tube(0.38f, 20, 21, pale);
    cuff(0.37f, 21, 8, main);
    // A sweatband on the bare wrist, apart from the short sleeve.
    cuff(0.93f, 11.5f, 13, main);
    return;
  }
  if (pose.outfit == Outfit::Casual) {
    Color knit = look.cut == 0 ? Lerp(pale, main, 0.1f) : look.cut == 1 ? dark : Lerp(main, pale, 0.55f);
    tube(0.95f + end, 21.5f, 19, knit);
    cuff(0.965f + end, 15, 15, look.cut == 0 ? main : Tone(knit, -0.12f));
    return;
  }
  Color veil = look.cut == Yukata ? bodice : pose.dress == 2 ? Lerp(bodice, main, 0.45f) : Lerp(main, pale, pose.dress ? 0.85f : 0.6f);
  switch (sleeves) {
    // Both leave the arm bare here and get just a cuff at the wrist; the puffs themselves come
    // from paintShoulder.
    case Sleeves::Puff:
    case Sleeves::None:
      if (pose.show == Pose::Show::Clothes && !pose.small) break;                // on its hanger
      cuff(0.92f, 12.5f, 18, pale);
      cuff(0.92f, 12.5f, 5, pose.dress ? trim : main);
      break;
    case Sleeves::Jacket:
      tube(0.9f + end, 20.5f, 15.5f, bodice);
      cuff(0.88f + end, 17, 20, panel);
      cuff(0.845f + end, 16.5f, 4.5f, gold);
      break;
    case Sleeves::Loose:
      // Widens towards the hand and ends beyond the wrist, with the cuff near its mouth.
      tube(1.06f, 21.5f, 27, look.cut == 1 ? bodice : veil);
      cuff(0.99f, 27, 13, look.cut == 1 ? panel : pale);
      break;
    case Sleeves::Wide: {
      tube(0.78f, 20, 34, veil);
      // The wide mouth of the sleeve with its frill.
      Vec2 end = At(bone, 0.78f), across = Normal(bone, 0.78f), hand = At(bone, 0.88f);
      float degrees = std::atan2(across.y, across.x) * 180 / Engine::pi, half = 34 * body.Slim();
      // The dark inside of the sleeve, seen through its opening.
      c.Fill(Ellipse(end, half, 9, degrees), Tone(veil, -0.3f));
      c.Outline(Ellipse(end, half, 9, degrees), 2.4f, lineOf(veil));
      // The piece of arm that comes out of the sleeve is painted again, because the dark opening
      // has just covered it. The frill follows and overlaps its upper end.
      c.Fill(Ribbon({end, (end + hand) * 0.5f, hand}, [](float) { return 9.6f; }), skin);
      frill({end - across * half, end + (end - hand) * 0.2f, end + across * half}, -15, 6, pale);
      cuff(0.96f, 10.5f, 8, accent);
      break;
    }
  }
}

// Puts on what sits over the shoulder on stage: puffs, or gold epaulettes for cut 1. An epaulette
// needs a sleeve below it, so bare arms get none.
void Figure::paintShoulder(int side) {
  if (pose.outfit != Outfit::Stage) return;
  auto bone = body.ArmBone(side);
  Vec2 shoulder = bone.front(), up = body.Elbow(side) - shoulder;
  if (sleeves == Sleeves::Puff) {
    Vec2 p = shoulder + up * 0.14f + Vec2{side * -2.f, -3};
    // The puff is drawn for an arm that hangs straight down, which is 90 degrees on the sheet;
    // taking those away leaves the turn it needs.
    auto placed = c.Place(p, body.Slim() * 0.92f, std::atan2(up.y, up.x) * 180 / Engine::pi - 90);
    Color color = look.cut == 1 ? panel : Tone(bodice, 0.08f);
    // Runs from right to left, so the negative depth lets the frill hang down. The puff comes
    // after it and covers its upper edge.
    frill({{25, 29}, {0, 36}, {-25, 29}}, -15, 5, pale);
    cloth(Closed({{-20, -25}, {0, -32}, {22, -25}, {34, 2}, {26, 32}, {0, 37}, {-26, 32}, {-34, 2}}), color);
    // The folds run inwards from the lower and the upper edge, which makes the puff look gathered
    // at both.
    for (float x : {-14.f, 1.f, 15.f}) {
      crease({{x, 34}, {x * 1.25f, 18}, {x * 1.1f, 2}}, color, 7);
      crease({{x * 0.8f, -29}, {x * 1.1f, -20}, {x * 1.15f, -8}}, color, 6);
    }
  } else if (look.cut == 1 && sleeves != Sleeves::None) {
    auto placed = c.Place(shoulder + Vec2{side * 2.f, -13}, body.Slim() * 0.92f, side * 16);
    // Seven fringes that spread a little towards their ends. The plate painted next hides where
    // they start.
    for (int i = -3; i <= 3; i++) c.Ink({{i * 7.f, 6}, {i * 7.6f, 27}}, 4.6f, gold, 1, 0.6f);
    cloth(Closed({{-27, 7}, {0, -8}, {27, 7}, {0, 14}}), gold);
  }
}

}
