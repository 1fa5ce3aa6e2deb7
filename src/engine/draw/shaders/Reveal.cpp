#include "../Shader.h"

// Shows the picture from below upwards: nothing at 0, all of it at 1, with a bright rim where it grows.
static Engine::Shader reveal("Reveal", R"(
uniform float _Threshold;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  float edge = _Threshold * 1.08 - local.y;
  float shown = smoothstep(0.0, 0.04, edge);
  float rim = shown * (1.0 - smoothstep(0.02, 0.08, edge)) * step(_Threshold, 0.999);
  return vec4(min(c.rgb + rim * c.a, vec3(c.a)), c.a) * (_Threshold >= 1.0 ? 1.0 : _Threshold <= 0.0 ? 0.0 : shown);
})",
  {{"_Threshold", 1}});
