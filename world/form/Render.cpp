#include "Render.h"

#include "HairLight.h"

#include <bit>
#include <cstring>
#include <numeric>

namespace World::Form {

namespace {

constexpr int fineness = 3;                    // each dot is looked at so many times squared
constexpr int side = 40;                       // dots, of a piece of the picture that is drawn at a time
constexpr int tile = side * fineness;

struct Seen {
  Vec3 at;                                     // in fine dots; z grows towards the viewer, in units
  Vec3 normal, grain;
  Vec2 paint;
  Vec2 lit;                                    // on the shadow map
  float deep = 0, tone = 0, none = 0;          // with it all are summed at once
};

struct Ready {
  const Material* material;
  std::vector<Seen> points, hull;
  Color color, shade, line;
  Color dim;                                   // what the shade leaves of its colours
  float pale = 0;                              // white cloth, whose shade is light, too
  Color air;
  Hairs::Dyes dyes;
  float strandDot = 1;                         // a dot, as a share of a lock's width
  std::shared_ptr<const Art::Canvas> picture;
  const uint32_t* paint = nullptr;
  int paintWidth = 0, paintHeight = 0;
  bool isSeen = false, isThin = false;       // in the picture at all; painted cloth with holes
};

struct Face {
  uint32_t body;
  std::array<uint32_t, 3> points;
  bool isLine;
};

// Thin cloth, and lace cut out by what is painted: of the looks at a dot some go through to what lies behind. Neighbouring
// bodies let others through, so that two layers of a veil are denser than one.
bool shinesThrough(float alpha, int x, int y, bool isOdd) {
  static constexpr uint8_t orders[fineness * fineness]{0, 5, 3, 7, 2, 8, 4, 6, 1};
  if (isOdd) std::swap(x, y);
  int order = orders[y % fineness * fineness + x % fineness];
  return alpha < (order + 0.5f) / (fineness * fineness);
}

float area(Vec3 a, Vec3 b, Vec3 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

constexpr int patch = 4, dotsOfPatch = patch * patch;          // dots are looked at together in squares of that side
using Dots = float __attribute__((ext_vector_type(dotsOfPatch)));
using Which = int32_t __attribute__((ext_vector_type(dotsOfPatch)));
using Numbers = uint32_t __attribute__((ext_vector_type(dotsOfPatch)));

// Where within a fine dot: staggered, so that edges get as many steps as there are looks.
constexpr float steps[patch]{0.375f, 0.875f, 0.125f, 0.625f};
Vec2 lookWithin(int x, int y) { return {steps[y % patch], steps[x % patch]}; }

// Many faces are so small that they lie between two looks.
bool isBetweenLooks(Vec3 a, Vec3 b, Vec3 c) {
  auto misses = [](float from, float to) { return std::floor(from * 4 + 0.5f) == std::floor(to * 4 + 0.5f); };
  return misses(std::min({a.x, b.x, c.x}), std::max({a.x, b.x, c.x})) || misses(std::min({a.y, b.y, c.y}), std::max({a.y, b.y, c.y}));
}

Dots dotsAt(const float* from) {
  Dots dots;
  std::memcpy(&dots, from, sizeof dots);
  return dots;
}
void put(auto* to, Which where, auto what) {
  Which before, now;
  std::memcpy(&before, to, sizeof before);
  std::memcpy(&now, &what, sizeof now);
  before = (before & ~where) | (now & where);
  std::memcpy(to, &before, sizeof before);
}

// The depths of a window of fine dots. Those of a patch lie side by side.
struct Window {
  int left = 0, top = 0, width, height;        // in whole patches
  std::vector<float> depths = std::vector<float>(static_cast<size_t>(width) * height, -1e9f);
  uint32_t At(uint32_t x, uint32_t y) const { return (y / patch * width + x / patch * patch) * patch + y % patch * patch + x % patch; }
};

// The farthest depth in each part of a window: whatever lies behind it all need not be drawn.
class Farthest {
public:
  void Look(const Window& window) {
    for (int y = 0; y < tile; y += part)
      for (int x = 0; x < tile; x += part) {
        Dots far = 1e9f;
        for (int i = 0; i < 4; i++)
          far = __builtin_elementwise_min(far, dotsAt(&window.depths[window.At(x + i % 2 * patch, y + i / 2 * patch)]));
        depths[y / part * parts + x / part] = __builtin_reduce_min(far);
      }
  }
  bool IsBefore(Vec3 a, Vec3 b, Vec3 c, const Window& window) const {
    auto place = [](float at, int from) { return std::clamp((int)std::floor(at) - from, 0, tile - 1) / part; };
    int x0 = place(std::min({a.x, b.x, c.x}), window.left), x1 = place(std::max({a.x, b.x, c.x}), window.left),
        y0 = place(std::min({a.y, b.y, c.y}), window.top), y1 = place(std::max({a.y, b.y, c.y}), window.top);
    float nearest = std::max({a.z, b.z, c.z}) + 0.01f;
    for (int y = y0; y <= y1; y++)
      for (int x = x0; x <= x1; x++)
        if (depths[y * parts + x] <= nearest) return false;
    return true;
  }

private:
  static constexpr int part = 2 * patch, parts = tile / part;
  std::array<float, parts * parts> depths;
};

// Visits the patches in which dots of a triangle lie before what the window has there (or any): where in the window the patch is,
// which of its dots, their shares of the triangle's corners, and their depth.
template<class Visit> void scan(Vec3 a, Vec3 b, Vec3 c, const Window& window, Visit&& visit, bool isAll = false) {
  constexpr float margin = 0.115f;             // no look is nearer to the edge of its dot
  auto first = [](float low, int from) { return std::max(0, (int)std::floor(low + margin) - from) / patch * patch; };
  auto last = [](float high, int from, int size) { return std::min(size - 1, (int)std::floor(high - margin) - from); };
  int x0 = first(std::min({a.x, b.x, c.x}), window.left), x1 = last(std::max({a.x, b.x, c.x}), window.left, window.width);
  int y0 = first(std::min({a.y, b.y, c.y}), window.top), y1 = last(std::max({a.y, b.y, c.y}), window.top, window.height);
  float all = area(a, b, c);
  if (y0 > y1 || x0 > x1 || std::abs(all) < 1e-6f) return;
  float share = 1 / all;
  float acrossU = (b.y - c.y) * share, acrossV = (c.y - a.y) * share, downU = (c.x - b.x) * share, downV = (a.x - c.x) * share;
  constexpr float sliver = -1e-4f;             // neighbours must not leave a gap
  constexpr auto looks = [] {
    std::array<std::array<float, dotsOfPatch>, 2> at{};
    for (int i = 0; i < dotsOfPatch; i++) {
      at[0][i] = i % patch + steps[i / patch];
      at[1][i] = i / patch + steps[i % patch];
    }
    return at;
  }();
  auto lookX = std::bit_cast<Dots>(looks[0]), lookY = std::bit_cast<Dots>(looks[1]);
  Vec3 corner{(float)(window.left + x0), (float)(window.top + y0), 0};
  Dots startU = area(b, c, corner) * share + acrossU * lookX + downU * lookY,
       startV = area(c, a, corner) * share + acrossV * lookX + downV * lookY;
  for (int y = y0; y <= y1; y += patch, startU += downU * patch, startV += downV * patch) {
    Dots u = startU, v = startV;
    const float* depths = &window.depths[window.At(x0, y)];
    for (int x = x0; x <= x1; x += patch, depths += dotsOfPatch, u += acrossU * patch, v += acrossV * patch) {
      Dots w = 1 - u - v, depth = a.z * u + b.z * v + c.z * w, before = dotsAt(depths);
      Which isIn = (u >= sliver) & (v >= sliver) & (w >= sliver) & (isAll ? depth == depth : depth > before);
      if (__builtin_reduce_or(isIn)) visit(x, y, isIn, u, v, depth);
    }
  }
}

// What the lamp sees of all that may throw its shadow into the picture.
class ShadowMap {
public:
  // `isCaught` tells what has to find room on it, `isGiven` what throws shadows.
  ShadowMap(const Crowd& bodies, Vec3 toLamp, int size, auto&& isSeen, auto&& isCaught, auto&& isGiven)
    : way(Frame::Along({}, Cross(toLamp, {1, 0, 0}), toLamp)),
      size(size),
      parts(size / part + 1),
      depths(static_cast<size_t>(size) * size, -1e9f),
      peaks(static_cast<size_t>(parts) * parts, -1e9f) {
    Vec3 low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};
    for (auto* body : bodies) {
      if (!isCaught(*body)) continue;
      for (auto& point : body->mesh.points) {
        if (!isSeen(point.at)) continue;
        Vec3 p = way.Back(point.at);
        low = {std::min(low.x, p.x), std::min(low.y, p.y), 0};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), 0};
      }
    }
    if (low.x > high.x) return;                // nothing there
    from = low;
    scale = (size - 4) / std::max({high.x - low.x, high.y - low.y, 1.f});
    int whole = (size + patch - 1) / patch * patch;
    Window window{.width = whole, .height = whole};
    std::vector<Vec3> at;
    for (auto* body : bodies) {
      if (!body->material.givesShadow || !isGiven(*body)) continue;
      at.clear();
      for (auto& point : body->mesh.points) at.push_back(Place(point.at));
      for (auto& face : body->mesh.faces) draw(at[face[0]], at[face[1]], at[face[2]], window);
    }
    for (int y = 0; y < size; y++)
      for (int x = 0; x < size; x++) {
        float depth = depths[static_cast<size_t>(y) * size + x] = window.depths[window.At(x, y)];
        auto& highest = peaks[y / part * parts + x / part];
        highest = std::max(highest, depth);
      }
  }
  Vec3 Place(Vec3 p) const {
    Vec3 q = way.Back(p);
    return {(q.x - from.x) * scale + 2, (q.y - from.y) * scale + 2, q.z};
  }
  // 1 in the light, 0 in the shade; its edge is a little soft.
  float Light(Vec2 at, float depth, float bias) const {
    float x = at.x - 0.5f, y = at.y - 0.5f;
    int i = (int)std::floor(x), j = (int)std::floor(y);
    if (i < 1 || j < 1 || i + 2 >= size || j + 2 >= size) return 1;
    float u = x - i, v = y - j;
    using Four = float __attribute__((ext_vector_type(4)));
    const Four across{1 - u, 1, 1, u};
    const float down[4]{1 - v, 1, 1, v};
    Four rows[4], highest;
    for (int b = 0; b < 4; b++) std::memcpy(&rows[b], &depths[static_cast<size_t>(j + b - 1) * size + i - 1], sizeof rows[b]);
    highest = __builtin_elementwise_max(__builtin_elementwise_max(rows[0], rows[1]), __builtin_elementwise_max(rows[2], rows[3]));
    if (__builtin_reduce_max(highest) <= depth + bias) return 1;
    Four sums = 0;
    for (int b = 0; b < 4; b++) {
      // What is far before a body throws hardly a shadow on it: a hand there would look like a stain.
      Four far = __builtin_elementwise_min(__builtin_elementwise_max((rows[b] - depth - 34) / 40, Four(0)), Four(1));
      sums += across * down[b] * (rows[b] <= depth + bias ? Four(1) : 0.8f * far * far * (3 - 2 * far));
    }
    float sum = sums[0] + sums[1] + sums[2] + sums[3];
    return Smooth(0.25f, 0.75f, sum / 9) * 0.8f + sum / 9 * 0.2f;
  }
  // The same with a wide look around: small gaps close, and corners are round.
  float Calm(Vec2 at, float depth, float radius, float bias = 3, float reach = 1e9f) const {
    constexpr int looks = 32, turns = looks / dotsOfPatch;
    // As seeds lie in a sunflower: in no direction several of them meet an edge at once.
    static const auto seeds = [] {
      std::array<std::array<Dots, turns>, 2> out;
      for (int i = 0; i < looks; i++) {
        float far = std::sqrt((i + 0.5f) / looks);
        out[0][i / dotsOfPatch][i % dotsOfPatch] = std::cos(i * 2.39996f) * far;
        out[1][i / dotsOfPatch][i % dotsOfPatch] = std::sin(i * 2.39996f) * far;
      }
      return out;
    }();
    float wide = radius * 1.13f * scale;
    if (isClear(at, wide, depth + bias)) return 1;
    Which lit = 0;
    for (int turn = 0; turn < turns; turn++) {
      Which x = __builtin_convertvector(at.x + seeds[0][turn] * wide, Which),
            y = __builtin_convertvector(at.y + seeds[1][turn] * wide, Which);
      Which isIn = (x >= 0) & (y >= 0) & (x < size) & (y < size), place = isIn & (y * size + x);
      Dots far;
      for (int i = 0; i < dotsOfPatch; i++) far[i] = depths[place[i]];
      far = isIn ? far - depth : Dots(0);
      lit -= (far <= bias) | (far > reach);
    }
    int sum = __builtin_reduce_add(lit);
    return Smooth(0.24f, 0.76f, (float)sum / looks);
  }

private:
  Frame way;
  int size;
  Vec3 from;
  float scale = 1;
  static constexpr int part = 8;
  int parts;
  std::vector<float> depths, peaks;            // these of each part of the map
  // Nothing rises so high anywhere near.
  bool isClear(Vec2 at, float wide, float height) const {
    auto place = [&](float v) { return std::clamp((int)v, 0, size - 1) / part; };
    for (int y = place(at.y - wide); y <= place(at.y + wide); y++)
      for (int x = place(at.x - wide); x <= place(at.x + wide); x++)
        if (peaks[y * parts + x] > height) return false;
    return true;
  }
  static void draw(Vec3 a, Vec3 b, Vec3 c, Window& window) {
    if (area(a, b, c) < 0 || isBetweenLooks(a, b, c)) return;    // its far side lies behind what it sees
    scan(a, b, c, window, [&](int x, int y, Which which, Dots, Dots, Dots depth) { put(&window.depths[window.At(x, y)], which, depth); });
  }
};

