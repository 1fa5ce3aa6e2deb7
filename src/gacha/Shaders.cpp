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

// Only her outline, with the light behind her all along its edge; below it is lost in the haze.
static Engine::Shader silhouette("Gacha/Silhouette", R"(
vec4 Shade() {
  float body = Surface(uv).a, around = 0.0;
  for (int i = 0; i < 8; ++i) around += Surface(uv + 0.0046 * vec2(cos(float(i) * 0.7854), sin(float(i) * 0.7854))).a;
  body *= smoothstep(0.0, 0.34, uv.y);
  float rim = smoothstep(0.02, 0.25, 1.0 - around / 8.0);
  return vec4(tint.rgb * body * (1.0 - rim) + vec3(1.0, 0.56, 0.8) * tint.a * body * rim, tint.a * body);
})");

// Brighter and richer than it was painted.
static Engine::Shader vivid("Gacha/Vivid", R"(
vec4 Shade() {
  vec3 color = Surface(uv).rgb;
  color = mix(vec3(dot(color, vec3(0.3, 0.59, 0.11))), color, 1.5) * 1.18 + 0.07;
  return vec4(clamp(color, 0.0, 1.0), 1.0) * tint;
})");

// What shines behind a figure.
static Engine::Shader shade("Gacha/Shade", "vec4 Shade() { return tint * Surface(uv).a; }");

