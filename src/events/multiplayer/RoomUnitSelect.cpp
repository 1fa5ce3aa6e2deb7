/*
 * Lets the player choose a unit for the room's song until she decides or the time runs out, and
 * reports the choice once.
 */
#include "RoomUnitSelect.h"
#include "foundation/text/RichTextExtension.h"

void RoomUnitSelect::Initialize(std::function<void(const LiveChoice&)> onDecide) {
  choice = LiveChoice::WithSong();
  whenDecided = std::move(onDecide);
  chartInfoView->Render(choice.Chart);
  unitSelector->Initialize(choice);
  unitSelector->OnDecideButton().Subscribe(*this, [this] { Decide(); });
}

Task<> RoomUnitSelect::CountDownAsync() {
  timer = std::make_unique<SimpleTimer>(WaitingTimeSec, [this](int64_t seconds) { RichTextExtension::SetText(*timerText, seconds); });
  co_await timer->StartAndWaitAsync();
  Decide();
}

void RoomUnitSelect::Decide() {
  // There is no timer yet if she decides before the countdown starts.
  if (timer) timer->Stop();
  // Taking the callback out makes a second call, from the button or the countdown, end at the
  // check below.
  auto tell = std::exchange(whenDecided, {});
  if (!tell) return;
  choice.Unit = unitSelector->SelectedUnit();
  choice.Keep();
  tell(choice);
}

DEFINE_COMPONENT(RoomUnitSelect)
