/*
 * Builds triangle meshes out of lines, sheets and distance functions, and reshapes them. Curve
 * spaces points evenly along a path; Tube sweeps a section along such a path and leaves points,
 * faces and first normals to Sheet. Knead instead finds on a grid where a distance, such as Ball
 * or Capsule gives, passes through 0. Normals and the winding of faces have to agree, so the
 * methods that turn a mesh over or mirror it look after both.
 */
#include "Mesh.h"

#include <unordered_map>

namespace World::Form {

Frame Frame::Turned(float turn, float nod, float tilt, Vec3 at) {
  // Angles come in degrees. The place sits in the left factor alone, and the order of the three
  // matters, as turns about different axes do not commute.
  float a = turn * Engine::pi / 180, b = nod * Engine::pi / 180, c = tilt * Engine::pi / 180;
  Frame yaw{{std::cos(a), 0, -std::sin(a)}, {0, 1, 0}, {std::sin(a), 0, std::cos(a)}, {}};
  Frame pitch{{1, 0, 0}, {0, std::cos(b), -std::sin(b)}, {0, std::sin(b), std::cos(b)}, {}};
  Frame roll{{std::cos(c), std::sin(c), 0}, {-std::sin(c), std::cos(c), 0}, {0, 0, 1}, at};
  return roll * yaw * pitch;
}

// `down` keeps its direction and `near` is straightened against it: down 0, 1, 0 and near 0, 1, 1
// give near 0, 0, 1 and right 1, 0, 0. They must not be parallel, or nothing is left of `near`.
Frame Frame::Along(Vec3 at, Vec3 down, Vec3 near) {
  down = Unit(down);
  near = Unit(near - down * Dot(near, down));
  return {Cross(down, near), down, near, at};
}

// ---- meshes

Mesh& Mesh::Smoothed() {
  // Points are matched by place, not by number, in cells of 0.02: x 1.003 and 1.008 share a
  // normal, 1.012 falls into the next cell. So doubled points along a seam shade as one.
  struct Key {
    int x, y, z;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    size_t operator()(const Key& k) const { return k.x * 73856093u ^ k.y * 19349663u ^ k.z * 83492791u; }
  };
  std::unordered_map<Key, Vec3, Hash> sums;
  sums.reserve(points.size());
  auto key = [](Vec3 p) { return Key{(int)std::lround(p.x * 50), (int)std::lround(p.y * 50), (int)std::lround(p.z * 50)}; };
  for (auto [a, b, c] : faces) {
    // Left at its length, which grows with the area, so that large faces weigh more.
    Vec3 normal = Cross(points[b].at - points[a].at, points[c].at - points[a].at);
    for (auto i : {a, b, c}) sums[key(points[i].at)] += normal;
  }
  for (auto& point : points) point.normal = Unit(sums[key(point.at)]);
  return *this;
}

// Each corner of a face receives the sum of its three normals. They are written back after all
// faces were read, so a pass does not feed on its own results. It goes by number: doubled points
// keep normals of their own.
Mesh& Mesh::Calmed(int passes) {
  std::vector<Vec3> sums(points.size());
  for (int pass = 0; pass < passes; pass++) {
    std::ranges::fill(sums, Vec3{});
    for (auto& face : faces) {
      Vec3 sum = points[face[0]].normal + points[face[1]].normal + points[face[2]].normal;
      for (uint32_t i : face) sums[i] += sum;
    }
    for (size_t i = 0; i < sums.size(); i++) points[i].normal = Unit(sums[i]);
  }
  return *this;
}

Mesh& Mesh::Add(const Mesh& other) {
  // Taken before the points go in: with 10 already here, the face 0, 1, 2 of the other becomes 10,
  // 11, 12.
  auto first = (uint32_t)points.size();
  points.insert(points.end(), other.points.begin(), other.points.end());
  for (auto [a, b, c] : other.faces) faces.push_back({a + first, b + first, c + first});
  return *this;
}

Mesh& Mesh::Flipped() {
  for (auto& face : faces) std::swap(face[1], face[2]);
  for (auto& point : points) point.normal = point.normal * -1;
  return *this;
}

Mesh Mesh::Placed(const Frame& frame) const {
  Mesh out = *this;
  for (auto& point : out.points) {
    point.at = frame(point.at);
    point.normal = Unit(frame.Turn(point.normal));
    point.grain = frame.Turn(point.grain);
  }
  // A mirroring frame turns the winding against the normals; swapping two corners makes them agree
  // again.
  if (Dot(Cross(frame.right, frame.down), frame.near) < 0)
    for (auto& face : out.faces) std::swap(face[1], face[2]);
  return out;
}

std::vector<Mesh> Mesh::Pieces() const {
  // Every point starts as its own root, and faces tie their corners together. Shared numbers
  // connect, a shared place does not; a point without faces becomes a piece of its own.
  std::vector<uint32_t> root(points.size());
  for (uint32_t i = 0; i < root.size(); i++) root[i] = i;
  auto find = [&](uint32_t i) {
    while (root[i] != i) i = root[i] = root[root[i]];
    return i;
  };
  for (auto& face : faces)
    for (int i : {1, 2}) root[find(face[i])] = find(face[0]);
  std::vector<Mesh> pieces;
  std::unordered_map<uint32_t, size_t> numbers;
  std::vector<uint32_t> moved(points.size());
  for (uint32_t i = 0; i < points.size(); i++) {
    auto [at, isNew] = numbers.try_emplace(find(i), pieces.size());
    if (isNew) pieces.emplace_back();
    auto& piece = pieces[at->second];
    moved[i] = (uint32_t)piece.points.size();
    piece.points.push_back(points[i]);
  }
  for (auto& face : faces) pieces[numbers[find(face[0])]].faces.push_back({moved[face[0]], moved[face[1]], moved[face[2]]});
  return pieces;
}

Mesh Mesh::Thick(float thickness) const {
  // The inner layer is pushed in against the normals, which must be set before. Its points follow
  // the outer ones in the same order, so the twin of `a` is `a + count`. A lone triangle yields 8
  // faces: two layers, and two for each of its three edges.
  Mesh out = *this, inner = *this;
  for (auto& point : inner.points) point.at = point.at - point.normal * thickness;
  inner.Flipped();
  auto count = (uint32_t)points.size();
  out.Add(inner);
  // Edges that belong to one face only are rims.
  std::unordered_map<uint64_t, int> edges;
  auto name = [](uint32_t a, uint32_t b) { return (uint64_t)a << 32 | b; };
  for (auto& face : faces)
    for (int i = 0; i < 3; i++) edges[name(face[i], face[(i + 1) % 3])]++;
  for (auto& face : faces)
    for (int i = 0; i < 3; i++) {
      uint32_t a = face[i], b = face[(i + 1) % 3];
      // Neighbours wound alike run through a shared edge in opposite directions, so a missing way
      // back marks a rim. Edges without length would give walls without area.
      if (edges.contains(name(b, a)) || points[a].at == points[b].at) continue;
      out.faces.push_back({b, a, a + count});
      out.faces.push_back({b, a + count, b + count});
    }
  return out;
}

Mesh Sheet(int across, int along, const Surface& at, bool closed) {
  Mesh mesh;
  uint32_t row = across + 1;
  mesh.points.reserve(row * (along + 1));
  mesh.faces.reserve(2 * across * along);
  for (int j = 0; j <= along; j++)
    for (int i = 0; i <= across; i++) {
      // A closed sheet keeps a last column of its own, as its paint needs u 1 there, but copies
      // the place of the first so that rounding cannot open the seam.
      float u = (float)i / across, v = (float)j / along;
      mesh.points.push_back(
        {.at = closed && i == across ? mesh.points[j * row].at : at(u, v), .normal = {}, .paint = {u, v}, .edge = 1, .grain = {}});
    }
  auto& points = mesh.points;
  for (int j = 0; j < along; j++)
    for (int i = 0; i < across; i++) {
      uint32_t a = j * row + i, b = a + 1, c = a + row, d = c + 1;
      mesh.faces.push_back({a, b, c});
      mesh.faces.push_back({b, d, c});
      Vec3 first = Cross(points[b].at - points[a].at, points[c].at - points[a].at),
           second = Cross(points[d].at - points[b].at, points[c].at - points[b].at);
      for (uint32_t k : {a, b, c}) points[k].normal += first;
      for (uint32_t k : {b, d, c}) points[k].normal += second;
      points[a].grain = Unit(points[c].at - points[a].at);
      points[b].grain = Unit(points[d].at - points[b].at);
      points[c].grain = points[a].grain;
      points[d].grain = points[b].grain;
    }
  if (closed)
    for (int j = 0; j <= along; j++) {
      // Both sides of the seam are added up before Unit is taken below, while their lengths still
      // carry the weight of the faces.
      auto &left = points[j * row].normal, &right = points[j * row + across].normal;
      left = right = left + right;
    }
  // A row drawn together into a point has one normal.
  for (uint32_t first : {0u, row * along}) {
    if (across > 1 && (points[first + 1].at - points[first].at).Length() > 1e-3f) continue;
    Vec3 sum;
    for (uint32_t i = 0; i < row; i++) sum += points[first + i].normal;
    for (uint32_t i = 0; i < row; i++) points[first + i].normal = sum;
  }
  for (auto& point : points) point.normal = Unit(point.normal);
  return mesh;
}

// The mesh must be laid out as Sheet does it, with the same `across` and `along`. Columns are
// averaged one by one, with `normals` holding the new values until the old ones are read. The end
// rows keep theirs.
void Sleek(Mesh& limb, int across, int along, int reach) {
  std::vector<Vec3> normals(along + 1);
  for (int i = 0; i <= across; i++)
    for (int pass = 0; pass < 2; pass++) {
      auto at = [&](int row) -> Vec3& { return limb.points[row * (across + 1) + i].normal; };
      for (int row = 0; row <= along; row++) {
        Vec3 sum;
        for (int k = std::max(0, row - reach); k <= std::min(along, row + reach); k++) sum += at(k);
        normals[row] = Unit(sum);
      }
      for (int row = 1; row < along; row++) at(row) = normals[row];
    }
}

// ---- lines

Vec3 At(const std::vector<Vec3>& line, float t) {
  // Needs at least two points. With five, t 0.6 gives x 2.4, which is 0.4 of the way from point 2
  // to point 3; at t 1 the limit holds i at 3 and the fraction becomes 1.
  float x = std::clamp(t, 0.f, 1.f) * (line.size() - 1);
  size_t i = std::min((size_t)x, line.size() - 2);
  return Mix(line[i], line[i + 1], x - i);
}

Vec3 Along(const std::vector<Vec3>& line, float t) {
  float step = 0.7f / line.size();
  return Unit(At(line, t + step) - At(line, t - step));
}

Mesh Stroke(const std::vector<Vec3>& way, float width, Vec3 side) {
  auto section = [=](float t) {
    // In floats the sine of pi can fall just below 0, and its root would be no number. The stroke
    // has its full width in the middle, 0.56 of it at 0.1 and comes to a point at both ends.
    float w = width * std::sqrt(std::max(0.f, std::sin(t * Engine::pi)));
    return Section{w, w};
  };
  return Tube(Curve(way, 12), section, [=](float) { return side; }, 6);
}

// Lays a Catmull-Rom curve through the knots, repeating the end ones where a neighbour is lacking,
// then cuts it into equal lengths: a length of 10 in 4 steps gives points at 0, 2.5, 5, 7.5 and
// 10. `steps` must be above 0.
std::vector<Vec3> Curve(const std::vector<Vec3>& knots, int steps) {
  if (knots.size() < 2) return knots;
  std::vector<Vec3> dense;
  auto knot = [&](int i) { return knots[std::clamp(i, 0, (int)knots.size() - 1)]; };
  for (int i = 0; i + 1 < (int)knots.size(); i++)
    for (int k = 0; k < 16; k++) {
      float t = k / 16.f;
      Vec3 a = knot(i - 1), b = knot(i), c = knot(i + 1), d = knot(i + 2);
      dense.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f);
    }
  dense.push_back(knots.back());
  std::vector<float> length{0};
  for (size_t i = 1; i < dense.size(); i++) length.push_back(length.back() + (dense[i] - dense[i - 1]).Length());
  std::vector<Vec3> out;
  size_t i = 0;
  for (int k = 0; k <= steps; k++) {
    float want = length.back() * k / steps;
    while (i + 2 < dense.size() && length[i + 1] < want) i++;
    float span = length[i + 1] - length[i];
    out.push_back(Mix(dense[i], dense[i + 1], span > 0 ? std::clamp((want - length[i]) / span, 0.f, 1.f) : 0));
  }
  return out;
}

