// The lights of a live. Everything that glows is drawn by these, without a picture.
#include "engine/draw/Shader.h"

// The floor of the lane: seven glass lanes, and a quarter of one at each side for the light of its borders; light that runs
// towards the player with the beat. uv.x / local.x: across, uv.y: 0 at the line, 1 far away.
static Engine::Shader floorShader("Live/Floor", R"(
uniform float _Beat, _Alpha, _White;
uniform vec4 _Color;
vec4 Shade() {
  float lane = uv.x / local.x * 7.5 - 0.25, inLane = fract(lane), wide = max(length(vec2(dFdx(lane), dFdy(lane))), 0.0005);
  float edge = min(inLane, 1.0 - inLane);
  float border = min(lane, 7.0 - lane);
  float divider = clamp(0.5 + (0.009 - edge) / wide, 0.0, 1.0) * step(0.5, border), trim = clamp(0.5 + (0.007 - abs(border - 0.085)) / wide, 0.0, 1.0);
  float inside = smoothstep(-wide, wide, border), beyond = max(-border, 0.0) * 4.0;
  float rim = smoothstep(max(0.03, wide) + wide, 0.0, abs(border - 0.015));
  float glow = exp(-abs(border) * 3.4) * mix(0.8 * (1.0 - beyond) * exp(-beyond * 2.2), 1.0, inside);
  // How far below the line, in units of the screen: there the lane is bent so much that its own measure jumps.
  float bent = clamp(uv.y * 4.0 + 1.0, 0.0, 1.0), under = uv.y < 0.0 ? 22.0 * (1.0 - bent * bent * bent) + max(-0.25 - uv.y, 0.0) * 370.0 : 0.0;
  float far = smoothstep(1.0, 0.72, uv.y), high = max(uv.y, 0.0), near = exp(-high * high * 13.0);
  // Whoever dances behind its end is seen through it.
  float solid = smoothstep(0.72, 0.30, high);
  float wave = 0.5 + 0.5 * Wave((max(uv.y, 0.0) * 1.6 + _Beat) * 6.2831853), wave4 = wave * wave * wave * wave;
  wave *= wave * wave4 * wave4;
  float odd = mod(floor(lane), 2.0);
  float below = smoothstep(0.0, 120.0, under);
  vec3 hue = mix(vec3(0.30, 0.20, 0.95), _Color.rgb, 0.22);
  // Dark glass: the stage keeps its colours behind it, only deeper.
  vec3 base = mix(vec3(0.020, 0.014, 0.105), vec3(0.045, 0.015, 0.17) + hue * 0.14, near * 0.9);
  base = mix(base, mix(vec3(0.05, 0.04, 0.20), vec3(0.11, 0.06, 0.40), near), _White);
  base = mix(base, vec3(0.025, 0.010, 0.085), 0.78 * smoothstep(0.0, 80.0, under));
  float sheen = max(uv.y, 0.0) * 2.2 - lane * 0.16 + 0.1, across = exp(-sheen * sheen * 14.0) + 0.6 * exp(-(sheen - 0.55) * (sheen - 0.55) * 60.0);
  // Below the line stand the judgements: what a video shows there would run into them.
  float cover = inside * min(1.0, _Alpha * _Alpha * _Alpha * (1.0 + 0.12 * _White) * mix(mix(0.24, 1.52, solid) + 0.07 * odd * solid, 1.64, smoothstep(0.0, 40.0, under)));
  vec3 light = _Color.rgb * (glow * (0.30 + 0.42 * wave) + near * 0.16 * inside + divider * mix(0.16, 0.42, solid) + wave * 0.05 * inside) + vec3(1.0) * rim * 0.85 + _Color.rgb * rim * 0.5;
  light += (hue * 0.05 + 0.01) * across * inside;
  light += _Color.rgb * trim * 0.55 * solid;
  light *= 1.0 - below * 0.8;
  // The line shines on it, and is drawn out on the polished lanes.
  float streak = inLane * (1.0 - inLane) * 4.0;
  light += (hue * 0.55 + 0.04) * inside * (exp(-under * 0.07) * (0.7 + 0.3 * wave) + 0.34 * streak * streak * exp(-under * 0.022)) * smoothstep(0.0, 4.0, under);
  return vec4(base * cover + light, cover) * far * tint.a;
})",
  {{"_Alpha", 0.85f}});

