/*
 * Runs the editor in which the player fills a unit with cards, names it and gives it flags.
 * Picking a tab loads that unit from the model into the widgets; edits raise the model's save
 * state, and a save sends what the widgets hold and takes the server's answer back into the model.
 * Ways that would lose edits, such as another tab or the way back, go through LeaveTo, which asks
 * first and then runs the step it was given. LoadAsync has to come first, because it sets the
 * parameter and the model that the other steps read unchecked.
 */
#include "UnitEditScene.h"
#include "Hooks.h"
#include "UnitEditAutoPopup.h"
#include "foundation/Busy.h"
#include "foundation/SceneManager.h"
#include "live/stage/LiveChoice.h"
#include "net/ApiClient.h"
#include "player/Hooks.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Toast.h"
#include "units/UnitPriceMaster.h"
#include "units/stage/StageUnitLoadParameter.h"

using NetworkModel::UnitFlag, Orrery::Network::ApiClient;

// ---- tabs and roles

void UnitEditMenuNode::SetData(ITabListManager& owner, TabListMenuDataRef data, int index) {
  CircleTabListMenuNode::SetData(owner, std::move(data), index);
  // Either text may be on show, so both get the number. Index 0 reads "1".
  for (auto text : {activeText.Get(), deactiveText.Get()}) text->SetText(std::to_string(index + 1));
}
void UnitEditMenuNode::SetActive(bool isActive) {
  CircleTabListMenuNode::SetActive(isActive);
  marks->SetActive(!isActive);
}
void UnitEditMenuNode::ShowFlags(const NetworkModel::UserUnitNetworkModel& unit) {
  appealMark->SetActive(unit.IsAppeal());
  defenseMark->SetActive(unit.IsDefense());
}

void UnitEditFlagButton::Show(bool isOwn) {
  static const Color white = Color::Hex(0xFFFFFF);
  plate->SetColor(isOwn ? color : white);
  icon->SetColor(isOwn ? white : color);
  name->SetColor(isOwn ? white : Palette::Role("ink"));
  state->SetColor(isOwn ? white : Palette::Role("inkSoft"));
  state->SetText(MessageManager::GetMessage(isOwn ? MessageID::UnitEditFlagButtonActive : MessageID::UnitEditFlagButtonDeactive));
}

// ---- the scene

static void ChooseForLive(const NetworkModel::UserUnitNetworkModel& unit) {
  auto choice = LiveChoice::Now();
  choice.Unit = unit;
  choice.Keep();
}

Task<> UnitEditScene::LoadAsync() {
  // The load goes on to pick a first unit, which an empty list cannot give.
  if (Player::Instance().UserUnitList.empty()) throw std::runtime_error("the player has no unit");
  parameter = UnitEditLoadParameter::Current();
  // ShowUnit later writes the picked unit into this same object.
  SceneManager::Instance().ChangeBackParameter(parameter);
  model.emplace();
  // Has to follow emplace, since it subscribes to the new model. From here on the save button
  // follows the model's state and is not set directly.
  model->OnUnitStatusChanged().Subscribe(*this, [this](bool isChanged) { saveButton->SetInteractable(isChanged); });
  cardManager->OnUpdatedShouldSave.Subscribe(*this, [this] { model->UpdateCanTappedSaveButton(true); });
  cardManager->OnShown.Subscribe(*this, [this](auto& cards) { comboManager->UpdateData(cards); });
  constexpr int longestName = 20;
  unitName->Initialize("", longestName);
  unitName->onEndEdit.Add(*this, [this](auto) { model->UpdateCanTappedSaveButton(true); });
  MakeButtons();

  auto first = model->IndexOf(parameter->FirstSelectedUnitId());
  // The first unit counts as chosen for the live even if the player saves nothing here.
  if (parameter->EditType == UnitEditType::Live) ChooseForLive(model->UnitAt(first));
  // The tabs carry no data of their own: a node's Index is the index of its unit in the model, so
  // there must be one tab for each unit, in the same order.
  co_await initialize(Row(model->Count(), std::make_shared<TabListMenuData>()), static_cast<int>(first));
}

