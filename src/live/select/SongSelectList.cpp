#include "SongSelectList.h"
#include "engine/anim/Tween.h"
#include "events/live/medley/MedleySongs.h"
#include "foundation/Sounds.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/result/LiveAchieve.h"
#include "live/view/ChartLook.h"
#include "net/SceneRequest.h"
#include "net/TutorialManager.h"
#include "net/messages/Medley.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/lists/IsSeen.h"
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
  button->SetInteractable(chart || !TutorialManager::Instance().InTutorial());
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
  float count = static_cast<float>(std::max<size_t>(made.size(), 1));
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
  if (made != model->DisplayedDifficulties()) MakeButtons();
  auto chart = model->SelectedChart.Value();
  for (size_t i = 0; i < buttons.size(); ++i)
    buttons[i]->Render(made[i], chart ? model->GetChart(*chart, made[i]) : nullptr, made[i] == model->CurrentDifficulty.Value());
}

// ---- a song

void SongListNode::UpdateData() {
  auto item = Data<SongListData>();
  if (!item) return;
  auto& chart = *item->Chart;
  if (std::exchange(shownMusicId, chart.MusicInfo.MusicId) != chart.MusicInfo.MusicId)
    loading = ShowJacketAsync(chart.MusicInfo.JacketName());
  title->SetText(chart.ChartName());
  artist->SetText(chart.ChartArtistName());
  level->SetText(chart.LevelText);
  auto color = ChartLook::ColorOf(chart.Difficulty);
  levelPlate->SetColor(Lerp(color, OnPaper(color), 0.6f));
  auto open = chart.OpenType().Value();
  auto state =
    OpenTypeExtension::IsReleased(open) ? chart.LiveRecordModel.ClearState : ClearState::None;     // she may have sung it in an event
  constexpr std::string_view words[]{"", "CLEAR", "FULL COMBO", "ALL PERFECT"}, signs[]{"", "check", "crown", "sparkle"};
  clear->Host().SetActive(state != ClearState::None);
  clear->SetName(signs[static_cast<size_t>(state)]);
  clearText->SetText(words[static_cast<size_t>(state)]);
  auto rewards = ChartUtility::IsMedley(chart.Category) ? 0 : LiveStage::LiveAchieveModel(chart).CountNotAchieved();
  rewardCount->Host().Parent()->SetActive(rewards > 0);
  rewardCount->SetText(std::to_string(rewards));
  bool isOver = chart.IsNotClearLegendMission() && Player::Instance().LegendPlayableCount <= 0;
  closed->SetActive(!OpenTypeExtension::IsReleased(open) || isOver);
  closedSign->SetName(OpenTypeExtension::IsLock(open) ? "lock" : OpenTypeExtension::IsReleasable(open) ? "sparkle" : "clock");
  Get<Button>()->Select(item->IsSelected);
}

Task<> SongListNode::ShowJacketAsync(std::string fileName) {
  jacket->Host().SetActive(false);
  auto scale = SongSelectTextureScaleCalculator::JacketTextureScale();
  jacket->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName), {.scale = scale}));
  jacket->Host().SetActive(true);
}

// ---- the songs

void SongSelectListPresenter::Initialize(SongSelectUserStatusModel& userStatusModel, SongSelectModel& newModel) {
  model = &newModel;
  listView->AddNodeTapEvent([this](int index) {
    if (model->SelectedMedleyChart() || index == model->SelectedIndex()) return;
    // The first song is hers already; the others wait.
    bool isLocked = OpenTypeExtension::IsLock(model->DisplayedCharts()[index]->OpenType().Value());
    if (isLocked && TutorialManager::Instance().InTutorial()) {
      Toast::Show(MessageManager::GetMessage("FirstSongFirst"_text), "note");
      return;
    }
    PlaySE(SE::SelectCursor);
    model->UpdateSelectedIndex(index);
  });
  otherMedleyButton->Clicked().Subscribe(*this, [this] { Forget(DrawMedleyAsync()); });
  sortFilter->Initialize();
  Render(true);
  auto render = [this] { Render(shownCategory != model->CurrentCategory.Value()); };
  model->OnPlayableChartsChanged.Subscribe(*this, render);
  sortFilter->OnFilterChanged().Subscribe(*this, [this] { Render(true); });
  userStatusModel.CurrentLegendPlayableCount.AsStream().Skip(1).Subscribe(*this, render);
  model->SelectedChart.Subscribe(*this, [this](const IChartModel* chart) {
    if (auto medley = dynamic_cast<const MedleyChartModel*>(chart)) ShowMedley(*medley);
    else Mark();
  });
}

