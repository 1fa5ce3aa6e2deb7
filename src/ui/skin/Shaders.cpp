// What moves by itself: no object, no tween, nothing built anew.
#include "engine/draw/Shader.h"

// A band of light that crosses the surface every few seconds.
static Engine::Shader shine("Skin/Shine", R"(
uniform float _Time, _Pause;
vec4 Shade() {
  vec2 size = Size();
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

// Light on a rounded button: along its rim, over its upper half, and a glint in the corner.
static Engine::Shader gloss("Skin/Gloss", R"(
vec4 Shade() {
  vec2 size = Size(), p = (local - 0.5) * size;
  float round = 0.5 * size.y, far = length(vec2(max(abs(p.x) - 0.5 * size.x + round, 0.0), p.y)) - round;
  if (far > 0.0) return vec4(0.0);
  float up = local.y, rim = clamp(1.0 - abs(far + 2.2) * 0.7, 0.0, 1.0) * (0.15 + 0.5 * up);
  // It stays above the letters.
  float upper = smoothstep(0.66, 1.0, up) * clamp(-0.4 * (far + 3.0), 0.0, 1.0);
  vec2 s = abs(p - vec2(0.5 * size.x - 0.46 * round, 0.54 * round)) / (0.26 * round);
  float glint = clamp((1.0 - s.x - s.y - 12.0 * s.x * s.y) * 3.0, 0.0, 1.0);
  return tint * max(max(rim, 0.3 * upper), 0.95 * glint);
})");

// A dashed outline with rounded corners: the place of something that is still to come.
// A pale button while a finger holds it: deeper, in its own colour.
static Engine::Shader held("Skin/Held", R"(
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  vec3 own = c.rgb / max(c.a, 0.001);
  return vec4(own * own * own * c.a, c.a);
})");

static Engine::Shader dashes("Skin/Dashes", R"(
vec4 Shade() {
  const float corner = 15.0, pitch = 14.0;
  vec2 p = (local - 0.5) * Size(), q = abs(p) - 0.5 * Size() + corner + 2.0;
  float far = min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - corner, way = abs(p.x) - abs(p.y);
  float line = clamp((1.2 - abs(far)) * _Unit + 0.5, 0.0, 1.0);
  return tint * line * clamp((0.3 - abs(fract(way / pitch) - 0.5)) * pitch * _Unit + 0.5, 0.0, 1.0);
})");

// The trim of a panel with rounded corners, which reaches 8 beyond it: lace, a band of cloth with a seam, and inside it printed paper.
static Engine::Shader trim("Skin/Trim", R"(
vec4 Shade() {
  const float corner = 36.0, band = 11.0;
  vec2 size = Size(), p = (local - 0.5) * size, side = 0.5 * size - 8.0 - corner, q = abs(p) - side;
  float far = min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - corner;
  if (far < -band - 8.0) {
    // Hearts and sparkles by turns.
    vec2 at = vec2(p.x + p.y, p.y - p.x) / 46.0, cell = floor(at), c = (at - cell - 0.5) * 46.0;
    c = vec2(c.x - c.y, c.x + c.y) * 0.7071;
    if (mod(cell.x + cell.y, 2.0) < 0.5) {
      c.x = abs(c.x);
      float y = c.y + 1.0 - 0.62 * sqrt(c.x * 6.5);
      return tint * 0.10 * clamp((6.5 - length(vec2(c.x, y))) * _Unit, 0.0, 1.0);
    }
    c = abs(c) / 9.0;
    return tint * 0.10 * clamp((1.0 - c.x - c.y - 7.0 * c.x * c.y) * 6.0, 0.0, 1.0);
  }
  // The way along the edge from the middle of a side to that of the next.
  float turn = corner * 1.5708, whole = side.x + turn + side.y;
  float way = q.x <= 0.0 ? side.x + q.x : q.y <= 0.0 ? whole - side.y - q.y : side.x + corner * atan(q.x, q.y);
  float pitch = whole / floor(whole / 10.0 + 0.5), bow = (fract(way / pitch + 0.5) - 0.5) * pitch;
  vec2 b = vec2(bow, far + 0.5);
  float lace = clamp((0.5 * pitch - (far > 0.0 ? length(b) : 0.0)) * _Unit + 0.5, 0.0, 1.0);
  float eye = clamp((1.4 - length(b - vec2(0.0, 2.0))) * _Unit + 0.5, 0.0, 1.0);
  float cloth = clamp(-far * _Unit, 0.0, 1.0), paper = clamp(-(far + band) * _Unit, 0.0, 1.0);
  float seam = clamp((0.9 - abs(far + 0.5 * band)) * _Unit + 0.5, 0.0, 1.0) * clamp((0.3 - abs(fract(way / pitch) - 0.5)) * pitch * _Unit + 0.5, 0.0, 1.0);
  vec4 color = mix(mix(vec4(tint.a), tint, 0.35 * eye) * lace, mix(tint, vec4(tint.a), 0.5 * seam), cloth);
  // Where the cloth ends, it throws a little shadow on the paper.
  return mix(color, vec4(0.6 * tint.rgb, tint.a) * 0.16 * clamp(1.0 + (far + band) / 6.0, 0.0, 1.0), paper);
})");

// A ticket: what it is for on white, and a stub that can be torn off at the right.
static Engine::Shader ticket("Skin/Ticket", R"(
const float stub = 172.0;
float Edge(vec2 p, vec2 size) {
  vec2 q = abs(p - 0.5 * size) - 0.5 * size + 20.0;
  float card = min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - 16.0, x = p.x - size.x + stub;
  return max(card, 9.0 - length(vec2(x, min(p.y, size.y - p.y) - 4.0)));
}
vec4 Shade() {
  vec2 size = Size(), p = local * size;
  float x = p.x - size.x + stub, cover = clamp(0.5 - Edge(p, size) * _Unit, 0.0, 1.0);
  float below = 0.3 * smoothstep(4.0, -4.0, Edge(p + vec2(0.0, 2.0), size)) * tint.a;
  vec3 color = mix(vec3(tint.a), tint.rgb, x < 0.0 ? 0.0 : 0.2 + 0.06 * step(0.5, fract((p.x + p.y) / 16.0)));
  float cut = clamp((0.9 - abs(x)) * _Unit + 0.5, 0.0, 1.0) * step(0.45, fract(p.y / 9.0)) * step(14.0, min(p.y, size.y - p.y));
  return mix(vec4(0.5 * tint.rgb * below, below), vec4(mix(color, tint.rgb, 0.55 * cut), tint.a), cover);
})");

// The steps of a slider: a ring for each, from one end to the other.
static Engine::Shader steps("Skin/Steps", R"(
uniform float _Count;
vec4 Shade() {
  vec2 size = Size(), p = local * size;
  float pitch = (size.x - size.y) / max(_Count - 1.0, 1.0), x = p.x - 0.5 * size.y;
  float far = length(vec2(x - pitch * clamp(floor(x / pitch + 0.5), 0.0, _Count - 1.0), p.y - 0.5 * size.y)) - 0.5 * size.y + 1.0;
  return mix(tint, vec4(tint.a), clamp(-(far + 2.5) * _Unit + 0.5, 0.0, 1.0)) * clamp(0.5 - far * _Unit, 0.0, 1.0);
})",
  {{"_Count", 2}});

