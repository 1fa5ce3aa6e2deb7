/*
 * Builds the meshes of a figure's hair from the tresses of its look and the bones of its pose.
 * Knots around or beside the head become a line; where hair hangs, that line follows first the
 * head, then the ground and the wind, and is moved clear of body and sleeves. Locks, tubes or
 * wound sheets are then laid along it. Single locks gather in two shared meshes, behind the head
 * and before it, while tails, braids, drills and buns become bodies of their own. One shared
 * generator scatters the shapes, so the order in which numbers are drawn matters.
 */
#include "Hair.h"

#include <algorithm>

namespace World::Form {

namespace Hairs {

namespace {

// Serves one figure and one call of Add, which moves the gathered meshes out at its end. Look,
// pose and bones are held by reference and have to outlive it.
class Hairdresser {
public:
  Hairdresser(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones)
    : bodies(bodies), look(look), pose(pose), bones(bones), material(HairOf(look)), scale(bones.head.down.Length()) {
    // Hanging hair turns with head and body, but it does not nod or lean.
    // Where other faces are laid over this one, it hangs alike however she stands.
    Vec3 near = Unit(bones.head.near) + (pose.isHeadSet ? Vec3{0, 0, 1} : Unit(bones.chest.near));
    // Without its height the direction keeps only the turn, so a nod does not tilt what hangs.
    Vec3 level = Unit({near.x, 0, near.z});
    // Height grows downwards, so the second axis is straight down. A level of {0, 0, 1} gives {1,
    // 0, 0} as the first. The frame carries the scale: steps in units of the head come out in
    // those of the figure.
    upright = Frame{{level.z, 0, -level.x}, {0, 1, 0}, level, {}}.Scaled(scale);
    wind = (pose.isHeadSet ? Vec3{-0.07f, 0, 0} : windOf(pose)) + bones.drift;
  }

  // Tails, braids, drills and buns push their bodies as their turn comes. The cap, short hair,
  // rows and wisps only add to the two shared meshes, which follow last.
  void Add() {
    cap();
    bool isTied = std::ranges::any_of(look.tresses, [](auto& tress) { return tress.kind == Art::TressKind::Lock && isCombedUp(tress); });
    if (!isTied) nape();
    for (auto& tress : look.tresses)
      for (float side : {1.f, -1.f}) {
        if (side < 0 && !tress.twin) continue;
        // The seed depends on the place in the list alone: a twin draws the same numbers as its
        // first side, and a tress keeps its own when another one changes. The third gets 2 * 7919
        // + 17 = 15855.
        chance = {(uint32_t)(&tress - look.tresses.data()) * 7919 + 17};
        switch (tress.kind) {
          case Art::TressKind::Lock: row(tress, side); break;
          case Art::TressKind::Wisp: wisp(tress, side); break;
          case Art::TressKind::Tail: tail(tress, side); break;
          case Art::TressKind::Braid: braid(tress, side); break;
          case Art::TressKind::Drill: drill(tress, side); break;
          case Art::TressKind::Bun: bun(tress, side); break;
        }
      }
    for (auto* mesh : {&behind, &before})
      if (!mesh->points.empty()) bodies.push_back({std::move(*mesh), material});
  }

private:
  Bodies& bodies;
  const Art::Look& look;
  const Art::Pose& pose;
  const Bones& bones;
  Material material;
  float scale;
  Frame upright;
  Chance chance{1};
  Mesh behind, before;
  Vec3 wind;                                   // what her movement does to hair that hangs free, as a share of its weight

  // A negative y lifts, as height grows downwards: in a jump three quarters of the weight are
  // taken off. A mirrored pose turns only the sideways part around.
  static Vec3 windOf(const Art::Pose& pose) {
    float side = pose.mirrored ? -1.f : 1.f;
    switch (pose.stance) {
      case Art::Stance::Jump: return {side * -0.35f, -0.75f, -0.15f};
      case Art::Stance::Run: return {side * -0.5f, -0.25f, -0.5f};
      case Art::Stance::Skip: return {side * -0.42f, -0.2f, -0.1f};
      case Art::Stance::Cheer:
      case Art::Stance::Fight: return {side * -0.3f, -0.12f, -0.1f};
      case Art::Stance::Wave:
      case Art::Stance::Point:
      case Art::Stance::Sing: return {side * -0.18f, 0, -0.05f};
      default: return {side * -0.07f, 0, 0};
    }
  }

