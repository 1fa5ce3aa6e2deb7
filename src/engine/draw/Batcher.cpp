/*
 * Groups the items of a camera's draw entries into batches and copies their vertices into one
 * array, batch by batch. Add first places the items one by one: unseen ones are dropped, the
 * others join an earlier batch or start a new one, as pieces that only point to their vertices.
 * Once the batches are complete, a second pass gathers the pieces. The draw buffers must therefore
 * stay unchanged until Add returns. Batches of several cameras pile up until Clear, and an item
 * joins only batches of its own camera.
 */
#include "Batcher.h"
#include <cstring>

namespace Engine {

// Rectangles that merely touch count as apart, since they share no area.
static bool Apart(const DrawBuffer::Clip& a, const DrawBuffer::Clip& b) {
  return a.high.x <= b.low.x || a.low.x >= b.high.x || a.high.y <= b.low.y || a.low.y >= b.high.y;
}
static bool Inside(const DrawBuffer::Clip& a, const DrawBuffer::Clip& outer) {
  return a.low.x >= outer.low.x && a.high.x <= outer.high.x && a.low.y >= outer.low.y && a.high.y <= outer.high.y;
}
// Nothing of it is cut off or fades.
static bool Inside(const DrawBuffer::Clip& a, const DrawBuffer::Window& window) {
  auto& full = window.full;
  return Inside(a, static_cast<const DrawBuffer::Clip&>(window)) &&
    Inside(a, DrawBuffer::Clip{{full.left, full.bottom}, {full.right, full.top}});
}

// Whether nothing below it is seen. Small things are not worth a draw call of their own.
bool Batcher::Covers(const DrawBuffer::Item& item, const Vertex* vertices, const DrawBuffer::Clip& bounds) const {
  static const PropertyId covers("_Covers");
  // Only plain pictures drawn normally qualify: a mask could cut holes, and additive colour lets
  // the ground show through.
  if (item.surface != Surface::Picture || item.additive || item.mask || item.stencil != DrawBuffer::Stencil::Test) return false;
  // Measured by area, in units: 300 by 100 is 30000, less than 40000, and does not count.
  if ((bounds.high.x - bounds.low.x) * (bounds.high.y - bounds.low.y) < 200 * 200) return false;
  if ((item.texture && !isOpaque(*item.texture)) || (item.material && item.material->GetFloat(covers) == 0)) return false;
  // Alpha is the top byte of the colour; a single corner below 255 lets something through.
  return std::all_of(vertices, vertices + item.count, [](auto& vertex) { return vertex.color >> 24 == 255; });
}

// How many texels of the picture lie along one unit, where most do.
static float Texels(const DrawBuffer::Item& item, const Vertex* vertices) {
  // Compares squared lengths and takes the root only once, at the end. Of each quad the edges from
  // corner 0 to 1 and from 1 to 2 are measured; 200 texels along 100 units give 2. An edge without
  // length is skipped, as it would divide by zero.
  float width = static_cast<float>(item.texture->Width()), height = static_cast<float>(item.texture->Height()), most = 0;
  for (uint32_t i = 0; i < item.count; i += 4)
    for (int corner : {1, 2}) {
      auto &a = vertices[i], &b = vertices[i + static_cast<uint32_t>(corner)], &c = vertices[i + static_cast<uint32_t>(corner) - 1];
      auto& from = corner == 1 ? a : c;
      Vec2 way = Vec2(b.position) - Vec2(from.position), texture = (b.texture - from.texture) * Vec2{width, height};
      if (float length = way.x * way.x + way.y * way.y; length > 0)
        most = std::max(most, (texture.x * texture.x + texture.y * texture.y) / length);
    }
  return std::sqrt(most);
}

// Room for a rich frame.
Batcher::Batcher() {
  batches.reserve(128);
  pieces.reserve(2048);
  vertices.resize(16384);
}

void Batcher::Clear() {
  batches.clear();
  pieces.clear();
  used = 0;
}

// The texture unit at which the item can join the batch, or -1.
int Batcher::Join(const Batch& batch, const DrawBuffer::Item& item, bool covers, bool clipped, const DrawBuffer::Window& window) const {
  // These hold for a whole draw call, so one difference is enough to keep the item out.
  if (batch.covers != covers || batch.material != item.material || batch.mask != item.mask || batch.stencil != item.stencil ||
    batch.clipped != clipped)
    return -1;
  // The window matters only to clipped batches; others join whatever window they were made with.
  if (clipped && batch.window != window) return -1;
  bool mixed = combine && !item.material;
  if (!mixed) return batch.surface == item.surface && batch.textures[0] == item.texture ? 0 : -1;
  // A shape brings no texture, so it takes up no unit and fits even a batch whose units are all in
  // use.
  if (item.surface == Surface::Shape) return 0;
  for (int i = 0; i < batch.textureCount; ++i)
    if (batch.textures[i] == item.texture) return i;
  // The next free unit is only promised here; Place enters the texture there.
  return batch.textureCount < Batch::maxTextures ? batch.textureCount : -1;
}

void Batcher::Place(const DrawBuffer& buffer, const DrawBuffer::Item& item, bool flat, const DrawBuffer::Clip& seen, size_t firstBatch) {
  const Vertex* source = buffer.Vertices() + item.first;
  // Without a flat view this stays the first point and decides nothing: no culling is done, and
  // only the newest batch is tried for joining.
  DrawBuffer::Clip bounds{source->position, source->position};
  if (flat) {
    for (uint32_t i = 1; i < item.count; ++i) {
      Vec3 p = source[i].position;
      bounds.low.x = std::min(bounds.low.x, p.x);
      bounds.low.y = std::min(bounds.low.y, p.y);
      bounds.high.x = std::max(bounds.high.x, p.x);
      bounds.high.y = std::max(bounds.high.y, p.y);
    }
    if (Apart(bounds, seen)) return;
  }
  bool clipped = item.clip != 0;
  const auto& window = buffer.WindowAt(item.clip);
  if (clipped && flat) {
    if (Apart(bounds, window)) return;
    // A clip that would change nothing is dropped, so that the item can join unclipped batches.
    if (Inside(bounds, window)) clipped = false;
  }

  bool covers = flat && isOpaque && !(clipped && window.Fades()) && Covers(item, source, bounds);
  // Corners 0 and 1 share their x, 1 and 2 their y: the sides are upright, so the bounds are the
  // form itself.
  if (covers && !clipped && item.count == 4 && source[0].position.x == source[1].position.x &&
    source[1].position.y == source[2].position.y) {
    // A rectangle. When it fills the picture, all before it was in vain.
    constexpr float rounding = 0.01f;
    if (Inside({{seen.low.x + rounding, seen.low.y + rounding}, {seen.high.x - rounding, seen.high.y - rounding}}, bounds)) {
      // Only this camera's batches go. Their pieces stay in the list, but no chain leads to them
      // any more.
      batches.resize(firstBatch);
      fills = true;
    }
  }

  // Joins an earlier batch when nothing drawn since lies under it.
  size_t target = batches.size();
  int unit = -1;
  bool plain = item.stencil == DrawBuffer::Stencil::Test;
  // Walks from the newest batch backwards, over at most 24 batches, which bounds the cost for each
  // item.
  for (size_t back = 0; target > firstBatch && back < 24; ++back) {
    auto& candidate = batches[target - 1];
    unit = Join(candidate, item, covers, clipped, window);
    if (unit >= 0) break;
    // Joining an earlier batch means being drawn before this one. That is invisible only if the
    // two do not overlap, and items that write or erase a mask must keep their place.
    if (!flat || !plain || !Apart(bounds, candidate.bounds)) break;
    // What is shown through a mask must not slip to before the batch that writes or erases one.
    if (item.mask > 0 && candidate.stencil != DrawBuffer::Stencil::Test) break;
    --target;
  }

  // The pieces of a batch form a chain by index, since pieces of other batches may lie between
  // them; UINT32_MAX ends it.
  auto piece = static_cast<uint32_t>(pieces.size());
  if (unit < 0) {
    auto& made = batches.emplace_back();
    made.material = item.material;
    made.clipped = clipped;
    made.window = window;
    made.mask = item.mask;
    made.stencil = item.stencil;
    made.surface = item.surface;
    made.covers = covers;
    made.bounds = bounds;
    made.firstPiece = piece;
    target = batches.size();
    unit = 0;
  } else pieces[batches[target - 1].lastPiece].next = piece;
  auto& batch = batches[target - 1];
  batch.lastPiece = piece;
  batch.vertexCount += item.count;
  if (flat && isOpaque && item.texture && item.texture->mipmaps) batch.texels = std::max(batch.texels, Texels(item, source));
  // True for a new texture only: a known one was found at a lower unit. A batch begun by a shape
  // has no textures yet, so its first picture gets unit 0.
  if (item.surface != Surface::Shape && unit == batch.textureCount) batch.textures[batch.textureCount++] = item.texture;
  batch.bounds.low = {std::min(batch.bounds.low.x, bounds.low.x), std::min(batch.bounds.low.y, bounds.low.y)};
  batch.bounds.high = {std::max(batch.bounds.high.x, bounds.high.x), std::max(batch.bounds.high.y, bounds.high.y)};
  pieces.push_back({source, item.count, UINT32_MAX, static_cast<uint8_t>(unit)});
}

size_t Batcher::Add(const DrawList::CameraEntries& camera) {
  size_t firstBatch = batches.size();
  fills = false;
  auto& m = camera.view.projection.m;
  // Both scales are divisors below, so a projection without them is treated as not flat.
  bool flat = camera.view.flat && m[0] != 0 && m[5] != 0;
  DrawBuffer::Clip seen;
  if (flat) {
    // Solves m[0] * x + m[12] = ±1 for the visible edges. With m[0] = 0.002 and m[12] = -1 the
    // centre is 500 and the half width 500, so x runs from 0 to 1000.
    float x = -m[12] / m[0], y = -m[13] / m[5], width = std::abs(1 / m[0]), height = std::abs(1 / m[5]);
    seen = {{x - width, y - height}, {x + width, y + height}};
  }
  for (auto& entry : camera.entries)
    for (auto& item : entry.buffer->Items().subspan(entry.first, entry.last - entry.first))
      Place(*entry.buffer, item, flat, seen, firstBatch);

  // Has to wait until all items are placed, as a late one may still lengthen an early batch.
  for (size_t i = firstBatch; i < batches.size(); ++i) {
    auto& batch = batches[i];
    batch.firstVertex = static_cast<uint32_t>(used);
    // Growth may move the array, so a span taken from Vertices() before this call may no longer be
    // valid.
    if (used + batch.vertexCount > vertices.size()) vertices.resize(std::max(vertices.size() * 2, used + batch.vertexCount + 1024));
    Vertex* to = vertices.data() + used;
    for (uint32_t next = batch.firstPiece; next != UINT32_MAX; next = pieces[next].next) {
      auto& piece = pieces[next];
      std::memcpy(static_cast<void*>(to), piece.vertices, piece.count * sizeof(Vertex));
      // The unit is known only after joining and is written into the copy; the draw buffer's own
      // vertices stay as they were.
      if (piece.unit)
        for (uint32_t v = 0; v < piece.count; ++v) to[v].unit = piece.unit;
      to += piece.count;
    }
    used += batch.vertexCount;
  }
  return batches.size() - firstBatch;
}

}
