/*
 * Carries values between the rows and the sections of one Option object: Initialize fills the rows
 * and Save writes them back through a pointer kept from Initialize or set before it. The game,
 * sound and notification pages pick their section from the document. Live pages get theirs
 * beforehand through SetOptionAndCategory, because one class serves three sections, and
 * OptionLiveStagePanel passes it on to its basic and mode parts. Volume sliders act on
 * SoundManager at once, while the section changes only on Save.
 */
#include "OptionPanels.h"
#include "OptionManager.h"
#include "Hooks.h"
#include "device/Hooks.h"
#include "device/sound/SoundManager.h"
#include "foundation/SceneManager.h"
#include "foundation/ScreenUtility.h"
#include "net/TutorialManager.h"

// A button that gives a row its first value back.
template<class T, class Item> static void ResetBy(Button& button, Item& item, T value) {
  // Each call adds a handler, so one button can serve several rows: the sound page's `reset` gets
  // three calls, the live page's four.
  button.Clicked().Subscribe(item, [&item, value] { item.SetValue(value); });
}

// ---- game

void OptionGamePanel::Initialize(Option& document) {
  // Points into the caller's document, which Save later writes to, so the document must stay where
  // it is while the page is in use.
  option = &document.Game;
  userName->Initialize(option->UserName);
  textSpeed->Initialize(option->TextSpeed);
  autoSell->Initialize(option->AutoSell);
  autoLockBorder->Initialize(option->AutoLockBorder);
  orientation->Initialize(option->Orientation);
  // This row is of use only where a hook for turning the screen is installed.
  orientation->Host().SetActive(static_cast<bool>(Hooks::orientScreen));
  maskColor->Initialize(option->MaskColor);
  maskColor->Host().SetActive(ScreenUtility::IsNeedScreenMask());
  // Must follow both SetActive calls. It asks for each row's own state, which does not depend on
  // whether the page itself is shown; the heading goes only when both rows are hidden.
  screenHeading->SetActive(orientation->Host().IsActiveSelf() || maskColor->Host().IsActiveSelf());
  autoLiveConfirm->Initialize(option->IsConfirmAutoLive);
  practiceLiveConfirm->Initialize(option->IsConfirmPracticeLive);
}

void OptionGamePanel::Save() {
  option->UserName = userName->Value();
  option->TextSpeed = textSpeed->Value();
  option->AutoSell = autoSell->Value();
  option->AutoLockBorder = autoLockBorder->Value();
  option->Orientation = orientation->Value();
  option->MaskColor = maskColor->Value();
  // Both come after the assignments because they apply the fields just written.
  option->ApplyOrientation();
  option->ApplyMaskColor();
  option->IsConfirmAutoLive = autoLiveConfirm->Value();
  option->IsConfirmPracticeLive = practiceLiveConfirm->Value();
}

// ---- sound

void OptionSoundPanel::Initialize(Option& document) {
  option = &document.Sound;
  bgm->Initialize(option->BgmVolume);
  se->Initialize(option->SEVolume);
  voice->Initialize(option->VoiceVolume);
  liveStartVoice->Initialize(option->LiveStartVoice);
  for (auto item : {bgm, se, voice}) {
    // SetVolume takes all the volumes together, so a change of one slider sends every slider's
    // value.
    item->OnValueChange.Add([this](float) { ChangeSoundVolume(); }, this);
    ResetBy(*reset, *item, Option::InitialVolume);
  }
}

void OptionSoundPanel::Save() {
  option->BgmVolume = bgm->Value();
  option->SEVolume = se->Value();
  option->VoiceVolume = voice->Value();
  option->LiveStartVoice = liveStartVoice->Value();
}

// This page has no tap slider and passes -1 in its place. SwitchSoundVolume calls this too, when a
// tab other than a live one is shown.
void OptionSoundPanel::ChangeSoundVolume() { SoundManager::Instance().SetVolume(bgm->Value(), se->Value(), voice->Value(), -1); }

// ---- notifications

void OptionNotificationPanel::Initialize(Option& document) {
  option = &document.Notification;
  recovery->Initialize(option->Recovery);
  request->Initialize(option->RaidRequest);
  greeting->Initialize(option->Greeting);
  gacha->Initialize(option->GachaChance);
  loginBonus->Initialize(option->LoginBonus);
}

// Only copies into the section; unlike the game page, nothing is applied here.
void OptionNotificationPanel::Save() {
  option->Recovery = recovery->Value();
  option->RaidRequest = request->Value();
  option->Greeting = greeting->Value();
  option->GachaChance = gacha->Value();
  option->LoginBonus = loginBonus->Value();
}

