#pragma once
#include "engine/anim/Clip.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

namespace Raids {

// A boss shows up behind a square.
class RaidBossAppearAnimation : public Component {
  DECLARE_COMPONENT(RaidBossAppearAnimation, Component)
  FIELD(bossImage, Ref<RawImage>);
  FIELD(line, Ref<Panel>);
  FIELD(bosslineColors, std::vector<Color>);    // by RaidBossType, as the signs
  FIELD(bossTypes, std::vector<Ref<Object>>);
  FIELD(bossAppearAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  Task<> PlayAsync(int64_t bossPartyId);        // a tap shows its end at once
};

}
