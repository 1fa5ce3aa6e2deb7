#pragma once
// Shaders are small GLSL functions registered by name, one file each (see shaders/):
//
//   static Engine::Shader grey("Custom/Grey", R"(
//   vec4 Shade() { vec4 c = Surface(uv) * tint; return vec4(vec3(dot(c.rgb, vec3(.3, .59, .11))), c.a); })");
//
// They work on pictures, texts and panels alike. Colours are multiplied with their opacity throughout. What they can use:
//   vec4 Surface(vec2 at)   what the graphic shows there, not tinted
//   vec2 uv                 where this pixel lies in the texture
//   vec2 local              where it lies in the element, (0, 0) lower left to (1, 1)
//   vec4 tint               the colour of the graphic
//   vec3 normal             three numbers that a vertex modifier may set, on pictures without rounding; else (0, 1, 1)
//   vec4 Tex(sampler2D t, vec2 at)   another picture
// Uniforms are declared as usual and filled from the material by name; `defaults` are the values of a new material.
#include <initializer_list>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

class Shader {
public:
  Shader(std::string_view name, std::string_view source, std::initializer_list<std::pair<const char*, float>> defaults = {});
  Shader(const Shader&) = delete;
  static const Shader* Find(std::string_view name);      // none when there is none
  static const std::vector<const Shader*>& All();

  const std::string_view name, source;
  const std::vector<std::pair<const char*, float>> defaults;
  const int number;
};

}
