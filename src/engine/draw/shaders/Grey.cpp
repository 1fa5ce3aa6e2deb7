#include "../Shader.h"

// Greyed out: without colour and a little paler.
static Engine::Shader grey("Grey", R"(
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  float light = dot(c.rgb, vec3(0.299, 0.587, 0.114));
  return vec4(mix(vec3(light), vec3(0.72 * c.a), 0.35), c.a);
})");
