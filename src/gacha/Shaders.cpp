// The light of the draws.
#include "engine/draw/Shader.h"

// Beams that turn around the middle and fade towards the edge.
static Engine::Shader rays("Gacha/Rays", R"(
uniform float _Time, _Speed;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), turn = atan(p.y, p.x) / 6.28318 + _Time * 0.02 * _Speed;
  float beams = 0.5 + 0.5 * Wave(turn * 6.28318 * 12.0), fine = 0.5 + 0.5 * Wave((turn * 31.0 - _Time * 0.11) * 6.28318);
  float light = (0.25 + 0.75 * beams * (0.6 + 0.4 * fine)) * smoothstep(1.0, 0.1, far);
  return tint * light;
})",
  {{"_Speed", 1}});

// The wheel of a roulette, 840 wide: a field of its own colour for each thing that can be won, and lights that run round its golden rim.
// The fields spread as what stands on them does, which bulges towards the target; _Turn is how far the first of _Count is below it.
static Engine::Shader wheel("Gacha/Wheel", R"(
uniform float _Time, _Turn, _Count;
vec3 Candy(float field) {
  float kind = mod(field, 4.0);
  return kind < 1.0 ? vec3(1.0, 0.36, 0.60) : kind < 2.0 ? vec3(1.0, 0.74, 0.16) : kind < 3.0 ? vec3(0.56, 0.36, 0.96) : vec3(0.16, 0.72, 0.94);
}
vec3 Field(vec2 p, float far) {
  vec2 way = p / far;
  float at = 616.0 * way.y / max(way.x + sqrt(way.x * way.x + 2.957 * way.y * way.y), 0.01), place = (_Turn - at) / 150.0 + 0.5;
  float edge = (0.5 - abs(fract(place) - 0.5)) * 150.0 * far / 308.0;
  vec3 color = Candy(mod(floor(place), _Count));
  // Enamel, thick in the middle of each field.
  color *= mix(vec3(0.72, 0.48, 0.62), vec3(1.0), smoothstep(110.0, 290.0, far)) * mix(0.74, 1.04, smoothstep(2.0, 26.0, edge));
  color = mix(color, vec3(1.0), 0.26 * smoothstep(76.0, 70.0, abs(at)) + 0.22 * smoothstep(2.0, 0.8, abs(edge - 9.0)) * smoothstep(140.0, 330.0, far));
  vec3 bar = mix(vec3(0.72, 0.36, 0.08), vec3(1.0, 0.95, 0.70), smoothstep(3.4, 1.2, edge));
  color = mix(color, bar, smoothstep(4.6, 3.6, edge)) * mix(0.45, 1.0, smoothstep(382.0, 352.0, far));
  // The glass over it mirrors the lights of the hall.
  float pane = smoothstep(3.0, -3.0, length(p - vec2(-150.0, 520.0)) - 520.0) * smoothstep(366.0, 362.0, far);
  return color + pane * (0.05 + 0.13 * smoothstep(0.0, 360.0, p.y));
}
vec3 Rim(vec2 p, float far) {
  float across = (far - 400.0) / 20.0, turn = atan(p.y, p.x) * 44.0 / 6.28318, lamp = floor(turn);
  // A round tube of gold: bright where it faces the light, with the hall mirrored along it.
  float facing = dot(p / far, vec2(-0.35, 0.94)) * across, sky = 0.5 + 0.5 * Wave(turn * 0.4284 + 0.9) * Wave(turn * 0.1428);
  float lit = clamp(0.52 + 0.42 * facing + 0.30 * (sky - 0.5) - 0.34 * across * across, 0.0, 1.0);
  vec3 color = mix(mix(vec3(0.42, 0.14, 0.05), vec3(0.98, 0.66, 0.16), smoothstep(0.05, 0.55, lit)), vec3(1.0, 0.97, 0.74), smoothstep(0.52, 0.86, lit));
  color = mix(color, vec3(1.0, 0.94, 0.66), 0.85 * smoothstep(0.10, 0.04, abs(abs(across) - 0.84)));
  float off = length(vec2((fract(turn) - 0.5) * 57.0, far - 400.0)), on = mod(lamp + floor(_Time * 3.0), 2.0);
  color = mix(color, vec3(0.40, 0.13, 0.06), smoothstep(12.0, 10.5, off));
  color = mix(color, vec3(1.0, 0.96, 0.66), 0.75 * on * smoothstep(24.0, 7.0, off));
  vec3 bulb = mix(vec3(0.86, 0.30, 0.26) * (1.25 - 0.06 * off), vec3(1.0, 1.0, 0.92), on);
  return mix(color, bulb, smoothstep(9.5, 8.0, off));
}
vec4 Shade() {
  vec2 p = (local * 2.0 - 1.0) * 420.0;
  float far = max(length(p), 1.0);
  vec3 color = mix(Field(p, far), Rim(p, far), smoothstep(379.5, 380.5, far));
  return vec4(min(color, 1.0), 1.0) * tint.a * smoothstep(420.0, 418.8, far);
})",
  {{"_Count", 4}});

