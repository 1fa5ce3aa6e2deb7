/*
 * Starts the voice of the leader card kept in LiveStagePlayStatus, checks it each frame for at
 * most five seconds, then loads the stage.
 */
#include "OpenLiveStage.h"
#include "cards/CharacterVoice.h"
#include "foundation/SceneManager.h"
#include "live/stage/LiveStagePlayStatus.h"

Task<> OpenLiveStageAsync() {
  InputBlock block;
  auto voice = CharacterVoiceUseCase::PlayLiveStartVoiceAsync(LiveStagePlayStatus::Instance()->LeaderCardId);
  for (double end = Time::Seconds() + 5; !voice.IsDone() && Time::Seconds() < end;) co_await NextFrame();
  SceneManager::Instance().LoadScene(Scene::LiveStage);
}
