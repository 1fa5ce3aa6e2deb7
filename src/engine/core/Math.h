#pragma once
// Vectors, colours, rectangles and the 3×4 placement of scene objects. Right-handed for the eye: x right, y up, z away.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

constexpr float pi = 3.14159265358979f;

struct Vec2 {
  float x = 0, y = 0;
  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
  constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr bool operator==(const Vec2&) const = default;
  float Length() const { return std::sqrt(x * x + y * y); }
  static bool FromText(Vec2& value, std::string_view text);   // "3,4" or one number for both
  std::string ToText() const;
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
  constexpr operator Vec2() const { return {x, y}; }
  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
  constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  constexpr bool operator==(const Vec3&) const = default;
  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  static bool FromText(Vec3& value, std::string_view text);
  std::string ToText() const;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr bool operator==(const Color&) const = default;
  constexpr Color operator*(Color o) const {
    Color p = Plain(), q = o.Plain();
    return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a};
  }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  static Color Hex(uint32_t rgb, float alpha = 1) {
    return {((rgb >> 16) & 255) / 255.f, ((rgb >> 8) & 255) / 255.f, (rgb & 255) / 255.f, alpha};
  }
  uint32_t Packed() const;                                      // bytes r, g, b, a in memory order
  // "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA", a plain name such as "white", or "@role" and "@role/0.4"; false for anything else.
  static bool FromText(Color& value, std::string_view text);
  std::string ToText() const;

  // A role of the palette (Palette.h) stands in the red part, far below any colour. Mixing and packing see what it means.
  static constexpr float firstRole = -1000;
  constexpr bool IsRole() const { return r <= firstRole; }
  constexpr Color Plain() const { return IsRole() ? OfRole() : *this; }

private:
  Color OfRole() const;
};

template<class T> constexpr T Lerp(T a, T b, float t) { return a + (b - a) * t; }
constexpr Color Lerp(Color a, Color b, float t) {
  a = a.Plain();
  b = b.Plain();
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// Lower left corner and size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
  constexpr bool operator==(const Rect&) const = default;
  static bool FromText(Rect& value, std::string_view text);
  std::string ToText() const;
};

// Left, top, right, bottom: padding, sprite borders, insets.
struct Edges {
  float left = 0, top = 0, right = 0, bottom = 0;
  constexpr bool operator==(const Edges&) const = default;
  static bool FromText(Edges& value, std::string_view text);   // one number for all, "horizontal,vertical", or all four
  std::string ToText() const;
};

// Placement of an object: columns x, y, z and the origin.
struct Placement {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;
  constexpr Vec3 Apply(Vec3 p) const { return x * p.x + y * p.y + z * p.z + origin; }
  constexpr Vec3 ApplyDirection(Vec3 p) const { return x * p.x + y * p.y + z * p.z; }
  constexpr Placement operator*(const Placement& inner) const {
    return {ApplyDirection(inner.x), ApplyDirection(inner.y), ApplyDirection(inner.z), Apply(inner.origin)};
  }
  static Placement Make(Vec3 position, Vec3 eulerDegrees, Vec3 scale);
  // The point of this object's own z = 0 plane whose x and y are the given world ones. A scale of 0 gives the origin.
  Vec2 InvertFlat(Vec2 world) const;
};

}