// The heads of notes. normal: half the width in halves of the height, the kind, how it is lit (0 plain, 1 hit, -1 passed by).
static Engine::Shader noteShader("Live/Note", R"(
uniform float _SoundTime, _Skin;                       // see NoteSkins.h
float Rounded(vec2 p, vec2 size, float r) { vec2 q = abs(p) - size + r; return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - r; }
float Cover(float d, float pixel) { return clamp(0.5 - d / pixel, 0.0, 1.0); }
vec4 Over(vec4 below, vec3 color, float cover) { return vec4(mix(below.rgb, color, cover), below.a + (1.0 - below.a) * cover); }
vec4 Shade() {
  float halfWidth = normal.x, kind = normal.y, lit = normal.z;
  vec2 p = (local * 2.0 - 1.0) * vec2(halfWidth + 1.2, 2.2);
  float pixel = max(length(vec2(dFdx(p.y), dFdy(p.y))), 0.001);
  vec3 color = tint.rgb / max(tint.a, 0.001), deep = color * color * 0.62;
  float body = Rounded(p, vec2(halfWidth, 1.0), 0.92);
  float up = clamp(p.y * 0.5 + 0.5, 0.0, 1.0);
  vec4 c = vec4(0.0);
  // a shadow on the lane, then light around it
  float under = Rounded(p - vec2(0.0, -0.42), vec2(halfWidth, 1.0), 0.92);
  c = Over(c, vec3(0.02, 0.0, 0.08), 0.5 * smoothstep(0.45, -0.2, under));
  float halo = exp(-max(body, 0.0) * 2.6) * (lit > 0.5 ? 0.95 : _Skin == 2.0 ? 0.8 : 0.60) * step(-0.5, lit);
  // white rim, coloured glass, a bright upper half
  c = Over(c, _Skin == 2.0 ? mix(color, vec3(1.0), 0.5) : mix(vec3(0.86, 0.88, 0.98), vec3(1.0), up), Cover(body, pixel));
  float glass = Rounded(p, vec2(halfWidth - 0.24, 0.76), 0.70);
  // Cut like a gem: a table in the middle, and slopes around it that are lit from above. Light gathers at its ends, and glides over it.
  float ends = smoothstep(halfWidth * 0.35, halfWidth, abs(p.x));
  vec2 slope = abs(p) - vec2(halfWidth - 0.70, 0.36);
  float isEnd = Cover(slope.y - slope.x, pixel * 1.4), table = Cover(max(slope.x, slope.y), pixel);
  vec3 fill = mix(p.y > 0.0 ? mix(color, vec3(1.0), 0.62) : deep * 0.85, p.x < 0.0 ? mix(color, vec3(1.0), 0.40) : mix(deep, color, 0.55), isEnd);
  fill = mix(fill, mix(mix(deep, color, 0.45), color, smoothstep(0.25, 0.7, up)) + (color * 0.35 + 0.10) * ends, table);
  float glide = fract((p.x + p.y * 0.8) / (2.0 * halfWidth + 6.0) + 0.5 - _SoundTime * 0.45) - 0.5;
  fill = mix(fill, vec3(1.0), 0.55 * smoothstep(0.045, 0.0, abs(glide)));
  if (_Skin == 1.0) fill = color;
  else if (_Skin == 2.0) fill = deep * 0.28 + color * ends * 0.25;
  else if (_Skin == 3.0) fill = mix(color, vec3(1.0), 0.6 * clamp(0.5 + (abs(fract((p.x + p.y * 0.7) * 0.45) - 0.5) - 0.25) / (0.45 * pixel), 0.0, 1.0));
  else if (_Skin == 4.0) fill = mix(vec3(1.0, 0.965, 0.87) - 0.06 * step(0.86, fract(p.y * 2.2)), color, ends);
  c = Over(c, fill, Cover(glass, pixel));
  // what it wants
  float mark = 1e3;
  vec2 q = p;
  if (kind < 0.5) {                                    // a small stone between two lines
    mark = abs(q.x) * 0.62 + abs(q.y) - 0.50;
    mark = min(mark, Rounded(q, vec2(max(halfWidth - 1.5, 0.4), 0.15), 0.15));
  }
  else if (kind < 1.5) {                               // a star
    float turn = atan(q.x, q.y), part = 6.2831853 / 5.0;
    turn = abs(mod(turn + part * 0.5, part) - part * 0.5);
    vec2 s = length(q) * vec2(sin(turn), cos(turn));
    vec2 a = vec2(0.0, 0.86), b = 0.40 * vec2(sin(part * 0.5), cos(part * 0.5)), n = normalize(vec2(a.y - b.y, b.x - a.x));
    mark = dot(s - a, n);
  } else if (kind < 2.5) {                             // upwards
    q.y -= 0.10 * sin(_SoundTime * 12.0);
    mark = max(abs(q.y + abs(q.x) * 0.62 - 0.30) - 0.22, abs(q.x) - 1.0);
    // a second one rises above the note
    float above = max(abs(q.y + abs(q.x) * 0.62 - 1.70) - 0.17, abs(q.x) - 1.15);
    c = Over(c, color * 0.55, Cover(above - 0.13, pixel));
    mark = min(mark, above);
  } else if (kind < 3.5) mark = Rounded(vec2(abs(q.x) - max(halfWidth * 0.26, 0.5), q.y), vec2(0.20, 0.20), 0.20);
  else mark = abs(q.x) + abs(q.y) * 1.15 - 0.60;       // a diamond in the air
  c = Over(c, _Skin == 4.0 ? deep : vec3(1.0), Cover(mark, pixel));
  if (lit < -0.5) { float grey = dot(c.rgb, vec3(0.3, 0.59, 0.11)); c.rgb = mix(vec3(grey), vec3(0.25, 0.24, 0.33), 0.45); c *= 0.62; }
  c.rgb = c.rgb * c.a + color * halo * (1.0 - c.a * 0.8);
  if (lit > 0.5) c.rgb = min(c.rgb + 0.22 * c.a, vec3(1.0));
  return c * tint.a;
})");

