/*
 * Shows the touches of a replay as pointers above the lane, and gives it a button that toggles the
 * pause. Initialize settles whether the live is a replay; in any other the button is destroyed and
 * input stays null, which makes OnLateUpdate return at once.
 */
#include "ReplayView.h"
#include "engine/core/Clock.h"

namespace LiveStage::Main {

void ReplayPauseButton::Initialize(Live::Play& play) {
  if (play.Settings().Situation != LiveSituation::Replay) return Host().Destroy();
  SetEnable(false);
  auto& pause = play.RootModel.PauseModel;
  button->Clicked().Subscribe(*this, [&pause] { pause.TogglePause(); });
  pause.IsPausing.Subscribe(*this, [this](bool isPausing) { icon->SetName(isPausing ? "play" : "pause"); });
}
void ReplayPauseButton::SetEnable(bool isEnable) { button->SetInteractable(isEnable); }

void ReplayView::Initialize(Live::Play& play) {
  bool isReplay = play.Settings().Situation == LiveSituation::Replay;
  input = isReplay ? dynamic_cast<const ReplayInputManager*>(play.Input.get()) : nullptr;
  mark->SetActive(isReplay);
  pauseButton->Initialize(play);
}

void ReplayView::OnLateUpdate() {
  if (!input || !Live::Play::Current()) return;
  constexpr float fadeSeconds = 0.2f;              // a tap is too short to be seen
  // All pointers fade first and touching fingers are then set back to 1, so only lifted ones dim:
  // a frame of 0.05 s takes away 0.25.
  for (auto& pointer : pointers) pointer->SetAlpha(std::max(0.f, pointer->Alpha() - Time::Delta() / fadeSeconds));
  for (auto& touch : input->CurrentFrame().All()) {
    // A negative id turns into a huge size_t, so it is skipped here too.
    if (static_cast<size_t>(touch.fingerId) >= pointers.size() || touch.phase >= TouchPhase::Ended) continue;
    auto& pointer = *pointers[touch.fingerId];
    pointer.Host().SetAnchoredPosition(
      Vec2{touch.position.x * InputManagerBase::LaneWidth / InputManagerBase::LaneNum, touch.position.y * Host().Size().y});
    pointer.SetAlpha(1);
  }
}

}

DEFINE_COMPONENT(LiveStage::Main::ReplayPauseButton)
DEFINE_COMPONENT(LiveStage::Main::ReplayView)