  // What covers the skull beneath the locks, up to the hairline.
  void cap() {
    auto mesh = Sheet(
      40, 12,
      [&](float u, float v) {
        float degrees = u * 360, from = std::abs(degrees > 180 ? 360 - degrees : degrees);
        // The height of the hairline by the distance from the middle of the face. Both branches
        // meet at -28 at 72 degrees, so there is no step. With a forehead of 0 it is at -34 in
        // front, at -28 + 44 = 16 at the temples and at 96 behind, before the parting raises it.
        float line = from < 72 ? Lerp(-34.f - 34 * look.forehead, -28.f, Smooth(44, 72, from)) : Lerp(-28.f, 96.f, Smooth(72, 150, from));
        line += 44 * std::exp(-(from - 72) * (from - 72) / 150);               // down the temples
        float beside = (degrees > 180 ? degrees - 360 : degrees) - look.parting * 0.9f;
        line -= 15 * std::exp(-std::abs(beside) / 9);                          // up to the parting
        // Evenly spaced over the round.
        float y = Lerp(-122.999f, line, 1 - std::cos(v * Engine::pi / 2));
        float low = 0.1f * std::abs(look.parting) - 5;                        // away from a parting at the side skin would look out
        // The cap stands 7 above the scalp at the crown, sinks to `low` by a height of -77 and
        // gains 6 again towards 60. `low` is -5 for a parting in the middle and 0 for one at 50.
        // The nape is taken off because the skin there lies below the column.
        return bones.head(
          OnScalp(degrees, y, Lerp(7.f, low, Smooth(-117, -77, y)) + 6 * Smooth(0, 60, y) - Nape(degrees, y), look.parting));
      },
      true);
    // From this number on StrandAt returns an empty strand: no strokes and no band of light show
    // on the cap.
    for (auto& point : mesh.points) point.paint.x = plain;
    behind.Add(mesh);
  }

  // Smaller heights are further up, so a last knot above the first means combed up. The first way
  // speaks for the whole tress.
  static bool isCombedUp(const Art::Tress& tress) { return tress.ways[0].back().y < tress.ways[0][0].y; }

  // Short hair close to the neck, beneath all that falls over it.
  void nape() {
    for (int i = 0; i < 11; i++) {
      // Eleven locks stand 13.2 degrees apart. The outermost are 66 degrees from the middle of the
      // back and so end 6.6 higher than those there, apart from the scatter.
      float degrees = Lerp(114.f, 246.f, i / 10.f), far = chance(100, 116) - 0.1f * std::abs(degrees - 180);
      std::vector<Vec3> knots;
      for (float y : {-20.f, 20.f, far}) knots.push_back({degrees, y, -2 - Nape(degrees, y)});
      lay(hang(OverScalp(knots, 0)), {.width = 56 * scale, .root = 0.8f, .from = 0.1f, .to = 0.4f});
    }
  }

  static float length(const std::vector<Vec3>& line) {
    float sum = 0;
    for (size_t i = 1; i < line.size(); i++) sum += (line[i] - line[i - 1]).Length();
    return sum;
  }