// The ribbon of a hold. uv.x / local.x: across, uv.y in display times. normal.x: 0 waiting, 1 held, -1 lost.
static Engine::Shader ribbonShader("Live/Ribbon", R"(
uniform float _SoundTime;
vec4 Shade() {
  float state = normal.x, x = uv.x / local.x, side = abs(x * 2.0 - 1.0), wide = max(length(vec2(dFdx(x), dFdy(x))) * 2.0, 0.001);
  float inside = clamp((1.0 - side) / wide, 0.0, 1.0), edge = clamp(0.5 + (side - 0.935) / wide, 0.0, 1.0) * inside;
  // A smooth body, like glass with light in it: round from side to side, with soft waves that run along it.
  float round_ = 1.0 - side * side, rim = side * side * side, wave = 0.5 + 0.5 * cos(6.2831853 * (uv.y * 3.0 + _SoundTime * (state > 0.5 ? 1.6 : 0.5)));
  vec3 color = tint.rgb / max(tint.a, 0.001);
  if (state < -0.5) color = vec3(0.30, 0.29, 0.38);
  float cover = 0.50 * inside;
  vec3 rgb = (color * (0.46 + 0.30 * rim + 0.26 * wave * round_) + vec3(0.16) * round_ * round_ * wave) * inside + mix(color, vec3(1.0), 0.62) * edge;
  if (state > 0.5) rgb += (color * (0.18 + 0.2 * rim) + vec3(0.26) * round_ * round_ * (0.4 + 0.6 * wave)) * inside;
  // A bright core leads the finger, and grains of light stream towards it.
  float speed = _SoundTime * (state > 0.5 ? 2.4 : 1.1), grains = uv.y * 16.0 + speed, row = floor(grains), chance = fract(sin(row * 12.9898) * 43758.5453);
  vec2 grain = vec2((x - 0.14 - 0.72 * chance) * 34.0, (fract(grains) - 0.5) * 3.0);
  float stream = state < -0.5 ? 0.0 : exp(-dot(grain, grain) * 2.2) * inside, core = exp(-side * side * 90.0) * (0.55 + 0.45 * wave);
  rgb += mix(color, vec3(1.0), 0.75) * (stream * 0.9 + core * (state > 0.5 ? 1.0 : state < -0.5 ? 0.1 : 0.7));
  return vec4(rgb, max(cover, edge * 0.9)) * tint.a;
})");

