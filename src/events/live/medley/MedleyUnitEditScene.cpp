/*
 * Lets the player arrange the three medley teams, or shows another player's unit without editing.
 * The scene loads the cards as one flat list, 12 places per team, and gives it to the card
 * manager, which draws the panels and computes the figures. A change that should be saved is
 * published by the manager and marks the scene as changed; saving cuts the list into teams again
 * and sends them. Panels, tabs and offsets all rely on the same team order: attack, tension,
 * skills.
 */
#include "MedleyUnitEditScene.h"
#include "MedleyMasters.h"
#include "cards/CardMaster.h"
#include "foundation/SceneManager.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "net/SceneRequest.h"
#include "net/messages/Medley.h"
#include "player/Player.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "units/edit/Hooks.h"

using ovo::Event::Medley::MedleyUnitAutoEditModel;
constexpr size_t TeamSize = MedleyUnitAutoEditModel::TeamSize, GroupSize = UnitFigures::GroupSize;

// A UserId of 0 stands for the player herself, so callers who open their own unit needn't know the
// id.
bool MedleyUnitEditLoadParameter::IsMe() const { return UserId == 0 || UserId == Player::Instance().UserStatus.userId; }
void MedleyUnitEditLoadParameter::Open(bool isFromUnitEdit, int64_t userId) {
  SceneManager::Instance().LoadScene(Scene::MedleyUnitEdit, std::make_shared<MedleyUnitEditLoadParameter>(userId, isFromUnitEdit));
}
AT_START {
  Hooks::editMedleyUnit = [] { MedleyUnitEditLoadParameter::Open(true); };
}

// ---- a team

void MedleyTeamPanel::OnCreate() {
  // The position and size from the layout are remembered before any animation moves the panel;
  // ShowBesideOthers returns to them.
  place = Host().AnchoredPosition();
  size = Host().SizeDelta();
}

void MedleyTeamPanel::Arrange(bool isAlone) {
  Host().SetActive(true);
  // A quick change of tabs could otherwise leave an older movement running against the new one.
  Tween::KillAll(Host());
  grid->constraintCount = isAlone ? 2 : 1;
  grid->cellSize = isAlone ? Vec2{442, 196} : Vec2{280, 98};
  grid->Refresh();
  for (auto& row : rows) {
    row->spacing = isAlone ? 30 : 6;
    row->padding.bottom = isAlone ? 14 : 2;
    for (auto card : row->Host().Children()) {
      card->SetSizeDelta(isAlone ? Vec2{112, 118} : Vec2{84, 86});
      card->SetScale(isAlone ? 1.2f : 1);
    }
    row->Refresh();
  }
  for (auto& sum : sums) sum->SetActive(isAlone);
  for (auto& crown : crowns) crown->SetAnchoredPosition(isAlone ? Vec2{2, 4} : Vec2{0, -62});      // never over the card's own signs
}

void MedleyTeamPanel::ShowBesideOthers() {
  Arrange(false);
  Host().SetSizeDelta(size);
  // Starts 60 away from its place and slides back. The delay grows with x, so panels follow one
  // another from left to right: at x = 600 it is 0.1 seconds.
  Host().SetAnchoredPosition(place + Vec2{0, -60});
  Tween::Anchored(Host(), place, 0.28f).SetEase(Ease::OutBack).SetDelay(place.x / 6000);
}

void MedleyTeamPanel::ShowAlone() {
  Arrange(true);
  // Moves to the middle in x but keeps its height, while it grows to the open size.
  Tween::Anchored(Host(), Vec2{0, place.y}, 0.24f).SetEase(Ease::OutCubic);
  Tween::Size(Host(), openSize, 0.24f).SetEase(Ease::OutCubic);
}

// ---- all of them

void MedleyUnitEditCardManager::OnStart() {
  UnitEditCardManagerBase::OnStart();
  for (size_t i = 0; i < tabs.size(); ++i)
    tabs[i]->onValueChanged.Add([this, i](bool isOn) {
      // The tab that is switched off reports a change too and is ignored. The tabs must lie in the
      // order of MedleyTeamType, as the index becomes the team.
      if (isOn) SwitchDisplay(static_cast<MedleyTeamType>(i));
    });
  skillTab->onValueChanged.Add([this](bool) { UpdateStatus(false); });
}

void MedleyUnitEditCardManager::SwitchDisplay(MedleyTeamType team) {
  // Set before UpdateStatus, because Show picks the card details by it.
  shown = team;
  details->SetActive(team != MedleyTeamType::All);
  for (size_t i = 0; i < panels.size(); ++i)
    if (team == MedleyTeamType::All) panels[i]->ShowBesideOthers();
    else if (team == static_cast<MedleyTeamType>(i)) panels[i]->ShowAlone();
    else panels[i]->Hide();
  // Looking at another team is no change to the unit, so nothing is published for saving.
  UpdateStatus(false);
}

