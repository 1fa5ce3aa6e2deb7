/*
 * Takes the player from an event into the scene where a room gathers. She confirms a caution, then
 * chooses a boost in a popup that keeps asking until she has enough for it or backs out. Her
 * choice, with a song drawn from her saved ones, goes to the next scene as its parameter. If she
 * backs out at either point, no scene is loaded.
 */
#include "VsliveEntry.h"
#include "events/multiplayer/RoomEntry.h"
#include "foundation/SceneManager.h"
#include "foundation/SequenceExtension.h"
#include "foundation/text/MessageManager.h"
#include "live/select/EventBoost.h"
#include "storage/SaveManager.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Event::Vslive {

static int32_t PickupRandomMusic() {
  auto songs = SaveManager::GetIntArray(SaveKey::VsliveSelectedMusicIds);
  // Random is the default while nothing is saved. An empty selection counts as random too, which
  // keeps RandomPickup from being given an empty list.
  bool isAny = SaveManager::GetBool(SaveKey::VsliveIsRandom, true) || songs.empty();
  return isAny ? 0 : SequenceExtension::RandomPickup(songs);
}

Task<> VsliveEntryUseCase::EntryAsync(EventTopEventModel event, LiveResourceInfoModel cost, Ref<ovo::Component::CharismaGauge> gauge) {
  auto caution = std::string(MessageManager::GetRawMessage(MessageID::VsliveEntryCaution));
  if (!co_await RoomEntry::ConfirmAsync(SaveKey::VsliveDisableConfirmCheckedEndTime, event.EndTime, caution)) co_return;

  auto popup = co_await PopupCreator::CreatePopupAsync<EventBoostSelectPopup>();
  EventLiveKind kind{LiveSituation::Vslive, ConsumeResourceType::Charisma, {}};
  if (event.IsMain) kind.BoostItem = ItemID::VslivePointBoost;
  EventBoostModel boost{.Kind = kind, .ItemLimit = event.BoostItemLimit};
  if (event.BuffModel) boost.IdolEffect = event.BuffModel->TotalEffect;
  if (!event.IsMain) boost.Points = "BP";
  popup->SetData(boost, ConsumeResourceConfig::Of(ConsumeResourceType::Charisma, ConsumeSituation::Vslive, cost.ResourceNum, cost.MaxRate));
  co_await popup->ShowAsync();
  bool isReady = false;
  // Too little of something leads back to the popup for another decision; only a refused decision
  // leaves the loop with isReady still false.
  while (!isReady) {
    if (!co_await popup->WaitDecision()) break;
    popup->SaveValue(true);
    isReady = co_await popup->HasEnoughAsync();
  }
  // Comes before the early return, since she may have refilled the gauge and then backed out.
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
