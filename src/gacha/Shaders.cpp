// The light of the draws.
#include "engine/draw/Shader.h"

// Beams that turn around the middle and fade towards the edge.
static Engine::Shader rays("Gacha/Rays", R"(
uniform float _Time, _Speed;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), turn = atan(p.y, p.x) / 6.28318 + _Time * 0.02 * _Speed;
  float beams = 0.5 + 0.5 * Wave(turn * 6.28318 * 12.0), fine = 0.5 + 0.5 * Wave((turn * 31.0 - _Time * 0.11) * 6.28318);
  float light = (0.25 + 0.75 * beams * (0.6 + 0.4 * fine)) * smoothstep(1.0, 0.1, far);
  return tint * light;
})",
  {{"_Speed", 1}});

// A spotlight: narrow above, wide and soft below.
static Engine::Shader beam("Gacha/Beam", R"(
vec4 Shade() {
  float down = 1.0 - local.y, width = mix(0.05, 0.5, down), x = abs(local.x - 0.5) / width;
  float light = smoothstep(1.0, 0.35, x) * (1.0 - 0.75 * down) * smoothstep(0.0, 0.12, local.y);
  return vec4(tint.rgb * light, 0.0);
})");

// Light without an edge.
static Engine::Shader glow("Gacha/Glow", R"(
vec4 Shade() {
  float far = length(local * 2.0 - 1.0), light = max(1.0 - far, 0.0);
  return vec4(tint.rgb * light * light, 0.0);
})");

// Only her outline, with the light behind her along its upper edge; below it is lost in the haze.
static Engine::Shader silhouette("Gacha/Silhouette", R"(
vec4 Shade() {
  float body = Surface(uv).a, above = Surface(uv + vec2(0.0, 0.012)).a;
  body *= smoothstep(0.0, 0.34, uv.y);
  return vec4(tint.rgb * body + vec3(tint.a) * body * (1.0 - above) * 0.8, tint.a * body);
})");

// What a figure throws behind her.
static Engine::Shader shade("Gacha/Shade", "vec4 Shade() { return tint * Surface(uv).a; }");

// An envelope, 3 : 2, in the colour of its paper; the best ones are of foil.
static Engine::Shader letter("Gacha/Letter", R"(
uniform float _Time, _Foil;
vec4 Shade() {
  vec2 p = local * vec2(3.0, 2.0) - vec2(1.5, 1.0);
  float pixel = max(3.0 * (abs(localX.x) + abs(localY.x)), 0.0001);
  vec2 corner = abs(p) - vec2(1.5, 1.0) + 0.13;
  float edge = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - 0.13;
  float cover = clamp(0.5 - edge / pixel, 0.0, 1.0);
  // The flap comes down from the upper corners, the lower fold up from the lower ones.
  float flap = (p.y + 0.16 - abs(p.x) * 0.77) * 0.79, fold = (-p.y - 0.04 - abs(p.x) * 0.64) * 0.84;
  float light = 0.93 + 0.07 * clamp(fold / pixel + 0.5, 0.0, 1.0);
  light -= 0.20 * smoothstep(-0.16, 0.0, flap);
  light = mix(light, 1.04 + 0.06 * p.y, clamp(flap / pixel + 0.5, 0.0, 1.0));
  light += 0.10 * smoothstep(0.035, 0.0, abs(flap - 0.03)) - 0.05 * smoothstep(0.03, 0.0, abs(fold));
  vec3 color = tint.rgb * light;
  if (_Foil > 0.0) {
    float run = p.x * 0.5 + p.y * 0.35 - _Time * 0.22;
    vec3 hue = 0.5 + 0.5 * vec3(Wave(run * 6.28), Wave(run * 6.28 + 2.1), Wave(run * 6.28 + 4.2));
    color = mix(color, tint.a * hue * light, 0.34);
  }
  float sheen = smoothstep(0.16, 0.0, abs(fract((p.x + p.y * 0.5) * 0.16 - _Time * 0.3) - 0.5));
  color += tint.a * sheen * (0.12 + 0.3 * _Foil);
  color = mix(color, tint.aaa, 0.75 * smoothstep(-0.09, -0.06, edge));
  return vec4(min(color, tint.aaa), tint.a) * cover;
})");
