/*
 * Converts vectors, colours, rectangles and edges from and to text, packs colours into bytes, and
 * builds and inverts placements. The FromText functions for plain numbers share ReadFloats and
 * choose a meaning by how many numbers it found. A value is left untouched when its FromText
 * returns false. A colour may stand for a palette role, which is kept as a role in text but
 * resolved when packed.
 */
#include "Math.h"
#include "Palette.h"
#include <charconv>
#include <fmt/format.h>
#include <span>

namespace Engine {

// Reads numbers separated by commas; how many there were, or -1 when something else stands there.
static int ReadFloats(std::string_view text, std::span<float> numbers) {
  size_t count = 0;
  // With three slots, "1,2" returns 2, but "1,2,3,4" fills all three, finds a comma where the text
  // should end and falls out of the loop to -1. Empty text and a trailing comma fail as well,
  // because a number must follow.
  while (count < numbers.size()) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    auto [rest, error] = std::from_chars(text.data(), text.data() + text.size(), numbers[count]);
    if (error != std::errc{}) return -1;
    ++count;
    text.remove_prefix(rest - text.data());
    while (text.starts_with(' ')) text.remove_prefix(1);
    if (text.empty()) return static_cast<int>(count);
    if (text.front() != ',') return -1;
    text.remove_prefix(1);
  }
  return -1;
}

bool Vec2::FromText(Vec2& value, std::string_view text) {
  float n[2];
  switch (ReadFloats(text, n)) {
    case 1: value = {n[0], n[0]}; return true;
    case 2: value = {n[0], n[1]}; return true;
    default: return false;
  }
}
std::string Vec2::ToText() const { return fmt::format("{},{}", x, y); }

bool Vec3::FromText(Vec3& value, std::string_view text) {
  float n[3];
  switch (ReadFloats(text, n)) {
    case 1: value = {n[0], n[0], n[0]}; return true;
    // Two numbers leave z at 0, while one number fills all three: "2" reads as 2,2,2 but "2,2" as
    // 2,2,0.
    case 2: value = {n[0], n[1], 0}; return true;
    case 3: value = {n[0], n[1], n[2]}; return true;
    default: return false;
  }
}
std::string Vec3::ToText() const { return fmt::format("{},{},{}", x, y, z); }

