/*
 * Builds mirrored rows of stage lights from one template light and switches them on pair by pair.
 * Initialize has to come first, since SetColors, Play and Stop work on the copies it makes; from
 * Play on, OnUpdate counts down to the next pair.
 */
#include "LiveStageLightManager.h"

void LightGroup::Initialize() {
  auto& row = lightBase->Host();
  auto& side = *row.Parent();
  Lights[0] = {lightBase};
  for (int32_t i = 1; i < lightNum; ++i) Lights[0].push_back(row.Clone(&side)->Get<ClipPlayer>());
  // The left side is cloned after its row is filled, so the copies come along and only the side
  // itself needs mirroring.
  auto& mirrored = *side.Clone(side.Parent());
  auto at = side.LocalPosition(), angles = side.Rotation(), scale = side.Scale();
  mirrored.SetLocalPosition({-at.x, at.y, at.z});
  mirrored.SetScale(Vec3(-1, scale.y, scale.z));
  mirrored.SetRotation(Vec3(angles.x, -angles.y, -angles.z));
  Lights[1].clear();
  for (auto light : mirrored.GetAllBelow<ClipPlayer>(InactiveToo)) Lights[1].push_back(light);
}

void LightGroup::Play() {
  if (flare) flare->Host().SetActive(true);
  lit = 0;
  isPlaying = true;
  LightNext();
}

void LightGroup::LightNext() {
  for (auto& side : Lights) {
    if (static_cast<size_t>(lit) < side.size()) side[lit]->Host().SetActive(true);
  }
  // isPlaying means that pairs are still to come: with 4 lights and an interval of 1 they start at
  // 0, 1, 2 and 3 seconds, then the countdown ends while the lights stay on.
  isPlaying = ++lit < lightNum;
  untilNext = interval;
}

void LightGroup::Update(float seconds) {
  // One pair at most per frame; time overshot in a long frame is not carried over.
  if (isPlaying && (untilNext -= seconds) <= 0) LightNext();
}

void LightGroup::Stop(bool isDeactive) {
  isPlaying = false;
  auto stop = [isDeactive](ClipPlayer& light) {
    light.Stop();
    if (isDeactive) light.Host().SetActive(false);
  };
  if (flare) stop(*flare);
  for (auto& side : Lights) {
    for (auto& light : side) stop(*light);
  }
}

void LiveStageLightManager::Initialize() {
  for (auto& group : lightGroups) group.Initialize();
}
void LiveStageLightManager::SetColors(Color left, Color right) {
  for (auto& group : lightGroups) {
    for (int side = 0; side < 2; ++side) {
      for (auto& light : group.Lights[side]) {
        for (auto plate : light->GetAllBelow<LightPlate>(InactiveToo)) plate->color = (side ? right : left).WithAlpha(plate->color.a);
      }
    }
  }
}
void LiveStageLightManager::Play() {
  for (auto& group : lightGroups) group.Play();
}
void LiveStageLightManager::Stop(bool isDeactive) {
  for (auto& group : lightGroups) group.Stop(isDeactive);
}
void LiveStageLightManager::OnUpdate() {
  for (auto& group : lightGroups) group.Update(Time::Delta());
}

DEFINE_COMPONENT(LiveStageLightManager)
