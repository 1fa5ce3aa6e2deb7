/*
 * Draws what surrounds the list of songs: results, the chosen song with its jacket, preview and
 * video, the action button, and what the player has. The presenters do not call one another; each
 * subscribes to the models in Initialize, which must come first, and draws itself again when the
 * selected chart, its opening state or the LEGEND count changes. Slow work for a song runs in
 * tasks kept in loading, preview and showing, where a newer song's task takes the place of the
 * former.
 */
#include "SongSelectChart.h"
#include "MusicInfoPopup.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "engine/draw/Shader.h"
#include "engine/scene/ui/Input.h"
#include "events/core/EventDataStore.h"
#include "foundation/GameUtility.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/view/ChartLook.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/NumberViews.h"

// Without a record, or with a high score of 0, the score reads "---"; the rank plate is decided
// apart from it and hides for None.
void AchieveView::Render(const UserAchieveModel* achieve) {
  bool isSung = achieve && achieve->HighValue > 0;
  value->SetText(isSung ? Format("{0:#,0}", achieve->HighValue) : "---");
  auto reached = achieve ? achieve->HighRank : AchieveRank::None;
  plate->Host().SetActive(reached != AchieveRank::None);
  rank->SetText(NameOf(reached));
  plate->SetColor(ChartLook::ColorOf(reached));
  StandBack(*value, !isSung);
}

// ---- the chosen song

void SongSelectSelectedChartPresenter::Initialize(SongSelectUserStatusModel& newUserStatusModel, SongSelectModel& newModel) {
  userStatusModel = &newUserStatusModel;
  model = &newModel;
  BackGroundModeChangePanel::Songs songs;
  // A song can be listed under several categories, so it is taken once, where it first appears;
  // ids without a master entry are left out.
  for (auto& [category, ids] : model->AllCharts().PlayableMusicIdsByCategory)
    for (auto id : ids)
      if (auto song = LiveMusicMaster::GetByPK(id); song && std::ranges::find(songs, song) == songs.end()) songs.push_back(song);
  backGroundModeChangePanel->Initialize(std::move(songs));
  backGroundModeChangePanel->WillDelete.Subscribe(*this, [this] { video->Stop(); });
  backGroundModeChangePanel->OnCompleted.Subscribe(*this, [this] { showing = PlayVideoAsync(); });
  // Render hides the toggle unless a solo chart is selected, which this line relies on. Render
  // also sets it silently, so that drawing is not written back as the player's choice.
  favorite->onValueChanged.Add([this](bool isOn) { model->SelectedSoloChart()->UpdateFavorite(isOn); });
  using Info = LiveStage::LiveAchieveMusicInfoPopup;
  for (auto [button, type] : {std::pair{&achieveButton, Info::ViewType::Achieve}, {&musicInfoButton, Info::ViewType::MusicInfo}})
    (*button)->Clicked().Subscribe(*this, [this, type] {
      if (auto chart = model->SelectedSoloChart()) Forget(Info::ShowAndWaitHideAsync(*chart, type));
    });
  model->SelectedChart.Subscribe(*this, [this](const IChartModel* chart) {
    Render(chart);
    auto solo = dynamic_cast<const ChartModel*>(chart);
    if (auto medley = model->SelectedMedleyChart()) backGroundModeChangePanel->OnPickupChange(medley->ToChart());
    else backGroundModeChangePanel->OnPickupChange(solo ? solo->MusicInfo.MusicMaster : nullptr);
    // A medley has no opening state to follow here, so openState is emptied and RenderLocks is
    // called directly below.
    openState = solo ? solo->OnOpenTypeChanged().Subscribe([this] { RenderLocks(); }) : Subscription();
    RenderLocks();
  });
  userStatusModel->CurrentLegendPlayableCount.AsStream().Skip(1).Subscribe(*this, [this] { RenderLocks(); });
}

void SongSelectSelectedChartPresenter::RenderLocks() {
  auto chart = model->SelectedSoloChart();
  // No chart and a medley both count as released, so the cover stays off for them.
  auto open = chart && !model->SelectedMedleyChart() ? chart->OpenType().Value() : ChartOpenType::Released;
  bool isOpen = OpenTypeExtension::IsReleased(open);
  lockCover->Host().SetActive(!isOpen);
  // Put back each time, so a faded cover or an opened icon does not carry over to the next song.
  lockCover->SetAlpha(1);
  lockIcon->Close();
  lockText->SetText(OpenTypeExtension::IsLock(open) ? "LOCKED" : "タップでひらく");
  // Only an opened song can get this cover, so the two are never on together.
  legendLockCover->SetActive(
    chart && isOpen && chart->IsNotClearLegendMission() && userStatusModel->CurrentLegendPlayableCount.Value() <= 0);
}
bool SongSelectSelectedChartPresenter::IsMVPlayable() { return backGroundModeChangePanel->IsMVPlayable(); }

