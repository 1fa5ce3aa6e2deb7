#include "CardMetal.h"
#include "engine/draw/Shader.h"

using namespace Engine;

// Rose, gold and sky run round a panel, whose places are told from its middle.
static Shader rainbow("Card/Rainbow", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local / uv;
  float turn = atan(p.y, p.x) * 0.31831 - _Time * 0.12, run = fract(turn) * 3.0, part = smoothstep(0.15, 0.85, fract(run));
  vec3 rose = vec3(1.0, 0.478, 0.784), gold = vec3(1.0, 0.847, 0.290), sky = vec3(0.353, 0.847, 1.0);
  vec3 hue = run < 1.0 ? mix(rose, gold, part) : run < 2.0 ? mix(gold, sky, part) : mix(sky, rose, part);
  hue = mix(hue, vec3(1.0), 0.8 * smoothstep(0.06, 0.0, abs(fract(turn * 2.0 + 0.3) - 0.5)));
  return tint * vec4(hue, 1.0) * Surface(uv).a;
})");

// Polished metal that mirrors a bright and a dark sky, with lozenges set into the middles of its sides, and a glint that wanders round.
static Shader polished("Card/Polished", R"(
uniform float _Time;
vec4 Shade() {
  vec2 p = local / uv, rim = uv - abs(local);
  float turn = atan(p.y, p.x) * 0.31831, sky = 0.5 + 0.5 * Wave(turn * 9.4248 - 0.9);
  vec3 color = mix(tint.rgb * vec3(0.86, 0.68, 0.42), mix(tint.rgb, vec3(tint.a), 0.62), smoothstep(0.15, 0.9, sky));
  vec2 along = local.x * local.x > local.y * local.y ? vec2(local.y, rim.x) : vec2(local.x, rim.y);
  float gem = 1.0 - abs(along.x) / 9.0 - abs(along.y - 2.6) / 2.6;
  color = mix(color, vec3(tint.a), smoothstep(0.0, 0.25, gem));
  color = mix(color, vec3(tint.a), 0.9 * smoothstep(0.07, 0.0, abs(fract(turn * 0.5 - _Time * 0.09) - 0.5)));
  return vec4(color, tint.a) * Surface(uv).a;
})");

CardMetal CardMetal::Of(Rarity rarity) {
  if (CardRarityExtention::IsPlatinumColor(rarity)) return {{}, {}, 6, Color::Hex(0xF58BFF), MaterialRef::find("Card/Rainbow")};
  auto [light, dark] = CardRarityExtention::ColorsOf(rarity);
  if (CardRarityExtention::IsMoreThanOrEqualGold(rarity)) return {light, light, 5, light, MaterialRef::find("Card/Polished")};
  return {light, dark, 3, {}, {}};
}
