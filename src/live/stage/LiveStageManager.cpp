/*
 * Runs a live from loading to the scene that follows it. OnStart queues the building of play,
 * sound, backdrop and cut-ins, then the start task goes through count-in, main loop and ending. In
 * each running frame the time of the music and the touches go into play, whose events come back to
 * drive sounds, lane and effects. A pause is set in the pause model, and pauseChanged stops or
 * restarts the parts together. Finishing, cancelling and failing after loading meet in
 * FadeOutAndMoveSceneAsync, which puts back what the live changed for the whole app.
 */
#include "LiveStageManager.h"
#include "LiveArtistMaster.h"
#include "LiveStageBehavior.h"
#include "ReplayManager.h"
#include "cards/CharacterMaster.h"
#include "device/options/SyncOptionUseCase.h"
#include "engine/Program.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/ui/Input.h"
#include "foundation/SceneManager.h"
#include "foundation/ScreenUtility.h"
#include "foundation/Services.h"
#include "foundation/text/MessageManager.h"
#include "live/view/PausePopup.h"
#include "storage/StorageServices.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/widgets/SmallWidgets.h"
#include "ui/widgets/Ticker.h"

using namespace LiveStage::Main;

static SoundManager& Sound() { return SoundManager::Instance(); }

// ---- getting ready

void LiveStageManager::OnStart() {
  initTask.EnqueueTask([this] { return initializeAsync(); });
  // play is still empty if building failed before it was made, and then there is nothing to start.
  startTask([this] { if (play) Forget(startAsync()); });
}

static LiveStageOption OptionOf(const LiveStagePlayStatus& status) {
  auto& options = Option::Current();
  // Asked before the play mode, so a replay uses its own settings even if its status says Auto.
  if (status.Situation == LiveSituation::Replay) return options.LiveStageReplay;
  auto option = status.PlayMode == LivePlayMode::Auto ? options.LiveStageAuto : options.LiveStage;
  if (status.Situation != LiveSituation::Advlive) return option;
  // A live within a story looks the same for everybody. The player's own settings stay as they are.
  using enum LiveStageOption::Display;
  option.Speed = LiveStageOption::DefaultSpeed, option.NoteScale = LiveStageOption::DefaultNoteScale;
  option.Mirror = option.FullComboVoice = false;
  option.BGColor = option.MVColor = 0, option.BGAlpha = LiveStageOption::DefaultBGAlpha, option.LaneAlpha = LiveStageOption::DefaultLaneAlpha;
  option.Displays &= ~(static_cast<int32_t>(Score) | static_cast<int32_t>(Tension));
  option.Effects &= ~(static_cast<int32_t>(LiveStageOption::Effect::Skill) | static_cast<int32_t>(LiveStageOption::Effect::Dialog));
  option.NoteType = LiveStageConfig::AprilFoolNoteType;
  return option;
}

// Co-op has a fixed colour. Outside of SD the MV setting decides; in SD it is the player's choice,
// and Default there hands the decision to the song.
static LiveColor ColorOf(const LiveStagePlayStatus& status, const LiveStageOption& option) {
  if (status.Situation == LiveSituation::CoopLive) return LiveColor::CoopLive;
  if (status.Mode != LiveBackgroundMode::SD) return static_cast<LiveColor>(option.MVColor);
  auto color = static_cast<LiveColor>(option.SDColor);
  return color == LiveColor::Default ? static_cast<LiveColor>(status.Chart->MusicMaster().SdDefaultColor) : color;
}

// The difficulty is the index, so its value has to lie between 0 and 9. With value 2 the interval
// is 50: a chart of 520 notes in combo is prepared for 10 dialogs, and onEvaluated plays them at
// combo 50, 100 and so on.
static int32_t DialogInterval(const LiveStagePlayStatus& status) { return LiveStageConfig::DialogCutinIntervals[static_cast<size_t>(status.Chart->Difficulty())]; }

// The hall shines in the colours of those who sing.
static std::vector<Color> ColorsOf(int32_t artistId) {
  std::vector<Color> colors;
  auto artist = LiveArtistMaster::GetByPK(artistId);
  if (artist) for (int32_t id : artist->CharacterIds()) {
    auto look = CharacterClientMaster::GetByPK(id, 0);
    // A character without a look, or whose colour text cannot be read, is left out. The list may
    // thus be shorter than that of the characters, or empty.
    if (Color color; look && Color::FromText(color, look->StageColor)) colors.push_back(color);
  }
  return colors;
}