  // From the head to where it hangs. What clings to the head stays there in every wind.
  Way hang(const std::vector<Vec3>& line, bool clings = false) {
    Way way;
    // `free` is the length that has run clear of the scalp so far. It decides how much the ground
    // and the wind have to say, so it must grow along the line and never start anew.
    float free = 0, light = chance(0.6f, 1.4f);
    for (size_t i = 0; i < line.size(); i++) {
      Vec3 out = OutOfScalp(line[i]);
      if (!i) {
        way.at.push_back(bones.head(line[i]));
      } else {
        Vec3 step = line[i] - line[i - 1];
        // Hair counts as free where it is below the skull or stands off from it; either is enough.
        float below = Smooth(30, 110, line[i].y), away = Smooth(0.2f, 0.6f, OffScalp(line[i]));
        free += step.Length() * std::max(below, away);
        if (line[i].y > 90 && pose.small) step = step * 0.58f;   // their bodies are short
        float weight = step.Length() * scale;
        // Close to the scalp a step turns with the head. After 160 units of free hair it follows
        // the upright frame alone, and in between the two are mixed, so there is no kink.
        Vec3 fall = Mix(bones.head.Turn(step), upright.Turn(step), Smooth(0, 160, free));
        Vec3 blown = wind;
        if (bones.swirl) blown += Vec3{line[i].z, -std::abs(line[i].x), -line[i].x} * (bones.swirl * 0.02f);
        blown.y += 0.9f * std::hypot(blown.x, blown.z) * std::sin(free / 38 + light * 2);           // it flutters
        // Lying replaces wind, swirl and flutter altogether, so it has to come after them.
        if (pose.stance == Art::Stance::Lying) blown = {line[i].x / 110, -0.4f, 0};             // spread on the ground
        // Fringes only stir: eyes stay free.
        float loose = Smooth(30, 300, free), stir = clings ? 0 : 0.2f * Smooth(-70, 20, line[i].y) / std::max(0.6f, blown.Length());
        // The direction is made a unit again and multiplied by the length of the step: wind bends
        // hair but cannot stretch it. `stir` divides by the strength of the wind, so a gale moves
        // a fringe no more than 0.2 of its step times `light`.
        way.at.push_back(way.at.back() + Unit(fall + blown * (weight * light * std::max(loose, stir))) * weight);
      }
      // At the sides ends turn their breadth to whoever looks at her.
      Vec3 shown{0, 0, 0.9f * out.x * out.x * Smooth(-20, 90, line[i].y)};
      way.out.push_back(Unit(Mix(bones.head.Turn(out + shown), upright.Turn(out + shown), Smooth(0, 160, free))));
    }
    // Whether the line ends before or behind the middle of the head decides which way the whole of
    // it gives way to the body.
    rest(way, line.back().z > 0 ? 1 : -1);
    return way;
  }

  // How far a braid is from the sleeves of hanging arms.
  float offSleeves(Vec3 p) const {
    // Arms count only while the elbow is more than 40 below the shoulder. If none does, the result
    // stays at 1e9 and the body alone decides in rest.
    float wide = pose.outfit == Art::Outfit::Stage && look.sleeves == Art::Sleeves::Puff ? 46 : 33, far = 1e9f;
    for (auto& arm : bones.arms)
      if (!pose.small && arm.elbow.y > arm.shoulder.y + 40) {
        Vec3 middle = Mix(arm.shoulder, arm.elbow, 0.45f);
        far = std::min({far, Capsule(p, arm.shoulder, middle, wide, wide), Capsule(p, middle, arm.elbow, 33, 28)});
      }
    return far;
  }

