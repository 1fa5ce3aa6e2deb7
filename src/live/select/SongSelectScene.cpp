#include "SongSelectScene.h"
#include "ChartLook.h"
#include "LegendRecovery.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "foundation/ButtonExtension.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "player/Recovery.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/skin/Toast.h"

// ---- a row

void SongListNode::onCreate() { Get<Button>()->Clicked().Subscribe(*this, [this] { Context->OnTapped.Invoke(DataId); }); }

void SongListNode::UpdateData() {
  auto item = Data<SongListData>();
  if (!item) return;
  auto& chart = *item->Chart;
  if (std::exchange(shownMusicId, chart.MusicInfo.MusicId) != chart.MusicInfo.MusicId) ResourceManager::Instance().LoadTexture(*jacket, chart.MusicInfo.JacketName());
  title->SetText(chart.ChartName());
  artist->SetText(chart.ChartArtistName());
  level->SetText(chart.LevelText);
  auto color = ChartLook::ColorOf(chart.Difficulty);
  levelPlate->SetColor(color);
  auto state = chart.LiveRecordModel.ClearState;
  constexpr std::string_view words[]{"", "CLEAR", "FULL COMBO", "ALL PERFECT"}, signs[]{"", "check", "crown", "sparkle"};
  clear->Host().SetActive(state != ClearState::None);
  clear->SetName(signs[static_cast<size_t>(state)]);
  clearText->SetText(words[static_cast<size_t>(state)]);
  lock->SetActive(chart.OpenType().Value() == ChartOpenType::Lock);
  Get<Button>()->Select(item->IsSelected);
}

// ---- a difficulty

void SongDifficultyButton::Render(Difficulty difficulty, const ChartModel* chart, bool isChosen) {
  auto color = ChartLook::ColorOf(difficulty);
  auto white = Color::Hex(0xffffff);
  label->SetText(ChartUtility::GetDifficultyText(difficulty));
  level->SetText(chart ? chart->LevelText : "-");
  button->SetInteractable(chart != nullptr);
  face->SetColor(isChosen ? color : white);
  face->endColor = isChosen ? Lerp(color, white, 0.25f) : white;
  face->borderColor = isChosen ? white : color.WithAlpha(0.55f);
  face->lipColor = Lerp(color, Color::Hex(0x000000), 0.25f).WithAlpha(isChosen ? 1 : 0.45f);
  face->Changed();
  label->SetColor(isChosen ? white : color);
  level->SetColor(isChosen ? white : color);
  if (isChosen && !wasChosen) {
    face->Host().SetScale(0.92f);
    Tween::Scale(face->Host(), 1.06f, 0.24f).SetEase(Ease::OutBack);
  } else if (!isChosen && wasChosen) Tween::Scale(face->Host(), 1, 0.12f);
  wasChosen = isChosen;
}

void AchieveView::Render(const UserAchieveModel* achieve) {
  value->SetText(achieve && achieve->HighValue > 0 ? Format("{0:#,0}", achieve->HighValue) : "---");
  auto reached = achieve ? achieve->HighRank : AchieveRank::None;
  rank->SetText(reached == AchieveRank::None ? "-" : NameOf(reached));
  plate->SetColor(ChartLook::ColorOf(reached));
}

// ---- the chosen song

void SongSelectSelectedChartPresenter::Render(const ChartModel* chart) {
  content->Host().SetActive(chart != nullptr);
  if (!chart) {                                 // the same song coming back begins anew
    shownMusicId = 0;
    preview = {};
    SoundManager::Instance().StopBGM();
    return;
  }
  rating->SetText(chart->RatingText());
  for (size_t i = 0; i < achieves.size() && i < chart->UserAchieveList().size(); ++i) achieves[i]->Render(&chart->UserAchieveList()[i]);
  auto& song = chart->MusicInfo;
  if (std::exchange(shownMusicId, song.MusicId) == song.MusicId) return;
  title->SetText(chart->ChartName());
  artist->SetText(chart->ChartArtistName());
  typeIcon->SetName(ChartLook::IconOf(chart->MusicType()));
  typeText->SetText(ChartLook::NameOf(chart->MusicType()));
  typePlate->SetColor(ChartLook::ColorOf(chart->MusicType()));
  length->SetText(Format("{0}:{1:D2}   BPM {2}", song.MusicMaster->Length / 60, song.MusicMaster->Length % 60, song.MusicMaster->Bpm));
  theme->SetMain(ChartLook::ColorOf(*song.MusicMaster), 0.45f);
  loading = ShowJacketAsync(song.JacketName());
  preview = PlayPreviewAsync(*chart);
}

Task<> SongSelectSelectedChartPresenter::ShowJacketAsync(std::string fileName) {
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName));
  jacket->SetTexture(picture);
  jacketFrame->SetScale(0.9f);
  Tween::Scale(*jacketFrame, 1, 0.36f).SetEase(Ease::OutBack);
  if (!picture) co_return;
  backdrop->SetTexture(ovo::GaussianBlurTexture(picture, 220, 2, 4).BluredTexture());
  backdrop->SetAlpha(0);
  Tween::Alpha(*backdrop, 0.5f, 0.5f);
}