// Each team needs at least one card. The list is checked in blocks, places 0 to 11, 12 to 23 and
// 24 to 35, and empty places are null.
bool MedleyUnitEditCardManager::CanLiveStart() const {
  auto cards = Cards();
  for (size_t first = 0; first < cards.size(); first += TeamSize)
    if (std::ranges::none_of(std::span(cards).subspan(first, TeamSize), [](auto& card) { return card != nullptr; })) return false;
  return true;
}

MedleyUnitStatusPanel::Values MedleyUnitEditCardManager::Show(
  const UnitCards& cards, const std::optional<MedleyUnitStatusPanel::Values>& before) {
  // The spans below expect the full list with its empty places; a shorter one would be read past
  // its end.
  std::span all(cards);
  auto info = shown == MedleyTeamType::All ? UnitEditInfo::Nothing : skillTab->IsOn() ? UnitEditInfo::LiveSkills : UnitEditInfo::Figures;
  for (size_t i = 0; i < groups.size(); ++i) groups[i]->SetGroupStatus(all.subspan(i * GroupSize, GroupSize), info);

  // Attack is counted for the type of the current medley, the same conversion that the auto edit
  // uses for its card type.
  auto type = LiveStageAttackCalculator::TargetOf(MedleySettingMaster::Current().Type());
  UnitFigures atkTeam(all.first(TeamSize), IsAura()), tensionTeam(all.subspan(TeamSize, TeamSize), IsAura());
  int64_t skills = 0;
  // Empty places and cards without a live skill add nothing.
  for (auto& card : all.last(TeamSize))
    if (auto skill = card && card->CardMaster() ? card->CardMaster()->LiveSkillMemberMaster() : nullptr) skills += skill->Level;
  MedleyUnitStatusPanel::Values now{
    atkTeam.IsEmpty ? 0 : atkTeam.LiveAtk[static_cast<size_t>(type)], tensionTeam.IsEmpty ? 0 : tensionTeam.Tension, skills};
  statusPanel->SetData(now, before);
  return now;
}

void MedleyUnitEditCardManager::UpdateStatus(bool shouldSave) {
  // Shown without earlier values, so no difference appears; the result is kept in values.
  values = Show(Cards());
  if (shouldSave) OnUpdatedShouldSave.Publish();
}

// ---- the scene

std::shared_ptr<MedleyUnitEditLoadParameter> MedleyUnitEditScene::Parameter() {
  auto parameter = SceneManager::Instance().LoadParameter<MedleyUnitEditLoadParameter>();
  // A default parameter replaces a missing one, so callers can use the result without a check.
  return parameter ? parameter : std::make_shared<MedleyUnitEditLoadParameter>();
}
std::optional<std::string> MedleyUnitEditScene::bgmByName() const {
  return Parameter()->IsFromUnitEdit ? std::nullopt : EventSceneBase::bgmByName();
}
std::optional<std::string> MedleyUnitEditScene::backgroundByFileName() const {
  return Parameter()->IsFromUnitEdit ? std::nullopt : EventSceneBase::backgroundByFileName();
}

template<class Unit> static UnitCards CardsOf(const Unit& unit) {
  UnitCards cards;
  for (int32_t number = 1; number <= 3; ++number) {
    auto team = unit.teamList.find(number);
    if (team != unit.teamList.end()) std::ranges::copy(team->second.GetUserCardList(), std::back_inserter(cards));
    // Fills up to 12, 24 and then 36 places. A first team of 5 cards gets 7 empty places, so the
    // second still begins at 12; a missing team becomes 12 empty ones.
    cards.resize(static_cast<size_t>(number) * TeamSize);
  }
  return cards;
}

Task<> MedleyUnitEditScene::LoadAsync() {
  auto parameter = Parameter();
  auto& player = Player::Instance();
  bool isMe = parameter->IsMe();
  title->SetText(isMe ? "メドレーユニット編成" : "メドレーユニット");
  if (!parameter->IsFromUnitEdit) homeButton->SetActive(false);            // else as it is: the tutorial hides it
  for (auto& tool : ownTools) tool->SetActive(isMe);
  auto reply = co_await Ask<NetworkModel::ResMedleyUnit>({.userId = isMe ? player.UserStatus.userId : parameter->UserId});
  UnitCards cards;
  if (!reply.userMedleyUnitList.empty()) {
    // For the player's own unit the reply only tells whether there is one; the cards come from
    // Player.
    if (!isMe) cards = CardsOf(reply.userMedleyUnitList.front());
    else if (!player.UserMedleyUnitList.empty()) cards = CardsOf(player.UserMedleyUnitList.front());
  }
  cardManager->IsReadOnly = !isMe;
  if (!isMe) cardManager->SetAura(false);       // what is known of it is the viewer's
  cardManager->SetData(cards, false);
  // Comes after SetData, so that a freshly loaded unit doesn't count as changed.
  SetChanged(false);
  // Another player's unit gets no auto edit model and no button handlers.
  if (!isMe) co_return;
  // Must exist before the buttons are connected, as AutoEditAsync uses it without asking.
  autoEditModel.emplace(
    ovo::Event::Medley::MedleyUnitAutoEditSelectorModel(MedleySettingMaster::Current().Type()), ovo::UserCardModelService::GetUserCards());
  MakeButtons();
  if (cardManager->IsEmpty()) Propose(true);
}

