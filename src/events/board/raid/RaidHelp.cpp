/*
 * Calls others to help against a raid boss, and lets the player run away from one. The button
 * opens the popup with the kinds already called; the popup sends the new choice and returns old
 * and new together, which the button keeps for the next time. Kinds are bits of one number
 * throughout.
 */
#include "RaidHelp.h"
#include "events/core/EventDataStore.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "net/SceneRequest.h"
#include "net/messages/Raid.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

// All bits of the type must be there, so asking for All fails while any of its kinds is missing.
static bool Has(int64_t types, RaidRequestType type) { return (types & static_cast<int64_t>(type)) == static_cast<int64_t>(type); }

void RaidRequestButton::OnStart() {
  button->Clicked().Subscribe(*this, [this] { Forget(OpenAsync()); });
}

void RaidRequestButton::Initialize(int64_t newRaidBossBattleId, int64_t newRequestedType, bool canRequest, bool newHasFriend) {
  raidBossBattleId = newRaidBossBattleId;
  requestedType = newRequestedType;
  hasFriend = newHasFriend;
  button->SetInteractable(canRequest);
}

Task<> RaidRequestButton::OpenAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<RaidRequestPopup>();
  popup->Initialize(raidBossBattleId, requestedType, hasFriend);
  auto called = co_await popup->ShowAndWaitHidePopupAsync();
  // Closed without sending, nothing changes.
  if (!called) co_return;
  requestedType = *called;
  button->SetInteractable(!Has(requestedType, RaidRequestType::All));
}

// ---- whom to call

void RaidRequestPopup::Initialize(int64_t newRaidBossBattleId, int64_t newRequestedType, bool hasFriend) {
  raidBossBattleId = newRaidBossBattleId;
  requestedType = newRequestedType;
  struct Choice {
    Ref<Toggle>& toggle;
    RaidRequestType type;
    bool isUsual;
    Object& mark;
  };
  for (auto& choice : {Choice{friendButton, RaidRequestType::Friend, hasFriend, *sentMarks[0]},
         {freeButton, RaidRequestType::Free, SaveManager::GetBool(SaveKey::RaidRequestFreeButtonSelected, false), *sentMarks[1]}}) {
    // A kind already called is never chosen again: its toggle is off and locked, and its mark is
    // shown instead.
    bool wasCalled = Has(requestedType, choice.type), isOn = choice.isUsual && !wasCalled;
    choice.toggle->SetSilently(isOn);
    choice.toggle->SetInteractable(!wasCalled);
    choice.mark.SetActive(wasCalled);
    // The toggle was set before anyone listens to it, so the first choice is entered by hand.
    if (isOn) Choose(choice.type, true);
    choice.toggle->onValueChanged.Add(*this, [this, type = choice.type](bool isChosen) { Choose(type, isChosen); });
  }
  sendButton->SetInteractable(requestType != 0);
  sendButton->Clicked().Subscribe(*this, [this] { Forget(SendAsync()); });
}

// Whether everybody is called is remembered until the event is over.
void RaidRequestPopup::Choose(RaidRequestType type, bool isOn) {
  auto bit = static_cast<int64_t>(type);
  // Holds only the new choice. Adding bit 2 to 1 gives 3; taking 1 away again leaves 2.
  requestType = isOn ? requestType | bit : requestType & ~bit;
  sendButton->SetInteractable(requestType != 0);
  if (type == RaidRequestType::Free)
    ExpireDataManager::SaveDataAndRegisterKeyIfDontExist(
      SaveKey::RaidRequestFreeButtonSelected, isOn, EventDataStore::Instance().EventEndTime().value_or(0));
}

Task<> RaidRequestPopup::SendAsync() {
  co_await Ask<NetworkModel::ResRaidBattleRequest>({.type = static_cast<int32_t>(requestType), .raidBossBattleId = raidBossBattleId});
  Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::RaidHelpRequestCompleted)));
  // Only the new kinds were sent, but the button needs all of them: 1 called before and 2 now give
  // 3.
  setResultValue(requestedType | requestType);
}

// ---- and away

Task<> RaidBattleUseCase::EscapeRaidBossAsync(int64_t raidBossBattleId) {
  if (!co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::EscapeRareBoss), "確認")) co_return;
  co_await Ask<NetworkModel::ResRaidBattleEscape>({.raidBossBattleId = raidBossBattleId});
  auto& scenes = SceneManager::Instance();
  // The list is the goal only if it can be returned to and was the more recent of the two;
  // otherwise it is the board.
  bool isFromList = scenes.CanBackToScene(Scene::RaidBossList) && scenes.IsRecentScene(Scene::RaidBossList, Scene::ScoutBoard);
  scenes.BackTo(isFromList ? Scene::RaidBossList : Scene::ScoutBoard);
}

DEFINE_COMPONENT(RaidRequestButton)
DEFINE_COMPONENT(RaidRequestPopup)
