#include "../Shader.h"

// What is held down lies in shade.
static Engine::Shader pressed("Pressed", R"(
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  return vec4(c.rgb * vec3(0.80, 0.78, 0.84), c.a);
})");
