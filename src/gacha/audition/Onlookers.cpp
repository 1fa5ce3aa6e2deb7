#include "Onlookers.h"
#include "engine/core/Clock.h"
#include "live/view/LightShow.h"

namespace ovo::Gacha {

void Onlookers::Draw(DrawBuffer& buffer, const Placement& at, float) {
  constexpr double beatsPerSecond = 2;
  LightShow show{.beat = static_cast<float>(std::fmod(Time::ScaledSeconds() * beatsPerSecond, 4096)), .crowdLow = low};
  auto box = Host().Bounds();
  show.AddCrowd(buffer, at, {box.width, box.height});
}

}

DEFINE_COMPONENT(ovo::Gacha::Onlookers)
