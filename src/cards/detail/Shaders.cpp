// The foil of the rarest cards: colours that run over the picture and catch the light.
#include "engine/draw/Shader.h"

static Engine::Shader foil("CardDetail/Foil", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * vec2(1.0, 1.5);
  float run = p.x * 0.9 + p.y * 0.6 - _Time * 0.16;
  vec3 hue = 0.5 + 0.5 * vec3(Wave(run * 6.28), Wave(run * 6.28 + 2.1), Wave(run * 6.28 + 4.2));
  float band = smoothstep(0.32, 0.0, abs(fract(run * 0.5) - 0.5)), glint = smoothstep(0.035, 0.0, abs(fract(run * 0.5 + 0.12) - 0.5));
  float alpha = band * 0.20 + glint * 0.42;
  return tint * vec4(mix(hue, vec3(1.0), glint), 1.0) * alpha * Surface(uv).a;
})");
