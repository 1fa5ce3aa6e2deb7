/*
 * Sets up the sky, lights and team of a co-op live and passes play and stop on to them.
 * InitializeAsync comes first, since it decides whether the meteors timeline is kept. Without that
 * timeline PlayMeteorsTime does nothing.
 */
#include "LiveStageCoopLiveModeManager.h"
#include "foundation/Sounds.h"

Task<> LiveStageCoopLiveModeManager::InitializeAsync(LiveStageModeModel model, CancelToken token) {
  light->Initialize();
  if (auto& colors = model.Colors; !colors.empty()) {
    sky->color = colors[0];
    // Four colours give the first and the third; a single one serves as both.
    sky->otherColor = colors[colors.size() / 2];
  }
  light->SetColors(sky->color, sky->otherColor);
  if (model.Option.ContainsCoopLiveEffect(LiveStageOption::CoopLiveEffect::MeteorsTime)) {
    meteorsTimeline->Play();
    meteorsTimeline->Pause();
  } else {
    meteorsTimeline->Remove();
    meteorsTimeline = {};
  }
  // The model is moved away here, so its colours and options have to be read above.
  return team->InitializeAsync(std::move(model), std::move(token));
}

void LiveStageCoopLiveModeManager::Play() {
  light->Play();
  team->Play();
  for (auto& animation : animations) animation->Play();
  for (auto& system : particles) system->Play();
}

void LiveStageCoopLiveModeManager::Stop() {
  light->Stop(false);
  team->Stop();
  for (auto& animation : animations) animation->Stop();
  for (auto& system : particles) system->Pause();
}

void LiveStageCoopLiveModeManager::PlayMeteorsTime() {
  if (!meteorsTimeline) return;
  PlaySE(SeNameMeteorsTimeIn);
  meteorsTimeline->Play();
  light->Stop(true);
  for (auto& object : offInMeteorsTime)
    if (object) object->SetActive(false);
}

DEFINE_COMPONENT(LiveStageCoopLiveModeManager)
