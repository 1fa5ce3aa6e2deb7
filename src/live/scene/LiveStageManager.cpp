/*
 * Carries a live from loading to the scene after it. startAsync runs the count-in, the music and
 * the ending in turn, and in between mainUpdate passes the time of the music and the player's
 * input to the play, frame by frame. Pausing goes through the PauseModel, which the loops ask
 * before each update. The ways out meet in LeaveStageAsync, where releasing `outside` puts the
 * app's settings back. isLiveStarted, isLeaving and hasLeft decide what a pause or a change to the
 * background may do at a given moment.
 */
#include "LiveStageManager.h"
#include "device/Device.h"
#include "device/options/SyncOptionUseCase.h"
#include "engine/scene/ui/Input.h"
#include "foundation/SceneManager.h"
#include "foundation/ScreenUtility.h"
#include "live/log/ReplayManager.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/view/PausePopup.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/BackgroundChanger.h"
#include "ui/widgets/Ticker.h"
#include "ui/widgets/TouchSwipeEffect.h"

using namespace LiveStage::Main;

static SoundManager& Sound() { return SoundManager::Instance(); }

// Nobody is left in a stage that cannot be played. What it has changed is put back before the screen of before is.
Task<> LiveStageManager::LoadAsync() {
  // The exception is carried out of the handler because a coroutine cannot wait inside a catch
  // block. It is thrown on once the stage has been left.
  std::exception_ptr problem;
  try {
    co_await BuildAsync();
  } catch (...) { problem = std::current_exception(); }
  if (!problem) co_return;
  GiveUp();
  co_await LeaveStageAsync();
  std::rethrow_exception(problem);
}

void LiveStageManager::GiveUp() {
  direct = {};                                   // it would only begin again
  // A live may fail while it is paused, when the scale is still 0.
  Time::SetScale(1);
  Sound().StopBGM();
}

// ---- from the count-in to the last note

Task<> LiveStageManager::startAsync() {
  BackgroundChanger::Instance().DeactivateBackground();          // nothing is seen of it here
  std::string reason;
  try {
    co_await prePlayAsync();
    co_await playAsync();
    co_await postPlayAsync();
  } catch (const QuietEnd&) { throw; } catch (const std::exception& error) {
    reason = error.what();
  }
  if (reason.empty()) co_return;
  LogError("the live cannot be played on: {}", reason);
  GiveUp();
  // A live that has a play id and can be resumed goes to GiveBackAsync; the others end with a
  // plain error message.
  if (status->PlayId && LiveStageBehavior::Instance().CanResume) co_await LiveStageNetworkManager::GiveBackAsync(status->PlayId);
  else co_await DevuPopupCreator::OkPopupAsync(MessageID::ConnectionErrorCommonMessage);
  co_await FadeOutAndMoveSceneAsync(Scene::None, {});
}

Task<> LiveStageManager::prePlayAsync() {
  // In a room the count-in does not begin until the members are there.
  if (CoopLiveManager) co_await CoopLiveManager->WaitMembersAsync();
  // Where somebody is seen, she is so first, and then what will be played.
  float untilLane = ShownMode() == LiveBackgroundMode::Light ? 0.2f : 1.3f;
  modeManager->PlayAppearEffect();
  lane->Rise(untilLane);
  co_await overlayAnimationPresenter->PlayOverlayAsync(OverlayType::Start, true);
  if (replay->pauseButton) replay->pauseButton->SetEnable(true);
}

Task<> LiveStageManager::enablePauseMenuAsync() {
  co_await Delay(0.5);
  uiPresenter->pauseButtonView->EnableButton();
}

Task<> LiveStageManager::playAsync() {
  // Runs beside the music: the button is enabled half a second later without holding up the start.
  Forget(enablePauseMenuAsync());
  sound->PlayBGM(*status, status->GetStartTime(), status->MedleyIndex, true);
  // The length is known only after PlayBGM. The exception is thrown before isLiveStarted is set,
  // so a pause change is still ignored, and startAsync deals with the rest.
  if (sound->BgmInfo.BgmLengthSecond <= 0) throw ChartError("the music of the song is missing");
  isLiveStarted = true;
  // Counts as a save, so the first one on the way comes two seconds into the song at the earliest.
  keptAt = Time::Seconds();
  uiPresenter->StartAnimations();
  modeManager->Play();
  // The player left during the count-in. OnLeave opens the pause only when the live has started
  // and the music plays, so this comes after both.
  if (std::exchange(hasLeft, false)) OnLeave();
  // A single song has no end time of its own here: the loop runs until the sound has finished.
  if (!status->Chart->IsMedley()) co_return co_await mainLoopAsync(std::numeric_limits<float>::max());
  while (true) {
    co_await mainLoopAsync(play->Notes.CurrentSong()->GetEndTimeWithFadeDurationConsidered());
    // Must be asked before loadNextMusicAsync, which moves on to the next song. Of two songs, the
    // second would otherwise already be called the last after the first has ended, and would never
    // get its main loop.
    bool isLast = play->Notes.IsLastSong();
    co_await loadNextMusicAsync();
    if (isLast) co_return;
  }
}

