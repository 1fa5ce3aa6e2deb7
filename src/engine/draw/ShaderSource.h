#pragma once
// Puts the GLSL text of a program together.
#include <string>
#include <string_view>

namespace Engine {

constexpr int anySurface = -1, plainSurface = 4;      // besides the kinds of Surface; a plain one has no picture
std::string VertexSource();
// `shade` is the function of a registered shader, empty for the ordinary look.
std::string FragmentSource(std::string_view shade, int surface, bool masking, bool fading);

}
