/*
 * Draws the hall around the lane into a buffer given by the caller: beams from lamps, the front of
 * the stage and four rows of people with lights. Nobody in the crowd is stored: Chance gives each
 * place the same traits whenever it is asked, and beat, chorus and energy move them. Each method
 * sets the shared values of its material, if it has such, before adding quads; what differs from
 * one person or light to the next travels in the vertices. People whom the lane covers are left
 * out by LaneLens::Hides.
 */
#include "LightShow.h"
#include "LaneLens.h"
#include "engine/draw/Shader.h"

using namespace Engine;

// uv.x / local.x: across, in widths of the beam.
static Shader beamShader("Live/Beam", "vec4 Shade() { float x = uv.x / local.x; return tint * exp(-x * x); }");

// Somebody seen from behind, an arm with a light raised towards the stage. uv: from the middle of the head, in widths of a
// person; tint: the colour of the dark; normal: where the hand is, and how she wears her hair; local.x: a pixel; local.y: the light on
// her, below 0 of the other colour.
static Shader personShader("Live/Person", R"(
uniform vec4 _Color, _Color2;
float Limb(vec2 p, vec2 a, vec2 b) { vec2 q = p - a, way = b - a; return length(q - way * clamp(dot(q, way) / dot(way, way), 0.0, 1.0)); }
vec4 Shade() {
  float pixel = local.x, hair = normal.z, side = sign(normal.x);
  vec2 p = uv, m = vec2(abs(p.x), p.y);
  float head = length(p * vec2(1.12, 1.0)) - 0.185;
  // Long hair, a bob, twin tails, a bun, a ponytail to one side, or short.
  if (hair < 0.22) head = min(head, Limb(p, vec2(0.0, -0.02), vec2(0.0, -0.40)) - 0.175 - 0.05 * smoothstep(0.0, -0.45, p.y));
  else if (hair < 0.40) head = min(head, length(max(abs(p - vec2(0.0, -0.07)) - vec2(0.12, 0.06), 0.0)) - 0.10);
  else if (hair < 0.60) head = min(head, Limb(m, vec2(0.21, 0.08), vec2(0.31, -0.22)) - 0.072);
  else if (hair < 0.72) head = min(head, length(p - vec2(0.0, 0.22)) - 0.085);
  else if (hair < 0.86) head = min(head, Limb(p, vec2(0.10, 0.16), vec2(0.25, -0.12)) - 0.065);
  float body = length(max(vec2(m.x - 0.16 - 0.08 * smoothstep(-0.42, -0.8, p.y), p.y + 0.60), 0.0)) - 0.20;
  vec2 shoulder = vec2(0.27 * side, -0.46), hand = normal.xy, elbow = mix(shoulder, hand, 0.48) + vec2(0.09 * side, -0.03);
  float arm = min(Limb(p, shoulder, elbow) - 0.068, min(Limb(p, elbow, hand) - 0.05, length(p - hand) - 0.062));
  float figure = min(min(head, body), arm), high = smoothstep(-0.70, 0.30, p.y), above = smoothstep(-0.20, 0.20, p.y), rim = smoothstep(-0.15, 0.0, figure) * max(above, 0.16 * smoothstep(-0.60, -0.42, p.y));
  vec3 light = (local.y < 0.0 ? _Color2.rgb : _Color.rgb) * abs(local.y);
  return vec4(tint.rgb + tint.a * light * (0.07 * high + 0.06 * above + 1.05 * rim), tint.a) * smoothstep(1.2 * pixel, -pixel, figure);
})");