// What stands in the air over a sky note: a curtain of light with arrows that rise.
static Engine::Shader curtainShader("Live/Curtain", R"(
uniform float _SoundTime;
vec4 Shade() {
  vec2 p = uv;
  float side = abs(p.x * 2.0 - 1.0), high = 1.0 - p.y;
  float rows = normal.x, columns = max(normal.y, 1.0);
  float cell = fract(p.x * columns) * 2.0 - 1.0;
  float rise = fract(p.y * rows - _SoundTime * 1.1 + abs(cell) * 0.42);
  float arrow = smoothstep(0.16, 0.02, abs(rise - 0.5)) * step(abs(cell), 0.62) * sin(p.y * 3.14159);
  // It rises out of the note as light does, without an edge.
  float soft = 1.0 - side * side * side * side, rim = smoothstep(0.70, 0.90, side) * smoothstep(1.0, 0.90, side);
  vec3 color = tint.rgb / max(tint.a, 0.001);
  return vec4(color * high * high * (0.55 * soft + 0.50 * rim) + vec3(0.9) * arrow * 0.6 * high, 0.16 * high * soft) * tint.a;
})");

// A hit: a ring that spreads on the lane, and a pillar of light. normal: progress from 0 to 1, the kind (0 perfect, 1 great, 2 good).
static Engine::Shader burstShader("Live/Burst", R"(
vec4 Shade() {
  float t = normal.x, kind = normal.y;
  vec2 p = local * 2.0 - 1.0;
  float pixel = max(length(vec2(dFdx(p.y), dFdy(p.y))), 0.002), out1 = 1.0 - pow(1.0 - t, 3.0), fade = 1.0 - t * t;
  vec3 color = tint.rgb / max(tint.a, 0.001), light = vec3(0.0);
  vec2 flat_ = p * vec2(1.0, 1.9) - vec2(0.0, -0.5);
  float far = length(flat_), ring = out1 * 0.72, turn = atan(flat_.y, flat_.x);
  float thick = mix(0.17, 0.022, out1), left = fade * fade;
  light += mix(color, vec3(1.0), 0.55) * smoothstep(thick + pixel, thick * 0.3, abs(far - ring)) * left * 1.3;
  light += color * smoothstep(0.03 + pixel, 0.01, abs(far - ring * 0.62)) * left * 0.9;
  light += color * exp(-far * far * mix(9.0, 3.5, out1)) * left * 1.2;
  // rays between both rings
  float ray = max(Wave(turn * 12.0 + 1.0), 0.0);
  light += mix(color, vec3(1.0), 0.4) * ray * ray * ray * smoothstep(ring * 0.5, ring * 0.8, far) * smoothstep(ring * 1.36, ring, far) * left * (kind < 0.5 ? 1.0 : 0.4);
  float beam = exp(-p.x * p.x * mix(26.0, 180.0, t)) * smoothstep(-0.30, -0.22, p.y) * smoothstep(1.0, -0.2, p.y);
  light += mix(color, vec3(1.0), 0.45) * beam * fade * (kind < 0.5 ? 0.9 : 0.4);
  return vec4(light * smoothstep(1.0, 0.82, max(abs(p.x), abs(p.y))), 0.0) * tint.a;
})");

// A spark that flies out of it. uv: from its middle, in its own size; normal.x: how much its heart is dimmed.
static Engine::Shader glintShader("Live/Glint", R"(
vec4 Shade() {
  vec2 q = abs(uv);
  return vec4(tint.rgb * min(0.16 / (q.x * q.y * 14.0 + dot(q, q) * 0.9 + normal.x), 1.6) * smoothstep(5.0, 0.0, max(q.x, q.y)), 0.0);
})");

// A touched lane. uv.x / local.x: across.
static Engine::Shader touchShader("Live/Touch", R"(
vec4 Shade() {
  float x = uv.x / local.x, side = min(x, 1.0 - x), wide = max(length(vec2(dFdx(x), dFdy(x))), 0.001) * 1.5;
  return vec4(tint.rgb * clamp(side / wide, 0.0, 1.0) * (0.72 + 0.5 * exp(-side * 14.0)), 0.0);
})");

