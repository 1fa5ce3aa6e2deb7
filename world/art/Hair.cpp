/*
 * Turns the locks of a look into strands, bends them onto the skull and paints them layer by
 * layer. The constructor copies and mirrors the locks once; painting then only reads them. A plain
 * lock goes from its knots to a spine and from the spine to an area, and that one area serves for
 * outline, fill and clip. PaintBehind lays down what belongs under the head and PaintFront what
 * lies over it, so the head goes between the two calls. Canvas, look and skull are held by
 * reference and must outlive the object.
 */
#include "Hair.h"

namespace World::Art {

Hair::Hair(Canvas& canvas, const Look& look, const Skull& skull, float fall) : c(canvas), look(look), skull(skull) {
  line = Lerp(Tone(look.hair, -0.6f), Rgb(0x5A2E50), 0.4f);
  shade = Tone(look.hair, -0.22f);
  deep = Tone(look.hair, -0.4f);
  light = Tone(look.hair, 0.58f);
  for (auto& lock : look.locks) {
    strands.push_back({lock.knots, lock.width, lock.root, lock.bulge, lock.tip, lock.layer, lock.kind});
    // Only what hangs below y = 90 is stretched or shortened, and both branches agree at 90, so a
    // lock has no jump there. With a fall of 0.5 a knot at 150 moves to 90 + 60 * 0.5 = 120.
    for (auto& knot : strands.back().knots) knot.y = knot.y > 90 ? 90 + (knot.y - 90) * fall : knot.y;
    if (!lock.twin) continue;
    // The twin is copied after the fall was applied, so it isn't stretched twice. The vector may
    // grow here, which would leave any older reference into it dangling; emplace_back itself copes
    // with an argument from its own vector.
    auto& twin = strands.emplace_back(strands.back());
    for (auto& knot : twin.knots) knot.x = -knot.x;
  }
}

Vec2 Hair::place(const Strand& strand, Vec2 p) const {
  switch (strand.layer) {
    case HairLayer::Back: return skull.OnHair(p, -0.8f);
    case HairLayer::Tail: return skull.At(p, -40);
    case HairLayer::Side: return skull.At(p, 24);
    default: return skull.OnHair(p);
  }
}

// The curve is smoothed flat first and then placed point by point, so it follows the skull between
// the knots too. Point i of the result belongs to point i of the flat curve; paintShine relies on
// that.
Points Hair::spineOf(const Strand& strand) const {
  return Map(Curve(strand.knots), [&](Vec2 p) { return place(strand, p); });
}

// Half the width of a lock along its way: swelling from the root, then running out into a point.
float Hair::halfAt(const Strand& strand, float t) {
  // Both branches meet at half the width where t equals the bulge. With width 40, root 0.5 and
  // bulge 0.4, t = 0.1 gives 20 * 1 * 0.69, about 13.8, t = 0.4 gives 20, and t = 1 gives 20 *
  // tip. The square root rounds off the first fourteenth of the lock, starting from nothing.
  if (t < strand.bulge) {
    float round = std::sqrt(std::min(1.f, t * 14));
    return strand.width / 2 * round * Lerp(strand.root, 1.f, std::sin(Engine::pi / 2 * t / strand.bulge));
  }
  // The bulge has to stay below 1, or this divides by zero. The max further down keeps the outer
  // power from getting a negative base when t runs slightly past 1.
  float u = (t - strand.bulge) / (1 - strand.bulge);
  return strand.width / 2 * Lerp(strand.tip, 1.f, std::pow(std::max(0.f, 1 - std::pow(u, 1.5f)), 0.85f));
}

Points Hair::areaOf(const Strand& strand) const {
  return Ribbon(spineOf(strand), [&](float t) { return halfAt(strand, t); });
}

std::vector<Points> Hair::OverFace() const {
  std::vector<Points> areas;
  for (auto& strand : strands)
    if (strand.layer == HairLayer::Side || strand.layer == HairLayer::Fringe) areas.push_back(areaOf(strand));
  return areas;
}

void Hair::paintStrand(const Strand& strand) {
  auto spine = spineOf(strand), area = areaOf(strand);
  bool behind = strand.layer == HairLayer::Back, fringe = strand.layer == HairLayer::Fringe;
  float w = strand.width;
  // The fringe grows out of one mass; below, every lock is a thing of its own.
  float parts = fringe ? 0.42f : 0.04f;
  if (fringe) {
    c.Fill(area,
      Brush::Down(
        -150, 40, {{0, Tone(look.hair, -0.05f)}, {0.5f, look.hair}, {0.78f, Lerp(look.hair, look.hairTip, 0.35f)}, {1, look.hairTip}}));
  } else {
    Color root = behind ? deep : shade, body = behind ? Lerp(shade, look.hair, 0.35f) : look.hair,
          tip = behind ? Lerp(shade, look.hairTip, 0.7f) : look.hairTip;
    c.Fill(area, Brush::Line(spine.front(), spine.back(), {{0, root}, {0.3f, body}, {0.66f, body}, {1, tip}}));
  }
  {
    // The clip lasts until this block closes. Shade and streaks may therefore spill over the edge
    // of the lock, while the edge lines drawn after the block keep their full width.
    auto clip = c.Clip(area);
    // Gives a line that runs along the spine at a share of the local half width: 0 is the spine, 1
    // one edge, -1 the other. It draws together towards the tip as the lock does.
    auto beside = [&](float from, float to, float share) {
      Points out;
      for (int i = 0; i <= 16; i++) {
        float t = Lerp(from, to, i / 16.f);
        out.push_back(At(spine, t) + Normal(spine, t) * (share * halfAt(strand, t)));
      }
      return out;
    };
    // Along the side away from the light.
    Vec2 across = Normal(spine, 0.6f);
    // Light comes from the upper left, so the normal is measured against (0.8, 0.6), to the lower
    // right. A normal of (1, 0) gives 0.8 and the shade goes on its side; (-1, 0) gives -0.8 and
    // it goes on the opposite one.
    float side = across.x * 0.8f + across.y * 0.6f > 0 ? 1 : -1;
    c.Fill(Ribbon(beside(parts * 0.8f, 1, side), [w](float t) { return w * 0.26f * std::sin(Engine::pi / 2 * std::min(1.f, t * 1.7f)); }),
      (behind ? deep : shade).WithAlpha(0.85f));
    c.Ink(beside(parts * 0.5f, 0.86f, side * 0.25f), 1.6f, deep.WithAlpha(0.55f));
    if (strand.layer == HairLayer::Tail || strand.layer == HairLayer::Side) {
      // A long streak of light where it bends.
      c.Fill(Leaf(beside(0.12f, 0.5f, side * -0.3f), w * 0.16f, 0.05f, 0.5f), light.WithAlpha(0.6f));
      c.Fill(Leaf(beside(0.2f, 0.42f, side * 0.04f), w * 0.08f, 0.05f, 0.5f), light.WithAlpha(0.5f));
    }
    c.Ink(beside(0.2f + parts * 0.4f, 0.95f, side * -0.35f), 1.4f, deep.WithAlpha(0.4f));
  }
  // This counts on the area running down one edge and back up the other. The second half is read
  // from its end, so both edges go from root to tip and Part can drop the same upper share of
  // each.
  size_t half = area.size() / 2;
  Points left(area.begin(), area.begin() + half), right(area.rbegin(), area.rbegin() + half);
  float thick = c.LineScale() * 1.25f;
  for (auto& edge : {Part(left, parts, 1), Part(right, parts, 1)})
    c.Fill(Ribbon(edge, [&](float t) { return thick * std::min(1.f, t * 2.2f); }), line);
}

// The light lies like a ring around the head; every lock breaks it.
void Hair::paintShine(const Strand& strand) {
  // The ring is sought on the flat curve, before the skull bends it. It lies at y = -92 in the
  // middle and lower towards the sides: at x = 60 it is -92 + 18 = -74.
  auto flat = Curve(strand.knots);
  size_t at = 0;
  while (at < flat.size() && flat[at].y < -92 + flat[at].x * flat[at].x * 0.005f) at++;
  // The direction below needs three points on either side. A lock that starts under the ring stops
  // at 0, one that ends above it runs to the end, and both go without shine.
  if (at < 4 || at + 4 > flat.size()) return;
  auto spine = spineOf(strand);
  Vec2 middle = spine[at], along = spine[at + 3] - spine[at - 3];
  along = along / std::max(along.Length(), 1.f);
  Vec2 across{along.y, -along.x};
  float half = halfAt(strand, (float)at / flat.size());
  // Its upper edge is frayed a little, the lower one much.
  Points upper, lower;
  for (int i = -6; i <= 6; i++) {
    float u = i / 6.f, round = 1 - u * u * 0.6f;
    upper.push_back(middle + across * (u * half * 0.86f) - along * ((i % 2 ? 5.f : 9.f) * round));
    // Odd steps stay short and even ones reach far, which makes the fringe of the light. In the
    // middle it hangs down 11 + 2 * 2.2 = 15.4, at i = 2 about 12.3, and at the ends 17.6 * 0.4,
    // about 7.
    lower.push_back(middle + across * (u * half * 0.86f) + along * ((i % 2 ? 3.f : 11.f + (i * i + 2) % 5 * 2.2f) * round));
  }
  auto clip = c.Clip(areaOf(strand));
  c.Fill(Join(upper, Points(lower.rbegin(), lower.rend())), light.WithAlpha(0.72f));
}

// One heavy line around the whole layer; those between its locks are finer.
void Hair::outlineLayer(HairLayer layer) {
  for (auto& strand : strands) {
    if (strand.layer != layer || strand.kind != HairKind::Lock) continue;
    c.Outline(areaOf(strand), 3.6f, line);
  }
}

void Hair::paintLayer(HairLayer layer) {
  // The whole layer is outlined before its first lock is filled. The fills then cover the heavy
  // lines inside the mass and leave them only around it.
  outlineLayer(layer);
  for (auto& strand : strands) {
    if (strand.layer != layer) continue;
    switch (strand.kind) {
      case HairKind::Lock: paintStrand(strand); break;
      case HairKind::Braid: paintBraid(strand); break;
      case HairKind::Curl: paintCurl(strand); break;
      case HairKind::Bun: paintBun(strand); break;
    }
  }
}

// The round of the hair over the skull, in degrees from the crown.
Points Hair::crown(float from, float to) const {
  Points out;
  for (int i = 0; i <= 48; i++) {
    // Zero degrees is the top at (0, -153) and 90 the right side at (115, -18); negative angles go
    // to the left.
    float a = Lerp(from, to, i / 48.f) * Engine::pi / 180;
    out.push_back(skull.OnRim({115 * std::sin(a), -18 - 135 * std::cos(a)}));
  }
  return out;
}

void Hair::PaintBehind() {
  paintLayer(HairLayer::Tail);
  // What is tied has a band around its root.
  for (auto& strand : strands) {
    if (strand.layer != HairLayer::Tail) continue;
    auto spine = spineOf(strand);
    Vec2 way = At(spine, 0.1f) - spine.front();
    auto band = Ellipse(At(spine, 0.07f), 11, strand.width * 0.27f, std::atan2(way.y, way.x) * 180 / Engine::pi);
    c.Fill(band, Brush::Round(spine.front(), 40, {{0, Tone(look.main, 0.3f)}, {1, Tone(look.main, -0.15f)}}));
    c.Contour(band, 2.6f, Tone(look.main, -0.7f));
  }
  // The mass covers the roots of the tails and their bands, and the back locks then go over the
  // mass. Another order would show the tails growing out of its front.
  auto mass = crown(-130, 130);
  c.Outline(mass, 3.6f, line);
  c.Fill(mass, Brush::Down(-150, 70, {{0, look.hair}, {0.4f, shade}, {1, deep}}));
  paintLayer(HairLayer::Back);
  // Under the head it is dark.
  c.Glow({0, 96}, 100, 90, deep.WithAlpha(0.9f), Blend::Inside);
}

void Hair::PaintFront() {
  paintLayer(HairLayer::Side);
  // The hairline runs from right to left and the crown from left to right, so joined they close
  // into one loop without crossing. A forehead of 0.5 lifts the middle from -68 to -90.
  auto hairline = Map(Curve({{104, 6}, {96, -40}, {62, -62 - 22 * look.forehead}, {look.parting, -68 - 44 * look.forehead},
                        {-62, -62 - 22 * look.forehead}, {-96, -40}, {-104, 6}}),
    [&](Vec2 p) { return skull.OnHair(p); });
  auto cap = Join(crown(-100, 100), hairline);
  c.Outline(cap, 3.6f, line);
  // The fringe is outlined before the cap is filled, so the cap hides these lines where the locks
  // grow out of it. That is why the fringe doesn't go through paintLayer.
  outlineLayer(HairLayer::Fringe);
  c.Fill(cap, Brush::Down(-150, 40, {{0, Tone(look.hair, -0.05f)}, {0.5f, look.hair}, {1, shade}}));
  for (auto& strand : strands)
    if (strand.layer == HairLayer::Fringe) {
      paintStrand(strand);
      paintShine(strand);
    }
  paintLayer(HairLayer::Loose);
}

// A plait is drawn from below: every bulge lies over the next one, now from the left, now from the right.
void Hair::paintBraid(const Strand& strand) {
  auto spine = spineOf(strand);
  float length = Length(spine);
  // A plait 180 long and 30 wide gets 180 / 10.8, so 16 bulges; short ones still get four.
  int turns = std::max(4, (int)(length / (strand.width * 0.36f)));
  for (int i = turns - 1; i >= 0; i--) {
    float t = (i + 0.5f) / turns, size = strand.width * 0.5f * Lerp(1.f, 0.74f, t), k = i % 2 ? 1 : -1;
    Vec2 p = At(spine, t), side = Normal(spine, t);
    float degrees = std::atan2(side.y, side.x) * 180 / Engine::pi;
    Color color = Lerp(look.hair, look.hairTip, t);
    auto put = [&](const Points& points) { return Move(points, p, 1, degrees); };
    auto bulge = put(Closed({{k * size * 0.2f, -size * 0.72f}, {k * size * 0.86f, -size * 0.56f}, {k * size * 1.02f, size * 0.1f},
      {k * size * 0.5f, size * 0.74f}, {-k * size * 0.36f, size * 0.96f, true}, {-k * size * 0.42f, size * 0.2f}}));
    c.Outline(bulge, 3.4f, line);
    c.Fill(
      bulge, Brush::Line(p + Vec2{-size, -size}, p + Vec2{size, size}, {{0, Tone(color, 0.3f)}, {0.45f, color}, {1, Tone(color, -0.28f)}}));
    c.Ink(put(Curve({{k * size * 0.3f, -size * 0.4f}, {k * size * 0.5f, size * 0.1f}, {-k * size * 0.1f, size * 0.7f}})), 1.5f,
      deep.WithAlpha(0.6f));
    c.Ink(put(Curve({{k * size * 0.62f, -size * 0.36f}, {k * size * 0.76f, size * 0.06f}, {k * size * 0.3f, size * 0.54f}})), 1.3f,
      light.WithAlpha(0.6f));
  }
}

// A curl that winds down like a ribbon on a present; each turn lies over the next one.
void Hair::paintCurl(const Strand& strand) {
  auto spine = spineOf(strand);
  float length = Length(spine);
  int turns = std::max(3, (int)(length / (strand.width * 0.46f)));
  // The side of the first knot decides which way the curl winds, so twins mirror each other. A
  // length of 150 at width 60 gives 5 turns of 30, and the loop paints six bands.
  float lean = strand.knots[0].x < 0 ? -1 : 1, h = length / turns;
  for (int i = turns; i >= 0; i--) {
    // The curl is widest about a quarter of the way down, where the power reaches one half. The
    // added 5 keeps the last band from shrinking to nothing.
    float t = (i + 0.5f) / (turns + 1),
          w = strand.width / 2 * std::sin(Engine::pi * std::pow(std::clamp(t * 0.9f + 0.1f, 0.f, 1.f), 0.62f)) + 5, s = lean * h * 0.4f;
    Vec2 p = At(spine, t), side = -Normal(spine, t);
    float degrees = std::atan2(side.y, side.x) * 180 / Engine::pi;
    Color color = Lerp(look.hair, look.hairTip, t);
    auto put = [&](const Points& points) { return Move(points, p, 1, degrees); };
    auto band = put(Closed({{-w * 0.9f, -h * 0.6f - s, true}, {w * 0.9f, -h * 0.6f + s, true}, {w * 1.06f, s}, {w * 0.86f, h * 0.56f + s},
      {w * 0.1f, h * 0.86f + s * 0.3f}, {-w * 0.7f, h * 0.66f - s * 0.6f}, {-w * 1.04f, -s}}));
    c.Outline(band, 3.4f, line);
    c.Fill(band,
      Brush::Line(
        p - side * w, p + side * w, {{0, Tone(color, -0.16f)}, {0.28f, Tone(color, 0.4f)}, {0.5f, color}, {1, Tone(color, -0.36f)}}));
    auto clip = c.Clip(band);
    for (float k : {0.1f, 0.42f})
      c.Ink(put(Curve({{-w, -h * (0.5f - k) - s}, {0, h * (0.3f + k * 0.6f)}, {w, h * (k - 0.2f) + s}})), 1.5f, deep.WithAlpha(0.45f), 0.3f,
        0.3f);
  }
}

void Hair::paintBun(const Strand& strand) {
  // A bun uses only its first knot and its width. The ball is built around the placed point, so
  // the skull moves it but doesn't bend it.
  Vec2 p = place(strand, {strand.knots[0].x, strand.knots[0].y});
  float size = strand.width / 2;
  auto ball = Closed({{p.x, p.y - size}, {p.x + size * 0.8f, p.y - size * 0.66f}, {p.x + size * 1.04f, p.y + size * 0.1f},
    {p.x + size * 0.6f, p.y + size * 0.82f}, {p.x - size * 0.2f, p.y + size}, {p.x - size * 0.9f, p.y + size * 0.56f},
    {p.x - size * 0.98f, p.y - size * 0.24f}, {p.x - size * 0.62f, p.y - size * 0.84f}});
  c.Outline(ball, 3.6f, line);
  c.Fill(ball, Brush::Round(p + Vec2{-size * 0.3f, -size * 0.4f}, size * 1.6f, {{0, Tone(look.hair, 0.2f)}, {0.4f, look.hair}, {1, deep}}));
  auto clip = c.Clip(ball);
  // Wound up like a snail.
  for (auto [k, turn] : {std::pair{0.92f, 20.f}, {0.62f, 150.f}, {0.34f, 280.f}}) {
    Points arc;
    for (int i = 0; i <= 20; i++) {
      // Each arc covers 220 degrees while its radius shrinks by 24 percent, so the outer one goes
      // from 0.92 to about 0.70 of the ball.
      float a = (turn + i * 11) * Engine::pi / 180, r = size * k * (1 - i * 0.012f);
      arc.push_back(p + Vec2{std::cos(a) * r, std::sin(a) * r + size * 0.06f});
    }
    c.Ink(arc, 2.6f, line.WithAlpha(0.85f), 0, 0);
  }
  c.Fill(Ellipse(p + Vec2{-size * 0.36f, -size * 0.5f}, size * 0.3f, size * 0.14f, -30), light.WithAlpha(0.8f));
}

}
