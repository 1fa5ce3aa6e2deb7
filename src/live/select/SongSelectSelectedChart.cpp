/*
 * Shows the chosen chart and plays its music and video. A subscription to the model's
 * SelectedChart drives everything: Render fills in the texts at once and then starts separate
 * tasks for jacket, preview and video, while RenderLocks draws the covers and also runs again when
 * the open state or the LEGEND count changes. shownBgm remembers which song is on, so that another
 * difficulty of it renews the texts without starting music and pictures again. Initialize has to
 * come first, since the later steps use the model pointers that it stores.
 */
#include "SongSelectSelectedChart.h"
#include "MusicInfoPopup.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/text/Format.h"
#include "live/view/ChartLook.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/NumberViews.h"

void AchieveView::Render(const UserAchieveModel* achieve) {
  // A best value of 0 counts as not sung and shows "---", just like a missing record; 1234567
  // shows as "1,234,567". The rank plate goes by the rank alone and is hidden at None.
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
  // Only pointers are kept, so both models must outlive their use here.
  userStatusModel = &newUserStatusModel;
  model = &newModel;
  BackGroundModeChangePanel::Songs songs;
  // A song may stand in several categories but goes into the panel's list once, at its first
  // place. Ids that the music master doesn't know are left out.
  for (auto& [category, ids] : model->AllCharts().PlayableMusicIdsByCategory)
    for (auto id : ids)
      if (auto song = LiveMusicMaster::GetByPK(id); song && std::ranges::find(songs, song) == songs.end()) songs.push_back(song);
  backGroundModeChangePanel->Initialize(std::move(songs));
  backGroundModeChangePanel->WillDelete.Subscribe(*this, [this] { video->Stop(); });
  // The current song's video starts as soon as the panel is done, without the song being chosen
  // again.
  backGroundModeChangePanel->OnCompleted.Subscribe(*this, [this] { showing = PlayVideoAsync(); });
  // Render shows this toggle only for a single song, not for a medley.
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
    // Assigning replaces the subscription to the chart chosen before, so only the present one
    // redraws the locks. A medley or no chart leaves an empty subscription.
    openState = solo ? solo->OnOpenTypeChanged().Subscribe([this] { RenderLocks(); }) : Subscription();
    RenderLocks();
  });
  // The first value is skipped because it is the one already there on subscribing; only later
  // changes need a redraw.
  userStatusModel->CurrentLegendPlayableCount.AsStream().Skip(1).Subscribe(*this, [this] { RenderLocks(); });
}

void SongSelectSelectedChartPresenter::RenderLocks() {
  auto chart = model->SelectedSoloChart();
  // A medley, or no chart at all, counts as released and gets no lock cover.
  auto open = chart && !model->SelectedMedleyChart() ? chart->OpenType().Value() : ChartOpenType::Released;
  bool isOpen = OpenTypeExtension::IsReleased(open);
  lockCover->Host().SetActive(!isOpen);
  lockCover->SetAlpha(1);
  lockIcon->Close();
  lockText->SetText(OpenTypeExtension::IsLock(open) ? "LOCKED" : "タップでひらく");
  // Lies over a song that is open but whose LEGEND mission isn't cleared, once no tries are left:
  // with a count of 1 it stays off, at 0 it appears.
  legendLockCover->SetActive(
    chart && isOpen && chart->IsNotClearLegendMission() && userStatusModel->CurrentLegendPlayableCount.Value() <= 0);
}
bool SongSelectSelectedChartPresenter::IsMVPlayable() { return backGroundModeChangePanel->IsMVPlayable(); }

SongSelectSelectedChartPresenter::Song SongSelectSelectedChartPresenter::SongOf(const IChartModel& chart) {
  // 125 seconds become "2:05"; the seconds are padded to two digits.
  auto time = [](int seconds) { return Format("{0}:{1:D2}", seconds / 60, seconds % 60); };
  if (auto solo = dynamic_cast<const ChartModel*>(&chart)) {
    auto& song = *solo->MusicInfo.MusicMaster;
    return {chart.ChartName(), chart.ChartArtistName(), song.JacketName(), Format("{0}   BPM {1}", time(song.Length), song.Bpm), &song};
  }
  // Whatever isn't a ChartModel is taken for a medley without a check, so a third kind of chart
  // would need its own branch before this.
  auto& parts = static_cast<const MedleyChartModel&>(chart).MedleyElements;
  float seconds = 0;
  // Adds up the excerpts, not the whole songs. Parts from 10 to 50 and from 30 to 75.5 give 85.5
  // seconds, cut to 85 and shown as "1:25". The first part lends its jacket and look; an empty
  // medley has neither.
  for (auto& part : parts) seconds += part.MusicEndTime - part.MusicStartTime;
  return {chart.ChartName(), chart.ChartArtistName(), parts.empty() ? "" : parts[0].JacketName,
    Format("{0}   {1}曲", time(static_cast<int>(seconds)), parts.size()),
    parts.empty() ? nullptr : LiveMusicMaster::GetByPK(parts[0].MusicId)};
}