// ---- lives

void OptionLiveStagePanelBasic::Initialize(Option&) {
  // The argument is unused: `option` must already have been set by SetOptionAndCategory, or this
  // reads through a null pointer.
  speed->Initialize(option->Speed);
  calibration->Initialize(option->CalibrationExponential);
  displays->Initialize(option->Displays);
  effects->Initialize(option->Effects);
  guideLine->Initialize(option->GuideLine);
  mirror->Initialize(option->Mirror);
  noteType->Initialize(option->NoteType);
  // Without a hook for note skins there is nothing to choose from, so the row is hidden.
  noteType->Host().SetActive(bool(Hooks::noteSkins));
  noteScale->Initialize(option->NoteScale);
  skyAlpha->Initialize(option->SkyAlpha);
  highlights->Initialize(option->Highlights);
  // The toggle row works with plain integers; Save casts back, so the row's values have to be
  // those of PauseTapType.
  pauseTap->Initialize(static_cast<int32_t>(option->PauseTap));
  ResetBy(*speedResetButton, *speed, LiveStageOption::DefaultSpeed);
  ResetBy(*calibrationResetButton, *calibration, CalibrationConstants::DefaultValue);
  ResetBy(*noteScaleResetButton, *noteScale, LiveStageOption::DefaultNoteScale);
  ResetBy(*skyAlphaResetButton, *skyAlpha, LiveStageOption::DefaultSkyAlpha);
}

void OptionLiveStagePanelBasic::Save() {
  option->Speed = speed->Value();
  // Comes from the row's model, which has its own form for storing, where the other rows give
  // Value().
  option->CalibrationExponential = calibration->Model.GetValueForSave();
  option->Displays = displays->Value();
  option->Effects = effects->Value();
  option->GuideLine = guideLine->Value();
  option->Mirror = mirror->Value();
  // A negative value means no type is chosen, and the stored one stays: with NoteType 2 and a row
  // value of -1, it remains 2.
  if (noteType->Value() >= 0) option->NoteType = noteType->Value();
  option->NoteScale = noteScale->Value();
  option->SkyAlpha = skyAlpha->Value();
  option->Highlights = highlights->Value();
  option->PauseTap = static_cast<LiveStageOption::PauseTapType>(pauseTap->Value());
}

void OptionLiveStagePanelMode::Initialize(Option&) {
  coopLiveDisplays->Initialize(option->CoopLiveDisplays);
  coopLiveEffects->Initialize(option->CoopLiveEffects);
  coopLiveFilterAlpha->Initialize(option->CoopLiveFilterAlpha);
  coopLiveLaneAlpha->Initialize(option->CoopLiveLaneAlpha);
  sdColor->Initialize(option->SDColor);
  priorChara->Initialize(option->PriorChara);
  mvColor->Initialize(option->MVColor);
  laneAlpha->Initialize(option->LaneAlpha);
  bgColor->Initialize(option->BGColor);
  bgAlpha->Initialize(option->BGAlpha);
  ResetBy(*resetCoopLiveFilterAlpha, *coopLiveFilterAlpha, 0.f);
  // Both lane rows go back to the same default, but each has its own button, so resetting one
  // leaves the other alone.
  ResetBy(*resetCoopLiveLaneAlpha, *coopLiveLaneAlpha, LiveStageOption::DefaultLaneAlpha);
  ResetBy(*resetLaneAlpha, *laneAlpha, LiveStageOption::DefaultLaneAlpha);
  ResetBy(*resetBgAlpha, *bgAlpha, LiveStageOption::DefaultBGAlpha);
}

void OptionLiveStagePanelMode::Save() {
  option->CoopLiveDisplays = coopLiveDisplays->Value();
  option->CoopLiveEffects = coopLiveEffects->Value();
  option->CoopLiveFilterAlpha = coopLiveFilterAlpha->Value();
  option->CoopLiveLaneAlpha = coopLiveLaneAlpha->Value();
  option->SDColor = sdColor->Value();
  option->PriorChara = priorChara->Value();
  option->MVColor = mvColor->Value();
  option->LaneAlpha = laneAlpha->Value();
  option->BGColor = bgColor->Value();
  option->BGAlpha = bgAlpha->Value();
}

