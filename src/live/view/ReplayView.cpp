#include "ReplayView.h"
#include "foundation/ButtonExtension.h"

namespace LiveStage::Main {

void ReplayPauseButton::Initialize(Live::Play& play) {
  if (play.Settings().Situation != LiveSituation::Replay) return Host().Destroy();
  SetEnable(false);
  auto& pause = play.RootModel.PauseModel;
  ButtonExtension::AddTapSE(*button);
  button->Clicked().Subscribe(*this, [&pause] { pause.TogglePause(); });
  link = pause.IsPausing.Subscribe([this](bool isPausing) { icon->SetName(isPausing ? "play" : "pause"); });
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
  for (auto& pointer : pointers) pointer->SetActive(false);
  for (auto& touch : input->CurrentFrame().All()) {
    if (static_cast<size_t>(touch.fingerId) >= pointers.size() || touch.phase >= TouchPhase::Ended) continue;
    auto& pointer = *pointers[static_cast<size_t>(touch.fingerId)];
    pointer.SetAnchoredPosition(Vec2{touch.position.x * InputManagerBase::LaneWidth / InputManagerBase::LaneNum, touch.position.y * Host().Size().y});
    pointer.SetActive(true);
  }
}

}

DEFINE_COMPONENT(LiveStage::Main::ReplayPauseButton)
DEFINE_COMPONENT(LiveStage::Main::ReplayView)
