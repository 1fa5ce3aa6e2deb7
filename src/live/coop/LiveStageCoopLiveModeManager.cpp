#include "LiveStageCoopLiveModeManager.h"
#include "foundation/Sounds.h"

void StarrySky::Draw(DrawList& list) {
  static const PropertyId beatId("_Beat"), energyId("_Energy"), meteorsId("_Meteors"), flashId("_Flash"), colorId("_Color"), color2Id("_Color2");
  look->SetFloat(beatId, beat);
  look->SetFloat(energyId, energy);
  look->SetFloat(meteorsId, meteors);
  look->SetFloat(flashId, flash);
  look->SetColor(colorId, color);
  look->SetColor(color2Id, otherColor);
  Vec2 screen = ObjectWorld::ScreenSize();
  list.At(sortingOrder).AddPicture(Host().World(), {-screen.x / 2, -screen.y / 2, screen.x, screen.y}, {0, 0, 1, 1}, {}, {nullptr, look.get()});
}

Task<> LiveStageCoopLiveModeManager::InitializeAsync(LiveStageModeModel model, CancelToken) {
  light->Initialize();
  if (auto& colors = model.Colors; !colors.empty()) sky->color = colors[0], sky->otherColor = colors[colors.size() / 2];
  light->SetColors(sky->color, sky->otherColor);
  if (model.Option.ContainsCoopLiveEffect(LiveStageOption::CoopLiveEffect::MeteorsTime)) {
    meteorsTimeline->Play();
    meteorsTimeline->Pause();
  } else {
    meteorsTimeline->Remove();
    meteorsTimeline = {};
  }
  co_return;
}

void LiveStageCoopLiveModeManager::Play() {
  light->Play();
  for (auto& animation : animations) animation->Play();
  for (auto& system : particles) system->Play();
}

void LiveStageCoopLiveModeManager::Stop() {
  light->Stop(false);
  for (auto& animation : animations) animation->Stop();
  for (auto& system : particles) system->Pause();
}

void LiveStageCoopLiveModeManager::PlayMeteorsTime() {
  if (!meteorsTimeline) return;
  PlaySE(SeNameMeteorsTimeIn);
  meteorsTimeline->Play();
  light->Stop(true);
  for (auto& object : offInMeteorsTime) if (object) object->SetActive(false);
}

DEFINE_COMPONENT(StarrySky)
DEFINE_COMPONENT(LiveStageCoopLiveModeManager)
