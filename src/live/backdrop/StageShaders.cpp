// What the dancers' stage is made of. _Screen is the size of the screen; places are in its units, from its middle.
#include "engine/draw/Shader.h"

// A wall of light, a floor that mirrors it, beams from above, and the crowd before it. In the chorus everything shines.
static Engine::Shader stageShader("Live/Stage", R"(
uniform float _Time, _Beat, _Energy, _Chorus, _White;
uniform vec4 _Color, _Color2, _Screen;
float Random(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
// Adds light in the dark, colours a bright ground.
vec3 Lit(vec3 c, vec3 color, float amount) { return mix(c + color * amount, mix(c, color, min(amount, 1.0) * 0.75), _White); }
vec4 Shade() {
  vec2 u = (local - 0.5) * _Screen.xy;
  float beat = exp(-fract(_Beat) * 3.2), wall = 96.0, edge = -66.0 + u.x * u.x * 0.00006, high = _Screen.y * 0.5;
  vec3 c;
  if (u.y > wall) {
    float up = (u.y - wall) / (high - wall);
    c = mix(mix(vec3(0.26, 0.09, 0.42), vec3(0.06, 0.025, 0.17), smoothstep(0.0, 0.9, up)), mix(vec3(1.0, 0.83, 0.92), vec3(0.62, 0.78, 1.0), smoothstep(0.0, 1.0, up)), _White);
    // rays out of the middle, broad and slow
    vec2 q = u - vec2(0.0, wall - 40.0);
    float angle = atan(q.x, q.y), ray = smoothstep(-0.25, 0.25, sin(angle * 14.0 + _Time * 0.22));
    c = Lit(c, mix(_Color.rgb, _Color2.rgb, 0.5 + 0.5 * sin(angle * 3.0)), ray * (0.10 + 0.26 * _Chorus) * (1.0 - up * 0.6));
    // panels of the wall that follow the beat, one after the other
    float panel = floor(u.x / 46.0), inPanel = abs(fract(u.x / 46.0) - 0.5);
    float wave = exp(-fract(_Beat * 0.5 - abs(panel) * 0.09) * 3.0);
    float bar = smoothstep(0.46, 0.40, inPanel) * smoothstep(0.10 + 0.30 * Random(vec2(panel, 3.0)) + 0.35 * wave * _Energy, 0.0, up);
    c = Lit(c, mix(_Color.rgb, _Color2.rgb, mod(panel, 2.0)), bar * (0.16 + 0.22 * wave));
    c = Lit(c, vec3(1.0, 0.95, 1.0), smoothstep(0.06, 0.0, up) * 0.35);
  } else if (u.y > edge) {
    float depth = (u.y - edge) / (wall - edge);
    c = mix(mix(vec3(0.10, 0.045, 0.22), vec3(0.30, 0.12, 0.46), depth), mix(vec3(0.90, 0.74, 0.93), vec3(1.0, 0.90, 0.97), depth), _White);
    // the wall once more, blurred in the floor
    float panel = u.x / (46.0 + (1.0 - depth) * 16.0);
    c = Lit(c, mix(_Color.rgb, _Color2.rgb, 0.5 + 0.5 * sin(panel * 3.14159)), depth * depth * (0.16 + 0.14 * _Chorus));
    c = Lit(c, vec3(1.0), smoothstep(0.05, 0.0, depth) * 0.55);
  } else {
    // the front of the stage with its row of lamps, then the dark before it
    float below = edge - u.y, lamp = fract(u.x / 30.0) - 0.5, on = 0.5 + 0.5 * cos((floor(u.x / 30.0) * 0.25 + _Beat * 0.5) * 6.2831853);
    c = mix(vec3(0.055, 0.02, 0.13), vec3(0.56, 0.42, 0.72), _White) * mix(1.0, 0.55, smoothstep(20.0, 120.0, below));
    if (below < 24.0) c = mix(c, mix(vec3(0.15, 0.06, 0.30), vec3(0.80, 0.62, 0.90), _White), 0.9);
    vec2 q = vec2(lamp * 30.0, below - 12.0);
    c = Lit(c, mix(_Color.rgb, vec3(1.0), 0.45), exp(-dot(q, q) * 0.035) * (0.35 + 0.65 * on));
    c = Lit(c, _Color.rgb, exp(-below * 0.022) * 0.10);
  }
  // beams from above, in pairs
  for (int i = 0; i < 6; ++i) {
    float side = i < 3 ? -1.0 : 1.0, n = mod(float(i), 3.0);
    vec2 lamp = vec2(side * (150.0 + 165.0 * n), high + 22.0);
    float swing = -side * (0.08 + 0.10 * n) + side * 0.26 * sin(_Time * (0.45 + 0.11 * n) + n * 2.1 + (side > 0.0 ? 0.0 : 3.1416));
    vec2 way = vec2(sin(swing), -cos(swing)), q = u - lamp;
    float along = dot(q, way), across = abs(q.x * way.y - q.y * way.x), wide = 7.0 + max(along, 0.0) * 0.085;
    float beam = exp(-pow(across / wide, 2.0)) * step(0.0, along) * exp(-along / 420.0) * smoothstep(edge - 40.0, edge + 40.0, u.y);
    c = Lit(c, mix(mix(_Color.rgb, _Color2.rgb, mod(float(i), 2.0)), vec3(1.0), _White * 0.7), beam * (0.22 + 0.14 * beat * _Energy + 0.30 * _Chorus));
  }
  // the crowd: three rows, nearer ones lower and larger, a light in most hands
  for (int row = 0; row < 3; ++row) {
    float r = float(row), size = 33.0 + r * 13.0, base = -118.0 - r * 67.0, jump = 10.0 * abs(sin(_Beat * 3.14159 + r * 0.3)) * (0.5 + 0.5 * _Energy + 0.4 * _Chorus);
    float x = u.x / size + r * 0.37, id = floor(x);
    vec2 h = vec2((fract(x) - 0.5 + 0.16 * (Random(vec2(id, r + 7.0)) - 0.5)) * size, u.y - base - 13.0 * (Random(vec2(id, r)) - 0.5) - jump);
    float head = length(h * vec2(1.08, 1.0)) - size * 0.235;
    vec2 s = vec2(abs(h.x), h.y + size * 0.92);
    float body = length(max(s - vec2(size * 0.16, size * 0.24), 0.0)) - size * 0.34;
    float figure = min(min(head, body), u.y - base + size * 1.15);
    vec3 dark = mix(mix(vec3(0.085, 0.035, 0.17), vec3(0.022, 0.010, 0.065), r * 0.5), mix(vec3(0.50, 0.36, 0.66), vec3(0.36, 0.25, 0.54), r * 0.5), _White);
    float rim = smoothstep(-size * 0.16, 0.0, min(head, body)) * (1.0 - r * 0.28) * smoothstep(-size * 0.9, size * 0.2, h.y);
    c = mix(c, dark + mix(_Color.rgb, _Color2.rgb, Random(vec2(id, r + 11.0))) * rim * (0.20 + 0.16 * beat), smoothstep(1.6, -1.0, figure));
    float y = x + 0.5, owner = floor(y), has = step(0.36 - 0.2 * _Chorus, Random(vec2(owner, r + 5.0)));
    float lean = 0.40 * sin(_Beat * 3.14159 + r * 0.5) + 0.14 * (Random(vec2(owner, r + 13.0)) - 0.5);
    vec2 stick = vec2((fract(y) - 0.5) * size, u.y - base - size * 0.34 - jump);
    float inside = 1.0 - pow(abs(fract(y) * 2.0 - 1.0), 6.0);
    stick = vec2(stick.x * cos(lean) - stick.y * sin(lean), stick.x * sin(lean) + stick.y * cos(lean));
    float d = length(vec2(stick.x, stick.y - clamp(stick.y, 0.0, size * 0.78)));
    vec3 color = mix(_Color.rgb, _Color2.rgb, step(0.66, Random(vec2(owner, r + 9.0))));
    c = mix(c, color, has * inside * exp(-d * d * 0.022) * 0.75);
    c = mix(c, vec3(1.0), has * inside * smoothstep(2.7, 1.1, d));
  }
  return vec4(c, 1.0) * tint.a;
})", {{"_White", 0}});

// The lines on the floor of the stage, running to the middle of its wall.
static Engine::Shader gridShader("Live/Grid", R"(
uniform vec4 _Screen;
vec4 Shade() {
  vec2 size = 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))), 0.0001);
  vec2 u = (local - 0.5) * vec2(1240.0, 200.0) + vec2(0.0, 20.0);
  float wall = 96.0, edge = -66.0 + u.x * u.x * 0.00006, depth = (u.y - edge) / (wall - edge);
  if (depth < 0.0 || depth > 1.0) return vec4(0.0);
  float far = 1.0 / (1.6 - depth), x = u.x * far / 74.0, y = far * 5.0;
  vec2 line = abs(fract(vec2(x, y)) - 0.5), wide = vec2(length(vec2(dFdx(x), dFdy(x))), length(vec2(dFdx(y), dFdy(y))));
  vec2 lit = smoothstep(0.5 - wide * 2.0, vec2(0.5), line);
  float light = max(lit.x, lit.y) * smoothstep(0.0, 0.15, depth) * (1.0 - 0.4 * depth);
  return vec4(tint.rgb * light, 0.0) ;
})");

