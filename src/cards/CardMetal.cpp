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

CardMetal CardMetal::Of(Rarity rarity) {
  if (CardRarityExtention::IsPlatinumColor(rarity)) return {{}, {}, MaterialRef::find("Card/Rainbow")};
  auto [light, dark] = CardRarityExtention::ColorsOf(rarity);
  return {light, dark, {}};
}
