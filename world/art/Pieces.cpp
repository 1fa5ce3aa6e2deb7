/*
 * Pictures here are painted from lines of text. Each text is read into pieces, and each piece
 * names a painter that is looked up in one table and run on the canvas. The painters share a
 * `Brushes`, which holds the canvas, the piece, what is known about the person in the picture and
 * dice of their own, so the same seed paints the same picture again. Much of what is strewn goes
 * through one method that keeps her face free. A painter gives the fields of a piece its own
 * meaning: for one `at` is a place, for another a number and a size.
 */
#include "Pieces.h"

#include "world/form/Person.h"
#include <map>
#include <sstream>
#include <stdexcept>

namespace World::Art {

// Reads words parted by white space. The first word of a piece names it, and the others may come
// in whatever order, since their shape tells what they are: `#` starts a colour, a comma makes a
// place, and a bare number is first the size and then the turn. So "Moon 320,200 80 15" gives at,
// size 80 and turn 15. What is not said keeps the default of Piece, and an empty text gives no
// pieces.
std::vector<Piece> ReadPieces(const std::string& text) {
  std::vector<Piece> pieces;
  std::stringstream words(text);
  bool isNew = true, hasSize = false;
  for (std::string word; words >> word;) {
    // Only a slash that stands alone parts two pieces. In "Sun/Moon" it belongs to the word, and
    // the name is not found.
    if (word == "/") {
      isNew = true;
      continue;
    }
    if (isNew) {
      Piece piece;
      // Motifs are asked first, so a name that is both a motif and a glyph means the motif. A
      // glyph becomes a Thing, which carries the glyph along.
      if (auto motif = Engine::ParseEnum<Motif>(word)) piece.motif = *motif;
      else if (auto glyph = Engine::ParseEnum<Glyph>(word)) piece = {Motif::Thing, *glyph};
      else throw std::runtime_error("nothing is called " + word + " in " + text);
      pieces.push_back(piece);
      isNew = hasSize = false;
      continue;
    }
    // There is a last piece by now: `isNew` starts true and only turns false once a piece has been
    // added.
    auto& piece = pieces.back();
    // A colour or place that can't be read does not fail here but goes on to the number below.
    // That stops at the `#` or the comma, and so the word is refused there.
    bool isGood = word[0] == '#' ? Color::FromText(piece.color, word) : word.find(',') != word.npos && Vec2::FromText(piece.at, word);
    if (isGood) continue;
    char* end = nullptr;
    float number = std::strtof(word.c_str(), &end);
    // The whole word has to be a number: "12px" leaves "px" and throws.
    if (*end) throw std::runtime_error(word + " says nothing about a picture in " + text);
    (hasSize ? piece.turn : piece.size) = number;
    hasSize = true;
  }
  return pieces;
}

// Here the order of the words is fixed: idol, stance, mood, face, size and turn have to be there,
// then a lean and the arms may follow. Every slash parts two friends, with or without spaces
// around it. A text without anything gives nobody, but a part of mere spaces throws.
std::vector<Friend> ReadFriends(const std::string& text) {
  std::vector<Friend> friends;
  std::stringstream all(text);
  for (std::string part; std::getline(all, part, '/');) {
    std::stringstream words(part);
    Friend one;
    std::string stance, mood, face;
    words >> one.idol >> stance >> mood >> face >> one.size >> one.turn;
    auto stands = Engine::ParseEnum<Stance>(stance);
    auto feels = Engine::ParseEnum<Mood>(mood);
    // The stream is asked once for all six words, as it stays failed after the first that is
    // missing or is no number.
    if (!words || !stands || !feels || !Vec2::FromText(one.face, face)) throw std::runtime_error("nobody is like" + part + " in " + text);
    one.stance = *stands;
    one.mood = *feels;
    // The arms are the rest of the part, spaces and all, so they can only be given after a lean.
    // Where the part ends before the lean, both keep their defaults, because a failed stream reads
    // nothing more.
    words >> one.lean >> std::ws;
    std::getline(words, one.arms);
    friends.push_back(one);
  }
  return friends;
}

namespace Pieces {

using Engine::Random;

// The painters count in a picture of 640 × 960, with x to the right and y downwards. Other places
// and sizes in this namespace are meant in it.
constexpr float W = 640, H = 960;

// What a painter works with. It lives for one piece, and canvas, piece and surroundings are only
// referred to, so they must outlive it. The dice are its own: one more throw in a painter moves
// everything that painter throws afterwards, but nothing in other pieces.
struct Brushes {
  Canvas& c;
  const Piece& p;
  const Around& around;
  Random dice;