// Brings both kinds of chart into one form for the panel. Whatever is no ChartModel is cast to a
// medley unchecked, so a third kind would need a case of its own.
SongSelectSelectedChartPresenter::Song SongSelectSelectedChartPresenter::SongOf(const IChartModel& chart) {
  auto time = [](int seconds) { return Format("{0}:{1:D2}", seconds / 60, seconds % 60); };
  if (auto solo = dynamic_cast<const ChartModel*>(&chart)) {
    auto& song = *solo->MusicInfo.MusicMaster;
    return {chart.ChartName(), chart.ChartArtistName(), song.JacketName(), Format("{0}   BPM {1}", time(song.Length), song.Bpm), &song};
  }
  auto& parts = static_cast<const MedleyChartModel&>(chart).MedleyElements;
  // Cut to whole seconds only after adding: two parts of 30.6 make 61.2 and read 1:01, where
  // cutting each would give 1:00.
  float seconds = 0;
  for (auto& part : parts) seconds += part.MusicEndTime - part.MusicStartTime;
  // Jacket and colour come from the first part; an empty medley has neither.
  return {chart.ChartName(), chart.ChartArtistName(), parts.empty() ? "" : parts[0].JacketName,
    Format("{0}   {1}曲", time(static_cast<int>(seconds)), parts.size()),
    parts.empty() ? nullptr : LiveMusicMaster::GetByPK(parts[0].MusicId)};
}

// Works in two halves. What can differ between difficulties, such as rating, favourite and
// results, is drawn each time; title, jacket, preview and video follow only when the song itself
// changes, so they do not start over when the difficulty is switched.
void SongSelectSelectedChartPresenter::Render(const IChartModel* chart) {
  content->Host().SetActive(chart != nullptr);
  if (!chart) {                                 // the same song coming back begins anew
    shownBgm.clear();
    preview = {};
    showing = {};
    video->Stop();
    SoundManager::Instance().StopBGM();
    return;
  }
  rating->SetText(chart->RatingText());
  auto solo = dynamic_cast<const ChartModel*>(chart);
  favorite->Host().SetActive(solo);
  musicInfoButton->Host().SetActive(solo);
  achieveButton->SetInteractable(solo);
  favorite->SetSilently(solo && solo->IsFavorite().Value());
  auto rewards = solo ? LiveStage::LiveAchieveModel(*solo).CountNotAchieved() : 0;
  // Three left give "あと3", none left "コンプ", and a medley no text.
  rewardsLeft->SetText(rewards > 0 ? Format("あと{0}", rewards) : solo ? "コンプ" : "");
  // Views past the end of the list get null and show "---", so a former chart's results do not
  // stay.
  for (size_t i = 0; i < achieves.size(); ++i)
    achieves[i]->Render(solo && i < solo->UserAchieveList().size() ? &solo->UserAchieveList()[i] : nullptr);
  auto song = SongOf(*chart);
  if (std::exchange(shownBgm, chart->ChartBgmName() + song.jacket) == shownBgm) return;
  title->SetText(song.name);
  artist->SetText(song.artist);
  length->SetText(song.length);
  typeIcon->SetName(ChartLook::IconOf(chart->MusicType()));
  typeText->SetText(ChartLook::NameOf(chart->MusicType()));
  typePlate->SetColor(ChartLook::ColorOf(chart->MusicType()));
  if (song.look) theme->SetMain(ChartLook::ColorOf(*song.look), 0.45f);
  loading = ShowJacketAsync(song.jacket);
  preview = PlayPreviewAsync(chart);
  showing = PlayVideoAsync();
}

