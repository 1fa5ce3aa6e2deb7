/*
 * Draws notes in two ways: as small pictures computed point by point for a choice of skins, and as
 * quads in a live whose shape is left to the shader. Both take their colour from LaneView, so a
 * type looks alike in both. The pictures are made when the hook is called, not at the start.
 */
#include "NoteSkins.h"
#include "LaneView.h"

using namespace Engine;

// The same shapes as in the shader Live/Note, small.
static SpriteRef Draw(int32_t skin, NoteType type) {
  constexpr int size = 72;
  constexpr float unit = 20, halfWidth = 1.55f;
  // Distance to the edge of a rounded box around the middle, negative inside; width and height are
  // half sizes.
  auto distance = [](Vec2 p, float width, float height, float radius) {
    Vec2 q{std::abs(p.x) - width + radius, std::abs(p.y) - height + radius};
    return std::hypot(std::max(q.x, 0.f), std::max(q.y, 0.f)) + std::min(std::max(q.x, q.y), 0.f) - radius;
  };
  // Softens the edge over one pixel: 0.5 on the edge itself, 0 from half a pixel outside.
  auto cover = [](float d) { return std::clamp(0.5f - d * unit, 0.f, 1.f); };
  auto color = LaneView::ColorOf(type);
  Picture picture(size, size);
  for (int y = 0; y < size; ++y)
    for (int x = 0; x < size; ++x) {
      Vec2 p{(static_cast<float>(x) + 0.5f - size / 2.f) / unit, (static_cast<float>(y) + 0.5f - size / 2.f) / unit};
      // The 8 keeps the sum above 0 in the whole picture, as fmod would give negative parts for
      // negative values.
      float stripe = std::fmod((p.x + p.y * 0.7f) * 0.9f + 8, 1.f);
      Color dark = Lerp(color, {0, 0, 0, 1}, 0.72f), light = Lerp(color, {}, 0.5f), fill = color;
      if (Vec2 slope{std::abs(p.x) - halfWidth + 0.7f, std::abs(p.y) - 0.36f}; skin == NoteSkins::glass && std::max(slope.x, slope.y) > 0)
        fill = (slope.x > slope.y ? p.x < 0 : p.y > 0) ? light : Lerp(color, {0, 0, 0, 1}, 0.35f);
      if (skin == NoteSkins::neon) fill = dark;
      if (skin == NoteSkins::candy && stripe > 0.5f) fill = Lerp(color, {}, 0.6f);
      // The inner box is 0.24 smaller on each side, which leaves a rim of about 5 pixels; the
      // outer one gives the alpha.
      auto shown = Lerp(skin == NoteSkins::neon ? light : Color{}, fill, cover(distance(p, halfWidth - 0.24f, 0.76f, 0.7f)))
                     .WithAlpha(cover(distance(p, halfWidth, 1, 0.92f)));
      auto* pixel = picture.At(x, y);
      for (int i = 0; float part : {shown.r, shown.g, shown.b, shown.a}) pixel[i++] = static_cast<uint8_t>(std::lround(part * 255));
    }
  return Sprite::Make(std::make_shared<Texture>(std::move(picture), "note"));
}

void NoteSkins::AddNote(DrawBuffer& buffer, const Placement& at, const Material& look, NoteType type, Vec2 middle, float halfWidth,
  float halfHeight, float lit, float alpha) {
  static constexpr float marks[]{0, 1, 3, 4, 3, 4, 3, 4, 2, 2};
  float aspect = std::min(halfWidth / halfHeight, 31.f);
  // The quad reaches 1.2 half heights beyond the note: 42 by 9 gives about 52.8 by 19.8.
  Vec2 outer{(aspect + 1.2f) * halfHeight, 2.2f * halfHeight};
  uint32_t first = buffer.VertexCount();
  buffer.AddPicture(at, {middle.x - outer.x, middle.y - outer.y, outer.x * 2, outer.y * 2}, {0, 0, 1, 1},
    LaneView::ColorOf(type).WithAlpha(alpha), {nullptr, &look});
  // Aspect, mark and light travel in the normal, so notes with different values can share a
  // material. Just the vertices added here are touched.
  for (auto& vertex : buffer.VerticesFrom(first)) vertex.SetNormal({aspect, marks[static_cast<size_t>(type)], lit});
}

std::vector<Hooks::NoteSkin> NoteSkins::ForOptions() {
  std::vector<Hooks::NoteSkin> skins;
  // The place in the list is the number of the skin, so the order must stay. Paper lies beyond
  // count and gets no pictures.
  for (int32_t skin = 0; skin < count; ++skin)
    skins.push_back(
      {false, Draw(skin, NoteType::Tap), Draw(skin, NoteType::LongStart), Draw(skin, NoteType::Flick), Draw(skin, NoteType::SkyLongStart)});
  return skins;
}

AT_START { Hooks::noteSkins = NoteSkins::ForOptions; }