  float Of(float from, float to) { return dice.Range(from, to); }
  // Whether something `size` large may lie at `at` without covering her face or the circles in
  // `kept`, whose x and y are the middle and z the radius. Touching the rim counts as free.
  bool IsFree(Vec2 at, float size) const {
    // What grows over her edges comes up to her hair.
    if ((at - around.face).Length() < (around.edges.empty() ? around.clear + size : around.clear * 0.8f)) return false;
    for (auto& round : around.kept)
      if ((at - Vec2{round.x, round.y}).Length() < round.z + size) return false;
    return true;
  }
  // What fills the air: `paint(place, size, angle)`.
  template<class Paint> void Scatter(Paint&& paint) {
    // Here `at.x` is how many to try and `at.y` how large they are. A place that is not free is
    // dropped and not thrown again, so fewer may appear than the text asks for.
    for (int i = 0; i < static_cast<int>(p.at.x); i++) {
      Vec2 at{Of(-20, W + 20), Of(-20, H + 20)};
      // Close pictures push everything to the nearer side, to 0.3 of its distance from there: x =
      // 200 becomes 60, and x = 600 becomes 628.
      if (around.isClose) at.x = at.x < W / 2 ? at.x * 0.3f : W - (W - at.x) * 0.3f;
      // The square favours small ones. The factor runs from 0.55 to 1.65, and a throw of 0.5 gives
      // 0.825, so that a few large ones stand out among many small.
      float size = p.at.y * (around.isClose ? 0.65f : 1) * (0.55f + 1.1f * std::pow(dice.Value(), 2.f)), angle = Of(0, 360);
      if (!around.edges.empty()) {
        auto& edge = around.edges[static_cast<size_t>(Of(0, static_cast<float>(around.edges.size()) - 1))];
        at = edge.at + edge.out * (size * 0.5f);
        // This angle points back over her, against `out`: for an edge whose outside is to the
        // right, `out` = (1, 0) gives −90, which `way` turns into (−1, 0). Up to 50 degrees to
        // either side keep the row from looking combed.
        angle = std::atan2(-edge.out.x, edge.out.y) * 180 / Engine::pi + Of(-50, 50);
      }
      // The running number goes along as a fourth value. Painters choose shades and kinds by it,
      // and as it also counts the dropped ones, those kinds are only roughly even.
      if (IsFree(at, size)) paint(at, size, angle, i);
    }
  }
};

// Angles count from straight up and go clockwise: 0 is (0, −1), 90 is (1, 0). The painters'
// directions all rest on this.
Vec2 way(float degrees) { return {std::sin(degrees * Engine::pi / 180), -std::cos(degrees * Engine::pi / 180)}; }

// ---- light and sky

void glow(Brushes& b) { b.c.Glow(b.p.at, b.p.size, b.p.size, b.p.color, Blend::Screen); }
// A cone of light without edges; straight down at 0 degrees.
void cone(Canvas& c, Vec2 at, float degrees, float length, float half, Color color) {
  // Taken away from `at`, not added, so that 0 degrees shines down although `way` points up.
  auto edge = [&](float aside) { return at - way(degrees + aside) * length; };
  int steps = std::clamp(static_cast<int>(half * 1.2f), 4, 14);
  // The cone is a stack of triangles, each wider than the last, and their light adds up. For
  // `half` = 12 there are 14 of them: the middle lies under all 14, the rim under one, and that
  // makes the soft edge. Sharing the alpha among them keeps the brightness much the same for
  // narrow and wide cones.
  float share = color.a * 1.8f / static_cast<float>(steps);
  for (int i = 1; i <= steps; i++) {
    float aside = half * static_cast<float>(i) / static_cast<float>(steps);
    c.Fill({at, edge(-aside), edge(aside)},
      Brush::Line(at, edge(0), {{0, color.WithAlpha(share)}, {0.5f, color.WithAlpha(share * 0.4f)}, {1, color.WithAlpha(0)}}),
      Blend::Screen);
  }
}

// Seven narrow cones about 10 degrees apart around `turn`, each a little off in angle, length and
// width, so that they don't look like a fan.
void rays(Brushes& b) {
  for (int i = -3; i <= 3; i++)
    cone(b.c, b.p.at, b.p.turn + i * 10.f + b.Of(-3, 3), b.p.size * b.Of(0.7f, 1.1f), b.Of(2, 6), b.p.color.WithAlpha(b.p.color.a * 0.3f));
}

void spot(Brushes& b) {
  cone(b.c, b.p.at, b.p.turn, b.p.size, 12, b.p.color);
  b.c.Glow(b.p.at, 90, 90, b.p.color, Blend::Screen);
}

void sun(Brushes& b) {
  // These names are bound by place and not by name, here and in the other painters that do it. If
  // the fields of Piece change their order, all of these lines have to follow.
  auto& [motif, glyph, at, size, turn, color] = b.p;
  b.c.Glow(at, size * 6, size * 6, color.WithAlpha(0.55f * color.a), Blend::Screen);
  b.c.Glow(at, size * 2.4f, size * 2.4f, Tone(color, 0.4f).WithAlpha(0.9f * color.a), Blend::Screen);
  b.c.Glow(at, size * 1.2f, size * 1.2f, Rgb(0xFFFFFF));
  b.c.Fill(Ellipse(at, size * 0.62f, size * 0.62f), Rgb(0xFFFFFF));
}

void moon(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  b.c.Glow(at, size * 2.6f, size * 2.6f, color.WithAlpha(0.45f), Blend::Screen);
  auto disc = Ellipse(at, size, size);
  b.c.Fill(
    disc, Brush::Round(at - Vec2{size * 0.3f, size * 0.4f}, size * 1.7f, {{0, Rgb(0xFFFFFF)}, {0.5f, Tone(color, 0.35f)}, {1, color}}));
  // The dark patches are soft and come up to the rim: the last lies 0.74 of the radius from the
  // middle and reaches up to 0.28 further. The clip keeps them on the disc.
  auto clip = b.c.Clip(disc);
  for (auto [x, y, r] :
    {std::tuple{0.3f, 0.1f, 0.34f}, {-0.2f, 0.42f, 0.26f}, {0.12f, -0.42f, 0.2f}, {-0.5f, -0.1f, 0.16f}, {0.5f, 0.55f, 0.2f}})
    b.c.Glow(at + Vec2{x, y} * size, r * size * 1.4f, r * size * 1.2f, Tone(color, -0.22f).WithAlpha(0.5f));
}

void stars(Brushes& b) {
  // `at` is no place here: x is the number of stars and y their size. They fill the sky from the
  // top down to four times `size`, so 150 reaches down to 600.
  for (int i = 0; i < static_cast<int>(b.p.at.x); i++) {
    Vec2 at{b.Of(0, W), b.Of(0, b.p.size * 4)};
    // The fifth power makes nearly all stars tiny. Only a throw above about 0.89 passes the 1.3
    // below and gets a twinkle.
    float r = b.p.at.y * (0.4f + 1.6f * std::pow(b.dice.Value(), 5.f));
    Color color = Lerp(b.p.color, Rgb(i % 3 ? 0xBFD4FF : 0xFFE2C8), 0.5f);
    b.c.Glow(at, r * 1.6f, r * 1.6f, color, Blend::Screen);
    if (r > b.p.at.y * 1.3f) Twinkle(b.c, at, r * 4, Rgb(0xFFFFFF, 0.9f));
  }
}

void galaxy(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  Vec2 along = way(turn), across{-along.y, along.x};
  for (int i = 0; i < 26; i++) {
    Vec2 p = at + along * b.Of(-620, 620) + across * (size * b.Of(-0.35f, 0.35f));
    // A glow is wider than it is high, so its width has to be laid along the band. The band runs
    // up at turn 0, hence the 90 degrees less.
    b.c.Glow(p, size * b.Of(0.7f, 1.5f), size * b.Of(0.3f, 0.7f), Lerp(color, Turn(color, b.Of(-50, 60)), 0.7f).WithAlpha(0.2f),
      Blend::Screen, turn - 90);
  }
  for (int i = 0; i < 1100; i++) {
    // Three throws multiplied crowd the stars about the middle line and let a few stray up to 1.4
    // times `size` away from it.
    float wide = b.Of(-1, 1) * b.Of(0, 1) * b.Of(0.2f, 1.4f), r = 0.8f + 2.6f * std::pow(b.dice.Value(), 6.f);
    Vec2 p = at + along * b.Of(-640, 640) + across * (size * wide);
    b.c.Fill(Ellipse(p, r, r), Rgb(i % 4 ? 0xFFFFFF : 0xFFDCC0, b.Of(0.3f, 1)));
  }
}

// Its tail has two arms: one straight and bluish, one bent.
void comet(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  Vec2 back = way(turn), side{-back.y, back.x};
  for (auto [bend, wide, alpha, tone] : {std::tuple{0.2f, 0.26f, 0.07f, Tone(color, 0.5f)}, {0.f, 0.12f, 0.13f, color}})
    for (int i = 1; i <= 10; i++) {
      // Ten leaves lie over each other in each arm, from 0.64 to the full `size` long and ever
      // wider. Their light adds up where they overlap, so the arm is bright along its middle near
      // the head and fades outwards.
      float reach = size * (0.6f + 0.04f * i);
      Vec2 middle = at + back * (reach * 0.5f) + side * (size * bend * 0.3f), end = at + back * reach + side * (size * bend);
      auto tail = Curve({{at.x, at.y}, {middle.x, middle.y}, {end.x, end.y}});
      b.c.Fill(Leaf(tail, size * wide * i / 10, 0.35f, 0.6f),
        Brush::Line(at, end, {{0, Tone(tone, 0.6f).WithAlpha(alpha * 1.6f)}, {0.45f, tone.WithAlpha(alpha)}, {1, tone.WithAlpha(0)}}),
        Blend::Screen);
    }
  for (int i = 0; i < 60; i++) {
    // The power draws the dust towards the head. It also gets smaller and fainter the further it
    // is: at the head its radius is 0.0056 of `size`, at the end 0.0016.
    float far = std::pow(b.dice.Value(), 1.6f), r = size * 0.004f * (1.4f - far);
    b.c.Fill(Ellipse(at + back * (size * far) + side * (size * (0.1f * far + b.Of(-0.1f, 0.1f) * (0.2f + far))), r, r),
      Rgb(0xFFFFFF, 0.9f - 0.7f * far));
  }
  b.c.Glow(at, size * 0.3f, size * 0.3f, color.WithAlpha(0.7f), Blend::Screen);
  b.c.Glow(at, size * 0.09f, size * 0.09f, Rgb(0xFFFFFF));
  Twinkle(b.c, at, size * 0.14f, Rgb(0xFFFFFF));
}

void aurora(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  for (int row = 0; row < 2; row++)
    for (int i = -8; i < 72; i++) {
      // Two waves of different length give the hem its folds. The strips stand 10 apart but are 13
      // wide, so no gap shows between them. They lean to the right as they rise, and for that the
      // first ones start left of the picture.
      float x = i * 10.f, y = at.y + row * 70 + 46 * std::sin(x / 120 + row * 2) + 18 * std::sin(x / 37 + row);
      float tall = size * (0.7f + 0.3f * std::sin(x / 53 + row) + b.Of(-0.1f, 0.1f));
      Color low = row ? Turn(color, 70) : color;
      b.c.Fill({{x, y}, {x + 13, y}, {x + 13 + tall * 0.12f, y - tall}, {x + tall * 0.12f, y - tall}},
        Brush::Down(y, y - tall,
          {{0, low.WithAlpha(0)}, {0.08f, low.WithAlpha(0.6f)}, {0.4f, Turn(low, 30).WithAlpha(0.25f)}, {1, low.WithAlpha(0)}}),
        Blend::Screen);
    }
}

void firework(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  b.c.Glow(at, size * 1.5f, size * 1.5f, color.WithAlpha(0.4f), Blend::Screen);
  // Three shells, from the outermost to the innermost: how far they fly, how many lines they have
  // and how much lighter they are.
  for (auto [far, count, tone] : {std::tuple{1.f, 62, 0.f}, {0.74f, 40, 0.4f}, {0.42f, 24, 0.8f}})
    for (int i = 0; i < count; i++) {
      float a = (i + b.Of(-0.4f, 0.4f)) * 360 / count, reach = size * far * b.Of(0.84f, 1.06f);
      // What flies further has sunk lower, by the square of its way: the outer shell by 0.12 of
      // `size`, the middle one by about 0.066. The lines start at a quarter to half of their
      // reach, which leaves the middle open for the glow.
      Vec2 out = way(a), end = at + out * reach + Vec2{0, size * far * far * 0.12f}, from = at + out * (reach * b.Of(0.25f, 0.5f));
      Color lit = Tone(color, tone);
      auto line = Curve({{from.x, from.y}, {(from.x + end.x) / 2, (from.y + end.y) / 2 - reach * 0.035f}, {end.x, end.y}});
      b.c.Ink(line, size * 0.014f, Brush::Line(from, end, {{0, lit.WithAlpha(0)}, {0.6f, lit.WithAlpha(0.7f)}, {1, Tone(lit, 0.7f)}}), 0.1f,
        0.8f);
      // What burns falls behind and glitters.
      for (int k = 0; k < 3; k++) {
        float r = size * b.Of(0.004f, 0.011f);
        b.c.Fill(Ellipse(At(line, b.Of(0.5f, 1)) + Vec2{b.Of(-1, 1), b.Of(0, 3)} * (size * 0.02f), r, r), Tone(lit, 0.6f));
      }
    }
  b.c.Glow(at, size * 0.3f, size * 0.3f, Tone(color, 0.6f).WithAlpha(0.6f), Blend::Screen);
}

// ---- around her

// A band of light that rises round her, `size` wide and twisting as it goes. `bend` says how far above or below its middle a line runs.
struct Winding {
  Points line;
  // As many as there are points in `line`: both grow together, and `At` goes by the same index for
  // both.
  std::vector<float> wide;                     // half the width of the band at each point
  // Bends of −1 and 1 give the upper and lower edge, 0 the middle. Only y is moved, so the band
  // stands upright however the line runs.
  Points At(float bend) const {
    Points out = line;
    for (size_t i = 0; i < line.size(); i++) out[i].y += wide[i] * bend;
    return out;
  }
};

// Its pieces on this side of her.
std::vector<Winding> windings(const Piece& p, bool isBehind) {
  // Walks up the whole band and keeps only the points on the side that is asked for, beginning a
  // new part whenever it comes back to that side. To see all of it, the piece has to be painted
  // twice, once behind her and once before her.
  constexpr int steps = 150;
  std::vector<Winding> parts;
  bool isOn = false;
  Vec2 along = way(p.turn + 90), up = way(p.turn);
  for (int i = 0; i <= steps; i++) {
    // The angle goes from 0.08 to 1.7 turns. The front is seen from 0.08 to 0.5 and from 1 to 1.5,
    // the back in between and after, so each side gets two parts. `near` is 1 right before her and
    // −1 right behind.
    float t = static_cast<float>(i) / steps, a = (0.08f + t * 1.62f) * 2 * Engine::pi, near = std::sin(a),
          reach = p.size * (1.16f - 0.3f * t);
    // The comparison with 0 binds first: this asks whether "is behind" is the same as the side
    // that is wanted.
    bool isHere = near < 0 == isBehind;
    if (isHere && !isOn) parts.emplace_back();
    isOn = isHere;
    if (!isHere) continue;
    // The band climbs from 0.75 of `size` below `at` to 0.75 above it. What is near hangs lower
    // and what is far higher, as if seen a little from above.
    parts.back().line.push_back(p.at + along * (std::cos(a) * reach) + up * (p.size * (1.5f * t - 0.75f) - near * reach * 0.24f));
    // The sine lets the band begin and end in a point; from 0.91 of the way on it has no width
    // left. The cosine is the twist and narrows it to 0.44 at most, and the near side is wider
    // than the far one.
    parts.back().wide.push_back(
      p.size * 0.13f * (1 + 0.5f * near) * std::sin(Engine::pi * std::min(1.f, t * 1.1f)) * (0.72f + 0.28f * std::cos(a * 2.3f)));
  }
  return parts;
}

void trail(Brushes& b) {
  for (auto& part : windings(b.p, b.around.isBehind)) {
    auto upper = part.At(-1), lower = part.At(1);
    // Along the upper edge and back along the lower one. Without the reversal the outline would
    // cross itself.
    Points band = Join(upper, Points(lower.rbegin(), lower.rend()));
    auto [first, last] = CornersOf(band);
    b.c.Fill(band,
      Brush::Line({first.x, 0}, {last.x, 0},
        {{0, b.p.color.WithAlpha(0.75f)}, {0.3f, Tone(b.p.color, 0.5f).WithAlpha(0.4f)}, {0.7f, b.p.color.WithAlpha(0.3f)},
          {1, b.p.color.WithAlpha(0.75f)}}));
    for (float bend : {-1.f, 1.f}) b.c.Ink(part.At(bend), bend < 0 ? 5 : 3, Tone(b.p.color, 0.8f), 0.3f, 0.3f);
    for (int i = 0; i < 46; i++) {
      Vec2 p = Art::At(part.line, b.dice.Value()) + Vec2{b.Of(-16, 16), b.Of(-46, 46)};
      float r = 1 + 4 * std::pow(b.dice.Value(), 3.f);
      b.c.Glow(p, r * 2, r * 2, Tone(b.p.color, 0.6f), Blend::Screen);
      // Six of the 46 get a twinkle: numbers 0, 9, 18 and so on up to 45.
      if (i % 9 == 0) Twinkle(b.c, p, r * 7, Rgb(0xFFFFFF, 0.9f));
    }
  }
}

void stave(Brushes& b) {
  for (auto& part : windings(b.p, b.around.isBehind)) {
    for (int k = -2; k <= 2; k++) {
      auto line = part.At(k * 0.5f);
      b.c.Ink(line, 9, b.p.color.WithAlpha(0.28f), 0.3f, 0.3f);
      b.c.Ink(line, 2.6f, Tone(b.p.color, 0.8f), 0.3f, 0.3f);
    }
    int notes = static_cast<int>(Length(part.line) / 120);
    for (int i = 0; i < notes; i++) {
      // Notes sit in the middle of equal shares: three of them at 1/6, 1/2 and 5/6 of the points.
      // The index stays below the number of points, and for a part shorter than 120 the loop
      // doesn't run, so nothing is divided by zero.
      size_t at = part.line.size() * static_cast<size_t>(2 * i + 1) / static_cast<size_t>(2 * notes);
      float size = part.wide[at] * 1.1f;
      // Where the band runs out into its point, a note would be too small to be seen as one.
      if (size < 9) continue;
      Vec2 p = part.line[at] + Vec2{0, part.wide[at] * b.Of(-0.9f, 0.3f)};
      b.c.Glow(p, size * 1.8f, size * 1.8f, b.p.color.WithAlpha(0.5f), Blend::Screen);
      auto placed = b.c.Place(p, size, b.Of(-16, 16));
      b.c.LineScale(0);
      PaintGlyph(b.c, i % 3 ? Glyph::Note : Glyph::Star, Tone(b.p.color, 0.75f));
      // Set back to 1 for whatever is painted next on this canvas.
      b.c.LineScale(1);
    }
  }
}

// ---- halls

void penlight(Canvas& c, Vec2 foot, float size, float lean, Color color) {
  Vec2 tip = foot + way(lean) * size;
  c.Glow((foot + tip) * 0.5f, size * 0.62f, size * 0.9f, color.WithAlpha(0.5f), Blend::Screen);
  c.Stroke({foot, tip}, size * 0.2f, Tone(color, 0.45f));
  if (size > 12) c.Stroke({foot, tip}, size * 0.09f, Rgb(0xFFFFFF));
}

// Drawn aside up to `at.x` from the middle.
void curtain(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  for (float side : {-1.f, 1.f}) {
    // Each half starts at the opening and adds folds of chance width until it has left the
    // picture. With `at.x` = 200 they start at 120 and 520; with 0 the curtain is closed.
    float x = W / 2 + side * at.x;
    while (side < 0 ? x > -30 : x < W + 30) {
      float wide = b.Of(26, 52), next = x + side * wide, hem = b.Of(-24, 24);
      b.c.Fill(Closed({{x, -20, true}, {next, -20, true}, {next + hem, H / 2}, {next, H + 20, true}, {x, H + 20, true}, {x + hem, H / 2}}),
        Brush::Line(
          {x, 0}, {next, 0}, {{0, Tone(color, 0.12f)}, {0.3f, Tone(color, 0.3f)}, {0.62f, Tone(color, -0.2f)}, {1, Tone(color, -0.6f)}}));
      x = next;
    }
  }
}

// ---- the ground, from above

void blades(Brushes& b, int count, float top, Color dark, Color light) {
  // From `top` downwards in even steps, so that nearer blades always lie over those further up.
  // `size` is a percentage here: 100 gives blades of 24 to 64.
  for (int i = 0; i < count; i++) {
    Vec2 p{b.Of(-10, W + 10), Lerp(top, H + 40, static_cast<float>(i) / count)};
    float length = b.Of(24, 64) * b.p.size / 100, sway = b.Of(-24, 24) * b.p.size / 100;
    b.c.Ink(Curve({{p.x, p.y}, {p.x + sway * 0.3f, p.y - length * 0.6f}, {p.x + sway, p.y - length}}), b.Of(3, 7) * b.p.size / 100,
      Lerp(dark, light, b.dice.Value()).WithAlpha(0.8f), 0.7f, 0);
  }
}

void daisy(Canvas& c, Vec2 p, float size, Color color) {
  for (int k = 0; k < 9; k++) c.Fill(Ellipse(p + way(k * 40.f) * (size * 0.62f), size * 0.2f, size * 0.44f, k * 40.f), color);
  c.Fill(Ellipse(p, size * 0.3f, size * 0.3f), Rgb(0xFFD04A));
}

void meadow(Brushes& b) {
  b.c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xB8E27A)}, {0.5f, Rgb(0x86C75E)}, {1, Rgb(0x3E8A54)}}));
  blades(b, 1300, 0, Rgb(0x4E9E50), Rgb(0xC8EC86));
  for (int i = 0; i < 44; i++) daisy(b.c, {b.Of(0, W), b.Of(0, H)}, b.Of(9, 19), Rgb(0xFFFFFF));
}