// Takes the name by value, since the caller's string may be gone before the loading ends.
Task<> SongSelectSelectedChartPresenter::ShowJacketAsync(std::string fileName) {
  auto scale = SongSelectTextureScaleCalculator::JacketTextureScale();
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName), scale);
  jacket->SetTexture(picture);
  jacketFrame->SetScale(0.9f);
  Tween::Scale(*jacketFrame, 1, 0.36f).SetEase(Ease::OutBack);
  // Without a picture the jacket has been emptied all the same, but there is nothing to blur, so
  // the backdrop keeps the former one.
  if (!picture) co_return;
  backdrop->SetTexture(ovo::GaussianBlurTexture(picture, 220, 2, 4).BluredTexture());
  backdrop->SetAlpha(0);
  Tween::Alpha(*backdrop, 0.5f, 0.5f);
}

// Whoever leafs through the list hears only where he stays.
Task<> SongSelectSelectedChartPresenter::PlayPreviewAsync(const IChartModel* chart) {
  co_await Delay(0.2f);
  // Render starts no new preview when only the difficulty changes, so the chart given at the start
  // may be out of date after the wait. The selection can be null too, hence the check below.
  if (chart != model->SelectedChart.Value()) chart = model->SelectedChart.Value();             // another difficulty meanwhile
  auto& sound = SoundManager::Instance();
  if (chart && (sound.CurrentBgm() != chart->ChartBgmName() || !sound.IsPlayingBgm())) chart->PlayBGM();
}

// In step with what is heard of the song, where its video is here.
Task<> SongSelectSelectedChartPresenter::PlayVideoAsync() {
  // Stopped before the wait, so the former song's video does not run on during it.
  video->Stop();
  co_await Delay(0.2f);
  auto chart = model->SelectedChart.Value();
  if (!chart || !chart->CanPlayChartMv()) co_return;
  co_await video->InitializeAsync(chart->ChartMovieName(), chart->ChartBgmStartTime(), {});
  co_await video->PlayAsync();
}

// The jacket floats; a video is seen through the veil.
void SongSelectSelectedChartPresenter::OnUpdate() {
  video->UpdatePlaySpeed();
  // The veil is at 1 without a video and at 0.4 when the video is fully seen.
  veil->SetAlpha(1 - 0.6f * video->Get<RawImage>()->GetAlpha());
  auto time = static_cast<float>(Time::Now().seconds);
  // Swings between -4.2 and -1.8, and below by 5 up and down at another pace. The scale is left
  // alone here, as ShowJacketAsync animates it.
  jacketFrame->SetRotation(-3 + 1.2f * std::sin(time * 0.9f));
  jacketFrame->SetAnchoredPosition(Vec2{jacketFrame->AnchoredPosition().x, 5 * std::sin(time * 1.3f)});
}

// ---- what can be done

void SongSelectActionButtonPresenter::Initialize(SongSelectUserStatusModel& newUserStatusModel, SongSelectModel& newModel) {
  userStatusModel = &newUserStatusModel;
  model = &newModel;
  decide->Clicked().Subscribe(*this, [this] {
    tapped.Publish();
    Press(GetAction());
  });
  jacket->Clicked().Subscribe(*this, [this] {
    tapped.Publish();
    PressJacket();
  });
  userStatusModel->CurrentLegendPlayableCount.Subscribe(*this, [this] { Render(); });
  model->SelectedChart.Subscribe(*this, [this](const IChartModel* chart) {
    auto solo = dynamic_cast<const ChartModel*>(chart);
    openState = solo ? solo->OnOpenTypeChanged().Skip(1).Subscribe([this] { Render(); }) : Subscription();
    Render();
  });
}

// Measured in the button's own size, the light is a circle even where the button is wide. Three
// quarters of its height away, 0.25 squared leaves 0.0625 of the brightness.
static Engine::Shader flashCircleShader("SongSelect/FlashCircle", R"(
uniform vec2 _FlashCirclePos;
uniform float _FlashCircleBrightness;
vec4 Shade() {
  vec2 size = Size();
  float light = max(1.0 - length((local - _FlashCirclePos) * size) / size.y, 0.0);
  return Surface(uv) * tint * (light * light * _FlashCircleBrightness);
})");

void SongSelectActionButtonPresenter::OnUpdate() {
  auto& face = flashCircle->Host();
  auto bounds = face.Bounds();
  auto at = face.ToLocal(Vec2(GameUtility::ConvertScreenPosToWorldPos(Input::PointerPixel())));
  bool isHeld = decide->State() == ControlState::Pressed && Input::IsPointerHeld() && bounds.Contains(at);
  // The first frame after release still passes, to put the light out; later ones stop here.
  if (!isHeld && !isLit) return;
  isLit = isHeld;
  auto& material = flashCircle->OwnMaterial("SongSelect/FlashCircle");
  if (isHeld) material.SetVector("_FlashCirclePos", {(at.x - bounds.x) / bounds.width, (at.y - bounds.y) / bounds.height});
  material.SetFloat("_FlashCircleBrightness", isHeld ? 0.75f : 0);
}