Task<> LiveStageManager::mainLoopAsync(float endTime) {
  // Frames go on passing during a pause, but the play is not updated.
  while (!Sound().IsFinished() && play->Time() < endTime) {
    if (!play->RootModel.PauseModel.IsPausing.Value()) mainUpdate();
    co_await NextFrame();
  }
}

// Nothing is left to hit.
void LiveStageManager::BeginFinale() {
  // mainUpdate checks this flag, so the finale begins once.
  isFinale = true;
  lane->Sink();
  uiPresenter->Leave();
  modeManager->PlayFinale(play->RootModel.IsGameOver());
}

void LiveStageManager::mainUpdate() {
  static const PropertyId soundTime("_SoundTime");
  if (!isFinale && play->IsOver()) BeginFinale();
  // Read once, so that notes, shader and beat agree on the same moment within the frame.
  float time = Sound().Time();
  if (CoopLiveManager) CoopLiveManager->UpdateCoopLiveState(status->Chart->MusicId());
  play->Update(time, keys.AddTo(Input::Touches(), Input::Keys(), play->Settings().Screen, Time::UnscaledDelta()));
  if (CoopLiveManager) CoopLiveManager->ShowAchievedMissionNotify();
  KeepOnTheWay();
  Material::SetGlobalFloat(soundTime, time);
  // 30 seconds at 120 beats a minute make beat 60.
  float beat = time * static_cast<float>(status->Chart->SongAt(play->Notes.SongIndex()).Bpm) / 60;
  lane->SetBeat(beat);
  // The combo counts up to 100: a combo of 50 gives 0.5, and 250 still gives 1. Without the cast
  // the division would drop the fraction.
  modeManager->SetMusic(beat, std::min(1.f, static_cast<float>(play->RootModel.ComboModel.CurrentCombo()) / 100));
}

// The song of a medley fades out while its last notes may still be hit; the next one fades in.
Task<> LiveStageManager::loadNextMusicAsync() {
  bool isLast = play->Notes.IsLastSong();
  play->Skills.PauseSkillEffect();
  if (!isLast) Tween::Alpha(*fader, 1, LiveStageConfig::MedleyBGMFadeDuration * 0.8f);
  auto fading = sound->FadeBGMAsync(option.Volume, 0, {});
  // The main loop has ended by now, so the updates are driven from here; that is how notes can
  // still be hit during the fade. EndSong comes only after it.
  while (!fading.IsDone()) {
    if (!play->RootModel.PauseModel.IsPausing.Value()) mainUpdate();
    co_await NextFrame();
  }
  play->EndSong();
  Sound().StopBGM();
  if (isLast) co_return;
  play->StartNextSong();
  int32_t index = play->Notes.SongIndex();
  // The music starts one fade earlier than the song's own start, but not before 0. With a fade of
  // 3 seconds, a start at 10 becomes 7 and a start at 1 becomes 0.
  float startTime = std::max(0.f, play->Notes.CurrentSong()->MusicStartTime - LiveStageConfig::MedleyBGMFadeDuration);
  if (auto next = dynamic_cast<IMedleyMode*>(modeManager.Get()))
    co_await next->PrepareForNextMedleyMusicAsync(status->Chart->SongAt(index).MusicIdStr(), startTime, {});
  // The player may have paused during the change. The next song must not start to play under the
  // menu.
  co_await WaitUntil([this] { return !play->RootModel.PauseModel.IsPausing.Value(); });
  sound->PlayBGM(*status, startTime, index, true);
  modeManager->Play();
  Tween::Alpha(*fader, 0, LiveStageConfig::MedleyBGMFadeDuration * 1.2f);
  // While no music played, OnLeave could only make a note of the player's leaving. It is acted on
  // here, now that there is music to pause.
  if (std::exchange(hasLeft, false)) OnLeave();
}

