// Light in the room: it moves by itself and costs no frame.
#include "engine/draw/Shader.h"

// Rays that turn slowly behind the idol, and rings that widen from her.
static Engine::Shader halo("Home/Halo", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float r = length(p), a = atan(p.y, p.x);
  float rays = 0.5 + 0.5 * sin(a * 9.0 + _Time * 0.22) * sin(a * 5.0 - _Time * 0.13);
  float fade = smoothstep(1.0, 0.15, r);
  float wave = fract(r * 1.6 - _Time * 0.11);
  float ring = smoothstep(0.030, 0.0, abs(wave - 0.5)) * smoothstep(0.95, 0.55, r) * smoothstep(0.25, 0.5, r);
  return tint * clamp(fade * (0.42 + 0.58 * rays) * 0.75 + ring * 0.30, 0.0, 1.0);
})");

// The room behind her, a little out of focus and never quite still.
static Engine::Shader room("Home/Room", R"(
uniform float _Time;
vec4 Shade() {
  vec2 at = (uv - 0.5) * (0.975 - 0.006 * sin(_Time * 0.17)) + 0.5 + vec2(0.0070 * sin(_Time * 0.13), 0.0045 * sin(_Time * 0.19 + 1.0));
  vec4 sum = Surface(at) * 0.2;
  for (int i = 0; i < 8; ++i) {
    float turn = float(i) * 0.7854 + 0.3;
    sum += Surface(at + vec2(cos(turn), sin(turn) * 1.75) * (mod(float(i), 2.0) < 0.5 ? 0.0030 : 0.0016)) * 0.1;
  }
  return sum * tint;
})");

// Soft dots of light that rise and fade, nearer ones larger.
static Engine::Shader motes("Home/Motes", R"(
uniform float _Time;
float Random(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 plane = local * size / size.y;
  float light = 0.0;
  for (int layer = 0; layer < 3; ++layer) {
    float depth = float(layer), scale = 3.2 + depth * 2.1;
    vec2 p = plane * scale + vec2(depth * 7.3 + 0.12 * sin(_Time * 0.3 + depth), -_Time * (0.07 + 0.035 * depth));
    vec2 cell = floor(p), q = fract(p) - 0.5;
    float one = Random(cell + depth * 17.0);
    q += (vec2(Random(cell + 3.1), Random(cell + 8.7)) - 0.5) * 0.5;
    float radius = 0.05 + 0.13 * one;
    float breath = 0.5 + 0.5 * sin(_Time * (0.5 + one) + one * 40.0);
    light += step(0.55, one) * smoothstep(radius, radius * 0.25, length(q)) * breath * (0.55 - 0.12 * depth);
  }
  return tint * clamp(light, 0.0, 1.0);
})");

// Light that breathes around the edge of a button.
static Engine::Shader pulse("Home/Pulse", R"(
uniform float _Time;
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 p = abs((local - 0.5) * size), box = size * 0.5 - 30.0;
  float radius = min(box.x, box.y) * 0.62;
  vec2 q = p - box + radius;
  float d = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
  float breath = 0.5 - 0.5 * cos(_Time * 2.1);
  return tint * smoothstep(10.0 + 20.0 * breath, 0.0, d) * (0.35 + 0.45 * breath);
})");