void UnitEditScene::MakeButtons() {
  returner->AskFirst([this](auto leave) { LeaveTo(std::move(leave)); });
  for (auto& button : flagButtons)
    button->Clicked().Subscribe(*this, [this, flag = button->Flag()] {
      // A refused toggle leaves both the flags and the save state as they were. The card manager
      // is asked because the cards on the screen may not be saved yet.
      if (!model->ToggleFlag(flag, cardManager->IsEmpty())) return;
      ShowFlags();
      model->UpdateCanTappedSaveButton(true);
    });
  // AddUnitAsync calls this hook unchecked, so without it the button must stay hidden. The medley
  // button below follows the same rule.
  addUnitButton->Host().SetActive(static_cast<bool>(Hooks::confirmCoin));
  addUnitButton->Clicked().Subscribe(*this, [this] { Forget(AddUnitAsync()); });
  autoEditButton->Clicked().Subscribe(*this, [this] { Forget(AutoEditAsync()); });
  removeAllButton->Clicked().Subscribe(*this, [this] { Forget(RemoveAllAsync()); });
  saveButton->Clicked().Subscribe(*this, [this] { Forget(SaveAndGoOnAsync()); });
  if (parameter->EditType != UnitEditType::Normal) saveLabel->SetText(MessageManager::GetMessage("SaveAndGoBack"_text));

  // -1 stands for no jack. With any other id the stage button goes, and with 0 the jack button
  // stays hidden too; an id of 3 shows the jack button alone.
  bool isJack = parameter->JackTeamId != -1;
  stageButton->Host().SetActive(!isJack);
  // The stage is opened by the unit's id, so it does not get the cards lying unsaved on the
  // screen. If the unit in the model has nobody in its list, the question comes without the choice
  // not to save.
  stageButton->Clicked().Subscribe(*this, [this] { LeaveTo([this] { ShowStage(); }, model->SelectedUnit().ActiveList().empty()); });
  jackButton->Host().SetActive(isJack && parameter->JackTeamId != 0);
  if (isJack) jackTeam->SetTeam(parameter->JackTeamId);
  jackButton->Clicked().Subscribe(*this, [this] { Forget(Hooks::showJackTeam(parameter->JackTeamId)); });
  medleyButton->Host().SetActive(static_cast<bool>(Hooks::editMedleyUnit));
  medleyButton->Clicked().Subscribe(*this, [this] { LeaveTo([] { Hooks::editMedleyUnit(); }); });
}

void UnitEditScene::ShowStage() {
  SceneManager::Instance().LoadScene(
    Scene::LiveStageUnitEdit, std::make_shared<LiveStageUnitEditLoadParameter>(model->SelectedUnit().userUnitId));
}

void UnitEditScene::Activate(TabListMenuNode& node) {
  // The tab is shown as picked only once the question is settled, because OnPickup is called from
  // ShowUnit.
  LeaveTo([this, node = Ref(&node)] { ShowUnit(*node); });
}

void UnitEditScene::ShowUnit(TabListMenuNode& node) {
  // The selection moves first: the name, the cards and ShowFlags below all read the selected unit.
  model->UpdateSelectedUnit(static_cast<size_t>(node.Index));
  auto& unit = model->SelectedUnit();
  parameter->FirstUnitId = unit.userUnitId;      // to come back to
  unitNumber->SetText(unit.UnitIdString());
  unitName->UpdateText(unit.unitName);
  // False for cards that come from the model; the automatic choice and the removal of all cards
  // pass true, as those are edits.
  cardManager->SetData(unit.GetUserCardList(), false);
  menu->OnPickup(node);
  ShowFlags();
}

void UnitEditScene::ShowFlags() {
  for (auto& button : flagButtons) button->Show(model->SelectedUnit().HasFlag(button->Flag()));
  // Each tab reads its marks anew from the model, not just the picked one.
  menu->ForEach([this](auto& node) { static_cast<UnitEditMenuNode&>(node).ShowFlags(model->UnitAt(static_cast<size_t>(node.Index))); });
}

// ---- saving

