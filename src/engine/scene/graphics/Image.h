#pragma once
// Pictures and panels on a canvas.
#include "Graphic.h"

namespace Engine {

ENUMERATION(ImageType, int32_t, Simple, Sliced, Tiled, Filled)
ENUMERATION(FillMethod, int32_t, Horizontal, Vertical, Radial)

// A sprite, or a plain surface without one.
class Image : public Graphic, public ILayoutElement {
  DECLARE_COMPONENT(Image, Graphic)
  FIELD(sprite, SpriteRef);
  FIELD(type, ImageType) = ImageType::Simple;
  FIELD(fillAmount, float) = 1;            // of a filled image
  FIELD(fillMethod, FillMethod) = FillMethod::Horizontal;
  FIELD(fillReversed, bool) = false;       // from the right, from above, against the clock
  FIELD(fillCenter, bool) = true;          // of a sliced image
  FIELD(preserveAspect, bool) = false;
  FIELD(radius, Corners);                  // rounds a simple image
  RECORD_END
public:
  const SpriteRef& GetSprite() const { return overrideSprite ? overrideSprite : sprite; }
  void SetSprite(SpriteRef value) { Set(sprite, std::move(value)); }
  void SetOverrideSprite(SpriteRef value) { Set(overrideSprite, std::move(value)); }   // while a control shows a state; none: back
  float FillAmount() const { return fillAmount; }
  void SetFillAmount(float amount) { Set(fillAmount, std::clamp(amount, 0.f, 1.f)); }
  ImageType GetType() const { return type; }
  void SetType(ImageType value) { Set(type, value); }
  void SetNativeSize();                    // as large as the sprite's pixels

  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;
  Vec2 PreferredSize() override;

private:
  void DrawRadial(DrawBuffer& buffer, const Placement& at, Rect box, Rect coordinates, Color tint);
  SpriteRef overrideSprite;
};

// A texture as it is.
class RawImage : public Graphic {
  DECLARE_COMPONENT(RawImage, Graphic)
  FIELD(texture, TextureRef);
  FIELD(region, Rect) = { 0, 0, 1, 1 };      // texture coordinates
  FIELD(radius, Corners);
  RECORD_END
public:
  const TextureRef& GetTexture() const { return texture; }
  void SetTexture(TextureRef value) { Set(texture, std::move(value)); }
  void SetRegion(Rect value) { Set(region, value); }
  void SetNativeSize();
  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;
};

// A rounded surface: gradient, border, shadow, thickness, light along the edge, pattern. Call Changed() after writing.
class Panel : public Graphic {
  DECLARE_COMPONENT(Panel, Graphic)
public:
  FIELD(radius, Corners);
  FIELD(endColor, std::optional<Color>);   // none: all in one colour
  FIELD(angle, float) = 0;                 // of the gradient: 0 runs down, 90 to the right
  FIELD(border, float) = 0;
  FIELD(borderColor, Color);
  FIELD(shadowColor, Color) = { 0, 0, 0, 0 };
  FIELD(shadowOffset, Vec2) = { 0, -4 };
  FIELD(shadowBlur, float) = 12;
  FIELD(shadowSpread, float) = 0;
  FIELD(lip, float) = 0;                   // the thickness seen below it
  FIELD(lipColor, Color) = { 0, 0, 0, 0.2f };
  FIELD(glowColor, Color) = { 1, 1, 1, 0 };  // light along the edge that glowOffset points away from
  FIELD(glowOffset, Vec2) = { 0, -3 };
  FIELD(glowBlur, float) = 3;
  FIELD(pattern, PanelPattern) = PanelPattern::None;
  FIELD(patternColor, Color) = { 1, 1, 1, 0.15f };
  FIELD(patternSize, float) = 24;
  RECORD_END
  void SetEndColor(std::optional<Color> value) { Set(endColor, value); }
  void Draw(DrawBuffer& buffer, const Placement& at, float opacity) override;
  Rect DrawnBounds() const override;
};

}
