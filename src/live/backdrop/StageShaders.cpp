// What the dancers' stage is made of. Where uv is used, it is the place in units from the middle of the screen.
#include "engine/draw/Shader.h"

// Light adds to the dark and colours a bright ground: `_White`.
#define LIT                                                                                                                                \
  R"(
uniform float _Time, _Beat, _Chorus, _White;
uniform vec4 _Color, _Color2, _Song;
// The dark takes on the colour of the song.
vec3 Dyed(vec3 c) { return mix(c, _Song.rgb * dot(c, vec3(0.8, 0.7, 1.0)), 0.8 * (1.0 - _White)); }
vec3 Lit(vec3 c, vec3 color, float amount) { return mix(c + color * amount, mix(c, color, min(amount, 1.0) * 0.75), _White); }
)"

// What the song's set looks like in the light of the moment: its own lamps shine on, and pulse. The colours of the singers rise
// from the end of the floor.
static Engine::Shader setShader("Live/Stage/Set", LIT R"(
uniform float _Light, _Pulse;
vec4 Shade() {
  vec3 c = Surface(uv).rgb;
  float lamp = smoothstep(0.55, 0.95, dot(c, vec3(0.35, 0.45, 0.2))) * (1.0 - _White), y = (local.y - 0.42) * 5.0;
  c *= mix(_Light, 0.92 + 0.16 * _Pulse, lamp);
  // Its dark stays dark beside so many lights.
  c = mix(c, c * c * 1.16, 0.62);
  c += (1.0 - _White) * mix(_Color.rgb, _Color2.rgb, local.x) * (0.03 + 0.09 * _Chorus + 0.03 * _Pulse) * exp(-y * y);
  // Its wings lie in shade: the middle is the brightest.
  float side = local.x * 2.0 - 1.0, square = side * side;
  return vec4(c * (1.0 - 0.36 * square * square), 1.0);
})",
  {{"_Covers", 1}});

// A wall of light: rays out of the middle, broad and slow, and panels that follow the beat, one after the other.
// normal: how high the light of the panel stands, its strength, which of the two colours it has.
static Engine::Shader wallShader("Live/Stage/Wall", LIT R"(
vec4 Shade() {
  float up = local.y;
  vec3 c = mix(mix(vec3(0.26, 0.09, 0.42), vec3(0.06, 0.025, 0.17), smoothstep(0.0, 0.9, up)), mix(vec3(1.0, 0.83, 0.92), vec3(0.62, 0.78, 1.0), smoothstep(0.0, 1.0, up)), _White);
  c = Dyed(c);
  float angle = atan(uv.x, uv.y - 56.0), ray = smoothstep(-0.25, 0.25, Wave(angle * 14.0 + _Time * 0.22));
  c = Lit(c, mix(_Color.rgb, _Color2.rgb, 0.5 + 0.5 * Wave(angle * 3.0 - 1.5708)), ray * (0.10 + 0.26 * _Chorus) * (1.0 - up * 0.6));
  c = Lit(c, mix(_Color.rgb, _Color2.rgb, normal.z), smoothstep(0.46, 0.40, abs(local.x - 0.5)) * smoothstep(normal.x, 0.0, up) * normal.y);
  return vec4(Lit(c, vec3(1.0, 0.95, 1.0), smoothstep(0.06, 0.0, up) * 0.35), 1.0);
})",
  {{"_Covers", 1}});

// The floor before it, which mirrors it, bent like the edge of the stage.
static Engine::Shader stageFloorShader("Live/Stage/Floor", LIT R"(
vec4 Shade() {
  float edge = -98.0 + uv.x * uv.x * 0.00006, depth = (uv.y - edge) / (96.0 - edge);
  vec3 c = mix(mix(vec3(0.10, 0.045, 0.22), vec3(0.30, 0.12, 0.46), depth), mix(vec3(0.90, 0.74, 0.93), vec3(1.0, 0.90, 0.97), depth), _White);
  c = Dyed(c);
  float panel = uv.x / (46.0 + (1.0 - depth) * 16.0);
  c = Lit(c, mix(_Color.rgb, _Color2.rgb, 0.5 + 0.5 * Wave(panel * 3.14159 - 1.5708)), depth * depth * (0.16 + 0.14 * _Chorus));
  return vec4(Lit(c, vec3(1.0), smoothstep(0.05, 0.0, depth) * 0.55), 1.0);
})",
  {{"_Covers", 1}});

// Under the open sky it is of glass, and ends nowhere.
static Engine::Shader stageDeckShader("Live/Stage/Deck", LIT R"(
vec4 Shade() {
  float edge = -98.0 + uv.x * uv.x * 0.00006, depth = (uv.y - edge) / (96.0 - edge);
  vec3 c = Lit(mix(vec3(0.10, 0.07, 0.30), vec3(0.24, 0.17, 0.52), depth), mix(_Color.rgb, _Color2.rgb, 0.5), 0.10 + 0.10 * _Chorus);
  return vec4(Lit(c, vec3(1.0), smoothstep(0.05, 0.0, depth) * 0.55), 1.0) * smoothstep(1.0, 0.45, depth) * 0.86;
})");

