#include "../Shader.h"

// A figure of a story: the face picture lies on the body at the given fractions. In shade, seen through a bad
// connection, or small in the backlog.
static Engine::Shader character("Character", R"(
uniform sampler2D _SubTex;
uniform float _ScaleX, _ScaleY, _PositionX, _PositionY, _Height, _IsShadow, _IsNoise, _IsLog, _Time;
vec4 Shade() {
  vec2 at = uv;
  float row = floor(at.y * max(_Height, 1.0) / 4.0);
  if (_IsNoise > 0.5) {
    float jump = fract(sin(row * 12.9898 + floor(_Time * 12.0) * 78.233) * 43758.5453);
    at.x += jump > 0.94 ? (jump - 0.97) * 0.8 : 0.0;
  }
  vec4 c = Surface(at);
  if (_ScaleX > 0.0 && _ScaleY > 0.0) {
    vec2 face = (at - vec2(_PositionX, _PositionY)) / vec2(_ScaleX, _ScaleY);
    if (face == clamp(face, 0.0, 1.0)) {
      vec4 over = Tex(_SubTex, face);
      c = over + c * (1.0 - over.a);
    }
  }
  if (_IsShadow > 0.5) c.rgb *= vec3(0.42, 0.40, 0.52);
  if (_IsNoise > 0.5) {
    float line = 0.82 + 0.18 * step(1.0, mod(row, 2.0));
    c = vec4(mix(vec3(dot(c.rgb, vec3(0.3, 0.59, 0.11))), c.rgb, 0.35) * vec3(0.85, 1.0, 1.08) * line, c.a) * 0.92;
  }
  return c * tint;
})");
