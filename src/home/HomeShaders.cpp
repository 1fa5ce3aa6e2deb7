// Light in the room: it moves by itself and costs no frame.
#include "engine/draw/Shader.h"

// Rays that turn slowly behind the idol, and rings that widen from her.
static Engine::Shader halo("Home/Halo", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float r = length(p), a = atan(p.y, p.x);
  float rays = 0.5 + 0.5 * Wave(a * 9.0 + _Time * 0.22) * Wave(a * 5.0 - _Time * 0.13);
  float fade = smoothstep(1.0, 0.15, r);
  float wave = fract(r * 1.6 - _Time * 0.11);
  float ring = smoothstep(0.030, 0.0, abs(wave - 0.5)) * smoothstep(0.95, 0.55, r) * smoothstep(0.25, 0.5, r);
  return tint * clamp(fade * (0.42 + 0.58 * rays) * 0.75 + ring * 0.30, 0.0, 1.0);
})");

// The room behind her is never quite still.
static Engine::Shader room("Home/Room", R"(
uniform float _Time;
vec4 Shade() {
  vec4 room = Surface((uv - 0.5) * (0.975 - 0.006 * Wave(_Time * 0.17)) + 0.5 + vec2(0.0070 * Wave(_Time * 0.13), 0.0045 * Wave(_Time * 0.19 + 1.0)));
  // Richer than on paper: pale panels lie over it.
  float grey = dot(room.rgb, vec3(0.3, 0.59, 0.11));
  room.rgb = clamp(mix(vec3(grey), room.rgb, 1.28) * 0.98 - 0.02 * (1.0 - grey), 0.0, 1.0);
  return room * tint;
}
)",
  {{"_Covers", 1}});

// Light that breathes around the edge of a button.
static Engine::Shader pulse("Home/Pulse", R"(
uniform float _Time;
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 p = abs((local - 0.5) * size), box = size * 0.5 - 30.0;
  float radius = min(box.x, box.y) * 0.62;
  vec2 q = p - box + radius;
  float d = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
  float breath = 0.5 - 0.5 * Wave(_Time * 2.1);
  return tint * smoothstep(10.0 + 20.0 * breath, 0.0, d) * (0.35 + 0.45 * breath);
})");
