/*
 * Puts together the three shaders that draw an idol, from pieces of GLSL. `moves` and `stands`
 * each hold a Shade that calls Look, which they only declare; the piece appended after them
 * defines it. "Idol/Alive" moves her and works out faces and light at each pixel. "Idol/Lit" does
 * the same standing still, to be painted into a texture, and "Idol/Kept" moves that texture.
 * LivingIdol.cpp picks among them by name and fills in the uniforms.
 */
#include "engine/draw/Shader.h"
#include <string>

// She breathes, leans a little and lets hair and skirt follow; the lower edge stands still. Eyes and mouth may come from two faces.
// In stories she may be a shadow, or a bad picture on a screen; small ones in lists are still. Look(at) is what she looks like where
// she does not move.
static constexpr std::string_view moves = R"(
uniform float _Time;
uniform float _Phase;
uniform vec4 _Face;
uniform float _IsShadow;
uniform float _IsNoise;
uniform float _IsLog;
vec4 Look(vec2 at);
uniform vec4 _Head;
// Her head turns: what lies nearer to us goes further, and the neck follows. _Head: to the right and up, in pixels of her picture,
// and how far it leans to the right.
vec2 Turned(vec2 at) {
  vec2 size = vec2(176.0, 180.0) / _Face.zw, middle = _Face.xy + _Face.zw * vec2(0.5, 0.656);
  vec2 p = (at - middle) * size, neck = vec2(0.0, -80.0);
  float angle = _Head.z * smoothstep(-105.0, -50.0, p.y) * smoothstep(260.0, 150.0, length(p));
  p = neck + mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * (p - neck);
  vec2 from = (p - vec2(0.0, 12.0)) / vec2(122.0, p.y < 12.0 ? 116.0 : 138.0);
  float near = max(1.0 - dot(from, from), 0.0);
  return middle + (p - _Head.xy * near * (1.6 - 0.6 * near)) / size;
}
vec4 Shade() {
  vec2 at = uv;
  if (_IsLog < 0.5) {
    float height = uv.y, time = _Time + _Phase;
    float breath = 0.5 - 0.5 * Wave(time * 1.75);
    float chest = smoothstep(0.12, 0.52, height);
    float lean = Wave(time * 0.62) * 0.6 + Wave(time * 0.41 + 1.3) * 0.4;
    float far = abs(uv.x - 0.5) * 2.0;
    at.y -= 0.0052 * breath * chest;
    at.x -= 0.0068 * lean * height * height;
    at.x += 0.0026 * Wave(time * 1.25 + height * 5.0) * smoothstep(0.1, 0.7, far) * smoothstep(0.0, 0.25, height);
    if (_Face.z > 0.0) at = Turned(at);
  }
  float line = floor(uv.y * 130.0), jump = fract(sin(line * 12.9898 + floor(_Time * 14.0) * 78.233) * 43758.5453);
  at.x += _IsNoise * (jump - 0.5) * (jump > 0.9 ? 0.09 : 0.008);
  vec4 her = Look(at);
  her.rgb = mix(her.rgb, vec3(0.15, 0.12, 0.26) * her.a, _IsShadow);
  her.rgb = mix(her.rgb, vec3(dot(her.rgb, vec3(0.3, 0.59, 0.11))) * vec3(0.85, 1.0, 1.12), 0.55 * _IsNoise);
  return her * (1.0 - 0.28 * _IsNoise * mod(line, 2.0)) * tint;
}
)";
// Takes the place of `moves` when she is painted into a texture. It leaves out motion, shadow,
// noise and tint, because "Idol/Kept" adds them when it draws that texture; here they would be
// applied twice. _Time and _Face are declared although Shade doesn't use them: `looks` reads both
// and leaves the declaring to the piece before it.
static constexpr std::string_view stands = R"(
uniform float _Time;
uniform vec4 _Face;
vec4 Look(vec2 at);
vec4 Shade() { return Look(uv); }
)";

