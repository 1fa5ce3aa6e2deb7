// The lights of a co-op live.
#include "engine/draw/Shader.h"

// A night sky over the hill. _Meteors: how much of the meteors' time is seen.
static Engine::Shader skyShader("Live/StarrySky", R"(
uniform float _Time, _Beat, _Energy, _Meteors, _Flash;
uniform vec4 _Color, _Color2;
float Random(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
vec3 Hue(float n) { return 0.62 + 0.38 * cos(6.2831853 * (n + vec3(0.0, 0.35, 0.66))); }
float Noise(vec2 p) {
  vec2 i = floor(p), f = fract(p);
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(Random(i), Random(i + vec2(1.0, 0.0)), f.x), mix(Random(i + vec2(0.0, 1.0)), Random(i + vec2(1.0, 1.0)), f.x), f.y);
}
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  float aspect = size.x / size.y, beat = exp(-fract(_Beat) * 3.2);
  vec2 p = vec2((local.x - 0.5) * aspect, local.y);
  float high = smoothstep(0.36, 1.0, local.y);
  vec3 calm = mix(vec3(0.30, 0.16, 0.46), mix(vec3(0.11, 0.11, 0.36), vec3(0.025, 0.035, 0.16), smoothstep(0.25, 1.0, high)), smoothstep(0.0, 0.42, high));
  vec3 grand = mix(vec3(0.95, 0.46, 0.62), mix(vec3(0.36, 0.18, 0.66), vec3(0.05, 0.06, 0.32), smoothstep(0.30, 1.0, high)), smoothstep(0.0, 0.42, high));
  vec3 c = mix(calm, grand, _Meteors * 0.85);

  // the milky way, brighter when the stars fall
  vec2 band = mat2(0.83, 0.56, -0.56, 0.83) * (p - vec2(0.0, 0.76));
  float cloud = Noise(band * vec2(3.0, 9.0) + 3.0) * 0.6 + Noise(band * vec2(9.0, 22.0)) * 0.4;
  float way = exp(-band.y * band.y * 42.0) * (0.25 + cloud) * high;
  c += mix(vec3(0.16, 0.20, 0.42), vec3(0.62, 0.44, 0.80), _Meteors) * way * (0.55 + 0.75 * _Meteors);

  // aurora: curtains that sway with the song
  for (int i = 0; i < 3; ++i) {
    if (local.y < 0.36) break;
    float n = float(i), x = p.x * (1.5 + 0.4 * n) + n * 2.3 + _Time * (0.05 + 0.03 * n);
    float foot = 0.55 + 0.09 * n + 0.05 * sin(x * 2.1) + 0.035 * sin(x * 4.7 + _Time * 0.3);
    float up = local.y - foot;
    float rays = 0.55 + 0.45 * Noise(vec2(x * 9.0, _Time * 0.25 + n));
    float curtain = smoothstep(-0.015, 0.02, up) * exp(-max(up, 0.0) * (9.0 - 2.0 * n)) * rays;
    c += mix(_Color.rgb, _Color2.rgb, n * 0.5 + 0.18 * sin(x)) * curtain * (0.20 + 0.10 * beat + 0.10 * _Energy) * (1.0 - 0.35 * _Meteors);
  }

  // stars
  for (int layer = 0; layer < 2; ++layer) {
    if (local.y < 0.36) break;
    float l = float(layer);
    vec2 cells = p * (24.0 + 22.0 * l) + l * 17.0, cell = floor(cells);
    float kind = Random(cell);
    vec2 q = fract(cells) - 0.5 - (vec2(Random(cell + 2.0), Random(cell + 4.0)) - 0.5) * 0.6;
    float shine = step(0.66, kind) * (0.45 + 0.55 * sin(_Time * (1.0 + kind * 3.0) + kind * 60.0 + _Beat * 1.57));
    float cross_ = 0.0016 / (abs(q.x * q.y) * 60.0 + dot(q, q) * 2.0 + 0.0016) * smoothstep(0.45, 0.1, length(q));
    c += mix(vec3(0.75, 0.86, 1.0), vec3(1.0, 0.88, 0.72), Random(cell + 9.0)) * cross_ * max(shine, 0.0) * high * (1.1 - 0.5 * l);
  }

  // falling stars: one now and then, and then all of them
  for (int i = 0; i < 14; ++i) {
    if (local.y < 0.30 || (i > 0 && _Meteors <= 0.0)) break;
    float n = float(i), every = 1.7 + 1.6 * Random(vec2(n, 1.0)), when = _Time / every + Random(vec2(n, 2.0)), turn = floor(when), part = fract(when);
    float there = i == 0 ? max(step(0.72, Random(vec2(turn, 8.0))), _Meteors) : _Meteors;
    float depth = 0.45 + 0.55 * Random(vec2(n, turn));
    vec2 way = normalize(vec2(-0.82, -0.57)), from = vec2((Random(vec2(turn, n + 3.0)) * 1.7 - 0.35) * aspect * 0.62, 1.06 + 0.1 * Random(vec2(turn, n)));
    float fall = part * 2.6, long_ = 0.34 * depth;
    vec2 q = p - from - way * fall * 0.5 * (0.6 + depth * 0.6);
    float along = dot(q, -way), across = abs(q.x * way.y - q.y * way.x);
    float wide = 0.0045 * depth * clamp(1.0 - along / long_, 0.0, 1.0) + 0.0004;
    float tail = smoothstep(wide * 2.2, 0.0, across) * step(0.0, along) * pow(clamp(1.0 - along / long_, 0.0, 1.0), 1.6);
    float glow = exp(-across * across * 9000.0) * step(0.0, along) * pow(clamp(1.0 - along / long_, 0.0, 1.0), 2.5) * 0.45;
    float head = 0.00006 * depth / (dot(q, q) + abs(q.x * q.y) * 2.0 + 0.00003);
    vec3 color = mix(vec3(1.0, 0.93, 0.72), Hue(Random(vec2(n, turn + 5.0))), 0.45);
    float fade = smoothstep(0.0, 0.06, part) * smoothstep(0.30, 0.42, local.y) * there * depth;
    c += (color * (tail * 0.9 + glow) + vec3(1.0) * min(head, 1.4)) * fade;
  }

  // hills, a town far below
  float ridge = 0.375 + 0.030 * sin(p.x * 2.6 + 1.0) + 0.018 * sin(p.x * 6.1) + 0.004 * Noise(vec2(p.x * 60.0, 1.0));
  float far = 0.405 + 0.034 * sin(p.x * 1.7 + 4.0) + 0.012 * sin(p.x * 8.3 + 1.0);
  c = mix(c, mix(vec3(0.13, 0.10, 0.32), vec3(0.42, 0.20, 0.46), _Meteors * 0.8), smoothstep(0.002, -0.002, local.y - far));
  float ground = smoothstep(0.002, -0.002, local.y - ridge);
  c = mix(c, mix(vec3(0.045, 0.03, 0.15), vec3(0.14, 0.05, 0.22), _Meteors * 0.7), ground);
  c += mix(_Color.rgb, _Color2.rgb, 0.5) * exp(-abs(local.y - ridge) * 60.0) * 0.16 * (1.0 + beat);

  // a sea of lights, each in the colour of its owner; gold when the stars fall
  for (int row = 0; row < 7; ++row) {
    if (local.y > 0.42) break;
    float r = float(row), near = r / 6.0, width = mix(0.018, 0.072, near * near), base = mix(0.345, -0.03, pow(near, 1.25));
    float x = p.x / width + r * 0.37, id = floor(x);
    float wave = sin(_Beat * 3.14159 + p.x * 1.4 + r * 0.4), lean = 0.42 * wave + 0.12 * (Random(vec2(id, r)) - 0.5);
    float lift = 0.22 * width * abs(sin(_Beat * 3.14159 + r * 0.3)) + width * 0.5 * (Random(vec2(id, r + 3.0)) - 0.5);
    vec2 q = vec2((fract(x) - 0.5) * width, local.y - base - lift);
    q = vec2(q.x * cos(lean) - q.y * sin(lean), q.x * sin(lean) + q.y * cos(lean));
    float d = length(vec2(q.x, q.y - clamp(q.y, 0.0, width * 0.85))) / width, has = step(0.18, Random(vec2(id, r + 5.0)));
    float inside = 1.0 - pow(abs(fract(x) * 2.0 - 1.0), 8.0);
    vec3 own = Hue(floor(Random(vec2(id, r + 9.0)) * 8.0) / 8.0);
    vec3 color = mix(own, mix(vec3(1.0, 0.80, 0.35), vec3(1.0, 0.95, 0.85), Random(vec2(id, r + 2.0))), _Meteors * 0.85);
    c += has * inside * (color * (0.85 * exp(-d * d * 60.0) + 0.22 * exp(-d * 5.0)) + vec3(0.85) * smoothstep(0.075, 0.03, d)) * mix(0.45, 0.95, near) * (0.7 + 0.3 * _Energy) * smoothstep(0.40, 0.34, local.y - lift);
  }
  c = mix(c, vec3(1.0, 0.97, 0.90), _Flash);
  float vignette = 1.0 - 0.42 * pow(length((local - vec2(0.5, 0.6)) * vec2(1.1, 0.9)), 2.4);
  return vec4(c * vignette, 1.0) * tint.a;
})", {{"_Energy", 0.5f}});

