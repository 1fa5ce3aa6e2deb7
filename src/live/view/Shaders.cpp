// The lights of a live. Everything that glows is drawn by these, without a picture.
#include "engine/draw/Shader.h"

// The floor of the lane: seven glass lanes, light that runs towards the player with the beat. uv.x / local.x: across,
// uv.y: 0 at the line, 1 far away.
static Engine::Shader floorShader("Live/Floor", R"(
uniform float _SoundTime, _Beat, _Alpha, _White;
uniform vec4 _Color;
vec4 Shade() {
  float lane = uv.x / local.x * 7.0, inLane = fract(lane), wide = max(length(vec2(dFdx(lane), dFdy(lane))), 0.0005);
  float edge = min(inLane, 1.0 - inLane);
  float border = min(lane, 7.0 - lane);
  float divider = clamp(0.5 + (0.012 - edge) / wide, 0.0, 1.0) * step(0.5, border);
  float rim = clamp(0.5 + (0.035 - border) / wide, 0.0, 1.0);
  float glow = exp(-border * 3.4);
  float far = smoothstep(1.0, 0.72, uv.y), near = exp(-max(uv.y, 0.0) * 5.0);
  float wave = pow(0.5 + 0.5 * cos((uv.y * 1.6 + _Beat) * 6.2831853), 10.0);
  float odd = mod(floor(lane), 2.0);
  vec3 base = mix(vec3(0.035, 0.025, 0.11), vec3(0.10, 0.05, 0.24), near * 0.8 + odd * 0.10);
  base = mix(base, mix(vec3(0.47, 0.40, 0.70), vec3(0.55, 0.47, 0.77), odd), _White);
  float cover = min(1.0, _Alpha * (0.90 + 0.08 * odd + 0.12 * near));
  vec3 light = _Color.rgb * (glow * (0.30 + 0.42 * wave) + near * 0.16 + divider * 0.34 + wave * 0.035) + vec3(1.0) * rim * 0.85 + _Color.rgb * rim * 0.5;
  float below = smoothstep(0.02, -0.5, uv.y), fade = far;
  light *= 1.0 - below * 0.8;
  return vec4(base * cover + light, cover) * fade * tint.a;
})", {{"_Alpha", 0.85f}});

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
  float halo = exp(-max(body, 0.0) * 3.2) * (lit > 0.5 ? 0.9 : _Skin == 2.0 ? 0.8 : 0.42) * step(-0.5, lit);
  // white rim, coloured glass, a bright upper half
  c = Over(c, _Skin == 2.0 ? mix(color, vec3(1.0), 0.5) : mix(vec3(0.86, 0.88, 0.98), vec3(1.0), up), Cover(body, pixel));
  float glass = Rounded(p, vec2(halfWidth - 0.24, 0.76), 0.70);
  vec3 fill = mix(deep, color, smoothstep(0.05, 0.95, up));
  fill = mix(fill, mix(color, vec3(1.0), 0.55), smoothstep(0.50, 0.62, up) * 0.62);
  float ends = smoothstep(halfWidth * 0.35, halfWidth, abs(p.x));
  fill = mix(fill, mix(color, vec3(1.0), 0.25), ends * 0.45);
  if (_Skin == 1.0) fill = color;
  else if (_Skin == 2.0) fill = deep * 0.28 + color * ends * 0.25;
  else if (_Skin == 3.0) fill = mix(color, vec3(1.0), 0.6 * clamp(0.5 + (abs(fract((p.x + p.y * 0.7) * 0.45) - 0.5) - 0.25) / (0.45 * pixel), 0.0, 1.0));
  c = Over(c, fill, Cover(glass, pixel));
  // what it wants
  float mark = 1e3;
  vec2 q = p;
  if (kind < 0.5) mark = Rounded(q, vec2(max(halfWidth * 0.30, 0.6), 0.13), 0.13);
  else if (kind < 1.5) {                               // a star
    float turn = atan(q.x, q.y), part = 6.2831853 / 5.0;
    turn = abs(mod(turn + part * 0.5, part) - part * 0.5);
    vec2 s = length(q) * vec2(sin(turn), cos(turn));
    vec2 a = vec2(0.0, 0.86), b = 0.40 * vec2(sin(part * 0.5), cos(part * 0.5)), n = normalize(vec2(a.y - b.y, b.x - a.x));
    mark = dot(s - a, n);
  } else if (kind < 2.5) {                             // upwards
    q.y -= 0.10 * sin(_SoundTime * 12.0);
    mark = abs(q.y + abs(q.x) * 0.62 - 0.30) - 0.20;
    mark = max(mark, abs(q.x) - 0.95);
  } else if (kind < 3.5) mark = Rounded(vec2(abs(q.x) - max(halfWidth * 0.26, 0.5), q.y), vec2(0.20, 0.20), 0.20);
  else mark = abs(q.x) + abs(q.y) * 1.15 - 0.60;       // a diamond in the air
  c = Over(c, vec3(1.0), Cover(mark, pixel));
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
  float edge = clamp(0.5 + (side - 0.90) / wide, 0.0, 1.0) * clamp(0.5 + (1.0 - side) / wide, 0.0, 1.0);
  float flow = fract(uv.y * 7.0 + _SoundTime * (state > 0.5 ? 2.2 : 0.7) + side * 0.55);
  float arrow = smoothstep(0.0, 0.5, flow) * smoothstep(1.0, 0.86, flow);
  vec3 color = tint.rgb / max(tint.a, 0.001);
  if (state < -0.5) color = vec3(0.30, 0.29, 0.38);
  float cover = (0.40 + 0.16 * (1.0 - side)) * step(side, 1.0);
  vec3 rgb = color * cover * (0.72 + 0.5 * arrow) + mix(color, vec3(1.0), 0.55) * edge;
  if (state > 0.5) rgb += color * (0.30 + 0.35 * arrow) + vec3(0.35) * exp(-side * side * 12.0) * (0.4 + arrow);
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
  float rim = smoothstep(0.93, 1.0, side);
  vec3 color = tint.rgb / max(tint.a, 0.001);
  return vec4(color * (0.42 * high * high + 0.55 * rim * high) + vec3(0.9) * arrow * 0.55, 0.16 * high) * tint.a;
})");