// Fire under a finger that holds.
static Engine::Shader holdShader("Live/Hold", R"(
uniform float _SoundTime;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  vec3 color = tint.rgb / max(tint.a, 0.001);
  vec2 q = p * vec2(1.0, 2.1) + vec2(0.0, 0.9);
  float far = length(q), turn = atan(q.y, q.x);
  float rays = 0.5 + 0.5 * sin(turn * 9.0 + _SoundTime * 9.0) * sin(turn * 5.0 - _SoundTime * 6.0);
  float pulse = fract(_SoundTime * 2.4);
  float ring = smoothstep(0.09, 0.0, abs(far - pulse * 0.95)) * (1.0 - pulse);
  vec3 light = color * exp(-far * far * 4.2) * (0.55 + 0.6 * rays) + mix(color, vec3(1.0), 0.5) * (0.8 * exp(-far * far * 34.0) + ring);
  float beam = exp(-p.x * p.x * 22.0) * smoothstep(-0.5, -0.3, p.y) * smoothstep(0.9, -0.4, p.y);
  light += color * beam * (0.40 + 0.30 * rays);
  return vec4(light * 0.72 * smoothstep(1.0, 0.8, max(abs(p.x), abs(p.y))), 0.0) * tint.a;
})");

// The line at which notes are hit.
static Engine::Shader lineShader("Live/Line", R"(
uniform float _Beat, _Wide;                            // _Wide: a skill forgives a little
uniform vec4 _Color;
vec4 Shade() {
  vec2 p = vec2((local.x * 2.0 - 1.0), local.y * 2.0 - 1.0);
  float lane = local.x * 7.4 - 0.2, pixel = max(length(vec2(dFdx(p.y), dFdy(p.y))), 0.002);
  float inside = smoothstep(-0.06, 0.0, lane) * smoothstep(7.06, 7.0, lane);
  float pulse = exp(-fract(_Beat) * 4.0);
  // a bright line in a bar of dark glass with fine edges
  float high = abs(p.y), core = clamp(0.5 + (mix(0.085, 0.30, _Wide) - high) / pixel, 0.0, 1.0);
  float bar = clamp(0.5 + (0.40 - high) / pixel, 0.0, 1.0), edge = clamp(0.5 + (0.03 - abs(high - 0.39)) / pixel, 0.0, 1.0);
  vec3 inner = mix(vec3(1.0), 0.72 + 0.28 * cos(6.2831853 * (local.x * 1.5 - _Beat * 0.25 + vec3(0.0, 0.33, 0.67))), _Wide);
  vec3 deep = mix(vec3(0.42, 0.20, 0.90), _Color.rgb, 0.55);           // what is warm would turn brown in the dark
  vec3 light = inner * core + deep * exp(-high * 5.0) * (0.60 + 0.65 * pulse) + mix(_Color.rgb, vec3(1.0), 0.55) * edge;
  // a gem on every border between lanes, set in light
  float near = abs(lane - floor(lane + 0.5)), gem = near * 2.2 + high * 0.42 - 0.20;
  float setting = clamp(0.5 - (gem - 0.05) / pixel, 0.0, 1.0), stone = clamp(0.5 - gem / pixel, 0.0, 1.0);
  light = mix(mix(light, mix(vec3(0.13, 0.05, 0.30), _Color.rgb, 0.35), setting), mix(vec3(1.0), _Color.rgb, 0.35 * step(p.y, 0.0)), stone);
  float cover = max(max(core, 0.62 * bar), max(edge, setting));
  return vec4(light * inside, cover * inside) * tint.a;
})");

// Around the sign of a skill: what is left of its time.
static Engine::Shader skillRingShader("Live/SkillRing", R"(
uniform float _Fill;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.002), turn = fract(atan(p.x, p.y) / 6.2831853 + 1.0);
  float disc = clamp(0.5 + (0.96 - far) / pixel, 0.0, 1.0), ring = clamp(0.5 - (abs(far - 0.84) - 0.10) / pixel, 0.0, 1.0);
  float lit = clamp((_Fill - turn) * 40.0 + 0.5, 0.0, 1.0);
  vec3 color = tint.rgb / max(tint.a, 0.001);
  vec3 c = mix(mix(color * 0.78, color, clamp(p.y + 0.6, 0.0, 1.0)), mix(vec3(0.10, 0.06, 0.22), vec3(1.0), lit), ring);
  return vec4(c, 1.0) * disc * tint.a;
})");

