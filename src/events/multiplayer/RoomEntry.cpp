/*
 * Checks that the player has a unit and agrees before she goes on to a room, and lets a message be
 * read to its end when she leaves one.
 */
#include "RoomEntry.h"
#include "foundation/Hooks.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"

static bool HasUnit() {
  // One card in any unit is enough; empty places are null.
  return std::ranges::any_of(Player::Instance().UserUnitList,
    [](auto& unit) { return std::ranges::any_of(unit.GetUserCardList(), [](auto& card) { return card != nullptr; }); });
}

Task<bool> RoomEntry::ConfirmAsync(SaveKey key, int64_t eventEndTime, std::string text) {
  if (!HasUnit()) {
    co_await DevuPopupCreator::OkPopupAsync("RoomNeedsUnit"_text);
    co_return false;
  }
  // The end time serves as the event's mark: another event ends at another time, no longer
  // matches, and is asked about again.
  if (SaveManager::GetLong(key, 0) == eventEndTime) co_return true;
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle(MessageID::ButtonLabelConfirm);
  popup->AddText(text);
  popup->AddToggle(MessageID::EventConfirmDisable);
  popup->AddCommonButton(DevuCommonButtonType::Ok, {}, DevuPopup::ButtonType::Primary);
  popup->AddCommonButton(DevuCommonButtonType::Cancel);
  if (co_await popup->ShowAndWaitHidePopupAsync() != DevuPopup::ButtonType::Primary) co_return false;
  // Reached only after OK, so ticking the toggle and then cancelling keeps nothing.
  if (popup->Toggle()->IsOn()) SaveManager::SetLong(key, eventEndTime);
  co_return true;
}

// It may have been said in this frame.
Task<> RoomExit::WaitUntilReadAsync() {
  co_await NextFrame();
  co_await WaitUntil([] { return !Hooks::isMessageShown(); });
}
