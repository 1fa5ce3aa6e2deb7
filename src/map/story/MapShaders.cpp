// The way over a story's map.
#include "engine/draw/Shader.h"

// Stones between two hedges in bloom, which keep clear of the squares at its ends. The light falls from above, however it lies.
static Engine::Shader way("Map/Way", R"(
vec4 Random(vec2 p) {
  vec4 q = fract(p.xyxy * vec4(0.1031, 0.1030, 0.0973, 0.1099));
  q += dot(q, q.wzxy + 33.33);
  return fract((q.xxyz + q.yzzw) * q.zywx);
}
vec4 Shade() {
  vec2 size = Size(), p = vec2(local.x * size.x, (local.y - 0.5) * size.y);
  vec2 up = vec2(localY.x, localY.y) * size * _Unit;
  float side = p.y < 0.0 ? -1.0 : 1.0, way = abs(p.y);
  vec4 color = vec4(0.0);
  for (float i = -1.0; i < 2.0; ++i) {
    float place = floor(p.x / 13.0) + i;
    vec4 its = Random(vec2(place, side * 5.0 + 9.0));
    vec2 at = vec2((place + 0.3 + 0.4 * its.x) * 13.0, side * (23.0 + 4.0 * its.y));
    if (at.x < 30.0 || at.x > size.x - 30.0) continue;
    float radius = 8.0 + 3.5 * its.z, far = length(p - at), light = dot(p - at, up) / radius;
    vec3 leaves = mix(vec3(0.09, 0.36, 0.35), vec3(0.27, 0.64, 0.38), smoothstep(-0.75, -0.25, light));
    leaves = mix(leaves, vec3(0.66, 0.87, 0.45), smoothstep(0.15, 0.6, light));
    float flower = length(p - at - up * 2.5 + (its.xy - 0.5) * 7.0);
    if (its.w > 0.45) leaves = mix(leaves, its.w > 0.75 ? vec3(1.0, 0.62, 0.76) : vec3(1.0), clamp((3.4 - flower) * _Unit + 0.5, 0.0, 1.0));
    color = mix(color, vec4(leaves, 1.0), clamp((radius - far) * _Unit + 0.5, 0.0, 1.0));
  }
  float row = floor((p.y + 16.0) / 10.7);
  vec2 stone = vec2(p.x / 21.0 + 0.5 * mod(row, 2.0), (p.y + 16.0) / 10.7), within = abs(fract(stone) - 0.5) * vec2(21.0, 10.7);
  float tone = Random(floor(stone)).x, joint = clamp((max(within.x - 9.6, within.y - 4.5)) * _Unit + 0.5, 0.0, 1.0);
  vec3 sand = mix(mix(vec3(1.0, 0.93, 0.79), vec3(0.97, 0.83, 0.63), tone), vec3(0.80, 0.60, 0.42), joint * 0.75);
  sand = mix(sand, vec3(1.0, 0.98, 0.93), clamp((way - 16.0) * _Unit + 0.5, 0.0, 1.0));
  color = mix(color, vec4(sand, 1.0), clamp((19.0 - way) * _Unit + 0.5, 0.0, 1.0));
  return color * tint;
})");
