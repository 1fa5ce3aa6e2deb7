#include "engine/draw/Shader.h"

// Over the picture of a new card: after every second a light runs down across it.
static Engine::Shader gloss("CardDetail/Gloss", R"(
uniform float _Time;
vec4 Shade() {
  float way = max(fract(_Time / 1.5) * 3.0 - 2.0, 0.0);
  float at = local.x + 1.5 * (1.0 - local.y) - way * 3.1 + 0.3;
  float band = smoothstep(0.26, 0.14, abs(at)) + 0.6 * smoothstep(0.08, 0.03, abs(at - 0.36));
  return Surface(uv) * tint * min(band, 1.0);
})");

// The foil of the rarest cards: colours that run over the picture and catch the light.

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
