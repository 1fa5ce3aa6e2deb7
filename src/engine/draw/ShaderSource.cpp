/*
 * Builds the GLSL ES 3.00 texts of a program from string pieces and leaves compiling them to the
 * caller. The vertex text passes packed numbers on to the fragment text, which unpacks them by the
 * kind of surface. FragmentSource stacks the pieces around one seam: what tells pictures, glyphs,
 * shapes and rounded pictures apart ends in Surface(at), and Shade builds on that, so one shade
 * fits them all.
 */
#include "ShaderSource.h"

namespace Engine {

// The locations must match the attributes of the vertex buffer. A colour of (1, 0.5, 0, 0.5)
// leaves as (0.5, 0.25, 0, 0.5), or with 0 at the end when flags.y is 1. The last three outputs
// are flat, since packed numbers and choices would lose their meaning if blended between corners.
std::string VertexSource() {
  return R"(#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 textureAt;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 localAt;
layout(location = 4) in vec4 first;
layout(location = 5) in vec4 second;
layout(location = 6) in vec4 flags;
uniform mat4 projection;
out vec2 uv;
out vec2 local;
out vec4 tint;
flat out vec4 data0;
flat out vec4 data1;
flat out vec4 kind;
void main() {
  gl_Position = projection * vec4(position, 1.0);
  uv = textureAt;
  local = localAt;
  // Adding light: it covers nothing.
  tint = vec4(color.rgb * color.a, color.a * (1.0 - flags.y));
  data0 = first;
  data1 = second;
  kind = flags;
}
)";
}

// The version line is missing here because it must open the whole text; the line break at the
// start of this piece ends it. Wave(0) gives t = 1 and so 1, a quarter turn gives t = 0.5 and so
// 0, half a turn gives -1.
static constexpr std::string_view head = R"(
precision highp float;
in vec2 uv;
in vec2 local;
in vec4 tint;
flat in vec4 data0;
flat in vec4 data1;
flat in vec4 kind;
out vec4 result;
vec4 Tex(sampler2D t, vec2 at) { return texture(t, at); }
// A cosine made of two parabolas: as good to the eye, and cheap where the processor draws.
float Wave(float x) { float t = abs(fract(x * 0.15915494) * 2.0 - 1.0); return t * t * (6.0 - 4.0 * t) - 1.0; }
)";

// How large the element is, in units of the layout, of which each has _Unit pixels.
static constexpr std::string_view elementSize = R"(
uniform float _Unit;
vec2 Size() { return 1.0 / max(vec2(length(vec2(localX.x, localY.x)), length(vec2(localX.y, localY.y))) * _Unit, 0.0001); }
)";

// One texture, or several chosen by the vertex. In a branch the step between pixels must be known from outside.
static constexpr std::string_view onePicture = R"(
uniform sampler2D picture0;
vec4 Picture(vec2 at) { return texture(picture0, at); }
vec2 PictureSize() { return vec2(textureSize(picture0, 0)); }
#define stepX dFdx(uv)
#define stepY dFdy(uv)
#define localX dFdx(local)
#define localY dFdy(local)
)";
// GLSL ES 3.00 can't index samplers with a value from a vertex, hence the switch. The four steps
// are variables here and macros in the piece for one texture, so the later pieces compile with
// either; here main must fill them before Surface is called.
static constexpr std::string_view manyPictures = R"(
uniform sampler2D picture0, picture1, picture2, picture3, picture4, picture5, picture6, picture7;
vec2 stepX, stepY, localX, localY;
vec4 Picture(vec2 at) {
  switch (int(kind.z)) {
    case 0: return textureGrad(picture0, at, stepX, stepY);
    case 1: return textureGrad(picture1, at, stepX, stepY);
    case 2: return textureGrad(picture2, at, stepX, stepY);
    case 3: return textureGrad(picture3, at, stepX, stepY);
    case 4: return textureGrad(picture4, at, stepX, stepY);
    case 5: return textureGrad(picture5, at, stepX, stepY);
    case 6: return textureGrad(picture6, at, stepX, stepY);
  }
  return textureGrad(picture7, at, stepX, stepY);
}
vec2 PictureSize() {
  switch (int(kind.z)) {
    case 0: return vec2(textureSize(picture0, 0));
    case 1: return vec2(textureSize(picture1, 0));
    case 2: return vec2(textureSize(picture2, 0));
    case 3: return vec2(textureSize(picture3, 0));
    case 4: return vec2(textureSize(picture4, 0));
    case 5: return vec2(textureSize(picture5, 0));
    case 6: return vec2(textureSize(picture6, 0));
  }
  return vec2(textureSize(picture7, 0));
}
)";