// Nobody is left in a stage that cannot be played: the scene before stays, with a word about it.
Task<> LiveStageManager::initializeAsync() {
  // C++ does not allow co_await inside a catch block, so the text is carried out of it and
  // failAsync is awaited below.
  std::string reason;
  try {
    co_await buildAsync();
  } catch (const std::exception& error) { reason = error.what(); }
  if (!reason.empty()) co_await failAsync(reason);
}

Task<> LiveStageManager::failAsync(std::string reason) {
  LogError("the live cannot be played: {}", reason);
  direct = {};                                   // it would only begin again
  LiveStagePlayStatus::Delete();
  Time::SetScale(1);
  Sound().StopBGM();
  Services::Get().showMessage(MessageID::ConnectionErrorCommonMessage);
  // Before loading has finished there is no stage to fade out of, so the loader is told instead.
  // Later on Scene::None leads back, and as direct is empty by then, the way goes through
  // BackAction.
  if (DidFinishLoad()) co_await FadeOutAndMoveSceneAsync(Scene::None, {});
  else onLoadError();
}

Task<> LiveStageManager::buildAsync() {
  Services::Get().logScreenView("LiveStageMain");
  Sound().StopBGM();
  status = LiveStagePlayStatus::Instance();
  if (!status || !status->Chart) throw ChartError("no song was chosen");
  // From here on Instance answers for this live. OnPause, finishProcessAsync, liveCancelAsync and
  // the way back rely on it.
  auto& rules = LiveStageBehavior::LoadValues(status->Situation);
  if (status->Situation != LiveSituation::Replay && !status->Atk) status->Prepare();
  option = OptionOf(*status);
  status->StartedFromBeginning = status->SongTime == 0 && !status->IsInterruptSaved;

  sound = std::make_unique<LiveStageSoundManager>(option, status->Situation);
  sound->LoadCueSheetsOnLiveStart(*status);
  co_await ScreenUtility::SetResolutionAsync(ResolutionType::InGame);      // touches are measured in what is rendered
  auto setup = status->MakeSetup(option);
  if (auto program = Program::Current()) {
    setup.Screen.dpi = program->GetWindow().Density();
    if (!program->GetWindow().Headless()) Renderer::Get().Foresee("Live/");
  }
  play = std::make_unique<Live::Play>(std::move(setup));
  sound->Foresee(*play);
  // The handlers hold a bare this. Their subscriptions are kept in links so that OnDestroy can
  // drop them before the members they use are gone.
  links.push_back(play->OnJudged.Subscribe([this](auto& judged) { onEvaluated(judged); }));
  links.push_back(play->OnTapSound.Subscribe([](std::string_view name) { Sound().PlayLiveTapSE(name); }));
  links.push_back(play->IsHoldSounding.Subscribe([this](bool isSounding) { sound->SetHoldSounding(isSounding); }));
  links.push_back(play->OnPlayerLeft.Subscribe([this] { Forget(showPauseMenuAsync()); }));
  // Already connected while the stage is being built; pauseChanged ignores changes until
  // isLiveStarted is set.
  links.push_back(play->RootModel.PauseModel.IsPausing.Subscribe([this](bool isPausing) { pauseChanged(isPausing); }));

  bool isCoop = status->Situation == LiveSituation::CoopLive;
  backgroundSprites->Initialize(status->Mode);
  // Subscribed ahead of Initialize, so a look that it announces would reach the sprites too.
  backgroundSetting->OnChanged.Subscribe(*this, [this](auto& look) {
    backgroundSprites->ChangeBGColor(look.color);
    backgroundSprites->SetBgAlpha(look.bgAlpha);
    backgroundSprites->SetLaneAlpha(look.laneAlpha);
  });
  backgroundSetting->Initialize({static_cast<BackgroundColorType>(option.BGColor), isCoop ? option.CoopLiveFilterAlpha : option.BGAlpha, isCoop ? option.CoopLiveLaneAlpha : option.LaneAlpha},
                                [this](auto look) { return keepLookAsync(look); });
  lane->isWhite = ColorOf(*status, option) == LiveColor::White;
  lane->Follow(play.get());
  uiPresenter->Initialize(*play);
  replay->Initialize(*play);
  if (rules.CanPause) {
    uiPresenter->pauseButtonView->Initialize(option.PauseTap == LiveStageOption::PauseTapType::Double);
    uiPresenter->pauseButtonView->OnClickPauseButton.Subscribe(*this, [this] {
      // The pause comes before the menu, so that music and notes stand still while it opens.
      play->RootModel.PauseModel.SetPause(true);
      Forget(showPauseMenuAsync());
    });
  } else uiPresenter->pauseButtonView->HideButton();
  // Stays off during the count-in; enablePauseMenuAsync turns it on half a second after playAsync
  // begins.
  uiPresenter->pauseButtonView->DisableButton();

  auto& song = status->Chart->MusicMaster();
  songName->SetText(status->Chart->Name());
  artistName->SetText(song.SongArtistName());
  difficultyName->SetText(fmt::format("{}  {}", status->Chart->DifficultyText(), status->Chart->LevelText()));
  auto& resources = ResourceManager::Instance();
  jacket->SetTexture(co_await resources.LoadTextureAsync(song.JacketName()));
  co_await buildBackdropAsync();
  if (isCoop) cutins->LeaveOutLeft();              // the synchro gauge stands there
  co_await cutins->InitSkillAsync(status->CardModel, play->Skills, option.ContainsEffect(LiveStageOption::Effect::Skill), {});
  links.push_back(play->Skills.OnCardActivated.Subscribe([this](const CardMaster* card) { cutins->PlaySkill(*card); }));
  if (rules.CanPlayDialog && option.ContainsEffect(LiveStageOption::Effect::Dialog))
    co_await cutins->InitDialogAsync(status->CardModel.DialogCardMasterList, play->Notes.TotalCombo() / DialogInterval(*status), {});
  else cutins->DestroyDialog();
  if (isCoop) co_await initCoopLiveAsync();
  // These switches reach beyond the scene, so they come last, when the loading above has
  // succeeded. FadeOutAndMoveSceneAsync reverts them, except for the Ticker, which OnDestroy turns
  // on again.
  if (auto effect = TouchSwipeEffect::Instance()) effect->Hide();          // from here on every finger counts
  App::SetTargetFrameRate(LiveStageFps);
  Ticker::IsEnabled = false;                       // news wait until the lane is free
  StorageServices::Get().keepAwake(true);
  Sound().SetAllVolumes({.bgm = Sound().NormalBgmVolume(), .se = option.SEVolume, .voice = option.VoiceVolume, .live = option.Volume, .tapSe = option.TapSEVolume}, true);
}