void OptionLiveStagePanel::Initialize(Option& document) {
  // Needs Category to be set. On the replay tab, objects listed under LiveStageReplay are hidden
  // and those listed under LiveStage are shown.
  for (auto& [category, objects] : categoryInactiveObjects)
    for (auto& object : objects) object->SetActive(category != Category);
  volume->Initialize(option->Volume);
  seVolume->Initialize(option->SEVolume);
  voiceVolume->Initialize(option->VoiceVolume);
  tapSeVolume->Initialize(option->TapSEVolume);
  tapSeType->Initialize(option->TapSEType);
  fullComboVoice->Initialize(option->FullComboVoice);
  for (auto item : {volume, seVolume, voiceVolume, tapSeVolume}) {
    item->OnValueChange.Add([this](float) { ChangeSoundVolume(); }, this);
    ResetBy(*reset, *item, Option::InitialVolume);
  }
  SetUpCalibration();
  SetUpTestLive();
  // Comes after both set-up calls, which may hide their buttons; the row goes only when neither is
  // left.
  buttonRow->SetActive(autoCalibration->Host().IsActiveSelf() || goTestLive->Host().IsActiveSelf());
  // The casts give both parts one pointer type, which the list needs.
  for (OptionLiveStagePanelBase* panel :
    {static_cast<OptionLiveStagePanelBase*>(basicPanel.Get()), static_cast<OptionLiveStagePanelBase*>(modePanel.Get())}) {
    // Both parts share this page's section, and they must have it before Initialize reads from it.
    panel->SetOptionAndCategory(*option, Category);
    panel->Initialize(document);
  }
  // The inner tabs share one scrolling page, so changing them starts again from the top.
  if (tabManager) tabManager->Initialize([manager = GetAbove<OptionManager>()](int) { manager->ScrollToTop(); });
  // Runs last because it only hides: whatever the category loop switched on can still be taken
  // away here, but nothing hidden comes back.
  ShowForCoop();
}

void OptionLiveStagePanel::Save() {
  option->Volume = volume->Value();
  option->SEVolume = seVolume->Value();
  option->VoiceVolume = voiceVolume->Value();
  option->TapSEVolume = tapSeVolume->Value();
  option->TapSEType = tapSeType->Value();
  option->FullComboVoice = fullComboVoice->Value();
  // The parts write other fields of the same section, so the order of these calls does not matter.
  basicPanel->Save();
  modePanel->Save();
}

// Unlike the sound page this passes a tap volume as well. It reads the sliders, so unsaved changes
// are heard.
void OptionLiveStagePanel::ChangeSoundVolume() {
  SoundManager::Instance().SetVolume(volume->Value(), seVolume->Value(), voiceVolume->Value(), tapSeVolume->Value());
}

void OptionLiveStagePanel::SetUpCalibration() {
  if (!Hooks::openCalibration) return autoCalibration->Host().SetActive(false);
  autoCalibration->Clicked().Subscribe(*this, [this] {
    // The music is noted at the click, before calibration opens, so that the callback can start
    // the same piece again.
    auto music = SoundManager::Instance().CurrentBgm();
    Hooks::openCalibration(*calibration, [self = Ref<OptionLiveStagePanel>(this), music] {
      // The page may be gone by the time calibration ends. If it is still there, the music loops
      // again at the volumes its sliders show.
      if (!self) return;
      SoundManager::Instance().PlayBGM(music, {.loop = true});
      self->ChangeSoundVolume();
    });
  });
}

void OptionLiveStagePanel::SetUpTestLive() {
  // Replays offer no test live, so the button is hidden there as well as when no hook is
  // installed.
  if (Category == OptionCategory::LiveStageReplay || !Hooks::openTestLive) return goTestLive->Host().SetActive(false);
  auto manager = GetAbove<OptionManager>();
  // IsEvent is already right here, since OptionManager::Initialize sets it before it initializes
  // the panels.
  goTestLive->SetInteractable(!manager->IsEvent && !TutorialManager::Instance().InTutorial());
  goTestLive->Clicked().Subscribe(*this, [this, manager] { Hooks::openTestLive(*manager, *option); });
}

void OptionLiveStagePanel::ShowForCoop() {
  // Asks for the scene's parameter, not the manager's; when there is none, the page counts as not
  // opened from co-op.
  auto parameter = SceneManager::Instance().LoadParameter<OptionLoadParameter>();
  bool isCoop = parameter && parameter->EventType == OpenEventType::CoopLive;
  for (auto& object : activeOnCoopObjects)
    if (!isCoop) object->SetActive(false);
  for (auto& object : inactiveOnCoopObjects)
    if (isCoop) object->SetActive(false);
}

DEFINE_COMPONENT(OptionGamePanel)
DEFINE_COMPONENT(OptionSoundPanel)
DEFINE_COMPONENT(OptionNotificationPanel)
DEFINE_COMPONENT(OptionLiveStagePanelBasic)
DEFINE_COMPONENT(OptionLiveStagePanelMode)
DEFINE_COMPONENT(OptionLiveStagePanel)
