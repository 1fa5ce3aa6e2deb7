/*
 * Builds the cloth that dresses a posed figure: grids of points laid around trunk, arms and legs,
 * thickened at their rims, painted and appended to a list of bodies. Constructing a Dresser comes
 * first, because it settles the colours, how lively the cloth is, the fineness of the pictures and
 * the curves of the legs that later steps read. Most pieces are shaped on the calm body in degrees
 * and heights and then carried into the pose. Skirts take a longer way: a tier is laid out, hung
 * over hips and thighs, and pushed clear of the legs. Pictures come from one cache that threads
 * share.
 */
#include "ClothesKit.h"

#include <map>
#include <mutex>

namespace World::Form::Tailor {

// A lopsided wave from -1 to 1: it climbs over 84 hundredths of a turn and drops back over the
// last 16. Turns of 0.42 and 0.92 both give 0, one on the way up, one on the way down. Rounding
// down with floor keeps it right for turns below 0 too.
float Pleat(float turns) {
  float s = turns - std::floor(turns);
  return (s < 0.84f ? s / 0.84f : (1 - s) / 0.16f) * 2 - 1;
}

// Gives how far the cloth stands off near the elbow, which lies at t = 0.5. The bell around it is
// narrow: at t = 0.65 hardly 2 percent is left.
float ElbowFolds(float angle, float t) {
  // Cloth gathers on the inner side.
  float inside = 0.5f - 0.5f * Cos(angle), near = std::exp(-std::pow((t - 0.5f) / 0.075f, 2.f));
  // At 180 degrees `inside` is 1, so the ripple swings between -1.8 and 4.2 there; at 0 degrees a
  // plain swelling of 1.2 is left. One ripple takes about 0.057 of t, so a sleeve needs its rows
  // close together here. The shift by angle keeps the folds from being level rings.
  return near * (1.2f + inside * 3 * std::sin((t - 0.5f) * 110 + Sin(angle * 2)));
}

// The smooth counterpart of ElbowFolds, without ripples: 0 at angle 0, at most 0.75 at 180 degrees
// and t = 0.5.
float ElbowDent(float angle, float t) { return 0.75f * (0.5f - 0.5f * Cos(angle)) * std::exp(-std::pow((t - 0.5f) / 0.09f, 2.f)); }

// Tells light, mildly coloured tones between red and yellow. The hue formula holds only where red
// is the largest part and blue the smallest, so other colours leave first; greys leave with them,
// which keeps the division from being by 0. For example 1, 0.8, 0.7 has a share of 0.3 and a hue
// of 20, and passes.
bool PassesForSkin(Color c) {
  float most = std::max({c.r, c.g, c.b}), least = std::min({c.r, c.g, c.b}), share = (most - least) / std::max(most, 0.01f);
  if (c.r < most || c.b > least || most < 0.6f || share < 0.07f || share > 0.52f) return false;
  float hue = 60 * (c.g - c.b) / (most - least);
  return hue > 4 && hue < 34;
}

// Fills in defaults from the look, then lets later blocks overwrite earlier ones: first by cut,
// last by stage dress. The order of the blocks is what decides, so a new rule has to stand after
// those it should override.
static Colors dyesOf(const Art::Look& look, const Art::Pose& pose) {
  Colors c;
  c.main = look.main;
  c.accent = look.accent;
  c.pale = Rgb(0xFFFDFB);
  c.dark = Lerp(Tone(look.main, -0.6f), Rgb(0x24264A), 0.78f);
  Color light = Lerp(c.main, c.pale, 0.42f), night = Lerp(Tone(c.main, -0.75f), Rgb(0x20245A), 0.82f);
  c.bodice = c.over = c.middle = c.main;
  c.panel = c.under = c.pale;
  c.hem = Lerp(c.main, c.accent, 0.45f);
  c.trim = c.accent;
  // Soda blue for all of them, and lemon for whoever is blue herself.
  c.knot = c.main.b > c.main.r * 2 ? Rgb(0xFFDF6B) : Rgb(0x86E0F0);
  if (look.cut == 1) {
    c.bodice = c.over = c.dark;
    c.panel = c.hem = c.main;
    c.under = light;
    c.trim = gold;
    c.knot = c.main;
  } else if (look.cut == 2) {
    c.bodice = c.over = Lerp(c.main, c.pale, pose.small ? 0.06f : 0.3f);          // so small, pale cloth would pass for skin
    c.hem = Lerp(c.main, c.pale, pose.small ? 0.25f : 0.75f);
    c.under = Lerp(c.main, c.pale, 0.6f);
    c.knot = Tone(c.main, 0.05f);
  }
  // Common ground for the cuts from 3 up; the blocks below change single colours of it. Cut 6, for
  // one, gets the accent as knot here and the main colour a few lines later.
  if (look.cut >= 3) {
    c.knot = c.accent;
    c.middle = c.under = c.pale;
    c.hem = c.main;
  }
  if (look.cut == 3) {
    c.middle = Lerp(c.main, c.accent, 0.4f);
    c.hem = pose.outfit == Art::Outfit::Festival ? Lerp(c.main, c.pale, 0.3f) : Lerp(c.main, c.accent, 0.35f);
  }
  if (look.cut == 4) {
    c.bodice = c.over = Lerp(Tone(c.main, -0.62f), Rgb(0x1E2050), 0.5f);
    c.trim = c.knot = gold;
  }
  if (look.cut == 6) {
    c.bodice = c.pale;
    c.panel = c.knot = c.main;
    c.middle = c.main;
  }
  if (look.cut == 8) {
    c.bodice = c.over = Rgb(0x34303F);
    c.middle = c.panel = c.main;
    c.trim = silver;
  }
  // On stage with a dress, what the cut chose for the garments is replaced altogether; just main,
  // accent, pale and dark carry over. The cut still counts below, but through fresh questions.
  if (pose.outfit != Art::Outfit::Stage || !pose.dress) return c;
  c.trim = gold;
  c.knot = c.main;
  if (pose.dress == 1) {
    c.bodice = c.over = c.pale;
    // From afar a pale panel between white ones would be a bare belly; the third group's is laced.
    c.panel = look.cut == 1 ? c.main : Lerp(c.main, c.pale, look.cut == 0 ? 0.15f : 0.55f);
    c.hem = Lerp(c.main, c.pale, look.cut == 1 ? 0 : 0.25f);
    c.middle = look.cut == 1 ? c.dark : light;
    c.under = c.main;
  } else {
    c.bodice = c.over = night;
    c.panel = look.cut == 0 ? light : c.main;
    c.hem = Tone(c.main, 0.1f);
    c.middle = c.main;
    c.under = light;
  }
  return c;
}

// Checks the finished choice, so that neither cut nor stage dress can bring in a large piece that
// looks bare. Bodice and over fall back to the main colour, the other four to a darker tone of it,
// which keeps them apart from the bodice. Trim and knot are left as they are.
Colors ColorsOf(const Art::Look& look, const Art::Pose& pose) {
  Colors c = dyesOf(look, pose);
  for (auto* cloth : {&c.bodice, &c.over, &c.panel, &c.hem, &c.middle, &c.under})
    if (PassesForSkin(*cloth)) *cloth = cloth == &c.bodice || cloth == &c.over ? c.main : Tone(c.main, -0.25f);
  return c;
}

// A sheet whose open edges are folded back by `thick`, so that it does not look like paper. The
// index sums rely on rows of across + 1 points, one row after the other. A closed sheet meets
// itself at the sides and gets rims just at its first and last row.
Mesh Cloth(int across, int along, const Surface& at, bool closed, float thick) {
  Mesh mesh = Sheet(across, along, at, closed);
  // From one corner along an edge; `inwards` leads to the next row.
  auto rim = [&](int corner, int step, int inwards, int count, bool reversed) {
    // Taken before the loop adds points, since the faces below count the new inner edge from here.
    auto first = (uint32_t)mesh.points.size();
    for (int k = 0; k <= count; k++) {
      // `edge` refers into the vector while `in` is a copy. Adding a point may move the vector's
      // memory, so all writing through `edge` has to be done before push_back.
      Point &edge = mesh.points[corner + k * step], in = edge;
      // `out` points from the neighbouring row across the edge and away from the cloth. The old
      // normal is saved here because the inner point is still set back along it after the edge's
      // own normal has been bent outwards for a rounded look.
      Vec3 out = Unit(edge.at - mesh.points[corner + k * step + inwards].at), normal = edge.normal;
      in.at = in.at - normal * thick;
      edge.normal = Unit(normal + out * 0.8f);
      in.normal = Unit(out - normal * 0.3f);
      mesh.points.push_back(in);
    }
    for (int k = 0; k < count; k++) {
      uint32_t a = corner + k * step, b = a + step, c = first + k, d = c + 1;
      // Opposite edges are walked in the same direction, so one of each pair needs its corners
      // swapped for its rim to face outwards.
      if (reversed) {
        std::swap(a, b);
        std::swap(c, d);
      }
      mesh.faces.push_back({a, c, b});
      mesh.faces.push_back({b, c, d});
    }
  };
  int row = across + 1;
  rim(0, 1, row, across, false);
  // The last row begins at row * along, and its inner neighbour is one row back. With 4 across, a
  // row has 5 points, so point 5 * along looks to 5 * along - 5.
  rim(row * along, 1, -row, across, true);
  if (!closed) {
    rim(0, row, 1, along, true);
    rim(across, row, -1, along, false);
  }
  return mesh;
}

// A copy set back along the normals and turned over, to be seen from within; the cloth itself is
// not changed.
Mesh Lining(const Mesh& cloth, float behind) {
  Mesh inner = cloth;
  for (auto& point : inner.points) point.at = point.at - point.normal * behind;
  return inner.Flipped();
}

// Belongs to the thread, not to a Dresser: the Dresser constructed last on a thread decides how
// finely Printed paints there.
static thread_local float fineness = 1;

// Returns the kept picture of that name or paints it now. On a hit neither the size nor the
// painter is looked at, so the name must tell everything the picture depends on, its colours above
// all.
Paint Printed(const std::string& plainName, int width, int height, float dots, const std::function<void(Canvas&)>& painter) {
  // Coarse pictures get a name of their own, or one painted for a distant figure would turn up on
  // a near one.
  auto name = fineness < 1 ? plainName + " from afar" : plainName;
  dots *= fineness;
  static std::mutex mutex;
  static std::map<std::string, Paint> kept;
  static float size = 0;
  {
    // The lock covers just the lookup and is let go before painting, so threads need not wait for
    // each other's pictures. Two may then paint the same name at once; try_emplace below keeps the
    // first and hands it to both.
    std::lock_guard lock(mutex);
    if (auto found = kept.find(name); found != kept.end()) return found->second;
  }
  Canvas::Finer finer(dots);
  auto canvas = std::make_shared<Canvas>(width, height);
  painter(*canvas);
  std::lock_guard lock(mutex);
  // Pictures of one person are painted one after the other: a hundred megabytes hold all that comes again soon.
  size += (float)width * (float)height * dots * dots;
  // `size` counts dots. A sleeve of 96 by 230 at 2 dots per unit adds 88,320, so some 283 of them
  // fill the store. It is then emptied as a whole; nothing tracks which pictures are old.
  if (size > 25e6f) {
    kept.clear();
    size = 0;
  }
  return kept.try_emplace(name, std::move(canvas)).first->second;
}

// The order counts: the same two colours swapped make another name, and so another picture.
std::string NameOf(std::initializer_list<Color> colors) {
  std::string name;
  for (auto color : colors) name += color.ToText();
  return name;
}

// ---- the wearer

Dresser::Dresser(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones)
  : bodies(bodies), look(look), pose(pose), bones(bones), colors(ColorsOf(look, pose)) {
  using Art::Stance;
  // Has to be set before anything is printed for this figure, because Printed reads it rather than
  // the pose.
  fineness = pose.print;
  for (auto [stance, flies] :
    {std::pair{Stance::Jump, 1.f}, {Stance::Twirl, 1.f}, {Stance::Run, 0.6f}, {Stance::Skip, 0.6f}, {Stance::Cheer, 0.6f}})
    if (pose.stance == stance) lively = flies;
  lively += bones.flight;
  // Index 0 is the side of -1, index 1 that of +1. The extra knots close above and below the knee
  // keep the bend short. `girths` holds half the distance between opposite sides of the leg at the
  // same 24 steps; BesideLegs uses one index for both lists, so the two step counts must change
  // together.
  for (int i : {0, 1}) {
    auto& leg = bones.legs[i];
    legs[i] = Curve({leg.hip, Mix(leg.hip, leg.knee, 0.9f), Mix(leg.knee, leg.ankle, 0.1f), leg.ankle}, 24);
    for (int k = 0; k <= 24; k++)
      girths[i].push_back((bones.OnLeg(i ? 1 : -1, 0.25f, k / 24.f) - bones.OnLeg(i ? 1 : -1, 0.75f, k / 24.f)).Length() / 2);
  }
}

// From afar half the steps do, rounded up so that 1 stays 1 and 5 becomes 3.
int Dresser::steps(int fine) const { return pose.print < 1 ? (fine + 1) / 2 : fine; }

// Angles are in degrees with 0 in front. The point is on the calm body; callers take it into the
// pose with bones.OnTrunk.
Vec3 Dresser::Trunk(float angle, float y, float ease) const { return OnBody(angle / 360, y, ease); }

// Finds the angle at which the body is as wide as p.x by halving a quarter turn nine times, to
// within about 0.2 degrees. This needs x to grow from the front to the side. A p.x beyond the
// body's width ends up at the side, and a negative one is mirrored.
Vec3 Dresser::Front(Vec2 p, float ease) const {
  float low = 0, high = 0.25f;
  for (int i = 0; i < 9; i++) {
    float middle = (low + high) / 2;
    (OnBody(middle, p.y).x < std::abs(p.x) ? low : high) = middle;
  }
  return OnBody(p.x < 0 ? -low : low, p.y, ease);
}

// A closed ring between two rims that may rise and fall with the angle. It starts at -180 degrees,
// so the seam lies at the back and u = 0.5 is the front.
Mesh Dresser::Around(const Rim& top, const Rim& bottom, const Ease& ease, int rows, int across, float from, float to) const {
  Mesh mesh = Cloth(
    steps(across), steps(rows),
    [&](float u, float v) {
      float angle = u * 360 - 180;
      return bones.OnTrunk(Trunk(angle, Lerp(top(angle), bottom(angle), v), ease(angle, v)));
    },
    true);
  // Turns the share of the way down into a place between the heights `from` and `to`, so that
  // pieces of different length can share one print. With 0 to 200, a point at height 84 gets 0.42.
  // Equal values, such as 0 and 0, leave the plain share.
  for (auto& point : mesh.points) {
    float angle = point.paint.x * 360 - 180;
    if (to > from) point.paint.y = (Lerp(top(angle), bottom(angle), point.paint.y) - from) / (to - from);
  }
  return mesh;
}

// Like Around but open in front: `open` gives half the gap in degrees at a height, so 20 lets the
// cloth run from 20 to 340.
Mesh Dresser::Coat(
  const Rim& top, const Rim& bottom, const std::function<float(float)>& open, const Ease& ease, int rows, int across) const {
  // The gap needs a height and the height needs an angle. The rims at the back, 180 degrees, give
  // the first height; the true one follows once the angle is known.
  auto place = [&](float u, float v) {
    float y = Lerp(top(180), bottom(180), v), angle = Lerp(open(y), 360 - open(y), u);
    return Vec2{angle, Lerp(top(angle), bottom(angle), v)};
  };
  Mesh mesh = Cloth(
    steps(across), steps(rows),
    [&](float u, float v) {
      auto [angle, y] = place(u, v);
      return bones.OnTrunk(Trunk(angle, y, ease(angle, v)));
    },
    false);
  // Goes through `place` again so that the print sits where the cloth is. Both sides read the same
  // half of the picture: 20 and 340 degrees both land at 0.556.
  for (auto& point : mesh.points) {
    auto [angle, y] = place(point.paint.x, point.paint.y);
    point.paint = {0.5f + std::min(angle, 360 - angle) / 360, (y - paintTop) / (paintEnd - paintTop)};
  }
  return mesh;
}

// A panel on the front between two lines, each walked by the same share v. The steps are used as
// given, without the halving that the rings get from afar.
Mesh Dresser::Laid(const std::vector<Vec3>& left, const std::vector<Vec3>& right, float lift, int across, int along) const {
  return Cloth(across, along, [&](float u, float v) { return bones.OnTrunk(Front(Mix(At(left, v), At(right, v), u), lift)); }, false);
}

// Painters work with x = 0 at the middle of the front and real heights for y; 360 units of width
// match the ring's 360 degrees. The folds come last, so they shade the pattern too. `loose` is not
// part of the key: callers who pass it must let `name` tell it.
Paint Dresser::Print(const std::string& name, const std::function<void(Canvas&)>& painter, Color loose) const {
  auto& c = colors;
  return Printed(name + NameOf({c.main, c.bodice, c.panel, c.trim}), 360, (int)(paintEnd - paintTop), 2, [&](Canvas& p) {
    auto placed = p.Place({180, -paintTop});
    painter(p);
    PaintTrunkFolds(p, loose.a > 0 ? loose : c.bodice, loose.a > 0);
  });
}

// A frame for things fastened to the trunk, taken from the posed surface, so it leans with the
// body. `ease` lifts it off along the frame's own outward direction.
Frame Dresser::Pin(float angle, float y, float ease, float tilt) const {
  // Wide apart: what is fastened rests on all around it.
  auto at = [&](float a, float h) { return bones.OnTrunk(Trunk(a, h, 0)); };
  Vec3 down = Unit(at(angle, y + 12) - at(angle, y - 8)), right = Unit(at(angle + 20, y) - at(angle - 20, y)),
       near = Unit(Cross(right, down));
  return Frame::Along(at(angle, y) + near * ease, down, near) * Frame::Turned(0, 0, tilt);
}

// Cloth below the hips goes with the thigh that pushes it, lies on one that is raised, and falls back where none does.
Vec3 Dresser::Hang(Vec3 p, float hem) const {
  // It swings away from where the hips have gone, and rises on that side; in the air it floats.
  float low = Smooth(255, 450, p.y), sway = std::clamp((bones.chest.at.x - bones.hips.at.x) * 1.5f, -26.f, 26.f);
  // All of it is scaled by `low`, 0 down to height 255 and 1 from 450 on, so the waist stays put.
  // With `lively` at 1, a low point at x = 100 moves out to 116 before the sway. Heights grow
  // downwards, so subtracting lifts.
  p = {p.x * (1 + 0.16f * lively * low) + sway * low, p.y - low * (sway * p.x / 260 + lively * (20 + 0.12f * p.x - 0.06f * p.z)),
    p.z * (1 + 0.16f * lively * low)};
  // The turn grows with `low` as well, which winds the cloth: a swirl of 0.1 turns the hem by 36
  // degrees and the waist not at all.
  if (float twist = bones.swirl * 2 * Engine::pi * low; twist) {
    float c = std::cos(twist), s = std::sin(twist);
    p = {p.x * c + p.z * s, p.y, p.z * c - p.x * s};
  }
  p += Vec3{bones.drift.x * 0.4f, bones.drift.y * 0.3f, std::max(bones.drift.z, -0.2f)} * (60 * low);  // never off her legs
  Vec3 calm = bones.OnTrunk(p);
  // Above the thighs the pose of the trunk is enough. The pull of the legs below starts from 0 at
  // this same height, so it brings no step.
  if (p.y < 262) return calm;
  Vec3 led[2];
  float follow[2], seated = 1, lifted = 0;
  for (int i : {0, 1}) {
    auto& leg = bones.legs[i];
    // 304 of cloth length is matched to one thigh. A thigh of 152 gives a share of 0.5, and short
    // legs get the cloth squeezed to fit.
    float side = i ? 1 : -1, thick = girths[i][2], thigh = (leg.knee - leg.hip).Length(), share = thigh / 304;
    Vec3 off = p - Vec3{side * 36, 300, 0}, way = bones.hips.Back(leg.knee) - bones.hips.Back(leg.hip);
    // 0 while the thigh points down along the hips, 1 once it is about level with the seat.
    // `moved` is how far the knee has gone sideways or forwards.
    float lift = Smooth(0.1f, 0.9f, 1 - way.y / thigh), moved = std::sqrt(way.x * way.x + way.z * way.z);
    // The smaller lift counts as sitting, which takes both thighs; the larger one tells whether
    // either is raised.
    seated = std::min(seated, lift);
    lifted = std::max(lifted, lift);
    // Near 1 where the cloth lies on the side the thigh moves to, near -1 behind it. The floor of
    // 20 calms points close to the leg's axis, and a thigh that has hardly moved gives 0.
    float ahead = moved > 1 ? (way.x * off.x + way.z * p.z) / moved / std::max(20.f, std::sqrt(off.x * off.x + p.z * p.z)) : 0;
    // For a lowered thigh, cloth ahead of it follows by up to 0.95 and cloth beside it by 0.45. A
    // raised one takes hold sooner, in full at height 318 instead of 400.
    follow[i] = Smooth(262, Lerp(400, 318, lift), p.y) * Lerp(0.45f + 0.5f * ahead, Smooth(-0.6f, 0.2f, ahead), lift);
    // On a lap it lies flat and falls off at the sides.
    float beside = std::max(0.f, off.x * side - thick - 6);
    // Cloth 20 beyond the edge of a level thigh is drawn in by 15 and, in the next line, let down
    // by 18.
    off.x -= side * beside * 0.75f * lift;
    off.z = Lerp(off.z, std::clamp(off.z, -thick, thick + 5 + off.z * 0.1f) - beside * 0.9f, lift);
    // A raised thigh points forwards itself, so the hips' forward direction could no longer serve
    // as the frame's second axis; it gives way to upwards.
    auto upper = Frame::Along(leg.hip, leg.knee - leg.hip, bones.hips.near * (1 - lift) - bones.hips.down * lift);
    led[i] = upper({off.x, off.y * share, off.z});
    // Beyond the knee it hangs down again.
    if (off.y > 304)
      led[i] = Mix(led[i], upper({off.x, thigh, off.z}) + bones.hips.down * ((off.y - 304) * share), Smooth(304, 380, off.y));
  }
  // Both legs have their say between x = -70 and 70, half each in the middle, so the cloth does
  // not tear between them.
  float right = Smooth(-70, 70, p.x);
  Vec3 at = Mix(Mix(calm, led[0], follow[0]), Mix(calm, led[1], follow[1]), right);
  // Thighs push a short skirt before them, but lift it only when they are raised themselves. A long one lies on the knee.
  if (hem < 500) at.y = std::max(at.y, Lerp(calm.y, at.y, Smooth(0.1f, 0.5f, lifted)));
  // What does not hang from her knees lies around her on the seat.
  if (seated > 0) {
    Vec3 off = bones.hips.Back(at);
    // Counts cloth more than 44 below the hips and behind the knees, in full from 70 behind.
    float edge = bones.hips.Back(bones.legs[0].knee).z, deep = std::max(0.f, off.y - 44), lies = Smooth(edge - 5, edge - 70, off.z);
    Vec3 aside = Unit({off.x, 0, std::min(off.z, 0.f) * 0.6f});
    // Just 6 percent of the extra depth is kept and the rest spreads outwards, by 26 at most:
    // cloth 144 down ends at 50 and moves out about 21.
    at = Mix(at, bones.hips(Vec3{off.x, off.y - deep * 0.94f, off.z} + aside * (26 * (1 - std::exp(-deep / 60)))), seated * lies);
  }
  // Little figures have short legs: a long skirt falls closed to just above their shoes, behind a little higher.
  if (bones.isSmall && look.bottom == Art::Bottom::Long) {
    constexpr float hip = 262, hem = 770;
    float end = bones.floor - Lerp(54, 40, Smooth(-60, 20, p.z));
    at.y = Lerp(at.y, Lerp(bones.OnTrunk({p.x, hip, p.z}).y, end, (p.y - hip) / (hem - hip)), Smooth(0.95f, 0.8f, seated));
  }
  // Comes after the moves above, any of which may have carried the cloth into a leg.
  at = BesideLegs(at, 5);
  // Trains spread on the ground.
  if (float below = at.y - bones.floor + 12; bones.isSmall && below > 0) at.y -= below * 0.8f;
  return at;
}

// Pushes a point straight out from the nearest point of each leg's curve until it clears the girth
// there plus `ease`. The second leg goes last, so its distance is the one that surely holds.
Vec3 Dresser::BesideLegs(Vec3 at, float ease) const {
  for (int i : {0, 1}) {
    float best = 1e9f;
    size_t nearest = 0;
    for (size_t k = 0; k < legs[i].size(); k++)
      if (float far = (legs[i][k] - at).Length(); far < best) {
        best = far;
        nearest = k;
      }
    float need = girths[i][nearest] + ease;
    // A point right on the curve has no direction to be pushed in and stays where it is.
    if (best < need && best > 0.01f) at = legs[i][nearest] + Unit(at - legs[i][nearest]) * need;
  }
  return at;
}

namespace {

// How a strip that repeats around is laid out: there and back again.
float mirrored(float turns) {
  // 0.5 and 1.5 both give 0.5. The strip meets its own edge at each turn back, so its picture need
  // not match from left to right.
  float x = turns - 2 * std::floor(turns / 2);
  return x > 1 ? 2 - x : x;
}

}

namespace {

// Gives a point of a tier before it hangs: `v` runs from the upper edge to the lower, `more` sets
// it further out.
Vec3 onTier(const Dresser& d, const Bell& bell, const Tier& tier, float angle, float v, float more = 0) {
  float folds = angle / 360 * tier.folds, fold = tier.isPressed ? Pleat(folds) : Gather(folds);
  // Nobody's folds are alike.
  float depth = tier.depth * (tier.isPressed ? 1 : 1 + 0.3f * std::sin(std::floor(folds + 100) * 2.4f));
  // Comes after the fold is worked out, so folds keep their number and just bunch up. The shift
  // stays below a quarter of a fold, which with 20 folds is under 4.4 degrees.
  if (!tier.isPressed) angle += Sin(angle * 2 + 40) * 180 / tier.folds * 0.3f + Sin(angle * 5) * 180 / tier.folds * 0.18f;
  float c = Cos(angle), behind = std::max(0.f, -c), turn = std::abs(angle > 180 ? 360 - angle : angle);
  float to = tier.to + tier.back * behind + tier.slant * Smooth(tier.open, 150, turn), y = Lerp(tier.from, to, v);
  Vec3 waist = d.Trunk(angle, bell.top, 2), way{Sin(angle), 0, c};
  Vec3 hem{bell.flare * way.x, 0, bell.flare * way.z * (c > 0 ? bell.deep : bell.deep * 1.1f)};
  // Above the bell's top the cloth keeps to the waist; below its hem it goes on widening, up to
  // 1.4 times the way.
  float share = std::pow(std::clamp((y - bell.top) / (bell.hem - bell.top), 0.f, 1.4f), bell.curve);
  // The puff is 0 at both edges, so it does not move the seams. Folds open towards the hem, and (1
  // + fold) / 2 makes a pleat's -1 to 1 into 0 to 1, so that it pushes outwards and not into the
  // body.
  float out = Lerp(tier.out, tier.end, v * v) + tier.puff * std::sin(Engine::pi * std::pow(v, 1.4f)) +
    depth * std::pow(v, 1.2f) * (1 + fold) / 2 + more;
  return Vec3{Lerp(waist.x, hem.x, share), y - (tier.isPressed ? 0 : fold * depth * 0.3f * v), Lerp(waist.z, hem.z, share)} + way * out;
}

}

// An apron is centred in front and wins over an opening; an opening of 30 runs from 30 to 330;
// otherwise it is a full ring with its seam behind.
static float angleOn(const Tier& tier, float u) {
  if (tier.apron > 0) return (u * 2 - 1) * tier.apron;
  return tier.open > 0 ? tier.open + u * (360 - 2 * tier.open) : u * 360 - 180;
}

Mesh Dresser::Make(const Bell& bell, const Tier& tier) const {
  // Six columns draw one fold. Rows come one to 24 units, so a length of 200 gets 8, within 4 to
  // 12; a puff needs 16 for its curve.
  int along = tier.puff > 0 ? 16 : std::clamp((int)((tier.to - tier.from + tier.slant) / 24), 4, 12), around = tier.folds * 6;
  // Finer below the waist, where it is rounder.
  auto down = [&](float v) { return tier.from < bell.top + 40 ? std::pow(v, 1.5f) : v; };
  Mesh mesh = Cloth(
    steps(around), steps(along), [&](float u, float v) { return Hang(onTier(*this, bell, tier, angleOn(tier, u), down(v)), bell.hem); },
    tier.open <= 0 && tier.apron <= 0);
  // Uses the same `down` as the shape, or the print would slide along it. One pass of the strip
  // covers two folds, so a closed ring joins without a jump if its folds are a multiple of four.
  for (auto& point : mesh.points) point.paint = {mirrored((angleOn(tier, point.paint.x) + 180) / 720 * tier.folds), down(point.paint.y)};
  return mesh;
}

Mesh Dresser::Frill(const Bell& bell, const Tier& tier, float above, float below, int folds, float depth) const {
  float length = tier.to - tier.from;
  Mesh mesh = Cloth(
    steps(folds * 4), 2,
    [&](float u, float v) {
      float angle = angleOn(tier, u), gather = 1 + Gather(angle / 360 * folds);
      // Starts on the tier, `above` its lower edge and 4 beneath its surface, so the seam is
      // hidden. At length 200 and `above` 10 that is v = 0.95; the tier must have some length.
      Vec3 p = onTier(*this, bell, tier, angle, 1 - above / length, -4 + v * depth * gather / 2);
      p.y += (above + below) * v - gather * depth * 0.2f * v;
      // Hung with the tier's own hem, so that both move alike.
      return Hang(p, bell.hem);
    },
    tier.open <= 0 && tier.apron <= 0);
  for (auto& point : mesh.points) point.paint.x = mirrored((angleOn(tier, point.paint.x) + 180) / 360 * folds);
  return mesh;
}

// ---- limbs

Mesh Dresser::Sleeve(int side, float from, float to, const Girth& more, int along, int around) const {
  // `more` is asked with 0 to 360 degrees and the share of this sleeve, not of the arm.
  return Cloth(
    steps(around), steps(along), [&](float u, float v) { return bones.OnArm(side, u, Lerp(from, to, v), more(u * 360, v)); }, true);
}

Mesh Dresser::SetIn(int side, float to, const Girth& more, int along, int around) const {
  constexpr float joins = 0.08f;
  constexpr int rows = 6;
  around = steps(around);
  along = steps(along);
  auto& arm = bones.arms[side > 0];
  Vec3 upper = Unit(arm.elbow - arm.shoulder), end = Mix(arm.shoulder, arm.elbow, 2 * joins), root = bones.OnTrunk({side * 40.f, 19, -2});
  // An arm that is raised or lies before her has its fold there.
  float hangs = Smooth(-0.5f, 0.1f, Dot(Unit(arm.shoulder - root), upper));
  // For a raised arm the start moves in line with the arm, 12 before the shoulder; otherwise the
  // sleeve would double back on itself.
  root = Mix(arm.shoulder - upper * 12, root, hangs);
  // Over the head of the bone, which little ones hardly have.
  Vec3 round = bones.isSmall ? arm.shoulder : arm.shoulder + bones.chest.Turn({side * 7.f, -5, 0}) * hangs;
  // The first six rows cross the shoulder, whatever `along` is; the others share the arm.
  auto armAt = [=](float v) {
    float row = v * (float)(along + rows);
    if (row < rows) return Lerp(setIn, joins, row / rows);
    float x = (row - rows) / (float)along;
    return Lerp(joins, to, to > 0.6f ? x - 0.12f * std::sin(2 * Engine::pi * (x - 0.5f)) : x);  // more of them around the elbow
  };
  auto share = [=](float t) { return (t - setIn) / (to - setIn); };
  auto mesh = Cloth(
    around, along + rows,
    [&](float u, float v) {
      float t = armAt(v), out = more(u * 360, share(t));
      if (t >= joins) return bones.OnArm(side, u, t, out);
      float s = (t - setIn) / (joins - setIn);
      Vec3 way = Unit(Mix(round - root, end - round, s)), ring = bones.OnArm(side, u, joins, out) - end, both = upper + way;
      // Turns the ring of the arm from the arm's direction into that of the curve, by the smallest
      // turn between them. It divides by 0 if the two are exactly opposite.
      ring = ring - both * (Dot(ring, both) / (1 + Dot(upper, way))) + way * (2 * Dot(ring, upper));
      // A curve from root to end, bent towards `round`, with the ring narrowed to 0.7 where it
      // starts inside the trunk.
      return root * ((1 - s) * (1 - s)) + round * (2 * s * (1 - s)) + end * (s * s) + ring * Lerp(0.7f, 1.f, Smooth(0, 0.8f, s));
    },
    true);
  Sleek(mesh, around, along + rows, to > 0.6f ? 4 : 2);
  // Rows are spaced unevenly, so their number would stretch the print; the true share of the arm
  // is stored.
  for (auto& point : mesh.points) point.paint.y = share(armAt(point.paint.y));
  return mesh;
}

void Dresser::Yoke(Color color) {
  // The neckline lies at 10 in front and at 2 from the sides to the back.
  auto neck = [](float a) { return 2 + 8 * std::pow(std::max(0.f, Cos(a)), 3.f); };
  auto tucked = Print("yoke" + NameOf({color}), [&](Canvas& p) {
    p.Fill(Art::Box(-180, -30, 360, 250), Brush::Down(0, 70, {{0, Tone(color, 0.12f)}, {1, color}}));
    for (int i = -4; i <= 4; i++) {
      p.Stroke({{i * 7.f, 0}, {i * 7.5f, 90}}, 1.4f, Tone(color, 0.3f));
      p.Stroke({{i * 7.f + 1.2f, 0}, {i * 7.5f + 1.2f, 90}}, 0.7f, LineOn(color).WithAlpha(0.5f));
    }
  });
  Add(Around(neck, [](float) { return 84.f; }, [](float, float) { return 1.7f; }, 12, 44, paintTop, paintEnd), color, tucked);
  // Sleeves that begin below the shoulder leave it to the yoke.
  if (look.sleeves != Art::Sleeves::Puff && look.sleeves != Art::Sleeves::Jacket)
    for (int side : {-1, 1}) Add(SetIn(side, 0.15f, [](float, float) { return 1.9f; }, 6, 28), color);
  Add(Around([&](float a) { return neck(a) - 4; }, [&](float a) { return neck(a) + 5; }, [](float, float) { return 3.2f; }, 2, 64, 0, 0),
    colors.pale);
}

void Dresser::Ruffle(int side, float from, float to, float ease, float flare, int gathers, Color color) {
  auto mesh =
    Sleeve(side, from, to, [=](float a, float v) { return ease + v * flare * (0.7f + 0.45f * Gather(a / 360 * gathers)); }, 2, gathers * 4);
  if (to < from) mesh.Flipped();
  // The inside shows where the ruffle stands off, so it gets a darker lining without an outline.
  Add(Lining(mesh), Material{.color = Tone(color, -0.14f), .lineWidth = 0});
  Add(mesh, color);
}

// Angles run from -180 to 180 here, unlike Sleeve's 0 to 360, so a `more` made for one does not
// fit the other.
Mesh Dresser::Leg(int side, float from, float to, const Girth& more, int along, int around) const {
  return Cloth(
    steps(around), steps(along), [&](float u, float v) { return bones.OnLeg(side, u - 0.5f, Lerp(from, to, v), more(u * 360 - 180, v)); },
    true);
}

// ---- small things

void Dresser::Add(const Mesh& mesh, Color color, Paint paint, Stuff stuff, float nearer) {
  bodies.push_back({mesh, {.stuff = stuff, .color = color, .paint = std::move(paint), .nearer = nearer}});
}

namespace {

// A ribbon's loop from the knot outwards, one unit long.
Mesh loopOf(int around, int along) {
  return Sheet(
    around, along,
    [](float u, float t) {
      // The sine crowds the rings towards the outer end, where the loop closes fast: half of t is
      // already 0.71 of the way.
      float v = std::sin(t * Engine::pi / 2), a = u * 2 * Engine::pi, s = std::sin(a), c = std::cos(a);
      // A fan that opens from the knot; its outer edge is drawn in where the ribbon turns back.
      float tall = 0.13f + 0.42f * std::pow(v, 0.8f), end = std::sqrt(std::max(0.f, 1 - std::pow(v, 9.f)));
      float pleat = 1 - 0.14f * (1 - v) * std::abs(std::sin(a * 2.5f)), dent = 0.1f * std::pow(v, 6.f) * c * c;
      // The power is taken of the size alone and the sign put back, because a negative number to
      // the power 0.8 is not a number.
      return Vec3{v * 1.04f - dent, -std::copysign(std::pow(std::abs(s), 0.8f), s) * tall * end * pleat - v * v * 0.12f,
        c * (0.08f + 0.1f * std::sin(v * 2.6f)) * end + 0.08f * v};
    },
    true);
}

// Built once and shared. Bow multiplies the size by pose.print, so a bow of 40 at 0.5 counts as 20
// and gets the plain mesh.
const Mesh& loop(float size) {
  static const Mesh fine = loopOf(32, 14), plain = loopOf(16, 7);
  return size > 24 ? fine : plain;
}

const Mesh& knot() {
  static const Mesh made = Sheet(
    10, 7,
    [](float u, float v) { return Vec3{0.2f * Sin(u * 360) * Sin(v * 180), -0.25f * Cos(v * 180), 0.2f * Cos(u * 360) * Sin(v * 180)}; },
    true);
  return made;
}

// One end of the ribbon that hangs down, with a cut like a swallow's tail.
const Mesh& tail() {
  static const Mesh made = Cloth(
    4, 9,
    [](float u, float v) {
      // At the very end the middle is drawn up by 0.1 and the corners reach down by 0.1, which
      // makes the cut.
      float x = u * 2 - 1, notch = v > 0.85f ? (v - 0.85f) / 0.15f * (std::abs(x) - 0.5f) * 0.2f : 0;
      float wide = 0.09f + 0.16f * std::pow(v, 0.7f);
      return Vec3{x * wide + 0.34f * v, v + notch, 0.06f * std::sin(v * 7) + 0.05f + 0.04f * std::cos(x * 3)};
    },
    false, 0.03f);
  return made;
}

}

void Dresser::Bow(const Frame& at, float size, Color color, float tails, Color edge, float away) {
  constexpr auto stuff = Stuff::Silk;
  auto print = Printed("bow" + NameOf({color, edge}), 48, 48, 2, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, 48, {{0, Tone(color, -0.24f)}, {0.4f, color}, {1, Tone(color, 0.25f)}}));
    if (edge.a > 0) c.Fill(Art::Box(0, 28, 48, 3), edge);
    for (float x : {4.f, 14.f, 24.f, 43.f})
      c.Fill(
        {{x - 0.8f, 0}, {x + 0.8f, 0}, {x, 22 + std::fmod(x * 7, 16.f)}}, Lerp(Tone(color, -0.6f), Rgb(0x6A3A5E), 0.3f).WithAlpha(0.75f));
  });
  auto ribbon = Printed("tail" + NameOf({color, edge}), 24, 72, 2, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, 72, {{0, Tone(color, -0.24f)}, {0.3f, color}, {1, Tone(color, 0.15f)}}));
    if (edge.a > 0) c.Fill(Art::Box(0, 58, 24, 3), edge);
    if (edge.a > 0) c.Fill(Art::Box(0, 63, 24, 1.5f), edge);
  });
  Mesh bow, ends;
  for (float side : {1.f, -1.f}) {
    bow.Add(loop(pose.print * size).Placed(at * Frame{{side * size, 0, 0}, {0, size, 0}, {0, 0, size}, {}}));
    if (tails > 0)
      ends.Add(tail().Placed(at * Frame::Turned(0, -away, 0) * Frame{{side * size, 0, 0}, {0, size * tails, 0}, {0, 0, size}, {}}));
  }
  if (tails > 0) Add(ends, color, ribbon, stuff);
  Add(bow, color, print, stuff);
  // Sits a little in front to cover the place where both loops begin.
  Add(knot().Placed(at * Frame{{size, 0, 0}, {0, size, 0}, {0, 0, size}, {0, 0, size * 0.14f}}), Tone(color, 0.1f), nullptr, stuff);
}

