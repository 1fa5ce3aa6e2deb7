#include "../Shader.h"

// From the picture (0) to a second one (1).
static Engine::Shader crossFade("Custom/CrossFade", R"(
uniform sampler2D _Texture2;
uniform float _Blend;
vec4 Shade() { return mix(Surface(uv), Tex(_Texture2, uv), clamp(_Blend, 0.0, 1.0)) * tint; }
)");