// Its front with a row of lamps, then the dark before it.
static Engine::Shader stageFrontShader("Live/Stage/Front", LIT R"(
vec4 Shade() {
  float below = -98.0 + uv.x * uv.x * 0.00006 - uv.y, lamp = fract(uv.x / 30.0) - 0.5, on = 0.5 + 0.5 * Wave((floor(uv.x / 30.0) * 0.25 + _Beat * 0.5) * 6.2831853);
  vec3 c = mix(vec3(0.055, 0.02, 0.13), vec3(0.42, 0.29, 0.64), _White) * mix(1.0, 0.55, smoothstep(20.0, 120.0, below));
  c = mix(c, mix(vec3(0.15, 0.06, 0.30), vec3(0.66, 0.48, 0.84), _White), 0.9 * clamp(24.5 - below, 0.0, 1.0));
  c = Dyed(c);
  vec2 q = vec2(lamp * 30.0, below - 12.0);
  c = Lit(c, mix(_Color.rgb, vec3(1.0), 0.45), exp(-dot(q, q) * 0.035) * (0.35 + 0.65 * on));
  return vec4(Lit(c, _Color.rgb, exp(-below * 0.022) * 0.10), 1.0) * clamp(below + 0.5, 0.0, 1.0);
})");

// Rings of lamps let into the floor around her who leads, seen from the hall; light runs round them.
static Engine::Shader gridShader("Live/Grid", R"(
uniform float _Time;
vec4 Shade() {
  vec2 u = (local - 0.5) * vec2(1500.0, 116.0) - vec2(0.0, 44.0);
  float away = 213900.0 / (219.2 - u.y), front = u.y + 98.0 - u.x * u.x * 0.00006;
  vec2 p = vec2(u.x * away / 1150.0, away - 960.0);
  float r = length(p) / 104.0, ring = floor(r), turn = atan(p.y, p.x) * (ring * 12.0 + 6.0) / 3.14159, wide = length(vec2(dFdx(r), dFdy(r)));
  float from = abs(r - ring - 0.5), lamp = smoothstep(0.5, 0.3, abs(fract(turn) - 0.5));
  float line = smoothstep(0.045 + wide, 0.045, from) * lamp, run = 0.55 + 0.45 * Wave(atan(p.y, p.x) * 3.0 - _Time * (1.2 + ring * 0.2));
  float light = (line * (0.4 + run) + exp(-from * from * 40.0) * 0.32 * run) * step(0.9, r) * smoothstep(0.0, 14.0, front);
  return vec4(mix(tint.rgb, vec3(tint.a), 0.5 * line) * light, 0.0);
})");

// Somebody on the stage: lamps behind her light her edges from above.
static Engine::Shader dancerShader("Live/Dancer", R"(
uniform vec4 _Color;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  float rim = c.a * clamp(1.0 - 1.2 * Picture(uv + stepY * 3.4).a, 0.0, 1.0);
  return vec4(c.rgb + _Color.rgb * rim, c.a);
})");

// Light on the floor around somebody, and her shadow below her feet.
static Engine::Shader circleShader("Live/Circle", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0, q = p * vec2(2.5, 3.4);
  float r = length(p), pixel = length(vec2(dFdx(r), dFdy(r)));
  float ring = smoothstep(pixel * 2.0 + 0.03, 0.0, abs(r - 0.80)) + 0.55 * smoothstep(pixel * 2.0 + 0.02, 0.0, abs(r - 0.62)) * step(0.0, sin(atan(p.y, p.x) * 9.0 + _Time));
  float light = (0.42 * exp(-r * r * 2.6) + ring * 0.7) * smoothstep(1.0, 0.94, r), shadow = 0.72 * exp(-dot(q, q));
  return vec4(tint.rgb * light * (1.0 - shadow), max(shadow, light * 0.5));
})");

// A beam that falls on somebody; its middle is the place where it ends.
static Engine::Shader spotShader("Live/Spot", R"(
vec4 Shade() {
  float up = local.y, wide = mix(0.46, 0.13, up), x = abs(local.x - 0.5);
  float beam = smoothstep(wide, wide * 0.25, x) * smoothstep(1.0, 0.55, up) * smoothstep(0.0, 0.10, up);
  return vec4(tint.rgb * beam, 0.0);
})");

