#include "../Shader.h"

// Turns the hue (in parts of the circle) and scales saturation and brightness by the three numbers of each vertex.
static Engine::Shader colorize("Colorize", R"(
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  float turn = normal.x * 6.2831853, cosine = cos(turn), sine = sin(turn);
  vec3 axis = vec3(0.57735);
  vec3 turned = c.rgb * cosine + cross(axis, c.rgb) * sine + axis * dot(axis, c.rgb) * (1.0 - cosine);
  float light = dot(turned, vec3(0.299, 0.587, 0.114));
  return vec4(clamp(mix(vec3(light), turned, normal.y) * normal.z, 0.0, c.a), c.a);
})");