// The checks go from what is chosen, to whether it is open, to the LEGEND tries. An opened,
// uncleared LEGEND song gives TryLegend with 2 tries left and RecoverLegend with 0.
SongSelectActionButtonPresenter::Action SongSelectActionButtonPresenter::GetAction() const {
  if (model->SelectedMedleyChart()) return Action::Decide;
  auto chart = model->SelectedSoloChart();
  if (!chart) return Action::Nothing;
  if (auto open = chart->OpenType().Value(); !OpenTypeExtension::IsReleased(open))
    return OpenTypeExtension::IsLock(open) ? Action::Locked : Action::Release;
  if (!chart->IsNotClearLegendMission()) return Action::Decide;
  return userStatusModel->CurrentLegendPlayableCount.Value() > 0 ? Action::TryLegend : Action::RecoverLegend;
}

std::string SongSelectActionButtonPresenter::RenderPrice() {
  auto category = model->SelectedChart.Value()->Category;
  auto price = model->GetLiveResourceInfo(category);
  if (!price) return "";
  auto kind = EventLiveKind::Find(EventDataStore::Instance().EventType(), category);
  // Where no kind is found for the event and category, the price is in Charisma.
  auto resource = kind ? kind->Resource : ConsumeResourceType::Charisma;
  if (resource == ConsumeResourceType::Charisma)
    return MessageManager::GetMessage(
      MessageID::SongSelectDecide, ConsumeResourceTypeExtension::GetResourceName(resource), price->ResourceNum);
  resourceImage->Host().Parent()->SetActive(true);
  ResourceManager::Instance().LoadTexture(*resourceImage, ConsumeResourceTypeExtension::GetIconFileName(resource));
  resourceImageText->SetText(MessageManager::GetMessage(MessageID::SongSelectDecideWithImage, price->ResourceNum));
  return "";
}

void SongSelectActionButtonPresenter::Render() {
  struct Words {
    std::string_view label, icon, caption;
  };
  // One entry for each Action, in the order of the enum; a new Action needs its entry at the same
  // place.
  constexpr Words words[]{{"曲がありません", "microphone", ""}, {"開放条件を見る", "lock", "HOW TO UNLOCK"},
    {"この曲をひらく", "sparkle", "NEW SONG"}, {"この曲で決定", "microphone", ""}, {"LEGENDに挑戦", "microphone", ""},
    {"回数を回復", "microphone", "ONE MORE TRY"}};
  auto action = GetAction();
  auto& [label, icon, caption] = words[static_cast<size_t>(action)];
  bool isDecided = action == Action::Decide || action == Action::TryLegend;
  decide->SetInteractable(action != Action::Nothing);
  decide->sound = isDecided ? ControlSound::None : ControlSound::Tap;          // a decided song has a sound of its own
  decideLabel->SetText(label);
  decideIcon->SetName(icon);
  // The chart before may have shown a price with a picture, so it is hidden first and RenderPrice
  // brings it back when needed.
  resourceImage->Host().Parent()->SetActive(false);
  decideCaption->SetText(isDecided ? RenderPrice() : std::string(caption));
}

void SongSelectActionButtonPresenter::Press(Action action) {
  switch (action) {
    case Action::Locked: return Forget(ShowReleaseConditionsAsync(*model->SelectedSoloChart()));
    case Action::Release: return Forget(ReleaseAsync(*model->SelectedSoloChart()));
    case Action::RecoverLegend:
      // The new count goes into the model, whose subscription then runs Render; self is checked
      // because the popup may outlast the button.
      return LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup([self = Ref(this)](int64_t count) {
        if (self) self->userStatusModel->UpdateLegendPlayableCount(count);
      });
    case Action::Decide:
    case Action::TryLegend: return decided.Publish();
    default: return;
  }
}

// Of a song that can be played it tells what there still is to win; decided it is with the button.
void SongSelectActionButtonPresenter::PressJacket() {
  auto action = GetAction();
  if (action != Action::Decide && action != Action::TryLegend) return Press(action);
  using Info = LiveStage::LiveAchieveMusicInfoPopup;
  if (auto chart = model->SelectedSoloChart(); chart && !model->SelectedMedleyChart())
    Forget(Info::ShowAndWaitHideAsync(*chart, Info::ViewType::Achieve));
}