// Three dots that hop one after the other.
static Engine::Shader wait("Skin/Wait", R"(
uniform float _RealTime;
vec4 Shade() {
  vec2 size = Size();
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
  vec2 size = Size();
  float left = (1.0 - local.x) * size.x - (1.0 - local.y) * size.y * 0.36;
  float seam = clamp(1.75 - abs(left - 7.5), 0.0, 1.0) * 0.55;
  return mix(tint, vec4(tint.a), seam) * clamp(left * _Unit, 0.0, 1.0);
})");

// A ribbon both of whose ends lean.
static Engine::Shader lean("Skin/Lean", R"(
vec4 Shade() {
  vec2 size = Size();
  float back = (1.0 - local.y) * size.y * 0.36, end = min((1.0 - local.x) * size.x - back, local.x * size.x - size.y * 0.36 + back);
  float seam = clamp(1.75 - abs(end - 7.5), 0.0, 1.0) * 0.55;
  return mix(tint, vec4(tint.a), seam) * clamp(end * _Unit, 0.0, 1.0);
})");

// The right part of a card in another colour: its left end leans, dots are printed on it.
static Engine::Shader corner("Skin/Corner", R"(
vec4 Shade() {
  vec2 size = Size();
  vec2 p = local * size, q = fract(vec2(p.x + p.y, p.x - p.y) / 15.0) - 0.5;
  float dots = clamp((0.6 * (local.x - 0.7 * local.y) - length(q)) * 10.0 + 0.5, 0.0, 1.0);
  return Surface(uv) * mix(tint, vec4(tint.a), 0.5 * dots) * clamp((p.x - p.y * 0.36) * _Unit, 0.0, 1.0);
})");