  // Hair lies on neck, shoulders, chest and sleeves: what would run through them is laid before or behind them, and what hangs above gives way.
  void rest(Way& way, float before) const {
    float above = pose.outfit == Art::Outfit::Stage ? 13 : 19;  // jackets are thicker
    constexpr float slope = 0.45f;
    std::vector<float> push(way.at.size());
    bool touches = false;
    // The first two points hold the root on the head and are never moved.
    for (size_t i = 2; i < way.at.size(); i++) {
      Vec3 p = bones.FromTrunk(way.at[i]);
      if (p.y < -60 || p.y > 330) continue;
      for (int round = 0; round < 4; round++) {
        float free =
          std::min(AboveBody(p + Vec3{0, 0, before * push[i]}) - above, offSleeves(way.at[i] + bones.chest.near * (before * push[i])));
        if (free > -0.5f) break;
        // Where the surface faces the push, one round is enough: at -5 the point moves by 6 and is
        // then 1 clear. Slanting surfaces need more rounds, hence up to four.
        push[i] += 1 - free;
        touches = true;
      }
    }
    if (!touches) return;
    float step = (way.at[1] - way.at[0]).Length() * slope;
    // Neighbours are drawn along so that a push fades by at most `step` from point to point, first
    // down the line, then up. With a step of 4.5 a push of 12 leaves 7.5 beside it and 3 one
    // further.
    for (size_t i = 1; i < push.size(); i++) push[i] = std::max(push[i], push[i - 1] - step);
    for (size_t i = push.size() - 1; i-- > 2;) push[i] = std::max(push[i], push[i + 1] - step);
    // Rounds off the corners that the two passes leave. The last point has no lower neighbour and
    // stays as it is.
    for (int round = 0; round < 4; round++)
      for (size_t i = 2; i + 1 < push.size(); i++) push[i] = (push[i - 1] + push[i] * 2 + push[i + 1]) * 0.25f;
    // Over a face on which others will be laid nothing may move (see CutFeatures), and from there on only little by little.
    float most = pose.isHeadSet ? 0 : 1e9f;
    for (size_t i = 2; i < push.size(); i++) {
      Vec3 off = way.at[i] - bones.head.at;
      // The face narrows towards the chin: 82 to each side down to 48, and 82 - 1.3 * 36 = 35.2 at
      // 84. Each point on it sets the allowance back to 0.
      bool isOnFace = off.y < 84 && std::abs(off.x) < 82 - 1.3f * std::max(0.f, off.y - 48);
      most = pose.isHeadSet && isOnFace ? 0 : most + 2.2f * step;
      way.at[i] += bones.chest.near * (before * std::min(push[i], most));
    }
  }

  // The mean of its points puts a whole lock into one mesh; it is never split between them. The
  // way must not be empty.
  Mesh& side(const Way& way) {
    Vec3 middle;
    for (auto& p : way.at) middle += p;
    return bones.head.Back(middle * (1.f / way.at.size())).z < -10 ? behind : before;
  }

  void row(const Art::Tress& tress, float side) {
    // The locks are spread evenly between the first way and the last: five stand at 0, 0.25, 0.5,
    // 0.75 and 1. Both ways need the same number of knots, at least two. A single lock follows the
    // first way.
    for (int i = 0; i < tress.count; i++) {
      float u = tress.count > 1 ? (float)i / (tress.count - 1) : 0, sway = tress.rough * chance(-9, 9),
            drop = tress.rough * chance(-34, 24), lift = chance(0, 2);
      // Every other one lies over its neighbours, a little where it stands by itself.
      bool isOver = (tress.count > 1 ? i : &tress - look.tresses.data()) % 2;
      if (tress.count > 1) drop += tress.rough * (isOver ? 12 : -20);  // long and short ends in turn
      if (isOver) lift += tress.width * (tress.count == 1 || isCombedUp(tress) ? 0.04f : 0.13f);
      std::vector<Vec3> knots;
      for (size_t k = 0; k < tress.ways[0].size(); k++) {
        Vec3 knot = Mix(tress.ways[0][k], tress.ways.back()[k], u);
        // Scatter grows towards the tip and leaves the roots in place: halfway down a lock has a
        // quarter of its sway and a sixteenth of its drop.
        float t = (float)k / (tress.ways[0].size() - 1), late = t * t;
        if (isCombedUp(tress)) knot.z -= Nape(knot.x, knot.y);
        knots.push_back({side * (knot.x + sway * late), knot.y + drop * late * late, knot.z + lift});
      }
      // Fringes end where the lashes begin.
      if (!isCombedUp(tress) && knots.back().y < 50)
        for (auto& knot : knots) knot.y -= 7 * Smooth(-100, 0, knot.y) * Smooth(66, 54, std::abs(knot.x));
      auto line = OverScalp(knots, look.parting);
      // Measured before curling and hanging, in units of the head, as are the lengths it is
      // compared with below.
      float far = length(line);
      // The phase moves on by 0.3 from lock to lock, so neighbours wave nearly together.
      if (tress.wave > 0) curl(line, far, tress.wave, i * 0.3f + chance(0, 0.5f));
      auto way = hang(line, tress.tip > 0.5f);
      bool isFringe = std::abs(knots.back().x) < 50 && knots.back().y < 70;
      // The width is whole after 120 units however long the lock is: at 300 that is 0.4 of the
      // way. Short hair stops short of the colour of the tips: at 200 it gets to 0.28 + 200 / 560
      // = 0.64, and from about 403 on all the way.
      Cut cut{.width = tress.width * scale * chance(0.9f, 1.15f),
        .root = tress.root,
        .tip = tress.tip,
        .grown = 120 / far,
        .full = 0.28f * Smooth(220, 400, far),
        .to = isFringe ? 1 : std::min(1.f, 0.28f + far / 560),
        .isFringe = isFringe,
        .head = &bones.head,
        .above = (tress.count > 1 ? 0.f
                     : isFringe   ? 5.f
                                  : 3.f) +
          (isOver ? 3 : 0),
        .isBelow = tress.count > 1 && !isOver};
      lay(way, cut);
    }
  }