// An envelope of paper, 3 : 2: its folds throw shadows, a satin ribbon is tied around it, and light may leak from under the flap.
// Golden ones are stamped foil, the best ones shine in all colours.
static Engine::Shader letter("Gacha/Letter", R"(
uniform float _Time, _Gold, _Foil, _Leak;
uniform vec4 _Glow, _Ribbon;
float Dice(vec2 at) { return fract(sin(dot(at, vec2(12.9898, 78.233))) * 43758.5453); }
// How far a point is from a flat ellipse that is turned by an angle with this cosine and sine.
float Oval(vec2 p, vec2 turn, vec2 size) {
  p = vec2(dot(p, turn), dot(p, vec2(-turn.y, turn.x))) / size;
  return (length(p) - 1.0) * size.y;
}
vec4 Shade() {
  vec2 p = local * vec2(3.0, 2.0) - vec2(1.5, 1.0);
  float pixel = max(3.0 * (abs(localX.x) + abs(localY.x)), 0.0001);
  vec2 corner = abs(p) - vec2(1.5, 1.0) + 0.11;
  float edge = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - 0.11;
  float cover = clamp(0.5 - edge / pixel, 0.0, 1.0);
  if (cover <= 0.0) return vec4(0.0);
  // The flap comes down from the upper corners, the lower fold up from the lower ones; both have round tips.
  float middle = sqrt(p.x * p.x + 0.012);
  float flap = (p.y + 0.24 - middle * 0.80) * 0.78, fold = (-p.y - 0.10 - middle * 0.62) * 0.85;
  float onFlap = clamp(flap / pixel + 0.5, 0.0, 1.0), onFold = clamp(fold / pixel + 0.5, 0.0, 1.0);
  float light = 0.95 - 0.05 * abs(p.x) - 0.20 * exp(-9.0 * max(-fold, 0.0));
  light = mix(light, 1.0 - 0.08 * p.y + 0.07 * exp(-60.0 * max(fold, 0.0)), onFold);
  light -= 0.36 * exp(-7.0 * max(-flap, 0.0)) * (1.0 - onFlap);
  light = mix(light, 1.05 + 0.05 * p.y + 0.10 * exp(-60.0 * max(flap, 0.0)), onFlap);
  float grain = Dice(floor(local * vec2(420.0, 280.0))) - 0.5, fibre = Wave(p.x * 31.0 + Wave(p.y * 17.0) * 2.0) * Wave(p.y * 43.0 + p.x * 9.0);
  light += 0.035 * grain + 0.012 * fibre;
  // Shadows on white paper are violet, those on gold are amber.
  float shadow = clamp((1.0 - light) * 2.4, 0.0, 1.0);
  vec3 color = tint.rgb * mix(vec3(max(light, 1.0)), mix(vec3(0.58, 0.60, 0.88), vec3(0.86, 0.50, 0.16), _Gold), shadow);
  // Foil: amber, pale, amber along the diagonal.
  float foilRun = Wave(p.x * 1.9 + p.y * 1.5 - _Time * 0.7);
  color *= mix(vec3(1.0), vec3(1.0 + 0.12 * foilRun, 0.93 + 0.22 * foilRun, 0.8 + 0.75 * max(foilRun, 0.0)), _Gold);
  float run = p.x * 0.42 + p.y * 0.3 - _Time * 0.16;
  vec3 hue = 0.62 + 0.38 * vec3(Wave(run * 6.28), Wave(run * 6.28 + 2.1), Wave(run * 6.28 + 4.2));
  color = mix(color, tint.a * hue * light, 0.52 * _Foil);
  // Stamped dots, and a band of light that wanders over what shines.
  float sheen = 0.5 + 0.5 * Wave(p.x * 2.2 + p.y * 1.5 - _Time * 1.3);
  vec2 cell = fract(vec2(p.x + p.y, p.x - p.y) * 3.4) - 0.5;
  float stamp = smoothstep(0.15, 0.09, length(cell)) - 0.6 * smoothstep(0.15, 0.09, length(cell + 0.05));
  color += tint.a * (_Gold * 0.20 * sheen * sheen + (0.05 + 0.14 * _Gold) * stamp);
  // Two lines of foil run along the rim, one along the flap.
  float line = min(min(abs(edge + 0.085), abs(edge + 0.135) + 0.008), onFlap > 0.5 ? abs(flap - 0.075) : 1.0);
  float foil = smoothstep(0.018 + pixel, 0.010, line);
  vec3 metal = mix(tint.a * mix(vec3(0.55, 0.62, 0.80), vec3(0.80, 0.44, 0.08), _Gold), tint.aaa * mix(vec3(1.0), vec3(1.0, 0.96, 0.72), _Gold), sheen);
  color = mix(color, mix(metal, tint.a * hue, 0.5 * _Foil), foil * 0.9);
  // The ribbon lies over it both ways; its bow is half hidden by the seal.
  vec2 q = vec2(abs(p.x), p.y + 0.18);
  float band = min(abs(q.x), abs(q.y)) - 0.11;
  vec2 tail = vec2(q.x - 0.10 + 0.62 * q.y + 0.1 * q.y * q.y, q.y);
  float tails = max(abs(tail.x) - 0.09 + 0.08 * q.y, max(q.y, -0.70 - q.y + 0.5 * abs(tail.x)));
  float loop = Oval(q - vec2(0.44, 0.17), vec2(0.92, 0.39), vec2(0.42, 0.24)), inside = Oval(q - vec2(0.50, 0.17), vec2(0.92, 0.39), vec2(0.27, 0.09));
  float bow = min(loop, tails), ribbon = min(band, bow);
  color *= mix(vec3(1.0), vec3(0.70, 0.60, 0.86), 0.55 * smoothstep(0.09, 0.0, min(band + 0.02, bow)) * step(0.0, ribbon));
  // Satin in two flat tones with a hard gleam; the lower and right sides lie in the shade.
  float side = p.x < 0.0 ? -1.0 : 1.0, across = abs(q.x) < abs(q.y) ? p.x : -q.y, depth = 1.0;
  if (tails < 0.0) across = tail.x * side, depth = 0.86;
  float shaded = clamp((across - 0.03) / pixel + 0.5, 0.0, 1.0), streak = clamp((0.013 - abs(across + 0.055)) / pixel + 0.5, 0.0, 1.0);
  if (loop < 0.0) {
    vec2 petal = q - vec2(0.44, 0.17);
    float lift = dot(petal, vec2(-0.39, 0.92)), crease = abs(atan(q.y, q.x) - 0.36) * length(q) - 0.030 + 0.07 * q.x;
    depth = 1.06;
    shaded = max(clamp((-0.055 - lift) / pixel + 0.5, 0.0, 1.0), clamp(-crease / pixel + 0.5, 0.0, 1.0));
    streak = clamp((0.014 - abs(loop + 0.05)) / pixel + 0.5, 0.0, 1.0) * clamp((lift - 0.09) / pixel, 0.0, 1.0);
    shaded = mix(shaded, 1.25, smoothstep(pixel, -pixel, inside));
    streak *= step(0.0, inside);
  }
  vec3 silk = _Ribbon.a > 0.0 ? _Ribbon.rgb : vec3(0.98, 0.36, 0.62), deep = silk * mix(vec3(0.62, 0.50, 0.70), silk, 0.3);
  vec3 cloth = mix(silk * depth, deep * depth, 0.75 * shaded);
  cloth = mix(cloth, vec3(1.0), 0.72 * streak);
  cloth = mix(cloth, deep * 0.74, smoothstep(0.018 + pixel, 0.010, abs(ribbon)) * 0.9);
  cloth = mix(cloth, deep * 0.74, smoothstep(0.014 + pixel, 0.007, abs(bow)) * 0.9);
  cloth *= 1.0 + 0.16 * p.y;
  color = mix(color, tint.a * cloth, smoothstep(pixel, -pixel, ribbon - 0.012));
  // Glitter.
  if (_Gold + _Foil > 0.0) {
    vec2 grid = p * 13.0, at = floor(grid);
    float luck = Dice(at), blink = max(Wave(_Time * 2.6 + luck * 60.0), 0.0);
    float far = length(fract(grid) - 0.5 - 0.3 * vec2(Wave(luck * 40.0), Wave(luck * 70.0)));
    color += tint.a * step(0.66, luck) * blink * blink * smoothstep(0.17, 0.0, far);
  }
  if (_Leak > 0.0) {
    float beat = 0.72 + 0.28 * Wave(_Time * 5.7), near = exp(-5.0 * max(-flap, 0.0)) * (1.0 - onFlap) + 0.5 * exp(-20.0 * max(flap, 0.0)) * onFlap;
    near *= step(0.0, ribbon);
    color = color * (1.0 - 0.1 * min(_Leak, 1.0)) * mix(vec3(1.0), _Glow.rgb, min(near * _Leak, 1.0)) + _Glow.rgb * tint.a * near * beat * 0.85 * _Leak * smoothstep(1.7, 0.2, abs(p.x));
  }
  // Light sweeps over the one that waits.
  float sweep = abs(p.x + 0.55 * p.y + 3.2 - mod(_Time * 2.4, 7.0));
  color += tint.a * min(_Leak, 1.0) * (0.34 * smoothstep(0.26, 0.2, sweep) + 0.22 * smoothstep(0.04, 0.02, abs(sweep - 0.36)));
  color = mix(color, tint.aaa, 0.5 * smoothstep(-0.035, -0.01, edge));
  return vec4(min(color, tint.aaa), tint.a) * cover;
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

// Heads in the dark, and their lights.
static Engine::Shader crowd("Gacha/Crowd", R"(
uniform float _Time;
float Limb(vec2 p, vec2 from, vec2 to) {
  vec2 way = to - from;
  return length(p - from - way * clamp(dot(p - from, way) / dot(way, way), 0.0, 1.0));
}
vec4 Shade() {
  vec2 size = 1.0 / vec2(abs(localX.x) + abs(localY.x), abs(localX.y) + abs(localY.y)), at = local * size;
  vec4 seen = vec4(0.0);
  for (int row = 0; row < 3; row++) {
    float near = float(row), wide = 46.0 + 20.0 * near, x = at.x / wide + near * 0.37;
    // Whoever stands here, and the neighbour whose arm reaches over.
    for (int n = 1; n >= 0; n--) {
      float who = floor(x) + float(n) * sign(fract(x) - 0.5);
      float luck = fract(sin(who * 12.9898 + near * 78.233) * 43758.5453), other = fract(luck * 37.0), side = other > 0.5 ? 1.0 : -1.0;
      vec2 p = vec2((x - who - 0.5) * wide, at.y - size.y * (0.50 - 0.17 * near) - luck * 16.0) / wide;
      float swing = Wave(_Time * 3.1 + who * 0.4 + near) * 0.3;
      vec2 hand = vec2(side * 0.4 + 0.3 * swing, 0.34 + 0.12 * luck), up = p - hand;
      float along = up.y, stick = abs(up.x - along * swing) * wide, has = step(0.3, luck);
      float lit = has * smoothstep(-0.06, 0.0, along) * smoothstep(0.95, 0.85, along);
      vec3 hue = luck > 0.86 ? vec3(1.0, 0.72, 0.3) : luck > 0.6 ? vec3(0.45, 0.8, 1.0) : vec3(1.0, 0.42, 0.72);
      float core = smoothstep(2.8, 0.9, stick), glow = smoothstep(wide * 0.26, 0.0, stick);
      seen.rgb += (hue * (glow * glow * 0.6 + 0.5 * core) + 0.5 * core) * lit;
      // A head with hair of some kind, shoulders, the arm that holds the light.
      float head = length(p * vec2(1.0, 0.88)) - 0.23, hair = length(p - vec2(0.2 * (other - 0.5), 0.25)) - 0.1;
      if (other < 0.35) hair = min(length(p - vec2(0.2, 0.13)), length(p - vec2(-0.2, 0.13))) - 0.1;
      else if (other > 0.75) hair = Limb(p, vec2(-0.2 * side, 0.1), vec2(-0.3 * side, -0.3)) - 0.07;
      float back = length(vec2(p.x, max(p.y + 0.66, 0.0))) - 0.4, arm = Limb(p, vec2(side * 0.3, -0.45), hand) - 0.075;
      float body = min(min(head, hair), back);
      if (has > 0.0) body = min(body, arm);
      // The stage shines around them.
      float rim = smoothstep(-0.05, -0.005, body) * smoothstep(-0.05, 0.3, p.y) * (0.9 - 0.25 * near);
      vec3 dark = vec3(0.085, 0.035, 0.14) * (1.0 - 0.28 * near) + rim * vec3(0.8, 0.36, 0.72);
      seen = mix(seen, vec4(dark, 1.0), smoothstep(1.2, -1.2, body * wide));
    }
  }
  return min(seen, 1.0) * tint.a;
})");
