// What effects and filters of stories are drawn with.
#include "engine/draw/Shader.h"

// Lids over the whole picture: 0 closed, 1 wide open.
static Engine::Shader eyelids("Adv/Eyelids", R"(
uniform float _Height;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float open = _Height * 1.9 * (1.0 - 0.34 * p.x * p.x);
  return tint * smoothstep(open - 0.26, open + 0.02, abs(p.y) + 0.03);
})");

static Engine::Shader focus("Adv/Focus", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = (local - vec2(0.5, 0.58)) * vec2(1.75, 1.0);
  float ray = floor((atan(p.y, p.x) / 6.28318 + 0.5) * 150.0), beat = floor(_Time * 12.0);
  float chance = fract(sin(ray * 12.9898 + beat * 4.1414) * 43758.5453);
  float side = abs(fract((atan(p.y, p.x) / 6.28318 + 0.5) * 150.0) - 0.5) * 2.0;
  float start = 0.46 + 0.34 * chance, far = length(p);
  return tint * step(0.35, chance) * smoothstep(start, start + 0.05, far) * smoothstep(1.0, 0.55, side / max((far - start) * 3.4, 0.001)) * 0.92;
})");

// The place behind whoever speaks: out of focus around her, clear towards the edges where it tells its own story. It is lighter behind
// her head and deeper below, so that she stands out from it.
static Engine::Shader soft("Adv/Soft", R"(
vec4 Shade() {
  vec3 place = Surface(uv).rgb;
  vec2 from = (local - vec2(0.5, 0.62)) * vec2(1.75, 1.0);
  float near = smoothstep(0.62, 0.28, length(from * vec2(0.8, 1.0)));
  float grey = dot(place, vec3(0.3, 0.59, 0.11)), low = smoothstep(0.62, 0.2, local.y);
  vec3 deep = mix(place, place * mix(vec3(grey), place, 1.35) * 1.25, 0.14 + 0.4 * low);
  deep += (1.0 - deep) * place * 0.2 * smoothstep(0.42, 0.0, length(from)) * (1.0 - low);
  return vec4(deep, 1.0) * mix(0.35, 1.0, near) * tint;
})");

// Between somebody in a story and us. The picture is that of the place, softened until only its colours are left: light falls in from
// the brighter side in slow broad rays, dust floats in it, and towards the ground and the corners it grows deeper.
static Engine::Shader air("Adv/Air", R"(
uniform float _Time;
float Dust(vec2 at, float size, float speed) {
  at += vec2(0.013 * Wave(_Time * 0.3 + at.y * 5.0), -_Time * speed);
  vec2 cell = floor(at), own = fract(sin(cell * mat2(127.1, 311.7, 269.5, 183.3)) * 43758.5453);
  vec2 middle = 0.25 + 0.5 * own;
  float far = length(at - cell - middle) / (size * (0.5 + own.x));
  return step(0.62, own.y) * smoothstep(1.0, 0.1, far) * (0.6 + 0.4 * Wave(_Time * (0.6 + own.x) + own.y * 40.0));
}
vec4 Shade() {
  vec3 left = Surface(vec2(0.12, 0.75)).rgb, right = Surface(vec2(0.88, 0.75)).rgb, here = Surface(vec2(local.x, 0.3)).rgb;
  vec3 grey = vec3(0.3, 0.59, 0.11);
  float side = smoothstep(-0.12, 0.12, dot(right - left, grey));
  vec3 light = mix(left, right, side);
  vec2 wide = local * vec2(1.775, 1.0), from = wide - vec2(mix(-0.15, 1.925, side), 1.25);
  float angle = atan(abs(from.x), -from.y), far = length(from);
  float rays = smoothstep(0.1, 0.9, 0.5 + 0.3 * Wave(angle * 19.0 + _Time * 0.07) + 0.3 * Wave(angle * 33.0 - _Time * 0.05));
  float leak = smoothstep(1.35, 0.35, far) * (0.35 + 0.65 * rays);           // hardly any gets to faces: it would pale them
  float edge = smoothstep(0.3, 0.6, length(local - vec2(0.5, 0.55)));
  float dust = Dust(wide * 5.0, 0.07, 0.05) * 0.3;
  vec3 glow = light * mix(vec3(1.0), vec3(1.0, 0.9, 0.72), dot(light, grey)) * (leak * 0.17 + dust * edge);
  float deep = 0.2 * smoothstep(0.5, 0.12, local.y) + 0.1 * smoothstep(0.5, 0.95, length((local - vec2(0.5, 0.55)) * vec2(1.2, 1.1)));
  vec3 shade = here * here * vec3(0.62, 0.5, 0.66);
  return vec4(shade * deep + glow * (1.0 - deep), deep + (1.0 - deep) * dot(glow, grey)) * tint;
})");

static Engine::Shader rain("Adv/Rain", R"(
uniform float _Time;
float Drops(vec2 at, float columns, float speed) {
  at.x += at.y * 0.06;
  float column = floor(at.x * columns), chance = fract(sin(column * 78.233) * 43758.5453);
  float fall = fract(at.y * 1.6 + _Time * speed * (0.8 + 0.4 * chance) + chance * 7.0);
  float side = abs(fract(at.x * columns) - 0.5);
  return smoothstep(0.14, 0.0, side) * smoothstep(0.0, 0.12, fall) * smoothstep(0.2, 0.12, fall) * step(0.45, chance);
}
vec4 Shade() {
  float drops = Drops(local, 90.0, 2.2) * 0.5 + Drops(local + 0.37, 150.0, 1.7) * 0.28;
  vec4 dusk = vec4(0.03, 0.05, 0.12, 1.0) * 0.3;
  return tint * drops + dusk * (1.0 - drops);
})");

static Engine::Shader memory("Adv/Memory", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float edge = smoothstep(0.55, 1.35, length(p * vec2(0.92, 1.0)) + 0.03 * Wave(_Time * 0.8));
  return tint * (0.12 + 0.88 * edge);
})");
