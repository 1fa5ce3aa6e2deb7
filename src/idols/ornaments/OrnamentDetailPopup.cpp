/*
 * Shows a single ornament, either just to look at or as the content of an idol's slot that can be
 * changed or emptied. Both static functions create the popup, fill it through SetData and wait
 * until it is hidden. For a slot, the buttons start ChangeAsync or DetachAsync, which set a shared
 * flag and then hide the popup; ChangeSlotAsync returns that flag to its caller.
 */
#include "OrnamentDetailPopup.h"
#include "OrnamentRequests.h"
#include "OrnamentSelectPopup.h"
#include "foundation/text/StringExtension.h"
#include "player/Hooks.h"
#include "player/RewardData.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

void OrnamentDetailPopup::OnCreate() {
  change->Clicked().Subscribe(*this, [this] { Forget(ChangeAsync()); });
  unSet->Clicked().Subscribe(*this, [this] { Forget(DetachAsync()); });
}

void OrnamentDetailPopup::SetData(const AuraOrnamentMaster* master, int64_t wearerId) {
  image->Host().SetActive(master);
  empty->SetActive(!master);
  nameText->SetText(master ? master->Name : "なにも付けていません");
  description->SetText(master ? StringExtension::ToNonBreakingSpace(master->Description) : "「変更」から、選んであげましょう。");
  effect->SetActive(master);
  if (master) effectText->SetText(master->GetEffectText());
  auto idol = CharacterMaster::GetByPK(wearerId);
  wearer->SetActive(idol);
  if (idol) ResourceManager::Instance().LoadTexture(*charIcon, idol->GetSquareFaceFileName());
  if (master) ResourceManager::Instance().LoadTexture(*image, master->GetImageFileName());
}

Task<> OrnamentDetailPopup::ShowAsync(const AuraOrnamentMaster* master, int64_t wearerId) {
  auto popup = co_await PopupCreator::CreatePopupAsync<OrnamentDetailPopup>();
  popup->SetData(master, wearerId);
  popup->buttons->SetActive(false);
  co_await popup->ShowAndWaitHidePopupAsync();
}

Task<bool> OrnamentDetailPopup::ChangeSlotAsync(int64_t characterId, int64_t slot) {
  auto popup = co_await PopupCreator::CreatePopupAsync<OrnamentDetailPopup>();
  popup->characterId = characterId;
  popup->slot = slot;
  for (auto& worn : Ornament::OrnamentRepository::Instance().GetByCharacterId(characterId))
    if (worn->SlotPosition == slot) popup->ornament = worn;
  popup->SetData(popup->ornament ? popup->ornament->Master() : nullptr, popup->ornament ? characterId : 0);
  // An empty slot has nothing to take off, and DetachAsync would pass on a null ornament.
  popup->unSet->SetInteractable(popup->ornament != nullptr);
  // Starts as false, so closing the popup without a change returns false.
  auto hasChanged = popup->hasChanged = std::make_shared<bool>();
  co_await popup->ShowAndWaitHidePopupAsync();
  co_return *hasChanged;
}

Task<> OrnamentDetailPopup::ChangeAsync() {
  // ChooseAsync also answers true when everything was taken off in the list, so this popup closes
  // then too instead of showing an ornament that is gone from the slot.
  if (!co_await OrnamentSelectPopup::ChooseAsync(characterId, slot)) co_return;
  *hasChanged = true;
  co_await HideAsync();
}

Task<> OrnamentDetailPopup::DetachAsync() {
  co_await Ornament::DetachAsync({ornament});
  *hasChanged = true;
  co_await HideAsync();
}

AT_START {
  Hooks::showRewardDetail[RewardType::Ornament] = [](const RewardData& reward) {
    Forget(OrnamentDetailPopup::ShowAsync(reward.OrnamentMaster()));
  };
}

DEFINE_COMPONENT(OrnamentDetailPopup)
