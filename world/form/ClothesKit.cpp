#include "ClothesKit.h"

#include <map>
#include <mutex>

namespace World::Form::Tailor {

float Pleat(float turns) {
  float s = turns - std::floor(turns);
  return (s < 0.84f ? s / 0.84f : (1 - s) / 0.16f) * 2 - 1;
}

Colors ColorsOf(const Art::Look& look, const Art::Pose& pose) {
  Colors c;
  c.main = look.main;
  c.accent = look.accent;
  c.pale = Rgb(0xFFFDFB);
  c.dark = Lerp(Tone(look.main, -0.6f), Rgb(0x2C2C4E), 0.74f);
  c.bodice = c.over = c.main;
  c.panel = c.under = c.pale;
  c.middle = Lerp(c.main, c.pale, 0.42f);
  c.trim = c.accent;
  c.knot = Tone(c.main, 0.12f);
  return c;
}

Mesh Cloth(int across, int along, const Surface& at, bool closed, float thick) {
  Mesh mesh = Sheet(across, along, at, closed);
  auto number = [&](int i, int j) { return (uint32_t)(j * (across + 1) + i); };
  auto rim = [&](std::vector<uint32_t> edge, bool reversed) {
    auto first = (uint32_t)mesh.points.size();
    for (uint32_t i : edge) {
      Point in = mesh.points[i];
      in.at = in.at - in.normal * thick;
      mesh.points.push_back(in);
    }
    for (uint32_t i = 0; i + 1 < edge.size(); i++) {
      uint32_t a = edge[i], b = edge[i + 1], c = first + i, d = c + 1;
      if (reversed) {
        std::swap(a, b);
        std::swap(c, d);
      }
      mesh.faces.push_back({a, c, b});
      mesh.faces.push_back({b, c, d});
    }
  };
  std::vector<uint32_t> top, bottom, left, right;
  for (int i = 0; i <= across; i++) {
    top.push_back(number(i, 0));
    bottom.push_back(number(i, along));
  }
  for (int j = 0; j <= along; j++) {
    left.push_back(number(0, j));
    right.push_back(number(across, j));
  }
  rim(top, false);
  rim(bottom, true);
  if (!closed) {
    rim(left, true);
    rim(right, false);
  }
  return mesh.Smoothed();
}

Mesh Lining(const Mesh& cloth, float behind) {
  Mesh inner = cloth;
  for (auto& point : inner.points) point.at = point.at - point.normal * behind;
  return inner.Flipped();
}

Paint Printed(const std::string& name, int width, int height, float dots, const std::function<void(Canvas&)>& painter) {
  static std::mutex mutex;
  static std::map<std::string, Paint> kept;
  {
    std::lock_guard lock(mutex);
    if (auto found = kept.find(name); found != kept.end()) return found->second;
  }
  Canvas::Finer finer(dots);
  auto canvas = std::make_shared<Canvas>(width, height);
  painter(*canvas);
  std::lock_guard lock(mutex);
  return kept.try_emplace(name, std::move(canvas)).first->second;
}

std::string NameOf(std::initializer_list<Color> colors) {
  std::string name;
  for (auto color : colors) name += color.ToText();
  return name;
}

// ---- the wearer

namespace {

// Of the trunk: half its width, how far it reaches to the viewer and away.
struct Girdle {
  float y, width, front, back;
};
constexpr Girdle girdles[]{{-40, 19, 14, 20}, {-14, 20, 14, 21}, {0, 27, 16, 24}, {8, 42, 18, 27}, {18, 60, 21, 29}, {32, 74, 24, 30},
  {52, 75, 28, 31}, {74, 68, 33, 31}, {98, 62, 37, 30}, {122, 58, 34, 28}, {150, 51, 29, 25}, {190, 45, 26, 23}, {226, 53, 29, 30},
  {262, 64, 32, 38}, {296, 70, 33, 42}, {340, 72, 32, 40}};

Girdle girdleAt(float y) {
  size_t i = 0;
  while (i + 2 < std::size(girdles) && girdles[i + 1].y < y) i++;
  auto &a = girdles[i], &b = girdles[i + 1];
  float t = std::clamp((y - a.y) / (b.y - a.y), 0.f, 1.f);
  return {y, Lerp(a.width, b.width, t), Lerp(a.front, b.front, t), Lerp(a.back, b.back, t)};
}

std::vector<Vec3> boneOf(Vec3 a, Vec3 joint, Vec3 b) { return Curve({a, Mix(a, joint, 0.9f), Mix(joint, b, 0.1f), b}, 32); }

// Half the thickness of a leg, from hip to ankle.
float legGirth(float t) {
  constexpr float widths[]{40, 38, 35, 31, 26, 22, 21, 23, 23, 18, 14, 13};
  float x = std::clamp(t, 0.f, 1.f) * (std::size(widths) - 1);
  size_t i = std::min((size_t)x, std::size(widths) - 2);
  return Lerp(widths[i], widths[i + 1], x - i);
}

}

Dresser::Dresser(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones)
  : bodies(bodies), look(look), pose(pose), bones(bones), colors(ColorsOf(look, pose)) {
  for (int i : {0, 1}) {
    arms[i] = boneOf(bones.arms[i].shoulder, bones.arms[i].elbow, bones.arms[i].wrist);
    legs[i] = boneOf(bones.legs[i].hip, bones.legs[i].knee, bones.legs[i].ankle);
  }
}

Vec3 Dresser::Trunk(float angle, float y, float ease) const {
  auto g = girdleAt(y);
  float s = Sin(angle), c = Cos(angle), slim = Lerp(1.f, bones.slim, Smooth(40, 100, y));
  float bust = 0;
  for (float side : {-1.f, 1.f}) bust += 9 * std::exp(-std::pow((angle - side * 27) / 19, 2.f) - std::pow((y - 92) / 24, 2.f));
  return {(g.width * slim + ease) * s, y, ((c > 0 ? g.front + bust : g.back) * slim + ease) * c};
}

Vec3 Dresser::Front(Vec2 p, float ease) const {
  float width = girdleAt(p.y).width + ease;
  return Trunk(std::asin(std::clamp(p.x / width, -0.99f, 0.99f)) * 180 / Engine::pi, p.y, ease);
}

Mesh Dresser::Around(const Rim& top, const Rim& bottom, const Ease& ease, int rows, int across, float from, float to) const {
  Mesh mesh = Cloth(
    across, rows,
    [&](float u, float v) {
      float angle = u * 360 - 180;
      return bones.OnTrunk(Trunk(angle, Lerp(top(angle), bottom(angle), v), ease(angle, v)));
    },
    true);
  for (auto& point : mesh.points) {
    float angle = point.paint.x * 360 - 180;
    point.paint.y = (Lerp(top(angle), bottom(angle), point.paint.y) - from) / (to - from);
  }
  return mesh;
}

Mesh Dresser::Laid(const std::vector<Vec3>& left, const std::vector<Vec3>& right, float lift, int across, int along) const {
  return Cloth(across, along, [&](float u, float v) { return bones.OnTrunk(Front(Mix(At(left, v), At(right, v), u), lift)); }, false);
}

Frame Dresser::Pin(float angle, float y, float ease, float tilt) const {
  auto at = [&](float a, float h) { return bones.OnTrunk(Trunk(a, h, ease)); };
  Vec3 down = Unit(at(angle, y + 4) - at(angle, y - 4)), right = Unit(at(angle + 4, y) - at(angle - 4, y));
  auto frame = Frame::Along(at(angle, y), down, Cross(right, down));
  return frame * Frame::Turned(0, 0, tilt);
}

// Cloth below the hips goes with the thigh that pushes it, and falls back where none does.
Vec3 Dresser::Hang(Vec3 p) const {
  Vec3 calm = bones.OnTrunk(p);
  if (p.y < 262) return calm;
  Vec3 led[2];
  float follow[2];
  for (int i : {0, 1}) {
    auto& leg = bones.legs[i];
    Vec3 hip{i ? 36.f : -36.f, 300, 0}, off = p - hip;
    float thigh = (leg.knee - leg.hip).Length(), share = thigh / 304;
    auto upper = Frame::Along(leg.hip, leg.knee - leg.hip, bones.hips.near);
    led[i] = upper({off.x, off.y * share, off.z});
    // Beyond the knee it hangs down again.
    if (off.y > 304)
      led[i] = Mix(led[i], upper({off.x, thigh, off.z}) + bones.hips.down * ((off.y - 304) * share), Smooth(304, 380, off.y));
    Vec3 way = bones.hips.Back(leg.knee) - bones.hips.Back(leg.hip);
    float moved = std::sqrt(way.x * way.x + way.z * way.z);
    float ahead = moved > 1 ? (way.x * off.x + way.z * p.z) / moved / std::max(20.f, std::sqrt(off.x * off.x + p.z * p.z)) : 0;
    follow[i] = Smooth(262, 400, p.y) * (0.45f + 0.5f * ahead);
  }
  float right = Smooth(-70, 70, p.x);
  Vec3 at = Mix(Mix(calm, led[0], follow[0]), Mix(calm, led[1], follow[1]), right);
  // Never through a leg.
  for (auto& bone : legs) {
    float best = 1e9f, t = 0;
    for (size_t k = 0; k < bone.size(); k++)
      if (float far = (bone[k] - at).Length(); far < best) {
        best = far;
        t = (float)k / (bone.size() - 1);
      }
    float need = legGirth(t) * bones.slim + 5;
    if (best < need && best > 0.01f) at = At(bone, t) + Unit(at - At(bone, t)) * need;
  }
  return at;
}

namespace {

// How a strip that repeats around is laid out: there and back again.
float mirrored(float turns) {
  float x = turns - 2 * std::floor(turns / 2);
  return x > 1 ? 2 - x : x;
}

}

static Vec3 onSkirt(const Dresser& d, const Skirt& s, float angle, float v) {
  float c = Cos(angle), lift = c > 0 ? s.front * c : s.back * -c;
  Vec3 waist = d.Trunk(angle, s.top, s.ease);
  float folds = angle / 360 * s.folds, fold = s.isPressed ? Pleat(folds) : Gather(folds);
  float out = std::pow(v, s.bell), wave = s.depth * std::pow(v, 0.8f) * fold;
  float turnedIn = s.roll * Smooth(0.72f, 1, v);
  float wide = s.flare * (1 + wave - turnedIn), deep = wide * (c > 0 ? 0.74f : 0.86f);
  Vec3 hem{wide * Sin(angle), 0, deep * c};
  float y = Lerp(s.top, s.hem + lift, v) - (s.isPressed ? 0 : fold * 5 * v);
  return {Lerp(waist.x, hem.x, out), y, Lerp(waist.z, hem.z, out)};
}

Mesh Dresser::Make(const Skirt& s, int repeats) const {
  int along = std::clamp((int)((s.hem - s.top) / 16), 8, 22), around = s.folds * 8;
  bool closed = s.open <= 0;
  auto angleOf = [&](float u) { return closed ? u * 360 - 180 : s.open + u * (360 - 2 * s.open); };
  Mesh mesh = Cloth(around, along, [&](float u, float v) { return Hang(onSkirt(*this, s, angleOf(u), v)); }, closed);
  for (auto& point : mesh.points) point.paint.x = mirrored((angleOf(point.paint.x) + 180) / 360 * repeats);
  return mesh;
}

Mesh Dresser::Hem(const Skirt& s, float above, float below, int folds, float depth, int repeats) const {
  float length = s.hem - s.top;
  auto angleOf = [&](float u) { return s.open + u * (360 - 2 * s.open); };
  Mesh mesh = Cloth(
    folds * 6, 4,
    [&](float u, float v) {
      float angle = angleOf(u), at = 1 + Lerp(-above, below, v) / length;
      Vec3 p = onSkirt(*this, s, angle, std::min(at, 1.f));
      p.y += length * std::max(0.f, at - 1);
      float out = 3 + depth * (0.3f + 0.7f * v) * (1 + Gather(angle / 360 * folds));
      return Hang(p + Unit({p.x, 0, p.z}) * out);
    },
    s.open <= 0);
  for (auto& point : mesh.points) point.paint.x = mirrored(angleOf(point.paint.x) / 360 * repeats);
  return mesh;
}

// ---- limbs

static Mesh hose(const std::vector<Vec3>& bone, float from, float to, const Dresser::Girth& girth, Vec3 side, int along, int around) {
  return Cloth(
    around, along,
    [&](float u, float v) {
      float t = Lerp(from, to, v), angle = u * 360 - 180;
      Vec3 way = Along(bone, t), broad = Unit(side - way * Dot(side, way)), deep = Cross(broad, way);
      Vec3 at = t < 0 ? bone.front() + way * (t * 220) : t > 1 ? bone.back() + way * ((t - 1) * 220) : At(bone, t);
      float g = girth(angle, v);
      return at + broad * (Sin(angle) * g) + deep * (Cos(angle) * g);
    },
    true);
}

Mesh Dresser::Sleeve(int side, float from, float to, const Girth& girth, int along, int around) const {
  return hose(arms[side], from, to, girth, bones.chest.near * 0.3f + bones.chest.right, along, around);
}

Mesh Dresser::Leg(int side, float from, float to, const Girth& more, int along, int around) const {
  return hose(
    legs[side], from, to, [&](float angle, float v) { return legGirth(Lerp(from, to, v)) * bones.slim + more(angle, v); }, bones.hips.right,
    along, around);
}

// ---- small things

void Dresser::Add(const Mesh& mesh, Color color, Paint paint, Stuff stuff, float nearer) {
  bodies.push_back({mesh, {.stuff = stuff, .color = color, .paint = std::move(paint), .nearer = nearer}});
}

namespace {

// A ribbon's loop from the knot outwards, one unit long.
const Mesh& loop() {
  static const Mesh made = Sheet(
    24, 12,
    [](float u, float v) {
      float a = u * 2 * Engine::pi, open = std::sin(std::min(1.f, 0.16f + v * 0.95f) * Engine::pi * 0.62f);
      float end = std::sqrt(std::max(0.f, 1 - std::pow(v, 5.f))), fold = 1 - 0.16f * (1 - v) * std::abs(std::sin(a * 2.5f));
      return Vec3{
        v * 1.02f, -std::sin(a) * 0.52f * open * end * fold - v * 0.1f, std::cos(a) * 0.26f * std::sqrt(v + 0.05f) * end + 0.08f * v};
    },
    true);
  return made;
}

const Mesh& knot() {
  static const Mesh made = Knead([](Vec3 p) { return Ball(p, {}, {0.2f, 0.25f, 0.2f}); }, {-0.3f, -0.3f, -0.3f}, {0.3f, 0.3f, 0.3f}, 0.06f);
  return made;
}

// One end of the ribbon that hangs down, with a cut like a swallow's tail.
const Mesh& tail() {
  static const Mesh made = Cloth(
    6, 14,
    [](float u, float v) {
      float x = u * 2 - 1, notch = v > 0.85f ? (v - 0.85f) / 0.15f * (std::abs(x) - 0.5f) * 0.2f : 0;
      float wide = 0.09f + 0.16f * std::pow(v, 0.7f);
      return Vec3{x * wide + 0.34f * v, v + notch, 0.06f * std::sin(v * 7) + 0.05f + 0.04f * std::cos(x * 3)};
    },
    false, 0.03f);
  return made;
}

}

void Dresser::Bow(const Frame& at, float size, Color color, float tails, Color edge, Stuff stuff) {
  auto print = Printed("bow" + NameOf({color, edge}), 64, 64, 2, [&](Canvas& c) {
    c.FillAll(Brush::Down(0, 64, {{0, Tone(color, -0.2f)}, {0.35f, color}, {1, Tone(color, 0.22f)}}));
    if (edge.a > 0) c.Fill(Art::Box(0, 54, 64, 5), edge);
  });
  Mesh bow, ends;
  for (float side : {1.f, -1.f}) {
    bow.Add(loop().Placed(at * Frame{{side * size, 0, 0}, {0, size, 0}, {0, 0, size}, {}}));
    if (tails > 0) ends.Add(tail().Placed(at * Frame{{side * size, 0, 0}, {0, size * tails, 0}, {0, 0, size}, {}}));
  }
  if (tails > 0) Add(ends, color, print, stuff);
  Add(bow, color, print, stuff);
  Add(knot().Placed(at * Frame{}.Scaled(size) * Frame{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, 0.12f}}), Tone(color, 0.1f), nullptr, stuff);
}

void Dresser::Button(const Frame& at, float size, Color color) {
  static const Mesh round = Knead([](Vec3 p) { return Ball(p, {}, {1, 1, 0.5f}); }, {-1.4f, -1.4f, -1}, {1.4f, 1.4f, 1}, 0.35f);
  Add(round.Placed(at * Frame{}.Scaled(size)), color, nullptr, Stuff::Metal);
}

void Dresser::Star(const Frame& at, float size, Color color) {
  static const Mesh star = [] {
    Mesh mesh;
    auto corner = [](int i) { return Vec3{Sin(i * 36.f), -Cos(i * 36.f), 0} * (i % 2 ? 0.46f : 1); };
    auto facet = [&](Vec3 a, Vec3 b, Vec3 c) {
      auto first = (uint32_t)mesh.points.size();
      for (auto at : {a, b, c}) mesh.points.push_back({.at = at, .normal = Unit(Cross(b - a, c - a)), .paint = {}, .edge = 1, .grain = {}});
      mesh.faces.push_back({first, first + 1, first + 2});
    };
    for (int i = 0; i < 10; i++) {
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
