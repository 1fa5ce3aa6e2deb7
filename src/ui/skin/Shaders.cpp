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

// Rings, dots, sparkles and triangles that drift across the background.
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
  p = vec2(p.x * 0.94 + p.y * 0.34, p.y * 0.94 - p.x * 0.34) + vec2(-0.10, 0.16) * _Time;
  p.x += 0.5 * mod(floor(p.y), 2.0);
  vec2 cell = floor(p), q = p - cell - 0.5;
  vec4 its = Random(cell);
  float radius = 0.10 + 0.13 * its.w, far = length(q);
  // They turn slowly: a cosine and a sine that are good enough, from waves of two parabolas.
  vec2 wave = abs(fract(its.y + _Time * (its.z - 0.5) * 0.08 + vec2(0.0, 0.25)) * 2.0 - 1.0);
  wave = wave * wave * (6.0 - 4.0 * wave) - 1.0;
  vec2 t = vec2(abs(q.x * wave.x - q.y * wave.y), q.x * wave.y + q.y * wave.x), s = abs(t) / (radius * 1.25);
  float ring = abs(far - radius) - 0.030, dot_ = far - radius * 0.42;
  float sparkle = (s.x + s.y + 8.0 * s.x * s.y - 1.0) * radius * 0.6, triangle = abs(max(t.x * 0.866 + t.y * 0.5, -t.y) - radius * 0.62) - 0.026;
  float d = its.x < 0.30 ? ring : its.x < 0.50 ? dot_ : its.x < 0.72 ? sparkle : triangle;
  return tint * (clamp(0.5 - d / pixel, 0.0, 1.0) * (0.45 + 0.55 * fract(its.x * 17.0)));
})",
  {{"_Rows", 6}});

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