// Look first lets Her lay the face over the body, then Lit tints the result. _Face is the corner
// and the size of the face as parts of the picture; a width of 0 means no face. With _Face at
// (0.4, 0.7) and a size of (0.2, 0.2), the point (0.5, 0.8) lies at (0.5, 0.5) of the face and
// comes from _Eyes; below 0.325 it would come from _Mouth. Colours are already multiplied by
// alpha, so Her adds the face without scaling it, and Lit never lets a colour rise above her.a.
static constexpr std::string_view looks = R"(
uniform sampler2D _Eyes;
uniform sampler2D _Mouth;
uniform float _PlaceLight;
uniform sampler2D _Form;
uniform sampler2D _Outline;
uniform vec4 _Sun;
uniform vec4 _Key;
uniform vec4 _Rim;
uniform vec4 _Shade;
uniform vec4 _Clear;
uniform vec4 _Ground;
uniform float _Leaves;
// How far from the middle of her face: about 1 where her hair ends.
float FromFace(vec2 at) { return length((at - _Face.xy) / max(_Face.zw, vec2(0.001)) - vec2(0.5, 0.45)); }
// Light that found its way through leaves, which move a little. On her face it would hide what she feels, on her hair it would be spots.
float Dapple(vec2 at) {
  vec2 p = at * vec2(44.0, 40.0) + vec2(0.4 * Wave(_Time * 0.7), 0.3 * Wave(_Time * 0.5 + 1.0));
  float spots = Wave(p.x + 1.9 * Wave(p.y * 0.6)) * Wave(p.y + 1.6 * Wave(p.x * 0.55 + 2.0));
  return mix(0.6, smoothstep(-0.25, 0.85, spots), smoothstep(0.95, 1.5, FromFace(at)));
}
vec4 Her(vec2 at) {
  vec4 body = Surface(at);
  if (_Face.z <= 0.0) return body;
  vec2 on = (at - _Face.xy) / _Face.zw;
  if (on.x < 0.0 || on.y < 0.0 || on.x > 1.0 || on.y > 1.0) return body;
  vec4 face = mix(Tex(_Mouth, on), Tex(_Eyes, on), smoothstep(0.325, 0.35, on.y));      // between nose and mouth
  return face + body * (1.0 - face.a);
}
// 1 on skin, whose colour stands apart from that of hair and cloth however dark it is.
float Skin(vec4 her) {
  vec3 hue = her.rgb / max(max(her.r, her.g), max(her.b, 0.01));
  float red = hue.r - hue.g - 0.2, gold = hue.g - hue.b - 0.04;         // more of the first in the shade, of the other in the sun
  return smoothstep(0.9, 0.76, length(vec2(red * (red > 0.0 ? 3.5 : 6.0), gold * (gold > 0.0 ? 7.0 : 12.0))));
}
// Where pale cloth runs into its line or its shade it passes the same hue, but only for a dot.
float WideSkin(vec4 her, vec2 at) {
  float skin = Skin(her);
  if (skin <= 0.0 || FromFace(at) < 0.7) return skin;
  vec2 x = vec2(2.0 * _Face.z / 176.0, 0.0), y = vec2(0.0, 2.0 * _Face.w / 180.0);
  return min(skin, min(max(Skin(Surface(at + x)), Skin(Surface(at - x))), max(Skin(Surface(at + y)), Skin(Surface(at - y)))));
}
// She is round to the light of the place: warm on its side, in the colour of the air on the other one, and the ground shines up at her.
// What is round is told by her softened outlines. All of it only tints her: whatever is drawn on her stays as clear as it was. Skin
// turns to rose instead of the colour of the air. Along the edge that is turned to the light, inside of its line, runs a rim.
vec4 Lit(vec4 her, vec2 at) {
  vec2 x = vec2(0.035, 0.0), y = vec2(0.0, 0.035);
  vec2 outwards = vec2(Tex(_Form, at - x).a - Tex(_Form, at + x).a, Tex(_Form, at - y).a - Tex(_Form, at + y).a) * 2.0;
  float facing = dot(outwards, _Sun.xy), away = smoothstep(0.05, -0.6, facing), towards = smoothstep(0.1, 0.9, facing);
  float skin = WideSkin(her, at);
  vec3 grey = vec3(0.3, 0.59, 0.11), hue = her.rgb / max(max(her.r, her.g), max(her.b, 0.01));
  vec3 light = mix(_Key.rgb, _Shade.rgb, away) + _Ground.rgb * (max(-outwards.y, 0.0) + smoothstep(0.45, 0.1, uv.y)) * _Ground.a;
  if (_Leaves > 0.0) light *= mix(vec3(0.87, 0.87, 0.96), vec3(1.16, 1.12, 1.0), Dapple(at));
  // White cloth is cool in the shade, whatever the air.
  float white = smoothstep(0.8, 0.95, min(hue.g, min(hue.r, hue.b)));
  light = mix(light, max(dot(light, grey), 0.9 * _Clear.g) * vec3(0.99, 0.985, 1.04), 0.7 * white);
  light = mix(light, _Clear.rgb * mix(vec3(1.0), vec3(0.96, 0.84, 0.87), away), 0.9 * skin);
  // Faces are clear everywhere, and the hair around them nearly so.
  light = mix(light, max(light, _Clear.rgb * mix(vec3(1.0), vec3(0.87, 0.8, 0.9), away)), 0.85 * smoothstep(1.6, 0.7, FromFace(at)));
  // On her far side golden and orange only turn deeper: violet air would leave them grey.
  light = mix(light, dot(light, grey) * vec3(1.1, 0.97, 0.84), away * (1.0 - skin) * smoothstep(0.06, 0.36, hue.r - hue.b));
  vec3 lit = her.rgb * light * (1.0 + 0.09 * towards * _Rim.rgb);
  // Coloured light would leave cloth dusty.
  lit = max(mix(vec3(dot(lit, grey)), lit, 1.0 + 0.1 * (1.0 - skin)), vec3(0.0));
  lit /= sqrt(max(max(lit.r, max(lit.g, lit.b)) / max(her.a, 0.01), 1.0));     // cut off, yellow would turn acid
  if (facing > 0.0) {
    vec2 step = _Sun.xy / vec2(textureSize(_Outline, 0));
    float rim = max(Tex(_Outline, at + step * 1.4).a - Tex(_Outline, at + step * 5.6).a, 0.0) * smoothstep(0.0, 0.15, facing);
    lit = mix(lit, mix(hue, _Rim.rgb, 0.6) * her.a, rim * (1.0 - 0.5 * skin));
  }
  return vec4(min(mix(her.rgb, lit, _PlaceLight), vec3(her.a)), her.a);
}
vec4 Look(vec2 at) {
  vec4 her = Her(at);
  if (_PlaceLight <= 0.0) return her;
  if (her.a > 0.0) her = Lit(her, at);
  // Her shadow on whoever is behind her: a breath, or hands beside her would be grey.
  return her + (1.0 - her.a) * vec4(_Shade.rgb * vec3(0.5, 0.3, 0.35), 1.0) * 0.16 * _PlaceLight * Tex(_Form, at + _Sun.xy * 0.03 + vec2(0.0, 0.02)).a;
}
)";

