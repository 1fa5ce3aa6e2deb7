/*
 * Lets the player look through titles and choose one for the main or the sub slot. Taps and tabs
 * change the model first and then redraw from it, so the views keep no state of their own.
 * Deciding sends the choice to the server and leaves the screen if that succeeds. For a locked
 * title the mission button leads to its mission instead.
 */
#include "HonorScene.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/StringExtension.h"
#include "net/SceneRequest.h"
#include "presents/missions/MissionLoadParameter.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

namespace Profile {

void HonorNode::UpdateData() {
  auto& honor = *Data<HonorListData>();
  // A secret title hides its icon and its lock until it is unlocked; afterwards it is drawn like
  // the others.
  bool isSecret = honor.IsLocked && honor.IsSecret();
  secretIcon->SetActive(isSecret);
  icon->Host().SetActive(!isSecret);
  if (!isSecret) icon->SetData(honor.Data);
  icon->ChangeColor(honor.IsLocked);
  lock->SetActive(honor.IsLocked && !isSecret);
  newLabel->SetActive(honor.IsNew());
  selectMark->SetActive(honor.IsSelected);
  slot->SetActive(honor.HonorSlotType.has_value());
  // A title in no slot gets the main label too, but its plate is hidden by the line above.
  slotText->SetText(honor.HonorSlotType == HonorSlotType::Sub ? "サブ" : "メイン");
}

Task<> HonorScene::LoadAsync() {
  auto reply = co_await Ask<NetworkModel::ResHonorMain>();
  model.emplace(reply, SceneManager::Instance().LoadParameter<HonorLoadParameter>().get());
  // Gathered here and shown in OnEntered, once the scene has been entered.
  for (auto& honor : reply.userHonorList)
    if (honor.isNew) fresh.emplace_back(honor);
  list->OnTapNode().Subscribe(*this, [this](int index) {
    model->UpdateCurrentSelectHonor(index);
    Render();
  });
  // A tab's position is its HonorFilterType: 0 All, 1 Mission, 2 Event. The slot tabs below
  // likewise follow HonorSlotType. Reordering tabs in the scene would change what they select.
  for (size_t i = 0; i < filterTabs.size(); ++i)
    filterTabs[i]->onValueChanged.Add(*this, [this, i](bool isOn) {
      // The tab that goes off reports as well; only the one that goes on may act.
      if (!isOn) return;
      model->UpdateHonorList(static_cast<HonorFilterType>(i));
      ShowList();
    });
  for (size_t i = 0; i < slotTabs.size(); ++i)
    slotTabs[i]->onValueChanged.Add(*this, [this, i](bool isOn) {
      if (!isOn) return;
      // The slot leaves the list's contents alone, so a redraw is enough, while a filter needs
      // ShowList.
      model->UpdateCurrentHonorSlotType(static_cast<HonorSlotType>(i));
      Render();
    });
  decideButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync()); });
  missionButton->Clicked().Subscribe(*this, [this] { GoToMission(); });
  ShowList();
}

// Takes the titles by value, because the coroutine goes on after OnEntered has returned.
static Task<> ShowFreshAsync(std::vector<HonorInfoModel> honors) {
  auto popup = co_await PopupCreator::CreatePopupAsync<NewHonorPopup>();
  popup->SetData(honors);
  co_await popup->ShowAsync();
}
void HonorScene::OnEntered() {
  // Moving empties the list, so entering again does not repeat the popup.
  if (!fresh.empty()) Forget(ShowFreshAsync(std::move(fresh)));
}

void HonorScene::ShowList() {
  list->MakeList(model->CurrentHonorList, model->CurrentSelectNodeIndex);
  Render();
}

// The slot's number is the position in EquipmentHonor: Main is 0 and Sub is 1. With one title
// worn, asking for Sub gives null.
const HonorInfoModel* HonorScene::Worn() const {
  auto slot = static_cast<size_t>(model->CurrentHonorSlotType);
  return slot < model->EquipmentHonor.size() ? &model->EquipmentHonor[slot] : nullptr;
}

