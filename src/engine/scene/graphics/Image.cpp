/*
 * Writes images, raw textures and panels into a canvas's draw buffer. An image first settles its
 * box, texture and coordinates, then its type either writes its own quads and returns or breaks
 * out of the switch to the ordinary picture at the end. Partly filled radial images become a
 * triangle fan. The coordinates are cut together with the box, so a part of a picture is never
 * squeezed.
 */
#include "Image.h"

namespace Engine {

// The largest rectangle of the given shape inside the box, around its centre.
static Rect Fit(Rect box, Vec2 shape) {
  // A shape without area can't give a scale, so the box stays as it is. A square shape of 50 in a
  // box of 200 by 100 is scaled by min(4, 2) = 2 and stands 100 wide at x 50.
  if (shape.x <= 0 || shape.y <= 0) return box;
  float scale = std::min(box.width / shape.x, box.height / shape.y);
  Vec2 size = shape * scale, center = box.Center();
  return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

void Image::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  Rect box = Host().Bounds();
  Color tint = Tint(opacity);
  auto& shown = GetSprite();
  auto texture = shown ? shown->texture.get() : nullptr;
  // Without a texture the whole range is used and the box shows the tint alone.
  Rect coordinates = texture ? shown->Coordinates() : Rect{0, 0, 1, 1};
  // Done before the type is looked at, so filling and tiling work on the fitted box.
  if (preserveAspect && texture) box = Fit(box, shown->region.Size());
  switch (type) {
    case ImageType::Sliced:
      if (texture && !(shown->border == Edges{})) return buffer.AddSliced(at, box, *shown, shown->border, fillCenter, tint, Look(texture));
      break;
    case ImageType::Tiled: {
      // A tile smaller than one unit would make the loops below very long, and one of size 0
      // endless; such a sprite is drawn once as a simple picture.
      if (!texture || shown->region.width < 1 || shown->region.height < 1) break;
      // Not more than a screen full of small tiles.
      Vec2 tile = shown->region.Size();
      for (float y = 0; y < box.height; y += tile.y)
        for (float x = 0; x < box.width; x += tile.x) {
          // The last tile of a row or column is cut, and its coordinates with it: tiles of 100 in
          // a width of 250 end with one 50 wide that shows half the picture.
          float width = std::min(tile.x, box.width - x), height = std::min(tile.y, box.height - y);
          buffer.AddPicture(at, {box.x + x, box.y + y, width, height},
            {coordinates.x, coordinates.y, coordinates.width * width / tile.x, coordinates.height * height / tile.y}, tint, Look(texture));
        }
      return;
    }
    case ImageType::Filled: {
      if (fillAmount <= 0) return;
      // A full image takes the ordinary way below, where it can have round corners.
      if (fillAmount >= 1) break;
      if (fillMethod == FillMethod::Radial) return DrawRadial(buffer, at, box, coordinates, tint);
      Vec2 part = fillMethod == FillMethod::Horizontal ? Vec2{fillAmount, 1} : Vec2{1, fillAmount};
      // Reversed filling begins at the far end: a horizontal amount of 0.25 starts at 0.75 and
      // shows the right quarter.
      Vec2 start = fillReversed ? Vec2{1, 1} - part : Vec2{};
      auto cut = [&](Rect whole) {
        return Rect{whole.x + whole.width * start.x, whole.y + whole.height * start.y, whole.width * part.x, whole.height * part.y};
      };
      return buffer.AddPicture(at, cut(box), cut(coordinates), tint, Look(texture));
    }
    case ImageType::Simple: break;
  }
  if (radius == Corners{}) buffer.AddPicture(at, box, coordinates, tint, Look(texture));
  else buffer.AddRoundedPicture(at, box, coordinates, radius, tint, Look(texture));
}

// Like a clock's hand, from the top: a fan around the centre whose rim follows the rectangle.
void Image::DrawRadial(DrawBuffer& buffer, const Placement& at, Rect box, Rect coordinates, Color tint) {
  static constexpr Vec2 corners[] = {{1, 1}, {1, 0}, {0, 0}, {0, 1}};
  // The corners of the unit square as parts of a full turn, clockwise from the top, in the same
  // order as corners.
  static constexpr float turns[] = {0.125f, 0.375f, 0.625f, 0.875f};
  auto rim = [](float turn) {
    Vec2 d{std::sin(turn * 2 * pi), std::cos(turn * 2 * pi)};
    // Stretches the direction until its longer side is 0.5, which is just the square's edge. That
    // side is at least 0.7 for a unit vector, so there is no division by 0.
    float reach = 0.5f / std::max(std::abs(d.x), std::abs(d.y));
    return Vec2{0.5f, 0.5f} + d * reach;
  };
  // At most the centre, the top, four corners and the end of the hand, so 7 points, 5 triangles
  // and 15 indices. An amount of 0.3 passes one corner: 4 points and 2 triangles.
  Vec2 points[7];
  int count = 0;
  points[count++] = {0.5f, 0.5f};
  points[count++] = {0.5f, 1};
  for (int i = 0; i < 4; ++i)
    if (turns[i] < fillAmount) points[count++] = corners[i];
  points[count++] = rim(fillAmount);
  Vec3 places[7];
  Vec2 texture[7];
  uint32_t colors[7];
  for (int i = 0; i < count; ++i) {
    Vec2 p = points[i];
    // Mirrors the fan, not the picture, as place and coordinates both come from the mirrored
    // point.
    if (fillReversed) p.x = 1 - p.x;
    places[i] = {box.x + p.x * box.width, box.y + p.y * box.height};
    texture[i] = {coordinates.x + p.x * coordinates.width, coordinates.y + p.y * coordinates.height};
    colors[i] = tint.Packed();
  }
  uint16_t indices[15];
  int used = 0;
  for (int i = 1; i + 1 < count; ++i)
    for (int index : {0, i, i + 1}) indices[used++] = static_cast<uint16_t>(index);
  buffer.AddTriangles(at, {places, size_t(count)}, {texture, size_t(count)}, {colors, size_t(count)}, {indices, size_t(used)},
    Look(GetSprite() ? GetSprite()->texture.get() : nullptr));
}

void Image::SetNativeSize() {
  if (auto& shown = GetSprite()) Host().SetSize(shown->region.Size());
}
Vec2 Image::PreferredSize() { return GetSprite() && type != ImageType::Sliced ? GetSprite()->region.Size() : Vec2{-1, -1}; }

// The region serves directly as texture coordinates; there is no sprite in between.
void RawImage::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  if (radius == Corners{}) buffer.AddPicture(at, Host().Bounds(), region, Tint(opacity), Look(texture.get()));
  else buffer.AddRoundedPicture(at, Host().Bounds(), region, radius, Tint(opacity), Look(texture.get()));
}
void RawImage::SetNativeSize() {
  if (texture) Host().SetSize({float(texture->Width()), float(texture->Height())});
}

