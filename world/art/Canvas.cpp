/*
 * Paints shapes, text and other pictures onto a premultiplied 32-bit cairo surface, and copies,
 * shrinks, blurs and saves its pixels. Point lists go through `trace`, which lays them down as
 * cairo's current path, bent if a bend is set; `use` then sets the colour and cairo fills or
 * strokes. Screen, SoftLight and Multiply take a detour through `mix` in several methods, which
 * paints into a group and blends its bytes here. Clips, placements, bends and sheets are undone by
 * guards, so these have to end in the reverse order of their making. Drawing is in units, while
 * the pixel methods count dots, `dots` of them to the unit.
 */
#include "Canvas.h"

#include <cairo/cairo.h>
#include <jpeglib.h>
#include <png.h>
#include <zlib.h>

#include <cstring>
#include <memory>
#include <mutex>

namespace World::Art {

namespace {

// Lightness from 0 to 1, then two colour axes: `a` from green to red, `b` from blue to yellow.
// Greys have both near 0.
struct Lab {
  float l, a, b;
};

float linear(float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); }
// The inverse of `linear`. Colours changed in Lab can leave what a screen shows, so they are
// clamped first; a negative value would also make `pow` return no number.
float gamma(float v) {
  v = std::clamp(v, 0.f, 1.f);
  return v <= 0.0031308f ? v * 12.92f : 1.055f * std::pow(v, 1 / 2.4f) - 0.055f;
}

// A space in which equal steps look equal (OKLab).
Lab toLab(Color c) {
  // The weights of each row add up to 1. Equal r, g and b therefore give equal l, m and s, which
  // the last step turns into a and b of about 0: white becomes {1, 0, 0}.
  float r = linear(c.r), g = linear(c.g), b = linear(c.b);
  float l = std::cbrt(0.4122214708f * r + 0.5363325363f * g + 0.0514459929f * b);
  float m = std::cbrt(0.2119034982f * r + 0.6806995451f * g + 0.1073969566f * b);
  float s = std::cbrt(0.0883024619f * r + 0.2817188376f * g + 0.6299787005f * b);
  return {0.2104542553f * l + 0.7936177850f * m - 0.0040720468f * s, 1.9779984951f * l - 2.4285922050f * m + 0.4505937099f * s,
    0.0259040371f * l + 0.7827717662f * m - 0.8086757660f * s};
}

// `toLab` backwards, with cubes for its cube roots. Alpha is passed beside the colour since Lab
// has no place for it.
Color fromLab(Lab c, float alpha) {
  float l = c.l + 0.3963377774f * c.a + 0.2158037573f * c.b, m = c.l - 0.1055613458f * c.a - 0.0638541728f * c.b,
        s = c.l - 0.0894841775f * c.a - 1.2914855480f * c.b;
  l = l * l * l;
  m = m * m * m;
  s = s * s * s;
  return {gamma(4.0767416621f * l - 3.3077115913f * m + 0.2309699292f * s),
    gamma(-1.2684380046f * l + 2.6097574011f * m - 0.3413193965f * s), gamma(-0.0041960863f * l - 0.7034186147f * m + 1.7076147010f * s),
    alpha};
}

// Glow and the Fill of several areas hand the mixed modes to cairo too, so they need their
// operators here. Erase looks at the alpha of the brush alone, and Inside leaves the alpha below
// as it was.
cairo_operator_t operatorOf(Blend blend) {
  switch (blend) {
    case Blend::Add: return CAIRO_OPERATOR_ADD;
    case Blend::Multiply: return CAIRO_OPERATOR_MULTIPLY;
    case Blend::Screen: return CAIRO_OPERATOR_SCREEN;
    case Blend::SoftLight: return CAIRO_OPERATOR_SOFT_LIGHT;
    case Blend::Overlay: return CAIRO_OPERATOR_OVERLAY;
    case Blend::Erase: return CAIRO_OPERATOR_DEST_OUT;
    case Blend::Inside: return CAIRO_OPERATOR_ATOP;
    default: return CAIRO_OPERATOR_OVER;
  }
}

// These cairo is slow at.
bool isMixed(Blend blend) { return blend == Blend::Screen || blend == Blend::SoftLight || blend == Blend::Multiply; }

using Shares = float __attribute__((ext_vector_type(16)));          // the channels of four dots, premultiplied

// Works on premultiplied shares from 0 to 1. In the three modes the alpha comes out as under plain
// Over: the extra terms of Multiply and SoftLight are 0 in the alpha channel.
Shares mixed(Blend blend, Shares above, Shares below) {
  auto alphas = [](Shares v) { return __builtin_shufflevector(v, v, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15); };
  if (blend == Blend::Screen) return above + below - above * below;
  // `sum` is the plain Over without the part where `above` hides `below`; the modes add their own
  // term to it. With both opaque at 0.5, Multiply gives 0.5 + 0.5 * (0.5 - 1) = 0.25.
  Shares dense = alphas(below), sum = below + above * (1 - dense);
  if (blend == Blend::Multiply) return sum + below * (above - alphas(above));
  // SoftLight needs the colour below without its alpha. The tiny lower bound keeps an empty dot
  // from dividing by 0: its tone is 0, and `above` passes unchanged.
  Shares light = 2 * above - alphas(above), tone = below / __builtin_elementwise_max(dense, Shares(1e-6f));
  // The two curves meet at a tone of 0.25, where both give 0.25, so no step shows in a gradient.
  Shares brighter = tone <= 0.25f ? ((16 * tone - 12) * tone + 3) * tone : __builtin_elementwise_sqrt(tone) - tone;
  return sum + dense * light * (light > 0 ? brighter : tone * (1 - tone));
}

// Four dots of four bytes at once. They are copied in and out because rows need not be aligned for
// vectors.
void mixFour(Blend blend, const uint8_t* from, uint8_t* to) {
  using Bytes = uint8_t __attribute__((ext_vector_type(16)));
  auto shares = [](const uint8_t* dots) {
    Bytes bytes;
    std::memcpy(&bytes, dots, sizeof bytes);
    return __builtin_convertvector(bytes, Shares) * (1 / 255.f);
  };
  // Conversion to bytes cuts off the fraction, so 0.5 is added to round. The bound of 255 catches
  // sums that rounding has pushed above 1.
  Shares sum = mixed(blend, shares(from), shares(to)) * 255 + 0.5f;
  Bytes bytes = __builtin_convertvector(__builtin_elementwise_min(sum, Shares(255)), Bytes);
  std::memcpy(to, &bytes, sizeof bytes);
}

// `size` counts bytes, not dots: five dots are 20, one full step and 4 left over.
void mixRow(Blend blend, const uint8_t* from, uint8_t* to, int size) {
  constexpr int four = 16;
  for (; size >= four; size -= four, from += four, to += four) mixFour(blend, from, to);
  // The rest goes through a buffer filled up with zeros, as reading 16 bytes would run past the
  // row. Empty on empty stays empty; with no rest, nothing is copied back.
  uint8_t lastFrom[four]{}, lastTo[four]{};
  std::copy_n(from, size, lastFrom);
  std::copy_n(to, size, lastTo);
  mixFour(blend, lastFrom, lastTo);
  std::copy_n(lastTo, size, to);
}

// Font matching is not made for several threads at once.
std::mutex textMutex;

}