Task<> LiveStageManager::buildBackdropAsync() {
  bool isMedley = status->Chart->IsMedley() && status->Chart->MedleyInfo;
  // MedleyIndex need not be 0, so backdrop and colours belong to the song the live begins with,
  // not to the first of the medley.
  auto musicId = isMedley ? status->Chart->MedleyInfo->MedleyElements[static_cast<size_t>(status->MedleyIndex)].MusicId : status->Chart->MusicId();
  auto song = LiveMusicMaster::GetByPK(musicId);
  auto colors = ColorsOf(song ? song->ArtistId : 0);
  // Read before the list is moved into the parameters below. Without colours the lane keeps the
  // one it has.
  if (!colors.empty()) lane->lineColor = colors[0];
  modeManager = &LiveStageModeBase::Create(status->Mode, *backdrop);
  co_await modeManager->InitializeAsync({.PauseModel = &play->RootModel.PauseModel, .LiveColor = ColorOf(*status, option), .Option = option, .Situation = status->Situation,
    .MusicIdStr = song ? song->MusicIdStr() : std::string(), .MusicStartTime = status->GetStartTime(), .IsMedley = isMedley, .Colors = std::move(colors)}, {});
  co_await modeManager->LoadTriggerEffects(play->Notes.TriggerEffectIds());
}

Task<> LiveStageManager::initCoopLiveAsync() {
  CoopLiveManager = Layouts::Create<LiveStageCoopLiveManager>("Live/Coop", &Host());
  // moveScene holds a Ref and checks it, so a call after this object is gone does nothing.
  // playMeteorsTime has no effect unless the backdrop runs the co-op mode.
  co_await CoopLiveManager->InitializeAsync({.play = play.get(), .status = status, .overlays = overlayAnimationPresenter,
    .moveScene = [self = Ref(this)](Scene scene, auto parameter) { if (self) self->FadeOutAndMoveScene(scene, parameter); },
    .playMeteorsTime = [this] { if (auto sky = dynamic_cast<LiveStageCoopLiveModeManager*>(modeManager.Get())) sky->PlayMeteorsTime(); }});
}