Task<> SongSelectActionButtonPresenter::ShowReleaseConditionsAsync(ChartModel& chart) {
  AttributionUseCase::SendEvent(EventTracker::AttributionEvent::LiveStage, "MusicOpening");
  // If this fails it ends here: OnConsumedMusicKey must run only for a release that went through.
  if (!co_await ReleaseMusicUseCase::ReleaseAsync(chart.MusicInfo.MusicId)) co_return;
  userStatusModel->OnConsumedMusicKey();
  co_await ReleaseAsync(chart);
}

Task<> SongSelectActionButtonPresenter::ReleaseAsync(ChartModel& chart) {
  co_await releaseAnimation->PlayAnimationAsync();
  model->Release(chart);
}

// ---- what the player has

void SongSelectUserStatusPresenter::InitializeEvent(const std::optional<NetworkModel::EventInfo>& eventInfo) {
  auto& event = EventDataStore::Instance();
  auto type = event.EventType();
  questMissionButton->Host().SetActive(type == OpenEventType::QstLive);
  questMissionButton->Initialize(event.EventId(), true);
  eventTopReturner->Initialize(event.EventId(), type);
  gauges->Initialize(eventInfo ? std::make_shared<ovo::Event::EventModel>(*eventInfo) : nullptr);
}

void SongSelectUserStatusPresenter::ShowGauges(ChartCategory category) {
  using enum ChartCategory;
  keys->Host().SetActive(category == Normal || category == Limited || category == Tutorial);
  keys->Show(ItemID::MusicKeyId);
  gauges->Show(category);
  // The list starts below the gauge if that is on: at y -100 with a height of 40 the top is -100 -
  // 46 = -146, otherwise -100. Read after gauges->Show, which may switch the gauge.
  float top = galaGauge->AnchoredPosition().y - (galaGauge->IsActiveSelf() ? galaGauge->Size().y + 6 : 0);
  auto size = songs->SizeDelta();
  songs->SetSizeDelta({size.x, top});
  // Moved by half the change in height, so with the pivot in the middle the top edge moves and the
  // lower one stays.
  songs->SetAnchoredPosition(Vec2{songs->AnchoredPosition().x, top / 2});
}

void SongSelectUserStatusPresenter::Initialize(
  SongSelectUserStatusModel& userStatusModel, SongSelectModel& model, const std::optional<NetworkModel::EventInfo>& eventInfo) {
  InitializeEvent(eventInfo);
  if (model.AllCharts().PlayableCategories.size() > 1) helpButton->SetActive(false);  // else as it is: the tutorial hides it
  model.CurrentCategory.Subscribe(*this, [this](ChartCategory category) { ShowGauges(category); });
  userStatusModel.OnUpdateMusicKeyCount.Subscribe(*this, [this] { keys->Show(ItemID::MusicKeyId); });
  userStatusModel.CurrentLegendPlayableCount.Subscribe(*this, [this](int64_t count) { legendPlayableCountView->SetData(count); });
  // userStatusModel is captured by reference and must live as long as this presenter; self is
  // checked as the popup may answer later.
  legendPlayableCountView->OnClick().Subscribe(*this, [self = Ref(this), &userStatusModel] {
    LegendPlayableCountRecoveryUseCase::ShowItemSelectPopup([self, &userStatusModel](int64_t count) {
      if (self) userStatusModel.UpdateLegendPlayableCount(count);
    });
  });
  model.SelectedChart.Subscribe(*this, [this](const IChartModel* chart) {
    auto solo = dynamic_cast<const ChartModel*>(chart);
    auto& host = legendPlayableCountView->Host();
    // Hidden first, so a medley or no chart leaves it off; for a solo chart the opening state
    // decides.
    host.SetActive(false);
    openState = !solo ? Subscription() : solo->OnOpenTypeChanged().Subscribe([&host, solo](ChartOpenType open) {
      host.SetActive(OpenTypeExtension::IsReleased(open) && solo->IsNotClearLegendMission());
    });
  });
}

DEFINE_COMPONENT(AchieveView)
DEFINE_COMPONENT(SongSelectSelectedChartPresenter)
DEFINE_COMPONENT(SongSelectActionButtonPresenter)
DEFINE_COMPONENT(SongSelectUserStatusPresenter)