class Picture {
public:
  // One that is only counted needs neither shadows nor what is painted on bodies.
  Picture(const Crowd& bodies, const Camera& camera, const Lamp& lamp, int width, int height, bool isCounted = false)
    : lamp(lamp),
      view(Frame::Turned(-camera.turn, camera.nod, camera.tilt)),
      toLamp(Unit(lamp.from)),
      toFaces(Unit({toLamp.x * 0.6f, toLamp.y * 0.6f, std::max(toLamp.z, 0.9f)})),
      toBodies(Unit({toLamp.x * 1.5f, toLamp.y * 0.75f, toLamp.z * 0.85f})),
      halfway(Unit(toLamp + Vec3{0, 0, 1})),
      onRing(Unit({halfway.x, ringward.y, ringward.z})),
      rosy(Lerp(lamp.air, Art::Rgb(0xFFF1F2), 0.65f)),
      clear(Lerp(lamp.air, Color{1, 1, 1, 1}, 0.5f)),
      canvas(width, height),
      dots(canvas.Dots()),
      shadows(
        bodies, view.Back(toLamp), isCounted ? 1 : std::clamp((int)(std::max(width, height) * dots * 0.7f), 200, 800),
        [&](Vec3 p) { return isWithin(p, camera); }, [&](auto&) { return !isCounted; }, [](auto&) { return true; }),
      // On faces lies what an illustrator would draw there: the outline of the fringe once more, a little lower.
      fringes(
        bodies, view.Back(Unit({toLamp.x * 0.45f, -0.85f, 1})),
        isCounted ? 1 : std::clamp((int)(std::max(width, height) * dots * 0.8f), 200, 700), [&](Vec3 p) { return isWithin(p, camera); },
        [&](auto& body) { return !isCounted && body.material.stuff == Stuff::Face; },
        [](auto& body) { return body.material.stuff == Stuff::Hair; }) {
    across = (int)std::lround(width * dots) * fineness;
    down = (int)std::lround(height * dots) * fineness;
    for (auto* body : bodies) prepare(*body, camera, isCounted);
    columns = (across + tile - 1) / tile;
    rows = (down + tile - 1) / tile;
    bins.resize(columns * rows);
    // Lines come after all bodies, which hide most of them, and those of hair last: by then it is known what lies behind them.
    auto sortAll = [&](bool isLine, auto&& isMeant) {
      for (uint32_t i = 0; i < ready.size(); i++)
        if (ready[i].isSeen && isMeant(i))
          for (auto& face : bodies[i]->mesh.faces) sort({i, face, isLine});
    };
    sortAll(false, [](uint32_t) { return true; });
    sortAll(true, [&](uint32_t i) { return !ready[i].hull.empty() && !isHair(i); });
    sortAll(true, [&](uint32_t i) { return !ready[i].hull.empty() && isHair(i); });
  }