void Dresser::Belt(float from, float to, float ease, Color color, Paint paint, Stuff stuff) {
  Add(Around([=](float) { return from; }, [=](float) { return to; }, [=](float, float) { return ease; }, 3, 48, 0, 0), color,
    std::move(paint), stuff);
}

void Dresser::Flower(const Frame& at, float size, Color color) {
  static const Mesh petals = Cloth(
    40, 3,
    [](float u, float v) {
      // Five humps make the petals, from 0.6 in the clefts to 1 at the tips. The least radius
      // keeps the inner ring from shrinking to one point.
      float edge = 0.6f + 0.4f * std::pow(std::abs(std::sin(u * 5 * Engine::pi)), 0.6f), r = std::max(v, 0.02f) * edge;
      return Vec3{Sin(u * 360) * r, -Cos(u * 360) * r, 0.3f * r * r + 0.12f};
    },
    true, -0.14f)
                               .Flipped()
                               .Smoothed();
  Add(petals.Placed(at * Frame{}.Scaled(size)), color);
  Button(at * Frame{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, size * 0.15f}}, size * 0.28f, gold);
}

void Dresser::Button(const Frame& at, float size, Color color) {
  static const Mesh round = Sheet(
    10, 6, [](float u, float v) { return Vec3{Sin(u * 360) * Sin(v * 180), -Cos(u * 360) * Sin(v * 180), -0.5f * Cos(v * 180)}; }, true);
  Add(round.Placed(at * Frame{}.Scaled(size)), color, nullptr, Stuff::Metal);
}

