#include "../Shader.h"

// The ribbon between two notes, with light that runs along it in time with the music.
static Engine::Shader noteLine("NoteLine", R"(
uniform float _Alpha, _SoundTime;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  float wave = 0.5 + 0.5 * sin((uv.y * 2.0 - _SoundTime * 1.5) * 6.2831853);
  return (c + vec4(vec3(0.12 * wave * c.a), 0.0)) * _Alpha;
})",
  {{"_Alpha", 1}});

// The same while the finger holds it.
static Engine::Shader noteLineHighlight("NoteLineHighlight", R"(
uniform float _Alpha, _SoundTime;
vec4 Shade() {
  vec4 c = Surface(uv) * tint;
  float wave = 0.5 + 0.5 * sin((uv.y * 2.0 - _SoundTime * 4.0) * 6.2831853);
  float middle = 1.0 - abs(uv.x * 2.0 - 1.0);
  return vec4(min(c.rgb * 1.15 + (0.2 + 0.35 * wave) * middle * c.a, vec3(c.a)), c.a) * _Alpha;
})",
  {{"_Alpha", 1}});