// What a note sets off on the stage: a small star turns above it.
static Engine::Shader triggerShader("Live/Trigger", R"(
uniform float _SoundTime;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float a = _SoundTime * 2.4;
  p = mat2(cos(a), -sin(a), sin(a), cos(a)) * p;
  float d = dot(p, p), rays = 0.02 / (abs(p.x * p.y) * 3.2 + d * 0.4 + 0.02);
  return vec4((tint.rgb * (0.8 * exp(-d * 6.0) + rays) + vec3(tint.a) * exp(-d * 40.0)) * smoothstep(1.0, 0.3, d), 0.0);
})");

// The wall of the hall: a picture in the dark, or the sky.
static Engine::Shader hallShader("Live/Hall", R"(
uniform float _Picture;
uniform vec4 _Color;
vec4 Shade() {
  float y = (local.y - 0.52) * 3.2;
  vec3 sky = mix(vec3(0.055, 0.025, 0.15), vec3(0.16, 0.05, 0.30), smoothstep(0.0, 0.7, local.y) * smoothstep(1.3, 0.5, local.y)) + _Color.rgb * 0.16 * exp(-y * y);
  vec3 picture = Surface(uv).rgb;
  return vec4(mix(sky, picture * sqrt(sqrt(picture)) * vec3(0.52, 0.44, 0.66) + sky * 0.42, _Picture), 1.0);
})",
  {{"_Covers", 1}});

// Corners lie in shade.
static Engine::Shader vignetteShader("Live/Vignette", R"(
vec4 Shade() {
  vec2 p = (local - vec2(0.5, 0.55)) * vec2(1.15, 1.0);
  return vec4(vec3(0.0), 0.55 * dot(p, p) * (0.85 + 0.15 * dot(p, p))) * tint.a;
})");

// A film keeps its colours and its shades beside so many lights; what is white stays white.
static Engine::Shader gradeShader("Live/Grade", R"(
vec4 Shade() {
  vec3 film = Surface(uv).rgb;
  film = clamp(mix(vec3(dot(film, vec3(0.3, 0.59, 0.11))), film, 1.15), 0.0, 1.0);
  return vec4(mix(film, film * film, 0.2), 1.0) * tint;
})");

// A film behind the lane: its edges sink into the hall, so that displays and notes stand out.
static Engine::Shader filmShader("Live/Film", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0, q = p * p;
  float top = smoothstep(0.70, 1.05, local.y), shade = max(0.38 * top, 0.34 * q.x * q.x * q.x);
  return vec4(vec3(0.03, 0.01, 0.10), 1.0) * shade;
})");

// The edge of the screen glows when tension is lost or low.
static Engine::Shader dangerShader("Live/Danger", R"(
vec4 Shade() {
  vec2 edge = abs(local - 0.5) * 2.0, square = edge * edge, near = square * square * edge;
  return tint * (1.0 - (1.0 - near.x) * (1.0 - near.y));
})");

// Words and numbers of the live: white letters become enamel, lit from above along their edges and with a gloss across; outlines
// stay as they are.
static Engine::Shader wordShader("Live/Word", R"(
uniform vec4 _Top, _Bottom;
uniform float _Time, _Rainbow;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  vec3 face = tint.rgb / max(tint.a, 0.001);
  if (c.a < 0.004 || min(face.r, min(face.g, face.b)) < 0.995) return c;
  float y = smoothstep(0.24, 0.78, local.y);
  vec3 color = mix(_Bottom.rgb, _Top.rgb, y * y * (1.6 - 0.6 * y));
  if (_Rainbow > 0.5) color = mix(color, 0.62 + 0.38 * cos(6.2831853 * (vec3(0.0, 0.33, 0.67) + gl_FragCoord.x * 0.0028 - _Time * 0.8)), 0.98 - 0.45 * y);
  vec2 texel = 1.6 / PictureSize();
  float slope = Picture(uv + vec2(0.0, texel.y)).r - Picture(uv - vec2(0.0, texel.y)).r;
  float edge = smoothstep(0.78, 0.55, Picture(uv).r), lit = clamp(slope * -3.2, -1.0, 1.0) * edge;
  color = lit > 0.0 ? mix(color, vec3(1.0), 0.75 * lit) : color * (1.0 + 0.42 * lit);
  color = mix(color, vec3(1.0), 0.30 * smoothstep(0.52, 0.545, local.y) * (1.0 - edge));
  return vec4(color * c.a, c.a);
})",
  {{"_Rainbow", 0}});
