#include "engine/draw/Shader.h"

// Striped cloth that hangs over a stall: it ends in half circles.
static Engine::Shader awning("Shop/Awning", R"(
vec4 Shade() {
  vec2 size = Size();
  float width = size.x / max(2.0 * floor(size.x / 88.0 + 0.5) + 1.0, 1.0), radius = 0.5 * width;
  vec2 p = vec2(local.x * size.x, local.y * size.y);
  float across = mod(p.x, width) - radius;
  float cover = p.y > radius ? 1.0 : clamp((radius - length(vec2(across, p.y - radius))) * _Unit + 0.5, 0.0, 1.0);
  float isWhite = clamp(0.5 + (mod(p.x, 2.0 * width) - width), 0.0, 1.0);
  vec3 cloth = mix(tint.rgb, vec3(1.0, 0.985, 0.96), isWhite);
  // Round between its ribs, and darker where it turns down.
  cloth *= 1.0 - 0.10 * across * across / (radius * radius) - 0.10 * smoothstep(radius, 0.0, p.y);
  return vec4(cloth, 1.0) * cover;
})");
