#include "../Shader.h"

// Light under the finger: a soft circle around _FlashCirclePos, (0, 0) to (1, 1) across the element.
static Engine::Shader flashCircle("FlashCircle", R"(
uniform vec4 _FlashCirclePos;
uniform float _FlashCircleBrightness, _Width, _Height;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  vec2 shape = _Width > 0.0 && _Height > 0.0 ? vec2(_Width / _Height, 1.0) : vec2(1.0);
  float light = exp(-dot((local - _FlashCirclePos.xy) * shape, (local - _FlashCirclePos.xy) * shape) * 9.0) * _FlashCircleBrightness;
  return vec4(min(c.rgb + light * c.a, vec3(c.a)), c.a);
})");
