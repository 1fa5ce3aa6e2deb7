/*
 * Fills the medley event's top page and leads on to the unit or the songs. Loading first fetches
 * the event, then copies its boost limit, bonus and auto count into Player, where later scenes
 * read them. While the event isn't open, the page still shows rank and rewards, but loading ends
 * before the gauge and the buttons are set up.
 */
#include "MedleyTopScene.h"
#include "MedleyMasters.h"
#include "MedleyUnitEditScene.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "live/stage/LiveChoice.h"
#include "live/view/ChartLook.h"
#include "player/Player.h"

void MedleyTypePlate::OnStart() {
  auto type = MedleySettingMaster::Current().Type();
  plate->SetColor(ChartLook::ColorOf(type));
  icon->SetName(ChartLook::IconOf(type));
  name->SetText(ChartLook::NameOf(type));
}

void MedleyGauge::Initialize() {
  charismaGauge->Initialize();
  constexpr auto item = static_cast<int64_t>(ItemID::MedleyPointBoost);
  // The reward view is used to show how many boost items the player holds, not something to be
  // won.
  boost->Render({RewardType::Item, item, Player::Instance().GetItemNum(item)});
}

namespace ovo::Event::Medley {

Task<> MedleyTopScene::LoadAsync() {
  auto reply = co_await LoadEventAsync();
  auto& player = Player::Instance();
  player.MedleyEventStatus.UpdateStatus(
    event->BoostItemLimit, event->BuffModel ? std::optional(event->BuffModel->TotalEffect) : std::nullopt);
  player.UpdateAutoCount(reply.remainingAutoCount);

  medleyGauge->Host().SetActive(event->IsOpening);
  unitEditButton->SetInteractable(event->IsOpening);
  playButton->SetInteractable(event->IsOpening);
  eventBuffPanel->Initialize(!event->IsOpening, event->BuffModel);
  RichTextExtension::SetValueOrHyphen(*highScoreRank, event->HighScoreRank);
  co_await nextReward->InitializeAsync(*event);
  // From here on things need a running event; the gauge and both buttons were switched off above.
  if (!event->IsOpening) co_return;
  medleyGauge->Initialize();
  auto& prices = reply.liveResourceInfoList;
  // Without an entry for the normal medley a default price is used.
  auto price = prices.find(static_cast<int32_t>(ChartCategory::NormalMedley));
  Open(price == prices.end() ? LiveResourceInfoModel() : LiveResourceInfoModel(price->second));
}

void MedleyTopScene::Open(LiveResourceInfoModel price) {
  unitEditButton->Clicked().Subscribe(*this, [] { MedleyUnitEditLoadParameter::Open(false); });
  // The price is captured by value, since the parameter is gone by the time the button is pressed.
  // The choice has to be kept before the scene changes.
  playButton->Clicked().Subscribe(*this, [price] {
    LiveChoice{.Price = price}.Keep();          // the songs are drawn on the next screen
    SceneManager::Instance().LoadScene(Scene::MedleySongConfirm);
  });
}

}

DEFINE_COMPONENT(MedleyTypePlate)
DEFINE_COMPONENT(MedleyGauge)
DEFINE_COMPONENT(ovo::Event::Medley::MedleyTopScene)