// `amount` runs from -1 to 1, and 0 gives the colour back but for rounding. The work is done in
// Lab so that a step looks equally large in different colours.
Color Tone(Color color, float amount) {
  Lab c = toLab(color);
  if (amount < 0) {
    // Yellow darkens towards orange, blue towards violet, white towards lavender: never towards grey.
    float k = -amount, warm = std::clamp(c.b / 0.05f, 0.f, 1.f), rich = 1 + k * (1 - k) * 1.1f;
    // At k = 1, 40 percent of the lightness is left. `rich` is 1 at both ends and largest between
    // them, 1.275 at k = 0.5, so middle shadows gain the most colour.
    c.l *= 1 - k * 0.6f;
    // The added shift gives even white a hue: at k = 0.5 its a becomes 0.0125 and its b -0.025.
    // `warm` reaches 1 at b = 0.05, where the push towards blue is gone.
    c.a = c.a * rich + k * (0.025f + 0.035f * warm);
    c.b = c.b * rich - k * 0.05f * (1 - warm);
  } else {
    // At 1 this ends in a white with a trace of yellow, keeping a quarter of the colour.
    c.l += (1 - c.l) * amount;
    c.a *= 1 - amount * 0.75f;
    c.b = c.b * (1 - amount * 0.75f) + amount * 0.008f;
  }
  return fromLab(c, color.a);
}

Color SkinLine(Color skin) { return Lerp(Tone(skin, -0.8f), Rgb(0x8A3B33), 0.65f); }
Color SkinShade(Color skin) { return Lerp(Tone(skin, -0.04f), Rgb(0xFB9E88), 0.4f); }

// Hue is an angle in the plane of a and b, so turning rotates that pair, and saturation stretches
// it. Grey lies at its centre and stays grey however far it is turned.
Color Turn(Color color, float degrees, float saturation, float lightness) {
  Lab c = toLab(color);
  float a = degrees * Engine::pi / 180;
  return fromLab(
    {c.l + lightness, (c.a * std::cos(a) - c.b * std::sin(a)) * saturation, (c.a * std::sin(a) + c.b * std::cos(a)) * saturation}, color.a);
}

Brush Brush::Line(Vec2 from, Vec2 to, std::vector<Stop> stops) {
  // The one constructor takes a flat colour and puts in a single stop, which the given stops
  // replace below.
  Brush b{Color{}};
  b.kind = Kind::Line;
  b.from = from;
  b.to = to;
  b.stops = std::move(stops);
  return b;
}

