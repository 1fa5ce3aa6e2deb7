// How LiveStageManager makes a live ready. LiveStageManager.cpp conducts it from then on.
#include "LiveStageManager.h"
#include "Hooks.h"
#include "Rehearsal.h"
#include "cards/CharacterMaster.h"
#include "device/Device.h"
#include "device/options/Option.h"
#include "engine/Program.h"
#include "engine/draw/Renderer.h"
#include "foundation/ScreenUtility.h"
#include "foundation/Hooks.h"
#include "foundation/SequenceExtension.h"
#include "live/stage/LiveArtistMaster.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/view/ChartLook.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/TouchSwipeEffect.h"

using namespace LiveStage::Main;

// Returns a copy, so the changes below never reach the stored options. The replay is asked first:
// a replay of an Auto live takes the replay settings, not those for Auto.
static LiveStageOption OptionOf(const LiveStagePlayStatus& status) {
  auto& options = Option::Current();
  if (status.Situation == LiveSituation::Replay) return options.LiveStageReplay;
  auto option = status.PlayMode == LivePlayMode::Auto ? options.LiveStageAuto : options.LiveStage;
  if (status.Situation != LiveSituation::Advlive) return option;
  // A live within a story looks the same for everybody. The player's own settings stay as they are.
  using enum LiveStageOption::Display;
  option.Speed = LiveStageOption::DefaultSpeed;
  option.NoteScale = LiveStageOption::DefaultNoteScale;
  option.Mirror = option.FullComboVoice = false;
  option.BGColor = option.MVColor = 0;
  option.BGAlpha = LiveStageOption::DefaultBGAlpha;
  option.LaneAlpha = LiveStageOption::DefaultLaneAlpha;
  // Displays and Effects are sets of bits. Only the named ones are cleared; what else the player
  // has switched on or off stays.
  option.Displays &= ~(static_cast<int32_t>(Score) | static_cast<int32_t>(Tension));
  option.Effects &= ~(static_cast<int32_t>(LiveStageOption::Effect::Skill) | static_cast<int32_t>(LiveStageOption::Effect::Dialog));
  option.NoteType = LiveStageConfig::AprilFoolNoteType;
  return option;
}

// The song's own colour replaces Default only in SD mode. The range check comes last, so it also
// covers a colour taken from the song: -1, or one more than CoopLive, becomes Black.
static LiveColor ColorOf(const LiveStagePlayStatus& status, const LiveStageOption& option) {
  if (status.Situation == LiveSituation::CoopLive) return LiveColor::CoopLive;
  int32_t color = status.Mode == LiveBackgroundMode::SD ? option.SDColor : option.MVColor;
  if (status.Mode == LiveBackgroundMode::SD && color == static_cast<int32_t>(LiveColor::Default))
    color = status.Chart->MusicMaster().SdDefaultColor;
  // Somebody else's replay may be danced where this song has no stage.
  return color < 0 || color > static_cast<int32_t>(LiveColor::CoopLive) ? LiveColor::Black : static_cast<LiveColor>(color);
}

// The hall shines in the colours of those who sing.
static std::vector<Color> ColorsOf(int32_t artistId) {
  // Characters without a look or with a colour that can't be read are passed over, so the list can
  // be shorter than the unit or empty. Callers must check before they take the first.
  std::vector<Color> colors;
  auto artist = LiveArtistMaster::GetByPK(artistId);
  if (artist)
    for (int32_t id : artist->CharacterIds()) {
      auto look = CharacterClientMaster::GetByPK(id, 0);
      if (Color color; look && Color::FromText(color, look->StageColor)) colors.push_back(color);
    }
  return colors;
}

// Of a medley everybody, once.
static std::string ArtistsOf(const Chart& chart) {
  std::vector<std::string> names;
  int32_t songs = chart.Medley() ? static_cast<int32_t>(chart.Medley()->MedleyElements.size()) : 1;
  // Names keep the order in which they are first sung: songs by A, B and A give "A／B". A single
  // song is treated as a medley of one.
  for (int32_t i = 0; i < songs; ++i)
    if (auto name = chart.SongAt(i).SongArtistName(); !std::ranges::count(names, name)) names.push_back(std::move(name));
  return SequenceExtension::Join(names, "／");
}

// Medleys and battles offer no dancers, but somebody sings there: the unit has the stage, unless the player wants no show.
LiveBackgroundMode LiveStageManager::ShownMode() const {
  // Only Light is ever replaced, and only when both conditions hold. The status keeps its own
  // mode, so whoever sets up the stage has to ask here.
  bool offersNone = status->Chart->IsMedley() || status->Chart->Category() == ChartCategory::Vslive;
  bool hasShow = option.ContainsEffect(LiveStageOption::Effect::Live);
  return status->Mode == LiveBackgroundMode::Light && offersNone && hasShow ? LiveBackgroundMode::SD : status->Mode;
}

