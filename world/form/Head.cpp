#include "HeadFeatures.h"
#include "Person.h"

namespace World::Form {

namespace Skull {

// At each height of a head: half its breadth; how far it reaches to the front, without the nose, and to the back; where it is broadest.
using Slice = std::array<float, 5>;
constexpr float crown = -131, chin = 111;
constexpr Slice slices[] = {{crown, 0, 2, -12, -5}, {-129, 17, 17, -29, -5}, {-123, 38, 37, -49, -6}, {-112, 58, 54, -67, -7},
  {-95, 74, 69, -82, -7}, {-72, 84, 79, -93, -7}, {-45, 89, 84, -97, -7}, {-15, 88, 85.5f, -94, -7}, {8, 85, 83.5f, -84, -5},
  {28, 80, 82, -72, -2}, {44, 75.5f, 82.5f, -56, 4}, {57, 70, 83, -42, 13}, {68, 65, 82.5f, -18, 24}, {79, 57.4f, 81, 10, 35},
  {89, 46.4f, 79.5f, 24, 44}, {97.5f, 34, 77.5f, 36, 51}, {104.5f, 21, 74.5f, 46, 56}, {109, 10.2f, 71, 53, 60},
  {110.5f, 4.4f, 67.5f, 58.5f, 62}, {chin, 0, 65, 62, 63}};

Slice sliceAt(float y) {
  const int last = std::size(slices) - 1;
  int i = 0;
  while (i + 2 <= last && slices[i + 1][0] <= y) i++;
  float span = slices[i + 1][0] - slices[i][0], t = std::clamp((y - slices[i][0]) / span, 0.f, 1.f), u = 1 - t;
  auto slope = [last](int k, int column) {
    auto &a = slices[std::max(0, k - 1)], &b = slices[std::min(last, k + 1)];
    return (b[column] - a[column]) / (b[0] - a[0]);
  };
  Slice out{y};
  for (int c = 1; c < 5; c++)
    out[c] = slices[i][c] * (1 + 2 * t) * u * u + t * u * u * span * slope(i, c) + slices[i + 1][c] * t * t * (3 - 2 * t) -
      t * t * u * span * slope(i + 1, c);
  return out;
}

float bump(float x, float width) { return std::exp(-x * x / (width * width)); }

// How far the middle of a face stands out: a bridge that runs into a small tip, then the lips.
float nose(float x, float y) {
  float ridge = Smooth(24, 58, y) * 3 + 5.5f * bump(y - 61, 9), under = 1 - Smooth(60, 68, y);
  return ridge * under * bump(x, 5 + 3 * bump(y - 62, 7)) + 2.2f * bump(y - 76, 4.5f) * bump(x, 14) + 2 * bump(y - 87, 5) * bump(x, 12);
}

Vec3 place(const Art::Look& look, float around, float y, float round) {
  auto [_, wide, front, back, middle] = sliceAt(y);
  wide += look.cheeks * 6 * bump(y - 74, 27) + look.jaw * 7 * bump(y - 92, 17);
  if (y > 70) wide = Lerp(wide, 72 * std::sqrt(std::max(0.f, 1 - std::pow((y - 70) / (chin - 70), 2.2f))), round);
  float s = std::sin(around), c = std::cos(around);
  // Flat enough in front that what is painted there still looks drawn when she turns. Jaws are round, seen from below.
  float under = Smooth(66, 100, y);
  float x = wide * std::copysign(std::pow(std::abs(s), c > 0 ? 0.84f + 0.2f * under : 1 + 0.5f * Smooth(50, 90, y)), s);
  float z = c > 0 ? middle + (front - middle) * std::pow(c, 0.74f + 0.3f * under) : middle + (middle - back) * c;
  if (c > 0) {
    // The eyes lie in a hollow between brow and cheek, which is seen at the rim of a face that turns away.
    float side = std::abs(x);
    z += nose(x, y) + bump(side - 62, 24) * (6.5f * bump(y - 62, 19) - 5.5f * bump(y - 20, 16) + 1.5f * bump(y + 18, 18));
  }
  float flat = std::max(0.f, -50 - y) * 0.26f;                 // crowns are low: the hair adds to them
  return {x, y + flat + look.chin * 7 * Smooth(62, chin, y), z};
}

// Where points lie on what is painted: as seen from in front, but at the sides it is wrapped around.
void unroll(Mesh& mesh, int across) {
  int row = across + 1;
  for (size_t start = 0; start < mesh.points.size(); start += row)
    for (int side : {1, -1}) {
      float x = 0;
      for (int i = 0; i <= across / 2; i++) {
        auto& point = mesh.points[start + (side > 0 ? i : across - i)];
        if (i) {
          Vec3 step = point.at - mesh.points[start + (side > 0 ? i - 1 : across - i + 1)].at;
          x += std::max(std::abs(step.x), 0.78f * std::hypot(step.x, step.z));
        }
        point.paint = {(side * x - Features::left) / Features::width, (point.at.y - Features::top) / Features::height};
        if (i > across / 3) point.paint = {side > 0 ? 1.f : 0.f, point.at.y > 30 ? 1.f : 0.f};     // nothing is painted behind
      }
    }
}

Mesh make(const Art::Look& look, float round) {
  constexpr int across = 80;
  auto mesh = Sheet(
    across, 76,
    [&](float u, float v) {
      // Finer in front, and at crown and chin.
      float around = 2 * Engine::pi * u - 0.6f * std::sin(2 * Engine::pi * u), cap = (1 - std::cos(Engine::pi * v)) / 2;
      return place(look, around, Lerp(crown, chin, Lerp(v, cap, 0.75f)), round);
    },
    true);
  unroll(mesh, across);
  for (auto& point : mesh.points) {
    // Light glides over a face; only below the jaw it lies in the shade.
    Vec3 p = point.at, n = point.normal;
    float front = Smooth(0.05f, 0.4f, n.z), below = Smooth(0.7f, 0.9f, n.y);
    point.grain = Mix(Mix({n.x, n.y * 0.3f, n.z}, Unit({p.x / 260, -0.1f, 1}), front), n, below);
    // The nose is only drawn where it stands before the cheek.
    if (std::abs(p.x) < 12 && p.y > 10 && p.y < 75) point.edge = 0.8f;
  }
  return mesh;
}

// The part of it where eyes and brows are seen through the hair.
Mesh upperFace(const Mesh& skull) {
  Mesh out{.points = skull.points, .faces = {}};
  for (auto face : skull.faces)
    if (std::ranges::all_of(face, [&](uint32_t i) {
          Vec3 p = skull.points[i].at;
          return p.z > 30 && p.y > Features::top && p.y < 75;
        }))
      out.faces.push_back(face);
  return out;
}

// The right one.
const Mesh& ear() {
  static const Mesh mesh = [] {
    auto shape = [](Vec3 p) {
      float leaf = Ball(p, {0, -3, -1}, {5.5f, 21, 14}), lobe = Ball(p, {-1, 17, 5}, {5, 10, 7.5f});
      return Melt(leaf, lobe, 8);
    };
    auto mesh = Knead(shape, {-9, -28, -18}, {9, 30, 18}, 2.4f);
    for (auto& point : mesh.points) point.paint = {(point.at.z + 18) / 36, (point.at.y + 28) / 58};
    return mesh.Placed(Frame::Turned(-24, 0, 10, {90, 27, -6}));
  }();
  return mesh;
}

// Its folds: the front is at the right.
std::shared_ptr<const Art::Canvas> folds() {
  static const auto canvas = [] {
    Art::Canvas::Finer finer(3);
    auto c = std::make_shared<Art::Canvas>(36, 58);
    auto hollow = Art::Closed({{24, 20}, {17, 15}, {11, 21}, {12, 32}, {18, 40}, {25, 39}, {22, 31}});
    c->Fill(hollow, Art::Rgb(0xE58A78, 0.4f));
    c->Ink(Art::Curve({{26, 14}, {18, 9.5f}, {9.5f, 14}, {8, 25}, {11, 35}, {17, 42}}), 1.5f, Art::Rgb(0x9C4A42, 0.75f), 0.2f, 0.1f);
    c->Ink(Art::Curve({{19, 17}, {15, 23}, {17, 31}, {23, 33}}), 1.2f, Art::Rgb(0x9C4A42, 0.6f), 0.1f, 0.1f);
    return c;
  }();
  return canvas;
}

}

void AddHead(Bodies& bodies, const Art::Look& given, const Art::Pose& pose, const Bones& bones) {
  auto look = given;
  if (pose.small) {
    look.chin = std::max(look.chin - 0.6f, -1.2f);
    look.cheeks = std::max(look.cheeks, 0.f) + 0.9f;
    look.jaw = 0.4f;
    look.eyeWidth *= 1.15f;
    look.eyeApart += 2.4f;
    look.eyeHeight = 1.33f * std::min(look.eyeHeight, 1.12f);
    look.iris *= 1.2f;
    look.lashes *= 1.3f;
    look.browHeight += 2;
    look.mouth = 1.1f * std::max(look.mouth, 0.9f);
    look.grin = std::max(look.grin, 0.45f);
  }
  auto skin = SkinOf(look);
  skin.stuff = Stuff::Face;
  auto skull = Skull::make(look, pose.small ? 0.5f : 0);
  auto head = pose.head;
  head.small = pose.small;
  auto painter = [look, head, frame = bones.head](bool isVeil) {
    return [=](float dots, const Frame& view) {
      auto near = [&](Vec3 way) { return Unit(view.Turn(way)).z; };
      Vec3 viewer{near(frame.right), near(frame.down), near(frame.near)};
      return Features::Paint(look, head, viewer, std::clamp(dots * frame.right.Length() * 1.3f, 0.5f, 8.f), isVeil);
    };
  };
  bodies.push_back({Skull::upperFace(skull).Placed(bones.head),
    {.stuff = Stuff::Face, .color = {0, 0, 0, 0}, .painter = painter(true), .veil = 0.9f, .lineWidth = 0, .givesShadow = false}});
  skin.painter = painter(false);
  bodies.push_back({skull.Placed(bones.head), skin});
  skin.painter = nullptr;
  skin.paint = Skull::folds();
  skin.shade = SkinOf(look).shade;
  skin.stuff = Stuff::Skin;
  for (float side : {-1.f, 1.f}) {
    Frame mirror{{side, 0, 0}, {0, 1, 0}, {0, 0, 1}, {}};
    bodies.push_back({Skull::ear().Placed(bones.head * mirror), skin});
  }
}

}
