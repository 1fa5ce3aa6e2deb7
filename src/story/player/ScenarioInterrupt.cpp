/*
 * Asks the player before a bookmark is set, sends it over the network, and then tells the player
 * that it is kept. The popup has to be filled with the count of bookmarks before it is shown.
 * Declining or a failed request ends the way early with false.
 */
#include "ScenarioInterrupt.h"
#include "foundation/text/MessageManager.h"
#include "storage/SystemConfigMaster.h"
#include "story/data/ScenarioRepository.h"
#include "story/data/ScenarioRequests.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Adv {

void ConfirmInterruptionPopup::Initialize() {
  auto count = static_cast<int32_t>(BookmarkRepository::Instance().Count()), most = GetValue(ConfigDefinition::MaxBookmarkNum);
  interruptionCountText->SetText(MessageManager::GetMessage(MessageID::NumberOfInterruptionsRemaining, count, most));
  // At 10 of 10 the button is dead, while 9 of 10 leaves room for one more.
  yesButton->SetInteractable(count < most);
}

Task<bool> ScenarioInterruptUseCase::InterruptAsync(int64_t scenarioId, int32_t page) {
  auto popup = co_await PopupCreator::CreatePopupAsync<ConfirmInterruptionPopup>();
  popup->Initialize();
  if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return false;
  if (!co_await ovo::Network::ScenarioNetworkService::ConnectInterruptAsync(scenarioId, page)) co_return false;
  co_await DevuPopupCreator::YesPopupAsync(
    MessageID::InterruptingSuccessMessage, MessageManager::GetMessage(MessageID::ButtonLabelConfirm));
  co_return true;
}

DEFINE_COMPONENT(ConfirmInterruptionPopup)

}