  Art::Canvas Draw() {
    auto* out = canvas.Pixels();
    Tile samples;
    for (int row = 0; row < rows; row++)
      for (int column = 0; column < columns; column++)
        if (!bins[row * columns + column].empty()) drawTile(column, row, samples, out);
    return std::move(canvas);
  }

  int CountBare() {
    Tile samples;
    int count = 0;
    for (int bin = 0; bin < columns * rows; bin++) {
      look(bin % columns, bin / columns, samples);
      for (uint32_t number : samples.seen)
        if (number != none && !faces[number].isLine) count += isBare(faces[number]);
    }
    return count / (fineness * fineness);
  }

  // How many fine dots of each body's face are seen.
  std::vector<int> CountFaces() {
    Tile samples;
    std::vector<int> counts(ready.size());
    for (int bin = 0; bin < columns * rows; bin++) {
      look(bin % columns, bin / columns, samples);
      for (uint32_t number : samples.seen) {
        if (number == none || faces[number].isLine) continue;
        auto& r = ready[faces[number].body];
        if (r.material->stuff == Stuff::Face && r.color.a > 0) counts[faces[number].body]++;
      }
    }
    return counts;
  }

private:
  static constexpr uint32_t none = ~0u;
  bool isWithin(Vec3 p, const Camera& camera) const {
    Vec3 q = view.Turn(p - camera.target) * camera.scale;
    float x = camera.center.x + q.x, y = camera.center.y + q.y, width = canvas.Width(), height = canvas.Height();
    return x > -0.1f * width && x < 1.1f * width && y > -0.1f * height && y < 1.1f * height;
  }
  bool isBare(const Face& face) const {
    auto& r = ready[face.body];
    return r.material->stuff == Stuff::Skin && r.color.a > 0 &&
      std::min({point(face, 0).tone, point(face, 1).tone, point(face, 2).tone}) > 0;
  }
  bool isHair(uint32_t body) const { return ready[body].material->stuff == Stuff::Hair; }
  // A piece of the picture: which face is seen in each fine dot, and which veil lies there.
  struct Tile {
    Window window{.width = tile, .height = tile};
    Farthest farthest;
    std::vector<uint32_t> seen = std::vector<uint32_t>(tile * tile, none), veils = seen;
    // Of dots that one body fills: which, and what is seen in their upper left corner.
    std::array<uint32_t, side * side> whole;
    std::array<Color, side * side> corners;
    uint32_t At(int x, int y) const { return window.At(x, y); }
    bool hasVeils = false;                     // few tiles do
    void Clear() {
      std::ranges::fill(window.depths, -1e9f);
      std::ranges::fill(seen, none);
      if (std::exchange(hasVeils, false)) std::ranges::fill(veils, none);
    }
  };
  const Lamp& lamp;
  Frame view;
  // Faces never turn away from the light altogether; bodies have one joined shade at the other side.
  Vec3 toLamp, toFaces, toBodies, halfway;
  // The ring of light on hair lies at one height of a head that looks at the viewer, wherever the lamp is; that tells where it is seen.
  static constexpr Vec3 ringward{0, -0.35f, 0.937f};
  Vec3 onRing;
  Color rosy, clear;                           // the air on skin, which coloured light makes grey, and on hair
  Art::Canvas canvas;
  float dots;
  ShadowMap shadows, fringes;
  int across, down, columns, rows;
  std::vector<Ready> ready;
  std::vector<Face> faces;
  std::vector<std::vector<uint32_t>> bins;        // by tile