Mesh Tube(const std::vector<Vec3>& spine, const std::function<Section(float)>& section, const std::function<Vec3(float)>& side, int around,
  float roundness) {
  int along = (int)spine.size() - 1;
  auto mesh = Sheet(
    around, along,
    [&](float u, float v) {
      Vec3 way = Along(spine, v), broad = side(v);
      broad = Unit(broad - way * Dot(broad, way));
      Vec3 deep = Cross(way, broad);
      auto [width, depth] = section(v);
      // Roundness 2 gives an ellipse. With 4, k is 0.5, and the point at 45 degrees moves from
      // 0.71 out to 0.84 of the width, towards a box.
      float a = u * 2 * Engine::pi, c = std::cos(a), s = std::sin(a), k = 2 / roundness;
      return At(spine, v) + broad * (width * std::copysign(std::pow(std::abs(c), k), c)) +
        deep * (depth * std::copysign(std::pow(std::abs(s), k), s));
    },
    true);
  for (auto& point : mesh.points) point.grain = Along(spine, point.paint.y);
  return mesh;
}

// ---- kneaded shapes

float Ball(Vec3 p, Vec3 centre, Vec3 radii) {
  // Below 0 inside. Exact for a sphere: radius 2, seen from 3 away, gives 1.5 * 0.5 / 0.75 = 1;
  // for other radii it is an estimate. In the centre g is 0, so the smallest radius stands in.
  Vec3 d = p - centre, a{d.x / radii.x, d.y / radii.y, d.z / radii.z};
  Vec3 b{a.x / radii.x, a.y / radii.y, a.z / radii.z};
  float k = a.Length(), g = b.Length();
  return g > 1e-6f ? k * (k - 1) / g : -std::min({radii.x, radii.y, radii.z});
}