// Three or four hearts around their stalk.
void cloverLeaf(Canvas& c, Vec2 p, float size, float turn, int parts, Color color) {
  for (int k = 0; k < parts; k++) {
    float a = turn + k * 360.f / parts;
    c.Fill(Heart(p + way(a) * (size * 0.52f), size * 0.46f, a + 180), Tone(color, k * 0.06f));
  }
}

void clover(Brushes& b) {
  b.c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0x9AD870)}, {0.5f, Rgb(0x54A858)}, {1, Rgb(0x24705A)}}));
  for (int i = 0; i < 520; i++) {
    Vec2 p{b.Of(-10, W + 10), b.Of(-10, H + 10)};
    float size = b.Of(11, 24), a = b.Of(0, 360);
    Color leaf = Lerp(Lerp(Rgb(0x2E8A5A), Rgb(0x8FD068), b.dice.Value()), Rgb(0x1C6456), p.y / H * 0.5f);
    // One in forty has four parts, which makes 13 among the 520.
    cloverLeaf(b.c, p, size, a, i % 40 ? 3 : 4, leaf);
  }
  for (int i = 0; i < 16; i++) {
    Vec2 p{b.Of(0, W), b.Of(0, H)};
    for (int k = 0; k < 26; k++)
      b.c.Fill(Ellipse(p + way(b.Of(0, 360)) * b.Of(2, 12), 2.4f, 5, b.Of(0, 360)), Rgb(k % 3 ? 0xFFFFFF : 0xFFD8E4));
  }
}

// Outlines between about −1 and 1, tip up, to be moved and scaled by whoever paints them. Each
// third kind is jagged, the others are smooth.
Points leafOf(int kind) {
  return kind % 3 ? Closed({{0, -1, true}, {0.5f, -0.2f}, {0.34f, 0.6f}, {0, 1, true}, {-0.34f, 0.6f}, {-0.5f, -0.2f}})
                  : Closed({{0, -1, true}, {0.2f, -0.4f}, {0.9f, -0.5f, true}, {0.5f, 0}, {0.7f, 0.6f, true}, {0, 0.4f},
                      {-0.7f, 0.6f, true}, {-0.5f, 0}, {-0.9f, -0.5f, true}, {-0.2f, -0.4f}});
}

