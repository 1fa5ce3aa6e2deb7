// The lights of a co-op live.
#include "engine/draw/Shader.h"

// The night sky with the milky way and its stars. Places are in heights of the screen, from the middle of its lower edge.
// _Meteors: how much of the meteors' time is seen.
static Engine::Shader skyShader("Live/StarrySky", R"(
uniform float _Time, _Beat, _Meteors;
vec4 Random(vec2 p) {
  vec4 q = fract(p.xyxy * vec4(0.1031, 0.1030, 0.0973, 0.1099));
  q += dot(q, q.wzxy + 33.33);
  return fract((q.xxyz + q.yzzw) * q.zywx);
}
float Noise(vec2 p) {
  vec2 i = floor(p), f = p - i;
  f = f * f * (3.0 - 2.0 * f);
  return mix(mix(Random(i).x, Random(i + vec2(1.0, 0.0)).x, f.x), mix(Random(i + vec2(0.0, 1.0)).x, Random(i + vec2(1.0, 1.0)).x, f.x), f.y);
}
vec4 Shade() {
  vec2 p = uv;
  float high = smoothstep(0.36, 1.0, p.y);
  vec3 calm = mix(vec3(0.30, 0.16, 0.46), mix(vec3(0.11, 0.11, 0.36), vec3(0.025, 0.035, 0.16), smoothstep(0.25, 1.0, high)), smoothstep(0.0, 0.42, high));
  vec3 grand = mix(vec3(0.95, 0.46, 0.62), mix(vec3(0.36, 0.18, 0.66), vec3(0.05, 0.06, 0.32), smoothstep(0.30, 1.0, high)), smoothstep(0.0, 0.42, high));
  vec3 c = mix(calm, grand, _Meteors * 0.85);
  // the milky way, brighter when the stars fall
  vec2 band = mat2(0.83, 0.56, -0.56, 0.83) * (p - vec2(0.0, 0.76));
  float cloud = Noise(band * vec2(3.0, 9.0) + 3.0) * 0.6 + Noise(band * vec2(9.0, 22.0)) * 0.4;
  c += mix(vec3(0.16, 0.20, 0.42), vec3(0.62, 0.44, 0.80), _Meteors) * exp(-band.y * band.y * 42.0) * (0.25 + cloud) * high * (0.55 + 0.75 * _Meteors);
  for (int layer = 0; layer < 2; ++layer) {
    float l = float(layer);
    vec2 cells = p * (24.0 + 22.0 * l) + l * 17.0, cell = floor(cells);
    vec4 its = Random(cell);
    vec2 q = cells - cell - 0.5 - (its.yz - 0.5) * 0.6;
    float far = dot(q, q), shine = step(0.66, its.x) * max(0.45 + 0.55 * Wave(_Time * (1.0 + its.x * 3.0) + its.x * 60.0 + _Beat * 1.57), 0.0);
    float star = 0.0016 / (abs(q.x * q.y) * 60.0 + far * 2.0 + 0.0016) * smoothstep(0.20, 0.01, far);
    c += mix(vec3(0.75, 0.86, 1.0), vec3(1.0, 0.88, 0.72), its.w) * star * shine * high * (1.1 - 0.5 * l);
  }
  return vec4(c, 1.0);
})",
  {{"_Covers", 1}});

// Curtains of northern light. uv.y: above their foot; normal.x: how soon they end.
static Engine::Shader auroraShader(
  "Live/Aurora", "vec4 Shade() { return tint * smoothstep(-0.015, 0.02, uv.y) * exp(-max(uv.y, 0.0) * normal.x); }");

// A falling star. uv: along its tail, across it; normal: the length of the tail, how near it is, how bright.
static Engine::Shader meteorShader("Live/Meteor", R"(
vec4 Shade() {
  float left = clamp(1.0 - uv.x / normal.x, 0.0, 1.0) * step(0.0, uv.x), across = abs(uv.y), wide = 0.0045 * normal.y * left + 0.0004;
  float tail = smoothstep(wide * 2.2, 0.0, across) * left * sqrt(left), glow = exp(-across * across * 9000.0) * left * left * 0.45;
  float head = 0.00006 * normal.y / (dot(uv, uv) + abs(uv.x * uv.y) * 2.0 + 0.00003);
  return vec4((tint.rgb * (tail * 0.9 + glow) + vec3(min(head, 1.4))) * normal.z * smoothstep(0.05, 0.03, max(across, -uv.x)), 0.0);
})");

// Hills before the sky, a town far below. tint: the nearer ones; normal: the farther ones.
static Engine::Shader hillsShader("Live/Hills", R"(
uniform float _Beat;
uniform vec4 _Color;
vec4 Shade() {
  vec2 p = uv;
  float ridge = 0.375 + 0.030 * Wave(p.x * 2.6 - 0.57) + 0.018 * Wave(p.x * 6.1 - 1.57) + 0.0015 * Wave(p.x * 97.0) * Wave(p.x * 61.0);
  float far = 0.405 + 0.034 * Wave(p.x * 1.7 + 2.43) + 0.012 * Wave(p.x * 8.3 - 0.57);
  float hill = smoothstep(0.002, -0.002, p.y - far), ground = smoothstep(0.002, -0.002, p.y - ridge);
  vec3 town = _Color.rgb * exp(-abs(p.y - ridge) * 60.0) * 0.16 * (1.0 + exp(-fract(_Beat) * 3.2));
  return vec4(mix(normal * hill, tint.rgb, ground) + town, max(hill, ground));
})");

// One light of the sea before the hill. uv: from its lower end, in widths of a person; normal.x: how bright.
static Engine::Shader seaShader("Live/SeaLight", R"(
vec4 Shade() {
  float d = length(vec2(uv.x, uv.y - clamp(uv.y, 0.0, 0.85))), side = local.x * 2.0 - 1.0, square = side * side * side * side;
  return vec4((tint.rgb * (0.85 * exp(-d * d * 60.0) + 0.22 * exp(-d * 5.0)) + vec3(0.85) * smoothstep(0.075, 0.03, d)) * normal.x * (1.0 - square * square), 0.0);
})");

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
