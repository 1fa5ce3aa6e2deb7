#include "../Shader.h"

// The world seen through closing eyes: open as far as _Height, the rest dark, with a soft rim.
static Engine::Shader eyelids("Eyelids", R"(
uniform float _Height;
vec4 Shade() {
  float x = local.x * 2.0 - 1.0, y = abs(local.y * 2.0 - 1.0);
  float open = _Height * (1.15 - 0.35 * x * x);
  return Surface(uv) * tint * smoothstep(open - 0.18, open + 0.02, y + (_Height <= 0.0 ? 1.0 : 0.0));
})");
