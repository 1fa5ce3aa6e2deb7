/*
 * Draws the song select model as tabs, difficulty buttons and a reel of songs. Taps and turns go
 * into SongSelectModel, and what it publishes comes back to draw the views, so the presenters do
 * not talk to one another. Each needs its Initialize first, and the model has to outlive the
 * subscriptions made there. The list presenter also feeds the model: its filter and sort key
 * decide which charts are displayed, and the index the model returns is where the reel stands.
 */
#include "SongSelectList.h"
#include "engine/anim/Tween.h"
#include "events/live/medley/MedleySongs.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/view/ChartLook.h"
#include "net/SceneRequest.h"
#include "net/TutorialManager.h"
#include "net/messages/Medley.h"
#include "player/Player.h"
#include "ui/skin/Toast.h"

// ---- categories

void SongSelectCategoryToggleMenuNode::Initialize(std::string_view labelText) {
  Host().SetActive(true);
  label->SetText(labelText);
}
void SongSelectCategoryToggleMenuNode::Render(bool active) {
  ToggleMenuNode::Render(active);
  label->SetColor(active ? activeTextColor : inactiveTextColor);
}

// With fewer than two categories the menu hides itself and is not drawn. Otherwise its width is
// capped at 70 per tab: three tabs take at most 210, and a narrower menu keeps its own width.
void SongSelectCategoryToggleMenu::Initialize(ChartCategory category, std::vector<ChartCategory> newCategories) {
  categories = std::move(newCategories);
  Host().SetActive(categories.size() > 1);
  if (categories.size() < 2) return;
  constexpr float widest = 70;                  // few of them leave room beside them
  Host().SetWidth(std::min(Host().Size().x, widest * static_cast<float>(categories.size())));
  Render(category);
}
std::vector<IToggleMenuNode*> SongSelectCategoryToggleMenu::createNodes() {
  std::vector<IToggleMenuNode*> nodes;
  for (auto category : categories) {
    auto node = nodeBase->Host().Clone(nodeBase->Host().Parent())->Get<SongSelectCategoryToggleMenuNode>();
    node->Initialize(ChartCategoryExtension::GetName(category));
    nodes.push_back(node);
  }
  return nodes;
}
int SongSelectCategoryToggleMenu::toIndex(const ChartCategory& category) const {
  auto found = std::ranges::find(categories, category);
  return found == categories.end() ? 0 : static_cast<int>(found - categories.begin());
}

void SongSelectCategoryPresenter::Initialize(SongSelectModel& model) {
  auto& categories = model.AllCharts().PlayableCategories;
  toggleMenu->Initialize(model.CurrentCategory, categories);
  if (categories.size() < 2) return;
  toggleMenu->OnChanged().Subscribe(*this, [&model](ChartCategory category) {
    // ChangeCategory settles the reel, rebuilds the list and publishes again, so the tab of the
    // present category must not set it off.
    if (category != model.CurrentCategory.Value()) model.ChangeCategory(category);
  });
  model.CurrentCategory.Subscribe(*this, [this](ChartCategory category) { toggleMenu->Render(category); });
}

// ---- difficulties

// Dark enough to be read.
static Color OnPaper(Color color) { return Lerp(color, Color::Hex(0x2a1450), 0.42f); }

// Whoever has filtered all songs away still gets to the difficulty where they are.
void SongDifficultyButton::Render(Difficulty difficulty, const IChartModel* chart, bool isChosen) {
  auto color = ChartLook::ColorOf(difficulty);
  auto white = Color::Hex(0xffffff);
  label->SetText(ChartUtility::GetDifficultyText(difficulty));
  level->SetText(chart ? chart->LevelText : "-");
  button->SetInteractable(true);               // or its former colours would come back over these
  auto deep = isChosen ? Lerp(color, Color::Hex(0x2a1450), 0.12f) : OnPaper(color);
  face->SetColor(isChosen ? deep : white);
  face->endColor = isChosen ? std::optional(Lerp(color, Color::Hex(0x5a1e8c), 0.3f)) : std::nullopt;
  face->shadowColor = isChosen ? color.WithAlpha(0.6f) : Color::Hex(0x102040).WithAlpha(chart ? 0.2f : 0);
  face->Changed();
  label->SetColor(isChosen ? white : deep);
  level->SetColor(isChosen ? white : deep);
  // The first song has only its own.
  button->SetInteractable(isChosen || !TutorialManager::Instance().InTutorial());
  // Render runs on each new selection, so the pop plays just when the button turns from unchosen
  // to chosen. It starts at 0.92 and ends at 1.06; leaving brings the scale back to 1.
  if (isChosen && !wasChosen) {
    face->Host().SetScale(0.92f);
    Tween::Scale(face->Host(), 1.06f, 0.24f).SetEase(Ease::OutBack);
  } else if (!isChosen && wasChosen) Tween::Scale(face->Host(), 1, 0.12f);
  wasChosen = isChosen;
}