void Dresser::Star(const Frame& at, float size, Color color) {
  static const Mesh star = [] {
    Mesh mesh;
    auto corner = [](int i) { return Vec3{Sin(i * 36.f), -Cos(i * 36.f), 0} * (i % 2 ? 0.46f : 1); };
    auto facet = [&](Vec3 a, Vec3 b, Vec3 c) {
      auto first = (uint32_t)mesh.points.size();
      // Corners are not shared between facets: each keeps the normal of its own, so the edges stay
      // sharp.
      for (auto at : {a, b, c}) mesh.points.push_back({.at = at, .normal = Unit(Cross(b - a, c - a)), .paint = {}, .edge = 1, .grain = {}});
      mesh.faces.push_back({first, first + 1, first + 2});
    };
    for (int i = 0; i < 10; i++) {
      // Ten corners 36 degrees apart, by turns at 1 and 0.46, make five points. The back takes its
      // corners in the other order to face away.
      facet({0, 0, 0.45f}, corner(i), corner(i + 1));
      facet({0, 0, -0.1f}, corner(i + 1), corner(i));
    }
    return mesh;
  }();
  Add(star.Placed(at * Frame{}.Scaled(size)), color, nullptr, Stuff::Metal);
}

void Dresser::Cord(const std::vector<Vec3>& way, float width, Color color) {
  Add(Tube(
        Curve(way, 20), [=](float) { return Section{width, width}; }, [](float) { return Vec3{0.3f, 0.2f, 1}; }, 8),
    color, nullptr, Stuff::Metal);
}

}
