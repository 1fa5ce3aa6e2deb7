/*
 * Builds the event's top screen and leads from it into a room. LoadAsync fetches the event, the
 * missions and the stamina data, and Open then wires up what is usable while the event runs.
 * EnterAsync goes from the confirmation through the boost popup to the scene that waits for
 * members. The background panel works on its own and keeps its mode in the save data.
 */
#include "CoopLiveTopScene.h"
#include "MeteorsMissionPopup.h"
#include "device/options/OptionManager.h"
#include "events/multiplayer/RoomEntry.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/SceneManager.h"
#include "storage/SaveManager.h"
#include "storage/SystemConfigMaster.h"
#include "ui/popups/DevuPopupCreator.h"

// ---- what lies behind the live

void CoopLiveBackgroundModeChangePanel::Initialize(std::vector<LiveBackgroundMode> modes) {
  enableModes = std::move(modes);
  changeButton->Clicked().Subscribe(*this, [this] { SetShown(true); });
  outside->Clicked().Subscribe(*this, [this] { SetShown(false); });
  // Buttons and modes are matched by index, so there must be at least as many buttons as modes, in
  // the same order.
  for (size_t i = 0; i < enableModes.size(); ++i) buttons[i]->Clicked().Subscribe(*this, [this, i] { UpdateMode(enableModes[i]); });
  constexpr auto usual = static_cast<int32_t>(LiveBackgroundMode::CoopLive);
  // Goes through UpdateMode, so that the text and the check mark fit the saved mode from the
  // start.
  UpdateMode(static_cast<LiveBackgroundMode>(SaveManager::GetInt(SaveKey::CoopLiveBackgroundMode, usual)));
}

void CoopLiveBackgroundModeChangePanel::SetShown(bool isShown) {
  window->SetActive(isShown);
  // While the window is open, the Android back button does what a click outside does: it closes
  // the window.
  if (isShown) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*outside);
  else ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*outside);
}

void CoopLiveBackgroundModeChangePanel::UpdateMode(LiveBackgroundMode mode) {
  SetShown(false);
  auto found = std::ranges::find(enableModes, mode);
  // A saved mode that is not on offer gives way to the first, which is then saved in its place.
  // The list must not be empty.
  if (found == enableModes.end()) found = enableModes.begin();
  auto chosen = static_cast<size_t>(found - enableModes.begin());
  // The window was hidden just above, so the label has to be found among inactive objects too.
  auto label = buttons[chosen]->GetBelow<Text>(InactiveToo);
  currentModeText->SetText(label->GetText());
  for (size_t i = 0; i < checkMarks.size(); ++i) checkMarks[i]->SetActive(i == chosen);
  SaveManager::SetInt(SaveKey::CoopLiveBackgroundMode, static_cast<int32_t>(*found));
}

// ---- the boost

void MeteorsEnergyBoostSelectPopup::SetData(const LiveResourceInfoModel& info) {
  resourceBoostPanel->Initialize(
    ConsumeResourceConfig::Of(ConsumeResourceType::MeteorsEnergy, ConsumeSituation::CoopLive, info.ResourceNum, info.MaxRate));
  decideButton->Clicked().Subscribe(*this, [this] {
    // Saved before the decision is set, because that lets EnterAsync go on.
    resourceBoostPanel->SaveValue(false);
    decision.Set(true);
  });
}

Task<bool> MeteorsEnergyBoostSelectPopup::HasEnoughAsync(ovo::Component::EventCpGauge& gauge) {
  return resourceBoostPanel->HasEnoughAsync([gauge = Ref(&gauge)] { return gauge->ShowRecoveryItemSelectPopupAsync(); });
}

Task<> MeteorsEnergyBoostSelectPopup::HideAsync() {
  // Closing counts as a no, which ends the wait in EnterAsync.
  decision.Set(false);
  return PopupBase::HideAsync();
}

// ---- the scene

Task<> CoopLiveTopScene::LoadAsync() {
  auto reply = co_await LoadEventAsync(0);
  disconnectionInfo = reply.disconnectionInfo;
  missionModel.emplace(reply.achievedMeteorsMissionIdList);
  auto& resources = reply.liveResourceInfoList;
  // Without an entry for co-op lives liveResourceInfo stays empty, and EnterAsync returns at once.
  if (auto found = resources.find(static_cast<int32_t>(ConsumeSituation::CoopLive)); found != resources.end())
    liveResourceInfo.emplace(found->second);
  meteorsMissionConfirmButton->Clicked().Subscribe(*this, [this] { Forget(ShowMissionsAsync()); });
  co_await nextReward->InitializeAsync(*event);
  backgroundModeChangePanel->Initialize({LiveBackgroundMode::CoopLive, LiveBackgroundMode::Light});
  Open();
}

// Once it has ended there is only something to look at.
void CoopLiveTopScene::Open() {
  backgroundModeChangePanel->SetInteractable(event->IsOpening);
  eventBuffPanel->Initialize(!event->IsOpening, event->BuffModel);
  for (auto part : {&optionButton->Host(), &entryButton->Host(), &eventCpGauge->Host()}) part->SetActive(event->IsOpening);
  // After the end of the event the entry, the options and the gauge are hidden, so they get no
  // handlers.
  if (!event->IsOpening) return;
  eventCpGauge->Initialize(event->EventType);
  entryButton->Clicked().Subscribe(*this, [this] { Forget(EnterAsync()); });
  optionButton->Clicked().Subscribe(*this, [this] {
    SceneManager::Instance().LoadScene(Scene::Option,
      std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage, nullptr, OpenEventType::CoopLive, bgmByName(), false));
  });
}

void CoopLiveTopScene::OnEntered() {
  EventTopSceneBase::OnEntered();
  // The notice about a disconnection is left out when the event's rules are to be shown.
  if (!event->IsShowRule && disconnectionInfo)
    Forget(DevuPopupCreator::OkPopupAsync(disconnectionInfo->description, disconnectionInfo->title));
}

Task<> CoopLiveTopScene::ShowMissionsAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<MeteorsMissionConfirmPopup>();
  popup->Initialize(*missionModel);
  co_await popup->ShowAndWaitHidePopupAsync();
}

// ---- into a room

Task<> CoopLiveTopScene::EnterAsync() {
  auto text = MessageManager::GetMessage(MessageID::CoopLiveEntryConfirm, GetValue(ConfigEvent::CoopLiveMaxMember));
  if (!liveResourceInfo || !co_await RoomEntry::ConfirmAsync(SaveKey::CoopLiveDisableConfirmCheckedEndTime, event->EndTime, text))
    co_return;
  auto popup = co_await PopupCreator::CreatePopupAsync<MeteorsEnergyBoostSelectPopup>();
  popup->SetData(*liveResourceInfo);
  co_await popup->ShowAsync();
  // Each round waits for a fresh decision. With too little stamina the first yes leads to
  // HasEnoughAsync; if that gives false, the popup is still open and the player can choose again.
  // A yes with enough ends the loop, a close leaves the method.
  do {
    if (!co_await popup->WaitDecision()) co_return;
  } while (!co_await popup->HasEnoughAsync(*eventCpGauge));
  co_await popup->HideAsync();
  SceneManager::Instance().LoadScene(Scene::CoopLiveWaitingMember);
}

DEFINE_COMPONENT(CoopLiveBackgroundModeChangePanel)
DEFINE_COMPONENT(MeteorsEnergyBoostSelectPopup)
DEFINE_COMPONENT(CoopLiveTopScene)