Brush Brush::Round(Vec2 center, float radius, std::vector<Stop> stops) {
  Brush b{Color{}};
  b.kind = Kind::Round;
  // A round brush keeps its centre in `from`; `to` plays no part.
  b.from = center;
  b.radius = radius;
  b.stops = std::move(stops);
  return b;
}

// Read once by each new canvas, which then keeps its own value. Being local to the thread, a Finer
// does not change what other threads create.
thread_local float Canvas::dotsOfNew = 1;

Canvas::Canvas(int width, int height) : width(width), height(height) {
  surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, DotsAcross(), DotsDown());
  // From here on cairo takes units: a canvas 100 wide at 0.25 dots has 25 columns, yet a line to x
  // = 100 still ends at its right edge.
  cairo_surface_set_device_scale(surface, dots, dots);
  cr = cairo_create(surface);
  cairo_set_line_join(cr, CAIRO_LINE_JOIN_ROUND);
  cairo_set_line_cap(cr, CAIRO_LINE_CAP_ROUND);
}

// The source is left without surface and context, fit to be assigned to or destroyed. Line scale
// and bend do not come along.
Canvas::Canvas(Canvas&& o) noexcept
  : surface(std::exchange(o.surface, nullptr)), cr(std::exchange(o.cr, nullptr)), width(o.width), height(o.height), dots(o.dots) {}

Canvas& Canvas::operator=(Canvas&& o) noexcept {
  // Swapping leaves the old surface to `o`, whose destructor frees it. The line scale of this
  // canvas stays.
  std::swap(surface, o.surface);
  std::swap(cr, o.cr);
  std::swap(width, o.width);
  std::swap(height, o.height);
  std::swap(dots, o.dots);
  bend = nullptr;
  return *this;
}

Canvas::~Canvas() {
  if (cr) cairo_destroy(cr);
  if (surface) cairo_surface_destroy(surface);
}

// With `more` the path grows by another part. The break in between matters: without it, the first
// point would be joined by a line to the part before. After it, cairo takes the first `line_to` as
// a move.
void Canvas::trace(const Points& points, bool closed, bool more) {
  if (more) cairo_new_sub_path(cr);
  else cairo_new_path(cr);
  // Points go from the placement of now to that of the moment of Bend, through `bend`, and out
  // again. If Bend was called before anything was placed, and Place then moved by (100, 0), the
  // point (5, 0) reaches the map as (105, 0). Glow, Draw and Text do not come through here and
  // stay unbent.
  if (bend) {
    cairo_matrix_t now, place, back;
    cairo_get_matrix(cr, &now);
    cairo_matrix_init(&place, bendPlace[0], bendPlace[1], bendPlace[2], bendPlace[3], bendPlace[4], bendPlace[5]);
    back = place;
    cairo_matrix_invert(&back);
    // The bent points are already fully placed, so cairo must not place them again.
    cairo_identity_matrix(cr);
    for (auto p : points) {
      double x = p.x, y = p.y;
      cairo_matrix_transform_point(&now, &x, &y);
      cairo_matrix_transform_point(&back, &x, &y);
      Vec2 moved = bend({(float)x, (float)y});
      x = moved.x;
      y = moved.y;
      cairo_matrix_transform_point(&place, &x, &y);
      cairo_line_to(cr, x, y);
    }
    // Put back before anything is painted, as brushes and line widths are measured in the
    // placement of the caller. The path itself is not moved by this.
    cairo_set_matrix(cr, &now);
  } else {
    for (auto p : points) cairo_line_to(cr, p.x, p.y);
  }
  if (closed) cairo_close_path(cr);
}

// A gradient is fixed to the placement that holds at this call, so it has to come after the
// placing. Beyond its ends, cairo goes on with the outermost colour.
void Canvas::use(const Brush& brush) {
  if (brush.kind == Brush::Kind::Flat) {
    auto c = brush.stops[0].color;
    cairo_set_source_rgba(cr, c.r, c.g, c.b, c.a);
    return;
  }
  auto* pattern = brush.kind == Brush::Kind::Line
    ? cairo_pattern_create_linear(brush.from.x, brush.from.y, brush.to.x, brush.to.y)
    : cairo_pattern_create_radial(brush.from.x, brush.from.y, 0, brush.from.x, brush.from.y, brush.radius);
  for (auto& s : brush.stops) cairo_pattern_add_color_stop_rgba(pattern, s.at, s.color.r, s.color.g, s.color.b, s.color.a);
  cairo_set_source(cr, pattern);
  // The context holds its own reference, so ours can go.
  cairo_pattern_destroy(pattern);
}