// The order of the steps matters. The options follow from the status, the play is made with the
// options, and the displays, the backdrop, the cut-ins and the room all take hold of the finished
// play.
Task<> LiveStageManager::BuildAsync() {
  Hooks::logScreenView("LiveStageMain");
  SoundManager::Instance().StopBGM();
  status = LiveStagePlayStatus::Instance();
  // Everything below uses the chart without asking again.
  if (!status || !status->Chart) throw ChartError("no song was chosen");
  // Must come before BuildDisplays and BuildCutinsAsync, which ask the behaviour whether this
  // situation allows pauses and dialogs.
  LiveStageBehavior::LoadValues(status->Situation);
  auto program = Program::Current();
  // Keeps an absence noticed earlier and adds one that is going on now; it never clears the flag.
  hasLeft = hasLeft || (program && program->GetWindow().IsPlayerElsewhere());      // on the way here
  // A status that already has its Atk is not prepared a second time.
  if (status->Situation != LiveSituation::Replay && !status->Atk) status->Prepare();
  option = OptionOf(*status);
  // Both must hold: a live with a saved interruption counts as continued even when its song time
  // is 0.
  status->StartedFromBeginning = status->SongTime == 0 && !status->IsInterruptSaved;

  co_await BuildPlayAsync();
  BuildBackgroundSetting();
  BuildDisplays();
  jacket->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(status->Chart->SongAt(status->MedleyIndex).JacketName()));
  co_await BuildBackdropAsync();
  co_await BuildCutinsAsync();
  if (status->Situation == LiveSituation::CoopLive) co_await initCoopLiveAsync();
  Rehearsal::Play(Host(), backgroundSetting->Host());

  if (auto effect = TouchSwipeEffect::Instance()) effect->Hide();          // from here on every finger counts
  App::SetTargetFrameRate(LiveStageFps);
  noNews.emplace();                                // until the lane is free
  SleepTimeManager::NeverSleep();
  // Apart from the background music these come from the options chosen above, so a replay or an
  // Auto live can have a loudness of its own.
  SoundManager::Instance().SetAllVolumes({.bgm = SoundManager::Instance().NormalBgmVolume(),
                                           .se = option.SEVolume,
                                           .voice = option.VoiceVolume,
                                           .live = option.Volume,
                                           .tapSe = option.TapSEVolume},
    true);
}

// The rules of the song with all that they are heard by.
Task<> LiveStageManager::BuildPlayAsync() {
  sound = std::make_unique<LiveStageSoundManager>(option, status->Situation);
  sound->LoadCueSheetsOnLiveStart(*status);
  // Set before the first change to the screen, so that a failure in any later step still puts
  // things back when the manager goes.
  outside.emplace();
  co_await ScreenUtility::SetResolutionAsync(ResolutionType::InGame);      // touches are measured in what is rendered
  auto setup = status->MakeSetup(option);
  if (auto program = Program::Current()) {
    setup.Screen.dpi = LiveStageConfig::DpiOf(UniDeviceInfo::DeviceInfo::Get().deviceModel, program->GetWindow().Density());
    if (!program->GetWindow().Headless()) Renderer::Get().Foresee("Live/");
  }
  // The hook gets the setup before it is moved into the play; afterwards nothing may be read from
  // it here.
  Hooks::changeLive(setup);
  play = std::make_unique<Live::Play>(std::move(setup));
  sound->Foresee(*play);
  play->OnJudged.Subscribe(*this, [this](auto& judged) { OnEvaluated(judged); });
  play->OnTapSound.Subscribe(*this, [](std::string_view name) { SoundManager::Instance().PlayLiveTapSE(name); });
  play->IsHoldSounding.Subscribe(*this, [this](bool isSounding) { sound->SetHoldSounding(isSounding); });
  // Leaving the game opens the same menu as the pause button does.
  play->OnPlayerLeft.Subscribe(*this, [this] { Forget(ShowPauseMenuAsync()); });
  play->RootModel.PauseModel.IsPausing.Subscribe(*this, [this](bool isPausing) { PauseChanged(isPausing); });
}

void LiveStageManager::BuildBackgroundSetting() {
  bool isCoop = status->Situation == LiveSituation::CoopLive;
  backgroundSprites->Initialize(ShownMode());
  // A change in the popup shows on the stage at once. Keeping it is a separate matter, left to the
  // function below.
  backgroundSetting->OnChanged.Subscribe(*this, [this](auto& look) {
    backgroundSprites->ChangeBGColor(look.color);
    backgroundSprites->SetBgAlpha(look.bgAlpha);
    backgroundSprites->SetLaneAlpha(look.laneAlpha);
  });
  std::function<Task<bool>(BackgroundSettingPopup::Look)> keep = [this](auto look) { return KeepLookAsync(look); };
  // Here the popup is given no function to keep a look with, though changes can still be seen
  // during the live.
  if (status->Situation == LiveSituation::Test || direct.back) keep = {};
  // A room has transparencies of its own, but shares the background colour with other lives.
  backgroundSetting->Initialize({static_cast<BackgroundColorType>(option.BGColor), isCoop ? option.CoopLiveFilterAlpha : option.BGAlpha,
                                  isCoop ? option.CoopLiveLaneAlpha : option.LaneAlpha},
    std::move(keep));
}

