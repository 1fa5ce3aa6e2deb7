/*
 * Copies a picture into a smaller render texture and blurs it in two passes, across into rt2 and
 * then down back into rt1, which holds the result. Each change of a setting renders again from the
 * original, so blurs don't pile up.
 */
#include "GaussianBlurTexture.h"
#include "engine/draw/Renderer.h"

namespace ovo {

GaussianBlurTexture::GaussianBlurTexture(TextureRef texture, float blur, float offset, float downScale)
  : originalTexture(std::move(texture)), blur(blur), offset(offset) {
  // Without a picture or the shader there are no targets: Render does nothing and GetSprite
  // returns an empty sprite.
  if (!originalTexture || !Shader::Find(ShaderName)) return;
  material = std::make_shared<Material>(ShaderName);
  int width = std::max(static_cast<int>(static_cast<float>(originalTexture->Width()) / downScale), 1);
  int height = std::max(static_cast<int>(static_cast<float>(originalTexture->Height()) / downScale), 1);
  rt1 = std::make_shared<RenderTexture>(width, height);
  rt2 = std::make_shared<RenderTexture>(width, height);
  Render();
}

std::array<float, 10> GaussianBlurTexture::WeightsFor(float blur) {
  std::array<float, 10> weights;
  float total = 0;
  for (int i = 0; i < 10; ++i) {
    auto distance = static_cast<float>(2 * i);
    weights[i] = std::exp(-0.5f * distance * distance / (blur * blur * 0.001f));
    // Side weights count twice, as they serve both sides; after the division the whole sums to 1.
    // Blur 100 gives exp(-0.2), about 0.82, for i = 1 before that.
    total += weights[i] * (i > 0 ? 2 : 1);
  }
  for (auto& weight : weights) weight /= total;
  return weights;
}

void GaussianBlurTexture::Render() {
  if (!material) return;
  auto& renderer = Renderer::Get();
  renderer.Blit(*originalTexture, *rt1);
  material->SetFloats("_Weights", WeightsFor(blur));
  // Texels become a part of the width: 1 of 200 is 0.005.
  material->SetVector("_Offsets", {offset / static_cast<float>(rt1->Width())});
  renderer.Blit(*rt1, *rt2, material.get());
  material->SetVector("_Offsets", {0, offset / static_cast<float>(rt1->Height())});
  renderer.Blit(*rt2, *rt1, material.get());
}

SpriteRef GaussianBlurTexture::GetSprite() const {
  return rt1 ? Sprite::Make(std::make_shared<Texture>(Renderer::Get().Read(*rt1), "blurred"), {0, 0}) : SpriteRef();
}

}