// What `paint` puts down, blended as cairo is slow at. It lies within the path that is there.
void Canvas::mix(Blend blend, const std::function<void()>& paint) {
  // The path is only asked for its bounds; `paint` brings its own shape. Saving here lets the
  // narrow clip vanish again at the end.
  double left, top, right, bottom;
  cairo_matrix_t place;
  cairo_save(cr);
  cairo_get_matrix(cr, &place);
  // The bounds are wanted along the rows of dots, however the placement is turned.
  cairo_identity_matrix(cr);
  cairo_path_extents(cr, &left, &top, &right, &bottom);
  // Rounded outwards to whole dots with one to spare, so that soft edges fit in and the clip has
  // no half-covered dots. At one dot to the unit, 10.3 to 20.6 becomes 9 to 22.
  left = std::floor(left * dots - 1) / dots;
  top = std::floor(top * dots - 1) / dots;
  cairo_new_path(cr);
  cairo_rectangle(cr, left, top, std::ceil((right - left) * dots + 1) / dots, std::ceil((bottom - top) * dots + 1) / dots);
  // Cairo makes a group as large as the clip, so this keeps a small shape from costing a whole
  // picture.
  cairo_clip(cr);
  cairo_set_matrix(cr, &place);
  cairo_push_group(cr);
  paint();
  auto* group = cairo_pop_group(cr);
  // The target may itself be the group of an open Sheet, so it is asked for instead of taking
  // `surface`.
  cairo_surface_t *above = nullptr, *below = cairo_get_group_target(cr);
  cairo_pattern_get_surface(group, &above);
  // Cairo has to finish its own work before the bytes are touched, and has to be told afterwards
  // that they changed.
  cairo_surface_flush(above);
  cairo_surface_flush(below);
  double x, y, aboveX, aboveY;
  cairo_surface_get_device_offset(below, &x, &y);
  cairo_surface_get_device_offset(above, &aboveX, &aboveY);
  // Offsets tell where a surface lies within the whole: a group that begins at column 9 of an
  // unshifted picture has -9, and 0 - -9 gives the column to start from.
  int column = (int)std::lround(x - aboveX), row = (int)std::lround(y - aboveY), width = cairo_image_surface_get_width(above) * 4;
  for (int i = 0; i < cairo_image_surface_get_height(above); i++) {
    const uint8_t* from = cairo_image_surface_get_data(above) + (ptrdiff_t)i * cairo_image_surface_get_stride(above);
    uint8_t* to = cairo_image_surface_get_data(below) + (ptrdiff_t)(i + row) * cairo_image_surface_get_stride(below) + column * 4;
    mixRow(blend, from, to, width);
  }
  cairo_surface_mark_dirty(below);
  cairo_pattern_destroy(group);
  cairo_restore(cr);
}

void Canvas::Fill(const Points& area, const Brush& brush, Blend blend) {
  if (area.size() < 3) return;
  trace(area, true);
  // Comes back here with Over, which is not mixed, so it goes round just once. The path traced
  // above gives `mix` its bounds.
  if (isMixed(blend)) return mix(blend, [&] { Fill(area, brush); });
  use(brush);
  cairo_set_operator(cr, operatorOf(blend));
  cairo_fill(cr);
  // Text, Stroke and the even Outline set no operator and count on finding Over.
  cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}

void Canvas::FillAll(const Brush& brush, Blend blend) {
  if (isMixed(blend)) {
    // There is no shape to take the bounds from, so the clip gives them.
    double left, top, right, bottom;
    cairo_clip_extents(cr, &left, &top, &right, &bottom);
    cairo_new_path(cr);
    cairo_rectangle(cr, left, top, right - left, bottom - top);
    return mix(blend, [&] { FillAll(brush); });
  }
  use(brush);
  cairo_set_operator(cr, operatorOf(blend));
  cairo_paint(cr);
  cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}

void Canvas::Ink(const Points& line, float width, const Brush& brush, float start, float end) {
  Fill(Ribbon(line,
         [=, this](float t) {
           // Full width in the middle, about 17 percent at the ends unless `start` or `end` asks
           // for more. The clamp also keeps the sine from falling just below 0 by rounding at t =
           // 1, where its power would be no number.
           float swell = std::pow(std::sin(Engine::pi * std::clamp(t, 0.02f, 0.98f)), 0.65f);
           return width * lineScale / 2 * std::max(swell, Lerp(start, end, t));
         }),
    brush);
}

void Canvas::Outline(const Points& area, float width, const Brush& brush) {
  trace(area, true);
  use(brush);
  // Cairo measures line widths in the current placement, so a figure placed at twice the size gets
  // lines twice as wide.
  cairo_set_line_width(cr, width * lineScale);
  cairo_stroke(cr);
}

