/*
 * Small helpers set sizes, colours and opacity on graphics, and components decide draw order,
 * slant and hue. OrderInLayer gives the first sorting order of each layer, to which
 * OrderInLayerSetter adds its place among the setters of that layer. ColorizedImage keeps its hue,
 * saturation and brightness beside the image's colour and passes them on with the vertices. The
 * records at the end hold lists of sprites and objects as data.
 */
#pragma once
// Pictures, colours and the order in which things are drawn.
#include "Basics.h"
#include "Containers.h"
#include "engine/draw/Material.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/graphics/Sprites.h"

namespace Texture2DExtension {
// A region of the texture, all of it unless told otherwise.
SpriteRef ToSprite(TextureRef texture, std::optional<Rect> rect = {}, Edges border = {});
inline void Resize(Texture& texture, float rate) { texture.Resize(rate); }
}

namespace RawImageExtension {
// As large as fits, in its shape.
void FixAspect(RawImage& image, Vec2 boundingSize);
// The present size is the box, so the box shrinks with use: 100 by 100 becomes 100 by 50 for a
// picture twice as wide as high, and a square picture set after that gets only 50 by 50. Pass the
// bounds explicitly when textures change.
inline void FixAspect(RawImage& image) { FixAspect(image, image.Host().Size()); }
void SetBackgroundTexture(RawImage& image, TextureRef texture);
}

namespace GraphicExtension {
// The alpha of the given colour is ignored; the graphic keeps its own.
inline void SetRGB(Graphic& graphic, Color color) { graphic.SetColor(color.WithAlpha(graphic.GetAlpha())); }
inline void SetRGB(Graphic& graphic, float r, float g, float b) { SetRGB(graphic, {r, g, b}); }
inline void SetAlpha(Graphic& graphic, float alpha) { graphic.SetAlpha(alpha); }
}
namespace SpriteRendererExtension {
inline void SetAlpha(SpriteRenderer& renderer, float alpha) { renderer.color.a = alpha; }
}
namespace MaterialExtensions {
// Reads the colour back first, so red, green and blue stay as they are.
inline void SetAlpha(Material& material, float alpha) { material.SetColor("_Color", material.GetColor("_Color").WithAlpha(alpha)); }
}

// Each value is the order of the first setter in that layer, and later ones count up from it. The
// gap to the next value is therefore the room a layer has: the eleventh setter of AdvAnimation
// gets 1520, the same as the first of AdvText, and UnderAdv has room for just one.
ENUMERATION(OrderInLayer, int32_t, Default = 0, ScoutCheck = 250, BackCanvas = 500, OverBackCanvas = 520, ScoutFadeFilter = 750,
  ScoutEvents = 760, Carousel = 1000, UnderAdv = 1499, Adv = 1500, AdvAnimation = 1510, AdvText = 1520, AdvFrontCanvas = 1530,
  BattleBase = 1570, BattleUi = 1580, BattleCharacter = 1600, BattleOverChara = 1630, BattleOverlay = 1690, ItemProduceFrame = 1700,
  ItemProduceGauge = 1710, ItemProduceMark = 1720, ItemProduceFront = 1730, ParadeMatchBase = 1800, ParadeMatchUI = 1810,
  ParadeMatchOverUI = 1820, ParadeMatchResult = 1830, AreaSelectPopupBG = 1910, AreaSelectPopup = 1920, PopupBG = 1950, Popup = 2000,
  PopupAnimation = 3000, FrontCanvas = 32700, InputBlocker = 32710, Mask = 32760)

// Gives its canvas or renderer a place in a layer, above those that came before.
class OrderInLayerSetter : public Component {
  DECLARE_COMPONENT(OrderInLayerSetter, Component)
  FIELD(orderInLayer, OrderInLayer) = OrderInLayer::Default;
  RECORD_END
public:
  OrderInLayer GetOrderInLayer() const { return orderInLayer; }
  void OnCreate() override;
  void OnDestroy() override;

private:
  int Order() const;
  void Set(int order);
  // The order this component set last. When Order() differs from it, other code has moved the
  // drawable or canvas, and OnDestroy of another setter leaves that one alone.
  int given = 0;
};

// Slants a picture: its upper edge moves to the right.
class ParallelogramMeshEffect : public VertexEffect {
  DECLARE_COMPONENT(ParallelogramMeshEffect, VertexEffect)
  FIELD(angle, int) = 0;
  RECORD_END
public:
  void Modify(std::span<Vertex> vertices, Graphic& graphic) override;
};

// Hue, saturation and brightness apart from the picture's own.
class ColorizedImage : public Image {
  DECLARE_COMPONENT(ColorizedImage, Image)
  FIELD(hsb, Vec3) = { 0, 1, 1 };
  RECORD_END
public:
  float Hue() const { return hsb.x; }
  float Saturation() const { return hsb.y; }
  float Brightness() const { return hsb.z; }
  Vec3 Hsb() const { return hsb; }
  // The single setters pass the other two values on unchanged: from the default, SetHue(0.5) gives
  // {0.5, 1, 1}.
  void SetHue(float value) { SetHsb({value, hsb.y, hsb.z}); }
  void SetSaturation(float value) { SetHsb({hsb.x, value, hsb.z}); }
  void SetBrightness(float value) { SetHsb({hsb.x, hsb.y, value}); }
  void SetHsb(Vec3 value) { Set(hsb, value); }
  // The values travel in the vertices and not in the material, so a change of hsb needs no
  // material of its own. Another material set later would get the same normals.
  void OnAdded() override { SetMaterial(MaterialRef::find("Colorize")); }
  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;
};

// Wraps one list of sprites as a record, so that EffectTypeToSpriteTable can hold a list of lists.
struct SpriteArray {
  RECORD(SpriteArray, NoBase)
  FIELD(sprites, std::vector<SpriteRef>);
  RECORD_END
  const std::vector<SpriteRef>& Sprites() const { return sprites; }
};
struct SceneObjectArray {
  RECORD(SceneObjectArray, NoBase)
  FIELD(objects, std::vector<Ref<Object>>);
  RECORD_END
  const std::vector<Ref<Object>>& Objects() const { return objects; }
};
class EffectTypeToSpriteTable : public DataAssetBase<EffectTypeToSpriteTable> {
  DECLARE_COMPONENT(EffectTypeToSpriteTable, Component)
  FIELD(effectTypeToSpriteTable, std::vector<SpriteArray>);
  RECORD_END
public:
  // Gives the table itself and not a copy, so the reference must not outlive the asset. Whoever
  // indexes it checks the range.
  const std::vector<SpriteArray>& EffectTypeToSpritesTable() const { return effectTypeToSpriteTable; }
};
