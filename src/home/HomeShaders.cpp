// What moves by itself on the home screen, and costs no frame.
#include "engine/draw/Shader.h"

// Rays that turn slowly behind the idol.
static Engine::Shader halo("Home/Halo", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float r = length(p), a = atan(p.y, p.x);
  float rays = 0.5 + 0.5 * Wave(a * 9.0 + _Time * 0.22) * Wave(a * 5.0 - _Time * 0.13);
  float fade = smoothstep(1.0, 0.15, r);
  return tint * fade * (0.4 + 0.6 * rays) * 0.6;
})");

// The room behind her is never quite still.
static Engine::Shader room("Home/Room", R"(
uniform float _Time;
vec4 Shade() {
  vec4 room = Surface((uv - 0.5) * (0.975 - 0.006 * Wave(_Time * 0.17)) + 0.5 + vec2(0.0070 * Wave(_Time * 0.13), 0.0045 * Wave(_Time * 0.19 + 1.0)));
  // Deeper than on paper away from her: pale panels lie over it.
  vec2 aside = (local - vec2(0.46, 0.62)) * vec2(1.7, 1.5);
  room.rgb *= mix(vec3(1.0), vec3(0.4, 0.36, 0.5) + 0.5 * room.rgb, min(0.12 + 0.8 * dot(aside, aside), 0.85));
  // Light falls in from the upper left, in broad rays.
  vec2 from = local * vec2(1.75, 1.0) - vec2(-0.1, 1.3);
  float angle = atan(from.x, -from.y), rays = 0.5 + 0.3 * Wave(angle * 17.0 + _Time * 0.07) + 0.3 * Wave(angle * 31.0 - _Time * 0.05);
  room.rgb *= 1.0 + vec3(0.3, 0.25, 0.17) * smoothstep(1.9, 0.4, length(from)) * smoothstep(0.1, 0.9, rays);
  return room * tint;
}
)",
  {{"_Covers", 1}});

// The way to the stage: a banner from the right edge, printed with dots; every few seconds light runs over it.
static Engine::Shader live("Home/Live", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * Size();
  float end = p.x - p.y * 0.36;
  vec3 cloth = tint.rgb * mix(vec3(1.0), vec3(0.97, 0.92, 0.55), local.x);
  vec2 q = fract(vec2(p.x + p.y, p.x - p.y) * 0.05) - 0.5;
  float dots = clamp((0.52 * (0.25 + 0.75 * local.x - 0.5 * local.y) - length(q)) * 14.0 + 0.5, 0.0, 1.0);
  float glint = smoothstep(34.0, 20.0, abs(end - fract(_Time * 0.2) * 1600.0 + 60.0));
  float seam = clamp(2.25 - abs(end - 11.0), 0.0, 1.0);
  return vec4(mix(cloth, vec3(1.0), max(max(0.16 * dots, 0.3 * glint), 0.85 * seam)), 1.0) * tint.a * clamp(end * _Unit, 0.0, 1.0);
})");

// What she throws behind herself.
static Engine::Shader shade("Home/Shade", R"(
uniform float _Time;
vec4 Shade() {
  float lean = Wave(_Time * 0.62) * 0.6 + Wave(_Time * 0.41 + 1.3) * 0.4, height = uv.y;
  return tint * Surface(uv - vec2(0.0068 * lean * height * height, 0.0)).a;
})");

// The little one beside the live button hops to a beat that only she hears.
static Engine::Shader hop("Home/Hop", R"(
uniform float _Time;
vec4 Shade() {
  float beat = fract(_Time * 0.9), up = beat < 0.4 ? sin(beat / 0.4 * 3.14159) : 0.0;
  float squash = beat < 0.4 ? 1.0 : 1.0 + 0.05 * exp(-(beat - 0.4) * 14.0);
  vec2 at = vec2((uv.x - 0.5) * 1.12 / squash + 0.5, 1.0 - (1.0 - uv.y) * 1.12 * squash + 0.07 * up);
  return Surface(at) * step(at.y, 1.0) * step(0.0, at.y) * tint;
})");
