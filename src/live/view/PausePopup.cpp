/*
 * Asks the player what to do with a halted live and turns the popup buttons into a PauseAnswer.
 * ShowAsync is the way in: in the tutorial it offers just to go on or to skip, otherwise it
 * repeats the menu until there is a decision. The buttons carry general answers whose meaning is
 * set here, so the helpers and ShowAsync must agree on them.
 */
#include "PausePopup.h"
#include "foundation/Hooks.h"
#include "ui/popups/DevuPopupCreator.h"

using Answer = DevuPopupButtonType;

// A finger that comes down beside the menu must not start the notes again; the back key does.
static const PopupBaseModel pauseFrame{.IsDisableBackgroundButton = true, .IsAddAndroidBackButton = false};

static Task<Answer> ShowMenuAsync(LiveSituation situation, bool hasSetting) {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync({}, pauseFrame);
  popup->UpdateTitle(MessageID::ButtonLabelPause);
  popup->AddText(situation == LiveSituation::Replay ? MessageID::ReplayLiveResumeConfirm
      : situation == LiveSituation::Test            ? MessageID::TestLiveResumeConfirm
                                                    : MessageID::LiveStageResumeConfirm);
  // The frame adds no back key of its own, so this button takes it. Its None is neither of the
  // answers that lead elsewhere, and so resumes.
  popup->AddDevuButton(
    MessageID::ButtonLabelResume, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = Answer::None, .isAndroidBackButton = true});
  popup->AddDevuButton(MessageID::ButtonLabelStop, {.buttonType = Answer::Secondary});
  if (hasSetting) popup->AddDevuButton("背景設定", {.buttonType = Answer::Primary});
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

static Task<bool> ConfirmStopAsync(LiveSituation situation, LivePlayMode playMode, std::string pointName) {
  using enum LiveSituation;
  // These lives get the plain question; for the others the text names the point.
  bool isFree = situation == Replay || situation == Test || situation == Legacy || playMode == LivePlayMode::Practice;
  auto text = isFree ? MessageManager::GetMessage(MessageID::FinalStopConfirm)
                     : MessageManager::GetMessage(MessageID::LiveStageStopConfirm, pointName);
  return DevuPopupCreator::YesNoPopupAsync(text);
}

static Task<bool> ConfirmSkipAsync() {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync({}, pauseFrame);
  popup->UpdateTitle(MessageID::ButtonLabelPause);
  popup->AddText(MessageID::LiveSkipConfirm);
  popup->AddDevuButton(
    "続きを歌う", {.designType = DevuPopup::Design::DefaultBlue, .buttonType = Answer::None, .isAndroidBackButton = true});
  popup->AddDevuButton("残りをとばす", {.buttonType = Answer::Primary});
  // Whatever isn't the skip button, the back key included, goes on with the song.
  co_return co_await popup->ShowAndWaitHidePopupAsync() == Answer::Primary;
}

Task<PauseAnswer> PausePopup::ShowAsync(std::shared_ptr<LiveStagePlayStatus> status, Ref<BackgroundSettingPopup> setting) {
  if (Hooks::inTutorial()) co_return co_await ConfirmSkipAsync() ? PauseAnswer::Skip : PauseAnswer::Resume;
  // Closing the settings or saying no to the stop leads back here, to a fresh menu.
  while (true) {
    auto answer = co_await ShowMenuAsync(status->Situation, bool(setting));
    // Primary can come only from the button that needs a setting, so the setting exists here.
    // Secondary asks once more, and a yes there gives Cancel.
    if (answer == Answer::Primary) co_await setting->ShowAsync();
    else if (answer != Answer::Secondary) co_return PauseAnswer::Resume;
    else if (co_await ConfirmStopAsync(status->Situation, status->PlayMode, status->PointName)) co_return PauseAnswer::Cancel;
  }
}
