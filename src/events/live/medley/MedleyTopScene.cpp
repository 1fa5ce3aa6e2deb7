#include "MedleyTopScene.h"
#include "MedleyUnitEditScene.h"
#include "events/core/EventTopLoadParameter.h"
#include "foundation/SceneManager.h"
#include "live/stage/LiveTypes.h"
#include "net/EventNetworkService.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"

void MedleyGauge::Initialize() {
  charismaGauge->Initialize();
  constexpr auto item = ItemID::MedleyPointBoost;
  ResourceManager::Instance().LoadTexture(*boostIcon, RewardData(RewardType::Item, static_cast<int64_t>(item), 1).MiniIconFileName());
  boostNum->SetText(std::to_string(Player::Instance().GetItemNum(item)));
}

namespace ovo::Event::Medley {

Task<> MedleyTopScene::LoadAsync() {
  auto asked = SceneManager::Instance().LoadParameter<MedleyTopLoadParameter>();
  auto reply = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(asked ? asked->EventId : 0, asked && asked->CanRetry);
  if (!reply) throw Orrery::Network::CompleteException{};
  EventTopEventModel event(*reply);
  auto& player = Player::Instance();
  player.MedleyEventStatus.UpdateStatus(event.BoostItemLimit, event.BuffModel ? std::optional(event.BuffModel->TotalEffect) : std::nullopt);
  player.UpdateAutoCount(reply->remainingAutoCount);
  SaveManager::SetString(SaveKey::EventBgm, event.Bgm);
  SaveManager::SetString(SaveKey::EventBackGroundName, event.BackgroundImageFileName);
  SaveManager::Save();
  if (event.IsShowRule) rulePage = event.InitialRulePage;

  character->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(event.CharacterImageFileName));
  character->SetNativeSize();
  sideMenu->Initialize(event.SideMenuModel);
  medleyGauge->Host().SetActive(event.IsOpening);
  unitEditButton->SetInteractable(event.IsOpening);
  playButton->SetInteractable(event.IsOpening);
  eventBuffPanel->Initialize(!event.IsOpening, event.BuffModel);
  co_await nextReward->InitializeAsync(event.TotalPoint, event.Rank, NextRewardOf(reply->eventInfo->eventPointInfo));
  co_await logoPresenter->InitializeAsync(event);
  logoPresenter->StartEventDeadlineTimer();
  if (!event.IsOpening) co_return;
  medleyGauge->Initialize();
  auto& prices = reply->liveResourceInfoList;
  auto price = prices.find(static_cast<int32_t>(ChartCategory::NormalMedley));
  Open(price == prices.end() ? std::nullopt : std::optional<LiveResourceInfoModel>(price->second));
}

void MedleyTopScene::Open(std::optional<LiveResourceInfoModel> price) {
  unitEditButton->Clicked().Subscribe(*this, [] { MedleyUnitEditLoadParameter::Open(false); });
  playButton->Clicked().Subscribe(*this, [price] {
    if (price) Session::Set(SessionKey::LiveResourceInfo, *price);
    else Session::Delete(SessionKey::LiveResourceInfo);         // that of another song says nothing here
    SceneManager::Instance().LoadScene(Scene::MedleySongConfirm);
  });
}

void MedleyTopScene::OnEntered() {
  if (rulePage) Forget(sideMenu->OpenAndWaitHideRuleAsync(*rulePage));
}

}

DEFINE_COMPONENT(MedleyGauge)
DEFINE_COMPONENT(ovo::Event::Medley::MedleyTopScene)