// The proposal and the teams take turns: one is hidden while the other is shown.
void MedleyUnitEditScene::Propose(bool isProposing) {
  proposal->SetActive(isProposing);
  for (auto& team : teams) team->SetActive(!isProposing);
}

void MedleyUnitEditScene::MakeButtons() {
  cardManager->OnUpdatedShouldSave.Subscribe(*this, [this] {
    SetChanged(true);
    // The first change, such as an accepted auto edit, brings the teams back in place of the
    // proposal.
    if (proposal->IsActive()) Propose(false);
  });
  byHandButton->Clicked().Subscribe(*this, [this] { Propose(false); });
  proposedButton->Clicked().Subscribe(*this, [this] { Forget(AutoEditAsync()); });
  // Leaving is put off: the scene receives the step that leaves and calls it once the question of
  // saving is settled.
  returner->AskFirst([this](auto leave) { Forget(SaveConfirmAsync(std::move(leave))); });
  saveButton->Clicked().Subscribe(*this, [this] { Forget(SaveAndGoBackAsync()); });
  autoEditButton->Clicked().Subscribe(*this, [this] { Forget(AutoEditAsync()); });
  removeAllButton->Clicked().Subscribe(*this, [this] { Forget(RemoveAllAsync()); });
}

Task<> MedleyUnitEditScene::SaveConfirmAsync(std::function<void()> leave) {
  // A save button that can be pressed is the sign of unsaved changes; without them the player
  // leaves unasked.
  if (saveButton->IsInteractable()) {
    auto answer = co_await DevuPopupCreator::SaveConfirmPopupAsync(MessageManager::GetMessage(MessageID::EditSaveConfirm));
    if (answer == SaveConfirmButtonType::Cansel) co_return;
    // Yes leaves only if saving worked, so a failure doesn't lose the edits. Any answer besides
    // Yes and Cansel leaves without saving.
    if (answer == SaveConfirmButtonType::Yes && !co_await SaveAsync()) co_return;
  }
  leave();
}

// False means that nothing was taken over: a team has no card, or the request failed. The unit
// stays marked as changed.
Task<bool> MedleyUnitEditScene::SaveAsync() {
  if (!cardManager->CanLiveStart()) {
    co_await DevuPopupCreator::OkPopupAsync(MessageID::MedleyCantLiveStartConfirmForUnitEdit);
    co_return false;
  }
  auto cards = cardManager->Cards();
  auto teamAt = [&](size_t team) {
    // The leading 0 fills index 0, which gives 13 entries per team with the first card at index 1.
    // Empty places are sent as 0, too.
    std::vector<int64_t> ids{0};                 // places count from 1
    for (auto& card : std::span(cards).subspan(team * TeamSize, TeamSize)) ids.push_back(card ? card->UserCardId() : 0);
    return ids;
  };
  auto reply = co_await Orrery::Network::FetchAsync<NetworkModel::ResMedleyUnitEdit>(
    {.atkPositions = teamAt(0), .tensionPositions = teamAt(1), .skillPositions = teamAt(2)});
  if (!reply) co_return false;
  // The confirm scene reads the unit from Player, so the saved one has to be stored there.
  Player::Instance().UpdateMedleyUserList(reply->userMedleyUnitList);
  SetChanged(false);
  co_return true;
}

Task<> MedleyUnitEditScene::SaveAndGoBackAsync() {
  if (co_await SaveAsync()) SceneManager::Instance().Back();
}

Task<> MedleyUnitEditScene::AutoEditAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<MedleyUnitAutoEditPopup>();
  auto type = co_await popup->ShowAndWaitHidePopupAsync();
  // None keeps the unit as it is; any other choice replaces all 36 places, including those filled
  // by hand.
  if (type != MedleyAutoEditType::None) cardManager->SetData(autoEditModel->AutoEdit(type), true);
}

Task<> MedleyUnitEditScene::RemoveAllAsync() {
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::MedleyUnitRemoveAllConfirm)))
    cardManager->SetData({}, true);
}

DEFINE_COMPONENT(MedleyTeamPanel)
DEFINE_COMPONENT(MedleyUnitEditCardManager)
DEFINE_COMPONENT(MedleyUnitEditScene)