// ---- the live from the count-in to what follows it

Task<> LiveStageManager::startAsync() {
  std::string reason;
  // QuietEnd is passed on untouched and does not count as a failure; other exceptions derived from
  // std::exception end in failAsync.
  try {
    co_await prePlayAsync();
    co_await playAsync();
    co_await postPlayAsync();
  } catch (const QuietEnd&) { throw; }
  catch (const std::exception& error) { reason = error.what(); }
  if (!reason.empty()) co_await failAsync(reason);
}

Task<> LiveStageManager::prePlayAsync() {
  // Co-op waits for the members here, ahead of the count-in, and the music starts after both.
  if (CoopLiveManager) co_await CoopLiveManager->WaitMembersAsync();
  modeManager->PlayAppearEffect();
  co_await overlayAnimationPresenter->PlayOverlayAsync(OverlayType::Start, true);
  if (replay->pauseButton) replay->pauseButton->SetEnable(true);
  // The member status is still used until the scene is left, so this must not end the object it
  // refers to.
  LiveStagePlayStatus::Delete();
}

Task<> LiveStageManager::enablePauseMenuAsync() {
  co_await Delay(0.5);
  uiPresenter->pauseButtonView->EnableButton();
}

Task<> LiveStageManager::playAsync() {
  Forget(enablePauseMenuAsync());
  sound->PlayBGM(*status, status->GetStartTime(), status->MedleyIndex, true);
  // The length is asked once PlayBGM has been called. Without music the time would never carry the
  // notes along, so the live fails here.
  if (sound->BgmInfo.BgmLengthSecond <= 0) throw ChartError("the music of the song is missing");
  // Set after the music has begun, because pauseChanged and OnPause take it as the sign that there
  // is something to halt.
  isLiveStarted = true;
  modeManager->Play();
  // A single song has no end time of its own: with the largest float as the limit, the end of the
  // sound alone ends the loop.
  if (!status->Chart->IsMedley()) co_return co_await mainLoopAsync(std::numeric_limits<float>::max());
  while (true) {
    co_await mainLoopAsync(play->Notes.CurrentSong()->GetEndTimeWithFadeDurationConsidered());
    // Must be read before loadNextMusicAsync, which moves on to the next song. In a medley of
    // three, asking after the second song would already answer for the third, and the loop would
    // end without playing it.
    bool isLast = play->Notes.IsLastSong();
    co_await loadNextMusicAsync();
    if (isLast) co_return;
  }
}

Task<> LiveStageManager::mainLoopAsync(float endTime) {
  while (!Sound().IsFinished() && play->Time() < endTime) {
    // Paused frames still pass through the loop, but nothing is judged in them.
    if (!play->RootModel.PauseModel.IsPausing.Value()) mainUpdate();
    co_await NextFrame();
  }
}

void LiveStageManager::mainUpdate() {
  static const PropertyId soundTime("_SoundTime");
  // The clock is the music itself, not the sum of frame times, so notes stay with what is heard
  // even when frames are dropped.
  float time = Sound().Time();
  if (CoopLiveManager) CoopLiveManager->UpdateCoopLiveState(status->Chart->MusicId());
  play->Update(time, keys.AddTo(Input::Touches(), Input::Keys(), play->Settings().Screen, Time::UnscaledDelta()));
  if (CoopLiveManager) CoopLiveManager->ShowAchievedMissionNotify();
  Material::SetGlobalFloat(soundTime, time);
  // Beats since the start of the music: 30 seconds at a Bpm of 120 give 60.
  float beat = time * static_cast<float>(status->Chart->MusicMaster().Bpm) / 60;
  lane->SetBeat(beat);
  // The second value grows with the combo and stops at 1: a combo of 50 gives 0.5, 100 and more
  // give 1.
  modeManager->SetMusic(beat, std::min(1.f, static_cast<float>(play->RootModel.ComboModel.CurrentCombo()) / 100));
}

