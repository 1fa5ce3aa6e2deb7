#include "PausePopup.h"
#include "foundation/Services.h"
#include "ui/popups/DevuPopupCreator.h"

using Answer = DevuPopupButtonType;

static Task<Answer> ShowMenuAsync(LiveSituation situation) {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle(MessageID::ButtonLabelPause);
  popup->AddText(situation == LiveSituation::Replay ? MessageID::ReplayLiveResumeConfirm
               : situation == LiveSituation::Test ? MessageID::TestLiveResumeConfirm : MessageID::LiveStageResumeConfirm);
  popup->AddDevuButton(MessageID::ButtonLabelStop, {}, SE::ButtonTap, DevuPopup::Design::DefaultWhite, Answer::Secondary);
  popup->AddDevuButton(MessageID::ButtonLabelResume, {}, SE::ButtonTap, DevuPopup::Design::DefaultBlue, Answer::None, true);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

static Task<bool> ConfirmStopAsync(LiveSituation situation, LivePlayMode playMode, std::string pointName) {
  using enum LiveSituation;
  bool isFree = situation == Replay || situation == Test || situation == Legacy || playMode == LivePlayMode::Practice;
  auto text = isFree ? MessageManager::GetMessage(MessageID::FinalStopConfirm) : MessageManager::GetMessage(MessageID::LiveStageStopConfirm, pointName);
  return DevuPopupCreator::YesNoPopupAsync(text);
}

Task<PauseAnswer> PausePopup::ShowAsync(const LiveStagePlayStatus& status) {
  auto situation = status.Situation;
  auto playMode = status.PlayMode;
  auto pointName = status.PointName;
  if (Services::Get().inTutorial()) {
    bool isSkipped = co_await DevuPopupCreator::OkCancelPopupAsync(MessageManager::GetMessage(MessageID::LiveSkipConfirm), MessageManager::GetMessage(MessageID::ButtonLabelPause));
    co_return isSkipped ? PauseAnswer::Skip : PauseAnswer::Resume;
  }
  while (co_await ShowMenuAsync(situation) == Answer::Secondary)
    if (co_await ConfirmStopAsync(situation, playMode, pointName)) co_return PauseAnswer::Cancel;
  co_return PauseAnswer::Resume;
}