  static void curl(std::vector<Vec3>& line, float far, float wave, float phase) {
    for (size_t i = 0; i < line.size(); i++) {
      // One wave takes 2 * pi * 26, about 163 units. It sets in after 120 and is whole at 260, so
      // hair stays smooth on the skull.
      float along = far * i / (line.size() - 1), swing = std::sin(along / 26 + phase) * wave * Smooth(120, 260, along);
      Vec3 out = OutOfScalp(line[i]);
      line[i] += Cross(out, {0, 1, 0}) * swing + out * (swing * 0.4f);
    }
  }

  // How light falls on it: alike on sleek hair.
  void comb(Cut& cut) {
    // Both numbers are drawn even for sleek hair, where the second counts for nothing; thus the
    // draws that follow do not depend on the look's wildness.
    cut.wild = look.wild * 0.7f + chance(0, 0.3f);
    cut.shine = look.shine + chance(-0.04f, 0.04f) * look.wild;
  }

  void lay(const Way& way, Cut cut) {
    comb(cut);
    side(way).Add(Lock(way, cut));
  }

  // A way along a lock, beside its middle.
  static Way beside(const Way& way, const Cut& cut, float share, float from, float to) {
    Way out;
    int steps = std::max(7, (int)(way.at.size() * (to - from)));
    for (int i = 0; i <= steps; i++) {
      // `t` may go beyond 1. The lock is then read at its end, and the strand runs straight on
      // from there: up to 1.06 on a way of 41 points adds 0.06 * 41 * 8, about 20 units.
      float t = Lerp(from, to, (float)i / steps), on = std::min(t, 1.f), x = on * (way.at.size() - 1);
      Vec3 along = Along(way.at, on), up = way.out[(size_t)x], broad = Unit(Cross(up, along));
      // Towards the end a least breadth takes over, or the strand would be drawn into the tip of
      // the lock.
      float half = cut.width / 2 * std::max(Breadth(cut, on), 0.45f * Smooth(0.5f, 1, t));
      // The strand begins inside the lock and comes out over the next 0.35 of the way. Towards the
      // edges it sits lower, as the lock is rounded.
      out.at.push_back(At(way.at, on) + along * ((t - on) * way.at.size() * 8) + broad * (share * half) +
        Cross(along, broad) * (cut.width * cut.thick * (Lerp(-0.5f, 1.2f, Smooth(0, 0.35f, t - from)) - share * share * 0.5f)));
      out.out.push_back(up);
    }
    return out;
  }

  void wisp(const Art::Tress& tress, float side) {
    auto way = hang(Curve(mirrored(tress.ways[0], side), 26));
    for (auto& out : way.out) out = upright.near;  // its breadth is seen from the front
    lay(way, {.width = tress.width * scale, .root = tress.root, .bulge = 0.35f, .tip = tress.tip, .to = 0.6f, .band = noBand});
  }

