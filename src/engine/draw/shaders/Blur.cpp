#include "../Shader.h"

// One pass of a blur with 19 taps: along x or along y, by the step in _Offsets.
static Engine::Shader blur("Custom/BlurEffect", R"(
uniform float _Weights[10];
uniform vec4 _Offsets;
vec4 Shade() {
  vec4 sum = Surface(uv) * _Weights[0];
  for (int k = 1; k < 10; ++k) sum += (Surface(uv + _Offsets.xy * float(k)) + Surface(uv - _Offsets.xy * float(k))) * _Weights[k];
  return sum * tint;
})",
  {{"_Covers", 1}});