uint32_t Color::Packed() const {
  if (IsRole()) return OfRole().Packed();
  // Adding 0.5 before the cast rounds to the nearest: a part of 0.5 gives 127.5 + 0.5 = 128. Parts
  // outside 0 to 1 are clamped first, so none spills into its neighbour's byte.
  auto byte = [](float part) { return static_cast<uint32_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

bool Color::FromText(Color& value, std::string_view text) {
  static constexpr struct {
    std::string_view name;
    uint32_t rgba;
  } names[] = {{"white", 0xffffffff}, {"black", 0x000000ff}, {"red", 0xff0000ff}, {"green", 0x008000ff}, {"blue", 0x0000ffff},
    {"yellow", 0xffff00ff}, {"orange", 0xffa500ff}, {"purple", 0x800080ff}, {"cyan", 0x00ffffff}, {"aqua", 0x00ffffff},
    {"magenta", 0xff00ffff}, {"fuchsia", 0xff00ffff}, {"grey", 0x808080ff}, {"gray", 0x808080ff}, {"silver", 0xc0c0c0ff},
    {"lime", 0x00ff00ff}, {"maroon", 0x800000ff}, {"navy", 0x000080ff}, {"olive", 0x808000ff}, {"teal", 0x008080ff}, {"brown", 0xa52a2aff},
    {"darkblue", 0x0000a0ff}, {"lightblue", 0xadd8e6ff}, {"clear", 0x00000000}};
  if (text.starts_with('@')) {
    auto slash = text.find('/');
    // The slash position counts the '@' too, so the name is one shorter: in "@ab/0.4" the slash is
    // at 3 and the name has 2 characters.
    int role = Palette::Find(text.substr(1, slash == text.npos ? slash : slash - 1));
    float alpha = 1;
    if (role < 0 || (slash != text.npos && ReadFloats(text.substr(slash + 1), {&alpha, 1}) != 1)) return false;
    value = Palette::Role(role, alpha);
    return true;
  }
  uint32_t rgba = 0;
  if (text.starts_with('#')) {
    auto digits = text.substr(1);
    auto [rest, error] = std::from_chars(digits.data(), digits.data() + digits.size(), rgba, 16);
    // Parsing stops at the first character that is no hex digit, so the end must be checked as
    // well to refuse "#12g".
    if (error != std::errc{} || rest != digits.data() + digits.size()) return false;
    switch (digits.size()) {
      // Times 17 repeats a hex digit: f becomes 15 * 17 = 255, so "#f00" equals "#ff0000". Without
      // an alpha digit the colour is opaque.
      case 3: rgba = ((rgba >> 8 & 15) * 17) << 24 | ((rgba >> 4 & 15) * 17) << 16 | ((rgba & 15) * 17) << 8 | 255; break;
      case 4:
        rgba = ((rgba >> 12 & 15) * 17) << 24 | ((rgba >> 8 & 15) * 17) << 16 | ((rgba >> 4 & 15) * 17) << 8 | (rgba & 15) * 17;
        break;
      case 6: rgba = rgba << 8 | 255; break;
      case 8: break;
      default: return false;
    }
  } else {
    auto named = std::ranges::find(names, text, [](auto& item) { return item.name; });
    if (named == std::end(names)) return false;
    rgba = named->rgba;
  }
  // Red is in the top byte and alpha in the lowest; the shift drops alpha and leaves the order
  // that Hex takes.
  value = Hex(rgba >> 8, (rgba & 255) / 255.f);
  return true;
}
std::string Color::ToText() const {
  // The role's number is its distance below firstRole: a red part of -1003 gives role 3.
  if (IsRole()) return fmt::format("@{}/{}", Palette::NameOf(static_cast<int>(firstRole - r)), a);
  auto bytes = Packed();
  // Packed keeps red in the lowest byte, so the bytes are written from the low end up to give
  // "#RRGGBBAA".
  return fmt::format("#{:02x}{:02x}{:02x}{:02x}", bytes & 255, bytes >> 8 & 255, bytes >> 16 & 255, bytes >> 24);
}

bool Rect::FromText(Rect& value, std::string_view text) {
  float n[4];
  if (ReadFloats(text, n) != 4) return false;
  value = {n[0], n[1], n[2], n[3]};
  return true;
}
std::string Rect::ToText() const { return fmt::format("{},{},{},{}", x, y, width, height); }

bool Edges::FromText(Edges& value, std::string_view text) {
  float n[4];
  switch (ReadFloats(text, n)) {
    case 1: value = {n[0], n[0], n[0], n[0]}; return true;
    // "10,4" becomes left 10, top 4, right 10, bottom 4.
    case 2: value = {n[0], n[1], n[0], n[1]}; return true;
    case 4: value = {n[0], n[1], n[2], n[3]}; return true;
    default: return false;
  }
}
std::string Edges::ToText() const { return fmt::format("{},{},{},{}", left, top, right, bottom); }

// The columns are the turned axes, each stretched by its own scale. A point is therefore scaled
// first, then turned, then moved.
Placement Placement::Make(Vec3 position, Vec3 euler, Vec3 scale) {
  Placement p;
  // A turn about z alone needs one sine and cosine, and no turn at all keeps the exact unit axes
  // that a new Placement has.
  if (euler.x == 0 && euler.y == 0) {
    if (euler.z != 0) {
      float c = std::cos(euler.z * pi / 180), s = std::sin(euler.z * pi / 180);
      p.x = {c, s, 0};
      p.y = {-s, c, 0};
    }
  } else {
    // Turned about z, then x, then y.
    float cx = std::cos(euler.x * pi / 180), sx = std::sin(euler.x * pi / 180);
    float cy = std::cos(euler.y * pi / 180), sy = std::sin(euler.y * pi / 180);
    float cz = std::cos(euler.z * pi / 180), sz = std::sin(euler.z * pi / 180);
    p.x = {cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz};
    p.y = {-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz};
    p.z = {sy * cx, -sx, cy * cx};
  }
  p.x = p.x * scale.x;
  p.y = p.y * scale.y;
  p.z = p.z * scale.z;
  p.origin = position;
  return p;
}

Vec2 Placement::InvertFlat(Vec2 world) const {
  // Solves the two equations for x and y by their determinant; the z column plays no part because
  // the point has z = 0. With both axes scaled by 2 and the origin at (10, 0), world (14, 6) gives
  // dx 4, dy 6 and determinant 4, hence (2, 3).
  float determinant = x.x * y.y - y.x * x.y;
  if (determinant == 0) return {};
  float dx = world.x - origin.x, dy = world.y - origin.y;
  return {(dx * y.y - dy * y.x) / determinant, (dy * x.x - dx * x.y) / determinant};
}

}