  // The knots are a copy, so the tress remains unchanged for its twin.
  static std::vector<Vec3> mirrored(std::vector<Vec3> knots, float side) {
    for (auto& knot : knots) knot.x *= side;
    return knots;
  }

  // Two directions across a line that do not twist around it.
  static std::vector<std::pair<Vec3, Vec3>> across(const std::vector<Vec3>& line) {
    std::vector<std::pair<Vec3, Vec3>> out;
    Vec3 first{0.3f, 0.1f, 1};
    for (size_t i = 0; i < line.size(); i++) {
      Vec3 along = Along(line, (float)i / (line.size() - 1));
      // Each direction is the previous one without its part along the line, so it turns only as
      // far as the line bends. Where the line starts straight down, the first is {0.3, 0, 1} made
      // a unit.
      first = Unit(first - along * Dot(first, along));
      out.push_back({first, Cross(along, first)});
    }
    return out;
  }

  using Sides = std::vector<std::pair<Vec3, Vec3>>;
  // Out of a line that hangs, so many degrees around it.
  static Vec3 outOf(const Sides& around, float t, float angle) {
    float x = std::clamp(t, 0.f, 1.f) * (around.size() - 1);
    // The last pair begins at size - 2, so that i + 1 exists at the very end: with 21 entries t =
    // 1 gives i = 19 and a share of 1. At least two are needed.
    auto i = std::min((size_t)x, around.size() - 2);
    Vec3 first = Mix(around[i].first, around[i + 1].first, x - i), second = Mix(around[i].second, around[i + 1].second, x - i);
    return Unit(first * std::cos(angle) + second * std::sin(angle));
  }

  // Locks that leave a band together, swell, turn around one another and end at different lengths.
  Mesh bundle(const std::vector<Vec3>& line, const Art::Tress& tress, float width, int count, float side, float from) {
    auto around = across(line);
    Mesh mesh;
    for (int i = 0; i < count; i++) {
      float angle = (i + chance(-0.3f, 0.3f)) * 2 * Engine::pi / count, until = chance(0.7f, 1), near = chance(0.78f, 1.12f),
            splay = chance(0.2f, 1.6f) * tress.rough, phase = chance(0, 1.2f), turn = side * chance(0.7f, 1.3f);
      Way way;
      int steps = std::max(8, (int)(line.size() * until));
      for (int k = 0; k <= steps; k++) {
        float t = (float)k / steps * until, late = std::max(0.f, (t - 0.35f) / 0.65f);
        // The bundle opens from 0.26 to its whole breadth at 0.35 of the line, where both halves
        // meet at 1. Then it closes to 0.2 with no roughness, or spreads when `splay` is above
        // 0.8.
        float swell = t < 0.35f ? Lerp(0.26f, 1.f, std::sin(Engine::pi / 2 * t / 0.35f)) : Lerp(1.f, 0.2f + splay, late * late);
        Vec3 out = outOf(around, t, angle + turn * t);
        float swing = std::sin(t * 15 + phase) * tress.wave * scale * Smooth(0.3f, 0.8f, t);
        way.at.push_back(At(line, t) + out * (width * 0.36f * swell * near + swing * 0.6f) + outOf(around, t, 0.4f) * swing);
        way.out.push_back(out);
      }
      // Widths are shared out by number, so all locks together are 3.4 times as wide as the bundle
      // whatever the count.
      Cut cut{.width = width * 3.4f / count, .root = tress.root, .bulge = 0.5f, .tip = tress.tip, .thick = 0.24f, .from = from};
      comb(cut);
      // Dividing by the lock's own length puts the light at one height in all of them: 0.24 / 0.8
      // = 0.3 of a lock that ends at 0.8 is 0.24 of the line. The tuft of a braid starts at 0.6
      // and gets none.
      cut.band = from < 0.5f ? chance(0.2f, 0.28f) / until : noBand;
      mesh.Add(Lock(way, cut));
      if (count > 6 && i % 2) {
        Cut thin = cut;
        thin.band = noBand;
        thin.width = cut.width * 0.3f;
        thin.isThin = true;
        mesh.Add(Lock(beside(way, cut, chance(-0.5f, 0.5f), 0.25f, chance(0.8f, 1.06f)), thin));
      }
    }
    return mesh;
  }