// A round jewel in a golden setting; how much of it is the setting stands in _Setting.
static Engine::Shader jewel("Gacha/Jewel", R"(
uniform float _Time, _Setting;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), pixel = max(2.0 * (abs(localX.x) + abs(localY.x)), 0.0001), inner = 1.0 - _Setting;
  float lit = dot(p / max(far, 0.01), vec2(-0.45, 0.89)), across = (far - inner) / _Setting * 2.0 - 1.0;
  // The setting: a bevel that turns from the light to the shade halfway, and a fine bright edge on either side.
  float shine = 0.5 - 0.5 * lit * sign(-across) * smoothstep(0.0, 0.3, abs(across)) + 0.16 * Wave(atan(p.y, p.x) * 3.0 + 0.8);
  vec3 gold = mix(mix(vec3(0.60, 0.25, 0.06), vec3(1.0, 0.72, 0.20), smoothstep(0.0, 0.5, shine)), vec3(1.0, 0.97, 0.76), smoothstep(0.5, 1.0, shine));
  gold = mix(gold, vec3(1.0, 0.93, 0.62), smoothstep(0.3, 0.1, abs(abs(across) - 0.9)));
  // The stone: deep at its edge, light from below, the window above mirrored in it.
  float depth = far / inner;
  vec3 stone = tint.rgb * mix(vec3(1.12), vec3(0.86, 0.62, 0.80), smoothstep(0.3, 1.0, depth)) + tint.rgb * 0.55 * smoothstep(1.1, 0.3, length(p - vec2(0.0, -inner)));
  float window = smoothstep(0.90, 0.90 - 2.0 * pixel, depth) * smoothstep(-pixel, pixel, length(p - vec2(0.0, -1.05 * inner)) - 1.48 * inner);
  stone += tint.a * window * (0.16 + 0.30 * smoothstep(0.4, 0.95, p.y));
  vec3 color = mix(stone, gold * tint.a, smoothstep(inner - pixel, inner + pixel, far));
  return vec4(min(color, tint.aaa), tint.a) * clamp((1.0 - far) / pixel, 0.0, 1.0);
})",
  {{"_Setting", 0.15f}});

// The hand of the wheel: a cut stone in gold that points to the left.
static Engine::Shader pointer("Gacha/Pointer", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float pixel = max(2.0 * (abs(localX.x) + abs(localY.x)), 0.0001);
  vec3 sides = vec3(dot(p, vec2(-0.50, 0.866)), dot(p, vec2(-0.50, -0.866)), p.x) - 0.42, steep = exp(10.0 * sides), near = steep * steep * steep * steep;
  float far = log(steep.x + steep.y + steep.z) / 10.0;
  float lit = dot(near, vec3(1.0, 0.15, 0.55)) / (near.x + near.y + near.z);
  vec3 gold = mix(vec3(0.80, 0.42, 0.10), vec3(1.0, 0.95, 0.68), mix(1.0 - lit, lit, smoothstep(-0.08 - pixel, -0.08 + pixel, far)));
  vec3 stone = tint.rgb * mix(0.62, 1.25, lit);
  stone = mix(stone, tint.rgb + 0.28 * tint.a * smoothstep(-0.1, 0.2, p.y - 0.5 * p.x), smoothstep(-0.36 + pixel, -0.36 - pixel, far));
  vec3 color = mix(stone, gold * tint.a, smoothstep(-0.17 - pixel, -0.17 + pixel, far));
  return vec4(min(color, tint.aaa), tint.a) * clamp(-far / pixel, 0.0, 1.0);
})");