// A light in a hand. uv: from its lower end, along it upwards; normal: its length in parts of 100; local.x: 0 to 1 across the room it has.
static Shader stickShader("Live/Stick", R"(
vec4 Shade() {
  float high = normal.x * 100.0, side = local.x * 2.0 - 1.0, square = side * side;
  vec2 p = vec2(uv.x, uv.y - clamp(uv.y, 0.0, high));
  float far = dot(p, p), inside = 1.0 - square * square * square;
  float glow = inside * 0.85 * exp(-far * 0.013), core = inside * smoothstep(3.3, 1.9, sqrt(far));
  return vec4(tint.rgb * glow * (1.0 - core) + mix(tint.rgb, vec3(tint.a), 0.85 * smoothstep(6.0, 0.0, far)) * core, tint.a * (glow + core - glow * core));
})");

// A step with soft ends: a quarter of the way gives about 0.16, half gives 0.5. from and to must
// differ, as it divides by their distance.
static float Smooth(float from, float to, float x) {
  float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
  return t * t * (3 - 2 * t);
}

// A hash instead of a random generator, so it needs no state and doesn't depend on the order of
// calls. what has to stay from 0 to 7: 8 would be the 0 of the next row. A negative who wraps to a
// large number, which does no harm.
float LightShow::Chance(int who, int row, int what) {
  uint32_t n = static_cast<uint32_t>(who) * 0x9e3779b9u ^ static_cast<uint32_t>(row * 8 + what) * 0x85ebca6bu;
  n = (n ^ n >> 15) * 0x2c1b3c6du;
  n = (n ^ n >> 12) * 0x297a2d39u;
  // 24 bits fit exactly into a float, so the result stays below 1.
  return static_cast<float>(n >> 8) / 16777216;
}

