/*
 * Fills the popup from the dress row and waits until it is closed; at start it also registers
 * itself as the detail view for dress rewards, where nobody wears the dress.
 */
#include "DressDetailPopup.h"
#include "cards/lists/CharacterIconPopup.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "player/Hooks.h"
#include "player/RewardData.h"
#include "ui/popups/PopupCreator.h"

Task<> DressDetailPopup::ShowAndWaitHideAsync(int64_t characterId, int64_t dressId) {
  auto dress = LiveDressMaster::GetByPK(dressId);
  // An id without a row shows nothing and ends at once.
  if (!dress) co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<DressDetailPopup>();
  popup->Initialize(characterId, *dress);
  co_await popup->ShowAndWaitHidePopupAsync();
}

void DressDetailPopup::Initialize(int64_t characterId, const LiveDressMaster& dress) {
  character->SetData(characterId, dress.DressId, false);
  stand->SetActive(!characterId);
  dressName->SetText(dress.DressName);
  description->SetText(StringExtension::ToNonBreakingSpace(dress.Description));
  auto fit = dress.FitMaster();
  fitName->SetText(fit ? fit->DressFitName : "");
  // A dress without a fit can't be tapped for its idols, and the handler relies on that, since it
  // reads fit unchecked.
  fitButton->SetInteractable(fit);
  fitButton->Clicked().Subscribe(*this, [fit] {
    Forget(CharacterIconPopup::ShowAndWaitHideAsync(fit->CharacterIds, MessageManager::GetMessage(MessageID::DressFitIdolList)));
  });
}

AT_START {
  Hooks::showRewardDetail[RewardType::Dress] = [](auto& reward) { Forget(DressDetailPopup::ShowAndWaitHideAsync(0, reward.Id)); };
}

DEFINE_COMPONENT(DressDetailPopup)