void LiveStageManager::OnEvaluated(const Live::Play::Judged& judged) {
  auto& combo = play->RootModel.ComboModel;
  // Only connected judgements light the lane and count for the room; the note sound below is asked
  // for with every judgement.
  if (EvaluationExtension::IsConnected(judged.Evaluation)) {
    lane->Hit(judged.Note, judged.Evaluation);
    if (judged.Note.TriggerEffectId > 0) modeManager->PlayTriggerEffect(judged.Note.TriggerEffectId);
    // With an interval of 50, a dialog comes at combos of 50, 100, 150 and so on.
    if (combo.CurrentCombo() % DialogInterval() == 0) cutins->PlayDialog();
    if (CoopLiveManager) {
      CoopLiveManager->CountSkillTap(judged.Note);
      CoopLiveManager->CountSynchroNote(judged.Note, judged.Evaluation);
    }
  }
  sound->PlayNoteSE(judged.SEType, judged.Note.EffectType, judged.Evaluation);
  // From here on it is the end of an unbroken live. A full perfect is also a full combo, so it is
  // asked for first and takes the place of the smaller celebration.
  if (!combo.IsFullCombo()) return;
  if (combo.IsFullPerfect()) overlayAnimationPresenter->PlayFullPerfectAnimation();
  else overlayAnimationPresenter->PlayFullComboAnimation();
  cutins->StopDialog();
  Sound().PlaySE(combo.IsFullPerfect() ? "FullPerfect" : "FullCombo");
  sound->PlayFullComboVoice(*status);
}

// ---- standing still

void LiveStageManager::PauseChanged(bool isPausing) {
  // Before the music starts there is nothing to halt, and once the stage is being left a late
  // change must not touch sound or time again.
  if (!isLiveStarted || isLeaving) return;
  auto& button = *uiPresenter->pauseButtonView;
  if (isPausing) {
    play->Pause(Input::Touches());
    modeManager->OnPause();
    Sound().Pause();
    sound->SetHoldSounding(false);
    button.DisableButton();
  } else {
    play->Resume();
    modeManager->OnResume();
    Sound().Unpause();
    // The hold sound returns only if a hold is still sounding after the play has resumed.
    sound->SetHoldSounding(play->IsHoldSounding.Value());
    button.EnableButton();
  }
  // At scale 0 whatever follows scaled time stands still; a tween that must run during a pause has
  // to be unscaled.
  Time::SetScale(isPausing ? 0 : 1);
  isPausing ? SleepTimeManager::SystemSetting() : SleepTimeManager::NeverSleep();
}

// Into the settings that this live was begun with.
Task<bool> LiveStageManager::KeepLookAsync(BackgroundSettingPopup::Look look) {
  auto options = Option::Current().Clone();
  // Exactly one of three sets of settings is changed, in a copy of the options. A replay comes
  // first, even if it was played in auto mode.
  auto& kept = status->Situation == LiveSituation::Replay ? options.LiveStageReplay
    : status->PlayMode == LivePlayMode::Auto              ? options.LiveStageAuto
                                                          : options.LiveStage;
  kept.BGColor = static_cast<int32_t>(look.color);
  kept.BGAlpha = look.bgAlpha;
  kept.LaneAlpha = look.laneAlpha;
  co_return co_await SyncOptionUseCase::SendOptionAsync(std::move(options), {}, true);
}

Task<> LiveStageManager::ShowPauseMenuAsync() {
  // A second call while the menu is open ends at once, so there is one menu at a time.
  if (std::exchange(isPauseMenuShown, true)) co_return;
  auto accepted =
    co_await PausePopup::ShowAsync(status, ShownMode() == LiveBackgroundMode::SD ? Ref<BackgroundSettingPopup>() : backgroundSetting);
  // Cleared before the answer is handled, since the menu may be opened again from the resume
  // below; with the flag still set, that call would return and leave the live paused.
  isPauseMenuShown = false;
  if (accepted == PauseAnswer::Resume) {
    if (status->Situation != LiveSituation::Replay) co_await overlayAnimationPresenter->PlayOverlayAsync(OverlayType::CountDown, true);
    // The player went away during the countdown. The pause was never lifted, so the menu simply
    // comes back.
    if (std::exchange(hasLeft, false)) co_return co_await ShowPauseMenuAsync();
    play->RootModel.PauseModel.SetPause(false);
  } else if (accepted == PauseAnswer::Skip) co_await finishProcessAsync(true);
  else co_await liveCancelAsync();
}

