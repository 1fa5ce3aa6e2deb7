/*
 * Asks the server for the event, keeps its model and fills the parts that tops have in common.
 * LoadEventAsync must have finished before OnEntered, which reads the model without checking it.
 * The reply goes back to the derived scene for its own parts.
 */
#include "EventTopScene.h"
#include "events/core/BonusRound.h"
#include "events/core/EventTopLoadParameter.h"
#include "foundation/SceneManager.h"
#include "net/EventNetworkService.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Event {

Task<NetworkModel::ResEventTop> EventTopSceneBase::LoadEventAsync(int32_t usual) {
  auto asked = SceneManager::Instance().LoadParameter<EventTopLoadParameter>();
  auto reply = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(asked ? asked->EventId : usual, asked && asked->CanRetry);
  if (!reply) throw Orrery::Network::CompleteException{};
  auto& info = *reply->eventInfo;
  // Stands before the model is made: when this or the connection fails, the saved music and
  // background stay as they were.
  if (!co_await BonusRound::FollowAsync(static_cast<OpenEventType>(info.eventType), info.endTime))
    throw Orrery::Network::CompleteException{};
  event.emplace(*reply);
  SaveManager::SetString(SaveKey::EventBgm, event->Bgm);       // of all its screens
  SaveManager::SetString(SaveKey::EventBackGroundName, event->BackgroundImageFileName);
  SaveManager::Save();
  character->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(event->CharacterImageFileName));
  character->SetNativeSize();
  co_await logo->InitializeAsync(*event);
  logo->StartEventDeadlineTimer();
  sideMenu->Initialize(event->SideMenuModel);
  if (campaign) co_await campaign->InitializeAsync(reply->campaignInfo);
  // Moved out last, since the model and the campaign are still read from it above.
  co_return std::move(*reply);
}

void EventTopSceneBase::OnEntered() {
  if (event->IsShowRule) Forget(sideMenu->OpenAndWaitHideRuleAsync(event->InitialRulePage));
}

}