// The song of a medley fades out while its last notes may still be hit; the next one fades in.
Task<> LiveStageManager::loadNextMusicAsync() {
  // Kept from before StartNextSong, for the same reason as in playAsync.
  bool isLast = play->Notes.IsLastSong();
  play->Skills.PauseSkillEffect();
  // With a duration of 1 second the screen is covered after 0.8 seconds, and cleared over 1.2
  // seconds once the next song plays. After the last song it is left to FadeOutAndMoveSceneAsync.
  if (!isLast) Tween::Alpha(*fader, 1, LiveStageConfig::MedleyBGMFadeDuration * 0.8f);
  auto fading = sound->FadeBGMAsync(option.Volume, 0, {});
  while (!fading.IsDone()) {
    if (!play->RootModel.PauseModel.IsPausing.Value()) mainUpdate();
    co_await NextFrame();
  }
  // Closes the song after its last update, and before StopBGM takes away the music whose time
  // mainUpdate reads.
  play->EndSong();
  Sound().StopBGM();
  if (isLast) co_return;
  play->StartNextSong();
  int32_t index = play->Notes.SongIndex();
  // Starts one second early to leave room for fading in, but not before the file begins: a start
  // at 30 becomes 29, one at 0.4 becomes 0.
  float startTime = std::max(0.f, play->Notes.CurrentSong()->MusicStartTime - LiveStageConfig::MedleyBGMFadeDuration);
  // Modes without IMedleyMode need no preparation and just play on.
  if (auto next = dynamic_cast<IMedleyMode*>(modeManager.Get()))
    co_await next->PrepareForNextMedleyMusicAsync(status->Chart->MedleyInfo->MedleyElements[static_cast<size_t>(index)].MusicIdStr, startTime, {});
  sound->PlayBGM(*status, startTime, index, true);
  modeManager->Play();
  Tween::Alpha(*fader, 0, LiveStageConfig::MedleyBGMFadeDuration * 1.2f);
}

void LiveStageManager::onEvaluated(const Live::Play::Judged& judged) {
  auto& combo = play->RootModel.ComboModel;
  if (EvaluationExtension::IsConnected(judged.Evaluation)) {
    lane->Hit(judged.Note, judged.Evaluation);
    if (judged.Note.TriggerEffectId > 0) modeManager->PlayTriggerEffect(judged.Note.TriggerEffectId);
    // 0 is a multiple of the interval as well, so this test belongs inside the connected branch: a
    // miss that resets the combo must not call up a dialog.
    if (combo.CurrentCombo() % DialogInterval(*status) == 0) cutins->PlayDialog();
    if (CoopLiveManager) CoopLiveManager->CountNote(judged.Note, judged.Evaluation);
  }
  // Outside of the branch above, so judgements that break the combo are passed on for their sound
  // too.
  sound->PlayNoteSE(judged.SEType, judged.Note.EffectType, judged.Evaluation);
  if (!combo.IsFullCombo()) return;
  if (combo.IsFullPerfect()) overlayAnimationPresenter->PlayFullPerfectAnimation();
  else overlayAnimationPresenter->PlayFullComboAnimation();
  // The running dialog ends first, so that it does not talk over the voice for the full combo.
  cutins->StopDialog();
  Sound().PlaySE(combo.IsFullPerfect() ? "FullPerfect" : "FullCombo", false, 0);
  sound->PlayFullComboVoice(*status);
}

// ---- standing still

void LiveStageManager::pauseChanged(bool isPausing) {
  // Before the music and after the end a change of the flag is ignored. Otherwise leaving the
  // stage could restart the sound or change the time scale during the fade.
  if (!isLiveStarted || isOver) return;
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
    // Takes the state from play instead of plain true, as the hold sound may only return if a hold
    // is still going on.
    sound->SetHoldSounding(play->IsHoldSounding.Value());
    button.EnableButton();
  }
  // At scale 0 scaled tweens stand still, which is why the fade out of the stage runs unscaled.
  Time::SetScale(isPausing ? 0 : 1);
  StorageServices::Get().keepAwake(!isPausing);
}

// Into the settings that this live was begun with. A test only tries them.
Task<bool> LiveStageManager::keepLookAsync(BackgroundSettingPopup::Look look) {
  // Nothing is sent, yet the answer is true, so the popup sees the look as accepted.
  if (status->Situation == LiveSituation::Test || direct.back) co_return true;
  auto options = Option::Current().Clone();
  // Chooses among the same sets as OptionOf, so that the next live of this sort begins with the
  // look that was kept.
  auto& kept = status->Situation == LiveSituation::Replay ? options.LiveStageReplay : status->PlayMode == LivePlayMode::Auto ? options.LiveStageAuto : options.LiveStage;
  kept.BGColor = static_cast<int32_t>(look.color), kept.BGAlpha = look.bgAlpha, kept.LaneAlpha = look.laneAlpha;
  co_return co_await SyncOptionUseCase::SendOptionAsync(std::move(options), {}, true);
}