void SongSelectDifficultyPresenter::Initialize(SongSelectModel& newModel) {
  model = &newModel;
  model->SelectedChart.Subscribe(*this, [this] { Render(); });
  model->CurrentDifficulty.Subscribe(*this, [this] { Render(); });
}

void SongSelectDifficultyPresenter::MakeButtons() {
  made = model->DisplayedDifficulties();
  for (auto& button : buttons) button->Host().Destroy();
  buttons.clear();
  auto& row = *buttonBase->Host().Parent();
  // At least one, so that an empty list does not divide by zero below.
  float count = static_cast<float>(std::max<size_t>(made.size(), 1));
  // The buttons share the row with 6 between them: a row of 300 with four gives (300 - 18) / 4 =
  // 70.5 each, unless the template is narrower.
  float width = std::min(buttonBase->Host().Size().x, (row.Size().x - 6 * (count - 1)) / count);
  for (auto difficulty : made) {
    auto button = buttonBase->Host().Clone(&row)->Get<SongDifficultyButton>();
    button->Host().name = NameOf(difficulty);
    button->Host().SetWidth(width);
    button->Host().SetActive(true);
    button->button->Clicked().Subscribe(*this, [this, difficulty] { model->ChangeDifficulty(difficulty); });
    buttons.push_back(button);
  }
}

void SongSelectDifficultyPresenter::Render() {
  // Buttons are rebuilt when the set of difficulties differs; otherwise they stay, and with them
  // the wasChosen that their animation depends on.
  if (made != model->DisplayedDifficulties()) MakeButtons();
  auto chart = model->SelectedChart.Value();
  for (size_t i = 0; i < buttons.size(); ++i)
    buttons[i]->Render(made[i], chart ? model->GetChart(*chart, made[i]) : nullptr, made[i] == model->CurrentDifficulty.Value());
}

// ---- the songs

void SongSelectListPresenter::Initialize(SongSelectUserStatusModel& userStatusModel, SongSelectModel& newModel) {
  model = &newModel;
  reel->OnTapped().Subscribe(*this, [this](int index) { Tap(index); });
  reel->OnTurned().Subscribe(*this, [this](int index) { model->AimAt(index); });
  reel->OnStopped().Subscribe(*this, [this] { model->Settle(); });
  otherMedleyButton->Clicked().Subscribe(*this, [this] { Forget(DrawMedleyAsync()); });
  sortFilter->Initialize();
  Render(true);
  // A change within the same category, such as another difficulty, is no new list; Render itself
  // updates shownCategory.
  auto render = [this] { Render(shownCategory != model->CurrentCategory.Value()); };
  model->OnPlayableChartsChanged.Subscribe(*this, render);
  sortFilter->OnFilterChanged().Subscribe(*this, [this] { Render(true); });
  userStatusModel.CurrentLegendPlayableCount.AsStream().Skip(1).Subscribe(*this, render);
  // Each selection replaces openState, so just the selected song is watched. With no solo chart an
  // empty subscription takes its place.
  model->SelectedChart.Subscribe(*this, [this](const IChartModel* chart) {
    if (auto medley = dynamic_cast<const MedleyChartModel*>(chart)) ShowMedley(*medley);
    auto solo = model->SelectedSoloChart();
    openState = solo ? solo->OnOpenTypeChanged().Skip(1).Subscribe([this] { Forget(SortAgainAsync()); }) : Subscription();
  });
}

void SongSelectListPresenter::Tap(int index) {
  // A medley's songs are in medleySongs and not in DisplayedCharts, so the index would point at
  // nothing there.
  if (model->SelectedMedleyChart()) return;
  // The first song is hers already; the others wait.
  bool isLocked = OpenTypeExtension::IsLock(model->DisplayedCharts()[index]->OpenType().Value());
  if (isLocked && TutorialManager::Instance().InTutorial()) {
    Toast::Show(MessageManager::GetMessage("FirstSongFirst"_text), "note");
    return;
  }
  reel->TurnTo(index);
  model->UpdateSelectedIndex(index);
}