// Printed dots that grow towards the lower edge, and rise on the right.
static Engine::Shader dots("Skin/Dots", R"(
vec4 Shade() {
  vec2 size = Size();
  vec2 p = local * size / 15.0;
  vec2 turned = vec2(p.x + p.y, p.x - p.y) * 0.7071;
  vec2 q = fract(turned) - 0.5;
  float grown = 0.62 * (local.x * 0.55 + 0.62 - local.y * 1.15);
  return tint * clamp((grown - length(q)) * 15.0 + 0.5, 0.0, 1.0);
})");

// A rosette of pleated ribbon around a medal, both in the colour of a rank or a metal.
static Engine::Shader medal("Skin/Medal", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), turn = atan(p.y, p.x), pixel = max(2.0 * (abs(localX.x) + abs(localY.x)), 0.0001);
  float pleat = Wave(turn * 22.0), edge = 0.955 + 0.035 * Wave(turn * 22.0);
  float cover = clamp((edge - far) / pixel + 0.5, 0.0, 1.0);
  if (cover <= 0.0) return vec4(0.0);
  vec3 deep = tint.rgb * (0.22 + 0.46 * tint.rgb / max(max(tint.r, max(tint.g, tint.b)), 0.01)), pale = mix(tint.rgb, tint.aaa, 0.72);
  // The ribbon: white along its rim.
  vec3 color = mix(deep, tint.rgb, 0.45 + 0.45 * pleat);
  color = mix(color, tint.a * vec3(0.90 + 0.10 * pleat), smoothstep(0.845 - pixel, 0.845 + pixel, far));
  color *= 1.0 - 0.4 * smoothstep(0.84, 0.74, far);
  // The metal: a bevelled ring with beads, and a field that shines as it is turned.
  float lit = dot(p / max(far, 0.01), vec2(-0.55, 0.83)), disc = smoothstep(0.755 + pixel, 0.755 - pixel, far);
  float wander = 0.5 + 0.5 * Wave(turn * 2.0 + _Time * 0.9);
  vec3 ring = mix(deep, pale, 0.5 + 0.5 * lit);
  vec2 bead = vec2(fract(turn / 6.28318 * 40.0) - 0.5, (far - 0.705) * 22.0);
  ring = mix(ring, tint.aaa, smoothstep(0.42, 0.2, length(bead * vec2(1.5, 1.0))) * (0.6 + 0.4 * lit));
  vec3 field = mix(tint.rgb * 0.86, pale, 0.62 * wander * wander * wander + 0.34 * smoothstep(0.7, 0.0, length(p - vec2(-0.2, 0.34))));
  field += tint.a * 0.05 * Wave(turn * 36.0) * smoothstep(0.1, 0.6, far);
  field = mix(field, deep, 0.55 * smoothstep(0.50, 0.655, far) * (0.5 - 0.5 * lit));
  vec3 metal = mix(field, ring, smoothstep(0.655 - pixel, 0.655 + pixel, far));
  metal = mix(metal, tint.aaa, 0.8 * smoothstep(0.012 + pixel, 0.004, abs(far - 0.655)));
  color = mix(color, metal, disc);
  return vec4(clamp(color, vec3(0.0), tint.aaa), tint.a) * cover;
})");

// Letters of polished gold: a horizon is mirrored in the middle of each, and light runs over all of them. Dark outlines keep their colour.
static Engine::Shader gilded("Skin/Gilded", R"(
uniform float _Time;
vec4 Shade() {
  float y = local.y;
  vec3 low = mix(vec3(1.0, 0.90, 0.42), vec3(0.93, 0.50, 0.10), smoothstep(0.24, 0.50, y));
  vec3 metal = mix(low, mix(vec3(1.0, 0.97, 0.72), vec3(1.0, 0.80, 0.24), smoothstep(0.58, 0.80, y)), smoothstep(0.50, 0.535, y));
  float at = (gl_FragCoord.x + 0.45 * gl_FragCoord.y) / _Unit - 1900.0 * fract(_Time * 0.5);
  float run = smoothstep(34.0, 22.0, abs(at)) + 0.7 * smoothstep(8.0, 5.0, abs(at - 48.0));
  float bright = smoothstep(0.5, 0.9, min(tint.r, min(tint.g, tint.b)) / max(tint.a, 0.01));
  return Surface(uv) * vec4(tint.rgb * mix(vec3(1.0), metal, bright * (1.0 - 0.95 * min(run, 1.0))), tint.a);
})");