// A live that the server waits for can be taken up again here, until the result has arrived.
bool LiveStageManager::CanGoOnLater() const {
  return status->PlayId && !network.IsSuccessResultSend() && LiveStageBehavior::Instance().CanResume;
}
void LiveStageManager::KeepProgress() {
  // When the music has already ended, its full length is passed along as well; otherwise nothing
  // is.
  if (CanGoOnLater())
    status->SaveAtInterruptLiveStage(*play, Sound().IsFinished() ? std::optional(sound->BgmInfo.BgmLengthSecond) : std::nullopt);
}

// Whoever is killed hears nothing of it. A hold that is cut would be lost, so none is.
void LiveStageManager::KeepOnTheWay() {
  constexpr double seconds = 2;
  // A hold only puts the save off: keptAt stays unchanged, so it is tried again on the next
  // update.
  if (Time::Seconds() < keptAt + seconds || play->Input->TrackingCount() || !CanGoOnLater()) return;
  keptAt = Time::Seconds();
  status->SaveOnTheWay(*play);
}

// The app goes into the background, and may never come back.
void LiveStageManager::OnPause(bool paused) {
  // Coming back clears the note before anything else is checked, so a short absence during a count
  // does not lead to a pause.
  if (!paused) hasLeft = false;
  if (!play || isLeaving) return;
  auto& rules = LiveStageBehavior::Instance();
  // Progress is kept even where the rules do not allow a pause, hence before that check.
  if (paused && isLiveStarted) KeepProgress();
  if (!rules.CanPause) return;
  if (overlayAnimationPresenter->IsPlayingOverlayAnimation()) {
    if (paused) overlayAnimationPresenter->PauseOverlay();
    else overlayAnimationPresenter->ResumeOverlay();
  } else if (paused) OnLeave();
}

// Nobody hits notes from another window. Nothing tells when the player is back: a count ends first, and a song that is still to come
// begins with the pause.
void LiveStageManager::OnLeave() {
  if (isLeaving || !LiveStageBehavior::Instance().CanPause) return;
  bool isCounting = overlayAnimationPresenter->IsPlayingOverlayAnimation();
  if (!isCounting && play && play->RootModel.PauseModel.IsPausing.Value()) return;
  // During a count, before the start or between two songs there is no music to pause. The leaving
  // is noted here and taken up in playAsync, loadNextMusicAsync or after the countdown.
  hasLeft = isCounting || !isLiveStarted || !sound->IsPlayingBgm();
  if (hasLeft) return;
  play->RootModel.PauseModel.SetPause(true);
  Forget(ShowPauseMenuAsync());
}

// ---- the end

Task<> LiveStageManager::postPlayAsync() {
  KeepProgress();
  modeManager->Stop();
  uiPresenter->DisableUIs();
  co_await WaitUntil([this] { return !overlayAnimationPresenter->IsPlayingComboAchievementAnimation(); });
  // A tap cuts the wait for voices and dialogs short, but not the wait for the combo animation
  // before it.
  co_await WaitUntil([this] { return (!Sound().IsPlayingVoice() && !cutins->IsPlayingDialog()) || Input::PointerWentDown(); });
  bool isLost = play->RootModel.IsGameOver();
  if (!isLost) Sound().PlaySE("InGameSE_InGameFinish");
  co_await overlayAnimationPresenter->PlayOverlayAsync(isLost ? OverlayType::GameOver : OverlayType::Finish, false);
  co_await finishProcessAsync(false);
}

// The live is over and counted: a full disk must not keep the player here.
static void SaveReplay(const LiveStagePlayStatus& status, const Live::Play& play) {
  try {
    if (ReplayManager::CanSaveReplay(status)) ReplayManager::SaveReplay(status, play);
  } catch (const std::runtime_error& error) { LogError("the replay is not kept: {}", error.what()); }
}

NetworkModel::ReqLiveResult LiveStageManager::createResultRequestParam() {
  auto result = LiveStageNetworkManager::CreateResultParam(status->PlayId, *play, false);
  if (CoopLiveManager) {
    result.skillTapCount = CoopLiveManager->SkillTapCount;
    result.isClearSynchroZone = CoopLiveManager->SynchroManager().IsClearSynchroZoneLocal;
  }
  return result;
}