// A hit. normal: progress from 0 to 1, the kind (0 perfect, 1 great, 2 good), a number that makes each different.
static Engine::Shader burstShader("Live/Burst", R"(
float Random(float n) { return fract(sin(n * 91.7) * 43758.5453); }
vec4 Shade() {
  float t = normal.x, kind = normal.y, seed = normal.z;
  vec2 p = local * 2.0 - 1.0;
  float pixel = max(length(vec2(dFdx(p.y), dFdy(p.y))), 0.002), out1 = 1.0 - pow(1.0 - t, 3.0), fade = 1.0 - t * t;
  vec3 color = tint.rgb / max(tint.a, 0.001), light = vec3(0.0);
  vec2 flat_ = p * vec2(1.0, 1.9) - vec2(0.0, -0.5);
  float far = length(flat_), ring = out1 * 0.72;
  float thick = mix(0.16, 0.012, out1);
  light += mix(color, vec3(1.0), 0.5) * smoothstep(thick + pixel, thick * 0.3, abs(far - ring)) * fade * fade * fade * 1.2;
  light += color * exp(-far * far * mix(9.0, 3.5, out1)) * fade * fade * 1.2;
  // a pillar of light
  float beam = exp(-p.x * p.x * mix(26.0, 180.0, t)) * smoothstep(-0.30, -0.22, p.y) * smoothstep(1.0, -0.2, p.y);
  light += mix(color, vec3(1.0), 0.45) * beam * fade * (kind < 0.5 ? 0.9 : 0.4);
  // sparks that fly up and fall
  int count = kind < 0.5 ? 13 : kind < 1.5 ? 8 : 4;
  for (int i = 0; i < 13; ++i) {
    if (i >= count) break;
    float n = float(i) + seed * 17.0, angle = mix(0.25, 2.9, Random(n)), speed = mix(0.45, 1.15, Random(n + 5.3));
    vec2 at = vec2(cos(angle), sin(angle)) * speed * out1 + vec2(0.0, -0.28 - 0.55 * t * t);
    vec2 q = abs(p - at);
    float size = mix(0.075, 0.03, Random(n + 2.1)) * (1.0 - t);
    float star = size * size * 0.16 / (q.x * q.y * 14.0 + dot(q, q) * 0.9 + 0.00012);
    light += mix(color, vec3(1.0), 0.6) * min(star, 1.6) * fade * smoothstep(size * 5.0, 0.0, max(q.x, q.y));
  }
  return vec4(light * smoothstep(1.0, 0.82, max(abs(p.x), abs(p.y))), 0.0) * tint.a;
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
  vec3 light = color * exp(-far * far * 4.2) * (0.9 + 0.6 * rays) + mix(color, vec3(1.0), 0.6) * (exp(-far * far * 26.0) + ring);
  float beam = exp(-p.x * p.x * 22.0) * smoothstep(-0.5, -0.3, p.y) * smoothstep(0.9, -0.4, p.y);
  light += color * beam * (0.55 + 0.25 * rays);
  return vec4(light * smoothstep(1.0, 0.8, max(abs(p.x), abs(p.y))), 0.0) * tint.a;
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
  float core = clamp(0.5 + (mix(0.085, 0.30, _Wide) - abs(p.y)) / pixel, 0.0, 1.0);
  vec3 inner = mix(vec3(1.0), 0.72 + 0.28 * cos(6.2831853 * (local.x * 1.5 - _Beat * 0.25 + vec3(0.0, 0.33, 0.67))), _Wide);
  vec3 light = inner * core + _Color.rgb * exp(-abs(p.y) * 5.5) * (0.55 + 0.65 * pulse);
  // a gem on every border between lanes
  float near = abs(lane - floor(lane + 0.5));
  float gem = near * 2.2 + abs(p.y) * 0.62 - 0.20, width = pixel;
  light = mix(light, vec3(1.0), clamp(0.5 - gem / width, 0.0, 1.0));
  float cover = max(core, clamp(0.5 - gem / width, 0.0, 1.0));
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

// The hall behind the lane: a picture in the dark, beams that follow the beat, a crowd that waves its lights.
static Engine::Shader hallShader("Live/Hall", R"(
uniform float _Time, _Beat, _Energy, _Picture;
uniform vec4 _Color, _Color2;
float Random(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  float aspect = size.x / size.y;
  vec2 p = vec2((local.x - 0.5) * aspect, local.y);
  float beat = exp(-fract(_Beat) * 3.2), energy = 0.45 + 0.55 * _Energy;
  vec3 sky = mix(vec3(0.055, 0.025, 0.15), vec3(0.16, 0.05, 0.30), smoothstep(0.0, 0.7, local.y) * smoothstep(1.3, 0.5, local.y));
  sky += _Color.rgb * 0.16 * exp(-pow((local.y - 0.52) * 3.2, 2.0));
  vec3 c = mix(sky, pow(Surface(uv).rgb, vec3(1.25)) * vec3(0.52, 0.44, 0.66) + sky * 0.42, _Picture);
  // beams from above, in pairs
  for (int i = 0; i < 6; ++i) {
    float side = i < 3 ? -1.0 : 1.0, n = mod(float(i), 3.0);
    vec2 lamp = vec2(side * (0.32 + 0.25 * n), 1.04);
    float swing = side * (0.10 + 0.14 * n) * -1.0 + 0.30 * sin(_Time * (0.55 + 0.13 * n) + n * 2.1 + (side > 0.0 ? 0.0 : 3.1416)) * side;
    vec2 way = vec2(sin(swing), -cos(swing)), q = p - lamp;
    float along = dot(q, way), across = abs(q.x * way.y - q.y * way.x);
    float wide = 0.012 + max(along, 0.0) * 0.085;
    float beam = exp(-pow(across / wide, 2.0)) * step(0.0, along) * exp(-along * 1.25);
    vec3 color = mix(_Color.rgb, _Color2.rgb, mod(float(i) + floor(_Beat * 0.25), 2.0));
    c += color * beam * (0.42 + 0.45 * beat) * energy + vec3(1.0) * exp(-dot(q, q) * 900.0) * 0.9;
  }
  // soft lights far away
  vec2 cells = p * 7.0 + vec2(_Time * 0.05, -_Time * 0.08), cell = floor(cells), q = fract(cells) - 0.5;
  float kind = Random(cell);
  if (kind > 0.62) {
    vec2 at = (vec2(Random(cell + 2.0), Random(cell + 4.0)) - 0.5) * 0.5;
    float radius = 0.08 + 0.16 * Random(cell + 6.0), d = length(q - at) - radius;
    float soft = smoothstep(0.03, -0.03, d) * (0.10 + 0.10 * sin(_Time * (0.6 + kind) + kind * 40.0)) * smoothstep(0.25, 0.6, local.y);
    c += mix(_Color.rgb, _Color2.rgb, Random(cell + 8.0)) * soft;
  }
  // the crowd: three rows, nearer ones lower and larger, each with the light of the stage on its shoulders
  for (int row = 0; row < 3; ++row) {
    float r = float(row), size = 0.052 + r * 0.020, base = 0.315 - r * 0.105;
    float x = p.x / size + r * 0.37, id = floor(x), beatUp = abs(sin(_Beat * 3.14159 + r * 0.3));
    vec2 h = vec2((fract(x) - 0.5 + 0.16 * (Random(vec2(id, r + 7.0)) - 0.5)) * size, local.y - base - 0.020 * (Random(vec2(id, r)) - 0.5) - 0.016 * beatUp * energy);
    float head = length(h * vec2(1.08, 1.0)) - size * 0.235;
    vec2 s = vec2(abs(h.x), h.y + size * 0.92);
    float body = length(max(s - vec2(size * 0.16, size * 0.24), 0.0)) - size * 0.34;
    float below = local.y - base + size * 1.15, figure = min(min(head, body), below);
    vec3 dark = mix(vec3(0.085, 0.035, 0.17), vec3(0.022, 0.010, 0.065), r * 0.5);
    float rim = smoothstep(-size * 0.16, 0.0, min(head, body)) * (1.0 - r * 0.28) * smoothstep(-size * 0.9, size * 0.2, h.y);
    c = mix(c, dark + mix(_Color.rgb, _Color2.rgb, Random(vec2(id, r + 11.0))) * rim * (0.20 + 0.22 * beat), smoothstep(0.0025, -0.0015, figure));
    // a light in the hand: it stands in the middle of a cell of its own, so that it can lean without being cut
    float y = x + 0.5, owner = floor(y), has = step(0.36, Random(vec2(owner, r + 5.0)));
    float lean = 0.40 * sin(_Beat * 3.14159 + r * 0.5) + 0.14 * (Random(vec2(owner, r + 13.0)) - 0.5);
    vec2 stick = vec2((fract(y) - 0.5) * size, local.y - base - size * 0.34 - 0.016 * beatUp * energy);
    float inside = 1.0 - pow(abs(fract(y) * 2.0 - 1.0), 6.0);
    stick = vec2(stick.x * cos(lean) - stick.y * sin(lean), stick.x * sin(lean) + stick.y * cos(lean));
    float d = length(vec2(stick.x, stick.y - clamp(stick.y, 0.0, size * 0.78)));
    vec3 color = mix(_Color.rgb, _Color2.rgb, step(0.66, Random(vec2(owner, r + 9.0))));
    c += has * inside * (color * 0.60 * exp(-d * d * 9000.0) + color * 0.20 * exp(-d * 70.0) + vec3(0.95) * smoothstep(0.0042, 0.0018, d)) * (0.65 + 0.35 * energy);
  }
  float vignette = 1.0 - 0.55 * pow(length((local - vec2(0.5, 0.55)) * vec2(1.15, 1.0)), 2.2);
  return vec4(c * vignette, 1.0) * tint.a;
})");

// The edge of the screen glows when tension is lost or low.
static Engine::Shader dangerShader("Live/Danger", R"(
vec4 Shade() {
  vec2 edge = abs(local - 0.5) * 2.0;
  float glow = 1.0 - (1.0 - pow(edge.x, 5.0)) * (1.0 - pow(edge.y, 5.0));
  return tint * glow;
})");

// Words and numbers of the live: white letters become a gradient with a gloss, outlines stay as they are.
static Engine::Shader wordShader("Live/Word", R"(
uniform vec4 _Top, _Bottom;
uniform float _Time, _Rainbow;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  vec3 face = tint.rgb / max(tint.a, 0.001);
  if (min(face.r, min(face.g, face.b)) < 0.995) return c;
  float y = smoothstep(0.22, 0.80, local.y);
  vec3 color = mix(_Bottom.rgb, _Top.rgb, y);
  if (_Rainbow > 0.5) color = mix(color, 0.76 + 0.24 * cos(6.2831853 * (vec3(0.0, 0.33, 0.67) + gl_FragCoord.x * 0.0028 - _Time * 0.8)), 0.85 * (1.0 - y * 0.8));
  return vec4(color * c.a, c.a);
})", {{"_Rainbow", 0}});