// data0: edge and softness in the field (1/8192), range in texels (1/16)
static constexpr std::string_view glyph = R"(
vec4 Glyph(vec2 at) {
  vec2 size = PictureSize();
  float texels = 0.5 * (length(stepX * size) + length(stepY * size));
  float soft = data0.y / 8192.0;
  // Half a pixel, as a distance in the field.
  float width = 0.5 * max(texels, 0.001) / (data0.z / 16.0);
  // What grows further than the field knows would show the glyph's cell.
  float edge = max(data0.x / 8192.0, min(width + soft, 0.5));
  float field = Picture(at).r;
  float cover = soft > 0.0 ? smoothstep(edge - width - soft, edge + width + soft, field) : clamp((field - edge) / (2.0 * width) + 0.5, 0.0, 1.0);
  return vec4(cover);
}
)";

// data0: radii (1/16): upper right, lower right, upper left, lower left
static constexpr std::string_view box = R"(
float Box(vec2 p, vec2 halfSize, vec4 radii) {
  vec2 side = p.x > 0.0 ? radii.xy : radii.zw;
  float r = p.y > 0.0 ? side.x : side.y;
  vec2 q = abs(p) - halfSize + r;
  return min(max(q.x, q.y), 0.0) + length(max(q, 0.0)) - r;
}
)";

// uv: half the size. data1: offset of the cut, its inset, softness (1/16; negative: of the cut). kind.w: pattern, +128 cut.
static constexpr std::string_view shape = R"(
float Soft(float distance, float blur) {
  float t = clamp(0.5 - 0.5 * distance / blur, 0.0, 1.0);
  return t * t * (3.0 - 2.0 * t);
}
vec4 Shape() {
  float pixel = max(0.5 * (length(localX) + length(localY)), 0.0001);
  vec4 radii = data0 / 16.0, more = data1 / 16.0;
  float cover;
  if (more.w > 0.0) cover = Soft(Box(local, uv, min(radii + more.w * 0.5, min(uv.x, uv.y))), more.w);
  else cover = clamp(0.5 - Box(local, uv, radii) / pixel, 0.0, 1.0);
  if (kind.w >= 128.0) {
    vec2 inner = max(uv - more.z, 0.0);
    float cut = Box(local - more.xy, inner, min(max(radii - more.z, 0.0), min(inner.x, inner.y)));
    cover *= 1.0 - (more.w < 0.0 ? Soft(cut, -more.w) : clamp(0.5 - cut / pixel, 0.0, 1.0));
  } else if (kind.w > 0.0) {
    float size = more.x;
    vec2 cell = local / size;
    float distance;
    if (kind.w < 1.5) {
      // Dots, every other row moved by half.
      cell.x += 0.5 * mod(floor(cell.y), 2.0);
      distance = (length(fract(cell) - 0.5) - 0.22) * size;
    } else if (kind.w < 2.5) distance = (abs(fract((cell.x + cell.y) * 0.7071) - 0.5) - 0.25) * size;
    else {
      vec2 turned = abs(fract(vec2(cell.x + cell.y, cell.x - cell.y) * 0.5) - 0.5) - 0.25;
      distance = turned.x * turned.y > 0.0 ? min(abs(turned.x), abs(turned.y)) * size : -min(abs(turned.x), abs(turned.y)) * size;
    }
    cover *= clamp(0.5 - distance / pixel, 0.0, 1.0);
  }
  return vec4(cover);
}
)";