// The kind chooses both shape and colour, by threes and by fives, so the same pair only comes back
// after fifteen leaves.
void leaf(Brushes& b, Vec2 p, float size, float angle, int kind) {
  static constexpr uint32_t colors[]{0xF6B23C, 0xEE7E34, 0xD8543A, 0xFFD86A, 0xC07A3C};
  Color color = Tone(Rgb(colors[(size_t)kind % std::size(colors)]), b.Of(-0.12f, 0.2f));
  b.c.Fill(Move(leafOf(kind), p, size, angle), color);
  b.c.Ink(Move({{0, -0.7f}, {0, 1.2f}}, p, size, angle), size * 0.07f, Tone(color, -0.3f), 0.4f, 1);
}

void fallenLeaves(Brushes& b) {
  b.c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xF0B860)}, {1, Rgb(0x8A4038)}}));
  for (int i = 0; i < 800; i++) {
    Vec2 p{b.Of(0, W), b.Of(0, H)};
    float size = b.Of(18, 34), a = b.Of(0, 360);
    // Each shadow comes right before its own leaf, so it falls on those that already lie there.
    // All shadows painted first would vanish under the leaves.
    b.c.Fill(Move(leafOf(i), p + Vec2{3, 5}, size, a), Rgb(0x6A3030, 0.3f));
    leaf(b, p, size, a, i);
  }
}

void snowfield(Brushes& b) {
  b.c.FillAll(Brush::Line({0, 0}, {W, H}, {{0, Rgb(0xFFFFFF)}, {0.5f, Rgb(0xDDE6FF)}, {1, Rgb(0x9CAEEA)}}));
  for (int i = 0; i < 60; i++) {
    Vec2 p{b.Of(0, W), b.Of(0, H)};
    float size = b.Of(30, 110);
    b.c.Glow(p + Vec2{9, 12}, size, size * 0.5f, Rgb(0x8498E0, 0.3f));
    b.c.Glow(p, size, size * 0.5f, Rgb(0xFFFFFF, 0.8f));
  }
}

// ---- over the edges of whoever lies there

void tufts(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int) {
    for (int k = 0; k < 5; k++) {
      float a = angle + b.Of(-34, 34);
      // When she has edges, `angle` points inwards. The place is already half a `size` outside,
      // and the root goes 0.3 further. A blade 0.8 long then just comes to her edge, and one of
      // 1.5 reaches about 0.7 over it.
      Vec2 root = p - way(angle) * (size * 0.3f) + way(angle + 90) * (size * b.Of(-0.3f, 0.3f)),
           tip = root + way(a) * (size * b.Of(0.8f, 1.5f)), bent = (root + tip) * 0.5f + way(a + 90) * (size * b.Of(-0.12f, 0.12f));
      b.c.Ink(Curve({{root.x, root.y}, {bent.x, bent.y}, {tip.x, tip.y}}), size * 0.16f,
        Brush::Line(root, tip, {{0, Tone(b.p.color, -0.25f)}, {1, Tone(b.p.color, b.Of(0.1f, 0.5f))}}), 0.7f, 0);
    }
  });
}

void daisies(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float, int) {
    daisy(b.c, p + Vec2{size * 0.12f, size * 0.18f}, size, Rgb(0x2A5A48, 0.35f));
    daisy(b.c, p, size, b.p.color);
  });
}

void clovers(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int i) {
    // The shadow lies a little down and to the right, smaller steps for small leaves and larger
    // ones for large, as both parts grow with `size`.
    cloverLeaf(b.c, p + Vec2{size * 0.12f, size * 0.2f}, size, angle, 3, Rgb(0x14463A, 0.3f));
    cloverLeaf(b.c, p, size, angle, i % 12 ? 3 : 4, Tone(b.p.color, b.Of(-0.2f, 0.3f)));
  });
}

// ---- shadows

void dusk(Brushes& b) { b.c.Glow(b.p.at, b.p.size, b.p.size, b.p.color); }

// Sun between leaves: `at.x` spots of it, `at.y` large.
void dapples(Brushes& b) {
  b.c.FillAll(b.p.color);
  for (int i = 0; i < static_cast<int>(b.p.at.x); i++) {
    Vec2 at{b.Of(0, W), b.Of(0, H)};
    // Nine ellipses thrown close together run into one ragged spot, as light does that comes
    // through several gaps at once.
    for (int k = 0; k < 9; k++) {
      float r = b.p.at.y * b.Of(0.25f, 0.8f);
      b.c.Fill(Ellipse(at + Vec2{b.Of(-2, 2), b.Of(-1.6f, 1.6f)} * b.p.at.y, r, r * 0.7f, b.p.turn), Rgb(0xFFFFFF, 0.8f));
    }
  }
}

// Sun through a window: two rows of panes down from `at`, aslant.
void panes(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  b.c.FillAll(color);
  auto placed = b.c.Place(at, size, turn);
  // A pane takes 0.92 of its field, and the rest stays dark as the bar between them. It drops 0.2
  // over that width and the next column starts 0.22 lower, so the bars run on in nearly one
  // slanting line.
  for (int y = 0; y < 4; y++)
    for (int x = 0; x < 2; x++)
      b.c.Fill(Move({{0, 0}, {0.92f, 0.2f}, {0.92f, 1.12f}, {0, 0.92f}}, {x * 1.f, x * 0.22f + y}), Rgb(0xFFFFFF));
}

// ---- in the air

void petals(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int i) {
    // A narrower petal looks as if it were turned away from us.
    float flat = b.Of(0.35f, 1);
    auto petal =
      Closed({{0, 1, true}, {-0.62f * flat, 0.1f}, {-0.4f * flat, -0.8f}, {0, -0.66f, true}, {0.4f * flat, -0.8f}, {0.62f * flat, 0.1f}});
    Color color = Tone(b.p.color, i % 3 * 0.14f);
    b.c.Fill(Move(petal, p, size, angle),
      Brush::Line(p - way(angle) * size, p + way(angle) * size, {{0, Tone(color, -0.12f)}, {1, Tone(color, 0.5f)}}));
  });
}

void leaves(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int i) { leaf(b, p, size, angle, i); });
}

void flakes(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float, int) { b.c.Glow(p, size, size, b.p.color); });
}

void rain(Brushes& b) {
  // The angle is not used: all drops have to fall the same way. They are long for their size, so 2
  // makes a streak of about 28.
  b.Scatter([&](Vec2 p, float size, float, int) {
    b.c.Ink({p, p + Vec2{-0.14f, 1} * (size * 14)}, size * 0.7f, b.p.color.WithAlpha(b.Of(0.25f, 0.75f)), 0, 0.4f);
  });
}

void drop(Canvas& c, Vec2 p, float r, Color color) {
  c.Fill(Ellipse(p, r, r * 1.15f),
    Brush::Round(p - Vec2{r * 0.3f, r * 0.4f}, r * 1.5f,
      {{0, Rgb(0xFFFFFF)}, {0.5f, Tone(color, 0.5f).WithAlpha(0.85f)}, {1, color.WithAlpha(0.55f)}}));
}

// Water thrown up from `at`.
void spray(Brushes& b) {
  for (int i = 0; i < 190; i++) {
    float far = b.Of(0.05f, 1), r = (1.5f + 9 * std::pow(b.dice.Value(), 3.f)) * (1.3f - far * 0.7f);
    // Thrown up to 62 degrees to either side of `turn`, and then pulled down by the square of the
    // way: with a `size` of 300 the furthest drops sink by 90, the ones halfway by only 22.5.
    Vec2 p = b.p.at + way(b.p.turn + b.Of(-62, 62)) * (b.p.size * far) + Vec2{0, far * far * b.p.size * 0.3f};
    if (b.IsFree(p, r)) drop(b.c, p, r, b.p.color);
  }
  // Foam where the water is hit. It is not asked whether her face is free, so `at` has to lie well
  // away from it.
  for (int i = 0; i < 30; i++)
    b.c.Glow(b.p.at + Vec2{b.Of(-0.7f, 0.7f), b.Of(-0.2f, 0.1f)} * b.p.size, b.Of(20, 70), b.Of(12, 34), Rgb(0xFFFFFF, 0.55f));
}

void sparks(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float, int) {
    Vec2 out = way(b.p.turn + b.Of(-34, 34)) * (size * b.Of(1, 4));
    b.c.Glow(p, size * 1.3f, size * 1.3f, b.p.color.WithAlpha(0.6f), Blend::Screen);
    b.c.Ink(
      {p - out, p + out * 0.3f}, size * 0.4f, Brush::Line(p - out, p, {{0, b.p.color.WithAlpha(0)}, {1, Tone(b.p.color, 0.7f)}}), 0.2f, 1);
  });
}

void confetti(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int i) {
    // Each fourth scrap is pale gold. The others turn the piece's colour by steps of 60 degrees.
    Color color = i % 4 ? Turn(b.p.color, (i % 6) * 60.f) : Rgb(0xFFE9A8);
    b.c.Fill(Move(Box(-1, -0.5f, 2, 1, 0.1f), p, size, angle), Brush::Line(p, p + way(angle) * size, {{0, color}, {1, Tone(color, 0.4f)}}));
  });
}

