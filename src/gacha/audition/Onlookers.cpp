/*
 * Draws the crowd of a light show into this graphic and fades it to the opacity asked for.
 */
#include "Onlookers.h"
#include "engine/core/Clock.h"
#include "live/view/LightShow.h"

namespace ovo::Gacha {

void Onlookers::Draw(DrawBuffer& buffer, const Placement& at, float opacity) {
  constexpr double beatsPerSecond = 2;
  LightShow show{.beat = static_cast<float>(std::fmod(Time::ScaledSeconds() * beatsPerSecond, 4096)), .crowdLow = low};
  auto box = Host().Bounds();
  auto first = buffer.VertexCount();
  show.AddCrowd(buffer, at, {box.width, box.height});
  // The crowd's vertices are faded afterwards, through their top byte: alpha 200 at opacity 0.5
  // becomes 100.
  for (auto& vertex : buffer.VerticesFrom(first))
    vertex.color = (vertex.color & 0xffffff) | static_cast<uint32_t>(static_cast<float>(vertex.color >> 24) * opacity + 0.5f) << 24;
}

}

DEFINE_COMPONENT(ovo::Gacha::Onlookers)
