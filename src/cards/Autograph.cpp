#include "Autograph.h"
#include "engine/draw/Shader.h"
#include "storage/crypt/Manager.h"

// A name as far as the pen has come. The picture tells when it reaches each part, from black to white; wet ink shines. On a
// ground of many colours it gets a white rim.
static Engine::Shader autograph("Card/Autograph", R"(
uniform float _Written, _Rim;
float Ink(vec2 at) {
  vec4 c = Surface(at);
  return c.a < 0.004 ? 0.0 : c.a * smoothstep(0.0, 0.012, _Written * 1.03 - c.r / c.a);
}
vec4 Shade() {
  vec4 c = Surface(uv);
  float ink = Ink(uv), wet = c.a < 0.004 ? 0.0 : exp(-max(_Written * 1.03 - c.r / c.a, 0.0) * 14.0) * step(_Written, 0.999);
  vec4 name = vec4(mix(tint.rgb, tint.aaa, wet), tint.a) * ink;
  if (_Rim <= 0.0) return name;
  float rim = 0.0;
  for (int i = 0; i < 8; ++i) {
    float turn = float(i) * 0.785398;
    rim = max(rim, Ink(uv + vec2(Wave(turn), Wave(turn - 1.5708) * 1.9) * _Rim));
  }
  return name + vec4(tint.a * rim * (1.0 - name.a));
})",
  {{"_Written", 1}});

std::string Autograph::FileNameOf(int64_t characterId) {
  return GameUtility::ConvertToNewEncFileName(fmt::format("gacha_autograph_{:03}.png", characterId));
}

void Autograph::Show(const TextureRef& sign, float written) {
  Host().SetActive(sign != nullptr);
  auto& image = *Get<RawImage>();
  image.SetTexture(sign);
  auto& pen = image.OwnMaterial("Card/Autograph");
  pen.SetFloat("_Written", written);
  pen.SetFloat("_Rim", rim);
}

Tween Autograph::Write(float seconds) { return Tween::MaterialFloat(Get<RawImage>()->GetMaterial(), "_Written", 1, seconds); }

DEFINE_COMPONENT(Autograph)