float Capsule(Vec3 p, Vec3 a, Vec3 b, float radiusA, float radiusB) {
  Vec3 way = b - a;
  // The lower bound keeps the division sound when both ends coincide; t is then 0 and the shape a
  // ball of radiusA.
  float t = std::clamp(Dot(p - a, way) / std::max(Dot(way, way), 1e-6f), 0.f, 1.f);
  return (p - a - way * t).Length() - Lerp(radiusA, radiusB, t);
}

Mesh Knead(const Distance& distance, Vec3 low, Vec3 high, float cell) {
  // The box should leave at least a cell of room around the shape: the loop that makes faces skips
  // the outermost grid lines, and a surface reaching them stays open.
  int nx = (int)std::ceil((high.x - low.x) / cell) + 1, ny = (int)std::ceil((high.y - low.y) / cell) + 1,
      nz = (int)std::ceil((high.z - low.z) / cell) + 1;
  auto place = [&](int x, int y, int z) { return low + Vec3{x * cell, y * cell, z * cell}; };
  auto number = [&](int x, int y, int z) { return ((size_t)z * ny + y) * nx + x; };
  std::vector<float> values((size_t)nx * ny * nz);
  for (int z = 0; z < nz; z++)
    for (int y = 0; y < ny; y++)
      for (int x = 0; x < nx;) {
        float value = values[number(x, y, z)] = distance(place(x, y, z));
        // Far from the surface the next ones need no look.
        int skip = std::max(1, (int)(std::abs(value) * 0.7f / cell));
        for (int k = 1; k < skip && x + k < nx; k++) values[number(x + k, y, z)] = value;
        x += skip;
      }
  Mesh mesh;
  std::vector<int> points(values.size(), -1);
  for (int z = 0; z + 1 < nz; z++)
    for (int y = 0; y + 1 < ny; y++)
      for (int x = 0; x + 1 < nx; x++) {
        Vec3 sum;
        int crossings = 0;
        for (int axis = 0; axis < 3; axis++)
          for (int k = 0; k < 4; k++) {
            int i = k & 1, j = k >> 1;
            int ax = axis == 0 ? 0 : i, ay = axis == 1 ? 0 : axis == 0 ? i : j, az = axis == 2 ? 0 : j;
            float a = values[number(x + ax, y + ay, z + az)],
                  b = values[number(x + ax + (axis == 0), y + ay + (axis == 1), z + az + (axis == 2))];
            if ((a < 0) == (b < 0)) continue;
            // The signs differ, so a − b is not 0; values of −1 and 3 put the crossing a quarter
            // of the way along.
            sum += Mix(place(x + ax, y + ay, z + az), place(x + ax + (axis == 0), y + ay + (axis == 1), z + az + (axis == 2)), a / (a - b));
            crossings++;
          }
        if (!crossings) continue;
        points[number(x, y, z)] = (int)mesh.points.size();
        Point point;
        point.at = sum * (1.f / crossings);
        float e = cell * 0.35f;
        // The first round moves the point along its normal onto the surface, by a cell at most;
        // the second takes the normal anew where it has landed.
        for (int round = 0; round < 2; round++) {
          Vec3 p = point.at;
          point.normal = Unit({distance(p + Vec3{e, 0, 0}) - distance(p - Vec3{e, 0, 0}),
            distance(p + Vec3{0, e, 0}) - distance(p - Vec3{0, e, 0}), distance(p + Vec3{0, 0, e}) - distance(p - Vec3{0, 0, e})});
          if (!round) point.at = p - point.normal * std::clamp(distance(p), -cell, cell);
        }
        mesh.points.push_back(point);
      }
  auto face = [&](int a, int b, int c, int d) {
    if (a < 0 || b < 0 || c < 0 || d < 0) return;
    auto& first = mesh.points[a];
    // The order of the corners does not tell which side is out, so the normal of the first one
    // decides.
    if (Dot(Cross(mesh.points[b].at - first.at, mesh.points[d].at - first.at), first.normal) < 0) std::swap(b, d);
    mesh.faces.push_back({(uint32_t)a, (uint32_t)b, (uint32_t)c});
    mesh.faces.push_back({(uint32_t)a, (uint32_t)c, (uint32_t)d});
  };
  for (int z = 1; z + 1 < nz; z++)
    for (int y = 1; y + 1 < ny; y++)
      for (int x = 1; x + 1 < nx; x++) {
        bool in = values[number(x, y, z)] < 0;
        auto at = [&](int dx, int dy, int dz) { return points[number(x + dx, y + dy, z + dz)]; };
        // Where a grid line passes through the surface, the points of the four cells around that
        // line make a face. These cells reach back by one, hence the loops start at 1.
        if (in != (values[number(x + 1, y, z)] < 0)) face(at(0, -1, -1), at(0, 0, -1), at(0, 0, 0), at(0, -1, 0));
        if (in != (values[number(x, y + 1, z)] < 0)) face(at(-1, 0, -1), at(-1, 0, 0), at(0, 0, 0), at(0, 0, -1));
        if (in != (values[number(x, y, z + 1)] < 0)) face(at(-1, -1, 0), at(0, -1, 0), at(0, 0, 0), at(-1, 0, 0));
      }
  return mesh;
}

}
