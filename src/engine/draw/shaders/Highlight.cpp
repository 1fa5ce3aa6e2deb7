#include "../Shader.h"

// Brighter, and with a light that passes over it now and then.
static Engine::Shader highlight("Highlight", R"(
uniform float _Strength, _Time;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  float passing = exp(-pow((local.x + local.y * 0.4 - fract(_Time * 0.45) * 3.0 + 0.5) * 7.0, 2.0));
  return vec4(min(c.rgb + (0.10 + 0.5 * passing) * _Strength * c.a, vec3(c.a)), c.a);
})",
  {{"_Strength", 1}});