// The flash at the start of a chorus: light bursts out of the middle.
static Engine::Shader flashShader("Live/Flash", R"(
vec4 Shade() {
  vec2 p = (local - vec2(0.5, 0.62)) * vec2(1.78, 1.0);
  float r = length(p), angle = atan(p.y, p.x), age = 1.0 - tint.a;
  float rays = 0.5 + 0.5 * sin(angle * 22.0) * sin(angle * 13.0 + 2.0);
  float light = exp(-r * mix(3.4, 1.2, age)) * (0.55 + 0.45 * rays);
  return vec4(tint.rgb * light, 0.0);
})");

// The glow over the stage, strongest where the dancers are.
static Engine::Shader glowShader("Live/Glow", R"(
vec4 Shade() {
  float y = local.y - 0.60;
  return vec4(tint.rgb * exp(-y * y * 7.0) * (0.75 + 0.25 * cos((local.x - 0.5) * 4.0)), 0.0);
})");

// Light behind words: a glowing heart, a streak, and soft beams of different strength that turn against one another.
static Engine::Shader raysShader("Live/Rays", R"(
uniform float _RealTime;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0, q = p * vec2(3.4, 1.7);
  float far = length(q), angle = atan(q.y, q.x), edge = max(1.0 - p.x * p.x, 0.0) * max(1.0 - p.y * p.y, 0.0);
  float beams = 0.5 + 0.22 * Wave(angle * 7.0 + _RealTime * 0.35) + 0.16 * Wave(angle * 12.0 - _RealTime * 0.5) + 0.12 * Wave(angle * 19.0 + _RealTime * 0.3);
  float light = beams * beams * beams * 1.1 * exp(-far * 0.55) + 0.45 * exp(-far * far * 2.0) + 0.55 * exp(-abs(q.y) * 11.0 - abs(q.x) * 0.8);
  return vec4((tint.rgb * light + vec3(tint.a) * 0.35 * exp(-far * far * 3.0)) * edge, 0.0);
})");

// Shade behind words, from side to side, with soft edges.
static Engine::Shader veilShader("Live/Veil", R"(
vec4 Shade() {
  float y = local.y * 2.0 - 1.0, cover = 1.0 - y * y;
  return tint * cover * cover * (3.0 - 2.0 * cover);
})");

// A figure that looks out of the round picture behind it, 828 by 852: below the middle of the circle it ends with it.
static Engine::Shader bustShader("Live/Bust", R"(
vec4 Shade() {
  vec2 p = (local - vec2(0.5, 0.0)) * vec2(828.0, 852.0) - vec2(0.0, 540.0);
  float pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.001);
  return Surface(uv) * tint * max(step(0.0, p.y), clamp(0.5 + (272.0 - length(p)) / pixel, 0.0, 1.0));
})");

// A broad picture on the lane, which begins and ends softly.
static Engine::Shader bannerShader("Live/Banner", R"(
vec4 Shade() { return Surface(uv) * tint * smoothstep(0.0, 0.03, local.x) * smoothstep(0.0, 0.2, 1.0 - local.x) * smoothstep(0.0, 0.05, 1.0 - local.y); })");

// What flies over the stage.
static Engine::Shader paperShader("Live/Spark/Paper", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0, q = abs(p) - vec2(0.60, 0.38);
  float pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.01), d = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - 0.14;
  return vec4(mix(tint.rgb * 0.78, mix(tint.rgb, vec3(tint.a), 0.25), smoothstep(-0.4, 0.4, p.x + p.y)), tint.a) * clamp(0.5 - d / pixel, 0.0, 1.0);
})");
static Engine::Shader starShader("Live/Spark/Star", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float turn = atan(p.x, p.y), part = 6.2831853 / 5.0, pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.01);
  turn = abs(mod(turn + part * 0.5, part) - part * 0.5);
  vec2 s = length(p) * vec2(sin(turn), cos(turn)), a = vec2(0.0, 0.92), b = 0.46 * vec2(sin(part * 0.5), cos(part * 0.5)), n = normalize(vec2(a.y - b.y, b.x - a.x));
  return vec4(mix(tint.rgb, vec3(tint.a), 0.35 * smoothstep(0.6, -0.6, p.y)), tint.a) * clamp(0.5 - dot(s - a, n) / pixel, 0.0, 1.0);
})");
static Engine::Shader twinkleShader("Live/Spark/Twinkle", R"(
vec4 Shade() {
  vec2 p = abs(local * 2.0 - 1.0);
  float light = 0.014 / (p.x * p.y * 6.0 + dot(p, p) * 0.5 + 0.012) + exp(-dot(p, p) * 14.0) * 0.5;
  return vec4(tint.rgb * min(light, 1.5) * max(1.0 - p.x, 0.0) * max(1.0 - p.y, 0.0), 0.0);
})");
static Engine::Shader petalShader("Live/Spark/Petal", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.01);
  float d = length(vec2(abs(p.x) + 0.42, p.y)) - 0.98;
  return vec4(mix(tint.rgb, vec3(tint.a), 0.4 * local.y), tint.a) * clamp(0.5 - d / pixel, 0.0, 1.0);
})");
