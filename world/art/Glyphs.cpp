/*
 * Paints small symbols, such as hearts, tickets and cakes, in the manner of a cel, and makes
 * finished pictures of them: tiles, bare icons and hoards of coins. A glyph is drawn in a space of
 * about −1 to 1 with y pointing down, and the caller's Place decides where that lands. PaintGlyph
 * makes a Pen of the wanted colour and finds the painter in a table; the painter works from the
 * rearmost part to the foremost, as later paint covers earlier. Placements, clips and groups last
 * as long as the object that holds them, so blocks and their order matter.
 */
#include "Glyphs.h"

#include "Scenes.h"
#include "engine/core/Random.h"
#include <map>

namespace World::Art {

namespace {

// Paints as on a cel: two flat tones, light thrown back along the shady edge, a hard highlight, a line in the dark of the same colour.
class Pen {
public:
  // dark belongs to the pen's own colour and serves lines drawn by hand. Parts of another tone get
  // their line from LineOf.
  Pen(Canvas& c, Color color) : c(c), color(color), dark(LineOf(color)) {}
  // Darkens the tone, then takes it 34% of the way to a plum, so that the lines of differently
  // coloured parts still look related.
  static Color LineOf(Color tone) { return Lerp(Tone(tone, -0.66f), Rgb(0x6A2452), 0.34f); }
  void Part(const Points& area, Color tone, bool gleam = true) {
    c.Outline(area, line, LineOf(tone));
    Body({area}, tone, gleam);
  }
  void Part(const Points& area) { Part(area, color); }
  // Several parts that are one piece.
  void Piece(const std::vector<Points>& areas, Color tone) {
    // The whole set is outlined before anything is filled, so no line remains where areas overlap.
    // There is no gleam, because Body would set one on each area and show the joints.
    for (auto& area : areas) c.Outline(area, line, LineOf(tone));
    Body(areas, tone, false);
  }
  // Expects the outline to be there already. Light comes from the upper left: the fill starts
  // lighter at that corner and reaches the plain tone at 0.6 of the diagonal, then shade is laid
  // along the far edges.
  void Body(const std::vector<Points>& areas, Color tone, bool gleam) {
    for (auto& area : areas) {
      auto [first, last] = CornersOf(area);
      Vec2 size = last - first;
      // The shade follows the narrower side: a part 0.4 by 1.2 gets 0.4 × 0.19 = 0.076. Beyond 1.3
      // it grows no more and stays at 0.247.
      float deep = std::min({size.x, size.y, 1.3f}) * 0.19f;
      c.Fill(area, Brush::Line(first, last, {{0, Tone(tone, 0.2f)}, {0.6f, tone}}));
      auto inside = c.Clip(area);
      // Strip gets the whole set rather than this area, so that no shade runs along a joint inside
      // a piece; the clip keeps what it paints within this area.
      Strip(areas, 0, deep, Tone(tone, -0.27f));
      // The light thrown back lies inside the shade, from 0.24 to 0.48 of its depth, so a dark rim
      // is left between it and the edge.
      Strip(areas, deep * 0.24f, deep * 0.48f, Tone(Turn(tone, 12), 0.22f).WithAlpha(0.75f));
      // Parts whose narrower side is below about 0.37 get no highlight, since 0.37 × 0.19 is 0.07.
      if (gleam && deep > 0.07f) Gleam(area, first, size);
    }
  }
  // Something small set upon a part.
  void Mark(const Points& area, Color tone) {
    // A shadow slightly right and below lifts the mark off its part without an outline, which
    // would be too heavy at this size.
    c.Fill(Move(area, {0.035f, 0.05f}), dark.WithAlpha(0.45f));
    c.Fill(area, tone);
  }
  void Line(const Points& line, float width, Color tone) { c.Stroke(line, width, tone); }
  // Cut like a jewel: every side of a ridge has one tone.
  void CutStar(Vec2 at, float outer, float inner, Color tone) {
    // The points alternate between tips and notches, so a star of five gives ten triangles, two to
    // a ridge.
    auto tips = Star(at, outer, inner, 5);
    for (size_t i = 0; i < tips.size(); i++) {
      Vec2 tip = tips[i], notch = tips[(i + 1) % tips.size()];
      // From an odd point on, the pair comes as notch and tip. Swapping makes sure that tip is the
      // outer one, on which ridge below relies.
      if (i % 2) std::swap(tip, notch);
      // Dividing by outer makes ridge a unit vector, so outer must not be 0.
      Vec2 ridge = (tip - at) / outer, side = notch - at;
      // Taking away the share along the ridge leaves the direction in which this side of it faces.
      side -= ridge * (side.x * ridge.x + side.y * ridge.y);
      // Compares that direction with the one the light comes from. For a tip pointing straight up,
      // the left side has light 0.62 and is lightened by 0.31; the right side has −0.62 and is
      // darkened by 0.19. The lower limit avoids a division by zero.
      float light = (side.x * -0.62f + side.y * -0.78f) / std::max(side.Length(), 0.01f);
      c.Fill({at, tip, notch}, Tone(tone, light > 0 ? light * 0.5f : light * 0.3f));
    }
  }
  // Of satin: two loops that one looks into, a knot, and ends that hang.
  void Bow(Vec2 at, float size, Color tone, bool hangs = true) {
    auto placed = c.Place(at, size);
    // Place scales lines too, so the width is divided by size to stay nearly that of the rest, a
    // little finer. At size 0.56 it becomes 0.143; at 0.44 it would be 0.18 and is held at 0.16.
    float before = std::exchange(line, std::min(0.16f, line / size * 0.8f));
    for (float s : {-1.f, 1.f}) {
      // The ends are painted before the loops and the loops before the knot, so that each hides
      // where the last begins.
      if (hangs)
        Part(Closed({{0, 0, true}, {s * 0.4f, 0.42f}, {s * 0.7f, 0.94f, true}, {s * 0.42f, 0.82f}, {s * 0.2f, 1, true}, {s * 0.12f, 0.5f}}),
          Tone(tone, -0.12f), false);
      Part(Closed({{0, -0.04f, true}, {s * 0.42f, -0.52f}, {s * 0.88f, -0.54f}, {s * 0.98f, -0.06f}, {s * 0.76f, 0.3f}, {s * 0.34f, 0.2f}}),
        tone);
      c.Fill(Closed({{s * 0.4f, -0.1f, true}, {s * 0.66f, -0.26f}, {s * 0.84f, -0.08f}, {s * 0.66f, 0.1f}}), Tone(tone, -0.5f));
      for (float y : {-0.26f, 0.1f}) c.Ink({{s * 0.14f, y * 0.3f}, {s * 0.46f, y}}, 0.07f, Tone(tone, -0.45f), 0.8f, 0);
    }
    Part(Ellipse({0, -0.02f}, 0.19f, 0.22f), Tone(tone, 0.1f), false);
    // Gives the pen its own width back; without this, whatever is painted after a bow would have
    // the wrong outline.
    line = before;
  }
  // Small things strewn over an area, each with light on it.
  void Strew(const Points& area, uint64_t seed, int count, float size, const std::vector<Color>& tones, float flat = 1) {
    // Middles are drawn from the box around the area, so pieces may lie outside it or across its
    // edge; the clip cuts them.
    auto inside = c.Clip(area);
    // A fixed seed strews the same glyph in the same way at each painting.
    Engine::Random dice(seed);
    auto [first, last] = CornersOf(area);
    for (int i = 0; i < count; i++) {
      Vec2 at{dice.Range(first.x, last.x), dice.Range(first.y, last.y)};
      // Tones are dealt in turn, so the list must not be empty. The angle shows when flat is not
      // 1, as a circle looks the same however it is turned.
      c.Fill(Ellipse(at, size, size * flat, dice.Range(0.f, 180.f)), tones[(size_t)i % tones.size()]);
    }
  }
  // Bands of light across something polished.
  void Polish(const Points& area, float alpha = 0.4f) {
    auto inside = c.Clip(area);
    // The bands have fixed places in the glyph's space, and area merely cuts them out. The first
    // runs from 0.34 to 0.54 at the top, y = −1, down to −1.06 to −0.86 at the bottom, so an area
    // far from the middle may catch none.
    for (auto [x, wide] : {std::pair{-0.36f, 0.2f}, {-0.04f, 0.07f}})
      c.Fill({{x + 0.7f, -1}, {x + 0.7f + wide, -1}, {x - 0.7f + wide, 1}, {x - 0.7f, 1}}, Rgb(0xFFFFFF, alpha));
  }
  float line = 0.1f;                              // width of outlines, half of which lies outside
  Canvas& c;
  Color color, dark;

private:
  // Along the edges that look away from the light, `from` to `to` deep.
  void Strip(std::vector<Points> areas, float from, float to, Color tone) {
    // The strip is made on a sheet of its own, because erasing straight on the canvas would take
    // away the fill beneath.
    auto sheet = c.Group();
    // The areas are a copy, shifted here towards the light by from; that keeps the strip so far
    // away from the shady edge.
    for (auto& area : areas) area = Move(area, Vec2{-0.62f, -0.78f} * from);
    for (auto& area : areas) c.Fill(area, tone);
    // Erasing the same shapes, shifted further, leaves a crescent along the lower right. All areas
    // are filled before the first is erased, so a neighbour's fill cannot come back over a joint.
    for (auto& area : areas) c.Fill(Move(area, Vec2{-0.62f, -0.78f} * (to - from)), tone, Blend::Erase);
  }
  void Gleam(const Points& area, Vec2 first, Vec2 size) {
    Vec2 middle = first + size * 0.5f;
    float wide = std::min(size.x, size.y) * 0.075f;
    // Scaling works about the origin, so the middle is brought there first and then put back. The
    // highlight thus keeps a margin of a fifth of the way to the edge.
    auto inner = Move(Move(area, -middle), middle, 0.8f);
    auto sheet = c.Group(0.92f);
    c.Fill(inner, Rgb(0xFFFFFF));
    // What the shifted copy does not reach is a thin sliver along the upper left.
    c.Fill(Move(inner, Vec2{0.62f, 0.78f} * wide), Rgb(0xFFFFFF), Blend::Erase);
    auto corner = Ellipse(first + size * Vec2{0.2f, 0.24f}, size.x * 0.3f, size.y * 0.3f, -40);
    // Wipes the sliver away except inside the ellipse. The ellipse runs backwards so that it
    // becomes a hole in the box, which is large enough to cover a whole glyph.
    c.Fill({Box(-3, -3, 6, 6), Points(corner.rbegin(), corner.rend())}, Rgb(0xFFFFFF), Blend::Erase);
  }
};

const Color white = Rgb(0xFFFDF8), gold = Rgb(0xFFC94A), brown = Rgb(0xC98A54);

}

namespace Glyphs {

void coin(Pen& p) {
  auto face = Ellipse({-0.05f, -0.05f}, 0.78f, 0.78f), field = Ellipse({-0.05f, -0.05f}, 0.58f, 0.58f);
  // A darker disc, a little lower and to the right, gives the coin its thickness.
  p.Part(Ellipse({0.08f, 0.08f}, 0.8f, 0.8f), Tone(p.color, -0.3f), false);
  p.Part(face, Lerp(p.color, Rgb(0xFFE27A), 0.3f), false);
  p.c.Fill(field, Tone(p.color, -0.36f));
  {
    auto inside = p.c.Clip(field);
    // The lighter disc is shifted within the clip, so a dark crescent stays at the upper left and
    // the field looks sunk into the rim.
    p.c.Fill(Move(field, {0.05f, 0.065f}), Tone(p.color, -0.08f));
  }
  p.Polish(face, 0.34f);
  // A flat star slightly below the cut one serves as its shadow.
  p.c.Fill(Star({-0.01f, 0.03f}, 0.5f, 0.24f, 5), Tone(p.color, -0.5f));
  p.CutStar({-0.05f, -0.02f}, 0.5f, 0.24f, Lerp(p.color, Rgb(0xFFE77A), 0.7f));
}

// The premium coin: a jewel set into it.
void gem(Pen& p) {
  p.Part(Ellipse({0.07f, 0.07f}, 0.85f, 0.85f), Tone(p.color, -0.3f), false);
  p.Part(Ellipse({-0.04f, -0.04f}, 0.84f, 0.84f), Tone(p.color, 0.25f), false);
  p.Polish(Ellipse({-0.04f, -0.04f}, 0.82f, 0.82f), 0.5f);
  // Darker above than below, the reverse of the raised parts, which makes this a hollow for the
  // jewel.
  p.c.Fill(Ellipse({-0.04f, -0.04f}, 0.66f, 0.66f), Brush::Down(-0.7f, 0.6f, {{0, Tone(p.color, -0.42f)}, {1, Tone(p.color, -0.02f)}}));
  // From here to the end the coordinates are those of the jewel, 0.64 of the coin's; the twinkle
  // is scaled with it.
  auto placed = p.c.Place({-0.04f, -0.02f}, 0.64f);
  const Vec2 left{-0.9f, -0.2f}, right{0.9f, -0.2f}, tip{0, 0.86f}, top{-0.5f, -0.68f}, end{0.5f, -0.68f}, inner{-0.36f, -0.2f},
    other{0.36f, -0.2f};
  p.c.Outline({top, end, right, tip, left}, 0.16f, Tone(p.color, -0.5f));
  // Each facet has its own lightness, from 0.94 for the table to 0.34 at the lower right, away
  // from the light, and fades by 0.22 downwards.
  for (auto& [facet, tone] : std::initializer_list<std::pair<Points, float>>{{{top, inner, left}, 0.78f}, {{top, end, other, inner}, 0.94f},
         {{end, right, other}, 0.6f}, {{left, inner, tip}, 0.62f}, {{inner, other, tip}, 0.8f}, {{other, right, tip}, 0.34f}})
    p.c.Fill(facet, Brush::Down(-0.7f, 0.9f, {{0, Tone(p.color, tone)}, {1, Tone(p.color, tone - 0.22f)}}));
  for (auto& edge : std::initializer_list<Points>{{left, inner, other, right}, {top, inner, tip}, {end, other, tip}})
    p.c.Stroke(edge, 0.035f, Rgb(0xFFFFFF, 0.6f));
  Twinkle(p.c, {-0.52f, -0.5f}, 0.5f, white);
}

void heart(Pen& p) {
  p.Part(Heart({0, 0.06f}, 0.92f));
  p.c.Fill(Ellipse({0.4f, -0.5f}, 0.09f, 0.06f, 40), Rgb(0xFFFFFF, 0.9f));
}

void star(Pen& p) {
  Knots knots;
  // The knots are not marked as corners, so the curve rounds the tips of the star.
  for (auto at : Star({0, 0.06f}, 0.98f, 0.52f, 5)) knots.push_back({at.x, at.y});
  auto shape = Closed(knots);
  p.Part(shape, p.color, false);
  auto inside = p.c.Clip(shape);
  // The cut star reaches out to 1.1 where the outline ends at 0.98. The clip trims it, so facets
  // fill the rounded tips without a gap.
  p.CutStar({0, 0.06f}, 1.1f, 0.52f, p.color);
  p.c.Fill(Ellipse({-0.2f, -0.34f}, 0.07f, 0.16f, 24), Rgb(0xFFFFFF, 0.9f));
}

void note(Pen& p) {
  std::vector<Points> parts{Box(-0.42f, -0.72f, 0.18f, 1.26f), Box(0.5f, -0.86f, 0.18f, 1.26f),
    {{-0.42f, -0.72f}, {0.68f, -0.9f}, {0.68f, -0.5f}, {-0.42f, -0.32f}}, Ellipse({-0.52f, 0.54f}, 0.34f, 0.26f, -18),
    Ellipse({0.42f, 0.4f}, 0.34f, 0.26f, -18)};
  // Stems, beam and heads overlap; as one piece they share an outline and a shade, with no lines
  // across the note.
  p.Piece(parts, p.color);
}

void blankTicket(Pen& p) {
  // The tilt ends with this function, so whoever puts a sign on the ticket has to tilt it again.
  auto placed = p.c.Place({}, 1, -14);
  p.Part(Closed({{-0.9f, -0.48f, true}, {0.9f, -0.48f, true}, {0.9f, -0.16f, true}, {0.74f, 0}, {0.9f, 0.16f, true}, {0.9f, 0.48f, true},
           {-0.9f, 0.48f, true}, {-0.9f, 0.16f, true}, {-0.74f, 0}, {-0.9f, -0.16f, true}}),
    p.color, false);
  // The polished box ends at x = 0.34, short of the perforation at 0.42, so the stub stays plain.
  p.Polish(Box(-0.72f, -0.42f, 1.06f, 0.84f, 0.06f), 0.34f);
  for (int i = 0; i < 5; i++) p.c.Stroke({{0.42f, -0.38f + i * 0.19f}, {0.42f, -0.3f + i * 0.19f}}, 0.05f, white);
}
void ticket(Pen& p) {
  blankTicket(p);
  // The star is set without a tilt; its place alone is chosen for the tilted ticket.
  p.Mark(Star({-0.2f, 0.07f}, 0.34f, 0.16f, 5), white);
}
void autoTicket(Pen& p) {
  blankTicket(p);
  // Turned by the same −14 as the ticket, so that the arrows lie along it.
  auto placed = p.c.Place({-0.2f, 0.05f}, 1, -14);
  for (float x : {-0.36f, 0.02f}) p.Mark({{x, -0.28f}, {x + 0.36f, 0}, {x, 0.28f}}, white);
}
void dressTicket(Pen& p) {
  blankTicket(p);
  auto placed = p.c.Place({-0.2f, 0.05f}, 1, -14);
  p.Mark({{-0.14f, -0.32f}, {-0.06f, -0.22f}, {0.06f, -0.22f}, {0.14f, -0.32f}, {0.12f, -0.06f}, {0.34f, 0.3f}, {-0.34f, 0.3f},
           {-0.12f, -0.06f}},
    white);
}

// Braided of three threads, tied with a knot.
void bracelet(Pen& p) {
  const Color blue = Rgb(0x4FC3E0);
  // The loose ends come first, one in the pen's colour and one blue; the ring and the knot then
  // cover where they start.
  for (float s : {-1.f, 1.f}) {
    auto end = Curve({{s * 0.06f, 0.5f}, {s * 0.2f, 0.7f}, {s * 0.34f, 0.92f}});
    p.c.Stroke(end, 0.2f, p.dark);
    p.c.Stroke(end, 0.1f, s < 0 ? p.color : blue);
  }
  auto ring = Ellipse({0, -0.16f}, 0.78f, 0.64f);
  p.c.Outline(ring, 0.36f, p.dark);
  p.c.Outline(ring, 0.23f, p.color);
  // 24 strands at steps of 0.2618, which is a full turn divided by 24. Each takes 0.15 of its
  // step, so the pen's colour shows between them as the third thread.
  for (int i = 0; i < 24; i++) {
    float from = i * 0.2618f, to = from + 0.15f;
    // reach goes from the inner edge of the band to the outer one, −0.075 to 0.075, so a strand
    // crosses it at a slant.
    auto at = [](float angle, float reach) { return Vec2{std::cos(angle) * (0.78f + reach), -0.16f + std::sin(angle) * (0.64f + reach)}; };
    p.c.Stroke({at(from, -0.075f), at(to, 0.075f)}, 0.075f, i % 2 ? white : blue);
  }
  // The knot sits at the lowest point of the ring, −0.16 + 0.64 = 0.48.
  p.Part(Ellipse({0, 0.48f}, 0.17f, 0.15f), gold);
}

// In a jar with ice, a slice of fruit on its rim.
void drink(Pen& p) {
  auto placed = p.c.Place({0, 0.05f}, 0.94f);
  // Straw and fruit are painted before the jar, which hides their lower ends.
  p.Line({{0.06f, -0.4f}, {0.34f, -1}}, 0.24f, p.dark);
  p.Line({{0.06f, -0.4f}, {0.34f, -1}}, 0.15f, white);
  // k is the share of the way up the straw: at 0.25 a stripe starts at 0.13, −0.55. The stripes
  // are a little narrower than the straw, so its dark line is left alone.
  for (float k : {0.25f, 0.55f, 0.85f})
    p.Line({{0.06f + 0.28f * k, -0.4f - 0.6f * k}, {0.1f + 0.28f * k, -0.48f - 0.6f * k}}, 0.14f, Tone(p.color, 0));
  p.Part(Ellipse({-0.48f, -0.58f}, 0.36f, 0.36f), Rgb(0xFFD23E), false);
  p.c.Fill(Ellipse({-0.48f, -0.58f}, 0.27f, 0.27f), Rgb(0xFFF6B8));
  for (int i = 0; i < 6; i++)
    p.c.Stroke({{-0.48f, -0.58f}, Vec2{-0.48f, -0.58f} + Vec2{std::cos(i * 1.047f), std::sin(i * 1.047f)} * 0.25f}, 0.04f, Rgb(0xFFD23E));
  auto jar = Closed({{-0.62f, -0.5f, true}, {0.62f, -0.5f, true}, {0.64f, 0.5f}, {0.44f, 0.9f}, {-0.44f, 0.9f}, {-0.64f, 0.5f}});
  p.c.Outline(jar, p.line, p.dark);
  p.c.Fill(jar, Lerp(Tone(p.color, 0.8f), Rgb(0xDDF4FF), 0.5f));
  auto juice = Closed({{-0.52f, -0.24f, true}, {0.52f, -0.24f, true}, {0.54f, 0.46f}, {0.36f, 0.8f}, {-0.36f, 0.8f}, {-0.54f, 0.46f}});
  p.c.Fill(juice, Brush::Down(-0.24f, 0.8f, {{0, Tone(p.color, 0.3f)}, {1, Tone(p.color, -0.12f)}}));
  {
    // Cubes and bubbles are clipped to the juice, not to the jar, so none shows above the surface.
    auto inside = p.c.Clip(juice);
    for (auto [x, y, turn] : {std::tuple{-0.24f, -0.12f, 16.f}, {0.22f, -0.02f, -20.f}}) {
      auto ice = p.c.Place({x, y}, 1, turn);
      p.c.Fill(Box(-0.18f, -0.18f, 0.36f, 0.36f, 0.07f), Rgb(0xFFFFFF, 0.5f));
      p.c.Fill({{-0.18f, -0.14f}, {0.14f, -0.18f}, {-0.14f, 0.14f}}, Rgb(0xFFFFFF, 0.55f));
    }
    for (auto [x, y, r] : {std::tuple{-0.3f, 0.44f, 0.05f}, {0.08f, 0.6f, 0.04f}, {0.32f, 0.36f, 0.055f}, {0.02f, 0.3f, 0.035f}})
      p.c.Fill(Ellipse({x, y}, r, r), Rgb(0xFFFFFF, 0.75f));
  }
  p.c.Fill({{0.5f, -0.42f}, {0.59f, -0.42f}, {0.59f, 0.5f}, {0.38f, 0.86f}, {0.5f, 0.48f}}, Tone(p.color, -0.25f).WithAlpha(0.5f));
  p.c.Fill(
    Closed({{-0.54f, -0.38f, true}, {-0.42f, -0.38f, true}, {-0.42f, 0.3f}, {-0.38f, 0.6f, true}, {-0.52f, 0.4f}}), Rgb(0xFFFFFF, 0.85f));
  // The rim comes last, as it covers the upper edge of the jar and part of the straw and the
  // fruit.
  p.Part(Box(-0.68f, -0.6f, 1.36f, 0.18f, 0.08f), white, false);
}

// Somebody has had a bite.
void cookie(Pen& p) {
  // The bite is the run from 0.82, −0.02 to 0.22, −0.58: marked corners are the ridges between
  // teeth, and the knots between them round the hollows.
  auto dough = Closed({{0.1f, -0.82f}, {-0.42f, -0.72f}, {-0.82f, -0.24f}, {-0.76f, 0.36f}, {-0.3f, 0.8f}, {0.3f, 0.78f}, {0.74f, 0.4f},
    {0.82f, -0.02f, true}, {0.62f, -0.06f}, {0.54f, -0.22f, true}, {0.4f, -0.26f}, {0.36f, -0.46f, true}, {0.22f, -0.58f}});
  Color baked = Rgb(0xE3A35C);
  p.Part(dough, baked, false);
  // Shrinking the area to 0.92 keeps crumbs off the outline.
  p.Strew(Move(dough, {}, 0.92f), 5, 46, 0.032f, {Tone(baked, -0.2f), Tone(baked, 0.4f)}, 0.7f);
  for (auto [x, y, turn] : {std::tuple{-0.4f, -0.34f, 20.f}, {0.04f, -0.32f, -30.f}, {-0.06f, 0.16f, 10.f}, {0.42f, 0.22f, 50.f},
         {-0.42f, 0.36f, -14.f}, {0.1f, 0.56f, 30.f}}) {
    auto chip = p.c.Place({x, y}, 1, turn);
    // The dough has a fixed colour; the pen's colour goes to the chips.
    p.c.Fill(Closed({{-0.15f, 0.02f}, {0, -0.13f}, {0.16f, -0.01f}, {0.02f, 0.13f}}), Tone(p.color, -0.3f));
    p.c.Fill(Closed({{-0.12f, 0}, {0, -0.1f}, {0.1f, -0.03f}, {0, 0.04f}}), Tone(p.color, 0.05f));
    p.c.Fill(Ellipse({-0.04f, -0.05f}, 0.03f, 0.02f), Rgb(0xFFFFFF, 0.8f));
  }
  for (auto [x, y, r] : {std::tuple{0.66f, -0.4f, 0.08f}, {0.84f, -0.22f, 0.05f}, {0.5f, -0.72f, 0.06f}})
    p.Part(Ellipse({x, y}, r, r * 0.8f, 30), baked, false);
}

// Fried, with crumbs outside and curry within.
void bun(Pen& p) {
  auto bread = Closed({{-0.9f, 0.08f}, {-0.6f, -0.42f}, {0, -0.56f}, {0.38f, -0.46f, true}, {0.34f, -0.22f}, {0.52f, -0.1f, true},
    {0.5f, 0.12f}, {0.7f, 0.26f, true}, {0.5f, 0.5f}, {0, 0.6f}, {-0.62f, 0.48f}});
  Color baked = Rgb(0xD98B3A);
  // The inside is painted first and larger than what is seen of it. The bread then covers its left
  // part, and the bitten edge of the bread decides how much stays open.
  p.Part(Closed({{0.1f, -0.5f}, {0.5f, -0.4f}, {0.86f, -0.06f}, {0.84f, 0.22f}, {0.5f, 0.46f}}), Rgb(0xFFE2A6), false);
  // Half the pen's colour and half a fixed brown, so the filling looks cooked whatever colour is
  // asked for.
  p.c.Fill(Closed({{0.2f, -0.26f}, {0.52f, -0.22f}, {0.74f, 0}, {0.7f, 0.16f}, {0.4f, 0.26f}}), Lerp(p.color, Rgb(0xB5530E), 0.5f));
  for (auto [x, y] : {std::pair{0.6f, -0.1f}, {0.64f, 0.08f}}) p.c.Fill(Ellipse({x, y}, 0.06f, 0.045f), Rgb(0xFFB23C));
  p.Part(bread, baked);
  p.Strew(Move(bread, {}, 0.94f), 3, 70, 0.036f, {Tone(baked, 0.5f), Tone(baked, -0.25f), Tone(baked, 0.3f)}, 0.6f);
}

void cup(Pen& p) {
  // A dark ring and a narrower white one make an outlined handle: 0.22 less 0.1 leaves 0.06 of
  // line on both sides. The body then hides the left part.
  p.c.Outline(Ellipse({0.62f, 0.02f}, 0.28f, 0.3f), 0.22f, p.dark);
  p.c.Outline(Ellipse({0.62f, 0.02f}, 0.28f, 0.3f), 0.1f, white);
  p.Part(Box(-0.7f, -0.5f, 1.3f, 1.1f, 0.24f), white, false);
  p.Part(Ellipse({-0.05f, -0.46f}, 0.62f, 0.17f), p.color, false);
}

// For the way: its lid is a cup, and it hangs by a strap.
void flask(Pen& p) {
  auto placed = p.c.Place({0.02f, 0.02f}, 0.96f, 12);
  auto strap = Curve({{-0.4f, -0.46f}, {-0.86f, -0.1f}, {-0.84f, 0.5f}, {-0.42f, 0.72f}});
  // The strap is painted before lid and body so that it passes behind them.
  p.Line(strap, 0.27f, p.dark);
  p.Line(strap, 0.13f, Rgb(0xC88A4E));
  p.Part(Box(-0.33f, -0.96f, 0.66f, 0.5f, 0.1f), white, false);
  p.Part(Box(-0.46f, -0.5f, 0.92f, 1.44f, 0.2f));
  // As wide as the body and without rounding, since it meets the sides where they are straight.
  p.c.Fill(Box(-0.46f, 0, 0.92f, 0.44f), Rgb(0xFFFFFF, 0.92f));
  p.CutStar({0, 0.22f}, 0.2f, 0.1f, Rgb(0xFFC83C));
}

// Everybody has written something around the middle; in a corner there is a dumpling of octopus.
void board(Pen& p) {
  p.Part(Box(-0.86f, -0.86f, 1.72f, 1.72f, 0.08f), Rgb(0xFFFDF4), false);
  p.c.Outline(Box(-0.75f, -0.75f, 1.5f, 1.5f, 0.03f), 0.05f, gold);
  p.c.Fill(Heart({0, 0.02f}, 0.23f), Rgb(0xFF6F9C));
  const uint32_t inks[]{0xFF8A2C, 0x2F9FD8, 0xE8508C, 0x4FA84A, 0x8A5CD8, 0xE0404C, 0x3C64D8};
  // One turn per ink, so the count must match the list. Steps of 0.8 go from −2.1 to 2.7 and leave
  // a wider gap at the left, where the ring does not quite close.
  for (int i = 0; i < 7; i++) {
    float turn = -2.1f + static_cast<float>(i) * 0.8f;
    auto place = p.c.Place({std::cos(turn) * 0.53f, std::sin(turn) * 0.53f}, 1, i % 2 ? 9.f : -9.f);
    // Two strokes stand for writing; the lower one is shorter, like the last line of a paragraph.
    for (float y : {-0.07f, 0.07f}) p.c.Stroke({{-0.19f, y}, {y < 0 ? 0.19f : 0.08f, y}}, 0.065f, Rgb(inks[i]));
  }
  p.c.Fill(Ellipse({0.52f, 0.55f}, 0.14f, 0.13f), Rgb(0xC8783C));
  p.c.Stroke({{0.43f, 0.5f}, {0.5f, 0.55f}, {0.56f, 0.49f}, {0.62f, 0.54f}}, 0.05f, Rgb(0x5A2C1C));
}

void cake(Pen& p) {
  auto placed = p.c.Place({0, 0.07f}, 0.9f);
  p.Part(Closed({{-0.8f, 0, true}, {0.8f, -0.22f, true}, {0.8f, 0.5f, true}, {-0.8f, 0.78f, true}}), Rgb(0xFFDC94), false);
  p.Strew({{-0.8f, 0}, {0.8f, -0.22f}, {0.8f, 0.5f}, {-0.8f, 0.78f}}, 9, 50, 0.03f, {Rgb(0xEDB560)}, 0.7f);
  p.c.Fill({{-0.8f, 0.3f}, {0.8f, 0.06f}, {0.8f, 0.22f}, {-0.8f, 0.46f}}, white);
  // The slices rise by 0.056 for 0.38 sideways, which is the slope of the cream they lie in: 0.24
  // over 1.6.
  for (int i = 0; i < 4; i++) p.c.Fill(Ellipse({-0.56f + i * 0.38f, 0.34f - i * 0.056f}, 0.11f, 0.075f, -8), Rgb(0xFF5A6E));
  // The icing lies over the upper edge of the side, with marked corners between its drips. A touch
  // of the pen's colour tints it.
  p.Part(Closed({{-0.86f, 0, true}, {0.2f, -0.56f}, {0.86f, -0.24f, true}, {0.84f, -0.06f, true}, {0.66f, 0.04f}, {0.46f, -0.04f, true},
           {0.24f, 0.12f}, {0.04f, 0.02f, true}, {-0.18f, 0.2f}, {-0.4f, 0.08f, true}, {-0.62f, 0.26f}, {-0.84f, 0.16f, true}}),
    Lerp(white, p.color, 0.12f), false);
  p.Part(Closed({{-0.1f, -0.5f}, {0.12f, -0.66f}, {0.4f, -0.52f}, {0.34f, -0.2f}, {0.14f, -0.1f}, {-0.06f, -0.22f}}), white, false);
  p.Part(Closed({{-0.12f, -0.62f}, {0.14f, -0.84f}, {0.42f, -0.64f}, {0.34f, -0.36f}, {0.16f, -0.24f}, {-0.02f, -0.36f}}), Rgb(0xFF4A62));
  for (auto [x, y] : {std::pair{0.08f, -0.5f}, {0.24f, -0.58f}, {0.2f, -0.4f}, {0.32f, -0.48f}})
    p.c.Fill(Ellipse({x, y}, 0.022f, 0.032f), Rgb(0xFFE69A));
  p.Part(Closed({{0.14f, -0.76f, true}, {-0.08f, -0.8f, true}, {0.04f, -0.9f, true}, {0.14f, -0.99f, true}, {0.24f, -0.9f, true},
           {0.38f, -0.82f, true}}),
    Rgb(0x6CC24A), false);
}

void candy(Pen& p) {
  for (float s : {-1.f, 1.f}) {
    p.Part(Closed({{s * 0.4f, 0, true}, {s * 0.7f, -0.3f}, {s * 0.96f, -0.46f, true}, {s * 0.86f, -0.22f, true}, {s * 0.98f, 0, true},
             {s * 0.86f, 0.2f, true}, {s * 0.96f, 0.44f, true}, {s * 0.7f, 0.28f}}),
      Tone(p.color, 0.4f), false);
    for (float y : {-0.22f, 0.f, 0.22f}) p.c.Ink({{s * 0.5f, y * 0.3f}, {s * 0.86f, y}}, 0.06f, Tone(p.color, -0.1f), 0.8f, 0);
  }
  p.Part(Ellipse({}, 0.56f, 0.54f), white, false);
  {
    auto inside = p.c.Clip(Ellipse({}, 0.53f, 0.51f));
    // Six blades at steps of 1.047, a sixth of a turn.
    for (int i = 0; i < 6; i++) {
      float a = i * 1.047f;
      auto way = [&](float r, float turn) { return Vec2{std::cos(a + turn) * r, std::sin(a + turn) * r}; };
      // The angles grow with the radius, 0.2 to 0.72 halfway and 0.75 to 1.3 outside, so the blade
      // bends into a swirl. It reaches 0.62, beyond the clip, which gives it a clean rim.
      p.c.Fill(Closed({{0, 0, true}, {way(0.3f, 0.2f).x, way(0.3f, 0.2f).y}, {way(0.62f, 0.75f).x, way(0.62f, 0.75f).y, true},
                 {way(0.62f, 1.3f).x, way(0.62f, 1.3f).y, true}, {way(0.3f, 0.72f).x, way(0.3f, 0.72f).y}}),
        p.color);
    }
  }
  p.c.Fill(Ellipse({-0.24f, -0.28f}, 0.15f, 0.07f, -40), Rgb(0xFFFFFF));
  p.c.Fill(Ellipse({-0.4f, -0.08f}, 0.04f, 0.03f), Rgb(0xFFFFFF));
}

// A glass full of round ones, on a foot from which they roll.
void gum(Pen& p) {
  auto glass = Ellipse({0, -0.28f}, 0.66f, 0.62f);
  p.c.Outline(glass, p.line, p.dark);
  p.c.Fill(glass, Rgb(0xEAF8FF));
  {
    auto inside = p.c.Clip(glass);
    const Color tones[]{Rgb(0xFF7FA8), Rgb(0xFFD24A), Rgb(0x6FC4FF), Rgb(0xA8DC6A), Rgb(0xC89CFF)};
    for (int i = 0; i < 17; i++) {
      int row = i / 5;
      // Rows of five are piled upwards, odd ones shifted by 0.14 to lie in the gaps. For i = 7 the
      // row is 1 and the column 2, which gives 0.14, −0.05.
      Vec2 at{-0.6f + static_cast<float>(i % 5) * 0.3f + static_cast<float>(row % 2) * 0.14f, 0.2f - static_cast<float>(row) * 0.25f};
      // Steps of 3 through five tones give a row five different ones; i = 7 takes tone 21 % 5 = 1.
      // The larger dark disc is the outline.
      p.c.Fill(Ellipse(at, 0.17f, 0.17f), Tone(tones[i * 3 % 5], -0.35f));
      p.c.Fill(Ellipse(at, 0.145f, 0.145f), tones[i * 3 % 5]);
      p.c.Fill(Ellipse(at - Vec2{0.05f, 0.06f}, 0.04f, 0.04f), white);
    }
  }
  p.c.Stroke(Curve({{-0.48f, -0.16f}, {-0.5f, -0.42f}, {-0.3f, -0.68f}}), 0.08f, Rgb(0xFFFFFF, 0.9f));
  p.Part(Closed({{-0.3f, -0.84f, true}, {0, -0.96f}, {0.3f, -0.84f, true}, {0.34f, -0.74f, true}, {-0.34f, -0.74f, true}}), p.color, false);
  p.Part(Closed({{-0.46f, 0.24f, true}, {0.46f, 0.24f, true}, {0.62f, 0.92f, true}, {-0.62f, 0.92f, true}}));
  // The collar covers the joint between glass and foot, so it follows both.
  p.Part(Box(-0.54f, 0.16f, 1.08f, 0.14f, 0.06f), Tone(p.color, 0.3f), false);
  p.Mark(Box(-0.16f, 0.5f, 0.32f, 0.42f, 0.08f), Tone(p.color, -0.55f));
  p.Part(Ellipse({0.02f, 0.8f}, 0.12f, 0.12f), Rgb(0xFF7FA8), false);
}

void ice(Pen& p) {
  p.Part(Closed({{-0.44f, 0, true}, {0.44f, 0, true}, {0.06f, 0.96f}, {-0.06f, 0.96f}}), Rgb(0xF2B162), false);
  {
    // A triangle just inside the cone, so the pattern does not run over the outline.
    auto inside = p.c.Clip({{-0.43f, 0.02f}, {0.43f, 0.02f}, {0, 0.98f}});
    // The lines start well outside the cone, as far as ±0.95, since each moves sideways by 0.5 on
    // its way down and those from outside still cross it.
    for (int i = -5; i < 6; i++)
      for (float s : {-1.f, 1.f}) p.c.Stroke({{i * 0.19f, 0}, {i * 0.19f + s * 0.5f, 1}}, 0.035f, Rgb(0xB8702C, 0.8f));
  }
  p.Part(Ellipse({-0.28f, -0.18f}, 0.38f, 0.36f), Rgb(0xFFF3DC));
  p.Part(Ellipse({0.28f, -0.18f}, 0.38f, 0.36f), Rgb(0x9AE2CF));
  p.Strew(Ellipse({0.28f, -0.14f}, 0.32f, 0.3f), 4, 9, 0.04f, {Rgb(0x7A4A3A)}, 0.6f);
  // The upper scoop is painted last, and its wavy lower edge melts over the other two. It is the
  // part that takes the pen's colour.
  p.Part(Closed({{-0.4f, -0.44f}, {-0.24f, -0.84f}, {0.24f, -0.84f}, {0.4f, -0.44f}, {0.3f, -0.2f}, {0.16f, -0.34f}, {0.02f, -0.1f},
           {-0.14f, -0.32f}, {-0.32f, -0.22f}}),
    p.color);
  p.Strew(Ellipse({0.06f, -0.5f}, 0.28f, 0.24f), 8, 12, 0.05f, {white, Rgb(0xFFE05A), Rgb(0x6FC8FF)}, 0.4f);
}

void key(Pen& p) {
  auto placed = p.c.Place({}, 1, -38);
  // Shaft and bits are one piece, so no line separates them.
  p.Piece({Box(-0.1f, -0.1f, 1.02f, 0.2f, 0.05f), Box(0.46f, 0.02f, 0.15f, 0.34f, 0.04f), Box(0.74f, 0.02f, 0.15f, 0.42f, 0.04f)}, p.color);
  p.Part(Box(0, -0.17f, 0.12f, 0.34f, 0.05f), Tone(p.color, 0.35f), false);
  p.Part(Heart({-0.44f, 0}, 0.54f, 90), p.color);
  // The small heart has to stand out from the key. A pink such as FF5FA0 has more blue than green
  // and gets yellow; a gold such as FFC94A has less and gets pink.
  p.Part(Heart({-0.46f, 0}, 0.24f, 90), p.color.b > p.color.g ? Rgb(0xFFE27A) : Rgb(0xFF5F9A), false);
}

void book(Pen& p) {
  p.Part(Closed({{-0.96f, -0.62f, true}, {-0.4f, -0.76f}, {0, -0.5f, true}, {0.4f, -0.76f}, {0.96f, -0.62f, true}, {0.96f, 0.62f, true},
           {0.4f, 0.56f}, {0, 0.8f, true}, {-0.4f, 0.56f}, {-0.96f, 0.62f, true}}),
    p.color, false);
  for (float s : {-1.f, 1.f}) {
    // From the lowest leaf up to the page that lies open. A lower leaf sticks out by 0.05 more, so
    // its edge shows as a strip beside the one above.
    for (int leaf = 2; leaf >= 0; leaf--) {
      float out = leaf * 0.05f;
      auto page = Closed({{0, -0.38f, true}, {s * 0.4f, -0.68f}, {s * (0.74f + out), -0.62f + out, true},
        {s * (0.74f + out), 0.38f + out, true}, {s * 0.4f, 0.34f + out}, {0, 0.64f, true}});
      p.c.Fill(page,
        leaf      ? Lerp(white, Tone(p.color, -0.2f), leaf % 2 ? 0.42f : 0.12f)
          : s < 0 ? white
                  : Lerp(white, Tone(p.color, 0.3f), 0.22f));
    }
    // Shade in the fold: it is strongest at the spine and fades to nothing 0.2 away from it, on
    // both sides.
    p.c.Fill(Closed({{0, -0.38f, true}, {s * 0.2f, -0.58f, true}, {s * 0.2f, 0.44f, true}, {0, 0.64f, true}}),
      Brush::Line({0, 0}, {s * 0.2f, 0}, {{0, Tone(p.color, 0.1f).WithAlpha(0.75f)}, {1, Tone(p.color, 0.3f).WithAlpha(0)}}));
  }
  for (int i = 0; i < 3; i++) p.c.Stroke({{-0.6f, 0.0f + i * 0.15f}, {-0.2f, 0.1f + i * 0.15f}}, 0.055f, Tone(p.color, 0.45f));
  p.c.Fill(Heart({-0.42f, -0.26f}, 0.17f, 8), Rgb(0xFF6FA0));
  p.CutStar({0.4f, -0.08f}, 0.27f, 0.13f, gold);
  p.Part({{0.58f, -0.66f}, {0.74f, -0.64f}, {0.74f, -0.2f}, {0.66f, -0.28f}, {0.58f, -0.2f}}, Rgb(0xFF5F86), false);
}

void medal(Pen& p) {
  // The right-hand band goes first, so the red one lies over the blue where they cross. The disc
  // then hides their ends.
  for (float s : {1.f, -1.f}) {
    Color band = s > 0 ? Rgb(0x6FA8FF) : Rgb(0xFF6F8E);
    p.Part({{s * 0.56f, -0.96f}, {s * 0.04f, -0.96f}, {s * -0.24f, -0.1f}, {s * 0.1f, 0}}, band, false);
    p.c.Fill({{s * 0.38f, -0.92f}, {s * 0.24f, -0.92f}, {s * -0.06f, -0.08f}, {s * 0.04f, -0.06f}}, Rgb(0xFFFFFF, 0.85f));
  }
  p.Part(Ellipse({0, 0.34f}, 0.58f, 0.58f), p.color, false);
  p.c.Fill(Ellipse({0, 0.34f}, 0.42f, 0.42f), Tone(p.color, -0.2f));
  p.Polish(Ellipse({0, 0.34f}, 0.56f, 0.56f), 0.35f);
  p.CutStar({0, 0.35f}, 0.38f, 0.18f, Lerp(p.color, Rgb(0xFFE77A), 0.7f));
}

// Of paper, with what was bought in tissue.
void bag(Pen& p) {
  p.c.Stroke(Curve({{-0.3f, -0.3f}, {-0.24f, -0.8f}, {0, -0.94f}, {0.24f, -0.8f}, {0.3f, -0.3f}}), 0.17f, p.dark);
  p.c.Stroke(Curve({{-0.3f, -0.3f}, {-0.24f, -0.8f}, {0, -0.94f}, {0.24f, -0.8f}, {0.3f, -0.3f}}), 0.08f, gold);
  // The paper's jagged top stands out above the bag, and its lower edge, at −0.1, disappears
  // behind the bag, which begins at −0.28.
  p.Part({{-0.56f, -0.1f}, {-0.62f, -0.5f}, {-0.34f, -0.4f}, {-0.16f, -0.62f}, {0.08f, -0.42f}, {0.3f, -0.6f}, {0.44f, -0.4f},
           {0.62f, -0.52f}, {0.56f, -0.1f}},
    Lerp(white, p.color, 0.16f), false);
  p.Part({{-0.68f, -0.28f}, {0.68f, -0.28f}, {0.8f, 0.9f}, {-0.8f, 0.9f}}, p.color, false);
  p.c.Fill({{0.68f, -0.26f}, {0.76f, 0.86f}, {0.46f, 0.86f}, {0.5f, 0.2f}}, Tone(p.color, -0.2f));
  p.c.Fill({{-0.69f, -0.26f}, {0.68f, -0.26f}, {0.69f, -0.14f}, {-0.7f, -0.14f}}, Tone(p.color, 0.5f));
  p.Bow({-0.06f, 0.26f}, 0.44f, white);
}

// Sealed with wax.
void letter(Pen& p) {
  p.Part(Box(-0.9f, -0.6f, 1.8f, 1.26f, 0.1f), white, false);
  p.c.Fill({{-0.86f, 0.6f}, {0.86f, 0.6f}, {0, -0.08f}}, Lerp(white, p.color, 0.14f));
  for (float s : {-1.f, 1.f}) p.c.Stroke({{s * 0.85f, 0.58f}, {s * 0.08f, -0.02f}}, 0.05f, Tone(p.color, 0.3f));
  // The upper flap is painted over the seams of the lower ones, and the seal over its tip.
  p.Part(Closed({{-0.88f, -0.58f, true}, {0.88f, -0.58f, true}, {0.14f, 0.12f}, {0, 0.18f}, {-0.14f, 0.12f}}), Tone(p.color, 0.55f), false);
  p.Part(Closed({{0, -0.22f}, {0.2f, -0.2f}, {0.32f, 0.04f}, {0.24f, 0.28f}, {0, 0.36f}, {-0.24f, 0.26f}, {-0.3f, 0.02f}, {-0.2f, -0.16f}}),
    Tone(p.color, -0.1f), false);
  p.c.Fill(Heart({0.01f, 0.07f}, 0.17f), Tone(p.color, 0.7f));
}

void ribbon(Pen& p) { p.Bow({0, -0.1f}, 1, p.color); }

void picture(Pen& p) {
  p.Part(Box(-0.86f, -0.7f, 1.72f, 1.4f, 0.14f), white, false);
  {
    auto clip = p.c.Clip(Box(-0.7f, -0.54f, 1.4f, 1.08f, 0.06f));
    p.c.Fill(Box(-0.7f, -0.54f, 1.4f, 1.08f), Brush::Down(-0.5f, 0.5f, {{0, Tone(p.color, 0.1f)}, {1, Tone(p.color, 0.7f)}}));
    p.c.Fill(Ellipse({0.36f, -0.24f}, 0.17f, 0.17f), Rgb(0xFFF2A8));
    // The hills run past the frame on purpose; the clip cuts them off at its edge.
    p.c.Fill({{-0.8f, 0.6f}, {-0.2f, -0.14f}, {0.4f, 0.6f}}, Rgb(0x5BB86A));
    p.c.Fill({{0, 0.6f}, {0.44f, 0.08f}, {0.9f, 0.6f}}, Rgb(0x7FD07A));
  }
}

void flame(Pen& p) {
  p.Part(
    Closed({{0.06f, -0.95f, true}, {0.34f, -0.36f}, {0.62f, -0.42f, true}, {0.72f, 0.3f}, {0, 0.88f}, {-0.72f, 0.3f}, {-0.44f, -0.3f}}));
  // The inner flame is lighter and turned in hue, so it stays apart from the outer one in whatever
  // colour is asked for.
  p.c.Fill(Closed({{0.1f, -0.42f, true}, {0.26f, 0}, {0.46f, -0.02f, true}, {0.46f, 0.46f}, {0, 0.78f}, {-0.46f, 0.46f}, {-0.26f, 0.04f}}),
    Turn(Tone(p.color, 0.35f), 24));
  p.c.Fill(Closed({{0.02f, 0.02f, true}, {0.26f, 0.46f}, {0, 0.74f}, {-0.26f, 0.46f}}), Rgb(0xFFF6C8));
}

void microphone(Pen& p) {
  auto placed = p.c.Place({}, 1, 32);
  p.Part({{-0.17f, -0.1f}, {0.17f, -0.1f}, {0.11f, 0.95f}, {-0.11f, 0.95f}});
  p.Part(Ellipse({0, -0.46f}, 0.42f, 0.44f), Rgb(0xE4E8F6));
  for (float y : {-0.6f, -0.42f}) p.c.Stroke(Curve({{-0.36f, y}, {0, y + 0.06f}, {0.36f, y}}), 0.04f, Rgb(0x9AA2C4));
  // The collar hides where the handle and the head meet, and so has to come after both.
  p.Part(Box(-0.26f, -0.16f, 0.52f, 0.18f, 0.07f), gold, false);
}

void crown(Pen& p) {
  p.Part({{-0.8f, -0.42f}, {-0.42f, 0}, {0, -0.72f}, {0.42f, 0}, {0.8f, -0.42f}, {0.64f, 0.62f}, {-0.64f, 0.62f}});
  for (Vec2 d : {Vec2{-0.8f, -0.46f}, {0, -0.76f}, {0.8f, -0.46f}}) p.Part(Ellipse(d, 0.13f, 0.13f), white, false);
  for (int i = -1; i <= 1; i++) p.c.Fill(Ellipse({i * 0.34f, 0.38f}, 0.1f, 0.1f), i ? Rgb(0x7FD8FF) : Rgb(0xFF6F9E));
}

void guitar(Pen& p) {
  auto placed = p.c.Place({}, 1, 40);
  // The neck reaches down to 0.15 and the body begins near 0, so painting the body later makes the
  // neck end behind it. The strings come last, as they cross both.
  p.Part(Box(-0.09f, -0.95f, 0.18f, 1.1f, 0.04f), brown, false);
  p.Part(Box(-0.15f, -1.04f, 0.3f, 0.26f, 0.06f), Tone(brown, -0.3f), false);
  p.Part(
    Closed({{0, -0.02f}, {0.36f, -0.08f}, {0.34f, 0.28f}, {0.52f, 0.66f}, {0, 0.98f}, {-0.52f, 0.66f}, {-0.34f, 0.28f}, {-0.36f, -0.08f}}));
  p.c.Fill(Ellipse({0, 0.4f}, 0.15f, 0.15f), p.dark);
  for (float x : {-0.04f, 0.04f}) p.c.Stroke({{x, -0.8f}, {x, 0.72f}}, 0.025f, white);
}

void shoe(Pen& p) {
  p.Part(Closed({{-0.78f, -0.62f, true}, {-0.3f, -0.56f, true}, {-0.16f, -0.12f}, {0.4f, 0.02f}, {0.86f, 0.22f}, {0.88f, 0.48f, true},
    {-0.8f, 0.48f, true}}));
  p.Part(Box(-0.88f, 0.42f, 1.8f, 0.24f, 0.1f), white, false);
  for (int i = 0; i < 3; i++) p.c.Stroke({{-0.16f + i * 0.17f, -0.1f + i * 0.05f}, {-0.3f + i * 0.17f, 0.12f + i * 0.05f}}, 0.07f, white);
  p.Mark(Star({-0.5f, 0.1f}, 0.2f, 0.09f, 5), white);
}

void slipper(Pen& p) {
  p.Part(Closed(
    {{-0.96f, 0.56f, true}, {-0.74f, 0.22f}, {-0.3f, 0.1f, true}, {0.12f, 0.22f}, {0.5f, -0.16f}, {0.8f, -0.66f, true}, {0.92f, -0.3f},
      {0.86f, 0.1f}, {0.84f, 0.78f, true}, {0.7f, 0.78f, true}, {0.58f, 0.3f}, {0.2f, 0.46f}, {-0.2f, 0.72f}, {-0.8f, 0.74f}}));
  p.c.Stroke(Curve({{-0.84f, 0.46f}, {-0.6f, 0.3f}, {-0.36f, 0.26f}}), 0.07f, white);
  p.Mark(Star({-0.3f, 0.14f}, 0.24f, 0.11f, 5), white);
}

void smile(Pen& p) {
  p.Part(Ellipse({}, 0.82f, 0.82f));
  for (int s : {-1, 1}) {
    p.c.Stroke(Curve({{s * 0.2f, -0.12f}, {s * 0.36f, -0.28f}, {s * 0.52f, -0.12f}}), 0.1f, p.dark);
    p.c.Glow({s * 0.54f, 0.12f}, 0.17f, 0.11f, Rgb(0xFF5A7A, 0.6f));
  }
  p.c.Fill(Closed({{-0.38f, 0.12f, true}, {0, 0.18f}, {0.38f, 0.12f, true}, {0.24f, 0.48f}, {0, 0.58f}, {-0.24f, 0.48f}}), p.dark);
  p.c.Fill(Ellipse({0, 0.44f}, 0.17f, 0.1f), Rgb(0xFF8A9A));
}

void clock(Pen& p) {
  p.Part(Ellipse({}, 0.84f, 0.84f));
  p.c.Fill(Ellipse({}, 0.62f, 0.62f), white);
  p.c.Stroke({{0, 0}, {0, -0.42f}}, 0.1f, p.dark);
  p.c.Stroke({{0, 0}, {0.3f, 0.14f}}, 0.1f, p.dark);
}

void trophy(Pen& p) {
  for (int s : {-1, 1}) {
    // Handles are rings, a dark one and a narrower one in colour. The bowl covers their inner
    // halves later.
    p.c.Outline(Ellipse({s * 0.56f, -0.36f}, 0.24f, 0.28f), 0.24f, p.dark);
    p.c.Outline(Ellipse({s * 0.56f, -0.36f}, 0.24f, 0.28f), 0.11f, p.color);
  }
  p.Part(Box(-0.12f, 0.1f, 0.24f, 0.5f), p.color, false);
  p.Part(Box(-0.44f, 0.54f, 0.88f, 0.28f, 0.08f), Tone(brown, -0.2f), false);
  p.Part(Closed({{-0.58f, -0.8f, true}, {0.58f, -0.8f, true}, {0.5f, -0.1f}, {0, 0.28f}, {-0.5f, -0.1f}}));
  p.Mark(Star({0, -0.36f}, 0.27f, 0.13f, 5), white);
}

void macaron(Pen& p) {
  auto foot = [&](float y, Color tone) {
    // Eleven bumps from −0.74 to 0.74 at steps of 0.148, every other one 0.03 lower, make the
    // ruffled edge look baked.
    for (int i = 0; i < 11; i++) p.Part(Ellipse({-0.74f + i * 0.148f, y + 0.03f * (i % 2)}, 0.1f, 0.09f), tone, false);
  };
  // Built from below: lower shell, its edge, filling, the upper edge, upper shell. Each layer
  // overlaps the one before it.
  p.Part(Closed({{-0.82f, 0.3f}, {0, 0.2f}, {0.82f, 0.3f}, {0.72f, 0.64f}, {0, 0.76f}, {-0.72f, 0.64f}}), Tone(p.color, -0.05f), false);
  foot(0.26f, Tone(p.color, 0.25f));
  p.Part(Box(-0.74f, -0.06f, 1.48f, 0.28f, 0.13f), Rgb(0xFFF6DF), false);
  foot(-0.08f, Tone(p.color, 0.25f));
  p.Part(Closed({{-0.84f, -0.1f}, {-0.68f, -0.58f}, {0, -0.78f}, {0.68f, -0.58f}, {0.84f, -0.1f}, {0, -0.04f}}));
  p.Strew(Ellipse({0.16f, -0.42f}, 0.5f, 0.2f), 6, 14, 0.03f, {Tone(p.color, 0.5f), Tone(p.color, -0.2f)}, 0.7f);
}

void lightStick(Pen& p) {
  auto placed = p.c.Place({}, 1, 30);
  // The glow is laid before the stick, so it surrounds the tube without paling its outline.
  p.c.Glow({0, -0.35f}, 0.85f, 1.05f, p.color.WithAlpha(0.7f));
  p.Part(Box(-0.2f, -0.96f, 0.4f, 1.24f, 0.2f), Tone(p.color, 0.2f), false);
  p.c.Fill(Box(-0.09f, -0.84f, 0.16f, 1.02f, 0.08f), Rgb(0xFFFFFF, 0.95f));
  p.Part({{-0.2f, 0.28f}, {0.2f, 0.28f}, {0.15f, 0.96f}, {-0.15f, 0.96f}}, white, false);
  p.Part(Box(-0.24f, 0.2f, 0.48f, 0.14f, 0.05f), gold, false);
  p.c.Fill(Ellipse({0, 0.52f}, 0.06f, 0.06f), p.color);
}

// Small, on marks.
void dress(Pen& p) {
  p.Part(Closed({{-0.3f, -0.86f, true}, {-0.12f, -0.62f}, {0.12f, -0.62f}, {0.3f, -0.86f, true}, {0.36f, -0.4f}, {0.22f, -0.08f},
    {0.84f, 0.72f, true}, {0, 0.88f}, {-0.84f, 0.72f, true}, {-0.22f, -0.08f}, {-0.36f, -0.4f}}));
}

// On its hanger, with tiers of frills.
void gown(Pen& p) {
  p.c.Stroke(Curve({{0, -0.78f}, {0.02f, -0.9f}, {0.12f, -0.96f}, {0.06f, -1.03f}, {-0.06f, -1}}), 0.07f, Rgb(0x9A8AA8));
  // The lowest and widest tier first: hems at 0.88, 0.58 and 0.28, so that an upper tier falls
  // over the one below.
  for (int tier = 2; tier >= 0; tier--) {
    float low = 0.28f + tier * 0.3f, wide = 0.42f + tier * 0.22f;
    // Starts with the waist from left to right and goes down the right side, so the hem has to be
    // added from right to left.
    Knots hem{{-0.24f, -0.1f, true}, {0.24f, -0.1f, true}, {wide, low - 0.08f, true}};
    // Seven knots in steps of an eighth of the width, in turn 0.08 below low and 0.03 above it,
    // form the frill. On the lowest tier the first is at 0.86 − 0.215 = 0.645.
    for (int i = 1; i < 8; i++) hem.push_back({wide - wide * 2 * i / 8, low + (i % 2 ? 0.08f : -0.03f)});
    hem.push_back({-wide, low - 0.08f, true});
    p.Part(Closed(hem), tier == 1 ? Lerp(white, p.color, 0.25f) : p.color, false);
  }
  p.Part(Closed({{-0.3f, -0.84f, true}, {-0.2f, -0.84f, true}, {-0.12f, -0.58f}, {0.12f, -0.58f}, {0.2f, -0.84f, true},
    {0.3f, -0.84f, true}, {0.36f, -0.42f}, {0.25f, -0.06f, true}, {-0.25f, -0.06f, true}, {-0.36f, -0.42f}}));
  p.Bow({0, -0.06f}, 0.3f, gold);
}

void speech(Pen& p) {
  p.Part(Closed({{0, -0.74f}, {0.8f, -0.48f}, {0.84f, 0.14f}, {0.3f, 0.42f}, {-0.1f, 0.44f, true}, {-0.5f, 0.84f, true},
    {-0.42f, 0.38f, true}, {-0.84f, 0.12f}, {-0.8f, -0.48f}}));
  for (int i = -1; i <= 1; i++) p.c.Fill(Ellipse({i * 0.34f, -0.14f}, 0.11f, 0.11f), white);
}

void gift(Pen& p) {
  p.Part(Box(-0.7f, -0.12f, 1.4f, 0.98f, 0.08f), p.color, false);
  p.c.Fill(Box(-0.15f, -0.12f, 0.3f, 0.94f), gold);
  p.c.Fill(Box(0.05f, -0.12f, 0.1f, 0.94f), Tone(gold, -0.25f));
  // The shadow of the lid: it goes down to 0.02 while the lid ends at −0.04, so a strip of 0.06
  // remains to be seen.
  p.c.Fill(Box(-0.68f, -0.1f, 1.36f, 0.12f), Tone(p.color, -0.4f).WithAlpha(0.6f));
  p.Part(Box(-0.82f, -0.36f, 1.64f, 0.32f, 0.08f), Tone(p.color, 0.3f), false);
  p.c.Fill(Box(-0.15f, -0.35f, 0.3f, 0.3f), gold);
  // Without hanging ends, which would fall across the lid.
  p.Bow({0, -0.46f}, 0.56f, gold, false);
}

void bolt(Pen& p) { p.Part({{0.22f, -0.95f}, {-0.62f, 0.14f}, {-0.1f, 0.14f}, {-0.24f, 0.95f}, {0.62f, -0.22f}, {0.1f, -0.22f}}); }

void flag(Pen& p) {
  p.Part(Box(-0.68f, -0.9f, 0.16f, 1.8f, 0.07f), white, false);
  p.Part(Closed({{-0.5f, -0.82f, true}, {-0.1f, -0.92f}, {0.3f, -0.72f}, {0.82f, -0.8f, true}, {0.7f, -0.36f}, {0.82f, 0.12f, true},
    {0.3f, 0.2f}, {-0.1f, 0}, {-0.5f, 0.1f, true}}));
}

void dumplings(Pen& p) {
  p.c.Stroke({{0, -0.95f}, {0, 0.98f}}, 0.13f, p.dark);
  p.c.Stroke({{0, -0.93f}, {0, 0.96f}}, 0.06f, Rgb(0xF0D2A0));
  // From the bottom up, because they are 0.62 high but 0.46 apart, and an upper one is to lie over
  // the one below.
  for (int i = 2; i >= 0; i--) {
    p.Part(Ellipse({0, -0.62f + i * 0.46f}, 0.36f, 0.31f), Rgb(0xD98F4A));
    p.c.Ink(Curve({{-0.24f, -0.7f + i * 0.46f}, {0, -0.62f + i * 0.46f}, {0.2f, -0.72f + i * 0.46f}}), 0.12f, Rgb(0x7A3A1E), 0.5f, 0.5f);
    p.c.Fill(Ellipse({0.1f, -0.62f + i * 0.46f}, 0.06f, 0.03f), Rgb(0x5FB84A));
  }
}

void crepe(Pen& p) {
  // The middle ball stands 0.14 higher and is red. The wrapper, painted next, covers the lower
  // parts.
  for (int i = -1; i <= 1; i++) p.Part(Ellipse({i * 0.34f, -0.42f - (i == 0) * 0.14f}, 0.3f, 0.28f), i ? white : Rgb(0xFF6A7E));
  p.Part({{-0.78f, -0.36f}, {0.78f, -0.36f}, {0.06f, 0.96f}, {-0.06f, 0.96f}}, Rgb(0xF5CF8C));
  p.Part({{-0.46f, 0.18f}, {0.46f, 0.18f}, {0.06f, 0.96f}, {-0.06f, 0.96f}}, p.color, false);
}

void lock(Pen& p) {
  // The closed curve also has a side at the bottom, which the body of the lock covers afterwards.
  p.c.Outline(Closed({{-0.36f, -0.04f}, {-0.36f, -0.52f}, {0, -0.84f}, {0.36f, -0.52f}, {0.36f, -0.04f}}), 0.3f, p.dark);
  p.c.Outline(Closed({{-0.36f, -0.04f}, {-0.36f, -0.52f}, {0, -0.84f}, {0.36f, -0.52f}, {0.36f, -0.04f}}), 0.15f, Rgb(0xDDE3F2));
  p.Part(Box(-0.66f, -0.14f, 1.32f, 1.02f, 0.18f));
  p.Mark(Heart({0, 0.36f}, 0.24f), white);
}

void bell(Pen& p) {
  // The clapper's middle is below the hem at 0.54, so about half of it shows when the bell has
  // been painted over it.
  p.Part(Ellipse({0, 0.64f}, 0.24f, 0.22f), Tone(p.color, -0.2f));
  p.Part(Ellipse({0, -0.78f}, 0.15f, 0.15f), p.color, false);
  p.Part(Closed({{-0.2f, -0.74f}, {0.2f, -0.74f}, {0.54f, -0.36f}, {0.6f, 0.2f}, {0.84f, 0.54f, true}, {-0.84f, 0.54f, true}, {-0.6f, 0.2f},
    {-0.54f, -0.36f}}));
}

void person(Pen& p) {
  p.Part(Closed({{-0.82f, 0.86f, true}, {-0.68f, 0.3f}, {0, 0.06f}, {0.68f, 0.3f}, {0.82f, 0.86f, true}}));
  p.Part(Ellipse({0, -0.42f}, 0.44f, 0.45f), Tone(p.color, 0.3f));
}

void friends(Pen& p) {
  {
    // The block ends this placement before the next begins; otherwise the friend in front would be
    // placed within the one behind.
    auto other = p.c.Place({0.38f, -0.1f}, 0.72f);
    PaintGlyph(p.c, Glyph::Person, Turn(p.color, 70));
  }
  auto placed = p.c.Place({-0.24f, 0.14f}, 0.8f);
  // Goes back through PaintGlyph, so both get a pen of their own, with dark lines to suit their
  // colour.
  PaintGlyph(p.c, Glyph::Person, p.color);
}

void map(Pen& p) {
  for (int i = -1; i <= 1; i++) {
    // Opposite tilts make the folds meet: the left panel ends at −0.5 − 0.1 = −0.6 at its top, and
    // the middle one begins at −0.5 + −0.1, the same.
    float x = i * 0.6f - 0.3f, tilt = i ? 0.1f : -0.1f;
    p.Part(
      {{x, -0.5f + tilt}, {x + 0.6f, -0.5f - tilt}, {x + 0.6f, 0.72f - tilt}, {x, 0.72f + tilt}}, Tone(p.color, i ? 0.35f : 0.1f), false);
  }
  p.c.Stroke(Curve({{-0.66f, 0.42f}, {-0.2f, 0.2f}, {0.1f, 0.42f}, {0.6f, 0.3f}}), 0.1f, white);
  p.Part(Closed({{0.2f, 0.2f, true}, {-0.14f, -0.36f}, {0.2f, -0.84f}, {0.54f, -0.36f}}), Rgb(0xFF5A6E));
  p.c.Fill(Ellipse({0.2f, -0.46f}, 0.13f, 0.13f), white);
}

void calendar(Pen& p) {
  p.Part(Box(-0.78f, -0.62f, 1.56f, 1.44f, 0.18f), white, false);
  p.Part(Box(-0.78f, -0.66f, 1.56f, 0.46f, 0.14f), p.color, false);
  for (float x : {-0.38f, 0.38f}) p.Part(Box(x - 0.07f, -0.88f, 0.14f, 0.4f, 0.07f), Tone(p.color, 0.6f), false);
  p.Mark(Heart({0, 0.34f}, 0.38f), p.color);
}

void megaphone(Pen& p) {
  p.Part({{-0.46f, 0.24f}, {-0.12f, 0.2f}, {0.02f, 0.82f}, {-0.3f, 0.88f}}, Tone(p.color, -0.3f), false);
  p.Part({{-0.78f, -0.2f}, {0.5f, -0.76f}, {0.66f, 0.56f}, {-0.7f, 0.3f}});
  p.Part(Ellipse({0.58f, -0.1f}, 0.2f, 0.7f, -7), Rgb(0xFFF6E0), false);
  p.Part(Ellipse({-0.76f, 0.05f}, 0.12f, 0.28f, -7), Rgb(0xFFF6E0), false);
}

void drop(Pen& p) {
  p.Part(Closed(
    {{0.02f, -0.96f, true}, {0.34f, -0.4f}, {0.66f, 0.18f}, {0.54f, 0.7f}, {0, 0.93f}, {-0.54f, 0.7f}, {-0.66f, 0.18f}, {-0.32f, -0.4f}}));
  p.c.Glow({0.1f, 0.42f}, 0.42f, 0.36f, Tone(p.color, 0.75f).WithAlpha(0.8f));
  p.c.Ink(Curve({{-0.42f, 0.1f}, {-0.42f, 0.44f}, {-0.2f, 0.66f}}), 0.13f, white, 0.6f, 0.6f);
  Twinkle(p.c, {0.16f, 0.3f}, 0.4f, white);
}

void lighthouse(Pen& p) {
  // The beams start behind the lamp and have to be painted before it.
  for (float s : {-1.f, 1.f}) p.c.Fill({{s * 0.1f, -0.58f}, {s * 1, -0.92f}, {s * 1, -0.3f}}, Rgb(0xFFF0A0, 0.9f));
  p.Part({{-0.24f, -0.36f}, {0.24f, -0.36f}, {0.42f, 0.92f}, {-0.42f, 0.92f}}, Rgb(0xFFFFFF), false);
  for (float y : {-0.12f, 0.26f}) p.c.Fill(Box(-0.08f, y, 0.16f, 0.22f, 0.08f), p.color);
  p.Part(Box(-0.2f, -0.72f, 0.4f, 0.34f), Rgb(0xFFE25C), false);
  p.Part({{0, -0.98f}, {0.32f, -0.7f}, {-0.32f, -0.7f}}, p.color, false);
  p.Part(Box(-0.34f, -0.42f, 0.68f, 0.12f, 0.04f), p.color, false);
}

void robot(Pen& p) {
  Color metal = Rgb(0xE6EAF8), light = Rgb(0x7CF6FF);
  for (float s : {-1.f, 1.f}) {
    p.Part(Box(s * 0.56f - 0.11f, 0.36f, 0.22f, 0.42f, 0.11f), metal, false);
    p.Part(Box(s * 0.2f - 0.14f, 0.78f, 0.28f, 0.2f, 0.08f), metal, false);
  }
  p.Part(Box(-0.42f, 0.28f, 0.84f, 0.56f, 0.2f), metal, false);
  p.Part(Ellipse({0, 0.58f}, 0.13f, 0.13f), gold, false);
  p.Part(Closed({{0, -0.66f, true}, {-0.06f, -0.84f}, {-0.3f, -0.98f, true}, {0.06f, -0.96f}, {0.12f, -0.7f, true}}), Rgb(0x4FB86A), false);
  // The head comes after the trunk, whose upper edge it covers, and is the part in the pen's
  // colour.
  p.Part(Ellipse({0, -0.2f}, 0.8f, 0.54f));
  p.c.Fill(Box(-0.54f, -0.44f, 1.08f, 0.5f, 0.22f), Rgb(0x1E2450));
  for (float s : {-1.f, 1.f}) p.c.Fill(Ellipse({s * 0.28f, -0.24f}, 0.09f, 0.12f), light);
  p.c.Stroke(Curve({{-0.11f, -0.1f}, {0, -0.04f}, {0.11f, -0.1f}}), 0.05f, light);
}

// Of paper on ribs, made at home for somebody on a stage.
void fan(Pen& p) {
  auto placed = p.c.Place({-0.06f, 0.03f}, 1, 14);
  auto face = Closed({{-0.13f, 0.44f, true}, {-0.52f, 0.3f}, {-0.84f, -0.1f}, {-0.76f, -0.62f}, {-0.36f, -0.88f}, {0, -0.92f},
    {0.36f, -0.88f}, {0.76f, -0.62f}, {0.84f, -0.1f}, {0.52f, 0.3f}, {0.13f, 0.44f, true}});
  p.Part(face, white, false);
  p.Part(Box(-0.1f, 0.28f, 0.2f, 0.7f, 0.09f), Rgb(0xF2CE94), false);
  // Shrinks the face about 0, −0.22, close to its middle, for an even white border. About the
  // origin, the border would be much wider at the top than at the bottom.
  auto paper = Move(Move(face, {0, 0.22f}), {0, -0.22f}, 0.87f);
  p.c.Fill(paper, Brush::Down(-0.8f, 0.4f, {{0, Tone(p.color, 0.25f)}, {0.7f, p.color}, {1, Tone(p.color, -0.12f)}}));
  {
    auto inside = p.c.Clip(paper);
    // Ribs spread from 0, 0.5 in the handle by up to 1.35 to either side. At 1.6 they are longer
    // than the paper, and the clip ends them at its edge.
    for (int i = -5; i <= 5; i++) {
      float angle = i * 0.27f;
      p.c.Stroke({{0, 0.5f}, {std::sin(angle) * 1.6f, 0.5f - std::cos(angle) * 1.6f}}, 0.035f, Tone(p.color, 0.4f).WithAlpha(0.7f));
    }
  }
  p.Mark(Heart({0, -0.27f}, 0.46f), white);
  for (float s : {-1.f, 1.f}) p.Mark(Star({s * 0.56f, -0.34f}, 0.14f, 0.07f, 5), Rgb(0xFFE27A));
  p.Bow({0, 0.4f}, 0.32f, gold);
}

// Rolled up, and out of the ice.
void towel(Pen& p) {
  const Color cloth = Lerp(white, p.color, 0.1f);
  {
    auto placed = p.c.Place({0.02f, -0.1f}, 0.98f, -16);
    auto roll = Closed({{-0.5f, -0.58f, true}, {0.1f, -0.57f}, {0.58f, -0.53f}, {0.84f, -0.35f}, {0.94f, 0}, {0.84f, 0.37f}, {0.58f, 0.55f},
      {0.1f, 0.59f}, {-0.5f, 0.6f, true}});
    p.Part(roll, cloth, false);
    {
      auto inside = p.c.Clip(roll);
      // The stripes bulge to the right like the end of the roll, so they seem to go round it.
      for (auto [x, wide] : {std::pair{0.16f, 0.2f}, {0.4f, 0.09f}})
        p.c.Stroke(Curve({{x, -0.64f}, {x + 0.2f, -0.4f}, {x + 0.31f, 0}, {x + 0.2f, 0.4f}, {x, 0.68f}}), wide, p.color);
    }
    p.Part(Ellipse({-0.5f, 0.01f}, 0.42f, 0.59f), cloth, false);
    Knots turns;
    // Steps of 0.6 make 13.2 in all, a little over two turns, while reach falls from 1 to 0.076;
    // that winds the line inwards.
    for (int i = 0; i <= 22; i++) {
      float angle = 0.6f + i * 0.6f, reach = 1 - i * 0.042f;
      turns.push_back({-0.5f + std::cos(angle) * 0.34f * reach, 0.01f + std::sin(angle) * 0.48f * reach});
    }
    p.c.Stroke(Curve(turns), 0.07f, p.color);
  }
  for (auto [x, y, size, turn] : {std::tuple{0.72f, 0.56f, 0.23f, 14.f}, {0.3f, 0.72f, 0.2f, -12.f}}) {
    auto placed = p.c.Place({x, y}, size, turn);
    // The ice is placed at about a fifth of full size, and its line shrinks with it: 0.36 × 0.23
    // is 0.083, near the usual 0.1.
    float before = std::exchange(p.line, 0.36f);
    p.Part(Box(-1, -1, 2, 2, 0.4f), Rgb(0xC8EEFF), false);
    p.c.Fill({{-0.7f, -0.66f}, {0.5f, -0.7f}, {-0.66f, 0.5f}}, Rgb(0xFFFFFF, 0.9f));
    p.line = before;
  }
}

// Rice with a pickled plum, and beside it whatever makes one strong.
void lunchBox(Pen& p) {
  auto placed = p.c.Place({0, 0.02f}, 1, -8);
  p.Part(Box(-0.95f, -0.5f, 1.9f, 1.24f, 0.3f), Tone(p.color, -0.2f), false);
  p.Part(Box(-0.95f, -0.74f, 1.9f, 1.3f, 0.3f), p.color, false);
  auto room = Box(-0.81f, -0.61f, 1.62f, 1.04f, 0.2f);
  p.c.Fill(room, Tone(p.color, -0.5f));
  // Holds until the function returns, so rice, leaf and the rest may run past the edge of the
  // compartment.
  auto inside = p.c.Within(room);
  // The rice goes on to 0.06, a little under the jagged leaf, so no gap opens between them.
  p.c.Fill(Box(-0.9f, -0.56f, 0.96f, 1.2f, 0.1f), white);
  p.Strew(Box(-0.8f, -0.5f, 0.76f, 0.9f), 4, 40, 0.03f, {Rgb(0xE4DCEC), Rgb(0xFFFFFF)}, 0.6f);
  p.c.Fill(Ellipse({-0.4f, -0.07f}, 0.18f, 0.17f), Rgb(0xB81E40));
  p.c.Fill(Ellipse({-0.42f, -0.1f}, 0.15f, 0.13f), Rgb(0xF0486A));
  p.c.Fill(Ellipse({-0.47f, -0.14f}, 0.045f, 0.035f), white);
  Knots leaf{{0.9f, -0.7f, true}, {0.9f, 0.6f, true}};
  // The knots before this go down the right side, so the jagged edge has to run upwards for the
  // outline not to cross itself. x changes between 0.05 and −0.05.
  for (int i = 9; i >= 0; i--) leaf.push_back({i % 2 ? 0.05f : -0.05f, -0.7f + i * 0.145f});
  p.c.Fill(Closed(leaf), Rgb(0x8AD455));
  for (float x : {0.3f, 0.62f}) {               // an omelette, rolled
    p.Part(Box(x - 0.14f, -0.55f, 0.29f, 0.42f, 0.1f), Rgb(0xFFDC50), false);
    p.c.Outline(Ellipse({x, -0.35f}, 0.055f, 0.1f), 0.045f, Rgb(0xE8A42C));
  }
  auto octopus = Closed({{0.31f, -0.04f}, {0.47f, 0.1f}, {0.52f, 0.4f, true}, {0.4f, 0.3f, true}, {0.31f, 0.42f, true}, {0.22f, 0.3f, true},
    {0.1f, 0.4f, true}, {0.15f, 0.1f}});         // a sausage, cut like one
  p.Part(octopus, Rgb(0xFF6A50), false);
  for (float x : {0.25f, 0.37f}) p.c.Fill(Ellipse({x, 0.13f}, 0.03f, 0.04f), p.dark);
  for (auto [x, y] : {std::pair{0.6f, 0.24f}, {0.78f, 0.24f}, {0.69f, 0.1f}}) p.Part(Ellipse({x, y}, 0.12f, 0.12f), Rgb(0x4FA84A), false);
}

// A Glyph that is to be painted needs an entry here: PaintGlyph looks it up with at, which throws
// std::out_of_range when there is none. Painters are plain functions, so what they need has to
// come with the Pen.
const std::map<Glyph, void (*)(Pen&)> painters{{Glyph::Coin, coin}, {Glyph::Gem, gem}, {Glyph::Heart, heart}, {Glyph::Star, star},
  {Glyph::Note, note}, {Glyph::Ticket, ticket}, {Glyph::Drink, drink}, {Glyph::Cookie, cookie}, {Glyph::Bun, bun}, {Glyph::Cake, cake},
  {Glyph::Candy, candy}, {Glyph::Gum, gum}, {Glyph::Ice, ice}, {Glyph::Key, key}, {Glyph::Book, book}, {Glyph::Medal, medal},
  {Glyph::Bag, bag}, {Glyph::Letter, letter}, {Glyph::Ribbon, ribbon}, {Glyph::Picture, picture}, {Glyph::Flame, flame},
  {Glyph::Microphone, microphone}, {Glyph::Crown, crown}, {Glyph::Guitar, guitar}, {Glyph::Shoe, shoe}, {Glyph::Slipper, slipper},
  {Glyph::Smile, smile}, {Glyph::Clock, clock}, {Glyph::Trophy, trophy}, {Glyph::Macaron, macaron}, {Glyph::LightStick, lightStick},
  {Glyph::Dress, dress}, {Glyph::Gown, gown}, {Glyph::Speech, speech}, {Glyph::Gift, gift}, {Glyph::Bolt, bolt}, {Glyph::Flag, flag},
  {Glyph::Dumplings, dumplings}, {Glyph::Crepe, crepe}, {Glyph::Lock, lock}, {Glyph::Bell, bell}, {Glyph::Person, person},
  {Glyph::Friends, friends}, {Glyph::Map, map}, {Glyph::Calendar, calendar}, {Glyph::Megaphone, megaphone}, {Glyph::Lighthouse, lighthouse},
  {Glyph::Drop, drop}, {Glyph::Robot, robot}, {Glyph::AutoTicket, autoTicket}, {Glyph::DressTicket, dressTicket},
  {Glyph::Bracelet, bracelet}, {Glyph::Cup, cup}, {Glyph::Flask, flask}, {Glyph::Board, board}, {Glyph::Fan, fan}, {Glyph::Towel, towel},
  {Glyph::LunchBox, lunchBox}};

}

// Paints within whatever placement the canvas has, so the caller sets place and size first. None
// leaves the canvas as it was, and painters such as friends call this again for a glyph within a
// glyph.
void PaintGlyph(Canvas& c, Glyph glyph, Color color) {
  Pen pen(c, color);
  if (glyph != Glyph::None) Glyphs::painters.at(glyph)(pen);
}

Canvas PaintTileGround(int size, Color ground) {
  Canvas c(size, size);
  float s = (float)size;
  Vec2 middle{s / 2, s * 0.48f};
  c.FillAll(Brush::Round(middle, s * 0.74f, {{0, Tone(ground, 0.82f)}, {0.5f, Tone(ground, 0.5f)}, {1, Tone(ground, -0.04f)}}));
  // Twelve rays, one in 30 degrees and 13 degrees wide. They reach s from the middle, further than
  // the corners at about 0.72 s, so their ends are not seen.
  for (int i = 0; i < 12; i++) {
    auto way = [&](float degrees) { return middle + Vec2{std::cos(degrees * Engine::pi / 180), std::sin(degrees * Engine::pi / 180)} * s; };
    // A ray is clear up to a fifth of the radius and strongest at its end, which keeps the space
    // behind the glyph calm.
    c.Fill({middle, way(i * 30.f + 4), way(i * 30.f + 17)},
      Brush::Round(middle, s * 0.7f, {{0.2f, Rgb(0xFFFFFF, 0)}, {1, Rgb(0xFFFFFF, 0.4f)}}));
  }
  for (Vec2 at : {Vec2{0.15f, 0.19f}, {0.86f, 0.78f}}) Twinkle(c, at * s, s * 0.09f, Rgb(0xFFFFFF));
  return c;
}

Canvas PaintTile(int size, Glyph glyph, Color color) {
  // Behind dark things it is as light as behind others.
  float lift = 1 / std::max({color.r, color.g, color.b, 0.1f});
  Canvas c = PaintTileGround(size, Lerp(Turn({color.r * lift, color.g * lift, color.b * lift, 1}, -32), Rgb(0xFFFFFF), 0.3f));
  float s = (float)size;
  // The glyph gets a canvas of its own, because its shadow is made from its silhouette and has to
  // be drawn beneath it.
  Canvas thing(size, size);
  {
    // One unit is 0.42 of the tile, so a glyph from −1 to 1 takes up 84% of it. The block ends the
    // placement before the silhouette is taken.
    auto placed = thing.Place({s / 2, s * 0.49f}, s * 0.42f);
    PaintGlyph(thing, glyph, color);
  }
  auto shadow = thing.Silhouette(Tone(color, -0.6f));
  shadow.Blur(s * 0.03f);
  c.Draw(shadow, {s * 0.015f, s * 0.05f}, 1, 0.45f);
  c.Draw(thing);
  return c;
}

namespace {

// Premium coins and what they are kept in, in a space 3 wide and 2.26 high.
class Hoard {
public:
  explicit Hoard(Canvas& c) : c(c) {}
  void Coin(Vec2 at, float size, float degrees = 0) {
    auto placed = c.Place(at, size, degrees);
    PaintGlyph(c, Glyph::Gem, Rgb(0xFF5FA0));
  }
  // Rows that lie on one another, the lowest last.
  void Heap(Vec2 foot, int across, int rows, float size) {
    // The upper rows go first, so that lower ones lie before them. A row has one coin less than
    // the one under it; rows beyond across would be empty.
    for (int row = rows - 1; row >= 0; row--)
      for (int i = 0, many = across - row; i < many; i++) {
        // Seeded by place, so a heap looks the same each time. The factor 7 keeps seeds apart as
        // long as a row has no more than seven coins.
        float lean = Engine::Random(uint64_t(row * 7 + i + 1)).Range(-18.f, 18.f);
        // Centres the row on foot. With five coins of 0.32, the outer ones are 2 × 0.32 × 1.5 =
        // 0.96 away, and rows are 0.288 apart, close enough to overlap.
        Coin(foot + Vec2{((float)i - (float)(many - 1) / 2) * size * 1.5f, -(float)row * size * 0.9f}, size, lean);
      }
  }
  void Loose() {
    // The smaller coin lies behind, so it is painted first.
    Coin({0.42f, 0.3f}, 0.52f, 16);
    Coin({-0.28f, 0.22f}, 0.66f, -10);
  }
  void Pouch() {
    Pen p(c, Rgb(0x9B7BEA));
    p.Part(Closed({{-0.5f, -0.66f, true}, {-0.2f, -0.82f}, {0.1f, -0.7f}, {0.34f, -0.84f}, {0.56f, -0.62f, true}, {0.3f, -0.3f, true},
      {-0.28f, -0.3f, true}}));
    p.Part(
      Closed({{-0.26f, -0.34f, true}, {0.28f, -0.34f, true}, {0.86f, 0.3f}, {0.7f, 0.86f}, {0, 0.94f}, {-0.7f, 0.86f}, {-0.86f, 0.3f}}));
    // The folds start close together at the neck and spread as they go down, to 3.2 times their
    // distance from the middle.
    for (float x : {-0.14f, 0.02f, 0.18f})
      c.Ink(Curve({{x, -0.26f}, {x * 2.4f, 0.02f}, {x * 3.2f, 0.3f}}), 0.06f, Tone(p.color, -0.3f), 0.8f, 0);
    for (int s : {-1, 1}) p.Part(Closed({{0, -0.32f, true}, {s * 0.3f, -0.52f}, {s * 0.44f, -0.26f}, {s * 0.26f, -0.16f}}), gold, false);
    p.Part(Box(-0.32f, -0.4f, 0.66f, 0.15f, 0.07f), gold, false);
    p.Mark(Heart({0, 0.42f}, 0.32f), Tone(p.color, 0.6f));
    // Loose coins follow the pouch, since they lie on the ground before it.
    Coin({-0.86f, 0.62f}, 0.34f, -12);
    Coin({0.84f, 0.64f}, 0.32f, 14);
    Coin({0.5f, 0.78f}, 0.26f, -8);
  }
  void Jar() {
    Pen p(c, Rgb(0x8FD8F2));
    auto glass = Closed({{-0.56f, -0.5f, true}, {0.56f, -0.5f, true}, {0.86f, -0.2f}, {0.86f, 0.76f}, {0.6f, 0.94f}, {-0.6f, 0.94f},
      {-0.86f, 0.76f}, {-0.86f, -0.2f}});
    c.Outline(glass, 0.09f, p.dark);
    c.Fill(glass, Rgb(0xE6F8FF));
    {
      auto inside = c.Within(glass);
      // Two heaps fill the jar: rows of five and four at the bottom, then four, three and two
      // above, which overlap the lower heap.
      Heap({0, 0.74f}, 5, 2, 0.28f);
      Heap({0.06f, 0.3f}, 4, 3, 0.28f);
    }
    // The glass is tinted a second time, now over the coins, light at the left and bluish at the
    // right, which puts them behind it.
    c.Fill(glass, Brush::Line({-0.86f, 0}, {0.86f, 0}, {{0, Rgb(0xFFFFFF, 0.42f)}, {0.3f, Rgb(0xFFFFFF, 0)}, {1, Rgb(0x78C8EA, 0.4f)}}));
    c.Stroke(Curve({{-0.7f, -0.12f}, {-0.74f, 0.3f}, {-0.68f, 0.68f}}), 0.08f, Rgb(0xFFFFFF, 0.9f));
    p.Part(Closed({{-0.6f, -0.84f, true}, {0, -0.94f}, {0.6f, -0.84f, true}, {0.78f, -0.4f, true}, {0, -0.32f}, {-0.78f, -0.4f, true}}),
      Rgb(0xFF8FB8));
    for (int s : {-1, 1}) p.Part(Closed({{0, -0.52f, true}, {s * 0.28f, -0.7f}, {s * 0.42f, -0.48f}, {s * 0.24f, -0.36f}}), white, false);
    Coin({0.92f, 0.72f}, 0.28f, 12);
  }
  void Present() {
    Pen p(c, Rgb(0x57C9C0));
    {
      // The lid leans at the back, so it comes before the coins; its tilt ends with the block.
      auto placed = c.Place({-0.62f, -0.42f}, 1, -38);
      p.Part(Box(-0.74f, -0.18f, 1.48f, 0.34f, 0.08f), Tone(p.color, 0.2f), false);
      c.Fill(Box(-0.13f, -0.18f, 0.26f, 0.34f), gold);
    }
    // The heap stands at −0.06 while the box begins at 0.06, so the box hides the lower part of
    // the front row and the coins seem to lie in it.
    Heap({0.1f, -0.06f}, 4, 3, 0.33f);
    p.Part(Box(-0.84f, 0.06f, 1.72f, 0.88f, 0.1f));
    c.Fill(Box(-0.13f, 0.06f, 0.28f, 0.88f), gold);
    for (int s : {-1, 1}) p.Part(Closed({{0.01f, 0.2f, true}, {s * 0.4f, -0.04f}, {s * 0.58f, 0.22f}, {s * 0.34f, 0.42f}}), gold, false);
    p.Part(Ellipse({0.01f, 0.22f}, 0.12f, 0.12f), gold, false);
    Coin({-0.92f, 0.76f}, 0.28f, -14);
    Coin({0.9f, 0.74f}, 0.3f, 10);
  }
  void Chest() {
    Pen p(c, Rgb(0xC07A48));
    // Serves both lid and front: the bands on the lid have to be painted before the heap, those on
    // the front after the boards.
    auto band = [&](float x, float top, float height) { p.Part(Box(x - 0.09f, top, 0.18f, height, 0.04f), gold, false); };
    p.Part(Closed({{-1.06f, -0.1f, true}, {-1.0f, -0.56f}, {-0.7f, -0.86f}, {0.7f, -0.86f}, {1.0f, -0.56f}, {1.06f, -0.1f, true}}));
    // The inside of the lid is dark, so that the glow and the coins stand out against it.
    c.Fill(Closed({{-0.9f, -0.08f, true}, {-0.84f, -0.5f}, {-0.6f, -0.72f}, {0.6f, -0.72f}, {0.84f, -0.5f}, {0.9f, -0.08f, true}}),
      Rgb(0x7A3358));
    c.Glow({0, -0.2f}, 1.0f, 0.7f, Rgb(0xFFE27A, 0.9f));
    for (float x : {-0.74f, 0.74f}) band(x, -0.85f, 0.8f);
    Heap({0, 0.02f}, 5, 3, 0.32f);
    // The front of the chest covers the feet of the lowest coins, as in the other boxes.
    p.Part(Box(-1.06f, 0.14f, 2.12f, 0.8f, 0.1f));
    for (float y : {0.4f, 0.66f}) c.Stroke({{-1, y}, {1, y}}, 0.035f, Tone(p.color, -0.35f));
    for (float x : {-0.74f, 0.74f}) band(x, 0.14f, 0.8f);
    p.Part(Box(-1.1f, 0.08f, 2.2f, 0.16f, 0.06f), gold, false);
    p.Part(Box(-0.2f, 0.12f, 0.4f, 0.4f, 0.1f), gold);
    c.Fill(Heart({0, 0.32f}, 0.16f), p.dark);
    Coin({-0.96f, 0.8f}, 0.26f, -10);
    Coin({0.94f, 0.8f}, 0.28f, 12);
  }
  Canvas& c;
};

}

// grade goes from 1, two loose coins, to 5, the chest, and must stay within that, as it picks the
// entry grade − 1 below. Higher grades get more around them: twinkles from 2 on, a golden glow
// from 3 on.
Canvas PaintCoins(int width, int height, int grade) {
  Canvas c(width, height);
  float w = (float)width, h = (float)height;
  if (grade > 2) c.Glow({w / 2, h * 0.5f}, w * 0.5f, h * 0.5f, Rgb(0xFFF3B0, 0.8f));
  // A flat dark glow near the lower edge is the shadow on which the hoard stands.
  c.Glow({w / 2, h * 0.9f}, w * 0.44f, h * 0.08f, Rgb(0x7A2058, 0.35f));
  {
    // The height alone sets the scale, so the picture should be about 1.33 times as wide as high.
    // At 400 by 300 a unit is 132.7, and the full 3 units take 398.
    auto placed = c.Place({w / 2, h * 0.505f}, h / 2.26f);
    // Has to keep the order of the grades. The block ends the placement, since the twinkles are
    // placed in pixels.
    void (Hoard::* kept[])() = {&Hoard::Loose, &Hoard::Pouch, &Hoard::Jar, &Hoard::Present, &Hoard::Chest};
    Hoard hoard(c);
    (hoard.*kept[grade - 1])();
  }
  for (Vec2 at : {Vec2{0.12f, 0.2f}, {0.87f, 0.14f}, {0.93f, 0.46f}, {0.06f, 0.5f}})
    if (grade > 1) Twinkle(c, {at.x * w, at.y * h}, h * 0.07f, Rgb(0xFFFFFF));
  return c;
}

// The bare glyph, without ground or shadow. At 0.44 it takes up 88% of the canvas, and the margin
// of 6% on each side leaves room for outlines, which stick out by half their width.
Canvas PaintSmallGlyph(int size, Glyph glyph, Color color) {
  Canvas c(size, size);
  auto placed = c.Place({size / 2.f, size / 2.f}, size * 0.44f);
  PaintGlyph(c, glyph, color);
  return c;
}

}
