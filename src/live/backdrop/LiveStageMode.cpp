/*
 * Creates the manager of a background mode from its template, with "Live/Mode/Light" as fallback,
 * and draws plates of light centred on their own origin.
 */
#include "LiveStageMode.h"
#include "engine/scene/Layout.h"

LiveStageModeBase& LiveStageModeBase::Create(LiveBackgroundMode mode, Object& parent) {
  auto name = fmt::format("Live/Mode/{}", NameOf(mode));
  return *Layouts::Create<LiveStageModeBase>(Layouts::Has(name) ? name : "Live/Mode/Light", &parent);
}

void LightPlate::Draw(DrawList& list) {
  if (color.a <= 0) return;
  // The width alone decides: at 0 the screen's size replaces both dimensions.
  Vec2 all = size.x > 0 ? size : ObjectWorld::ScreenSize();
  list.At(sortingOrder)
    .AddPicture(Host().World(), {-all.x / 2, -all.y / 2, all.x, all.y}, {0, 0, 1, 1}, color, {nullptr, material.get(), additive});
}

DEFINE_COMPONENT(LightPlate)