  void prepare(const Body& body, const Camera& camera, bool isCounted) {
    auto& m = body.material;
    Ready r;
    r.material = &m;
    r.color = m.color;
    if (m.stuff != Stuff::Face && m.stuff != Stuff::Skin) r.pale = Smooth(0.8f, 0.97f, std::min({m.color.r, m.color.g, m.color.b}));
    // Evening light would give white cloth the colour of skin.
    float evening = Smooth(0.06f, 0.066f, lamp.air.r - lamp.air.b);
    r.air = m.stuff == Stuff::Skin || m.stuff == Stuff::Face ? rosy : Lerp(lamp.air, Color{0.97f, 0.98f, 1, 1}, 0.8f * r.pale * evening);
    r.dim = Lerp(lamp.shade, Color{0.94f, 0.96f, 1, 1}, 0.7f * r.pale);
    r.shade = m.shade.a > 0 ? m.shade : m.color * r.dim;
    r.line = m.line.a > 0 ? m.line : Lerp(Art::Tone(m.color, -0.5f), Color::Hex(0x6A3C58), 0.35f);
    r.isThin = m.color.a > 0 && m.color.a < 1;
    if (m.stuff == Stuff::Hair) {
      constexpr Color plain{0.8f, 0.74f, 0.92f, 1};
      auto part = [](float now, float usual) { return Lerp(1.f, now / usual, 0.7f); };
      r.dyes = {m.color, m.tip, m.front, {part(lamp.shade.r, plain.r), part(lamp.shade.g, plain.g), part(lamp.shade.b, plain.b), 1}};
      r.strandDot = 1 / (36 * camera.scale * dots);
    }
    float fine = dots * fineness, scale = camera.scale * fine;
    // Lines grow more slowly than figures: close-ups take finer ones.
    float width = 1.25f * std::pow(camera.scale, 0.45f) * fine * m.lineWidth * camera.ink;
    bool isTiny = m.isFine && camera.scale < 0.64f;
    if (m.isFine) width *= Lerp(0.5f, 1.f, Smooth(0.5f, 1, camera.scale));
    float inShade = m.stuff == Stuff::Hair ? 1.6f : 1.15f;                       // a line presses harder there, on hair most of all
    Vec2 lampSide = Vec2{toLamp.x, toLamp.y} / std::max(0.1f, std::hypot(toLamp.x, toLamp.y));
    auto& map = m.stuff == Stuff::Face ? fringes : shadows;
    r.points.reserve(body.mesh.points.size());
    if (m.lineWidth > 0 && m.color.a > 0) r.hull.reserve(body.mesh.points.size());
    for (auto& point : body.mesh.points) {
      Vec3 p = view.Turn(point.at - camera.target), normal = view.Turn(point.normal), light = map.Place(point.at);
      float k = camera.distance / (camera.distance - std::min(p.z, camera.distance * 0.8f)) * scale;
      Seen seen{{camera.center.x * fine + p.x * k, camera.center.y * fine + p.y * k, p.z + m.nearer + point.above}, normal,
        view.Turn(point.grain), point.paint, light, light.z, point.tone};
      r.points.push_back(seen);
      r.isSeen |= seen.at.x > -tile && seen.at.y > -tile && seen.at.x < across + tile && seen.at.y < down + tile;
      if (m.lineWidth <= 0 || m.color.a <= 0) continue;
      Vec2 out{normal.x, normal.y};
      float length = out.Length();
      out = out / std::max(length, 0.3f);
      // Behind the body by a little: where two parts nearly touch none is drawn.
      float thick = width * point.edge * Lerp(inShade, 0.78f, Smooth(-0.6f, 0.7f, out.x * lampSide.x + out.y * lampSide.y));
      seen.at += Vec3{out.x * thick, out.y * thick, -2.2f};
      r.hull.push_back(seen);
    }
    if (isTiny && m.lineWidth <= 0) r.isSeen = false;
    if (r.isSeen && (r.isThin || !isCounted)) r.picture = m.painter ? m.painter(camera.scale * dots, view) : m.paint;
    if (r.picture) {
      r.paint = r.picture->Pixels();
      r.paintWidth = (int)std::lround(r.picture->Width() * r.picture->Dots());
      r.paintHeight = (int)std::lround(r.picture->Height() * r.picture->Dots());
    }
    ready.push_back(std::move(r));
  }