// Paper ribbons that turn as they fall.
void streamers(Brushes& b) {
  // `at.x` is the number of ribbons, `at.y` their width and `size` how far they hang down.
  for (int i = 0; i < static_cast<int>(b.p.at.x); i++) {
    float x = b.Of(-40, W + 40), y = b.Of(-200, H * 0.7f), swing = b.Of(20, 60), phase = b.Of(0, 6), lean = b.Of(-120, 120);
    Knots knots;
    for (int k = 0; k <= 12; k++) knots.push_back({x + lean * k / 12 + swing * std::sin(phase + k * 0.9f), y + k * b.p.size / 12});
    auto line = Curve(knots);
    bool isNear = false;
    // A ribbon that touches her face anywhere is left out as a whole, since a cut one would look
    // torn. Its throws are made by then, so the ones after it stay where they are.
    for (auto& p : line) isNear |= !b.IsFree(p, 0);
    if (isNear) continue;
    constexpr int parts = 70;
    // The cosine stands for the side we see: about three turns along the ribbon. Its amount gives
    // the width, its sign light or dark.
    auto turned = [&](float t) { return std::cos(phase + t * 19); };
    for (int part = 0; part < parts; part++) {
      // Each part is a quarter longer than its share, so that no seams show between the 70. The
      // last would run past the end and is held at 1.
      float from = static_cast<float>(part) / parts, length = 1.25f / parts;
      b.c.Fill(Ribbon(Part(line, from, std::min(1.f, from + length)),
                 [&](float share) { return b.p.at.y * (0.25f + 0.75f * std::abs(turned(from + share * length))); }),
        Tone(b.p.color, 0.45f * turned(from)));
    }
  }
}

void feathers(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int) {
    Vec2 along = way(angle), side{-along.y, along.x}, a = p - along * size, m = p + side * (size * 0.25f), e = p + along * size;
    auto line = Curve({{a.x, a.y}, {m.x, m.y}, {e.x, e.y}});
    b.c.Fill(Leaf(line, size * 0.3f, 0.1f, 0.4f), Brush::Line(a, e, {{0, b.p.color}, {1, Rgb(0xFFFFFF)}}));
    b.c.Ink(line, size * 0.05f, Tone(b.p.color, -0.15f), 1, 0);
  });
}

void things(Brushes& b, Glyph glyph) {
  b.Scatter([&](Vec2 p, float size, float angle, int) {
    // The angle goes from 0 to 360, but this leaves at most 36 degrees to either side, so that
    // things can still be recognised.
    auto placed = b.c.Place(p, size, (angle - 180) * 0.2f);
    b.c.LineScale(0);
    PaintGlyph(b.c, glyph, b.p.color);
    b.c.LineScale(1);
  });
}
void notes(Brushes& b) { things(b, Glyph::Note); }

void hearts(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int i) {
    Color color = Tone(b.p.color, i % 3 * 0.2f);
    b.c.Fill(Heart(p, size, (angle - 180) * 0.2f),
      Brush::Round(p - Vec2{size * 0.3f, size * 0.4f}, size * 1.7f, {{0, Tone(color, 0.7f)}, {1, color}}));
  });
}

// Sheets of paper, written on.
void pages(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float angle, int) {
    float flat = b.Of(0.4f, 1), bent = b.Of(-0.3f, 0.3f);
    // From the page's own measure, −1 to 1 both ways, to the picture. `flat` narrows the sheet as
    // if it were turned, and the square of y bows it sideways. Outline and writing both go through
    // here, so the lines follow the bend.
    auto at = [&](float x, float y) { return p + (way(angle) * (-y * 1.35f) + way(angle + 90) * (x * flat + bent * y * y)) * size; };
    Points page;
    // Down the right side and then up the left one, in nine points each, enough for the sides to
    // look curved.
    for (int i = -4; i <= 4; i++) page.push_back(at(1, i / 4.f));
    for (int i = 4; i >= -4; i--) page.push_back(at(-1, i / 4.f));
    b.c.Fill(Move(page, {size * 0.05f, size * 0.08f}), Tone(b.p.color, -0.5f).WithAlpha(0.25f));
    b.c.Fill(page, Brush::Line(at(-1, -1), at(1, 1), {{0, Rgb(0xFFFFFF)}, {1, Tone(b.p.color, 0.3f)}}));
    for (int i = 0; i < 6; i++) {
      float y = -0.7f + i * 0.26f;
      b.c.Stroke({at(-0.75f, y), at(i == 5 ? 0.1f : 0.75f, y)}, size * 0.035f, Tone(b.p.color, -0.25f).WithAlpha(0.6f));
    }
  });
}

void twinkles(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float, int i) {
    if (i % 3) b.c.Glow(p, size * 0.5f, size * 0.5f, b.p.color, Blend::Screen);
    else Twinkle(b.c, p, size, b.p.color);
  });
}

void bokeh(Brushes& b) {
  b.Scatter([&](Vec2 p, float size, float, int i) {
    Color color = i % 3 ? b.p.color : Turn(b.p.color, 30, 1, 0.1f);
    float a = b.p.color.a * b.Of(0.3f, 0.8f);
    // Brightest just inside the rim, at 0.95, and dimmer towards the middle: so a light looks that
    // is out of focus.
    b.c.Fill(Ellipse(p, size, size),
      Brush::Round(p, size,
        {{0, color.WithAlpha(a * 0.6f)}, {0.85f, color.WithAlpha(a * 0.75f)}, {0.95f, color.WithAlpha(a)}, {1, color.WithAlpha(0)}}),
      Blend::Screen);
  });
}

// ---- near

void crowd(Brushes& b) {
  // The back row comes first, and the front one, 44 lower and darker, covers it.
  for (int row = 0; row < 2; row++) {
    float y = b.p.at.y + (row ? 34 : -10);
    // The step is thrown anew each time, so the number of people differs from seed to seed.
    for (float x = -20; x < W + 40; x += b.Of(56, 92)) {
      Color dark = Lerp(Rgb(0x1A1236), b.p.color, row ? 0.05f : 0.14f);
      float size = b.Of(28, 38);
      Vec2 head{x, y - b.Of(0, 34)}, hand = head + Vec2{b.Of(-26, 34), -b.Of(46, 96)};
      b.c.Fill(Ellipse(head, size, size * 1.12f), dark);
      b.c.Fill(Ellipse(head + Vec2{0, size * 2.1f}, size * 1.8f, size * 1.2f), dark);
      b.c.Stroke({head + Vec2{size * 0.9f, 40}, hand}, 15, dark);
      penlight(b.c, hand, 62, b.Of(-14, 14), b.dice.Value() < 0.75f ? b.p.color : Turn(b.p.color, b.Of(60, 300)));
    }
  }
}

void blossom(Canvas& c, Vec2 p, float size, Color color) {
  for (int k = 0; k < 5; k++) c.Fill(Ellipse(p + way(k * 72.f) * (size * 0.5f), size * 0.4f, size * 0.5f, k * 72.f), color);
  c.Fill(Ellipse(p, size * 0.17f, size * 0.17f), Tone(color, -0.4f));
}

void oneBlossom(Brushes& b) { blossom(b.c, b.p.at, b.p.size, b.p.color); }

// A branch in flower that reaches into the picture from `at`.
void branch(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  Vec2 end = at + way(turn) * size, middle = (at + end) * 0.5f + way(turn - 90) * (size * 0.1f);
  auto line = Curve({{at.x, at.y}, {middle.x, middle.y}, {end.x, end.y}});
  b.c.Ink(line, 20, Rgb(0x5A3440), 1, 0.1f);
  for (int i = 0; i < 60; i++) {
    // The root moves blossoms towards the tip: a throw of 0.25 already lies halfway, so three
    // quarters of them are on the outer half. Then each strays up to 60 from the wood.
    Vec2 p = At(line, std::sqrt(b.dice.Value())) + way(b.Of(0, 360)) * b.Of(0, 60);
    blossom(b.c, p, b.Of(15, 30), Tone(color, i % 3 * 0.2f));
  }
}

void lantern(Brushes& b) {
  auto& [motif, glyph, at, r, turn, color] = b.p;
  b.c.Glow(at, r * 2.2f, r * 2.2f, color.WithAlpha(0.55f), Blend::Screen);
  b.c.Fill(Ellipse(at, r, r * 1.16f), Brush::Round(at, r * 1.2f, {{0, Rgb(0xFFF6D0)}, {0.6f, color}, {1, Tone(color, -0.35f)}}));
  for (int i = -2; i <= 2; i++)
    b.c.Stroke(Curve({{at.x - r * 0.95f, at.y + i * r * 0.36f}, {at.x, at.y + i * r * 0.42f}, {at.x + r * 0.95f, at.y + i * r * 0.36f}}),
      r * 0.03f, Tone(color, -0.4f).WithAlpha(0.6f));
  for (float y : {-1.16f, 1.16f}) b.c.Fill(Box(at.x - r * 0.4f, at.y + y * r - r * 0.07f, r * 0.8f, r * 0.14f, 3), Rgb(0x3A2038));
}

void grass(Brushes& b) { blades(b, 170, b.p.at.y, Tone(b.p.color, -0.2f), Tone(b.p.color, 0.4f)); }

void sprout(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  b.c.Glow(at + Vec2{0, size * 0.1f}, size * 0.9f, size * 0.24f, Rgb(0x4A3A28, 0.5f));
  auto stem = Curve({{at.x, at.y}, {at.x + size * 0.06f, at.y - size * 0.5f}, {at.x, at.y - size}});
  b.c.Ink(stem, size * 0.09f, Rgb(0x8ECF4A), 1, 0.7f);
  for (float s : {-1.f, 1.f}) {
    Vec2 root = stem.back(), tip = root + Vec2{s * size * 0.8f, -size * 0.42f};
    b.c.Fill(
      Leaf(Curve({{root.x, root.y}, {root.x + s * size * 0.36f, root.y - size * 0.44f}, {tip.x, tip.y}}), size * 0.36f, 0.15f, 0.55f),
      Brush::Line(root, tip, {{0, Rgb(0x5CB84A)}, {0.6f, Rgb(0xB4EC62)}, {1, Rgb(0xEFFFB0)}}));
    b.c.Ink(Curve({{root.x, root.y}, {root.x + s * size * 0.36f, root.y - size * 0.36f}, {tip.x, tip.y}}), size * 0.03f,
      Rgb(0xF4FFD0, 0.8f), 1, 0);
  }
  drop(b.c, stem.back() + Vec2{size * 0.34f, -size * 0.36f}, size * 0.07f, Rgb(0xA8F0FF));
}