void Canvas::Contour(const Points& area, float width, const Brush& brush) {
  size_t n = area.size();
  if (n < 3) return;
  float turning = 0;
  // Twice the signed area. Its sign tells which way round the points run: above 0 is clockwise, as
  // y runs down. The normals need it to point outwards for either order.
  for (size_t i = 0; i < n; i++) turning += area[i].x * area[(i + 1) % n].y - area[(i + 1) % n].x * area[i].y;
  float outwards = turning > 0 ? 1 : -1;
  std::vector<Points> ring(2);
  for (size_t i = 0; i < n; i++) {
    Vec2 way = area[(i + 1) % n] - area[(i + n - 1) % n];
    // Where both neighbours coincide the way has no length; the lower bound avoids dividing by 0,
    // and the line shrinks to nothing there.
    Vec2 normal = Vec2{way.y, -way.x} * (outwards / std::max(way.Length(), 1e-4f));
    // `shade` is about 1 facing down and to the right, -1 facing the light, so the width varies
    // from 0.45 to 1.25 times. With a width of 4, half of it is 2.39 at the bottom and 1.01 at the
    // top.
    float shade = normal.x * 0.5f + normal.y * 0.86f, half = width * lineScale / 2 * (0.85f + 0.4f * shade);
    ring[0].push_back(area[i] + normal * half);
    ring[1].push_back(area[i] - normal * half);
  }
  // The inner ring has to run the other way round, or cairo would fill the middle as well.
  std::reverse(ring[1].begin(), ring[1].end());
  Fill(ring, brush);
}

void Canvas::Stroke(const Points& line, float width, const Brush& brush) {
  trace(line, false);
  use(brush);
  // Taken as given, without the line scale.
  cairo_set_line_width(cr, width);
  cairo_stroke(cr);
}

// Painted as a circle of radius 1 and stretched by the placement, which makes the gradient an
// ellipse too. Neither radius may be 0: cairo treats such a scale as an error and then ignores
// further drawing.
void Canvas::Glow(Vec2 center, float rx, float ry, Color color, Blend blend, float degrees) {
  cairo_save(cr);
  cairo_translate(cr, center.x, center.y);
  cairo_rotate(cr, degrees * Engine::pi / 180);
  cairo_scale(cr, rx, ry);
  auto faded = [&](float share) { return color.WithAlpha(color.a * share); };
  use(Brush::Round({0, 0}, 1, {{0, faded(1)}, {0.35f, faded(0.78f)}, {0.65f, faded(0.32f)}, {0.85f, faded(0.08f)}, {1, faded(0)}}));
  cairo_set_operator(cr, operatorOf(blend));
  cairo_rectangle(cr, -1, -1, 2, 2);
  cairo_fill(cr);
  cairo_restore(cr);
}

void Canvas::Draw(const Canvas& picture, Vec2 at, float scale, float alpha, Blend blend, float degrees) {
  cairo_save(cr);
  cairo_translate(cr, at.x, at.y);
  cairo_rotate(cr, degrees * Engine::pi / 180);
  cairo_scale(cr, scale, scale);
  auto paint = [&] {
    cairo_set_source_surface(cr, picture.surface, 0, 0);
    // Dots that fall on dots need no smoothing. A picture with other dots to the unit still comes
    // out at its size in units, but has to be resampled.
    cairo_pattern_set_filter(
      cairo_get_source(cr), scale == 1 && degrees == 0 && picture.dots == dots ? CAIRO_FILTER_FAST : CAIRO_FILTER_GOOD);
    cairo_paint_with_alpha(cr, alpha);
  };
  if (isMixed(blend)) {
    cairo_new_path(cr);
    // One unit larger on each side, for the edge that turning and smoothing spread outwards.
    cairo_rectangle(cr, -1, -1, picture.width + 2, picture.height + 2);
    mix(blend, paint);
  } else {
    cairo_set_operator(cr, operatorOf(blend));
    paint();
  }
  cairo_restore(cr);
}

// Cairo keeps saved states on a stack, so these must end in reverse order. The canvas must not be
// moved meanwhile, as the guard points to it.
Canvas::State::State(Canvas* canvas) : canvas(canvas) { cairo_save(canvas->cr); }
Canvas::State::~State() {
  if (canvas) cairo_restore(canvas->cr);
}

Canvas::State Canvas::Clip(const Points& area) {
  // Made before the clip, so that its end takes the clip away again.
  State state(this);
  trace(area, true);
  cairo_clip(cr);
  return state;
}

Canvas::State Canvas::Place(Vec2 at, float scale, float degrees, bool mirrored) {
  State state(this);
  cairo_translate(cr, at.x, at.y);
  cairo_rotate(cr, degrees * Engine::pi / 180);
  // Comes last, so points meet it first: they are scaled and mirrored, then turned, then moved. At
  // (100, 50) with scale 2 and 90 degrees, (1, 0) ends at (100, 52).
  cairo_scale(cr, mirrored ? -scale : scale, scale);
  return state;
}

Canvas::Bent Canvas::Bend(std::function<Vec2(Vec2)> map) {
  cairo_matrix_t m;
  cairo_get_matrix(cr, &m);
  // The six numbers of the matrix, in the order in which `trace` hands them back. There is one
  // bend at a time: a second replaces the first, and the end of either leaves none.
  std::copy_n(&m.xx, 6, bendPlace);
  bend = std::move(map);
  return Bent(this);
}