  const Seen& point(const Face& face, int i) const {
    auto& r = ready[face.body];
    return (face.isLine ? r.hull : r.points)[face.points[i]];
  }

  void sort(const Face& face) {
    Vec3 a = point(face, 0).at, b = point(face, 1).at, c = point(face, 2).at;
    float all = area(a, b, c);
    // Of what is seen the front, of the line's shell the far side.
    if (face.isLine ? all >= 0 : all <= 0) return;
    // Only near its edge can the shell look out from behind the body.
    if (face.isLine && std::max({point(face, 0).normal.z, point(face, 1).normal.z, point(face, 2).normal.z}) < -0.75f) return;
    int x0 = std::max(0, (int)std::min({a.x, b.x, c.x}) / tile), x1 = std::min(columns - 1, (int)std::max({a.x, b.x, c.x}) / tile);
    int y0 = std::max(0, (int)std::min({a.y, b.y, c.y}) / tile), y1 = std::min(rows - 1, (int)std::max({a.y, b.y, c.y}) / tile);
    if (std::max({a.x, b.x, c.x}) < 0 || std::max({a.y, b.y, c.y}) < 0) return;
    if (isBetweenLooks(a, b, c)) return;
    auto number = (uint32_t)faces.size();
    faces.push_back(face);
    for (int y = y0; y <= y1; y++)
      for (int x = x0; x <= x1; x++) bins[y * columns + x].push_back(number);
  }

  // Finds out which face is seen where.
  void look(int column, int row, Tile& samples) const {
    samples.Clear();
    samples.window.left = column * tile;
    samples.window.top = row * tile;
    bool isLine = false;
    for (auto number : bins[row * columns + column]) {
      if (!isLine && faces[number].isLine) {
        isLine = true;
        samples.farthest.Look(samples.window);
      }
      if (!isLine || !isHidden(faces[number], samples)) draw(number, samples);
    }
  }

  void drawTile(int column, int row, Tile& samples, uint32_t* out) {
    int left = column * tile, top = row * tile;
    look(column, row, samples);
    int width = across / fineness;
    for (int y = 0, i = 0; y < tile; y += fineness)
      for (int x = 0; x < tile; x += fineness, i++) {
        samples.whole[i] = wholeAt(samples, x, y);
        if (samples.whole[i] != none) samples.corners[i] = lookAt(faces[samples.seen[samples.At(x, y)]], left + x, top + y);
      }
    for (int y = 0, i = 0; y < tile; y += fineness)
      for (int x = 0; x < tile; x += fineness, i++) {
        int px = (left + x) / fineness, py = (top + y) / fineness;
        if (px >= width || py >= down / fineness) continue;
        if (uint32_t dot = samples.whole[i] != none ? mixWhole(samples, x, y, left, top) : mix(samples, x, y, left, top))
          out[py * width + px] = dot;
      }
  }

  bool isHidden(const Face& line, const Tile& samples) const {
    return ready[line.body].material->veil <= 0 &&
      samples.farthest.IsBefore(point(line, 0).at, point(line, 1).at, point(line, 2).at, samples.window);
  }

  void draw(uint32_t number, Tile& samples) const {
    auto& face = faces[number];
    auto &a = point(face, 0), &b = point(face, 1), &c = point(face, 2);
    auto& r = ready[face.body];
    bool isThin = r.isThin && !face.isLine, isHairLine = face.isLine && isHair(face.body);
    samples.hasVeils |= r.material->veil > 0;
    if (r.material->veil > 0)
      return scan(
        a.at, b.at, c.at, samples.window,
        [&](int x, int y, Which which, Dots, Dots, Dots) { put(&samples.veils[samples.At(x, y)], which, Numbers(number)); }, true);
    auto mixed = [&](float Vec2::* part, Dots u, Dots v, Dots w) { return a.paint.*part * u + b.paint.*part * v + c.paint.*part * w; };
    scan(a.at, b.at, c.at, samples.window, [&](int left, int top, Which which, Dots u, Dots v, Dots depth) {
      auto at = samples.At(left, top);
      if (isThin) {
        Dots w = 1 - u - v, alpha = r.color.a;
        if (r.paint) alpha = __builtin_elementwise_max(alpha, densityAt(r, mixed(&Vec2::x, u, v, w), mixed(&Vec2::y, u, v, w)));
        for (int i = 0; i < dotsOfPatch; i++)
          if (shinesThrough(alpha[i], samples.window.left + left + i % patch, samples.window.top + top + i / patch, face.body % 2))
            which[i] = 0;
      }
      if (isHairLine) {                        // locks that hardly rise above one another need none between them
        for (int i = 0; i < dotsOfPatch; i++)
          if (uint32_t before = samples.seen[at + i]; which[i] && before != none && isHair(faces[before].body))
            if (depth[i] - samples.window.depths[at + i] < 1.6f) which[i] = 0;
      }
      put(&samples.window.depths[at], which, depth);
      put(&samples.seen[at], which, Numbers(number));
    });
  }

