#include "LightShow.h"
#include "engine/draw/Shader.h"

using namespace Engine;

// uv.x / local.x: across, in widths of the beam.
static Shader beamShader("Live/Beam", "vec4 Shade() { float x = uv.x / local.x; return tint * exp(-x * x); }");

// Somebody seen from behind, an arm with a light raised towards the stage. uv: from the middle of the head, in widths of a
// person; normal: the colour of the dark; local.x: a pixel; local.y: how she wears her hair, below 0 with the left arm.
static Shader personShader("Live/Person", R"(
float Limb(vec2 p, vec2 a, vec2 b) { vec2 q = p - a, way = b - a; return length(q - way * clamp(dot(q, way) / dot(way, way), 0.0, 1.0)); }
vec4 Shade() {
  float pixel = local.x, hair = abs(local.y);
  vec2 p = uv, m = vec2(abs(p.x), p.y), a = vec2(p.x * sign(local.y), p.y);
  float head = length(p * vec2(1.12, 1.0)) - 0.215;
  if (hair < 0.25) head = min(head, length(m - vec2(0.19, 0.15)) - 0.075);
  else if (hair < 0.5) head = min(head, Limb(m, vec2(0.20, 0.02), vec2(0.27, -0.24)) - 0.06);
  else if (hair < 0.75) head = min(head, Limb(p, vec2(0.0, 0.05), vec2(0.0, -0.36)) - 0.17);
  float body = length(max(vec2(m.x - 0.20 - 0.12 * smoothstep(-0.55, -0.9, p.y), p.y + 0.72), 0.0)) - 0.27;
  float arm = Limb(a, vec2(0.34, -0.52), vec2(0.45, 0.14)) - 0.055, figure = min(min(head, body), arm);
  float high = smoothstep(-0.75, 0.35, p.y), rim = smoothstep(-0.075, 0.0, figure) * high;
  return vec4(normal + tint.rgb * (0.6 * rim + 0.45 * high), 1.0) * smoothstep(1.4 * pixel, -pixel, figure);
})");

// A light in a hand. uv: from its lower end, along it upwards; normal: its length in parts of 100; local.x: 0 to 1 across the room it has.
static Shader stickShader("Live/Stick", R"(
vec4 Shade() {
  float high = normal.x * 100.0, side = local.x * 2.0 - 1.0, square = side * side;
  vec2 p = vec2(uv.x, uv.y - clamp(uv.y, 0.0, high));
  float far = dot(p, p), inside = 1.0 - square * square * square;
  float glow = inside * 0.85 * exp(-far * 0.013), core = inside * smoothstep(2.7, 1.1, sqrt(far));
  return vec4(tint.rgb * glow * (1.0 - core) + core, glow + core - glow * core);
})");