// What an idol comes forward from: crisp rays that turn slowly, and stars strewn over them.
static Engine::Shader fanfare("Gacha/Fanfare", R"(
uniform float _Time;
float Star(vec2 p, float size) {
  float turn = abs(fract(atan(p.x, p.y) / 1.256637 + 0.5) - 0.5) * 1.256637, far = length(p);
  return smoothstep(0.02, 0.0, dot(vec2(cos(turn), sin(turn)) * far, vec2(0.62, 0.785)) - 0.62 * size);
}
vec4 Shade() {
  vec2 p = (local - vec2(0.70, 0.52)) * vec2(1.78, 1.0);
  float far = length(p), rays = smoothstep(-0.04, 0.04, far * Wave(atan(p.y, p.x) * 13.0 + _Time * 0.12));
  vec2 grid = mat2(0.97, 0.24, -0.24, 0.97) * p * 5.2 + vec2(0.0, _Time * 0.05);
  grid.x += 0.5 * mod(floor(grid.y), 2.0);
  float star = Star(fract(grid) - 0.5, 0.15 + 0.12 * mod(floor(grid.x) + floor(grid.y), 2.0));
  return tint * (0.55 * rays + 0.45 * star) * smoothstep(0.05, 0.7, far);
})");

// A spotlight: narrow above, wide and soft below.
static Engine::Shader beam("Gacha/Beam", R"(
vec4 Shade() {
  float down = 1.0 - local.y, width = mix(0.05, 0.5, down), x = abs(local.x - 0.5) / width;
  float light = smoothstep(1.0, 0.35, x) * (1.0 - 0.75 * down) * smoothstep(0.0, 0.12, local.y);
  return vec4(tint.rgb * light, 0.0);
})");

// Light without an edge.
static Engine::Shader glow("Gacha/Glow", R"(
vec4 Shade() {
  float far = length(local * 2.0 - 1.0), light = max(1.0 - far, 0.0);
  return vec4(tint.rgb * light * light, 0.0);
})");

// The dark around what comes forward; whatever waits above it is still seen.
static Engine::Shader dusk("Gacha/Dusk", "vec4 Shade() { return tint * mix(0.12, 1.0, smoothstep(0.70, 0.55, local.y)); }");

// Somebody against the light: what she wears is only guessed, her hair and shoulders shine along their upper edges, and below she is
// lost in the haze.
static Engine::Shader silhouette("Gacha/Silhouette", R"(
vec4 Shade() {
  vec4 seen = Surface(uv);
  float open = 0.0;
  for (int i = 0; i < 9; ++i) {
    float turn = 0.55 + 1.02 * float(i % 3), far = 0.0055 * float(i / 3 + 1);
    open += 1.0 - Surface(uv + far * vec2(cos(turn), sin(turn))).a;
  }
  float body = seen.a * smoothstep(0.0, 0.34, uv.y), edge = smoothstep(0.0, 0.8, open / 9.0);
  // The lighter the air between, the less is left of her own colours.
  vec3 guessed = mix(tint.a * seen.rgb * vec3(0.88, 0.68, 0.86), tint.rgb, 0.7 * max(tint.r, tint.b));
  vec3 shine = tint.a * mix(vec3(1.0, 0.88, 0.96), seen.rgb, 0.25);
  return vec4(mix(guessed, shine, edge) * body, tint.a * body);
})");

