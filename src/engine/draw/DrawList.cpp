/*
 * Builds camera matrices and collects what a frame shows as sortable entries, one list per camera.
 * SetCamera picks the list, and At or Add put entries into it, so a camera must be set before
 * either. At leaves its entry open while quads are written into the shared loose buffer; the next
 * SetCamera, At, Add or Finish closes it with the item count reached by then. Finish sorts each
 * list by key.
 */
#include "DrawList.h"
#include <bit>

namespace Engine {

Matrix Matrix::Orthographic(float halfWidth, float halfHeight) {
  Matrix r;
  r.m[0] = 1 / halfWidth;
  r.m[5] = 1 / halfHeight;
  r.m[10] = 0;
  return r;
}

Matrix Matrix::Perspective(float degrees, float aspect, float near) {
  float scale = 1 / std::tan(degrees * pi / 360);
  Matrix r;
  r.m[0] = scale / aspect;
  r.m[5] = scale;
  // Infinitely far: nothing is cut off but what lies before the near plane.
  r.m[10] = 1;
  r.m[11] = 1;
  // Depth after the division by w is 1 - 2 * near / z: -1 at the near plane, towards 1 far away.
  // With near 0.1, a point at 0.2 gets 0.
  r.m[14] = -2 * near;
  r.m[15] = 0;
  return r;
}

Matrix Matrix::View(const Placement& camera) {
  auto unit = [](Vec3 v) {
    float length = v.Length();
    return length > 0 ? v * (1 / length) : v;
  };
  // Axes of length 1 keep a scaled camera placement from scaling the picture.
  Vec3 axes[3] = {unit(camera.x), unit(camera.y), unit(camera.z)};
  Matrix r;
  for (int row = 0; row < 3; ++row) {
    Vec3 a = axes[row], o = camera.origin;
    r.m[row] = a.x;
    r.m[4 + row] = a.y;
    r.m[8 + row] = a.z;
    r.m[12 + row] = -(a.x * o.x + a.y * o.y + a.z * o.z);
  }
  return r;
}

Matrix Matrix::operator*(const Matrix& o) const {
  Matrix r;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row) {
      float sum = 0;
      for (int k = 0; k < 4; ++k) sum += m[k * 4 + row] * o.m[column * 4 + k];
      r.m[column * 4 + row] = sum;
    }
  return r;
}

Vec4 Matrix::Apply(Vec3 p) const {
  auto row = [&](int r) { return m[r] * p.x + m[4 + r] * p.y + m[8 + r] * p.z + m[12 + r]; };
  return {row(0), row(1), row(2), row(3)};
}

void DrawList::Clear() {
  for (size_t i = 0; i < used; ++i) cameras[i].entries.clear();
  used = current = 0;
  loose.Clear();
  open = false;
  sequence = 0;
}

void DrawList::SetCamera(const CameraView& view) {
  Close();
  if (used == cameras.size()) cameras.emplace_back();
  current = used++;
  cameras[current].view = view;
}

// Order, then depth from far to near, then the sequence: one number to compare.
uint64_t DrawList::Key(int order, float depth) {
  // Adding 0 turns -0 into +0. The flip makes the bits rise with depth, and ~rising puts the far
  // ones first: depth 2 gives 0x3ffffff, depth 1 gives 0x407ffff. Four low bits are dropped, so
  // nearly equal depths are ordered by sequence.
  auto bits = std::bit_cast<uint32_t>(depth + 0.f);
  uint32_t rising = bits & 0x80000000 ? ~bits : bits | 0x80000000;
  uint64_t orderBits = static_cast<uint64_t>(std::clamp(order, -32768, 32767) + 32768);
  return orderBits << 48 | static_cast<uint64_t>(~rising >> 4) << 20 | (sequence++ & 0xfffff);
}

void DrawList::Close() {
  if (!open) return;
  auto& entry = cameras[current].entries.back();
  entry.last = static_cast<uint32_t>(loose.items.size());
  if (entry.first == entry.last) cameras[current].entries.pop_back();
  open = false;
}

DrawBuffer& DrawList::At(int order, float depth) {
  Close();
  auto first = static_cast<uint32_t>(loose.items.size());
  cameras[current].entries.push_back({Key(order, depth), &loose, first, first});
  // Without the split, new quads could join the item of the entry before, and item ranges could
  // not tell the two apart.
  loose.Split();
  open = true;
  return loose;
}

void DrawList::Add(int order, float depth, const DrawBuffer& buffer, uint32_t firstItem, uint32_t lastItem) {
  Close();
  if (firstItem < lastItem) cameras[current].entries.push_back({Key(order, depth), &buffer, firstItem, lastItem});
}

std::span<DrawList::CameraEntries> DrawList::Finish() {
  Close();
  for (size_t i = 0; i < used; ++i) {
    auto& entries = cameras[i].entries;
    auto byKey = [](const Entry& a, const Entry& b) { return a.key < b.key; };
    if (!std::is_sorted(entries.begin(), entries.end(), byKey)) std::sort(entries.begin(), entries.end(), byKey);
  }
  return {cameras.data(), used};
}

}
