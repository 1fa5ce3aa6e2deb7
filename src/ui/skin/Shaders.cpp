// What moves by itself: no object, no tween, nothing built anew.
#include "engine/draw/Shader.h"

// A band of light that crosses the surface every few seconds.
static Engine::Shader shine("Skin/Shine", R"(
uniform float _Time, _Pause;
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 p = local * size / size.y;
  float way = size.x / size.y + 3.0, at = fract(_Time / _Pause) * _Pause * 5.0 - 1.5;
  float x = p.x + p.y * 0.45 - at;
  float band = smoothstep(0.42, 0.30, abs(x)) + 0.6 * smoothstep(0.12, 0.06, abs(x - 0.62));
  return Surface(uv) * tint * clamp(band, 0.0, 1.0) * step(at, way);
})",
  {{"_Pause", 4.5f}});

// Discs of light out of focus, and a few sparkles between them, that drift across the background.
static Engine::Shader drift("Skin/Drift", R"(
uniform float _Time, _Rows;
vec4 Random(vec2 p) {
  vec4 q = fract(p.xyxy * vec4(0.1031, 0.1030, 0.0973, 0.1099));
  q += dot(q, q.wzxy + 33.33);
  return fract((q.xxyz + q.yzzw) * q.zywx);
}
vec4 Shade() {
  vec2 size = 1.0 / vec2(abs(localX.x) + abs(localY.x), abs(localX.y) + abs(localY.y));
  vec2 p = local * size * (_Rows / size.y);
  float pixel = _Rows / size.y;
  p = vec2(p.x * 0.94 + p.y * 0.34, p.y * 0.94 - p.x * 0.34) + vec2(-0.03, 0.05) * _Time;
  p.x += 0.5 * mod(floor(p.y), 2.0);
  vec2 cell = floor(p), q = p - cell - 0.5;
  vec4 its = Random(cell);
  float glow = 0.35 + 0.65 * Wave(_Time * (0.4 + its.z) + its.y * 6.28) * 0.5 + 0.3;
  if (its.x < 0.6) {
    float radius = 0.14 + 0.32 * its.w * its.w, d = length(q - (its.yz - 0.5) * (0.9 - 2.0 * radius)) - radius;
    return tint * clamp(0.5 - d / max(pixel, 0.05 * radius), 0.0, 1.0) * (0.28 + 0.3 * smoothstep(-0.35 * radius, 0.0, d)) * glow;
  }
  vec2 s = abs(q - (its.yz - 0.5) * 0.7) / (0.05 + 0.07 * its.w);
  return tint * clamp((1.0 - s.x - s.y - 14.0 * s.x * s.y) * 3.0, 0.0, 1.0) * glow;
})",
  {{"_Rows", 4}});

// Three dots that hop one after the other.
static Engine::Shader wait("Skin/Wait", R"(
uniform float _RealTime;
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 p = (local - 0.5) * size / size.y;
  float pixel = 1.0 / size.y, cover = 0.0;
  for (int i = 0; i < 3; ++i) {
    float beat = fract(_RealTime * 0.9 - float(i) * 0.13);
    float hop = beat < 0.45 ? sin(beat / 0.45 * 3.14159) : 0.0, squash = beat < 0.45 ? 1.0 : 1.0 - 0.16 * exp(-(beat - 0.45) * 12.0);
    vec2 q = p - vec2((float(i) - 1.0) * 0.42, -0.22 + 0.46 * hop);
    cover += clamp(0.5 - (length(q * vec2(squash, 1.0 / squash)) - 0.145) / pixel, 0.0, 1.0);
  }
  return tint * min(cover, 1.0);
})");

// A ribbon from the left, whose right end leans and has a seam.
static Engine::Shader slant("Skin/Slant", R"(
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  float left = (1.0 - local.x) * size.x - (1.0 - local.y) * size.y * 0.36;
  float seam = clamp(1.75 - abs(left - 7.5), 0.0, 1.0) * 0.55;
  return mix(tint, vec4(tint.a), seam) * clamp(left, 0.0, 1.0);
})");

// A ribbon both of whose ends lean.
static Engine::Shader lean("Skin/Lean", R"(
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  float back = (1.0 - local.y) * size.y * 0.36, end = min((1.0 - local.x) * size.x - back, local.x * size.x - size.y * 0.36 + back);
  float seam = clamp(1.75 - abs(end - 7.5), 0.0, 1.0) * 0.55;
  return mix(tint, vec4(tint.a), seam) * clamp(end, 0.0, 1.0);
})");

// Printed dots that grow towards the lower edge, and rise on the right.
static Engine::Shader dots("Skin/Dots", R"(
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 p = local * size / 15.0;
  vec2 turned = vec2(p.x + p.y, p.x - p.y) * 0.7071;
  vec2 q = fract(turned) - 0.5;
  float grown = 0.62 * (local.x * 0.55 + 0.62 - local.y * 1.15);
  return tint * clamp((grown - length(q)) * 15.0 + 0.5, 0.0, 1.0);
})");