// Light on the floor below somebody.
static Engine::Shader circleShader("Live/Circle", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float r = length(p), pixel = length(vec2(dFdx(r), dFdy(r)));
  float ring = smoothstep(pixel * 2.0 + 0.03, 0.0, abs(r - 0.80)) + 0.55 * smoothstep(pixel * 2.0 + 0.02, 0.0, abs(r - 0.62)) * step(0.0, sin(atan(p.y, p.x) * 9.0 + _Time));
  float cover = (0.50 * exp(-r * r * 2.6) + ring * 0.7) * smoothstep(1.0, 0.94, r);
  return vec4(tint.rgb * cover, cover * 0.9);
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

// A figure that ends in the middle of the picture: its lower edge fades.
static Engine::Shader bustShader("Live/Bust", R"(
vec4 Shade() { return Surface(uv) * tint * smoothstep(0.0, 0.22, local.y); })");

// A broad picture across the lane, which begins and ends softly.
static Engine::Shader bannerShader("Live/Banner", R"(
vec4 Shade() { return Surface(uv) * tint * smoothstep(0.0, 0.06, min(local.x, 1.0 - local.x)); })");

// What flies over the stage.
static Engine::Shader starShader("Live/Spark/Star", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float turn = atan(p.x, p.y), part = 6.2831853 / 5.0, pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.01);
  turn = abs(mod(turn + part * 0.5, part) - part * 0.5);
  vec2 s = length(p) * vec2(sin(turn), cos(turn)), a = vec2(0.0, 0.92), b = 0.46 * vec2(sin(part * 0.5), cos(part * 0.5)), n = normalize(vec2(a.y - b.y, b.x - a.x));
  return vec4(mix(tint.rgb, vec3(tint.a), 0.35 * smoothstep(0.6, -0.6, p.y)), tint.a) * clamp(0.5 - dot(s - a, n) / pixel, 0.0, 1.0);
})");
static Engine::Shader petalShader("Live/Spark/Petal", R"(
vec4 Shade() {
  vec2 p = local * 2.0 - 1.0;
  float pixel = max(length(vec2(dFdx(p.x), dFdy(p.x))), 0.01);
  float d = length(vec2(abs(p.x) + 0.42, p.y)) - 0.98;
  return vec4(mix(tint.rgb, vec3(tint.a), 0.4 * local.y), tint.a) * clamp(0.5 - d / pixel, 0.0, 1.0);
})");
