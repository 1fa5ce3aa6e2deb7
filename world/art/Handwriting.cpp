/*
 * Turns a name into the way of a pen and paints that way piece by piece. wayOf sets the knots of
 * the letters side by side, slants and smooths them, and adds a sweep and a small mark; Write
 * measures the result, fits it into the given size and strokes each piece in its own width. Both
 * public painters go through Write and differ only in the function that gives the ink for a
 * moment, so the coloured autograph and the grey one have the same shape. HandOf derives the hand
 * from the idol's id and group alone, so that she signs alike each time.
 */
#include "Handwriting.h"
#include <algorithm>
#include <map>

namespace World::Art {

namespace {

// Knots in heights of a small letter, y up from the base line. The pen stays down from one small letter to the next.
struct Letter {
  std::vector<std::vector<Vec2>> strokes;
  // How far the next letter moves to the right. The last knot of a joining letter lies at about
  // this x, so that the line runs on without a jump.
  float width;
  bool joins = true;                                     // the next letter goes on from its last stroke
};
using Knots2 = std::vector<Vec2>;

const std::map<char, Letter> letters{
  {'a', {{{{.64f, .86f}, {.36f, 1}, {.08f, .6f}, {.16f, .08f}, {.44f, .12f}, {.68f, .92f}, {.68f, .3f}, {.82f, 0}, {1, .22f}}}, 1}},
  {'e', {{{{.1f, .4f}, {.46f, .6f}, {.5f, .92f}, {.28f, 1}, {.1f, .5f}, {.28f, .02f}, {.6f, .08f}, {.82f, .36f}}}, .82f}},
  {'g',
    {{{{.64f, .86f}, {.36f, 1}, {.08f, .6f}, {.16f, .1f}, {.44f, .14f}, {.68f, .92f}, {.62f, -.5f}, {.4f, -1.1f}, {.12f, -.85f},
       {.42f, -.22f}, {.94f, .3f}}},
      .94f}},
  {'h',
    {{{{.16f, .7f}, {.44f, 1.8f}, {.34f, 2.15f}, {.2f, 1.6f}, {.12f, 0}, {.3f, .72f}, {.56f, 1}, {.7f, .7f}, {.66f, .2f}, {.8f, 0},
       {1, .24f}}},
      1}},
  {'i', {{{{.14f, .95f}, {.14f, .25f}, {.3f, 0}, {.52f, .24f}}, {{.24f, 1.62f}, {.34f, 1.4f}}}, .52f}},
  {'k',
    {{{{.16f, .7f}, {.44f, 1.8f}, {.34f, 2.15f}, {.2f, 1.6f}, {.12f, 0}, {.28f, .55f}, {.58f, 1}, {.62f, .7f}, {.3f, .5f}, {.52f, .3f},
       {.68f, 0}, {.92f, .2f}}},
      .92f}},
  {'m',
    {{{{.06f, .8f}, {.2f, .96f}, {.18f, 0}, {.32f, .72f}, {.5f, 1}, {.6f, .7f}, {.56f, 0}, {.7f, .72f}, {.9f, 1}, {.98f, .7f}, {.96f, .2f},
       {1.1f, 0}, {1.3f, .24f}}},
      1.3f}},
  {'n', {{{{.06f, .8f}, {.2f, .96f}, {.18f, 0}, {.34f, .72f}, {.56f, 1}, {.68f, .7f}, {.64f, .2f}, {.78f, 0}, {1, .24f}}}, 1}},
  {'o', {{{{.46f, .98f}, {.14f, .7f}, {.14f, .2f}, {.4f, 0}, {.66f, .36f}, {.54f, .92f}, {.62f, .72f}, {.9f, .8f}}}, .88f}},
  {'p',
    {{{{.1f, .8f}, {.22f, 1}, {.14f, -.2f}, {.06f, -1.05f}, {.2f, .4f}, {.46f, 1}, {.72f, .7f}, {.6f, .1f}, {.34f, .06f}, {.7f, .0f},
       {.96f, .24f}}},
      .96f}},
  {'r', {{{{.06f, .6f}, {.24f, 1.1f}, {.32f, .86f}, {.54f, .9f}, {.48f, .3f}, {.62f, 0}, {.82f, .24f}}}, .8f}},
  {'s', {{{{.06f, .16f}, {.42f, 1.08f}, {.5f, .7f}, {.62f, .3f}, {.42f, 0}, {.2f, .1f}, {.5f, .02f}, {.82f, .24f}}}, .8f}},
  {'u', {{{{.1f, .95f}, {.1f, .3f}, {.3f, 0}, {.54f, .3f}, {.66f, .95f}, {.64f, .25f}, {.8f, 0}, {1, .24f}}}, 1}},
  {'y',
    {{{{.1f, .95f}, {.12f, .35f}, {.34f, .06f}, {.56f, .4f}, {.68f, .95f}, {.6f, -.4f}, {.38f, -1.1f}, {.1f, -.8f}, {.42f, -.2f},
       {.94f, .3f}}},
      .94f}},
  {'A', {{{{-.2f, .2f}, {.1f, .0f}, {.5f, 1.2f}, {.86f, 2.2f}, {.92f, 1.1f}, {1, 0}}, {{.2f, .7f}, {.6f, .9f}, {1.25f, .5f}}}, 1.25f}},
  {'C', {{{{1, 1.7f}, {.95f, 2.15f}, {.55f, 2.1f}, {.12f, 1.4f}, {.14f, .45f}, {.5f, 0}, {.95f, .12f}, {1.25f, .5f}}}, 1.2f}},
  {'J', {{{{.3f, 1.7f}, {.55f, 2.15f}, {1.05f, 2.1f}, {.9f, 1}, {.66f, -.5f}, {.3f, -1}, {.02f, -.6f}, {.5f, 0}, {1.2f, .5f}}}, 1.15f}},
  {'K',
    {{{{.3f, 2.2f}, {.24f, 1.2f}, {.08f, -.1f}},
       {{1.2f, 2.2f}, {.7f, 1.4f}, {.26f, 1.05f}, {.6f, .9f}, {.86f, .25f}, {1.1f, 0}, {1.4f, .26f}}},
      1.36f}},
  {'M',
    {{{{-.1f, .1f}, {.14f, .2f}, {.3f, 1.3f}, {.42f, 2.1f}, {.54f, 1.2f}, {.68f, .4f}, {.92f, 1.4f}, {1.12f, 2.1f}, {1.14f, 1},
       {1.24f, .1f}, {1.5f, .26f}}},
      1.46f}},
  {'N', {{{{-.1f, -.1f}, {.16f, .6f}, {.34f, 2.1f}, {.56f, 1.4f}, {.96f, .0f}, {1.08f, 1}, {1.4f, 2.3f}}}, 1.3f, false}},
  {'R',
    {{{{.34f, 1.9f}, {.24f, 1}, {.08f, -.1f}},
       {{.0f, 1.5f}, {.3f, 2.1f}, {.86f, 2.15f}, {1.04f, 1.6f}, {.66f, 1.1f}, {.3f, 1.02f}, {.62f, .86f}, {.86f, .25f}, {1.1f, 0},
         {1.4f, .26f}}},
      1.36f}},
  {'S',
    {{{{1.05f, 1.7f}, {.86f, 2.15f}, {.42f, 2.05f}, {.32f, 1.5f}, {.74f, 1}, {.88f, .45f}, {.52f, 0}, {.12f, .14f}, {.1f, .46f}}}, 1.05f,
      false}},
  {'W',
    {{{{-.05f, 2}, {.16f, 1.9f}, {.22f, .9f}, {.36f, .05f}, {.62f, .9f}, {.78f, 1.7f}, {.8f, .8f}, {.92f, .05f}, {1.24f, 1},
       {1.55f, 2.2f}}},
      1.4f, false}},
};

// What the pen does, in the order in which it does it.
std::vector<Points> wayOf(const std::string& name, const Signature& hand) {
  std::vector<Knots2> strokes;
  float x = 0;
  // False before the first letter, so strokes.back() is not asked for while there are no strokes.
  bool goesOn = false;
  std::vector<Knots2> later;                             // dots come when the word is written
  for (char character : name) {
    auto found = letters.find(character);
    // A character without an entry, such as a space, takes no width and leaves goesOn as it was,
    // so the letters on both sides of it still join.
    if (found == letters.end()) continue;
    auto& letter = found->second;
    for (size_t i = 0; i < letter.strokes.size(); ++i) {
      Knots2 moved;
      // Only what rises above 1.2 is stretched: with tall 1.15 the loop of an h goes from 2.15 to
      // 2.47, while its arch stays at 1 and keeps in line with the other small letters.
      for (auto knot : letter.strokes[i]) moved.push_back({knot.x + x, knot.y * (knot.y > 1.2f ? hand.tall : 1)});
      // Small letters come after the capitals in the character set. So the dot of an i waits,
      // while the second stroke of a K or R is written at once and carries the join to the next
      // letter.
      bool isDot = i > 0 && character >= 'a';
      if (isDot) later.push_back(std::move(moved));
      else if (i == 0 && goesOn) strokes.back().insert(strokes.back().end(), moved.begin(), moved.end());
      else strokes.push_back(std::move(moved));
    }
    goesOn = letter.joins;
    x += letter.width;
  }
  strokes.insert(strokes.end(), later.begin(), later.end());
  // One sweep below it, there and back.
  strokes.push_back({{x + .35f, -.2f}, {x * .5f, -.5f}, {-.35f, -.84f}, {-.3f, -1.02f}, {x * .3f, -1}, {x * .9f, -.6f}});

  std::vector<Points> way;
  for (auto& stroke : strokes) {
    Knots knots;
    // The canvas counts y downwards, hence the minus signs. With slant 0.3 and rise 0.06 the knot
    // (2, 1) becomes (2.3, -1.12): pushed right by its height, lifted by its distance from the
    // start.
    for (auto knot : stroke) knots.push_back({knot.x + knot.y * hand.slant, -knot.y - knot.x * hand.rise});
    way.push_back(Curve(knots));
  }
  Vec2 end{x + .55f + hand.slant * 1.6f, -1.55f - x * hand.rise};
  auto mark = hand.mark == 0 ? Star(end, .46f, .2f, 5, 12) : hand.mark == 1 ? Star(end, .55f, .13f, 4, 10) : Heart(end, .36f, 12);
  // The outline is drawn as an open line, so its first point has to come again at the end or the
  // last edge would be lacking.
  mark.push_back(mark.front());
  way.push_back(std::move(mark));
  return way;
}

void Write(Canvas& c, const std::string& name, Vec2 at, Vec2 size, const Signature& hand, const std::function<Color(float)>& inkAt) {
  auto way = wayOf(name, hand);
  Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
  float whole = 0;
  // In heights of a small letter, like the lengths it is added to. Each stroke is followed by one
  // such pause.
  constexpr float lift = 0.8f;                           // the pen goes through the air, too
  for (auto& line : way) {
    whole += Length(line) + lift;
    for (auto p : line) {
      low = {std::min(low.x, p.x), std::min(low.y, p.y)};
      high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
  }
  // One scale for both directions keeps the letters in proportion. A word of 10 by 4 in a space of
  // 200 by 100 gets min(20, 25) = 20 and a pen of 2.9.
  float scale = std::min(size.x / (high.x - low.x), size.y / (high.y - low.y)), pen = scale * 0.145f;
  // Half of the spare room goes to each side. In the same example 20 are left in height, so the
  // word moves up by 10, which is minus on the canvas.
  Vec2 corner = at + Vec2{(size.x - (high.x - low.x) * scale) / 2, -(size.y - (high.y - low.y) * scale) / 2};
  auto place = [&](Vec2 p) { return corner + Vec2{(p.x - low.x) * scale, (p.y - high.y) * scale}; };
  // The last parts first: where lines cross, what was written earlier lies above, and is not torn while the rest is to come.
  float time = whole;
  for (auto line = way.rbegin(); line != way.rend(); ++line) {
    // Time is counted back from the end. Strokes of length 3 and 5 make 9.6 in all: the second
    // lasts from 3.8 to 8.8, the first from 0 to 3.
    time -= lift;
    float written = 0, length = Length(*line);
    for (size_t i = line->size() - 1; i > 0; --i) {
      Vec2 a = (*line)[i - 1], b = (*line)[i], way = b - a;
      float step = std::hypot(way.x, way.y);
      // Two equal points have no direction, and press would divide by zero.
      if (step <= 0) continue;
      // Heavy downwards, light upwards and where the pen lands and leaves.
      float press = 0.62f + 0.5f * std::max(0.f, way.y / step),
            ends = std::min({1.f, 0.45f + written * 1.6f, 0.45f + (length - written) * 1.6f});
      c.Stroke({place(a), place(b)}, pen * press * ends, inkAt((time - step / 2) / whole));
      time -= step;
      written += step;
    }
  }
}

}

void PaintAutograph(Canvas& c, const std::string& name, Vec2 at, Vec2 size, const Signature& hand, Color ink) {
  Write(c, name, at, size, hand, [ink](float) { return ink; });
}

void PaintAutographInTime(Canvas& c, const std::string& name, Vec2 at, Vec2 size, const Signature& hand) {
  Write(c, name, at, size, hand, [](float time) { return Color{time, time, time, 1}; });
}

Signature HandOf(const Idol& idol) {
  // 5 and 12 share no factor, so twelve ids in a row get twelve different turns between 0 and 1:
  // ids 1, 2 and 3 give 5/11, 10/11 and 3/11.
  float turn = static_cast<float>(idol.id * 5 % 12) / 11;
  // A hand that slants more climbs less. Groups 1 and 2 get the star and the sparkle; wayOf draws
  // a heart for any other.
  return {.slant = 0.12f + 0.3f * turn, .rise = 0.03f + 0.07f * (1 - turn), .tall = 0.9f + 0.25f * turn, .mark = idol.group - 1};
}

}