void LiveStageManager::BuildDisplays() {
  auto color = ColorOf(*status, option);
  lane->isWhite = color == LiveColor::White;
  lane->SetHidden(true);
  // The lane gets a bare pointer and doesn't own the play, so the play must not be replaced or
  // freed while the lane follows it.
  lane->Follow(play.get());
  uiPresenter->Initialize(*play, color);
  replay->Initialize(*play);
  auto& pause = *uiPresenter->pauseButtonView;
  if (LiveStageBehavior::Instance().CanPause) {
    pause.Initialize(option.PauseTap == LiveStageOption::PauseTapType::Double);
    pause.OnClickPauseButton.Subscribe(*this, [this] {
      // The play is halted first, so that no notes run on while the menu is being opened.
      play->RootModel.PauseModel.SetPause(true);
      Forget(ShowPauseMenuAsync());
    });
  } else pause.HideButton(status->Situation == LiveSituation::Vslive);
  // Applies whether or not pausing is allowed: while the live is still being made ready, the
  // button must not open the menu.
  pause.DisableButton();
  songName->SetText(status->Chart->Name());
  artistName->SetText(ArtistsOf(*status->Chart));
  difficultyName->SetText(fmt::format("{}  {}", status->Chart->DifficultyText(), status->Chart->LevelText()));
  // The keys are of use only to somebody who plays the lanes in person.
  keyCaps->SetActive(status->Situation != LiveSituation::Replay && status->PlayMode != LivePlayMode::Auto);
  difficultyName->GetAbove<Panel>()->SetColor(ChartLook::ColorOf(status->Chart->Difficulty()));
}

Task<> LiveStageManager::BuildCutinsAsync() {
  bool hasSign = status->PlayMode == LivePlayMode::Auto || status->Situation == LiveSituation::Replay;
  if (hasSign || status->Situation == LiveSituation::CoopLive) cutins->LeaveOutLeft();    // something else stands there
  co_await cutins->InitSkillAsync(status->CardModel, play->Skills, option.ContainsEffect(LiveStageOption::Effect::Skill), {});
  play->Skills.OnCardActivated.Subscribe(*this, [this](const CardMaster* card) { cutins->PlaySkill(*card); });
  // One dialog is made ready for each full interval of notes: 450 notes at an interval of 100 give
  // 4, and the last 50 bring none. An interval of 0 is not allowed, as it is divided by.
  if (LiveStageBehavior::Instance().CanPlayDialog && option.ContainsEffect(LiveStageOption::Effect::Dialog))
    co_await cutins->InitDialogAsync(status->CardModel.DialogCardMasterList, play->Notes.TotalCombo() / DialogInterval(), {});
  else cutins->DestroyDialog();
}

Task<> LiveStageManager::BuildBackdropAsync() {
  // The current song of a medley, not its first, so a medley that is continued gets the right
  // stage and colours.
  auto& song = status->Chart->SongAt(status->MedleyIndex);
  auto colors = ColorsOf(song.ArtistId);
  // Without any colour the lane keeps the one it has. This has to be read before the list is moved
  // away below.
  if (!colors.empty()) lane->lineColor = colors[0];
  modeManager = &LiveStageModeBase::Create(ShownMode(), *backdrop);
  // The mode manager receives a pointer into the play's models, which is why the play has to exist
  // by now and outlive its use there.
  co_await modeManager->InitializeAsync({.PauseModel = &play->RootModel.PauseModel,
                                          .LiveColor = ColorOf(*status, option),
                                          .Option = option,
                                          .Situation = status->Situation,
                                          .MusicIdStr = song.MusicIdStr(),
                                          .MusicStartTime = status->GetStartTime(),
                                          .IsMedley = status->Chart->IsMedley(),
                                          .Colors = std::move(colors)},
    {});
  // Loads only the effects that the notes of this chart trigger, once the mode manager has been
  // initialized.
  co_await modeManager->LoadTriggerEffects(play->Notes.TriggerEffectIds());
}

Task<> LiveStageManager::initCoopLiveAsync() {
  CoopLiveManager = Layouts::Create<LiveStageCoopLiveManager>("Live/Coop", &Host());
  co_await CoopLiveManager->InitializeAsync({.play = play.get(),
    .status = status,
    .overlays = overlayAnimationPresenter,
    .moveScene =
      [self = Ref(this)](Scene scene, auto parameter) {
        // The room may ask for a change of scene when this manager is already gone; then nothing
        // happens.
        if (self) self->FadeOutAndMoveScene(scene, parameter);
      },
    .playMeteorsTime =
      [this] {
        // The mode manager is looked up at the time of the call. Any mode other than that of a
        // room has no meteors, and the request passes without effect.
        if (auto sky = dynamic_cast<LiveStageCoopLiveModeManager*>(modeManager.Get())) sky->PlayMeteorsTime();
      }});
}