  void tail(const Art::Tress& tress, float side) {
    auto knots = mirrored(tress.ways[0], side);
    float far = length(knots);
    // One point for every 6.5 units, within limits: a tail of 260 asks for 40.
    auto line = hang(Curve(knots, std::clamp((int)(far / 6.5f), 20, 66))).at;
    bodies.push_back({bundle(line, tress, tress.width * scale, tress.count, side, 0.15f), material});
    band(line, 0.045f, tress.width * 0.2f * scale);
  }

  void band(const std::vector<Vec3>& line, float at, float radius) {
    Vec3 along = Along(line, at) * (radius * 0.55f), middle = At(line, at);
    std::vector<Vec3> stretch;
    for (int i = -3; i <= 3; i++) stretch.push_back(middle + along * (i / 3.f));
    auto round = [&](float t) {
      // The radius is 0.7 at both ends and 1.3 in the middle. The maximum keeps rounding from
      // putting a negative number under the root.
      float r = radius * (0.7f + 0.6f * std::sqrt(std::max(0.f, 1 - (2 * t - 1) * (2 * t - 1))));
      return Section{r, r};
    };
    bodies.push_back({Tube(stretch, round, [](float) { return Vec3{0.3f, 0.1f, 1}; }), {.stuff = Stuff::Silk, .color = look.main}});
  }

  // Three strands, and a tuft below the band. One without a tuft is fastened at both ends.
  void braid(const Art::Tress& tress, float side) {
    auto knots = mirrored(tress.ways[0], side);
    auto line = Curve(knots, 40);
    // Without a tip both ends are fastened: the line follows the head stiffly, without wind, and
    // is not moved off the body.
    if (tress.tip > 0) line = hang(line).at;
    else
      for (auto& p : line) p = bones.head(p);
    // The tuft takes 2.6 half widths off the end: with a half of 20 and a length of 260 the braid
    // covers 0.8 of the line.
    float far = length(line), half = tress.width / 2 * scale, tuft = tress.tip > 0 ? 1 - half * 2.6f / far : 1;
    auto around = across(line);
    Mesh mesh;
    auto steps = (int)(far * tuft / half * 5);
    auto thin = [](float t) { return Lerp(1.f, 0.7f, t); };
    for (int strand = 0; strand < 3; strand++) {
      std::vector<Vec3> way;
      for (int i = 0; i <= steps; i++) {
        float t = (float)i / steps, a = t * far * tuft / half * 1.5f + strand * 2 * Engine::pi / 3;
        // In depth a strand swings twice as fast as sideways and so draws a lying eight. A third
        // of a turn apart, the three pass before and behind one another.
        way.push_back(At(line, t * tuft) + outOf(around, t * tuft, Engine::pi / 2) * (std::sin(a) * half * 0.55f * thin(t)) +
          outOf(around, t * tuft, 0) * (std::sin(2 * a) * half * 0.3f * thin(t)));
      }
      auto tube =
        Tube(way, [&](float t) { return Section{half * 0.5f * thin(t), half * 0.42f * thin(t)}; }, [](float) { return Vec3{1, 0, 0}; }, 7);
      for (auto& point : tube.points) {
        point.tone = Smooth(0.25f, 0.95f, point.paint.y * 0.85f);
        // Must be the same angle as in the way above, for StrandAt darkens whole numbers of the
        // second coordinate and lights the halves: pi / 2 becomes 1 and is dark, pi / 4 becomes
        // 0.5 and shines. The whole part of the first stays `woven`, since 0.01 + 0.98 is below 1.
        float a = point.paint.y * far * tuft / half * 1.5f + strand * 2 * Engine::pi / 3;
        point.paint = {woven + 0.01f + 0.98f * point.paint.x, a * 2 / Engine::pi};
      }
      mesh.Add(tube);
    }
    for (auto& point : mesh.points) point.grain = {0, 1, 0};  // light on every strand would be nothing but dots
    if (tuft < 1) {
      std::vector<Vec3> end;
      // Starts a little inside the braid, so that no gap opens between them.
      for (int i = 0; i <= 10; i++) end.push_back(At(line, Lerp(tuft - 0.01f, 1.f, i / 10.f)));
      Art::Tress brush = tress;
      brush.tip = 0;
      brush.rough = 0.4f;
      mesh.Add(bundle(end, brush, half * 1.9f, 5, side, 0.6f));
      band(end, 0.1f, half * 0.5f);
    }
    bodies.push_back({std::move(mesh), material});
  }

