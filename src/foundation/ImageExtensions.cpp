/*
 * Fits pictures into boxes, hands out sorting orders within a layer and changes vertices before
 * they are drawn. The setters of one layer share a static list in the order of their creation: the
 * place in it gives the sorting order, and when one setter is destroyed, those behind it close the
 * gap. The two vertex effects stand alone: one shifts positions, the other carries colour values
 * in the normals.
 */
#include "ImageExtensions.h"
#include "GameUtility.h"
#include "ScreenUtility.h"
#include "engine/scene/text/Text.h"

// Region and border are set on a copy, so the sprite that Make returned stays as it was. No
// texture gives an empty reference.
SpriteRef Texture2DExtension::ToSprite(TextureRef texture, std::optional<Rect> rect, Edges border) {
  if (!texture) return {};
  Sprite sprite = *Sprite::Make(texture);
  if (rect) sprite.region = *rect;
  sprite.border = border;
  return std::make_shared<Sprite>(std::move(sprite));
}

void RawImageExtension::FixAspect(RawImage& image, Vec2 bounds) {
  auto& texture = image.GetTexture();
  if (!texture) return;
  Vec2 pixels{static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  // The smaller ratio wins, so neither side exceeds the bounds: 200 by 100 pixels in a box of 100
  // by 100 give min(1, 0.5) and a size of 100 by 50.
  image.Host().SetSize(pixels * std::min(bounds.y / pixels.y, bounds.x / pixels.x));
}

void RawImageExtension::SetBackgroundTexture(RawImage& image, TextureRef texture) {
  // The size is taken first because the next line moves the texture away.
  auto size = ScreenUtility::GetBackgroundTransformSize(texture.get());
  image.SetTexture(std::move(texture));
  image.Host().SetSizeDelta({static_cast<float>(size.x), static_cast<float>(size.y)});
}

// ---- order

static auto& Setters(OrderInLayer layer) {
  static AutoInitializeDictionary<OrderInLayer, std::vector<OrderInLayerSetter*>> list;
  return list[layer];
}

void OrderInLayerSetter::OnCreate() {
  auto& list = Setters(orderInLayer);
  Set(static_cast<int>(orderInLayer) + static_cast<int>(list.size()));
  list.push_back(this);
}

// Of three setters at 2000, 2001 and 2002, losing the first brings the others to 2000 and 2001.
// One that is skipped below still keeps its place in the list and so counts for those behind it.
void OrderInLayerSetter::OnDestroy() {
  auto& list = Setters(orderInLayer);
  auto at = list.erase(std::ranges::find(list, this));
  // Whoever was placed elsewhere since then stays there.
  for (; at != list.end(); ++at)
    if ((*at)->Order() == (*at)->given) (*at)->Set(static_cast<int>(orderInLayer) + static_cast<int>(at - list.begin()));
}

int OrderInLayerSetter::Order() const {
  if (auto drawable = Get<Drawable>()) return drawable->sortingOrder;
  auto canvas = Get<Canvas>();
  return canvas ? canvas->SortingOrder() : given;
}

void OrderInLayerSetter::Set(int order) {
  given = order;
  if (auto drawable = Get<Drawable>()) drawable->sortingOrder = order;
  else if (auto canvas = Get<Canvas>()) canvas->SetSortingOrder(order);
}

// ---- vertices

void ParallelogramMeshEffect::Modify(std::span<Vertex> vertices, Graphic&) {
  if (vertices.empty()) return;
  // The lowest vertex stays where it is: at 45 degrees a vertex 10 above it moves 10 to the right.
  // A negative angle leans to the left.
  float bottom = std::ranges::min(vertices, {}, [](auto& vertex) { return vertex.position.y; }).position.y;
  float lean = std::tan(static_cast<float>(angle) * (pi / 180));
  for (auto& vertex : vertices) vertex.position.x += (vertex.position.y - bottom) * lean;
}

void ColorizedImage::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  // The buffer may already hold vertices of other graphics; only those added after this count get
  // the hsb values.
  auto first = buffer.VertexCount();
  Image::Draw(buffer, at, opacity);
  for (auto& vertex : buffer.VerticesFrom(first)) vertex.SetNormal(hsb);
}

DEFINE_COMPONENT(OrderInLayerSetter)
DEFINE_COMPONENT(ParallelogramMeshEffect)
DEFINE_COMPONENT(ColorizedImage)
DEFINE_COMPONENT(EffectTypeToSpriteTable)