// Brighter and richer than it was painted.
static Engine::Shader vivid("Gacha/Vivid", R"(
vec4 Shade() {
  vec3 color = Surface(uv).rgb;
  color = mix(vec3(dot(color, vec3(0.3, 0.59, 0.11))), color, 1.5) * 1.18 + 0.07;
  return vec4(clamp(color, 0.0, 1.0), 1.0) * tint;
})");

// A place in one colour, deep where it is dark; its lamps stay white.
static Engine::Shader dyed("Gacha/Dyed", R"(
vec4 Shade() {
  float light = dot(Surface(uv).rgb, vec3(0.34, 0.46, 0.20)) * 1.5;
  vec3 color = mix(tint.rgb * tint.rgb * 0.30 + tint.rgb * 0.08, tint.rgb, smoothstep(0.0, 0.62, light));
  return vec4(mix(color, vec3(tint.a), 0.95 * smoothstep(0.55, 1.15, light)), tint.a);
})",
  {{"_Covers", 1}});

// What shines behind a figure.
static Engine::Shader shade("Gacha/Shade", "vec4 Shade() { return tint * Surface(uv).a; }");

// A sealed envelope, 3 : 2. Its flap is trimmed with a ribbon whose ends hang from the seal; light may leak from under it.
// Golden ones are foil, the best ones shine in all colours.
static Engine::Shader letter("Gacha/Letter", R"(
uniform float _Time, _Gold, _Foil, _Leak;
uniform vec4 _Glow, _Ribbon;

// Everything is measured from the middle, half the height being 1; what is above 0 lies inside.
float Pixel() { return max(3.0 * (abs(localX.x) + abs(localY.x)), 0.0001); }
float Inside(float depth) { return clamp(depth / Pixel() + 0.5, 0.0, 1.0); }
float Line(float depth, float at, float width) { return Inside(width - abs(depth - at)); }
float Sheet(vec2 p) {
  vec2 corner = abs(p) - vec2(1.5, 1.0) + 0.12;
  return 0.12 - length(max(corner, 0.0)) - min(max(corner.x, corner.y), 0.0);
}
float Flap(vec2 p) { return (p.y + 0.30 - sqrt(p.x * p.x + 0.02) * 0.84) * 0.77; }
float Fold(vec2 p) { return (-p.y - 0.06 - sqrt(p.x * p.x + 0.01) * 0.60) * 0.86; }

vec3 Rainbow(vec2 p) {
  float run = 6.28 * (p.x * 0.42 + p.y * 0.3 - _Time * 0.16);
  return 0.66 + 0.34 * vec3(Wave(run), Wave(run + 2.1), Wave(run + 4.2));
}

// How bright the paper is: 0 in the deepest fold, 1 as it is, above that it gleams.
float Light(vec2 p) {
  float flap = Flap(p), fold = Fold(p);
  float sides = 0.74 + 0.10 * p.y - 0.40 * exp(-12.0 * max(-fold, 0.0)), front = 0.98 + 0.24 * p.y + 0.30 * exp(-50.0 * max(fold, 0.0));
  float under = mix(sides, front, Inside(fold)) - 0.62 * exp(-6.0 * max(-flap, 0.0));
  float light = mix(under, 0.92 + 0.18 * p.y + 0.35 * exp(-45.0 * max(flap, 0.0)), Inside(flap));
  float sheen = max(Wave(p.x * 1.7 + p.y * 1.9 - _Time * 0.9), 0.0);
  // Small hearts are pressed into it.
  vec2 heart = fract(vec2(p.x * 4.0 + 0.5 * mod(floor(p.y * 4.5), 2.0), p.y * 4.5)) - 0.5;
  light -= 0.10 * Inside(0.035 - 0.2 * length(vec2(heart.x, heart.y * 1.1 + 0.12 - 0.5 * sqrt(abs(heart.x)))) );
  return light + (0.06 + 0.80 * _Gold) * sheen * sheen * sheen;
}

vec3 Paper(vec2 p) {
  vec3 paper = tint.rgb / max(tint.a, 0.001);
  paper = mix(paper, Rainbow(p), 0.62 * _Foil);
  float light = Light(p);
  vec3 dark = paper * mix(vec3(0.46, 0.44, 0.78), vec3(0.90, 0.52, 0.16), _Gold);
  return mix(mix(dark, paper, clamp(light, 0.0, 1.0)), vec3(1.0, 1.0, mix(1.0, 0.84, _Gold)), clamp((light - 1.0) * 1.6, 0.0, 0.9));
}

// Satin that turns towards the light here and there.
vec3 Silk(float across, float along) {
  vec3 silk = _Ribbon.a > 0.0 ? _Ribbon.rgb : vec3(0.98, 0.36, 0.62);
  float gleam = max(Wave(across * 9.0 + along * 2.6 + 0.6), 0.0);
  return mix(silk * vec3(0.58, 0.46, 0.66), silk, 0.45 + 0.55 * Wave(across * 5.0 - along * 1.7)) + 0.42 * gleam * gleam * gleam;
}

vec3 Ribbon(vec3 color, vec2 p, float sheet) {
  vec3 metal = mix(vec3(0.70, 0.76, 0.94), vec3(1.0, 0.93, 0.62), _Gold);
  float flap = Flap(p), trim = Inside(flap - 0.05) * Inside(0.15 - flap);
  color = mix(color, Silk(flap, p.x), trim);
  color = mix(color, metal, max(Line(flap, 0.05, 0.009), Line(flap, 0.15, 0.009)));
  color = mix(color, metal * (0.90 + 0.10 * Wave(p.x * 2.0 - p.y * 3.0)), Line(sheet, 0.11, 0.010) * (1.0 - Inside(flap)));
  vec2 down = vec2(abs(p.x), -0.17 - p.y);
  float along = dot(down, vec2(0.40, 0.917)), across = dot(down, vec2(0.917, -0.40)), wide = 0.12 + 0.05 * along;
  float end = min(wide - abs(across), 0.78 - 0.7 * (wide - abs(across)) - along);
  color *= 1.0 - 0.22 * smoothstep(-0.07, 0.0, end) * (1.0 - Inside(end));
  return mix(color, mix(Silk(across, along), metal, Line(end, 0.022, 0.008)), Inside(end));
}

float Glitter(vec2 p) {
  vec2 grid = p * 13.0, at = floor(grid);
  float luck = fract(sin(dot(at, vec2(12.9898, 78.233))) * 43758.5453), blink = max(Wave(_Time * 2.6 + luck * 60.0), 0.0);
  float far = length(fract(grid) - 0.5 - 0.3 * vec2(Wave(luck * 40.0), Wave(luck * 70.0)));
  return step(0.66, luck) * blink * blink * smoothstep(0.17, 0.0, far);
}

vec4 Shade() {
  vec2 p = local * vec2(3.0, 2.0) - vec2(1.5, 1.0);
  float sheet = Sheet(p), flap = Flap(p);
  if (sheet < -Pixel()) return vec4(0.0);
  vec3 color = Paper(p);
  // What is inside wants out.
  float leak = min(_Leak, 1.0) * exp(-7.0 * abs(flap)) * (0.75 + 0.25 * Wave(_Time * 5.7));
  color = mix(color, _Glow.rgb, clamp(leak * mix(1.0, 0.35, Inside(flap)) * max(_Leak, 1.0), 0.0, 1.0));
  color = Ribbon(color, p, sheet);
  if (_Gold + _Foil > 0.0) color += Glitter(p);
  float sweep = abs(p.x + 0.55 * p.y + 3.2 - mod(_Time * 2.4, 7.0));
  color += 0.30 * min(_Leak, 1.0) * smoothstep(0.26, 0.2, sweep);
  color = mix(color, mix(vec3(1.0), vec3(1.0, 0.95, 0.70), _Gold), 0.85 * Inside(0.035 - sheet));
  return vec4(min(color, 1.0), 1.0) * tint.a * Inside(sheet);
})",
  {{"_Gold", 0}, {"_Foil", 0}, {"_Leak", 0}});