Task<> LiveStageManager::showPauseMenuAsync() {
  // The button, a player who left and the app going into the background can all ask for the menu;
  // while one is open, further calls end here.
  if (std::exchange(isPauseMenuShown, true)) co_return;
  auto accepted = co_await PausePopup::ShowAsync(status, status->Mode == LiveBackgroundMode::SD ? Ref<BackgroundSettingPopup>() : backgroundSetting);
  isPauseMenuShown = false;
  if (accepted == PauseAnswer::Resume) {
    // The countdown runs while the live is still paused. Lifting the pause before it would let
    // notes pass behind the numbers.
    if (status->Situation != LiveSituation::Replay) co_await overlayAnimationPresenter->PlayOverlayAsync(OverlayType::CountDown, true);
    play->RootModel.PauseModel.SetPause(false);
  } else if (accepted == PauseAnswer::Skip) co_await finishProcessAsync(true);
  else co_await liveCancelAsync();
}

// The app goes into the background: the live can go on even if it never comes back.
void LiveStageManager::OnPause(bool paused) {
  if (!play || isOver) return;
  auto& rules = LiveStageBehavior::Instance();
  // Once the result has been sent, the live is no longer saved, or a finished live could be taken
  // up again. If the music has already ended, its full length is handed over as the time. Coming
  // back deletes the save, since the live simply goes on.
  if (isLiveStarted && !network.IsSuccessResultSend() && rules.CanResume) {
    if (paused) status->SaveAtInterruptLiveStage(*play, Sound().IsFinished() ? std::optional(sound->BgmInfo.BgmLengthSecond) : std::nullopt);
    else LiveStagePlayStatus::Delete();
  }
  if (!rules.CanPause) return;
  // An overlay is held directly and needs no menu: during the count-in the music has not begun,
  // and during the countdown the live is still paused.
  if (overlayAnimationPresenter->IsPlayingOverlayAnimation()) {
    if (paused) overlayAnimationPresenter->PauseOverlay();
    else overlayAnimationPresenter->ResumeOverlay();
  } else if (paused && isLiveStarted && sound->IsPlayingBgm()) {
    play->RootModel.PauseModel.SetPause(true);
    Forget(showPauseMenuAsync());
  }
}

// ---- the end

Task<> LiveStageManager::postPlayAsync() {
  modeManager->Stop();
  uiPresenter->pauseButtonView->DisableButton();
  // The combo animation has to run out, whereas the voices waited for next can be cut short with a
  // touch.
  co_await WaitUntil([this] { return !overlayAnimationPresenter->IsPlayingComboAchievementAnimation(); });
  co_await WaitUntil([this] { return (!Sound().IsPlayingVoice() && !cutins->IsPlayingDialog()) || Input::PointerWentDown(); });
  bool isLost = play->RootModel.IsGameOver();
  if (!isLost) Sound().PlaySE("InGameSE_InGameFinish", false, 0);
  co_await overlayAnimationPresenter->PlayOverlayAsync(isLost ? OverlayType::GameOver : OverlayType::Finish, false);
  co_await finishProcessAsync(false);
}

// The live is over and counted: a full disk must not keep the player here.
static void SaveReplay(const LiveStagePlayStatus& status, const Live::Play& play) {
  // Catches runtime_error and what derives from it, which is logged; other exceptions go on to the
  // caller.
  try {
    if (ReplayManager::CanSaveReplay(status)) ReplayManager::SaveReplay(status, play);
  } catch (const std::runtime_error& error) { LogError("the replay is not kept: {}", error.what()); }
}

Orrery::Network::DefaultParam LiveStageManager::createResultRequestParam() {
  auto fields = LiveStageNetworkManager::CreateResultParam(status->PlayId, *play, false);
  if (!CoopLiveManager) return fields;
  using Orrery::Network::StringParam;
  fields.AddParam(StringParam("skillTapCount", CoopLiveManager->SkillTapCount));
  fields.AddParam(StringParam("isClearSynchroZone", static_cast<int32_t>(CoopLiveManager->SynchroManager().IsClearSynchroZoneLocal)));
  return fields;
}