void table(Brushes& b) {
  float y = b.p.at.y;
  b.c.Fill({{-10, y}, {W + 10, y}, {W + 10, H + 10}, {-10, H + 10}},
    Brush::Down(y, H, {{0, Tone(b.p.color, 0.35f)}, {0.08f, b.p.color}, {1, Tone(b.p.color, -0.35f)}}));
}

void cup(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  b.c.Fill(Ellipse(at + Vec2{0, size * 0.34f}, size * 1.2f, size * 0.26f),
    Brush::Down(at.y, at.y + size * 0.6f, {{0, Rgb(0xFFFFFF)}, {1, Tone(color, 0.3f)}}));
  // The handle is a whole ring. The cup is painted after it and hides the part that would lie
  // inside.
  b.c.Outline(Ellipse(at + Vec2{size * 0.72f, -size * 0.16f}, size * 0.24f, size * 0.22f), size * 0.1f, Tone(color, 0.5f));
  b.c.Fill(Closed({{at.x - size * 0.7f, at.y - size * 0.5f, true}, {at.x + size * 0.7f, at.y - size * 0.5f, true},
             {at.x + size * 0.5f, at.y + size * 0.26f}, {at.x - size * 0.5f, at.y + size * 0.26f}}),
    Brush::Line({at.x - size, 0}, {at.x + size, 0}, {{0, Rgb(0xFFFFFF)}, {1, Tone(color, 0.3f)}}));
  b.c.Fill(Ellipse(at - Vec2{0, size * 0.5f}, size * 0.7f, size * 0.18f), Tone(color, 0.7f));
  b.c.Fill(Ellipse(at - Vec2{0, size * 0.48f}, size * 0.62f, size * 0.14f), Rgb(0xA8623A));
  for (float k : {-0.25f, 0.2f})
    b.c.Ink(
      Curve({{at.x + k * size, at.y - size * 0.7f}, {at.x + (k + 0.2f) * size, at.y - size * 1.2f}, {at.x + k * size, at.y - size * 1.8f}}),
      size * 0.16f, Rgb(0xFFFFFF, 0.4f));
}

// The frame of a window: an upright at `at.x`, the sill at `at.y`.
void pane(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  // The frame lies on the side of the picture where its upright is, with the bright edge towards
  // the glass. It is 200 wide, so it reaches the border only if `at.x` is no more than 200 away
  // from it.
  float s = at.x > W / 2 ? 1 : -1;
  b.c.Fill(Box(s > 0 ? at.x : at.x - 200, -20, 200, H + 40),
    Brush::Line({at.x, 0}, {at.x + s * size, 0}, {{0, Tone(color, 0.6f)}, {0.14f, Tone(color, 0.2f)}, {1, Tone(color, -0.3f)}}));
  b.c.Fill(Box(-20, at.y, W + 40, H),
    Brush::Down(at.y, at.y + size, {{0, Tone(color, 0.7f)}, {0.16f, Tone(color, 0.25f)}, {1, Tone(color, -0.25f)}}));
}

// Cold air has settled on the glass, with drops in it.
void frost(Brushes& b) {
  b.c.Glow({W * 0.5f, H * 1.04f}, W * 0.95f, H * 0.26f, b.p.color.WithAlpha(0.7f));
  for (int i = 0; i < 130; i++) {
    Vec2 p{b.Of(0, W), b.Of(0, H)};
    float r = b.Of(1.5f, 6.5f);
    // Only her face is spared here. The circles in `kept` are not asked, and a drop may touch the
    // rim with its own radius.
    if ((p - b.around.face).Length() < b.around.clear) continue;
    b.c.Fill(Ellipse(p, r, r * 1.2f),
      Brush::Line(p - Vec2{0, r}, p + Vec2{0, r}, {{0, Rgb(0x1E2A6A, 0.5f)}, {0.6f, Rgb(0xB8D0FF, 0.5f)}, {1, Rgb(0xFFFFFF, 0.95f)}}));
  }
}

// Lamps around a mirror.
void bulbs(Brushes& b) {
  // Both boxes end below the picture, so the frame stands open at the bottom. The outer line
  // covers up to 62 from the border, which is just where the thin golden one runs.
  b.c.Outline(Box(30, 30, W - 60, H + 100, 70), 64,
    Brush::Line({0, 0}, {W, H}, {{0, Tone(b.p.color, 0.3f)}, {0.5f, b.p.color}, {1, Tone(b.p.color, -0.35f)}}));
  b.c.Outline(Box(62, 62, W - 124, H + 100, 40), 5, Rgb(0xE0B060));
  auto bulb = [&](Vec2 p) {
    b.c.Glow(p, 92, 92, Rgb(0xFFE49A, 0.75f), Blend::Screen);
    b.c.Fill(Ellipse(p, 20, 20), Brush::Round(p, 21, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xFFFBE6)}, {1, Rgb(0xFFDF90)}}));
  };
  for (int i = 0; i < 6; i++)
    for (float x : {34.f, W - 34}) bulb({x, 140 + i * 140.f});
  for (float x : {0.28f, 0.5f, 0.72f}) bulb({W * x, 34});
}

// It sits and looks at us, a bell on its collar.
void cat(Brushes& b) {
  // All that follows is in the cat's own measure, where 100 is one `size`. The order matters, from
  // back to front: tail, body, chest, paws and ears, head, face and collar. The head has to cover
  // the foot of the ears.
  auto placed = b.c.Place(b.p.at, b.p.size / 100);
  Color fur = b.p.color, dark = Tone(fur, -0.35f), light = Tone(fur, 0.35f), white = Rgb(0xFFF8F4);
  b.c.Glow({0, 98}, 120, 24, Rgb(0x6A7CC8, 0.5f));
  b.c.Ink(Curve({{40, 84}, {106, 92}, {126, 44}, {98, 8}}), 24, Brush::Down(0, 92, {{0, light}, {1, fur}}), 1, 0.3f);
  b.c.Fill(Closed({{-62, 94, true}, {-66, 36}, {-38, -40}, {0, -60}, {38, -40}, {66, 36}, {62, 94, true}}),
    Brush::Line({-80, -60}, {80, 90}, {{0, light}, {0.5f, fur}, {1, dark}}));
  b.c.Fill(Closed({{0, -44}, {24, -10}, {18, 40}, {0, 60}, {-18, 40}, {-24, -10}}), white);
  for (float s : {-1.f, 1.f}) {
    b.c.Fill(Ellipse({s * 20, 90}, 19, 11), white);
    Points ear = Closed({{s * 16, -136, true}, {s * 50, -176, true}, {s * 62, -112, true}});
    b.c.Fill(ear, s < 0 ? light : fur);
    // The same ear at 0.68 about the origin, and then moved back into place: its tip at (50, −176)
    // shrinks to (34, −120) and ends at (47, −162), inside the outer ear.
    b.c.Fill(Move(ear, {s * 13, -42}, 0.68f), Rgb(0xFFB4C0));
  }
  b.c.Fill(Ellipse({0, -100}, 66, 52), Brush::Round({-22, -124}, 120, {{0, light}, {0.6f, fur}, {1, dark}}));
  for (float x : {-13.f, 0.f, 13.f}) b.c.Ink({{x, -150}, {x * 0.8f, -130}}, 7, dark, 0.5f, 0);
  b.c.Fill(Closed({{0, -112}, {26, -84}, {20, -60}, {0, -54}, {-20, -60}, {-26, -84}}), white);
  for (float s : {-1.f, 1.f}) {
    // Four layers make an eye: dark rim, golden iris, upright slit, and a glint that lies to the
    // left in both, as from one light.
    b.c.Fill(Ellipse({s * 30, -102}, 13, 15), Rgb(0x2A2040));
    b.c.Fill(Ellipse({s * 30, -98}, 9, 9), Rgb(0xFFC24A));
    b.c.Fill(Ellipse({s * 30, -102}, 4.5f, 9), Rgb(0x2A2040));
    b.c.Fill(Ellipse({s * 30 - 4, -108}, 4, 4.5f), Rgb(0xFFFFFF));
    b.c.Ink(Curve({{0, -76}, {s * 7, -69}, {s * 14, -74}}), 3.4f, dark, 0.6f, 0.3f);
    for (float y : {-78.f, -68.f}) b.c.Ink({{s * 36, y}, {s * 76, y + (y + 73) * 0.9f}}, 2.2f, Rgb(0xFFFFFF, 0.9f), 0.8f, 0);
  }
  b.c.Fill(Ellipse({0, -80}, 5.5f, 4), Rgb(0xF07A90));
  b.c.Stroke(Curve({{-38, -56}, {0, -44}, {38, -56}}), 10, Rgb(0xE8486A));
  b.c.Fill(Ellipse({0, -38}, 10, 10), Brush::Round({-3, -42}, 13, {{0, Rgb(0xFFF6C0)}, {1, Rgb(0xE8A02C)}}));
}