Task<> UnitEditScene::SaveConfirmAsync(std::function<void()> onFinish, bool hideDontSave) {
  // A second way out tried while the question is open is dropped, and its onFinish never runs.
  if (isAsking) co_return;
  if (model->CanTappedSaveButton()) {
    // Covers the save as well as the question, and ends with this block, before onFinish runs.
    Busy asking(*this, isAsking);
    auto answer = co_await DevuPopupCreator::SaveConfirmPopupAsync(MessageManager::GetMessage(MessageID::EditSaveConfirm), hideDontSave);
    // SaveAsync runs only after a Yes. If it fails, that counts as a cancel: the edits stay on the
    // screen and onFinish is not called.
    if (answer == SaveConfirmButtonType::Cansel || (answer == SaveConfirmButtonType::Yes && !co_await SaveAsync())) {
      menu->OnPickup(*menu->SelectedNode());     // back into view
      co_return;
    }
    if (answer == SaveConfirmButtonType::NotSave) {
      // Toggled flags are already in the model and have to be taken back there. Name and cards
      // were changed only in the widgets, so filling those again is enough.
      model->ResetCurrentFlagUnitDic();
      ShowFlags();
      unitName->UpdateText(model->SelectedUnit().unitName);      // if the way out fails she stands before what is saved
      cardManager->SetData(model->SelectedUnit().GetUserCardList(), false);
    }
    // Saved or dropped, nothing is pending now. If this stayed true, the next way out would ask
    // again.
    model->UpdateCanTappedSaveButton(false);
  }
  onFinish();
}

Task<bool> UnitEditScene::SaveAsync() {
  // Set before the request is built, so that unitFlg below carries it.
  if (parameter->EditType == UnitEditType::Battle) model->SelectedUnit().SetFlag(UnitFlag::Battle);
  // Index 0 is a filler and a free place is sent as 0: cards 71, none, 73 become {0, 71, 0, 73}.
  std::vector<int64_t> position{0};              // places count from 1
  for (auto& card : cardManager->Cards()) position.push_back(card ? card->UserCardId() : 0);
  auto answer = co_await ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResUnitEditResult>({.userUnitId = model->SelectedUnit().userUnitId,
                    .unitName = unitName->GetText(),
                    .unitFlg = model->SelectedUnit().unitFlg,
                    .position = std::move(position)})
                  ->ConnectAsync();
  // The unit list is not touched on failure, and the widgets keep what the player entered.
  if (answer.isError || !answer.model) co_return false;
  model->UpdateUnitList(*answer.model);
  // Shows the name the updated unit has now, not the text that was typed.
  unitName->UpdateText(model->SelectedUnit().unitName);
  ShowFlags();
  co_return true;
}

Task<> UnitEditScene::SaveAndGoOnAsync() {
  if (!co_await SaveAsync()) co_return;
  // SaveAsync leaves the save state alone, so each of its callers clears it after a success.
  model->UpdateCanTappedSaveButton(false);
  // LoadAsync put the unit into the choice before these edits; the saved one has to replace it
  // before the scene goes back.
  if (parameter->EditType == UnitEditType::Live) ChooseForLive(model->SelectedUnit());
  if (parameter->EditType != UnitEditType::Normal) SceneManager::Instance().Back();
  else Toast::Show(MessageManager::GetMessage("UnitSaved"_text), "check");
}

// ---- more at once

Task<> UnitEditScene::AutoEditAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<UnitEditAutoPopup>();
  popup->Initialize(parameter->JackTeamId);
  // A popup closed without a result leaves the cards as they are.
  if (auto cards = co_await popup->ShowAndWaitHidePopupAsync()) cardManager->SetData(*cards, true);
}

Task<> UnitEditScene::RemoveAllAsync() {
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::UnitEditRemoveAllConfirm)))
    cardManager->SetData({}, true);
}

Task<> UnitEditScene::AddUnitAsync() {
  // Prices are kept by the number the new unit would have: with 4 units, row 5 is read. Where no
  // row exists, no further unit can be bought.
  auto price = UnitPriceMaster::GetByPK(static_cast<int64_t>(model->Count()) + 1);
  if (!price) {
    co_await DevuPopupCreator::OkPopupAsync(MessageID::UnitEditAddError);
    co_return;
  }
  if (!co_await Hooks::confirmCoin(price->Price, MessageManager::GetMessage(MessageID::UnitEditAddConfirm, price->Price))) co_return;
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResAddUnit>()->ConnectAsync();
  if (answer.isError || !answer.model || !answer.model->userUnit) co_return;
  if (answer.model->userStatus) Player::Instance().CopyUserStatus(*answer.model->userStatus);
  // The unit comes before its tab, because ShowFlags looks up a unit for each tab's index and the
  // new tab would point past the end.
  model->AddUnit(*answer.model->userUnit);
  menu->AddData(std::make_shared<TabListMenuData>());
  ShowFlags();
  co_await DevuPopupCreator::OkPopupAsync(MessageID::UnitEditAddResult);
}

DEFINE_COMPONENT(UnitEditMenuNode)
DEFINE_COMPONENT(UnitEditFlagButton)
DEFINE_COMPONENT(UnitEditScene)