// Whoever leafs through the list hears only where he stays.
Task<> SongSelectSelectedChartPresenter::PlayPreviewAsync(const ChartModel& chart) {
  auto song = chart.MusicInfo;
  co_await Delay(0.2f);
  if (SoundManager::Instance().CurrentBgm() != song.AcbName() || !SoundManager::Instance().IsPlayingBgm()) song.PlayBGM();
}

// The jacket floats.
void SongSelectSelectedChartPresenter::OnUpdate() {
  auto time = static_cast<float>(Time::Now().seconds);
  jacketFrame->SetRotation(-3 + 1.2f * std::sin(time * 0.9f));
  jacketFrame->SetAnchoredPosition(Vec2{jacketFrame->AnchoredPosition().x, 5 * std::sin(time * 1.3f)});
}

// ---- the whole

void SongSelectRootPresenter::Initialize(const NetworkModel::ResLiveStageMain& reply, ChartCategory category, Difficulty difficulty, std::optional<int64_t> targetMusicId) {
  model = std::make_unique<SongSelectModel>(reply, category, difficulty, targetMusicId);
  total->SetText(RatingNumber::GetText(reply.totalRating, 1 << 20));
  listPresenter->AddNodeTapEvent([this](int index) {
    if (index == model->SelectedIndex()) return;
    PlaySE(SE::SelectCursor);
    model->UpdateSelectedIndex(index);
  });
  decide->Clicked().Subscribe(*this, [this] { Decide(); });
  MakeCategories();
  MakeDifficulties();
  model->CurrentDifficulty.AsStream().Skip(1).Subscribe(*this, [this] { RenderList(false); });
  model->SelectedChart.Subscribe(*this, [this] { RenderChart(); });
  RenderList(true);
}

void SongSelectRootPresenter::OnDestroy() {
  if (model) model->SaveSelectedChart();
  onDecidedChart.Complete();
}

void SongSelectRootPresenter::MakeCategories() {
  auto& list = model->AllChartCategories();
  categories->SetActive(list.size() > 1);
  for (auto category : list) {
    auto tab = categoryBase->Host().Clone(categories.Get())->Get<Toggle>();
    tab->Host().FindBelow("Label")->Get<Text>()->SetText(ChartCategoryExtension::GetName(category));
    tab->Host().SetActive(true);
    tab->SetSilently(category == model->CurrentCategory.Value());
    tab->onValueChanged.Add(*this, [this, category](bool isOn) {
      if (!isOn) return;
      PlaySE(SE::TabSwitched);
      model->ChangeCategory(category);
      MakeDifficulties();
      RenderList(true);
    });
  }
}

void SongSelectRootPresenter::MakeDifficulties() {
  for (auto& button : difficulties) button->Host().Destroy();
  difficulties.clear();
  auto& row = *difficultyBase->Host().Parent();
  float count = static_cast<float>(std::max<size_t>(model->DisplayedDifficulties().size(), 1));
  float width = std::min(difficultyBase->Host().Size().x, (row.Size().x - 6 * (count - 1)) / count);
  for (auto difficulty : model->DisplayedDifficulties()) {
    auto made = difficultyBase->Host().Clone(&row)->Get<SongDifficultyButton>();
    made->Host().name = NameOf(difficulty);
    made->Host().SetWidth(width);
    made->Host().SetActive(true);
    ButtonExtension::OnClickAsObservableWithTapSE(*made->button).Subscribe(*this, [this, difficulty] { model->ChangeDifficulty(difficulty); });
    difficulties.push_back(made);
  }
}

void SongSelectRootPresenter::RenderList(bool isNew) {
  int index = model->UpdateSelectedIndexByFilterAndSort([](auto&) { return true; }, [](auto& chart) { return chart.MusicInfo.DefaultOrder(); }, true);
  items.clear();
  for (auto* chart : model->DisplayedCharts()) items.push_back(std::make_shared<SongListData>(*chart));
  if (index >= 0) items[static_cast<size_t>(index)]->IsSelected = true;
  listPresenter->MakeList(items, std::max(index, 0), isNew ? 0 : listPresenter->RectPosition());
  if (isNew && index > 0) Forget(listPresenter->ScrollTo(index, 0, Ease::Linear, ovo::ScrollList::AlignmentType::Center));
  RenderChart();
}

void SongSelectRootPresenter::RenderChart() {
  auto chart = model->SelectedChart.Value();
  for (auto& item : items) item->IsSelected = item->Chart == chart;
  listPresenter->UpdateAllNode();
  selectedChartPresenter->Render(chart);
  for (size_t i = 0; i < difficulties.size(); ++i) {
    auto difficulty = model->DisplayedDifficulties()[i];
    difficulties[i]->Render(difficulty, chart ? model->GetChart(chart->MusicInfo.MusicId, difficulty) : nullptr, difficulty == model->CurrentDifficulty.Value());
  }
  openState = chart ? chart->OnOpenTypeChanged().Skip(1).Subscribe([this] { RenderAction(); }) : Subscription();
  RenderAction();
}