Task<> LiveStageManager::finishProcessAsync(bool hasSkipped) {
  // Set before the first wait, so that pauses and the app going into the background no longer
  // touch a live that is being counted.
  isOver = true;
  if (direct.showResult) {
    co_await direct.showResult(*status, *play);
    co_return co_await FadeOutAndMoveSceneAsync(Scene::None, {});
  }
  auto& rules = LiveStageBehavior::Instance();
  std::shared_ptr<LiveResultLoadParameter> parameter;
  if (rules.ResultSendTiming == ResultSendTiming::InLiveScene) {
    parameter = co_await network.SendLiveResultAsync(LiveStageNetworkManager::CreateResultParam(status->PlayId, *play, false), LiveStageNetworkManager::CreateLoadParameter(*play));
    if (!parameter) co_return;                   // the request has led the player away
    // Comes after the answer of the server, so a live whose result did not get through keeps its
    // stored status.
    LiveStagePlayStatus::Delete();
    if (!hasSkipped) SaveReplay(*status, *play);
  } else if (rules.MoveToScene == Scene::LiveResult || rules.ResultSendTiming == ResultSendTiming::InResultScene) {
    // Either the result scene shows a live that is not sent, as for a replay, or it does the
    // sending itself. For the latter the fields are worked out now and kept in the lambda, because
    // play belongs to this stage and may be gone by then.
    parameter = LiveStageNetworkManager::CreateLoadParameter(*play);
    if (rules.ResultSendTiming == ResultSendTiming::InResultScene)
      parameter->ParamCreator = [fields = createResultRequestParam()] { return fields; };
  }
  co_await FadeOutAndMoveSceneAsync(rules.MoveToScene, parameter);
}

Task<> LiveStageManager::liveCancelAsync() {
  auto action = LiveStageBehavior::Instance().CancelActionType;
  // For kinds that cannot be cancelled the live stays as it is; isOver must not be set for them.
  if (action == CancelActionType::Invalid) co_return;
  isOver = true;
  Sound().StopBGM();
  if (action == CancelActionType::SendCancel && !direct.back)
    co_await LiveStageNetworkManager::SendStopResultAsync(LiveStageNetworkManager::CreateResultParam(status->PlayId, *play, true));
  LiveStagePlayStatus::Delete();
  co_await FadeOutAndMoveSceneAsync(Scene::None, {});
}

Task<> LiveStageManager::FadeOutAndMoveSceneAsync(Scene scene, SceneParameter parameter) {
  isOver = true;
  cutins->StopDialog();
  // Runs before the time scale is set back, so a live left from the pause menu stays frozen under
  // the fade.
  co_await Tween::Alpha(*fader, 1, 0.4f).SetUnscaled();
  Time::SetScale(1);
  App::SetTargetFrameRate(30);
  if (auto effect = TouchSwipeEffect::Instance()) effect->Show();
  StorageServices::Get().keepAwake(false);
  if (CoopLiveManager) co_await CoopLiveManager->StopConnectStatusSendAsync();
  co_await ScreenUtility::SetResolutionAsync(ResolutionType::OutGame);
  Sound().StopBGM();
  // Lets the last sound effects ring out. The stored volumes follow only then, so they do not
  // change in the middle of a sound.
  co_await WaitUntil([] { return !Sound().IsPlayingSe(); });
  Sound().StopFadeRoutine();
  Sound().SetAllVolumes(SoundManager::storedVolumes(), false);
  // A named scene that exists comes first, then the way back given by whoever started the live
  // directly, then that of the rules.
  if (scene != Scene::None && Scenes::Exists(NameOf(scene))) SceneManager::Instance().LoadScene(scene, std::move(parameter));
  else if (direct.back) direct.back();
  else LiveStageBehavior::Instance().BackAction();
}

void LiveStageManager::OnDestroy() {
  Ticker::IsEnabled = true;
  if (modeManager) modeManager->Dispose();
  links.clear();
  // The lane was handed a bare pointer to play, so it has to let go before play is destroyed. The
  // checks are needed because building may have stopped at any step.
  if (lane) lane->Follow(nullptr);
  if (sound) sound->UnloadCueSheetsOnLiveEnd(*status, play && play->RootModel.ComboModel.IsFullCombo());
}

DEFINE_COMPONENT(LiveStageManager)