void SongSelectListPresenter::Render(bool isNew) {
  shownCategory = model->CurrentCategory;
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
  items.clear();
  for (auto* chart : model->DisplayedCharts()) items.push_back(std::make_shared<SongListData>(*chart));
  if (index >= 0) items[index]->IsSelected = true;
  listView->SetDoNodeAnimation(isNew);           // another difficulty changes the numbers only
  listView->MakeList(items, std::max(index, 0), isNew ? 0 : listView->RectPosition());
  if (isNew ? index > 0 : index >= 0 && !IsSeen(*listView, index)) ShowInMiddle(index, 0);
}

void SongSelectListPresenter::ShowMedley(const MedleyChartModel& chart) {
  items.clear();
  medleySongs.clear();
  medleySongs.reserve(chart.MedleyElements.size());
  for (auto& song : chart.MedleyElements)
    items.push_back(
      std::make_shared<SongListData>(medleySongs.emplace_back(song.MusicId, chart.Difficulty, chart.Category, ChartOpenType::Released)));
  listView->MakeList(items);
  otherMedleyLabel->SetText(Format("引きなおす　{0:#,0}マネー", model->AllCharts().MedleyPrice));
}

Task<> SongSelectListPresenter::DrawMedleyAsync() {
  if (!co_await MedleyShuffle::ConfirmAsync(model->AllCharts().MedleyPrice)) co_return;
  auto drawn = co_await Orrery::Network::FetchAsync<NetworkModel::ResGalamedleyLottery>();
  if (!drawn) co_return;
  if (drawn->userStatus) Player::Instance().CopyUserStatus(*drawn->userStatus);
  if (drawn->medleyInfo) model->UpdateMedley(*drawn->medleyInfo);
}

void SongSelectListPresenter::Mark() {
  auto chart = model->SelectedSoloChart();
  for (auto& item : items) item->IsSelected = item->Chart == chart;
  listView->UpdateAllNode();
  openState = chart ? chart->OnOpenTypeChanged().Skip(1).Subscribe([this] { Forget(SortAgainAsync()); }) : Subscription();
}

// A song that has just been opened goes where the open ones are, once everybody has heard of it.
Task<> SongSelectListPresenter::SortAgainAsync() {
  listView->UpdateAllNode();
  co_await NextFrame();
  Render(false);
}

void SongSelectListPresenter::ScrollTo(const ChartModel& chart, bool isImmediately) {
  if (chart.Category != model->CurrentCategory.Value()) model->ChangeCategory(chart.Category);
  if (chart.Difficulty != model->CurrentDifficulty.Value()) model->ChangeDifficulty(chart.Difficulty);
  auto& charts = model->DisplayedCharts();
  auto isShown = [&](auto* one) { return one->ChartId == chart.ChartId; };
  if (std::ranges::none_of(charts, isShown)) sortFilter->Reset();
  auto found = std::ranges::find_if(charts, isShown);
  if (found == charts.end()) return;
  int index = static_cast<int>(found - charts.begin());
  model->UpdateSelectedIndex(index);
  ShowInMiddle(index, isImmediately ? 0 : 0.4f);
}

// A few songs are all in sight, and stay where they are.
void SongSelectListPresenter::ShowInMiddle(int index, float seconds) {
  if (listView->ScrollRect().IsEnabled())
    Forget(listView->ScrollTo(index, seconds, Ease::OutCubic, ovo::ScrollList::AlignmentType::Center));
}

DEFINE_COMPONENT(SongSelectCategoryToggleMenuNode)
DEFINE_COMPONENT(SongSelectCategoryToggleMenu)
DEFINE_COMPONENT(SongSelectCategoryPresenter)
DEFINE_COMPONENT(SongDifficultyButton)
DEFINE_COMPONENT(SongSelectDifficultyPresenter)
DEFINE_COMPONENT(SongListNode)
DEFINE_COMPONENT(SongSelectListPresenter)
