/*
 * Draws named signs from vector paths by way of the glyph atlas that letters use. FindIcon turns a
 * sign's layers into atlas glyphs when it is first drawn and keeps them; Draw fits these quads
 * into the host's box and hands them over as text, so that outline and shadow come from the text
 * style.
 */
#include "Icon.h"
#include "Icons.h"
#include "engine/text/DistanceField.h"
#include "engine/text/GlyphAtlas.h"
#include <map>

using namespace Engine;

namespace {

// in a square of 1 around the origin
struct DrawnIcon {
  std::vector<GlyphQuad> layers;
};

constexpr float gridSize = 24;
constexpr int texels = 96;          // signs are shown larger than letters

const DrawnIcon* FindIcon(std::string_view name) {
  // Never destroyed, and a map's nodes do not move, so the pointers handed out stay valid.
  static auto& drawn = *new std::map<std::string_view, DrawnIcon>;
  if (auto known = drawn.find(name); known != drawn.end()) return &known->second;
  auto source = std::ranges::find(Icons(), name, &IconSource::name);
  if (source == Icons().end()) return nullptr;
  DrawnIcon icon;
  for (auto& layer : source->layers) {
    GlyphOutline outline;
    if (!AddPath(outline, layer.path, gridSize)) throw std::logic_error("the path of the icon " + std::string(name) + " is not sound");
    // Swell is given in units of the path's grid: 1 becomes 1/24 of the sign's size.
    outline.swell = layer.swell / gridSize;
    auto glyph = GlyphAtlas::Shared().Add(outline, texels);
    // A colour of 0 means none, so a black written as 0 counts as none too.
    icon.layers.push_back(
      {.box = glyph.box, .region = glyph.region, .page = glyph.page, .color = layer.color ? Color::Hex(layer.color).Packed() : 0xffffffff});
  }
  // The key views the name in Icons(), not the caller's text, which may be gone by the next
  // search.
  return &drawn.emplace(source->name, std::move(icon)).first->second;
}

}

bool IconName::FromText(IconName& value, std::string_view text) {
  value.name = text;
  // The name is stored even when the answer is false. Empty text is accepted and means no sign.
  return text.empty() || std::ranges::find(Icons(), text, &IconSource::name) != Icons().end();
}

std::vector<std::string_view> Icon::Names() {
  std::vector<std::string_view> names;
  for (auto& icon : Icons()) names.push_back(icon.name);
  return names;
}

void Icon::SetName(std::string_view value) {
  if (name.name == value) return;
  name.name = value;
  Changed();
  // IgnoresLayout depends on whether the name is empty, so a new name can change the row around
  // it.
  Host().MarkLayout();
}

void Icon::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  auto icon = FindIcon(name.name);
  if (!icon) return;
  Rect box = Host().Bounds();
  float size = std::min(box.width, box.height);
  Vec2 center = box.Center();
  // Layers beyond the eighth are not drawn.
  GlyphQuad quads[8];
  size_t count = std::min(icon->layers.size(), std::size(quads));
  for (size_t i = 0; i < count; ++i) {
    quads[i] = icon->layers[i];
    auto& place = quads[i].box;
    // At size 48 around x = 100, a box from -0.5 with width 1 becomes 76 with width 48.
    place = {center.x + place.x * size, center.y + place.y * size, place.width * size, place.height * size};
  }
  TextStyle style{.color = GetColor().Plain(),
    .outlineColor = outlineColor.Plain(),
    .outline = outline,
    .shadowColor = shadowColor.Plain(),
    .shadowOffset = shadowOffset,
    .shadowBlur = shadowBlur,
    .fieldRange = 2 * GlyphAtlas::range};
  buffer.AddText(at, {quads, count}, style, opacity, GetMaterial().get());
}

Rect Icon::DrawnBounds() const {
  Rect box = Host().Bounds();
  // The larger part of the shadow's offset widens all four sides: (0, -2) adds 2 to each.
  float reach = std::min(box.width, box.height) * GlyphAtlas::range / texels + std::max(std::abs(shadowOffset.x), std::abs(shadowOffset.y));
  return {box.x - reach, box.y - reach, box.width + reach * 2, box.height + reach * 2};
}

DEFINE_COMPONENT(Icon)