Canvas::Sheet::Sheet(Canvas* canvas, float alpha, Points mask) : canvas(canvas), alpha(alpha), mask(std::move(mask)) {
  cairo_push_group(canvas->cr);
}

Canvas::Sheet::~Sheet() {
  // The placement and clip from the start of the sheet are back after this, so the mask is traced
  // in them. Guards made inside must have ended before.
  cairo_pop_group_to_source(canvas->cr);
  if (mask.empty()) {
    cairo_paint_with_alpha(canvas->cr, alpha);
  } else {
    // The finished sheet is the colour of one fill, so its soft edge is applied once and not per
    // shape. `alpha` has no effect with a mask.
    canvas->trace(mask, true);
    cairo_fill(canvas->cr);
  }
}

namespace {

// Letters one by one, so that they can stand apart; the path ends up in `cr`, starting at (0, 0).
float traceText(cairo_t* cr, const std::string& text, float spacing) {
  // The caller must hold `textMutex` and have set font and size.
  float x = 0;
  for (size_t i = 0; i < text.size();) {
    // The bytes of one UTF-8 character: those that follow the first have the form 10xxxxxx. For C3
    // A9 this counts 2.
    size_t n = 1;
    while (i + n < text.size() && ((unsigned char)text[i + n] & 0xC0) == 0x80) n++;
    std::string letter = text.substr(i, n);
    cairo_text_extents_t e;
    cairo_text_extents(cr, letter.c_str(), &e);
    cairo_move_to(cr, x, 0);
    cairo_text_path(cr, letter.c_str());
    x += (float)e.x_advance + spacing;
    i += n;
  }
  // The gap after the last letter does not belong to the width.
  return x - spacing;
}

}