  static bool differ(Color a, Color b) { return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) > 0.12f; }

  uint32_t wholeAt(const Tile& samples, int x, int y) const {
    uint32_t first = samples.seen[samples.At(x, y)];
    if (first == none || faces[first].isLine || ready[faces[first].body].color.a <= 0) return none;
    for (int i = 1; i < fineness * fineness; i++) {
      uint32_t other = samples.seen[samples.At(x + i % fineness, y + i / fineness)];
      if (other != first && (other == none || faces[other].isLine || faces[other].body != faces[first].body)) return none;
    }
    return faces[first].body;
  }

  // More light than that of its corners, which belong to the next dots too, is asked for only where these differ.
  Color lookAtWhole(const Tile& samples, int x, int y, int left, int top) const {
    int i = y / fineness * side + x / fineness;
    auto look = [&](int dx, int dy) { return lookAt(faces[samples.seen[samples.At(x + dx, y + dy)]], left + x + dx, top + y + dy); };
    Color own = samples.corners[i], sum = own;
    auto add = [&, count = 1.f](Color color) mutable { sum = Lerp(sum, color, 1 / ++count); };
    bool isInside = x + fineness < tile && y + fineness < tile, isEven;
    if (isInside && samples.whole[i + 1] == samples.whole[i] && samples.whole[i + side] == samples.whole[i] &&
      samples.whole[i + side + 1] == samples.whole[i]) {
      Color right = samples.corners[i + 1], below = samples.corners[i + side], across = samples.corners[i + side + 1];
      isEven = !differ(own, right) && !differ(own, below) && !differ(own, across);
      for (auto color : {right, below, across}) add(color);
    } else {
      Color last = look(2, 2);
      isEven = !differ(own, last);
      add(last);
    }
    if (isEven) return sum;
    for (auto [dx, dy] : {std::pair{2, 1}, {1, 2}}) add(look(dx, dy));
    return sum;
  }

  static uint32_t packed(Color sum, float share) {
    auto byte = [](float v) { return (uint32_t)std::clamp(v + 0.5f, 0.f, 255.f); };
    uint32_t alpha = byte(sum.a * share);
    auto part = [&](float v) { return std::min(byte(v * share), alpha); };
    return alpha << 24 | part(sum.r) << 16 | part(sum.g) << 8 | part(sum.b);
  }

  uint32_t mixWhole(const Tile& samples, int x, int y, int left, int top) const {
    Color color = lookAtWhole(samples, x, y, left, top);
    color.a = 1;
    if (isHair(faces[samples.seen[samples.At(x, y)]].body)) color = veiled(color, samples, 4, 1, x, y, left, top);
    return packed(color, 255);
  }

  // Where light falls on an edge its line is hardly darker than the shade beside it.
  Color lineOf(const Face& face) const {
    auto& r = ready[face.body];
    auto& normal = point(face, 0).normal;
    return Lerp(r.line, r.shade, 0.4f * Smooth(0.1f, 0.8f, (normal.x * toLamp.x + normal.y * toLamp.y) * 1.2f)).WithAlpha(1);
  }

  // What is seen within one dot.
  uint32_t mix(const Tile& samples, int x, int y, int left, int top) const {
    constexpr int count = fineness * fineness;
    std::array<uint32_t, count> seen;
    bool isEmpty = true;
    for (int i = 0; i < count; i++) {
      seen[i] = samples.seen[samples.At(x + i % fineness, y + i / fineness)];
      isEmpty &= seen[i] == none;
    }
    if (isEmpty) return 0;
    Color sum{0, 0, 0, 0};
    for (int i = 0; i < count; i++) {
      if (seen[i] == none) continue;
      auto& first = faces[seen[i]];
      std::array<int, count> same;
      int found = 0;
      for (int k = i; k < count; k++)
        if (seen[k] == seen[i] || (seen[k] != none && faces[seen[k]].body == first.body && faces[seen[k]].isLine == first.isLine))
          same[found++] = k;
      auto& r = ready[first.body];
      if (r.color.a > 0) {
        Color color;
        if (first.isLine) {
          color = lineOf(first);
        } else {
          auto look = [&](int k) { return lookAt(faces[seen[same[k]]], left + x + same[k] % fineness, top + y + same[k] / fineness); };
          color = look(0);
          if (Color last = found > 2 ? look(found - 1) : color; differ(color, last))
            color = Lerp(Lerp(color, last, 0.5f), look(found / 2), 0.33f);
        }
        sum = {sum.r + color.r * found, sum.g + color.g * found, sum.b + color.b * found, sum.a + found};
      }
      if (r.material->stuff == Stuff::Hair) sum = veiled(sum, samples, same[found / 2], found, x, y, left, top);
      for (int k = 0; k < found; k++) seen[same[k]] = none;
    }
    return packed(sum, 255.f / count);
  }

  // Hair just added to the sum lets a little of the features behind it be seen, but not hair of somebody who stands before her.
  Color veiled(Color sum, const Tile& samples, int at, int found, int x, int y, int left, int top) const {
    x += at % fineness;
    y += at / fineness;
    uint32_t veil = samples.veils[samples.At(x, y)];
    if (veil == none || samples.window.depths[samples.At(x, y)] - point(faces[veil], 0).at.z > 110) return sum;
    Color look = lookAt(faces[veil], left + x, top + y);
    float share = ready[faces[veil].body].material->veil, rest = 1 - look.a * share * found / sum.a;
    return {sum.r * rest + look.r * share * found, sum.g * rest + look.g * share * found, sum.b * rest + look.b * share * found, sum.a};
  }

  Color lookAt(const Face& face, int x, int y) const {
    auto &a = point(face, 0), &b = point(face, 1), &c = point(face, 2);
    Vec3 p = Vec3(lookWithin(x, y)) + Vec3{(float)x, (float)y, 0};
    float all = area(a.at, b.at, c.at), u = area(b.at, c.at, p) / all, v = area(c.at, a.at, p) / all, w = 1 - u - v;
    auto here = std::bit_cast<Seen>(std::bit_cast<Dots>(a) * u + std::bit_cast<Dots>(b) * v + std::bit_cast<Dots>(c) * w);
    Vec3 normal = Unit(here.normal);
    auto& r = ready[face.body];
    if (isHair(face.body)) return shadeHair(r, normal, here.grain, here.paint, here.tone, here.lit, here.deep);
    return shade(r, normal, here.grain, here.paint, here.lit, here.deep);
  }

  // How much of what lies behind is hidden by what is painted there.
  static Dots densityAt(const Ready& r, Dots x, Dots y) {
    auto within = [](Dots at, int size) {
      return __builtin_elementwise_min(__builtin_elementwise_max(at * size - 0.5f, Dots(0)), Dots(size - 1.001f));
    };
    x = within(x, r.paintWidth);
    y = within(y, r.paintHeight);
    Which i = __builtin_convertvector(x, Which), j = __builtin_convertvector(y, Which),
          right = __builtin_elementwise_min(i + 1, Which(r.paintWidth - 1)),
          below = __builtin_elementwise_min(j + 1, Which(r.paintHeight - 1));
    auto dots = [&](Which px, Which py) {
      Numbers alphas;
      for (int k = 0; k < dotsOfPatch; k++) alphas[k] = r.paint[py[k] * r.paintWidth + px[k]] >> 24;
      return __builtin_convertvector(alphas, Dots);
    };
    Dots u = x - __builtin_convertvector(i, Dots), v = y - __builtin_convertvector(j, Dots);
    Dots upper = dots(i, j) * (1 - u) + dots(right, j) * u, lower = dots(i, below) * (1 - u) + dots(right, below) * u;
    return (upper * (1 - v) + lower * v) * (1 / 255.f);
  }

  static Color paintAt(const Ready& r, Vec2 at) {
    float x = std::clamp(at.x * r.paintWidth - 0.5f, 0.f, r.paintWidth - 1.001f),
          y = std::clamp(at.y * r.paintHeight - 0.5f, 0.f, r.paintHeight - 1.001f);
    int i = (int)x, j = (int)y, right = std::min(i + 1, r.paintWidth - 1), below = std::min(j + 1, r.paintHeight - 1);
    using Channels = float __attribute__((ext_vector_type(4)));
    auto dot = [&](int px, int py) {
      using Bytes = uint8_t __attribute__((ext_vector_type(4)));
      return __builtin_convertvector(std::bit_cast<Bytes>(r.paint[py * r.paintWidth + px]), Channels);
    };
    float u = x - i, v = y - j;
    Channels upper = dot(i, j) * (1 - u) + dot(right, j) * u, lower = dot(i, below) * (1 - u) + dot(right, below) * u;
    Channels sum = (upper * (1 - v) + lower * v) * (1 / 255.f);
    return {sum[2], sum[1], sum[0], sum[3]};
  }

  static void glow(Color& color, Color with, float strength) {
    strength *= with.a;
    color = {Lerp(color.r, with.r, strength), Lerp(color.g, with.g, strength), Lerp(color.b, with.b, strength), color.a};
  }

  // Light along an edge has half the colour of what it falls on, or dark cloth would look dusty there.
  void addRims(Color& color, Vec3 normal, float facing, float share) const {
    float edge = Smooth(0.66f, 0.8f, 1 - std::max(0.f, normal.z)) * share;
    if (edge <= 0) return;
    float most = 0.5f / std::max({color.r, color.g, color.b, 0.01f});
    auto on = [own = color, most](Color light) {
      return Color{light.r * 0.5f + own.r * most, light.g * 0.5f + own.g * most, light.b * 0.5f + own.b * most, light.a};
    };
    Color rim = on(lamp.rim), back = on(lamp.back);
    glow(color, rim, edge * Smooth(0.1f, 0.5f, facing) * 0.8f);
    glow(color, back, edge * Smooth(0.1f, 0.6f, -normal.x * (toLamp.x < 0 ? -1.f : 1.f)) * 0.8f);
  }

  Color shadeHair(const Ready& r, Vec3 normal, Vec3 grain, Vec2 paint, float tone, Vec2 lit, float deep) const {
    bool isInner = paint.x > Hairs::inner;
    auto tones = r.dyes.At(isInner ? tone * 0.3f : tone);                       // what lies inside hardly runs into another colour
    float ring = Dot(Unit(grain), ringward) - 0.05f, facing = Dot(normal, toLamp);
    float shown = Smooth(0.72f, 0.84f, Dot(normal, onRing)) * Smooth(0.75f, 0.4f, tone);
    auto strand = Hairs::StrandAt(paint, ring, shown, r.strandDot);
    float bright = isInner ? 0 : Smooth(0.22f, 0.32f, facing - strand.turn);
    if (bright > 0) bright *= shadows.Calm(lit, deep, 5, 16 + 20 * (1 - facing));
    Color dark = Lerp(tones.dark, tones.deep, isInner ? 0.6f : strand.shade * 0.6f);
    dark = Lerp(dark, tones.ring, strand.ring * 0.4f);
    Color light = Lerp(Lerp(tones.light, tones.dark, strand.shade * 0.75f), tones.ring, strand.ring * 0.6f);
    light = Lerp(light, tones.shine, strand.core * 0.75f);
    Color color = Lerp(dark, light, bright);
    addRims(color, normal, facing, 0.2f);      // each lock has one
    return {color.r * clear.r, color.g * clear.g, color.b * clear.b, 1};
  }

  // Where a fold is drawn on white cloth, the shade does not add to it: of the two the darker one is seen.
  static Color darker(Color shaded, Color light, const Ready& r) {
    float fold = Smooth(0.5f, 0.62f, std::min({light.r, light.g, light.b})) * r.pale;
    return Lerp(shaded, {std::min(light.r, r.shade.r), std::min(light.g, r.shade.g), std::min(light.b, r.shade.b), shaded.a}, fold);
  }

  // Folds on white cloth are as light and cool as its shade: in grey they would look like dirt.
  static Color clean(Color c, const Ready& r) {
    float most = std::max({c.r, c.g, c.b}), least = std::min({c.r, c.g, c.b});
    float grey = r.pale * Smooth(0.2f, 0.1f, most - least) * Smooth(0.35f, 0.5f, least) * Smooth(0.9f, 0.75f, most);
    return Lerp(c, r.shade.WithAlpha(c.a), 0.75f * grey);
  }

  // What lies in the shade keeps its colour: yellow would turn into olive.
  static Color rich(Color c, float more) {
    float grey = 0.3f * c.r + 0.59f * c.g + 0.11f * c.b;
    auto part = [&](float v) { return std::max(0.f, grey + (v - grey) * more); };
    return {part(c.r), part(c.g), part(c.b), c.a};
  }

  // Warmest where the lamp looks straight at it, deeper where it turns away altogether.
  static Color rounded(Color c, Vec3 normal, float facing, float bright) {
    float warm = (Smooth(0.25f, 1, facing) - 0.55f) * bright, low = Smooth(-0.1f, -0.9f, facing) * 0.2f * Smooth(0.7f, -0.2f, normal.y);
    return {c.r * (1 + 0.07f * warm - low), c.g * (1 + 0.09f * warm - low * 1.1f), c.b * (1 + 0.05f * warm - low * 0.6f), c.a};
  }

  Color shade(const Ready& r, Vec3 normal, Vec3 grain, Vec2 paint, Vec2 lit, float deep) const {
    auto& m = *r.material;
    Color light = r.color, dark = r.shade;
    if (Color over = r.paint ? paintAt(r, paint) : Color{0, 0, 0, 0}; over.a > 0) {
      auto lay = [&](Color below, Color tint) {
        return Color{below.r * (1 - over.a) + over.r * tint.r, below.g * (1 - over.a) + over.g * tint.g,
          below.b * (1 - over.a) + over.b * tint.b, std::max(below.a, over.a)};
      };
      light = clean(lay(light, {1, 1, 1, 1}), r);
      Color shaded = lay(dark, m.stuff == Stuff::Face ? Lerp(lamp.shade, {1, 1, 1, 1}, 0.9f) : r.dim);  // eyes shine there too
      dark = r.pale > 0 ? darker(shaded, light, r) : shaded;
    }
    if (m.stuff == Stuff::Flat) return light * lamp.air;
    bool isFace = m.stuff == Stuff::Face;
    if (!isFace && m.stuff != Stuff::Skin) {
      dark = rich(dark, 1.3f - 0.3f * r.pale);
      light = rich(light, 1.14f - 0.14f * r.pale);
    }
    float facing = isFace ? Dot(Unit(grain), toFaces) : Dot(normal, toBodies);
    float bright = isFace ? Smooth(0.02f, 0.16f, facing) : Smooth(0.17f, 0.23f, facing);
    if (m.takesShadow && bright > 0)
      bright *= isFace           ? Smooth(0.25f, 0.75f, fringes.Calm(lit, deep, 2.4f))
        : m.stuff == Stuff::Skin ? shadows.Calm(lit, deep, 4.5f, 6 + 10 * (1 - facing), 54)
                                 : shadows.Light(lit, deep, 6 + 10 * (1 - facing));
    Color color = Lerp(dark, light, bright);
    // Light that has passed through skin: a warm seam between light and shade.
    if (isFace || m.stuff == Stuff::Skin) {
      float seam = isFace ? 2 * bright * (1 - bright)
                          : 0.3f * std::max(4 * bright * (1 - bright), Smooth(0.04f, 0.2f, facing) * Smooth(0.36f, 0.2f, facing));
      color = {color.r, color.g * (1 - 0.14f * seam), color.b * (1 - 0.17f * seam), color.a};
      if (!isFace) glow(color, {0.94f, 0.82f, 0.96f, 0.6f}, (1 - bright) * Smooth(0.5f, 0.9f, 1 - normal.z));  // thrown back by the air
    }
    if (m.veil > 0) return color * lamp.air;
    // White cloth has two clean tones: any in between would look like a stain.
    if (!isFace) color = Lerp(rounded(color, normal, facing, bright), color, 0.8f * r.pale);
    if (m.stuff == Stuff::Silk || m.stuff == Stuff::Metal) {
      float shine = Dot(normal, halfway);
      glow(color, {1, 1, 1, 1}, m.stuff == Stuff::Metal ? Smooth(0.86f, 0.95f, shine) * 0.85f : Smooth(0.8f, 1.f, shine) * 0.25f * bright);
    }
    // Skin would burn out, fingers above all.
    bool isSkin = isFace || m.stuff == Stuff::Skin;
    addRims(color, normal, facing, isFace ? 0.25f : isSkin ? 0.3f : 0.65f);
    return {color.r * r.air.r, color.g * r.air.g, color.b * r.air.b, color.a};
  }
};

}

Art::Canvas Render(const Crowd& bodies, const Camera& camera, const Lamp& lamp, int width, int height) {
  return Picture(bodies, camera, lamp, width, height).Draw();
}

int CountBare(const Crowd& bodies, const Camera& camera, int width, int height) {
  return Picture(bodies, camera, {}, width, height, true).CountBare();
}

std::vector<float> HiddenFaces(const std::vector<Crowd>& people, const Camera& camera, int width, int height) {
  Crowd together;
  for (auto& person : people) together.insert(together.end(), person.begin(), person.end());
  auto seen = Picture(together, camera, {}, width, height, true).CountFaces();
  std::vector<float> hidden;
  for (auto from = seen.begin(); auto& person : people) {
    auto alone = Picture(person, camera, {}, width, height, true).CountFaces();
    auto sum = [&](auto first) { return std::accumulate(first, first + std::ssize(person), 0); };
    hidden.push_back(1 - static_cast<float>(sum(from)) / static_cast<float>(std::max(sum(alone.begin()), 1)));
    from += std::ssize(person);
  }
  return hidden;
}

}