void SongSelectRootPresenter::RenderAction() {
  auto chart = model->SelectedChart.Value();
  auto open = chart ? chart->OpenType().Value() : ChartOpenType::Lock;
  decide->SetInteractable(chart && open != ChartOpenType::Lock);
  bool isTry = chart && open == ChartOpenType::Released && chart->IsNotClearLegendMission();
  auto count = Player::Instance().LegendPlayableCount;
  legendCount->Host().Parent()->SetActive(isTry);
  legendCount->SetText(Format("きょうはあと{0}回", count));
  auto price = chart ? GetLiveResourceInfo(chart->Category) : nullptr;
  decideLabel->SetText(!chart ? "曲がありません" : open == ChartOpenType::Lock ? "まだ歌えません" : open == ChartOpenType::Releasable ? "この曲をひらく" : isTry && count == 0 ? "回数を回復" : isTry ? "LEGENDに挑戦" : "この曲で決定");
  decideCaption->SetText(open == ChartOpenType::Released && price ? Format("{0} {1}", MessageManager::GetMessage(MessageID::CP), price->ResourceNum) : "SPECIAL SONG");
}

void SongSelectRootPresenter::Decide() {
  auto chart = model->SelectedChart.Value();
  if (!chart) return;
  if (chart->OpenType().Value() == ChartOpenType::Releasable) {
    PlaySE(SE::ButtonTap);
    PlaySE(CueName::SongSelectReleaseSong);
    model->Release(*chart);
    Toast::Show(Format("「{0}」が歌えるようになりました！", chart->ChartName()), "note");
    return listPresenter->UpdateAllNode();
  }
  if (chart->IsNotClearLegendMission() && Player::Instance().LegendPlayableCount == 0) {
    PlaySE(SE::ButtonTap);
    return LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup([self = Ref(this)](int64_t) { if (self) self->RenderAction(); });
  }
  if (!IsMVPlayable()) return PlaySE(SE::ButtonTap);
  echo->Host().SetActive(true);
  echo->SetAlpha(0.85f);
  Tween::Alpha(*echo, 0, 0.5f).OnComplete([this] { echo->Host().SetActive(false); });
  PlaySE(CueName::SongSelectDecide);
  AttributionUseCase::SendEvent(EventTracker::AttributionEvent::LiveStage, "MusicStart");
  onDecidedChart.Publish(chart);
}

// ---- the scene

void SongSelectScene::OnStart() { Forget(StartAsync()); }

Task<> SongSelectScene::StartAsync() {
  auto parameter = SceneManager::Instance().LoadParameter<SongSelectLoadParameter>();
  if (!parameter) parameter = std::make_shared<SongSelectLoadParameter>();
  auto request = Orrery::Network::MakeSceneRequest<NetworkModel::ResLiveStageMain>(*this);
  request->DoRetry = parameter->CanRetry;
  auto [isError, reply] = co_await request->ConnectAsync();
  if (isError) co_return;
  if (!reply) co_return onLoadError();
  auto& player = Player::Instance();
  if (reply->userStatus) player.UpdateCp(*reply->userStatus);
  player.UpdateLegendPlayableCount(reply->legendPlayableCount);
  charisma->Initialize();
  liveLog->Initialize();
  ButtonExtension::OnClickAsObservableWithTapSE(*liveLogButton).Subscribe(*this, [this] { Forget(liveLog->ShowAsync()); });
  presenter->Initialize(*reply, parameter->Category, parameter->Difficulty, parameter->MusicId);
  presenter->IsMVPlayable = [this] { return backGroundModeChangePanel->IsMVPlayable(); };
  presenter->OnDecidedChart().Subscribe(*this, [this](ChartModel* chart) { MoveOn(*chart); });
  BackGroundModeChangePanel::Songs songs;
  for (auto chart : presenter->Model()->DisplayedCharts()) if (chart->OpenType().Value() == ChartOpenType::Released) songs.push_back(chart->MusicInfo.MusicMaster);
  backGroundModeChangePanel->Initialize(std::move(songs));
  presenter->Model()->SelectedChart.Subscribe(*this, [this](ChartModel* chart) { backGroundModeChangePanel->OnPickupChange(chart ? chart->MusicInfo.MusicMaster : nullptr); });
  startTask();
}

void SongSelectScene::MoveOn(const ChartModel& chart) {
  Session::Set(SessionKey::LiveStageChart, chart.ToChart());
  if (auto info = presenter->GetLiveResourceInfo(chart.Category)) Session::Set(SessionKey::LiveResourceInfo, *info);
  SceneManager::Instance().LoadScene(Scene::GuestSelect, {}, true);
}

DEFINE_COMPONENT(SongListNode)
DEFINE_COMPONENT(SongDifficultyButton)
DEFINE_COMPONENT(AchieveView)
DEFINE_COMPONENT(SongSelectSelectedChartPresenter)
DEFINE_COMPONENT(SongSelectRootPresenter)
DEFINE_COMPONENT(SongSelectScene)