void HonorScene::Render() {
  // Set silently, since the tabs' own handlers lead back to Render.
  for (size_t i = 0; i < filterTabs.size(); ++i)
    filterTabs[i]->SetSilently(static_cast<HonorFilterType>(i) == model->CurrentHonorFilterType);
  for (size_t i = 0; i < slotTabs.size(); ++i) slotTabs[i]->SetSilently(static_cast<HonorSlotType>(i) == model->CurrentHonorSlotType);
  countText->SetText(std::to_string(model->UserOwnedHonorNum) + " / " + std::to_string(model->CurrentHonorList.size()));
  auto worn = Worn();
  wornIcon->Host().SetActive(worn);
  wornEmpty->SetActive(!worn);
  if (worn) wornIcon->SetData(*worn);
  wornName->SetText(worn ? worn->HonorName() : "未設定");
  RenderDetail();
}

void HonorScene::RenderDetail() {
  auto& chosen = model->CurrentSelectHonor;
  bool isSecret = chosen && chosen->IsLocked && chosen->IsSecret();
  detailIcon->Host().SetActive(chosen && !isSecret);
  detailSecret->SetActive(isSecret);
  detailLock->SetActive(chosen && chosen->IsLocked && !isSecret);
  // Shown only for a chosen, locked title that is not secret, which is why GoToMission can read
  // the choice without a check.
  missionButton->Host().SetActive(chosen && chosen->IsLocked && !isSecret);
  // Comes before the early return, so that the button is also disabled when nothing is chosen.
  decideButton->SetInteractable(CanDecide());
  if (!chosen) return;
  detailIcon->SetData(chosen->Data);
  detailIcon->ChangeColor(chosen->IsLocked);
  detailName->SetText(isSecret ? "???" : chosen->Data.HonorName());
  descriptionText->SetText(isSecret ? "???" : StringExtension::ToNonBreakingSpace(chosen->Data.Description()));
}

bool HonorScene::CanDecide() const {
  auto& chosen = model->CurrentSelectHonor;
  if (!chosen || chosen->IsLocked) return false;
  // With the sub slot empty any unlocked title is accepted, even the one worn as main: DecideAsync
  // answers that case with an explanation.
  if (model->CurrentHonorSlotType == HonorSlotType::Sub && !model->HasEquippedSubHonor()) return true;
  auto worn = Worn();
  return !worn || worn->HonorId != chosen->Data.HonorId;
}

Task<> HonorScene::DecideAsync() {
  // The button works only while CanDecide holds, so a title is chosen here.
  auto id = model->CurrentSelectHonor->Data.HonorId;
  auto& worn = model->EquipmentHonor;
  // If title 10 is the main one, no sub is worn and 10 is chosen for Sub, the popup appears and
  // nothing is sent. For the main slot CanDecide has already refused the same title.
  if (!model->HasEquippedSubHonor() && !worn.empty() && worn.front().HonorId == id)
    co_return co_await DevuPopupCreator::OkPopupAsync(MessageID::CantDetachMainHonorAttention);
  auto answer =
    co_await Orrery::Network::ApiClient::Instance()
      .MakeRequest<NetworkModel::ResHonorSet>({.honorId = id, .honorSlotType = static_cast<int32_t>(model->CurrentHonorSlotType)})
      ->ConnectAsync();
  // After an error the screen stays open with the choice intact.
  if (!answer.isError) SceneManager::Instance().Back();
}

// Whoever comes back finds the same title chosen.
void HonorScene::GoToMission() {
  auto id = static_cast<int32_t>(model->CurrentSelectHonor->Data.HonorId);
  auto& scenes = SceneManager::Instance();
  // Replaces the parameter this scene will be reopened with, so slot, title and filter are stored
  // before the mission scene loads.
  scenes.ChangeBackParameter(std::make_shared<HonorLoadParameter>(model->CurrentHonorSlotType, id, model->CurrentHonorFilterType));
  scenes.LoadScene(Scene::Mission, std::make_shared<MissionLoadParameter>(MissionCategory::Honor, id));
}

DEFINE_COMPONENT(HonorNode)
DEFINE_COMPONENT(HonorScene)

}