void paws(Brushes& b) {
  Vec2 along = way(b.p.turn), side{-along.y, along.x};
  for (int i = 0; i < 9; i++) {
    // The prints walk away from us: they shrink to 0.32 of `size` at the ninth, and their steps
    // grow shorter too, from 2.1 to about 0.7 of `size`. They fall left and right of the line by
    // turns.
    float size = b.p.size * (1 - i * 0.085f);
    Vec2 p = b.p.at + along * (i * b.p.size * 2.2f * (1 - i * 0.045f)) + side * (i % 2 ? size * 0.7f : -size * 0.7f);
    auto placed = b.c.Place(p, size / 10, b.p.turn);
    b.c.Fill(Ellipse({0, 2}, 5.4f, 4), b.p.color);
    for (float x : {-5.4f, -1.9f, 1.9f, 5.4f}) b.c.Fill(Ellipse({x, std::abs(x) > 3 ? -2.6f : -5.4f}, 1.6f, 2.1f), b.p.color);
  }
}

// Made of snow, its ears of leaves.
void rabbit(Brushes& b) {
  auto& [motif, glyph, p, size, turn, color] = b.p;
  // Which way it looks. Only the sign of `turn` counts here, and the name hides the function `way`
  // in this painter.
  float way = turn < 0 ? -1 : 1;
  b.c.Glow(p + Vec2{8, size * 0.6f}, size * 1.3f, size * 0.5f, Rgb(0x6A80CC, 0.6f));
  for (float k : {-0.1f, 0.34f}) {
    Vec2 root = p + Vec2{way * size * (0.34f - k), -size * 0.42f};
    b.c.Fill(Leaf(Curve({{root.x, root.y}, {root.x - way * size * 0.34f, root.y - size * 0.42f},
                    {root.x - way * size * 0.86f, root.y - size * 0.5f}}),
               size * 0.3f, 0.2f, 0.5f),
      Brush::Line(root, root - Vec2{way * size, 0}, {{0, Rgb(0x3E8A5C)}, {1, Rgb(0x8CD08A)}}));
  }
  b.c.Fill(Closed({{p.x - size, p.y + size * 0.5f, true}, {p.x - size * 0.9f, p.y - size * 0.2f}, {p.x, p.y - size * 0.66f},
             {p.x + size * 0.9f, p.y - size * 0.2f}, {p.x + size, p.y + size * 0.5f, true}, {p.x, p.y + size * 0.62f}}),
    Brush::Round(p - Vec2{size * 0.4f, size * 0.5f}, size * 1.8f, {{0, Rgb(0xFFFFFF)}, {0.6f, Rgb(0xF2F6FF)}, {1, Rgb(0xAFC2F2)}}));
  for (float k : {0.44f, 0.78f}) b.c.Fill(Ellipse(p + Vec2{way * size * k, -size * 0.02f}, size * 0.09f, size * 0.1f), Rgb(0xE0465A));
}

void chestnut(Brushes& b) {
  b.c.Glow(b.p.at + Vec2{6, b.p.size * 0.5f}, b.p.size * 1.2f, b.p.size * 0.8f, Rgb(0x5A2A2A, 0.6f));
  // The shadow above is in the picture's measure. From here on 1 is the size of the nut, and
  // everything turns with it.
  auto placed = b.c.Place(b.p.at, b.p.size, b.p.turn);
  auto nut = Closed({{0, -1, true}, {0.6f, -0.56f}, {0.96f, 0.2f}, {0.6f, 0.76f}, {-0.6f, 0.76f}, {-0.96f, 0.2f}, {-0.6f, -0.56f}});
  b.c.Fill(nut, Brush::Round({-0.3f, -0.3f}, 1.5f, {{0, Rgb(0xD98A50)}, {0.5f, Rgb(0x9A4A2C)}, {1, Rgb(0x5A2620)}}));
  // The pale foot is an ellipse that reaches below the nut, so it is cut off at the outline.
  auto clip = b.c.Clip(nut);
  b.c.Fill(Ellipse({0, 0.86f}, 1, 0.4f), Rgb(0xE8C090));
  b.c.Fill(Ellipse({-0.36f, -0.3f}, 0.12f, 0.24f, 24), Rgb(0xFFFFFF, 0.8f));
}

// Eight of them in their little boat, hot.
void takoyaki(Brushes& b) {
  auto placed = b.c.Place(b.p.at, b.p.size / 100, b.p.turn);
  b.c.Fill(Closed({{-170, -34, true}, {0, -50}, {170, -34, true}, {120, 60, true}, {0, 74}, {-120, 60, true}}),
    Brush::Down(-50, 74, {{0, Rgb(0xF2DDB0)}, {1, Rgb(0xC89A5C)}}));
  for (int i = 0; i < 8; i++) {
    // Four behind and four before them, the front row 40 lower and 6 to the right. As the back row
    // comes first, the front one overlaps it.
    Vec2 p{(i % 4 - 1.5f) * 66 + (i < 4 ? 0 : 6), i < 4 ? -58.f : -18.f};
    b.c.Fill(Ellipse(p, 38, 35), Brush::Round(p - Vec2{12, 16}, 62, {{0, Rgb(0xF8C880)}, {0.5f, Rgb(0xD88A40)}, {1, Rgb(0x8A4620)}}));
    b.c.Fill(Closed({{p.x - 30, p.y - 6}, {p.x - 14, p.y - 30}, {p.x + 16, p.y - 30}, {p.x + 30, p.y - 4}, {p.x + 14, p.y + 6},
               {p.x, p.y - 4}, {p.x - 16, p.y + 8}}),
      Brush::Round(p - Vec2{8, 22}, 44, {{0, Rgb(0xA8542A)}, {1, Rgb(0x5A2414)}}));
    b.c.Ink(Curve({{p.x - 22, p.y - 12}, {p.x - 8, p.y - 22}, {p.x + 4, p.y - 10}, {p.x + 20, p.y - 20}}), 5, Rgb(0xFFF6DC), 0.8f, 0.8f);
    for (int k = 0; k < 7; k++) b.c.Fill(Ellipse(p + Vec2{b.Of(-20, 20), b.Of(-26, -4)}, 3, 1.6f, b.Of(0, 180)), Rgb(0x4E9A48));
  }
  // The front wall of the boat comes after the balls, so that they sit in it and not on it.
  b.c.Fill(Closed({{-170, -34, true}, {-60, 2}, {60, 2}, {170, -34, true}, {120, 60, true}, {0, 74}, {-120, 60, true}}),
    Brush::Down(-30, 74, {{0, Rgb(0xFFEBC4)}, {1, Rgb(0xD8AC70)}}));
  for (float x : {-60.f, 10.f, 70.f}) b.c.Ink(Curve({{x, -90}, {x + 24, -150}, {x - 12, -210}, {x + 14, -280}}), 26, Rgb(0xFFFFFF, 0.32f));
}

// A mountain of chestnut cream with sugar on its summit.
void montBlanc(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  b.c.Fill(Ellipse(at + Vec2{0, size * 0.1f}, size * 1.15f, size * 0.2f),
    Brush::Down(at.y, at.y + size * 0.3f, {{0, Rgb(0xFFFFFF)}, {1, Rgb(0xD8C4D0)}}));
  b.c.Fill(Closed({{at.x - size * 0.9f, at.y + size * 0.08f}, {at.x - size * 0.7f, at.y - size * 0.42f}, {at.x, at.y - size},
             {at.x + size * 0.7f, at.y - size * 0.42f}, {at.x + size * 0.9f, at.y + size * 0.08f}, {at.x, at.y + size * 0.2f}}),
    Tone(color, -0.35f));
  for (int i = 0; i < 90; i++) {
    // From the foot to the summit, so that each strand lies on those below. The root gives the
    // round outline of the mountain. Strands come from the left and the right by turns and go 0.2
    // past their chance end, which hides where they stop.
    float high = i / 90.f, wide = size * 0.92f * std::sqrt(1 - high * 0.97f) * b.Of(0.95f, 1.03f), y = at.y + size * (0.1f - high * 1.04f),
          sag = size * 0.13f * (1 - high), end = b.Of(-0.3f, 0.4f), from = i % 2 ? -1 : end - 0.2f, to = i % 2 ? end + 0.2f : 1;
    // A point of the strand, `u` from −1 to 1 across the mountain; outside of that the root has no
    // value. The strand hangs lowest in the middle, as if it ran around the front.
    auto on = [&](float u) { return Knot{at.x + u * wide, y + sag * std::sqrt(1 - u * u) - std::abs(u) * size * 0.05f}; };
    auto strand = Curve({on(from), on((from + to) / 2), on(to)});
    // A dark strand first, then a thinner light one slightly above it: what is left of the dark
    // one parts it from its neighbour.
    b.c.Ink(strand, size * 0.07f, Tone(color, -0.45f), 0.6f, 0.6f);
    b.c.Ink(Move(strand, {0, -size * 0.008f}), size * 0.046f,
      Brush::Line(
        {at.x - wide, 0}, {at.x + wide, 0}, {{0, Tone(color, 0.15f)}, {0.3f, Tone(color, 0.55f)}, {0.7f, color}, {1, Tone(color, -0.3f)}}),
      0.5f, 0.5f);
  }
  for (int i = 0; i < 90; i++)
    b.c.Glow(at + Vec2{b.Of(-0.5f, 0.5f) * size, -size * b.Of(0.5f, 1)}, size * 0.02f, size * 0.02f, Rgb(0xFFFFFF, 0.8f));
  // The piece is made on the spot and `Brushes` only refers to it. It lives on as long as `nut`
  // does because this is written with braces; with round brackets it would be gone after this
  // line. The dice are a copy, so throws made there would not move the ones here.
  Brushes nut{b.c, {.at = at - Vec2{0, size * 1.08f}, .size = size * 0.2f, .turn = -8}, b.around, b.dice};
  chestnut(nut);
}