// data1: half the size (1/16)
static constexpr std::string_view roundedPicture = R"(
vec4 RoundedPicture(vec2 at) {
  vec2 halfSize = data1.xy / 16.0;
  float pixel = max(length(localX * halfSize) + length(localY * halfSize), 0.0001);
  return Picture(at) * clamp(0.5 - Box((local * 2.0 - 1.0) * halfSize, halfSize, data0 / 16.0) / pixel, 0.0, 1.0);
}
)";

// GLSL wants names declared before use, so the order is fixed: picture access, the functions of
// the surfaces, Surface, the shade, main.
std::string FragmentSource(std::string_view shade, int surface, bool masking, bool fading) {
  std::string source = "#version 300 es";
  source += head;
  // The mixed program gets the constant normal even for its pictures, as data0 holds edges or
  // radii for other vertices of the same draw.
  bool any = surface == anySurface;
  // Other surfaces keep their form where pictures keep the three numbers.
  source += surface == 0 || surface == plainSurface ? "#define normal (data0.xyz / 1024.0)\n" : "#define normal vec3(0.0, 1.0, 1.0)\n";
  source += any ? manyPictures : onePicture;
  source += elementSize;
  // Example for a glyph: data0 = (4096, 0, 64) means edge 0.5 and a range of 4 texels. At one
  // texel per pixel width is 0.125, so cover rises from 0 at field 0.375 to 1 at 0.625.
  if (any || surface == 1) source += glyph;
  if (any || surface == 2 || surface == 3) source += box;
  // Shape measures local from the middle of the element, against uv as half the size. A data1.w of
  // 64 is a softness of 4: cover falls from 1 four units inside the outline to 0 four units
  // outside. A cut takes precedence over a pattern, and a pattern needs a data1.x other than 0,
  // because it divides by it.
  if (any || surface == 2) source += shape;
  if (any || surface == 3) source += roundedPicture;
  switch (surface) {
    case 0: source += "vec4 Surface(vec2 at) { return Picture(at); }\n"; break;
    case 1: source += "vec4 Surface(vec2 at) { return Glyph(at); }\n"; break;
    // The place asked for is ignored, so a shade that samples beside uv gets the same value again.
    case 2: source += "vec4 Surface(vec2 at) { return Shape(); }\n"; break;
    case 3: source += "vec4 Surface(vec2 at) { return RoundedPicture(at); }\n"; break;
    case plainSurface: source += "vec4 Surface(vec2 at) { return vec4(1.0); }\n"; break;
    default:
      source += R"(
vec4 Surface(vec2 at) {
  if (kind.x < 0.5) return Picture(at);
  if (kind.x < 1.5) return Glyph(at);
  if (kind.x < 2.5) return Shape();
  return RoundedPicture(at);
}
)";
  }
  if (shade.empty()) source += "vec4 Shade() { return Surface(uv) * tint; }\n";
  else source += shade;
  // Left, bottom, right, top: where all is gone, and how fast it comes back from there.
  if (fading) source += "uniform vec4 fadeFrom, fadeRise;\n";
  // The line break keeps main apart from a shade that ends without one, even in a line comment.
  source += "\nvoid main() {\n";
  // Taken first and outside any branch, where derivatives are defined; the mask test below already
  // needs them.
  if (any) source += "  stepX = dFdx(uv); stepY = dFdy(uv); localX = dFdx(local); localY = dFdy(local);\n";
  // The tint plays no part in this test, so a mask of opacity 0 still keeps its form.
  if (masking) source += "  if (Surface(uv).a < 0.5) discard;\n";
  source += "  result = Shade();\n";
  // The right and top edges need a negative rise. With 100 and 0.05 on the left, x = 110 gives 0.5
  // and x = 120 gives 1. A rise of 0 would hide everything, and in corners the factors multiply.
  if (fading)
    source += "  vec4 seen = clamp((gl_FragCoord.xyxy - fadeFrom) * fadeRise, 0.0, 1.0);\n  result *= seen.x * seen.y * seen.z * seen.w;\n";
  source += "}\n";
  return source;
}

}