std::vector<std::vector<Points>> Canvas::Letters(const std::string& text, float size, const std::string& font, float spacing) {
  // Only paths are wanted, so one unit of surface is enough.
  Canvas scratch(1, 1);
  std::lock_guard lock(textMutex);
  cairo_t* cr = scratch.cr;
  cairo_select_font_face(cr, font.c_str(), CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
  cairo_set_font_size(cr, size);
  std::vector<std::vector<Points>> letters;
  float x = 0;
  for (size_t i = 0; i < text.size();) {
    size_t n = 1;
    while (i + n < text.size() && ((unsigned char)text[i + n] & 0xC0) == 0x80) n++;
    cairo_new_path(cr);
    float width = traceText(cr, text.substr(i, n), 0);
    // Flattened, curves become short lines, and moves, lines and closings are all that is left to
    // read.
    cairo_path_t* path = cairo_copy_path_flat(cr);
    // Added for a space too, which stays empty, so letters keep their index.
    auto& letter = letters.emplace_back();
    // Each entry is a header with its points behind it; its length counts the header as well.
    for (int k = 0; k < path->num_data; k += path->data[k].header.length) {
      auto* data = &path->data[k];
      if (data->header.type == CAIRO_PATH_MOVE_TO) letter.emplace_back();
      if (data->header.type == CAIRO_PATH_MOVE_TO || data->header.type == CAIRO_PATH_LINE_TO)
        letter.back().push_back({(float)data[1].point.x + x, (float)data[1].point.y});
    }
    // Cairo puts a move after each closing, which leaves a part of a single point.
    std::erase_if(letter, [](const Points& p) { return p.size() < 3; });
    cairo_path_destroy(path);
    x += width + spacing;
    i += n;
  }
  return letters;
}

void Canvas::Fill(const std::vector<Points>& areas, const Brush& brush, Blend blend) {
  // All areas form one path, and a hole is a part that runs against the one around it.
  cairo_new_path(cr);
  for (auto& area : areas) trace(area, true, true);
  use(brush);
  cairo_set_operator(cr, operatorOf(blend));
  cairo_fill(cr);
  cairo_set_operator(cr, CAIRO_OPERATOR_OVER);
}

void Canvas::Outline(const std::vector<Points>& areas, float width, const Brush& brush) {
  cairo_new_path(cr);
  for (auto& area : areas) trace(area, true, true);
  use(brush);
  cairo_set_line_width(cr, width * lineScale);
  cairo_stroke(cr);
}

float Canvas::TextWidth(const std::string& text, float size, const std::string& font, float spacing) {
  Canvas scratch(1, 1);
  std::lock_guard lock(textMutex);
  cairo_select_font_face(scratch.cr, font.c_str(), CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
  cairo_set_font_size(scratch.cr, size);
  return traceText(scratch.cr, text, spacing);
}

void Canvas::Text(const std::string& text, Vec2 at, float size, const Brush& brush, const std::string& font, bool centred, float outline,
  const Brush& outlineBrush, float spacing) {
  // TextWidth takes the lock itself, so it has to be done before the lock below, which cannot be
  // taken twice.
  float left = centred ? at.x - TextWidth(text, size, font, spacing) / 2 : at.x;
  cairo_save(cr);
  cairo_path_t* path;
  {
    std::lock_guard lock(textMutex);
    cairo_select_font_face(cr, font.c_str(), CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(cr, size);
    cairo_new_path(cr);
    cairo_translate(cr, left, at.y);
    traceText(cr, text, spacing);
    // Moved back so that the brushes are measured in the caller's placement; the letters stay
    // where they were traced.
    cairo_translate(cr, -left, -at.y);
    path = cairo_copy_path(cr);
  }
  if (outline > 0) {
    use(outlineBrush);
    // Half of the line lies inside the letters and is covered by the fill, so twice the width
    // leaves `outline` visible.
    cairo_set_line_width(cr, outline * 2);
    cairo_stroke(cr);
    // Stroking used up the path.
    cairo_append_path(cr, path);
  }
  use(brush);
  cairo_fill(cr);
  cairo_path_destroy(path);
  cairo_restore(cr);
}

// The memory belongs to the surface and goes with it. Flushing brings it up to date before it is
// read or written.
uint32_t* Canvas::Pixels() {
  cairo_surface_flush(surface);
  cairo_surface_mark_dirty(surface);
  return (uint32_t*)cairo_image_surface_get_data(surface);
}

const uint32_t* Canvas::Pixels() const {
  cairo_surface_flush(surface);
  return (const uint32_t*)cairo_image_surface_get_data(surface);
}

Canvas Canvas::Copy() const { return Cut(0, 0, width, height); }

Canvas Canvas::Cut(int x, int y, int w, int h) const {
  // Takes the thread's current dots, not those of this canvas. Parts outside the picture stay
  // transparent.
  Canvas out(w, h);
  out.Draw(*this, {(float)-x, (float)-y});
  return out;
}

// Averages whole areas: cairo's own filters alias when a picture becomes much smaller.
Canvas Canvas::Scaled(int w, int h) const {
  Canvas out(w, h);
  auto* from = Pixels();
  auto* to = out.Pixels();
  int across = DotsAcross(), down = DotsDown(), newAcross = out.DotsAcross(), newDown = out.DotsDown();
  float sx = (float)across / newAcross, sy = (float)down / newDown;
  // To enlarge there is nothing to average. The factor comes from the width alone, so the height
  // should be in proportion.
  if (sx < 1 || sy < 1) {
    out.Draw(*this, {}, (float)w / width);
    return out;
  }
  // Rows first, all their parts side by side.
  std::vector<float> sums(static_cast<size_t>(across) * 4);
  for (int y = 0; y < newDown; y++) {
    // From 5 rows to 2, the first new row covers 0 to 2.5: two rows in full and half of the third.
    // The bound keeps rounding from reaching a row past the last.
    float top = y * sy, bottom = std::min<float>((y + 1) * sy, down);
    std::fill(sums.begin(), sums.end(), 0.f);
    for (int v = (int)top; v < bottom; v++) {
      float weight = std::min<float>(v + 1, bottom) - std::max<float>(v, top);
      // Rows of this format have no padding in cairo, so one is exactly `across` dots long.
      auto* row = reinterpret_cast<const uint8_t*>(from + static_cast<size_t>(v) * across);
      for (size_t i = 0; i < sums.size(); i++) sums[i] += weight * row[i];
    }
    for (int x = 0; x < newAcross; x++) {
      float left = x * sx, right = std::min<float>((x + 1) * sx, across), sum[4] = {}, share = 1 / ((right - left) * (bottom - top));
      for (int u = (int)left; u < right; u++) {
        float weight = std::min<float>(u + 1, right) - std::max<float>(u, left);
        for (int c = 0; c < 4; c++) sum[c] += weight * sums[u * 4 + c];
      }
      // Averaged premultiplied, so transparent dots lend no colour to their neighbours.
      uint32_t p = 0;
      for (int c = 0; c < 4; c++) p |= static_cast<uint32_t>(sum[c] * share + 0.5f) << (8 * c);
      to[y * newAcross + x] = p;
    }
  }
  return out;
}

// Three box blurs come close to a bell curve at the same cost for every radius. All columns go down side by side.
static void blurDown(std::vector<uint32_t>& picture, int across, int down, int radius) {
  size_t width = (size_t)across * 4;
  // Division by `size` as a multiplication with 24 bits of fraction. For radius 2, five bytes of
  // 255 give (1275 + 2) * 3355443, just under 32 bits, and shifted 255.
  uint32_t size = 2 * radius + 1, share = (1u << 24) / size;
  auto* bytes = reinterpret_cast<uint8_t*>(picture.data());
  std::vector<uint8_t> before(width * down);
  std::vector<uint32_t> sums(width);
  // Beyond the ends the outermost row repeats, so edges do not fade.
  auto row = [&](int y) { return before.data() + std::clamp(y, 0, down - 1) * width; };
  for (int round = 0; round < 3; round++) {
    // The sums need the rows as they were before this round, and `bytes` is overwritten on the way
    // down.
    std::copy_n(bytes, before.size(), before.data());
    std::fill(sums.begin(), sums.end(), 0);
    uint32_t* sum = sums.data();
    for (int y = -radius; y <= radius; y++) {
      const uint8_t* in = row(y);
      for (size_t i = 0; i < width; i++) sum[i] += in[i];
    }
    for (int y = 0; y < down; y++) {
      const uint8_t *in = row(y + radius + 1), *out = row(y - radius);
      uint8_t* to = bytes + y * width;
      for (size_t i = 0; i < width; i++) {
        to[i] = (sum[i] + size / 2) * share >> 24;
        // The window moves by one row, which costs the same for every radius. A negative
        // difference wraps around in the unsigned sum and still comes out right.
        sum[i] += in[i] - out[i];
      }
    }
  }
}

// Swaps rows and columns; a second call with the sizes swapped undoes it.
static std::vector<uint32_t> turned(const uint32_t* picture, int across, int down) {
  constexpr int block = 32;                    // so much of both stays at hand
  std::vector<uint32_t> out((size_t)across * down);
  for (int top = 0; top < down; top += block)
    for (int left = 0; left < across; left += block)
      for (int y = top; y < std::min(top + block, down); y++)
        for (int x = left; x < std::min(left + block, across); x++) out[(size_t)x * down + y] = picture[(size_t)y * across + x];
  return out;
}

void Canvas::Blur(float radius) {
  // At least 1, so even a radius of 0 softens a little. Radius 4 at one dot to the unit gives 2.
  int r = std::max(1, (int)std::lround(radius * 0.6f * dots)), across = DotsAcross(), down = DotsDown();
  auto* data = Pixels();
  // Blurring works down columns only, so the picture is turned for the rows, then turned back for
  // the columns.
  auto picture = turned(data, across, down);
  blurDown(picture, down, across, r);
  picture = turned(picture.data(), down, across);
  blurDown(picture, across, down, r);
  std::ranges::copy(picture, data);
}

Canvas Canvas::Silhouette(Color color) const {
  Canvas out = Copy();
  // With a colour that is not opaque, some of the old one would stay.
  out.FillAll(color, Blend::Inside);
  return out;
}

bool Canvas::Save(const std::filesystem::path& file) const {
  auto* pixels = Pixels();
  int width = DotsAcross(), height = DotsDown();
  // Any other ending gives a PNG.
  bool jpeg = file.extension() == ".jpg";
  int channels = jpeg ? 3 : 4;
  std::vector<uint8_t> rows((size_t)width * height * channels);
  for (size_t i = 0; i < (size_t)width * height; i++) {
    uint32_t p = pixels[i], a = p >> 24;
    for (int c = 0; c < 3; c++) {
      // PNG wants colours that are not premultiplied: 64 at alpha 128 becomes 128. JPEG has no
      // alpha and keeps them as they are, as if on black.
      uint32_t v = (p >> (8 * (2 - c))) & 255;
      rows[i * channels + c] = jpeg || a == 0 || a == 255 ? v : std::min<uint32_t>(255, (v * 255 + a / 2) / a);
    }
    if (!jpeg) rows[i * channels + 3] = a;
  }
  std::unique_ptr<FILE, int (*)(FILE*)> out(fopen(file.c_str(), "wb"), fclose);
  if (!out) return false;
  if (jpeg) {
    jpeg_compress_struct c;
    jpeg_error_mgr error;
    c.err = jpeg_std_error(&error);
    jpeg_create_compress(&c);
    jpeg_stdio_dest(&c, out.get());
    c.image_width = width;
    c.image_height = height;
    c.input_components = 3;
    c.in_color_space = JCS_RGB;
    jpeg_set_defaults(&c);
    jpeg_set_quality(&c, 91, TRUE);
    c.comp_info[0].h_samp_factor = c.comp_info[0].v_samp_factor = 1;   // saturated lines keep their edge
    jpeg_start_compress(&c, TRUE);
    while (c.next_scanline < c.image_height) {
      JSAMPROW row = &rows[(size_t)c.next_scanline * width * 3];
      jpeg_write_scanlines(&c, &row, 1);
    }
    jpeg_finish_compress(&c);
    jpeg_destroy_compress(&c);
  } else {
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // Errors in libpng jump back to here; `out` closes the file on return.
    if (setjmp(png_jmpbuf(png))) {
      png_destroy_write_struct(&png, &info);
      return false;
    }
    png_init_io(png, out.get());
    png_set_IHDR(
      png, info, width, height, 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_UP);          // trying all of them takes twice as long for the same size
    png_set_compression_strategy(png, Z_RLE);  // figures on nothing: looking for more than runs makes them no smaller
    png_write_info(png, info);
    for (int y = 0; y < height; y++) png_write_row(png, &rows[(size_t)y * width * 4]);
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
  }
  // Writes are buffered, so a full disk may show only now.
  return fflush(out.get()) == 0 && !ferror(out.get());
}

}