void SongSelectSelectedChartPresenter::Render(const IChartModel* chart) {
  content->Host().SetActive(chart != nullptr);
  if (!chart) {                                 // the same song coming back begins anew
    shownBgm.clear();
    // The tasks are let go before the stops below, so that a video still being prepared doesn't
    // start after them.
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
  // Set silently so that showing the state doesn't run the handler from Initialize, which would
  // write it back to the song.
  favorite->SetSilently(solo && solo->IsFavorite().Value());
  rewardsLeft->Host().Parent()->SetActive(solo);
  auto rewards = solo ? LiveStage::LiveAchieveModel(*solo).CountNotAchieved() : 0;
  rewardsLeft->SetText(rewards > 0 ? Format("あと{0}", rewards) : "コンプ");
  // There may be more views than records; those left over, and all of them for a medley, are drawn
  // as empty.
  for (size_t i = 0; i < achieves.size(); ++i)
    achieves[i]->Render(solo && i < solo->UserAchieveList().size() ? &solo->UserAchieveList()[i] : nullptr);
  auto song = SongOf(*chart);
  title->SetText(song.name);
  artist->SetText(song.artist);
  length->SetText(song.length);
  typeIcon->SetName(ChartLook::IconOf(chart->MusicType()));
  typeText->SetText(ChartLook::NameOf(chart->MusicType()));
  typePlate->SetColor(ChartLook::ColorOf(chart->MusicType()));
  // exchange stores the new key and returns the old one. Another difficulty with the same music
  // and jacket gives the same key and ends here, with the texts above already renewed; the first
  // song meets an empty key and goes on.
  if (auto bgm = chart->ChartBgmName() + song.jacket; std::exchange(shownBgm, bgm) == bgm) return;
  // Without a look, as with an empty medley, the theme keeps its last colour.
  if (song.look) theme->SetMain(ChartLook::ColorOf(*song.look), 0.45f);
  loading = ShowJacketAsync(song.jacket);
  preview = PlayPreviewAsync(chart);
  showing = PlayVideoAsync();
}

Task<> SongSelectSelectedChartPresenter::ShowJacketAsync(std::string fileName) {
  auto scale = SongSelectTextureScaleCalculator::JacketTextureScale();
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(std::move(fileName), {.scale = scale});
  jacket->SetTexture(picture);
  jacketFrame->SetScale(0.9f);
  Tween::Scale(*jacketFrame, 1, 0.36f).SetEase(Ease::OutBack);
  // Without a picture the backdrop keeps what it showed before.
  if (!picture) co_return;
  backdrop->SetTexture(ovo::GaussianBlurTexture(picture, 220, 2, 4).BluredTexture());
  backdrop->SetAlpha(0);
  Tween::Alpha(*backdrop, 0.5f, 0.5f);
}

// Whoever leafs through the list hears only where he stays.
Task<> SongSelectSelectedChartPresenter::PlayPreviewAsync(const IChartModel* chart) {
  co_await Delay(0.2f);
  // Render doesn't start a new preview for the same song, so the chart passed in may be out of
  // date after the delay.
  if (chart != model->SelectedChart.Value()) chart = model->SelectedChart.Value();             // another difficulty meanwhile
  auto& sound = SoundManager::Instance();
  // Music that is already playing under the same name runs on instead of jumping back to its
  // start.
  if (chart && (sound.CurrentBgm() != chart->ChartBgmName() || !sound.IsPlayingBgm())) chart->PlayBGM();
}

// In step with what is heard of the song, where its video is here.
Task<> SongSelectSelectedChartPresenter::PlayVideoAsync() {
  video->Stop();
  co_await Delay(0.2f);
  auto chart = model->SelectedChart.Value();
  // The chart is read only after the delay, so it is the one chosen by then. Without a playable
  // video the old one simply stays stopped.
  if (!chart || !chart->CanPlayChartMv()) co_return;
  co_await video->InitializeAsync(chart->ChartMovieName(), chart->ChartBgmStartTime(), {});
  co_await video->PlayAsync();
}

// The jacket floats; a video is seen through the veil.
void SongSelectSelectedChartPresenter::OnUpdate() {
  video->UpdatePlaySpeed();
  // The veil is opaque at 1 while no video shows, 0.7 at half the video's alpha, and 0.4 when it
  // is fully there.
  veil->SetAlpha(1 - 0.6f * video->Get<RawImage>()->GetAlpha());
  auto time = static_cast<float>(Time::Now().seconds);
  // The tilt swings between -4.2 and -1.8 and the height between -5 and 5. Their different speeds
  // keep the two from moving in step, and x stays as it is laid out.
  jacketFrame->SetRotation(-3 + 1.2f * std::sin(time * 0.9f));
  jacketFrame->SetAnchoredPosition(Vec2{jacketFrame->AnchoredPosition().x, 5 * std::sin(time * 1.3f)});
}

DEFINE_COMPONENT(AchieveView)
DEFINE_COMPONENT(SongSelectSelectedChartPresenter)
