#pragma once
// A softened, smaller copy of a picture.
#include "Basics.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include <array>

namespace ovo {

class GaussianBlurTexture {
public:
  static constexpr std::string_view ShaderName = "Custom/BlurEffect";
  explicit GaussianBlurTexture(TextureRef targetTexture, float blur = 100, float offset = 1, float downScale = 1);

  const RenderTextureRef& BluredTexture() const { return rt1; }
  float Blur() const { return blur; }                        // how far it spreads, 10 to 1000
  void SetBlur(float value) {
    blur = std::clamp(value, 10.f, 1000.f);
    Render();
  }
  float Offset() const { return offset; }                    // between the taps, 1 to 10 texels
  void SetOffset(float value) {
    offset = std::clamp(value, 1.f, 10.f);
    Render();
  }
  SpriteRef GetSprite() const;                               // with its own pixels
  static std::array<float, 10> WeightsFor(float blur);       // of the middle and one side

private:
  void Render();
  TextureRef originalTexture;
  float blur, offset;
  MaterialRef material;
  RenderTextureRef rt1, rt2;
};

}
