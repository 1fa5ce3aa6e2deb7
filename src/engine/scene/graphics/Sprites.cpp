/*
 * Turns sprites, hand-written quads and trails into vertices of a draw list. Each Draw gives up
 * early when there is nothing to show, then asks for the list's place at its sorting order and the
 * camera's depth of the object. A sprite goes in as one picture, while meshes and trails write
 * their vertices themselves, four to a quad. Trails also gather points in OnLateUpdate, which Draw
 * later joins into a band.
 */
#include "Sprites.h"
#include "../../core/Clock.h"

namespace Engine {

void SpriteRenderer::Draw(DrawList& list) {
  if (!sprite || color.a <= 0) return;
  auto& at = Host().World();
  Vec2 size = sprite->region.Size() / sprite->pixelsPerUnit;
  Rect coordinates = sprite->Coordinates();
  Vec2 pivot = sprite->pivot;
  // Flipping reads the texture backwards and mirrors the pivot as well, so that the picture turns
  // about its pivot: 100 wide with pivot 0.25 it spans -25 to 75, flipped -75 to 25.
  if (flipX) {
    coordinates.x += coordinates.width;
    coordinates.width = -coordinates.width;
    pivot.x = 1 - pivot.x;
  }
  if (flipY) {
    coordinates.y += coordinates.height;
    coordinates.height = -coordinates.height;
    pivot.y = 1 - pivot.y;
  }
  list.At(sortingOrder, list.Camera().Depth(at.origin))
    .AddPicture(
      at, {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y}, coordinates, color, {sprite->texture.get(), material.get(), additive});
}

void MeshRenderer::Draw(DrawList& list) {
  auto quads = static_cast<uint32_t>(corners.size() / 4);
  if (quads == 0 || color.a <= 0) return;
  auto& at = Host().World();
  Vertex* v =
    list.At(sortingOrder, list.Camera().Depth(at.origin)).Quads({texture.get(), material.get(), additive}, Surface::Picture, quads);
  // With the default colour the corners keep their packed colours, and unpacking is spared.
  bool plain = color == Color{};
  for (uint32_t i = 0; i < quads * 4; ++i) {
    auto& corner = corners[i];
    uint32_t shade = corner.color;
    if (!plain) {
      auto part = [&](int shift) { return float(shade >> shift & 255) / 255; };
      shade = (Color{part(0), part(8), part(16), part(24)} * color).Packed();
    }
    v[i] = {at.Apply(corner.position), corner.coordinates, shade, corner.coordinates, {0, 1024, 1024}, Surface::Picture, additive, 0, 0};
  }
}

void TrailRenderer::OnDisable() {
  Drawable::OnDisable();
  // Otherwise a trail enabled again elsewhere would reach back to its old place.
  points.clear();
}

void TrailRenderer::OnLateUpdate() {
  float step = Time::Delta();
  for (auto& point : points) point.age += step;
  std::erase_if(points, [this](auto& point) { return point.age >= seconds; });
  if (!emitting) return;
  Vec3 here = Host().WorldPosition();
  if (points.empty() || (here - points.back().position).Length() >= minimumStep) points.push_back({here, 0});
}

void TrailRenderer::Draw(DrawList& list) {
  // The object itself is the newest point, so that the band never lags behind it.
  size_t count = points.size() + (emitting ? 1 : 0);
  if (count < 2) return;
  Vec3 here = Host().WorldPosition();
  auto at = [&](size_t i) { return i < points.size() ? points[i] : Point{here, 0}; };
  auto quads = static_cast<uint32_t>(count - 1);
  Vertex* v = list.At(sortingOrder, list.Camera().Depth(here)).Quads({texture.get(), material.get(), additive}, Surface::Picture, quads);
  Vec3 sides[2];
  uint32_t colors[2];
  float along[2];
  Vec3 middles[2];
  auto edge = [&](size_t i, int slot) {
    // Taken between both neighbours, or from the point itself at either end, so that bends come
    // out even. At age 0.1 of 0.4 seconds, with widths 20 and 0, t is 0.25 and each side gets half
    // of 15.
    Vec3 direction = at(std::min(i + 1, count - 1)).position - at(i > 0 ? i - 1 : 0).position;
    float length = Vec2(direction).Length();
    float t = std::clamp(at(i).age / std::max(seconds, 0.001f), 0.f, 1.f);
    Vec2 normal = length > 0 ? Vec2{-direction.y, direction.x} / length : Vec2{0, 1};
    sides[slot] = normal * (Lerp(width, endWidth, t) / 2);
    middles[slot] = at(i).position;
    colors[slot] = Lerp(color, endColor, t).Packed();
    along[slot] = 1 - t;
  };
  edge(0, 0);
  for (uint32_t i = 0; i < quads; ++i, v += 4) {
    edge(i + 1, 1);
    auto corner = [&](int slot, float side) {
      Vec2 coordinates{along[slot], side > 0 ? 1.f : 0.f};
      return Vertex{
        middles[slot] + sides[slot] * side, coordinates, colors[slot], coordinates, {0, 1024, 1024}, Surface::Picture, additive, 0, 0};
    };
    v[0] = corner(0, -1);
    v[1] = corner(0, 1);
    v[2] = corner(1, 1);
    v[3] = corner(1, -1);
    // The far edge is the near edge of the next quad, so the two meet without a gap.
    sides[0] = sides[1];
    middles[0] = middles[1];
    colors[0] = colors[1];
    along[0] = along[1];
  }
}

}

DEFINE_COMPONENT(Engine::SpriteRenderer)
DEFINE_COMPONENT(Engine::MeshRenderer)
DEFINE_COMPONENT(Engine::TrailRenderer)