// A beam out of a lamp at the plate's lower edge.
static Engine::Shader searchlightShader("Live/Searchlight", R"(
uniform float _Time;
vec4 Shade() {
  float up = local.y, wide = mix(0.05, 0.46, up), x = abs(local.x - 0.5) / wide;
  float haze = 0.82 + 0.18 * sin(up * 17.0 - _Time * 0.9 + local.x * 9.0);
  float beam = (exp(-x * x * 3.2) + 0.55 * exp(-x * x * 22.0)) * smoothstep(1.0, 0.75, x * 0.5) * exp(-up * 2.1) * smoothstep(1.0, 0.55, up) * smoothstep(0.0, 0.03, up) * haze;
  return vec4(mix(tint.rgb, vec3(tint.a), 0.25 * exp(-up * 6.0)) * beam, 0.0);
})");

// The lamp itself, seen from the front.
static Engine::Shader lampShader("Live/Lamp", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float d = dot(p, p), rays = 0.010 / (abs(p.x * p.y) * 3.0 + d * 0.6 + 0.010);
  return vec4((tint.rgb * (0.5 * exp(-d * 7.0) + rays * 0.5) + vec3(tint.a) * exp(-d * 90.0)) * smoothstep(1.0, 0.4, d), 0.0);
})");

// Rails of light along the lane and a shimmer on its floor. uv.x / local.x: across, uv.y: 0 at the line, 1 far away.
static Engine::Shader laneShader("Live/SynchroLane", R"(
uniform float _SoundTime, _Amount, _Wave;
uniform vec4 _Color;
vec4 Shade() {
  float lane = uv.x / local.x * 8.4 - 4.2, out_ = abs(lane) - 3.5, wide = max(length(vec2(dFdx(lane), dFdy(lane))), 0.0005);
  float run = uv.y * 5.0 + _SoundTime * 1.9, arrow = fract(run + out_ * 0.9);
  float rail = smoothstep(-wide, wide, out_ - 0.06) * smoothstep(wide, -wide, out_ - 0.50);
  float edge = exp(-abs(out_ - 0.06) * 16.0) + 0.8 * exp(-abs(out_ - 0.50) * 16.0);
  float chevron = smoothstep(0.0, 0.12, arrow) * smoothstep(0.62, 0.42, arrow);
  vec3 white = mix(_Color.rgb, vec3(1.0), 0.55);
  vec3 light = _Color.rgb * rail * 0.28 + white * rail * chevron * 0.75 + _Color.rgb * edge * step(0.0, out_) * 0.7;
  light += _Color.rgb * exp(-max(out_ - 0.5, 0.0) * 9.0) * step(0.5, out_) * 0.35;
  // the floor answers: diamonds that come and go
  vec2 q = vec2(lane, uv.y * 9.0 + _SoundTime * 1.1), cell = fract(vec2(q.x + q.y, q.x - q.y) * 0.5) - 0.5;
  float net = smoothstep(0.06, 0.0, 0.5 - max(abs(cell.x), abs(cell.y)));
  float inside = step(out_, 0.0);
  light += inside * _Color.rgb * (0.05 + 0.20 * net * (0.5 + 0.5 * sin(uv.y * 14.0 + _SoundTime * 5.0)));
  light += _Color.rgb * inside * exp(out_ * 2.2) * 0.28;
  float front = 1.0 - _Wave * 1.35;
  light += white * exp(-pow((uv.y - front) * 7.0, 2.0)) * step(0.001, _Wave) * step(_Wave, 0.999) * 0.9 * step(out_, 0.5);
  return vec4(light * smoothstep(1.0, 0.80, uv.y) * smoothstep(-0.24, -0.02, uv.y) * _Amount, 0.0) * tint.a;
})");

