#include "../Shader.h"

// Stands in for a picture on its way: a soft light passes over a pale surface, three dots breathe in the middle.
static Engine::Shader loading("Custom/Loading", R"(
uniform float _Width, _Height, _RealTime;
vec4 Shade() {
  vec2 size = max(vec2(_Width, _Height), 1.0), p = local * size;
  float sweep = fract(_RealTime * 0.6) * (size.x + size.y * 0.5 + 240.0) - 120.0;
  float light = exp(-pow((p.x + p.y * 0.5 - sweep) / 60.0, 2.0));
  vec3 c = mix(vec3(0.88, 0.89, 0.94), vec3(1.0), light * 0.8);
  float radius = clamp(min(size.x, size.y) * 0.035, 2.0, 9.0);
  for (int i = 0; i < 3; ++i) {
    float beat = 0.5 + 0.5 * sin(_RealTime * 5.0 - float(i) * 0.9);
    float distance = length(p - size * 0.5 - vec2((float(i) - 1.0) * radius * 3.2, beat * radius * 0.8)) - radius * (0.75 + 0.25 * beat);
    c = mix(c, vec3(0.99, 0.55, 0.70), clamp(0.5 - distance, 0.0, 1.0));
  }
  return vec4(c, 1.0) * tint;
})");