void SongSelectListPresenter::Render(bool isNew) {
  shownCategory = model->CurrentCategory;
  // The model filters, sorts and selects in one go. It publishes the selection before returning,
  // so the SelectedChart subscriber may already have run, ShowMedley included, when the next lines
  // go on.
  int index = model->UpdateSelectedIndexByFilterAndSort([this](auto& chart) { return sortFilter->CanDisplay(chart); },
    [this](auto& chart) { return sortFilter->GetSortKey(chart); }, sortFilter->IsAsc());
  sortFilter->Host().SetActive(!model->SelectedMedleyChart());
  otherMedleyButton->Host().SetActive(model->CurrentCategory.Value() == ChartCategory::NormalMedley);         // a guerrilla is as it is
  if (model->SelectedMedleyChart()) return;
  sortFilter->UpdateTargetModels(model->PlayableCharts());
  emptyText->SetText(MessageManager::GetMessage(MessageID::NothingViewChart) +
    (sortFilter->IsDefaultFilter() ? "" : MessageManager::GetMessage(MessageID::FilterOnOffConfirm)));
  countText->SetText(
    MessageManager::GetMessage(MessageID::ChartFilterLiveMusicNum, model->PlayableCharts().size(), model->DisplayedCharts().size()));
  // Forgetting the medley makes its next showing compare as new, even if the songs are the same.
  medleySongs.clear();
  auto& charts = model->DisplayedCharts();
  reel->Show({charts.begin(), charts.end()}, index, isNew);         // another difficulty changes the numbers only
}

void SongSelectListPresenter::ShowMedley(const MedleyChartModel& chart) {
  auto isSame = [](auto& shown, auto& song) { return shown.MusicInfo.MusicId == song.MusicId; };
  // Compared before the list is emptied, by song and order. Another difficulty of the same medley
  // has the same songs, so isNew stays false.
  bool isNew = !std::ranges::equal(medleySongs, chart.MedleyElements, isSame);
  medleySongs.clear();
  // The reel is given pointers into medleySongs; without the room reserved, a growing vector would
  // move the earlier songs and leave those pointers dangling.
  medleySongs.reserve(chart.MedleyElements.size());
  std::vector<const ChartModel*> songs;
  for (auto& song : chart.MedleyElements)
    songs.push_back(&medleySongs.emplace_back(song.MusicId, chart.Difficulty, chart.Category, ChartOpenType::Released));
  reel->Show(std::move(songs), -1, isNew);
  otherMedleyLabel->SetText(Format("引きなおす　{0:#,0}マネー", model->AllCharts().MedleyPrice));
}

// A refusal or a missing reply ends the task with nothing changed. UpdateMedley publishes the new
// chart, and ShowMedley then runs through the SelectedChart subscription.
Task<> SongSelectListPresenter::DrawMedleyAsync() {
  if (!co_await MedleyShuffle::ConfirmAsync(model->AllCharts().MedleyPrice)) co_return;
  auto drawn = co_await Orrery::Network::FetchAsync<NetworkModel::ResGalamedleyLottery>();
  if (!drawn) co_return;
  if (drawn->userStatus) Player::Instance().CopyUserStatus(*drawn->userStatus);
  if (drawn->medleyInfo) model->UpdateMedley(*drawn->medleyInfo);
}

// A song that has just been opened goes where the open ones are, once everybody has heard of it.
Task<> SongSelectListPresenter::SortAgainAsync() {
  // Render publishes the selection, which replaces openState, the very subscription that called
  // this; the next frame puts that outside its notification.
  co_await NextFrame();
  Render(false);
}

void SongSelectListPresenter::ScrollTo(const ChartModel& chart, bool isImmediately) {
  // Category before difficulty, because ChangeCategory sets the difficulty remembered for that
  // category and would undo the other order.
  if (chart.Category != model->CurrentCategory.Value()) model->ChangeCategory(chart.Category);
  if (chart.Difficulty != model->CurrentDifficulty.Value()) model->ChangeDifficulty(chart.Difficulty);
  auto& charts = model->DisplayedCharts();
  auto isShown = [&](auto* one) { return one->ChartId == chart.ChartId; };
  // A filter may be hiding the song. charts is a reference, so the search below sees whatever list
  // stands after the reset.
  if (std::ranges::none_of(charts, isShown)) sortFilter->Reset();
  auto found = std::ranges::find_if(charts, isShown);
  if (found == charts.end()) return;
  int index = static_cast<int>(found - charts.begin());
  model->UpdateSelectedIndex(index);
  reel->TurnTo(index, isImmediately);
}

DEFINE_COMPONENT(SongSelectCategoryToggleMenuNode)
DEFINE_COMPONENT(SongSelectCategoryToggleMenu)
DEFINE_COMPONENT(SongSelectCategoryPresenter)
DEFINE_COMPONENT(SongDifficultyButton)
DEFINE_COMPONENT(SongSelectDifficultyPresenter)
DEFINE_COMPONENT(SongSelectListPresenter)