// A ring that fills clockwise from above.
static Engine::Shader ringShader("Live/SynchroRing", R"(
uniform float _Time, _Fill;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float far = length(p), pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.002), turn = fract(atan(p.x, p.y) / 6.2831853 + 1.0);
  float ring = clamp(0.5 - (abs(far - 0.78) - 0.105) / pixel, 0.0, 1.0), rim = clamp(0.5 - (abs(far - 0.78) - 0.145) / pixel, 0.0, 1.0);
  float full = step(0.9995, _Fill), lit = full + (1.0 - full) * clamp((_Fill - turn) * 60.0 + 0.5, 0.0, 1.0) * step(0.0005, _Fill);
  vec3 cool = mix(vec3(0.20, 0.88, 1.0), vec3(0.66, 0.45, 1.0), smoothstep(0.1, 0.9, turn)), warm = mix(vec3(1.0, 0.86, 0.36), vec3(1.0, 0.48, 0.70), 0.5 + 0.5 * sin(turn * 12.566 - _Time * 4.0));
  vec3 color = mix(cool, warm, full);
  color += 0.35 * smoothstep(0.0, 0.05, far - 0.74) * smoothstep(0.10, 0.05, far - 0.74);
  float shine = pow(0.5 + 0.5 * cos((turn - _Time * 0.55) * 6.2831853), 24.0) * 0.6;
  vec3 c = mix(vec3(1.0) * 0.88, mix(vec3(0.07, 0.05, 0.20), color + shine, lit), ring);
  float cover = rim;
  // a spark where it grows
  float angle = _Fill * 6.2831853;
  vec2 q = p - vec2(sin(angle), cos(angle)) * 0.78;
  float spark = (1.0 - full) * step(0.0005, _Fill) * exp(-dot(q, q) * 46.0);
  vec3 halo = color * lit * exp(-abs(far - 0.78) * 13.0) * 0.45;
  return vec4(c * cover + halo * (1.0 - cover) + vec3(1.0, 0.98, 0.9) * spark, cover) * tint.a;
})");
