#include "VsliveEntry.h"
#include "events/multiplayer/RoomEntry.h"
#include "foundation/SceneManager.h"
#include "foundation/SequenceExtension.h"
#include "foundation/text/MessageManager.h"
#include "live/select/EventLive.h"
#include "player/Player.h"
#include "shop/MoveToShop.h"
#include "storage/SaveManager.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Event::Vslive {

static int64_t Charisma() { return GaugeUtility::GetCurrentRecoveryPoint(CharismaGaugeModel()); }

// What is missing can be had on the way.
static Task<bool> HasEnoughAsync(Ref<EventBoostSelectPopup> popup) {
  constexpr auto item = ItemID::VslivePointBoost;
  if (Player::Instance().GetItemNum(item) < popup->ItemUseNum()) {
    co_await MoveToShopUseCase::LoadSceneAsync(RewardType::Item, static_cast<int64_t>(item), MessageID::NoItemGoShop);
    co_return false;
  }
  while (Charisma() < popup->BoostedResourceNum()) {
    if (!co_await popup->RecoverAsync()) co_return false;
    popup->SaveValue(true);                     // what is always at its most may be more now
  }
  co_return true;
}

static int32_t PickupRandomMusic() {
  auto songs = SaveManager::GetIntArray(SaveKey::VsliveSelectedMusicIds);
  bool isAny = SaveManager::GetBool(SaveKey::VsliveIsRandom, true) || songs.empty();
  return isAny ? 0 : SequenceExtension::RandomPickup(songs);
}

Task<> VsliveEntryUseCase::EntryAsync(EventTopEventModel event, LiveResourceInfoModel cost, Ref<ovo::Component::CharismaGauge> gauge) {
  auto caution = std::string(MessageManager::GetRawMessage(MessageID::VsliveEntryCaution));
  if (!co_await RoomEntry::ConfirmAsync(SaveKey::VsliveDisableConfirmCheckedEndTime, event.EndTime, caution)) co_return;

  auto popup = co_await PopupCreator::CreatePopupAsync<EventBoostSelectPopup>();
  EventLiveKind kind{LiveSituation::Vslive, ConsumeResourceType::Charisma, {}};
  if (event.IsMain) kind.BoostItem = ItemID::VslivePointBoost;
  popup->SetData({.Kind = kind, .ItemLimit = event.BoostItemLimit, .IdolEffect = event.BuffModel ? event.BuffModel->TotalEffect : 0},
    {.Type = ConsumeResourceType::Charisma,
      .ConsumeNum = cost.ResourceNum,
      .CurrentNum = Charisma,
      .ConsumeSituation = ConsumeSituation::Vslive,
      .Rates = {1, cost.MaxRate}});
  co_await popup->ShowAsync();
  bool isReady = false;
  while (!isReady) {
    if (!co_await popup->WaitDecision()) break;
    popup->SaveValue(true);
    isReady = co_await HasEnoughAsync(popup);
  }
  if (gauge) gauge->Initialize();               // items may have been used
  if (!isReady) co_return;
  auto parameter = std::make_shared<VsliveWaitingMemberLoadParameter>();
  parameter->CpConsumeRate = popup->Coefficient();
  parameter->BoostItemNum = popup->ItemUseNum();
  parameter->SelectedMusicId = PickupRandomMusic();
  parameter->IsMain = event.IsMain;
  co_await popup->HideAsync();
  SceneManager::Instance().LoadScene(Scene::VsliveWaitingMember, parameter);
}

}