void LightShow::AddBeam(DrawBuffer& buffer, const Placement& at, const Beam& beam, Color tint, float strength) const {
  static const Material look("Live/Beam");
  constexpr int parts = 8;
  constexpr float seen = 2.3f, soft = 40;        // widths from the middle to where it is gone; over which it ends at the floor
  // An angle of 0 points straight down, a positive one to the right. It has to stay within a
  // quarter turn of that, as the length divides by the downward part.
  Vec2 way{std::sin(beam.angle), -std::cos(beam.angle)}, aside{-way.y, way.x};
  // Long enough to end 40 below the floor, where the light has faded out: a lamp at 300 over a
  // floor at -100 gives 440 straight down, and twice that at 60 degrees.
  float length = (beam.lamp.y - beam.floor + soft) / -way.y;
  struct Row {
    Vec3 left, right;
    float wide;
    uint32_t color;
  };
  auto row = [&](int i) {
    // The beam is 7 wide at the lamp and widens by 8.5 for every 100 units.
    float along = length * static_cast<float>(i) / parts, wide = 7 + along * 0.085f;
    Vec2 middle = beam.lamp + way * along, edge = aside * (wide * seen);
    // Weaker with the distance, and half as strong where the middle meets the floor. The limit of
    // 1 is for the packed colour, as strength may be more.
    float light = std::min(strength * std::exp(-along / beam.reach) * Smooth(beam.floor - soft, beam.floor + soft, middle.y), 1.f);
    return Row{at.Apply(middle - edge), at.Apply(middle + edge), wide, tint.WithAlpha(isBright ? light * 0.75f : light).Packed()};
  };
  // In a bright hall the beams are blended instead of added. The vertices carry the same choice,
  // so both places must change together.
  Vertex* v = buffer.Quads({nullptr, &look, !isBright}, Surface::Picture, parts);
  Row high = row(0);
  for (int i = 1; i <= parts; ++i, v += 4) {
    Row low = row(i);
    auto corner = [&](const Row& row, bool isRight) {
      // Place and width are passed apart and divided in the shader, as their quotient stays even
      // though the quad widens. At the borders it is 2.3, where about 0.005 of the light is left.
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

// `from` the hand, leaning to the right in radians.
static void AddStick(DrawBuffer& buffer, const Placement& at, Vec2 from, float length, float lean, Color color) {
  static const Material look("Live/Stick");
  constexpr float reach = 17;
  // The upright box that holds the leaning stick and 17 units of glow around it. Leaning right, it
  // starts 17 left of the hand; leaning left, the length times the sine further out.
  float cosine = std::cos(lean), sine = std::sin(lean), wide = length * std::abs(sine) + reach * 2, left = (sine * length - wide) / 2;
  uint32_t start = buffer.VertexCount();
  buffer.AddPicture(
    at, {from.x + left, from.y - reach, wide, length + reach * 2}, {left, -reach, wide, length + reach * 2}, color, {nullptr, &look});
  for (auto& vertex : buffer.VerticesFrom(start)) {
    auto p = vertex.texture;
    // Turns each corner back by the lean, so that for the shader the stick stands upright: its tip
    // at (length * sine, length * cosine) becomes (0, length).
    vertex.texture = {p.x * cosine - p.y * sine, p.x * sine + p.y * cosine};
    // In hundredths, which the shader multiplies by 100 again.
    vertex.SetNormal({length / 100, 0, 0});
  }
}

void LightShow::AddFront(DrawBuffer& buffer, const Placement& at, Vec2 screen, Color song) const {
  static Material look("Live/Stage/Front");
  static const PropertyId beatId("_Beat"), whiteId("_White"), colorId("_Color"), songId("_Song");
  look.SetFloat(beatId, beat);
  look.SetFloat(whiteId, isBright);
  look.SetColor(colorId, color);
  look.SetColor(songId, song);
  float left = -screen.x / 2, bottom = CrowdLine - crowdLow;
  // The top is the height of the bent edge at the sides of the screen, with 1 unit more. The area
  // serves as texture coordinates too, so the shader gets places in the units of the screen.
  Rect area{left, bottom, screen.x, FrontLine + left * left * FrontBend + 1 - bottom};
  buffer.AddPicture(at, area, area, {}, {nullptr, &look});
}

// Most wave the colours of those who sing, some bring their own.
Color LightShow::ColorOfStick(float chance) const {
  // For an even chance: 45 of 100 take the first colour, 30 the second, 13 and 12 the fixed ones.
  return chance < 0.45f ? color : chance < 0.75f ? otherColor : chance < 0.88f ? Color::Hex(0xffc23a) : Color::Hex(0x3ce0a8);
}

void LightShow::AddCrowd(DrawBuffer& buffer, const Placement& at, Vec2 screen) const {
  static Material personLook("Live/Person");
  static const PropertyId colorId("_Color"), otherColorId("_Color2");
  personLook.SetColor(colorId, color);
  personLook.SetColor(otherColorId, otherColor);
  constexpr int rows = 4;
  // What shines from the stage and from so many hands lights them all.
  float pulse = Pulse(), glow = (0.10f + 0.18f * chorus) * (0.7f + 0.3f * pulse);
  // Moves a dark colour towards the mean of both lights. At full chorus and pulse glow is 0.28, of
  // which the nearest row takes half. The alpha stays 1, so rows cover those behind.
  auto lit = [&](Color dark, float share) { return Lerp(dark, Lerp(color, otherColor, 0.5f), glow * share).WithAlpha(1); };
  const Color far = lit(isBright ? Color{0.24f, 0.14f, 0.44f} : Color{0.11f, 0.045f, 0.22f}, 1),
              near = lit(isBright ? Color{0.12f, 0.07f, 0.28f} : Color{0.025f, 0.010f, 0.075f}, 0.5f);
  float left = -screen.x / 2, bottom = -screen.y / 2;
  // Row 0 is the farthest: sizes go 40, 55, 70, 85 while the bases sink by 44, 56 and 68. Rows are
  // added from far to near, so nearer people cover the others.
  auto sizeOf = [](float r) { return 40 + r * 15; };
  auto baseOf = [this](float r) { return -112 - crowdLow - r * (38 + r * 6); };
  for (int row = 0; row < rows; ++row) {
    float r = static_cast<float>(row), size = sizeOf(r), base = baseOf(r), low = base - size * 0.95f;
    auto dark = Lerp(far, near, r / (rows - 1));
    // Bodies are cut at low; a plain strip of the same dark goes on from there to where the next
    // row is cut, or to the bottom of the screen. Without it gaps would show between the people
    // below. A strip that would lie under the screen is skipped.
    float end = row < rows - 1 ? std::max(baseOf(r + 1) - sizeOf(r + 1) * 0.95f, bottom) : bottom;
    if (low > end) buffer.AddPicture(at, {left, end, screen.x, low - end + 1}, {0, 0, 1, 1}, dark, {});

    // One hop per beat, as the absolute sine has two humps in a turn; each row comes a little
    // later than the one before it.
    float jump = 9 * std::abs(std::sin(beat * pi + r * 0.3f)) * (0.4f + 0.5f * energy + 0.6f * chorus);
    // Nearer rows get less light from the stage: 1.15 at the back, 0.37 in front.
    float light = (1.15f - r * 0.26f) * (0.42f + 0.22f * pulse + 0.30f * chorus) * (isBright ? 0.6f : 1);
    float step = size * 0.86f, shift = row % 2 ? 0.5f : 0;
    // Numbers count from the middle of the hall, so a person keeps their looks when the screen
    // changes its width. The extra places fill the borders despite the shift and the scatter.
    int first = static_cast<int>(std::floor(left / step)) - 1, count = static_cast<int>(screen.x / step) + 3;
    // Bodies first, then all their lights: what looks alike is drawn at once.
    for (bool isStick : {false, true})
      for (int who = first; who < first + count; ++who) {
        float x = (static_cast<float>(who) + shift + 0.16f * (Chance(who, row, 1) - 0.5f)) * step,
              y = base + jump + size * 0.30f * (Chance(who, row, 0) - 0.5f), side = Chance(who, row, 7) < 0.5f ? -1.f : 1.f;
        // Their lights go from side to side, a wave that runs through the hall.
        float swing = std::sin(beat * pi / 2 - x * 0.004f + r * 0.5f);
        // Both rounds reckon the same place, so a body and its light go together. The top of the
        // person is tested, as the lane widens downwards.
        if (LaneLens::Hides(Vec2(at.Apply({x, y + size})), size * 0.6f)) continue;
        // 82 of 100 hold a light up, 94 at full chorus; the rest let the arm hang and get no
        // stick.
        bool isUp = Chance(who, row, 3) > 0.18f - 0.12f * chorus;
        // In sizes of the person. The swing is smaller than the distance to the side, so the sign
        // of x doesn't change, by which the shader picks the shoulder.
        Vec2 hand = isUp ? Vec2{side * 0.36f + 0.13f * swing, 0.22f + 0.12f * chorus} : Vec2{side * 0.30f, -0.62f};
        uint32_t start = buffer.VertexCount();
        if (isStick) {
          if (isUp)
            AddStick(buffer, at, Vec2{x, y} + hand * size, size * (0.62f + 0.16f * chorus),
              0.42f * swing + 0.16f * (Chance(who, row, 4) - 0.5f), ColorOfStick(Chance(who, row, 5)));
          continue;
        }
        // High enough for the head, or for a raised hand with a little room over it.
        float top = y + size * std::max(0.30f, hand.y + 0.09f);
        // The lower border stays at low while y hops, and the texture coordinates make up for it:
        // the figure moves, but no gap opens above the strip.
        buffer.AddPicture(at, {x - size * 0.6f, low, size * 1.2f, top - low}, {-0.6f, (low - y) / size, 1.2f, (top - low) / size}, dark,
          {nullptr, &personLook});
        for (auto& vertex : buffer.VerticesFrom(start)) {
          vertex.SetNormal({hand.x, hand.y, Chance(who, row, 6)});
          // One unit of the screen in sizes of the person, for soft edges. The sign carries a
          // choice: half of them are lit by the second colour.
          vertex.local = {1 / size, Chance(who, row, 2) < 0.5f ? light : -light};
        }
      }
  }
}