// These must stay above the shaders that take them: within a source file such objects are built in
// the order in which they are written. The last one has a Look of a single lookup, since face and
// light are already in _Lit. It is given the moved point, so the painted face breathes and turns
// with the body.
static const std::string wholeSource = std::string(moves).append(looks), litSource = std::string(stands).append(looks),
                         keptSource = std::string(moves).append("uniform sampler2D _Lit;\nvec4 Look(vec2 at) { return Tex(_Lit, at); }\n");
// Zeros are the plain case: she moves, without shadow or noise, and with _PlaceLight at 0 Look
// returns before the costly Lit. _IsLog from 0.5 up skips breath, lean and the turning head. With
// _IsNoise at 1 the picture falls into 130 rows, which are shifted anew 14 times a second; about
// one in ten jumps by up to 0.045 of the width, the others by at most 0.004.
static Engine::Shader alive(
  "Idol/Alive", wholeSource, {{"_Phase", 0}, {"_IsShadow", 0}, {"_IsNoise", 0}, {"_IsLog", 0}, {"_PlaceLight", 0}, {"_Leaves", 0}});
// LitPicture asks for this name. SetPicture also takes the prefix "Idol/" as the sign that a
// material is already hers, so a shader renamed without it would have its material replaced.
static Engine::Shader lit("Idol/Lit", litSource);              // what is kept of her where the light does not move
// Besides _Lit it still needs _Face and _Head, by which Turned finds and moves the head.
static Engine::Shader kept("Idol/Kept", keptSource);          // and that in motion
