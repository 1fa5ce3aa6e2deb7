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
})", {{"_Pause", 4.5f}});

// Rings, dots, sparkles and triangles that drift across the background.
static Engine::Shader drift("Skin/Drift", R"(
uniform float _Time, _Rows;
float Random(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 p = local * size / size.y * _Rows;
  float pixel = _Rows / size.y;
  p = vec2(p.x * 0.94 + p.y * 0.34, p.y * 0.94 - p.x * 0.34) + vec2(-0.10, 0.16) * _Time;
  p.x += 0.5 * mod(floor(p.y), 2.0);
  vec2 cell = floor(p), q = fract(p) - 0.5;
  float kind = Random(cell), turn = (Random(cell + 3.7) - 0.5) * 6.0 + _Time * (Random(cell + 9.1) - 0.5) * 0.5;
  float radius = 0.10 + 0.13 * Random(cell + 5.3);
  q = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * q;
  float d;
  if (kind < 0.30) d = abs(length(q) - radius) - 0.030;
  else if (kind < 0.50) d = length(q) - radius * 0.42;
  else if (kind < 0.72) {
    vec2 a = abs(q);
    d = (sqrt(a.x) + sqrt(a.y) - sqrt(radius * 1.25)) * sqrt(radius) * 0.8;
  } else {
    vec2 t = vec2(abs(q.x), q.y);
    d = abs(max(t.x * 0.866 + t.y * 0.5, -t.y) - radius * 0.62) - 0.026;
  }
  float strength = 0.45 + 0.55 * Random(cell + 1.9);
  return Surface(uv) * tint * clamp(0.5 - d / pixel, 0.0, 1.0) * strength;
})", {{"_Rows", 6}});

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
