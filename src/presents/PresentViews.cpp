/*
 * Fills in three small parts of the present screens: a sort and filter popup, a sliding text panel
 * and a countdown label. The popup works on the choice that Show was given, the panel is hidden by
 * its own button, and the label redraws for the seconds it is handed.
 */
#include "PresentViews.h"
#include "cards/sorting/UserCardSortFilterPopup.h"
#include "foundation/text/MessageManager.h"
#include "ui/popups/PopupCreator.h"

// The choice is null until Show has run, so Show comes first.
Task<bool> PresentSortFilter::EditAsync(SortFilterTab tab) {
  auto popup = co_await PopupCreator::CreatePopupAsync<UserCardSortFilterPopup>();
  popup->Edit(*choice, choice->Sort, choice->Filter, tab);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

void PresentInfo::Initialize() {
  PanelDisplayer::Initialize();
  Host().SetActive(false);
  frameButton->Clicked().Subscribe(*this, [this] { Hide(); });
}
void PresentInfo::SetData(std::string_view name, std::string message) {
  header->SetText(name);
  description->UpdateText(std::move(message), 0, MessageBar::Config{.Speed = MessageBarSpeed::Fast});
}
void PresentInfo::Show(std::string name, std::string message) {
  header->SetText(name);
  if (IsShowed) return SetData(name, std::move(message));
  // The callback holds copies, since both parameters end with this call.
  showPanel(DiffPos, MoveTime, [=, this] { SetData(name, message); });
}
void PresentInfo::Hide() {
  if (IsShowed) hidePanel(DiffPos, MoveTime, [this] { SetData("", ""); });
}

void InterimPresentTimer::updateData(int64_t seconds) {
  constexpr int64_t hour = 3600, day = 24 * hour;
  // 90000 seconds show as 1 day, 7200 as 2 hours, 90 as 1 and 30.
  if (seconds >= day) SetText(MessageManager::GetMessage(MessageID::TimerFormatDay, seconds / day));
  else if (seconds >= hour) SetText(MessageManager::GetMessage(MessageID::TimerFormatHour, seconds / hour));
  else SetText(MessageManager::GetMessage(MessageID::TimerFormatMinuteSecond, seconds / 60, seconds % 60));
  plate->SetColor(Color::Hex(seconds >= 3 * day ? 0x6b6390 : seconds >= day ? 0xe07a1f : 0xe0335c));
}

DEFINE_COMPONENT(PresentSortFilter)
DEFINE_COMPONENT(PresentOtherFilterPopup)
DEFINE_COMPONENT(PresentInfo)
DEFINE_COMPONENT(InterimPresentTimer)