// Light that bursts out behind something: crisp beams, broad and narrow by turns.
static Engine::Shader burst("Skin/Burst", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), turn = atan(p.y, p.x), edge = 0.012 / max(far, 0.02);
  float broad = smoothstep(-edge, edge, Wave(turn * 11.0 + _Time * 0.35) - 0.2), narrow = smoothstep(-edge, edge, Wave(turn * 17.0 - _Time * 0.25) - 0.82);
  return vec4(tint.rgb * max(0.62 * broad, narrow) * smoothstep(1.0, 0.12, far), 0.0);
})");

// A round stage, seen from a little above: lamps along its side, rings of light on its floor, and its shadow on the ground.
static Engine::Shader podium("Skin/Podium", R"(
vec4 Shade() {
  const float squash = 0.25;
  vec2 size = Size(), p = vec2(local.x - 0.5, local.y) * size;
  float radius = 0.46 * size.x, high = 0.16 * radius, middle = size.y - squash * radius - 2.0;
  vec2 q = vec2(p.x, (p.y - middle) / squash) / radius;
  float far = length(q), wide = clamp((radius - abs(p.x)) * _Unit + 0.5, 0.0, 1.0), bow = sqrt(max(1.0 - q.x * q.x, 0.0));
  float down = (middle - squash * radius * bow - p.y) / high, soft = 1.0 / (high * _Unit);
  vec3 deep = tint.rgb * (0.25 + 0.4 * tint.rgb / max(max(tint.r, max(tint.g, tint.b)), 0.01)), pale = mix(tint.rgb, tint.aaa, 0.84);
  // The ground: dark close to it, and touched by its colour.
  float below = length(vec2(p.x, (p.y - middle + high) / squash)) / radius;
  vec4 color = vec4(0.35 * deep, tint.a) * 0.5 * smoothstep(1.09, 0.96, below);
  // The side, darker where it turns away, with its lamps.
  float turn = acos(clamp(q.x, -1.0, 1.0)) * 5.0930, at = (fract(turn) - 0.5) * 0.19635 * radius * bow;
  float lamp = length(vec2(at / max(bow, 0.3), (down - 0.52) * high)) / (0.27 * high);
  vec3 side = mix(deep, tint.rgb, 0.25 + 0.65 * bow * (1.0 - 0.6 * down));
  side = mix(side, tint.a * vec3(1.0, 0.93, 0.66), 0.55 * smoothstep(2.1, 0.7, lamp));
  side = mix(side, tint.aaa, smoothstep(1.0, 0.75, lamp));
  color = mix(color, vec4(side, tint.a), wide * clamp(down / soft + 0.5, 0.0, 1.0) * clamp((1.0 - down) / soft + 0.5, 0.0, 1.0));
  // The floor.
  float fine = 1.0 / (squash * radius * _Unit);
  vec3 floor = mix(tint.aaa, pale, smoothstep(0.1, 0.8, far));
  floor = mix(floor, mix(tint.rgb, tint.aaa, 0.45), smoothstep(fine, 0.0, abs(far - 0.70) - 0.008) * 0.8);
  floor = mix(floor, tint.rgb, smoothstep(0.84 - fine, 0.84 + fine, far));
  floor = mix(floor, tint.aaa, smoothstep(0.93 - fine, 0.93 + fine, far));
  return mix(color, vec4(floor, tint.a), clamp((1.0 - far) / fine + 0.5, 0.0, 1.0));
})");

// The soft shade below whoever stands on something.
static Engine::Shader contact("Skin/Contact", "vec4 Shade() { return tint * smoothstep(1.0, 0.05, length(local * 2.0 - 1.0)); }");

// A light from above, where it falls on the floor, and the soft shade of whoever stands in it.
static Engine::Shader spotlight("Skin/Spotlight", R"(
vec4 Shade() {
  const float ground = 0.066;
  float side = local.x * 2.0 - 1.0, up = (local.y - ground) / (1.0 - ground), deep = (local.y - ground) / ground;
  float d = side * side + deep * deep, pool = smoothstep(1.0, 0.86, d) * (0.5 + 0.4 * exp(-d * 2.0));
  float x = abs(side) / mix(1.0, 0.34, up), beam = smoothstep(1.0, 0.5, x) * (0.24 + 0.4 * up * up) * smoothstep(1.0, 0.7, up) * step(0.0, up);
  float shade = 0.62 * exp(-d * 16.0);
  return vec4(tint.rgb * max(pool, beam) * (1.0 - shade), 0.5 * shade * tint.a);
})");