// Sealing wax, pressed flat in its middle, where a heart stands out.
static Engine::Shader wax("Gacha/Wax", R"(
float Heart(vec2 p) {
  p = vec2(abs(p.x), p.y + 0.52) / 0.88;
  if (p.x + p.y > 1.0) return length(p - vec2(0.25, 0.75)) - 0.3536;
  return min(length(p - vec2(0.0, 1.0)), length(p - 0.5 * max(p.x + p.y, 0.0))) * sign(p.x - p.y);
}
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), turn = atan(p.y, p.x), pixel = max(2.0 * (abs(localX.x) + abs(localY.x)), 0.0001);
  float rim = 0.90 + 0.045 * Wave(turn * 3.0 + 0.6) + 0.035 * Wave(turn * 7.0 + 2.0);
  float cover = clamp((rim - far) / pixel, 0.0, 1.0), lit = dot(p / max(far, 0.01), vec2(-0.6, 0.8));
  float slope = smoothstep(rim - 0.2, rim, far) - smoothstep(0.72, 0.62, far) * smoothstep(0.5, 0.62, far) * 1.4;
  float turned = lit * slope;
  vec3 color = tint.rgb * (1.0 + 0.24 * smoothstep(0.12, 0.12 + 2.0 * pixel, turned) - 0.26 * smoothstep(0.10, 0.10 + 2.0 * pixel, -turned));
  color *= 1.0 - 0.45 * smoothstep(rim - 0.055 - pixel, rim - 0.055 + pixel, far);
  color += tint.a * 0.55 * smoothstep(0.09, 0.0, abs(far - 0.79)) * smoothstep(0.55, 1.0, lit);
  float heart = Heart(p), toLight = (Heart(p + vec2(-0.05, 0.07)) - heart) * 9.0;
  color *= 1.0 - 0.30 * smoothstep(0.14, 0.0, heart) * step(0.0, heart);
  color = mix(color, tint.rgb * 1.12 + tint.a * 0.42 * smoothstep(0.25, 0.35, toLight) * smoothstep(-0.13, -0.11, heart) * smoothstep(-0.03, -0.05, heart), smoothstep(pixel, -pixel, heart));
  return vec4(min(color, tint.aaa), tint.a) * cover;
})");

