/*
 * Holds the place that received cards go to and lets the player change or extend it. The id 0
 * means the main roster, and everything else looks the dormitory up by its id. A choice in the
 * popup is drawn first, then handed to onChosen, and the popup closes after that.
 */
#include "PresentDestination.h"

void PresentDestination::Initialize(std::vector<Place> places, int64_t chosenId) {
  dormitories = std::make_unique<ovo::Idol::DormitoryModel>(std::move(places));
  dormitoryId = chosenId;
  // A remembered dormitory that is no longer in the list falls back to the main roster.
  if (!Dormitory()) dormitoryId = 0;
  button->Clicked().Subscribe(*this, [this] { Forget(ChooseAsync()); });
  status->OnClickExtendButton().Subscribe(*this, [this] { Forget(ExtendAsync()); });
}

PresentDestination::Place PresentDestination::Chosen() const {
  auto dormitory = Dormitory();
  return dormitory ? *dormitory : Place();
}

// The main roster counts its cards itself.
void PresentDestination::Receive(int64_t cards) {
  if (auto dormitory = Dormitory()) dormitory->CardNum += cards;
}

void PresentDestination::Render(bool canChange) {
  button->Host().SetActive(canChange);
  Render();
}

void PresentDestination::Render() {
  auto place = Chosen();
  status->Render(place);
  nameText->SetText(place.DormitoryName);
}

Task<> PresentDestination::ChooseAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<DormitoryInfoListPopup>();
  popup->OnSelectedDormitory().Subscribe(*popup, [=, this](Place* place) { Forget(DecideAsync(*place, popup)); });
  popup->OnUpdateDormitoryData().Subscribe(*popup, [this](Place*) { Render(); });
  popup->Initialize({dormitories->DormitoryInfoList, Dormitory() ? std::optional(dormitoryId) : std::nullopt, true, 0});
  co_await popup->ShowAsync();
}

Task<> PresentDestination::DecideAsync(Place place, Ref<DormitoryInfoListPopup> popup) {
  dormitoryId = place.IsTamsel() ? 0 : place.UserDormitoryId;
  Render();
  co_await onChosen();
  co_await popup->HideAsync();
}

Task<> PresentDestination::ExtendAsync() {
  // The main roster has no entry to point to, so an empty place is passed, which lives until the
  // extension has ended.
  Place roster;
  auto dormitory = Dormitory();
  if (co_await ovo::ExtendDormitoryUseCase::ExtendAsync(dormitory ? dormitory : &roster)) Render();
}

DEFINE_COMPONENT(PresentDestination)