void Panel::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  PanelStyle style;
  style.radius = radius;
  style.color = GetColor();
  // Without an end colour both ends are alike and the fill is even.
  style.endColor = endColor.value_or(GetColor());
  style.angle = angle;
  style.border = border;
  style.borderColor = borderColor;
  style.shadowColor = shadowColor;
  style.shadowOffset = shadowOffset;
  style.shadowBlur = shadowBlur;
  style.shadowSpread = shadowSpread;
  style.lip = lip;
  style.lipColor = lipColor;
  style.glowColor = glowColor;
  style.glowOffset = glowOffset;
  style.glowBlur = glowBlur;
  style.pattern = pattern;
  style.patternColor = patternColor;
  style.patternSize = patternSize;
  // The colour already stands in the style with its alpha, so only the opacity goes in here.
  // Tint() would count that alpha twice.
  buffer.AddPanel(at, Host().Bounds(), style, Color{1, 1, 1, opacity}, GetMaterial().get());
}

Rect Panel::DrawnBounds() const {
  Rect box = Host().Bounds();
  float reach = std::max(lip, 0.f);
  // Grows all sides by the farthest reach, whichever way the shadow falls: lip 4, blur 10, spread
  // 2 and offset (0, -6) give 4 + 18 = 22. A negative spread can't take away from the lip.
  if (shadowColor.a > 0) reach += std::max(0.f, shadowBlur + shadowSpread + std::max(std::abs(shadowOffset.x), std::abs(shadowOffset.y)));
  return {box.x - reach, box.y - reach, box.width + reach * 2, box.height + reach * 2};
}

}

DEFINE_COMPONENT(Engine::Image)
DEFINE_COMPONENT(Engine::RawImage)
DEFINE_COMPONENT(Engine::Panel)