  // Two ribbons wound around one another. The lower edge of each stands out over the next.
  void drill(const Art::Tress& tress, float side) {
    auto line = hang(Curve(mirrored(tress.ways[0], side), 40)).at;
    float half = tress.width / 2 * scale, turns = length(line) / half * 0.34f;
    auto around = across(line);
    auto mesh = Sheet(
      16, (int)(turns * 14),
      [&](float u, float v) {
        // `within` runs from 0 to 1 on each ribbon while the radius shrinks from 1.08 to 0.72. The
        // jump back to 1.08 is the edge that stands out.
        float within = u * 2 - std::floor(u * 2), thick = Lerp(0.7f, 1.f, Smooth(0, 0.2f, v)) * Lerp(1.f, 0.1f, Smooth(0.35f, 1.02f, v));
        return At(line, v) + outOf(around, v, side * (u + v * turns) * 2 * Engine::pi) * (half * thick * (1.08f - 0.36f * within * within));
      },
      true);
    for (auto& point : mesh.points) {
      float ribbon = point.paint.x * 2;
      point.tone = Smooth(0.25f, 0.95f, Lerp(0.4f, 1.f, point.paint.y));
      // Adding 0.12 puts the darkest place at 0.88 of a ribbon, just before the edge of the next.
      // The factor 0.99 keeps the whole part at `woven`.
      point.paint = {woven + 0.99f * (ribbon - std::floor(ribbon)), ribbon + 0.12f};
      point.grain = {0, 1, 0};  // no band of light on what turns so often
    }
    // The other side winds the opposite way, which turns the faces of the sheet around; flipping
    // turns them back.
    bodies.push_back({side > 0 ? std::move(mesh) : std::move(mesh.Flipped()), material});
  }

  void bun(const Art::Tress& tress, float side) {
    Vec3 at = mirrored(tress.ways[0], side)[0];
    float r = tress.width / 2 * scale;
    Frame frame = Frame::Along(bones.head(at), bones.head.Turn(at) * -1, bones.head.near);
    Mesh mesh;
    for (int i = 0; i < 5; i++) {
      Way way;
      for (int k = 0; k <= 22; k++) {
        // `up` ends at 1.5, just short of pi / 2, so the five locks nearly meet at the pole while
        // each winds 2.6 radians around the ball.
        float t = k / 22.f, up = Lerp(-0.5f, 1.5f, t), a = side * (i * 2 * Engine::pi / 5 + t * 2.6f);
        Vec3 out{std::cos(up) * std::cos(a), -std::sin(up), std::cos(up) * std::sin(a)};
        way.at.push_back(frame(out * (r * 0.86f)));
        way.out.push_back(frame.Turn(out));
      }
      // They lie on a ball of radius r instead of the skull, hence their own `round`.
      Cut cut{.width = r * 1.5f, .root = 0.7f, .tip = 0.35f, .thick = 0.14f, .from = 0.1f, .to = 0.5f, .round = r, .head = &bones.head};
      comb(cut);
      mesh.Add(Lock(way, cut));
    }
    bodies.push_back({std::move(mesh), material});
  }
};

}

}

// Appends to `bodies` and leaves what is there in place; the hair comes before the trinkets.
void AddHair(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones) {
  Hairs::Hairdresser(bodies, look, pose, bones).Add();
  Hairs::AddTrinket(bodies, look, pose, bones);
}

}