// Until the server has the result the app may still be closed, and the live taken up again.
Task<> LiveStageManager::finishProcessAsync(bool hasSkipped) {
  // A live started directly shows its own result and passes Scene::None, which leads to
  // direct.back and so to another round.
  if (direct.showResult) {
    co_await direct.showResult(*status, *play);
    co_return co_await FadeOutAndMoveSceneAsync(Scene::None, {});
  }
  auto& rules = LiveStageBehavior::Instance();
  std::shared_ptr<LiveResultLoadParameter> parameter;
  if (rules.ResultSendTiming == ResultSendTiming::InLiveScene) {
    // Kept once more before sending, so that closing the app during the request does not lose the
    // finished live.
    KeepProgress();
    parameter = co_await network.SendLiveResultAsync(
      LiveStageNetworkManager::CreateResultParam(status->PlayId, *play, false), LiveStageNetworkManager::CreateLoadParameter(*play));
    if (!parameter) co_return co_await LeaveStageAsync();    // the request leads the player away
    // A live that was skipped from the pause menu leaves no replay.
    if (!hasSkipped) SaveReplay(*status, *play);
  } else if (rules.MoveToScene == Scene::LiveResult || rules.ResultSendTiming == ResultSendTiming::InResultScene) {
    parameter = LiveStageNetworkManager::CreateLoadParameter(*play);
    if (rules.ResultSendTiming == ResultSendTiming::InResultScene)
      parameter->ParamCreator = [result = createResultRequestParam()] { return result; };
  }
  co_await FadeOutAndMoveSceneAsync(rules.MoveToScene, parameter);
}

Task<> LiveStageManager::liveCancelAsync() {
  auto action = LiveStageBehavior::Instance().CancelActionType;
  if (action == CancelActionType::Invalid) co_return;
  // Set before the request, so that a pause or a move to the background meanwhile does nothing
  // more to this live.
  isLeaving = true;
  Sound().StopBGM();
  bool isAccepted = true;
  if (action == CancelActionType::SendCancel && !direct.back)
    isAccepted =
      co_await LiveStageNetworkManager::SendStopResultAsync(LiveStageNetworkManager::CreateResultParam(status->PlayId, *play, true));
  // Deleted only after the stop request has taken the play id from the status.
  LiveStagePlayStatus::Delete();
  if (!isAccepted) co_return co_await LeaveStageAsync();     // the request leads the player away
  co_await FadeOutAndMoveSceneAsync(Scene::None, {});
}

Task<> LiveStageManager::FadeOutAndMoveSceneAsync(Scene scene, SceneParameter parameter) {
  isLeaving = true;
  cutins->StopDialog();
  // A live can be cancelled from the pause, where the time scale is 0; a scaled fade would not
  // move.
  co_await Tween::Alpha(*fader, 1, 0.4f).SetUnscaled();
  co_await LeaveStageAsync();
  auto& scenes = SceneManager::Instance();
  scenes.LeaveForGood();
  // An existing scene goes first, then the restart of a direct live, and last the way back that
  // the rules name.
  if (scene != Scene::None && Scenes::Exists(NameOf(scene))) scenes.ReturnTo(scene, std::move(parameter));
  else if (direct.back) direct.back();
  else LiveStageBehavior::Instance().BackAction();
}

// Puts the app's own settings back when the stage lets go of this object, whether that is in
// LeaveStageAsync or, if it did not get that far, in OnDestroy.
OutsideOfLive::~OutsideOfLive() {
  Time::SetScale(1);
  App::SetTargetFrameRate(30);
  if (auto effect = TouchSwipeEffect::Instance()) effect->Show();
  if (auto background = BackgroundChanger::Existing()) background->ActivateBackground();
  SleepTimeManager::SystemSetting();
  Forget(ScreenUtility::SetResolutionAsync(ResolutionType::OutGame));
  auto sound = SoundManager::Existing();
  if (!sound) return;                            // the game ends
  // A fade still running would go on changing the volumes that are set next.
  sound->StopFadeRoutine();
  sound->SetAllVolumes(Hooks::storedVolumes(), false);
}

// Whatever comes next finds all of it as it was before the live, once its last sounds are over.
Task<> LiveStageManager::LeaveStageAsync() {
  isLeaving = true;
  Time::SetScale(1);
  if (CoopLiveManager) co_await CoopLiveManager->StopConnectStatusSendAsync();
  Sound().StopBGM();
  // The last sounds end before `outside` is released, as that also changes the volumes.
  co_await WaitUntil([] { return !Sound().IsPlayingSe(); });
  outside.reset();
  co_await NextFrame();
}

void LiveStageManager::OnDestroy() {
  noNews.reset();
  outside.reset();
  // The stage may be destroyed before it was fully built, so these parts are checked first.
  if (modeManager) modeManager->Dispose();
  if (lane) lane->Follow(nullptr);
}

DEFINE_COMPONENT(LiveStageManager)