void rose(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  for (float a : {turn + 110, turn + 235}) {
    Vec2 tip = at + way(a) * (size * 1.7f), m = at + way(a + 14) * (size * 0.9f);
    b.c.Fill(Leaf(Curve({{at.x, at.y}, {m.x, m.y}, {tip.x, tip.y}}), size * 0.42f, 0.3f, 0.6f),
      Brush::Line(at, tip, {{0, Rgb(0x1E6A4A)}, {1, Rgb(0x7CC48A)}}));
  }
  for (int ring = 0; ring < 5; ring++) {
    float r = size * (1 - ring * 0.2f);
    for (int k = 0; k < 5; k++) {
      // Rings shrink by a fifth each and turn by 40 degrees. Petals stand 72 apart, so those of
      // one ring come to lie about over the gaps of the ring below.
      float a = turn + k * 72 + ring * 40;
      Vec2 p = at + way(a) * (r * 0.42f);
      b.c.Fill(Ellipse(p, r * 0.6f, r * 0.52f, a),
        Brush::Line(p + way(a) * (r * 0.5f), p - way(a) * (r * 0.5f),
          {{0, Tone(color, 0.35f - ring * 0.05f)}, {0.5f, Tone(color, -ring * 0.08f)}, {1, Tone(color, -0.5f)}}));
    }
  }
}

// Little flags on a string across the picture.
void garland(Brushes& b) {
  auto& [motif, glyph, at, size, turn, color] = b.p;
  // `turn` is no angle here but how much lower the right end hangs than the left. The string sags
  // to 110 below `at.y` at `at.x`.
  auto line = Curve({{-30, at.y}, {at.x, at.y + 110}, {W + 30, at.y + turn}});
  b.c.Stroke(line, size * 0.06f, Rgb(0xFFFFFF));
  for (int i = 0; i < 13; i++) {
    float t = (i + 0.5f) / 13;
    // The direction of the string is taken from two points close by, so that each flag hangs
    // square to it. They are held between 0 and 1 to stay on the line.
    Vec2 p = At(line, t), along = At(line, std::min(t + 0.01f, 1.f)) - At(line, std::max(t - 0.01f, 0.f));
    Color flag = i % 3 == 0 ? color : i % 3 == 1 ? Rgb(0xFFFFFF) : Turn(color, 50);
    b.c.Fill(Move({{-size / 2, 0}, {size / 2, 0}, {0, size * 1.15f}}, p, 1, std::atan2(along.y, along.x) * 180 / Engine::pi),
      Brush::Down(p.y, p.y + size, {{0, Tone(flag, -0.12f)}, {1, Tone(flag, 0.15f)}}));
  }
}

void balloon(Brushes& b) {
  auto& [motif, glyph, at, r, turn, color] = b.p;
  b.c.Stroke(Curve({{at.x, at.y + r}, {at.x + r * 0.2f, at.y + r * 2.6f}, {at.x - r * 0.1f, at.y + r * 5}}), 2, Rgb(0xFFFFFF, 0.8f));
  b.c.Fill({{at.x, at.y + r * 1.08f}, {at.x + r * 0.12f, at.y + r * 1.26f}, {at.x - r * 0.12f, at.y + r * 1.26f}}, Tone(color, -0.2f));
  b.c.Fill(Closed({{at.x, at.y - r}, {at.x + r * 0.9f, at.y - r * 0.3f}, {at.x + r * 0.5f, at.y + r * 0.8f}, {at.x, at.y + r * 1.12f},
             {at.x - r * 0.5f, at.y + r * 0.8f}, {at.x - r * 0.9f, at.y - r * 0.3f}}),
    Brush::Round({at.x - r * 0.3f, at.y - r * 0.4f}, r * 1.8f, {{0, Tone(color, 0.65f)}, {0.45f, color}, {1, Tone(color, -0.3f)}}));
  b.c.Fill(Ellipse({at.x - r * 0.4f, at.y - r * 0.45f}, r * 0.13f, r * 0.26f, 26), Rgb(0xFFFFFF, 0.85f));
}

// Once upon a time, letter by letter, up and away from `at`.
void letters(Brushes& b) {
  static const std::vector<std::string> words{"む", "か", "し", "む", "か", "し"};
  auto line =
    Curve({{b.p.at.x, b.p.at.y}, {b.p.at.x - 90, b.p.at.y - 120}, {b.p.at.x - 80, b.p.at.y - 270}, {b.p.at.x - 10, b.p.at.y - 400}});
  for (size_t i = 0; i < words.size(); i++) {
    float t = (i + 0.5f) / words.size();
    auto turned = b.c.Place(At(line, t), 1, b.Of(-22, 22));
    b.c.Glow({0, -18}, 54, 54, b.p.color.WithAlpha(0.6f), Blend::Screen);
    // The letters are taken from the last to the first, as the line starts at the bottom: read
    // from the top, they come in the right order. Those further up are smaller, as if they were
    // further away.
    b.c.Text(words[words.size() - 1 - i], {0, 0}, b.p.size * (1 - 0.3f * t), Tone(b.p.color, 0.7f), bold);
  }
}

void thing(Brushes& b) {
  auto bodies = Form::MakeThing(b.p.glyph, b.p.color);
  Form::Crowd crowd;
  // The crowd only points at the bodies. They have to be taken by reference here, and `bodies`
  // must neither grow nor go before the picture is rendered.
  for (auto& body : bodies) crowd.push_back(&body);
  // The picture is a square of three times `size`, to leave room for what sticks out. With 60 that
  // makes 180 × 180 at a scale of 1.2, and it is then drawn with its middle at `at`.
  float half = b.p.size * 1.5f;
  Form::Camera camera{.center = {half, half}, .scale = b.p.size / 50, .distance = 900, .turn = 14, .nod = 14, .tilt = b.p.turn};
  auto lamp = b.around.lamp;
  lamp.from.z = std::max(lamp.from.z, 0.9f);   // a lamp behind her leaves them dark
  // Books lie open, in their own light.
  if (b.p.glyph == Glyph::Book) {
    lamp.from = {-0.3f, -0.8f, 0.8f};
    lamp.air = Rgb(0xFFFFFF);
    camera = {.center = {half, half}, .scale = b.p.size / 50, .distance = 500, .turn = 180, .nod = 48, .tilt = b.p.turn};
  }
  auto picture = Form::Render(crowd, camera, lamp, static_cast<int>(half * 2), static_cast<int>(half * 2));
  b.c.Draw(picture, b.p.at - Vec2{half, half});
}

using Painter = void (*)(Brushes&);
// Each motif that a text may name needs its painter here. One without it is still read without
// complaint and only throws when it is painted.
const std::map<Motif, Painter> painters{{Motif::Thing, thing}, {Motif::Glow, glow}, {Motif::Rays, rays}, {Motif::Spot, spot},
  {Motif::Sun, sun}, {Motif::Moon, moon}, {Motif::Stars, stars}, {Motif::Galaxy, galaxy}, {Motif::Comet, comet}, {Motif::Aurora, aurora},
  {Motif::Firework, firework}, {Motif::Curtain, curtain}, {Motif::Meadow, meadow}, {Motif::Clover, clover},
  {Motif::FallenLeaves, fallenLeaves}, {Motif::Snowfield, snowfield}, {Motif::Petals, petals}, {Motif::Leaves, leaves},
  {Motif::Flakes, flakes}, {Motif::Rain, rain}, {Motif::Spray, spray}, {Motif::Sparks, sparks}, {Motif::Confetti, confetti},
  {Motif::Streamers, streamers}, {Motif::Feathers, feathers}, {Motif::Notes, notes}, {Motif::Pages, pages}, {Motif::Hearts, hearts},
  {Motif::Twinkles, twinkles}, {Motif::Bokeh, bokeh}, {Motif::Crowd, crowd}, {Motif::Blossom, oneBlossom}, {Motif::Branch, branch},
  {Motif::Lantern, lantern}, {Motif::Grass, grass}, {Motif::Sprout, sprout}, {Motif::Table, table}, {Motif::Cup, cup}, {Motif::Pane, pane},
  {Motif::Frost, frost}, {Motif::Bulbs, bulbs}, {Motif::Cat, cat}, {Motif::Paws, paws}, {Motif::Rabbit, rabbit},
  {Motif::Chestnut, chestnut}, {Motif::MontBlanc, montBlanc}, {Motif::Takoyaki, takoyaki}, {Motif::Rose, rose}, {Motif::Garland, garland},
  {Motif::Balloon, balloon}, {Motif::Letters, letters}, {Motif::Trail, trail}, {Motif::Stave, stave}, {Motif::Tufts, tufts},
  {Motif::Daisies, daisies}, {Motif::Clovers, clovers}, {Motif::Dusk, dusk}, {Motif::Dapples, dapples}, {Motif::Panes, panes}};

}

// Paints one piece with dice made anew from the seed. So a piece can be painted again, alone or in
// another order, and comes out the same as long as seed and surroundings are the same.
void PaintPiece(Canvas& c, const Piece& piece, const Around& around) {
  Pieces::Brushes brushes{c, piece, around, Engine::Random(around.seed)};
  Pieces::painters.at(piece.motif)(brushes);
}

void PaintPieces(Canvas& c, const std::string& text, const Around& around) {
  Around next = around;
  // The whole text is read before the first stroke, so a wrong word throws while the canvas is
  // still untouched. Later pieces lie over earlier ones.
  for (auto& piece : ReadPieces(text)) {
    // Each piece gets a seed of its own; otherwise two that strew things would throw the same
    // places. The first has the given seed plus 1, so a piece put in before others also changes
    // how all those after it fall.
    next.seed++;
    PaintPiece(c, piece, next);
  }
}

}