// One half of a velvet curtain in a spotlight; it hangs from the outer edge, and gathers as it is drawn.
static Engine::Shader curtain("Gacha/Curtain", R"(
vec4 Shade() {
  float x = local.x, y = local.y, sway = 0.5 * Wave(y * 2.6 + x * 7.0) * (1.0 - y);
  float fold = Wave(x * 52.0 + sway + 0.8 * Wave(x * 17.0)), fine = Wave(x * 131.0 + sway * 2.0 + 1.0);
  float light = 0.46 + 0.34 * fold + 0.07 * fine;
  light *= mix(0.55, 1.0, smoothstep(1.0, 0.55, y)) + 1.25 * smoothstep(0.95, 0.1, length(vec2((1.0 - x) * 1.25, (y - 0.5) * 1.15)));
  vec3 color = tint.rgb * light + vec3(0.30, 0.12, 0.18) * tint.a * max(fold, 0.0) * max(fold, 0.0) * light;
  // Braid along the hem and the inner edge.
  float braid = max(smoothstep(0.105, 0.10, y) * smoothstep(0.07, 0.075, y), smoothstep(0.989, 0.991, x));
  float fringe = smoothstep(0.07, 0.065, y) * (0.6 + 0.4 * Wave(x * 900.0));
  color = mix(color, vec3(0.96, 0.70, 0.34) * tint.a * min(0.35 + light * 0.6, 1.0), max(braid, fringe));
  return vec4(min(color, tint.aaa), tint.a);
})");