static float Smooth(float from, float to, float x) {
  float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

float LightShow::Chance(int who, int row, int what) {
  uint32_t n = static_cast<uint32_t>(who) * 0x9e3779b9u ^ static_cast<uint32_t>(row * 8 + what) * 0x85ebca6bu;
  n = (n ^ n >> 15) * 0x2c1b3c6du;
  n = (n ^ n >> 12) * 0x297a2d39u;
  return static_cast<float>(n >> 8) / 16777216;
}

void LightShow::AddBeam(DrawBuffer& buffer, const Placement& at, const Beam& beam, Color tint, float strength) const {
  static const Material look("Live/Beam");
  constexpr int parts = 8;
  constexpr float seen = 2.3f, soft = 40;        // widths from the middle to where it is gone; over which it ends at the floor
  Vec2 way{std::sin(beam.angle), -std::cos(beam.angle)}, aside{-way.y, way.x};
  float length = (beam.lamp.y - beam.floor + soft) / -way.y;
  struct Row {
    Vec3 left, right;
    float wide;
    uint32_t color;
  };
  auto row = [&](int i) {
    float along = length * static_cast<float>(i) / parts, wide = 7 + along * 0.085f;
    Vec2 middle = beam.lamp + way * along, edge = aside * (wide * seen);
    float light = std::min(strength * std::exp(-along / beam.reach) * Smooth(beam.floor - soft, beam.floor + soft, middle.y), 1.f);
    return Row{at.Apply(middle - edge), at.Apply(middle + edge), wide, tint.WithAlpha(isBright ? light * 0.75f : light).Packed()};
  };
  Vertex* v = buffer.Quads({nullptr, &look, !isBright}, Surface::Picture, parts);
  Row high = row(0);
  for (int i = 1; i <= parts; ++i, v += 4) {
    Row low = row(i);
    auto corner = [&](const Row& row, bool isRight) {
      return Vertex{isRight ? row.right : row.left, {isRight ? row.wide * seen : -row.wide * seen, 0}, row.color, {row.wide, 0}, {},
        Surface::Picture, !isBright, 0, 0};
    };
    v[0] = corner(low, false);
    v[1] = corner(high, false);
    v[2] = corner(high, true);
    v[3] = corner(low, true);
    high = low;
  }
}

void LightShow::AddCrowd(DrawBuffer& buffer, const Placement& at, Vec2 screen) const {
  static const Material personLook("Live/Person"), stickLook("Live/Stick");
  // What shines from the stage and from so many hands lights them all.
  float pulse = Pulse(), glow = (0.08f + 0.16f * chorus) * (0.7f + 0.3f * pulse);
  auto lit = [&](Color dark, float share) { return Lerp(dark, Lerp(color, otherColor, 0.5f), glow * share).WithAlpha(1); };
  const Color far = lit(isBright ? Color{0.58f, 0.42f, 0.74f} : Color{0.15f, 0.06f, 0.27f}, 1),
              near = lit(isBright ? Color{0.42f, 0.29f, 0.62f} : Color{0.055f, 0.022f, 0.13f}, 0.6f);
  float left = -screen.x / 2, bottom = -screen.y / 2;
  for (int row = 0; row < 3; ++row) {
    float r = static_cast<float>(row), size = 33 + r * 13, base = -118 - r * 67;
    auto dark = Lerp(far, near, r / 2);
    auto lowest = [](float r) { return -118 - r * 67 - (33 + r * 13) * 1.15f; };        // from there on the row is closed
    float end = row < 2 ? std::max(lowest(r + 1), bottom) : bottom, high = lowest(r) - end;
    if (high > 0) buffer.AddPicture(at, {left, end, screen.x, high + 1}, {0, 0, 1, 1}, dark, {});

    float jump = 10 * std::abs(std::sin(beat * pi + r * 0.3f)) * (0.5f + 0.5f * energy + 0.4f * chorus);
    int first = static_cast<int>(std::floor(left / size)), count = static_cast<int>(screen.x / size) + 2;
    for (int who = first; who < first + count; ++who) {
      float x = (static_cast<float>(who) + 0.5f) * size, y = base + jump + 13 * (Chance(who, row, 0) - 0.5f),
            lean = 0.10f * (Chance(who, row, 1) - 0.5f);
      float low = lowest(r), top = y + size * 0.26f + 2;
      auto rim = (Chance(who, row, 2) < 0.5f ? color : otherColor);
      float light = (1 - r * 0.2f) * (0.34f + 0.20f * pulse + 0.22f * chorus) * (isBright ? 0.7f : 1);
      uint32_t start = buffer.VertexCount();
      buffer.AddPicture(at, {x - size / 2, low, size, top - low}, {-0.5f + lean, (low - y) / size, 1, (top - low) / size},
        {rim.r * light, rim.g * light, rim.b * light, 1}, {nullptr, &personLook});
      for (auto& vertex : buffer.VerticesFrom(start)) {
        vertex.SetNormal({dark.r, dark.g, dark.b});
        vertex.local = {1 / size, (Chance(who, row, 6) + 0.001f) * (Chance(who, row, 7) < 0.5f ? -1.f : 1.f)};
      }
    }
    for (int who = first; who < first + count; ++who) {
      if (Chance(who, row, 3) < 0.36f - 0.2f * chorus) continue;
      // It stands between two of them, so that it can lean without being cut.
      float x = static_cast<float>(who) * size, y = base + size * 0.16f + jump, length = size * (0.72f + 0.2f * chorus), reach = 19;
      float lean = 0.40f * std::sin(beat * pi + r * 0.5f) + 0.14f * (Chance(who, row, 4) - 0.5f), cosine = std::cos(lean),
            sine = std::sin(lean);
      uint32_t start = buffer.VertexCount();
      buffer.AddPicture(at, {x - size / 2, y - reach, size, length + reach * 2}, {-size / 2, -reach, size, length + reach * 2},
        Chance(who, row, 5) < 0.66f ? color : otherColor, {nullptr, &stickLook});
      for (auto& vertex : buffer.VerticesFrom(start)) {
        auto p = vertex.texture;
        vertex.texture = {p.x * cosine - p.y * sine, p.x * sine + p.y * cosine};
        vertex.SetNormal({length / 100, 0, 0});
      }
    }
  }
}
